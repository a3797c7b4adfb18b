/*
 * Turns an attack phase into damage in steps that build on each other: DecideCriticalAndGuard
 * settles critical and guard, OnReserveDamage works them into the reserved amounts in
 * revisedTeamStatus, and SendNormalDamage pays these out hit by hit. An attack uses the instances
 * of both teams: the attacker's computes and sends, while the target's gathers the combo in
 * AddCombo and supplies the combo penalty through comboRevise. ResetCombo ends that record.
 * GetAttackArtsStatus turns the condition flags into power, type and attribute, for damage and
 * ailments alike.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Contests;
using Vortan.Battle.Formulas;
using Vortan.Core;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

/// <summary>
/// What the team's attacks are worth, and the combo that the team is caught in. The damage of a phase is fixed once; each hit then takes its
/// share, and the last one brings the rest.
/// </summary>
public sealed class TeamBlows(TeamStatus status) : StatusPart(status)
{
    /// <summary>
    /// Raised after the amounts are reserved and before they join the Rising Rush total, so a
    /// handler that changes the reservation is counted there too.
    /// </summary>
    public event Action? onReserveDamage;

    /// <summary>
    /// By slot, who of this team took more than 0 damage in the running combo. Empty until
    /// Initialize, which has to come before the first damaging hit because AddCombo indexes it
    /// unchecked.
    /// </summary>
    private bool[] hadComboDamageCharacterList = [];

    /// <summary>
    /// Hits taken, not dealt: the attacker's SendDamage adds them to the target's instance.
    /// </summary>
    public int comboCount { get; private set; }

    /// <summary>-1 while no combo runs.</summary>
    public int comboDamage { get; private set; } = -1;
    /// <summary>
    /// Stays set after one critical hit until ResetCombo.
    /// </summary>
    public bool comboCritical { get; private set; }
    /// <summary>
    /// Has to stay a field: the container is a mutable struct, and calls through a property would
    /// change a copy and lose the count.
    /// </summary>
    public ComboReviseContainer comboRevise;

    /// <summary>
    /// A hit for 0 moves comboDamage from -1 to 0, so a combo can run while this is still false.
    /// </summary>
    public bool hadComboDamage => comboDamage > 0;

    /// <summary>Set on the target of a preview, which must be hit.</summary>
    public bool NeverGuards { get; set; }

    /// <summary>
    /// Sets the starting state without sending change events, unlike ResetCombo.
    /// </summary>
    internal void Initialize(int charaCount)
    {
        hadComboDamageCharacterList = new bool[charaCount];
        (comboRevise, comboCount, comboDamage) = (default, 0, -1);
    }

    /// <summary>All that this phase's attack can take.</summary>
    public float ReservedDamage =>
        (float)revisedTeamStatus.reservedSendingDamageInPhase + revisedTeamStatus.reservedSendingExtraDamageInPhase;

    /// <summary>
    /// An index outside the team, such as -1, answers false instead of throwing;
    /// ResetCharacterDamageFlag relies on this to ignore it.
    /// </summary>
    public bool HadCharacterDamage(int charaIndex) =>
        charaIndex >= 0 && charaIndex < hadComboDamageCharacterList.Length && hadComboDamageCharacterList[charaIndex];

    public void ResetCharacterDamageFlag(int charaIndex)
    {
        if (HadCharacterDamage(charaIndex))
            hadComboDamageCharacterList[charaIndex] = false;
    }

    /// <param name="supportCharas">Teammates who strike together in a Finisher.</param>
    public void OnReserveDamage(IReadOnlyList<IBattleCharacter>? supportCharas = null)
    {
        var c = currentConditionFlag;
        var active = teamManager.activeCharaIndex;
        // Comes before the hit check, so a phase that misses lets elements expire as well.
        status.variationMgr.ForceExpireCharaElementByConditionFlag(active, c);
        if (!c.Has(Condition.AttackHit))
            return;

        if (!c.Has(Condition.RisingRushMode))
            ReserveNormalDamage(active, GetSystemAdjustmentCoef());
        else
        {
            // Shared by the main attacker and the supports, who each work out their own damage
            // with it.
            var rate = RisingRushRate(c);
            if (c.Has(Condition.RisingRushMainAttack))
            {
                // Raises the rate for the supports below too, as they read the same variable.
                if (Battle.comboModeManager.isDoubleMode && teamManager.side != TeamSide.Enemy)
                    rate *= Param.ultraRRDamageUpPercent / 100f;
                ReserveNormalDamage(active, rate);
            }
            // The list may hold characters of the other team, who are passed over. Support damage
            // adds up in the extra amount, while the main attacker's reservation is overwritten.
            foreach (var support in supportCharas ?? [])
                if (support.teamManager == teamManager)
                    revisedTeamStatus.reservedSendingExtraDamageInPhase += CalcNormalDamage(support.charaIndex, rate);
        }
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
        // Read before any ability is triggered, so the reaction and the ailment check below use
        // the guard as it stood when the hit arrived.
        var guarded = target.revisedTeamStatus.isGuardMode;
        var c = currentConditionFlag;
        DamageReactionType reaction;
        if (!isLastHitInAction)
        {
            // Earlier hits only bring their share: abilities, ailments, drains and extra damage
            // wait for the last one.
            reaction = SendReservedDamage(hitboxCoef, target, targetCharaIndex, isImmortalDamage, comboCountAddend);
        }
        else
        {
            // Within a Rising Rush only the main attack triggers abilities and ailments. They come
            // before the damage, while the target has not yet taken this last hit.
            if (!c.Has(Condition.RisingRushMode) || c.Has(Condition.RisingRushMainAttack))
            {
                status.Emit(AbilityTrigger.AttackHit);
                Opponent.Emit(AbilityTrigger.ReceiveDamage);
                target.ForceExpireHoldAilment(targetCharaIndex);
                // A guarded hit attaches no ailments, and neither does a normal attack.
                if (c.Has(Condition.Arts) && !guarded)
                    CheckHitAilment(target, GetAttackArtsStatus(teamManager.activeCharaIndex, c));
            }
            // Sent on its own ahead of the rest, with no hit and no action added to the combo. Its
            // reaction is dropped; the remaining damage decides the answer.
            if (revisedTeamStatus.reservedSendingExtraDamageInPhase >= 1)
                SendDamage(revisedTeamStatus.reservedSendingExtraDamageInPhase, target, targetCharaIndex, isImmortalDamage, 0, 0);
            reaction = SendRemainingReservedDamage(target, targetCharaIndex, isImmortalDamage, comboCountAddend);
            // Follows the damage, so gains and drains are applied to the state that the hit left
            // behind.
            if (!c.Has(Condition.RisingRushMode))
                ProcessHitEnhancements(c);
        }

        // Only a plain Damaged turns into a guard reaction; a death keeps its own answer even when
        // guarded.
        if (reaction == DamageReactionType.Damaged && guarded)
            reaction = DamageReactionType.AutoGuard;
        if (reaction is DamageReactionType.Dead or DamageReactionType.DeadFinish)
        {
            target.Emit(AbilityTrigger.DownOwnerTeamMember);
            target.Opponent.Emit(AbilityTrigger.DownOpponentTeamMember);
        }
        return reaction;
    }

    public void ResetCombo()
    {
        // Both events go out while the fields still hold the old values, which they carry as the
        // starting point.
        status.BroadcastChangeStatusEvent(Changed.ComboCount, -1, comboCount, 0);
        status.BroadcastChangeStatusEvent(Changed.ComboDamage, -1, comboDamage, -1);
        comboCount = 0;
        comboDamage = -1;
        comboCritical = false;
        comboRevise = default;
        Array.Clear(hadComboDamageCharacterList);
        // With infinite health, the end of a combo refills the active character.
        if (status.health.isInfiniteHealth)
            status.health.ResetHealth(teamManager.activeCharaIndex);
    }

    /// <summary>
    /// Assigns instead of adding, so a second call in the same phase replaces the first amount. The
    /// suicide attack has its own formula and ignores the coefficient.
    /// </summary>
    private void ReserveNormalDamage(int attackerIndex, float coef) =>
        revisedTeamStatus.reservedSendingDamageInPhase = currentConditionFlag.Has(Condition.ArtsSuicideExplosionAttack)
            ? CalcSuicideDamage(attackerIndex)
            : CalcNormalDamage(attackerIndex, coef);

    private float GetSystemAdjustmentCoef() =>
        currentConditionFlag.Has(Condition.KizunaImpact) ? Param.kizunaImpactDamageUpPercent / 100f : 1;

    /// <summary>
    /// The factor on each participant's damage. It stays 1 unless the Rising Rush succeeded.
    /// </summary>
    private float RisingRushRate(ConditionFlag c)
    {
        if (!c.Has(Condition.RisingRushSucceeded))
            return 1;
        if (c.Has(Condition.RisingRushFinishBonusAttack))
        {
            if (Battle.IsDopMode)
                return 1;
            // Adds up the lost share of health over three slots; a slot that the team does not
            // have counts as wholly lost. With slots at full, half and zero health, missing is
            // 1.5, and the rate lies halfway between 1 and the maximum.
            var missing = 0f;
            for (var i = 0; i < 3; i++)
                missing += i < varCharaStatus.Length ? 1 - varCharaStatus[i].health / RevisedOf(i).status.healthMax : 1;
            return float.Lerp(1, Param.risingRushBonusDmgRateMax, Math.Clamp(missing / 3, 0, 1));
        }
        var alive = status.health.GetAliveCharacterNum();
        // Splits one attack among the living, with a bonus for each beyond the first. With an
        // addend of 0.2 and three alive, each gets (0.4 + 1) / 3, about 0.47, which makes 1.4
        // together; a lone survivor gets 1.
        var share = (Param.risingRushFinishDmgRateAddendPerSubChara * (alive - 1) + 1) / alive;
        return Battle.comboModeManager.bonusResult == ComboModeManager.BonusResult.SuperSuccess
            ? share * (Param.rrGreatSuccessBonusDamageUpPercent / 100f)
            : share;
    }

    /// <summary>
    /// Measures against the opponent's active character, whichever slot the hits are later sent to.
    /// </summary>
    private int CalcNormalDamage(int attackerIndex, float systemCoef)
    {
        var c = currentConditionFlag;
        var arts = GetAttackArtsStatus(attackerIndex, c);
        ref var sender = ref RevisedOf(attackerIndex).status;
        ref var receiver = ref Opponent.activeCharaStatusRef.status;
        // Has to run before the final formula: it rewrites the sender's anti-fall rate, and the
        // call below reads what it left.
        var damage = CalcBaseDamage(attackerIndex, arts, arts.power);
        var effectiveness = DamageExpressions.GetEffectivenessMultiplier(
            varCharaStatus[attackerIndex].effectivenessRisePer,
            sender.effectiveDamageMultiplierAddend.permyriad
        );
        // Always asked: the question itself advances the combo.
        var combo = Opponent.blows.comboRevise.GetMultiplier(c, Param);
        // Combo penalties do not apply to a Rising Rush, so the answer is thrown away after the
        // question has had its effect.
        if (c.Has(Condition.RisingRushMode))
            combo = 1;
        var randomRise = RandomRise();
        // Armor adds to the coefficient instead of multiplying it, so the target takes more while
        // it holds.
        var receivingCoef =
            receiver.receivingDamageAdjustmentCoef.rate
            + (Opponent.currentConditionFlag.Has(Condition.ArmorReceive) ? Param.armorReceivingDamageRise : 0);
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

    /// <summary>
    /// Like CalcNormalDamage, but the power depends on the attacker's remaining health, the
    /// explosion rises of both sides count, and the result is at least 1.
    /// </summary>
    private int CalcSuicideDamage(int attackerIndex)
    {
        var arts = GetAttackArtsStatus(attackerIndex, currentConditionFlag);
        ref var sender = ref RevisedOf(attackerIndex).status;
        ref var receiver = ref Opponent.activeCharaStatusRef.status;
        // Current health as a percentage: 300 of 1200 gives 25.
        var healthPercent = varCharaStatus[attackerIndex].health / sender.healthMax * 100;
        var power =
            arts.power * Param.GetSuicideExplosionPowerMultiplier(healthPercent, arts.artsGroupId == Param.typeBSuicideExplosionGroupId);
        var damage = CalcBaseDamage(attackerIndex, arts, power);
        var effectiveness = DamageExpressions.GetEffectivenessMultiplier(
            varCharaStatus[attackerIndex].effectivenessRisePer,
            sender.effectiveDamageMultiplierAddend.permyriad
        );
        // Asking advances the combo here as well, and the answer is used in every case, without an
        // exception for the Rising Rush.
        var combo = Opponent.blows.comboRevise.GetMultiplier(currentConditionFlag, Param);
        // The tolerance is looked up for Explosion, whatever attribute the arts carry, and the
        // system coefficient is fixed at 1.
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

    /// <summary>
    /// Guarding halves the damage. The flag is read when the damage is reserved, so it must be
    /// decided before that.
    /// </summary>
    private float AutoGuardCoef => Opponent.revisedTeamStatus.isGuardMode ? 0.5f : 1;

    /// <summary>
    /// A small random loss: a roll of 9800 gives -0.02, one of 9900 gives -0.01. Each call draws
    /// once, so an extra call shifts the later random results.
    /// </summary>
    private float RandomRise() => Random.Next(9800, 10000) / 10000f - 1;

    /// <summary>
    /// The part of the formula shared by normal and suicide damage. The power comes separately
    /// because the suicide attack scales it first.
    /// </summary>
    private float CalcBaseDamage(int attackerIndex, in SArtsStatus arts, float power)
    {
        ref var sender = ref RevisedOf(attackerIndex).status;
        ref var receiver = ref Opponent.activeCharaStatusRef.status;
        var isCritical = revisedTeamStatus.isCriticalMode;
        // Rises of the character and of the arts add up before they are applied: 0.2 and 0.1 make
        // 0.3, not 0.32.
        var rise = sender.sendingBaseDamageRise.rate + arts.damageRise.rate;
        // Normal attacks have no arts power for a critical to work on, so it raises the damage instead.
        if (isCritical && currentConditionFlag.HasAny(Condition.NormalAttack, Condition.RisingRushLaunchAttack))
        {
            rise += Param.criDamageRiseBase + sender.criDamageMultiplierAddend.rate;
            // Cleared so that the formula does not apply the critical a second time.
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
        // The formula uses up or changes the rate through the ref argument, and storing it hands
        // the new value to the final step. It stays in the revised status, so a further
        // calculation starts from it.
        sender.senderAntiAllDamageFallEffectRate = new SPermyriad(antiAll);
        return damage;
    }

    /// <summary>
    /// Pays out one hit before the last and notes the amount in sentDamageInPhase.
    /// </summary>
    private DamageReactionType SendReservedDamage(
        float coef,
        TeamStatus target,
        int targetCharaIndex,
        bool isImmortalDamage,
        int comboCountAddend
    )
    {
        ref var mine = ref revisedTeamStatus;
        var share = (int)(mine.reservedSendingDamageInPhase * coef);
        // Something must be left for the last hit. With 1000 reserved and a coefficient of 0.4,
        // two hits bring 400 each, a third would reach 1200 and brings 0, and the last hit brings
        // 200.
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
        // A negative cost, so the target gains vanish gauge for taking arts, unless armor takes
        // the hit.
        if (c.Has(Condition.Arts) && !target.currentConditionFlag.Has(Condition.ArmorReceive))
            target.gauges.SpendVanish(-Param.vanishGainOnReceiveArtsAttack);
        // Whatever rounding and zeroed shares left over is in here, so the hits of a phase add up
        // exactly to the reservation.
        var remaining = revisedTeamStatus.reservedSendingDamageInPhase - revisedTeamStatus.sentDamageInPhase;
        revisedTeamStatus.sentDamageInPhase = revisedTeamStatus.reservedSendingDamageInPhase;
        // Overrides the caller's choice during a Rising Rush: false for the finish bonus attack
        // alone, true for its other blows.
        if (c.Has(Condition.RisingRushMode))
            isImmortalDamage = !c.Has(Condition.RisingRushFinishBonusAttack);
        if (target.currentConditionFlag.Has(Condition.ArmorReceive))
        {
            target.teamManager.abilityManager.FlushPooledPopup();
            teamManager.abilityManager.FlushPooledPopup();
        }
        return SendDamage(remaining, target, targetCharaIndex, isImmortalDamage, comboCountAddend, 1);
    }

    /// <summary>
    /// The common exit for each kind of hit. Only the last hit passes an action of 1, so the combo
    /// penalty grows once per attack while the hit count grows with each hit.
    /// </summary>
    private DamageReactionType SendDamage(
        int damage,
        TeamStatus target,
        int targetCharaIndex,
        bool isImmortalDamage,
        int comboCountAddend,
        int comboActionAddend
    )
    {
        // Both logs take the full amount, even where it exceeds the health that the target has
        // left.
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.SentDamage, damage);
        target.teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedHitDamage, damage);
        // The combo is updated before the health, so whatever reacts to the loss of health already
        // sees this hit counted.
        target.blows.AddCombo(
            comboCountAddend,
            comboActionAddend,
            damage,
            revisedTeamStatus.isCriticalMode,
            currentConditionFlag,
            targetCharaIndex
        );
        return target.health.ReceiveDamage(damage, targetCharaIndex, isImmortalDamage, teamManager);
    }

    /// <summary>
    /// Called on the target's instance by the attacker, whose conditions come in as sender.
    /// </summary>
    private void AddCombo(int hitCount, int actionCount, int damage, bool isCritical, ConditionFlag sender, int targetIndex)
    {
        status.BroadcastChangeStatusEvent(Changed.ComboCount, -1, comboCount, comboCount + hitCount);
        comboCount += hitCount;
        // The -1 of an idle combo counts as 0, otherwise the first hit would come out one short.
        var total = Math.Max(comboDamage, 0) + damage;
        status.BroadcastChangeStatusEvent(Changed.ComboDamage, -1, comboDamage, total);
        comboDamage = total;
        comboCritical |= isCritical;
        comboRevise.AddCount(actionCount, sender);
        // A hit for 0 counts for the combo but does not mark the character as damaged.
        if (damage > 0)
            hadComboDamageCharacterList[targetIndex] = true;
    }

    /// <summary>What the attack of a phase is worth. The first condition that fits decides.</summary>
    public SArtsStatus GetAttackArtsStatus(int charaIndex, ConditionFlag c)
    {
        var pack = RevisedOf(charaIndex);
        // These checks stand first because a finishing attack may carry more general flags too,
        // which would match further down.
        if (c.HasAny(Condition.DokabakiFinishAttack, Condition.DoubleRisingRushLaunchAttack))
            return WithoutAilments(pack.GetArtsStatus(ArtsType.Strike));
        if (c.Has(Condition.BeamDokabakiFinishAttack))
            return WithoutAilments(pack.GetArtsStatus(ArtsType.Special));
        if (c.Has(Condition.RisingRushLaunchAttack))
            return Plain(Param.risingRushLaunchAttackPower, AttackParameterType.Complex, AttackAttribute.None);
        // Same arts as the finish attack below, but with the attribute removed, so no attribute
        // tolerance of its own applies.
        if (c.Has(Condition.RisingRushFinishBonusAttack))
        {
            var bonus = WithoutAilments(pack.GetArtsStatus(ArtsType.Special));
            bonus.attackAttribute = AttackAttribute.None;
            return bonus;
        }
        if (c.Has(Condition.RisingRushFinishAttack))
            return WithoutAilments(pack.GetArtsStatus(ArtsType.Special));
        // Neither strike nor shot alone, so power and critical are averaged: powers of 100 and 140
        // give 120. Ordinary arts in a Rising Rush do not enter here and use their own values.
        if (
            c.Has(Condition.RisingRushMode)
            && (c.Has(Condition.ArtsExtra) || (c.Has(Condition.RisingRushMainAttack) && !c.Has(Condition.Arts)))
        )
        {
            SArtsStatus strike = pack.GetArtsStatus(ArtsType.Strike),
                shot = pack.GetArtsStatus(ArtsType.Shot);
            return SArtsStatus.Create(
                (strike.power + shot.power) * 0.5f,
                (strike.critical + shot.critical) * 0.5f,
                AttackParameterType.Complex,
                AttackAttribute.None,
                -1
            );
        }
        // A style action is worth as much as the first strike. A normal attack with none of the
        // flags below falls through to the arts lookup.
        if (c.HasAny(Condition.NormalAttack, Condition.StyleAction))
        {
            if (c.HasAny(Condition.NormalAttackStrike1, Condition.StyleAction))
                return Plain(Param.normalAttack1Power, AttackParameterType.Strike, AttackAttribute.Shock);
            if (c.Has(Condition.NormalAttackStrike2))
                return Plain(Param.normalAttack2Power, AttackParameterType.Strike, AttackAttribute.Shock);
            if (c.Has(Condition.NormalAttackStrike3))
                return Plain(Param.normalAttack3Power, AttackParameterType.Strike, AttackAttribute.Shock);
            if (c.Has(Condition.NormalAttackShot))
                return Plain(Param.normalAttackShotPower, AttackParameterType.Shot, AttackAttribute.Shock);
            if (c.Has(Condition.NormalAttackTackle))
                return Plain(Param.normalAttackTacklePower, AttackParameterType.Complex, AttackAttribute.Shock);
        }

        // Several arts flags may be set at once; the first in this order wins. Without one, the
        // lookup is made with _Invalid.
        var arts = pack.GetArtsStatus(
            c.Has(Condition.ArtsUltimate) ? ArtsType._Ultimate
            : c.Has(Condition.ArtsExtra) ? ArtsType.Extra
            : c.Has(Condition.ArtsSpecial) ? ArtsType.Special
            : c.Has(Condition.ArtsShot) ? ArtsType.Shot
            : c.Has(Condition.ArtsStrike) ? ArtsType.Strike
            : ArtsType._Invalid
        );
        // Arts used inside a Rising Rush lose their chance of hold ailments and keep the other
        // ones.
        if (c.Has(Condition.RisingRushMode))
            arts.SetZeroedHoldAilmentAttachingProb();
        return arts;
    }

    /// <summary>
    /// Called on the attacker's instance, and writes to both teams. It must come before
    /// OnReserveDamage, which reads both flags while it computes the damage.
    /// </summary>
    internal void DecideCriticalAndGuard(in SArtsStatus attack)
    {
        ref var mine = ref revisedTeamStatus;
        // A consecutive attack repeats the last result without a new roll, so its phases are
        // critical together or not at all.
        mine.isCriticalMode = currentConditionFlag.Has(Condition.ConsecutiveCritical)
            ? varTeamStatus.isPrevPhaseCriticalMode
            : OnCheckAttackerCritical(attack.critical);
        varTeamStatus.isPrevPhaseCriticalMode = mine.isCriticalMode;
        if (mine.isCriticalMode)
        {
            teamManager.statsMgr.AddPhaseSituationFlag(Stats.Situation.CriticalAttack);
            status.currentConditionFlag = currentConditionFlag.With(Condition.Critical);
        }

        ref var theirs = ref Opponent.revisedTeamStatus;
        // Asked of the defender's instance, which rolls with its own active character. The
        // attacker's flag decides whether the earlier result is repeated.
        theirs.isGuardMode = currentConditionFlag.Has(Condition.ConsecutiveAutoGuard)
            ? Opponent.varTeamStatus.isPrevPhaseGuardMode
            : Opponent.blows.OnCheckDefenserGuard(attack.attackParamType);
        // Overrules the guard only after it was rolled, so a critical does not skip the defender's
        // roll. A critical hit is therefore never halved by a guard.
        if (
            mine.isCriticalMode
            || currentConditionFlag.Has(Condition.UnableAutoGuard)
            || Opponent.currentConditionFlag.Has(Condition.ArmorReceive)
            || Opponent.blows.NeverGuards
        )
            theirs.isGuardMode = false;
        // Stores the overruled result: after a critical phase, a consecutive one starts from no
        // guard.
        Opponent.varTeamStatus.isPrevPhaseGuardMode = theirs.isGuardMode;
        if (theirs.isGuardMode)
            Opponent.currentConditionFlag = Opponent.currentConditionFlag.With(Condition.AutoGuard);
    }

    private bool OnCheckAttackerCritical(float artsCriticalPoint)
    {
        // Hides the inherited status field inside this method; here it means the active
        // character's values.
        ref var status = ref activeCharaStatusRef.status;
        return Formulas.IsCritical(
            status.cri,
            Opponent.activeCharaStatusRef.status.cri,
            artsCriticalPoint,
            status.criProbRise.rate,
            status.criProbAddend.permyriad,
            status.criFinalProbFall.rate,
            Random
        );
    }

    private bool OnCheckDefenserGuard(AttackParameterType type)
    {
        ref var status = ref activeCharaStatusRef.status;
        // Only Shot uses the shot chance; Complex attacks are guarded with the strike chance.
        return DamageExpressions.IsGuardMode(
            (type == AttackParameterType.Shot ? status.shotGuardProb : status.strikeGuardProb).permyriad,
            Random
        );
    }

    /// <summary>
    /// For attacks that come from parameters instead of a character's arts: no critical points, and
    /// -1 as the last argument because no arts stand behind them.
    /// </summary>
    private static SArtsStatus Plain(float power, AttackParameterType type, AttackAttribute attribute) =>
        SArtsStatus.Create(power, 0, type, attribute, -1);

    /// <summary>
    /// Keeps power, type and attribute and sets the attaching chances to 0, so CheckHitAilment
    /// finds nothing to try.
    /// </summary>
    private static SArtsStatus WithoutAilments(SArtsStatus arts)
    {
        arts.FillAilmentAttachingProbPermyriad(0);
        return arts;
    }

    /// <summary>Ailment by ailment and rank by rank: every attempt may draw, so the order is part of the rules.</summary>
    private void CheckHitAilment(TeamStatus target, in SArtsStatus arts)
    {
        // Chances below 1 are skipped without an attempt. Ailments go to the target's active
        // character.
        for (var ailment = CharacterAilment.Paralyze; ailment < CharacterAilment._Num; ailment++)
        for (var rank = 0; rank < Constants.AilmentRankCount; rank++)
            if (arts.GetAttachingAilmentProbPermyriad(ailment, rank) is >= 1 and var chance)
                status.SendHitAilment(teamManager.activeCharaIndex, target, target.teamManager.activeCharaIndex, ailment, chance, rank);
    }

    /// <summary>
    /// Applies what the attacker's enhancements yield on a hit, first those tied to the arts type,
    /// then the drains that work with any attack.
    /// </summary>
    private void ProcessHitEnhancements(ConditionFlag c)
    {
        if (c.Has(Condition.ArtsStrike))
            GainByArts(ArtsType.Strike);
        if (c.Has(Condition.ArtsShot))
            GainByArts(ArtsType.Shot);
        if (c.Has(Condition.ArtsSpecial))
            GainByArts(ArtsType.Special);

        if (Enhancement(CharacterEnhancement.EnergyDrain) is { } energy)
            DrainEnergy(Param.GetEnergyDrain(energy.rank, false));
        if (Enhancement(CharacterEnhancement.HealthDrain) is { } health)
            DrainHealth(Param.GetHealthDrainRatePer(health.rank, false));
        // Paid on top of the two single drains, with its own amounts, so a character with all
        // three gets each of them.
        if (Enhancement(CharacterEnhancement.HealthAndEnergyDrain) is not { } both)
            return;
        DrainEnergy(Param.GetEnergyDrain(both.rank, true));
        DrainHealth(Param.GetHealthDrainRatePer(both.rank, true));
    }

    private void GainByArts(ArtsType type)
    {
        // Works by offset: the enhancements for each arts type must follow one another in the
        // order of ArtsType. The same holds for the two groups below.
        if (Enhancement(CharacterEnhancement.EnergyGain_Strike + (int)type) is { } energy)
            status.gauges.AddEnergy(Param.GetEnergyGain(energy.rank, type));
        if (Enhancement(CharacterEnhancement.HealthGain_Strike + (int)type) is { } health)
            status.health.ReceiveRateRestoration(
                Param.GetHealthGainRatePer(health.rank, type) / 100,
                int.MaxValue,
                teamManager.activeCharaIndex
            );
        if (Enhancement(CharacterEnhancement.EnergyDeaden_Strike + (int)type) is { } deaden)
            Opponent.gauges.AddEnergy(-Param.GetEnergyDeaden(deaden.rank, type));
    }

    private ConditionElement? Enhancement(CharacterEnhancement type) => condVariationMgr.GetEnhancement(type, teamManager.activeCharaIndex);

    /// <summary>
    /// The gain is not limited by what the opponent has: the same amount is added here and
    /// subtracted there.
    /// </summary>
    private void DrainEnergy(int energy)
    {
        status.gauges.AddEnergy(energy);
        Opponent.gauges.AddEnergy(-energy);
    }

    /// <summary>Measured by the damage of the whole phase.</summary>
    private void DrainHealth(float ratePer) =>
        status.health.ReceiveRestoration(
            (int)(ratePer * revisedTeamStatus.reservedSendingDamageInPhase / 100),
            teamManager.activeCharaIndex
        );
}
