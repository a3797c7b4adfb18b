using Vortan.Content.Fighters;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Motions;

/// <summary>Stepping aside, falling, standing up, and life outside the ring.</summary>
public static class ScenePoses
{
    // ---- out of the way ----

    public static readonly Pose StepLeft = Guard with
    {
        Hips = Vec(.10f, -.20f, 0),
        Pelvis = Vec(8, -30, -16),
        Spine = Vec(14, -4, 18),
        LeftLeg = new(Vec(.50f, 0, .20f), Vec(.6f, 0, 1), 14),
        RightLeg = new(Vec(.06f, .12f, -.20f), Vec(.3f, 0, 1), 20, 30),
    };

    public static readonly Pose StepRight = Guard with
    {
        Hips = Vec(-.10f, -.20f, 0),
        Pelvis = Vec(8, -30, 16),
        Spine = Vec(14, -4, -18),
        LeftLeg = new(Vec(.02f, .12f, .22f), Vec(.3f, 0, 1), 4, 30),
        RightLeg = new(Vec(.52f, 0, -.20f), Vec(.8f, 0, 1), 40),
    };

    public static readonly Pose LeanBack = Guard with
    {
        Hips = Vec(0, -.20f, -.18f),
        Pelvis = Vec(-14, -34, 0),
        Spine = Vec(-10, -6, 0),
        Head = Vec(6, 0, 0),
        LeftLeg = new(Vec(.13f, .10f, .30f), Vec(.3f, 0, 1), 4, -14),
        RightLeg = new(Vec(.18f, 0, -.44f), Vec(.85f, 0, 1), 50),
    };

    /// <summary>Curled up for the moment of vanishing.</summary>
    public static readonly Pose Vanish = Guard with
    {
        Hips = Vec(0, -.36f, 0),
        Pelvis = Vec(30, -50, 0),
        Spine = Vec(30, -10, 0),
        Head = Vec(20, -10, 0),
        LeftArm = new(Vec(-.20f, -.10f, .40f), Vec(.8f, -.8f, .3f), Vec(0, 0, -1)),
        RightArm = new(Vec(-.10f, -.30f, .36f), Vec(.8f, -.8f, .3f), Vec(0, 0, -1)),
    };

    // ---- hits ----

    public static readonly Pose HitLeft = Hit with { Pelvis = Vec(-4, 30, -8), Spine = Vec(-8, 40, -18), Head = Vec(-6, 50, -16) };

    /// <summary>Thrown back, with the head to the right: for cameras on that side.</summary>
    public static readonly Pose HitRight = Hit with
    {
        Pelvis = Vec(-14, -34, 8),
        Spine = Vec(-26, -20, 12),
        Head = Vec(-16, -38, 14),
        LeftArm = new(Vec(.68f, -.30f, .22f), Vec(.3f, -1, -.3f), down, .3f),
        RightArm = new(Vec(.72f, .20f, -.10f), Vec(.3f, -1, -.3f), down, .3f),
    };

    public static readonly Pose StaggerToRight = Stagger with { Pelvis = Vec(14, 10, 4), Spine = Vec(24, -6, 6), Head = Vec(10, -24, 10) };

    /// <summary>Folded over a blow to the stomach: the hips fly back, so that the head stays out of the striker.</summary>
    public static readonly Pose HitBody = Hit with
    {
        Hips = Vec(0, -.18f, -.34f),
        Pelvis = Vec(24, -10, 0),
        Spine = Vec(20, 0, 0),
        Head = Vec(-6, 0, 0),
        LeftArm = new(Vec(-.10f, -.44f, .48f), Vec(.8f, -.4f, -.2f), inwards, .6f),
        RightArm = new(Vec(-.06f, -.50f, .44f), Vec(.8f, -.4f, -.2f), inwards, .6f),
        LeftLeg = new(Vec(.14f, 0, .20f), Vec(.2f, 0, 1), 8, 10),
    };

