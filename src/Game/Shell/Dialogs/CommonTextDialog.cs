namespace Vortan.Game.Shell;

/// <summary>
/// A text to read, in a sheet as high as it needs: <c>root.Open&lt;CommonTextDialog&gt;(dialog => dialog.Setting(title, text))</c>.
/// </summary>
public sealed class CommonTextDialog(BoxFrame frame) : BoxDialog(frame)
{
    [Screen("CommonTextDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (words, close) = (ui.Paragraph("", BoxDialogs.Inner), ui.CloseButton());
        return ui.Box("", frame => new CommonTextDialog(frame) { dialogText = words, buttons = [close] }, words, close);
    }
}
