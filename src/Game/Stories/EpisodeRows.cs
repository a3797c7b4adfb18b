using Vortan.Game.Scenario;
using Vortan.Game.Tandem;

namespace Vortan.Game.Stories;

/// <summary>Episodes as every list of stories shows and opens them.</summary>
public static class EpisodeRows
{
    /// <summary>What the player can do next: lists have the newest episode first, and harder ways can wait.</summary>
    public static StoryListEpisode? Next(IReadOnlyList<StoryListEpisode> episodes) =>
        episodes
            .Reverse()
            .Where(static episode => episode is { number: not null, isClear: false, isLock: false, isLimitOver: false, levelNobodyHas: "" })
            .MinBy(static episode => episode.number!.difficulty);

    public static void Show(this RowCell row, StoryListEpisode episode, bool isNext)
    {
        var world = row.World;
        var name = episode.number == null ? episode.numberName : StoryWords.Line(episode.numberName, episode.titleName);
        row.Show(
            name,
            DetailOf(world, episode),
                // What was won stays bright, also while it has to wait for its next time.
                episode is { isLock: true, isClear: false }
                || episode.isLimitOver
                || episode.levelNobodyHas != ""
                    ? Surfaces.Cell.Locked
                : isNext ? Surfaces.Cell.Selected
                : Surfaces.Cell.Normal
        );
        row.Rewards(episode);
        row.Tag(
            episode.isNew && !isNext && episode.levelNobodyHas == "" ? Words.Of(world, Texts.Str.New)
            : episode.isHighDifficulty ? Words.Of(world, Texts.Str.Tough)
            : ""
        );
        row.Note(StoryWords.LeftOf(world, episode.usageLimit));
        if (episode.isClear)
            row.Count(Words.Of(world, Texts.Str.Done));
    }

    /// <summary>Says why an episode is closed, tells it, or shows its stage.</summary>
    public static IEnumerator OpenEpisode(this SceneRoot root, StoryListEpisode episode)
    {
        var stage = DataBaseRoot.Original.story_master.GetData(episode.storyMasterId);
        if (stage == null)
            new StoryDemoPlayHelper(root).PlayLatestPreview(_ => Return());
        else if (episode.isLock)
            yield return root.Notice(episode.playableCondition.Trim());
        else if (episode.isLimitOver)
            yield return root.Notice(StoryWords.UsedUp(root.World, episode.usageLimit));
        else if (episode.isDemoStory)
            yield return new StoryDemoPlayHelper(root).PlayNoBattleStory(stage, _ => Return());
        else
            root.OpenStage(stage);

        void Return()
        {
            if (stage != null)
                root.Open<StoryList>(list => list.Setting(stage));
            else if (root.activeScene is not StoryList)
                root.Open<StoryList>();
        }
    }

    /// <param name="isVisit">The player is after a thing that the stage gives, and returns to where he looked for it.</param>
    public static void OpenStage(this SceneRoot root, story_master.Data stage, bool isVisit = false)
    {
        if (StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.DopRaid)
            root.Open<DopBattleDetail>(page => page.Setting(stage.coop_level_id));
        else if (DopUserData.Rounds.LevelOf(stage.story_master_id) != null)
            root.Open<DopBattleDetail>(page => page.Setting(stage.story_master_id));
        else
            root.Open<StoryDetail>(page => page.Setting(stage.story_master_id, isVisit: isVisit));
    }

    /// <summary>Opens an event that is not shown as an ordinary list; nothing for all others.</summary>
    public static Action? ScreenOf(this SceneRoot root, StoryFunction stories, int group, DifficultyType difficulty)
    {
        if (stories.GetIsSelectionStory(group, difficulty))
            return () => root.Open<SelectionStory>(map => map.Setting(group, difficulty));
        var isPostcard = new QRCodeStoryFunction(stories).GetSeasonState(group) == QRCodeStoryFunction.SeasonState.QRStoryEvent;
        return isPostcard ? () => root.Open<QRCodeStoryList>(list => list.Setting(group, difficulty: difficulty)) : null;
    }

    private static string DetailOf(World world, StoryListEpisode episode)
    {
        // The row begins with the number already.
        if (episode.isLock)
            return (
                episode.playableCondition.StartsWith($"{episode.numberName}\n", StringComparison.Ordinal)
                    ? episode.playableCondition[episode.numberName.Length..]
                    : episode.playableCondition
            ).Trim();
        if (episode.isLimitOver)
            return StoryWords.UsedUp(world, episode.usageLimit);
        if (episode.isDemoStory)
            return Words.Of(world, Texts.Str.Scene);
        if (episode.levelNobodyHas != "")
            return Words.Of(world, Texts.Str.OnlyForLevel, episode.levelNobodyHas);
        var cost = Words.Of(world, Texts.Com.StaminaAndStrength, episode.costStamina, Numbers.Grouped(episode.recommendTotalPower));
        var tasks =
            episode.challengeMax == 0 ? "" : Words.Of(world, Texts.Str.TasksDone, episode.challengeClearCount, episode.challengeMax);
        return $"{cost}\n{tasks}".Trim();
    }

    /// <summary>The opponent's face takes turns with what the stage gives only now.</summary>
    private static void Rewards(this RowCell row, StoryListEpisode episode)
    {
        var turn = row.portrait.Get<PictureTurn>() ?? row.portrait.Add(new PictureTurn());
        List<Action> pictures = [];
        if (episode.opponentId >= 0)
        {
            row.Portrait(episode.opponentId);
            pictures.Add(() => (row.face.Owner.Active, row.icon.Owner.Active) = (true, false));
        }
        if (!episode.isLock)
            foreach (var reward in episode.limitedItemList)
                pictures.Add(() =>
                {
                    row.face.Owner.Active = false;
                    row.Picture(icon => icon.ShowReward(reward));
                });
        turn.Setup(pictures);
    }
}
