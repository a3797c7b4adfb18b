using Vortan.Assets.Holders;
using Vortan.Engine.Input;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;

namespace Vortan.Game.Scenario;

/// <summary>
/// Plays cut-scenes one after the other: <see cref="Open"/>. When it is opened by its tag, the callback of the opening says which,
/// and closes it when <see cref="OnStoryDemoEnd"/> calls.
/// </summary>
public sealed partial class StoryDemo : SceneBase
{
    /// <summary>The parameter with the form in which the hero appears, as her wardrobe numbers it; unset for the one that she has chosen.</summary>
    internal const string HeroForm = "hero_form";

    private const float WindowFade = 9;

    private readonly List<int> playStoryDemos = [];
    private Action? onEndCallback;
    private bool isSkip,
        isPlayStoryDemo,
        isArchive,
        isHere,
        isToldOut,
        isPreLoadingStoryDemo = true;
    private string voiceLanguage = "none";
    private int? heroForm;

    /// <summary>It begins with pages that turn by themselves.</summary>
    private bool isAutoSetteing { get; set; }

    public required AdvEngineStarterOrigin ScenarioEngineStarter { get; init; }
    public required AdvExtraPageController PageController { get; init; }
    public required CanvasGroup uiObject { get; init; }
    public required CanvasGroup messageWindow { get; init; }
    public required Image shade { get; init; }
    public required StoryDemoStageCamera stageCamera { get; init; }
    public required ButtonExpansion skipButton { get; init; }
    public required ButtonExpansion backLogButton { get; init; }
    public required ButtonExpansion autoButton { get; init; }
    public required Text autoText { get; init; }

    public bool IsAuto { get; private set; }

    private SceneCurtain? Curtain => isHere ? null : Engine.Production<SceneCurtain>("Curtain");
    private ScenarioEngine Engine => ScenarioEngineStarter.Engine;
    private static StoryDemoLoader Loader => AssetHolderRoot.Instance.StoryDemoLoader;

    /// <summary>Plays scenes over the present screen, which waits until the player has closed.</summary>
    /// <param name="onEnd">Called when all was told or skipped.</param>
    /// <param name="isHere">People speak where the player is: the present screen is seen behind them.</param>
    /// <param name="heroForm">The form in which the player's own fighter stands there; null for the one that she has chosen.</param>
    /// <param name="isAuto">Pages turn by themselves.</param>
    public static SceneRequest Open(
        SceneRoot root,
        IEnumerable<int> storyDemoIds,
        Action<StoryDemo>? onEnd = null,
        bool isArchive = false,
        bool isHere = false,
        int? heroForm = null,
        bool isAuto = false
    ) =>
        root.Over<StoryDemo>(player =>
        {
            player.SetPlayStoryDemo(storyDemoIds);
            player.SetArchive(isArchive);
            (player.isHere, player.heroForm, player.isAutoSetteing) = (isHere, heroForm, isAuto);
            player.OnStoryDemoEnd(() =>
            {
                onEnd?.Invoke(player);
                root.CloseScene(closeTargetScene: player);
            });
        });

    public void SetPlayStoryDemo(int storyDemoId)
    {
        playStoryDemos.Clear();
        playStoryDemos.Add(storyDemoId);
    }

    public void SetPlayStoryDemo(IEnumerable<int> storyDemoIds) => playStoryDemos.AddRange(storyDemoIds);

    public void SetArchive(bool isArchive) => this.isArchive = isArchive;

    public void OnStoryDemoEnd(Action callback) => onEndCallback = callback;

    protected override void OnCreate()
    {
        base.OnCreate();
        skipButton.onClick += OnSkip;
        autoButton.onClick += () => SetAuto(!IsAuto);
        backLogButton.onClick += () => Run(OnBackLog());
        Engine.Graphics.EventBegins += () =>
        {
            Curtain?.Lift(0);
            Curtain?.Open();
        };
        // A scene without a place has nothing that comes to light before its words.
        Engine.Page.BeginPage += _ => Curtain?.Open();
        // A touch stops the pages from turning by themselves, and turns none.
        ScenarioEngineStarter.OnAutoOffCallback = () =>
        {
            if (!IsAuto)
                return;
            Engine.Page.IsBarrier = true;
            SetAuto(false);
        };
    }

