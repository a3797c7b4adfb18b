/*
 * Holds separate sections of player state: timed jobs, battles of two, the orb event, the medal
 * shop, popular characters, friends, invitations and mission rewards. The sections do not call one
 * another; their methods store answers, and properties give them back. A null response, or IsKnown
 * being false, means that nothing has been stored yet. Some sections do more than store: dispatch
 * rebuilds its timers and raises events, the shop collects pages before it shows them, and the
 * mission plan derives its status from the clock.
 */
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Data.Player;

// Small sections: each keeps the last answers about one feature.
public sealed partial class UserData
{
    /// <summary>Characters on timed jobs.</summary>
    public sealed class DispatchData
    {
        // When each line arrives, and when each slip runs out.
        private readonly Dictionary<int, long> slots = [];
        /// <summary>
        /// Keyed by DiInsId, so several slips with the same DiId stay apart. UpdateDispatchInfo
        /// lets in only those with an expiration above 0.
        /// </summary>
        private readonly Dictionary<long, long> slips = [];

        public Api.GetDispatchInfoResponse? DispatchInfo { get; private set; }
        /// <summary>
        /// Counted against the clock at each read, so it grows as time passes without a new
        /// response.
        /// </summary>
        public int doneSlotCount => slots.Values.Count(IsOver);
        public int doneLineCount => slips.Values.Count(IsOver);

        public void UpdateDispatchInfo(Api.GetDispatchInfoResponse response)
        {
            // Kept for the comparison of free jobs below. The first answer has nothing to be
            // compared with and raises no counts.
            var before = DispatchInfo;
            DispatchInfo = response;
            if (before != null)
                PlayerEvents.Current.RaiseCounts(ItemCategory.Type.DISPATCH, FreeJobs(before), FreeJobs(response));
            // Both tables are rebuilt from nothing, so lines and slips that the new answer lacks
            // drop out of the counts.
            slots.Clear();
            foreach (var line in response.DlList)
                UpdateSlot(line.DlId, line.ArrivalTime);
            slips.Clear();
            foreach (var slip in response.DiList)
                if (slip.ExpirationTime > 0)
                    slips[slip.DiInsId] = slip.ExpirationTime;
            // Comes after the rebuild, so that listeners read the new done counts.
            PlayerEvents.Current.Raise(new FooterStale());
        }

        /// <summary>
        /// Counts unused jobs by DiId. Two free ones and one in use with DiId 5 give 2 for 5; a
        /// DiId with none free has no entry.
        /// </summary>
        private static Dictionary<int, int> FreeJobs(Api.GetDispatchInfoResponse jobs) =>
            jobs.DiList.Where(static job => job.IsUsing == 0).CountBy(static job => (int)job.DiId).ToDictionary();

        /// <summary>
        /// Adds a line or moves its arrival time. The next full answer replaces it.
        /// </summary>
        public void UpdateSlot(int id, long timeStamp) => slots[id] = timeStamp;

        /// <summary>
        /// 0 stands for no time, so a line without an arrival is not counted as done.
        /// </summary>
        private static bool IsOver(long time) => time != 0 && TimeFunction.FromUnixTime(time) <= TimeFunction.NowDateTime;
    }

    /// <summary>What the player brings to battles of two.</summary>
    public sealed class DopData
    {
        private readonly Dictionary<DopType, DopPlayerInfo> parties = [];

        /// <summary>The battle that is being set up, -1 for none.</summary>
        public int DopId { get; set; } = -1;

        /// <summary>Null until the server has told it.</summary>
        public DopPlayerInfo? GetDopPlayerInfo(DopType type) => parties.GetValueOrDefault(type);

        /// <summary>
        /// One party is kept for each type; a later one takes its place.
        /// </summary>
        public void SetDopPlayerInfo(DopType type, DopPlayerInfo party) => parties[type] = party;

