using System.Runtime.CompilerServices;
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

/// <summary>One episode: where it stands, its stages by difficulty (negative for none), and when each of them is open.</summary>
public sealed record StoryEpisode(StoryType Type, int PartId, int ChapterId, int EpisodeId, int[] Stages, Period[] Periods, int TitleId)
{
    public story_main.Data? Main { get; init; }
    public story_event_group.Data? Group { get; init; }
}

/// <summary>One run of an event. An event that comes again has a row for each time.</summary>
/// <param name="Periods">When it is open, by difficulty.</param>
/// <param name="PreRelease">Before its end only who has scanned the event's code may play; nothing for other events.</param>
public sealed record StoryRun(story_event.Data Row, Period[] Periods, Period? PreRelease)
{
    public Period Shown => Periods[0];
}

/// <summary>
/// Finds stages, episodes and events without walking through tables or reading dates. Made once for each set of tables.
/// </summary>
public sealed class StoryTables
{
    public const int Difficulties = 4;

    private static readonly ConditionalWeakTable<MasterTables, StoryTables> made = [];

    private readonly Dictionary<(StoryType, int, int, int), StoryEpisode> byPlace = [];
    private readonly Dictionary<int, List<StoryEpisode>> byStage = [];
    private readonly Dictionary<int, List<StoryEpisode>> byPart = [];
    private readonly Dictionary<int, List<StoryRun>> runs = [];
    private readonly Dictionary<int, int> challenges = [];
    private readonly HashSet<(StoryType, int)> withDifficulties = [];
    private readonly int rows;

    private StoryTables(OriginalMasterData master)
    {
        Master = master;
        rows = CountOf(master);
        Episodes =
        [
            .. master.story_main.data.Select(OfMain),
            .. master.story_sub_group.data.Select(OfSub),
            .. master.story_event_group.data.Select(OfEvent),
        ];
        foreach (var episode in Episodes)
        {
            byPlace.TryAdd((episode.Type, episode.PartId, episode.ChapterId, episode.EpisodeId), episode);
            if (episode.Stages.Count(static stage => stage >= 0) > 1)
                withDifficulties.Add((episode.Type, episode.PartId));
            if (episode.Type == StoryType.Event)
                Add(byPart, episode.PartId, episode);
            foreach (var stage in episode.Stages.Distinct())
                if (stage >= 0)
                    Add(byStage, stage, episode);
        }
        foreach (var row in master.story_challenge_master.data)
            challenges.TryAdd(row.challenge_master_id, row.challenges_id.Count(static id => id >= 0));
        foreach (var row in master.story_event.data)
            Add(runs, row.story_event_group_id, OfRun(row));
    }

    public OriginalMasterData Master { get; }

    /// <summary>Main stories first, then sub stories, then events, each in the order of its table.</summary>
    public IReadOnlyList<StoryEpisode> Episodes { get; }

    /// <summary>The present index. Loading the stories again replaces their tables, and with them this.</summary>
    public static StoryTables Of(OriginalMasterData master)
    {
        var tables = master.storygroup.Tables;
        if (made.TryGetValue(tables, out var found) && found.rows == CountOf(master))
            return found;
        found = new StoryTables(master);
        made.AddOrUpdate(tables, found);
        return found;
    }

    public StoryEpisode? Find(StoryType type, int partId, int chapterId, int episodeId) =>
        byPlace.GetValueOrDefault((type, partId, chapterId, episodeId));

    public StoryEpisode? Find(StoryFunction.Number number) => byPlace.GetValueOrDefault(number.Place);

    /// <summary>An event's stage may come again in another event.</summary>
    public IReadOnlyList<StoryEpisode> WithStage(int stage) => byStage.TryGetValue(stage, out var found) ? found : [];

    public IReadOnlyList<StoryEpisode> OfGroup(int groupId) => byPart.TryGetValue(groupId, out var found) ? found : [];

    /// <summary>A part of the main story begins with any chapter.</summary>
    public story_main.Data? FirstOfMain(int partId) => Master.story_main.data.Find(row => row.story_part_id == partId);

    public IReadOnlyList<StoryRun> RunsOf(int groupId) => runs.TryGetValue(groupId, out var found) ? found : [];

    public IEnumerable<StoryRun> Runs => runs.Values.SelectMany(static run => run);

    /// <summary>Whether stages of a part come in several difficulties.</summary>
    public bool HasDifficulties(StoryType type, int partId) => withDifficulties.Contains((type, partId));

    /// <summary>How many challenges a set has.</summary>
    public int ChallengesOf(int challengeMasterId) => challenges.GetValueOrDefault(challengeMasterId);

    private static int CountOf(OriginalMasterData master) =>
        master.story_main.Count
        + master.story_sub_group.Count
        + master.story_event_group.Count
        + master.story_event.Count
        + master.story_challenge_master.Count;

    private static void Add<T>(Dictionary<int, List<T>> lists, int key, T item)
    {
        if (!lists.TryGetValue(key, out var list))
            lists.Add(key, list = []);
        list.Add(item);
    }

    private static Period[] Until(string end, params string[] begins) => Array.ConvertAll(begins, begin => Period.Of(begin, end));

    private static StoryEpisode OfMain(story_main.Data row) =>
        new(
            StoryType.Main,
            row.story_part_id,
            row.story_chapter_id,
            row.story_episode_id,
            [row.story_master_normal_id, row.story_master_hard_id, row.story_master_vortan_id, row.story_master_despair_id],
            Until(row.end_date, row.begin_date, row.hard_begin_date, row.vortan_begin_date, row.despair_begin_date),
            row.story_episode_name_id
        )
        {
            Main = row,
        };

    private static StoryEpisode OfSub(story_sub_group.Data row) =>
        new(
            StoryType.Sub,
            row.story_sub_group_id,
            0,
            row.story_sub_episode_id,
            [
                row.story_sub_story_master_normal_id,
                row.story_sub_story_master_hard_id,
                row.story_sub_story_master_vortan_id,
                row.story_sub_story_master_despair_id,
            ],
            [Period.Never, Period.Never, Period.Never, Period.Never],
            row.story_sub_episode_name_id
        );

    private static StoryEpisode OfEvent(story_event_group.Data row)
    {
        var period = Period.Of(row.begin_date, row.end_date);
        return new StoryEpisode(
            StoryType.Event,
            row.story_event_group_id,
            0,
            row.story_event_episode_id,
            [
                row.story_event_story_master_normal_id,
                row.story_event_story_master_hard_id,
                row.story_event_story_master_vortan_id,
                row.story_event_story_master_despair_id,
            ],
            [period, period, period, period],
            row.story_event_episode_name_id
        )
        {
            Group = row,
        };
    }

    private static StoryRun OfRun(story_event.Data row)
    {
        var periods = Until(
            row.event_display_end_date,
            row.event_display_begin_date,
            row.hard_begin_date,
            row.vortan_begin_date,
            row.despair_begin_date
        );
        var hasCode = row.pre_event_end_date is not (QRCodeStoryFunction.INVALID_TIME or "");
        return new StoryRun(row, periods, hasCode ? Period.Of(row.event_display_begin_date, row.pre_event_end_date) : null);
    }
}
