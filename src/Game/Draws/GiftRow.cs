/*
 * Makes a fixed set of rows once and uses them again for lists of different length, filling the
 * first ones through itemAt and hiding the others.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Draws;

/// <summary>Gifts below each other in a dialog: picture, name, what it is for, how many.</summary>
internal static class GiftRow
{
    /// <summary>
    /// The most rows there can be: if Show gets a greater count, the items beyond it don't appear.
    /// </summary>
    public static RowCell[] Make(UiKit ui, int most, Func<int, ItemParamData> itemAt) =>
        [.. Enumerable.Range(0, most).Select(_ => ui.RowCell(BoxDialogs.Inner, 128, (i, row) => Fill(row, itemAt(i))))];

    public static void Show(RowCell[] rows, int count)
    {
        foreach (var (i, row) in rows.Index())
        {
            row.Owner.Active = i < count;
            // Hidden rows aren't filled, so a shorter list is never read past its end here.
            if (i < count)
                row.UpdateItem(i);
        }
    }

    private static void Fill(RowCell row, ItemParamData item)
    {
        row.Show(Things.GetItemName(item.ItemType, item.ItemId), Things.GetItemInfo(item.ItemType, item.ItemId))
            .Picture(icon => icon.ShowItem(item.ItemType, item.ItemId))
            .Count($"×{Numbers.Grouped(item.Count)}");
    }
}
