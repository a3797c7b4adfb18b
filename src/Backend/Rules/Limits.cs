using Vortan.Rules;

namespace Vortan.Backend.Rules;

/// <summary>How many of an item this player can hold.</summary>
internal static class Limits
{
    /// <summary>For items of which the tables say nothing.</summary>
    private const int Usual = 9999;

    public static long LimitOf(this Turn turn, Category category, int id) =>
        ItemLimits.Of(turn.Master, category, id, turn.Player.Holdings[Category.GENERAL, ItemLimits.EquipmentRoom]) ?? Usual;
}
