/*
 * Brings two programs, or one program and a resident, through a TandemMatch towards a shared
 * battle, and breaks it off at several points. The order is fixed: Host, wait for IsOpen, then
 * Join, HasArrived and Enter, or Find for a search; State.Match once both have their seats,
 * SetReady, and State.Go. MeetInRoom and MeetStrangers do the first half and return the pair in
 * the order of the inherited machines list, so pair[i] belongs to machines[i]. Reach waits for a
 * state and checks that no failure number was set.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Tests.Plain;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Matches;
using Vortan.Peer.Link;
using Vortan.Rules;
using Vortan.Rules.Stories;
using State = Vortan.Matches.TandemMatch.eConnectState;

namespace Vortan.Tests;

/// <summary>Two programs on their way into one battle, side by side.</summary>
public sealed class TandemTests : MatchWorld
{
    [Theory, InlineData(true), InlineData(false)]
    public void TwoPlayersGoUpSideBySide(bool areFriends)
    {
        var pair = areFriends ? MeetInRoom() : MeetStrangers();
        Assert.Equal([machines[1].Uid, machines[0].Uid], pair.Select(match => match.PartnerId));
        Assert.All(pair, match => Assert.False(match.IsStandIn));
        // The room learns who is of the player's crew only after a guest has come.
        pair[1].IsCrewMate = static _ => true;
        LoseServers();
        // The crew test says yes to everyone, yet strangers are still Free: how the two met comes
        // first, and only the pair from a room becomes Cargo.
        Assert.Equal(areFriends ? TandemMatch.eMatchingMode.Cargo : TandemMatch.eMatchingMode.Free, pair[1].Mode);
        for (var i = 0; i < 2; i++)
            machines[i]
                .In(() =>
                {
                    pair[i].SetReady();
                    return 0;
                });
        Reach(pair, State.Go);

        Assert.Equal(pair[0].Seed, pair[1].Seed);
        Assert.Equal([false, true], pair.Select(match => match.Leads).Order());
        var teams = pair.Select((match, i) => machines[i].In(() => (Own: match.OwnTeam, Partner: match.PartnerTeam))).ToArray();
        // What each program takes for its own team must be what the other one sees as the
        // partner's, so the pairs are crossed. Only the seed and two values of the first character
        // are compared.
        foreach (var (sent, seen) in new[] { (teams[0].Own, teams[1].Partner), (teams[1].Own, teams[0].Partner) })
            Assert.Equal(
                (sent.randomSeed, sent.battleCharacters[0].character_id, sent.battleCharacters[0].strike_atk_nonboost),
                (seen.randomSeed, seen.battleCharacters[0].character_id, seen.battleCharacters[0].strike_atk_nonboost)
            );
        Assert.All(machines, machine => Assert.Empty(machine.Errors));
    }

    /// <summary>An invited player comes, and both fight to the end over their own line: as equals, where the stage makes them so.</summary>
    [Fact]
    public void AnInvitedFriendComesAlongToTheEnd()
    {
        var (host, guest) = (Enter(), Enter());
        foreach (var (one, other) in new[] { (host, guest), (guest, host) })
            one.Finish(one.In(() => one.Server.Request(new SendFriendRequestRequest(0, other.Uid))));
        // The var pattern matches whatever it is given, so null is never the answer; it only gives
        // rounds a name within the expression. Of the stages in session, the one with the highest
        // sync_level is taken.
        var stage = host.In(static () =>
            new DopFunction(StoryFunction.Mine) is var rounds
                // Practice makes equals too, but so small ones that the fight is soon over.
                ? DataBaseRoot.Original.coop_level.data.Where(row => rounds.IsInSession(row.id)).MaxBy(static row => row.sync_level)!
                : null!
        );
        var room = host.In(() => TandemMatch.Host(stage.id));
        Until(() => room.IsOpen, []);
        host.In(() =>
        {
            room.Invite([guest.Uid]);
            return 0;
        });
        Until(() => guest.Network.Invitations.Count > 0, []);
        var call = guest.Network.Invitations[0];
        Assert.Equal((host.Uid, stage.id, MatchingMode.Dop), (call.uid, call.dopId, call.mode));

        var match = guest.In(() => TandemMatch.Join(call.token, DopType.Normal, call.dopId));
        Until(() => match.HasArrived, []);
        // Arriving is not enough: the guest takes the seat with Enter, and State.Match needs that.
        guest.In(() =>
        {
            match.Enter();
            return 0;
        });
        var pair = Reach([room, match], State.Match);
        for (var i = 0; i < 2; i++)
            machines[i]
                .In(() =>
                {
                    pair[i].SetReady();
                    return 0;
                });
        Reach(pair, State.Go);

        var (own, partner) = host.In(() => (room.OwnTeam, room.PartnerTeam));
        Assert.All([own, partner], team => Assert.Equal(stage.sync_level, team.battleCharacters[0].level));
        // Teams and seed come from the host's match alone, the lines from both matches, in the
        // order of the machines, so that the fight runs over the connection the two made.
        var twins = new Twins(own, partner, room.Seed, [1 / 60f, 1 / 60f], links: [room.Link!, match.Link!], giant: PlainFighters.Team(7));
        for (var i = 0; i < 2; i++)
            pair[i].Attach(twins.Machines[i].Manager);
        Fight(twins);

        // Both report, and both reports count.
        foreach (var machine in machines)
            Report(machine);
    }

    /// <summary>The server takes the result of a battle that it knows.</summary>
    private static void Report(PlayerMachine machine)
    {
        // Stays null unless an answer is taken, so the check below also catches a request that
        // ends without one. The session is the machine's own, which is why the request is built
        // inside In.
        GetResultCooperateBattleResponse? answer = null;
        machine.Finish(
            machine.In(() =>
                machine.Server.Request(
                    new GetResultCooperateBattleRequest(0, UserDataRoot.Instance.sessionInfo, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1),
                    taken => answer = taken
                )
            )
        );
        Assert.NotNull(answer);
        Assert.Empty(machine.Errors);
    }

    /// <summary>A line that breaks ends the fight on both sides: for who left without a result, for the other with a defeat.</summary>
    [Theory, InlineData(true, Result.Unjust), InlineData(false, Result.Lose)]
    public void ABrokenLineEndsAFightSideBySide(bool isOwn, Result expected)
    {
        var pair = MeetInRoom();
        for (var i = 0; i < 2; i++)
            machines[i]
                .In(() =>
                {
                    pair[i].SetReady();
                    return 0;
                });
        Reach(pair, State.Go);
        var twins = new Twins(
            PlainFighters.Team(1),
            PlainFighters.Team(2),
            seed: 5,
            [1 / 60f, 1 / 60f],
            links: [pair[0].Link!, pair[1].Link!],
            giant: PlainFighters.Team(7)
        );
        var battle = twins.Machines[0].Manager;
        pair[0].Attach(battle);
        // Raised by hand instead of cutting the line. True says that the own side lost it and
        // gives Unjust; false says that the other one went and gives Lose. Attach has to come
        // first, or the battle would not hear of it.
        machines[0].Network.onP2PDisconnected!(isOwn);
        Assert.Equal(expected, battle.battleResult);
    }

    /// <summary>A player who is left is told, and the room can open again. Also when both were ready, until the battle loads.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(1, true)]
    public void ALostPartnerLeavesThePlaceFree(int leaver, bool areReady = false)
    {
        var pair = MeetInRoom();
        for (var i = 0; areReady && i < 2; i++)
            machines[i]
                .In(() =>
                {
                    pair[i].SetReady();
                    return 0;
                });
        if (areReady)
            Reach(pair, State.Go);
        machines[leaver]
            .In(() =>
            {
                pair[leaver].Leave();
                return 0;
            });
        var stays = pair[1 - leaver];
        // Once both are ready the state alone may not tell of the loss, so CheckLine is asked in
        // the machine of the one who stays, and its false ends the wait. And binds before or:
        // without areReady only the state counts.
        Until(() => stays.State == State.Disconnect || areReady && !machines[1 - leaver].In(stays.CheckLine), []);
        Assert.Equal((State.Disconnect, null), (stays.State, stays.Partner));
        // Leaver 0 is the host, so a guest stays behind, who has no room to open. Only a host goes
        // on to Reopen.
        if (leaver == 0)
            return;
        machines[0]
            .In(() =>
            {
                stays.Reopen();
                return 0;
            });
        Until(() => stays.IsOpen, []);
    }

    [Fact]
    public void AnOpenRoomGetsANewCodeFromServersThatForgotIt()
    {
        var (host, guest) = (Enter(), Enter());
        var room = host.In(() => TandemMatch.Host(OpenStage()));
        Until(() => room.IsOpen, []);
        var token = room.Token;
        RestartServers();
        Until(() => room.Token != token, []);
        var match = guest.In(() => TandemMatch.Join(room.Token, room.Type));
        Until(() => match.HasArrived, []);
    }

    [Fact]
    public void BothHearThatTheirGamesDiffer()
    {
        var (host, guest) = (Enter(), Enter());
        guest.In(static () => UserDataRoot.Instance.UserData.Version.AssetBundleVersion = static () => 7);
        var room = host.In(() => TandemMatch.Host(OpenStage()));
        Until(() => room.IsOpen, []);
        TandemMatch[] pair = [room, guest.In(() => TandemMatch.Join(room.Token, room.Type))];
        // Reach would not do here, as it demands failure 0, and this pair has to end with a
        // number.
        Until(() => pair.All(static match => match.State == State.Disconnect), []);
        Assert.All(pair, static match => Assert.Equal(PeerNetworkManager.OtherData, match.Failure));
    }

    /// <summary>An invitation answered too late neither keeps anyone waiting nor disturbs the two who are there.</summary>
    [Fact]
    public void APlayerIsRefusedWhenAResidentHasTheSeat()
    {
        var (host, late) = (Enter(), Enter());
        var room = host.In(() => TandemMatch.Host(OpenStage()));
        Until(() => room.IsOpen, []);
        // Kept from before the resident comes, as an invitation answered late would carry it.
        var token = room.Token;
        host.In(() =>
        {
            room.Invite([-12]);
            return 0;
        });
        Reach([room], State.Match);
        var match = late.In(() => TandemMatch.Join(token, room.Type));
        Until(() => match.State == State.Disconnect, []);
        Assert.Equal((State.Match, true), (room.State, room.IsStandIn));
    }

    /// <summary>In a lesson a resident comes at once. No time runs, and the battle waits only for the player.</summary>
    [Fact]
    public void ATeacherIsFoundBySearch()
    {
        var machine = Enter();
        var match = machine.In(() => TandemMatch.Host(OpenStage()));
        Until(() => match.IsOpen, []);
        // Set before Find, which then needs no other player. The assignment's value is handed out
        // of In, so the last line can check that the partner is this very object and no copy.
        var teacher = machine.In(() => match.Teacher = PeerTeam.ForLesson("Joss", new(13, 100, 0, 0), [], (1, 0, 0)));
        machine.In(() =>
        {
            match.Find();
            return 0;
        });
        Reach([match], State.Match);
        // The teacher never shows as ready here, yet the player's SetReady alone leads to Go.
        Assert.Equal((0, false), (match.ReadyTime, match.IsPartnerReady));
        machine.In(() =>
        {
            match.SetReady();
            return 0;
        });
        Reach([match], State.Go);
        Assert.Same(teacher, match.Partner);
    }

    /// <summary>If no other player searches, the servers name a resident as partner.</summary>
    [Fact]
    public void ALonelySearchFindsAResident()
    {
        var machine = Enter();
        var match = machine.In(() => TandemMatch.Host(OpenStage()));
        Until(() => match.IsOpen, []);
        machine.In(() =>
        {
            match.Find();
            return 0;
        });
        Reach([match], State.Match);
        Assert.True(match.IsStandIn);
        Assert.True(ResidentNumbers.RankOf(match.PartnerId) > 0);
    }

    /// <summary>
    /// Gives the first stage in session for which RaidStageOf is null. First throws when there is
    /// none; the -1 is never returned, since the var pattern matches whatever it gets.
    /// </summary>
    private static int OpenStage() =>
        new DopFunction(StoryFunction.Mine) is var rounds
            ? DataBaseRoot.Original.coop_level.data.First(row => rounds.RaidStageOf(row.id) == null && rounds.IsInSession(row.id)).id
            : -1;

    private TandemMatch[] MeetInRoom()
    {
        var (first, second) = (Enter(), Enter());
        var host = first.In(() => TandemMatch.Host(OpenStage()));
        Until(() => host.IsOpen, []);
        // The room connects again by itself.
        LoseServers();
        // The guest must not come before the host is back at the servers. The token is read in
        // that later step, so it is the one the room has by then.
        Until(() => first.Server.isServerConnected, []);
        var guest = second.In(() => TandemMatch.Join(host.Token, host.Type));
        Until(() => guest.HasArrived, []);
        // Join was given no stage here, so the guest must have learned it from the host's room.
        Assert.Equal(host.DopId, guest.DopId);
        second.In(() =>
        {
            guest.Enter();
            return 0;
        });
        return Reach([host, guest], State.Match);
    }

    private TandemMatch[] MeetStrangers()
    {
        Enter();
        Enter();
        // The spread runs the query once, here; a lazy one would call Host again at each use.
        TandemMatch[] pair = [.. machines.Select(machine => machine.In(() => TandemMatch.Host(OpenStage())))];
        Until(() => pair.All(match => match.IsOpen), []);
        for (var i = 0; i < 2; i++)
            machines[i]
                .In(() =>
                {
                    pair[i].Find();
                    return 0;
                });
        return Reach(pair, State.Match);
    }

    /// <summary>
    /// A Disconnect ends the wait as well, so a pair that fails shows its state and failure number
    /// in the check instead of waiting for a state that does not come.
    /// </summary>
    private TandemMatch[] Reach(TandemMatch[] pair, State state)
    {
        Until(() => pair.All(match => match.State == state) || pair.Any(match => match.State == State.Disconnect), []);
        Assert.All(pair, match => Assert.Equal((state, (short)0), (match.State, match.Failure)));
        return pair;
    }
}
