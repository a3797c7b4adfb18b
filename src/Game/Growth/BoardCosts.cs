using Vortan.Game.Items;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Growth;

/// <summary>The price of a fighter's panels, as things that the player has.</summary>
internal static class BoardCosts
{
    /// <summary>The player can pay.</summary>
    public static bool IsPayable(BoardPrice price, int fighter) =>
        price.IsPayable(
            Player.Item.quib,
            static jar => Player.Item.GetOtherItemNum(Category.SOUL, jar),
            Player.Item.GetPlentyShard(fighter)?.count ?? 0
        );

    /// <summary>What the player lacks, by name and number.</summary>
    public static string Missing(BoardPrice price, int fighter) =>
        Words.Listed(
            World.Current,
            ItemsOf(price, fighter)
                .Where(Purse.IsShort)
                .Select(static cost =>
                    $"{Things.GetItemName(cost.ItemType, cost.ItemId)} ×{Numbers.Grouped(cost.Count - Purse.Holds(cost))}"
                )
        );

    /// <param name="prisms">What is paid with prisms instead.</param>
    public static void Show(this PriceRow row, BoardPrice price, int fighter, int prisms = 0) => row.Show(ItemsOf(price, fighter, prisms));

    /// <summary>The price of panels, or what the guide pays for them in the lesson.</summary>
    /// <param name="others">Panels that are bought with them. What these cost is no longer there.</param>
    public static void Show(this PriceRow row, BoardPlan board, IReadOnlyList<int> panels, int fighter, IReadOnlyList<int>? others = null)
    {
        var (gift, spent) = (board.GiftFor(panels), ItemsOf(board.PriceOf(others ?? []), fighter));
        row.Show(ItemsOf(gift.Coins > 0 ? gift : board.PriceOf(panels), fighter), isGiven: gift.Coins > 0, spent);
    }

    /// <summary>Gold ribbons are kept, so they are listed only where too few are there.</summary>
    public static ItemParamData[] ItemsOf(BoardPrice price, int fighter, int prisms = 0) =>
        [
            .. prisms > 0 ? new[] { new ItemParamData(Category.STONE, 0, prisms) } : [],
            .. price.Coins > 0 ? new[] { new ItemParamData(Category.QUIB, 0, (int)price.Coins) } : [],
            .. price.Jars.OrderBy(static jar => jar.Key).Select(static jar => new ItemParamData(Category.SOUL, jar.Key, jar.Value)),
            .. price.GoldRibbons > (Player.Item.GetPlentyShard(fighter)?.count ?? 0)
                ? new[] { new ItemParamData(Category.PLENTY_SHARD, fighter, price.GoldRibbons) }
                : [],
        ];
}
