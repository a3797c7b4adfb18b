namespace Vortan.Api;

[Message(0x120A)]
public partial class PlayFriendBattleRequest(
    long timestamp,
    long enemyUid,
    long battleSeed,
    byte partyId,
    List<short> myCharacterIdList,
    List<CharacterInfoMinimum> enemyCharacterList,
    long nonce
) : Request(timestamp);

[Message(0x120A)]
public partial class PlayFriendBattleResponse(long timestamp, short resultStatus, CommonResponse common, SessionInfo sessionInfo)
    : Response(timestamp, resultStatus);

[Message(0x120B)]
public partial class GetResultFriendBattleRequest(
    long timestamp,
    byte battleResult,
    List<int> koCharacterIdList,
    SessionInfo sessionInfo,
    int missionUploadPageCnt,
    long nonce
) : Request(timestamp);

[Message(0x120B)]
public partial class GetResultFriendBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<int> completedMissionIdList
) : Response(timestamp, resultStatus);

[Message(0x120E)]
public partial class GetFriendBattleInfoRequest(long timestamp) : Request(timestamp);

[Message(0x120E)]
public partial class GetFriendBattleInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int rp,
    short rank,
    int bestRp,
    short bestRank,
    List<GoodFightPoint> goodFightPointList
) : Response(timestamp, resultStatus);
