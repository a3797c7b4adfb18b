/*
 * Applies the answers about equipment, boost boards, training and dispatch. Many of these answers
 * bring just the balances that are left, so the handlers read from the request which piece, panel
 * or character was meant. Pay stores the balances; PieceOf, LosePieces, Open and the two Mark
 * methods change the pieces and units in Data, and pass over ids that the player doesn't have.
 * Boost and ForgetRoutes then drop what was computed or loaded before the change.
 */
using Vortan.Api;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

public static partial class Answers
{
    private static void AddGrowth()
    {
        On<UnlockEquipmentResponse>(answer =>
        {
            Pay(answer.CurrentQuib, answer.CurrentStone, answer.Items);
            // A slot whose piece isn't in the player's list is skipped, since PieceOf then gives
            // null.
            foreach (var slot in answer.EquipmentUnlockInfoList)
                PieceOf(slot.EquipmentInsId)?.Open(slot);
        });
        On<SellEquipmentRequest, SellEquipmentResponse>(
            (request, answer) =>
            {
                Data.Item.UpdateQuib(answer.CurrentQuib);
                // The pieces go before the mission check, so that it sees the equipment as it is
                // after the sale.
                LosePieces(request.EquipmentInsIds);
                CheckMissions();
            }
        );
        // Just 1 locks the piece; any other value unlocks it. Without such a piece nothing is
        // assigned.
        On<SetEquipmentLockFlagRequest, SetEquipmentLockFlagResponse>(
            (request, _) => PieceOf(request.EquipmentInsId)?.favorite = request.LockFlag == 1
        );
        On<ChangeEquipmentRequest, ChangeEquipmentResponse>(
            (request, _) =>
            {
                Data.party.Find(request.PartyId)?.Update(request.PartyCharacterEquipments);
                CheckMissions();
            }
        );
        On<RemoveEquipmentAbilityRequest, RemoveEquipmentAbilityResponse>(
            (request, answer) =>
            {
                // The request counts slots from 1 and Close from 0: slot 3 closes index 2.
                PieceOf(request.EquipmentInsId)?.Close(request.TargetSlot - 1);
                // No souls are spent here, hence the empty list. The remover is an item of the
                // general category, which Pay doesn't handle, so it is set on its own.
                Pay(answer.AfterQuib, answer.AfterStone, []);
                Items.UpdateItem(Category.GENERAL, ItemParameter.Remover, answer.AfterRemover);
            }
        );

        On<UnlockBoostPanelRequest, UnlockBoostPanelResponse>(
            (request, answer) =>
            {
                // The panels are opened before Boost drops the cached parameters; the other way
                // round, they could be computed again from the old board.
                Open(request.CharacterId, request.ClassId, request.PanelIdList);
                Boost(request.CharacterId, answer.CurrentQuib, answer.CurrentStone, answer.Items);
            }
        );
        On<UnlockBoostBoardRequest, UnlockBoostBoardResponse>(
            (request, answer) =>
            {
                // A board is unlocked by the core of the one before it. For board 2 this opens the
                // core of board 1, and Open then adds board 2. Board 1 would give class 0, which
                // Open ignores.
                Open(request.CharacterId, request.BoardId - 1, [BoardPlan.ClassUp]);
                Boost(request.CharacterId, answer.CurrentQuib, answer.CurrentStone, answer.Items);
            }
        );
        On<UnlockBoostBoardBulkRequest, UnlockBoostBoardBulkResponse>(
            (request, answer) =>
            {
                // Lower boards must come first, because Open ignores a board that doesn't exist
                // yet. With one board owned and panels for classes 2 and 1, class 1 has to add
                // board 2 through its core before the panels of class 2 can be set.
                foreach (var board in request.BoardList.OrderBy(static board => board.ClassId))
                    Open(request.CharacterId, board.ClassId, board.PanelList.Select(static panel => (int)panel.PanelId));
                Boost(request.CharacterId, answer.CurrentQuib, answer.CurrentStone, answer.Items);
            }
        );

        On<GetTrainingTypeResponse>(answer => Data.Training.UpdateTrainingTypeInfo(answer));
        On<GetTrainingSpotResponse>(answer =>
        {
            // Page 0 counts as the first page, too. Later pages add to the list.
            if (answer.Page <= 1)
                Data.Training.ClearSpotInfoList();
            Data.Training.UpdateSpotInfoList(answer.TrainingSpotInfoList);
        });
        On<StartTrainingRequest, StartTrainingResponse>(
            (request, answer) =>
            {
                MarkTraining(true, [request.TrainingCharacterId, .. request.TrainingPartnerCharactersId]);
                // The count is what is left after the start, so it replaces the old one instead of
                // being subtracted.
                Set(answer.AfterTrainingItem.CategoryId, answer.AfterTrainingItem.ItemId, answer.AfterTrainingItem.ItemCount);
                Data.RemoveApiRequest<GetTrainingTypeRequest>();
            }
        );
        On<GetResultTrainingRequest, GetResultTrainingResponse>(
            (request, answer) =>
            {
                Data.Training.Leave(request.TrainingSpotId);
                Data.RemoveApiRequest<GetTrainingTypeRequest>();
                Data.unit.UpdateUnitExp(answer.ConclusiveGainExpList);
                // The trainee, the first character to gain experience and the partners are all
                // freed. An id may occur twice, which does no harm as the flag is merely set
                // again, and Take(1) gives nothing for an empty list instead of throwing.
                MarkTraining(
                    false,
                    [
                        answer.TrainingCharacterId,
                        .. answer.ConclusiveGainExpList.Take(1).Select(static gain => gain.CharacterId),
                        .. answer.TrainingPartnerCharacterIdList,
                    ]
                );
                CheckMissions();
            }
        );

        // Whose data it is shows when the answer comes: another player may be here by then.
        On<GetDispatchInfoRequest, GetDispatchInfoResponse>(
            static (request, answer) => Gain(request.isRecommendable, () => Data.Dispatch.UpdateDispatchInfo(answer))
        );
        On<StartDispatchRequest, StartDispatchResponse>(
            (request, answer) =>
            {
                MarkDispatch(true, request.StartDispathInfoList.SelectMany(static job => job.CharacterList));
                Pay(answer.Quib, answer.Stone, []);
                ForgetRoutes();
            }
        );
        On<AbortDispatchResponse>(answer =>
        {
            MarkDispatch(false, answer.CharacterList);
            ForgetRoutes();
        });
        On<CompleteDispatchResponse>(answer =>
        {
            ForgetRoutes();
            // The characters are free again before the mission check is raised.
            MarkDispatch(false, answer.CompleteDispathInfoList.SelectMany(static job => job.CharacterList));
            Items.Grant(ItemParameter.TAG_DISPATCH, answer.CompleteDispathInfoList.SelectMany(static job => job.AcquiredItemList));
            CheckMissions();
        });
        On<UnlockDispatchLineResponse>(answer =>
        {
            ForgetRoutes();
            Set(answer.Item);
            CheckMissions();
        });
    }

