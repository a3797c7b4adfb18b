/*
 * Loads what the player owns and applies the answers that exchange some of it. Lists of items go
 * through Replace, which makes a category match the answer and counts as a reload, so nothing
 * looks newly gained. Single counts go through Set, and the costs of growth through Pay; both
 * write what is left, not what was taken. Units, equipment and parties have stores of their own in
 * Data, which take the answers directly.
 */
using Vortan.Api;
using Vortan.Data.Items;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

public static partial class Answers
{
    private static void AddPossessions()
    {
        // This and the other lists without a page come whole, so Replace clears the category each
        // time.
        On<GetUserGashaTicketResponse>(answer => Replace(Category.GASHA_TICKET, answer.Items));
        On<GetUserSoulResponse>(answer => Replace(Category.SOUL, answer.Items));
        On<GetUserTrainingItemResponse>(answer => Replace(Category.TRAINING, answer.Items));
        On<GetUserStaminaRecoverItemResponse>(answer => Replace(Category.ENERGY_TICKET, answer.Items));
        On<GetUserEquipmentBlueprintResponse>(answer => Replace(Category.BLUEPRINT, answer.Items));
        On<GetUserPieceResponse>(answer => Replace(Category.PIECE, answer.Items));
        On<GetUserMultiShardResponse>(answer => Replace(Category.MULTI_SHARD, answer.Items));
        On<GetUserWishorbResponse>(answer => Replace(Category.WISHORB, answer.Items));
        On<GetUserShardResponse>(answer => Replace(Category.SHARD, answer.Items, answer.Page));
        On<GetUserAwakenShardResponse>(answer => Replace(Category.PLENTY_SHARD, answer.Items, answer.Page));
        On<GetUserGeneralItemResponse>(answer => Replace(Category.GENERAL, answer.Items, answer.Page));
        // Titles come as bare ids; owning one is kept as a count of 1, as with the battle messages
        // below.
        On<GetUserTitleResponse>(answer => Replace(Category.TITLE, answer.Items.Select(static id => new UserItem(id, 1)), answer.Page));
        On<GetUserBattleMessageResponse>(answer =>
            Replace(Category.PVP_MESSAGE, answer.MessageId.Select(static id => new UserItem(id, 1)))
        );
        // Items here carry their own type, so no single category is cleared: what the answer
        // doesn't name keeps its count.
        On<GetUserAvatarResponse>(answer =>
        {
            foreach (var item in answer.Items)
                Set(item.ItemType, item.ItemId, item.ItemNum);
        });

        On<GetUserCharacterResponse>(answer => Data.unit.AddUnits(answer.Items, isFirst: answer.Page <= 1));
        On<GetUserEquipmentResponse>(answer =>
        {
            // The pages are kept as whole answers, so the first one has to remove those of the
            // last load.
            if (answer.Page <= 1)
                Data.Item.UserEquipmentResponseList.Clear();
            Data.Item.UserEquipmentResponseList.Add(answer);
        });
        On<GetUserEquipmentByIdRequest, GetUserEquipmentByIdResponse>((request, answer) => Data.Item.Update(request, answer));
        On<GetPartyResponse>(answer => Data.party.Update(answer));
        On<UpdatePartyInfoRequest, UpdatePartyInfoResponse>(
            (request, _) =>
            {
                Data.party.Find(request.PartyInfo.PartyId)?.Update(request.PartyInfo);
                // A fighter who has been in a battle is no longer marked as new.
                foreach (var member in request.PartyInfo.PartyCharacters)
                    Data.Item.newParam.RemoveUnitId(member.CharacterId);
            }
        );
        On<UpdateMainPartyRequest, UpdateMainPartyResponse>((request, _) => Data.party.Keep(request.PartyId));
        On<GetBalanceResponse>(answer => Data.Item.UpdateStoneStatus(answer.StoneStatus));
        On<GetUserItemAndPointResponse>(answer =>
            PlayerEvents.Current.AsReload(() =>
            {
                Data.Item.UpdateQuib(answer.Quib);
                Data.Item.UpdateStoneStatus(answer.Stone);
                // Medals with a count of 0 are left out. As Replace clears the category first,
                // they vanish instead of staying as empty entries.
                Replace(Category.EXCHANGE, answer.Medal.Where(static item => item.ItemNum > 0));
                Replace(Category.SKIP_TICKET, answer.Skipticket.Where(static item => item.ItemNum > 0));
            })
        );
        // The request tells whether the items may be new to the player; Gain treats them as a
        // reload if not.
        On<GetUserUnlockItemRequest, GetUserUnlockItemResponse>(
            (request, answer) => Gain(request.isRecommendable, () => Data.Item.Update(answer))
        );

        On<ComposeEquipmentRequest, ComposeEquipmentResponse>(
            (request, answer) =>
            {
                // The materials are used up and must be taken off the parties, too, which
                // LosePieces does.
                LosePieces(request.Materials);
                Data.Item.UpdateQuib(answer.AfterQuib);
                // The counts left are set before the composed items are granted, so that a gain
                // isn't overwritten by them.
                foreach (var consumed in answer.ConsumedItemList)
                    Set(consumed.ItemIns);
                Items.Grant(ItemParameter.TAG_COMPOSE_EQUIPMENT, answer.ComposedItemList);
                CheckMissions();
            }
        );
        On<ConvertMultiShardToShardResponse>(answer =>
        {
            Set(answer.ConsumedItem.ItemIns);
            // Several are spent one after the other, and told of together.
            Items.UpdateItemInsList(ItemParameter.TAG_CONVERT_MULTISHARD_TO_SHARD, answer.ComposedItem);
            CheckMissions();
        });
    }

    /// <summary>The category has exactly these items; those of later pages join them. The player has had them before.</summary>
    private static void Replace(Category type, IEnumerable<UserItem> items, int page = 1) =>
        PlayerEvents.Current.AsReload(() =>
        {
            // Page 0 or 1 starts anew, even when it is empty; page 2 and later add to what is
            // there, so the pages must come in order.
            if (page <= 1)
                Items.ClearItem(type);
            // The sequence may be lazy and is run here, within the reload.
            foreach (var item in items)
                Items.UpdateItem(type, item.ItemId, item.ItemNum);
        });

    /// <summary>What is left of an item that was spent. An answer may name none.</summary>
    private static void Set(int type, int id, long count)
    {
        // A negative id stands for no item. Categories that aren't counted are skipped, since a
        // number left means nothing for them.
        if (id >= 0 && ItemCategoryInfo.IsCounted((Category)type))
            Items.UpdateItem((Category)type, id, count);
    }

    /// <summary>
    /// Takes the type, id and count out of the item and leaves the checks to the other overload.
    /// </summary>
    private static void Set(ItemIns item) => Set(item.ItemType, item.ItemId, ItemParameter.GetItemNum(item.ItemNum));

    /// <summary>What is left of the money and souls that growth took.</summary>
    private static void Pay(long quib, int stone, List<UserItem> souls)
    {
        // The arguments are balances after the payment: with 500 held and 120 spent, 380 is
        // stored. Souls not in the list keep their count, so an empty list is fine.
        Data.Item.UpdateQuib(quib);
        Data.Item.UpdateStones(stone);
        foreach (var item in souls)
            Items.UpdateItem(Category.SOUL, item.ItemId, item.ItemNum);
        CheckMissions();
    }
}
