using Glyphset.Runtime;

// Account, session and possessions.
namespace Vortan.Api;

[Message(0x0090)] public sealed partial class CheckAliveRequest() : Request<CheckAliveResponse>;
[Message(0x0090)] public sealed partial class CheckAliveResponse() : Response;

[Message(0x1000)] public sealed partial class CreateUserRequest(
    byte romType, byte platformId, [Max(50)] string platformUserId, [Max(2)] string countryCode, [Max(3)] string currencyCode,
    [Max(50)] string adId) : Request<CreateUserResponse>;
[Message(0x1000)] public sealed partial class CreateUserResponse(CommonResponse common) : Response;

[Message(0x1001)] public sealed partial class GetVersionRequest() : Request<GetVersionResponse>;
[Message(0x1001)] public sealed partial class GetVersionResponse(
    CommonResponse common, int masterCdnVersion, int assetVersion, int androidRomVersion, int iosRomVersion) : Response;

[Message(0x1002)] public sealed partial class SetOptionsRequest(UserSetting userSetting) : Request<SetOptionsResponse>;
[Message(0x1002)] public sealed partial class SetOptionsResponse(CommonResponse common) : Response;

[Message(0x1003)] public sealed partial class GetOptionsRequest() : Request<GetOptionsResponse>;
[Message(0x1003)] public sealed partial class GetOptionsResponse(CommonResponse common, UserSetting userSetting) : Response;

[Message(0x1004)] public sealed partial class GetUserAvatarRequest(byte page) : Request<GetUserAvatarResponse>;
[Message(0x1004)] public sealed partial class GetUserAvatarResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<UserItemWT> items) : Response;

[Message(0x1005)] public sealed partial class GetUserCharacterRequest(byte page) : Request<GetUserCharacterResponse>;
[Message(0x1005)] public sealed partial class GetUserCharacterResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<CharacterInfo> items, List<int> avatarArts) : Response;

[Message(0x1006)] public sealed partial class GetUserEquipmentRequest(byte page) : Request<GetUserEquipmentResponse>;
[Message(0x1006)] public sealed partial class GetUserEquipmentResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<EquipmentInfo> items) : Response;

[Message(0x1007)] public sealed partial class GetUserGashaTicketRequest() : Request<GetUserGashaTicketResponse>;
[Message(0x1007)] public sealed partial class GetUserGashaTicketResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x1008)] public sealed partial class GetUserShardRequest(byte page) : Request<GetUserShardResponse>;
[Message(0x1008)] public sealed partial class GetUserShardResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<UserItem> items) : Response;

[Message(0x1009)] public sealed partial class GetUserSoulRequest() : Request<GetUserSoulResponse>;
[Message(0x1009)] public sealed partial class GetUserSoulResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x100A)] public sealed partial class GetUserTrainingItemRequest() : Request<GetUserTrainingItemResponse>;
[Message(0x100A)] public sealed partial class GetUserTrainingItemResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x100B)] public sealed partial class GetUserEquipmentByIdRequest(List<long> equipmentInsIds) : Request<GetUserEquipmentByIdResponse>;
[Message(0x100B)] public sealed partial class GetUserEquipmentByIdResponse(CommonResponse common, List<EquipmentInfo> items) : Response;

[Message(0x100C)] public sealed partial class GetUserItemAndPointRequest() : Request<GetUserItemAndPointResponse>;
[Message(0x100C)] public sealed partial class GetUserItemAndPointResponse(
    CommonResponse common, long quib, StoneStatus stone, List<UserItem> medal, List<UserItem> skipticket) : Response;

[Message(0x100D)] public sealed partial class GetValueRequest([Max(30)] List<string> keys) : Request<GetValueResponse>;
[Message(0x100D)] public sealed partial class GetValueResponse(CommonResponse common, List<KvsEntry> entryList) : Response;

[Message(0x100E)] public sealed partial class SetValueRequest([Max(30)] string keyname, [Max(100)] string value) : Request<SetValueResponse>;
[Message(0x100E)] public sealed partial class SetValueResponse(CommonResponse common) : Response;

[Message(0x100F)] public sealed partial class GetUserGeneralItemRequest(byte page) : Request<GetUserGeneralItemResponse>;
[Message(0x100F)] public sealed partial class GetUserGeneralItemResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<UserItem> items) : Response;

[Message(0x1014)] public sealed partial class GetUserCodeRequest() : Request<GetUserCodeResponse>;
[Message(0x1014)] public sealed partial class GetUserCodeResponse(CommonResponse common, [Max(10)] string playerId, [Max(10)] string friendCode) : Response;

