/*
 * Compares the window's background state with that of the last update, and on a return sends a
 * version request if the server connection is gone and the current screen allows it.
 */
namespace Vortan.Game.StartUp;

/// <summary>Connects again when the player comes back to the window and the line was lost meanwhile.</summary>
public sealed class Reconnection : Component
{
    private bool wasInBackground;

    protected override void OnUpdate()
    {
        // Must be worked out before the next line overwrites the old state; it is true for one
        // update per return.
        var isBack = wasInBackground && !World.IsInBackground;
        wasInBackground = World.IsInBackground;
        if (isBack && IsWanted && !Server.isServerConnected)
            Run(Steps());

        static IEnumerator Steps()
        {
            yield return Server.GetVersion();
        }
    }

    private static bool IsWanted =>
        SceneRoot.IsExist
        && SceneRoot.Instance is { isUseWebView: false, isOpenErrorDialog: false } root
        && root.activeScene is { isCheckReturnTitle: true, isTaught: false, sceneState: SceneBase.SceneState.Wait } scene
        && scene.sceneType is SceneType.Home or SceneType.Menu
        && GeneralRoot.Instance is { UILoading.isRferring: false, uiTutorial.isShow: false };
}
