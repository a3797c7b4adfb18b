namespace Vortan.Game.Shell;

/// <summary>
/// A change of screens that was asked for. It always ends: a change when the new screen has started, an opened screen when it has closed
/// again, and both when they were refused or cancelled.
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

// Screens change one after the other: each change waits for its turn, and ends it when the new screen has arrived.
public sealed partial class SceneRoot
{
    private enum TurnKind
    {
        Change,
        Open,
        Close,

        /// <summary>The player goes elsewhere, so what lies over the page closes.</summary>
        Go,

        /// <summary>The player reads why a part of the game is closed, and is led out.</summary>
        LeadOut,
    }

    private enum TurnStep
    {
        /// <summary>Others may go first: a screen has to start before it can close.</summary>
        Begun,

        /// <summary>The screen asks something before it is left, and may open a dialog for that.</summary>
        Asking,

        /// <summary>In the queue, where only the first one goes on.</summary>
        Queued,

        /// <summary>The new screen is there, and loads. The next change may come.</summary>
        Arrived,
    }

    /// <summary>Something that changes the screens, from the request to its end.</summary>
    private sealed class Turn : IDisposable
    {
        private readonly SceneRoot root;
        private IDisposable? ray;

        /// <param name="target">The screen that closes.</param>
        /// <param name="isError">An error's dialog doesn't wait for its turn: the change under way may wait for its answer.</param>
        public Turn(SceneRoot root, TurnKind kind, SceneBase? target = null, bool isError = false)
        {
            (this.root, Kind, Target, IsError) = (root, kind, target, isError);
            root.turns.Add(this);
        }

        public TurnKind Kind { get; }
        public SceneBase? Target { get; }
        public bool IsError { get; }
        public TurnStep Step { get; private set; }
        public bool IsQueued => Step == TurnStep.Queued;

        /// <summary>Waits for the changes before this one. Nothing can be touched from now on.</summary>
        public IEnumerator Take()
        {
            ray = root.General.UIRay.ActiveScope();
            Step = TurnStep.Queued;
            root.turns.Remove(this);
            root.turns.Add(this);
            while (!IsError && root.turns.Find(static turn => turn.IsQueued) != this)
                yield return null;
        }

        /// <summary>Lets others go first, and the player touch what they show.</summary>
        public void Ask()
        {
            Step = TurnStep.Asking;
            ray?.Dispose();
        }

        public void Arrive() => Step = TurnStep.Arrived;

        public void Dispose()
        {
            root.turns.Remove(this);
            ray?.Dispose();
        }
    }

    /// <param name="OnClose">Called while the screen still stands.</param>
    private sealed record Opened(SceneRequest Request, Action? OnClose);

    /// <summary>All that is under way.</summary>
    private readonly List<Turn> turns = [];

    /// <summary>Piled screens by their keys, from the request until they have closed.</summary>
    private readonly Dictionary<string, Opened> opened = [];

    /// <summary>A screen is about to come.</summary>
    public bool isChange => turns.Exists(static turn => turn is { IsQueued: true, IsError: false, Kind: TurnKind.Change or TurnKind.Open });

    /// <summary>A piled screen has not started yet.</summary>
    public bool isOpenSceneNow => turns.Exists(static turn => turn.Kind == TurnKind.Open);

    /// <summary>A piled screen goes. Where it asks something before, the question is the present screen.</summary>
    public bool isCloseSceneNow =>
        turns.Exists(static turn => turn is { IsQueued: true, IsError: false, Kind: TurnKind.Close })
        || piledScene is { } top && IsClosing(top);

    /// <summary>The present page is being left, so nothing may open over it, except a question that it asks itself.</summary>
    internal bool isLeaving => turns.Exists(static turn => turn is { IsQueued: true, Kind: TurnKind.Change }) || isClosingAll;

    /// <summary>Everything over the page closes, to go elsewhere. False while one of these screens asks something.</summary>
    internal bool isClosingAll =>
        turns.Exists(static turn => turn.Kind == TurnKind.Go) && !turns.Exists(static turn => turn.Step == TurnStep.Asking);

