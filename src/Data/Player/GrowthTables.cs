using Vortan.Data.Characters;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

// Rows of the tables by which characters grow, for gauges and rewards.
public sealed partial class CharacterParameter
{
    /// <summary>The level that an amount of experience reaches, or the next one.</summary>
    public exp_master.Data? GetExpMasterData(int characterId, long exp, bool isNext) =>
        characterId == CharacterID.Invalid
            ? null
            : ExpTable.RowOf(RarityOf(characterId), ExpTable.LevelOf(RarityOf(characterId), exp) + (isNext ? 1 : 0));

    public exp_master.Data? GetExpMasterData(Api.ExperienceInfo expInfo) => GetExpMasterData(expInfo.Id, expInfo.Experience, isNext: false);

    /// <summary>The rank that a number of shards reaches, or the next one.</summary>
    public shard_master.Data? GetShardMasterData(int characterId, int shardCount, bool isNext)
    {
        if (characterId == CharacterID.Invalid)
            return null;
        var rows = OriginalMasterCharacter.Get_shard_master(RarityOf(characterId));
        if (rows.Count == 0)
            return null;
        var reached = Math.Max(rows.TakeWhile(row => row.shard_num <= shardCount).Count() - 1, 0);
        return rows[Math.Min(reached + (isNext ? 1 : 0), rows.Count - 1)];
    }

    /// <summary>What the next star needs; null when the fighter has all of them.</summary>
    public shard_master.Data? NextStar(int characterId, int shardCount) =>
        GetShardMasterData(characterId, shardCount, isNext: true) is { } next && next.shard_num > shardCount ? next : null;

    public shard_master.Data? GetShardMasterData(int characterId) =>
        GetShardMasterData(characterId, Here.Player.Item.GetShard(characterId)?.count ?? 0, isNext: false);

    public shard_master.Data? GetShardMasterData(Api.ItemIns shardItem) =>
        GetShardMasterData(shardItem.ItemId, (int)ItemParameter.GetItemNum(shardItem.ItemNum), isNext: false);

    /// <summary>The shards for which a player gets the character.</summary>
    public shard_master.Data? GetMinShardMasterData(int characterId) =>
        OriginalMasterCharacter.Get_shard_master(RarityOf(characterId)).FirstOrDefault(static row => row.chara_rank == 0);

    /// <summary>The level of friendship that a number of points reaches within a lap, or the next one.</summary>
    public friendship_point_master.Table? GetFriendshipPointData(int characterId, int lap, int friendshipPoint, bool isNext)
    {
        var rows = Friendship.LapOf(Friendship.StepsOf(Here.Master, characterId), lap);
        var above = rows.FindIndex(row => row.friendship_point > friendshipPoint);
        return above < 0 ? rows.LastOrDefault() : rows.ElementAtOrDefault(isNext ? above : above - 1);
    }

    /// <summary>The reward of a level of friendship. Levels without one of their own share another.</summary>
    public friendship_item_master.Data? GetFriendshipItemData(int characterId, int lap, int level) =>
        Friendship.RewardOf(
            Here.Master,
            OriginalMasterCharacter.Get_property_master(characterId)?.friendship_item_group_id ?? -1,
            lap,
            level
        );

    private static int RarityOf(int characterId) => OriginalMasterCharacter.Get_property_master(characterId)?.character_rarity ?? -1;
}
