using Glyphset.Runtime;

// Ranked and friendly battles, tournaments and rankings.
namespace Vortan.Api;

[Record] public sealed partial class CharacterInfoMinimum(short characterId, long charaExp, int charaLevel, byte charaRank, byte charaAwakenRank);
[Record] public sealed partial class BattleCharacterInfo(
    short characterId, long charaExp, int charaLevel, byte charaRank, byte charaAwakenRank, byte partyMemberId, List<int> equipmentIds);
[Record] public sealed partial class BattleLimit(
    int level_limit, int boost_board_limit, long begin_date, long end_date, int battle_rank_lower, int battle_rank_upper, int breakthrough_sync, byte sync_flag);
[Record] public sealed partial class TournamentReward(short winFloorCount, List<Item> rewardList);
[Record] public sealed partial class TournamentSchedule([Max(10)] string startTime, [Max(10)] string endTime);
[Record] public sealed partial class UserRankingInfo(UserInfo userInfo, int ranking);
[Record] public sealed partial class SeasonReward(short minRank, short maxRank, List<Item> rewardList);
[Record] public sealed partial class TrendCharacter(short characterId, short trendBonusType, short trendBonusValue);
[Record] public sealed partial class FirstRankUpReward(short rank, List<RewardResult> rewards);
[Record] public sealed partial class OnlineBattleHistory(
    long userOnlineBattleId, byte alerted, short battleType, short battleResult, [Max(10)] string enemyPlayerName, long enemyUserId, short enemyPlayerRank,
    short enemyCharacterId, int enemyTitleItemId, int rpDelta, long battleStartDate, [Max(10)] string sharedBattleId, List<CharacterInfoMinimum> myCharacterList,
    List<CharacterInfoMinimum> enemyCharacterList, int battleMessageId, int praiseCategoryId, byte battleMessageSendFlg);
[Record] public sealed partial class BattleMessage([Max(10)] string enemyPlayerName, int messageId, int praiseCategoryId);

[Message(0x1200)] public sealed partial class RatingTopInfoRequest() : Request<RatingTopInfoResponse>;
[Message(0x1200)] public sealed partial class RatingTopInfoResponse(
    CommonResponse common, byte seasonStartFlag, short exRankUpNum, List<RewardResult> exRankUpReward, byte seasonEnableFlag, short seasonNameId, short seasonId,
    long beginDate, long endDate, int seasonRanking, List<SeasonReward> seasonReward, List<SeasonReward> seasonRankingReward, short aggregateStatus,
    short prevAggregateStatus, int rp, short rank, int bestRp, short bestRank, List<TrendCharacter> trendCharacter, short prevSeasonId, int prevSeasonRanking,
    short prevRank, List<RewardResult> prevSeasonReward, List<RewardResult> prevSeasonRankingReward, List<int> buffInfoList, byte tournamentInSessionFlag,
    byte tournamentRewardFlag, byte battleMessageFlag, List<GoodFightPoint> goodFightPointList, long unplayableTimeExpireAt, byte punishedCount,
    List<BattleLimit> battleLimit) : Response;

[Message(0x1201)] public sealed partial class GetRatingBattleInfoRequest(byte partyId, short battleType, short seasonId) : Request<GetRatingBattleInfoResponse>;
[Message(0x1201)] public sealed partial class GetRatingBattleInfoResponse(
    CommonResponse common, SessionInfo sessionInfo, int rp, int bp, byte streakStatus, short streakNum) : Response;

[Message(0x1202)] public sealed partial class PlayRatingBattleRequest(
    SessionInfo sessionInfo, long enemyUid, [Max(10)] string enemyName, short enemyRank, long battleSeed, byte partyId, List<CharacterInfoMinimum> myCharacterList,
    List<CharacterInfoMinimum> enemyCharacterList, long nonce) : Request<PlayRatingBattleResponse>;
[Message(0x1202)] public sealed partial class PlayRatingBattleResponse(CommonResponse common, [Max(10)] string sharedBattleId) : Response;

[Message(0x1203)] public sealed partial class GetResultRatingBattleRequest(
    byte battleResult, List<int> koCharacterIdList, List<int> koMyCharacterIdList, SessionInfo sessionInfo, int missionUploadPageCnt, byte cheat, int waitTimeAverage,
    int waitTimeMax, int timeLagCount, int p2pWorstTime, int p2pAverageTime, int p2pBestTime, int shift, int gaveDamageTotal, int receivedDamageTotal,
    long nonce) : Request<GetResultRatingBattleResponse>;
