using System.Diagnostics;
using Vortan.Api;
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Results;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Matches;
using Vortan.Net;

namespace Vortan.Tests;

/// <summary>Servers that first say nothing and then no, on every screen.</summary>
public sealed class SilenceTests : GameTests
{
    private const int Refusals = 3;

    private readonly ManualResetEventSlim voice = new();

    /// <summary>The player can always try again or leave, and only a choice of the player leads to the title.</summary>
    [Fact]
    public void EveryScreenLeavesAWayOnWhenTheServersFail()
    {
        game.Enter();
        var (failed, asking) = (new List<string>(), 0);
        // The way to home has tests of its own, an error's own dialog cannot fail, and MatchTest goes into a fight by itself.
        foreach (
            var tag in SceneRoot
                .Instance.Screens.Tags.Except([.. ScreenTests.Roads, "Title", "Attention", "EmptyScene", "CommonErrorDialog", "MatchTest"])
                .ToArray()
        )
        {
            voice.Reset();
            Trouble = request =>
            {
                voice.Wait();
                if (request is not LoginUserRequest)
                    throw new InvalidOperationException("The servers say no.");
            };
            // Some screens belong to the first tutorial and go back to it, where the back key leads nowhere.
            UserDataRoot.Instance.UserData.Tutorial.UpdateGroupId(UserData.TutorialData.TUTORIAL_GROUP_MAX + 1);
            SceneRoot.Instance.ChangeScene(tag);
            var told = 0;
            for (var calm = 0; calm < 5; calm++)
            {
                // Silent requests, too: refused late, they would open an error over the next page.
                if (!Go(static () => IsCalm && (SceneRoot.Instance.currentScene is CommonErrorDialog || !ClientRequest.Instance.IsAsking)))
                {
                    failed.Add($"{tag}: stuck at {Where}");
                    break;
                }
                if (SceneRoot.Instance.currentScene is not CommonErrorDialog error)
                    continue;
                // The first failure is a silence, which the player can cure. Then the servers are back, and refuse.
                if (told++ == 0 && error.Right.Button is not { Owner.ActiveInHierarchy: true })
                    failed.Add($"{tag}: no second try");
                voice.Set();
                // Some questions are asked again as often as the player wants.
                if (told > Refusals)
                    Trouble = null;
                // Home may lay a dialog of its own over the error. The player answers that one first.
                (error.Right.Button.Owner.ActiveInHierarchy ? error.Right.Button : error.Center.Button).OnPointerClick(new PointerEvent());
                Go(() => SceneRoot.Instance.currentScene != error);
                calm = 0;
            }
            voice.Set();
            Trouble = null;
            if (SceneRoot.Instance.CurrentSceneTag is "Title" or "EmptyScene")
                failed.Add($"{tag}: thrown back to the title");
            if (told == 0)
                continue;
            asking++;
            var left = SceneRoot.Instance.currentScene;
            InputQueue.Of(game.World).PressKey(Key.Back);
            game.Step();
            InputQueue.Of(game.World).ReleaseKey(Key.Back);
            if (!Go(() => IsCalm && SceneRoot.Instance.currentScene != left))
                failed.Add($"{tag}: no way back from {Where}");
            var home = SceneRoot.Instance.ForceHomeBack();
            if (!Go(() => home.IsDone && IsCalm))
                failed.Add($"{tag}: no way home from {Where}");
        }
        Assert.Empty(failed);
        Assert.True(asking > 30, $"Only {asking} screens asked the servers.");
    }

