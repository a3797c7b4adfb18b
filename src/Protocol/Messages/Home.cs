using Glyphset.Runtime;

// Home, login bonus, presents, events and wishes.
namespace Vortan.Api;

[Record] public sealed partial class FirstLoginBonusItem(int loginBonusFirstId, byte loginBonusDayId, List<RewardResult> loginBonusItemList, byte dayType);
[Record] public sealed partial class ComebackLoginBonusItem(short loginBonusAcquiredKbn, List<RewardResult> loginBonusItemList, int loginBonusComebackId, short loginBonusDayId);
[Record] public sealed partial class LimitedLoginBonusResult(int loginBonusEventId, short loginBonusEventDays, List<RewardResult> result);
[Record] public sealed partial class NextLoginBonusItem(int loginBonusNameId, int loginBonusBannerId, short loginBonusItemSelectCount, List<LoginBonusItem> loginBonusItemList);
[Record] public sealed partial class LoginBonusItem(short bonusType, short vipFlag, short selectType, short categoryId, int itemId, int itemCount);
[Record] public sealed partial class LimitedLoginBonusSquare(
    int loginBonusEventId, short loginBonusEventDays, short state, short dayType, short targetDay, int loginBonusEventDetailId, List<LimitedLoginBonusItem> itemList);
[Record] public sealed partial class LimitedLoginBonusItem(int sortParam, Item item);
[Record] public sealed partial class PresentBox(
    long presentBoxId, short itemType, int itemId, int itemNum, int titleDefType, int titleId, int descriptionDefType, int descriptionId, long limitDate);
[Record] public sealed partial class PbRewardResult(short resultCode, long presentBoxId, Item item, List<ItemIns> itemInsList);
[Record] public sealed partial class UserStatus([Max(10)] string playerId, [Max(10)] string playerName, long flarionPoint, int zlv);
[Record] public sealed partial class EventBanner(int bannerId, byte actionType, [Max(100)] string actionInfo, [Max(100)] string bannerResource);
[Record] public sealed partial class NotificationStatus(short presentCount, short missionCount, short friendCount, List<LimitedShopItem> limitedShopItemEndTime);
[Record] public sealed partial class AnniversaryWishInfo(
    int wishGroupId, int wishRewardId, int creative, int wishItemCategory1, int itemId1, int itemNum1, int wishItemCategory2, int itemId2, int itemNum2,
    int wishItemCategory3, int itemId3, int itemNum3, int wishItemCategory4, int itemId4, int itemNum4, int wishItemCategory5, int itemId5, int itemNum5);
[Record] public sealed partial class AnniversaryBoxGashaInfo(int boxItemId, int count);

[Message(0x1011)] public sealed partial class CheckNewDayRequest(long nonce) : Request<CheckNewDayResponse>;
[Message(0x1011)] public sealed partial class CheckNewDayResponse(
    CommonResponse common, byte newDay, int totalLoginCount, int continuousLoginCount, FirstLoginBonusItem firstLoginBonusItem,
    List<ComebackLoginBonusItem> comebackLoginBonusItemList, List<LimitedLoginBonusResult> limitedLoginBonusResult, List<RewardResult> loginBonusItemList,
    NextLoginBonusItem nextLoginBonusItem, NextLoginBonusItem selectLoginBonusItem, short expiredVipCount, StaminaInfo staminaInfo, byte missionPlanStatus) : Response;

[Message(0x1012)] public sealed partial class SetNextLoginBonusItemRequest(List<Item> nextLoginBonusItemList, long nonce) : Request<SetNextLoginBonusItemResponse>;
[Message(0x1012)] public sealed partial class SetNextLoginBonusItemResponse(CommonResponse common) : Response;

[Message(0x1015)] public sealed partial class GetFamousCharacterRequest(int gameMode, int gameModeBranch) : Request<GetFamousCharacterResponse>;
[Message(0x1015)] public sealed partial class GetFamousCharacterResponse(CommonResponse common, List<int> characterIdList) : Response;

[Message(0x1016)] public sealed partial class GetCustomMessageRequest(int customMessageId) : Request<GetCustomMessageResponse>;
[Message(0x1016)] public sealed partial class GetCustomMessageResponse(CommonResponse common, [Max(1200)] string message) : Response;

