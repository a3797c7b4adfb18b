using Glyphset.Runtime;

// Parties, equipment, growth, training and dispatch.
namespace Vortan.Api;

[Record] public sealed partial class DispatchLine(
    short dlId, [Max(64)] string dlName, byte dlStatus, int dlUnlockItemCategory, int dlUnlockItemId, int dlUnlockItemNum, short usageCount, short remainingUsageCount,
    long diInsId, short diId, long arrivalTime, List<short> characterList);
[Record] public sealed partial class DispatchItem(long diInsId, short diId, long acquisitionTime, long expirationTime, byte isUsing);
[Record] public sealed partial class StartDispatchInfo(short dlId, long diInsId, List<short> characterList, int stoneFlg);
[Record] public sealed partial class CompleteDispatchInfo(short dlId, short resultGrade, List<short> characterList, List<RewardResult> acquiredItemList);
[Record] public sealed partial class TrainingTypeInfo(short trainingType, byte trainingSpotEnableFlag, int trainingFinSpotCount);
[Record] public sealed partial class TrainingSpotInfo(
    int trainingSpotId, short trainingStatus, int characterId, long trainingEndDate, Item requiredItemHoldCount, short remainingPlayCountDaily,
    short remainingPlayCountTotal);
[Record] public sealed partial class TrainingExperienceInfo(int characterId, short experienceType, int artsId, long exp, int afterLevel, long afterExp, long afterNextLevelExp);
[Record] public sealed partial class PartyInfo(byte partyId, [Max(10)] string partyName, List<PartyCharacterEquipmentInfo> partyCharacters);
[Record] public sealed partial class PartyCharacterEquipmentInfo(short characterId, byte partyMemberId, List<long> equipmentInsIds);
[Record] public sealed partial class CharacterFightPower(short characterId, int fightPower);
[Record] public sealed partial class CharacterArtsDispInfo(int characterId, int artsId, short artsStatus, long artsExp, int exchangeCost);
[Record] public sealed partial class CharacterSynchroInfo(short characterId, List<short> synchroCharacterIds, short selectSynchroCharacterId);
[Record] public sealed partial class EquipmentUnlockInfo(
    long equipmentInsId, int abilityId, byte abilityLamp, int effect1Param, int effect2Param, int effect3Param, int effect4Param, int effect5Param);
[Record] public sealed partial class PanelData(short panelId, byte unlockType);
[Record] public sealed partial class BoardData(byte classId, List<PanelData> panelList);

[Message(0x1010)] public sealed partial class GetPartyRequest() : Request<GetPartyResponse>;
[Message(0x1010)] public sealed partial class GetPartyResponse(CommonResponse common, byte mainPartyId, List<PartyInfo> partyInfos) : Response;

[Message(0x101C)] public sealed partial class ComposeEquipmentRequest(
    int equipmentBlueprintItemId, List<long> selectMaterialEquipment1InsIdList, List<long> selectMaterialEquipment2InsIdList,
    List<long> selectMaterialEquipment3InsIdList, List<long> selectMaterialEquipment4InsIdList, List<long> selectMaterialEquipment5InsIdList,
    List<long> selectMaterialEquipment6InsIdList, List<long> selectMaterialEquipment7InsIdList, List<long> selectMaterialEquipment8InsIdList,
    List<long> selectMaterialEquipment9InsIdList, List<long> selectMaterialEquipment10InsIdList) : Request<ComposeEquipmentResponse>;
[Message(0x101C)] public sealed partial class ComposeEquipmentResponse(
    CommonResponse common, List<RewardResult> composedItemList, List<ConsumeResult> consumedItemList, int consumedQuib, long afterQuib) : Response;

[Message(0x1301)] public sealed partial class UpdatePartyInfoRequest(PartyInfo partyInfo) : Request<UpdatePartyInfoResponse>;
[Message(0x1301)] public sealed partial class UpdatePartyInfoResponse(CommonResponse common) : Response;

