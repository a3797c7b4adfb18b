/*
 * Holds key poses as shared targets, which Pose.Blend mixes and PoseSolver.Solve turns into joint
 * rotations for a given rig. Lengths are in arm or leg lengths, and x points outwards on both
 * sides, so the same numbers serve a left or a right limb and any build. Static fields initialise
 * from top to bottom, so the directions, OnHip and each pose that another one extends by `with`
 * must stand above their users. The fields of a Pose can be written and these instances are
 * shared: take a changed copy by `with` instead of assigning to one.
 */
using Vortan.Content.Fighters;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Motions;

/// <summary>Key poses. The right fist strikes, the left side leads.</summary>
public static class PoseLibrary
{
    /// <summary>
    /// Towards the middle of the body for either arm, because the solver mirrors a palm direction
    /// to its side before use. A right palm therefore needs no sign of its own.
    /// </summary>
    internal static readonly Vector3 inwards = Vec(-1, 0, 0);
    /// <summary>
    /// Palm directions are read in the fighter's frame, not the chest's, so this stays the floor
    /// however far the trunk leans. The solver only twists the hand about the forearm, by at most 2
    /// radians, so just the part of the direction that lies across the forearm counts.
    /// </summary>
    internal static readonly Vector3 down = Vec(0, -1, 0);
    /// <summary>
    /// Towards the enemy. It says little for an arm that itself points there: in EnergyShot the
    /// fist lies at (0, .06, 1), and what is left across the forearm is a sliver pointing down.
    /// There the wrist bend of -62 has to turn the palm, not this direction.
    /// </summary>
    internal static readonly Vector3 forwards = Vec(0, 0, 1);
    /// <summary>
    /// For a body on its back: the palms face the sky and the backs of the hands the floor.
    /// </summary>
    internal static readonly Vector3 up = Vec(0, 1, 0);

    /// <summary>A loose fist on the hip bone, the elbow behind it.</summary>
    internal static readonly ArmPose OnHip = new(Vec(.30f, -.58f, .05f), Vec(1, .1f, -.7f), inwards, .85f, Touch: Touch.Hip);

    // ---- at ease, for portraits and menus ----

    public static readonly Pose Stand = new()
    {
        Hips = Vec(0, -.01f, 0),
        Spine = Vec(-2, 6, 0),
        LeftArm = new(Vec(.30f, -.88f, .12f), Vec(.6f, 0, -1), inwards, .55f),
        RightArm = new(Vec(.30f, -.88f, .12f), Vec(.6f, 0, -1), inwards, .55f),
        LeftLeg = new(Vec(.17f, 0, .03f), Vec(.2f, 0, 1), 16),
        RightLeg = new(Vec(.17f, 0, -.03f), Vec(.2f, 0, 1), 20),
    };

    /// <summary>One hand on the hip, weight on one leg.</summary>
    public static readonly Pose Proud = new()
    {
        Hips = Vec(-.05f, -.012f, 0),
        Pelvis = Vec(0, 6, 6),
        Spine = Vec(-5, 6, -9),
        Head = Vec(-2, 0, 5),
        LeftArm = OnHip,
        RightArm = new(Vec(.34f, -.84f, .14f), Vec(.6f, 0, -1), inwards, .7f),
        LeftLeg = new(Vec(.20f, 0, .08f), Vec(.4f, 0, 1), 24),
        RightLeg = new(Vec(.12f, 0, -.03f), Vec(.2f, 0, 1), 10),
    };

    /// <summary>One fist raised in front of the chest: for busts.</summary>
    public static readonly Pose Ready = Stand with
    {
        Spine = Vec(2, -8, 3),
        Head = Vec(3, 0, -3),
        LeftArm = new(Vec(.05f, -.28f, .52f), Vec(.8f, -1, -.1f), Vec(-1, 0, .2f)),
        RightArm = new(Vec(.36f, -.70f, .22f), Vec(.8f, 0, -1), inwards, .9f),
    };

    // ---- guard stances, one per temper ----

