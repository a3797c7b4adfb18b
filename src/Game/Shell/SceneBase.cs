namespace Vortan.Game.Shell;

public enum SceneType
{
    Menu,
    Dialog,
    Info,
    Battle,
    Standalone,
    Etc,
    BackButtonOnly,
    Loading,
    Flow,
    Home,
    Header,
    MenuOnly,
}

/// <summary>
/// Base of every screen and dialog. <see cref="SceneRoot"/> calls its operations in a fixed order; a screen overrides
/// those in which it has something to do. Its builder sets the configured values.
/// </summary>
public abstract class SceneBase : Component
{
    public enum SceneState
    {
        Done,
        Wait,
        In,
        Out,
    }

    public const int START_WAIT_FRAME = 3;

    /// <summary>Between two piled screens there is room for the lower one's header, and for what keeps touches away from both.</summary>
    private const int OrderStep = 3;

    private Action? onStart,
        onFinish;
    private bool isStartEndAnimation;
    private List<ButtonExpansion> buttonExpansionList = [];
    private List<ScrollView> sceneAllScrollRect = [];

    // Configured by the builder

    public SceneType sceneType { get; set; }
    public int bgmState { get; init; }
    public bool isUnloadAsset { get; init; }
    public bool isUseWebView { get; init; }

    /// <summary>While this screen is open, the back key in a dialog over it gives the whole road up.</summary>
    public bool isBackToTitle { get; init; }
    public AnimationContller? animationContller { get; init; }
    public Canvas[]? sceneCanvas { get; set; }

    /// <summary>What lies behind the full screen: its way back leads there.</summary>
    protected virtual BackSceneInfo Behind => BackSceneInfo.Home;

    /// <summary>Takes the place of <see cref="Behind"/> when an opener wants the player to come back elsewhere.</summary>
    public BackSceneInfo? backSceneInfo { get; set; }

    public BackSceneInfo PlaceBehind => backSceneInfo ?? Behind;

    /// <summary>The way back leads to the screen from which this one is being opened.</summary>
    public void ReturnToOpener() => backSceneInfo = Root.Opener;

    // Set while the screen is in use

    public string sceneTag { get; private set; } = "";

    /// <summary>The tag, unless the same screen is open below.</summary>
    public string key { get; private set; } = "";
    public Scene? scene { get; private set; }
    public bool isPool { get; private set; }
    public bool isAdditube { get; private set; }
    public int piledSceneIndex { get; private set; } = -1;

    /// <summary>A screen that must not be left now clears this in <see cref="ChangeSceneCheckProc"/>.</summary>
    public bool isChangeSceneEnable { get; set; }

    /// <summary>Screens that must not be interrupted by a new day or new data clear this.</summary>
    public bool isCheckReturnTitle { get; set; } = true;

    /// <summary>A new day or new data interrupt it as they do a menu.</summary>
    public bool isForceCommonCheck { get; set; }
    public bool isDoneLoad { get; private set; }

    /// <summary>The screen shows nothing itself: what was seen before stays until the next one comes.</summary>
    public virtual bool isNight => false;

    /// <summary>Under which the tables name the picture that explains this screen.</summary>
    public virtual string TutorialImageName => Owner.Name;

    /// <summary>Advice may come here.</summary>
    public virtual bool isRecommedPopCheck => sceneType is SceneType.Menu or SceneType.Home or SceneType.MenuOnly;

    /// <summary>It comes at the top, because what lies further down is being read.</summary>
    public virtual bool isRecommendPopAtTop => false;

    /// <summary>It opened during the first tutorial, and its part of that begins with the screen.</summary>
    public bool isTaught { get; internal set; }
    private Routine? passage,
        settling;

    /// <summary>What the arrow keys had chosen here when the player left this screen, or another one opened over it.</summary>
    internal SceneObject? LeftFocus { get; set; }

    /// <summary>It comes or goes. That is also over when something of it has failed or was stopped.</summary>
    public bool IsPassing => passage is { IsDone: false };
    public SceneState sceneState { get; private set; }
    public CanvasGroup? defaultGroup { get; private set; }
    protected string sceneAnimationInCommand { get; set; } = "in";
    protected string sceneAnimationOutCommand { get; set; } = "out";

    /// <summary>It leaves with a movement of its own: the picture that stays until the next page is ready is the last one of it.</summary>
    internal virtual bool IsMovingOut => false;

    protected SceneRoot Root => SceneRoot.Instance;
    protected GeneralRoot General => GeneralRoot.Instance;

    public Canvas? defalutCanvas => sceneCanvas is [var first, ..] ? first : null;
    public bool isDialog => sceneType is SceneType.Dialog or SceneType.Flow;
    public bool isSceneAnimation => animationContller != null;

