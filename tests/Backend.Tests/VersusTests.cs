/*
 * Tests how the server judges what clients claim about battles between players, in ranked, casual
 * and cup play. For a ranked or casual battle between two people, Open and Meet come first in
 * either order, then Begin, a move of the clock and Report; against a resident there is no Meet.
 * The server may refuse a claim, score it, or revise it later when the opponent's claim
 * contradicts it. Tests therefore look at the answer to a report and also at what later requests
 * say about points, streaks and history. The cup has requests of its own, which its test wraps in
 * local functions.
 */
using System.Text;
using Vortan.Api;
using Vortan.Content.News;
using Vortan.Rules.Master;
using static Vortan.Tests.SmallWorld;

namespace Vortan.Tests;

/// <summary>What players claim about their battles, and what the server makes of it.</summary>
public sealed class VersusTests
{
    /// <summary>
    /// The first five are results of a battle, sent in a report and read back from the history.
    /// Casual and Rating are the battle types given to Open.
    /// </summary>
    private const int Lose = 0,
        Win = 1,
        Draw = 2,
        Unjust = 3,
        Surrendered = 4,
        Casual = 9,
        Rating = 10;
    private const long Resident = -10;

    /// <summary>
    /// Shared by the tests of this class and raised atomically, so that each request gets a number
    /// of its own, from 1,000,001 on.
    /// </summary>
    private static long nonce = 1_000_000;

    private static long Nonce() => Interlocked.Increment(ref nonce);

    private static List<CharacterInfoMinimum> Team(params short[] ids) => [.. ids.Select(id => new CharacterInfoMinimum(id, 0, 1, 0, 0))];

    /// <summary>
    /// Gets a session of the given type without starting a battle: Begin then names the opponent,
    /// and Report closes it.
    /// </summary>
    private static GetRatingBattleInfoResponse Open(Client client, short type = Rating) =>
        client.Ask(new GetRatingBattleInfoRequest(0, 0, type, 1));

    /// <summary>
    /// The enemy's team is looked up through TeamOf because the server checks it: a resident who is
    /// sent with fewer than three fighters is refused.
    /// </summary>
    private static PlayRatingBattleResponse Begin(Client client, SessionInfo session, long enemy, long seed = 5, short own = 9000) =>
        client.Ask(new PlayRatingBattleRequest(0, session, enemy, "Somebody", 1, seed, 0, Team(own), TeamOf(client, enemy), Nonce()));

    /// <summary>Residents come with their own three; people bring one fighter here.</summary>
    private static List<CharacterInfoMinimum> TeamOf(Client client, long enemy) =>
        enemy < 0
            ? Team([
                .. client
                    .Ask(new GetPlayerBattleStatusRequest(0, enemy, 1, Rating))
                    .BattleCharacterList.Select(member => member.CharacterId)
                    .Take(3),
            ])
            : Team(1);

    /// <param name="beaten">All three of the resident unless told.</param>
    private static GetResultRatingBattleResponse Report(
        Client client,
        SessionInfo session,
        int result,
        int[]? beaten = null,
        byte cheat = 0,
        int shift = 0
    ) =>
        client.Ask(
            new GetResultRatingBattleRequest(
                0,
                (byte)result,
                [.. beaten ?? TeamOf(client, Resident).Select(static member => (int)member.CharacterId)],
                [],
                session,
                0,
                cheat,
                0,
                0,
                0,
                0,
                0,
                0,
                shift,
                0,
                0,
                Nonce()
            )
        );

    /// <summary>
    /// Ask blocks its thread until the answer is there, so each search runs in a task of its own.
    /// Asked one after the other, the first search would be over before the second began, and the
    /// two could not find each other.
    /// </summary>
    private static async Task Meet(params Client[] pair) =>
        await Task.WhenAll(pair.Select(static one => Task.Run(() => one.Ask(new RequestRankMatchRequest(0, 3)))));

    /// <summary>
    /// Adds up the rewards of the STONE category and gives 0 when there are none, which is how a
    /// win without prisms shows.
    /// </summary>
    private static int PrismsOf(GetResultRatingBattleResponse answer) =>
        answer
            .RatingBattleBasicReward.Where(static reward => reward.Item.CategoryId == (short)ItemCategory.Type.STONE)
            .Sum(static reward => reward.Item.ItemCount);

