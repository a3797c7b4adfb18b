/*
 * Keeps the servers' answers about rating battles and tournaments, and works out from them which
 * limits apply to fighters and whether a tournament is on. A rating answer builds SyncParam anew
 * from its limits and the player's rank. A tournament answer first takes over news not yet shown,
 * then passes its id and dates to UpdateTournametInfo. Checks of time are made at each read, so
 * their result can change without a new answer.
 */
using Vortan.Core;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>Rating battles and tournaments.</summary>
    public sealed class RatingData
    {
        /// <summary>
        /// None marks an id or a time that isn't known yet. TournamentMode is the place of the
        /// tournament's flag among the introduced modes.
        /// </summary>
        private const int None = -1,
            TournamentMode = 24;

        public long FamousCharacterTimeStamp { get; private set; }
        public Api.RatingTopInfoResponse? RatingInfo { get; private set; }
        public Api.GetTournamentTopInfoResponse? TournamentTopInfo { get; private set; }

        /// <summary>The player's last online battles.</summary>
        public List<Api.OnlineBattleHistory> BattleHistories { get; set; } = [];
        public int TournametSetId { get; private set; } = None;
        public long TournamentStartTime { get; private set; } = None;
        public long TournamentEndTime { get; private set; } = None;

        /// <summary>Its news have been told. The servers repeat them for a while.</summary>
        public int ToldSeason { get; set; }

        /// <summary>All points of the player in the tournament.</summary>
        public int Brp { get; private set; }
        public int PvpMatchCount { get; private set; }
        /// <summary>
        /// Starts with an empty list, which gives index -1 and no limit. A default value of the
        /// struct would have index 0, and localEnable would be true with a null limit.
        /// </summary>
        public SyncParamInfo SyncParam { get; private set; } = new([], None);

        public void UpdateRatingInfo(Api.RatingTopInfoResponse response)
        {
            RatingInfo = response;
            SyncParam = new SyncParamInfo(response.BattleLimit, response.Rank);
        }

        /// <summary>
        /// Changes the response that it is given. With [A] known and [B] arriving for the same set,
        /// the list becomes [A, B]; for another set the old news are dropped. The same object
        /// handed in twice isn't merged with itself, which would double its items.
        /// </summary>
        public void UpdateTournamentTopInfo(Api.GetTournamentTopInfoResponse response)
        {
            // The servers send news once: keep them until a screen has shown them.
            if (TournamentTopInfo is { } known && known != response && known.TournamentSetId == response.TournamentSetId)
            {
                response.NewTournament |= known.NewTournament;
                response.GivenCostItemList.InsertRange(0, known.GivenCostItemList);
            }
            TournamentTopInfo = response;
            UpdateTournametInfo(response.TournamentSetId, response.StartDate, response.EndDate);
        }

        /// <summary>
        /// With the same id just the dates move, and the computed parameters of fighters stay.
        /// </summary>
        public void UpdateTournametInfo(int setId, long startTime, long endTime)
        {
            // Each cup makes fighters as strong as it likes.
            if (setId != TournametSetId)
                UserDataRoot.Instance.characterParameter.ClearCashParams();
            (TournametSetId, TournamentStartTime, TournamentEndTime) = (setId, startTime, endTime);
        }

        public void UpdateBrp(int points) => Brp = points;

        public void UpdateFamousCharacterTimeStamp(long timeStamp) => FamousCharacterTimeStamp = timeStamp;

        public void UpdatePvpMatchCount(int count) => PvpMatchCount = count;

        /// <summary>Beginners meet recorded opponents.</summary>
        public bool isGhostMatching =>
            PvpMatchCount < Here.Master.matching_setting.Number("beginner_matching_cnt")
            && Here.Player.common.ratingRank < Here.Master.matching_setting.Number("beginner_matching_limit_rank");

        /// <summary>A tournament runs now and is open to the player.</summary>
        public bool isTounamentPlaying =>
            TournametSetId != None
            && TournamentStartTime != None
            && TournamentEndTime != None
            && Here.Player.Tutorial.isCompleteIntroduction(TournamentMode)
            && IsNowWithin(TournamentStartTime, TournamentEndTime);

        /// <summary>
        /// The begin belongs to the period and the end doesn't: from 100 to 200, the time 100 is
        /// within and 200 is not. Internal, because SyncParamInfo uses it too.
        /// </summary>
        internal static bool IsNowWithin(long begin, long end) =>
            TimeFunction.FromUnixTime(begin) <= TimeFunction.NowDateTime && TimeFunction.NowDateTime < TimeFunction.FromUnixTime(end);
    }

    /// <summary>The limits that apply to fighters of players of a rank.</summary>
    public readonly struct SyncParamInfo
    {
        /// <summary>
        /// Stands in where no range fits, so that battleLimit can be read without a check for null.
        /// One object is shared by all such values and must not be changed.
        /// </summary>
        private static readonly Api.BattleLimit None = new()
        {
            Level_limit = -1,
            Boost_board_limit = -1,
            Battle_rank_lower = -1,
            Battle_rank_upper = -1,
        };

        public SyncParamInfo(List<Api.BattleLimit> battleLimits, int battleRank)
        {
            this.battleLimits = battleLimits;
            // Both bounds are included, and the first fitting range wins. With ranges 1 to 10 and
            // 11 to 20, rank 11 gives index 1 and rank 25 gives -1.
            index = battleLimits.FindIndex(limit => limit.Battle_rank_lower <= battleRank && battleRank <= limit.Battle_rank_upper);
            battleLimit = index < 0 ? None : battleLimits[index];
        }

        public List<Api.BattleLimit> battleLimits { get; }
        public Api.BattleLimit battleLimit { get; }

        /// <summary>-1: no limit is meant for this rank.</summary>
        public int index { get; }
        public bool localEnable => index >= 0;
        /// <summary>
        /// localEnable looks at the rank alone; this one also asks whether the limit is in force
        /// now. The index is tested first, as None has no dates of its own.
        /// </summary>
        public bool enable => localEnable && RatingData.IsNowWithin(battleLimit.Begin_date, battleLimit.End_date);
    }
}
