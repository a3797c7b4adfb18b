/*
 * Builds the rows of the lists for main parts and events. Both list methods group the enabled
 * numbers by part, compare them with the unlocked ones and fill one StoryListPart for each group
 * that stays, with names, counts and clear states asked from StoryFunction. Event rows also go
 * through checks for the raid boss, the lock, new stages and banned routes, and are then sorted.
 * Nothing is kept between calls but the references to StoryFunction and the condition texts.
 */
using Vortan.Rules.Master;
using Number = Vortan.Rules.Stories.StoryFunction.Number;
using PlayableType = Vortan.Rules.Stories.StoryFunction.PlayableType;

namespace Vortan.Rules.Stories;

/// <summary>The rows of main parts and events.</summary>
public sealed class StoryListPartDataHelper(StoryFunction stories)
{
    private readonly StoryPlayableConditionFunction conditions = new(stories);

    /// <summary>Newest part first. Parts to come are shown closed, but only at the first difficulty.</summary>
    public List<StoryListPart> CreateMainPartDataList(DifficultyType difficulty, IEnumerable<Number> enabled, IEnumerable<Number> unlocked)
    {
        // Holds part ids only, so one unlocked episode is enough to open its part.
        var reached = unlocked.Select(static number => number.partId).ToHashSet();
        var rows = new List<StoryListPart>();
        // GroupBy keeps the order of its input, so part.First() below is the first episode only if
        // the caller passes the numbers in that order.
        foreach (var part in enabled.GroupBy(static number => number.partId))
        {
            if (difficulty != DifficultyType.NORMAL && !reached.Contains(part.Key))
                continue;
            var (clearCount, maxCount) = CreatePartListChallengeInfo(part);
            rows.Add(
                CreateMainPartData(part.First()) with
                {
                    isAllClear = IsAllClear(part),
                    challengeClearCount = clearCount,
                    challengeMax = maxCount,
                    isLock = !reached.Contains(part.Key),
                    isViewChallengeCount = true,
                }
            );
        }
        return [.. rows.OrderByDescending(static row => row.number.partId)];
    }

    /// <summary>Name and picture of a part of the main story.</summary>
    /// <param name="first">Its first episode.</param>
    public StoryListPart CreateMainPartData(Number first) =>
        new()
        {
            number = first,
            titleName = $"{stories.GetPartNumberName(first)}　{stories.GetPartTitleName(first)}",
            creativeId = stories.GetCreativeId(first),
        };

    /// <summary>The events of a tab that the player has reached.</summary>
    public List<StoryListPart> CreateEventPartDataList(
        EventCategory category,
        RaidBoss? raidBoss,
        IReadOnlyList<Number> enabled,
        IEnumerable<Number> unlocked
    )
    {
        var reached = unlocked.ToLookup(static number => number.partId);
        var rows = new List<StoryListPart>();
        foreach (var part in enabled.GroupBy(static number => number.partId))
        {
            // Besides choosing the tab, this drops parts without a run. SortEventPartItem asks for
            // the run again and relies on finding one.
            if (stories.RunOf(part.Key) is not { } run || run.Row.story_event_tab_group_id != (int)category || !reached[part.Key].Any())
                continue;
            // The event that has the number of a beaten giant. Others go on after their giant is caught.
            if (raidBoss is { storyMasterId: >= 0, health: <= 0 } fallen && run.Row.story_event_id == fallen.storyMasterId)
                continue;
            // An event without the boss's stage gets RaidBoss.None, whose IsAlive is false, so it
            // can be all clear and keeps the effect from its own row.
            var boss = raidBoss is { } known && stories.isContainsRaidBossStory(known.storyMasterId, part) ? known : RaidBoss.None;
            rows.Add(CreateEventPartData(run, [.. part], [.. reached[part.Key]], boss, enabled));
        }
        // List.Sort is not stable, but part ids are distinct after the grouping, so two rows never
        // compare as equal and the order is fixed.
        rows.Sort(SortEventPartItem);
        return rows;
    }

    /// <summary>
    /// An empty sequence counts as all clear.
    /// </summary>
    public bool IsAllClear(IEnumerable<Number> numbers) => numbers.All(number => stories.IsCleared(stories.GetStoryMasterId(number)));

    /// <summary>A stage that the player has reached and never opened.</summary>
    public bool IsNew(Number number, IEnumerable<Number> unlocked, bool checkProgress)
    {
        var id = stories.GetStoryMasterId(number);
        // Part and difficulty are not compared, so unlocked must be narrowed to the part
        // beforehand, as the lookup in CreateEventPartDataList does.
        if (stories.Facts.HasSeen(id) || !unlocked.Any(open => open.chapterId == number.chapterId && open.episodeId == number.episodeId))
            return false;
        return !checkProgress || stories.GetPlayableProgress(id) is { isAchived: true };
    }

    /// <summary>Closed by the event's own condition, or because none of its stages can be played yet.</summary>
    public bool CheckUnPlayableEventPart(IReadOnlyCollection<Number> numbers)
    {
        // The first number speaks for all, so the collection must come from one event. First would
        // throw on an empty one, hence the count.
        if (numbers.Count > 0 && stories.GetPlayableType(numbers.First().partId) == PlayableType.NotArchivedSpecialCondition)
            return true;
        // One stage keeps the event open if its progress is achieved or its condition is
        // NeitherCleared, whatever the progress says then. Missing progress counts as not
        // achieved, and an empty collection as closed.
        return numbers.All(number =>
            stories.GetPlayableProgress(stories.GetStoryMasterId(number)) is not { isAchived: true }
            && stories.NumberToMasterData(number)?.story_playable1_id != (int)PlayCondition.NeitherCleared
        );
    }

