namespace Vortan.Api;

[Record]
public partial class Item(short categoryId, int itemId, int itemCount);

[Record]
public partial class ItemIns(long insId, short itemType, int itemId, List<byte> itemNum, int itemVar, int realVar);

[Record]
public partial class ConsumeResult(short resultCode, ItemIns itemIns);

[Record]
public partial class UserItem(int itemId, int itemNum);

[Record]
public partial class UserItemWT(byte itemType, int itemId, int itemNum);

[Record]
public partial class KvsEntry(String30 keyname, String100 value);

[Record]
public partial class LimitedShopItem(int rectangleBannerId, long endTime);

[Record]
public partial class RewardResult(short resultCode, Item item, List<ItemIns> itemInsList);

[Record]
public partial class RewardInfo(List<ExperienceInfo> experienceInfoList, List<RewardResult> rewards);

[Record]
public partial class RewardItemBonusInfo(short resultCode, int itemType, int itemId, int baseNum, int expectNum, int effectNum);
