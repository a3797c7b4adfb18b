using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Left or right half of the body: its direction along x (left = +x) and the numbers of its bones.</summary>
public sealed class Side
{
    public static readonly Side Left = new("L", 1),
        Right = new("R", -1);
    public static readonly Side[] Both = [Left, Right];

    private Side(string letter, float sign)
    {
        Sign = sign;
        int Bone(string name) => Rig.Id($"b_{letter}_{name}");
        (Shoulder, ArmHelper, ArmorParts, Arm1, Elbow, Arm2, ArmRoll, Hand) = (
            Bone("Shoulder"),
            Bone("ArmHelper"),
            Bone("ArmorParts"),
            Bone("Arm1"),
            Bone("Elbow"),
            Bone("Arm2"),
            Bone("ArmRoll"),
            Bone("Hand")
        );
        (LegHelper, Leg1, Knee, Leg2, Foot, Toe) = (Bone("LegHelper"), Bone("Leg1"), Bone("Knee"), Bone("Leg2"), Bone("Foot"), Bone("Toe"));
        Fingers = [.. Finger.All.Select(f => Rig.Id($"h_{letter}_{f.Name}1"))];
    }

    public float Sign { get; }
    public int Shoulder { get; }
    public int ArmHelper { get; }

    /// <summary>Carries a shoulder's plates.</summary>
    public int ArmorParts { get; }
    public int Arm1 { get; }
    public int Elbow { get; }
    public int Arm2 { get; }
    public int ArmRoll { get; }
    public int Hand { get; }
    public int LegHelper { get; }
    public int Leg1 { get; }
    public int Knee { get; }
    public int Leg2 { get; }
    public int Foot { get; }
    public int Toe { get; }

    /// <summary>The first bone of each finger, in the order of <see cref="Finger.All"/>; the two others follow it.</summary>
    public int[] Fingers { get; }

    /// <summary>Turns an outwards measured x into a real one.</summary>
    public Vector3 Mirror(float outwards, float y, float z) => Vec(outwards * Sign, y, z);

    public Vector3 Mirror(Vector3 vector) => vector with { X = vector.X * Sign };

    public Quaternion Mirror(Quaternion turn) => turn with { Y = turn.Y * Sign, Z = turn.Z * Sign };
}

/// <summary>A finger of a spread hand of factor 1: where it begins, which way it points, and its three lengths.</summary>
/// <param name="Curl">How eagerly it bends: a resting hand closes from its little finger on.</param>
public sealed record Finger(string Name, Vector3 Root, float Aside, float Below, Vector3 Lengths, float Radius, float Curl)
{
    public static readonly Finger[] All =
    [
        new("Thumb", Vec(.020f, -.009f, .022f), 42, 18, Vec(.040f, .031f, .022f), .0108f, 0),
        new("Index", Vec(.086f, .002f, .0290f), 8, 0, Vec(.039f, .025f, .016f), .0094f, .86f),
        new("Middle", Vec(.089f, .004f, .0095f), 1, 0, Vec(.043f, .028f, .017f), .0096f, .96f),
        new("Ring", Vec(.084f, .002f, -.0098f), -6, 0, Vec(.040f, .026f, .017f), .0092f, 1.04f),
        new("Pinky", Vec(.075f, -.002f, -.0280f), -13, 0, Vec(.032f, .019f, .014f), .0082f, 1.12f),
    ];

    public Vector3 Way { get; } = Towards(Aside, Below);

    /// <summary>Its three joints and the middle of its tip.</summary>
    public Vector3[] Joints { get; } =
    [
        Root,
        Root + Towards(Aside, Below) * Lengths.X,
        Root + Towards(Aside, Below) * (Lengths.X + Lengths.Y),
        Root + Towards(Aside, Below) * (Lengths.X + Lengths.Y + Lengths.Z),
    ];

    private static Vector3 Towards(float aside, float below) => Vector3.Transform(Vector3.UnitX, Euler(0, -aside, -below));
}
