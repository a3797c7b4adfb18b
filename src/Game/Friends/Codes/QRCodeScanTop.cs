using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Friends;

/// <summary>
/// Looks for codes of the game: through the camera, in a picture from a file, or in what was copied. What a code leads to is
/// in the file of the ways. After a failure it looks on.
/// </summary>
public sealed partial class QRCodeScanTop(PageFrame frame) : MenuPage(frame)
{
    private const int FriendCodeLength = 8;

    public required CodeCamera codeCamera { get; init; }
    public required AnimationContller loadAnimation { get; init; }

    private IAlbum? Album => World.FindService<IAlbum>();

    [Screen("QRCodeScanTop", "DopCodeScan")]
    private static SceneObject View(UiKit ui)
    {
        QRCodeScanTop page = null!;
        var camera = CodeCamera.Make(ui, 760, Texts.Frl.NoCameraHint);
        var (file, paste) = (
            ui.Button(Texts.Frl.OpenPicture, ButtonLook.Light, 500, 116, "film"),
            ui.Button(Texts.Frl.Paste, ButtonLook.Light, 500, 116, "copy")
        );
        var own = ui.Button(Texts.Frl.ShowYours, ButtonLook.Night, 500, 116, "search");
        file.onClick += () => page.Run(page.OpenPicture());
        paste.onClick += () => page.Run(page.Paste());
        own.onClick += () => page.Root.Open<CommonQRCodeShareDialog>(static dialog => dialog.Setting(CommonQRCodeShareDialog.OwnCode));
        return ui.Page(
            Texts.Com.Scan,
            frame =>
                page = new QRCodeScanTop(frame)
                {
                    codeCamera = camera,
                    loadAnimation = ui.States(
                        camera.Owner,
                        ("scan", Move.Scale(1, .92f, .12f, Eases.OutCubic).Then(Move.Scale(.92f, 1, .28f, Eases.OutBack)))
                    ),
                },
            camera,
            ui.Row(24, file, paste),
            ui.Row(24, own)
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (UserDataRoot.IsExist)
            Run(Steps());

        IEnumerator Steps()
        {
            // Nothing is read while the guide explains.
            yield return Lessons.Teach(this);
            yield return codeCamera.Watch(Accept, GoBack, isHeard: true);
        }
    }

    /// <summary>Shows that a code was read, then goes its way.</summary>
    private IEnumerator Accept(string text)
    {
        using (General.UIRay.ActiveScope())
            yield return loadAnimation.PlayToEnd("scan");
        yield return Follow(text);
    }

    /// <summary>Switches the camera off.</summary>
    public override void Dispose()
    {
        codeCamera.Stop();
        base.Dispose();
    }

    private IEnumerator OpenPicture()
    {
        if (Album?.Choose() is not { } choice)
            yield break;
        // The system's window may stay open as long as the player likes.
        while (!choice.IsCompleted)
            yield return null;
        if (choice.Exception is { } problem)
        {
            Log.Warning($"No window for files: {problem.InnerException!.Message}");
            yield return Root.Notice(Texts.Frl.NoWindowForFiles);
        }
        else if (choice.Result is { } picture)
            yield return Read(picture);
    }

    /// <summary>A copied picture, the text of a code, or a bare friend code, which has no capitals.</summary>
    private IEnumerator Paste()
    {
        if (Album?.Copied is { } picture)
        {
            yield return Read(picture);
            yield break;
        }
        var text = World.FindService<IPlatform>()?.Clipboard.Trim() ?? "";
        codeCamera.Show(
            text.Length == FriendCodeLength && text.All(static sign => char.IsAsciiLetterLower(sign) || char.IsAsciiDigit(sign))
                ? QRCodeAnalyzer.CreateQRCodeStr(QRCodeAnalyzer.ContentTypeID.FriendRequest, text)
                : text
        );
    }

    private IEnumerator Read(Texture picture)
    {
        var reading = Task.Run(() => QRCodeManager.Read(picture));
        using (General.UILoading.Hold())
            yield return reading;
        codeCamera.Show(reading.Result);
    }
}
