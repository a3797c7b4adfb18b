namespace Vortan.Api;

[Record]
public partial class TotalBattleLevelInfo(
    int totalBattleLevelId,
    int targetTotalBattleLayerId,
    int bestPoint,
    int isCleared,
    int isAllLayerCleared,
    int isReleased
);

[Record]
public partial class TotalBattleLayerInfo(
    int totalBattleLayerId,
    int challenge1Cleared,
    int challenge2Cleared,
    int challenge3Cleared,
    int challenge4Cleared,
    int challenge5Cleared,
    int challenge6Cleared,
    int challenge7Cleared
);

[Record]
public partial class TotalBattlePartyInfo(
    int enemyCharacter1Id,
    int enemyCharacter1Health,
    int enemyCharacter2Id,
    int enemyCharacter2Health,
    int enemyCharacter3Id,
    int enemyCharacter3Health,
    int enemyCharacter4Id,
    int enemyCharacter4Health,
    int enemyCharacter5Id,
    int enemyCharacter5Health,
    int enemyCharacter6Id,
    int enemyCharacter6Health
);

[Message(0x1159)]
public partial class PlayTotalBattleRequest(
    long timestamp,
    int totalBattleLevelId,
    int totalBattleLayerId,
    int sallyCharacter1Id,
    int sallyCharacter2Id,
    int sallyCharacter3Id,
    int sallyCharacter4Id,
    int sallyCharacter5Id,
    int sallyCharacter6Id,
    List<int> battleCharacterIdList,
    long nonce
) : Request(timestamp);

[Message(0x1159)]
public partial class PlayTotalBattleResponse(long timestamp, short resultStatus, CommonResponse Common, SessionInfo sessionInfo)
    : Response(timestamp, resultStatus);

[Message(0x115A)]
public partial class GetResultTotalBattleRequest(
    long timestamp,
    SessionInfo sessionInfo,
    byte battleResultKbn,
    int challenge1Cleared,
    int challenge2Cleared,
    int challenge3Cleared,
    int challenge4Cleared,
    int challenge5Cleared,
    int challenge6Cleared,
    int challenge7Cleared,
    TotalBattlePartyInfo enemyPartyInfo,
    int missionUploadPageCnt,
    long nonce
) : Request(timestamp);

[Message(0x115A)]
public partial class GetResultTotalBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse Common,
    int nextReleaseKbn,
    int challenge1Cleared,
    int challenge2Cleared,
    int challenge3Cleared,
    int challenge4Cleared,
    int challenge5Cleared,
    int challenge6Cleared,
    int challenge7Cleared,
    int clearPoint,
    int clearChallengePoint,
    int point,
    int bestPoint,
    int isHighScore,
    RewardInfo firstClearRewards,
    RewardInfo dropRewards,
    RewardInfo reachedPointRewards,
    List<RewardItemBonusInfo> rewardItemBonusInfo,
    List<int> completedMissionIdList
) : Response(timestamp, resultStatus);

[Message(0x115B)]
public partial class ResetTotalBattleRequest(long timestamp, int totalBattleLevelId, long nonce) : Request(timestamp);

[Message(0x115B)]
public partial class ResetTotalBattleResponse(long timestamp, short resultStatus, CommonResponse Common, int point, int bestPoint)
    : Response(timestamp, resultStatus);

[Message(0x115C)]
public partial class GetTotalBattleLevelListRequest(long timestamp, int totalBattleId) : Request(timestamp);

[Message(0x115C)]
public partial class GetTotalBattleLevelListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse Common,
    List<TotalBattleLevelInfo> levelInfoList
) : Response(timestamp, resultStatus);

[Message(0x115D)]
public partial class GetTotalBattleLevelInfoRequest(long timestamp, int totalBattleLevelId) : Request(timestamp);

[Message(0x115D)]
public partial class GetTotalBattleLevelInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse Common,
    int point,
    int bestPoint,
    List<TotalBattleLayerInfo> layerInfoList
) : Response(timestamp, resultStatus);

[Message(0x115E)]
public partial class GetTotalBattleLayerInfoRequest(long timestamp, int totalBattleLevelId, int totalBattleLayerId) : Request(timestamp);

[Message(0x115E)]
public partial class GetTotalBattleLayerInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse Common,
    int point,
    int bestPoint,
    int challenge1Cleared,
    int challenge2Cleared,
    int challenge3Cleared,
    int challenge4Cleared,
    int challenge5Cleared,
    int challenge6Cleared,
    int challenge7Cleared,
    TotalBattlePartyInfo enemyPartyInfo,
    List<int> usedCharacterIdList
) : Response(timestamp, resultStatus);
