namespace Vortan.Api;

[Record]
public partial class MedalShopItemInfo(int medalShopItemId, short itemType, int itemId, int itemNum, Period period, int tradedCount);

[Record]
public partial class Period(long from, long to);

[Message(0x1505)]
public partial class GetMedalShopItemListRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1505)]
public partial class GetMedalShopItemListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<MedalShopItemInfo> medalShopItemList
) : Response(timestamp, resultStatus);

[Message(0x1506)]
public partial class TradeMedalItemRequest(long timestamp, int medalShopItemId, int saleId, int tradeCount, long nonce)
    : Request(timestamp);

[Message(0x1506)]
public partial class TradeMedalItemResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    ItemIns consumeItemInsVar,
    RewardResult tradeItem,
    int tradedCount
) : Response(timestamp, resultStatus);
