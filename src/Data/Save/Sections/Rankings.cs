using Vortan.Api;

namespace Vortan.Data.Save;

/// <summary>A ranking as far as it has come, page by page.</summary>
public sealed class RankingInfo<T>
{
    public List<T> list = [];
    public int page,
        pageSize;
    public bool isNextPage,
        isConnect;

    /// <summary>The places are not final yet.</summary>
    [NonSerialized]
    public bool isAggregate;

    /// <summary>The first page replaces what was there.</summary>
    public void Add(IEnumerable<T> places, int page, bool isNextPage)
    {
        if (page <= 1)
            list.Clear();
        list.AddRange(places);
        (this.page, this.isNextPage, isConnect, isAggregate) = (page, isNextPage, true, false);
    }

    public void Clear()
    {
        list.Clear();
        (page, pageSize, isNextPage, isConnect, isAggregate) = (0, 0, false, false, false);
    }
}

/// <summary>One ranking for each thing in which crews race.</summary>
public sealed class CargoRankingList<T>
{
    private RankingInfo<T> total = new(),
        battle = new(),
        active = new(),
        collector = new();

    public RankingInfo<T> this[int category] =>
        category switch
        {
            1 => battle,
            2 => active,
            3 => collector,
            _ => total,
        };

    public void Clear()
    {
        foreach (var info in new[] { total, battle, active, collector })
            info.Clear();
    }
}

// Rankings of ended seasons no longer change: fetch them only once.
public sealed partial class LocalSaveData
{
    public sealed class OnlineBattleRanking : LocalSaveBase
    {
        private int nowSeasonId_ = -1;
        private RankingInfo<UserRankingInfo> prevRankingDataList_ = new(),
            prevPlayerRankingDataList_ = new();
        private List<GetOldRankingResponse> oldRankingDataList_ = [];
        private List<SeasonReward> prevSeasonRewards_ = [],
            prevRankingRewards_ = [];

        /// <summary>The last season from its top, and around the player.</summary>
        public RankingInfo<UserRankingInfo> prevRankingDataList => prevRankingDataList_;
        public RankingInfo<UserRankingInfo> prevPlayerRankingDataList => prevPlayerRankingDataList_;

        /// <summary>The best of each earlier season, the latest first.</summary>
        public IReadOnlyList<GetOldRankingResponse> oldRankingDataList => oldRankingDataList_;

        /// <summary>Rewards for rank and place in the last season; empty until they were fetched.</summary>
        public List<SeasonReward> prevSeasonRewards => prevSeasonRewards_;
        public List<SeasonReward> prevRankingRewards => prevRankingRewards_;

        /// <summary>Forgets everything when another season runs than before.</summary>
        public void UpdateSeasonSave(int nowSeasonId)
        {
            if (nowSeasonId == nowSeasonId_)
                return;
            prevRankingDataList_.Clear();
            prevPlayerRankingDataList_.Clear();
            (oldRankingDataList_, prevSeasonRewards_, prevRankingRewards_) = ([], [], []);
            Set(ref nowSeasonId_, nowSeasonId);
        }

        public void UpdatePrevRankingRewards(List<SeasonReward> ranks, List<SeasonReward> places)
        {
            Set(ref prevSeasonRewards_, ranks);
            Set(ref prevRankingRewards_, places);
        }

        public void UpdateOldRankingSave(List<GetOldRankingResponse> oldRanking) => Set(ref oldRankingDataList_, oldRanking);
    }

    public sealed class CargoRankingData : LocalSaveBase
    {
        private int _nowSeasonId = -1;
        private CargoRankingList<GuildRankingRecordInfo> _prevRankingList = new(),
            _prevPlayerRankingList = new();
        private CargoRankingList<GuildRankingPastTopInfo> _pastRankingList = new();

        /// <summary>The last race from its top, and around the player's crew.</summary>
        public CargoRankingList<GuildRankingRecordInfo> prevRankingList => _prevRankingList;
        public CargoRankingList<GuildRankingRecordInfo> prevPlayerRankingList => _prevPlayerRankingList;
        public CargoRankingList<GuildRankingPastTopInfo> pastRankingList => _pastRankingList;

        /// <summary>Forgets everything when another race runs than before.</summary>
        public void SetSeasonId(int nowSeasonId)
        {
            if (nowSeasonId == _nowSeasonId)
                return;
            _prevRankingList.Clear();
            _prevPlayerRankingList.Clear();
            _pastRankingList.Clear();
            Set(ref _nowSeasonId, nowSeasonId);
        }
    }
}
