using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

/// <summary>
/// Everything that screens, battles and the back end ask about stories, for one player at one moment. Cheap to make: ask a new
/// one for each list, answer or press, as it remembers sums that a battle changes.
/// </summary>
/// <param name="now">Unix time in milliseconds.</param>
public sealed partial class StoryFunction(StoryTables tables, IStoryFacts facts, long now)
{
    public const int SELECT_NONE_ID = -1,
        ERROR_STORY_PERIOD_OUTSIDE = (short)Status.StoryClosed;

    /// <summary>The text about fighters without a class. The names of the classes follow it.</summary>
    public const int FirstClass = 2099;

    /// <summary>Stages have level limits once this one is won.</summary>
    public const int STORY_ID_1_1_4 = 10010104;

    internal static readonly DifficultyType[] difficulties =
    [
        DifficultyType.NORMAL,
        DifficultyType.HARD,
        DifficultyType.VORTAN,
        DifficultyType.DESPAIR,
    ];

    public StoryTables Tables => tables;
    public IStoryFacts Facts => facts;
    public long Now => now;
    private OriginalMasterData Master => tables.Master;

    public story_main.Data? GetMainStoryData(int partId, int chapterId, int episodeId) =>
        tables.Find(StoryType.Main, partId, chapterId, episodeId)?.Main;

    public story_event_group.Data? GetEventStoryGroupData(int groupId, int episodeId) =>
        tables.Find(StoryType.Event, groupId, 0, episodeId)?.Group;

    /// <summary>The stage of a place, negative for none.</summary>
    public int GetStoryMasterId(Number number) =>
        number.storyType == StoryType.Sub ? 0
        : tables.Find(number) is { } episode ? StageOf(episode, number.difficulty)
        : SELECT_NONE_ID;

    public int GetStoryMasterId(StoryType storyType, int groupId, int chapterId, int episodeId, DifficultyType difficulty) =>
        storyType != StoryType.Sub && tables.Find(storyType, groupId, storyType == StoryType.Main ? chapterId : 0, episodeId) is { } episode
            ? StageOf(episode, difficulty)
            : SELECT_NONE_ID;

    public story_master.Data? NumberToMasterData(Number number) => StageRow(GetStoryMasterId(number));

    /// <summary>The place of a stage. Of several events with the same stage, the one that goes on now counts.</summary>
    public Number? GetNumber(int storyMasterId)
    {
        if (storyMasterId < 0 || tables.WithStage(storyMasterId) is not [var first, ..] places)
            return null;
        var found = first.Type == StoryType.Event ? places.FirstOrDefault(IsOpenNow) ?? first : first;
        return NumberOf(found, DifficultyOf(found));

        DifficultyType DifficultyOf(StoryEpisode episode) => (DifficultyType)Array.IndexOf(episode.Stages, storyMasterId);
        bool IsOpenNow(StoryEpisode episode) =>
            episode.Periods[0].Contains(now) && RunOf(episode.PartId)?.Periods[(int)DifficultyOf(episode)].Contains(now) == true;
    }

    /// <summary>The event's present run, or its first one.</summary>
    public story_event.Data? GetEventStoryData(int groupId) => RunOf(groupId)?.Row;

    public story_event_map.Data? GetStoryEventMapData(int groupId, DifficultyType difficulty)
    {
        if (GetEventStoryData(groupId) is not { } row)
            return null;
        var map = difficulty switch
        {
            DifficultyType.NORMAL => row.map_id,
            DifficultyType.HARD => row.hard_map_id,
            DifficultyType.VORTAN => row.vortan_map_id,
            DifficultyType.DESPAIR => row.despair_map_id,
            _ => SELECT_NONE_ID,
        };
        return map < 0 ? null : Master.story_event_map.GetData(map);
    }

    /// <summary>Whether the event's episodes lie on a map with branches.</summary>
    public bool GetIsSelectionStory(int groupId, DifficultyType difficulty) => GetStoryEventMapData(groupId, difficulty) != null;

    public bool GetIsSelectionStory(Number number) =>
        number.storyType == StoryType.Event && GetIsSelectionStory(number.partId, number.difficulty);

    public StageStatus? GetStatusData(int storyMasterId) => facts.StatusOf(storyMasterId);

    public bool IsCleared(int storyMasterId) => facts.StatusOf(storyMasterId) is { IsClear: true };

    /// <summary>The numbers of an episode's stages, easiest first.</summary>
    public static IEnumerable<Number> NumbersOf(StoryEpisode episode) =>
        difficulties.Where(difficulty => episode.Stages[(int)difficulty] >= 0).Select(difficulty => NumberOf(episode, difficulty));

    internal StoryRun? RunOf(int groupId)
    {
        StoryRun? found = null;
        foreach (var run in tables.RunsOf(groupId))
            if (found == null || Array.Exists(run.Periods, period => period.Contains(now)))
                found = run;
        return found;
    }

    private static Number NumberOf(StoryEpisode episode, DifficultyType difficulty) =>
        new(episode.Type, episode.PartId, episode.ChapterId, episode.EpisodeId, difficulty);

    private static int StageOf(StoryEpisode episode, DifficultyType difficulty) =>
        episode.Stages[difficulty is >= DifficultyType.NORMAL and < DifficultyType.DESPAIR ? (int)difficulty : (int)DifficultyType.DESPAIR];

    private story_master.Data? StageRow(int stage) => stage < 0 ? null : Master.story_master.GetData(stage);
}
