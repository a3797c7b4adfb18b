using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>
/// How a fighter comes in, before a fight and after a draw. It ends in the fighter's own pose.
/// </summary>
/// <param name="Lands">Seconds until a fighter from the sky is on the ground; 0 for those who walk.</param>
public sealed record Entrance(Pose From, float Lands, params (float Seconds, Pose Pose, Ease Ease)[] Way)
{
    /// <summary>All take the same time, or teammates would wait for each other.</summary>
    private const float Seconds = 1.94f,
        IntoGuard = .34f;

    public Pose Look => Way[^1].Pose;

    /// <summary>The same way, with something else at its end.</summary>
    public Entrance EndingIn(Pose look) => this with { Way = [.. Way[..^1], Way[^1] with { Pose = look }] };

    public Motion Into(Pose guard, string name) =>
        Motion.Of(
            name,
            From,
            [.. Way, (Seconds - IntoGuard - Way.Sum(step => step.Seconds), Look, Ease.Linear), (IntoGuard, guard, Ease.Sine)]
        );
}

/// <summary>All entrances. Tempers name theirs, and some fighters have one of their own.</summary>
public static class Entrances
{
    /// <summary>In leg lengths.</summary>
    private const float Sky = 1.5f;

    private static readonly Pose sly = Hush with { Expression = Expression.Wink };

    private static readonly Pose writing = Stand with
    {
        Spine = Vec(6, 0, 0),
        Head = Vec(20, 0, -4),
        LeftArm = new(Vec(-.06f, -.36f, .44f), Vec(.9f, -.6f, 0), Vec(-.2f, 1, -.2f), .1f),
        RightArm = new(Vec(-.10f, -.24f, .48f), Vec(1, -.6f, 0), Vec(-.4f, -1, 0), .7f),
    };

