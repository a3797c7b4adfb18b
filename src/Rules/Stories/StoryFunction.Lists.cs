using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

// Which stages exist for the player, and which of them they have reached.
public sealed partial class StoryFunction
{
    private const int NeedsAll = 0,
        NeedsOne = 4;

    /// <summary>Whether the stages before this one are cleared, and, if asked, whether its time has come.</summary>
    public bool GetIsUnlock(Number number, bool enableDateCheck)
    {
        if (NumberToMasterData(number) is not { } stage || !HasReached(stage))
            return false;
        return !enableDateCheck || PeriodOf(number).Contains(now);
    }

    /// <summary>When a stage is open.</summary>
    public Period PeriodOf(Number number)
    {
        if (tables.Find(number) is not { } episode || number.difficulty >= DifficultyType._MAX_)
            return Period.Never;
        var period = episode.Periods[(int)number.difficulty];
        return number.storyType != StoryType.Event ? period
            : RunOf(number.partId) is { } run ? period.And(run.Periods[(int)number.difficulty])
            : Period.Never;
    }

    public List<Number> GetNumbers(StoryType storyType, IReadOnlyList<StoryInfo> infos, bool isUnlock, bool isClear) =>
        storyType switch
        {
            StoryType.Main => GetMainNumbers(infos, isUnlock, isClear),
            StoryType.Event => GetEventNumbers(infos, isUnlock, isClear),
            _ => [],
        };

    public List<Number> GetMainNumbers(IReadOnlyList<StoryInfo> infos, bool isCheckUnlock, bool isCheckClear) =>
        [
            .. infos
                .SelectMany(static info =>
                    DifficultiesOf(info)
                        .Select(difficulty => Number.CreateMain(info.StoryPartId, info.StoryChapterId, info.StoryEpisodeId, difficulty))
                )
                .Where(number => IsAdmitted(number, isCheckUnlock, isCheckClear)),
        ];

    /// <summary>The Tower and rounds of several players have lists of their own.</summary>
    public List<Number> GetEventNumbers(IReadOnlyList<StoryInfo> infos, bool isCheckUnlock, bool isCheckClear) =>
        GetEventNumbers(
            infos,
            isCheckUnlock,
            isCheckClear,
            static mode => mode is not (EventStoryModeType.Dop or EventStoryModeType.TotalBattle)
        );

    /// <summary>Where the player stands in the main story: the first episode still to be cleared. Nothing when all is told.</summary>
    public StoryInfo? LatestMainStory
    {
        get
        {
            if (!isLatestKnown)
                latest = facts.StoryInfosOf(StoryType.Main).FirstOrDefault(IsNext);
            isLatestKnown = true;
            return latest;

            bool IsNext(StoryInfo info) =>
                info.StoryMasterNormalId >= 0
                && !IsCleared(info.StoryMasterNormalId)
                && GetIsUnlock(
                    Number.CreateMain(info.StoryPartId, info.StoryChapterId, info.StoryEpisodeId, DifficultyType.NORMAL),
                    enableDateCheck: false
                );
        }
        // The servers' answer: without a part when all is told.
        init => (latest, isLatestKnown) = (value is { StoryPartId: < 0 } ? null : value, value != null);
    }

    private StoryInfo? latest;
    private bool isLatestKnown;

    /// <summary>Events for several players.</summary>
    public List<Number> GetDopNumbers(IReadOnlyList<StoryInfo> infos) =>
        GetEventNumbers(infos, isCheckUnlock: false, isCheckClear: false, static mode => mode == EventStoryModeType.Dop);

    /// <summary>The newest episode that can be told, leaving out branches that were not taken.</summary>
    public Number? GetLatestNumber(IReadOnlyList<Number> unlockEpisodes)
    {
        if (unlockEpisodes is not [var first, ..])
            return null;
        var upcoming = GetSuggestEpisodeList(first.partId, first.difficulty);
        return unlockEpisodes
            .Where(number =>
                !(GetIsSelectionStory(number) && GetIsSelectionStoryBan(number)) && !upcoming.Exists(soon => Number.Equal(soon, number))
            )
            .MaxBy(static number => number.episodeId);
    }

    /// <summary>Announced episodes: they begin later, and nothing but the date keeps them closed.</summary>
    public List<Number> GetSuggestEpisodeList(int partId, DifficultyType difficulty) =>
        [
            .. tables
                .OfGroup(partId)
                .Where(episode => episode.Periods[0].Begin > now)
                .Select(episode => NumberOf(episode, difficulty))
                .Where(number => !IsCleared(GetStoryMasterId(number)) && GetIsUnlock(number, enableDateCheck: false)),
        ];

    /// <summary>The episodes that exist for the player at this moment, as the back end tells them. Stages that have not begun are left out.</summary>
    public List<StoryInfo> GetOpenStoryInfos(StoryType type, Func<ItemCategory.Type, int, long> held)
    {
        var infos = new List<StoryInfo>();
        foreach (var episode in tables.Episodes)
        {
            if (episode.Type != type)
                continue;
            var stages = Array.ConvertAll(
                difficulties,
                difficulty => PeriodOf(NumberOf(episode, difficulty)).Contains(now) ? episode.Stages[(int)difficulty] : SELECT_NONE_ID
            );
            if (Array.TrueForAll(stages, static stage => stage < 0))
                continue;
            infos.Add(
                Describe(
                    episode,
                    stages,
                    type == StoryType.Event ? GetEventUnlockStatus(episode.PartId, held) : TypeInfoUnlockStatus.Unlocked
                )
            );
        }
        return infos;
    }

