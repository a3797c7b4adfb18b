using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>What chains can't do: become longer, fold, tear from their neighbours, enter the body or the ground.</summary>
internal sealed class ClothLimits
{
    private const int Passes = 2;

    /// <summary>How far neighbours in one cloth may leave their places against each other, as a share of their distance. Below 1 they cannot cross, and what lies is crowded.</summary>
    private const float Slack = .6f,
        LyingSlack = .15f;

    /// <summary>How much wider than at rest the lower edge of a skirt may open.</summary>
    private const float MostFan = 1.3f;

    /// <summary>How steeply cloth can rise without a leg that lifts it: over the back it would hide the fighter.</summary>
    private const float Ceiling = -.25f;

    /// <summary>How much steeper its lower edge still falls in a storm, and how far waves run through it: a cape is no board.</summary>
    private const float Sag = .5f,
        Flutter = .14f;

    /// <summary>The same for ribbons, which the wind carries.</summary>
    private const float RibbonCeiling = .2f;

    /// <summary>Metres by which an elbow hangs below its shoulder, if hair is to lie on the arm.</summary>
    private const float RaisedFrom = .04f;

    /// <summary>
    /// What a link may turn beyond its shape at rest: against the link before it, and the first one against the body.
    /// A ribbon as a whole never curls further than into a hook.
    /// </summary>
    internal const float MostBend = 42 * MathF.PI / 180;

    private const float MostCurl = 130 * MathF.PI / 180,
        MostLift = 45 * MathF.PI / 180,
        MostHairLift = 55 * MathF.PI / 180;

    private readonly ClothState state;
    private readonly HangingChain[] chains;
    private readonly BodyCapsule[] body;
    private readonly Strands strands;
    private readonly Matrix4x4[] parents;
    private readonly Vector3[][] now,
        home;
    private readonly float[] seated;
    private readonly float[][] gaps;
    private readonly (float Cos, float Sin)[][] bends;
    private readonly bool[] areArms,
        areSkirts;

    public ClothLimits(ClothState state, Skeleton skeleton, BodyCapsule[] body, Strands strands, Carrier[][] legs)
    {
        (this.state, this.body, this.strands) = (state, body, strands);
        (chains, parents, now, home, seated, gaps) = (state.Chains, state.Parents, state.Now, state.Home, state.Seated, state.Gaps);
        areArms = [.. body.Select(b => b.StopsHair && IsLimb(b))];
        areSkirts = [.. legs.Select(static limbs => limbs.Length > 0)];
        bends =
        [
            .. chains.Select(c =>
                Enumerable.Range(0, c.Rest.Length).Select(i => MathF.SinCos(MostTurn(c, i))).Select(turn => (turn.Cos, turn.Sin)).ToArray()
            ),
        ];

        bool IsLimb(BodyCapsule part) => part.From != part.To && MathF.Abs(skeleton.Bind[part.From].Translation.X) > .01f;
    }

    /// <summary>Moves all joints to where they can be.</summary>
    public void Keep(Matrix4x4[] world)
    {
        for (var pass = 0; pass < Passes; pass++)
        {
            for (var i = 0; i < chains.Length; i++)
                Hold(i, world);
            if (pass == Passes - 1)
                for (var i = 0; i < chains.Length; i++)
                    if (chains[i].JoinsNext)
                        KeepMiddleOut(i, world);
            for (var i = 0; i < chains.Length; i++)
                if (chains[i].JoinsNext)
                    KeepTogether(i);
            for (var i = chains.Length - 1; i >= 0; i--)
                if (chains[i].JoinsNext)
                    KeepTogether(i);
        }
        // The last word have the cloth's own limits: a knee that shows for a moment is better than a shard.
        for (var i = 0; i < chains.Length; i++)
            Hold(i, world, isFree: true);
        foreach (var (pair, share) in state.FromMiddle)
            KeepTogether(pair, share);
    }

    private static float MostTurn(HangingChain chain, int joint)
    {
        if (joint < 2)
            return chain.IsHair ? MostHairLift : MostLift;
        var rest = chain.Rest;
        var (last, link) = (Vector3.Normalize(rest[joint - 1] - rest[joint - 2]), Vector3.Normalize(rest[joint] - rest[joint - 1]));
        var most = chain.IsRibbon ? MostCurl / (chain.Segments - 1) : MostBend;
        return MathF.Acos(Math.Clamp(Vector3.Dot(last, link), -1, 1)) + most;
    }

