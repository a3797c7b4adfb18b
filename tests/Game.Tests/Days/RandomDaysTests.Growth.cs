/*
 * Plays single random actions on fighters and equipment: training, deliveries, boards, slots,
 * sales and the hero's look. The methods without parameters are steps that the main loop draws
 * from its wheel. A step picks by chance from what the client's data allow, then sends a command
 * through player.Ask, or through player.Buy where a price is known, which also compares the purse
 * before and after. A step that finds nothing to do returns early and isn't counted, except
 * OpenPanels, which changes the purse on the servers first. The steps share random and player with
 * the rest of the class, so one more draw here alters the whole run after it.
 */
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Game.Couriers;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using static Vortan.Data.Here;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

// Fighters and equipment.
public sealed partial class RandomDaysTests
{
    /// <summary>
    /// Evaluated anew at each use, so a fighter who has just left for a training or a delivery is
    /// no longer offered.
    /// </summary>
    private static IEnumerable<UserData.UserUnit.UnitInfo> AtHome =>
        Player.unit.unitInfo.Where(static unit => unit is { isTraining: false, isDispatch: false });

    /// <summary>
    /// Half of the time a spot in use is ended, and the step is over. Otherwise, or when no spot is
    /// in use, it tries to start a new training. Status 1 marks a spot that can be started.
    /// </summary>
    private void Train()
    {
        var spots = Player.Training.GetSpotInfo();
        var busy = Some(spots.Where(static spot => spot.TrainingStatus != 1), 1);
        if (busy.Count > 0 && random.Next(2) == 0)
        {
            // The third argument of the result request is 0 for a training whose end has passed
            // and 1 for one that is cut short. It is decided before the requests, and Ask may move
            // the clock on for a command.
            var (id, isOver) = (busy[0].TrainingSpotId, busy[0].TrainingEndDate <= TimeFunction.NowUnixTime);
            player.Ask(new GetTrainingProgressInfoRequest(0, id));
            player.Ask(new GetResultTrainingRequest(0, id, (short)(isOver ? 0 : 1), 0));
            return;
        }
        // A spot counts only if plays are left both for the day and in total, and the purse holds
        // its cost, because Buy reports a refusal as a fault.
        var rows = spots
            .Where(static spot => spot is { TrainingStatus: 1, RemainingPlayCountDaily: > 0, RemainingPlayCountTotal: > 0 })
            .Select(static spot => Master.training_master.GetData(spot.TrainingSpotId)!)
            .Where(static row => Held(Category.TRAINING, row.training_cost_item_id) >= row.training_cost);
        if (Some(rows, 1) is not [var chosen])
            return;
        // Pupil and partners come from the same allowed group. The pupil must also be below the
        // highest level, while partners may have reached it.
        var able = AtHome.Where(unit => TrainingFunction.GetEnableTraining(Master, chosen, unit.id, unit.level)).ToArray();
        if (Array.Find(able, static unit => unit.level < Rise.Fighter(unit).level_max) is not { } pupil)
            return;
        var partners = Some(
            able.Where(unit => unit != pupil).Select(static unit => unit.id),
            Math.Min(5, (int)chosen.training_max_partner_num)
        );
        // Filled brings the partners to six places, with None in those left over.
        var request = new StartTrainingRequest(0, chosen.training_spot_id, pupil.id, 0, 0, 0, 0, 0, None, 0);
        request.TrainingPartnerCharactersId = Filled(partners);
        player.Buy(request, [new(Category.TRAINING, chosen.training_cost_item_id, chosen.training_cost)]);
    }

