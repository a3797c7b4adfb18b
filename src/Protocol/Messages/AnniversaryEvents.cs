namespace Vortan.Api;

[Record]
public partial class AnniversaryWishInfo(
    int wishGroupId,
    int wishRewardId,
    int creative,
    int wishItemCategory1,
    int itemId1,
    int itemNum1,
    int wishItemCategory2,
    int itemId2,
    int itemNum2,
    int wishItemCategory3,
    int itemId3,
    int itemNum3,
    int wishItemCategory4,
    int itemId4,
    int itemNum4,
    int wishItemCategory5,
    int itemId5,
    int itemNum5
);

[Record]
public partial class AnniversaryBoxGashaInfo(int boxItemId, int count);

[Message(0x1115)]
public partial class GetCooperateEventRequest(long timestamp) : Request(timestamp);

[Message(0x1115)]
public partial class GetCooperateEventResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int eventId,
    int dailyItemMax,
    int boxTableId,
    int wishGroupId,
    int infoId,
    long beginDate,
    long endDate,
    byte isGranted,
    short todayCount,
    List<AnniversaryBoxGashaInfo> acquiredItemList
) : Response(timestamp, resultStatus);

[Message(0x1116)]
public partial class CooperateRequest(long timestamp, int eventId, String8 friendCode, long createdCodeAt, long nonce) : Request(timestamp);

[Message(0x1116)]
public partial class CooperateResponse(long timestamp, short resultStatus, CommonResponse common, List<RewardResult> gaveItemList)
    : Response(timestamp, resultStatus);

[Message(0x1117)]
public partial class GetWishRewardInfoListRequest(long timestamp, int eventId) : Request(timestamp);

[Message(0x1117)]
public partial class GetWishRewardInfoListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<AnniversaryWishInfo> wishInfoList
) : Response(timestamp, resultStatus);

[Message(0x1118)]
public partial class GrantWishRequest(long timestamp, int eventId, int wishRewardId, long nonce) : Request(timestamp);

[Message(0x1118)]
public partial class GrantWishResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<RewardResult> gaveItemList,
    List<ConsumeResult> consumedItemList
) : Response(timestamp, resultStatus);
