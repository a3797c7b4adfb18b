using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>
/// Moves all chains of a figure: inertia, gravity, wind, a pull towards the rest shape, fixed lengths, no way into the body.
/// Works on world matrices alone, so still pictures and the running game share it.
/// </summary>
public sealed class ClothSimulation : IOwnedData
{
    private const float Rate = 60,
        Damping = .9f;

    /// <summary>What cloth keeps of its speed in a frame on the ground, and up to which height in metres it touches that.</summary>
    private const float Friction = .3f,
        Touch = .06f;

    /// <summary>The part of a leg's, hip's or head's movement that skirt and hair make at once. The rest lets them swing.</summary>
    private const float Grasp = .8f;

    /// <summary>Metres by which hair may stay behind its head in one step. Beyond, a head that is jerked up would fling it over itself.</summary>
    private const float MostLag = .02f;

    /// <summary>Metres per second up to which capes and ribbons lag behind the body. They follow any faster movement at once.</summary>
    private const float MostDrag = 4;

    /// <summary>How closely clothes follow a flying fighter.</summary>
    private const float Slipstream = .25f;

    /// <summary>How closely cloth on the ground follows the body under it.</summary>
    private const float Weight = .3f;

    /// <summary>
    /// How fast cloth on the ground slides, in metres per second relative to its seam. How far it may sink into the ground, and how far it
    /// is lifted out of that.
    /// </summary>
    private const float MostSlide = 3,
        Sinks = .02f,
        MostRaise = .06f;

    private readonly ClothState state;
    private readonly HangingChain[] chains;
    private readonly Strands strands;
    private readonly HangingCloth hanging;
    private readonly LyingCloth lying;
    private readonly ClothLimits limits;
    private readonly Matrix4x4[] parentInverse,
        parents;
    private readonly Vector3[][] now,
        before,
        home,
        lastHome,
        lastShown,
        unlimited;

    /// <summary>The first chain that hangs about legs; -1 without one.</summary>
    private readonly int skirt;
    private float lastStep = 1 / Rate;
    private bool isSettled;

    public ClothSimulation(Skeleton skeleton, IReadOnlyList<HangingChain> chains, IReadOnlyList<BodyCapsule> body)
    {
        (this.chains, BodyCapsule[] parts) = ([.. chains], [.. body]);
        state = new(this.chains);
        (parents, now, home) = (state.Parents, state.Now, state.Home);
        (before, lastHome, lastShown, unlimited) = (
            ClothState.Joints(this.chains),
            ClothState.Joints(this.chains),
            ClothState.Joints(this.chains),
            ClothState.Joints(this.chains)
        );
        parentInverse = [.. chains.Select(c => Matrix4x4.Invert(skeleton.Bind[c.Parent], out var inverse) ? inverse : Matrix4x4.Identity)];
        strands = new(this.chains, skeleton);
        hanging = new(state, skeleton, parts);
        skirt = Array.FindIndex(hanging.Carriers, static legs => legs.Length > 0);
        lying = new(
            this.chains,
            [.. parts.Where(static part => part.StopsCloth && part.Thickness.X > 0)],
            hanging.Carriers,
            state.Gaps,
            state.FromMiddle
        );
        limits = new(state, skeleton, parts, strands, hanging.Carriers);
    }

    /// <summary>
    /// Direction in which hair and ribbons fly, whatever their own is: another fighter may stand on that side. Shorter than 1, it
    /// turns them only so far.
    /// </summary>
    public Vector3 Lee { get; set; }

    /// <summary>Everything takes its rest shape at the next step: after a jump to another place.</summary>
    public void Reset() => isSettled = false;

