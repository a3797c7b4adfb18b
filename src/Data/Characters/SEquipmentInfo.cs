namespace Vortan.Data.Characters;

/// <summary>An ability of a piece of equipment, with the values of its effects.</summary>
public readonly record struct SEquipmentAbilityInfo(int abilityId, int effect1Level, int effect2Level, int effect3Level, int effect4Level, int effect5Level)
{
    public static SEquipmentAbilityInfo None => new(-1, -1, -1, -1, -1, -1);
}

/// <summary>A piece of equipment as a fighter wears it.</summary>
public readonly record struct SEquipmentInfo(int equipmentId, SEquipmentAbilityInfo ability1, SEquipmentAbilityInfo ability2, SEquipmentAbilityInfo ability3, int equipmentRank);
