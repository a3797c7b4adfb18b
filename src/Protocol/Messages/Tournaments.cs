namespace Vortan.Api;

[Record]
public partial class TournamentReward(short winFloorCount, List<Item> rewardList);

[Record]
public partial class TournamentSchedule(String10 startTime, String10 endTime);

[Message(0x1215)]
public partial class GetTournamentTopInfoRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1215)]
public partial class GetTournamentTopInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int tournamentSetId,
    byte newTournament,
    int totalBattleCount,
    int totalWinCount,
    int maxStreakCount,
    int totalTp,
    int costItemType,
    int costItemId,
    int costItemNum,
    int currentCostItemNum,
    List<RewardResult> givenCostItemList,
    long startDate,
    long endDate,
    List<TournamentSchedule> tournamentScheduleList,
    List<int> unusableCharacterIdList,
    String10 timeZone,
    long unplayableTimeExpireAt,
    byte punishedCount
) : Response(timestamp, resultStatus);

[Message(0x1216)]
public partial class GetTournamentRewardListRequest(long timestamp, int page, int tournamentSetId) : Request(timestamp);

[Message(0x1216)]
public partial class GetTournamentRewardListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int currentPage,
    int lastPage,
    int pageSize,
    List<TournamentReward> tournamentRewardList
) : Response(timestamp, resultStatus);

[Message(0x1217)]
public partial class GetTournamentBattleInfoRequest(long timestamp, byte partyId, int tournamentSetId) : Request(timestamp);

[Message(0x1217)]
public partial class GetTournamentBattleInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte streakStatus,
    int streakCount
) : Response(timestamp, resultStatus);

[Message(0x1218)]
public partial class PlayTournamentBattleRequest(
    long timestamp,
    int tournamentSetId,
    long opponentUid,
    String10 opponentName,
    long battleSeed,
    int partyId,
    List<CharacterInfoMinimum> myCharacterList,
    List<CharacterInfoMinimum> opponentCharacterList,
    long nonce
) : Request(timestamp);

[Message(0x1218)]
public partial class PlayTournamentBattleResponse(long timestamp, short resultStatus, CommonResponse common, SessionInfo sessionInfo)
    : Response(timestamp, resultStatus);

[Message(0x1219)]
public partial class GetTournamentBattleResultRequest(
    long timestamp,
    byte battleResult,
    List<int> koCharacterIdList,
    byte koMyCharacterCount,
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
    long nonce
) : Request(timestamp), IDuelResult;

[Message(0x1219)]
public partial class GetTournamentBattleResultResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int basePoint,
    int streakBonus,
    int opponentBonus,
    int totalTp,
    byte streakStatus,
    int streakCount,
    int maxStreakCount,
    byte maxStreakNewRecord,
    int totalWinCount,
    List<int> completedMissionIdList,
    long userOnlineBattleId
) : Response(timestamp, resultStatus);

[Message(0x121A)]
public partial class GiveTournamentRewardRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x121A)]
public partial class GiveTournamentRewardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<RewardResult> tournamentRewardList
) : Response(timestamp, resultStatus);
