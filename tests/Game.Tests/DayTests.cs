/*
 * Tests what days and battles bring in a running game: login bonus, advice, reminders, missions,
 * stamina, and story battles that are won, repeated or cut off. A test usually enters the game,
 * turns the clock or changes the player's data, and then presses buttons and waits for the page or
 * answer that must follow. Battles are computed by Fight without a screen and packed into a
 * BattleOutcome. That goes to the callbacks of the BattleOrder: OnDecided first, which tells the
 * servers, and then Leave, which asks Way for the next scene and calls OnEnd during the change.
 */
using System.Collections;
using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Device;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.LoginBonus;
using Vortan.Game.Missions;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Vortan.Game.Ui;
using Vortan.Game.Versus;
using Vortan.Game.Widgets;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Tests;

/// <summary>What days and battles bring.</summary>
public sealed class DayTests : GameTests
{
    /// <summary>A new leader takes a moment to come, and the player may have gone on by then.</summary>
    [Fact]
    public void ANewLeaderIsShownAfterLeavingHomeAtOnce()
    {
        game.Enter();
        var (home, party) = ((Home)SceneRoot.Instance.activeScene!, UserDataRoot.Instance.UserData.party);
        // Looks anew at each call, and gives null while there is no figure or its body has been
        // destroyed.
        Animator? Leader() => home.figure.Animator is { } body && body.Exists() ? body : null;
        game.Wait(() => Leader() != null, "the leader");
        var before = Leader();
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        game.Reach("PresentBoxScene");
        // The leader is changed in the player's data directly, while home isn't shown, so home
        // finds another character on the way back.
        party.partyInfo[party.activePartyIndex].characters[0] = new(RunningGame.Bram, 0, []);
        SceneRoot.Instance.ChangeScene("Home");
        game.ArriveHome();
        // Home is left again without waiting for the new figure, so it may still be loading. The
        // next visit has to show it all the same.
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        game.Reach("PresentBoxScene");
        SceneRoot.Instance.ChangeScene("Home");
        game.ArriveHome();

        // Another Animator object is the proof of the exchange; whose figure it is isn't checked.
        game.Wait(() => Leader() is { } leader && leader != before, "the new leader");
    }

    /// <summary>The day changes during play: the next menu says so and leads to the title. The login bonus is counted once.</summary>
    [Fact]
    public void ANewDayLeadsToTheTitleAndTheLoginBonus()
    {
        game.Enter();
        var (user, before) = (UserDataRoot.Instance.UserData, UserDataRoot.Instance.UserData.Item.Stones);
        // Read before the day changes, since the gift for the next day takes its place during the
        // login. Single also demands that exactly one was chosen.
        var wished = user.Login.SelectLoginBonusItem.Single();
        // Turning the clock shows nothing by itself. The change of scene that follows brings the
        // notice.
        clock.Ahead += TimeSpan.FromDays(1);
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        game.Reach("CommonErrorDialog");
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        game.Reach("Title");
        var isTooEarly = false;
        // The watcher starts before the press, so it sees the frames between title and home, and
        // it runs on GeneralRoot because the scenes change meanwhile.
        GeneralRoot.Instance.Run(Watch());
        game.Press<Title>(static title => title.screenButton);
        game.ArriveHome();
        Assert.False(isTooEarly);

        // Fetched again, as the new login may have put other data in place of the old object.
        user = UserDataRoot.Instance.UserData;
        var offers = user.Login.NextLoginBonusItem.LoginBonusItemList;
        var firstDay = DataBaseRoot.Original.login_bonus_first_item_master.data[0];
        // The sum below counts prisms, so it holds only if the wished gift is prisms, too.
        Assert.Equal((short)ItemCategory.Type.STONE, wished.CategoryId);
        // Both gifts are paid once: the one chosen yesterday, and the first row of the bonus for
        // first days.
        Assert.Equal(before + wished.ItemCount + firstDay.item1_num, user.Item.Stones);
        Assert.Equal(offers[0].ItemId, user.Login.SelectLoginBonusItem.Single().ItemId);
        // What opens by itself has been shown, and comes no more today.
        Assert.False(UserDataRoot.Instance.localSaveData.cmBanner.IsCheck);
        Assert.Null(SceneRoot.NextIntroduction);

        // Tomorrow's gift is chosen after today's has been told.
        IEnumerator Watch()
        {
            for (; ; )
            {
                // One frame is enough to fail the test, as |= keeps it: the page of the choice is
                // seen while today's gift is still waiting to be told.
                isTooEarly |=
                    SceneRoot.Instance.Piled.Any(static page => page is DailyLoginBonus { IsSeen: true })
                    && UserDataRoot.Instance.ItemParameter.GetItemInsAdd(ItemParameter.TAG_LOGIN_BOUNUS_DAILY) != null;
                yield return null;
            }
        }
    }

