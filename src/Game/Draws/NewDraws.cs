namespace Vortan.Game.Draws;

/// <summary>Draws that have come since the player looked at them last.</summary>
public static class NewDraws
{
    private static IEnumerable<int> Series => DataBaseRoot.Original.character_gasha_correlation_master.data.Select(static row => row.gasha_series_id).Distinct();

    public static bool Exist => UserDataRoot.Instance is { UserData.Tutorial.isEndFirstTutorial: true, localSaveData.gasha: var seen } && Series.Any(id => !seen.isContainSeriesId(id));

    public static void MarkSeen()
    {
        foreach (var id in Series) UserDataRoot.Instance.localSaveData.gasha.AddSeriesId(id, long.MaxValue);
    }
}
