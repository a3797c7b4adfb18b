namespace Vortan.Game.Ui;

/// <summary>Whose wind is which, by the names of <see cref="Emblem.Attributes"/>.</summary>
public static class Winds
{
    /// <summary>Null for fighters without a wind.</summary>
    public static string? Of(int fighter) =>
        Emblem.Attribute(Master.character_property_master.GetData(fighter)?.character_attribute_id ?? -1).Name;
}