    /// <summary>How the back end describes an episode.</summary>
    public static StoryInfo Describe(StoryEpisode episode, int[] stages, TypeInfoUnlockStatus unlockStatus = TypeInfoUnlockStatus.Unlocked)
    {
        var isMain = episode.Type == StoryType.Main;
        return new StoryInfo(
            (short)episode.Type,
            episode.PartId,
            episode.ChapterId,
            isMain ? 0 : episode.PartId,
            episode.EpisodeId,
            stages[0],
            stages[1],
            stages[2],
            stages[3],
            (byte)unlockStatus
        );
    }

    /// <summary>Some events open only to players who hold something, or have cleared a stage.</summary>
    public TypeInfoUnlockStatus GetEventUnlockStatus(int groupId, Func<ItemCategory.Type, int, long> held)
    {
        if (TriggerOf(groupId) is not { condition_id: >= 0 } trigger)
            return TypeInfoUnlockStatus.Unlocked;
        var (first, second, third) = (trigger.condition_param1, trigger.condition_param2, trigger.condition_param3);
        var isMet = (EventOpening)trigger.condition_id switch
        {
            EventOpening.Fighter => held(ItemCategory.Type.SHARD, first) >= Math.Max(1, second),
            EventOpening.Item => held((ItemCategory.Type)first, second) >= Math.Max(1, third),
            EventOpening.Story => IsCleared(first),
            _ => true,
        };
        return isMet ? TypeInfoUnlockStatus.Unlocked
            : trigger.lock_show_flag == 1 ? TypeInfoUnlockStatus.Locked
            : TypeInfoUnlockStatus.Hidden;
    }

    private List<Number> GetEventNumbers(
        IReadOnlyList<StoryInfo> infos,
        bool isCheckUnlock,
        bool isCheckClear,
        Predicate<EventStoryModeType> isWanted
    )
    {
        var numbers = new List<Number>();
        foreach (var info in infos)
        {
            if (
                tables.RunsOf(info.StoryGroupId).FirstOrDefault(run => isWanted((EventStoryModeType)run.Row.story_event_mode_id))
                is not { } run
            )
                continue;
            if (
                !facts.IsModeOpen(GetEventTabMode(run.Row.story_event_tab_group_id))
                || (isCheckUnlock && info.UnlockStatus == (byte)TypeInfoUnlockStatus.Hidden)
            )
                continue;
            numbers.AddRange(EventNumbersOf(info).Where(number => IsAdmitted(number, isCheckUnlock, isCheckClear)));
        }
        return numbers;
    }

    /// <summary>The stages of an event's episode that exist for the player now.</summary>
    internal static IEnumerable<Number> EventNumbersOf(StoryInfo info) =>
        DifficultiesOf(info).Select(difficulty => Number.CreateEvent(info.StoryGroupId, info.StoryEpisodeId, difficulty));

    private static IEnumerable<DifficultyType> DifficultiesOf(StoryInfo info)
    {
        if (info.StoryMasterNormalId >= 0)
            yield return DifficultyType.NORMAL;
        if (info.StoryMasterHardId >= 0)
            yield return DifficultyType.HARD;
        if (info.StoryMasterVortanId >= 0)
            yield return DifficultyType.VORTAN;
        if (info.StoryMasterDespairId >= 0)
            yield return DifficultyType.DESPAIR;
    }

    private bool IsAdmitted(Number number, bool isCheckUnlock, bool isCheckClear)
    {
        var stage = GetStoryMasterId(number);
        return stage >= 0 && (!isCheckUnlock || GetIsUnlock(number, enableDateCheck: false)) && (!isCheckClear || IsCleared(stage));
    }

    private bool HasReached(story_master.Data stage)
    {
        var needed = stage.story_unlock_params;
        return stage.story_unlock_id switch
        {
            NeedsAll => Array.TrueForAll(needed, before => before < 0 || IsCleared(before)),
            NeedsOne => Array.Exists(needed, before => before >= 0 && IsCleared(before)),
            _ => true,
        };
    }

    /// <summary>The stage to clear before this one; nothing for one that the player has reached, or that no stage opens.</summary>
    public int? StageBefore(int storyMasterId) =>
        StageRow(storyMasterId) is not { } stage || HasReached(stage)
            ? null
            : stage
                .story_unlock_params.Where(before => before >= 0 && !IsCleared(before))
                .Select(static before => (int?)before)
                .FirstOrDefault();

    /// <summary>Nothing for an event that never takes place.</summary>
    public long? GetEventEnd(int groupId) => RunOf(groupId) is { } run ? EndOf(run) : null;

    /// <summary>When an event ends for the player: a key may expire before the event does.</summary>
    public long EndOf(StoryRun run) =>
        TriggerOf(run.Row.story_event_group_id) is { condition_id: (short)EventOpening.Item, condition_param1: UnlockItem } trigger
        && facts.KeyOf(trigger.condition_param2) is { } key
        && key.Contains(now)
            ? Math.Min(key.End, run.Shown.End)
            : run.Shown.End;

    /// <summary>What opens an event besides its dates; null for an event that is open to all.</summary>
    public story_event_open_trigger.Data? TriggerOf(int groupId) =>
        Master.story_event_open_trigger.Rows(groupId) is [var trigger, ..] ? trigger : null;
}
