using System.Diagnostics;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Fighters;
using Vortan.Game.Party;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Scenario;
using Vortan.Game.Selection;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Vortan.Rules.Stories;
using Vortan.Scenario.Play;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Net;

using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Tests;

/// <summary>The whole game without a window, against real servers.</summary>
public sealed class StartTests : IDisposable
{
    private sealed class TurnedClock : TimeProvider
    {
        public TimeSpan Ahead { get; set; }
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }

    private readonly TurnedClock clock = new();
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("start");
    private Servers servers;
    private RunningGame game;

    public StartTests()
    {
        servers = Open();
        game = new RunningGame(servers, folder.FullName);
    }

    public void Dispose()
    {
        game.Dispose();
        Close();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void ANewPlayerReachesHomeAndIsKnownTheNextTime()
    {
        game.Enter();
        var (id, stones) = (ClientRequest.Instance.userId, UserDataRoot.Instance.UserData.Item.Stones);
        Assert.True(id > 0 && stones > 0 && UserDataRoot.Instance.UserData.unit.unitInfo.Count > 5);

        Restart();
        // Nervous fingers get in as well, and only once.
        for (var i = 0; i < 2; i++) game.Press<Title>(title => title.screenButton);
        game.Reach("Home");
        Assert.Equal((id, stones), (ClientRequest.Instance.userId, UserDataRoot.Instance.UserData.Item.Stones));
    }

    [Fact]
    public void WhenTheServersVanishThePlayerMayTryAgain()
    {
        game.Enter();
        Close();
        var request = ClientRequest.Instance.GetNotificationStatus();
        game.Reach("CommonErrorDialog");
        Assert.False(request.isDone);

        servers = Open(servers.Addresses);
        game.Press<CommonErrorDialog>(dialog => dialog.Right.Button);
        game.Wait(() => request.isDone, "an answer after the second try");
        game.Wait(() => SceneRoot.Instance.activeScene is { isSceneEnable: true } && !GeneralRoot.Instance.UILoading.display, "a usable screen");
    }

    [Fact]
    public void ANewPlayerGoesOnWhereHeStopped()
    {
        Close();
        servers = Open(servers.Addresses, StartProfile.New);
        game.CreateAccount();
        game.Wait(() => UserDataRoot.Instance.UserData.Tutorial.GroupId == 1, "the first stage");
        game.Wait(() => ClientRequest.Instance.isServerConnected && SceneRoot.Instance.activeScene is not Title, "the tutorial");
        var stored = SceneRoot.Instance.Run(SceneRoot.Instance.UpdateTutorialGroupProc((int)Group.NAME));
        game.Wait(() => stored.IsDone, "the server's word");

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("NameInput");
        game.Wait(() => GeneralRoot.Instance.uiTutorial.navi.tapObj.Active, "the guide's last word");
        InputQueue.Of(game.World).PressKey(Key.Enter);
        game.Name("Pim%");
        Assert.Equal("Pim", UserDataRoot.Instance.UserData.common.name);
        game.Wait(() => SceneRoot.Instance.activeScene is LoginBonusFlow, "the first morning's post");
        Assert.True(UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial);
    }

    /// <summary>A player who answers whatever he is asked gets home, at whatever step the servers were gone for a while.</summary>
    [Theory]
    [InlineData("Attention")]
    [InlineData("TermsOfServiceDialog")]
    [InlineData("CapyDialog")]
    [InlineData("InitialAssetDownload")]
    [InlineData("TitleLoad")]
    public void ServersMayVanishAtAnyStep(string sceneTag)
    {
        var (isGone, hasBeenGone, calm, last) = (false, false, Stopwatch.StartNew(), (SceneBase?)null);
        game.Wait(() =>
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
                SubSelectDialog dialog => dialog.buttons[0],
                CommonDialog dialog => (dialog.Right.IsSetUp ? dialog.Right : dialog.Center).Button,
                CapyDialog dialog => RunningGame.PageButton(dialog),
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
    public void NothingOpensOnScreensThatAreAboutToGo()
    {
        game.Enter();
        SceneRoot.Instance.ForceTitleBack();
        var asked = SceneRoot.Instance.OpenScene("InquiryDialog");
        game.Wait(() => asked.IsDone, "an answer");
        Assert.True(asked.IsRefused);
        game.Reach("Title");
    }

    [Fact]
    public void AnyScreenCanBeTheFirstOne()
    {
        game.Dispose();
        game = new RunningGame(servers, folder.FullName, "CharacterTop");
        game.Reach("CharacterTop");
        Assert.NotEmpty(UserDataRoot.Instance.UserData.unit.unitInfo);
    }

    [Fact]
    public void MaintenanceKeepsPlayersOutUntilItIsOver()
    {
        game.Dispose();
        servers.Maintenance.IsOn = true;
        game = new RunningGame(servers, folder.FullName);
        game.Reach("MaintenanceInformation");
        game.Press<MaintenanceInformation>(screen => screen.retryButton);
        game.Wait(() => SceneRoot.Instance.CurrentSceneTag == "LocalizeLoad", "another try");
        game.Reach("MaintenanceInformation");
        servers.Maintenance.IsOn = false;
        game.Press<MaintenanceInformation>(screen => screen.retryButton);
        game.Reach("LanguageSelect");
    }

    [Fact]
    public void AnAccountThatWasCutOffIsFinishedTheNextTime()
    {
        game.GoToAccount();
        game.Press<CapyDialog>(RunningGame.PageButton);
        // The program ends when the server knows the account and this device does not yet.
        game.Wait(() => UserDataRoot.Instance.localSaveData.userData.guid != "" && ClientRequest.Instance.isServerConnected, "the first connection");
        var guid = UserDataRoot.Instance.localSaveData.userData.guid;
        Restart();
        if (!UserDataRoot.Instance.localSaveData.userData.isCreateUser) game.CreateAccount(isAtTitle: true); else game.Press<Title>(title => title.screenButton);
        game.Reach("Home");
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
        game.Enter();
        Close();
        SceneRoot.Instance.ChangeScene("GachaTop");
        game.Reach("CommonErrorDialog");
        Assert.True(GeneralRoot.Instance.UIFade.display);
        // What a finger would meet there, through all covers.
        var button = ((CommonErrorDialog)SceneRoot.Instance.currentScene!).Left.Button;
        var (input, hits) = (InputQueue.Of(game.World), new List<SceneObject>());
        foreach (var canvas in CanvasList.Of(game.World).InOrder.ToArray()) canvas.Prepare(input.ScreenSize);
        var place = button.Owner.Rect.TransformPoint(default);
        game.World.Service<PointerInput>().HitAll(button.Owner.GetInParents<Canvas>()!.ToScreen(new(place.X, place.Y), input.ScreenSize), hits);
        Assert.Equal(button.Owner, PointerInput.HandlerOf<IPressHandler>(hits[0]));

        servers = Open(servers.Addresses);
        game.Press<CommonErrorDialog>(dialog => dialog.Left.Button);
        game.Reach("Title");
    }

    [Fact]
    public void APictureExplainsAScreenOnceAndWheneverThePlayerAsks()
    {
        game.Enter();
        SceneRoot.Instance.ChangeScene("CharacterSelect");
        game.Reach("TutorialImagePopupDialog");
        game.Press<TutorialImagePopupDialog>(static dialog => dialog.buttons[0]);
        game.Reach("CharacterSelect");

        SceneRoot.Instance.ChangeScene("Home");
        game.Reach("Home");
        SceneRoot.Instance.ChangeScene("CharacterSelect");
        game.Reach("CharacterSelect");
        var frames = 0;
        game.Wait(() => ++frames > 30, "a picture that must not come");
        Assert.Equal("CharacterSelect", SceneRoot.Instance.CurrentSceneTag);
        game.Press<CharacterSelect>(static screen => screen.Owner.GetInChildren<TutorialImagePopupOpener>()!.btnObject);
        game.Reach("TutorialImagePopupDialog");
    }

    [Fact]
    public void AScenePlaysByItselfToItsEndAndKeepsThatWish()
    {
        game.Enter();
        var isOver = false;
        game.HearsScenes = true;
        MainDemoPlay.Play(SceneRoot.Instance, 10102, () => isOver = true);
        game.Reach("StoryDemo");
        var scene = (StoryDemo)SceneRoot.Instance.currentScene!;
        var said = 0;
        scene.ScenarioEngineStarter.Engine.Page.ChangeText += _ => said++;
        // A touch stops the pages from turning by themselves, and turns none.
        game.Press<StoryDemo>(static player => player.autoButton);
        var page = scene.ScenarioEngineStarter.Engine.Page;
        game.Wait(() => page is { Status: PageStatus.Waiting, HasText: true } && !scene.ScenarioEngineStarter.Engine.Ui.IsInputBlocked, "the first words");
        var before = page.Text;
        page.Touch();
        Assert.Equal((false, before), (scene.IsAuto, page.Text));

        game.Press<StoryDemo>(static player => player.autoButton);
        game.Wait(() => isOver, "the end of the scene");
        Assert.True(said >= 4);
        Assert.True(UserDataRoot.Instance.localSaveData.demoAutoSetting.isStoryAuto);
    }

    [Fact]
    public void FightersAreFoundByWords()
    {
        game.Enter();
        var all = Vortan.Game.Fighters.CharacterSelectList.All(withMissing: true);
        int Find(string text) => all.Count(Vortan.Game.Fighters.CharacterQuery.Parse(SceneRoot.Instance.World, text));
        Assert.Equal((all.Length, 1, 2, 0), (Find(" "), Find("wren"), Find("WREN dax"), Find("wren & dax")));
        Assert.Equal((all.Count(static unit => unit.Level >= 1), 0, 1), (Find("level>=1"), Find("Level > 99999"), Find("level>0&wren")));
    }

    [Fact]
    public void EveryScreenOpensAndLetsThePlayerGo()
    {
        game.Enter();
        // The picture that explains this screen would come over it.
        UserDataRoot.Instance.localSaveData.tutorialImage.UpdateVersion("CharacterSelect", TutorialImagePopupOpener.GetPopupTutorialImageVersion("CharacterSelect"));
        string[] roads = ["LocalizeLoad", "InitialAssetDownloadCheck", "InitialAssetDownload", "AllAssetBundleDownloader", "CommonAssetLoader", "LanguageSelectFlow", "DirectOpenFlow", "Advertising", "TitleLoad", "NameInput", "CapyDialog", "Battle", "BeforeBattleLoad", "LoginBonusFlow", "EventNoticeDemoScene"];
        // Without a crew its pages say so and lead to those that look for one.
        bool NeedsCrew(string tag) => tag.StartsWith("Cargo", StringComparison.Ordinal) && tag != "CargoSearch";
        foreach (var tag in SceneRoot.Instance.Screens.Tags.Except(roads).Where(tag => !NeedsCrew(tag)).ToArray())
        {
            var request = SceneRoot.Instance.ChangeScene(tag);
            game.Wait(() => request.IsDone, tag);
            // Some greet the player with a notice or a gift, which lies over them.
            var root = SceneRoot.Instance;
            var isCovered = root.piledScene is DialogBase && root.CurrentSceneTag != tag;
            Assert.Equal((false, tag), (request.IsRefused, isCovered ? root.activeScene!.sceneTag : root.CurrentSceneTag));
            if (!isCovered) continue;
            var away = root.ForceHomeBack();
            game.Wait(() => away.IsDone, "the way on");
            game.Reach("Home");
        }
        var home = SceneRoot.Instance.ForceHomeBack();
        game.Wait(() => home.IsDone, "the way home");
        game.Reach("Home");
    }

    /// <summary>A film can be held and turned forth, and lets the player go at its end. One that nobody has leads to a notice.</summary>
    [Fact]
    public void FilmsPlayOverTheirList()
    {
        game.Enter();
        var films = DataBaseRoot.Original.movie_content_master.data;
        films.Add(new() { movie_id = 2, movie_url = "Nowhere", show_flag_en = 1, show_flag_jp = 1, banner_resource = "-1", begin_date = films[0].begin_date, end_date = films[0].end_date });
        SceneRoot.Instance.ChangeScene("MovieList");
        game.Reach("MovieList");
        void Play(int number) => game.Press<MovieList>(list => list.Owner.AllInChildren<MovieThumbnailItem>().Where(static cell => cell.Owner.Active).ElementAt(number).button!);
        Play(1);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Reach("MovieList");

        Play(0);
        game.Reach("MoviePlayerDialog");
        game.Press<MoviePlayerDialog>(static player => player.screenButton);
        var player = (MoviePlayerDialog)SceneRoot.Instance.currentScene!;
        var (held, frames) = (player.seekBar.Value, 0);
        game.Wait(() => ++frames > 30, "half a second");
        Assert.Equal(held, player.seekBar.Value);
        player.seekBar.Value = player.seekBar.Max - .5f;
        game.Press<MoviePlayerDialog>(static player => player.playButton);
        game.Reach("MovieList");
        Assert.False(player.isError);
    }

    /// <summary>The day changes during play: the post waits behind the title, is counted once, and tomorrow's is the player's choice.</summary>
    [Fact]
    public void TheMorningPostComesWithANewDay()
    {
        game.Enter();
        var (user, before) = (UserDataRoot.Instance.UserData, UserDataRoot.Instance.UserData.Item.Stones);
        var wished = user.Login.SelectLoginBonusItem.Single();
        clock.Ahead = TimeSpan.FromDays(1);
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Center.Button);
        game.Reach("Title");
        game.Press<Title>(title => title.screenButton);

        game.Reach("DialogItemAcquisitionDialog");
        game.Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        game.Reach("SpecialLoginBonus");
        game.Wait(() =>
        {
            if (SceneRoot.Instance.currentScene is SpecialLoginBonus { isSceneEnable: true }) game.Press<SpecialLoginBonus>(card => card.tapArea);
            return SceneRoot.Instance.CurrentSceneTag == "DialogItemAcquisitionDialog";
        }, "the daily post");
        game.Reach("DialogItemAcquisitionDialog");
        game.Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        game.Reach("DailyLoginBonus");
        var offers = UserDataRoot.Instance.UserData.Login.NextLoginBonusItem.LoginBonusItemList;
        game.Press<DailyLoginBonus>(card => card.dailyLoginBonusItems[1].Button);
        game.Reach("DialogItemAcquisitionDialog");
        game.Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        // At home the news open by themselves, and then what is announced.
        game.Reach("InformationList");
        game.Press<InformationList>(list => list.backButton);
        foreach (var _ in DataBaseRoot.Original.rectangle_banner_master.data)
        {
            game.Reach("RectangleBannerDialog");
            game.Press<RectangleBannerDialog>(banner => banner.buttons[0]);
            game.Wait(() => SceneRoot.Instance.piledScene == null || SceneRoot.Instance.isOpenSceneNow, "the next announcement");
        }
        game.Reach("Home");

        user = UserDataRoot.Instance.UserData;
        var firstDay = DataBaseRoot.Original.login_bonus_first_item_master.data[0];
        Assert.Equal((short)ItemCategory.Type.STONE, wished.CategoryId);
        Assert.Equal(before + wished.ItemCount + firstDay.item1_num, user.Item.Stones);
        Assert.Equal(offers[1].ItemId, user.Login.SelectLoginBonusItem.Single().ItemId);
    }

    /// <summary>At six in the morning the game's day changes, also for somebody who only looks at his home.</summary>
    [Fact]
    public void TheDayChangesWhileThePlayerLooksOn()
    {
        game.Enter();
        var now = clock.GetUtcNow();
        var change = now.Date.AddHours(TimeFunction.GetNewDayHour(isNextDay: false, isLocalTime: false));
        clock.Ahead = (change > now.UtcDateTime ? change : change.AddDays(1)) - now.UtcDateTime - TimeSpan.FromSeconds(4);
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        game.Reach("PresentBoxScene");
        SceneRoot.Instance.ChangeScene("Home");
        game.Reach("Home");
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Center.Button);
        game.Reach("Title");
    }

    /// <summary>Three battles won complete a daily mission: it pays once, and then it is off the list.</summary>
    [Fact]
    public void CompletedMissionsPayOnce()
    {
        const int Wins = 145, WinThree = 201;
        game.Enter();
        var progress = ClientRequest.Instance.UpdateMissionProgress(new UpdateMissionProgressRequest(0, [new(Wins, 3, -1, -1, -1, 0)], -1, 1));
        game.Wait(() => progress.IsDone, "the count of the battles");
        var (before, points) = (UserDataRoot.Instance.UserData.Item.Stones, MissionManager.Instance.TotalSpPoint);
        SceneRoot.Instance.ChangeScene("MissionList");
        game.Reach("MissionList");
        var missions = MissionManager.Instance.MissionInfoList.Where(mission => mission.is_complete).ToList();
        Assert.Contains(missions, mission => mission.MissionId == WinThree);
        game.Press<MissionList>(list => list.continuousRewardGetButon);
        game.Reach("DialogItemAcquisitionDialog");
        game.Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        game.Wait(() => SceneRoot.Instance is { isCloseSceneNow: false, piledScene: null } && !GeneralRoot.Instance.SubCast.display, "the end of the gifts");

        var prisms = missions.SelectMany(mission => mission.Rewards).Where(reward => reward.ItemType == ItemCategory.Type.STONE).Sum(reward => reward.Count);
        Assert.Equal(before + prisms, UserDataRoot.Instance.UserData.Item.Stones);
        Assert.Equal(points + missions.Sum(mission => mission.Mission.reward_flarion_point), MissionManager.Instance.TotalSpPoint);
        Assert.DoesNotContain(MissionManager.Instance.MissionInfoList, mission => mission.MissionId == WinThree);
    }

    /// <summary>The header sells rest: the price stands before the press, is paid once, and fills the gauge.</summary>
    [Fact]
    public void PrismsFillUpStamina()
    {
        game.Enter();
        var (player, stage) = (UserDataRoot.Instance.UserData, DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        var (party, empty) = (player.party.partyInfo[player.party.activePartyIndex], -1);
        var battle = ClientRequest.Instance.PlayStoryBattle(new PlayStoryBattleRequest(0, stage, (byte)party.id, party.characters[0].characterId, empty, empty, empty, empty, empty, 0, 0, TimeFunction.NowUnixTime));
        game.Wait(() => battle.IsDone, "the way to the battle");
        Assert.True(player.common.stamina.GetCurrentStaminaValue() < player.common.stamina.GetMaxStaminaValue());
        var (prisms, price) = (player.Item.Stones, DataBaseRoot.Original.stamina_recover.GetData(0)!.healing_cost);

        GeneralRoot.Instance.UIHeader.lifeView.plusButton.OnPointerClick(new PointerEvent(0));
        // Buns would do as well; he takes prisms, and sees the price.
        game.Reach("CommonSelectionDialog");
        game.Press<CommonSelectionDialog>(static dialog => ((IconSelectableBase)dialog.list.CellOf(0)).button!);
        game.Reach("ItemConfirmationDialog");
        game.Press<ItemConfirmationDialog>(static dialog => dialog.buttons[^1]);
        game.Wait(() => SceneRoot.Instance.piledScene is CommonDialog { isSceneEnable: true, Center.IsSetUp: true }, "the news of the rest");
        Assert.Equal((prisms - price, player.common.stamina.GetMaxStaminaValue()), (player.Item.Stones, player.common.stamina.GetCurrentStaminaValue()));

        // Without prisms it fills up by itself, and the player is told.
        player.common.stamina.UpdateStamina(TimeFunction.NowUnixTime + 1900);
        var reminder = GeneralRoot.Instance.Owner.AllInChildren<UIReminder>().Single();
        Assert.False(reminder.display);
        game.Wait(() => reminder.display, "the reminder");
        Assert.Equal(Words.Of(game.World, LanguageMasterData.Kind.COM, 7007), reminder.message.Content);
    }

    /// <summary>Banners, tiles and the grid of places open the list that they name, also from within another one, and its tabs stay in it.</summary>
    [Fact]
    public void BannersOpenTheirList()
    {
        game.Enter();
        var hard = DataBaseRoot.Original.story_event_group.data[0].story_event_story_master_hard_id;
        foreach (var (target, isEvent) in new[] { ("StoryList_2", true), ("StoryList_1", false), ($"StoryList_20_{hard}", true), ("StoryList", false) })
        {
            SceneRoot.Instance.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, target));
            game.Wait(() => SceneRoot.Instance is { isChange: false, activeScene: StoryList { isSceneEnable: true } list } && list.storyType == (isEvent ? StoryType.Event : StoryType.Main), target);
            var list = (StoryList)SceneRoot.Instance.activeScene!;
            Assert.True(list.episodes.Model.Shown.Count + list.parts.Model.Shown.Count > 0);
        }

        // What cannot be played any more says so, and the player stays.
        var stage = DataBaseRoot.Original.story_event_group.data[0];
        var tale = DataBaseRoot.Original.story_event.data.Find(row => row.story_event_group_id == stage.story_event_group_id)!;
        tale.GetType().GetProperty(nameof(tale.clear_count_max_total))!.SetValue(tale, 1);
        UserDataRoot.Instance.UserData.Story.UpdateStatus(new StoryModeStatus { StoryMasterId = stage.story_event_story_master_normal_id, ClearCountTotal = 1 });
        SceneRoot.Instance.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, $"StoryList_20_{hard}"));
        game.Reach("CommonDialog");
        Assert.Equal(Words.Of(game.World, LanguageMasterData.Kind.COM, 9108), ((CommonDialog)SceneRoot.Instance.piledScene!).dialogText!.Content);
    }

    /// <summary>What somebody does in a battle counts for the missions that ask for it.</summary>
    [Fact]
    public void BattlesAdvanceMissions()
    {
        const int ShotArts = 203;
        game.Enter();
        var (player, master) = (UserDataRoot.Instance.UserData, DataBaseRoot.Original);
        var stage = master.story_main.data[0].story_master_normal_id;
        var (party, empty, before) = (player.party.partyInfo[player.party.activePartyIndex], -1, Progress());
        var id = party.characters[0].characterId;
        Wait(ClientRequest.Instance.PlayStoryBattle(new PlayStoryBattleRequest(0, stage, (byte)party.id, id, empty, empty, empty, empty, empty, 0, 0, TimeFunction.NowUnixTime)));

        var fighter = new CharacterMasterProxy(id, player.unit.unitInfo.First(unit => unit.id == id), 0, 0).ToSheet();
        var session = BattleSession.Create(new BattleSetting { playerTeam = new() { randomSeed = 1, battleCharacters = [fighter], aiDataAssetName = AiData.AutoMode }, enemyTeam = new() { randomSeed = 2, battleCharacters = [fighter] }, winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage) },
            MasterContent.Create(master, FighterSequences.Tuning, AbilityBook.AllAssets) with { plans = Plans.All }, new BattleField(static _ => Roster.All[0].ToBattle()));
        session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
        while (!session.HasEnded) session.Step(1);
        var shots = session.Manager.playerTeam.statsMgr.GetCount(Counter.ShotArtsAttack, Manager.MakeFlag((int)Situation.AttackSucceeded) | Manager.MakeFlag((int)Situation.InNormalMode));
        Assert.True(shots > 0);

        var pages = 0;
        Wait(SceneRoot.Instance.Run(MissionManager.Instance.BattleRequest(session.Manager, stage, (_, count) => pages = count)));
        Wait(ClientRequest.Instance.GetResultStoryBattle(new GetResultStoryBattleRequest(0, 1, 0, UserDataRoot.Instance.sessionInfo, pages, TimeFunction.NowUnixTime)));
        Assert.Equal(Math.Min(before.Need, before.Current + shots), Progress().Current);

        MissionInfoData Progress()
        {
            Wait(SceneRoot.Instance.Run(MissionManager.Instance.UpdateMissionData()));
            return MissionManager.Instance.MissionInfoList.First(static mission => mission.MissionId == ShotArts);
        }

        void Wait(IWait handle) => game.Wait(() => handle.IsDone, "the server");
    }

    /// <summary>A battle that was cut off is offered again by the next start, costs nothing more, and is forgotten when the player declines.</summary>
    [Fact]
    public void InterruptedBattlesGoOn()
    {
        game.Enter();
        Begin();
        var (stamina, fighters) = (UserDataRoot.Instance.UserData.common.stamina.GetCurrentStaminaValue(), Fighters());

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Right.Button);
        Fight();
        Assert.Equal((stamina, fighters), (UserDataRoot.Instance.UserData.common.stamina.GetCurrentStaminaValue(), Fighters()));

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Left.Button);
        game.Wait(() => !Cash().isCash, "the end of the old battle");

        // What is kept of it fits no battle.
        game.Reach("Home");
        Begin();
        Cash().battleSetting.Set(new SWinLossCondition());
        SceneRoot.Instance.Run(Cash().SaveProc());
        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Center.Button);
        game.Wait(() => !Cash().isCash, "the end of the lost battle");

        LocalSaveData.StoryBattleCash Cash() => UserDataRoot.Instance.localSaveData.storyBattleCash;
        void Begin()
        {
            var stage = DataBaseRoot.Original.story_master.GetData(DataBaseRoot.Original.story_main.data[0].story_master_normal_id)!;
            SceneRoot.Instance.Run(new StoryBattle(SceneRoot.Instance, stage).Start());
            game.Reach("Select6_3");
            game.Press<Select6_3>(page => page.decideButtonObj);
            Fight();
        }
        void Fight() => game.Wait(() => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
        string Fighters() => string.Join(",", game.World.FindService<BattleOrder>()!.Setting.playerTeam.battleCharacters.Select(static fighter => fighter.character_id));
    }

    /// <summary>Ends the program without warning, and starts it again up to the title.</summary>
    private void Restart()
    {
        game.Dispose();
        game = new RunningGame(servers, folder.FullName);
        game.Reach("Attention");
        game.Press<Attention>(screen => screen.screenButton);
        game.Reach("Title");
    }

    private Servers Open(ServerAddresses? before = null, StartProfile start = StartProfile.Ready) => RunningGame.Open(folder.FullName, before, start, clock);

    private void Close() => servers.DisposeAsync().AsTask().Wait();
}
