using Vortan.Api;
using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

public enum StoryType : byte { Main, Sub, Event }

/// <summary>One episode: its place in the story, its stages by difficulty, and when each of them is open.</summary>
sealed record Episode(StoryType Type, int Part, int Chapter, int Group, int Number, int[] Stages, string[] Begins, string End);

/// <summary>Finds the place of a stage. Three tables hold it, each in its own way.</summary>
sealed class StoryPlaces
{
    readonly Dictionary<int, (Episode Episode, int Difficulty)> stages = [];

    public StoryPlaces(OriginalMasterData master)
    {
        All =
        [
            .. master.story_main.data.Select(row => new Episode(StoryType.Main, row.story_part_id, row.story_chapter_id, 0, row.story_episode_id,
                [row.story_master_normal_id, row.story_master_hard_id, row.story_master_vortan_id, row.story_master_despair_id],
                [row.begin_date, row.hard_begin_date, row.vortan_begin_date, row.despair_begin_date], row.end_date)),
            .. master.story_sub_group.data.Select(row =>
            {
                var sub = master.story_sub.data.Find(sub => sub.story_sub_group_id == row.story_sub_group_id);
                return new Episode(StoryType.Sub, sub?.story_sub_part_id ?? 0, sub?.story_sub_chapter_id ?? 0, row.story_sub_group_id, row.story_sub_episode_id,
                    [row.story_sub_story_master_normal_id, row.story_sub_story_master_hard_id, row.story_sub_story_master_vortan_id, row.story_sub_story_master_despair_id],
                    [sub?.begin_date ?? "", sub?.hard_begin_date ?? "", sub?.vortan_begin_date ?? "", sub?.despair_begin_date ?? ""], sub?.end_date ?? "");
            }),
            .. master.story_event_group.data.Select(row =>
            {
                var tale = master.story_event.data.Find(tale => tale.story_event_group_id == row.story_event_group_id);
                return new Episode(StoryType.Event, tale?.story_event_part_id ?? 0, tale?.story_event_chapter_id ?? 0, row.story_event_group_id, row.story_event_episode_id,
                    [row.story_event_story_master_normal_id, row.story_event_story_master_hard_id, row.story_event_story_master_vortan_id,
                        row.story_event_story_master_despair_id],
                    [row.begin_date, tale?.hard_begin_date ?? "", tale?.vortan_begin_date ?? "", tale?.despair_begin_date ?? ""], row.end_date);
            }),
        ];
        foreach (var episode in All)
            for (var difficulty = 0; difficulty < episode.Stages.Length; difficulty++)
                if (episode.Stages[difficulty] > 0) stages.TryAdd(episode.Stages[difficulty], (episode, difficulty));
    }

    public IReadOnlyList<Episode> All { get; }

    public (Episode Episode, int Difficulty)? Find(int stage) => stages.TryGetValue(stage, out var place) ? place : null;

    public static StoryInfo Describe(Episode episode, byte unlockStatus) => new((short)episode.Type, episode.Part, episode.Chapter, episode.Group, episode.Number,
        episode.Stages[0], episode.Stages[1], episode.Stages[2], episode.Stages[3], unlockStatus);
}