[Message(0x1203)] public sealed partial class GetResultRatingBattleResponse(
    CommonResponse common, int totalGainPoint, int baseResultPoint, int streakBonusPoint, int trendBonusPoint, int boostBonusPoint, int afterRate, short afterRank,
    short rankDelta, byte streakStatus, short streakNum, List<FirstRankUpReward> firstRankUpRewardList, List<RewardResult> ratingBattleBasicReward,
    QuibGainInfo quibGainInfo, List<RewardItemBonusInfo> rewardItemBonusInfo, List<int> completedMissionIdList, long userOnlineBattleId) : Response;

[Message(0x1204)] public sealed partial class GetTopRankingRequest(int page) : Request<GetTopRankingResponse>;
[Message(0x1204)] public sealed partial class GetTopRankingResponse(
    CommonResponse common, List<UserRankingInfo> rankingUserList, int pageSize, int page, byte isNextPage, short aggregateStatus) : Response;

[Message(0x1205)] public sealed partial class GetPlayerRankingRequest() : Request<GetPlayerRankingResponse>;
[Message(0x1205)] public sealed partial class GetPlayerRankingResponse(CommonResponse common, List<UserRankingInfo> rankingUserList) : Response;

[Message(0x1206)] public sealed partial class GetOldRankingRequest(int seasonId) : Request<GetOldRankingResponse>;
[Message(0x1206)] public sealed partial class GetOldRankingResponse(
    CommonResponse common, List<UserRankingInfo> rankingUserList, UserRankingInfo playerRankingInfo, short aggregateStatus) : Response;

[Message(0x1207)] public sealed partial class GetOnlineBattleHistoryRequest() : Request<GetOnlineBattleHistoryResponse>;
[Message(0x1207)] public sealed partial class GetOnlineBattleHistoryResponse(CommonResponse common, List<OnlineBattleHistory> OnlineBattleHistoryList) : Response;

[Message(0x1208)] public sealed partial class GetPrevTopRankingRequest(int page) : Request<GetPrevTopRankingResponse>;
[Message(0x1208)] public sealed partial class GetPrevTopRankingResponse(
    CommonResponse common, List<UserRankingInfo> rankingUserList, int pageSize, int page, byte isNextPage, short aggregateStatus) : Response;

[Message(0x1209)] public sealed partial class GetPrevPlayerRankingRequest() : Request<GetPrevPlayerRankingResponse>;
[Message(0x1209)] public sealed partial class GetPrevPlayerRankingResponse(CommonResponse common, List<UserRankingInfo> rankingUserList) : Response;

[Message(0x120A)] public sealed partial class PlayFriendBattleRequest(
    long enemyUid, long battleSeed, byte partyId, List<short> myCharacterIdList, List<CharacterInfoMinimum> enemyCharacterList,
    long nonce) : Request<PlayFriendBattleResponse>;
[Message(0x120A)] public sealed partial class PlayFriendBattleResponse(CommonResponse common, SessionInfo sessionInfo) : Response;

[Message(0x120B)] public sealed partial class GetResultFriendBattleRequest(
    byte battleResult, List<int> koCharacterIdList, SessionInfo sessionInfo, int missionUploadPageCnt, long nonce) : Request<GetResultFriendBattleResponse>;
[Message(0x120B)] public sealed partial class GetResultFriendBattleResponse(CommonResponse common, List<int> completedMissionIdList) : Response;

[Message(0x120C)] public sealed partial class AlertUserRequest(long userOnlineBattleId, List<int> alertReasonIds, long nonce) : Request<AlertUserResponse>;
[Message(0x120C)] public sealed partial class AlertUserResponse(CommonResponse common) : Response;

[Message(0x120D)] public sealed partial class GetPlayerBattleStatusRequest(long userId, int seasonId, short battleType) : Request<GetPlayerBattleStatusResponse>;
[Message(0x120D)] public sealed partial class GetPlayerBattleStatusResponse(
    CommonResponse common, long userId, [Max(10)] string playerName, short playerRank, int ratingPoint, long lastAccess,
    List<BattleCharacterInfo> battleCharacterList) : Response;

[Message(0x120E)] public sealed partial class GetFriendBattleInfoRequest() : Request<GetFriendBattleInfoResponse>;
[Message(0x120E)] public sealed partial class GetFriendBattleInfoResponse(
    CommonResponse common, int rp, short rank, int bestRp, short bestRank, List<GoodFightPoint> goodFightPointList) : Response;

