using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Formulas;

namespace Vortan.Battle.Teams;

// Ailments that hits bring along, and health and energy that come back.
public sealed partial class TeamStatus
{
    /// <summary>One attempt of an arts attack or an ability. Whether it lands is the receiving team's draw.</summary>
    public void SendHitAilment(
        int senderCharaIndex,
        TeamStatus target,
        int targetCharaIndex,
        CharacterAilment ailment,
        float baseProbPermyriad,
        int rank
    )
    {
        if (baseProbPermyriad <= 0)
            return;
        var held = target.condVariationMgr.GetAilment(ailment, targetCharaIndex);
        var rise = held == null ? 0 : Param.GetSublimingAilmentProbRise(ailment, held.rank, rank);
        var addend = target.RevisedOf(targetCharaIndex).status.receivingAilmentProbAddendPermyriad[(int)ailment];
        var final = DamageExpressions.CalcReceivingAilmentProbPermyriad(baseProbPermyriad, 0, rise, 0, addend);
        var timeRise = RevisedOf(senderCharaIndex).status.attachingAilmentTimeCountRisePermyriad[(int)ailment] / 10000f;
        var timeCount = DamageExpressions.CalcAttachingAilmentTimeCount(Param.GetAilmentBaseTimeCount(ailment, rank), timeRise);

        if (target.ReceiveAilment(varCharaStatus[senderCharaIndex].level, targetCharaIndex, ailment, final, rank, timeCount))
            teamManager.statsMgr.attachedAilmentCount[(int)ailment]++;
    }

    public void ForceExpireHoldAilment(int charaIndex)
    {
        condVariationMgr.ForceExpireCharaAilment(charaIndex, CharacterAilment.Faint, ForceExpireCause.User);
        condVariationMgr.ForceExpireCharaAilment(charaIndex, CharacterAilment.BlowFaint, ForceExpireCause.User);
        condVariationMgr.ForceExpireCharaAilment(charaIndex, CharacterAilment.Bind, ForceExpireCause.User);
        condVariationMgr.ForceExpireCharaAilment(charaIndex, CharacterAilment.Flash, ForceExpireCause.User);
    }

    public void ReceiveRestoration(int restoration, int charaIndex, bool popupRestoration = true)
    {
        var character = varCharaStatus[charaIndex];
        if (character.isDead || character.isDeadFormChanged)
            return;
        var heal = Math.Max((int)((RevisedOf(charaIndex).status.healthRecoveryRise.rate + 1) * restoration), 0);
        if (popupRestoration)
            Battle.presentation.PlayHealthPopUp(teamManager, charaIndex, HealthPopUp.Recovery, heal);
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
        return heal == 0 ? 0 : Math.Clamp((status.healthMax - varCharaStatus[charaIndex].health) / heal, 0, 1);
    }

    public float SimulateRateRestoration(float rate, int limitationMax, int charaIndex) =>
        SimulateRestoration(RateRestoration(rate, limitationMax, charaIndex), charaIndex);

    private int RateRestoration(float rate, int limitationMax, int charaIndex) =>
        Math.Clamp((int)(BaseOf(charaIndex).status.healthMax * rate), 0, limitationMax);

    /// <summary>Ailment by ailment and rank by rank: every attempt may draw, so the order is part of the rules.</summary>
    private void CheckHitAilment(TeamStatus target, in SArtsStatus arts)
    {
        for (var ailment = CharacterAilment.Paralyze; ailment < CharacterAilment._Num; ailment++)
        for (var rank = 0; rank < Constants.AilmentRankCount; rank++)
            if (arts.GetAttachingAilmentProbPermyriad(ailment, rank) is >= 1 and var chance)
                SendHitAilment(teamManager.activeCharaIndex, target, target.teamManager.activeCharaIndex, ailment, chance, rank);
    }

