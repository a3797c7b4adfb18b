using System.Net;
using System.Net.Sockets;
using Glyphset.Runtime;
using Glyphset.Runtime.IO;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Content;
using Vortan.Content.Pack;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game;
using Vortan.Game.Downloads;
using Vortan.Game.Home;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Widgets;
using Vortan.Net;

namespace Vortan.Tests;

/// <summary>The whole game of one player without a window. It acts as a player does, and waits for a limited time.</summary>
internal sealed class RunningGame : IDisposable
{
    private static readonly ContentPack pack = new();

    /// <summary>Two fighters and their ring. The straw figure for previews of arts is there as well.</summary>
    public const int Wren = 9000,
        Bram = 2,
        Ring = 1;

    private static readonly string[] needed =
    [
        "character/data/modelorder/fighter_wren",
        "character/data/modelorder/fighter_bram",
        "character/data/modelorder/fighter_strawsam",
        $"stage/data/{pack.Master.stage_master.data.First(static row => row.battle_stage_id == Ring).battle_stage_asset_name}",
    ];

    /// <summary>Words, sounds and rules. Nothing is drawn here: bodies and pictures may be placeholders, but for one fight.</summary>
    private static readonly AssetPack assets = AssetPack.Create(
        BundleRecipe.All(pack).Where(static recipe => !recipe.IsLasting || needed.Contains(recipe.Name)),
        // Users of a machine share the folder for temporary files, but can't write into each other's.
        Path.Combine(Path.GetTempPath(), $"orivane-test-pack-{Environment.UserName}")
    );
    private static int lastPort = Random.Shared.Next(12_000, 30_000);
    private readonly World.Scope scope;
    private readonly bool isKnown;
    private bool isOver;

    /// <summary>Frames without anything new after which nothing more will come.</summary>
    private const int Quiet = 30;
    private int steps;

    /// <param name="folder">This player's files. With the same files, the player is known.</param>
    /// <param name="open">The screen to begin with, instead of the whole way there.</param>
    public RunningGame(Servers servers, string folder, string? open = null)
    {
        isKnown = Directory.Exists(Path.Combine(folder, "save"));
        // The test's own questions belong to the newest game.
        scope = World.Enter();
        var config = new NetworkConfig
        {
            ApiServer = servers.Addresses.Host,
            ApiPort = servers.Addresses.LoginPort,
            CertStore = new CertStore { Mark = servers.Addresses.Mark },
            DataServer = servers.Addresses.DataServer,
            MaintenanceServer = servers.Addresses.Maintenance,
            InfomationAddress = servers.Addresses.Information,
            CapyURL = servers.Addresses.Verification,
            SignInServer = servers.Addresses.SignIn,
        };
        GameServices.Add(World, config, folder, new ServerOptions { Content = new WorldContent(), Folder = "" }.MasterKey);
        if (open == null)
            GameStart.Run(World, "LocalizeLoad");
        else
            DirectOpenFlow.Start(World, open);
    }

    public World World { get; } = new();

    /// <summary>Servers with their own files below the folder, at the addresses that they had before.</summary>
    public static Servers Open(
        string folder,
        ServerAddresses? before = null,
        StartProfile start = StartProfile.Ready,
        TimeProvider? clock = null,
        Action<Request>? onCommand = null,
        Random? luck = null
    ) =>
        Servers
            .Start(
                new ServerOptions
                {
                    Content = Orivane.Create(pack, assets),
                    Folder = Path.Combine(folder, "servers"),
                    Start = start,
                    Clock = clock ?? new TurnedClock(),
                    OnCommand = onCommand,
                    Random = luck ?? Random.Shared,
                    LoginPort = before?.LoginPort ?? FreePort(),
                    GamePort = before?.GamePort ?? FreePort(),
                    DataPort = before?.Web.Port ?? FreePort(),
                }
            )
            .GetAwaiter()
            .GetResult();

