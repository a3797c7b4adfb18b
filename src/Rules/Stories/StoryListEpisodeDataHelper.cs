/*
 * Builds the rows that a story list shows for the episodes of a part. CreateEpisodeDataList makes
 * a row from each number, sorts them and may put a notice on top. For each row,
 * CreateEpisodeItemData gathers stage, usage, rewards and challenges from StoryFunction, while
 * CreatePlayableInfo finds the reason for a lock. Suggestions only mark numbers as announced: a
 * number gets its row by being among the chapters. Nothing is remembered between calls here, and
 * all answers hold for the player and moment of the StoryFunction passed in.
 */
using Vortan.Rules.Master;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Rules.Stories;

/// <summary>The rows of a part's episodes.</summary>
public sealed class StoryListEpisodeDataHelper(StoryFunction stories)
{
    /// <summary>Why a stage cannot be played yet; -1 of 0 for one that is closed by time alone.</summary>
    public readonly record struct stPlayableInfo(string condition, int nowValue, int maxValue)
    {
        /// <summary>
        /// 0 of 0 is not below its maximum, so this counts as unlocked.
        /// </summary>
        public static readonly stPlayableInfo Open = new("", 0, 0);
        /// <summary>
        /// 3 of 5 is locked, 5 of 5 is open, and -1 of 0 is locked. The last also comes from
        /// GetPlayableProgress, when a stage that must stay uncleared was cleared.
        /// </summary>
        public bool IsLock => nowValue < maxValue;
    }

    /// <summary>The kind of battle of a stage that is told and not fought.</summary>
    public const int SceneOnly = 0;

    /// <summary>
    /// Challenges are counted for this battle_type alone.
    /// </summary>
    private const int Battle = 1;

    /// <summary>
    /// Shares the same StoryFunction, so texts and progress speak of the same player and moment.
    /// </summary>
    private readonly StoryPlayableConditionFunction conditions = new(stories);
    private OriginalMasterData Master => stories.Tables.Master;

    /// <param name="targetPartId">The last part there is: what comes after it is announced there.</param>
    public List<StoryListEpisode> CreateEpisodeDataList(
        StoryType storyType,
        DifficultyType difficulty,
        int partId,
        int targetPartId,
        IReadOnlyCollection<Number> chapters,
        IReadOnlyList<Number> suggestions
    )
    {
        // Sorting compares chapter and episode only, so rows that agree in both may come out in
        // either order.
        var rows = chapters.Select(number => CreateEpisodeItemData(number, suggestions)).ToList();
        rows.Sort(SortEpisodeData);
        // Comes after the sorting, as the notice has no number and belongs above the newest
        // episode.
        if (HasNextNoticePanel(storyType, difficulty, partId, targetPartId))
            rows.Insert(0, GetNextNoticePanelItemData());
        return rows;
    }

    /// <summary>
    /// A number without a stage still gets a row: its id is negative, its stage is null, and the
    /// fields below fall back to 0, -1 or false.
    /// </summary>
    public StoryListEpisode CreateEpisodeItemData(Number number, IReadOnlyList<Number> suggestions)
    {
        var id = stories.GetStoryMasterId(number);
        var stage = id < 0 ? null : Master.story_master.GetData(id);
        var playable = CreatePlayableInfo(number, suggestions);
        // The row shows the stage's own limits. Those of the event only count towards isLimitOver,
        // so a row can be over while its own limit has plays left.
        var usage = stories.StageUsageOf(number);
        var limited = new StoryFunction.DetailRewardItemIconInitializeParams();
        // Without a stage the id is -1, the lookup gives null, and nothing is added.
        limited.AddRangeOrSummarizeItemCount(
            stories.GetRewardItemInitializeParamsByStoryItemDropEx(stage?.story_item_drop_table_win_id ?? -1)
        );
        // Other kinds of stages show 0 of 0 challenges.
        var challenges = stage?.battle_type == Battle ? stories.GetChallengeProgress(id) : null;
        // A locked stage is never marked as new, even if it was not seen yet.
        return new StoryListEpisode
        {
            number = number,
            storyMasterId = id,
            numberName = stories.GetEpisodeNumberName(number),
            titleName = stories.GetEpisodeTitleName(number),
            isClear = stories.IsCleared(id),
            isDemoStory = stage?.battle_type == SceneOnly,
            challengeClearCount = challenges?.clearCount ?? 0,
            challengeMax = challenges?.maxCount ?? 0,
            isNew = !playable.IsLock && !stories.Facts.HasSeen(id),
            playableCondition = playable.condition,
            playableNowValue = playable.nowValue,
            playableMaxValue = playable.maxValue,
            costStamina = stories.GetCostStamina(number, stage),
            isLimitOver = usage.IsOver || number.storyType == StoryType.Event && stories.UsageOf(number.partId).IsOver,
            usageLimit = usage,
            isHighDifficulty = IsHighDifficulty(number),
            recommendTotalPower = stage?.display_difficulty_type ?? 0,
            opponentId = IsHighDifficulty(number) ? OpponentOf(stage) : -1,
            picture = PictureOf(number),
            limitedItemList = limited.GetList(),
        };
    }

    /// <summary>The same, but a limit of its own shows at most what the event has left.</summary>
    public StoryListEpisode CreateWithEventLimit(Number number, IReadOnlyList<Number> suggestions)
    {
        // The number must be of an event, as its partId is looked up as an event without a check
        // of storyType. Only usageLimit is replaced; isLimitOver has already taken the event into
        // account.
        var episode = CreateEpisodeItemData(number, suggestions);
        return episode with { usageLimit = episode.usageLimit.Within(stories.UsageOf(number.partId)) };
    }

