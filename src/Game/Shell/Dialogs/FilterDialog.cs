/*
 * Lets the player mark words in several sections and hands the marks back as one ulong per
 * section. Setting only stores its arguments; Show puts them into the chips, and from then on the
 * marks live in wishes until OK passes wishes.Chosen to onDecide.
 */
namespace Vortan.Game.Shell;

/// <summary>The wishes of a filter, section by section. It edits a copy: only OK changes the list.</summary>
public sealed class FilterDialog(BoxFrame frame) : BoxDialog(frame)
{
    private (string Title, string[] Words)[] sections = [];
    private ulong[] chosen = [];
    private Action<ulong[]>? onDecide;

    public required ChipSections wishes { get; init; }

    [Screen("FilterDialog")]
    private static SceneObject View(UiKit ui)
    {
        FilterDialog dialog = null!;
        var wishes = ui.ChipSections();
        var clear = ui.Button(Texts.Com.ClearAll, ButtonLook.Night, 400, 112);
        var decide = ui.Button(Texts.Com.Ok, width: 400, height: 112);
        clear.onClick += () => dialog.Clear();
        decide.onClick += () => dialog.onDecide?.Invoke(dialog.wishes.Chosen);
        return ui.Box(
            Texts.Com.Filter,
            frame => dialog = new FilterDialog(frame) { wishes = wishes, buttons = [decide] },
            wishes,
            ui.Answers(clear, decide)
        );
    }

    public void Setting((string Title, string[] Words)[] sections, ulong[] chosen, Action<ulong[]> onDecide) =>
        (this.sections, this.chosen, this.onDecide) = (sections, chosen, onDecide);

    protected override void Show() => wishes.Show(sections, chosen);

    private void Clear()
    {
        // Only the chips are emptied: chosen stays and onDecide is not called. The clear button is
        // not among buttons, which keeps the dialog open.
        wishes.Show(sections, new ulong[sections.Length]);
        Fit();
    }
}
