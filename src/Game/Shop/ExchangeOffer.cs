using Vortan.Api;
using Vortan.Game.Stories;

namespace Vortan.Game.Shop;

/// <summary>An offer of the exchange shop: the goods come from the server, the price from the tables.</summary>
public sealed record ExchangeOffer(MedalShopItemInfo Info, medal_shop_master.Data Row)
{
    private const int OtherTab = 99;

    /// <summary>Of one trade.</summary>
    public ItemParamData Goods { get; } = new((ItemCategory.Type)Info.ItemType, Info.ItemId, Info.ItemNum);
    public ItemParamData Price { get; } = new((ItemCategory.Type)Row.need_item_type, Row.need_item_id, Row.need_item_num);

    /// <summary>Remaining trades; null without a limit.</summary>
    public int? Left => Row.tradable_count < 1 ? null : Math.Max(0, Row.tradable_count - Info.TradedCount);
    public bool IsAffordable => Things.GetItemNum(Price.ItemType, Price.ItemId) >= Price.Count;

    /// <summary>That one tank holds; 1 for everything else.</summary>
    public int Energy =>
        Goods.ItemType == ItemCategory.Type.ENERGY_TANK ? Math.Max(1, Master.item_energytank.GetData(Goods.ItemId)?.value ?? 1) : 1;

    /// <summary>The player can't hold one more of these.</summary>
    public bool IsOverLimit =>
        ItemParameter.IsCounted(Goods.ItemType)
        && Goods.ItemType switch
        {
            // Pieces of all kinds share one limit, and so do slips.
            ItemCategory.Type.EQUIPMENT or ItemCategory.Type.DISPATCH => Things.isItemCountOver(Goods.ItemType, -1, 0),
            // Counted in energy, of which one tank holds many.
            ItemCategory.Type.ENERGY_TANK => Things.isItemCountOver(Goods.ItemType, 0, Energy - 1),
            _ => Things.isItemCountOver(Goods.ItemType, Goods.ItemId, 0),
        };

    /// <summary>The offers of a stall that this player can see.</summary>
    public static List<ExchangeOffer> Of(int stall) =>
        [
            .. (Player.Exchange.ShopInfo?.MedalShopItemList ?? [])
                .Select(static info =>
                    Master.medal_shop_master.GetData(info.MedalShopItemId) is { } row ? new ExchangeOffer(info, row) : null
                )
                .OfType<ExchangeOffer>()
                .Where(offer => offer.Row.medal_group_id == stall && offer.Left != 0 && offer.HasRoom)
                .OrderByDescending(static offer => offer.Row.display_order)
                .ThenByDescending(static offer => offer.Info.Period.From)
                .ThenByDescending(static offer => offer.Info.MedalShopItemId),
        ];

    public static IEnumerable<ItemParamData> Currencies(IEnumerable<ExchangeOffer> offers) =>
        offers
            .Select(static offer => offer.Price)
            .DistinctBy(static price => (price.ItemType, price.ItemId))
            .OrderBy(static price => price.ItemId);

    /// <summary>One picture for each kind of goods.</summary>
    public static IEnumerable<PictureKey> PicturesOf(IEnumerable<ExchangeOffer> offers) =>
        offers
            .DistinctBy(static offer => offer.Goods.ItemType)
            .Select(static offer => PictureBundles.Icon(offer.Goods.ItemType, offer.Goods.ItemId));

    public string PriceWords(World world)
    {
        var pin = Things.GetItemName(Price.ItemType, Price.ItemId);
        return Row.undiscounted_price > 0
            ? Words.Of(world, Texts.Exc.ForLess, Numbers.Grouped(Price.Count), pin, Numbers.Grouped(Row.undiscounted_price))
            : Words.Of(world, Texts.Exc.ForPrice, Numbers.Grouped(Price.Count), pin);
    }

    public string NameWords(World world) =>
        Words.Of(world, Texts.Exc.ThingAndNumber, Things.GetItemName(Goods.ItemType, Goods.ItemId), Numbers.Grouped(Goods.Count));

    /// <summary>Recommended, on sale, or both.</summary>
    public string MarkWords(World world)
    {
        string[] marks =
        [
            Row.recommend_flg == 1 ? Words.Of(world, Texts.Exc.GoodFind) : "",
            Row.sale_id == 1 ? Words.Of(world, Texts.Exc.Sale) : "",
        ];
        return string.Join(" · ", marks.Where(static mark => mark != ""));
    }

    public string LeftWords(World world) => Left is { } count ? Words.Of(world, Texts.Exc.NumberLeft, count) : "";

    /// <summary>When the offer ends, if that is soon.</summary>
    public string RestWords(World world) =>
        Row.daily_flg == 1 ? Words.Of(world, Texts.Exc.TodayOnly) : StoryWords.RestOf(world, Info.Period.To);

    /// <summary>The tabs of a stall in their order.</summary>
    public static int[] TabsOf(medal_group_master.Data? stall)
    {
        var tabs = Array.FindAll(stall?.tab_groups ?? [], static tab => tab > 0);
        return tabs.Length > 0 ? tabs : [OtherTab];
    }

    /// <summary>Offers without a tab of their own go to "Other", or to the first tab.</summary>
    public int TabAmong(int[] tabs) =>
        tabs.Contains(Row.tab_group) ? Row.tab_group
        : tabs.Contains(OtherTab) ? OtherTab
        : tabs[0];

    /// <summary>The stall that takes these pins.</summary>
    public static int? StallOf(int pin) =>
        Master
            .medal_shop_master.data.Find(row => row.need_item_type == (int)ItemCategory.Type.EXCHANGE && row.need_item_id == pin)
            ?.medal_group_id;

    /// <summary>Some categories disappear from the stalls when the player can hold no more.</summary>
    private bool HasRoom =>
        Master.item_category.GetData((short)Goods.ItemType) is not { visible_exchange_limit_item: 0 }
        || !ItemParameter.IsCounted(Goods.ItemType)
        || Things.GetItemNum(Goods.ItemType, Goods.ItemId) < Things.GetItemCountLimit(Goods.ItemType, Goods.ItemId);
}
