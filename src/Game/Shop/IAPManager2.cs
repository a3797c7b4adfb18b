using System.Globalization;
using System.Text.Json;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Data.Device;
using Vortan.Data.Files;
using Vortan.Net;

namespace Vortan.Game.Shop;

/// <summary>
/// Buys things. An order is written down before the store hears of it, has one receipt however often it is asked for, and is
/// closed only when the game server has given everything. If a purchase stops halfway, the next visit to the shop completes it.
/// </summary>
public sealed class IAPManager2(World world)
{
    public enum ShopInitializeResult
    {
        Succeeded,
        Failed,
        Maintenance,
    }

    public enum PurchaseResult
    {
        Purchased,
        UserCancel,
        Failed,
        StillNotRegisterBirthday,
    }

    /// <summary>Refusals before a purchase, with the texts that explain them.</summary>
    private static readonly Dictionary<int, TextId> refusals = new()
    {
        [(short)Status.MonthIsSpent] = Texts.Shp.BeyondMonthsLimit,
        [(short)Status.TooManyStones] = Texts.Shp.TooManyPrisms,
        [(short)Status.OfferEnded] = Texts.Shp.OfferEnded,
        [SoldOut] = Texts.Shp.NotForSale,
    };

    private const int NoBirthday = (short)Status.NoBirthday,
        NotFound = (short)Status.NotFound,
        AlreadyCredited = (short)Status.AlreadyCredited,
        SoldOut = (short)Status.SoldOut;

    /// <summary>The store answered with nothing that can be read.</summary>
    private const string NoStore = "AP100000",
        NoProducts = "AP100001",
        SilentStore = "AP100101",
        /// <summary>The store doesn't have the product, and says no more about it.</summary>
        NotSold = "AP202199",
        /// <summary>An earlier order for which the store gives no receipt.</summary>
        NoReceipt = "AP300000";

    /// <summary>A price as the player reads it, the price before a discount, and the discount in percent.</summary>
    public readonly record struct Price(string Label, string? Before = null, int? CutPercent = null);

    private Dictionary<string, int> prices = [];
    private readonly OpenOrders orders = new(world.Service<CredentialStore>());

    private static SceneRoot Root => SceneRoot.Instance;

    /// <summary>What the shop sells to this player.</summary>
    public IReadOnlyList<ShopProduct> Products { get; private set; } = [];

    /// <summary>In whole years, as the servers know it; below zero until the player has told it.</summary>
    public int Age { get; private set; } = -1;

    public void UpdateAge(DateOnly birthDate)
    {
        var today = DateOnly.FromDateTime(TimeFunction.LocalDateTime(TimeFunction.NowDateTime));
        Age = today.Year - birthDate.Year - ((today.Month, today.Day).CompareTo((birthDate.Month, birthDate.Day)) < 0 ? 1 : 0);
    }

    /// <summary>Fetches the products and their prices. Failures have been told when it ends.</summary>
    /// <param name="handlesMaintenance">The caller tells that the shop is closed.</param>
    public IEnumerator ShopInitialize(Action<ShopInitializeResult> onFinished, bool handlesMaintenance = false)
    {
        var (found, age, isWhole, refusal) = (new List<ShopProduct>(), -1, false, default(Response));
        yield return Server.GetShopItemList(
            answer =>
            {
                (age, isWhole) = (answer.Age, answer.CurrentPage >= answer.TotalPage);
                found.AddRange(answer.ShopItemList);
            },
            answer =>
            {
                refusal = answer;
                return answer.ResultStatus == ErrorCodes.ERROR_MAINTENANCE_SHOP && !handlesMaintenance;
            }
        );
        if (refusal is { ResultStatus: ErrorCodes.ERROR_MAINTENANCE_SHOP })
        {
            onFinished(ShopInitializeResult.Maintenance);
            yield break;
        }
        if (refusal != null)
            yield return TellError(Texts.Shp.ShopFailed, CodeOf(refusal));
        if (refusal != null || !isWhole)
        {
            onFinished(ShopInitializeResult.Failed);
            yield break;
        }
        string? failure = null;
        yield return OpenStore(code => failure = code);
        if (failure != null)
        {
            yield return TellError(Texts.Shp.ShopFailed, failure);
            onFinished(ShopInitializeResult.Failed);
            yield break;
        }
        Products = [.. found.OrderBy(static product => product.DisplayOrder)];
        if (age >= 0)
            Age = age;
        onFinished(ShopInitializeResult.Succeeded);
    }

