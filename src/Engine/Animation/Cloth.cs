using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>Bones in a row that hang, swing and blow: scarf tails, long hair, coat panels.</summary>
/// <param name="Parent">The bone on which it hangs.</param>
/// <param name="FirstBone">The chain's own bones follow this one without a gap.</param>
/// <param name="Rest">Joints in the bind pose, one more than bones.</param>
/// <param name="Stiffness">Pull towards the rest shape: high values keep volume, low ones flutter.</param>
/// <param name="Outwards">Away from the body. Collisions push cloth this way, so that a lifted leg carries it instead of cutting through.</param>
/// <param name="IsHair">Hair keeps clear of head and coat, cloth of hips and legs.</param>
/// <param name="JoinsNext">One cloth spans this chain and the next one: what lies between them keeps out of the body too.</param>
public sealed record HangingChain(
    int Parent,
    int FirstBone,
    Vector3[] Rest,
    float Stiffness,
    float Gravity,
    float Wind,
    Vector3 Outwards,
    bool IsHair,
    bool JoinsNext = false
)
{
    public int Segments => Rest.Length - 1;

    /// <summary>Scarf tails and sashes fly freely; nothing of the body carries them.</summary>
    public bool IsRibbon => !IsHair && Outwards == default;

    /// <summary>What hangs from the upper body lies on the coat, as hair does, and not under it.</summary>
    internal bool IsStoppedBy(in BodyCapsule part) =>
        IsHair ? part.StopsHair : part.StopsCloth || !IsRibbon && part.StopsHair && part.To == Parent;
}

/// <summary>A limb under a cloth: its way at rest, how much of the cloth's turn is its own, and how far it turns before it touches.</summary>
internal readonly record struct Carrier(int From, int To, Vector3 Rest, float Share, float Free);

/// <summary>A part of the body that chains keep out of, between two bones.</summary>
/// <param name="Radius">With the room in which cloth moves.</param>
/// <param name="Thickness">Of flesh and trousers alone, at both ends: for cloth that lies on them.</param>
public readonly record struct BodyCapsule(int From, int To, float Radius, bool StopsHair, bool StopsCloth, Vector2 Thickness = default);

/// <summary>
/// Moves all chains of a figure: inertia, gravity, wind, a pull towards the rest shape, fixed lengths, no way into the body.
/// Works on world matrices alone, so still pictures and the running game share it.
/// </summary>
public sealed class ClothSimulation : IOwnedData
{
    private const float Rate = 60,
        Damping = .9f;
    private const int Passes = 2;

    /// <summary>How far neighbours in one cloth may leave their places against each other, as a share of their distance. Below 1 they cannot cross, and what lies is crowded.</summary>
    private const float Slack = .6f,
        LyingSlack = .15f;

    /// <summary>How much wider than at rest the lower edge of a skirt may open.</summary>
    private const float MostFan = 1.3f;

    /// <summary>The part of a leg's, hip's or head's movement that skirt and hair make at once. The rest lets them swing.</summary>
    private const float Grasp = .8f;

    /// <summary>Metres by which hair may stay behind its head in one step. Beyond, a head that is jerked up would fling it over itself.</summary>
    private const float MostLag = .02f;

    /// <summary>How upright a body is from which its clothes keep their cut: 1 stands, 0 lies.</summary>
    private const float Leaning = .6f;

    /// <summary>Who bends forwards further than this lets the lower part of his cloth fall from his legs.</summary>
    private const float Bending = .3f;

    /// <summary>How steeply cloth may rise on its own, without a leg that lifts it: over somebody's back it would hide him.</summary>
    private const float Ceiling = -.25f;

    /// <summary>How much steeper its lower edge still falls in a storm, and how far waves run through it: a cape is no board.</summary>
    private const float Sag = .5f,
        Flutter = .14f;

    /// <summary>The same for ribbons, which the wind carries: somebody's scarf is not his periscope.</summary>
    private const float RibbonCeiling = .2f;

    /// <summary>Metres behind its bone at which a ribbon is tied at somebody's back.</summary>
    private const float Behind = .02f;

