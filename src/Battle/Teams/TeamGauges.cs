/*
 * Changes a team's energy and vanish, and the cool times, unique gauges, form timers and main
 * ability buttons of its fighters. Gauge changes are clamped and then broadcast with the old and
 * new value, so a listener can follow them without polling. Recovery takes two steps: the Reserve
 * methods for recovery and time write rates for the phase into the revised status, and the stored
 * gauges change later. Form time shows both halves, as ApplyFormElapsedTime consumes what
 * ReserveCoolTimesAndForms wrote and so has to run after it.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Tuning;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

/// <summary>Energy pays for arts, vanish for evading, and cool times hold back changes. Abilities, unique gauges and forms have their own times.</summary>
public sealed class TeamGauges(TeamStatus status) : StatusPart(status)
{
    /// <summary>
    /// Raised by SpendActiveCharaUnique with the fighter index and the requested amount, which can
    /// exceed what the gauge really lost.
    /// </summary>
    public event Action<int, int>? onReservePhaseProgress_UniqueSpend;

    private const float OneVanish = 100;
    /// <summary>
    /// Upper bound for a running cool time. ResetCoolTime may store a larger maximum, but the time
    /// itself still stops here.
    /// </summary>
    internal const float LongestCoolTime = 99;

    /// <summary>While the opponent is caught in a combo and keeps cancelling, this team recovers less.</summary>
    internal NegativeCancelRevise RecoveryRevise =>
        Opponent.blows.comboRevise.comboAction < 1
            ? new NegativeCancelRevise(1, 1, 1, 1, 1)
            : Param.GetNegativeCancelReviseMultiplier(Opponent.blows.comboRevise.negativeCancelCount);

    /// <summary>
    /// Summed anew at each read from the reserved arts, so there is no second total to keep in
    /// step; with nothing reserved it is 0.
    /// </summary>
    public float reservedEnergy
    {
        get
        {
            var sum = 0f;
            foreach (var reserved in teamManager.arts.reservedInfo)
                sum += reserved.reservedEnergy;
            return sum;
        }
    }
    /// <summary>
    /// Energy 60 with reservations of 20 and 15 leaves 25. Stored energy is not lowered by
    /// reserving, and a later loss of energy can push this below 0.
    /// </summary>
    public float availableEnergy => varTeamStatus.energy - reservedEnergy;

    /// <summary>
    /// Tests without reserving anything. Asking for exactly the remaining amount passes.
    /// </summary>
    public bool CanReserveEnergy(float value) => value <= availableEnergy;

    /// <summary>
    /// A negative addend spends. The result is the new total, not the amount added: 90 of 100 plus
    /// 30 returns 100. The event goes out even if clamping left the value unchanged.
    /// </summary>
    public float AddEnergy(float addend)
    {
        var before = varTeamStatus.energy;
        varTeamStatus.energy = Math.Clamp(before + addend, 0, revisedTeamStatus.energyMax);
        // The index -1 stands where fighter gauges pass a fighter index, because energy belongs to
        // the whole team.
        status.BroadcastChangeStatusEvent(Changed.Energy, -1, before, varTeamStatus.energy);
        return varTeamStatus.energy;
    }

    /// <summary>The share of an addition that still fits in. Computer opponents weigh effects with it.</summary>
    public float SimulateAddEnergy(float addend) => Math.Clamp((revisedTeamStatus.energyMax - varTeamStatus.energy) / addend, 0, 1);

    public bool CanSpendVanish() => varTeamStatus.vanish >= OneVanish;

    /// <summary>A negative value fills the gauge.</summary>
    public float SpendVanish(float value = OneVanish)
    {
        // Affordability is not tested here, that is CanSpendVanish's job: spending 100 from 60
        // simply ends at 0.
        var before = varTeamStatus.vanish;
        varTeamStatus.vanish = Math.Clamp(before - value, 0, revisedTeamStatus.vanishMax);
        status.BroadcastChangeStatusEvent(Changed.Vanish, -1, before, varTeamStatus.vanish);
        return varTeamStatus.vanish;
    }

    /// <summary>
    /// An index outside the team counts as still cooling down, and the range tests come first so
    /// that the array is not read with it.
    /// </summary>
    public bool HasCoolTime(int charaIndex) =>
        charaIndex < 0 || charaIndex >= varCharaStatus.Length || varCharaStatus[charaIndex].changeCoolTime > 0;

    /// <summary>
    /// The call that brings the time down to 0 keeps the cached maximum; the next call finds no
    /// time left and clears it, without an event.
    /// </summary>
    public void SpendCoolTime(int charaIndex, float time)
    {
        var character = varCharaStatus[charaIndex];
        if (character.changeCoolTime > 0)
            SetCoolTime(charaIndex, character.changeCoolTime - time);
        else
            character.changeCoolTimeMaxCache = 0;
    }

    public void ResetCoolTime(int charaIndex, float penalty)
    {
        // The maximum must be stored before SetCoolTime, which clamps against it. A base of 30
        // with a penalty of 5 gives 35 for both; a sum of 110 keeps 110 as the maximum but starts
        // the time at 99.
        varCharaStatus[charaIndex].changeCoolTimeMaxCache = penalty + RevisedOf(charaIndex).status.changeCoolTimeMax;
        SetCoolTime(charaIndex, varCharaStatus[charaIndex].changeCoolTimeMaxCache);
    }

    public void AddCoolTime(int charaIndex, float time)
    {
        // From here on, time is the new total. It also becomes the new maximum, so 10 left plus 5
        // restarts at 15 of 15, and 95 plus 10 stops at 99 of 99.
        time += varCharaStatus[charaIndex].changeCoolTime;
        varCharaStatus[charaIndex].changeCoolTimeMaxCache = Math.Clamp(time, 0, LongestCoolTime);
        SetCoolTime(charaIndex, time);
    }

    public void ClearCoolTime(int charaIndex)
    {
        varCharaStatus[charaIndex].changeCoolTimeMaxCache = 0;
        SetCoolTime(charaIndex, 0);
    }

    /// <summary>
    /// Limits the time twice, to LongestCoolTime and to the cached maximum. With a cached maximum
    /// of 0 the result is 0 whatever is passed, so raise the maximum first. It must not be
    /// negative, because Math.Clamp throws when the upper bound lies below the lower one.
    /// </summary>
    public void SetCoolTime(int charaIndex, float time)
    {
        var character = varCharaStatus[charaIndex];
        var before = character.changeCoolTime;
        character.changeCoolTime = Math.Clamp(Math.Clamp(time, 0, LongestCoolTime), 0, character.changeCoolTimeMaxCache);
        status.BroadcastChangeStatusEvent(Changed.ChangeCoolTime, charaIndex, before, character.changeCoolTime);
    }

    public bool CanSpendActiveCharaUnique(int value) => activeCharaVarStatusRef.unique >= value;

    public bool HasActiveCharaUniqueCoolTimePhase => activeCharaVarStatusRef.uniqueCoolTimePhase > 0;

    public void SpendActiveCharaUnique(int value)
    {
        // Spending comes before the event, so its listeners already see the reduced gauge.
        SpendUnique(teamManager.activeCharaIndex, value);
        onReservePhaseProgress_UniqueSpend?.Invoke(teamManager.activeCharaIndex, value);
    }

    /// <summary>
    /// A negative value fills the gauge, up to the fighter's own uniqueMax. Too large a value
    /// empties it without an error.
    /// </summary>
    public void SpendUnique(int charaIndex, int value)
    {
        var character = varCharaStatus[charaIndex];
        var before = character.unique;
        character.unique = Math.Clamp(before - value, 0, character.uniqueMax);
        status.BroadcastChangeStatusEvent(Changed.Unique, charaIndex, before, character.unique);
    }

    public void SetFormReturnTime(int charaIndex, float time)
    {
        var character = varCharaStatus[charaIndex];
        // A negative stored time is left alone, so a fighter without a running timer does not get
        // one here. The floor of 0 keeps an expiring timer out of that state: 0.1 minus 0.2
        // becomes 0, the value IsFormReturnTime looks for.
        if (!character.isDead && character.formReturnTime >= 0)
            character.formReturnTime = Math.Max(time, 0);
    }

    /// <summary>The present form's time is over.</summary>
    public bool IsFormReturnTime(int charaIndex) =>
        FormOf(charaIndex).formReturnCond == FormReturnCondition.Time && varCharaStatus[charaIndex].formReturnTime == 0;

    /// <summary>
    /// Replaces the energy rate for the phase. Each early return leaves the rate as it was, so a
    /// blocked action adds no rate of its own.
    /// </summary>
    internal void ReserveEnergyRecovery()
    {
        if (!status.enableRecovery)
            return;
        var c = currentConditionFlag;
        // Retreating when already far away costs energy instead.
        var farRetreat = c.Has(Condition.BackMove) && teamManager.distanceState == Distance.State.Far;
        if (c.Has(Condition.Arts) || (c.Has(Condition.BackMove) && !farRetreat))
            return;
        if (c.HasAny(Condition.FrontStep, Condition.BackStep) || c.HasAny(Condition.NormalAttack, Condition.RisingRushLaunchAttack))
            return;

        // The combo revision scales normal recovery but not the retreat penalty, and a recovery
        // stat of 0 or less yields 0 without calling the formula.
        var recovery = activeCharaStatusRef.status.energyRecovery;
        var rate = farRetreat
            ? -Param.penaltyDecreaseEnergy
            : (recovery > 0 ? Formulas.CalcEnergyRecovery(recovery) : 0) * RecoveryRevise.energy;
        // Added after the revision, so charging counts in full: a recovery of 4 revised by 0.5,
        // plus a charging gain of 3, gives 5. It also offsets the retreat penalty.
        if (status.isCharging)
            rate += Param.chargingEnergyGainInPhase;
        revisedTeamStatus.energyRecoveryInPhase = rate;
    }

    internal void ReserveVanishRecovery()
    {
        if (!status.enableRecovery)
            return;
        var c = currentConditionFlag;
        // Moving back normally stops vanish recovery; with the penalty flag it goes on to drain
        // the gauge instead.
        var penalty = c.Has(Condition.BackMovePenalty);
        if (c.Has(Condition.Arts) || (c.Has(Condition.BackMove) && !penalty))
            return;
        if (
            c.HasAny(Condition.FrontStep, Condition.BackStep)
            || c.HasAny(Condition.NormalAttack, Condition.StyleAction, Condition.RisingRushLaunchAttack)
        )
            return;

        // Unlike energy, the penalty is scaled by the combo revision too.
        var rate = penalty ? -Param.penaltyDecreaseVanish : Formulas.CalcVanishRecovery(activeCharaStatusRef.status.vanishRecovery);
        revisedTeamStatus.vanishRecoveryInPhase = rate * RecoveryRevise.vanish;
    }

    internal void ReserveCoolTimesAndForms()
    {
        var revise = RecoveryRevise.changeCoolTime;
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            // The ref alias writes into the revised status itself, and inside this loop it hides
            // the team's status.
            ref var status = ref RevisedOf(i).status;
            if (!varCharaStatus[i].isDead)
                status.changeCoolTimeRecoveryInPhase = Constants.TimeSecondsPerPhase * revise;
            if (!teamManager.IsInitForm(i))
                status.formElapsedTimeInPhase = Constants.TimeSecondsPerPhase;
        }
    }

    internal void ApplyFormElapsedTime()
    {
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            var passed = RevisedOf(i).status.formElapsedTimeInPhase;
            // Fighters in their initial form, or with no time reserved for this phase, neither age
            // nor fire the trigger.
            if (teamManager.IsInitForm(i) || passed <= 0)
                continue;
            varCharaStatus[i].formElapsedTime += passed;
            Battle.abilityMediator.EmitActivateTrigger(
                AbilityTrigger.FormElapsedTimeCount,
                varCharaStatus[i].formElapsedTime,
                teamManager,
                teamManager.GetCharacter(i)
            );
        }
        var active = teamManager.activeCharaIndex;
        // The return timer runs for the active fighter alone; those waiting keep theirs. A timer
        // already at 0 stops here, so the trigger below is not repeated after expiry.
        if (teamManager.IsInitForm(active) || varCharaStatus[active].formReturnTime <= 0)
            return;
        SetFormReturnTime(active, varCharaStatus[active].formReturnTime - activeCharaStatusRef.status.formElapsedTimeInPhase);
        status.Emit(AbilityTrigger.FormReturnTimeCount, varCharaStatus[active].formReturnTime);
    }

    public bool isActiveCharaMainAbilityReserved => FormOf(teamManager.activeCharaIndex).mainAbilityButtonStatus.isReserved;

    public bool CanUseMainAbility() =>
        !condVariationMgr.HasAilment(CharacterExtraAilment.ForbiddenMainAbility, teamManager.activeCharaIndex)
        && !activeCharaVarStatusRef.isDead
        && FormOf(teamManager.activeCharaIndex).mainAbilityButtonStatus.isAvailable;

    /// <summary>
    /// Sets a flag and nothing more; the ability counts as used once UseMainAbility is called, and
    /// until then CancelMainAbility can take the flag back.
    /// </summary>
    public bool ReserveActiveCharaMainAbility()
    {
        if (!CanUseMainAbility())
            return false;
        FormOf(teamManager.activeCharaIndex).mainAbilityButtonStatus.isReserved = true;
        return true;
    }

    public void CancelActiveCharaMainAbility() => CancelMainAbility(teamManager.activeCharaIndex);

    public void CancelMainAbility(int charaIndex) => FormOf(charaIndex).mainAbilityButtonStatus.isReserved = false;

    public void UseMainAbility(int charaIndex)
    {
        // Taken by ref so that the flags land in the form's own button state.
        ref var button = ref FormOf(charaIndex).mainAbilityButtonStatus;
        button.isReserved = false;
        button.isUsed = true;
    }

    public void ProgressMainAbilityGauge(int charaIndex, float value)
    {
        ref var button = ref FormOf(charaIndex).mainAbilityButtonStatus;
        var before = button.gauge;
        // Progress decides how far the gauge moves, so the event reads the gauge again rather than
        // adding value to the old one.
        button.Progress(value);
        status.BroadcastChangeStatusEvent(Changed.MainAbilityGauge, charaIndex, before, button.gauge);
    }

    internal void RewardDrain(ConditionFlag opponent)
    {
        // The first matching flag wins, from extra arts down to normal attacks, so an opponent
        // with several flags pays out once. With no match 0 is added, and the energy event and the
        // trigger still go out.
        AddEnergy(
            opponent.Has(Condition.ArtsExtra) ? Param.energyRecoveryOnDrainExtraArts
            : opponent.Has(Condition.ArtsSpecial) ? Param.energyRecoveryOnDrainSpecialArts
            : opponent.Has(Condition.ArtsShot) ? Param.energyRecoveryOnDrainShotArts
            : opponent.Has(Condition.NormalAttack) ? Param.energyRecoveryOnDrainNormalAttack
            : 0
        );
        status.Emit(AbilityTrigger.DrainSucceeded);
    }
}
