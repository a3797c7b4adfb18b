using Glyphset.Runtime.IO;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Content;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Battle.Tuning;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Vortan.Game;
using Vortan.Game.Battle;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Net;

namespace Vortan.Tests;

/// <summary>The whole game without a window, against real servers.</summary>
public sealed class StartTests : IDisposable
{
    private static readonly ContentPack pack = new();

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

        world.Dispose();
        world = new World();
        Launch();
        Reach("Attention");
        Press<Attention>(screen => screen.screenButton);
        Reach("Title");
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
    public void EveryScreenOpensAndLetsThePlayerGo()
    {
        Enter();
        string[] roads = ["LocalizeLoad", "LanguageSelectFlow", "Advertising", "TitleLoad", "NameInput", "CapyDialog", "Battle", "BeforeBattleLoad"];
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

    private void Launch()
    {
        var trusted = new CertStore();
        trusted.Add(servers.Addresses.Authority);
        var config = new NetworkConfig
        {
            ApiServer = servers.Addresses.Host, ApiPort = servers.Addresses.LoginPort, CertStore = trusted,
            DataServer = servers.Addresses.DataServer, MaintenanceServer = servers.Addresses.Maintenance, InfomationAddress = servers.Addresses.Information,
            CapyURL = servers.Addresses.Verification,
        };
        world.AddService<IFigures>(new NoFigures());
        world.AddService<IBattleAssets>(new NoFigures());
        world.AddService(ContentPack.Texts(LanguageKind.English));
        GameServices.Add(world, config, folder.FullName, new ServerOptions { Content = new WorldContent(), Folder = "" }.MasterKey);
        GameStart.Run(world, "LocalizeLoad");
        // The test's own questions belong to this world too.
        world.Enter();
    }

    /// <summary>From the first start to home, as a player does it.</summary>
    private void Enter()
    {
        Reach("LanguageSelect");
        Press<LanguageSelect>(dialog => dialog.okButton);
        Reach("CommonDialog");
        Press<CommonDialog>(dialog => dialog.Right.Button);
        Reach("Attention");
        Press<Attention>(screen => screen.screenButton);
        Reach("Title");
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
        Wait(() => ((CapyDialog)SceneRoot.Instance.currentScene!).mWebViewField.Owner.GetInChildren<ButtonExpansion>() != null, "the page");
        Press<CapyDialog>(dialog => dialog.mWebViewField.Owner.GetInChildren<ButtonExpansion>()!);
        Reach("Home");
    }

    private void Reach(string sceneTag) => Wait(() => SceneRoot.Instance.currentScene is { isSceneEnable: true } scene && scene.sceneTag == sceneTag, sceneTag);

    private static void Press<T>(Func<T, ButtonExpansion> button) where T : SceneBase =>
        button((T)SceneRoot.Instance.currentScene!).OnPointerClick(new PointerEvent(0));

    private void Wait(Func<bool> condition, string what)
    {
        for (var clock = System.Diagnostics.Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            Assert.True(clock.Elapsed.TotalSeconds < 30, $"Never reached: {what}. The screen is {SceneRoot.Instance.CurrentSceneTag}.");
            world.Step(1 / 60f);
        }
    }

    private Servers Open(ServerAddresses? before = null) => Servers.Start(new ServerOptions
    {
        Content = Orivane.Create(pack), Folder = Path.Combine(folder.FullName, "servers"), Start = StartProfile.Ready,
        LoginPort = before?.LoginPort ?? 0, GamePort = before?.GamePort ?? 0, DataPort = before?.Web.Port ?? 0,
    }).GetAwaiter().GetResult();

    private void Close() => servers.DisposeAsync().AsTask().Wait();

    private sealed class NoFigures : IFigures, IBattleAssets
    {
        public BattleSystemParam Tuning => new();
        public IReadOnlyList<int> StageIds => [];
        public Task<BattleCast> GetFighter(int characterId) => Task.FromException<BattleCast>(new NotSupportedException());
        public Task<StageModel> GetStage(int id) => Task.FromException<StageModel>(new NotSupportedException());

        public Task<FigureKit> Get(int characterId) => Task.FromException<FigureKit>(new NotSupportedException("Nothing is drawn here."));
    }
}
