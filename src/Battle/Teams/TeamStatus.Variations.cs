using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

// Once per phase the revised layer is made up anew. The steps are separate, because every team must have finished one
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
        for (var arts = Condition.ArtsStrike; arts <= Condition.ArtsUltimate; arts++)
            if (previous.Has(arts) && (!conditions.Has(arts) || conditions.Has(Condition.ArtsStartUp)))
                Emit(AbilityTrigger.ArtsEnd_Strike + (arts - Condition.ArtsStrike));
        if (conditions.Has(Condition.ChainCancel))
            Opponent.comboRevise.chainDmgRisePer += Param.GetChainDmgRisePerAddend(conditions, previous);
        if (conditions.Has(Condition.NegativeCancel))
            Opponent.comboRevise.AddNegativeCancelCount(1);
    }

    public void UpdateVariation(int elapsedTimeCount)
    {
        condVariationMgr.Update(elapsedTimeCount, ailmentProgressRise!);
        variationMgr.Update(elapsedTimeCount);
    }

    public void CheckAndMarkVariation()
    {
        var active = teamManager.activeCharaIndex;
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
        for (var form = 0; form < revisedCharaStatus.Length; form++)
            revisedCharaStatus[form].Reset(BaseOf(teamManager.GetCharaIndexByFormIndex(form)));
        revisedTeamStatus = baseTeamStatus;
        revisedDopTeamStatus = baseDopTeamStatus;
        variationMgr.ApplyMarkedElements();
    }

    /// <summary>Brings everything into its bounds and, when an attack lands, draws for critical and guard.</summary>
    public void OnAfterApplyVariation()
    {
        var active = teamManager.activeCharaIndex;
        var attack = GetAttackArtsStatus(active, currentConditionFlag);
        var opponentTeam = teamManager.OpponentTeam;
        var opponentAttribute = Opponent.FormOf(opponentTeam.activeCharaIndex).attribute;
        var opponentIgnores = Opponent.condVariationMgr.HasEnhancement(
            CharacterEnhancement.IgnoreDisadvantage,
            opponentTeam.activeCharaIndex
        );

        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            CharaStatusPack revised = RevisedOf(i),
                origin = BaseOf(i);
            var fixes = Param.ver2 && !teamManager.GetCharacter(i)!.charaMaster.isNpcChara;
            revised.status.Clamp(origin.status, attack.attackParamType, fixes ? Param.stdFixCoefX : 1, fixes ? Param.shdFixCoefX : 1);

            var character = varCharaStatus[i];
            var before = character.health;
            character.Clamp(revised);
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
            BroadcastChangeStatusEvent(Changed.Effectiveness, i, character.effectivenessRisePer, rise);
            character.effectivenessRisePer = rise;
        }
        revisedTeamStatus.Clamp();
        varTeamStatus.Clamp(revisedTeamStatus);
        varDopTeamStatus?.Clamp(revisedDopTeamStatus);
        if (currentConditionFlag.Has(Condition.AttackHit))
            DecideCriticalAndGuard(attack);

        onEndVariation?.Invoke();
    }

    /// <summary>What the attack of a phase is worth. The first condition that fits decides.</summary>
    public SArtsStatus GetAttackArtsStatus(int charaIndex, ConditionFlag c)
    {
        var pack = RevisedOf(charaIndex);
        if (c.HasAny(Condition.DokabakiFinishAttack, Condition.DoubleRisingRushLaunchAttack))
            return WithoutAilments(pack.GetArtsStatus(ArtsType.Strike));
        if (c.Has(Condition.BeamDokabakiFinishAttack))
            return WithoutAilments(pack.GetArtsStatus(ArtsType.Special));
        if (c.Has(Condition.RisingRushLaunchAttack))
            return Plain(Param.risingRushLaunchAttackPower, AttackParameterType.Complex, AttackAttribute.None);
        if (c.Has(Condition.RisingRushFinishBonusAttack))
        {
            var bonus = WithoutAilments(pack.GetArtsStatus(ArtsType.Special));
            bonus.attackAttribute = AttackAttribute.None;
            return bonus;
        }
        if (c.Has(Condition.RisingRushFinishAttack))
            return WithoutAilments(pack.GetArtsStatus(ArtsType.Special));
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

        var arts = pack.GetArtsStatus(
            c.Has(Condition.ArtsUltimate) ? ArtsType._Ultimate
            : c.Has(Condition.ArtsExtra) ? ArtsType.Extra
            : c.Has(Condition.ArtsSpecial) ? ArtsType.Special
            : c.Has(Condition.ArtsShot) ? ArtsType.Shot
            : c.Has(Condition.ArtsStrike) ? ArtsType.Strike
            : ArtsType._Invalid
        );
        if (c.Has(Condition.RisingRushMode))
            arts.SetZeroedHoldAilmentAttachingProb();
        return arts;
    }

    private void DecideCriticalAndGuard(in SArtsStatus attack)
    {
        ref var mine = ref revisedTeamStatus;
        mine.isCriticalMode = currentConditionFlag.Has(Condition.ConsecutiveCritical)
            ? varTeamStatus.isPrevPhaseCriticalMode
            : OnCheckAttackerCritical(attack.critical);
        varTeamStatus.isPrevPhaseCriticalMode = mine.isCriticalMode;
        if (mine.isCriticalMode)
        {
            teamManager.statsMgr.AddPhaseSituationFlag(Stats.Situation.CriticalAttack);
            currentConditionFlag = currentConditionFlag.With(Condition.Critical);
        }

        ref var theirs = ref Opponent.revisedTeamStatus;
        theirs.isGuardMode = currentConditionFlag.Has(Condition.ConsecutiveAutoGuard)
            ? Opponent.varTeamStatus.isPrevPhaseGuardMode
            : Opponent.OnCheckDefenserGuard(attack.attackParamType);
        if (
            mine.isCriticalMode
            || currentConditionFlag.Has(Condition.UnableAutoGuard)
            || Opponent.currentConditionFlag.Has(Condition.ArmorReceive)
            || Opponent.NeverGuards
        )
            theirs.isGuardMode = false;
        Opponent.varTeamStatus.isPrevPhaseGuardMode = theirs.isGuardMode;
        if (theirs.isGuardMode)
            Opponent.currentConditionFlag = Opponent.currentConditionFlag.With(Condition.AutoGuard);
    }

    private bool OnCheckAttackerCritical(float artsCriticalPoint)
    {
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
        return DamageExpressions.IsGuardMode(
            (type == AttackParameterType.Shot ? status.shotGuardProb : status.strikeGuardProb).permyriad,
            Random
        );
    }

    private static SArtsStatus Plain(float power, AttackParameterType type, AttackAttribute attribute) =>
        SArtsStatus.Create(power, 0, type, attribute, -1);

    private static SArtsStatus WithoutAilments(SArtsStatus arts)
    {
        arts.FillAilmentAttachingProbPermyriad(0);
        return arts;
    }
}
