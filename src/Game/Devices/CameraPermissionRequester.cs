namespace Vortan.Game.Devices;

/// <summary>Runs before a screen uses the camera: says why, and lets the system ask. Without any camera there is nothing to ask.</summary>
public sealed class CameraPermissionRequester : Component
{
    private const float MostSeconds = 10;

    /// <summary>Calls one of the two, and after a success leaves the camera on for <see cref="WebCamTextureExtension"/>.</summary>
    public IEnumerator RequestPermission(Action onSucceeded, Action onFailed, bool isShowPermissionConfirm)
    {
        var told = UserDataRoot.Instance.localSaveData.otherCash;
        if (!told.IsCameraPermissionNoticed)
        {
            if (isShowPermissionConfirm)
                yield return SceneRoot.Instance.Notice(Words.Of(World, Texts.Onl.WhyCamera));
            told.SetCameraPermissionNoticed(true);
        }
        if (World.FindService<IWebCamera>() is { Exists: true } camera)
        {
            WebCamTextureExtension.TurnOn(camera, World);
            // Don't wait for ever for an answer to the system's question.
            var until = World.Clock.UnscaledTime + MostSeconds;
            while (camera.IsAllowed == null && World.Clock.UnscaledTime < until)
                yield return null;
            if (camera.IsAllowed != true)
            {
                yield return SceneRoot.Instance.Notice(Words.Of(World, Texts.Hom.NoCamera));
                onFailed();
                yield break;
            }
        }
        onSucceeded();
    }
}
