using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Rules;

namespace Vortan.Backend.Rules;

/// <summary>Makes one thing of others: masterworks from plans, and a fighter's ribbons from blank ones.</summary>
static class WorkshopRules
{
    static void Answer(ComposeEquipmentRequest request, ComposeEquipmentResponse answer, Turn turn)
    {
        var plan = turn.Master.super_equipment_blueprint.GetData(request.EquipmentBlueprintItemId) ?? throw new Refusal(Status.NotFound);
        var (kinds, rarities, counts) = (Numbered.Column(plan, "blueprint_item_id_#"), Numbered.Column(plan, "blueprint_rarity_id_#"),
            Numbered.Column(plan, "blueprint_num_#"));
        var slots = Enumerable.Range(1, counts.Length)
            .Select(slot => (List<long>)request.GetType().GetProperty($"SelectMaterialEquipment{slot}InsIdList")!.GetValue(request)!)
            .Index().Where(slot => counts[slot.Index] > 0).ToList();
        Refusal.Unless(slots.TrueForAll(slot => slot.Item.Count == counts[slot.Index])
            && slots.SelectMany(slot => slot.Item).Distinct().Count() == slots.Sum(slot => slot.Item.Count), Status.InvalidParameter);

        foreach (var (slot, ids) in slots)
            foreach (var id in ids)
            {
                var piece = turn.Player.Equipment.Find(id) ?? throw new Refusal(Status.NotFound);
                Refusal.Unless(piece.LockFlag != 1
                    && (kinds[slot] >= 0 ? piece.EquipmentId == kinds[slot] : turn.Master.item_equipment.GetData(piece.EquipmentId)?.rarity == rarities[slot]),
                    Status.InvalidParameter);
                turn.Player.Equipment.All.Remove(piece);
                turn.TakeOff(id);
            }
        turn.Pay(Category.QUIB, 0, plan.consume_quib);
        var materials = turn.Master.super_equipment_material.GetData(plan.material_id) is { } row
            ? Numbered.Items(row, "material_category_id_#", "material_item_id_#", "material_num_#") : [];
        foreach (var item in materials.Prepend(new Item((short)Category.BLUEPRINT, plan.item_id, plan.consume_blueprint)).Where(item => item.ItemCount > 0))
        {
            turn.Pay((Category)item.CategoryId, item.ItemId, item.ItemCount);
            answer.ConsumedItemList.Add(new ConsumeResult(0, turn.Change((Category)item.CategoryId, item.ItemId, -item.ItemCount)));
        }
        answer.ComposedItemList = [turn.Give(Category.EQUIPMENT, plan.super_equipment_item_id, 1)];
        (answer.ConsumedQuib, answer.AfterQuib) = (plan.consume_quib, turn.Player.Holdings.Coins);
    }

    static void Answer(ConvertMultiShardToShardRequest request, ConvertMultiShardToShardResponse answer, Turn turn)
    {
        var kind = turn.Master.item_multi_shard.GetData(request.MultiShardItemId) ?? throw new Refusal(Status.NotFound);
        var fighter = turn.Player.Fighters.Find(request.CharacterId) ?? throw new Refusal(Status.NotFound);
        Refusal.Unless(MultiZPowerFunction.IsTargetCharacter(turn.Master, kind, request.CharacterId, fighter.CharaRank));
        Refusal.Unless(turn.Held(Category.SHARD, request.CharacterId) < turn.LimitOf(Category.SHARD, request.CharacterId));
        turn.Pay(Category.MULTI_SHARD, request.MultiShardItemId, 1);
        answer.ComposedItem = turn.Give(Category.SHARD, request.CharacterId, kind.power_count);
        answer.ConsumedItem = new ConsumeResult(0, turn.Change(Category.MULTI_SHARD, request.MultiShardItemId, -1));
        answer.ConsumedMultiShard = 1;
    }
}
