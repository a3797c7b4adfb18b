/*
 * Builds a fighter's skeleton and turns joint rotations into world matrices. The static
 * constructor lays out one bone tree for all rigs, adding each parent before its children, and the
 * order of adding gives the bone numbers. Each instance then derives its offsets from Proportions
 * and poses itself once to fill Bind. To pose a fighter, set the joint rotations, run TurnHelpers
 * so that the helper bones follow, and then call Pose, which needs a single walk through the tree.
 */
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>
/// The bones of one fighter. All fighters share the same names and tree; proportions only change the offsets.
/// In the zero pose (arms sideways) all bone axes are parallel to the world.
/// </summary>
public sealed class Rig
{
    /// <summary>
    /// The bone number is the index into both lists: parents holds the number of the bone above, or
    /// -1 for the root, and ids leads back from name to number.
    /// </summary>
    private static readonly List<string> names = [];
    private static readonly List<int> parents = [];
    private static readonly Dictionary<string, int> ids = [];

    /// <summary>Carries what hangs on the back.</summary>
    public static readonly int Back;
    public static readonly int Pelvis,
        Spine1,
        Spine2,
        Chest,
        Neck,
        Head;

    /// <summary>
    /// Made from the finished rig when first asked for, then kept.
    /// </summary>
    private readonly Lazy<Touches> touches;

    /// <summary>
    /// Each bone's place relative to its parent. Bones that no Place method sets, such as g_x_LND,
    /// stay at zero and coincide with their parent.
    /// </summary>
    public readonly Vector3[] Offsets = new Vector3[Count];
    public readonly Matrix4x4[] Bind = new Matrix4x4[Count];

    static Rig()
    {
        // The root must come first, since Add looks the parent up by name and throws if it is not
        // there yet.
        Add("b_C_Base", null);
        AddRow("b_C_Base", "g_x_CAM");
        AddRow("b_C_Base", "g_x_LND");
        AddRow("b_C_Base", "b_C_Pelvis", "b_C_Spine1", "b_C_Spine2", "b_C_Chest", "b_C_Neck1", "b_C_Head", "g_C_Head");
        AddRow("b_C_Pelvis", "g_C_Pelvis");
        AddRow("b_C_Pelvis", "a_x_swordA1");
        AddRow("b_C_Pelvis", "a_x_swordB1");
        AddRow("b_C_Pelvis", [.. Enumerable.Range(1, 10).Select(i => $"X_T_TAIL{i}")]);
        AddRow("b_C_Chest", "a_x_sword1");
        foreach (var side in (string[])["L", "R"])
        {
            // The helper hangs beside Arm1 under the shoulder, not above it, so its turn never
            // carries the arm along. Elbow, LegHelper and Knee are siblings of their joints in the
            // same way.
            AddRow("b_C_Chest", $"b_{side}_Shoulder", $"b_{side}_ArmHelper");
            AddRow($"b_{side}_Shoulder", $"b_{side}_ArmorParts");
            AddRow($"b_{side}_Shoulder", $"b_{side}_Arm1", $"b_{side}_Elbow");
            AddRow($"b_{side}_Arm1", $"b_{side}_Arm2", $"b_{side}_ArmRoll");
            AddRow($"b_{side}_Arm2", $"b_{side}_Hand", $"g_{side}_Hand");
            AddRow($"b_{side}_Hand", $"g_{side}_HandGUN");
            // The three bones of a finger get consecutive numbers, which PlaceFingers counts on
            // when it uses bone + 1 and bone + 2.
            foreach (var finger in Finger.All)
                AddRow($"b_{side}_Hand", $"h_{side}_{finger.Name}1", $"h_{side}_{finger.Name}2", $"h_{side}_{finger.Name}3");
            AddRow("b_C_Pelvis", $"b_{side}_LegHelper");
            AddRow("b_C_Pelvis", $"b_{side}_Leg1", $"b_{side}_Knee");
            AddRow($"b_{side}_Leg1", $"b_{side}_Leg2", $"b_{side}_Foot", $"g_{side}_Foot");
            AddRow($"b_{side}_Foot", $"b_{side}_Toe");
        }
        AddRow("b_R_Hand", "g_ShotGUN");
        (Pelvis, Spine1, Spine2, Chest, Neck, Head) = (
            Id("b_C_Pelvis"),
            Id("b_C_Spine1"),
            Id("b_C_Spine2"),
            Id("b_C_Chest"),
            Id("b_C_Neck1"),
            Id("b_C_Head")
        );
        Back = Id("a_x_sword1");
    }

