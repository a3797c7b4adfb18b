using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

// Whether a stage may be played at this moment, and if not, why.
public sealed partial class StoryFunction
{
    public enum PlayableType
    {
        Archived,
        NotAchieved,
        OverTodayEpisode,
        OverTotalEpisode,
        OverTodayGroup,
        OverTotalGroup,
        NotArchivedSpecialCondition,
    }

    /// <summary>The verdict on a start, which client and back end share.</summary>
    public enum StartType
    {
        Open,

        /// <summary>The stage does not exist for this player: out of its time, hidden, or of a part of the game that is still closed.</summary>
        NotListed,

        /// <summary>A stage before it is not cleared.</summary>
        Locked,

        /// <summary>Beginners see one stage after the other.</summary>
        TooEarly,

        /// <summary>The other branch was taken.</summary>
        OtherBranch,

        /// <summary><see cref="GetPlayableType(Number)"/> has the reason.</summary>
        NotPlayable,
    }

    /// <summary>How far a special condition is met.</summary>
    public sealed class PlayableProgress(int nowValue, int maxValue)
    {
        public int nowValue { get; } = nowValue;
        public int maxValue { get; } = maxValue;
        public bool isAchived => nowValue >= maxValue;
    }

    private const int UnlockItem = 32;

    private readonly Dictionary<int, PlayableType> groupVerdicts = [];
    private readonly Dictionary<int, UsageLimit> groupUsages = [];
    private readonly Dictionary<StoryType, HashSet<int>> listed = [];

    /// <summary>What the list offers may be started, and nothing else. The back end refuses by the same answer.</summary>
    public StartType GetStartType(int storyMasterId)
    {
        if (GetNumber(storyMasterId) is not { } number || !ListedStages(number.storyType).Contains(storyMasterId))
            return StartType.NotListed;
        if (!GetIsUnlock(number, enableDateCheck: true))
            return PeriodOf(number).Contains(now) ? StartType.Locked : StartType.NotListed;
        if (IsLatestStoryInArchiveLocked(number))
            return StartType.TooEarly;
        if (GetIsSelectionStory(number) && GetIsSelectionStoryBan(number))
            return StartType.OtherBranch;
        // Scenes can be watched again beyond the limits.
        var isKnownScene = StageRow(storyMasterId)?.battle_type == StoryListEpisodeDataHelper.SceneOnly && IsCleared(storyMasterId);
        return isKnownScene || GetIsPlayable(number) ? StartType.Open : StartType.NotPlayable;
    }

    public PlayableProgress? GetPlayableProgress(int storyMasterId)
    {
        if (StageRow(storyMasterId) is not { } stage)
            return null;
        var first = stage.story_playable1_param1;
        var second = stage.story_playable1_param2;
        return (PlayCondition)stage.story_playable1_id switch
        {
            PlayCondition.StageCleared => new(IsCleared(first) ? 1 : 0, 1),
            PlayCondition.GroupLevel => new(BestLevel(first, second), second),
            PlayCondition.TasksDone => GetChallengeProgress(first) is { } done ? new(done.clearCount, done.maxCount) : new(0, 0),
            PlayCondition.NeitherCleared => new((first >= 0 && IsCleared(first)) || (second >= 0 && IsCleared(second)) ? -1 : 0, 0),
            PlayCondition.OneCleared => new((IsCleared(first) ? 1 : 0) + (IsCleared(second) ? 1 : 0), 1),
            _ => new(0, 0),
        };
    }

    /// <summary>Whether an event as a whole may be played: its opening condition, then its limits.</summary>
    public PlayableType GetPlayableType(int eventGroupId)
    {
        if (!groupVerdicts.TryGetValue(eventGroupId, out var verdict))
            groupVerdicts.Add(eventGroupId, verdict = JudgeGroup(eventGroupId));
        return verdict;
    }

    public PlayableType GetPlayableType(Number number)
    {
        if (number.storyType == StoryType.Event && GetPlayableType(number.partId) is not PlayableType.Archived and var verdict)
            return verdict;
        var id = GetStoryMasterId(number);
        if (GetPlayableProgress(id) is not { isAchived: true })
            return PlayableType.NotAchieved;

        var usage = StartUsageOf(number);
        return usage.IsLimitedToday ? PlayableType.OverTodayEpisode
            : usage.IsLimitedTotal ? PlayableType.OverTotalEpisode
            : PlayableType.Archived;
    }

    /// <summary>Whether an episode disappears after a victory, as some rising battles do.</summary>
    public bool IsOnceOnly(Number number) =>
        GetEventStoryData(number.partId)?.story_event_mode_id == (int)EventStoryModeType.Rising
        && GetEventStoryGroupData(number.partId, number.episodeId)?.clear_show_flag == 1;

    public bool GetIsPlayable(Number number) => GetPlayableType(number) == PlayableType.Archived;

