using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Conditions;

[Flags]
public enum AbilityEffectGroup : uint
{
    GoodEffect = 1,
    BadEffect = 2,
    Removable = 4,
    Blockable = 8,
    DopLockTarget = 65536,
    DopChainBonusBuff = 131072,
}

public static class AbilityEffectGroups
{
    /// <summary>The tables write it in decimal digits: hundreds for what cannot be removed, tens for what cannot be blocked, ones for bad.</summary>
    public static AbilityEffectGroup Type2Flag(int type) =>
        type is not (0 or 1 or 10 or 11 or 100 or 101 or 110 or 111)
            ? 0
            : (type % 10 == 0 ? AbilityEffectGroup.GoodEffect : AbilityEffectGroup.BadEffect)
                | (type < 100 ? AbilityEffectGroup.Removable : 0)
                | (type / 10 % 10 == 0 ? AbilityEffectGroup.Blockable : 0);
}

/// <summary>One buff or debuff: what it changes, for how long, and under which conditions it counts.</summary>
public sealed class VariationElement
{
    public VariationElement() { }

    /// <summary>What an effect leaves behind; the caller adds what it changes.</summary>
    internal VariationElement(AbilityEffectBase effect, in AbilityCall call)
    {
        (groupFlag, timeCount, evaluator, onExpired) = (effect.groupFlag, effect.TimeCount(call), effect.evaluator, Lasting.OnExpired);
        (abilityId, abilityOwnerTeam, abilityOwnerChara) = (call.abilityId, call.ownerTeam, call.ownerChara);
    }

    /// <summary>What it changes: exactly one of the three.</summary>
    public CharaStatusPack.SStatus? status { get; init; }
    public (ArtsType Type, SArtsStatus Status)? artsStatus { get; init; }
    public TeamStatusPack? teamStatus { get; init; }

    public AbilityEffectGroup groupFlag { get; init; }

    /// <summary>Seconds of battle time; -1 lasts for ever.</summary>
    public int timeCount { get; init; } = -1;
    public int elapsedTimeCount { get; internal set; }

    [NotState("names the side, which each machine sees from its own")]
    public int abilityId { get; init; } = -1;
    public TeamManager? abilityOwnerTeam { get; init; }
    public IBattleCharacter? abilityOwnerChara { get; init; }

    /// <summary>Of the icon that shows it.</summary>
    public int iconUid { get; init; } = -1;

    /// <summary>Counts only in phases with such a condition, and ends with the first of them.</summary>
    public ConditionFlagContext expireConditionFlag { get; init; }
    public ConditionFlagContext ignoreApplyingCondition { get; init; }

    /// <summary>Counts only while this fact holds, seen from the ability's owner and from the carrier.</summary>
    public Fact? evaluator { get; init; }
    public Action<VariationElement, IBattleCharacter?>? onExpired { get; init; }

    public ForceExpireCause forceExpiredCause { get; internal set; }

    /// <summary>It counts in the present phase.</summary>
    public bool allowToApply { get; internal set; }

    internal Viewpoint SeenFrom(TeamManager holderTeam, int holderCharaIndex) =>
        new(abilityOwnerTeam ?? holderTeam, abilityOwnerChara?.charaIndex ?? -1, holderTeam, holderCharaIndex);

    public bool IsExpired() => forceExpiredCause != ForceExpireCause.None || (timeCount >= 0 && elapsedTimeCount >= timeCount);

    internal bool Matches(ConditionFlag condition) =>
        expireConditionFlag.Evaluate(condition) && !ignoreApplyingCondition.Evaluate(condition);
}

/// <summary>
/// The buffs and debuffs of one team. Any number may stand side by side; those that count in a phase are added, in their
/// order, onto statuses that have just been reset to their base.
/// </summary>
public sealed class StatusVariationManager(int charaCount, TeamStatus ownerStatus)
{
    // For each character its own and then its arts' variations; the team's stand in the last place.
    private readonly List<VariationElement>[] elements =
    [
        .. Enumerable.Range(0, charaCount * 2 + 1).Select(_ => new List<VariationElement>()),
    ];
    private readonly List<(VariationElement Element, int CharaIndex)> expired = [];

    private List<VariationElement> ForTeam => elements[^1];

    /// <param name="combinableCount">How many of the same ability may stand together; below 1 any number.</param>
    public bool AddElement(VariationElement element, int targetCharaIndex, int combinableCount)
    {
        if (
            element.teamStatus == null
            && (
                !IsValid(targetCharaIndex)
                || (ownerStatus.teamManager.battle.IsDopMode && ownerStatus.varCharaStatus[targetCharaIndex].isDead)
            )
        )
            return false;
        var list = element.teamStatus != null ? ForTeam : elements[targetCharaIndex * 2 + (element.artsStatus != null ? 1 : 0)];
        if (combinableCount >= 1 && list.Count(e => e.abilityId == element.abilityId) >= combinableCount)
            return false;
        list.Add(element);
        return true;
    }

