namespace Vortan.Api;

[Record]
public partial class UserRankingInfo(UserInfo userInfo, int ranking);

[Record]
public partial class SeasonReward(short minRank, short maxRank, List<Item> rewardList);

[Record]
public partial class TrendCharacter(short characterId, short trendBonusType, short trendBonusValue);

[Record]
public partial class FirstRankUpReward(short rank, List<RewardResult> rewards);

[Message(0x1204)]
public partial class GetTopRankingRequest(long timestamp, int page) : Request(timestamp);

[Message(0x1204)]
public partial class GetTopRankingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<UserRankingInfo> rankingUserList,
    int pageSize,
    int page,
    byte isNextPage,
    short aggregateStatus
) : Response(timestamp, resultStatus);

[Message(0x1205)]
public partial class GetPlayerRankingRequest(long timestamp) : Request(timestamp);

[Message(0x1205)]
public partial class GetPlayerRankingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<UserRankingInfo> rankingUserList
) : Response(timestamp, resultStatus);

[Message(0x1206)]
public partial class GetOldRankingRequest(long timestamp, int seasonId) : Request(timestamp);

[Message(0x1206)]
public partial class GetOldRankingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<UserRankingInfo> rankingUserList,
    UserRankingInfo playerRankingInfo,
    short aggregateStatus
) : Response(timestamp, resultStatus);

[Message(0x1208)]
public partial class GetPrevTopRankingRequest(long timestamp, int page) : Request(timestamp);

[Message(0x1208)]
public partial class GetPrevTopRankingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<UserRankingInfo> rankingUserList,
    int pageSize,
    int page,
    byte isNextPage,
    short aggregateStatus
) : Response(timestamp, resultStatus);

[Message(0x1209)]
public partial class GetPrevPlayerRankingRequest(long timestamp) : Request(timestamp);

[Message(0x1209)]
public partial class GetPrevPlayerRankingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<UserRankingInfo> rankingUserList
) : Response(timestamp, resultStatus);

[Message(0x120F)]
public partial class GetPrevSeasonRewardRequest(long timestamp) : Request(timestamp);

[Message(0x120F)]
public partial class GetPrevSeasonRewardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<SeasonReward> prevSeasonReward,
    List<SeasonReward> prevSeasonRankingReward,
    short aggregateStatus
) : Response(timestamp, resultStatus);
