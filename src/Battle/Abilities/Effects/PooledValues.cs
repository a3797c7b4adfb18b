/*
 * Fills, converts and spends valuePool, a number that each fighter carries in varCharaStatus. One
 * effect writes it, from a parameter, a hand count or the damage taken over a time, and a later
 * one reads it, so the order in which an ability runs them matters. Effects based on OwnerEffect
 * need only an owner; those based on MeasuringEffect also need a target, but still write to the
 * owner. AbilityEffect_PoolValue_ReceivedDamage works over time: Act starts it, and CallEvent or
 * the end of its element brings the result.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities.Effects;

// A fighter can gather a number with one effect and use it with another.

public sealed class AbilityEffect_PoolValue_Param : OwnerEffect
{
    public bool isOverwriting;

    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        var owner = status.varCharaStatus[slot];
        // With 5 in the pool and a parameter of 3, overwriting leaves 3 and adding leaves 8.
        owner.valuePool = isOverwriting ? call.param : owner.valuePool + call.param;
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>Measures something for its owner, if there is any target.</summary>
public abstract class MeasuringEffect : CharacterTargetableAbilityEffect
{
    /// <summary>
    /// The result belongs to the owner whichever target is met, so a single target is enough to set
    /// off the measuring.
    /// </summary>
    protected sealed override bool isForAllTargets => false;

    public sealed override float ScoreEffect(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara) => Useful;

    /// <summary>
    /// The target is not handed on: Act gets the owner's team and slot. Without an owner there is
    /// no pool to write to, and nothing happens.
    /// </summary>
    protected sealed override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex) =>
        call.ownerChara is { } owner ? Act(call, call.ownerTeam.status, owner.charaIndex) : EffectResult.Success_NoPopup;

    protected abstract SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot);
}

public sealed class AbilityEffect_PoolValue_HandCount : MeasuringEffect
{
    /// <summary>All cards when invalid.</summary>
    public ArtsType artsType = ArtsType._Invalid;

    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        var count = artsType == ArtsType._Invalid ? status.hand.GetArtsCardHandCount() : status.hand.GetArtsCardHandCount(artsType);
        // The count replaces the old value and is never added to it. An empty hand therefore also
        // clears the pool, although the result is then NoEffect.
        status.varCharaStatus[slot].valuePool = count;
        return count > 0 ? EffectResult.Success_NoPopup : EffectResult.NoEffect;
    }
}

public sealed class AbilityEffect_PoolValue_DisposingHandCount : MeasuringEffect
{
    /// <summary>All cards when invalid.</summary>
    public ArtsType artsType = ArtsType._Invalid;
    public bool isOverwriting;

    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        // The cards leave the hand here, and the number that went is what is pooled. The limit is
        // the size of a whole hand, so it doesn't hold back any card of the kind.
        var count = status.hand.DisposeArtsCardHandByType(artsType, Constants.ArtsCardHandCount);
        var owner = status.varCharaStatus[slot];
        owner.valuePool = isOverwriting ? count : owner.valuePool + count;
        return count > 0 ? EffectResult.Success_NoPopup : EffectResult.NoEffect;
    }
}

/// <summary>Gathers what its owner has to take for a while.</summary>
public sealed class AbilityEffect_PoolValue_ReceivedDamage : MeasuringEffect
{
    /// <summary>
    /// Means that no measuring is under way. It is negative so that it can't be mistaken for a
    /// damage count of 0.
    /// </summary>
    private const float CacheOnInit = -1;

    [NonSerialized]
    private float targetCharaReceivedDamageCache = CacheOnInit;

    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        // With 1000 on the counter now and 3500 later, the pool will get 2500.
        targetCharaReceivedDamageCache = ReceivedBy(call.ownerTeam, slot);
        // Changes no value: it only counts time, and can't be removed.
        var element = new VariationElement
        {
            status = new CharaStatusPack.SStatus(),
            groupFlag = AbilityEffectGroup.GoodEffect | AbilityEffectGroup.Blockable,
            timeCount = (int)timeCount,
            abilityId = call.abilityId,
            abilityOwnerTeam = call.ownerTeam,
            abilityOwnerChara = call.ownerChara,
            onExpired = OnExpired,
        };
        status.variationMgr.AddElement(element, slot, combinableCount: 1);
        return EffectResult.Success_NoPopup;
    }

    /// <summary>What has come together so far; it goes on from here.</summary>
    public override bool CallEvent(in AbilityCall call)
    {
        // Without a running measurement the pool is left alone, and false tells the caller that
        // there was nothing to give.
        if (call.ownerChara is not { } owner || targetCharaReceivedDamageCache == CacheOnInit)
            return false;
        Pool(call.ownerTeam, owner.charaIndex);
        // Moving the starting point makes the next reading begin here. As Pool replaces the value,
        // a later reading holds only the damage since this one: after 3500, a counter of 3900
        // gives 400.
        targetCharaReceivedDamageCache = ReceivedBy(call.ownerTeam, owner.charaIndex);
        return true;
    }

    /// <summary>
    /// The pool must be filled before the cache is reset, because the difference needs the starting
    /// point. If expiredSender is null the measuring ends without a result and the pool keeps what
    /// it had.
    /// </summary>
    private void OnExpired(VariationElement element, Actors.IBattleCharacter? expiredSender)
    {
        if (expiredSender != null)
            Pool(expiredSender.teamManager, expiredSender.charaIndex);
        targetCharaReceivedDamageCache = CacheOnInit;
        Lasting.OnExpired(element, expiredSender);
    }

    private void Pool(TeamManager team, int slot) =>
        team.status.varCharaStatus[slot].valuePool = Math.Max(ReceivedBy(team, slot) - targetCharaReceivedDamageCache, 0);

    /// <summary>In all forms of the fighter.</summary>
    private static int ReceivedBy(TeamManager team, int slot)
    {
        var sum = 0;
        foreach (var form in team.charaFormInfo[slot].charaFormIndexes)
            sum += team.statsMgr.GetCount(Counter.ReceivedHitDamage, Manager.MakeFlag((int)Situation.OwnTeamCharaForm0 + form));
        return sum;
    }
}

/// <summary>Gathered damage becomes a share of the owner's health.</summary>
public sealed class AbilityEffect_ConvertPooledValue_HealthRate : OwnerEffect
{
    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        // 2500 points of damage on a maximum of 10000 become 0.25. Running it twice would divide
        // twice, so it belongs once between gathering and use.
        status.varCharaStatus[slot].valuePool /= status.RevisedOf(slot).status.healthMax;
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_UsePooledValue_None : OwnerEffect
{
    protected override SEffectResultContext Act(in AbilityCall call, TeamStatus status, int slot)
    {
        status.varCharaStatus[slot].valuePool = 0;
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>Heals with a share of the collected value, all for the first fighter who needs it.</summary>
public sealed class AbilityEffect_UsePooledValue_HealthRecovery : CharacterTargetableAbilityEffect
{
    /// <summary>At most the same share of the target's health.</summary>
    public bool hasLimitations;

    /// <summary>
    /// The base score is given health points in place of the share, since OnScoreEffect expects
    /// them: a parameter of 5000 and a pool of 3000 make 1500. The limit of hasLimitations is not
    /// part of the score.
    /// </summary>
    public override float ScoreEffect(int param, TeamManager ownerTeam, IBattleCharacter? ownerChara) =>
        ownerChara == null
            ? 0
            : base.ScoreEffect(
                (int)(param / 10000f * ownerTeam.status.varCharaStatus[ownerChara.charaIndex].valuePool),
                ownerTeam,
                ownerChara
            );

    /// <param name="param">The health that would come.</param>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.health.SimulateRestoration(param, targetCharaIndex);

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        if (call.ownerStatus is not { } owner)
            return EffectResult.Success_NoPopup;
        // At a rate of 0.5, a pool of 3000 offers 1500, but a target with a maximum of 2000 may
        // take only 1000.
        var most = hasLimitations ? call.rate * targetTeam.status.RevisedOf(targetCharaIndex).status.healthMax : float.MaxValue;
        var amount = Math.Clamp(call.rate * owner.valuePool, 0, most);
        if (amount <= 0)
            return EffectResult.Success_NoPopup;
        targetTeam.status.health.ReceiveRestoration((int)amount, targetCharaIndex);
        // The whole pool is spent, even if the limit cut the amount, so further targets of the
        // same call find nothing. An amount of 0 has returned before this and leaves the pool as
        // it was.
        owner.valuePool = 0;
        return EffectResult.Success_NoPopup;
    }
}