    [Fact]
    public async Task PagesOfARankingLoseAndRepeatNoPlayer()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var places = new List<int>();
        // isNext starts as true so that page 1 is asked for in any case; after that the server's
        // own flag decides whether to go on.
        for (var (page, isNext) = (1, true); isNext; page++)
        {
            var answer = client.Ask(new GetTopRankingRequest(0, page));
            Assert.Equal((page, true), (answer.Page, answer.RankingUserList.Count <= answer.PageSize));
            places.AddRange(answer.RankingUserList.Select(static line => line.Ranking));
            isNext = answer.IsNextPage != 0;
        }
        // A full page holds 30 lines, so more than 30 places prove that at least one page boundary
        // was crossed.
        Assert.True(places.Count > 30);
        // The places have to read 1, 2, 3 and so on. A player lost between two pages would leave a
        // gap, and one who is repeated would show a place twice.
        Assert.Equal(Enumerable.Range(1, places.Count), places);
    }

    [Fact]
    public async Task PointsComeFromFoughtBattlesOnly()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        client.Ask(new RatingTopInfoRequest());
        var session = Open(client).SessionInfo;
        // A session alone is no battle: a win reported before Begin is refused.
        Assert.NotEqual(0, Report(client, session, Win).ResultStatus);
        // Enemy 999 and fighter 77 are refused without spending the session, which the third
        // attempt then uses.
        Assert.NotEqual(0, Begin(client, session, enemy: 999).ResultStatus);
        Assert.NotEqual(0, Begin(client, session, Resident, own: 77).ResultStatus);
        Assert.Equal(0, Begin(client, session, Resident).ResultStatus);
        // Too soon, and with a fighter who wasn't there.
        Assert.NotEqual(0, Report(client, session, Win).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        // A minute is long enough for a win, so this refusal is due to fighter 77 alone.
        Assert.NotEqual(0, Report(client, session, Win, beaten: [77]).ResultStatus);

        // The refused reports left the battle open, so one with the right fighters still counts.
        var won = Report(client, session, Win);
        // Each rank gained brings one first-time reward: a rise from rank 1 to rank 3, for
        // example, brings two.
        Assert.True(
            won is { ResultStatus: 0, BaseResultPoint: 100, AfterRank: >= 2 } && won.FirstRankUpRewardList.Count == won.AfterRank - 1
        );
        Assert.NotEqual(0, Report(client, session, Win).ResultStatus);
        Assert.Equal(
            (won.AfterRate, won.AfterRank),
            (client.Ask(new RatingTopInfoRequest()).Rp, client.Ask(new RatingTopInfoRequest()).Rank)
        );

        var casual = Open(client, Casual).SessionInfo;
        Begin(client, casual, Resident);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        var again = Report(client, casual, Win);
        // The casual win adds no points, and the rating is still the one that the ranked win left.
        Assert.Equal((0, won.AfterRate), (again.TotalGainPoint, client.Ask(new RatingTopInfoRequest()).Rp));
        // The first win of a day is worth more.
        Assert.Equal([50, 0], new[] { won, again }.Select(PrismsOf));
        // The history is sorted from the newest, so the casual battle stands before the ranked
        // one.
        Assert.Equal(
            [Casual, Rating],
            client.Ask(new GetOnlineBattleHistoryRequest()).OnlineBattleHistoryList.Select(battle => (int)battle.BattleType)
        );
    }

    /// <summary>Nobody could fall in this time: the player is told so instead of a draw, and all that the server has noted stays.</summary>
    [Fact]
    public async Task ABattleThatBrokeOffAtOnceIsClosedAndKept()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        client.Ask(new RatingTopInfoRequest());
        var session = Open(client).SessionInfo;
        Begin(client, session, Resident);
        // Eight seconds are too few for a draw in which nobody fell; the same claim is accepted
        // further down after a minute.
        harbour.Clock.Now += TimeSpan.FromSeconds(8);
        // Read before the report, so that the rise below shows that coins were paid although the
        // answer says that the battle is closed.
        var coins = client.Ask(new GetUserItemAndPointRequest()).Quib;
        Assert.Equal((short)Status.BattleClosed, Report(client, session, Draw, beaten: []).ResultStatus);
        Assert.True(client.Ask(new GetUserItemAndPointRequest()).Quib > coins);
        Assert.Equal(Draw, client.Ask(new GetOnlineBattleHistoryRequest()).OnlineBattleHistoryList.Single().BattleResult);

        session = Open(client).SessionInfo;
        Begin(client, session, Resident);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        // The pattern with var matches whatever comes. It gives the answer a name, so that status
        // and points are taken from a single report, since a second one would be refused. A draw
        // brings 20 points.
        Assert.Equal((0, 20), (Report(client, session, Draw, beaten: []) is var drawn ? drawn.ResultStatus : -1, drawn.BaseResultPoint));
    }

    [Fact]
    public async Task TailwindsAddToEverythingThatAFullWinBrings()
    {
        // Adds three buffs of 15,000, one and a half times the base, for points, quib and items in
        // ranked battles.
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            foreach (var effect in new[] { EventBuffs.EffectType.RATING, EventBuffs.EffectType.QUIB, EventBuffs.EffectType.ITEM })
                AddTailwind(master, effect, 15_000, mode: EventBuffs.Ranked);
        });
        using var client = harbour.Create();
        var session = Open(client).SessionInfo;
        Begin(client, session, Resident);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        var won = Report(client, session, Win);
        // Half of the 100 points comes on top as a boost: 100 + 50 = 150.
        Assert.Equal((100, 50, 150), (won.BaseResultPoint, won.BoostBonusPoint, won.TotalGainPoint));
        Assert.Equal((3_000, 4_500), (won.QuibGainInfo.QuibBase, won.QuibGainInfo.QuibExpect));
        // The 50 prisms for the first win of a day become 75, and the client is told separately
        // that 25 of them are the effect of the buff.
        Assert.Equal(
            (75, 25),
            (PrismsOf(won), won.RewardItemBonusInfo.Find(static bonus => bonus.ItemType == (short)ItemCategory.Type.STONE)!.EffectNum)
        );
        // The rating has to hold the boosted total, not the base of 100.
        Assert.Equal(150, client.Ask(new RatingTopInfoRequest()).Rp);
    }

    /// <summary>Two claims of victory make a draw, in any order and with any seed.</summary>
    [Fact]
    public async Task ContradictionsWinNothing()
    {
        await using var harbour = await Harbour.Open();
        using var one = harbour.Create();
        using var other = harbour.Create();
        // Both sessions are opened before the players meet, while other tests open them
        // afterwards; the server has to accept either order.
        var sessions = new[] { one, other }.Select(client => Open(client).SessionInfo).ToArray();
        await Meet(one, other);
        // The seeds 5 and 6 differ, yet both starts have to get the same SharedBattleId. Otherwise
        // the two claims would belong to different battles and could not contradict each other.
        Assert.Equal(
            Begin(one, sessions[0], other.Uid, seed: 5).SharedBattleId.ToString(),
            Begin(other, sessions[1], one.Uid, seed: 6).SharedBattleId.ToString()
        );
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        var first = Report(one, sessions[0], Win, [1]);
        // As long as it stands alone, the first claim is paid in full.
        Assert.Equal(100, first.BaseResultPoint);
        // Sent while the battle still counts as a win. The check of the opponent's history below
        // shows that the message outlives the change to a draw.
        Assert.Equal(0, one.Ask(new SendBattleMessageRequest(0, first.UserOnlineBattleId, 1, 1, Nonce())).ResultStatus);
        Assert.Equal(20, Report(other, sessions[1], Win, [1]).BaseResultPoint);
        // The second claim has brought the first player's 100 points down to the 20 of a draw.
        Assert.Equal(20, one.Ask(new RatingTopInfoRequest()).Rp);
        Assert.Equal(Draw, one.Ask(new GetOnlineBattleHistoryRequest()).OnlineBattleHistoryList.Single().BattleResult);
        // The battle remains counted as played, but no longer as won.
        var record = one.Ask(new GetPlayerStatusRequest());
        Assert.Equal((1, 0), (record.TotalPlayCount, record.TotalWinCount));

        // Words reach the opponent, once.
        var known = other.Ask(new GetOnlineBattleHistoryRequest()).OnlineBattleHistoryList.Single();
        Assert.Equal((1, 1), (known.BattleMessageId, known.PraiseCategoryId));
        // The reply uses the id from the replying player's own history, not the one in the first
        // player's answer.
        var battle = known.UserOnlineBattleId;
        Assert.Equal(0, other.Ask(new SendBattleMessageRequest(0, battle, 1, 1, Nonce())).ResultStatus);
        Assert.NotEqual(0, other.Ask(new SendBattleMessageRequest(0, battle, 1, 1, Nonce())).ResultStatus);
        // The flag announces a message that has not been fetched yet; fetching the list clears it.
        Assert.Equal(1, one.Ask(new RatingTopInfoRequest()).BattleMessageFlag);
        Assert.Equal(1, one.Ask(new GetBattleMessageRequest(0, 1)).BattleMessageList.Single().PraiseCategoryId);
        Assert.Equal(0, one.Ask(new RatingTopInfoRequest()).BattleMessageFlag);
        // Five minutes after it was fetched, the message is no longer sent again.
        harbour.Clock.Now += TimeSpan.FromMinutes(5);
        Assert.Empty(one.Ask(new GetBattleMessageRequest(0, 1)).BattleMessageList);
    }

    /// <summary>The loser names another kind of battle: what was at stake for the winner decides.</summary>
    [Fact]
    public async Task AContradictionTakesBackWhatTheVictoryBrought()
    {
        await using var harbour = await Harbour.Open();
        using var honest = harbour.Create();
        using var cheat = harbour.Create();
        await Meet(honest, cheat);
        var (ranked, casual) = (Open(honest).SessionInfo, Open(cheat, Casual).SessionInfo);
        Begin(honest, ranked, cheat.Uid);
        Begin(cheat, casual, honest.Uid);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        Report(honest, ranked, Win, [1]);
        Report(cheat, casual, Win, [1]);
        // The 20 points show that the win was turned into a ranked draw, and the streak is gone
        // with it. Open is called here just to read StreakNum.
        Assert.Equal((20, 0), (honest.Ask(new RatingTopInfoRequest()).Rp, Open(honest).StreakNum));
    }

    /// <summary>The points of that day may have gone into another season since.</summary>
    [Fact]
    public async Task AContradictionDaysLaterTakesNothing()
    {
        await using var harbour = await Harbour.Open();
        using var honest = harbour.Create();
        using var cheat = harbour.Create();
        await Meet(honest, cheat);
        var (own, theirs) = (Open(honest).SessionInfo, Open(cheat).SessionInfo);
        Begin(honest, own, cheat.Uid);
        Begin(cheat, theirs, honest.Uid);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        Report(honest, own, Win, [1]);
        // These two days between the claims are what sets this case apart from a contradiction
        // that is settled at once.
        harbour.Clock.Now += TimeSpan.FromDays(2);
        // The late claim earns nothing for its sender, and the 100 points of the earlier win stay
        // untouched.
        Assert.Equal(0, Report(cheat, theirs, Win, [1]).BaseResultPoint);
        Assert.Equal(100, honest.Ask(new RatingTopInfoRequest()).Rp);
    }

    /// <summary>Wins over a player who only searched, or over a second account that always loses.</summary>
    [Theory, InlineData(false, Draw), InlineData(true, Win)]
    public async Task ArrangedWinsCountThreeTimesADay(bool hasBegun, int last)
    {
        await using var harbour = await Harbour.Open();
        using var one = harbour.Create();
        using var other = harbour.Create();
        // Only the winner reports here; the other player stays silent, whether or not that player
        // has begun the battle.
        async Task<int> Fight()
        {
            // One meeting allows one battle, so each fight needs a new one.
            await Meet(one, other);
            var (own, theirs) = (Open(one).SessionInfo, Open(other).SessionInfo);
            Begin(one, own, other.Uid);
            if (hasBegun)
                Begin(other, theirs, one.Uid);
            harbour.Clock.Now += TimeSpan.FromMinutes(1);
            return Report(one, own, Win, [1]).BaseResultPoint;
        }
        var points = new List<int>();
        while (points.Count < 4)
            points.Add(await Fight());
        // The fourth win over the same opponent on one day is paid like a draw, with 20 points
        // instead of 100.
        Assert.Equal([100, 100, 100, 20], points);
        // The points are the same in both cases, but the history is not: the fourth battle is
        // shown as a draw if the opponent never began it, and as a win if both did.
        Assert.Equal(last, one.Ask(new GetOnlineBattleHistoryRequest()).OnlineBattleHistoryList[0].BattleResult);
        // The limit is counted by day, so the next win is paid in full again.
        harbour.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(100, await Fight());
    }

    /// <summary>The computer plays on for the one who left. From rank 10 on, defeats cost points.</summary>
    [Theory]
    [InlineData(Lose, Unjust, true, 0, Draw)]
    [InlineData(Lose, Unjust, false, 0, Draw)]
    [InlineData(Lose, Win, true, -60, Lose)]
    [InlineData(Lose, Win, true, 0, Lose, 1)]
    [InlineData(Surrendered, Unjust, true, 0, Draw)]
    [InlineData(Surrendered, Unjust, false, 0, Draw)]
    public async Task LosingAfterTheOpponentLeftCostsNothing(
        int result,
        int theirResult,
        bool isTheirsFirst,
        int points,
        int shown,
        int theirShift = 0
    )
    {
        await using var harbour = await Harbour.Open();
        using var one = harbour.Create();
        using var other = harbour.Create();
        // The player first climbs to rank 10 by beating a resident again and again. At a lower
        // rank a defeat would cost nothing anyway, and the rows could not be told apart. The wins
        // also build the streak that is checked at the end.
        SessionInfo session;
        do
        {
            session = Open(one).SessionInfo;
            Begin(one, session, Resident);
            harbour.Clock.Now += TimeSpan.FromMinutes(1);
        } while (Report(one, session, Win).AfterRank < 10);

        await Meet(one, other);
        session = Open(one).SessionInfo;
        var theirs = Open(other).SessionInfo;
        Begin(one, session, other.Uid);
        Begin(other, theirs, one.Uid);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        // Rows with five values leave theirShift at 0. With a shift of 0 here against the 1 sent
        // below, the defeat costs 60 points; with 1 on both sides it costs none.
        if (isTheirsFirst)
            Report(other, theirs, theirResult, [], shift: theirShift);
        // Holds what the server answered at this moment. When the opponent reports later, that
        // can't change this answer any more, so the points have to be 0 before the server has
        // heard the other side.
        var lost = Report(one, session, result, [], shift: 1);
        if (!isTheirsFirst)
            Report(other, theirs, theirResult, []);
        // In these rows the streak is kept exactly when no points are lost, so one value covers
        // both expectations.
        Assert.Equal((points, points == 0), (lost.BaseResultPoint, lost.StreakNum > 0));
        // If the opponent left, the defeat of the one who stayed is shown as a draw, while the
        // opponent's entry keeps the result that was reported.
        Assert.Equal(
            [shown, theirResult],
            new[] { one, other }.Select(static client =>
                (int)client.Ask(new GetOnlineBattleHistoryRequest()).OnlineBattleHistoryList[0].BattleResult
            )
        );
    }

    /// <summary>A battle that ends because of cheating or silence counts for neither player, in any order of reports.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public async Task AnAbortedBattleCountsForNeitherSide(bool isHonestFirst)
    {
        await using var harbour = await Harbour.Open();
        using var honest = harbour.Create();
        using var cheat = harbour.Create();
        // Three rounds, because leaving three opponents in a row brings a break; the check after
        // the loop shows that aborted battles don't add up to one.
        for (var battle = 1; battle <= 3; battle++)
        {
            await Meet(honest, cheat);
            var (own, theirs) = (Open(honest).SessionInfo, Open(cheat).SessionInfo);
            Begin(honest, own, cheat.Uid);
            Begin(cheat, theirs, honest.Uid);
            harbour.Clock.Now += TimeSpan.FromMinutes(1);
            // The honest player's report carries the cheat mark together with a surrender, while
            // the other player claims an ordinary win.
            if (isHonestFirst)
                Report(honest, own, Surrendered, [], cheat: 1);
            Report(cheat, theirs, Win, [1]);
            if (!isHonestFirst)
                Report(honest, own, Surrendered, [], cheat: 1);
            // Each battle gives both players the 20 points of a draw, so both stand at 20, 40 and
            // 60 after the three rounds.
            Assert.Equal((20 * battle, 20 * battle), (honest.Ask(new RatingTopInfoRequest()).Rp, cheat.Ask(new RatingTopInfoRequest()).Rp));
        }
        // A value of -1 means that no break has been imposed.
        Assert.Equal(-1, honest.Ask(new RatingTopInfoRequest()).UnplayableTimeExpireAt);
    }

    /// <summary>One meeting allows one battle, which takes its time; a resident does not come alone.</summary>
    [Fact]
    public async Task NoVictoryWithoutABattle()
    {
        await using var harbour = await Harbour.Open();
        using var one = harbour.Create();
        using var other = harbour.Create();
        await Meet(one, other);
        var session = Open(one).SessionInfo;
        Begin(one, session, other.Uid);
        // No time has passed since the start, so the claimed win brings no points.
        Assert.Equal(0, Report(one, session, Win, [1]).BaseResultPoint);
        // The battle above has used up the one meeting. New sessions and the seeds 6, 7 and 8 do
        // not bring it back.
        for (var seed = 6; seed < 9; seed++)
            Assert.Equal((short)Status.NotFound, Begin(one, Open(one).SessionInfo, other.Uid, seed).ResultStatus);

        session = Open(one).SessionInfo;
        // Keeps just the first of the resident's three fighters, which makes the team invalid.
        var alone = TeamOf(one, Resident)[..1];
        Assert.Equal(
            (short)Status.InvalidParameter,
            one.Ask(new PlayRatingBattleRequest(0, session, Resident, "Somebody", 1, 5, 0, Team(9000), alone, Nonce())).ResultStatus
        );
    }

    [Fact]
    public async Task LeavingThreeOpponentsInARowNeedsABreak()
    {
        await using var harbour = await Harbour.Open();
        using var one = harbour.Create();
        using var other = harbour.Create();
        // Leaves a battle right after its start. Such a report is accepted without any waiting,
        // unlike a claim of victory. A resident needs no meeting beforehand.
        async Task Leave(long enemy)
        {
            if (enemy >= 0)
                await Meet(one, other);
            var session = Open(one).SessionInfo;
            Begin(one, session, enemy);
            Assert.Equal(0, Report(one, session, Unjust, []).ResultStatus);
        }

        // Leaving residents must not count. If it did, these four departures would already have
        // brought the break before the first person was left.
        for (var battle = 1; battle <= 4; battle++)
            await Leave(Resident);
        await Leave(other.Uid);
        await Leave(other.Uid);
        Assert.Equal(-1, one.Ask(new RatingTopInfoRequest()).UnplayableTimeExpireAt);
        await Leave(other.Uid);
        // The third person left in a row brings the break, and its end takes the place of the -1.
        Assert.InRange(one.Ask(new RatingTopInfoRequest()).UnplayableTimeExpireAt, 1, long.MaxValue);
        Assert.Equal((short)Status.HasToRest, Open(one).ResultStatus);
        // The break holds for ranked battles alone; casual ones can still be opened.
        Assert.Equal(0, Open(one, Casual).ResultStatus);
        // After 31 minutes the break is over.
        harbour.Clock.Now += TimeSpan.FromMinutes(31);
        Assert.Equal(0, Open(one).ResultStatus);
    }

    [Fact]
    public async Task ASeasonEndsOnceAndStaysInTheBooks()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // Wins one ranked battle against a resident, which is enough to get a place in the running
        // season.
        void Fight()
        {
            var session = Open(client).SessionInfo;
            Begin(client, session, Resident);
            harbour.Clock.Now += TimeSpan.FromMinutes(1);
            Report(client, session, Win);
        }
        Assert.Equal((1, 1), (client.Ask(new RatingTopInfoRequest()).SeasonId, client.Ask(new RatingTopInfoRequest()).SeasonEnableFlag));
        Fight();
        // Single also proves that the ranking lists the player exactly once. The place is kept to
        // show later that the player really had one before the season ended.
        var place = client.Ask(new GetPlayerRankingRequest()).RankingUserList.Single(line => line.UserInfo.UserId == client.Uid).Ranking;
        Assert.Equal(30, client.Ask(new GetTopRankingRequest(0, 1)).RankingUserList.Count);

        // Twenty days carry the clock from season 1 into season 2.
        harbour.Clock.Now += TimeSpan.FromDays(20);
        // The client doesn't know the new season's limits.
        Assert.NotEqual(0, Open(client).ResultStatus);
        // This answer names both seasons and delivers the rewards of the one that ended.
        var news = client.Ask(new RatingTopInfoRequest());
        Assert.Equal((2, 1, 1), (news.SeasonId, news.PrevSeasonId, news.SeasonStartFlag));
        Assert.NotEmpty(news.PrevSeasonReward);
        // Read after the first delivery, so that an equal balance further down proves that the
        // repeated answer gave nothing more.
        var stones = client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone;
        // The answer may have got lost: the same again, and nothing is given twice.
        Assert.Equal(news.PrevSeasonReward.Count, client.Ask(new RatingTopInfoRequest()).PrevSeasonReward.Count);
        // Two minutes later the answer is no longer repeated, and the list of rewards is empty.
        harbour.Clock.Now += TimeSpan.FromMinutes(2);
        Assert.Empty(client.Ask(new RatingTopInfoRequest()).PrevSeasonReward);
        Assert.Equal(stones, client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone);
        Assert.True(place > 0 && client.Ask(new GetOldRankingRequest(0, 1)).PlayerRankingInfo.Ranking > 0);
        // A place of 0 means that the player has not fought in the new season yet; one more win
        // brings a real place.
        Assert.Equal(0, client.Ask(new RatingTopInfoRequest()).SeasonRanking);
        Fight();
        Assert.InRange(client.Ask(new RatingTopInfoRequest()).SeasonRanking, 1, int.MaxValue);
    }

    [Fact]
    public async Task TheCupTakesTicketsAndKeepsItsHours()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        GetTournamentTopInfoResponse Look() => client.Ask(new GetTournamentTopInfoRequest(0, Nonce()));
        // A negative TournamentSetId means that no cup is on, so the clock moves on week by week
        // until there is one.
        while (Look().TournamentSetId < 0)
            harbour.Clock.Now += TimeSpan.FromDays(7);
        // The notices have to name the moment one week after this cup's end, written in the time
        // of UTC+9. An end at 15:00 UTC, for example, reads as 00:00:00 of the following day.
        var next = DateTimeOffset.FromUnixTimeMilliseconds(Look().EndDate).AddDays(7).ToOffset(TimeSpan.FromHours(9));
        var notices = Encoding.UTF8.GetString(new Bulletin(null).File("en/information_en.json", harbour.Clock.Now)!);
        Assert.Contains($"{next:yyyy/MM/dd HH:mm:ss}", notices);

        // The date taken from UtcDateTime keeps its UTC kind, so the conversion back gives an
        // offset of zero. This sets 13:00 UTC, an hour at which the cup is open.
        harbour.Clock.Now = harbour.Clock.Now.UtcDateTime.Date.AddHours(13);
        var before = Look().CurrentCostItemNum;
        // Each call sends the same opponent and the same seed but a new nonce, so a repeated start
        // has to be recognised by something other than its nonce.
        PlayTournamentBattleResponse Play(short fighter) =>
            client.Ask(new PlayTournamentBattleRequest(0, 1, Resident, "Somebody", 5, 0, Team(fighter), TeamOf(client, Resident), Nonce()));

        var barred = Look().UnusableCharacterIdList.Single();
        var fighter = client.Ask(new GetUserCharacterRequest(0, 1)).Items.First(own => own.CharacterId != barred).CharacterId;
        // 11:45 UTC lies outside the cup's hours. Even then a barred fighter is given as the
        // reason for the refusal, while the request for battle info is told that the cup is
        // closed.
        harbour.Clock.Now = harbour.Clock.Now.UtcDateTime.Date.AddHours(11.75);
        Assert.Equal((short)Status.CupFighterBarred, Play((short)barred).ResultStatus);
        Assert.Equal((short)Status.CupClosed, client.Ask(new GetTournamentBattleInfoRequest(0, 0, 1)).ResultStatus);
        harbour.Clock.Now = harbour.Clock.Now.UtcDateTime.Date.AddHours(13);

        var session = Play(fighter).SessionInfo;
        // The answer may have got lost: the same battle again costs no second ticket.
        Assert.Equal(session.SessionKey.ToString(), Play(fighter).SessionInfo.SessionKey.ToString());
        // Two starts of the same battle have cost one ticket.
        Assert.Equal(before - 1, Look().CurrentCostItemNum);
        // A battle that broke off at once gives the ticket back.
        Assert.Equal((short)Status.CupBattleClosed, End(Draw).ResultStatus);
        Assert.Equal(before, Look().CurrentCostItemNum);
        // The battle that broke off is closed, so a new one is needed. End reads this variable
        // when it is called, so the new session has to be stored before the next report.
        session = Play(fighter).SessionInfo;
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        var won = End(Win);
        // Reports the battle whose session was stored last, with all three fighters of the
        // resident as beaten.
        GetTournamentBattleResultResponse End(byte result) =>
            client.Ask(
                new GetTournamentBattleResultRequest(
                    0,
                    result,
                    [.. TeamOf(client, Resident).Select(static member => (int)member.CharacterId)],
                    0,
                    session,
                    0,
                    0,
                    0,
                    0,
                    0,
                    0,
                    0,
                    0,
                    0,
                    Nonce()
                )
            );
        Assert.Equal((100, 1), (won.BasePoint, won.TotalWinCount));
        Assert.Contains(client.Ask(new GetPresentBoxRequest(0, 1)).PresentBoxList, gift => gift.DescriptionId == 13);

        // Each cup has a letter, which comes each day until the player declines it.
        GetPersonalMessageResponse Letter(long read, byte isDeclined = 0) => client.Ask(new GetPersonalMessageRequest(0, read, isDeclined));
        // Passing -1 asks for the first letter, and passing the id of a letter asks for the one
        // after it. A MessageId of -1 in the answer means that none is left.
        var letter = Letter(-1);
        // The cup's letter is the one of type 1 and need not come first. The limit of five keeps
        // the search from running on if it never comes.
        for (var read = 0; letter.MessageType != 1 && read < 5; read++)
            letter = Letter(letter.MessageId);
        Assert.Equal((1, "/cup", Look().EndDate), (letter.MessageType, letter.AdditionalMessageText.ToString(), letter.NotifyEndDate));
        // A remaining {0} would mean that the placeholder in the text had not been filled in.
        Assert.DoesNotContain("{0}", letter.MessageText.ToString());
        Assert.Equal(1, letter.DoNotShowAgainFlag);
        Assert.Equal(-1, Letter(letter.MessageId).MessageId);
        // Exactly one day keeps the time of day shortly after 13:00, so the cup is also open for
        // the battle that follows.
        harbour.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(letter.MessageId, Letter(-1).MessageId);
        Assert.Equal(-1, Letter(letter.MessageId, isDeclined: 1).MessageId);

        // Both say that they won: the first one does not keep it.
        using var other = harbour.Create();
        // The order matters: the reports below follow it, so client is the first to claim the win.
        Client[] pair = [client, other];
        await Meet(pair);
        other.Ask(new GetTournamentTopInfoRequest(0, Nonce()));
        var sessions = pair.Select(one =>
                one.Ask(
                    new PlayTournamentBattleRequest(
                        0,
                        1,
                        one == client ? other.Uid : client.Uid,
                        "Somebody",
                        6,
                        0,
                        Team(fighter),
                        Team(fighter),
                        Nonce()
                    )
                ).SessionInfo
            )
            .ToArray();
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        // The first claim stands until the second one contradicts it and turns the battle into a
        // draw.
        foreach (var (one, open) in pair.Zip(sessions))
            one.Ask(new GetTournamentBattleResultRequest(0, Win, [fighter], 0, open, 0, 0, 0, 0, 0, 0, 0, 0, 0, Nonce()));
        // The 100 points of the earlier win and 30 for this draw make 130, and the number of wins
        // stays at 1.
        Assert.Equal((130, 1), (Look().TotalTp, Look().TotalWinCount));
        // The draw has also ended the streak that the earlier win began.
        Assert.Equal(0, client.Ask(new GetTournamentBattleInfoRequest(0, 0, 1)).StreakCount);
    }
}
