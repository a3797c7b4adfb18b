namespace Vortan.Api;

[Message(0x1507)]
public partial class GetVipRewardInfoRequest(long timestamp, int vipId) : Request(timestamp);

[Message(0x1507)]
public partial class GetVipRewardInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    short vipStatus,
    long vipEndDate,
    int vipReceiveCount,
    int vipMaxCount,
    long nextVipRewardDate
) : Response(timestamp, resultStatus);

[Message(0x1508)]
public partial class GiveVipRewardRequest(long timestamp, int vipId) : Request(timestamp);

[Message(0x1508)]
public partial class GiveVipRewardResponse(long timestamp, short resultStatus, CommonResponse common, List<RewardResult> vipRewardItemList)
    : Response(timestamp, resultStatus);

[Message(0x1509)]
public partial class GetAvailableVipIdListRequest(long timestamp) : Request(timestamp);

[Message(0x1509)]
public partial class GetAvailableVipIdListResponse(long timestamp, short resultStatus, CommonResponse common, List<int> vipIdList)
    : Response(timestamp, resultStatus);
