using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Shop;

/// <summary>Prisms, packs and passes. It is a practice shop: nothing is ever charged.</summary>
public sealed class Shop(PageFrame frame) : MenuPage(frame)
{
    private List<ShopProduct> products = [];

    public required ThingList<ShopProduct> list { get; init; }

    [Screen("Shop")]
    private static SceneObject View(UiKit ui)
    {
        Shop page = null!;
        var list = ui.Rows<ShopProduct>((product, row) => page.Fill(product, row), height: 190);
        return ui.Page(Texts.Com.Shop, frame => page = new Shop(frame) { list = list }, list);
    }

    protected override IEnumerator Load()
    {
        yield return ClientRequest.Instance.GetShopItemList(new GetShopItemListRequest(0, 1, 0, 0), answer => products = answer.ShopItemList);
    }

    protected override void Show()
    {
        Count = Words.Of(World, Texts.Shp.ChargesNothing);
        list.Show(products, Texts.Exc.NothingHere);
    }

    private void Fill(ShopProduct product, RowCell row) =>
        row.Show(Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId), Words.Of(World, Kind.SHOP_ITEM_DETAIL, product.ProductNameId));
}