    public static readonly Pose Guard = new()
    {
        Hips = Vec(0, -.15f, .01f),
        Pelvis = Vec(8, -36, 0),
        Spine = Vec(18, -4, 0),
        Head = Vec(4, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.06f, -.12f, .70f), Vec(.60f, -1, .1f), inwards),
        RightArm = new(Vec(.02f, -.24f, .48f), Vec(.75f, -1, -.2f), inwards),
        LeftLeg = new(Vec(.13f, 0, .36f), Vec(.35f, 0, 1), 4),
        RightLeg = new(Vec(.18f, 0, -.34f), Vec(.85f, 0, 1), 50, 20),
    };

    /// <summary>Wide, arms hanging open in front.</summary>
    public static readonly Pose GuardHeavy = new()
    {
        Hips = Vec(0, -.20f, 0),
        Pelvis = Vec(12, -14, 0),
        Spine = Vec(20, -4, 0),
        Head = Vec(2, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.36f, -.46f, .48f), Vec(1, -.2f, -.5f), Vec(-1, 0, .2f), .85f),
        RightArm = new(Vec(.42f, -.54f, .36f), Vec(1, -.2f, -.5f), Vec(-1, 0, .2f), .85f),
        LeftLeg = new(Vec(.34f, 0, .20f), Vec(.7f, 0, 1), 22),
        RightLeg = new(Vec(.36f, 0, -.20f), Vec(.9f, 0, 1), 44),
    };

    /// <summary>Side on, the leading hand low and open, the other behind the back.</summary>
    public static readonly Pose GuardElegant = new()
    {
        Hips = Vec(0, -.07f, -.04f),
        Pelvis = Vec(0, -52, 0),
        Spine = Vec(4, -6, -4),
        Head = Vec(2, 0, -4),
        LeftArm = new(Vec(.12f, -.36f, .76f), Vec(.5f, -1, 0), Vec(-.4f, 1, 0), .12f),
        RightArm = new(Vec(.36f, -.62f, -.24f), Vec(.25f, .1f, -1), Vec(0, 0, -1), .6f),
        LeftLeg = new(Vec(.04f, 0, .32f), Vec(.1f, 0, 1), 2, 24),
        RightLeg = new(Vec(.10f, 0, -.22f), Vec(.8f, 0, .6f), 72),
    };

    /// <summary>On tiptoe, fists wide, ready to jump.</summary>
    public static readonly Pose GuardLively = new()
    {
        Hips = Vec(0, -.13f, .02f),
        Pelvis = Vec(14, -20, 4),
        Spine = Vec(4, 4, -4),
        Head = Vec(-4, 0, 4),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.36f, -.02f, .62f), Vec(.7f, -1, -.2f), inwards),
        RightArm = new(Vec(.50f, -.26f, .36f), Vec(.7f, -.8f, -.6f), inwards),
        LeftLeg = new(Vec(.22f, 0, .30f), Vec(.4f, 0, 1), 12, 14),
        RightLeg = new(Vec(.24f, 0, -.24f), Vec(.7f, 0, 1), 36, 34),
    };

    /// <summary>Low and long, the rear fist next to the ear.</summary>
    public static readonly Pose GuardSly = new()
    {
        Hips = Vec(0, -.20f, -.03f),
        Pelvis = Vec(10, -44, 0),
        Spine = Vec(14, -8, -6),
        Head = Vec(4, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.18f, -.32f, .72f), Vec(.8f, -1, -.2f), Vec(-.6f, -1, 0), .25f),
        RightArm = new(Vec(.52f, .10f, .12f), Vec(1, .1f, -.6f), Vec(-.5f, 0, 1)),
        LeftLeg = new(Vec(.16f, 0, .44f), Vec(.35f, 0, 1), 4),
        RightLeg = new(Vec(.20f, 0, -.36f), Vec(.9f, 0, .9f), 56, 6),
    };

    // ---- attacks ----

    public static readonly Pose PunchWindUp = Guard with
    {
        Hips = Vec(0, -.13f, -.05f),
        Pelvis = Vec(4, -52, 0),
        Spine = Vec(12, -20, 0),
        LeftArm = new(Vec(0, -.02f, .64f), Vec(.5f, -1, .1f), inwards),
        RightArm = new(Vec(.28f, -.28f, -.05f), Vec(.5f, -.4f, -1), inwards),
    };

    /// <summary>
    /// The force comes from the trunk: from PunchWindUp the pelvis turns by 78 degrees (-52 to 26)
    /// and the spine by another 54 (-20 to 34), which carries the right shoulder forwards. Both
    /// feet move too, so a blend with steps lifts them; the left one goes about .10 and rises by
    /// .10 * .45 = .045 leg lengths half way. The rear ankle stays at height 0 despite its pitch of
    /// 42, as the solver itself raises a heel around the ball of the foot.
    /// </summary>
    public static readonly Pose Punch = new()
    {
        Hips = Vec(.02f, -.17f, .16f),
        Pelvis = Vec(10, 26, -3),
        Spine = Vec(10, 34, 4),
        Head = Vec(2, 4, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.24f, -.34f, .12f), Vec(.4f, -.5f, -1), inwards),
        RightArm = new(Vec(-.06f, 0, 1), Vec(.6f, -1, 0), down),
        LeftLeg = new(Vec(.12f, 0, .46f), Vec(.2f, 0, 1), 6),
        RightLeg = new(Vec(.10f, 0, -.46f), Vec(.5f, 0, 1), 30, 42),
    };

    /// <summary>
    /// The hips may sink to -.32 but not below -.4, where the solver takes the body for sitting or
    /// lying and starts to lay its hands on the ground. The right fist is about 2.66 radians away
    /// from its place in Uppercut, seen from the shoulder. That is below the limit of 3 in OnArc,
    /// so it swings round by the side, half way near (.77, .04, .33); beyond the limit it would go
    /// straight through the shoulder.
    /// </summary>
    public static readonly Pose UppercutWindUp = new()
    {
        Hips = Vec(0, -.32f, .02f),
        Pelvis = Vec(22, -30, -6),
        Spine = Vec(18, -28, -10),
        Head = Vec(-4, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.02f, -.02f, .56f), Vec(.5f, -1, .1f), inwards),
        RightArm = new(Vec(.26f, -.62f, -.12f), Vec(.5f, -.2f, -1), inwards),
        LeftLeg = new(Vec(.14f, 0, .32f), Vec(.35f, 0, 1), 4),
        RightLeg = new(Vec(.16f, 0, -.30f), Vec(.7f, 0, 1), 34, 28),
    };

    /// <summary>
    /// In the air. Ankles are measured from the ground and not from the hips, so a change of height
    /// has to move Hips and both ankles together, as Moved does; raising Hips alone would only
    /// stretch the legs. From an ankle height of .20 the solver lets a foot follow its shin and
    /// drops its Yaw, and a blend adds no step lift, so both feet give only a Pitch.
    /// </summary>
    public static readonly Pose Uppercut = new()
    {
        Hips = Vec(0, .12f, .10f),
        Pelvis = Vec(-8, 30, 6),
        Spine = Vec(-16, 26, 8),
        Head = Vec(-16, 5, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.36f, -.62f, -.18f), Vec(.5f, 0, -1), inwards),
        RightArm = new(Vec(.06f, .92f, .36f), Vec(.3f, -.3f, 1), inwards),
        LeftLeg = new(Vec(.06f, .20f, .10f), Vec(.2f, .2f, 1), 0, 42),
        RightLeg = new(Vec(.10f, .42f, .06f), Vec(.3f, .4f, 1), 0, 35),
    };

    /// <summary>
    /// The raised ankle is close to the hips, so the cosine rule folds the leg, and the Knee
    /// direction decides that the knee points up and ahead. Ankles blend along a straight line,
    /// unlike fists, so this pose is what leads the foot up before it shoots out to Kick. The left
    /// foot already stands almost where Kick needs it and only turns there, from 36 to 66 degrees.
    /// </summary>
    public static readonly Pose KickWindUp = new()
    {
        Hips = Vec(.03f, -.10f, -.02f),
        Pelvis = Vec(4, 18, 6),
        Spine = Vec(14, -14, 4),
        Head = Vec(2, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.10f, -.16f, .56f), Vec(.6f, -1, 0), inwards),
        RightArm = new(Vec(.30f, -.18f, .36f), Vec(.6f, -1, -.2f), inwards),
        LeftLeg = new(Vec(.06f, 0, -.04f), Vec(.5f, 0, 1), 36, 4),
        RightLeg = new(Vec(.10f, .72f, .34f), Vec(.3f, .6f, 1), 0, 28),
    };

    /// <summary>
    /// The spine turns back by 44 of the pelvis's 70 degrees, so the chest stays roughly 26 degrees
    /// off the enemy while the hip opens. Head is not added to either of them, which keeps the face
    /// on the target. The negative x takes the right foot across to the left side. If the ankle is
    /// out of reach, BendLimb keeps its direction and stops at .996 of the leg's two bones.
    /// </summary>
    public static readonly Pose Kick = new()
    {
        Hips = Vec(.06f, 0, -.06f),
        Pelvis = Vec(-20, 70, 30),
        Spine = Vec(8, -44, 26),
        Head = Vec(0, 8, 14),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.16f, -.10f, .54f), Vec(.7f, -1, 0), inwards),
        RightArm = new(Vec(.54f, -.48f, -.42f), Vec(.4f, .1f, -1), inwards, .9f),
        LeftLeg = new(Vec(.05f, 0, -.02f), Vec(.7f, 0, .6f), 66, 14),
        RightLeg = new(Vec(-.14f, 1.42f, .86f), Vec(.9f, .5f, .3f), 0, 32),
    };

    /// <summary>One palm drives forward, the other arm is drawn straight back.</summary>
    public static readonly Pose EnergyShot = new()
    {
        Hips = Vec(0, -.22f, .04f),
        Pelvis = Vec(4, 52, 0),
        Spine = Vec(0, 32, 0),
        Head = Vec(2, 2, -4),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.38f, -.46f, -.62f), Vec(.4f, -.2f, -1), Vec(0, -1, .2f), .15f),
        RightArm = new(Vec(0, .06f, 1), Vec(.5f, -1, 0), forwards, .06f, -62),
        LeftLeg = new(Vec(.18f, 0, -.42f), Vec(.8f, 0, .6f), 60),
        RightLeg = new(Vec(.16f, 0, .50f), Vec(.35f, 0, 1), 12),
    };

    /// <summary>
    /// The hands come out looser than Grip says. At a fist height of -.50 the solver applies its
    /// full loosening, which for a grip of .9 is a factor of .725, so the fingers close to about
    /// .65. A tight fist down here needs a Grip of 1; from a height of -.2 upwards the value is
    /// taken as it is.
    /// </summary>
    public static readonly Pose Charge = new()
    {
        Hips = Vec(0, -.20f, 0),
        Pelvis = Vec(6, 0, 0),
        Spine = Vec(-12, 0, 0),
        Head = Vec(-6, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.60f, -.50f, .20f), Vec(.7f, .1f, -1), forwards, .9f),
        RightArm = new(Vec(.60f, -.50f, .20f), Vec(.7f, .1f, -1), forwards, .9f),
        LeftLeg = new(Vec(.34f, 0, .08f), Vec(.7f, 0, 1), 28),
        RightLeg = new(Vec(.34f, 0, -.08f), Vec(.7f, 0, 1), 28),
    };

    // ---- defence and reactions ----

    public static readonly Pose Block = new()
    {
        Hips = Vec(0, -.18f, -.06f),
        Pelvis = Vec(10, -26, 0),
        Spine = Vec(18, 4, 0),
        Head = Vec(10, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(-.22f, .14f, .56f), Vec(.6f, -1, .5f), Vec(0, 0, -1)),
        RightArm = new(Vec(-.18f, .18f, .64f), Vec(.6f, -1, .5f), Vec(0, 0, -1)),
        LeftLeg = new(Vec(.15f, 0, .26f), Vec(.3f, 0, 1), 4),
        RightLeg = new(Vec(.18f, 0, -.34f), Vec(.7f, 0, 1), 46, 14),
    };

    /// <summary>Thrown back from the feet up, one foot off the ground. The head flies to the left, where blows are filmed.</summary>
    public static readonly Pose Hit = new()
    {
        Hips = Vec(.04f, -.14f, -.30f),
        Pelvis = Vec(-16, -10, -8),
        Spine = Vec(-32, 4, -14),
        Head = Vec(-6, 34, -18),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.72f, .26f, .10f), Vec(.3f, -1, -.3f), down, .3f),
        RightArm = new(Vec(.68f, -.30f, .22f), Vec(.3f, -1, -.3f), down, .3f),
        LeftLeg = new(Vec(.14f, .18f, .30f), Vec(.2f, 0, 1), 8, -14),
        RightLeg = new(Vec(.22f, 0, -.46f), Vec(.7f, 0, 1), 40, 10),
    };

    /// <summary>One step further back, still hurting.</summary>
    public static readonly Pose Stagger = new()
    {
        Hips = Vec(.02f, -.24f, -.24f),
        Pelvis = Vec(14, -26, -4),
        Spine = Vec(24, 6, -6),
        Head = Vec(10, 24, -10),
        Expression = Expression.Pain,
        LeftArm = new(Vec(-.10f, -.26f, .40f), Vec(.8f, -.6f, -.2f), inwards, .5f),
        RightArm = new(Vec(.46f, -.56f, .10f), Vec(.5f, -.2f, -1), inwards, .5f),
        LeftLeg = new(Vec(.14f, 0, .26f), Vec(.3f, 0, 1), 8),
        RightLeg = new(Vec(.22f, 0, -.50f), Vec(.8f, 0, 1), 48, 16),
    };

    /// <summary>The hips fly ahead; head, arms and legs trail.</summary>
    public static readonly Pose BlownAway = new()
    {
        Hips = Vec(0, .10f, -.10f),
        Pelvis = Vec(-48, 10, 6),
        Spine = Vec(40, 8, 8),
        Head = Vec(-22, 12, 8),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.22f, .20f, .92f), Vec(.4f, -.6f, .1f), down, .15f),
        RightArm = new(Vec(.42f, .46f, .72f), Vec(.5f, -.4f, .1f), down, .2f),
        LeftLeg = new(Vec(.10f, 1.12f, .90f), Vec(.2f, 1, .2f), 0, 34),
        RightLeg = new(Vec(.24f, .78f, .78f), Vec(.3f, 1, .3f), 0, 40),
    };

    /// <summary>
    /// Hips at -.96 are far below the solver's -.4, so wrists are pushed up out of the floor and
    /// hands bend to lie on it. Head is an angle in the fighter's frame: it does not follow Pelvis
    /// or Spine, and a change to those bends the neck unless Head changes with them. Rebound takes
    /// over Head and Expression from here, so an edit to either shows in both poses.
    /// </summary>
    public static readonly Pose KnockedDown = new()
    {
        Hips = Vec(0, -.96f, 0),
        Pelvis = Vec(-86, 0, 0),
        Spine = Vec(4, 0, 6),
        // The chin on the chest would hide the face from the camera.
        Head = Vec(-62, 32, 0),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.72f, -.10f, -.40f), Vec(.2f, -.5f, -.2f), up, .25f),
        RightArm = new(Vec(.62f, -.08f, .30f), Vec(.4f, .3f, -.6f), up, .3f),
        LeftLeg = new(Vec(.12f, .051f, .92f), Vec(.3f, 1, 0), 20, 20),
        // Drawn up any further, it would fold the coat between belly and thigh.
        RightLeg = new(Vec(.16f, 0, .73f), Vec(.25f, 1, .2f), 16),
    };

    /// <summary>The ground gives something back.</summary>
    public static readonly Pose Rebound = KnockedDown with
    {
        Hips = Vec(0, -.87f, 0),
        Pelvis = Vec(-76, 0, 4),
        Spine = Vec(16, 0, 4),
        LeftArm = new(Vec(.66f, .10f, .10f), Vec(.2f, -.5f, -.2f), up, .25f),
        RightArm = new(Vec(.56f, .16f, .46f), Vec(.4f, .3f, -.6f), up, .3f),
        LeftLeg = new(Vec(.14f, .24f, .86f), Vec(.3f, 1, 0), 20, 20),
        RightLeg = new(Vec(.18f, .20f, .74f), Vec(.25f, 1, .2f), 16),
    };

    /// <summary>
    /// Pelvis and spine tilt against each other, -7 and 12, which leaves the chest only about 5
    /// degrees off upright. The left hand is placed by its touch on the hip, and in a blend from a
    /// pose without a touch it is drawn there in proportion to t. The right fist is well above the
    /// shoulder, so its collar bone rises with it and its full grip is kept.
    /// </summary>
    public static readonly Pose Victory = new()
    {
        Hips = Vec(.06f, -.005f, 0),
        Pelvis = Vec(-3, 12, -7),
        Spine = Vec(-8, 10, 12),
        Head = Vec(-8, 8, -6),
        Expression = Expression.Triumph,
        LeftArm = OnHip,
        RightArm = new(Vec(.34f, .90f, .18f), Vec(.8f, -.2f, .4f), Vec(-.3f, 0, 1)),
        LeftLeg = new(Vec(.15f, 0, .05f), Vec(.4f, 0, 1), 16),
        RightLeg = new(Vec(.16f, 0, -.06f), Vec(.6f, 0, 1), 34, 6),
    };

    // ---- moving ----

    public static readonly Pose Dash = new()
    {
        Hips = Vec(0, -.20f, .14f),
        Pelvis = Vec(46, -14, 0),
        Spine = Vec(12, -10, 0),
        Head = Vec(-4, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.02f, .02f, .70f), Vec(.9f, -.5f, .1f), down),
        RightArm = new(Vec(.34f, -.10f, -.84f), Vec(.3f, .6f, -.3f), inwards, .6f),
        LeftLeg = new(Vec(.10f, .26f, .40f), Vec(.1f, .3f, 1), 0, 16),
        RightLeg = new(Vec(.10f, .26f, -.92f), Vec(.1f, 0, 1), 0, 38),
    };

    /// <summary>
    /// Half of a stride: left leg and right arm ahead, the chest turned against the pelvis (12 - 22
    /// = -10 degrees). Mirrored() gives the other half, with the legs and arms swapped and the
    /// turns reversed. Head is left at zero, which means straight at the enemy and not in line with
    /// the trunk. The leading foot has a negative Pitch, toes up.
    /// </summary>
    public static readonly Pose RunStride = new()
    {
        Hips = Vec(0, -.04f, 0),
        Pelvis = Vec(14, 12, 3),
        Spine = Vec(10, -22, -3),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.20f, -.34f, -.46f), Vec(.2f, 0, -1), inwards, .8f),
        RightArm = new(Vec(.04f, -.16f, .54f), Vec(.3f, -1, .2f), inwards, .8f),
        LeftLeg = new(Vec(.08f, .18f, .46f), Vec(.1f, .2f, 1), 0, -4),
        RightLeg = new(Vec(.08f, .36f, -.62f), Vec(.1f, 0, 1), 0, 32),
    };

    /// <summary>
    /// Fits between RunStride and its mirror image: the left foot is on the ground under the body
    /// while the right one swings past at .46. Pelvis and spine have no turn here, so the twist
    /// passes through zero as it changes sides. The hips are .07 higher than in RunStride, which
    /// gives the run its bounce. For the second half this pose has to be mirrored as well, or the
    /// wrong foot would carry the body.
    /// </summary>
    public static readonly Pose RunPassing = new()
    {
        Hips = Vec(0, .03f, 0),
        Pelvis = Vec(12, 0, 0),
        Spine = Vec(10, 0, 0),
        Expression = Expression.Fierce,
        LeftArm = new(Vec(.20f, -.50f, .10f), Vec(.2f, -.4f, -1), inwards, .8f),
        RightArm = new(Vec(.20f, -.50f, .14f), Vec(.2f, -.4f, -1), inwards, .8f),
        LeftLeg = new(Vec(.08f, 0, .02f), Vec(.1f, 0, 1), 0, 6),
        RightLeg = new(Vec(.08f, .46f, .04f), Vec(.1f, .1f, 1), 0, 30),
    };
}
