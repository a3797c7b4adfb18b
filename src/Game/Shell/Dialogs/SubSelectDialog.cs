/*
 * Puts two large buttons under a text and keeps in selectNum which one was pressed. Either one
 * also closes the dialog through buttons, so the opener reads selectNum afterwards, for example in
 * the onClose of Ask.
 */
namespace Vortan.Game.Shell;

/// <summary>One of two things, each with words of its own on a large button.</summary>
public sealed class SubSelectDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required Text button1Text { get; init; }
    public required Text button2Text { get; init; }

    /// <summary>0 for the first thing, also when the player did not choose.</summary>
    public int selectNum { get; private set; }

    [Screen("SubSelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        SubSelectDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var (first, second) = (
            ui.Button("", out var firstWords, width: 700, height: 124),
            ui.Button("", out var secondWords, ButtonLook.Night, 700, 124)
        );
        first.onClick += () => dialog.selectNum = 0;
        second.onClick += () => dialog.selectNum = 1;
        return ui.Box(
            "",
            frame =>
                dialog = new(frame)
                {
                    dialogText = words,
                    button1Text = firstWords,
                    button2Text = secondWords,
                    buttons = [first, second],
                },
            words,
            first,
            second
        );
    }

    public void Setting(string title, string text, string button1, string button2)
    {
        // A dialog that is set up again would otherwise still hold the 1 of its last answer when
        // it closes without a press.
        selectNum = 0;
        // An empty text leaves the paragraph as it was, while an empty title is written.
        Setting(title, text);
        (button1Text.Content, button2Text.Content) = (button1, button2);
    }
}
