namespace Vortan.Api;

[Record]
public partial class AvatarStatus(
    short hairStyleId,
    short costumeId,
    short accessory1Id,
    short accessory2Id,
    short hairColorId,
    short skinColorId,
    short eyeColorId,
    short synchroCharacterId,
    short artsCharacterId
);

[Message(0x1105)]
public partial class UpdateAvatarRequest(long timestamp, AvatarStatus avatarStatus) : Request(timestamp);

[Message(0x1105)]
public partial class UpdateAvatarResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1106)]
public partial class UpdateUserNameRequest(long timestamp, String10 playerName) : Request(timestamp);

[Message(0x1106)]
public partial class UpdateUserNameResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1107)]
public partial class GetAvatarRequest(long timestamp) : Request(timestamp);

[Message(0x1107)]
public partial class GetAvatarResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    AvatarStatus avatarStatus,
    List<short> synchroCharacterIds
) : Response(timestamp, resultStatus);

[Message(0x110F)]
public partial class SetAvatarBattleStyleRequest(long timestamp, int characterId, int battleStyle) : Request(timestamp);

[Message(0x110F)]
public partial class SetAvatarBattleStyleResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1110)]
public partial class GetAvatarBattleStyleRequest(long timestamp, int characterId) : Request(timestamp);

[Message(0x1110)]
public partial class GetAvatarBattleStyleResponse(long timestamp, short resultStatus, CommonResponse common, int battleStyle)
    : Response(timestamp, resultStatus);

[Message(0x1113)]
public partial class GetPlayerStatusRequest(long timestamp) : Request(timestamp);

[Message(0x1113)]
public partial class GetPlayerStatusResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int totalLoginCount,
    int totalPlayCount,
    int maxBattleRank,
    int maxRatingPoint,
    int totalWinCount,
    short totalClearStories,
    List<GoodFightPoint> goodFightPointList
) : Response(timestamp, resultStatus);

[Message(0x1114)]
public partial class UpdateUserTitleRequest(long timestamp, int titleItemId) : Request(timestamp);

[Message(0x1114)]
public partial class UpdateUserTitleResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);
