using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Rules;

namespace Vortan.Tests;

/// <summary>A fighter's stats with equipment, as in a battle.</summary>
/// <param name="Power">The strength with all of it.</param>
public readonly record struct WornStats(
    int Health,
    int StrikeAttack,
    int StrikeDefence,
    int ShotAttack,
    int ShotDefence,
    int Critical,
    int Power
)
{
    // The effects of equipment, by the names that the tables give them.
    private const string Blade = "Blade",
        Ring = "Ring",
        Cape = "Cape",
        Pendant = "Pendant";

    private static readonly Dictionary<string, string> Losses = new()
    {
        [Blade] = "BluntBlade",
        [Cape] = "ThinCape",
        [Pendant] = "FaintPendant",
    };

    public static WornStats Of(CharacterMasterProxy fighter, IEnumerable<SEquipmentInfo> pieces)
    {
        SEquipmentInfo[] worn = [.. pieces];
        var (health, strikeAttack, shotAttack) = (
            With(fighter.health, Pendant),
            With(fighter.strike_atk, Blade),
            With(fighter.shot_atk, Ring)
        );
        var (strikeDefence, shotDefence, critical) = (
            With(fighter.strike_def, Cape),
            With(fighter.shot_def, Cape),
            With(fighter.cri, Ring)
        );
        var power = CharacterParameterGenerator.GetTotalPower(
            fighter.level,
            health,
            strikeAttack,
            shotAttack,
            strikeDefence,
            shotDefence,
            critical,
            fighter.energy_gauge_recovery,
            fighter.vanish_gauge_recovery
        );
        return new(health, strikeAttack, strikeDefence, shotAttack, shotDefence, critical, power);

        int With(int value, string effect) =>
            (int)(value * (1 + RiseBy(worn, effect) + RiseBy(worn, Losses.GetValueOrDefault(effect, ""))));
    }

    /// <summary>By how much pieces raise the strength of one of the player's fighters.</summary>
    public static int GainOf(CharacterMasterProxy fighter, IEnumerable<SEquipmentInfo> pieces) =>
        Of(fighter, pieces).Power - fighter.combat_power;

    /// <summary>By how much worn pieces raise something, of one.</summary>
    /// <param name="function">What the effect does, by the name that the tables give it.</param>
    private static float RiseBy(IEnumerable<SEquipmentInfo> worn, string function)
    {
        var effects = DataBaseRoot.Original.ability_effect_master;
        var rise = 0f;
        foreach (var ability in worn.SelectMany(static piece => piece.Abilities))
        {
            if (DataBaseRoot.Original.ability_master.GetData(ability.abilityId) is not { } row)
                continue;
            foreach (var (id, level) in row.ability_effects_id.Zip(ability.Levels))
                if (effects.GetData(effects.GetData(id)?.base_ability_effect_id ?? -1)?.function_asset_name == function)
                    rise += EquipFunction.GetEquipAbilityParam(id, level) / 100;
        }
        return rise;
    }
}