    /// <summary>Collects what has arrived. Otherwise calls a boat back, opens a route or sends fighters.</summary>
    private void Deliver()
    {
        // The lookup is built once, before any request, and gives an empty sequence for a state
        // that no line has, so the branches below need no check for missing keys.
        var lines = DispatchFunction.Lines.ToLookup(DispatchFunction.GetLineState);
        var arrived = lines[DispatchFunction.LineState.Done].ToArray();
        var locked = lines[DispatchFunction.LineState.Lock]
            .Where(static one => Held((Category)one.DlUnlockItemCategory, one.DlUnlockItemId) >= one.DlUnlockItemNum);
        // An end of 0 or less means that the slip doesn't expire. Otherwise the end must lie after
        // the present second: a slip that ends exactly now is left out.
        var slips = DispatchFunction.FreeSlips.Where(static one =>
            DispatchFunction.CanPay(one.DiId) && one.ExpirationTime is var end && (end <= 0 || end > TimeFunction.NowUnixTime)
        );
        if (arrived.Length > 0)
        {
            var listed = arrived
                .SelectMany(static line => DispatchFunction.GainsOf(line.DiId))
                .Select(static one => ((short)one.ItemType, one.ItemId));
            var back = player.Ask(new CompleteDispatchRequest(0, [.. arrived.Select(static line => line.DlId)], 0));
            var gains =
                back?.CompleteDispathInfoList.SelectMany(static info => info.AcquiredItemList).Select(static gain => gain.Item) ?? [];
            // Only category and id are compared, not amounts, so a listed thing may come in any
            // number. After a refusal the gains are empty and the check passes.
            var other = gains.Select(static item => (item.CategoryId, item.ItemId)).Except(listed);
            player.Expect(!other.Any(), "brings what isn't listed", string.Join(", ", other));
        }
        else if (random.Next(6) == 0 && lines[DispatchFunction.LineState.Doing].FirstOrDefault() is { } running)
            player.Ask(new AbortDispatchRequest(0, running.DlId, 0));
        else if (locked.FirstOrDefault() is { } closed)
            player.Ask(new UnlockDispatchLineRequest(0, closed.DlId));
        else if (lines[DispatchFunction.LineState.Empty].FirstOrDefault() is { } line && Some(slips, 1) is [var slip])
        {
            // When everybody is training or on the way the team is empty, and no command is sent
            // although line and slip are free.
            var team = Some(AtHome, DispatchFunction.MostFighters(slip.DiId));
            var price = DeliveryTerms.SizeOf(Master, slip.DiId)!.cost_quib;
            var start = new StartDispatchInfo(line.DlId, slip.DiInsId, [.. team.Select(static unit => (short)unit.id)], 0);
            if (team.Count > 0)
                player.Buy(new StartDispatchRequest(0, [start], 0), [new(Category.QUIB, 0, price)]);
        }
    }

    /// <summary>Gold ribbons are kept.</summary>
    private static ItemParamData[] CostsOf(BoardPrice price, int prisms = 0) =>
        [
            new(Category.QUIB, 0, (int)price.Coins),
            new(Category.STONE, 0, prisms),
            .. price.Jars.Select(static jar => new ItemParamData(Category.SOUL, jar.Key, jar.Value)),
        ];

    /// <summary>
    /// Judges by the client's own numbers. The jars are looked up by their key, the shards by the
    /// fighter's id. CostsOf leaves these shards out, so Buy doesn't check them.
    /// </summary>
    private static bool IsPayable(BoardPrice price, int fighter) =>
        price.IsPayable(Player.Item.quib, static jar => Held(Category.SOUL, jar), Held(Category.PLENTY_SHARD, fighter));

    /// <summary>Some panels of one board, and perhaps the next board. Prisms can pay for coins that are missing.</summary>
    private void OpenPanels()
    {
        var withPrisms = random.Next(3) == 0;
        // One time in three the coins are made scarce, 0 or below 100,000, so that prisms have
        // something to cover; otherwise they are plentiful. Change restarts the client, so unit
        // and purse must be read after it. It also raises Done, which makes this step count even
        // when it returns early.
        player.Change(turn => turn.Player.Holdings.Coins = withPrisms ? random.Next(2) * random.Next(100_000) : 50_000_000);
        var unit = Any(Player.unit.unitInfo);
        // Boards are numbered from 1, but stand in the list from 0.
        var number = random.Next(unit.boost.Count) + 1;
        var isAwakened = CharacterParameterGenerator.GetRank(unit) >= Awakening.NeededRank && Awakening.IsPossible(Master, unit.id);
        var board = BoardPlan.Of(Master, unit.id, number, unit.boost[number - 1].Released, isAwakened)!;
        // With prisms the missing coins are no obstacle to a panel, so they are taken as 0 here.
        // Whether the prisms suffice is checked once for the whole price further down.
        bool CanPay(BoardPrice price) => IsPayable(withPrisms ? price with { Coins = 0 } : price, unit.id);
        // Some shuffles the route and may leave panels out, so its result passes through Order
        // before it is priced and sent.
        var panels = board.Order(Some(board.Route(CanPay)));
        // Rising is tried only from the last board the fighter has. It is priced together with the
        // chosen panels, since both are paid from the same purse.
        if (number == unit.boost.Count && board.With(panels).CanRise(unit.level) && CanPay(board.PriceOf([.. panels, BoardPlan.ClassUp])))
            panels.Add(BoardPlan.ClassUp);
        var price = board.PriceOf(panels);
        // Splits the coin price into prisms and the coins still to be paid. Without prisms the
        // whole price stays in coins.
        var cover = withPrisms ? CoinCover.Of(Master, price.Coins, Player.Item.quib) : new(0, price.Coins);
        if (panels.Count == 0 || Player.Item.Stones < cover.Prisms)
            return;
        var request = new UnlockBoostPanelRequest(0, unit.id, number, panels, withPrisms ? 1 : 0, 0);
        // Buy must expect the covered coins, not the full price. Entries of 0, such as prisms when
        // none are used, are skipped there.
        player.Buy(request, CostsOf(price with { Coins = cover.Coins }, cover.Prisms));
    }

