using Vortan.Api;
using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

/// <summary>What a battle leaves behind. The tables name the items; how many there are is decided here.</summary>
static class Drops
{
    const int PerBattle = 3;

    public static List<Item> Draw(Turn turn, int table)
    {
        if (table <= 0 || turn.Master.story_item_drop.GetData(table) is not { } row)
            return [];
        var choices = Numbered.Items(row, "story_drop_item#_item_category", "story_drop_item#_id");
        if (
            turn.Master.story_item_drop_ex.data.Find(more =>
                more.story_item_drop_id == table && turn.IsNow(more.begin_date, more.end_date)
            ) is
            { } extra
        )
            choices.AddRange(Numbered.Items(extra, "story_drop_item#_item_category", "story_drop_item#_id"));
        return [.. Pick(turn, choices, PerBattle)];
    }

    /// <summary>Different items as long as there are some.</summary>
    public static IEnumerable<Item> Pick(Turn turn, List<Item> choices, int count)
    {
        var order = choices.ToArray();
        turn.Random.Shuffle(order);
        return order.Take(count).Select(item => new Item(item.CategoryId, item.ItemId, Amount(turn, (Category)item.CategoryId)));
    }

    static int Amount(Turn turn, Category category)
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
