/*
 * Poses every fighter's skeleton and measures the result, so that faults in movements show without
 * a picture. The first test samples whole motions and looks for fingers in the head or before the
 * mouth, the second measures how far the left palm is from the body in three poses, and the third
 * skins the mesh of beaten fighters to find its lowest points. Two of them work on the fighters in
 * parallel and gather faults in a concurrent bag, so a single run lists them all.
 */
using System.Collections.Concurrent;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;

namespace Vortan.Tests;

/// <summary>Plays every movement of every fighter, and measures the hands against the head.</summary>
public sealed class PoseTests
{
    /// <summary>
    /// Seconds between two samples of a motion; anything shorter can slip through.
    /// </summary>
    private const float Step = .05f;

    /// <summary>Metres that hair and skin give way.</summary>
    private const float Soft = .012f;

    /// <summary>Seconds in which an arm on its way up may pass before the mouth.</summary>
    private const float Passing = .35f;

    [Fact]
    public void HandsNeitherEnterHeadsNorHideMouths()
    {
        var faults = new ConcurrentBag<string>();
        Parallel.ForEach(
            Roster.All,
            design =>
            {
                var builder = new FighterBuilder(design.Proportions, design.Face.Head);
                // Each fighter gets his own array, which every sample overwrites, so parallel runs
                // don't disturb each other.
                var (rig, world) = (builder.Rig, new Matrix4x4[Rig.Count]);
                var hand = design.Proportions.Height * design.Proportions.Hand;
                foreach (var motion in MotionLibrary.For(design.Temper))
                {
                    var (worst, hidden) = ((Depth: 0f, Time: 0f, Bone: ""), 0f);
                    for (var time = 0f; time <= motion.Length; time += Step)
                    {
                        rig.Pose(PoseSolver.Solve(rig, motion.At(time), out var hips), hips, world);
                        // A single invalid bone would ruin the whole picture.
                        if (Array.FindIndex(world, static bone => !float.IsFinite(bone.Translation.X + bone.M11)) is >= 0 and var lost)
                        {
                            faults.Add($"{design} {motion.Name}: {Rig.Names[lost]} is nowhere at {time:0.00} s");
                            break;
                        }
                        // Undoes the head's movement and puts it back into its bind pose, where
                        // the head's solid was built. Fingers can then be measured against a head
                        // that stands still.
                        Matrix4x4.Invert(world[Rig.Head], out var toHead);
                        toHead *= rig.Bind[Rig.Head];
                        var hides = false;
                        foreach (var side in Side.Both)
                        foreach (var (finger, first) in Finger.All.Zip(side.Fingers))
                            for (var bone = first; bone < first + 3; bone++)
                            {
                                var place = Vector3.Transform(world[bone].Translation, toHead);
                                // How far the finger's surface is inside the head. A scaled radius
                                // of .008 and a distance of -.005 give .013, which is just more
                                // than Soft allows.
                                var depth = finger.Radius * hand - builder.HeadSolid.Distance(place);
                                if (depth > worst.Depth)
                                    worst = (depth, time, Rig.Names[bone]);
                                hides |= IsBeforeMouth((place - builder.SkullCentre) / builder.HeadScale);
                            }
                        // Counts a sample once, however many joints are in the way. The time adds
                        // up over the whole motion, even with gaps: six samples make .30 s and
                        // pass, eight make .40 s and don't.
                        hidden += hides ? Step : 0;
                    }
                    if (worst.Depth > Soft)
                        faults.Add($"{design} {motion.Name}: {worst.Bone} is {worst.Depth * 100:0.0} cm deep at {worst.Time:0.00} s");
                    if (hidden > Passing && IsLookedAt(motion.Name))
                        faults.Add($"{design} {motion.Name}: a hand hides the mouth for {hidden:0.0} s");
                }
            }
        );
        Assert.True(faults.IsEmpty, string.Join("\n", faults));
    }

