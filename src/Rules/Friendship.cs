using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>A level of friendship, and what it gives.</summary>
public sealed record FriendshipStep(int Lap, int Level, IReadOnlyList<Item> Gifts)
{
    /// <summary>As players count: on through all laps.</summary>
    public int Total => Friendship.TotalOf(Lap, Level);
}

/// <summary>How close a fighter and the player are: points start at 0 in each lap.</summary>
public readonly record struct Closeness(int Lap, int Points);

/// <summary>Friendship runs in laps of ten levels.</summary>
public static class Friendship
{
    public const int LevelsPerLap = 10;

    /// <summary>With a gift of the first kind a fighter passes on their art, from then on and after the last lap as well.</summary>
    public const int Teaches = 1,
        Taught = 2;

    /// <summary>Names the period in which abilities make friendship grow half as fast again.</summary>
    public const int CloserForAWhile = 1;

    /// <summary>What the points of a victory are worth to a fighter.</summary>
    public static int GainOf(OriginalMasterData master, int fighter, int points, long now)
    {
        var isCloser =
            master.server_effect.GetData(CloserForAWhile) is { } time
            && Period.Of(time.effect_start_date, time.effect_end_date).Contains(now)
            && master
                .character_ability_correlation_master.Rows(static row => row.character_id, fighter)
                .Any(row => master.ability_master.GetData(row.ability_id)?.server_effect_id == CloserForAWhile);
        return isCloser ? points * 3 / 2 : points;
    }

    public static int TotalOf(int lap, int level) => Math.Max(0, lap - 1) * LevelsPerLap + level;

    /// <summary>Whether a fighter lends the hero their special art. That takes a whole lap of friendship.</summary>
    public static bool LendsArts(OriginalMasterData master, int fighter, int lap, int level) =>
        (level > 0 || lap > 1)
        && master.character_property_master.GetData(fighter) is { } kind
        && RewardOf(master, kind.friendship_item_group_id, lap, level) is { level_type: Teaches or Taught };

    /// <summary>The levels of a lap. After the last one friendship goes on as in it.</summary>
    public static List<friendship_point_master.Table> LapOf(IReadOnlyList<friendship_point_master.Table> steps, int lap)
    {
        var last = steps.Count == 0 ? 0 : steps.Max(static step => step.friendship_laps_num);
        return [.. steps.Where(step => step.friendship_laps_num == Math.Min(lap, last))];
    }

    /// <summary>The gift of a level. Rows count on through all laps; levels without one of their own share another.</summary>
    public static friendship_item_master.Data? RewardOf(OriginalMasterData master, int group, int lap, int level)
    {
        var rows = master.friendship_item_master.Rows(static row => row.friendship_item_group_id, group);
        return rows.FirstOrDefault(row => row.friendship_level == (lap - 1) * LevelsPerLap + level)
            ?? rows.FirstOrDefault(static row => row.level_type == Taught);
    }

    public static List<Item> GiftsOf(OriginalMasterData master, int group, int lap, int level) =>
        RewardOf(master, group, lap, level) is not { } gift
            ? []
            : ItemSlots.Of(gift.friendship_items_category_id, gift.friendship_items_id, gift.friendship_items_count);

    /// <summary>Where a gain began. Points start at 0 in each lap.</summary>
    public static Closeness Before(OriginalMasterData master, FriendshipPointStatus gain)
    {
        var steps = StepsOf(master, gain.CharacterId);
        var (lap, points) = ((int)gain.LapNum, gain.Point - gain.GainPoint);
        while (points < 0 && lap > 1)
            points += LapOf(steps, --lap) is [.., var top] ? top.friendship_point : 0;
        return new(lap, points);
    }

    /// <summary>The levels reached on the way from one place to another, in their order.</summary>
    public static List<FriendshipStep> Between(OriginalMasterData master, int fighter, Closeness from, Closeness to)
    {
        if (master.character_property_master.GetData(fighter) is not { } kind)
            return [];
        var (steps, reached) = (StepsOf(master, fighter), new List<FriendshipStep>());
        for (var (lap, points) = from; lap <= to.Lap; lap++, points = 0)
            reached.AddRange(
                LapOf(steps, lap)
                    .Where(step =>
                        step.friendship_level > 0 && step.friendship_point > points && (lap < to.Lap || step.friendship_point <= to.Points)
                    )
                    .Select(step => new FriendshipStep(
                        lap,
                        step.friendship_level,
                        GiftsOf(master, kind.friendship_item_group_id, lap, step.friendship_level)
                    ))
            );
        return reached;
    }

    /// <summary>How much of the way to the next level is done; null for fighters without friendship.</summary>
    public static float? ShareOf(OriginalMasterData master, int fighter, Closeness at)
    {
        var levels = LapOf(StepsOf(master, fighter), at.Lap);
        if (levels.Count == 0)
            return null;
        var next = levels.Find(level => level.friendship_point > at.Points);
        var from = levels.FindLast(level => level.friendship_point <= at.Points)?.friendship_point ?? 0;
        return next == null ? 1 : (at.Points - from) / (float)(next.friendship_point - from);
    }

    /// <summary>All levels of a fighter's friendship, lap by lap.</summary>
    public static List<friendship_point_master.Table> StepsOf(OriginalMasterData master, int fighter) =>
        master.character_property_master.GetData(fighter) is { } kind
            ? [.. master.friendship_point_master.GetData(kind.friendship_table_id)?.table ?? []]
            : [];
}
