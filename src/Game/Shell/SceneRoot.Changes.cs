namespace Vortan.Game.Shell;

/// <summary>
/// A change of screens that somebody asked for. It always ends: a change when the new screen has started, an opened
/// screen when it has closed again, and both when they were refused or cancelled.
/// </summary>
public sealed class SceneRequest : IWait
{
    private Action? onEnd;

    public bool IsDone { get; private set; }

    /// <summary>Something else was going on, or the player or a screen said no.</summary>
    public bool IsRefused { get; private set; }

    internal SceneRequest(Action? onEnd) => this.onEnd = onEnd;

    internal void End(bool isRefused = false)
    {
        if (IsDone)
            return;
        (IsDone, IsRefused) = (true, isRefused);
        var action = onEnd;
        onEnd = null;
        action?.Invoke();
    }
}

public sealed partial class SceneRoot
{
    private sealed record Opened(SceneRequest Request, Action? CloseReady);

    /// <summary>Seconds that the last picture stays for what is seen on the next page.</summary>
    private const float LongestForPeople = .7f,
        LongestForPictures = .35f;

    private readonly Dictionary<string, Opened> additiveSceneEventList = [];

    /// <summary>Screens that are to be left and may ask something first.</summary>
    private int asking;

    /// <summary>The last screen that was to lie over the others.</summary>
    private SceneRequest? piling;

    /// <summary>The last change for which everything else had to wait.</summary>
    private SceneRequest? changing;

    /// <summary>The player has touched to read on, and has not seen yet what follows.</summary>
    private bool isReadOn;

    /// <summary>Those that close or wait for it.</summary>
    private readonly HashSet<SceneBase> leaving = [];
    private SceneBase? closing;

    public bool isCloseSceneNow => closing != null;

    /// <summary>
    /// Replaces the full screen. <paramref name="onLoad"/> configures the new screen before its own loading,
    /// <paramref name="onFinish"/> runs when the player can use it. An empty tag means home.
    /// </summary>
    public SceneRequest ChangeScene(
        string sceneTag,
        Action? onLoad = null,
        Action? onFinish = null,
        SceneChangeProductionType type = SceneChangeProductionType.Fade,
        FadePattern pattern = FadePattern.Default,
        bool isSkip = false
    ) => Begin(onFinish, request => ChangeSceneWaitProc(request, sceneTag, onLoad, isAdditive: false, type, pattern, isSkip: isSkip));

    /// <summary>Ends and covers the current screen first, so that nothing of it is seen any more whatever happens next.</summary>
    public SceneRequest ChangeInstantScene(
        string sceneTag,
        Action? onLoad = null,
        Action? onFinish = null,
        SceneChangeProductionType type = SceneChangeProductionType.Fade
    )
    {
        nextSceneTag = sceneTag;
        if (type == SceneChangeProductionType.None)
            return ChangeScene(sceneTag, onLoad, onFinish, type);
        return Begin(onFinish, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            if (isChange)
                yield break;
            using (General.UIRay.ActiveScope())
            {
                if (activeScene is { } leaving)
                {
                    if (sceneTag != EmptyScene)
                    {
                        yield return ChangeSceneCheckProc(leaving, isHeld: true);
                        if (!leaving.isChangeSceneEnable)
                            yield break;
                    }
                    General.UIFade.KeepPicture();
                    yield return EndScene(leaving);
                }
                General.UIFade.KeepPicture();
            }
            yield return ChangeSceneWaitProc(
                request,
                sceneTag,
                onLoad,
                isAdditive: false,
                SceneChangeProductionType.Fade,
                FadePattern.OutOnly,
                isChecked: true,
                isSkip: true
            );
        }
    }

