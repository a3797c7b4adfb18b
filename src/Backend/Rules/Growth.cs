using Vortan.Api;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Ranks by ribbons, levels by experience.</summary>
internal static class Growth
{
    /// <summary>All fighters that can be collected.</summary>
    public static IEnumerable<character_property_master.Data> Collection(this Turn turn) =>
        turn.Master.character_property_master.data.Where(row => row.character_release_flag != 0 && row.event_character_flag == 0);

    /// <summary>Fighters that come in draws: all but the hero and those of stories.</summary>
    public static IEnumerable<character_property_master.Data> Drawn(this Turn turn) =>
        turn.Master.character_property_master.data.Where(static row => row.character_release_flag == 1 && row.character_id < Progress.Hero);

    /// <summary>The steps of a fighter's rank, lowest first. The first one makes the fighter the player's own.</summary>
    public static IReadOnlyList<shard_master.Data> RanksOf(this Turn turn, int fighter) =>
        Ranks.StepsOf(turn.Master, turn.RarityOf(fighter));

    public static short RarityOf(this Turn turn, int fighter) =>
        turn.Master.character_property_master.GetData(fighter)?.character_rarity ?? 0;

    public static int AwakeningOf(this Turn turn, CharacterInfo fighter) =>
        fighter.CharaRank < Awakening.NeededRank
            ? 0
            : Awakening.RankOf(turn.Master, fighter.CharacterId, turn.Held(Category.PLENTY_SHARD, fighter.CharacterId));

    public static CharacterInfo AddFighter(this Turn turn, int id)
    {
        var experience = Levels.OfNewcomer(turn.Master);
        var fighter = new CharacterInfo
        {
            CharacterId = (short)id,
            CharaExp = experience,
            CharaLevel = turn.LevelAt(id, experience),
            FriendshipLevel = 0,
            FriendshipLapNum = 1,
            BoostList = [new CharacterBoostInfo(1, 0, 0)],
            CreateTime = turn.Now,
        };
        turn.Player.Fighters.All.Add(fighter);
        turn.SetRank(fighter);
        return fighter;
    }

    /// <summary>Owners of a fighter have at least the ribbons with which the fighter joins.</summary>
    public static void FillUpRibbons(this Turn turn, int fighter)
    {
        var (holdings, needed) = (turn.Player.Holdings, turn.RanksOf(fighter).FirstOrDefault()?.shard_num ?? 0);
        holdings[Category.SHARD, fighter] = Math.Max(holdings[Category.SHARD, fighter], needed);
    }

    /// <summary>Rank and awakening follow from the ribbons held.</summary>
    public static void SetRank(this Turn turn, CharacterInfo fighter)
    {
        var ribbons = turn.Player.Holdings[Category.SHARD, fighter.CharacterId];
        fighter.CharaRank = (byte)Math.Max(0, Ranks.RankOf(turn.Master, turn.RarityOf(fighter.CharacterId), ribbons));
        fighter.CharaAwakenRank = (byte)turn.AwakeningOf(fighter);
    }

    public static int LevelAt(this Turn turn, int fighter, long experience) =>
        Levels.LevelOf(turn.Master, turn.RarityOf(fighter), experience);

    public static long ExperienceFor(this Turn turn, int fighter, int level) =>
        Levels.RowOf(turn.Master, turn.RarityOf(fighter), level)?.exp_num ?? 0;

    /// <summary>Adds experience up to the level that the fighter's boards allow.</summary>
    /// <param name="withoutBonus">The part of the experience that no event has added; all of it when left out.</param>
    public static ExperienceInfo Train(this Turn turn, CharacterInfo fighter, long gain, long? withoutBonus = null)
    {
        var before = fighter.CharaExp;
        var most = Levels.RowOf(turn.Master, turn.RarityOf(fighter.CharacterId), turn.LevelCap(fighter))?.exp_num ?? before + gain;
        fighter.CharaExp = Math.Max(before, Math.Min(before + gain, most));
        fighter.CharaLevel = turn.LevelAt(fighter.CharacterId, fighter.CharaExp);
        turn.Reach(MissionCondition.LevelReached, fighter.CharaLevel);
        return new ExperienceInfo(fighter.CharacterId, before, withoutBonus ?? gain, gain, fighter.CharaExp - before);
    }

    /// <summary>Each board opened raises the level that can be reached.</summary>
    public static int LevelCap(this Turn turn, CharacterInfo fighter) =>
        Levels.CapOf(turn.Master, fighter.CharacterId, fighter.BoostList.Count) is > 0 and var cap ? cap : Levels.Most;

    /// <summary>Friendship runs in laps through its levels; each level reached may bring a gift.</summary>
    public static FriendshipPointStatus Befriend(this Turn turn, CharacterInfo fighter, int gain)
    {
        var kind = turn.Master.character_property_master.GetData(fighter.CharacterId);
        var steps = kind == null ? [] : turn.Master.friendship_point_master.GetData(kind.friendship_table_id)?.table ?? [];
        var rewards = new List<RewardResult>();
        fighter.FriendshipPoint += gain;
        while (Friendship.LapOf(steps, fighter.FriendshipLapNum) is [.., var top] lap)
        {
            var reached = Math.Max(
                fighter.FriendshipLevel,
                lap.LastOrDefault(step => step.friendship_point <= fighter.FriendshipPoint)?.friendship_level ?? 0
            );
            for (var level = fighter.FriendshipLevel + 1; level <= reached; level++)
                rewards.AddRange(
                    turn.Give(Friendship.GiftsOf(turn.Master, kind!.friendship_item_group_id, fighter.FriendshipLapNum, level))
                );
            fighter.FriendshipLevel = reached;
            if (reached < top.friendship_level || top.friendship_point <= 0 || fighter.FriendshipLapNum == short.MaxValue)
                break;
            fighter.FriendshipPoint -= top.friendship_point;
            (fighter.FriendshipLapNum, fighter.FriendshipLevel) = ((short)(fighter.FriendshipLapNum + 1), 0);
        }
        return new FriendshipPointStatus(
            fighter.CharacterId,
            fighter.FriendshipLapNum,
            fighter.FriendshipLevel,
            fighter.FriendshipPoint,
            gain,
            0,
            rewards
        );
    }
}
