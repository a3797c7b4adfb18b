using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Devices;

namespace Vortan.Game.Friends;

/// <summary>
/// Looks for codes of the game: through the camera, in a picture from a file, or in what was copied. What a code leads to is
/// in the file of the ways. After a failure it looks on.
/// </summary>
public sealed partial class QRCodeScanTop(PageFrame frame) : MenuPage(frame)
{
    private const float ReadPause = .25f, Width = 1024, Height = 760;

    /// <summary>What the player has shown by hand since the last look.</summary>
    private string? shownByHand;

    public required WebCamTextureExtension webCamTextureExt { get; init; }
    public required CameraPermissionRequester cameraPermissionRequester { get; init; }
    public required Text hint { get; init; }
    public required SceneObject beam { get; init; }
    public required SceneObject emptyPlace { get; init; }

    private IAlbum? Album => World.FindService<IAlbum>();

    [Screen("QRCodeScanTop")]
    private static SceneObject View(UiKit ui)
    {
        QRCodeScanTop page = null!;
        var picture = ui.Node("camera", Width, Height).Add(new LiveImage());
        var place = ui.Node("no camera", Width, Height, UiKit.At(ui.FlyingKite(), .5f, .5f, 0, 40));
        var beam = ui.Surface(Surfaces.White(8), Width - 160, 8);
        beam.Color = Style.Color(Tint.Lime).WithAlpha(.8f);
        beam.Owner.Add(new Animator()).AddState("Loop00", Move.Slide(new(0, -280), new(0, 280), 1.8f, Eases.InOutSine).Then(Move.Slide(new(0, 280), new(0, -280), 1.8f, Eases.InOutSine)).Repeat());
        var hint = ui.Label(Texts.Frl.ScanHint, Style.OnPicture with { Size = 34 }, width: Width - 120, align: Align.Center);
        hint.Overflow = Overflow.Wrap;
        var view = ui.Surface(Surfaces.Glass(44, .85f), Width, Height, picture, place, UiKit.At(beam, .5f, .5f), UiKit.At(hint, .5f, 0, 0, 70));
        view.Owner.Add(new RectMask());

        var (file, paste) = (ui.Button(Texts.Frl.OpenPicture, ButtonLook.Light, 500, 116, "film"), ui.Button(Texts.Frl.Paste, ButtonLook.Light, 500, 116, "copy"));
        var (own, friend) = (ui.Button(Texts.Frl.ShowYours, ButtonLook.Night, 500, 116, "search"), ui.Button(Texts.Frl.AskForCode, ButtonLook.Night, 500, 116, "friends"));
        file.onClick += () => page.Run(page.OpenPicture());
        paste.onClick += () => page.Run(page.Paste());
        own.onClick += () => page.Root.Open<CommonQRCodeShareDialog>(static dialog => dialog.Setting(CommonQRCodeShareDialog.OwnCode));
        friend.onClick += () => page.Run(page.AskNeighbour());
        return ui.Page(Texts.Com.Scan, frame => page = new QRCodeScanTop(frame)
        {
            webCamTextureExt = view.Owner.Add(new WebCamTextureExtension { DisplayRawImage = picture }), hint = hint, beam = beam.Owner, emptyPlace = place,
            cameraPermissionRequester = view.Owner.Add(new CameraPermissionRequester()),
        }, view, ui.Row(24, file, paste), ui.Row(24, own, friend));
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (UserDataRoot.IsExist) Run(Watch());
    }

    /// <summary>The camera is on as long as this page is seen, and not longer.</summary>
    public override void Dispose()
    {
        webCamTextureExt.StopCamera(isDestroy: true);
        base.Dispose();
    }

    private IEnumerator Watch()
    {
        var mayLook = false;
        if (webCamTextureExt.DeviceExists) yield return cameraPermissionRequester.RequestPermission(() => mayLook = true, () => { }, isShowPermissionConfirm: true);
        beam.Active = mayLook;
        emptyPlace.Active = !mayLook;
        hint.Content = Words.Of(World, mayLook ? Texts.Frl.ScanHint : Texts.Frl.NoCameraHint);
        while (true)
        {
            if (mayLook) yield return webCamTextureExt.PlayCamera();
            string? text = null;
            while ((text = shownByHand) == null)
            {
                if (mayLook && webCamTextureExt.IsNewPicture && QRCodeManager.Read(webCamTextureExt.WebCamTexture) is var seen and not QRCodeManager.NoCode)
                {
                    text = seen;
                    break;
                }
                yield return mayLook ? Wait.RealSeconds(ReadPause) : null;
            }
            shownByHand = null;
            webCamTextureExt.StopCamera(isDestroy: false);
            yield return Follow(text);
        }
    }

    private IEnumerator OpenPicture()
    {
        if (Album?.Choose() is not { } choice) yield break;
        // The system's window may stay open as long as the player likes.
        while (!choice.IsCompleted) yield return null;
        yield return Read(choice.Result, isSilent: choice.Result == null);
    }

    /// <summary>A copied picture, or the text of a code.</summary>
    private IEnumerator Paste()
    {
        if (Album?.Copied is { } picture) yield return Read(picture);
        else shownByHand = World.FindService<IPlatform>()?.Clipboard.Trim() ?? "";
    }

    private IEnumerator Read(Texture? picture, bool isSilent = false)
    {
        if (isSilent) yield break;
        var reading = Task.Run(() => QRCodeManager.Read(picture));
        using (General.UILoading.Hold()) yield return reading;
        shownByHand = reading.Result;
    }

    /// <summary>Friends who live in the harbour hold their code up when they are asked.</summary>
    private IEnumerator AskNeighbour()
    {
        yield return Root.GetFrindList();
        var neighbours = UserDataRoot.Instance.UserData.friend.friendList.Where(static friend => friend.UserId < 0).ToArray();
        if (neighbours.Length == 0)
        {
            yield return Root.Notice(Words.Of(World, Texts.Frl.NobodyHoldsCode));
            yield break;
        }
        var pick = Root.Choose(Words.Of(World, Texts.Frl.WhoseCode), [.. neighbours.Select(static friend => $"{friend.PlayerName}")]);
        yield return pick;
        if (pick.Index is { } index) shownByHand = QRCodeAnalyzer.CreateAlignSearch(ResidentNumbers.CodeOf(neighbours[index].UserId), TimeFunction.NowUnixTime);
    }
}
