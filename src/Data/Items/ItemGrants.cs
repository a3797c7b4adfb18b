using Vortan.Data.Items;
using Vortan.Data.Rules;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

// Grants: what an answer gave the player is stored, and recorded under the name of its source for the screens that show it.
public sealed partial class ItemParameter
{
    public const string TAG_PRESENT = "present",
        TAG_GASHA_REWARD = "gashaReward",
        TAG_GASHA_OMAKE = "bonusReward",
        TAG_STORY_REWARD = "storyReward",
        TAG_DISPATCH = "dispatch",
        TAG_CHALLENGE_REWARD = "challengeReward",
        TAG_FIRST_RANKUP_REWARD = "firstRankUpReward",
        TAG_RATING_BATTLE_REWARD = "ratingBattleReward",
        TAG_MISSION_REWARD = "mission_reward",
        TAG_MISSION_SP_REWARD = "mission_sp_reward",
        TAG_LOGIN_BOUNUS_DAILY = "loginBonusDaily",
        TAG_LOGIN_BOUNUS_BEGINER = "loginBonusBeginer",
        TAG_LOGIN_BOUNUS_COMEBACK = "loginBonusComeBack",
        TAG_LOGIN_BOUNUS_SERIAL = "loginBonusSerial{0}",
        TAG_RANKING_REWARD = "rankingReward",
        TAG_SEASON_REWARD = "seasonReward",
        TAG_EX_RANKUP_REWARD = "exRankUpReward",
        TAG_EXCHANGE_TRADE = "exchangeTrade",
        TAG_SHOP_PURCHASE = "shopPurchase",
        TAG_VIP_REWARD = "vipReward",
        TAG_TOURNAMENT_REWARD = "tournamentReward",
        TAG_TOTAL_BATTLE_REWARD = "totalBattleReward",
        TAG_COMPOSE_EQUIPMENT = "ComposeEquipment",
        TAG_COOPERATE_WISHORB = "CooperateWishorb",
        TAG_CONVERT_MULTISHARD_TO_SHARD = "ConvertMultiShardToShard",
        TAG_CARGO_MISSION_REWARD = "cargo_mission_reward",
        TAG_CARGO_SEASON_REWARD = "cargo_season_reward",
        TAG_DOP_BATTLE_REWARD = "dopBattleReward",
        TAG_DOP_BATTLE_CHALLENGE_REWARD = "dopBattleChallengeReward",
        TAG_RAID_BATTLE_REWARD = "raidBattleReward",
        TAG_RAID_BATTLE_CHALLENGE_REWARD = "raidBattleChallengeReward",
        TAG_MISSION_PLAN_FREE_REWARD = "mission_plan_free_reward",
        TAG_MISSION_PLAN_PREMIUM_REWARD = "mission_plan_premium_reward";

    private readonly Dictionary<string, ItemInsResult> itemInsResultList = [];
    private readonly Dictionary<string, ItemInsAdd> itemInsAddList = [];

    /// <summary>Title and text of the present that is being taken.</summary>
    public (string titleText, string messageText) message { get; set; } = ("", "");

    /// <summary>What the player had before a grant, and has now.</summary>
    public ItemInsResult? GetItemInsResult(string tag) => itemInsResultList.GetValueOrDefault(tag);

    /// <summary>What to show as gained.</summary>
    public ItemInsAdd? GetItemInsAdd(string tag) => itemInsAddList.GetValueOrDefault(tag);

    public void ResetItemInsList(string tag)
    {
        itemInsResultList.Remove(tag);
        itemInsAddList.Remove(tag);
    }

    /// <summary>Records together what several answers gave.</summary>
    public void Record(ItemInsResult result, ItemInsAdd add) => (itemInsResultList[result.tag], itemInsAddList[add.tag]) = (result, add);

    public void UpdateItemInsList(string tag, IReadOnlyList<Api.ItemIns> itemInsLink)
    {
        Apply(tag, itemInsLink);
        AddOf(tag).Update(itemInsLink, null);
    }

    public void UpdateItemInsList(string tag, Api.RewardResult reward)
    {
        Apply(tag, reward.ItemInsList);
        var add = AddOf(tag);
        add.Update(reward.ResultCode, reward.Item);
        add.Update(reward.ItemInsList, reward.Item);
    }

