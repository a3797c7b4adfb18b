using Vortan.Data.Master;

namespace Vortan.Rules;

/// <summary>Friendship runs in laps of ten levels.</summary>
public static class Friendship
{
    public const int LevelsPerLap = 10;
    private const int Fallback = 2;

    /// <summary>The gift of a level. Rows count on through all laps; levels without one of their own share another.</summary>
    public static friendship_item_master.Data? RewardOf(OriginalMasterData master, int group, int lap, int level)
    {
        var rows = master.friendship_item_master.Rows(static row => row.friendship_item_group_id, group);
        return rows.FirstOrDefault(row => row.friendship_level == (lap - 1) * LevelsPerLap + level) ?? rows.FirstOrDefault(static row => row.level_type == Fallback);
    }
}
