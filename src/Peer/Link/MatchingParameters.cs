using System.Globalization;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Rules.Master;

namespace Vortan.Peer.Link;

/// <summary>
/// Which opponents a player should meet: the room in which the server searches, and when a ghost can play instead. Beginners, and
/// players who lose repeatedly, meet ghosts.
/// </summary>
public static class MatchingParameters
{
    private const int BattleCheckRoom = 15,
        TriesPerTournamentRoom = 2,
        RoomCountDown = 5,
        Off = -1,
        StrongestMembers = 3;

    /// <summary>As battles number their results.</summary>
    private const int Lose = 3;

    // Of the table's rows.
    private const int RatingRows = 0,
        CasualRows = 1,
        LessonRows = 2,
        TournamentRows = 4;

    private static MasterTable<string, matching_setting.Data> Settings => Master.matching_setting;
    private static List<rating_matching_table.Data> Groups => Master.rating_matching_table.data;

    /// <returns>-1 when no room fits.</returns>
    public static int GetRoomId(MatchingType type, int tries) =>
        type switch
        {
            _ when PeerNetworkManager.Instance.fixedRoomId is >= 0 and var room => room,
            MatchingType.Elimination => GetEliminationGroupId(tries),
            MatchingType.BattleCheck => BattleCheckRoom,
            MatchingType.Rating or MatchingType.Casual => GetMatchingGroupId(type, tries),
            _ => -1,
        };

    /// <summary>The best group for which the player qualifies. After a while without an opponent, the next lower one.</summary>
    private static int GetMatchingGroupId(MatchingType type, int tries)
    {
        var rows = type == MatchingType.Rating ? RatingRows : CasualRows;
        var (rank, points, power) = (Player.common.ratingRank, Player.common.ratingPoint, GetCombatPointAve());
        var limit =
            type == MatchingType.Rating && Player.Rating.SyncParam is { enable: true } limits ? limits.battleLimit.Battle_rank_lower : 0;
        var open = Groups
            .Where(row => row.matching_type == rows && row.rank_min <= rank && row.rank_min >= limit)
            .Where(row => row.rp_min <= points && row.bp_min <= power)
            .OrderByDescending(static row => row.rank_min)
            .ThenByDescending(static row => row.rp_min)
            .ThenByDescending(static row => row.bp_min)
            .ToList();
        if (open.Count == 0)
            return -1;
        var countDown = Settings.GetData("matching_room_count_down") == null ? RoomCountDown : Settings.Number("matching_room_count_down");
        var place = type == MatchingType.Rating && countDown >= 0 && tries >= countDown ? 1 : 0;
        return open[Math.Min(place, open.Count - 1)].matching_group;
    }

    /// <summary>First the player's own bracket, then those above it, then those below.</summary>
    private static int GetEliminationGroupId(int tries)
    {
        var record = Player.Rating.TournamentTopInfo;
        var score = record == null ? 0 : 2 * record.TotalWinCount - record.TotalBattleCount;
        var rows = Groups.Where(static row => row.matching_type == TournamentRows).OrderBy(static row => row.win_count_min).ToList();
        if (rows.Count == 0)
            return -1;
        var own = Math.Max(0, rows.Count(row => row.win_count_min <= score) - 1);
        List<rating_matching_table.Data> order = [.. rows.Skip(own), .. rows.Take(own).Reverse()];
        return order[Math.Min(tries / TriesPerTournamentRoom, order.Count - 1)].matching_group;
    }

    /// <summary>Of the three strongest in the active party.</summary>
    public static float GetCombatPointAve()
    {
        if (Player.party.partyInfo.ElementAtOrDefault(Player.party.activePartyIndex) is not { } party)
            return 0;
        var parameters = UserDataRoot.Instance.characterParameter;
        var members = party
            .characters.Where(static member => member.characterId != CharacterID.Invalid)
            .Select(member => Player.unit.unitInfo.FirstOrDefault(unit => unit.id == member.characterId))
            .OfType<UserData.UserUnit.UnitInfo>()
            .Select(unit =>
                (
                    Level: unit.level,
                    Power: new CharacterMasterProxy(
                        unit.id,
                        unit,
                        parameters.GetRank(unit.id),
                        parameters.GetPlentyRank(unit.id)
                    ).combat_power
                )
            )
            .OrderByDescending(static member => member.Level)
            .ThenByDescending(static member => member.Power)
            .Take(StrongestMembers)
            .ToList();
        return members.Count == 0 ? 0 : members.Sum(static member => member.Power) / members.Count;
    }