    /// <summary>None that the system gives away by itself: servers that come back must find their old ones free.</summary>
    private static int FreePort()
    {
        while (true)
        {
            var port = Interlocked.Increment(ref lastPort);
            using var probe = new TcpListener(IPAddress.Loopback, port);
            try
            {
                probe.Start();
                return port;
            }
            catch (SocketException)
            { /* Somebody else has it. */
            }
        }
    }

    /// <summary>Home from the program's start, as a player does it: a new one also makes an account.</summary>
    public void Enter()
    {
        if (isKnown)
        {
            Reach("Title");
            Press<Title>(static title => title.screenButton);
        }
        else
            CreateAccount();
        ArriveHome();
    }

    /// <summary>Reads and closes everything that comes by itself on the way home, and chooses the first login bonus.</summary>
    public void ArriveHome()
    {
        var frames = 0;
        Wait(
            () =>
            {
                var (root, general) = (SceneRoot.Instance, GeneralRoot.Instance);
                if (
                    root is { piledScene: null, isChange: false, isOpenSceneNow: false, activeScene: Home { isSceneEnable: true } }
                    && general is { SubCast.display: false, UIRay.display: false, uiTutorial.isShow: false }
                )
                    return ++frames > Quiet;
                frames = 0;
                if (++steps % 8 != 0 || root.currentScene is not { isSceneEnable: true } screen)
                    return false;
                if (screen is DailyLoginBonus choice)
                    choice.dailyLoginBonusItems[0].Button.OnPointerClick(new PointerEvent());
                else if (screen is RectangleBannerDialog or InformationList or MoviePlayerDialog)
                    screen.SceneCloseAction();
                else if (screen is MissionPlanSelectDialog plans)
                {
                    // A plan that is being chosen needs no second press.
                    if (!general.UIRay.display)
                        ChoosePlan(plans);
                }
                else if (screen is DialogBase { buttons: [] } && !InputQueue.Of(World).IsHeld(Key.Enter))
                    InputQueue.Of(World).PressKey(Key.Enter);
                else
                    LessonTests.Follow(World);
                return false;
            },
            "home"
        );
    }

    /// <summary>Home asks at each visit until a plan is chosen.</summary>
    private static void ChoosePlan(MissionPlanSelectDialog dialog)
    {
        var button =
            dialog.planList.Owner.ActiveInHierarchy
                ? dialog.planList.Owner.AllInChildren<ButtonExpansion>().First(static row => row.Owner.ActiveInHierarchy)
            : UserDataRoot.Instance.UserData.MissionPlan.planStatus < UserData.MissionPlanData.ePlanStatus.SELECT ? dialog.rightButton
            : dialog.leftButton;
        button.OnPointerClick(new PointerEvent());
    }

    public void CreateAccount(bool isAtTitle = false)
    {
        GoToTerms(isAtTitle: isAtTitle);
        ChooseDownload();
        Download();
    }

    /// <summary>Takes what the first screens need.</summary>
    public void ChooseDownload()
    {
        Reach("SubSelectDialog");
        Press<SubSelectDialog>(static dialog => dialog.buttons[0]);
    }

    public void Download()
    {
        Wait(static () => SceneRoot.Instance.piledScene is InitialAssetDownload, "the download");
        Reach("CommonDialog");
        Press<CommonDialog>(static dialog => dialog.Center.Button);
        Wait(static () => SceneRoot.Instance.piledScene is not (CommonDialog or InitialAssetDownload), "the end of the download");
    }

