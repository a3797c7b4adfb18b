using Vortan.Core;
using Vortan.Rules.Master;

namespace Vortan.Data.Rules;

/// <summary>Titles that the player has, and what counts of them.</summary>
public static partial class TitlePlateUtility
{
    /// <summary>The player's titles, and those open to all.</summary>
    public static IEnumerable<int> UserTitleItemIds =>
        (Here.Player.Item.otherItem.FirstOrDefault(static group => group.type == ItemCategory.Type.TITLE)?.paramList ?? [])
            .Select(static item => item.id)
            .Union(Here.Master.item_title.data.Where(static row => row.title_type == 0).Select(static row => row.item_id));

    /// <summary>The titles whose bonus counts now. Titles of one group are grades, of which only the last counts.</summary>
    public static IEnumerable<item_title_param.Data> GetValidTitleItemsByUserData() =>
        UserTitleItemIds
            .Select(static id => Here.Master.item_title_param.GetData(id))
            .OfType<item_title_param.Data>()
            .GroupBy(static title => title.title_group_id)
            .Select(static group => group.MaxBy(static title => title.title_id)!)
            .Where(IsValid);

    /// <summary>Whether its bonus counts now.</summary>
    public static bool IsValid(item_title_param.Data title) =>
        (title.title_status_event_flag == 0 || (title.title_status_event_flag == 1 && IsBetween(title)))
        && (title.title_status_config_flag == 0 || IsEquipped(title));

    private static bool IsEquipped(item_title_param.Data title) =>
        Here.Master.item_title_param.GetData(Here.Player.common.titleItemId)?.title_group_id == title.title_group_id;

    public static bool IsBetween(item_title_param.Data title) =>
        TimeFunction.GetUnixDateDateTime(title.title_status_begin_date, isJSTString: true) <= TimeFunction.NowDateTime
        && TimeFunction.NowDateTime <= TimeFunction.GetUnixDateDateTime(title.title_status_end_date, isJSTString: true);
}
