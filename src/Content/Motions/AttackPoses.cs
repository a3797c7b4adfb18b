/*
 * Holds fixed poses for blows, misses and arts, each a copy of a base pose with only the listed
 * parts replaced. Whatever a pose leaves out follows its base, so an edit to GuardHeavy also shows
 * in the poses built on it. Static fields are filled from top to bottom: the leg poses must stand
 * above their users, Ram above RamStride and Rake above CutThrough. Sideways numbers count
 * outwards on each side, as Summon shows with x .46 for two wide arms, so a negative x reaches
 * across the body. Forwards is positive z for both sides.
 */
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Motions;

/// <summary>Attacks of the other tempers, and what arts need.</summary>
public static class AttackPoses
{
    /// <summary>
    /// A wide stance shared by LeftHook, Hook and Palm, so a change here moves the feet in all
    /// three. The z values .40 and -.40 set the left foot ahead and the right one behind, .80
    /// apart, and both heights are 0. Poses that need another stance give their own legs or keep
    /// those of their base.
    /// </summary>
    private static readonly LegPose plantedLeft = new(Vec(.14f, 0, .40f), Vec(.35f, 0, 1), 6),
        plantedRight = new(Vec(.14f, 0, -.40f), Vec(.6f, 0, 1), 36, 26);

    // ---- fists ----

    public static readonly Pose LeftHookWindUp = Guard with
    {
        Hips = Vec(0, -.18f, 0),
        Pelvis = Vec(8, 8, 0),
        Spine = Vec(12, 26, -4),
        LeftArm = new(Vec(.72f, -.10f, .06f), Vec(.5f, -.2f, -1), down),
        RightArm = new(Vec(.06f, -.16f, .50f), Vec(.75f, -1, -.2f), inwards),
    };

    /// <summary>
    /// The counterpart of LeftHookWindUp, with the turn reversed: the second numbers of Pelvis and
    /// Spine go from 8 and 26 to -66 and -34, together from 34 to -100. The left hand travels from
    /// x .72 out at the side to x -.16, past the middle, and from z .06 to .88. The right hand
    /// hardly moves and stays up as cover. Head is not listed, so it comes from Guard.
    /// </summary>
    public static readonly Pose LeftHook = Guard with
    {
        Hips = Vec(0, -.18f, .14f),
        Pelvis = Vec(10, -66, 0),
        Spine = Vec(10, -34, 6),
        Expression = Expression.Shout,
        LeftArm = new(Vec(-.16f, .08f, .88f), Vec(1, .15f, -.1f), down),
        RightArm = new(Vec(.12f, -.20f, .42f), Vec(.75f, -1, -.3f), inwards),
        LeftLeg = plantedLeft,
        RightLeg = plantedRight,
    };

    // ---- heavy: the whole weight goes into each blow ----

