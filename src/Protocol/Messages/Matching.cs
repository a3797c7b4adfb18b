namespace Vortan.Api;

[Record]
public partial class PeerInfo([Size(4)] byte[] iceUflag, [Size(22)] byte[] icePwd, List<Candidate> candidates, int secondPort);

[Record]
public partial class PeerInfoEx([Size(4)] byte[] iceUflag, [Size(22)] byte[] icePwd, List<Candidate> candidates, int secondPortDistance);

[Record]
public partial class Candidate(int candidateId, int priority, EndPoint connectionAddress, CandidateType candType, EndPoint relAddress);

[Record]
public partial class TurnSrvInfo(EndPoint turnEndpoint, String32 username, String32 realm, String32 password);

[Record]
public partial class EndPoint([Size(4)] byte[] address, int port);

[Message(0x0001)]
public partial class HelloRequest(long timestamp, [Size(16)] byte[] guid) : Request(timestamp);

[Message(0x0001)]
public partial class HelloResponse(long timestamp, short resultStatus, long uid) : Response(timestamp, resultStatus);

[Message(0x0001)]
public partial class HelloErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0002)]
public partial class RequestMatchingRequest(long timestamp, int roomId) : Request(timestamp);

[Message(0x0003)]
public partial class RequestMatchingResultResponse(long timestamp, short resultStatus, long uid, byte controlling)
    : Response(timestamp, resultStatus);

[Message(0x0004)]
public partial class RequestTurnRequest(long timestamp) : Request(timestamp);

[Message(0x0004)]
public partial class RequestTurnResponse(long timestamp, short resultStatus, TurnSrvInfo turnServer) : Response(timestamp, resultStatus);

[Message(0x0004)]
public partial class RequestTurnErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0005)]
public partial class SendPeerInfoRequest(long timestamp, long uid, PeerInfo myPeerInfo) : Request(timestamp);

[Message(0x0005)]
public partial class SendPeerInfoResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0006)]
public partial class RecvPeerInfoResponse(long timestamp, short resultStatus, long from, PeerInfo opponentPeerInfo)
    : Response(timestamp, resultStatus);

[Message(0x0007)]
public partial class SendMessageRequest(long timestamp, long uid, long message) : Request(timestamp);

[Message(0x0008)]
public partial class RecvMessageResponse(long timestamp, short resultStatus, long from, long message) : Response(timestamp, resultStatus);

[Message(0x0009)]
public partial class CancelMatchingRequest(long timestamp) : Request(timestamp);

[Message(0x0009)]
public partial class CancelMatchingResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0014)]
public partial class RequestTurnExRequest(long timestamp) : Request(timestamp);

[Message(0x0014)]
public partial class RequestTurnExResponse(long timestamp, short resultStatus, TurnSrvInfo turnServer, TurnSrvInfo secondStun)
    : Response(timestamp, resultStatus);

[Message(0x0014)]
public partial class RequestTurnExErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0015)]
public partial class SendPeerInfoExRequest(long timestamp, long uid, PeerInfoEx myPeerInfo) : Request(timestamp);

[Message(0x0015)]
public partial class SendPeerInfoExResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0016)]
public partial class RecvPeerInfoExResponse(long timestamp, short resultStatus, long from, PeerInfoEx opponentPeerInfo)
    : Response(timestamp, resultStatus);

[Message(0xA001)]
public partial class CreateFriendMatchTokenRequest(long timestamp) : Request(timestamp);

[Message(0xA001)]
public partial class CreateFriendMatchTokenResponse(long timestamp, short resultStatus, String16 token) : Response(timestamp, resultStatus);

[Message(0xA001)]
public partial class CreateFriendMatchTokenErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA002)]
public partial class GetCurrentFriendMatchTokenRequest(long timestamp) : Request(timestamp);

[Message(0xA002)]
public partial class GetCurrentFriendMatchTokenResponse(long timestamp, short resultStatus, String16 token)
    : Response(timestamp, resultStatus);

[Message(0xA002)]
public partial class GetCurrentFriendMatchTokenErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA003)]
public partial class InvalidateFriendMatchTokenRequest(long timestamp) : Request(timestamp);

[Message(0xA003)]
public partial class InvalidateFriendMatchTokenResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA005)]
public partial class RequestFriendMatchRequest(long timestamp, String16 token, long flag) : Request(timestamp);

[Message(0xA005)]
public partial class RequestFriendMatchResponse(long timestamp, short resultStatus, long uid, byte controlling)
    : Response(timestamp, resultStatus);

[Message(0xA005)]
public partial class RequestFriendMatchErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA006)]
public partial class CancelFriendMatchRequest(long timestamp) : Request(timestamp);

[Message(0xA006)]
public partial class CancelFriendMatchResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA007)]
public partial class FriendMatchRequestResponse(long timestamp, short resultStatus, long uid, long flag)
    : Response(timestamp, resultStatus);

[Message(0xA008)]
public partial class FriendMatchCanceledResponse(long timestamp, short resultStatus, long uid) : Response(timestamp, resultStatus);

[Message(0xA009)]
public partial class AcceptFriendMatchRequest(long timestamp, long uid) : Request(timestamp);

[Message(0xA009)]
public partial class AcceptFriendMatchResponse(long timestamp, short resultStatus, long uid, byte controling)
    : Response(timestamp, resultStatus);

[Message(0xA009)]
public partial class AcceptFriendMatchErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA00A)]
public partial class DenyFriendMatchRequest(long timestamp, long uid) : Request(timestamp);

[Message(0xA00A)]
public partial class DenyFriendMatchResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA00B)]
public partial class DeliverFriendMatchTokenRequest(long timestamp, List<long> uids, long flag) : Request(timestamp);

[Message(0xA00B)]
public partial class DeliverFriendMatchTokenResponse(long timestamp, short resultStatus, List<bool> results)
    : Response(timestamp, resultStatus);

[Message(0xA00B)]
public partial class DeliverFriendMatchTokenErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA00C)]
public partial class RequestDirectFriendMatchRequest(long timestamp, long to, long flag) : Request(timestamp);

[Message(0xA00C)]
public partial class RequestDirectFriendMatchResponse(long timestamp, short resultStatus, long uid, byte controlling)
    : Response(timestamp, resultStatus);

[Message(0xA00C)]
public partial class RequestDirectFriendMatchErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA00D)]
public partial class FriendMatchTokenReceivedResponse(long timestamp, short resultStatus, long from, String16 token, long flag)
    : Response(timestamp, resultStatus);

[Message(0xA101)]
public partial class RequestRankMatchRequest(long timestamp, byte roomId) : Request(timestamp);

[Message(0xA101)]
public partial class RequestRankMatchResponse(long timestamp, short resultStatus, long uid, byte controlling)
    : Response(timestamp, resultStatus);

[Message(0xA101)]
public partial class RequestRankMatchErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA102)]
public partial class RequestRankMatchExRequest(long timestamp, String2 regionId, byte roomId) : Request(timestamp);

[Message(0xA102)]
public partial class RequestRankMatchExResponse(long timestamp, short resultStatus, long uid, byte controlling)
    : Response(timestamp, resultStatus);

[Message(0xA102)]
public partial class RequestRankMatchExErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xA103)]
public partial class CancelRankMatchRequest(long timestamp) : Request(timestamp);

[Message(0xA103)]
public partial class CancelRankMatchResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);
