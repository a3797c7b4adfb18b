using System.Text.RegularExpressions;
using Vortan.Api;

namespace Vortan.Game.Shell;

/// <summary>Ways out of everything at once, when a server's answer or a mistake leaves the player nowhere.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Where the player goes when a part of the game turns out to be closed, by the servers' number for it. Holds until the next closed place.</summary>
    internal Dictionary<int, string> ReturnPages { get; } = [];

    /// <summary>A part of the game is closed: the player reads the servers' own words for it, and is led out.</summary>
    public void OpenSceneMaintenanceError(int errorCode)
    {
        // Several answers may say so at once. The player reads it in peace.
        if (isLeadingOut)
            return;
        // The closed page itself clears this.
        var page = ReturnPages.GetValueOrDefault(errorCode, "");
        if (activeScene is { sceneState: SceneBase.SceneState.Wait } closed)
            closed.ForceStop();
        Run(Steps());

        IEnumerator Steps()
        {
            using (new Turn(this, TurnKind.LeadOut))
            {
                var text = "";
                yield return Server.GetCustomMessage(
                    new GetCustomMessageRequest(0, errorCode),
                    answer => text = GetCustomeMessage(answer.Message.ToString()),
                    static _ => false
                );
                // What was known of the closed part is out of date when it opens again.
                Player.ClearAllApiRequest();
                Player.Cargo.Forget();
                Player.Story.RemoveStoryInfo(Rules.Master.StoryType.Main);
                Player.Story.RemoveStoryInfo(Rules.Master.StoryType.Event);
                yield return this.Ask<CommonErrorDialog>(dialog =>
                    dialog.SetupNotice(text != "" ? text : Words.Of(World, Texts.Com.ClosedForNow))
                );
            }
            ReturnPages.Clear();
            if (page != "")
                ForceBack(page);
            else if (Player.Tutorial.isEndFirstTutorial)
                ForceHomeBack();
            else
                ForceTitleBack();
        }
    }

    /// <summary>The player is on a menu with nothing open: going back to the title loses nothing.</summary>
    public bool CanLeaveForTitle =>
        !isChange && piledScene == null && !isOpenSceneNow && activeScene is { isSceneEnable: true } scene && IsMenu(scene);

    /// <summary>Menus may be interrupted: by a new day, new data, or a new version of the game.</summary>
    public static bool IsMenu(SceneBase scene) =>
        scene.isCheckReturnTitle
        && (scene.isForceCommonCheck || scene.sceneType is SceneType.Menu or SceneType.Home or SceneType.MenuOnly)
        && UserDataRoot.IsExist
        && Player.Tutorial.isEndFirstTutorial;

    /// <summary>Unloads all screens and runs the start-up again, which then leads to the given screen.</summary>
    public SceneRequest ForceTitleBack(Action? onFinish = null, bool isCacheClear = false, string nextSceneTag = "Title")
    {
        Cancel();
        // Another player may come.
        states.Clear();
        return Begin(onFinish, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            yield return Empty(_ => true);
            using (General.UIRay.ActiveScope())
                yield return Host.ResetForTitle(nextSceneTag, isCacheClear);
            yield return Change(
                request,
                "LocalizeLoad",
                () => ((IStartUp)activeScene!).Setting(nextSceneTag, isCacheClear),
                SceneChangeProductionType.Fade
            );
        }
    }

    public SceneRequest ForceHomeBack() => ForceBack("Home");

    public void AllPieldSceneStopCoroutine()
    {
        foreach (var piled in Piled)
            piled.StopAll();
    }

    /// <summary>Goes to a screen from whatever is under way, and unloads all others.</summary>
    internal SceneRequest ForceBack(string sceneTag, Action? onFinish = null)
    {
        Cancel();
        return Begin(onFinish, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            yield return Empty(tag => Screens.Marks(tag) is not { Pool: true } && !initialPoolSceneTags.Contains(tag));
            yield return Change(request, sceneTag, null, SceneChangeProductionType.Fade);
        }
    }

    /// <summary>Ends everything that is under way, with all its holds. Requests end as refused.</summary>
    internal void Cancel()
    {
        StopAll();
        activeScene?.ForceStop();
        AllPieldSceneStopCoroutine();
        foreach (var key in opened.Keys.ToArray())
            EndOpened(key, isRefused: true);
        General.UILoading.Disable(isForce: true);
        General.UIRay.Disable(isForce: true);
        General.SubCast.Disable(isForce: true);
        General.uiTutorial.Hide();
        General.finalCamera.ClearMenuRender();
        General.UIFade.ForceHide();
        General.UIFade.SetFadeDefaultParam();
        Host.Cancel();
    }

    /// <summary>
    /// Leaves the covered placeholder as the only screen. Screens for which the condition does not hold stay in their pool.
    /// </summary>
    internal IEnumerator Empty(Func<string, bool> condition)
    {
        using var turn = new Turn(this, TurnKind.Change);
        yield return turn.Take();
        // Everything has ended, but its last picture still fades to black.
        General.UIFade.KeepPicture();
        General.UIFade.PlayFadeIn();
        // A story scene that still runs may open the cover again.
        while (General.UIFade.panelState == UIPanel.PanelState.In)
            yield return null;
        General.UIFade.ReadyToFadeout();
        yield return null;
        // An error dialog may have opened since everything was cancelled. It stays: a request waits for its answer.
        foreach (var piled in Piled.Where(piled => !opened.ContainsKey(piled.key)).ToArray())
        {
            Dispose(piled, isForce: false, isSceneDispose: true);
            stack.Remove(piled);
        }
        Dispose(activeScene, isForce: false, isSceneDispose: true);
        stack.Full = null;
        yield return LoadScene(EmptyScene, isPool: false, null);
        stack.Full = loadSceneList[EmptyScene];
        Arrive(activeScene!, null);
        DisposeWhere(tag => condition(tag) && !opened.ContainsKey(tag));
        yield return UnloadSceneProc();
    }

    /// <summary>Replaces marks such as &lt;conv-date="2026/01/12 15:00:00"&gt;, written in Japan time, by the player's local time.</summary>
    public static string GetCustomeMessage(string text) =>
        DateMarks()
            .Replace(
                text,
                static mark =>
                {
                    var value = mark.Groups["value"].Value;
                    if (!DateTime.TryParse(value, System.Globalization.CultureInfo.InvariantCulture, out _))
                        return value;
                    return mark.Groups["kind"].Value switch
                    {
                        "date" => TimeFunction.GetDateString(value, isJSTString: true),
                        "datetime" => TimeFunction.GetString(value, isJSTString: true),
                        _ => TimeFunction.GetTimeString(value, isJSTString: true),
                    };
                }
            );

    [GeneratedRegex("""<conv-(?<kind>datetime|date|time)="?(?<value>[^">]*)"?>""")]
    private static partial Regex DateMarks();
}

/// <summary>The screen that loads tables and the player's data before the title.</summary>
public interface IStartUp
{
    /// <param name="isCacheClear">Downloads everything from the servers again.</param>
    /// <param name="nextSceneEvent">Configures the next screen.</param>
    void Setting(string nextSceneTag, bool isCacheClear, Action? nextSceneEvent = null);
}
