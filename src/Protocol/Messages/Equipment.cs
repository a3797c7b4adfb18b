/*
 * Carries the equipment calls: composing, unlocking, equipping, locking, selling, listing and
 * removing abilities. A request and its response share one message number, so the two attributes
 * must change together. Requests hand their timestamp to the base class, and responses hand it
 * their result status as well. Unlocking, selling and ability removal take a nonce as a
 * constructor argument, while composing has none and works one out from the chosen pieces, going
 * from Places through Materials to Nonce. The removal cost query takes the same piece, slot and
 * cost type as the removal itself, so a price can be asked for with the values that the removal
 * then sends.
 */
namespace Vortan.Api;

[Record]
public partial class EquipmentUnlockInfo(
    long equipmentInsId,
    int abilityId,
    byte abilityLamp,
    int effect1Param,
    int effect2Param,
    int effect3Param,
    int effect4Param,
    int effect5Param
);

[Message(0x101C)]
public partial class ComposeEquipmentRequest(
    long timestamp,
    int equipmentBlueprintItemId,
    List<long> selectMaterialEquipment1InsIdList,
    List<long> selectMaterialEquipment2InsIdList,
    List<long> selectMaterialEquipment3InsIdList,
    List<long> selectMaterialEquipment4InsIdList,
    List<long> selectMaterialEquipment5InsIdList,
    List<long> selectMaterialEquipment6InsIdList,
    List<long> selectMaterialEquipment7InsIdList,
    List<long> selectMaterialEquipment8InsIdList,
    List<long> selectMaterialEquipment9InsIdList,
    List<long> selectMaterialEquipment10InsIdList
) : Request(timestamp);

public partial class ComposeEquipmentRequest
{
    /// <summary>The pieces of each place of the plan.</summary>
    public IReadOnlyList<List<long>> Places =>
        [
            SelectMaterialEquipment1InsIdList,
            SelectMaterialEquipment2InsIdList,
            SelectMaterialEquipment3InsIdList,
            SelectMaterialEquipment4InsIdList,
            SelectMaterialEquipment5InsIdList,
            SelectMaterialEquipment6InsIdList,
            SelectMaterialEquipment7InsIdList,
            SelectMaterialEquipment8InsIdList,
            SelectMaterialEquipment9InsIdList,
            SelectMaterialEquipment10InsIdList,
        ];
    /// <summary>
    /// Joins the ten lists into one array, place 1 first and place 10 last, keeping the order
    /// inside each place and any repeated id. With 11 and 12 in place 1, nothing in place 2 and 7
    /// in place 3, the result is 11, 12, 7. Empty places add nothing, so ten empty ones give an
    /// empty array, but a null list throws. The place boundaries are lost here, so use Places when
    /// it matters which slot a piece fills. The array is built again on each read, so keep it in a
    /// local when looping. Nonce is computed from this array.
    /// </summary>
    public long[] Materials => [.. Places.SelectMany(static place => place)];

    /// <summary>No piece can be used up twice. The first masterwork uses none, and is made once.</summary>
    public long Nonce => Repetition.MarkOf(Materials);
}

[Message(0x101C)]
public partial class ComposeEquipmentResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<RewardResult> composedItemList,
    List<ConsumeResult> consumedItemList,
    int consumedQuib,
    long afterQuib
) : Response(timestamp, resultStatus);

[Message(0x1302)]
public partial class UnlockEquipmentRequest(long timestamp, List<long> equipmentInsIds, int stoneFlg, long nonce) : Request(timestamp);

[Message(0x1302)]
public partial class UnlockEquipmentResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<EquipmentUnlockInfo> equipmentUnlockInfoList,
    long currentQuib,
    int currentStone,
    List<UserItem> items
) : Response(timestamp, resultStatus);

[Message(0x1306)]
public partial class ChangeEquipmentRequest(long timestamp, int partyId, List<PartyCharacterEquipmentInfo> partyCharacterEquipments)
    : Request(timestamp);

[Message(0x1306)]
public partial class ChangeEquipmentResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1307)]
public partial class SetEquipmentLockFlagRequest(long timestamp, long equipmentInsId, byte lockFlag) : Request(timestamp);

[Message(0x1307)]
public partial class SetEquipmentLockFlagResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1308)]
public partial class SellEquipmentRequest(long timestamp, List<long> equipmentInsIds, long nonce) : Request(timestamp);

[Message(0x1308)]
public partial class SellEquipmentResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long currentQuib,
    long beforeQuib,
    long totalQuib
) : Response(timestamp, resultStatus);

[Message(0x130C)]
public partial class GetGivenEquipmentListRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x130C)]
public partial class GetGivenEquipmentListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<int> equipmentIdList
) : Response(timestamp, resultStatus);

[Message(0x130D)]
public partial class GetRemoveEquipmentCostRequest(long timestamp, long equipmentInsId, byte targetSlot, byte costType)
    : Request(timestamp);

[Message(0x130D)]
public partial class GetRemoveEquipmentCostResponse(long timestamp, short resultStatus, CommonResponse common, long costQuib, int costStone)
    : Response(timestamp, resultStatus);

[Message(0x130E)]
public partial class RemoveEquipmentAbilityRequest(long timestamp, long equipmentInsId, byte targetSlot, byte costType, long nonce)
    : Request(timestamp);

[Message(0x130E)]
public partial class RemoveEquipmentAbilityResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int afterStone,
    long afterQuib,
    int afterRemover
) : Response(timestamp, resultStatus);
