using Vortan.Data.Rules;

namespace Vortan.Data.Characters;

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

        int With(int value, string effect) => (int)(value * (1 + EquipFunction.RiseBy(worn, effect)));
    }

    /// <summary>By how much pieces raise the strength of one of the player's fighters.</summary>
    public static int GainOf(CharacterMasterProxy fighter, IEnumerable<SEquipmentInfo> pieces) =>
        Of(fighter, pieces).Power - fighter.combat_power;
}
