/*
 * Puts a password box in front of what only the staff may do, and hands control on only when the
 * word is right. Build lays out the box, while each subclass's View supplies the wording and the
 * constructor. The button and the field's submit both end in the same check. After a right word
 * Accept takes over: one subclass records the answer and closes, the other closes with an action
 * to follow. After a wrong word a notice appears and the field is empty for another try.
 */
namespace Vortan.Game.Venue;

/// <summary>Asks for the staff's pass word. It opens nothing itself; the caller decides what follows.</summary>
public abstract class StaffDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int LongestWord = 40;

    public required Text message { get; init; }
    public required InputField password_field { get; init; }

    protected static SceneObject Build(
        UiKit ui,
        Phrase title,
        Phrase words,
        Phrase action,
        Func<BoxFrame, (Text Message, InputField Field, ButtonExpansion[] Buttons), StaffDialog> create
    )
    {
        // The handlers below are made before the dialog exists, so they capture this variable,
        // which the factory given to ui.Box fills in.
        StaffDialog dialog = null!;
        var message = ui.Paragraph(words, BoxDialogs.Inner);
        var field = ui.Field(Texts.Com.StaffWord, BoxDialogs.Inner, 108, mostCharacters: LongestWord, isSecret: true);
        var (cancel, decide) = (ui.CancelButton(Texts.Com.Cancel), ui.Button(action, width: 400, height: 112));
        decide.onClick += () => dialog.OnClickDecied();
        field.Submitted += _ => dialog.OnClickDecied();
        return ui.Box(title, frame => dialog = create(frame, (message, field, [cancel])), message, field, ui.Answers(cancel, decide));
    }

    /// <summary>The word was right.</summary>
    protected abstract void Accept();

    protected override void Show() => password_field.Text = "";

    private void OnClickDecied()
    {
        // Submitting the field leads here as well as the button, so both are dropped while the
        // scene isn't enabled.
        if (!isSceneEnable)
            return;
        // The verdict is taken before the field is emptied, so the word is gone from the screen
        // whether it was right or wrong.
        var isRight = VenueSettings.CheckPassWord(World, password_field.Text);
        password_field.Text = "";
        if (isRight)
            Accept();
        else
            Run(Root.Notice(Texts.Com.StaffWordRefused));
    }
}

/// <summary>Guards what only the staff may do.</summary>
public sealed class ConventionPasswordAuthenticationDialog(BoxFrame frame) : StaffDialog(frame)
{
    /// <summary>
    /// True only after Accept. Ask lowers it first, so a cancelled box answers false even if an
    /// earlier one was passed.
    /// </summary>
    public bool isPasswordOK { get; private set; }

    [Screen("ConventionPasswordAuthenticationDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Com.VenueMenu,
            Texts.Com.TypeStaffWord,
            Texts.Com.Unlock,
            static (frame, parts) =>
                new ConventionPasswordAuthenticationDialog(frame)
                {
                    message = parts.Message,
                    password_field = parts.Field,
                    buttons = parts.Buttons,
                }
        );

    /// <summary>Asks, and tells whether it was the staff.</summary>
    public static IEnumerator Ask(Action<bool> onAnswer) =>
        SceneRoot.Instance.Ask<ConventionPasswordAuthenticationDialog>(
            static dialog => dialog.isPasswordOK = false,
            dialog => onAnswer(dialog.isPasswordOK)
        );

    protected override void Accept()
    {
        // Raised before closing, since Ask's callback reads it to give the answer.
        isPasswordOK = true;
        Close();
    }
}

/// <summary>Ends a visitor's turn.</summary>
public sealed class ConventionLogOutDialog(BoxFrame frame) : StaffDialog(frame)
{
    /// <summary>
    /// Null unless a caller has set it. The lobby does, to leave its room first;
    /// ConventionBattleTop doesn't, and gets the title.
    /// </summary>
    private Action? OnLogOutProc;

    [Screen("ConventionLogOutDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Com.LogOut,
            Texts.Com.LogOutHint,
            Texts.Com.LogOut,
            static (frame, parts) =>
                new ConventionLogOutDialog(frame)
                {
                    message = parts.Message,
                    password_field = parts.Field,
                    buttons = parts.Buttons,
                }
        );

    /// <param name="proc">What ends the turn; without it the title comes back.</param>
    public void SetLogOutProc(Action proc) => OnLogOutProc = proc;

    protected override void Accept() => Close(OnLogOutProc ?? (() => Root.ForceTitleBack()));
}
