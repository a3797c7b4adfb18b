/*
 * Applies what the two players and their common opponent do jointly in a phase, on top of the
 * actions already chosen. Play runs cover, burst, hold and double Finisher in that order; each one
 * that applies forces sequences through the chooser, has the result made again, and only then
 * adjusts it, since a new result would undo earlier changes. After that Play adds hate and picks
 * the opponent's target. Close settles heat, chain timer and target by the damage dealt, while
 * IsOutshone and CountForChain answer for single sides.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Coop;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

/// <summary>
/// What two players and their common opponent bring about together: covers, provocations, bursts, holds and double Finishers. Each replaces the
/// chosen actions, and then the result is made again.
/// </summary>
internal sealed partial class CoopPhase(BattleManager battle, PhaseReferee referee, SequenceChooser chooser)
{
    /// <summary>
    /// Taken once at construction, so this object belongs to one enemy team.
    /// </summary>
    private readonly ControlInfo enemyInfo = battle.enemyTeam.control;

    /// <summary>Blows that move the opponent even while the heat gauge is up.</summary>
    public static bool IsPiercing(TeamManager attacker) =>
        attacker.status.currentConditionFlag.HasAny(Condition.LockProduction, Condition.IgnoreDopEnemyHeatShield);

    /// <summary>
    /// The order decides who prevails: a later step can force new actions over those of an earlier
    /// one, as a burst does with a cover.
    /// </summary>
    public void Play()
    {
        CoverPartner();
        Burst();
        HoldTogether();
        RushTogether();
        foreach (var team in battle.Players())
        {
            if (!team.control.dopProvocation)
                continue;
            battle.presentation.PlayAbilityPopUp(team, team.activeCharaIndex, Localization.Id.DopProvocation);
            // Hate from provoking and covering is added before the target is picked below, so it
            // already counts in this phase.
            HateUtil.AddProvocationHate(team);
            team.statsMgr.AddPhaseLog(Counter.DopProvocation, 1);
        }
        // Asked anew, because the steps above may have made another result since CoverPartner
        // looked; a burst clears the cover flags.
        var covering = FindCovering();
        if (covering != null)
        {
            HateUtil.AddCoverHate(covering.team);
            battle.presentation.PlayAbilityPopUp(covering.team, covering.team.activeCharaIndex, Localization.Id.DopLockTargetAbility);
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.DopCover, -1, covering.team, covering.team.activeChara);
        }
        // Hate picks the target only in a general phase of the opponent and while no ultimate art
        // is running. A covering player comes last and overrides that choice in either case.
        if (enemyInfo.Has(Condition.General) && !IsUltimateShown())
            enemyInfo.team.OpponentTeam = HateUtil.GetPlayerHatedByEnemy(battle);
        if (covering != null)
            enemyInfo.team.OpponentTeam = covering.team;
    }

    private bool IsUltimateShown()
    {
        foreach (var team in battle.Sides())
            if (team.control.isInUltimate)
                return true;
        return false;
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
        // The kind, and the sequence below, are read before MakeResult replaces the result they
        // come from.
        var kind = ResultOf(info).dopCoverType;
        var isRescue = kind == ResultAction.DopExtraCoverType.RescueCover;
        chooser.Force(info, ResultOf(info).dopCoverSequenceId, reacts: true);
        chooser.Force(covered.control, SequenceInfo.DopCoverOutSequenceId);
        (team.distanceState, team.directionAngle) = (covered.distanceState, covered.directionAngle);
        // Must follow the line above, where the covering player takes over the partner's place.
        // With the partner at Close and 30 degrees, the covering one gets Close and 30, and the
        // partner goes to Far, moved on by 90. In a rescue the partner's place is left alone.
        if (!isRescue)
            (covered.distanceState, covered.directionAngle) = (Distance.State.Far, DirectionAngle.Move(covered.directionAngle, 90));
        // Turned before the result is made, because ControlInfo.opponent follows OpponentTeam.
        enemyInfo.team.OpponentTeam = team;
        MakeResult();
        battle.chainPoints.AddDopChainPointDopCover();
        // Set on the new result; before MakeResult these two changes would be lost.
        ResultOf(covered.control).isInvokeAbility = false;
        ResultOf(covered.control).isComboReset = true;
        battle.presentation.PlayAbilityPopUp(covered, covered.activeCharaIndex, Localization.Id.DopCoverReceived);
        battle.presentation.OnCoverPartner(team, covered, isRescue ? ChangeType.ExtraCover : ChangeType.Cover);
        team.statsMgr.AddPhaseLog(Counter.DopCover, 1);
    }

    /// <summary>The opponent's heat gauge is full again: a burst throws both players away.</summary>
    private void Burst()
    {
        if (!enemyInfo.team.status.IsDopEnemyHeatState(DopEnemyHeatState.Inflamed) || !enemyInfo.Has(Condition.General))
            return;
        chooser.Force(enemyInfo, SequenceInfo.InflameBurstSequenceId);
        foreach (var team in battle.Players())
        {
            // Cleared before the result is made, so that the burst isn't answered with a cover.
            team.control.dopCover = false;
            chooser.Force(team.control, SequenceInfo.InflameBurstDamageSequenceId);
        }
        MakeResult();
        foreach (var team in battle.Sides())
            ResultOf(team.control).isComboReset = true;
        var boss = enemyInfo.team;
        // Leaving Inflamed keeps the burst from being set off again in the opponent's next general
        // phase.
        boss.status.SetDopEnemyHeatState(DopEnemyHeatState.Heated);
        boss.status.condVariationMgr.ForceExpireCharaAilment(boss.activeCharaIndex, ForceExpireCause.User);
        boss.status.condVariationMgr.ForceExpireTeamAilment();
        battle.chainPoints.ResetDopChainPoint(ChainPoints.ResetDopChainPointCause.EnemyHeated);
    }

    /// <summary>Both players launch a Finisher in the same phase: it becomes a double one.</summary>
    private void RushTogether()
    {
        // The launcher is the player whose rush was logged in this phase while the partner is
        // already in a launch attack. If both fit, the later one in Players() is taken, as the
        // loop doesn't stop.
        ControlInfo? launcher = null;
        foreach (var team in battle.Players())
            if (
                team.statsMgr.GetCurrentPhaseLogCount(Counter.RisingRushStart) > 0
                && team.SubTeam!.control.Has(Condition.RisingRushLaunchAttack)
            )
                launcher = team.control;
        if (launcher == null)
            return;
        chooser.Force(enemyInfo, 0);
        chooser.Force(launcher, SequenceInfo.DoubleRisingRushLaunchAttackSequenceId);
        MakeResult();
        referee.Result.comboModeLaunchTeam = launcher.team;
        referee.Result.isDoubleComboMode = true;
        // One attack stands for both: only the launcher's action is left to succeed. The partner
        // still gets the hit and the conditions below, which must be added by hand because no
        // sequence was forced on that side.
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

    /// <summary>Another side's ultimate art hits in this phase: this side's action isn't continued.</summary>
    public bool IsOutshone(ControlInfo info)
    {
        // A side with a successful ultimate art of its own is ruled out first, so when two hit in
        // the same phase neither is held back by the other.
        if (IsGreatest(info))
            return false;
        foreach (var team in battle.Sides())
            if (IsGreatest(team.control))
                return true;
        return false;
    }

    /// <summary>
    /// Fetched from the referee on each call; a result kept from before MakeResult may be out of
    /// date.
    /// </summary>
    private ResultAction ResultOf(ControlInfo info) => referee.ResultOf(info);

    private void MakeResult() => battle.sequenceManager.MakeResult();

    /// <summary>
    /// A side without an action, or whose action carries no attack, doesn't count.
    /// </summary>
    private bool IsGreatest(ControlInfo info) =>
        info.action?.attackInfo is { category: AttackInfo.Category.UltimateArts } && ResultOf(info).isSucceed;

    /// <summary>
    /// A hit by the opponent takes from the players' shared chain, and one by a player adds to it
    /// by category. An attack without attackInfo counts as a TapAction.
    /// </summary>
    public void CountForChain(ControlInfo attacker)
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
    public void Close()
    {
        var boss = enemyInfo.team;
        // Applied first, so that the shield test below sees the opponent's heat as of now.
        boss.status.ApplyDopEnemyHeatState();
        battle.chainPoints.ProgressDopChainTimer(1);
        // The target stays as it was if another side's ultimate art hits, if nobody has damaged
        // the opponent, or if heat shields it and the sender's condition doesn't ignore that.
        if (
            !IsOutshone(enemyInfo)
            && enemyInfo.damageSender is { team: var sender }
            && (!boss.status.IsShieldedByHeat || sender.status.currentConditionFlag.Has(Condition.IgnoreDopEnemyHeatShield))
        )
            boss.OpponentTeam = sender;
    }
}