    /// <summary>Everything that one answer gave: forgets what was recorded under the tag, applies all rewards, and fills the stamina tank.</summary>
    /// <param name="points">Shown first among the items, but counted elsewhere.</param>
    public void Grant(string tag, IEnumerable<Api.RewardResult> rewards, params ReadOnlySpan<(Category Type, int Count)> points)
    {
        ResetItemInsList(tag);
        foreach (var (type, count) in points)
            if (count > 0)
                AddOf(tag).Update([new Api.ItemIns(0, (short)type, 0, [], 0, count)], null);
        var coins = 0L;
        foreach (var reward in rewards)
        {
            UpdateItemInsList(tag, reward);
            // Each tells how many there were after it, and they may be told in another order than they were given.
            foreach (var change in reward.ItemInsList)
                if (change.ItemType == (short)Category.QUIB)
                    Here.Player.Item.UpdateQuib(coins = Math.Max(coins, GetItemNum(change.ItemNum)));
        }
        UpdateEnergyTank(tag);
    }

    /// <summary>Fills the stamina tank with the energy that was granted.</summary>
    private void UpdateEnergyTank(string tag)
    {
        var energy =
            GetItemInsAdd(tag)
                ?.addItemList.Where(static item => item is { category: Category.ENERGY_TANK, itemId: 0 })
                .Sum(static item => item.addItemNum)
            ?? 0;
        var stamina = Here.Player.common.stamina;
        if (energy > 0)
            stamina.UpdateTank(stamina.tankValue + energy);
    }

    private ItemInsAdd AddOf(string tag)
    {
        if (!itemInsAddList.TryGetValue(tag, out var add))
            itemInsAddList.Add(tag, add = new ItemInsAdd(tag));
        return add;
    }

    private void Apply(string tag, IReadOnlyList<Api.ItemIns> itemInsLink)
    {
        if (!itemInsResultList.TryGetValue(tag, out var result))
            itemInsResultList.Add(tag, result = new ItemInsResult(tag));
        foreach (var insert in itemInsLink)
            Apply(insert, result);
    }

    private void Apply(Api.ItemIns insert, ItemInsResult result)
    {
        var (data, type, id) = (Here.Player, (Category)insert.ItemType, insert.ItemId);
        switch (type)
        {
            case Category.CREATE_UNIT:
                data.unit.AddUnit(id);
                data.Item.newParam.AddUnitId(id);
                return;
            case Category.EQUIPMENT:
                data.Item.unknownEquipItemIds.Add(insert.InsId);
                data.Item.givenEquipInfo.isDirty = true;
                return;
            case Category.QUIB:
                data.Item.UpdateQuib(GetItemNum(insert.ItemNum));
                return;
            case Category.FORM_CHANGE:
                data.unit.avatarInfo.AddFormId(id);
                return;
        }
        if (!ItemCategoryInfo.IsCounted(type))
        {
            // A newer server may know more kinds of items; the rest of the grant still counts.
            Engine.Log.Warning($"Left out a granted item of the unknown category {insert.ItemType}.");
            return;
        }

        var (before, now) = (GetItemNum(type, id), GetItemNum(insert.ItemNum));
        if (type is Category.SHARD or Category.PLENTY_SHARD)
            result.Character(id, data).Raise(type, (int)now);
        else
            result.Add(type, id, before);
        if (type == Category.TITLE && !TitlePlateUtility.UserTitleItemIds.Contains(id))
            data.Item.newParam.AddTitleId(id);

        // Lists that the item changes must be fetched again.
        if (type == Category.EXCHANGE && id == 1 && before <= 0)
            data.RemoveApiRequest<Api.GetMedalShopItemListRequest>();
        else if (type == Category.PVP_MESSAGE)
            data.RemoveApiRequest<Api.GetUserBattleMessageRequest>();
        else if (type == Category.TOURNAMENT_TICKET)
            data.RemoveApiRequest<Api.GetTournamentTopInfoRequest>();

        // Answers may overtake each other. A grant never takes anything away.
        if (before < now)
            UpdateItem(type, id, now);
    }
}
