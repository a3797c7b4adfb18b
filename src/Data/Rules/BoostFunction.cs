/*
 * Explains the numbers in the master tables of the boost boards. The enums name what a panel or a
 * class raises, AmountOf and GetParamName turn a panel's row into an amount and a label, and
 * GetUniqueAbilityIDListByGroupID finds the abilities of a group. Nothing is stored here: results
 * come from the arguments and the master data.
 */
using Vortan.Rules.Master;

namespace Vortan.Data.Rules;

/// <summary>Boost boards: what their panels and classes give.</summary>
public static partial class BoostFunction
{
    /// <summary>What a panel raises.</summary>
    public enum ParamType
    {
        /// <summary>
        /// Table numbers are cast to this enum, so the order counts: Health is 0, Classup 6,
        /// ExtraPanel 16. A new member in the middle would shift all that follow.
        /// </summary>
        None = -1,
        Health,
        StrikeAtk,
        ShotAtk,
        StrikeDef,
        ShotDef,
        Critical,
        Classup,
        StrikeArts,
        ShotArts,
        ExtraArts,
        SpecialArts,
        UltimateArts,
        UniqueAbility,
        EnergyGaugeRecovery,
        /// <summary>
        /// For this and GuardShotProb, AmountOf divides in whole numbers: 250 gives 2, and 99 gives
        /// 0.
        /// </summary>
        GuardStrikeProb,
        GuardShotProb,
        ExtraPanel,
    }

    /// <summary>What a class raises.</summary>
    public enum ClassupParamtype
    {
        /// <summary>
        /// Numbered apart from ParamType: UniqueAbility is 7 here but 12 there, so the two must not
        /// be cast into each other.
        /// </summary>
        LevelMax,
        EquipmentCount,
        HighAttribute,
        MainAbility,
        SupportAbility,
        ZAbility,
        AllStatus,
        UniqueAbility,
    }

    /// <summary>Rows whose flag has this number are left out: a flag of 1 means that lists show the ability.</summary>
    public enum FilterOutShowFlag
    {
        /// <summary>
        /// Leaves out only rows with a flag of -1, so rows flagged 0 or 1 both pass. ShowOnly is 0
        /// and drops the rows flagged 0; HideOnly is 1 and drops those flagged 1.
        /// </summary>
        All = -1,
        ShowOnly,
        HideOnly,
    }

    /// <summary>What a panel adds. For guarding, the tables count hundredths.</summary>
    public static int AmountOf(boost_param_master.Table panel) =>
        (ParamType)panel.boost_status1_id is ParamType.GuardStrikeProb or ParamType.GuardShotProb
            ? panel.boost_status1_param / 100
            : panel.boost_status1_param;

    /// <summary>
    /// None has no label and throws, as does a number outside the enum.
    /// </summary>
    public static TextId GetParamName(ParamType statusId) =>
        statusId switch
        {
            ParamType.Health => Texts.Slb.RiseHealth,
            ParamType.StrikeAtk => Texts.Slb.RiseStrikeAtk,
            ParamType.ShotAtk => Texts.Slb.RiseShotAtk,
            ParamType.StrikeDef => Texts.Slb.RiseStrikeDef,
            ParamType.ShotDef => Texts.Slb.RiseShotDef,
            ParamType.Critical => Texts.Slb.RiseCritical,
            ParamType.Classup => Texts.Slb.RiseBoard,
            ParamType.StrikeArts => Texts.Slb.RiseStrikeArts,
            ParamType.ShotArts => Texts.Slb.RiseShotArts,
            ParamType.ExtraArts => Texts.Slb.RiseExtraArts,
            ParamType.SpecialArts => Texts.Slb.RiseSpecialArts,
            ParamType.UltimateArts => Texts.Slb.RiseUltimateArts,
            ParamType.UniqueAbility => Texts.Slb.RiseAbility,
            ParamType.EnergyGaugeRecovery => Texts.Slb.RiseEnergy,
            ParamType.GuardStrikeProb => Texts.Slb.RiseGuardStrike,
            ParamType.GuardShotProb => Texts.Slb.RiseGuardShot,
            ParamType.ExtraPanel => Texts.Slb.RiseAwakening,
            _ => throw new InvalidDataException($"想定外の上昇値ID:{(int)statusId}"),
        };

    /// <summary>The abilities that a group gives in a form, awakened or not.</summary>
    public static List<int> GetUniqueAbilityIDListByGroupID(
        int abilityGroupID,
        int plentyRank,
        int form_id,
        FilterOutShowFlag filterOutShowFlag
    )
    {
        // Only awakened or not matters, not how far: ranks 1 and 5 both give stage 1.
        var stage = plentyRank > 0 ? 1 : 0;
        // Rows with a plenty_id of -1 belong to both stages. The form has to match exactly, and
        // ids keep the order of the rows, repeats included.
        return
        [
            .. Here
                .Master.boost_ability_correlation_master.Rows(static row => row.ability_group_id, abilityGroupID)
                .Where(row =>
                    row.form_id == form_id && (row.plenty_id == stage || row.plenty_id == -1) && row.show_flag != (int)filterOutShowFlag
                )
                .Select(static row => row.ability_id),
        ];
    }
}
