/*
 * Plays the page of boards against real servers whose data lies in a folder of its own for each
 * test. Visit starts a game that opens on the boards, Choose presses a panel, and LookElsewhere
 * leaves the page and returns. The tests compare what panels promise with what fighters get, also
 * after both game and servers were closed, and check the way back from other pages. Much is read
 * through SceneRoot.Instance and UserDataRoot.Instance, so these calls need a game that is
 * running.
 */
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Text;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Vortan.Game.Shell;
using Vortan.Game.Shop;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>Bought panels count in the next fight, also after the game was closed.</summary>
public sealed class BoardSceneTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new object for each test, so no test sees the purchases of another.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("board");

    [Fact]
    public async Task OpenPanelsFightAlong()
    {
        var (fighter, before, after) = (0, "", "");
        // The game is closed before the servers at the end of the block. Only then are they opened
        // again on the same folder, so the second strength can come only from what was stored.
        await using (var servers = RunningGame.Open(folder.FullName))
        using (var game = Visit(servers))
        {
            fighter = UserDataRoot.Instance.UserData.party.partyInfo[0].ToDraft().Members[0].Fighter;
            before = Strength(fighter);
            Choose(game, 1);
            LookElsewhere(game);
            foreach (var panel in Enumerable.Range(1, 12))
                Choose(game, panel);
            // A purchase takes two presses, on the page and in the dialog that asks again.
            // Strength is read when the last dialog is up, as the purchase is through by then.
            game.Press<SoulBoostBoardScene>(static screen => screen.boostButton);
            game.Reach("BoostConfirmationDialog");
            game.Press<BoostConfirmationDialog>(static dialog => dialog.buttons[^1]);
            game.Reach("BoostDoneDialog");
            after = Strength(fighter);
        }
        // Without a change here the comparison after the restart would prove nothing.
        Assert.NotEqual(before, after);
        await using (var servers = RunningGame.Open(folder.FullName))
        using (Visit(servers))
            Assert.Equal(after, Strength(fighter));
    }

    /// <summary>Stars raise what boards give.</summary>
    [Fact]
    public async Task APanelPromisesWhatTheFighterGets()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = Visit(servers);
        var user = UserDataRoot.Instance.UserData;
        var unit = user.unit.GetUnit(user.party.partyInfo[0].ToDraft().Members[0].Fighter)!;
        // Read before the panel is released below, while it still shows its promise.
        var words = ((SoulBoostBoardScene)SceneRoot.Instance.activeScene!).view.PlaceOf(1)!.Get<SoulBoostPanel>()!.count.Content;
        var before = Rise.Fighter(unit);
        // Sets the flag on the player's data directly, without a purchase, so that nothing but
        // this panel changes between the two measurements.
        unit.boost[^1].AddReleaseFlag(1);
        // Single also demands that the panel raises exactly one value.
        var real = Rise.Between(before, Rise.Fighter(unit)).Single();
        // The label may hold separators for thousands, which this style accepts.
        var promised = int.Parse(words, System.Globalization.NumberStyles.Number, System.Globalization.CultureInfo.InvariantCulture);
        Assert.Equal(real.After - real.Before, promised);
        // The whole rise must count as the boards' share. If health goes from 1000 to 1200 without
        // boards adding anything before, that share goes from 0 to 200.
        Assert.Equal(promised, OfBoards(Rise.Fighter(unit)) - OfBoards(before));

        static int OfBoards(CharacterMasterProxy fighter) => fighter.health - fighter.WithoutBoards().health;
    }

    /// <summary>The first slot is the fighter's own, and the first board brings another one.</summary>
    [Fact]
    public async Task TheStatusTellsWhichSlotsAreFromBoards()
    {
        const int Bram = 2;
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = Visit(servers);
        var status = SoulBoostStatus.Make(new UiKit(game.World), 1024);
        status.Setting(new CharacterMasterProxy(Bram, 1, 0, 0, UserData.UserUnit.UnitInfo.BoostInfo.Usual(Bram, 1)));
        // All slots, and in brackets those from boards: two, of which one.
        Assert.Equal("2 (1)", status.totals[^1].Content);
    }

    [Fact]
    public async Task APanelThatIsCentredIsInSight()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = Visit(servers);
        var board = ((SoulBoostBoardScene)SceneRoot.Instance.activeScene!).view;
        // Zoomed in, so that centring has to reckon with the scale; at 1 a mistake in it would not
        // show.
        board.content.Transform.LocalScale = new(1.5f, 1.5f, 1);
        var window = board.scroll.Owner.Rect;
        // Panels count from 0, and the first number without a place ends the loop.
        for (var panel = 0; board.PlaceOf(panel) is { } place; panel++)
        {
            board.Centre(panel);
            // The panel's origin goes through world space into that of the window, where the
            // visible box is known.
            var middle = window.InversePoint(place.Rect.TransformPoint(default));
            Assert.True(window.Box.Contains(new Vector2(middle.X, middle.Y)), $"panel {panel}");
        }
    }

    /// <summary>From a place where a thing comes from, the way back leads to boards that lay over another page, and else home.</summary>
    [Fact]
    public async Task APlaceLeadsBackToWhoAskedForIt()
    {
        await using var servers = RunningGame.Open(folder.FullName);
        using var game = Visit(servers);
        var root = SceneRoot.Instance;
        var fighter = UserDataRoot.Instance.UserData.unit.unitInfo[^1].id;
        OpenOverPage();
        Choose(game, 1);
        LookElsewhere(game);
        // The page must still show the fighter that it was opened for, and not fall back to
        // another one.
        Assert.Contains(
            Words.OfFighter(root.World, fighter),
            root.activeScene!.Owner.AllInChildren<Text>().Select(static text => text.Content)
        );

        OpenOverPage();
        // Stalls stand behind the stages.
        Places("4").Last().Go(root);
        game.Wait(() => root.activeScene is ExchangeShop { isSceneEnable: true }, "the stall");
        Assert.Equal("SoulBoostBoardScene", root.activeScene!.PlaceBehind.sceneTag);

        root.GoHome();
        game.ArriveHome();
        // Places among the stories are looked up only after these are loaded, so the wait must
        // come before the call below.
        var stories = root.Run(ItemPlace.Load(root));
        game.Wait(() => stories.IsDone, "the stories");
        Places("0").First().Go(root);
        game.Wait(() => root.activeScene is { isSceneEnable: true } and not Home, "the place");
        // This time the player came from Home and no boards asked, so the earlier way back must
        // not linger.
        Assert.True(root.activeScene!.PlaceBehind.IsHome);

        // Opens a page first and lays the boards over it, unlike Visit, which starts on them.
        void OpenOverPage()
        {
            root.Open<CharacterTop>();
            game.Reach("CharacterTop");
            root.Over<SoulBoostBoardScene>(boards => boards.Setting(fighter));
            game.Reach("SoulBoostBoardScene");
        }
        // Looks up where things come from, by the mode of the row. One row can give several
        // places, or none.
        IEnumerable<ItemPlace> Places(string mode) =>
            DataBaseRoot
                .Original.item_get_correlation.data.Where(row => row.mode == mode)
                .SelectMany(row => ItemPlace.Of(root.World, (ItemCategory.Type)row.item_category, row.item_id));
    }

    private static void Choose(RunningGame game, int panel) =>
        game.Press<SoulBoostBoardScene>(screen => screen.view.PlaceOf(panel)!.Get<ButtonExpansion>()!);

    /// <summary>The player looks where a jar comes from, and goes back.</summary>
    private static void LookElsewhere(RunningGame game)
    {
        // Remembered because the page left behind may stay active for some frames; without the
        // comparison the wait could end on it at once.
        var before = SceneRoot.Instance.activeScene;
        game.Press<SoulBoostBoardScene>(static screen => screen.price.icons[0].button!);
        game.Reach("ItemCostDialog");
        // The first line is the thing itself, the next one a place that it comes from.
        game.Press<ItemCostDialog>(static dialog => ((IconSelectableBase)dialog.lines.List.CellOf(1)).button!);
        game.Wait(() => SceneRoot.Instance.activeScene is { isSceneEnable: true } place && place != before, "the place");
        SceneRoot.Instance.Back();
        game.Reach("SoulBoostBoardScene");
    }

    /// <summary>
    /// The player's folder lies within that of the servers and is the same on each call, so a
    /// second visit goes on as the same player.
    /// </summary>
    private RunningGame Visit(Backend.Servers servers)
    {
        var game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), "SoulBoostBoardScene");
        game.Reach("SoulBoostBoardScene");
        return game;
    }

    /// <summary>The fighter as in a battle.</summary>
    private static string Strength(int fighter) =>
        string.Join(
            '\n',
            TeamBuilder
                .Own([new PartyMember(fighter)], new TeamTerms(1))
                .battleCharacters.Select(static sheet => System.Text.Json.JsonSerializer.Serialize(sheet, options))
        );

    /// <summary>
    /// The serializer leaves out fields unless told otherwise, and a strength kept in one would
    /// then be missing from the comparison.
    /// </summary>
    private static readonly System.Text.Json.JsonSerializerOptions options = new() { IncludeFields = true };

    public void Dispose() => folder.Delete(recursive: true);
}