    /// <summary>Links keep their length and do not fold; the body and the ground are in their way.</summary>
    private void Hold(int index, Matrix4x4[] world, bool isFree = false)
    {
        var (chain, at, rest, turns, parent) = (chains[index], now[index], home[index], bends[index], parents[index]);
        // On a leg that lies, cloth may slide off to both sides.
        var outwards = Vector3.TransformNormal(chain.Outwards, parent) * (1 - Stance.Lying(parent));
        var scale = Stance.ScaleOf(parent);
        var ground = world[0].Translation.Y + .02f * scale;
        var last = Vector3.Normalize(rest[1] - rest[0]);
        var lying = Stance.Lying(parent);
        var (back, mostForwards) = (Strands.BackOf(parent), Strands.MostForwards(parent));
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - at[i - 1];
            var way = link / MathF.Max(link.Length(), 1e-5f);
            var still = rest[i] - rest[i - 1];
            var length = still.Length();
            way = Within(way, last, turns[i]);
            if (strands.IsBehind(index) && Strands.IsOverBack(at[i - 1], parent))
                way = Strands.Backwards(way, back, mostForwards);
            if (!chain.IsHair)
                way = Below(way, MathF.Max(still.Y / length, chain.IsRibbon ? RibbonCeiling : float.Lerp(CeilingAt(index, i), 1, lying)));
            at[i] = at[i - 1] + way * length;
            at[i].Y = MathF.Max(at[i].Y, ground);
            if (!isFree)
                for (var part = 0; part < body.Length; part++)
                    if (chain.IsStoppedBy(body[part]) && !(areArms[part] && IsRaised(body[part], world)))
                        KeepOut(ref at[i], outwards, body[part], scale, world, seated[index]);
            last = Vector3.Normalize(at[i] - at[i - 1]);
        }
    }

    /// <summary>Hair lies over an arm that hangs or is drawn back. One that is raised would push it up onto the head.</summary>
    private static bool IsRaised(in BodyCapsule arm, Matrix4x4[] world) =>
        world[arm.To].Translation.Y > world[arm.From].Translation.Y - RaisedFrom;

    /// <summary>Skirts lie on legs. What hangs from the shoulders is free.</summary>
    private float CeilingAt(int index, int joint) =>
        areSkirts[index]
            ? Ceiling
            : Ceiling - Sag * (joint - 1) / chains[index].Segments + Flutter * MathF.Sin(state.Time * 11 - joint * 1.3f + index * .4f);

    public static Vector3 Within(Vector3 way, Vector3 last, (float Cos, float Sin) most)
    {
        var along = Vector3.Dot(way, last);
        if (along >= most.Cos)
            return way;
        var aside = way - last * along;
        return last * most.Cos + aside * (most.Sin / MathF.Max(aside.Length(), 1e-5f));
    }

    /// <summary>The same way, no steeper upwards than so.</summary>
    private static Vector3 Below(Vector3 way, float most)
    {
        var flat = new Vector2(way.X, way.Z).Length();
        if (way.Y <= most || flat < 1e-4f)
            return way;
        var share = MathF.Sqrt(1 - most * most) / flat;
        return new(way.X * share, most, way.Z * share);
    }

    /// <summary>Neighbouring strands move together, so cloth neither tears nor crosses itself.</summary>
    private void KeepTogether(int index, float share = .5f)
    {
        var (left, right, leftHome, rightHome, scale) = (
            now[index],
            now[index + 1],
            home[index],
            home[index + 1],
            Stance.ScaleOf(parents[index])
        );
        for (var i = 1; i < Math.Min(left.Length, right.Length); i++)
        {
            var (apart, gap) = (rightHome[i] - leftHome[i], gaps[index][i] * scale);
            var across = Vector3.TransformNormal(chains[index + 1].Rest[i] - chains[index].Rest[i], parents[index]) / gap;
            // One leg may lift its side far from the other, and the lower edge opens like a fan.
            var aside = Vector3.Dot(apart, across);
            var step = apart - across * aside;
            var spread = across * Math.Clamp(aside, gap, MostFan * gap) + step * MathF.Min(1, gap / MathF.Max(step.Length(), 1e-5f));
            apart = Vector3.Lerp(spread, apart, seated[index]);
            var off = right[i] - left[i] - apart;
            var (limit, distance) = (float.Lerp(Slack, LyingSlack, seated[index]) * gap, off.Length());
            if (distance <= limit)
                continue;
            var excess = off * (1 - limit / distance);
            left[i] += excess * share;
            right[i] -= excess * (1 - share);
        }
    }

    /// <summary>A knee between two chains pushes both away, or it would show through the cloth.</summary>
    private void KeepMiddleOut(int index, Matrix4x4[] world)
    {
        var (left, right) = (now[index], now[index + 1]);
        var parent = parents[index];
        var outwards = Vector3.Normalize(Vector3.TransformNormal(chains[index].Outwards + chains[index + 1].Outwards, parent));
        var scale = Stance.ScaleOf(parent);
        for (var i = 1; i < Math.Min(left.Length, right.Length); i++)
        {
            var middle = (left[i] + right[i]) / 2;
            var before = middle;
            foreach (var part in body)
                if (part.StopsCloth)
                    KeepOut(ref middle, outwards, part, scale, world, seated[index]);
            left[i] += middle - before;
            right[i] += middle - before;
        }
    }

    /// <param name="lying">How closely it may lie on the body.</param>
    private static void KeepOut(ref Vector3 point, Vector3 outwards, in BodyCapsule part, float scale, Matrix4x4[] world, float lying)
    {
        var from = world[part.From].Translation;
        var along = world[part.To].Translation - from;
        var t = Math.Clamp(Vector3.Dot(point - from, along) / MathF.Max(along.LengthSquared(), 1e-6f), 0, 1);
        var away = point - (from + along * t);
        var radius = float.Lerp(part.Radius, float.Lerp(part.Thickness.X, part.Thickness.Y, t), lying);
        var (limit, distance) = (radius * scale, away.Length());
        if (distance >= limit || distance < 1e-4f)
            return;
        // Partly straight out, partly away from the body: cloth rides on a lifted leg and does not slip behind it.
        point += Vector3.Normalize(away / distance + outwards * .7f) * (limit - distance);
    }
}
