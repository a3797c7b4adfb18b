/*
 * Rebuilds the revised values of a team from its base and the buffs that count in the phase.
 * MakeUp shows the order of the steps: set the flags, count time, mark the buffs, apply them to a
 * fresh copy of the base, then clamp. The steps also read or change the opponent's side, such as
 * its combo values, attribute and enhancements. The flags set in the first step still decide in
 * the last one whether critical hit and guard are rolled.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

// Once per phase the revised values are calculated again. The steps are separate, because every team must have finished one
// before any team begins the next.
public sealed partial class TeamStatus
{
    private int prevActiveCharaIndex;

    /// <summary>
    /// Some do something new within a phase. Each step for all of them before the next one, as at the beginning of a phase, but
    /// no time passes. Their damage is reserved afterwards.
    /// </summary>
    internal static void MakeUp(params ReadOnlySpan<(TeamStatus Status, ConditionFlag Conditions)> all)
    {
        foreach (var (status, conditions) in all)
            status.SetConditionFlag(conditions);
        foreach (var (status, _) in all)
            status.condVariationMgr.ClearExpired();
        // Zero time, so nothing that lasts for a while gets shorter by this extra pass.
        foreach (var (status, _) in all)
            status.UpdateVariation(0);
        foreach (var (status, _) in all)
            status.CheckAndMarkVariation();
        foreach (var (status, _) in all)
            status.ApplyMarkedVariation();
        foreach (var (status, _) in all)
            status.OnAfterApplyVariation();
    }

    /// <summary>Publishes what the active character does, and what ended with it.</summary>
    public void SetConditionFlag(ConditionFlag conditions)
    {
        var previous = currentConditionFlag;
        currentConditionFlag = conditions;
        // An arts has ended when its flag is gone, or when it is still there but starts up again:
        // strike followed by a new strike publishes ArtsEnd_Strike once in between. The trigger is
        // found by its distance from the first arts, so AbilityTrigger must list the ends in the
        // same order as Condition lists the arts.
        for (var arts = Condition.ArtsStrike; arts <= Condition.ArtsUltimate; arts++)
            if (previous.Has(arts) && (!conditions.Has(arts) || conditions.Has(Condition.ArtsStartUp)))
                Emit(AbilityTrigger.ArtsEnd_Strike + (arts - Condition.ArtsStrike));
        // The values of a combo are kept with the side that takes it, so the attacker's cancels
        // are written to the opponent.
        if (conditions.Has(Condition.ChainCancel))
            Opponent.blows.comboRevise.chainDmgRisePer += Param.GetChainDmgRisePerAddend(conditions, previous);
        if (conditions.Has(Condition.NegativeCancel))
            Opponent.blows.comboRevise.AddNegativeCancelCount(1);
    }

    public void UpdateVariation(int elapsedTimeCount)
    {
        condVariationMgr.Update(elapsedTimeCount, ailmentProgressRise!);
        variationMgr.Update(elapsedTimeCount);
    }

    public void CheckAndMarkVariation()
    {
        var active = teamManager.activeCharaIndex;
        // A switch is noticed by comparing with the slot of the last check. The triggers go out
        // before the marking below, so that what they alter in the variations can already count.
        // The character who left is named explicitly, because Emit would use the new active one; a
        // dead one publishes nothing.
        if (active != prevActiveCharaIndex)
        {
            if (!varCharaStatus[prevActiveCharaIndex].isDead)
                Battle.abilityMediator.EmitActivateTrigger(
                    AbilityTrigger.OwnerBecameInactive,
                    -1,
                    teamManager,
                    teamManager.GetCharacter(prevActiveCharaIndex)
                );
            Emit(AbilityTrigger.OwnerBecameActive);
            prevActiveCharaIndex = active;
            Opponent.Emit(AbilityTrigger.OpponentCharacterChanged);
        }
        variationMgr.MarkApplyingElements();
    }

    public void ApplyMarkedVariation()
    {
        // The revised layer has to start afresh before the marked elements are applied, or the
        // buffs of earlier phases would add up.
        for (var form = 0; form < revisedCharaStatus.Length; form++)
            revisedCharaStatus[form].Reset(BaseOf(teamManager.GetCharaIndexByFormIndex(form)));
        revisedTeamStatus = baseTeamStatus;
        revisedDopTeamStatus = baseDopTeamStatus;
        variationMgr.ApplyMarkedElements();
    }

    /// <summary>Clamps all values and, when an attack lands, rolls for critical hit and guard.</summary>
    public void OnAfterApplyVariation()
    {
        var active = teamManager.activeCharaIndex;
        var attack = blows.GetAttackArtsStatus(active, currentConditionFlag);
        var opponentTeam = teamManager.OpponentTeam;
        var opponentAttribute = Opponent.FormOf(opponentTeam.activeCharaIndex).attribute;
        var opponentIgnores = Opponent.condVariationMgr.HasEnhancement(
            CharacterEnhancement.IgnoreDisadvantage,
            opponentTeam.activeCharaIndex
        );

        // Goes by slot, so only the present form of each character is clamped and compared.
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            CharaStatusPack revised = RevisedOf(i),
                origin = BaseOf(i);
            // The correction factors apply to playable characters under ver2; all others use 1,
            // which changes nothing.
            var fixes = Param.ver2 && !teamManager.GetCharacter(i)!.charaMaster.isNpcChara;
            revised.status.Clamp(origin.status, attack.attackParamType, fixes ? Param.stdFixCoefX : 1, fixes ? Param.shdFixCoefX : 1);

            var character = varCharaStatus[i];
            var before = character.health;
            character.Clamp(revised);
            // Health may have fallen here because the revised maximum did, so screens are told of
            // it like of any other change.
            BroadcastChangeStatusEvent(Changed.Health, i, before, character.health);
            foreach (ref var arts in revised.normalArtsStatus.AsSpan())
                arts.Clamp();

            var rise = character.isDead
                ? 0
                : Formulas.GetEffectivenessRisePer(
                    opponentAttribute,
                    FormOf(i).attribute,
                    condVariationMgr.HasEnhancement(CharacterEnhancement.IgnoreDisadvantage, i),
                    opponentIgnores
                );
            // Sent before the new value is stored, as the old one is still needed for the
            // comparison.
            BroadcastChangeStatusEvent(Changed.Effectiveness, i, character.effectivenessRisePer, rise);
            character.effectivenessRisePer = rise;
        }
        // The revised values come first, since they are the limits for the changing ones in the
        // next line.
        revisedTeamStatus.Clamp();
        varTeamStatus.Clamp(revisedTeamStatus);
        varDopTeamStatus?.Clamp(revisedDopTeamStatus);
        // Comes after all clamping, so that what it reads from this team is already within its
        // limits.
        if (currentConditionFlag.Has(Condition.AttackHit))
            blows.DecideCriticalAndGuard(attack);

        onEndVariation?.Invoke();
    }
}
