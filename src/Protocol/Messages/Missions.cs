using Glyphset.Runtime;

// Missions and mission plans.
namespace Vortan.Api;

[Record] public sealed partial class MissionProgress(int missionConditionId, int actionCount, long param1, long param2, long param3, long startDateTime);
[Record] public sealed partial class MissionTypeInfo(
    int missionSetId, short missionType, short iconType, int missionRewardCount, int missionCountCompleted, int missionCountTotal, long missionEndDate,
    long rewardReceiveEndDate, byte stoneConsumeStatus, byte unlockStatus);
[Record] public sealed partial class MissionInfo(short missionStatus, int missionSetId, int missionId, List<short> rewardItemList, int missionClearCurrent);
[Record] public sealed partial class MissionGainInfo(int missionSetId, List<int> missionIdGainList, List<int> missionIdYetList);
[Record] public sealed partial class SpRewardItemInfo(int spRewardId, short status, Item rewardItem, long spGained, long spNeed);
[Record] public sealed partial class MissionProgressBulk(int missionConditionId, int actionCount, long param1, long param2, long param3);

[Message(0x1550)] public sealed partial class UpdateMissionProgressRequest(
    List<MissionProgress> missionProgressList, int storyId, long nonce) : Request<UpdateMissionProgressResponse>;
[Message(0x1550)] public sealed partial class UpdateMissionProgressResponse(CommonResponse common, List<int> completedMissionIdList) : Response;

[Message(0x1551)] public sealed partial class GetMissionTypeRequest(byte page) : Request<GetMissionTypeResponse>;
[Message(0x1551)] public sealed partial class GetMissionTypeResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<MissionTypeInfo> missionTypeInfoList) : Response;

[Message(0x1552)] public sealed partial class GetMissionInfoRequest(List<int> missionSetIdList, byte page) : Request<GetMissionInfoResponse>;
[Message(0x1552)] public sealed partial class GetMissionInfoResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<MissionInfo> missionInfoList) : Response;

[Message(0x1553)] public sealed partial class GetMissionRewardRequest(List<int> missionIdList, long nonce) : Request<GetMissionRewardResponse>;
[Message(0x1553)] public sealed partial class GetMissionRewardResponse(
    CommonResponse common, List<RewardResult> gainedMissionRewardItemList, long gainedSp, List<RewardResult> gainedSpRewardItemList, long currentSp, int currentZlv,
    List<int> completedMissionIdList, StaminaInfo staminaInfo, List<int> unlockedMissionSetIdList, byte energyPresentFlg, int missionPlanPoint,
    byte missionPlanRewardFlg) : Response;

[Message(0x1554)] public sealed partial class GetCompletedMissionRequest(long nonce) : Request<GetCompletedMissionResponse>;
[Message(0x1554)] public sealed partial class GetCompletedMissionResponse(CommonResponse common, List<int> completedMissionIdList) : Response;

[Message(0x1555)] public sealed partial class UploadMissionProgressBulkRequest(
    byte page, int storyId, List<MissionProgressBulk> missionProgressList) : Request<UploadMissionProgressBulkResponse>;
[Message(0x1555)] public sealed partial class UploadMissionProgressBulkResponse(CommonResponse common) : Response;

[Message(0x1556)] public sealed partial class UpdateMissionProgressBulkRequest(long startDateTime, int uploadPageCnt, long nonce) : Request<UpdateMissionProgressBulkResponse>;
[Message(0x1556)] public sealed partial class UpdateMissionProgressBulkResponse(CommonResponse common, List<int> completedMissionIdList) : Response;

[Message(0x1557)] public sealed partial class GetMissionGainInfoRequest(List<int> missionSetIdList) : Request<GetMissionGainInfoResponse>;
[Message(0x1557)] public sealed partial class GetMissionGainInfoResponse(CommonResponse common, List<MissionGainInfo> missionGainInfoList) : Response;

[Message(0x1559)] public sealed partial class UnlockMissionSetRequest(int unlockMissionSetId, long nonce) : Request<UnlockMissionSetResponse>;
[Message(0x1559)] public sealed partial class UnlockMissionSetResponse(CommonResponse common, UserItemWT afterItem) : Response;

[Message(0x1560)] public sealed partial class SetMissionPlanRequest(int missionPlanId, long nonce) : Request<SetMissionPlanResponse>;
[Message(0x1560)] public sealed partial class SetMissionPlanResponse(CommonResponse common, long missionPlanEndDate) : Response;

[Message(0x1561)] public sealed partial class GetMissionPlanRewardRequest(long nonce) : Request<GetMissionPlanRewardResponse>;
[Message(0x1561)] public sealed partial class GetMissionPlanRewardResponse(
    CommonResponse common, List<RewardResult> freeRewardList, List<RewardResult> premiumRewardList) : Response;

[Message(0x1562)] public sealed partial class GetMissionPlanStatusRequest() : Request<GetMissionPlanStatusResponse>;
[Message(0x1562)] public sealed partial class GetMissionPlanStatusResponse(
    CommonResponse common, int missionPlanId, int missionPlanPoint, byte missionPlanStatus, long missionPlanEndDate, byte missionPlanRewardFlg) : Response;
