using System.Globalization;

namespace Vortan.Game.Tower;

/// <summary>What the player has seen of the Tower, kept on this machine: each stair is announced once, and praised once when it is climbed.</summary>
public static class TowerMarks
{
    private const int Nothing = -1,
        NoSuggestion = 1900;

    /// <summary>The highest open stair of a tower that is new to the player, or that has a new stair. The servers list the lowest first.</summary>
    public static bool IsNew(int stair)
    {
        var tower = TotalBattleFunction.TowerOf(stair);
        return IsNewTower(tower)
            && Player.Total.GetLevelListResponse(tower)?.LevelInfoList.FindLast(static level => level.IsReleased != 0)?.TotalBattleLevelId
                == stair;
    }

    public static bool IsNewTower(int tower) => !Saved.newParam.IsTowerKnown(tower) || HasNewStair(tower);

    /// <summary>Every stair was climbed when the player last looked, and none has come since.</summary>
    public static bool IsAllCleared(int tower)
    {
        var count = TotalBattleFunction.GetAllRushInfo(tower).Count;
        return Saved.newParam.totalClearGroupList.Exists(known => (known.event_group_id, known.rush_count) == (tower, count));
    }

    /// <summary>The server has told of the stairs.</summary>
    public static void UpdateAllCleared(int tower)
    {
        if (Player.Total.GetLevelListResponse(tower) is not { LevelInfoList: var levels })
            return;
        var count = TotalBattleFunction.GetAllRushInfo(tower).Count;
        var isClimbed = levels.Count == count && levels.TrueForAll(static level => level.IsAllLayerCleared != 0);
        if (isClimbed && IsAllCleared(tower))
            return;
        var forgotten = Saved.newParam.totalClearGroupList.RemoveAll(known => known.event_group_id == tower);
        if (isClimbed)
            Saved.newParam.totalClearGroupList.Add(new() { event_group_id = tower, rush_count = count });
        if (isClimbed || forgotten > 0)
            Saved.newParam.SetDirty();
    }

    /// <summary>Whether a stair is pointed out that the player has never begun. The tables say from when on.</summary>
    public static bool ShowAttention(int tower) =>
        TotalBattleFunction
            .GetAllRushInfo(tower)
            .Exists(static stair =>
                DateTime.TryParse(stair.suggestion_begin_date, CultureInfo.InvariantCulture, out var date)
                && date.Year > NoSuggestion
                && TimeFunction.NowDateTime > TimeFunction.GetUnixDateDateTime(stair.suggestion_begin_date, isJSTString: true)
                && !Saved.newParam.totalBattleIds.Contains(stair.total_battle_level_id)
            );

    /// <summary>The stair whose last landing was won and not celebrated yet, or -1.</summary>
    public static int GetClearId(int tower) =>
        Saved.newParam.IsTowerKnown(tower) ? Saved.newParam.totalDatas.Find(state => state.event_group_id == tower).clearId : Nothing;

    /// <param name="stair">To be celebrated; -1 when that is done.</param>
    /// <param name="hasOpened">The victory has opened the next stair.</param>
    public static void SetClearId(int tower, int stair, bool hasOpened = false) => Keep(tower, stair, hasOpened || HasNewStair(tower));

    /// <summary>A victory has opened another stair, and the player hasn't fought on the marked one since.</summary>
    public static bool HasNewStair(int tower) => Saved.newParam.totalDatas.Exists(state => state.event_group_id == tower && state.isNew);

    /// <summary>The player has begun a battle there. If it is the stair with the mark, the tower is no longer new.</summary>
    public static void Enter(int stair)
    {
        var tower = TotalBattleFunction.TowerOf(stair);
        if (IsNew(stair))
            Keep(tower, GetClearId(tower), isNew: false);
    }

    /// <summary>Whether a higher stair than ever before is open. The first one is never news.</summary>
    public static bool TakeNewStair(int tower)
    {
        var highest = TotalBattleFunction
            .GetAllRushInfo(tower)
            .Where(static stair => TotalBattleFunction.LevelOf(stair.total_battle_level_id) is { IsReleased: not 0, IsCleared: 0 })
            .Select(static stair => (int)stair.total_battle_level)
            .DefaultIfEmpty(0)
            .Max();
        if (highest <= 1 || highest < Saved.newParam.totalUnlock)
            return false;
        Saved.newParam.totalUnlock = highest + 1;
        Saved.newParam.SetDirty();
        return true;
    }

    private static void Keep(int tower, int clearId, bool isNew)
    {
        Saved.newParam.totalDatas.RemoveAll(state => state.event_group_id == tower);
        Saved.newParam.totalDatas.Add(
            new()
            {
                event_group_id = tower,
                clearId = clearId,
                isNew = isNew,
            }
        );
        Saved.newParam.SetDirty();
    }
}