    /// <summary>
    /// Piles a screen over the others. The result ends when that screen has closed: <c>yield return root.OpenScene(…)</c> waits for the answer.
    /// </summary>
    public SceneRequest OpenScene(
        string sceneTag,
        Action? onLoad = null,
        Action? unloadReady = null,
        Action? closeFinish = null,
        SceneChangeProductionType type = SceneChangeProductionType.None
    )
    {
        var request = new SceneRequest(closeFinish);
        // A page may lie over itself: a fighter's page over another fighter's. A second touch opens nothing twice.
        var key = FreeKey(sceneTag);
        var isLeaving = isGoing && asking == 0 && sceneTag != CommonErrorDialog;
        if (isLeaving || sceneTag == CommonErrorDialog && isOpenErrorDialog || additiveSceneEventList.ContainsKey(key))
        {
            request.End(isRefused: true);
            return request;
        }
        if (sceneTag == CommonErrorDialog)
            isOpenErrorDialog = true;
        closing = null;
        isOpenSceneNow = true;
        additiveSceneEventList.Add(key, new(request, unloadReady));
        Begin(null, Steps);
        return request;

        IEnumerator Steps(SceneRequest opening)
        {
            if (type != SceneChangeProductionType.None)
                General.UIFade.KeepPicture();
            // By itself, so that whoever asked also hears of a screen that fails.
            yield return Run(ChangeSceneWaitProc(opening, sceneTag, onLoad, isAdditive: true, type, FadePattern.OutOnly, key: key));
            if (opening.IsDone)
                yield break;
            EndOpened(key, isRefused: true);
            // Another one may be opening meanwhile.
            isOpenSceneNow = piling is { IsDone: false } && piling != opening;
        }
    }

    /// <summary>Closes a piled screen, the top one unless told otherwise. One closes after the other, and none twice.</summary>
    public void CloseScene(
        SceneChangeProductionType type = SceneChangeProductionType.None,
        FadePattern pattern = FadePattern.Default,
        SceneBase? closeTargetScene = null
    )
    {
        var (target, isHeld) = (closeTargetScene ?? (isCloseSceneNow ? null : piledScene), false);
        if (target == null || !piledSceneList.Contains(target) || !leaving.Add(target))
            return;
        Begin(null, Steps);

        IEnumerator Steps(SceneRequest request)
        {
            try
            {
                yield return Turn();
                if (!piledSceneList.Contains(target))
                    yield break;
                yield return ChangeSceneCheckProc(target);
                if (!target.isChangeSceneEnable)
                    yield break;
                // What it asked has closed meanwhile.
                yield return Turn();
                using (General.UIRay.ActiveScope())
                {
                    // What the screen hid comes to light while it leaves.
                    if (!target.isDialog && type == SceneChangeProductionType.None && GetBackScene(target) is { } below)
                        below.SceneActive(true, true);
                    if (type != SceneChangeProductionType.None)
                        General.UIFade.KeepPicture();
                    yield return EndScene(target);
                    // Nothing of it is seen any more: who touches now means what lay below.
                    isHeld = target.sceneType != SceneType.Flow;
                    if (isHeld && type == SceneChangeProductionType.None)
                        HoldTouches(isOn: true);
                    yield return ChangeSceneProduction(
                        type,
                        pattern,
                        Leave,
                        Arrive,
                        next: null,
                        isUnseen: target.sceneType == SceneType.Flow
                    );
                }
                World.Scenes.Active = currentScene?.scene ?? World.Scenes.Active;
            }
            finally
            {
                leaving.Remove(target);
                if (closing == target)
                    closing = null;
                if (isHeld && this.Exists())
                    Run(Release());
            }
            request.End();
            EndOpened(target.key);
        }

        // Whatever follows by itself comes first, and takes the touch away.
        IEnumerator Release()
        {
            yield return null;
            yield return null;
            HoldTouches(isOn: false);
        }

        IEnumerator Turn()
        {
            while (closing != null && closing != target)
                yield return null;
            closing = target;
        }

        void Leave()
        {
            Try(target, additiveSceneEventList.GetValueOrDefault(target.key)?.CloseReady);
            Dispose(target, isForce: false, isSceneDispose: true);
            piledSceneList.Remove(target);
        }

        void Arrive()
        {
            ForgetFocus();
            if (activeScene == null || target.isDialog || currentScene is not { } next)
                return;
            SetMenuParts(next, isAdditube: true);
            next.SceneActive(true, true);
            // One that is only coming cannot bring to light what it lies over.
            if (next.isDialog)
                (piledSceneList.FindLast(static piled => !piled.isDialog) ?? activeScene).SceneActive(true, true);
            General.finalCamera.Refresh();
        }
    }

    internal SceneRequest Begin(Action? onEnd, Func<SceneRequest, IEnumerator> steps)
    {
        var request = new SceneRequest(onEnd);
        Run(Steps());
        return request;

        IEnumerator Steps()
        {
            // Also when the steps fail or are stopped, whoever asked must hear of it.
            try
            {
                yield return steps(request);
            }
            finally
            {
                request.End(isRefused: true);
            }
        }
    }

