/*
 * Turns both arms of a figure upward on each late update: OnCreate finds the bones once, then Aim
 * turns each upper arm before its forearm.
 */
namespace Vortan.Game.StartUp;

/// <summary>Somebody holds on to what is above him, whatever else he does.</summary>
public sealed class HangingArms : Component
{
    private (Transform Upper, Transform Lower, Transform Hand, float Side)[] arms = [];

    // Sleeves follow the arms.
    public override int Stage => Engine.Stage.Default - 1;

    protected override void OnCreate() =>
        arms = [
            .. new[] { ("L", 1f), ("R", -1f) }.Select(arm =>
                (Bone($"b_{arm.Item1}_Arm1"), Bone($"b_{arm.Item1}_Arm2"), Bone($"b_{arm.Item1}_Hand"), arm.Item2)
            ),
        ];

    protected override void OnLateUpdate()
    {
        foreach (var (upper, lower, hand, side) in arms)
        {
            // The upper arm goes first, because its turn carries the elbow and hand whose
            // positions the next Aim reads.
            Aim(upper, lower, Owner.Transform.Up + Owner.Transform.Side * side * .35f + Owner.Transform.Forward * .15f);
            Aim(lower, hand, Owner.Transform.Up + Owner.Transform.Forward * .05f);
        }
    }

    private Transform Bone(string name) => Owner.FindDeep(name)!.Transform;

    private static void Aim(Transform bone, Transform end, Vector3 wanted)
    {
        var (from, to) = (Vector3.Normalize(end.Position - bone.Position), Vector3.Normalize(wanted));
        // Cross product and 1 + cosine give the turn unscaled: at 90 degrees lengths 1 and 1,
        // normalized to .707 each. Opposite directions give nearly zero, and the bone stays as it
        // is.
        var turn = new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to));
        if (turn.LengthSquared() > 1e-6f)
            bone.Rotation = Quaternion.Normalize(turn) * bone.Rotation;
    }
}
