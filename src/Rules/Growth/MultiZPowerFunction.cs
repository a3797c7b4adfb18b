using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>Blank ribbons, which become those of a fighter.</summary>
public static class MultiZPowerFunction
{
    /// <summary>Fighters with this mark take no common ribbons. Those of a limited time take the ones that are made for them.</summary>
    private const int LimitedElement = 99999;

    public static bool IsTargetCharacter(OriginalMasterData master, item_multi_shard.Data ribbon, int fighter, int rank) =>
        rank >= ribbon.need_star_count && CanEverTake(master, ribbon, fighter, rank);

    /// <summary>Now, or with more stars.</summary>
    public static bool CanEverTake(OriginalMasterData master, item_multi_shard.Data ribbon, int fighter, int rank) =>
        ribbon.item_disable_flag == 0
        && rank < MaxRank(master, fighter)
        && (ribbon.limit_star_count < 0 || rank <= ribbon.limit_star_count)
        && FitsElement(master, ribbon, fighter);

    /// <summary>The ribbon is for this kind of fighter, whatever their stars.</summary>
    public static bool FitsElement(OriginalMasterData master, item_multi_shard.Data ribbon, int fighter)
    {
        var elements = master
            .character_element_correlation_master.Rows(static row => row.character_id, fighter)
            .Select(static row => row.element_id)
            .ToHashSet();
        var isMarked = elements.Contains(LimitedElement);
        var isLimited = isMarked && master.character_property_master.GetData(fighter) is { mythara_limited_flag: 1 };
        if (ribbon.non_ignore_flag == 0 ? isMarked : !isLimited)
            return false;
        return ribbon.target_element_ids.All(element => element < 0 || elements.Contains(element));
    }

    /// <summary>How many of these fighters could take it now.</summary>
    public static int GetTargetCharacterCount(
        OriginalMasterData master,
        item_multi_shard.Data ribbon,
        IEnumerable<(int Fighter, int Rank)> fighters
    ) => fighters.Count(unit => IsTargetCharacter(master, ribbon, unit.Fighter, unit.Rank));

    public static int MaxRank(OriginalMasterData master, int fighter) =>
        master
            .shard_master.Rows(static row => row.rarity, master.character_property_master.GetData(fighter)?.character_rarity ?? 0)
            .LastOrDefault()
            ?.chara_rank
        ?? 0;
}
