using System.Globalization;
using System.Text.RegularExpressions;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Friends;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Menus;
using Vortan.Game.Party;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Ui;
using Vortan.Game.Versus;
using Vortan.Game.Widgets;
using Vortan.Net;
using Vortan.Peer.Link;
using Vortan.Rules.Master;
using Vortan.Scenario.Play;

namespace Vortan.Tests;

/// <summary>Screens as a player finds them.</summary>
public sealed class ScreenTests : GameTests
{
    [Fact]
    public void AnyScreenCanBeTheFirstOne()
    {
        game.Dispose();
        game = new RunningGame(servers, folder.FullName, "CharacterTop");
        game.Reach("CharacterTop");
        Assert.NotEmpty(UserDataRoot.Instance.UserData.unit.unitInfo);
    }

    /// <summary>So that developers can judge its movement. Over another screen it leaves by itself.</summary>
    [Fact]
    public void ACutInOpenedByItselfRepeats()
    {
        const int ThreeTimes = 6 * 60;
        game.Dispose();
        game = new RunningGame(servers, folder.FullName, "RankupCutin");
        game.Reach("RankupCutin");
        for (var frame = 0; frame < ThreeTimes; frame++)
            game.Step();
        Assert.Equal("RankupCutin", SceneRoot.Instance.CurrentSceneTag);
    }

    [Fact]
    public void APictureExplainsAScreenOnceAndWheneverThePlayerAsks()
    {
        game.Enter();
        SceneRoot.Instance.Run(TutorialImagePopupOpener.TellOnce(TutorialImagePopupOpener.Winds));
        game.Reach("TutorialImagePopupDialog");
        game.Press<TutorialImagePopupDialog>(static dialog => dialog.buttons[0]);
        game.ArriveHome();
        var again = SceneRoot.Instance.Run(TutorialImagePopupOpener.TellOnce(TutorialImagePopupOpener.Winds));
        game.Wait(() => again.IsDone, "a picture that must not come");
        Assert.Equal("Home", SceneRoot.Instance.CurrentSceneTag);

        SceneRoot.Instance.ChangeScene("CharacterSelect");
        game.Reach("CharacterSelect");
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
        var (said, signs) = (0, 0);
        scene.ScenarioEngineStarter.Engine.Page.ChangeText += _ =>
        {
            said++;
            signs += scene.ScenarioEngineStarter.Engine.Graphics.All.Sum(static person =>
                person.Owner.AllInChildren<StoryDemoEmotion>().Count
            );
        };
        // A touch stops the pages from turning by themselves, and turns none.
        game.Press<StoryDemo>(static player => player.autoButton);
        var page = scene.ScenarioEngineStarter.Engine.Page;
        game.Wait(
            () => page is { Status: PageStatus.Waiting, HasText: true } && !scene.ScenarioEngineStarter.Engine.Ui.IsInputBlocked,
            "the first words"
        );
        var before = page.Text;
        page.Touch();
        Assert.Equal((false, before), (scene.IsAuto, page.Text));

        game.Press<StoryDemo>(static player => player.autoButton);
        game.Wait(() => isOver, "the end of the scene");
        Assert.True(said >= 4);
        // The sign of a feeling hangs at its character, and leaves with the words.
        Assert.Equal(1, signs);
        Assert.True(UserDataRoot.Instance.localSaveData.demoAutoSetting.isStoryAuto);
    }