    public bool HasAnyElement(int charaIndex, AbilityEffectGroup group) => Any(charaIndex, e => (e.groupFlag & group) == group, null);

    public bool ForceExpireCharaElement(int charaIndex, AbilityEffectGroup group, ForceExpireCause cause) =>
        Any(charaIndex, e => (e.groupFlag & group) == group, cause);

    public bool ForceExpireCharaElementByAbilityId(int charaIndex, int abilityId, ForceExpireCause cause) =>
        Any(charaIndex, e => e.abilityId == abilityId, cause);

    /// <summary>Ends what was meant for one action of this kind.</summary>
    public void ForceExpireCharaElementByConditionFlag(int charaIndex, ConditionFlag condition)
    {
        if (!IsValid(charaIndex))
            return;
        for (var list = charaIndex * 2; list < charaIndex * 2 + 2; list++)
            foreach (var element in elements[list])
                if (element.Matches(condition))
                    element.forceExpiredCause = ForceExpireCause.System;
    }

    public bool ForceExpireTeamElement(AbilityEffectGroup group, ForceExpireCause cause) =>
        Expire(ForTeam, e => (e.groupFlag & group) == group, cause);

    public bool ForceExpireTeamElementByAbilityId(int abilityId, ForceExpireCause cause) =>
        Expire(ForTeam, e => e.abilityId == abilityId, cause);

    /// <summary>Removes what has ended and lets the others age.</summary>
    public void Update(int deltaTimeCount)
    {
        expired.Clear();
        for (var list = 0; list < elements.Length; list++)
        for (var i = elements[list].Count - 1; i >= 0; i--)
        {
            var element = elements[list][i];
            if (!element.IsExpired())
            {
                element.elapsedTimeCount += deltaTimeCount;
                continue;
            }
            elements[list].RemoveAt(i);
            expired.Add((element, list == elements.Length - 1 ? -1 : list / 2));
        }
        foreach (var (element, charaIndex) in expired)
        {
            for (var i = 0; i < charaCount; i++)
                ownerStatus.RemoveStatusIcon(i, element.iconUid);
            element.onExpired?.Invoke(element, ownerStatus.teamManager.GetCharacter(charaIndex));
        }
    }

    public void MarkApplyingElements()
    {
        for (var list = 0; list < elements.Length; list++)
        {
            var charaIndex = list == elements.Length - 1 ? -1 : list / 2;
            foreach (var element in elements[list])
            {
                var matches = charaIndex < 0 || element.expireConditionFlag.isNone || element.Matches(ownerStatus.currentConditionFlag);
                element.allowToApply = matches && (element.evaluator?.Holds(element.SeenFrom(ownerStatus.teamManager, charaIndex)) ?? true);
                if (charaIndex >= 0)
                    ownerStatus.MarkStatusIcon(charaIndex, element.iconUid, isInactive: !element.allowToApply);
            }
        }
    }

    public void ApplyMarkedElements()
    {
        for (var form = 0; form < ownerStatus.revisedCharaStatus.Length; form++)
        {
            var pack = ownerStatus.revisedCharaStatus[form];
            var charaIndex = ownerStatus.teamManager.GetCharaIndexByFormIndex(form);
            foreach (var element in elements[charaIndex * 2])
                if (element is { allowToApply: true, status: { } status })
                    pack.status += status;
            foreach (var element in elements[charaIndex * 2 + 1])
                if (element is { allowToApply: true, artsStatus: { } arts })
                    pack.AddToArts(arts.Type, arts.Status);
        }
        foreach (var element in ForTeam)
            if (element is { allowToApply: true, teamStatus: { } status })
                ownerStatus.revisedTeamStatus += status;
    }

    private bool IsValid(int charaIndex) => charaIndex >= 0 && charaIndex < charaCount;

    private bool Any(int charaIndex, Predicate<VariationElement> which, ForceExpireCause? cause) =>
        IsValid(charaIndex) && Expire(elements[charaIndex * 2], which, cause) | Expire(elements[charaIndex * 2 + 1], which, cause);

    private static bool Expire(List<VariationElement> list, Predicate<VariationElement> which, ForceExpireCause? cause)
    {
        var any = false;
        foreach (var element in list)
        {
            if (!which(element))
                continue;
            any = true;
            if (cause is { } because)
                element.forceExpiredCause = because;
        }
        return any;
    }
}
