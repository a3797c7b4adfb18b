/*
 * Changes the numbers a battle runs on: energy, vanish, health, cool time, form time and the
 * unique gauge. Each OnInvoke works out an amount from the call's parameter or rate and passes it
 * to the gauges or health of the target's status, or writes a status field directly. OnScoreEffect
 * estimates the worth beforehand, mostly by a simulating call, and some effects use the same
 * estimate to choose the popup. Adding and spending share signed methods, so the sign of an amount
 * decides its direction. OwnerEffect is the base for what concerns the owner alone.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities.Effects;

public sealed class AbilityEffect_None : AbilityEffectBase;

public sealed class AbilityEffect_EnergyRecovery : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // The simulation is asked before anything is added: if no energy would come, the gauge
        // isn't touched and NoEffect is reported.
        if (OnScoreEffect(call.param, targetTeam, targetCharaIndex) == 0)
            return new(EffectResult.NoEffect, isGood: true);
        targetTeam.status.gauges.AddEnergy(call.param);
        return new(EffectResult.Success_Popup, isGood: true);
    }

    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.gauges.SimulateAddEnergy(param);
}

public sealed class AbilityEffect_ReduceEnergy : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Taking away is adding a negative amount.
        targetTeam.status.gauges.AddEnergy(-call.param);
        return EffectResult.Success_Popup;
    }
}

public sealed class AbilityEffect_ReduceEnergyTo : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Lowers the energy to the parameter but never raises it: from 70 to 50 takes 20, while at
        // 40 the difference is negative and becomes 0.
        targetTeam.status.gauges.AddEnergy(-Math.Max(targetTeam.status.varTeamStatus.energy - call.param, 0));
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_ReduceVanish : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // A negative spend would fill the gauge, as the vanish recovery does on purpose, so the
        // parameter is kept from going below 0.
        targetTeam.status.gauges.SpendVanish(Math.Max(call.param, 0));
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_ReduceVanishTo : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // The parameter is the level to be left, not the amount to be taken. A gauge already below
        // it loses nothing, though the popup still comes.
        targetTeam.status.gauges.SpendVanish(Math.Max(targetTeam.status.varTeamStatus.vanish - call.param, 0));
        return EffectResult.Success_Popup;
    }
}

public sealed class AbilityEffect_VanishRateRecovery : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Has to be asked before the gauge is filled, because afterwards the missing part would be
        // smaller or gone and the result could wrongly be NoEffect.
        var isWanted = OnScoreEffect(call.param, targetTeam, targetCharaIndex) > 0;
        targetTeam.status.gauges.SpendVanish(-call.rate * targetTeam.status.revisedTeamStatus.vanishMax);
        return new(isWanted ? EffectResult.Success_Popup : EffectResult.NoEffect, isGood: true);
    }

    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex)
    {
        var most = targetTeam.status.revisedTeamStatus.vanishMax;
        var gain = param / 10000f * most;
        // The part of the gain that would find room. With a maximum of 1000 and a parameter of
        // 2000 the gain is 200: at 900 the score is 0.5, at 700 or less it is 1, and at 1000 it is
        // 0. A gain of 0 is caught first, as it can't be divided by.
        return gain == 0 ? 0 : Math.Clamp((most - targetTeam.status.varTeamStatus.vanish) / gain, 0, 1);
    }
}

public sealed class AbilityEffect_HealthRecovery : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        targetTeam.status.health.ReceiveRestoration(call.param, targetCharaIndex);
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// The estimate takes the same parameter as the healing itself, so both speak of health points.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.health.SimulateRestoration(param, targetCharaIndex);
}

public sealed class AbilityEffect_HealthRateRecovery : CharacterTargetableAbilityEffect
{
    /// <summary>Health points at most.</summary>
    public int limitationMax = int.MaxValue;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        targetTeam.status.health.ReceiveRateRestoration(call.rate, limitationMax, targetCharaIndex);
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// The rate is worked out from the parameter here, since scoring has no call to take it from.
    /// The limit must be passed in both places, or the score would promise more than the healing
    /// gives.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.health.SimulateRateRestoration(param / 10000f, limitationMax, targetCharaIndex);
}

/// <summary>A share of the damage of the own team's attack in this phase. It can't knock out.</summary>
public sealed class AbilityEffect_ExtraDamage : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        targetTeam.status.health.ReceiveDamage(
            (int)(call.rate * call.ownerTeam.status.revisedTeamStatus.reservedSendingDamageInPhase),
            targetCharaIndex,
            isImmortalDamage: true,
            call.ownerTeam
        );
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// Adds nothing to the score of its ability, however large the damage might be.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) => 0;
}

/// <summary>A share of the maximum health. It can't knock out.</summary>
public sealed class AbilityEffect_ReceiveDamage : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Taken from the base health, so changes to the maximum during battle don't alter it. The
        // rate is held between 0 and 1, and the product is rounded, with halves going to the even
        // number: half of 1001 gives 500.
        var damage = (int)MathF.Round(Math.Clamp(call.rate, 0, 1) * targetTeam.status.BaseOf(targetCharaIndex).status.healthMax);
        targetTeam.status.health.ReceiveDamage(damage, targetCharaIndex, isImmortalDamage: true, call.ownerTeam);
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_ReduceHealthRateTo : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Here the revised maximum counts. At a rate of 0.25 and a maximum of 10000 the level is
        // 2500: a fighter with 4000 takes 1500, and one with 2000 is left alone.
        var level = (int)(call.rate * targetTeam.status.RevisedOf(targetCharaIndex).status.healthMax);
        var damage = (int)(targetTeam.status.varCharaStatus[targetCharaIndex].health - level);
        // Below the level the difference is negative and must not be sent as damage.
        if (damage > 0)
            targetTeam.status.health.ReceiveDamage(damage, targetCharaIndex, isImmortalDamage: true, call.ownerTeam);
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>The fighter who has just left the ring takes the damage.</summary>
public sealed class AbilityEffect_DamageChangeCharacterBefor : AbilityEffectBase
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // A negative index means that nobody has left yet, so there is nobody to hit. The pattern
        // also names the index for the lines below.
        if (call.ownerTeam.beforCharacterIndex is not (>= 0 and var before))
            return EffectResult.Success_NoPopup;
        var damage = (int)(call.ownerTeam.status.BaseOf(before).status.healthMax * call.rate);
        // The damage falls on the owner's own team, so the opponent's team is given as its sender.
        call.ownerTeam.status.health.ReceiveDamage(damage, before, isImmortalDamage: true, call.ownerTeam.OpponentTeam);
        return EffectResult.Success_NoPopup;
    }

    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) => 0;
}

public sealed class AbilityEffect_AddChangeCoolTime : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // A dead fighter gets no cool time and no popup.
        if (targetTeam.status.varCharaStatus[targetCharaIndex].isDead)
            return EffectResult.Success_NoPopup;
        targetTeam.status.gauges.AddCoolTime(targetCharaIndex, call.param);
        // A fighter who has just been given more cool time can't keep a pending change to him. The
        // reservation stays if it is for another fighter, or if the parameter adds nothing.
        if (call.param > 0 && targetTeam.reservedCharaIndexToChange == targetCharaIndex)
            targetTeam.CancelCharaChangeReservation();
        return new(EffectResult.Success_Popup, isGood: false);
    }
}

public sealed class AbilityEffect_SpendCoolTime : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        targetTeam.status.gauges.SpendCoolTime(targetCharaIndex, call.param);
        return new(EffectResult.Success_Popup, isGood: true);
    }

    /// <summary>
    /// Without cool time there is nothing to shorten, so the score is 0.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.gauges.HasCoolTime(targetCharaIndex) ? 1 : 0;
}

/// <summary>Drives the opponent out of the ring.</summary>
public sealed class AbilityEffect_ForceCharacterChange : SideTargetableAbilityEffect
{
    /// <summary>The chance in percent.</summary>
    public int probPer = 100;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // At 30 percent the rolls below 3000 succeed. The number is drawn even at 100, where it
        // can't miss, so the count of draws doesn't depend on the chance.
        if (call.ownerTeam.battleRandomObj.Next(0, 10000) >= probPer * 100)
            return EffectResult.Miss;
        // Only reserves the change; nobody is swapped at this point, which is why no popup is
        // asked for.
        targetTeam.status.revisedTeamStatus.reservedForceChange = true;
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_ReduceFormTimer : CharacterTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var target = targetTeam.status.varCharaStatus[targetCharaIndex];
        // A negative time means that the form does not return.
        if (target.formReturnTime >= 0)
            target.formReturnTime = Math.Max(target.formReturnTime - call.param, 0);
        return new(EffectResult.Success_Popup, isGood: false);
    }
}

/// <summary>An effect on the owner alone. Without one it does nothing.</summary>
public abstract class OwnerEffect : AbilityEffectBase
{
    /// <summary>
    /// The slot handed to Act is the owner's place in its own team. The target arguments are
    /// ignored, so subclasses can't reach them.
    /// </summary>
    protected sealed override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex) =>
        call.ownerChara is { } owner ? Act(call, call.ownerTeam.status, owner.charaIndex) : EffectResult.Success_NoPopup;

    protected abstract SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot);
}

/// <summary>Lets its owner step in for others so many times.</summary>
public sealed class AbilityEffect_AddExtraCoverCount : OwnerEffect
{
    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        // Adds to what is already there, so repeated use piles up.
        status.varCharaStatus[slot].extraCoverCount += call.param;
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// A fixed worth, as the count can be added to at any time.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) => 1;
}

/// <summary>Gives the owner a unique gauge.</summary>
public sealed class AbilityEffect_InitializeUnique : OwnerEffect
{
    public int uniqueGaugeMax,
        initialGaugeValue,
        activePhaseRecovery,
        inactivePhaseRecovery;
    public UniqueMethod type;

    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        // Writes the whole gauge anew. Running it again puts the value back to initialGaugeValue,
        // whatever had been gathered or spent.
        var owner = status.varCharaStatus[slot];
        (owner.uniqueMax, owner.unique, owner.uniqueMethod) = (uniqueGaugeMax, initialGaugeValue, type);
        (owner.uniqueActivePhaseRecovery, owner.uniqueInactivePhaseRecovery) = (activePhaseRecovery, inactivePhaseRecovery);
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// Sets the gauge up when the ability is applied too, without waiting for a trigger. It needs
    /// an owner here, since the check in OnInvoke is bypassed; the form makes no difference.
    /// </summary>
    protected override void OnApply(in AbilityCall call, int formIndex) => Act(call, call.ownerTeam.status, call.ownerChara!.charaIndex);
}

public sealed class AbilityEffect_ReduceUnique : OwnerEffect
{
    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        status.gauges.SpendUnique(slot, call.param);
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_UniqueRecovery : OwnerEffect
{
    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        // A negative spend fills the gauge, the reverse of AbilityEffect_ReduceUnique.
        status.gauges.SpendUnique(slot, -call.param);
        return new(EffectResult.Success_Popup, isGood: true);
    }

    /// <summary>
    /// Tells how many times the recovery would fit into the missing part: with a maximum of 100, 40
    /// in the gauge and a parameter of 30 it is 2, and a full gauge gives 0. A parameter of 0 is
    /// caught first, as it is the divisor. It overrides the outer method because it looks at the
    /// owner, whom OnScoreEffect isn't given.
    /// </summary>
    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara)
    {
        if (param == 0 || ownerChara == null)
            return 0;
        var owner = ownerTeam.status.varCharaStatus[ownerChara.charaIndex];
        return (owner.uniqueMax - owner.unique) / param;
    }
}

public sealed class AbilityEffect_SetUniqueCoolTimePhase : OwnerEffect
{
    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        // Replaces the phases still to wait and doesn't add to them, so a smaller parameter
        // shortens the wait.
        status.varCharaStatus[slot].uniqueCoolTimePhase = call.param;
        return EffectResult.Success_NoPopup;
    }
}
