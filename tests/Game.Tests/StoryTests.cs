/*
 * Plays through story, shop, archive and Tandem pages in a running game with its own servers, and
 * checks what is left in the player's data, the settings of a battle or the open page. The
 * constructor starts both on a fresh copy of a saved player, and Dispose takes them down again.
 * Apart from the test of RingChoice, a test first enters the game, then opens a page, presses
 * buttons and waits for the next page by name. State is read through the shared roots for scenes,
 * player and master data, which are filled only once the game has been entered. The helpers at the
 * end open a stage or a Tandem room and wait for the servers while the game goes on.
 */
using System.Runtime.CompilerServices;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Battle.Btl;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Draws;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Selection;
using Vortan.Game.Shell;
using Vortan.Game.Shop;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Game.Widgets;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Tests;

/// <summary>The ways through the story screens that end in something that the player keeps.</summary>
public sealed class StoryTests : IDisposable
{
    /// <summary>
    /// Servers and game both work on this folder, so a test can spend tickets and stamina without
    /// touching the saved player it was copied from.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("stories").FullName;
    private readonly Servers servers;
    private readonly RunningGame game;

    public StoryTests()
    {
        // The copy must be there before the servers open the folder, and the servers before the
        // game that talks to them.
        SavedPlayer.CopyTo(folder);
        servers = RunningGame.Open(folder);
        game = new(servers, folder);
    }

    public void Dispose()
    {
        // The reverse of the start: the game still needs its servers, and the folder can go only
        // after nothing holds its files open. Dispose can't await, so it blocks until the servers
        // have ended.
        game.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
    }

