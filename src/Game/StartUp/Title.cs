using Vortan.Assets.Holders;
using Vortan.Data;
using Vortan.Engine.Animation;
using Vortan.Game.Accounts;
using Vortan.Game.Downloads;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Tutorial;
using Vortan.Game.Venue;

namespace Vortan.Game.StartUp;

/// <summary>The first thing that a player sees of the game. A touch leads in, past whatever has to be settled before.</summary>
public sealed partial class Title : SceneBase
{
    private const int Hero = CharacterID.Ondri_01_9000;
    private const float MostWait = 1;

    private Routine? wayIn;
    private IDisposable? silence;
    private Routine hero = null!;

    public required FigureView figures { get; init; }
    public required Side left { get; init; }
    public required Side right { get; init; }
    public required Image grownIsland { get; init; }
    public required Image backdrop { get; init; }
    public required Image clouds { get; init; }
    public required Text userId { get; init; }
    public required Text version { get; init; }

    /// <summary>Asks for the touch that leads in.</summary>
    public required Image prompt { get; init; }

    /// <summary>Says that the way in has begun, wherever no question covers it.</summary>
    public required SceneObject waitSign { get; init; }
    public required ButtonExpansion screenButton { get; init; }
    public required ButtonExpansion optionButton { get; init; }

    public override void SetUpScene()
    {
        base.SetUpScene();
        ShowNumbers();
        AskForTouch(true);
        left.Hide();
        right.Hide();
    }

    /// <summary>On the way in the title shows between two questions, which then must not look like an offer to begin.</summary>
    private void AskForTouch(bool isAsking)
    {
        optionButton.Owner.Active = isAsking;
        prompt.Get<Animator>()!.Play(isAsking ? "wait" : "leave");
    }

    public override void LanguageChanged()
    {
        base.LanguageChanged();
        ShowNumbers();
    }

    private void ShowNumbers()
    {
        version.Content = Words.Of(World, Texts.Tit.Version, AppVersion.Text);
        var id = UserDataRoot.IsExist ? Saved.userData.GetAddedRegionCodePlayerId() : "";
        userId.Content = $"{Words.Of(World, Texts.Tit.Player)}:{(id == "" ? "-" : id)}";
    }

    /// <summary>The two fighters chosen at the start, and their sky.</summary>
    private static title_setting.Data? Chosen =>
        DataBaseRoot.IsExist ? Master.title_setting.GetData(Saved.titleCharacter.TitleSettingCacheId) : null;

    public override void DoneStart()
    {
        base.DoneStart();
        Grounds.PaintAhead();
        Run(InitialAssetDownloadCheck.TellOutdated(Root, () => Root.ForceTitleBack(isCacheClear: true)));
    }

    internal static void AskToQuit(SceneRoot root) =>
        root.Open<CommonDialog>(dialog =>
            // A gamepad's Start button opens this question, too, and the next press means to play on.
            dialog.SetupLoss("", Words.Of(root.World, Texts.Com.LeaveGameQuestion), root.World.Quit)
        );

