using System.Collections.Concurrent;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Data.Player;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Tests;

/// <summary>Plays every movement of every fighter, and measures hanging cloth at each step.</summary>
public sealed class ClothTests
{
    /// <summary>Also the hero in all outfits and forms.</summary>
    private static readonly FighterDesign[] everybody =
    [
        .. Roster.All,
        .. from hero in Roster.Forms.Prepend(Roster.All[0])
        from clothes in hero.Wardrobe
        where clothes.Costume > HeroLook.Usual && clothes.Accessory == HeroLook.Usual
        select hero.In(clothes),
    ];

    private const float MostStretch = 2.4f;

    /// <summary>How far a skirt may swing from where it hangs or from the nearer thigh. Beyond, it stands up in spikes.</summary>
    private const float MostSwing = 110;

    /// <summary>Metres above the ground.</summary>
    private const float Trodden = .08f;

    /// <summary>Height of the hips in leg lengths below which a body crouches.</summary>
    private const float Crouched = .75f;

    /// <summary>Degrees.</summary>
    private const float MostCorner = 40;

    /// <summary>Of a ribbon's length, between its ends.</summary>
    private const float LeastReach = .3f;

    /// <summary>Seconds that cloth has to come to rest.</summary>
    private const float Settling = .5f;

    /// <summary>From all sides.</summary>
    private static readonly Vector3[] weather = [new(2, 0, 0), new(-2, 0, 0), new(0, 0, 2), new(0, 0, -2)];

    /// <summary>Clears the view for a camera next to a standing fighter.</summary>
    private static readonly Vector3 sideWind = new(-32, 0, -25);

    /// <summary>Metres in a second.</summary>
    private const float Flight = 9;

    /// <summary>Metres in a second, on the way into the opponent.</summary>
    private const float Charge = 25;

    /// <summary>Of its length: a coat's back may trail behind a fast fighter, but not turn up over them.</summary>
    private const float MostRise = .1f;

    /// <summary>Of its length: scarves that fly in the wind may point upwards a little.</summary>
    private const float MostFlutter = .35f;

    /// <summary>Of its length: hair of an upright body may swing a little above the way in which it grows.</summary>
    private const float MostHat = 1.2f;

