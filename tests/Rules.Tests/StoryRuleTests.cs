/*
 * Checks the rules for stages and events: how often a stage may be skipped, what opens an event,
 * when an episode's limit is reached, and which picture it shows. Each test first adds the table
 * rows it needs and then calls Ask, which builds a StoryFunction from those tables and from a
 * Player with fixed answers. Episode rows are then made by StoryListEpisodeDataHelper on top of
 * it.
 */
using Vortan.Api;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Period = Vortan.Rules.Period;

namespace Vortan.Tests.Rules;

public sealed class StoryRuleTests
{
    private const int Stage = 10010101,
        Kite = 104;

    /// <summary>
    /// The test framework creates a new instance for each case, so rows added by one never reach
    /// another.
    /// </summary>
    private readonly OriginalMasterData master = new();

    public StoryRuleTests() => master.story_main.data.Add(new() { story_master_normal_id = Stage });

    /// <summary>Neither a slip of the finger nor a forged number spends more than allowed at once, nor more victories than are left today.</summary>
    [Theory]
    [InlineData(3, 0, 0, 3)]
    [InlineData(3, 5, 3, 2)]
    [InlineData(12, 0, 0, 1)]
    public void ShortcutsEndAtTheirLimits(int cost, int limitToday, int clearsToday, int most)
    {
        // The setting limits the stamina spent at once: at a cost of 3, three runs make 9 and a
        // fourth would pass 10. A cost of 12 still allows one run. A daily limit of 0 means none,
        // while 5 with 3 used leaves 2.
        master.common_setting.data.Add(new("skip_count") { value = "10" });
        master.story_master.data.Add(
            new(Stage)
            {
                consumption_stamina = (short)cost,
                clear_count_max_day = (short)limitToday,
                skip_ticket_use_enable = 1,
            }
        );
        var stories = Ask(new(true, clearsToday, clearsToday));
        var number = stories.GetNumber(Stage)!;
        Assert.Equal(StoryFunction.SkipType.Possible, stories.GetSkipType(number, most));
        Assert.Equal(StoryFunction.SkipType.TooMany, stories.GetSkipType(number, most + 1));
    }

    /// <summary>
    /// For a fighter the second value is the amount needed, for an item the second is its number
    /// and the third the amount. Reaching the amount exactly is enough. For a story only the
    /// clearing counts, so 99 held doesn't help.
    /// </summary>
    [Theory]
    [InlineData(EventOpening.Fighter, 7, 30, 0, 30, false, true)]
    [InlineData(EventOpening.Fighter, 7, 30, 0, 29, true, false)]
    [InlineData(EventOpening.Item, (int)ItemCategory.Type.EXCHANGE, 7, 5, 5, false, true)]
    [InlineData(EventOpening.Story, Stage, -1, -1, 0, true, true)]
    [InlineData(EventOpening.Story, Stage, -1, -1, 99, false, false)]
    public void AnEventOpensToWhomItIsFor(EventOpening kind, int first, int second, int third, int held, bool isCleared, bool isOpen)
    {
        master.story_event_open_trigger.data.Add(
            new(Kite)
            {
                condition_id = (short)kind,
                condition_param1 = first,
                condition_param2 = second,
                condition_param3 = third,
            }
        );
        Assert.Equal(
            isOpen,
            Ask(new(isCleared, 0, 0)).GetEventUnlockStatus(Kite, (_, id) => id == 7 ? held : 0) == TypeInfoUnlockStatus.Unlocked
        );
    }

    /// <summary>An episode tells its own limits, and is also closed by those of its event.</summary>
    [Theory]
    [InlineData(3, -1, 2, false)]
    [InlineData(3, -1, 3, true)]
    [InlineData(3, 2, 2, true)]
    [InlineData(-1, -1, 9, false)]
    public void AnEpisodeEndsWithItsLimitOrThatOfItsEvent(int ownLimit, int eventLimit, int clears, bool isOver)
    {
        // The constructor entered the stage as part of the main story; it has to go so that it is
        // found only as an episode of the event.
        master.story_main.data.Clear();
        master.story_master.data.Add(
            new(Stage)
            {
                story_unlock_id = -1,
                clear_count_max_day = (short)ownLimit,
                clear_count_max_total = -1,
            }
        );
        master.story_event.data.Add(
            new()
            {
                story_event_id = Kite,
                story_event_group_id = Kite,
                clear_count_max_day = (short)eventLimit,
                clear_count_max_total = -1,
            }
        );
        // This row ties the stage to the event; without it the event's limit could not reach the
        // episode.
        master.story_event_group.data.Add(
            new()
            {
                story_event_group_id = Kite,
                story_event_episode_id = 1,
                story_event_story_master_normal_id = Stage,
                story_event_episode_creative = "-1",
            }
        );
        var stories = Ask(new(true, clears, clears));
        var row = new StoryListEpisodeDataHelper(stories).CreateEpisodeItemData(stories.GetNumber(Stage)!, []);
        // With an own limit of 3 and 2 for the event, two clears close the episode, yet the row
        // still tells 3. A limit of -1 never closes it.
        Assert.Equal((isOver, ownLimit), (row.isLimitOver, row.usageLimit.limitTodayMax));
    }

    /// <summary>One of two stages opens it, but the tables name none.</summary>
    [Fact]
    public void AStageThatNothingOpensHasNoneBefore()
    {
        master.story_master.data.Add(
            new(Stage)
            {
                story_unlock_id = 4,
                story_unlock_param1 = -1,
                story_unlock_param2 = -1,
            }
        );
        // The -1 in both parameters must not be taken for the number of a stage.
        Assert.Null(Ask(new(false, 0, 0)).StageBefore(Stage));
    }

    /// <summary>
    /// Both "-1" and "1" stand for no picture, so the row gets an empty text and not the number.
    /// </summary>
    [Theory]
    [InlineData("-1", "")]
    [InlineData("1", "")]
    [InlineData("postcard", "postcard")]
    public void TablesNameThePictureOfAnEpisode(string creative, string picture)
    {
        master.story_main.data.Clear();
        master.story_master.data.Add(new(Stage));
        master.story_event_group.data.Add(
            new()
            {
                story_event_group_id = Kite,
                story_event_episode_id = 1,
                story_event_story_master_normal_id = Stage,
                story_event_episode_creative = creative,
            }
        );
        var stories = Ask(new(true, 1, 1));
        Assert.Equal(picture, new StoryListEpisodeDataHelper(stories).CreateEpisodeItemData(stories.GetNumber(Stage)!, []).picture);
    }

    /// <summary>
    /// Call this only after the rows are in place, as the tables are gathered here.
    /// </summary>
    private StoryFunction Ask(StageStatus status) => new(StoryTables.Of(master), new Player(status), now: 0);

    /// <summary>
    /// Answers for the one stage and the one event of these tests. The event is listed as unlocked
    /// and each mode as open, so that a refusal comes from the rule under test.
    /// </summary>
    private sealed class Player(StageStatus status) : IStoryFacts
    {
        public IEnumerable<StoryFighter> Fighters => [];

        public StageStatus? StatusOf(int stage) => stage == Stage ? status : null;

        public IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type) =>
            type == StoryType.Event ? [new((short)type, Kite, 0, Kite, 1, Stage, -1, -1, -1, (byte)TypeInfoUnlockStatus.Unlocked)] : [];

        public bool IsModeOpen(int gameMode) => true;

        public Period? KeyOf(int item) => null;
    }
}
