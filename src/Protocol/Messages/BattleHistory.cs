namespace Vortan.Api;

[Record]
public partial class OnlineBattleHistory(
    long userOnlineBattleId,
    byte alerted,
    short battleType,
    short battleResult,
    String10 enemyPlayerName,
    long enemyUserId,
    short enemyPlayerRank,
    short enemyCharacterId,
    int enemyTitleItemId,
    int rpDelta,
    long battleStartDate,
    String10 sharedBattleId,
    List<CharacterInfoMinimum> myCharacterList,
    List<CharacterInfoMinimum> enemyCharacterList,
    int battleMessageId,
    int praiseCategoryId,
    byte battleMessageSendFlg
);

[Record]
public partial class BattleMessage(String10 enemyPlayerName, int messageId, int praiseCategoryId);

[Message(0x1207)]
public partial class GetOnlineBattleHistoryRequest(long timestamp) : Request(timestamp);

[Message(0x1207)]
public partial class GetOnlineBattleHistoryResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<OnlineBattleHistory> OnlineBattleHistoryList
) : Response(timestamp, resultStatus);

[Message(0x121B)]
public partial class GetUserBattleMessageRequest(long timestamp) : Request(timestamp);

[Message(0x121B)]
public partial class GetUserBattleMessageResponse(long timestamp, short resultStatus, CommonResponse common, List<int> messageId)
    : Response(timestamp, resultStatus);

[Message(0x121C)]
public partial class SendBattleMessageRequest(long timestamp, long userOnlineBattleId, int messageId, int praiseCategoryId, long nonce)
    : Request(timestamp);

[Message(0x121C)]
public partial class SendBattleMessageResponse(long timestamp, short resultStatus, CommonResponse common, List<int> completedMissionIdList)
    : Response(timestamp, resultStatus);

[Message(0x121D)]
public partial class GetBattleMessageRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x121D)]
public partial class GetBattleMessageResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<BattleMessage> battleMessageList,
    List<int> completedMissionIdList
) : Response(timestamp, resultStatus);
