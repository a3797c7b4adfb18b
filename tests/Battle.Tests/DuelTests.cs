/*
 * Plays whole battles with the roster's character data and checks how they run and end. Each test
 * builds a BattleSession from two plain teams, the shared Content and a new Field, then steps it
 * by ticks or whole seconds and reads the state through session.Manager. Two tests hand their
 * teams to Twins instead, which plays the same battle on two simulated machines and reports the
 * first Difference. The loops that wait for an outcome mostly carry a limit, so a stalled battle
 * fails an assertion instead of hanging.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Opponents;
using Vortan.Battle.Sequence;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Engine;
using Vortan.Tests;

namespace Vortan.Battle.Tests;

/// <summary>Battles with the bodies and action documents that players see.</summary>
public class DuelTests
{
    /// <summary>
    /// Each entry is converted at its first use, and the result is then shared by the fields of all
    /// tests here, so a test must not alter the character data it gets.
    /// </summary>
    private static readonly Dictionary<int, Lazy<BattleCharacterData>> people = Roster.All.ToDictionary(
        d => d.Id,
        d => new Lazy<BattleCharacterData>(d.ToBattle)
    );
    internal static readonly BattleContent Content = new(FighterSequences.Tuning, PlainFighters.Content.correlations);

    /// <summary>
    /// The sheet's character_id is taken as a position in the roster, wrapped by its length, and
    /// only then turned into a real Id. With 40 fighters, character_id 43 gives Roster.All[3]. A
    /// negative character_id would give a negative position and throw.
    /// </summary>
    internal static BattleField Field(IActorPresentation? presentation = null) =>
        new(sheet => people[Roster.All[sheet.character_id % Roster.All.Count].Id].Value, presentation);

    /// <summary>A blow that knocks out may also bring an ailment, and the fall would end in it.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void OnlyAStandingFighterFaints(bool isDown)
    {
        var session = BattleSession.Create(PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2)), Content, Field());
        StepTo(2);
        var team = session.Manager.enemyTeam;
        // The count is raised by hand instead of landing a blow, so the next phase finds a
        // received faint whether or not the fighter is down.
        team.status.revisedTeamStatus.receivedAilmentCount[(int)CharacterAilment.Faint]++;
        // Set before the step, so that the fall and the ailment meet in the same phase.
        if (isDown)
            team.status.activeCharaVarStatusRef.deathCause = DeathCause.NormalDamage;
        StepTo(session.PhaseCounter + 1);
        Assert.Equal(!isDown, team.activeChara.GetActionName() == "DmgStatusFaint");

        // The target is an absolute phase number, so a phase already reached costs no step.
        void StepTo(int phase)
        {
            while (session.PhaseCounter < phase)
                session.Step(BattleManager.TickTime);
        }
    }

    [Fact]
    public void RealFightersFightToTheEndWithoutWaitingForNothing()
    {
        // Other tests log at the same time, but on threads of their own.
        var (complaints, thread) = (new List<string>(), Environment.CurrentManagedThreadId);
        // Log.Written is shared by the whole process. The thread check leaves out the messages of
        // other tests and also keeps this unsynchronised list to a single writer.
        void Listen(LogLevel level, string text)
        {
            if (level >= LogLevel.Warning && Environment.CurrentManagedThreadId == thread)
                complaints.Add(text);
        }
        Log.Written += Listen;
        try
        {
            // The complement gives the second bot another seed than the first: seed 1 pairs with
            // -2, seed 24 with -25.
            for (var seed = 1; seed <= 24; seed++)
            {
                var session = BattleSession.Create(
                    PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)),
                    Content,
                    Field(),
                    new PlainBot(seed),
                    new PlainBot(~seed)
                );
                // The limit turns a battle that never ends into a failed assertion below, with its
                // phase and flow role in the message.
                for (var second = 0; !session.HasEnded && second < 1000; second++)
                    session.Step(1);
                // An aborted battle has ended too, so HasEnded alone would not do. The complaints
                // are added here because a failure skips the check after the loop.
                Assert.True(
                    session is { HasEnded: true, Manager.isAborted: false },
                    $"battle {seed} ended in phase {session.PhaseCounter}, {session.Manager.currentFlowRole}: {string.Join("\n", complaints)}"
                );
            }
        }
        finally
        {
            // Must run even when an assertion throws, or the listener would stay attached while
            // later tests run.
            Log.Written -= Listen;
        }
        Assert.Empty(complaints.Distinct());
    }

    /// <summary>A fighter who falls in the first form comes back in the next one, visible and with the health from their data.</summary>
    [Theory]
    [InlineData(FormChangeCondition.Dead_BlowAwayAction)]
    [InlineData(FormChangeCondition.Dead_Story)]
    public void AFallenFighterGetsUpInTheNextForm(FormChangeCondition condition)
    {
        // The enemy has one fighter only, so nobody else can step in and a change of activeChara
        // means a change of form.
        var enemy = new Setting.TeamInfo
        {
            randomSeed = 2,
            battleCharacters = [PlainFighters.WithSecondForm(PlainFighters.Sheet(3), condition)],
        };
        var session = BattleSession.Create(PlainFighters.Versus(PlainFighters.Team(3), enemy), Content, Field(), new PlainBot(1));
        var team = session.Manager.enemyTeam;
        // Both are taken before the fall. The actor is compared later to notice the change, while
        // the status is read again afterwards, since both forms are expected to share it.
        var (first, status) = (team.activeChara, team.status.activeCharaVarStatusRef);
        for (var second = 0; team.activeChara == first && second < 400; second++)
            session.Step(1);
        Assert.Equal(1, team.activeChara.charaMaster.form_id);
        // Small steps stop close to the moment the round resumes. A step of a whole second could
        // let new blows change the health that is checked below.
        while (session.Manager.currentFlowRole != FlowRole.Round && !session.HasEnded)
            session.Step(1 / 60f);
        Assert.True(team.activeChara is { active: true, visible: true } && !first.active && !status.isDead);
        Assert.Equal(.4f, status.healthRate, .01f);
        // The second form has to be beatable as well: the battle goes on to its end and the player
        // must win it.
        for (var second = 0; !session.HasEnded && second < 400; second++)
            session.Step(1);
        Assert.Equal(Result.Win, session.Manager.battleResult);
    }

    /// <summary>Every fighter takes part in some of these battles.</summary>
    [Theory]
    [InlineData(1 / 60f, 1 / 60f, 0, 0, null)]
    [InlineData(1 / 144f, 1 / 24f, 8, 15, 10)]
    [InlineData(0, 1 / 60f, 20, 10, 85)]
    public void TwoMachinesAgreeAboutRealFighters(float frame, float otherFrame, int longestDelay, int lossPercent, int? taps)
    {
        // The teams move on by three fighters per battle. With 20 fighters there are six battles:
        // the first teams take 0 to 17 and the second ones 10 to 27, so 18 and 19, which the
        // division leaves over, still get their turn.
        for (var seed = 0; seed < Roster.All.Count / 3; seed++)
        {
            // Without a number of taps there are no hands at all. Otherwise each side gets its
            // own, with different seeds but the same frequency.
            PlainHands[]? hands = taps is { } often ? [new(seed, often), new(~seed, often)] : null;
            // The field is passed as a function, so that Twins can build separate ones instead of
            // sharing a field between the machines.
            var twins = new Twins(
                Three(seed * 3),
                Three(seed * 3 + 10),
                seed,
                [frame, otherFrame],
                longestDelay,
                lossPercent,
                () => Field(),
                Content,
                hands
            );
            twins.Run();
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
            // Finding no difference proves little if hardly anything was compared, hence the lower
            // bound.
            Assert.True(twins.ComparedPhases > 50, $"battle {seed} compared only {twins.ComparedPhases} phases");
        }

        // Three ids in a row leave different remainders, so each team gets the second arguments 1,
        // 2 and 3 in some order. Three(4) takes the ids 4, 5 and 6 with 2, 3 and 1, and the random
        // seed 5.
        static Setting.TeamInfo Three(int first) =>
            new()
            {
                randomSeed = first + 1,
                battleCharacters = [.. Enumerable.Range(first, 3).Select(id => PlainFighters.Sheet(id, id % 3 + 1))],
            };
    }

    /// <summary>The last inputs are still under way when the time is up.</summary>
    [Fact]
    public void TwoMachinesAgreeWhenTimeIsUp()
    {
        // Whether an input is in flight at the end depends on the seed, so many short battles are
        // played, with long delays, losses and frequent taps.
        for (var seed = 1; seed <= 60; seed++)
        {
            var twins = new Twins(
                PlainFighters.Team(seed),
                PlainFighters.Team(seed + 100),
                seed,
                [1 / 60f, 1 / 60f],
                longestDelay: 30,
                lossPercent: 15,
                () => Field(),
                Content,
                [new(seed, 85), new(~seed, 85)],
                timeLimit: 5
            );
            twins.Run();
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
        }
    }

    [Fact]
    public void PhasesInWhichNothingHappensCostNoMemory()
    {
        var session = BattleSession.Create(PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2)), Content, Field());
        void PlayTo(int phase)
        {
            while (session.PhaseCounter < phase)
                session.Step(BattleManager.TickTime);
        }
        // The first phases may allocate what is set up once, so they are played before anything is
        // measured.
        PlayTo(60);
        // The target is worked out inside the lambda, so a repeated call would play ten more
        // phases instead of returning at once.
        Assert.Equal(0, Garbage.Of(() => PlayTo(session.PhaseCounter + 10)));
    }

    /// <summary>A crash of two normal attacks lasts until the bodies rest.</summary>
    [Fact]
    public void FlicksDuringACrashDoNotHoldUpTheBattle()
    {
        var session = BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(3), PlainFighters.Team(4)),
            Content,
            Field(),
            enemyInput: new Tapper()
        );
        // A crash is counted when it ends, not when it begins, because the test is about getting
        // out of it.
        var (crashes, wasCrash) = (0, false);
        for (var tick = 0; tick < 60 * 60 && crashes < 2; tick++)
        {
            // Read before the step, as it decides this tick's request: attacks until a crash comes
            // about, then front steps for as long as it lasts.
            var isCrash = session.Manager.sequenceManager.phaseResult.isNormalCrash;
            session.Manager.playerTeam.RequestActionTrigger(isCrash ? Trigger.Type.FrontStep : Trigger.Type.Attack);
            session.Step(BattleManager.TickTime);
            // Only the change from true to false counts, so a crash over many ticks is one. If it
            // never ended, the ticks would run out with fewer than two.
            if (wasCrash && !isCrash)
                crashes++;
            wasCrash = isCrash;
        }
        Assert.Equal(2, crashes);
    }

    /// <summary>In the lesson about clashes it is enough to strike and tap, with any fighter and from any place.</summary>
    [Fact]
    public void TheOpponentOfTheClashLessonAlwaysStrikes()
    {
        for (var seed = 0; seed < Roster.All.Count; seed++)
        {
            var session = BattleSession.Create(PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)), Content, Field());
            var (battle, own) = (session.Manager, session.Manager.playerTeam);
            battle.enemyTeam.inputSource = new Sparring(own, isMet: true);
            // The enemy has to outlast two lost clashes, whatever damage they do.
            battle.enemyTeam.status.health.isImmortal = true;
            battle.dokabakiManager.forceResult = DokabakiManager.ForceResult.WIN;
            // The place is set only once the round is running, so the opening cannot put the
            // fighters elsewhere afterwards.
            while (battle.currentFlowRole != FlowRole.Round)
                session.Step(BattleManager.TickTime);
            // Successive seeds go through the distance states 0, 1 and 2.
            own.distanceState = (Distance.State)(seed % 3);
            for (var tick = 0; own.statsMgr.GetCount(Counter.DokabakiWin) < 2; tick++)
            {
                Assert.True(tick < 60 * 40, $"{seed}: {own.statsMgr.GetCount(Counter.DokabakiWin)} clashes");
                // A new card is played only when no clash, action or reserved card is pending, so
                // the strikes come one at a time.
                if (!battle.dokabakiManager.isActive && !own.activeChara.isActionInProgress && !own.arts.HasReservedArts())
                {
                    // Energy is filled up so that the cost of a card cannot hold back the strike.
                    own.status.gauges.AddEnergy(float.MaxValue);
                    // The slot changes with the tick, so tick 6 uses slot 2. The card is made a
                    // strike first, and the reservation must name the same slot.
                    own.status.hand.DisguiseArtsCardHand(tick % 4, ArtsType.Strike);
                    own.arts.ReserveArtsSlot(tick % 4);
                }
                // This is the tap of the lesson, repeated in each tick without looking whether a
                // clash is on.
                battle.dokabakiManager.StopGauge();
                session.Step(BattleManager.TickTime);
            }
            Assert.Equal(0, battle.enemyTeam.statsMgr.GetCount(Counter.DokabakiWin));
        }
    }

    /// <summary>An answer from the stance is seen in slow motion, but the fight's own clock goes on.</summary>
    [Fact]
    public void SlowMotionLeavesTheRulesTheirTime()
    {
        // Counted over all the battles together, since a single one need not contain slow motion.
        var (slow, slowRules) = (0, 0);
        for (var seed = 1; seed <= 8; seed++)
        {
            var session = BattleSession.Create(
                PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)),
                Content,
                Field(),
                new PlainBot(seed),
                new PlainBot(~seed)
            );
            var battle = session.Manager;
            for (var tick = 0; tick < 60 * 60 && !session.HasEnded; tick++)
            {
                session.Step(BattleManager.TickTime);
                // Keeps only ticks of the round, outside combo mode, in which the player's time is
                // neither stopped nor at normal speed.
                if (
                    battle.currentFlowRole != FlowRole.Round
                    || battle.comboModeManager.isActive
                    || battle.playerTeam.deltaTimeMultiplier is 0 or 1
                )
                    continue;
                slow++;
                if (battle.logicDeltaTimeMultiplier < 1)
                    slowRules++;
            }
        }
        // Without this, battles free of slow motion would pass the next check with nothing tested.
        Assert.True(slow > 0);
        Assert.Equal(0, slowRules);
    }

    /// <summary>
    /// Presses attack in each phase, whatever the battle looks like, so that normal attacks keep
    /// meeting those of the player.
    /// </summary>
    private sealed class Tapper : IPhaseInputSource
    {
        public bool TryGet(TeamManager team, int phase, out PhaseInput input)
        {
            input = PhaseInput.CreateEmpty() with { triggers = Trigger.TypeToFlag(Trigger.Type.Attack) };
            return true;
        }
    }
}
