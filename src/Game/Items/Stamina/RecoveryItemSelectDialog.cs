/*
 * Lists the energy tickets whose master row has release_flag 1 and reports the touched one. View
 * builds the box, Show fills the list anew at each opening, and a touch runs Choose, which stores
 * the id and closes. The caller reads ItemId after that.
 */
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What does the player eat? A touch on it is the answer.</summary>
public sealed class RecoveryItemSelectDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required ThingList<ItemParamData> iconScrollList { get; init; }

    /// <summary>Negative when the player chose nothing.</summary>
    public int ItemId { get; private set; } = -1;

    /// <summary>All that the player has to eat.</summary>
    public static IEnumerable<ItemParamData> Buns =>
        Things.ItemsOf(Category.ENERGY_TICKET).Where(static bun => Master.item_energy.GetData(bun.ItemId) is { release_flag: 1 });

    [Screen("RecoveryItemSelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The row callback captures the variable itself, so it finds the dialog that the factory
        // below assigns later.
        RecoveryItemSelectDialog dialog = null!;
        var list = ui.Rows<ItemParamData>(Fill, bun => dialog.Choose(bun), height: 150, width: BoxDialogs.Inner - 56);
        list.Least = 0;
        var close = ui.CancelButton();
        return ui.Box(Texts.Com.Buns, frame => dialog = new(frame) { iconScrollList = list, buttons = [close] }, list, close);
    }

    protected override void Show()
    {
        // Forgets an earlier answer, or a cancel after reopening would still report the last id.
        ItemId = -1;
        iconScrollList.Show(Buns, Words.Of(World, Texts.Str.NoBuns));
    }

    private static void Fill(ItemParamData bun, RowCell row)
    {
        row.Show(Things.GetItemName(bun.ItemType, bun.ItemId), Things.GetItemInfo(bun.ItemType, bun.ItemId))
            .Picture(icon => icon.ShowItem(bun.ItemType, bun.ItemId))
            .Count($"×{Numbers.Grouped(bun.Count)}");
    }

    private void Choose(ItemParamData bun)
    {
        ItemId = bun.ItemId;
        Close();
    }
}
