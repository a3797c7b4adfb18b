/*
 * Plays the game's tutorials in a whole running client, with servers of its own in a temporary
 * folder. A test opens the servers and a RunningGame, waits with Reach for a page, and then works
 * through the static roots for user data, scenes and the guide, which belong to that running game.
 * Many tests write a string of tutorial flags in which just the wanted lesson is open, open the
 * page where it comes, and let Follow do what the guide asks until the lesson counts as learnt.
 * Others send touches and keys themselves to check what the guide lets through. Conditions given
 * to game.Wait are checked again and again, so they often act as well as look.
 */
using System.Collections;
using System.Runtime.CompilerServices;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Avatar;
using Vortan.Game.Couriers;
using Vortan.Game.Crews;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Vortan.Game.Selection;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Peer.Link;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Tests;

/// <summary>A new player who does what the guide says, and nothing else, learns everything and is never stuck.</summary>
public sealed class LessonTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test case, so each case has its own folder. The
    /// servers keep their data here, and the client keeps its own in the subfolder "player".
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("lesson");

    /// <summary>
    /// Each row names the page that the client is started on and the step that must be learnt
    /// there. The branches after the lesson check what that lesson leaves behind, so a new row
    /// needs a branch of its own if its result matters.
    /// </summary>
    [Theory]
    [InlineData("SoulBoostBoardScene", Step.SOUL_BOOST_CLASS_UP)]
    [InlineData("TrainingFieldSelect", Step.TRAINING_TOP)]
    [InlineData("DispatchTop", Step.ADVENTURE_TOP)]
    [InlineData("EquipPowerup", Step.EQUIP_LIST)]
    [InlineData("SyntheticEquipmentSelect", Step.COMPOSE_EQUIPMENT)]
    public async Task TheGuideTeachesItsLesson(string screen, Step lesson)
    {
        await using var servers = RunningGame.Open(folder.FullName, start: StartProfile.New);
        using (var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), screen))
        {
            game.Reach(screen);
            // An arrow key goes in before the guide begins. The EquipPowerup row later looks where
            // the keyboard's mark stands, and it must not have stayed where the guide led.
            game.Press(Key.Down);
            StandOnOwnFeet();
            var frames = 0;
            game.Wait(
                () =>
                {
                    // Follow acts at checks 0, 6, 12 and so on. An Enter that it puts down stays
                    // down for the checks in between, and the page has time to react before the
                    // next act.
                    if (frames++ % 6 == 0)
                        Follow(game.World);
                    // The Yard's lesson ends with its first result, hours later.
                    return lesson == Step.TRAINING_TOP
                        ? UserDataRoot.Instance.UserData.unit.GetUnit(CharacterID.Ondri_01_9000)!.isTraining
                        : UserDataRoot.Instance.UserData.Tutorial.isStepClear(lesson);
                },
                "the end of the lesson"
            );
            // The step already counts as learnt when the delivery is sent off, but the guide has
            // more to show. The count of frames simply goes on, so the rhythm of Follow stays the
            // same.
            if (lesson == Step.ADVENTURE_TOP)
            {
                // The first delivery is back in a moment, and the guide shows how to unpack it.
                game.Wait(
                    () =>
                    {
                        if (frames++ % 6 == 0)
                            Follow(game.World);
                        // The wait ends as soon as the result page offers its answers, and the
                        // test itself then gives the answer.
                        return SceneRoot.Instance.currentScene is DispatchResult { answers.IsOffered: true };
                    },
                    "the first return"
                );
                Finger.Find("OK").OnPointerClick(new());
            }
            // A learnt lesson is not enough: the player must also get a page that takes input,
            // with the guide gone. Without this wait, the checks below could run while the last
            // page is still closing.
            game.Wait(
                () => SceneRoot.Instance.activeScene is { isSceneEnable: true } && !GeneralRoot.Instance.uiTutorial.isShow,
                "a usable screen"
            );
            var wren = UserDataRoot.Instance.UserData.unit.GetUnit(CharacterID.Ondri_01_9000)!;
            // The first lesson in the yard is still running here, because the guide only helps to
            // begin it.
            if (lesson == Step.TRAINING_TOP)
                Assert.True(wren.isTraining);
            else if (lesson == Step.ADVENTURE_TOP)
                Assert.DoesNotContain(UserDataRoot.Instance.UserData.unit.unitInfo, static unit => unit.isDispatch);
            else if (lesson == Step.COMPOSE_EQUIPMENT)
            {
                // The guide's own piece is gone, and what came of it stays.
                var pieces = UserDataRoot.Instance.UserData.Item.equipItems;
                // Exactly one piece with super_equipment 1 must exist: none would mean that the
                // lesson made nothing, two that it left one too many.
                Assert.Single(pieces, static piece => DataBaseRoot.Original.item_equipment.GetData(piece.equipId)!.super_equipment == 1);
                // Ids above zero tell the player's own pieces from those that the guide lends.
                Assert.All(pieces, static piece => Assert.True(piece.id > 0));
            }
            else if (lesson == Step.EQUIP_LIST)
            {
                // Not where the guide has led them last.
                var (keys, bench) = (game.World.Service<PointerInput>(), (EquipPowerup)SceneRoot.Instance.activeScene!);
                // The mark needs a moment to appear on the page, so its place is read only after
                // the keys are choosing there.
                game.Wait(() => keys.IsChoosingIn(bench.Owner), "the mark");
                Assert.Equal(bench.tabs.tabButtons[0].Owner, keys.Focus);
            }
            else if (lesson == Step.SOUL_BOOST_CLASS_UP)
                Assert.Equal((2, 10_000), (wren.boost.Count, UserDataRoot.Instance.UserData.Item.quib));
        }
    }

    /// <summary>The guide doesn't explain the yard again to a player who comes back without having begun a lesson.</summary>
    [Theory, InlineData("TrainingFieldSelect"), InlineData("TrainingCategoryList")]
    public async Task TheFirstLessonInTheYardCanWait(string first)
    {
        await using var servers = RunningGame.Open(folder.FullName, start: StartProfile.New);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), first);
        game.Reach(first);
        StandOnOwnFeet();
        var frames = 0;
        game.Wait(
            () =>
            {
                // This is looked at before Follow may act. Otherwise Follow could answer the
                // question itself and begin the lesson that this test wants to leave unbegun.
                if (SceneRoot.Instance.currentScene is CommonDialog { isSceneEnable: true })
                    return true;
                if (frames++ % 6 == 0)
                    Follow(game.World);
                return false;
            },
            "the question"
        );
        // The guide lets the player only say yes. Something else may end the question.
        SceneRoot.Instance.CloseScene();
        // Closing the question uncovers the choice of fighters. From there the way back is walked
        // with the pages' own back buttons, which must work although the guide was interrupted.
        game.Reach("TrainingCharacterSelect");
        game.Press<TrainingCharacterSelect>(static page => page.backButton);
        game.Reach("TrainingFieldSelect");
        var quiet = 0;
        // The counter passes 60 at the 61st check. A guide that wants to speak again has that long
        // to appear before its absence is tested.
        game.Wait(() => ++quiet > 60, "a quiet yard");
        Assert.False(GeneralRoot.Instance.uiTutorial.isShow);
        game.Press<TrainingFieldSelect>(static page => page.backButton);
        game.Reach("Home");
    }

    /// <summary>The guide stays until the player has answered the last question, and Enter alone leads through it.</summary>
    [Theory, InlineData("TrainingCategoryList"), InlineData("TrainingFieldSelect"), InlineData("DispatchTop")]
    public async Task EnterAloneLeadsThroughTheFirstErrand(string first)
    {
        // An impatient Enter begins nothing.
        const int Pause = 60;
        await using var servers = RunningGame.Open(folder.FullName, start: StartProfile.New);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), first);
        game.Reach(first);
        StandOnOwnFeet();
        // Here frames sets the rhythm of the key, while unguided counts the checks at which a
        // question stands open without the guide.
        var (input, frames, unguided) = (InputQueue.Of(game.World), 0, 0);
        game.Wait(
            () =>
            {
                var guide = GeneralRoot.Instance.uiTutorial;
                Finger.Arrange(game.World);
                guide.Arrange();
                // Enter goes down at counts 0, 60, 120 and so on, but only if the guide points,
                // waits for a tap or shows its pages. It comes up at 4, 64, 124. Between two
                // presses the player thus waits long enough for the next question to appear, and a
                // question that the guide has left is never answered by this test.
                if (
                    frames % Pause == 0
                    && (
                        guide is { IsPointing: true } or { isShow: true, navi.tapObj.Active: true }
                        || SceneRoot.Instance.currentScene is TutorialPopupDialog
                    )
                )
                    input.PressKey(Key.Enter);
                else if (frames % Pause == 4)
                    input.ReleaseKey(Key.Enter);
                frames++;
                // The "or" belongs to the pattern, so the guide must be missing for either kind of
                // dialog to count. The counter is not set back between dialogs: 60 such checks are
                // allowed in the whole test, and the 61st fails.
                if (SceneRoot.Instance.currentScene is CommonDialog or ItemConfirmationDialog && !guide.isShow)
                    Assert.InRange(++unguided, 0, Pause);
                // Either errand ends the wait: a spot in the yard that has a fighter, or a
                // delivery line with DlStatus 2. One condition therefore serves all rows of the
                // test.
                return UserDataRoot.Instance.UserData.Training.GetSpotInfo().Any(static spot => spot.CharacterId > 0)
                    || DispatchFunction.Lines.Any(static line => line.DlStatus == 2);
            },
            "the first errand"
        );
    }

    /// <summary>A lesson in the yard that the player ends leads from its page to the result, and the guide speaks after that.</summary>
    [Fact]
    public async Task TheGuideSpeaksAfterTheFirstResult()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "ExchangeShopTop");
        game.Reach("ExchangeShopTop");
        var (learnt, spot) = (UserDataRoot.Instance.UserData.Tutorial, DataBaseRoot.Original.training_master.data[0].training_spot_id);
        // The flags are one character for each step, at the index of its enum value: '1' is
        // learnt, '0' is still to come. Starting from all '1' and clearing one index leaves a
        // single lesson open, so no other lesson can get in the way. The cast to int must
        // therefore stay below KVS_ALLOW_LENGTH.
        var flags = new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH).ToCharArray();
        flags[(int)Step.TRAINING_TOP] = '0';
        // The string goes in under the key TUTORIAL_END_KEY, in the shape of a stored entry, and
        // the player's tutorial data takes its state from it.
        learnt.UpdateTutorialAndGameModeUnlockKVSList([new(UserData.TutorialData.TUTORIAL_END_KEY, new string(flags))]);
        // The lesson is begun by a request and not through the pages, because the guide would
        // otherwise have its say at the beginning.
        var start = ClientRequest.Instance.StartTraining(
            new StartTrainingRequest(0, spot, CharacterID.Ondri_01_9000, -1, -1, -1, -1, -1, -1, TimeFunction.NowUnixTime)
        );
        // The page is opened only after the answer, so that it finds the spot occupied.
        game.Wait(() => start.IsDone, "the lesson");
        SceneRoot.Instance.Open<TrainingFieldSelect>();
        game.Reach("TrainingFieldSelect");
        // The occupied row is the one with a fighter in it. The list is scrolled to it before its
        // cell is asked for, so that the button to press is in view.
        game.Press<TrainingFieldSelect>(static page =>
        {
            var running = page.list.Model.Shown.First(static row => row.CharacterId > 0);
            page.list.ScrollTo(running);
            return ((RowCell)page.list.CellOf(running)).action;
        });
        game.Reach("TrainingInfo");
        game.Press<TrainingInfo>(static page => page.finishButton);
        game.Reach("CommonDialog");
        // Ending a lesson early brings up a question first, and Loss is the answer that leads on
        // to the result.
        game.Press<CommonDialog>(static dialog => dialog.Loss.Button);

        game.Reach("TrainingResult");
        // The result must be the only page in the pile, so the dialog and the lesson's page have
        // gone and nothing else covers it.
        var result = Assert.IsType<TrainingResult>(Assert.Single(SceneRoot.Instance.Piled));
        // The words are looked up in the game's own language, so the search doesn't depend on
        // which one is set.
        var goOn = result.Owner.AllInChildren<Text>().Single(text => text.Content == Words.Of(game.World, Texts.Com.TapToGoOn));
        // Either event ends the wait, and the next line then says which one it was. A guide that
        // speaks too early thus fails at once, instead of letting the wait run on.
        game.Wait(() => goOn.Enabled || GeneralRoot.Instance.uiTutorial.isShow, "the end of the numbers");
        Assert.False(GeneralRoot.Instance.uiTutorial.isShow);
        FollowUntil(game, () => learnt.isStepClear(Step.TRAINING_TOP), "the guide's words");
        game.Reach("TrainingFieldSelect");
    }

    /// <summary>
    /// One past the last group means that the player stands in none of the groups that a new player
    /// is led through. Tests call this after the first Reach, when the player's data is there, and
    /// can then take up a single lesson.
    /// </summary>
    private static void StandOnOwnFeet() =>
        UserDataRoot.Instance.UserData.Tutorial.UpdateGroupId(UserData.TutorialData.TUTORIAL_GROUP_MAX + 1);

    /// <summary>Lessons that a new player's first steps are about, that need another player, or that follow a whole battle.</summary>
    private static readonly Step[] elsewhere =
    [
        Step.SOUL_BOOST_PANEL,
        Step.SOUL_BOOST_CLASS_UP,
        Step.TRAINING_TOP,
        Step.ADVENTURE_TOP,
        Step.COMPOSE_EQUIPMENT,
        Step.DOP_PART1,
        Step.DOP_PART2,
        Step.DOP_PART3_BEFORE,
        Step.RATING1,
        Step.MISSION_PLAN_BEFORE,
        Step.TOTAL_RUSH_CLEAR,
        Step.TOTAL_RUSH_RESET,
    ];

    /// <summary>Where each of the other lessons comes, for a player who has learnt everything else.</summary>
    private static readonly Dictionary<Step, Action<SceneRoot>> places = new()
    {
        [Step.PVP_BATTLE] = static root => root.ChangeScene("OnlineBattleTop"),
        [Step.PVP_RAREMEDAL] = static root => root.Run(BeginSeason(root)),
        [Step.PVP_REWARD] = static root => root.Run(LoseWithoutFight(root)),
        [Step.FRIEND_BATTLE] = static root => root.ChangeScene("FriendBattleTop"),
        [Step.SKIP_TICKET] = static root => root.Open<StoryDetail>(static page => page.Setting(FirstStage)),
        [Step.LEVEL_SYNC] = static root => root.Open<StoryDetail>(static page => page.Setting(LevelledStage.story_master_id)),
        [Step.BATTLE_MEMBER] = static root => new StoryBattle(root, DataBaseRoot.Original.story_master.GetData(FourthStage)!).Choose(),
        [Step.EVENT_STORY_BONUS] = Events,
        [Step.EVENT_STORY_CHALLENGE] = Events,
        [Step.EVENT_STORY_ORIGINAL] = Events,
        [Step.EVENT_STORY_SPECIAL] = Events,
        [Step.EVENT_STORY_HOWTOPLAY] = Events,
        [Step.MAIN_STORY_HARD_MODE] = static root =>
            root.Open<StoryList>(static list => list.Setting(DataBaseRoot.Original.story_master.GetData(FirstStage)!)),
        [Step.AVATOR_CUSTOMIZE] = static root => root.ChangeScene("AvatorCustomize"),
        [Step.SPECIAL_ARTS] = static root => root.ChangeScene("CustomizeSpecialArtsSetting"),
        [Step.PLAYER_INFO] = static root => root.ChangeScene("PlayerInfo"),
        [Step.QRCODE_SCAN] = static root => root.ChangeScene("QRCodeScanTop"),
        [Step.SHOP] = static root => root.ChangeScene("Shop"),
        [Step.ENERGY_TANK] = static root =>
            root.Open<RecoveryMethodSelectDialog>(static dialog => dialog.Setting(isBattle: false, levelLimit: null)),
        [Step.EQUIP_CHANGE] = static root => root.ChangeScene("CharacterSelect"),
        [Step.PARTY_TEAMING_PRESET] = static root => root.ChangeScene("CharacterSelect"),
        [Step.EQUIP_LIST] = static root => root.ChangeScene("EquipPowerup"),
        [Step.MULTI_SHARD] = static root => root.ChangeScene("MultiZPowerUseSelect"),
        [Step.MULTI_SHARD_USE] = static root => root.ChangeScene("Home"),
        [Step.BEGGINER_MISSON] = static root => root.ChangeScene("Home"),
        [Step.FLARION_POINT] = static root => root.ChangeScene("MissionList"),
        [Step.MISSON_COMPLETE] = static root => root.Run(FinishBeginners(root)),
        [Step.MISSION_PLAN_AFTER] = static root => root.Open<MissionList>(static list => list.Setting(MissionType.MissionPlan)),
        [Step.CARGO_SEARCH] = static root => root.ChangeScene("CargoSearch"),
        [Step.CARGO_TOP] = static root => root.Run(FoundCrew(root)),
        [Step.TOTAL_RUSH_VIEW] = static root => root.ChangeScene("TotalBattleListDetail"),
        [Step.ADVENTURE_SLOT] = static root => root.ChangeScene("DispatchTop"),
        [Step.PLENTY] = Boards,
        [Step.PLENTY_AFTER] = Boards,
        [Step.DOP_PART3_AFTER] = static root =>
            root.Open<DopBattleDetail>(static page => page.Setting(DataBaseRoot.Original.coop_level.data[0].id)),
    };

    /// <summary>
    /// Keys of rows in story_master. The callers rely on the rows being there and don't check for
    /// null.
    /// </summary>
    private const int FirstStage = 10010101,
        FourthStage = 10010104;

    /// <summary>
    /// Makes the start of a season visible to the page. The page is opened first and RatingInfo is
    /// read only after that, when it can be relied on to exist; then the start flag and one empty
    /// reward of the season before are set directly on the player's data.
    /// </summary>
    private static IEnumerator BeginSeason(SceneRoot root)
    {
        yield return root.ChangeScene("OnlineBattleTop");
        var season = UserDataRoot.Instance.UserData.Rating.RatingInfo!;
        (season.SeasonStartFlag, season.PrevSeasonReward) = (1, [new()]);
    }

    /// <summary>The player's line breaks before the battle begins.</summary>
    private static IEnumerator LoseWithoutFight(SceneRoot root)
    {
        var match = OnlineMatch.Find(OnlineBattleType.Rating);
        // The match reaches Ready in its own time, so the same three fighters are chosen again in
        // each round of the coroutine. Without the yield, the loop would hold up the frame in
        // which the match could go on.
        while (match.State < OnlineMatch.MatchState.Ready)
        {
            match.Choose([0, 1, 2]);
            yield return null;
        }
        // The loss is given a local cause, and only then is the result page opened, which needs a
        // finished match to show.
        match.Lose(isLocalCause: true, hasStopped: false);
        root.ChangeScene("BattleResultOnline");
    }

    private static IEnumerator FinishBeginners(SceneRoot root)
    {
        yield return root.ChangeScene("MissionList");
        // The cast holds because the coroutine has waited for the change of scene. The accessor
        // returns a reference, so this assignment writes into the page's own field.
        HasFinishedBeginners((MissionList)root.activeScene!) = true;
    }

    /// <summary>
    /// The field is found by its name at run time. If it is renamed in MissionList, this still
    /// compiles, but the first call throws a MissingFieldException.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "hasFinishedBeginners")]
    private static extern ref bool HasFinishedBeginners(MissionList page);

    private static IEnumerator FoundCrew(SceneRoot root)
    {
        var plain = new CargoIcon.Info(-1, 9000);
        // Yielding the request waits for the server's answer. Only then does the player have a
        // crew, which CargoTop is opened to show. The crew stays for the steps that the same
        // player plays afterwards.
        yield return ClientRequest.Instance.Request(
            new SetupGuildRequest(0, "Clocks", plain.Wire, plain.id, 0, "", 1, TimeFunction.NowUnixTime)
        );
        root.ChangeScene("CargoTop");
    }

    /// <summary>
    /// Five steps share this way in. Which of them is taught depends on the one flag that is open,
    /// not on how the list is opened.
    /// </summary>
    private static void Events(SceneRoot root) => root.Open<StoryList>(static list => list.Setting(StoryType.Event));

    /// <summary>
    /// The board is opened for the first fighter whose plenty rank is above zero. First throws if
    /// the player has none, so the starting profile must contain one.
    /// </summary>
    private static void Boards(SceneRoot root) =>
        root.Open<SoulBoostBoardScene>(static board =>
            board.Setting(
                UserDataRoot
                    .Instance.UserData.unit.unitInfo.First(static unit =>
                        UserDataRoot.Instance.characterParameter.GetPlentyRank(unit.id) > 0
                    )
                    .id
            )
        );

    /// <summary>
    /// The stage is found by its rule and not by its number, so the tables may change as long as
    /// one stage has a level limit. It is looked up at each use, because the tables are there only
    /// once a game is running.
    /// </summary>
    private static story_master.Data LevelledStage =>
        DataBaseRoot.Original.story_master.data.First(static stage => StoryFunction.Mine.IsLevelLimit(stage));

    /// <summary>All tables are played to their end, one after the other by the same player.</summary>
    [Fact]
    public async Task EveryLessonEnds()
    {
        // Keeps the two lists complete. A step that the tables teach but neither list names fails
        // here, and so does one that stands in both, since only the left side drops duplicates.
        // Entries without a step are left out by OfType, and both sides are sorted because
        // Assert.Equal compares by position.
        Assert.Equal(
            Lessons.All.Select(static lesson => lesson.Step).OfType<Step>().Distinct().Order(),
            places.Keys.Concat(elsewhere).Order()
        );
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "ExchangeShopTop");
        game.Reach("ExchangeShopTop");
        var learnt = UserDataRoot.Instance.UserData.Tutorial;
        // What one step leaves behind, such as a new crew, is there for those after it. The flags
        // are therefore built afresh in each round, which also marks the step before as learnt.
        foreach (var (step, open) in places)
        {
            var flags = new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH).ToCharArray();
            flags[(int)step] = '0';
            learnt.UpdateTutorialAndGameModeUnlockKVSList([new(UserData.TutorialData.TUTORIAL_END_KEY, new string(flags))]);
            open(SceneRoot.Instance);
            var frames = 0;
            // Follow presses the last button of a dialog when the guide is silent. On
            // RecoveryMethodSelectDialog that would close the very page that the lesson is about,
            // so there it waits until the guide has appeared.
            game.Wait(
                () =>
                {
                    // What the page itself tells first is closed, too.
                    if (
                        frames++ % 6 == 0
                        && (SceneRoot.Instance.currentScene is not RecoveryMethodSelectDialog || GeneralRoot.Instance.uiTutorial.isShow)
                    )
                        Follow(game.World);
                    return learnt.isStepClear(step);
                },
                $"the end of {step}"
            );
            // The next round needs a clean start: nothing in the pile, no change of scene under
            // way, a page that takes input and no guide. Follow acts only while something is
            // piled, so that it presses nothing on the page below.
            game.Wait(
                () =>
                {
                    if (frames++ % 6 == 0 && SceneRoot.Instance.piledScene != null)
                        Follow(game.World);
                    return SceneRoot.Instance is { piledScene: null, isChange: false, activeScene: { isSceneEnable: true } }
                        && !GeneralRoot.Instance.uiTutorial.isShow;
                },
                $"a usable screen after {step}"
            );
        }
    }

    /// <summary>Two kinds of events are new. The tables say which one matters more.</summary>
    [Fact]
    public async Task KindsOfEventsAreExplainedByTheirPriority()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "ExchangeShopTop");
        game.Reach("ExchangeShopTop");
        var learnt = UserDataRoot.Instance.UserData.Tutorial;
        var flags = new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH).ToCharArray();
        // Two lessons are open at the same time here, so the list of events has to decide between
        // them.
        flags[(int)Step.EVENT_STORY_BONUS] = flags[(int)Step.EVENT_STORY_SPECIAL] = '0';
        learnt.UpdateTutorialAndGameModeUnlockKVSList([new(UserData.TutorialData.TUTORIAL_END_KEY, new string(flags))]);
        var rows = DataBaseRoot.Original.game_mode_introduction.data;
        // The row is replaced in the loaded tables by one that has just its id and a priority of
        // 99, which puts special events in front. FindIndex gives -1 if the row is missing, and
        // the assignment then throws.
        rows[rows.FindIndex(static row => row.game_mode_id == GameModes.SpecialEvents)] = new(GameModes.SpecialEvents) { priority = 99 };
        Events(SceneRoot.Instance);
        FollowUntil(game, () => learnt.isStepClear(Step.EVENT_STORY_SPECIAL), "the lesson");
        // At the moment when the one lesson ends, the other must still be open. If the order were
        // wrong, this one would have been learnt first.
        Assert.False(learnt.isStepClear(Step.EVENT_STORY_BONUS));
    }

    /// <summary>The level limit can be switched off only after a battle with it, not by a look at the fighters.</summary>
    [Fact]
    public async Task TheFirstBattleAtOneLevelIsFought()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "ExchangeShopTop");
        game.Reach("ExchangeShopTop");
        var learnt = UserDataRoot.Instance.UserData.Tutorial;
        var flags = new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH).ToCharArray();
        flags[(int)Step.LEVEL_SYNC_PLAY] = '0';
        learnt.UpdateTutorialAndGameModeUnlockKVSList([new(UserData.TutorialData.TUTORIAL_END_KEY, new string(flags))]);
        // The battle is made directly with the limit switched on, so the test begins at the choice
        // of fighters without passing through the story's pages.
        new StoryBattle(SceneRoot.Instance, LevelledStage) { IsLevelLimit = true }.Choose();
        game.Reach("Select6_3");
        game.Press<Select6_3>(static page => ((IconSelectableBase)page.members.CellOf(page.members[0])).button!);
        game.Press<Select6_3>(static page => page.decideButtonObj);
        game.Reach("CommonDialog");
        // The fighters have been seen, one is chosen and the choice is confirmed, and still
        // nothing may count as learnt. Only the answer to the question that is open now does that.
        Assert.False(learnt.isStepClear(Step.LEVEL_SYNC_PLAY));
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        game.Wait(() => learnt.isStepClear(Step.LEVEL_SYNC_PLAY), "the decision");
    }

    /// <summary>Who follows the guide into the first ranked battle meets the lesson's ghost.</summary>
    [Fact]
    public async Task TheFirstRankedBattleIsALesson()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "ExchangeShopTop");
        game.Reach("ExchangeShopTop");
        var flags = new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH).ToCharArray();
        flags[(int)Step.RATING1] = '0';
        UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
            new(UserData.TutorialData.TUTORIAL_END_KEY, new string(flags)),
        ]);
        SceneRoot.Instance.ChangeScene("OnlineBattleTop");
        var frames = 0;
        game.Wait(
            () =>
            {
                // Follow stops as soon as a match exists. It would otherwise go on pressing, and
                // the match could leave the state that the wait looks for.
                if (frames++ % 6 == 0 && OnlineMatch.Current == null)
                    Follow(game.World);
                return OnlineMatch.Current is { State: OnlineMatch.MatchState.Choosing };
            },
            "the opponent"
        );
        // The opponent is known once the fighters are being chosen, so the id can be compared
        // without fighting the battle.
        Assert.Equal(MatchingParameters.LessonGhost.Id, OnlineMatch.Current!.OpponentId);
    }

    /// <summary>The pieces that the guide lends never become the player's, also when the program ends in the middle.</summary>
    [Fact]
    public async Task NothingOfABrokenLessonIsLeft()
    {
        await using var servers = RunningGame.Open(folder.FullName, start: StartProfile.New);
        var player = Path.Combine(folder.FullName, "player");
        // The block ends the first client in the middle of the lesson, while the servers run on.
        // Whatever either of them has kept by then is what the second client finds.
        using (var game = new RunningGame(servers, player, "SyntheticEquipmentSelect"))
        {
            game.Reach("SyntheticEquipmentSelect");
            StandOnOwnFeet();
            var frames = 0;
            game.Wait(
                () =>
                {
                    // A player can leave this page before the guide says what to choose there.
                    if (SceneRoot.Instance.piledScene is SyntheticEquipmentElementSelect spot)
                        spot.SceneCloseAction();
                    else if (frames++ % 6 == 0)
                        Follow(game.World);
                    // Here the pieces are lent but nothing has been made of them yet, which is the
                    // moment when stopping could leave them behind.
                    return SceneRoot.Instance.piledScene is SyntheticEquipmentConfirm { isSceneEnable: true };
                },
                "the lent pieces"
            );
        }
        // It must be the same folder as before. With a new one, the client's own store would be
        // empty and half of the test would prove nothing.
        using var again = new RunningGame(servers, player, "EquipListAndSale");
        again.Reach("EquipListAndSale");
        Assert.All(UserDataRoot.Instance.UserData.Item.equipItems, static piece => Assert.True(piece.id > 0));
        // A broken lesson doesn't count as learnt, so the guide can still teach it from the
        // beginning.
        Assert.False(UserDataRoot.Instance.UserData.Tutorial.isStepClear(Step.COMPOSE_EQUIPMENT));
    }

    /// <summary>A touch ends the guide's words, and presses nothing below them.</summary>
    [Fact]
    public async Task ATouchEndsWhatTheGuideSays()
    {
        const int framesOfReading = 60;
        await using var servers = RunningGame.Open(folder.FullName, start: StartProfile.New);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "ExchangeShopTop");
        game.Reach("ExchangeShopTop");
        var (page, button) = (SceneRoot.Instance.activeScene!, Finger.Find("Tandem"));
        // The page gets 60 frames before the button's place is read. The place is taken while the
        // guide is still away, and the touch later lands exactly there.
        for (var frame = 0; frame < 60; frame++, game.Step())
            Finger.FreePlace(button, out _);
        var (input, place) = (InputQueue.Of(game.World), Finger.PlaceOf(button));
        var telling = page.Run(TutorialFunction.PlayNavi(Texts.Trl.HardIsOpen, UIMenuMask.Navi.PositionType.Center));
        // After 60 frames without input the guide must still be there, which shows that the touch
        // ends the words and not the passing of time.
        for (var frame = 0; frame < framesOfReading; frame++)
            game.Step();
        Assert.True(GeneralRoot.Instance.uiTutorial.isShow);
        // Down and up at the same place, five frames apart, make a full tap. It would press the
        // button if the guide let it through.
        input.Touch(0, TouchPhase.Began, place);
        for (var frame = 0; frame < 5; frame++)
            game.Step();
        input.Touch(0, TouchPhase.Ended, place);
        game.Wait(() => telling.IsDone, "the end of what he says");
        // The page is still the shop. A touch that had reached the button below would have led
        // away from it.
        game.Reach("ExchangeShopTop");
    }

    /// <summary>Everything that has opened is told, the most important first. The hero's forms end it: they have to be learnt at once.</summary>
    [Fact]
    public async Task EveryNewPlaceIsTold()
    {
        await using var servers = RunningGame.Open(folder.FullName, start: StartProfile.New);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "StoryList");
        game.Reach("StoryList");
        var tutorial = UserDataRoot.Instance.UserData.Tutorial;
        tutorial.UpdateGroupId(UserData.TutorialData.TUTORIAL_GROUP_MAX + 1);
        const int ByStory = 1,
            Told = 1,
            WithLesson = 2;
        // Takes the modes that a stage of the story opens, without the old event story. The
        // expected numbers below come from this list, so they follow the tables when these change.
        var due = DataBaseRoot.Original.game_mode_introduction.data.FindAll(static mode =>
            mode.unlock_condition == ByStory && mode.game_mode_id != (int)UserData.TutorialData.UNLOCK_TYPE.LEGACY_EVENT_STORY
        );
        // All stages are finished before the flow starts, so everything is due at once and the
        // order has to come from the priorities.
        foreach (var mode in due)
            UserDataRoot.Instance.UserData.Story.UpdateStatus(
                new StoryModeStatus { StoryMasterId = mode.mode_unlock_param, CurrentStoryProgressStatus = 2 }
            );
        // The end stays null until the flow calls back, which is how the wait knows that it is
        // over. The titles are kept in a set, because the same dialog is met at several checks
        // while it opens and closes.
        var (end, told) = ((GameModeLockFlow.State?)null, new HashSet<string>());
        GameModeLockFlow.SettingFlow(state => end = state, isHome: true);
        game.Wait(
            () =>
            {
                var input = InputQueue.Of(game.World);
                // A held Enter is always let go first, at a check of its own, so that each dialog
                // gets a new press.
                if (input.IsHeld(Key.Enter))
                    input.ReleaseKey(Key.Enter);
                else if (SceneRoot.Instance.currentScene is CommonRewardDialog { isSceneEnable: true } dialog)
                {
                    told.Add(dialog.dialogTitle!.Content);
                    input.PressKey(Key.Enter);
                }
                return end != null;
            },
            "the end of all news"
        );
        Assert.Equal(GameModeLockFlow.State.END_JUMP_FORMSELECT, end);
        var form = due.Find(static mode => mode.unlock_type == WithLesson)!;
        // For example, if three modes with a plain announcement have a higher priority than the
        // form, four titles are expected: those three and the form's own. Modes with a lower
        // priority are not reached, because the flow ends at the form.
        Assert.Equal(1 + due.Count(mode => mode.unlock_type == Told && mode.priority > form.priority), told.Count);
        Assert.All(
            due.FindAll(mode => mode.priority > form.priority),
            mode => Assert.True(tutorial.isCompleteIntroduction(mode.game_mode_id))
        );
        // The form has been announced but not learnt. It stays open, so that its lesson still
        // comes.
        Assert.False(tutorial.isCompleteIntroduction(form.game_mode_id));
    }

    /// <summary>The guide leads to the hero's first other form, and then home.</summary>
    [Fact]
    public async Task TheHeroLearnsToChange()
    {
        await using var servers = RunningGame.Open(folder.FullName, start: StartProfile.New);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "StoryList");
        game.Reach("StoryList");
        var mode = UserData.TutorialData.UNLOCK_TYPE.AVATOR_FORMSELECT;
        // The stage that opens the forms is read from the tables and then marked as finished,
        // which makes the lesson due.
        var stage = DataBaseRoot.Original.game_mode_introduction.GetData((int)mode)!.mode_unlock_param;
        UserDataRoot.Instance.UserData.Story.UpdateStatus(new StoryModeStatus { StoryMasterId = stage, CurrentStoryProgressStatus = 2 });
        StandOnOwnFeet();
        SceneRoot.Instance.ChangeScene("AvatorCustomizeTop");
        // Both conditions are needed: the mode may count as learnt while the guide is still
        // leading the player home.
        FollowUntil(
            game,
            () =>
                UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(mode)
                && SceneRoot.Instance.activeScene is Game.Home.Home { isSceneEnable: true },
            "the end of the lesson"
        );
        Assert.Equal(1, UserDataRoot.Instance.UserData.unit.avatarInfo.FormId);
    }

    /// <summary>
    /// A form is pressed but not confirmed, and then the game is told to go home. The page must
    /// hold up that change with a question, and the answer in the middle leads back to the choice
    /// of forms.
    /// </summary>
    [Fact]
    public async Task AFormThatIsOnlyTriedOnIsNotLostWithoutAQuestion()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "AvatorFormSelect");
        game.Reach("AvatorFormSelect");
        game.Press<AvatorFormSelect>(static _ => Finger.Find("Windborne"));
        SceneRoot.Instance.ChangeScene("Home");
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Reach("AvatorFormSelect");
    }

    /// <summary>Beside the button that the guide shows, a finger reaches the figure below; the page would vanish, and the button with it.</summary>
    [Fact]
    public async Task AFingerBesideTheButtonHidesNoLesson()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "CharacterDetailed");
        game.Reach("CharacterDetailed");
        var page = (CharacterDetailed)SceneRoot.Instance.currentScene!;
        var button = page.sheet.tabs.tabButtons[FighterSheet.Arts].Owner.Rect;
        // The condition that would end the lesson is always false, so the guide keeps pointing at
        // the tab for the rest of the test.
        SceneRoot.Instance.Run(
            TutorialFunction.PlayNaviAndMask(Texts.Trl.ChooseLesson, () => button, UIMenuMask.Navi.PositionType.Up, static () => false)
        );
        game.Wait(static () => GeneralRoot.Instance.uiTutorial is { IsPointing: true }, "the guide's hand");
        var input = InputQueue.Of(game.World);
        Finger.Arrange(game.World);
        game.Step();
        // Within the bright frame, just above the button.
        var above = button.TransformPoint(new(button.Box.Center.X, button.Box.Max.Y + 5, 0));
        // The point lies 5 units above the button's upper edge, in the button's own measure. It is
        // turned into the world's and then into the screen's, because touches are given in screen
        // coordinates.
        var place = page.Owner.GetInChildren<Canvas>()!.ToScreen(new(above.X, above.Y), input.ScreenSize);
        input.Touch(0, TouchPhase.Began, place);
        game.Step();
        input.Touch(0, TouchPhase.Ended, place);
        // The page gets two more frames after the finger is lifted, so that a panel that wrongly
        // reacts has time to vanish before the check.
        game.Step();
        game.Step();
        Assert.True(page.panel.Owner.ActiveInHierarchy);
    }

    /// <summary>Where the player may press several things, the list moves as far as they reach.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task AFingerCantScrollAwayAllThatThePlayerMayPress(bool isOnlyFirst)
    {
        const int Frames = 30;
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "MissionList");
        game.Reach("MissionList");
        var list = ((MissionList)SceneRoot.Instance.currentScene!).list;
        // The guide is given either the first row alone or all rows, and this alone decides how
        // far the list may move.
        var rows = list.Model.Shown.Take(isOnlyFirst ? 1 : int.MaxValue).ToList();
        // Each target is a function and not a fixed rectangle, since a row's cell must be asked
        // for anew while the list scrolls.
        SceneRoot.Instance.Run(
            TutorialFunction.PlayNaviAndMask(
                Texts.Trl.CollectItsReward,
                [.. rows.Select(row => (Func<RectTransform?>)(() => list.CellOf(row).Owner.Rect))],
                UIMenuMask.Navi.PositionType.Down,
                static () => false
            )
        );
        game.Wait(static () => GeneralRoot.Instance.uiTutorial is { IsPointing: true }, "the guide's hand");
        Finger.Arrange(game.World);
        game.Step();
        var (input, place) = (InputQueue.Of(game.World), Finger.PlaceOf(((RowCell)list.CellOf(rows[0])).action));
        input.Touch(0, TouchPhase.Began, place);
        // In 30 steps the finger travels half the height of the screen: at a height of 1080 that
        // is 18 a frame and 540 in all. It starts on a button that the guide allows, so the touch
        // itself is let through.
        for (var frame = 0; frame < Frames; frame++, game.Step())
            input.Touch(0, TouchPhase.Moved, place += new Vector2(0, input.ScreenSize.Y / 2 / Frames));
        input.Touch(0, TouchPhase.Ended, place);
        // The list gets 60 frames to come to rest, because it may still glide or swing back after
        // the finger has gone.
        for (var frame = 0; frame < 2 * Frames; frame++)
            game.Step();
        // With one row allowed, the list must stand at its beginning again. With all rows allowed,
        // it must have reached its end, where the offset equals the room for scrolling. A
        // difference of up to 1 is accepted.
        Assert.Equal(isOnlyFirst ? 0 : list.View.Room.Y, list.View.Offset.Y, 1f);
    }

    /// <summary>The touch that ends the guide's words does nothing else.</summary>
    [Fact]
    public async Task TheTouchThatEndsAGuidePagePressesNothingBelow()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "CharacterDetailed");
        game.Reach("CharacterDetailed");
        var button = ((CharacterDetailed)SceneRoot.Instance.currentScene!).sheet.tabs.tabButtons[FighterSheet.Arts];
        // The button must be reachable without the guide. Otherwise the test would pass merely
        // because something else covers it.
        game.Wait(() => Finger.FreePlace(button, out _) != null, "the end of loading");
        var (place, isPressed, input) = (Finger.PlaceOf(button), false, InputQueue.Of(game.World));
        button.onClick += () => isPressed = true;
        SceneRoot.Instance.Run(
            TutorialFunction.PlayNaviAndMask(Texts.Trl.ChooseWhoTrains, UIMenuMask.Navi.PositionType.Up, () => button.Owner.Rect)
        );
        // The guide is shown before it takes a tap. A touch before tapObj is active might be
        // ignored, and the words would then never end.
        game.Wait(static () => GeneralRoot.Instance.uiTutorial is { isShow: true, navi.tapObj.Active: true }, "the guide's words");
        input.Touch(0, TouchPhase.Began, place);
        game.Step();
        input.Touch(0, TouchPhase.Ended, place);
        game.Wait(static () => !GeneralRoot.Instance.uiTutorial.isShow, "the end of his words");
        Assert.False(isPressed);
    }

    /// <summary>In every place and language, the guide's words fit into their paper.</summary>
    [Fact]
    public async Task TheGuidesWordsHaveAMargin()
    {
        const int LastWords = 30_000;
        const float Margin = 24;
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "Home");
        game.ArriveHome();
        var (guide, texts) = (GeneralRoot.Instance.uiTutorial, game.World.Service<LanguageMasterData>());
        // Ids from 0 to 29,999 are tried and the gaps are skipped. New texts are thus covered
        // without a change here, as long as their ids stay below LastWords.
        var all = Enumerable.Range(0, LastWords).Where(id => texts.Text(LanguageMasterData.Kind.TRL, id) is not (null or "")).ToArray();
        // Without this, an empty table would pass, because the loops below would have nothing to
        // measure.
        Assert.NotEmpty(all);
        foreach (var place in new[] { UIMenuMask.Navi.PositionType.Up, UIMenuMask.Navi.PositionType.Center })
        {
            guide.Show();
            guide.navi.Show(place);
            foreach (var id in all)
            {
                guide.navi.UpdateTextMessage(new TextId(LanguageMasterData.Kind.TRL, id));
                var (words, paper) = (guide.navi.messageText, guide.navi.group.Owner.Rect.SizeDelta);
                // Half of what the words leave free is the margin above and below. On paper 200
                // high, words of 140 leave 30 and pass, while words of 160 leave 20 and fail. The
                // height is measured at the width of the text's own box, where the lines break.
                var air = (paper.Y - words.PreferredHeight(words.Owner.Rect.SizeDelta.X)) / 2;
                Assert.True(air >= Margin, $"Only {air:0} above and below: {words.Content}");
            }
        }
        guide.Hide();
    }

    /// <summary>Without prisms for a draw, the shop opens over the page. From there, too, the bar leads home.</summary>
    [Fact]
    public async Task KeysLeadOnFromAPageThatLiesOverAnother()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "StoryList");
        game.Reach("StoryList");
        SceneRoot.Instance.Over<Vortan.Game.Shop.Shop>();
        game.Reach("Shop");
        Finger.Press(GeneralRoot.Instance.UIFooter.keys[1].Button, game.Step);
        game.Reach("CharacterTop");
        // Going on through the bar must also clear the pile, or the shop would still lie over the
        // new page.
        Assert.Empty(SceneRoot.Instance.Piled);
    }

    /// <summary>Does what the guide asks for.</summary>
    internal static void FollowUntil(RunningGame game, Func<bool> isThere, string what)
    {
        // Serves the tests that need nothing but obedience until their goal is reached. Follow
        // acts before the goal is checked, so the goal may already be met by its last act.
        var frames = 0;
        game.Wait(
            () =>
            {
                if (frames++ % 6 == 0)
                    Follow(game.World);
                return isThere();
            },
            what
        );
    }

    /// <summary>Does what the guide or a dialog asks for now.</summary>
    internal static void Follow(World world)
    {
        var (input, guide) = (InputQueue.Of(world), GeneralRoot.Instance.uiTutorial);
        // A hold spans several calls: the first puts Enter down, and the following ones return
        // without touching it as long as the guide asks for it.
        var isHold = guide is { IsPointing: true, Shown: UIMenuMask.Gesture.Hold };
        if (isHold && !input.IsHeld(Key.Enter))
            input.PressKey(Key.Enter);
        if (isHold)
            return;
        // This comes before all other acts, since a key that is still down can't be pressed anew.
        // It also lets go after a hold, even if the page takes no input at the moment.
        if (input.IsHeld(Key.Enter))
            input.ReleaseKey(Key.Enter);
        if (SceneRoot.Instance.currentScene is not { isSceneEnable: true } screen)
            return;
        Finger.Arrange(world);
        guide.Arrange();
        // Each call checks this, so a guide that hides its own subject fails on the page where it
        // happens. Both layouts are brought up to date first, because the check compares places.
        Assert.False(guide.IsInTheWay, $"On {screen.sceneTag} the guide covers what he speaks of: {guide.navi.messageText.Content}");
        // The order matters: the guide's wishes go before a dialog's own buttons, which are
        // pressed only when it is silent. A dialog without buttons doesn't match the list pattern
        // and falls through to the last case, which knows the pages that Enter closes.
        if (screen is TutorialPopupDialog pages)
            pages.TapNext();
        else if (guide is { IsPointing: true })
            Touch(world, guide);
        else if (guide is { isShow: true })
        {
            // While the guide speaks but takes no tap yet, nothing is done, and the next call
            // tries again.
            if (guide.navi.tapObj.Active)
                input.PressKey(Key.Enter);
        }
        else if (screen is DialogBase { buttons: [.., var last] })
            last.OnPointerClick(new PointerEvent());
        else if (screen is GrowthMoment or CommonRewardDialog or CargoAnnouncement or SyntheticEquipmentBluePrintResultDialog)
            input.PressKey(Key.Enter);
    }

    /// <summary>Presses whatever the hand points at. If something covers it, the lesson never ends.</summary>
    private static void Touch(World world, UIMenuMask guide)
    {
        var screen = InputQueue.Of(world).ScreenSize;
        Finger.Arrange(world);
        var canvas = guide.Owner.GetInParents<Canvas>()!;
        // Pointed is measured within the shade. It goes through the world's coordinates to the
        // screen's, so that the hit test looks where a finger would land.
        var tip = guide.shade.Rect.TransformPoint(new(guide.Pointed, 0));
        var hits = new List<SceneObject>();
        world.Service<PointerInput>().HitAll(canvas.ToScreen(new(tip.X, tip.Y), screen), hits);
        // Only the first hit counts, and the press goes to whatever handles it there. If that has
        // no ButtonExpansion, nothing is pressed and the waiting test shows that the way is
        // blocked.
        if (hits.Count > 0 && PointerInput.HandlerOf<IPressHandler>(hits[0])?.Get<ButtonExpansion>() is { } button)
            button.OnPointerClick(new PointerEvent());
    }

    /// <summary>
    /// The using declarations in the tests have closed the client and then the servers by now, so
    /// their files are free to be deleted.
    /// </summary>
    public void Dispose() => folder.Delete(recursive: true);
}
