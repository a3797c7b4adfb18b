using Glyphset.Runtime;

// Records that several areas share.
namespace Vortan.Api;

[Record] public sealed partial class Item(short categoryId, int itemId, int itemCount);
[Record] public sealed partial class ItemIns(long insId, short itemType, int itemId, List<byte> itemNum, int itemVar, int realVar);
[Record] public sealed partial class ConsumeResult(short resultCode, ItemIns itemIns);
[Record] public sealed partial class UserItem(int itemId, int itemNum);
[Record] public sealed partial class UserItemWT(byte itemType, int itemId, int itemNum);
[Record] public sealed partial class KvsEntry([Max(30)] string keyname, [Max(100)] string value);
[Record] public sealed partial class LimitedShopItem(int rectangleBannerId, long endTime);
[Record] public sealed partial class CharacterInfo(
    short characterId, long charaExp, int charaLevel, byte charaRank, byte charaAwakenRank, byte dispatchFlag, byte trainingFlag, List<CharacterBoostInfo> boostList,
    int friendshipPoint, short friendshipLevel, short friendshipLapNum, byte inheritFlag, long createTime);
[Record] public sealed partial class CharacterBoostInfo(byte boostBoardId, long boostFlag0, long boostFlag1);
[Record] public sealed partial class CharacterInfoCheck(short characterId, int charaLevel, byte charaRank, byte charaAwakenRank);
[Record] public sealed partial class ExperienceInfo(short id, long experience, long experienceBase, long experienceEffect, long experienceReal);
[Record] public sealed partial class RewardResult(short resultCode, Item item, List<ItemIns> itemInsList);
[Record] public sealed partial class RewardInfo(List<ExperienceInfo> experienceInfoList, List<RewardResult> rewards);
[Record] public sealed partial class RewardItemBonusInfo(short resultCode, int itemType, int itemId, int baseNum, int expectNum, int effectNum);
[Record] public sealed partial class QuibGainInfo(short resultCode, long quib, long quibBase, long quibExpect, long quibEffect);
[Record] public sealed partial class StaminaInfo(
    short currentStamina, short maxStamina, short healingInterval, long nextHealingTime, short currentSubtank, short healingCount, short maxHealingCount);
[Record] public sealed partial class StoneStatus(int paidStone, int freeStone);
[Record] public sealed partial class FriendshipPointGainInfo(int basePoint, int effectPoint);
[Record] public sealed partial class FriendshipPointStatus(short characterId, short lapNum, short level, int point, int gainPoint, byte inherit, List<RewardResult> reawrds);
[Record] public sealed partial class GoodFightPoint(int praiseCategoryId, int point);
[Record] public sealed partial class EquipmentInfo(
    long equipmentInsId, int equipmentId, byte lockFlag, int slot1AbilityId, byte slot1AbilityLamp, short slot1Effect1Param, short slot1Effect2Param,
    short slot1Effect3Param, short slot1Effect4Param, short slot1Effect5Param, int slot2AbilityId, byte slot2AbilityLamp, short slot2Effect1Param,
    short slot2Effect2Param, short slot2Effect3Param, short slot2Effect4Param, short slot2Effect5Param, int slot3AbilityId, byte slot3AbilityLamp,
    short slot3Effect1Param, short slot3Effect2Param, short slot3Effect3Param, short slot3Effect4Param, short slot3Effect5Param);
[Record] public sealed partial class UserInfo(
    long userId, [Max(10)] string playerName, short playerRank, int titleItemId, int ratingPoint, short characterId, int charaLevel, byte charaRank, byte charaAwakenRank,
    long lastAccess, List<GoodFightPoint> goodFightPointList);
[Record] public sealed partial class UserSetting(byte languageId);
[Record] public sealed partial class SessionInfo([Max(30)] string sessionKey);
[Record] public sealed partial class UserUnlockItem(int itemId, int itemNum, long beginDate, long endDate);
[Record] public sealed partial class UnlockedContents(byte contentsType, int contentsId);
[Record] public sealed partial class CommonResponse(long serverTime, long userDataVersion);
