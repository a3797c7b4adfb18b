namespace Vortan.Game.Shell;

/// <summary>Opening screens by their type, and the way back through them.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Longer ways are forgotten at their beginning; home is always there.</summary>
    private const int LongestWay = 16;

    /// <summary>A full screen that the player left, with all that builds it again as he left it.</summary>
    /// <param name="Reopen">Lays the page over it again from which the player left.</param>
    private sealed record Place(string SceneTag, Action? OnLoad, ScreenMemory? Memory, Action? Reopen);

    private readonly List<Place> wayBack = [];
    private Action? activeOnLoad,
        reopenLater;
    private Place? returningTo;
    private bool isNewWay;

    /// <summary>What lies over the screen closes because the player goes elsewhere. Whoever waited for it must not open the next thing.</summary>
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
    public SceneRequest Go(string sceneTag, Action? onLoad = null)
    {
        if (piledSceneList.Count == 0)
            return ChangeScene(sceneTag, onLoad);
        return Begin(null, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            while (isOpenSceneNow)
                yield return null;
            SceneRequest change;
            isGoing = true;
            var reopen = piledSceneList.OfType<IReturnPage>().LastOrDefault()?.Reopen;
            try
            {
                while (piledScene is { } top)
                {
                    CloseScene(closeTargetScene: top);
                    while (leaving.Contains(top))
                        yield return null;
                    // The player wants to stay.
                    if (piledSceneList.Contains(top))
                        yield break;
                }
                reopenLater = reopen;
                change = ChangeScene(sceneTag, onLoad);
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
    /// Returns to the full screen from which the player came, set up as it was, with the same tab and the same place in
    /// its lists. Home lies behind the first one.
    /// </summary>
    public SceneRequest Back()
    {
        if (wayBack is not [.., var place])
            return ChangeScene("Home");
        returningTo = place;
        return ChangeScene(
            place.SceneTag,
            place.OnLoad,
            () =>
            {
                returningTo = null;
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
            activeOnLoad = () => setup((T)activeScene!);
    }

    /// <summary>The way back from the next page leads there, also for somebody who has come here by another way.</summary>
    public void LeadBackTo(string sceneTag, Action onLoad)
    {
        if (PlaceBefore != sceneTag)
            wayBack.Add(new(sceneTag, onLoad, null, null));
    }

    /// <summary>Whoever goes to one of the main places begins a new way there.</summary>
    public void BeginNewWay() => isNewWay = true;

    public bool IsReturning => returningTo != null;

    /// <summary>The full screen to which <see cref="Back"/> would lead; nothing for home.</summary>
    public string? PlaceBefore => wayBack is [.., var place] ? place.SceneTag : null;

    /// <summary>Dialogs and pages leave the screen below as it is.</summary>
    public bool LiesOver(string sceneTag) => Screens.TypeOf(sceneTag) is { } screen && LiesOver(screen);

    private static bool LiesOver(Type screen) => screen.IsAssignableTo(typeof(DialogBase)) || screen.IsAssignableTo(typeof(IPiled));

    /// <summary>Keeps a place that is being left. Battles, their results and loading screens are no places to return to.</summary>
    private void RememberPlace(SceneBase leaving)
    {
        if (
            leaving is not IToldOnce
            && leaving.sceneType is SceneType.Menu or SceneType.Info or SceneType.Header or SceneType.MenuOnly or SceneType.BackButtonOnly
        )
            wayBack.Add(new(leaving.sceneTag, activeOnLoad, ScreenMemory.Of(leaving), reopenLater));
        if (wayBack.Count > LongestWay)
            wayBack.RemoveAt(0);
    }

    /// <summary>A place that is reached again ends the round trip, so that the way back never leads in circles.</summary>
    private void ArriveAt(SceneBase next, Action? onLoad)
    {
        activeOnLoad = onLoad;
        if (next.sceneTag == EmptyScene)
            return;
        if (next.sceneType == SceneType.Home || isNewWay)
            wayBack.Clear();
        isNewWay = false;
        var known = wayBack.FindLastIndex(place => Screens.Tag(place.SceneTag) == Screens.Tag(next.sceneTag));
        if (known >= 0)
            wayBack.RemoveRange(known, wayBack.Count - known);
    }
}

/// <summary>A screen that usually lies over another one without being a dialog.</summary>
public interface IPiled;

/// <summary>A screen with which something goes on: whoever left it by a side door would miss that.</summary>
public interface IGoesOn;

/// <summary>A page that celebrates what has just happened. On a way back it would do so again, and give nothing.</summary>
public interface IToldOnce;

/// <summary>A page from which the player is led elsewhere and to which he returns, also where it lay over another screen.</summary>
public interface IReturnPage
{
    /// <summary>Opens the page again as it is now.</summary>
    Action Reopen { get; }
}
