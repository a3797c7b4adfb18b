using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>How a fighter stands alone, on the title, at home and on all pages: put together from parts.</summary>
/// <param name="feet">The lower body and the back: one of <see cref="Feet"/>.</param>
/// <param name="gaze">Added to the head, in degrees: one of <see cref="Gaze"/>.</param>
/// <param name="fidget">A small movement every few seconds.</param>
public sealed class Stance(Pose feet, Arms arms, Vector3 gaze, Breath breath, Fidget fidget)
{
    /// <summary>Seconds without a fidget, at least.</summary>
    private const float Quiet = 4;

    public Pose Pose { get; } = feet with { Head = feet.Head + gaze, LeftArm = arms.Left, RightArm = arms.Right };

    public bool HasHandsOnHips => arms == Arms.OnHips;

    /// <summary>Stands, fidgets once and stands again. The weight is back where it was after each second breath, so the loop ends there.</summary>
    public Motion Alone(string name)
    {
        var round = 2 * breath.Seconds;
        var steps = fidget.Steps.Select(step => (step.Seconds, step.Change(Pose), Ease.Sine)).Append((fidget.Back, Pose, Ease.Sine));
        var begins = MathF.Ceiling(Quiet / round) * round;
        var moves = steps.Sum(static step => step.Item1);
        var rest = MathF.Ceiling(moves / round + .1f) * round - moves;
        return Motion.Of(name, Pose, [(begins, Pose, Ease.Linear), .. steps, (rest, Pose, Ease.Linear)]) with
        {
            Loops = true,
            Alive = breath.Move,
        };
    }
}

/// <param name="Seconds">Of one breath.</param>
/// <param name="Bounce">How much the whole body bounces.</param>
/// <param name="Sway">How far weight goes from foot to foot.</param>
public readonly record struct Breath(float Seconds, float Bounce = 1, float Sway = 1)
{
    public static readonly Breath Even = new(1.5f, .8f, .8f),
        Quick = new(1, 1.8f, .8f),
        Deep = new(2.1f, 1, .7f),
        Rocking = new(1.9f, .7f, 2),
        Still = new(2.2f, .3f, .15f);

    /// <summary>The chest follows the hips a little later. Hips move on planted feet, so the knees give way as in a real stance.</summary>
    public Pose Move(Pose p, float time)
    {
        var hips = MathF.Sin(time * Turn / Seconds);
        var chest = MathF.Sin(time * Turn / Seconds - .9f);
        var sway = MathF.Sin(time * Turn / Seconds / 2) * Sway;
        return p with
        {
            Hips = p.Hips + Vec(.036f * sway, .022f * hips * Bounce, .016f * sway),
            Pelvis = p.Pelvis + Vec(0, 4.5f * sway, -2.6f * sway),
            Spine = p.Spine + Vec(3.2f * chest, -6 * sway, 3.6f * sway),
            Head = p.Head + Vec(-1 * chest, 0, -2 * sway),
            LeftArm = p.LeftArm with { Fist = p.LeftArm.Fist + Vec(0, .036f * chest + .022f * sway, .026f * hips) },
            RightArm = p.RightArm with { Fist = p.RightArm.Fist + Vec(0, .036f * chest - .022f * sway, -.026f * hips) },
        };
    }
}

/// <summary>Where the weight is. Arms and gaze come from elsewhere.</summary>
public static class Feet
{
    /// <summary>One leg carries, the other rests beside it.</summary>
    public static readonly Pose OnRight = Stand with
    {
        Hips = Vec(-.075f, -.02f, 0),
        Pelvis = Vec(0, -8, 9),
        Spine = Vec(-4, 2, -14),
        Head = Vec(-1, 0, 6),
        LeftLeg = new(Vec(.24f, 0, .12f), Vec(.5f, 0, 1), 30),
        RightLeg = new(Vec(.07f, 0, -.03f), Vec(.2f, 0, 1), 10),
    };

    public static readonly Pose OnLeft = OnRight.Mirrored();

