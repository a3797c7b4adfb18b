/*
 * Holds the body measures of a fighter as plain factors, with ready builds to start from. Rig
 * reads the lengths and widths among them once, in its constructor, and turns them into bone
 * offsets. A field that a build leaves out takes the default below, which is not always 1. Derive
 * a variant using "with", as Wren does from Slight: it copies the record, while assigning to a
 * field of a shared build would change it for everyone who uses it.
 */
namespace Vortan.Content.Fighters;

/// <summary>
/// Factors on the measures of the standard hero (1.76 m, 5.8 heads). Fighters take one of the builds, and set height, head and bust
/// themselves.
/// </summary>
public record Proportions
{
    /// <summary>Narrow shoulders and thin arms.</summary>
    public static readonly Proportions Slight = new()
    {
        Neck = 1.15f,
        Leg = 1.04f,
        ShoulderWidth = .70f,
        HipWidth = .94f,
        Chest = .80f,
        Waist = .70f,
        Depth = .94f,
        UpperArm = .84f,
        Forearm = .88f,
        Thigh = .96f,
        Calf = 1,
        Hand = 1.16f,
        Foot = 1.12f,
        Muscle = .3f,
    };

    /// <summary>A child: short legs, large head, hands and feet.</summary>
    public static readonly Proportions Small = new()
    {
        Head = 1.44f,
        Neck = 1.3f,
        Leg = .90f,
        Torso = .95f,
        ShoulderWidth = .76f,
        HipWidth = .94f,
        Chest = .86f,
        Waist = .94f,
        UpperArm = .86f,
        Forearm = .92f,
        Thigh = .94f,
        Calf = 1,
        Hand = 1.32f,
        Foot = 1.36f,
        Muscle = .1f,
    };

    /// <summary>Long legs and a slender trunk.</summary>
    public static readonly Proportions Tall = new()
    {
        Height = 1.07f,
        Head = 1.06f,
        Neck = 1.2f,
        Leg = 1.09f,
        ShoulderWidth = .80f,
        HipWidth = 1,
        Chest = .86f,
        Waist = .82f,
        Depth = 1,
        UpperArm = .84f,
        Forearm = .88f,
        Thigh = 1,
        Calf = 1.05f,
        Hand = 1.14f,
        Foot = 1.14f,
        Muscle = .3f,
    };

    /// <summary>Broad shoulders above narrow hips.</summary>
    public static readonly Proportions Strong = new()
    {
        Height = 1.05f,
        Head = 1.10f,
        ShoulderWidth = 1.08f,
        HipWidth = .94f,
        Chest = 1.06f,
        Waist = .94f,
        UpperArm = 1.12f,
        Forearm = 1.18f,
        Hand = 1.35f,
        Muscle = 1,
    };

    /// <summary>Widest at the waist.</summary>
    public static readonly Proportions Round = new()
    {
        Head = 1.14f,
        Neck = 1.2f,
        Leg = .93f,
        ShoulderWidth = .96f,
        HipWidth = 1.14f,
        Chest = 1.06f,
        Waist = 1.26f,
        Depth = 1.2f,
        UpperArm = 1.06f,
        Forearm = 1.08f,
        Thigh = 1.16f,
        Calf = 1.12f,
        Hand = 1.28f,
        Foot = 1.22f,
        Muscle = .1f,
        Belly = .6f,
    };

    /// <summary>Sunken shoulders, thin limbs and a little belly.</summary>
    public static readonly Proportions Old = new()
    {
        Height = .82f,
        Head = 1.44f,
        Leg = .82f,
        ShoulderWidth = .78f,
        HipWidth = 1.06f,
        Chest = .98f,
        Waist = 1.14f,
        Depth = 1.14f,
        UpperArm = .80f,
        Forearm = .86f,
        Thigh = 1,
        Calf = 1,
        Hand = 1.35f,
        Foot = 1.35f,
        Muscle = 0,
        Belly = .4f,
    };

    /// <summary>As broad as a door, with arms like legs.</summary>
    public static readonly Proportions Heavy = new()
    {
        Height = 1.10f,
        Head = 1.06f,
        Neck = .85f,
        Leg = .94f,
        ShoulderWidth = 1.26f,
        HipWidth = 1.06f,
        Chest = 1.28f,
        Waist = 1.22f,
        Depth = 1.2f,
        Arm = 1.07f,
        UpperArm = 1.42f,
        Forearm = 1.5f,
        Thigh = 1.22f,
        Calf = 1.26f,
        Hand = 1.46f,
        Foot = 1.3f,
        Muscle = 1,
        Belly = .3f,
    };

    /// <summary>
    /// Multiplies nearly every offset in Rig, so the other factors act relative to the body's
    /// height.
    /// </summary>
    public float Height = 1;
    /// <summary>
    /// Moves only the marker above the head in Rig; the head bone itself is placed by Neck.
    /// </summary>
    public float Head = 1.16f;
    public float Neck = 1;
    /// <summary>
    /// Stretches thigh and shin alike: at Height 1, a Leg of 1 gives .43 + .42 = .85.
    /// </summary>
    public float Leg = 1;
    public float Torso = 1;
    /// <summary>
    /// Changes the length of upper arm and forearm; UpperArm and Forearm below have no part in
    /// Rig's bone lengths.
    /// </summary>
    public float Arm = 1;
    /// <summary>
    /// Moves the arm joints sideways, by .13 of the height at 1.
    /// </summary>
    public float ShoulderWidth = 1;
    /// <summary>
    /// Spreads the leg joints, by .092 of the height at 1.
    /// </summary>
    public float HipWidth = 1;
    public float Chest = 1;
    public float Waist = .95f;
    public float Depth = 1;
    public float UpperArm = 1.06f;
    public float Forearm = 1.05f;
    public float Thigh = 1;
    public float Calf = 1.05f;
    /// <summary>
    /// Scales the finger bones and the places where things are held, so grips grow with the hand.
    /// </summary>
    public float Hand = 1.25f;
    /// <summary>
    /// Also raises the ankle and with it the whole body: at Height 1, the default gives .085 * 1.2
    /// = .102.
    /// </summary>
    public float Foot = 1.2f;
    public float Muscle = .7f;
    /// <summary>
    /// Bust and Belly start at zero, unlike the factors above, so a build has neither unless it
    /// sets them.
    /// </summary>
    public float Bust;
    public float Belly;
}