    /// <summary>Fetches what the store sells, and for how much.</summary>
    /// <param name="onFinished">Hears why it can't be opened, as a code for the player; null when it is open.</param>
    public IEnumerator OpenStore(Action<string?> onFinished)
    {
        var download = world.Service<IDownloads>().Get($"{Server.Config.DataServer}store/prices");
        using (GeneralRoot.Instance.UILoading.Hold())
            yield return download;
        var read = download.Error == null ? ReadPrices(download.Text) : null;
        prices = read ?? prices;
        onFinished(
            download is { Error: not null, Status: 0 } ? SilentStore
            : read == null ? NoStore
            : read.Count == 0 ? NoProducts
            : null
        );
    }

    public bool Sells(string product) => prices.ContainsKey(product);

    /// <summary>Null for what the store doesn't sell.</summary>
    public int? PebblesFor(string product) => prices.TryGetValue(product, out var price) ? price : null;

    public Price PriceOf(ShopProduct product)
    {
        if (!prices.TryGetValue(product.JpnAndroidProductId.ToString(), out var price))
            return new("");
        return prices.TryGetValue(product.JpnAndroidUndiscountProductId.ToString(), out var before)
            ? new(Label(price), Label(before), before > 0 && price > 0 ? (before - price) * 100 / before : 0)
            : new(Label(price));

        string Label(int pebbles) => Words.Of(world, Texts.Shp.Pebbles, Numbers.Grouped(pebbles));
    }

    /// <summary>Buys one product. The player has been told of the outcome when it ends, except that a birthday is missing.</summary>
    public IEnumerator PurchaseShopItem(ShopProduct product, Action<PurchaseResult> onFinished)
    {
        var (isAllowed, refusal) = (false, default(Response));
        yield return Server.CheckBeforePurchase(
            new CheckBeforePurchaseRequest(
                0,
                PurchaseLimit.Currency,
                product.ShopItemId,
                ClientRequest.kPlatformCode,
                ClientRequest.kRomType
            ),
            _ => isAllowed = true,
            answer =>
            {
                refusal = answer;
                return answer.ResultStatus == ErrorCodes.ERROR_MAINTENANCE_SHOP;
            }
        );
        if (!isAllowed)
        {
            if (refusal is { ResultStatus: not (NoBirthday or ErrorCodes.ERROR_MAINTENANCE_SHOP) and var status })
                yield return refusals.TryGetValue(status, out var words)
                    ? Root.Notice(words, Numbers.Grouped(Master.common_setting.Number("purchasable_stone_limit")))
                    : TellError(Texts.Shp.PurchaseFailed, CodeOf(refusal));
            onFinished(refusal is { ResultStatus: NoBirthday } ? PurchaseResult.StillNotRegisterBirthday : PurchaseResult.Failed);
            yield break;
        }
        if (Age < PurchaseLimit.GrownUp)
        {
            var consent = Root.ConfirmUse(Words.Of(world, Texts.Shp.AskParents));
            yield return consent;
            if (!consent.IsYes)
            {
                yield return Root.Notice(Texts.Shp.Cancelled);
                onFinished(PurchaseResult.UserCancel);
                yield break;
            }
        }

        var (hasArrived, isSold) = (false, true);
        yield return Deliver(
            orders.Add(product.JpnAndroidProductId.ToString(), Server.userId),
            answer => (hasArrived, refusal) = (answer == null, answer),
            () => isSold = false
        );
        if (!isSold)
        {
            yield return TellError(Texts.Shp.PurchaseFailed, NotSold);
            onFinished(PurchaseResult.Failed);
            yield break;
        }
        if (refusal != null)
        {
            var code = CodeOf(refusal);
            yield return Root.Ask<CommonDialog>(dialog =>
            {
                dialog.Setting("", Words.Of(world, Texts.Shp.PurchaseFailed, code));
                dialog.Center.Setup(Words.Of(world, Texts.Com.BackToTitle), null);
            });
            Root.ForceTitleBack();
            yield break;
        }
        if (!hasArrived)
        {
            yield return Root.Notice(Texts.Shp.OnItsWay);
            onFinished(PurchaseResult.Failed);
            yield break;
        }
        // The premium course of the mission plan opens with a dialog that says the same.
        if (product.MissionplanPremiumType == 0)
            yield return Root.Notice(ThanksFor(product));
        onFinished(PurchaseResult.Purchased);
    }

    public string ThanksFor(ShopProduct product) =>
        Words.Of(world, Texts.Shp.Thanks, Words.Of(world, Kind.SHOP_ITEM_NAME, product.ProductNameId));

    /// <summary>Something was ordered and has not arrived.</summary>
    public bool IsIncompletePurchase() => orders.Of(Server.userId).Count > 0;

