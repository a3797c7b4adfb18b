using System.Diagnostics;
using Glyphset.Runtime.IO;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Content;
using Vortan.Content.Pack;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Battle.Tuning;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game;
using Vortan.Game.Battle;
using Vortan.Game.Downloads;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Net;

using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Tests;

/// <summary>The whole game without a window, against real servers.</summary>
public sealed class StartTests : IDisposable
{
    private static readonly ContentPack pack = new();
    /// <summary>Nothing is drawn here: bodies and pictures may be placeholders.</summary>
    private static readonly AssetPack words = AssetPack.Create(BundleRecipe.Words, Path.Combine(Path.GetTempPath(), "orivane-test-pack"));

    private sealed class TurnedClock : TimeProvider
    {
        public TimeSpan Ahead { get; set; }
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }

    private readonly TurnedClock clock = new();
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("start");
    private Servers servers;
    private World world = new();

    public StartTests()
    {
        servers = Open();
        Launch();
    }

    public void Dispose()
    {
        world.Dispose();
        Close();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void ANewPlayerReachesHomeAndIsKnownTheNextTime()
    {
        Enter();
        var (id, stones) = (ClientRequest.Instance.userId, UserDataRoot.Instance.UserData.Item.Stones);
        Assert.True(id > 0 && stones > 0 && UserDataRoot.Instance.UserData.unit.unitInfo.Count > 5);

        Restart();
        Press<Title>(title => title.screenButton);
        Reach("Home");
        Assert.Equal((id, stones), (ClientRequest.Instance.userId, UserDataRoot.Instance.UserData.Item.Stones));
    }

    [Fact]
    public void WhenTheServersVanishThePlayerMayTryAgain()
    {
        Enter();
        Close();
        var request = ClientRequest.Instance.GetNotificationStatus();
        Reach("CommonErrorDialog");
        Assert.False(request.isDone);

        servers = Open(servers.Addresses);
        Press<CommonErrorDialog>(dialog => dialog.Right.Button);
        Wait(() => request.isDone, "an answer after the second try");
        Wait(() => SceneRoot.Instance.activeScene is { isSceneEnable: true } && !GeneralRoot.Instance.UILoading.display, "a usable screen");
    }

    [Fact]
    public void ANewPlayerGoesOnWhereHeStopped()
    {
        Close();
        servers = Open(servers.Addresses, StartProfile.New);
        CreateAccount();
        Wait(() => UserDataRoot.Instance.UserData.Tutorial.GroupId == 1, "the first stage");
        Wait(() => ClientRequest.Instance.isServerConnected && SceneRoot.Instance.activeScene is not Title, "the tutorial");
        var stored = SceneRoot.Instance.Run(SceneRoot.Instance.UpdateTutorialGroupProc((int)Group.NAME));
        Wait(() => stored.IsDone, "the server's word");

        Restart();
        Press<Title>(title => title.screenButton);
        Reach("NameInput");
        Wait(() => GeneralRoot.Instance.uiTutorial.navi.tapObj.Active, "the guide's last word");
        InputQueue.Of(world).PressKey(Key.Enter);
        Name("Pim%");
        Assert.Equal("Pim", UserDataRoot.Instance.UserData.common.name);
        Wait(() => SceneRoot.Instance.activeScene is LoginBonusFlow, "the first morning's post");
        Assert.True(UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial);
    }

    /// <summary>A player who answers whatever he is asked gets home, at whatever step the servers were gone for a while.</summary>
    [Theory]
    [InlineData("Attention")]
    [InlineData("TermsOfServiceDialog")]
    [InlineData("CapyDialog")]
    [InlineData("TitleLoad")]
    public void ServersMayVanishAtAnyStep(string sceneTag)
    {
        var (isGone, hasBeenGone, calm, last) = (false, false, Stopwatch.StartNew(), (SceneBase?)null);
        Wait(() =>
        {
            var screen = SceneRoot.Instance.currentScene;
            if (!hasBeenGone && screen?.sceneTag == sceneTag)
            {
                Close();
                (isGone, hasBeenGone) = (true, true);
            }
            if (screen != last || screen is not { isSceneEnable: true }) calm.Restart();
            last = screen;
            // A player needs time to read, and a question must not run away from him.
            if (calm.Elapsed.TotalSeconds < (isGone ? .6 : .05)) return false;
            calm.Restart();
            // Whoever reads of a failure tries again, by then with success.
            if (isGone && screen is CommonErrorDialog or Title or CommonDialog { Center.IsSetUp: true })
            {
                servers = Open(servers.Addresses);
                isGone = false;
            }
            var next = screen switch
            {
                CommonDialog dialog => (dialog.Right.IsSetUp ? dialog.Right : dialog.Center).Button,
                CapyDialog dialog => PageButton(dialog),
                DialogBase dialog => dialog.buttons[^1],
                Attention attention => attention.screenButton,
                Title title => title.screenButton,
                _ => null,
            };
            next?.OnPointerClick(new PointerEvent(0));
            return screen is Home && !isGone;
        }, "home");
        Assert.True(hasBeenGone);
    }

    [Fact]
    public void AnyScreenCanBeTheFirstOne()
    {
        world.Dispose();
        world = new World();
        Launch("CharacterTop");
        Reach("CharacterTop");
        Assert.NotEmpty(UserDataRoot.Instance.UserData.unit.unitInfo);
    }

    [Fact]
    public void MaintenanceKeepsPlayersOutUntilItIsOver()
    {
        world.Dispose();
        servers.Maintenance.IsOn = true;
        world = new World();
        Launch();
        Reach("MaintenanceInformation");
        Press<MaintenanceInformation>(screen => screen.retryButton);
        Wait(() => SceneRoot.Instance.CurrentSceneTag == "LocalizeLoad", "another try");
        Reach("MaintenanceInformation");
        servers.Maintenance.IsOn = false;
        Press<MaintenanceInformation>(screen => screen.retryButton);
        Reach("LanguageSelect");
    }

    [Fact]
    public void AnAccountThatWasCutOffIsFinishedTheNextTime()
    {
        GoToAccount();
        Press<CapyDialog>(PageButton);
        // The program ends when the server knows the account and this device does not yet.
        Wait(() => UserDataRoot.Instance.localSaveData.userData.guid != "" && ClientRequest.Instance.isServerConnected, "the first connection");
        var guid = UserDataRoot.Instance.localSaveData.userData.guid;
        Restart();
        if (!UserDataRoot.Instance.localSaveData.userData.isCreateUser) CreateAccount(isAtTitle: true); else Press<Title>(title => title.screenButton);
        Reach("Home");
        Assert.Equal(guid, UserDataRoot.Instance.localSaveData.userData.guid);
    }

    [Theory]
    [InlineData("Aster", true)]
    [InlineData("Late Again", true)]
    [InlineData("そらまめ", true)]
    [InlineData(" Pim", false)]
    [InlineData("A  B", false)]
    [InlineData("50%", false)]
    [InlineData("<b>", false)]
    [InlineData("☀", false)]
    [InlineData("🙂", false)]
    public void NamesHoldPlainLetters(string name, bool isFine) => Assert.Equal(isFine, NameInputDialog.InputRegexCheck(name));

    [Fact]
    public void AFailureDuringAChangeOfScreensCanBeAnswered()
    {
        Enter();
        Close();
        SceneRoot.Instance.ChangeScene("GachaTop");
        Reach("CommonErrorDialog");
        Assert.True(GeneralRoot.Instance.UIFade.display);
        // What a finger would meet there, through all covers.
        var button = ((CommonErrorDialog)SceneRoot.Instance.currentScene!).Left.Button;
        var (input, hits) = (InputQueue.Of(world), new List<SceneObject>());
        foreach (var canvas in CanvasList.Of(world).InOrder.ToArray()) canvas.Prepare(input.ScreenSize);
        var place = button.Owner.Rect.TransformPoint(default);
        world.Service<PointerInput>().HitAll(button.Owner.GetInParents<Canvas>()!.ToScreen(new(place.X, place.Y), input.ScreenSize), hits);
        Assert.Equal(button.Owner, PointerInput.HandlerOf<IPressHandler>(hits[0]));

        servers = Open(servers.Addresses);
        Press<CommonErrorDialog>(dialog => dialog.Left.Button);
        Reach("Title");
    }

    [Fact]
    public void EveryScreenOpensAndLetsThePlayerGo()
    {
        Enter();
        string[] roads = ["LocalizeLoad", "InitialAssetDownloadCheck", "InitialAssetDownload", "AllAssetBundleDownloader", "LanguageSelectFlow", "DirectOpenFlow", "Advertising", "TitleLoad", "NameInput", "CapyDialog", "Battle", "BeforeBattleLoad", "LoginBonusFlow"];
        foreach (var tag in SceneRoot.Instance.Screens.Tags.Except(roads).ToArray())
        {
            var request = SceneRoot.Instance.ChangeScene(tag);
            Wait(() => request.IsDone, tag);
            Assert.Equal((false, tag), (request.IsRefused, SceneRoot.Instance.CurrentSceneTag));
        }
        var home = SceneRoot.Instance.ForceHomeBack();
        Wait(() => home.IsDone, "the way home");
        Reach("Home");
    }

    /// <summary>The day changes during play: the post waits behind the title, is counted once, and tomorrow's is the player's choice.</summary>
    [Fact]
    public void TheMorningPostComesWithANewDay()
    {
        Enter();
        var (user, before) = (UserDataRoot.Instance.UserData, UserDataRoot.Instance.UserData.Item.Stones);
        var wished = user.Login.SelectLoginBonusItem.Single();
        clock.Ahead = TimeSpan.FromDays(1);
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => dialog.Center.Button);
        Reach("Title");
        Press<Title>(title => title.screenButton);

        Reach("DialogItemAcquisitionDialog");
        Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        Reach("SpecialLoginBonus");
        Wait(() =>
        {
            if (SceneRoot.Instance.currentScene is SpecialLoginBonus { isSceneEnable: true }) Press<SpecialLoginBonus>(card => card.tapArea);
            return SceneRoot.Instance.CurrentSceneTag == "DialogItemAcquisitionDialog";
        }, "the daily post");
        Reach("DialogItemAcquisitionDialog");
        Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        Reach("DailyLoginBonus");
        var offers = UserDataRoot.Instance.UserData.Login.NextLoginBonusItem.LoginBonusItemList;
        Press<DailyLoginBonus>(card => card.dailyLoginBonusItems[1].Button);
        Reach("DialogItemAcquisitionDialog");
        Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        // At home the news open by themselves, and then what is announced.
        Reach("InformationList");
        Press<InformationList>(list => list.backButton);
        foreach (var _ in DataBaseRoot.Original.rectangle_banner_master.data)
        {
            Reach("RectangleBannerDialog");
            Press<RectangleBannerDialog>(banner => banner.buttons[0]);
            Wait(() => SceneRoot.Instance.piledScene == null || SceneRoot.Instance.isOpenSceneNow, "the next announcement");
        }
        Reach("Home");

        user = UserDataRoot.Instance.UserData;
        var firstDay = DataBaseRoot.Original.login_bonus_first_item_master.data[0];
        Assert.Equal((short)ItemCategory.Type.STONE, wished.CategoryId);
        Assert.Equal(before + wished.ItemCount + firstDay.item1_num, user.Item.Stones);
        Assert.Equal(offers[1].ItemId, user.Login.SelectLoginBonusItem.Single().ItemId);
    }