    private bool isLeadingOut => turns.Exists(static turn => turn.Kind == TurnKind.LeadOut);

    private bool IsClosing(SceneBase screen) => turns.Exists(turn => turn.Kind == TurnKind.Close && turn.Target == screen);

    /// <summary>Whether one of these screens is seen, or covered by others.</summary>
    public bool IsAnyOpen(IReadOnlySet<string> tags) =>
        Piled.Append(activeScene).Any(screen => screen != null && tags.Contains(screen.sceneTag));

    public bool isOpenErrorDialog => opened.ContainsKey(CommonErrorDialog);

    /// <summary>
    /// Replaces the full screen. <paramref name="onLoad"/> configures the new screen before its own loading,
    /// <paramref name="onFinish"/> runs when the player can use it. An empty tag means home.
    /// </summary>
    public SceneRequest ChangeScene(
        string sceneTag,
        Action? onLoad = null,
        Action? onFinish = null,
        SceneChangeProductionType type = SceneChangeProductionType.Fade
    ) => Begin(onFinish, request => Change(request, sceneTag, onLoad, type));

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
        var (request, isError) = (new SceneRequest(closeFinish), sceneTag == CommonErrorDialog);
        var key = isError ? sceneTag : FreeKey(sceneTag);
        // A second touch opens nothing twice.
        if (!isError && isLeaving || !opened.TryAdd(key, new(request, unloadReady)))
        {
            request.End(isRefused: true);
            return request;
        }
        Begin(null, Steps);
        return request;

