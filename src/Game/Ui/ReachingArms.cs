namespace Vortan.Game.Ui;

/// <summary>Somebody's hands are at what he holds, whatever else he does.</summary>
public sealed class ReachingArms : Component
{
    private (Transform Upper, Transform Lower, Transform Hand, float Side)[] arms = [];

    /// <summary>Where the parts of the arm point: outwards, up, forward.</summary>
    public required Vector3 Upper { get; init; }
    public required Vector3 Lower { get; init; }

    /// <summary>0 leaves the arms to the movement, 1 takes them from it.</summary>
    public float Share { get; set; } = 1;

    // Sleeves follow the arms.
    public override int Stage => Engine.Stage.Default - 1;

    /// <summary>Hanging from a rope or a kite.</summary>
    public static ReachingArms Above => new() { Upper = new(.35f, 1, .15f), Lower = new(0, 1, .05f) };

    protected override void OnCreate() =>
        arms = [
            .. new[] { ("L", 1f), ("R", -1f) }.Select(arm =>
                (Bone($"b_{arm.Item1}_Arm1"), Bone($"b_{arm.Item1}_Arm2"), Bone($"b_{arm.Item1}_Hand"), arm.Item2)
            ),
        ];

    protected override void OnLateUpdate()
    {
        if (Share <= 0)
            return;
        foreach (var (upper, lower, hand, side) in arms)
        {
            Aim(upper, lower, Upper with { X = Upper.X * side });
            Aim(lower, hand, Lower with { X = Lower.X * side });
        }
    }

    private Transform Bone(string name) => Owner.FindDeep(name)!.Transform;

    private void Aim(Transform bone, Transform end, Vector3 way)
    {
        var (from, to) = (
            Vector3.Normalize(end.Position - bone.Position),
            Vector3.Normalize(Vector3.Transform(way, Owner.Transform.Rotation))
        );
        var turn = new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to));
        if (turn.LengthSquared() > 1e-6f)
            bone.Rotation = Quaternion.Slerp(Quaternion.Identity, Quaternion.Normalize(turn), Share) * bone.Rotation;
    }
}