        /// <summary>What they wear, as far as these parties are known.</summary>
        public IEnumerable<PartyMember> Wearers => parties.Values.Select(static party => party.Main);

        /// <summary>Limited rewards and cleared stages, by event, and when they were asked for.</summary>
        public Dictionary<int, (Api.GetCooperateBattleStageStatusResponse Status, long Time)> Groups { get; } = [];
    }

    /// <summary>The event in which all players gather orbs.</summary>
    public sealed class AlignData
    {
        /// <summary>
        /// The flags and the response are set independently of one another: storing a response
        /// changes neither flag.
        /// </summary>
        public bool InSessionCooperateEventFlg { get; private set; }
        public bool IsGranted { get; private set; }
        public Api.GetCooperateEventResponse? GetCooperateEvent { get; private set; }

        public void UpdateInSessionCooperateEventFlg(bool isInSession) => InSessionCooperateEventFlg = isInSession;

        public void UpdateIsGranted(bool isGranted) => IsGranted = isGranted;

        public void UpdateGetCooperateEvent(Api.GetCooperateEventResponse response) => GetCooperateEvent = response;
    }

    /// <summary>The shop where medals are exchanged.</summary>
    public sealed class ExchangeData
    {
        /// <summary>
        /// The pages collected so far. Meanwhile ShopInfo still shows the previous list.
        /// </summary>
        private Api.GetMedalShopItemListResponse? pages;

        public Api.GetMedalShopItemListResponse? ShopInfo { get; private set; }

        /// <summary>The list is replaced when its last page has come.</summary>
        public void AddPage(Api.GetMedalShopItemListResponse response)
        {
            // Page 1 starts anew, and so does a later page if nothing has been collected. Other
            // pages are appended to the list of the first response itself: with three pages, the
            // object of page 1 ends up with all the items and becomes ShopInfo. Pages must be
            // added in order, since the last one publishes what is there.
            if (response.Page <= 1 || pages == null)
                pages = response;
            else
                pages.MedalShopItemList.AddRange(response.MedalShopItemList);
            if (response.Page >= response.LastPage)
                UpdateShopInfo(pages);
        }

        public void UpdateShopInfo(Api.GetMedalShopItemListResponse response) => ShopInfo = response;

        /// <summary>The player bought something. What is sold out disappears.</summary>
        public void UpdateShopInfo(int medalShopItemId, int tradedCount)
        {
            // Without a list, or with an id that is not in it, nothing changes.
            if (ShopInfo?.MedalShopItemList.Find(item => item.MedalShopItemId == medalShopItemId) is not { } item)
                return;
            // The count is treated as what is left to trade: 0 removes the item, 2 is stored on
            // it.
            if (tradedCount < 1)
                ShopInfo.MedalShopItemList.Remove(item);
            else
                item.TradedCount = tradedCount;
        }
    }

    /// <summary>Characters that other players like to use.</summary>
    public sealed class FamousCharacterData
    {
        public List<int> OnlineCharacters { get; private set; } = [];
        public List<FamousRequestData> FamousDataList { get; } = [];

        public void UpdataOnlineCharacters(List<int> list) => OnlineCharacters = list;

        /// <summary>
        /// Appends without looking for an earlier answer to the same type and group, which stays
        /// ahead of it in the list.
        /// </summary>
        public void AddFamousRequestData(int type, int groupId, long timeStamp, Api.GetFamousCharacterResponse response)
        {
            var data = new FamousRequestData();
            data.UpdateData(type, groupId, timeStamp, response);
            FamousDataList.Add(data);
        }

        public sealed class FamousRequestData
        {
            public int type { get; private set; }
            public int groupId { get; private set; }
            public long timeStamp { get; private set; }
            /// <summary>
            /// Null until UpdateData has run. AddFamousRequestData calls that before the entry
            /// joins the list.
            /// </summary>
            public Api.GetFamousCharacterResponse? famousCharaResponse { get; private set; }

