using Glyphset.Runtime;

// Profile, avatar, friends, invitations and showcase.
namespace Vortan.Api;

[Record] public sealed partial class AvatarStatus(
    short hairStyleId, short costumeId, short accessory1Id, short accessory2Id, short hairColorId, short skinColorId, short eyeColorId, short synchroCharacterId,
    short artsCharacterId);
[Record] public sealed partial class Party(byte partyId, [Max(10)] string partyName);

[Message(0x1105)] public sealed partial class UpdateAvatarRequest(AvatarStatus avatarStatus) : Request<UpdateAvatarResponse>;
[Message(0x1105)] public sealed partial class UpdateAvatarResponse(CommonResponse common) : Response;

[Message(0x1106)] public sealed partial class UpdateUserNameRequest([Max(10)] string playerName) : Request<UpdateUserNameResponse>;
[Message(0x1106)] public sealed partial class UpdateUserNameResponse(CommonResponse common) : Response;

[Message(0x1107)] public sealed partial class GetAvatarRequest() : Request<GetAvatarResponse>;
[Message(0x1107)] public sealed partial class GetAvatarResponse(CommonResponse common, AvatarStatus avatarStatus, List<short> synchroCharacterIds) : Response;

[Message(0x1108)] public sealed partial class SearchUserRequest([Max(8)] string friendCode) : Request<SearchUserResponse>;
[Message(0x1108)] public sealed partial class SearchUserResponse(CommonResponse common, UserInfo userInfo) : Response;

[Message(0x1109)] public sealed partial class SendFriendRequestRequest(long otherUserId) : Request<SendFriendRequestResponse>;
[Message(0x1109)] public sealed partial class SendFriendRequestResponse(CommonResponse common) : Response;

[Message(0x110A)] public sealed partial class ApproveFriendRequestRequest(long otherUserId) : Request<ApproveFriendRequestResponse>;
[Message(0x110A)] public sealed partial class ApproveFriendRequestResponse(CommonResponse common) : Response;

[Message(0x110B)] public sealed partial class RejectFriendRequestRequest(long otherUserId) : Request<RejectFriendRequestResponse>;
[Message(0x110B)] public sealed partial class RejectFriendRequestResponse(CommonResponse common) : Response;

[Message(0x110C)] public sealed partial class GetFriendListRequest() : Request<GetFriendListResponse>;
[Message(0x110C)] public sealed partial class GetFriendListResponse(CommonResponse common, List<UserInfo> friendList) : Response;

[Message(0x110D)] public sealed partial class GetRequestListRequest() : Request<GetRequestListResponse>;
[Message(0x110D)] public sealed partial class GetRequestListResponse(CommonResponse common, List<UserInfo> requestList) : Response;

[Message(0x110E)] public sealed partial class DissolveFriendRequest(long otherUserId) : Request<DissolveFriendResponse>;
[Message(0x110E)] public sealed partial class DissolveFriendResponse(CommonResponse common) : Response;

[Message(0x110F)] public sealed partial class SetAvatarBattleStyleRequest(int characterId, int battleStyle) : Request<SetAvatarBattleStyleResponse>;
[Message(0x110F)] public sealed partial class SetAvatarBattleStyleResponse(CommonResponse common) : Response;

[Message(0x1110)] public sealed partial class GetAvatarBattleStyleRequest(int characterId) : Request<GetAvatarBattleStyleResponse>;
[Message(0x1110)] public sealed partial class GetAvatarBattleStyleResponse(CommonResponse common, int battleStyle) : Response;

[Message(0x1113)] public sealed partial class GetPlayerStatusRequest() : Request<GetPlayerStatusResponse>;
[Message(0x1113)] public sealed partial class GetPlayerStatusResponse(
    CommonResponse common, int totalLoginCount, int totalPlayCount, int maxBattleRank, int maxRatingPoint, int totalWinCount, short totalClearStories,
    List<GoodFightPoint> goodFightPointList) : Response;

[Message(0x1114)] public sealed partial class UpdateUserTitleRequest(int titleItemId) : Request<UpdateUserTitleResponse>;
[Message(0x1114)] public sealed partial class UpdateUserTitleResponse(CommonResponse common) : Response;

[Message(0x1119)] public sealed partial class GetInviteTopInfoRequest() : Request<GetInviteTopInfoResponse>;
[Message(0x1119)] public sealed partial class GetInviteTopInfoResponse(CommonResponse common, byte isInviteEnable, byte invitedCount) : Response;

[Message(0x1120)] public sealed partial class InviteNewPlayerRequest([Max(8)] string friendCode) : Request<InviteNewPlayerResponse>;
[Message(0x1120)] public sealed partial class InviteNewPlayerResponse(CommonResponse common) : Response;

[Message(0x1700)] public sealed partial class GetConventionPartyListRequest([Max(10)] string playerId) : Request<GetConventionPartyListResponse>;
[Message(0x1700)] public sealed partial class GetConventionPartyListResponse(
    CommonResponse common, long userId, [Max(10)] string playerName, List<Party> partyList, AvatarStatus avatarStatus) : Response;

[Message(0x1701)] public sealed partial class GetConventionCharacterRequest(long userId, byte partyId, byte partyMemberId) : Request<GetConventionCharacterResponse>;
[Message(0x1701)] public sealed partial class GetConventionCharacterResponse(
    CommonResponse common, byte partyId, byte partyMemberId, CharacterInfo characterInfo, List<EquipmentInfo> equipments) : Response;
