namespace Vortan.Data.Save;

public sealed partial class LocalSaveData
{
    /// <summary>What the player has entered or cleared, so that lists mark only the rest as new.</summary>
    public sealed class NewParam : LocalSaveBase
    {
        public List<int> storyIds = [];
        public List<TowerState> totalDatas = [];
        public int totalUnlock;
        public List<int> totalBattleIds = [];
        public List<AllClearInfo> totalClearGroupList = [];

        /// <summary>One event of the tower mode.</summary>
        public struct TowerState { public int event_group_id, isNew, clearId; }

        public struct AllClearInfo { public int event_group_id, rush_count; }
    }
}
