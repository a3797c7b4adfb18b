/*
 * Tries out purchases in two ways, one for each tab. The Shop tab loads the shop's products and
 * buys through the shop's own routine; the Store tab takes typed product ids, buys them directly
 * and leaves the order open until a second press closes it. The buttons start coroutines that wait
 * for Store and log their steps through Write. Both tabs share the Store object, and the label of
 * a store row depends on whether OrderOf finds an open order for the current user.
 */
using Vortan.Api;
using Vortan.Data.Device;
using Vortan.Game.Shop;
using Vortan.Net;

namespace Vortan.Game.Debug;

/// <summary>Buys as the shop does, or directly from the store, where an order stays open until it is completed by hand.</summary>
public sealed class PurchaseTest(PageFrame frame, Text log) : LogPage(frame, log)
{
    /// <summary>
    /// Position of the Store tab, both among the labels in View and in panels.
    /// </summary>
    private const int StoreTab = 1;
    /// <summary>
    /// Four tools of 241 with three gaps of 20 fill the 1024 of the tabs. The field for ids takes
    /// the place of two tools and their gap: 241 + 20 + 241 = 502.
    /// </summary>
    private const float ToolWidth = 241;

    /// <summary>The lengths of the receipts that the store has sent, by product.</summary>
    private readonly Dictionary<string, (int Json, int Signature)> receipts = [];

    public required TabButtonGroup systems { get; init; }

    /// <summary>What each tab shows.</summary>
    public required SceneObject[][] panels { get; init; }
    public required ThingList<ShopProduct> products { get; init; }
    public required Engine.UI.InputField productsList { get; init; }
    public required ThingList<string> storeProducts { get; init; }

    /// <summary>
    /// Made at first use and then kept, so the products loaded by one routine are there for the
    /// others.
    /// </summary>
    private IAPManager2 Store => field ??= new(World);
    private OpenOrders Orders => field ??= new(World.Service<CredentialStore>());

    [Screen("PurchaseTest")]
    private static SceneObject View(UiKit ui)
    {
        PurchaseTest page = null!;
        var (lines, log) = Log(ui, 420);
        var systems = ui.TabGroup(1024, 84, "Shop", "Store");
        var shopTools = ui.Row(
            20,
            Tool(ui, "Initialize", () => page.Run(page.InitializeRoutine()), ToolWidth),
            Tool(ui, "Self-handling", () => page.Run(page.InitializeRoutine(handlesMaintenance: true)), ToolWidth),
            Tool(ui, "10 years old", () => page.SetBirthday(10), ToolWidth),
            Tool(ui, "30 years old", () => page.SetBirthday(30), ToolWidth)
        );
        var products = ui.Rows<ShopProduct>(
            (product, row) => page.Fill(product, row),
            action: product => page.Run(page.BuyRoutine(product)),
            height: 220
        );
        var ids = ui.Field("Product ids, with spaces", 502, 96, mostCharacters: 1000);
        var storeTools = ui.Row(
            20,
            ids,
            Tool(ui, "Initialize", () => page.Run(page.InitializeStore()), ToolWidth),
            Tool(ui, "Clear log", () => page.OnClearTransactionLogButton(), ToolWidth)
        );
        var storeProducts = ui.Rows<string>(
            (product, row) => page.Fill(product, row),
            product => page.OnStatusButton(product),
            product => page.OnStoreButton(product),
            150
        );
        return ui.Page(
            PageKind.Over,
            "Purchases",
            frame =>
                page = new PurchaseTest(frame, log)
                {
                    systems = systems,
                    panels =
                    [
                        [shopTools, products.Owner],
                        [storeTools, storeProducts.Owner],
                    ],
                    products = products,
                    productsList = ids,
                    storeProducts = storeProducts,
                },
            systems,
            shopTools,
            products,
            storeTools,
            storeProducts,
            lines
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        systems.SetOnTabChangeEvent(OnSystemSelectButton);
        systems.Setup(StoreTab);
        // Called directly, so that the right panels show from the start whether or not Setup
        // raises the event.
        OnSystemSelectButton(StoreTab);
    }

    private void OnSystemSelectButton(int mode)
    {
        Write($"OnSystemSelectButton({mode})");
        // Goes through the parts of both tabs, so the ones left behind are switched off too.
        // Arrange follows once each part has its new state.
        foreach (var (tab, panel) in panels.Index())
        foreach (var part in panel)
            part.Active = tab == mode;
        Arrange();
    }

    /// <param name="handlesMaintenance">The page itself tells that the shop is closed, and not the usual dialog.</param>
    private IEnumerator InitializeRoutine(bool handlesMaintenance = false)
    {
        var name = handlesMaintenance ? "SelfHandlingOfMaintenanceError" : "Null";
        Write($"InitializeRoutine({name})");
        // The list is filled only after this wait, because Store.Products is what the loading
        // brings. It is filled whatever the result was.
        yield return Store.ShopInitialize(result => Write($"ShopInitializeRoutine({name}):{result}"), handlesMaintenance);
        products.Show(Store.Products);
        Write("InitializeRoutine() Done");
    }

    private void SetBirthday(int age)
    {
        Write($"OnSetBirthdayButton({age})");
        // Goes back one day more than the full years, so the age was reached yesterday and the
        // test doesn't sit right on the birthday.
        var day = DateOnly.FromDateTime(TimeFunction.NowDateTime).AddYears(-age).AddDays(-1);
        // Packs the day into one number as year, month and day: year 2015, month 6, day 14 becomes
        // 20150614.
        var value = day.Year * 10_000 + day.Month * 100 + day.Day;
        // The store is told of the day only in the answer's callback. The log line below therefore
        // means that the request was made, not that it was accepted.
        Server.RegisterBirthday(new RegisterBirthdayRequest(0, ClientRequest.kRomType, value), _ => Store.UpdateAge(day));
        Write($"RegisterBirthday({value})");
    }

    private void Fill(ShopProduct product, RowCell row)
    {
        // Before is null when there is no earlier price to compare with, and the line with the old
        // price and the percentage is then left out.
        var price = Store.PriceOf(product);
        row.Show(
                Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId),
                $"[{product.Icon}]{(product.SaleId != ProductSale.None ? "[SALE!!]" : "")} "
                    + $"{product.ShopItemId}-{product.ShopItemCategory}-{product.ShopSeriesId}-{product.StepNumber}"
                    + (price.Before == null ? "" : $"\n{price.Before} → {price.Label} ({price.CutPercent}% OFF)")
                    + $"\n{Words.Of(World, Kind.SHOP_ITEM_DETAIL, product.ProductNameId)}"
            )
            .Action(price.Label);
    }

