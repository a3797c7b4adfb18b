/*
 * Checks that the story stages a client can work out from the server's answers are the very stages
 * the server lets it start. Each test opens its own harbour, plays battles as pairs of start and
 * result, and numbers its requests with a local nonce. The main test then feeds a snapshot of the
 * server's answers, held in Told, to the client's list logic and compares both sides with the
 * expected stages.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using static Vortan.Tests.SmallWorld;
using Period = Vortan.Rules.Period;

namespace Vortan.Tests;

/// <summary>A client that knows only what it was told offers exactly the stages that the server accepts.</summary>
public sealed class StoryOfferTests
{
    /// <summary>
    /// Columns are the moment's name, the days to let pass, the stages cleared in order, and the
    /// stages then open. Three clears of Stage close it for that day while NextStage stays open;
    /// one day later Stage is back and ComingStage has opened too.
    /// </summary>
    public static TheoryData<string, int, int[], int[]> Cases =>
        new()
        {
            { "at the beginning", 0, [], [Stage] },
            { "one stage opens the next", 0, [Stage], [Stage, NextStage] },
            { "a condition is met", 0, [Stage, NextStage], [Stage, NextStage, TestedStage] },
            { "a limit is used up", 0, [Stage, Stage, Stage], [NextStage] },
            { "a new day", 1, [Stage, Stage, Stage], [Stage, NextStage, ComingStage] },
        };

    [Theory, MemberData(nameof(Cases))]
    public async Task TheServerAcceptsWhatTheListOffers(string moment, int daysLater, int[] cleared, int[] open)
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        using var client = harbour.Create();
        var nonce = 1;
        PlayStoryBattleResponse Play(int stage) =>
            client.Ask(new PlayStoryBattleRequest(0, stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, nonce++));
        foreach (var stage in cleared)
            client.Ask(new GetResultStoryBattleRequest(0, 1, 0, Play(stage).SessionInfo, 0, nonce++));
        // Long enough to have stamina for all that follows.
        harbour.Clock.Now += TimeSpan.FromDays(daysLater) + TimeSpan.FromHours(1);

        var stories = new StoryFunction(
            StoryTables.Of(harbour.Content.Master),
            new Told(client),
            harbour.Clock.Now.ToUnixTimeMilliseconds()
        );
        var rows = new StoryListDataHelper(stories).CreateEpisodeDataList(
            new stStoryListInfo(StoryType.Main, DifficultyType.NORMAL, 1, default)
        );
        var offered = rows.Where(static row => row is { number: not null, isLock: false, isLimitOver: false })
            .Select(static row => row.storyMasterId)
            .Order();
        // Both sides carry the moment so that a failure names its case. The stages are compared as
        // joined text in ascending order, so open has to be written in that order.
        Assert.Equal((moment, string.Join(' ', open)), (moment, string.Join(' ', offered)));

        int[] all = [Stage, NextStage, TestedStage, ComingStage];
        // Asking really starts each accepted battle, so this has to follow the offer, which is
        // drawn from answers fetched before it.
        Assert.Equal(open, all.Where(stage => Play(stage).ResultStatus == 0));
    }

    /// <summary>
    /// With battle_type 0 all four rounds start; with 1 the fourth is refused, because three clears
    /// use up the day's limit.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    public async Task ScenesCanBeWatchedAgainBeyondTheLimit(short battleType, int refusals)
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        Column.Set(harbour.Content.Master.story_master.GetData(Stage)!, "battle_type", battleType);
        using var client = harbour.Create();
        var nonce = 1;
        var answers = new List<short>();
        for (var i = 0; i < 4; i++)
        {
            var start = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, nonce++));
            answers.Add(start.ResultStatus);
            if (start.ResultStatus == 0)
                client.Ask(new GetResultStoryBattleRequest(0, 1, 0, start.SessionInfo, 0, nonce++));
        }
        Assert.Equal(refusals, answers.Count(static status => status != 0));
    }

    /// <summary>
    /// Fetches both lists once, on construction, so it has to be created after the battles and the
    /// clock change that it should reflect.
    /// </summary>
    private sealed class Told(Client client) : IStoryFacts
    {
        private readonly List<StoryModeStatus> records = client.Ask(new GetStoryModeStatusRequest(0, 1)).StoryModeStatusList;
        private readonly List<StoryInfo> infos = client.Ask(new GetStoryInfoRequest(0, (byte)StoryType.Main, 1)).StoryInfoList;

        public StageStatus? StatusOf(int stage) =>
            records.Find(record => record.StoryMasterId == stage) is { } record
                ? new(record.CurrentStoryProgressStatus == 2, record.ClearCountDay, record.ClearCountTotal)
                : null;

        public IReadOnlyList<StoryInfo> StoryInfosOf(StoryType type) => type == StoryType.Main ? infos : [];

        public bool IsModeOpen(int gameMode) => true;

        public Period? KeyOf(int item) => null;

        public IEnumerable<StoryFighter> Fighters => [];
    }
}
