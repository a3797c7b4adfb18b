using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Rules.Master;

namespace Vortan.Tests.Player;

internal static class Belongings
{
    /// <summary>Everything that the player has, in an order of its own.</summary>
    public static string[] Describe(UserData data)
    {
        var item = data.Item;
        return
        [
            $"quib {item.quib}, stones {item.Stones}, tank {data.common.stamina.tankValue}",
            // Since when a full gauge is full says nothing.
            data.common.stamina.GetMaxRecoverySec() == 0
                ? "rested"
                : $"rested at {data.common.stamina.recoveryTime}",
            .. data.unit.unitInfo.OrderBy(unit => unit.id).Select(StoredJson),
            .. item.equipItems.OrderBy(piece => piece.id).Select(StoredJson),
            .. item.characterShards.Where(shard => shard.count > 0).OrderBy(shard => shard.characterType).Select(StoredJson),
            // Slips are counted in the answer about deliveries; their count in a grant isn't read.
            .. item
                .otherItem.Where(group => group.type != ItemCategory.Type.DISPATCH)
                .SelectMany(group => group.paramList.Where(entry => entry.num > 0).Select(entry => $"{group.type} {entry.id}: {entry.num}"))
                .Order(),
            .. data.Story.Status.OrderBy(status => status.StoryId).Select(StoredJson),
        ];
    }

    private static string StoredJson(object value) => $"{value.GetType().Name} {StoredFields.ToJson(value)}";
}
