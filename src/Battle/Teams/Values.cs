using System.Runtime.CompilerServices;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Teams;

// One number per member of an enumeration; the enumeration's value is the index.

/// <summary>By arts type.</summary>
[InlineArray(4)]
public struct SArtsTypeValue
{
    private int strike;
}

/// <summary>By attack attribute.</summary>
[InlineArray(4)]
public struct SAttackAttributeValue
{
    private int slash;
}

/// <summary>By character ailment.</summary>
[InlineArray((int)CharacterAilment._Num)]
public struct SCharacterAilmentValue
{
    private int paralyze;

    public static SCharacterAilmentValue Filled(int value)
    {
        var filled = new SCharacterAilmentValue();
        ((Span<int>)filled).Fill(value);
        return filled;
    }
}

/// <summary>By attack parameter type: strike, shot, and characters that use both.</summary>
[InlineArray(3)]
public struct SAttackParameterTypeValue
{
    private float strike;

    public static SAttackParameterTypeValue Of(float strike, float shot, float complex)
    {
        var value = new SAttackParameterTypeValue();
        (value[0], value[1], value[2]) = (strike, shot, complex);
        return value;
    }

    public readonly float Get(AttackParameterType type) =>
        type is >= AttackParameterType.Strike and <= AttackParameterType.Complex ? this[(int)type] : 0;
}

public static class ValueExtension
{
    public static void ClampAll(this Span<int> values, int min, int max)
    {
        foreach (ref var value in values)
            value = Math.Clamp(value, min, max);
    }
}
