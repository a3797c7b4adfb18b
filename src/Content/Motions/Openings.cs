using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>How a special art begins: a second that shows only the fighter. It ends on the face.</summary>
/// <param name="Film">Special arts show its first four fifths.</param>
public sealed record Opening(CameraKey[] Film, Pose From, params (float Seconds, Pose Pose, Ease Ease)[] Way)
{
    private const float Seconds = 1.1f;

    /// <param name="resolve">The fighter's own face when it matters.</param>
    public Motion Into(string name, Expression resolve)
    {
        var last = Way[^1] with { Pose = Way[^1].Pose with { Expression = resolve } };
        return Motion.Of(name, From, [.. Way[..^1], last, (Seconds - Way.Sum(step => step.Seconds), last.Pose, Ease.Linear)]);
    }
}

/// <summary>Each fighter has one for the special art and another one for the ultimate.</summary>
public static class Openings
{
    private static readonly Pose calm = Focus(Vec(6, 0, 0));

    private static readonly Pose bowed = Kneel with { Head = Vec(36, 0, 0), Expression = Expression.Closed };

    private static readonly Pose clasped = FistInPalm with
    {
        Hips = Vec(0, -.10f, 0),
        Head = Vec(14, 0, 0),
        Expression = Expression.Closed,
        LeftArm = FistInPalm.LeftArm with { Fist = Vec(-.20f, -.44f, .60f) },
        RightArm = FistInPalm.RightArm with { Fist = Vec(-.10f, -.44f, .54f) },
    };

    /// <summary>Both fists pull the wind out of the ground.</summary>
    public static readonly Opening Fists = new(
        [
            new(0, Vec(1.0f, .46f, 1.65f), Vec(0, .69f, 0), 41),
            new(.31f, Vec(.66f, .6f, 1.45f), Vec(0, .76f, 0), 36, -3),
            new(.49f, Vec(.42f, .97f, 1.02f), Vec(0, .84f, .05f), 28),
            new(.20f, Vec(.40f, .97f, .98f), Vec(0, .84f, .05f), 28),
        ],
        Charge,
        (.20f, Charge, Ease.Linear),
        (.22f, AttackPoses.Gather, Ease.Sine)
    );

    /// <summary>From below, though no lower than the belt: the fighter's legs are apart.</summary>
    public static readonly Opening Tower = new(
        [
            new(0, Vec(.40f, .44f, 1.10f), Vec(0, .72f, 0), 46, 5),
            new(.28f, Vec(.38f, .42f, 1.05f), Vec(0, .74f, 0), 46, 4),
            new(.10f, Vec(.30f, .42f, .98f), Vec(0, .72f, 0), 48, -4, Ease.Strike),
            new(.62f, Vec(.24f, .44f, 1.0f), Vec(0, .73f, 0), 44, -2),
        ],
        Serious,
        (.26f, Serious, Ease.Linear),
        (.12f, Charge with { Spine = Vec(8, 0, 0), Head = Vec(22, 0, 0) }, Ease.Strike)
    );

    private static readonly Pose lowered = TurnAway with { Head = Vec(16, 46, 8), Expression = Expression.Closed };

    /// <summary>From behind; over the shoulder, the eyes open.</summary>
    public static readonly Opening Shoulder = new(
        [
            new(0, Vec(.10f, 1.02f, 1.05f), Vec(0, .79f, 0), 36, -4),
            new(.28f, Vec(.14f, 1.0f, 1.02f), Vec(0, .80f, 0), 35, -3),
            // From above, or a broad shoulder would hide the mouth.
            new(.20f, Vec(.22f, .98f, 1.05f), Vec(0, .78f, 0), 33, 3),
            new(.52f, Vec(.30f, .98f, .98f), Vec(0, .79f, 0), 32, 2),
        ],
        lowered,
        (.26f, lowered, Ease.Linear),
        (.16f, TurnAway with { Head = Vec(4, 38, 4) }, Ease.Strike)
    );

    /// <summary>Around the motionless fighter to the face.</summary>
    public static readonly Opening Around = new(Circle(95, 20, .42f, .86f), calm, (.45f, calm, Ease.Linear), (.16f, Charge, Ease.Strike));

