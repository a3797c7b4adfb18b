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
}

/// <summary>Measures of a finger on a hand of factor 1, and how it closes to a fist.</summary>
public sealed record Finger(string Name, Vector3 Root, Vector3 Way, float Length, float Radius, float Curl, float Spread)
{
    public static readonly Finger[] All =
    [
        new("Thumb", Vec(.022f, -.012f, .034f), Vector3.Normalize(Vec(.75f, -.25f, .62f)), .030f, .0146f, 0, 0),
        new("Index", Vec(.088f, .004f, .030f), Vector3.UnitX, .034f, .0130f, 1, 3),
        new("Middle", Vec(.092f, .006f, .010f), Vector3.UnitX, .037f, .0134f, 1, 0),
        new("Ring", Vec(.088f, .004f, -.010f), Vector3.UnitX, .034f, .0128f, 1.03f, -3),
        new("Pinky", Vec(.080f, 0, -.029f), Vector3.UnitX, .028f, .0114f, 1.06f, -7),
    ];
}
