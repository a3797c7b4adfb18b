/*
 * Plays the page of draws, the production and the results in a running game. The constructor
 * starts servers in a temporary folder, opens a player at GachaTop and waits for that page. Tests
 * that draw through the page choose a series with SetSeriesId, show it with GashaSetting, press a
 * button and confirm with Agree. Others send a request directly, build a DrawResult by hand, or
 * change the player's data and ask NewDraws. Top and Prisms read the present state at each use, so
 * a value that is needed later has to be kept before the next step.
 */
using Vortan.Api;
using Vortan.Backend;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Draws;
using Vortan.Game.Draws.Production;
using Vortan.Game.Items;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Net;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>Draws as a player makes them, against real servers. Nothing is drawn, and every production still has to end.</summary>
public sealed class DrawTests : IDisposable
{
    /// <summary>
    /// A series number. The number of a pack is made from it: the first step is 9 * 100 + 1 = 901.
    /// </summary>
    private const int CourierDraw = 9;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("draws");
    private readonly Servers servers;
    private readonly RunningGame game;

    public DrawTests()
    {
        servers = RunningGame.Open(folder.FullName);
        game = new RunningGame(servers, Path.Combine(folder.FullName, "player"), open: "GachaTop");
        game.Reach("GachaTop");
    }

    /// <summary>
    /// Goes backwards through the constructor: the game ends while its servers still run, and the
    /// folder is deleted when neither uses it. Dispose can't await, so it blocks until the servers
    /// have stopped.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        servers.DisposeAsync().AsTask().GetAwaiter().GetResult();
        folder.Delete(recursive: true);
    }

    private static long Prisms => UserDataRoot.Instance.UserData.Item.Stones;
    /// <summary>
    /// The cast fails while another page is active, so Top may be used only once GachaTop has been
    /// reached.
    /// </summary>
    private static GachaTop Top => (GachaTop)SceneRoot.Instance.activeScene!;

    /// <summary>A seventh of the picture's height is a full pull; letting go before that resets it.</summary>
    [Theory]
    [InlineData(.1f, 1, false)]
    [InlineData(.1f, 3, false)]
    [InlineData(.21f, 1, true)]
    public void TheLineTakesAFullPull(float way, int times, bool isPulled)
    {
        var (hand, input) = (new ProductionHand(game.World), InputQueue.Of(game.World));
        var middle = input.ScreenSize / 2;
        hand.Begin();
        (TouchPhase, float)[] touch = [(TouchPhase.Began, 0), (TouchPhase.Moved, way), (TouchPhase.Ended, way)];
        // Repeats the whole touch, not just the move. Three pulls of .1 make .3 of the height,
        // more than a seventh (about .143), and still must not count, because each release starts
        // again from zero. A single pull of .21 is enough.
        foreach (var (phase, place) in Enumerable.Repeat(touch, times).SelectMany(static one => one))
        {
            input.Touch(0, phase, middle - new Vector2(0, place * input.ScreenSize.Y));
            // Every phase gets a frame of its own, so that the hand sees began, moved and ended
            // one after the other.
            input.NextFrame();
            hand.Update();
        }
        // The rate is back at 0 after the release in each case, also after a full pull.
        Assert.Equal((isPulled, 0), (hand.isPulled, hand.pullRate));
    }

    [Fact]
    public void TheBackKeyLeadsHome()
    {
        Top.SceneCloseAction();
        game.Reach("Home");
    }

    /// <summary>Five steps with a free one in their middle, each from the result of the one before, and then the first again.</summary>
    [Fact]
    public void StepsLeadFromResultToResult()
    {
        Top.SetSeriesId(CourierDraw);
        Top.GashaSetting(GachaTop.GashaCategory.All);
        game.Press<GachaTop>(static top => top.page.context.gachaButtonList[0].button);
        // These are the prices of the five steps. The press before the loop opens the first
        // confirmation, and the press at the end of each round opens the next one from the result.
        // That is why Agree comes first in a round.
        foreach (var price in new[] { 300, 400, 0, 500, 500 })
        {
            var before = Prisms;
            Agree(price);
            game.Reach("GachaProduction");
            // One press may not end the production, so Skip is pressed until the page has changed
            // or is changing. During the change the button must be left alone.
            while (SceneRoot.Instance is { activeScene: GachaProduction, isChange: false })
                game.Press<GachaProduction>(static production => production.skipButton);
            game.Wait(static () => SceneRoot.Instance.activeScene is GachaResult { isSceneEnable: true }, "the result");
            // Gifts and news lie over the result and have to be gone before its button can be
            // pressed.
            ReadAll();
            Assert.True(GeneralRoot.Instance.UIFooter.IsShown);
            // The prisms were counted before agreeing, so the difference is this step's price
            // alone. The free step must leave them as they were.
            Assert.Equal(before - price, Prisms);
            Assert.Equal(10, ((GachaResult)SceneRoot.Instance.activeScene!).icons.Count(static card => card.Owner.Active));
            CountRibbons();
            game.Press<GachaResult>(static result => result.context.gachaButtonList[0].button);
        }
        // The fifth result has already opened a sixth confirmation. It is not agreed to, and only
        // shows that the steps begin again at 300.
        game.Reach("ItemConfirmationDialog");
        Assert.Equal("300", ((GachaResult)SceneRoot.Instance.activeScene!).context.gachaButtonList[0].priceText.Content);
    }

    /// <summary>A button's special reward comes from that button only.</summary>
    [Fact]
    public void AButtonPromisesWhatItsOwnDrawBrings()
    {
        const int Festival = 2;
        string[] pictured = ["Maro", "Kesh"];
        // Goes through the three steps and back to the first. Only the third promises somebody, so
        // the text has to appear there and be gone again afterwards.
        foreach (var ten in new[] { 1, 2, 3, 1 })
        {
            // The page is opened anew in each round, because the draw below goes past it and its
            // button would still show the step before.
            SceneRoot.Instance.ChangeScene("GachaTop", static () => Top.SetSeriesId(Festival));
            game.Wait(static () => SceneRoot.Instance.activeScene is GachaTop { isSceneEnable: true, page.Shown.Id: Festival }, "the draw");
            var button = Top.page.context.gachaButtonList[^1];
            var isPromised = button.attentionText.Content != "";
            Assert.Equal(ten == 3, isPromised);
            Assert.Equal(isPromised, pictured.All(button.attentionText.Content.Contains));
            List<string> came = [];
            // Asks the server without the page and its production. The third step, for example, is
            // pack 2 * 100 + 10 + 3 = 213. The names are gathered in the callback and may be read
            // only when the request is done.
            var draw = ClientRequest.Instance.ExecuteGasha(
                new ExecuteGashaRequest(0, Festival * 100 + 10 + ten, 0, ten),
                answer => came.AddRange(answer.GashaRewardList.Select(thing => Words.OfFighter(game.World, thing.Item.ItemId)))
            );
            game.Wait(() => draw.isDone, "ten fighters");
            Assert.Equal(10, came.Count);
            // Without a promise any ten fighters will do. With one, at least one of the two
            // pictured must be among them.
            Assert.True(!isPromised || came.Intersect(pictured).Any(), $"Nobody of those who were promised: {string.Join(", ", came)}");
        }
    }

    /// <summary>Another device was faster. The player is told, pays nothing, and sees the draw as it is now instead of an old result.</summary>
    [Fact]
    public void ARefusedDrawLeadsBackAndCostsNothing()
    {
        Top.SetSeriesId(CourierDraw);
        Top.GashaSetting(GachaTop.GashaCategory.All);
        // This draw goes past the page, which therefore still offers step 1 while the server has
        // moved on to step 2.
        var elsewhere = ClientRequest.Instance.ExecuteGasha(new ExecuteGashaRequest(0, CourierDraw * 100 + 1, 0, 1), static _ => { });
        game.Wait(() => elsewhere.isDone, "the other device");
        // Counted after the other draw is done, so that only the refused one is measured.
        var before = Prisms;
        game.Press<GachaTop>(static top => top.page.context.gachaButtonList[0].button);
        Agree(300);
        game.Reach("CommonErrorDialog");
        Assert.Equal(before, Prisms);
        game.Press<CommonErrorDialog>(static dialog => dialog.Center.Button);
        // Step 1 was taken by the other draw, so the page has to come back with step 2.
        game.Wait(
            static () => SceneRoot.Instance.activeScene is GachaTop { isSceneEnable: true } top && top.page.Shown?.Main.StepNumber == 2,
            "the draw's present step"
        );
    }

    /// <summary>The way back from the featured fighters leads to their draw, not to the first one.</summary>
    [Fact]
    public void TheWayBackLeadsToTheSameDraw()
    {
        const int HestersDraw = 3;
        Top.SetSeriesId(HestersDraw);
        Top.GashaSetting(GachaTop.GashaCategory.All);
        // Kept here because the page that holds the list is left below, and GachaPickup needs it
        // again there.
        var featured = Top.page.Shown!.Featured;
        game.Press<GachaTop>(static top => top.page.pickupButton);
        Return();
        // A preview battle unloads the page of draws. So does any other place.
        SceneRoot.Instance.ChangeScene("PresentBoxScene");
        game.Reach("PresentBoxScene");
        SceneRoot.Instance.Open<GachaPickup>(page => page.Setting(HestersDraw, featured));
        Return();

        // Serves both ways into GachaPickup, from the draw's own page and from the present box. In
        // both cases Back has to find the draw by its number.
        void Return()
        {
            game.Reach("GachaPickup");
            SceneRoot.Instance.Back();
            game.Reach("GachaTop");
            Assert.Equal(HestersDraw, Top.page.Shown!.Id);
        }
    }

    /// <summary>The page opens on the first of all draws, and then nothing is new any more.</summary>
    [Fact]
    public void TheFirstPageIsTheCheapestDraw()
    {
        // Without the saved marks every draw counts as unseen, so there is something new for the
        // page to clear.
        UserDataRoot.Instance.localSaveData.gasha.Delete();
        Assert.True(NewDraws.Exist);
        // Another tab is chosen first. Otherwise the check for the tab All would also pass if
        // opening the page didn't reset it.
        Top.GashaSetting(GachaTop.GashaCategory.Event);
        SceneRoot.Instance.ChangeScene("GachaTop");
        // The order of the two conditions matters: Top is not read until the draws have been
        // marked as seen, and by then the page is there.
        game.Wait(static () => !NewDraws.Exist && Top.isSceneEnable, "the page of draws");
        Assert.Equal((CourierDraw, (int)GachaTop.GashaCategory.All), (Top.page.Shown!.Id, Top.tabGroup.currentIndex));
    }

    /// <summary>A draw that comes with a victory is new after it, also to a player who has seen the page before.</summary>
    [Fact]
    public void AVictoryBringsANewDraw()
    {
        const int Cleared = 2;
        // The stage is taken from the draw's first opening condition, so the test follows the
        // master data.
        var stage = DataBaseRoot.Original.gasha_open_trigger.Rows(CourierDraw)[0].condition_param1;
        Mark(0);
        // The old marks are dropped and made again while the stage is at status 0. The draw is
        // closed at that moment and can't be among those marked, so it is new as soon as the
        // status becomes 2.
        UserDataRoot.Instance.localSaveData.gasha.Delete();
        NewDraws.MarkSeen();
        Assert.False(NewDraws.Exist);
        Mark(Cleared);
        Assert.True(NewDraws.Exist);

        void Mark(int status) =>
            UserDataRoot.Instance.UserData.Story.UpdateStatus(
                new StoryModeStatus { StoryMasterId = stage, CurrentStoryProgressStatus = status }
            );
    }

    /// <summary>A draw that takes tickets is new with the first of them, and not before.</summary>
    [Fact]
    public void TheFirstTicketBringsANewDraw()
    {
        const int TicketDraw = 10;
        // The series names the ticket it takes in key_item_id, so the test changes just the item
        // that opens this draw.
        var (things, ticket) = (UserDataRoot.Instance.ItemParameter, DataBaseRoot.Original.gasha_series.GetData(TicketDraw)!.key_item_id);
        things.UpdateItem(ItemCategory.Type.GASHA_TICKET, ticket, 0);
        UserDataRoot.Instance.localSaveData.gasha.Delete();
        // Marked as seen with no ticket in hand. One ticket is then the only change, and it alone
        // must make something new.
        NewDraws.MarkSeen();
        Assert.False(NewDraws.Exist);
        things.UpdateItem(ItemCategory.Type.GASHA_TICKET, ticket, 1);
        Assert.True(NewDraws.Exist);
    }

    /// <summary>The page has neither a place for them nor a number that counts them.</summary>
    [Fact]
    public void HiddenDrawsAreLeftOut() =>
        Assert.Empty(
            GachaSeries.Of(
                [new GashaInfo { GashaSeriesId = CourierDraw, UnlockStatus = (byte)TypeInfoUnlockStatus.Hidden }],
                isTutorial: false
            )
        );

    [Fact]
    public void ButtonsShowWhatThePlayerCanPayAfterAVisitToTheShop()
    {
        Top.SetSeriesId(CourierDraw);
        Top.GashaSetting(GachaTop.GashaCategory.All);
        // The number of prisms is kept, because they are set to 0 next and given back later.
        var (button, prisms) = (Top.page.context.gachaButtonList[0], (int)Prisms);
        UserDataRoot.Instance.UserData.Item.UpdateStones(0);
        Top.GashaSetting(GachaTop.GashaCategory.All);
        // GashaSetting has just painted the button for a player with 0 prisms, so this is the
        // colour of a price he can't pay.
        var red = button.priceText.Color;
        game.Press<GachaTop>(_ => button.button);
        game.Reach("ItemConfirmationDialog");
        // The prisms come back while the dialog is open. The test doesn't call GashaSetting again,
        // so the page has to repaint its price by itself.
        UserDataRoot.Instance.UserData.Item.UpdateStones(prisms);
        game.Press<ItemConfirmationDialog>(static dialog => dialog.buttons[0]);
        game.Wait(() => button.priceText.Color != red, "the usual price");
    }

    /// <summary>The cards end with what the player holds, and count nothing twice.</summary>
    private static void CountRibbons() =>
        Assert.All(
            ((GachaResult)SceneRoot.Instance.activeScene!)
                .Things.Where(static thing => thing is { Fighter: > 0, IsGold: false })
                .GroupBy(static thing => thing.Fighter),
            static ribbons =>
                Assert.Equal(UserDataRoot.Instance.UserData.Item.GetShard(ribbons.Key)!.count, ribbons.Max(static thing => thing.After))
        );

    [Fact]
    public void AFingerTurnsThePages()
    {
        Top.GashaSetting(GachaTop.GashaCategory.All);
        var (name, input) = (Top.page.nameText.Content, InputQueue.Of(game.World));
        var middle = input.ScreenSize * .4f;
        // The finger starts at .4 of the screen's width, moves to .2 and lets go at .1. Each phase
        // lasts four frames, so the page sees a movement and not a jump.
        foreach (var (phase, x) in new[] { (TouchPhase.Began, 0f), (TouchPhase.Moved, -.2f), (TouchPhase.Ended, -.3f) })
        {
            input.Touch(0, phase, middle + new Vector2(x * input.ScreenSize.X, 0));
            for (var frame = 0; frame < 4; frame++)
                game.Step();
        }
        game.Wait(() => name != Top.page.nameText.Content, "another draw");
    }

    /// <summary>The back key hurries the letter and the cards, but never past what they brought.</summary>
    [Fact]
    public void TheBackKeyLeadsToTheResult()
    {
        Top.SetSeriesId(CourierDraw);
        Top.GashaSetting(GachaTop.GashaCategory.All);
        game.Press<GachaTop>(static top => top.page.context.gachaButtonList[0].button);
        Agree(300);
        game.Reach("GachaProduction");
        Hurry(game);
    }

    /// <summary>
    /// Presses the back key again and again until another page is active, and that page must be the
    /// result. A missing page only means that the change is still going on.
    /// </summary>
    private static void Hurry(RunningGame game)
    {
        // The frames count only while the production is active, so the key comes at frames 0, 30,
        // 60 and so on.
        var (key, frames) = (GeneralRoot.Instance.Get<AndroidBackButton>()!, 0);
        game.Wait(
            () =>
            {
                // The key waits for a pause between presses.
                if (SceneRoot.Instance.activeScene is GachaProduction && frames++ % 30 == 0)
                    key.OnKeyBack();
                return SceneRoot.Instance.activeScene is not (null or GachaProduction);
            },
            "the result"
        );
        Assert.IsType<GachaResult>(SceneRoot.Instance.activeScene);
    }

    /// <summary>Fighters come in the order of the draw. Each waits for Enter, which skips the others only where arrows have chosen that.</summary>
    [Theory]
    [InlineData(new Key[0], "Neri", "Kesh", "Bram")]
    [InlineData(new[] { Key.Up }, "Neri")]
    [InlineData(new[] { Key.Up, Key.Up }, "Neri")]
    [InlineData(new[] { Key.Up, Key.Down }, "Neri", "Kesh", "Bram")]
    public void EachFighterWaitsForEnter(Key[] arrows, params string[] expected)
    {
        const int Neri = 10,
            Kesh = 5;
        // Three fighters made by hand, so no server decides who comes. Kesh is not new, and must
        // be greeted all the same.
        var things = new[] { Neri, Kesh, RunningGame.Bram }.Select(static id => new Drawn(
            new Item(3, id, 100),
            id,
            IsGold: false,
            IsNew: id != Kesh,
            0,
            100,
            0
        ));
        GachaFunction.Present(SceneRoot.Instance, new DrawResult(new GashaInfo { GashaPackId = 101, GashaSeriesId = 1 }, [.. things]));
        game.Reach("GachaProduction");
        var page = (GachaProduction)SceneRoot.Instance.activeScene!;
        var entrance = page.entrance;
        List<string> greeted = [];
        // The test presses one key at a time and remembers between checks whether it is down and
        // how many have been pressed.
        var (input, isDown, pressed) = (InputQueue.Of(game.World), false, 0);
        // The keys are repeated in turn. With Up and Down they are Up, Down, Enter, Up and so on,
        // so each Enter follows the same arrows.
        Key[] keys = [.. arrows, Key.Enter];
        // A short arrow pulls the kite's line, and doesn't choose Skip for the next Enter.
        game.Wait(() => page.manager.hud.group.Alpha > 0, "the line");
        game.Press(Key.Down);
        game.Press(Key.Enter);
        // If Down had chosen Skip, this Enter would have ended the kite's part already.
        Assert.True(page.manager.isPlaying);
        game.Wait(
            () =>
            {
                // The line is pulled only while it can be seen. Later keys belong to the fighters
                // and would spoil their order.
                if (page.manager.hud.group.Alpha > 0)
                    game.Press(Key.Down);
                return !page.manager.isPlaying;
            },
            "the fighters"
        );
        game.Wait(
            () =>
            {
                // The end of the production ends the wait, whether all fighters have come or the
                // rest were skipped.
                if (SceneRoot.Instance.activeScene is not GachaProduction production)
                    return true;
                // A name may stand in either of two places and stays there for many frames. It is
                // noted once, when it is first seen, which keeps the order of the fighters.
                foreach (var words in new[] { entrance.plain, entrance.grand })
                    if (words.nameText.Content is not "" and var name && !greeted.Contains(name))
                        greeted.Add(name);
                foreach (var key in keys.Where(input.IsHeld))
                    input.ReleaseKey(key);
                // Down and up take turns, so a key is released for at least one check before the
                // next press. Nothing is pressed until the text that asks for a tap is shown.
                isDown = !isDown && production.tapText.Enabled;
                if (isDown)
                    input.PressKey(keys[pressed++ % keys.Length]);
                return false;
            },
            "the result"
        );
        // After Up, Enter skips the others and only Neri is greeted. Down takes that choice back,
        // and all three come.
        Assert.Equal(expected, greeted);
    }

    /// <summary>The same fighter's second kite only brings ribbons, which go on where the first ended.</summary>
    [Fact]
    public void AFriendIsNewOnce()
    {
        var ribbons = new RewardResult(0, new Item(3, 3, 100), []);
        // The fighter is listed with 0 ribbons before the draw. The first kite takes him from 0 to
        // 100, and the second from there to 200.
        var before = new ItemInsResult("") { resultCharacterList = { new(3, 0, 0) } };
        var things = DrawResult.Of(new GashaInfo(), [ribbons, ribbons], before).Things;
        Assert.Equal([(true, 0, 100), (false, 100, 200)], things.Select(static thing => (thing.IsNew, thing.Before, thing.After)));
    }

    /// <summary>A fighter whose ribbons all became pins hasn't changed, and isn't new.</summary>
    [Fact]
    public void AFriendWithAllStarsIsNotNew() =>
        Assert.False(
            DrawResult.Of(new GashaInfo(), [new RewardResult(11008, new Item(3, 3, 100), [])], new ItemInsResult("")).Things[0].IsNew
        );

    /// <summary>The sky promises by the number of gold ribbons, not by whose they are.</summary>
    [Theory]
    [InlineData(10, 0)]
    [InlineData(20, 1)]
    [InlineData(50, 2)]
    public void FewGoldRibbonsPromiseLittle(int ribbons, int rarity)
    {
        var master = DataBaseRoot.Original;
        // Looks for any row that gives this number of ribbons, whoever they are for, because only
        // the number may decide.
        var row = master.gasha_table_item.data.First(row =>
            (row.item_type, row.item_num) == ((short)ItemCategory.Type.PLENTY_SHARD, ribbons)
        );
        // The row leads to its table and the table to its pack, so the reward is judged within a
        // pack that can really bring it.
        var pack = new GashaInfo { GashaPackId = master.gasha_table.GetData(row.gasha_table_id)!.gasha_pack_id };
        var reward = new RewardResult(0, new Item(row.item_type, row.item_id, ribbons), []);
        Assert.Equal(rarity, DrawResult.Of(pack, [reward], null).BestRarity);
    }

    /// <summary>
    /// The price only tells which dialog will come: a free step asks with a CommonDialog, any other
    /// with an ItemConfirmationDialog. Whether the right amount is paid is for the caller to check.
    /// </summary>
    private void Agree(int price)
    {
        if (price == 0)
        {
            game.Reach("CommonDialog");
            game.Press<CommonDialog>(static dialog => dialog.Right.Button);
            return;
        }
        game.Reach("ItemConfirmationDialog");
        game.Press<ItemConfirmationDialog>(static dialog => dialog.buttons[1]);
    }

    /// <summary>Gifts and news are read until nothing more comes.</summary>
    private void ReadAll()
    {
        // A limit, so that an endless row of dialogs fails with the name of the screen instead of
        // running on.
        const int Most = 40;
        // The loop ends after about 120 quiet frames in a row, since the next gift may come some
        // time after the last one has closed.
        for (var (quiet, read) = (0, 0); quiet < 120; quiet++)
        {
            Assert.True(read < Most, $"There is always more to read: {SceneRoot.Instance.CurrentSceneTag}");
            game.Wait(Once(), "a frame");
            var root = SceneRoot.Instance;
            // A piled scene, a shown SubCast or an open request may each lead to more, so the
            // count of quiet frames starts again.
            if (root.piledScene != null || GeneralRoot.Instance.SubCast.display || ClientRequest.Instance.IsAsking)
                quiet = 0;
            // Acts only on a scene that is fully open and enabled. A FlowScene is waited for and
            // not closed.
            if (root is not { isCloseSceneNow: false, isOpenSceneNow: false, piledScene: { isSceneEnable: true } and not FlowScene })
                continue;
            read++;
            // A dialog is left by its last visible button, as a player would do it. Other scenes
            // are simply closed.
            if (root.piledScene is not DialogBase dialog)
                root.CloseScene();
            else
                game.Press<DialogBase>(_ => dialog.buttons.Last(static button => button.Owner.ActiveInHierarchy));
        }
    }

    /// <summary>
    /// The condition is false at the first check and true at the second, so a wait for it lets one
    /// frame pass. It is used up then, and each wait needs a new one.
    /// </summary>
    private static Func<bool> Once()
    {
        var calls = 0;
        return () => calls++ > 0;
    }
}
