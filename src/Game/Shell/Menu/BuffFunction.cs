namespace Vortan.Game.Shell;

/// <summary>Bonuses that run for a while, by the part of the game in which they count.</summary>
public static class BuffFunction
{
    public enum GameMode
    {
        MainStory,
        SubStory,
        EventStory,
        RatingBattle = 4,
        FriendBattle,
        Training,
        Dispatch,
    }

    /// <summary>Several bonuses can share a name.</summary>
    public static IReadOnlyList<string> GetBuffNameList(World world, GameMode mode) =>
        [
            .. Now(mode)
                .Select(static row => row.event_buff_name_id)
                .Distinct()
                .Select(name => Words.Of(world, LanguageMasterData.Kind.EVENT_BUFF_NAME, name)),
        ];

    public static IReadOnlyList<int> GetBuffIds(GameMode mode) => [.. Now(mode).Select(static row => row.event_buff_id)];

    private static IEnumerable<event_buff_master.Data> Now(GameMode mode) =>
        Master.event_buff_master.data.Where(row =>
            row.event_buff_gamemode_id == (int)mode && TimeFunction.IsNow(row.begin_date, row.end_date)
        );
}