[Message(0x120F)] public sealed partial class GetPrevSeasonRewardRequest() : Request<GetPrevSeasonRewardResponse>;
[Message(0x120F)] public sealed partial class GetPrevSeasonRewardResponse(
    CommonResponse common, List<SeasonReward> prevSeasonReward, List<SeasonReward> prevSeasonRankingReward, short aggregateStatus) : Response;

[Message(0x1215)] public sealed partial class GetTournamentTopInfoRequest(long nonce) : Request<GetTournamentTopInfoResponse>;
[Message(0x1215)] public sealed partial class GetTournamentTopInfoResponse(
    CommonResponse common, int tournamentSetId, byte newTournament, int totalBattleCount, int totalWinCount, int maxStreakCount, int totalTp, int costItemType,
    int costItemId, int costItemNum, int currentCostItemNum, List<RewardResult> givenCostItemList, long startDate, long endDate,
    List<TournamentSchedule> tournamentScheduleList, List<int> unusableCharacterIdList, [Max(10)] string timeZone, long unplayableTimeExpireAt,
    byte punishedCount) : Response;

[Message(0x1216)] public sealed partial class GetTournamentRewardListRequest(int page, int tournamentSetId) : Request<GetTournamentRewardListResponse>;
[Message(0x1216)] public sealed partial class GetTournamentRewardListResponse(
    CommonResponse common, int currentPage, int lastPage, int pageSize, List<TournamentReward> tournamentRewardList) : Response;

[Message(0x1217)] public sealed partial class GetTournamentBattleInfoRequest(byte partyId, int tournamentSetId) : Request<GetTournamentBattleInfoResponse>;
[Message(0x1217)] public sealed partial class GetTournamentBattleInfoResponse(CommonResponse common, byte streakStatus, int streakCount) : Response;

[Message(0x1218)] public sealed partial class PlayTournamentBattleRequest(
    int tournamentSetId, long opponentUid, [Max(10)] string opponentName, long battleSeed, int partyId, List<CharacterInfoMinimum> myCharacterList,
    List<CharacterInfoMinimum> opponentCharacterList, long nonce) : Request<PlayTournamentBattleResponse>;
[Message(0x1218)] public sealed partial class PlayTournamentBattleResponse(CommonResponse common, SessionInfo sessionInfo) : Response;

[Message(0x1219)] public sealed partial class GetTournamentBattleResultRequest(
    byte battleResult, List<int> koCharacterIdList, byte koMyCharacterCount, SessionInfo sessionInfo, int missionUploadPageCnt, byte cheat, int waitTimeAverage,
    int waitTimeMax, int timeLagCount, int p2pWorstTime, int p2pAverageTime, int p2pBestTime, int shift, long nonce) : Request<GetTournamentBattleResultResponse>;
[Message(0x1219)] public sealed partial class GetTournamentBattleResultResponse(
    CommonResponse common, int basePoint, int streakBonus, int opponentBonus, int totalTp, byte streakStatus, int streakCount, int maxStreakCount,
    byte maxStreakNewRecord, int totalWinCount, List<int> completedMissionIdList, long userOnlineBattleId) : Response;

[Message(0x121A)] public sealed partial class GiveTournamentRewardRequest(long nonce) : Request<GiveTournamentRewardResponse>;
[Message(0x121A)] public sealed partial class GiveTournamentRewardResponse(CommonResponse common, List<RewardResult> tournamentRewardList) : Response;

[Message(0x121B)] public sealed partial class GetUserBattleMessageRequest() : Request<GetUserBattleMessageResponse>;
[Message(0x121B)] public sealed partial class GetUserBattleMessageResponse(CommonResponse common, List<int> messageId) : Response;

[Message(0x121C)] public sealed partial class SendBattleMessageRequest(
    long userOnlineBattleId, int messageId, int praiseCategoryId, long nonce) : Request<SendBattleMessageResponse>;
[Message(0x121C)] public sealed partial class SendBattleMessageResponse(CommonResponse common, List<int> completedMissionIdList) : Response;

[Message(0x121D)] public sealed partial class GetBattleMessageRequest(byte page) : Request<GetBattleMessageResponse>;
[Message(0x121D)] public sealed partial class GetBattleMessageResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<BattleMessage> battleMessageList, List<int> completedMissionIdList) : Response;
