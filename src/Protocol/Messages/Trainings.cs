namespace Vortan.Api;

[Record]
public partial class TrainingTypeInfo(short trainingType, byte trainingSpotEnableFlag, int trainingFinSpotCount);

[Record]
public partial class TrainingSpotInfo(
    int trainingSpotId,
    short trainingStatus,
    int characterId,
    long trainingEndDate,
    Item requiredItemHoldCount,
    short remainingPlayCountDaily,
    short remainingPlayCountTotal
);

[Record]
public partial class TrainingExperienceInfo(
    int characterId,
    short experienceType,
    int artsId,
    long exp,
    int afterLevel,
    long afterExp,
    long afterNextLevelExp
);

[Message(0x1400)]
public partial class GetTrainingTypeRequest(long timestamp) : Request(timestamp);

[Message(0x1400)]
public partial class GetTrainingTypeResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<TrainingTypeInfo> trainingTypeInfoList,
    List<int> rewardBoostInfoList
) : Response(timestamp, resultStatus);

[Message(0x1401)]
public partial class GetTrainingSpotRequest(long timestamp, short trainingType, byte page) : Request(timestamp);

[Message(0x1401)]
public partial class GetTrainingSpotResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<TrainingSpotInfo> trainingSpotInfoList
) : Response(timestamp, resultStatus);

[Message(0x1402)]
public partial class StartTrainingRequest(
    long timestamp,
    int trainingSpotId,
    int trainingCharacterId,
    int trainingPartnerCharacter1Id,
    int trainingPartnerCharacter2Id,
    int trainingPartnerCharacter3Id,
    int trainingPartnerCharacter4Id,
    int trainingPartnerCharacter5Id,
    int artsId,
    long nonce
) : Request(timestamp);

[Message(0x1402)]
public partial class StartTrainingResponse(long timestamp, short resultStatus, CommonResponse common, Item afterTrainingItem)
    : Response(timestamp, resultStatus);

[Message(0x1403)]
public partial class GetTrainingProgressInfoRequest(long timestamp, int trainingSpotId) : Request(timestamp);

[Message(0x1403)]
public partial class GetTrainingProgressInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    short trainingStatus,
    List<TrainingExperienceInfo> currentGainExpList,
    long trainingStartDate,
    long trainingEndDate,
    int trainingCharacterId,
    int trainingPartnerCharacter1Id,
    int trainingPartnerCharacter2Id,
    int trainingPartnerCharacter3Id,
    int trainingPartnerCharacter4Id,
    int trainingPartnerCharacter5Id
) : Response(timestamp, resultStatus);

[Message(0x1404)]
public partial class GetResultTrainingRequest(long timestamp, int trainingSpotId, short trainingResultKbn, long nonce) : Request(timestamp);

[Message(0x1404)]
public partial class GetResultTrainingResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<TrainingExperienceInfo> conclusiveGainExpList,
    int trainingCharacterId,
    List<int> trainingPartnerCharacterIdList
) : Response(timestamp, resultStatus);
