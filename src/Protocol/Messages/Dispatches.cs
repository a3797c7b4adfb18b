namespace Vortan.Api;

[Record]
public partial class DispatchLine(
    short dlId,
    String64 dlName,
    byte dlStatus,
    int dlUnlockItemCategory,
    int dlUnlockItemId,
    int dlUnlockItemNum,
    short usageCount,
    short remainingUsageCount,
    long diInsId,
    short diId,
    long arrivalTime,
    List<short> characterList
);

[Record]
public partial class DispatchItem(long diInsId, short diId, long acquisitionTime, long expirationTime, byte isUsing);

[Record]
public partial class StartDispatchInfo(short dlId, long diInsId, List<short> characterList, int stoneFlg);

[Record]
public partial class CompleteDispatchInfo(short dlId, short resultGrade, List<short> characterList, List<RewardResult> acquiredItemList);

[Message(0x1450)]
public partial class UnlockDispatchLineRequest(long timestamp, short dlId) : Request(timestamp);

[Message(0x1450)]
public partial class UnlockDispatchLineResponse(long timestamp, short resultStatus, CommonResponse common, ItemIns item)
    : Response(timestamp, resultStatus);

[Message(0x1451)]
public partial class GetDispatchInfoRequest(long timestamp) : Request(timestamp)
{
    /// <summary>New slips are gains, for which there may be advice. Stays on this side.</summary>
    public bool isRecommendable { get; init; }
}

[Message(0x1451)]
public partial class GetDispatchInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<DispatchLine> dlList,
    List<DispatchItem> diList,
    List<int> rewardBoostInfoList
) : Response(timestamp, resultStatus);

[Message(0x1452)]
public partial class StartDispatchRequest(long timestamp, List<StartDispatchInfo> startDispathInfoList, long nonce) : Request(timestamp);

[Message(0x1452)]
public partial class StartDispatchResponse(long timestamp, short resultStatus, CommonResponse common, long quib, int stone)
    : Response(timestamp, resultStatus);

[Message(0x1453)]
public partial class AbortDispatchRequest(long timestamp, short dlId, long nonce) : Request(timestamp);

[Message(0x1453)]
public partial class AbortDispatchResponse(long timestamp, short resultStatus, CommonResponse common, List<short> characterList)
    : Response(timestamp, resultStatus);

[Message(0x1454)]
public partial class CompleteDispatchRequest(long timestamp, List<short> dlIdList, long nonce) : Request(timestamp);

[Message(0x1454)]
public partial class CompleteDispatchResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<CompleteDispatchInfo> completeDispathInfoList
) : Response(timestamp, resultStatus);
