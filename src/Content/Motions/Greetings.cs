using Vortan.Content.Fighters;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>Greetings. Each fighter has their own.</summary>
public static class Greetings
{
    private static readonly ArmPose onHeart = HandOnHeart.LeftArm;

    /// <summary>A fist on the breastplate, once.</summary>
    public static readonly Pose Thump = Stand with
    {
        Hips = Vec(0, -.03f, 0),
        Head = Vec(8, 0, 0),
        Expression = Expression.Smile,
        RightArm = onHeart with { Grip = 1 },
        LeftLeg = new(Vec(.24f, 0, .04f), Vec(.5f, 0, 1), 26),
        RightLeg = new(Vec(.24f, 0, -.02f), Vec(.5f, 0, 1), 22),
    };

    /// <summary>Two fingers at the brim, and a look from under it.</summary>
    public static readonly Pose TipOfTheHat = AtBrim with
    {
        Pelvis = Vec(4, 0, 0),
        Spine = Vec(8, -6, -4),
        Head = Vec(6, 0, -6),
        Expression = Expression.Smile,
        LeftArm = OnHip,
    };

    /// <summary>Both arms, on tiptoe: over here!</summary>
    public static readonly Pose OverHere = Stand with
    {
        Hips = Vec(0, .05f, 0),
        Spine = Vec(-8, 0, 0),
        Head = Vec(-6, 0, 6),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.46f, .70f, .16f), Vec(.9f, -.5f, 0), forwards, .05f),
        RightArm = new(Vec(.46f, .70f, .16f), Vec(.9f, -.5f, 0), forwards, .05f),
        LeftLeg = new(Vec(.09f, 0, .02f), Vec(.1f, 0, 1), 10, 30),
        RightLeg = new(Vec(.09f, 0, 0), Vec(.1f, 0, 1), 10, 30),
    };

    /// <summary>Palm up: come closer, if you dare.</summary>
    public static readonly Pose Beckon = Stand with
    {
        Pelvis = Vec(0, -30, 0),
        Spine = Vec(-6, -8, 0),
        Head = Vec(4, 0, 4),
        LeftArm = new(Vec(.28f, -.20f, .72f), Vec(.4f, -1, -.1f), Vec(-.2f, 1, .1f), .22f),
        RightArm = OnHip,
        LeftLeg = new(Vec(.08f, 0, .22f), Vec(.2f, 0, 1), 6),
        RightLeg = new(Vec(.12f, 0, -.16f), Vec(.8f, 0, .6f), 60),
    };

    /// <summary>Open hands held low.</summary>
    public static readonly Pose Welcome = Stand with
    {
        Spine = Vec(2, 0, 0),
        Head = Vec(6, 0, -5),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.52f, -.46f, .42f), Vec(.6f, -1, -.4f), Vec(-.1f, .7f, .8f), .14f),
        RightArm = new(Vec(.52f, -.46f, .42f), Vec(.6f, -1, -.4f), Vec(-.1f, .7f, .8f), .14f),
    };

    /// <summary>One foot behind the other, and an arm that draws a bow in the air.</summary>
    public static readonly Pose Flourish = Stand with
    {
        Hips = Vec(0, -.10f, 0),
        Pelvis = Vec(8, 10, 0),
        Spine = Vec(10, 0, 8),
        Head = Vec(0, 0, -8),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.70f, .36f, .20f), Vec(.4f, -1, -.2f), up, .14f),
        RightArm = onHeart,
        LeftLeg = new(Vec(.06f, 0, .16f), Vec(.4f, 0, 1), 26),
        RightLeg = new(Vec(-.10f, 0, -.22f), Vec(.8f, 0, 1), 24, 40),
    };

    /// <summary>Two fingers from the brow, and a wink.</summary>
    public static readonly Pose Flick = Proud with
    {
        Head = Vec(2, 8, 8),
        Expression = Expression.Wink,
        RightArm = new(Vec(.46f, .34f, .34f), Vec(1, -.7f, -.1f), Vec(-.6f, -.2f, .5f), .16f),
    };

    /// <summary>A fist held out for a bump.</summary>
    public static readonly Pose FistBump = Stand with
    {
        Pelvis = Vec(0, 18, 0),
        Spine = Vec(2, 14, 3),
        Head = Vec(2, 0, -5),
        Expression = Expression.Joy,
        RightArm = new(Vec(.10f, -.16f, .84f), Vec(.6f, -1, 0), down),
        LeftArm = OnHip,
    };

    /// <summary>A small wave close to the shoulder: one does not want to disturb.</summary>
    public static readonly Pose Timid = Stand with
    {
        Pelvis = Vec(0, -8, 0),
        Spine = Vec(5, -6, 4),
        Head = Vec(6, 0, 9),
        Expression = Expression.Smile,
        RightArm = new(Vec(.20f, .03f, .42f), Vec(.5f, -1, -.1f), forwards, .12f),
        LeftArm = new(Vec(-.20f, -.58f, .36f), Vec(1, -.3f, -.3f), Vec(0, .2f, -1), .28f, Touch: Touch.Belly),
        LeftLeg = new(Vec(.07f, 0, .03f), Vec(-.1f, 0, 1), 2),
        RightLeg = new(Vec(.07f, 0, -.03f), Vec(-.1f, 0, 1), 2),
    };

    /// <summary>A finger at you: good that you are here.</summary>
    public static readonly Pose PointsAtYou = Proud with
    {
        Pelvis = Vec(0, 14, 6),
        Head = Vec(0, 0, 6),
        Expression = Expression.Smile,
        RightArm = new(Vec(.30f, -.04f, .88f), Vec(.6f, -1, 0), Vec(-.6f, -.6f, 0), .9f, Points: 1),
    };

    /// <summary>As high as a short arm reaches.</summary>
    public static readonly Pose SmallAndSeen = Stand with
    {
        Hips = Vec(.04f, .05f, 0),
        Pelvis = Vec(0, 0, -6),
        Spine = Vec(-8, 0, 14),
        Head = Vec(-6, 0, -8),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.26f, .92f, .12f), Vec(1, -.2f, 0), forwards, .04f),
        RightArm = new(Vec(.40f, -.78f, .06f), Vec(.6f, 0, -1), inwards, .2f),
        LeftLeg = new(Vec(.06f, 0, .02f), Vec(.1f, 0, 1), 10, 34),
        RightLeg = new(Vec(.10f, .10f, -.08f), Vec(.3f, 0, 1), 14, 44),
    };

    /// <summary>Heels together, a hand at the cap.</summary>
    public static readonly Pose Salute = Entrances.Punctual.Look;

    /// <summary>A broad palm, raised slowly and held.</summary>
    public static readonly Pose RaisedPalm = Stand with
    {
        Hips = Vec(0, -.03f, 0),
        Spine = Vec(-4, 4, 0),
        Head = Vec(6, 0, 4),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.44f, .10f, .52f), Vec(.8f, -1, -.1f), forwards, .16f),
        RightArm = OnHip,
        LeftLeg = new(Vec(.26f, 0, .04f), Vec(.5f, 0, 1), 26),
        RightLeg = new(Vec(.26f, 0, -.02f), Vec(.5f, 0, 1), 22),
    };

    /// <summary>Knees bent, both hands to the sides as if holding a skirt.</summary>
    public static readonly Pose Curtsy = Stand with
    {
        Hips = Vec(0, -.14f, 0),
        Spine = Vec(12, 0, 0),
        Head = Vec(4, 0, 10),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.54f, -.66f, .14f), Vec(.8f, 0, -1), inwards, .7f),
        RightArm = new(Vec(.54f, -.66f, .14f), Vec(.8f, 0, -1), inwards, .7f),
        LeftLeg = new(Vec(.06f, 0, .12f), Vec(.5f, 0, 1), 26),
        RightLeg = new(Vec(-.12f, 0, -.20f), Vec(.8f, 0, 1), 20, 40),
    };

    /// <summary>An arm swings wide open: all this is for sale, and so is the view.</summary>
    public static readonly Pose Behold = Proud with
    {
        Spine = Vec(-8, -8, -10),
        Head = Vec(-4, 0, 8),
        Expression = Expression.Joy,
        RightArm = new(Vec(.80f, .34f, .28f), Vec(.3f, -1, -.2f), Vec(0, .8f, .6f), .12f),
    };

    /// <summary>A fist above the crest, as if pulling a bell rope.</summary>
    public static readonly Pose RingsTheBell = Stand with
    {
        Spine = Vec(-4, 0, 4),
        Head = Vec(-2, 0, -4),
        LeftArm = new(Vec(.22f, .84f, .24f), Vec(1, -.2f, 0), inwards),
        RightArm = onHeart with { Grip = 1 },
        LeftLeg = new(Vec(.20f, 0, .04f), Vec(.4f, 0, 1), 22),
        RightLeg = new(Vec(.20f, 0, -.02f), Vec(.4f, 0, 1), 20),
    };

    /// <summary>A hand on the hip and one that calls in: it is getting cold.</summary>
    public static readonly Pose CallsIn = Planted with
    {
        Hips = Vec(.03f, -.02f, 0),
        Spine = Vec(4, -6, 7),
        Head = Vec(2, 0, -8),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.50f, .16f, .40f), Vec(.8f, -1, -.2f), Vec(-.7f, 0, .4f), .24f),
    };

    /// <summary>Arms spread wide.</summary>
    public static readonly Pose Hug = Stand with
    {
        Hips = Vec(0, -.03f, 0),
        Spine = Vec(-6, 0, 0),
        Head = Vec(-2, 0, 7),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.72f, -.02f, .46f), Vec(.4f, -1, -.3f), Vec(-.8f, .3f, .6f), .12f),
        RightArm = new(Vec(.72f, -.02f, .46f), Vec(.4f, -1, -.3f), Vec(-.8f, .3f, .6f), .12f),
        LeftLeg = new(Vec(.28f, 0, .04f), Vec(.5f, 0, 1), 28),
        RightLeg = new(Vec(.28f, 0, -.02f), Vec(.5f, 0, 1), 26),
    };

    /// <summary>One finger into the sky, and something will go up there.</summary>
    public static readonly Pose LightsTheSky = Entrances.Flare.Look with { Expression = Expression.Smile };

    /// <summary>A bow with resting hands. The head looks up, or only the hat would be visible.</summary>
    public static readonly Pose Nod = Clasped with
    {
        Pelvis = Vec(8, 0, 0),
        Spine = Vec(12, 0, 0),
        Head = Vec(-2, 0, 6),
        Expression = Expression.Smile,
    };

    /// <summary>An arm to where the wind goes, and one to where it comes from.</summary>
    public static readonly Pose Weathercock = Stand with
    {
        Pelvis = Vec(0, 0, 4),
        Spine = Vec(-2, 0, -8),
        Head = Vec(-2, 20, 4),
        LeftArm = new(Vec(.92f, .28f, .10f), Vec(.2f, -1, -.2f), forwards, .14f),
        RightArm = OnHip,
        LeftLeg = new(Vec(.08f, .30f, .10f), Vec(.8f, .2f, 1), 14, 40),
        RightLeg = new(Vec(.02f, 0, 0), Vec(.2f, 0, 1), 12),
    };

    /// <summary>A hand comes half way up and must rest there.</summary>
    public static readonly Pose Drowsy = Stand with
    {
        Hips = Vec(.03f, -.03f, 0),
        Spine = Vec(8, 0, 8),
        Head = Vec(6, 0, -14),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.36f, -.10f, .44f), Vec(.8f, -1, -.1f), forwards, .34f, 22),
        RightArm = new(Vec(.16f, -.90f, .18f), Vec(.6f, 0, -1), inwards, .3f),
    };

    /// <summary>One hand on the heart, the other pointing at the hive above.</summary>
    public static readonly Pose AlsoFromThem = Stand with
    {
        Hips = Vec(0, -.05f, 0),
        Pelvis = Vec(4, 0, 0),
        Spine = Vec(4, 0, 0),
        Head = Vec(0, 0, 0),
        Expression = Expression.Smile,
        LeftArm = onHeart,
        RightArm = new(Vec(.56f, .52f, .18f), Vec(1, -.6f, 0), Vec(-.7f, .5f, .3f), .10f),
    };

    /// <summary>A shadow rabbit in the hand.</summary>
    public static readonly Pose LongEars = Stand with
    {
        Hips = Vec(.02f, -.06f, 0),
        Pelvis = Vec(0, -8, 0),
        Spine = Vec(6, -6, 4),
        Head = Vec(4, 0, 8),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.44f, .22f, .40f), Vec(.9f, -1, -.1f), forwards, .7f, Points: 1),
        RightArm = new(Vec(.20f, -.84f, -.12f), Vec(.6f, 0, -1), inwards, .5f),
        LeftLeg = new(Vec(.07f, 0, .03f), Vec(-.1f, 0, 1), 2),
        RightLeg = new(Vec(.07f, 0, -.03f), Vec(-.1f, 0, 1), 2),
    };

    /// <summary>A wink, and a finger pointing back at the shadow.</summary>
    public static readonly Pose ItWasHim = Stand with
    {
        Hips = Vec(-.03f, -.03f, 0),
        Pelvis = Vec(0, 8, 3),
        Spine = Vec(0, 6, -6),
        Head = Vec(0, -6, 8),
        Expression = Expression.Wink,
        LeftArm = new(Vec(.78f, .16f, -.10f), Vec(.1f, -1, .1f), down, .9f, Points: 1),
        RightArm = OnHip,
        LeftLeg = new(Vec(.14f, 0, .06f), Vec(.2f, 0, 1), 16),
        RightLeg = new(Vec(.10f, 0, -.04f), Vec(.2f, 0, 1), 20),
    };

    /// <summary>Leaning over, a hand behind the ear: what was that?</summary>
    public static readonly Pose HandAtEar = Stand with
    {
        Hips = Vec(.04f, -.06f, .04f),
        Pelvis = Vec(6, -10, 0),
        Spine = Vec(8, -8, -8),
        Head = Vec(4, -12, -12),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.52f, .34f, .16f), Vec(1, -.6f, 0), Vec(-.3f, 0, 1), .16f),
        RightArm = OnHip,
    };

    /// <summary>An open hand that is raised says hello by waving.</summary>
    public static Pose Wag(Pose pose, float time)
    {
        static ArmPose Wave(ArmPose arm, float aside) =>
            arm.Touch == Touch.None && arm.Grip < .15f && arm.Fist.Y > 0 ? arm with { Fist = arm.Fist + Vec(aside, 0, 0) } : arm;
        var aside = .12f * MathF.Sin(time * Turn * 1.8f);
        return pose with { LeftArm = Wave(pose.LeftArm, aside), RightArm = Wave(pose.RightArm, aside) };
    }
}