    public (int ClearCount, int MaxCount) CreatePartListChallengeInfo(IEnumerable<Number> numbers)
    {
        int clears = 0,
            most = 0;
        foreach (var number in numbers)
        {
            stories.GetChallengeCounts(stories.GetStoryMasterId(number), out var clearCount, out var maxCount);
            clears += clearCount;
            most += maxCount;
        }
        return (clears, most);
    }

    /// <summary>Whether episodes that were added to a running event wait unopened.</summary>
    public bool ExistsNewStory(int groupId, IReadOnlyList<Number> enabled)
    {
        // Episodes created on the same date form one batch. Those that have not begun are left
        // out, and each episode needs at least one period.
        var batches = stories
            .Tables.OfGroup(groupId)
            .Where(episode => episode.Periods[0].Begin <= stories.Now)
            .GroupBy(static episode => episode.Group!.create_date)
            .ToList();
        if (batches.Count < 2)
            return false;
        // A date that gives no moment ranks lowest, so its batch is chosen only when no other has
        // a usable date. At least two batches exist here, so the result is not null.
        var newest = batches.MaxBy(static batch => Period.Moment(batch.Key) ?? long.MinValue)!;
        // An episode whose creation and begin dates are equal must be in the newest batch; without
        // one the answer is no, even if episodes wait unopened.
        if (!newest.Any(static episode => episode.Group!.create_date == episode.Group.begin_date))
            return false;
        return newest
            .SelectMany(StoryFunction.NumbersOf)
            .Any(number => !stories.Facts.HasSeen(stories.GetStoryMasterId(number)) && !IsBanned(number, enabled));
    }

    private StoryListPart CreateEventPartData(
        StoryRun run,
        List<Number> enabled,
        List<Number> unlocked,
        RaidBoss boss,
        IReadOnlyList<Number> all
    )
    {
        var first = enabled[0];
        var isMap = StoryFunction.difficulties.Any(difficulty => stories.GetIsSelectionStory(first.partId, difficulty));
        // What lies on a way that was not taken counts for nothing.
        var counted = isMap ? enabled.FindAll(number => !IsBanned(number, enabled)) : enabled;
        var (clearCount, maxCount) = CreatePartListChallengeInfo(counted);
        // Looks at all enabled numbers, those on banned routes included, unlike the counts above.
        var isLock = CheckUnPlayableEventPart(enabled);
        // While the boss is alive the row is not all clear, even with each stage cleared, and
        // Thunder replaces the effect from the table.
        return new StoryListPart
        {
            number = first,
            titleName = stories.GetPartTitleName(first),
            creativeId = stories.GetCreativeId(first),
            isAllClear = !boss.IsAlive && IsAllClear(counted),
            isNew = counted.Exists(number => IsNew(number, unlocked, checkProgress: isMap)),
            isLock = isLock,
            playableCondition = isLock
                ? conditions.GetPlayableConditionNameForDialog(
                    StoryPlayableConditionFunction.eDialogMode.PartList,
                    stories.GetStoryMasterId(first)
                )
                : "",
            challengeClearCount = clearCount,
            challengeMax = maxCount,
            isViewChallengeCount = !isMap,
            limitTime = stories.EndOf(run),
            usageLimit = stories.UsageOf(first.partId),
            effect = boss.IsAlive ? StoryPartGlint.Thunder : (StoryPartGlint)run.Row.story_part_effect,
            existsNewStory = ExistsNewStory(first.partId, all),
            raidData = boss,
            isSpecialItem = run.Row.story_event_tab_group_id == (int)EventCategory.Special,
            limitedItemList = LimitedItems(first.partId),
        };
    }

    private bool IsBanned(Number number, IEnumerable<Number> enabled)
    {
        if (stories.GetSelectionBanRouteList(number.partId, number.difficulty, enabled) is not { Count: > 0 } banned)
            return false;
        return banned.Contains(stories.GetSelectionRouteId(number.partId, number.difficulty, number));
    }

    /// <summary>
    /// Goes through all episodes of the group, begun or not, and gathers their drops in one
    /// collection. Numbers without a stage row are skipped.
    /// </summary>
    private List<RewardIconParam> LimitedItems(int groupId)
    {
        var items = new StoryFunction.DetailRewardItemIconInitializeParams();
        foreach (var number in stories.Tables.OfGroup(groupId).SelectMany(StoryFunction.NumbersOf))
            if (stories.NumberToMasterData(number) is { } stage)
                items.AddRangeOrSummarizeItemCount(
                    stories.GetRewardItemInitializeParamsByStoryItemDropEx(stage.story_item_drop_table_win_id)
                );
        return items.GetList();
    }

    /// <summary>What the tables prefer comes first, then what began earlier.</summary>
    public int SortEventPartItem(StoryListPart a, StoryListPart b)
    {
        var first = stories.RunOf(a.number.partId)!;
        var second = stories.RunOf(b.number.partId)!;
        // The larger priority goes first: with 5 for a and 2 for b the result is 2 - 5 = -3, which
        // puts a ahead.
        if (first.Row.display_priority != second.Row.display_priority)
            return second.Row.display_priority - first.Row.display_priority;
        var begins = first.Shown.Begin.CompareTo(second.Shown.Begin);
        // With equal begins the larger part id goes first: 10 for a and 12 for b give 2, so b
        // leads.
        return begins != 0 ? begins : b.number.partId - a.number.partId;
    }
}
