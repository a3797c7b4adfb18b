using Vortan.Core;
using Vortan.Data.Save;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>The last check for a new game day, with its login bonuses.</summary>
    public sealed class LoginData
    {
        private const int Character = 1;
        private Api.CheckNewDayResponse checkNewDayResponse = new();

        /// <summary>Server times.</summary>
        public long LastResponseReceiveTime { get; private set; }
        public long LastLoginCheckTime { get; private set; }

        /// <summary>A bonus was shown after which players like to be asked for a review.</summary>
        public bool IsReview { get; private set; }

        /// <summary>The game's day has changed since the last check: the player must log in again.</summary>
        public bool IsCheckDue =>
            LastLoginCheckTime != 0
            && LastResponseReceiveTime > LastLoginCheckTime
            && GameDay.Of(LastResponseReceiveTime) != GameDay.Of(LastLoginCheckTime);

        public bool IsNewDay => checkNewDayResponse.NewDay != 0;
        public Api.NextLoginBonusItem NextLoginBonusItem => checkNewDayResponse.NextLoginBonusItem;
        public List<Api.LimitedLoginBonusResult> LimitedLoginBonusItemList => checkNewDayResponse.LimitedLoginBonusResult;
        public Api.FirstLoginBonusItem FirstLoginBonusItem => checkNewDayResponse.FirstLoginBonusItem;
        public List<Api.ComebackLoginBonusItem> ComebackLoginBonusItem => checkNewDayResponse.ComebackLoginBonusItemList;
        public int ExpiredVipCount => checkNewDayResponse.ExpiredVipCount;

        /// <summary>What the player chose as the next bonus, or may choose.</summary>
        public List<Api.LoginBonusItem> SelectLoginBonusItem { get; private set; } = [];

        public void UpdateLastResponseReceiveTime(long time)
        {
            LastResponseReceiveTime = time;
            TimeFunction.SetServerTime(time);
        }

        public void UpdateLastLoginCheckTime(long time) => LastLoginCheckTime = time;

        public void UpdateLoginBonusItemList(Api.CheckNewDayResponse response)
        {
            checkNewDayResponse = response;
            SelectLoginBonusItem = response.SelectLoginBonusItem.LoginBonusItemList;
            if (!IsNewDay)
                return;
            var (next, characters) = (response.NextLoginBonusItem, Here.Player.unit);
            if (SelectLoginBonusItem.Count == 0)
                SelectLoginBonusItem =
                [
                    .. next
                        .LoginBonusItemList.Where(item => item.SelectType != Character || characters.GetUnit(item.ItemId) != null)
                        .Take(next.LoginBonusItemSelectCount),
                ];
            PlayerEvents.Current.Raise(new NewDayBegan());
        }

        public void UpdateSelectItems(List<Api.LoginBonusItem> list) => SelectLoginBonusItem = list;

        public void SetReview() => IsReview = true;
    }

    /// <summary>What the data server says of maintenance. The fields are named as in its document.</summary>
    public sealed class MaintenanceData : SaveBase
    {
#pragma warning disable CS0649 // Filled from the document.
        private bool andJp;
        private int maintenanceMode;
        private long beginDate,
            endDate;
#pragma warning restore CS0649
        private string infomationPath = "";

        /// <summary>This client may not play now.</summary>
        public bool AndJp => andJp;
        public int MaintenanceMode => maintenanceMode;
        public long BeginDate => beginDate;
        public long EndDate => endDate;
        public string InfomationPath => infomationPath;
    }

    /// <summary>Badges and banners.</summary>
    public sealed class NotificationData
    {
        public List<Api.EventBanner> EventBannerList { get; private set; } = [];
        public Api.NotificationStatus NotificationStatus { get; private set; } = new();
        public int PresentBadge => NotificationStatus.PresentCount;

        public void UpdateData(Api.NotificationStatus status, List<Api.EventBanner> banners)
        {
            EventBannerList = banners;
            UpdateData(status);
        }

        public void UpdateData(Api.NotificationStatus status)
        {
            NotificationStatus = status;
            PlayerEvents.Current.Raise(new FooterStale());
        }
    }

    public sealed class VipData
    {
        /// <summary>The ids of the passes that the player has.</summary>
        public IReadOnlyList<int> Available { get; set; } = [];

        private readonly Dictionary<int, Api.GetVipRewardInfoResponse> told = [];

        public void Tell(int id, Api.GetVipRewardInfoResponse pass) => told[id] = pass;

        /// <summary>What was last told about a pass; null when the player does not have it.</summary>
        public Api.GetVipRewardInfoResponse? Own(int id) => Available.Contains(id) ? told.GetValueOrDefault(id) : null;
    }
}
