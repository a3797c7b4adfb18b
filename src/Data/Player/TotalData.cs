/*
 * Keeps the servers' answers about the Tower in three separate stores: lists of levels by group,
 * and details of levels and of layers by group and level. For each, the caller asks an IsUpdate
 * method whether an answer is due, stores the new one with Update and reads it with Get. The
 * Delete methods drop answers that no longer hold. Each works on one store, so a change that
 * touches several needs a call for each.
 */
namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>Answers about the Tower. A group of stories has levels; a level has layers, one of which is current.</summary>
    public sealed class TotalData
    {
        private readonly AnswerCash<int, Api.GetTotalBattleLevelListResponse> levelLists = new(IsStale);
        /// <summary>
        /// The key is a pair compared by value, so a newly made (3, 7) finds the answer stored
        /// under (3, 7).
        /// </summary>
        private readonly AnswerCash<(int Group, int Level), Api.GetTotalBattleLevelInfoResponse> levels = new(IsStale);
        private readonly AnswerCash<(int Group, int Level), Api.GetTotalBattleLayerInfoResponse> layers = new(IsStale);

        /// <summary>Landings whose opponents have shown themselves since the game began.</summary>
        public HashSet<int> PlayedCutins { get; } = [];

        public bool IsUpdateLevelList(int group) => levelLists.IsDue(group);

        public Api.GetTotalBattleLevelListResponse? GetLevelListResponse(int group) => levelLists.Get(group);

        public void UpdateLevelListResponse(int group, Api.GetTotalBattleLevelListResponse response) => levelLists.Set(group, response);

        public void DeleteLevelListResponse(int group) => levelLists.Remove(key => key == group);

        /// <summary>
        /// Null has two meanings: no list is held for the group, or the list doesn't contain the
        /// level.
        /// </summary>
        public Api.TotalBattleLevelInfo? GetLevelListInfo(int group, int total_battle_level_id) =>
            levelLists.Get(group)?.LevelInfoList.Find(level => level.TotalBattleLevelId == total_battle_level_id);

        public bool IsUpdateLevelInfoData(int group, int level) => levels.IsDue((group, level));

        public Api.GetTotalBattleLevelInfoResponse? GetLevelInfoResponse(int group, int level) => levels.Get((group, level));

        public void UpdateLevelInfoResponse(int group, int level, Api.GetTotalBattleLevelInfoResponse response) =>
            levels.Set((group, level), response);

        /// <summary>
        /// Drops every level of the group: with (3, 1), (3, 2) and (4, 1) stored, group 3 leaves
        /// just (4, 1). The overload with a level drops a single pair.
        /// </summary>
        public void DeleteLevelInfoResponse(int group) => levels.Remove(key => key.Group == group);

        public void DeleteLevelInfoResponse(int group, int level) => levels.Remove(key => key == (group, level));

        public bool IsUpdateLayerInfoData(int group, int level) => layers.IsDue((group, level));

        public Api.GetTotalBattleLayerInfoResponse? GetLayerInfoResponse(int group, int level) => layers.Get((group, level));

        public void UpdateLayerInfoResponse(int group, int level, Api.GetTotalBattleLayerInfoResponse response) =>
            layers.Set((group, level), response);

        /// <summary>
        /// Takes the layers of all levels in the group; the answers about the levels themselves
        /// stay.
        /// </summary>
        public void DeleteLayerInfoResponse(int group) => layers.Remove(key => key.Group == group);

        public void DeleteLayerInfoResponse(int group, int level) => layers.Remove(key => key == (group, level));
    }
}
