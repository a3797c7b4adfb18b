/*
 * Turns ability effects into lasting changes to the numbers of fighters, teams and kinds of arts,
 * and ends such changes early. An OnInvoke scales coefficients by the call's param, puts the
 * result in a VariationElement and hands it to the target team's variationMgr; the fighter and
 * arts effects ask Lasting.IsBlocked before that. An OnApply uses the same scaled numbers but adds
 * them straight to the owner team's status, with no element and so no time or blocking. The
 * terminating effect finds elements again by ability id, in the lists of fighters and of the team.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Formulas;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities.Effects;

/// <summary>How much one value changes for a parameter of 1. Rises are in ten-thousandths; values of a list have a number behind a point.</summary>
public sealed record StatusCoef(string field, float value)
{
    /// <summary>
    /// Every entry hands its field the value times param, so a value of 50 with a param of 3 gives
    /// 150. An empty list returns the untouched new T().
    /// </summary>
    public static T Sum<T>(StatusCoef[] coefs, float param)
        where T : unmanaged
    {
        var sum = new T();
        foreach (var coef in coefs)
            Numbers<T>.Set(ref sum, coef.field, coef.value * param);
        return sum;
    }
}

/// <summary>What buffs and debuffs of all kinds have in common.</summary>
internal static class Lasting
{
    /// <summary>Some fighters make good things last longer, some bad ones.</summary>
    public static int TimeCount(this AbilityEffectBase effect, in AbilityCall call)
    {
        // A negative time passes through unscaled. Otherwise a rate of 0.5 would turn -1 into -2.
        if (effect.timeCount < 0)
            return (int)effect.timeCount;
        var rate = 0f;
        if (call.ownerChara != null)
        {
            // The rates come from the fighter who causes the effect, not from the one it lands on.
            // Without an owner the rate stays 0 and the time is only rounded.
            ref var owner = ref call.ownerTeam.status.RevisedOf(call.ownerChara.charaIndex).status;
            if (effect.groupFlag.HasFlag(AbilityEffectGroup.GoodEffect))
                rate = owner.buffTimeCountRise.rate;
            // This assigns and does not add: an effect flagged both good and bad gets the debuff
            // rate alone.
            if (effect.groupFlag.HasFlag(AbilityEffectGroup.BadEffect))
                rate = owner.debuffTimeCountRise.rate;
        }
        // MathF.Round sends halves to the even number: 10 counts at a rate of 0.25 make 12.5 and
        // end as 12, while 300 at 0.5 make 450.
        return (int)MathF.Round((1 + rate) * effect.timeCount);
    }

    /// <summary>Lasting protections first, so that counted ones are not wasted.</summary>
    public static bool IsBlocked(this AbilityEffectBase effect, TeamManager target, int charaIndex)
    {
        var conditions = target.status.condVariationMgr;
        // HasFlag with two joined flags asks for both, so a bad effect that isn't Blockable passes
        // without any protection being touched. The chain of || stops at the first hit, so at most
        // one counted protection answers for one effect. Ask once per attempt, since asking can
        // use up a count.
        return effect.groupFlag.HasFlag(AbilityEffectGroup.BadEffect | AbilityEffectGroup.Blockable)
            && (
                conditions.HasEnhancement(CharacterEnhancement.AntiDebuff, charaIndex)
                || conditions.HasEnhancement(CharacterEnhancement.AntiDebuffAndAilment, charaIndex)
                || conditions.UseCountEnhancement(CharacterEnhancement.Count_AntiDebuff, charaIndex)
                || conditions.UseCountEnhancement(CharacterEnhancement.Count_AntiDebuffAndAilment, charaIndex)
            );
    }

    /// <summary>Other effects of the same ability may wait for the end of this one. They don't act if it was removed.</summary>
    public static void OnExpired(VariationElement element, Actors.IBattleCharacter? expiredSender)
    {
        // Only the cause User silences the trigger; an element ended with ForceExpireCause.System
        // still reports its end from here.
        if (element.forceExpiredCause == ForceExpireCause.User)
            return;
        var id = new SAbilityUnionId(element.abilityId);
        // The index of the ended effect travels as the trigger's param, which tells the listeners
        // which part of the ability is over. An element without an owner team reports nothing.
        element.abilityOwnerTeam?.abilityManager.EmitActivateTrigger(
            id,
            AbilityTrigger.AbilityEffectExpired,
            id.abilityEffectIndex,
            expiredSender
        );
    }

    /// <summary>
    /// An element that the manager refuses becomes NoEffect, though the icon is still handed back.
    /// A charaIndex of -1 is what the callers here pass for an element of the whole team.
    /// </summary>
    public static SEffectResultContext Add(
        VariationElement element,
        TeamManager target,
        int charaIndex,
        int combinableCount,
        SStatusIcon? icon
    ) =>
        new(
            target.status.variationMgr.AddElement(element, charaIndex, combinableCount)
                ? EffectResult.Success_Popup
                : EffectResult.NoEffect,
            icon
        );
}

/// <summary>A buff or debuff.</summary>
public class AbilityEffect_StatusVariation : CharacterTargetableAbilityEffect
{
    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara) => Useful;

    /// <summary>What ends it besides time.</summary>
    public enum ExpireCondition
    {
        Nothing,
        NextArtsAttack,
    }

    /// <summary>
    /// Joined by And: an attack without arts does not end a buff meant for the next arts attack.
    /// </summary>
    private static readonly ConditionFlagContext artsAttack = ConditionFlagContext.And(
        ConditionFlag.Bit(Condition.Attack) | ConditionFlag.Bit(Condition.Arts)
    );
    /// <summary>
    /// Joined by Or: one of the three is enough for the expiry condition to be ignored.
    /// </summary>
    private static readonly ConditionFlagContext greatAttack = ConditionFlagContext.Or(
        ConditionFlag.Bit(Condition.RisingRushMode)
            | ConditionFlag.Bit(Condition.DokabakiFinishAttack)
            | ConditionFlag.Bit(Condition.BeamDokabakiFinishAttack)
    );

    public StatusCoef[] statusCoef = [];

    /// <summary>How many of the same effect a fighter can have at once; below 1 any number.</summary>
    public int combinableCount = -1;
    /// <summary>
    /// None leads to a null icon in the result, not to an icon with a number of its own.
    /// </summary>
    public StatusIconType icon = StatusIconType.None;
    public ExpireCondition expireOn;

    /// <summary>
    /// The icon is made before the block is checked, because a blocked effect also returns it. Only
    /// NextArtsAttack fills the two condition fields; otherwise both stay default and leave the
    /// element to its time.
    /// </summary>
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var uid = targetTeam.uid;
        SStatusIcon? shown = icon == StatusIconType.None ? null : new(StatusIconKind.Variation, (int)icon, uid: uid);
        if (this.IsBlocked(targetTeam, targetCharaIndex))
            return new(EffectResult.Blocked, shown);
        var isForNextArts = expireOn == ExpireCondition.NextArtsAttack;
        var element = new VariationElement(this, call)
        {
            status = StatusCoef.Sum<CharaStatusPack.SStatus>(statusCoef, call.param),
            iconUid = uid,
            expireConditionFlag = isForNextArts ? artsAttack : default,
            ignoreApplyingCondition = isForNextArts ? greatAttack : default,
        };
        return Lasting.Add(element, targetTeam, targetCharaIndex, combinableCount, shown);
    }

    /// <summary>
    /// The boost goes to a form of the owner's own team. Here combinableCount, icon and expireOn
    /// have no influence, and a second call adds the boost again.
    /// </summary>
    protected override void OnApply(in AbilityCall call, int formIndex) =>
        call.ownerTeam.status.AddBoost(formIndex, StatusCoef.Sum<CharaStatusPack.SStatus>(statusCoef, call.param));
}

/// <summary>The more its owner has gathered, the stronger. It takes all of it.</summary>
public sealed class AbilityEffect_UsePooledValue_StatusVariation : AbilityEffect_StatusVariation
{
    /// <summary>
    /// Only OnInvoke draws on the pool. The inherited OnApply works with the plain param and leaves
    /// the pool alone.
    /// </summary>
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // No owner status and an empty pool end the same way, before anything is added or shown.
        if (call.ownerStatus is not { valuePool: not 0 } owner)
            return EffectResult.Success_NoPopup;
        var pool = owner.valuePool;
        // The pool is read first, then cleared, and only then does the base method run. An effect
        // that turns out to be blocked therefore costs the pool as well.
        owner.valuePool = 0;
        // The pool multiplies the param, and the base method then multiplies the coefficients by
        // that: a pool of 3 and a param of 25 give 75, so a coefficient of 2 ends at 150. The cast
        // drops a fraction.
        return base.OnInvoke(call with { param = (int)(pool * call.param) }, targetTeam, targetCharaIndex);
    }
}

/// <summary>Makes the gauges of a team larger or smaller, or its luck with pennants better.</summary>
public sealed class AbilityEffect_TeamStatusVariation : SideTargetableAbilityEffect
{
    public float energyMax,
        vanishMax;
    public int risingRushBallDrawProbRise;
    public int combinableCount = -1;

    /// <summary>
    /// Built anew at each read from the three fields, as the change for a param of 1. Both methods
    /// below scale it, so a new field has to be entered here to take effect in either.
    /// </summary>
    private TeamStatusPack Coef =>
        new()
        {
            energyMax = energyMax,
            vanishMax = vanishMax,
            risingRushBallDrawProbRise = new(risingRushBallDrawProbRise),
        };

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var element = new VariationElement(this, call) { teamStatus = Coef * call.param };
        // The fighter's index is ignored in favour of -1, since the change belongs to the team.
        // Protections against debuffs are not asked.
        return Lasting.Add(element, targetTeam, -1, combinableCount, icon: null);
    }

    /// <summary>
    /// This adds to the owner team's base values whatever the form, so each call raises them once
    /// more.
    /// </summary>
    protected override void OnApply(in AbilityCall call, int formIndex) => call.ownerTeam.status.baseTeamStatus += Coef * call.param;
}

/// <summary>Makes one kind of arts better or worse, or lets it bring ailments along.</summary>
public sealed class AbilityEffect_ArtsStatusVariation : CharacterTargetableAbilityEffect
{
    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara) => Useful;

    public StatusCoef[] statusCoef = [];
    public ArtsType targetArtsType;
    public int combinableCount = -1;
    public StatusIconType icon = StatusIconType.None;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var uid = targetTeam.uid;
        SStatusIcon? shown = icon == StatusIconType.None ? null : new(StatusIconKind.Variation, (int)icon, uid: uid);
        if (this.IsBlocked(targetTeam, targetCharaIndex))
            return new(EffectResult.Blocked, shown);
        // The sum is stored together with its arts type, so one element changes one kind of arts;
        // a second kind needs an effect of its own.
        var element = new VariationElement(this, call)
        {
            artsStatus = (targetArtsType, StatusCoef.Sum<SArtsStatus>(statusCoef, call.param)),
            iconUid = uid,
        };
        return Lasting.Add(element, targetTeam, targetCharaIndex, combinableCount, shown);
    }

    protected override void OnApply(in AbilityCall call, int formIndex) =>
        call.ownerTeam.status.AddToArts(formIndex, targetArtsType, StatusCoef.Sum<SArtsStatus>(statusCoef, call.param));
}

/// <summary>Ends what other effects of the same ability have left behind, wherever it is.</summary>
public sealed class AbilityEffect_ForceTerminateStatusVariation : AbilityEffectBase
{
    /// <summary>Numbers of the effects, counted from 1.</summary>
    public int[] effects = [];
    public ForceExpireCause forceExpireCause = ForceExpireCause.System;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // The targets of the call play no part; the search goes by id through the teams below.
        foreach (var effect in effects)
        {
            // The list counts from 1 but Sibling from 0: an entry of 1 means Sibling(0), the first
            // effect of the ability.
            var id = call.abilityId.Sibling(effect - 1);
            EndIn(call.ownerTeam, id);
            EndIn(call.ownerTeam.OpponentTeam, id);
            EndIn(call.ownerTeam.SubTeam, id);
        }
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// A team may be missing, as a SubTeam can be, and is then skipped. Elements of fighters and
    /// those added for the whole team are ended by separate calls, so both are needed to reach
    /// every kind of effect.
    /// </summary>
    private void EndIn(TeamManager? team, int id)
    {
        if (team == null)
            return;
        for (var i = 0; i < team.charaCount; i++)
            team.status.variationMgr.ForceExpireCharaElementByAbilityId(i, id, forceExpireCause);
        team.status.variationMgr.ForceExpireTeamElementByAbilityId(id, forceExpireCause);
    }
}

/// <summary>Side by side: the boss looks at this team. The partner's call ends.</summary>
public sealed class AbilityEffect_LockEnemyTarget : AbilityEffectBase
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Without this status there is no lock to set, and the effect ends quietly.
        if (targetTeam.status.varDopTeamStatus is not { } side)
            return EffectResult.Success_NoPopup;
        side.targetLock = true;
        // The time is taken as it stands, without the owner's rises. The added DopLockTarget flag
        // is what lets the partner's team find and end this element by group. Its onExpired only
        // releases the lock and raises no AbilityEffectExpired trigger.
        var element = new VariationElement
        {
            teamStatus = new TeamStatusPack(),
            groupFlag = groupFlag | AbilityEffectGroup.DopLockTarget,
            timeCount = (int)timeCount,
            abilityId = call.abilityId,
            abilityOwnerTeam = call.ownerTeam,
            abilityOwnerChara = call.ownerChara,
            onExpired = static (ended, _) => ended.abilityOwnerTeam!.status.varDopTeamStatus!.targetLock = false,
        };
        // The partner's lock is ended only once this one has been accepted; a refused element
        // leaves it standing.
        if (targetTeam.status.variationMgr.AddElement(element, -1, combinableCount: 1))
            targetTeam.SubTeam?.status.variationMgr.ForceExpireTeamElement(AbilityEffectGroup.DopLockTarget, ForceExpireCause.User);
        return EffectResult.Success_Popup;
    }
}