    /// <summary>Heels together and a straight back.</summary>
    public static readonly Pose Together = Stand with
    {
        Hips = Vec(0, 0, .01f),
        Spine = Vec(-5, 0, 0),
        LeftLeg = new(Vec(.075f, 0, 0), Vec(.1f, 0, 1), 22),
        RightLeg = new(Vec(.075f, 0, 0), Vec(.1f, 0, 1), 22),
    };

    /// <summary>Nothing will push this one over.</summary>
    public static readonly Pose Wide = Stand with
    {
        Hips = Vec(0, -.06f, 0),
        Spine = Vec(-4, 0, 0),
        LeftLeg = new(Vec(.31f, 0, .05f), Vec(.6f, 0, 1), 30),
        RightLeg = new(Vec(.31f, 0, -.03f), Vec(.6f, 0, 1), 26),
    };

    /// <summary>The belly first, the shoulders behind.</summary>
    public static readonly Pose LeaningBack = Stand with
    {
        Hips = Vec(.02f, -.03f, .05f),
        Pelvis = Vec(-9, 6, -3),
        Spine = Vec(-10, 2, 5),
        Head = Vec(8, 0, -4),
        LeftLeg = new(Vec(.20f, 0, -.02f), Vec(.4f, 0, 1), 28),
        RightLeg = new(Vec(.24f, 0, .14f), Vec(.5f, 0, 1), 36),
    };

    /// <summary>One foot ahead, as if about to go.</summary>
    public static readonly Pose Ahead = Stand with
    {
        Hips = Vec(.02f, -.04f, .05f),
        Pelvis = Vec(6, -14, -5),
        Spine = Vec(4, 6, 8),
        Head = Vec(-4, 0, -4),
        LeftLeg = new(Vec(.10f, 0, .20f), Vec(.2f, 0, 1), 8),
        RightLeg = new(Vec(.16f, 0, -.20f), Vec(.6f, 0, 1), 36, 24),
    };

    /// <summary>One ankle before the other.</summary>
    public static readonly Pose Crossed = Stand with
    {
        Hips = Vec(-.085f, -.02f, 0),
        Pelvis = Vec(0, -10, 8),
        Spine = Vec(-3, 4, -13),
        Head = Vec(0, 0, 7),
        LeftLeg = new(Vec(-.12f, 0, .20f), Vec(.4f, 0, 1), 14, 34),
        RightLeg = new(Vec(.08f, 0, -.05f), Vec(.3f, 0, 1), 18),
    };

    /// <summary>A shoulder towards the viewer, as duellists stand.</summary>
    public static readonly Pose SideOn = Stand with
    {
        Hips = Vec(-.01f, -.02f, -.03f),
        Pelvis = Vec(0, -38, 4),
        Spine = Vec(-6, 0, -6),
        Head = Vec(0, 0, 3),
        LeftLeg = new(Vec(.05f, 0, .20f), Vec(.2f, 0, 1), 2),
        RightLeg = new(Vec(.12f, 0, -.16f), Vec(.9f, 0, .6f), 66),
    };

    /// <summary>Knees and toes inwards.</summary>
    public static readonly Pose Inwards = Stand with
    {
        Hips = Vec(.02f, -.035f, 0),
        Pelvis = Vec(2, 0, -3),
        Spine = Vec(5, 0, 5),
        Head = Vec(1, 0, -3),
        LeftLeg = new(Vec(.12f, 0, .03f), Vec(-.35f, 0, 1), -12),
        RightLeg = new(Vec(.12f, 0, -.02f), Vec(-.35f, 0, 1), -14),
    };

    /// <summary>Standing still takes an effort.</summary>
    public static readonly Pose OnToes = Stand with
    {
        Hips = Vec(0, .03f, .03f),
        Pelvis = Vec(6, 0, 0),
        Spine = Vec(-2, 0, 0),
        Head = Vec(-6, 0, 0),
        LeftLeg = new(Vec(.11f, 0, .05f), Vec(.2f, 0, 1), 8, 26),
        RightLeg = new(Vec(.13f, 0, -.05f), Vec(.3f, 0, 1), 16, 30),
    };