    /// <summary>It has something to show, and shows it.</summary>
    public bool IsSeen => sceneType != SceneType.Flow && defaultGroup is { Alpha: > 0 } && defalutCanvas is { Enabled: true };
    public bool isSceneBaseDoneStart => onStart == null;
    public bool isSceneEnable => sceneState == SceneState.Wait && sceneTag == Root.CurrentSceneTag && !Root.isChange;

    public bool display
    {
        set => Owner.Active = value;
    }

    protected override void OnCreate()
    {
        animationContller?.SetSceneAnimation();
        sceneCanvas ??= [.. Owner.AllInChildren<Canvas>(inactive: true)];
        if (defalutCanvas is { } canvas)
            defaultGroup = canvas.GetOrAdd<CanvasGroup>();
        sceneAllScrollRect = [.. Owner.AllInChildren<ScrollView>(inactive: true)];
    }

    public void Initialize(string tag, Scene target, bool isPooled, string? key = null)
    {
        sceneTag = tag;
        this.key = key ?? tag;
        scene = target;
        isPool = isPooled;
        isChangeSceneEnable = true;
        if (isPooled)
            buttonExpansionList = [.. Owner.AllInChildren<ButtonExpansion>(inactive: true)];
    }

    public void SetPiledSceneIndex(int index)
    {
        piledSceneIndex = index;
        if (defalutCanvas is { SortingOrder: < 1000 } canvas)
            canvas.SortingOrder = (index + 1) * OrderStep;
    }

    // What a screen may override, in the order in which it is called

    public virtual void SetUpScene() => (sceneAnimationInCommand, sceneAnimationOutCommand) = ("in", "out");

    /// <summary>Loads what the screen needs while it is still covered, and then calls <paramref name="loadEvent"/>.</summary>
    public virtual void BeforeLoad(Action loadEvent) => CommonLoad(loadEvent);

