using Vortan.Api;
using Vortan.Game.Shop;
using Vortan.Net;

namespace Vortan.Game.Debug;

/// <summary>Buys anything that the shop has, as the shop does, and tells of each step.</summary>
public sealed class PurchaseTest(PageFrame frame, Text log) : LogPage(frame, log)
{
    public required ThingList<ShopProduct> products { get; init; }

    private IAPManager2 Store => field ??= new(World);

    [Screen("PurchaseTest")]
    private static SceneObject View(UiKit ui)
    {
        PurchaseTest page = null!;
        var (lines, log) = Log(ui, 420);
        var list = ui.Rows<ShopProduct>(
            (product, row) => page.Fill(product, row),
            action: product => page.Run(page.BuyRoutine(product)),
            height: 150
        );
        return ui.Page(
            PageKind.Over,
            "Purchases",
            frame => page = new PurchaseTest(frame, log) { products = list },
            ui.Row(
                20,
                Tool(ui, "Initialize", () => page.Run(page.InitializeRoutine())),
                Tool(ui, "10 years old", () => page.SetBirthday(10)),
                Tool(ui, "30 years old", () => page.SetBirthday(30))
            ),
            list,
            lines
        );
    }

    private IEnumerator InitializeRoutine()
    {
        yield return Store.ShopInitialize(static _ => { });
        products.Show(Store.Products);
        Write("InitializeRoutine() Done");
    }

    private void SetBirthday(int age)
    {
        var day = DateOnly.FromDateTime(TimeFunction.NowDateTime).AddYears(-age).AddDays(-1);
        var value = day.Year * 10_000 + day.Month * 100 + day.Day;
        ClientRequest.Instance.RegisterBirthday(new RegisterBirthdayRequest(0, 0, value), _ => Store.UpdateAge(day));
        Write($"RegisterBirthday({value})");
    }

    private void Fill(ShopProduct product, RowCell row)
    {
        var price = Store.PriceOf(product);
        row.Show(
                Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId),
                $"[{product.Icon}] {product.ShopItemId}-{product.ShopItemCategory}"
                    + (price.Before == null ? "" : $" {price.Before} → {price.Label} ({price.CutPercent}% OFF)")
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
}
