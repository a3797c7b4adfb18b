using System.Runtime.CompilerServices;
using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>The growth of a fighter after the last ordinary rank, by shards of its own.</summary>
public static class Awakening
{
    /// <summary>The rank that a fighter needs first, and how often they can awaken.</summary>
    public const int NeededRank = 7,
        Most = 7;

    /// <summary>The panel of each board whose cost is the price of an awakening.</summary>
    public const int Core = 61;

    // Goes with its rows when the tables are loaded again.
    private static readonly ConditionalWeakTable<boost_param_master.Data, int[]> costs = [];

    public static bool IsPossible(OriginalMasterData master, int characterId) =>
        master.character_property_master.GetData(characterId)?.awake_available_flag >= 1;

    /// <summary>The shards that each awakening takes.</summary>
    public static IReadOnlyList<int> CostsOf(OriginalMasterData master, int characterId) =>
        master.character_spec_master.GetData(characterId) is { } spec
        && master.boost_param_master.GetData(spec.boost_param_master_id) is { } row
            ? costs.GetValue(row, Costs)
            : [];

    /// <summary>How often a fighter has awakened who has the rank for it.</summary>
    public static int RankOf(OriginalMasterData master, int characterId, long shards) =>
        IsPossible(master, characterId) ? CostsOf(master, characterId).TakeWhile(cost => cost <= shards).Count() : 0;

    /// <summary>Stops before a board without a core, whose rank would cost nothing.</summary>
    private static int[] Costs(boost_param_master.Data row) =>
        [
            .. Enumerable
                .Range(1, Most)
                .Select(board => row.table.Find(panel => panel.boost_id == Core && panel.character_class_id == board))
                .TakeWhile(static core => core != null)
                .Select(static core => core!.awaken_cost),
        ];
}
