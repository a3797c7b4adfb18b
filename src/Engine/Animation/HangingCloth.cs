using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>A limb under a cloth: its way at rest, how much of the cloth's turn is its own, and how far it turns before it touches.</summary>
internal readonly record struct Carrier(int From, int To, Vector3 Rest, float Share, float Free);

/// <summary>Skirts, coats and capes: where they would hang around legs and arms.</summary>
internal sealed class HangingCloth
{
    /// <summary>When a body bends forwards further than this, the lower part of its cloth falls away from the legs.</summary>
    private const float Bending = .3f;

    /// <summary>
    /// Heights of the waist, as shares of its height when standing, between which clothes of a body on its back begin to trail: it
    /// flies.
    /// </summary>
    private const float Low = .75f,
        High = .95f;

    /// <summary>Radians by which an arm lifts a cape. From a steeper one it slides down.</summary>
    private const float MostRaised = .65f;

    /// <summary>How steeply cloth hangs down from a raised knee.</summary>
    private const float Drop = 2.4f;

    /// <summary>Below these shares of the waist's usual height, a body begins to sit, and sits on the ground.</summary>
    private const float Stool = .5f,
        Floor = .4f;

    /// <summary>How much higher the waist can be when kneeling on one knee: cloth lies on the other thigh as when sitting.</summary>
    private const float Kneeling = .32f;

    /// <summary>How high a knee is above its hip, as a share of the thigh: of who crouches, and of both legs of who kneels on one.</summary>
    private const float Slanting = -.6f,
        Level = -.3f,
        Steep = -.85f;

    /// <summary>How much of a neighbour's lift a part of a cloth takes over.</summary>
    private const float Softness = .6f;

    /// <summary>Of the height at which a skirt hangs, the length that it may have; and how much of it folds can hide.</summary>
    private const float Roominess = .9f,
        LeastFold = .55f;

    /// <summary>How far waves lift the clothes of a flying body.</summary>
    private const float Ripple = .045f;

    private readonly ClothState state;
    private readonly HangingChain[] chains;
    private readonly Matrix4x4[] parents;
    private readonly Vector3[][] home,
        lifted;
    private readonly float[] flying,
        seated,
        lengths;
    private readonly Carrier[][] carriers,
        arms;

    public HangingCloth(ClothState state, Skeleton skeleton, BodyCapsule[] body)
    {
        this.state = state;
        (chains, parents, home, flying, seated) = (state.Chains, state.Parents, state.Home, state.Flying, state.Seated);
        lifted = ClothState.Joints(chains);
        lengths = [.. chains.Select(c => c.Rest.Zip(c.Rest.Skip(1), Vector3.Distance).Sum())];
        carriers = [.. chains.Select(chain => CarriersOf(chain, LegsUnder(chain), skeleton).ToArray())];
        arms = [.. chains.Select(chain => CarriersOf(chain, ArmsUnder(chain), skeleton).ToArray())];

        IEnumerable<BodyCapsule> LegsUnder(HangingChain skirt) =>
            body.Where(part => part.StopsCloth && skeleton.Parents[part.From] == skirt.Parent);

        IEnumerable<BodyCapsule> ArmsUnder(HangingChain cape) =>
            body.Where(part =>
                part.StopsHair && skeleton.Parents[part.From] is > 0 and var shoulder && skeleton.Parents[shoulder] == cape.Parent
            );
    }

    /// <summary>The legs under each.</summary>
    public Carrier[][] Carriers => carriers;

    /// <summary>Takes each from where it was cut for to where legs, arms and its weight bring it.</summary>
    public void Hang(Matrix4x4[] world)
    {
        for (var i = 0; i < chains.Length; i++)
        {
            foreach (var leg in carriers[i])
                Carry(i, leg, world);
            foreach (var arm in arms[i])
                Carry(i, arm, world, MostRaised);
            Sink(i, world[0].Translation.Y);
        }
        Drape(world[0].Translation.Y, Kneeling * OneThighIsLevel(world));
    }

