using Vortan.Data.Items;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

/// <summary>What items are called, how many of them the player has and may have, and what the player just got.</summary>
public sealed partial class ItemParameter : Component
{
    /// <summary>General items that are room for more: in the equipment box, and for presets of parties.</summary>
    internal const int PresetRoom = 2;

    /// <summary>The general item that empties a slot of equipment.</summary>
    public const int Remover = 3;

    /// <exception cref="KeyNotFoundException">No such item.</exception>
    public string GetItemName(ItemCategory.Type type, int id) => ItemCategoryInfo.Of(type).NameOf(id);

    public string GetItemInfo(ItemCategory.Type type, int id) => ItemCategoryInfo.Of(type).DetailOf(id);

    /// <summary>The name of a whole category.</summary>
    public string GetItemName(ItemCategory.Type type)
    {
        var info = ItemCategoryInfo.Of(type);
        return info.TabText is { } id ? ItemCategoryInfo.Text(LanguageMasterData.Kind.ITL, id) : info.TabName ?? info.NameOf(0);
    }

    public long GetItemNum(ItemCategory.Type type, int id) =>
        (ItemCategoryInfo.Of(type).CountOf ?? throw NotCounted(type))(Here.Player, id);

    public long GetItemCountLimit(ItemCategory.Type type, int id) => (ItemCategoryInfo.Of(type).LimitOf ?? throw NotCounted(type))(id);

    /// <summary>Some things turn into something else at once, so they have no count.</summary>
    public static bool IsCounted(ItemCategory.Type type) => ItemCategoryInfo.IsCounted(type);

    /// <summary>Everything of a category that the player has, each kind once.</summary>
    public List<ItemParamData> ItemsOf(ItemCategory.Type type)
    {
        var owned = Here.Player.Item;
        var items = type switch
        {
            ItemCategory.Type.SHARD => owned.characterShards.Select(static shard => shard.characterType),
            ItemCategory.Type.PLENTY_SHARD => owned.characterPlentyShards.Select(static shard => shard.characterType),
            ItemCategory.Type.EQUIPMENT => owned.equipItems.Select(static piece => piece.equipId).Distinct().Order(),
            ItemCategory.Type.CONTENTS_TRIGGER_KEY => owned.UnlockItems.Select(static key => key.ItemId).Order(),
            ItemCategory.Type.STONE or ItemCategory.Type.QUIB or ItemCategory.Type.ENERGY_TANK => [0],
            _ => owned.otherItem.FirstOrDefault(group => group.type == type)?.paramList.Select(static item => item.id).Order()
                ?? Enumerable.Empty<int>(),
        };
        return
        [
            .. items
                .Select(id => new ItemParamData(type, id, (int)Math.Min(int.MaxValue, GetItemNum(type, id))))
                .Where(static item => item.Count > 0),
        ];
    }

    /// <summary>With so many more, the player would be at the limit or above.</summary>
    public bool isItemCountOver(ItemCategory.Type type, int id, int addCount) => isItemCountOver(type, id, GetItemNum(type, id) + addCount);

    public bool isItemCountOver(ItemCategory.Type type, int id, long count) => count >= GetItemCountLimit(type, id);

    /// <summary>Pieces of all kinds lie in one chest.</summary>
    public bool IsChestFull => isItemCountOver(ItemCategory.Type.EQUIPMENT, -1, 0);

    /// <summary>The count that a message carries: a number of 4 or 8 bytes, the highest first.</summary>
    /// <exception cref="InvalidDataException"/>
    public static long GetItemNum(IReadOnlyCollection<byte>? num) =>
        num?.Count switch
        {
            null or 0 => 0,
            4 or 8 => (long)new BigInteger([.. num], isBigEndian: true),
            _ => throw new InvalidDataException($"A count of {num.Count} bytes."),
        };

    /// <summary>Stores a new count. More or fewer of some items open or close stories.</summary>
    public void UpdateItem(ItemCategory.Type type, int id, long count)
    {
        var info = ItemCategoryInfo.Of(type);
        var write = info.Write ?? throw NotCounted(type);
        var threshold = StoryThreshold(type, id);
        var before = GetItemNum(type, id);
        write(Here.Player, id, count);
        if (threshold is { } limit && before >= limit != GetItemNum(type, id) >= limit)
            Here.Player.Story.RemoveStoryInfo(StoryType.Event);
    }

    /// <summary>Empties a category before the server sends all of it again.</summary>
    public void ClearItem(ItemCategory.Type type) => ItemCategoryInfo.Of(type).Clear(Here.Player);

    private static int? StoryThreshold(ItemCategory.Type type, int id)
    {
        if (Here.Player.Story.GetStoryInfoList(StoryType.Event).Count == 0)
            return null;
        int? threshold = null;
        foreach (var row in Here.Master.story_event_open_trigger.data)
        {
            if (row.condition_id == (int)EventOpening.Fighter && type == ItemCategory.Type.SHARD && row.condition_param1 == id)
                threshold = row.condition_param2;
            if (row.condition_id == (int)EventOpening.Item && row.condition_param1 == (int)type && row.condition_param2 == id)
                threshold = row.condition_param3;
        }
        return threshold;
    }

    private static ArgumentException NotCounted(ItemCategory.Type type) => new($"Items of {type} are not counted.");
}
