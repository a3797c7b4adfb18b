using Vortan.Api;
using Vortan.Data;
using Vortan.Data.Characters;
using Vortan.Game.Equipment;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

public static class ItemIcons
{
    /// <summary>What an answer of the servers names as a reward; of equipment the very piece that came.</summary>
    public static ItemParamData Thing(this RewardResult reward) =>
        new(
            (Category)reward.Item.CategoryId,
            reward.Item.ItemId,
            reward.Item.ItemCount,
            reward.ItemInsList is [var single] ? single.InsId : -1
        );

    public static IEnumerable<ItemParamData> Things(this IEnumerable<RewardResult> rewards) => rewards.Select(Thing);

    /// <summary>Rewards with the reason for which they were given.</summary>
    public static IEnumerable<RewardIconParam> Things(this IEnumerable<RewardResult> rewards, RewardItemType why) =>
        rewards.Merged().Select(thing => new RewardIconParam(why, thing));

    /// <summary>Equal things are added up, each piece of equipment stands alone.</summary>
    public static IEnumerable<ItemParamData> Merged(this IEnumerable<RewardResult> rewards) => rewards.Seen().GroupBy(KindOf).Select(Sum);

    /// <summary>The rewards that players see, with each piece of equipment by itself.</summary>
    public static IEnumerable<ItemParamData> Seen(this IEnumerable<RewardResult> rewards) =>
        rewards
            .Where(static reward => ItemCategory.isViewItem(reward.Item.CategoryId))
            .SelectMany(static reward =>
                reward is { Item.CategoryId: (int)Category.EQUIPMENT, ItemInsList.Count: > 1 }
                    ? reward.ItemInsList.Select(piece => new ItemParamData(Category.EQUIPMENT, reward.Item.ItemId, 1, piece.InsId))
                    : [reward.Thing()]
            );

    /// <summary>Pieces of equipment differ, even of one kind. Nothing else has a number of its own.</summary>
    private static (Category, int, long) KindOf(ItemParamData thing) => (thing.ItemType, thing.ItemId, Math.Max(0, thing.InstanseId));

    private static ItemParamData Sum(IEnumerable<ItemParamData> parts)
    {
        var whole = parts.First();
        whole.UpdateCount(parts.Sum(static part => part.Count));
        return whole;
    }

    /// <summary>In these screens a press on a thing tells nothing.</summary>
    private static readonly HashSet<string> disableItemNameSceneNames =
    [
        "ItemDetailDialog",
        "ExchangeShopTop",
        "VipRewardCheckDialog",
        "TrainingFieldInfoDialog",
        "ShopPurchaseConfirmationDialog",
        "GachaBonusDialog",
        "BattleResultFriendshipUp",
        "RecoveryItemSelectDialog",
        "AlignItemBoxDialog",
        "GashaStepupDetailDialog",
        "AlignRequestListDialog",
        "AlignRequestConfirmationDialog",
        "ExchangeShopConfirmationDialog",
        "DialogItemAcquisitionDialog",
        "DopRewardDialog",
        "TotalBattleRewardDialog",
        "CharacterDetailed",
        "CharacterDetailPopup",
        "CargoSeasonResultDialog",
        "OnlineBattleSeasonRewardDialog",
        "OnlineBattleSeasonSpecialRisingDialog",
    ];

    /// <summary>In these screens a press opens the details of a thing. In all others only its name appears while it is held.</summary>
    private static readonly HashSet<string> itemInfoDialogSceneNames =
    [
        "ItemBox",
        "StoryDetail",
        "BattleResultStory",
        "OnlineRankingTop",
        "OnlineRankingSeason",
        "OnlineBattleSeasonInfo",
        "BattleResultOnline",
        "ExchangeShop",
        "DailyLoginBonus",
        "MultiDailyLoginBonus",
        "SpecialLoginBonus",
        "SerialLoginBonus",
        "PresentBoxScene",
        "EquipChange",
        "EquipChangeSelect",
        "EquipSelect",
        "PlayerInfo",
        "TotalBattleResult",
        "TotalBattleDetail",
        "TotalBattleListDetail",
        "SyntheticEquipmentEdit",
        "SyntheticEquipmentConfirm",
        "CargoSeasonRewardDetailDialog",
        "DopBattleResult",
        "DopBattleDetail",
        "BattleResultRaid",
        "MissionList",
        "SkipTicketResult",
    ];