    [Fact]
    public void ClothNeitherTearsNorCrossesAndHairNeverFolds()
    {
        var faults = new ConcurrentDictionary<string, string>();
        var people = everybody.Concat(Roster.Giants).Append(Roster.StrawSam).AsParallel().Select(People.Of).ToArray();
        Parallel.ForEach(
            people.SelectMany(fighter =>
                MotionLibrary.For(fighter.Design.Temper) is var all
                    ? all.Append(Beating(all))
                        .Append(Rushing(all))
                        .Select(motion =>
                            (
                                fighter,
                                motion,
                                motion.Name is "Idle" or nameof(Rushing) ? sideWind : weather[motion.Name.Length % weather.Length]
                            )
                        )
                    : []
            ),
            scene =>
            {
                var (fighter, motion, wind) = scene;
                var (chains, world) = (fighter.Model.Chains, new Matrix4x4[fighter.Model.Skeleton.Count]);
                var cloth = new ClothSimulation(fighter.Model.Skeleton, chains, fighter.Model.Body);
                var way = 0f;
                for (var step = -10; step <= (motion.Length + Settling) * 60; step++)
                {
                    var time = Math.Max(0, step) / 60f;
                    var pose = motion.At(time);
                    fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, pose, out var hips), hips, world);
                    if (motion.Name == nameof(Beating))
                        for (var i = 0; i < Rig.Count; i++)
                            world[i] *= Matrix4x4.CreateTranslation(0, 0, -Flight * time);
                    if (motion.Name == nameof(Rushing))
                        for (var i = 0; i < Rig.Count; i++)
                            world[i] *= Matrix4x4.CreateTranslation(0, 0, way);
                    // Bodies that lean forwards are on their way.
                    if (step >= 0 && pose.Pelvis.X > 30)
                        way += Charge / 60;
                    cloth.Step(world, 1 / 60f, wind);
                    for (var i = 0; i < chains.Count; i++)
                    {
                        var fault =
                            chains[i].IsRibbon && Reach(chains[i], world) is var reach and < LeastReach ? $"is a knot of {reach:0.00}"
                            : chains[i].Parent == Rig.Chest && Upturn(world, chains[i]) is var upturn and > 0
                                ? $"stands up behind the head by {upturn:0.00}"
                            : chains[i].IsHair && wind != sideWind && Hat(world, chains[i]) is var hat and > MostHat
                                ? $"stands on the head like a hat by {hat:0.00}"
                            : chains[i].IsHair || chains[i].IsRibbon ? Folded(chains[i], world)
                            : chains[i].Parent == Rig.Pelvis && Swing(fighter, world, chains[i]) is var swing and > MostSwing
                                ? $"stands up by {swing:0} degrees"
                            : chains[i].Parent == Rig.Pelvis && Rise(world, chains[i]) is var rise and > MostRise
                                ? $"is turned up over the back by {rise:0.00}"
                            : chains[i].JoinsNext ? Torn(fighter, world, i)
                            : "";
                        if (fault != "")
                            faults.TryAdd($"{fighter} {motion.Name}", $"chain {i} {fault} at {time:0.00} s");
                    }
                }
            }
        );
        Assert.True(faults.IsEmpty, string.Join("\n", faults.Take(40).Select(f => $"{f.Key}: {f.Value}")));
    }

    /// <summary>Wren's ponytail stays out of her neighbours' faces.</summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void LongHairFliesAwayFromTheNeighbour(int side)
    {
        var fighter = People.Of(Roster.Get("Wren"));
        var (chains, world) = (fighter.Model.Chains, new Matrix4x4[fighter.Model.Skeleton.Count]);
        var cloth = new ClothSimulation(fighter.Model.Skeleton, chains, fighter.Model.Body) { Lee = new(side, 0, -.5f) };
        var idle = MotionLibrary.For(fighter.Design.Temper).First(static motion => motion.Name == "HomeIdle");
        fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, idle.At(0), out var hips), hips, world);
        for (var step = 0; step < 90; step++)
            cloth.Step(world, 1 / 60f, weather[0]);
        var tail = chains.Where(static chain => chain.IsHair).MaxBy(static chain => Vector3.Distance(chain.Rest[0], chain.Rest[^1]))!;
        var way = world[tail.FirstBone + tail.Segments - 1].Translation - world[tail.FirstBone].Translation;
        Assert.True(way.X * side > .1f, $"it flies {way}");
    }

    /// <summary>Over bent knees a hem is round. It doesn't end in corners next to the body, like a board.</summary>
    [Fact]
    public void SkirtsFoldOverBentKnees()
    {
        var faults = new ConcurrentBag<string>();
        Parallel.ForEach(
            everybody,
            design =>
            {
                var fighter = People.Of(design);
                var (chains, world) = (fighter.Model.Chains, new Matrix4x4[fighter.Model.Skeleton.Count]);
                foreach (
                    var motion in MotionLibrary.For(design.Temper).Where(static m => m.Name is "ChangeIn" or "HomeCheer" or "DemoStart")
                )
                {
                    var cloth = new ClothSimulation(fighter.Model.Skeleton, chains, fighter.Model.Body);
                    for (var step = -10; step <= motion.Length * 60; step++)
                    {
                        fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, motion.At(Math.Max(0, step) / 60f), out var hips), hips, world);
                        cloth.Step(world, 1 / 60f, weather[0]);
                        if (world[Rig.Pelvis].Translation.Y > Crouched * fighter.Rig.LegLength || world[Rig.Pelvis].M22 < .6f)
                            continue;
                        for (var i = 0; i < chains.Count; i++)
                            if (
                                chains[i].Parent == Rig.Pelvis
                                && chains[i].JoinsNext
                                && Corner(world, chains, i) is var corner and > MostCorner
                            )
                                faults.Add(
                                    $"{fighter} {motion.Name}: the hem has a corner of {corner:0} degrees at chain {i}, {step / 60f:0.00} s"
                                );
                    }
                }
            }
        );
        Assert.True(faults.IsEmpty, string.Join("\n", faults.Take(20)));
    }

    /// <summary>
    /// A small movement of the legs may change the whole bed of a coat on the ground. It slides there, and seldom moves far from one
    /// picture to the next.
    /// </summary>
    [Fact]
    public void ClothOnTheGroundDoesNotJump()
    {
        const float Jump = .1f;
        const int MostJumps = 90;
        var jumps = 0;
        Parallel.ForEach(
            from design in Roster.All
            from motion in MotionLibrary.For(design.Temper)
            where motion.Name is "DemoLose" or "DieWavesFlag" or "DiePouts" or "GetUp"
            select (People.Of(design), motion),
            scene =>
            {
                var (fighter, motion) = scene;
                var (chains, world) = (fighter.Model.Chains, new Matrix4x4[fighter.Model.Skeleton.Count]);
                var cloth = new ClothSimulation(fighter.Model.Skeleton, chains, fighter.Model.Body);
                int[] hems =
                [
                    .. chains
                        .Where(static chain => chain.Parent == Rig.Pelvis && chain is { IsHair: false, IsRibbon: false })
                        .Select(static chain => chain.FirstBone + chain.Segments - 1),
                ];
                var before = new Vector3[hems.Length];
                for (var step = 0; step <= motion.Length * 60; step++)
                {
                    fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, motion.At(step / 60f), out var hips), hips, world);
                    cloth.Step(world, 1 / 60f, weather[0]);
                    Matrix4x4.Invert(world[Rig.Pelvis], out var toHips);
                    Vector3[] now = [.. hems.Select(hem => Vector3.Transform(world[hem].Translation, toHips))];
                    if (step > 0 && now.Zip(before).Any(static hem => Vector3.Distance(hem.First, hem.Second) > Jump))
                        Interlocked.Increment(ref jumps);
                    before = now;
                }
            }
        );
        Assert.InRange(jumps, 0, MostJumps);
    }

    /// <summary>
    /// A cape falls over and lies beside its wearer without slipping through under the body, and doesn't turn up over a bent back. After
    /// both it would have to jump back.
    /// </summary>
    [Theory]
    [InlineData("Toll")]
    [InlineData("WickerCaptain")]
    public void CapesDoNotJump(string name)
    {
        const float Jump = .2f;
        const int MostJumps = 8;
        var fighter = People.Of(Roster.All.Concat(Roster.Giants).First(design => design.Name == name));
        var (chains, world) = (fighter.Model.Chains, new Matrix4x4[fighter.Model.Skeleton.Count]);
        HangingChain[] cape = [.. chains.Where(static chain => chain.Parent == Rig.Chest && chain.JoinsNext)];
        var jumps = 0;
        foreach (var motion in MotionLibrary.For(fighter.Design.Temper).Where(static m => m.Name is "DamageBlow" or "Attack3" or "GetUp"))
        {
            var cloth = new ClothSimulation(fighter.Model.Skeleton, chains, fighter.Model.Body);
            var before = new Vector3[cape.Length];
            for (var step = 0; step <= motion.Length * 60; step++)
            {
                fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, motion.At(step / 60f), out var hips), hips, world);
                cloth.Step(world, 1 / 60f, weather[0]);
                Vector3[] now =
                [
                    .. cape.Select(chain => world[chain.FirstBone + chain.Segments - 1].Translation - world[chain.FirstBone].Translation),
                ];
                if (step > 0 && now.Zip(before).Any(static hem => Vector3.Distance(hem.First, hem.Second) > Jump))
                    jumps++;
                before = now;
            }
        }
        Assert.InRange(jumps, 0, MostJumps);
    }

    /// <summary>A fall is shown slowly: hair on which a body lies would whirl around the head there.</summary>
    [Fact]
    public void HairIsNoFasterInSlowMotion()
    {
        const int Slower = 8;
        var fighter = People.Of(Roster.Get("Sabeth"));
        var fall = MotionLibrary.For(fighter.Design.Temper).First(static motion => motion.Name == "BlownAway");
        Assert.InRange(Fastest(1 / 60f / Slower), 0, 1.5f * Fastest(1 / 60f));

        float Fastest(float seconds)
        {
            var (chains, world) = (fighter.Model.Chains, new Matrix4x4[fighter.Model.Skeleton.Count]);
            var (cloth, before, fastest) = (
                new ClothSimulation(fighter.Model.Skeleton, chains, fighter.Model.Body),
                new Vector3[chains.Count],
                0f
            );
            for (var time = 0f; time < fall.Length; time += seconds)
            {
                fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, fall.At(time), out var hips), hips, world);
                cloth.Step(world, seconds, default);
                Matrix4x4.Invert(world[Rig.Head], out var head);
                foreach (var (i, chain) in chains.Index().Where(static one => one.Item.IsHair))
                {
                    var tip = Vector3.Transform(world[chain.FirstBone + chain.Segments - 1].Translation, head);
                    if (time > 0)
                        fastest = MathF.Max(fastest, Vector3.Distance(tip, before[i]) / seconds);
                    before[i] = tip;
                }
            }
            return fastest;
        }
    }

    /// <summary>Where a jacket passes into a sleeve no edge of the cloth is free: it would gape as soon as the arm moves.</summary>
    [Fact]
    public void SleevesAreSewnToJackets() =>
        Assert.Empty(
            everybody.AsParallel().Select(People.Of).SelectMany(static fighter => FreeEdges(fighter).Select(edge => $"{fighter}: {edge}"))
        );

    /// <summary>Of the cloth around the shoulders. What lies on the skin is hidden by it.</summary>
    private static IEnumerable<(Vector3 From, Vector3 To)> FreeEdges(Fighter fighter)
    {
        const float Visible = .001f,
            SamePlace = 20_000;
        var (mesh, height) = (fighter.Model.Parts[(int)FigurePart.Body], fighter.Design.Proportions.Height);
        var (skin, shoulder) = (BodySolid.Make(fighter.Rig), fighter.Rig.BindPosition(Side.Left.Arm1));
        Vector3[] places = [.. mesh.Positions.Select(static at => Vector3.Round(at * SamePlace) / SamePlace)];
        var edges = Enumerable
            .Range(0, mesh.Indices.Length)
            .Select(i => (From: mesh.Indices[i], To: mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]))
            .ToLookup(edge => (places[edge.From], places[edge.To]), edge => mesh.Colors[edge.From] >> 24);
        return edges
            .Where(edge => edge.Contains((uint)Palette.Cloth))
            .Select(static edge => edge.Key)
            .Where(edge =>
                !edges.Contains((edge.Item2, edge.Item1))
                && Vector3.Distance(edge.Item1, edge.Item2) > Visible
                && (edge.Item1 + edge.Item2) / 2 is var middle
                && MathF.Abs(MathF.Abs(middle.X) - shoulder.X - .025f * height) < .025f * height
                && MathF.Abs(middle.Y + .04f * height - shoulder.Y) < .12f * height
                && skin.Distance(middle) > .005f * height
            );
    }

    /// <summary>Degrees by which a hem turns more sharply at a chain than its tailor wanted.</summary>
    private static float Corner(Matrix4x4[] world, IReadOnlyList<HangingChain> chains, int index)
    {
        if (index == 0 || !chains[index - 1].JoinsNext)
            return 0;
        return Turn(chain => world[chain.FirstBone + chain.Segments - 1].Translation) - Turn(static chain => chain.Rest[^2]);

        float Turn(Func<HangingChain, Vector3> hem)
        {
            var middle = hem(chains[index]);
            var (before, after) = (middle - hem(chains[index - 1]), hem(chains[index + 1]) - middle);
            return MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(before), Vector3.Normalize(after)), -1, 1)) * 180 / MathF.PI;
        }
    }

    /// <summary>Blow upon blow, also on a lying fighter, without a soft transition, while they fly back.</summary>
    private static Motion Beating(IReadOnlyList<Motion> all)
    {
        var keys = new List<Key>();
        foreach (
            var name in (string[])["DamageHF", "DamageBlow", "DamageHL", "DamageBlow", "DamageHR", "Die", "GetUp", "DamageBB", "FinishDie"]
        )
        {
            var start = keys.Count == 0 ? 0 : keys[^1].Time + .03f;
            keys.AddRange(all.First(motion => motion.Name == name).Keys.Select(key => key with { Time = key.Time + start }));
        }
        return new Motion(nameof(Beating), [.. keys]);
    }

    /// <summary>Into the opponent again and again, as plain taps do it.</summary>
    private static Motion Rushing(IReadOnlyList<Motion> all)
    {
        var keys = new List<Key>();
        foreach (var name in (string[])["FrontStep", "Attack1", "FrontStep", "Attack2", "FrontStep", "Attack3", "StrikeArts"])
        {
            var start = keys.Count == 0 ? 0 : keys[^1].Time + .05f;
            keys.AddRange(all.First(motion => motion.Name == name).Keys.Select(key => key with { Time = key.Time + start }));
        }
        return new Motion(nameof(Rushing), [.. keys]);
    }

    /// <summary>
    /// How high the end of a skirt's back is above its beginning, as a share of its length, while the body bends forwards. In a
    /// somersault it may.
    /// </summary>
    private static float Rise(Matrix4x4[] world, HangingChain chain)
    {
        var pelvis = world[Rig.Pelvis];
        if (chain.Outwards.Z > -.3f || pelvis.M23 < .3f || pelvis.M22 < 0)
            return 0;
        return Steepness(world, chain);
    }

    /// <summary>How much steeper than allowed a scarf rises behind a standing fighter. Sails are meant to stand.</summary>
    private static float Upturn(Matrix4x4[] world, HangingChain scarf)
    {
        var way = scarf.Rest[^2] - scarf.Rest[0];
        return world[Rig.Chest].M22 < .6f
            ? 0
            : Steepness(world, scarf) - MathF.Max(0, way.Y / way.Length()) - (scarf.IsRibbon ? MostFlutter : MostRise);
    }

    /// <summary>How much steeper hair rises than its own way, on an upright head.</summary>
    private static float Hat(Matrix4x4[] world, HangingChain hair)
    {
        var way = hair.Rest[^2] - hair.Rest[0];
        return world[Rig.Head].M22 < .8f ? 0 : Steepness(world, hair) - way.Y / way.Length();
    }

    private static float Steepness(Matrix4x4[] world, HangingChain chain)
    {
        var way = world[chain.FirstBone + chain.Segments - 1].Translation - world[chain.FirstBone].Translation;
        return way.Y / way.Length();
    }

    /// <summary>Joints of two neighbours: as far apart as the cloth allows, and on their own sides.</summary>
    private static string Torn(Fighter fighter, Matrix4x4[] world, int index)
    {
        var (left, right) = (fighter.Model.Chains[index], fighter.Model.Chains[index + 1]);
        Matrix4x4.Invert(fighter.Model.Skeleton.Bind[left.Parent], out var unbind);
        for (var i = 1; i < Math.Min(left.Segments, right.Segments); i++)
        {
            var (apart, rest) = (
                world[right.FirstBone + i].Translation - world[left.FirstBone + i].Translation,
                right.Rest[i] - left.Rest[i]
            );
            var stretch = apart.Length() / rest.Length();
            if (!(stretch < MostStretch))
                return $"is stretched to {stretch:0.0}";
            if (Vector3.Dot(apart, Vector3.TransformNormal(rest, unbind * world[left.Parent])) <= 0)
                return "crosses its neighbour";
        }
        return "";
    }

    /// <summary>Degrees between a skirt's way down and the nearest of what it hangs along: the hips and both thighs.</summary>
    private static float Swing(Fighter fighter, Matrix4x4[] world, HangingChain chain)
    {
        Matrix4x4.Invert(fighter.Model.Skeleton.Bind[chain.Parent], out var unbind);
        var end = world[chain.FirstBone + chain.Segments - 1].Translation;
        // A body lies on it, whichever way it points; and in a somersault it falls towards the head.
        if (end.Y < Trodden || world[Rig.Pelvis].M22 < 0)
            return 0;
        var way = Vector3.Normalize(end - world[chain.FirstBone].Translation);
        return Side
            .Both.Select(side => world[side.Leg2].Translation - world[side.Leg1].Translation)
            .Append(Vector3.TransformNormal(chain.Rest[^2] - chain.Rest[0], unbind * world[chain.Parent]))
            .Min(along => MathF.Acos(Math.Clamp(Vector3.Dot(way, Vector3.Normalize(along)), -1, 1)) * 180 / MathF.PI);
    }

    private static float Reach(HangingChain ribbon, Matrix4x4[] world)
    {
        var ends = world[ribbon.FirstBone + ribbon.Segments - 1].Translation - world[ribbon.FirstBone].Translation;
        return ends.Length() / ribbon.Rest.Zip(ribbon.Rest.Skip(1), Vector3.Distance).SkipLast(1).Sum();
    }

    private static string Folded(HangingChain hair, Matrix4x4[] world)
    {
        for (var i = 2; i < hair.Segments; i++)
        {
            Vector3 Joint(int joint) => world[hair.FirstBone + joint].Translation;
            var (last, link) = (Vector3.Normalize(Joint(i - 1) - Joint(i - 2)), Vector3.Normalize(Joint(i) - Joint(i - 1)));
            if (Vector3.Dot(last, link) < -.5f)
                return "folds back on itself";
        }
        return "";
    }
}
