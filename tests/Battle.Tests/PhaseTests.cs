using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Tests.Plain;
using static Vortan.Battle.Actors.HitResult.Type;
using Attack = Vortan.Battle.Sequence.AttackInfo;

namespace Vortan.Battle.Tests;

public class PhaseTests
{
    private static readonly PhaseAction idle = new(), strike = Attacks(Attack.Type.Strike), shot = Attacks(Attack.Type.Projectile), area = Attacks(Attack.Type.Area), tap = Attacks(Attack.Type.TapStrike, Attack.Category.TapAction);

    /// <summary>Own action, opponent's action, what comes of both attacks. Each row is also played the other way round.</summary>
    public static TheoryData<string, PhaseAction, PhaseAction, HitResult.Type, HitResult.Type> Meetings => new()
    {
        { "an open target is hit", strike, idle, Hit, None },
        { "a strike goes before a shot", strike, shot, Hit, Clash },
        { "equal strikes clash", strike, strike, Clash, Clash },
        { "equal taps crash", tap, tap, Clash, Clash },
        { "equal shots cancel each other", shot, shot, Clash, Clash },
        { "equal areas hit both", area, area, Hit, Hit },
        { "special arts go before normal ones", Attacks(Attack.Type.Projectile, Attack.Category.SpecialArts), shot, Hit, Clash },
        { "a guard holds", strike, Defends(DefenseInfo.Type.Guard), Guard, None },
        { "a guard against shots does not hold a strike", strike, Defends(DefenseInfo.Type.Guard, Attack.TypeFlag.Projectile), Hit, None },
        { "a dodge lets it pass", strike, Defends(DefenseInfo.Type.Dodge), Miss, None },
        { "some attacks find the one who dodges", Attacks(Attack.Type.Strike, breaksDodge: true), Defends(DefenseInfo.Type.Dodge), Hit, None },
        { "out of reach", Attacks(Attack.Type.Strike, reach: Distance.StateFlag.Far), idle, Miss, None },
        { "beside the target", Attacks(Attack.Type.Strike, width: Side.StateFlag.Left), idle, Miss, None },
        { "armour takes the blow and strikes back", strike, Attacks(Attack.Type.Projectile, armor: true), Hit, Hit },
        { "a shot is swallowed", shot, Defends(DefenseInfo.Type.Drain), Drain, None },
    };

    [Theory]
    [MemberData(nameof(Meetings))]
    public void ActionsMeet(string meeting, PhaseAction own, PhaseAction other, HitResult.Type ownResult, HitResult.Type otherResult)
    {
        var sequencer = InRound().Manager.sequenceManager;
        foreach (var info in new[] { sequencer.playerInfo, sequencer.enemyInfo }) info.isAttackSequence = true;
        sequencer.MakeResult(own, other);
        Assert.Equal((meeting, ownResult, otherResult), (meeting, sequencer.phaseResult.playerActions[0].hitResult, sequencer.phaseResult.enemyAction.hitResult));
        sequencer.MakeResult(other, own);
        Assert.Equal((meeting, otherResult, ownResult), (meeting, sequencer.phaseResult.playerActions[0].hitResult, sequencer.phaseResult.enemyAction.hitResult));
    }

    [Fact]
    public void EvadingCostsVanishAndWorksOnlyWithIt()
    {
        var battle = InRound().Manager;
        battle.sequenceManager.playerInfo.isAttackSequence = true;
        battle.sequenceManager.MakeResult(strike, Defends(DefenseInfo.Type.Dodge));
        var evaded = battle.sequenceManager.phaseResult.enemyAction;
        Assert.Equal((battle.param.rightVanishActionName, true), (evaded.actionName, evaded.isConsumeVanishGauge));
        battle.enemyTeam.status.SpendVanish();
        battle.sequenceManager.MakeResult(strike, Defends(DefenseInfo.Type.Dodge));
        Assert.Equal(Hit, battle.sequenceManager.phaseResult.playerActions[0].hitResult);
    }

