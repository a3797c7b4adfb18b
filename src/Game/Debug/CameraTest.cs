using Vortan.Engine.Drawing;
using Vortan.Game.Devices;
using Vortan.Game.Friends;

namespace Vortan.Game.Debug;

/// <summary>Shows whether a code is read from the camera's picture, and so how near it must be.</summary>
public sealed class CameraTest(PageFrame frame) : MenuPage(frame)
{
    public required DeviceCameraManager camera { get; init; }

    [Screen("CameraTest")]
    private static SceneObject View(UiKit ui)
    {
        var camera = DeviceCameraManager.Make(ui);
        return ui.Page(PageKind.Over, "Camera", frame => new CameraTest(frame) { camera = camera }, camera);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(camera.Watch());
    }

    /// <summary>Switches the camera off.</summary>
    public override void Dispose()
    {
        camera.webCam.StopCamera(isDestroy: true);
        base.Dispose();
    }
}

/// <summary>The picture of the first camera, and below it the code that each new picture holds.</summary>
public sealed class DeviceCameraManager : Component
{
    private const int Side = 512,
        Width = 1024;

    public required WebCamTextureExtension webCam { get; init; }
    public required CameraPermissionRequester permission { get; init; }
    public required Text m_readQRText { get; init; }

    public static DeviceCameraManager Make(UiKit ui)
    {
        var picture = ui.Node("camera", Width, Width).Add(new LiveImage());
        var words = ui.Label("", Style.Cell, width: Width, align: Align.Center);
        words.Overflow = Overflow.Fit;
        var view = ui.Column(24, picture, words);
        return view.Add(
            new DeviceCameraManager
            {
                webCam = view.Add(new WebCamTextureExtension { DisplayRawImage = picture }),
                permission = view.Add(new CameraPermissionRequester()),
                m_readQRText = words,
            }
        );
    }

    /// <summary>Reads until the page goes. Shows nothing without a camera, or without permission.</summary>
    public IEnumerator Watch()
    {
        if (World.FindService<IWebCamera>() is not { Exists: true } device)
            yield break;
        // Before others switch it on, who need smaller pictures.
        device.Start(Side, World.Clock.TargetFrameRate);
        var isAllowed = false;
        yield return permission.RequestPermission(() => isAllowed = true, static () => { }, isShowPermissionConfirm: false);
        if (!isAllowed)
            yield break;
        yield return webCam.PlayCamera();
        while (true)
        {
            if (webCam is { IsNewPicture: true, WebCamTexture: { } seen })
            {
                // The next picture comes into the same texture while this one is read.
                var copy = new Texture("code", seen.Width, seen.Height);
                seen.Pixels.CopyTo(copy.Pixels, 0);
                var reading = Task.Run(() => QRCodeManager.Read(copy));
                yield return reading;
                m_readQRText.Content = reading.Result;
            }
            yield return null;
        }
    }
}
