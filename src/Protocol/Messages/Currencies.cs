namespace Vortan.Api;

[Record]
public partial class QuibGainInfo(short resultCode, long quib, long quibBase, long quibExpect, long quibEffect);

[Record]
public partial class StaminaInfo(
    short currentStamina,
    short maxStamina,
    short healingInterval,
    long nextHealingTime,
    short currentSubtank,
    short healingCount,
    short maxHealingCount
);

[Record]
public partial class StoneStatus(int paidStone, int freeStone);

[Record]
public partial class FriendshipPointGainInfo(int basePoint, int effectPoint);

[Record]
public partial class FriendshipPointStatus(
    short characterId,
    short lapNum,
    short level,
    int point,
    int gainPoint,
    byte inherit,
    List<RewardResult> reawrds
);

[Record]
public partial class GoodFightPoint(int praiseCategoryId, int point);
