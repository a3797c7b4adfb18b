namespace Vortan.Battle.Teams;

public enum ArtsType
{
    _Invalid = -1,
    Strike,
    Shot,
    Special,
    Extra,
    _Num,
    _Ultimate = 100,
    _Arousal = 101,
}

public enum ArtsAbilityIconType
{
    None,
    Buff,
    Debuff,
    Recovery,
    Support,
}

public enum AttackParameterType
{
    None = -1,
    Strike,
    Shot,
    Complex,
}

public enum AttackAttribute
{
    None = -1,
    Slash,
    Stab,
    Shock,
    Explosion,
}

/// <summary>One arts of a character at its level, as the master tables give it.</summary>
public readonly record struct SArtsParams()
{
    /// <summary>Of the text that names them; -1 without one.</summary>
    public int nameId { get; init; } = -1;
    public int abilityId { get; init; } = -1;
    public ArtsAbilityIconType abilityIconType { get; init; }
    public AttackParameterType attackParamType { get; init; }
    public AttackAttribute attackAttribute { get; init; }
    public int power { get; init; }
    public int critical { get; init; }
    public int cost { get; init; }

    /// <summary>None without such arts.</summary>
    public int? artsGroupIdForAbility { get; init; }
}