    /// <summary>How often an event as a whole was played and may be. Players with a code have other limits.</summary>
    public UsageLimit UsageOf(int eventGroupId)
    {
        if (groupUsages.TryGetValue(eventGroupId, out var usage))
            return usage;
        if (RunOf(eventGroupId) is not { } run)
            return UsageLimit.None;
        var (today, total) = QRCodeStoryFunction.IsActivePreRelease(run, now)
            ? (run.Row.pre_clear_count_max_day, run.Row.pre_clear_count_max_total)
            : (run.Row.clear_count_max_day, run.Row.clear_count_max_total);
        var clears =
            today < 1 && total < 1
                ? []
                : UnlockedEvents
                    .Where(number => number.partId == eventGroupId)
                    .Select(number => GetStatusData(GetStoryMasterId(number)) ?? default)
                    .ToList();
        usage = new(today, clears.Sum(static clear => clear.ClearCountToday), total, clears.Sum(static clear => clear.ClearCountTotal));
        groupUsages.Add(eventGroupId, usage);
        return usage;
    }

    /// <summary>How often a stage was cleared and may be, by its own limits alone.</summary>
    public UsageLimit StageUsageOf(Number number)
    {
        if (NumberToMasterData(number) is not { } stage)
            return UsageLimit.None;
        var (today, total) =
            number.storyType == StoryType.Event && RunOf(number.partId) is { } run && QRCodeStoryFunction.IsActivePreRelease(run, now)
                ? (stage.pre_clear_count_max_day, stage.pre_clear_count_max_total)
                : (stage.clear_count_max_day, stage.clear_count_max_total);
        var status = GetStatusData(stage.story_master_id) ?? default;
        return new(today, status.ClearCountToday, total, status.ClearCountTotal);
    }

    /// <summary>The same with the limits of its event: whichever ends first.</summary>
    public UsageLimit UsageOf(Number number) =>
        number.storyType == StoryType.Event ? StageUsageOf(number).And(UsageOf(number.partId)) : StageUsageOf(number);

    /// <summary>The same for the verdict on a start: the limit of an event also holds for each of its stages.</summary>
    private UsageLimit StartUsageOf(Number number)
    {
        var usage = StageUsageOf(number);
        if (number.storyType != StoryType.Event || RunOf(number.partId) is not { } run)
            return usage;
        var ofEvent = UsageOf(number.partId);
        // An event without a limit leaves that of the stage.
        return usage with
        {
            limitTodayMax = run.Row.clear_count_max_day < 0 ? usage.limitTodayMax : Math.Min(usage.limitTodayMax, ofEvent.limitTodayMax),
            limitTotalMax = run.Row.clear_count_max_total < 0 ? usage.limitTotalMax : Math.Min(usage.limitTotalMax, ofEvent.limitTotalMax),
        };
    }

    private List<Number> UnlockedEvents =>
        field ??= GetEventNumbers(facts.StoryInfosOf(StoryType.Event), isCheckUnlock: true, isCheckClear: false);

    private HashSet<int> ListedStages(StoryType type)
    {
        if (!listed.TryGetValue(type, out var stages))
        {
            var infos = facts.StoryInfosOf(type);
            stages = [.. GetNumbers(type, infos, isUnlock: false, isClear: false).Select(GetStoryMasterId)];
            // Tandem rounds are stories from a list of their own.
            if (type == StoryType.Event)
                stages.UnionWith(GetDopNumbers(infos).Select(GetStoryMasterId).Where(IsBesideFriend));
            listed.Add(type, stages);
        }
        return stages;

        bool IsBesideFriend(int stage) => StageRow(stage) is { } row && GetSpecialBattleType(row) == SpecialBattleType.DopAI;
    }

    private PlayableType JudgeGroup(int groupId)
    {
        var info = facts.StoryInfosOf(StoryType.Event).FirstOrDefault(info => info.StoryGroupId == groupId);
        if (TriggerOf(groupId) is { condition_id: >= 0 } trigger && info != null)
        {
            if ((TypeInfoUnlockStatus)info.UnlockStatus is TypeInfoUnlockStatus.Hidden or TypeInfoUnlockStatus.Locked)
                return PlayableType.NotArchivedSpecialCondition;
            var needsKey =
                info.UnlockStatus == (byte)TypeInfoUnlockStatus.Unlocked
                && trigger is { condition_id: (short)EventOpening.Item, condition_param1: UnlockItem };
            if (needsKey && !HasKey(trigger.condition_param2))
                return PlayableType.NotArchivedSpecialCondition;
        }
        var usage = UsageOf(groupId);
        return usage.IsLimitedToday ? PlayableType.OverTodayGroup
            : usage.IsLimitedTotal ? PlayableType.OverTotalGroup
            : PlayableType.Archived;
    }

    private bool HasKey(int item) =>
        Master.item_open_trigger.GetData(item) is { } key
        && Period.Of(key.begin_date, key.end_date).Contains(now)
        && facts.KeyOf(item)?.Contains(now) == true;

    private int BestLevel(int characterGroup, int enough)
    {
        var best = 0;
        foreach (var fighter in facts.Fighters)
        {
            if (Master.character_property_master.GetData(fighter.CharacterId)?.character_group_id != characterGroup)
                continue;
            best = Math.Max(best, fighter.Level);
            if (best >= enough)
                break;
        }
        return best;
    }
}
