/*
 * Shows a titled list of things with an optional text, choosing between two layouts by their
 * number. View builds both the shelf and the scrolling list, Setup stores what to show, and Show
 * fills the controls and makes at most one of the layouts active.
 */
namespace Vortan.Game.Items;

public sealed record ItemListDialogParam(string title, string content, IReadOnlyList<ItemParamData> items);

/// <summary>Things that belong together, each with its name.</summary>
public sealed class ItemListDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Columns = 4;

    /// <summary>
    /// Empty rather than null, so Show also works before Setup has been called.
    /// </summary>
    private ItemListDialogParam param = new("", "", []);

    public required Text content { get; init; }

    /// <summary>A few things stand in the middle, many in a list.</summary>
    public required ItemShelf shelf { get; init; }
    public required ThingList<ItemParamData> iconScrollList { get; init; }

    [Screen("ItemListDialog")]
    private static SceneObject View(UiKit ui)
    {
        var content = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var items = ui.Icons<ItemParamData>(Fill, columns: Columns, width: BoxDialogs.Inner, areNamed: true);
        items.Least = 0;
        var (shelf, close) = (ItemShelf.Make(ui), ui.CloseButton());
        return ui.Box(
            "",
            frame => new ItemListDialog(frame)
            {
                content = content,
                shelf = shelf,
                iconScrollList = items,
                buttons = [close],
            },
            content,
            shelf,
            items,
            close
        );
    }

    /// <summary>
    /// Only stores the values. They reach the controls when Show runs, so call it before that.
    /// </summary>
    public void Setup(ItemListDialogParam param) => this.param = param;

    protected override void Show()
    {
        Title = param.title;
        content.Content = param.content;
        content.Owner.Active = param.content != "";
        // Eight things still go on the shelf, nine go into the list, and with none both are
        // hidden.
        var isList = param.items.Count > ItemShelf.MostItems;
        (shelf.Owner.Active, iconScrollList.Owner.Active) = (!isList && param.items.Count > 0, isList);
        shelf.Show(param.items);
        shelf.Owner.Rect.Height = ItemShelf.HeightOf(param.items.Count);
        if (isList)
            iconScrollList.Show(param.items);
    }

    private static void Fill(ItemParamData item, FrameIcon icon)
    {
        icon.ShowItem(item);
        // Comes after ShowItem, which fills the name but sets no colour for it.
        icon.Name?.Color = Style.Color(Tint.Text);
    }
}