    /// <summary>Three battles won complete a daily mission: it pays once, and then it is off the list.</summary>
    [Fact]
    public void CompletedMissionsPayOnce()
    {
        const int Wins = 145, WinThree = 201;
        Enter();
        var progress = ClientRequest.Instance.UpdateMissionProgress(new UpdateMissionProgressRequest(0, [new(Wins, 3, -1, -1, -1, 0)], -1, 1));
        Wait(() => progress.IsDone, "the count of the battles");
        var (before, points) = (UserDataRoot.Instance.UserData.Item.Stones, MissionManager.Instance.TotalSpPoint);
        SceneRoot.Instance.ChangeScene("MissionList");
        Reach("MissionList");
        var missions = MissionManager.Instance.MissionInfoList.Where(mission => mission.is_complete).ToList();
        Assert.Contains(missions, mission => mission.MissionId == WinThree);
        Press<MissionList>(list => list.continuousRewardGetButon);
        Reach("DialogItemAcquisitionDialog");
        Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        Wait(() => SceneRoot.Instance is { isCloseSceneNow: false, piledScene: null } && !GeneralRoot.Instance.SubCast.display, "the end of the gifts");

        var prisms = missions.SelectMany(mission => mission.Rewards).Where(reward => reward.ItemType == ItemCategory.Type.STONE).Sum(reward => reward.Count);
        Assert.Equal(before + prisms, UserDataRoot.Instance.UserData.Item.Stones);
        Assert.Equal(points + missions.Sum(mission => mission.Mission.reward_flarion_point), MissionManager.Instance.TotalSpPoint);
        Assert.DoesNotContain(MissionManager.Instance.MissionInfoList, mission => mission.MissionId == WinThree);
    }