    /// <summary>Everything that the purse can open, over several boards.</summary>
    private void OpenBoards()
    {
        var unit = Any(Player.unit.unitInfo);
        var open = unit.boost.Select(static board => board.Released);
        // At least 1, because the stones are divided by it on the next statement. With 250 stones
        // and a cost of 3, prisms can pay for 83 panels.
        var cost = Math.Max(1, Master.common_setting.Number("crystal_cost", 1));
        // The page offers prisms only where they can be used.
        var (mode, mostForPrisms) = ((BoardTour.Mode)random.Next(3), unit.id >= Progress.Hero ? 0 : Player.Item.Stones / cost);
        // The upper bound is exclusive, so the tour goes to a board from 1 to 7.
        var last = random.Next(1, 8);
        var tour = BoardTour.Of(Master, unit.id, unit.level, [.. open], last, price => IsPayable(price, unit.id), mode, mostForPrisms);
        if (tour.Boards.Count == 0)
            return;
        // Marks each panel with 1 if prisms pay for it and with 0 if not, so one board can mix
        // both ways of paying.
        static BoardData Ordered(BoardPurchase part) =>
            new(
                (byte)part.Board.Class,
                [.. part.Panels.Select(panel => new PanelData((short)panel, (byte)(part.ForPrisms.Contains(panel) ? 1 : 0)))]
            );
        var request = new UnlockBoostBoardBulkRequest(0, (short)unit.id, [.. tour.Boards.Select(Ordered)], 0);
        // The tour's price holds coins and jars. The prisms are added as the number of panels they
        // pay for, times the cost of one.
        player.Buy(request, CostsOf(tour.Price, tour.PanelsForPrisms * cost));
    }

    /// <summary>
    /// Tries kinds of ribbon in random order and sends one exchange at most. A kind that suits no
    /// fighter is passed over.
    /// </summary>
    private void ChangeRibbons()
    {
        // The ribbon must suit the fighter at the present rank, and there must be room for at
        // least one more shard.
        static bool CanUse(item_multi_shard.Data kind, UserData.UserUnit.UnitInfo unit) =>
            MultiZPowerFunction.IsTargetCharacter(Master, kind, unit.id, CharacterParameterGenerator.GetRank(unit))
            && Held(Category.SHARD, unit.id) < Things.GetItemCountLimit(Category.SHARD, unit.id);
        foreach (var ribbon in Some(Things.ItemsOf(Category.MULTI_SHARD)))
            if (Some(Player.unit.unitInfo.Where(unit => CanUse(Master.item_multi_shard.GetData(ribbon.ItemId)!, unit)), 1) is [var unit])
            {
                player.Ask(new ConvertMultiShardToShardRequest(0, ribbon.ItemId, unit.id, 0));
                return;
            }
    }

    /// <summary>
    /// Pieces are added one by one, and the cost is worked out for the whole selection each time,
    /// because they draw on one purse. With 100 coins and pieces for 60, 50 and 30, the first and
    /// third are taken: 110 would be too much, 90 is not.
    /// </summary>
    private void OpenSlots()
    {
        List<EquipPiece> chosen = [];
        foreach (var piece in Some(EquipPiece.All.Where(static piece => piece.NextSlot != EquipmentCosts.NoSlot), 10))
            if (!SlotFunds.CostsOf([.. chosen, piece]).Exists(Purse.IsShort))
                chosen.Add(piece);
        if (chosen.Count == 0)
            return;
        player.Buy(new UnlockEquipmentRequest(0, [.. chosen.Select(static piece => piece.Id)], 0, 0), SlotFunds.CostsOf(chosen));
    }

