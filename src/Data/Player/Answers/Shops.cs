/*
 * Takes the server's answers about gashas, shop purchases, medal trades, VIP rewards and stamina
 * recovery into the player's data. AddShops ties one handler to each answer type through On; the
 * handlers write counts with Set or an Update call and pass gained items to Items.Grant under a
 * tag for their source. Where the answer alone does not say what was asked for, the handler takes
 * the request beside it.
 */
using Vortan.Api;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

public static partial class Answers
{
    private static void AddShops()
    {
        On<ExecuteGashaResponse>(answer =>
        {
            Set(answer.ConsumeItem);
            Items.Grant(ItemParameter.TAG_GASHA_REWARD, answer.GashaRewardList);
            Items.Grant(ItemParameter.TAG_GASHA_OMAKE, answer.BonusItemList);
            // Comes last, so that missions are checked after the spent and the gained items are
            // booked.
            CheckMissions();
        });
        On<PurchaseShopItemResponse>(answer =>
        {
            Items.Grant(ItemParameter.TAG_SHOP_PURCHASE, answer.BonusItemList);
            Data.Item.UpdateStones(answer.TotalStone);
            Data.MissionPlan.SetMissionPlanRewardFlg(answer.MissionPlanRewardFlg);
        });
        On<GetMedalShopItemListResponse>(answer => Data.Exchange.AddPage(answer));
        On<TradeMedalItemRequest, TradeMedalItemResponse>(
            (request, answer) =>
            {
                Set(answer.ConsumeItemInsVar);
                Items.Grant(ItemParameter.TAG_EXCHANGE_TRADE, [answer.TradeItem]);
                // The answer has only the new count; which shop item it belongs to is known from
                // the request.
                Data.Exchange.UpdateShopInfo(request.MedalShopItemId, answer.TradedCount);
                CheckMissions();
            }
        );
        On<GetVipRewardInfoRequest, GetVipRewardInfoResponse>((request, answer) => Data.Vip.Tell(request.VipId, answer));
        On<GetAvailableVipIdListResponse>(answer => Data.Vip.Available = answer.VipIdList);
        On<GiveVipRewardResponse>(answer => Items.Grant(ItemParameter.TAG_VIP_REWARD, answer.VipRewardItemList));
        On<RecoverStaminaResponse>(answer =>
        {
            var stamina = Data.common.stamina;
            Data.Item.UpdateStones(answer.StoneTotalCount);
            stamina.UpdateTank(answer.SubTankStaminaCount);
            stamina.UpdateRecoveryCountToday(answer.RecoveryCountToday);
            Items.UpdateItem(Category.SKIP_TICKET, 0, answer.SkipTicketCount);
            Set(answer.RecoverItem.ItemType, answer.RecoverItem.ItemId, answer.RecoverItem.ItemNum);
            stamina.UpdateStamina(answer.RecoveryTime);
        });
    }
}
