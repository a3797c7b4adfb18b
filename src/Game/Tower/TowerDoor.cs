/*
 * Turns the towers of one event category into entries for the story list. For each tower it joins
 * the story data, the marks kept in TowerMarks and the state of the stairs. It is a lazy iterator,
 * so all of this is read while the caller goes through the result, not when the method is called.
 */
using Vortan.Game.Home;
using Vortan.Game.Stories;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Tower;

/// <summary>The Tower among the events: it has stairs where others have episodes.</summary>
public static class TowerDoor
{
    public static IEnumerable<StoryListPart> PartsOf(World world, StoryFunction stories, EventCategory category)
    {
        // Read once for the whole pass, so every entry agrees on it. A locked tower is still
        // listed, with the condition that opens it and without the mark for new.
        var isLock = !Player.Tutorial.isGameModeUnlockClear(Unlock.TOTAL_BATTLE);
        foreach (var tower in StoryFunction.TowerGroups)
        {
            // A tower without story data, or one that belongs to another tab, gets no entry.
            if (stories.GetEventStoryData(tower) is not { } tale || tale.story_event_tab_group_id != (int)category)
                continue;
            var stairs = TotalBattleFunction.GetAllRushInfo(tower);
            // A stair for which no level is found stays in the list as null. It counts towards the
            // total but not as climbed: five stairs with one cleared and two unknown give 1 and 5.
            var levels = stairs.ConvertAll(static stair => TotalBattleFunction.LevelOf(stair.total_battle_level_id));
            yield return new StoryListPart
            {
                number = StoryFunction.Number.CreateEvent(tower, 1, DifficultyType.NORMAL),
                titleName = Words.Of(world, Kind.STORY_GROUP_NAME, tale.story_event_group_name_id),
                creativeId = tale.creative_image_id,
                isNew = !isLock && TowerMarks.IsNewTower(tower),
                showAttention = TowerMarks.ShowAttention(tower),
                isLock = isLock,
                playableCondition = isLock ? SceneRoot.Instance.WhatOpens(Unlock.TOTAL_BATTLE) : "",
                isAllClear = TowerMarks.IsAllCleared(tower),
                limitTime = Vortan.Rules.Period.Moment(tale.event_display_end_date),
                note = Words.Of(
                    world,
                    Texts.Total.StairsClimbed,
                    levels.Count(static level => level is { IsCleared: not 0 }),
                    levels.Count
                ),
            };
        }
    }
}
