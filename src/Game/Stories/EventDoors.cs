using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Stories;

/// <summary>What other features ask about events. The rules themselves stand in <see cref="StoryFunction"/>.</summary>
public static class EventDoors
{
    extension(StoryFunction)
    {
        /// <summary>The event mode that opens first; events as a whole are closed before it.</summary>
        public static Unlock GetEventFastestUnlockTab() => (Unlock)StoryFunction.GetEventFastestMode(Master);

        public static Unlock GetEventTabUnlockType(int eventCategory) => (Unlock)StoryFunction.GetEventTabMode(eventCategory);

        /// <summary>The mode to which an event belongs; null for an unknown one.</summary>
        public static Unlock? GetEventUnlockType(int eventGroupId) =>
            StoryFunction.Mine.GetEventStoryData(eventGroupId) is { } row ? GetEventTabUnlockType(row.story_event_tab_group_id) : null;

        /// <summary>The Tower's groups that are open now.</summary>
        public static IEnumerable<int> TowerGroups =>
            RunsNow
                .Where(static run => run.Row.story_event_mode_id == (int)EventStoryModeType.TotalBattle)
                .Select(static run => run.Row.story_event_group_id)
                .Distinct();
    }

    private static IEnumerable<StoryRun> RunsNow =>
        StoryTables.Of(Master).Runs.Where(static run => run.Shown.Contains(TimeFunction.NowUnixTime));
}
