namespace Vortan.Game.Draws;

/// <summary>Lists the extras of a draw, or the gifts of a day in a calendar.</summary>
public sealed class GachaBonusDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int MostItems = 8;

    private IReadOnlyList<ItemParamData> presentItemList = [];

    public required Text words { get; init; }
    public required RowCell[] rows { get; init; }

    [Screen("GachaBonusDialog")]
    private static SceneObject View(UiKit ui)
    {
        GachaBonusDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var rows = GiftRow.Make(ui, MostItems, i => dialog.presentItemList[i]);
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        return ui.Box(
            Texts.Gas.ComesWith,
            frame =>
                dialog = new GachaBonusDialog(frame)
                {
                    words = words,
                    rows = rows,
                    buttons = [close],
                },
            [words, .. rows.Select(static row => (Element)row), close]
        );
    }

    public void Setting(IReadOnlyList<ItemParamData> items, string message, string title)
    {
        presentItemList = items;
        words.Content = message;
        Title = title;
    }

    public void Setting(IReadOnlyList<ItemParamData> items, string title) => Setting(items, "", title);

    protected override void Show()
    {
        words.Owner.Active = words.Content != "";
        GiftRow.Show(rows, presentItemList.Count);
    }
}
