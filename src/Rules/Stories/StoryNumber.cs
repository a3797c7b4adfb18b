/*
 * Identifies a stage by story type, part, chapter, episode and difficulty, held together in the
 * nested class Number. The Create methods all end in its one constructor; those that take a table
 * row read the ids from it, while the caller supplies the difficulty. Number is a class without
 * value equality, so two instances for the same stage are matched with Equal, not with ==.
 */
using System.Globalization;
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

public sealed partial class StoryFunction
{
    /// <summary>The place of a stage, as players and commands speak of it.</summary>
    /// <param name="partId">The part of a main story, or the group of another one.</param>
    /// <param name="chapterId">0 outside the main story.</param>
    public sealed class Number(StoryType storyType, int partId, int chapterId, int episodeId, DifficultyType difficulty)
    {
        /// <summary>
        /// Built once from the constructor's arguments, for example Main_1_2_3_NORMAL; writing to
        /// the fields later does not change it.
        /// </summary>
        public string name = string.Create(CultureInfo.InvariantCulture, $"{storyType}_{partId}_{chapterId}_{episodeId}_{difficulty}");
        public StoryType storyType = storyType;
        public int partId = partId,
            chapterId = chapterId,
            episodeId = episodeId;
        public DifficultyType difficulty = difficulty;

        public static Number Create(StoryType storyType, int partId, int chapterId, int episodeId, DifficultyType difficulty) =>
            new(storyType, partId, chapterId, episodeId, difficulty);

        public static Number CreateMain(int partId, int chapterId, int episodeId, DifficultyType difficulty) =>
            new(StoryType.Main, partId, chapterId, episodeId, difficulty);

        public static Number CreateMain(story_main.Data row, DifficultyType difficulty) =>
            CreateMain(row.story_part_id, row.story_chapter_id, row.story_episode_id, difficulty);

        public static Number CreateEvent(int groupId, int episodeId, DifficultyType difficulty) =>
            new(StoryType.Event, groupId, 0, episodeId, difficulty);

        public static Number CreateEvent(story_event_group.Data row, DifficultyType difficulty) =>
            CreateEvent(row.story_event_group_id, row.story_event_episode_id, difficulty);

        /// <summary>Whether both name the same stage.</summary>
        public static bool Equal(Number a, Number b) => a.Place == b.Place && a.difficulty == b.difficulty;

        /// <summary>
        /// Reads the current fields and leaves the difficulty out, so one episode has the same
        /// Place at each difficulty.
        /// </summary>
        internal (StoryType, int, int, int) Place => (storyType, partId, chapterId, episodeId);
    }
}
