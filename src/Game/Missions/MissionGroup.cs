using Vortan.Api;

namespace Vortan.Game.Missions;

/// <summary>Something good that an event's missions bring, and how much of it the player has.</summary>
public sealed record MissionPrize(ItemParamData Item, int Got)
{
    public bool IsTaken => Got >= Item.Count;
}

/// <summary>The missions of one event.</summary>
public sealed record MissionGroup(int Id, IReadOnlyList<MissionInfoData> Missions, IReadOnlyList<MissionPrize> Prizes)
{
    public int Complete => Missions.Count(static mission => mission.is_complete);

    /// <summary>When its missions end; after that, when their rewards go. Missions that have to be paid for can be opened until then.</summary>
    public long End =>
        Missions.FirstOrDefault(static mission => mission.IsUnpaid) is { } locked ? EndOfSale(locked)
        : Missions.Min(static mission => mission.mission_end_time) is var end && end > TimeFunction.NowUnixTime ? end
        : Missions.Min(static mission => mission.reward_end_date);
    public bool IsLocked => Missions.Any(static mission => mission.IsLocked);

    /// <summary>A key that opens them may run out before the offer does.</summary>
    private static long EndOfSale(MissionInfoData mission)
    {
        const int ItemCount = 1;
        if (mission.Sale is not { } sale)
            return 0;
        var end = TimeFunction.ToUnixTime(TimeFunction.GetUnixDateDateTime(sale.end_date, isJSTString: true));
        return
            mission.unlockStatus == TypeInfoUnlockStatus.Unlocked
            && mission.Trigger is { condition_id: ItemCount, condition_param1: (int)ItemCategory.Type.CONTENTS_TRIGGER_KEY } trigger
            && Player.Item.UnlockItems.Find(key => key.ItemId == trigger.condition_param2) is { } key
            && key.EndDate < end
            && TimeFunction.NowUnixTime < key.EndDate
            ? key.EndDate
            : end;
    }

    public string GetName(World world) => Words.Of(world, Kind.MISSION_CATEGORY_NAME, Missions[0].Mission.category_name);

    /// <summary>Where something can be collected comes first.</summary>
    /// <param name="gains">What was collected before, and what not.</param>
    public static List<MissionGroup> Of(IEnumerable<MissionInfoData> missions, IReadOnlyList<MissionGainInfo> gains) =>
        [
            .. missions
                .GroupBy(static mission => mission.Mission.banner_id)
                .Select(group => new MissionGroup(group.Key, [.. group], PrizesOf(group.Key, gains)))
                .OrderBy(static group => group.Complete == 0)
                .ThenBy(static group => group.Missions[0].Mission.missionlist_sort_id),
        ];

    private static List<MissionPrize> PrizesOf(int banner, IReadOnlyList<MissionGainInfo> gains)
    {
        var row = Master
            .recommend_mission_item.data.Where(row =>
                row.banner_id == banner && TimeFunction.GetUnixDateDateTime(row.begin_date, true) <= TimeFunction.NowDateTime
            )
            .MaxBy(static row => TimeFunction.GetUnixDateDateTime(row.begin_date, true));
        if (row == null)
            return [];
        int Sum(Func<MissionGainInfo, IEnumerable<int>> ids, (int Category, int Id) item) =>
            gains
                .SelectMany(ids)
                .Select(Master.mission_master.GetData)
                .OfType<mission_master.Data>()
                .Where(mission => mission.banner_id == banner && IsRunning(mission.mission_set_id))
                .SelectMany(static mission =>
                    ItemSlots.Of(mission.reward_items_category_id, mission.reward_items_id, mission.reward_items_count)
                )
                .Where(reward => (reward.CategoryId, reward.ItemId) == item)
                .Sum(static reward => reward.ItemCount);
        return
        [
            .. row
                .item_category_ids.Zip(row.item_ids, static (category, id) => (Category: category, Id: id))
                .Where(static item => item is { Category: >= 0, Id: >= 0 })
                .Select(item =>
                {
                    var got = Sum(static gain => gain.MissionIdGainList, item);
                    var all = got + Sum(static gain => gain.MissionIdYetList, item);
                    return new MissionPrize(new((ItemCategory.Type)item.Category, item.Id, all), got);
                })
                .Where(static prize => prize.Item.Count > 0),
        ];
    }

    /// <summary>The rewards of missions that have ended wait for a while, but no one can earn them any more.</summary>
    private static bool IsRunning(int set) =>
        Master.mission_set_master.GetData(set) is { } row && TimeFunction.IsNow(row.mission_start_date, row.mission_end_date);
}
