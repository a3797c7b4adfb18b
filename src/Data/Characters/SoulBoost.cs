/*
 * Works out what a fighter's boards add and puts it into the caller's parameters. The public
 * SoulBoost has the private one fill two separate sums, one for class bonuses and plain panels,
 * one for panels that need awakening, and then applies both. For each board, AddClass reads the
 * bonuses of its class and AddPanel those of its released panels; both hand groups of unique
 * abilities to AddAbilities. Boards must come in class order, since their position alone decides
 * the class.
 */
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Data.Characters;

public static partial class CharacterParameterGenerator
{
    /// <summary>Adds all that a fighter's boards give.</summary>
    public static void SoulBoost(
        IReadOnlyList<BoostInfo>? boostList,
        character_spec_master.Data spec,
        ref SCharacterParameter result,
        int plentyRank,
        int form_id
    )
    {
        SoulBoost(boostList, spec, out var boost, out var awakenedBoost, plentyRank, form_id);
        // Appends to the ability lists of result, so result must come from a constructor rather
        // than default, and a second call would add everything again.
        result.ApplySoulBoost(boost);
        // Panels never set level_max, equipment_count or attribute, so this sum still holds 0, 0
        // and -1 there and leaves what the first one gave.
        result.ApplySoulBoost(awakenedBoost);
    }

    /// <summary>Each board belongs to a class, the first one to class 1. It gives what its class gives, and what each released panel gives.</summary>
    private static void SoulBoost(
        IReadOnlyList<BoostInfo>? boostList,
        character_spec_master.Data spec,
        out SCharacterParameter boost,
        out SCharacterParameter awakenedBoost,
        int plentyRank,
        int formId
    )
    {
        // Starts with the support ability of the spec because ApplySoulBoost copies that field
        // without a test, even when there are no boards.
        boost = SCharacterParameter.Additions(spec.support_ability_id);
        // A second call rather than a copy of the first sum: a copy would share its ability lists,
        // and abilities added to one would show up in both.
        awakenedBoost = SCharacterParameter.Additions(spec.support_ability_id);
        // Both sums are set by now, as out parameters require. A negative id skips the class
        // bonuses too, not just the panels.
        if (boostList is not { Count: > 0 } || spec.boost_param_master_id < 0)
            return;

        var master = Here.Master;
        var parameters = master.boost_param_master.GetData(spec.boost_param_master_id)?.table ?? [];
        var classes = master.boost_class_up_master.GetData(spec.boost_class_up_master_id);
        for (var i = 0; i < boostList.Count; i++)
        {
            var classId = i + 1;
            // A class without a row stops the whole calculation; it is not treated as a class
            // without bonuses.
            var classUp =
                classes?.GetTable(classId)
                ?? throw new InvalidDataException($"該当のクラスアップデータが見つかりませんでした ClassId : {classId}");
            // Runs once per board, so class bonuses pile up: three boards give those of classes 1,
            // 2 and 3.
            AddClass(classUp, plentyRank, formId, ref boost);

            // An unknown board gets an empty table. Its released panels then find no
            // show_condition and add nothing, while its class bonuses stay.
            var panels = master.boost_panel_master.GetData(boostList[i].boardId)?.table ?? [];
            foreach (var parameter in parameters)
            {
                // The table holds rows of several classes, so a row must match the class of this
                // board before its boost_id is looked up among the released panels.
                if (parameter.character_class_id != classId || !boostList[i].IsReleased(parameter.boost_id))
                    continue;
                switch (panels.Find(panel => panel.boost_id == parameter.boost_id)?.show_condition)
                {
                    case 0:
                        AddPanel(parameter, plentyRank, formId, ref boost);
                        break;
                    // Awakening must reach the number of the class. With plentyRank 1, such panels
                    // count on the first board but not on the second, even if released.
                    case 1 when plentyRank >= classId:
                        AddPanel(parameter, plentyRank, formId, ref awakenedBoost);
                        break;
                }
            }
        }
    }

    private static void AddClass(boost_class_up_master.Table row, int plentyRank, int formId, ref SCharacterParameter result)
    {
        // Kinds and values belong together by position, and Zip stops at the end of the shorter
        // list.
        foreach (var (kind, value) in row.boost_statuses_id.Zip(row.boost_statuses_param))
            AddClassBonus(kind, value, plentyRank, formId, ref result);
    }

