/*
 * Takes player machines from finding each other, by token, shared number or room code, to a battle
 * whose setting is ready, while connections break or servers restart. Enter makes a machine, In
 * runs a step on it, and Until waits for a condition, with the matches under way or an empty list.
 * The steps have an order: a guest needs the room's code before entering, Met comes before
 * SetReady, Going before Begin, and Choosing before Choose. No fight is played here; where one has
 * to end, its result is handed to Return.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Matches;
using Vortan.Peer.Link;

namespace Vortan.Tests;

/// <summary>Friends who meet in a room.</summary>
public sealed class RoomTests : MatchWorld
{
    /// <summary>
    /// The guest asks with the token that the host was given. A wrong one is tried first, so a
    /// refusal must not spoil the next request.
    /// </summary>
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
        // Zero until a request is refused, so the 1003 checked below can only come from the
        // failure callback.
        short refusal = 0;
        guest.Finish(
            guest.In(() =>
                guest.Network.Run(guest.Network.RequestMatching(MatchingMode.PvP, "nonsense", static _ => { }, status => refusal = status))
            )
        );
        Assert.Equal(1003, refusal);

        // Sent in lower case: the request must work although its letters may differ in case from
        // the token made. There is no Finish here, because the Until below waits for both finds.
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

        // The two ask for different stages, 3 and 5. Both settings must name 3 in the end, so the
        // host's stage counts.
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

    /// <summary>Only machines that ask for the same line get one, over a new connection to the servers.</summary>
    [Fact]
    public void DevelopersTryALineWithoutABattle()
    {
        // Filled through Log.Written, possibly while another thread logs, so additions take the
        // lock.
        List<string> traces = [];
        void Listen(LogLevel level, string text)
        {
            if (level == LogLevel.Trace)
                lock (traces)
                    traces.Add(text);
        }
        Log.Written += Listen;
        var met = new MatchedOpponent[3];
        for (var i = 0; i < met.Length; i++)
        {
            // A copy for each round, since the callback runs later and would otherwise see the
            // final i. The number asked for is place / 2: machines 0 and 1 ask for 0 and are
            // paired, machine 2 asks for 1 and stays alone.
            var (place, machine) = (i, Enter());
            machine.In(() => machine.Network.Run(machine.Network.RequestMatching(found => met[place] = found, static _ => { }, place / 2)));
        }
        Until(() => met[0].Id != 0 && met[1].Id != 0, []);
        Log.Written -= Listen;
        Assert.All(
            ["New Candidate Found:Host ", "TURN Allocate Failure on ", "Connected:Host ", "Selected Pair Remote:"],
            begin => Assert.Contains(traces, text => text.StartsWith(begin, StringComparison.Ordinal))
        );
        Assert.Equal((machines[1].Uid, machines[0].Uid), (met[0].Id, met[1].Id));
        Assert.All(machines.Take(2), static machine => Assert.True(machine.Network.GetRoundTripTime(out _, out _, out _)));
        Assert.Equal(ConnectionStatus.Searching, machines[2].Network.p2pConnection);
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
        // Only the host is stepped for these 1.5 seconds. The guest stands still, so whatever is
        // sent to it meanwhile has to be handled in one go afterwards.
        Patience.Until(() => pause.ElapsedMilliseconds > 1500, static () => "", host.Step);
        // Waits for the guest to stop meeting, and not for Met, so that a room that closes ends
        // the wait and the next line shows its state.
        Until(() => first.State == FriendRoom.RoomState.Met && second.State != FriendRoom.RoomState.Meeting, []);
        Assert.Equal(FriendRoom.RoomState.Met, second.State);
    }

    /// <summary>
    /// Two friends fight, come back, and fight again, although both lose the servers for a moment. A player left alone keeps the room.
    /// </summary>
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
            // The 0 means nothing; it only gives In a result to hand back.
            return 0;
        });
        // Each has invited the other one.
        foreach (var (machine, other) in new[] { (host, guest), (guest, host) })
            machine.In(() =>
            {
                // Raised by hand in both machines, so that each holds an invitation from the
                // other. Both lists must be empty once the friends have met and parted.
                PlayerEvents.Current.Raise(new FriendMatchTokenReceivedResponse(0, 0, other.Uid, "token", (long)MatchingMode.PvP));
                return 0;
            });
        host.Finish(host.In(() => host.Network.Run(first.Invite([guest.Uid], static status => Assert.Equal(0, status)))));
        Assert.True(first.HasInvited(guest.Uid));
        var code = first.Code;
        var second = guest.In(() => FriendRoom.Enter(code));
        FriendRoom[] rooms = [first, second];
        for (var fight = 1; fight <= 2; fight++)
        {
            Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Met), []);
            // Battles counts the fights that are over: 0 before the first, 1 before the second.
            // Both ready marks must be off again, or the second round would begin with a friend
            // marked ready who is not.
            Assert.All(rooms, room => Assert.Equal((fight - 1, false, false), (room.Battles, room.IsReady, room.IsFriendReady)));
            LoseServers();
            first.SetReady();
            // A player who is ready is held in the room at first, and may go again after a wait
            // with no answer.
            Assert.False(first.CanLeave);
            // The friend takes very long.
            host.Step(60);
            Assert.True(first.CanLeave);
            second.SetReady();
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
        // Two fights are over and the host won both. The last value is the wish that only the
        // host's room was given.
        Assert.Equal((2, 2, 0, true), (first.Battles, first.Wins, second.Wins, second.IsTournamentSync));

        guest.In(() =>
        {
            second.Leave();
            return 0;
        });
        // A room left by its guest waits again under the old code, with the count back at 0.
        // LostBySelf is false, not null: a friend was lost, and not through the host's own side.
        Until(() => first.State == FriendRoom.RoomState.Waiting, []);
        Assert.Equal((code, false, 0), (first.Code, first.LostBySelf, first.Battles));
        // The friend came from another room, and may open one again.
        Assert.All([host, guest], static machine => Assert.Empty(machine.Network.Invitations));
        Assert.False(first.HasInvited(guest.Uid));
        second = guest.In(() => FriendRoom.Enter(code));
        Until(() => first.State == FriendRoom.RoomState.Met && second.State == FriendRoom.RoomState.Met, []);
    }

    /// <summary>They restart while two friends fight, or stand in their room. Then the friend goes.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void ARoomThatTheServersForgotGetsANewCode(bool isFight)
    {
        var (host, guest) = (Enter(), Enter());
        var first = host.In(FriendRoom.Open);
        Until(() => first.Code != "", []);
        var code = first.Code;
        var second = guest.In(() => FriendRoom.Enter(code));
        FriendRoom[] rooms = [first, second];
        Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Met), []);
        if (isFight)
        {
            foreach (var room in rooms)
                room.SetReady();
            Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Going), []);
            host.In(first.Begin);
        }
        RestartServers();
        // The fight's result, or anything else that the player does.
        host.Finish(host.In(() => host.Server.GetVersion()));
        guest.In(() =>
        {
            second.Leave();
            return 0;
        });
        // The host must first notice that the friend is gone. Only then can the room be offered to
        // someone else, under a new code.
        Until(() => host.Network.p2pConnection != ConnectionStatus.Connected, []);
        if (isFight)
            host.In(() =>
            {
                // The fight has no result, hence null. Without Return the room would still count
                // as being in the fight.
                first.Return(null);
                return 0;
            });
        Until(() => first.Code != code, []);
        second = guest.In(() => FriendRoom.Enter(first.Code));
        Until(() => first.State == FriendRoom.RoomState.Met && second.State == FriendRoom.RoomState.Met, []);
    }

    [Fact]
    public void FriendsFightAfterTheServersForgotThatTheyMet()
    {
        // Both friends stay this time. The servers restart between meeting and readiness, so the
        // way into the battle cannot rest on what they knew of the pair.
        var (host, guest) = (Enter(), Enter());
        var first = host.In(FriendRoom.Open);
        Until(() => first.Code != "", []);
        var second = guest.In(() => FriendRoom.Enter(first.Code));
        FriendRoom[] rooms = [first, second];
        Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Met), []);
        RestartServers();
        foreach (var room in rooms)
            room.SetReady();
        Until(() => rooms.All(room => room.State == FriendRoom.RoomState.Going), []);
        List<OnlineMatch> matches = [host.In(first.Begin), guest.In(second.Begin)];
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        foreach (var match in matches)
            match.Choose([0, 1, 2]);
        // Failed ends the wait too, so that the check below shows the failure number instead of a
        // wait that ran out.
        Until(() => matches.All(match => match.State is OnlineMatch.MatchState.Ready or OnlineMatch.MatchState.Failed), matches);
        Assert.All(matches, match => Assert.Equal((OnlineMatch.MatchState.Ready, (short)0), (match.State, match.Failure)));
    }

    /// <summary>The host's room is free again at once, and not only when the time for connecting is up.</summary>
    [Fact]
    public void AGuestCanGoBackWhileTheProgramsConnect()
    {
        var (host, guest) = (Enter(), Enter());
        var room = host.In(FriendRoom.Open);
        Until(() => room.Code != "", []);
        var visit = guest.In(() => FriendRoom.Enter(room.Code));
        Until(() => guest.Network.p2pConnection == ConnectionStatus.Connecting, []);
        guest.In(() =>
        {
            visit.Leave();
            return 0;
        });
        // Remembers a Failure seen in any poll, since that state may have passed by the time the
        // room waits again. A host that sat out the connecting time would show it.
        var isLate = false;
        Until(
            () =>
            {
                isLate |= host.Network.p2pConnection == ConnectionStatus.Failure;
                return room.State == FriendRoom.RoomState.Waiting && host.Network.p2pConnection == ConnectionStatus.Disconnected;
            },
            []
        );
        Assert.False(isLate);
    }

    /// <summary>Also when the host's slow machine hears of the next guest in the same frame.</summary>
    [Fact]
    public void TheNextGuestEntersWhenOneGoesBackAtTheLastMoment()
    {
        var (host, guest, next) = (Enter(), Enter(), Enter());
        var room = host.In(FriendRoom.Open);
        Until(() => room.Code != "", []);
        var visit = guest.In(() => FriendRoom.Enter(room.Code));
        // Both sides are past searching and are checking the line when the first guest leaves, so
        // the host has to drop an attempt that is well under way.
        Until(
            () => guest.Network.p2pConnection == ConnectionStatus.Checking && host.Network.p2pConnection == ConnectionStatus.Checking,
            []
        );
        guest.In(() =>
        {
            visit.Leave();
            return 0;
        });
        visit = next.In(() => FriendRoom.Enter(room.Code));
        var pause = System.Diagnostics.Stopwatch.StartNew();
        // The host is not stepped for 1.5 seconds, while both guests are. It then hears of the
        // leaving and of the next guest at once, and must not mix them up.
        Patience.Until(
            () => pause.ElapsedMilliseconds > 1500,
            static () => "",
            () =>
            {
                guest.Step();
                next.Step();
            }
        );
        Until(() => visit.State != FriendRoom.RoomState.Meeting, []);
        Assert.Equal(FriendRoom.RoomState.Met, visit.State);
    }

    [Fact]
    public void BothHearThatTheirGamesDiffer()
    {
        var (host, guest) = (Enter(), Enter());
        guest.In(static () => UserDataRoot.Instance.UserData.Version.AssetBundleVersion = static () => 7);
        var room = host.In(FriendRoom.Open);
        Until(() => room.Code != "", []);
        var visit = guest.In(() => FriendRoom.Enter(room.Code));
        // The visit closes, but the host's room only has to record the loss, so LostBySelf is what
        // tells that it has heard.
        Until(() => visit.State == FriendRoom.RoomState.Closed && room.LostBySelf != null, []);
        Assert.Equal((PeerNetworkManager.OtherData, PeerNetworkManager.OtherData), (room.Failure, visit.Failure));
    }

    /// <summary>
    /// The expected code speaks of the other program. Parts are compared as numbers from the left:
    /// 1.10.0 is newer than 1.9.0, as 10 is more than 9, though text order says otherwise. With
    /// ignoresSmallest a difference in the third part alone gives 0. A missing part makes the other
    /// program older, as 1.2 against 1.2.3, and so does a missing version, even with
    /// ignoresSmallest.
    /// </summary>
    [Theory]
    [InlineData("1.9.0", "1.10.0", false, PeerNetworkManager.NewerGame)]
    [InlineData("2.0.0", "1.12.0", false, PeerNetworkManager.OlderGame)]
    [InlineData("1.2.3", "1.2.4", false, PeerNetworkManager.NewerGame)]
    [InlineData("1.2.3", "1.2.4", true, 0)]
    [InlineData("1.2.3", "1.2", false, PeerNetworkManager.OlderGame)]
    [InlineData("1.2.3", null, true, PeerNetworkManager.OlderGame)]
    public void ProgramsKnowWhichOfThemIsOlder(string own, string? other, bool ignoresSmallest, short expected) =>
        Assert.Equal(expected, PeerNetworkManager.Compare(new() { binary = own }, new() { binary = other }, ignoresSmallest));

    /// <summary>A resident comes when invited and has a room of their own; both rooms last for many fights.</summary>
    [Theory, InlineData(""), InlineData("harbour2")]
    public void AResidentIsAFriendLikeOthers(string code)
    {
        var machine = Enter();
        // Without a code the player opens a room and invites resident -12; with one the player
        // enters the resident's room. Both cases then run the same two fights.
        var room = machine.In(() => code == "" ? FriendRoom.Open() : FriendRoom.Enter(code));
        if (code == "")
        {
            Until(() => room.Code != "", []);
            machine.Finish(machine.In(() => machine.Network.Run(room.Invite([-12], static status => Assert.Equal(0, status)))));
        }
        for (var fight = 1; fight <= 2; fight++)
        {
            // Nobody sets the friend ready here: a resident becomes so by itself, in each round.
            Until(() => room is { State: FriendRoom.RoomState.Met, IsFriendReady: true }, []);
            Assert.True(room is { Friend.name.Length: > 0, FriendId: < 0, IsReady: false } && room.Battles == fight - 1);
            room.SetReady();
            Until(() => room.State == FriendRoom.RoomState.Going, []);
            var match = machine.In(room.Begin);
            Until(() => match.State == OnlineMatch.MatchState.Choosing, [match]);
            match.Choose([0, 1, 2]);
            Until(() => match.State == OnlineMatch.MatchState.Ready, [match]);
            // No player is at the other side, so the setting has to name the data that plays the
            // enemy team.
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
}
