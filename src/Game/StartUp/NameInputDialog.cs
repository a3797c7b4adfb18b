/*
 * Asks for a text in a dialog and hands it, trimmed at its end, to the callback from
 * SetupDecideButton. The caller sets texts, limit and callbacks first; BeforeLoad then checks the
 * field, and DoneStart begins the typing. Each change runs CheckText, which enables the decide
 * button only for a new text. CheckText and Warn share the bottom line: it holds the rules, or a
 * warning for a while after a refused letter. Both buttons and the back key store their action in
 * onButtonFinish.
 */
using Vortan.Api;

namespace Vortan.Game.StartUp;

/// <summary>Asks for a short text: a player's name, a party's, a crew's.</summary>
public sealed class NameInputDialog : DialogBase
{
    /// <summary>
    /// Listed below so that NameInput gets to handle it, which then counts it as success and not as
    /// a refusal.
    /// </summary>
    public const int ERROR_PLAYER_NAME_NOT_OVER_UPDATE_TIME = (short)Status.NameTooSoon;
    private const float ReadingTime = 3;

    /// <summary>Refusals that the asking screen explains itself.</summary>
    public static readonly int[] INPUT_ERROR_CODE_LIST =
    [
        (short)Status.NameEmpty,
        (short)Status.NameTooLong,
        (short)Status.NameUnusable,
        ERROR_PLAYER_NAME_NOT_OVER_UPDATE_TIME,
    ];

    /// <summary>
    /// startText is what the player must change, checkedText the text at which the rules were last
    /// put back, and rules the words that return after a warning.
    /// </summary>
    private string startText = "",
        checkedText = "",
        rules = "";
    private Routine? warning;
    private Action? cancelEvent;
    private Action<string>? decideEvent;

    public required InputField TextInputField { get; init; }
    public required Text BottomMessage { get; init; }
    public required ButtonExpansion CancelButton { get; init; }
    public required Text CancelButtonText { get; init; }
    public required ButtonExpansion DecideButton { get; init; }
    public required Text DecideButtonText { get; init; }

    [Screen("NameInputDialog")]
    private static SceneObject View(UiKit ui)
    {
        var field = ui.Field("", 780, 112, mostCharacters: Names.MostLetters);
        field.Owner.Add(new InputSupport { check = InputRegexCheck });
        var note = ui.Paragraph("", 800, Style.Body, Tint.Soft, Align.Center);
        (note.Owner.Rect.Height, note.VerticalAlign, note.Overflow) = (120, .5f, Overflow.Fit);
        var (cancel, decide) = (
            ui.Button("", out var cancelText, ButtonLook.Night, 400, 112),
            ui.Button("", out var decideText, ButtonLook.Primary, 400, 112)
        );
        cancel.seType = ButtonExpansion.SeType.Cancel;
        var (box, title) = ui.DialogBox(
            940,
            660,
            UiKit.At(field, .5f, 1, 0, -240),
            UiKit.At(note, .5f, 1, 0, -372),
            UiKit.At(ui.Row(36, cancel, decide), .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new NameInputDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [cancel, decide],
                TextInputField = field,
                BottomMessage = note,
                CancelButton = cancel,
                CancelButtonText = cancelText,
                DecideButton = decide,
                DecideButtonText = decideText,
            }
        );
    }

    public void SetupInputText(string text, int limit)
    {
        TextInputField.MostCharacters = limit;
        // The assignments run from the right, so startText is already set if the field reports its
        // change, and CheckText doesn't take the given text for a new one.
        TextInputField.Text = startText = text;
    }

    public void SetupTopMessage(TextId text) => Setting(Words.Of(World, text), "");

    public void SetupBottomMessage(TextId text, params object[] msgObj) => BottomMessage.Content = rules = Words.Of(World, text, msgObj);