    private static void OpenItemInfo(this FrameIcon icon, Category type, int id, long piece, bool isHeld)
    {
        var root = SceneRoot.Instance;
        if (disableItemNameSceneNames.Contains(root.CurrentSceneTag))
            return;
        if (itemInfoDialogSceneNames.Contains(root.CurrentSceneTag))
            root.OpenItem(type, id, piece);
        else if (isHeld)
            root.General.itemNamePopup.Show(Here.Things.GetItemName(type, id), icon.Owner);
    }

    /// <summary>
    /// Shows a thing with its count, and what of it a bonus has added. A press explains it on the screens listed above.
    /// </summary>
    public static void ShowItem(this FrameIcon icon, ItemParamData item)
    {
        var count = $"×{Numbers.Grouped(item.Count)}";
        var words =
            item.Count < 1 ? ""
            : item.BonusCount < 1 ? count
            : item.BonusCount == item.Count ? $"<color=#FFFF00>{count}</color>"
            : $"{count}<color=#FFFF00>(+{Numbers.Grouped(item.BonusCount)})</color>";
        // Several pieces that stand together differ in slots and quality.
        icon.ShowItem(item.ItemType, item.ItemId, words, item.Count > 1 ? -1 : item.InstanseId);
        if (item.BonusCount > 0)
            icon.Label(Words.Of(icon.World, Texts.Com.Bonus), Tint.Aqua);
    }

    /// <summary>Notes how much of the things a bonus has added, as the servers tell it.</summary>
    public static void MarkBonus(this IEnumerable<ItemParamData> things, IEnumerable<RewardItemBonusInfo> bonuses)
    {
        foreach (var bonus in bonuses.GroupBy(static bonus => ((Category)bonus.ItemType, bonus.ItemId)))
        {
            var left = bonus.Sum(static part => part.ExpectNum - part.BaseNum);
            // Each piece of equipment is a thing of its own.
            foreach (var thing in things.Where(thing => (thing.ItemType, thing.ItemId) == bonus.Key))
                left -= thing.BonusCount = Math.Min(left, thing.Count);
        }
    }

    /// <param name="piece">One of the player's pieces of equipment, with its own abilities and quality.</param>
    public static void ShowItem(this FrameIcon icon, Category type, int id, string words = "", long piece = -1)
    {
        if (type == Category.EQUIPMENT && PartyFighters.PieceOf(piece) is { } own)
            icon.ShowPiece(own);
        else
            icon.ShowThing(type, id, RarityOf(type, id), words);
        if (type == Category.BLUEPRINT && Master.super_equipment_blueprint.GetData(id) is { } plan)
            icon.Numbers($"{plan.number_id}", words);
        icon.Explain = () => icon.OpenItemInfo(type, id, piece, isHeld: false);
        icon.Hold = () => icon.OpenItemInfo(type, id, piece, isHeld: true);
        // The picture of a row takes no touch. Its row does, unless it leads somewhere; the name stands there already.
        if (
            icon.Owner.GetInParents<RowCell>() is { onPress: false } row
            && row.icon == icon
            && row.Owner.GetInParents<SceneBase>() is { } screen
            && itemInfoDialogSceneNames.Contains(screen.sceneTag)
        )
            row.Explain = icon.Explain;
        icon.Name?.Content = Here.Things.GetItemName(type, id);
    }

    /// <summary>Ribbons have the frame of their fighter's rarity.</summary>
    private static int RarityOf(Category type, int id) =>
        type switch
        {
            Category.SHARD or Category.PLENTY_SHARD or Category.CREATE_UNIT => Master
                .character_property_master.GetData(id)
                ?.character_rarity
                ?? 0,
            Category.STONE => 2,
            _ => 0,
        };
}
