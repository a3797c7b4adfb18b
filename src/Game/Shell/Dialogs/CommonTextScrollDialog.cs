/*
 * Shows a long text in a box of fixed size by growing the scrolled text instead of the box. The
 * text has to be set before BeforeLoad, which measures it.
 */
namespace Vortan.Game.Shell;

/// <summary>
/// A long text that scrolls: <c>root.Ask&lt;CommonTextScrollDialog&gt;(dialog => dialog.Setting(title,
/// text))</c>.
/// </summary>
public sealed class CommonTextScrollDialog : DialogBase
{
    private const float Width = 940,
        Height = 1400,
        TextWidth = 800;

    [Screen("CommonTextScrollDialog")]
    private static SceneObject View(UiKit ui)
    {
        var text = ui.Paragraph("", TextWidth);
        var scroll = ui.Scroll(Width - 80, Height - 132 - 240, 0, text);
        var close = ui.CloseButton();
        var (box, title) = ui.DialogBox(Width, Height, UiKit.At(scroll, .5f, .5f, 0, 30), UiKit.At(close, .5f, 0, 0, 104));
        return ui.Dialog(
            box,
            new CommonTextScrollDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                dialogText = text,
                buttons = [close],
            }
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // Measured at the width the paragraph was built with, since another width would break the
        // lines elsewhere. A text 1500 high gets 1540 inside a view of 1028.
        dialogText!.Owner.Rect.Height = dialogText.PreferredHeight(TextWidth) + 40;
        base.BeforeLoad(loadEvent);
    }
}
