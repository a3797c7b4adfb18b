namespace Vortan.Game.Items;

/// <summary>Things with their names and what they are good for, in dialogs about rewards.</summary>
public static class RewardRows
{
    public static ThingList<ItemParamData> Rewards(this UiKit ui)
    {
        var list = ui.Rows<ItemParamData>(
            static (item, row) =>
            {
                row.Show(Things.GetItemName(item.ItemType, item.ItemId), Things.GetItemInfo(item.ItemType, item.ItemId))
                    .Picture(icon => icon.ShowItem(item));
            },
            height: 196,
            width: BoxDialogs.Inner - 56
        );
        list.Least = 0;
        return list;
    }
}
