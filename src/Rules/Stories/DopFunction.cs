using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

public enum DopType
{
    Normal,
    Raid,
}

/// <summary>
/// Tandem, for one player at one moment: the stages that two players fight together, and the giants that all players wear down.
/// A stage is known by its row of <c>coop_level</c>, whose number is its "dop id".
/// </summary>
public sealed class DopFunction(StoryFunction stories)
{
    public const int SUPPORT_MEMBER_COUNT = 10,
        BONDS_MEDAL_ID = 70001,
        MostRewardsToday = 3;

    /// <summary>The banner of Tandem while it is locked or taught.</summary>
    public const int TutorialPicture = 10999900;

    private const int None = -1;

    private OriginalMasterData Master => stories.Tables.Master;

    /// <summary>The events that go on now.</summary>
    public IReadOnlyList<story_event.Data> GetStoryEventList() =>
        [
            .. stories
                .Tables.Runs.Where(run =>
                    run.Row.story_event_mode_id == (int)EventStoryModeType.Dop
                    && Array.Exists(run.Periods, period => period.Contains(stories.Now))
                )
                .Select(static run => run.Row),
        ];

    /// <summary>Stages for the lessons. They belong to no event.</summary>
    public IEnumerable<coop_level.Data> GetTutorialLevels() => Master.coop_level.data.Where(static row => row.coop_room_id == None);

    public coop_level.Data? LevelOf(int dopId) => dopId < 0 ? null : Master.coop_level.GetData(dopId);

    /// <summary>The stage of a group by its number there, as commands name it.</summary>
    public coop_level.Data? LevelOf(int groupId, int stageId) =>
        Master.coop_level.Rows(static row => row.coop_level_id, groupId).FirstOrDefault(row => row.coop_stage_id == stageId);

    /// <summary>The giant or other opponent of a stage.</summary>
    public coop_character.Data? OpponentOf(int dopId) =>
        LevelOf(dopId) is { } level && Master.coop_party.GetData(level.enemy_coop_party_id) is { } party
            ? Master.coop_character.GetData(party.coop_party_character1_id)
            : null;

    public DopType GetDopTypeByDopId(int dopId) => RaidStageOf(dopId) == null ? DopType.Normal : DopType.Raid;

    /// <summary>The stage on the map of an event where a giant waits; nothing for ordinary rounds.</summary>
    public story_master.Data? RaidStageOf(int dopId) =>
        dopId < 0
            ? null
            : Master
                .story_master.Rows(static row => row.coop_level_id, dopId)
                .FirstOrDefault(static row => StoryFunction.GetSpecialBattleType(row) == StoryFunction.SpecialBattleType.DopRaid);

    /// <summary>Whether a stage can only be fought by two players.</summary>
    public bool IsForTwo(int storyMasterId) =>
        LevelOf(storyMasterId) != null
        || Master.story_master.GetData(storyMasterId) is { special_battle_type: (short)StoryFunction.SpecialBattleType.DopRaid };

    /// <summary>When the present run of the stage's event began and ends; nothing while it is closed.</summary>
    public Period? RunOf(int dopId)
    {
        if (stories.GetNumber(RaidStageOf(dopId)?.story_master_id ?? dopId) is not { } number)
            return null;
        var period = stories.PeriodOf(number);
        return period.Contains(stories.Now) ? period : null;
    }

    public bool IsInSession(int dopId) => LevelOf(dopId) != null && RunOf(dopId) != null;

    /// <summary>The stages of an event, the newest first.</summary>
    public List<coop_level.Data> GetLevels(int groupId) =>
        [
            .. stories
                .Tables.OfGroup(groupId)
                .SelectMany(static episode => episode.Stages)
                .Select(stage => LevelOf(stage))
                .OfType<coop_level.Data>()
                .Where(row => row.coop_room_id != None && IsInSession(row.id))
                .OrderByDescending(static row => row.coop_stage_id),
        ];

    public bool HasAnyLimitedReward(coop_level.Data level) =>
        level.coop_reward_table_id != None || level.coop_reward_bonus_table_id != None;

    public static bool IsSynchronization(coop_level.Data level) =>
        Math.Max(level.sync_level, Math.Max(level.sync_class, level.sync_rank)) >= 0;

    public long GetRaidBossMaxHp(int dopId) => HealthOf(dopId, static row => row.raid_boss_health);

    /// <summary>What a giant can lose in one battle.</summary>
    public long GetRaidBossBattleHp(int dopId) => HealthOf(dopId, static row => row.raid_boss_battle_health);

    /// <summary>Everything that a stage can give: rewards given once, a few times a day, and as drops.</summary>
    /// <param name="isHost">The host of the room gets more.</param>
    /// <param name="isDefeatToo">Also what a lost battle gives.</param>
    public List<RewardIconParam> GetRewards(int dopId, bool isHost = true, bool isDefeatToo = true)
    {
        var rewards = new StoryFunction.DetailRewardItemIconInitializeParams();
        if (LevelOf(dopId) is not { } level)
            return rewards.GetList();
        rewards.AddRangeOrSummarizeItemCount(stories.GetRewardItemInitializeParamsByStoryFirstDrop(level.coop_first_drop_table_id));
        rewards.AddRangeOrSummarizeItemCount(
            stories.GetRewardItemInitializeParamsByCoopReward(RewardItemType.LimitedReward, level.coop_reward_table_id)
        );
        if (isHost)
            rewards.AddRangeOrSummarizeItemCount(
                stories.GetRewardItemInitializeParamsByCoopReward(RewardItemType.Bonus, level.coop_reward_bonus_table_id)
            );
        rewards.AddRangeOrSummarizeItemCount(
            stories.GetRewardItemInitializeParamsByCoopReward(RewardItemType.Contribution, level.coop_raid_reward_bonus_table_id)
        );
        rewards.AddRangeOrSummarizeItemCount(stories.GetRewardItemInitializeParamsByStoryItemDrop(level.coop_item_drop_table_win_id));
        if (isDefeatToo)
            rewards.AddRangeOrSummarizeItemCount(stories.GetRewardItemInitializeParamsByStoryItemDrop(level.coop_item_drop_table_lose_id));
        return rewards.GetList();
    }

    /// <summary>The winds that hit the opponent harder than others.</summary>
    public IReadOnlyList<int> GetFavoriteAttributes(int dopId)
    {
        if (LevelOf(dopId) is not { } level || Master.coop_party.GetData(level.enemy_coop_party_id) is not { } party)
            return [];
        var opponents = party
            .coop_party_characters_id.Where(static id => id >= 0)
            .Select(id => (int)(Master.coop_character.GetData(id)?.attribute_id ?? None));
        return stories.WindsAgainst(opponents);
    }

    /// <summary>How the friends who stay at home strengthen the one who goes: the last row that they reach together.</summary>
    public static coop_link_boost.Table? LinkOf(coop_link_boost.Data? boost, int supportPower) =>
        boost?.table.FindLast(row => row.battle_point_floor_num < supportPower);

    private long HealthOf(int dopId, Func<raid_health.Data, string> column) =>
        Master.raid_health.data.Find(row => row.event_type == 0 && row.event_id == dopId) is { } row
        && long.TryParse(column(row), out var health)
            ? health
            : 0;
}
