/*
 * Lays out one product with its price, contents and any condition that locks it, and records
 * whether the player chose to buy. The caller first hands over the product with Setting, then
 * opens the dialog and afterwards reads IsYes. Show fills the rows through the callbacks bound in
 * View, which read the fields that Setting has stored. The purchase itself is not made here.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>Shows what a product contains and costs, and asks whether to buy it.</summary>
public sealed class ShopPurchaseConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>One thing of a product, and why or when it comes.</summary>
    private sealed record Part(ItemParamData Thing, string Mark = "");

    private ShopProduct product = new();
    private IAPManager2.Price price;
    private bool isShowGuide;
    /// <summary>
    /// Null when the product can be bought. Otherwise it fills the condition row and switches off
    /// the buy button.
    /// </summary>
    private ProductCondition? condition;

    public required RowCell thing { get; init; }

    /// <summary>What opens a locked product.</summary>
    public required RowCell conditionRow { get; init; }

    /// <summary>The legal notices.</summary>
    public required SceneObject guideButtonParent { get; init; }
    /// <summary>
    /// Cannot be public, as Part is private, and a required member may not be less visible than its
    /// class. View has to set it in the initializer.
    /// </summary>
    private ThingList<Part> confirmationItemList { get; init; } = null!;
    /// <summary>
    /// Set by the buy button alone and taken back by Setting, so closing the dialog in another way
    /// means no.
    /// </summary>
    public bool IsYes { get; private set; }

    /// <summary>
    /// Call before each opening. The condition is worked out here once, so the row and the button
    /// agree while the dialog is open.
    /// </summary>
    public void Setting(ShopProduct product, IAPManager2.Price price, bool isShowGuide)
    {
        (this.product, this.price, this.isShowGuide) = (product, price, isShowGuide);
        (condition, IsYes) = (ProductCondition.Of(World, product), false);
    }

    [Screen("ShopPurchaseConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        ShopPurchaseConfirmationDialog dialog = null!;
        // A single row, so its index is ignored; Show passes 0. The condition row works the same
        // way.
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var contents = ui.Rows<Part>(
            Fill,
            part => dialog.Root.OpenItem(part.Thing.ItemType, part.Thing.ItemId),
            width: BoxDialogs.Inner,
            height: 132
        );
        contents.Least = 0;
        var conditionRow = ui.RowCell(BoxDialogs.Inner, 132, (_, row) => dialog.FillCondition(row));
        var (law, funds) = (
            ui.Button(Texts.Com.AboutShop, ButtonLook.Light, 400, 84),
            ui.Button(Texts.Com.AboutPrisms, ButtonLook.Light, 400, 84)
        );
        law.onClick += static () => WebViewPopup.OpenCommercialTransaction();
        funds.onClick += static () => WebViewPopup.OpenFundSettlement();
        var guide = ui.Row(36, law, funds);
        var (no, buy) = (ui.CancelButton(), ui.Button(Texts.Shp.Buy, ButtonLook.Primary, 400, 112));
        buy.SetPaying();
        buy.onClick += () => dialog.IsYes = true;
        return ui.Box(
            Texts.Shp.BuyThis,
            frame =>
                dialog = new ShopPurchaseConfirmationDialog(frame)
                {
                    thing = thing,
                    confirmationItemList = contents,
                    conditionRow = conditionRow,
                    guideButtonParent = guide,
                    buttons = [no, buy],
                },
            thing,
            contents,
            conditionRow,
            ui.Paragraph(Texts.Shp.NoRealMoney, BoxDialogs.Inner),
            guide,
            ui.Answers(no, buy)
        );
    }

    protected override void Show()
    {
        thing.UpdateItem(0);
        // Gathered into an array once, so the length that decides about hiding the list belongs to
        // the same parts that are shown.
        Part[] parts = [.. Parts()];
        confirmationItemList.Owner.Active = parts.Length > 0;
        confirmationItemList.Show(parts);
        guideButtonParent.Active = isShowGuide;
        conditionRow.Owner.Active = condition != null;
        // FillCondition relies on a condition being there, so its row is updated only then.
        if (condition != null)
            conditionRow.UpdateItem(0);
        // Index 1 is the buy button, by the order given to buttons in View. Changing that order
        // would lock the cancel button instead.
        buttons[1].Enable(condition == null);
    }

    /// <summary>What comes at once, or the gifts of a pass with their days.</summary>
    private IEnumerable<Part> Parts()
    {
        // For a pass only its gifts are listed, not the product's own contents. Packs count from 0
        // and days from 1, so reward_pack_id 0 is shown as day 1. A pass without a reward table
        // gives no parts, and the list is hidden.
        if (DataBaseRoot.IsExist && Master.vip_master.GetData(product.ProductVipId) is { } pass)
            return (Master.vip_reward.GetData(pass.vip_reward_table_id)?.table ?? []).Select(gift => new Part(
                new ItemParamData((ItemCategory.Type)gift.item_type, gift.item_id, gift.item_num),
                Words.Of(World, Texts.Shp.PassDay, gift.reward_pack_id + 1)
            ));
        // With ProductNum 500 and two bonus items, the prisms at index 0 get no mark and indexes 1
        // and 2 are marked as extra. With ProductNum 0 nothing is marked, since the items are then
        // the product itself.
        return Shop.ContentsOf(product)
            // The product's own prisms come first.
            .Select((thing, i) => new Part(thing, product.ProductNum > 0 && i > 0 ? Words.Of(World, Texts.Shp.Extra) : ""));
    }

    private static void Fill(Part part, RowCell row)
    {
        row.Show(Things.GetItemName(part.Thing.ItemType, part.Thing.ItemId), Things.GetItemInfo(part.Thing.ItemType, part.Thing.ItemId))
            .Picture(icon => icon.ShowItem(part.Thing))
            .Tag(part.Mark);
    }

    private void FillCondition(RowCell row)
    {
        row.Show(condition!.Sentence, look: Surfaces.Cell.Locked).Picture(condition.Show);
    }

    /// <summary>
    /// Fills the product's own row, while the overload above fills one of its parts. The two marks
    /// exclude each other, because each needs a different UnlockStatus.
    /// </summary>
    private void Fill(RowCell row)
    {
        var mark =
            product is { SaleId: > 0, UnlockStatus: (byte)TypeInfoUnlockStatus.None } ? Words.Of(World, Texts.Shp.Sale)
            : product.UnlockStatus == (byte)TypeInfoUnlockStatus.Unlocked ? Words.Of(World, Texts.Shp.NowOpen)
            : "";
        row.Show(Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId), Words.Of(World, Kind.SHOP_ITEM_DETAIL, product.ProductNameId))
            .Picture(icon =>
            {
                icon.ShowPicture(PictureBundles.Large(product.Icon.ToString()));
                // A tag beside the contents would leave them half the row.
                icon.Label(mark);
            })
            .Count(price.Label);
        // Needs both the old price and the percentage; with only one of them there is no note.
        if (price is { Before: { } before, CutPercent: { } percent })
            row.Note($"{before} · {Words.Of(World, Texts.Shp.PercentOff, percent)}");
    }
}
