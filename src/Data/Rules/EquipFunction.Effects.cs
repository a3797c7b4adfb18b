/*
 * Computes what the abilities of equipment do and writes it out for display. Both ways start from
 * an effect's row in the master data and share Percent, which scales the effect's full value by
 * the piece's level and rounds up to a hundredth of a percent. GetEquipAbilityParam and
 * GetEquipBuff return signed numbers, while the text methods go through Lines, Line and Value to
 * build one line per effect. PossibleAbilities feeds the same path with the lowest and highest
 * levels from the tables.
 */
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Data.Rules;

// What abilities of equipment do, in numbers and in words.
public static partial class EquipFunction
{
    /// <summary>
    /// The last digit of an effect's group tells its direction: 21 falls, 20 rises.
    /// </summary>
    private const int Falling = 1,
        Rising = 0;

    /// <summary>What an effect adds or takes away, in percent.</summary>
    /// <param name="param">How much of its full value the piece has.</param>
    public static float GetEquipAbilityParam(int effectId, float param)
    {
        // An id of -1, a level of 0 or below and an effect without a row count as nothing, so sums
        // over a piece need no checks of their own.
        if (effectId == -1 || param <= 0 || Here.Master.ability_effect_master.GetData(effectId) is not { } effect)
            return 0;
        // A full value of 1000 at level 50 gives 500 hundredths, thus 5 percent; in group 21 it
        // becomes -5. Groups ending in neither 0 nor 1 count as positive.
        return effect.group % 10 == Falling ? -Percent(effect, param) : Percent(effect, param);
    }

    /// <summary>All effects of a piece together, in percent.</summary>
    public static float GetEquipBuff(Characters.SEquipmentInfo piece) =>
        piece.Abilities.Sum(static ability =>
            Here.Master.ability_master.GetData(ability.abilityId) is { } row
                ? row.ability_effects_id.Zip(ability.Levels, static (id, level) => GetEquipAbilityParam(id, level)).Sum()
                : 0
        );

    /// <summary>One line for each effect.</summary>
    public static string GetAbilityEffectListText(int abilityId, IReadOnlyList<int> abilityEffectParams, bool enableColoring) =>
        Lines(abilityId, [.. abilityEffectParams.Select(static param => (param, param))], enableColoring);

    /// <summary>The same with the lowest and the highest value that a new ability can have.</summary>
    public static string GetAbilityEffectMinMaxListText(
        int abilityId,
        IReadOnlyList<(int Least, int Most)> abilityEffectParams,
        bool enableColoring
    ) => Lines(abilityId, abilityEffectParams, enableColoring);

    /// <summary>The abilities that each slot of a new piece can get, with the range of their values.</summary>
    public static IEnumerable<IReadOnlyList<string>> PossibleAbilities(item_equipment.Data kind) =>
        SlotStates(kind)
            .Zip(kind.slots_ability_table_id)
            .Where(static slot => slot.First != -1)
            .Select(static slot =>
                (IReadOnlyList<string>)
                    [
                        .. (Here.Master.equipment_ability_table.GetData(slot.Second)?.table ?? [])
                            .GroupBy(static row => row.equipment_ability_id)
                            .Select(static rows =>
                                GetAbilityEffectMinMaxListText(
                                    rows.Key,
                                    [
                                        .. rows.First()
                                            .equipment_effects_param_min.Select(
                                                (_, effect) =>
                                                    (
                                                        rows.Min(row => row.equipment_effects_param_min[effect]),
                                                        rows.Max(row => row.equipment_effects_param_max[effect])
                                                    )
                                            ),
                                    ],
                                    enableColoring: true
                                )
                            )
                            .Distinct(),
                    ]
            );

    /// <summary>
    /// Effects and values are paired by position, and the longer list's surplus is dropped. An
    /// unknown ability gives an empty text, and effects without a name leave no blank line.
    /// </summary>
    private static string Lines(int abilityId, IReadOnlyList<(int Least, int Most)> values, bool isColored) =>
        Here.Master.ability_master.GetData(abilityId) is not { } ability
            ? ""
            : string.Join(
                '\n',
                ability
                    .ability_effects_id.Zip(values, (id, range) => Line(id, range.Least, range.Most, isColored))
                    .Where(static line => line != "")
            );

    private static string Line(int effectId, int least, int most, bool isColored)
    {
        // A missing row or a name_id of -1 gives an empty line, which Lines filters out.
        if (Here.Master.ability_effect_master.GetData(effectId) is not { name_id: not -1 } effect)
            return "";
        var name = Engine.World.Current.Service<LanguageMasterData>().Text(Kind.EFFECT_NAME, effect.name_id);
        // A negative maximum marks an effect without a number, so the name stands alone. This also
        // keeps negative maximums away from Value, which writes the sign itself.
        if (effect.effect_equipment_param_max < 0)
            return name;
        var value = Value(effect, least, isColored);
        // Compares the rounded percentages, not the levels: with a full value of 10, levels 41 and
        // 45 both round up to 0.05, so a single value is shown instead of a range.
        if (Percent(effect, least) != Percent(effect, most))
            value += "～" + Value(effect, most, isColored);
        // The name may say where the value goes with {0}; otherwise the value follows it directly,
        // without a space.
        return name.Contains("{0}", StringComparison.Ordinal) ? name.Replace("{0}", value, StringComparison.Ordinal) : name + value;
    }

    private static string Value(ability_effect_master.Data effect, int param, bool isColored)
    {
        // Takes the sign from the group, as GetEquipAbilityParam does; groups that neither fall
        // nor rise get a plus in white.
        var (sign, color) = (effect.group % 10) switch
        {
            Falling => ("-", "#a7452b"),
            Rising => ("+", "#0d40e5"),
            _ => ("+", "#FFFFFF"),
        };
        // The invariant culture keeps the decimal point in every language: 4.5 becomes +4.50.
        var value = string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{sign}{Percent(effect, param):0.00}");
        return isColored ? $"<color={color}>{value}</color>" : value;
    }

    /// <summary>In single precision, as battles compute it.</summary>
    private static float Percent(ability_effect_master.Data effect, float param) =>
        MathF.Ceiling(effect.effect_equipment_param_max * (param / 100f)) / 100f;
}
