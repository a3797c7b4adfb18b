using Glyphset.Runtime;

// Guilds.
namespace Vortan.Api;

[Record] public sealed partial class GuildBasicInfo(
    long guildId, [Max(8)] string guildCode, [Max(10)] string guildName, byte iconCategory, int iconId, int tierId, int policyId, int memberCount, int memberMax,
    int averageRank, byte entrySetting, [Max(120)] string detailText, byte status, byte guildStatus);
[Record] public sealed partial class GuildApproveInfo(long userId, byte approveFlg);
[Record] public sealed partial class GuildMember(
    long userId, [Max(10)] string userName, long lastLoginDate, int titleItemId, short characterId, int characterLevel, byte characterRank, byte characterAwakenRank,
    int pointOverall, int pointBattle, int pointActive, int pointCollector, byte memberAttribute, byte supported);
[Record] public sealed partial class GuildLog(long logId, long sendDate, [Max(10)] string playerName, int categoryId, int messageParam1, int messageParam2, int threadMessageCount);
[Record] public sealed partial class GuildLogThreadMessage(long threadMessageId, long sendDate, [Max(10)] string playerName, int messageContentId);
[Record] public sealed partial class GuildMissionInfo(byte missionNo, int missionId, byte missionStatus, long missionCurrentCount);
[Record] public sealed partial class GuildRankingRecordInfo(long guildId, [Max(10)] string guildName, byte iconCategory, int iconId, int tierId, int ranking, long point);
[Record] public sealed partial class GuildRankingPastTopInfo(int seasonId, List<GuildRankingRecordInfo> guildRankingRecordInfoList, byte aggregateStatus);
[Record] public sealed partial class GuildSeasonReward(short rewardType, short rewardSubType, int startRange, int endRange, Item rewardItem);
[Record] public sealed partial class GuildSeasonMissionReward(int missionId, Item rewardItem);
[Record] public sealed partial class GuildBattleHistoryInfo(
    int seasonId, long rivalGuildId, [Max(10)] string rivalGuildName, byte rivalIconCategory, int rivalIconId, int rivalTierId, long rivalPointOverall,
    long ownPointOverall, byte status);

[Message(0x1650)] public sealed partial class SetupGuildRequest(
    [Max(10)] string guildName, byte iconCategory, int iconId, int policyId, [Max(120)] string detailText, byte entrySetting, long nonce) : Request<SetupGuildResponse>;
[Message(0x1650)] public sealed partial class SetupGuildResponse(CommonResponse common, long guildId, [Max(8)] string guildCode, long itemNum) : Response;

[Message(0x1651)] public sealed partial class UpdateGuildRequest(
    byte iconCategory, int iconId, int policyId, [Max(120)] string detailText, byte entrySetting) : Request<UpdateGuildResponse>;
[Message(0x1651)] public sealed partial class UpdateGuildResponse(CommonResponse common) : Response;

[Message(0x1652)] public sealed partial class GetGuildPendingUserListRequest(byte page) : Request<GetGuildPendingUserListResponse>;
[Message(0x1652)] public sealed partial class GetGuildPendingUserListResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<UserInfo> pendingUserList) : Response;

[Message(0x1653)] public sealed partial class ApproveGuildEntryRequest(GuildApproveInfo approveInfo, long nonce) : Request<ApproveGuildEntryResponse>;
[Message(0x1653)] public sealed partial class ApproveGuildEntryResponse(CommonResponse common) : Response;

[Message(0x1654)] public sealed partial class ExpelGuildMemberRequest(long userId, long nonce) : Request<ExpelGuildMemberResponse>;
[Message(0x1654)] public sealed partial class ExpelGuildMemberResponse(CommonResponse common) : Response;

[Message(0x1655)] public sealed partial class GetGuildMemberListRequest(long guildId, byte page) : Request<GetGuildMemberListResponse>;
[Message(0x1655)] public sealed partial class GetGuildMemberListResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<GuildMember> guildMemberList) : Response;

[Message(0x1656)] public sealed partial class RequestGuildEntryRequest(long guildId, long nonce) : Request<RequestGuildEntryResponse>;
[Message(0x1656)] public sealed partial class RequestGuildEntryResponse(CommonResponse common, byte requestResult) : Response;

