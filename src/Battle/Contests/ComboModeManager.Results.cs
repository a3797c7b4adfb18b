using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Contests;

// What follows from the cards: a list of parts, each played by one fighter, each with damage of its own.
public sealed partial class ComboModeManager
{
    private readonly record struct ResultInfo(ResultType type, IBattleCharacter actionChara);

    private static readonly ResultActions strikeAction = new("ComboModeOffenseStrike"),
        shotAction = new("ComboModeOffenseShot"),
        specialAction = new("ComboModeOffenseSpecial"),
        extraAction = new("ComboModeOffenseExtra"),
        chaseAction = new("ComboModeOffenseChase", "ComboModeDefenseChase"),
        chargeAction = new("ComboModeOffenseCharge"),
        finishAction = new("ComboModeOffenseGather"),
        escapeAction = new("ComboModeOffenseEscape", "ComboModeDefenseEscape"),
        blowGroundAction = new("ComboModeOffenseBlow");

    /// <summary>Metres to the left and right of the one in the middle, and behind him.</summary>
    private static readonly Vector3 teammateOffsetPos = new(.74f, 0, -.6f),
        otherTeammateOffsetPos = teammateOffsetPos with { X = -teammateOffsetPos.X };

    private readonly Queue<ResultInfo> results = new();
    private readonly List<IBattleCharacter> finishCharacters = [],
        attackSupportChara = [];
    private ResultInfo currentResult;
    private bool isBonus,
        isRequestPlayNext;

    /// <summary>Who is performing now.</summary>
    public IBattleCharacter? actionChara { get; private set; }

    /// <summary>For actions: the next part need not wait for the end of this one.</summary>
    public void RequestPlayNext() => isRequestPlayNext = isActive;

    /// <summary>For actions: now everybody sees which cards decided it.</summary>
    public void RequestViewBonusResult()
    {
        if (!isActive)
            return;
        onBonusResult?.Invoke(bonusResult, CardOf(battle.playerTeam), CardOf(battle.enemyTeam));
    }

    /// <summary>For actions: the whole team stands there and strikes together.</summary>
    public void PlayFinishAction()
    {
        if (!isActive || finishCharacters.Count == 0)
            return;
        var anchor = finishCharacters[^1];
        for (var i = 0; i < finishCharacters.Count; i++)
        {
            var member = finishCharacters[i];
            if (member != anchor)
            {
                member.TakePlaceOf(anchor, i == 0 ? teammateOffsetPos : otherTeammateOffsetPos);
                // What the leader's team adds goes with his blow. A partner brings his own.
                Prepare(member, member.teamManager == anchor.teamManager ? HitResult.Type.None : HitResult.Type.Hit);
            }
            member.active = member.visible = true;
            member.PlayAction("ComboModeOffenseFinish", "", isForce: true);
        }
    }

    private static bool IsAttackResult(ResultType type) => type is not (ResultType.Chase or ResultType.Charge or ResultType.FinishFailed);

    private void MakeResult(TeamManager launcher)
    {
        var leader = launcher.activeChara;
        // Two partners strike by turns.
        var mate = launcher.SubTeam is { IsActiveCharaOut: false } partner ? partner.activeChara : null;
        for (var i = 0; i < comboMaxCount - 1; i++)
            if (offenseDeclares1![i] is >= ArtsType.Strike and <= ArtsType.Extra and var type)
                results.Enqueue(new(ResultType.Strike + (int)type, mate != null && i % 2 == 0 ? mate : leader));
        results.Enqueue(new(ResultType.Chase, leader));
        bonusResult =
            battle.IsDopMode ? JudgeTogether()
            : FinishingCard != defenseDeclare1 ? BonusResult.Success
            : BonusResult.Failure;
        battle.chainPoints.AddDopChainPointRisingRush(bonusResult);
        if (bonusResult == BonusResult.Failure)
        {
            results.Enqueue(new(ResultType.FinishFailed, leader));
            return;
        }
        for (var i = 0; i < launcher.charaCount; i++)
            if (i != launcher.activeCharaIndex && !launcher.status.varCharaStatus[i].isDead)
                finishCharacters.Add(launcher.GetCharacter(i)!);
        if (mate != null)
            finishCharacters.Add(mate);
        foreach (var member in finishCharacters)
            results.Enqueue(new(ResultType.Charge, member));
        if (finishCharacters.Count > 0)
            finishCharacters.Add(leader);
        results.Enqueue(new(finishCharacters.Count > 0 ? ResultType.FinishSucceeded : ResultType.Special, leader));
        results.Enqueue(new(ResultType.BlowGround, leader));
    }

    private bool IsResultOver()
    {
        if (battle.field.IsProjectileInProgress || battle.field.IsHitInProgress)
            return false;
        var isInAction = actionChara!.isActionInProgress && !isRequestPlayNext;
        if (!IsAttackResult(currentResult.type))
            return !isInAction;
        // The last one is seen until the defender has got up, or lies there.
        if (currentResult.type == ResultType.BlowGround)
            return actionChara.isProcessedLastHit && !defenseChara!.isActionInProgress;
        return actionChara.isProcessedLastHit && (results.TryPeek(out var next) && next.type == ResultType.BlowGround || !isInAction);
    }

