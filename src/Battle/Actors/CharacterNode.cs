/*
 * Turns node ids into bone paths below a body, and paths back into ids. When the class is
 * initialised, ReadTree parses the one-sided Tree into a map from each bone to its parent, and
 * PathOf climbs that map once per id to fill a table. GetNodePath only reads the table, whereas
 * GetNodeIdFromPath compares the end of its argument with the enum names.
 */
namespace Vortan.Battle.Actors;

/// <summary>The places of a skeleton that actions refer to. Their names are those of the bones.</summary>
public static class CharacterNode
{
    /// <summary>
    /// Numbers follow position, so a member inserted in the middle shifts those after it. The names
    /// are looked up in Tree, ignoring case; one that is not found there gets its bare name as
    /// path.
    /// </summary>
    public enum Id
    {
        Null,
        g_C_Head,
        g_L_Hand,
        g_R_Hand,
        g_L_Foot,
        g_R_Foot,
        g_C_Pelvis,
        g_x_CAM,
        g_x_LND,
        b_C_Base,
        b_C_Pelvis,
        b_C_Spine1,
        b_C_Spine2,
        b_C_Chest,
        b_C_Neck1,
        b_C_Head,
        b_L_Shoulder,
        b_L_Arm1,
        b_L_Arm2,
        b_L_ArmRoll,
        b_L_Hand,
        h_L_Index1,
        h_L_Index2,
        h_L_Index3,
        h_L_Middle1,
        h_L_Middle2,
        h_L_Middle3,
        b_L_Elbow,
        b_L_ArmHelper,
        b_L_ArmorParts,
        b_R_Shoulder,
        b_R_Arm1,
        b_R_Arm2,
        b_R_ArmRoll,
        b_R_Hand,
        h_R_Index1,
        h_R_Index2,
        h_R_Index3,
        h_R_Middle1,
        h_R_Middle2,
        h_R_Middle3,
        b_R_Elbow,
        b_R_ArmHelper,
        b_R_ArmorParts,
        b_L_Leg1,
        b_L_Knee,
        b_L_Leg2,
        b_L_Foot,
        b_L_Toe,
        b_L_LegHelper,
        b_R_Leg1,
        b_R_Knee,
        b_R_Leg2,
        b_R_Foot,
        b_R_Toe,
        b_R_LegHelper,
        X_T_TAIL5,
        X_T_TAIL10,
        A_X_SWORD1,
        G_L_HANDGUN,
        G_R_HANDGUN,
        G_SHOTGUN,
        A_X_SWORDA1,
        A_X_SWORDB1,
        h_L_Pinky3,
        h_L_Ring3,
        h_L_Thumb3,
        h_R_Pinky3,
        h_R_Ring3,
        h_R_Thumb3,
        /// <summary>
        /// Set apart from the counted values, so nodes added before it leave its number alone.
        /// </summary>
        None = short.MaxValue,
    }

    /// <summary>Stands for <see cref="Id.None"/> where paths are stored.</summary>
    public const string NoneTypeStr = "_N_O_N_E_";

    /// <summary>What hangs on what, for one side of the body; the other one is its mirror.</summary>
    private const string Tree = """
        b_C_Base: b_C_Pelvis g_x_CAM g_x_LND
        b_C_Pelvis: g_C_Pelvis b_C_Spine1 b_L_Leg1 b_L_LegHelper X_T_TAIL1 a_x_swordA1 a_x_swordB1
        b_C_Spine1: b_C_Spine2
        b_C_Spine2: b_C_Chest
        b_C_Chest: b_C_Neck1 b_L_Shoulder a_x_sword1
        b_C_Neck1: b_C_Head
        b_C_Head: g_C_Head
        b_L_Shoulder: b_L_Arm1 b_L_ArmHelper b_L_ArmorParts
        b_L_Arm1: b_L_Arm2 b_L_Elbow
        b_L_Arm2: b_L_Hand b_L_ArmRoll
        b_L_Hand: g_L_Hand g_L_HandGUN g_ShotGUN h_L_Index1 h_L_Middle1 h_L_Pinky1 h_L_Ring1 h_L_Thumb1
        b_L_Leg1: b_L_Leg2 b_L_Knee
        b_L_Leg2: b_L_Foot
        b_L_Foot: b_L_Toe g_L_Foot
        """;

    /// <summary>
    /// Must stay above paths: static fields are initialised in textual order, and PathOf reads this
    /// one.
    /// </summary>
    private static readonly Dictionary<string, string> parents = ReadTree();
    /// <summary>
    /// Holds the declared ids alone, so GetNodePath throws for another number.
    /// </summary>
    private static readonly Dictionary<Id, string> paths = Enum.GetValues<Id>()
        .ToDictionary(
            id => id,
            id =>
                id switch
                {
                    Id.None => NoneTypeStr,
                    Id.Null => "",
                    _ => PathOf(id.ToString()),
                }
        );

    /// <summary>From a body to one of its nodes.</summary>
    public static string GetNodePath(Id nodeId) => paths[nodeId];

    /// <summary>Null for a number that is no node.</summary>
    public static string? GetNodeName(Id nodeId) => Enum.GetName(nodeId);

    /// <summary>By the end of the path, whatever comes before it. <see cref="Id.None"/> when it ends in no node's name.</summary>
    public static Id GetNodeIdFromPath(string? nodePath)
    {
        // No name here ends in another, so at most one fits; if two did, the lower value would
        // win. A null path fits none.
        foreach (var id in Enum.GetValues<Id>())
            if (nodePath?.EndsWith(id.ToString(), StringComparison.Ordinal) == true)
                return id;
        return Id.None;
    }

    /// <summary>
    /// The recursion ends at b_C_Base, which has no parent. Segments take the spelling of Tree:
    /// G_L_HANDGUN ends in b_L_Hand/g_L_HandGUN.
    /// </summary>
    private static string PathOf(string name) =>
        parents.Keys.FirstOrDefault(known => known.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } segment
            ? $"{PathOf(parents[segment])}/{segment}"
            : name;

    /// <summary>
    /// Maps child to parent. The chains come last because they grow from bones that the lines have
    /// put in: X_T_TAIL1 leads to X_T_TAIL2 and so on to X_T_TAIL10.
    /// </summary>
    private static Dictionary<string, string> ReadTree()
    {
        var known = new Dictionary<string, string>();
        // Each line is entered for the left, then for the right. h_L_Index1 thus also gives
        // h_R_Index1 under b_R_Hand, but g_ShotGUN names no side, so its second entry replaces the
        // first and it hangs on b_R_Hand.
        foreach (var line in Tree.Split('\n'))
            if (line.Split([':', ' '], StringSplitOptions.RemoveEmptyEntries) is [var parent, .. var children])
                foreach (var child in children)
                foreach (var side in (string[])["_L_", "_R_"])
                    known[child.Replace("_L_", side)] =
                        child.Contains("_L_") || parent.Contains("_L_") ? parent.Replace("_L_", side) : parent;
        // Fingers and tails go on bone by bone.
        foreach (var first in known.Keys.Where(name => name.StartsWith("h_") || name.StartsWith("X_T_")).ToArray())
            for (var i = 2; i <= (first[0] == 'h' ? 3 : 10); i++)
                known[$"{first[..^1]}{i}"] = $"{first[..^1]}{i - 1}";
        return known;
    }
}