    public Rig(Proportions proportions)
    {
        // Set first, because the Place methods read it. LegLength and AnkleHeight must likewise be
        // known before PlaceTrunk, which sets the pelvis by them.
        Proportions = proportions;
        var height = proportions.Height;
        var thigh = .43f * proportions.Leg * height;
        var shin = .42f * proportions.Leg * height;
        var upperArm = .265f * proportions.Arm * height;
        var forearm = .245f * proportions.Arm * height;
        LegLength = thigh + shin;
        ArmLength = upperArm + forearm;
        AnkleHeight = .085f * height * proportions.Foot;

        PlaceTrunk(height, height * proportions.Torso);
        foreach (var side in Side.Both)
        {
            PlaceArm(side, height, upperArm, forearm);
            PlaceFingers(side, height * proportions.Hand);
            PlaceLeg(side, height, thigh, shin);
        }
        PlaceHolders(height);
        // Needs every offset in place. Bind is a snapshot, so later changes to Offsets do not
        // reach it.
        Pose(BindRotations(), Vector3.Zero, Bind);
        touches = new(() => new Touches(this));
    }

    public static int Count => names.Count;
    public static IReadOnlyList<string> Names => names;
    public static IReadOnlyList<int> Parents => parents;

    public Proportions Proportions { get; }
    public Touches Touches => touches.Value;
    public float LegLength { get; }
    public float ArmLength { get; }
    public float AnkleHeight { get; }

    /// <summary>
    /// Throws for a name that is not in the tree.
    /// </summary>
    public static int Id(string name) => ids[name];

    public Vector3 BindPosition(int bone) => Bind[bone].Translation;

    /// <summary>Local rotations to world matrices.</summary>
    public void Pose(Quaternion[] rotations, Vector3 pelvisOffset, Span<Matrix4x4> world)
    {
        // Parents have lower numbers than their children, so world[parents[i]] is already final
        // when it is read. Both rotations and world need room for Count bones.
        for (var i = 0; i < Count; i++)
        {
            var local = Matrix4x4.CreateFromQuaternion(rotations[i]);
            // Only the pelvis takes the extra offset; the bones below it inherit the shift, while
            // the base and its markers stay.
            local.Translation = Offsets[i] + (i == Pelvis ? pelvisOffset : Vector3.Zero);
            world[i] = parents[i] < 0 ? local : local * world[parents[i]];
        }
    }

    /// <summary>Helper bones turn by half of their joint's angle, which keeps bent joints round; the roll bone takes half of the hand's twist.</summary>
    public static void TurnHelpers(Quaternion[] rotations)
    {
        foreach (var side in Side.Both)
        {
            // Only main joints are read and only helpers written, so a second run on the same
            // rotations changes nothing.
            rotations[side.ArmHelper] = UnderArm(rotations[side.Arm1], side);
            rotations[side.Elbow] = Half(rotations[side.Arm2]);
            rotations[side.ArmorParts] = Carried(rotations[side.Arm1], side);
            rotations[side.LegHelper] = Half(rotations[side.Leg1]);
            rotations[side.Knee] = Half(rotations[side.Leg2]);
            var hand = rotations[side.Hand];
            // Keeping X and W leaves the part of the turn about the forearm's own axis. A hand
            // turned 60 degrees about X is (.5, 0, 0, .866), and the roll bone gets 30 degrees.
            var twist = new Quaternion(hand.X, 0, 0, hand.W);
            // A half turn about Y or Z leaves X and W at zero, which can't be normalized; the roll
            // bone then keeps the rotation it had.
            if (twist.LengthSquared() > 1e-6f)
                rotations[side.ArmRoll] = Half(Quaternion.Normalize(twist));
        }
    }

