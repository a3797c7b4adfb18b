using Vortan.Api;

namespace Vortan.Rules.Master;

/// <summary>Tables keep lists of items as one list for each column.</summary>
public static class ItemSlots
{
    /// <summary>The items in their order. Slots without a category are empty.</summary>
    public static List<Item> Of(int[] categories, int[] ids, int[]? counts = null) =>
        [
            .. categories
                .Index()
                .Where(static slot => slot.Item > 0)
                .Select(slot => new Item((short)slot.Item, ids[slot.Index], counts?[slot.Index] ?? 1)),
        ];
}