    private void EndOpened(string key, bool isRefused = false)
    {
        if (key == CommonErrorDialog)
            isOpenErrorDialog = false;
        if (additiveSceneEventList.Remove(key, out var opened))
            opened.Request.End(isRefused);
    }

    /// <summary>The tag, or another name while the screen of that tag is open already. One that has not quite come is asked for twice.</summary>
    private string FreeKey(string sceneTag)
    {
        var key = sceneTag;
        while (loadSceneList.TryGetValue(key, out var screen) && (screen == activeScene || IsPiled(screen)))
            key += "+";
        return key;

        bool IsPiled(SceneBase screen) =>
            !isCloseSceneNow && screen.sceneState == SceneBase.SceneState.Wait && piledSceneList.Contains(screen);
    }

    internal IEnumerator ChangeSceneWaitProc(
        SceneRequest request,
        string sceneTag,
        Action? onLoad,
        bool isAdditive,
        SceneChangeProductionType type,
        FadePattern pattern,
        bool isChecked = false,
        bool isSkip = false,
        string? key = null
    )
    {
        while (!isAdditive && currentScene is { isSceneBaseDoneStart: false })
            yield return null;
        sceneTag = sceneTag.Length == 0 ? "Home" : sceneTag;
        var isError = sceneTag == CommonErrorDialog;
        // News may come in the moment in which the player's own screen opens: then one follows the other, and none is lost.
        while (isAdditive && !isError && isChange && piling is { IsDone: false })
            yield return null;
        if (isChange && !isError)
            yield break;

        using var ray = General.UIRay.ActiveScope();
        try
        {
            if (!isError)
                Hold();
            if (isAdditive && !isError)
                piling = request;
            if (!isAdditive)
            {
                isReadOn = activeScene is { isReadOn: true };
                beforeSceneTag = activeScene?.sceneTag ?? beforeSceneTag;
                nextSceneTag = sceneTag;
                if (activeScene is { } leaving)
                {
                    if (!isChecked && sceneTag != EmptyScene)
                    {
                        yield return ChangeSceneCheckProc(leaving, isHeld: true);
                        if (!leaving.isChangeSceneEnable)
                            yield break;
                        // What came during the question has to arrive first.
                        while (isChange)
                            yield return null;
                        Hold();
                    }
                    if (type != SceneChangeProductionType.None)
                        General.UIFade.KeepPicture();
                    RememberPlace(leaving);
                    if (!isSkip)
                        yield return EndScene(leaving);
                }
                if (activeScene?.sceneTag == sceneTag)
                {
                    // Passes through the placeholder, so that the screen is disposed and set up anew.
                    yield return LoadScene(EmptyScene, isPool: false, null);
                    yield return Switch(
                        loadSceneList[EmptyScene],
                        null,
                        SceneChangeProductionType.None,
                        FadePattern.Default,
                        isAdditive: false
                    );
                }
            }
            key ??= sceneTag;
            // The same page may lie over the others, and no screen is in two places.
            while (!isAdditive && piledSceneList.Exists(piled => piled.key == key))
                key += "+";
            if (isAdditive && activeScene?.key == key)
                yield break;
            yield return LoadScene(sceneTag, isPool: false, null, key);
            yield return Switch(loadSceneList[key], onLoad, type, pattern, isAdditive);
            // It may have come at once, without a moment in which it was only seen.
            AwaitNewTouch();
            ray.Dispose();
        }
        finally
        {
            // Also a change that fails sets free what it held.
            if (changing == request)
                isChange = false;
            HoldTouches(isOn: false);
        }
        request.End();

        void Hold() => (isChange, changing) = (true, request);
    }

    /// <summary>Who touches a screen that has come, but is not quite ready, means what he touches.</summary>
    private void HearTouches()
    {
        AwaitNewTouch();
        HoldTouches(isOn: true);
    }

    private void AwaitNewTouch()
    {
        if (isReadOn)
            World.AwaitRest();
        isReadOn = false;
    }

    private void HoldTouches(bool isOn)
    {
        if (World.FindService<PointerInput>() is { } input)
            input.IsHeldBack = isOn;
    }

