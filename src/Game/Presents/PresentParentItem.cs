/*
 * Draws one list cell that can stand for a gift or for the line that fetches more. Make lays both
 * faces over the same surface and wires their buttons, and UpdateItem turns one on and the other
 * off by comparing the row number with the loaded count. The cell keeps just that number and asks
 * the screen for the list at each update, so the same cell can be given another row at any time.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Presents;

/// <summary>A line of the present box: a present that waits, one that was taken, or the way to the next page.</summary>
public sealed class PresentParentItem : IconBase
{
    public enum ViewType { Default, History }

    public const int Width = 1024, Height = 190;

    /// <summary>
    /// The row last given to UpdateItem, reported to the screen when the receive button is pressed.
    /// </summary>
    private int index;

    /// <summary>
    /// A function instead of the screen itself, so that a cell can be built before the screen
    /// exists; it is called at each update and press.
    /// </summary>
    public required Func<PresentBoxScene> Screen { get; init; }
    public required SceneObject present { get; init; }
    public required SceneObject next { get; init; }
    public required FrameIcon itemIcon { get; init; }
    public required Text titleText { get; init; }
    public required Text numText { get; init; }
    public required Text messageText { get; init; }
    public required Text limitText { get; init; }
    public required ButtonExpansion receiveButton { get; init; }

    public static PresentParentItem Make(UiKit ui, Func<PresentBoxScene> screen)
    {
        const int Left = 196;
        var icon = ui.FrameIcon(152);
        // The icon gives up its touch target, so it does not catch touches meant for the cell.
        icon.button!.raycastField!.IsTouchTarget = false;
        var (title, number) = (ui.Label("", new TextStyle(36, 900), Tint.Text, 560), ui.Label("", new TextStyle(30, 800), Tint.LimeText, 560));
        var (message, limit) = (ui.Label("", new TextStyle(28, 600), Tint.Soft, 560), ui.Label("", new TextStyle(26, 700), Tint.Soft, 240, Align.Center));
        foreach (var line in new[] { title, number, message }) line.Overflow = Overflow.Fit;
        var receive = ui.Button(ui.Of(Kind.COM, 5415), ButtonLook.Night, 230, 80);
        receive.isScrollInvalid = false;
        var present = ui.Node("present", Width, Height, UiKit.TopLeft(icon, 20, 19), UiKit.TopLeft(title, Left, 24), UiKit.TopLeft(number, Left, 78), UiKit.TopLeft(message, Left, 126),
            UiKit.TopLeft(limit, Width - 256, 22), UiKit.TopLeft(receive, Width - 252, 72));
        var more = ui.Button(ui.Of(Kind.PRB, 117), ButtonLook.Night, 480, 80);
        var next = ui.Node("next", Width, Height, more);
        var field = ui.Surface(Surfaces.ListCell(Surfaces.Cell.Normal), Width, Height, present, next);
        var cell = field.Owner.Add(new PresentParentItem
        {
            Screen = screen, present = present, next = next, itemIcon = icon, titleText = title, numText = number, messageText = message, limitText = limit, receiveButton = receive,
        });
        // The index is read at the press, not when the cell is made, so a reused cell reports the
        // row it shows now.
        receive.onClick += () => cell.Screen().OnReceiveButtonPressed(cell.index);
        more.onClick += () => cell.Screen().UpdateNext();
        return cell;
    }

    public override void UpdateItem(int count)
    {
        index = count;
        var screen = Screen();
        var pages = screen.Shown;
        (present.Active, next.Active) = (count < pages.All.Count, count >= pages.All.Count);
        // With 20 gifts loaded, rows 0 to 19 are gifts and row 20 is the line for more. Leaving
        // here keeps All[20] from being read out of range.
        if (count >= pages.All.Count) return;
        var shown = pages.All[count];
        var category = (ItemCategory.Type)shown.ItemType;
        itemIcon.ShowItem(new ItemParamData(category, shown.ItemId, 0));
        (titleText.Content, messageText.Content) = (pages.TitleOf(shown), pages.DescriptionOf(shown));
        numText.Content = $"{UserDataRoot.Instance.ItemParameter.GetItemName(category, shown.ItemId)} ×{Shell.Numbers.Grouped(shown.ItemNum)}";
        var isHistory = screen.viewType == ViewType.History;
        receiveButton.Owner.Active = !isHistory;
        limitText.Content = isHistory ? Words.Of(World, Kind.PRB, 118, TimeFunction.GetShortString(shown.LimitDate)) : pages.RestOf(shown);
        limitText.Overflow = Overflow.Wrap;
        // A waiting gift has its receive button at 72, so the time left must end above it: 22 + 36
        // = 58. In the history the button is hidden and the date may use its place, from 40 to
        // 150. Height and position are set at every update because a cell may have shown the other
        // kind before.
        limitText.Owner.Rect.Height = isHistory ? 110 : 36;
        UiKit.TopLeft(limitText, Width - 256, isHistory ? 40 : 22);
    }
}