    public override void BeforeLoad(Action loadEvent)
    {
        SetAuto(isAutoSetteing);
        (messageWindow.Alpha, uiObject.Alpha, shade.Alpha) = (0, 0, 0);
        if (isHere)
            Engine.Production<SceneCurtain>("Curtain")?.Lift();
        Curtain?.Close();
        Run(Steps());

        IEnumerator Steps()
        {
            foreach (var id in playStoryDemos.Where(static id => !Loader.IsLoadedStoryDemo(id)))
            {
                isPreLoadingStoryDemo = false;
                Loader.AddLoadStoryDemoId(id);
            }
            if (!isPreLoadingStoryDemo)
                yield return Loader.StartLoadStoryDemo(isArchive: isArchive);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void DoneStart()
    {
        if (playStoryDemos is [var first, ..] && AssetHolderRoot.Instance.StoryDemoHolder.GetAssetScenario(first) != null)
            StartScenario();
        Run(CoTalk());
        base.DoneStart();
    }

    public void OnSkip() => isSkip = true;

    public void SetAuto(bool isAuto)
    {
        IsAuto = Engine.Config.IsAutoPage = isAuto;
        Engine.Page.ResetWaitTime();
        autoText.Content = Words.Of(World, isAuto ? Texts.Com.AutoOn : Texts.Com.AutoOff);
        autoText.Color = Style.Color(isAuto ? Tint.Lime : Tint.White);
    }

    public override void DoneEnd()
    {
        if (Engine.Params.Get<bool>("pause_soundplayer"))
            General.Sounds.ResumeBgmSoon();
        base.DoneEnd();
    }

    public override void Dispose()
    {
        Engine.EndScenario();
        stageCamera.SetStage(null);
        if (!isPreLoadingStoryDemo)
            Loader.ReleaseStoryDemoAll();
        onEndCallback = null;
        base.Dispose();
    }

    protected override void OnDestroy()
    {
        if (stageCamera.Exists())
            stageCamera.Owner.Destroy();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!isToldOut && Engine.Ui.Status != ScenarioUi.State.Normal)
            return;
        // Words come and go softly. The keys are there while the page waits for a touch.
        var step = World.Clock.Delta * WindowFade;
        float Towards(float now, bool isShown) => Math.Clamp(now + (isShown ? step : -step), 0, 1);
        var hasWords = !isToldOut && Engine.Ui.IsMessageWindowShown;
        messageWindow.Alpha = Towards(messageWindow.Alpha, hasWords);
        shade.Alpha = messageWindow.Alpha;
        var hasKeys = hasWords && !Engine.Ui.IsInputBlocked && PageController.IsWaitIcon;
        uiObject.Alpha = Towards(uiObject.Alpha, hasKeys);
        uiObject.BlocksTouches = hasKeys;
        if (InputQueue.Of(World).WasPressed(Key.Back) && isSceneEnable && hasKeys)
            Run(OnBackLog());
    }

    private void StartScenario()
    {
        isPlayStoryDemo = true;
        ScenarioEngineStarter.LoadingDemoIds = playStoryDemos;
        ScenarioEngineStarter.LoadEngine();
        var options = Saved.common.other;
        Engine.Words.CurrentLanguage = options.viewLanguage_ switch
        {
            LanguageKind.English => "English",
            LanguageKind.French => "French",
            LanguageKind.Korean => "Korean",
            LanguageKind.Chinese => "ChineseTraditional",
            LanguageKind.Deutschland => "German",
            _ => "Japanese",
        };
        voiceLanguage = options.voiceLanguage_ == LanguageKind.English ? "English" : "Japanese";
        var values = Engine.Params;
        values.Set("play_bgm", 0);
        values.Set("cutin_state", 0);
        values.Set("window_position", 0f);
        values.Set("pause_soundplayer", false);
        values.Set("enable_stage", false);
        values.Set(CustomAdvCommandSetStage.AlreadyStage, isHere);
        values.Set("enable_auto_order", true);
        values.Set("remove_emotion", true);
        values.Set(ScenarioWords.OwnLanguage, Engine.Words.CurrentLanguage);
        values.Set("voice_language", voiceLanguage);
        values.Set("archive", isArchive);
        TellOfHero(values);
    }

    /// <summary>Scripts may ask which form the player's own fighter has taken, and which arts it has borrowed.</summary>
    private static void TellOfHero(ScenarioParams values)
    {
        var hero = Player.unit.avatarInfo;
        var borrowed = Master.inherit_arts_master.GetData(hero.InheritedArtsId) is { } row
            ? Master.character_arts_spec_master.GetData(row.arts_id)
            : null;
        values.Set("form_id", Master.avatar_form_change.GetData(hero.FormId)?.form_change_id ?? 0);
        values.Set("arts_id", borrowed?.arts_id ?? CharacterID.Ondri_01_9000);
        values.Set("arts_group_id", borrowed?.arts_group_id ?? CharacterID.Ondri_01_9000);
    }

    private IEnumerator CoTalk()
    {
        if (isPlayStoryDemo)
            foreach (var id in playStoryDemos)
            {
                Engine.Backlog.Clear();
                ClearStage();
                isSkip = isToldOut = false;
                // A scene may have shown her in another form.
                if (heroForm is { } form)
                    Engine.Params.Set(HeroForm, form);
                else
                    Engine.Params.Remove(HeroForm);
                // The last one may have been skipped while it showed something in another language.
                Engine.Words.ResetLanguage();
                ScenarioEngineStarter.PlayDemo(id);
                yield return null;
                while (!Engine.IsEnded && !isSkip)
                    yield return null;
                // A dialog may still be on its way out.
                while (Engine.IsPaused || Root.isCloseSceneNow || Root.isOpenSceneNow)
                    yield return null;
                yield return HideWords();
                Curtain?.Close();
                if (!isSkip)
                    continue;
                Engine.EndScenario();
                ClearStage();
            }
        Engine.Get<Assets.Sounds.SoundPlayer>()?.StopSoundAll(immediately: true);
        if (!isHere)
            General.Run(ShowBelow(Root, this));
        onEndCallback?.Invoke();
    }

    /// <summary>The picture that stays until the next one, or behind the log, shows the place and its people.</summary>
    private IEnumerator HideWords()
    {
        isToldOut = true;
        while (messageWindow.Alpha > 0 || uiObject.Alpha > 0)
            yield return null;
    }

    /// <summary>The caller may open another screen; otherwise the one below is shown again.</summary>
    private static IEnumerator ShowBelow(SceneRoot root, SceneBase player)
    {
        while (root.Piled.Contains(player) || root.isCloseSceneNow)
            yield return null;
        yield return null;
        if (root is { isChange: false, currentScene.isNight: false })
            GeneralRoot.Instance.UIFade.PlayFadeOut();
    }

    /// <summary>Nothing of one scene stays in the next.</summary>
    private void ClearStage()
    {
        foreach (var layer in Engine.Graphics.Layers.Where(static layer => layer.Group is GraphicGroup.Character or GraphicGroup.Sprite))
            layer.FadeOutAll(0);
        Engine.Graphics.IsEventMode = false;
        Engine.Production<CircleMask>("サークルマスク")?.Reset();
        Engine.Production<StoryDemoScreenText>("Place")?.Hide();
        Engine.Production<StoryDemoToBeContinued>("ToBeContinued")?.Owner.Active = false;
        Engine.Production<StoryDemoModelViewer>("ModelViewer")?.Clear();
        Engine.SoundSystem?.StopSound(CustomAdvCommandSetBg.PlaceId);
    }

    /// <summary>Nothing goes on behind the log.</summary>
    private IEnumerator OnBackLog()
    {
        if (Engine.IsPaused)
            yield break;
        Engine.IsPaused = true;
        yield return HideWords();
        yield return Root.Ask<StoryDemoBackLogManager>(log => log.Setting(Engine));
        // The next Enter goes on, and doesn't open the log again.
        World.FindService<PointerInput>()?.Focus = null;
        Engine.IsPaused = isToldOut = false;
    }
}

/// <summary>The whole screen turns the page, and so do Enter and the space bar, until the arrow keys have chosen something else.</summary>
internal sealed class PageTouch : Component, IPressHandler, IKeyHandler
{
    public required ScenarioEngine Engine { get; init; }

