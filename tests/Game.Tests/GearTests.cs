/*
 * Plays through making, trading, powering up and stripping equipment in the whole game with
 * servers. The constructor opens servers on a temporary folder and enters the game, and xUnit does
 * so anew for each test case, so what a test does to the player's data stays with it. Tests
 * prepare data or open a screen through the shared roots, let frames pass with Reach and Wait, and
 * then look at models and widgets. The roots are of use only once the game has been entered.
 */
using Vortan.Api;
using Vortan.Backend;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine.Input;
using Vortan.Game.Equipment;
using Vortan.Game.Items;
using Vortan.Game.Shell;
using Vortan.Game.Shop;
using Vortan.Game.Widgets;
using Vortan.Net;
using Vortan.Rules.Master;

namespace Vortan.Tests;

public sealed class GearTests : IDisposable
{
    /// <summary>
    /// Servers and game both work with this folder, so it has to outlive them.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("gear");
    private readonly Servers servers;
    private readonly RunningGame game;

    public GearTests()
    {
        // The servers come first, because the game is given them.
        servers = RunningGame.Open(folder.FullName);
        game = new RunningGame(servers, folder.FullName);
        game.Enter();
    }

    /// <summary>Also in a player's first session, whatever brings it.</summary>
    [Fact]
    public void ANewPieceLiesInTheChestAtOnceAndIsMarked()
    {
        var held = UserDataRoot.Instance.UserData.Item;
        // The array fixes the ids as they are now. A query left open would be read after the
        // making and find the new piece among the old ones.
        var before = held.equipItems.Select(static piece => piece.id).ToArray();
        var plan = DataBaseRoot.Original.super_equipment_blueprint.GetData(2)!;
        // Worn pieces are kept out, so the selector can only use up what nobody wears.
        var free = held.equipItems.Where(piece => !EquipListWindow.WornPieces().Contains(piece.id)).ToArray();
        var selector = new SyntheticEquipmentElementSelector(Blueprints.PlacesOf(plan));
        selector.Pick(free.Select(static piece => (piece.id, DataBaseRoot.Original.item_equipment.GetData(piece.equipId)!, piece.rank)));
        // The ids that the selector has put into one place of the plan. The request below sends
        // the first two places and leaves its other lists empty.
        List<long> At(int slot) => selector.OfSlot(slot);
        var making = ClientRequest.Instance.ComposeEquipment(
            new ComposeEquipmentRequest(0, plan.item_id, At(0), At(1), [], [], [], [], [], [], [], [])
        );
        game.Wait(() => making.IsDone, "the masterwork");
        // Compares ids and not numbers of pieces, since the making also uses pieces up.
        var made = Assert.Single(held.equipItems, piece => !before.Contains(piece.id));
        Assert.Equal((plan.super_equipment_item_id, true), (made.equipId, held.newEquipoItemIds.Contains(made.id)));

        // A list that was kept before names pieces that are used up, and perhaps strangers.
        var kept = new UserData.Party.PartyInfo(
            new PartyInfo(0, new("Old"), [new(9000, 1, [selector.All.First(), -1, -1]), new(short.MaxValue, 2, [-1, -1, -1])])
        ).ToDraft();
        // Two members went in and one is left. Its first place is empty, although the list named a
        // piece there, because the making has used that piece up.
        Assert.Equal((1, PartyMember.Nothing), (kept.Count, kept.Members[0].Pieces[0]));

        // Fetching everything again gives the same pieces.
        var all = held.equipItems.Select(static piece => piece.id).Order().ToArray();
        // Whatever its name says, this call is used here to fetch the player's data again. It runs
        // over several frames, so the test has to wait for it.
        var fetching = SceneRoot.Instance.Run(UserDataRoot.Instance.UserData.RestoreGamemodeFlags(null));
        game.Wait(() => fetching.IsDone, "everything anew");
        // Both sides are sorted, so only the set of ids counts, not the order in which they
        // arrive.
        Assert.Equal(all, held.equipItems.Select(static piece => piece.id).Order());
    }

