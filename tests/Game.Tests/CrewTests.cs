using Vortan.Api;
using Vortan.Core;
using Vortan.Game.Crews;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Tests;

public sealed class CrewTests : GameTests
{
    /// <summary>
    /// All five pages are equally high, the first three places have marks, and only the last page closes. Keys that are quicker than the
    /// pages turn them, too.
    /// </summary>
    [Fact]
    public void ARaceIsToldInFivePages()
    {
        game.Enter();
        SceneRoot.Instance.Open<CargoSeasonResultDialog>(static dialog =>
            dialog.Setting(
                new ReceiveGuildRewardResponse
                {
                    CompletionAggregateSeasonId = CrewWeek.Of(TimeFunction.NowUnixTime) - 1,
                    TotalRanking = 2,
                    BattleCategoryRanking = 4,
                    ActiveCategoryRanking = -1,
                    CollectorCategoryRanking = 1,
                    ContributePoint = 1200,
                }
            )
        );
        game.Reach("CargoSeasonResultDialog");
        var dialog = (CargoSeasonResultDialog)SceneRoot.Instance.currentScene!;
        List<(int, bool)> pages = [];
        var box = dialog.backButton.Owner.Parent!.Parent!.Rect;
        var height = box.Height;
        for (var page = 0; page < 5; page++)
        {
            Assert.Equal(height, box.Height);
            pages.Add((page, ((CargoSeasonResultItem)dialog.view.infinityScroll.CellOf(page)).mark.Owner.Active));
            dialog.SceneCloseAction();
            game.Step();
        }
        Assert.Equal([(0, true), (1, false), (2, false), (3, true), (4, false)], pages);
        game.Wait(() => SceneRoot.Instance.currentScene != dialog, "the end of the news");
    }