    public void OnPointerClick(PointerEvent pointer) => Engine.Page.Touch();

    public bool OnKey(Key key)
    {
        if (key == Key.Enter)
            Engine.Page.Touch();
        // Log, Auto and Skip stand above the words, and nothing below.
        return key is Key.Enter or Key.Down;
    }

    protected override void OnUpdate()
    {
        // A dialog over the scene gets the keys.
        if (Engine.IsPaused || SceneRoot.Instance.currentScene is not StoryDemo)
            return;
        // Also after a click on one of the buttons above the words.
        if (World.FindService<PointerInput>() is { } input && (input.Focus == null || !input.IsFocusVisible))
            input.Focus = Owner;
        if (InputQueue.Of(World).WasPressed(Key.Space))
            Engine.Page.Touch();
    }
}

/// <summary>
/// The buttons over the words hide between two lines. What arrow keys choose among them stays chosen meanwhile, until up or down lead back to
/// the words.
/// </summary>
internal sealed class StoryButtonKeys : Component, IKeyHandler
{
    public bool OnKey(Key key)
    {
        var (row, keys) = (Owner.Parent!, World.Service<PointerInput>());
        if (key is Key.Up or Key.Down)
        {
            keys.Focus = null;
            return true;
        }
        if (row.Get<CanvasGroup>() is { BlocksTouches: true } || key is not (Key.Left or Key.Right or Key.Enter))
            return false;
        var next = Owner.SiblingIndex + (key == Key.Left ? -1 : 1);
        if (key != Key.Enter && next >= 0 && next < row.Children.Count)
            keys.Focus = row.Children[next];
        return true;
    }
}