    /// <summary>The way to the title asks, too: it must not matter how long the silence lasts.</summary>
    [Fact]
    public void AfterGivingUpAPlayerGetsInAgain()
    {
        game.Enter();
        foreach (var tag in new[] { "PresentBoxScene", "GachaTop", "FriendBattleLobby" })
        {
            voice.Reset();
            Trouble = _ => voice.Wait();
            SceneRoot.Instance.ChangeScene(tag);
            Assert.True(Go(() => IsCalm && SceneRoot.Instance.currentScene is CommonErrorDialog), $"{tag}: no word about the silence");
            var error = SceneRoot.Instance.currentScene;
            game.Press<CommonErrorDialog>(static dialog => dialog.Left.Button);
            Assert.True(Go(() => IsCalm && SceneRoot.Instance.currentScene != error), $"{tag}: stuck at {Where}");

            voice.Set();
            Trouble = null;
            Assert.True(GoOn("Title"), $"{tag}: no title but {Where}");
            game.Press<Title>(static title => title.screenButton);
            Assert.True(GoOn("Home"), $"{tag}: no way in from {Where}");
        }
    }

    /// <summary>Letters would stay in the language of the device that the account came from.</summary>
    [Fact]
    public void AfterAFailureTheServersStillLearnAFetchedAccountsLanguage()
    {
        game.Reach("Title");
        UserDataRoot.Instance.localSaveData.snsCach.AddFlg(LocalSaveData.SNSCach.TYPE.HLID, isRecapture: true);
        var told = 0;
        Trouble = request =>
        {
            if (request is SetOptionsRequest && told++ == 0)
                throw new InvalidOperationException("No languages now.");
        };
        game.Press<Title>(static title => title.screenButton);
        game.Reach("CommonErrorDialog");
        var title = SceneRoot.Instance.activeScene;
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        game.Wait(() => SceneRoot.Instance.activeScene != title, "the way back");
        game.Reach("Title");
        game.Press<Title>(static title => title.screenButton);
        game.ArriveHome();
        Assert.Equal((2, false), (told, UserDataRoot.Instance.localSaveData.snsCach.IsFlg(LocalSaveData.SNSCach.TYPE.Recapture)));
    }

    /// <summary>Several loads fail at once, and the first of them asks. The way to the title ends what the page was loading.</summary>
    [Fact]
    public void AfterAnOutageTheTitleLeadsInWhateverWasLoading()
    {
        game.Enter();
        voice.Set();
        var downloads = new Watched(game.World.Service<IDownloads>());
        game.World.AddService<IDownloads>(downloads);
        // Those that failed come when the servers are back.
        var missing = new Queue<string>(["alder", "brill", "cicely", "cob", "dax", "dulcie", "gloam", "gorse"]);
        string Missing() => $"character/data/battle/fighter_{missing.Dequeue()}";
        Action<SceneBase>[] loads =
        [
            static _ => ClientRequest.Instance.GetNotificationStatus(),
            static page => page.Run(InformationFunction.GetJson(static _ => { })),
            page => page.Run(AssetHolderRoot.Instance.loader.DownloadAssetBundle(Missing())),
            _ => AssetLoader.Take<Sprite>(Missing()),
        ];
        foreach (var first in loads)
        {
            var page = SceneRoot.Instance.activeScene!;
            Close();
            downloads.Taken.Clear();
            first(page);
            Assert.True(
                Go(static () => IsCalm && SceneRoot.Instance.currentScene is CommonErrorDialog),
                $"No word about the outage at {Where}"
            );
            foreach (var load in loads.Where(load => load != first))
                load(page);
            // The loader of tables tries four times before it asks.
            Assert.True(Go(() => downloads.Taken.Count(static download => download.Error != null) >= 4));
            game.Step();
            game.Press<CommonErrorDialog>(static dialog => dialog.Left.Button);
            Assert.True(
                Go(static () =>
                    SceneRoot.Instance is { activeScene: LocalizeLoad, currentScene: CommonErrorDialog { isSceneEnable: true } }
                ),
                $"No word about the outage on the way to the title, at {Where}"
            );

            servers = Open(servers.Addresses);
            Assert.True(GoOn("Title"), $"No title but {Where}");
            game.Press<Title>(static title => title.screenButton);
            Assert.True(GoOn("Home"), $"No way in from {Where}");
        }
    }