    /// <summary>A slim chest and a broad one, a fist on a hip and a flat hand: the palm is where the clothes end.</summary>
    [Fact]
    public void HandsLieOnEveryBody() =>
        Assert.All(
            Roster.All,
            static design =>
            {
                var builder = new FighterBuilder(design.Proportions, design.Face.Head);
                var (rig, world) = (builder.Rig, new Matrix4x4[Rig.Count]);
                var hand = design.Proportions.Height * design.Proportions.Hand;
                foreach (var pose in (Pose[])[ScenePoses.Planted, ScenePoses.HandOnHeart, ScenePoses.Clasped])
                {
                    rig.Pose(PoseSolver.Solve(rig, pose, out var hips), hips, world);
                    // The body part that the left hand is meant to touch; the gap is measured in
                    // the bind pose of that bone, because the body's solid doesn't move with the
                    // rig.
                    var bone = rig.Touches.On(pose.LeftArm.Touch, Side.Left).Bone;
                    Matrix4x4.Invert(world[bone], out var toBody);
                    var palm = Vector3.Transform(new Vector3(.065f * hand, 0, 0), world[Side.Left.Hand]);
                    var gap = builder.Body.Distance(Vector3.Transform(palm, toBody * rig.Bind[bone]));
                    // Divided by the height, so that one range fits short and tall fighters. The
                    // upper limit grows with the grip, as a closed hand holds the palm further
                    // off: with Hand .1 it is .050 when open and .0555 at grip 1.
                    Assert.InRange(gap / design.Proportions.Height, .030f, .050f + .055f * design.Proportions.Hand * pose.LeftArm.Grip);
                }
            }
        );

    /// <summary>A sitting or kneeling body rests on more than its feet, and no hand is in the ground.</summary>
    [Fact]
    public void BeatenFightersLieOnTheGround()
    {
        const float Near = .03f;
        var faults = new ConcurrentBag<string>();
        Parallel.ForEach(
            Roster.All,
            design =>
            {
                var (_, rig, model) = People.Of(design);
                var (mesh, world) = (model.Parts[(int)FigurePart.Body], new Matrix4x4[model.Skeleton.Count]);
                // The parts that may carry a beaten body. Feet are left out, because they would
                // touch the ground even if the rest floated.
                int[] carrying =
                [
                    Rig.Pelvis,
                    .. Side.Both.SelectMany(static side => (int[])[side.Leg1, side.LegHelper, side.Leg2, side.Knee]),
                ];
                int[] hands =
                [
                    .. Side.Both.SelectMany(static side =>
                        side.Fingers.SelectMany(static first => (int[])[first, first + 1, first + 2]).Append(side.Hand)
                    ),
                ];
                foreach (var motion in KnockOuts.Of(design.Temper))
                {
                    // Takes the moment where the loop begins, when the fall is over and the
                    // fighter stays down.
                    rig.Pose(PoseSolver.Solve(rig, motion.At(motion.LoopsFrom), out var hips), hips, world);
                    // Takes a corner from the bind pose to the posed bone, hence the inverse
                    // first.
                    Matrix4x4[] skin =
                    [
                        .. model.Skeleton.Bind.Select((bind, i) => Matrix4x4.Invert(bind, out var inverse) ? inverse * world[i] : default),
                    ];
                    // Counts a corner only if its first bone holds more than half of it, so that
                    // blended neighbours don't blur the result. Min throws if no corner is left,
                    // which fails the test as well.
                    float Lowest(int[] bones) =>
                        mesh
                            .Positions.Zip(mesh.Weights)
                            .Where(point => point.Second.Shares.X > .5f && bones.Contains((int)point.Second.Bone0))
                            .Min(point => Vector3.Transform(point.First, point.Second.Blend(skin)).Y);
                    if (Lowest(carrying) is var body && MathF.Abs(body) > Near)
                        faults.Add($"{design} {motion.Name}: his body is {body * 100:0.0} cm above the ground");
                    // Checked in one direction, unlike the body: a hand may be in the air, but not
                    // more than Near below the ground.
                    if (Lowest(hands) is var hand && hand < -Near)
                        faults.Add($"{design} {motion.Name}: a hand is {-hand * 100:0.0} cm in the ground");
                }
            }
        );
        Assert.True(faults.IsEmpty, string.Join("\n", faults));
    }

    /// <summary>
    /// Expects a point relative to the skull's centre and divided by the head's scale, so one box
    /// fits all heads. It has no limit towards the front, so a hand held far before the face counts
    /// too.
    /// </summary>
    private static bool IsBeforeMouth(Vector3 onHead) => onHead.Z > .08f && MathF.Abs(onHead.X) < .045f && onHead.Y is > -.09f and < .04f;

    /// <summary>Those who fight may hold their fists as they like.</summary>
    private static bool IsLookedAt(string motion) =>
        motion is "Arrived" or "Portrait" or "Grow" || motion.StartsWith("Demo") || motion.StartsWith("Home") || motion.StartsWith("Talk");
}
