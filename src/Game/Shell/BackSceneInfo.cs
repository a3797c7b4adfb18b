namespace Vortan.Game.Shell;

/// <summary>A full screen to which a way back leads.</summary>
/// <param name="onLoad">Sets it up. Without it, the screen is as the player left it.</param>
public sealed record BackSceneInfo(string sceneTag, Action? onLoad = null)
{
    public static readonly BackSceneInfo Home = new("Home");

    public bool IsHome => sceneTag == Home.sceneTag;

    public static BackSceneInfo To<T>(Action<T>? setup = null)
        where T : SceneBase =>
        new(SceneRoot.Instance.Screens.TagOf<T>(), setup == null ? null : () => setup((T)SceneRoot.Instance.activeScene!));
}