    /// <summary>Knees that have carried much, and a back that bows to them.</summary>
    public static readonly Pose Bent = Stand with
    {
        Hips = Vec(0, -.08f, -.05f),
        Pelvis = Vec(10, 4, 0),
        Spine = Vec(16, 0, 3),
        Head = Vec(-4, 0, -3),
        LeftLeg = new(Vec(.19f, 0, .06f), Vec(.5f, 0, 1), 26),
        RightLeg = new(Vec(.19f, 0, -.05f), Vec(.5f, 0, 1), 24),
    };
}

/// <summary>What the hands do meanwhile.</summary>
public sealed record Arms(ArmPose Left, ArmPose Right)
{
    private static readonly ArmPose behind = new(Vec(-.12f, -.62f, -.38f), Vec(1, .1f, -.5f), Vec(0, 0, -1), .5f),
        strap = new(Vec(-.06f, -.22f, .30f), Vec(1, -.9f, 0), Vec(-.4f, 0, -1)),
        stiff = new(Vec(.20f, -.95f, .04f), Vec(.4f, 0, -1), inwards, .9f),
        heavy = new(Vec(.44f, -.80f, .16f), Vec(1, 0, -.7f), Vec(-.6f, 0, -1), .9f),
        runner = new(Vec(.16f, -.46f, .24f), Vec(.5f, -.1f, -1), inwards),
        wing = new(Vec(.52f, -.74f, .08f), Vec(.8f, 0, -1), down, .08f, -34),
        paw = new(Vec(.06f, -.30f, .42f), Vec(1, -.8f, -.1f), down, .3f, 40);

    public static readonly Arms Hanging = new(Stand.LeftArm, Stand.RightArm),
        OnHips = new(OnHip, OnHip),
        LeftOnHip = new(OnHip, Proud.RightArm),
        RightOnHip = new(Proud.RightArm, OnHip),
        Folded = new(ArmsFolded.LeftArm, ArmsFolded.RightArm),
        Clasped = new(ScenePoses.Clasped.LeftArm, ScenePoses.Clasped.RightArm),
        OnHeart = new(HandOnHeart.LeftArm, Stand.RightArm),
        Thinking = new(Think.LeftArm, Think.RightArm),
        Fists =
            new(FistInPalm.LeftArm with { Fist = Vec(-.20f, -.48f, .50f) }, FistInPalm.RightArm with { Fist = Vec(-.10f, -.48f, .44f) }),
        Behind = new(behind, behind),
        OneBehind = new(Stand.LeftArm, behind),
        AtStrap = new(OnHip, strap),
        AtStraps = new(strap, strap),
        Stiff = new(stiff, stiff),
        Heavy = new(heavy, heavy),
        Running = new(runner, runner),
        Wings = new(wing, wing),
        Paws = new(paw, paw);
}

/// <summary>Where the head goes besides the back.</summary>
public static class Gaze
{
    public static readonly Vector3 Ahead = default,
        High = Vec(-7, 0, 0),
        Low = Vec(9, 0, 0),
        Aside = Vec(2, 20, 0),
        ToLeft = Vec(2, 4, -9),
        ToRight = Vec(2, -4, 9);
}

