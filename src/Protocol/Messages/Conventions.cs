namespace Vortan.Api;

[Record]
public partial class Party(byte partyId, String10 partyName);

[Message(0x1700)]
public partial class GetConventionPartyListRequest(long timestamp, String10 playerId) : Request(timestamp);

[Message(0x1700)]
public partial class GetConventionPartyListResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long userId,
    String10 playerName,
    List<Party> partyList,
    AvatarStatus avatarStatus
) : Response(timestamp, resultStatus);

[Message(0x1701)]
public partial class GetConventionCharacterRequest(long timestamp, long userId, byte partyId, byte partyMemberId) : Request(timestamp);

[Message(0x1701)]
public partial class GetConventionCharacterResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte partyId,
    byte partyMemberId,
    CharacterInfo characterInfo,
    List<EquipmentInfo> equipments
) : Response(timestamp, resultStatus);
