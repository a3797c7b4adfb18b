namespace Vortan.Api;

[Record]
public partial class MissionProgress(int missionConditionId, int actionCount, long param1, long param2, long param3, long startDateTime);

[Record]
public partial class MissionTypeInfo(
    int missionSetId,
    short missionType,
    short iconType,
    int missionRewardCount,
    int missionCountCompleted,
    int missionCountTotal,
    long missionEndDate,
    long rewardReceiveEndDate,
    byte stoneConsumeStatus,
    byte unlockStatus
);

[Record]
public partial class MissionInfo(short missionStatus, int missionSetId, int missionId, List<short> rewardItemList, int missionClearCurrent);

[Record]
public partial class MissionGainInfo(int missionSetId, List<int> missionIdGainList, List<int> missionIdYetList);

[Record]
public partial class SpRewardItemInfo(int spRewardId, short status, Item rewardItem, long spGained, long spNeed);

[Record]
public partial class MissionProgressBulk(int missionConditionId, int actionCount, long param1, long param2, long param3);

[Message(0x1550)]
public partial class UpdateMissionProgressRequest(long timestamp, List<MissionProgress> missionProgressList, int storyId, long nonce)
    : Request(timestamp);

[Message(0x1550)]
public partial class UpdateMissionProgressResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<int> completedMissionIdList
) : Response(timestamp, resultStatus);

[Message(0x1551)]
public partial class GetMissionTypeRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1551)]
public partial class GetMissionTypeResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<MissionTypeInfo> missionTypeInfoList
) : Response(timestamp, resultStatus);

[Message(0x1552)]
public partial class GetMissionInfoRequest(long timestamp, List<int> missionSetIdList, byte page) : Request(timestamp);

[Message(0x1552)]
public partial class GetMissionInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<MissionInfo> missionInfoList
) : Response(timestamp, resultStatus);

[Message(0x1553)]
public partial class GetMissionRewardRequest(long timestamp, List<int> missionIdList, long nonce) : Request(timestamp);

[Message(0x1553)]
public partial class GetMissionRewardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<RewardResult> gainedMissionRewardItemList,
    long gainedSp,
    List<RewardResult> gainedSpRewardItemList,
    long currentSp,
    int currentZlv,
    List<int> completedMissionIdList,
    StaminaInfo staminaInfo,
    List<int> unlockedMissionSetIdList,
    byte energyPresentFlg,
    int missionPlanPoint,
    byte missionPlanRewardFlg
) : Response(timestamp, resultStatus);

[Message(0x1554)]
public partial class GetCompletedMissionRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1554)]
public partial class GetCompletedMissionResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<int> completedMissionIdList
) : Response(timestamp, resultStatus);

[Message(0x1555)]
public partial class UploadMissionProgressBulkRequest(long timestamp, byte page, int storyId, List<MissionProgressBulk> missionProgressList)
    : Request(timestamp);

[Message(0x1555)]
public partial class UploadMissionProgressBulkResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1556)]
public partial class UpdateMissionProgressBulkRequest(long timestamp, long startDateTime, int uploadPageCnt, long nonce)
    : Request(timestamp);

[Message(0x1556)]
public partial class UpdateMissionProgressBulkResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<int> completedMissionIdList
) : Response(timestamp, resultStatus);

[Message(0x1557)]
public partial class GetMissionGainInfoRequest(long timestamp, List<int> missionSetIdList) : Request(timestamp);

[Message(0x1557)]
public partial class GetMissionGainInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<MissionGainInfo> missionGainInfoList
) : Response(timestamp, resultStatus);

[Message(0x1559)]
public partial class UnlockMissionSetRequest(long timestamp, int unlockMissionSetId, long nonce) : Request(timestamp);

[Message(0x1559)]
public partial class UnlockMissionSetResponse(long timestamp, short resultStatus, CommonResponse common, UserItemWT afterItem)
    : Response(timestamp, resultStatus);

[Message(0x1560)]
public partial class SetMissionPlanRequest(long timestamp, int missionPlanId, long nonce) : Request(timestamp);

[Message(0x1560)]
public partial class SetMissionPlanResponse(long timestamp, short resultStatus, CommonResponse common, long missionPlanEndDate)
    : Response(timestamp, resultStatus);

[Message(0x1561)]
public partial class GetMissionPlanRewardRequest(long timestamp, long nonce) : Request(timestamp);

[Message(0x1561)]
public partial class GetMissionPlanRewardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<RewardResult> freeRewardList,
    List<RewardResult> premiumRewardList
) : Response(timestamp, resultStatus);

[Message(0x1562)]
public partial class GetMissionPlanStatusRequest(long timestamp) : Request(timestamp);

[Message(0x1562)]
public partial class GetMissionPlanStatusResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int missionPlanId,
    int missionPlanPoint,
    byte missionPlanStatus,
    long missionPlanEndDate,
    byte missionPlanRewardFlg
) : Response(timestamp, resultStatus);
