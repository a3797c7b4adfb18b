using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>Why a reward was given, as its icon shows.</summary>
public enum RewardItemType
{
    Normal,
    First,
    Bonus,
    Contribution,
    LimitedTime,
    LimitedReward,
}

/// <summary>One entry of a list of items on the screen.</summary>
public sealed class ItemParamData(ItemCategory.Type itemType, int itemId, int count, long instanseId = -1)
{
    public ItemCategory.Type ItemType { get; } = itemType;
    public int ItemId { get; } = itemId;
    public int Count { get; private set; } = count;

    /// <summary>The piece of equipment, -1 for none.</summary>
    public long InstanseId { get; } = instanseId;

    /// <summary>So many of them a bonus has added.</summary>
    public int BonusCount { get; set; }

    public void UpdateCount(int count) => Count = count;
}

public static class ItemParamFunction
{
    /// <summary>Adds up entries of the same item. The first one stays.</summary>
    public static void SummarizeSameItem(List<ItemParamData> itemParams)
    {
        var merged = new List<ItemParamData>();
        foreach (var item in itemParams)
        {
            if (merged.Find(known => known.ItemType == item.ItemType && known.ItemId == item.ItemId) is { } known)
                known.UpdateCount(Math.Max(-1, known.Count + item.Count));
            else
                merged.Add(item);
        }
        itemParams.Clear();
        itemParams.AddRange(merged);
    }

    /// <summary>What players wish for most comes first, money last.</summary>
    public static void SortRewardListByCategory(List<ItemParamData> itemParams)
    {
        var sorted = itemParams
            .OrderBy(static item => PlaceOf(item.ItemType))
            .ThenBy(static item => item.ItemType)
            .ThenBy(static item => item.ItemId)
            .ToArray();
        itemParams.Clear();
        itemParams.AddRange(sorted);
    }

    private static int PlaceOf(ItemCategory.Type type) =>
        type switch
        {
            ItemCategory.Type.STONE
            or ItemCategory.Type.SHARD
            or ItemCategory.Type.GASHA_TICKET
            or ItemCategory.Type.MULTI_SHARD
            or ItemCategory.Type.PLENTY_SHARD => 0,
            ItemCategory.Type.QUIB => 2,
            _ => 1,
        };
}