    /// <summary>Thrown forwards by a blow from behind.</summary>
    public static readonly Pose HitBack = Hit with
    {
        Hips = Vec(0, -.16f, .16f),
        Pelvis = Vec(6, 0, 0),
        Spine = Vec(-34, 0, 6),
        Head = Vec(-34, 0, 0),
        LeftArm = new(Vec(.60f, .10f, -.34f), Vec(.4f, -.6f, -.6f), down, .3f),
        RightArm = new(Vec(.60f, .06f, -.34f), Vec(.4f, -.6f, -.6f), down, .3f),
    };

    // ---- down and up again ----

    /// <summary>Standing, but dazed.</summary>
    public static readonly Pose Dazed = Stand with
    {
        Hips = Vec(.03f, -.12f, 0),
        Pelvis = Vec(10, 0, 5),
        Spine = Vec(26, 0, -8),
        Head = Vec(30, 0, 14),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.16f, -.90f, .22f), Vec(.6f, 0, -1), inwards, .25f),
        RightArm = new(Vec(.16f, -.90f, .22f), Vec(.6f, 0, -1), inwards, .25f),
        LeftLeg = new(Vec(.20f, 0, .10f), Vec(-.2f, 0, 1), 6),
        RightLeg = new(Vec(.20f, 0, -.10f), Vec(-.2f, 0, 1), 6),
    };

    public static readonly Pose Kneel = Stand with
    {
        Hips = Vec(0, -.50f, -.06f),
        Pelvis = Vec(8, 0, 0),
        Spine = Vec(20, 0, 0),
        Head = Vec(16, 0, 0),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.02f, -.50f, .44f), Vec(.8f, -.3f, -.6f), down, .5f),
        RightArm = new(Vec(.20f, -.86f, .18f), Vec(.6f, 0, -1), inwards, .4f),
        LeftLeg = new(Vec(.12f, 0, .30f), Vec(.1f, .4f, 1), 6),
        RightLeg = new(Vec(.12f, .02f, -.44f), Vec(.1f, -.6f, 1), 6, 62),
    };

    /// <summary>Sitting on the planks: beaten, not hurt.</summary>
    public static readonly Pose Sit = Stand with
    {
        Hips = Vec(0, -.985f, 0),
        Pelvis = Vec(-22, 0, 0),
        Spine = Vec(26, 0, 0),
        Head = Vec(12, 0, 8),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.30f, -.72f, -.42f), Vec(.6f, 0, -1), down, .2f),
        RightArm = new(Vec(.02f, -.30f, .52f), Vec(.8f, -.6f, 0), inwards, .5f),
        LeftLeg = new(Vec(.11f, 0, .72f), Vec(.05f, 1, .2f), 8),
        RightLeg = new(Vec(.11f, 0, .60f), Vec(.05f, 1, .2f), 8),
    };

    /// <summary>Down for good, and the world turns.</summary>
    public static readonly Pose SeeingStars = Sit with
    {
        Pelvis = Vec(-14, 0, 0),
        Spine = Vec(22, 6, 8),
        Head = Vec(4, 12, 20),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.46f, -.74f, .22f), Vec(.8f, 0, -.6f), down, .15f),
        RightArm = new(Vec(.46f, -.74f, .18f), Vec(.8f, 0, -.6f), down, .15f),
    };

    /// <summary>By both hands from a rope or a kite.</summary>
    public static readonly Pose Hanging = new()
    {
        Pelvis = Vec(8, 0, 0),
        Spine = Vec(-6, 0, 0),
        Head = Vec(-4, 0, 0),
        LeftArm = new(Vec(.14f, .97f, .08f), Vec(1, 0, .3f), forwards),
        RightArm = new(Vec(.14f, .97f, .08f), Vec(1, 0, .3f), forwards),
        LeftLeg = new(Vec(.12f, .10f, -.06f), Vec(.15f, .1f, 1), 4, 40),
        RightLeg = new(Vec(.12f, .26f, -.24f), Vec(.15f, .1f, 1), 4, 44),
    };

    /// <summary>Through the air on the back, with the face free to a camera at the right.</summary>
    public static readonly Pose Tossed = BlownAway.Mirrored() with
    {
        RightArm = new(Vec(.70f, -.34f, -.20f), Vec(.4f, -.4f, -.8f), down, .15f),
    };

    /// <summary>Arms and legs spread, the face ahead.</summary>
    public static readonly Pose Spread = BlownAway with
    {
        Pelvis = Vec(40, 14, 10),
        Spine = Vec(-26, 0, 0),
        Head = Vec(-10, 0, 10),
        LeftArm = new(Vec(.74f, .52f, .10f), Vec(.4f, .4f, -.6f), down, .1f),
        RightArm = new(Vec(.84f, .30f, .16f), Vec(.4f, .4f, -.6f), down, .1f),
        LeftLeg = new(Vec(.36f, .50f, -.62f), Vec(.4f, -.6f, .6f), 20, 50),
        RightLeg = new(Vec(.30f, .34f, -.72f), Vec(.4f, -.6f, .6f), 20, 50),
    };

    public static readonly Pose Prone = KnockedDown with
    {
        Hips = Vec(0, -.86f, 0),
        Pelvis = Vec(84, 0, 0),
        Spine = Vec(-12, 0, 0),
        Head = Vec(18, 24, 10),
        LeftArm = new(Vec(.62f, .60f, .08f), Vec(1, .2f, 0), down, .2f),
        RightArm = new(Vec(.66f, .46f, .08f), Vec(1, .2f, 0), down, .2f),
        LeftLeg = new(Vec(.18f, .05f, -.90f), Vec(.3f, -1, .1f), 20, 70),
        RightLeg = new(Vec(.24f, .05f, -.86f), Vec(.3f, -1, .1f), 20, 70),
    };

    // ---- changing, covering ----

    public static readonly Pose Leap = Guard with
    {
        Hips = Vec(0, .50f, 0),
        Pelvis = Vec(10, -20, 0),
        Spine = Vec(10, 0, 0),
        LeftArm = new(Vec(.50f, .50f, .20f), Vec(.6f, -.6f, -.3f), inwards, .8f),
        RightArm = new(Vec(.60f, .30f, -.20f), Vec(.6f, -.6f, -.3f), inwards, .8f),
        LeftLeg = new(Vec(.10f, .72f, .24f), Vec(.2f, .6f, 1), 0, 30),
        RightLeg = new(Vec(.12f, .60f, -.36f), Vec(.2f, 0, 1), 0, 40),
    };

    public static readonly Pose Landing = Guard with
    {
        Hips = Vec(0, -.48f, 0),
        Pelvis = Vec(24, -20, 0),
        Spine = Vec(18, -6, 0),
        Head = Vec(-8, 0, 0),
        LeftArm = new(Vec(.50f, -.40f, .30f), Vec(.8f, 0, -.8f), down, .3f),
        RightArm = new(Vec(.66f, .10f, -.40f), Vec(.5f, -.3f, -.8f), down, .7f),
        LeftLeg = new(Vec(.22f, 0, .28f), Vec(.6f, .2f, 1), 12, 6),
        RightLeg = new(Vec(.24f, 0, -.30f), Vec(.9f, 0, 1), 40, 40),
    };

    /// <summary>Arms spread in front of a teammate.</summary>
    public static readonly Pose Cover = Stand with
    {
        Hips = Vec(0, -.14f, 0),
        Pelvis = Vec(4, 0, 0),
        Spine = Vec(-2, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.90f, .02f, .28f), Vec(.3f, -1, -.2f), forwards, .1f),
        RightArm = new(Vec(.90f, .02f, .28f), Vec(.3f, -1, -.2f), forwards, .1f),
        LeftLeg = new(Vec(.36f, 0, .06f), Vec(.6f, 0, 1), 24),
        RightLeg = new(Vec(.36f, 0, -.06f), Vec(.6f, 0, 1), 24),
    };

    // ---- at home ----

    public static readonly Pose Wave = Stand with
    {
        Hips = Vec(-.03f, -.012f, 0),
        Pelvis = Vec(0, 4, 4),
        Spine = Vec(-4, 4, -6),
        Head = Vec(-3, 0, 7),
        Expression = Expression.Smile,
        // Close to the face: at home, buttons stand on both sides.
        RightArm = new(Vec(.34f, .10f, .40f), Vec(.3f, -1, -.25f), forwards, .06f),
    };

    public static readonly Pose Bow = Stand with
    {
        Hips = Vec(0, -.02f, -.08f),
        Pelvis = Vec(22, 0, 0),
        Spine = Vec(30, 0, 0),
        Head = Vec(44, 0, 0),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.20f, -.86f, -.20f), Vec(.6f, 0, -1), inwards, .4f),
        RightArm = new(Vec(-.32f, -.34f, .40f), Vec(.8f, -.6f, 0), Vec(0, 0, -1), .2f, Touch: Touch.Heart),
    };

    /// <summary>Looks up, or only a hat would be visible.</summary>
    public static readonly Pose SmallBow = Bow with
    {
        Hips = Vec(0, -.02f, -.04f),
        Pelvis = Vec(12, 0, 0),
        Spine = Vec(18, 0, 0),
        Head = Vec(8, 0, -6),
        Expression = Expression.Smile,
    };

    /// <summary>Both fists on the hips, feet apart. Broad bodies' folded arms would overlap.</summary>
    public static readonly Pose Planted = Stand with
    {
        Spine = Vec(-6, 0, 0),
        LeftArm = OnHip,
        RightArm = OnHip,
        LeftLeg = new(Vec(.24f, 0, .04f), Vec(.5f, 0, 1), 26),
        RightLeg = new(Vec(.24f, 0, -.02f), Vec(.5f, 0, 1), 22),
    };

    /// <summary>For slim people in narrow sleeves.</summary>
    public static readonly Pose ArmsFolded = Stand with
    {
        Spine = Vec(-6, 0, 0),
        Head = Vec(0, 0, 0),
        LeftArm = new(Vec(-.26f, -.52f, .40f), Vec(1, -.4f, -.2f), Vec(0, 0, -1), .3f, Touch: Touch.Ribs),
        RightArm = new(Vec(-.34f, -.32f, .54f), Vec(1, -.6f, .2f), Vec(0, -.3f, -1), .42f, Touch: Touch.Arm),
    };

    /// <summary>A hand raised next to the face, its elbow in the other one. Below the chin it would be in scarves and collars.</summary>
    public static readonly Pose Think = Proud with
    {
        Head = Vec(4, -8, -6),
        LeftArm = new(Vec(-.40f, -.50f, .40f), Vec(1, -.6f, -.1f), Vec(-.2f, 0, -1), .40f, Touch: Touch.Elbow),
        RightArm = new(Vec(.26f, -.07f, .42f), Vec(.2f, -1, .1f), Vec(-.7f, 0, -.5f), .42f),
    };

    /// <summary>One hand in the other before the belt: also wide sleeves fall well there.</summary>
    public static readonly Pose Clasped = Proud with
    {
        LeftArm = new(Vec(-.20f, -.58f, .36f), Vec(1, -.3f, -.3f), Vec(0, .2f, -1), .28f, Touch: Touch.Belly),
        RightArm = new(Vec(-.20f, -.56f, .40f), Vec(1, -.3f, -.3f), Vec(0, .2f, -1), .34f, Touch: Touch.Hand),
    };

    /// <summary>Both fists, one above the other, around a thing at the right.</summary>
    public static readonly Pose Hold = Stand with
    {
        Hips = Vec(0, -.04f, 0),
        Spine = Vec(2, -10, -6),
        Head = Vec(4, 10, 4),
        LeftArm = new(Vec(-.62f, -.10f, .46f), Vec(.5f, -1, .3f), Vec(-.3f, 0, -1)),
        RightArm = new(Vec(.30f, .16f, .44f), Vec(.8f, -1, 0), inwards),
        LeftLeg = new(Vec(.30f, 0, .06f), Vec(.6f, 0, 1), 24),
        RightLeg = new(Vec(.26f, 0, -.06f), Vec(.5f, 0, 1), 20),
    };

    public static readonly Pose Cheer = Stand with
    {
        Hips = Vec(0, .16f, 0),
        Spine = Vec(-12, 0, 0),
        Head = Vec(-10, 0, 0),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.40f, .86f, .14f), Vec(.8f, -.4f, 0), inwards),
        RightArm = new(Vec(.40f, .86f, .14f), Vec(.8f, -.4f, 0), inwards),
        LeftLeg = new(Vec(.12f, .22f, -.10f), Vec(.2f, 0, 1), 0, 40),
        RightLeg = new(Vec(.14f, .34f, .04f), Vec(.2f, 0, 1), 0, 40),
    };

    // ---- sending a letter by kite ----

    /// <summary>Held at both edges, the paper between fingers and chest.</summary>
    public static readonly Pose WithLetter = Stand with
    {
        Spine = Vec(4, 0, 0),
        Head = Vec(16, 0, 4),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.10f, -.34f, .50f), Vec(1, -.9f, -.1f), Vec(-.15f, .1f, -1), .22f),
        RightArm = new(Vec(.10f, -.34f, .50f), Vec(1, -.9f, -.1f), Vec(-.15f, .1f, -1), .22f),
    };

    /// <summary>Its edges come nearer.</summary>
    public static readonly Pose Folding = WithLetter with
    {
        Head = Vec(20, 0, -3),
        LeftArm = WithLetter.LeftArm with { Fist = Vec(.02f, -.32f, .50f) },
        RightArm = WithLetter.RightArm with { Fist = Vec(.02f, -.32f, .50f) },
    };

    /// <summary>One fist above the other at a line that comes from high ahead.</summary>
    public static readonly Pose AtLine = Stand with
    {
        Hips = Vec(0, -.04f, 0),
        Spine = Vec(-6, 0, 0),
        Head = Vec(-12, 0, 0),
        Expression = Expression.Smile,
        LeftArm = new(Vec(-.26f, .10f, .58f), Vec(1, -.8f, 0), inwards),
        RightArm = new(Vec(-.26f, -.16f, .46f), Vec(1, -.8f, 0), inwards),
        LeftLeg = new(Vec(.15f, 0, .16f), Vec(.3f, 0, 1), 12),
        RightLeg = new(Vec(.17f, 0, -.14f), Vec(.5f, 0, 1), 30),
    };

    /// <summary>She leans against the pull with all her weight.</summary>
    public static readonly Pose PullingLine = AtLine with
    {
        Hips = Vec(0, -.20f, -.26f),
        Pelvis = Vec(-14, 0, 0),
        Spine = Vec(-16, 0, 0),
        Head = Vec(-14, 0, 0),
        Expression = Expression.Joy,
        LeftArm = new(Vec(-.24f, .46f, .78f), Vec(1, -.8f, 0), inwards),
        RightArm = new(Vec(-.26f, .24f, .70f), Vec(1, -.8f, 0), inwards),
        LeftLeg = new(Vec(.15f, 0, .34f), Vec(.3f, .2f, 1), 10, -14),
        RightLeg = new(Vec(.18f, 0, -.10f), Vec(.5f, .1f, 1), 30),
    };

    /// <summary>The line has run through both hands; one is still up.</summary>
    public static readonly Pose LookingAfter = Stand with
    {
        Hips = Vec(0, -.02f, .02f),
        Spine = Vec(-10, 0, 0),
        Head = Vec(-14, 0, 0),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.34f, .72f, .44f), Vec(.8f, -.8f, 0), forwards, .1f),
        RightArm = new(Vec(.46f, -.46f, .40f), Vec(.8f, -.6f, -.4f), forwards, .1f),
    };

    // ---- gestures of single fighters, for cards ----

    /// <summary>A hand at the brim of the hat.</summary>
    public static readonly Pose AtBrim = PoseLibrary.Ready with
    {
        Head = Vec(5, 0, 5),
        // Next to the face: in front of it, the hand would hide an eye from the side.
        RightArm = new(Vec(.50f, .44f, .20f), Vec(1, -.5f, -.1f), Vec(-.6f, 0, -.4f), .45f),
        LeftArm = new(Vec(.30f, -.70f, .22f), Vec(.8f, 0, -1), inwards, .5f),
    };

    /// <summary>An open hand on the chest.</summary>
    public static readonly Pose HandOnHeart = Stand with
    {
        Spine = Vec(2, -4, 3),
        Head = Vec(6, 0, -6),
        LeftArm = new(Vec(-.30f, -.20f, .36f), Vec(1, -.8f, .1f), Vec(-.2f, 0, -1), .22f, Touch: Touch.Heart),
    };

    /// <summary>Both fists next to the chin.</summary>
    public static readonly Pose Eager = Stand with
    {
        Spine = Vec(4, -6, -4),
        Head = Vec(-2, 0, 8),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.02f, .08f, .48f), Vec(.7f, -1, -.1f), inwards),
        RightArm = new(Vec(.12f, -.06f, .50f), Vec(.8f, -1, -.1f), inwards),
    };

    /// <summary>An open hand next to the cheek.</summary>
    public static readonly Pose Hello = Stand with
    {
        Spine = Vec(-4, 6, 4),
        Head = Vec(-4, 0, -8),
        Expression = Expression.Smile,
        RightArm = new(Vec(.34f, -.04f, .42f), Vec(.9f, -1, 0), forwards, .06f),
    };

    public static readonly Pose FistInPalm = Stand with
    {
        Spine = Vec(8, -8, 0),
        Head = Vec(6, 0, -4),
        LeftArm = new(Vec(-.20f, -.22f, .62f), Vec(1, -.6f, 0), inwards, .25f),
        RightArm = new(Vec(-.10f, -.22f, .56f), Vec(1, -.6f, 0), inwards),
    };

    /// <summary>A finger at the lips, shoulders drawn up.</summary>
    public static readonly Pose Hush = Stand with
    {
        Pelvis = Vec(0, -10, 0),
        Spine = Vec(10, -12, 5),
        Head = Vec(8, 0, 7),
        LeftArm = new(Vec(-.10f, -.23f, .48f), Vec(.8f, -1, .1f), Vec(-.6f, 0, -.6f), .9f, Points: 1),
        RightArm = new(Vec(-.20f, -.34f, .38f), Vec(1, -.7f, .1f), Vec(0, 0, -1), .3f, Touch: Touch.Ribs),
    };

    /// <summary>Both hands hold what is on the head.</summary>
    public static readonly Pose HandsAtHat = Stand with
    {
        Hips = Vec(0, -.05f, 0),
        Spine = Vec(-3, 0, 0),
        Head = Vec(-2, 0, 0),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.24f, .66f, .10f), Vec(1, -.3f, .1f), inwards, .22f),
        RightArm = new(Vec(.24f, .66f, .10f), Vec(1, -.3f, .1f), inwards, .22f),
        LeftLeg = new(Vec(.12f, 0, .03f), Vec(-.1f, 0, 1), 4),
        RightLeg = new(Vec(.12f, 0, -.03f), Vec(-.1f, 0, 1), 4),
    };

    /// <summary>Two hands before a light, and two fingers that are ears.</summary>
    public static readonly Pose ShadowPlay = Stand with
    {
        Hips = Vec(0, -.03f, 0),
        Spine = Vec(-2, 0, 0),
        Head = Vec(-2, 0, 6),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.30f, .14f, .56f), Vec(.9f, -1, 0), inwards, .75f, Points: 1),
        RightArm = new(Vec(.34f, -.06f, .56f), Vec(.9f, -1, 0), inwards, .55f),
    };

    // ---- who has won shows it in a way of their own ----

    /// <summary>Both arms bent: they were heavy long before this fight.</summary>
    public static readonly Pose Strong = Stand with
    {
        Hips = Vec(0, -.08f, 0),
        Spine = Vec(-8, 0, 0),
        Head = Vec(-4, 14, 0),
        Expression = Expression.Joy,
        // Elbows below the shoulders, or shirts would come out next to their plates.
        LeftArm = new(Vec(.56f, .24f, .12f), Vec(.9f, -1, 0), Vec(0, 0, -1)),
        RightArm = new(Vec(.56f, .24f, .12f), Vec(.9f, -1, 0), Vec(0, 0, -1)),
        LeftLeg = new(Vec(.32f, 0, .06f), Vec(.6f, 0, 1), 26),
        RightLeg = new(Vec(.32f, 0, -.06f), Vec(.6f, 0, 1), 26),
    };

    /// <summary>Both fists below the chin, on tiptoe: one does not shout in a library.</summary>
    public static readonly Pose QuietJoy = Stand with
    {
        Hips = Vec(0, .04f, 0),
        Spine = Vec(-4, -6, -4),
        Head = Vec(-4, 0, 8),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.12f, -.24f, .44f), Vec(.7f, -1, -.1f), inwards),
        RightArm = new(Vec(.16f, -.30f, .46f), Vec(.8f, -1, -.1f), inwards),
        LeftLeg = new(Vec(.07f, 0, .03f), Vec(-.1f, 0, 1), 4, 24),
        RightLeg = new(Vec(.07f, 0, -.03f), Vec(-.1f, 0, 1), 4, 24),
    };

    /// <summary>On one leg, arms in a wreath.</summary>
    public static readonly Pose Twirl = Stand with
    {
        Hips = Vec(-.04f, .03f, 0),
        Pelvis = Vec(0, 40, 0),
        Spine = Vec(-8, 16, 10),
        Head = Vec(-6, 0, -10),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.64f, .60f, .16f), Vec(1, -.4f, .2f), inwards, .15f),
        RightArm = new(Vec(.66f, .30f, .30f), Vec(.3f, -1, -.3f), down, .15f),
        LeftLeg = new(Vec(.06f, .38f, .06f), Vec(.9f, .2f, .6f), 20, 40),
        RightLeg = new(Vec(.04f, 0, 0), Vec(.3f, 0, 1), 14, 30),
    };

    /// <summary>The back to the enemy, a look over the shoulder.</summary>
    public static readonly Pose TurnAway = Proud with
    {
        Pelvis = Vec(0, 128, 4),
        Spine = Vec(-4, -30, -6),
        Head = Vec(4, 52, 4),
        LeftArm = Turned(Side.Left, Proud.LeftArm, 104),
        RightArm = Turned(Side.Right, Proud.RightArm, 104),
        LeftLeg = new(Vec(.20f, 0, -.06f), Vec(.4f, 0, -1), 110),
        RightLeg = new(Vec(.10f, 0, .02f), Vec(.2f, 0, -1), -124),
    };

    /// <summary>Walking away, with a look back over the shoulder.</summary>
    public static readonly Pose LookBack = Proud with
    {
        Pelvis = Vec(0, 84, 4),
        Spine = Vec(-4, -34, -6),
        Head = Vec(2, 14, 6),
        LeftArm = Turned(Side.Left, OnHip, 60),
        RightArm = new(Vec(.46f, .24f, .34f), Vec(1, -.8f, 0), forwards, .12f),
        LeftLeg = new(Vec(.18f, 0, -.04f), Vec(.9f, 0, .2f), 84),
        RightLeg = new(Vec(.08f, 0, .06f), Vec(-.9f, 0, .2f), -80),
    };

    /// <summary>One arm up, one down and out, like a flag signal. Neighbours keep their faces free.</summary>
    public static readonly Pose Signal = Stand with
    {
        Spine = Vec(-4, 0, 4),
        Head = Vec(-4, 0, 6),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.24f, .96f, .06f), Vec(1, 0, -.2f), forwards, .1f),
        RightArm = new(Vec(.70f, -.66f, .10f), Vec(.8f, 0, -1), forwards, .1f),
        LeftLeg = new(Vec(.26f, 0, .04f), Vec(.4f, 0, 1), 20),
        RightLeg = new(Vec(.26f, 0, -.04f), Vec(.4f, 0, 1), 20),
    };

    /// <summary>A hand at the back of the head, the other one open: sorry about that. Plates on a right shoulder stay down.</summary>
    public static readonly Pose Sorry = Stand with
    {
        Hips = Vec(-.03f, -.02f, 0),
        Spine = Vec(0, 8, -5),
        Head = Vec(-5, 0, 9),
        Expression = Expression.Wink,
        LeftArm = new(Vec(-.04f, .44f, -.20f), Vec(1, .3f, .1f), Vec(0, 0, 1), .3f),
        RightArm = new(Vec(.30f, -.30f, .50f), Vec(.8f, -1, -.2f), Vec(-.2f, 1, .3f), .1f),
    };

    /// <summary>Hands behind the head, eyes nearly shut.</summary>
    public static readonly Pose Stretch = Stand with
    {
        Spine = Vec(-14, 0, 6),
        Head = Vec(-8, 0, -8),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.30f, .80f, -.06f), Vec(1, .2f, 0), inwards, .5f),
        RightArm = new(Vec(.09f, .58f, -.22f), Vec(1, .3f, 0), Vec(0, 0, 1), .3f),
    };

    // ---- talking: how a mood holds the body ----

    /// <summary>A hand offered while the other rests.</summary>
    public static readonly Pose Happy = Stand with
    {
        Hips = Vec(.03f, -.012f, 0),
        Pelvis = Vec(0, 4, -4),
        Spine = Vec(-6, -6, 7),
        Head = Vec(-4, 0, -8),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.34f, -.30f, .52f), Vec(.8f, -1, -.2f), Vec(-.3f, 1, .2f), .12f),
        RightArm = OnHip,
    };

    public static readonly Pose Explain = Stand with
    {
        Hips = Vec(-.03f, -.012f, 0),
        Pelvis = Vec(0, -4, 4),
        Spine = Vec(-2, 6, -6),
        Head = Vec(-2, 0, 6),
        LeftArm = OnHip,
        RightArm = new(Vec(.42f, -.18f, .46f), Vec(.8f, -1, -.2f), Vec(-.3f, 1, .3f), .1f),
    };

    /// <summary>Chin forwards, fists down.</summary>
    public static readonly Pose Angry = Stand with
    {
        Hips = Vec(0, -.03f, .03f),
        Spine = Vec(14, -8, 0),
        Head = Vec(4, 0, 4),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.10f, -.36f, .56f), Vec(.9f, -.8f, -.1f), Vec(-1, 0, .2f)),
        RightArm = new(Vec(.44f, -.78f, -.06f), Vec(1, .2f, -.6f), inwards),
    };

    /// <summary>One hand holds the other arm; the eyes are on the ground.</summary>
    public static readonly Pose Sad = Stand with
    {
        Hips = Vec(0, -.03f, -.02f),
        Spine = Vec(12, 4, 5),
        Head = Vec(17, 8, 8),
        Expression = Expression.Sad,
        // Held by the other one, an arm that hangs looks broken.
        LeftArm = Clasped.LeftArm,
        RightArm = Clasped.RightArm,
    };

    public static readonly Pose Surprised = Stand with
    {
        Hips = Vec(0, 0, -.05f),
        Pelvis = Vec(-4, 0, 0),
        Spine = Vec(-12, 6, 0),
        // With the shoulders: a chin that stays behind would sink into a scarf.
        Head = Vec(-8, 0, 0),
        Expression = Expression.Surprise,
        // Next to the face, also when looking past the camera.
        LeftArm = new(Vec(.46f, -.14f, .40f), Vec(.8f, -1, -.2f), forwards, .04f, -20),
        RightArm = new(Vec(.40f, -.28f, .46f), Vec(.8f, -1, -.2f), forwards, .04f, -20),
    };

    public static readonly Pose Serious = Planted with { Head = Vec(4, 0, 0), Expression = Expression.Serious };

    /// <summary>A hand on the ribs, breath held.</summary>
    public static readonly Pose Hurt = Stand with
    {
        Hips = Vec(-.03f, -.07f, 0),
        Pelvis = Vec(6, 0, 4),
        Spine = Vec(24, -8, -10),
        Head = Vec(8, 0, -8),
        Expression = Expression.Pain,
        LeftArm = new(Vec(-.26f, -.50f, .36f), Vec(1, -.6f, .1f), Vec(-.3f, 0, -1), .28f, Touch: Touch.Ribs),
        RightArm = new(Vec(.06f, -.88f, .20f), Vec(.6f, 0, -1), inwards),
    };

    /// <summary>Arms are set from the fighter's place, so a turned body must turn them too.</summary>
    internal static ArmPose Turned(Side side, ArmPose arm, float yaw)
    {
        Vector3 Along(Vector3 way) => side.Mirror(Vector3.Transform(side.Mirror(way), Euler(0, yaw, 0)));
        return arm with { Fist = Along(arm.Fist), Elbow = Along(arm.Elbow), Palm = Along(arm.Palm) };
    }
}