[Message(0x1657)] public sealed partial class CancelGuildEntryRequest(long nonce) : Request<CancelGuildEntryResponse>;
[Message(0x1657)] public sealed partial class CancelGuildEntryResponse(CommonResponse common) : Response;

[Message(0x1658)] public sealed partial class SupportGuildMemberRequest(long userId, long nonce) : Request<SupportGuildMemberResponse>;
[Message(0x1658)] public sealed partial class SupportGuildMemberResponse(CommonResponse common, short supportCount, int subtankCurrent, byte energyPresentFlg) : Response;

[Message(0x1660)] public sealed partial class GetGuildLogRequest(int page) : Request<GetGuildLogResponse>;
[Message(0x1660)] public sealed partial class GetGuildLogResponse(CommonResponse common, List<GuildLog> logs, int pageSize, int page, byte existNextPage) : Response;

[Message(0x1661)] public sealed partial class GetGuildLogThreadMessageRequest(long logId) : Request<GetGuildLogThreadMessageResponse>;
[Message(0x1661)] public sealed partial class GetGuildLogThreadMessageResponse(
    CommonResponse common, GuildLog log, List<GuildLogThreadMessage> threadMessageList, int sendTodayCountLeft) : Response;

[Message(0x1662)] public sealed partial class SendGuildLogThreadMessageRequest(long logId, int messageContentId, long nonce) : Request<SendGuildLogThreadMessageResponse>;
[Message(0x1662)] public sealed partial class SendGuildLogThreadMessageResponse(CommonResponse common) : Response;

[Message(0x1663)] public sealed partial class BreakupGuildRequest(long nonce) : Request<BreakupGuildResponse>;
[Message(0x1663)] public sealed partial class BreakupGuildResponse(CommonResponse common) : Response;

[Message(0x1664)] public sealed partial class OptoutGuildRequest(long nonce) : Request<OptoutGuildResponse>;
[Message(0x1664)] public sealed partial class OptoutGuildResponse(CommonResponse common) : Response;

[Message(0x1665)] public sealed partial class GetUserGuildPointRequest() : Request<GetUserGuildPointResponse>;
[Message(0x1665)] public sealed partial class GetUserGuildPointResponse(CommonResponse common, int pointBattle, int pointActive, int pointCollector, int pointOverall) : Response;

[Message(0x1666)] public sealed partial class GetGuildHomeInfoRequest(long nonce) : Request<GetGuildHomeInfoResponse>;
[Message(0x1666)] public sealed partial class GetGuildHomeInfoResponse(
    CommonResponse common, int currentSeasonId, byte guildEntryStatus, long guildId, byte memberAttribute, long entryIntervalEndTime, long setupIntervalEndTime,
    byte seasonAggregateStatus, byte seasonStartFlag, byte guildMatchStartFlag, byte rivalMatchingCompleteFlag, long rivalGuildId, byte rivalGuildStatus,
    short supportCount, short receivedSupportCount, short subtankAddCount, short subtankCurrent, GuildLog recentlyGuildLog, byte energyPresentFlg) : Response;

[Message(0x1667)] public sealed partial class GetGuildInfoRequest(long guildId, [Max(8)] string guildCode, int seasonId) : Request<GetGuildInfoResponse>;
[Message(0x1667)] public sealed partial class GetGuildInfoResponse(
    CommonResponse common, GuildBasicInfo guildBasicInfo, int seasonId, int rankingOverall, int rankIdOverall, long pointOverall, int rankingBattle, int rankIdOBattle,
    long pointBattle, int rankingActive, int rankIdActive, long pointActive, int rankingCollector, int rankIdCollector, long pointCollector,
    byte rankingInfoStatus) : Response;

[Message(0x1668)] public sealed partial class SearchGuildRequest(int policyId, byte entrySetting, byte page) : Request<SearchGuildResponse>;
[Message(0x1668)] public sealed partial class SearchGuildResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<GuildBasicInfo> guildBasicInfoList) : Response;

[Message(0x1669)] public sealed partial class ChangeGuildMasterRequest(long nonce, long guildMasterUserId) : Request<ChangeGuildMasterResponse>;
[Message(0x1669)] public sealed partial class ChangeGuildMasterResponse(CommonResponse common) : Response;

