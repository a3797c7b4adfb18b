/*
 * Provides the access token for tying or fetching an account from a code instead of an outside
 * service. When tying, GetAccessToken makes a code and shows it in ShowCodeDialog; when fetching,
 * it asks for a typed code until one can be read or the player cancels. Either way the code itself
 * becomes the token, and the caller gets it through onFinished.
 */
using Vortan.Rules;

namespace Vortan.Game.Accounts;

/// <summary>Signing in on a desktop: no outside service is asked. One device shows a code, and the player types it into the other.</summary>
public sealed class CodeSignIn : ISignIn
{
    private static SceneRoot Root => SceneRoot.Instance;

    /// <summary>
    /// Ends with one call of onFinished: Succeeded with a token, or Canceled with null. An
    /// unreadable code isn't reported as a failure, it only leads to another question.
    /// </summary>
    public IEnumerator GetAccessToken(
        TakeoverManager.SocialPlatform platform,
        bool isRegistry,
        Action<TakeoverManager.Result, SNSAccessToken?> onFinished
    )
    {
        var code = isRegistry ? LinkCode.New() : null;
        var isOk = false;
        if (isRegistry)
            yield return Root.Ask<ShowCodeDialog>(dialog => dialog.Setting(platform, code!), dialog => isOk = dialog.isOk);
        else
            do
            {
                // Both are reset in each round. Otherwise a confirmed but unreadable code would
                // leave isOk true, and cancelling the next question would count as confirming it.
                var typed = "";
                isOk = false;
                yield return Root.Ask<InputFieldDialog>(
                    dialog => AskForCode(dialog, platform, () => isOk = true),
                    dialog => typed = dialog.inputField.Text
                );
                code = LinkCode.Read(typed);
                // After a cancel the code may be null as well, but then neither the notice nor
                // another round follows.
                if (isOk && code == null)
                    yield return Root.Notice(Words.Of(Root.World, Texts.Tit.CodeOpensNothing));
            } while (isOk && code == null);
        // Code can't be null here: a new one was made for tying, and when fetching the loop ends
        // with isOk only once a code was read.
        if (isOk)
            onFinished(TakeoverManager.Result.Succeeded, new SNSAccessToken(code!));
        else
            onFinished(TakeoverManager.Result.Canceled, null);
    }

    /// <summary>Asks for the code that another device showed.</summary>
    private static void AskForCode(InputFieldDialog dialog, TakeoverManager.SocialPlatform platform, Action onOpen)
    {
        var world = dialog.World;
        dialog.Setting(Words.Of(world, Texts.Tit.KeyPlace, TakeoverManager.NameOf(world, platform)), Words.Of(world, Texts.Tit.TypeCode));
        dialog.SetupInputField(Words.Of(world, Texts.Tit.CodeField), mostCharacters: LinkCode.MostTyped);
        // Cancelling has no action of its own; isOk simply stays false, which ends the loop.
        dialog.Left.Setup(Words.Of(world, Texts.Com.Cancel), null);
        dialog.Right.Setup(Words.Of(world, Kind.TIT, 757), onOpen);
    }
}

/// <summary>Shows a new code, to be written down or copied.</summary>
public sealed class ShowCodeDialog : DialogBase
{
    private const float Width = 940,
        Inner = 800;

    public required ButtonExpansion okButton { get; init; }
    /// <summary>
    /// Turns true only through okButton, so leaving the dialog another way counts as cancelling.
    /// </summary>
    public bool isOk { get; private set; }
    public required Text codeText { get; init; }
    public required ButtonExpansion copyButton { get; init; }
    public required Text copyText { get; init; }

    [Screen("ShowCodeDialog")]
    private static SceneObject View(UiKit ui)
    {
        var note = ui.Paragraph(Texts.Tit.CodeHint, Inner);
        var code = ui.Label("", new TextStyle(54, 800) { Spacing = .04f }, Tint.Text, 540, Align.Center);
        code.Overflow = Overflow.Fit;
        var copy = ui.Button(Texts.Tit.Copy, out var copyText, ButtonLook.Night, 210, 88);
        var field = ui.Surface(Surfaces.Facts(), Inner, 148, UiKit.At(code, 0, .5f, 290), UiKit.At(copy, 1, .5f, -129));
        var (cancel, ok) = (ui.CancelButton(), ui.Button(ui.Of(Kind.TIT, 753), width: 400, height: 112));
        // The note's words are known already, so its measured height enters the sum. With a note
        // of 100 the field starts at 300 and the box is 660 high.
        var height = 132 + 44 + note.Owner.Rect.Height + 24 + 148 + 44 + 112 + 56;
        var (box, title) = ui.DialogBox(
            Width,
            height,
            UiKit.TopLeft(note, 70, 176),
            UiKit.TopLeft(field, 70, 200 + note.Owner.Rect.Height),
            UiKit.At(ui.Answers(cancel, ok), .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new ShowCodeDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [cancel, ok],
                okButton = ok,
                codeText = code,
                copyButton = copy,
                copyText = copyText,
            }
        );
    }

    public void Setting(TakeoverManager.SocialPlatform platform, string code)
    {
        dialogTitle!.Content = Words.Of(World, Texts.Tit.KeyPlace, TakeoverManager.NameOf(World, platform));
        // The label holds the form made by LinkCode.Show, and the copy button takes its text from
        // there, not from the bare code.
        codeText.Content = LinkCode.Show(code);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        okButton.onClick += () => isOk = true;
        // Copying doesn't touch isOk: the player still has to confirm before the code is used.
        copyButton.onClick += () =>
        {
            if (World.FindService<IPlatform>() is { } platform)
                platform.Clipboard = codeText.Content;
            copyText.Content = Words.Of(World, Texts.Tit.Copied);
        };
    }
}