    /// <summary>Past the agreements and the first options, to the download.</summary>
    /// <param name="isNew">Otherwise the player fetches an account from another device.</param>
    public void GoToTerms(bool isNew = true, bool isAtTitle = false)
    {
        if (!isAtTitle)
        {
            Reach("LanguageSelect");
            Press<LanguageSelect>(dialog =>
            {
                // Tests read English.
                dialog.viewLanguageButtons.Choose(1);
                return dialog.okButton;
            });
            Reach("CommonDialog");
            Press<CommonDialog>(dialog => dialog.Right.Button);
            Reach("Title");
        }
        Press<Title>(title => title.screenButton);
        Reach("TermsOfServiceDialog");
        Press<TermsOfServiceDialog>(dialog => dialog.buttons[1]);
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => dialog.Right.Button);
        Reach("SubSelectDialog");
        Press<SubSelectDialog>(dialog => dialog.buttons[0]);
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => (isNew ? dialog.Right : dialog.Left).Button);
    }

    public void Name(string name)
    {
        var (input, frames) = (InputQueue.Of(World), 0);
        Wait(
            () =>
            {
                // The guide speaks first.
                if (++frames % 8 == 0)
                    input.PressKey(Key.Enter);
                else
                    input.ReleaseKey(Key.Enter);
                return SceneRoot.Instance.currentScene is NameInputDialog { isSceneEnable: true };
            },
            "the question for the name"
        );
        input.ReleaseKey(Key.Enter);
        Reach("NameInputDialog");
        foreach (var letter in name)
        {
            InputQueue.Of(World).Type($"{letter}");
            Step();
            Step();
        }
        Press<NameInputDialog>(dialog => dialog.DecideButton);
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => dialog.Right.Button);
    }

    public void Reach(string sceneTag) =>
        Wait(
            () =>
            {
                if (SceneRoot.Instance is not { isCloseSceneNow: false, currentScene: { isSceneEnable: true } scene })
                    return false;
                // It comes before each title.
                if (sceneTag == "Title" && scene is Attention notice)
                    notice.screenButton.OnPointerClick(new PointerEvent());
                return scene.sceneTag == sceneTag && (scene is CommonErrorDialog || !GeneralRoot.Instance.UIRay.display);
            },
            sceneTag
        );

    public void Press<T>(Func<T, ButtonExpansion> button)
        where T : SceneBase
    {
        using var _ = World.Enter();
        Finger.Press(button((T)SceneRoot.Instance.currentScene!), Step);
    }

    public void Press(Key key)
    {
        var input = InputQueue.Of(World);
        Finger.Arrange(World);
        input.PressKey(key);
        Step();
        input.ReleaseKey(key);
        Step();
    }

    /// <summary>Otherwise the scenes of stories are skipped wherever they come.</summary>
    public bool HearsScenes { get; set; }

    /// <summary>Otherwise no advice lies over the pages.</summary>
    public bool HearsAdvice { get; set; }

    /// <summary>The player's own files have been read. What is marked earlier would replace them.</summary>
    private static bool IsKnown =>
        UserDataRoot.IsExist && DataBaseRoot.IsExist && UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial;

    public void Wait(Func<bool> condition, string what)
    {
        using var _ = World.Enter();
        Patience.Until(
            condition,
            () =>
                $"Never reached: {what}. The screen is {SceneRoot.Instance.CurrentSceneTag}. {(SceneRoot.Instance.currentScene as DialogBase)?.dialogText?.Content}",
            () =>
            {
                if (!HearsScenes && SceneRoot.IsExist && SceneRoot.Instance.currentScene is StoryDemo { isSceneEnable: true } scene)
                    scene.OnSkip();
                if (UserDataRoot.IsExist && UserDataRoot.Instance.Owner.Get<RecommendPopRoot>() is { } advice)
                    advice.Enabled = HearsAdvice;
                // Fighters have no bodies here, so new ones can't show what they can do.
                if (IsKnown && SceneRoot.NextIntroduction is { } guest)
                    UserDataRoot.Instance.localSaveData.eventNotice.AddBattlePreviewOrderIds(guest.battleprevieworder_master_id);
                Step();
            }
        );
    }

    public void Dispose()
    {
        if (isOver)
            return;
        isOver = true;
        scope.Dispose();
        World.Dispose();
    }

    public Action? BeforeFrame { get; set; }

    public void Step() => Step(1 / 60f);

    /// <param name="othersSeconds">
    /// The game's clock runs ahead of the real one here. Servers that are only busy have all the time they need, unless a test is about that.
    /// </param>
    public void Step(float seconds, float othersSeconds = 0)
    {
        BeforeFrame?.Invoke();
        InputQueue.Of(World).NextFrame();
        World.Step(seconds, othersSeconds);
    }
}
