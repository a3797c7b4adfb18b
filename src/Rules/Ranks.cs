using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>Ranks by shards. The first rank makes a fighter the player's own.</summary>
public static class Ranks
{
    /// <summary>The shards that each rank takes for fighters of a rarity, lowest first.</summary>
    public static IReadOnlyList<shard_master.Data> StepsOf(OriginalMasterData master, int rarity) =>
        master.shard_master.Rows(static row => (int)row.rarity, rarity);

    /// <summary>-1 when the shards do not reach the first rank, or nothing is known of this rarity.</summary>
    public static int RankOf(OriginalMasterData master, int rarity, long shards)
    {
        var rank = -1;
        foreach (var step in StepsOf(master, rarity))
        {
            if (step.shard_num > shards)
                return step.chara_rank - 1;
            rank = step.chara_rank;
        }
        return rank;
    }

    /// <summary>Shards beyond this number have no use.</summary>
    public static int MostShards(OriginalMasterData master, int characterId)
    {
        var limit = master.item_shard.GetData(characterId)?.num_limit ?? -1;
        if (limit >= 0)
            return limit;
        var rarity = master.character_property_master.GetData(characterId)?.character_rarity ?? 0;
        return StepsOf(master, rarity) is [.., var last] ? last.shard_num : 0;
    }
}
