/*
 * Turns things the player owns into others: equipment pieces and costs into a masterwork, or a
 * multi-shard into shards of one fighter. Each Answer looks up the master row, refuses what
 * doesn't fit, takes the price and then gives the product, so that the totals it reports are those
 * after payment. The first plan takes a path of its own through MakeTheFirst, which asks for no
 * materials and is open only until its lesson is marked as done.
 */
using Vortan.Api;
using Vortan.Rules;
using Vortan.Rules.Master;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Backend.Rules;

/// <summary>Makes one thing of others: masterworks from plans, and a fighter's ribbons from blank ones.</summary>
internal static class WorkshopRules
{
    private static void Answer(ComposeEquipmentRequest request, ComposeEquipmentResponse answer, Turn turn)
    {
        // An unknown plan is refused here; the first plan branches off before any material is
        // looked at.
        var plan = turn.Master.super_equipment_blueprint.GetData(request.EquipmentBlueprintItemId) ?? throw new Refusal(Status.NotFound);
        if (plan.item_id == Blueprints.FirstPlan)
        {
            MakeTheFirst(plan, request, answer, turn);
            return;
        }
        var places = Blueprints.PlacesOf(plan);
        // Each place must be filled exactly. If a plan asks for 2 pieces in one place and 1 in
        // another, Materials must hold 3 ids in all, and no id twice, or one piece would pay for
        // two.
        Refusal.Unless(
            places.TrueForAll(place => request.Places[place.Slot].Count == place.Count)
                && request.Materials.Length == places.Sum(static place => place.Count)
                && request.Materials.Distinct().Count() == request.Materials.Length,
            Status.InvalidParameter
        );

        foreach (var place in places)
        foreach (var id in request.Places[place.Slot])
        {
            // Only pieces among the player's own equipment are found; locked ones are refused, and
            // so are those whose kind or rank the place doesn't accept.
            var piece = turn.Player.Equipment.Find(id) ?? throw new Refusal(Status.NotFound);
            Refusal.Unless(piece.LockFlag != 1, Status.InvalidParameter);
            Refusal.Unless(
                turn.Master.item_equipment.GetData(piece.EquipmentId) is { } kind && place.Accepts(kind, turn.RankOf(piece)),
                Status.InvalidParameter
            );
            // Comes before the removal, while the id can still be found among the player's pieces.
            turn.TakeOff(id);
            turn.Player.Equipment.All.Remove(piece);
        }
        foreach (var cost in Blueprints.CostsOf(turn.Master, plan).Where(static cost => cost.Count > 0))
        {
            turn.Pay(cost.ItemType, cost.ItemId, cost.Count);
            // Coins are paid like the other costs but stay out of this list, as ConsumedQuib and
            // AfterQuib report them.
            if (cost.ItemType != Category.QUIB)
                answer.ConsumedItemList.Add(new ConsumeResult(0, turn.Change(cost.ItemType, cost.ItemId, -cost.Count)));
        }
        // Given only after pieces and costs are gone; AfterQuib is likewise read after the
        // payment.
        answer.ComposedItemList = [turn.Give(Category.EQUIPMENT, plan.super_equipment_item_id, 1)];
        (answer.ConsumedQuib, answer.AfterQuib) = (plan.consume_quib, turn.Player.Holdings.Coins);
    }

    /// <summary>The guide's own pieces are used up, and with the masterwork the lesson is over.</summary>
    private static void MakeTheFirst(
        super_equipment_blueprint.Data plan,
        ComposeEquipmentRequest request,
        ComposeEquipmentResponse answer,
        Turn turn
    )
    {
        const string Key = Progress.LessonsKey;
        const int Lesson = (int)Step.COMPOSE_EQUIPMENT;
        // The lesson's mark is what limits this to one masterwork: the next line sets it, and a
        // second request then fails here.
        Refusal.Unless(request.Materials.Length == 0 && !turn.HowFar().IsSet(Key, Lesson), Status.InvalidParameter);
        turn.Player.Values.All[Key] = turn.HowFar().With(Key, Lesson);
        answer.ComposedItemList = [turn.Give(Category.EQUIPMENT, plan.super_equipment_item_id, 1)];
        // Nothing was paid on this path, so this is simply the player's present number of coins.
        answer.AfterQuib = turn.Player.Holdings.Coins;
    }

    private static void Answer(ConvertMultiShardToShardRequest request, ConvertMultiShardToShardResponse answer, Turn turn)
    {
        var kind = turn.Master.item_multi_shard.GetData(request.MultiShardItemId) ?? throw new Refusal(Status.NotFound);
        var fighter = turn.Player.Fighters.Find(request.CharacterId) ?? throw new Refusal(Status.NotFound);
        // Which fighters a multi-shard suits depends on its kind and on the fighter's present
        // rank.
        Refusal.Unless(MultiZPowerFunction.IsTargetCharacter(turn.Master, kind, request.CharacterId, fighter.CharaRank));
        // A player whose shards are already at the limit is refused before the multi-shard is
        // paid.
        Refusal.Unless(turn.Held(Category.SHARD, request.CharacterId) < turn.LimitOf(Category.SHARD, request.CharacterId));
        turn.Pay(Category.MULTI_SHARD, request.MultiShardItemId, 1);
        // Shards have their fighter's id as item id. One multi-shard brings power_count of them,
        // so a power_count of 5 gives 5.
        answer.ComposedItem = turn.Give(Category.SHARD, request.CharacterId, kind.power_count);
        answer.ConsumedItem = new ConsumeResult(0, turn.Change(Category.MULTI_SHARD, request.MultiShardItemId, -1));
        answer.ConsumedMultiShard = 1;
    }
}
