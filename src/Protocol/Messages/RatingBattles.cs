namespace Vortan.Api;

/// <summary>How a battle against another player ended, and how good the line was.</summary>
public interface IDuelResult
{
    byte BattleResult { get; set; }
    List<int> KoCharacterIdList { get; set; }
    SessionInfo SessionInfo { get; set; }
    int MissionUploadPageCnt { get; set; }
    byte Cheat { get; set; }
    int WaitTimeAverage { get; set; }
    int WaitTimeMax { get; set; }
    int TimeLagCount { get; set; }
    int P2pWorstTime { get; set; }
    int P2pAverageTime { get; set; }
    int P2pBestTime { get; set; }
    int Shift { get; set; }
    long Nonce { get; set; }
}

[Record]
public partial class CharacterInfoMinimum(short characterId, long charaExp, int charaLevel, byte charaRank, byte charaAwakenRank);

[Record]
public partial class BattleCharacterInfo(
    short characterId,
    long charaExp,
    int charaLevel,
    byte charaRank,
    byte charaAwakenRank,
    byte partyMemberId,
    List<int> equipmentIds
);

[Record]
public partial class BattleLimit(
    int level_limit,
    int boost_board_limit,
    long begin_date,
    long end_date,
    int battle_rank_lower,
    int battle_rank_upper,
    int breakthrough_sync,
    byte sync_flag
);

[Message(0x1200)]
public partial class RatingTopInfoRequest(long timestamp) : Request(timestamp);

[Message(0x1200)]
public partial class RatingTopInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte seasonStartFlag,
    short exRankUpNum,
    List<RewardResult> exRankUpReward,
    byte seasonEnableFlag,
    short seasonNameId,
    short seasonId,
    long beginDate,
    long endDate,
    int seasonRanking,
    List<SeasonReward> seasonReward,
    List<SeasonReward> seasonRankingReward,
    short aggregateStatus,
    short prevAggregateStatus,
    int rp,
    short rank,
    int bestRp,
    short bestRank,
    List<TrendCharacter> trendCharacter,
    short prevSeasonId,
    int prevSeasonRanking,
    short prevRank,
    List<RewardResult> prevSeasonReward,
    List<RewardResult> prevSeasonRankingReward,
    List<int> buffInfoList,
    byte tournamentInSessionFlag,
    byte tournamentRewardFlag,
    byte battleMessageFlag,
    List<GoodFightPoint> goodFightPointList,
    long unplayableTimeExpireAt,
    byte punishedCount,
    List<BattleLimit> battleLimit
) : Response(timestamp, resultStatus);

[Message(0x1201)]
public partial class GetRatingBattleInfoRequest(long timestamp, byte partyId, short battleType, short seasonId) : Request(timestamp);

[Message(0x1201)]
public partial class GetRatingBattleInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    SessionInfo sessionInfo,
    int rp,
    int bp,
    byte streakStatus,
    short streakNum
) : Response(timestamp, resultStatus);

[Message(0x1202)]
public partial class PlayRatingBattleRequest(
    long timestamp,
    SessionInfo sessionInfo,
    long enemyUid,
    String10 enemyName,
    short enemyRank,
    long battleSeed,
    byte partyId,
    List<CharacterInfoMinimum> myCharacterList,
    List<CharacterInfoMinimum> enemyCharacterList,
    long nonce
) : Request(timestamp);

[Message(0x1202)]
public partial class PlayRatingBattleResponse(long timestamp, short resultStatus, CommonResponse common, String10 sharedBattleId)
    : Response(timestamp, resultStatus);

[Message(0x1203)]
public partial class GetResultRatingBattleRequest(
    long timestamp,
    byte battleResult,
    List<int> koCharacterIdList,
    List<int> koMyCharacterIdList,
    SessionInfo sessionInfo,
    int missionUploadPageCnt,
    byte cheat,
    int waitTimeAverage,
    int waitTimeMax,
    int timeLagCount,
    int p2pWorstTime,
    int p2pAverageTime,
    int p2pBestTime,
    int shift,
    int gaveDamageTotal,
    int receivedDamageTotal,
    long nonce
) : Request(timestamp), IDuelResult;

[Message(0x1203)]
public partial class GetResultRatingBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int totalGainPoint,
    int baseResultPoint,
    int streakBonusPoint,
    int trendBonusPoint,
    int boostBonusPoint,
    int afterRate,
    short afterRank,
    short rankDelta,
    byte streakStatus,
    short streakNum,
    List<FirstRankUpReward> firstRankUpRewardList,
    List<RewardResult> ratingBattleBasicReward,
    QuibGainInfo quibGainInfo,
    List<RewardItemBonusInfo> rewardItemBonusInfo,
    List<int> completedMissionIdList,
    long userOnlineBattleId
) : Response(timestamp, resultStatus);

[Message(0x120C)]
public partial class AlertUserRequest(long timestamp, long userOnlineBattleId, List<int> alertReasonIds, long nonce) : Request(timestamp);

[Message(0x120C)]
public partial class AlertUserResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x120D)]
public partial class GetPlayerBattleStatusRequest(long timestamp, long userId, int seasonId, short battleType) : Request(timestamp);

[Message(0x120D)]
public partial class GetPlayerBattleStatusResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long userId,
    String10 playerName,
    short playerRank,
    int ratingPoint,
    long lastAccess,
    List<BattleCharacterInfo> battleCharacterList
) : Response(timestamp, resultStatus);
