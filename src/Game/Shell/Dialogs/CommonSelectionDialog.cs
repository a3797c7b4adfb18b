/*
 * Shows a list of words with one row marked, and reports the marked index once the dialog has
 * gone. Setting stores the words, the callback and the first mark; BeforeLoad then sizes the box
 * and fills the list from them, so Setting has to come first. A press only moves the mark in
 * current, which the row callbacks and DoneEnd both read.
 */
namespace Vortan.Game.Shell;

/// <summary>One choice from a list. A press marks it, and the opener gets it when the dialog closes.</summary>
public sealed class CommonSelectionDialog : DialogBase
{
    private const float Width = 940,
        Height = 1180,
        CellWidth = 840,
        CellHeight = 138,
        Rest = 132 + 200,
        Margin = 28;

    private string[] selections = [];
    private int current = -1;
    private Action<int>? onSelected;

    public required IconScrollList list { get; init; }
    public required SceneObject box { get; init; }
    public required ScrollView view { get; init; }

    [Screen("CommonSelectionDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The row callbacks capture this variable, which is assigned further down, so no row may
        // be shown before then.
        CommonSelectionDialog dialog = null!;
        var (view, list) = ui.List(
            CellWidth + 40,
            Height - 132 - 200,
            () =>
            {
                var cell = ui.RowCell(
                    CellWidth,
                    120,
                    (i, row) => row.Show(dialog.selections[i], look: i == dialog.current ? Surfaces.Cell.Selected : Surfaces.Cell.Normal)
                );
                cell.onPress = true;
                cell.SetOnButtonPressEvent(i => dialog.Select(i));
                return cell;
            }
        );
        var close = ui.Button(Texts.Com.Ok, width: 400, height: 112);
        var (box, title) = ui.DialogBox(Width, Height, UiKit.At(view, .5f, .5f, 0, 26), UiKit.At(close, .5f, 0, 0, 104));
        return ui.Dialog(
            box,
            dialog = new CommonSelectionDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [close],
                list = list,
                box = box,
                view = view,
            }
        );
    }

    /// <param name="on_selected">Gets the marked choice when the dialog has closed.</param>
    public void Setting(string window_title, string[] selections, Action<int> on_selected, int first_select = -1)
    {
        Setting(window_title, "");
        (this.selections, onSelected, current) = (selections, on_selected, first_select);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // Three choices give 332 + 414 + 28 = 774; six would give 1188, so the box stops at 1180
        // and the list scrolls.
        box.Rect.Height = Math.Min(Height, Rest + selections.Length * CellHeight + Margin);
        view.Owner.Rect.Height = box.Rect.Height - Rest;
        list.Fill(selections.Length);
        base.BeforeLoad(loadEvent);
    }

    public override void DoneEnd()
    {
        base.DoneEnd();
        // Reports -1 when nothing was marked, which Choose turns into no index.
        onSelected?.Invoke(current);
    }

    private void Select(int index)
    {
        current = index;
        // Rows take their look from current when they are shown, so they are set up again to move
        // the mark.
        list.ItemSetup(false);
    }
}
