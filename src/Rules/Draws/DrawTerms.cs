using Vortan.Rules.Master;

namespace Vortan.Rules.Draws;

/// <summary>Who may make which draw, and when.</summary>
public static class DrawTerms
{
    public const int NoStep = -1,
        Nobody = -1;
    public const string NoBanner = "-1";
    private const int LastDetailOfOne = 5;

    public static Period PeriodOf(gasha_series.Data series) => Period.Of(series.begin_date, series.end_date);

    /// <summary>The fighters whose gold ribbons a draw brings. An ordinary draw has none.</summary>
    public static IReadOnlyList<character_gasha_correlation_master.Data> AwakenedBy(OriginalMasterData master, int series) =>
        master.character_gasha_correlation_master.Rows(static row => row.gasha_series_id, series);

    /// <summary>Gold ribbons are for fighters who have the rank to awaken and can still awaken further.</summary>
    /// <param name="ranks">Rank and awakenings of the player's fighter; null for fighters they don't have.</param>
    public static bool CanAwaken(OriginalMasterData master, int series, Func<int, (int Rank, int Awakening)?> ranks)
    {
        var fighters = AwakenedBy(master, series);
        return fighters.Count > 0
            && fighters.All(row => ranks(row.character_id) is { Rank: >= Awakening.NeededRank, Awakening: < Awakening.Most });
    }

    public static int CountOf(OriginalMasterData master, int pack) =>
        master.gasha_table.Rows(static row => row.gasha_pack_id, pack).Sum(static row => row.lottery_num);

    /// <summary>Its button says what is special about it. Steps have words of their own.</summary>
    public static bool IsOnSale(gasha_pack.Data pack, bool isStep) => pack.gasha_pack_detail_id >= 0 && !isStep;

    /// <summary>How often the player could make a draw now, as its button counts it.</summary>
    public static int CountAffordable(gasha_pack.Data pack, bool isStep, long held, int drawn)
    {
        var count = isStep || pack.consume_item_num < 1 ? 0 : (int)Math.Min(held / pack.consume_item_num, int.MaxValue);
        return IsOnSale(pack, isStep) ? (pack.gasha_pack_detail_id <= LastDetailOfOne ? Math.Min(count, 1) : count)
            : pack.draw_limit > 0 ? Math.Min(count, pack.draw_limit - drawn)
            : count;
    }

    /// <summary>The packs of a draw in the order of its steps.</summary>
    public static IReadOnlyList<gasha_pack.Data> StepsOf(OriginalMasterData master, int series) =>
        [.. master.gasha_pack.Rows(static row => row.gasha_series_id, series).OrderBy(static pack => pack.step_number)];

    /// <summary>After the last step the first one comes again, or the last one stays.</summary>
    public static int NextStep(OriginalMasterData master, gasha_pack.Data pack) =>
        StepsOf(master, pack.gasha_series_id) is [.., var last] && pack.step_number < last.step_number ? pack.step_number + 1
        : master.gasha_series.GetData(pack.gasha_series_id)?.return_to_head_flag is > 0 and var head ? head
        : pack.step_number;
}