    /// <summary>Each shortcut costs a ticket and the stage's stamina, and only who has done everything there may take one.</summary>
    [Fact]
    public void ShortcutsSettleAMasteredStage()
    {
        const int all = 11111;
        game.Enter();
        var stage = DataBaseRoot.Original.story_main.data[0].story_master_normal_id;
        var player = UserDataRoot.Instance;
        var party = player.UserData.party.partyInfo[player.UserData.party.activePartyIndex];
        // This first visit shows the button locked, with the words that tell why. It has to come
        // before the battle below, which is what unlocks it.
        Open(stage);
        var page = (StoryDetail)SceneRoot.Instance.activeScene!;
        Assert.True(page.skipButton.isLock);
        Assert.Equal(Game.Ui.Words.Of(game.World, Texts.Str.TasksFirst), page.skipWords.Content);

        // The battle is settled by requests alone, without being fought. The servers must hear of
        // its beginning before its result, so each request is waited for before the next is sent.
        Wait(
            ClientRequest.Instance.PlayStoryBattle(
                new PlayStoryBattleRequest(
                    0,
                    stage,
                    (byte)party.id,
                    party.characters[0].characterId,
                    -1,
                    -1,
                    -1,
                    -1,
                    -1,
                    0,
                    0,
                    TimeFunction.NowUnixTime
                )
            )
        );
        Wait(
            ClientRequest.Instance.GetResultStoryBattle(
                new GetResultStoryBattleRequest(0, 1, all, player.sessionInfo, 0, TimeFunction.NowUnixTime)
            )
        );
        // Both counts are taken after the battle, so its own clear is not mistaken for a shortcut.
        // With 10 tickets and 1 clear here, 7 and 4 are expected at the end.
        var (tickets, clears) = (Tickets(), Clears());
        // The page opened earlier was set up while tasks were missing. Opening the stage anew lets
        // the button follow what has been done since.
        Open(stage);
        game.Press<StoryDetail>(static page => page.skipButton);
        game.Reach("StorySkipTicketDialog");
        ((StorySkipTicketDialog)SceneRoot.Instance.piledScene!).ticketSlider.Value = 3;
        game.Press<StorySkipTicketDialog>(static dialog => dialog.yesButton);
        // The tickets fall when the answer of the servers has arrived, not with the press. The
        // clears come with the same answer, so they can be compared at once afterwards.
        game.Wait(() => Tickets() == tickets - 3, "the shortcuts");
        Assert.Equal(clears + 3, Clears());

        // Tickets and Clears are functions and not values because the wait above has to read the
        // player's data anew each time it looks.
        long Tickets() => player.ItemParameter.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0);
        int Clears() => player.UserData.Story.GetStatusData(stage)!.ClearCountTotal;
    }

    /// <summary>A second touch where another button has just been must not cost a ticket.</summary>
    [Fact]
    public void ATouchOnAPageThatHasJustComePaysNothing()
    {
        game.Enter();
        Open(DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        var skip = ((StoryDetail)SceneRoot.Instance.activeScene!).skipButton;
        var isPressed = false;
        skip.onClick += () => isPressed = true;
        // The three pointer handlers are called directly, in the order of a real touch and without
        // a frame between them. game.Press would first wait until the button takes touches, and
        // the early touch would never happen.
        var touch = new PointerEvent();
        skip.OnPointerDown(touch);
        skip.OnPointerUp(touch);
        skip.OnPointerClick(touch);
        Assert.False(isPressed);
        // The counterpart: the same button does work a little later. Without it, a button that is
        // simply dead would pass the check above.
        game.Press<StoryDetail>(static page => page.skipButton);
        Assert.True(isPressed);
    }

    /// <summary>A player without room for equipment is led to the list of equipment, and from there back to the stage.</summary>
    [Fact]
    public void AFullChestLeadsToItsCureAndBack()
    {
        game.Enter();
        var (items, stage) = (UserDataRoot.Instance.ItemParameter, DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        // Lowers the room until the limit equals what the player has, as the limit moves with the
        // room one for one. With room 100, a limit of 300 and 250 pieces, the new room is 100 +
        // 250 - 300 = 50, and the limit 250.
        var room = items.GetItemNum(ItemCategory.Type.GENERAL, ItemLimits.EquipmentRoom);
        items.UpdateItem(
            ItemCategory.Type.GENERAL,
            ItemLimits.EquipmentRoom,
            room + items.GetItemNum(ItemCategory.Type.EQUIPMENT, -1) - items.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1)
        );
        Open(stage);
        // Remembered to show that the stage comes back with the same party. A page opened without
        // its party would show another strength.
        var strength = ((StoryDetail)SceneRoot.Instance.activeScene!).totalPowerText.Content;
        game.Press<StoryDetail>(static page => page.battleButton);
        SellAndReturn();
        Assert.Equal(strength, ((StoryDetail)SceneRoot.Instance.activeScene!).totalPowerText.Content);
        // Shortcuts that have run into the full chest lead back to the stage, too, and don't start again.
        SceneRoot.Instance.Open<SkipTicketResult>(page =>
            page.Setting(new(DataBaseRoot.Original.story_master.GetData(stage)!, 1, goesOnWhenFull: false))
        );
        // The chest is still as full as before, because the first round sold nothing. So the same
        // dialog comes again, this time from the page of shortcuts.
        SellAndReturn();

        // Goes from the dialog to the equipment and back, without selling a piece. Right is the
        // button that leads to the list; Back must then find the stage and not the dialog or the
        // page of shortcuts.
        void SellAndReturn()
        {
            game.Reach("CommonDialog");
            game.Press<CommonDialog>(static dialog => dialog.Right.Button);
            game.Reach("EquipPowerup");
            SceneRoot.Instance.Back();
            game.Reach("StoryDetail");
        }
    }

    /// <summary>A player without stamina can restore it before a stage and then goes on there.</summary>
    [Fact]
    public void EmptyStaminaLeadsToARestAndOn()
    {
        game.Enter();
        var (player, stage) = (UserDataRoot.Instance.UserData, DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        var party = player.party.partyInfo[player.party.activePartyIndex];
        // Starting a battle is what costs stamina, so no result is sent. The loop ends because
        // each start takes some, and it counts the tank too: with only the current value at 0, the
        // tank could still pay for the fight.
        while (Stamina() > 0)
            Wait(
                ClientRequest.Instance.PlayStoryBattle(
                    new PlayStoryBattleRequest(
                        0,
                        stage,
                        (byte)party.id,
                        party.characters[0].characterId,
                        -1,
                        -1,
                        -1,
                        -1,
                        -1,
                        0,
                        0,
                        TimeFunction.NowUnixTime
                    )
                )
            );
        Open(stage);
        // The press asks for a fight, and the dialogs follow because there is nothing to pay it
        // with. The fight is not asked for again later: the way that begins here must go on by
        // itself after the rest.
        game.Press<StoryDetail>(static page => page.battleButton);
        game.Reach("RecoveryMethodSelectDialog");
        game.Press<RecoveryMethodSelectDialog>(static dialog =>
            ((IconSelectableBase)dialog.ways.CellOf(RecoveryMethodSelectDialog.Way.Stone)).button!
        );
        // Choosing stones shows a picture with an explanation first, and only after it the
        // question whether to spend them. buttons[^1], the last button, is the one that goes on in
        // each of these dialogs.
        game.Reach("TutorialImagePopupDialog");
        game.Press<TutorialImagePopupDialog>(static dialog => dialog.buttons[^1]);
        game.Reach("ItemConfirmationDialog");
        game.Press<ItemConfirmationDialog>(static dialog => dialog.buttons[^1]);
        game.Reach("RecoveryDoneDialog");
        // Current value and tank together must give exactly the maximum: both were emptied above,
        // so anything left in the tank would show here as too much.
        Assert.Equal(player.common.stamina.GetMaxStaminaValue(), Stamina());
        game.Press<RecoveryDoneDialog>(static dialog => dialog.buttons[^1]);
        ReachFight();

        int Stamina() => player.common.stamina.GetCurrentStaminaValue() + player.common.stamina.tankValue;
    }

    /// <summary>The strength of the whole party is compared with the recommended one.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void OnlyStrongerOpponentsAreAReasonToWarn(int more, bool isWarned)
    {
        game.Enter();
        var stage = DataBaseRoot.Original.story_main.data[0].story_master_normal_id;
        var party = UserDataRoot.Instance.UserData.party.partyInfo[UserDataRoot.Instance.UserData.party.activePartyIndex];
        // Writes the recommended strength into the loaded row, measured by the party itself: 0
        // more is an equal opponent and brings no warning, 1 more does. It is set before the page
        // opens, so that page and check see the same number.
        Column.Set(
            DataBaseRoot.Original.story_master.GetData(stage)!,
            "display_difficulty_type",
            party.GetTotalPower(isTournament: false) + more
        );
        Open(stage);
        game.Press<StoryDetail>(static page => page.battleButton);
        // Both ways end in a dialog, but different ones. Without a warning, the press leads
        // straight to the choice between fighting and shortcuts.
        game.Reach(isWarned ? "StoryInsufficiencyDialog" : "StorySkipTicketDialog");
    }

    /// <summary>After the scene before it the player chooses fighters.</summary>
    private void ReachFight() => game.Wait(static () => SceneRoot.Instance.activeScene is Select6_3 or MainDemoPlay, "the fight");

    /// <summary>Fighters and allies share three places; the last ones are kept for fighters who have to be there.</summary>
    /// <param name="party">How many fighters the player has: 1, 2, 3 …</param>
    /// <param name="free">Fighters who may still be chosen.</param>
    [Theory]
    [InlineData(6, 0, -1, "", "", "1 2 3 4 5 6", false)]
    [InlineData(6, 0, -1, "", "1 2 3", "", true)]
    [InlineData(6, 0, 1, "", "4", "", true)]
    [InlineData(2, 1, -1, "", "1", "2", true)]
    [InlineData(2, 2, -1, "", "1", "", true)]
    [InlineData(3, 3, -1, "", "", "", true)]
    [InlineData(6, 0, -1, "5", "1 2", "5", false)]
    [InlineData(6, 0, -1, "5", "1 5", "2 3 4 6", true)]
    public void TheRingHasThreePlaces(int party, int allies, int limit, string forced, string chosen, string free, bool canDecide)
    {
        // Allies are numbered from 100, so they can't be confused with the fighters 1 to 6. In the
        // row with 2 fighters and 2 allies, fighter 1 and both allies fill the three places, and
        // fighter 2 is no longer free. A limit of 1 closes the ring after one fighter, while -1
        // sets none. Forced fighters come as groups; here it is one group with one fighter.
        var choice = new RingChoice(
            [.. Enumerable.Range(1, party)],
            [.. Enumerable.Range(100, allies)],
            limit,
            forced == ""
                ? []
                :
                [
                    [int.Parse(forced, System.Globalization.CultureInfo.InvariantCulture)],
                ]
        );
        // An empty text means that nobody is chosen yet. Without RemoveEmptyEntries, Split would
        // return one empty word for it and int.Parse would throw.
        int[] ring = [.. chosen.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
        // With 5 forced and 1 and 2 chosen, the last place is kept: only 5 is free, and the choice
        // can't be finished. With 1 and 5 chosen, the rule is met, so the others are free again
        // and two fighters are enough.
        Assert.Equal(
            (free, canDecide),
            (string.Join(' ', choice.Party.Except(ring).Where(fighter => choice.CanChoose(fighter, ring))), choice.CanDecide(ring))
        );
    }

    /// <summary>A touch on the equipment below a fighter opens the equipment and doesn't choose the fighter.</summary>
    [Fact]
    public void SlotsOpenTheEquipmentOfTheirWearer()
    {
        game.Enter();
        Open(DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        var icons = ((StoryDetail)SceneRoot.Instance.currentScene!).partyDetail.icons;
        // Below a free place, nothing is a button by itself.
        icons[^1].Setting(new PartyMember(), isLocked: false, turn: 0, isChange: false);
        Assert.False(icons[^1].pieceReach!.Get<ButtonExpansion>()!.Enabled);
        // The fighter's id is kept before the press, since the icon belongs to the page that is
        // left. The icon is the second one, so a page that just opens the first fighter's
        // equipment would be noticed.
        var wearer = icons[1];
        var fighter = wearer.characterId;
        game.Press<StoryDetail>(_ => wearer.pieceReach!.Get<ButtonExpansion>()!);
        game.Reach("EquipChangeSelect");
        Assert.Equal(fighter, ((EquipChangeSelect)SceneRoot.Instance.currentScene!).wardrobe.Draft?.Shown?.Fighter);
    }

    /// <summary>On the stage of the hero's first change of form, another fighter begins and the hero comes in later.</summary>
    [Fact]
    public void TheFirstChangeIsStaged()
    {
        // The place in the ring, counted from 0, where the hero is expected: second, behind the
        // fighter who begins.
        const int place = 1;
        const UserData.TutorialData.UNLOCK_TYPE Forms = UserData.TutorialData.UNLOCK_TYPE.AVATOR_FORMSELECT;
        game.Enter();
        var player = UserDataRoot.Instance;
        // Takes back the unlocked modes, and the next line the progress in the story. The saved
        // player is further on than this stage, and for someone who has already been there the
        // change would not be staged.
        player.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([new(new("introduction_end_flag"), new(new string('0', 100)))]);
        player.UserData.Story.ClearStatus();
        // The stage is looked up through the mode that it unlocks, so the test follows the master
        // data if the change of form moves to another stage.
        var stage = DataBaseRoot.Original.game_mode_introduction.GetData((int)Forms)!.mode_unlock_param;
        var battle = new StoryBattle(SceneRoot.Instance, DataBaseRoot.Original.story_master.GetData(stage)!);
        var party = player.UserData.party.partyInfo[player.UserData.party.activePartyIndex].ToDraft().Fighters;
        // false sorts before true, so the hero comes first and Take(3) can't lose her. She is thus
        // handed over at place 0, and finding her at 1 later shows that the battle has moved her.
        SceneRoot.Instance.Run(battle.Start(ring: [.. party.OrderBy(static fighter => fighter != CharacterID.Ondri_01_9000).Take(3)]));
        // Start runs over several frames and stores its setting on the way. Reading it before that
        // would give null.
        game.Wait(() => player.localSaveData.storyBattleCash.GetMainBattleSetting() != null, "the battle");
        var setting = player.localSaveData.storyBattleCash.GetMainBattleSetting()!;
        Assert.Equal(Mode.Demo, setting.mode);
        var ring = setting.playerTeam.battleCharacters;
        // FindIndex returns -1 for a hero who is missing, so this also shows that she is still in
        // the ring.
        Assert.Equal(place, ring.FindIndex(static fighter => fighter.character_id == CharacterID.Ondri_01_9000));
        // She is still herself, and becomes another.
        Assert.Equal([0, 1], [ring[place].body_form_id, ring[place].furtherForms.Single().body_form_id]);
    }

    /// <summary>A fighter's highest level is announced once, on the page after the battle.</summary>
    [Fact]
    public void ABattleTellsWhoCannotLearnMore()
    {
        game.Enter();
        var (root, stage) = (SceneRoot.Instance, DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        // Someone who is at the highest level but not yet marked with isBoostMax. The saved player
        // must have such a fighter, or First throws.
        var capped = UserDataRoot.Instance.UserData.unit.unitInfo.First(static unit =>
            unit is { isBoostMax: false } && unit.level >= Rise.Fighter(unit).level_max
        );
        var answer = new GetResultStoryBattleResponse();
        // The answer must name the fighter, since the page tells about those who took part in the
        // battle.
        answer.StoryBattleBasicReward.ExperienceInfoList.Add(new ExperienceInfo((short)capped.id, 0, 0, 0, 10));
        var report = Told(answer);
        // The report has to run as well as the page: running it is what takes in the answer that
        // the page then shows.
        root.Run(report.Run());
        root.Open<BattleResultStory>(page =>
            page.Setting(
                DataBaseRoot.Original.story_master.GetData(stage)!,
                new BattleOutcome(Result.Lose, false, 1, null!),
                report,
                _ => Leave()
            )
        );
        // Being the active scene is not enough. A touch counts only when the page takes input and
        // has offered the way on.
        game.Wait(static () => SceneRoot.Instance.activeScene is BattleResultStory { isSceneEnable: true, IsOffered: true }, "the result");
        Finger.Find("Continue").OnPointerClick(new());
        game.Reach("CharacterLevelMaxDialog");
        game.Press<CharacterLevelMaxDialog>(static dialog => dialog.buttons[0]);
        game.Reach("StoryDetail");
        // Opens the stage a second time. If the announcement were still waiting, its dialog would
        // now lie over the page, and currentScene would not be a StoryDetail.
        Open(stage);
        Assert.IsType<StoryDetail>(root.currentScene);

        // What the page runs when the player goes on. Here it leads back to the stage, which shows
        // that the dialog comes before the way on and not instead of it.
        System.Collections.IEnumerator Leave()
        {
            yield return root.Open<StoryDetail>(detail => detail.Setting(stage));
        }
    }

    /// <summary>A victory may open a scene and an offer at once. The offer would keep the list from leading to the scene.</summary>
    [Fact]
    public void AnOfferWaitsUntilTheListHasLedOn()
    {
        const int InShop = 1;
        game.Enter();
        // Marks the picture about the winds as seen, or it would lie over the stage. The helper
        // Open does this too, but this test opens the stage by itself.
        UserDataRoot.Instance.localSaveData.tutorialImage.UpdateVersion(TutorialImagePopupOpener.Winds, 1);
        var (root, master) = (SceneRoot.Instance, DataBaseRoot.Original);
        var offer = master.rectangle_banner_master.data.First(static row => row.mode_id == InShop).banner_id;
        // Three things run side by side: the offer waits for its moment, GoOn waits for the list,
        // and then the list opens. The offer is started first, so it has every chance to come too
        // early. long.MaxValue as its end keeps it from running out.
        root.Run(root.TellOffers([new LimitedShopItem(offer, long.MaxValue)]));
        root.Run(GoOn());
        root.Open<StoryList>();
        game.Reach("RectangleBannerDialog");
        // The dialog lies on top, and the page below it must already be the stage. An offer shown
        // over the list would find StoryList here.
        Assert.IsType<StoryDetail>(root.activeScene);

        // Leads on as the list does after a victory: as soon as it takes input. Engine.Wait is
        // written out because Wait alone is a method of this class.
        System.Collections.IEnumerator GoOn()
        {
            yield return Engine.Wait.Until(() => root.activeScene is StoryList { isSceneEnable: true });
            yield return root.Open<StoryDetail>(page => page.Setting(master.story_main.data[0].story_master_normal_id));
        }
    }

    /// <summary>An offer that follows a victory leads to where things cost something, and the player may still be pressing Enter.</summary>
    [Fact]
    public void ImpatientEntersBuyNothing()
    {
        // At half a second each, 40 presses are 20 seconds of Enter, long enough for the offer to
        // come, to be closed and for the page to rest afterwards.
        const int MostPresses = 40,
            InShop = 1;
        game.Enter();
        var (root, items) = (SceneRoot.Instance, UserDataRoot.Instance.UserData.Item);
        var offer = DataBaseRoot.Original.rectangle_banner_master.data.First(static row => row.mode_id == InShop).banner_id;
        // Read once for both pages, so a stone spent on the first would still be noticed on the
        // second.
        var (before, isFollowed) = (items.Stones, false);
        foreach (var page in new[] { "GachaTop", "Shop" })
        {
            root.ChangeScene(page);
            game.Reach(page);
            // The offer lies over a page that sells something itself, so two traps are tested at
            // once. |= keeps a yes, even if a later answer is no.
            root.Run(root.Ask<RectangleBannerDialog>(dialog => dialog.Setting(offer), dialog => isFollowed |= dialog.isGo));
            for (var press = 0; press < MostPresses; press++)
            {
                PressEnter();
                // Checked after each press and not just at the end, because a later Enter could
                // close what an earlier one had opened.
                Assert.IsNotType<ShopAgeVerificationDialog>(root.piledScene);
                Assert.Equal((before, false), (items.Stones, isFollowed));
            }
            // The presses did close the offer, and the page is still the same: Enter has ended the
            // dialog without following it.
            Assert.Equal((null, page), (root.piledScene, root.CurrentSceneTag));
            // What costs something waits for an arrow.
            game.Press(Key.Down);
            // Each page keeps its goods in another widget. One arrow must bring the choice into
            // them, so the keyboard is held back but not shut out.
            var wares = root.activeScene is GachaTop draws ? draws.page.context.Owner : ((Shop)root.activeScene!).list.Owner;
            Assert.True(game.World.Service<PointerInput>().IsChoosingIn(wares));
        }
    }

    /// <summary>The player may still be pressing Enter to leave the last fight. After a pause, one press is enough.</summary>
    [Fact]
    public void ImpatientEntersBeginNoFight()
    {
        const int Presses = 6;
        game.Enter();
        Open(DataBaseRoot.Original.story_main.data[0].story_master_normal_id);
        game.Press<StoryDetail>(static page => page.battleButton);
        game.Reach("StorySkipTicketDialog");
        // Six presses take three seconds, all without a pause. What counts is the time since the
        // last press, not since the dialog came, so each press makes the dialog wait longer.
        for (var press = 0; press < Presses; press++)
            PressEnter();
        var dialog = (StorySkipTicketDialog)SceneRoot.Instance.piledScene!;
        Assert.False(dialog.IsYes);
        // Goes by HandTime, the clock that the dialog's patience is measured against here, and
        // passes it by more than 1 with no key pressed. The next Enter then counts as meant.
        var calm = game.World.Clock.HandTime + 1;
        game.Wait(() => game.World.Clock.HandTime > calm, "a pause");
        PressEnter();
        Assert.True(dialog.IsYes);
    }

    /// <summary>Those on other buttons were meant for these.</summary>
    [Fact]
    public void EnterUsesShortcutsRightAfterTheirNumberWasChosen()
    {
        game.Enter();
        SceneRoot.Instance.Open<StorySkipTicketDialog>(static dialog => dialog.Setting(cost: 1, most: 5, stamina: 9));
        game.Reach("StorySkipTicketDialog");
        var (dialog, keys) = ((StorySkipTicketDialog)SceneRoot.Instance.piledScene!, game.World.Service<PointerInput>());
        // The yes button rests at first. Waiting for the end of that rest leaves the earlier
        // presses as the one thing that could hold back the last Enter.
        game.Wait(() => !dialog.yesButton.isResting, "the end of its rest");
        // Enter on this button adds a ticket, from 1 to 2. It is a press shortly before the yes,
        // which would be ignored if presses on other buttons counted as impatience.
        keys.Focus = dialog.moreButton.Owner;
        PressEnter();
        Assert.Equal(2, dialog.CostTicket);
        // An arrow lies between the two presses, as for a player who moves from one button to the
        // other. The focus is then set directly, so the outcome doesn't hang on where the arrow
        // leads.
        game.Press(Key.Down);
        keys.Focus = dialog.yesButton.Owner;
        PressEnter();
        Assert.True(dialog.IsYes);
    }

    /// <summary>One of many presses, half a second apart.</summary>
    private void PressEnter()
    {
        // In frames, at 60 a second.
        const int HalfASecond = 30;
        var input = InputQueue.Of(game.World);
        input.PressKey(Key.Enter);
        for (var frame = 0; frame < HalfASecond; frame++)
        {
            // The layout is brought up to date before each step, so that the key finds the buttons
            // where they are now.
            Finger.Arrange(game.World);
            game.Step();
            // The key is down for frames 0, 1 and 2 and up for the other 27. It has to be
            // released, or the next call would be one long press and not a new one.
            if (frame == 2)
                input.ReleaseKey(Key.Enter);
        }
    }

    /// <summary>
    /// Rewards come first, then the tasks. Touching the screen all the time shows everything sooner and misses nothing. One Enter closes each.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AVictoryTakesTwoViews(bool isHurried)
    {
        const int Won = 500;
        game.Enter();
        game.Press(Key.Down);
        var (root, isOver, frames) = (SceneRoot.Instance, false, 0);
        // Only a stage with tasks has a second view to show.
        var stage = DataBaseRoot.Original.story_master.data.First(static stage => stage.story_challenge_master_id >= 0);
        var answer = new GetResultStoryBattleResponse { QuibGainInfo = new(0, 0, Won, Won, 0) };
        (answer.StoryModeStatus.BeforeChallengeDetailIdList, answer.StoryModeStatus.CurrentChallengeDetailIdList) = ("0000000", "0000001");
        // The two lists of tasks differ in their last digit alone, so exactly one task is new. The
        // check for a single new task below rests on that.
        var report = Told(answer);
        root.Run(report.Run());
        root.Open<BattleResultStory>(page => page.Setting(stage, new BattleOutcome(Result.Win, false, 1, null!), report, _ => Leave()));
        var page = Reach();
        Assert.Equal(Won, page.parts.Coins.quibText.num);
        // Together with the line above: the first view shows the full sum, also when hurried, and
        // the tasks are not there yet.
        Assert.False(page.parts.Tasks.Owner.Active);
        GoOn();
        game.Wait(() => page.parts.Tasks.Owner.Active, "the tasks");
        // The second view has to offer the way on again. Going on at once could press a button
        // that isn't ready, and one step would be lost.
        Reach();
        Assert.Single(page.parts.Tasks.list.Model.Shown, static task => task.IsNew);
        GoOn();
        game.Wait(() => isOver, "the way on");

        // One call is one step of the player, a click or an Enter. Two calls lead from the rewards
        // over the tasks to Leave, which is the promise that one Enter closes each.
        void GoOn()
        {
            if (isHurried)
                Finger.Find("Continue").OnPointerClick(new());
            else
                game.Press(Key.Enter);
        }

        BattleResultStory Reach()
        {
            // The condition does work each time it is asked: it updates the layout and, when
            // hurried, touches the screen. Even frames begin a touch and odd ones end it; frames
            // lives outside, so the second view goes on with the same rhythm.
            game.Wait(
                () =>
                {
                    Finger.Arrange(game.World);
                    if (isHurried)
                        InputQueue.Of(game.World).Touch(0, frames++ % 2 == 0 ? TouchPhase.Began : TouchPhase.Ended, new(9, 9));
                    return SceneRoot.Instance.currentScene is BattleResultStory { isSceneEnable: true, IsOffered: true };
                },
                "the result"
            );
            return (BattleResultStory)root.activeScene!;
        }

        System.Collections.IEnumerator Leave()
        {
            isOver = true;
            yield return root.Open<StoryList>();
        }
    }

    /// <summary>The servers have said at once what the battle has brought.</summary>
    private static BattleReport<GetResultStoryBattleResponse> Told(GetResultStoryBattleResponse answer) =>
        new()
        {
            Ask = static _ => throw new InvalidOperationException("There is nothing to ask."),
            Send = (_, taken, _) =>
            {
                // Hands over the prepared answer during the call itself, so the report has it
                // before the first wait. Ask throws, which makes a report that asks the servers
                // anything fail at once.
                taken(answer);
                // A wait that is already over. The report expects something to wait for, even when
                // nothing is sent.
                return Vortan.Engine.Wait.Until(static () => true);
            },
        };

    /// <summary>A stage decides what wins there, and to which event its battle belongs.</summary>
    [Fact]
    public void StagesDecideWhatWins()
    {
        game.Enter();
        var stages = DataBaseRoot.Original.story_master.data;
        var holdOut = ConditionOf(StageGoal.HoldOut);
        // Holding out wins when the time is up, so the time to survive and the limit must be the
        // same here.
        Assert.Equal(
            (SWinLossCondition.Conditions.Survival, holdOut.Setting.spec.timeLimit),
            (holdOut.Condition.conditions, holdOut.Condition.SurvivalTime)
        );
        Assert.True(holdOut.Setting.spec.isEventStory);
        var weaken = ConditionOf(StageGoal.Weaken);
        // The condition names one opponent to weaken, who must really stand in this battle.
        // Otherwise the stage could not be won.
        Assert.Contains(StoryBattle.OpponentsOf(weaken.Stage), one => one.base_character_id == weaken.Condition.sharpenEnemyId);
        // The rate counts in ten-thousandths: 1000 is a tenth of the health.
        Assert.Equal(
            (SWinLossCondition.Conditions.Sharpen, 1000),
            (weaken.Condition.conditions, weaken.Condition.sharpenHealthRatePermyriad)
        );
        // Running out of time is a defeat there, so the goal must come first.
        var onlyHoldOut = ConditionOf(StageGoal.OnlyHoldOut);
        Assert.Equal(SWinLossCondition.Conditions.SurvivalOpponentImmortal, onlyHoldOut.Condition.conditions);
        Assert.True(onlyHoldOut.Condition.SurvivalTime < onlyHoldOut.Setting.spec.timeLimit);
        var usual = ConditionOf(StageGoal.BeatEveryOpponent);
        Assert.False(usual.Setting.hasBossIntro);
        // The last opponent of a chapter has an entrance, a voice for it, and words in the ring.
        var last = new BattleSetting();
        var chapter = DataBaseRoot.Original.story_main.data.Where(static episode => episode.story_chapter_id == 1).ToArray();
        // This stage is found by its place, the last row of the first chapter, and not by its
        // goal. So it is applied by hand and not through ConditionOf.
        StoryFunction.ApplyStoryBattleSetting(chapter[^1].story_master_normal_id, last);
        Assert.True(last.hasBossIntro);
        Assert.NotEmpty(last.spec.bossIntroVoiceCueSheetName!);
        Assert.True(last.spec is { introDemoId: > 0, outroDemoId: > 0 });
        Assert.Equal(SWinLossCondition.Conditions.AllKill, usual.Condition.conditions);
        Assert.NotEmpty(usual.Setting.bgmCueSheetName);

        (story_master.Data Stage, BattleSetting Setting, SWinLossCondition Condition) ConditionOf(StageGoal goal)
        {
            // Takes the first stage with this goal and a new setting each time, so nothing is left
            // over from the stage before. First throws if the master data has no stage for the
            // goal.
            var (stage, setting) = (stages.First(stage => stage.story_clear1_id == (int)goal), new BattleSetting());
            StoryFunction.ApplyStoryBattleSetting(stage.story_master_id, setting);
            return (stage, setting, setting.winLossCondition);
        }
    }

    /// <summary>
    /// The stall is reached from a stage of the first event, and everything offered there must cost
    /// the pin that this stage gives as a reward.
    /// </summary>
    [Fact]
    public void AnEventLeadsToTheStallThatTakesItsPins()
    {
        game.Enter();
        var master = DataBaseRoot.Original;
        var stage = master.story_master.GetData(master.story_event_group.data[0].story_event_story_master_normal_id)!;
        var pin = StoryFunction
            .Mine.GetRewards(stage.story_master_id)
            .First(static reward => reward.itemParam.ItemType == ItemCategory.Type.EXCHANGE)
            .itemParam;
        SceneRoot.Instance.Open<StoryList>(list => list.Setting(stage));
        game.Reach("StoryList");
        game.Press<StoryList>(static list => list.header.stallButton);
        game.Reach("ExchangeShop");
        var offers = ((ExchangeShop)SceneRoot.Instance.activeScene!).list.Model.Shown;
        // Assert.All is content with an empty list, so the offers must be shown to exist first.
        Assert.NotEmpty(offers);
        Assert.All(offers, offer => Assert.Equal(pin.ItemId, offer.Price.ItemId));
    }

    /// <summary>On the first page, Enter shows what the next one presses. The others show it by themselves.</summary>
    [Fact]
    public void EnterLeadsFromHomeToTheNextStage()
    {
        game.Enter();
        game.Press(Key.Enter);
        foreach (var page in new[] { "StoryList", "StoryDetail" })
        {
            // The first Enter at home only makes the mark visible. On the pages after it the mark
            // appears by itself, so each round waits for it and presses Enter once.
            game.Wait(HasMark, "the mark");
            game.Press(Key.Enter);
            game.Reach(page);
        }

        bool HasMark()
        {
            // Updates the layout each time the wait looks, since the focus can only be found among
            // widgets that have their places.
            Finger.Arrange(game.World);
            return game.World.Service<PointerInput>().Focus.Exists();
        }
    }

    /// <summary>The newest part and the events lie before home; behind them lie all parts, and the episodes of each event.</summary>
    [Fact]
    public void TheWayBackFromEveryList()
    {
        game.Enter();
        var root = SceneRoot.Instance;
        root.Open<StoryList>();
        var list = Reach();
        Assert.NotEmpty(list.episodes.Model.Shown);
        // From the newest part one goes down to all parts. Back then has two steps: first to the
        // newest part, then home, and not home at once.
        game.Press<StoryList>(static list => list.partButton);
        WaitFor(list.parts.Owner, "the parts");
        game.Press<StoryList>(static list => list.backButton);
        WaitFor(list.episodes.Owner, "the newest part");
        game.Press<StoryList>(static list => list.backButton);
        game.Reach("Home");

        // The other direction: an event opens with its episodes, and back leads up to the list of
        // events and then home.
        root.Open<StoryList>(static list => list.SettingEvent(101));
        list = Reach();
        // A closed episode keeps still.
        var closed = list.episodes.Model.Shown[0] with
        {
            playableNowValue = 2,
            playableMaxValue = 5,
        };
        // Only 2 of 5 are reached, so the episode is closed. The row is a copy made by with, and
        // the list keeps its own. The run must come to its end, and the same page must still be
        // there, not a new one of the same kind.
        Wait(root.Run(root.OpenEpisode(closed)));
        Assert.Same(list, root.currentScene);
        game.Press<StoryList>(static list => list.backButton);
        WaitFor(list.parts.Owner, "the events");
        game.Press<StoryList>(static list => list.backButton);
        game.Reach("Home");

        StoryList Reach()
        {
            game.Reach("StoryList");
            return (StoryList)root.activeScene!;
        }

        // Waits until the list is fully visible, not just active: while it fades in, the other one
        // may still be on the way out, and the next press would come too soon.
        void WaitFor(SceneObject list, string what) => game.Wait(() => list.Active && list.Get<CanvasGroup>() is { Alpha: 1 }, what);
    }

    /// <summary>Back from the party, the box for scenes stands as the player left it, and the one for equal levels as the page first had it.</summary>
    [Fact]
    public void OnlyTheBoxForScenesKeepsItsChoice()
    {
        game.Enter();
        // Marks the tutorial as finished, with a 1 in each place that the key allows, so that no
        // lesson stands between the page and its boxes.
        UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
            new KvsEntry(UserData.TutorialData.TUTORIAL_END_KEY, new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH)),
        ]);
        // The stage needs both a level limit and scenes, so that each of the two boxes has
        // something to switch.
        Open(
            DataBaseRoot
                .Original.story_master.data.First(static stage => StoryFunction.Mine.IsLevelLimit(stage) && StoryScenes.HasAny(stage))
                .story_master_id
        );
        var before = Boxes();
        game.Press<StoryDetail>(static page => page.playDemoCheck);
        game.Press<StoryDetail>(static page => page.levelLimitCheckBox);
        Assert.Equal((!before.Scenes, !before.Level), Boxes());
        SceneRoot.Instance.Open<CharacterSelect>(static page => page.ReturnToOpener());
        game.Reach("CharacterSelect");
        SceneRoot.Instance.Back();
        game.Reach("StoryDetail");
        // If both boxes began empty, both are ticked before the visit to the party; afterwards the
        // one for scenes still is, and the one for levels is empty again.
        Assert.Equal((!before.Scenes, before.Level), Boxes());

        static (bool Scenes, bool Level) Boxes()
        {
            var page = (StoryDetail)SceneRoot.Instance.activeScene!;
            return (page.playDemoCheck.Checked, page.levelLimitCheckBox.Checked);
        }
    }

    /// <summary>Its map tells what others have done to it since.</summary>
    [Fact]
    public void TheListShowsAGiantAsItWasLastSeen()
    {
        const long LastSeen = 5;
        game.Enter();
        // Giant() is evaluated first and opens the list once to learn which giant lives. Then its
        // health is stored, and the next line opens the list again, which must now show 5 and not
        // the value it had before.
        UserDataRoot.Instance.localSaveData.storyCash.UpdateRaidBoss(Giant().storyMasterId, LastSeen);
        Assert.Equal(LastSeen, Giant().health);

        // Opens the list anew on each call, because a row keeps the health it was built with. Only
        // a living giant will do; First throws if there is none.
        RaidBoss Giant()
        {
            SceneRoot.Instance.Open<StoryList>(static list => list.SettingEventCategory(EventCategory.Special));
            game.Reach("StoryList");
            return ((StoryList)SceneRoot.Instance.activeScene!)
                .parts.Model.Shown.Select(static part => part.raidData)
                .First(static one => one.IsAlive);
        }
    }

    /// <summary>A locked recommendation names the stage that opens it.</summary>
    [Fact]
    public void ALockedRecommendationLeadsToWhatOpensIt()
    {
        game.Enter();
        // Without progress the later episodes are locked, so each has to name the one before it.
        UserDataRoot.Instance.UserData.Story.ClearStatus();
        var stages = DataBaseRoot
            .Original.recommended_content.data.Select(static row => new ContentData(row))
            .Where(static content => content is { Type: ContentData.ContentType.EventStory, Number: not null })
            .ToArray();
        // Makes sure that the check below meets a locked episode. With first episodes alone, it
        // would compare nothing but null with null.
        Assert.Contains(stages, static stage => stage.Number!.episodeId > 1);
        // Episode 3 must name episode 2, while episode 1 has nothing before it and must give null.
        Assert.All(
            stages,
            static stage => Assert.Equal<int?>(stage.Number!.episodeId > 1 ? stage.Number.episodeId - 1 : null, stage.Before?.episodeId)
        );
    }

    /// <summary>After the last scene the player sees what comes next, and returns to the list.</summary>
    [Fact]
    public void TheLastRowOfTheStoryLooksAhead()
    {
        game.Enter();
        // On until the glimpse has been seen, so that the scene stays open for the wait below; off
        // again, it passes and the way back to the list can follow.
        game.HearsScenes = true;
        SceneRoot.Instance.Run(
            SceneRoot.Instance.OpenEpisode(new StoryListEpisodeDataHelper(StoryFunction.Mine).GetNextNoticePanelItemData())
        );
        game.Wait(static () => SceneRoot.Instance.currentScene is StoryDemo { isSceneEnable: true }, "the glimpse");
        game.HearsScenes = false;
        game.Reach("StoryList");
    }

    /// <summary>After a scene the player stops, leaves a bookmark, and finds it after a new start.</summary>
    [Fact]
    public void TheArchiveKeepsABookmark()
    {
        game.Enter();
        SceneRoot.Instance.Open<ArchiveList>(static list => list.Setting(1));
        game.Reach("ArchiveList");
        game.Press<ArchiveList>(static list =>
            list.storyEpisodeScrollList.CellOf(list.storyEpisodeScrollList[0]).Owner.GetInChildren<Game.Widgets.ButtonExpansion>()!
        );
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Left.Button);
        // Both dialogs are a CommonDialog, so Reach could be content with the first one. The words
        // tell them apart.
        game.Wait(
            static () =>
                SceneRoot.Instance.piledScene is CommonDialog { isSceneEnable: true } dialog
                && dialog.dialogText!.Content == Game.Ui.Words.Of(dialog.World, Texts.Str.LeaveBookmark),
            "the question"
        );
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        game.Reach("ArchiveList");
        // A new object that loads the bookmark again, so the place comes from what was saved and
        // not from what the page remembers.
        var mark = new StoryArchiveBookMark();
        Wait(mark.Load());
        // The player has heard the last episode of the first part.
        Assert.Equal([2, 2, 1], mark.Place!);
        // Left in the second chapter when all chapters were one part.
        Wait(mark.Set(StoryFunction.Number.CreateMain(1, 2, 3, DifficultyType.NORMAL)));
        // What was stored as part 1, chapter 2, episode 3 is read as part 2, chapter 2, episode 3.
        // The translation happens on the way back, so old bookmarks keep working without being
        // rewritten.
        Wait(mark.Load());
        Assert.Equal([2, 2, 3], mark.Place!);
    }

    /// <summary>Equal rewards of a Tandem stage share an icon, and its progress stays known while the server is asked again.</summary>
    [Fact]
    public void TandemStagesAddUpRewardsAndKeepProgress()
    {
        game.Enter();
        var levels = DataBaseRoot.Original.coop_level.data;
        Assert.All(
            levels,
            static level =>
            {
                var rewards = DopUserData.Rounds.GetRewards(level.id);
                // Two rewards are equal when the kind of reward, the item's type and its id agree.
                // Amounts are left out, since those are what gets added up.
                Assert.Distinct(rewards.Select(static one => (one.rewardItemType, one.itemParam.ItemType, one.itemParam.ItemId)));
            }
        );
        var first = levels.First(static level => DopUserData.Rounds.IsInSession(level.id));
        // The session is looked up by id, but the progress is asked for and kept by coop_level_id.
        // The two must not be mixed up.
        var asked = SceneRoot.Instance.Run(DopUserData.UpdatePlayStatus([first.coop_level_id]));
        game.Wait(() => asked.IsDone, "the progress");
        var groups = UserDataRoot.Instance.UserData.Dop.Groups;
        var before = groups[first.coop_level_id];
        // Clearing makes the next update ask again but leaves the group where it is. Same compares
        // the object itself, so pages can go on showing the old progress meanwhile.
        DopUserData.ClearPlayStatus();
        Assert.Same(before.Status, groups[first.coop_level_id].Status);
        asked = SceneRoot.Instance.Run(DopUserData.UpdatePlayStatus([first.coop_level_id]));
        game.Wait(() => asked.IsDone, "the progress again");
        // After the second answer there must be another object. If the old one were still there,
        // the server would not have been asked.
        Assert.NotSame(before.Status, groups[first.coop_level_id].Status);
    }

    /// <summary>Equipment that the player has no more leaves the Tandem party, also on the server.</summary>
    [Fact]
    public void ATandemPartyIsSavedAgainWithoutLostEquipment()
    {
        game.Enter();
        var data = UserDataRoot.Instance.UserData.Dop;
        var fighter = UserDataRoot.Instance.UserData.unit.unitInfo[0].id;
        // The piece has an id that this player doesn't own, as if it had been sold since the party
        // was saved.
        data.SetDopPlayerInfo(DopType.Normal, new([new PartyMember(fighter, [123_456_789])]));
        Wait(SceneRoot.Instance.Run(DopUserData.UpdateOwnPlayerInfo(DopType.Normal)));
        // What the server has kept.
        Wait(ClientRequest.Instance.Request(new GetCooperatePartyInfoRequest(0)));
        Assert.Equal(fighter, data.GetDopPlayerInfo(DopType.Normal)!.Main.Fighter);
        Assert.All(data.GetDopPlayerInfo(DopType.Normal)!.Main.Pieces, static piece => Assert.Equal(PartyMember.Nothing, piece));
    }

    /// <summary>A piece in the second slot is seen there. It moves up where a stage closes slots. The stage's rank also counts for abilities.</summary>
    [Fact]
    public void ATandemPartyIsShownAsItsStageMakesIt()
    {
        game.Enter();
        var player = UserDataRoot.Instance.UserData;
        var piece = player.Item.equipItems[0].id;
        // The piece lies in the middle slot on purpose: in the first, it would look the same
        // whether or not it moves up.
        var hero = new PartyMember(CharacterID.Ondri_01_9000, [PartyMember.Nothing, piece, PartyMember.Nothing]);
        var lesson = DataBaseRoot.Original.coop_level.data.First(static level => level is { sync_rank: 0, sync_class: 1 }).id;
        SceneRoot.Instance.Open<DopCharacterSelect>();
        game.Reach("DopCharacterSelect");
        var view = ((DopCharacterSelect)SceneRoot.Instance.activeScene!).party;
        var party = new DopPlayerInfo([hero]);
        // -1 means no stage, so all three slots are open and the piece stays in the second. The
        // lesson leaves two slots, and the piece has moved to the first.
        Assert.Equal("empty piece empty", Slots(-1));
        Assert.Equal("piece empty", Slots(lesson));
        Assert.True(party.PowerAt(lesson).Ability < party.PowerAt(-1).Ability);

        // Closed slots are inactive and left out, so the number of words is the number of open
        // slots, and their order is the order on the page.
        string Slots(int stage)
        {
            view.Show(party, stage);
            return string.Join(
                ' ',
                view.equips.Where(static slot => slot.Owner.Active).Select(static slot => slot.frame.Enabled ? "piece" : "empty")
            );
        }
    }

    /// <summary>Leaving a room tells the partner, so a party that is too weak is refused before it enters.</summary>
    [Fact]
    public void WeakPartiesAreAskedBeforeTheRoomOpens()
    {
        EnterWithLessonsDone();
        // A single fighter, the one with the lowest level, makes the party as weak as this player
        // can have it.
        var weak = UserDataRoot.Instance.UserData.unit.unitInfo.MinBy(static unit => unit.level)!.id;
        var kept = SceneRoot.Instance.Run(DopUserData.SavePlayerInfo(DopType.Normal, new DopPlayerInfo([new PartyMember(weak)])));
        game.Wait(() => kept.IsDone, "the party");
        // The hardest stage that is open now, is of the normal kind and has no unmet condition. A
        // stage without conditions gives null and passes too, because the pattern rejects only
        // those that are there and not clear.
        var round = DataBaseRoot
            .Original.coop_level.data.Where(static level =>
                DopUserData.Rounds.IsInSession(level.id)
                && DopUserData.Rounds.GetDopTypeByDopId(level.id) == DopType.Normal
                && DopUserData.ConditionsOf(level.id, DopType.Normal) is not { IsClear: false }
            )
            .MaxBy(static level => level.display_difficulty_type)!;
        // Confirms that the warning is due: the party has some strength, but at least 1 less than
        // recommended. Otherwise the loop below would wait for a dialog that doesn't come.
        Assert.InRange(DopUserData.GetDopPlayerInfo(DopType.Normal).PowerAt(round.id).Power, 1, round.display_difficulty_type - 1);
        SceneRoot.Instance.Open<DopBattleDetail>(page => page.Setting(round.id));
        // First the player declines and stays on the page, then presses the same button again and
        // accepts. Only the second time does the lobby, and with it the room, open.
        foreach (var (answer, next) in new[] { (0, "DopBattleDetail"), (1, "DopBattleLobby") })
        {
            game.Reach("DopBattleDetail");
            game.Press<DopBattleDetail>(static page => page.DecideButton);
            game.Reach("StoryInsufficiencyDialog");
            game.Press<StoryInsufficiencyDialog>(dialog => answer == 0 ? dialog.buttons[0] : dialog.okButton);
            if (answer == 0)
            {
                // Declining is followed by one more message, which must be closed before the page
                // can be pressed again.
                game.Reach("CommonDialog");
                game.Press<CommonDialog>(static dialog => dialog.Center.Button);
            }
            game.Reach(next);
        }
    }

    /// <summary>A question about the partner goes with the partner, and the host waits for another one.</summary>
    [Fact]
    public void ALostPartnerClosesOpenDialogsAndTheRoomOpensAgain()
    {
        var room = OpenRoom();
        game.Press<DopBattleLobby>(static page => page.inviteButton);
        game.Reach("DopInviteMenuDialog");
        // Kept because the host's page looks the same afterwards; a different code is the proof
        // that the room is a new one.
        var code = room.Token;

        LosePartner(room);
        game.Reach("CommonDialog");
        // The message must not lie on top of the invitation: that has to be gone from the whole
        // pile, since it belongs to the old room.
        Assert.False(SceneRoot.Instance.IsAnyOpen(new HashSet<string> { "DopInviteMenuDialog" }));
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Reach("DopBattleLobby");
        game.Wait(() => room.IsOpen && room.Token != code, "the new room");
    }

    /// <summary>The countdown may end while the host still thinks about it.</summary>
    [Fact]
    public void APartnerWithWhomThePlayerIsReadyCannotBeSentAway()
    {
        var room = OpenRoom();
        room.Find();
        game.Wait(() => room.State == TandemMatch.eConnectState.Match, "a partner");
        game.Press<DopBattleLobby>(static page => page.KickButton);
        game.Reach("CommonDialog");

        // Ready while the question is still open and unanswered. The question must then close by
        // itself, and the partner must stay.
        room.SetReady();
        game.Wait(static () => !SceneRoot.Instance.IsAnyOpen(new HashSet<string> { "CommonDialog" }), "the end of the question");
        Assert.NotNull(room.Partner);
    }

    /// <summary>Tests have no body for the giant. The old room would be seen again at the next stage.</summary>
    [Fact]
    public void ABattleThatCantBeLoadedEndsTheRoomAndLeadsToTheStages()
    {
        var room = OpenRoom();
        room.Find();
        game.Wait(() => room.State == TandemMatch.eConnectState.Match, "a partner");
        // Being ready starts the battle, and its loading fails. The player must land on the list
        // of stages without pressing anything.
        room.SetReady();
        game.Reach("DopEpisodeList");
        Assert.Null(TandemMatch.Current);
    }

    /// <summary>The host is gone while the guest changes the party. Once that is saved, the host's stage is no place to return to.</summary>
    [Fact]
    public void AGuestWithoutAHostReturnsToTheListOfStages()
    {
        // The place in the draft that the new fighter is put on.
        const int Helper = 1;
        EnterWithLessonsDone();
        SceneRoot.Instance.Run(SceneRoot.Instance.JoinRoom("TANDEM22", DopType.Normal));
        game.Reach("DopBattleDetail");
        game.Press<DopBattleDetail>(static page => page.party.support[0].button!);
        game.Reach("DopCharacterSelect");
        var draft = ((DopCharacterSelect)SceneRoot.Instance.activeScene!).editor.Draft;
        // Takes a fighter who isn't in the draft yet, so the party really changes. Without an
        // unsaved change there would be no question about the party below.
        draft.Put(UserDataRoot.Instance.UserData.unit.unitInfo.First(unit => draft.PlaceOf(unit.id) == PartyDraft.NoPlace).id, Helper);
        LosePartner(TandemMatch.Current!);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        // The message about the host and this question are both a CommonDialog. The visible Loss
        // button marks the second one, so the next press can't go to the first.
        game.Wait(
            static () => SceneRoot.Instance.currentScene is CommonDialog { isSceneEnable: true, Loss.Button.Owner.Active: true },
            "the question about the party"
        );
        // Center keeps the change and stays on the page, so the party can still be saved. After
        // that the way leads to the list and not to the stage of a host who is gone.
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Reach("DopCharacterSelect");
        Finger.Press(Finger.Find("Save"), game.Step);
        game.Reach("DopEpisodeList");
    }

    /// <summary>
    /// For pages that open only after the lessons. The game must be entered first, because that
    /// loads the player's data which is changed here.
    /// </summary>
    private void EnterWithLessonsDone()
    {
        game.Enter();
        UserDataRoot.Instance.UserData.Tutorial.UpdateTutorialAndGameModeUnlockKVSList([
            new KvsEntry(UserData.TutorialData.TUTORIAL_END_KEY, new string('1', UserData.TutorialData.KVS_ALLOW_LENGTH)),
        ]);
    }

    private TandemMatch OpenRoom()
    {
        EnterWithLessonsDone();
        var stage = DopUserData.Rounds.GetLevels(DopUserData.Rounds.GetStoryEventList()[0].story_event_group_id)[0].id;
        // The room is hosted before the lobby opens, so the page finds it already there. It is
        // returned once it is open; until then other players could not join it.
        var room = TandemMatch.Host(stage);
        SceneRoot.Instance.Open<DopBattleLobby>();
        game.Reach("DopBattleLobby");
        game.Wait(() => room.IsOpen, "the room");
        return room;
    }

    /// <summary>
    /// Calls the method of the same name on TandemMatch, though it isn't public. The link is made
    /// by name and signature at run time, so renaming it there compiles but makes these tests
    /// throw.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method)]
    private static extern void LosePartner(TandemMatch match);

    private void Open(int stage)
    {
        // The circle of winds would lie over the first choice of fighters.
        UserDataRoot.Instance.localSaveData.tutorialImage.UpdateVersion(TutorialImagePopupOpener.Winds, 1);
        // Returns when the page is there and ready to be pressed. The game must have been entered
        // before.
        SceneRoot.Instance.Open<StoryDetail>(page => page.Setting(stage));
        game.Reach("StoryDetail");
    }

    /// <summary>
    /// Lets the game run on until the handle is done, since the answer is taken in by the game's
    /// own steps. Simply blocking here would wait forever.
    /// </summary>
    private void Wait(IWait handle) => game.Wait(() => handle.IsDone, "the server");
}