    protected void CommonLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Root.Host.BeforeShow(this);
            isDoneLoad = true;
            loadEvent();
        }
    }

    /// <summary>The cover lifts from the screen, which starts after that.</summary>
    public virtual void ComeToLight() { }

    public virtual void FadeinStart() => Root.Host.FadeinStart(this);

    public virtual void DoneStart()
    {
        sceneState = SceneState.Wait;
        foreach (var button in Owner.AllInChildren<ButtonExpansion>(inactive: true))
            button.Rest();
        Root.Host.DoneStart(this);
        if (isTaught)
            Run(TutorialProc());
        settling = Run(Steps());

        IEnumerator Steps()
        {
            for (var i = 0; i < START_WAIT_FRAME; i++)
                yield return null;
            FinishStart();
        }
    }

    /// <summary>What the guide shows on this screen in the first tutorial.</summary>
    protected virtual IEnumerator TutorialProc()
    {
        yield break;
    }

    /// <summary>Once per frame while the player may use the screen.</summary>
    public virtual void SceneUpdate() { }

    /// <summary>Asks before the screen is left; the screen refuses by clearing <see cref="isChangeSceneEnable"/>.</summary>
    public virtual IEnumerator ChangeSceneCheckProc()
    {
        yield break;
    }

    public virtual void FadeoutStart()
    {
        Root.Host.FadeoutStart(this);
        foreach (var scroll in sceneAllScrollRect)
            (scroll.Enabled, scroll.Enabled) = (false, true);
    }

    public virtual void DoneEnd()
    {
        settling = Run(Steps());

        IEnumerator Steps()
        {
            // A screen is never over before its own start is.
            while (!isSceneBaseDoneStart)
                yield return null;
            yield return Root.Host.AfterEnd(this);
            sceneState = SceneState.Done;
            Take(ref onFinish)?.Invoke();
        }
    }

    /// <summary>False while the player must not leave the screen.</summary>
    protected virtual bool CanClose => true;

    /// <summary>The player asks to leave the screen, also by the back key. Nothing happens while something else is going on.</summary>
    public virtual void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    )
    {
        if (!CanClose || Root.isCloseSceneNow || General.IsHolding(this) || !isSceneEnable)
            return;
        if (customAction != null)
            customAction();
        else if (sceneType is SceneType.Battle or SceneType.Loading or SceneType.Flow)
            return;
        else if (piledSceneIndex >= 0)
            Root.CloseScene(type, closeTargetScene: this);
        else if (!UserDataRoot.IsExist || Player.Tutorial.isEndFirstTutorial)
            StepBack();
    }

    /// <summary>Where the back key leads from a full screen: it presses the screen's own way back, if there is one.</summary>
    protected virtual void StepBack()
    {
        if (
            Owner
                .AllInChildren<ButtonExpansion>()
                .FirstOrDefault(static button => button is { seType: ButtonExpansion.SeType.Back, isLock: false }) is
            { } button
        )
            button.Click();
    }

    /// <summary>
    /// Writes the texts again that the screen composed itself. Texts of the tables and cells of lists are done already.
    /// </summary>
    public virtual void LanguageChanged()
    {
        foreach (var list in Owner.AllInChildren<IconScrollList>(inactive: true))
            if (list.IsSetup)
                list.ItemSetup(false);
    }

    /// <summary>The screen is left for good or goes back into its pool.</summary>
    public virtual void Dispose()
    {
        isCheckReturnTitle = true;
        isStartEndAnimation = isDoneLoad = false;
        if (isUnloadAsset)
            Root.UnloadReservation();
        // Requests must not wait for a screen that is gone.
        FinishStart();
        Take(ref onFinish)?.Invoke();
        sceneState = SceneState.Done;
        ViewActive(false, isForce: true);
        StopAll();
    }

    // What the screen manager calls

    public void StartScene(Action startEvent)
    {
        onStart = startEvent;
        ViewActive(true);
        passage = Run(Steps());

        IEnumerator Steps()
        {
            if (isSceneAnimation)
            {
                FadeinStart();
                yield return PlayBlocked(sceneAnimationInCommand, "in", "back_in");
            }
            DoneStart();
            yield return settling;
        }
    }

    /// <summary>Something kept it from its start. The player sees it as it is, and can leave it.</summary>
    public void ForceStart()
    {
        if (sceneState == SceneState.Done)
        {
            sceneState = SceneState.Wait;
            ViewActive(true);
        }
        FinishStart();
    }

    public void EndScene(Action finishEvent)
    {
        sceneState = SceneState.Out;
        onFinish = finishEvent;
        passage = Run(Steps());

        IEnumerator Steps()
        {
            if (isSceneAnimation && isDoneLoad)
            {
                FadeoutStart();
                // Play no animation where it can't be seen.
                if (!isStartEndAnimation && !General.UIFade.IsCovered && defaultGroup is not { Alpha: 0 })
                {
                    isStartEndAnimation = true;
                    yield return PlayBlocked(sceneAnimationOutCommand, "out", "back_out");
                    if (IsMovingOut)
                        General.UIFade.KeepPicture();
                }
            }
            DoneEnd();
            yield return settling;
        }
    }

    public virtual void SceneActive(bool isActive, bool isAdditube)
    {
        this.isAdditube = isAdditube;
        // A screen that is still starting is not touched when something comes over it.
        if (isAdditube && sceneState != SceneState.Wait)
            return;
        Enabled = isActive;
        if (sceneType == SceneType.Dialog && defalutCanvas is { } canvas)
            General.SetAdditiveLayer(
                canvas,
                // An error that a page hides goes down to the layer of the other dialogs.
                isAwaited: isActive && (this is CommonErrorDialog || Root.GetBackScene(this) is { sceneState: SceneState.Done })
            );
        if (isDialog && isActive && isAdditube)
            Root.GetBackScene(this)?.SceneActive(true, true);
        if (isAdditube || !isActive)
            ViewActive(isActive, isForce: true);
        else if (isPool)
            foreach (var button in buttonExpansionList)
                button.ResetAnimation();
    }

    /// <summary>Shows or hides the screen, or only lets touches through or not.</summary>
    public virtual void ViewActive(bool isActive, bool isRayOnly = false, bool isForce = false)
    {
        if (defaultGroup == null)
            return;
        defaultGroup.BlocksTouches = isActive;
        if (!isRayOnly)
            defaultGroup.Alpha = isActive ? 1 : 0;
    }

    /// <summary>Ends everything that runs on the screen. Requests that wait for its start end, too.</summary>
    public void ForceStop()
    {
        foreach (var component in Owner.AllInChildren<Component>(inactive: true))
            component.StopAll();
        FinishStart();
    }

    protected override void OnUpdate()
    {
        if (sceneState == SceneState.Wait)
            SceneUpdate();
    }

    private void FinishStart() => Take(ref onStart)?.Invoke();

    private static Action? Take(ref Action? action)
    {
        var taken = action;
        action = null;
        return taken;
    }

    private IEnumerator PlayBlocked(string state, string usual, string back)
    {
        animationContller!.Play(state == usual && Root.Host.IsBack && animationContller.HasState(back) ? back : state);
        ViewActive(false, isRayOnly: true, isForce: true);
        yield return null;
        while (animationContller is { animatorIsPlaying: true })
            yield return null;
        yield return null;
        ViewActive(true, isRayOnly: true, isForce: true);
    }
}