    private static void Add(string name, string? parent)
    {
        // The count before adding is the new bone's index, so this must precede names.Add.
        ids[name] = names.Count;
        names.Add(name);
        parents.Add(parent == null ? -1 : ids[parent]);
    }

    /// <summary>Bones that hang one below the other.</summary>
    private static void AddRow(string parent, params string[] row)
    {
        foreach (var name in row)
        {
            Add(name, parent);
            parent = name;
        }
    }

    private void PlaceTrunk(float height, float torso)
    {
        // The last term equals the drop from pelvis to hip joint in PlaceLeg, so straight legs end
        // with the soles at zero. With Height and Leg 1 and Foot 1.2: .85 + .102 + .045 = .997.
        Offsets[Pelvis] = Vec(0, LegLength + AnkleHeight + .045f * height, 0);
        Offsets[Spine1] = Vec(0, .085f * torso, .005f * height);
        Offsets[Spine2] = Vec(0, .095f * torso, .002f * height);
        Offsets[Chest] = Vec(0, .105f * torso, -.006f * height);
        Offsets[Neck] = Vec(0, .165f * torso, -.018f * height);
        Offsets[Head] = Vec(0, .052f * height * Proportions.Neck, .014f * height);
    }

    private void PlaceArm(Side side, float height, float upperArm, float forearm)
    {
        var joint = side.Mirror(.130f * height * Proportions.ShoulderWidth, .005f * height, -.012f * height);
        Offsets[side.Shoulder] = side.Mirror(.03f * height, .115f * height * Proportions.Torso, -.005f * height);
        // Joint and helper share one pivot; apart, the half turn would pull the skin out of place.
        Offsets[side.Arm1] = Offsets[side.ArmHelper] = joint;
        Offsets[side.Arm2] = Offsets[side.Elbow] = side.Mirror(upperArm, 0, 0);
        Offsets[side.ArmRoll] = side.Mirror(forearm * .55f, 0, 0);
        Offsets[side.Hand] = side.Mirror(forearm, 0, 0);
    }

    private void PlaceFingers(Side side, float scale)
    {
        for (var i = 0; i < Finger.All.Length; i++)
        {
            // Root places the first bone in the hand; the next two follow along Way by the first
            // and second length.
            var (finger, bone) = (Finger.All[i], side.Fingers[i]);
            Offsets[bone] = side.Mirror(finger.Root * scale);
            Offsets[bone + 1] = side.Mirror(finger.Way * finger.Lengths.X * scale);
            Offsets[bone + 2] = side.Mirror(finger.Way * finger.Lengths.Y * scale);
        }
    }

    private void PlaceLeg(Side side, float height, float thigh, float shin)
    {
        Offsets[side.Leg1] = Offsets[side.LegHelper] = side.Mirror(.092f * height * Proportions.HipWidth, -.045f * height, 0);
        Offsets[side.Leg2] = Offsets[side.Knee] = Vec(0, -thigh, .004f * height);
        Offsets[side.Foot] = Vec(0, -shin, -.016f * height);
        // Goes down 72 % of the ankle's height, which leaves the toe bone 28 % of it above the
        // sole.
        Offsets[side.Toe] = Vec(0, -AnkleHeight * .72f, .125f * height * Proportions.Foot);
    }

    /// <summary>Nodes that carry no skin: places for effects, weapons and a tail.</summary>
    private void PlaceHolders(float height)
    {
        Offsets[Id("g_x_CAM")] = Vec(0, 1.2f * height, 0);
        Offsets[Id("g_C_Head")] = Vec(0, .11f * height * Proportions.Head, 0);
        Offsets[Id("a_x_sword1")] = Vec(0, .06f, -.16f) * height;
        Offsets[Id("a_x_swordA1")] = Vec(.17f, .02f, 0) * height;
        Offsets[Id("a_x_swordB1")] = Vec(-.17f, .02f, 0) * height;
        Offsets[Id("X_T_TAIL1")] = Vec(0, -.02f, -.11f) * height;
        for (var i = 2; i <= 10; i++)
            Offsets[Id($"X_T_TAIL{i}")] = Vec(0, -.01f, -.07f) * height;
        var hand = height * Proportions.Hand;
        foreach (var (side, letter) in ((Side, string)[])[(Side.Left, "L"), (Side.Right, "R")])
        {
            // Copies what PlaceArm has set, so this method must run after it.
            Offsets[side.ArmorParts] = Offsets[side.Arm1];
            Offsets[Id($"g_{letter}_Hand")] = Offsets[Id($"g_{letter}_HandGUN")] = side.Mirror(.07f, -.02f, 0) * hand;
            // Lies exactly the ankle's height below the foot bone, at the level of the sole.
            Offsets[Id($"g_{letter}_Foot")] = Vec(0, -AnkleHeight, .06f * height * Proportions.Foot);
        }
        Offsets[Id("g_ShotGUN")] = Side.Right.Mirror(.12f, -.03f, 0) * hand;
    }

