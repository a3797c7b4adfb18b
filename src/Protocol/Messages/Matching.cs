using Glyphset.Runtime;

// Greeting, matching and the exchange of addresses between two players.
namespace Vortan.Api;

[Record] public sealed partial class EndPoint([Size(4)] byte[] address, int port);
[Record] public sealed partial class PeerInfo([Size(4)] byte[] iceUflag, [Size(22)] byte[] icePwd, List<Candidate> candidates, int secondPort);
[Record] public sealed partial class Candidate(int candidateId, int priority, EndPoint connectionAddress, CandidateType candType, EndPoint relAddress);
[Record] public sealed partial class TurnSrvInfo(EndPoint turnEndpoint, [Max(32)] string username, [Max(32)] string realm, [Max(32)] string password);
[Record] public sealed partial class PeerInfoEx([Size(4)] byte[] iceUflag, [Size(22)] byte[] icePwd, List<Candidate> candidates, int secondPortDistance);

[Message(0x0001)] public sealed partial class HelloRequest([Size(16)] byte[] guid) : Request<HelloResponse>;
[Message(0x0001)] public sealed partial class HelloResponse(long uid) : Response;
[Message(0x0001)] public sealed partial class HelloErrorResponse() : Response;

[Message(0x0002)] public sealed partial class RequestMatchingRequest(int roomId) : Request;

[Message(0x0003)] public sealed partial class RequestMatchingResultResponse(long uid, byte controlling) : Response;

[Message(0x0004)] public sealed partial class RequestTurnRequest() : Request<RequestTurnResponse>;
[Message(0x0004)] public sealed partial class RequestTurnResponse(TurnSrvInfo turnServer) : Response;
[Message(0x0004)] public sealed partial class RequestTurnErrorResponse() : Response;

[Message(0x0005)] public sealed partial class SendPeerInfoRequest(long uid, PeerInfo myPeerInfo) : Request<SendPeerInfoResponse>;
[Message(0x0005)] public sealed partial class SendPeerInfoResponse() : Response;

[Message(0x0006)] public sealed partial class RecvPeerInfoResponse(long from, PeerInfo opponentPeerInfo) : Response;

[Message(0x0007)] public sealed partial class SendMessageRequest(long uid, long message) : Request;

[Message(0x0008)] public sealed partial class RecvMessageResponse(long from, long message) : Response;

[Message(0x0009)] public sealed partial class CancelMatchingRequest() : Request<CancelMatchingResponse>;
[Message(0x0009)] public sealed partial class CancelMatchingResponse() : Response;

[Message(0x0014)] public sealed partial class RequestTurnExRequest() : Request<RequestTurnExResponse>;
[Message(0x0014)] public sealed partial class RequestTurnExResponse(TurnSrvInfo turnServer, TurnSrvInfo secondStun) : Response;
[Message(0x0014)] public sealed partial class RequestTurnExErrorResponse() : Response;

[Message(0x0015)] public sealed partial class SendPeerInfoExRequest(long uid, PeerInfoEx myPeerInfo) : Request<SendPeerInfoExResponse>;
[Message(0x0015)] public sealed partial class SendPeerInfoExResponse() : Response;

[Message(0x0016)] public sealed partial class RecvPeerInfoExResponse(long from, PeerInfoEx opponentPeerInfo) : Response;

[Message(0xA001)] public sealed partial class CreateFriendMatchTokenRequest() : Request<CreateFriendMatchTokenResponse>;
[Message(0xA001)] public sealed partial class CreateFriendMatchTokenResponse([Max(16)] string token) : Response;
[Message(0xA001)] public sealed partial class CreateFriendMatchTokenErrorResponse() : Response;

[Message(0xA002)] public sealed partial class GetCurrentFriendMatchTokenRequest() : Request<GetCurrentFriendMatchTokenResponse>;
[Message(0xA002)] public sealed partial class GetCurrentFriendMatchTokenResponse([Max(16)] string token) : Response;
[Message(0xA002)] public sealed partial class GetCurrentFriendMatchTokenErrorResponse() : Response;

[Message(0xA003)] public sealed partial class InvalidateFriendMatchTokenRequest() : Request<InvalidateFriendMatchTokenResponse>;
[Message(0xA003)] public sealed partial class InvalidateFriendMatchTokenResponse() : Response;

[Message(0xA005)] public sealed partial class RequestFriendMatchRequest([Max(16)] string token, long flag) : Request<RequestFriendMatchResponse>;
[Message(0xA005)] public sealed partial class RequestFriendMatchResponse(long uid, byte controlling) : Response;
[Message(0xA005)] public sealed partial class RequestFriendMatchErrorResponse() : Response;

[Message(0xA006)] public sealed partial class CancelFriendMatchRequest() : Request<CancelFriendMatchResponse>;
[Message(0xA006)] public sealed partial class CancelFriendMatchResponse() : Response;

[Message(0xA007)] public sealed partial class FriendMatchRequestResponse(long uid, long flag) : Response;

[Message(0xA008)] public sealed partial class FriendMatchCanceledResponse(long uid) : Response;

[Message(0xA009)] public sealed partial class AcceptFriendMatchRequest(long uid) : Request<AcceptFriendMatchResponse>;
[Message(0xA009)] public sealed partial class AcceptFriendMatchResponse(long uid, byte controling) : Response;
[Message(0xA009)] public sealed partial class AcceptFriendMatchErrorResponse() : Response;

[Message(0xA00A)] public sealed partial class DenyFriendMatchRequest(long uid) : Request<DenyFriendMatchResponse>;
[Message(0xA00A)] public sealed partial class DenyFriendMatchResponse() : Response;

[Message(0xA00B)] public sealed partial class DeliverFriendMatchTokenRequest(List<long> uids, long flag) : Request<DeliverFriendMatchTokenResponse>;
[Message(0xA00B)] public sealed partial class DeliverFriendMatchTokenResponse(List<bool> results) : Response;
[Message(0xA00B)] public sealed partial class DeliverFriendMatchTokenErrorResponse() : Response;

[Message(0xA00C)] public sealed partial class RequestDirectFriendMatchRequest(long to, long flag) : Request<RequestDirectFriendMatchResponse>;
[Message(0xA00C)] public sealed partial class RequestDirectFriendMatchResponse(long uid, byte controlling) : Response;
[Message(0xA00C)] public sealed partial class RequestDirectFriendMatchErrorResponse() : Response;

[Message(0xA00D)] public sealed partial class FriendMatchTokenReceivedResponse(long from, [Max(16)] string token, long flag) : Response;

[Message(0xA101)] public sealed partial class RequestRankMatchRequest(byte roomId) : Request<RequestRankMatchResponse>;
[Message(0xA101)] public sealed partial class RequestRankMatchResponse(long uid, byte controlling) : Response;
[Message(0xA101)] public sealed partial class RequestRankMatchErrorResponse() : Response;

[Message(0xA102)] public sealed partial class RequestRankMatchExRequest([Max(2)] string regionId, byte roomId) : Request<RequestRankMatchExResponse>;
[Message(0xA102)] public sealed partial class RequestRankMatchExResponse(long uid, byte controlling) : Response;
[Message(0xA102)] public sealed partial class RequestRankMatchExErrorResponse() : Response;

[Message(0xA103)] public sealed partial class CancelRankMatchRequest() : Request<CancelRankMatchResponse>;
[Message(0xA103)] public sealed partial class CancelRankMatchResponse() : Response;
