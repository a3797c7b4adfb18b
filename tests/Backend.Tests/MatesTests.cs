using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>
/// Four players deal with each other at random, while weeks pass. They do only what a page offers them at that moment, so none of them may
/// be refused, and whatever one is told, the others are told too. Luck and time are the same in each run.
/// </summary>
public sealed class MatesTests : IDisposable
{
    private const int People = 4,
        MostCrews = 2,
        ShownAhead = 7;

    private readonly OwnWorld world = new(seed: 1);
    private readonly List<string> history = [];

    /// <summary>What players were told about races that are over.</summary>
    private readonly Dictionary<string, string> told = [];

    /// <summary>By crew and week. They only rise.</summary>
    private readonly Dictionary<string, long> points = [];

    /// <summary>The crew that each player is in or asks to join, as they were told.</summary>
    private readonly Dictionary<long, (long Crew, bool IsAboard, bool IsCaptain)> standings = [];
    private Random random = new();
    private int mostFriends;
    private long nonce;

    /// <summary>
    /// MATES=3,5000,5,6 takes seed 3 and 5,000 steps, with 5 places in a crew and 6 in a list of friends. The list needs at least 5, as
    /// residents come by until a player knows so many.
    /// </summary>
    public static TheoryData<int, int, int, int> Runs =>
        Environment.GetEnvironmentVariable("MATES")?.Split(',').Select(int.Parse).ToArray()
            is [var seed, var steps, var places, var friends]
            ? new() { { seed, steps, places, friends } }
            : new() { { 3, 400, 2, 6 }, { 2, 400, 9, 50 } };

    public void Dispose() => world.Dispose();