    /// <summary>The back key asks whether to quit, as long as the title waits for a touch.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    )
    {
        if (wayIn is not { IsDone: false })
            base.SceneCloseAction(type, () => AskToQuit(Root));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            // In the clothes that the player has chosen.
            if (Saved.userData.isCreateUser)
                yield return Player.LocalUser.LoadProc();
            if (grownIsland.Owner.Active)
                grownIsland.Sprite = Surfaces.Paint("title island, grown", 190, 170, default, 0, static (p, _) => PaintGrownIsland(p));
            ShowFigures();
            yield return SwitchTitleAnimation(Chosen?.type_id ?? 0);
            // Drawing the hero for the first time would stop all animation. During a download, the title shows without her.
            for (var waited = 0f; !hero.IsDone && waited < MostWait; waited += World.Clock.Delta)
                yield return null;
            yield return null;
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>The hero, before the two halves of the picture that the player has chosen.</summary>
    private void ShowFigures()
    {
        figures.Look(new(-.25f, 1.13f, 3.9f), new(.02f, 1.14f, 0), 25);
        hero = figures.Show(Hero, "HomeIdle", 10);
        if (Chosen is not { } chosen)
            return;
        left.Picture.Show(TitleHolder.GetLeft(chosen));
        right.Picture.Show(TitleHolder.GetRight(chosen));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        screenButton.onClick += TouchScreen;
        optionButton.onClick += () =>
        {
            if (VenueSettings.IsOn(World))
                Root.Open<ConventionSupportMenu>();
            else
                Root.Open<SupportMenuDialog>();
        };
    }

    private void TouchScreen()
    {
        // The way in begins with questions to the servers, and nothing covers the title until they answer.
        if (!isSceneEnable || wayIn is { IsDone: false })
            return;
        ViewActive(false, isRayOnly: true);
        General.Sounds.Play(SystemCue.sys_decide_title);
        AskForTouch(false);
        wayIn = Run(TitleProcessing());
    }

    public override void SceneUpdate()
    {
        ShowWait(wayIn is { IsDone: false } && !Root.Piled.Any(static piled => piled.IsSeen || piled is TitleLoad or DownloadScene));
    }

    public override void Dispose()
    {
        ShowWait(false);
        base.Dispose();
    }

    private void ShowWait(bool isOn)
    {
        if (isOn == waitSign.Active)
            return;
        waitSign.Active = isOn;
        silence?.Dispose();
        if (!isOn)
            return;
        // Two kites would say the same.
        silence = General.UILoading.Silence();
        figures.Play("HomeGreet", thenLoop: "HomeIdle");
    }

    private static IEnumerator Verify(Action<bool> onFinish)
    {
        var (isDue, before, now) = (false, 0, (int?)0);
        yield return CapyDialog.IsCapyView((due, status) => (isDue, before) = (due, status));
        if (!isDue)
            yield break;
        yield return CapyDialog.Open(SceneRoot.Instance, Saved.userData.guid, status => now = status);
        // The page may have reported another region.
        yield return Saved.userData.SaveProc();
        if (now is { } reported && reported != before)
            yield return CapyDialog.UpdateStatus(reported);
        onFinish(now != null);
    }

    private IEnumerator TitleProcessing()
    {
        var (isGoingOn, required) = (true, Player.Version);
        if (AppVersion.IsOlderThan(required.RomRequireMajorVersion, required.RomRequireMinorVersion))
        {
            // The way to the title tells what to do.
            Root.ForceTitleBack();
            yield break;
        }
        if (Saved.userData.isCreateUser)
        {
            yield return AccountCooperationDialog.RecaptureReStart();
            yield return Terms.Renew(Root, isAgreed => isGoingOn = isAgreed);
            if (isGoingOn)
                yield return Verify(isPassed => isGoingOn = isPassed);
        }
        else
            yield return Root.Over<Advertising>();
        if (!isGoingOn || !Saved.userData.isCreateUser)
        {
            Root.ForceTitleBack();
            yield break;
        }
        yield return InitialAssetDownloadCheck.Pass(Root, isReady => isGoingOn = isReady);
        if (!isGoingOn)
        {
            ViewActive(true, isRayOnly: true);
            AskForTouch(true);
            yield break;
        }
        Run(Speak(SystemVoices, GameStartCue));
        yield return Root.Over<TitleLoad>();
        yield return Saved.titleCharacter.SaveProc();
        if (VenueSettings.IsOn(World))
        {
            Root.Open<ConventionReadQRCodeLogin>();
            yield break;
        }
        yield return new FirstTutorial(Root).Repair();
        if (Player.Tutorial.isEndFirstTutorial)
            Root.ChangeNewDayScene(isCheckLoginBonus: true);
        else
            yield return new FirstTutorial(Root).Resume();
    }
}
