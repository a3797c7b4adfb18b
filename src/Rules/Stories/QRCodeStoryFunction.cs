using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Rules.Stories;

/// <summary>Events that open early for players who have scanned the code on a postcard. Later they are ordinary events.</summary>
public sealed class QRCodeStoryFunction(StoryFunction stories)
{
    /// <summary>Stands where an event has no code.</summary>
    public const string INVALID_TIME = "1900/1/1  0:00:00";

    public enum SeasonState
    {
        Event,
        QRStoryEvent,
        NotFound,
        OutOfDate,
    }

    private const int CountedTotal = 9016,
        CountedToday = 9017;

    /// <summary>Only the code opens the event at this moment.</summary>
    public static bool IsActivePreRelease(StoryRun? run, long now) =>
        run?.PreRelease is { } early && run.Shown.Contains(now) && now < early.End;

    public static bool IsReleased(StoryRun? run, long now) =>
        run != null && run.Shown.Contains(now) && (run.PreRelease is not { } early || early.End <= now);

    public bool IsActivePreRelease(int storyId) =>
        stories.GetNumber(storyId) is { storyType: StoryType.Event } number
        && IsActivePreRelease(stories.RunOf(number.partId), stories.Now);

    /// <summary>Codes open events that are played as lists of episodes.</summary>
    public bool IsEnableModeSetting(int groupId) => stories.GetEventStoryData(groupId)?.story_event_mode_id is >= 20 and <= 24;

    public bool IsMapSetting(int groupId) =>
        stories.GetEventStoryData(groupId) is { } row
        && (row.map_id >= 0 || row.hard_map_id >= 0 || row.vortan_map_id >= 0 || row.despair_map_id >= 0);

    public SeasonState GetSeasonState(int groupId)
    {
        var state = SeasonState.NotFound;
        foreach (var run in stories.Tables.RunsOf(groupId).Where(static run => run.PreRelease != null))
        {
            if (run.Shown.Contains(stories.Now))
                return IsReleased(run, stories.Now) ? SeasonState.Event : SeasonState.QRStoryEvent;
            state = SeasonState.OutOfDate;
        }
        return state;
    }

    /// <summary>The ordinary lists leave out what only a code opens.</summary>
    public List<Number> RemoveNumbers(IEnumerable<Number> numbers)
    {
        var hidden = stories
            .Tables.Runs.Where(run => IsActivePreRelease(run, stories.Now))
            .Select(static run => run.Row.story_event_group_id)
            .ToHashSet();
        return [.. numbers.Where(number => number.storyType != StoryType.Event || !hidden.Contains(number.partId))];
    }

    /// <summary>The episodes behind a code, newest first.</summary>
    public List<Number> GetNumberList(int groupId) =>
        [
            .. stories
                .Facts.StoryInfosOf(StoryType.Event)
                .Where(info => info.StoryGroupId == groupId)
                .SelectMany(StoryFunction.EventNumbersOf)
                .Where(number => stories.GetIsUnlock(number, enableDateCheck: false))
                .OrderByDescending(static number => number.episodeId),
        ];

    /// <summary>Some episodes are told once.</summary>
    public bool IsClearRisingBattle(Number number) => stories.IsCleared(stories.GetStoryMasterId(number)) && stories.IsOnceOnly(number);

    public string GetEventTitleText(Number number) =>
        stories.GetIsSelectionStory(number) ? stories.GetEpisodeTitleName(number) : stories.GetPartTitleName(number);

    /// <summary>Says that an event is over.</summary>
    public string GetOutofDateText(int groupId) =>
        stories.Word(Texts.Str.Ended, GetEventTitleText(Number.CreateEvent(groupId, -1, DifficultyType.NORMAL)));

    /// <summary>How often the event may still be played.</summary>
    public string GetStoryGroupCountText(int storyId)
    {
        if (stories.GetNumber(storyId) is not { } number || stories.RunOf(number.partId) == null)
            return "";
        var usage = stories.UsageOf(number.partId);
        return stories.Word(
            Kind.STR,
            usage.limitTodayMax < 1 ? CountedTotal : CountedToday,
            GetEventTitleText(number),
            usage.Left == int.MaxValue ? 0 : usage.Left
        );
    }
}
