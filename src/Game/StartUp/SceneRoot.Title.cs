using Vortan.Game.StartUp;

namespace Vortan.Game.Shell;

/// <summary>The way back to the title.</summary>
public sealed partial class SceneRoot
{
    /// <summary>There is no title yet to which the player could go back.</summary>
    public bool IsStartingUp => activeScene is LocalizeLoad;

    /// <summary>Throws away what the menus built up and runs the start-up again, which then leads to the given screen.</summary>
    public SceneRequest ForceTitleBack(Action? onFinish = null, bool isCacheClear = false, string nextSceneTag = "Title")
    {
        Cancel();
        isSceneFriendRequest = false;
        return Begin(onFinish, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            yield return Empty(_ => true);
            using (General.UIRay.ActiveScope())
                yield return Host.ResetForTitle(nextSceneTag, isCacheClear);
            yield return ChangeSceneWaitProc(
                request,
                "LocalizeLoad",
                () => ((LocalizeLoad)activeScene!).Setting(nextSceneTag, isCacheClear),
                isAdditive: false,
                SceneChangeProductionType.Fade,
                FadePattern.OutOnly
            );
        }
    }
}
