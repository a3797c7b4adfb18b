using Vortan.Api;
using Vortan.Data.Device;
using Vortan.Game.Shop;
using Vortan.Net;

namespace Vortan.Game.Debug;

/// <summary>Buys as the shop does, or directly from the store, where an order stays open until it is completed by hand.</summary>
public sealed class PurchaseTest(PageFrame frame, Text log) : LogPage(frame, log)
{
    private const int StoreTab = 1;

    /// <summary>Products for which the store has sent a receipt.</summary>
    private readonly HashSet<string> receipts = [];

    public required TabButtonGroup systems { get; init; }

    /// <summary>What each tab shows.</summary>
    public required SceneObject[][] panels { get; init; }
    public required ThingList<ShopProduct> products { get; init; }
    public required Engine.UI.InputField productsList { get; init; }
    public required ThingList<string> storeProducts { get; init; }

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
            Tool(ui, "Initialize", () => page.Run(page.InitializeRoutine())),
            Tool(ui, "10 years old", () => page.SetBirthday(10)),
            Tool(ui, "30 years old", () => page.SetBirthday(30))
        );
        var products = ui.Rows<ShopProduct>(
            (product, row) => page.Fill(product, row),
            action: product => page.Run(page.BuyRoutine(product)),
            height: 220
        );
        var ids = ui.Field("Product ids, with spaces", 676, 96, mostCharacters: 1000);
        var storeTools = ui.Row(20, ids, Tool(ui, "Initialize", () => page.Run(page.InitializeStore())));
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
        OnSystemSelectButton(StoreTab);
    }

    private void OnSystemSelectButton(int mode)
    {
        foreach (var (tab, panel) in panels.Index())
        foreach (var part in panel)
            part.Active = tab == mode;
        Arrange();
    }

    private IEnumerator InitializeRoutine()
    {
        yield return Store.ShopInitialize(result => Write($"ShopInitializeRoutine(Null):{result}"));
        products.Show(Store.Products);
        Write("InitializeRoutine() Done");
    }

    private void SetBirthday(int age)
    {
        var day = DateOnly.FromDateTime(TimeFunction.NowDateTime).AddYears(-age).AddDays(-1);
        var value = day.Year * 10_000 + day.Month * 100 + day.Day;
        Server.RegisterBirthday(new RegisterBirthdayRequest(0, ClientRequest.kRomType, value), _ => Store.UpdateAge(day));
        Write($"RegisterBirthday({value})");
    }

    private void Fill(ShopProduct product, RowCell row)
    {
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
        yield return InitializeRoutine();
    }

    private IEnumerator InitializeStore()
    {
        var isOpen = false;
        yield return Store.OpenStore(answer => isOpen = answer);
        Write(isOpen ? "OnInitialized()" : "OnInitializeFailed()");
        storeProducts.Show(isOpen ? productsList.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Distinct() : []);
    }

    private void Fill(string product, RowCell row) =>
        row.Show(product, "Tap for the status").Action(OrderOf(product) != null ? "Complete" : "Buy", Store.Sells(product));

    private Order? OrderOf(string product) => Orders.Of(Server.userId).FirstOrDefault(order => order.Product == product);

    private void OnStatusButton(string product)
    {
        Write($"OnStatusButton({product})");
        Run(
            Root.Notice(
                $"ID:{product}\nStoreID:{product}\nEnabled:{Store.Sells(product)}\nPurchasable:{Store.Sells(product)}\n"
                    + $"Receipt:{receipts.Contains(product)}\nTransactionID:{OrderOf(product)?.Id}"
            )
        );
    }

    private void OnStoreButton(string product)
    {
        if (OrderOf(product) is not { } order)
        {
            Run(Buy(product));
            return;
        }
        Write($"OnCompleteButton({product})");
        Orders.Close(order);
        receipts.Remove(product);
        storeProducts.Refresh();
    }

    private IEnumerator Buy(string product)
    {
        Write($"OnBuyButton({product})");
        var order = Orders.Add(product, Server.userId);
        var isSold = false;
        yield return Store.Buy(order, receipt => isSold = receipt != null);
        if (isSold)
            receipts.Add(product);
        else
        {
            Orders.Close(order);
            Write($"OnPurchaseFailed({product})");
        }
        storeProducts.Refresh();
    }
}