    private void PlayResultAction(TeamManager launcher)
    {
        isBonus |= currentResult.type == ResultType.Chase && bonusResult != BonusResult.Failure;
        currentResult = results.Dequeue();
        foreach (var team in battle.Sides())
            team.arts.CancelReservation();
        var type = currentResult.type;
        var actions = GetResultAction(launcher);
        Enter(currentResult.actionChara);

        var (actor, defender) = (actionChara!.teamManager, launcher.OpponentTeam);
        ulong mode = ConditionFlag.Bit(Condition.RisingRushMode),
            attack = mode | (isBonus ? ConditionFlag.Bit(Condition.RisingRushSucceeded) : 0),
            defense = mode;
        attackSupportChara.Clear();
        switch (type)
        {
            case ResultType.Chase or ResultType.Charge:
                break;
            case ResultType.FinishFailed:
                attack |= ConditionFlag.Bit(Condition.RisingRushFinishAttackFailed);
                defense |= Hits | ConditionFlag.Bit(Condition.NormalAttack);
                Prepare(actionChara!, HitResult.Type.None);
                Prepare(defenseChara!, HitResult.Type.Hit);
                defender.statsMgr.AddPhaseLog(Counter.RisingRushFinishDefense, 1);
                break;
            default:
                attack |= Hits | KindOf(type);
                if (results.TryPeek(out var next) && next.type == ResultType.BlowGround)
                    attack |= ConditionFlag.Bit(Condition.RisingRushFinishAttack);
                if (type == ResultType.FinishSucceeded)
                    attackSupportChara.AddRange(finishCharacters.Where(member => member != actionChara));
                Prepare(actionChara!, HitResult.Type.Hit);
                break;
        }
        if (type == ResultType.BlowGround)
        {
            launcher.statsMgr.AddPhaseLog(Counter.RisingRushFinish, 1);
            if (isDoubleMode)
                launcher.SubTeam?.statsMgr.AddPhaseLog(Counter.RisingRushFinish, 1);
            foreach (var member in finishCharacters)
                member.visible = member == actionChara;
        }
        TeamStatus.MakeUp((actor.status, attack), (defender.status, defense));
        actor.status.OnReserveDamage(attackSupportChara);
        defender.status.OnReserveDamage();
        foreach (var member in attackSupportChara)
            if (member.teamManager is var partner && partner != actor)
            {
                TeamStatus.MakeUp((partner.status, attack));
                partner.status.OnReserveDamage();
            }

        if (actions.defenseAction != "")
            defenseChara!.PlayAction(actions.defenseAction, "", isForce: true);
        actionChara!.PlayAction(actions.offenseAction, "", isForce: true);
        isRequestPlayNext = false;
    }

    private static ulong Hits =>
        ConditionFlag.Bit(Condition.AttackHit)
        | ConditionFlag.Bit(Condition.RisingRushMainAttack)
        | ConditionFlag.Bit(Condition.UnableAutoGuard);

    private static ulong KindOf(ResultType type) =>
        type switch
        {
            ResultType.Strike => ConditionFlag.Bit(Condition.ArtsStrike),
            ResultType.Shot => ConditionFlag.Bit(Condition.ArtsShot),
            ResultType.Extra => ConditionFlag.Bit(Condition.ArtsExtra),
            ResultType.BlowGround => ConditionFlag.Bit(Condition.ArtsSpecial) | ConditionFlag.Bit(Condition.RisingRushFinishBonusAttack),
            _ => ConditionFlag.Bit(Condition.ArtsSpecial),
        };

    /// <summary>Another member of the team, or the partner, takes the leader's place, or gives it back.</summary>
    private void Enter(IBattleCharacter next)
    {
        if (actionChara is not { } before || before == next)
            return;
        next.TakePlaceOf(before);
        before.PlayAction(0, 0, isForce: true);
        before.visible = false;
        actionChara = next;
        next.teamManager.SetActiveChara(next.charaIndex);
        defenseChara!.teamManager.OpponentTeam = next.teamManager;
        next.visible = true;
    }

    private static void Prepare(IBattleCharacter character, HitResult.Type result) =>
        (character.isSucceedAction, character.hitResult, character.isProcessedLastHit) = (result == HitResult.Type.Hit, result, false);

    private ResultActions GetResultAction(TeamManager launcher)
    {
        var own = currentResult.actionChara.comboModeActionOverride;
        return currentResult.type switch
        {
            ResultType.Strike => OneOf(own.strikeActions, strikeAction),
            ResultType.Shot => OneOf(own.shotActions, shotAction),
            ResultType.Extra => OneOf(own.extraActions, extraAction),
            ResultType.Special => specialAction,
            ResultType.Chase => chaseAction,
            ResultType.Charge => chargeAction,
            ResultType.FinishSucceeded => finishAction,
            ResultType.FinishFailed => escapeAction,
            _ => blowGroundAction,
        };

        ResultActions OneOf(List<ResultActions> actions, ResultActions common) =>
            actions.Count == 0 ? common : actions[launcher.battleRandomObj.Next(0, actions.Count)];
    }
}