[Message(0x1018)] public sealed partial class GetLimitedLoginBonusRequest(int loginBonusEventId, int page) : Request<GetLimitedLoginBonusResponse>;
[Message(0x1018)] public sealed partial class GetLimitedLoginBonusResponse(
    CommonResponse common, int currentPage, int lastPage, int pageSize, int loginBonusEventId, long beginDate, long endDate, [Max(500)] string assetName,
    List<LimitedLoginBonusSquare> limitedLoginBonusSquares) : Response;

[Message(0x1101)] public sealed partial class GetHomeInfoRequest() : Request<GetHomeInfoResponse>;
[Message(0x1101)] public sealed partial class GetHomeInfoResponse(
    CommonResponse common, UserStatus userStatus, StaminaInfo staminaInfo, NotificationStatus notificationStatus, StoneStatus stoneStatus,
    List<EventBanner> holdingEventIdList, int titleItemId, int tournamentSetId, long tournamentStartTime, long tournamentEndTime, int inSessionCooperateEventFlg,
    byte guildMaintenance, byte guildUnlocked, byte guildMissionRewardUnReceived, byte guildEntryRequest, long guildId, int missionPlanId, int missionPlanPoint,
    long missionPlanEndDate) : Response;

[Message(0x1102)] public sealed partial class GetPresentBoxRequest(int page) : Request<GetPresentBoxResponse>;
[Message(0x1102)] public sealed partial class GetPresentBoxResponse(CommonResponse common, List<PresentBox> presentBoxList, int pageSize, int page, byte isNextPage) : Response;

[Message(0x1103)] public sealed partial class ReceivePresentBoxRequest(List<long> presentBoxIds) : Request<ReceivePresentBoxResponse>;
[Message(0x1103)] public sealed partial class ReceivePresentBoxResponse(CommonResponse common, List<PbRewardResult> givenItemList, long quib, byte notReceiveFlag) : Response;

[Message(0x1104)] public sealed partial class GetPresentBoxHistoryRequest(int page) : Request<GetPresentBoxHistoryResponse>;
[Message(0x1104)] public sealed partial class GetPresentBoxHistoryResponse(
    CommonResponse common, List<PresentBox> presentBoxList, int pageSize, int page, byte isNextPage) : Response;

[Message(0x1111)] public sealed partial class GetNotificationStatusRequest() : Request<GetNotificationStatusResponse>;
[Message(0x1111)] public sealed partial class GetNotificationStatusResponse(CommonResponse common, NotificationStatus notificationStatus) : Response;

[Message(0x1112)] public sealed partial class GetPersonalMessageRequest(long checkMessageId, byte doNotShowAgain) : Request<GetPersonalMessageResponse>;
[Message(0x1112)] public sealed partial class GetPersonalMessageResponse(
    CommonResponse common, long messageId, byte messageType, byte mustCheckFlag, byte doNotShowAgainFlag, [Max(1200)] string messageText,
    [Max(500)] string additionalMessageText, long receiveDate, long notifyEndDate, short otherMessageCount) : Response;

[Message(0x1115)] public sealed partial class GetCooperateEventRequest() : Request<GetCooperateEventResponse>;
[Message(0x1115)] public sealed partial class GetCooperateEventResponse(
    CommonResponse common, int eventId, int dailyItemMax, int boxTableId, int wishGroupId, int infoId, long beginDate, long endDate, byte isGranted, short todayCount,
    List<AnniversaryBoxGashaInfo> acquiredItemList) : Response;

[Message(0x1116)] public sealed partial class CooperateRequest(int eventId, [Max(8)] string friendCode, long createdCodeAt, long nonce) : Request<CooperateResponse>;
[Message(0x1116)] public sealed partial class CooperateResponse(CommonResponse common, List<RewardResult> gaveItemList) : Response;

[Message(0x1117)] public sealed partial class GetWishRewardInfoListRequest(int eventId) : Request<GetWishRewardInfoListResponse>;
[Message(0x1117)] public sealed partial class GetWishRewardInfoListResponse(CommonResponse common, List<AnniversaryWishInfo> wishInfoList) : Response;

[Message(0x1118)] public sealed partial class GrantWishRequest(int eventId, int wishRewardId, long nonce) : Request<GrantWishResponse>;
[Message(0x1118)] public sealed partial class GrantWishResponse(CommonResponse common, List<RewardResult> gaveItemList, List<ConsumeResult> consumedItemList) : Response;
