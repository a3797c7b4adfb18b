using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>
/// Poses for a fighter's own picture: one gesture, weight on one leg, and arms that fit into a picture twice as high as it is wide.
/// </summary>
public static class PicturePoses
{
    private static readonly Pose onRight = Stand with
    {
        Hips = Vec(-.07f, -.02f, 0),
        Pelvis = Vec(0, -10, 9),
        Spine = Vec(-4, -4, -14),
        Head = Vec(-2, 0, 8),
        LeftArm = OnHip,
        LeftLeg = new(Vec(.22f, 0, .12f), Vec(.5f, 0, 1), 28),
        RightLeg = new(Vec(.08f, 0, -.04f), Vec(.2f, 0, 1), 10),
    };

    private static readonly Pose onLeft = onRight.Mirrored();

    /// <summary>A fist held out.</summary>
    public static readonly Pose OffWeGo = onRight with
    {
        Pelvis = Vec(4, 20, 9),
        Spine = Vec(4, 14, -12),
        Head = Vec(0, 0, 10),
        Expression = Expression.Triumph,
        RightArm = new(Vec(.10f, -.06f, .86f), Vec(.6f, -1, 0), down, 1),
    };

    /// <summary>Hands on hips, feet apart.</summary>
    public static readonly Pose Wall = Planted with
    {
        Hips = Vec(0, -.05f, 0),
        Pelvis = Vec(0, -36, 0),
        Spine = Vec(-8, -12, 0),
        Head = Vec(2, 0, 4),
        Expression = Expression.Smile,
    };

    /// <summary>A look from under the brim, before the tide turns.</summary>
    public static readonly Pose UnderTheBrim = onRight with
    {
        Spine = Vec(2, -4, -12),
        Head = Vec(4, 0, 8),
        Expression = Expression.Smile,
        RightArm = AtBrim.RightArm,
    };

    /// <summary>A finger up and a wink: first again.</summary>
    public static readonly Pose FirstOne = onLeft with
    {
        Hips = Vec(.05f, -.04f, 0),
        Pelvis = Vec(10, 10, -8),
        Spine = Vec(12, 6, 14),
        Head = Vec(-6, 0, -12),
        Expression = Expression.Wink,
        LeftArm = OnHip,
        RightArm = new(Vec(.16f, .10f, .52f), Vec(.8f, -1, 0), forwards, .8f, Points: 1),
    };

    /// <summary>A finger pointing at the viewer.</summary>
    public static readonly Pose You = onRight with
    {
        Pelvis = Vec(0, -16, 6),
        Spine = Vec(-4, -6, -8),
        Head = Vec(6, 0, 4),
        Expression = Expression.Serious,
        LeftArm = new(Vec(.16f, .0f, .9f), Vec(.5f, -1, 0), down, .9f, Points: 1),
        RightArm = OnHip,
    };

    /// <summary>An open palm, as if it held the sun.</summary>
    public static readonly Pose Daylight = onRight with
    {
        Spine = Vec(-8, -4, -10),
        Head = Vec(-6, 0, 6),
        Expression = Expression.Triumph,
        RightArm = new(Vec(.40f, .34f, .30f), Vec(.9f, -1, -.1f), Vec(-.2f, 1, .3f), .1f),
    };

    /// <summary>One arm grows up, and one foot has left the ground.</summary>
    public static readonly Pose Fern = Twirl with
    {
        Pelvis = Vec(0, 14, 0),
        Spine = Vec(-6, 8, 10),
        Head = Vec(-4, 0, -10),
        RightArm = OnHip,
    };

    /// <summary>A finger at her lips, and a wink.</summary>
    public static readonly Pose Secret = Hush with
    {
        Pelvis = Vec(0, -14, 6),
        Hips = Vec(-.05f, -.03f, 0),
        Spine = Vec(12, -10, -4),
        Head = Vec(8, 0, 12),
        Expression = Expression.Wink,
    };

    /// <summary>Fist in palm, with a smile that is sorry in advance.</summary>
    public static readonly Pose WarmHands = onLeft with
    {
        Spine = Vec(2, 6, 12),
        Head = Vec(0, 0, -10),
        Expression = Expression.Smile,
        LeftArm = FistInPalm.LeftArm with { Fist = Vec(-.16f, -.38f, .56f) },
        RightArm = FistInPalm.RightArm with { Fist = Vec(-.06f, -.38f, .50f) },
    };

    /// <summary>One finger: there is a footnote.</summary>
    public static readonly Pose OneRemark = onRight with
    {
        Spine = Vec(4, -6, -8),
        Head = Vec(4, 0, 10),
        Expression = Expression.Smile,
        LeftArm = Hush.RightArm,
        RightArm = new(Vec(.26f, .12f, .48f), Vec(.8f, -1, 0), forwards, .9f, Points: 1),
    };