[Message(0x1017)] public sealed partial class LoginUserRequest(
    byte romType, byte platformId, [Max(50)] string platformUserId, [Max(2)] string countryCode, [Max(3)] string currencyCode,
    [Max(50)] string adId) : Request<LoginUserResponse>;
[Message(0x1017)] public sealed partial class LoginUserResponse(CommonResponse common, byte status) : Response;

[Message(0x1019)] public sealed partial class GetUserStaminaRecoverItemRequest() : Request<GetUserStaminaRecoverItemResponse>;
[Message(0x1019)] public sealed partial class GetUserStaminaRecoverItemResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x101A)] public sealed partial class GetUserTitleRequest(byte page) : Request<GetUserTitleResponse>;
[Message(0x101A)] public sealed partial class GetUserTitleResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<int> items) : Response;

[Message(0x101B)] public sealed partial class GetUserEquipmentBlueprintRequest() : Request<GetUserEquipmentBlueprintResponse>;
[Message(0x101B)] public sealed partial class GetUserEquipmentBlueprintResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x101D)] public sealed partial class GetUserPieceRequest() : Request<GetUserPieceResponse>;
[Message(0x101D)] public sealed partial class GetUserPieceResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x101E)] public sealed partial class GetUserWishorbRequest() : Request<GetUserWishorbResponse>;
[Message(0x101E)] public sealed partial class GetUserWishorbResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x101F)] public sealed partial class GetUserMultiShardRequest() : Request<GetUserMultiShardResponse>;
[Message(0x101F)] public sealed partial class GetUserMultiShardResponse(CommonResponse common, List<UserItem> items) : Response;

[Message(0x1020)] public sealed partial class ConvertMultiShardToShardRequest(int multiShardItemId, int characterId, long nonce) : Request<ConvertMultiShardToShardResponse>;
[Message(0x1020)] public sealed partial class ConvertMultiShardToShardResponse(
    CommonResponse common, RewardResult composedItem, ConsumeResult consumedItem, int consumedMultiShard) : Response;

[Message(0x1021)] public sealed partial class GetUserAwakenShardRequest(byte page) : Request<GetUserAwakenShardResponse>;
[Message(0x1021)] public sealed partial class GetUserAwakenShardResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<UserItem> items) : Response;

[Message(0x1022)] public sealed partial class CheckCharacterInfoRequest(
    long otherUserId, byte battleCategory, List<CharacterInfoCheck> characterInfoList, long nonce) : Request<CheckCharacterInfoResponse>;
[Message(0x1022)] public sealed partial class CheckCharacterInfoResponse(CommonResponse common, byte checkResult) : Response;

[Message(0x1023)] public sealed partial class GetUserUnlockItemRequest(byte page) : Request<GetUserUnlockItemResponse>;
[Message(0x1023)] public sealed partial class GetUserUnlockItemResponse(CommonResponse common, byte page, short pageSize, byte lastPage, List<UserUnlockItem> items) : Response;

[Message(0xB001)] public sealed partial class RegisterSnsIdRequest(
    byte romRegion, SnsType snsT, [Max(1200)] string token, [Max(1200)] string tokenSecret) : Request<RegisterSnsIdResponse>;
[Message(0xB001)] public sealed partial class RegisterSnsIdResponse() : Response;

[Message(0xB002)] public sealed partial class RegisterGameCenterIdRequest(
    byte romRegion, [Max(64)] string gameCenterId, [Max(128)] string bundleId, [Max(256)] string publicKeyUrl, [Size(256)] byte[] signature, [Size(4)] byte[] salt,
    long signTimestamp) : Request<RegisterGameCenterIdResponse>;
[Message(0xB002)] public sealed partial class RegisterGameCenterIdResponse() : Response;

[Message(0xB003)] public sealed partial class RegisterSiwaIdRequest(byte romRegion, [Max(1200)] string code) : Request<RegisterSiwaIdResponse>;
[Message(0xB003)] public sealed partial class RegisterSiwaIdResponse() : Response;

[Message(0xB006)] public sealed partial class RegisterHlIdRequest(byte romRegion, [Max(1200)] string code) : Request<RegisterHlIdResponse>;
[Message(0xB006)] public sealed partial class RegisterHlIdResponse() : Response;

[Message(0xB007)] public sealed partial class UnregisterHlIdRequest(byte romRegion) : Request<UnregisterHlIdResponse>;
[Message(0xB007)] public sealed partial class UnregisterHlIdResponse() : Response;
