using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Tests.Plain;
using Vortan.Content;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Matches;
using Vortan.Peer.Ice;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;
using BattleCharacterInfo = Vortan.Api.BattleCharacterInfo;

namespace Vortan.Tests;

/// <summary>Two programs, real servers, real sockets.</summary>
public sealed partial class MatchTests : IDisposable
{
    /// <summary>Frames.</summary>
    private const int LongPhase = 600;

    private static readonly ContentPack pack = new();

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("match");
    private readonly TurnedClock clock = new();
    private readonly Servers servers;
    private readonly List<PlayerMachine> machines = [];

    public MatchTests() =>
        servers = Servers
            .Start(
                new ServerOptions
                {
                    Content = Orivane.Create(pack),
                    Folder = folder.FullName,
                    Start = StartProfile.Ready,
                    Clock = clock,
                }
            )
            .GetAwaiter()
            .GetResult();

    public void Dispose()
    {
        foreach (var machine in machines)
            machine.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData(OnlineBattleType.Casual, ConnectionType.Auto, CandidateType.Host)]
    [InlineData(OnlineBattleType.Rating, ConnectionType.Relay, CandidateType.Relay)]
    public void TwoPlayersMeetFightAndAreRewarded(OnlineBattleType type, ConnectionType connection, CandidateType expected)
    {
        var (first, second) = (Enter(), Enter());
        foreach (var machine in machines)
            machine.Network.connectionType = connection;
        var matches = Find(type);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        Assert.Equal([second.Uid, first.Uid], matches.Select(match => match.OpponentId));
        Assert.All(machines, machine => Assert.Equal(expected, machine.Network.connectedType));
        matches[0].Choose([1, 2, 0]);
        matches[1].Choose([2]);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);

        var (one, other) = (matches[0].Setting!, matches[1].Setting!);
        Assert.Equal(
            one.playerTeam.battleCharacters.Select(member => member.character_id),
            other.enemyTeam.battleCharacters.Select(member => member.character_id)
        );
        Assert.Equal(
            one.playerTeam.battleCharacters.Select(member => member.strike_atk_nonboost),
            other.enemyTeam.battleCharacters.Select(member => member.strike_atk_nonboost)
        );
        Assert.Equal(
            (one.stage.id, one.playerTeam.randomSeed, one.playerInitiative),
            (other.stage.id, other.enemyTeam.randomSeed, !other.playerInitiative)
        );

        var twins = new Twins(one.playerTeam, one.enemyTeam, seed: 5, [1 / 60f, 1 / 60f], links: [matches[0].Link!, matches[1].Link!]);
        for (var i = 0; i < 2; i++)
            matches[i].Attach(twins.Machines[i].Manager);
        Fight(twins);
        Assert.Equal([Result.Lose, Result.Win], twins.Machines.Select(machine => machine.Result).Order().Reverse());
        // Battles are faster here than people can be.
        clock.Ahead += TimeSpan.FromMinutes(1);

