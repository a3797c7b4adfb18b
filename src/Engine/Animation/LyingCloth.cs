namespace Vortan.Engine.Animation;

/// <summary>
/// Clothes of a body that sits on the ground. Only the seam holds the cloth: it falls onto the legs, between and beside them. Each
/// step computes it again from the thighs that carry it, so it never stays under a leg that has moved through it.
/// </summary>
/// <param name="parts">Parts of the body that cloth can lie on.</param>
internal sealed class LyingCloth(
    HangingChain[] chains,
    BodyCapsule[] parts,
    Carrier[][] carriers,
    float[][] gaps,
    (int Pair, float Share)[] fromMiddle
)
{
    /// <summary>Steps in which it falls.</summary>
    private const int Falls = 7;

    /// <summary>Metres that a hem falls altogether, where nothing is in its way.</summary>
    private const float Depth = .22f;

    /// <summary>Metres between skin or ground and the middle of the cloth.</summary>
    private const float Room = .013f;

    /// <summary>How near neighbours may come, as a share of their distance at rest, and how far a knee may spread them.</summary>
    private const float Closest = .3f,
        Widest = 1.5f;

    private static readonly (float Cos, float Sin) fold = (MathF.Cos(ClothLimits.MostBend), MathF.Sin(ClothLimits.MostBend));

    /// <summary>How far a surface may lean under cloth that lies still: 1 is level.</summary>
    private const float Steep = .7f;

    /// <summary>Cosines between a cloth and the nearest of what it hangs along, hips and thighs: there it begins to stand up, and does.</summary>
    private const float Rises = .05f,
        Stands = -.15f;

    /// <summary>Metres that legs can move under lying cloth before it falls again.</summary>
    private const float Still = .005f;

    /// <summary>Radians. Beyond, what is outwards would point at the chest.</summary>
    private const float MostTurn = 80 * MathF.PI / 180;

    /// <summary>A part of the body as it is now. Of a thigh, cloth keeps to the side on which it hangs.</summary>
    private readonly record struct Solid(Vector3 From, Vector3 Along, float PerLength, float Start, float Taper, int Thigh);

    private readonly Vector3[][] places = [.. chains.Select(static chain => new Vector3[chain.Rest.Length])];
    private readonly bool[][] lies = [.. chains.Select(static chain => new bool[chain.Rest.Length])];

    /// <summary>What was outwards at rest, after the turn of each thigh: for chains, and for what is between them and the next.</summary>
    private readonly (Vector3 Left, Vector3 Right)[] ways = new (Vector3, Vector3)[chains.Length],
        waysBetween = new (Vector3, Vector3)[chains.Length];
    private readonly Solid[] solids = new Solid[parts.Length];

    /// <summary>For each part 0 or 1, and -1 for what is no thigh.</summary>
    private readonly int[] thighs =
    [
        .. parts.Select(part =>
            Array.FindIndex(carriers.MaxBy(static limbs => limbs.Length) ?? [], limb => (limb.From, limb.To) == (part.From, part.To))
        ),
    ];
    private float ground;

    /// <summary>Where legs and ground were, seen from the seam, when the cloth fell last; and how far it fell.</summary>
    private readonly int[] bones = [0, .. parts.SelectMany(static part => (int[])[part.From, part.To]).Distinct()];
    private readonly Vector3[] bed = new Vector3[parts.Length * 2 + 1];
    private readonly Vector3[][] fallen = [.. chains.Select(static chain => new Vector3[chain.Rest.Length])];

    /// <param name="home">Where the chains would hang; then also where they lie.</param>
    /// <param name="shares">How much of each lies.</param>
    public void Settle(Vector3[][] home, float[] shares, Matrix4x4[] parents, Matrix4x4[] world)
    {
        var first = Array.FindIndex(shares, static share => share > 0);
        if (first < 0)
            return;
        Matrix4x4.Invert(parents[first], out var seam);
        if (!HasMoved(seam, world))
        {
            for (var i = 0; i < chains.Length; i++)
            for (var joint = 1; joint < home[i].Length && shares[i] > 0; joint++)
                home[i][joint] += Vector3.TransformNormal(fallen[i][joint], parents[first]) * shares[i];
            return;
        }
        var scale = Stance.ScaleOf(parents[first]);
        ground = world[0].Translation.Y + Room * scale;
        Turn(first, shares, parents, world);
        for (var i = 0; i < parts.Length; i++)
        {
            var (part, from) = (parts[i], world[parts[i].From].Translation);
            var along = world[part.To].Translation - from;
            solids[i] = new(
                from,
                along,
                1 / MathF.Max(along.LengthSquared(), 1e-6f),
                (part.Thickness.X + Room) * scale,
                (part.Thickness.Y - part.Thickness.X) * scale,
                thighs[i]
            );
        }
        for (var i = 0; i < chains.Length; i++)
        {
            home[i].CopyTo(places[i], 0);
            Array.Clear(lies[i]);
        }
        for (var step = 0; step <= Falls; step++)
        {
            // Fast at first, and at rest in the end.
            var drop = 2 * Depth * scale * (Falls - step) / (Falls * (Falls + 1));
            for (var i = 0; i < chains.Length && step < Falls; i++)
                if (shares[i] > 0)
                    Fall(i, home[i], drop, scale);
            for (var i = 0; i < chains.Length && step < Falls; i++)
                if (shares[i] > 0 && chains[i].JoinsNext)
                    KeepTogether(i, parents[i], scale, most: 1, share: .5f);
            for (var i = 0; i < chains.Length; i++)
                if (shares[i] > 0)
                    Lift(i, isLast: step == Falls);
        }
        for (var i = 0; i < chains.Length; i++)
            if (shares[i] > 0)
                LayDown(i, home[i], parents[i]);
        // The last word has the cloth: a knee that shows for a moment is better than a shard.
        foreach (var (pair, share) in fromMiddle)
            if (shares[pair] > 0)
                KeepTogether(pair, parents[pair], scale, Widest, share);
        for (var i = 0; i < chains.Length; i++)
        for (var joint = 1; joint < home[i].Length && shares[i] > 0; joint++)
        {
            var way = places[i][joint] - home[i][joint];
            fallen[i][joint] = Vector3.TransformNormal(way, seam);
            home[i][joint] += way * shares[i];
        }
    }

    /// <summary>Cloth stays as it is while the body only breathes.</summary>
    private bool HasMoved(in Matrix4x4 seam, Matrix4x4[] world)
    {
        var hasMoved = false;
        for (var i = 0; i < bones.Length && !hasMoved; i++)
            hasMoved = Vector3.DistanceSquared(bed[i], Vector3.Transform(world[bones[i]].Translation, seam)) > Still * Still;
        for (var i = 0; i < bones.Length && hasMoved; i++)
            bed[i] = Vector3.Transform(world[bones[i]].Translation, seam);
        return hasMoved;
    }

    private void Turn(int first, float[] shares, Matrix4x4[] parents, Matrix4x4[] world)
    {
        var (left, right) = (Of(carriers[first][0]), Of(carriers[first][^1]));
        for (var i = 0; i < chains.Length; i++)
            if (shares[i] > 0)
                (ways[i], waysBetween[i]) = (
                    Turned(chains[i].Outwards, parents[i]),
                    chains[i].JoinsNext ? Turned(chains[i].Outwards + chains[i + 1].Outwards, parents[i]) : default
                );

        Quaternion Of(in Carrier limb)
        {
            var still = Vector3.Normalize(Vector3.TransformNormal(limb.Rest, parents[first]));
            var now = Vector3.Normalize(world[limb.To].Translation - world[limb.From].Translation);
            var axis = Vector3.Cross(still, now);
            var angle = MathF.Min(MathF.Atan2(axis.Length(), Vector3.Dot(still, now)), MostTurn);
            return Quaternion.CreateFromAxisAngle(axis / MathF.Max(axis.Length(), 1e-5f), angle);
        }

        (Vector3, Vector3) Turned(Vector3 outwards, in Matrix4x4 parent)
        {
            var way = Vector3.Normalize(Vector3.TransformNormal(outwards, parent));
            return (Vector3.Transform(way, left), Vector3.Transform(way, right));
        }
    }

    private void Fall(int index, Vector3[] home, float drop, float scale)
    {
        var (at, rest) = (places[index], chains[index].Rest);
        var last = Vector3.Normalize(home[1] - home[0]);
        for (var joint = 1; joint < at.Length; joint++)
        {
            // What lies does not slide.
            if (!lies[index][joint])
                at[joint].Y -= drop * joint / chains[index].Segments;
            var way = ClothLimits.Within(Vector3.Normalize(at[joint] - at[joint - 1]), last, fold);
            at[joint] = at[joint - 1] + way * (Vector3.Distance(rest[joint], rest[joint - 1]) * scale);
            last = way;
        }
    }

    /// <param name="share">Of the change, for the left one.</param>
    private void KeepTogether(int index, in Matrix4x4 parent, float scale, float most, float share)
    {
        var (left, right) = (places[index], places[index + 1]);
        for (var joint = 1; joint < Math.Min(left.Length, right.Length); joint++)
        {
            var (apart, gap) = (right[joint] - left[joint], gaps[index][joint] * scale);
            var across = Vector3.Normalize(Vector3.TransformNormal(chains[index + 1].Rest[joint] - chains[index].Rest[joint], parent));
            var change = apart * MathF.Min(0, most * gap / MathF.Max(apart.Length(), 1e-5f) - 1);
            change += across * MathF.Max(0, Closest * gap - Vector3.Dot(apart + change, across));
            left[joint] -= change * share;
            right[joint] += change * (1 - share);
        }
    }

    /// <summary>Not only the joints have to be free of the body, but also what is between them: a knee is round.</summary>
    private void Lift(int index, bool isLast)
    {
        var (at, next) = (places[index], chains[index].JoinsNext ? places[index + 1] : []);
        for (var joint = 1; joint < at.Length; joint++)
        {
            // From a steep thigh it slides.
            lies[index][joint] = IsHeld(at[joint], ways[index], out var way) && way.Y > Steep * way.Length();
            at[joint] += way;
            at[joint].Y = MathF.Max(at[joint].Y, ground);
            // Earlier it would hold up the hem.
            if (isLast && joint > 1 && IsHeld((at[joint] + at[joint - 1]) / 2, ways[index], out way))
                Move(at, joint, way);
            if (joint >= next.Length)
                continue;
            if (IsHeld((at[joint] + next[joint]) / 2, waysBetween[index], out way))
            {
                at[joint] += way;
                next[joint] += way;
            }
            if (joint > 1 && IsHeld((at[joint] + next[joint] + at[joint - 1] + next[joint - 1]) / 4, waysBetween[index], out way))
            {
                Move(at, joint, way);
                Move(next, joint, way);
            }
        }

        static void Move(Vector3[] at, int joint, Vector3 way)
        {
            at[joint] += way;
            at[joint - 1] += way;
        }
    }

    /// <summary>Drawn-up knees may push a short skirt into the air. It then hangs as on a standing body.</summary>
    private void LayDown(int index, Vector3[] home, in Matrix4x4 parent)
    {
        var (at, rest) = (places[index], chains[index].Rest);
        var way = Vector3.Normalize(at[^2] - at[0]);
        var nearest = Vector3.Dot(way, Vector3.Normalize(Vector3.TransformNormal(rest[^2] - rest[0], parent)));
        foreach (ref readonly var solid in solids.AsSpan())
            if (solid.Thigh >= 0)
                nearest = MathF.Max(nearest, Vector3.Dot(way, solid.Along) * MathF.Sqrt(solid.PerLength));
        var share = Math.Clamp((nearest - Rises) / (Stands - Rises), 0, 1);
        for (var joint = 1; joint < at.Length && share > 0; joint++)
            at[joint] = Vector3.Lerp(at[joint], home[joint], share);
    }

    /// <summary>Whether something is in its place, and then the way out of that.</summary>
    private bool IsHeld(Vector3 point, in (Vector3 Left, Vector3 Right) ways, out Vector3 way)
    {
        var (start, isHeld) = (point, false);
        foreach (ref readonly var solid in solids.AsSpan())
        {
            var off = point - solid.From;
            var share = Math.Clamp(Vector3.Dot(off, solid.Along) * solid.PerLength, 0, 1);
            var away = off - solid.Along * share;
            var (limit, distance) = (solid.Start + solid.Taper * share, away.LengthSquared());
            if (solid.Thigh >= 0)
            {
                var outwards = solid.Thigh == 0 ? ways.Left : ways.Right;
                var height = Vector3.Dot(away, outwards);
                if (height <= 0)
                {
                    var aside = distance - height * height;
                    if (aside >= limit * limit)
                        continue;
                    point += outwards * (MathF.Sqrt(limit * limit - aside) - height);
                    isHeld = true;
                    continue;
                }
            }
            if (distance >= limit * limit || distance < 1e-8f)
                continue;
            point += away * (limit / MathF.Sqrt(distance) - 1);
            isHeld = true;
        }
        way = point - start;
        return isHeld;
    }
}
