namespace Vortan.Game.Items;

public sealed record ItemListDialogParam(string title, string content, IReadOnlyList<ItemParamData> items);

/// <summary>Things that belong together, each with its name. A touch on one says more about it.</summary>
public sealed class ItemListDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Columns = 4;

    private ItemListDialogParam param = new("", "", []);

    public required Text content { get; init; }
    public required ThingList<ItemParamData> iconScrollList { get; init; }

    [Screen("ItemListDialog")]
    private static SceneObject View(UiKit ui)
    {
        var content = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var items = ui.Icons<ItemParamData>(Fill, columns: Columns, width: BoxDialogs.Inner, areNamed: true);
        items.Least = 0;
        var close = ui.CloseButton();
        return ui.Box(
            "",
            frame => new ItemListDialog(frame)
            {
                content = content,
                iconScrollList = items,
                buttons = [close],
            },
            content,
            items,
            close
        );
    }

    public void Setup(ItemListDialogParam param) => this.param = param;

    protected override void Show()
    {
        Title = param.title;
        content.Content = param.content;
        content.Owner.Active = param.content != "";
        iconScrollList.Owner.Active = param.items.Count > 0;
        iconScrollList.Show(param.items);
    }

    private static void Fill(ItemParamData item, FrameIcon icon)
    {
        icon.ShowItem(item);
        icon.Name?.Color = Style.Color(Tint.Text);
    }
}