    /// <summary>First the hands, then whose they are.</summary>
    public static readonly Opening Hands = new(
        [
            // From the right, or the left arm would be in the way. The bowed head stays in the picture.
            new(0, Vec(-.34f, .66f, 1.22f), Vec(-.03f, .74f, .08f), 42, 6),
            new(.30f, Vec(-.26f, .68f, 1.12f), Vec(-.03f, .75f, .08f), 40, 3),
            new(.20f, Vec(.30f, .90f, 1.10f), Vec(0, .80f, 0), 36, -3),
            new(.50f, Vec(.22f, .90f, 1.02f), Vec(0, .81f, 0), 34, -1),
        ],
        clasped,
        (.30f, clasped, Ease.Linear),
        (.14f, Charge with { Spine = Vec(4, 0, 0), Head = Vec(4, 0, 0) }, Ease.Strike)
    );

    /// <summary>Down into the picture out of the sky.</summary>
    public static readonly Opening Plunge = new(
        [
            new(0, Vec(.36f, .14f, 1.75f), Vec(0, 1.05f, 0), 56, -5),
            new(.26f, Vec(.34f, .14f, 1.6f), Vec(0, .46f, 0), 54, -3, Ease.Fall),
            new(.20f, Vec(.28f, .44f, 1.20f), Vec(0, .56f, .08f), 42, 4),
            new(.54f, Vec(.20f, .50f, 1.08f), Vec(0, .58f, .08f), 38, 2),
        ],
        Leap.Moved(Vec(0, 1.4f, -.3f)),
        (.26f, Landing, Ease.Fall),
        (.10f, Landing, Ease.Linear),
        (.16f, Landing with { Hips = Vec(0, -.40f, 0), Pelvis = Vec(16, -14, 0) }, Ease.Sine)
    );

    /// <summary>So close that there is hardly more than two eyes, and they open.</summary>
    public static readonly Opening Eyes = new(
        [
            new(0, Vec(.10f, .87f, .80f), Vec(0, .84f, 0), 29),
            new(.28f, Vec(.08f, .87f, .77f), Vec(0, .845f, 0), 28),
            new(.34f, Vec(.20f, .76f, 1.26f), Vec(0, .78f, 0), 40, -3),
            new(.38f, Vec(.18f, .76f, 1.20f), Vec(0, .79f, 0), 38, -2),
        ],
        calm,
        (.26f, calm, Ease.Linear),
        (.04f, calm with { Head = Vec(2, 0, 0), Expression = Expression.Serious }, Ease.Linear),
        (.10f, calm with { Head = Vec(2, 0, 0), Expression = Expression.Serious }, Ease.Linear),
        (.12f, Charge with { Spine = Vec(0, 0, 0), Head = Vec(0, 0, 0) }, Ease.Strike)
    );

    /// <summary>From above; the fighter looks up.</summary>
    public static readonly Opening Sky = new(
        [
            new(0, Vec(.10f, 2.0f, .62f), Vec(0, .70f, .05f), 46, -14),
            new(.30f, Vec(.14f, 1.9f, .70f), Vec(0, .74f, .05f), 42, -8),
            // Down to the eyes: from above, a leg in front of a split skirt would hide the rest.
            new(.30f, Vec(.26f, 1.16f, 1.14f), Vec(0, .80f, 0), 36, 3),
            new(.40f, Vec(.24f, 1.08f, 1.06f), Vec(0, .81f, 0), 34, 5),
        ],
        calm,
        (.20f, calm, Ease.Linear),
        (
            .26f,
            Stand with
            {
                Spine = Vec(-10, 0, 0),
                Head = Vec(-14, 8, 0),
                LeftArm = new(Vec(.84f, .20f, .20f), Vec(.4f, -1, -.2f), up, .1f),
                RightArm = new(Vec(.84f, .20f, .20f), Vec(.4f, -1, -.2f), up, .1f),
            },
            Ease.Sine
        )
    );

    /// <summary>Out of the shade of a hat: from above there would be nothing but that.</summary>
    public static readonly Opening Brim = new(
        [
            new(0, Vec(.50f, .46f, 1.35f), Vec(0, .74f, .02f), 42, 6),
            new(.36f, Vec(.36f, .64f, 1.22f), Vec(0, .78f, .02f), 38),
            new(.24f, Vec(.22f, .78f, 1.04f), Vec(0, .81f, 0), 35, -3),
            new(.40f, Vec(.18f, .79f, .98f), Vec(0, .81f, 0), 34, -2),
        ],
        calm,
        (.20f, calm, Ease.Linear),
        (
            .26f,
            Stand with
            {
                Spine = Vec(-6, 0, 0),
                Head = Vec(-4, 8, 0),
                LeftArm = new(Vec(.84f, .20f, .20f), Vec(.4f, -1, -.2f), up, .1f),
                RightArm = new(Vec(.84f, .20f, .20f), Vec(.4f, -1, -.2f), up, .1f),
            },
            Ease.Sine
        )
    );