    private void TakeOutAbility()
    {
        // Slots are counted from 1 in the request, but from 0 in the list of abilities and in the
        // cost rules.
        static bool CanTake(EquipPiece piece, int slot) =>
            piece.Item.ability[slot - 1].ability_id != None && EquipmentCosts.CheckSlotRemove(piece.Kind!, slot - 1);
        // Gives slot 2 or 3, as the upper bound is exclusive.
        var slot = (byte)random.Next(2, 4);
        if (Some(EquipPiece.All.Where(piece => CanTake(piece, slot)), 1) is not [var piece])
            return;
        var forCoins = (byte)random.Next(2);
        var cost = player.Ask(new GetRemoveEquipmentCostRequest(0, piece.Id, slot, forCoins))!;
        // Both prices come from the servers' answer. Paying with coins also takes one Remover, so
        // the purse needs both.
        ItemParamData[] prisms = [new(Category.STONE, 0, cost.CostStone)],
            coins = [new(Category.QUIB, 0, (int)cost.CostQuib), new(Category.GENERAL, ItemParameter.Remover, 1)];
        var price = forCoins == 0 ? prisms : coins;
        if (price.Any(Purse.IsShort))
            return;
        player.Buy(new RemoveEquipmentAbilityRequest(0, piece.Id, slot, forCoins, 0), price);
    }

    /// <summary>
    /// Favourites are left out. The number sold stays within MostSold, since Some takes from 1 up
    /// to that many.
    /// </summary>
    private void Sell()
    {
        var free = EquipPiece.All.Where(static piece => !piece.Item.favorite).Select(static piece => piece.Id);
        var pieces = Some(free, EquipmentCosts.MostSold);
        if (pieces.Count > 0)
            player.Ask(new SellEquipmentRequest(0, pieces, 0));
    }

    private void MakeMasterwork()
    {
        foreach (var plan in Some(Master.super_equipment_blueprint.data.Where(static plan => plan.show_flag == 1)))
        {
            // A new selector for each plan, so that pieces picked for a plan that couldn't be
            // completed don't stay in the next one.
            var (price, places) = (Blueprints.CostsOf(Master, plan), new SyntheticEquipmentElementSelector(Blueprints.PlacesOf(plan)));
            var free = EquipPiece.All.Where(static piece => !piece.Item.favorite);
            places.Pick(free.Select(static piece => (piece.Id, piece.Kind!, piece.Item.rank)));
            if (!places.IsComplete || price.Exists(Purse.IsShort))
                continue;
            var request = new ComposeEquipmentRequest { EquipmentBlueprintItemId = plan.item_id };
            // The list has ten entries whatever the plan needs, and its order is that of the
            // slots.
            request.SelectMaterialEquipmentsInsIdList = [.. Enumerable.Range(0, 10).Select(places.OfSlot)];
            player.Buy(request, price);
            return;
        }
    }

    private void DressHero()
    {
        // The added 0 keeps the choice from being empty, so the index is valid even if nothing is
        // owned. With ids 5 and 9, each of 5, 9 and 0 comes up a third of the time.
        short OneOf(IEnumerable<int> all) => (short)Some(all.Append(0), 1)[0];
        short Own(Category category) => OneOf(Things.ItemsOf(category).Select(static item => item.ItemId));
        var own = Player.unit.avatarInfo.GetFormIds();
        // A form is offered if it is owned already or if its story condition is open.
        var forms = Master.avatar_form_change.data.Where(form => own.Contains(form.ID) || StoryFunction.Mine.IsOpen(form));
        var lenders = Player.unit.unitInfo.Where(static unit =>
            Friendship.LendsArts(Master, unit.id, unit.friendshipLap, unit.friendshipLevel)
        );
        var look = new AvatarStatus
        {
            CostumeId = Own(Category.AVATAR_COSTUME),
            Accessory2Id = Own(Category.AVATAR_ACCESSORY),
            SynchroCharacterId = OneOf(forms.Select(static form => (int)form.ID)),
            ArtsCharacterId = OneOf(lenders.Select(static unit => unit.id)),
        };
        player.Ask(new UpdateAvatarRequest(0, look));
        player.Ask(new UpdateUserTitleRequest(0, Own(Category.TITLE)));
    }
}