    /// <summary>Remembers the loader's news.</summary>
    private sealed class Watched(IDownloads downloads) : IDownloads
    {
        public List<Download> Taken { get; } = [];

        public Download Get(string address)
        {
            var download = downloads.Get(address);
            // Pictures are asked for on other threads.
            if (address.Contains("?t="))
                Taken.Add(download);
            return download;
        }
    }

    /// <summary>The servers stand still while a won battle is told to them, and go on when the player has answered.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AVictoryOutlastsASilence(bool triesAgain)
    {
        const byte Won = 1;
        game.Enter();
        var (root, server, stage) = (SceneRoot.Instance, ClientRequest.Instance, DataBaseRoot.Original.story_master.data[0]);
        var (id, own) = (stage.story_master_id, UserDataRoot.Instance.UserData.unit.unitInfo[0].id);
        var opening = server.PlayStoryBattle(new(0, id, 0, own, -1, -1, -1, -1, -1, 0, 0, TimeFunction.NowUnixTime));
        game.Wait(() => opening.IsDone, "the battle");

        Trouble = _ => voice.Wait();
        var report = new BattleReport<GetResultStoryBattleResponse>
        {
            Upload = done => MissionManager.Upload([new()], id, done),
            Send = (pages, taken, refused) =>
                server.GetResultStoryBattle(
                    new(0, Won, 0, UserDataRoot.Instance.sessionInfo, pages, TimeFunction.NowUnixTime),
                    taken,
                    refused
                ),
            Ask = root.AskToSendAgain,
        };
        root.Run(report.Run());
        root.Open<BattleResultStory>(page =>
            page.Setting(stage, new BattleOutcome(Result.Win, false, 1, null!), report, static _ => Array.Empty<object>().GetEnumerator())
        );
        Assert.True(Go(() => IsCalm && root.currentScene is CommonErrorDialog), $"No word about the silence at {Where}");
        game.Press<CommonErrorDialog>(dialog => (triesAgain ? dialog.Right : dialog.Left).Button);
        voice.Set();
        Trouble = null;
        Assert.True(
            Go(() => triesAgain ? root.currentScene is BattleResultStory { IsOffered: true } : IsCalm && root.CurrentSceneTag == "Title"),
            $"Stuck at {Where}"
        );
        Assert.Equal(triesAgain, report.Answer != null);
    }

    /// <summary>The player tries again after each failure.</summary>
    private bool GoOn(string sceneTag) =>
        Go(() =>
        {
            if (IsCalm && SceneRoot.Instance.currentScene is CommonErrorDialog error)
                (error.Right.IsSetUp ? error.Right : error.Center).Button.OnPointerClick(new PointerEvent());
            return IsCalm && SceneRoot.Instance.CurrentSceneTag == sceneTag;
        });

    private static string Where => $"{SceneRoot.Instance.activeScene?.sceneTag}/{SceneRoot.Instance.piledScene?.sceneTag}";

    /// <summary>The player can touch something.</summary>
    private static bool IsCalm =>
        SceneRoot.Instance is { isChange: false, isOpenSceneNow: false, isCloseSceneNow: false, currentScene.isSceneEnable: true }
        && (
            SceneRoot.Instance.currentScene is CommonErrorDialog
            || !GeneralRoot.Instance.UIRay.display && !GeneralRoot.Instance.UILoading.display
        );

    /// <summary>In long steps. Only servers that keep silent lose the client's patience; busy ones do not.</summary>
    private bool Go(Func<bool> condition)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); Thread.Sleep(GeneralRoot.Instance.UILoading.display ? 1 : 0))
        {
            if (clock.Elapsed.TotalSeconds > Patience.MostSeconds)
                return false;
            game.Step(1 / 10f, othersSeconds: voice.IsSet ? 0 : 1);
        }
        return true;
    }
}
