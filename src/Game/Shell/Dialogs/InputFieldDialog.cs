/*
 * Asks for text with up to three buttons below the field. The caller sets up the field and the
 * choices it wants; Show hides the other buttons, and a press stores that choice's callback in
 * onButtonFinish, which DoneEnd runs once the dialog has gone. The callback gets no text, so the
 * caller reads inputField itself.
 */
namespace Vortan.Game.Shell;

/// <summary>Asks for a few words. The left button leaves everything as it was, the right one takes what is written.</summary>
public sealed class InputFieldDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int MostCharacters = 100;

    public required CommonDialog.Choice Left { get; init; }
    public required CommonDialog.Choice Center { get; init; }
    public required CommonDialog.Choice Right { get; init; }
    public required InputField inputField { get; init; }
    public required Text placeholder { get; init; }

    private IEnumerable<CommonDialog.Choice> Choices => [Left, Center, Right];

    [Screen("InputFieldDialog")]
    private static SceneObject View(UiKit ui)
    {
        CommonDialog.Choice Choice(ButtonLook look)
        {
            var button = ui.Button("", out var words, look, 400, 112);
            return new(button, words);
        }
        var (left, center, right) = (Choice(ButtonLook.Night), Choice(ButtonLook.Primary), Choice(ButtonLook.Primary));
        left.Button.seType = ButtonExpansion.SeType.Cancel;
        var (explain, field) = (ui.Paragraph("", BoxDialogs.Inner), ui.Field("", BoxDialogs.Inner, 112, mostCharacters: MostCharacters));
        return ui.Box(
            "",
            frame => new InputFieldDialog(frame)
            {
                dialogText = explain,
                Left = left,
                Center = center,
                Right = right,
                inputField = field,
                placeholder = field.Placeholder!,
                buttons = [left.Button, center.Button, right.Button],
            },
            explain,
            field,
            ui.Row(36, left.Button, center.Button, right.Button)
        );
    }

    /// <param name="hint">Stands in the field while it is empty.</param>
    public void SetupInputField(string hint, string defaultText = "", int mostCharacters = MostCharacters)
    {
        placeholder.Content = hint;
        // The limit is set before the text, so that the default text meets the new limit and not
        // an earlier one.
        inputField.MostCharacters = mostCharacters;
        inputField.Text = defaultText;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The callback is read at the press, so a choice may still be set up after creation. The
        // base has added its closing handler first, so the callback is stored after CloseScene was
        // called, and this relies on DoneEnd running later than that.
        foreach (var choice in Choices)
            choice.Button.onClick += () => onButtonFinish = choice.Callback;
    }

    protected override void Show()
    {
        // A choice that was not set up has its whole button object switched off, though the button
        // stays in buttons.
        foreach (var choice in Choices)
            choice.Button.Owner.Active = choice.IsSetUp;
    }

    public override void Dispose()
    {
        foreach (var choice in Choices)
            choice.Clear();
        base.Dispose();
    }
}