    /// <summary>Down on one knee, until the head lifts.</summary>
    public static readonly Opening Knee = new(
        [
            new(0, Vec(-1.0f, .20f, .95f), Vec(0, .40f, .05f), 44, 5),
            new(.34f, Vec(-.75f, .22f, 1.0f), Vec(0, .46f, .06f), 42, 3),
            new(.20f, Vec(-.34f, .50f, 1.05f), Vec(0, .58f, .08f), 38, -3),
            new(.46f, Vec(-.22f, .54f, .98f), Vec(0, .60f, .08f), 36, -2),
        ],
        bowed,
        (.34f, bowed, Ease.Linear),
        (.16f, Kneel with { Spine = Vec(8, 0, 0), Head = Vec(0, -8, 0) }, Ease.Sine)
    );

    /// <summary>Straight at the camera.</summary>
    public static readonly Opening Run = new(
        [
            new(0, Vec(.10f, .40f, 1.5f), Vec(0, .56f, -1.3f), 30, 4),
            new(.48f, Vec(.22f, .62f, 1.4f), Vec(0, .68f, -.1f), 38, -3, Ease.Linear),
            new(.14f, Vec(.30f, .74f, 1.2f), Vec(0, .72f, 0), 40, -5, Ease.Strike),
            new(.38f, Vec(.26f, .78f, 1.1f), Vec(0, .74f, 0), 38, -3),
        ],
        RunStride.Moved(Vec(0, 0, -2.6f)),
        (.12f, RunPassing.Moved(Vec(0, 0, -1.95f)), Ease.Linear),
        (.12f, RunStride.Mirrored().Moved(Vec(0, 0, -1.3f)), Ease.Linear),
        (.12f, RunPassing.Mirrored().Moved(Vec(0, 0, -.65f)), Ease.Linear),
        (.14f, GuardHeavy with { Head = Vec(0, 0, 4) }, Ease.Strike)
    );

    /// <summary>The world turns around one foot.</summary>
    public static readonly Opening Dance = new(
        Circle(-60, 22, .75f, .72f),
        Twirl.Mirrored(),
        (.40f, Twirl with { Head = Vec(0, 20, -10), Expression = Expression.Closed }, Ease.Sine),
        (.12f, Twirl with { Head = Vec(0, 20, -10) }, Ease.Linear)
    );

    /// <summary>A finger that leaves no doubt about who is meant.</summary>
    public static readonly Opening Finger = new(
        [
            new(0, Vec(-1.25f, .80f, .35f), Vec(0, .76f, .05f), 38, 4),
            new(.16f, Vec(-1.20f, .80f, .42f), Vec(0, .76f, .05f), 37, 3),
            new(.36f, Vec(-.34f, .84f, 1.25f), Vec(.07f, .80f, 0), 37, -3),
            new(.48f, Vec(-.26f, .86f, 1.18f), Vec(.07f, .81f, 0), 35, -2),
        ],
        Proud,
        (.28f, Proud, Ease.Linear),
        (
            .14f,
            Stand with
            {
                Pelvis = Vec(0, -40, 0),
                Spine = Vec(-2, -8, 0),
                Head = Vec(6, -8, 0),
                // To the side and a little down: a shoulder plate must not rise in front of the chin.
                LeftArm = new(Vec(.72f, -.16f, .62f), Vec(.3f, -1, 0), down, .9f, Points: 1),
                RightArm = OnHip,
            },
            Ease.Strike
        )
    );

    private static Pose Focus(Vector3 head) => AttackPoses.Focus with { Spine = Vec(4, 0, 0), Head = head };

    /// <summary>From one side of the fighter to another, in degrees from the front to the left, and at last a little nearer.</summary>
    private static CameraKey[] Circle(float from, float to, float low, float high)
    {
        const int steps = 10;
        const float seconds = .62f;
        return
        [
            .. Enumerable.Range(0, steps + 1).Select(i => At(i / (float)steps, 1.5f) with { Seconds = i == 0 ? 0 : seconds / steps }),
            At(1, 1.2f) with
            {
                Seconds = 1 - seconds,
                Ease = Ease.Sine,
            },
        ];

        CameraKey At(float t, float away)
        {
            var (sin, cos) = MathF.SinCos(Mix(from, to, Motion.Eased(t, Ease.Sine)) * Degree);
            return new(0, Vec(sin * away, Mix(low, high, t), cos * away), Vec(0, Mix(.66f, .78f, t), 0), 40, Mix(7, -2, t), Ease.Linear);
        }
    }
}