/// <summary>A small movement out of a stance, and back into it.</summary>
/// <param name="Back">Seconds of the way back.</param>
public sealed record Fidget(float Back, params (float Seconds, Func<Pose, Pose> Change)[] Steps)
{
    public static readonly Fidget LooksUp =
            new(
                .7f,
                (.6f, static p => p with { Spine = p.Spine + Vec(-5, 0, 0), Head = p.Head + Vec(-20, 14, 0) }),
                (1.1f, static p => p with { Spine = p.Spine + Vec(-5, 0, 0), Head = p.Head + Vec(-20, -16, 0) })
            ),
        LooksAround =
            new(
                .6f,
                (.5f, static p => p with { Spine = p.Spine + Vec(0, 8, 0), Head = p.Head + Vec(0, 30, 0) }),
                (.7f, static p => p with { Spine = p.Spine + Vec(0, 8, 0), Head = p.Head + Vec(0, 30, 0) }),
                (.6f, static p => p with { Spine = p.Spine + Vec(0, -8, 0), Head = p.Head + Vec(0, -30, 0) }),
                (.5f, static p => p with { Spine = p.Spine + Vec(0, -8, 0), Head = p.Head + Vec(0, -30, 0) })
            ),
        // In jerks, and past the mark.
        Weathercock =
            new(
                .16f,
                (.12f, static p => p with { Head = p.Head + Vec(0, 22, 0) }),
                (.5f, static p => p with { Head = p.Head + Vec(0, 22, 0) }),
                (.12f, static p => p with { Head = p.Head + Vec(0, 42, 0) }),
                (.7f, static p => p with { Head = p.Head + Vec(0, 42, 0) }),
                (.2f, static p => p with { Head = p.Head + Vec(0, -30, 0) }),
                (.7f, static p => p with { Head = p.Head + Vec(0, -30, 0) })
            ),
        NodsOff =
            new(
                .25f,
                (
                    1.6f,
                    static p => p with { Spine = p.Spine + Vec(8, 0, 3), Head = p.Head + Vec(16, 0, 6), Expression = Expression.Closed }
                ),
                (.5f, static p => p with { Spine = p.Spine + Vec(8, 0, 3), Head = p.Head + Vec(18, 0, 7), Expression = Expression.Closed }),
                (
                    .2f,
                    static p => p with { Spine = p.Spine + Vec(-4, 0, 0), Head = p.Head + Vec(-4, 0, 0), Expression = Expression.Surprise }
                )
            ),
        RollsShoulders =
            new(
                .6f,
                (.4f, static p => p with { Spine = p.Spine + Vec(5, 12, 6), Head = p.Head + Vec(4, 0, 12) }),
                (.5f, static p => p with { Spine = p.Spine + Vec(-8, -12, -6), Head = p.Head + Vec(-2, 0, -12) })
            ),
        // Up on the toes, and down again, twice.
        RocksOnToes = new(.3f, (.35f, Raised), (.3f, static p => p), (.35f, Raised), (.4f, Raised)),
        TapsFoot = new(.12f, (.14f, Tapping), (.12f, static p => p), (.14f, Tapping), (.12f, static p => p), (.14f, Tapping)),
        // To a tune that nobody else hears.
        Dances = new(.4f, (.4f, static p => Swung(p, 1)), (.45f, static p => Swung(p, -1)), (.45f, static p => Swung(p, 1))),
        Nods =
            new(
                .4f,
                (.35f, static p => p with { Spine = p.Spine + Vec(8, 0, 0), Head = p.Head + Vec(8, 0, 0), Expression = Expression.Smile }),
                (.5f, static p => p with { Spine = p.Spine + Vec(8, 0, 0), Head = p.Head + Vec(6, 0, 0), Expression = Expression.Smile })
            );

    /// <summary>Arms, face and head of another pose for a moment. The feet stay.</summary>
    public static Fidget Gesture(Pose other, float seconds = 1.1f)
    {
        Pose Change(Pose p) =>
            p with
            {
                Head = other.Head,
                LeftArm = other.LeftArm,
                RightArm = other.RightArm,
                Expression = other.Expression,
            };
        return new(.55f, (.5f, Change), (seconds, Change));
    }

    private static Pose Raised(Pose p) =>
        p with
        {
            Hips = p.Hips + Vec(0, .05f, .02f),
            LeftLeg = p.LeftLeg with { Pitch = p.LeftLeg.Pitch + 24 },
            RightLeg = p.RightLeg with { Pitch = p.RightLeg.Pitch + 24 },
        };

    private static Pose Tapping(Pose p) => p with { LeftLeg = p.LeftLeg with { Pitch = -16 } };

    private static Pose Swung(Pose p, float side) =>
        p with
        {
            Hips = p.Hips + Vec(.05f * side, -.02f, 0),
            Pelvis = p.Pelvis + Vec(0, 8 * side, -7 * side),
            Spine = p.Spine + Vec(0, -6 * side, 10 * side),
            Head = p.Head + Vec(0, 0, -10 * side),
            Expression = Expression.Smile,
        };
}