    /// <summary>Metres from the spine to where somebody's back ends.</summary>
    private const float HalfBack = .13f;

    /// <summary>Who is on his back as high above the ground as he would stand, flies. Between these shares of it his clothes begin to trail.</summary>
    private const float Low = .75f,
        High = .95f;

    /// <summary>How closely clothes follow whoever flies, and how far waves lift them.</summary>
    private const float Slipstream = .25f,
        Ripple = .045f;

    /// <summary>Radians by which an arm lifts a cape. From a steeper one it slides down.</summary>
    private const float MostRaised = .65f;

    /// <summary>How steeply cloth hangs down from a raised knee.</summary>
    private const float Drop = 2.4f;

    /// <summary>Who has his waist at less than these shares of its usual height begins to sit, and sits on the ground.</summary>
    private const float Stool = .5f,
        Floor = .4f;

    /// <summary>How much higher the waist of somebody may be who kneels on one knee: cloth lies on his other thigh as on that of one who sits.</summary>
    private const float Kneeling = .32f;

    /// <summary>How high a knee is above its hip, as a share of the thigh: of who crouches, and of both legs of who kneels on one.</summary>
    private const float Slanting = -.6f,
        Level = -.3f,
        Steep = -.85f;

    /// <summary>How closely cloth that lies follows whoever sits under it.</summary>
    private const float Weight = .3f;

    /// <summary>How much of a neighbour's lift a part of a cloth takes over.</summary>
    private const float Softness = .6f;

    /// <summary>Of the height at which a skirt hangs, the length that it may have; and how much of it folds can hide.</summary>
    private const float Roominess = .9f,
        LeastFold = .55f;

    /// <summary>From this wind on hair and ribbons fly as they were cut. In less of it they hang, and how far they then stand off.</summary>
    private const float Airy = 2,
        StandOff = .25f;

    /// <summary>Metres by which an elbow hangs below its shoulder, if hair is to lie on the arm.</summary>
    private const float RaisedFrom = .04f;

    /// <summary>Winds between these turn ribbons from their own way to that of the wind.</summary>
    private const float Breeze = 4,
        Storm = 24;

    /// <summary>
    /// What a link may turn beyond its shape at rest: against the link before it, and the first one against the body.
    /// A ribbon as a whole never curls further than into a hook.
    /// </summary>
    internal const float MostBend = 42 * MathF.PI / 180;

    private const float MostCurl = 130 * MathF.PI / 180,
        MostLift = 45 * MathF.PI / 180,
        MostHairLift = 55 * MathF.PI / 180;

    // Arrays: the innermost loop would make an enumerator for each joint.
    private readonly HangingChain[] chains;
    private readonly BodyCapsule[] body;
    private readonly LyingCloth lying;
    private readonly Matrix4x4[] parentInverse,
        parents;
    private readonly Vector3[][] now,
        before,
        home,
        lastHome,
        lifted;
    private readonly float[] flying,
        seated,
        lengths;
    private readonly (float Cos, float Sin)[][] bends;
    private readonly float[][] gaps;
    private readonly bool[] areArms,
        areBehind,
        areFlags;
    private readonly (int Pair, float Share)[] fromMiddle;
    private readonly Carrier[][] carriers,
        arms;
    private float time,
        lastStep = 1 / Rate;
    private bool isSettled;

