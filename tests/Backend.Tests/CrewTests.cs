/*
 * Takes crews through their whole life by requests: founding, entry, cheers, weekly races,
 * rewards, changes of captain and the end. Some tests ask through clients of a Harbour, others by
 * player id in an OwnWorld. Time passes only where a test moves the clock, and what fell due
 * meanwhile shows in later answers. Home is the usual way to look, but it also uses up news: a
 * status such as 3 is told once and gives way to a lasting one. So the order and number of Home
 * calls matter, also inside tuples, which run from left to right.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Rules.Master;

namespace Vortan.Tests;

public sealed class CrewTests
{
    /// <summary>
    /// Shared by the tests of this class, so each request gets a number that none of them has used
    /// before.
    /// </summary>
    private static long nonce = 1;

    private static long Nonce() => Interlocked.Increment(ref nonce);

    /// <summary>
    /// Not a mere look: the answer may carry news which the next call no longer has.
    /// </summary>
    private static GetGuildHomeInfoResponse Home(Client client) => client.Ask(new GetGuildHomeInfoRequest(0, Nonce()));

    [Fact]
    public async Task TwoPlayersSailTogetherFromTheRequestToTheRace()
    {
        await using var harbour = await Harbour.Open();
        using var captain = harbour.Create();
        using var mate = harbour.Create();
        // A name of one blank counts as too short, so no crew is founded and the captain is free
        // to try again.
        Assert.Equal((short)Status.CrewTextShort, captain.Ask(new SetupGuildRequest(0, " ", 1, 1, 0, "", 1, Nonce())).ResultStatus);
        var crew = captain.Ask(new SetupGuildRequest(0, "Knotters", 1, 1, 0, "Hello", 1, Nonce())).GuildId;
        // 5 is the lasting status of a member, and attribute 1 marks the captain; mates have 0.
        Assert.Equal((5, 1), (Home(captain).GuildEntryStatus, Home(captain).MemberAttribute));

        // A request waits, is accepted, and the news arrives once.
        Assert.Equal(1, mate.Ask(new RequestGuildEntryRequest(0, crew, Nonce())).RequestResult);
        // 2 means that the request still waits. Until it is accepted the player belongs to no
        // crew, so the list of requests stays closed to them.
        Assert.Equal(2, Home(mate).GuildEntryStatus);
        Assert.Equal((short)Status.NoCrew, mate.Ask(new GetGuildPendingUserListRequest(0, 1)).ResultStatus);
        // Players have positive ids, the crew's visitors negative ones. Single demands that
        // exactly one player is asking.
        var asking = captain.Ask(new GetGuildPendingUserListRequest(0, 1)).PendingUserList.Single(user => user.UserId > 0).UserId;
        Assert.Equal((short)0, captain.Ask(new ApproveGuildEntryRequest(0, new GuildApproveInfo(asking, 1), Nonce())).ResultStatus);
        // The first look brings the news of the acceptance, 3, and the second the lasting 5.
        Assert.Equal((3, 5), (Home(mate).GuildEntryStatus, Home(mate).GuildEntryStatus));

        // Each sees what the other does.
        Assert.Equal((short)0, captain.Ask(new SupportGuildMemberRequest(0, asking, Nonce())).ResultStatus);
        // Has a nonce of its own, so it is a second cheer and not a repeat of the first.
        Assert.Equal((short)Status.CheersUsedUp, captain.Ask(new SupportGuildMemberRequest(0, asking, Nonce())).ResultStatus);
        // Cheers received are news as well: one at the first look, none at the second.
        Assert.Equal((1, 0), (Home(mate).ReceivedSupportCount, Home(mate).ReceivedSupportCount));
        Assert.Equal((short)Status.CrewNotCaptain, mate.Ask(new BreakupGuildRequest(0, Nonce())).ResultStatus);

        // A week later the race has a result, which is paid once.
        harbour.Clock.Now += TimeSpan.FromDays(7);
        // 1 says that a finished race waits to be collected, 0 that nothing does.
        Assert.Equal(1, Home(captain).SeasonAggregateStatus);
        Assert.True(captain.Ask(new ReceiveGuildRewardRequest(0, Nonce())).ContributePoint > 0);
        // A new nonce makes this a new request, which must be refused and not answered from the
        // first one.
        Assert.NotEqual(0, captain.Ask(new ReceiveGuildRewardRequest(0, Nonce())).ResultStatus);
        Assert.Equal(0, Home(captain).SeasonAggregateStatus);

        captain.Ask(new BreakupGuildRequest(0, Nonce()));
        // Mates of a crew that was broken up are told so once, with 6, and then belong to none.
        Assert.Equal((6, 0), (Home(mate).GuildEntryStatus, Home(mate).GuildEntryStatus));
    }

    [Fact]
    public async Task NewcomersFoundAndJoinNoCrew()
    {
        // The added setting asks for level 2, which a new player has not reached.
        await using var harbour = await Harbour.Open(
            StartProfile.New,
            extend: static master => master.guild_common_setting.data.Add(new() { keyname = "need_z_level", value = "2" })
        );
        using var client = harbour.Create();
        Assert.Equal((short)Status.InvalidRequest, client.Ask(new SetupGuildRequest(0, "Too Soon", 1, 1, 0, "", 1, Nonce())).ResultStatus);
        // Open crews can still be found, so the refusal that follows comes from joining and not
        // from an empty list.
        var open = client.Ask(new SearchGuildRequest(0, -1, CrewStore.Open, 1)).GuildBasicInfoList[0].GuildId;
        Assert.Equal((short)Status.InvalidRequest, client.Ask(new RequestGuildEntryRequest(0, open, Nonce())).ResultStatus);
    }

    [Fact]
    public async Task ALonePlayerFindsACrewWhosePointsOnlyRise()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var found = client.Ask(new SearchGuildRequest(0, -1, 255, 1)).GuildBasicInfoList[0];
        client.Ask(new RequestGuildEntryRequest(0, found.GuildId, Nonce()));
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        // A crew that decides on requests first gives the news 3, while an open one takes the
        // player at once and shows 5.
        Assert.Contains(Home(client).GuildEntryStatus, new byte[] { 3, 5 });
        long Points() => client.Ask(new GetGuildInfoRequest(0, found.GuildId, "", -1)).PointOverall;
        var before = Points();
        harbour.Clock.Now += TimeSpan.FromHours(3);
        // The player does nothing in these three hours, so the points come from the others in the
        // crew.
        Assert.True(Points() > before);
        Assert.Equal((short)0, client.Ask(new OptoutGuildRequest(0, Nonce())).ResultStatus);
        // Who has just left can't ask again at once. Tests that change crews let half an hour pass
        // first.
        Assert.Equal((short)Status.CrewAlready, client.Ask(new RequestGuildEntryRequest(0, found.GuildId, Nonce())).ResultStatus);
    }

    [Fact]
    public async Task MatesOnlySayWhatIsEverybodysOrWon()
    {
        const int Ours = 1,
            Won = 2;
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            // Type 1 marks words that a player must win first. The player here has not won them,
            // so sending them is refused.
            master.message_content.data.Add(new(Won) { message_type = 1 });
            // Crews tell only of the best fighters.
            foreach (var fighter in master.character_property_master.data)
                Column.Set(fighter, "character_rarity", 2);
        });
        using var client = harbour.Create();
        client.Ask(
            new RequestGuildEntryRequest(0, client.Ask(new SearchGuildRequest(0, -1, 255, 1)).GuildBasicInfoList[0].GuildId, Nonce())
        );
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        Home(client);
        var log = client.Ask(new GetGuildLogRequest(0, 1)).Logs;
        // Each tells of a draw that can bring the fighter.
        Assert.All(
            log,
            entry =>
                Assert.Contains(
                    harbour.Content.Master.gasha_table_item.data,
                    item =>
                        item.item_id == entry.MessageParam2
                        && harbour.Content.Master.gasha_table.data.Exists(table =>
                            table.gasha_table_id == item.gasha_table_id
                            && harbour.Content.Master.gasha_pack.GetData(table.gasha_pack_id)?.gasha_series_id == entry.MessageParam1
                        )
                )
        );
        // Answers under the first entry. The check above also passes for an empty log, but log[0]
        // would then fail.
        short Say(int words) => client.Ask(new SendGuildLogThreadMessageRequest(0, log[0].LogId, words, Nonce())).ResultStatus;
        Assert.Equal((0, (short)Status.InvalidParameter), (Say(Ours), Say(Won)));
    }

    /// <summary>A rival that gives up on Saturday is beaten on Monday, whatever it had done, and the win is paid as any other.</summary>
    [Fact]
    public async Task ARivalCanGiveUp()
    {
        const byte GaveUp = 0,
            Races = 1,
            WonByDefault = 3;
        await using var harbour = await Harbour.Open();
        using var mate = harbour.Create();
        var crew = mate.Ask(new SearchGuildRequest(0, -1, CrewStore.Open, 1)).GuildBasicInfoList[0].GuildId;
        mate.Ask(new RequestGuildEntryRequest(0, crew, Nonce()));
        using var late = harbour.Create();
        late.Ask(new RequestGuildEntryRequest(0, crew, Nonce()));
        // Starts the search at the beginning of 2028 and takes the first week that fits.
        var week = CrewWeek.Of(new DateTimeOffset(2028, 1, 1, 0, 0, 0, default).ToUnixTimeMilliseconds());
        // The draw depends only on what is passed in, so the test can look ahead for a week in
        // which this crew's rival gives up, about one in twelve. If the rule for giving up
        // changes, this condition must change with it.
        while (Chance.Of(crew, week, 21) % 12 != 0)
            week++;
        // Weeks begin on Monday, so 4.9 days later is late on Friday and the rival still races.
        // Another 0.2 days make 5.1, on Saturday, when it has given up. Two more days make 7.1,
        // and the week is over.
        harbour.Clock.Now = DateTimeOffset.FromUnixTimeMilliseconds(CrewWeek.Begin(week)).AddDays(4.9);
        var home = Home(mate);
        Assert.Equal((Races, 1), (home.RivalGuildStatus, home.GuildMatchStartFlag));
        harbour.Clock.Now += TimeSpan.FromDays(.2);
        // The first look of this mate comes after the rival gave up, so no start of a match is
        // announced.
        home = Home(late);
        Assert.Equal((GaveUp, 0), (home.RivalGuildStatus, home.GuildMatchStartFlag));
        harbour.Clock.Now += TimeSpan.FromDays(2);
        ReceiveGuildRewardResponse result;
        // Results of earlier weeks may come first, so the loop collects until it reaches the
        // chosen week. A refusal also ends it, and the checks below then fail.
        do result = mate.Ask(new ReceiveGuildRewardRequest(0, Nonce()));
        while (result.ResultStatus == 0 && result.CompletionAggregateSeasonId != week);
        Assert.Equal(WonByDefault, result.MatchResult);
        Assert.NotEmpty(result.RankingMatchRewards.Rewards);
        // The history begins with the latest race.
        Assert.Equal(WonByDefault, mate.Ask(new GetGuildBattleHistoryRequest(0)).GuildBattleHistoryList[0].Status);
    }

    /// <summary>Turning pages shows every member exactly once.</summary>
    [Fact]
    public async Task EveryPageOfCrewsBringsOthers()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // One page is assumed until the first answer tells the real number; the loop reads it anew
        // each time.
        var (seen, last) = (new List<long>(), 1);
        for (byte page = 1; page <= last; page++)
        {
            var answer = client.Ask(new SearchGuildRequest(0, -1, 255, page));
            Assert.NotEmpty(answer.GuildBasicInfoList);
            (seen, last) = ([.. seen, .. answer.GuildBasicInfoList.Select(static crew => crew.GuildId)], answer.LastPage);
        }
        // With a single page the test would prove nothing about turning pages.
        Assert.True(last > 1);
        Assert.Distinct(seen);
    }

    /// <summary>Whatever the clock says, the past stays as it was told, and each finished race is paid.</summary>
    [Fact]
    public async Task WeeksAwayAreAllPaidAndStayInTheHistory()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        client.Ask(new SetupGuildRequest(0, "Sleepers", 255, 1, 0, "", CrewStore.Open, Nonce()));
        Home(client);
        harbour.Clock.Now += TimeSpan.FromDays(7);
        Home(client);
        harbour.Clock.Now += TimeSpan.FromDays(14);
        Assert.Equal(1, Home(client).SeasonAggregateStatus);
        var told = client.Ask(new ReceiveGuildRewardRequest(0, Nonce()));
        // Two results wait. Collecting the first leaves the status at 1, and the second has a
        // higher season id, so the older race is paid first.
        Assert.Equal(1, Home(client).SeasonAggregateStatus);
        Assert.True(client.Ask(new ReceiveGuildRewardRequest(0, Nonce())).CompletionAggregateSeasonId > told.CompletionAggregateSeasonId);
        Assert.Equal(0, Home(client).SeasonAggregateStatus);

        var race = client
            .Ask(new GetGuildBattleHistoryRequest(0))
            .GuildBattleHistoryList.Single(race => race.SeasonId == told.CompletionAggregateSeasonId);
        // The history must show the same points and result as the reward did, though the race was
        // long over when either was asked for.
        Assert.Equal(
            (told.GuildPointAll, told.RivalGuildPointAll, told.MatchResult),
            (race.OwnPointOverall, race.RivalPointOverall, race.Status)
        );

        // Visitors came aboard by themselves; closing the crew removes none of them.
        var aboard = client.Ask(new GetGuildMemberListRequest(0, -1, 1)).GuildMemberList.Count;
        // Only one player has joined, so the rest are visitors.
        Assert.True(aboard > 5);
        client.Ask(new UpdateGuildRequest(0, 255, 1, 0, "", CrewStore.OnRequest));
        Assert.Equal(aboard, client.Ask(new GetGuildMemberListRequest(0, -1, 1)).GuildMemberList.Count);
        // The crew's own place and its place in the list are found by different requests and must
        // agree. Single also demands that the crew stands on the first page exactly once.
        Assert.Equal(
            client.Ask(new GetGuildRankingRequest(0)).RankingOverall,
            client
                .Ask(new GetGuildCategoryRankingRequest(0, 0, 1, -1, 1))
                .GuildRankingRecordInfoList.Single(place => place.GuildName.ToString() == "Sleepers")
                .Ranking
        );
    }

    [Fact]
    public async Task VisitorsWereNotLastSeenBeforeTheyCame()
    {
        await using var harbour = await Harbour.Open();
        using var captain = harbour.Create();
        captain.Ask(new SetupGuildRequest(0, "Beginners", 255, 1, 0, "", CrewStore.Open, Nonce()));
        // The clock has not moved since the founding, so this is the very time of it.
        var founded = harbour.Clock.Now.ToUnixTimeMilliseconds();
        harbour.Clock.Now += TimeSpan.FromMinutes(3);
        // Negative ids are visitors. Three minutes bring exactly one, or Single fails.
        var visitor = captain.Ask(new GetGuildMemberListRequest(0, -1, 1)).GuildMemberList.Single(static member => member.UserId < 0);
        Assert.True(visitor.LastLoginDate > founded);
    }

    /// <summary>Crews once had twice as many visitors.</summary>
    [Fact]
    public void VisitorsWhoLeaveAnOlderCrewTakeNoPointsWithThem()
    {
        using var world = new OwnWorld(seed: 1);
        var uid = world.Create(StartProfile.Ready);
        var crew = world.Ask(uid, new SetupGuildRequest(0, "Old Crew", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        // Makes the crew one that was founded under the old number of visitors. It has to be set
        // before the clock moves, because the visitors come with time.
        world.Game.Find(uid).Crews.All[0].FewVisitorsSince = 0;
        world.Clock.Now += TimeSpan.FromDays(20);
        var week = CrewWeek.Of(world.Game.Now);
        var before = Look();
        // The captain and 15 visitors; by the present number there would be 7.
        Assert.Equal(16, before.Members);

        // The requests in Look leave the visitors aboard. This one sends the surplus away.
        world.Ask(uid, new GetHomeInfoRequest());
        // Eight are left, the captain and 7 visitors, while the points of this week and the last
        // are unchanged.
        Assert.Equal(before with { Members = 8 }, Look());

        (int Members, long Now, long LastWeek) Look() =>
            (world.Ask(uid, new GetGuildMemberListRequest(0, -1, 1)).GuildMemberList.Count, PointsIn(week), PointsIn(week - 1));
        long PointsIn(int season) => world.Ask(uid, new GetGuildInfoRequest(0, crew, "", season)).PointOverall;
    }

    [Fact]
    public void VisitorsLeaveRoomForPlayersAndComeBackAfterThem()
    {
        const int Most = 30,
            Visitors = 7;
        // Most is the number of places in a crew, Visitors how many come to a crew with room
        // enough.
        using var world = new OwnWorld(seed: 1);
        // 29 players leave a single place, so at most one visitor fits beside them.
        var players = Enumerable.Range(0, Most - 1).Select(_ => world.Create(StartProfile.Ready)).ToArray();
        var crew = world.Ask(players[0], new SetupGuildRequest(0, "Crowd", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        world.Clock.Now += TimeSpan.FromHours(1);
        // Visitors may have come aboard during the hour, and none of them may cost a player the
        // place.
        foreach (var player in players[1..])
            Assert.Equal((short)0, world.Ask(player, new RequestGuildEntryRequest(0, crew, Nonce())).ResultStatus);
        world.Clock.Now += TimeSpan.FromDays(10);
        // 29 players and one visitor.
        Assert.Equal(Most, Members());

        foreach (var player in players[1..])
            world.Ask(players[0], new ExpelGuildMemberRequest(0, player, Nonce()));
        // No time has passed since the last one was expelled: the visitors are back at once, which
        // makes 1 + 7 = 8.
        Assert.Equal(1 + Visitors, Members());

        int Members() => world.Ask(players[0], new GetGuildInfoRequest(0, crew, "", -1)).GuildBasicInfo.MemberCount;
    }

    [Fact]
    public void EachWeekBringsAnotherRival()
    {
        using var world = new OwnWorld(seed: 1);
        var uid = world.Create(StartProfile.Ready);
        world.Ask(uid, new SetupGuildRequest(0, "Racers", 255, 1, 0, "", CrewStore.Open, Nonce()));
        // No rival may have the id 0, so the first week is checked too.
        var last = 0L;
        for (var week = 0; week < 50; week++)
        {
            var rival = world.Ask(uid, new GetGuildHomeInfoRequest(0, Nonce())).RivalGuildId;
            // Compares neighbouring weeks only; a rival may return later.
            Assert.NotEqual(last, rival);
            last = rival;
            world.Clock.Now += TimeSpan.FromDays(7);
        }
    }

    /// <summary>The rivals of weeks without a visit are found later, and from the last to the first. Others may see the results before.</summary>
    [Fact]
    public void WeeksWithoutAVisitHadRivalsOfTheirOwn()
    {
        using var world = new OwnWorld(seed: 1);
        // Belongs to none of the crews. Looking as this player finds the rivals without counting
        // as a visit by the owner.
        var stranger = world.Create(StartProfile.Ready);
        for (var crew = 0; crew < 10; crew++)
        {
            var uid = world.Create(StartProfile.Ready);
            var id = world.Ask(uid, new SetupGuildRequest(0, $"Guests {crew}", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
            // Nine weeks in which the owner asks for nothing.
            world.Clock.Now += TimeSpan.FromDays(7 * 9);
            var seen = LastRivals();
            var now = world.Ask(uid, new GetGuildHomeInfoRequest(0, Nonce())).RivalGuildId;
            var past = world
                .Ask(uid, new GetGuildBattleHistoryRequest(0))
                .GuildBattleHistoryList.ConvertAll(static race => race.RivalGuildId);
            // Pairs each week with the one before it. With C now and a past of B, A, the pairs are
            // C-B and B-A, and neither may be the same crew twice.
            Assert.All(past.Prepend(now).Zip(past), static pair => Assert.NotEqual(pair.First, pair.Second));
            // The owner's visit fills in the weeks that were missed. It must settle on the rivals
            // that others were shown before.
            Assert.Equal(seen, LastRivals());

            long[] LastRivals()
            {
                var turn = new Turn(world.Game.Find(stranger), world.Game, world.Game.Now);
                // The eight weeks before the present one, from the last to the first, all of them
                // without a visit.
                return [.. Enumerable.Range(1, 8).Select(back => CrewStore.RivalOf(turn, id, CrewWeek.Of(turn.Now) - back))];
            }
        }
    }

    [Fact]
    public async Task TheWheelGoesToWhoComesAndACrewWithoutVisitsEnds()
    {
        await using var harbour = await Harbour.Open();
        using var captain = harbour.Create();
        using var mate = harbour.Create();
        var crew = captain.Ask(new SetupGuildRequest(0, "Drifters", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        // 0 means taken aboard at once, as an open crew does; a request that has to wait gives 1.
        Assert.Equal(0, mate.Ask(new RequestGuildEntryRequest(0, crew, Nonce())).RequestResult);
        Home(mate);

        // Who comes while the captain is away can't take the crew.
        harbour.Clock.Now += TimeSpan.FromDays(13);
        using var stranger = harbour.Create();
        Assert.Equal(0, stranger.Ask(new RequestGuildEntryRequest(0, crew, Nonce())).RequestResult);
        harbour.Clock.Now += TimeSpan.FromDays(2);
        // The captain has been away for 15 days, but the stranger has been aboard for only two, so
        // the lead passes them by.
        Assert.Equal((5, 0), (Home(stranger).GuildEntryStatus, Home(stranger).MemberAttribute));
        // Leaves the captain and the mate as the only players in the crew.
        stranger.Ask(new OptoutGuildRequest(0, Nonce()));
        // 9 is the news of having become captain, and 10 in the next line that of having lost the
        // lead. The former captain stays aboard as a mate.
        Assert.Equal((9, 1), (Home(mate).GuildEntryStatus, Home(mate).MemberAttribute));
        Assert.Equal((10, 0), (Home(captain).GuildEntryStatus, Home(captain).MemberAttribute));

        // The clock may have been wrong for a day. Until then others can't come aboard.
        harbour.Clock.Now += TimeSpan.FromDays(31);
        // After 31 days without a visit the members still see their crew, while the search leaves
        // it out and new requests are turned down.
        Assert.Equal(5, Home(captain).GuildEntryStatus);
        Assert.DoesNotContain(stranger.Ask(new SearchGuildRequest(0, -1, 255, 1)).GuildBasicInfoList, found => found.GuildId == crew);
        Assert.Equal((short)Status.CrewGone, stranger.Ask(new RequestGuildEntryRequest(0, crew, Nonce())).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromDays(1);
        // The captain's look a day earlier has not kept the crew alive. Its end is told once, with
        // 7, and each member gets that news separately.
        Assert.Equal((7, 0), (Home(captain).GuildEntryStatus, Home(captain).GuildEntryStatus));
        Assert.Equal(7, Home(mate).GuildEntryStatus);
        // The former captain can't bring it back by asking for entry either.
        Assert.Equal((short)Status.CrewGone, captain.Ask(new RequestGuildEntryRequest(0, crew, Nonce())).ResultStatus);
    }

    /// <summary>All other members joined after the captain's last visit.</summary>
    [Fact]
    public async Task ACrewOfNewcomersGetsACaptain()
    {
        await using var harbour = await Harbour.Open();
        using var captain = harbour.Create();
        var crew = captain.Ask(new SetupGuildRequest(0, "Orphans", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        // The captain stays away from here on, so whoever joins now has come after the last visit.
        harbour.Clock.Now += TimeSpan.FromDays(10);
        using var newcomer = harbour.Create();
        Assert.Equal(0, newcomer.Ask(new RequestGuildEntryRequest(0, crew, Nonce())).RequestResult);
        harbour.Clock.Now += TimeSpan.FromDays(13);
        // The captain has been gone for 23 days, but the newcomer has been aboard for only 13, and
        // that is not enough yet.
        Assert.Equal(0, Home(newcomer).MemberAttribute);
        harbour.Clock.Now += TimeSpan.FromDays(2);
        // After 15 days aboard the newcomer leads, as nobody else is left who could.
        Assert.Equal(1, Home(newcomer).MemberAttribute);
    }

    [Fact]
    public async Task ACaptainWhoOnlyComesHomeKeepsTheLead()
    {
        await using var harbour = await Harbour.Open();
        using var captain = harbour.Create();
        using var mate = harbour.Create();
        var crew = captain.Ask(new SetupGuildRequest(0, "Homebodies", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        mate.Ask(new RequestGuildEntryRequest(0, crew, Nonce()));
        for (var week = 0; week < 3; week++)
        {
            harbour.Clock.Now += TimeSpan.FromDays(7);
            // The game's home and not the crew's page, yet it counts as a visit. Three weeks would
            // otherwise be more than enough to lose the lead.
            captain.Ask(new GetHomeInfoRequest());
        }
        Assert.Equal((5, 0), (Home(mate).GuildEntryStatus, Home(mate).MemberAttribute));
        Assert.Equal((5, 1), (Home(captain).GuildEntryStatus, Home(captain).MemberAttribute));
    }

    /// <summary>Once only visits to the crew's pages counted.</summary>
    [Fact]
    public void AnOlderCrewWhosePagesNobodyOpenedLosesNothing()
    {
        using var world = new OwnWorld(seed: 1);
        var (captain, mate) = (world.Create(StartProfile.Ready), world.Create(StartProfile.Ready));
        var crew = world.Ask(captain, new SetupGuildRequest(0, "Old Crew", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        world.Ask(mate, new RequestGuildEntryRequest(0, crew, Nonce()));
        // Marks the crew as an older one, for which visits to the game's home had not been noted.
        world.Game.Find(captain).Crews.All[0].FewVisitorsSince = 0;
        // Longer than the 32 days after which an unvisited crew ends in another test.
        world.Clock.Now += TimeSpan.FromDays(40);
        for (var day = 0; day < 3; day++, world.Clock.Now += TimeSpan.FromDays(1))
        {
            // The mate comes first each day, and so has the first chance to take the lead if the
            // captain were wrongly held to be away.
            world.Ask(mate, new GetHomeInfoRequest());
            world.Ask(captain, new GetHomeInfoRequest());
        }
        var home = world.Ask(captain, new GetGuildHomeInfoRequest(0, Nonce()));
        // Neither the news of a lost lead nor that of an ended crew: 5 and 1, as if nothing had
        // happened.
        Assert.Equal((5, 1), (home.GuildEntryStatus, home.MemberAttribute));
    }

    [Fact]
    public async Task AFinishedRaceIsPaidThoughTheCrewHasEndedSince()
    {
        await using var harbour = await Harbour.Open();
        using var captain = harbour.Create();
        using var mate = harbour.Create();
        var crew = captain.Ask(new SetupGuildRequest(0, "Sprinters", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        mate.Ask(new RequestGuildEntryRequest(0, crew, Nonce()));
        // The captain is found by the attribute, as the mate has only the list to go by.
        var leader = mate.Ask(new GetGuildMemberListRequest(0, -1, 1)).GuildMemberList.Single(static member => member.MemberAttribute == 1);
        // Earns points, so the race has something to be paid for.
        Assert.Equal((short)0, mate.Ask(new SupportGuildMemberRequest(0, leader.UserId, Nonce())).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromDays(7);
        // The week is over by now, so the crew ends between the race and its payment.
        Assert.Equal((short)0, captain.Ask(new BreakupGuildRequest(0, Nonce())).ResultStatus);

        var told = mate.Ask(new ReceiveGuildRewardRequest(0, Nonce()));
        // Points and place are still those of the finished race, though the crew no longer exists.
        Assert.True(told is { GuildPointAll: > 0, TotalRanking: > 0 });
        Assert.NotEmpty(told.TotalRankingRewards.Rewards);
    }

    [Fact]
    public async Task APrizeWaitsForMonths()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        client.Ask(new SetupGuildRequest(0, "Patient", 255, 1, 0, "", CrewStore.OnRequest, Nonce()));
        // The day checks are the only work done here, so the points asked for at the end must come
        // from them.
        client.Ask(new CheckNewDayRequest(0, Nonce()));
        harbour.Clock.Now += TimeSpan.FromDays(1);
        client.Ask(new CheckNewDayRequest(0, Nonce()));
        // Other work is forgotten after a year.
        harbour.Clock.Now += TimeSpan.FromDays(400);
        // Brings the records up to date after 400 days. Work in a race that has not been collected
        // must survive it.
        client.Ask(new CheckNewDayRequest(0, Nonce()));
        Assert.True(client.Ask(new ReceiveGuildRewardRequest(0, Nonce())) is { ResultStatus: 0, ContributePoint: > 0 });
    }

    [Fact]
    public async Task AResultThatWaitsForYearsCanBeCollected()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        client.Ask(new SetupGuildRequest(0, "Dreamers", 255, 1, 0, "", CrewStore.OnRequest, Nonce()));
        Home(client);
        harbour.Clock.Now += TimeSpan.FromDays(1000);
        // 1000 days are more than 140 weeks. The loop ends when nothing waits any more, and a
        // refusal on the way fails the test instead of repeating for ever.
        while (Home(client).SeasonAggregateStatus == 1)
            Assert.Equal(0, client.Ask(new ReceiveGuildRewardRequest(0, Nonce())).ResultStatus);
    }

    [Fact]
    public async Task PlayersWhoFoundNoPlaceInAnOpenedCrewGetTheNextOne()
    {
        const int Waits = 2,
            Accepted = 3;
        // Two places: one for the captain and one for whoever asked first.
        await using var harbour = await Harbour.Open(extend: static master => SetPlaces(master, 2));
        using var captain = harbour.Create();
        using var first = harbour.Create();
        using var second = harbour.Create();
        var crew = captain.Ask(new SetupGuildRequest(0, "Small", 255, 1, 0, "", CrewStore.OnRequest, Nonce())).GuildId;
        foreach (var client in new[] { first, second })
            client.Ask(new RequestGuildEntryRequest(0, crew, Nonce()));
        // Opening the crew takes in those who wait, in the order of their requests, until it is
        // full.
        captain.Ask(new UpdateGuildRequest(0, 255, 1, 0, "", CrewStore.Open));
        Assert.Equal((Accepted, Waits), (Home(first).GuildEntryStatus, Home(second).GuildEntryStatus));
        // The second player still waits, but the captain is not told of a request to decide on.
        Assert.Equal(0, captain.Ask(new GetHomeInfoRequest()).GuildEntryRequest);
        first.Ask(new OptoutGuildRequest(0, Nonce()));
        // The place that became free goes to the waiting player without a new request.
        Assert.Equal(Accepted, Home(second).GuildEntryStatus);
    }

    [Fact]
    public async Task OnlyOneOfTwoGetsTheLastPlace()
    {
        const int Accepted = 3,
            Denied = 4;
        await using var harbour = await Harbour.Open();
        using var first = harbour.Create();
        using var second = harbour.Create();
        var crew = first.Ask(new SearchGuildRequest(0, -1, CrewStore.OnRequest, 1)).GuildBasicInfoList[0];
        // Changes the rules while the server runs, so that exactly one place is free in the crew
        // that was found.
        SetPlaces(harbour.Content.Master, crew.MemberCount + 1);
        // Both requests are accepted for waiting; who gets the place is decided only later.
        foreach (var client in new[] { first, second })
            Assert.Equal(0, client.Ask(new RequestGuildEntryRequest(0, crew.GuildId, Nonce())).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromMinutes(1);
        // The minute is enough for the crew to decide. The first to ask gets the place, and the
        // other is told 4 once.
        Assert.Equal((Accepted, Denied), (Home(first).GuildEntryStatus, Home(second).GuildEntryStatus));
    }

    /// <summary>
    /// Removes the old row first, so the setting is there only once. Can be used on the tables
    /// before the server opens or while it runs.
    /// </summary>
    internal static void SetPlaces(OriginalMasterData master, int places)
    {
        master.guild_common_setting.data.RemoveAll(static row => row.keyname == "guild_member_max_num");
        master.guild_common_setting.data.Add(new() { keyname = "guild_member_max_num", value = $"{places}" });
    }

    [Fact]
    public async Task NewMembersDontReadOfEarlierRefusals()
    {
        await using var harbour = await Harbour.Open();
        using var strict = harbour.Create();
        using var kind = harbour.Create();
        using var sailor = harbour.Create();
        var closed = strict.Ask(new SetupGuildRequest(0, "Strict", 255, 1, 0, "", CrewStore.OnRequest, Nonce())).GuildId;
        var open = kind.Ask(new SetupGuildRequest(0, "Kind", 255, 1, 0, "", CrewStore.Open, Nonce())).GuildId;
        sailor.Ask(new RequestGuildEntryRequest(0, closed, Nonce()));
        var asking = strict.Ask(new GetGuildPendingUserListRequest(0, 1)).PendingUserList.Single(static user => user.UserId > 0).UserId;
        // A 0 refuses the request, where a 1 would accept it.
        strict.Ask(new ApproveGuildEntryRequest(0, new GuildApproveInfo(asking, 0), Nonce()));

        // The sailor has not looked since the refusal, so that news is still unread when the other
        // crew takes them in.
        Assert.Equal(0, sailor.Ask(new RequestGuildEntryRequest(0, open, Nonce())).RequestResult);
        // The membership hides the old refusal: 5 with the new crew's id, and not 4.
        Assert.Equal((5, open), (Home(sailor).GuildEntryStatus, Home(sailor).GuildId));
    }

    [Fact]
    public async Task RequestsToAnEndedCrewAreGone()
    {
        await using var harbour = await Harbour.Open();
        using var captain = harbour.Create();
        using var sailor = harbour.Create();
        var crew = captain.Ask(new SetupGuildRequest(0, "Leavers", 255, 1, 0, "", CrewStore.OnRequest, Nonce())).GuildId;
        sailor.Ask(new RequestGuildEntryRequest(0, crew, Nonce()));
        // While a request waits, the home already names the crew that was asked.
        Assert.Equal((2, crew), (Home(sailor).GuildEntryStatus, Home(sailor).GuildId));
        captain.Ask(new BreakupGuildRequest(0, Nonce()));

        // The end of the crew reaches a waiting player as a refusal: 4 once, then nothing.
        Assert.Equal((4, 0), (Home(sailor).GuildEntryStatus, Home(sailor).GuildEntryStatus));
    }

    [Fact]
    public async Task WorkStaysWithTheCrewForWhichItWasDone()
    {
        await using var harbour = await Harbour.Open();
        using var first = harbour.Create();
        using var second = harbour.Create();
        using var sailor = harbour.Create();
        var (old, next) = (Found(first, "Old Crew"), Found(second, "Next Crew"));
        long PointsOf(long crew) => sailor.Ask(new GetGuildInfoRequest(0, crew, "", -1)).PointOverall;
        // Cheers for the captain of whichever crew the sailor is in at that moment.
        int CheerCaptain()
        {
            var captain = sailor
                .Ask(new GetGuildMemberListRequest(0, -1, 1))
                .GuildMemberList.First(static mate => mate.MemberAttribute == 1);
            return sailor.Ask(new SupportGuildMemberRequest(0, captain.UserId, Nonce())).ResultStatus;
        }

        Join(first, old);
        // The first look as a member announces the season and the match.
        Assert.Equal((1, 1), Started(Home(sailor)));
        Assert.Equal(0, CheerCaptain());
        var earned = PointsOf(old);
        Assert.True(earned > 0);

        // Another crew in the same week begins at nothing, and has a rival of its own.
        sailor.Ask(new OptoutGuildRequest(0, Nonce()));
        harbour.Clock.Now += TimeSpan.FromMinutes(30);
        Join(second, next);
        // It is still the same season, so only the match of the new crew is announced, and at the
        // next look nothing is.
        Assert.Equal((0, 1), Started(Home(sailor)));
        Assert.Equal((0, 0), Started(Home(sailor)));
        // Leaving takes no points from the old crew and brings none to the new one.
        Assert.Equal((earned, 0), (PointsOf(old), PointsOf(next)));
        Assert.Equal(0, CheerCaptain());
        // The same work for another captain is worth the same, and it goes to the new crew alone.
        Assert.Equal((earned, earned), (PointsOf(old), PointsOf(next)));

        // Back in the crew, earlier work counts again.
        sailor.Ask(new OptoutGuildRequest(0, Nonce()));
        harbour.Clock.Now += TimeSpan.FromMinutes(30);
        Join(first, old);
        Home(sailor);
        // Coming back neither moves points between the crews nor counts them twice.
        Assert.Equal((earned, earned), (PointsOf(old), PointsOf(next)));
        harbour.Clock.Now += TimeSpan.FromDays(7);
        // The sailor's own share covers the work for both crews: one cheer in each makes 2 *
        // earned.
        Assert.Equal(2 * earned, sailor.Ask(new ReceiveGuildRewardRequest(0, Nonce())).ContributePoint);

        static (int, int) Started(GetGuildHomeInfoResponse home) => (home.SeasonStartFlag, home.GuildMatchStartFlag);
        long Found(Client captain, string name) =>
            captain.Ask(new SetupGuildRequest(0, name, 255, 1, 0, "", CrewStore.OnRequest, Nonce())).GuildId;
        // These crews decide on requests, so the captain has to let the sailor in. Nobody else may
        // be asking, or Single fails.
        void Join(Client captain, long crew)
        {
            Assert.Equal(1, sailor.Ask(new RequestGuildEntryRequest(0, crew, Nonce())).RequestResult);
            var asking = captain
                .Ask(new GetGuildPendingUserListRequest(0, 1))
                .PendingUserList.Single(static user => user.UserId > 0)
                .UserId;
            Assert.Equal((short)0, captain.Ask(new ApproveGuildEntryRequest(0, new GuildApproveInfo(asking, 1), Nonce())).ResultStatus);
        }
    }
}
