/*
 * Words the effects of a stage's favour. Of finds the ability, pairs each effect id with the level
 * at the same position and lets Line word the pair; effects without words drop out.
 */
using System.Globalization;
using Vortan.Battle.Setting;

namespace Vortan.Game.Stories;

/// <summary>What a stage lends to fighters who suit it, in words.</summary>
public static class FavourWords
{
    private const string Loss = "a7452b",
        Gain = "0d40e5";

    /// <summary>A line for each effect.</summary>
    public static string Of(World world, StageFavour favour)
    {
        if (Master.ability_master.GetData(favour.Ability.abilityId) is not { } ability)
            return "";
        // Zip ends with the shorter list, so an effect without a level gets no line.
        return string.Join(
            '\n',
            ability
                .ability_effects_id.Zip(favour.Ability.Levels, (effect, value) => Line(world, effect, value))
                .Where(static line => line != "")
        );
    }

    private static string Line(World world, int id, int value)
    {
        if (value < 0 || Master.ability_effect_master.GetData(id) is not { } effect)
            return "";
        var name = Words.Of(world, Kind.EFFECT_NAME, effect.name_id);
        if (name == "")
            return "";
        // The last digit of the group decides: with a value of 1250, group 20 gives +12.50% in the
        // colour of gain, group 21 gives -12.50% in that of loss, and group 25 a plain +12.50%.
        var (color, sign) = (effect.group % 10) switch
        {
            0 => (Gain, "+"),
            1 => (Loss, "-"),
            _ => ("", "+"),
        };
        var change = string.Create(CultureInfo.InvariantCulture, $"{sign}{value / 100f:0.00}%");
        if (color != "")
            change = $"<color=#{color}>{change}</color>";
        return name.Contains("{0}", StringComparison.Ordinal) ? name.Replace("{0}", change, StringComparison.Ordinal) : $"{name} {change}";
    }
}
