/*
 * Answers requests for what the player owns by copying it from turn.Player into the response;
 * nothing is changed here. Most commands pick one category with Holdings.Of and differ only in
 * which one. Keys, fighters and equipment have stores of their own, and coins and stones are plain
 * numbers. A few answers are reshaped because their message wants bare ids or the category beside
 * each item.
 */
using Vortan.Api;

namespace Vortan.Backend.Rules;

/// <summary>Lists of everything owned, one category each.</summary>
internal static class PossessionRules
{
    /// <summary>
    /// This is the pattern for the simple lists: the type of the request selects the handler, and
    /// the category passed to Holdings.Of selects the items.
    /// </summary>
    private static void Answer(GetUserGashaTicketRequest request, GetUserGashaTicketResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.GASHA_TICKET);

    private static void Answer(GetUserShardRequest request, GetUserShardResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.SHARD);

    private static void Answer(GetUserSoulRequest request, GetUserSoulResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.SOUL);

    private static void Answer(GetUserTrainingItemRequest request, GetUserTrainingItemResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.TRAINING);

    private static void Answer(GetUserGeneralItemRequest request, GetUserGeneralItemResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.GENERAL);

    private static void Answer(GetUserStaminaRecoverItemRequest request, GetUserStaminaRecoverItemResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.ENERGY_TICKET);

    private static void Answer(GetUserEquipmentBlueprintRequest request, GetUserEquipmentBlueprintResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.BLUEPRINT);

    private static void Answer(GetUserPieceRequest request, GetUserPieceResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.PIECE);

    private static void Answer(GetUserWishorbRequest request, GetUserWishorbResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.WISHORB);

    private static void Answer(GetUserMultiShardRequest request, GetUserMultiShardResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.MULTI_SHARD);

    /// <summary>
    /// Message and category have different names here: awaken shards are held as PLENTY_SHARD.
    /// </summary>
    private static void Answer(GetUserAwakenShardRequest request, GetUserAwakenShardResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Of(Category.PLENTY_SHARD);

    /// <summary>
    /// The message carries only ids, so the amounts held are left out.
    /// </summary>
    private static void Answer(GetUserTitleRequest request, GetUserTitleResponse answer, Turn turn) =>
        answer.Items = [.. turn.Player.Holdings.Of(Category.TITLE).Select(title => title.ItemId)];

    private static void Answer(GetUserBattleMessageRequest request, GetUserBattleMessageResponse answer, Turn turn) =>
        answer.MessageId = [.. turn.Player.Holdings.Of(Category.PVP_MESSAGE).Select(signal => signal.ItemId)];

    /// <summary>
    /// Keys run out. One whose end is exactly now is already left out, but it is only hidden from
    /// the answer and not removed from the holdings.
    /// </summary>
    private static void Answer(GetUserUnlockItemRequest request, GetUserUnlockItemResponse answer, Turn turn) =>
        answer.Items = turn.Player.Holdings.Keys.FindAll(key => key.EndDate > turn.Now);

    /// <summary>
    /// Looks come in several categories but go out in one list, so each entry names its category.
    /// </summary>
    private static void Answer(GetUserAvatarRequest request, GetUserAvatarResponse answer, Turn turn)
    {
        // Walks through the numeric values from costume to skin color. A category placed between
        // these two in the enum is sent as well, and one outside them is not.
        for (var category = Category.AVATAR_COSTUME; category <= Category.AVATAR_SKIN_COLOR; category++)
            answer.Items.AddRange(
                turn.Player.Holdings.Of(category).Select(item => new UserItemWT((byte)category, item.ItemId, item.ItemNum))
            );
    }

    /// <summary>
    /// Gathers the balances in one answer: coins as Quib, paid and free stones apart, and the
    /// EXCHANGE items as medals.
    /// </summary>
    private static void Answer(GetUserItemAndPointRequest request, GetUserItemAndPointResponse answer, Turn turn)
    {
        var holdings = turn.Player.Holdings;
        (answer.Quib, answer.Stone) = (holdings.Coins, new StoneStatus(holdings.PaidStones, holdings.FreeStones));
        (answer.Medal, answer.Skipticket) = (holdings.Of(Category.EXCHANGE), holdings.Of(Category.SKIP_TICKET));
    }

    private static void Answer(GetBalanceRequest request, GetBalanceResponse answer, Turn turn) =>
        answer.StoneStatus = new StoneStatus(turn.Player.Holdings.PaidStones, turn.Player.Holdings.FreeStones);

    /// <summary>
    /// The spread makes a new list, so the answer doesn't share the one in which the fighters are
    /// kept.
    /// </summary>
    private static void Answer(GetUserCharacterRequest request, GetUserCharacterResponse answer, Turn turn) =>
        answer.Items = [.. turn.Player.Fighters.All];

    private static void Answer(GetUserEquipmentRequest request, GetUserEquipmentResponse answer, Turn turn) =>
        answer.Items = [.. turn.Player.Equipment.All];

    /// <summary>
    /// Ids the player doesn't own are left out without an error, and an id asked for twice brings
    /// its piece once. The order is that of the equipment, not of the request.
    /// </summary>
    private static void Answer(GetUserEquipmentByIdRequest request, GetUserEquipmentByIdResponse answer, Turn turn)
    {
        // A set keeps each lookup quick while the whole equipment is searched.
        var wanted = request.EquipmentInsIds.ToHashSet();
        answer.Items = turn.Player.Equipment.All.FindAll(piece => wanted.Contains(piece.EquipmentInsId));
    }
}