    /// <summary>Completes earlier purchases. All receipts go to the server before the first message is shown.</summary>
    public IEnumerator ResumeIncompletePurchase()
    {
        var (errors, isAnyHere, open, sold) = (new List<string>(), false, orders.Of(Server.userId).ToArray(), new HashSet<string>());
        foreach (var order in open)
            yield return Deliver(
                order,
                answer =>
                {
                    isAnyHere |= answer == null;
                    if (answer != null)
                        errors.Add(CodeOf(answer));
                },
                () => errors.Add(NoReceipt),
                () => sold.Add(order.Id)
            );
        ReportMissing([.. open.Where(order => !sold.Contains(order.Id)).Select(static order => order.Product)], sold.Count);
        foreach (var code in errors)
            yield return TellError(Texts.Shp.PurchaseFailed, code);
        if (!isAnyHere)
            yield break;
        // A delivery may hold a key, with which a draw opens and ends.
        yield return Server.GetUserUnlockItem();
        yield return Root.Notice(Texts.Shp.LateDelivery);
    }

    /// <summary>Leaves a note for the support. Deliveries don't depend on it.</summary>
    private static void ReportMissing(string[] products, int receipts)
    {
        if (products.Length == 0)
            return;
        try
        {
            CrashReportHelper.Report(
                "[IAPManager2.IsIncompletePurchase] Some products have no receipt",
                (CrashReportHelper.Tag.IAPProductId, string.Join(", ", products)),
                (CrashReportHelper.Tag.IAPProcessState, $"{receipts > 0}"),
                (CrashReportHelper.Tag.IAPHasReceipt, receipts.ToString(CultureInfo.InvariantCulture))
            );
        }
        catch (Exception error)
        {
            Log.Error("Missing receipts could not be reported", error);
        }
    }

    /// <summary>Gets the receipt of an order and hands it to the game server.</summary>
    /// <param name="onAnswer">Called with the server's refusal, or null when everything was credited; not called without an answer.</param>
    /// <param name="onNotSold">Called when the store refuses the order, which is closed then.</param>
    /// <param name="onReceipt">Called when the store has given a receipt.</param>
    private IEnumerator Deliver(Order order, Action<Response?> onAnswer, Action onNotSold, Action? onReceipt = null)
    {
        (string Json, string Signature)? sold = null;
        yield return Buy(
            order,
            answer => sold = answer,
            () =>
            {
                orders.Close(order);
                onNotSold();
            }
        );
        if (sold is not { } receipt)
            yield break;
        onReceipt?.Invoke();
        yield return Server.PurchaseShopItem(
            new PurchaseShopItemRequest(
                0,
                receipt.Json,
                receipt.Signature,
                [],
                order.Id,
                PurchaseLimit.Currency,
                prices.GetValueOrDefault(order.Product).ToString(CultureInfo.InvariantCulture),
                ClientRequest.kPlatformCode,
                ClientRequest.kRomType,
                TimeFunction.NowUnixTime
            ),
            _ =>
            {
                orders.Close(order);
                onAnswer(null);
            },
            answer =>
            {
                // Credited before, or never to be credited: asking again would change nothing.
                if (answer.ResultStatus is AlreadyCredited or NotFound or SoldOut)
                    orders.Close(order);
                onAnswer(answer.ResultStatus == AlreadyCredited ? null : answer);
                return false;
            }
        );
    }

    /// <summary>Buys from the store, which gives the same receipt for the same order again. Null if none came.</summary>
    /// <param name="onRefused">Called when the store has answered that it doesn't sell this; a store out of reach may still sell.</param>
    public IEnumerator Buy(Order order, Action<(string Json, string Signature)?> onReceipt, Action? onRefused = null)
    {
        var download = world
            .Service<IDownloads>()
            .Get($"{Server.Config.DataServer}store?order={order.Id}&product={Uri.EscapeDataString(order.Product)}&buyer={order.Buyer}");
        using (GeneralRoot.Instance.UILoading.Hold())
            yield return download;
        if (download.Status is >= 400 and < 500)
            onRefused?.Invoke();
        onReceipt(download.Error == null ? ReadReceipt(download.Text) : null);
    }

    private static string CodeOf(Response refusal) =>
        string.Create(CultureInfo.InvariantCulture, $"AP0{refusal.ResultStatus:00000}-{refusal.CmdId:0000}");

    private IEnumerator TellError(TextId words, string code) =>
        Root.Ask<CommonErrorDialog>(dialog => dialog.SetupNotice(Words.Of(world, words, code)));

    private static Dictionary<string, int>? ReadPrices(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, int>>(text);
        }
        catch (JsonException error)
        {
            Log.Error("The store's prices cannot be read", error);
            return null;
        }
    }

    private static (string Json, string Signature)? ReadReceipt(string text)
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
