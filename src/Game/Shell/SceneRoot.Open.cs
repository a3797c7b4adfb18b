namespace Vortan.Game.Shell;

/// <summary>Opening screens by their type, and the way back through them.</summary>
public sealed partial class SceneRoot
{
    private readonly WayBack wayBack = new();

    /// <summary>Lays the page again over the full screen from which the player is leaving.</summary>
    private Action? reopenLater;

    /// <summary>What lies over the screen closes because the player goes elsewhere, so nothing else may open.</summary>
    private bool isGoing;

    /// <summary>
    /// Opens a screen as it is meant: dialogs and pages lie over the present one, and the result ends when they have
    /// closed; a full screen replaces it, with everything that lies over it. <c>root.Open&lt;StoryList&gt;(s => s.Setting(stage));</c>
    /// </summary>
    public SceneRequest Open<T>(Action<T>? setup = null)
        where T : SceneBase
    {
        return LiesOver(typeof(T)) ? Over(setup) : Go(Screens.TagOf<T>(), () => setup?.Invoke((T)activeScene!));
    }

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
        return Begin(null, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            while (isOpenSceneNow)
                yield return null;
            SceneRequest change;
            isGoing = true;
            var reopen = Piled.OfType<IReturnPage>().LastOrDefault()?.Reopen;
            try
            {
                while (piledScene is { } top)
                {
                    CloseScene(closeTargetScene: top);
                    while (closing.Contains(top))
                        yield return null;
                    // The player wants to stay.
                    if (Piled.Contains(top))
                        yield break;
                }
                reopenLater = reopen;
                change = ChangeScene(sceneTag, onLoad, type: type);
            }
            finally
            {
                isGoing = false;
            }
            try
            {
                yield return change;
            }
            finally
            {
                reopenLater = null;
            }
            request.End();
        }
    }

    /// <summary>
    /// Returns to the full screen from which the player came, set up as it was. Home lies behind the first one.
    /// </summary>
    public SceneRequest Back()
    {
        if (wayBack.Last is not { } place)
            return ChangeScene("Home");
        wayBack.Returning = place;
        return ChangeScene(
            place.SceneTag,
            place.OnLoad,
            () =>
            {
                wayBack.Returning = null;
                if (activeScene?.sceneTag == place.SceneTag)
                    place.Reopen?.Invoke();
            }
        );
    }

    /// <summary>What the player has chosen on a full screen since it opened, for the way back to it.</summary>
    public void RememberSetup<T>(T screen, Action<T> setup)
        where T : SceneBase
    {
        if (activeScene == screen)
            wayBack.Setup = () => setup((T)activeScene!);
    }

    /// <summary>The main places begin a new way.</summary>
    public void BeginNewWay() => wayBack.Begin();

    public bool IsReturning => wayBack.Returning != null;

    /// <summary>The full screen to which <see cref="Back"/> would lead; nothing for home.</summary>
    public string? PlaceBefore => wayBack.Last?.SceneTag;

    /// <summary>Dialogs and pages leave the screen below as it is.</summary>
    public bool LiesOver(string sceneTag) => Screens.TypeOf(sceneTag) is { } screen && LiesOver(screen);

    private static bool LiesOver(Type screen) => screen.IsAssignableTo(typeof(DialogBase)) || screen.IsAssignableTo(typeof(IPiled));
}

/// <summary>A screen that usually lies over another one without being a dialog.</summary>
public interface IPiled;

/// <summary>A screen that leads on by itself. Leaving it another way would skip what follows.</summary>
public interface IGoesOn;

/// <summary>A page that celebrates what has just happened. On a way back it would do so again, and give nothing.</summary>
public interface IToldOnce;

/// <summary>A page that opens again on the way back, also where it lay over another screen.</summary>
public interface IReturnPage
{
    /// <summary>Opens the page again as it is now.</summary>
    Action Reopen { get; }
}
