/*
 * Builds a main story of 500 episodes, in which each stage names the one before as its unlock
 * condition, and times opening its episode list. Story makes the rows, StoryTables indexes them,
 * and Facts answers the questions StoryFunction asks about the player. Run opens the list a few
 * times untimed and then prints the mean time beside the length of one frame.
 */
using System.Diagnostics;
using Vortan.Api;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Bench;

/// <summary>A long main story: its list has to be there within one frame.</summary>
public static class StoriesBench
{
    /// <summary>
    /// 500 episodes at ten per chapter make 50 chapters.
    /// </summary>
    private const int Episodes = 500,
        PerChapter = 10;
    /// <summary>
    /// About 16.67 ms. The divisor has to be a double, as whole numbers would give 16.
    /// </summary>
    private const double Frame = 1000 / 60.0;

    public static void Run(bool quick)
    {
        // The first figure covers making the rows as well as indexing them.
        var clock = Stopwatch.StartNew();
        var master = Story();
        var tables = StoryTables.Of(master);
        Console.WriteLine($"stories.episodes{Episodes}.index {clock.Elapsed.TotalMilliseconds:0.000} ms");
        var facts = new Facts(tables);
        // A fixed moment between the begin and end dates that Story writes, so the result doesn't
        // depend on the day of the run. The invariant culture keeps the parsing independent of the
        // machine's settings.
        var now = DateTimeOffset.Parse("2026-06-01T00:00:00Z", System.Globalization.CultureInfo.InvariantCulture).ToUnixTimeMilliseconds();
        var (rounds, count) = (quick ? 5 : 50, 0);
        // Three openings warm the code up. The count they return goes into the printed name, so
        // the line shows how many episodes the list really had.
        for (var i = 0; i < 3; i++)
            count = Open();
        clock.Restart();
        for (var i = 0; i < rounds; i++)
            Open();
        var time = clock.Elapsed.TotalMilliseconds / rounds;
        // A ratio above 1 means that the list doesn't open within one frame.
        Measure.Line($"stories.episodes{count}.open", time, "ms", Frame);

        // Makes a new function and helper each time, so nothing they hold carries over to the next
        // opening. Only the tables and facts are shared.
        int Open() =>
            new StoryListDataHelper(new StoryFunction(tables, facts, now))
                .CreateEpisodeDataList(new stStoryListInfo(StoryType.Main, DifficultyType.NORMAL, 1, default))
                .Count;
    }

    private static OriginalMasterData Story()
    {
        const int none = -1;
        var master = new OriginalMasterData();
        for (var i = 0; i < Episodes; i++)
        {
            // This one number ties the three rows of an episode together: story_main points to
            // story_master, and that to story_challenge_master.
            var stage = 10_000_000 + i;
            // Chapters and episodes count from 1: i = 23 becomes chapter 3, episode 4.
            master.story_main.data.Add(
                new()
                {
                    id = i + 1,
                    story_part_id = 1,
                    story_chapter_id = (short)(i / PerChapter + 1),
                    story_episode_id = (short)(i % PerChapter + 1),
                    begin_date = "2026/01/01 00:00:00",
                    hard_begin_date = "2026/01/01 00:00:00",
                    vortan_begin_date = "2026/01/01 00:00:00",
                    despair_begin_date = "2026/01/01 00:00:00",
                    end_date = "2099/01/01 00:00:00",
                    story_master_normal_id = stage,
                    story_master_hard_id = none,
                    story_master_vortan_id = none,
                    story_master_despair_id = none,
                }
            );
            // The first stage has no condition. Each later one names its predecessor, so the stage
            // for i = 1 asks for 10,000,000.
            master.story_master.data.Add(
                new()
                {
                    story_master_id = stage,
                    battle_type = 1,
                    story_challenge_master_id = stage,
                    story_unlock_param1 = i == 0 ? none : stage - 1,
                    story_unlock_param2 = none,
                    story_playable1_id = 5,
                    story_playable2_id = 5,
                    story_item_drop_table_win_id = none,
                    enemy_story_party_id = none,
                    clear_count_max_day = none,
                    clear_count_max_total = none,
                }
            );
            master.story_challenge_master.data.Add(
                new()
                {
                    challenge_master_id = stage,
                    challenge2_id = 1,
                    challenge3_id = none,
                    challenge4_id = none,
                    challenge5_id = none,
                    challenge6_id = none,
                    challenge7_id = none,
                }
            );
        }
        return master;
    }

    /// <summary>A player who has cleared everything.</summary>
    private sealed class Facts(StoryTables tables) : IStoryFacts
    {
        /// <summary>
        /// Described once on construction, which happens before the clock is restarted, so this
        /// work is not in the opening time.
        /// </summary>
        private readonly StoryInfo[] infos =
        [
            .. tables.Episodes.Select(static episode => StoryFunction.Describe(episode, [.. episode.Stages])),
        ];

        public IEnumerable<StoryFighter> Fighters => [];

        public StageStatus? StatusOf(int stage) => new(true, 0, 1, "0000011");

        /// <summary>
        /// Only the main story has entries; other types get an empty list.
        /// </summary>
        public IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type) => type == StoryType.Main ? infos : [];

        public bool IsModeOpen(int gameMode) => true;

        public Vortan.Rules.Period? KeyOf(int item) => null;
    }
}
