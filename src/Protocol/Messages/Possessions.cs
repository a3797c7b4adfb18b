namespace Vortan.Api;

[Message(0x1004)]
public partial class GetUserAvatarRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1004)]
public partial class GetUserAvatarResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<UserItemWT> items
) : Response(timestamp, resultStatus);

[Message(0x1005)]
public partial class GetUserCharacterRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1005)]
public partial class GetUserCharacterResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<CharacterInfo> items,
    List<int> avatarArts
) : Response(timestamp, resultStatus);

[Message(0x1006)]
public partial class GetUserEquipmentRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1006)]
public partial class GetUserEquipmentResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<EquipmentInfo> items
) : Response(timestamp, resultStatus);

[Message(0x1007)]
public partial class GetUserGashaTicketRequest(long timestamp) : Request(timestamp);

[Message(0x1007)]
public partial class GetUserGashaTicketResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x1008)]
public partial class GetUserShardRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1008)]
public partial class GetUserShardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<UserItem> items
) : Response(timestamp, resultStatus);

[Message(0x1009)]
public partial class GetUserSoulRequest(long timestamp) : Request(timestamp);

[Message(0x1009)]
public partial class GetUserSoulResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x100A)]
public partial class GetUserTrainingItemRequest(long timestamp) : Request(timestamp);

[Message(0x100A)]
public partial class GetUserTrainingItemResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x100B)]
public partial class GetUserEquipmentByIdRequest(long timestamp, List<long> equipmentInsIds) : Request(timestamp);

[Message(0x100B)]
public partial class GetUserEquipmentByIdResponse(long timestamp, short resultStatus, CommonResponse common, List<EquipmentInfo> items)
    : Response(timestamp, resultStatus);

[Message(0x100C)]
public partial class GetUserItemAndPointRequest(long timestamp) : Request(timestamp);

[Message(0x100C)]
public partial class GetUserItemAndPointResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long quib,
    StoneStatus stone,
    List<UserItem> medal,
    List<UserItem> skipticket
) : Response(timestamp, resultStatus);

[Message(0x100F)]
public partial class GetUserGeneralItemRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x100F)]
public partial class GetUserGeneralItemResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<UserItem> items
) : Response(timestamp, resultStatus);

[Message(0x1019)]
public partial class GetUserStaminaRecoverItemRequest(long timestamp) : Request(timestamp);

[Message(0x1019)]
public partial class GetUserStaminaRecoverItemResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x101A)]
public partial class GetUserTitleRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x101A)]
public partial class GetUserTitleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<int> items
) : Response(timestamp, resultStatus);

[Message(0x101B)]
public partial class GetUserEquipmentBlueprintRequest(long timestamp) : Request(timestamp);

[Message(0x101B)]
public partial class GetUserEquipmentBlueprintResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x101D)]
public partial class GetUserPieceRequest(long timestamp) : Request(timestamp);

[Message(0x101D)]
public partial class GetUserPieceResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x101E)]
public partial class GetUserWishorbRequest(long timestamp) : Request(timestamp);

[Message(0x101E)]
public partial class GetUserWishorbResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x101F)]
public partial class GetUserMultiShardRequest(long timestamp) : Request(timestamp);

[Message(0x101F)]
public partial class GetUserMultiShardResponse(long timestamp, short resultStatus, CommonResponse common, List<UserItem> items)
    : Response(timestamp, resultStatus);

[Message(0x1021)]
public partial class GetUserAwakenShardRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1021)]
public partial class GetUserAwakenShardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<UserItem> items
) : Response(timestamp, resultStatus);

[Message(0x1023)]
public partial class GetUserUnlockItemRequest(long timestamp, byte page) : Request(timestamp)
{
    /// <summary>New keys are gains, for which there may be advice. Stays on this side.</summary>
    public bool isRecommendable { get; init; }
}

[Message(0x1023)]
public partial class GetUserUnlockItemResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<UserUnlockItem> items
) : Response(timestamp, resultStatus);