    /// <summary>Limbs that begin where a cloth hangs, as legs do under a skirt and arms under a cape. Each carries what hangs on its own side.</summary>
    private static IEnumerable<Carrier> CarriersOf(HangingChain chain, IEnumerable<BodyCapsule> limbs, Skeleton skeleton)
    {
        if (chain.IsHair || chain.IsRibbon)
            yield break;
        foreach (var limb in limbs.Where(static limb => limb.From != limb.To))
        {
            var (from, to) = (skeleton.Bind[limb.From].Translation, skeleton.Bind[limb.To].Translation);
            if (MathF.Abs(from.X) < .01f)
                continue; // the spine
            var way = Vector3.Normalize(to - from);
            var free = MathF.Acos(Math.Clamp(Vector3.Dot(way, Vector3.Normalize(chain.Rest[1] - chain.Rest[0])), -1, 1));
            var side = (chain.Rest[0].X - skeleton.Bind[chain.Parent].Translation.X) / (from.X * 2);
            yield return new Carrier(limb.From, limb.To, way, Math.Clamp(.5f + side, 0, 1), free);
        }
    }

    /// <summary>
    /// A lifted thigh takes the cloth in front of it along and leaves the cloth behind it alone. So a skirt hangs about the legs even
    /// when the body lies or flies, and never turns far. It moves straight outwards, so neighbours can't cross.
    /// </summary>
    private void Carry(int index, in Carrier limb, Matrix4x4[] world, float most = MathF.PI)
    {
        var (at, parent) = (home[index], parents[index]);
        var still = Vector3.Normalize(Vector3.TransformNormal(limb.Rest, parent));
        var outwards = Vector3.Normalize(Vector3.TransformNormal(chains[index].Outwards, parent));
        var now = Vector3.Normalize(world[limb.To].Translation - world[limb.From].Translation);
        var along = Vector3.Dot(now, still);
        var aside = now - still * along;
        var lift = MathF.Atan2(aside.Length(), along) * Vector3.Dot(aside, outwards) / MathF.Max(aside.Length(), 1e-5f) - limb.Free;
        if (lift <= 0)
            return;
        lift = MathF.Min(lift, most);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.Cross(still, outwards)), lift * limb.Share);
        var (thigh, reach, last) = ((world[limb.To].Translation - world[limb.From].Translation).Length(), 0f, at[0]);
        for (var i = 1; i < at.Length; i++)
        {
            var link = Vector3.Transform(at[i] - last, turn);
            var length = link.Length();
            last = at[i];
            reach += length;
            // Beyond the knee it falls down again.
            if (reach > thigh)
                link = Vector3.Normalize(link / length - Vector3.UnitY * (Drop * lift * limb.Share)) * length;
            at[i] = at[i - 1] + link;
        }
    }

    /// <summary>Cloth falls from the legs of a bending body, and onto the legs and the ground around a lying one. In flight it trails.</summary>
    private void Sink(int index, float ground)
    {
        if (chains[index].IsHair || chains[index].IsRibbon)
            return;
        var (at, parent) = (home[index], parents[index]);
        var height = (at[0].Y - ground) / (chains[index].Rest[0].Y * Stance.ScaleOf(parent));
        var onBack = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, parent)).Y;
        // A chest is bent back by every blow. Its cape hangs straight down then: along the back it would fall through hips and skirt.
        var isCape = carriers[index].Length == 0;
        flying[index] = Math.Clamp((onBack - (isCape ? .75f : .4f)) * 4, 0, 1) * Math.Clamp((height - Low) / (High - Low), 0, 1);
        var lying = Stance.Lying(parent) * (1 - flying[index]);
        if (isCape && onBack > 0)
        {
            var hanging = Math.Clamp(onBack * 3, 0, 1) * (1 - flying[index]);
            Strands.Turn(at, Quaternion.Slerp(Quaternion.Identity, Stance.Upright(parent), hanging));
            Spread(at, parent, ground, hanging);
            lying *= 1 - hanging;
        }
        var bending = Math.Clamp((-onBack - Bending) / Bending, 0, 1);
        if (lying > 0 || bending > 0)
            Fall(at, lying * (1 + OnTop(index)), bending);
        if (flying[index] > 0)
            Trail(index);
    }

    /// <summary>
    /// What has no room to hang lies on the ground behind the body: beyond the head of a fighter who falls on their back. Under the
    /// body, it would have to slip through there in the moment of the fall.
    /// </summary>
    private static void Spread(Vector3[] at, in Matrix4x4 parent, float ground, float share)
    {
        var behind = Vector3.TransformNormal(new(0, 1, -1), parent) with { Y = 0 };
        var last = at[0];
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            last = at[i];
            var drop = float.Lerp(link.Y, MathF.Max(link.Y, MathF.Min(0, ground - at[i - 1].Y)), share);
            var flat = link with { Y = 0 } + behind * (drop - link.Y);
            flat *= MathF.Sqrt(MathF.Max(0, link.LengthSquared() - drop * drop)) / MathF.Max(flat.Length(), 1e-5f);
            at[i] = at[i - 1] + flat with { Y = drop };
        }
    }

    /// <summary>
    /// What a knee lifts takes its neighbours along, so that a hem is round and has no corners. And a skirt that has no room above
    /// the ground lies in folds instead of standing on it.
    /// </summary>
    private void Drape(float ground, float kneeling)
    {
        for (var i = 0; i < chains.Length; i++)
        for (var joint = 1; joint < home[i].Length && carriers[i].Length > 0; joint++)
            lifted[i][joint] = home[i][joint] - Vector3.Transform(chains[i].Rest[joint], parents[i]);
        for (var i = 0; i < chains.Length; i++)
        {
            if (carriers[i].Length == 0)
                continue;
            var (at, parent, rest) = (home[i], parents[i], chains[i].Rest);
            var (left, right) = (i > 0 && chains[i - 1].JoinsNext ? i - 1 : i, chains[i].JoinsNext ? i + 1 : i);
            var (scale, height) = (Stance.ScaleOf(parent), at[0].Y - ground);
            var room = Math.Clamp(height * Roominess / (lengths[i] * scale), LeastFold, 1);
            // A coat lies under a lying body at its full length; an apron slips down into the lap.
            var under = Stance.Lying(parent) * (1 - OnTop(i));
            var fold = float.Lerp(room, 1, MathF.Max(under, flying[i]));
            // A body that lies on its belly doesn't sit.
            var onBelly = -Vector3.TransformNormal(Vector3.UnitZ, parent).Y / scale;
            seated[i] =
                Math.Clamp((Stool + kneeling - height / (rest[0].Y * scale)) / (Stool - Floor), 0, 1) * Math.Clamp(2 - 4 * onBelly, 0, 1);
            var last = at[0];
            for (var joint = 1; joint < at.Length; joint++)
            {
                var sides =
                    (lifted[left][Math.Min(joint, lifted[left].Length - 1)] + lifted[right][Math.Min(joint, lifted[right].Length - 1)]) / 2;
                var place = Vector3.Transform(rest[joint], parent) + Vector3.Lerp(lifted[i][joint], sides, Softness);
                var way = Vector3.Normalize(place - last);
                last = place;
                at[joint] = at[joint - 1] + way * (Vector3.Distance(rest[joint], rest[joint - 1]) * scale * fold);
            }
        }
    }

    /// <summary>From 0 to 1, when one thigh is level and the weight is on the other leg.</summary>
    private float OneThighIsLevel(Matrix4x4[] world)
    {
        var (highest, lowest) = (-1f, 1f);
        foreach (var limb in carriers.FirstOrDefault(static limbs => limbs.Length > 0) ?? [])
        {
            var height = Vector3.Normalize(world[limb.To].Translation - world[limb.From].Translation).Y;
            (highest, lowest) = (MathF.Max(highest, height), MathF.Min(lowest, height));
        }
        return Math.Clamp((highest - Slanting) / (Level - Slanting), 0, 1) * Math.Clamp((lowest - Slanting) / (Steep - Slanting), 0, 1);
    }

    /// <summary>From 0 for cloth beside or under the body to 1 for cloth that lies on it.</summary>
    private float OnTop(int index) =>
        Math.Clamp(Vector3.TransformNormal(chains[index].Outwards, parents[index]).Y / Stance.ScaleOf(parents[index]), 0, 1);

    private static void Fall(Vector3[] at, float lying, float bending)
    {
        var last = at[0];
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            var length = link.Length();
            last = at[i];
            var share = MathF.Max(lying, bending * i / (at.Length - 1));
            at[i] = at[i - 1] + Vector3.Normalize(link / length - Vector3.UnitY * share) * length;
        }
    }

    /// <summary>Hips fly ahead, and cloth streams along the legs in waves.</summary>
    private void Trail(int index)
    {
        var (at, parent, last, share) = (home[index], parents[index], home[index][0], flying[index]);
        var legs = Vector3.TransformNormal(-Vector3.UnitY, parent) with { Y = 0 };
        var behind = Vector3.Normalize(legs + new Vector3(0, -.2f, 0) * Stance.ScaleOf(parent));
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            var length = link.Length();
            last = at[i];
            // Its lower edge beats most: a cloth that flies evenly is a board.
            var wave = Vector3.UnitY * (Ripple * i * i * MathF.Sin(state.Time * 16 - i * 1.5f + index * .5f));
            at[i] = at[i - 1] + Vector3.Normalize(link / length + (behind * 2 + wave) * share) * length;
        }
    }
}
