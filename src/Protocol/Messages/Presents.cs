namespace Vortan.Api;

[Record]
public partial class PresentBox(
    long presentBoxId,
    short itemType,
    int itemId,
    int itemNum,
    int titleDefType,
    int titleId,
    int descriptionDefType,
    int descriptionId,
    long limitDate
);

[Record]
public partial class PbRewardResult(short resultCode, long presentBoxId, Item item, List<ItemIns> itemInsList);

[Message(0x1102)]
public partial class GetPresentBoxRequest(long timestamp, int page) : Request(timestamp);

[Message(0x1102)]
public partial class GetPresentBoxResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<PresentBox> presentBoxList,
    int pageSize,
    int page,
    byte isNextPage
) : Response(timestamp, resultStatus);

[Message(0x1103)]
public partial class ReceivePresentBoxRequest(long timestamp, List<long> presentBoxIds) : Request(timestamp);

[Message(0x1103)]
public partial class ReceivePresentBoxResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<PbRewardResult> givenItemList,
    long quib,
    byte notReceiveFlag
) : Response(timestamp, resultStatus);

[Message(0x1104)]
public partial class GetPresentBoxHistoryRequest(long timestamp, int page) : Request(timestamp);

[Message(0x1104)]
public partial class GetPresentBoxHistoryResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<PresentBox> presentBoxList,
    int pageSize,
    int page,
    byte isNextPage
) : Response(timestamp, resultStatus);
