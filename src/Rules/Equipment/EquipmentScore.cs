using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>How good a piece of equipment is, for lists, plans and the back end.</summary>
public static class EquipmentScore
{
    /// <summary>How an ability shines that was drawn well, and very well.</summary>
    public const int FineLamp = 3,
        BestLamp = 4;
    private const double BestSlotScore = 33.3;

    /// <param name="id">The kind of equipment.</param>
    /// <param name="itemSlotAbilityIdList">The ability of each slot, -1 for none.</param>
    /// <param name="itemSlotParamList">The values of each slot's five effects, negative for none.</param>
    public readonly record struct EquipAbilityInfo(
        int id,
        IReadOnlyList<int> itemSlotAbilityIdList,
        IReadOnlyList<IReadOnlyList<int>> itemSlotParamList
    );

    /// <param name="share">Where the value lies between the lowest and the highest one that could be drawn, of a hundred.</param>
    public static int LampOf(int share) =>
        share switch
        {
            >= 95 => BestLamp,
            >= 80 => FineLamp,
            _ => 0,
        };

    /// <summary>0 to 99.9: how near the values come to the best ones that the tables allow.</summary>
    public static double GetEquipmentScore(OriginalMasterData master, EquipAbilityInfo item)
    {
        if (master.item_equipment.GetData(item.id) is not { } kind)
            return 0;
        var tables = kind.slots_ability_table_id;
        var total = 0.0;
        for (var slot = 0; slot < item.itemSlotAbilityIdList.Count; slot++)
            total += SlotScore(master, tables[slot], item.itemSlotAbilityIdList[slot], item.itemSlotParamList[slot]);
        return Math.Round(total, 1, MidpointRounding.AwayFromZero);
    }

    /// <summary>The position of the rank whose range holds the score, 999 above and -1 below all ranges.</summary>
    public static int EquipmentRank(OriginalMasterData master, double score)
    {
        var ranks = master.equipment_rank.data;
        var found = ranks.FindIndex(rank => rank.score_min / 10.0 <= score && score < rank.score_max / 10.0);
        if (found >= 0 || ranks.Count == 0)
            return found;
        // The highest range has no row above it, so its upper end belongs to the best.
        return score >= ranks.Max(static rank => rank.score_max) / 10.0 ? 999 : -1;
    }

    /// <summary>By ability: the lowest and the highest value of each effect that any piece can have.</summary>
    public static Dictionary<int, (int Least, int Most)[]> EffectRanges(OriginalMasterData master)
    {
        var ranges = new Dictionary<int, (int Least, int Most)[]>();
        foreach (var row in master.equipment_ability_table.data.SelectMany(static table => table.table))
        {
            (int, int)[] drawn =
            [
                (row.equipment_effect1_param_min, row.equipment_effect1_param_max),
                (row.equipment_effect2_param_min, row.equipment_effect2_param_max),
                (row.equipment_effect3_param_min, row.equipment_effect3_param_max),
                (row.equipment_effect4_param_min, row.equipment_effect4_param_max),
                (row.equipment_effect5_param_min, row.equipment_effect5_param_max),
            ];
            ranges[row.equipment_ability_id] = ranges.TryGetValue(row.equipment_ability_id, out var known)
                ? [.. known.Zip(drawn, static (one, other) => (Math.Min(one.Least, other.Item1), Math.Max(one.Most, other.Item2)))]
                : drawn;
        }
        return ranges;
    }

    private static double SlotScore(OriginalMasterData master, int tableId, int abilityId, IReadOnlyList<int> values)
    {
        if (tableId == -1 || abilityId == -1 || master.ability_master.GetData(abilityId) is not { } ability)
            return 0;
        var effects = ability.ability_effects_id;
        Span<int> least = stackalloc int[effects.Length],
            most = stackalloc int[effects.Length];
        if (!Limits(master, tableId, abilityId, least, most))
            return 0;

        int reached = 0,
            possible = 0;
        for (var i = 0; i < effects.Length && i < values.Count; i++)
        {
            if (effects[i] < 0 || values[i] < 0)
                continue;
            // Of some effects less is better, such as those that lower a cost.
            var isLessBetter = master.ability_effect_master.GetData(effects[i])?.group % 10 == 1;
            reached += isLessBetter ? least[i] : values[i];
            possible += isLessBetter ? values[i] : most[i];
        }
        return possible == 0 ? 0 : (double)reached / possible * BestSlotScore;
    }

    private static bool Limits(OriginalMasterData master, int tableId, int abilityId, Span<int> least, Span<int> most)
    {
        least.Fill(int.MaxValue);
        most.Fill(int.MinValue);
        var isFound = false;
        foreach (var row in master.equipment_ability_table.GetData(tableId)?.table ?? [])
        {
            if (row.equipment_ability_id != abilityId)
                continue;
            isFound = true;
            var (min, max) = (row.equipment_effects_param_min, row.equipment_effects_param_max);
            for (var i = 0; i < min.Length; i++)
                (least[i], most[i]) = (Math.Min(least[i], min[i]), Math.Max(most[i], max[i]));
        }
        return isFound;
    }
}
