/*
 * Reads the gift rows of a pack and shows them, either as rows in a dialog or as one small icon.
 * Rows with the same reward_group_id are alternatives to each other, and IsFixed tells from that
 * whether the player gets all the gifts. GachaButton hands the rows from Of to ShowGift, while
 * GachaContext turns them into items with ItemsOf for the dialog that Gifts fills.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Draws;

/// <summary>What comes with a draw.</summary>
internal static class DrawGifts
{
    /// <summary>Gifts below each other in a dialog: picture, name, what it is for, how many.</summary>
    public static ThingList<ItemParamData> Gifts(this UiKit ui)
    {
        var list = ui.Rows<ItemParamData>(
            static (item, row) =>
                row.Show(Things.GetItemName(item.ItemType, item.ItemId), Things.GetItemInfo(item.ItemType, item.ItemId))
                    .Picture(icon => icon.ShowItem(item.ItemType, item.ItemId))
                    .Count($"×{Numbers.Grouped(item.Count)}"),
            static item => SceneRoot.Instance.OpenItem(item.ItemType, item.ItemId),
            height: 128,
            width: BoxDialogs.Inner
        );
        list.Least = 0;
        return list;
    }

    public static IReadOnlyList<gasha_reward.Data> Of(gasha_pack.Data pack) =>
        Master.gasha_reward.Rows(static row => row.reward_pack_id, pack.reward_pack_id);

    public static IEnumerable<ItemParamData> ItemsOf(IEnumerable<gasha_reward.Data> gifts) =>
        gifts.Select(static gift => new ItemParamData((ItemCategory.Type)gift.item_type, gift.item_id, gift.item_num));

    /// <summary>One gift comes from each group.</summary>
    public static bool IsFixed(IReadOnlyList<gasha_reward.Data> gifts) =>
        gifts.DistinctBy(static gift => gift.reward_group_id).Count() == gifts.Count;

    /// <summary>Shows the first gift. Ribbons of several fighters have a picture for any fighter.</summary>
    public static void ShowGift(this FrameIcon icon, IReadOnlyList<gasha_reward.Data> gifts, bool isCounted)
    {
        // Set both ways, since a button reuses its icon for the next draw and may have hidden it
        // before.
        icon.Owner.Active = gifts.Count > 0;
        if (gifts.Count == 0)
            return;
        // Groups 1, 1, 2 are two groups in three rows, so the words are "?"; groups 1, 2 give the
        // number of the first gift, or nothing if isCounted is false.
        var (type, words) = (
            (ItemCategory.Type)gifts[0].item_type,
            !IsFixed(gifts) ? "?"
            : isCounted ? $"×{Numbers.Grouped(gifts[0].item_num)}"
            : ""
        );
        uint? anyFighter = type switch
        {
            ItemCategory.Type.SHARD => Tint.LimeHigh,
            ItemCategory.Type.MULTI_SHARD => Tint.White,
            ItemCategory.Type.PLENTY_SHARD => Tint.GoldHigh,
            _ => null,
        };
        // Counts only rows of the first gift's type, so a single shard row beside a row of another
        // type still shows its own picture.
        if (anyFighter is { } color && gifts.Count(gift => gift.item_type == gifts[0].item_type) > 1)
        {
            icon.ShowPainted(Surfaces.Icon("fighter", icon.size, color));
            icon.Numbers("", words);
        }
        else
            icon.ShowThing(type, gifts[0].item_id, words: words);
    }
}
