namespace Vortan.Api;

[Message(0x1108)]
public partial class SearchUserRequest(long timestamp, String8 friendCode) : Request(timestamp);

[Message(0x1108)]
public partial class SearchUserResponse(long timestamp, short resultStatus, CommonResponse common, UserInfo userInfo)
    : Response(timestamp, resultStatus);

[Message(0x1109)]
public partial class SendFriendRequestRequest(long timestamp, long otherUserId) : Request(timestamp);

[Message(0x1109)]
public partial class SendFriendRequestResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x110A)]
public partial class ApproveFriendRequestRequest(long timestamp, long otherUserId) : Request(timestamp);

[Message(0x110A)]
public partial class ApproveFriendRequestResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x110B)]
public partial class RejectFriendRequestRequest(long timestamp, long otherUserId) : Request(timestamp);

[Message(0x110B)]
public partial class RejectFriendRequestResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x110C)]
public partial class GetFriendListRequest(long timestamp) : Request(timestamp);

[Message(0x110C)]
public partial class GetFriendListResponse(long timestamp, short resultStatus, CommonResponse common, List<UserInfo> friendList)
    : Response(timestamp, resultStatus);

[Message(0x110D)]
public partial class GetRequestListRequest(long timestamp) : Request(timestamp);

[Message(0x110D)]
public partial class GetRequestListResponse(long timestamp, short resultStatus, CommonResponse common, List<UserInfo> requestList)
    : Response(timestamp, resultStatus);

[Message(0x110E)]
public partial class DissolveFriendRequest(long timestamp, long otherUserId) : Request(timestamp);

[Message(0x110E)]
public partial class DissolveFriendResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1119)]
public partial class GetInviteTopInfoRequest(long timestamp) : Request(timestamp);

[Message(0x1119)]
public partial class GetInviteTopInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte isInviteEnable,
    byte invitedCount
) : Response(timestamp, resultStatus);

[Message(0x1120)]
public partial class InviteNewPlayerRequest(long timestamp, String8 friendCode) : Request(timestamp);

[Message(0x1120)]
public partial class InviteNewPlayerResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);