    private IEnumerator BuyRoutine(ShopProduct product)
    {
        var name = product.JpnAndroidProductId.ToString();
        Write($"BuyRoutine({name})");
        yield return Store.PurchaseShopItem(product, result => Write($"BuyRoutine({name}) {result}"));
        // Loads the shop again after any result, so the rows show prices and products as they are
        // after the purchase.
        yield return InitializeRoutine();
    }

    private IEnumerator InitializeStore()
    {
        Write("OnInitializeButton()");
        // The shop knows what the products are called.
        if (Store.Products.Count == 0)
            yield return Store.ShopInitialize(static _ => { });
        // Becomes true only if the callback reports no failure, so a callback that never comes
        // also counts as failed.
        var isOpen = false;
        yield return Store.OpenStore(failure => isOpen = failure == null);
        Write(isOpen ? "OnInitialized()" : "OnInitializeFailed()");
        // Orders and receipts are looked up by product id, so an id typed twice gets one row: "a b
        // a" gives a and b. If the store didn't open, the list is emptied.
        storeProducts.Show(isOpen ? productsList.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Distinct() : []);
    }

    /// <summary>
    /// The label is worked out when the row is filled, which is why the list is refreshed after
    /// orders change.
    /// </summary>
    private void Fill(string product, RowCell row) =>
        row.Show(product, "Tap for the status").Action(OrderOf(product) != null ? "Complete" : "Buy", Store.Sells(product));

    /// <summary>
    /// Looks only at the current user's orders and takes the first for the product; null means that
    /// none is open.
    /// </summary>
    private Order? OrderOf(string product) => Orders.Of(Server.userId).FirstOrDefault(order => order.Product == product);

    private void OnStatusButton(string product)
    {
        Write($"OnStatusButton({product})");
        // A typed id may be unknown to the shop; known is then null, and title, price label and
        // description stay empty. The receipt holds real lengths only if isSold is true, so the
        // text checks that first.
        var (known, isSold) = (
            Store.Products.FirstOrDefault(one => one.JpnAndroidProductId.ToString() == product),
            receipts.TryGetValue(product, out var receipt)
        );
        string Text(Kind kind) => known == null ? "" : Words.Of(World, kind, known.ProductNameId);
        Run(
            Root.Notice(
                $"ID:{product}\nStoreID:{product}\nEnabled:{Store.Sells(product)}\nPurchasable:{Store.Sells(product)}\n"
                    + $"TransactionID:{OrderOf(product)?.Id}\nTitle:{Text(Kind.SHOP_ITEM_NAME)}\n"
                    + $"PriceStr:{(known == null ? "" : Store.PriceOf(known).Label)}\nPrice:{Store.PebblesFor(product)}\n"
                    + $"Code:{PurchaseLimit.Currency}\nDesc:{Text(Kind.SHOP_ITEM_DETAIL)}\n"
                    + $"Receipt:{isSold}{(isSold ? $" (Length:{receipt.Json}, {receipt.Signature})\nReceiptFull:***" : "")}"
            )
        );
    }

    /// <summary>Forgets the receipts. Open orders stay, as they may be paid and not delivered.</summary>
    private void OnClearTransactionLogButton()
    {
        Write("OnClearTransactionLogButton()");
        receipts.Clear();
    }

    private void OnStoreButton(string product)
    {
        // One button has two tasks: without an open order it buys, with one it completes that
        // order.
        if (OrderOf(product) is not { } order)
        {
            Run(Buy(product));
            return;
        }
        Write($"OnCompleteButton({product})");
        Orders.Close(order);
        // Goes together with the order, so the status doesn't report a receipt for a completed
        // purchase.
        receipts.Remove(product);
        storeProducts.Refresh();
    }

    private IEnumerator Buy(string product)
    {
        Write($"OnBuyButton({product})");
        // The order is entered before the store is asked, as Store.Buy takes it along. With a
        // receipt it stays open, for the Complete button to close.
        var order = Orders.Add(product, Server.userId);
        (string Json, string Signature)? sold = null;
        // Only the callback sets sold, so null afterwards means that no receipt came, and that is
        // treated as failure.
        yield return Store.Buy(order, receipt => sold = receipt);
        if (sold is { } receipt)
            receipts[product] = (receipt.Json.Length, receipt.Signature.Length);
        else
        {
            // Takes back the order added above; otherwise the row would offer to complete a
            // purchase that brought no receipt.
            Orders.Close(order);
            Write($"OnPurchaseFailed({product})");
        }
        // Needed on both paths, as the row may have to change between Buy and Complete.
        storeProducts.Refresh();
    }
}