    /// <summary>A piece that has come shows its quality. Several of a kind may differ, and show how many they are.</summary>
    [Fact]
    public void SeveralPiecesOfAKindShowTheirNumber()
    {
        var piece = UserDataRoot.Instance.UserData.Item.equipItems[0];
        // Both entries share kind and id and differ only in their count, so the count alone
        // decides what the icon shows.
        ItemParamData Come(int count) => new(ItemCategory.Type.EQUIPMENT, piece.equipId, count, piece.id);
        SceneRoot.Instance.Open<DialogItemAcquisitionDialog>(dialog => dialog.SetUniquItem([Come(1), Come(2)], ""));
        game.Reach("DialogItemAcquisitionDialog");
        var icons = SceneRoot.Instance.currentScene!.Owner.AllInChildren<FrameIcon>().Take(2);
        // The same label serves both: a count of 1 gives the badge of the rank, a count of 2 gives
        // "×2".
        Assert.Equal([EquipWords.RankBadge(game.World, piece.rank), "×2"], icons.Select(static icon => icon.right.Content));
    }

    /// <summary>The stall trades no equipment that the player has no room for.</summary>
    [Fact]
    public void AFullChestClosesTrades()
    {
        var (held, items) = (UserDataRoot.Instance.UserData.Item.equipItems, UserDataRoot.Instance.ItemParameter);
        SceneRoot.Instance.ChangeScene("ExchangeShop");
        game.Reach("ExchangeShop");
        var stall = (ExchangeShop)SceneRoot.Instance.activeScene!;
        // Asks after each added piece whether the chest is full, so the test need not know its
        // size. The kind is copied from a piece the player has, which needs at least one in the
        // list.
        for (long id = 1_000_000; !items.IsChestFull; id++)
            held.Add(new() { id = id, equipId = held[0].equipId });
        stall.tabGroup.Choose(2);
        game.Wait(
            () => stall.list.Model.Shown.Any(static offer => offer is { IsOverLimit: true, Goods.ItemType: ItemCategory.Type.EQUIPMENT }),
            "pieces that find no room"
        );
        var offer = stall.list.Model.Shown.First(static offer => offer.IsOverLimit);
        // The list is scrolled to the offer before its card is asked for.
        stall.list.ScrollTo(offer);
        var card = (GoodsCard)stall.list.CellOf(offer);
        // The words alone would not do: the button must refuse touches as well.
        Assert.Equal(("You can't hold any more.", false), (card.detail.Content, card.buy.raycastField!.IsTouchTarget));
    }

    /// <summary>Coins for two slots are not coins for three, whatever else the player has.</summary>
    [Fact]
    public void WhatIsChosenIsPaidBeforeTheNextPiece()
    {
        // Only pieces that still have a slot to open have a price.
        EquipPiece[] pieces = [.. EquipPiece.All.Where(static piece => piece.NextSlot != EquipmentCosts.NoSlot).Take(3)];
        // Adds up the price for the first pieces and keeps only its coins, as a price can name
        // other goods too.
        long Coins(int count) => SlotFunds.CostsOf(pieces.Take(count)).First(static cost => cost.ItemType == ItemCategory.Type.QUIB).Count;
        // One coin short of all three. If a slot cost 100, the player would have 299: enough for
        // any one, enough for two, but with two chosen only 99 are left for the third.
        UserDataRoot.Instance.UserData.Item.UpdateQuib(Coins(3) - 1);
        // Null means that nothing is missing. The same third piece is affordable here and not two
        // lines on, so only the earlier choices make the difference.
        Assert.Null(new SlotFunds([]).MissingFor(pieces[2]));
        Assert.Null(new SlotFunds(pieces[..1]).MissingFor(pieces[1]));
        Assert.Equal(ItemCategory.Type.QUIB, new SlotFunds(pieces[..2]).MissingFor(pieces[2])?.ItemType);
    }

