using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>Says what is bought for how many pebbles, all that comes with it, and how many the player has.</summary>
public sealed class ShopPurchaseConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>One thing of a product, and why or when it comes.</summary>
    private sealed record Part(ItemParamData Thing, string Mark = "");

    private ShopProduct product = new();
    private int pebbles;
    private IAPManager2.Discount? discount;
    private ProductCondition? condition;

    public required RowCell thing { get; init; }

    /// <summary>What opens a locked product.</summary>
    public required RowCell conditionRow { get; init; }
    public required Text purse { get; init; }
    private ThingList<Part> confirmationItemList { get; init; } = null!;
    public bool IsYes { get; private set; }

    /// <param name="pebbles">What the player has. With too few he cannot buy.</param>
    /// <param name="discount">Null when it costs what it always does.</param>
    public void Setting(ShopProduct product, int pebbles, IAPManager2.Discount? discount = null)
    {
        (this.product, this.pebbles, this.discount) = (product, pebbles, discount);
        (condition, IsYes) = (ProductCondition.Of(World, product), false);
    }

    [Screen("ShopPurchaseConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        ShopPurchaseConfirmationDialog dialog = null!;
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var contents = ui.Rows<Part>(
            Fill,
            part => dialog.Root.OpenItem(part.Thing.ItemType, part.Thing.ItemId),
            width: BoxDialogs.Inner,
            height: 132
        );
        contents.Least = 0;
        var conditionRow = ui.RowCell(BoxDialogs.Inner, 132, (_, row) => dialog.FillCondition(row));
        var purse = ui.Paragraph("", BoxDialogs.Inner);
        var (no, buy) = (ui.CancelButton(), ui.Button(ui.Of(Kind.SHP, 4005), ButtonLook.Primary, 400, 112));
        buy.isPaying = true;
        buy.onClick += () => dialog.IsYes = true;
        return ui.Box(
            Texts.Shp.BuyThis,
            frame =>
                dialog = new ShopPurchaseConfirmationDialog(frame)
                {
                    thing = thing,
                    confirmationItemList = contents,
                    conditionRow = conditionRow,
                    purse = purse,
                    buttons = [no, buy],
                },
            thing,
            contents,
            conditionRow,
            purse,
            ui.Paragraph(Texts.Shp.NoRealMoney, BoxDialogs.Inner),
            ui.Answers(no, buy)
        );
    }

    protected override void Show()
    {
        thing.UpdateItem(0);
        Part[] parts = [.. Parts()];
        confirmationItemList.Owner.Active = parts.Length > 0;
        confirmationItemList.Show(parts);
        var missing = product.ProductPrice - pebbles;
        purse.Content =
            missing > 0
                ? Words.Of(World, Texts.Shp.TooFewPebbles, Numbers.Grouped(pebbles), Numbers.Grouped(missing))
                : Words.Of(World, Texts.Shp.PocketMoney, Numbers.Grouped(pebbles));
        conditionRow.Owner.Active = condition != null;
        if (condition != null)
            conditionRow.UpdateItem(0);
        if (missing > 0 || condition != null)
            buttons[1].Disable(isForce: true);
        else
            buttons[1].Active(isForce: true);
    }

    /// <summary>What comes at once, or the gifts of a pass with their days.</summary>
    private IEnumerable<Part> Parts()
    {
        if (DataBaseRoot.IsExist && DataBaseRoot.Original.vip_master.GetData(product.ProductVipId) is { } pass)
            return (DataBaseRoot.Original.vip_reward.GetData(pass.vip_reward_table_id)?.table ?? []).Select(gift => new Part(
                new ItemParamData((ItemCategory.Type)gift.item_type, gift.item_id, gift.item_num),
                Words.Of(World, Kind.SHP, 4006, gift.reward_pack_id + 1)
            ));
        return Shop.ContentsOf(product)
            .Select(thing => new Part(
                thing,
                product.ProductNum > 0 && thing.ItemType != ItemCategory.Type.STONE ? Words.Of(World, Texts.Shp.Extra) : ""
            ));
    }

    private static void Fill(Part part, RowCell row)
    {
        var items = UserDataRoot.Instance.ItemParameter;
        row.Show(items.GetItemName(part.Thing.ItemType, part.Thing.ItemId), items.GetItemInfo(part.Thing.ItemType, part.Thing.ItemId))
            .Picture(icon => icon.ShowItem(part.Thing))
            .Tag(part.Mark);
    }

    private void FillCondition(RowCell row)
    {
        row.Show(condition!.Words, look: Surfaces.Cell.Locked);
        if (condition.Type is ItemCategory.Type.SHARD)
            row.Picture(icon => icon.ShowFace(condition.Id));
        else if (condition.Type is { } type)
            row.Picture(icon => icon.ShowItem(type, condition.Id));
    }

    private void Fill(RowCell row)
    {
        row.Show(Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId), Words.Of(World, Kind.SHOP_ITEM_DETAIL, product.ProductNameId))
            .Picture(icon => icon.ShowPicture(PictureBundles.Large(product.Icon.ToString())))
            .Count(Words.Of(World, Texts.Shp.Pebbles, Numbers.Grouped(product.ProductPrice)));
        if (discount != null)
            row.Note(Words.Of(World, Texts.Shp.CostBefore, Numbers.Grouped(discount.Before), discount.CutPercent));
    }
}
