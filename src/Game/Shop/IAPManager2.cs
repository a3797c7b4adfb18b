using System.Text.Json;
using Vortan.Api;
using Vortan.Data.Device;
using Vortan.Data.Files;
using Vortan.Net;
using Vortan.Rules;

namespace Vortan.Game.Shop;

/// <summary>
/// Buys things. An order is written down before the store hears of it, has one receipt however often it is asked for, and is
/// closed only when the game server has given everything: wherever this stops, the next visit to the shop goes on from there.
/// </summary>
public sealed class IAPManager2(World world)
{
    public enum PurchaseResult
    {
        Purchased,
        UserCancel,
        Failed,
        StillNotRegisterBirthday,
    }

    /// <summary>Refusals before a purchase, with the texts that explain them.</summary>
    private static readonly Dictionary<int, int> refusals = new()
    {
        [22007] = 9001,
        [22008] = 9000,
        [22010] = 9004,
        [SoldOut] = 100,
    };

    private const int NoBirthday = 22005,
        NotFound = 1003,
        AlreadyCredited = 22016,
        SoldOut = 22017,
        GrownUp = 20;

    /// <summary>What something cost before its price was lowered, and by how many hundredths it was.</summary>
    public sealed record Discount(int Before, int CutPercent);

    private Dictionary<string, int> prices = [];
    private readonly OpenOrders orders = new(world.Service<ICredentialStore>());

    private static ClientRequest Server => ClientRequest.Instance;
    private static int MostPrisms => DataBaseRoot.Original.common_setting.Number("purchasable_stone_limit", 0);

    /// <summary>In whole years, as the servers know it; below zero until the player has told it.</summary>
    public int Age { get; set; } = -1;

    /// <summary>What is left of this month's pocket money.</summary>
    public int Pebbles { get; private set; }

    public void UpdateAge(DateOnly birthDate)
    {
        var today = DateOnly.FromDateTime(TimeFunction.NowDateTime);
        Age = today.Year - birthDate.Year - (today < birthDate.AddYears(today.Year - birthDate.Year) ? 1 : 0);
    }

    /// <summary>Asks the store for its prices. Without them the shop is open all the same, and tells of no discount.</summary>
    public IEnumerator LoadPrices()
    {
        var download = world.Service<IDownloads>().Get($"{Server.Config.DataServer}store/prices");
        yield return download;
        if (download.Error != null)
            yield break;
        try
        {
            prices = JsonSerializer.Deserialize<Dictionary<string, int>>(download.Text) ?? [];
        }
        catch (JsonException error)
        {
            Log.Error("The store's prices cannot be read", error);
        }
    }

    /// <summary>Counts what the player has left. A page of his purchases holds more than a month's money can buy.</summary>
    public IEnumerator LoadPebbles()
    {
        yield return Server.GetPurchaseHistory(
            new GetPurchaseHistoryRequest(0, 1),
            answer =>
                Pebbles = PocketMoney.Left(DataBaseRoot.Original, Age, answer.PurchaseHistory.PurchaseLogList, TimeFunction.NowDateTime)
        );
    }

    /// <summary>Null for what costs what it always does.</summary>
    public Discount? DiscountOf(ShopProduct product) =>
        prices.TryGetValue(product.JpnAndroidUndiscountProductId.ToString(), out var before) && before > product.ProductPrice
            ? new(before, (before - product.ProductPrice) * 100 / before)
            : null;

    /// <summary>Whatever the servers refuse has been told when it ends.</summary>
    public IEnumerator PurchaseShopItem(ShopProduct product, Action<PurchaseResult> onEnd)
    {
        var (result, isAllowed, explanation) = (PurchaseResult.Failed, false, 0);
        yield return Server.CheckBeforePurchase(
            new CheckBeforePurchaseRequest(0, PocketMoney.Currency, product.ShopItemId, 0, 0),
            _ => isAllowed = true,
            refusal =>
            {
                if (refusal.ResultStatus == NoBirthday)
                    result = PurchaseResult.StillNotRegisterBirthday;
                else if (!refusals.TryGetValue(refusal.ResultStatus, out explanation))
                    return true;
                return false;
            }
        );
        if (explanation != 0)
            yield return SceneRoot.Instance.Notice(Words.Of(world, Kind.SHP, explanation, Numbers.Grouped(MostPrisms)));
        if (isAllowed && Age < GrownUp)
        {
            var consent = SceneRoot.Instance.Confirm(Words.Of(world, Kind.SHP, 3000));
            yield return consent;
            if (!consent.IsYes)
                (isAllowed, result) = (false, PurchaseResult.UserCancel);
        }
        if (isAllowed)
            yield return Deliver(
                orders.Add(product.JpnAndroidProductId.ToString(), Server.userId),
                hasArrived => result = hasArrived ? PurchaseResult.Purchased : PurchaseResult.Failed
            );
        onEnd(result);
    }

    /// <summary>Something was ordered and has not arrived.</summary>
    public bool IsIncompletePurchase() => orders.Of(Server.userId).Count > 0;

    /// <summary>Brings what was bought earlier and never arrived.</summary>
    /// <param name="onDelivered">After each order, with the product, while what it gave is recorded.</param>
    public IEnumerator DeliverOpenOrders(Func<string, IEnumerator> onDelivered)
    {
        foreach (var order in orders.Of(Server.userId))
        {
            var hasArrived = false;
            yield return Deliver(order, isHere => hasArrived = isHere);
            if (hasArrived)
                yield return onDelivered(order.Product);
        }
    }

    /// <summary>An order that was credited before is still open only because nobody has heard of it.</summary>
    private IEnumerator Deliver(Order order, Action<bool> onEnd)
    {
        var download = world
            .Service<IDownloads>()
            .Get($"{Server.Config.DataServer}store?order={order.Id}&product={Uri.EscapeDataString(order.Product)}&buyer={order.Buyer}");
        using (GeneralRoot.Instance.UILoading.Hold())
            yield return download;
        if (download.Error != null || Read(download.Text) is not { } receipt)
        {
            onEnd(false);
            yield break;
        }
        var (hasArrived, isGone) = (false, false);
        yield return Server.PurchaseShopItem(
            new PurchaseShopItemRequest(
                0,
                receipt.Json,
                receipt.Signature,
                [],
                order.Id,
                PocketMoney.Currency,
                "",
                0,
                0,
                TimeFunction.NowUnixTime
            ),
            _ => hasArrived = true,
            refusal =>
            {
                hasArrived = refusal.ResultStatus == AlreadyCredited;
                isGone = refusal.ResultStatus is NotFound or SoldOut;
                return false;
            }
        );
        if (hasArrived || isGone)
            orders.Close(order);
        if (isGone)
            yield return SceneRoot.Instance.Notice(Words.Of(world, Texts.Shp.OrderIsGone));
        onEnd(hasArrived);
    }

    private static (string Json, string Signature)? Read(string text)
    {
        try
        {
            using var receipt = JsonDocument.Parse(text);
            return (
                receipt.RootElement.GetProperty("json").GetString() ?? "",
                receipt.RootElement.GetProperty("signature").GetString() ?? ""
            );
        }
        catch (Exception error) when (error is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            Log.Error("The store sent no receipt", error);
            return null;
        }
    }
}
