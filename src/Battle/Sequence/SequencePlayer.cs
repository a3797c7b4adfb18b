/*
 * Carries out the decision of a phase in one pass and then answers, tick by tick, whether the
 * bodies are done with it. Play does the whole pass: costs, combo ends, fighter changes, battle
 * clock and statuses come first, then actions are reserved for all teams, and only then do bodies
 * start. Its loops run per step and not per team, because a later step reads what an earlier one
 * has left on either side. Afterwards SequenceManager calls Step in its update and does not end
 * the phase while IsPlaying holds; both this and the log text rest on Awaited.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

/// <summary>
/// Turns a decided phase into action: costs are paid, fighters change, every team's status is made up for the phase, and
/// the bodies begin to play. Then it tells whether the phase may end.
/// </summary>
internal sealed class SequencePlayer(BattleManager battle)
{
    /// <summary>
    /// Added on top of a time that is capped at 9999, so the number reported for a dead fighter
    /// can't be mistaken for that of a living one.
    /// </summary>
    private const int ElapsedTimeOfTheDead = 100000;

    /// <summary>
    /// Null before the first Play and after ResetResult; nothing is waited for then.
    /// </summary>
    private PhaseResult? currentResult;
    /// <summary>
    /// Phases since the last full second. It runs on from phase to phase, and ResetResult leaves it
    /// alone.
    /// </summary>
    private int phaseCounterInTimeCount;

    public HandOver HandOver { get; } = new(battle);

    /// <summary>Two players have begun a Finisher together.</summary>
    public bool IsJoint => currentResult is { isDoubleComboMode: true };

    /// <summary>
    /// Ends the waiting at once: without a result Awaited returns before it asks for projectiles,
    /// hits or a pending hand-over.
    /// </summary>
    public void ResetResult() => currentResult = null;

    /// <summary>
    /// Runs before the phase logic of the same update, so a hand-over that finishes here no longer
    /// holds the phase in that tick.
    /// </summary>
    public void Step() => HandOver.Step();

    /// <summary>
    /// The referee must already hold this same result, because Of asks the referee for each team's
    /// share while the fields common to all are read from the argument.
    /// </summary>
    public void Play(PhaseResult result)
    {
        currentResult = result;
        var teams = battle.Sides();
        PlayMainAbilities(teams);
        foreach (var team in teams)
        {
            var played = Of(team);
            team.status.isCharging = played.isCharging;
            team.status.gauges.AddEnergy(-played.consumeSpGauge);
            if (played.isConsumeVanishGauge)
                team.status.gauges.SpendVanish();
        }
        // Has to precede both the change, as it reports on the fighter who may be leaving, and
        // MakeUpStatuses, which resets the combo it reads.
        foreach (var team in teams)
            ReportComboEnd(team, Of(team));
        // Settled before the change below, while activeChara is still the fighter from the phase
        // before.
        foreach (var team in teams)
            if (!Of(team).isContinuedProjectile)
                battle.field.ForceProcessHit(team.activeChara);
        foreach (var team in teams)
            PlayChange(team, Of(team));
        if (battle.IsDopMode)
            PlayTogether();

        // The tuple is evaluated from left to right, so the old time is read before TickClock can
        // spend a second. The other way round no time would ever seem to have elapsed.
        var (before, timeDelta) = (battle.elapsedBattleTime, TickClock());
        // Compares the battle's own time instead of using timeDelta, which is 1 on every full
        // second whether or not that time has moved.
        ReportTime(teams, result.phaseCount, hasElapsed: battle.elapsedBattleTime != before);
        MakeUpStatuses(teams, timeDelta);
        foreach (var team in teams)
            if (Of(team).changeIndex >= 0 && Of(team).changeType is ChangeType.FormChange or ChangeType.FormReturn)
                Emit(AbilityTrigger.FormChangeComplete, -1, team, team.activeChara);

        // All teams are reserved before one begins, so a body that starts finds the new hit result
        // on its opponent too, and no finished last hit left over from the phase before.
        foreach (var team in teams)
            Reserve(team.activeChara, Of(team));
        // Must stand between reserving and beginning: the team it leaves in Waiting keeps its
        // reserved action but isn't started by the loop below.
        HandOver.Choose(result);
        foreach (var team in teams)
        {
            if (team != HandOver.Waiting)
                Begin(team.activeChara, Of(team));
            team.activeChara.nearMissMode = Of(team).nearMiss;
        }
        // A giant can parry a player it doesn't face. Turn it now, because its action stops time.
        if (
            battle.IsDopMode
            && battle.enemyTeam.control.action is { actionType: PhaseAction.ActionType.Parry }
            && Of(battle.enemyTeam).hitResult == HitResult.Type.Hit
        )
            (battle.enemyTeam.activeChara as CharacterBase)?.UpdateRotationImmediately();
        // The three arrays run in parallel: entry i of the distances and angles belongs to the
        // player of playerActions[i], whose team must be set.
        for (var i = 0; i < result.playerActions.Length; i++)
            (result.playerActions[i].team!.distanceState, result.playerActions[i].team!.directionAngle) = (
                result.postDistancePlayer[i],
                result.postPlayerAngle[i]
            );

        // A clash takes precedence over a combo mode, so one phase starts at most one of them.
        // Either then holds the phase in Awaited while it is active.
        if (result.dokabakiPlayerInitiativeIndex >= 0)
            battle.dokabakiManager.Activate(result.dokabakiType);
        else if (result.comboModeLaunchTeam is { } launcher)
        {
            battle.sequenceManager.OnActivateComboMode();
            battle.comboModeManager.Activate(launcher, result.isDoubleComboMode);
        }
        battle.field.SettleHitResult();
    }

    public bool IsPlaying => Awaited().What != null;

    /// <summary>What keeps the phase from ending, in words for the log.</summary>
    public string? WaitsFor() => Awaited() is (var what, { activeChara: var chara }) ? $"{what} of {chara}" : Awaited().What;

    /// <summary>Asked in each tick, so it only picks among fixed words.</summary>
    private (string? What, TeamManager? Team) Awaited()
    {
        if (currentResult == null)
            return default;
        foreach (var team in battle.Sides())
            if (team.activeChara.isBlockTransitionPhase)
                return ("an action that holds the phase", team);
        if (battle.field.IsProjectileInProgress)
            return ("a projectile", null);
        if (battle.field.IsHitInProgress)
            return ("a hit", null);
        if (battle.comboModeManager.isActive)
            return ("the rising rush", null);
        if (battle.dokabakiManager.isActive)
            return ("the clash", null);
        foreach (var team in battle.Sides())
            if (WaitsForLastHit(team))
                return ("the last hit", team);
        if (HandOver.IsPending)
            return ("a finishing move", null);
        // Only one player is looked at from here on, the one the enemy has as its opponent, even
        // when two fight side by side.
        TeamManager enemy = battle.enemyTeam,
            player = enemy.OpponentTeam;
        // When both sides clash without a normal crash, the enemy's last hit alone decides when
        // the meeting is over.
        if (
            !currentResult.isNormalCrash
            && Of(player).hitResult == HitResult.Type.Clash
            && Of(enemy).hitResult == HitResult.Type.Clash
            && !enemy.activeChara.isProcessedLastHit
        )
            return ("shots that meet", null);
        if (!currentResult.isNormalCrash)
            return default;
        // A normal crash lasts until both bodies have finished their actions; the player's is
        // merely named first.
        return player.activeChara.isActionInProgress ? ("the crash", player)
            : enemy.activeChara.isActionInProgress ? ("the crash", enemy)
            : default;
    }

    private ResultAction Of(TeamManager team) => battle.sequenceManager.ResultOf(team.control);

    /// <summary>What two players have brought about together.</summary>
    private void PlayTogether()
    {
        if (battle.enemyTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Cooleddown))
        {
            battle.field.ShowArmorBreak(battle.enemyTeam.activeChara);
            battle.chainPoints.ResetDopChainPoint(ChainPoints.ResetDopChainPointCause.EnemyCooledDown);
        }
        // Handles the first covering player and then returns, so code added after this loop would
        // be skipped in each phase with a cover.
        foreach (var team in battle.Players())
        {
            if (Of(team) is not { dopCover: true } played)
                continue;
            var covered = team.SubTeam!;
            if (played.dopCoverType == ResultAction.DopExtraCoverType.RescueCover)
            {
                // Both partners are marked, but the event goes out once for the pair.
                team.status.activeCharaVarStatusRef.isRescueChange = covered.status.activeCharaVarStatusRef.isRescueChange = true;
                battle.BroadcastEvent(new EventParam(EventType.RescueChange));
            }
            covered.status.ForceExpireHoldAilment(covered.activeCharaIndex);
            return;
        }
    }

    /// <summary>
    /// Reserve clears isProcessedLastHit, and the phase stays open until the body sets it again.
    /// Without the exception for a blow cut short, that flag could stay false until the watchdog in
    /// SequenceManager aborts the battle.
    /// </summary>
    private bool WaitsForLastHit(TeamManager team) =>
        !team.IsActiveCharaOut
        && HitResult.HasHitBoxProcess(Of(team).hitResult)
        && !team.activeChara.isProcessedLastHit
        && !IsCutShort(team);

    /// <summary>Among three, a blow may be cut short by another one of the same phase, or find its opponent down: nothing will land any more.</summary>
    private bool IsCutShort(TeamManager team) => battle.IsDopMode && !team.activeChara.isActionInProgress;

    /// <summary>Cut-ins play one after the other; abilities without one act at once.</summary>
    private void PlayMainAbilities(ReadOnlySpan<TeamManager> teams)
    {
        // Built from the last team to the first, so that each cut-in already knows its successor.
        // If A, B and C all qualify, C is kept first, then B with C behind it, then A with B and C
        // behind it; A plays its own and hands on the rest. An ability that comes with an action
        // or a change gets no cut-in.
        TeamManager? first = null;
        Action? next = null;
        for (var i = teams.Length - 1; i >= 0; i--)
        {
            if (Of(teams[i]) is not { isInvokeAbility: true, actionName: "", changeIndex: < 0 })
                continue;
            if (first != null)
                next = CutinOf(first, next);
            first = teams[i];
        }
        // The rules must not wait for a picture: all act now, only the cut-ins wait for each other.
        foreach (var team in teams)
            if (Of(team).isInvokeAbility)
                team.InvokeMainAbility(playCutin: team == first, team == first ? next : null);
    }

    private Action CutinOf(TeamManager team, Action? next) => () => battle.presentation.PlayMainAbilityCutin(team.activeChara, next);

    private void ReportComboEnd(TeamManager team, ResultAction played)
    {
        var status = team.status;
        var character = team.activeChara;
        // Taken before the emits below, since abilities that react to them may touch the same
        // status.
        var wasHit = status.blows.hadComboDamage && status.blows.HadCharacterDamage(character.charaIndex);
        var comboEnds = played.isComboReset && status.blows.comboRevise.comboAction >= 1;
        if (comboEnds)
        {
            Emit(AbilityTrigger.ComboReset, status.blows.hadComboDamage ? 0 : -1, team, character);
            Emit(AbilityTrigger.ComboAttackEnd, -1, team.OpponentTeam, team.OpponentTeam.activeChara);
        }
        // A fighter who goes out has received the last of the combo, even if the combo itself goes
        // on against the next one.
        var leaves = status.varCharaStatus[character.charaIndex].isForceChanged || played.changeIndex >= 0;
        if (!wasHit || !(comboEnds || leaves))
            return;
        Emit(AbilityTrigger.ReceivingComboAttackEnd, -1, team, character);
        // Keeps the same damage from being reported again, for instance when a fighter leaves now
        // and the combo is reset in a later phase.
        status.blows.ResetCharacterDamageFlag(character.charaIndex);
    }

    /// <summary>
    /// An action that comes with a change is played only here, because HasAction turns it down in
    /// Reserve and Begin.
    /// </summary>
    private static void PlayChange(TeamManager team, ResultAction played)
    {
        if (played.changeIndex < 0)
            return;
        if (played.changeType is ChangeType.FormChange or ChangeType.FormReturn)
            team.CharaFormChange(played.changeIndex, played.changeType == ChangeType.FormReturn, isAction: true);
        else
            team.StartCharaChange(played.changeIndex, played.changeType, playsActions: true, played.customChangeIn, played.customChangeOut);
        // The usual entry has a film, which would interrupt a row.
        if (played is { changeType: ChangeType.Normal, actionName: not "" })
            team.activeChara.PlayAction(played.actionName, played.labelName, isForce: true);
    }

    /// <summary>Four phases are a second of battle time.</summary>
    private int TickClock()
    {
        // With four phases to the second, the first three calls return 0 and the fourth spends one
        // second and returns 1.
        if (++phaseCounterInTimeCount < Constants.PhaseCountPerSecond)
            return 0;
        phaseCounterInTimeCount = 0;
        battle.SpendTimer(1);
        return 1;
    }

    private void ReportTime(ReadOnlySpan<TeamManager> teams, int phaseCount, bool hasElapsed)
    {
        if (phaseCount == 1)
        {
            foreach (var team in teams)
                for (var i = 0; i < team.charaCount; i++)
                    Emit(AbilityTrigger.BattleStart, -1, team, team.GetCharacter(i));
            foreach (var team in teams)
                Emit(AbilityTrigger.BattleStart, -1, team, null);
            // Covers only teams that open with their fighter 0; another opening fighter gets no
            // such trigger here.
            foreach (var team in teams)
                if (team.activeCharaIndex == 0)
                    Emit(AbilityTrigger.OwnerBecameActive, 0, team, team.activeChara);
        }
        if (!hasElapsed)
            return;
        // At 37 seconds a living fighter is reported with 37 and a dead one with 100037. Those on
        // the bench are reported as well.
        var time = Math.Min(9999, battle.elapsedBattleTime);
        foreach (var team in teams)
            for (var i = 0; i < team.charaCount; i++)
                Emit(
                    AbilityTrigger.ElapsedTimeCount,
                    team.status.varCharaStatus[i].isDead ? time + ElapsedTimeOfTheDead : time,
                    team,
                    team.GetCharacter(i)
                );
    }

    /// <summary>Each step for both teams before the next one, since they look at each other.</summary>
    private void MakeUpStatuses(ReadOnlySpan<TeamManager> teams, int timeDelta)
    {
        foreach (var team in teams)
            team.cardAbilityUid = Of(team).cardAbilityUid;
        foreach (var team in teams)
        {
            team.status.hand.EndSealsOfFullHand();
            team.status.condVariationMgr.ClearExpired();
        }
        battle.abilityMediator.SetTriggerable(true);
        foreach (var team in teams)
            team.status.condVariationMgr.ActivateAilmentTrigger();
        foreach (var team in teams)
            team.status.condVariationMgr.SaveBeforAilments();
        // Called in every phase, though timeDelta is 0 in those that don't complete a second.
        foreach (var team in teams)
            team.status.UpdateVariation(timeDelta);
        // Marks are set for all teams before the first is applied, so no check sees a side that
        // has already been altered in this phase.
        foreach (var team in teams)
            team.status.CheckAndMarkVariation();
        foreach (var team in teams)
            team.status.ApplyMarkedVariation();
        foreach (var team in teams)
            team.status.OnAfterApplyVariation();
        foreach (var team in teams)
            if (Of(team).isComboReset)
                team.status.blows.ResetCombo();
        foreach (var team in teams)
            team.status.blows.OnReserveDamage();
        foreach (var team in teams)
            team.status.UpdatePhase();
        foreach (var team in teams)
            team.status.UpdateBattleTime(timeDelta);
    }

    private static void Reserve(IBattleCharacter character, ResultAction played)
    {
        character.isSucceedAction = played.isSucceed;
        character.hitResult = played.hitResult;
        character.isProcessedLastHit = false;
        if (HasAction(played))
            character.kelvoEngine.ReserveAction(played.actionName, played.labelName);
        if (played.cancelReservationArts)
            character.teamManager.arts.CancelReservation();
    }

    /// <summary>
    /// Reserve must have run for the same result, since the usual path starts whatever the engine
    /// has reserved; only counter armour is played directly by name. A result with a label but no
    /// action name continues the action that is already running.
    /// </summary>
    internal static void Begin(IBattleCharacter character, ResultAction played)
    {
        // A knocked-out fighter doesn't play the action of an ailment, which would interrupt the fall.
        if (!HasAction(played) || character.teamManager.status.varCharaStatus[character.charaIndex].isDead)
            return;
        // What another blow has cut short does not go on.
        if (played.actionName == "" && !character.isActionInProgress)
            return;
        if (played.counterArmor)
        {
            character.PlayArmorAction(played.actionName, played.labelName);
            return;
        }
        character.kelvoEngine.SetReservedAction();
        character.kelvoEngine.Play();
    }

    /// <summary>A fighter who is changed in plays an entry instead.</summary>
    private static bool HasAction(ResultAction played) => played.changeIndex < 0 && (played.actionName != "" || played.labelName != "");

    private void Emit(AbilityTrigger trigger, float param, TeamManager team, IBattleCharacter? sender) =>
        battle.abilityMediator.EmitActivateTrigger(trigger, param, team, sender);
}
