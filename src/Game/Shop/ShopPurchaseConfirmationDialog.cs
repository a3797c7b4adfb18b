using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>Says what is bought for how many pebbles, and that nobody pays real money.</summary>
public sealed class ShopPurchaseConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private ShopProduct product = new();

    public required RowCell thing { get; init; }
    public required ItemShelf confirmationItemList { get; init; }
    public bool IsYes { get; private set; }

    public void Setting(ShopProduct product)
    {
        this.product = product;
        IsYes = false;
    }

    [Screen("ShopPurchaseConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        ShopPurchaseConfirmationDialog dialog = null!;
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var contents = ItemShelf.Make(ui);
        var note = ui.Paragraph(Texts.Shp.PracticeNote, BoxDialogs.Inner);
        ButtonExpansion Law(int titleId, Action open)
        {
            var button = ui.Button(ui.Of(Kind.COM, titleId), ButtonLook.Light, 400, 84);
            button.onClick += open;
            return button;
        }
        var laws = ui.Row(
            36,
            Law(6022, static () => WebViewPopup.OpenCommercialTransaction()),
            Law(6023, static () => WebViewPopup.OpenFundSettlement())
        );
        var (no, buy) = (ui.CancelButton(), ui.Button(ui.Of(Kind.SHP, 4005), ButtonLook.Primary, 400, 112));
        buy.onClick += () => dialog.IsYes = true;
        return ui.Box(
            Texts.Shp.BuyThis,
            frame =>
                dialog = new ShopPurchaseConfirmationDialog(frame)
                {
                    thing = thing,
                    confirmationItemList = contents,
                    buttons = [no, buy],
                },
            thing,
            contents,
            note,
            laws,
            ui.Answers(no, buy)
        );
    }

    protected override void Show()
    {
        thing.UpdateItem(0);
        var things = Shop.ContentsOf(product);
        // A single kind stands in the row already.
        confirmationItemList.Owner.Active = things.Count > 1;
        confirmationItemList.Owner.Rect.Height = ItemShelf.HeightOf(things.Count);
        confirmationItemList.Show(things);
    }

    private void Fill(RowCell row) =>
        row.Show(Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId), Words.Of(World, Kind.SHOP_ITEM_DETAIL, product.ProductNameId))
            .Picture(icon => icon.ShowPicture(PictureBundles.Large(product.Icon.ToString())))
            .Note(Words.Of(World, Texts.Shp.Pebbles, Numbers.Grouped(product.ProductPrice)));
}