    [Fact]
    public void ARecordedBattleRunsAgainToTheSameState()
    {
        var recorder = new Recorder();
        var setting = PlainFighters.Versus(PlainFighters.Team(4), PlainFighters.Team(5));
        setting.replayMode = ReplayMode.Record;
        BattleDigest[] first = [new(), new()], again = [new(), new()];
        Play(BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(4), new PlainBot(5), recorder: recorder), first);
        setting.replayMode = ReplayMode.Play;
        Play(BattleSession.Create(setting, PlainFighters.Content, new PlainField(), recorder: recorder), again);
        Assert.Null(first[0].FirstDifference(again[0]));
        Assert.Null(first[1].FirstDifference(again[1]));

        static void Play(BattleSession session, BattleDigest[] digests)
        {
            while (session.PhaseCounter < 150) session.Step(BattleManager.TickTime);
            session.Digest(TeamSide.Player, digests[0]);
            session.Digest(TeamSide.Enemy, digests[1]);
        }
    }

    [Fact]
    public void AnInterruptedBattleIsTakenUpInAMoment()
    {
        var recorder = new Recorder();
        var setting = PlainFighters.Versus(PlainFighters.Team(6), PlainFighters.Team(7));
        setting.replayMode = ReplayMode.Record;
        var session = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(6), new PlainBot(7), recorder: recorder);
        while (session.PhaseCounter < 120) session.Step(BattleManager.TickTime);
        setting.replayMode = ReplayMode.Restore;
        var restored = BattleSession.Create(setting, PlainFighters.Content, new PlainField(), new PlainBot(8), new PlainBot(9), recorder: recorder);
        while (restored.Manager.currentFlowRole <= FlowRole.Restore) restored.Step(BattleManager.TickTime);
        Assert.InRange(restored.Ticks, 100, 400);
        Assert.Equal(session.Manager.elapsedBattleTime, restored.Manager.elapsedBattleTime);
        Assert.Equal(session.Manager.playerTeam.status.varTeamStatus.artsCardHandIndexes, restored.Manager.playerTeam.status.varTeamStatus.artsCardHandIndexes);
        while (!restored.HasEnded) restored.Step(1);
        Assert.False(restored.Manager.isAborted);
    }

    private static BattleSession InRound()
    {
        var session = BattleSession.Create(PlainFighters.Versus(PlainFighters.Team(1, 1), PlainFighters.Team(2, 1)), PlainFighters.Content, new PlainField());
        while (session.PhaseCounter < 2) session.Step(BattleManager.TickTime);
        return session;
    }

    private static PhaseAction Attacks(
        Attack.Type type, Attack.Category category = Attack.Category.NormalArts, bool breaksDodge = false, bool armor = false,
        Distance.StateFlag reach = Distance.StateFlag.All, Side.StateFlag width = Side.StateFlag.All) => new()
    {
        actionType = PhaseAction.ActionType.Attack, armor = armor,
        armorInfo = armor ? new ArmorInfo { targetType = Attack.TypeFlag.All, targetAttribute = Attack.AttributeFlag.All, targetCategory = Attack.CategoryFlag.All } : null,
        attackInfo = new Attack { type = type, category = category, intensity = 1, hitDistanceFlag = reach, width = width, isBreakDodge = breaksDodge },
    };

    private static PhaseAction Defends(DefenseInfo.Type type, Attack.TypeFlag against = Attack.TypeFlag.All) => new()
    {
        actionType = PhaseAction.ActionType.Defense,
        defenseInfo = new DefenseInfo { type = type, targetType = against, targetAttribute = Attack.AttributeFlag.All, targetCategory = Attack.CategoryFlag.All },
    };

    private sealed class Recorder : IBattleRecorder
    {
        private readonly List<PhaseInput>[] inputs = [[], []];

        public PhaseInput[] GetPhaseInputs(bool isPlayer) => [.. inputs[isPlayer ? 0 : 1]];

        public void AddInput(in PhaseInput input, int phase, bool isPlayer)
        {
            var list = inputs[isPlayer ? 0 : 1];
            if (list.Count < phase) list.Add(input);
        }
    }
}
