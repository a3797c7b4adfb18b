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
    /// <summary>The same piece with this slot still empty.</summary>
    public SEquipmentInfo Without(int slot) =>
        slot switch
        {
            0 => this with { ability1 = SEquipmentAbilityInfo.None },
            1 => this with { ability2 = SEquipmentAbilityInfo.None },
            _ => this with { ability3 = SEquipmentAbilityInfo.None },
        };
}