    /// <summary>Arrows lead from the words to Log, Auto and Skip, and back. Enter reads on after the log and a click on Auto, too.</summary>
    [Fact]
    public void KeysLeadBackToTheWordsOfAScene()
    {
        game.Enter();
        game.HearsScenes = true;
        MainDemoPlay.Play(SceneRoot.Instance, 10102, static () => { });
        game.Reach("StoryDemo");
        var scene = (StoryDemo)SceneRoot.Instance.currentScene!;
        var (keys, page) = (game.World.Service<PointerInput>(), scene.ScenarioEngineStarter.Engine.Page);
        foreach (var way in new[] { Key.Up, Key.Down })
        {
            ChooseLog();
            game.Press(way);
            WaitForWords();
            // Nothing stands below the words.
            game.Press(Key.Down);
            ReadOn();
        }
        ChooseLog();
        game.Press(Key.Enter);
        game.Reach("StoryDemoBackLog");
        game.Press(Key.Back);
        game.Reach("StoryDemo");
        ReadOn();
        WaitForWords();
        game.Press<StoryDemo>(static player => player.autoButton);
        game.Press<StoryDemo>(static player => player.autoButton);
        ReadOn();

        void ChooseLog()
        {
            WaitForWords();
            foreach (var key in new[] { Key.Up, Key.Left, Key.Left })
                game.Press(key);
            Assert.Equal(scene.backLogButton.Owner, keys.Focus);
        }

        void ReadOn()
        {
            WaitForWords();
            var before = page.Text;
            game.Press(Key.Enter);
            game.Wait(() => page.Text != before, "the next words");
            Assert.False(scene.IsAuto);
        }

        void WaitForWords() => game.Wait(() => scene.uiObject is { BlocksTouches: true, Alpha: 1 }, "words, with the buttons over them");
    }

    /// <summary>The first lesson names a price, but the player keeps coins and jars.</summary>
    [Fact]
    public void TheGuidePaysForTheFirstPanels()
    {
        game.Enter();
        var master = DataBaseRoot.Original;
        BoardPlan Board(bool isLesson) =>
            BoardPlan.Of(master, CharacterID.Ondri_01_9000, boardClass: 1, open: 0, isAwakened: false, isLesson)!;
        var (panels, core) = (Board(true).GiftFor([1, 2]), Board(true).GiftFor([BoardPlan.ClassUp]));
        Assert.Equal((10_000, 6, 32_500), (panels.Coins, panels.Jars.Values.Single(), core.Coins));
        Assert.All(core.Jars.Keys, jar => Assert.NotNull(master.item_soul.GetData(jar)));
        Assert.Equal((0, 0), (Board(true).PriceOf([0, 1, 2]).Coins, Board(false).GiftFor([0, 1, 2]).Coins));
        Assert.True(Board(true).PriceOf([BoardPlan.LessonPanels + 1]).Coins > 0);
    }

    [Fact]
    public void AThingNamesTwoStagesAndTwoStallsAtMost()
    {
        game.Enter();
        var world = SceneRoot.Instance.World;
        foreach (var thing in DataBaseRoot.Original.item_get_correlation.data.DistinctBy(static row => (row.item_category, row.item_id)))
        {
            var (type, id) = ((ItemCategory.Type)thing.item_category, thing.item_id);
            var (open, all) = (ItemPlace.Of(world, type, id), ItemPlace.All(world, type, id).ToArray());
            Assert.InRange(open.Count, 0, Math.Min(4, all.Length));
            Assert.All(all, static place => Assert.NotEqual("", place.Name));
        }
        // The story comes before Tandem, whose hardest stages are open to everyone.
        var coins = ItemPlace.Of(world, ItemCategory.Type.QUIB, 0);
        Assert.DoesNotContain(coins, place => place.Detail == Words.Of(world, Texts.Dop.Tandem));
    }

