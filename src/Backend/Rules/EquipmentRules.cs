/*
 * Keeps the player's equipment: pieces are added, locked, sold, given abilities slot by slot and
 * stripped of them again. Each piece carries three arrays side by side, for ability, lamp and
 * effects, and Set writes one index in all of them. Slots are counted from 1 in DrawAbility, Set
 * and the removal requests, but from 0 in the arrays and in EquipmentCosts, so each crossing needs
 * a step of one. The chest also remembers which kinds were given and how often each piece had an
 * ability removed, which sets the price of the next removal.
 */
using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Pieces of equipment with up to three abilities, each drawn when its slot opens.</summary>
internal static class EquipmentRules
{
    /// <summary>
    /// NoAbility marks a slot without an ability. Unpicker is an item id within Category.GENERAL
    /// and has nothing to do with the number of slots.
    /// </summary>
    private const int Slots = 3,
        NoAbility = -1,
        OpenFromTheStart = 1,
        Unpicker = 3;

    /// <summary>
    /// Makes a new piece with its own id and fills all three slots, so that no slot is left without
    /// a value.
    /// </summary>
    public static EquipmentInfo AddEquipment(this Turn turn, int kind)
    {
        var chest = turn.Player.Equipment;
        var piece = new EquipmentInfo { EquipmentInsId = ++chest.LastId, EquipmentId = kind };
        // A kind without a row, or with a list that is too short, yields 0 for the missing slots,
        // and these begin closed.
        var slots = turn.Master.item_equipment.GetData(kind)?.slots_unlock ?? [];
        for (var slot = 1; slot <= Slots; slot++)
            if (slots.ElementAtOrDefault(slot - 1) == OpenFromTheStart)
                DrawAbility(turn, piece, slot);
            else
                Set(piece, slot, NoAbility);
        chest.All.Add(piece);
        // The kind is noted apart from the piece, so it is still listed as given after the piece
        // is sold.
        chest.Given.Add(kind);
        return piece;
    }

    /// <summary>How good a piece is, from 0 for the poorest.</summary>
    public static int RankOf(this Turn turn, EquipmentInfo piece) =>
        EquipmentScore.EquipmentRank(
            turn.Master,
            EquipmentScore.GetEquipmentScore(turn.Master, new(piece.EquipmentId, piece.SlotsAbilityId, piece.SlotsEffectsParam))
        );

    private static void Answer(SetEquipmentLockFlagRequest request, SetEquipmentLockFlagResponse answer, Turn turn) =>
        Find(turn, request.EquipmentInsId).LockFlag = request.LockFlag;

    private static void Answer(GetGivenEquipmentListRequest request, GetGivenEquipmentListResponse answer, Turn turn) =>
        answer.EquipmentIdList = [.. turn.Player.Equipment.Given];

    /// <summary>
    /// Sells all the named pieces or none: they are found and checked before the first one is
    /// removed.
    /// </summary>
    private static void Answer(SellEquipmentRequest request, SellEquipmentResponse answer, Turn turn)
    {
        // Without Distinct a piece named twice would be paid twice. The limit below counts what is
        // left after that.
        var pieces = request.EquipmentInsIds.Distinct().Select(id => Find(turn, id)).ToList();
        Refusal.Unless(pieces.Count is > 0 and <= EquipmentCosts.MostSold, Status.InvalidParameter);
        Refusal.Unless(pieces.TrueForAll(static piece => piece.LockFlag != 1));
        answer.BeforeQuib = turn.Player.Holdings.Coins;
        // This is the full price, even if the purse can't take it all. With a limit of 1000, 900
        // coins and a sale of 300 end at 1000, while 1200 coins stay 1200.
        answer.TotalQuib = pieces.Sum(piece => (long)(turn.Master.item_equipment.GetData(piece.EquipmentId)?.exchange_quib ?? 0));
        foreach (var piece in pieces)
        {
            // Parties name pieces by id, so the piece is taken off before it leaves the chest.
            turn.TakeOff(piece.EquipmentInsId);
            turn.Player.Equipment.All.Remove(piece);
        }
        // A full purse takes no more, and loses nothing either.
        turn.Player.Holdings.Coins = answer.CurrentQuib = Math.Max(
            answer.BeforeQuib,
            Math.Min(answer.BeforeQuib + answer.TotalQuib, turn.LimitOf(Category.QUIB, 0))
        );
        turn.Count(MissionCondition.EquipmentSold, pieces.Count);
    }

