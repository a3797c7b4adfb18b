using Vortan.Rules.Master;

namespace Vortan.Data.Save;

// What the story, title, guild and sleeve screens remember.
public sealed partial class LocalSaveData
{
    public sealed class StoryCash : LocalSaveBase
    {
        private EventCategory selectEventCategory = EventCategory.Original;
        private List<DopRaidCautionVisible> dopRaidRuleCautionVisibles = [],
            dopRaidBattleCautionVisibles = [];

        [NonSerialized]
        private RaidBoss raidBossData = new();

        /// <summary>Whether a caution is still to be shown before a raid.</summary>
        public sealed class DopRaidCautionVisible
        {
            public int dopId;
            public bool visible;
        }

        /// <summary>The boss that the player saw last. Another start may find another one.</summary>
        public readonly record struct RaidBoss(int StoryMasterId, long Health)
        {
            public RaidBoss()
                : this(-1, 0) { }

            public bool IsExistRaidBoss => StoryMasterId >= 0;
        }

        /// <summary>The tab that was open.</summary>
        public EventCategory SelectEventCategory => selectEventCategory;

        public void SetSelectEventCategory(EventCategory category) => Set(ref selectEventCategory, category);

        public bool NeedsDopRaidRuleCautionVisible(int dopId) => Needs(dopRaidRuleCautionVisibles, dopId);

        public bool NeedsDopRaidBattleCautionVisible(int dopId) => Needs(dopRaidBattleCautionVisibles, dopId);

        public void UpdateDopRaidRuleCautionVisible(int dopId, bool visible) => Update(dopRaidRuleCautionVisibles, dopId, visible);

        public void UpdateDopRaidBattleCautionVisible(int dopId, bool visible) => Update(dopRaidBattleCautionVisibles, dopId, visible);

        public int GetRaidBossStoryMasterId() => raidBossData.StoryMasterId;

        public long GetRaidBossHealth() => raidBossData.Health;

        public bool IsExistRaidBoss() => raidBossData.IsExistRaidBoss;

        public void UpdateRaidBoss(int storyMasterId, long health) => raidBossData = new RaidBoss(storyMasterId, health);

        private static bool Needs(List<DopRaidCautionVisible> list, int dopId) =>
            list.Find(caution => caution.dopId == dopId)?.visible ?? true;

        private void Update(List<DopRaidCautionVisible> list, int dopId, bool visible)
        {
            if (list.Find(caution => caution.dopId == dopId) is { } known)
                known.visible = visible;
            else
                list.Add(new DopRaidCautionVisible { dopId = dopId, visible = visible });
            SetDirty();
        }
    }

    /// <summary>What the player has entered or cleared, so that lists mark only the rest as new. Their owners change the fields.</summary>
    public sealed class NewParam : LocalSaveBase
    {
        public List<int> storyIds = [];
        public List<TowerState> totalDatas = [];
        public int totalUnlock;
        public List<int> totalBattleIds = [];
        public List<AllClearInfo> totalClearGroupList = [];

        /// <summary>The player has been there.</summary>
        public bool IsTowerKnown(int tower) => totalDatas.Exists(state => state.event_group_id == tower);

        /// <summary>A tower with all its stairs climbed, and how many it had then.</summary>
        public struct AllClearInfo
        {
            public int event_group_id,
                rush_count;
        }

        /// <summary>One event of the tower mode.</summary>
        public struct TowerState
        {
            public int event_group_id,
                clearId;

            /// <summary>A victory has opened a stair that the player hasn't tried.</summary>
            public bool isNew;
        }
    }

    public sealed class StoryArchiveData : LocalSaveBase
    {
        private int _sortingType = -1;

        public int SortingType => _sortingType;

        public void SetSorting(int sortingType) => Set(ref _sortingType, sortingType);
    }

    /// <summary>Characters that the title screen has shown.</summary>
    public sealed class TitleCharacter : LocalSaveBase
    {
        private int titleSettingCacheId;
        private List<int> priorityIdList = [];

        public int TitleSettingCacheId => titleSettingCacheId;
        public List<int> PriorityIdList => priorityIdList;

        public void UpdateTitleSettingCacheId(int id) => titleSettingCacheId = id;

        public void AddPriorityIdList(int id) => priorityIdList.Add(id);
    }

    public sealed class TitlePlateCash : LocalSaveBase
    {
        private int selectedCategoryId;

        public int SelectedCategoryId => selectedCategoryId;

        public void SetSelectedCategoryId(int id) => Set(ref selectedCategoryId, id);
    }

    /// <summary>The sleeve of the player's arts cards.</summary>
    public sealed class PlentyCash : LocalSaveBase
    {
        private bool isSettingSleeve;
        private int selectedSleeveId = -1;

        /// <summary>The player has chosen once, if only the usual one.</summary>
        public bool IsSettingSleeve => isSettingSleeve;
        public int SelectedSleeveId => selectedSleeveId;

        public void SetSelectedSleeveId(int id)
        {
            isSettingSleeve = true;
            Set(ref selectedSleeveId, id);
        }
    }

    /// <summary>The guild screens: the order of members, and what was announced already. Their owner changes the record.</summary>
    public sealed class CargoSaveData : LocalSaveBase
    {
        private int _sortType,
            _sortId;
        private StartData _startData = new();
        private AuthNotification _authNotification = new();

        public sealed class StartData
        {
            private int _seasonId;
            private long _cargoId;
            private byte _matchStartFlag,
                _seasonStartFlag;

            public int seasonId
            {
                get => _seasonId;
                set => _seasonId = value;
            }
            public long cargoId
            {
                get => _cargoId;
                set => _cargoId = value;
            }
            public byte matchStartFlag
            {
                get => _matchStartFlag;
                set => _matchStartFlag = value;
            }
            public byte seasonStartFlag
            {
                get => _seasonStartFlag;
                set => _seasonStartFlag = value;
            }
        }

        /// <summary>The player's last known rank in a crew, and whether the news of leading it is still to be told.</summary>
        public sealed class AuthNotification
        {
            private int _MemberAttribute;
            private long _cargoId;
            private byte _authStatus;

            public byte authStatus
            {
                get => _authStatus;
                set => _authStatus = value;
            }

            /// <param name="isSet">The servers say that the player has just become the leader.</param>
            public void Update(long cargoId, int attribute, bool isSet)
            {
                if (cargoId != _cargoId)
                    (_cargoId, _MemberAttribute, _authStatus) = (cargoId, attribute, (byte)(isSet ? 1 : 0));
                else if (isSet)
                    _authStatus = 1;
                else if (attribute != _MemberAttribute)
                    (_MemberAttribute, _authStatus) = (attribute, attribute == 0 ? (byte)0 : _authStatus);
            }
        }

        public int sortType => _sortType;
        public int sortId => _sortId;
        public StartData startData => _startData;
        public AuthNotification authNotification => _authNotification;

        public void SetData(int sortType, int sortId)
        {
            _sortType = sortType;
            Set(ref _sortId, sortId);
        }
    }
}