    /// <summary>Reads the world matrices of the body's bones and writes those of the chains' bones.</summary>
    public void Step(Matrix4x4[] world, float seconds, Vector3 wind)
    {
        state.Time += seconds;
        for (var i = 0; i < chains.Length; i++)
        {
            parents[i] = parentInverse[i] * world[chains[i].Parent];
            var rest = chains[i].Rest;
            home[i].CopyTo(lastHome[i], 0);
            for (var joint = 0; joint < rest.Length; joint++)
                home[i][joint] = Vector3.Transform(rest[joint], parents[i]);
            strands.Hang(i, home[i], parents[i], wind, Lee);
        }
        hanging.Hang(world);
        lying.Settle(home, state.Seated, parents, world);
        for (var i = 0; i < chains.Length; i++)
        {
            if (!isSettled)
            {
                home[i].CopyTo(now[i], 0);
                home[i].CopyTo(before[i], 0);
            }
            if (isSettled)
                if (chains[i].IsHair || hanging.Carriers[i].Length > 0)
                    TurnAlong(i);
                else
                    MoveAlong(i, seconds);
            Move(i, seconds, wind, world[0].Translation.Y);
        }
        Keep(world, seconds);
        if (skirt >= 0)
            Slide(seconds, world[0].Translation.Y);
        for (var i = 0; i < chains.Length; i++)
            WriteBones(i, parents[i], world);
        isSettled = true;
        if (seconds > 0)
            lastStep = seconds;
    }

    /// <summary>
    /// What pushes a joint aside gives it no more speed in slow motion than in a usual frame. Otherwise long hair would whirl around the head.
    /// </summary>
    private void Keep(Matrix4x4[] world, float seconds)
    {
        var slowness = 1 - MathF.Min(1, seconds * Rate);
        for (var i = 0; i < chains.Length; i++)
            now[i].CopyTo(unlimited[i], 0);
        limits.Keep(world);
        for (var i = 0; i < chains.Length; i++)
        for (var joint = 1; joint < now[i].Length; joint++)
            before[i][joint] += (now[i][joint] - unlimited[i][joint]) * slowness;
    }

    /// <summary>Skirt and hair turn with a body that falls on its back. Left behind, they would stand up when the fighter does.</summary>
    private void TurnAlong(int index)
    {
        var (at, old, rest) = (now[index], before[index], home[index]);
        var mostLag = chains[index].IsHair ? MostLag * Stance.ScaleOf(parents[index]) : float.MaxValue;
        for (var i = 1; i < at.Length; i++)
        {
            var step = rest[i] - lastHome[index][i];
            var lag = step * (1 - Grasp);
            var way = step - lag * MathF.Min(1, mostLag / MathF.Max(lag.Length(), 1e-5f));
            at[i] += way;
            old[i] += way;
        }
    }

    /// <summary>Capes and ribbons trail behind a running body. Without this they would shoot past it at the end of a dash.</summary>
    private void MoveAlong(int index, float seconds)
    {
        var (at, old, step) = (now[index], before[index], home[index][0] - lastHome[index][0]);
        var way = step * MathF.Max(0, 1 - MostDrag * seconds / MathF.Max(step.Length(), 1e-5f));
        for (var i = 1; i < at.Length; i++)
        {
            at[i] += way;
            old[i] += way;
        }
    }

    private void Move(int index, float seconds, Vector3 wind, float ground)
    {
        var (chain, at, old, rest) = (chains[index], now[index], before[index], home[index]);
        var frames = seconds * Rate;
        var (keep, drag) = (MathF.Pow(Damping, frames) * seconds / lastStep, MathF.Pow(Friction, frames) * seconds / lastStep);
        var touched = ground + Touch * Stance.ScaleOf(parents[index]);
        // Ribbons fly along their own way. A wind against it would blow them into a knot on their wearer's back.
        var breeze = chain.IsRibbon ? Vector3.Normalize(rest[^1] - rest[0]) * wind.Length() : wind;
        at[0] = rest[0];
        for (var i = 1; i < at.Length; i++)
        {
            var velocity = (at[i] - old[i]) * (at[i].Y < touched ? drag : keep);
            old[i] = at[i];
            var force = new Vector3(0, -9.8f * chain.Gravity * (1 - state.Flying[index]), 0) + WindAt(i, breeze) * chain.Wind;
            // What lies has fallen already.
            force *= 1 - state.Seated[index];
            var stiffness = MathF.Max(
                chain.Stiffness * (1 - .6f * i / at.Length),
                MathF.Max(Slipstream * state.Flying[index], Weight * state.Seated[index])
            );
            var pull = 1 - MathF.Pow(1 - stiffness, frames);
            at[i] += velocity + force * seconds * seconds;
            at[i] += (rest[i] - at[i]) * pull;
        }
    }

