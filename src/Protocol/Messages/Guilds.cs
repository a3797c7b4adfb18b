namespace Vortan.Api;

[Record]
public partial class GuildBasicInfo(
    long guildId,
    String8 guildCode,
    String10 guildName,
    byte iconCategory,
    int iconId,
    int tierId,
    int policyId,
    int memberCount,
    int memberMax,
    int averageRank,
    byte entrySetting,
    String120 detailText,
    byte status,
    byte guildStatus
);

[Record]
public partial class GuildApproveInfo(long userId, byte approveFlg);

[Record]
public partial class GuildMember(
    long userId,
    String10 userName,
    long lastLoginDate,
    int titleItemId,
    short characterId,
    int characterLevel,
    byte characterRank,
    byte characterAwakenRank,
    int pointOverall,
    int pointBattle,
    int pointActive,
    int pointCollector,
    byte memberAttribute,
    byte supported
);

[Record]
public partial class GuildLog(
    long logId,
    long sendDate,
    String10 playerName,
    int categoryId,
    int messageParam1,
    int messageParam2,
    int threadMessageCount
);

[Record]
public partial class GuildLogThreadMessage(long threadMessageId, long sendDate, String10 playerName, int messageContentId);

[Message(0x1650)]
public partial class SetupGuildRequest(
    long timestamp,
    String10 guildName,
    byte iconCategory,
    int iconId,
    int policyId,
    String120 detailText,
    byte entrySetting,
    long nonce
) : Request(timestamp);

[Message(0x1650)]
public partial class SetupGuildResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long guildId,
    String8 guildCode,
    long itemNum
) : Response(timestamp, resultStatus);

[Message(0x1651)]
public partial class UpdateGuildRequest(
    long timestamp,
    byte iconCategory,
    int iconId,
    int policyId,
    String120 detailText,
    byte entrySetting
) : Request(timestamp);

[Message(0x1651)]
public partial class UpdateGuildResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1652)]
public partial class GetGuildPendingUserListRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1652)]
public partial class GetGuildPendingUserListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<UserInfo> pendingUserList
) : Response(timestamp, resultStatus);

[Message(0x1653)]
public partial class ApproveGuildEntryRequest(long timestamp, GuildApproveInfo approveInfo, long nonce) : Request(timestamp);

[Message(0x1653)]
public partial class ApproveGuildEntryResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1654)]
public partial class ExpelGuildMemberRequest(long timestamp, long userId, long nonce) : Request(timestamp);

[Message(0x1654)]
public partial class ExpelGuildMemberResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1655)]
public partial class GetGuildMemberListRequest(long timestamp, long guildId, byte page) : Request(timestamp);

[Message(0x1655)]
public partial class GetGuildMemberListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<GuildMember> guildMemberList
) : Response(timestamp, resultStatus);

[Message(0x1656)]
public partial class RequestGuildEntryRequest(long timestamp, long guildId, long nonce) : Request(timestamp);

[Message(0x1656)]
public partial class RequestGuildEntryResponse(long timestamp, short resultStatus, CommonResponse common, byte requestResult)
    : Response(timestamp, resultStatus);

[Message(0x1657)]
public partial class CancelGuildEntryRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1657)]
public partial class CancelGuildEntryResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1658)]
public partial class SupportGuildMemberRequest(long timestamp, long userId, long nonce) : Request(timestamp);

[Message(0x1658)]
public partial class SupportGuildMemberResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    short supportCount,
    int subtankCurrent,
    byte energyPresentFlg
) : Response(timestamp, resultStatus);

[Message(0x1660)]
public partial class GetGuildLogRequest(long timestamp, int page) : Request(timestamp);

[Message(0x1660)]
public partial class GetGuildLogResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<GuildLog> logs,
    int pageSize,
    int page,
    byte existNextPage
) : Response(timestamp, resultStatus);

[Message(0x1661)]
public partial class GetGuildLogThreadMessageRequest(long timestamp, long logId) : Request(timestamp);

[Message(0x1661)]
public partial class GetGuildLogThreadMessageResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    GuildLog log,
    List<GuildLogThreadMessage> threadMessageList,
    int sendTodayCountLeft
) : Response(timestamp, resultStatus);

[Message(0x1662)]
public partial class SendGuildLogThreadMessageRequest(long timestamp, long logId, int messageContentId, long nonce) : Request(timestamp);

[Message(0x1662)]
public partial class SendGuildLogThreadMessageResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1663)]
public partial class BreakupGuildRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1663)]
public partial class BreakupGuildResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1664)]
public partial class OptoutGuildRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1664)]
public partial class OptoutGuildResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1665)]
public partial class GetUserGuildPointRequest(long timestamp) : Request(timestamp);

[Message(0x1665)]
public partial class GetUserGuildPointResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int pointBattle,
    int pointActive,
    int pointCollector,
    int pointOverall
) : Response(timestamp, resultStatus);

[Message(0x1666)]
public partial class GetGuildHomeInfoRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1666)]
public partial class GetGuildHomeInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int currentSeasonId,
    byte guildEntryStatus,
    long guildId,
    byte memberAttribute,
    long entryIntervalEndTime,
    long setupIntervalEndTime,
    byte seasonAggregateStatus,
    byte seasonStartFlag,
    byte guildMatchStartFlag,
    byte rivalMatchingCompleteFlag,
    long rivalGuildId,
    byte rivalGuildStatus,
    short supportCount,
    short receivedSupportCount,
    short subtankAddCount,
    short subtankCurrent,
    GuildLog recentlyGuildLog,
    byte energyPresentFlg
) : Response(timestamp, resultStatus);

[Message(0x1667)]
public partial class GetGuildInfoRequest(long timestamp, long guildId, String8 guildCode, int seasonId) : Request(timestamp);

[Message(0x1667)]
public partial class GetGuildInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    GuildBasicInfo guildBasicInfo,
    int seasonId,
    int rankingOverall,
    int rankIdOverall,
    long pointOverall,
    int rankingBattle,
    int rankIdOBattle,
    long pointBattle,
    int rankingActive,
    int rankIdActive,
    long pointActive,
    int rankingCollector,
    int rankIdCollector,
    long pointCollector,
    byte rankingInfoStatus
) : Response(timestamp, resultStatus);

[Message(0x1668)]
public partial class SearchGuildRequest(long timestamp, int policyId, byte entrySetting, byte page) : Request(timestamp);

[Message(0x1668)]
public partial class SearchGuildResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<GuildBasicInfo> guildBasicInfoList
) : Response(timestamp, resultStatus);

[Message(0x1669)]
public partial class ChangeGuildMasterRequest(long timestamp, long nonce, long guildMasterUserId) : Request(timestamp);

[Message(0x1669)]
public partial class ChangeGuildMasterResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1678)]
public partial class CheckGuildTextRequest(long timestamp, byte textCategory, String120 text) : Request(timestamp);

[Message(0x1678)]
public partial class CheckGuildTextResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);
