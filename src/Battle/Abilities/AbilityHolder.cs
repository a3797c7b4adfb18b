using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities;

/// <summary>One ability of a team with its effects, one to five.</summary>
public sealed record AbilityHolder(int abilityId, AbilityEffectHolder[] effectHolders);

/// <summary>One effect of an ability: when it acts, what it does, and how often it has done so.</summary>
/// <param name="name_id">Of the text that announces it.</param>
/// <param name="owner">Null for abilities of the team's helpers.</param>
/// <param name="invokableCount">How often it may act in a battle; below 1 any number of times.</param>
public sealed record AbilityEffectHolder(
    int name_id,
    AbilityTriggerBase trigger,
    AbilityEffectBase effect,
    IBattleCharacter? owner,
    TeamManager ownerTeam,
    int param,
    int invokableCount
)
{
    public int invocationCount { get; private set; }

    /// <summary>How often each <see cref="EffectResult"/> came of it, counted for each target.</summary>
    public int[] results { get; } = new int[(int)EffectResult.NoEffect + 1];

    /// <summary>Tells the effects of a battle apart. Buffs remember it, so that the same one does not pile up.</summary>
    public SAbilityUnionId postFixUnionId { get; internal set; }

    /// <summary>The card that the ability belongs to, -1 for none: it acts only while that card is played.</summary>
    public int cardAbilityUid { get; internal set; } = -1;

    public bool isUsedUp => invokableCount >= 1 && invocationCount >= invokableCount;

    /// <param name="overrideParam">Another effect may say how strong this one is to be.</param>
    internal void Invoke(int? overrideParam = null)
    {
        if (isUsedUp)
            return;
        effect.Invoke(new AbilityCall(overrideParam ?? param, ownerTeam, owner, postFixUnionId));
        invocationCount++;
    }
}

/// <summary>The side, the ability and the effect in one number.</summary>
public readonly record struct SAbilityUnionId(int id)
{
    public SAbilityUnionId(TeamSide side, int abilityIndex, int effectIndex)
        : this((int)side << 24 | effectIndex << 16 | (ushort)abilityIndex) { }

    public int abilityIndex => (short)id;
    public int abilityEffectIndex => id >> 16 & 0xFF;

    /// <summary>Another effect of the same ability.</summary>
    public SAbilityUnionId Sibling(int effectIndex) => new((TeamSide)(id >> 24), abilityIndex, effectIndex);

    public static implicit operator int(SAbilityUnionId union) => union.id;
}
