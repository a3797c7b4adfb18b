/*
 * Checks how story lists, episode rows and reward pictures turn rules and master data into what
 * the player sees. Two tests put widgets on a Stage and step it frame by frame; the others call
 * rule classes directly and compare plain values. The last one builds the story functions on the
 * private Newcomer below, whose event list has to be filled from those same functions before the
 * list helper runs.
 */
using Vortan.Api;
using Vortan.Content;
using Vortan.Engine.UI;
using Vortan.Game.Stories;
using Vortan.Game.Widgets;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Vortan.Tests.Player;
using Period = Vortan.Rules.Period;

namespace Vortan.Tests;

public sealed class StoryRowTests
{
    [Fact]
    public void SeveralRewardsTurnEveryThreeSeconds()
    {
        using var stage = new Stage();
        var shown = new List<int>();
        var turn = stage.Ui.Node("turn", 10, 10).Add(new PictureTurn());
        stage.Show(turn);
        // Each callback notes its number when its turn comes. 9 * 60 frames are nine seconds at 60
        // a second, so turns fall at 0, 3, 6 and 9, and the fourth is the first reward again.
        turn.Setup([.. Enumerable.Range(1, 3).Select(i => (Action)(() => shown.Add(i)))]);
        stage.Frames(9 * 60);
        Assert.Equal([1, 2, 3, 1], shown);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, .45f)]
    public void TheBossOfAUsedUpEpisodeIsPale(bool isLimitOver, float alpha)
    {
        using var stage = new Stage();
        var rows = stage.Ui.Rows<StoryListEpisode>(static (episode, row) => row.Show(episode));
        stage.Show(rows);
        rows.Show([new() { isLimitOver = isLimitOver, opponentId = 1 }]);
        stage.Frames(10);
        var row = rows.Owner.AllInChildren<RowCell>().First();
        Assert.Equal(alpha, row.portrait.Get<CanvasGroup>()!.Alpha);
    }

    [Theory]
    [InlineData(-1, false)]
    [InlineData((int)ItemCategory.Type.STONE, true)]
    public void AllTasksTogetherHaveALineAlsoWithoutAPrize(int prize, bool hasReward)
    {
        using var world = new PlayerWorld();
        var row = new story_challenge_master.Data(1) { challenge_complete_item_category_id = (short)prize };
        var lines = TaskLine.Of(new StoryFunction.ChallengeProgress(row, "")).ToArray();
        Assert.Equal(hasReward, lines[^1].Reward != null);
        // Ids below 0 are empty places and get no line; the one added is the line for all tasks
        // together, which comes last.
        Assert.Equal(row.challenges_id.Count(static id => id >= 0) + 1, lines.Length);
    }

    /// <summary>Plays of today and in total: the limit and what is used of it, 0 for no limit.</summary>
    [Theory]
    [InlineData("3 1 0 0", "5 4 0 0", "5 4 0 0")]
    [InlineData("3 1 2 2", "5 4 0 0", "2 2 2 2")]
    [InlineData("0 0 5 0", "5 4 0 0", "0 0 5 0")]
    [InlineData("2 0 10 0", "3 1 5 4", "5 4 5 4")]
    public void AnEpisodeShowsAtMostWhatItsEventHasLeft(string own, string ofEvent, string shown)
    {
        // In the second row the event has 1 play left today, but the episode's own total of 2 is
        // used up, so 2 of 2 fills both pairs. In the third, 0 0 for today stays although the
        // event has a limit there.
        Assert.Equal(Limit(shown), Limit(own).Within(Limit(ofEvent)));

        static UsageLimit Limit(string words)
        {
            int[] numbers = [.. words.Split(' ').Select(int.Parse)];
            return new(numbers[0], numbers[1], numbers[2], numbers[3]);
        }
    }

    [Theory]
    [InlineData(false, 0, true)]
    [InlineData(true, 1, true)]
    [InlineData(true, 0, false)]
    public void OnlyTheEventWithTheNumberOfABeatenGiantLeavesTheList(bool isEventsNumber, long health, bool isListed)
    {
        var master = new ContentPack().Master;
        var now = new DateTimeOffset(2026, 12, 29, 12, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        var newcomer = new Newcomer();
        var stories = new StoryFunction(StoryTables.Of(master), newcomer, now);
        // The functions take their facts from newcomer, and newcomer gets its events from the
        // functions. So it is filled after both exist; without this the search for a giant below
        // would find no open event.
        newcomer.Events = stories.GetOpenStoryInfos(StoryType.Event, static (_, _) => 0);
        var giant = master.story_master.data.First(stage =>
            stage.special_battle_type == (int)StoryFunction.SpecialBattleType.DopRaid
            && newcomer.Events.Any(info => info.StoryMasterNormalId == stage.story_master_id)
        );
        var group = stories.GetNumber(giant.story_master_id)!.partId;

        // Health 0 removes the row when the boss carries the event's id; with the stage's id the
        // same health leaves it listed.
        var rows = new StoryListDataHelper(stories).CreatePartDataList(
            StoryType.Event,
            DifficultyType.NORMAL,
            EventCategory.Special,
            new RaidBoss(isEventsNumber ? stories.GetEventStoryData(group)!.story_event_id : giant.story_master_id, health, 10)
        );

        Assert.Equal(isListed, rows.Exists(row => row.number.partId == group));
    }

    private sealed class Newcomer : IStoryFacts
    {
        public IReadOnlyList<StoryInfo> Events { get; set; } = [];
        public IEnumerable<StoryFighter> Fighters => [];

        public StageStatus? StatusOf(int stage) => null;

        public IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type) => type == StoryType.Event ? Events : [];

        public bool IsModeOpen(int gameMode) => true;

        public Period? KeyOf(int item) => null;
    }
}