    /// <summary>
    /// Opens the next slot of each named piece, paying first and drawing after. A piece named twice
    /// still opens one slot only.
    /// </summary>
    private static void Answer(UnlockEquipmentRequest request, UnlockEquipmentResponse answer, Turn turn)
    {
        Refusal.Unless(request.EquipmentInsIds.Count is > 0 and <= EquipmentCosts.MostOpened, Status.InvalidParameter);
        // Gathers the ids of the souls spent, so that the answer can tell how many of each are
        // left.
        var jars = new HashSet<int>();
        foreach (var piece in request.EquipmentInsIds.Distinct().Select(id => Find(turn, id)))
        {
            var kind = turn.Master.item_equipment.GetData(piece.EquipmentId) ?? throw new Refusal(Status.NotFound);
            // This index counts from 0, as the arrays do; DrawAbility and Set want it one higher,
            // hence slot below.
            var next = EquipmentCosts.NextSlot(kind, piece.SlotsAbilityId);
            Refusal.Unless(next != EquipmentCosts.NoSlot);
            foreach (var cost in EquipmentCosts.OfSlot(turn.Master, kind, next))
            {
                if (cost.ItemType == Category.QUIB)
                    turn.PayCoins(cost.Count, request.StoneFlg != 0);
                else
                    turn.Pay(cost.ItemType, cost.ItemId, cost.Count);
                if (cost.ItemType == Category.SOUL)
                    jars.Add(cost.ItemId);
            }
            var slot = next + 1;
            DrawAbility(turn, piece, slot);
            // The rank is taken after the draw, so the new ability counts. It is held between 0
            // and the highest rank before it goes to the missions.
            turn.Count(MissionCondition.PieceRank, param: Math.Clamp(turn.RankOf(piece), 0, (int)EquipRank.RANK_Zplus));
            answer.EquipmentUnlockInfoList.Add(
                new EquipmentUnlockInfo
                {
                    EquipmentInsId = piece.EquipmentInsId,
                    AbilityId = piece.SlotsAbilityId[next],
                    AbilityLamp = (byte)piece.SlotsAbilityLamp[next],
                    EffectsParam = piece.SlotsEffectsParam[next],
                }
            );
        }
        (answer.CurrentQuib, answer.CurrentStone, answer.Items) = (
            turn.Player.Holdings.Coins,
            turn.Player.Holdings.Stones,
            turn.Left(Category.SOUL, jars)
        );
    }

    /// <summary>
    /// Uses the same checks and the same price as the removal itself, so the two agree as long as
    /// no other removal comes between.
    /// </summary>
    private static void Answer(GetRemoveEquipmentCostRequest request, GetRemoveEquipmentCostResponse answer, Turn turn) =>
        (answer.CostStone, answer.CostQuib) = RemovalCost(
            turn,
            Removable(turn, request.EquipmentInsId, request.TargetSlot),
            request.TargetSlot
        );

    private static void Answer(RemoveEquipmentAbilityRequest request, RemoveEquipmentAbilityResponse answer, Turn turn)
    {
        var piece = Removable(turn, request.EquipmentInsId, request.TargetSlot);
        // The price must be read before the removal is counted below, or the player would pay for
        // the next step.
        var (stones, coins) = RemovalCost(turn, piece, request.TargetSlot);
        // Type 0 pays in stones; any other type takes one remover item and coins.
        if (request.CostType == 0)
            turn.Pay(Category.STONE, 0, stones);
        else
        {
            turn.Pay(Category.GENERAL, Unpicker, 1);
            turn.Pay(Category.QUIB, 0, coins);
        }
        Set(piece, request.TargetSlot, NoAbility);
        var removals = turn.Player.Equipment.Removals;
        // Counted for the piece and not for the slot, so clearing slot 2 also moves slot 3 on to
        // its next step.
        removals[piece.EquipmentInsId] = removals.GetValueOrDefault(piece.EquipmentInsId) + 1;
        (answer.AfterStone, answer.AfterQuib, answer.AfterRemover) = (
            turn.Player.Holdings.Stones,
            turn.Player.Holdings.Coins,
            (int)turn.Held(Category.GENERAL, Unpicker)
        );
    }

