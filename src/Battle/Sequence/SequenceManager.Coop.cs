/*
 * Handles what two players and their common opponent do to each other within one phase.
 * HelpPartner turns a player's input into a cover or a provocation, and ApplyDopCoverInfo carries
 * the cover over into the result. PlayTogether then lets special cases replace the chosen
 * sequences: CoverPartner, Burst and RushTogether call Force on the sides they change, then
 * MakeResult, and adjust the new results last. CloseDopPhase settles heat, chain timer and the
 * opponent's target.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Coop;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

// Two players against one opponent: covers, provocations, bursts and double Finishers.
public sealed partial class SequenceManager
{
    /// <summary>Blows that move the opponent even while the heat gauge is up.</summary>
    private static bool IsPiercing(TeamManager attacker) =>
        attacker.status.currentConditionFlag.HasAny(Condition.LockProduction, Condition.IgnoreDopEnemyHeatShield);

    /// <summary>
    /// Cover goes before provocation, and a cover without an Idle candidate falls through to it.
    /// The reserve is used only once a candidate is found.
    /// </summary>
    private bool HelpPartner(ControlInfo info, in PhaseInput input)
    {
        if (input.dopCover && GetCandidate(info, CandidateType.Idle) is { } cover)
        {
            info.dopCover = true;
            info.team.UseReservedDop(DopAction.Cover);
            return Commit(info, cover);
        }
        if (!input.dopProvocation || GetCandidate(info, CandidateType.Provocation) is not { } provocation)
            return false;
        info.dopProvocation = true;
        info.team.UseReservedDop(DopAction.Provocation);
        return Commit(info, provocation);
    }

    private void Cheer(TeamManager team)
    {
        team.UseReservedDop(DopAction.Cheering);
        if (team.SubTeam is not { } partner)
            return;
        // The rate is kept in ten-thousandths, so 2500 gives 0.25; the float divisor keeps the
        // fraction.
        partner.status.health.ReceiveRateRestoration(battle.param.dopCheeringHealthRecoveryPermyriad / 10000f, int.MaxValue, charaIndex: 0);
        partner.status.gauges.AddEnergy(battle.param.dopCheeringEnergyRecovery);
    }

    private void ApplyDopCoverInfo(in Contender player)
    {
        var (info, result) = (player.info, player.result);
        // The assignment copies the flag in either case, so a remade result also drops a cover
        // that was withdrawn in the meantime.
        if (!(result.dopCover = info.dopCover))
            return;
        var chara = info.team.activeChara;
        var extra = chara.extraCoverInfo;
        var isExtra =
            !extra.disableDopExtraCover
            && (extra.sequenceId != -1 || extra.isRescueChange)
            && info.team.status.activeCharaVarStatusRef.canExtraCover;
        // A rescue change may come with sequenceId -1: it still counts as an extra cover but uses
        // the default cover sequence.
        result.dopCoverSequenceId = isExtra && extra.sequenceId != -1 ? extra.sequenceId : SequenceInfo.DefaultDopCoverSequenceId;
        result.dopCoverType = info.usedDopCover =
            !isExtra ? ResultAction.DopExtraCoverType.None
            : extra.isRescueChange ? ResultAction.DopExtraCoverType.RescueCover
            : ResultAction.DopExtraCoverType.NormalExtraCover;
        result.Play(isExtra && extra.dopCoverEntryActionName != "" ? extra.dopCoverEntryActionName : $"DopCoverIn{chara.coverChangeType}");
    }

    /// <summary>Some situations replace the chosen actions. After each replacement the result is made again.</summary>
    private void PlayTogether()
    {
        // Burst follows CoverPartner, so a burst overrides a cover that has just been set up.
        CoverPartner();
        Burst();
        HoldTogether();
        RushTogether();
        foreach (var team in battle.Players())
        {
            if (!team.control.dopProvocation)
                continue;
            battle.presentation.PlayAbilityPopUp(team, team.activeCharaIndex, Localization.Id.DopProvocation);
            HateUtil.AddProvocationHate(team);
            team.statsMgr.AddPhaseLog(Counter.DopProvocation, 1);
        }
        var covering = FindCovering();
        if (covering != null)
        {
            HateUtil.AddCoverHate(covering.team);
            battle.presentation.PlayAbilityPopUp(covering.team, covering.team.activeCharaIndex, Localization.Id.DopLockTargetAbility);
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.DopCover, -1, covering.team, covering.team.activeChara);
        }
        // The hate from provocations and covers was added above, so it already counts in this
        // choice.
        if (enemyInfo.Has(Condition.General) && !battle.mytharicFinishSection.isEnable)
            enemyInfo.team.OpponentTeam = HateUtil.GetPlayerHatedByEnemy(battle);
        // A cover overrides the choice by hate, and applies even when the opponent isn't in the
        // General condition.
        if (covering != null)
            enemyInfo.team.OpponentTeam = covering.team;
        // Saved last, because MoveAround needs the previous phase's move each time the result is
        // made again. No action counts as a move of 0.
        prevEnemyMove = enemyInfo.action?.moveDelta ?? 0;
    }

    /// <summary>Only one can stand in for the other.</summary>
    private ControlInfo? FindCovering()
    {
        foreach (var team in battle.Players())
            if (ResultOf(team.control).dopCover)
                return team.control;
        return null;
    }

    /// <summary>A player covers the partner, who moves out of the way.</summary>
    private void CoverPartner()
    {
        if (FindCovering() is not { team: { SubTeam: { } covered } team } info)
            return;
        var kind = ResultOf(info).dopCoverType;
        var isRescue = kind == ResultAction.DopExtraCoverType.RescueCover;
        Force(info, ResultOf(info).dopCoverSequenceId);
        Force(covered.control, SequenceInfo.DopCoverOutSequenceId);
        (team.distanceState, team.directionAngle) = (covered.distanceState, covered.directionAngle);
        // The covering player has just taken over the partner's distance and angle. The partner
        // then goes to Far and is turned by 90, for example from 0 to 90; in a rescue it keeps its
        // place. This must precede MakeResult, since MoveAround computes from these positions.
        if (!isRescue)
            (covered.distanceState, covered.directionAngle) = (Distance.State.Far, DirectionAngle.Move(covered.directionAngle, 90));
        enemyInfo.team.OpponentTeam = team;
        MakeResult();
        battle.chainPoints.AddDopChainPointDopCover();
        ResultOf(covered.control).isInvokeAbility = false;
        ResultOf(covered.control).isComboReset = true;
        battle.presentation.PlayAbilityPopUp(covered, covered.activeCharaIndex, Localization.Id.DopCoverReceived);
        battle.presentation.OnCoverPartner(
            team,
            covered,
            kind == ResultAction.DopExtraCoverType.None ? ChangeType.Cover : ChangeType.ExtraCover
        );
        team.statsMgr.AddPhaseLog(Counter.DopCover, 1);
    }

    /// <summary>The opponent's heat gauge is full again: a burst throws both players away.</summary>
    private void Burst()
    {
        if (!enemyInfo.team.status.IsDopEnemyHeatState(DopEnemyHeatState.Inflamed) || !enemyInfo.Has(Condition.General))
            return;
        Force(enemyInfo, SequenceInfo.InflameBurstSequenceId);
        foreach (var team in battle.Players())
        {
            // ApplyDopCoverInfo copies this flag when the result is remade. Left set, FindCovering
            // would still report a cover, and PlayTogether would turn the opponent to that player.
            team.control.dopCover = false;
            Force(team.control, SequenceInfo.InflameBurstDamageSequenceId);
        }
        MakeResult();
        foreach (var info in Infos())
            ResultOf(info).isComboReset = true;
        var boss = enemyInfo.team;
        // Leaving Inflamed ends the burst: the check at the top could otherwise fire again in the
        // next phase.
        boss.status.SetDopEnemyHeatState(DopEnemyHeatState.Heated);
        boss.status.condVariationMgr.ForceExpireCharaAilment(boss.activeCharaIndex, ForceExpireCause.User);
        boss.status.condVariationMgr.ForceExpireTeamAilment();
        battle.chainPoints.ResetDopChainPoint(ChainPoints.ResetDopChainPointCause.EnemyHeated);
    }

    /// <summary>Both players launch a Finisher in the same phase: it becomes a double one.</summary>
    private void RushTogether()
    {
        // The launcher is the player who started a Finisher in this phase while the partner is
        // launching one. The loop has no break, so if both qualify, the last in battle.Players()
        // is taken.
        ControlInfo? launcher = null;
        foreach (var team in battle.Players())
            if (
                team.statsMgr.GetCurrentPhaseLogCount(Counter.RisingRushStart) > 0
                && team.SubTeam!.control.Has(Condition.RisingRushLaunchAttack)
            )
                launcher = team.control;
        if (launcher == null)
            return;
        Force(enemyInfo, 0);
        Force(launcher, SequenceInfo.DoubleRisingRushLaunchAttackSequenceId);
        MakeResult();
        // Set after MakeResult, because Strike writes comboModeLaunchTeam itself when a Finisher
        // hits.
        phaseResult.comboModeLaunchTeam = launcher.team;
        phaseResult.isDoubleComboMode = true;
        ResultOf(launcher.team.SubTeam!.control).isSucceed = false;
        foreach (var team in battle.Players())
        {
            ResultOf(team.control).hitResult = HitResult.Type.Hit;
            foreach (
                var condition in (ReadOnlySpan<Condition>)
                    [
                        Condition.RisingRushMode,
                        Condition.Attack,
                        Condition.AttackHit,
                        Condition.RisingRushLaunchAttack,
                        Condition.DoubleRisingRushLaunchAttack,
                        Condition.RisingRushMainAttack,
                    ]
            )
                team.control.Add(condition);
        }
    }

    /// <summary>Replaces a side's queued actions by a sequence. Knocked-out fighters, and those without this sequence, keep theirs.</summary>
    private void Force(ControlInfo info, int sequenceId)
    {
        // The phase result isn't remade here. CoverPartner, Burst and RushTogether do that once,
        // after their last Force, so that it is built from all the replaced actions.
        if (info.team.IsActiveCharaOut || GetSequence(info, sequenceId) is not { } sequence)
            return;
        info.Queue(sequence);
        info.TakeAction();
        info.OnAddSequence(phaseCounter);
        OnSequenceAdd(info, sequence);
    }

    /// <summary>Another side's ultimate art hits in this phase: this side's action isn't continued.</summary>
    private bool IsOutshone(ControlInfo info)
    {
        // A side whose own ultimate art hits is never outshone, so if two hit in the same phase,
        // both go on.
        if (!battle.IsDopMode || IsGreatest(info))
            return false;
        foreach (var other in Infos())
            if (IsGreatest(other))
                return true;
        return false;
    }

    /// <summary>
    /// Strike stores in the attacker's isSucceed whether the attack hit, so an art without a hit
    /// doesn't count, nor does a side without an action.
    /// </summary>
    private bool IsGreatest(ControlInfo info) =>
        info.action?.attackInfo is { category: AttackInfo.Category.UltimateArts } && ResultOf(info).isSucceed;

    /// <summary>
    /// The opponent's attack takes from the chain. A player's attack adds to it by category, and
    /// one without attack info counts as a TapAction.
    /// </summary>
    private void CountForChain(ControlInfo attacker)
    {
        if (attacker == enemyInfo)
            battle.chainPoints.SubDopChainPointAnyPlayerReceivedDamage();
        else
            battle.chainPoints.AddDopChainPointAttack(
                attacker.team,
                attacker.action?.attackInfo?.category ?? AttackInfo.Category.TapAction
            );
    }

    /// <summary>The opponent turns to the player who hits it, except while heated.</summary>
    private void CloseDopPhase()
    {
        // This needs damageSender, so it must run before EndPhase clears it. Heat is applied
        // first, so that the shield check below comes after the change.
        var boss = enemyInfo.team;
        boss.status.ApplyDopEnemyHeatState();
        battle.chainPoints.ProgressDopChainTimer(1);
        // The opponent keeps its target if nobody hit it or if a player's ultimate art outshines
        // it. While shielded by heat, it turns only to a sender with IgnoreDopEnemyHeatShield.
        if (
            !IsOutshone(enemyInfo)
            && enemyInfo.damageSender is { team: var sender }
            && (!boss.status.IsShieldedByHeat || sender.status.currentConditionFlag.Has(Condition.IgnoreDopEnemyHeatShield))
        )
            boss.OpponentTeam = sender;
    }
}
