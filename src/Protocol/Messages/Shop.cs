namespace Vortan.Api;

[Record]
public partial class ShopProduct(
    int shopItemId,
    int shopItemCategory,
    int shopSeriesId,
    int stepNumber,
    int saleId,
    int productNameId,
    int productNum,
    int productVipId,
    String500 icon,
    byte conditionType,
    long startDate,
    long endDate,
    short displayOrder,
    int purchasableCount,
    int resetMode,
    int productPrice,
    String100 jpnIosProductId,
    String100 jpnIosUndiscountProductId,
    String100 jpnAndroidProductId,
    String100 jpnAndroidUndiscountProductId,
    String100 otherIosProductId,
    String100 otherIosUndiscountProductId,
    String100 otherAndroidProductId,
    String100 otherAndroidUndiscountProductId,
    long vipEndDate,
    int remainingCount,
    List<Item> bonusItemList,
    byte unlockStatus,
    int missionplanPremiumType
);

[Record]
public partial class PurchaseHistory(int currentPage, int totalPage, int pageSize, List<PurchaseLog> purchaseLogList);

[Record]
public partial class PurchaseLog(
    int shopItemId,
    int shopItemCategory,
    String64 productId,
    int productNameId,
    int productNum,
    String16 price,
    String16 currencyCode,
    long purchaseDate
);

[Message(0x1500)]
public partial class GetShopItemListRequest(long timestamp, int page, short platformCode, short romType) : Request(timestamp);

[Message(0x1500)]
public partial class GetShopItemListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int currentPage,
    int totalPage,
    int pageSize,
    short age,
    List<ShopProduct> shopItemList
) : Response(timestamp, resultStatus);

[Message(0x1501)]
public partial class RegisterBirthdayRequest(long timestamp, short romType, int birthday) : Request(timestamp);

[Message(0x1501)]
public partial class RegisterBirthdayResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1502)]
public partial class GetBalanceRequest(long timestamp) : Request(timestamp);

[Message(0x1502)]
public partial class GetBalanceResponse(long timestamp, short resultStatus, CommonResponse common, StoneStatus stoneStatus)
    : Response(timestamp, resultStatus);

[Message(0x1503)]
public partial class CheckBeforePurchaseRequest(long timestamp, String3 currencyCode, int shopItemId, short platformCode, short romType)
    : Request(timestamp);

[Message(0x1503)]
public partial class CheckBeforePurchaseResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1504)]
public partial class PurchaseShopItemRequest(
    long timestamp,
    String5000 purchaseData,
    String1000 signature,
    List<byte> receipt,
    String500 transactionId,
    String3 currencyCode,
    String16 price,
    short platformCode,
    short romType,
    long nonce
) : Request(timestamp);

[Message(0x1504)]
public partial class PurchaseShopItemResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int addition,
    int totalStone,
    List<RewardResult> bonusItemList,
    byte missionPlanRewardFlg
) : Response(timestamp, resultStatus);

[Message(0x1510)]
public partial class GetPurchaseHistoryRequest(long timestamp, int page) : Request(timestamp);

[Message(0x1510)]
public partial class GetPurchaseHistoryResponse(long timestamp, short resultStatus, CommonResponse common, PurchaseHistory purchaseHistory)
    : Response(timestamp, resultStatus);
