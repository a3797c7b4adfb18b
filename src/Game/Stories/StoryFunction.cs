using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Stories;

/// <summary>What other features ask about stories.</summary>
public static class StoryFunction
{
    /// <summary>Whether a stage or an event may be played now, and if not, why.</summary>
    public enum PlayableType { Archived, NotAchieved, OverTodayEpisode, OverTotalEpisode, OverTodayGroup, OverTotalGroup, NotArchivedSpecialCondition }

    private const int OpensWithStory = 1, TowerMode = 25;

    /// <summary>The modes behind the tabs of the event list, in the order of the tabs.</summary>
    private static readonly Unlock[] tabs = [Unlock.EVENT_STORY_CHALLENGE, Unlock.EVENT_STORY_ORIGINAL, Unlock.EVENT_STORY_BONUS, Unlock.EVENT_STORY_SPECIAL];

    /// <summary>The event mode that opens first; events as a whole are closed before it.</summary>
    public static Unlock GetEventFastestUnlockTab() =>
        (Unlock)(DataBaseRoot.Original.game_mode_introduction.data.Where(static row => row.unlock_type == OpensWithStory && tabs.Contains((Unlock)row.game_mode_id))
            .MinBy(static row => row.mode_unlock_param)?.game_mode_id ?? (int)Unlock.EVENT_STORY_BONUS);

    public static Unlock GetEventTabUnlockType(int tab) => tab >= 0 && tab < tabs.Length ? tabs[tab] : Unlock.EVENT_STORY_BONUS;

    /// <summary>The Tower's groups that are open now.</summary>
    public static IEnumerable<int> TowerGroups => DataBaseRoot.Original.story_event.data.Where(static row => row.story_event_mode_id == TowerMode && IsOpen(row)).Select(static row => row.story_event_group_id);

    /// <summary>Events that go on now and have episodes. The Tower has none, and a place of its own.</summary>
    public static int OpenEventCount => DataBaseRoot.Original.story_event.data.Count(static row =>
        IsOpen(row) && DataBaseRoot.Original.story_event_group.Rows(static episode => episode.story_event_group_id, row.story_event_group_id).Count > 0);

    public static bool IsEvent(story_master.Data stage) => DataBaseRoot.Original.story_event_group.data.Exists(row =>
        row.story_event_story_master_normal_id == stage.story_master_id || row.story_event_story_master_hard_id == stage.story_master_id);

    public static story_event.Data? GetEventStoryData(int eventGroupId) => DataBaseRoot.Original.story_event.data.Find(row => row.story_event_group_id == eventGroupId);

    /// <summary>The mode to which an event belongs; null for an unknown one.</summary>
    public static Unlock? GetEventUnlockType(int eventGroupId) => GetEventStoryData(eventGroupId) is { } row ? GetEventTabUnlockType(row.story_event_tab_group_id) : null;

    /// <summary>Some events may be played only so often, today or at all; every clear of one of their stages counts.</summary>
    public static PlayableType GetPlayableType(int eventGroupId)
    {
        if (GetEventStoryData(eventGroupId) is not { } tale) return PlayableType.Archived;
        var clears = DataBaseRoot.Original.story_event_group.Rows(static row => row.story_event_group_id, eventGroupId)
            .SelectMany(static row => new[] { row.story_event_story_master_normal_id, row.story_event_story_master_hard_id }).Select(UserDataRoot.Instance.UserData.Story.GetStatusData).OfType<UserData.StoryData.StatusData>().ToList();
        if (tale.clear_count_max_day > 0 && clears.Sum(static stage => stage.ClearCountToday) >= tale.clear_count_max_day) return PlayableType.OverTodayGroup;
        return tale.clear_count_max_total > 0 && clears.Sum(static stage => stage.ClearCountTotal) >= tale.clear_count_max_total ? PlayableType.OverTotalGroup : PlayableType.Archived;
    }

    private static bool IsOpen(story_event.Data row) => TimeFunction.IsNow(row.event_display_begin_date, row.event_display_end_date);
}
