using Vortan.Api;
using Vortan.Data.Master;

namespace Vortan.Rules;

/// <summary>A level of friendship, and what it gives.</summary>
public sealed record FriendshipStep(int Lap, int Level, IReadOnlyList<Item> Gifts);

/// <summary>Friendship runs in laps of ten levels.</summary>
public static class Friendship
{
    public const int LevelsPerLap = 10;
    private const int Fallback = 2;

    /// <summary>Only a friend lends the hero his special arts.</summary>
    public static bool LendsArts(int lap, int level) => level > 0 || lap > 1;

    /// <summary>The gift of a level. Rows count on through all laps; levels without one of their own share another.</summary>
    public static friendship_item_master.Data? RewardOf(OriginalMasterData master, int group, int lap, int level)
    {
        var rows = master.friendship_item_master.Rows(static row => row.friendship_item_group_id, group);
        return rows.FirstOrDefault(row => row.friendship_level == (lap - 1) * LevelsPerLap + level)
            ?? rows.FirstOrDefault(static row => row.level_type == Fallback);
    }

    public static List<Item> GiftsOf(OriginalMasterData master, int group, int lap, int level) =>
        RewardOf(master, group, lap, level) is not { } gift
            ? []
            : Numbered.Items(gift, "friendship_item#_category_id", "friendship_item#_id", "friendship_item#_count");

    /// <summary>The levels that a gain has brought, in their order. Points count anew in each lap.</summary>
    public static List<FriendshipStep> Reached(OriginalMasterData master, FriendshipPointStatus gain)
    {
        if (master.character_property_master.GetData(gain.CharacterId) is not { } kind)
            return [];
        var steps = master.friendship_point_master.GetData(kind.friendship_table_id)?.table ?? [];
        (int Lap, int Points) before = (gain.LapNum, gain.Point - gain.GainPoint),
            after = (gain.LapNum, gain.Point);
        while (before is { Points: < 0, Lap: > 1 })
        {
            before.Lap--;
            before.Points += steps
                .Where(step => step.friendship_laps_num == before.Lap)
                .Select(static step => step.friendship_point)
                .DefaultIfEmpty()
                .Max();
        }
        return
        [
            .. steps
                .Where(static step => step.friendship_level > 0)
                .Select(static step => (Step: step, Place: ((int)step.friendship_laps_num, (int)step.friendship_point)))
                .Where(step => step.Place.CompareTo(before) > 0 && step.Place.CompareTo(after) <= 0)
                .Select(step => new FriendshipStep(
                    step.Step.friendship_laps_num,
                    step.Step.friendship_level,
                    GiftsOf(master, kind.friendship_item_group_id, step.Step.friendship_laps_num, step.Step.friendship_level)
                )),
        ];
    }
}
