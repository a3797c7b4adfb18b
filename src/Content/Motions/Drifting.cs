using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Motions;

/// <summary>
/// A fighter in the air between blows. The player may choose cards for a while, so the movement never stops and its loop isn't
/// noticeable.
/// </summary>
internal static class Drifting
{
    public const string Name = "Adrift";

    /// <summary>Seconds until the throw has become a drift, and the length of the loop.</summary>
    private const float Thrown = .5f,
        Round = 18;

    private const float HeavyFrom = 1.1f,
        LightTo = .9f;

    /// <summary>Degrees to the right, where the camera is: the back would show nothing. A spinning fighter turns this far to either side.</summary>
    private const float ToViewer = -34,
        Aside = 28;

    /// <summary>On the back like a beetle, rowing with arms and legs.</summary>
    private static readonly Pose beetle = new()
    {
        Hips = Vec(0, .10f, -.10f),
        Pelvis = Vec(-58, 0, 0),
        Spine = Vec(26, 0, 0),
        Head = Vec(-26, -40, 0),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.64f, .40f, .46f), Vec(.5f, -.7f, -.2f), down, .15f),
        RightArm = new(Vec(.80f, -.32f, .30f), Vec(.5f, -.7f, -.2f), down, .15f),
        LeftLeg = new(Vec(.26f, .98f, .62f), Vec(.5f, 1, .3f), 0, 24),
        RightLeg = new(Vec(.26f, .98f, .62f), Vec(.5f, 1, .3f), 0, 24),
    };

    /// <summary>With knees that come up and arms that look for something to hold.</summary>
    private static readonly Pose ball = new()
    {
        Hips = Vec(0, .10f, -.10f),
        Pelvis = Vec(-24, 0, 0),
        Spine = Vec(18, 0, 0),
        Head = Vec(-4, -34, 0),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.70f, .42f, .34f), Vec(.4f, -.6f, -.4f), down, .1f),
        RightArm = new(Vec(.86f, -.14f, .10f), Vec(.4f, -.6f, -.4f), down, .1f),
        LeftLeg = new(Vec(.20f, .52f, .46f), Vec(.4f, .5f, 1), 0, 30),
        RightLeg = new(Vec(.20f, .52f, .46f), Vec(.4f, .5f, 1), 0, 30),
    };

    /// <summary>Falls like a leaf: the hips carry, and arms and legs trail behind. The face looks over the chest.</summary>
    private static readonly Pose leaf = new()
    {
        Hips = Vec(0, .10f, -.10f),
        Pelvis = Vec(-50, 0, 0),
        Spine = Vec(22, 0, 0),
        Head = Vec(-18, -20, 8),
        Expression = Expression.Pain,
        LeftArm = new(Vec(.58f, .20f, -.50f), Vec(.4f, -.3f, -.8f), down, .1f),
        RightArm = new(Vec(.72f, -.36f, -.24f), Vec(.4f, -.4f, -.8f), down, .1f),
        LeftLeg = new(Vec(.16f, .66f, .74f), Vec(.2f, 1, .6f), 0, 40),
        RightLeg = new(Vec(.14f, .42f, .70f), Vec(.2f, 1, .6f), 0, 40),
    };

    public static Motion Of(Temper temper)
    {
        var (pose, alive) =
            temper.Weight > HeavyFrom ? (beetle, (Func<Pose, float, Pose>)Row)
            : temper.Weight < LightTo ? (ball, Row)
            : (leaf, Sail);
        return new Motion(
            Name,
            [new(0, BlownAway, Ease.Linear), new(Thrown, pose, Ease.Sine), new(Thrown + Round, pose, Ease.Linear)],
            Loops: true
        )
        {
            LoopsFrom = Thrown,
            Alive = (now, time) => time < Thrown ? Pose.Blend(now, alive(now, time), time / Thrown, steps: false) : alive(now, time),
        };
    }

    /// <summary>Between -1 and 1, so many times in the round. Only arms and legs swing: a body that did would seem to hang on a spring.</summary>
    private static float Swing(float time, int times, float after = 0) => MathF.Sin((time * times / Round - after) * Turn);

    /// <summary>The same way for as long as a card is chosen.</summary>
    private static float Spun(float time) => ToViewer + Aside * Swing(time, 1, -.25f);

    private static Pose Row(Pose pose, float time)
    {
        var looks = Swing(time, 1, .2f);
        return pose with
        {
            Whole = Vec(0, Spun(time), 0),
            Spine = pose.Spine + Vec(0, 6 * looks, 0),
            Head = pose.Head + Vec(0, 14 * looks, 0),
            LeftArm = Circle(pose.LeftArm, time, 9, 0),
            RightArm = Circle(pose.RightArm, time, 8, .4f),
            LeftLeg = Kick(pose.LeftLeg, time, 8, .1f),
            RightLeg = Kick(pose.RightLeg, time, 8, .6f),
            Expression = Swing(time, 2, .1f) < -.3f ? Expression.Doubt : pose.Expression,
        };
    }

    private static Pose Sail(Pose pose, float time) =>
        pose with
        {
            Whole = Vec(0, Spun(time), 0),
            LeftArm = Trail(pose.LeftArm, time, .14f),
            RightArm = Trail(pose.RightArm, time, .24f),
            LeftLeg = Sway(pose.LeftLeg, time, .16f),
            RightLeg = Sway(pose.RightLeg, time, .42f),
            Expression = Swing(time, 2, .1f) < -.3f ? Expression.Closed : pose.Expression,
        };

    private static ArmPose Circle(ArmPose arm, float time, int times, float after) =>
        arm with
        {
            Fist = arm.Fist + Vec(.06f * Swing(time, 5, after), .30f * Swing(time, times, after), .30f * Swing(time, times, after + .25f)),
            Bend = 24 * Swing(time, times, after + .12f),
        };

    private static LegPose Kick(LegPose leg, float time, int times, float after) =>
        leg with
        {
            Ankle =
                leg.Ankle + Vec(.05f * Swing(time, 5, after), .20f * Swing(time, times, after), .20f * Swing(time, times, after + .25f)),
            Pitch = leg.Pitch + 14 * Swing(time, times, after + .12f),
        };

    private static ArmPose Trail(ArmPose arm, float time, float after) =>
        arm with
        {
            Fist = arm.Fist + Vec(.06f * Swing(time, 3, after), .10f * Swing(time, 2, after), .12f * Swing(time, 3, after + .1f)),
            Bend = 20 * Swing(time, 3, after + .1f),
        };

    private static LegPose Sway(LegPose leg, float time, float after) =>
        leg with
        {
            Ankle = leg.Ankle + Vec(.05f * Swing(time, 2, after), .10f * Swing(time, 2, after), .08f * Swing(time, 3, after)),
            Pitch = leg.Pitch + 10 * Swing(time, 3, after + .1f),
        };
}
