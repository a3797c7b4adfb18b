/*
 * Runs whole battles between plain teams led by bots and checks how they end, what they tell and
 * how they keep time. Settings are filled in before BattleSession.Create; afterwards the tests
 * reach into the running battle through session.Manager. Time passes only through session.Step, in
 * whole seconds where just the end matters and in single ticks where the exact moment does. Many
 * loops count their steps, so that a battle that stands still fails with the flow role it is stuck
 * in. Story and Flows are small recorders, handed to a session or registered with its manager.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Tests.Plain;
using Vortan.Data.Player;

namespace Vortan.Battle.Tests;

public class BattleTests
{
    /// <summary>
    /// Plays one hundred battles with fixed seeds. The teams come from seed and -seed and the bots
    /// from seed and ~seed, so for seed 1 the bots get 1 and -2, and the two sides never share a
    /// number.
    /// </summary>
    [Fact]
    public void BotsFightBattlesToTheirEnd()
    {
        // Indexed by the numeric value of Result, which must therefore stay below 8.
        var results = new int[8];
        for (var seed = 1; seed <= 100; seed++)
        {
            var session = BattleSession.Create(
                PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)),
                PlainFighters.Content,
                new PlainField(),
                new PlainBot(seed),
                new PlainBot(~seed)
            );
            for (var second = 0; !session.HasEnded; second++)
            {
                Assert.True(
                    second < 1000,
                    $"battle {seed} stands still in phase {session.PhaseCounter}, {session.Manager.currentFlowRole}"
                );
                session.Step(1);
            }
            Assert.False(session.Manager.isAborted, $"battle {seed} was cut off in phase {session.PhaseCounter}");
            results[(int)session.Result]++;
        }
        // Neither side may have an advantage by its place.
        Assert.InRange(results[(int)Result.Win], 30, 70);
        // Wins and losses need not add up to 100: with at least 30 of both, up to 40 battles may
        // end in another way.
        Assert.InRange(results[(int)Result.Lose], 30, 70);
    }

    /// <summary>
    /// A share of .5 is 5000 of ten thousand. A share of .00005 would be only half of one, yet must
    /// show as 1 and not as 0, since the fighter still stands. A spare bar adds a full 10,000,
    /// which makes 10,001.
    /// </summary>
    [Theory]
    [InlineData(.5f, 0, 5000)]
    [InlineData(.00005f, 0, 1)]
    [InlineData(.00005f, 1, 10_001)]
    public void WhoStandsHasSomethingLeftOfThePresentHealthBar(float share, int spareBars, int expected)
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(1), new PlainBot(2));
        // The values are set directly and read back without a step, so no fighting can change them
        // in between.
        var fighter = session.Manager.enemyTeam.status.varCharaStatus[0];
        (fighter.health, fighter.healthStockTotal) = (fighter.healthMaxCache * share, spareBars);
        Assert.Equal(expected, fighter.healthRatePermyriad);
    }

    /// <summary>Whatever happens in it at that moment, all stand again, and it is fought to its end.</summary>
    [Fact]
    public void DevelopersBeginAFightAnew()
    {
        for (var seed = 1; seed <= 40; seed++)
        {
            var session = BattleSession.Create(
                PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)),
                PlainFighters.Content,
                new PlainField(),
                new PlainBot(seed),
                new PlainBot(~seed)
            );
            var battle = session.Manager;
            // Goes on until a team of three has lost somebody and a round is running, so that the
            // reset has a fallen fighter to raise.
            while (
                !battle.Sides().ToArray().Any(static team => team.status.health.GetAliveCharacterNum() < 3)
                || battle.currentFlowRole != FlowRole.Round
            )
                session.Step(1 / 60f);
            // Waits 7 ticks for the first seed and 280 for the last, so the reset falls into many
            // different moments of a fight.
            for (var waited = seed * 7; waited > 0; waited--)
                session.Step(1 / 60f);
            battle.ResetBattle();
            // The reset need not be done when ResetBattle returns. A battle time back at zero
            // shows that it has happened, and 1200 ticks, about twenty seconds, are allowed for
            // it.
            for (var frame = 0; battle.elapsedBattleTime > 0 && !session.HasEnded; frame++)
            {
                Assert.True(frame < 1200, $"battle {seed} does not begin anew in {battle.currentFlowRole}");
                session.Step(1 / 60f);
            }
            // The battle may have ended before it could begin anew; then there is no fresh state
            // to check.
            if (!session.HasEnded)
                foreach (var team in new[] { battle.playerTeam, battle.enemyTeam })
                {
                    Assert.All(
                        team.status.varCharaStatus,
                        static fighter => Assert.Equal((1, false), (fighter.healthRate, fighter.isDead))
                    );
                    Assert.Equal(4, team.status.hand.GetArtsCardHandCount());
                }
            for (var second = 0; !session.HasEnded; second++)
            {
                Assert.True(second < 1000, $"battle {seed} stands still in phase {session.PhaseCounter}, {battle.currentFlowRole}");
                session.Step(1);
            }
            Assert.False(battle.isAborted, $"battle {seed} was cut off in phase {session.PhaseCounter}");
        }
    }

    /// <summary>
    /// A screen slightly off 60 drifts against the ticks. After 1500 pictures at 59.94 about 1501.5
    /// sixtieths of a second have passed, at 60.06 only about 1498.5. Plain adding up would show
    /// two ticks or none in some picture, but the session must count exactly one for each.
    /// </summary>
    [Theory]
    [InlineData(59.94f)]
    [InlineData(60)]
    [InlineData(60.06f)]
    public void EachPictureOfAUsualScreenShowsOneTick(float picturesPerSecond)
    {
        const float MostLateness = .002f;
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(1), new PlainBot(2));
        var (random, lateness) = (new Random(1), 0f);
        for (var picture = 1; picture <= 1500; picture++)
        {
            var before = lateness;
            // Only the difference from the previous lateness goes into the step, so delays do not
            // pile up: after any picture the total is off by the latest lateness alone, at most
            // two thousandths of a second.
            lateness = random.NextSingle() * MostLateness;
            session.Step(1 / picturesPerSecond + lateness - before);
            Assert.Equal(picture, session.Ticks);
        }
    }

    /// <summary>
    /// The player's side is immortal and all three opponents must still stand at the end, so the
    /// result can come only from the goal or the clock. With timeLimit at 30, a survival goal of 10
    /// is won and one of 99 is lost.
    /// </summary>
    [Theory]
    [InlineData(Mode.Trial, SWinLossCondition.Conditions.AllKill, 0, 0, Result.Win)]
    [InlineData(Mode.Story, SWinLossCondition.Conditions.Survival, 10, 0, Result.Win)]
    [InlineData(Mode.Story, SWinLossCondition.Conditions.SurvivalOpponentImmortal, 99, 0, Result.Lose)]
    [InlineData(Mode.Story, SWinLossCondition.Conditions.Sharpen, 0, 9990, Result.Win)]
    public void OtherGoalsEndABattleWithoutAFall(Mode mode, SWinLossCondition.Conditions goal, int word1, int word2, Result expected)
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        setting.mode = mode;
        setting.spec.timeLimit = 30;
        setting.winLossCondition = new SWinLossCondition(goal, word1, word2);
        // The goal names an opponent by character id, which is known only once the team is built
        // and so cannot stand in the attribute.
        if (goal == SWinLossCondition.Conditions.Sharpen)
            setting.winLossCondition = setting.winLossCondition with { word1 = setting.enemyTeam.battleCharacters[0].character_id };
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(1), new PlainBot(2));
        session.Manager.playerTeam.status.health.isImmortal = true;
        for (var second = 0; !session.HasEnded; second++)
        {
            Assert.True(second < 200, $"it stands still in {session.Manager.currentFlowRole}");
            session.Step(1);
        }
        Assert.Equal(expected, session.Result);
        Assert.Equal(3, session.Manager.enemyTeam.status.health.GetAliveCharacterNum());
    }

    /// <summary>They run without a player, end by themselves, and only a last blow knocks a fighter out.</summary>
    [Theory]
    [InlineData(ArtsPreviewModeParam.Special, Result.Undecided)]
    [InlineData(ArtsPreviewModeParam.Special | ArtsPreviewModeParam.Extra, Result.Undecided)]
    [InlineData(ArtsPreviewModeParam.Special | ArtsPreviewModeParam.DeadBranch, Result.Win)]
    public void ArtsAreShownWithoutAFight(ArtsPreviewModeParam what, Result expected)
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2, size: 1));
        (setting.mode, setting.spec.modeParam) = (Mode.ArtsPreview, (int)what);
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(1), new PlainBot(2));
        for (var second = 0; !session.HasEnded; second++)
        {
            Assert.True(second < 60, $"it stands still in {session.Manager.currentFlowRole}");
            session.Step(1);
        }
        Assert.Equal(expected, session.Result);
        // Guards against a preview that ends by itself without any arts having hit.
        Assert.True(session.Manager.playerTeam.statsMgr.GetCount(Stats.Counter.SentDamage) > 0);
    }

    /// <summary>The hero comes in for the first one where it is staged; then it is fought like any other, and a lost one tells nothing.</summary>
    [Theory]
    [InlineData(0, 1, new[] { 401, 402 }, 1)]
    [InlineData(0, 0, new[] { 401, 402 }, 0)]
    [InlineData(1, 0, new[] { 501 }, 0)]
    [InlineData(2, 0, new[] { 77 }, 0)]
    public void StagedBattlesTellTheirStoryAndAreFought(int demo, int heroAt, int[] told, int inRing)
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        // The fighter keeps the rest of its sheet and gets only the hero's id and a second form.
        // heroAt decides whether the hero starts in the ring (0) or waits behind (1).
        setting.playerTeam.battleCharacters[heroAt] = PlainFighters.WithSecondForm(
            setting.playerTeam.battleCharacters[heroAt] with
            {
                character_id = CharacterID.Ondri_01_9000,
            },
            FormChangeCondition.MainAbility
        );
        (setting.mode, setting.spec) = (
            Mode.Demo,
            new()
            {
                mode = Mode.Demo,
                modeParam = demo,
                introDemoId = 77,
                outroDemoId = 88,
            }
        );
        var story = new Story();
        var session = BattleSession.Create(
            setting,
            PlainFighters.Content,
            new PlainField(),
            new PlainBot(1),
            new PlainBot(2),
            presentation: story
        );
        var battle = session.Manager;
        // Stops at whichever is noticed first, the role of the fight or the call of OnFlow for it.
        // The limit is 1800 ticks.
        for (var tick = 0; battle.currentFlowRole != FlowRole.Fight && story.Fights == 0; tick++)
        {
            Assert.True(tick < 60 * 30, $"it stands still in {battle.flowMgr.currentFlow}");
            session.Step(BattleManager.TickTime);
        }
        Assert.Equal(told, story.Told);
        // In demo 0 the hero must be the active fighter, still in form 0; with heroAt 1 that takes
        // a change from index 0 to 1. In the other demos the hero is in form 1 when the fight
        // begins.
        Assert.Equal(
            (inRing, demo == 0 ? 0 : 1),
            (battle.playerTeam.activeCharaIndex, battle.playerTeam.charaFormInfo[heroAt].currentForm)
        );
        // Story and intro must not use up battle time.
        Assert.Equal(0, battle.elapsedBattleTime);
        for (var second = 0; !session.HasEnded; second++)
        {
            Assert.True(second < 1000, $"it stands still in {battle.currentFlowRole}");
            session.Step(1);
        }
        Assert.Equal(session.Result == Result.Win, story.Told.Contains(88));
        Assert.True(battle.enemyTeam.statsMgr.GetCount(Stats.Counter.SentDamage) > 0);
    }

    /// <summary>
    /// Notes the demos in the order they are told and counts how often the fight flow begins. The
    /// members it leaves out fall back on the default bodies of the interface.
    /// </summary>
    private sealed class Story : IBattlePresentation
    {
        public List<int> Told { get; } = [];
        public int Fights { get; private set; }

        public bool Tell(int storyDemoId)
        {
            Told.Add(storyDemoId);
            return true;
        }

        public void OnFlow(Flow.BattleFlow flow) => Fights += flow == Flow.BattleFlow.Fight ? 1 : 0;
    }

    /// <summary>Giving up against the computer is neither a win nor a loss, and shows no result.</summary>
    [Fact]
    public void GivingUpAloneDecidesNothing()
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(1), new PlainBot(2));
        var flows = new Flows();
        // Registered before the first step, so that the list covers the flow from the beginning
        // and a missing Result role means something.
        session.Manager.RegisterEventListener(flows, EventTypeFlag.Flow, EventPriority.Middle);
        while (session.Manager.currentFlowRole != FlowRole.Round)
            session.Step(BattleManager.TickTime);
        session.Manager.Terminate(Result.Undecided);
        session.Step(1);
        Assert.True(session.HasEnded);
        Assert.Equal((Result.Undecided, false), (session.Result, session.Manager.isAborted));
        Assert.DoesNotContain(FlowRole.Result, flows.Seen);
    }

    /// <summary>A surrender can come while the opponent's first fighter falls. The fallen one would lie there as the winner.</summary>
    [Fact]
    public void TheNextFighterWinsByASurrender()
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(1), new PlainBot(2));
        var (battle, winner) = (session.Manager, session.Manager.enemyTeam);
        // Health is put back to 1 before each tick, so the next hit that lands fells whoever is
        // active, and the loop stops on the very tick of the fall.
        while (!winner.status.activeCharaVarStatusRef.isDead)
        {
            winner.status.activeCharaVarStatusRef.health = 1;
            session.Step(BattleManager.TickTime);
        }
        // Kept before the surrender, because activeChara points to somebody else once the next
        // fighter has come in.
        var fallen = winner.activeChara;
        battle.Terminate(Result.Surrendered);
        while (battle.currentFlowRole != FlowRole.Result)
            session.Step(BattleManager.TickTime);
        session.Step(BattleManager.TickTime);
        Assert.NotSame(fallen, winner.activeChara);
        Assert.Equal((false, true), (fallen.visible, winner.activeChara.visible));
    }

    private sealed class Flows : IEventListener
    {
        public List<FlowRole> Seen { get; } = [];

        public void OnReceiveEvent(in EventParam param) => Seen.Add(param.flow);
    }

    /// <summary>Waits between two rounds must not run on under the menu.</summary>
    [Theory]
    [InlineData(FlowRole.Ready)]
    [InlineData(FlowRole.Round)]
    [InlineData(FlowRole.RoundFinish)]
    public void NothingGoesOnWhileTheMenuIsOpen(FlowRole when)
    {
        // The menu opens in the given role, and role, phase and timer must stand still for twenty
        // seconds. That is longer than the whole timeLimit of 8, so a clock that ran on would
        // show.
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        setting.spec.timeLimit = 8;
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(1), new PlainBot(2));
        var battle = session.Manager;
        while (battle.currentFlowRole != when)
            session.Step(BattleManager.TickTime);
        battle.SetPause(true, PauseFlag.All, PauseOwner.Menu);
        // One tick passes before the values are taken, so that the comparison starts from a battle
        // already at rest.
        session.Step(BattleManager.TickTime);
        var (phase, time) = (session.PhaseCounter, battle.battleTimer);
        for (var second = 0; second < 20; second++)
            session.Step(1);
        Assert.Equal((when, phase, time), (battle.currentFlowRole, session.PhaseCounter, battle.battleTimer));
        battle.SetPause(false, PauseFlag.All, PauseOwner.Menu);
        // Once the same owner lifts the pause, the battle must run again and end within sixty
        // seconds.
        for (var second = 0; !session.HasEnded && second < 60; second++)
            session.Step(1);
        Assert.True(session.HasEnded);
    }
}
