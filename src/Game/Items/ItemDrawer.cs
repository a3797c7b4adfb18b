/*
 * Puts together the contents of a chest drawer from what the player owns and what the master data
 * currently offers. Of joins the ids from KindsOf with the owned ones and finds or creates an
 * entry for each. Nothing is stored between calls, so each call reflects the data and time of that
 * moment.
 */
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What lies in a drawer of the chest: what the player has, and what he could still get.</summary>
public static class ItemDrawer
{
    private const int AnyTime = 0;

    private static OriginalMasterData Master => DataBaseRoot.Original;

    public static List<ItemParamData> Of(Category drawer)
    {
        var items = UserDataRoot.Instance.ItemParameter;
        var owned = items.ItemsOf(drawer);
        // Offered ids come first in their order, then owned ones that are not offered, such as
        // tickets past their dates. Offered 1, 2, 3 and owned 3, 9 give 1, 2, 3, 9, where 1 and 2
        // have a count of 0. Union drops the second 3.
        return
        [
            .. KindsOf(drawer)
                .Union(owned.Select(static item => item.ItemId))
                .Select(id => owned.Find(item => item.ItemId == id) ?? new ItemParamData(drawer, id, 0)),
        ];
    }

    /// <summary>Nothing for things of which there are too many to get them all.</summary>
    private static IEnumerable<int> KindsOf(Category drawer) =>
        drawer switch
        {
            Category.SOUL => Master
                .item_soul.data.Where(static row => row.show_flag != 0)
                .OrderBy(static row => row.size_id)
                .ThenBy(static row => row.item_id)
                .Select(static row => row.item_id),
            Category.PIECE => Master
                .item_piece.data.Where(static row => row.show_flag != 0)
                .OrderBy(static row => row.size_id)
                .ThenBy(static row => row.item_id)
                .Select(static row => row.item_id),
            Category.MULTI_SHARD => Master
                .item_multi_shard.data.Where(static row => row.release_flag == 1)
                .Select(static row => row.item_id),
            Category.TRAINING => Master.item_training.data.Where(static row => row.show_flag != 0).Select(static row => row.item_id),
            Category.ENERGY_TICKET => Master.item_energy.data.Where(static row => row.show_flag != 0).Select(static row => row.item_id),
            Category.GASHA_TICKET => Master
                .item_gasha_ticket.data.Where(static row => row.show_flag != 0 && TimeFunction.IsNow(row.begin_date, row.end_date))
                .Select(static row => row.item_id),
            Category.EXCHANGE => Master
                .item_medal.data.Where(static row =>
                    row.show_flag != 0 && (row.span_type == AnyTime || TimeFunction.IsNow(row.begin_date, row.end_date))
                )
                .Select(static row => row.item_id),
            _ => [],
        };
}