    private bool ReceiveAilment(
        int senderLevel,
        int charaIndex,
        CharacterAilment ailment,
        float finalProbPermyriad,
        int rank,
        float attachingTimeCount
    )
    {
        if (
            finalProbPermyriad < Constants.ReceivingAilmentBlockProbPermyriadThreshold
            || currentConditionFlag.Has(Condition.ArmorReceive)
            || IsShieldedByHeat
        )
            return Refuse(Localization.Id.AbilityEffectPopup_Block);
        var timeCount = DamageExpressions.CalcReceivingAilmentTimeCount(
            attachingTimeCount,
            RevisedOf(charaIndex).status.ailmentTolerance[(int)ailment]
        );
        if (!(Random.Next(0, 10000) < finalProbPermyriad))
            return Refuse(Localization.Id.AbilityEffectPopup_Miss);
        if (IsProtected(ailment, charaIndex))
            return Refuse(Localization.Id.AbilityEffectPopup_Block);

        var added = condVariationMgr.AddAilment(ailment, new ConditionElement(rank, timeCount) { senderLevel = senderLevel }, charaIndex);
        if (ailment.IsHoldAilment())
            comboRevise.negativeCancelCount = 0;
        if (!added)
            return Refuse(Localization.Id.AbilityEffectPopup_NoEffect);
        Battle.presentation.PlayAilmentPopUp(teamManager, charaIndex, ailment, rank);
        revisedTeamStatus.receivedAilmentCount[(int)ailment]++;
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedCharacterAilment, 1);
        teamManager.OpponentTeam.statsMgr.AddPhaseSituationFlag(Stats.Situation.OpponentReceivedAilment);
        return true;

        bool Refuse(Localization.Id text)
        {
            PopUp(charaIndex, text);
            return false;
        }
    }

    /// <summary>Lasting protections first, so that counted ones are not wasted; at most one use is spent.</summary>
    private bool IsProtected(CharacterAilment ailment, int charaIndex) =>
        condVariationMgr.HasEnhancement(AntiAilment.GetMatchedAntiAilment(ailment), charaIndex)
        || condVariationMgr.HasEnhancement(CharacterEnhancement.AntiAilment, charaIndex)
        || condVariationMgr.HasEnhancement(CharacterEnhancement.AntiDebuffAndAilment, charaIndex)
        || condVariationMgr.UseCountEnhancement(AntiAilment.GetMatchedCountAntiAilment(ailment), charaIndex)
        || condVariationMgr.UseCountEnhancement(CharacterEnhancement.Count_AntiAilment, charaIndex)
        || condVariationMgr.UseCountEnhancement(CharacterEnhancement.Count_AntiDebuffAndAilment, charaIndex);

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
        if (Enhancement(CharacterEnhancement.HealthAndEnergyDrain) is not { } both)
            return;
        DrainEnergy(Param.GetEnergyDrain(both.rank, true));
        DrainHealth(Param.GetHealthDrainRatePer(both.rank, true));
    }

    private void GainByArts(ArtsType type)
    {
        if (Enhancement(CharacterEnhancement.EnergyGain_Strike + (int)type) is { } energy)
            AddEnergy(Param.GetEnergyGain(energy.rank, type));
        if (Enhancement(CharacterEnhancement.HealthGain_Strike + (int)type) is { } health)
            ReceiveRateRestoration(Param.GetHealthGainRatePer(health.rank, type) / 100, int.MaxValue, teamManager.activeCharaIndex);
        if (Enhancement(CharacterEnhancement.EnergyDeaden_Strike + (int)type) is { } deaden)
            Opponent.AddEnergy(-Param.GetEnergyDeaden(deaden.rank, type));
    }

    private ConditionElement? Enhancement(CharacterEnhancement type) => condVariationMgr.GetEnhancement(type, teamManager.activeCharaIndex);

    private void DrainEnergy(int energy)
    {
        AddEnergy(energy);
        Opponent.AddEnergy(-energy);
    }

    /// <summary>Measured by the damage of the whole phase.</summary>
    private void DrainHealth(float ratePer) =>
        ReceiveRestoration((int)(ratePer * revisedTeamStatus.reservedSendingDamageInPhase / 100), teamManager.activeCharaIndex);

    private void PopUp(int charaIndex, Localization.Id text) => Battle.presentation.PlayAbilityPopUp(teamManager, charaIndex, text);
}