    private void Launch(string? open = null)
    {
        var trusted = new CertStore();
        trusted.Add(servers.Addresses.Authority);
        var config = new NetworkConfig
        {
            ApiServer = servers.Addresses.Host, ApiPort = servers.Addresses.LoginPort, CertStore = trusted,
            DataServer = servers.Addresses.DataServer, MaintenanceServer = servers.Addresses.Maintenance, InfomationAddress = servers.Addresses.Information,
            CapyURL = servers.Addresses.Verification,
        };
        GameServices.Add(world, config, folder.FullName, new ServerOptions { Content = new WorldContent(), Folder = "" }.MasterKey);
        if (open == null) GameStart.Run(world, "LocalizeLoad"); else DirectOpenFlow.Start(world, open);
        // The test's own questions belong to this world too.
        world.Enter();
    }

    /// <summary>From the first start to home, as a player does it.</summary>
    private void Enter()
    {
        CreateAccount();
        Reach("Home");
    }

    private void CreateAccount(bool isAtTitle = false)
    {
        GoToAccount(isAtTitle);
        Press<CapyDialog>(PageButton);
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => dialog.Left.Button);
        Wait(() => SceneRoot.Instance.piledScene is InitialAssetDownload, "the download");
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => dialog.Center.Button);
    }

    private void GoToAccount(bool isAtTitle = false)
    {
        if (!isAtTitle)
        {
            Reach("LanguageSelect");
            Press<LanguageSelect>(dialog => dialog.okButton);
            Reach("CommonDialog");
            Press<CommonDialog>(dialog => dialog.Right.Button);
            Reach("Attention");
            Press<Attention>(screen => screen.screenButton);
            Reach("Title");
        }
        Press<Title>(title => title.screenButton);
        Reach("TermsOfServiceDialog");
        Press<TermsOfServiceDialog>(dialog => dialog.buttons[1]);
        for (var question = 0; question < 3; question++)
        {
            Reach("CommonDialog");
            Press<CommonDialog>(dialog => dialog.Right.Button);
            Wait(() => SceneRoot.Instance.piledScene is not CommonDialog, "the next question");
        }
        Reach("CapyDialog");
        Wait(() => PageButton((CapyDialog)SceneRoot.Instance.currentScene!) != null, "the page");
    }

    private static ButtonExpansion PageButton(CapyDialog dialog) => dialog.mWebViewField.Owner.GetInChildren<ButtonExpansion>()!;

    /// <summary>Ends the program without warning, and starts it again up to the title.</summary>
    private void Restart()
    {
        world.Dispose();
        world = new World();
        Launch();
        Reach("Attention");
        Press<Attention>(screen => screen.screenButton);
        Reach("Title");
    }

    private void Name(string name)
    {
        Reach("NameInputDialog");
        foreach (var letter in name) { InputQueue.Of(world).Type($"{letter}"); Step(); Step(); }
        Press<NameInputDialog>(dialog => dialog.DecideButton);
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => dialog.Right.Button);
        Wait(() => UserDataRoot.Instance.UserData.common.name != "", "the name");
    }

    private void Reach(string sceneTag) =>
        Wait(() => SceneRoot.Instance is { isCloseSceneNow: false, currentScene: { isSceneEnable: true } scene } && scene.sceneTag == sceneTag
            && (scene is CommonErrorDialog || !GeneralRoot.Instance.UIRay.display), sceneTag);

    private static void Press<T>(Func<T, ButtonExpansion> button) where T : SceneBase =>
        button((T)SceneRoot.Instance.currentScene!).OnPointerClick(new PointerEvent(0));

    private void Wait(Func<bool> condition, string what)
    {
        for (var clock = System.Diagnostics.Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            Assert.True(clock.Elapsed.TotalSeconds < 30, $"Never reached: {what}. The screen is {SceneRoot.Instance.CurrentSceneTag}.");
            Step();
        }
    }

    private void Step()
    {
        InputQueue.Of(world).NextFrame();
        world.Step(1 / 60f);
    }

    private Servers Open(ServerAddresses? before = null, StartProfile start = StartProfile.Ready) => Servers.Start(new ServerOptions
    {
        Content = Orivane.Create(pack, words), Folder = Path.Combine(folder.FullName, "servers"), Start = start, Clock = clock,
        LoginPort = before?.LoginPort ?? 0, GamePort = before?.GamePort ?? 0, DataPort = before?.Web.Port ?? 0,
    }).GetAwaiter().GetResult();

    private void Close() => servers.DisposeAsync().AsTask().Wait();
}
