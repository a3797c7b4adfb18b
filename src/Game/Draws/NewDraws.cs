using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>Draws that have come since the player last opened the page of draws.</summary>
public static class NewDraws
{
    private static IEnumerable<gasha_series.Data> Series =>
        Master.gasha_series.data.Where(static series =>
            series.new_gasha_flag == 1 && !Saved.gasha.isContainSeriesId(series.gasha_series_id) && IsOpen(series)
        );

    /// <summary>The player finds it on the page of draws.</summary>
    public static bool IsOpen(gasha_series.Data series) =>
        GachaFunction.IsInSessionSeries(series)
        && HasKey(series)
        && !IsHidden(series)
        && (!GachaFunction.IsPlentyGasha(series.gasha_series_id) || GachaFunction.CanView(series.gasha_series_id));

    public static bool Exist => UserDataRoot.Instance is { UserData.Tutorial.isEndFirstTutorial: true } && Series.Any();

    public static void MarkSeen()
    {
        var seen = Saved.gasha;
        seen.UpdateSeriesIds();
        foreach (var series in Series.ToArray())
            if (seen.AddSeriesId(series.gasha_series_id, DrawTerms.PeriodOf(series).End))
                seen.SetDirty();
    }

    /// <summary>Draws that come with a victory are new after it: until then the page doesn't show them.</summary>
    private static bool IsHidden(gasha_series.Data series) =>
        Master
            .gasha_open_trigger.Rows(static row => row.gasha_series_id, series.gasha_series_id)
            .Any(static row =>
                row is { condition_id: (short)GachaFunction.GachaOpenTriggerType.ClearedStory, lock_show_flag: 0 }
                && !StoryFunction.Mine.IsCleared(row.condition_param1)
            );

    private static bool HasKey(gasha_series.Data series) =>
        series.key_item_type < 0 || Things.GetItemNum((ItemCategory.Type)series.key_item_type, series.key_item_id) > 0;
}
