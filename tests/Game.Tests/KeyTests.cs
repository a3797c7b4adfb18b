/*
 * Plays the game by keys alone and checks two things: that a mark shows what Enter would press,
 * and that Enters pressed in haste decide nothing. Tests press Down before they open a page, so
 * the player counts as one who uses keys and the mark on the new page must come by itself. Marked
 * waits for a page and its mark, Pass lets frames go by, and CloseAll clears piled pages before
 * the next one opens. Where Enter may cost something, a quick series must fail, and after a pause
 * a single press must work.
 */
using System.Collections;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Accounts;
using Vortan.Game.Avatar;
using Vortan.Game.Battle;
using Vortan.Game.Crews;
using Vortan.Game.Friends;
using Vortan.Game.Items;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Tests;

/// <summary>Pages that were opened by keys.</summary>
public sealed class KeyTests : GameTests
{
    /// <summary>On these, everything costs something.</summary>
    private static readonly string[] shops = ["GachaTop", "Shop"];

    /// <summary>Of each kind one or two, and those on which most can be lost.</summary>
    private static readonly string[] pages =
    [
        "Home",
        "StoryList",
        "OnlineBattleTop",
        "OnlineTournamentTop",
        "FriendBattleTop",
        "TotalBattleListDetail",
        "CharacterTop",
        "CharacterSelect",
        "EquipPowerup",
        "SoulBoostCharacterSelect",
        "TrainingFieldSelect",
        "DispatchTop",
        "MissionList",
        "PresentBoxScene",
        "CargoTop",
        "CargoSetting",
        "OptionScene",
        .. shops,
    ];

    /// <summary>
    /// Each page has its mark without a press. The player may still be pressing Enter to leave the one before: that can lead on to further
    /// pages, but takes, gives and begins nothing.
    /// </summary>
    /// <param name="gap">Frames from one Enter to the next.</param>
    [Theory]
    [InlineData(30)]
    [InlineData(12)]
    public void APageHasItsMarkAndImpatientEntersDoNoHarm(int gap)
    {
        // Counted in frames: a second of rest, and the Enters that must pass once a page has come.
        const int Second = 60,
            Presses = 14;
        // Commands that only ask for something.
        List<string> questions = ["Get", "Search", "RatingTopInfo"],
            sent = [];
        game.Enter();
        var (root, keys, input) = (SceneRoot.Instance, game.World.Service<PointerInput>(), InputQueue.Of(game.World));
        // The crew is founded and loaded before requests are recorded, so its own request isn't
        // counted, and the crew's pages have something to show.
        Do(CargoFunction.Ask(root, new SetupGuildRequest(0, "Clocks", 255, 9000, 0, "", 1, TimeFunction.NowUnixTime)));
        Do(CargoFunction.Refresh(root));
        // This only listens and never throws, so the requests go on to be answered as usual.
        Trouble = request =>
        {
            var name = request.GetType().Name;
            if (!questions.Exists(name.StartsWith))
                lock (sent)
                    sent.Add(name);
        };
        foreach (var page in pages)
        {
            Open(page);
            var (frame, presses, hasCome) = (0, 0, false);
            // With a gap of 30, Enter goes down in frame 1, up in frame 30 and down again in frame
            // 31. Presses are counted where Enter goes up, and only once the page has come, so the
            // earlier ones are extra.
            game.Wait(
                () =>
                {
                    Finger.Arrange(game.World);
                    // Once true it stays true, because an Enter may already have led on to a
                    // further page.
                    hasCome |= root.activeScene is { isSceneEnable: true } scene && scene.sceneTag == page;
                    if (frame++ % gap == 0)
                        input.PressKey(Key.Enter);
                    else if (frame % gap == 0)
                        input.ReleaseKey(Key.Enter);
                    if (hasCome && frame % gap == 0)
                        presses++;
                    return presses == Presses;
                },
                $"the last Enter after {page}"
            );
            // A battle that began would show here even if nothing had been sent.
            Assert.IsNotType<BattleScene>(root.activeScene);
            lock (sent)
                Assert.True(sent.Count == 0, $"From {page}, impatient Enters sent {string.Join(", ", sent)}.");

            // The Enters may have led anywhere, so the page is opened afresh to look for its mark
            // in peace.
            Open(page);
            // Several things may greet the player there.
            do
            {
                // Greetings are closed, then a second passes in which the next may appear. The
                // loop ends when that second leaves nothing piled and nothing busy.
                game.Wait(() => root.activeScene?.sceneTag == page, page);
                CloseAll();
                Pass(Second);
            } while (root.piledScene != null || GeneralRoot.Instance.IsBusy);
            // The comparison works as an either-or: an ordinary page needs a mark, while a shop
            // must have none, so that a stray Enter there buys nothing.
            Assert.True(keys.IsFocusVisible && keys.Focus.Exists() != shops.Contains(page), $"{page} has no mark, or one too many.");
        }

        void Open(string page)
        {
            CloseAll();
            // Down is pressed while the page before is still open, so it can't be what sets the
            // mark on the new one.
            game.Press(Key.Down);
            root.ChangeScene(page);
            Pass(2);
        }

        void Do(IEnumerator steps)
        {
            var routine = root.Run(steps);
            game.Wait(() => routine.IsDone, "the servers");
        }
    }

