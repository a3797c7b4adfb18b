using PlayableType = Vortan.Rules.Stories.StoryFunction.PlayableType;

namespace Vortan.Game.Stories;

public static class AfterBattle
{
    /// <summary>
    /// The screen after a battle or a shortcut: the newest part after a first victory in the main story, the list of events when the event
    /// can't be played any more, the stage's own list after other first victories or when the stage is closed, and otherwise its page.
    /// </summary>
    public static void OpenAfterBattle(this SceneRoot root, story_master.Data stage, bool isFirstClear = false, bool isLevelLimit = false)
    {
        var (stories, id) = (StoryFunction.Mine, stage.story_master_id);
        if (stories.GetNumber(id) is not { } number)
            root.Open<StoryList>(static list => list.SettingMainStoryLatest());
        else if (
            stories.GetPlayableType(number)
                is PlayableType.OverTodayGroup
                    or PlayableType.OverTotalGroup
                    or PlayableType.NotArchivedSpecialCondition
            && new QRCodeStoryFunction(stories).GetSeasonState(number.partId) != QRCodeStoryFunction.SeasonState.QRStoryEvent
        )
            root.Open<StoryList>(list => list.Setting(number.storyType));
        else if (isFirstClear || stories.GetStartType(id) != StoryFunction.StartType.Open)
            root.OpenListOf(number, isFirstClear, isNewBattle: isFirstClear);
        else
            root.Open<StoryDetail>(page => page.Setting(id, isLevelLimit));
    }
}