    private static readonly Pose overThere = Stand with
    {
        Hips = Vec(.16f, -.10f, 0),
        Pelvis = Vec(0, 10, -8),
        Spine = Vec(0, 10, -10),
        Head = Vec(-2, 0, 8),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.96f, .34f, .10f), Vec(.2f, -1, -.2f), down, .5f),
        RightArm = new(Vec(.36f, -.52f, .05f), Vec(1, .1f, -.5f), inwards, .8f),
        LeftLeg = new(Vec(.40f, 0, .05f), Vec(.8f, 0, 1), 50),
        RightLeg = new(Vec(.40f, 0, -.05f), Vec(.4f, 0, 1), 10),
    };

    // ---- one for each temper ----

    /// <summary>Down on both feet, heels together, a hand at the brow.</summary>
    public static readonly Entrance Punctual = Fall(
        Stand with
        {
            Spine = Vec(-6, 0, 0),
            Expression = Expression.Smile,
            RightArm = new(Vec(.30f, .42f, .36f), Vec(1, -.3f, -.1f), Vec(-.5f, -.6f, .3f), .04f),
            LeftLeg = new(Vec(.08f, 0, 0), Vec(.1f, 0, 1), 18),
            RightLeg = new(Vec(.08f, 0, 0), Vec(.1f, 0, 1), 18),
        }
    );

    /// <summary>Comes down like a rock, and then it is the others' turn to move.</summary>
    public static readonly Entrance Rock = Fall(
        Planted with
        {
            Expression = Expression.Serious,
            LeftLeg = new(Vec(.36f, 0, .04f), Vec(.6f, 0, 1), 28),
            RightLeg = new(Vec(.36f, 0, -.04f), Vec(.6f, 0, 1), 28),
        }
    );

    /// <summary>A few steps, and one arm swept aside.</summary>
    public static readonly Entrance Courtesy = Stroll(
        Proud,
        Stand with
        {
            Pelvis = Vec(10, 8, 0),
            Spine = Vec(16, 6, 8),
            Head = Vec(8, 0, 8),
            Expression = Expression.Smile,
            LeftArm = new(Vec(.86f, -.26f, .10f), Vec(.2f, -1, -.3f), Vec(0, .8f, .6f), .1f),
            RightArm = new(Vec(-.28f, -.26f, .38f), Vec(1, -.7f, .1f), Vec(-.2f, 0, -1), .12f),
            LeftLeg = new(Vec(.10f, 0, .16f), Vec(.2f, 0, 1), 16),
            RightLeg = new(Vec(.10f, 0, -.18f), Vec(.5f, 0, 1), 40, 16),
        }
    );

    /// <summary>Out of a jump onto the toes of one foot.</summary>
    public static readonly Entrance Dance = Fall(Twirl);

    /// <summary>From the side, and quiet about it.</summary>
    public static readonly Entrance Whisper = new(
        StepLeft.Moved(Vec(-1.2f, 0, -.4f)),
        0,
        (.22f, StepRight.Moved(Vec(-.6f, 0, -.2f)), Ease.Sine),
        (.22f, StepLeft, Ease.Sine),
        (.30f, sly, Ease.Sine)
    );

    // ---- entrances of single fighters ----

    /// <summary>Arms like wings, one up and one down, so that the faces behind stay visible. One foot is still in the air.</summary>
    public static readonly Entrance Swallow = Fall(
        Stand with
        {
            Hips = Vec(-.02f, .02f, 0),
            Pelvis = Vec(8, -8, -6),
            Spine = Vec(4, -4, 12),
            Head = Vec(-2, 0, -6),
            Expression = Expression.Joy,
            LeftArm = new(Vec(.52f, .76f, .10f), Vec(.8f, -.6f, -.3f), forwards, .1f),
            RightArm = new(Vec(.68f, -.62f, .06f), Vec(.1f, -1, -.3f), down, .1f),
            LeftLeg = new(Vec(.16f, .52f, .02f), Vec(.9f, .3f, .8f), 10, 44),
            RightLeg = new(Vec(.02f, 0, 0), Vec(.2f, 0, 1), 10, 18),
        }
    );

    /// <summary>Walks in and opens both arms.</summary>
    public static readonly Entrance Sunrise = Stroll(
        Stand,
        Stand with
        {
            Spine = Vec(-10, 0, 0),
            Head = Vec(-8, 0, 0),
            Expression = Expression.Joy,
            LeftArm = new(Vec(.66f, .62f, .18f), Vec(.6f, -1, -.2f), Vec(-.3f, .4f, 1), .08f),
            RightArm = new(Vec(.66f, .62f, .18f), Vec(.6f, -1, -.2f), Vec(-.3f, .4f, 1), .08f),
            LeftLeg = new(Vec(.09f, 0, .05f), Vec(.2f, 0, 1), 14),
            RightLeg = new(Vec(.09f, 0, -.05f), Vec(.2f, 0, 1), 14),
        }
    );

    /// <summary>Stands with the back to the camera, then turns and points.</summary>
    public static readonly Entrance Challenge = new(
        TurnAway,
        0,
        (.40f, TurnAway, Ease.Linear),
        (
            .36f,
            Stand with
            {
                // The face and the chest show towards the opponent.
                Pelvis = Vec(0, -16, 0),
                Spine = Vec(-4, -4, 0),
                Head = Vec(8, 0, 0),
                Expression = Expression.Serious,
                LeftArm = new(Vec(.52f, .02f, .84f), Vec(.3f, -1, 0), down, .9f, Points: 1),
                RightArm = new(Vec(.12f, -.62f, -.34f), Vec(1, .1f, -.5f), Vec(0, 0, -1), .6f),
                LeftLeg = new(Vec(.08f, 0, .22f), Vec(.2f, 0, 1), 6),
                RightLeg = new(Vec(.12f, 0, -.16f), Vec(.8f, 0, .6f), 66),
            },
            Ease.Strike
        )
    );

    /// <summary>Writes while she walks.</summary>
    public static readonly Entrance Footnote = Stroll(
        writing,
        writing with
        {
            Head = Vec(4, 0, 6),
            RightArm = new(Vec(.30f, .34f, .44f), Vec(.9f, -1, 0), forwards, .04f, -10),
        }
    );

    /// <summary>Lands, sees the opponent, and apologises.</summary>
    public static readonly Entrance Pardon = Fall(
        Stand with
        {
            Hips = Vec(0, -.03f, -.12f),
            Pelvis = Vec(22, 0, 0),
            Spine = Vec(22, 0, 6),
            Head = Vec(14, 0, 12),
            Expression = Expression.Wink,
            LeftArm = new(Vec(.34f, -.84f, -.16f), Vec(.6f, 0, -1), inwards, .3f),
            RightArm = new(Vec(.10f, -.40f, .48f), Vec(.5f, -1, .2f), inwards, .03f),
            LeftLeg = new(Vec(.08f, 0, 0), Vec(.2f, 0, 1), 8),
            RightLeg = new(Vec(.08f, 0, 0), Vec(.2f, 0, 1), 8),
        }
    );

    /// <summary>Late already, and off to the wrong side.</summary>
    public static readonly Entrance ThisWay = new(
        RunStride.Moved(Vec(0, 0, -2.6f)),
        0,
        (.12f, RunPassing.Moved(Vec(0, 0, -1.95f)), Ease.Linear),
        (.12f, RunStride.Mirrored().Moved(Vec(0, 0, -1.3f)), Ease.Linear),
        (.12f, RunPassing.Mirrored().Moved(Vec(0, 0, -.65f)), Ease.Linear),
        (.14f, LeanBack with { Expression = Expression.Surprise }, Ease.Sine),
        (.16f, LeanBack with { Expression = Expression.Surprise }, Ease.Linear),
        (.24f, overThere, Ease.Strike)
    );

    /// <summary>A somersault that ends on the feet.</summary>
    public static readonly Entrance Tumble = Somersault(
        Stand with
        {
            Hips = Vec(0, -.03f, 0),
            Spine = Vec(-6, 0, 4),
            Head = Vec(-4, 0, 10),
            Expression = Expression.Joy,
            LeftArm = new(Vec(.50f, .66f, .16f), Vec(.9f, -.5f, 0), forwards, .06f),
            RightArm = new(Vec(.50f, .66f, .16f), Vec(.9f, -.5f, 0), forwards, .06f),
            LeftLeg = new(Vec(.12f, 0, .03f), Vec(.3f, 0, 1), 14),
            RightLeg = new(Vec(.12f, 0, -.03f), Vec(.3f, 0, 1), 14),
        }
    );

    /// <summary>Slowly, hands on hips.</summary>
    public static readonly Entrance Host = Stroll(
        Stand,
        Stand with
        {
            Hips = Vec(0, -.04f, .04f),
            Spine = Vec(-12, 0, 0),
            Head = Vec(-6, 0, 6),
            Expression = Expression.Joy,
            LeftArm = OnHip,
            RightArm = OnHip,
            LeftLeg = new(Vec(.30f, 0, .04f), Vec(.6f, 0, 1), 30),
            RightLeg = new(Vec(.30f, 0, -.04f), Vec(.6f, 0, 1), 30),
        }
    );

    /// <summary>A dive, ending with arms apart.</summary>
    public static readonly Entrance Dive = Somersault(
        Stand with
        {
            Hips = Vec(0, .05f, 0),
            Spine = Vec(-6, 0, 0),
            Head = Vec(-4, 0, 0),
            Expression = Expression.Joy,
            LeftArm = new(Vec(.82f, .26f, .14f), Vec(.5f, -1, -.2f), forwards, .05f),
            RightArm = new(Vec(.82f, .26f, .14f), Vec(.5f, -1, -.2f), forwards, .05f),
            LeftLeg = new(Vec(.07f, 0, .02f), Vec(.1f, 0, 1), 8, 34),
            RightLeg = new(Vec(.07f, 0, 0), Vec(.1f, 0, 1), 8, 34),
        }
    );

    /// <summary>First one says good evening.</summary>
    public static readonly Entrance Curtsy = Stroll(
        Stand,
        Stand with
        {
            Hips = Vec(0, -.15f, 0),
            Spine = Vec(8, 0, 0),
            Head = Vec(6, 0, 14),
            Expression = Expression.Smile,
            // A hand on her heart; the other one shows the way.
            LeftArm = new(Vec(.66f, -.34f, .36f), Vec(.4f, -1, -.3f), up, .9f),
            RightArm = HandOnHeart.LeftArm,
            LeftLeg = new(Vec(.04f, 0, .12f), Vec(.5f, 0, 1), 30),
            RightLeg = new(Vec(-.16f, 0, -.24f), Vec(.8f, 0, 1), 20, 44),
        }
    );

    /// <summary>One arm up, like a signal.</summary>
    public static readonly Entrance Flare = Fall(
        Stand with
        {
            Hips = Vec(-.06f, -.02f, 0),
            Pelvis = Vec(0, 6, 8),
            Spine = Vec(-6, 0, -12),
            Head = Vec(-6, 0, 4),
            Expression = Expression.Triumph,
            LeftArm = new(Vec(.30f, .94f, .04f), Vec(1, 0, -.2f), forwards, .9f, Points: 1),
            RightArm = OnHip,
            LeftLeg = new(Vec(.30f, 0, .08f), Vec(.4f, 0, 1), 30),
            RightLeg = new(Vec(.12f, 0, -.03f), Vec(.2f, 0, 1), 10),
        }
    );

    /// <summary>Yawns, and is awake on arrival.</summary>
    public static readonly Entrance Yawn = Stroll(Stretch, Stretch with { Expression = Expression.Smile });

    private static readonly Pose level = Stand with
    {
        Spine = Vec(0, 0, 0),
        Head = Vec(0, 0, 0),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.86f, -.02f, .10f), Vec(.4f, -1, -.2f), down, .04f),
        RightArm = new(Vec(.86f, -.02f, .10f), Vec(.4f, -1, -.2f), down, .04f),
    };

    /// <summary>Walks evenly: the animal on the head is asleep.</summary>
    public static readonly Entrance Level = Stroll(level, HandsAtHat);

    // ---- ways ----

    /// <summary>Falls from the sky; the knees give way a little.</summary>
    private static Entrance Fall(Pose look)
    {
        const float Seconds = .24f;
        var onGround = look with { Hips = look.Hips + Vec(0, -.15f, 0), Spine = look.Spine + Vec(10, 0, 0) };
        return new(Leap.Moved(Vec(0, Sky - Leap.Hips.Y, 0)), Seconds, (Seconds, onGround, Ease.Fall), (.26f, look, Ease.Strike));
    }

    /// <summary>Three relaxed steps.</summary>
    private static Entrance Stroll(Pose carriage, Pose look)
    {
        const int Steps = 3;
        const float Stride = .52f,
            Seconds = .25f;
        var way = new List<(float, Pose, Ease)>();
        for (var step = 1; step <= Steps; step++)
        {
            way.Add((Seconds / 2, At(step - .5f), Ease.Linear));
            way.Add((Seconds / 2, At(step), Ease.Linear));
        }
        return new(At(0), 0, [.. way, (.30f, look, Ease.Sine)]);

        // At whole steps both feet are on the ground, between them one passes the other.
        Pose At(float step)
        {
            var (isPassing, place) = (step % 1 != 0, (step - Steps) * Stride);
            var swing = isPassing ? 0 : Stride / 2;
            var pose = carriage with
            {
                Hips = carriage.Hips + Vec(0, isPassing ? .01f : -.03f, 0),
                LeftLeg = new(Vec(.08f, 0, swing), Vec(.1f, 0, 1), 10),
                RightLeg = new(Vec(.08f, isPassing ? .10f : 0, -swing), Vec(.1f, 0, 1), 10, 26),
            };
            return ((int)MathF.Ceiling(step) % 2 == (isPassing ? 0 : 1) ? pose : pose.Mirrored()).Moved(Vec(0, 0, place));
        }
    }

    /// <summary>Once over, curled up, and open again just above the ground.</summary>
    private static Entrance Somersault(Pose look)
    {
        const int Parts = 7;
        const float Seconds = .05f,
            Opening = .10f;
        return new(
            At(0),
            Parts * Seconds + Opening,
            [
                .. Enumerable.Range(1, Parts).Select(i => (Seconds, At(i / (Parts + 1f)), Ease.Linear)),
                (Opening, look with { Hips = look.Hips + Vec(0, -.05f, 0) }, Ease.Linear),
                (.22f, look, Ease.Strike),
            ]
        );

        static Pose At(float share)
        {
            var (degrees, height) = ((share - 1) * 360, Sky * (1 - share * share));
            var turn = Matrix4x4.CreateRotationX(degrees * Degree);
            Vector3 Turned(float x, float y, float z) => Vector3.Transform(Vec(x, y, z), turn);
            var arm = new ArmPose(Turned(.10f, -.62f, .45f), Turned(.8f, 0, -.6f), inwards, .8f);
            var leg = new LegPose(Vec(0, 1 + height, 0) + Turned(.12f, -.44f, .16f), Turned(.2f, .5f, 1), 0, 30);
            return new()
            {
                Hips = Vec(0, height, 0),
                Pelvis = Vec(degrees + 20, 0, 0),
                Spine = Vec(40, 0, 0),
                Head = Vec(degrees + 40, 0, 0),
                Expression = Expression.Closed,
                LeftArm = arm,
                RightArm = arm,
                LeftLeg = leg,
                RightLeg = leg,
            };
        }
    }
}