    /// <summary>A piece with an ability in a slot from which it may be taken.</summary>
    private static EquipmentInfo Removable(Turn turn, long id, int slot)
    {
        var piece = Find(turn, id);
        // The first slot can't be cleared. The range is tested first, as the index behind it would
        // otherwise fall outside the array.
        Refusal.Unless(slot is > 1 and <= Slots && piece.SlotsAbilityId[slot - 1] != NoAbility, Status.InvalidParameter);
        Refusal.Unless(turn.Master.item_equipment.GetData(piece.EquipmentId) is { } kind && EquipmentCosts.CheckSlotRemove(kind, slot - 1));
        return piece;
    }

    /// <summary>Each removal from the same piece costs a step more, up to the last step.</summary>
    private static (int Stones, long Coins) RemovalCost(Turn turn, EquipmentInfo piece, int slot)
    {
        var cost = turn.Master.item_equipment.GetData(piece.EquipmentId)?.remove_cost_id ?? 0;
        // Only the rows for this slot count, sorted so that the position in the list is the number
        // of removals before.
        var steps = turn
            .Master.equipment_remove_cost.Rows(cost)
            .Where(row => row.target_slot == slot)
            .OrderBy(row => row.step_num)
            .ToList();
        // No rows means no price. It also keeps the index below from becoming -1.
        if (steps.Count == 0)
            return (0, 0);
        // With three steps, the first removal takes row 0, the second row 1, and the third and all
        // later ones row 2.
        var step = steps[Math.Min(turn.Player.Equipment.Removals.GetValueOrDefault(piece.EquipmentInsId), steps.Count - 1)];
        return (step.step_stone_cost, step.step_quib_cost);
    }

    private static EquipmentInfo Find(Turn turn, long id) => turn.Player.Equipment.Find(id) ?? throw new Refusal(Status.NotFound);

    /// <summary>
    /// Draws an ability from the slot's table, then a strength for each of its effects. It
    /// overwrites what the slot held.
    /// </summary>
    private static void DrawAbility(Turn turn, EquipmentInfo piece, int slot)
    {
        var table = turn.Master.item_equipment.GetData(piece.EquipmentId)?.slots_ability_table_id[slot - 1] ?? -1;
        // Without a table or choices the slot is left without an ability, and nothing is thrown.
        if (turn.Master.equipment_ability_table.GetData(table)?.table is not { Count: > 0 } choices)
        {
            Set(piece, slot, NoAbility);
            return;
        }
        var drawn = choices[turn.Random.Next(choices.Count)];
        var (least, most) = (drawn.equipment_effects_param_min, drawn.equipment_effects_param_max);
        // The upper bound of Next is excluded, so 1 is added to let the highest value come up.
        // Math.Max keeps the range valid if a row has its highest value below its lowest.
        var effects = least.Zip(most, (low, high) => turn.Random.Next(low, Math.Max(low, high) + 1)).ToArray();
        // Where the first effect lies in its range, in whole percent: 25 drawn from 10 to 30 gives
        // 15 * 100 / 20 = 75. A range of a single value gives 0 and avoids dividing by zero. The
        // other effects don't touch the lamp.
        var share = most[0] > least[0] ? (effects[0] - least[0]) * 100 / (most[0] - least[0]) : 0;
        Set(piece, slot, drawn.equipment_ability_id, EquipmentScore.LampOf(share), effects);
    }

    /// <summary>
    /// Called without lamp and effects, it clears the slot to lamp 0 and five zeros, so nothing of
    /// an earlier ability remains.
    /// </summary>
    private static void Set(EquipmentInfo piece, int slot, int ability, int lamp = 0, int[]? effects = null)
    {
        var (abilities, lamps, all) = (piece.SlotsAbilityId, piece.SlotsAbilityLamp, piece.SlotsEffectsParam);
        (abilities[slot - 1], lamps[slot - 1], all[slot - 1]) = (ability, lamp, effects ?? new int[5]);
        (piece.SlotsAbilityId, piece.SlotsAbilityLamp, piece.SlotsEffectsParam) = (abilities, lamps, all);
    }
}
