namespace Vortan.Game.Shell;

/// <summary>Opening screens by their type, and the way back.</summary>
public sealed partial class SceneRoot
{
    /// <summary>
    /// Opens a screen as it is meant: dialogs and pages lie over the present one, and the result ends when they have
    /// closed; a full screen replaces it, with everything that lies over it. <c>root.Open&lt;StoryList&gt;(s => s.Setting(stage));</c>
    /// </summary>
    public SceneRequest Open<T>(Action<T>? setup = null)
        where T : SceneBase => LiesOver(typeof(T)) ? Over(setup) : Go(BackSceneInfo.To(setup));

    /// <summary>Lays any screen over the present one, also one that is a full screen elsewhere.</summary>
    /// <param name="onClose">Hears what the player did there, while the screen still stands.</param>
    /// <param name="onFinish">Called at the end, also when the screen never came.</param>
    public SceneRequest Over<T>(
        Action<T>? setup = null,
        Action<T>? onClose = null,
        Action? onFinish = null,
        SceneChangeProductionType type = SceneChangeProductionType.None
    )
        where T : SceneBase
    {
        T? screen = null;
        return OpenScene(Screens.TagOf<T>(), Load, Leave, onFinish, type);

        void Load()
        {
            screen = (T)piledScene!;
            setup?.Invoke(screen);
        }

        void Leave()
        {
            if (screen != null)
                onClose?.Invoke(screen);
        }
    }

    /// <summary>Goes to a full screen, also from dialogs and pages, which close.</summary>
    public SceneRequest Go(string sceneTag, Action? onLoad = null, SceneChangeProductionType type = SceneChangeProductionType.Fade)
    {
        if (piledScene == null)
            return ChangeScene(sceneTag, onLoad, type: type);
        var going = new SceneRequest(null);
        if (isLeadingOut)
        {
            going.End(isRefused: true);
            return going;
        }
        return Begin(null, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            while (isOpenSceneNow)
                yield return null;
            SceneRequest change;
            using (new Turn(this, TurnKind.Go))
            {
                while (piledScene is { } top)
                {
                    CloseScene(closeTargetScene: top);
                    while (IsClosing(top))
                        yield return null;
                    // The player wants to stay.
                    if (Piled.Contains(top))
                    {
                        Stay();
                        yield break;
                    }
                }
                change = ChangeScene(sceneTag, onLoad, type: type);
            }
            yield return change;
            if (change.IsRefused)
                Stay();
            request.End();
        }

        // The picture of what has closed gives way to the page that was not left. A change under way does that itself.
        void Stay()
        {
            if (!turns.Exists(static turn => turn.Kind == TurnKind.Change))
                General.UIFade.PlayFadeOut();
        }
    }

    /// <summary>Closes what lies over a page. Errors of the servers stay until the player has read them.</summary>
    public IEnumerator CloseOver(SceneBase page)
    {
        while (piledScene is { } top && top != page)
        {
            if (top is not Shell.CommonErrorDialog)
                CloseScene(closeTargetScene: top);
            yield return null;
        }
    }

    /// <summary>Goes home, also from dialogs and pages, which close.</summary>
    public SceneRequest GoHome(SceneChangeProductionType type = SceneChangeProductionType.Fade) => Go("Home", type: type);

    /// <summary>Goes to a full screen that was named beforehand.</summary>
    public SceneRequest Go(BackSceneInfo place, SceneChangeProductionType type = SceneChangeProductionType.Fade) =>
        Go(place.sceneTag, place.onLoad, type);

    /// <summary>Goes to the screen that lies behind the present full one.</summary>
    public SceneRequest Back() => Back(activeScene?.PlaceBehind ?? BackSceneInfo.Home);

    /// <summary>Returns to a page. If the way back has led there, it is as the player left it.</summary>
    public SceneRequest Back(BackSceneInfo place) =>
        Begin(null, request => Change(request, place.sceneTag, place.onLoad, SceneChangeProductionType.Fade, isReturning: true));

    /// <summary>The last change of full screens went back.</summary>
    public bool IsReturning { get; private set; }

    /// <summary>The screen before the present one, if the player can return to it.</summary>
    internal BackSceneInfo? Opener =>
        loadSceneList.GetValueOrDefault(beforeSceneTag)
            is { sceneType: SceneType.Menu or SceneType.Info or SceneType.Header or SceneType.BackButtonOnly }
                and not IGoesOn
            ? new(beforeSceneTag)
            : null;

    /// <summary>
    /// Pages that the player has left stay loaded, as they were, while the way back leads to them. All others are unloaded.
    /// </summary>
    /// <param name="earlier">Where the way back led when the player was on this page before.</param>
    private void KeepWayBack(SceneBase page, BackSceneInfo? earlier)
    {
        var way = WayBack(page);
        // A page that is reached again ends the round trip.
        if (way.Contains(page))
        {
            page.backSceneInfo = earlier;
            way = WayBack(page);
        }
        foreach (var left in loadSceneList.Values.ToArray())
            if (left != page && !way.Contains(left) && !Piled.Contains(left) && !opened.ContainsKey(left.key))
            {
                left.backSceneInfo = null;
                Dispose(left, isForce: false, isSceneDispose: false);
            }
    }

    private HashSet<SceneBase> WayBack(SceneBase page)
    {
        HashSet<SceneBase> way = [];
        while (
            page.sceneType != SceneType.Home && loadSceneList.GetValueOrDefault(page.PlaceBehind.sceneTag) is { } behind && way.Add(behind)
        )
            page = behind;
        return way;
    }

    /// <summary>Dialogs and pages leave the screen below as it is.</summary>
    public bool LiesOver(string sceneTag) => Screens.TypeOf(sceneTag) is { } screen && LiesOver(screen);

    private static bool LiesOver(Type screen) => screen.IsAssignableTo(typeof(DialogBase)) || screen.IsAssignableTo(typeof(IPiled));
}

/// <summary>A screen that usually lies over another one without being a dialog.</summary>
public interface IPiled;

/// <summary>A screen that leads on by itself. Leaving it another way would skip what follows.</summary>
public interface IGoesOn;