    /// <summary>A dialog has its mark without a press, too. One calm Enter eats a bun, and many impatient ones eat none.</summary>
    [Fact]
    public void ImpatientEntersEatNothing()
    {
        const int Gap = 12;
        game.Enter();
        var (root, keys) = (SceneRoot.Instance, game.World.Service<PointerInput>());
        game.Press(Key.Down);
        // No item has a negative number, so -1 stands for no choice yet.
        var chosen = -1;
        root.Run(root.Ask<RecoveryItemSelectDialog>(onClose: dialog => chosen = dialog.ItemId));
        game.Reach("RecoveryItemSelectDialog");
        // Without the mark there would be nothing for Enter to press.
        game.Wait(HasMark, "the mark");
        game.Press(Key.Enter);
        game.Wait(() => chosen >= 0, "the choice");
        var count = -1;
        root.Run(root.Ask<RecoveryItemUseDialog>(dialog => dialog.Setting(chosen), dialog => count = dialog.SelectCount));
        game.Reach("RecoveryItemUseDialog");
        // Ten Enters follow each other with only 12 frames of rest, and none may count, however
        // long the series goes on.
        for (var press = 0; press < 10; press++)
        {
            game.Press(Key.Enter);
            Pass(Gap);
        }
        Assert.Equal(-1, count);
        // After a second of quiet the same key is taken as meant, and one bun is eaten.
        Pass(60);
        game.Press(Key.Enter);
        game.Wait(() => count == 1, "the meal");

        bool HasMark()
        {
            Finger.Arrange(game.World);
            return keys.Focus.Exists();
        }
    }

