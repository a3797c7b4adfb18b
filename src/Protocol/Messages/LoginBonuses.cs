namespace Vortan.Api;

[Record]
public partial class FirstLoginBonusItem(int loginBonusFirstId, byte loginBonusDayId, List<RewardResult> loginBonusItemList, byte dayType);

[Record]
public partial class ComebackLoginBonusItem(
    short loginBonusAcquiredKbn,
    List<RewardResult> loginBonusItemList,
    int loginBonusComebackId,
    short loginBonusDayId
);

[Record]
public partial class LimitedLoginBonusResult(int loginBonusEventId, short loginBonusEventDays, List<RewardResult> result);

[Record]
public partial class NextLoginBonusItem(
    int loginBonusNameId,
    int loginBonusBannerId,
    short loginBonusItemSelectCount,
    List<LoginBonusItem> loginBonusItemList
);

[Record]
public partial class LoginBonusItem(short bonusType, short vipFlag, short selectType, short categoryId, int itemId, int itemCount);

[Record]
public partial class LimitedLoginBonusSquare(
    int loginBonusEventId,
    short loginBonusEventDays,
    short state,
    short dayType,
    short targetDay,
    int loginBonusEventDetailId,
    List<LimitedLoginBonusItem> itemList
);

[Record]
public partial class LimitedLoginBonusItem(int sortParam, Item item);

[Message(0x1011)]
public partial class CheckNewDayRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1011)]
public partial class CheckNewDayResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte newDay,
    int totalLoginCount,
    int continuousLoginCount,
    FirstLoginBonusItem firstLoginBonusItem,
    List<ComebackLoginBonusItem> comebackLoginBonusItemList,
    List<LimitedLoginBonusResult> limitedLoginBonusResult,
    List<RewardResult> loginBonusItemList,
    NextLoginBonusItem nextLoginBonusItem,
    NextLoginBonusItem selectLoginBonusItem,
    short expiredVipCount,
    StaminaInfo staminaInfo,
    byte missionPlanStatus
) : Response(timestamp, resultStatus);

[Message(0x1012)]
public partial class SetNextLoginBonusItemRequest(long timestamp, List<Item> nextLoginBonusItemList, long nonce) : Request(timestamp);

[Message(0x1012)]
public partial class SetNextLoginBonusItemResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1018)]
public partial class GetLimitedLoginBonusRequest(long timestamp, int loginBonusEventId, int page) : Request(timestamp);

[Message(0x1018)]
public partial class GetLimitedLoginBonusResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int currentPage,
    int lastPage,
    int pageSize,
    int loginBonusEventId,
    long beginDate,
    long endDate,
    String500 assetName,
    List<LimitedLoginBonusSquare> limitedLoginBonusSquares
) : Response(timestamp, resultStatus);
