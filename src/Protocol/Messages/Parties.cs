namespace Vortan.Api;

[Record]
public partial class PartyInfo(byte partyId, String10 partyName, List<PartyCharacterEquipmentInfo> partyCharacters);

[Record]
public partial class PartyCharacterEquipmentInfo(short characterId, byte partyMemberId, List<long> equipmentInsIds);

[Record]
public partial class CharacterFightPower(short characterId, int fightPower);

[Record]
public partial class CharacterArtsDispInfo(int characterId, int artsId, short artsStatus, long artsExp, int exchangeCost);

[Record]
public partial class CharacterSynchroInfo(short characterId, List<short> synchroCharacterIds, short selectSynchroCharacterId);

[Message(0x1010)]
public partial class GetPartyRequest(long timestamp) : Request(timestamp);

[Message(0x1010)]
public partial class GetPartyResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte mainPartyId,
    List<PartyInfo> partyInfos
) : Response(timestamp, resultStatus);

[Message(0x1301)]
public partial class UpdatePartyInfoRequest(long timestamp, PartyInfo partyInfo) : Request(timestamp);

[Message(0x1301)]
public partial class UpdatePartyInfoResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x1305)]
public partial class UpdateMainPartyRequest(long timestamp, int partyId) : Request(timestamp);

[Message(0x1305)]
public partial class UpdateMainPartyResponse(long timestamp, short resultStatus, CommonResponse common) : Response(timestamp, resultStatus);

[Message(0x130B)]
public partial class SetCharacterFightPowerRequest(long timestamp, List<CharacterFightPower> characterFightPowerList, byte missionCheckFlag)
    : Request(timestamp);

[Message(0x130B)]
public partial class SetCharacterFightPowerResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);