    /// <summary>Not at a button for something else that happens to stand further up.</summary>
    [Fact]
    public void KeysBeginAtWhatAPageIsFor()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        game.Press(Key.Down);
        root.Open<FriendListScene>();
        // The tabs come first here, not a button above them.
        Assert.Equal(((FriendListScene)Marked("FriendListScene")).tabs.tabButtons[0].Owner, Focus);
        root.Open<AvatorCustomizeTop>();
        Marked("AvatorCustomizeTop");
        // The marked object is known by a text somewhere inside it, so the test needs no field of
        // the page.
        Assert.Contains("Outfits", Focus.AllInChildren<Text>().Select(static text => text.Content));
        root.Open<LanguageSelect>();
        var languages = ((LanguageSelect)Marked("LanguageSelect")).viewLanguageButtons;
        // The mark stands on the language in use, so an Enter by mistake changes nothing.
        Assert.Equal(languages.tabButtons[languages.currentIndex].Owner, Focus);
        root.Open<StoryList>(static list => list.Setting(StoryType.Event));
        game.Reach("StoryList");
        var (stories, infos) = (StoryFunction.Mine, UserDataRoot.Instance.UserData.Story.GetStoryInfoList(StoryType.Event));
        // The map needs a real place, so the first unlocked event story of this kind is taken. If
        // there were none, First would throw.
        var place = stories.GetEventNumbers(infos, isCheckUnlock: true, isCheckClear: false).First(stories.GetIsSelectionStory);
        root.Open<SelectionStory>(map => map.Setting(place.partId, place.difficulty));
        var map = ((SelectionStory)Marked("SelectionStory")).map;
        // With the mark taken away, the next arrow must bring it back to the chosen place on the
        // map.
        game.World.Service<PointerInput>().Focus = null;
        game.Press(Key.Down);
        Assert.Equal(map.Chosen, Focus);
    }

    /// <summary>The choice can't be left, so a player without a mark wouldn't know what to do.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheChoiceForTomorrowHasItsMark(bool isResetting)
    {
        game.Enter();
        game.Press(Key.Down);
        SceneRoot.Instance.Open<LoginBonusFlow>(flow => flow.Setting(isAllreadyCheck: true, isResetting));
        // When it isn't a reset, an explanation comes first and has to be closed before the choice
        // can be marked.
        if (!isResetting)
        {
            game.Reach("TutorialPopupDialog");
            SceneRoot.Instance.CloseScene();
        }
        Assert.Equal(((DailyLoginBonus)Marked("DailyLoginBonus")).dailyLoginBonusItems[0].Button.Owner, Focus);
    }

    /// <summary>Also when the page comes late, and again after a wrong password. An empty form would count as a try.</summary>
    [Fact]
    public void SigningInBeginsAtTheFirstField()
    {
        game.Enter();
        game.Press(Key.Down);
        SceneRoot.Instance.Open<SignInDialog>(static dialog => dialog.Setting("", static _ => false, turnsBack: false));
        game.Reach("SignInDialog");
        var web = ((SignInDialog)SceneRoot.Instance.currentScene!).web;
        // The second round loads the form again, as after a wrong password. The fields are new
        // objects then, so the mark must move to the new first one.
        for (var tries = 0; tries < 2; tries++)
        {
            // The form comes only after the dialog has been reached, which makes it late.
            web.LoadHTML("<form action='/in'><input name=a placeholder=Name><input type=password name=b><button>Sign in</button></form>");
            Pass(2);
            Marked("SignInDialog");
            Assert.Equal(web.Owner.AllInChildren<InputField>()[0].Owner, Focus);
        }
    }

    [Fact]
    public void ALongPageDoesntScrollToItsEndByItself()
    {
        game.Enter();
        game.Press(Key.Down);
        SceneRoot.Instance.Open<SignInDialog>(static dialog => dialog.Setting("", static _ => false, turnsBack: false));
        game.Reach("SignInDialog");
        var web = ((SignInDialog)SceneRoot.Instance.currentScene!).web;
        // The only button stands below sixty paragraphs, so a mark set there would pull the page
        // down to it.
        web.LoadHTML($"{string.Concat(Enumerable.Repeat("<p>To be read first.</p>", 60))}<form action='/in'><button>Allow</button></form>");
        Pass(60);
        // With no decimals compared, a tiny offset from rounding still counts as the top.
        Assert.Equal(0, web.Scroll.Offset.Y, 0);
    }

    /// <summary>The film follows a fight, in which arrows walk and Enter strikes.</summary>
    [Fact]
    public void AStrayArrowDoesntSkipTheOpeningFilm()
    {
        const int Gap = 30;
        game.Enter();
        SceneRoot.Instance.Over<OpeningMovieScene>(static _ => { });
        game.Reach("OpeningMovieScene");
        // The arrow comes first, as from the fight, and could wake a mark that the Enters after it
        // would then press.
        game.Press(Key.Up);
        for (var press = 0; press < 4; press++)
        {
            game.Press(Key.Enter);
            Pass(Gap);
        }
        Assert.IsType<OpeningMovieScene>(SceneRoot.Instance.currentScene);
    }

    /// <summary>A free draw can be made only once, too.</summary>
    [Fact]
    public void ImpatientEntersBeginNoFreeDraw()
    {
        // Here too the series is quick, though slower than at the meal, and its ten Enters must
        // leave the question open.
        const int Gap = 17;
        game.Enter();
        game.Press(Key.Down);
        var question = SceneRoot.Instance.ConfirmStart("Draw?", "");
        for (var press = 0; press < 10; press++)
        {
            game.Press(Key.Enter);
            Pass(Gap);
        }
        Assert.False(question.IsDone);
        // The pause ends the series, so the next Enter is a calm one and must answer yes.
        Pass(60);
        game.Press(Key.Enter);
        game.Wait(() => question.IsDone, "the answer");
        Assert.True(question.IsYes);
    }

    /// <summary>
    /// May be null in spite of its type. A comparison with an expected object then simply fails.
    /// </summary>
    private SceneObject Focus => game.World.Service<PointerInput>().Focus!;

    /// <summary>The page, once it shows what Enter presses.</summary>
    private SceneBase Marked(string page)
    {
        game.Reach(page);
        // Reaching a page isn't enough, since the mark can come some frames later. Only a mark
        // inside the current page counts, not one left on another.
        game.Wait(
            () =>
            {
                Finger.Arrange(game.World);
                return game.World.Service<PointerInput>().IsChoosingIn(SceneRoot.Instance.currentScene!.Owner);
            },
            $"the mark on {page}"
        );
        return SceneRoot.Instance.currentScene!;
    }

    /// <summary>
    /// Unlike a plain wait this runs a fixed number of frames, which the tests need to show that
    /// nothing happens in them.
    /// </summary>
    private void Pass(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            Finger.Arrange(game.World);
            game.Step();
        }
    }

    /// <summary>
    /// Closes piled pages one after another, each only when it is enabled. It ends when none is
    /// piled, no closing is under way and the page beneath is enabled again, so a change of scene
    /// can follow at once.
    /// </summary>
    private void CloseAll() =>
        game.Wait(
            static () =>
            {
                if (SceneRoot.Instance.piledScene is { isSceneEnable: true })
                    SceneRoot.Instance.CloseScene();
                return SceneRoot.Instance is { isCloseSceneNow: false, piledScene: null, activeScene.isSceneEnable: true };
            },
            "a page to leave"
        );
}