    /// <summary>Both push with their right fists, which meet in the middle between them. Their faces stay free.</summary>
    public static readonly Pose FistToFist = Punch with
    {
        Hips = Vec(.02f, -.20f, .10f),
        Pelvis = Vec(12, 20, -3),
        Spine = Vec(12, 26, 4),
        Head = Vec(0, -6, 8),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.34f, -.30f, -.34f), Vec(.4f, -.5f, -1), inwards),
        RightArm = new(Vec(.12f, -.06f, .74f), Vec(.9f, -.6f, 0), down),
    };

    /// <summary>Both fists far behind the head: in front, they would hide the face from below.</summary>
    public static readonly Pose HammerWindUp = GuardHeavy with
    {
        Hips = Vec(0, -.06f, -.06f),
        Pelvis = Vec(-4, -14, 0),
        Spine = Vec(-12, -8, 0),
        Head = Vec(12, 0, 0),
        LeftArm = new(Vec(-.12f, .62f, -.46f), Vec(1, .5f, .1f), inwards),
        RightArm = new(Vec(-.12f, .62f, -.46f), Vec(1, .5f, .1f), inwards),
    };

    /// <summary>
    /// Both arms carry the same numbers, which mirror to the two sides and bring the fists
    /// together; change them as a pair or the hands part. Against HammerWindUp they drop from y .62
    /// to -.30 and come from z -.46 to .80. The first numbers of Pelvis and Spine swing from -4 and
    /// -12 to 26 and 30, while Head goes the other way, from 12 to -6, which keeps the face from
    /// sinking with the bend.
    /// </summary>
    public static readonly Pose Hammer = GuardHeavy with
    {
        Hips = Vec(0, -.30f, .14f),
        Pelvis = Vec(26, 4, 0),
        Spine = Vec(30, 4, 0),
        Head = Vec(-6, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(-.26f, -.30f, .80f), Vec(1, -.4f, 0), inwards),
        RightArm = new(Vec(-.26f, -.30f, .80f), Vec(1, -.4f, 0), inwards),
    };

    /// <summary>
    /// Lists only the turn and the arms, so hips, head, expression and legs are those of
    /// GuardHeavy. Pelvis and Spine turn by -46 and -30, together -76, which takes the right side
    /// back. The right hand waits wide and behind at x .78 and z -.34, while the left one covers in
    /// front at z .60.
    /// </summary>
    public static readonly Pose HookWindUp = GuardHeavy with
    {
        Pelvis = Vec(8, -46, 0),
        Spine = Vec(10, -30, 4),
        RightArm = new(Vec(.78f, -.06f, -.34f), Vec(.4f, -.2f, -1), down),
        LeftArm = new(Vec(.10f, -.18f, .60f), Vec(.8f, -1, 0), inwards),
    };

    /// <summary>
    /// Turns by 36 and 40, together 76, exactly as far as HookWindUp turns the other way with -76.
    /// The signs are opposite to those of LeftHook because the right hand strikes here; both hooks
    /// use the same second vector and the same `down` for the striking arm. That hand ends past the
    /// middle at x -.22, and the left one is drawn back from z .60 to .10 as it passes.
    /// </summary>
    public static readonly Pose Hook = GuardHeavy with
    {
        Hips = Vec(0, -.22f, .14f),
        Pelvis = Vec(10, 36, 0),
        Spine = Vec(12, 40, -6),
        Expression = Expression.Shout,
        RightArm = new(Vec(-.22f, .06f, .86f), Vec(1, .15f, -.1f), down),
        LeftArm = new(Vec(.34f, -.40f, .10f), Vec(.6f, -.4f, -1), inwards),
        LeftLeg = plantedLeft,
        RightLeg = plantedRight,
    };

    /// <summary>Left shoulder first, as through a door.</summary>
    public static readonly Pose Ram = GuardHeavy with
    {
        Hips = Vec(0, -.26f, .26f),
        Pelvis = Vec(26, -62, 8),
        Spine = Vec(16, -14, 10),
        Head = Vec(8, -6, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(-.30f, -.36f, .34f), Vec(.6f, -.4f, 1), inwards),
        RightArm = new(Vec(.30f, -.50f, -.30f), Vec(.6f, 0, -1), inwards),
        LeftLeg = new(Vec(.16f, 0, .56f), Vec(.3f, 0, 1), 8),
        RightLeg = new(Vec(.12f, 0, -.44f), Vec(.4f, 0, 1), 26, 40),
    };

    /// <summary>Runs in behind the shoulder.</summary>
    public static readonly Pose RamStride = Ram with
    {
        Hips = Vec(0, -.12f, .10f),
        Expression = Expression.Fierce,
        LeftLeg = RunStride.LeftLeg,
        RightLeg = RunStride.RightLeg,
    };

    // ---- for a teammate ----

    /// <summary>One arm shoves the other one away to the right, the other arm is up against the blow.</summary>
    public static readonly Pose Shove = Guard with
    {
        Hips = Vec(-.10f, -.16f, .04f),
        Pelvis = Vec(6, -34, -8),
        Spine = Vec(6, -30, -10),
        Head = Vec(0, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.10f, .16f, .50f), Vec(.8f, -.6f, 0), inwards),
        RightArm = new(Vec(.92f, .02f, .16f), Vec(.2f, -1, -.2f), Vec(1, 0, 0), .1f),
        LeftLeg = new(Vec(.26f, 0, .16f), Vec(.4f, 0, 1), 14),
        RightLeg = new(Vec(.34f, 0, -.06f), Vec(.7f, 0, 1), 40),
    };

    // ---- after a miss ----

    /// <summary>Carried on by the own blow, on one foot and with flying arms.</summary>
    public static readonly Pose Stumble = Guard with
    {
        Hips = Vec(.04f, -.14f, .24f),
        Pelvis = Vec(38, -8, 6),
        Spine = Vec(22, -10, 8),
        Head = Vec(-14, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.74f, .20f, -.14f), Vec(.3f, -.6f, -.6f), down, .3f),
        RightArm = new(Vec(.70f, .34f, -.30f), Vec(.3f, -.6f, -.6f), down, .3f),
        LeftLeg = new(Vec(.10f, 0, .50f), Vec(.3f, 0, 1), 8),
        RightLeg = new(Vec(.14f, .34f, -.62f), Vec(.2f, 0, 1), 0, 44),
    };

    /// <summary>Back on the heels.</summary>
    public static readonly Pose Teeter = Guard with
    {
        Hips = Vec(0, -.06f, -.16f),
        Pelvis = Vec(-12, 10, -6),
        Spine = Vec(-16, 8, -8),
        Head = Vec(12, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.56f, .44f, .40f), Vec(.6f, -.6f, 0), down, .3f),
        RightArm = new(Vec(.70f, .12f, .20f), Vec(.6f, -.6f, 0), down, .3f),
        LeftLeg = new(Vec(.12f, .22f, .40f), Vec(.2f, 0, 1), 0, -18),
        RightLeg = new(Vec(.16f, 0, -.14f), Vec(.5f, 0, 1), 24),
    };

    // ---- elegant: open hands, straight lines ----

    public static readonly Pose PalmWindUp = GuardElegant with
    {
        Hips = Vec(0, -.10f, -.08f),
        Pelvis = Vec(0, -58, 0),
        Spine = Vec(2, -16, 0),
        RightArm = new(Vec(.24f, -.46f, -.06f), Vec(.4f, -.1f, -1), Vec(0, 1, .2f), .15f),
    };

    /// <summary>
    /// From PalmWindUp the second numbers of Pelvis and Spine go from -58 and -16 to 28 and 32,
    /// together from -74 to 60, and carry the right hand from z -.06 to 1. The left hand goes back
    /// to z -.40 as a counterweight. The last arm number, -62, is given only here and for both arms
    /// of Blast, always together with `forwards`, so keep these alike if the open palms should
    /// match.
    /// </summary>
    public static readonly Pose Palm = GuardElegant with
    {
        Hips = Vec(0, -.16f, .12f),
        Pelvis = Vec(6, 28, 0),
        Spine = Vec(4, 32, 0),
        Expression = Expression.Fierce,
        RightArm = new(Vec(-.04f, .05f, 1), Vec(.5f, -1, 0), forwards, .06f, -62),
        LeftArm = new(Vec(.42f, -.40f, -.40f), Vec(.4f, -.2f, -1), down, .2f),
        LeftLeg = plantedLeft,
        RightLeg = plantedRight,
    };

    /// <summary>
    /// Pelvis and Spine turn against each other here, -10 and 34, so the upper body is wound up by
    /// 44 over the pelvis. The left hand reaches across to x -.42, on the far side of the chest,
    /// from where Backhand can open outwards. The right arm, hips, expression and legs are not
    /// listed and stay as in GuardElegant.
    /// </summary>
    public static readonly Pose BackhandWindUp = GuardElegant with
    {
        Pelvis = Vec(2, -10, 0),
        Spine = Vec(6, 34, 0),
        LeftArm = new(Vec(-.42f, .02f, .40f), Vec(.8f, -.3f, .6f), inwards, .3f),
    };

    /// <summary>
    /// Opens the other way from Palm: the second numbers go from -10 and 34 to -64 and -22,
    /// together from 24 to -86, and the left hand moves from x -.42 to .30 and from z .40 to .90.
    /// Its third argument is a vector of its own, as none of the named directions used here points
    /// inwards and back at once. The legs stay those of GuardElegant, not the planted ones.
    /// </summary>
    public static readonly Pose Backhand = GuardElegant with
    {
        Hips = Vec(0, -.12f, .08f),
        Pelvis = Vec(2, -64, 0),
        Spine = Vec(-2, -22, 4),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.30f, .10f, .90f), Vec(.4f, -1, 0), Vec(-.6f, 0, -.6f), .1f),
        RightArm = new(Vec(.50f, -.30f, -.50f), Vec(.4f, 0, -1), down, .2f),
    };

    // ---- lively: jumps and flurries ----

    public static readonly Pose FlyingKnee = GuardLively with
    {
        Hips = Vec(0, .26f, .24f),
        Pelvis = Vec(-6, 18, 0),
        Spine = Vec(14, -8, 0),
        Head = Vec(2, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.30f, .26f, .56f), Vec(.8f, -.6f, 0), inwards),
        RightArm = new(Vec(.44f, -.36f, -.44f), Vec(.5f, 0, -1), inwards),
        LeftLeg = new(Vec(.08f, .28f, -.42f), Vec(.1f, 0, 1), 0, 34),
        RightLeg = new(Vec(.06f, .66f, .42f), Vec(.1f, 1, 1), 0, 30),
    };

    /// <summary>Both feet at once, hands thrown up behind.</summary>
    public static readonly Pose DropKick = GuardLively with
    {
        Hips = Vec(0, .30f, .10f),
        Pelvis = Vec(-64, 0, 0),
        Spine = Vec(30, 0, 0),
        Head = Vec(-20, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.60f, .30f, -.50f), Vec(.4f, -.5f, -.6f), down, .7f),
        RightArm = new(Vec(.60f, .30f, -.50f), Vec(.4f, -.5f, -.6f), down, .7f),
        LeftLeg = new(Vec(.08f, 1.34f, .90f), Vec(.2f, 1, 0), 0, -20),
        RightLeg = new(Vec(.08f, 1.30f, .90f), Vec(.2f, 1, 0), 0, -20),
    };

    // ---- sly: from below, from the side ----

    public static readonly Pose RakeWindUp = GuardSly with
    {
        Pelvis = Vec(4, -50, 0),
        Spine = Vec(0, -26, -8),
        RightArm = new(Vec(.56f, .56f, -.20f), Vec(1, 0, -.3f), forwards, .45f),
    };

    /// <summary>
    /// The right hand cuts down and across, from x .56 and y .56 in RakeWindUp to x -.30 and y
    /// -.22, while the turn goes from -50 and -26 to 26 and 32. It has its own legs, with the feet
    /// .92 apart in z, a longer stance than the planted pair. CutThrough copies this pose and
    /// replaces only the turn and the arms, so changes to hips, head, expression or legs here reach
    /// it as well.
    /// </summary>
    public static readonly Pose Rake = GuardSly with
    {
        Hips = Vec(0, -.30f, .16f),
        Pelvis = Vec(20, 26, 0),
        Spine = Vec(22, 32, 10),
        Head = Vec(-4, 0, 0),
        Expression = Expression.Shout,
        RightArm = new(Vec(-.30f, -.22f, .86f), Vec(.8f, -.3f, 0), Vec(-.6f, -.6f, 0), .45f),
        LeftArm = new(Vec(.46f, -.30f, -.36f), Vec(.4f, 0, -1), down, .3f),
        LeftLeg = new(Vec(.16f, 0, .50f), Vec(.35f, 0, 1), 4),
        RightLeg = new(Vec(.16f, 0, -.42f), Vec(.6f, 0, 1), 40, 34),
    };

    /// <summary>After the cut: both arms have swung out, and the face is free.</summary>
    public static readonly Pose CutThrough = Rake with
    {
        Pelvis = Vec(14, -16, 0),
        Spine = Vec(12, -12, 6),
        RightArm = new(Vec(.66f, -.34f, -.16f), Vec(.4f, .2f, -1), down, .3f),
        LeftArm = new(Vec(.62f, -.46f, .10f), Vec(.5f, 0, -1), down, .3f),
    };

    // ---- arts ----

    /// <summary>Both hands hold a growing ball next to the right hip.</summary>
    public static readonly Pose Gather = Guard with
    {
        Hips = Vec(0, -.20f, -.08f),
        Pelvis = Vec(8, -44, 0),
        Spine = Vec(14, -34, -4),
        LeftArm = new(Vec(-.44f, -.46f, .20f), Vec(.8f, -.6f, .4f), Vec(0, 0, -1), .25f),
        RightArm = new(Vec(.16f, -.52f, -.02f), Vec(.6f, 0, -1), forwards, .25f),
        Expression = Expression.Grit,
    };

    /// <summary>Both palms thrown forwards.</summary>
    public static readonly Pose Blast = Guard with
    {
        Hips = Vec(0, -.20f, .08f),
        Pelvis = Vec(8, 0, 0),
        Spine = Vec(2, 0, 0),
        Head = Vec(0, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(-.22f, .04f, .94f), Vec(1, -.6f, 0), forwards, .08f, -62),
        RightArm = new(Vec(-.22f, .04f, .94f), Vec(1, -.6f, 0), forwards, .08f, -62),
        LeftLeg = new(Vec(.20f, 0, .38f), Vec(.4f, 0, 1), 10),
        RightLeg = new(Vec(.22f, 0, -.42f), Vec(.7f, 0, 1), 42, 10),
    };

    /// <summary>Arms high and wide: the whole wind answers.</summary>
    public static readonly Pose Summon = Stand with
    {
        Hips = Vec(0, .02f, 0),
        Spine = Vec(-16, 0, 0),
        Head = Vec(-18, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.46f, .84f, .14f), Vec(.8f, -.4f, -.3f), inwards, .1f),
        RightArm = new(Vec(.46f, .84f, .14f), Vec(.8f, -.4f, -.3f), inwards, .1f),
        LeftLeg = new(Vec(.24f, 0, .06f), Vec(.4f, 0, 1), 20, 20),
        RightLeg = new(Vec(.24f, 0, -.06f), Vec(.4f, 0, 1), 20, 20),
    };

    /// <summary>One hand above and one below the wind before the chest, head down: calm before an effect on the own team. Crossed, wide sleeves would cut each other.</summary>
    public static readonly Pose Focus = Stand with
    {
        Hips = Vec(0, -.06f, 0),
        Spine = Vec(12, 0, 0),
        Head = Vec(14, 0, 0),
        Expression = Expression.Closed,
        LeftArm = new(Vec(-.14f, -.20f, .50f), Vec(1, -.4f, 0), down, .2f),
        RightArm = new(Vec(-.14f, -.50f, .50f), Vec(1, -.5f, 0), up, .2f),
    };
}
