/*
 * Numbers the kinds of ailments and enhancements that index the condition slots, and finds through
 * AilmentKind which enhancements protect against a character ailment. _Num closes each enum and
 * serves as the slot count; in CharacterEnhancement it is also the answer for no match. The order
 * of CharacterEnhancement carries meaning, since a comparison of values tells timed kinds from
 * counted ones.
 */
namespace Vortan.Battle.Btl;

public enum CharacterExtraAilment
{
    ForbiddenMainAbility,
    Penalty_ForbiddenMainAbility,
    Penalty_SlipDamage_Normal,
    Penalty_SlipDamage_ActiveUpdateOnly,
    _Num,
}

public enum TeamAilment
{
    ForbiddenChange,
    ClosedCard,
    ___RESERVED___,
    SealedSlot,
    SealedArts_Strike,
    SealedArts_Shot,
    SealedArts_Extra,
    SealedArts_Special,
    _Num,
}

public enum TeamEnhancement
{
    /// <summary>
    /// ConditionVariationManager clears and ages slot 0 alone, so a second kind would need changes
    /// there too.
    /// </summary>
    OpenDeck,
    _Num,
}

/// <summary>From <see cref="Count_AntiDebuffAndAilment"/> on, an enhancement lasts for a number of uses instead of a time.</summary>
public enum CharacterEnhancement
{
    EnergyGain_Strike,
    EnergyGain_Shot,
    EnergyGain_Special,
    HealthGain_Strike,
    HealthGain_Shot,
    HealthGain_Special,
    EnergyDeaden_Strike,
    EnergyDeaden_Shot,
    EnergyDeaden_Special,
    Regeneration,
    HealthDrain,
    EnergyDrain,
    HealthAndEnergyDrain,
    AntiDebuffAndAilment,
    AntiDebuff,
    AntiAilment,
    AntiExtraCover,
    IgnoreDisadvantage,
    AntiAilment_Paralyze,
    AntiAilment_Faint,
    AntiAilment_Poison,
    AntiAilment_Bleeding,
    AntiAilment_Bind,
    AntiAilment_Flash,
    /// <summary>
    /// The jump leaves 24 to 30 without a name. This is the last timed kind, and IsCountEnhancement
    /// compares against it.
    /// </summary>
    IgnoreImmortal = 31,
    Count_AntiDebuffAndAilment,
    Count_AntiDebuff,
    Count_AntiAilment,
    Count_Immortal,
    Count_AntiAilment_Paralyze,
    Count_AntiAilment_Faint,
    Count_AntiAilment_Poison,
    Count_AntiAilment_Bleeding,
    Count_AntiAilment_Bind,
    Count_AntiAilment_Flash,
    _Num,
}

public static class AntiAilment
{
    public static bool IsHoldAilment(this CharacterAilment ailment) => AilmentKind.Of(ailment) is { Holds: true };

    /// <summary>
    /// _Num passes as well, but a lookup with it in ConditionVariationManager finds no slot and
    /// gives null.
    /// </summary>
    public static bool IsCountEnhancement(this CharacterEnhancement type) => type > CharacterEnhancement.IgnoreImmortal;

    /// <summary>The enhancement that protects against an ailment; _Num when there is none.</summary>
    public static CharacterEnhancement GetMatchedAntiAilment(CharacterAilment ailment) =>
        AilmentKind.Of(ailment)?.Protection ?? CharacterEnhancement._Num;

    public static CharacterEnhancement GetMatchedCountAntiAilment(CharacterAilment ailment) =>
        AilmentKind.Of(ailment)?.CountedProtection ?? CharacterEnhancement._Num;
}
