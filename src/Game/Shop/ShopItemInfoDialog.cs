using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>What the player gets and what he gives for it. A touch on either says more about it.</summary>
public sealed class ShopItemInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    private ItemParamData[] items = [];
    private string use = "";

    public required RowCell[] rows { get; init; }

    /// <summary>Leads whoever has too little to where more comes from.</summary>
    public required ButtonExpansion more { get; init; }

    [Screen("ShopItemInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        ShopItemInfoDialog dialog = null!;
        RowCell Row()
        {
            var row = ui.RowCell(BoxDialogs.Inner, 170, (i, row) => dialog.Fill(dialog.items[i], row));
            row.SetOnButtonPressEvent(i => dialog.Root.OpenItem(dialog.items[i].ItemType, dialog.items[i].ItemId));
            return row;
        }
        var (gain, cost) = (Row(), Row());
        var (close, more) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Com.WhereItComesFrom, ButtonLook.Light, 400, 112));
        more.onClick += () => dialog.Root.OpenItem(dialog.items[1].ItemType, dialog.items[1].ItemId);
        return ui.Box(
            Texts.Exc.Trade,
            frame =>
                dialog = new(frame)
                {
                    rows = [gain, cost],
                    more = more,
                    buttons = [close],
                },
            gain,
            ui.Icon("swap", 72, Tint.LimeText, Tint.LimeText),
            cost,
            ui.Row(36, close, more)
        );
    }

    public void Setting(ExchangeOffer offer) => (items, use) = ([offer.Goods, offer.Price], offer.UseWords(World));

    protected override void Show()
    {
        foreach (var (i, row) in rows.Index())
            if (i < items.Length)
                row.UpdateItem(i);
        var isShort = items is [_, var price] && Purse.IsShort(price);
        rows[1].count.Color = Style.Color(isShort ? Tint.CoralDeep : Tint.Text);
        more.Owner.Active = isShort;
    }

    /// <summary>What he gets says what it is good for, and what he gives how much he has of it.</summary>
    private void Fill(ItemParamData item, RowCell row)
    {
        var known = UserDataRoot.Instance.ItemParameter;
        var words =
            item == items[0] ? use : Words.Of(World, Texts.Com.YouHaveCount, Numbers.Grouped(known.GetItemNum(item.ItemType, item.ItemId)));
        row.Show(known.GetItemName(item.ItemType, item.ItemId), words)
            .Picture(icon => icon.ShowItem(item.ItemType, item.ItemId))
            .Count(Words.Of(row.World, Texts.Exc.SoMany, Numbers.Grouped(item.Count)));
    }
}