            public void UpdateData(int type, int groupId, long timeStamp, Api.GetFamousCharacterResponse response) =>
                (this.type, this.groupId, this.timeStamp, famousCharaResponse) = (type, groupId, timeStamp, response);
        }
    }

    public sealed class Friend
    {
        /// <summary>
        /// Empty before the first answer as well as for a player without friends; IsKnown tells the
        /// two apart.
        /// </summary>
        public List<Api.UserInfo> friendList { get; private set; } = [];

        /// <summary>The servers have told the list, which may be empty.</summary>
        public bool IsKnown { get; private set; }

        public void UpdateFrindList(List<Api.UserInfo> list) => (friendList, IsKnown) = (list, true);

        /// <summary>
        /// Also false as long as the list is not known.
        /// </summary>
        public bool IsFrined(long userId) => friendList.Exists(user => user.UserId == userId);
    }

    public sealed class InviteData
    {
        public int inviteStatus { get; private set; }
        public Api.GetInviteTopInfoResponse? topResponse { get; private set; }

        public void SetInviteStatus(int status) => inviteStatus = status;

        public void UpdateInviteTop(Api.GetInviteTopInfoResponse response) => topResponse = response;
    }

    /// <summary>A track of rewards for mission points, free or paid.</summary>
    public sealed class MissionPlanData
    {
        /// <summary>
        /// The order matters: planStatus compares with &gt;= SELECT, so a value placed after SELECT
        /// can expire, and one placed before it cannot.
        /// </summary>
        public enum ePlanStatus
        {
            LOCK,
            UNSELECT,
            SELECT,
            PREMIUM,
        }

        /// <summary>
        /// The status as last set. Expiry is applied on reading and not written back: PREMIUM with
        /// an end at 1000 reads as UNSELECT from 1000 on, and as PREMIUM again once a later end is
        /// set.
        /// </summary>
        private ePlanStatus status;

        /// <summary>A voyage is over with its time, also before the server is asked again.</summary>
        public ePlanStatus planStatus =>
            status >= ePlanStatus.SELECT && currentMissionEndDate > 0 && currentMissionEndDate <= TimeFunction.NowUnixTime
                ? ePlanStatus.UNSELECT
                : status;

        public int currentMissionPlanPoint { get; private set; }
        /// <summary>
        /// In the unit of NowUnixTime. With 0 or less the status does not expire.
        /// </summary>
        public long currentMissionEndDate { get; private set; }
        public int currentMissionPlanID { get; private set; }

        /// <summary>What the player got last, one entry for each item.</summary>
        public List<ItemParamData> currentRewrdResult { get; } = [];
        public bool missionPlanRewardFlg { get; private set; }

        public void SetPlanStatus(ePlanStatus status) => this.status = status;

        public void SetMissionPlanPoint(int point) => currentMissionPlanPoint = point;

        public void SetMissionEndDate(long time) => currentMissionEndDate = time;

        public void SetMissionPlanID(int id) => currentMissionPlanID = id;

        public void SetMissionPlanRewardFlg(int value) => missionPlanRewardFlg = value == 1;

        /// <summary>
        /// Needed before a new batch of rewards, because AddReardResult adds to what is already
        /// there.
        /// </summary>
        public void ClearRewardResult() => currentRewrdResult.Clear();

        public void AddReardResult(IEnumerable<Api.RewardResult> list)
        {
            foreach (var item in list.Select(static reward => reward.Item))
            {
                var type = (ItemCategory.Type)item.CategoryId;
                // Category and id must both match. 3 and then 2 of one item give a single entry
                // with 5, whether they come in one call or in two.
                if (currentRewrdResult.Find(known => known.ItemType == type && known.ItemId == item.ItemId) is { } known)
                    known.UpdateCount(known.Count + item.ItemCount);
                else
                    currentRewrdResult.Add(new ItemParamData(type, item.ItemId, item.ItemCount));
            }
        }
    }
}
