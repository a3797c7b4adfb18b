using Vortan.Api;

namespace Vortan.Game.Draws;

/// <summary>One thing of a draw.</summary>
/// <param name="Fighter">The fighter that it belongs to; 0 for things.</param>
/// <param name="IsGold">Gold ribbons, which awaken the fighter.</param>
/// <param name="IsNew">The player had none of these before, nor from an earlier kite of the same draw.</param>
/// <param name="Before">Ribbons of this kind when the kite came.</param>
/// <param name="Pins">Pins in place of ribbons that the fighter can't use.</param>
public sealed record Drawn(Item Item, int Fighter, bool IsGold, bool IsNew, int Before, int After, int Pins)
{
    /// <summary>Rarity of gold ribbons: it depends on their number, not on the fighter.</summary>
    public int Grade { get; init; }

    public int Rarity =>
        IsGold ? Grade
        : Fighter == 0 ? 0
        : Math.Clamp((int)(Master.character_property_master.GetData(Fighter)?.character_rarity ?? 0), 0, 2);
}

/// <summary>What one draw brought, in the order of the server's answer.</summary>
/// <param name="IsFever">More ribbons than usual came.</param>
public sealed record DrawResult(GashaInfo Pack, IReadOnlyList<Drawn> Things, bool IsFever = false)
{
    /// <summary>The same draw as it is offered after this one; null if it isn't, and in the tutorial.</summary>
    public GachaSeries? Next { get; init; }

    /// <summary>Fighters with an entrance of their own. Gold ribbons and items are only listed.</summary>
    public IEnumerable<Drawn> Fighters => Things.Where(static thing => thing.Fighter != 0 && !thing.IsGold);
    public int BestRarity => Things.Select(static thing => thing.Rarity).DefaultIfEmpty().Max();

    /// <param name="before">What the player held when the answer came.</param>
    public static DrawResult Of(GashaInfo pack, IEnumerable<RewardResult> rewards, ItemInsResult? before) =>
        Of(
            pack,
            rewards,
            (fighter, isGold) =>
                before?.resultCharacterList.Find(changed => changed.id == fighter) is { } old
                    ? isGold
                        ? old.oldPlentyZpower
                        : old.oldZpower
                    // Missing when all ribbons became pins.
                    : OwnedOf(fighter, isGold)
        );

    /// <param name="hadBefore">Ribbons of a fighter; the golden ones, if the second value says so.</param>
    private static DrawResult Of(GashaInfo pack, IEnumerable<RewardResult> rewards, Func<int, bool, int> hadBefore)
    {
        var (held, things) = (new Dictionary<(int, bool), int>(), new List<Drawn>());
        foreach (var reward in rewards)
        {
            var (type, id, count) = ((ItemCategory.Type)reward.Item.CategoryId, reward.Item.ItemId, reward.Item.ItemCount);
            var isGold = type == ItemCategory.Type.PLENTY_SHARD;
            if (!isGold && type != ItemCategory.Type.SHARD)
            {
                things.Add(new Drawn(reward.Item, 0, false, false, 0, 0, 0));
                continue;
            }
            var pins = PinsOf(reward);
            var had = held.TryGetValue((id, isGold), out var running) ? running : hadBefore(id, isGold);
            // The first rank may need no ribbons, but a fighter without any is not owned.
            var needed = isGold ? 1 : Math.Max(1, UserDataRoot.Instance.characterParameter.GetMinShardMasterData(id)?.shard_num ?? 1);
            things.Add(
                new Drawn(
                    reward.Item,
                    id,
                    isGold,
                    had < needed && had + count >= needed,
                    had,
                    held[(id, isGold)] = had + count - pins,
                    pins
                )
                {
                    Grade = isGold ? GradeOf(pack, reward.Item) : 0,
                }
            );
        }
        return new DrawResult(pack, things, GachaFunction.HasGust(pack));
    }

    private static int OwnedOf(int fighter, bool isGold)
    {
        var owned = Player.Item;
        return (isGold ? owned.GetPlentyShard(fighter)?.count : owned.GetShard(fighter)?.count) ?? 0;
    }

    private static int GradeOf(GashaInfo pack, Item item)
    {
        var row = Master
            .gasha_table.Rows(static table => table.gasha_pack_id, pack.GashaPackId)
            .SelectMany(static table => Master.gasha_table_item.Rows(table.gasha_table_id))
            .FirstOrDefault(row => (row.item_type, row.item_id, row.item_num) == (item.CategoryId, item.ItemId, item.ItemCount));
        return Math.Clamp((int)(row?.pickup_flag ?? 0), 0, 2);
    }

    private static int PinsOf(RewardResult reward) =>
        reward.ItemInsList.Find(change => change.ItemType == (short)ItemCategory.Type.EXCHANGE)?.ItemVar ?? 0;
}
