/*
 * Looks up battle texts by number in the language data, and picks an ailment's text by its rank.
 * Both lookups can give null, so callers must be ready for a missing text.
 */
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Battle.Btl;

/// <summary>What a battle says in words, in the player's language.</summary>
public static class Localization
{
    /// <summary>
    /// The numbers are the keys into the language data. A member without a value counts on from the
    /// one before, so inserting one moves those after it.
    /// </summary>
    public enum Id
    {
        AbilityEffectPopup_Block = 300,
        AbilityEffectPopup_Miss,
        AbilityEffectPopup_NoEffect,
        AbilityEffectPopup_Guard,
        AbilityEffectPopup_Immortal,
        AbilityEffectPopup_IgnoreImmortal,
        AbilityEffectPopup_AntiExtraCover,
        SentDmgJudgement_SentDamage = 400,
        SentDmgJudgement_ReceivedDamage,
        Btl_EffectivenessGood = 2000,
        Btl_EffectivenessBad = 2000,
        Ailment_Paralyze0 = 7000,
        Ailment_Paralyze1,
        Ailment_Paralyze2,
        Ailment_Faint,
        Ailment_Poison0,
        Ailment_Poison1,
        Ailment_Poison2,
        Ailment_Bleeding0,
        Ailment_Bleeding1,
        Ailment_Bleeding2,
        /// <summary>
        /// Set by hand, because counting on from Ailment_Bleeding2 (7009) would give 7010.
        /// </summary>
        Ailment_Bind0 = 7012,
        Ailment_Bind1,
        Ailment_Bind2,
        Ailment_Flash0,
        Ailment_Flash1,
        Ailment_Flash2,
        Ailment_BlowFaint,
        Enhancement_EnergyGain_Strike = 8000,
        Enhancement_EnergyGain_Shot,
        Enhancement_EnergyGain_Special,
        Enhancement_HealthGain_Strike,
        Enhancement_HealthGain_Shot,
        Enhancement_HealthGain_Special,
        Enhancement_EnergyDeaden_Strike,
        Enhancement_EnergyDeaden_Shot,
        Enhancement_EnergyDeaden_Special,
        Enhancement_Regeneration,
        Enhancement_HealthDrain,
        Enhancement_EnergyDrain,
        Enhancement_HealthAndEnergyDrain,
        Enhancement_AntiDebuffAndAilment,
        DopProvocation,
        DopCoverReceived,
        DopLockTargetAbility,
        DopLinkBonusEnergyRecoveryUp = 9000,
        DopLinkBonusArtsDrawLevelUp,
    }

    public static string? GetLocText(Id id) => World.Current.FindService<LanguageMasterData>()?.Text(LanguageMasterData.Kind.BTL, (int)id);

    /// <summary>
    /// The texts of a kind must stand in a row, as the rank is added to the first id. Ranks past
    /// the last text share it: with Words at Ailment_Poison0 and three Ranks, rank 2 and rank 5
    /// both give 7006.
    /// </summary>
    public static string? GetAilmentLocText(CharacterAilment ailment, int rank) =>
        AilmentKind.Of(ailment) is { } kind ? GetLocText(kind.Words + Math.Min(rank, kind.Ranks - 1)) : null;
}