    [Fact]
    public void FightersAreFoundByWords()
    {
        game.Enter();
        var all = Vortan.Game.Fighters.CharacterSelectList.All(withMissing: true);
        int Find(string text) => all.Count(Vortan.Game.Fighters.CharacterQuery.Parse(SceneRoot.Instance.World, text));
        Assert.Equal((all.Length, 1, 2, 0), (Find(" "), Find("wren"), Find("WREN dax"), Find("wren & dax")));
        // A language has further signs, and a card's number counts only as a whole.
        Assert.Equal((2, 1, 0), (Find("wren,dax"), Find("009"), Find("9")));
        Assert.Equal((all.Count(static unit => unit.Owned != null), 0, 1), (Find("level>=1"), Find("Level > 99999"), Find("level>0&wren")));
        // A range, an exact value, and a tag by its whole name.
        Assert.Equal(
            (
                all.Count(static unit => unit is { Owned: not null, Level: >= 40 and <= 300 }),
                all.Count(static unit => unit is { Owned: not null, Level: 40 })
            ),
            (Find("level40-300"), Find("level40"))
        );
        Assert.True(Find("@harbour") > 0);
        Assert.Equal((0, 0), (Find("harbour"), Find("@harb")));
        // Rarity and wind are tags as well; a stronger wind is still the same wind.
        Assert.Equal(
            (
                all.Count(static unit => unit.Row.character_rarity == 1),
                all.Count(static unit => unit.Row.character_attribute_id is 0 or 10)
            ),
            (Find("@gold"), Find("@ember"))
        );
        Assert.Equal(all.Count(static unit => unit.Row.character_gender == 1), Find("@female"));
        // Limits on the other side, and an open one.
        Assert.Equal((Find("level<=40"), Find("level>=40"), Find("level<=39")), (Find("level40>="), Find("level>40"), Find("level<40")));
        // Letters of another keyboard. Machines without ICU don't know them.
        if ("Ａ".Normalize(System.Text.NormalizationForm.FormKC) == "A")
            Assert.Equal(Find("level>=40"), Find("ＬＥＶＥＬ＞＝４０"));
    }

    /// <summary>Where words are not kept, they last for one visit to a list, and a look at a fighter doesn't end it.</summary>
    [Fact]
    public void WordsOfASearchAreForgottenAtTheNextVisit()
    {
        game.Enter();
        Vortan.Data.Here.Master.common_setting.data.RemoveAll(static row => row.keyname == "serch_save_flag");
        Visit();
        Write("wren");
        var list = ((Vortan.Game.Fighters.CharacterListScene)SceneRoot.Instance.activeScene!).fighters;
        ((IconSelectableBase)list.Things.CellOf(list.Model.Shown[0])).OnButtonPressed();
        game.Reach("CharacterDetailed");
        game.Press<Vortan.Game.Fighters.CharacterDetailed>(static page => page.backButton);
        game.Reach("CharacterListScene");
        Assert.Equal("wren", Words());
        SceneRoot.Instance.ChangeScene("CharacterTop");
        game.Reach("CharacterTop");
        Visit();
        Assert.Equal("", Words());

        void Visit()
        {
            SceneRoot.Instance.ChangeScene("CharacterListScene");
            game.Reach("CharacterListScene");
        }

        static string Words() => UserDataRoot.Instance.localSaveData.party.searchParam.regularText.text;

        static void Write(string words)
        {
            var party = UserDataRoot.Instance.localSaveData.party;
            party.UpdateSearchParam(party.searchParam with { regularText = party.searchParam.regularText with { text = words } });
        }
    }

    /// <summary>Words compare the values of a fighter's page. Lists sort and show those without titles.</summary>
    [Fact]
    public void ASearchForAValueCountsTitles()
    {
        const int GivesHealth = 2;
        game.Enter();
        UserDataRoot.Instance.UserData.common.UpdateTitleItemId(GivesHealth);
        var fighter = Vortan.Game.Fighters.CharacterSelectList.All(withMissing: false)[0];
        bool Finds(int health) => Vortan.Game.Fighters.CharacterQuery.Parse(SceneRoot.Instance.World, $"health{health}")(fighter);
        Assert.True(fighter.WithTitles.health > fighter.ValuesWithoutTitles.Health);
        Assert.Equal((true, false), (Finds(fighter.WithTitles.health), Finds(fighter.ValuesWithoutTitles.Health)));
    }