    public ClothSimulation(Skeleton skeleton, IReadOnlyList<HangingChain> chains, IReadOnlyList<BodyCapsule> body)
    {
        (this.chains, this.body) = ([.. chains], [.. body]);
        areArms = [.. body.Select(b => b.StopsHair && IsLimb(b))];
        areBehind = [.. chains.Select(c => c.IsRibbon && c.Rest[0].Z < skeleton.Bind[c.Parent].Translation.Z - Behind)];
        areFlags = [.. chains.Select(c => c.IsRibbon && MathF.Abs(c.Rest[0].X - skeleton.Bind[c.Parent].Translation.X) > HalfBack)];
        parentInverse = [.. chains.Select(c => Matrix4x4.Invert(skeleton.Bind[c.Parent], out var inverse) ? inverse : Matrix4x4.Identity)];
        parents = new Matrix4x4[chains.Count];
        (flying, seated) = (new float[chains.Count], new float[chains.Count]);
        now = [.. chains.Select(c => new Vector3[c.Rest.Length])];
        before = [.. chains.Select(c => new Vector3[c.Rest.Length])];
        home = [.. chains.Select(c => new Vector3[c.Rest.Length])];
        lastHome = [.. chains.Select(c => new Vector3[c.Rest.Length])];
        lifted = [.. chains.Select(c => new Vector3[c.Rest.Length])];
        lengths = [.. chains.Select(c => c.Rest.Zip(c.Rest.Skip(1), Vector3.Distance).Sum())];
        fromMiddle = [.. FromMiddle(chains)];
        gaps = [.. chains.Select((c, i) => c.JoinsNext ? [.. c.Rest.Zip(chains[i + 1].Rest, Vector3.Distance)] : (float[])[])];
        carriers = [.. chains.Select(chain => CarriersOf(chain, LegsUnder(chain), skeleton).ToArray())];
        arms = [.. chains.Select(chain => CarriersOf(chain, ArmsUnder(chain), skeleton).ToArray())];
        lying = new(this.chains, [.. body.Where(static part => part.StopsCloth && part.Thickness.X > 0)], carriers, gaps, fromMiddle);
        bends =
        [
            .. chains.Select(c =>
                Enumerable.Range(0, c.Rest.Length).Select(i => MathF.SinCos(MostTurn(c, i))).Select(turn => (turn.Cos, turn.Sin)).ToArray()
            ),
        ];

        IEnumerable<BodyCapsule> LegsUnder(HangingChain skirt) =>
            body.Where(part => part.StopsCloth && skeleton.Parents[part.From] == skirt.Parent);

        IEnumerable<BodyCapsule> ArmsUnder(HangingChain cape) =>
            body.Where(part =>
                part.StopsHair && skeleton.Parents[part.From] is > 0 and var shoulder && skeleton.Parents[shoulder] == cape.Parent
            );

        bool IsLimb(BodyCapsule part) => part.From != part.To && MathF.Abs(skeleton.Bind[part.From].Translation.X) > .01f;
    }