    /// <summary>Arms folded, as a gate is shut.</summary>
    public static readonly Pose Gate = ArmsFolded with
    {
        Hips = Vec(-.05f, -.02f, 0),
        Pelvis = Vec(0, -14, 6),
        Spine = Vec(-6, -8, -8),
        Head = Vec(0, 6, 8),
        Expression = Expression.Smile,
    };

    /// <summary>Leaning out to wave.</summary>
    public static readonly Pose OverHereToo = Stand with
    {
        Hips = Vec(0, -.06f, 0),
        Pelvis = Vec(12, -8, -4),
        Spine = Vec(10, -4, 10),
        Head = Vec(-8, 0, -12),
        Expression = Expression.Triumph,
        LeftArm = new(Vec(.34f, .36f, .34f), Vec(.9f, -.8f, 0), forwards, .05f),
        RightArm = new(Vec(.20f, -.70f, -.30f), Vec(.6f, 0, -1), inwards, .3f),
    };

    /// <summary>A hand above the eyes.</summary>
    public static readonly Pose Lookout = onRight with
    {
        Head = Vec(-2, 0, 8),
        Expression = Expression.Smile,
        RightArm = new(Vec(.24f, .40f, .42f), Vec(1, -.3f, -.1f), Vec(-.5f, -.8f, .1f), .04f),
    };

    /// <summary>One arm bent, to be admired.</summary>
    public static readonly Pose Arm = Strong with
    {
        Pelvis = Vec(0, -30, 0),
        Head = Vec(0, 0, 6),
        LeftArm = OnHip,
        RightArm = new(Vec(.26f, .50f, .20f), Vec(1, -.5f, 0), Vec(0, 0, -1)),
    };

    /// <summary>A small wave.</summary>
    public static readonly Pose SmallHello = Greetings.Timid with
    {
        Hips = Vec(-.04f, -.02f, 0),
        Spine = Vec(5, -6, 2),
        Head = Vec(4, 0, 14),
        RightArm = new(Vec(.40f, -.10f, .42f), Vec(.5f, -1, -.1f), forwards, .12f),
    };

    /// <summary>An open hand: after you.</summary>
    public static readonly Pose AfterYou = onLeft with
    {
        Pelvis = Vec(0, 24, -8),
        Spine = Vec(-4, 10, 10),
        Head = Vec(-4, 0, -8),
        Expression = Expression.Smile,
        LeftArm = OnHip,
        RightArm = new(Vec(.14f, -.34f, .72f), Vec(.6f, -1, 0), Vec(-.2f, 1, .4f), .12f),
    };

    /// <summary>A hand at her goggles.</summary>
    public static readonly Pose GogglesDown = onLeft with
    {
        Spine = Vec(-4, 6, 12),
        Head = Vec(-4, 0, -8),
        Expression = Expression.Triumph,
        LeftArm = new(Vec(.20f, .42f, .40f), Vec(.7f, -1, 0), Vec(-.6f, 0, -.4f), .4f),
    };

    /// <summary>A fist on the breastplate.</summary>
    public static readonly Pose Oath = onLeft with
    {
        Pelvis = Vec(0, 12, -6),
        Spine = Vec(-8, 6, 8),
        Head = Vec(2, 0, -6),
        RightArm = HandOnHeart.LeftArm with { Grip = 1 },
        LeftArm = OnHip,
    };

    /// <summary>A finger that wants to know whether you have eaten.</summary>
    public static readonly Pose HaveYouEaten = Planted with
    {
        Hips = Vec(.03f, -.03f, 0),
        Pelvis = Vec(4, 8, 0),
        Spine = Vec(4, 4, 6),
        Head = Vec(2, 0, -8),
        Expression = Expression.Joy,
        LeftArm = OnHip,
        RightArm = new(Vec(.20f, .08f, .52f), Vec(.8f, -1, 0), forwards, .9f, Points: 1),
    };

    /// <summary>A palm on which a tray could stand.</summary>
    public static readonly Pose Served = onRight with
    {
        Expression = Expression.Triumph,
        Spine = Vec(-8, -4, -12),
        RightArm = new(Vec(.40f, -.02f, .46f), Vec(.7f, -1, -.2f), Vec(-.1f, 1, .1f), .1f, -30),
    };

    /// <summary>One finger into the sky.</summary>
    public static readonly Pose Rocket = Entrances.Flare.Look with { Head = Vec(-4, 0, 8) };

    /// <summary>A hand at the hat.</summary>
    public static readonly Pose GoodDay = UnderTheBrim with { Spine = Vec(4, -4, -12) };

