namespace Vortan.Api;

[Message(0x1671)]
public partial class GetGuildMissionInfoRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1671)]
public partial class GetGuildMissionInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<GuildMissionInfo> guildMissionList
) : Response(timestamp, resultStatus);

[Message(0x1672)]
public partial class ReceiveGuildMissionRewardRequest(long timestamp, List<int> missionIdList, long nonce) : Request(timestamp);

[Message(0x1672)]
public partial class ReceiveGuildMissionRewardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    RewardInfo guildMissionRewards
) : Response(timestamp, resultStatus);
