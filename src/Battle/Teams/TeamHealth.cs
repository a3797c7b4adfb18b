/*
 * Applies damage, healing and self-destruct costs to a team's fighters and names the reaction that
 * a hit causes. Health changes pass through SubHealth, which clamps and broadcasts; ReceiveDamage
 * builds on it, settles immortality and hands a lethal hit to Die. Damage from ailments joins the
 * same path with the immortal flag set, while healing enters SubHealth as a negative difference.
 * StoreTeamTotalHealth takes a snapshot of the team's sums, which has to be renewed after later
 * changes.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

/// <summary>Health of all fighters of a team: what damage and healing change, and who is still standing.</summary>
public sealed class TeamHealth(TeamStatus status) : StatusPart(status)
{
    public bool isInfiniteHealth { get; set; }
    /// <summary>
    /// Covers the whole team, next to the flag each fighter has. IgnoreImmortal on the attacker
    /// does not override it, since that voids the counted immortality alone.
    /// </summary>
    public bool isImmortal { get; set; }

    public int GetAliveCharacterNum()
    {
        var alive = 0;
        foreach (var character in varCharaStatus)
            if (!character.isDead)
                alive++;
        return alive;
    }

    /// <summary>Subtracts health and decides over life and death.</summary>
    public DamageReactionType ReceiveDamage(int damage, int targetCharaIndex, bool isImmortalDamage, TeamManager damageSender)
    {
        // Against a heated enemy TakeByHeat turns the hit into the damage that is left for health,
        // and the hit can then no longer kill.
        if (status.IsDopEnemy() && status.varDopTeamStatus!.heatState == DopEnemyHeatState.Heated)
            (damage, isImmortalDamage) = (status.TakeByHeat(damage, targetCharaIndex), true);
        // Logs the damage asked for, after any heat; the second log further down records the
        // health really lost. A hit of 50 on an immortal fighter with 30 health logs 50 here and
        // 29 there.
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedDamage, damage);
        var character = varCharaStatus[targetCharaIndex];
        var before = character.health;
        var ignoresImmortal = damageSender.status.condVariationMgr.HasEnhancement(
            CharacterEnhancement.IgnoreImmortal,
            damageSender.activeCharaIndex
        );
        var dies = false;
        // SubHealth also returns 0 for a fighter who was already dead, so such a target enters
        // this branch as well.
        if (SubHealth(damage, targetCharaIndex) <= 0)
        {
            var immortal = isImmortalDamage || character.isImmortal || isImmortal;
            // Shown when the attacker's effect made the difference: nothing else protects the
            // target, and a counted immortality would have. HasEnhancement looks without using up
            // a count.
            if (ignoresImmortal && !immortal && condVariationMgr.HasEnhancement(CharacterEnhancement.Count_Immortal, targetCharaIndex))
                Battle.presentation.PlayAbilityPopUp(
                    damageSender,
                    damageSender.activeCharaIndex,
                    Localization.Id.AbilityEffectPopup_IgnoreImmortal,
                    isGood: true
                );
            // UseCountEnhancement stands last because it uses up a count; the tests before it keep
            // that from happening when the target is immortal anyway or the attacker ignores it.
            var holdsOn =
                !immortal
                && !ignoresImmortal
                && condVariationMgr.UseCountEnhancement(CharacterEnhancement.Count_Immortal, targetCharaIndex);
            if (immortal || holdsOn)
            {
                // Without this exit the assignment below would give a dead fighter 1 health.
                if (character.isDead)
                    return DamageReactionType.Dead;
                // Lifts health from 0 and broadcasts it, so listeners see the drop to 0 followed
                // by the rise. The assignment after it pins the value to exactly 1.
                SubHealth(-1, targetCharaIndex);
                character.health = 1;
                if (holdsOn)
                    Battle.presentation.PlayAbilityPopUp(
                        teamManager,
                        targetCharaIndex,
                        Localization.Id.AbilityEffectPopup_Immortal,
                        isGood: true,
                        new SStatusIcon(StatusIconKind.Enhancement, (int)CharacterEnhancement.Count_Immortal)
                    );
            }
            else
                dies = true;
        }
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedCertainDamage, (int)(before - character.health));
        if (dies)
            return Die(targetCharaIndex);

        // The order from here on is the priority of reactions: armor hides a forced change, which
        // hides Faint, which hides BlowFaint.
        if (currentConditionFlag.Has(Condition.ArmorReceive))
            return DamageReactionType.Armor;
        if (revisedTeamStatus.reservedForceChange)
        {
            // The target is still alive and counted, so more than 1 means that somebody else can
            // step in. Otherwise the change is refused with a message and the ailment checks still
            // run.
            if (GetAliveCharacterNum() > 1)
                return DamageReactionType.ForceChange;
            status.SayRefused(targetCharaIndex, Localization.Id.AbilityEffectPopup_NoEffect);
        }
        if (revisedTeamStatus.receivedAilmentCount[(int)CharacterAilment.Faint] > 0)
            return DamageReactionType.FaintStart;
        return revisedTeamStatus.receivedAilmentCount[(int)CharacterAilment.BlowFaint] > 0
            ? DamageReactionType.BlowFaintStart
            : DamageReactionType.Damaged;
    }

    /// <summary>A negative difference heals. A knocked-out fighter stays at 0.</summary>
    public float SubHealth(float diff, int charaIndex)
    {
        var character = varCharaStatus[charaIndex];
        // Returns before the event, so hitting or healing the dead is silent.
        if (character.isDead)
            return 0;
        var before = character.health;
        // With 80 of 100 health, a difference of -50 ends at 100 and one of 120 at 0. The upper
        // limit is the revised maximum, which effects can move.
        character.health = Math.Clamp(before - diff, 0, RevisedOf(charaIndex).status.healthMax);
        status.BroadcastChangeStatusEvent(Changed.Health, charaIndex, before, character.health);
        return character.health;
    }

    /// <summary>
    /// The huge negative difference overshoots any maximum, so the clamp in SubHealth fills health
    /// completely. A dead fighter is not revived by it.
    /// </summary>
    public void ResetHealth(int charaIndex) => SubHealth(-float.MaxValue, charaIndex);

    /// <summary>
    /// Books one stock as used and reports whether there was one. Health itself is not refilled
    /// here.
    /// </summary>
    public bool UseHealthStock(int charaIndex)
    {
        if (varCharaStatus[charaIndex].healthStockLeft <= 0)
            return false;
        varCharaStatus[charaIndex].healthStockUsed++;
        return true;
    }

    /// <summary>The price of a self-destruct attack.</summary>
    public void TakeSuicideDamage(int attackerIndex, bool toDie)
    {
        var character = varCharaStatus[attackerIndex];
        if (!toDie)
        {
            // Leaves exactly 1: from 250 health it takes 249. Below 1 the difference turns
            // negative and lifts health to 1.
            SubHealth(character.health - 1, attackerIndex);
            return;
        }
        // Goes straight to SubHealth, so neither immortality nor the damage statistics of
        // ReceiveDamage play a part.
        SubHealth(character.health, attackerIndex);
        character.deathCause = DeathCause.SuicideExplosion;
        Battle.abilityMediator.EmitActivateTrigger(
            AbilityTrigger.DownOwnerTeamMember,
            -1,
            teamManager,
            teamManager.GetCharacter(attackerIndex)
        );
    }

    private DamageReactionType Die(int charaIndex)
    {
        var character = varCharaStatus[charaIndex];
        character.deathCause = currentConditionFlag.Has(Condition.RisingRushMode) ? DeathCause.RisingRush : DeathCause.NormalDamage;
        status.ForceExpireHoldAilment(charaIndex);
        // Outside the two form changes on death, the fall is final, and DeadFinish reports that
        // nobody on the team is left standing.
        if (FormOf(charaIndex).formChangeCond is not (FormChangeCondition.Dead_Story or FormChangeCondition.Dead_BlowAwayAction))
            return GetAliveCharacterNum() > 0 ? DamageReactionType.Dead : DamageReactionType.DeadFinish;
        // This form falls, but the fighter goes on in the next one.
        character.deathCause = DeathCause.Undecided;
        // The cast carries the number across, so both enums must agree on the values of these two
        // conditions. The hit is then reported as ordinary damage.
        character.deadFormChangeType = (DeadFormChangeType)FormOf(charaIndex).formChangeCond;
        return DamageReactionType.Damaged;
    }

    internal void ReceiveSlipDamage(CharacterAilment ailment, int charaIndex)
    {
        // Without the ailment the lookup gives null and nothing happens. The lower level counts: a
        // sender of level 80 against a fighter of level 50 is calculated with 50.
        if (condVariationMgr.GetAilment(ailment, charaIndex) is { } element)
            ReceiveSlipDamage(
                Formulas.CalcSlipReceivingDamage(ailment, element.rank, Math.Min(element.senderLevel, varCharaStatus[charaIndex].level)),
                charaIndex
            );
    }

    internal void ReceiveSlipDamage(CharacterExtraAilment ailment, int charaIndex)
    {
        if (condVariationMgr.GetAilment(ailment, charaIndex) is { } element)
            ReceiveSlipDamage(
                Formulas.CalcSlipReceivingDamage(ailment, element.rank, Math.Min(element.senderLevel, varCharaStatus[charaIndex].level)),
                charaIndex
            );
    }

    /// <summary>Weakens but never kills.</summary>
    private void ReceiveSlipDamage(int damage, int charaIndex)
    {
        // Tested before the popup, which would otherwise appear over a dead fighter.
        if (varCharaStatus[charaIndex].isDead)
            return;
        Battle.presentation.PlayHealthPopUp(teamManager, charaIndex, HealthPopUp.Poison, damage);
        // The immortal flag leaves at least 1 health and also keeps a counted immortality from
        // being used up. The popup has shown the full damage, even where health stops at 1.
        ReceiveDamage(damage, charaIndex, isImmortalDamage: true, teamManager.OpponentTeam);
    }

    public void ReceiveRestoration(int restoration, int charaIndex, bool popupRestoration = true)
    {
        var character = varCharaStatus[charaIndex];
        if (character.isDead || character.isDeadFormChanged)
            return;
        // The rate is a bonus on top of 1, so 0.5 turns 100 into 150. A rate of -1 or lower gives
        // 0, so healing cannot turn into damage.
        var heal = Math.Max((int)((RevisedOf(charaIndex).status.healthRecoveryRise.rate + 1) * restoration), 0);
        if (popupRestoration)
            Battle.presentation.PlayHealthPopUp(teamManager, charaIndex, HealthPopUp.Recovery, heal);
        // The log needs the difference, because SubHealth cuts off the excess: healing 30 at 90 of
        // 100 shows 30 in the popup and logs 10.
        var before = character.health;
        SubHealth(-heal, charaIndex);
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedCertainRestoration, (int)(character.health - before));
    }

    public void ReceiveRateRestoration(float rate, int limitationMax, int charaIndex, bool popupRestoration = true) =>
        ReceiveRestoration(RateRestoration(rate, limitationMax, charaIndex), charaIndex, popupRestoration);

    /// <summary>The share of the healing that would not be wasted.</summary>
    public float SimulateRestoration(int restoration, int charaIndex)
    {
        ref var status = ref RevisedOf(charaIndex).status;
        var heal = (int)(restoration * (status.healthRecoveryRise.rate + 1));
        // With 20 health missing, a heal of 50 gives 0.4. A heal of 0 returns early to avoid
        // dividing by it.
        return heal == 0 ? 0 : Math.Clamp((status.healthMax - varCharaStatus[charaIndex].health) / heal, 0, 1);
    }

    public float SimulateRateRestoration(float rate, int limitationMax, int charaIndex) =>
        SimulateRestoration(RateRestoration(rate, limitationMax, charaIndex), charaIndex);

    /// <summary>
    /// Takes the share from the base maximum, so effects on the revised one do not change it. A
    /// quarter of 1000 is 250, cut to 200 by a limit of 200. The limit must not be negative, or
    /// Math.Clamp throws.
    /// </summary>
    private int RateRestoration(float rate, int limitationMax, int charaIndex) =>
        Math.Clamp((int)(BaseOf(charaIndex).status.healthMax * rate), 0, limitationMax);

    /// <summary>
    /// Knocked-out fighters still count towards the maximum: 50 of 100, 0 of 100 and 100 of 200
    /// store 150 of 400, a rate of 0.375. With a maximum of 0 the rate is 0 instead of a division
    /// by zero.
    /// </summary>
    internal void StoreTeamTotalHealth()
    {
        float health = 0,
            max = 0;
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            health += varCharaStatus[i].health;
            max += RevisedOf(i).status.healthMax;
        }
        varTeamStatus.storedTotalHealth = health;
        varTeamStatus.storedTotalHealthMax = max;
        varTeamStatus.storedTotalHealthRate = max == 0 ? 0 : health / max;
    }
}