    /// <summary>
    /// When a leg moves a little, the cloth on it may get an entirely new resting place. It slides there instead of jumping. All joints move
    /// by the same share of their way, because moving them one by one would stretch and cross the cloth.
    /// </summary>
    private void Slide(float seconds, float ground)
    {
        var (parent, lowest, sunk) = (parents[skirt], ground - Sinks, 0f);
        var (way, rest) = (1e-5f, isSettled ? 1f : 0);
        for (var i = skirt; i < chains.Length; i++)
        for (var joint = 1; joint < now[i].Length && hanging.Carriers[i].Length > 0; joint++)
            sunk = MathF.Max(sunk, lowest - Vector3.Transform(lastShown[i][joint], parent).Y);
        // Most bodies settle a little on the ground. Lifting each joint on its own would make neighbours cross.
        var bed = parent * Matrix4x4.CreateTranslation(0, MathF.Min(sunk, MostRaise), 0);
        for (var i = skirt; i < chains.Length; i++)
        for (var joint = 1; joint < now[i].Length && hanging.Carriers[i].Length > 0; joint++)
        {
            var (from, to) = (Vector3.Transform(lastShown[i][joint], bed), now[i][joint]);
            way = MathF.Max(way, Vector3.Distance(from, to));
            // The old place turns with the body, and would be below the ground when the body rolls over.
            if (from.Y < lowest)
                rest = MathF.Min(rest, MathF.Max(0, to.Y - lowest) / MathF.Max(to.Y - from.Y, 1e-5f));
        }
        rest = MathF.Min(rest, MathF.Max(0, 1 - MostSlide * Stance.ScaleOf(parent) * seconds / way));
        Matrix4x4.Invert(parent, out var seam);
        for (var i = skirt; i < chains.Length; i++)
        for (var joint = 1; joint < now[i].Length && hanging.Carriers[i].Length > 0; joint++)
        {
            if (rest > 0)
                now[i][joint] = Vector3.Lerp(now[i][joint], Vector3.Transform(lastShown[i][joint], bed), rest * state.Seated[i]);
            lastShown[i][joint] = Vector3.Transform(now[i][joint], seam);
        }
    }

    /// <summary>Gusts, and waves that run along the cloth.</summary>
    private Vector3 WindAt(int joint, Vector3 wind)
    {
        var gust = .75f + .25f * MathF.Sin(state.Time * 5 - joint * .9f);
        var across =
            new Vector3(0, MathF.Sin(state.Time * 9 - joint * 1.25f), .5f * MathF.Cos(state.Time * 7 - joint)) * .55f * wind.Length();
        return wind * gust + across;
    }

    /// <summary>
    /// How far a link must turn about itself to lie in its cloth. The outside would else sink through the lining wherever a leg
    /// lifts one chain and not the next.
    /// </summary>
    private float Twist(int index, int joint, Vector3 axis, in Matrix4x4 turn)
    {
        var (left, right) = (index > 0 && chains[index - 1].JoinsNext ? index - 1 : index, chains[index].JoinsNext ? index + 1 : index);
        if (left == right)
            return 0;
        var rest = Vector3.TransformNormal(chains[right].Rest[joint] - chains[left].Rest[joint], turn);
        var across = now[right][joint] - now[left][joint];
        return MathF.Atan2(
            Vector3.Dot(axis, Vector3.Cross(rest, across)),
            Vector3.Dot(rest, across) - Vector3.Dot(rest, axis) * Vector3.Dot(across, axis)
        );
    }

    /// <summary>Every bone continues the turn of the one before it. Turned each on its own, ribbons would twist and crumple.</summary>
    private void WriteBones(int index, in Matrix4x4 parent, Matrix4x4[] world)
    {
        var (chain, at) = (chains[index], now[index]);
        var turn = parent;
        turn.Translation = Vector3.Zero;
        for (var i = 0; i < chain.Segments; i++)
        {
            var carried = Vector3.Normalize(Vector3.TransformNormal(chain.Rest[i + 1] - chain.Rest[i], turn));
            var current = Vector3.Normalize(at[i + 1] - at[i]);
            var axis = Vector3.Cross(carried, current);
            if (axis.LengthSquared() > 1e-9f)
                turn *= Matrix4x4.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Atan2(axis.Length(), Vector3.Dot(carried, current)));
            turn *= Matrix4x4.CreateFromAxisAngle(current, Twist(index, i + 1, current, turn));
            var place = turn;
            place.Translation = at[i];
            world[chain.FirstBone + i] = place;
        }
    }
}
