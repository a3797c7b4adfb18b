using Vortan.Rules;

namespace Vortan.Game.Accounts;

/// <summary>Signing in on a desktop: no outside service is asked. One device shows a code, and the player types it into the other.</summary>
public sealed class CodeSignIn : ISignIn
{
    private static SceneRoot Root => SceneRoot.Instance;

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
                var typed = "";
                yield return Root.Ask<EnterCodeDialog>(
                    dialog => dialog.Setting(platform),
                    dialog => (isOk, typed) = (dialog.isOk, dialog.inputField.Text)
                );
                code = LinkCode.Read(typed);
                if (isOk && code == null)
                    yield return Root.Notice(Words.Of(Root.World, Texts.Tit.CodeOpensNothing));
            } while (isOk && code == null);
        if (isOk)
            onFinished(TakeoverManager.Result.Succeeded, new SNSAccessToken(code!));
        else
            onFinished(TakeoverManager.Result.Canceled, null);
    }
}

/// <summary>A dialog about a code: go on, or leave everything as it is.</summary>
public abstract class CodeDialog : DialogBase
{
    protected const float Width = 940,
        Inner = 800;

    public required ButtonExpansion okButton { get; init; }
    public bool isOk { get; private set; }

    public void Setting(TakeoverManager.SocialPlatform platform) =>
        dialogTitle!.Content = Words.Of(World, Texts.Tit.KeyPlace, TakeoverManager.NameOf(World, platform));

    protected override void OnCreate()
    {
        base.OnCreate();
        okButton.onClick += () => isOk = true;
    }

    protected static (SceneObject Row, ButtonExpansion Cancel, ButtonExpansion Ok) Choices(UiKit ui, int okId)
    {
        var (cancel, ok) = (
            ui.Button(Texts.Com.Cancel, ButtonLook.Night, 382, 112),
            ui.Button(ui.Of(Kind.TIT, okId), ButtonLook.Primary, 382, 112)
        );
        cancel.seType = ButtonExpansion.SeType.Cancel;
        return (ui.Row(36, cancel, ok), cancel, ok);
    }
}

/// <summary>Shows a new code, to be written down or copied.</summary>
public sealed class ShowCodeDialog : CodeDialog
{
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
        var (choices, cancel, ok) = Choices(ui, 753);
        var height = 132 + 44 + note.Owner.Rect.Height + 24 + 148 + 44 + 112 + 56;
        var (box, title) = ui.DialogBox(
            Width,
            height,
            UiKit.TopLeft(note, 70, 176),
            UiKit.TopLeft(field, 70, 200 + note.Owner.Rect.Height),
            UiKit.At(choices, .5f, 0, 0, 112)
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
        Setting(platform);
        codeText.Content = LinkCode.Show(code);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        copyButton.onClick += () =>
        {
            if (World.FindService<IPlatform>() is { } platform)
                platform.Clipboard = codeText.Content;
            copyText.Content = Words.Of(World, Texts.Tit.Copied);
        };
    }
}

/// <summary>Asks for the code that another device showed.</summary>
public sealed class EnterCodeDialog : CodeDialog
{
    public required InputField inputField { get; init; }

    [Screen("EnterCodeDialog")]
    private static SceneObject View(UiKit ui)
    {
        var note = ui.Paragraph(Texts.Tit.TypeCode, Inner);
        var field = ui.Field(Texts.Tit.CodeField, Inner, 112, mostCharacters: LinkCode.MostTyped);
        var (choices, cancel, ok) = Choices(ui, 757);
        var height = 132 + 44 + note.Owner.Rect.Height + 24 + 112 + 52 + 112 + 56;
        var (box, title) = ui.DialogBox(
            Width,
            height,
            UiKit.TopLeft(note, 70, 176),
            UiKit.TopLeft(field, 70, 200 + note.Owner.Rect.Height),
            UiKit.At(choices, .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new EnterCodeDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [cancel, ok],
                okButton = ok,
                inputField = field,
            }
        );
    }
}
