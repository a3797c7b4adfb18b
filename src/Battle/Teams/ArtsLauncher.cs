using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;

namespace Vortan.Battle.Teams;

[Flags]
public enum ReservationMaskFlag
{
    Slot_0 = 1,
    Slot_1 = 2,
    Slot_2 = 4,
    Slot_3 = 8,
    All = int.MaxValue,
}

/// <summary>The cards that a team has chosen for the coming phases, in order, each with the energy that it holds back.</summary>
public sealed class ArtsLauncher(TeamManager team)
{
    public List<ReservedInfo> reservedInfo { get; } = [];

    /// <summary>Deck index and hand slot.</summary>
    public event Action<int, int>? onReserveArts;

    /// <summary>The hand slots whose cards can be played.</summary>
    public ReservationMaskFlag reservationMaskFlag { get; set; } = ReservationMaskFlag.All;

    private TeamStatus Status => team.status;

    public bool HasReservedArts() => reservedInfo.Count > 0;

    public bool CanReserveSlot(int slot) =>
        ((int)reservationMaskFlag >> slot & 1) != 0
        && FindSlot(slot) < 0
        && !Status.hand.IsSealedArtsCardSlot(slot)
        && (Status.hand.GetArtsCardHand(slot).stateFlag & SArtsCardHand.StateFlag.Sealed) == 0
        && Status.hand.CanReserveArtsCard(slot);

    /// <summary>A tap on a card. It counts only during the fight, so that no card is chosen before the opponent has appeared.</summary>
    public bool ReserveArtsSlot(int slot)
    {
        if (team.battle.currentFlowRole != FlowRole.Round || !CanReserveSlot(slot))
            return false;
        var card = Status.hand.GetArtsCardHand(slot);
        onReserveArts?.Invoke(card.indexInDeck, slot);
        reservedInfo.Add(new ReservedInfo(card.indexInDeck, slot, card.cardAbilityUid, Status.GetArtsCost(card.type)));
        return true;
    }

    /// <summary>For scripted battles: the first card of a type, wherever it is.</summary>
    public void ReserveArtsType(ArtsType type)
    {
        for (var i = 0; i < Status.varTeamStatus.artsCardDeck.Length; i++)
        {
            if (Status.varTeamStatus.GetCardDeckArtsType(i, useOverride: true) != type)
                continue;
            reservedInfo.Add(new ReservedInfo(i, -1, -1, Status.GetArtsCost(type)));
            return;
        }
    }

    public void CancelReservationBySlotIndex(int slot)
    {
        if (FindSlot(slot) is >= 0 and var index)
            reservedInfo.RemoveAt(index);
    }

    private int FindSlot(int slot)
    {
        for (var i = 0; i < reservedInfo.Count; i++)
            if (reservedInfo[i].slotIndex == slot)
                return i;
        return -1;
    }

    public void CancelReservation() => reservedInfo.Clear();

    /// <summary>Plays a card. False when the team does not hold it: then another card of its type goes.</summary>
    public bool InvokeArts(int cardInDeck, out ArtsType artsType)
    {
        for (var i = 0; i < reservedInfo.Count; i++)
            if (reservedInfo[i].cardIndexInDeck == cardInDeck)
            {
                reservedInfo.RemoveAt(i);
                break;
            }
        if (Status.hand.FindArtsCardInHand(cardInDeck) is >= 0 and var slot)
        {
            artsType = Status.hand.GetArtsCardHand(slot).type;
            Status.hand.ConsumeArtsCardHand(slot);
            return true;
        }
        artsType = Status.varTeamStatus.GetCardDeckArtsType(cardInDeck, useOverride: true);
        Status.hand.ConsumeArtsCardHandForNpc(artsType);
        return false;
    }
}
