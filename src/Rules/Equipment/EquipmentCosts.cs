using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Rules;

/// <summary>What work on equipment costs. The screens show it, the back end takes it.</summary>
public static class EquipmentCosts
{
    public const int NoSlot = -1,
        NoAbility = -1;

    /// <summary>Pieces at once.</summary>
    public const int MostSold = 20,
        MostOpened = 10;
    private const int NoPlace = -1;

    /// <summary>The slot that a power-up opens next, counted from 0; <see cref="NoSlot"/> when all are open.</summary>
    /// <param name="abilities">The ability of each slot.</param>
    public static int NextSlot(item_equipment.Data kind, IReadOnlyList<int> abilities)
    {
        var places = kind.slots_unlock;
        for (var slot = 0; slot < places.Length && slot < abilities.Count; slot++)
            if (abilities[slot] == NoAbility)
                return places[slot] == NoPlace ? NoSlot : slot;
        return NoSlot;
    }

    /// <summary>Whether an ability can be taken out of a slot again, counted from 0. The first one belongs to the piece for good.</summary>
    public static bool CheckSlotRemove(item_equipment.Data kind, int slot) =>
        slot == 1 && kind.slot2_remove_enable_flag >= 1 || slot == 2 && kind.slot3_remove_enable_flag >= 1;

    /// <summary>Coins first, then what stands in the jars.</summary>
    public static List<ItemParamData> OfSlot(OriginalMasterData master, item_equipment.Data kind, int slot)
    {
        if (slot == NoSlot || master.equipment_unlock.GetData(kind.unlock_cost_id) is not { } row)
            return [];
        return
        [
            new(Category.QUIB, 0, row.equipment_slots_cost_quib[slot]),
            .. row.equipment_slots_cost_souls_id[slot]
                .Zip(row.equipment_slots_cost_souls_num[slot])
                .Where(static soul => soul.First >= 0 && soul.Second > 0)
                .Select(static soul => new ItemParamData(Category.SOUL, soul.First, soul.Second)),
        ];
    }
}