    private static void AddClassBonus(int kind, int value, int plentyRank, int formId, ref SCharacterParameter result)
    {
        switch ((BoostFunction.ClassupParamtype)kind)
        {
            case BoostFunction.ClassupParamtype.LevelMax:
                // Assigned, not added: the value is the whole cap. Classes with 100 and then 120
                // leave 120, and ApplySoulBoost keeps the larger of that and the cap already in
                // the result.
                result.level_max = value;
                break;
            case BoostFunction.ClassupParamtype.EquipmentCount:
                result.equipment_count += value;
                break;
            case BoostFunction.ClassupParamtype.HighAttribute:
                // The last class that names an attribute wins; with none, the -1 from Additions
                // stays and the fighter's own is kept.
                result.attribute = value;
                break;
            case BoostFunction.ClassupParamtype.SupportAbility:
                result.support_ability = value;
                break;
            case BoostFunction.ClassupParamtype.AllStatus:
                // One value goes to six stats in full, so 50 adds 50 to each;
                // energy_gauge_recovery is not among them.
                result.health += value;
                result.strike_atk += value;
                result.shot_atk += value;
                result.strike_def += value;
                result.shot_def += value;
                result.cri += value;
                break;
            case BoostFunction.ClassupParamtype.UniqueAbility:
                AddAbilities(value, plentyRank, formId, ref result);
                break;
            case BoostFunction.ClassupParamtype.MainAbility or BoostFunction.ClassupParamtype.ZAbility:
                // Rows of these two kinds are refused outright, whereas a kind without a case is
                // passed over and adds nothing.
                throw new InvalidDataException("オミット");
        }
    }

    private static void AddPanel(boost_param_master.Table row, int plentyRank, int formId, ref SCharacterParameter result)
    {
        // One amount per panel, and boost_status1_id decides where it goes.
        var value = BoostFunction.AmountOf(row);
        switch ((BoostFunction.ParamType)row.boost_status1_id)
        {
            case BoostFunction.ParamType.Health:
                result.health += value;
                break;
            case BoostFunction.ParamType.StrikeAtk:
                result.strike_atk += value;
                break;
            case BoostFunction.ParamType.ShotAtk:
                result.shot_atk += value;
                break;
            case BoostFunction.ParamType.StrikeDef:
                result.strike_def += value;
                break;
            case BoostFunction.ParamType.ShotDef:
                result.shot_def += value;
                break;
            case BoostFunction.ParamType.Critical:
                result.cri += value;
                break;
            case BoostFunction.ParamType.StrikeArts:
                result.strike_arts_level += value;
                break;
            case BoostFunction.ParamType.ShotArts:
                result.shot_arts_level += value;
                break;
            case BoostFunction.ParamType.ExtraArts:
                result.extra_arts_level += value;
                break;
            case BoostFunction.ParamType.SpecialArts:
                result.special_art_level += value;
                break;
            case BoostFunction.ParamType.UltimateArts:
                result.ultimate_arts_level += value;
                break;
            case BoostFunction.ParamType.UniqueAbility:
                // Here the value is the id of an ability group, not an amount to add.
                AddAbilities(value, plentyRank, formId, ref result);
                break;
            case BoostFunction.ParamType.EnergyGaugeRecovery:
                result.energy_gauge_recovery += value;
                break;
            case BoostFunction.ParamType.GuardStrikeProb:
                result.guard_strike_prob += value;
                break;
            case BoostFunction.ParamType.GuardShotProb:
                result.guard_shot_prob += value;
                break;
        }
    }

    private static void AddAbilities(int group, int plentyRank, int formId, ref SCharacterParameter result)
    {
        // The same group is read twice, once for each flag, so that shown and hidden abilities
        // land in separate lists. AddRange keeps duplicates if several panels or classes name the
        // same group.
        result.unique_ability_list.AddRange(
            BoostFunction.GetUniqueAbilityIDListByGroupID(group, plentyRank, formId, BoostFunction.FilterOutShowFlag.ShowOnly)
        );
        result.unique_ability_hide_list.AddRange(
            BoostFunction.GetUniqueAbilityIDListByGroupID(group, plentyRank, formId, BoostFunction.FilterOutShowFlag.HideOnly)
        );
    }
}