    /// <returns>Negative numbers are ghosts. 0: there is none for this room.</returns>
    public static long GetGhostId(int groupId)
    {
        var (lowest, highest) = GhostsOf(groupId);
        return Random.Shared.NextInt64(lowest, highest + 1);
    }

    /// <summary>The opponent in the first ranked battle, which is a lesson.</summary>
    public static MatchedOpponent LessonGhost
    {
        get
        {
            var room = Groups.Find(static row => row.matching_type == LessonRows)?.matching_group ?? 0;
            return new(GhostsOf(room).Lowest, room);
        }
    }

    /// <summary>The opponent when no meeting with a player works out; no ghost where the rules allow none.</summary>
    public static MatchedOpponent StandIn(MatchingType type)
    {
        var isAllowed = type == MatchingType.Elimination ? Settings.Number("elimination_ghost") != 0 : !IsDisableGhostMatch(type);
        return isAllowed && GetRoomId(type, 0) is var room ? new(GetGhostId(room), room) : default;
    }

    /// <returns>Zeros when there are none for this room.</returns>
    private static (long Lowest, long Highest) GhostsOf(int groupId)
    {
        if (Master.rating_matching_table.GetData(groupId) is not { } row)
            return default;
        var (first, last) = Saved.userData.region switch
        {
            "EU" => (row.ghost_id_min_1, row.ghost_id_max_1),
            "US" => (row.ghost_id_min_3, row.ghost_id_max_3),
            _ => (row.ghost_id_min_2, row.ghost_id_max_2),
        };
        return
            long.TryParse(first, NumberStyles.Integer, CultureInfo.InvariantCulture, out var lowest)
            && long.TryParse(last, NumberStyles.Integer, CultureInfo.InvariantCulture, out var highest)
            && lowest <= highest
            ? (lowest, highest)
            : default;
    }

    /// <summary>Where a battle takes place if this side may say so: where the servers want it, or anywhere.</summary>
    public static int GetPvpStageId(MatchingType type)
    {
        var setting = type switch
        {
            MatchingType.Rating => "force_rating_stage_id",
            MatchingType.Casual => "force_casual_stage_id",
            MatchingType.Elimination => "force_tournament_stage_id",
            _ => "",
        };
        // Each cup can have a place of its own.
        var ofCup = type == MatchingType.Elimination ? Settings.Number($"{setting}_{Player.Rating.TournametSetId}", Off) : Off;
        return ofCup >= 0 ? ofCup
            : Settings.Number(setting, Off) is >= 0 and var stage ? stage
            : GetRandomStageId();
    }

    public static int GetRandomStageId()
    {
        var stages = Master.stage_master.data.FindAll(static stage => stage.show_flag == 1);
        return stages.Count == 0 ? 0 : stages[Random.Shared.Next(stages.Count)].battle_stage_id;
    }

    public static bool IsForceGhostMatch(MatchingType type)
    {
        if (type is MatchingType.FriendHost or MatchingType.FriendGuest or MatchingType.BattleCheck)
            return false;
        return Player.Rating.isGhostMatching
            || Settings.Number("ghost_lose_count", int.MaxValue) is var border && border != int.MaxValue && LossesInARow(type) >= border;
    }

    /// <summary>From this rank on, players only meet real players.</summary>
    public static bool IsDisableGhostMatch(MatchingType type) => HasReached(type, "ignore_ghost_after_battle_rank");

    /// <summary>From this rank on, losing does not bring ghosts any more.</summary>
    public static bool IsEnableGhostMatch(MatchingType type) => HasReached(type, "rating_elimination_ghost_after_battle_rank");

    private static bool HasReached(MatchingType type, string setting) =>
        type == MatchingType.Rating && Settings.Number(setting, Off) is var border && border != Off && Player.common.ratingRank >= border;

    private static int LossesInARow(MatchingType type)
    {
        var results = Saved.onlineBattleResults;
        var list = type switch
        {
            MatchingType.Rating => results.ratingResults,
            MatchingType.Casual => results.casualResults,
            _ => (IReadOnlyList<OpenRecord>)[],
        };
        return list.Reverse().TakeWhile(static result => result.Get<int>() == Lose).Count();
    }
}
