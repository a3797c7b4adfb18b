using Vortan.Api;

namespace Vortan.Login.Api;

[Message(0x0000)]
public partial class RequestLoginRequest(
    long timestamp,
    [Size(16)] byte[] guid,
    [Size(16)] byte[] key,
    short apiVersion,
    String2 regionId,
    String2 languageId
) : Request(timestamp);

[Message(0x0000)]
public partial class RequestLoginResponse(long timestamp, short resultStatus, long uid, EndPoint agentEndPoint, [Size(16)] byte[] token)
    : Response(timestamp, resultStatus);

[Message(0x0000)]
public partial class RequestLoginErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0001)]
public partial class RequestLoginIdWithSnsIdRequest(long timestamp, SnsType snsT, String1200 token, String1200 tokenSecret)
    : Request(timestamp);

[Message(0x0001)]
public partial class RequestLoginIdWithSnsIdResponse(
    long timestamp,
    short resultStatus,
    [Size(16)] byte[] guid,
    [Size(16)] byte[] key,
    String2 regionId,
    String2 languageId
) : Response(timestamp, resultStatus);

[Message(0x0001)]
public partial class RequestLoginIdWithSnsIdErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0002)]
public partial class RequestUserInfoWithSnsIdRequest(long timestamp, byte romRegion, SnsType snsT, String1200 token, String1200 tokenSecret)
    : Request(timestamp);

[Message(0x0002)]
public partial class RequestUserInfoWithSnsIdResponse(
    long timestamp,
    short resultStatus,
    byte regionId,
    String10 playerId,
    String10 playerName,
    short remainingTime
) : Response(timestamp, resultStatus);

[Message(0x0002)]
public partial class RequestUserInfoWithSnsIdErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0003)]
public partial class RequestLoginIdRequest(long timestamp, [Size(16)] byte[] newGuid, [Size(16)] byte[] newKey) : Request(timestamp);

[Message(0x0003)]
public partial class RequestLoginIdResponse(long timestamp, short resultStatus, long uid, String2 regionId, String2 languageId)
    : Response(timestamp, resultStatus);

[Message(0x0003)]
public partial class RequestLoginIdErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x0004)]
public partial class RequestUserInfoWithGameCenterIdRequest(
    long timestamp,
    byte romRegion,
    String64 gameCenterId,
    String128 bundleId,
    String256 publicKeyUrl,
    [Size(256)] byte[] signature,
    [Size(4)] byte[] salt,
    long signTimestamp
) : Request(timestamp);

[Message(0x0004)]
public partial class RequestUserInfoWithGameCenterIdResponse(
    long timestamp,
    short resultStatus,
    byte regionId,
    String10 playerId,
    String10 playerName,
    short remainingTime
) : Response(timestamp, resultStatus);

[Message(0x0004)]
public partial class RequestUserInfoWithGameCenterIdErrorResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);
