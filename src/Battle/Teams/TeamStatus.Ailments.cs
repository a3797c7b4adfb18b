/*
 * Decides whether an ailment carried by an attack takes hold of a fighter, and records it if it
 * does. SendHitAilment runs on the attacking team and works out chance and duration from the
 * revised status of both sides. ReceiveAilment, on the target's team, then blocks, draws, checks
 * protections and stores the ailment. Its answer tells the sender whether to count a success, and
 * refusals are shown through SayRefused.
 */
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
        // A target that already holds the ailment gets an extra chance that depends on the held
        // rank and the new one; otherwise the rise is 0.
        var rise = held == null ? 0 : Param.GetSublimingAilmentProbRise(ailment, held.rank, rank);
        var addend = target.RevisedOf(targetCharaIndex).status.receivingAilmentProbAddendPermyriad[(int)ailment];
        var final = DamageExpressions.CalcReceivingAilmentProbPermyriad(baseProbPermyriad, 0, rise, 0, addend);
        // Permyriad to rate: a rise of 2500 gives 0.25.
        var timeRise = RevisedOf(senderCharaIndex).status.attachingAilmentTimeCountRisePermyriad[(int)ailment] / 10000f;
        var timeCount = DamageExpressions.CalcAttachingAilmentTimeCount(Param.GetAilmentBaseTimeCount(ailment, rank), timeRise);

        if (target.ReceiveAilment(varCharaStatus[senderCharaIndex].level, targetCharaIndex, ailment, final, rank, timeCount))
            teamManager.statsMgr.attachedAilmentCount[(int)ailment]++;
    }

    public void ForceExpireHoldAilment(int charaIndex)
    {
        foreach (var ailment in AilmentKind.Holding)
            condVariationMgr.ForceExpireCharaAilment(charaIndex, ailment, ForceExpireCause.User);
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
        // These refusals come before the draw, so they use up neither a random number nor a
        // counted protection.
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
        // Draws 0 to 9999, so 2500 succeeds for 0 to 2499, a quarter of the time, and 10000 or
        // more can't miss.
        if (!(Random.Next(0, 10000) < finalProbPermyriad))
            return Refuse(Localization.Id.AbilityEffectPopup_Miss);
        // Asked only after a successful draw, because IsProtected may spend a counted protection.
        if (IsProtected(ailment, charaIndex))
            return Refuse(Localization.Id.AbilityEffectPopup_Block);

        // The sender's level stays with the ailment, since slip damage is later worked out from
        // it.
        var added = condVariationMgr.AddAilment(ailment, new ConditionElement(rank, timeCount) { senderLevel = senderLevel }, charaIndex);
        // Done even when the ailment turns out not to have been added.
        if (ailment.IsHoldAilment())
            blows.comboRevise.negativeCancelCount = 0;
        if (!added)
            return Refuse(Localization.Id.AbilityEffectPopup_NoEffect);
        Battle.presentation.PlayAilmentPopUp(teamManager, charaIndex, ailment, rank);
        // ReceiveDamage reads this count for Faint and BlowFaint to choose the body's reaction, so
        // the ailment has to be recorded before the damage of the same hit arrives.
        revisedTeamStatus.receivedAilmentCount[(int)ailment]++;
        teamManager.statsMgr.AddPhaseLog(Stats.Counter.ReceivedCharacterAilment, 1);
        teamManager.OpponentTeam.statsMgr.AddPhaseSituationFlag(Stats.Situation.OpponentReceivedAilment);
        return true;

        bool Refuse(Localization.Id text)
        {
            SayRefused(charaIndex, text);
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

    /// <summary>Something bad for the fighter has had no effect.</summary>
    internal void SayRefused(int charaIndex, Localization.Id text) =>
        Battle.presentation.PlayAbilityPopUp(teamManager, charaIndex, text, isGood: false);
}
