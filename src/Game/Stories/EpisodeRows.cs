using Vortan.Game.Scenario;
using Vortan.Game.Tandem;

namespace Vortan.Game.Stories;

/// <summary>Episodes as every list of stories shows and opens them.</summary>
public static class EpisodeRows
{
    public static void Show(this RowCell row, StoryListEpisode episode)
    {
        var world = row.World;
        row.Show(
            episode.number == null ? episode.numberName : StoryWords.Line(episode.numberName, episode.titleName),
            DetailOf(world, episode),
            episode.isLock || episode.isLimitOver ? Surfaces.Cell.Locked : Surfaces.Cell.Normal
        );
        row.Tag(episode.isNew ? Words.Of(world, Texts.Str.New) : "");
        if (episode.isLock)
        {
            if (episode.playableMaxValue >= 1)
                row.Count($"{Numbers.Grouped(episode.playableNowValue)}/{Numbers.Grouped(episode.playableMaxValue)}", Tint.White);
            return;
        }
        row.ShowLeftEnd(episode);
        row.Note(
            StoryWords.Line(
                episode.isHighDifficulty ? Words.Of(world, Texts.Str.Tough) : "",
                episode.isLimitOver ? Words.Of(world, Texts.Str.UsedUp) : ""
            )
        );
        if (episode.isClear)
            row.Count(Words.Of(world, Texts.Str.Done), episode.isLimitOver ? Tint.White : Tint.Text);
    }

    /// <summary>Tells an episode, or shows its stage. One that can't be played now does nothing: its row says why.</summary>
    /// <param name="repeatsScenes">Cleared scenes can be seen again when their plays are used up.</param>
    public static IEnumerator OpenEpisode(this SceneRoot root, StoryListEpisode episode, bool repeatsScenes = false)
    {
        var stage = Master.story_master.GetData(episode.storyMasterId);
        if (episode.number is not { } number || stage == null)
            new StoryDemoPlayHelper(root).PlayLatestPreview(_ => root.Open<StoryList>(static list => list.Setting(StoryType.Main)));
        else if (
            (episode.isLock || !StoryFunction.Mine.GetIsPlayable(number))
            && !(repeatsScenes && episode is { isDemoStory: true, isClear: true })
        )
            yield break;
        else if (episode.isDemoStory)
            yield return new StoryDemoPlayHelper(root).PlayNoBattleStory(stage, isFirst => root.OpenListOf(number, isFirst));
        else
            root.OpenStage(stage);
    }

    /// <param name="way">Sets the way back, for a player who doesn't come from the stage's own list.</param>
    public static void OpenStage(this SceneRoot root, story_master.Data stage, Action<SceneBase>? way = null)
    {
        if (StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.DopRaid)
            Open<DopBattleDetail>(page => page.Setting(stage.coop_level_id));
        else if (DopUserData.Rounds.LevelOf(stage.story_master_id) != null)
            Open<DopBattleDetail>(page => page.Setting(stage.story_master_id));
        else
            Open<StoryDetail>(page => page.Setting(stage.story_master_id));

        void Open<T>(Action<T> setup)
            where T : MenuPage =>
            root.Open<T>(page =>
            {
                setup(page);
                way?.Invoke(page);
            });
    }

    /// <summary>Opens the list or map of an episode after it was played.</summary>
    /// <param name="isFirst">It was cleared for the first time, and may have opened a new part of the main story.</param>
    /// <param name="isNewBattle">A postcard's list begins at its newest episode.</param>
    public static void OpenListOf(this SceneRoot root, StoryFunction.Number number, bool isFirst, bool isNewBattle = false)
    {
        root.Go(ScreenOf(number, isNewBattle) ?? BackSceneInfo.To<StoryList>(list => list.SettingAfter(number, isFirst)));
    }

    /// <summary>The page of an event that is not shown as an ordinary list; null for all other episodes.</summary>
    /// <param name="isNewBattle">The episode was just won for the first time.</param>
    public static BackSceneInfo? ScreenOf(StoryFunction.Number number, bool isNewBattle = false)
    {
        var stories = StoryFunction.Mine;
        if (number.storyType != StoryType.Event)
            return null;
        if (stories.GetIsSelectionStory(number))
            return BackSceneInfo.To<SelectionStory>(map => map.Setting(number.partId, number.difficulty));
        var isPostcard = new QRCodeStoryFunction(stories).GetSeasonState(number.partId) == QRCodeStoryFunction.SeasonState.QRStoryEvent;
        return isPostcard ? BackSceneInfo.To<QRCodeStoryList>(list => list.Setting(number, isNewBattle)) : null;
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
        var limits = StoryWords.LimitsOf(world, episode.usageLimit);
        if (episode.isDemoStory)
            return StoryWords.Line(Words.Of(world, Texts.Str.Scene), limits);
        var cost = Words.Of(world, Texts.Com.StaminaCost, episode.costStamina);
        var tasks =
            episode.challengeMax == 0 ? "" : Words.Of(world, Texts.Str.TasksDone, episode.challengeClearCount, episode.challengeMax);
        if (tasks != "" && episode.challengeClearCount >= episode.challengeMax)
            tasks = Style.Colored(tasks, Tint.LimeText);
        return $"{cost}\n{StoryWords.Line(tasks, limits)}".Trim();
    }

    /// <summary>The episode's picture or its boss, and what the stage gives only now. With both they take turns.</summary>
    private static void ShowLeftEnd(this RowCell row, StoryListEpisode episode)
    {
        var turn = row.portrait.Get<PictureTurn>() ?? row.portrait.Add(new PictureTurn { Fading = row.portrait.Get<CanvasGroup>() });
        turn.Alpha = row.PortraitAlpha;
        var rewards = LimitedRewards.Find(row);
        List<Action> pictures = [];
        if (episode.picture != "" || episode.opponentId >= 0)
        {
            if (episode.picture != "")
                row.Portrait(PictureBundles.Large(episode.picture));
            else
                row.Portrait(episode.opponentId);
            pictures.Add(() => Show(isBoss: true));
        }
        if (episode.limitedItemList.Count > 0)
        {
            if (!row.portrait.Active)
                row.Portrait(PictureKey.None);
            rewards ??= LimitedRewards.Make(row);
            rewards.Show(episode.limitedItemList);
            pictures.Add(() => Show(isBoss: false));
        }
        turn.Setup(pictures);

        void Show(bool isBoss)
        {
            row.face.Owner.Active = isBoss;
            rewards?.Owner.Active = !isBoss;
        }
    }
}
