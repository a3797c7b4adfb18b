/*
 * Tests battles fought by two and battles against a giant whose health all players share. The
 * usual path is to open a harbour, start a battle, move the clock by hand, report the result with
 * the session that the start returned, and compare rewards or remaining health. The clock matters
 * as much as the claims, since the server refuses or reduces what is reported too early. Begin and
 * Report serve the battles of two, while requests about giants are built inside their tests. The
 * test of crew mates works on an OwnWorld and its game instead of a harbour.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Content;
using Vortan.Rules;
using Vortan.Rules.Master;
using static Vortan.Tests.SmallWorld;

namespace Vortan.Tests;

/// <summary>Battles of two, and giants that all players wear down.</summary>
public sealed class TandemTests
{
    /// <summary>
    /// Pin is the item expected as the limited daily reward; Stranger and Friend are the modes sent
    /// when a battle of two starts.
    /// </summary>
    private const int Pin = 70001,
        Stranger = 1,
        Friend = 2;
    private const byte Lost = 0,
        Won = 1;
    /// <summary>
    /// A negative id marks a resident, a partner whom a lone client can have without a second
    /// client.
    /// </summary>
    private const long Resident = -10;

    /// <summary>
    /// Shared by the tests of this class and raised atomically, so that no two requests carry the
    /// same number; the first one sent is 2,000,001.
    /// </summary>
    private static long nonce = 2_000_000;

    private static long Nonce() => Interlocked.Increment(ref nonce);

    /// <summary>
    /// The defaults describe a start that is accepted, so a test changes just the argument it is
    /// about.
    /// </summary>
    private static PlayCooperateBattleResponse Begin(Client client, long partner = Resident, int stage = 1, int mode = Stranger) =>
        client.Ask(new PlayCooperateBattleRequest(0, Kite, stage, partner, 5, mode, Nonce()));

    private static GetResultCooperateBattleResponse Report(Client client, SessionInfo session, byte result = Won) =>
        client.Ask(new GetResultCooperateBattleRequest(0, session, result, 0, 0, 0, 0, 0, 0, 0, 0, Nonce()));

    [Fact]
    public async Task ABattleOfTwoPaysOnceAndSomethingMoreAFewTimesADay()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // Partner 999 and stage 2 are each refused while the other arguments are those of an
        // accepted start.
        Assert.NotEqual(0, Begin(client, partner: 999).ResultStatus);
        Assert.NotEqual(0, Begin(client, stage: 2).ResultStatus);
        // A Tandem stage can't be won alone.
        Assert.NotEqual(0, client.Ask(new PlayStoryBattleRequest(0, Round, 0, 9000, -1, -1, -1, -1, -1, 0, 0, Nonce())).ResultStatus);

        var session = Begin(client).SessionInfo;
        // Reported in the same instant as the start, the win is refused, but the session survives
        // and the same report is accepted a minute later.
        Assert.NotEqual(0, Report(client, session).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        var won = Report(client, session);
        Assert.Equal(
            (0, 1, Pin),
            (won.ResultStatus, won.FirstClearRewards.Rewards.Count, won.CooperateRewards.Rewards.Single().Item.ItemId)
        );
        // The accepted report has spent the session, so it can't be paid twice.
        Assert.NotEqual(0, Report(client, session).ResultStatus);

        // Two more that day; a lost one costs nothing and brings nothing.
        foreach (var (result, left) in new[] { (Lost, 2), (Won, 1), (Won, 0), (Won, 0) })
        {
            // The win above left two of the three daily rewards. The defeat keeps 2, the next wins
            // leave 1 and 0, and a further win stays at 0 rather than going below. The stage
            // remains cleared, and no first-clear reward returns.
            session = Begin(client).SessionInfo;
            harbour.Clock.Now += TimeSpan.FromMinutes(1);
            Assert.Empty(Report(client, session, result).FirstClearRewards.Rewards);
            var status = client.Ask(new GetCooperateBattleStageStatusRequest(0, Kite));
            Assert.Equal((left, 1), (status.CooperateRewardTodayCountLeft, status.List.Single().IsStageCleared));
        }
        harbour.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(3, client.Ask(new GetCooperateBattleStageStatusRequest(0, Kite)).CooperateRewardTodayCountLeft);
    }

    /// <summary>The host of a room gets something more, and so do two players who were matched. A guest doesn't.</summary>
    [Theory, InlineData(Stranger, 1), InlineData(Friend, 0)]
    public async Task AHostHasABonus(int mode, int bonus)
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var session = Begin(client, mode: mode).SessionInfo;
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        var won = Report(client, session);
        // The ordinary reward is paid in both modes; just the bonus depends on the mode.
        Assert.Equal((1, bonus), (won.CooperateRewards.Rewards.Count, won.CooperateBonusRewards.Rewards.Count));
    }

    [Fact]
    public async Task AGiantKeepsTheWoundsOfAllAndCannotBeCaughtTwice()
    {
        await using var harbour = await Harbour.Open();
        using var one = harbour.Create();
        using var other = harbour.Create();
        long Health(Client client) => client.Ask(new GetCoopRaidBossHealthRequest(0, Giant)).RaidBossHealth;
        PlayCoopRaidBattleResponse Attack(Client client) =>
            client.Ask(new PlayCoopRaidBattleRequest(0, Giant, new CooperateInfo(Resident, 5, 1), Nonce()));
        // Reports Lost, because the damage has to count even when the battle itself was not won.
        GetResultCoopRaidBattleResponse Finish(Client client, PlayCoopRaidBattleResponse play, long damage) =>
            client.Ask(
                new GetResultCoopRaidBattleRequest(0, play.SessionInfo, Lost, new ChallengeInfo(0, 0, 0, 0, 0, 0, 0), damage, 0, Nonce())
            );
        // Starts, lets the given seconds pass and reports. The seconds matter because they limit
        // how much of the claimed damage counts.
        GetResultCoopRaidBattleResponse Strike(Client client, long damage, int seconds = 60)
        {
            var play = Attack(client);
            Assert.Equal(0, play.ResultStatus);
            harbour.Clock.Now += TimeSpan.FromSeconds(seconds);
            return Finish(client, play, damage);
        }
        Strike(one, 0);
        var before = Health(one);
        Assert.Equal(15, Strike(one, 500).Rewards.SuppressedReward.Rewards.Single().Item.ItemCount);
        Assert.Equal(before - 500, Health(other));
        // Whatever a client claims, one battle takes no more than a giant can lose in it; and none heals it.
        Strike(other, 1_000_000);
        Strike(other, -1_000_000);
        // The first blow took 500, the claim of a million was cut to 1000, and the negative claim
        // counted as nothing: 1500 in all.
        Assert.Equal(before - 1500, Health(one));

        // Nor does a battle that was over before it could begin, and a short one takes less.
        for (var blow = 0; blow < 6; blow++)
            Strike(other, 1000, seconds: 0);
        Assert.Equal(before - 1500, Health(one));
        Strike(other, 1000, seconds: 6);
        // Of the 1000 claimed after six seconds, 666 count: 1500 + 666 = 2166.
        Assert.Equal(before - 2166, Health(one));

        // The harbour helps, but the last tenth is left to players.
        harbour.Clock.Now += TimeSpan.FromDays(30);
        // A fresh giant has 10,000, so its last tenth is 1000; thirty days of help stop there.
        Assert.Equal(1000, Health(one));
        // Started before the giant falls and left open, so that it can be reported after the fall.
        var late = Attack(other);
        Strike(one, 1000);
        Assert.Equal((0, 0), (Health(one), (int)Health(other)));
        // 18800 is the answer to an attack on a giant that is already down.
        Assert.Equal(18800, Attack(other).ResultStatus);
        // Who still fights then doesn't delay the next giant.
        harbour.Clock.Now += TimeSpan.FromMinutes(30);
        // This report arrives half an hour after the fall. If it restarted the wait, the giant
        // would not be back at full health thirty minutes later, one hour after it fell.
        Finish(other, late, 1000);
        harbour.Clock.Now += TimeSpan.FromMinutes(30);
        Assert.Equal(10_000, Health(other));
    }

    [Fact]
    public async Task AVictoryOverAGiantPays()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var play = client.Ask(new PlayCoopRaidBattleRequest(0, Giant, new CooperateInfo(Resident, 5, 1), Nonce()));
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        var won = client.Ask(
            new GetResultCoopRaidBattleRequest(0, play.SessionInfo, Won, new ChallengeInfo(0, 0, 0, 0, 0, 0, 1), 500, 0, Nonce())
        );
        Assert.Equal((0, 1), (won.ResultStatus, won.Rewards.FirstClearRewards.Rewards.Count));
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task VictoriesBringHalfAsManyThingsAgainOnSaturday(bool isGiant)
    {
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            // The effect is given in ten-thousandths: 15,000 / 10,000 makes one and a half times
            // the base.
            master.event_buff_effect.data.Add(
                new(1) { event_buff_effect_type_id = (short)EventBuffs.EffectType.ITEM, event_buff_effect_type_param = 15_000 }
            );
            // The window lasts two days. The buff is tied to StoryType.Event, and the test expects
            // it to apply to tandem battles and giants alike.
            master.event_buff_master.data.Add(
                new(1)
                {
                    event_buff_effect_id = 1,
                    event_buff_gamemode_id = (short)StoryType.Event,
                    begin_date = "2026/08/01 00:00:00",
                    end_date = "2026/08/03 00:00:00",
                }
            );
        });
        using var client = harbour.Create();
        (List<RewardResult> Things, List<RewardItemBonusInfo> Told) Win()
        {
            // Each call fights a new battle of the chosen kind and returns what dropped along with
            // what the client is told about the bonus.
            if (!isGiant)
            {
                var session = Begin(client).SessionInfo;
                harbour.Clock.Now += TimeSpan.FromMinutes(1);
                var won = Report(client, session);
                return (won.DropClearRewards.Rewards, won.RewardItemBonusInfo);
            }
            var play = client.Ask(new PlayCoopRaidBattleRequest(0, Giant, new CooperateInfo(Resident, 5, 1), Nonce()));
            harbour.Clock.Now += TimeSpan.FromMinutes(1);
            var caught = client
                .Ask(new GetResultCoopRaidBattleRequest(0, play.SessionInfo, Won, new ChallengeInfo(0, 0, 0, 0, 0, 0, 0), 500, 0, Nonce()))
                .Rewards;
            return (caught.DropClearRewards.Rewards, caught.RewardItemBonusInfo);
        }
        Assert.Equal(DayOfWeek.Saturday, harbour.Clock.Now.DayOfWeek);
        var (things, told) = Win();
        // The number that the client is told to expect has to be the number really given. A base
        // of 2, for example, becomes 2 * 3 / 2 = 3.
        Assert.Equal(
            (told.Single().BaseNum * 3 / 2, told.Single().ExpectNum),
            (things.Single().Item.ItemCount, things.Single().Item.ItemCount)
        );
        // Two more days take the clock past the end of the buff: things still drop, but no bonus
        // is announced.
        harbour.Clock.Now += TimeSpan.FromDays(2);
        (things, told) = Win();
        Assert.Single(things);
        Assert.Empty(told);
    }

    /// <summary>A defeat has a consolation, but not for who gives up at once.</summary>
    [Fact]
    public async Task ADefeatBringsOneThingAfterAMinute()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // One move of the clock serves both kinds of battle, since the tandem battle and the climb
        // are both open before it. Both are then reported as lost and their drops joined, the
        // tandem ones first.
        int[] CountsAfter(int seconds)
        {
            var session = Begin(client).SessionInfo;
            // Each climb tires its fighter.
            client.Ask(new ResetTotalBattleRequest(0, 1, Nonce()));
            var climb = client.Ask(new PlayTotalBattleRequest(0, 1, 1, 1, -1, -1, -1, -1, -1, [1], Nonce())).SessionInfo;
            harbour.Clock.Now += TimeSpan.FromSeconds(seconds);
            var fallen = client.Ask(
                new GetResultTotalBattleRequest(0, climb, Lost, 0, 0, 0, 0, 0, 0, 0, new TotalBattlePartyInfo(), 0, Nonce())
            );
            return
            [
                .. Report(client, session, Lost)
                    .DropClearRewards.Rewards.Concat(fallen.DropRewards.Rewards)
                    .Select(static one => one.Item.ItemCount),
            ];
        }
        // Fifty seconds bring nothing from either battle; sixty bring one thing from each.
        Assert.Empty(CountsAfter(50));
        Assert.Equal([1, 1], CountsAfter(60));
    }

    /// <summary>Crew mates call to giants that the player has struck, and open a room for that, but not for friendly battles.</summary>
    [Fact]
    public void CrewMatesCallToAWoundedGiant()
    {
        using var world = new OwnWorld(1);
        var uid = world.Create(StartProfile.Ready);
        var crew = world.Ask(uid, new SearchGuildRequest(0, -1, CrewStore.Open, 1)).GuildBasicInfoList[0].GuildId;
        world.Ask(uid, new RequestGuildEntryRequest(0, crew, Nonce()));
        FriendMatchTokenReceivedResponse? Call()
        {
            // Forty polls, ten minutes apart, let 400 minutes pass and give crew mates many
            // occasions to call.
            for (var invitation = 0; invitation < 40; invitation++)
            {
                world.Clock.Now += TimeSpan.FromMinutes(10);
                world.Ask(uid, new GetNotificationStatusRequest());
            }
            var calls = world.Told.OfType<FriendMatchTokenReceivedResponse>().ToList();
            // Without this check a null result could also mean that nobody had called at all.
            Assert.NotEmpty(calls);
            // The low four bits of Flag tell the kind of call, and 2 is the one for giants. A flag
            // of 18, for example, matches because 18 & 15 = 2.
            return calls.Find(static call => (call.Flag & 15) == 2);
        }
        Assert.Null(Call());

        var giants = new ContentPack().Master.raid_health.data.Select(static row => row.event_id);
        // Select is lazy, so First stops at the first giant whose attack is accepted, and no
        // further battle is started.
        var play = giants
            .Select(giant => world.Ask(uid, new PlayCoopRaidBattleRequest(0, giant, new CooperateInfo(Resident, 5, 1), Nonce())))
            .First(static answer => answer.ResultStatus == 0);
        world.Clock.Now += TimeSpan.FromMinutes(1);
        world.Ask(
            uid,
            new GetResultCoopRaidBattleRequest(0, play.SessionInfo, Lost, new ChallengeInfo(0, 0, 0, 0, 0, 0, 0), 500, 0, Nonce())
        );
        // A tuple is evaluated from the left, so Call moves the clock by 400 minutes first and the
        // turn then gets the time after that.
        var (call, turn) = (Call()!, new Turn(world.Game.Find(uid), world.Game, world.Game.Now));
        // Modes 0, 1 and 2 are tried with the same token: it opens no room in mode 0, and the
        // caller is the host in the other two.
        long?[] hosts = [.. Enumerable.Range(0, 3).Select(mode => ResidentDoors.HostOf(turn, $"{call.Token}", mode))];
        Assert.Equal([null, call.From, call.From], hosts);
    }

    /// <summary>Who is alone still finds a partner by a code that always works.</summary>
    [Theory, InlineData("tandem22", 1), InlineData("GIANTS22", 2)]
    public async Task ResidentsOpenTheirDoors(string code, int mode)
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // The negative Uid shows that a resident answered the code and not another player.
        Assert.True(client.Ask(new RequestFriendMatchRequest(0, code, mode)) is { ResultStatus: 0, Uid: < 0 });
    }
}
