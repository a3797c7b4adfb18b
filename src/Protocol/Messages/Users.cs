namespace Vortan.Api;

[Record]
public partial class UserInfo(
    long userId,
    String10 playerName,
    short playerRank,
    int titleItemId,
    int ratingPoint,
    short characterId,
    int charaLevel,
    byte charaRank,
    byte charaAwakenRank,
    long lastAccess,
    List<GoodFightPoint> goodFightPointList
);

[Record]
public partial class UserSetting(byte languageId);

[Record]
public partial class SessionInfo(String30 sessionKey);

[Record]
public partial class UserUnlockItem(int itemId, int itemNum, long beginDate, long endDate);

[Record]
public partial class UnlockedContents(byte contentsType, int contentsId);
