using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Factors on the measures of the standard hero (1.76 m, 5.8 heads).</summary>
public record Proportions
{
    public float Height = 1;
    public float Head = 1.16f;
    public float Neck = 1;
    public float Leg = 1;
    public float Torso = 1;
    public float Arm = 1;
    public float ShoulderWidth = 1;
    public float HipWidth = 1;
    public float Chest = 1;
    public float Waist = .95f;
    public float Depth = 1;
    public float UpperArm = 1.06f;
    public float Forearm = 1.05f;
    public float Thigh = 1;
    public float Calf = 1.05f;
    public float Hand = 1.25f;
    public float Foot = 1.2f;
    public float Muscle = .7f;
    public float Bust;
    public float Belly;
}