    /// <summary>In the parade's last days, a scene of the new season and the stall's end are due together.</summary>
    [Fact]
    public void OneThingOpensByItselfAfterEachStart()
    {
        game.Enter();
        // The difference from the real time puts the game's clock on a fixed moment, on whatever
        // day the test runs.
        clock.Ahead = new DateTimeOffset(2027, 9, 28, 6, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;
        // Both are due, but the first start shows the scene and leaves the banner for the second
        // one.
        Assert.Equal(["EventNoticeDemoScene"], Start());
        Assert.Equal(["RectangleBannerDialog"], Start());
        const int OfStall = 6;
        // The banner that was shown is remembered as read, so it won't open by itself again.
        Assert.Equal([OfStall], UserDataRoot.Instance.localSaveData.rectangleBanner.ReadRentangleBannerIds);

        List<string> Start()
        {
            List<string> opened = [];
            SceneRoot.Instance.ForceTitleBack();
            game.Reach("Title");
            // The watcher isn't stopped when home is reached, but it writes into the list of its
            // own start, so the two starts don't mix.
            GeneralRoot.Instance.Run(Watch());
            game.Press<Title>(static title => title.screenButton);
            game.ArriveHome();
            return opened;

            IEnumerator Watch()
            {
                // The last page is remembered, so a page that stands for many frames is counted
                // once.
                for (SceneBase? last = null; ; )
                {
                    if (SceneRoot.Instance.currentScene is (EventNoticeDemoScene or RectangleBannerDialog) and var now && now != last)
                        opened.Add((last = now).sceneTag);
                    yield return null;
                }
            }
        }
    }

    /// <summary>Or the player would be led out of it, and an opponent would wait.</summary>
    [Fact]
    public void NoSearchBeginsOnANewDay()
    {
        game.Enter();
        clock.Ahead += TimeSpan.FromDays(1);
        // An answer that comes after the clock was turned lets the game know of the new day before
        // the search is opened.
        var answer = ClientRequest.Instance.GetNotificationStatus();
        game.Wait(() => answer.IsDone, "an answer");
        SceneRoot.Instance.Open<MatchingCutin>(static page => page.Setting(OnlineBattleType.Casual, isLesson: false));
        game.Reach("CommonErrorDialog");
        // The notice must come in place of the search, so no match may exist behind it.
        Assert.Null(OnlineMatch.Current);
    }

    /// <summary>The way back from a recommended page leads to the list that recommended it.</summary>
    [Fact]
    public void TheListOfRecommendedPagesOpensAgainOnTheWayBack()
    {
        game.Enter();
        ((List<MissionInfoData>)MissionManager.Instance.MissionInfoList).RemoveAll(static mission =>
            mission.mission_type == MissionType.Beginner
        );
        // Set up after the beginners' missions are gone, so none of them can be what is
        // recommended. Best must not be null here, or the test ends with an exception.
        var contents = new RecommendContents();
        contents.Setting();
        contents.Best!.Go(SceneRoot.Instance);
        // Back is pressed only when the change is over and the page takes input.
        game.Wait(static () => SceneRoot.Instance is { isChange: false, activeScene: MenuPage { isSceneEnable: true } }, "the page");
        SceneRoot.Instance.Back();
        game.Reach("RecommendContentsDialog");
    }

    /// <summary>Advice fits what has just happened, and is given once.</summary>
    [Fact]
    public void AdviceFitsTheOccasion()
    {
        const int BellPin = 2,
            Cob = 20;
        game.Enter();
        game.HearsAdvice = true;
        // Defeats look at the player's fighters of the last battle.
        var untrained = UserDataRoot.Instance.UserData.unit.unitInfo.MinBy(static unit => unit.level)!;
        // The fighter with the lowest level is entered as the one who fought last, which gives the
        // cases of a lost battle a reason for their advice.
        game.World.AddService(BattleStart.Between([untrained.id], [9000], seed: 1));
        (object Happened, int Advice)[] cases =
        [
            (new StoryFought(DataBaseRoot.Original.story_main.data[0].story_master_normal_id, IsLost: true), 1),
            (new ItemGot(ItemCategory.Type.EXCHANGE, BellPin, 5), 6),
            (new OnlineBattleEnded(IsTandem: true, IsWon: false, LevelId: 1), 8),
            (new EquipItemsGot([new(1, 1, false, [new(1, [], highQuality: 4)], 0, 0, false)]), 11),
            (new TowerBattleEnded(LevelId: 1, LayerId: 1, IsWon: false), 13),
            (new CharacterGrown(9000), 15),
            (new StoryFought(DataBaseRoot.Original.story_event_group.data[0].story_event_story_master_normal_id, IsLost: true), 19),
            (new CharacterRankUpped(Cob, Rank: 1), 20),
            (new ItemCountUpdated(ItemCategory.Type.TRAINING, Id: 1, Before: 1, After: 0), 21),
            (new ItemCountUpdated(ItemCategory.Type.CONTENTS_TRIGGER_KEY, Id: 1, Before: 0, After: 1), 22),
            (new ItemCountUpdated(ItemCategory.Type.DISPATCH, Id: 1, Before: 0, After: 1), 23),
        ];
        // This is the live list, which grows as advice is shown. The waits below depend on that.
        var given = UserDataRoot.Instance.localSaveData.recommendPopCache.fulfilledShownNotificationIds;
        // Quality 1 must bring no advice. The loop proves it: advice 11 has to be missing still
        // when the case with quality 4 begins.
        PlayerEvents.Current.Raise(new EquipItemsGot([new(2, 1, false, [new(1, [], highQuality: 1)], 0, 0, false)]));
        foreach (var (happened, advice) in cases)
        {
            // Advice that was there before its occasion would make the wait below pass without
            // proving anything.
            Assert.DoesNotContain(advice, given);
            // The same thing happens twice, so that advice given a second time would show up as a
            // duplicate in the last check.
            for (var i = 0; i < 2; i++)
                PlayerEvents.Current.Raise(happened);
            game.Wait(() => given.Contains(advice), $"advice {advice}");
        }
        Assert.Equal(given.Distinct(), given);
    }

    /// <summary>On the last weekend of each Forked Road, once.</summary>
    [Fact]
    public void AdviceTellsThatAnEventEnds()
    {
        // The clock is set before the game is entered, so the whole start already takes place on
        // that weekend.
        clock.Ahead = new DateTimeOffset(2027, 1, 9, 3, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;
        game.Enter();
        game.HearsAdvice = true;
        var given = UserDataRoot.Instance.localSaveData.recommendPopCache.beginDateShownNotificationIds;
        game.Wait(() => given.Count > 0, "the advice");
        // Single fails if more than one piece of advice was given.
        var row = DataBaseRoot.Original.recommend_notification.GetData(given.Single())!;
        Assert.Equal("2027/01/11 00:00:00", row.end_date);
        // The advice and the event keep their ends in different tables. label_type_id leads from
        // one to the other, and the two dates have to agree.
        Assert.Equal(row.end_date, DataBaseRoot.Original.story_event.GetData(row.label_type_id)!.event_display_end_date);
    }

    /// <summary>Some places open with a stage, the crew with the player's own level.</summary>
    [Theory]
    [InlineData(UserData.TutorialData.UNLOCK_TYPE.CARGO, "sky level 8")]
    [InlineData(UserData.TutorialData.UNLOCK_TYPE.DISPATCH, "1-8")]
    public void ALockedPlaceSaysWhatOpensIt(UserData.TutorialData.UNLOCK_TYPE mode, string condition)
    {
        game.Enter();
        // The dialog is opened directly, so the place needn't be locked for this player.
        SceneRoot.Instance.Run(SceneRoot.Instance.OpenUnlockDialog(mode));
        game.Reach("CommonDialog");
        Assert.Contains(condition, ((CommonDialog)SceneRoot.Instance.currentScene!).dialogText!.Content);
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
    }

    /// <summary>The player goes on before the end of the text, and comes home often.</summary>
    [Fact]
    public void HomeTellsEachReminderOnce()
    {
        const string News = "Won 3 battles";
        game.Enter();
        // Both parts are needed: a strip may hold its text while it is hidden, or show another
        // message.
        bool IsTold() => GeneralRoot.Instance.Reminder is { display: true } strip && strip.message.Content == News;
        // A delay of zero makes the reminder due at once.
        game.World.Service<INotifications>().Set(7, TimeSpan.Zero, "Mission done", News, "");
        game.Wait(IsTold, "the strip");
        // Forty frames are less than a second at sixty a second, so the player leaves while the
        // strip is still telling.
        for (var frame = 0; frame < 40; frame++)
            game.Step();
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        game.Reach("PresentBoxScene");
        SceneRoot.Instance.ChangeScene("Home");
        game.ArriveHome();
        // Each frame is checked, so that a strip that flashes up only briefly is caught as well.
        for (var frame = 0; frame < 5 * 60; frame++)
        {
            game.Step();
            Assert.False(IsTold());
        }
    }

    /// <summary>When a page of a battle's progress fails, the result names those before it: they count.</summary>
    [Fact]
    public void PagesThatArrivedCount()
    {
        game.Enter();
        // Only the second page fails. The first one gets through and must count.
        Trouble = request =>
        {
            if (request is UploadMissionProgressBulkRequest { Page: 2 })
                throw new InvalidOperationException("Not this page.");
        };
        (bool, int)? told = null;
        // The upload has to reach a second page for the failure to happen; 61 entries are enough
        // for that.
        MissionManager.Instance.Run(
            MissionManager.Upload(Enumerable.Repeat(new MissionProgressBulk(), 61), -1, (isTaken, pages) => told = (isTaken, pages))
        );
        game.Reach("CommonErrorDialog");
        // Only the beginning is compared, as more may follow these words.
        Assert.StartsWith(
            Words.Of(game.World, LanguageMasterData.Kind.COM, 9120, "CR"),
            ((CommonErrorDialog)SceneRoot.Instance.currentScene!).dialogText!.Content
        );
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        game.Wait(() => told != null, "the end of the upload");
        // The callback still says true, with one page: the result may then name that page, though
        // the second was lost.
        Assert.Equal((true, 1), told);
    }

    /// <summary>The tab is chosen already, and still leads somewhere.</summary>
    [Fact]
    public void TheTabOfEventsLeadsBackFromOne()
    {
        game.Enter();
        // The list of missions is brought up to date first, as an event's banner is looked up in
        // it below.
        var missions = MissionManager.Instance.Run(MissionManager.Instance.UpdateMissionData());
        game.Wait(() => missions.IsDone, "the missions");
        var banner = MissionManager.Instance.MissionInfoList.First(static one => one.mission_type == MissionType.Event).Mission.banner_id;
        // Opens the page within a single event, not on the list of all events.
        SceneRoot.Instance.Open<MissionList>(list => list.SettingInvitation(banner));
        game.Reach("MissionList");
        var page = (MissionList)SceneRoot.Instance.currentScene!;
        var tab = page.TabGroup.tabButtons[page.TabGroup.currentIndex];
        // Within one event the list of all events is hidden and the tab isn't off. The press must
        // turn both values round.
        Assert.Equal((false, false), (page.TypeScrollList.Owner.Active, tab.IsOff));
        game.Press<MissionList>(_ => tab);
        game.Wait(() => page.TypeScrollList.Owner.Active, "all events");
        Assert.True(tab.IsOff);
    }

    /// <summary>Three battles won complete a daily mission: one press collects all of the tab. They pay once, and then they are off the list.</summary>
    [Fact]
    public void CompletedMissionsPayOnce()
    {
        const int Wins = 145,
            WinThree = 201;
        game.Enter();
        // The victories are reported as a count, so no battle has to be fought. Three are what the
        // mission needs.
        var progress = SceneRoot.Instance.Run(Feats.Report((Wins, 3)));
        game.Wait(() => progress.IsDone, "the count of what was done");
        // Taken after the report and before the rewards are collected, so the differences below
        // are the rewards alone.
        var (before, points) = (UserDataRoot.Instance.UserData.Item.Stones, MissionManager.Instance.TotalSpPoint);
        SceneRoot.Instance.ChangeScene("MissionList");
        game.Reach("MissionList");
        // ToList keeps these missions: they leave the manager's list when they are collected, but
        // their rewards are summed afterwards.
        var missions = MissionManager
            .Instance.MissionInfoList.Where(static mission => mission is { is_complete: true, mission_type: MissionType.Daily })
            .ToList();
        Assert.Contains(missions, static mission => mission.MissionId == WinThree);
        game.Press<MissionList>(list => list.continuousRewardGetButon);
        game.Reach("DialogItemAcquisitionDialog");
        game.Press<DialogItemAcquisitionDialog>(dialog => dialog.decideButton);
        // The gifts are over when no page lies on the list or is closing, and the display over the
        // pages has gone, too.
        game.Wait(
            () => SceneRoot.Instance is { isCloseSceneNow: false, piledScene: null } && !GeneralRoot.Instance.SubCast.display,
            "the end of the gifts"
        );

        // Rewards of other kinds don't change the prisms and are left out.
        var prisms = missions
            .SelectMany(mission => mission.Rewards)
            .Where(reward => reward.ItemType == ItemCategory.Type.STONE)
            .Sum(reward => reward.Count);
        Assert.Equal(before + prisms, UserDataRoot.Instance.UserData.Item.Stones);
        Assert.Equal(points + missions.Sum(mission => mission.Mission.reward_flarion_point), MissionManager.Instance.TotalSpPoint);
        Assert.DoesNotContain(MissionManager.Instance.MissionInfoList, missions.Contains);

        // The next mission takes the place of the last reward, and an Enter that was meant for that leads nowhere.
        var list = ((MissionList)SceneRoot.Instance.activeScene!).list;
        // The page takes the collected missions off its list some time after the gifts have
        // closed.
        game.Wait(() => !list.Model.Shown.Any(static mission => mission.is_complete), "the missions that are left");
        var (keys, go) = (game.World.Service<PointerInput>(), ((RowCell)list.CellOf(list[0])).action);
        game.Press(Key.Enter);
        // Focus is set by hand, so the second Enter does find the button. It comes right after the
        // first and must have no effect.
        keys.Focus = go.Owner;
        game.Press(Key.Enter);
        Assert.False(SceneRoot.Instance.isChange);
        // A finger doesn't wait.
        Finger.Press(go, game.Step);
        game.Wait(static () => SceneRoot.Instance.activeScene is not MissionList, "the mission's page");
    }

    /// <summary>What was spent while the header was away leaves when it is seen again, the last point first.</summary>
    [Fact]
    public void SpentStaminaLeavesInView()
    {
        game.Enter();
        var (header, stamina) = (GeneralRoot.Instance.UIHeader, UserDataRoot.Instance.UserData.common.stamina);
        var points = header.lifeView.points;
        game.Wait(() => points.All(static point => point.Alpha == 1), "a full gauge");
        header.Out();
        // UpdateStamina takes the moment, in milliseconds, at which the gauge will be full again.
        // Five recovery times ahead means that five points are missing.
        stamina.UpdateStamina(TimeFunction.NowUnixTime + 5 * stamina.RecoverSecond * 1000L);
        Assert.InRange(stamina.GetCurrentStaminaValue(), 4, 6);
        // The loss must not be played where nobody sees it: after sixty frames out of view the
        // last point is still full.
        for (var frame = 0; frame < 60; frame++)
            game.Step();
        Assert.Equal(1, points[^1].Alpha);
        header.In();
        game.Wait(() => points[^1].Alpha < 1, "the last point to leave");
        // When the last point begins to fade, the fourth from the end is still whole. That shows
        // the order.
        Assert.Equal(1, points[^4].Alpha);
        game.Wait(() => points[^4].Alpha < .3f, "the others to follow");
        // The first point isn't among the five that were spent, so it stays.
        Assert.Equal(1, points[0].Alpha);
    }

    /// <summary>The header sells rest: the price stands before the press, is paid once, and fills the gauge.</summary>
    [Fact]
    public void PrismsFillUpStamina()
    {
        game.Enter();
        var player = UserDataRoot.Instance.UserData;
        // Some stamina has to be spent first, or there would be nothing to refill.
        GoIntoBattle();
        Assert.True(player.common.stamina.GetCurrentStaminaValue() < player.common.stamina.GetMaxStaminaValue());
        var (prisms, price) = (player.Item.Stones, DataBaseRoot.Original.stamina_recover.GetData(0)!.healing_cost);

        // The header lies outside the pages, so its button is pressed directly and not through
        // game.Press.
        GeneralRoot.Instance.UIHeader.lifeView.plusButton.OnPointerClick(new PointerEvent());
        // Buns would do as well. The player takes prisms, and sees the price.
        game.Reach("RecoveryMethodSelectDialog");
        game.Press<RecoveryMethodSelectDialog>(static dialog =>
            ((IconSelectableBase)dialog.ways.CellOf(RecoveryMethodSelectDialog.Way.Stone)).button!
        );
        // It explains itself the first time.
        game.Reach("TutorialImagePopupDialog");
        game.Press<TutorialImagePopupDialog>(static dialog => dialog.buttons[^1]);
        game.Reach("ItemConfirmationDialog");
        game.Press<ItemConfirmationDialog>(static dialog => dialog.buttons[^1]);
        game.Reach("RecoveryDoneDialog");
        // Compared together: the price is taken exactly once, and the gauge is at its maximum.
        Assert.Equal(
            (prisms - price, player.common.stamina.GetMaxStaminaValue()),
            (player.Item.Stones, player.common.stamina.GetCurrentStaminaValue())
        );

        // Without prisms it fills up by itself, and the player is reminded then.
        game.Press<RecoveryDoneDialog>(static dialog => dialog.buttons[^1]);
        // Put in place only now, so that reminders set during the refill aren't counted.
        var device = new Reminders();
        game.World.AddService<INotifications>(device);
        player.common.stamina.UpdateTank(0);
        // A full gauge needs no reminder. One missing point, one recovery time away, sets one.
        foreach (var (missing, reminders) in new[] { (0, 0), (1, 1) })
        {
            player.common.stamina.UpdateStamina(TimeFunction.NowUnixTime + missing * player.common.stamina.RecoverSecond * 1000L);
            Assert.Equal(reminders, device.Told.Count);
        }
    }

    /// <summary>
    /// Keeps the messages by id, so setting the same id again replaces the old message and doesn't
    /// raise the count. Delay, title and channel aren't kept.
    /// </summary>
    private sealed class Reminders : INotifications
    {
        public readonly Dictionary<int, string> Told = [];

        public void Set(int id, TimeSpan delay, string title, string message, string channel) => Told[id] = message;

        public void Clear(int id) => Told.Remove(id);

        public void ClearAll() => Told.Clear();
    }

    /// <summary>The tank gives what the gauge lacks, and a bun feeds both.</summary>
    [Fact]
    public void TheTankAndBunsFillUpStaminaToo()
    {
        game.Enter();
        var (stamina, items) = (UserDataRoot.Instance.UserData.common.stamina, UserDataRoot.Instance.ItemParameter);
        // Opens the choice from the header and takes the given way. The caller answers the dialogs
        // that follow, as they differ from way to way.
        void Refill(RecoveryMethodSelectDialog.Way way)
        {
            GeneralRoot.Instance.UIHeader.lifeView.plusButton.OnPointerClick(new PointerEvent());
            game.Reach("RecoveryMethodSelectDialog");
            game.Press<RecoveryMethodSelectDialog>(dialog => ((IconSelectableBase)dialog.ways.CellOf(way)).button!);
        }
        // Both ways end alike: the gauge must be full, and the player must be home again before
        // the next refill begins.
        void Finish()
        {
            game.Reach("RecoveryDoneDialog");
            Assert.Equal(stamina.GetMaxStaminaValue(), stamina.GetCurrentStaminaValue());
            game.Press<RecoveryDoneDialog>(static dialog => dialog.buttons[0]);
            game.ArriveHome();
        }

        GoIntoBattle();
        // What is missing is read after the battle has been paid for and before the refill, as it
        // is gone afterwards.
        var (missing, tank) = (stamina.GetMaxStaminaValue() - stamina.GetCurrentStaminaValue(), stamina.tankValue);
        Refill(RecoveryMethodSelectDialog.Way.Tank);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        Finish();
        // The tank loses exactly what the gauge lacked, not a round amount.
        Assert.Equal(tank - missing, stamina.tankValue);

        // The gauge is full by now, so stamina is spent once more for the bun. The amounts are
        // read again, since the tank has shrunk.
        GoIntoBattle();
        (missing, tank) = (stamina.GetMaxStaminaValue() - stamina.GetCurrentStaminaValue(), stamina.tankValue);
        // The last check reads Count from this object after the meal, so the object must keep its
        // old number while the parameter holds the new one.
        var bun = items.ItemsOf(ItemCategory.Type.ENERGY_TICKET)[0];
        var value = DataBaseRoot.Original.item_energy.GetData(bun.ItemId)!.value;
        Refill(RecoveryMethodSelectDialog.Way.Item);
        // Either dialog may come first. If it is the selection, the first bun has to be chosen
        // before it can be used.
        game.Wait(
            () => SceneRoot.Instance.currentScene is { isSceneEnable: true } and (RecoveryItemSelectDialog or RecoveryItemUseDialog),
            "the buns"
        );
        if (SceneRoot.Instance.currentScene is RecoveryItemSelectDialog)
            game.Press<RecoveryItemSelectDialog>(static dialog =>
                ((IconSelectableBase)dialog.iconScrollList.CellOf(dialog.iconScrollList[0])).button!
            );
        game.Reach("RecoveryItemUseDialog");
        game.Press<RecoveryItemUseDialog>(static dialog => dialog.buttons[1]);
        Finish();
        // A bun fills the gauge and the rest goes to the tank. With 30 in the tank, a bun worth 20
        // and 5 points missing, the tank ends at 45.
        Assert.Equal(
            (bun.Count - 1, tank + value - missing),
            (items.GetItemNum(ItemCategory.Type.ENERGY_TICKET, bun.ItemId), (long)stamina.tankValue)
        );
    }

    /// <summary>Spends what the first stage costs.</summary>
    private void GoIntoBattle()
    {
        const int Nobody = -1;
        var (parties, stage) = (UserDataRoot.Instance.UserData.party, DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        var party = parties.partyInfo[parties.activePartyIndex];
        // Stamina is taken when a battle begins, so the request is enough and no result is ever
        // sent. The leader goes alone, and -1 leaves the other five places empty.
        var battle = ClientRequest.Instance.PlayStoryBattle(
            new PlayStoryBattleRequest(
                0,
                stage,
                (byte)party.id,
                party.characters[0].characterId,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                0,
                0,
                TimeFunction.NowUnixTime
            )
        );
        game.Wait(() => battle.IsDone, "the way to the battle");
    }

    /// <summary>Feats in a battle count for their missions.</summary>
    [Fact]
    public void BattlesAdvanceMissions()
    {
        const int ShotArts = 203;
        game.Enter();
        var (player, master) = (UserDataRoot.Instance.UserData, DataBaseRoot.Original);
        var stage = master.story_main.data[0].story_master_normal_id;
        // Progress asks the servers, so the count is taken before the battle begins.
        var (party, empty, before) = (player.party.partyInfo[player.party.activePartyIndex], -1, Progress());
        var id = party.characters[0].characterId;
        Wait(
            ClientRequest.Instance.PlayStoryBattle(
                new PlayStoryBattleRequest(0, stage, (byte)party.id, id, empty, empty, empty, empty, empty, 0, 0, TimeFunction.NowUnixTime)
            )
        );

        // The sheet is made from the player's own unit, so the fighter here is the one named to
        // the servers.
        var fighter = new CharacterMasterProxy(id, player.unit.unitInfo.First(unit => unit.id == id), 0, 0).ToSheet();
        var fought = Fight(fighter);
        // The two flags narrow the count to shots that succeeded and were made in normal mode.
        var shots = fought.playerTeam.statsMgr.GetCount(
            Counter.ShotArtsAttack,
            Manager.MakeFlag((int)Situation.AttackSucceeded) | Manager.MakeFlag((int)Situation.InNormalMode)
        );
        // Without a single shot the comparison at the end would hold even if nothing was counted.
        Assert.True(shots > 0);

        var pages = 0;
        // The missions go up before the result, because the result has to name the number of
        // pages, which the callback gives.
        Wait(SceneRoot.Instance.Run(MissionManager.Instance.BattleRequest(fought, stage, (_, count) => pages = count)));
        Wait(
            ClientRequest.Instance.GetResultStoryBattle(
                new GetResultStoryBattleRequest(0, 1, 0, UserDataRoot.Instance.sessionInfo, pages, TimeFunction.NowUnixTime)
            )
        );
        // Progress stops at what the mission needs: with 8 of 10 and 5 shots it ends at 10. The
        // left side is worked out before Progress asks the servers again.
        Assert.Equal(Math.Min(before.Need, before.Current + shots), Progress().Current);

        MissionInfoData Progress()
        {
            Wait(SceneRoot.Instance.Run(MissionManager.Instance.UpdateMissionData()));
            return MissionManager.Instance.MissionInfoList.First(static mission => mission.MissionId == ShotArts);
        }

        void Wait(IWait handle) => game.Wait(() => handle.IsDone, "the server");
    }

    /// <summary>A fight against the first of the fighters, who stands still.</summary>
    private static BattleManager Fight(params FighterSheet[] fighters)
    {
        // Both seeds are fixed, so the same fighters fight the same battle again. The enemy is a
        // copy of the first fighter and gets no AI asset or input source, which is why it stands
        // still.
        var session = BattleSession.Create(
            new BattleSetting
            {
                playerTeam = new()
                {
                    randomSeed = 1,
                    battleCharacters = [.. fighters],
                    // Keeps away and shoots.
                    aiDataAssetName = "Marksman0",
                },
                enemyTeam = new() { randomSeed = 2, battleCharacters = [fighters[0]] },
                winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
            },
            MasterContent.Create(DataBaseRoot.Original, FighterSequences.Tuning, AbilityBook.AllAssets) with
            {
                plans = Plans.All,
            },
            new BattleField(static _ => Roster.All[0].ToBattle())
        );
        // The controller moves nobody until it is set as the team's source of input.
        session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
        // No clock is involved: the battle is stepped as fast as it can be computed, until all of
        // a team have fallen or time runs out and the damage decides.
        while (!session.HasEnded)
            session.Step(1);
        return session.Manager;
    }

    /// <summary>The servers hear of a victory at once. Its scene still plays after the rewards.</summary>
    [Fact]
    public void AVictoryIsFollowedByItsScene()
    {
        game.Enter();
        var (root, stories, master) = (SceneRoot.Instance, StoryFunction.Mine, DataBaseRoot.Original);
        // The stage must be uncleared, since the wait below looks for it to become cleared, and it
        // must have a scene after the battle.
        var stage = master
            .story_main.data.Select(row => master.story_master.GetData(row.story_master_normal_id)!)
            .First(row => !stories.IsCleared(row.story_master_id) && row.after_story_demo_id >= 0);
        root.Run(new StoryBattle(root, stage).Start());
        game.Wait(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
        var order = game.World.FindService<BattleOrder>()!;
        // The victory is set here, whatever came out of the computed fight. The fight supplies the
        // manager with its statistics.
        var outcome = new BattleOutcome(Result.Win, IsAborted: false, 30, Fight(order.Setting.playerTeam.battleCharacters[0]));
        order.OnDecided!(outcome);
        game.Wait(() => stories.IsCleared(stage.story_master_id), "the servers");
        // The player is taken home before the result page was seen. The stage is cleared already,
        // so the servers didn't wait for that page.
        root.ForceHomeBack();
        game.ArriveHome();
        Leave(order, outcome);
        // Turned on after the battle, so that the scene the test waits for can play.
        game.HearsScenes = true;
        // This condition also acts in each frame: it presses Continue once the result offers it,
        // and closes other pages that lie on top, except a FlowScene.
        game.Wait(
            () =>
            {
                if (root.currentScene is BattleResultStory { isSceneEnable: true, IsOffered: true })
                    Finger.Find("Continue").OnPointerClick(new());
                else if (root.piledScene is { isSceneEnable: true } and not FlowScene)
                    root.CloseScene();
                return root.activeScene is MainDemoPlay;
            },
            "the scene"
        );
    }

    /// <summary>Another fight in the same place has the same fighters, with the stage's guests only once, and tells the same scenes.</summary>
    [Fact]
    public void ARematchIsTheSameBattle()
    {
        game.Enter();
        var (root, stories, player) = (SceneRoot.Instance, StoryFunction.Mine, UserDataRoot.Instance);
        player.UserData.Story.ClearStatus();
        // Marks this explanation as seen, so that its popup doesn't come between the pages that
        // the test waits for.
        player.localSaveData.tutorialImage.UpdateVersion(TutorialImagePopupOpener.Winds, 1);
        var stage = DataBaseRoot
            .Original.story_main.data.Select(static row => DataBaseRoot.Original.story_master.GetData(row.story_master_normal_id)!)
            .First(static stage => stage.after_story_demo_id >= 0 && StoryBattle.AlliesOf(stage).Any());
        // The player has one of the guests, too.
        player.UserData.party.partyInfo[player.UserData.party.activePartyIndex].characters[1] = new(
            (int)StoryBattle.AlliesOf(stage).First().base_character_id,
            0,
            []
        );
        var battle = new StoryBattle(root, stage);
        // The battle is chosen the way a player does it, by way of the party page, which is then
        // skipped by starting directly.
        battle.Begin();
        game.Reach("Select6_3");
        root.Run(battle.Start());
        var first = Win();
        Finger.Find("Again").OnPointerClick(new());
        game.Reach("StorySkipTicketDialog");
        game.Press<StorySkipTicketDialog>(static dialog => dialog.yesButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        // The ids are compared in their order. A guest who was added a second time would make the
        // string longer.
        Assert.Equal(first, Win());
        // Scenes are let through only for the last Continue, after both battles.
        game.HearsScenes = true;
        Finger.Find("Continue").OnPointerClick(new());
        game.Wait(static () => SceneRoot.Instance.activeScene is MainDemoPlay, "the scene");

        // Up to the last buttons of the result.
        string Win()
        {
            // Wins the battle that is loading and gives the ids of its fighters, separated by
            // spaces. It stops at the last page of the result, where the caller can choose Again
            // or Continue.
            game.Wait(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
            var order = game.World.FindService<BattleOrder>()!;
            FighterSheet[] ring = [.. order.Setting.playerTeam.battleCharacters];
            var outcome = new BattleOutcome(Result.Win, IsAborted: false, 30, Fight(ring));
            order.OnDecided!(outcome);
            // The saved battle is dropped when its result has been taken, so this is the sign that
            // the servers have answered.
            game.Wait(static () => !UserDataRoot.Instance.localSaveData.storyBattleCash.isCash, "the servers");
            root.ForceHomeBack();
            game.ArriveHome();
            Leave(order, outcome);
            game.Wait(
                () =>
                {
                    if (root.piledScene is { isSceneEnable: true } and not FlowScene)
                        root.CloseScene();
                    if (root.currentScene is not BattleResultStory { isSceneEnable: true, IsOffered: true } result)
                        return false;
                    // The button for another fight appears on the last page. Until then Continue
                    // leads from page to page.
                    if (!result.parts.Again.Owner.Active)
                        Finger.Find("Continue").OnPointerClick(new());
                    return result.parts.Again.Owner.Active;
                },
                "the end of the result"
            );
            return string.Join(' ', ring.Select(static fighter => fighter.character_id));
        }
    }

    /// <summary>A battle that was cut off is offered again by the next start, costs nothing more, and is forgotten when the player declines.</summary>
    [Fact]
    public void InterruptedBattlesGoOn()
    {
        game.Enter();
        Begin();
        // Read after the battle has been paid for, so an equal amount later means that going on
        // was free.
        var (stamina, fighters) = (UserDataRoot.Instance.UserData.common.stamina.GetCurrentStaminaValue(), Fighters());

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Right.Button);
        Fight();
        // The order was built anew from what was saved, and must hold the same fighters in the
        // same places.
        Assert.Equal((stamina, fighters), (UserDataRoot.Instance.UserData.common.stamina.GetCurrentStaminaValue(), Fighters()));

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        // The left button declines, and the record of the battle must go.
        game.Press<CommonDialog>(dialog => dialog.Left.Button);
        game.Wait(() => !Cash().isCash, "the end of the old battle");

        // What is kept of it fits no battle.
        game.ArriveHome();
        Begin();
        // A value of another type is saved as the battle's setting, so the next start finds a
        // record that it can't turn into a battle.
        Cash().battleSetting.Set(new SWinLossCondition());
        // Written to the save, because the restart reads the record from there.
        SceneRoot.Instance.Run(Cash().SaveProc());
        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        // With such a record there is no choice to go on: the dialog is answered by its single
        // button in the middle, and the record is dropped.
        game.Press<CommonDialog>(dialog => dialog.Center.Button);
        game.Wait(() => !Cash().isCash, "the end of the lost battle");

        // A function and not a variable, since a restart may load the save into a new object.
        LocalSaveData.StoryBattleCash Cash() => UserDataRoot.Instance.localSaveData.storyBattleCash;
        void Begin()
        {
            var stage = DataBaseRoot.Original.story_master.GetData(DataBaseRoot.Original.story_main.data[0].story_master_normal_id)!;
            SceneRoot.Instance.Run(new StoryBattle(SceneRoot.Instance, stage).Start());
            Fight();
        }
        // Hides the class's Fight within this test. Nothing is fought here: it waits until the
        // battle is loading, when the order exists.
        void Fight() => game.Wait(() => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
        string Fighters() =>
            string.Join(
                ",",
                game.World.FindService<BattleOrder>()!.Setting.playerTeam.battleCharacters.Select(static fighter => fighter.character_id)
            );
    }

    /// <summary>A battle whose result couldn't be sent is offered at the next visit to home. The player can also give it up.</summary>
    [Fact]
    public void AnUnsentBattleWaitsAtHome()
    {
        game.Enter();
        var stage = DataBaseRoot.Original.story_master.GetData(DataBaseRoot.Original.story_main.data[0].story_master_normal_id)!;
        SceneRoot.Instance.Run(new StoryBattle(SceneRoot.Instance, stage).Start());
        game.Wait(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the battle");
        // The battle is left while it loads, without a result, so its record is still there when
        // home is reached.
        SceneRoot.Instance.ForceHomeBack();
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        game.Wait(static () => SceneRoot.Instance.activeScene is BeforeBattleLoad, "the same battle");

        // The question that follows a failed sending is asked directly, so no request has to fail
        // for it.
        SceneRoot.Instance.Run(SceneRoot.Instance.AskToSendAgain(static _ => { }));
        game.Reach("CommonErrorDialog");
        game.Press<CommonErrorDialog>(static dialog => dialog.Left.Button);
        game.Reach("Title");
        // Giving up leads to the title and deletes the record, so home won't offer the battle
        // again.
        Assert.False(UserDataRoot.Instance.localSaveData.storyBattleCash.isCash);
    }

    /// <summary>Shortcuts whose rewards never came are paid at home.</summary>
    [Fact]
    public void InterruptedShortcutsPayAtHome()
    {
        const int AllTasks = 11111,
            Tickets = 2;
        game.Enter();
        var stage = DataBaseRoot.Original.story_main.data[0].story_master_normal_id;
        // The stage is first won in the ordinary way, with its result, before tickets are used on
        // it.
        Play(0);
        Wait(
            ClientRequest.Instance.GetResultStoryBattle(
                new GetResultStoryBattleRequest(0, 1, AllTasks, UserDataRoot.Instance.sessionInfo, 0, TimeFunction.NowUnixTime)
            )
        );
        // Counted after the ordinary victory, so the difference at the end comes from the tickets
        // alone.
        var clears = Clears();
        // The servers have taken the tickets now, but the result isn't asked for: this is where
        // the game was cut off.
        Play(Tickets);
        var cash = UserDataRoot.Instance.localSaveData.storyBattleCash;
        // The record that the game would have kept is written by hand. The SkippedBattle in it
        // tells the next start that this is a shortcut and not a battle to load.
        cash.SetBattleSetting(
            UserDataRoot.Instance.sessionInfo,
            new BattleSetting(),
            new SkippedBattle { StoryId = stage, Tickets = Tickets }
        );
        // The record carries the present version, so that it isn't refused for its age.
        cash.SetResotreVersion(new BattleRecordData { version = BattleRecordData.Version.Now });
        Wait(SceneRoot.Instance.Run(cash.SaveProc()));

        Restart();
        game.Press<Title>(title => title.screenButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(dialog => dialog.Right.Button);
        game.Reach("SkipTicketResult");
        // Each ticket counts as one victory, so two tickets raise the total by two.
        game.Wait(() => Clears() == clears + Tickets, "the rewards");
        game.Wait(static () => !UserDataRoot.Instance.localSaveData.storyBattleCash.isCash, "the end of the record");

        // A stage without a status hasn't been cleared yet and counts as 0.
        int Clears() => UserDataRoot.Instance.UserData.Story.GetStatusData(stage)?.ClearCountTotal ?? 0;
        void Wait(IWait handle) => game.Wait(() => handle.IsDone, "the server");
        // All six places are empty, as nobody fights here. The number of tickets makes the
        // difference: 0 is an ordinary battle.
        void Play(int tickets) =>
            Wait(
                ClientRequest.Instance.PlayStoryBattle(
                    new PlayStoryBattleRequest(0, stage, 0, -1, -1, -1, -1, -1, -1, 0, tickets, TimeFunction.NowUnixTime)
                )
            );
    }

    /// <summary>As the ring does it.</summary>
    private static void Leave(BattleOrder order, BattleOutcome outcome)
    {
        // The way is asked for before the change, as the next scene depends on the outcome. OnEnd
        // runs during the change and before the next scene's own onLoad, which may be null.
        var next = order.Way!(outcome);
        SceneRoot.Instance.ChangeScene(
            next.sceneTag,
            () =>
            {
                order.OnEnd!(outcome);
                next.onLoad?.Invoke();
            }
        );
    }
}