[Message(0x1670)] public sealed partial class ReceiveGuildRewardRequest(long nonce) : Request<ReceiveGuildRewardResponse>;
[Message(0x1670)] public sealed partial class ReceiveGuildRewardResponse(
    CommonResponse common, int completionAggregateSeasonId, [Max(10)] string guildName, [Max(10)] string rivalGuildName, byte matchResult, long guildPointAll,
    long rivalGuildPointAll, int totalRanking, int battleCategoryRanking, int activeCategoryRanking, int collectorCategoryRanking, int contributePoint,
    RewardInfo totalRankingRewards, RewardInfo battleCategoryRankingRewards, RewardInfo activeCategoryRankingRewards, RewardInfo collectorCategoryRankingRewards,
    RewardInfo rankingMatchRewards, RewardInfo contributeRewards) : Response;

[Message(0x1671)] public sealed partial class GetGuildMissionInfoRequest(byte page) : Request<GetGuildMissionInfoResponse>;
[Message(0x1671)] public sealed partial class GetGuildMissionInfoResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<GuildMissionInfo> guildMissionList) : Response;

[Message(0x1672)] public sealed partial class ReceiveGuildMissionRewardRequest(List<int> missionIdList, long nonce) : Request<ReceiveGuildMissionRewardResponse>;
[Message(0x1672)] public sealed partial class ReceiveGuildMissionRewardResponse(CommonResponse common, RewardInfo guildMissionRewards) : Response;

[Message(0x1673)] public sealed partial class GetGuildRankingRequest() : Request<GetGuildRankingResponse>;
[Message(0x1673)] public sealed partial class GetGuildRankingResponse(
    CommonResponse common, long guildId, [Max(10)] string guildName, byte iconCategory, int iconId, int tierId, int averageRank, int seasonId, int rankingOverall,
    int rankIdOverall, long pointOverall, long pointBonus, int rankingBattle, int rankIdBattle, long pointBattle, int rankingActive, int rankIdActive, long pointActive,
    int rankingCollector, int rankIdCollector, long pointCollector) : Response;

[Message(0x1674)] public sealed partial class GetGuildCategoryRankingRequest(
    int rankingCategory, int rankingType, int seasonId, int page) : Request<GetGuildCategoryRankingResponse>;
[Message(0x1674)] public sealed partial class GetGuildCategoryRankingResponse(
    CommonResponse common, List<GuildRankingRecordInfo> guildRankingRecordInfoList, int pageSize, int page, byte isNextPage, int prevSeasonId) : Response;

[Message(0x1675)] public sealed partial class GetGuildRankingPastTopRequest(int rankingCategory, int page) : Request<GetGuildRankingPastTopResponse>;
[Message(0x1675)] public sealed partial class GetGuildRankingPastTopResponse(
    CommonResponse common, List<GuildRankingPastTopInfo> guildRankingPastTopInfoList, int pageSize, int page, byte isNextPage) : Response;

[Message(0x1676)] public sealed partial class GetGuildBattleHistoryRequest() : Request<GetGuildBattleHistoryResponse>;
[Message(0x1676)] public sealed partial class GetGuildBattleHistoryResponse(CommonResponse common, List<GuildBattleHistoryInfo> guildBattleHistoryList) : Response;

[Message(0x1677)] public sealed partial class GetGuildTierRequest() : Request<GetGuildTierResponse>;
[Message(0x1677)] public sealed partial class GetGuildTierResponse(
    CommonResponse common, int averageRank, int seasonId1, int ranking1, int seasonId2, int ranking2, int seasonId3, int ranking3, int seasonId4,
    int ranking4) : Response;

[Message(0x1678)] public sealed partial class CheckGuildTextRequest(byte textCategory, [Max(120)] string text) : Request<CheckGuildTextResponse>;
[Message(0x1678)] public sealed partial class CheckGuildTextResponse(CommonResponse common) : Response;

[Message(0x1680)] public sealed partial class GetGuildSeasonRewardListRequest(int seasonId, byte page) : Request<GetGuildSeasonRewardListResponse>;
[Message(0x1680)] public sealed partial class GetGuildSeasonRewardListResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<GuildSeasonReward> guildSeasonRewardList) : Response;

[Message(0x1681)] public sealed partial class GetGuildSeasonMissionRewardListRequest(int seasonId, byte page) : Request<GetGuildSeasonMissionRewardListResponse>;
[Message(0x1681)] public sealed partial class GetGuildSeasonMissionRewardListResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<GuildSeasonMissionReward> guildSeasonMissionRewardList) : Response;