[Message(0x1302)] public sealed partial class UnlockEquipmentRequest(List<long> equipmentInsIds, int stoneFlg, long nonce) : Request<UnlockEquipmentResponse>;
[Message(0x1302)] public sealed partial class UnlockEquipmentResponse(
    CommonResponse common, List<EquipmentUnlockInfo> equipmentUnlockInfoList, long currentQuib, int currentStone, List<UserItem> items) : Response;

[Message(0x1303)] public sealed partial class UnlockBoostPanelRequest(
    int characterId, int classId, List<int> panelIdList, int stoneFlg, long nonce) : Request<UnlockBoostPanelResponse>;
[Message(0x1303)] public sealed partial class UnlockBoostPanelResponse(CommonResponse common, long currentQuib, int currentStone, List<UserItem> items) : Response;

[Message(0x1304)] public sealed partial class UnlockBoostBoardRequest(int characterId, int boardId, int stoneFlg, long nonce) : Request<UnlockBoostBoardResponse>;
[Message(0x1304)] public sealed partial class UnlockBoostBoardResponse(CommonResponse common, long currentQuib, int currentStone, List<UserItem> items) : Response;

[Message(0x1305)] public sealed partial class UpdateMainPartyRequest(int partyId) : Request<UpdateMainPartyResponse>;
[Message(0x1305)] public sealed partial class UpdateMainPartyResponse(CommonResponse common) : Response;

[Message(0x1306)] public sealed partial class ChangeEquipmentRequest(int partyId, List<PartyCharacterEquipmentInfo> partyCharacterEquipments) : Request<ChangeEquipmentResponse>;
[Message(0x1306)] public sealed partial class ChangeEquipmentResponse(CommonResponse common) : Response;

[Message(0x1307)] public sealed partial class SetEquipmentLockFlagRequest(long equipmentInsId, byte lockFlag) : Request<SetEquipmentLockFlagResponse>;
[Message(0x1307)] public sealed partial class SetEquipmentLockFlagResponse(CommonResponse common) : Response;

[Message(0x1308)] public sealed partial class SellEquipmentRequest(List<long> equipmentInsIds, long nonce) : Request<SellEquipmentResponse>;
[Message(0x1308)] public sealed partial class SellEquipmentResponse(CommonResponse common, long currentQuib, long beforeQuib, long totalQuib) : Response;

[Message(0x130B)] public sealed partial class SetCharacterFightPowerRequest(
    List<CharacterFightPower> characterFightPowerList, byte missionCheckFlag) : Request<SetCharacterFightPowerResponse>;
[Message(0x130B)] public sealed partial class SetCharacterFightPowerResponse(CommonResponse common) : Response;

[Message(0x130C)] public sealed partial class GetGivenEquipmentListRequest(byte page) : Request<GetGivenEquipmentListResponse>;
[Message(0x130C)] public sealed partial class GetGivenEquipmentListResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<int> equipmentIdList) : Response;

[Message(0x130D)] public sealed partial class GetRemoveEquipmentCostRequest(long equipmentInsId, byte targetSlot, byte costType) : Request<GetRemoveEquipmentCostResponse>;
[Message(0x130D)] public sealed partial class GetRemoveEquipmentCostResponse(CommonResponse common, long costQuib, int costStone) : Response;

[Message(0x130E)] public sealed partial class RemoveEquipmentAbilityRequest(
    long equipmentInsId, byte targetSlot, byte costType, long nonce) : Request<RemoveEquipmentAbilityResponse>;
[Message(0x130E)] public sealed partial class RemoveEquipmentAbilityResponse(CommonResponse common, int afterStone, long afterQuib, int afterRemover) : Response;

