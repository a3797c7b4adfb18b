using System.Globalization;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Rules;

/// <summary>How many of an item a player can hold.</summary>
public static class ItemLimits
{
    /// <summary>The general item that enlarges the equipment chest by one place.</summary>
    public const int EquipmentRoom = 1;

    /// <param name="equipmentRoom">Pieces of <see cref="EquipmentRoom"/> that the player has.</param>
    /// <returns>Nothing when the tables know no such item or set no limit.</returns>
    public static long? Of(OriginalMasterData master, Category category, int id, long equipmentRoom) =>
        category switch
        {
            Category.STONE => Setting(master, "purchasable_stone_limit"),
            Category.QUIB => Setting(master, "quib_limit"),
            Category.SHARD => Ranks.MostShards(master, id),
            Category.EQUIPMENT => Setting(master, "max_equipment_num") + equipmentRoom,
            Category.DISPATCH => Setting(master, "dispatch_item_limit"),
            Category.ENERGY_TANK => Setting(master, "st_tank_limit"),
            >= Category.AVATAR_COSTUME and <= Category.WISHORB => 1,
            _ => ItemTables.Find(master, category, id)?.num_limit,
        };

    private static long? Setting(OriginalMasterData master, string name) =>
        long.TryParse(master.common_setting.Text(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : null;
}
