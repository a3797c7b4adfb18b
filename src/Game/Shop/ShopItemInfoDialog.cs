/*
 * Shows a pair of items, each in its own row. Setting must come before Show, which updates each
 * row with its index; the row's callback then takes the item at that index.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>Two things with their names and counts.</summary>
public sealed class ShopItemInfoDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Empty until Setting, and then Show updates no row.
    /// </summary>
    private ItemParamData[] items = [];

    public required RowCell[] rows { get; init; }

    [Screen("ShopItemInfoDialog")]
    private static SceneObject View(UiKit ui)
    {
        ShopItemInfoDialog dialog = null!;
        // Both rows share this callback and differ only by index: row 0 shows the first item, row
        // 1 the second. The items are read at the update, not when the row is made.
        RowCell Row() => ui.RowCell(BoxDialogs.Inner, 170, (i, row) => Fill(dialog.items[i], row));
        var (first, second, close) = (Row(), Row(), ui.CancelButton(Texts.Com.Close));
        return ui.Box(Texts.Com.Details, frame => dialog = new(frame) { rows = [first, second], buttons = [close] }, first, second, close);
    }

    public void Setting(ItemParamData first, ItemParamData second) => items = [first, second];

    protected override void Show()
    {
        foreach (var (i, _) in items.Index())
            rows[i].UpdateItem(i);
    }

    private static void Fill(ItemParamData item, RowCell row) =>
        row.Show(Things.GetItemName(item.ItemType, item.ItemId))
            .Picture(icon => icon.ShowItem(item.ItemType, item.ItemId))
            .Count(Words.Of(row.World, Texts.Exc.SoMany, item.Count));
}
