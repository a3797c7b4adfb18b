using Glyphset.Runtime;

// Draws, shops, purchases and VIP rewards.
namespace Vortan.Api;

[Record] public sealed partial class GashaInfo(
    int gashaPackId, int gashaPackNameId, int gashaPackDetailId, int gashaSeriesId, int consumeItemType, int consumeItemId, int consumeItemNum, int feverMode,
    int feverPower, long feverDurationTo, List<Item> bonusItemList, byte bonusLotFlag, int currentDrawCount, int limitDrawCount, long beginDate, long endDate,
    byte startDashFlag, long startDashLimit, int maxStep, int stepNumber, int lastStep, byte returnToHeadFlag, int resetMode, int returnStepNumber, byte unlockStatus);
[Record] public sealed partial class GashaItem(Item gashaItem1, Item gashaItem2);
[Record] public sealed partial class GashaItemHistory(long gashaDatetime, int gashaId, Item consumeItem, List<GashaItem> gashaItemList);
[Record] public sealed partial class MedalShopItemInfo(int medalShopItemId, short itemType, int itemId, int itemNum, Period period, int tradedCount);
[Record] public sealed partial class Period(long from, long to);
[Record] public sealed partial class ShopProduct(
    int shopItemId, int shopItemCategory, int shopSeriesId, int stepNumber, int saleId, int productNameId, int productNum, int productVipId, [Max(500)] string icon,
    byte conditionType, long startDate, long endDate, short displayOrder, int purchasableCount, int resetMode, int productPrice, [Max(100)] string jpnIosProductId,
    [Max(100)] string jpnIosUndiscountProductId, [Max(100)] string jpnAndroidProductId, [Max(100)] string jpnAndroidUndiscountProductId,
    [Max(100)] string otherIosProductId, [Max(100)] string otherIosUndiscountProductId, [Max(100)] string otherAndroidProductId,
    [Max(100)] string otherAndroidUndiscountProductId, long vipEndDate, int remainingCount, List<Item> bonusItemList, byte unlockStatus, int missionplanPremiumType);
[Record] public sealed partial class PurchaseHistory(int currentPage, int totalPage, int pageSize, List<PurchaseLog> purchaseLogList);
[Record] public sealed partial class PurchaseLog(
    int shopItemId, int shopItemCategory, [Max(64)] string productId, int productNameId, int productNum, [Max(16)] string price, [Max(16)] string currencyCode,
    long purchaseDate);

[Message(0x1250)] public sealed partial class ExecuteGashaRequest(int gashaId, byte isDrawFever, long nonce) : Request<ExecuteGashaResponse>;
[Message(0x1250)] public sealed partial class ExecuteGashaResponse(
    CommonResponse common, List<RewardResult> gashaRewardList, List<RewardResult> bonusItemList, ItemIns consumeItem, int beforeFeverMode, int feverMode, int feverPower,
    long feverDurationTo) : Response;

[Message(0x1251)] public sealed partial class GetGashaInfoRequest(byte page) : Request<GetGashaInfoResponse>;
[Message(0x1251)] public sealed partial class GetGashaInfoResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<GashaInfo> gashaInfoList) : Response;

[Message(0x1252)] public sealed partial class GetGashaItemHistoryRequest(int page) : Request<GetGashaItemHistoryResponse>;
[Message(0x1252)] public sealed partial class GetGashaItemHistoryResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<GashaItemHistory> gashaItemHistoryList) : Response;

[Message(0x1500)] public sealed partial class GetShopItemListRequest(int page, short platformCode, short romType) : Request<GetShopItemListResponse>;
[Message(0x1500)] public sealed partial class GetShopItemListResponse(
    CommonResponse common, int currentPage, int totalPage, int pageSize, short age, List<ShopProduct> shopItemList) : Response;

[Message(0x1501)] public sealed partial class RegisterBirthdayRequest(short romType, int birthday) : Request<RegisterBirthdayResponse>;
[Message(0x1501)] public sealed partial class RegisterBirthdayResponse(CommonResponse common) : Response;

[Message(0x1502)] public sealed partial class GetBalanceRequest() : Request<GetBalanceResponse>;
[Message(0x1502)] public sealed partial class GetBalanceResponse(CommonResponse common, StoneStatus stoneStatus) : Response;

[Message(0x1503)] public sealed partial class CheckBeforePurchaseRequest(
    [Max(3)] string currencyCode, int shopItemId, short platformCode, short romType) : Request<CheckBeforePurchaseResponse>;
[Message(0x1503)] public sealed partial class CheckBeforePurchaseResponse(CommonResponse common) : Response;

[Message(0x1504)] public sealed partial class PurchaseShopItemRequest(
    [Max(5000)] string purchaseData, [Max(1000)] string signature, List<byte> receipt, [Max(500)] string transactionId, [Max(3)] string currencyCode,
    [Max(16)] string price, short platformCode, short romType, long nonce) : Request<PurchaseShopItemResponse>;
[Message(0x1504)] public sealed partial class PurchaseShopItemResponse(
    CommonResponse common, int addition, int totalStone, List<RewardResult> bonusItemList, byte missionPlanRewardFlg) : Response;

[Message(0x1505)] public sealed partial class GetMedalShopItemListRequest(byte page) : Request<GetMedalShopItemListResponse>;
[Message(0x1505)] public sealed partial class GetMedalShopItemListResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<MedalShopItemInfo> medalShopItemList) : Response;

[Message(0x1506)] public sealed partial class TradeMedalItemRequest(int medalShopItemId, int saleId, int tradeCount, long nonce) : Request<TradeMedalItemResponse>;
[Message(0x1506)] public sealed partial class TradeMedalItemResponse(CommonResponse common, ItemIns consumeItemInsVar, RewardResult tradeItem, int tradedCount) : Response;

[Message(0x1507)] public sealed partial class GetVipRewardInfoRequest(int vipId) : Request<GetVipRewardInfoResponse>;
[Message(0x1507)] public sealed partial class GetVipRewardInfoResponse(
    CommonResponse common, short vipStatus, long vipEndDate, int vipReceiveCount, int vipMaxCount, long nextVipRewardDate) : Response;

[Message(0x1508)] public sealed partial class GiveVipRewardRequest(int vipId) : Request<GiveVipRewardResponse>;
[Message(0x1508)] public sealed partial class GiveVipRewardResponse(CommonResponse common, List<RewardResult> vipRewardItemList) : Response;

[Message(0x1509)] public sealed partial class GetAvailableVipIdListRequest() : Request<GetAvailableVipIdListResponse>;
[Message(0x1509)] public sealed partial class GetAvailableVipIdListResponse(CommonResponse common, List<int> vipIdList) : Response;

[Message(0x1510)] public sealed partial class GetPurchaseHistoryRequest(int page) : Request<GetPurchaseHistoryResponse>;
[Message(0x1510)] public sealed partial class GetPurchaseHistoryResponse(CommonResponse common, PurchaseHistory purchaseHistory) : Response;