    /// <summary>Ends with the new screen started.</summary>
    private IEnumerator Switch(SceneBase next, Action? onLoad, SceneChangeProductionType type, FadePattern pattern, bool isAdditive)
    {
        // Without a cover the screens below are seen until the new one hides them.
        var isOverShown = isAdditive && !next.isDialog && type == SceneChangeProductionType.None;
        yield return ChangeSceneProduction(type, pattern, Leave, Arrive, next, isUnseen: isAdditive && next.sceneType == SceneType.Flow);
        // The bars of what is still seen stay with it.
        if (isOverShown)
            SetMenuParts(next, isAdditive);
        var isStarted = false;
        next.StartScene(() => isStarted = true);
        while (!isStarted && next.IsPassing)
        {
            if ((next.IsSeen || next.sceneState == SceneBase.SceneState.Wait) && next.sceneTag != EmptyScene)
                HearTouches();
            yield return null;
        }
        if (!isStarted && next.Exists())
        {
            if (next.sceneState == SceneBase.SceneState.Done)
                Run(TellBroken(next));
            next.ForceStart();
        }
        // Whoever has closed it already looks at what is below.
        if (isOverShown && next.sceneState == SceneBase.SceneState.Wait)
            RestBelow();
        if (isAdditive)
            isOpenSceneNow = false;

        void Leave()
        {
            if (activeScene == null)
                return;
            if (!isAdditive)
            {
                Dispose(activeScene, isForce: false, isSceneDispose: true);
                activeScene = null;
            }
            else if (!next.isDialog && !isOverShown)
                RestBelow();
        }

        void RestBelow()
        {
            activeScene?.SceneActive(false, true);
            foreach (var piled in piledSceneList.TakeWhile(p => p != next))
                piled.SceneActive(false, true);
        }

        void Arrive()
        {
            ForgetFocus();
            next.display = true;
            next.SceneActive(true, false);
            if (next.sceneType != SceneType.Dialog && next.defalutCanvas is { } canvas)
                General.SetPageLayer(
                    canvas,
                    isOverDialog: isAdditive
                        && (General.SubCast.display || piledSceneList.Exists(static s => s.sceneType == SceneType.Dialog))
                );
            if (isAdditive)
            {
                piledSceneList.Add(next);
                next.SetPiledSceneIndex(piledSceneList.Count - 1);
                if (next.sceneType != SceneType.Flow)
                    covers++;
            }
            else
            {
                activeScene = next;
                ArriveAt(next, onLoad);
            }
            World.Scenes.Active = next.scene!;
            if (!Try(next, next.SetUpScene) | !Try(next, onLoad))
                Run(TellBroken(next));
            if (!isAdditive)
                Host.ChangeBgmState(next);
            if (!next.isDialog && !isOverShown)
                SetMenuParts(next, isAdditive);
            if (type != SceneChangeProductionType.None && (!next.isSceneAnimation || !next.isDialog))
                next.ViewActive(true, isForce: true);
            // Nothing may come between the placeholder and what it makes room for.
            if (next.sceneTag != EmptyScene)
                isChange = false;
        }
    }

