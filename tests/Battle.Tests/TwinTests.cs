/*
 * Plays one battle on two sessions joined by a simulated line and checks that both come to the
 * same course and outcome, whatever delay, loss, standstill or nonsense lies between them. Twins
 * steps both machines and keeps the first deviation in Difference; tests interfere through the
 * callback given to Run. Each machine sees itself as the player, so one's win must be the other's
 * defeat, which Mirrored translates. Where a machine is left alone, the computer takes over the
 * opponent, and the two results need not match any more. Seeds choose the teams and the
 * disturbances, so a failing battle can be named by its number.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

public class TwinTests
{
    /// <summary>Bots press what makes sense; people, who tap so many times of a hundred, anything at any moment.</summary>
    [Theory]
    [InlineData(1 / 60f, 1 / 60f, 0, 0, null)]
    [InlineData(1 / 60f, 1 / 30f, 4, 5, 10)]
    [InlineData(1 / 144f, 0, 12, 20, null)]
    [InlineData(0, 1 / 20f, 40, 30, 85)]
    public void TwoMachinesPlayTheSameBattle(float frame, float otherFrame, int longestDelay, int lossPercent, int? taps)
    {
        // Two hundred battles in all; they share nothing, so that many can be fought at once.
        Parallel.For(
            1,
            51,
            seed =>
            {
                // Without taps the twins get no hands. The complement gives the second player a
                // different seed, -2 for battle 1, so the two don't tap alike.
                PlainHands[]? hands = taps is { } often ? [new(seed, often), new(~seed, often)] : null;
                // The offset of 100 keeps the teams apart: seeds run from 1 to 50, so the second
                // team's run from 101 to 150.
                var twins = new Twins(
                    PlainFighters.Team(seed),
                    PlainFighters.Team(seed + 100),
                    seed,
                    [frame, otherFrame],
                    longestDelay,
                    lossPercent,
                    hands: hands
                );
                twins.Run();
                // Checked before the results, because it names the place where the machines
                // parted, while unequal results show just that they did.
                Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
                // If the comparison stopped early or never began, Difference would be null as well
                // and prove nothing.
                Assert.True(twins.ComparedPhases > 50, $"battle {seed} compared only {twins.ComparedPhases} phases");
                var (one, other) = (twins.Machines[0].Result, twins.Machines[1].Result);
                // Undecided mirrors to itself, so two unfinished battles would pass the first
                // half; the second half rules them out. A draw is allowed.
                Assert.True(Mirrored(one) == other && one != Result.Undecided, $"battle {seed}: {one} and {other}");
            }
        );
    }

    /// <summary>
    /// One machine may hang for seconds at any moment, also before a clash or while the other player waits for its card. STANDSTILLS=10000
    /// fights so many battles.
    /// </summary>
    [Fact]
    public void AMachineThatStandsStillEndsNoBattle()
    {
        // A missing or unreadable number gives 40 battles.
        var battles = int.TryParse(Environment.GetEnvironmentVariable("STANDSTILLS"), out var number) ? number : 40;
        Parallel.For(
            1,
            battles + 1,
            new ParallelOptions { MaxDegreeOfParallelism = 4 },
            seed =>
            {
                // Each battle has its own Random, because one instance must not be shared between
                // threads and the standstills should depend on the battle's number alone.
                var luck = new Random(seed);
                // Even seeds let two duelists with Strike meet, odd ones leave the choice of bots
                // to Twins.
                var twins = new Twins(
                    PlainFighters.Team(seed),
                    PlainFighters.Team(seed + 100),
                    seed,
                    [1 / 60f, 1 / 30f],
                    bots: seed % 2 == 0 ? [new PlainDuelist(ArtsType.Strike), new PlainDuelist(ArtsType.Strike)] : null
                );
                twins.Run(each: _ =>
                {
                    // One call in 600 on average stops one of the two machines, for 60 to 240, as
                    // the upper bound of Next is exclusive. A new standstill overwrites what is
                    // left of an old one.
                    if (luck.Next(600) == 0)
                        twins.Standstills[luck.Next(2)] = luck.Next(60, 241);
                });
                var (one, other) = (twins.Machines[0].Result, twins.Machines[1].Result);
                Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
                Assert.True(Mirrored(one) == other && one != Result.Undecided, $"battle {seed}: {one} and {other}");
            }
        );
    }

    /// <summary>A machine that waits for the other player's cards gets them only after its own choice. Sealed cards can't be exchanged.</summary>
    [Fact]
    public void NeitherPlayerKnowsTheOthersCardsWhenChoosing()
    {
        // The test makes the link itself so that it can read and change messages on the way. It
        // then also has to advance it, which the callback of Run does below.
        var line = new SeededLink(seed: 11, longestDelay: 10, lossPercent: 10);
        var twins = new Twins(PlainFighters.Team(11), PlainFighters.Team(111), seed: 11, [1 / 60f, 1 / 60f], links: [line[0], line[1]]);
        // Holds who has sent a choice for which phase, how many messages with open cards have
        // passed, and whether one of them came too soon.
        var (chosen, told, isEarly) = (new HashSet<(int End, int Phase)>(), 0, false);
        line.OnCards = (end, message) =>
        {
            // Noted before the cards are looked at, since a message without open cards is a
            // choice, too.
            chosen.Add((end, message.phaseCount));
            if (message.declares is not { } cards)
                return message;
            // If end 0 names its cards for phase 7 before end 1 has sent anything for phase 7, end
            // 1 could still choose with that knowledge. The changed cards stay within the four
            // slots: 3 becomes 0.
            isEarly |= !chosen.Contains((1 - end, message.phaseCount));
            // Every second message names other cards.
            return told++ % 2 == 0 ? message with { declares = [.. cards.Select(static card => (card + 1) % 4)] } : message;
        };
        twins.Run(each: _ => line.Advance());
        // Without a single open message, the check for early ones would be empty.
        Assert.True(told > 0 && !isEarly);
        // The forged cards had no effect on either side, so what was sealed is what was played.
        Assert.Null(twins.Difference);
        Assert.Equal(Mirrored(twins.Machines[0].Result), twins.Machines[1].Result);
    }

    [Fact]
    public void OneDrawTooManyIsFoundWithPhaseAndField()
    {
        var twins = new Twins(PlainFighters.Team(1), PlainFighters.Team(2), seed: 3, [1 / 60f, 1 / 60f]);
        // Run keeps calling after phase 20 is reached; the flag limits the disturbance to a single
        // draw.
        var isDrawn = false;
        twins.Run(each: machines =>
        {
            if (isDrawn || machines[0].PhaseCounter < 20)
                return;
            isDrawn = true;
            // The drawn number is thrown away, but the machine's random sequence is now one step
            // ahead of its twin's. That has to show in the very next phase, under side 0 and as a
            // matter of draws, not later through some damage that differs.
            machines[0].Manager.playerTeam.battleRandomObj.Next(0, 2);
        });
        Assert.StartsWith("phase 21, side 0: draws", twins.Difference);
    }

    /// <summary>A thumb on the stick moves the fighter on the other machine too; nothing else changes.</summary>
    [Fact]
    public void EachSeesWhereTheOtherWalks()
    {
        var twins = new Twins(PlainFighters.Team(1), PlainFighters.Team(2), seed: 4, [1 / 60f, 1 / 60f]);
        var seen = 0;
        twins.Run(each: machines =>
        {
            // The player of machine 0 is the enemy on machine 1, so the same direction is looked
            // for there. The request is repeated at every call, as a held stick would do.
            machines[0].Manager.playerTeam.MoveChara(new(0, -1));
            seen += machines[1].Manager.enemyTeam.requestMove == new Vector2(0, -1) ? 1 : 0;
        });
        // A high count shows that the direction keeps arriving and not just once.
        Assert.True(seen > 1000, $"seen {seen} times");
        Assert.Null(twins.Difference);
    }

    [Fact]
    public void ALostOpponentIsPlayedByTheComputer()
    {
        var twins = new Twins(PlainFighters.Team(5), PlainFighters.Team(6), seed: 5, [1 / 60f, 1 / 60f]);
        // Once cut, the line stays cut, whatever later calls find.
        twins.Run(each: machines => twins.IsLineCut |= machines[0].PhaseCounter >= 40);
        // From the cut on, each machine fights its own computer opponent. The results may
        // therefore both be wins, and it is only asked that each battle is properly won or lost.
        Assert.All(twins.Machines, m => Assert.True(m is { HasEnded: true, Manager.isAborted: false, Result: Result.Win or Result.Lose }));
        Assert.All(twins.Machines, m => Assert.True(m.Manager.enemyTeam.statsMgr.GetCount(Counter.SentDamage) > 100000));
    }

    /// <summary>Whatever a peer sends, the honest side gets its battle to the end, alone if need be.</summary>
    [Fact]
    public void NonsenseFromAPeerStopsNoBattle()
    {
        for (var seed = 1; seed <= 20; seed++)
        {
            // Machine 0 is the honest one and machine 1 lies. The pattern below asks nothing of
            // the liar's own battle.
            var twins = new Twins(
                PlainFighters.Team(seed),
                PlainFighters.Team(seed + 100),
                seed,
                [1 / 60f, 1 / 60f],
                bots: [new PlainBot(seed), new PlainLiar(seed)]
            );
            twins.Run();
            Assert.True(
                twins is { Difference: null, Machines: [{ HasEnded: true, Manager.isAborted: false }, _] },
                $"battle {seed}: {twins.Difference}"
            );
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void BothMayFallToEachOther(int size)
    {
        // Collected over all twelve battles, since no single one is bound to end with both
        // falling.
        var results = new List<Result>();
        for (var seed = 1; seed <= 12; seed++)
        {
            var twins = new Twins(
                Fragile(seed),
                Fragile(seed + 100),
                seed,
                [1 / 60f, 1 / 30f],
                bots: [new PlainDuelist(), new PlainDuelist()]
            );
            twins.Run();
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
            Assert.Equal(Mirrored(twins.Machines[0].Result), twins.Machines[1].Result);
            results.Add(twins.Machines[0].Result);
        }
        // Without a draw among them, the case this test is about would never have come up.
        Assert.Contains(Result.Draw, results);

        // Low health and no further forms make a single exchange deadly, and thirty cards of the
        // same type leave neither side anything else to play. The fighters are copies with changed
        // values, so the seed still decides the rest.
        TeamInfo Fragile(int seed) =>
            new()
            {
                randomSeed = seed,
                battleCharacters =
                [
                    .. PlainFighters
                        .Team(seed, size)
                        .battleCharacters.Select(c =>
                            c with
                            {
                                health_nonboost = 2000,
                                health_boostonly = 0,
                                furtherForms = [],
                                artsCards = [.. Enumerable.Repeat(new OwnCard(ArtsType.Special), 30)],
                            }
                        ),
                ],
            };
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void GivingUpIsADefeatOnBothMachines(bool first, bool second)
    {
        var twins = new Twins(PlainFighters.Team(7), PlainFighters.Team(8), seed: 9, [1 / 60f, 1 / 60f]);
        // The manager only reports that the opponent gave up; ending the battle is left to the
        // subscriber. Each handler ends its own machine, as the loop variable is new in every
        // round.
        foreach (var machine in twins.Machines)
            machine.Manager.onOpponentSurrendered += () => machine.Manager.Terminate(Result.Win);
        var isAsked = false;
        twins.Run(each: machines =>
        {
            if (isAsked || machines[0].PhaseCounter < 10)
                return;
            isAsked = true;
            if (first)
                machines[0].Manager.RequestSurrender();
            if (second)
                machines[1].Manager.RequestSurrender();
        });
        // If both give up at the same time, the first machine's surrender counts and the second
        // one wins. Without such a rule, both could be losers or both winners.
        Assert.Equal(
            first ? [Result.Surrendered, Result.Win] : new[] { Result.Win, Result.Surrendered },
            twins.Machines.Select(m => m.Result)
        );
        // Sorting makes the check independent of who gave up: exactly one machine has to know that
        // its opponent did.
        Assert.Equal([EarlyEnd.None, EarlyEnd.OpponentGaveUp], twins.Machines.Select(static m => m.Manager.earlyEnd).Order());
    }

    /// <summary>Each side loses the other one in the phase that decides the battle, and its last inputs never come.</summary>
    [Fact]
    public void ALineThatBreaksAtTheLastBlowLeavesTheResult() =>
        // In most fights, both see the last blow before the line breaks.
        Assert.Contains(Enumerable.Range(1, 200), static seed => IsOneAloneAtTheEnd(seed));

    /// <summary>
    /// Returns true if the battle was decided on both machines and at least one of them had to go
    /// on with a replaced opponent. Other seeds return false and are no failure, but a decided
    /// battle with the wrong results fails at once.
    /// </summary>
    private static bool IsOneAloneAtTheEnd(int seed)
    {
        // Six seconds at 60 calls a second, 360 calls of silence.
        const int TicksToLoss = 6 * 60;
        var line = new SeededLink(seed, longestDelay: 60, lossPercent: 0);
        var twins = new Twins(PlainFighters.Team(7), PlainFighters.Team(8), seed, [1 / 60f, 1 / 60f], links: [line[0], line[1]]);
        var silence = 0;
        twins.Run(each: machines =>
        {
            line.Advance();
            // The line breaks as soon as either machine sees a team without living fighters and
            // stays broken. With a delay of up to 60, the other machine may not have the inputs
            // for that blow yet.
            line.IsConnected &= !Array.Exists(machines, IsDecided);
            // Silence is counted only after the break, and the equality lets the loss be reported
            // once, at the 360th call.
            if (!line.IsConnected && ++silence == TicksToLoss)
                foreach (var machine in machines)
                    machine.Manager.LoseOpponent(isLocalCause: false, goesOn: true);
        });
        // The computer that takes over may not strike that blow: there the fight goes on.
        if (!Array.TrueForAll(twins.Machines, IsDecided))
            return false;
        // Although each machine finished alone, one must have won and the other lost.
        Assert.Equal([Result.Win, Result.Lose], twins.Machines.Select(static machine => machine.Result).Order());
        Assert.All(twins.Machines, static machine => Assert.False(machine.Manager.isAborted));
        return twins.Machines.Any(static machine => machine.Manager.isOpponentReplaced);

        // Looks at the living fighters and not at HasEnded, because the deciding blow falls before
        // the battle is formally over.
        static bool IsDecided(BattleSession machine) =>
            machine.Manager.playerTeam.status.health.GetAliveCharacterNum() == 0
            || machine.Manager.enemyTeam.status.health.GetAliveCharacterNum() == 0;
    }

    /// <summary>The line still answers, but the other game is in another state.</summary>
    [Fact]
    public void AMissingOpponentEndsTheWaiting()
    {
        var twins = new Twins(PlainFighters.Team(7), PlainFighters.Team(8), seed: 9, [1 / 60f, 1 / 60f]);
        // Only this machine is stepped, so its twin never leaves its first state and sends nothing
        // a battle could begin with.
        var machine = twins.Machines[0];
        Pass(20);
        // After 20 seconds the machine still waits in Init; the limit must lie between this and
        // the 40 seconds checked next.
        Assert.Equal((false, FlowRole.Init), (twins.IsLineCut, machine.Manager.currentFlowRole));
        Pass(20);
        Assert.True(twins.IsLineCut);
        // Cutting the line alone doesn't start the battle. This call puts the computer in the
        // opponent's place, and ten seconds then suffice to reach the round.
        machine.Manager.LoseOpponent(isLocalCause: false, goesOn: true);
        Pass(10);
        Assert.Equal((true, FlowRole.Round), (machine.Manager.isOpponentReplaced, machine.Manager.currentFlowRole));

        void Pass(int seconds)
        {
            for (var tick = 0; tick < seconds * 60; tick++)
                machine.Step(BattleManager.TickTime);
        }
    }

    /// <summary>It has to see that its step has begun, or it would step for ever.</summary>
    [Fact]
    public void TheComputerThatTakesOverStrikesAfterAStep()
    {
        const string Boxer = nameof(Boxer);
        // The plan has one behaviour, a side step followed by a tap, so the tap is reached only if
        // the step is recognised as done.
        var content = DuelTests.Content with
        {
            plans = new()
            {
                plans = new()
                {
                    [Boxer] = new()
                    {
                        decisionTree = PlanWords.Do(AiData.InitialAction),
                        defaultBehaviorTree = PlanWords.InTurn(PlanWords.SideStep, PlanWords.Tap),
                        disableFrameTreeUpdate = true,
                    },
                },
            },
        };
        var (player, opponent) = (PlainFighters.Team(7), PlainFighters.Team(8));
        // The name has to be the key of the plan above, or the computer would not find it.
        opponent.aiDataAssetName = Boxer;
        // Created as a network battle with nobody at the other end; the loss reported right after
        // it hands the enemy team to the computer.
        var session = BattleSession.Create(PlainFighters.Versus(player, opponent, isNetwork: true), content, DuelTests.Field());
        session.Manager.LoseOpponent(isLocalCause: false, goesOn: true);
        for (var second = 0; second < 60; second++)
            session.Step(1);
        // At least ten attacks in sixty steps of one second. A computer stuck in its side step
        // would stay below that; the upper end is open.
        Assert.InRange(session.Manager.enemyTeam.statsMgr.GetCount(Counter.NormalAttackStart), 10, int.MaxValue);
    }

    /// <summary>
    /// Turns a result into what the other machine should have. Draw and Undecided stay as they are,
    /// and so does Surrendered, which is why the test for giving up lists both results itself.
    /// </summary>
    private static Result Mirrored(Result result) =>
        result switch
        {
            Result.Win => Result.Lose,
            Result.Lose => Result.Win,
            _ => result,
        };
}