[Message(0x1313)] public sealed partial class UnlockBoostBoardBulkRequest(short characterId, List<BoardData> boardList, long nonce) : Request<UnlockBoostBoardBulkResponse>;
[Message(0x1313)] public sealed partial class UnlockBoostBoardBulkResponse(CommonResponse common, long currentQuib, int currentStone, List<UserItem> items) : Response;

[Message(0x1400)] public sealed partial class GetTrainingTypeRequest() : Request<GetTrainingTypeResponse>;
[Message(0x1400)] public sealed partial class GetTrainingTypeResponse(CommonResponse common, List<TrainingTypeInfo> trainingTypeInfoList, List<int> rewardBoostInfoList) : Response;

[Message(0x1401)] public sealed partial class GetTrainingSpotRequest(short trainingType, byte page) : Request<GetTrainingSpotResponse>;
[Message(0x1401)] public sealed partial class GetTrainingSpotResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<TrainingSpotInfo> trainingSpotInfoList) : Response;

[Message(0x1402)] public sealed partial class StartTrainingRequest(
    int trainingSpotId, int trainingCharacterId, int trainingPartnerCharacter1Id, int trainingPartnerCharacter2Id, int trainingPartnerCharacter3Id,
    int trainingPartnerCharacter4Id, int trainingPartnerCharacter5Id, int artsId, long nonce) : Request<StartTrainingResponse>;
[Message(0x1402)] public sealed partial class StartTrainingResponse(CommonResponse common, Item afterTrainingItem) : Response;

[Message(0x1403)] public sealed partial class GetTrainingProgressInfoRequest(int trainingSpotId) : Request<GetTrainingProgressInfoResponse>;
[Message(0x1403)] public sealed partial class GetTrainingProgressInfoResponse(
    CommonResponse common, short trainingStatus, List<TrainingExperienceInfo> currentGainExpList, long trainingStartDate, long trainingEndDate, int trainingCharacterId,
    int trainingPartnerCharacter1Id, int trainingPartnerCharacter2Id, int trainingPartnerCharacter3Id, int trainingPartnerCharacter4Id,
    int trainingPartnerCharacter5Id) : Response;

[Message(0x1404)] public sealed partial class GetResultTrainingRequest(int trainingSpotId, short trainingResultKbn, long nonce) : Request<GetResultTrainingResponse>;
[Message(0x1404)] public sealed partial class GetResultTrainingResponse(
    CommonResponse common, List<TrainingExperienceInfo> conclusiveGainExpList, int trainingCharacterId, List<int> trainingPartnerCharacterIdList) : Response;

[Message(0x1450)] public sealed partial class UnlockDispatchLineRequest(short dlId) : Request<UnlockDispatchLineResponse>;
[Message(0x1450)] public sealed partial class UnlockDispatchLineResponse(CommonResponse common, ItemIns item) : Response;

[Message(0x1451)] public sealed partial class GetDispatchInfoRequest() : Request<GetDispatchInfoResponse>;
[Message(0x1451)] public sealed partial class GetDispatchInfoResponse(
    CommonResponse common, List<DispatchLine> dlList, List<DispatchItem> diList, List<int> rewardBoostInfoList) : Response;

[Message(0x1452)] public sealed partial class StartDispatchRequest(List<StartDispatchInfo> startDispathInfoList, long nonce) : Request<StartDispatchResponse>;
[Message(0x1452)] public sealed partial class StartDispatchResponse(CommonResponse common, long quib, int stone) : Response;

[Message(0x1453)] public sealed partial class AbortDispatchRequest(short dlId, long nonce) : Request<AbortDispatchResponse>;
[Message(0x1453)] public sealed partial class AbortDispatchResponse(CommonResponse common, List<short> characterList) : Response;

[Message(0x1454)] public sealed partial class CompleteDispatchRequest(List<short> dlIdList, long nonce) : Request<CompleteDispatchResponse>;
[Message(0x1454)] public sealed partial class CompleteDispatchResponse(CommonResponse common, List<CompleteDispatchInfo> completeDispathInfoList) : Response;
