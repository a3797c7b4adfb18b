/*
 * Puts lasting conditions on fighters and teams, and takes them off again. The attaching effects
 * build a ConditionElement from their rank and timeCount and hand it to the target's
 * condVariationMgr, whose answer decides the result; AbilityEffect_AttachAilment instead leaves
 * the whole hit to SendHitAilment. The deletions built on DeletingEffect supply Delete and
 * IsThere, from which the base makes the result and the score. Ailments and enhancements sit in
 * condVariationMgr, buffs and debuffs in variationMgr, so a deletion that covers both kinds has to
 * ask both managers.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities.Effects;

/// <summary>The parameter is the chance in ten-thousandths; the other side's resistance and luck decide.</summary>
public sealed class AbilityEffect_AttachAilment : CharacterTargetableAbilityEffect
{
    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara) => Useful;

    public CharacterAilment type;
    public int rank;

    /// <summary>
    /// The hit goes out from the owner's team, with the raw parameter as its chance. An ability
    /// without an owner sends it in the name of its team's active fighter. The outcome isn't looked
    /// at here: the result is a silent success even when the ailment doesn't take.
    /// </summary>
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        call.ownerTeam.status.SendHitAilment(
            call.ownerChara?.charaIndex ?? call.ownerTeam.activeCharaIndex,
            targetTeam.status,
            targetCharaIndex,
            type,
            call.param,
            rank
        );
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>Gives a fighter a lasting gift.</summary>
public sealed class AbilityEffect_AttachEnhancement : CharacterTargetableAbilityEffect
{
    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara) => Useful;

    public CharacterEnhancement type;
    public int rank;

    /// <summary>
    /// The deleting effects have low priority and act last, so an enhancement given at the same
    /// moment is already there when they look for something to remove.
    /// </summary>
    public override Priority priority => Priority.High;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // The fraction of timeCount is cut off. Whether the enhancement can be removed later is
        // fixed now, from this effect's own group flags.
        var element = new ConditionElement(rank, (int)timeCount, groupFlag.HasFlag(AbilityEffectGroup.Removable));
        if (!targetTeam.status.condVariationMgr.AddEnhancement(type, element, targetCharaIndex))
            return new(EffectResult.NoEffect, isGood: true);
        // The icon carries a number only for enhancements that are counted, where timeCount is
        // that count. For the others it stays 0.
        return new(
            EffectResult.Success_Popup,
            new SStatusIcon(StatusIconKind.Enhancement, (int)type, rank) { count = type.IsCountEnhancement() ? (int)timeCount : 0 }
        );
    }
}

public sealed class AbilityEffect_AttachExtraAilment : CharacterTargetableAbilityEffect
{
    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara) => Useful;

    public CharacterExtraAilment type;
    public int rank;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Only an effect flagged as Blockable is stopped by the shield. The check comes before
        // AddAilment, so a blocked ailment leaves nothing behind on the target.
        if (groupFlag.HasFlag(AbilityEffectGroup.Blockable) && targetTeam.status.IsShieldedByHeat)
            return EffectResult.Blocked;
        // The ailment keeps the level of its sender. Without an owner that level counts as 1.
        var element = new ConditionElement(rank, (int)timeCount) { senderLevel = call.ownerChara?.charaMaster.level ?? 1 };
        var isAdded = targetTeam.status.condVariationMgr.AddAilment(type, element, targetCharaIndex);
        return new(isAdded ? EffectResult.Success_Popup : EffectResult.NoEffect, isGood: false);
    }
}

/// <summary>The parameter is the chance in ten-thousandths.</summary>
public sealed class AbilityEffect_AttachTeamAilment : SideTargetableAbilityEffect
{
    public TeamAilment type;
    public int rank;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Drawn in every case, so that both machines draw alike.
        var roll = call.ownerTeam.battleRandomObj.Next(0, 100);
        // The shield comes before luck: a blockable ailment on a shielded team is Blocked even if
        // the roll would have missed.
        if (groupFlag.HasFlag(AbilityEffectGroup.Blockable) && targetTeam.status.IsShieldedByHeat)
            return EffectResult.Blocked;
        // At a rate of 0.25 the rolls 0 to 24 succeed and 25 to 99 miss. A rate of 0 never
        // succeeds, as 0 is not greater than a roll of 0, and a rate of 1 beats 99.
        if (!(call.rate * 100 > roll))
            return EffectResult.Miss;
        if (
            !targetTeam.status.condVariationMgr.AddAilment(
                type,
                new ConditionElement(rank, (int)timeCount, groupFlag.HasFlag(AbilityEffectGroup.Removable))
            )
        )
            return EffectResult.NoEffect;
        // Both teams keep count, the target of what it received and the owner's team of what it
        // attached, by type. This stands after the checks, so blocked, missed and refused ailments
        // don't count.
        targetTeam.statsMgr.AddPhaseLog(Stats.Counter.ReceivedTeamAilment, 1);
        call.ownerTeam.statsMgr.attachedTeamAilmentCount[(int)type]++;
        return EffectResult.Success_Popup;
    }
}

public sealed class AbilityEffect_AttachTeamEnhancement : SideTargetableAbilityEffect
{
    public TeamEnhancement type;
    public int rank;

    /// <summary>
    /// Unlike the team ailment this needs no luck and no shield check; only AddEnhancement can
    /// refuse it.
    /// </summary>
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var isAdded = targetTeam.status.condVariationMgr.AddEnhancement(
            type,
            new ConditionElement(rank, (int)timeCount, groupFlag.HasFlag(AbilityEffectGroup.Removable))
        );
        return isAdded ? EffectResult.Success_Popup : EffectResult.NoEffect;
    }
}

/// <summary>Takes things off a fighter, after all other effects have acted.</summary>
public abstract class DeletingEffect : CharacterTargetableAbilityEffect
{
    /// <summary>
    /// Each mask joins the kind with Removable, so that the deletions ask for elements that
    /// abilities may take away.
    /// </summary>
    protected const AbilityEffectGroup Buffs = AbilityEffectGroup.GoodEffect | AbilityEffectGroup.Removable,
        Debuffs = AbilityEffectGroup.BadEffect | AbilityEffectGroup.Removable;

    public override Priority priority => Priority.Low;

    /// <summary>
    /// Delete has to say truthfully whether anything went, as its answer alone chooses between the
    /// popup and NoEffect.
    /// </summary>
    protected sealed override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex) =>
        new(Delete(targetTeam.status, targetCharaIndex) ? EffectResult.Success_Popup : EffectResult.NoEffect, isGood: IsGood);

    /// <summary>
    /// Scoring asks IsThere and leaves the target as it is. Each pair of IsThere and Delete must
    /// look at the same things, or the score would promise a deletion that finds nothing.
    /// </summary>
    protected sealed override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        IsThere(targetTeam.status, targetCharaIndex) ? 1 : 0;

    /// <summary>For the fighter who loses it.</summary>
    protected virtual bool IsGood => true;

    /// <summary>
    /// Removes what it finds on the fighter in this slot and returns true if there was something.
    /// </summary>
    protected abstract bool Delete(TeamStatus target, int slot);
    /// <summary>
    /// Only asks and must not change the target, because it runs for a mere score.
    /// </summary>
    protected abstract bool IsThere(TeamStatus target, int slot);
}

public sealed class AbilityEffect_DeleteAilment : DeletingEffect
{
    protected override bool Delete(TeamStatus target, int slot) =>
        target.condVariationMgr.ForceExpireCharaAilment(slot, ForceExpireCause.User);

    protected override bool IsThere(TeamStatus target, int slot) => target.condVariationMgr.HasAnyAilment(slot);
}

public sealed class AbilityEffect_DeleteBuff : DeletingEffect
{
    /// <summary>
    /// Losing a buff is bad for the target, so the result is marked as such.
    /// </summary>
    protected override bool IsGood => false;

    protected override bool Delete(TeamStatus target, int slot) =>
        target.variationMgr.ForceExpireCharaElement(slot, Buffs, ForceExpireCause.User);

    protected override bool IsThere(TeamStatus target, int slot) => target.variationMgr.HasAnyElement(slot, Buffs);
}

public sealed class AbilityEffect_DeleteDebuff : DeletingEffect
{
    protected override bool Delete(TeamStatus target, int slot) =>
        target.variationMgr.ForceExpireCharaElement(slot, Debuffs, ForceExpireCause.User);

    protected override bool IsThere(TeamStatus target, int slot) => target.variationMgr.HasAnyElement(slot, Debuffs);
}

public sealed class AbilityEffect_DeleteEnhancement : DeletingEffect
{
    protected override bool IsGood => false;

    protected override bool Delete(TeamStatus target, int slot) =>
        target.condVariationMgr.ForceExpireCharaEnhancement(slot, ForceExpireCause.User);

    protected override bool IsThere(TeamStatus target, int slot) => target.condVariationMgr.HasAnyEnhancement(slot);
}

public sealed class AbilityEffect_DeleteBuffAndEnhancement : DeletingEffect
{
    protected override bool IsGood => false;

    /// <summary>
    /// The single bar is needed: both calls have to run. With a double bar the buffs would stay on
    /// as soon as one enhancement had been removed.
    /// </summary>
    protected override bool Delete(TeamStatus target, int slot) =>
        target.condVariationMgr.ForceExpireCharaEnhancement(slot, ForceExpireCause.User)
        | target.variationMgr.ForceExpireCharaElement(slot, Buffs, ForceExpireCause.User);

    /// <summary>
    /// Here the double bar is fine, since nothing is removed and one hit settles the answer.
    /// </summary>
    protected override bool IsThere(TeamStatus target, int slot) =>
        target.variationMgr.HasAnyElement(slot, Buffs) || target.condVariationMgr.HasAnyEnhancement(slot);
}

public sealed class AbilityEffect_DeleteDebuffAndAilment : DeletingEffect
{
    /// <summary>
    /// Ailments and debuffs both go, for the same reason with the single bar; the popup comes if
    /// either call removed something.
    /// </summary>
    protected override bool Delete(TeamStatus target, int slot) =>
        target.condVariationMgr.ForceExpireCharaAilment(slot, ForceExpireCause.User)
        | target.variationMgr.ForceExpireCharaElement(slot, Debuffs, ForceExpireCause.User);

    protected override bool IsThere(TeamStatus target, int slot) =>
        target.variationMgr.HasAnyElement(slot, Debuffs) || target.condVariationMgr.HasAnyAilment(slot);
}

public sealed class AbilityEffect_DeleteExtraAilment : CharacterTargetableAbilityEffect
{
    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara) => Useful;

    public CharacterExtraAilment type;

    /// <summary>
    /// The answer of the manager is dropped, so the result is the same silent success whether or
    /// not the fighter had this ailment.
    /// </summary>
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        targetTeam.status.condVariationMgr.ForceExpireCharaAilment(targetCharaIndex, type, ForceExpireCause.User);
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_DeleteSelectedEnhancement : CharacterTargetableAbilityEffect
{
    public CharacterEnhancement enhancement;

    /// <summary>Quietly, and also what abilities may not take away.</summary>
    public bool isSystemDelete = true;

    public override Priority priority => Priority.Low;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // The cause carries the difference between the two modes to the manager: System for the
        // quiet deletion, User for one that counts as the act of an ability.
        var isGone = targetTeam.status.condVariationMgr.ForceExpireCharaEnhancement(
            targetCharaIndex,
            enhancement,
            isSystemDelete ? ForceExpireCause.System : ForceExpireCause.User
        );
        // A system deletion shows nothing, even if the enhancement wasn't there. Otherwise the
        // popup depends on whether it has gone, and the loss counts as bad for the target.
        return isSystemDelete
            ? EffectResult.Success_NoPopup
            : new SEffectResultContext(isGone ? EffectResult.Success_Popup : EffectResult.NoEffect, isGood: false);
    }

    /// <summary>
    /// Worth 1 if the fighter has this very enhancement, and 0 otherwise. The score doesn't look at
    /// isSystemDelete.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.condVariationMgr.HasEnhancement(enhancement, targetCharaIndex) ? 1 : 0;
}
