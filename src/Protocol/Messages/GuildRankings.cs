namespace Vortan.Api;

[Record]
public partial class GuildMissionInfo(byte missionNo, int missionId, byte missionStatus, long missionCurrentCount);

[Record]
public partial class GuildRankingRecordInfo(
    long guildId,
    String10 guildName,
    byte iconCategory,
    int iconId,
    int tierId,
    int ranking,
    long point
);

[Record]
public partial class GuildRankingPastTopInfo(int seasonId, List<GuildRankingRecordInfo> guildRankingRecordInfoList, byte aggregateStatus);

[Record]
public partial class GuildSeasonReward(short rewardType, short rewardSubType, int startRange, int endRange, Item rewardItem);

[Record]
public partial class GuildSeasonMissionReward(int missionId, Item rewardItem);

[Record]
public partial class GuildBattleHistoryInfo(
    int seasonId,
    long rivalGuildId,
    String10 rivalGuildName,
    byte rivalIconCategory,
    int rivalIconId,
    int rivalTierId,
    long rivalPointOverall,
    long ownPointOverall,
    byte status
);

[Message(0x1670)]
public partial class ReceiveGuildRewardRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1670)]
public partial class ReceiveGuildRewardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int completionAggregateSeasonId,
    String10 guildName,
    String10 rivalGuildName,
    byte matchResult,
    long guildPointAll,
    long rivalGuildPointAll,
    int totalRanking,
    int battleCategoryRanking,
    int activeCategoryRanking,
    int collectorCategoryRanking,
    int contributePoint,
    RewardInfo totalRankingRewards,
    RewardInfo battleCategoryRankingRewards,
    RewardInfo activeCategoryRankingRewards,
    RewardInfo collectorCategoryRankingRewards,
    RewardInfo rankingMatchRewards,
    RewardInfo contributeRewards
) : Response(timestamp, resultStatus);

[Message(0x1673)]
public partial class GetGuildRankingRequest(long timestamp) : Request(timestamp);

[Message(0x1673)]
public partial class GetGuildRankingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long guildId,
    String10 guildName,
    byte iconCategory,
    int iconId,
    int tierId,
    int averageRank,
    int seasonId,
    int rankingOverall,
    int rankIdOverall,
    long pointOverall,
    long pointBonus,
    int rankingBattle,
    int rankIdBattle,
    long pointBattle,
    int rankingActive,
    int rankIdActive,
    long pointActive,
    int rankingCollector,
    int rankIdCollector,
    long pointCollector
) : Response(timestamp, resultStatus);

[Message(0x1674)]
public partial class GetGuildCategoryRankingRequest(long timestamp, int rankingCategory, int rankingType, int seasonId, int page)
    : Request(timestamp);

[Message(0x1674)]
public partial class GetGuildCategoryRankingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<GuildRankingRecordInfo> guildRankingRecordInfoList,
    int pageSize,
    int page,
    byte isNextPage,
    int prevSeasonId
) : Response(timestamp, resultStatus);

[Message(0x1675)]
public partial class GetGuildRankingPastTopRequest(long timestamp, int rankingCategory, int page) : Request(timestamp);

[Message(0x1675)]
public partial class GetGuildRankingPastTopResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<GuildRankingPastTopInfo> guildRankingPastTopInfoList,
    int pageSize,
    int page,
    byte isNextPage
) : Response(timestamp, resultStatus);

[Message(0x1676)]
public partial class GetGuildBattleHistoryRequest(long timestamp) : Request(timestamp);

[Message(0x1676)]
public partial class GetGuildBattleHistoryResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<GuildBattleHistoryInfo> guildBattleHistoryList
) : Response(timestamp, resultStatus);

[Message(0x1677)]
public partial class GetGuildTierRequest(long timestamp) : Request(timestamp);

[Message(0x1677)]
public partial class GetGuildTierResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int averageRank,
    int seasonId1,
    int ranking1,
    int seasonId2,
    int ranking2,
    int seasonId3,
    int ranking3,
    int seasonId4,
    int ranking4
) : Response(timestamp, resultStatus);

[Message(0x1680)]
public partial class GetGuildSeasonRewardListRequest(long timestamp, int seasonId, byte page) : Request(timestamp);

[Message(0x1680)]
public partial class GetGuildSeasonRewardListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<GuildSeasonReward> guildSeasonRewardList
) : Response(timestamp, resultStatus);

[Message(0x1681)]
public partial class GetGuildSeasonMissionRewardListRequest(long timestamp, int seasonId, byte page) : Request(timestamp);

[Message(0x1681)]
public partial class GetGuildSeasonMissionRewardListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<GuildSeasonMissionReward> guildSeasonMissionRewardList
) : Response(timestamp, resultStatus);
