using System.Text.Json;
using Vortan.Api;
using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

/// <summary>Prisms for money, and items for pins. The store is the program's own: its receipts name product and transaction.</summary>
static class ShopRules
{
    const int AgeUnknown = -1;

    static void Answer(GetShopItemListRequest request, GetShopItemListResponse answer, Turn turn)
    {
        answer.ShopItemList = [.. turn.Game.Content.Products];
        answer.Age = (short)AgeOf(turn);
    }

    static void Answer(RegisterBirthdayRequest request, RegisterBirthdayResponse answer, Turn turn)
    {
        Refusal.Unless(DateTime.TryParseExact($"{request.Birthday}", "yyyyMMdd", null, default, out var born) && born < turn.Time, Status.InvalidParameter);
        turn.Player.Purchases.Birthday = request.Birthday;
    }

    static void Answer(CheckBeforePurchaseRequest request, CheckBeforePurchaseResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.Purchases.Birthday != 0, Status.NoBirthday);
        var product = turn.Game.Content.Products.Find(product => product.ShopItemId == request.ShopItemId) ?? throw new Refusal(Status.NotFound);
        Refusal.Unless(turn.Held(Category.STONE, 0) + product.ProductNum <= turn.LimitOf(Category.STONE, 0), Status.TooManyStones);
    }

    static void Answer(PurchaseShopItemRequest request, PurchaseShopItemResponse answer, Turn turn)
    {
        var (purchases, receipt) = (turn.Player.Purchases, request.TransactionId.ToString());
        var product = turn.Game.Content.Products.Find(product => product.JpnAndroidProductId.ToString() == ProductOf(request.PurchaseData.ToString()))
            ?? throw new Refusal(Status.NotFound);
        Refusal.Unless(receipt != "", Status.InvalidParameter);
        Refusal.Unless(purchases.Receipts.Add(receipt), Status.AlreadyCredited);
        turn.Player.Holdings.PaidStones += product.ProductNum;
        answer.BonusItemList = turn.Give(product.BonusItemList);
        (answer.Addition, answer.TotalStone) = (product.ProductNum, turn.Player.Holdings.Stones);
        purchases.Log.Insert(0, new PurchaseLog(product.ShopItemId, product.ShopItemCategory, product.JpnAndroidProductId.ToString(), product.ProductNameId,
            product.ProductNum, request.Price, request.CurrencyCode.ToString(), turn.Now));
    }

    static void Answer(GetPurchaseHistoryRequest request, GetPurchaseHistoryResponse answer, Turn turn)
    {
        const int perPage = 20;
        var log = turn.Player.Purchases.Log;
        answer.PurchaseHistory = new PurchaseHistory(request.Page, Math.Max(1, (log.Count + perPage - 1) / perPage), perPage,
            [.. log.Skip((request.Page - 1) * perPage).Take(perPage)]);
    }

    static void Answer(GetMedalShopItemListRequest request, GetMedalShopItemListResponse answer, Turn turn)
    {
        foreach (var offer in turn.Master.medal_shop_master.data)
            if (turn.Game.Content.MedalGoods.TryGetValue(offer.medal_shop_item_id, out var item) && turn.PeriodOf(offer) is var period
                && period.From <= turn.Now && turn.Now < period.To)
                answer.MedalShopItemList.Add(new MedalShopItemInfo(offer.medal_shop_item_id, item.CategoryId, item.ItemId, item.ItemCount, period,
                    turn.Player.Purchases.Traded.GetValueOrDefault(offer.medal_shop_item_id)));
    }

    static void Answer(TradeMedalItemRequest request, TradeMedalItemResponse answer, Turn turn)
    {
        var (id, traded) = (request.MedalShopItemId, turn.Player.Purchases.Traded);
        var offer = turn.Master.medal_shop_master.GetData(id) ?? throw new Refusal(Status.NotFound);
        var item = turn.Game.Content.MedalGoods.GetValueOrDefault(id) ?? throw new Refusal(Status.NotFound);
        var period = turn.PeriodOf(offer);
        Refusal.Unless(period.From <= turn.Now && turn.Now < period.To, Status.ExchangeOver);
        Refusal.Unless(request.TradeCount is > 0 and <= 9999, Status.InvalidParameter);
        Refusal.Unless(offer.tradable_count < 1 || traded.GetValueOrDefault(id) + request.TradeCount <= offer.tradable_count);
        turn.Pay((Category)offer.need_item_type, offer.need_item_id, (long)offer.need_item_num * request.TradeCount);
        answer.TradeItem = turn.Give((Category)item.CategoryId, item.ItemId, checked(item.ItemCount * request.TradeCount));
        traded[id] = answer.TradedCount = traded.GetValueOrDefault(id) + request.TradeCount;
        answer.ConsumeItemInsVar = turn.Change((Category)offer.need_item_type, offer.need_item_id, -offer.need_item_num * request.TradeCount);
    }

    static Period PeriodOf(this Turn turn, medal_shop_master.Data offer) =>
        turn.Master.medal_group_master.GetData(offer.medal_group_id) is { } group
            ? new Period(Dates.Begin(group.start_date), Dates.End(group.end_date)) : new Period(0, Dates.End(""));

    static int AgeOf(Turn turn)
    {
        var born = turn.Player.Purchases.Birthday;
        if (born == 0) return AgeUnknown;
        return turn.Time.Year - born / 10_000 - (turn.Time.Month * 100 + turn.Time.Day < born % 10_000 ? 1 : 0);
    }

    static string? ProductOf(string purchaseData)
    {
        try
        {
            using var data = JsonDocument.Parse(purchaseData);
            return data.RootElement.TryGetProperty("productId", out var id) ? id.GetString() : null;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException) { return null; }
    }
}
