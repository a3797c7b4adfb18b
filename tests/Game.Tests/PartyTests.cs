/*
 * Tests the party pages, the storing of parties and the automatic choice of teams in a running
 * game with its own servers. The constructor copies a saved player into a temporary folder, opens
 * the servers on it and enters the game; Dispose takes these down in reverse order. Page tests
 * mostly begin with OpenParty, press buttons, wait for the next scene, and compare Shown, the last
 * place on the page, with StoredLast, the same place in the player's data. Tests of strength and
 * team choice call PartyPower, TeamMaker and StoryFunction directly on that player's data.
 */
using System.Globalization;
using Vortan.Backend;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Party;
using Vortan.Game.Selection;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Game.Widgets;
using Vortan.Peer.Link;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Tests;

public sealed class PartyTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("party");
    /// <summary>
    /// Not read-only, because one test closes the servers and opens new ones in their place. Close
    /// has to end those that run at the time.
    /// </summary>
    private Servers servers;
    private readonly RunningGame game;

    public PartyTests()
    {
        // The order matters: the servers open the folder, so the player must lie in it first, and
        // the game needs the servers to enter.
        SavedPlayer.CopyTo(folder.FullName);
        servers = RunningGame.Open(folder.FullName);
        game = new RunningGame(servers, folder.FullName);
        game.Enter();
    }

    /// <summary>A team that the game has built is saved, and everything in it goes into the next battle.</summary>
    [Fact]
    public void ABuiltTeamIsKeptAndFightsWithItsEquipment()
    {
        var (outcome, team) = TeamMaker.Make(new TeamWish());
        Assert.Equal((TeamOutcome.Done, 6), (outcome, team.Count));
        // Without a single worn piece, the comparison of equipment at the end would only compare
        // zeros with zeros.
        Assert.Contains(team, static member => member.Pieces.Any(static piece => piece != PartyMember.Nothing));

        var saving = SceneRoot.Instance.Run(PartySave.Save(SceneRoot.Instance, 1, team, "Gale", static () => { }));
        game.Wait(() => saving.IsDone, "the saved party");
        var party = UserDataRoot.Instance.UserData.party.partyInfo[1];
        Assert.Equal("Gale", party.partyName);

        // The battle team is built from the stored party and not from the local team, so a piece
        // lost in saving would show. Its six members split into three fighters and three in
        // reserve.
        var fighting = TeamBuilder.Own(party.ToDraft().Members, new TeamTerms(1));
        Assert.Equal((3, 3), (fighting.battleCharacters.Count, fighting.backupCharacters.Count));
        // Pieces are counted member by member in the order of the places. An empty slot holds
        // Nothing and is left out, as the fighter's array has entries for worn pieces alone.
        Assert.Equal(
            team.Take(3).Select(static member => member.Pieces.Count(static piece => piece != PartyMember.Nothing)),
            fighting.battleCharacters.Select(static fighter => fighter.equipments.Length)
        );
    }

    /// <summary>Stages lend an ability by name or by home, and only to those who fight.</summary>
    [Fact]
    public void AStageMakesThoseStrongerWhomItFavours()
    {
        const int Landing = 101;
        var favours = StageFavour.OfTower(Landing);
        Assert.NotEmpty(favours);
        var (helped, others) = (Ids(suits: true), Ids(suits: false));
        // One favoured fighter and two others stand in the ring. The second favoured one is fourth
        // and so falls to the reserve, where the stage must lend nothing.
        PartyMember[] party = [new(helped[0]), new(others[0]), new(others[1]), new(helped[1])];
        var team = TeamBuilder.Own(party, new TeamTerms(1, Favours: favours));
        // A stage may lend several abilities to one fighter. Math.Min turns the number into 1 for
        // some and 0 for none, so the test doesn't depend on how many there are.
        Assert.Equal([1, 0, 0], team.battleCharacters.Select(static fighter => Math.Min(1, fighter.bonusBuffAbilities.Length)));
        Assert.Empty(team.backupCharacters[0].bonusBuffAbilities);

        // Takes the first two owned fighters whom at least one favour suits, or whom none suits.
        // The player must own two of each sort, or the indexing above fails.
        int[] Ids(bool suits) =>
            [
                .. UserDataRoot
                    .Instance.UserData.unit.unitInfo.Select(static unit => (int)unit.id)
                    .Where(id => favours.Any(favour => favour.Suits(id, PartyFighters.ElementsOf(id))) == suits)
                    .Take(2),
            ];
    }

    /// <summary>Only the call for guests names what the stage lends: opponents are made the same way, and stay without.</summary>
    [Fact]
    public void AStageAlsoFavoursGuests()
    {
        var guest = DataBaseRoot.Original.story_character_master.data[0];
        // The table knows guests by their own id and form, while a favour names a character id.
        // The proxy translates one into the other.
        var fighter = new CharacterMasterProxy(NpcTable.Story, guest.story_character_id, guest.form_id).character_id;
        int LentTo(int favoured) =>
            TeamBuilder
                .Npc(
                    NpcTable.Story,
                    [(guest.story_character_id, guest.form_id)],
                    new TeamTerms(1, Favours: [new(favoured, -1, SEquipmentAbilityInfo.Of(1, []))])
                )
                .battleCharacters[0]
                .bonusBuffAbilities.Length;
        // The same guest is built twice. With the favour on its own id it gets one ability, with
        // the favour on the next id none.
        Assert.Equal((1, 0), (LentTo(fighter), LentTo(fighter + 1)));
    }

    /// <summary>The guide asks for three friends, and shows how to change and to keep them. Then the player chooses a name.</summary>
    [Fact]
    public void TheFirstPartyLeadsOn()
    {
        var root = SceneRoot.Instance;
        // The stored party is first reduced to the hero and five empty places, so that the guide
        // has friends to ask for.
        var alone = root.Run(
            PartySave.Save(
                root,
                UserDataRoot.Instance.UserData.party.activePartyIndex,
                [new(CharacterID.Ondri_01_9000), .. Enumerable.Range(0, 5).Select(static _ => new PartyMember())],
                "",
                static () => { }
            )
        );
        game.Wait(() => alone.IsDone, "the party of one");
        // Resume goes on from the stored group, so setting it here lets the lesson begin at the
        // party without those before it.
        UserDataRoot.Instance.UserData.Tutorial.UpdateGroupId((int)Group.PARTY);
        root.Run(new FirstTutorial(root).Resume());
        LessonTests.FollowUntil(game, () => root.activeScene is { isSceneEnable: true, sceneTag: "NameInput" }, "the question for a name");
        // Four are the hero and the three friends. Empty places have no id above zero and aren't
        // counted.
        Assert.Equal(
            4,
            UserDataRoot
                .Instance.UserData.party.partyInfo[UserDataRoot.Instance.UserData.party.activePartyIndex]
                .characters.Count(static member => member.characterId > 0)
        );
    }

    /// <summary>The player may still be pressing Enter to leave the page before.</summary>
    [Fact]
    public void ImpatientEntersChangeNothing()
    {
        OpenParty();
        var (page, before) = (SceneRoot.Instance.activeScene, Shown());
        for (var press = 0; press < 6; press++)
            game.Press(Key.Enter);
        // The page is compared as an object, so a newly opened page of the same kind would fail
        // too, and so would a changed last member.
        Assert.Equal((page, before), (SceneRoot.Instance.activeScene, Shown()));
    }

    /// <summary>No keeps the changes, Yes brings back the stored party.</summary>
    [Fact]
    public void ChangesSurviveANoAndOnlyAYesDropsThem()
    {
        // Kept before the page opens, as the value to which a Yes must lead back.
        var stored = StoredLast;
        OpenParty();
        Assert.Equal(stored, Shown());
        // Two touches on the same place take its member out, which the check for Nobody below
        // confirms. The page then holds a change that isn't stored.
        for (var touch = 0; touch < 2; touch++)
            game.Press<CharacterSelect>(static screen => screen.party.icons[Last].unitIcon.button!);
        game.Press<CharacterSelect>(static screen => screen.backButton);
        game.Reach("CommonDialog");
        // The middle button is the No of this question and leads back to the page. The Yes further
        // down is the Loss button.
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Reach("CharacterSelect");
        Assert.Equal(PartyMember.Nobody, Shown());
        game.Press<CharacterSelect>(static screen => screen.backButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Loss.Button);
        game.Reach("CharacterTop");
        Assert.Equal(stored, StoredLast);
    }

    /// <summary>A fighter's page and the boards over it leave an unsaved party as it is, and the equipment tab shows the chosen member.</summary>
    [Fact]
    public void TheBoardsLieOverAnUnsavedParty()
    {
        const int Third = 2;
        var root = SceneRoot.Instance;
        OpenParty();
        for (var touch = 0; touch < 2; touch++)
            game.Press<CharacterSelect>(static screen => screen.party.icons[Last].unitIcon.button!);
        // The third member is chosen before the pages are opened over the party. The mark must
        // survive them, for the equipment tab takes its member from it.
        game.Press<CharacterSelect>(static screen => screen.party.icons[Third].unitIcon.button!);
        var editor = ((CharacterSelect)root.activeScene!).editor;
        root.OpenDetailedScene(editor.Draft.Members[Third].Fighter);
        game.Reach("CharacterDetailed");
        root.Run(((CharacterDetailed)root.currentScene!).SeeBoards());
        game.Reach("SoulBoostBoardScene");
        game.Press<SoulBoostBoardScene>(static boards => boards.backButton);
        game.Reach("CharacterDetailed");
        game.Press<CharacterDetailed>(static page => page.backButton);
        game.Reach("CharacterSelect");
        // The last place is still empty after two pages were opened and closed, so the draft was
        // neither stored nor read anew.
        Assert.Equal(PartyMember.Nobody, Shown());
        editor.Tabs.Choose(1);
        Assert.Equal(Third, editor.Marked);
    }

    /// <summary>From the parties' equipment the way leads on to the edited party, and from there past the equipment, wherever it began.</summary>
    [Theory, InlineData("CharacterTop"), InlineData("CharacterSelect")]
    public void AnEditedPartyLeadsBackPastTheEquipment(string first)
    {
        var root = SceneRoot.Instance;
        OpenParty();
        // The party has no changes yet, so going back asks nothing and CharacterTop is reached
        // directly.
        if (first == "CharacterTop")
            game.Press<CharacterSelect>(static screen => screen.backButton);
        game.Reach(first);
        root.Run(root.VisitWornEquipment(0));
        game.Reach("EquipChange");
        // An empty party shows no slots, and can be flicked at the same place.
        var parties = UserDataRoot.Instance.UserData.party;
        var members = parties.partyInfo[1].characters;
        // The second party is emptied directly in the player's data, so that the first flick below
        // leads to a party without equipment.
        for (var i = 0; i < members.Count; i++)
            members[i] = new(PartyMember.Nobody, i, []);
        // The place is measured while the first party still shows its slots. The empty party has
        // none to measure, but must be flicked there too.
        var slot = Finger.PlaceOf(root.activeScene!.Owner.AllInChildren<FrameIcon>()[1].button!);
        for (var party = 1; party <= 2; party++)
        {
            Flick(slot);
            // The player begins with party 0. The first flick leads to the emptied party 1, and
            // the second, on the same bare place, to party 2.
            Assert.Equal(party, parties.activePartyIndex);
        }
        Finger.Press(Finger.Find("Edit"), game.Step);
        game.Reach("CharacterSelect");
        game.Press<CharacterSelect>(static screen => screen.backButton);
        // Going back must reach CharacterTop for both starts, and not the equipment page from
        // which the edit was opened.
        game.Reach("CharacterTop");
    }

    [Fact]
    public void AFlickOverTheWearerLeadsToTheNextMember()
    {
        SceneRoot.Instance.Open<EquipChangeSelect>();
        game.Reach("EquipChangeSelect");
        var wardrobe = ((EquipChangeSelect)SceneRoot.Instance.activeScene!).wardrobe;
        // The wardrobe opens with the first member, whose index is 0, so one flick to the left
        // leads to index 1.
        Flick(Finger.PlaceOf(wardrobe.Row.wearer.button!));
        Assert.Equal(1, wardrobe.Draft!.Member);
    }

    /// <summary>An arrow pressed during the movement counts, and the page keeps the card that was flicked to.</summary>
    [Fact]
    public void PartiesAndTheirCardsAreTurned()
    {
        var (root, parties) = (SceneRoot.Instance, UserDataRoot.Instance.UserData.party);
        root.Open<CharacterTop>();
        game.Reach("CharacterTop");
        var page = (CharacterTop)root.activeScene!;
        Flick(Finger.PlaceOf(page.party.icons[0].unitIcon.button!));
        // The second flick follows at once, perhaps while the party still turns. Both must count,
        // which gives index 2 and not 1.
        Flick(Finger.PlaceOf(page.party.icons[0].unitIcon.button!));
        Assert.Equal(2, parties.activePartyIndex);
        int[] members = [.. parties.Active.characters.Select(static member => member.characterId)];
        // The index changes before the icons do, so the test waits until the page shows the
        // members of the third party in their order.
        game.Wait(() => page.party.icons.Select(static icon => icon.characterId).SequenceEqual(members), "the third party");

        string Name() => page.card.card.mainName.Content;
        var first = Name();
        // The card is flicked after the party has come to rest, so the change of name that follows
        // belongs to this flick.
        game.Wait(() => !page.World.Routines.IsBusy(page.party.turn), "the end of the movement");
        Flick(Finger.PlaceOf(page.card.flickInput));
        game.Wait(() => Name() != first && !page.World.Routines.IsBusy(page.card), "another card");
        var second = Name();
        OpenParty();
        game.Press<CharacterSelect>(static screen => screen.backButton);
        game.Reach("CharacterTop");
        // The page is fetched again from the root, since another screen was opened and left in
        // between. It must still show the card from before.
        Assert.Equal(second, ((CharacterTop)root.activeScene!).card.card.mainName.Content);
    }

    /// <summary>A slot that only the stage's limit closes can still be seen.</summary>
    [Fact]
    public void ALimitOfClassesClosesSlots()
    {
        var player = UserDataRoot.Instance.UserData;
        // The fighter must have all slots open by its own growth. Otherwise a closed slot would
        // prove nothing about the stage.
        var fighter = player.unit.unitInfo.First(static unit => unit.GetEquipSlotCount() == PartyMember.Slots).id;
        var stage = DataBaseRoot.Original.story_master.data.First(static stage => stage is { sync_class: 1, sync_level: < 0 });
        Assert.True(StoryFunction.Mine.IsLevelLimit(stage));
        var marks = PieceMarks.Make(SceneRoot.Instance.Ui, 150);
        marks.Show(new PartyMember(fighter), BattleMode.None, stage.story_master_id);
        // Full alpha marks an open slot. The stage closes the third, which is fainter but, as the
        // next line checks, not invisible.
        Assert.Equal([true, true, false], marks.slots.Select(static slot => slot.Alpha == 1));
        Assert.True(marks.slots[^1].Alpha > 0);
    }

    /// <summary>A quick finger to the left.</summary>
    private void Flick(Vector2 place)
    {
        var input = InputQueue.Of(game.World);
        // Each phase gets a frame of its own and lies 100 further left than the one before, so the
        // finger lifts 200 from where it began.
        foreach (var (phase, way) in new[] { (TouchPhase.Began, 0), (TouchPhase.Moved, 100), (TouchPhase.Ended, 200) })
        {
            input.Touch(0, phase, place - new Vector2(way, 0));
            game.Step();
        }
    }

    /// <summary>A member who has grown on the fighter's page makes the edited party stronger at once.</summary>
    [Fact]
    public void APartyKnowsWhoHasGrown()
    {
        var (root, player) = (SceneRoot.Instance, UserDataRoot.Instance);
        OpenParty();
        var page = (CharacterSelect)root.activeScene!;
        // Noted before the growth, as the wait at the end looks for a higher number on the same
        // page.
        var before = page.party.Power!.Power;
        page.editor.Look(0);
        game.Reach("CharacterDetailed");
        var member = player.UserData.unit.GetUnit(page.editor.Draft.Members[0].Fighter)!;
        member.level += 100;
        // The level is raised directly in the data, so the stored parameters must be dropped by
        // hand. Otherwise the strength would be reckoned from the old level.
        player.characterParameter.RemoveCashParams(member.id);
        game.Press<CharacterDetailed>(static fighter => fighter.backButton);
        game.Reach("CharacterSelect");
        game.Wait(() => page.party.Power!.Power > before, "the new strength");
    }

    /// <summary>The page isn't seen before the opponents have stepped forward, not even while the cover lifts.</summary>
    [Fact]
    public void OpponentsComeBeforeThePageOnWhichFightersAreChosen()
    {
        var root = SceneRoot.Instance;
        new StoryBattle(root, DataBaseRoot.Original.story_master.data[0]).Choose();
        var isSeenEarly = false;
        game.Wait(
            () =>
            {
                // One early glimpse is enough: the |= keeps it until the end of the wait. The page
                // counts as seen when its decide button is active and the cover doesn't hide it.
                isSeenEarly |=
                    root.activeScene is Select6_3 { IsSeen: true, decideButtonObj.Owner.ActiveInHierarchy: true }
                    && !GeneralRoot.Instance.UIFade.IsCovered;
                return root.currentScene is OpponentCutin;
            },
            "the opponents"
        );
        Assert.False(isSeenEarly);
        game.Reach("Select6_3");
        var page = (Select6_3)root.activeScene!;
        // The button is awaited before looking for help pictures, so the search runs on a page
        // that is complete and not on one still hidden.
        game.Wait(() => page.decideButtonObj.Owner.ActiveInHierarchy, "the page");
        // There is no picture that explains this page.
        Assert.DoesNotContain(page.Owner.AllInChildren<TutorialImagePopupOpener>(), static help => help.Owner.ActiveInHierarchy);
    }

    /// <summary>A held fighter has the level of this fight, and the hero also the form that she wears.</summary>
    [Fact]
    public void FightersAreExplainedAsTheyWillFight()
    {
        const int Windborne = 1,
            Hero = CharacterID.Ondri_01_9000;
        var (root, unit) = (SceneRoot.Instance, UserDataRoot.Instance.UserData.unit);
        unit.avatarInfo.UpdateFormId(Windborne);
        var stage = DataBaseRoot.Original.story_master.data.First(static stage => stage.sync_level > 0);
        // The hero's own level is put 100 above that of the stage. If the dialog showed her own,
        // the text would differ: with a stage of 50 it must say 50 and not 150.
        unit.GetUnit(Hero)!.level = (short)(stage.sync_level + 100);
        new StoryBattle(root, stage) { IsLevelLimit = true }.Choose();
        game.Reach("Select6_3");
        ButtonExpansion? card = null;
        // The press chooses the hero and also hands out her button, which is needed again for the
        // long touch.
        game.Press<Select6_3>(page =>
            card = (
                (IconSelectableBase)page.members.CellOf(page.members.Model.Shown.First(static member => member.Fighter == Hero))
            ).button!
        );
        // The touch begins and isn't ended, so the finger stays down until the dialog opens.
        InputQueue.Of(game.World).Touch(0, TouchPhase.Began, Finger.PlaceOf(card!));
        game.Reach("CharacterDetailPopup");
        var dialog = (CharacterDetailPopup)root.currentScene!;
        Assert.StartsWith($"Level {stage.sync_level} ", dialog.levelText.Content);
        Assert.Equal((true, 0), (dialog.transformTab.Owner.Active, dialog.transformTab.currentIndex));
    }

    /// <summary>One ribbon is used after each question, and the page keeps both choices for the next one.</summary>
    [Fact]
    public void RibbonsAreUsedOneByOne()
    {
        var (root, player) = (SceneRoot.Instance, UserDataRoot.Instance);
        // A new star would be celebrated first.
        var fighter = player.UserData.unit.unitInfo.First(unit =>
            player.characterParameter.NextStar(unit.id, unit.shardCount)?.shard_num > unit.shardCount + 50
        );
        root.Open<MultiZPowerUseSelect>(page => page.Setup(fighter.id));
        game.Reach("MultiZPowerUseSelect");
        var page = (MultiZPowerUseSelect)root.activeScene!;
        // The ribbon is chosen once, before the loop. The second round presses the button without
        // choosing again, so it works only if the page has kept both choices.
        game.Press<MultiZPowerUseSelect>(static page => ((IconSelectableBase)page.ribbons.CellOf(page.ribbons.Model.Shown[0])).button!);
        for (var i = 0; i < 2; i++)
        {
            var before = player.UserData.unit.GetUnit(fighter.id)!.shardCount;
            game.Press<MultiZPowerUseSelect>(static page => page.executeButton);
            game.Reach("MultiZpowerUseConfirmationDialog");
            Finger.Press(Finger.Find("Use it"), game.Step);
            game.Wait(() => player.UserData.unit.GetUnit(fighter.id)!.shardCount > before, "the ribbons");
            // The higher number alone doesn't mean that the page is ready. The next press needs
            // the page on top again and its button open to touches.
            game.Wait(() => root.currentScene == page && page.executeButton.raycastField!.IsTouchTarget, "the next choice");
        }
    }

    /// <summary>All screens with the list of fighters share the player's order and filter.</summary>
    [Fact]
    public void TheListIsLentWithThePlayersOwnFilter()
    {
        const int Level = 100;
        var saved = UserDataRoot.Instance.localSaveData.party;
        saved.UpdateSortType((int)CharacterSorting.SortingCondition.Health);
        // The records are copied with one text changed, so the player's other search settings stay
        // as they were.
        var wanted = saved.searchParam with { regularText = saved.searchParam.regularText with { text = $"level>={Level}" } };
        saved.UpdateSearchParam(wanted);
        foreach (var tag in new[] { "CharacterListScene", "SoulBoostCharacterSelect", "TotalBattleTop", "CharacterSelect" })
        {
            var list = Visit(tag);
            // The list must use the very order object that belongs to the saved kind of sorting,
            // found by its index.
            Assert.Same(list.Orders[CharacterSorting.IndexOf(saved.sortType)], list.Model.Order);
            // An empty list would satisfy the check of levels below without showing anything.
            Assert.NotEmpty(list.Model.Shown);
            // Entries without an owned fighter are let through by the filter, so they are exempt
            // from the level here.
            Assert.All(list.Model.Shown, static unit => Assert.True(unit.Owned == null || unit.Level >= Level));
            Assert.Equal(wanted, saved.searchParam);
        }

        CharacterSelectList Visit(string tag)
        {
            var root = SceneRoot.Instance;
            root.ChangeScene(tag);
            game.Wait(
                () =>
                {
                    // A screen may open something over itself on arrival. It is closed as soon as
                    // it is ready, and the wait goes on until nothing lies on top.
                    if (root.piledScene is { isSceneEnable: true })
                        root.CloseScene();
                    return root.piledScene == null && root.activeScene is { isSceneEnable: true } screen && screen.sceneTag == tag;
                },
                tag
            );
            // The search includes inactive objects, because a screen may hold its list where it
            // isn't shown yet.
            return root.activeScene!.Owner.AllInChildren<CharacterSelectList>(inactive: true).First();
        }
    }

    /// <summary>Party lists are stored on the device and survive a restart.</summary>
    [Fact]
    public void AKeptListIsThereAfterANewStart()
    {
        OpenParty();
        // The ids are copied into an array before the game ends, since the second game brings its
        // own player data.
        var kept = Parties().partyInfo[Parties().activePartyIndex].characters.Select(static member => member.characterId).ToArray();
        game.Press<CharacterSelect>(static screen => screen.presetButton);
        game.Reach("CharacterPresetListDialog");
        game.Press<CharacterPresetListDialog>(static dialog => ((CharacterPresetListItem)dialog.list.CellOf(1)).saveButton);
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Right.Button);
        // Question and answer are both a CommonDialog. The active middle button tells the answer
        // from the question, so the game isn't ended before the list was kept.
        game.Wait(
            () => SceneRoot.Instance.currentScene is CommonDialog { isSceneEnable: true, Center.Button.Owner.Active: true },
            "the word"
        );
        // The first game must end before another opens on the same folder. Dispose of the test
        // class calls this once more, so RunningGame has to bear a second call.
        game.Dispose();

        // The second game is disposed at the end of this method, and so before the servers close.
        using var again = new RunningGame(servers, folder.FullName, "CharacterSelect");
        again.Wait(static () => SceneRoot.IsExist && SceneRoot.Instance.activeScene is CharacterSelect, "the party");
        var preset = UserDataRoot.Instance.localSaveData.party.presets[1];
        Assert.Equal(kept, preset.characters.Select(static member => member.characterId));

        static UserData.Party Parties() => UserDataRoot.Instance.UserData.party;
    }

    /// <summary>Closing the program while a question is open causes no fault.</summary>
    [Fact]
    public void TheProgramMayEndWhileAQuestionIsOpen()
    {
        OpenParty();
        for (var touch = 0; touch < 2; touch++)
            game.Press<CharacterSelect>(static screen => screen.party.icons[Last].unitIcon.button!);
        game.Press<CharacterSelect>(static screen => screen.backButton);
        game.Reach("CommonDialog");
        List<string> faults = [];
        void Listen(LogLevel level, string text)
        {
            // The fault is looked for in the log, by its text. If the wording there changes, this
            // check finds nothing and has to change with it.
            if (text.Contains("failed to end", StringComparison.Ordinal))
                faults.Add(text);
        }
        Log.Written += Listen;
        try
        {
            game.Dispose();
        }
        finally
        {
            // Log.Written outlives the test, so the listener is taken off even if Dispose throws.
            Log.Written -= Listen;
        }
        Assert.Empty(faults);
    }

    /// <summary>A refused name and lost servers keep the changes on the page.</summary>
    [Fact]
    public void ChangesSurviveARefusedNameAndLostServers()
    {
        var root = SceneRoot.Instance;
        var stored = StoredLast;
        OpenParty();
        for (var touch = 0; touch < 2; touch++)
            game.Press<CharacterSelect>(static screen => screen.party.icons[Last].unitIcon.button!);
        // isKept turns true only through the callback given to Save, and so tells whether the save
        // went through.
        var (active, isKept) = (UserDataRoot.Instance.UserData.party.activePartyIndex, false);
        var refused = root.Run(
            PartySave.Save(
                root,
                active,
                [new(CharacterID.Ondri_01_9000), .. Enumerable.Range(0, Last).Select(static _ => new PartyMember())],
                "<b>",
                () => isKept = true
            )
        );
        game.Reach("CommonDialog");
        game.Press<CommonDialog>(static dialog => dialog.Center.Button);
        game.Wait(() => refused.IsDone, "the end of the refusal");
        game.Reach("CharacterSelect");
        // After the refusal three things hold: the callback wasn't called, the stored member is
        // the old one, and the page still shows the empty place.
        Assert.Equal((false, stored, PartyMember.Nobody), (isKept, StoredLast, Shown()));

        // With the servers gone the next save can't succeed, though the game itself runs on.
        Close();
        game.Press<CharacterSelect>(static screen => screen.decideButton);
        game.Reach("CommonErrorDialog");
        Assert.Equal((stored, PartyMember.Nobody), (StoredLast, Shown()));
        // The new servers take the old addresses and the same folder, so the running game finds
        // them and the player again. The field is replaced so that Dispose closes these.
        servers = RunningGame.Open(folder.FullName, servers.Addresses);
        game.Press<CommonErrorDialog>(static dialog => dialog.Right.Button);
        game.Reach("CharacterTop");
        // The button on the right sends the save again, and now the empty place is stored without
        // a second edit.
        Assert.Equal(PartyMember.Nobody, StoredLast);
    }

    private void Close() => servers.DisposeAsync().AsTask().Wait();

    /// <summary>
    /// The index of the sixth and last place, which the tests empty to make an unsaved change.
    /// </summary>
    private const int Last = 5;

    private static int StoredLast =>
        UserDataRoot.Instance.UserData.party.partyInfo[UserDataRoot.Instance.UserData.party.activePartyIndex].characters[Last].characterId;

    /// <summary>
    /// Reads the icon on the page and not the draft or the stored party. It needs CharacterSelect
    /// as the active scene, else the cast throws.
    /// </summary>
    private static int Shown() => ((CharacterSelect)SceneRoot.Instance.activeScene!).party.icons[Last].characterId;

    private void OpenParty()
    {
        var (root, pictures) = (SceneRoot.Instance, UserDataRoot.Instance.localSaveData.tutorialImage);
        const string Page = TutorialImagePopupOpener.Winds;
        root.Open<CharacterSelect>();
        // On the first visit a picture explains the page. It loads while the page is already seen.
        game.Wait(
            () =>
            {
                if (root.currentScene is TutorialImagePopupDialog { isSceneEnable: true })
                    root.CloseScene();
                // The picture comes late, so an open page alone doesn't end the wait. It must also
                // be noted as shown, or it would open over the page in the midst of a test.
                return !pictures.IsShowVersion(Page, TutorialImagePopupOpener.GetPopupTutorialImageVersion(Page))
                    && root.currentScene is CharacterSelect { isSceneEnable: true }
                    && root.piledScene == null
                    && root.activeScene is CharacterSelect;
            },
            "the party"
        );
        game.Reach("CharacterSelect");
    }

    /// <summary>All six count, each less the more there are. Equipment only adds to the bonus.</summary>
    [Fact]
    public void AllMembersMakeThePartysStrength()
    {
        var worn = TeamMaker.Make(new TeamWish()).Team;
        var (with, without) = (PartyPower.Of(worn), PartyPower.Of([.. worn.Select(static member => new PartyMember(member.Fighter))]));
        var sum = worn.Sum(static member =>
            UserDataRoot.Instance.characterParameter.GetUserUnitParameter(member.Fighter, isTournament: false).TotalPower
        );
        // For six members the strength is half the sum of their total powers: 12000 together make
        // 6000. It is the same with and without equipment.
        Assert.Equal((sum / 2, sum / 2), (with.Power, without.Power));
        Assert.True(with.Bonus > without.Bonus);
    }

    /// <summary>Friends who fight by the cup's rules may wear masterworks, which do nothing at the cup itself.</summary>
    [Fact]
    public void TheSummaryCountsWhatHelpsInTheComingBattle()
    {
        var (root, player) = (SceneRoot.Instance, UserDataRoot.Instance.UserData);
        var masterwork = player.Item.equipItems.First(static piece =>
            EquipmentModes.CheckNoEffectEquip(DataBaseRoot.Original, piece.equipId, BattleMode.Tournament)
        );
        // The masterwork goes into the first slot of the first member, and -1 leaves the two
        // others empty.
        player.party.Active.characters[0].UpdateEquip([masterwork.id, -1, -1]);
        PartyMember[] members = [.. player.party.Active.characters.Select(PartyFighters.ToMember)];
        // The team is written as it would go to a friend and read back under the cup's rules. This
        // yields the limited members that the dialog compares with the full ones.
        var team = PeerTeam.Read(PeerTeam.OfPlayer(OnlineBattleType.Friend, isByCupRules: true))!.Members;
        root.Open<PartyEquipDetailDialog>(dialog => dialog.Setting(members, isTournament: true, canChange: false, limited: team));
        game.Reach("PartyEquipDetailDialog");
        var dialog = (PartyEquipDetailDialog)root.currentScene!;
        Shows(PartyPower.Of(team));
        // The dialog opens with the box ticked and shows the limited bonus. Taking the tick away
        // brings the bonus of the members as they are.
        dialog.checkBox.Checked = false;
        Shows(PartyPower.Of(members));

        void Shows(PartyPower power) =>
            Assert.Contains(
                power.Bonus.ToString("F2", CultureInfo.InvariantCulture),
                dialog.party.bonusText.Content,
                StringComparison.Ordinal
            );
    }

    /// <summary>With too few of the wanted kind others join them.</summary>
    [Fact]
    public void AQuickTeamLeavesNoPlaceEmpty()
    {
        // The kind is taken from the weakest owned fighter, so the team isn't asked for a kind
        // that the player has none of.
        var weakest = UserDataRoot.Instance.UserData.unit.unitInfo.MinBy(static unit => unit.totalPower)!;
        var team = TeamMaker.MakeQuick(PartyFighters.ElementsOf(weakest.id).First());
        Assert.Equal(PartyDraft.Places, team.Select(static member => member.Fighter).Distinct().Count());
        Assert.All(team.SelectMany(static member => member.Pieces), static piece => Assert.Equal(PartyMember.Nothing, piece));
    }

    /// <summary>Total power decides, unless a fighter is stronger here or has a strong wind against the opponents.</summary>
    [Fact]
    public void TheRingIsChosenByStrengthFavourAndWind()
    {
        var units = UserDataRoot.Instance.UserData.unit.unitInfo.OrderByDescending(static unit => unit.totalPower).ToArray();
        Assert.Equal(units.Take(3).Select(static unit => unit.totalPower), Powers(new TeamWish()));
        Assert.Equal(units.TakeLast(3).Reverse().Select(static unit => unit.totalPower), Powers(new TeamWish { IsWeakestFirst = true }));
        // The favour is given to the weakest fighter alone. That it comes first shows that favour
        // goes before total power.
        Assert.Equal(units[^1].totalPower, Powers(new TeamWish { Favour = unit => unit.id == units[^1].id ? 1 : 0 })[0]);

        // Finds a wind against which the player owns somebody with an advantage. Without such a
        // fighter the wish couldn't be met and the test would say nothing.
        var opponent = Enumerable.Range(0, 5).First(wind => TeamMaker.Advantages([wind]).Any(IsThere));
        var ahead = Ring(new TeamWish { Opponents = [opponent] })[0];
        Assert.Contains((int)UserDataRoot.Instance.UserData.unit.GetUnit(ahead)!.attribute, TeamMaker.Advantages([opponent]));

        bool IsThere(int wind) => units.Any(unit => unit.attribute == wind);
        int[] Ring(TeamWish wish) => [.. TeamMaker.Make(wish).Team.Take(3).Select(static member => member.Fighter)];
        // Powers are compared instead of ids, because two fighters of equal power may stand in
        // either order.
        int[] Powers(TeamWish wish) => [.. Ring(wish).Select(id => units.First(unit => unit.id == id).totalPower)];
    }

    [Fact]
    public void NoFighterFitsTooManyConditions() =>
        Assert.Equal(TeamOutcome.NobodyFits, TeamMaker.Make(new TeamWish { MinLevel = 9999 }).Outcome);

    /// <summary>Where a stage admits only certain fighters, one of them among others is not enough.</summary>
    [Fact]
    public void OnlyThoseWhomTheStageAdmitsGoIntoTheRing()
    {
        const int OnlyWithTag = 7,
            OnlyOthers = 10,
            OnlyWithoutTag = 11;
        var strict = DataBaseRoot
            .Original.story_master.data.Where(static stage => stage.story_sorty1_id is OnlyWithTag or OnlyOthers or OnlyWithoutTag)
            .ToArray();
        Assert.NotEmpty(strict);
        foreach (var stage in strict)
        {
            // The tasks of the stage are removed, so that its rule of admission is what is left to
            // shape the ring.
            var (outcome, team) = TeamMaker.Make(new TeamWish().For(stage) with { Tasks = null });
            Assert.Equal(TeamOutcome.Done, outcome);
            var ring = team.Take(3).Select(static member => member.Fighter).ToArray();
            var fighters = ring.Select(static id => OwnStories.Describe(UserDataRoot.Instance.UserData.unit.GetUnit(id)!)).ToArray();
            // The stage is asked about just these three fighters. Its lists are joined, and nobody
            // in the ring may be missing from them.
            var admitted = StoryFunction
                .Mine.GetSortieData(stage.story_master_id, fighters)!
                .ForceCharaList.SelectMany(static choice => choice);
            Assert.Equal((3, 0), (ring.Length, ring.Except(admitted).Count()));
        }
    }

    /// <summary>The stage needs the strongest or the weakest fighter. The weakest goes only if nobody else has a place to do the task.</summary>
    [Theory, InlineData(1, false), InlineData(2, true)]
    public void ANeededFighterDoesATaskIfNobodyElseCan(int places, bool isStrongest)
    {
        const int BringTag = 1,
            Tag = 1,
            FromTask = -1;
        var (master, units) = (DataBaseRoot.Original, UserDataRoot.Instance.UserData.unit.unitInfo);
        // Level and then id decide between equal powers, so the first and last of this order are
        // the same on each run.
        int[] byPower =
        [
            .. units
                .OrderByDescending(static unit => unit.totalPower)
                .ThenByDescending(static unit => unit.level)
                .ThenBy(static unit => unit.id)
                .Select(static unit => (int)unit.id),
        ];
        var (strongest, weakest) = (byPower[0], byPower[^1]);
        // The tag belongs to the weakest, not to the strongest, and to somebody in between. With
        // two places the strongest goes and another does the task; with one place only the weakest
        // meets both demands.
        var tag = PartyFighters
            .ElementsOf(weakest)
            .First(tag =>
                !PartyFighters.ElementsOf(strongest).Contains(tag) && byPower[1..^1].Any(id => PartyFighters.ElementsOf(id).Contains(tag))
            );
        var tasks = new AutoTeamingChallengeInfo(
            master,
            AutoTeamingChallengeInfo.eBattleContentsMode.Story,
            [(BringTag, 1, tag)],
            [
                new()
                {
                    challenge_id = BringTag,
                    check_type = Tag,
                    element_id = FromTask,
                    character_count = 1,
                },
            ]
        );
        var (outcome, team) = TeamMaker.Make(
            new TeamWish
            {
                InRing = places,
                InReserve = 0,
                OneEachOf =
                [
                    [strongest, weakest],
                ],
                Tasks = tasks,
            }
        );
        Assert.Equal(TeamOutcome.Done, outcome);
        // Exactly one of the two may be in the team: the weakest with one place, the strongest
        // with two.
        Assert.Equal((isStrongest, !isStrongest), (Has(strongest), Has(weakest)));

        bool Has(int fighter) => team.Any(member => member.Fighter == fighter);
    }

    /// <summary>Two conditions of a stage that ask for different fighters get one for each.</summary>
    [Fact]
    public void EachConditionGetsItsFighter()
    {
        const int OneWithTag = 4,
            Fighter = 5,
            None = -1;
        var units = UserDataRoot.Instance.UserData.unit.unitInfo.OrderBy(static unit => unit.totalPower).ToArray();
        var weakest = (int)units[0].id;
        // The weakest doesn't hold this tag, so no single fighter can meet both conditions. Being
        // weakest, that fighter wouldn't enter the ring by power either.
        var tag = units.SelectMany(static unit => PartyFighters.ElementsOf(unit.id)).Except(PartyFighters.ElementsOf(weakest)).First();
        // The stage's conditions are made by hand: one slot for the tag, one for the fighter, one
        // unused. Needed then goes into the wish as OneEachOf.
        var needed = StoryFunction
            .Mine.GetSortieData(
                [new(OneWithTag, [tag, None, None]), new(Fighter, [weakest, None, None]), new(None, [None, None, None])],
                None,
                None,
                [.. units.Select(OwnStories.Describe)],
                0
            )
            .Needed;
        var ring = TeamMaker.Make(new TeamWish { OneEachOf = needed }).Team.Take(3).Select(static member => member.Fighter).ToArray();
        Assert.Contains(weakest, ring);
        Assert.Contains(ring, id => PartyFighters.ElementsOf(id).Contains(tag));
    }

    /// <summary>A stage refuses who holds both tags of a slot. Automatic teams also leave out who holds one, and find one fighter for each group.</summary>
    [Fact]
    public void AutomaticTeamsAreStricterThanStages()
    {
        const int None = -1;
        var units = UserDataRoot.Instance.UserData.unit.unitInfo;
        var tags = PartyFighters.ElementsOf(units[0].id);
        // The first fighter lacks this tag, and so holds one of the two that the slot forbids, but
        // not both.
        var other = units.SelectMany(static unit => PartyFighters.ElementsOf(unit.id)).Except(tags).First();
        int[] groups =
        [
            .. units
                .Select(static unit => DataBaseRoot.Original.character_property_master.GetData(unit.id)!.character_group_id)
                .Distinct()
                .Take(2),
        ];
        StoryFunction.SortieData Judge(StoryFunction.SortieSlot slot, bool isStrict) =>
            StoryFunction.Mine.GetSortieData(
                [slot, new(None, [None, None, None]), new(None, [None, None, None])],
                None,
                None,
                [.. units.Select(OwnStories.Describe)],
                0,
                isStrict
            );
        var forbidden = new StoryFunction.SortieSlot((int)SortieCondition.OnlyWithoutTags, [tags.First(), other, None]);
        Assert.Contains((int)units[0].id, Judge(forbidden, isStrict: false).Admitted!);
        Assert.DoesNotContain((int)units[0].id, Judge(forbidden, isStrict: true).Admitted!);
        // Two different groups in one slot must give two separate demands. A single one could be
        // met by one fighter of either group.
        Assert.Equal(2, Judge(new((int)SortieCondition.CharacterGroups, [groups[0], groups[1], None]), isStrict: true).Needed.Count);
    }

    public void Dispose()
    {
        // The game ends while its servers still run, and the folder goes last, after the servers
        // that were opened on it.
        game.Dispose();
        Close();
        folder.Delete(recursive: true);
    }
}
