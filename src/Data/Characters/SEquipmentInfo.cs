namespace Vortan.Data.Characters;

/// <summary>An ability of a piece of equipment, with the values of its effects.</summary>
public readonly record struct SEquipmentAbilityInfo(
    int abilityId,
    int effect1Level,
    int effect2Level,
    int effect3Level,
    int effect4Level,
    int effect5Level
)
{
    private const int Effects = 5,
        NoEffect = -1;

    public static SEquipmentAbilityInfo None => Of(-1, []);

    public int[] Levels => [effect1Level, effect2Level, effect3Level, effect4Level, effect5Level];

    /// <summary>Effects that are not named have no value.</summary>
    public static SEquipmentAbilityInfo Of(int id, IReadOnlyList<int> levels)
    {
        int[] all = [.. levels.Take(Effects), .. Enumerable.Repeat(NoEffect, Math.Max(0, Effects - levels.Count))];
        return new(id, all[0], all[1], all[2], all[3], all[4]);
    }
}

/// <summary>A piece of equipment as a fighter wears it.</summary>
public readonly record struct SEquipmentInfo(
    int equipmentId,
    SEquipmentAbilityInfo ability1,
    SEquipmentAbilityInfo ability2,
    SEquipmentAbilityInfo ability3,
    int equipmentRank
)
{
    /// <summary>Slot after slot.</summary>
    public SEquipmentAbilityInfo[] Abilities => [ability1, ability2, ability3];

    /// <summary>The same piece with another ability in this slot.</summary>
    public SEquipmentInfo With(int slot, SEquipmentAbilityInfo ability) =>
        slot switch
        {
            0 => this with { ability1 = ability },
            1 => this with { ability2 = ability },
            _ => this with { ability3 = ability },
        };
}
