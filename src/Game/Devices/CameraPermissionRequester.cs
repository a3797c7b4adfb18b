namespace Vortan.Game.Devices;

/// <summary>Runs before a screen uses the camera: says why, and lets the system ask. Without any camera there is nothing to ask.</summary>
public sealed class CameraPermissionRequester : Component
{
    private const float MostSeconds = 10;

    /// <summary>Told after a first refusal.</summary>
    public TextId failedTextLocalize { get; init; } = Texts.Hom.NoCamera;

    /// <summary>Calls one of the two, and after a success leaves the camera on for <see cref="WebCamTextureExtension"/>.</summary>
    public IEnumerator RequestPermission(Action onSucceeded, Action onFailed, bool isShowPermissionConfirm)
    {
        if (World.FindService<IWebCamera>() is not { Exists: true } camera)
        {
            onSucceeded();
            yield break;
        }
        var (told, root) = (Saved.otherCash, SceneRoot.Instance);
        var isFirst = !told.IsCameraPermissionNoticed;
        if (isFirst && isShowPermissionConfirm && camera.IsAllowed != true)
            yield return root.Notice(Texts.Onl.WhyCamera);
        told.SetCameraPermissionNoticed(true);
        // After a first refusal the system is asked once more.
        for (var tries = isFirst ? 2 : 1; tries > 0; tries--)
        {
            WebCamTextureExtension.TurnOn(camera, World);
            // The question may stay without an answer.
            var until = World.Clock.Time + MostSeconds;
            while (camera.IsAllowed == null && World.Clock.Time < until)
                yield return null;
            if (camera.IsAllowed == true)
            {
                onSucceeded();
                yield break;
            }
            camera.Stop();
            if (tries > 1)
                yield return root.Notice(failedTextLocalize);
        }
        if (World.FindService<IPlatform>()?.OpenCameraSettings is { } open)
        {
            var question = root.Confirm(Texts.Onl.AllowCameraQuestion);
            yield return question;
            if (question.IsYes)
                open();
        }
        else
            yield return root.Notice(Texts.Onl.AllowCamera);
        onFailed();
    }
}
