using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;
using Limb = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Motions;

/// <param name="Limb">Hits, and draws a trail through the air.</param>
public readonly record struct PlainBlow(Pose WindUp, Pose Blow, Limb Limb = Limb.b_R_Hand);

/// <summary>
/// The three plain blows of a fighter: to the head, to the body, and a heavy one. All take the same time; only the fighter's
/// weight changes it.
/// </summary>
public sealed record Blows(params PlainBlow[] All)
{
    private static readonly ArmPose drawnBar = new(Vec(.12f, -.22f, .34f), Vec(1, -.6f, -.3f), down),
        pushedBar = new(Vec(.04f, -.04f, .94f), Vec(1, -.4f, 0), down);

    private static readonly Pose barWindUp = GuardHeavy with
    {
        Hips = Vec(0, -.20f, -.10f),
        Pelvis = Vec(2, 0, 0),
        Spine = Vec(-4, 0, 0),
        LeftArm = drawnBar,
        RightArm = drawnBar,
    };

    /// <summary>Held across in both fists, and pushed.</summary>
    private static readonly Pose bar = barWindUp with
    {
        Hips = Vec(0, -.24f, .20f),
        Pelvis = Vec(16, 0, 0),
        Spine = Vec(8, 0, 0),
        Expression = Expression.Shout,
        LeftArm = pushedBar,
        RightArm = pushedBar,
        LeftLeg = Hook.LeftLeg,
        RightLeg = Hook.RightLeg,
    };

    private static readonly Pose scoopWindUp = UppercutWindUp with { RightArm = new(Vec(.34f, -.72f, -.40f), Vec(.5f, .2f, -1), inwards) };

    /// <summary>From the ground up, with the far end ahead.</summary>
    private static readonly Pose scoop = bar with
    {
        Hips = Vec(0, -.14f, .18f),
        Pelvis = Vec(2, 30, 0),
        Spine = Vec(-6, 28, 6),
        LeftArm = new(Vec(.46f, -.50f, -.34f), Vec(.5f, -.2f, -1), inwards),
        RightArm = new(Vec(.02f, -.36f, .84f), Vec(.5f, -1, -.2f), inwards),
    };

    /// <summary>Boxes by the book.</summary>
    public static readonly Blows Fists = new(
        new(PunchWindUp, Punch),
        new(UppercutWindUp, Uppercut),
        new(LeftHookWindUp, LeftHook, Limb.b_L_Hand)
    );

    /// <summary>Light and open-handed: straight, from the side and from above.</summary>
    public static readonly Blows Hands = new(new(PalmWindUp, Palm), new(BackhandWindUp, Backhand, Limb.b_L_Hand), new(RakeWindUp, Rake));

    public static readonly Blows Kicks = new(
        new(KickWindUp, Kick, Limb.b_R_Foot),
        new(KickWindUp, FlyingKnee, Limb.b_R_Leg2),
        new(Vanish, DropKick, Limb.b_R_Foot)
    );

    /// <summary>The whole weight goes into each blow.</summary>
    public static readonly Blows Heavy = new(new(HookWindUp, Hook), new(GuardHeavy, Ram, Limb.b_L_Arm2), new(HammerWindUp, Hammer));

    /// <summary>With what hangs on the back between fights.</summary>
    public static readonly Blows Weapon = new(new(barWindUp, bar), new(scoopWindUp, scoop), new(HammerWindUp, Hammer));
}
