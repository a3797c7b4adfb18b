/*
 * Reads the master tables for a battle: Create builds the battle's content with the table of
 * attribute correlations, and GetArtsParamFromMaster joins an arts' fixed data with the values of
 * its level, as Fighters needs for each sheet.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Formulas;
using Vortan.Battle.Teams;
using Vortan.Battle.Tuning;
using Vortan.Rules.Master;

namespace Vortan.Battle.Setting;

/// <summary>What a battle reads from the master tables. During a battle nothing asks them any more.</summary>
public static class MasterContent
{
    public static BattleContent Create(OriginalMasterData master, BattleSystemParam param, AbilityAssets abilities) =>
        new(
            param,
            [
                .. master.character_attribute_correlation_master.data.Select(row => new AttributeCorrelation(
                    row.atk_attribute_id,
                    row.def_attribute_id,
                    row.damage_param
                )),
            ]
        )
        {
            master = master,
            abilities = abilities,
        };

    /// <summary>An arts at a character's level. A missing row gives one that does nothing.</summary>
    public static SArtsParams GetArtsParamFromMaster(OriginalMasterData master, int artsId, int artsLevel)
    {
        // A negative id stands for no arts and is turned away before the table is asked.
        if (artsId < 0 || master.character_arts_spec_master.GetData(artsId) is not { } spec)
            return new SArtsParams();
        // The level must match exactly; no neighbouring row steps in. Without a match the arts
        // keeps its name, ability and attack type, but power, critical and cost become 0.
        var level = master.character_arts_level_table.GetData(spec.arts_level_table_id)?.table.Find(row => row.arts_level == artsLevel);
        // Attack types outside -1 to 2 become None, so a 3 in the table gives None.
        return new SArtsParams
        {
            nameId = spec.arts_name_id,
            abilityId = spec.arts_ability_id,
            abilityIconType = (ArtsAbilityIconType)spec.arts_ability_type,
            attackParamType = spec.attack_type is >= -1 and <= 2 ? (AttackParameterType)spec.attack_type : AttackParameterType.None,
            attackAttribute = (AttackAttribute)spec.attack_attribute,
            artsGroupIdForAbility = spec.abilitytarget_arts_group_id,
            power = level?.power ?? 0,
            critical = level?.critical ?? 0,
            cost = level?.cost ?? 0,
        };
    }
}