    /// <summary>
    /// The first reason that applies wins: the beginners' order, then an announcement, then the
    /// stage's own condition.
    /// </summary>
    public stPlayableInfo CreatePlayableInfo(Number number, IReadOnlyList<Number> suggestions)
    {
        if (stories.IsLatestStoryInArchiveLocked(number))
            return CreateTutorialPlayableInfo(number);
        if (number.storyType != StoryType.Main && suggestions.Any(soon => Number.Equal(soon, number)))
        {
            var begin = stories.GetEventStoryGroupData(number.partId, number.episodeId)?.begin_date ?? "";
            // -1 of 0 locks the row without any progress to show.
            return new(stories.Word(Texts.Str.Announced, $"{stories.GetEpisodeNumberName(number)}\n{stories.DateText(begin)}"), -1, 0);
        }
        // Progress is null only if the stage has no row, and then there is no condition to show.
        if (stories.GetPlayableProgress(stories.GetStoryMasterId(number)) is not { } progress)
            return stPlayableInfo.Open;
        // The text is left empty once the condition is met, but the values are still passed on: a
        // level of 40 where 30 is needed gives 40 of 30, which is open.
        var condition = progress.isAchived ? "" : conditions.GetPlayableConditionName(stories.GetStoryMasterId(number));
        return new(condition, progress.nowValue, progress.maxValue);
    }

    /// <summary>Beginners see one stage after the other, until the stage that opens the archive.</summary>
    private stPlayableInfo CreateTutorialPlayableInfo(Number number)
    {
        // The mode's mode_unlock_param is read as a stage id. Without the mode's row, or a place
        // for that stage, the fixed number below is named instead.
        var opener = Master.game_mode_introduction.GetData(GameModes.Archive) is { } mode
            ? stories.GetNumber(mode.mode_unlock_param)
            : null;
        var target = opener ?? Number.CreateMain(1, 2, 1, DifficultyType.NORMAL);
        // The text gets part, chapter, episode and title in this order, so its placeholders depend
        // on it.
        var text = stories.Word(
            Texts.Str.ReplayAfter,
            target.partId,
            target.chapterId,
            target.episodeId,
            stories.GetEpisodeTitleName(target)
        );
        // The first line names the locked episode, the second the one to clear before it.
        return new($"{stories.GetEpisodeNumberName(number)}\n{text}\n", -1, 0);
    }

    /// <summary>
    /// Decides both the flag and whether an opponent is looked up. A missing group row counts as
    /// not difficult.
    /// </summary>
    public bool IsHighDifficulty(Number number) =>
        number.storyType == StoryType.Event
        && stories.GetEventStoryGroupData(number.partId, number.episodeId)?.story_event_episode_difficult == 1;

    /// <summary>
    /// A missing row, a missing name, "-1" and "1" all give an empty string, so callers never get
    /// null.
    /// </summary>
    private string PictureOf(Number number) =>
        number.storyType == StoryType.Event
        && stories.GetEventStoryGroupData(number.partId, number.episodeId)?.story_event_episode_creative is { } name and not ("-1" or "1")
            ? name
            : "";

    /// <summary>Shown after the last stage: more will come.</summary>
    public bool HasNextNoticePanel(StoryType storyType, DifficultyType difficulty, int partId, int targetPartId) =>
        stories.LatestMainStory == null && storyType == StoryType.Main && difficulty == DifficultyType.NORMAL && partId >= targetPartId;

    /// <summary>
    /// Leaves number unset, so whoever reads the rows must expect one without a number.
    /// </summary>
    public StoryListEpisode GetNextNoticePanelItemData() => new() { numberName = stories.Word(Texts.Str.NextPartSoon), isDemoStory = true };

    /// <summary>Newest first.</summary>
    public static int SortEpisodeData(StoryListEpisode a, StoryListEpisode b)
    {
        // A row without a number sorts first: 0 - 1 = -1. Two of them are equal.
        if (a.number == null || b.number == null)
            return (a.number == null ? 0 : 1) - (b.number == null ? 0 : 1);
        // Chapter 3 episode 1 comes before chapter 2 episode 9, as 2 - 3 is negative; episodes
        // only decide within a chapter. Part and difficulty are not compared, so the rows should
        // share both.
        var chapters = b.number.chapterId - a.number.chapterId;
        return chapters != 0 ? chapters : b.number.episodeId - a.number.episodeId;
    }

    private int OpponentOf(story_master.Data? stage)
    {
        // No stage, no party id or no party row gives -1. Otherwise a boss party is led by its
        // last filled slot, so ids 5, 9, -1 give 9, and any other party by its first character.
        if (stage is not { enemy_story_party_id: >= 0 } || Master.story_party.GetData(stage.enemy_story_party_id) is not { } party)
            return -1;
        // A boss stands last.
        var leader =
            party.use_boss_intro > 0
                ? party.story_party_story_characters_id.LastOrDefault(static id => id >= 0, -1)
                : party.story_party_story_character1_id;
        // The result is the character's base_character_id, not the id in the party; a leader
        // without a row gives -1.
        return Master.story_character_master.GetData(leader)?.base_character_id ?? -1;
    }
}
