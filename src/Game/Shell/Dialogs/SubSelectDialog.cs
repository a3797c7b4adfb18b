namespace Vortan.Game.Shell;

/// <summary>A question whose two answers are both fine, each in words of its own.</summary>
public sealed class SubSelectDialog : DialogBase
{
    public required Text button1Text { get; init; }
    public required Text button2Text { get; init; }

    /// <summary>0 for the first answer, 1 for the second.</summary>
    public int selectNum { get; private set; }

    [Screen("SubSelectDialog")]
    private static SceneObject View(UiKit ui)
    {
        var message = ui.Label("", Style.Body, Tint.Text, 800, Align.Center, height: 150);
        message.Overflow = Overflow.Wrap;
        var (first, second) = (
            ui.Button("", out var firstText, ButtonLook.Primary, 760),
            ui.Button("", out var secondText, ButtonLook.Night, 760)
        );
        var (box, title) = ui.DialogBox(
            940,
            660,
            UiKit.At(message, .5f, 1, 0, -232),
            UiKit.At(ui.Column(32, first, second), .5f, 0, 0, 184)
        );
        return ui.Dialog(
            box,
            new SubSelectDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                dialogText = message,
                buttons = [first, second],
                button1Text = firstText,
                button2Text = secondText,
            }
        );
    }

    public void SetupButtonText(string first, string second) => (button1Text.Content, button2Text.Content) = (first, second);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var (i, button) in buttons.Index())
            button.onClick += () => selectNum = i;
    }
}
