namespace Vortan.Api;

[Record]
public partial class CharacterInfo(
    short characterId,
    long charaExp,
    int charaLevel,
    byte charaRank,
    byte charaAwakenRank,
    byte dispatchFlag,
    byte trainingFlag,
    List<CharacterBoostInfo> boostList,
    int friendshipPoint,
    short friendshipLevel,
    short friendshipLapNum,
    byte inheritFlag,
    long createTime
);

[Record]
public partial class CharacterBoostInfo(byte boostBoardId, long boostFlag0, long boostFlag1);

[Record]
public partial class CharacterInfoCheck(short characterId, int charaLevel, byte charaRank, byte charaAwakenRank);

[Record]
public partial class ExperienceInfo(short id, long experience, long experienceBase, long experienceEffect, long experienceReal);

[Record]
public partial class EquipmentInfo(
    long equipmentInsId,
    int equipmentId,
    byte lockFlag,
    int slot1AbilityId,
    byte slot1AbilityLamp,
    short slot1Effect1Param,
    short slot1Effect2Param,
    short slot1Effect3Param,
    short slot1Effect4Param,
    short slot1Effect5Param,
    int slot2AbilityId,
    byte slot2AbilityLamp,
    short slot2Effect1Param,
    short slot2Effect2Param,
    short slot2Effect3Param,
    short slot2Effect4Param,
    short slot2Effect5Param,
    int slot3AbilityId,
    byte slot3AbilityLamp,
    short slot3Effect1Param,
    short slot3Effect2Param,
    short slot3Effect3Param,
    short slot3Effect4Param,
    short slot3Effect5Param
);
