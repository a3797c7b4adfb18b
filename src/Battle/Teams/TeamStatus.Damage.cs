/*
 * Works out the damage of an attack, spreads it over the hits and takes it from the target's
 * health. OnReserveDamage must run before the hits, because it fills the reserved amounts in
 * revisedTeamStatus that SendNormalDamage shares out. Each share passes through SendDamage, which
 * adds to the combo kept by the receiving team and then calls its ReceiveDamage. That method
 * settles survival and names the reaction, with Die handling a fall. Slip damage enters
 * ReceiveDamage directly, without touching the combo.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Contests;
using Vortan.Battle.Coop;
using Vortan.Battle.Formulas;
using Vortan.Core;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

// The damage of a phase is fixed once. Each hit then takes its share, and the last one brings the rest.
public sealed partial class TeamStatus
{
    /// <summary>
    /// HadCharacterDamage copes with the empty start, but AddCombo writes without a bounds check,
    /// so the array must have room for the whole team before a damaging hit.
    /// </summary>
    private bool[] hadComboDamageCharacterList = [];

    /// <summary>
    /// Hits this team has taken in the running combo, not hits it has dealt.
    /// </summary>
    public int comboCount { get; private set; }

    /// <summary>-1 while no combo runs.</summary>
    public int comboDamage { get; private set; } = -1;
    public bool comboCritical { get; private set; }
    public ComboReviseContainer comboRevise;

    /// <summary>
    /// False both before a combo (-1) and after hits that did no damage (0).
    /// </summary>
    public bool hadComboDamage => comboDamage > 0;

    /// <summary>All that this phase's attack can take.</summary>
    public float ReservedDamage =>
        (float)revisedTeamStatus.reservedSendingDamageInPhase + revisedTeamStatus.reservedSendingExtraDamageInPhase;

    public bool HadCharacterDamage(int charaIndex) =>
        charaIndex >= 0 && charaIndex < hadComboDamageCharacterList.Length && hadComboDamageCharacterList[charaIndex];

    public void ResetCharacterDamageFlag(int charaIndex)
    {
        // The query also serves as the bounds check, so a wrong index is ignored.
        if (HadCharacterDamage(charaIndex))
            hadComboDamageCharacterList[charaIndex] = false;
    }

    /// <param name="supportCharas">Those who join in a rising rush.</param>
    public void OnReserveDamage(IReadOnlyList<IBattleCharacter>? supportCharas = null)
    {
        var c = currentConditionFlag;
        var active = teamManager.activeCharaIndex;
        // Expires matching variations even when the attack misses, hence its place before the
        // check for AttackHit.
        variationMgr.ForceExpireCharaElementByConditionFlag(active, c);
        if (!c.Has(Condition.AttackHit))
            return;

        if (!c.Has(Condition.RisingRushMode))
            ReserveNormalDamage(active, GetSystemAdjustmentCoef());
        else
        {
            var rate = RisingRushRate(c);
            // In a rush, only the main attack fills the main reserve. Other rush attacks leave it
            // alone and can bring damage only through the supporters below.
            if (c.Has(Condition.RisingRushMainAttack))
            {
                if (Battle.comboModeManager.isDoubleMode && teamManager.side != TeamSide.Enemy)
                    rate *= Param.ultraRRDamageUpPercent / 100f;
                ReserveNormalDamage(active, rate);
            }
            // The list may hold fighters of other teams, so only this team's are counted. Their
            // damage is summed in the extra reserve, apart from the main attack's.
            foreach (var support in supportCharas ?? [])
                if (support.teamManager == teamManager)
                    revisedTeamStatus.reservedSendingExtraDamageInPhase += CalcNormalDamage(support.charaIndex, rate);
        }
        // Listeners run before the rush total is summed, so changes they make to the reserves are
        // included.
        onReserveDamage?.Invoke();
        if (c.Has(Condition.RisingRushMode))
            varTeamStatus.currentRisingRushTotalDamage +=
                revisedTeamStatus.reservedSendingDamageInPhase + revisedTeamStatus.reservedSendingExtraDamageInPhase;
    }

    /// <summary>One hit of this team's attack. The answer names the reaction of the target's body.</summary>
    public DamageReactionType SendNormalDamage(
        float hitboxCoef,
        TeamStatus target,
        int targetCharaIndex,
        bool isImmortalDamage,
        bool isLastHitInAction,
        int comboCountAddend
    )
    {
        // Read once at the start, so what the triggers do below can't change how this hit is
        // judged.
        var guarded = target.revisedTeamStatus.isGuardMode;
        var c = currentConditionFlag;
        DamageReactionType reaction;
        if (!isLastHitInAction)
        {
            reaction = SendReservedDamage(hitboxCoef, target, targetCharaIndex, isImmortalDamage, comboCountAddend);
        }
        else
        {
            // Triggers and ailments belong to the last hit of a normal attack or of the rush's
            // main attack; the other rush attacks skip them.
            if (!c.Has(Condition.RisingRushMode) || c.Has(Condition.RisingRushMainAttack))
            {
                Emit(AbilityTrigger.AttackHit);
                Opponent.Emit(AbilityTrigger.ReceiveDamage);
                // Old hold ailments end before CheckHitAilment runs, so that one brought by this
                // hit isn't swept away with them. Both come before the damage, whose reaction
                // depends on the ailments received.
                target.ForceExpireHoldAilment(targetCharaIndex);
                if (c.Has(Condition.Arts) && !guarded)
                    CheckHitAilment(target, GetAttackArtsStatus(teamManager.activeCharaIndex, c));
            }
            // The supporters' damage goes out as a separate blow that adds no hit to the combo.
            // Its reaction is dropped; the one from the remaining damage counts.
            if (revisedTeamStatus.reservedSendingExtraDamageInPhase >= 1)
                SendDamage(revisedTeamStatus.reservedSendingExtraDamageInPhase, target, targetCharaIndex, isImmortalDamage, 0, 0);
            reaction = SendRemainingReservedDamage(target, targetCharaIndex, isImmortalDamage, comboCountAddend);
            if (!c.Has(Condition.RisingRushMode))
                ProcessHitEnhancements(c);
        }

        // Only a plain reaction becomes a guard; falls, armor, faints and forced changes pass
        // through unchanged.
        if (reaction == DamageReactionType.Damaged && guarded)
            reaction = DamageReactionType.AutoGuard;
        // A fall that leads into another form is reported as Damaged by Die, so it doesn't set off
        // these triggers.
        if (reaction is DamageReactionType.Dead or DamageReactionType.DeadFinish)
        {
            target.Emit(AbilityTrigger.DownOwnerTeamMember);
            target.Opponent.Emit(AbilityTrigger.DownOpponentTeamMember);
        }
        return reaction;
    }

    /// <summary>Subtracts health and decides over life and death.</summary>
    public DamageReactionType ReceiveDamage(int damage, int targetCharaIndex, bool isImmortalDamage, TeamManager damageSender)
    {
        // While Heated, the damage shrinks to what the gauge lets through, and it is made immortal
        // so that health stops at 1.
        if (IsDopEnemy() && varDopTeamStatus!.heatState == DopEnemyHeatState.Heated)
            (damage, isImmortalDamage) = (TakeByHeat(damage, targetCharaIndex), true);
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedDamage, damage);
        var character = varCharaStatus[targetCharaIndex];
        var before = character.health;
        var ignoresImmortal = damageSender.status.condVariationMgr.HasEnhancement(
            CharacterEnhancement.IgnoreImmortal,
            damageSender.activeCharaIndex
        );
        var dies = false;
        // SubHealth also gives 0 for a fighter who is already down, so this branch has to deal
        // with him too.
        if (SubHealth(damage, targetCharaIndex) <= 0)
        {
            var immortal = isImmortalDamage || character.isImmortal || isImmortal;
            // Only tells that a counted immortality was bypassed. HasEnhancement merely asks, so
            // no use is spent.
            if (ignoresImmortal && !immortal && condVariationMgr.HasEnhancement(CharacterEnhancement.Count_Immortal, targetCharaIndex))
                Battle.presentation.PlayAbilityPopUp(
                    damageSender,
                    damageSender.activeCharaIndex,
                    Localization.Id.AbilityEffectPopup_IgnoreImmortal
                );
            // Lasting immortality comes first and short-circuits, so a counted use is spent only
            // when nothing else saves the fighter. IgnoreImmortal overrides just the counted kind,
            // not the flags.
            if (
                immortal
                || (!ignoresImmortal && condVariationMgr.UseCountEnhancement(CharacterEnhancement.Count_Immortal, targetCharaIndex))
            )
            {
                // Keeps a fallen fighter from being raised to 1 health by the lines below.
                if (character.isDead)
                    return DamageReactionType.Dead;
                // The heal of one point sends the health event; the assignment then fixes health
                // at exactly 1.
                SubHealth(-1, targetCharaIndex);
                character.health = 1;
            }
            else
                dies = true;
        }
        // Counts the health really lost, not the damage dealt: 1000 damage against 300 health logs
        // 300, or 299 if immortality leaves 1.
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedCertainDamage, (int)(before - character.health));
        if (dies)
            return Die(targetCharaIndex);

        // From here the first match wins: armor, forced change, Faint, BlowFaint, then plain
        // damage.
        if (currentConditionFlag.Has(Condition.ArmorReceive))
            return DamageReactionType.Armor;
        if (revisedTeamStatus.reservedForceChange)
        {
            // The last fighter standing has nobody to change with, so the change is refused and
            // the faint checks still follow.
            if (GetAliveCharacterNum() > 1)
                return DamageReactionType.ForceChange;
            PopUp(targetCharaIndex, Localization.Id.AbilityEffectPopup_NoEffect);
        }
        if (revisedTeamStatus.receivedAilmentCount[(int)CharacterAilment.Faint] > 0)
            return DamageReactionType.FaintStart;
        return revisedTeamStatus.receivedAilmentCount[(int)CharacterAilment.BlowFaint] > 0
            ? DamageReactionType.BlowFaintStart
            : DamageReactionType.Damaged;
    }

    /// <summary>A negative difference heals. Who is down stays as he is.</summary>
    public float SubHealth(float diff, int charaIndex)
    {
        var character = varCharaStatus[charaIndex];
        if (character.isDead)
            return 0;
        var before = character.health;
        // Stays between 0 and healthMax: 500 of 1000 with a difference of -800 gives 1000, not
        // 1300.
        character.health = Math.Clamp(before - diff, 0, RevisedOf(charaIndex).status.healthMax);
        BroadcastChangeStatusEvent(Changed.Health, charaIndex, before, character.health);
        return character.health;
    }

    /// <summary>
    /// An enormous heal that the clamp cuts down to healthMax; a fallen fighter isn't raised.
    /// </summary>
    public void ResetHealth(int charaIndex) => SubHealth(-float.MaxValue, charaIndex);

    public bool UseHealthStock(int charaIndex)
    {
        if (varCharaStatus[charaIndex].healthStockLeft <= 0)
            return false;
        // Only counts the use; health itself isn't refilled here.
        varCharaStatus[charaIndex].healthStockUsed++;
        return true;
    }

    /// <summary>The price of a self-destruct attack.</summary>
    public void TakeSuicideDamage(int attackerIndex, bool toDie)
    {
        var character = varCharaStatus[attackerIndex];
        if (!toDie)
        {
            // Takes everything but one point: 700 health loses 699.
            SubHealth(character.health - 1, attackerIndex);
            return;
        }
        // Goes past ReceiveDamage, so neither immortality nor a further form prevents the fall.
        // That is also why the cause and the trigger are set by hand here.
        SubHealth(character.health, attackerIndex);
        character.deathCause = DeathCause.SuicideExplosion;
        Battle.abilityMediator.EmitActivateTrigger(
            AbilityTrigger.DownOwnerTeamMember,
            -1,
            teamManager,
            teamManager.GetCharacter(attackerIndex)
        );
    }

    public void ResetCombo()
    {
        // Sent before the fields are cleared, because the events carry the old values.
        BroadcastChangeStatusEvent(Changed.ComboCount, -1, comboCount, 0);
        BroadcastChangeStatusEvent(Changed.ComboDamage, -1, comboDamage, -1);
        comboCount = 0;
        comboDamage = -1;
        comboCritical = false;
        comboRevise = default;
        Array.Clear(hadComboDamageCharacterList);
        if (isInfiniteHealth)
            ResetHealth(teamManager.activeCharaIndex);
    }

    /// <summary>
    /// Overwrites the reserve instead of adding to it. For a self-destruct attack the coefficient
    /// is ignored.
    /// </summary>
    private void ReserveNormalDamage(int attackerIndex, float coef) =>
        revisedTeamStatus.reservedSendingDamageInPhase = currentConditionFlag.Has(Condition.ArtsSuicideExplosionAttack)
            ? CalcSuicideDamage(attackerIndex)
            : CalcNormalDamage(attackerIndex, coef);

    private float GetSystemAdjustmentCoef() =>
        currentConditionFlag.Has(Condition.KizunaImpact) ? Param.kizunaImpactDamageUpPercent / 100f : 1;

    private float RisingRushRate(ConditionFlag c)
    {
        if (!c.Has(Condition.RisingRushSucceeded))
            return 1;
        if (c.Has(Condition.RisingRushFinishBonusAttack))
        {
            if (Battle.IsDopMode)
                return 1;
            var missing = 0f;
            // Sums the lost share of health over three places, and a place without a fighter
            // counts as fully lost. Two fighters at 50% and 100% give 0.5 + 0 + 1 = 1.5, so half
            // of the way from 1 to the highest rate.
            for (var i = 0; i < 3; i++)
                missing += i < varCharaStatus.Length ? 1 - varCharaStatus[i].health / RevisedOf(i).status.healthMax : 1;
            return float.Lerp(1, Param.risingRushBonusDmgRateMax, Math.Clamp(missing / 3, 0, 1));
        }
        var alive = GetAliveCharacterNum();
        // One attacker's part of the rush. With an addend of 0.1 and three alive it is (0.1 * 2 +
        // 1) / 3 = 0.4, so three attackers together reach 1.2 times the damage of one.
        var share = (Param.risingRushFinishDmgRateAddendPerSubChara * (alive - 1) + 1) / alive;
        return Battle.comboModeManager.bonusResult == ComboModeManager.BonusResult.SuperSuccess
            ? share * (Param.rrGreatSuccessBonusDamageUpPercent / 100f)
            : share;
    }

    /// <summary>
    /// Reckons against the opponent's active fighter, whoever the hits are later aimed at. The
    /// order matters: CalcBaseDamage may change the sender's anti-fall rate through a ref, and the
    /// final formula reads that rate afterwards.
    /// </summary>
    private int CalcNormalDamage(int attackerIndex, float systemCoef)
    {
        var c = currentConditionFlag;
        var arts = GetAttackArtsStatus(attackerIndex, c);
        ref var sender = ref RevisedOf(attackerIndex).status;
        ref var receiver = ref Opponent.activeCharaStatusRef.status;
        var damage = CalcBaseDamage(attackerIndex, arts, arts.power);
        var effectiveness = DamageExpressions.GetEffectivenessMultiplier(
            varCharaStatus[attackerIndex].effectivenessRisePer,
            sender.effectiveDamageMultiplierAddend.permyriad
        );
        // Always asked: the question itself advances the combo.
        var combo = Opponent.comboRevise.GetMultiplier(c, Param);
        // A rush isn't weakened by the combo, although the question above has already been asked.
        if (c.Has(Condition.RisingRushMode))
            combo = 1;
        var randomRise = RandomRise();
        // Armor on the receiving side adds to the coefficient, so an armored fighter takes more
        // damage.
        var receivingCoef =
            receiver.receivingDamageAdjustmentCoef.rate
            + (Opponent.currentConditionFlag.Has(Condition.ArmorReceive) ? Param.armorReceivingDamageRise : 0);
        // The two zeros stand where CalcSuicideDamage passes the rises for self-destruct damage.
        return DamageExpressions.CalcFinalDamage(
            damage,
            effectiveness,
            sender.sendingFinalDamageRise.rate,
            receiver.receivingFinalDamageFall.rate,
            0,
            0,
            sender.senderAntiAllDamageFallEffectRate.rate,
            receiver.GetAttackAttributeTolerance(arts.attackAttribute),
            AutoGuardCoef,
            combo,
            receivingCoef,
            systemCoef,
            randomRise
        );
    }

    private int CalcSuicideDamage(int attackerIndex)
    {
        var arts = GetAttackArtsStatus(attackerIndex, currentConditionFlag);
        ref var sender = ref RevisedOf(attackerIndex).status;
        ref var receiver = ref Opponent.activeCharaStatusRef.status;
        // Power depends on the attacker's health in percent, so this must be reckoned before
        // TakeSuicideDamage lowers it.
        var healthPercent = varCharaStatus[attackerIndex].health / sender.healthMax * 100;
        var power =
            arts.power * Param.GetSuicideExplosionPowerMultiplier(healthPercent, arts.artsGroupId == Param.typeBSuicideExplosionGroupId);
        var damage = CalcBaseDamage(attackerIndex, arts, power);
        var effectiveness = DamageExpressions.GetEffectivenessMultiplier(
            varCharaStatus[attackerIndex].effectivenessRisePer,
            sender.effectiveDamageMultiplierAddend.permyriad
        );
        var combo = Opponent.comboRevise.GetMultiplier(currentConditionFlag, Param);
        // Does at least 1 damage, however strong the target's defence. Tolerance is always that
        // against Explosion, whatever attribute the arts carry.
        return Math.Max(
            1,
            DamageExpressions.CalcFinalDamage(
                damage,
                effectiveness,
                sender.sendingFinalDamageRise.rate,
                receiver.receivingFinalDamageFall.rate,
                sender.sendingSuicideExplosionDamageRise.rate,
                receiver.receivingSuicideExplosionDamageRise.rate,
                sender.senderAntiAllDamageFallEffectRate.rate,
                receiver.GetAttackAttributeTolerance(AttackAttribute.Explosion),
                AutoGuardCoef,
                combo,
                receiver.receivingDamageAdjustmentCoef.rate,
                1,
                RandomRise()
            )
        );
    }

    private float AutoGuardCoef => Opponent.revisedTeamStatus.isGuardMode ? 0.5f : 1;

    /// <summary>
    /// Despite the name it only lowers: draws of 9800 to 9999 give -0.02 to -0.0001, so up to 2%
    /// less damage.
    /// </summary>
    private float RandomRise() => Random.Next(9800, 10000) / 10000f - 1;

    private float CalcBaseDamage(int attackerIndex, in SArtsStatus arts, float power)
    {
        ref var sender = ref RevisedOf(attackerIndex).status;
        ref var receiver = ref Opponent.activeCharaStatusRef.status;
        var isCritical = revisedTeamStatus.isCriticalMode;
        var rise = sender.sendingBaseDamageRise.rate + arts.damageRise.rate;
        // Normal attacks have no arts power for a critical to work on, so it raises the damage instead.
        if (isCritical && currentConditionFlag.HasAny(Condition.NormalAttack, Condition.RisingRushLaunchAttack))
        {
            // The local flag is cleared so that the critical isn't counted a second time in the
            // formula; isCriticalMode itself stays set for the combo.
            rise += Param.criDamageRiseBase + sender.criDamageMultiplierAddend.rate;
            isCritical = false;
        }
        var antiAll = sender.senderAntiAllDamageFallEffectRate.rate;
        var damage = Formulas.CalcBaseDamage(
            varCharaStatus[attackerIndex].level,
            sender.atk,
            power,
            Opponent.activeCharaVarStatusRef.level,
            receiver.typedDef.Get(arts.attackParamType),
            isCritical,
            sender.criDamageMultiplierAddend.rate,
            sender.criFinalDamageMultiplierFall.rate,
            rise,
            receiver.typedReceivingBaseDamageFallRate.Get(arts.attackParamType),
            sender.senderAntiCoverDamageFallEffectRate.rate,
            receiver.receiverCoverDamageFallEffectRate.rate,
            ref antiAll
        );
        // Writes back what the formula made of the rate. The sender's status is shared, so the
        // final formula and later reckonings go on from this value.
        sender.senderAntiAllDamageFallEffectRate = new SPermyriad(antiAll);
        return damage;
    }

    private DamageReactionType SendReservedDamage(
        float coef,
        TeamStatus target,
        int targetCharaIndex,
        bool isImmortalDamage,
        int comboCountAddend
    )
    {
        ref var mine = ref revisedTeamStatus;
        // Cuts off fractions: 1000 * 0.3335 gives 333. What is lost this way arrives with the last
        // hit.
        var share = (int)(mine.reservedSendingDamageInPhase * coef);
        // Earlier hits must not use up the reserve, or nothing would be left for the last one.
        // With 100 reserved and 75 sent, a share of 25 becomes 0 and the last hit brings 25.
        if (mine.reservedSendingDamageInPhase != 0 && mine.sentDamageInPhase + share >= mine.reservedSendingDamageInPhase)
            share = 0;
        mine.sentDamageInPhase += share;
        return SendDamage(share, target, targetCharaIndex, isImmortalDamage, comboCountAddend, 0);
    }

    private DamageReactionType SendRemainingReservedDamage(
        TeamStatus target,
        int targetCharaIndex,
        bool isImmortalDamage,
        int comboCountAddend
    )
    {
        var c = currentConditionFlag;
        // Spending a negative amount fills the target's vanish gauge; a target in armor gets
        // nothing.
        if (c.Has(Condition.Arts) && !target.currentConditionFlag.Has(Condition.ArmorReceive))
            target.SpendVanish(-Param.vanishGainOnReceiveArtsAttack);
        var remaining = revisedTeamStatus.reservedSendingDamageInPhase - revisedTeamStatus.sentDamageInPhase;
        // Marks the whole reserve as sent, so a second last hit would bring 0.
        revisedTeamStatus.sentDamageInPhase = revisedTeamStatus.reservedSendingDamageInPhase;
        // In a rush the caller's wish is overruled: only the finish bonus attack can knock the
        // target out.
        if (c.Has(Condition.RisingRushMode))
            isImmortalDamage = !c.Has(Condition.RisingRushFinishBonusAttack);
        if (target.currentConditionFlag.Has(Condition.ArmorReceive))
        {
            target.teamManager.abilityManager.FlushPooledPopup();
            teamManager.abilityManager.FlushPooledPopup();
        }
        // Only this call passes 1 for the action, so an attack counts once in the combo revision
        // however many hits it has.
        return SendDamage(remaining, target, targetCharaIndex, isImmortalDamage, comboCountAddend, 1);
    }

    private DamageReactionType SendDamage(
        int damage,
        TeamStatus target,
        int targetCharaIndex,
        bool isImmortalDamage,
        int comboCountAddend,
        int comboActionAddend
    )
    {
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.SentDamage, damage);
        target.teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedHitDamage, damage);
        // The combo grows before health is touched, so it includes the blow that knocks out. It
        // counts the full damage, even what heat or immortality keeps from health.
        target.AddCombo(
            comboCountAddend,
            comboActionAddend,
            damage,
            revisedTeamStatus.isCriticalMode,
            currentConditionFlag,
            targetCharaIndex
        );
        return target.ReceiveDamage(damage, targetCharaIndex, isImmortalDamage, teamManager);
    }

    private void AddCombo(int hitCount, int actionCount, int damage, bool isCritical, ConditionFlag sender, int targetIndex)
    {
        BroadcastChangeStatusEvent(Changed.ComboCount, -1, comboCount, comboCount + hitCount);
        comboCount += hitCount;
        // Lifts the -1 of an idle combo to 0 first, so a first hit of 200 gives 200 and not 199.
        var total = Math.Max(comboDamage, 0) + damage;
        BroadcastChangeStatusEvent(Changed.ComboDamage, -1, comboDamage, total);
        comboDamage = total;
        comboCritical |= isCritical;
        comboRevise.AddCount(actionCount, sender);
        // Hits without damage still count for the combo but don't mark the fighter as hurt.
        if (damage > 0)
            hadComboDamageCharacterList[targetIndex] = true;
    }

    private DamageReactionType Die(int charaIndex)
    {
        var character = varCharaStatus[charaIndex];
        character.deathCause = currentConditionFlag.Has(Condition.RisingRushMode) ? DeathCause.RisingRush : DeathCause.NormalDamage;
        ForceExpireHoldAilment(charaIndex);
        // Without a further form the fall is final: Dead while others still stand, DeadFinish for
        // the last one.
        if (FormOf(charaIndex).formChangeCond is not (FormChangeCondition.Dead_Story or FormChangeCondition.Dead_BlowAwayAction))
            return GetAliveCharacterNum() > 0 ? DamageReactionType.Dead : DamageReactionType.DeadFinish;
        // This form falls, but the fighter goes on in the next one.
        character.deathCause = DeathCause.Undecided;
        // The cast needs the values of these two conditions to match those of DeadFormChangeType.
        character.deadFormChangeType = (DeadFormChangeType)FormOf(charaIndex).formChangeCond;
        return DamageReactionType.Damaged;
    }

    private void ReceiveSlipDamage(CharacterAilment ailment, int charaIndex)
    {
        if (condVariationMgr.GetAilment(ailment, charaIndex) is { } element)
            ReceiveSlipDamage(
                Formulas.CalcSlipReceivingDamage(ailment, element.rank, Math.Min(element.senderLevel, varCharaStatus[charaIndex].level)),
                charaIndex
            );
    }

    private void ReceiveSlipDamage(CharacterExtraAilment ailment, int charaIndex)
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
        // Leaves before the popup, so no poison number appears over a fallen fighter.
        if (varCharaStatus[charaIndex].isDead)
            return;
        Battle.presentation.PlayHealthPopUp(teamManager, charaIndex, HealthPopUp.Poison, damage);
        // Marked as immortal, so health stops at 1 and not even IgnoreImmortal changes that. The
        // opposing team stands as the sender.
        ReceiveDamage(damage, charaIndex, isImmortalDamage: true, teamManager.OpponentTeam);
    }
}