    /// <summary>Neighbours in each cloth, from its middle to both edges, and which of the two gives way: the outer one.</summary>
    private static IEnumerable<(int Pair, float Share)> FromMiddle(IReadOnlyList<HangingChain> chains)
    {
        for (var first = 0; first < chains.Count; first++)
        {
            var last = first;
            while (chains[last].JoinsNext)
                last++;
            var middle = (first + last) / 2;
            for (var i = middle; i < last; i++)
                yield return (i, 0);
            for (var i = middle - 1; i >= first; i--)
                yield return (i, 1);
            first = last;
        }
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

    private static float MostTurn(HangingChain chain, int joint)
    {
        if (joint < 2)
            return chain.IsHair ? MostHairLift : MostLift;
        var rest = chain.Rest;
        var (last, link) = (Vector3.Normalize(rest[joint - 1] - rest[joint - 2]), Vector3.Normalize(rest[joint] - rest[joint - 1]));
        var most = chain.IsRibbon ? MostCurl / (chain.Segments - 1) : MostBend;
        return MathF.Acos(Math.Clamp(Vector3.Dot(last, link), -1, 1)) + most;
    }

    /// <summary>Where hair and ribbons fly, whatever their own way is: somebody may stand on the other side. None without a length.</summary>
    public Vector3 Lee { get; set; }

    /// <summary>Everything takes its rest shape at the next step: after a jump to another place.</summary>
    public void Reset() => isSettled = false;

    /// <summary>Reads the world matrices of the body's bones and writes those of the chains' bones.</summary>
    public void Step(Matrix4x4[] world, float seconds, Vector3 wind)
    {
        time += seconds;
        var calm = 1 - Math.Clamp(wind.Length() / Airy, 0, 1);
        for (var i = 0; i < chains.Length; i++)
        {
            parents[i] = parentInverse[i] * world[chains[i].Parent];
            var rest = chains[i].Rest;
            home[i].CopyTo(lastHome[i], 0);
            for (var joint = 0; joint < rest.Length; joint++)
                home[i][joint] = Vector3.Transform(rest[joint], parents[i]);
            if (chains[i].IsHair)
                Hang(home[i], parents[i], 1 - chains[i].Stiffness);
            if (chains[i].IsRibbon)
                Fly(home[i], parents[i], wind);
            // Ribbons lie flat on their wearer's back.
            if (calm > 0 && chains[i].IsRibbon && !areFlags[i])
                TurnTo(home[i], Vector3.TransformNormal(-Vector3.UnitZ, parents[i]), calm);
            if (calm > 0 && (chains[i].IsHair || chains[i].IsRibbon))
                Droop(home[i], calm * (1 - chains[i].Stiffness));
            if (Lee != default && (chains[i].IsHair || chains[i].IsRibbon && !areFlags[i]))
                TurnTo(home[i], Lee, Slant(home[i]));
            if (areBehind[i])
                LieOnBack(home[i], parents[i]);
            foreach (var carrier in carriers[i])
                Carry(i, carrier, world);
            foreach (var arm in arms[i])
                Carry(i, arm, world, MostRaised);
            Sink(i, world[0].Translation.Y);
        }
        Drape(world[0].Translation.Y, Kneeling * OneThighIsLevel(world));
        lying.Settle(home, seated, parents, world);
        for (var i = 0; i < chains.Length; i++)
        {
            if (!isSettled)
            {
                home[i].CopyTo(now[i], 0);
                home[i].CopyTo(before[i], 0);
            }
            if (isSettled && (chains[i].IsHair || carriers[i].Length > 0))
                TurnAlong(i);
            Move(i, seconds, wind);
        }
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
        foreach (var (pair, share) in fromMiddle)
            KeepTogether(pair, share);
        for (var i = 0; i < chains.Length; i++)
            WriteBones(i, parents[i], world);
        isSettled = true;
        if (seconds > 0)
            lastStep = seconds;
    }

    /// <summary>
    /// A lifted thigh takes the cloth in front of it along, and leaves that behind it alone. So a skirt always hangs about the legs,
    /// also when somebody lies or flies, and never needs to turn far from its place. It moves straight outwards, so neighbours
    /// cannot cross.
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

    /// <summary>
    /// Hair grows with the head and hangs down from there, however that is turned: the softer it is, and the nearer to its end.
    /// </summary>
    private static void Hang(Vector3[] at, in Matrix4x4 parent, float softness)
    {
        var (upright, last) = (Upright(parent), at[0]);
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            last = at[i];
            var share = softness * i / (at.Length - 1);
            at[i] = at[i - 1] + Vector3.Transform(link, Quaternion.Slerp(Quaternion.Identity, upright, share));
        }
    }