    /// <summary>
    /// A piece's page names the ability to take out, so the workbench asks for the price at once. With that ability gone nothing is left to
    /// take out, but the piece stays, and waits for its power-up.
    /// </summary>
    [Fact]
    public void TheWorkbenchTakesOutANamedAbilityAndKeepsThePiece()
    {
        // Exactly one removable ability, so that taking it out leaves the piece with none.
        var piece = EquipPiece.All.First(static piece => RemovableSlots(piece).Length == 1);
        var root = SceneRoot.Instance;
        // Leads to the EquipPowerup screen, which the next line waits for.
        root.OpenSale();
        game.Reach("EquipPowerup");
        // Hands over the piece, the work and the slot, so nothing has to be picked on the screen
        // before the dialog comes.
        root.Run(root.VisitEquipment(piece.Id, EquipWork.Remove, RemovableSlots(piece)[0]));
        game.Reach("SlotRemoveConfirmDialog");
        Finger.Press(Finger.Find("Use prisms"), game.Step);
        game.Press<SlotRemoveConfirmDialog>(static dialog => dialog.DecideButton);
        // The active scene is the screen itself, while a dialog on top of it would be the current
        // scene.
        var bench = (EquipPowerup)root.activeScene!;
        // The button goes dead once there is nothing left to take out, which tells that the
        // removal has come through.
        game.Wait(() => !bench.decideButton.raycastField!.IsTouchTarget, "a piece without abilities to take out");
        Assert.Equal(piece.Id, Assert.Single(bench.equipment.Model.Chosen).Id);
        bench.tabs.Choose((int)EquipWork.PowerUp);
        // The other tab needs frames to take the piece over, and Single would fail on a list that
        // is still empty.
        game.Wait(() => bench.equipment.Model.Chosen.Any(), "the piece behind the other tab");
        Assert.Equal(piece.Id, Assert.Single(bench.equipment.Model.Chosen).Id);
    }

    /// <summary>Turning through the workbench loses neither the piece nor the order, which all lists of equipment share.</summary>
    [Fact]
    public void TheWorkbenchKeepsThePieceAndTheOrder()
    {
        var root = SceneRoot.Instance;
        root.ChangeScene("EquipPowerup");
        game.Reach("EquipPowerup");
        var bench = (EquipPowerup)root.activeScene!;
        var list = bench.equipment.Model;
        // Has an ability to take out but no slot left to open. So it can be chosen for one work,
        // and turning to the other leaves nothing chosen.
        var piece = list.All.First(static piece => piece.NextSlot == EquipmentCosts.NoSlot && RemovableSlots(piece).Length > 0);
        Turn(EquipWork.Remove);
        list.Choose(piece);
        Turn(EquipWork.PowerUp);
        Assert.Empty(list.Chosen);

        // Another list turns the order round meanwhile.
        var (order, isTurned) = (list.Order, list.IsTurnedRound);
        // Saves the opposite direction: a list that is turned round is ascending and becomes
        // descending, and the other way about.
        UserDataRoot.Instance.localSaveData.equip.UpdateOrderType(isTurned ? SortingType.Descending : SortingType.Ascending);
        Turn(EquipWork.Remove);
        Assert.Equal([piece], list.Chosen);
        // The kind of order stays, while the direction follows the shared setting once the tab is
        // turned.
        Assert.Equal((order, !isTurned), (list.Order, list.IsTurnedRound));

        void Turn(EquipWork work)
        {
            bench.tabs.Choose((int)work);
            // The panel is hidden only for Remove, so its state tells which work is on show.
            // Checks made before the screen is enabled again could still meet the old tab.
            game.Wait(() => bench.chosen.Owner.Active == (work != EquipWork.Remove) && bench.isSceneEnable, "the next work");
        }
    }

