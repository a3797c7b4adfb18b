using Vortan.Assets.Sounds;
using Vortan.Engine.Animation;
using Vortan.Game.Devices;

namespace Vortan.Game.Friends;

/// <summary>
/// Looks for codes through the camera, and takes what the player shows in another way. Without a camera it says so.
/// <code>
/// var camera = CodeCamera.Make(ui, 760, Texts.Frl.NoCameraHint);
/// Run(camera.Watch(text => Follow(text)));       // looks on when the way has ended
/// </code>
/// </summary>
public sealed class CodeCamera : Component
{
    private const float ReadPause = .25f,
        Width = 1024;

    /// <summary>What the player has shown by hand since the last look.</summary>
    private string? shownByHand;

    public required WebCamTextureExtension webCamTextureExt { get; init; }
    public required CameraPermissionRequester cameraPermissionRequester { get; init; }
    public required Text hint { get; init; }
    public required SceneObject beam { get; init; }

    /// <summary>Plays softer than the page's other sounds.</summary>
    public required SoundPlayer sweeps { get; init; }
    public required SceneObject emptyPlace { get; init; }

    private TextId noCameraHint;

    /// <param name="noCameraHint">What the player can do without one.</param>
    public static CodeCamera Make(UiKit ui, float height, TextId noCameraHint)
    {
        var picture = ui.Node("camera", Width, height).Add(new LiveImage());
        var place = ui.Node("no camera", Width, height, UiKit.At(ui.FlyingKite(), .5f, .5f, 0, 40));
        var beam = ui.Surface(Surfaces.White(8), Width - 160, 8);
        beam.Color = Style.Color(Tint.Lime).WithAlpha(.8f);
        var sweeps = beam.Owner.Add(new SoundPlayer());
        sweeps.SetVolume(.33f);
        var way = height / 2 - 100;
        beam.Owner.Add(new Animator())
            .AddState(
                "Loop00",
                Move.Slide(new(0, -way), new(0, way), 1.8f, Eases.InOutSine)
                    .Then(Move.Slide(new(0, way), new(0, -way), 1.8f, Eases.InOutSine))
                    .Repeat()
            );
        var hint = ui.Label("", Style.OnPicture with { Size = 34 }, width: Width - 120, align: Align.Center);
        hint.Overflow = Overflow.Wrap;
        var view = ui.Surface(
            Surfaces.Glass(44, .85f),
            Width,
            height,
            picture,
            place,
            UiKit.At(beam, .5f, .5f),
            UiKit.At(hint, .5f, 0, 0, 70)
        );
        view.Owner.Add(new RectMask());
        return view.Owner.Add(
            new CodeCamera
            {
                webCamTextureExt = view.Owner.Add(new WebCamTextureExtension { DisplayRawImage = picture }),
                hint = hint,
                beam = beam.Owner,
                sweeps = sweeps,
                cameraPermissionRequester = view.Owner.Add(new CameraPermissionRequester()),
                emptyPlace = place,
                noCameraHint = noCameraHint,
            }
        );
    }

    /// <summary>The page must not promise a camera while it comes.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        Show(webCamTextureExt.DeviceExists);
    }

    private void Show(bool mayLook)
    {
        beam.Active = mayLook;
        emptyPlace.Active = !mayLook;
        hint.Content = Words.Of(World, mayLook ? Texts.Frl.ScanHint : noCameraHint);
    }

    /// <summary>Typed, pasted and opened codes count as seen. A friend's message ends with the code.</summary>
    public void Show(string text) => shownByHand = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).LastOrDefault("");

    public void Stop() => webCamTextureExt.StopCamera(isDestroy: true);

    /// <summary>Looks until the screen stops it.</summary>
    /// <param name="follow">What a code leads to; the camera pauses during it.</param>
    /// <param name="onRefused">The player doesn't allow the camera. Without it, codes can still be shown by hand.</param>
    /// <param name="ignores">Codes that are not for this screen.</param>
    /// <param name="isHeard">Each sweep of the beam has a sound. A camera that looks all day is silent.</param>
    public IEnumerator Watch(
        Func<string, IEnumerator> follow,
        Action? onRefused = null,
        Func<string, bool>? ignores = null,
        bool isHeard = false
    )
    {
        var mayLook = false;
        if (webCamTextureExt.DeviceExists)
            yield return cameraPermissionRequester.RequestPermission(() => mayLook = true, () => { }, isShowPermissionConfirm: true);
        if (webCamTextureExt.DeviceExists && !mayLook && onRefused != null)
        {
            onRefused();
            yield break;
        }
        Show(mayLook);
        var page = Owner.GetInParents<SceneBase>()!;
        while (true)
        {
            // A code that leads to another screen is still in view while this one leaves.
            while (!page.isSceneEnable)
                yield return null;
            Routine? sweeping = null;
            if (mayLook)
            {
                World.Play(SystemCue.sys_QR_searching);
                beam.Get<Animator>()!.Play("Loop00");
                if (isHeard)
                    sweeping = Run(Sweep(page));
                yield return webCamTextureExt.PlayCamera();
            }
            string? text = null;
            while ((text = shownByHand) == null)
            {
                var hasLooked = webCamTextureExt.IsNewPicture;
                if (
                    hasLooked
                    && QRCodeManager.Read(webCamTextureExt.WebCamTexture) is var seen and not QRCodeManager.NoCode
                    && ignores?.Invoke(seen) != true
                )
                {
                    text = seen;
                    break;
                }
                yield return hasLooked ? Wait.Seconds(ReadPause) : null;
            }
            shownByHand = null;
            sweeping?.Stop();
            sweeps.StopSoundAll();
            webCamTextureExt.StopCamera(isDestroy: false);
            // What was read while the player left is dropped.
            if (page.isSceneEnable)
                yield return follow(text);
        }
    }

    private IEnumerator Sweep(SceneBase page)
    {
        var animator = beam.Get<Animator>()!;
        for (var turn = 1; ; turn++)
        {
            while (animator.NormalizedTime() < turn)
                yield return null;
            // Not below a dialog.
            if (page.isSceneEnable && SceneRoot.Instance.currentScene == page)
                sweeps.PlaySystemSound((int)SystemCue.sys_QR_searching);
        }
    }
}