    /// <summary>
    /// Starting, aborting, completing and unlocking a line all change what the dispatch screen
    /// shows, so its stored request goes and the next look loads it again.
    /// </summary>
    private static void ForgetRoutes() => Data.RemoveApiRequest<GetDispatchInfoRequest>();

    /// <summary>
    /// Null when the player has no piece with this id; callers go on with "?." and so do nothing.
    /// </summary>
    private static UserData.OwnItemInfo.EquipItem? PieceOf(long id) => Data.Item.equipItems.Find(piece => piece.id == id);

    /// <summary>Pieces that no longer exist are taken off.</summary>
    private static void LosePieces(IReadOnlyCollection<long> pieces)
    {
        // An id lives in four places: the stock, the marks for new pieces, the parties and the
        // wearers in Dop. All must be cleared, or a member would go on wearing a piece that is
        // gone.
        Data.Item.equipItems.RemoveAll(piece => pieces.Contains(piece.id));
        Data.Item.newEquipoItemIds.RemoveAll(pieces.Contains);
        // A lost piece becomes -1 instead of being cut out, so the others keep their slots: 5, 8,
        // 9 without 8 becomes 5, -1, 9.
        foreach (var member in Data.party.partyInfo.SelectMany(static party => party.characters))
            member.UpdateEquip([.. member.equips.Select(id => pieces.Contains(id) ? -1 : id)]);
        // These slots are written in place, so the wearer's own array changes.
        foreach (var worn in Data.Dop.Wearers.Select(static member => member.Pieces))
            for (var slot = 0; slot < worn.Length; slot++)
                if (pieces.Contains(worn[slot]))
                    worn[slot] = PartyMember.Nothing;
    }

    /// <summary>The core of a board brings the next one.</summary>
    private static void Open(int characterId, int boardClass, IEnumerable<int> panels)
    {
        // Classes count from 1 and the list from 0, so valid classes are 1 to Count. An unknown
        // character or a board not yet owned is ignored.
        if (Data.unit.GetUnit(characterId) is not { } unit || boardClass < 1 || boardClass > unit.boost.Count)
            return;
        foreach (var panel in panels)
        {
            unit.boost[boardClass - 1].AddReleaseFlag(panel);
            // A board is added just when this is the last one: with one board, the core of class 1
            // brings class 2; with two, opening it again adds nothing.
            if (panel == BoardPlan.ClassUp && unit.boost.Count == boardClass)
                unit.boost.Add(new(boardClass + 1, characterId, 0, 0));
        }
    }

    /// <summary>
    /// The cached parameters of this character were computed before the new panels, so they go
    /// after each growth.
    /// </summary>
    private static void Boost(int characterId, long quib, int stone, List<UserItem> souls)
    {
        Pay(quib, stone, souls);
        UserDataRoot.Instance.characterParameter.RemoveCashParams(characterId);
    }

    private static void MarkTraining(bool isTraining, IEnumerable<int> characters)
    {
        foreach (var id in characters)
            if (Data.unit.GetUnit(id) is { } unit)
                unit.isTraining = isTraining;
    }

    /// <summary>
    /// Ids come as short here and widen to int for GetUnit. Characters that the player doesn't have
    /// are skipped.
    /// </summary>
    private static void MarkDispatch(bool isDispatch, IEnumerable<short> characters)
    {
        foreach (var id in characters)
            if (Data.unit.GetUnit(id) is { } unit)
                unit.isDispatch = isDispatch;
    }
}
