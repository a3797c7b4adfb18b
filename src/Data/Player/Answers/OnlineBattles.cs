/*
 * Applies the answers about rating, friend and tournament battles: ranks and points, rewards, the
 * session to play in and the history. Handlers of played battles call ForgetRings, so that the top
 * screens and the history are loaded again. Rewards that come along with a top screen go through
 * GrantAny, which ignores empty lists.
 */
using Vortan.Api;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

public static partial class Answers
{
    private static void AddOnlineBattles()
    {
        On<RatingTopInfoResponse>(answer =>
        {
            Data.Rating.UpdateRatingInfo(answer);
            Data.common.UpdateRatingParam(answer.Rank, answer.Rp, answer.BestRp, answer.BestRank);
            Data.common.UpdateGoodFightPoints(answer.GoodFightPointList);
            GrantAny(ItemParameter.TAG_SEASON_REWARD, answer.PrevSeasonReward);
            GrantAny(ItemParameter.TAG_RANKING_REWARD, answer.PrevSeasonRankingReward);
            GrantAny(ItemParameter.TAG_EX_RANKUP_REWARD, answer.ExRankUpReward);
            CheckMissions();
        });
        On<GetResultRatingBattleResponse>(answer =>
        {
            // Several ranks can be reached at once; their rewards are flattened into one grant.
            Items.Grant(ItemParameter.TAG_FIRST_RANKUP_REWARD, answer.FirstRankUpRewardList.SelectMany(static rank => rank.Rewards));
            Items.Grant(ItemParameter.TAG_RATING_BATTLE_REWARD, answer.RatingBattleBasicReward);
            Earn(answer.QuibGainInfo);
            // This answer has no best values, so just the current rank and rate are passed on.
            Data.common.UpdateRatingParam(answer.AfterRank, answer.AfterRate);
            ForgetRings();
            CheckMissions();
        });
        // Leaving a battle counts as a defeat; the server counts it.
        On<PlayRatingBattleResponse>(static _ => ForgetRings());
        On<GetResultFriendBattleResponse>(static _ => ForgetRings());
        On<GetOnlineBattleHistoryResponse>(answer => Data.Rating.BattleHistories = answer.OnlineBattleHistoryList);
        // The history shows the messages, too.
        On<GetBattleMessageResponse>(answer =>
        {
            // Without messages the stored history is still right and is kept.
            if (answer.BattleMessageList.Count > 0)
                Data.RemoveApiRequest<GetOnlineBattleHistoryRequest>();
        });
        On<GetFriendBattleInfoResponse>(answer =>
        {
            Data.common.UpdateRatingParam(answer.Rank, answer.Rp, answer.BestRp, answer.BestRank);
            Data.common.UpdateGoodFightPoints(answer.GoodFightPointList);
        });
        // The session goes to the root, where the battle can find it after this answer is gone.
        On<PlayFriendBattleResponse>(answer => UserDataRoot.Instance.sessionInfo = answer.SessionInfo);

        On<GetTournamentTopInfoResponse>(answer =>
        {
            Data.Rating.UpdateTournamentTopInfo(answer);
            Data.Rating.UpdateBrp(answer.TotalTp);
            GrantAny(ItemParameter.TAG_TOURNAMENT_REWARD, answer.GivenCostItemList);
            // A type of 0 or less means that the answer names no cost item, so no count is
            // touched.
            if (answer.CostItemType > 0)
                Items.UpdateItem((Category)answer.CostItemType, answer.CostItemId, answer.CurrentCostItemNum);
        });
        On<PlayTournamentBattleResponse>(answer =>
        {
            UserDataRoot.Instance.sessionInfo = answer.SessionInfo;
            // Forgotten at the start as well as with the result, since a battle that is left may
            // never bring a result.
            ForgetRings();
        });
        On<GetTournamentBattleResultResponse>(answer =>
        {
            Data.Rating.UpdateBrp(answer.TotalTp);
            ForgetRings();
            CheckMissions();
        });
    }

    /// <summary>Points, places, tickets and the list of battles have changed.</summary>
    private static void ForgetRings()
    {
        // All three go whatever kind of battle it was; at worst one is loaded once more than
        // needed.
        Data.RemoveApiRequest<RatingTopInfoRequest>();
        Data.RemoveApiRequest<GetTournamentTopInfoRequest>();
        Data.RemoveApiRequest<GetOnlineBattleHistoryRequest>();
    }

    /// <summary>Rewards that come with one answer among many stay until they are shown.</summary>
    private static void GrantAny(string tag, List<RewardResult> rewards)
    {
        // An empty list must not reach Grant, or a later answer without rewards could replace
        // those still waiting under the tag.
        if (rewards.Count > 0)
            Items.Grant(tag, rewards);
    }
}
