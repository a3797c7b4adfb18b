using Vortan.Api;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>What a battle leaves behind. The tables name the items; how many there are is decided here.</summary>
internal static class Drops
{
    private const int PerBattle = 3;

    /// <summary>Who gives up at once gets nothing, or it would be the quickest way to things.</summary>
    private const long LeastFight = 60_000;

    public static List<Item> Draw(Turn turn, int table)
    {
        if (table <= 0 || turn.Master.story_item_drop.GetData(table) is not { } row)
            return [];
        var choices = ItemSlots.Of(row.story_drop_items_item_category, row.story_drop_items_id).Concat(ExtrasOf(turn, table));
        // An event's own money is what its fights are for: each kind comes every time.
        var kinds = choices.ToLookup(static item => item.CategoryId == (short)Category.EXCHANGE);
        List<Item> pins = [.. kinds[true]];
        return [.. Pick(turn, pins, pins.Count), .. Pick(turn, [.. kinds[false]], PerBattle - Math.Min(pins.Count, 1))];
    }

    /// <summary>One of what a table names for a lost battle.</summary>
    /// <param name="begun">When the battle was opened.</param>
    public static IEnumerable<Item> AfterDefeat(Turn turn, int table, long begun) =>
        turn.Now - begun < LeastFight ? [] : Draw(turn, table).Take(1).Select(static item => new Item(item.CategoryId, item.ItemId, 1));

    /// <summary>Additional drops for a limited time.</summary>
    public static List<Item> ExtrasOf(Turn turn, int table) =>
        turn.Master.story_item_drop_ex.data.Find(more => more.story_item_drop_id == table && turn.IsNow(more.begin_date, more.end_date))
            is { } extra
            ? ItemSlots.Of(extra.story_drop_items_item_category, extra.story_drop_items_id)
            : [];

    /// <summary>The same item with its bonus, which is noted for the player.</summary>
    /// <param name="rate">See <see cref="EventBuffs.RateOf"/>.</param>
    public static Item AddBonus(Item item, int rate, List<RewardItemBonusInfo> told)
    {
        var more = EventBuffs.Apply(rate, item.ItemCount) - item.ItemCount;
        if (more <= 0)
            return item;
        told.Add(new RewardItemBonusInfo(0, item.CategoryId, item.ItemId, item.ItemCount, item.ItemCount + more, more));
        return new Item(item.CategoryId, item.ItemId, item.ItemCount + more);
    }

    /// <summary>Different items as long as there are some.</summary>
    public static IEnumerable<Item> Pick(Turn turn, List<Item> choices, int count)
    {
        Item[] order = [.. choices];
        turn.Random.Shuffle(order);
        return order
            .Take(count)
            .Select(item => new Item(item.CategoryId, item.ItemId, Amount(turn, (Category)item.CategoryId)))
            .GroupBy(static item => (item.CategoryId, item.ItemId))
            .Select(static same => new Item(same.Key.CategoryId, same.Key.ItemId, same.Sum(static item => item.ItemCount)));
    }

    private static int Amount(Turn turn, Category category)
    {
        var (least, most) = category switch
        {
            Category.QUIB => (800, 1200),
            Category.SOUL => (3, 6),
            Category.SHARD => (2, 5),
            Category.EXCHANGE => (5, 10),
            Category.STONE => (1, 3),
            _ => (1, 1),
        };
        return turn.Random.Next(least, most + 1);
    }
}
