/*
 * Tests versus battles: venue codes, words of praise, the order of modes, marks on equipment, and
 * how a fight loads or ends early. The first three tests only compare what plain functions return.
 * Three others open servers and a RunningGame on a temporary folder, then wait for a page or a
 * match state before they take the next step. What they check is read through static instances
 * such as SceneRoot.Instance and UserDataRoot.Instance, so one game is closed before the next one
 * opens. The loading test needs no whole game and builds just the parts that the loader uses.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Battle.Btl;
using Vortan.Content;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Vortan.Game.Party;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Venue;
using Vortan.Game.Versus;
using Vortan.Look;
using Vortan.Matches;
using Vortan.Rules.Master;

namespace Vortan.Tests;

public sealed class VersusTests
{
    /// <summary>A card of another event is passed over; anything else that is no card is a mistake.</summary>
    [Theory]
    [InlineData("1234567890,English,Japanese", true, false)]
    [InlineData("1234567890,english,2", true, false)]
    [InlineData("12345678923,English,Japanese", false, true)]
    [InlineData("123456789,English,Japanese", false, true)]
    [InlineData("k7m2p9qxyz,English,Japanese", false, false)]
    public void AVenueTakesOnlyItsOwnNumbers(string text, bool isCard, bool isOfOtherKind) =>
        Assert.Equal((isCard, isOfOtherKind), (VenueCode.Parse(text) != null, VenueCode.IsOfOtherKind(text)));

    /// <summary>
    /// Hides the class of the same name in Vortan.Game.Ui within these tests, so that one has to be
    /// written with its namespace here.
    /// </summary>
    private static message_content.Data Words(int id, short type, int place) =>
        new()
        {
            message_content_id = id,
            message_type = type,
            sort_param = place,
        };

    [Fact]
    public void PlayersPraiseWithFreeWordsAndWithThoseThatTheyOwn()
    {
        // Numbers 8 and 5 share place 2, and 5 stands first in the array. Keeping the array's
        // order would give 9, 5, 8, so the second check below also proves that type 0 goes before
        // type 1.
        message_content.Data[] all = [Words(5, 1, 2), Words(6, 1, 3), Words(7, 2, 4), Words(8, 0, 2), Words(9, 0, 1)];

        // With nothing owned, only type 0 is left. Number 9 has place 1 and 8 has place 2, so they
        // change places compared with the array.
        Assert.Equal([9, 8], PvPMessageFunction.GetUsableMessageContents(all, []).Select(static words => words.message_content_id));
        // Free words come first where the order leaves it open; those of the third kind are never said.
        Assert.Equal([9, 8, 5], PvPMessageFunction.GetUsableMessageContents(all, [5, 7]).Select(static words => words.message_content_id));
    }

    /// <summary>
    /// The last number is an index into the order. A saved 0 selects Casual at index 1, while a
    /// saved type that isn't offered falls back to index 0. In the last row Casual was saved and
    /// stands at index 2, yet index 0 is selected: with the first flag set, Rating moves to the
    /// front and is selected as well.
    /// </summary>
    [Theory]
    [InlineData(false, false, 0, "Rating Casual", 1)]
    [InlineData(false, false, (int)OnlineBattleType.Rating, "Rating Casual", 0)]
    // The cup that was selected last is over.
    [InlineData(false, false, (int)OnlineBattleType.Tournament, "Rating Casual", 0)]
    [InlineData(false, true, (int)OnlineBattleType.Casual, "Tournament Rating Casual", 2)]
    [InlineData(true, true, (int)OnlineBattleType.Casual, "Rating Tournament Casual", 0)]
    public void TheModeThatWasSelectedLastComesAgain(bool isFirstRanked, bool isCup, int saved, string types, int selected)
    {
        // Joined into one string because a tuple compares its items by their own Equals, which for
        // an array is true only for the very same object.
        var order = ModeCarousel.Arrange(isFirstRanked, isCup, saved);
        Assert.Equal((types, selected), (string.Join(' ', order.Types), order.Selected));
    }

    /// <summary>A masterwork does nothing in ranked battles. Before them its slot is red, and free slots are seen, too.</summary>
    [Fact]
    public async Task WhatDoesNothingIsMarkedBeforeTheBattle()
    {
        var folder = Directory.CreateTempSubdirectory("marks");
        // The game is declared last and so disposed first, while its servers still run. The folder
        // is deleted after both, when they no longer use their files.
        await using (var servers = RunningGame.Open(folder.FullName))
        using (var game = new RunningGame(servers, Path.Combine(folder.FullName, "player")))
        {
            game.Enter();
            var player = UserDataRoot.Instance.UserData;
            // First throws if the player owns no such piece, so this test depends on what a new
            // player is given.
            var masterwork = player.Item.equipItems.First(static piece =>
                EquipmentModes.CheckNoEffectEquip(DataBaseRoot.Original, piece.equipId, BattleMode.Rating)
            );
            // Takes the id of the owned piece, not its equipId, which names the kind of equipment.
            // The two places with -1 stay free, which the count of visible slots below needs.
            player.party.Active.characters[0].UpdateEquip([masterwork.id, -1, -1]);
            SceneRoot.Instance.Open<MatchingCutin>(static page => page.Setting(OnlineBattleType.Rating, isLesson: false));
            game.Wait(static () => SceneRoot.Instance.currentScene is MatchingCutin { ownPlate.Active: true }, "the own party");
            var page = (MatchingCutin)SceneRoot.Instance.currentScene!;
            var marks = page.ownTeam.icons[0].marks!;
            Assert.Equal(Style.Color(Tint.Coral), marks.slots[0].Color);
            // A slot that the character doesn't have is fully transparent. One piece is worn, so
            // the count matches only if free slots are drawn too.
            Assert.Equal(
                PartyFighters.WearerOf(player.party.Active.characters[0].characterId).Slots,
                marks.slots.Count(static slot => slot.Color.A > 0)
            );
            game.Press<MatchingCutin>(static page => page.equipmentButton);
            game.Reach("PartyEquipDetailDialog");
            Assert.True(((PartyEquipDetailDialog)SceneRoot.Instance.piledScene!).pieces[0].veil.Enabled);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>The opponent may be the reason, so it doesn't count as left. Nobody has fought, so the player is told no result.</summary>
    [Fact]
    public async Task AFightThatCantBeLoadedIsClosed()
    {
        var folder = Directory.CreateTempSubdirectory("draw");
        await using (var servers = RunningGame.Open(folder.FullName))
        using (var game = new RunningGame(servers, Path.Combine(folder.FullName, "player")))
        {
            game.Enter();
            var match = OnlineMatch.Find(OnlineBattleType.Rating);
            game.Wait(() => match.State == OnlineMatch.MatchState.Choosing, "an opponent");
            match.Choose([0, 1, 2]);
            game.Wait(() => match.State == OnlineMatch.MatchState.Ready, "the fight");
            // The entry is replaced in the match's own setting before the order for the battle is
            // made from it. Costume 77 is what cannot be loaded.
            var others = match.Setting!.enemyTeam.battleCharacters;
            others[0] = others[0] with { clothes = new(Costume: 77, Accessory: 0) };
            BattleStart.Run(OnlineBattle.Order(match));
            game.Reach("CommonDialog");
            Assert.Equal((Result.Draw, OnlineMatch.BattleClosed), (match.Ending, match.Failure));
            // The flag that AFightThatWasLeftIsTold checks once its result was told. Here it must
            // be off without any telling, or the page of all fights would still report this one.
            Assert.False(UserDataRoot.Instance.localSaveData.onlineBattleCash.isCash);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>A large file on a slow line must not look like a player who has left.</summary>
    [Fact]
    public void LoadingProgressesWithinAFile()
    {
        using var harbour = new Harbour();
        // The scripted fault is tied to this one file, and is set before the catalog and the
        // loader ask for anything.
        harbour.Server.Script[harbour.Add("battle/system")] = new([Fault.Silent]);
        harbour.LoadCatalog();
        // The world stays entered until the test ends, as the objects below are made and used
        // inside it.
        using var _ = harbour.World.Enter();
        new SceneObject("master").Add(
            new DataBaseRoot(new MasterFiles(harbour.DataFolder, "a key for tests."), host: null!, new ContentPack().Master)
        );
        var (owner, streamed) = (harbour.Manager.Owner, new LocalSaveData.StreamingPath());
        owner.Add(new AssetHolderRoot(owner.Add(new AssetLoader(streamed)), streamed));
        var loader = new BattleAssetLoader(harbour.World, BattleStart.Between([RunningGame.Wren], [RunningGame.Bram], seed: 1).Setting);
        // Compared with its own first value instead of zero, so that progress already counted when
        // the loader is made cannot pass the test.
        var before = loader.Progress;
        harbour.Until(() => loader.Progress > before);
    }

    /// <summary>After the program was closed in a fight, the page of all fights tells the result once.</summary>
    [Fact]
    public async Task AFightThatWasLeftIsTold()
    {
        var folder = Directory.CreateTempSubdirectory("left");
        // The servers outlive both games, so the second one meets the match that the first one
        // left.
        await using (var servers = RunningGame.Open(folder.FullName))
        {
            var player = Path.Combine(folder.FullName, "player");
            // Disposed as soon as the fight is ready, without a result. This stands for closing
            // the program.
            using (var game = new RunningGame(servers, player))
            {
                game.Enter();
                var match = OnlineMatch.Find(OnlineBattleType.Rating);
                game.Wait(() => match.State == OnlineMatch.MatchState.Choosing, "an opponent");
                match.Choose([0, 1, 2]);
                game.Wait(() => match.State == OnlineMatch.MatchState.Ready, "the fight");
            }
            // The same player folder brings back the local save, which has to remember the open
            // fight.
            using (var game = new RunningGame(servers, player, open: "Home"))
            {
                game.ArriveHome();
                SceneRoot.Instance.Open<OnlineBattleTop>();
                var (told, input) = (Vortan.Game.Ui.Words.Of(game.World, Texts.Onl.LeftBattle), InputQueue.Of(game.World));
                // The condition also acts each time it is asked. Enter is released in one round
                // and pressed in a later one, so each news dialog gets a fresh key press. The
                // release is checked first, or a held key would never come up again while news is
                // shown.
                game.Wait(
                    () =>
                    {
                        // The season has news, too.
                        if (input.IsHeld(Key.Enter))
                            input.ReleaseKey(Key.Enter);
                        else if (SceneRoot.Instance.currentScene is CommonRewardDialog { isSceneEnable: true })
                            input.PressKey(Key.Enter);
                        // Other dialogs may be open meanwhile, so only the exact text ends the
                        // wait.
                        return SceneRoot.Instance.currentScene is CommonDialog { isSceneEnable: true } dialog
                            && dialog.dialogText!.Content == told;
                    },
                    "the result"
                );
                // Once told, the fight is no longer kept, so it isn't told a second time.
                Assert.False(UserDataRoot.Instance.localSaveData.onlineBattleCash.isCash);
                // A new day would have hidden the season's news.
                Assert.False(SceneRoot.Instance.activeScene!.isCheckReturnTitle);
            }
        }
        folder.Delete(recursive: true);
    }
}
