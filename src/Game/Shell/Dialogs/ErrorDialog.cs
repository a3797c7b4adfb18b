namespace Vortan.Game.Shell;

/// <summary>Says what went wrong on this machine, and what happens next when the player has read it.</summary>
public sealed class ErrorDialog(BoxFrame frame) : BoxDialog(frame)
{
    private Action? onOkButtonFinish;

    [Screen("ErrorDialog")]
    private static SceneObject View(UiKit ui)
    {
        ErrorDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var ok = ui.Button(Texts.Com.Ok, width: 420, height: 112);
        ok.onClick += () => dialog.onButtonFinish = dialog.onOkButtonFinish;
        return ui.Box("", frame => dialog = new(frame) { dialogText = words, buttons = [ok] }, ui.Icon("warn", 96, Tint.Coral), words, ok);
    }

    /// <summary>With only a message, the dialog has its usual heading.</summary>
    protected override void Show()
    {
        if (dialogTitle!.Content == "")
            Title = Words.Of(World, Texts.Com.SomethingBroke);
    }

    public void SetButtonEvent(Action? okButtonEvent) => onOkButtonFinish = okButtonEvent;
}
