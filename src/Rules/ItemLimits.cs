using System.Globalization;
using Vortan.Data.Master;
using Category = Vortan.Data.Master.ItemCategory.Type;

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
            _ => RowOf(master, category, id)?.num_limit,
        };

    /// <summary>The row that names and limits an item. Categories that are only counted have none.</summary>
    public static IItemRow? RowOf(OriginalMasterData master, Category category, int id) =>
        category switch
        {
            Category.SHARD => master.item_shard.GetData(id),
            Category.PLENTY_SHARD => master.item_awaken_shard.GetData(id),
            Category.EQUIPMENT => master.item_equipment.GetData(id),
            Category.ENERGY_TANK => master.item_energytank.GetData(id),
            Category.CONTENTS_TRIGGER_KEY => master.item_open_trigger.GetData(id),
            Category.SOUL => master.item_soul.GetData(id),
            Category.TRAINING => master.item_training.GetData(id),
            Category.GASHA_TICKET => master.item_gasha_ticket.GetData(id),
            Category.EXCHANGE => master.item_medal.GetData(id),
            Category.ENERGY_TICKET => master.item_energy.GetData(id),
            Category.PIECE => master.item_piece.GetData(id),
            Category.MULTI_SHARD => master.item_multi_shard.GetData(id),
            Category.SKIP_TICKET => master.item_skipticket.GetData(id),
            Category.WISHORB => master.item_wishorb.GetData(id),
            Category.BLUEPRINT => master.super_equipment_blueprint.GetData(id),
            Category.GENERAL => master.item_general.GetData(id),
            Category.TITLE => master.item_title.GetData(id),
            Category.TOURNAMENT_TICKET => master.item_tournament_ticket.GetData(id),
            Category.PVP_MESSAGE => master.item_message.GetData(id),
            Category.AVATAR_COSTUME => master.item_avatar_costume.GetData((short)id),
            Category.AVATAR_ACCESSORY => master.item_avatar_accessory.GetData((short)id),
            _ => null,
        };

    private static long? Setting(OriginalMasterData master, string name) =>
        long.TryParse(master.common_setting.Text(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : null;
}