        IEnumerator Steps(SceneRequest opening)
        {
            // By itself, so that the request ends also when the screen fails.
            yield return Run(Open(opening, sceneTag, key, onLoad, type));
            if (!opening.IsDone)
                EndOpened(key, isRefused: true);
        }
    }

    /// <summary>Closes a piled screen, the top one unless told otherwise.</summary>
    public void CloseScene(SceneChangeProductionType type = SceneChangeProductionType.None, SceneBase? closeTargetScene = null)
    {
        var target = closeTargetScene ?? (isCloseSceneNow ? null : piledScene);
        if (target != null && Piled.Contains(target) && !IsClosing(target))
            Begin(null, request => Close(request, target, type));
    }

    internal SceneRequest Begin(Action? onEnd, Func<SceneRequest, IEnumerator> steps)
    {
        var request = new SceneRequest(onEnd);
        Run(Steps());
        return request;

        IEnumerator Steps()
        {
            // Also when the steps fail or are stopped.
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

    /// <param name="isReturning">The page comes as the player left it. All other ways lead to a new one.</param>
    private IEnumerator Change(
        SceneRequest request,
        string sceneTag,
        Action? onLoad,
        SceneChangeProductionType type,
        bool isReturning = false
    )
    {
        while (currentScene is { isSceneBaseDoneStart: false })
            yield return null;
        if (isChange)
            yield break;
        sceneTag = sceneTag.Length == 0 ? "Home" : sceneTag;
        (beforeSceneTag, nextSceneTag) = (activeScene?.sceneTag ?? beforeSceneTag, sceneTag);
        using var turn = new Turn(this, TurnKind.Change);
        yield return turn.Take();
        if (activeScene is { sceneTag: not EmptyScene } leaving)
        {
            yield return Ask(leaving, turn);
            if (!leaving.isChangeSceneEnable)
                yield break;
            // Without a cover, the last picture stays until the next screen is ready.
            if (type == SceneChangeProductionType.None)
            {
                if (!leaving.IsMovingOut)
                    General.UIFade.KeepPicture();
                type = SceneChangeProductionType.Fade;
            }
            // Otherwise it was kept when another screen opened over this one.
            if (leaving == currentScene)
                KeepFocus(leaving);
            yield return EndScene(leaving);
        }
        yield return Cover(type);
        // A screen that is already open closes first, and is set up again. No screen is in two places.
        var isAgain = activeScene?.sceneTag == sceneTag;
        var key = isAgain ? activeScene!.key : sceneTag;
        while (!isAgain && stack.Uses(key))
            key += "+";
        var earlier = loadSceneList.GetValueOrDefault(key)?.backSceneInfo;
        if (!isAgain)
        {
            if (!isReturning)
                Dispose(loadSceneList.GetValueOrDefault(key), isForce: false, isSceneDispose: false);
            yield return LoadScene(sceneTag, isPool: false, null, key);
        }
        if (activeScene is { } left)
            Leave(left);
        if (isAgain)
            Dispose(activeScene, isForce: false, isSceneDispose: false);
        stack.Full = null;
        yield return Host.Save();
        yield return LoadScene(sceneTag, isPool: false, null, key);
        var next = stack.Full = loadSceneList[key];
        IsReturning = isReturning;
        if (!isReturning)
            next.backSceneInfo = null;
        Arrive(next, onLoad);
        if (isReturning)
            SetFocus(next.LeftFocus);
        KeepWayBack(next, earlier);
        Host.ChangeBgmState(next);
        turn.Arrive();
        yield return Start(next, type, isOver: false);
        turn.Dispose();
        ShowFirst(next);
        request.End();
    }

    private IEnumerator Open(SceneRequest request, string sceneTag, string key, Action? onLoad, SceneChangeProductionType type)
    {
        using var turn = new Turn(this, TurnKind.Open, isError: sceneTag == CommonErrorDialog);
        yield return turn.Take();
        yield return Cover(type);
        yield return LoadScene(sceneTag, isPool: false, null, key);
        yield return Host.Save();
        var next = loadSceneList[key];
        KeepFocus(currentScene);
        stack.Push(next);
        Arrive(next, onLoad);
        turn.Arrive();
        yield return Start(next, type, isOver: true);
        turn.Dispose();
        ShowFirst(next);
        // A page hides what it lies over.
        if (!next.isDialog && Piled.Contains(next) && next.sceneState == SceneBase.SceneState.Wait)
            foreach (var hidden in stack.HiddenBy(next).ToArray())
                hidden.SceneActive(false, true);
        request.End();
    }

    private IEnumerator Close(SceneRequest request, SceneBase target, SceneChangeProductionType type)
    {
        using (var turn = new Turn(this, TurnKind.Close, target, target.sceneTag == CommonErrorDialog))
        {
            while (!target.isSceneBaseDoneStart)
                yield return null;
            yield return turn.Take();
            yield return Ask(target, turn);
            if (!target.isChangeSceneEnable || !Piled.Contains(target))
                yield break;
            // Keep its picture until the next page is ready, or everything below would be seen for a moment.
            if (target.IsSeen && turns.Exists(static turn => turn.Kind == TurnKind.Go))
                General.UIFade.KeepPicture();
            // What the page hid comes to light while it leaves.
            if (!target.isDialog && type == SceneChangeProductionType.None && GetBackScene(target) is { } below)
            {
                below.SceneActive(true, true);
                // The picture below a dialog was taken while the page hid everything.
                if (below.isDialog)
                    General.finalCamera.Refresh();
            }
            yield return EndScene(target);
            yield return Cover(type);
            Try(target, opened.GetValueOrDefault(target.key)?.OnClose);
            Dispose(target, isForce: false, isSceneDispose: true);
            stack.Remove(target);
            yield return Host.Save();
            SetFocus(currentScene?.LeftFocus);
            if (!target.isDialog && currentScene is { } next)
            {
                SetMenuParts(next, isAdditube: true);
                next.SceneActive(true, true);
                // A dialog leaves the page under it to be seen.
                if (next.isDialog)
                    stack.PageOf(next)?.SceneActive(true, true);
                General.finalCamera.Refresh();
            }
            yield return UnloadSceneProc();
            yield return Uncover(type, currentScene);
            World.Scenes.Active = currentScene?.scene ?? World.Scenes.Active;
            ReportScreens();
        }
        ShowFirst(currentScene);
        request.End();
        EndOpened(target.key);
    }

    /// <summary>Closes the error that the player is reading, to make room for a new one.</summary>
    internal IEnumerator CommonErrorDialogCheckProc()
    {
        while (isOpenErrorDialog)
        {
            if (Piled.FirstOrDefault(static screen => screen is Shell.CommonErrorDialog) is { } dialog)
                CloseScene(closeTargetScene: dialog);
            yield return null;
        }
    }

    private void EndOpened(string key, bool isRefused = false)
    {
        if (opened.Remove(key, out var screen))
            screen.Request.End(isRefused);
    }

    /// <summary>The tag, or another name while a screen of that tag is open already: a fighter's page may lie over another fighter's.</summary>
    private string FreeKey(string sceneTag)
    {
        var key = sceneTag;
        while (IsKept(key) || stack.Uses(key) && IsOpen(loadSceneList[key]))
            key += "+";
        return key;

        // The way back leads to this page, which has to stay as the player left it.
        bool IsKept(string key) =>
            !stack.Uses(key) && !opened.ContainsKey(key) && loadSceneList.GetValueOrDefault(key) is { isPool: false };

        bool IsOpen(SceneBase screen) => screen == activeScene || screen.sceneState == SceneBase.SceneState.Wait && !IsClosing(screen);
    }

    /// <summary>The new screen is there and set up, but has not loaded yet.</summary>
    private void Arrive(SceneBase next, Action? onLoad)
    {
        SetFocus(null);
        next.display = true;
        next.SceneActive(true, false);
        if (next.sceneType != SceneType.Dialog && next.defalutCanvas is { } canvas)
            General.SetPageLayer(
                canvas,
                isOverDialog: next != activeScene
                    && (General.SubCast.display || Piled.Any(static piled => piled.sceneType == SceneType.Dialog))
            );
        World.Scenes.Active = next.scene!;
        next.isTaught = UserDataRoot.IsExist && !Player.Tutorial.isEndFirstTutorial;
        if (!Try(next, next.SetUpScene) | !Try(next, onLoad))
            Run(TellBroken(next));
    }

    /// <summary>The screen loads, is uncovered and begins. Other changes may come during this.</summary>
    private IEnumerator Start(SceneBase next, SceneChangeProductionType type, bool isOver)
    {
        yield return UnloadSceneProc();
        var isReady = false;
        Try(next, () => next.BeforeLoad(() => isReady = true));
        // A screen whose loading failed is shown as it is; the player can leave it at least.
        while (!isReady && World.Routines.IsBusy(next))
            yield return null;
        // It has closed by itself.
        if (!IsHere(next))
        {
            yield return Uncover(type, currentScene);
            yield break;
        }
        if (!isReady)
        {
            Log.Error($"{next.sceneTag} did not finish loading.");
            Run(TellBroken(next));
        }
        if (!next.isDialog)
            SetMenuParts(next, isOver);
        if (type != SceneChangeProductionType.None && (!next.isSceneAnimation || !next.isDialog))
            next.ViewActive(true, isForce: true);
        yield return Uncover(type, next, next.ComeToLight);
        // The player has gone on while the cover lifted.
        if (!IsHere(next))
            yield break;
        ReportScreens();
        var isStarted = false;
        next.StartScene(() => isStarted = true);
        while (!isStarted && next.IsPassing)
            yield return null;
        if (isStarted || !next.Exists())
            yield break;
        if (next.sceneState == SceneBase.SceneState.Done)
            Run(TellBroken(next));
        next.ForceStart();
    }

    private bool IsHere(SceneBase screen) => screen == activeScene || Piled.Contains(screen);

    /// <summary>Crash reports name the screens that are open.</summary>
    private void ReportScreens()
    {
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.BeforeScene, beforeSceneTag);
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.ActiveScene, activeScene?.sceneTag ?? "none");
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.PiledScene, piledScene?.sceneTag ?? "none");
    }

    private IEnumerator Cover(SceneChangeProductionType type)
    {
        var panel = General.UIFade;
        if (type == SceneChangeProductionType.None || panel.IsCovered)
            yield break;
        if (type == SceneChangeProductionType.Dissolve)
            panel.KeepPicture();
        else
            panel.PlayFadeIn();
        while (!panel.IsCovered)
            yield return null;
    }

    /// <param name="onLight">Called when the cover begins to lift.</param>
    private IEnumerator Uncover(SceneChangeProductionType type, SceneBase? next, Action? onLight = null)
    {
        // A screen that has nothing to show leads on by itself.
        if (type == SceneChangeProductionType.None || next is { isNight: true })
            yield break;
        yield return Pictures(next);
        onLight?.Invoke();
        General.UIFade.PlayFadeOut();
        while (General.UIFade.display)
            yield return null;
        General.UIFade.SetFadeDefaultParam();
    }

    /// <summary>Waits a moment for people and pictures, which would jump into the page.</summary>
    private IEnumerator Pictures(SceneBase? next)
    {
        const float LongestForPeople = .7f,
            LongestForPictures = .35f;
        // Some are asked for in the next frame.
        yield return null;
        var (figures, pictures) = (next?.Owner.AllInChildren<FigureView>() ?? [], next?.Owner.AllInChildren<ArtView>() ?? []);
        for (var waited = 0f; IsAwaited(waited); waited += World.Clock.Delta)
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

    /// <summary>Tells the player that a page is incomplete, and leads back.</summary>
    private IEnumerator TellBroken(SceneBase screen)
    {
        // The next visit of a page that the player has left may go well.
        while (IsHere(screen) && !screen.isSceneEnable)
            yield return null;
        if (screen.isDialog || currentScene != screen)
            yield break;
        yield return Over<ErrorDialog>(dialog =>
        {
            dialog.Setting(Texts.Com.PageIsIncomplete);
            dialog.SetButtonEvent(
                Piled.Contains(screen) ? () => CloseScene(closeTargetScene: screen)
                : screen.sceneType == SceneType.Home ? null
                : () => Back()
            );
        });
    }

    private static IEnumerator EndScene(SceneBase scene)
    {
        var isOver = false;
        scene.EndScene(() => isOver = true);
        while (!isOver && scene.IsPassing)
            yield return null;
    }

    /// <summary>The screen may refuse to be left. It can open a question of its own, so other changes can run during it.</summary>
    private IEnumerator Ask(SceneBase target, Turn turn)
    {
        if (target.sceneType != SceneType.Flow)
            target.ViewActive(false, isRayOnly: true, isForce: true);
        yield return null;
        turn.Ask();
        // An earlier "No" doesn't count any more.
        target.isChangeSceneEnable = true;
        // By itself, so that the change goes on when the question fails.
        var question = Run(target.ChangeSceneCheckProc());
        // It is asked over the screen itself, not over the picture of what has closed before.
        if (!question.IsDone)
            General.UIFade.PlayFadeOut();
        yield return question;
        if (target.isChangeSceneEnable)
            yield return turn.Take();
        else
            target.ViewActive(true, isRayOnly: true, isForce: true);
    }

    private void KeepFocus(SceneBase? left)
    {
        if (World.FindService<PointerInput>() is { } input)
            left?.LeftFocus = input.IsFocusVisible ? input.Focus : null;
    }

    /// <summary>The arrow keys go on from here; without an element they start on the present screen.</summary>
    private void SetFocus(SceneObject? element)
    {
        if (World.FindService<PointerInput>() is { } input)
            input.Focus = element.Exists() ? element : null;
    }

    /// <summary>Keys begin on the screen that has come to light, unless another one follows it.</summary>
    private void ShowFirst(SceneBase? screen)
    {
        if (screen == null || screen != currentScene || World.FindService<PointerInput>() is not { } input)
            return;
        if (screen.isDialog)
            input.ShowFirst();
        // In other dialogs a touch anywhere goes on, but perhaps not yet.
        if (!screen.isDialog || screen is DialogBase { HasWayOut: true })
            input.BeginPage();
    }

    /// <summary>A dialog changes nothing: the screen under it decides.</summary>
    private void SetMenuParts(SceneBase scene, bool isAdditube)
    {
        if (stack.PageOf(scene) is { isDialog: false } page)
            Host.SetMenuParts(page, MenuParts.Of(page.sceneType), isAdditube);
    }
}
