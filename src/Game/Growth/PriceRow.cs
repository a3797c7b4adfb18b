/*
 * Shows a price as a row of icons. Make builds a fixed set of icons once, and each Show fills as
 * many as the price needs, hides the rest and labels those the player has too little of. IsPayable
 * answers the matching yes-or-no question from the same holdings, without needing a row.
 */
using Vortan.Data.Rules;
using Vortan.Game.Items;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Growth;

/// <summary>What something costs, with what the player has where that is too little.</summary>
public sealed class PriceRow : Component
{
    private const int Most = 6,
        Gap = 10;

    public required bool isCentred { get; init; }

    private FrameIcon[] icons = [];
    private ItemParamData[] shown = [];

    /// <summary>How many kinds of things it names.</summary>
    public int Count => shown.Length;

    private static UserData.OwnItemInfo Held => UserDataRoot.Instance.UserData.Item;

    public static PriceRow Make(UiKit ui, int size = 112, bool isCentred = true)
    {
        var root = ui.Node("price", Most * (size + Gap), size);
        var icons = Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(size)).ToArray();
        foreach (var icon in icons)
            icon.Owner.SetParent(root, keepWorld: false);
        return root.Add(new PriceRow { icons = icons, isCentred = isCentred });
    }

    /// <summary>The player can pay.</summary>
    /// <param name="coversCoins">Prisms may pay for coins that are missing.</param>
    public static bool IsPayable(BoardPrice price, int fighter, bool coversCoins = false) =>
        price.IsPayable(
            coversCoins ? long.MaxValue : Held.quib,
            static jar => Held.GetOtherItemNum(Category.SOUL, jar),
            Held.GetPlentyShard(fighter)?.count ?? 0
        );

    /// <param name="prisms">What is paid with prisms instead.</param>
    public void Show(BoardPrice price, int fighter, int prisms = 0)
    {
        // The order here is the order on screen: prisms, coins, jars by id, gold ribbons. Jars are
        // taken as the price lists them, the others only above zero.
        shown =
        [
            .. prisms > 0 ? new[] { new ItemParamData(Category.STONE, 0, prisms) } : [],
            .. price.Coins > 0 ? new[] { new ItemParamData(Category.QUIB, 0, (int)price.Coins) } : [],
            .. price.Jars.OrderBy(static jar => jar.Key).Select(static jar => new ItemParamData(Category.SOUL, jar.Key, jar.Value)),
            .. price.GoldRibbons > 0 ? new[] { new ItemParamData(Category.PLENTY_SHARD, fighter, price.GoldRibbons) } : [],
        ];
        foreach (var (i, icon) in icons.Index())
        {
            icon.Owner.Active = i < shown.Length;
            if (i >= shown.Length)
                continue;
            icon.ShowItem(shown[i]);
            var step = icon.size + Gap;
            // Centring shifts the row by half of the unused width. With size 112 a step is 122, so
            // two of six icons start at (6 - 2) * 122 / 2 = 244 and stand at 244 and 366.
            UiKit.TopLeft(icon, i * step + (isCentred ? (Most - shown.Length) * step / 2f : 0), 0);
            // Only jars are left for the default arm, because the list above builds no other
            // category.
            var held = shown[i].ItemType switch
            {
                Category.QUIB => Held.quib,
                Category.STONE => Held.Stones,
                Category.PLENTY_SHARD => Held.GetPlentyShard(fighter)?.count ?? 0,
                _ => Held.GetOtherItemNum(Category.SOUL, shown[i].ItemId),
            };
            if (held < shown[i].Count)
                icon.Label(Words.Of(World, Texts.Slb.HaveCount, Numbers.Grouped(held)), Tint.Coral);
        }
    }
}
