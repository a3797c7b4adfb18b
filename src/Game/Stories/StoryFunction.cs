using Vortan.Data.Master;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Stories;

/// <summary>What other features ask about stories.</summary>
public static class StoryFunction
{
    private const int OpensWithStory = 1;

    /// <summary>The modes behind the tabs of the event list, in the order of the tabs.</summary>
    private static readonly Unlock[] tabs = [Unlock.EVENT_STORY_CHALLENGE, Unlock.EVENT_STORY_ORIGINAL, Unlock.EVENT_STORY_BONUS, Unlock.EVENT_STORY_SPECIAL];

    /// <summary>The event mode that opens first; events as a whole are closed before it.</summary>
    public static Unlock GetEventFastestUnlockTab() =>
        (Unlock)(DataBaseRoot.Original.game_mode_introduction.data.Where(static row => row.unlock_type == OpensWithStory && tabs.Contains((Unlock)row.game_mode_id))
            .MinBy(static row => row.mode_unlock_param)?.game_mode_id ?? (int)Unlock.EVENT_STORY_BONUS);

    public static Unlock GetEventTabUnlockType(int tab) => tab >= 0 && tab < tabs.Length ? tabs[tab] : Unlock.EVENT_STORY_BONUS;

    public static bool IsEvent(story_master.Data stage) => DataBaseRoot.Original.story_event_group.data.Exists(row =>
        row.story_event_story_master_normal_id == stage.story_master_id || row.story_event_story_master_hard_id == stage.story_master_id);

    /// <summary>The mode to which an event belongs; null for an unknown one.</summary>
    public static Unlock? GetEventUnlockType(int eventGroupId) =>
        DataBaseRoot.Original.story_event.data.Find(row => row.story_event_group_id == eventGroupId) is { } row ? GetEventTabUnlockType(row.story_event_tab_group_id) : null;
}