    [Theory, MemberData(nameof(Runs))]
    public void AllAreToldTheSameAndNobodyIsRefused(int seed, int steps, int places, int friends)
    {
        (random, mostFriends) = (new Random(seed), friends);
        var master = world.Game.Content.Master;
        CrewTests.SetPlaces(master, places);
        master.common_setting.data.RemoveAll(static row => row.keyname == "max_friend_and_recv_num");
        master.common_setting.data.Add(new() { keyname = "max_friend_and_recv_num", value = $"{friends}" });
        for (var i = 0; i < People; i++)
            standings[world.Create(StartProfile.Ready)] = (-1, false, false);
        try
        {
            for (var step = 0; step < steps; step++)
                Step(Any([.. standings.Keys]));
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"After these steps:\n{string.Join('\n', history.TakeLast(15))}", error);
        }
    }

    private void Step(long who)
    {
        world.Clock.Now += random.Next(100) switch
        {
            0 => TimeSpan.FromDays(random.Next(10, 75)),
            < 4 => TimeSpan.FromDays(random.Next(2, 10)),
            < 12 => TimeSpan.FromHours(random.Next(5, 30)),
            _ => TimeSpan.FromMinutes(random.Next(25)),
        };
        Ask(who, new CheckNewDayRequest(0, ++nonce));
        Now(who).Count(MissionCondition.StageCleared, random.Next(3));
        var isAboutCrews = random.Next(4) > 0;
        Request[] offers = [.. isAboutCrews ? OfCrews(who) : OfFriends(who)];
        if (offers.Length == 0)
            return;
        // First the deed, then the partner: chosen together, a full crew would do little but cheer.
        var offer = Any([.. Any([.. offers.GroupBy(static offer => offer.GetType())])]);
        history.Add($"{world.Clock.Now:MM-dd HH:mm} player {who} of crew {standings[who].Crew}: {offer.GetType().Name}");
        var status = (Status)world.Game.Answer(who, offer)!.ResultStatus;
        // No page shows how many friends others have.
        Assert.True(status is 0 or Status.FriendListFullThere, $"refused: {status}");
        if (isAboutCrews)
            Hear(who, isOwnDoing: true);
    }

    private Turn Now(long uid) => new(world.Game.Find(uid), world.Game, world.Game.Now);

    private T Any<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];

    private bool IsSeldom() => random.Next(5) == 0;

    private T Ask<T>(long who, IRequest<T> request)
        where T : Response
    {
        var answer = world.Ask(who, request);
        Assert.True(answer.ResultStatus == 0, $"{request.GetType().Name} of player {who} refused: {(Status)answer.ResultStatus}");
        return answer;
    }

    /// <summary>What the page of friends offers now.</summary>
    private IEnumerable<Request> OfFriends(long who)
    {
        List<long> FriendsOf(long uid) => Ask(uid, new GetFriendListRequest()).FriendList.ConvertAll(static friend => friend.UserId);
        var (friends, asking) = (FriendsOf(who), Ask(who, new GetRequestListRequest()).RequestList.ConvertAll(static user => user.UserId));
        Assert.Distinct(friends.Concat(asking));
        Assert.InRange(friends.Count + asking.Count, 0, mostFriends);
        Assert.Equal(asking.Count, Ask(who, new GetNotificationStatusRequest()).NotificationStatus.FriendCount);
        foreach (var other in standings.Keys.Where(other => other != who))
        {
            Assert.Equal(friends.Contains(other), FriendsOf(other).Contains(who));
            if (friends.Count < mostFriends && !friends.Contains(other))
                yield return new SendFriendRequestRequest(0, other);
        }
        if (friends.Count < mostFriends && ResidentNumbers.First(1) - random.Next(40) is var resident && !friends.Contains(resident))
            yield return new SendFriendRequestRequest(0, resident);
        foreach (var user in asking)
        {
            yield return new ApproveFriendRequestRequest(0, user);
            if (IsSeldom())
                yield return new RejectFriendRequestRequest(0, user);
        }
        foreach (var friend in friends.Where(_ => IsSeldom()))
            yield return new DissolveFriendRequest(0, friend);
    }

    /// <summary>What the pages of crews offer now.</summary>
    private IEnumerable<Request> OfCrews(long who)
    {
        var home = Hear(who);
        var (_, isAboard, isCaptain) = standings[who];
        return !isAboard ? ToJoin(who, home)
            : isCaptain ? [.. ToWork(who, home), .. ToLead(who)]
            : ToWork(who, home);
    }

    /// <summary>Where the player stands. Whatever others have changed is told as news.</summary>
    private GetGuildHomeInfoResponse Hear(long who, bool isOwnDoing = false)
    {
        var home = Ask(who, new GetGuildHomeInfoRequest(0, ++nonce));
        var status = (JOIN_STATUS)home.GuildEntryStatus;
        var now = (home.GuildId, home.GuildId != -1 && status != JOIN_STATUS.ENTRY_WAIT, home.MemberAttribute == 1);
        var isNews = status is not (JOIN_STATUS.UNJOIN or JOIN_STATUS.UNJOIN_INTERVAL or JOIN_STATUS.ENTRY_WAIT or JOIN_STATUS.JOINED);
        Assert.True(isNews || isOwnDoing || now == standings[who], $"Was {standings[who]}, is {now} without a word ({status})");
        standings[who] = now;
        if (home.SeasonAggregateStatus == 0)
            return home;
        var race = Ask(who, new ReceiveGuildRewardRequest(0, ++nonce));
        Same(
            $"race {race.CompletionAggregateSeasonId} of {race.GuildName}",
            $"{race.GuildPointAll}, {race.RivalGuildName} {race.RivalGuildPointAll}: {race.MatchResult}"
        );
        Same($"place of {race.GuildName} in {race.CompletionAggregateSeasonId}", $"{race.TotalRanking}");
        return Hear(who, isOwnDoing);
    }

    /// <summary>All are told the same, whenever they come.</summary>
    private void Same(string what, string words)
    {
        if (!told.TryAdd(what, words))
            Assert.Equal($"{what}: {told[what]}", $"{what}: {words}");
    }

    private IEnumerable<Request> ToJoin(long who, GetGuildHomeInfoResponse home)
    {
        if (standings[who].Crew != -1)
        {
            if (IsSeldom())
                yield return new CancelGuildEntryRequest(0, ++nonce);
            yield break;
        }
        if (home.EntryIntervalEndTime > world.Game.Now)
            yield break;
        var crews = Ask(who, new SearchGuildRequest(0, -1, 255, 1)).GuildBasicInfoList;
        foreach (var crew in crews.Where(static crew => crew.MemberCount < crew.MemberMax).Take(MostCrews + 2))
            yield return new RequestGuildEntryRequest(0, crew.GuildId, ++nonce);
        if (crews.Count(static crew => crew.GuildId > 0) < MostCrews)
            yield return new SetupGuildRequest(0, $"Crew {++nonce}", 255, 1, 0, "", (byte)random.Next(2), ++nonce);
    }

    private IEnumerable<Request> ToWork(long who, GetGuildHomeInfoResponse home)
    {
        var info = Ask(who, new GetGuildInfoRequest(0, home.GuildId, "", -1));
        var (crew, season, members) = (
            info.GuildBasicInfo,
            info.SeasonId,
            Ask(who, new GetGuildMemberListRequest(0, -1, 1)).GuildMemberList
        );
        Assert.Equal(crew.MemberCount, members.Count);
        Assert.Equal(standings[who].IsCaptain, members.Single(static member => member.MemberAttribute == 1).UserId == who);
        Assert.InRange(members.Count, 1, crew.MemberMax);

        var key = $"{crew.GuildName} in {season}";
        Assert.True(
            info.PointOverall >= points.GetValueOrDefault(key),
            $"{key}: {points.GetValueOrDefault(key)} points, then {info.PointOverall}"
        );
        points[key] = info.PointOverall;
        if (info.RankingOverall > 0)
        {
            var around = Ask(who, new GetGuildCategoryRankingRequest(0, 0, 1, -1, 1)).GuildRankingRecordInfoList;
            var own = around[Math.Min(info.RankingOverall - 1, ShownAhead)];
            Assert.Equal((crew.GuildId, info.RankingOverall, info.PointOverall), (own.GuildId, own.Ranking, own.Point));
        }
        foreach (var race in Ask(who, new GetGuildBattleHistoryRequest()).GuildBattleHistoryList)
            Same(
                $"race {race.SeasonId} of {crew.GuildName}",
                $"{race.OwnPointOverall}, {race.RivalGuildName} {race.RivalPointOverall}: {race.Status}"
            );
        var tier = Ask(who, new GetGuildTierRequest());
        foreach (var (past, place) in tier.SeasonIds.Zip(tier.Rankings).Where(static past => past.Second > 0))
            Same($"place of {crew.GuildName} in {past}", $"{place}");
        for (var past = season - 1; past > season - 4; past--)
            Same($"ladder of {past}", string.Join(' ', CrewStore.Ranking(CrewStore.Standings(Now(who), past), 0)));

        var ready = Ask(who, new GetGuildMissionInfoRequest(0, 1)).GuildMissionList.FindAll(static mission => mission.MissionStatus == 1);
        Assert.Equal(ready.Count > 0, Ask(who, new GetHomeInfoRequest()).GuildMissionRewardUnReceived != 0);
        if (ready.Count > 0)
            yield return new ReceiveGuildMissionRewardRequest(0, ready.ConvertAll(static mission => mission.MissionId), ++nonce);
        if (home.SupportCount < 3)
            foreach (var member in members.Where(member => member.UserId != who && member.Supported == 0))
                yield return new SupportGuildMemberRequest(0, member.UserId, ++nonce);
        if (IsSeldom())
            yield return new OptoutGuildRequest(0, ++nonce);
    }

    private IEnumerable<Request> ToLead(long who)
    {
        var crew = Ask(who, new GetGuildInfoRequest(0, standings[who].Crew, "", -1)).GuildBasicInfo;
        var asking = Ask(who, new GetGuildPendingUserListRequest(0, 1)).PendingUserList;
        if (crew.EntrySetting == CrewStore.Open || crew.MemberCount >= crew.MemberMax)
            asking = [];
        Assert.Equal(asking.Count > 0, Ask(who, new GetHomeInfoRequest()).GuildEntryRequest != 0);
        foreach (var user in asking)
            yield return new ApproveGuildEntryRequest(0, new GuildApproveInfo(user.UserId, (byte)(IsSeldom() ? 0 : 1)), ++nonce);
        foreach (var member in Ask(who, new GetGuildMemberListRequest(0, -1, 1)).GuildMemberList.Where(member => member.UserId != who))
        {
            if (member.UserId > 0)
                yield return new ChangeGuildMasterRequest(0, ++nonce, member.UserId);
            if (IsSeldom())
                yield return new ExpelGuildMemberRequest(0, member.UserId, ++nonce);
        }
        yield return new UpdateGuildRequest(0, 255, 1, 0, "", (byte)random.Next(2));
        if (IsSeldom())
            yield return new BreakupGuildRequest(0, ++nonce);
    }
}
