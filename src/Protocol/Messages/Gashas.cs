namespace Vortan.Api;

[Record]
public partial class GashaInfo(
    int gashaPackId,
    int gashaPackNameId,
    int gashaPackDetailId,
    int gashaSeriesId,
    int consumeItemType,
    int consumeItemId,
    int consumeItemNum,
    int feverMode,
    int feverPower,
    long feverDurationTo,
    List<Item> bonusItemList,
    byte bonusLotFlag,
    int currentDrawCount,
    int limitDrawCount,
    long beginDate,
    long endDate,
    byte startDashFlag,
    long startDashLimit,
    int maxStep,
    int stepNumber,
    int lastStep,
    byte returnToHeadFlag,
    int resetMode,
    int returnStepNumber,
    byte unlockStatus
);

[Record]
public partial class GashaItem(Item gashaItem1, Item gashaItem2);

[Record]
public partial class GashaItemHistory(long gashaDatetime, int gashaId, Item consumeItem, List<GashaItem> gashaItemList);

[Message(0x1250)]
public partial class ExecuteGashaRequest(long timestamp, int gashaId, byte isDrawFever, long nonce) : Request(timestamp);

[Message(0x1250)]
public partial class ExecuteGashaResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<RewardResult> gashaRewardList,
    List<RewardResult> bonusItemList,
    ItemIns consumeItem,
    int beforeFeverMode,
    int feverMode,
    int feverPower,
    long feverDurationTo
) : Response(timestamp, resultStatus);

[Message(0x1251)]
public partial class GetGashaInfoRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1251)]
public partial class GetGashaInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<GashaInfo> gashaInfoList
) : Response(timestamp, resultStatus);

[Message(0x1252)]
public partial class GetGashaItemHistoryRequest(long timestamp, int page) : Request(timestamp);

[Message(0x1252)]
public partial class GetGashaItemHistoryResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<GashaItemHistory> gashaItemHistoryList
) : Response(timestamp, resultStatus);
