namespace Vortan.Api;

[Record]
public partial class PanelData(short panelId, byte unlockType);

[Record]
public partial class BoardData(byte classId, List<PanelData> panelList);

[Message(0x1303)]
public partial class UnlockBoostPanelRequest(long timestamp, int characterId, int classId, List<int> panelIdList, int stoneFlg, long nonce)
    : Request(timestamp);

[Message(0x1303)]
public partial class UnlockBoostPanelResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long currentQuib,
    int currentStone,
    List<UserItem> items
) : Response(timestamp, resultStatus);

[Message(0x1304)]
public partial class UnlockBoostBoardRequest(long timestamp, int characterId, int boardId, int stoneFlg, long nonce) : Request(timestamp);

[Message(0x1304)]
public partial class UnlockBoostBoardResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long currentQuib,
    int currentStone,
    List<UserItem> items
) : Response(timestamp, resultStatus);

[Message(0x1313)]
public partial class UnlockBoostBoardBulkRequest(long timestamp, short characterId, List<BoardData> boardList, long nonce)
    : Request(timestamp);

[Message(0x1313)]
public partial class UnlockBoostBoardBulkResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long currentQuib,
    int currentStone,
    List<UserItem> items
) : Response(timestamp, resultStatus);
