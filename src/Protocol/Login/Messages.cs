using Glyphset.Runtime;
using Vortan.Api;

// What the login server speaks: who are you, and where is your game server?
namespace Vortan.Login.Api;

[Message(0x0000)] public sealed partial class RequestLoginRequest([Size(16)] byte[] guid, [Size(16)] byte[] key, short apiVersion, [Max(2)] string regionId, [Max(2)] string languageId) : Request<RequestLoginResponse>;
[Message(0x0000)] public sealed partial class RequestLoginResponse(long uid, EndPoint agentEndPoint, [Size(16)] byte[] token) : Response;
[Message(0x0000)] public sealed partial class RequestLoginErrorResponse() : Response;

[Message(0x0001)] public sealed partial class RequestLoginIdWithSnsIdRequest(SnsType snsT, [Max(1200)] string token, [Max(1200)] string tokenSecret) : Request<RequestLoginIdWithSnsIdResponse>;
[Message(0x0001)] public sealed partial class RequestLoginIdWithSnsIdResponse([Size(16)] byte[] guid, [Size(16)] byte[] key, [Max(2)] string regionId, [Max(2)] string languageId) : Response;
[Message(0x0001)] public sealed partial class RequestLoginIdWithSnsIdErrorResponse() : Response;

[Message(0x0002)] public sealed partial class RequestUserInfoWithSnsIdRequest(byte romRegion, SnsType snsT, [Max(1200)] string token, [Max(1200)] string tokenSecret) : Request<RequestUserInfoWithSnsIdResponse>;
[Message(0x0002)] public sealed partial class RequestUserInfoWithSnsIdResponse(byte regionId, [Max(10)] string playerId, [Max(10)] string playerName, short remainingTime) : Response;
[Message(0x0002)] public sealed partial class RequestUserInfoWithSnsIdErrorResponse() : Response;

[Message(0x0003)] public sealed partial class RequestLoginIdRequest([Size(16)] byte[] newGuid, [Size(16)] byte[] newKey) : Request<RequestLoginIdResponse>;
[Message(0x0003)] public sealed partial class RequestLoginIdResponse(long uid, [Max(2)] string regionId, [Max(2)] string languageId) : Response;
[Message(0x0003)] public sealed partial class RequestLoginIdErrorResponse() : Response;

[Message(0x0004)] public sealed partial class RequestUserInfoWithGameCenterIdRequest(
    byte romRegion, [Max(64)] string gameCenterId, [Max(128)] string bundleId, [Max(256)] string publicKeyUrl, [Size(256)] byte[] signature, [Size(4)] byte[] salt,
    long signTimestamp) : Request<RequestUserInfoWithGameCenterIdResponse>;
[Message(0x0004)] public sealed partial class RequestUserInfoWithGameCenterIdResponse(byte regionId, [Max(10)] string playerId, [Max(10)] string playerName, short remainingTime) : Response;
[Message(0x0004)] public sealed partial class RequestUserInfoWithGameCenterIdErrorResponse() : Response;