    /// <summary>The shortest turn after which somebody would stand.</summary>
    private static Quaternion Upright(in Matrix4x4 parent)
    {
        var up = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, parent));
        var axis = Vector3.Cross(up, Vector3.UnitY);
        return axis.LengthSquared() > 1e-6f
            ? Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Atan2(axis.Length(), up.Y))
            : Quaternion.Identity;
    }

    /// <summary>Ribbons turn with their wearer, but never tip over when he bends. A strong wind takes them to its own side.</summary>
    private static void Fly(Vector3[] at, in Matrix4x4 parent, Vector3 wind)
    {
        Turn(at, Upright(parent));
        var share = Math.Clamp((wind.Length() - Breeze) / (Storm - Breeze), 0, 1);
        if (share > 0)
            TurnTo(at, wind, share);
    }

    /// <summary>What flew in the wind falls down from where it is tied.</summary>
    private static void Droop(Vector3[] at, float share)
    {
        var aside = (at[^1] - at[0]) with { Y = 0 };
        var down = Vector3.Normalize(aside * (StandOff / MathF.Max(aside.Length(), 1e-5f)) - Vector3.UnitY);
        var last = at[0];
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            var length = link.Length();
            last = at[i];
            // The first link leaves its knot as it did.
            at[i] = at[i - 1] + Vector3.Normalize(Vector3.Lerp(link / length, down, i == 1 ? share / 2 : share)) * length;
        }
    }

    /// <summary>What is tied at somebody's back stays behind him. Straight down from a bent neck it would fall through his chest.</summary>
    private static void LieOnBack(Vector3[] at, in Matrix4x4 parent)
    {
        var (back, most, last) = (BackOf(parent), MostForwards(parent), at[0]);
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            var length = link.Length();
            last = at[i];
            var way = link / length;
            at[i] = at[i - 1] + (IsOverBack(at[i - 1], parent) ? Backwards(way, back, most) : way) * length;
        }
    }

    /// <summary>Beyond his flanks it falls past them.</summary>
    private static bool IsOverBack(Vector3 at, in Matrix4x4 parent) =>
        MathF.Abs(Vector3.Dot(at - parent.Translation, Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitX, parent)))) < HalfBack;

    private static Vector3 BackOf(in Matrix4x4 parent) => Vector3.Normalize(Vector3.TransformNormal(-Vector3.UnitZ, parent));

    /// <summary>Beside somebody who lies, it falls to the ground.</summary>
    private static float MostForwards(in Matrix4x4 parent) => Math.Clamp(2 * Lying(parent) - 1, 0, 1);

    /// <summary>The same way, no further to the front of the body than so.</summary>
    private static Vector3 Backwards(Vector3 way, Vector3 back, float most)
    {
        var forwards = -Vector3.Dot(way, back);
        if (forwards <= most)
            return way;
        // Also what points straight forwards has a way out.
        var aside = way + back * (forwards + .01f);
        return Vector3.Normalize(aside * (MathF.Sqrt(1 - most * most) / aside.Length()) - back * most);
    }

    private static void TurnTo(Vector3[] at, Vector3 wind, float share)
    {
        var way = at[^1] - at[0];
        var aside = MathF.Atan2(way.Z * wind.X - way.X * wind.Z, way.X * wind.X + way.Z * wind.Z);
        Turn(at, Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside * share));
    }

    /// <summary>From 0 for what hangs straight down to 1 for what flies.</summary>
    private static float Slant(Vector3[] at)
    {
        var way = at[^1] - at[0];
        return new Vector2(way.X, way.Z).Length() / MathF.Max(way.Length(), 1e-5f);
    }

    private static void Turn(Vector3[] at, Quaternion turn)
    {
        for (var i = 1; i < at.Length; i++)
            at[i] = at[0] + Vector3.Transform(at[i] - at[0], turn);
    }

    /// <summary>Cloth of somebody who bends falls from his legs, and of somebody who lies onto them and to the ground. In flight it trails.</summary>
    private void Sink(int index, float ground)
    {
        if (chains[index].IsHair || chains[index].IsRibbon)
            return;
        var (at, parent) = (home[index], parents[index]);
        var height = (at[0].Y - ground) / (chains[index].Rest[0].Y * ScaleOf(parent));
        var onBack = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, parent)).Y;
        // A chest is bent back by every blow. Its cape hangs straight down then: along the back it would fall through hips and skirt.
        var isCape = carriers[index].Length == 0;
        flying[index] = Math.Clamp((onBack - (isCape ? .75f : .4f)) * 4, 0, 1) * Math.Clamp((height - Low) / (High - Low), 0, 1);
        var lying = Lying(parent) * (1 - flying[index]);
        if (isCape && onBack > 0)
        {
            var hanging = Math.Clamp(onBack * 3, 0, 1) * (1 - flying[index]) * (1 - lying);
            Turn(at, Quaternion.Slerp(Quaternion.Identity, Upright(parent), hanging));
        }
        var bending = Math.Clamp((-onBack - Bending) / Bending, 0, 1);
        if (lying > 0 || bending > 0)
            Fall(at, lying * (1 + OnTop(index)), bending);
        if (flying[index] > 0)
            Trail(index);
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
            var (scale, height) = (ScaleOf(parent), at[0].Y - ground);
            var room = Math.Clamp(height * Roominess / (lengths[i] * scale), LeastFold, 1);
            // Whoever lies has his coat under him, at its full length; an apron slips down his thighs into his lap.
            var under = Lying(parent) * (1 - OnTop(i));
            var fold = float.Lerp(room, 1, MathF.Max(under, flying[i]));
            // Nobody sits who lies on his belly.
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

    /// <summary>From 0 to 1 for who has one thigh level and his weight on the other leg.</summary>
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

    /// <summary>From 0 for cloth beside or under the body to 1 for what lies on it.</summary>
    private float OnTop(int index) =>
        Math.Clamp(Vector3.TransformNormal(chains[index].Outwards, parents[index]).Y / ScaleOf(parents[index]), 0, 1);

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
        var behind = Vector3.Normalize(legs + new Vector3(0, -.2f, 0) * ScaleOf(parent));
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - last;
            var length = link.Length();
            last = at[i];
            // Its lower edge beats most: a cloth that flies evenly is a board.
            var wave = Vector3.UnitY * (Ripple * i * i * MathF.Sin(time * 16 - i * 1.5f + index * .5f));
            at[i] = at[i - 1] + Vector3.Normalize(link / length + (behind * 2 + wave) * share) * length;
        }
    }

    /// <summary>From 0 for who stands or bends to 1.</summary>
    private static float Lying(in Matrix4x4 parent) =>
        Math.Clamp((Leaning - Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, parent)).Y) / Leaning, 0, 1);

    /// <summary>Whoever is thrown on his back takes his skirt along, and his hair: left behind, it would stand up when he does.</summary>
    private void TurnAlong(int index)
    {
        var (at, old, rest) = (now[index], before[index], home[index]);
        var mostLag = chains[index].IsHair ? MostLag * ScaleOf(parents[index]) : float.MaxValue;
        for (var i = 1; i < at.Length; i++)
        {
            var step = rest[i] - lastHome[index][i];
            var lag = step * (1 - Grasp);
            var way = step - lag * MathF.Min(1, mostLag / MathF.Max(lag.Length(), 1e-5f));
            at[i] += way;
            old[i] += way;
        }
    }

    private void Move(int index, float seconds, Vector3 wind)
    {
        var (chain, at, old, rest) = (chains[index], now[index], before[index], home[index]);
        var frames = seconds * Rate;
        var keep = MathF.Pow(Damping, frames) * seconds / lastStep;
        // Ribbons fly along their own way. A wind against it would blow them into a knot on their wearer's back.
        var breeze = chain.IsRibbon ? Vector3.Normalize(rest[^1] - rest[0]) * wind.Length() : wind;
        at[0] = rest[0];
        for (var i = 1; i < at.Length; i++)
        {
            var velocity = (at[i] - old[i]) * keep;
            old[i] = at[i];
            var force = new Vector3(0, -9.8f * chain.Gravity * (1 - flying[index]), 0) + WindAt(i, breeze) * chain.Wind;
            // What lies has fallen already.
            force *= 1 - seated[index];
            var stiffness = MathF.Max(
                chain.Stiffness * (1 - .6f * i / at.Length),
                MathF.Max(Slipstream * flying[index], Weight * seated[index])
            );
            var pull = 1 - MathF.Pow(1 - stiffness, frames);
            at[i] += velocity + force * seconds * seconds;
            at[i] += (rest[i] - at[i]) * pull;
        }
    }

    /// <summary>Links keep their length and do not fold; the body and the ground are in their way.</summary>
    private void Hold(int index, Matrix4x4[] world, bool isFree = false)
    {
        var (chain, at, rest, turns, parent) = (chains[index], now[index], home[index], bends[index], parents[index]);
        // On a leg that lies, cloth may slide off to both sides.
        var outwards = Vector3.TransformNormal(chain.Outwards, parent) * (1 - Lying(parent));
        var scale = ScaleOf(parent);
        var ground = world[0].Translation.Y + .02f * scale;
        var last = Vector3.Normalize(rest[1] - rest[0]);
        var hangs = !chain.IsHair && !chain.IsRibbon && Lying(parent) <= 0;
        var (back, mostForwards) = (BackOf(parent), MostForwards(parent));
        for (var i = 1; i < at.Length; i++)
        {
            var link = at[i] - at[i - 1];
            var way = link / MathF.Max(link.Length(), 1e-5f);
            var still = rest[i] - rest[i - 1];
            var length = still.Length();
            way = Within(way, last, turns[i]);
            if (areBehind[index] && IsOverBack(at[i - 1], parent))
                way = Backwards(way, back, mostForwards);
            if (hangs || chain.IsRibbon)
                way = Below(way, MathF.Max(still.Y / length, hangs ? CeilingAt(index, i) : RibbonCeiling));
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
        carriers[index].Length > 0
            ? Ceiling
            : Ceiling - Sag * (joint - 1) / chains[index].Segments + Flutter * MathF.Sin(time * 11 - joint * 1.3f + index * .4f);

    internal static float ScaleOf(in Matrix4x4 place) => new Vector3(place.M11, place.M12, place.M13).Length();

    internal static Vector3 Within(Vector3 way, Vector3 last, (float Cos, float Sin) most)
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

    /// <summary>Cloth neither tears nor crosses itself: neighbours take each other along.</summary>
    private void KeepTogether(int index, float share = .5f)
    {
        var (left, right, leftHome, rightHome, scale) = (now[index], now[index + 1], home[index], home[index + 1], ScaleOf(parents[index]));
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
        var scale = ScaleOf(parent);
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

    /// <summary>Gusts, and waves that run along the cloth.</summary>
    private Vector3 WindAt(int joint, Vector3 wind)
    {
        var gust = .75f + .25f * MathF.Sin(time * 5 - joint * .9f);
        var across = new Vector3(0, MathF.Sin(time * 9 - joint * 1.25f), .5f * MathF.Cos(time * 7 - joint)) * .55f * wind.Length();
        return wind * gust + across;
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

/// <summary>Lets a figure's hair and cloth hang and blow while it moves.</summary>
public sealed class ClothMotion(
    Transform[] bones,
    ClothSimulation simulation,
    IReadOnlyList<HangingChain> chains,
    IReadOnlyList<BodyCapsule> body
) : Component
{
    private const float LongestStep = 1 / 40f,
        Jump = 1.5f;

    private static readonly Vector3 breeze = new(2, 0, 0);

    private readonly Matrix4x4[] world = new Matrix4x4[bones.Length];
    private readonly int[] read =
    [
        .. chains.Select(c => c.Parent).Append(0).Concat(body.SelectMany(b => (int[])[b.From, b.To])).Distinct(),
    ];
    private Vector3 last;

    /// <summary>What blows here beside the weather, in metres per second².</summary>
    public Vector3 Wind { get; set; }

    /// <inheritdoc cref="ClothSimulation.Lee"/>
    public Vector3 Lee
    {
        get => simulation.Lee;
        set => simulation.Lee = value;
    }

    /// <inheritdoc cref="ClothSimulation.Reset"/>
    public void Reset() => simulation.Reset();

    /// <summary>Which clock drives it; the scaled game time when null.</summary>
    public Func<float>? DeltaTime { get; set; }

    protected internal override void OnLateUpdate()
    {
        foreach (var bone in read)
            world[bone] = bones[bone].WorldMatrix;
        var place = Transform.Position;
        // A figure that appears elsewhere does not drag its scarf across the stage.
        if ((place - last).LengthSquared() > Jump * Jump)
            simulation.Reset();
        last = place;

        var seconds = Math.Min(DeltaTime?.Invoke() ?? World.Clock.Delta, .1f);
        var steps = Math.Max(1, (int)MathF.Ceiling(seconds / LongestStep));
        var wind = Wind + breeze * Weather.Of(World).Wind;
        for (var i = 0; i < steps; i++)
            simulation.Step(world, seconds / steps, wind);
        for (var c = 0; c < chains.Count; c++)
        for (var (i, chain) = (0, chains[c]); i < chain.Segments; i++)
            bones[chain.FirstBone + i].SetWorldMatrix(world[chain.FirstBone + i]);
    }
}