    [Fact]
    public void ASearchHidesWhatIsTurnedOffAndKeepsItsTagsByNumber()
    {
        game.Enter();
        var all = Vortan.Game.Fighters.CharacterSelectList.All(withMissing: true);
        int[] Find(CharacterSearchParam param, bool withMissing = true) =>
            [
                .. all.Where(Vortan.Game.Fighters.CharacterSearch.Accepts(SceneRoot.Instance.World, param, withMissing))
                    .Select(static unit => unit.Id),
            ];
        Assert.Equal(all.Length, Find(new()).Length);
        Assert.Equal(
            all.Where(static unit => unit.Row is { character_rarity: 2, character_attribute_id: not 0 }).Select(static unit => unit.Id),
            Find(
                new()
                {
                    rarity = new() { exclusionHero = true, exclusionExtreme = true },
                    attribute = new() { exclusionRed = true },
                }
            )
        );
        // A list of the player's own fighters doesn't ask which fighters are the player's.
        var missing = new CharacterSearchParam { acquisition = new() { exclusionAcquiredChara = true } };
        Assert.Equal((false, true), (missing.isListDefault, missing.isEtcDefault));
        Assert.Equal(
            (all.Count(static unit => unit.Owned == null), all.Length),
            (Find(missing).Length, Find(missing, withMissing: false).Length)
        );
        // A courier from the harbour, also when another language is chosen.
        int[] couriers =
        [
            .. Content
                .World.Cast.Playable.Where(static card =>
                    card is { Calling: Content.World.Calling.Courier }
                    && Content.World.Home.Harbour is var home
                    && (card.Home == home || card.SecondHome == home)
                )
                .Select(static card => card.Id),
        ];
        Assert.Equal(
            all.Where(unit => couriers.Contains(unit.Id)).Select(static unit => unit.Id),
            Find(
                new()
                {
                    regularText = new() { elementId = 11, storyId = 20001 },
                }
            )
        );
    }

    /// <summary>What leads somewhere by itself, or needs to be told where.</summary>
    internal static readonly string[] Roads =
    [
        "LocalizeLoad",
        "InitialAssetDownloadCheck",
        "InitialAssetDownload",
        "AllAssetBundleDownloader",
        "CommonAssetLoader",
        "LanguageSelectFlow",
        "DirectOpenFlow",
        "Advertising",
        "TitleLoad",
        "NameInput",
        "CapyDialog",
        "Battle",
        "BeforeBattleLoad",
        "LoginBonusFlow",
        "EventNoticeDemoScene",
        "GachaProduction",
        "BattleResultFriend",
        "OnlineBattleSeasonRewardFlow",
        "HomeDirectionNotice",
        "HomeDirectionFlow",
        "BeforePreviewLoad",
        "CargoStartFlow",
    ];

    [Fact]
    public void EveryScreenOpensAndLetsThePlayerGo()
    {
        game.Enter();
        // The picture that explains this screen would come over it.
        UserDataRoot.Instance.localSaveData.tutorialImage.UpdateVersion(
            "CharacterSelect",
            TutorialImagePopupOpener.GetPopupTutorialImageVersion("CharacterSelect")
        );
        var screens = SceneRoot.Instance.Screens;
        Visit(screens.Names.Where(tag => !Roads.Contains(screens.Tag(tag)) && !NeedsCrew(tag)));
        var home = SceneRoot.Instance.ForceHomeBack();
        game.Wait(() => home.IsDone, "the way home");
        game.ArriveHome();
    }

    [Fact]
    public void EveryPageOfACrewOpensOnceThereIsOne()
    {
        game.Enter();
        var founding = ClientRequest.Instance.SetupGuild(new SetupGuildRequest(0, "Knotters", 255, 1, 0, "", 1, TimeFunction.NowUnixTime));
        game.Wait(() => founding.IsDone, "a crew");
        // The crew's home comes first, as for players: it learns where the player stands.
        Visit(SceneRoot.Instance.Screens.Tags.Where(NeedsCrew).OrderBy(static tag => tag != "CargoTop"));
    }

