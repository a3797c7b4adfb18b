using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

/// <summary>How many of an item a player can hold.</summary>
static class Limits
{
    /// <summary>The general item that enlarges the equipment chest by one place.</summary>
    const int BiggerChest = 1;

    public static long LimitOf(this Turn turn, Category category, int id)
    {
        var master = turn.Master;
        long? limit = category switch
        {
            Category.STONE => Setting(master, "purchasable_stone_limit", 9_999_999),
            Category.QUIB => Setting(master, "quib_limit", 99_999_999_999),
            Category.SHARD => turn.Ranks(id) is [.., var last] ? last.shard_num : 9999,
            Category.EQUIPMENT => Setting(master, "max_equipment_num", 300) + turn.Player.Holdings[Category.GENERAL, BiggerChest],
            Category.DISPATCH => Setting(master, "dispatch_item_limit", 100),
            Category.ENERGY_TANK => Setting(master, "st_tank_limit", 999),
            >= Category.AVATAR_COSTUME and <= Category.WISHORB or Category.FORM_CHANGE => 1,
            Category.SOUL => master.item_soul.GetData(id)?.num_limit,
            Category.TRAINING => master.item_training.GetData(id)?.num_limit,
            Category.EXCHANGE => master.item_medal.GetData(id)?.num_limit,
            Category.GASHA_TICKET => master.item_gasha_ticket.GetData(id)?.num_limit,
            Category.SKIP_TICKET => master.item_skipticket.GetData(id)?.num_limit,
            Category.GENERAL => master.item_general.GetData(id)?.num_limit,
            Category.ENERGY_TICKET => master.item_energy.GetData(id)?.num_limit,
            Category.TITLE => 1,
            Category.TOURNAMENT_TICKET => master.item_tournament_ticket.GetData(id)?.num_limit,
            Category.PVP_MESSAGE => master.item_message.GetData(id)?.num_limit,
            Category.BLUEPRINT => master.super_equipment_blueprint.GetData(id)?.num_limit,
            Category.PIECE => master.item_piece.GetData(id)?.num_limit,
            Category.MULTI_SHARD => master.item_multi_shard.GetData(id)?.num_limit,
            Category.PLENTY_SHARD => master.item_awaken_shard.GetData(id)?.num_limit,
            _ => null,
        };
        return limit ?? 9999;
    }

    static long Setting(OriginalMasterData master, string name, long missing) =>
        long.TryParse(master.common_setting.Text(name), out var value) && value > 0 ? value : missing;
}