    /// <summary>A finger up: where does it blow from?</summary>
    public static readonly Pose WetFinger = onLeft with
    {
        Pelvis = Vec(0, 10, -8),
        Head = Vec(-4, 16, -6),
        RightArm = new(Vec(.24f, .40f, .40f), Vec(.8f, -1, 0), forwards, .9f, Points: 1),
        LeftArm = OnHip,
    };

    /// <summary>Her head leans as if asleep.</summary>
    public static readonly Pose Drowsing = Think with { Spine = Vec(2, 0, -10), Head = Vec(4, 0, -14), Expression = Expression.Smile };

    /// <summary>Points at the hive above.</summary>
    public static readonly Pose TheyLiveUpThere = onRight with
    {
        Spine = Vec(-4, -4, -12),
        Head = Vec(-4, 0, 8),
        Expression = Expression.Joy,
        LeftArm = HandOnHeart.LeftArm,
        RightArm = new(Vec(.36f, .40f, .26f), Vec(1, -.6f, 0), Vec(-.6f, 0, .4f), .9f, Points: 1),
    };

    /// <summary>Carries the lamp by its ring, and winks.</summary>
    public static readonly Pose ByTheRing = onLeft with
    {
        Hips = Vec(.05f, -.05f, 0),
        Spine = Vec(2, 4, 12),
        Head = Vec(2, 0, -10),
        Expression = Expression.Wink,
        LeftArm = new(Vec(.26f, .50f, .12f), Vec(1, -.5f, 0), inwards),
        RightArm = OnHip,
    };

    /// <summary>Both fists at the straps: it is not heavy. There is a seat left.</summary>
    public static readonly Pose OneSeatLeft = onLeft with
    {
        Hips = Vec(.06f, -.05f, 0),
        Spine = Vec(2, 6, 12),
        Head = Vec(-4, 0, -10),
        Expression = Expression.Joy,
        LeftArm = new(Vec(-.06f, -.22f, .30f), Vec(1, -.9f, 0), Vec(-.4f, 0, -1)),
        RightArm = new(Vec(-.02f, -.20f, .30f), Vec(1, -.9f, 0), Vec(-.4f, 0, -1)),
    };

    /// <summary>Both arms open: there you are at last.</summary>
    public static readonly Pose ThereYouAre = onRight with
    {
        Pelvis = Vec(6, -10, 7),
        Spine = Vec(4, -4, -10),
        Head = Vec(-6, 0, 10),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.42f, -.10f, .46f), Vec(.8f, -1, 0), Vec(-.4f, .7f, .6f), .08f),
        RightArm = new(Vec(.44f, -.02f, .44f), Vec(.8f, -1, 0), Vec(-.4f, .7f, .6f), .08f),
    };

    /// <summary>On tiptoe, eager.</summary>
    public static readonly Pose IsItMyTurn = QuietJoy with
    {
        Hips = Vec(.03f, .04f, 0),
        Pelvis = Vec(0, 14, -6),
        Spine = Vec(-6, 6, 10),
        Head = Vec(-6, 0, -10),
        RightArm = new(Vec(.26f, .70f, .16f), Vec(1, -.3f, 0), forwards, .9f, Points: 1),
    };

    /// <summary>A hand at the line, and one foot that is off already.</summary>
    public static readonly Pose OffTheGround = Stand with
    {
        Hips = Vec(0, .06f, 0),
        Pelvis = Vec(0, -16, -6),
        Spine = Vec(-6, -4, 10),
        Head = Vec(-4, 0, -8),
        Expression = Expression.Triumph,
        LeftArm = new(Vec(.04f, .74f, .16f), Vec(1, .1f, 0), inwards),
        RightArm = new(Vec(.46f, -.66f, .10f), Vec(.8f, 0, -1), down, .2f),
        LeftLeg = new(Vec(.06f, .06f, .02f), Vec(.1f, 0, 1), 10, 50),
        RightLeg = new(Vec(.08f, .26f, -.14f), Vec(.3f, .1f, 1), 14, 50),
    };

    /// <summary>Both hands straighten the collar.</summary>
    public static readonly Pose CollarStraight = onLeft with
    {
        Spine = Vec(-6, 6, 10),
        Head = Vec(-6, 0, -4),
        Expression = Expression.Triumph,
        LeftArm = new(Vec(-.08f, -.13f, .30f), Vec(1, -.7f, .1f), Vec(-.4f, 0, -1), .7f),
        RightArm = new(Vec(-.08f, -.13f, .30f), Vec(1, -.7f, .1f), Vec(-.4f, 0, -1), .7f),
    };

    /// <summary>Leaning over with a hand behind the ear: say that again?</summary>
    public static readonly Pose SayThatAgain = Greetings.HandAtEar with
    {
        Hips = Vec(.06f, -.05f, 0),
        Pelvis = Vec(6, -6, -6),
        Expression = Expression.Joy,
    };
}