    /// <summary>A finger that only scrolls or rests on the name must not lead to the loss of a friend.</summary>
    [Fact]
    public void OnlyTheButtonOfAFriendsRowRemovesTheFriend()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        root.ChangeScene("FriendListScene");
        game.Reach("FriendListScene");
        var page = (FriendListScene)root.currentScene!;
        var friend = new UserInfo { UserId = 1 };
        page.list.Show([friend]);
        var row = (RowCell)page.list.CellOf(friend);
        game.Press<FriendListScene>(_ => row.button!);
        for (var i = 0; i < 30; i++)
            game.Step();
        Assert.Same(page, root.currentScene);
        game.Press<FriendListScene>(_ => row.action);
        game.Reach("CommonDialog");
    }

    /// <summary>Of two friends who have invited each other, only the one with the later number is asked to move.</summary>
    [Fact]
    public void AFriendWhoWasInvitedStaysSoWhenThePlayerLooksForOthers()
    {
        game.Enter();
        var (root, friend) = (SceneRoot.Instance, new UserInfo { UserId = ClientRequest.Instance.userId + 1, PlayerName = "Tess" });
        root.ChangeScene("FriendBattleLobby");
        game.Reach("FriendBattleLobby");
        var page = (RoomPage)root.currentScene!;
        Assert.Contains(friend.PlayerName.ToString(), StateAfterInvitation());

        game.Press<RoomPage>(_ => page.parts.Invite);
        game.Reach("FriendInviteListDialog");
        var dialog = (FriendInviteListDialog)root.currentScene!;
        dialog.friends.Show([friend]);
        game.Press<FriendInviteListDialog>(_ => ((RowCell)dialog.friends.CellOf(friend)).button!);
        game.Press<FriendInviteListDialog>(_ => dialog.decideButton);
        game.Reach("FriendBattleLobby");
        game.Wait(() => !page.parts.Invite.raycastField!.IsTouchTarget, "the invitation");
        Assert.DoesNotContain(friend.PlayerName.ToString(), StateAfterInvitation());

        game.Wait(() => page.parts.Invite.raycastField!.IsTouchTarget, "another invitation");
        game.Press<RoomPage>(_ => page.parts.Invite);
        game.Reach("FriendInviteListDialog");
        Assert.DoesNotContain(friend.PlayerName.ToString(), StateAfterInvitation());

        string StateAfterInvitation()
        {
            using var _ = game.World.Enter();
            // The servers know no such friend.
            UserDataRoot.Instance.UserData.friend.friendList.Add(friend);
            PlayerEvents.Current.Raise(new FriendMatchTokenReceivedResponse(0, 0, friend.UserId, "token", (long)MatchingMode.PvP));
            return page.parts.State.Content;
        }
    }

    /// <summary>Without a crew its pages say so and lead to those that look for one. The flow before them shows nothing.</summary>
    private static bool NeedsCrew(string tag) =>
        tag.StartsWith("Cargo", StringComparison.Ordinal) && tag is not ("CargoSearch" or "CargoStartFlow");

    private void Visit(IEnumerable<string> tags)
    {
        // If a page's Show throws, the error is only logged and the page still opens. Only isDoneLoad stays false.
        List<string> broken = [];
        foreach (var tag in tags.ToArray())
        {
            var request = SceneRoot.Instance.ChangeScene(tag);
            game.Wait(() => request.IsDone, tag);
            // Some greet the player with a notice or a gift, which lies over them.
            var root = SceneRoot.Instance;
            game.Wait(() => !root.isOpenSceneNow, $"what lies over {tag}");
            var isCovered = root.piledScene is DialogBase && root.CurrentSceneTag != tag;
            Assert.Equal((false, tag), (request.IsRefused, isCovered ? root.activeScene!.sceneTag : root.CurrentSceneTag));
            if (!root.activeScene!.isDoneLoad)
                broken.Add(tag);
            // A text that is missing reads as its kind and number. Dialogs without their things ask for 0.
            var texts = root.activeScene.Owner.AllInChildren<Text>().Select(static text => text.Content);
            broken.AddRange(texts.Where(static text => Regex.IsMatch(text, "^[A-Z-]+:[1-9]")).Select(text => $"{tag}: {text}"));
            if (!isCovered)
                continue;
            var away = root.ForceHomeBack();
            game.Wait(() => away.IsDone, "the way on");
            game.ArriveHome();
        }
        Assert.Empty(broken);
    }

    /// <summary>A film can be held and turned forth, and lets the player go at its end. A missing one says so on the list.</summary>
    [Fact]
    public void FilmsPlayOverTheirList()
    {
        game.Enter();
        var films = DataBaseRoot.Original.movie_content_master.data;
        // The list opens with what is new, the newest first. A film of the servers' can begin on any Monday.
        var begin = TimeFunction.NowDateTime.ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
        foreach (var (id, film) in new[] { (900, "Nowhere"), (901, films[0].movie_url) })
            films.Add(
                new()
                {
                    movie_id = id,
                    movie_url = film,
                    show_flag_en = 1,
                    show_flag_jp = 1,
                    banner_resource = "-1",
                    begin_date = begin,
                    end_date = films[0].end_date,
                }
            );
        SceneRoot.Instance.ChangeScene("MovieList");
        game.Reach("MovieList");
        MovieThumbnailItem Cell(int number) =>
            SceneRoot
                .Instance.activeScene!.Owner.AllInChildren<MovieThumbnailItem>()
                .Where(static cell => cell.Owner.Active)
                .ElementAt(number);
        Assert.Equal((true, false), (Cell(0).errorMsgText.Owner.Active, Cell(1).errorMsgText.Owner.Active));

        // Menus keep the light that they had before the film's own.
        var light = Lighting.Of(game.World);
        var before = (light.HazeColor, light.Haze, light.RimColor, light.StageColor);
        game.Press<MovieList>(_ => Cell(1).button!);
        game.Reach("MoviePlayerDialog");
        game.Wait(static () => SceneRoot.Instance.currentScene is MoviePlayerDialog { controls.Active: true }, "the film");
        game.Press<MoviePlayerDialog>(static player => player.screenButton);
        var player = (MoviePlayerDialog)SceneRoot.Instance.currentScene!;
        var (held, frames) = (player.seekBar.Value, 0);
        game.Wait(() => ++frames > 30, "half a second");
        Assert.Equal(held, player.seekBar.Value);
        // A paused film plays on when the finger lets go of its bar.
        player.seekBar.OnPointerDown(new PointerEvent());
        game.Step();
        player.seekBar.Value = player.seekBar.Max - .5f;
        player.seekBar.OnPointerUp(new PointerEvent());
        game.Reach("MovieList");
        Assert.False(player.isError);
        game.Wait(() => (light.HazeColor, light.Haze, light.RimColor, light.StageColor) == before, "the menus' light");
    }

    /// <summary>Banners, tiles and the grid of places open the list that they name, also from within another one, and its tabs stay in it.</summary>
    [Fact]
    public void BannersOpenTheirList()
    {
        game.Enter();
        var hard = DataBaseRoot.Original.story_event_group.data[0].story_event_story_master_hard_id;
        foreach (
            var (target, isEvent) in new[]
            {
                ("StoryList_2", true),
                ("StoryList_1", false),
                ($"StoryList_20_{hard}", true),
                ("StoryList", false),
            }
        )
        {
            SceneRoot.Instance.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, target));
            game.Wait(
                () =>
                    SceneRoot.Instance is { isChange: false, activeScene: StoryList { isSceneEnable: true } list }
                    && list.storyType == (isEvent ? StoryType.Event : StoryType.Main),
                target
            );
            var list = (StoryList)SceneRoot.Instance.activeScene!;
            Assert.True(list.episodes.Model.Shown.Count + list.parts.Model.Shown.Count > 0);
        }

        // What cannot be played any more says so, and the player stays.
        var stage = DataBaseRoot.Original.story_event_group.data[0];
        var tale = DataBaseRoot.Original.story_event.data.Find(row => row.story_event_group_id == stage.story_event_group_id)!;
        tale.GetType().GetProperty(nameof(tale.clear_count_max_total))!.SetValue(tale, 1);
        UserDataRoot.Instance.UserData.Story.UpdateStatus(
            new StoryModeStatus { StoryMasterId = stage.story_event_story_master_normal_id, ClearCountTotal = 1 }
        );
        SceneRoot.Instance.Run(SceneRoot.Instance.EventActionProc(SceneRoot.ActionType.ChangeScene, $"StoryList_20_{hard}"));
        game.Reach("CommonDialog");
        Assert.Equal(
            Words.Of(game.World, LanguageMasterData.Kind.COM, 9108),
            ((CommonDialog)SceneRoot.Instance.piledScene!).dialogText!.Content
        );
    }
}
