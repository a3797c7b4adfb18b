/*
 * Holds account-wide values, which are read through properties and replaced through the Update
 * methods. Initialize needs the story statuses and the saved data to be loaded, since it compares
 * the two. Stamina is not kept as a count: UpdateStamina turns an answer into the time at which
 * the gauge is full, and the current points, the remaining seconds and the wait for the next point
 * are worked out from that time and the clock. UpdateStamina and UpdateTank raise their event
 * after storing, so listeners read the new values.
 */
using Vortan.Core;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>Values of the whole account that headers, home and battle starts show.</summary>
    public sealed class Common
    {
        /// <summary>
        /// Keyed by story id. A story without an entry reads as 0 rewards left.
        /// </summary>
        private readonly Dictionary<int, int> raidRewardCountLeft = [];
        /// <summary>
        /// Kept as it was set; titleItemId turns -1 into 0 on reading.
        /// </summary>
        private int titleItem;

        public string name { get; private set; } = "";
        public Stamina stamina { get; } = new();
        public int ratingRank { get; private set; }
        public int ratingPoint { get; private set; }
        public int ratingBestPoint { get; private set; }
        public int playerBestRank { get; private set; }
        public IReadOnlyList<Api.GoodFightPoint> goodFightPoints { get; private set; } = [];

        /// <summary>What opponents praise most. Before the first praise it is the first kind, with 0.</summary>
        public Api.GoodFightPoint? BestPraise => BestOf(goodFightPoints);

        /// <summary>The same for any player.</summary>
        public static Api.GoodFightPoint? BestOf(IEnumerable<Api.GoodFightPoint> praises) =>
            praises
                .Concat(Here.Master.message_category.data.Select(static kind => new Api.GoodFightPoint(kind.message_category_id, 0)))
                .OrderByDescending(static praise => praise.Point)
                .ThenBy(static praise => praise.PraiseCategoryId)
                .FirstOrDefault();

        /// <summary>0: the player shows no title.</summary>
        public int titleItemId => titleItem == -1 ? 0 : titleItem;

        /// <summary>The player's guild.</summary>
        public long cargoId { get; private set; } = -1;

        public void UpdateCommon(Api.UserStatus status) => UpdateName(status.PlayerName.ToString());

        public void UpdateName(string name) => this.name = name;

        /// <summary>
        /// Leaves the best point and the best rank unchanged, even when the new point is higher.
        /// Only the overload with four parameters sets them.
        /// </summary>
        public void UpdateRatingParam(int rank, int point) => (ratingRank, ratingPoint) = (rank, point);

        public void UpdateRatingParam(int rank, int point, int bestPoint, int bestRank)
        {
            UpdateRatingParam(rank, point);
            (ratingBestPoint, playerBestRank) = (bestPoint, bestRank);
        }

        /// <summary>
        /// Keeps the list itself and not a copy, so later changes to it show here.
        /// </summary>
        public void UpdateGoodFightPoints(IReadOnlyList<Api.GoodFightPoint> list) => goodFightPoints = list;

        public void UpdateTitleItemId(int id) => titleItem = id;

        public void UpdateCargoId(long id) => cargoId = id;

        /// <summary>Rewards for help in a raid that are still to be had today.</summary>
        public int GetRaidRewardCountLeft(int storyId) => raidRewardCountLeft.GetValueOrDefault(storyId);

        public void UpdateRaidRewardCountLeft(int storyId, int count) => raidRewardCountLeft[storyId] = count;

        /// <summary>The download at the start is complete. Stories that the player knows from another device are not new on this one.</summary>
        public void Initialize()
        {
            // Drops the cached seconds per point, so that the next use takes them from the current
            // master data.
            stamina.Initialize();
            var newParam = Here.Saved.newParam;
            var entered = newParam.storyIds.ToHashSet();
            foreach (var status in Here.Player.Story.Status)
            {
                // Add is false for a story that is already saved and for a repeated status. Each
                // id is appended once, and the saved data becomes dirty only if something was
                // added.
                if (!entered.Add(status.StoryId))
                    continue;
                newParam.storyIds.Add(status.StoryId);
                newParam.SetDirty();
            }
        }

        /// <summary>Stamina follows from the moment at which it will be full again.</summary>
        public sealed class Stamina
        {
            private const int Most = StaminaGauge.Full;
            private int recoverSecond = -1,
                recoveryCount,
                recoveryDay;

            /// <summary>
            /// Unix time in milliseconds. 0 or less means that the gauge is full.
            /// </summary>
            public long recoveryTime { get; private set; }
            public int tankValue { get; private set; }

            /// <summary>Resets with a new day in the player's time zone.</summary>
            public int recoveryCountToday => recoveryDay == Today ? recoveryCount : 0;
            private static int Today => GameDay.Of(TimeFunction.NowUnixTime);

            /// <summary>The seconds that one point takes.</summary>
            public int RecoverSecond => recoverSecond > 0 ? recoverSecond : recoverSecond = StaminaGauge.SecondsPerPoint(Here.Master);

            public int GetMaxStaminaValue() => Most;

            /// <summary>
            /// Whole seconds until the gauge is full, with fractions cut off. The clamp gives 0 for
            /// a time already past and keeps a distant one within int.
            /// </summary>
            public int GetMaxRecoverySec() =>
                recoveryTime <= 0
                    ? 0
                    : (int)Math.Clamp((TimeFunction.FromUnixTime(recoveryTime) - TimeFunction.NowDateTime).TotalSeconds, 0, int.MaxValue);

            public int GetCurrentStaminaValue() => PointsAt(TimeFunction.NowUnixTime);

            public int PointsAt(long time) => recoveryTime <= 0 ? Most : StaminaGauge.PointsAt(time, recoveryTime, RecoverSecond * 1000L);

            /// <summary>
            /// What is left over after whole intervals belongs to the point now recovering: with
            /// 300 seconds for a point and 700 seconds left, that is 100.
            /// </summary>
            public TimeSpan GetNextStaminaSpan() => TimeSpan.FromSeconds(GetMaxRecoverySec() % RecoverSecond);

            public void UpdateStamina(Api.StaminaInfo info)
            {
                // NextHealingTime already brings one point, so only the points after it are added.
                // Two below full gives 1 and therefore one more interval; one below full gives 0
                // and keeps the time as sent.
                var missing = Math.Max(Most - 1 - info.CurrentStamina, 0);
                recoveryTime = info.NextHealingTime + missing * RecoverSecond * 1000L;
                tankValue = info.CurrentSubtank;
                UpdateRecoveryCountToday(info.HealingCount);
                PlayerEvents.Current.Raise(new StaminaFetched());
            }

            /// <summary>
            /// Takes the time of the full gauge directly and leaves the tank and the recovery count
            /// alone.
            /// </summary>
            public void UpdateStamina(long recoveryTime)
            {
                this.recoveryTime = recoveryTime;
                PlayerEvents.Current.Raise(new StaminaChanged());
            }

            public void UpdateTank(int value)
            {
                tankValue = value;
                PlayerEvents.Current.Raise(new EnergyTankChanged(value));
            }

            /// <summary>
            /// The day is stored with the count, so recoveryCountToday falls back to 0 on another
            /// day without a reset call.
            /// </summary>
            public void UpdateRecoveryCountToday(int count) => (recoveryCount, recoveryDay) = (count, Today);

            public void Initialize() => recoverSecond = -1;
        }
    }
}
