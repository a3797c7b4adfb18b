using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>What equipment requires of a fighter.</summary>
/// <param name="Slots">How many pieces the fighter can wear.</param>
/// <param name="Elements">The fighter's tags.</param>
public readonly record struct Wearer(int Slots, int Level, int Rank, IReadOnlyCollection<int> Elements);

/// <summary>Who can wear a piece. Screens, automatic teams and the back end ask here.</summary>
public static class WearCondition
{
    /// <summary>The flag of pieces of which only one per group can be worn.</summary>
    public const int OneOfItsGroup = 1;
    private const int MoreSlots = 1;

    /// <summary>How many pieces a fighter can wear: one, plus those from boards.</summary>
    public static int SlotsOf(OriginalMasterData master, int fighter, int boards) =>
        1
        + Levels
            .BoardsOf(master, fighter)
            .Where(row => row.character_class_id <= boards)
            .SelectMany(static row => row.boost_statuses_id.Zip(row.boost_statuses_param))
            .Where(static gain => gain.First == MoreSlots)
            .Sum(static gain => gain.Second);

    /// <summary>Level and rank must be reached. One of the groups of tags is enough, but all tags of that group are needed.</summary>
    public static bool Allows(item_equipment.Data kind, Wearer wearer)
    {
        if (wearer.Level < kind.cond_level || wearer.Rank < kind.cond_limit_break)
            return false;
        var asked = GroupsOf(kind).Select(static group => group.Where(static id => id >= 0)).Where(static group => group.Any()).ToArray();
        return asked.Length == 0 || asked.Any(group => group.All(wearer.Elements.Contains));
    }

    /// <summary>Whether only one piece of its group can be worn.</summary>
    public static bool IsOnlyOne(item_equipment.Data kind, IEnumerable<item_equipment.Data> others) =>
        !IsOneOfItsGroup(kind) || others.All(other => other.group_id != kind.group_id);

    /// <summary>A fighter can't wear two pieces of the group.</summary>
    public static bool IsOneOfItsGroup(item_equipment.Data kind) => kind.unique_flag == OneOfItsGroup;

    /// <summary>The pieces a fighter can really wear, slot by slot: null for those they can't.</summary>
    public static IEnumerable<T?> Fitting<T>(IEnumerable<T?> pieces, Func<T, item_equipment.Data?> kindOf, Wearer wearer)
        where T : class
    {
        var worn = new List<item_equipment.Data>();
        foreach (var (slot, piece) in pieces.Index())
        {
            var kind = piece == null || slot >= wearer.Slots ? null : kindOf(piece);
            var isFit = kind != null && Allows(kind, wearer) && IsOnlyOne(kind, worn);
            if (isFit)
                worn.Add(kind!);
            yield return isFit ? piece : null;
        }
    }

    /// <summary>The tags that a piece asks for, -1 for none.</summary>
    public static int[][] GroupsOf(item_equipment.Data kind) => [kind.cond_element_id_a, kind.cond_element_id_b, kind.cond_element_id_c];
}