    /// <summary>A touch on the button that takes the ability out again must not count as one that goes on.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ATouchLeavesTheNewAbilityOrUnpicksIt(bool isUnpicked)
    {
        var piece = EquipPiece.All.First(static piece => RemovableSlots(piece).Length > 0);
        // Starts as the opposite of what is expected, so the test also fails if the dialog ends
        // without giving its answer.
        var isWanted = !isUnpicked;
        SceneRoot.Instance.Run(
            SceneRoot.Instance.Ask<EquipPowerupDoneDialog>(
                dialog => dialog.Setting(new(piece.Item, RemovableSlots(piece)[0], piece.Item.rank)),
                dialog => isWanted = dialog.IsRemoveWanted
            )
        );
        game.Reach("EquipPowerupDoneDialog");
        var dialog = (EquipPowerupDoneDialog)SceneRoot.Instance.currentScene!;
        // The button appears only after a while, and a touch before that would not test the choice
        // between the two.
        game.Wait(() => dialog.removeBtn.Owner.ActiveInHierarchy, "the button");
        if (isUnpicked)
            Finger.Press(dialog.removeBtn, game.Step);
        else
            foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
            {
                // A place near the corner of the window, away from the button. The finger comes
                // and goes in separate frames.
                InputQueue.Of(game.World).Touch(0, phase, new(5, 5));
                game.Step();
            }
        game.Wait(() => SceneRoot.Instance.currentScene != dialog, "the end of the dialog");
        Assert.Equal(isUnpicked, isWanted);
    }

    /// <summary>Close is there before all grades have risen.</summary>
    [Fact]
    public void TheFirstEnterClosesSeveralUpgrades()
    {
        // The rank must be above 1, because the entries below start one grade lower.
        var piece = EquipPiece.All.First(static piece => piece.Item.rank > 1).Item;
        game.Press(Key.Down);
        // Ten entries: the first starts at the rank it already has, the other nine rise by one
        // grade.
        SceneRoot.Instance.Open<EquipMultiplePowerupDoneDialog>(dialog =>
            dialog.Setting([new(piece, 0, piece.rank), .. Enumerable.Repeat(new PowerupDoneEquipData(piece, 0, piece.rank - 1), 9)])
        );
        game.Reach("EquipMultiplePowerupDoneDialog");
        var dialog = (EquipMultiplePowerupDoneDialog)SceneRoot.Instance.currentScene!;
        game.Wait(() => dialog.closeButton.Owner.ActiveInHierarchy, "Close");
        // Looked at as soon as Close shows, before Enter is pressed.
        Assert.Contains(dialog.rankChanges, static change => !change.IsPlaying);
        game.Press(Key.Enter);
        game.Wait(() => SceneRoot.Instance.currentScene != dialog, "the end of the dialog");
    }

    /// <summary>Where the first plan names no piece, the guide brings one that is good enough.</summary>
    [Fact]
    public void TheGuideFillsAnOpenPlace()
    {
        // A plan made by hand: -1 names no piece, so only the rarity of 2 and the number of 1 say
        // what is wanted. The product comes from a real plan.
        var plan = new super_equipment_blueprint.Data
        {
            item_id = Blueprints.FirstPlan,
            super_equipment_item_id = DataBaseRoot.Original.super_equipment_blueprint.data[0].super_equipment_item_id,
            blueprint_item_id_1 = -1,
            blueprint_rarity_id_1 = 2,
            blueprint_num_1 = 1,
        };
        SceneRoot.Instance.Open<SyntheticEquipmentEdit>(page => page.Setting(plan));
        game.Reach("SyntheticEquipmentEdit");
        game.Press<SyntheticEquipmentEdit>(static page => page.AutoButton);
        game.Press<SyntheticEquipmentEdit>(static page => page.DecideButton);
        game.Reach("SyntheticEquipmentConfirm");
        var lent = Assert.Single(((SyntheticEquipmentConfirm)SceneRoot.Instance.currentScene!).pieces.Model.Shown);
        // Exactly the rarity that the plan asks for, in the one place that the guide has filled.
        Assert.Equal(2, lent.Rarity);
    }

    /// <summary>
    /// Gives the indexes of slots, not the ids of abilities, as the screens are told a slot. An id
    /// of -1 marks an empty slot. Abilities 12, -1 and 30 give 0 and 2, if the kind of piece lets
    /// both be taken out.
    /// </summary>
    private static int[] RemovableSlots(EquipPiece piece) =>
        [
            .. Enumerable
                .Range(0, piece.Item.ability.Count)
                .Where(slot => piece.Item.ability[slot].ability_id != -1 && EquipmentCosts.CheckSlotRemove(piece.Kind!, slot)),
        ];

    public void Dispose()
    {
        // The game goes before the servers it talks to, and the folder goes last, when neither
        // uses it any more. Dispose cannot await, so it blocks until the servers have ended.
        game.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }
}
