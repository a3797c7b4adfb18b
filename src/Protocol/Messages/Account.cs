namespace Vortan.Api;

[Message(0x0090)]
public partial class CheckAliveRequest(long timestamp) : Request(timestamp);

[Message(0x0090)]
public partial class CheckAliveResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0x1000)]
public partial class CreateUserRequest(
    long timestamp,
    byte romType,
    byte platformId,
    String50 platformUserId,
    String2 countryCode,
    String3 currencyCode,
    String50 adId
) : Request(timestamp);

[Message(0x1000)]
public partial class CreateUserResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1001)]
public partial class GetVersionRequest(long timestamp) : Request(timestamp);

[Message(0x1001)]
public partial class GetVersionResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int masterCdnVersion,
    int assetVersion,
    int androidRomVersion,
    int iosRomVersion
) : Response(timestamp, resultStatus);

[Message(0x1002)]
public partial class SetOptionsRequest(long timestamp, UserSetting userSetting) : Request(timestamp);

[Message(0x1002)]
public partial class SetOptionsResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1003)]
public partial class GetOptionsRequest(long timestamp) : Request(timestamp);

[Message(0x1003)]
public partial class GetOptionsResponse(long timestamp, short resultStatus, CommonResponse common, UserSetting userSetting)
    : Response(timestamp, resultStatus);

[Message(0x100D)]
public partial class GetValueRequest(long timestamp, List<String30> keys) : Request(timestamp);

[Message(0x100D)]
public partial class GetValueResponse(long timestamp, short resultStatus, CommonResponse common, List<KvsEntry> entryList)
    : Response(timestamp, resultStatus);

[Message(0x100E)]
public partial class SetValueRequest(long timestamp, String30 keyname, String100 value) : Request(timestamp);

[Message(0x100E)]
public partial class SetValueResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1014)]
public partial class GetUserCodeRequest(long timestamp) : Request(timestamp);

[Message(0x1014)]
public partial class GetUserCodeResponse(long timestamp, short resultStatus, CommonResponse common, String10 playerId, String10 friendCode)
    : Response(timestamp, resultStatus);

[Message(0x1017)]
public partial class LoginUserRequest(
    long timestamp,
    byte romType,
    byte platformId,
    String50 platformUserId,
    String2 countryCode,
    String3 currencyCode,
    String50 adId
) : Request(timestamp);

[Message(0x1017)]
public partial class LoginUserResponse(long timestamp, short resultStatus, CommonResponse common, byte status)
    : Response(timestamp, resultStatus);

[Message(0x1020)]
public partial class ConvertMultiShardToShardRequest(long timestamp, int multiShardItemId, int characterId, long nonce)
    : Request(timestamp);

[Message(0x1020)]
public partial class ConvertMultiShardToShardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    RewardResult composedItem,
    ConsumeResult consumedItem,
    int consumedMultiShard
) : Response(timestamp, resultStatus);

[Message(0x1022)]
public partial class CheckCharacterInfoRequest(
    long timestamp,
    long otherUserId,
    byte battleCategory,
    List<CharacterInfoCheck> characterInfoList,
    long nonce
) : Request(timestamp);

[Message(0x1022)]
public partial class CheckCharacterInfoResponse(long timestamp, short resultStatus, CommonResponse common, byte checkResult)
    : Response(timestamp, resultStatus);

[Message(0xB001)]
public partial class RegisterSnsIdRequest(long timestamp, byte romRegion, SnsType snsT, String1200 token, String1200 tokenSecret)
    : Request(timestamp);

public partial class RegisterSnsIdRequest
{
    /// <summary>A token works once.</summary>
    public long Nonce => Repetition.MarkOf(Token.ToString());
}

[Message(0xB001)]
public partial class RegisterSnsIdResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xB002)]
public partial class RegisterGameCenterIdRequest(
    long timestamp,
    byte romRegion,
    String64 gameCenterId,
    String128 bundleId,
    String256 publicKeyUrl,
    [Size(256)] byte[] signature,
    [Size(4)] byte[] salt,
    long signTimestamp
) : Request(timestamp);

[Message(0xB002)]
public partial class RegisterGameCenterIdResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xB003)]
public partial class RegisterSiwaIdRequest(long timestamp, byte romRegion, String1200 code) : Request(timestamp);

[Message(0xB003)]
public partial class RegisterSiwaIdResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xB006)]
public partial class RegisterHlIdRequest(long timestamp, byte romRegion, String1200 code) : Request(timestamp);

public partial class RegisterHlIdRequest
{
    /// <summary>A code works once.</summary>
    public long Nonce => Repetition.MarkOf(Code.ToString());
}

[Message(0xB006)]
public partial class RegisterHlIdResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);

[Message(0xB007)]
public partial class UnregisterHlIdRequest(long timestamp, byte romRegion) : Request(timestamp);

[Message(0xB007)]
public partial class UnregisterHlIdResponse(long timestamp, short resultStatus) : Response(timestamp, resultStatus);
