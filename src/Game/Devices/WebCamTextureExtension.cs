using Vortan.Engine.Drawing;
using Vortan.Engine.Input;

namespace Vortan.Game.Devices;

/// <summary>Shows what the camera sees, and holds the picture still on demand.</summary>
public sealed class WebCamTextureExtension : Component
{
    private const int LeastSide = 256;
    private const float ShareOfScreen = .2f,
        MostSeconds = 10;

    private Texture? picture;

    public required LiveImage DisplayRawImage { get; init; }

    /// <summary>The newest picture, or the one that is held.</summary>
    public Texture? WebCamTexture => picture;
    public bool DeviceExists => Device is { Exists: true };
    public bool IsPlayingCamera { get; private set; }

    /// <summary>The picture is another one than in the frame before: worth looking for a code.</summary>
    public bool IsNewPicture { get; private set; }

    private IWebCamera? Device => World.FindService<IWebCamera>();

    /// <summary>Large enough to read a code, small enough to do so several times a second.</summary>
    internal static void TurnOn(IWebCamera camera, World world) =>
        camera.Start(Math.Max(LeastSide, (int)(InputQueue.Of(world).ScreenSize.X * ShareOfScreen)), world.Clock.TargetFrameRate);

    /// <summary>Ends when the first picture is there, or none is to be had.</summary>
    public IEnumerator PlayCamera()
    {
        if (Device is not { Exists: true } camera)
            yield break;
        TurnOn(camera, World);
        IsPlayingCamera = true;
        var until = World.Clock.Time + MostSeconds;
        while (!IsNewPicture && camera.IsAllowed != false && World.Clock.Time < until)
            yield return null;
    }

    /// <param name="isDestroy">False keeps the picture and the camera for the next <see cref="PlayCamera"/>.</param>
    public void StopCamera(bool isDestroy)
    {
        IsPlayingCamera = IsNewPicture = false;
        if (!isDestroy)
            return;
        Device?.Stop();
        DisplayRawImage.Source = picture = null;
    }

    protected override void OnUpdate()
    {
        IsNewPicture = IsPlayingCamera && Device?.TakeFrame(ref picture) == true;
        if (IsNewPicture)
            DisplayRawImage.Source = picture;
    }

    protected override void OnDestroy() => StopCamera(isDestroy: true);
}
