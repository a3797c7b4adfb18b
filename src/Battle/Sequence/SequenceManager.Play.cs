/*
 * Runs one phase from taking the actions to queueing what they cause. PlaySequence lets MakeResult
 * fill the shared phaseResult and then goes through the sides once per step, so that a step can
 * read what the earlier one left on the opponent. A cover forces a new action and a second
 * MakeResult before dodges, successes and flags are derived. Damage phases are queued only after
 * sequencePlayer has been given the result. The ends of a clash and of combo mode enter separately
 * and close the contest for each team.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

// One phase: take both sides' next actions, decide them, and let everything follow from the outcome.
public sealed partial class SequenceManager
{
    /// <summary>
    /// Winner of a shot clash whose loser died or changed form by death; null when no placing is
    /// pending. OnEndDokabaki sets it and PlaceAfterClash clears it.
    /// </summary>
    private IBattleCharacter? placedAfter;

    /// <summary>Actions after a clash or a failed rising rush.</summary>
    public void OnEndDokabaki(DokabakiType type, TeamManager? winner)
    {
        sequencePlayer.ResetResult();
        foreach (var team in battle.Sides())
            team.OnEndContest();
        if (winner == null)
            return;
        var loser = winner.control.opponent;
        PushAway(loser, type == DokabakiType.Shot ? battle.param.dokabakiDamageReactionShot : battle.param.dokabakiDamageReactionStrike);
        winner.statsMgr.AddPhaseLog(Counter.DokabakiWin, 1);
        if (
            type == DokabakiType.Shot
            && (loser.team.status.activeCharaVarStatusRef.isDead || loser.team.status.activeCharaVarStatusRef.isDeadFormChanged)
        )
            placedAfter = winner.activeChara;
    }

    /// <summary>Moves the bodies to their places when the winner is no longer locked.</summary>
    private void PlaceAfterClash()
    {
        if (placedAfter is not { } winner || winner.IsLock())
            return;
        placedAfter = null;
        battle.field.UpdatePosition(isForcePosition: true);
    }

    public void OnActivateComboMode()
    {
        foreach (var team in battle.Players())
            team.ResetDistance();
    }

    public void OnDeactivateComboMode(TeamManager launchTeam, bool bonusResult)
    {
        var (launcher, isJoint) = (launchTeam.control, sequencePlayer.IsJoint);
        launchTeam.CancelRisingRushReservation();
        launchTeam.SubTeam?.CancelRisingRushReservation();
        sequencePlayer.ResetResult();
        if (!bonusResult)
        {
            // Of two partners who launched it together, only the one who missed is pushed back.
            var team = isJoint ? battle.FirstPlayer : launchTeam;
            PushAway(team.control, battle.param.risingRushFaildReaction);
            if (team.SubTeam is { } other)
                other.distanceState = Distance.State.Far;
            team.status.gauges.SpendVanish(-battle.param.vanishGainOnReceiveArtsAttack);
        }
        launcher.opponent.Remove(Condition.Damage);
        foreach (var team in battle.Sides())
        {
            team.OnEndContest();
            // The maximum has to take in the running total before the next line sets it to zero.
            team.statsMgr.UpdateRisingRushSentDamageMax(team.status.varTeamStatus.currentRisingRushTotalDamage);
            team.status.varTeamStatus.currentRisingRushTotalDamage = 0;
        }
        battle.field.UpdatePosition(isForcePosition: false);
        battle.field.UpdateRotationImmediately();
    }

    private void PlaySequence()
    {
        // Both actions must be taken before MakeResult, which judges them against each other.
        foreach (var info in Infos())
            info.TakeAction();
        MakeResult();
        // Must precede StepIn, which picks the cover sequence by changeType.
        foreach (var info in Infos())
            WeakenExtraCover(info);
        // A cover replaces an action, and with it the outcome.
        foreach (var info in Infos())
            StepIn(info);
        if (battle.IsDopMode)
            coop.Play();

        foreach (var info in Infos())
            ReportRisingRush(info.team);
        foreach (var info in Infos())
            CountupDodge(info);
        // Carries the verdict into the next phase. Evade reads nearMiss from here to tell a first
        // miss from a continued one. hitResult is replaced only while it is None or Miss, so a Hit
        // stays when a later phase yields a Miss, and Contender then stops treating further attack
        // actions as live.
        foreach (var info in Infos())
        {
            var result = ResultOf(info);
            info.nearMiss = result.nearMiss;
            if (phaseResult.isNormalCrash)
                info.phaseAction.Clear();
            if (info.hitResult is HitResult.Type.None or HitResult.Type.Miss)
                info.hitResult = result.hitResult;
        }
        foreach (var info in Infos())
            chooser.WarnOfNextAttack(info);
        foreach (var info in Infos())
            NoteSuccess(info);
        foreach (var info in Infos())
        {
            // A fighter whose damage starts now loses its back-move counters and gets neither
            // recovery nor a post branch.
            if (info.isDamageStart)
                info.backMove = info.backPenaltyCount = 0;
            else
            {
                ApplyRecoveryAction(info);
                chooser.HandlePostBranch(info, info.action);
            }
        }
        // StartClash sets the index to 0, so zero already means a clash and only a negative value
        // means none.
        var isClash = phaseResult.dokabakiPlayerInitiativeIndex >= 0;
        if (isClash)
            foreach (var info in Infos())
                info.Remove(Condition.AttackWarning);
        foreach (var info in Infos())
            ApplyConditionFlag(info);

        sequencePlayer.Play(phaseResult);

        foreach (var info in Infos())
            ApplyDamageReaction(info);
        foreach (var info in Infos())
            if (!info.isDamageStart)
                chooser.HandleLastBranch(info, info.action);
        foreach (var info in Infos())
        {
            // Overrides even the damage phases queued above. One blank phase is left so that the
            // queue isn't empty.
            if (isClash || phaseResult.comboModeLaunchTeam != null)
            {
                info.phaseAction.Clear();
                info.phaseAction.Add(PhaseAction.Blank);
            }
            var result = ResultOf(info);
            info.frontMove -= result.movePenalty;
            info.backMove -= result.movePenalty;
            result.actionTerminateLabel = info.action?.actionTerminateLabel;
            info.OnPlayedSequence();
        }
    }

    /// <summary>Some opponents turn an extra cover into an ordinary one.</summary>
    private void WeakenExtraCover(ControlInfo info)
    {
        var result = ResultOf(info);
        var opponent = info.team.OpponentTeam;
        if (
            result is not { changeType: ChangeType.ExtraCover, isSucceed: true }
            || !opponent.status.condVariationMgr.HasEnhancement(CharacterEnhancement.AntiExtraCover, opponent.activeCharaIndex)
        )
            return;
        battle.presentation.PlayAbilityPopUp(info.team, info.team.activeCharaIndex, Localization.Id.AbilityEffectPopup_AntiExtraCover);
        result.changeType = ChangeType.Cover;
    }

    /// <summary>
    /// Forces the cover sequence on a side whose result names a slot to step in, then has the whole
    /// phase judged again with that action. A negative slot or a change other than a cover leaves
    /// the result alone.
    /// </summary>
    private void StepIn(ControlInfo info)
    {
        var result = ResultOf(info);
        var (slot, type) = (result.changeIndex, result.changeType);
        if (slot < 0 || type is not (ChangeType.Cover or ChangeType.ExtraCover))
            return;

        // The fighter who steps in may react to the attack.
        var before = info.changeIndex;
        // The slot stands in info.changeIndex only while Force runs. It is put back before
        // MakeResult, where Begin reads that field for a normal change.
        info.changeIndex = slot;
        chooser.Force(
            info,
            type == ChangeType.Cover ? SequenceInfo.kCoverChangeSequenceId : info.team.GetCharacter(slot)!.extraCoverInfo.sequenceId,
            reacts: true,
            isCover: true
        );
        info.changeIndex = before;
        // MakeResult resets phaseResult, so slot and type were copied out at the top and are
        // written back afterwards. The write goes through the reference taken before, which
        // requires phaseResult to keep its ResultAction objects.
        MakeResult();
        (result.changeIndex, result.changeType, result.isComboReset) = (slot, type, true);
    }

    private void ReportRisingRush(TeamManager team)
    {
        if (team.statsMgr.GetCurrentPhaseLogCount(Counter.RisingRushStart) == 0)
            return;
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.UseRisingRush, -1, team, team.activeChara);
        battle.abilityMediator.EmitActivateTrigger(
            AbilityTrigger.OpponentUseRisingRush,
            -1,
            team.OpponentTeam,
            team.OpponentTeam.activeChara
        );
        if (team.OpponentTeam.SubTeam is { } partner)
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.OpponentUseRisingRush, -1, partner, partner.activeChara);
    }

    /// <summary>
    /// A dodge is counted when the evaded attack really misses, which can be phases after the
    /// evasion. If the fighter evades in phase 3 and the attack misses in phase 5, canCountDodge is
    /// set in phase 3, survives phase 4 because the opponent's nearMiss is still set, and is spent
    /// in phase 5. Counting clears it, so one evasion isn't logged twice.
    /// </summary>
    private void CountupDodge(ControlInfo info)
    {
        ResultAction own = ResultOf(info),
            opponent = ResultOf(info.opponent);
        if (own.isDodgeSucceeded)
            info.canCountDodge = true;
        if (opponent.nearMiss == NearMissMode.None)
            info.canCountDodge = false;
        if (!info.canCountDodge || opponent.hitResult != HitResult.Type.Miss)
            return;
        var team = info.team;
        team.statsMgr.AddPhaseLog(Counter.DodgeSucceeded, 1);
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.DodgeSucceeded, -1, team, team.activeChara);
        battle.abilityMediator.EmitActivateTrigger(
            AbilityTrigger.OpponentDodgeSucceeded,
            -1,
            team.OpponentTeam,
            team.OpponentTeam.activeChara
        );
        info.canCountDodge = false;
        info.Add(Condition.Dodge);
    }

    /// <summary>
    /// Spreads a successful action over both sides: the attacker gets its flags, and the opponent
    /// gets the damageSender from which ApplyDamageReaction later builds the damage phases.
    /// </summary>
    private void NoteSuccess(ControlInfo info)
    {
        ResultAction own = ResultOf(info),
            opponent = ResultOf(info.opponent);
        if (!own.isSucceed)
            return;
        info.isSucceeded = true;
        if (info.action is { actionType: PhaseAction.ActionType.Attack or PhaseAction.ActionType.Parry })
        {
            // A blow taken by armour still counts as a hit for the attacker but names no sender,
            // so it starts no damage reaction of its own.
            if (!opponent.receiveArmor)
            {
                (info.opponent.damageSender, info.opponent.damageSenderAction) = (info, info.action);
                info.opponent.firstDamageSender ??= info;
                if (battle.IsDopMode)
                    coop.CountForChain(info);
            }
            info.Add(Condition.AttackHit);
        }
        if (opponent.hitResult == HitResult.Type.Drain)
            info.Add(Condition.Drain);
        if (opponent.hitResult == HitResult.Type.Guard)
            info.Add(Condition.Guard);
        // Has to follow the block above, which may have just added AttackHit.
        if (own.hitResult == HitResult.Type.Separate)
            info.Remove(Condition.AttackHit);
    }

    /// <summary>After an attack the fighter needs a moment.</summary>
    private void ApplyRecoveryAction(ControlInfo info)
    {
        if (
            info.action
            is not { actionType: PhaseAction.ActionType.Attack or PhaseAction.ActionType.Parry, attackInfo.recoveryInfo: var recovery }
        )
            return;
        var phases = ResultOf(info).hitResult switch
        {
            HitResult.Type.Hit or HitResult.Type.Clash => recovery.hit,
            HitResult.Type.Guard or HitResult.Type.Drain => recovery.guard,
            HitResult.Type.Miss => recovery.miss,
            _ => 0,
        };
        // Blanks go in front of what is queued: two phases of recovery turn A, B into blank,
        // blank, A, B.
        for (var i = 0; i < phases; i++)
            info.phaseAction.Insert(0, PhaseAction.Blank);
    }

    /// <summary>
    /// Turns the verdict into condition flags and passes the finished set to the team. It reads
    /// info.isSucceeded, so NoteSuccess has to run first.
    /// </summary>
    private void ApplyConditionFlag(ControlInfo info)
    {
        var result = ResultOf(info);
        Set(phaseResult.comboModeLaunchTeam == info.team, Condition.RisingRushMode);
        Set(phaseResult.comboModeLaunchTeam == info.team, Condition.RisingRushMainAttack);
        Set(!info.isSucceeded && info.NextAction is { actionType: PhaseAction.ActionType.Attack }, Condition.JustBeforeAttack);
        Set(result.unableAutoGuard, Condition.UnableAutoGuard);
        Set(result.consecutiveAutoGuard, Condition.ConsecutiveAutoGuard);
        Set(result.consecutiveCritical, Condition.ConsecutiveCritical);
        Set(result.armor, Condition.Armor);
        Set(result.receiveArmor, Condition.ArmorReceive);
        Set(result.breakArmor, Condition.ArmorBreak);
        Set(result.armorHiddenEffect, Condition.ArmorHiddenEffect);
        // MissToDie raises both suicide flags, another type except None only this one.
        Set(result.suicideType != AttackInfo.SuisideType.None, Condition.ArtsSuicideExplosionAttack);
        Set(result.suicideType == AttackInfo.SuisideType.MissToDie, Condition.ArtsSuicideExplosionMiss);
        Set(info.backPenaltyCount >= battle.param.backPenaltyCount, Condition.BackMovePenalty);
        if (info.isDamageStart)
            info.Remove(Condition.AttackWarning);
        info.team.status.SetConditionFlag(info.actionConditionFlag);

        // Only adds. A condition that doesn't hold leaves a flag from before in place.
        void Set(bool holds, Condition condition)
        {
            if (holds)
                info.Add(condition);
        }
    }

    /// <summary>
    /// Replaces the queue of a fighter who was hit with the reaction of the sender's attack.
    /// Without a sender, an attack or a reaction the queue stays untouched.
    /// </summary>
    private void ApplyDamageReaction(ControlInfo info)
    {
        if (info.damageSender is not { } sender || info.damageSenderAction?.attackInfo is not { } attack)
            return;
        var isGuarded = info.team.status.revisedTeamStatus.isGuardMode;
        // The guard reaction needs both a guarding team and an attack that uses it; otherwise the
        // plain reaction applies even to a guarding fighter.
        if ((attack.useAutoGuardReaction && isGuarded ? attack.autoGuardReaction : attack.reaction) is not { } reaction)
            return;
        info.phaseAction.Clear();
        var phases = reaction.recoveryCount;
        if (sender.hitResult == HitResult.Type.Separate)
        {
            // A separating blow takes its length from the parameters. Below 1, the larger of blow
            // distance and the sender's remaining queue is used: a blowDistance of 2 with 4
            // actions left gives 4 phases.
            phases = battle.param.GetSeparatePhase(sender.actionConditionFlag, sender.team.distanceState);
            if (phases < 1)
                phases = Math.Max(reaction.blowDistance, sender.phaseAction.Count);
        }
        // The heat shield shortens the reaction to one phase without a push, unless the sender's
        // team pierces it.
        var isShielded = info.team.status.IsShieldedByHeat && !CoopPhase.IsPiercing(sender.team);
        AddDamageSequence(
            info,
            isShielded ? 1 : phases,
            isShielded ? 0 : reaction.blowDistance,
            isGuarded,
            sender.hitResult == HitResult.Type.Separate
        );
    }

    private void PushAway(ControlInfo info, DamageReaction reaction)
    {
        info.phaseAction.Clear();
        AddDamageSequence(info, reaction.recoveryCount, reaction.blowDistance, isAutoGuard: false, isSeparate: false);
        if (reaction.fixedDistance is { } distance)
            info.team.distanceState = distance;
    }

    /// <summary>The fighter is blown back step by step; the last phase makes up for what is left.</summary>
    private void AddDamageSequence(ControlInfo info, int phases, int blowDistance, bool isAutoGuard, bool isSeparate)
    {
        if (phases < 1)
            return;
        for (var i = 1; i <= phases; i++)
        {
            // One step per phase while distance is left, the remainder at the end. A distance of 5
            // over 3 phases gives 1, 1, 3; a distance of 2 over 4 phases gives 1, 1, 0, 0.
            var move = i == phases ? blowDistance : Math.Min(blowDistance, 1);
            blowDistance -= move;
            info.phaseAction.Add(PhaseAction.CreateDamagePhaseAction(isAutoGuard && phases > 1 && i == phases ? "AutoGuardEnd" : "", move));
        }
        info.OnAddSequence(phaseCounter, isDamage: true, isSeparate: isSeparate);
    }
}
