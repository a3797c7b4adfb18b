namespace Vortan.Api;

[Record]
public partial class UserStatus(String10 playerId, String10 playerName, long flarionPoint, int zlv);

[Record]
public partial class EventBanner(int bannerId, byte actionType, String100 actionInfo, String100 bannerResource);

[Record]
public partial class NotificationStatus(
    short presentCount,
    short missionCount,
    short friendCount,
    List<LimitedShopItem> limitedShopItemEndTime
);

[Message(0x1015)]
public partial class GetFamousCharacterRequest(long timestamp, int gameMode, int gameModeBranch) : Request(timestamp);

[Message(0x1015)]
public partial class GetFamousCharacterResponse(long timestamp, short resultStatus, CommonResponse common, List<int> characterIdList)
    : Response(timestamp, resultStatus);

[Message(0x1016)]
public partial class GetCustomMessageRequest(long timestamp, int customMessageId) : Request(timestamp);

[Message(0x1016)]
public partial class GetCustomMessageResponse(long timestamp, short resultStatus, CommonResponse common, String1200 message)
    : Response(timestamp, resultStatus);

[Message(0x1101)]
public partial class GetHomeInfoRequest(long timestamp) : Request(timestamp);

[Message(0x1101)]
public partial class GetHomeInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    UserStatus userStatus,
    StaminaInfo staminaInfo,
    NotificationStatus notificationStatus,
    StoneStatus stoneStatus,
    List<EventBanner> holdingEventIdList,
    int titleItemId,
    int tournamentSetId,
    long tournamentStartTime,
    long tournamentEndTime,
    int inSessionCooperateEventFlg,
    byte guildMaintenance,
    byte guildUnlocked,
    byte guildMissionRewardUnReceived,
    byte guildEntryRequest,
    long guildId,
    int missionPlanId,
    int missionPlanPoint,
    long missionPlanEndDate
) : Response(timestamp, resultStatus);

[Message(0x1111)]
public partial class GetNotificationStatusRequest(long timestamp) : Request(timestamp);

[Message(0x1111)]
public partial class GetNotificationStatusResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    NotificationStatus notificationStatus
) : Response(timestamp, resultStatus);

[Message(0x1112)]
public partial class GetPersonalMessageRequest(long timestamp, long checkMessageId, byte doNotShowAgain) : Request(timestamp);

[Message(0x1112)]
public partial class GetPersonalMessageResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long messageId,
    byte messageType,
    byte mustCheckFlag,
    byte doNotShowAgainFlag,
    String1200 messageText,
    String500 additionalMessageText,
    long receiveDate,
    long notifyEndDate,
    short otherMessageCount
) : Response(timestamp, resultStatus);
