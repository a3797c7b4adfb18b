/*
 * Plays online matches between two player programs, from the search over the choice of fighters to
 * the battle and its report, and checks that both sides agree and are rewarded rightly, also when
 * one leaves, cheats or is refused. MatchWorld does the groundwork: Enter adds a player, Find
 * starts a search on each machine, and Until steps the machines while it waits. Matches come in
 * the order of the machines, so matches[i] belongs to machines[i] as long as none has been
 * removed. Tests wait for Choosing before they call Choose, and for Ready before they use Setting
 * or Link.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Tests.Plain;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Matches;
using Vortan.Peer.Ice;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;

namespace Vortan.Tests;

/// <summary>Two programs, real servers, real sockets.</summary>
public sealed class MatchTests : MatchWorld
{
    [Theory]
    [InlineData(OnlineBattleType.Casual, ConnectionType.Auto, CandidateType.Host)]
    [InlineData(OnlineBattleType.Rating, ConnectionType.Relay, CandidateType.Relay)]
    public void TwoPlayersMeetFightAndAreRewarded(OnlineBattleType type, ConnectionType connection, CandidateType expected)
    {
        var (first, second) = (Enter(), Enter());
        // Set before the search, so that it already holds when the two programs connect.
        foreach (var machine in machines)
            machine.Network.connectionType = connection;
        var matches = Find(type);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        // Each match names the other player, hence the reversed order.
        Assert.Equal([second.Uid, first.Uid], matches.Select(match => match.OpponentId));
        Assert.All(machines, machine => Assert.Equal(expected, machine.Network.connectedType));
        // One side brings three fighters in an order of its own and the other just one, so
        // swapped, sorted or padded teams would show in the comparisons below.
        matches[0].Choose([1, 2, 0]);
        matches[1].Choose([2]);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);

        var (one, other) = (matches[0].Setting!, matches[1].Setting!);
        // Each program sees itself as the player, so the player's team of one must be the enemy's
        // team of the other, in the same order and, below, with the same computed strength.
        Assert.Equal(
            one.playerTeam.battleCharacters.Select(member => member.character_id),
            other.enemyTeam.battleCharacters.Select(member => member.character_id)
        );
        Assert.Equal(
            one.playerTeam.battleCharacters.Select(member => member.strike_atk_nonboost),
            other.enemyTeam.battleCharacters.Select(member => member.strike_atk_nonboost)
        );
        // Both sides need the same stage and seed to compute the same battle. The initiative is
        // told from each one's own view, so it must be opposite.
        Assert.Equal(
            (one.stage.id, one.playerTeam.randomSeed, one.playerInitiative),
            (other.stage.id, other.enemyTeam.randomSeed, !other.playerInitiative)
        );

        // The teams are those of the first player's view. The links are the ones the matches made,
        // so the battle's messages cross real sockets.
        var twins = new Twins(one.playerTeam, one.enemyTeam, seed: 5, [1 / 60f, 1 / 60f], links: [matches[0].Link!, matches[1].Link!]);
        for (var i = 0; i < 2; i++)
            matches[i].Attach(twins.Machines[i].Manager);
        Fight(twins);
        // Sorting makes it irrelevant who won, but there must be one winner and one loser: a draw
        // fails here.
        Assert.Equal([Result.Lose, Result.Win], twins.Machines.Select(machine => machine.Result).Order().Reverse());
        // Battles are faster here than people can be.
        clock.Ahead += TimeSpan.FromMinutes(1);

        // Finish steps just the one machine, so the first report has to end without any help from
        // the second player. In makes each report use its own player's data.
        for (var i = 0; i < 2; i++)
            machines[i].Finish(machines[i].In(() => matches[i].Report(twins.Machines[i].Manager)));
        Assert.All(matches, match => Assert.Equal((OnlineMatch.MatchState.Over, (short)0), (match.State, match.Failure)));
        var winner = twins.Machines[0].Result == Result.Win ? 0 : 1;
        // Fighters who are strong this season give more points.
        Assert.Equal(type == OnlineBattleType.Rating ? 100 : 0, matches[winner].RatingReward!.BaseResultPoint);
        // The loser gets a reward object too, with nothing gained in it.
        Assert.Equal(0, matches[1 - winner].RatingReward!.TotalGainPoint);
    }

    /// <summary>
    /// Whole battles with the game's own fighters and rules over a bad line, from the search to the reward. BATTLES=400 plays so
    /// many, and FIRST=100 begins with other ones.
    /// </summary>
    [Fact]
    public void BattlesEndAlikeFromTheSearchToTheReward()
    {
        // A variable that is missing or isn't a number gives the usual value.
        static int Number(string name, int usual) =>
            int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : usual;
        var first = Number("FIRST", 1);
        // The number picks the line's behaviour, and the two players' numbers lie far apart so
        // that their lines differ. Zero would mean a good line.
        Enter(badLine: first);
        Enter(badLine: first + 10_000);
        // The same two players fight all battles, so what one battle leaves behind meets the next.
        // FIRST=100 with BATTLES=400 runs the numbers 100 to 499.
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
            // The parties are drawn anew in each run and don't follow from the battle's number, so
            // the same FIRST brings other fighters the next time.
            foreach (var match in matches)
                match.Choose(Enumerable.Range(0, match.Own!.Members.Count).OrderBy(_ => Random.Shared.Next()).Take(3));
            Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);
            var settings = matches.Select(match => match.Setting!).ToArray();
            // The second program's frames are longer than the first's: 1/30 s in even battles,
            // 1/50 s in odd ones. Battle 1 thus pairs 60 frames a second with 50, and the results
            // must still agree.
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
            // The results must mirror each other. Two winners, or a draw on one side alone, would
            // mean that the programs computed different battles.
            Assert.Contains(
                (endings[0], endings[1]),
                new[] { (Result.Win, Result.Lose), (Result.Lose, Result.Win), (Result.Draw, Result.Draw) }
            );
            clock.Ahead += TimeSpan.FromMinutes(3);
            // Both reports are under way before anything waits, and Until then steps both
            // machines. The list is built at once, as a lazy query would send the reports anew
            // whenever it is read.
            IWait[] reports = [.. matches.Select((match, i) => machines[i].In(() => match.Report(twins.Machines[i].Manager)))];
            Until(() => reports.All(static report => report.IsDone), matches);
            Assert.All(matches, match => Assert.Equal((OnlineMatch.MatchState.Over, (short)0), (match.State, match.Failure)));
        }
    }

    /// <summary>The player who stays gets a battle, and its end counts.</summary>
    [Fact]
    public void ALostOpponentIsPlayedByTheComputer()
    {
        var matches = Meet();
        // Plain fighters take the place of the chosen ones, as just the links of the matches
        // matter here.
        var twins = new Twins(
            PlainFighters.Team(5),
            PlainFighters.Team(6),
            seed: 5,
            [1 / 60f, 1 / 60f],
            links: [matches[0].Link!, matches[1].Link!]
        );
        // The same player in two forms: a session of the battle for the one who stays, a whole
        // program for the one who leaves.
        var (stays, leaver) = (twins.Machines[0], machines[1]);
        matches[0].Attach(stays.Manager);
        // Both sessions play 30 phases over the sockets first, so that the loss falls into a
        // running battle.
        Until(
            () => stays.PhaseCounter >= 30,
            matches,
            () =>
            {
                foreach (var session in twins.Machines)
                    session.Step(1 / 60f);
            }
        );
        // Removed first, since Until steps and the end of the test disposes every machine still in
        // the list.
        machines.Remove(leaver);
        leaver.Dispose();
        // A millisecond each time: the loss shows in real time, and a phase that waits longer than it may would end the battle.
        Until(() => stays.Manager.isOpponentDisconnected, matches, () => stays.Step(.001f));
        // From here on the session needs nobody else, so it runs as fast as it can and the sockets
        // are no longer stepped.
        while (!stays.HasEnded)
            stays.Step(1 / 60f);
        // The loss of the opponent is noted, but the battle still ends with a winner and doesn't
        // count as aborted.
        Assert.True(stays.Manager is { isOpponentDisconnected: true, battleResult: Result.Win or Result.Lose, isAborted: false });
    }

    /// <summary>Also when the program was closed before it could report.</summary>
    [Fact]
    public void LosingToTheComputerKeepsTheStreak()
    {
        var player = Enter();
        Enter();
        player.In(static () =>
        {
            UserDataRoot.Instance.UserData.Tutorial.UpdateStepId((int)UserData.TutorialData.TUTORIAL_STEP_TYPE.RATING1);
            return 0;
        });
        // The first battle leaves a streak of one. The second is lost but marked as shifted, so it
        // must leave that one standing.
        Close(result: 1, isShifted: false);
        Close(result: 0, isShifted: true);
        // No real streak is negative, so an answer that never came can't pass for one.
        short streak = -1;
        var info = new Api.GetRatingBattleInfoRequest(0, 0, (short)OnlineBattleType.Rating, 0);
        player.Finish(player.In(() => player.Server.GetRatingBattleInfo(info, answer => streak = answer.StreakNum, null)));
        Assert.Equal(1, streak);

        // Brings a match to Ready without fighting it and writes the result into the player's
        // save, as if the program had closed after the battle. Settle then has to find that note
        // and report it. Cancelling both matches lets the next call search afresh.
        void Close(byte result, bool isShifted)
        {
            var matches = Find(OnlineBattleType.Rating);
            Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
            matches.ForEach(static match => match.Choose([0, 1, 2]));
            Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Ready), matches);
            clock.Ahead += TimeSpan.FromMinutes(1);
            player.Finish(
                player.In(() =>
                {
                    UserDataRoot.Instance.localSaveData.onlineBattleCash.SetResult(result, isAborted: false, isShifted, [], []);
                    return player.Network.Run(UnfinishedDuel.Settle(static _ => { }));
                })
            );
            matches.ForEach(static match => match.Cancel());
        }
    }

    /// <summary>Leaving when a strong party appears counts as a defeat.</summary>
    [Fact]
    public void LeavingDuringTheChoiceIsADefeat()
    {
        Enter();
        var leaver = Enter();
        // The leaver entered second, so matches[0] belongs to the one who stays, also after the
        // leaver is removed from the machines.
        var matches = Find(OnlineBattleType.Rating);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        machines.Remove(leaver);
        leaver.Dispose();
        matches[0].Choose([2, 1, 0]);
        // Either final state will do. What counts is that no battle was set up and that the one
        // who stayed has won, with the full 100 points.
        Until(() => matches[0].State is OnlineMatch.MatchState.Over or OnlineMatch.MatchState.Failed, matches);
        Assert.Null(matches[0].Setting);
        Assert.Equal(Result.Win, matches[0].Ending);
        Assert.Equal(100, matches[0].RatingReward!.BaseResultPoint);
    }

    /// <summary>Otherwise every later search would fail at once, or the next visit would open the battle and report it as left.</summary>
    [Fact]
    public void ARefusedBattleLeavesNeitherLineNorNote()
    {
        Enter();
        Enter();
        var matches = Find(OnlineBattleType.Casual);
        Until(() => matches.All(match => match.State == OnlineMatch.MatchState.Choosing), matches);
        // Replaced only after the two have met, so that the search still ran under the real
        // session and what fails is the step after the choice.
        machines[0].In(static () => UserDataRoot.Instance.sessionInfo = new Api.SessionInfo("unknown"));
        matches.ForEach(static match => match.Choose([0, 1, 2]));
        // The three needn't come true in the same step, so they are awaited together: the match
        // has failed, the link is closed, and no note of a battle is left in the save.
        Until(
            () =>
                matches[0].State == OnlineMatch.MatchState.Failed
                && machines[0].Network.p2pConnection == ConnectionStatus.Disconnected
                && !machines[0].In(static () => UserDataRoot.Instance.localSaveData.onlineBattleCash.isCash),
            matches
        );
    }

    /// <summary>The two find each other again and again, as nobody else searches.</summary>
    [Fact]
    public void AnOpponentWhoCannotBeIsLeftAndAResidentComes()
    {
        var (_, cheat) = (Enter(), Enter());
        cheat.In(() =>
        {
            // The same fighter twice.
            var party = UserDataRoot.Instance.UserData.party;
            var members = party.partyInfo[party.activePartyIndex].characters;
            // This changes the client's own data and no request tells the server, so it is up to
            // the opponent's side to notice.
            members[1] = members[0];
            return 0;
        });
        var matches = Find(OnlineBattleType.Rating);
        var states = new List<OnlineMatch.MatchState>();
        // Meeting may last for less than the time between two looks at the state, so each change
        // is recorded as it happens.
        matches[0].OnChanged += () => states.Add(matches[0].State);
        Until(() => states.Contains(OnlineMatch.MatchState.Meeting), matches);
        // The wait before has put at least one state into the list, so there is a last one to
        // read.
        Until(() => states[^1] != OnlineMatch.MatchState.Meeting, matches);
        // The impossible opponent must be forgotten and the search resumed, not the match failed.
        Assert.Equal((OnlineMatch.MatchState.Searching, null), (states[^1], matches[0].Opponent));
        Until(() => states[^1] == OnlineMatch.MatchState.Choosing, matches);
        Assert.True(matches[0].IsGhost);
    }

    /// <summary>While a battle loads, nobody reads what the opponent sends.</summary>
    [Fact]
    public void UnreadMessagesDoNotPileUp()
    {
        // Forty rounds of 50 messages make 2000, twice what may be kept.
        const int Most = 1000,
            AtOnce = 50;
        var matches = Meet();
        for (var sent = 0; sent < 2 * Most; sent += AtOnce)
        {
            for (var i = 0; i < AtOnce; i++)
                matches[0].Link!.SendStart(isResponse: true);
            // The receiver's program runs on, but its link isn't polled before the end, so
            // whatever it keeps of the messages piles up until then.
            machines[1].Step();
        }
        var battle = new Counter();
        matches[1].Link!.Poll(battle);
        // At least one message must have come through, or the upper bound would prove nothing.
        Assert.InRange(battle.Starts, 1, Most);
    }

    /// <summary>
    /// Counts the start messages that a poll hands out and ignores the rest.
    /// </summary>
    private sealed class Counter : IBattleLinkReceiver
    {
        public int Starts { get; private set; }

        public void ReceiveStart(bool isResponse) => Starts++;

        public void ReceiveInputs(in InputMessage message) { }

        public void ReceiveInputs(in MultiPlayerInputMessage message) { }

        public void ReceiveMove(in CharacterMoveMessage message) { }

        public void ReceiveComboMode(in ComboModeMessage message) { }

        public bool ReceiveDokabaki(in DokabakiMessage message) => true;

        public void ReceiveDokabakiResponse(int phaseCount) { }

        public void ReceiveSurrender(bool isResponse, int key) { }
    }
}
