/*
 * Shows a list of items with a close button and, if there is one, a message above. View builds the
 * parts; Setting takes the content and Show puts the items into the list, so Setting has to come
 * first.
 */
namespace Vortan.Game.Draws;

/// <summary>Lists the extras of a draw, or the gifts of a day in a calendar.</summary>
public sealed class GachaBonusDialog(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<ItemParamData> presentItemList = [];

    public required Text words { get; init; }
    public required ThingList<ItemParamData> list { get; init; }

    [Screen("GachaBonusDialog")]
    private static SceneObject View(UiKit ui)
    {
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var list = ui.Gifts();
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        close.Owner.Add(new FirstFocus());
        return ui.Box(
            Texts.Gas.ComesWith,
            frame => new GachaBonusDialog(frame)
            {
                words = words,
                list = list,
                buttons = [close],
            },
            words,
            list,
            close
        );
    }

    public void Setting(IReadOnlyList<ItemParamData> items, string message, string title)
    {
        // Only kept here: a call while the dialog is open changes title and message, but the rows
        // stay until the next Show.
        presentItemList = items;
        words.Content = message;
        Title = title;
    }

    public void Setting(IReadOnlyList<ItemParamData> items, string title) => Setting(items, "", title);

    protected override void Show()
    {
        // An empty message, as from the shorter Setting, hides its paragraph.
        words.Owner.Active = words.Content != "";
        list.Show(presentItemList);
    }
}