        for (var i = 0; i < 2; i++)
            machines[i].Finish(machines[i].In(() => matches[i].Report(twins.Machines[i].Manager)));
        Assert.All(matches, match => Assert.Equal((OnlineMatch.MatchState.Over, (short)0), (match.State, match.Failure)));
        var winner = twins.Machines[0].Result == Result.Win ? 0 : 1;
        // Fighters who are strong this season give more points.
        Assert.Equal(type == OnlineBattleType.Rating ? 100 : 0, matches[winner].RatingReward!.BaseResultPoint);
        Assert.Equal(0, matches[1 - winner].RatingReward!.TotalGainPoint);
    }

    /// <summary>
    /// Over a line that loses, doubles, delays and reorders what it carries, both machines play one battle, phase by phase.
    /// </summary>
    [Theory, InlineData(1, false), InlineData(2, false), InlineData(3, true)]
    public void ABadLineChangesNothing(int seed, bool isSideBySide)
    {
        var matches = Meet(seed);
        Load(matches);
        Fight(
            new Twins(
                PlainFighters.Team(seed),
                PlainFighters.Team(seed + 100),
                seed,
                [1 / 60f, 1 / 30f],
                links: [matches[0].Link!, matches[1].Link!],
                giant: isSideBySide ? PlainFighters.Team(seed + 200) : null
            )
        );
    }

    /// <summary>
    /// Whole battles with the game's own fighters and rules over a bad line, from the search to the reward. BATTLES=400 plays so
    /// many, and FIRST=100 begins with other ones.
    /// </summary>
    [Fact]
    public void BattlesEndAlikeFromTheSearchToTheReward()
    {
        static int Number(string name, int usual) =>
            int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : usual;
        var first = Number("FIRST", 1);
        Enter(badLine: first);
        Enter(badLine: first + 10_000);
        for (var battle = first; battle < first + Number("BATTLES", 1); battle++)
        {
            // A player who loses repeatedly would meet a ghost.
            foreach (var machine in machines)
                machine.In(() =>
                {
                    UserDataRoot.Instance.localSaveData.onlineBattleResults.AddResult((int)Result.Win, OnlineBattleType.Casual);
                    return battle;
                });
            var matches = Find(OnlineBattleType.Casual);
            Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
            Assert.All(matches, match => Assert.False(match.IsGhost));
            foreach (var match in matches)
                match.Choose(Enumerable.Range(0, match.Own!.Members.Count).OrderBy(_ => Random.Shared.Next()).Take(3));
            Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);
            var settings = matches.Select(match => match.Setting!).ToArray();
            var twins = machines[0]
                .In(() =>
                    new Twins(
                        settings[0].playerTeam,
                        settings[0].enemyTeam,
                        battle,
                        [1 / 60f, battle % 2 == 0 ? 1 / 30f : 1 / 50f],
                        field: Ring.Field,
                        content: Ring.Rules,
                        links: [matches[0].Link!, matches[1].Link!],
                        settings: settings
                    )
                );
            for (var i = 0; i < 2; i++)
                matches[i].Attach(twins.Machines[i].Manager);
            Fight(twins);
            var endings = twins.Machines.Select(machine => machine.Result).ToArray();
            Assert.Contains(
                (endings[0], endings[1]),
                new[] { (Result.Win, Result.Lose), (Result.Lose, Result.Win), (Result.Draw, Result.Draw) }
            );
            clock.Ahead += TimeSpan.FromMinutes(3);
            for (var i = 0; i < 2; i++)
                machines[i].Finish(machines[i].In(() => matches[i].Report(twins.Machines[i].Manager)));
            Assert.All(matches, match => Assert.Equal((OnlineMatch.MatchState.Over, (short)0), (match.State, match.Failure)));
        }
    }

    /// <summary>The player who stays gets a battle, and its end counts.</summary>
    [Fact]
    public void ALostOpponentIsPlayedByTheComputer()
    {
        var matches = Meet();
        var twins = new Twins(
            PlainFighters.Team(5),
            PlainFighters.Team(6),
            seed: 5,
            [1 / 60f, 1 / 60f],
            links: [matches[0].Link!, matches[1].Link!]
        );
        var (stays, leaver) = (twins.Machines[0], machines[1]);
        matches[0].Attach(stays.Manager);
        Until(
            () => stays.PhaseCounter >= 30,
            matches,
            () =>
            {
                foreach (var session in twins.Machines)
                    session.Step(1 / 60f);
            }
        );
        machines.Remove(leaver);
        leaver.Dispose();
        // A millisecond each time: the loss shows in real time, and a phase that waits longer than it may would end the battle.
        Until(() => stays.Manager.isOpponentDisconnected, matches, () => stays.Step(.001f));
        while (!stays.HasEnded)
            stays.Step(1 / 60f);
        Assert.True(stays.Manager is { isOpponentDisconnected: true, battleResult: Result.Win or Result.Lose, isAborted: false });
    }

    /// <summary>Leaving when a strong party appears counts as a defeat.</summary>
    [Fact]
    public void WhoIsLeftWhileHeChoosesHasWon()
    {
        Enter();
        var leaver = Enter();
        var matches = Find(OnlineBattleType.Rating);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        machines.Remove(leaver);
        leaver.Dispose();
        matches[0].Choose([2, 1, 0]);
        Until(() => matches[0].State is OnlineMatch.MatchState.Over or OnlineMatch.MatchState.Failed, matches);
        Assert.Null(matches[0].Setting);
        Assert.Equal(Result.Win, matches[0].Ending);
        Assert.Equal(100, matches[0].RatingReward!.BaseResultPoint);
    }

    [Fact]
    public void FriendsMeetByTokenAndStayTogether()
    {
        var (host, guest) = (Enter(), Enter());
        var (token, met) = ("", new MatchedOpponent?[2]);
        host.Finish(
            host.In(() =>
                host.Network.Run(
                    host.Network.CreateFriendToken(MatchingMode.PvP, (_, made) => token = made, found => met[0] = found, static _ => { })
                )
            )
        );
        short refusal = 0;
        guest.Finish(
            guest.In(() =>
                guest.Network.Run(guest.Network.RequestMatching(MatchingMode.PvP, "nonsense", static _ => { }, status => refusal = status))
            )
        );
        Assert.Equal(1003, refusal);

        guest.In(() =>
            guest.Network.Run(
                guest.Network.RequestMatching(
                    MatchingMode.PvP,
                    token.ToLowerInvariant(),
                    found => met[1] = found,
                    status => refusal = status
                )
            )
        );
        Until(() => met[0] != null && met[1] != null, []);
        Assert.Equal((guest.Uid, host.Uid), (met[0]!.Value.Id, met[1]!.Value.Id));

        List<OnlineMatch> matches =
        [
            host.In(() => OnlineMatch.WithFriend(met[0]!.Value, isHost: true, stageId: 3)),
            guest.In(() => OnlineMatch.WithFriend(met[1]!.Value, isHost: false, stageId: 5)),
        ];
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        foreach (var match in matches)
            match.Choose([0, 1, 2]);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);
        Assert.All(matches, match => Assert.Equal(3, match.Setting!.stage.id));
    }

    /// <summary>The machine is so slow that the opponent's name and address arrive in one frame.</summary>
    [Fact]
    public void WhoseMachineStandsStillForAMomentIsMetAllTheSame()
    {
        var (host, guest) = (Enter(), Enter());
        var first = host.In(FriendRoom.Open);
        Until(() => first.Code != "", []);
        var second = guest.In(() => FriendRoom.Enter(first.Code));
        Until(() => host.Network.p2pConnection == ConnectionStatus.Searching, []);
        var pause = System.Diagnostics.Stopwatch.StartNew();
        Patience.Until(() => pause.ElapsedMilliseconds > 1500, static () => "", host.Step);
        Until(() => first.State == FriendRoom.RoomState.Met && second.State != FriendRoom.RoomState.Meeting, []);
        Assert.Equal(FriendRoom.RoomState.Met, second.State);
    }

    /// <summary>Two friends fight, come back, and fight again; a player left alone keeps the room.</summary>
    [Fact]
    public void ARoomLastsForManyFights()
    {
        var (host, guest) = (Enter(), Enter());
        var first = host.In(FriendRoom.Open);
        Until(() => first.Code != "", []);
        first.IsTournamentSync = true;
        const int Points = 1234;
        host.In(() =>
        {
            UserDataRoot.Instance.UserData.common.UpdateRatingParam(1, Points);
            return 0;
        });
        var second = guest.In(() => FriendRoom.Enter(first.Code));
        FriendRoom[] rooms = [first, second];
        for (var fight = 1; fight <= 2; fight++)
        {
            Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Met), []);
            Assert.All(rooms, room => Assert.Equal((fight - 1, false, false), (room.Battles, room.IsReady, room.IsFriendReady)));
            foreach (var room in rooms)
                room.SetReady();
            Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Going), []);
            List<OnlineMatch> matches = [host.In(first.Begin), guest.In(second.Begin)];
            Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
            // Titles do not count by the cup's rules, and the guest follows the host's wish.
            Assert.All(matches.SelectMany(match => match.Own!.Members), static member => Assert.Equal(-1, member.equipTitleId));
            Assert.Equal(Points, matches[1].Opponent!.RatingPoint);
            foreach (var match in matches)
                match.Choose([0, 1, 2]);
            Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);
            host.In(() =>
            {
                first.Return(Result.Win);
                return 0;
            });
            guest.In(() =>
            {
                second.Return(Result.Lose);
                return 0;
            });
        }
        Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Met), []);
        Assert.Equal((2, 2, 0, true), (first.Battles, first.Wins, second.Wins, second.IsTournamentSync));

        var code = first.Code;
        guest.In(() =>
        {
            second.Leave();
            return 0;
        });
        Until(() => first.State == FriendRoom.RoomState.Waiting, []);
        Assert.Equal((code, false, 0), (first.Code, first.LostBySelf, first.Battles));
        second = guest.In(() => FriendRoom.Enter(code));
        Until(() => first.State == FriendRoom.RoomState.Met && second.State == FriendRoom.RoomState.Met, []);
    }

    /// <summary>A resident comes when invited and has a room of their own; both rooms last for many fights.</summary>
    [Theory, InlineData(""), InlineData("harbour2")]
    public void AResidentIsAFriendLikeOthers(string code)
    {
        var machine = Enter();
        var room = machine.In(() => code == "" ? FriendRoom.Open() : FriendRoom.Enter(code));
        if (code == "")
        {
            Until(() => room.Code != "", []);
            machine.Finish(machine.In(() => machine.Network.Run(room.Invite([-12], static status => Assert.Equal(0, status)))));
        }
        for (var fight = 1; fight <= 2; fight++)
        {
            Until(() => room is { State: FriendRoom.RoomState.Met, IsFriendReady: true }, []);
            Assert.True(room is { Friend.name.Length: > 0, FriendId: < 0, IsReady: false } && room.Battles == fight - 1);
            room.SetReady();
            Until(() => room.State == FriendRoom.RoomState.Going, []);
            var match = machine.In(room.Begin);
            Until(() => match.State == OnlineMatch.MatchState.Choosing, [match]);
            match.Choose([0, 1, 2]);
            Until(() => match.State == OnlineMatch.MatchState.Ready, [match]);
            Assert.NotEqual("", match.Setting!.enemyTeam.aiDataAssetName);
            machine.In(() =>
            {
                room.Return(Result.Win);
                return 0;
            });
        }
        Assert.Empty(machine.Errors);
        if (code != "")
            return;
        // The room keeps its code, but has place for one.
        var late = Enter().In(() => FriendRoom.Enter(room.Code));
        Until(() => late.State == FriendRoom.RoomState.Closed, []);
        Assert.Equal(FriendRoom.RoomState.Met, room.State);
    }

    /// <summary>A lone player fights a resident, without an error.</summary>
    [Theory]
    [InlineData(null, Result.Unjust)]
    [InlineData((byte)2, null)]
    [InlineData(null, Result.Unjust, true)]
    [InlineData(null, null, false, false)]
    public void WhereNobodyWaitsAResidentStandsIn(byte? reached, Result? told, bool isChoosing = false, bool knowsRules = true)
    {
        var machine = Enter();
        if (knowsRules)
            machine.In(() =>
            {
                UserDataRoot.Instance.UserData.Tutorial.UpdateStepId((int)UserData.TutorialData.TUTORIAL_STEP_TYPE.RATING1);
                return 0;
            });
        var matches = Find(OnlineBattleType.Rating);
        Until(() => matches[0].State == OnlineMatch.MatchState.Choosing, matches);
        Assert.True(matches[0] is { IsGhost: true, Opponent.Members.Count: >= 3 });
        if (!isChoosing)
        {
            matches[0].Choose([0, 1, 2]);
            Until(() => matches[0].State == OnlineMatch.MatchState.Ready, matches);
        }
        Assert.Null(matches[0].Link);
        Assert.Empty(machine.Errors);

        // Closed before or in the middle of the battle: one loss, told once. Closed before the servers heard of its end: the result stands.
        var unreported = machine.In(static () => UserDataRoot.Instance.localSaveData.onlineBattleCash);
        if (reached is { } result)
            unreported.SetResult(result, isAborted: false, [], []);
        var endings = new List<Result?>();
        for (var visit = 0; visit < 2; visit++)
            machine.Finish(machine.In(() => machine.Network.Run(OnlineMatch.Recover(endings.Add))));
        Assert.Equal([told, null], endings);
        Assert.False(unreported.isCash);
    }

    /// <summary>
    /// A beginner's first ranked battle waits for nobody, and its ghost is as strong as the server says. It is not one of the battles
    /// after which real opponents come.
    /// </summary>
    [Fact]
    public void TheLessonHasAGhostOfItsOwn()
    {
        var (first, _) = (Enter(), Enter());
        var match = first.In(static () => OnlineMatch.Find(OnlineBattleType.Rating, isLesson: true));
        Until(() => match.State == OnlineMatch.MatchState.Choosing, [match]);
        var room = first.In(static () => DataBaseRoot.Original.rating_matching_table.data.First(static row => row.matching_type == 2));
        Assert.Equal(room.ghost_id_min_2, $"{match.OpponentId}");
        Assert.All(match.Opponent!.Members, static member => Assert.InRange(member.level, 1, 20));
        match.Choose([0, 1, 2]);
        Until(() => match.State == OnlineMatch.MatchState.Ready, [match]);
        Assert.Equal(room.ai_asset_name, match.Setting!.enemyTeam.aiDataAssetName);
        var battles = first.In(() =>
        {
            match.Lose(isLocalCause: true, hasStopped: false);
            return UserDataRoot.Instance.UserData.Rating.PvpMatchCount;
        });
        Assert.False(match.IsCounted);
        Until(() => match.IsCounted, [match]);
        Assert.Equal(battles, first.In(static () => UserDataRoot.Instance.UserData.Rating.PvpMatchCount));
        Assert.Empty(first.Errors);
    }

    /// <summary>After five tries the next lower room opens, unless the season's limits lie between. No rank is left without a room.</summary>
    [Theory]
    [InlineData(0, 0, 0, 11)]
    [InlineData(12, 0, 4, 3)]
    [InlineData(12, 0, 5, 2)]
    [InlineData(12, 10, 5, 3)]
    [InlineData(1, 1, 5, 1)]
    public void RanksHaveRoomsOfTheirOwn(int rank, int limitedFrom, int tries, int room) =>
        Enter()
            .In(() =>
            {
                const long Day = 86_400_000;
                var (player, now) = (UserDataRoot.Instance.UserData, TimeFunction.NowUnixTime);
                player.common.UpdateRatingParam(rank, 0);
                player.Rating.UpdateRatingInfo(
                    new()
                    {
                        Rank = (short)rank,
                        BattleLimit = limitedFrom > 0 ? [new(300, -1, now - Day, now + Day, limitedFrom, 50, -1, 0)] : [],
                    }
                );
                Assert.Equal(room, MatchingParameters.GetRoomId(MatchingType.Rating, tries));
                PeerNetworkManager.Instance.fixedRoomId = 7;
                Assert.Equal(7, MatchingParameters.GetRoomId(MatchingType.Elimination, tries));
                return true;
            });

    /// <summary>A beginner's first ghosts are a little weaker than the player; later ones have boards, too.</summary>
    [Theory]
    [InlineData(0, 175, 184, false)]
    [InlineData(50, 180, 240, true)]
    public void GhostsAreAboutAsStrongAsThePlayer(int battles, int least, int most, bool hasBoards)
    {
        const int Own = 200;
        var ghost = Enter()
            .In(() =>
            {
                var player = UserDataRoot.Instance.UserData;
                player.Rating.UpdatePvpMatchCount(battles);
                var team = player.unit.unitInfo.Take(4).Select(static unit => new BattleCharacterInfo((short)unit.id, 0, 1, 0, 0, 0, []));
                return PeerTeam.OfGhost(new() { BattleCharacterList = [.. team] }, Own, OnlineBattleType.Friend);
            });
        Assert.Equal(4, ghost.Members.Count);
        Assert.All(ghost.Members, member => Assert.InRange(member.level, least, most));
        Assert.All(ghost.Members, member => Assert.Equal(hasBoards, member.boostSkills.Exists(static board => board.Released != 0)));
    }

    [Fact]
    public void GhostsHaveAboutTheirRatingPointsAndStayInTheirRank() =>
        Enter()
            .In(() =>
            {
                const int Rank = 5;
                var ranks = DataBaseRoot.Original.rating_battle_rank;
                var (least, most) = (ranks.GetData(Rank)!.rank_down_point - 1, ranks.GetData(Rank + 1)!.rank_up_point - 1);
                long Draw(int points) =>
                    PeerTeam
                        .OfGhost(
                            new()
                            {
                                PlayerRank = Rank,
                                RatingPoint = points,
                                BattleCharacterList = [],
                            },
                            1,
                            OnlineBattleType.Rating
                        )
                        .RatingPoint;
                foreach (var points in new[] { least, (least + most) / 2, most })
                {
                    var drawn = Enumerable.Range(0, 100).Select(_ => Draw(points)).ToArray();
                    Assert.True(drawn.Distinct().Count() > 1);
                    Assert.All(drawn, one => Assert.InRange(one, Math.Max(least, points * 95 / 100), Math.Min(most, points * 105 / 100)));
                }
                return 0;
            });

    [Fact]
    public void AnOpponentWhoCannotBeIsLeftAndTheSearchGoesOn()
    {
        var (_, cheat) = (Enter(), Enter());
        cheat.In(() =>
        {
            // The same fighter twice.
            var party = UserDataRoot.Instance.UserData.party;
            var members = party.partyInfo[party.activePartyIndex].characters;
            members[1] = members[0];
            return 0;
        });
        var matches = Find(OnlineBattleType.Rating);
        var states = new List<OnlineMatch.MatchState>();
        matches[0].OnChanged += () => states.Add(matches[0].State);
        Until(() => states.Contains(OnlineMatch.MatchState.Meeting), matches);
        Until(() => states[^1] != OnlineMatch.MatchState.Meeting, matches);
        Assert.Equal((OnlineMatch.MatchState.Searching, null), (states[^1], matches[0].Opponent));
    }

    /// <summary>Changed programs send impossible teams.</summary>
    [Theory]
    [InlineData(OnlineBattleType.Rating)]
    [InlineData(OnlineBattleType.Tournament)]
    public void ATeamThatCannotBeIsFound(OnlineBattleType type) =>
        Enter()
            .In(() =>
            {
                string? Fault(Action<CharacterMasterMessage[]> change)
                {
                    var team = PeerTeam.OfPlayer(type);
                    change(team.battleCharacters!);
                    return PeerTeam.Read(team) is { } read ? read.At(type).FindFault(type) : "unreadable";
                }
                Assert.Null(Fault(static _ => { }));
                Assert.NotNull(Fault(static team => team[0].equipments = [Piece(effect: 100_000)]));
                Assert.NotNull(Fault(static team => team[0].boostSkills = [.. team[0].boostSkills!, .. team[0].boostSkills!]));
                // The cup makes all equal, whatever they say.
                Assert.Equal(
                    type == OnlineBattleType.Tournament,
                    Fault(static team => (team[0].level, team[0].rank) = (99_999, 99)) == null
                );
                return 0;
            });

    private static EquipmentInfoMessage Piece(int effect)
    {
        var row = pack.Master.equipment_ability_table.data[0].table[0];
        return new()
        {
            equipmentId = pack.Master.item_equipment.data[0].item_id,
            ability1 = new() { abilityId = row.equipment_ability_id, effectLevel = [effect] },
        };
    }

    private List<OnlineMatch> Meet(int badLine = 0)
    {
        Enter(badLine);
        Enter(badLine == 0 ? 0 : badLine + 1000);
        var matches = Find(OnlineBattleType.Casual);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        foreach (var match in matches)
            match.Choose([0, 1, 2]);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);
        Assert.All(matches, match => Assert.False(match.IsGhost));
        return matches;
    }

    /// <summary>Each side sees the other's progress; the first one to be ready waits.</summary>
    private void Load(List<OnlineMatch> matches)
    {
        LoadSyncManager[] lines = [.. machines.Select(machine => machine.In(() => machine.Network.Owner.Add(new LoadSyncManager())))];
        Tell(0, static line => line.Initialize());
        Tell(1, static line => line.Initialize());
        Tell(1, static line => line.UpdateMyProgress(.5f));
        Until(() => lines[0].enemyProgress == .5f, matches);
        Tell(0, static line => line.SetReady());
        Until(() => lines[1].isFinish, matches);
        Assert.False(lines[0].isFinish);
        Tell(1, static line => line.SetReady());
        Until(() => lines.All(static line => line is { isFinish: true, isSyncEnd: true }), matches);

        void Tell(int side, Action<LoadSyncManager> what) =>
            machines[side]
                .In(() =>
                {
                    what(lines[side]);
                    return side;
                });
    }

    private PlayerMachine Enter(int badLine = 0)
    {
        var machine = new PlayerMachine(
            servers,
            pack,
            badLine == 0 ? null : address => new BadLine(address, badLine, lossPercent: 8, longestDelay: 12)
        );
        machines.Add(machine);
        return machine;
    }

    private List<OnlineMatch> Find(OnlineBattleType type) => [.. machines.Select(machine => machine.In(() => OnlineMatch.Find(type)))];

    /// <summary>Phase by phase both machines must agree.</summary>
    private void Fight(Twins twins, Action<BattleSession[]>? each = null)
    {
        var (phase, frames) = (0, 0);
        twins.Run(each: sessions =>
        {
            each?.Invoke(sessions);
            StepAll();
            frames = phase == (phase = sessions[0].PhaseCounter) ? frames + 1 : 0;
            // The line needs real time: as much as the battle's clock counts, at the start and when one phase takes long.
            Thread.Sleep(phase > 0 && frames < LongPhase ? 1 : 16);
        });
        Assert.Null(twins.Difference);
        Assert.True(
            twins.ComparedPhases > 20,
            $"Only {twins.ComparedPhases} phases were compared: {string.Join(", ", twins.Machines.Select(static machine => (machine.Result, machine.Manager.earlyEnd, machine.PhaseCounter, machine.Manager.isOpponentDisconnected)))}"
        );
    }

    private void StepAll()
    {
        foreach (var machine in machines)
            machine.Step();
    }

    private void Until(Func<bool> condition, List<OnlineMatch> matches, Action? fight = null) =>
        Patience.Until(
            condition,
            () =>
                $"Still {string.Join(" and ", matches.Select(match => $"{match.State} ({match.Failure})"))}, {string.Join(", ", machines.SelectMany(machine => machine.Errors))}",
            () =>
            {
                fight?.Invoke();
                StepAll();
            }
        );
}
