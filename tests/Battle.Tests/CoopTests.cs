/*
 * Runs battles of a player and a partner against one opponent, and checks that they end, repeat
 * exactly and stay equal on two machines. Tests on one machine use Create, which gives each of the
 * three teams its own seeded bot. Tests on two machines build Twins from two player teams and a
 * giant; a callback given to Run can cut the line, surrender or press buttons on the way, and
 * Difference tells where the machines part. The seeds are fixed, so the battle number in a message
 * is enough to repeat a failure.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Engine;

namespace Vortan.Battle.Tests;

/// <summary>Two players side by side against one opponent.</summary>
public class CoopTests
{
    /// <summary>
    /// Each seed is played twice with the same setting, and the digests of all three sides must
    /// agree, so nothing outside the seeds may influence a battle.
    /// </summary>
    [Theory]
    [InlineData(false, 150)]
    [InlineData(true, 200)]
    public void BattlesOfThreeEndAndEndTheSameWay(bool withBodies, int battles)
    {
        // Log.Written is shared by everything that runs in the process. Only warnings from this
        // thread count, or a test running beside this one could spoil the result.
        var (complaints, thread) = (new List<string>(), Environment.CurrentManagedThreadId);
        void Listen(LogLevel level, string text)
        {
            if (level >= LogLevel.Warning && Environment.CurrentManagedThreadId == thread)
                complaints.Add(text);
        }
        Log.Written += Listen;
        var results = new HashSet<Result>();
        try
        {
            for (var seed = 1; seed <= battles; seed++)
            {
                var digests = new BattleDigest[2, 3];
                for (var run = 0; run < 2; run++)
                {
                    var session = Create(seed, withBodies);
                    // At most 1000 seconds of battle. One that hangs fails in the check below,
                    // which names its phase and the warnings so far.
                    for (var second = 0; !session.HasEnded && second < 1000; second++)
                        session.Step(1);
                    Assert.True(
                        session is { HasEnded: true, Manager.isAborted: false },
                        $"battle {seed} ended in phase {session.PhaseCounter}, {session.Manager.currentFlowRole}: {string.Join("\n", complaints)}"
                    );
                    for (var side = TeamSide.Player; side < TeamSide._Num; side++)
                        digests[run, (int)side] = new(session, side);
                    results.Add(session.Result);
                }
                // Null means that no difference was found.
                for (var side = 0; side < 3; side++)
                    Assert.Null(digests[0, side].FirstDifference(digests[1, side]));
            }
        }
        finally
        {
            // Also reached when a check fails, so the listener doesn't stay behind and collect for
            // later tests.
            Log.Written -= Listen;
        }
        Assert.Empty(complaints.Distinct());
        // Both wins and defeats must occur among the seeds, so the giant is neither unbeatable nor
        // harmless. Other results may occur too.
        Assert.Superset(new HashSet<Result> { Result.Win, Result.Lose }, results);
    }

    /// <summary>The partners exchange only inputs; one of them also lets the computer play the giant.</summary>
    [Theory]
    [InlineData(false, 1 / 60f, 1 / 60f, 0, 0, null)]
    [InlineData(false, 1 / 60f, 0, 12, 20, 10)]
    [InlineData(true, 1 / 60f, 1 / 30f, 4, 5, null)]
    [InlineData(true, 1 / 60f, 0, 30, 15, 20)]
    public void PartnersOnTwoMachinesFightTheSameBattle(
        bool withBodies,
        float frame,
        float otherFrame,
        int longestDelay,
        int lossPercent,
        int? taps
    )
    {
        for (var seed = 1; seed <= 20; seed++)
        {
            // With taps the two players are PlainHands, with different seeds on the two machines;
            // without them no hands are passed at all.
            PlainHands[]? hands = taps is { } often ? [new(seed, often), new(~seed, often)] : null;
            var twins = new Twins(
                PlainFighters.Team(seed, 1),
                PlainFighters.Team(seed + 1000, 1),
                seed,
                [frame, otherFrame],
                longestDelay,
                lossPercent,
                hands: hands,
                giant: Giant(seed),
                field: withBodies ? static () => DuelTests.Field() : null,
                content: withBodies ? DuelTests.Content : null
            );
            twins.Run();
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
            // Both machines need the same result, and it has to be a win or a defeat: the pattern
            // after "is" covers both names.
            Assert.True(
                twins.Machines[0].Result == twins.Machines[1].Result && twins.Machines[0].Result is Result.Win or Result.Lose,
                $"battle {seed}: {twins.Machines[0].Result} and {twins.Machines[1].Result}"
            );
            // Keeps a battle from passing merely because hardly anything was compared.
            Assert.True(twins.ComparedPhases > 40, $"battle {seed} compared only {twins.ComparedPhases} phases");
        }
    }

    /// <summary>Inputs come late, and the player who holds the giant misses some of the requested steps.</summary>
    [Fact]
    public void BothMachinesJudgeAHoldAlike()
    {
        int right = 0,
            wrong = 0;
        for (var seed = 1; seed <= 20; seed++)
        {
            var random = new Random(seed);
            var duelist = new PlainDuelist(ArtsType.Strike);
            // Nothing but strike cards and a great deal of health on all sides: the battles last
            // long enough for many holds.
            var twins = new Twins(
                Strikers(seed, health: 400_000),
                Strikers(seed + 1000, health: 400_000),
                seed,
                [1 / 60f, 1 / 60f],
                longestDelay: 20,
                lossPercent: 30,
                bots: [duelist, duelist],
                giant: Strikers(-seed, health: 2_000_000)
            );
            // The giant gets its input on the first machine only. The second has to learn of its
            // moves through the exchange.
            twins.Machines[0].Manager.enemyTeam.inputSource = duelist;
            DopDokabakiInfo? seen = null;
            twins.Run(each: machines =>
            {
                foreach (var machine in machines)
                {
                    var (team, hold) = (machine.Manager.playerTeam, machine.Manager.sequenceManager.currentDopDokabakiInfo);
                    // While a hold lasts the bot is taken away, so the only answers are the ones
                    // pressed below. Afterwards it gets its place back.
                    team.inputSource = hold == null ? duelist : null;
                    // About one press in 15 calls for each machine. The team of the holder presses
                    // the requested step half of the time and otherwise goes left; the partner's
                    // team goes left each time.
                    if (hold != null && random.Next(15) == 0)
                        team.RequestActionTrigger(team == hold.holder.team && random.Next(2) == 0 ? hold.askedStep : Trigger.Type.LeftStep);
                }
                // The same hold is seen in many ticks. Subscribing once for each hold, on the
                // first machine, counts an answer once.
                if (machines[0].Manager.sequenceManager.currentDopDokabakiInfo is not { } first || first == seen)
                    return;
                seen = first;
                first.onAnswer += isRight => _ = isRight ? right++ : wrong++;
            });
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
        }
        // Enough of both kinds, so that agreement was tried on right steps as well as on wrong
        // ones.
        Assert.True(right > 20 && wrong > 20, $"{right} right steps, {wrong} wrong ones");

        // A team of one fighter with 30 strike cards. The giant's seed is negative, hence
        // Math.Abs: -3, 3 and 1003 all lead to sheet 3.
        static TeamInfo Strikers(int seed, int health) =>
            new()
            {
                randomSeed = seed,
                battleCharacters =
                [
                    PlainFighters.Sheet(Math.Abs(seed) % 50) with
                    {
                        health_nonboost = health,
                        artsCards = [.. Enumerable.Repeat(new OwnCard(ArtsType.Strike), 30)],
                    },
                ],
            };
    }

    /// <summary>
    /// From phase 20 of the first machine on, the line stays cut. Both machines must then finish by
    /// themselves, and their results are not compared, since they no longer know of each other.
    /// </summary>
    [Fact]
    public void ALostPartnerIsPlayedByTheComputer()
    {
        for (var seed = 1; seed <= 10; seed++)
        {
            var twins = new Twins(
                PlainFighters.Team(seed, 1),
                PlainFighters.Team(seed + 1000, 1),
                seed,
                [1 / 60f, 1 / 60f],
                giant: Giant(seed)
            );
            twins.Run(each: machines => twins.IsLineCut |= machines[0].PhaseCounter >= 20);
            Assert.All(
                twins.Machines,
                m =>
                    Assert.True(
                        m is { HasEnded: true, Manager.isAborted: false, Result: Result.Win or Result.Lose },
                        $"battle {seed} ended in phase {m.PhaseCounter} with {m.Result}"
                    )
            );
        }
    }

    /// <summary>
    /// Either partner may leave. The one who does has surrendered, while the battle of the other
    /// goes on to a win or a defeat.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void AfterGivingUpTheComputerHelpsThePartner(int leaver)
    {
        var twins = new Twins(PlainFighters.Team(3, 1), PlainFighters.Team(1003, 1), seed: 3, [1 / 60f, 1 / 60f], giant: Giant(3));
        var isAsked = false;
        twins.Run(each: machines =>
        {
            if (isAsked || machines[0].PhaseCounter < 10)
                return;
            // The callback runs again and again, but the surrender may be requested only once.
            isAsked = true;
            machines[leaver].Manager.RequestSurrender();
        });
        Assert.Equal(Result.Surrendered, twins.Machines[leaver].Result);
        Assert.True(twins.Machines[1 - leaver] is { HasEnded: true, Result: Result.Win or Result.Lose });
    }

    /// <summary>One partner's action can move the other one and make them act.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void APartnerJoinsInAMove(bool isOwnMoved)
    {
        var session = Create(3, withBodies: true);
        while (session.Manager.currentFlowRole != FlowRole.Round)
            session.Step(1 / 60f);
        var own = (CharacterBase)session.Manager.playerTeam.activeChara;
        var partner = (CharacterBase)session.Manager.playerSubTeam!.activeChara;
        // With reverse set, the one who acts is moved and the partner stands still; without it the
        // partner is moved.
        var (stays, moves) = isOwnMoved ? (partner, own) : (own, partner);
        // The action lasts 20 frames: at frame 5 both fighters must be locked, at frame 22 both
        // must be free again.
        var action = ActionTests.Commanding(
            20,
            new PlaySubTeamAction { actionName = "Provocation" },
            new DisableAdjustDistance(),
            new LockSubTeamChara { offsetPos = new(0, 0, 1), reverse = isOwnMoved }
        );
        own.kelvoEngine.SetAction(action, 0);
        own.kelvoEngine.Play();
        while (own.kelvoEngine.currentFrame < 5)
            session.Step(1 / 60f);
        Assert.Equal(("Provocation", true, true), (partner.kelvoEngine.currentAction!.name, own.IsLock(), partner.IsLock()));
        // The offset of (0, 0, 1) is seen from the one who stays, so the other must stand one unit
        // ahead of them, whichever way they face.
        Assert.Equal(0, Vector3.Distance(moves.position, stays.position + Vector3.Transform(Vector3.UnitZ, stays.rotation)), .05f);
        while (own.kelvoEngine.currentFrame < 22)
            session.Step(1 / 60f);
        Assert.Equal((false, false), (own.IsLock(), partner.IsLock()));
    }

    /// <summary>
    /// An ordinary sheet with twice the health and attack, to make up for fighting two. Seeds must
    /// be positive here, because % keeps the sign in C#: seed 3 gives Sheet(3, 1), but -3 would
    /// give Sheet(-3, 1).
    /// </summary>
    private static TeamInfo Giant(int seed)
    {
        var giant = PlainFighters.Sheet(seed % 50, seed % 3 + 1);
        giant = giant with
        {
            health_nonboost = giant.health_nonboost * 2,
            strike_atk_nonboost = giant.strike_atk_nonboost * 2,
            shot_atk_nonboost = giant.shot_atk_nonboost * 2,
        };
        return new TeamInfo { randomSeed = -seed, battleCharacters = [giant] };
    }

    /// <summary>
    /// The three bots get the seeds seed, ~seed and seed + 7, for example 1, -2 and 8, so they
    /// don't make the same choices in step. With bodies, the field and content of the duel tests
    /// replace the plain ones.
    /// </summary>
    private static BattleSession Create(int seed, bool withBodies = false)
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(seed, 1), Giant(seed));
        (setting.mode, setting.playerSubTeam) = (Mode.Dop, PlainFighters.Team(seed + 1000, 1));
        return BattleSession.Create(
            setting,
            withBodies ? DuelTests.Content : PlainFighters.Content,
            withBodies ? DuelTests.Field() : new PlainField(),
            new PlainBot(seed),
            new PlainBot(~seed),
            partnerInput: new PlainBot(seed + 7)
        );
    }
}