    /// <summary>Without this button the dialog ends only with a text.</summary>
    public void SetupCancelButton(TextId text, Action? callback = null)
    {
        CancelButton.Owner.Active = true;
        (CancelButtonText.Content, cancelEvent) = (Words.Of(World, text), callback);
    }

    public void SetupDecideButton(TextId text, Action<string> callback) =>
        (DecideButtonText.Content, decideEvent) = (Words.Of(World, text), callback);

    public override void BeforeLoad(Action loadEvent)
    {
        // Sets the decide button before the dialog is seen: without a new text it starts disabled.
        CheckText();
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        TextInputField.Edit(true);
    }

    /// <summary>The back key must not end a question that needs an answer.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    )
    {
        if (!CancelButton.Owner.Active)
            return;
        base.SceneCloseAction(
            type,
            () =>
            {
                // The back key thus does what the cancel button does; customAction is not passed
                // on.
                onButtonFinish = cancelEvent;
                Root.CloseScene(closeTargetScene: this);
            }
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // SetupCancelButton has to come after this. Whether the button is active also tells
        // SceneCloseAction if closing is allowed.
        CancelButton.Owner.Active = false;
        CancelButton.onClick += () => onButtonFinish = cancelEvent;
        // The text is read when the action runs, not at the press. Blanks, wide blanks and tabs go
        // from its end only: " Nova " becomes " Nova".
        DecideButton.onClick += () => onButtonFinish = () => decideEvent?.Invoke(TextInputField.Text.TrimEnd(' ', '\u3000', '\t'));
        TextInputField.Changed += _ => CheckText();
        TextInputField.Submitted += _ => DecideByKey();
        TextInputField.Overflowed += () => Warn(Texts.Tit.NameIsFull, TextInputField.MostCharacters);
        TextInputField.Get<InputSupport>()!.Refused += () => Warn(Texts.Tit.SignIsUnfit);
    }

    /// <summary>
    /// Says at once why a letter does not appear. A later one that does takes the warning back, but not the next of a word that is being typed:
    /// it would go unread.
    /// </summary>
    private void Warn(TextId text, params object[] values)
    {
        (BottomMessage.Content, BottomMessage.Color) = (Words.Of(World, text, values), Style.Color(Tint.CoralDeep));
        World.Play(SystemCue.sys_refused);
        // A second warning gets its own full time: with one at 0 and one at 2 seconds, the line is
        // held until 5.
        Stop(warning);
        warning = Run(Read());

        static IEnumerator Read()
        {
            yield return Wait.Seconds(ReadingTime);
        }
    }

    /// <summary>
    /// The key asks the same IsNew as CheckText, so it cannot decide what the button would not
    /// allow.
    /// </summary>
    private void DecideByKey()
    {
        // Nothing to decide yet: what is typed next must not be lost.
        if (TextInputField.Text == "")
            TextInputField.Edit(true);
        else if (isSceneEnable && IsNew)
            DecideButton.Click();
    }

    /// <summary>
    /// With "Nova" given at the start, "Nova" and an empty field don't count, but "Nov" does.
    /// </summary>
    private bool IsNew => TextInputField.Text is { Length: > 0 } text && text != startText;

    /// <summary>Lets only a new text through.</summary>
    private void CheckText()
    {
        var text = TextInputField.Text;
        // A warning at 0 seconds survives a letter typed at 1 second; a new text at 4 seconds
        // brings the rules back. The end of the waiting alone changes nothing.
        if (text != checkedText && warning is not { IsDone: false })
            (BottomMessage.Content, BottomMessage.Color, checkedText) = (rules, Style.Color(Tint.Soft), text);
        // This stands outside the condition above, so that the button follows the text even while
        // a warning is shown.
        if (IsNew)
            DecideButton.Active();
        else
            DecideButton.Disable();
    }

    /// <summary>Names hold plain letters: no signs that texts and files use for themselves, no pictures, no gaps.</summary>
    public static bool InputRegexCheck(string text) => Names.IsFit(text);
}