    /// <summary>
    /// What happens while the screen is covered, always in this order: the old screen goes, the player's data is written,
    /// the new one comes, what nobody needs is unloaded, the new one loads.
    /// </summary>
    /// <param name="isUnseen">Nothing changes before the player's eyes, so nobody waits for it.</param>
    private IEnumerator ChangeSceneProduction(
        SceneChangeProductionType type,
        FadePattern pattern,
        Action leave,
        Action arrive,
        SceneBase? next,
        bool isUnseen = false
    )
    {
        var panel = type == SceneChangeProductionType.None ? null : General.UIFade;
        if (panel != null)
        {
            panel.ReadyToFadeout();
            yield return null;
        }
        leave();
        if (!isUnseen)
        {
            yield return null;
            yield return Host.Save();
        }
        arrive();
        if (!isUnseen)
            yield return null;
        yield return UnloadSceneProc();
        if (next != null)
        {
            var isReady = false;
            Try(next, () => next.BeforeLoad(() => isReady = true));
            // A screen whose loading failed is shown as it is; the player can leave it at least.
            while (!isReady && World.Routines.IsBusy(next))
                yield return null;
            if (!isReady)
            {
                Log.Error($"{next.sceneTag} did not finish loading.");
                Run(TellBroken(next));
            }
            if (returningTo is { } place && next == activeScene)
                yield return place.Memory?.Restore(next);
            if (!isUnseen)
                yield return null;
        }
        if (panel != null)
        {
            if (pattern == FadePattern.InOnly)
                panel.ForceHide();
            // A passage has nothing to show: what was seen before it stays until something new comes.
            else if (next is not { isNight: true })
            {
                // Some are asked for in the next frame.
                yield return null;
                yield return People(next);
                panel.PlayFadeOut();
                while (panel.panelState != Widgets.UIPanel.PanelState.Wait)
                {
                    if (panel.ShowsNext)
                        HearTouches();
                    yield return null;
                }
            }
            panel.SetFadeDefaultParam();
        }
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.BeforeScene, beforeSceneTag);
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.ActiveScene, activeScene?.sceneTag ?? "none");
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.PiledScene, piledScene?.sceneTag ?? "none");
    }

    /// <summary>A page without its people and pictures would stand empty, and they would jump into it. But nobody waits long for them.</summary>
    private IEnumerator People(SceneBase? next)
    {
        var (figures, pictures) = (next?.Owner.AllInChildren<FigureView>() ?? [], next?.Owner.AllInChildren<ArtView>() ?? []);
        for (var waited = 0f; IsAwaited(waited); waited += World.Clock.UnscaledDelta)
            yield return null;

        bool IsAwaited(float waited) =>
            waited < LongestForPeople && figures.Exists(static view => view.IsAwaited)
            || waited < LongestForPictures && pictures.Exists(static view => view.IsAwaited);
    }

    /// <summary>Whatever fails on one screen, the change goes on, and the player is not left between two of them.</summary>
    private static bool Try(SceneBase screen, Action? step)
    {
        try
        {
            step?.Invoke();
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"{screen.sceneTag} failed", error);
            return false;
        }
    }

    /// <summary>The player sees half a page: he hears why, and is led back to where he came from.</summary>
    private IEnumerator TellBroken(SceneBase screen)
    {
        while (screen.Exists() && !screen.isSceneEnable)
            yield return null;
        if (screen.isDialog || currentScene != screen)
            yield break;
        yield return Over<ErrorDialog>(dialog =>
        {
            dialog.Setting(Texts.Com.PageIsIncomplete);
            dialog.SetButtonEvent(
                piledSceneList.Contains(screen) ? () => CloseScene(closeTargetScene: screen)
                : screen.sceneType == SceneType.Home ? null
                : () => Back()
            );
        });
    }

    private static IEnumerator EndScene(SceneBase? scene)
    {
        if (scene == null)
            yield break;
        var isOver = false;
        scene.EndScene(() => isOver = true);
        while (!isOver && scene.IsPassing)
            yield return null;
    }

    /// <param name="isHeld">The change already keeps all touches away, which the question needs.</param>
    private IEnumerator ChangeSceneCheckProc(SceneBase target, bool isHeld = false)
    {
        if (target.sceneType != SceneType.Flow)
            target.ViewActive(false, isRayOnly: true, isForce: true);
        yield return null;
        // The screen may open a question of its own.
        if (isHeld)
        {
            isChange = false;
            General.UIRay.Disable(false);
        }
        // An earlier "No" holds nobody back for ever.
        target.isChangeSceneEnable = true;
        asking++;
        try
        {
            // By itself: a question that fails holds nobody back either.
            yield return Run(target.ChangeSceneCheckProc());
        }
        finally
        {
            asking--;
            // The program may end while the question is open.
            if (isHeld && GeneralRoot.IsExist)
                General.UIRay.Active();
        }
        if (!target.isChangeSceneEnable)
            target.ViewActive(true, isRayOnly: true, isForce: true);
    }

    /// <summary>The arrow keys begin anew on what is seen now.</summary>
    private void ForgetFocus()
    {
        if (World.FindService<PointerInput>() is { } input)
            input.Focus = null;
    }

    /// <summary>A dialog changes nothing: the screen under it decides.</summary>
    private void SetMenuParts(SceneBase scene, bool isAdditube)
    {
        var deciding =
            !scene.isDialog || scene == activeScene
                ? scene
                : piledSceneList.TakeWhile(piled => piled != scene).LastOrDefault(static piled => !piled.isDialog) ?? activeScene;
        if (deciding is { isDialog: false })
            Host.SetMenuParts(deciding, MenuParts.Of(deciding.sceneType), isAdditube);
    }
}