    /// <summary>
    /// The news arrives on the way in from the menu, which says nothing about captains itself. Results of races are told first, and ask for
    /// the crew again.
    /// </summary>
    [Fact]
    public void ALostCaptainHearsOfIt()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        Run(CargoFunction.Ask(root, new SetupGuildRequest(0, "Clocks", 255, 9000, 0, "", 1, TimeFunction.NowUnixTime)));
        Run(CargoFunction.Refresh(root));
        CargoFunction.Home.response!.GuildEntryStatus = (byte)JOIN_STATUS.MASTER_REMOVED;
        Run(CargoFunction.Refresh(root));
        Run(root.EnterCrew());
        List<string> told = [];
        game.Wait(
            () =>
            {
                if (root is { isCloseSceneNow: false, currentScene: DialogBase { isSceneEnable: true } dialog })
                {
                    if (dialog is CommonDialog)
                        told.Add(dialog.dialogText!.Content);
                    dialog.SceneCloseAction();
                }
                return CargoFunction.Status == JOIN_STATUS.JOINED;
            },
            "the end of the news"
        );
        Assert.Contains(Words.Of(game.World, Kind.CARGO, 9021), told);
    }

    /// <summary>The servers tell it only once, also to players who don't come through the menu.</summary>
    [Fact]
    public void AnAcceptedPlayerHearsOfItOnTheSearchPage()
    {
        const byte OnRequest = 1;
        const int AnyPolicy = -1,
            Accepted = 4019;
        game.Enter();
        var (root, crew) = (SceneRoot.Instance, 0L);
        Run(
            CargoFunction.Ask(
                root,
                new SearchGuildRequest(0, AnyPolicy, OnRequest, 1),
                answer => crew = answer.GuildBasicInfoList.First(static found => found.MemberCount < found.MemberMax).GuildId
            )
        );
        Run(CargoFunction.Ask(root, new RequestGuildEntryRequest(0, crew, TimeFunction.NowUnixTime)));
        clock.Ahead += TimeSpan.FromMinutes(1);
        root.ChangeScene("CargoSearch");
        game.Reach("CommonDialog");
        Assert.Equal(Words.Of(game.World, Kind.CARGO, Accepted), ((CommonDialog)root.currentScene!).dialogText!.Content);
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Wait(() => root.activeScene is CargoTop, "the crew");
    }

    /// <summary>Nothing opens when the player has just left a crew, so the menu goes on.</summary>
    [Fact]
    public void TheMenuComesBackAfterWordsAboutTheWait()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        Run(CargoFunction.Ask(root, new SetupGuildRequest(0, "Clocks", 255, 9000, 0, "", 1, TimeFunction.NowUnixTime)));
        Run(CargoFunction.Ask(root, new BreakupGuildRequest(0, TimeFunction.NowUnixTime)));
        Run(CargoFunction.Refresh(root));
        root.Open<FooterSubView>();
        game.Reach("FooterSubView");
        game.Press<FooterSubView>(static menu => menu.places.First(static place => place.SceneTag == "Guild").Button);
        game.Reach("CommonDialog");
        Assert.Equal(JOIN_STATUS.UNJOIN_INTERVAL, CargoFunction.Status);
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Reach("FooterSubView");
    }

    /// <summary>The notice comes while the page still loads. The player leaves it by the back key as by its button.</summary>
    [Fact]
    public void TheBackKeyAnswersWhileAPageLoads()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        Run(CargoFunction.Ask(root, new SetupGuildRequest(0, "Clocks", 255, 9000, 0, "", 1, TimeFunction.NowUnixTime)));
        Run(CargoFunction.Refresh(root));
        // The race has ended since.
        CargoFunction.Home.response!.CurrentSeasonId--;
        root.ChangeScene("CargoRankingDetail");
        game.Wait(() => root is { isOpenSceneNow: false, currentScene: CommonDialog { isSceneEnable: true } }, "the end of the race");
        GeneralRoot.Instance.Get<AndroidBackButton>()!.OnKeyBack();
        game.Wait(() => root.activeScene is CargoTop, "the crew");
    }

    /// <summary>What was touched is gone by now. No cover hides the screen while a page loads over another, but touches are kept away.</summary>
    [Fact]
    public void MessagesCanBeAnsweredWhileAPageLoadsOverAnother()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        Run(CargoFunction.Ask(root, new SetupGuildRequest(0, "Clocks", 255, 9000, 0, "", 1, TimeFunction.NowUnixTime)));
        Run(CargoFunction.Refresh(root));
        foreach (
            var answer in new[]
            {
                () => game.Press<CommonDialog>(static dialog => dialog.Center.Button),
                static () => GeneralRoot.Instance.Get<AndroidBackButton>()!.OnKeyBack(),
            }
        )
        {
            root.Open<CargoLogThread>(static page => page.Setting(new GuildLog { LogId = 404 }));
            game.Wait(() => root.currentScene is CommonDialog { isSceneEnable: true }, "the message");
            answer();
            game.Reach("CargoLogThread");
        }
    }

    /// <summary>Their way out does more than close them: one waits for what is being sent, the other may ask first.</summary>
    [Fact]
    public void TheBackKeyLeavesDialogsWithAWayOutOfTheirOwn()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        foreach (
            var open in new Func<SceneRequest>[]
            {
                () => root.Open<CargoMessageDialog>(static dialog => dialog.SetParam(1, 1)),
                () => root.Open<CargoIconSettingDialog>(static dialog => dialog.Setting(CargoIcon.Info.Of(0, 0, 0))),
            }
        )
        {
            var dialog = open();
            game.Wait(() => root is { isOpenSceneNow: false, piledScene.isSceneEnable: true }, "the dialog");
            GeneralRoot.Instance.Get<AndroidBackButton>()!.OnKeyBack();
            game.Wait(() => dialog.IsDone, "its end");
            // Presses right after one that had an effect don't count.
            for (var frame = 0; frame < 60; frame++)
                game.Step();
        }
    }

    private void Run(System.Collections.IEnumerator steps)
    {
        var isDone = false;
        SceneRoot.Instance.Run(Steps());
        game.Wait(() => isDone, "the servers");

        System.Collections.IEnumerator Steps()
        {
            yield return steps;
            isDone = true;
        }
    }

    /// <summary>Days and hours are rounded up, minutes down.</summary>
    [Fact]
    public void WaitsAreNeverShorterThanTold()
    {
        game.Enter();
        foreach (var (minutes, text, number) in new[] { (1441, 52, 2), (1381, 53, 24), (59.9, 54, 59), (-5, 54, 0) })
            Assert.Equal(
                Words.Of(game.World, Kind.COM, text, number),
                CargoFunction.GetLimitDateText(game.World, TimeSpan.FromMinutes(minutes))
            );
    }
}
