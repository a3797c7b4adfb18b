using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Rules.Master;

/// <summary>A row that names and limits an item. Each table with these columns has such rows.</summary>
public interface IItemRow
{
    int item_id { get; }
    int name_id { get; }
    int detail_id { get; }

    /// <summary>How many a player may have.</summary>
    int num_limit { get; }
}

/// <summary>Where the items of a category stand.</summary>
public static class ItemTables
{
    /// <summary>Empty for categories that are only counted, or become something else when they are granted.</summary>
    public static IReadOnlyList<IItemRow> Of(OriginalMasterData master, Category category) =>
        category switch
        {
            Category.SHARD => master.item_shard.data,
            Category.PLENTY_SHARD => master.item_awaken_shard.data,
            Category.EQUIPMENT => master.item_equipment.data,
            Category.ENERGY_TANK => master.item_energytank.data,
            Category.CONTENTS_TRIGGER_KEY => master.item_open_trigger.data,
            Category.SOUL => master.item_soul.data,
            Category.TRAINING => master.item_training.data,
            Category.GASHA_TICKET => master.item_gasha_ticket.data,
            Category.EXCHANGE => master.item_medal.data,
            Category.ENERGY_TICKET => master.item_energy.data,
            Category.PIECE => master.item_piece.data,
            Category.MULTI_SHARD => master.item_multi_shard.data,
            Category.SKIP_TICKET => master.item_skipticket.data,
            Category.WISHORB => master.item_wishorb.data,
            Category.BLUEPRINT => master.super_equipment_blueprint.data,
            Category.GENERAL => master.item_general.data,
            Category.TITLE => master.item_title.data,
            Category.TOURNAMENT_TICKET => master.item_tournament_ticket.data,
            Category.PVP_MESSAGE => master.item_message.data,
            Category.AVATAR_COSTUME => master.item_avatar_costume.data,
            Category.AVATAR_ACCESSORY => master.item_avatar_accessory.data,
            _ => [],
        };

    public static IItemRow? Find(OriginalMasterData master, Category category, int id) =>
        Of(master, category).FirstOrDefault(row => row.item_id == id);
}