    /// <summary>The mesh is built with lowered arms and slightly open legs: the middle of what the joints will do.</summary>
    private static Quaternion[] BindRotations()
    {
        var rotations = new Quaternion[Count];
        // A new array holds zero quaternions, which are no rotations; bones not named below must
        // start from identity.
        Array.Fill(rotations, Quaternion.Identity);
        foreach (var side in Side.Both)
        {
            rotations[side.Arm1] = Euler(0, 0, -48 * side.Sign);
            rotations[side.Arm2] = Euler(0, -14 * side.Sign, 0);
            rotations[side.Leg1] = Euler(0, 0, 9 * side.Sign);
            // The -9 counters the opening of the leg, so the foot doesn't tilt with it.
            rotations[side.Foot] = Euler(0, 8 * side.Sign, -9 * side.Sign);
        }
        // Must follow the joints above, or Bind would hold helpers that don't match them.
        TurnHelpers(rotations);
        return rotations;
    }

    /// <summary>Above the shoulder the arm goes on alone: it would take the flanks along, and a jacket would be widest at the armpits.</summary>
    private static Quaternion UnderArm(Quaternion arm, Side side)
    {
        // The height of the arm's direction: 0 when level, 1 when straight up.
        var raised = Vector3.Transform(side.Mirror(Vector3.UnitX), arm).Y;
        // The helper takes half the turn up to level, a fifth at .45, and from .9 on -.1, a slight
        // turn the other way.
        return Quaternion.Slerp(Quaternion.Identity, arm, .5f - .6f * SmoothStep(0, .9f, raised));
    }

    /// <summary>
    /// A plate goes where the arm goes without turning about it. An arm that rises would press it against the cheek, and raises it behind
    /// itself instead; further down it would come out of the armpit. An arm across the chest leaves it behind, or it would hide the chin.
    /// </summary>
    private static Quaternion Carried(Quaternion arm, Side side)
    {
        var outwards = side.Mirror(Vector3.UnitX);
        var along = Vector3.Transform(outwards, arm);
        // Limits the height to between -.8 and .99, so the square root below stays real and some
        // sideways direction is left.
        var height = along.Y * (along.Y < 0 ? .8f : .99f);
        // Grows as the arm points forwards or towards the other side of the body.
        var across = MathF.Max(along.Z, 0) - MathF.Min(Vector3.Dot(along, outwards), 0);
        // The outward share is at least .1, so a hanging arm, which has no level part, still gives
        // a direction: the plate then points .6 outwards and .8 down.
        var level = Vector3.Normalize(along with { Y = 0 } + outwards * MathF.Max(along.Y, .1f + .15f * across));
        var way = level * MathF.Sqrt(1 - height * height) + Vector3.UnitY * height;
        // The shortest turn from outwards to way, so the plate gains no twist about the arm. It
        // relies on both being unit vectors.
        var swing = Quaternion.Normalize(new Quaternion(Vector3.Cross(outwards, way), 1 + Vector3.Dot(outwards, way)));
        // Begins at a height of .2 and reaches 2.15 radians, about 123 degrees, at .6.
        var behind = Quaternion.CreateFromAxisAngle(way, -side.Sign * 2.15f * SmoothStep(.2f, .6f, along.Y));
        // The right factor acts first: swing brings the plate to way, then behind rolls it about
        // that line without moving the line.
        return behind * swing;
    }

    private static Quaternion Half(Quaternion rotation) => Quaternion.Slerp(Quaternion.Identity, rotation, .5f);
}
