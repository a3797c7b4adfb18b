/*
 * Moves a team's cards from deck to queue to hand and out again, and deals out the rising rush
 * balls. Cards are handled as indexes into artsCardDeck, and all state lies in varTeamStatus.
 * UpdateArtsCard, or a direct call, draws the head of the queue into an empty slot, and
 * ChooseNextCard then refills the queue and lots a ball for the new head. Used and disposed cards
 * both leave through ReturnHandToDeck, and most wait in the trash until the deck runs out.
 * GetArtsCardHand and GetNextArtsCard build the view of a card, with its shown type and seals,
 * that the searches and checks rely on.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;

namespace Vortan.Battle.Teams;

/// <summary>
/// A team's deck, the four cards in hand, the one that comes next, and the seven balls of a rising rush, which ride on cards. Every choice
/// is the team's own draw. The numbers lie in <see cref="VarTeamStatus"/>.
/// </summary>
public sealed class ArtsHand(TeamStatus status) : StatusPart(status)
{
    /// <summary>
    /// Balls are numbered from 0 to BallNum - 1, and each is one bit in risingRushBallFlag.
    /// </summary>
    private const int BallNum = VarTeamStatus.RisingRushBallNum;

    /// <summary>Shown type, slot, without sound, the next card was face up.</summary>
    public event Action<ArtsType, int, bool, bool>? onDrawArtsCard;
    /// <summary>
    /// Passes the slot while the card still lies in it, so a handler can still look at the card.
    /// </summary>
    public event Action<int>? onConsumeArtsCard;
    /// <summary>
    /// Passes the slot once it has been emptied. DisposeArtsCardHandAll raises it for empty slots
    /// too.
    /// </summary>
    public event Action<int>? onDisposeArtsCard;

    /// <summary>Ball and hand slot, -1 when it did not come from a card.</summary>
    public event Action<int, int>? onGetRisingRushBall;
    public event Action<int>? onDisposeRisingRushBall;

    /// <summary>
    /// SealOf uses the number of the arts type as the index, so the order must follow ArtsType from
    /// Strike to Extra.
    /// </summary>
    private static readonly TeamAilment[] convertSealedArtsLsit =
    [
        TeamAilment.SealedArts_Strike,
        TeamAilment.SealedArts_Shot,
        TeamAilment.SealedArts_Special,
        TeamAilment.SealedArts_Extra,
    ];

    /// <summary>
    /// Each entry is an index into artsCardDeck, or -1 for an empty slot.
    /// </summary>
    private int[] Hand => varTeamStatus.artsCardHandIndexes;

    /// <summary>
    /// A fake type counts as face up as well, since the next card is then shown under that type.
    /// </summary>
    public bool IsNextArtsCardOpened =>
        varTeamStatus.nextArtsCardFakeType != ArtsType._Invalid || condVariationMgr.HasEnhancement(TeamEnhancement.OpenDeck);

    /// <summary>The empty hand slot that is filled next, -1 for a full hand.</summary>
    public int nextArtsCardSlot => Array.LastIndexOf(Hand, -1);

    /// <summary>Progress towards the next card, from 0 to 1.</summary>
    public float artsDrawRate =>
        Math.Clamp(varTeamStatus.drawCounter / Param.GetDrawInterval(status.activeCharaStatusRef.status.artsDrawIntervalLevel), 0, 1);

    /// <summary>Fills the queue of the next cards; the one at its head may win a ball.</summary>
    public void ChooseNextCard(int count)
    {
        var queue = varTeamStatus.nextArtsCardIndexQueue;
        // The limit is tested once and not for each card: below it, all of count is added.
        // DrawArtsCard passes 1 after taking a card out, DrawInitialHand the whole stock.
        if (queue.Count >= Param.nextArtsCardStockCount)
            return;
        for (var i = 0; i < count; i++)
        {
            if (ChooseValidArtsIndex() is not (>= 0 and var index))
                continue;
            queue.Enqueue(index);
            // A queued card already counts as in hand, so the random choice can't pick it a second
            // time.
            varTeamStatus.artsCardDeck[index].cw = CardWhereabouts.InHand;
        }
        // A card gets its lot when it reaches the head, not when it is chosen. The result
        // overwrites whatever ball the card still carried from an earlier turn, also with -1.
        if (queue.TryPeek(out var head) && varTeamStatus.IsInDeck(head))
            varTeamStatus.artsCardDeck[head].risingRushBall = LotRandomRisingRushBall();
    }

    public void DrawArtsCard(ArtsCardDrawSituationFlag situation)
    {
        if (Array.IndexOf(Hand, -1) < 0)
            return;
        if (varTeamStatus.nextArtsCardIndexQueue.TryDequeue(out var index))
            DrawArtsCard(index, situation);
        // The refill comes after the card has reached its slot, so that the choice passes over
        // that card and the ball lot counts its ball as taken.
        ChooseNextCard(1);
    }

    public void DrawArtsCardCount(int count, ArtsCardDrawSituationFlag situation)
    {
        for (var i = 0; i < count; i++)
            DrawArtsCard(situation);
    }

    /// <summary>A new hand, and no ball.</summary>
    internal void Reset()
    {
        ResetArtsCardHand();
        // Queued cards were marked as in hand. Without the move to the trash the random choice
        // would never find them again.
        while (varTeamStatus.nextArtsCardIndexQueue.TryDequeue(out var next))
            varTeamStatus.artsCardDeck[next].cw = CardWhereabouts.InTrash;
        // This must come before the new hand is drawn, or its first card would take on the fake
        // type.
        varTeamStatus.nextArtsCardFakeType = ArtsType._Invalid;
        DisposeRisingRushBallByCount(BallNum);
        DrawInitialHand();
    }

    public void DrawInitialHand()
    {
        // The queue has to be filled first, because a draw takes cards only from there; with an
        // empty queue the first draw would bring nothing and merely refill it.
        ChooseNextCard(Param.nextArtsCardStockCount);
        DrawArtsCardCount(status.baseTeamStatus.initialArtsCardHandCount, ArtsCardDrawSituationFlag.OnInitialDraw);
    }

    /// <summary>Gives up the card in a slot. A card that showed another type may come again at once.</summary>
    public bool ReturnHandToDeck(int slot)
    {
        if (slot < 0 || slot >= Hand.Length || !varTeamStatus.IsInDeck(Hand[slot]))
            return false;
        var index = Hand[slot];
        Hand[slot] = -1;
        ref var overridden = ref varTeamStatus.artsCardDeckTypeOverridden[index];
        // An ordinary card waits in the trash until no card is left in the deck. This reads the
        // override, so it must run before the line that clears it.
        varTeamStatus.artsCardDeck[index].cw = overridden != ArtsType._Invalid ? CardWhereabouts.InDeck : CardWhereabouts.InTrash;
        // The override belongs to the deck entry and not to the slot; left in place, it would
        // disguise the card again on its next draw.
        overridden = ArtsType._Invalid;
        return true;
    }

    /// <summary>Takes the other type off a card again.</summary>
    internal void ShowAsItself(int cardInDeck)
    {
        // Takes a deck index and not a slot. The card stays where it is, and will later go to the
        // trash like any undisguised one.
        if (varTeamStatus.IsInDeck(cardInDeck))
            varTeamStatus.artsCardDeckTypeOverridden[cardInDeck] = ArtsType._Invalid;
    }

    public void DisposeArtsCardHand(int slot)
    {
        // Reservations are kept by slot, so this one has to go before another card can fill the
        // slot and inherit it.
        teamManager.arts.CancelReservationBySlotIndex(slot);
        ReturnHandToDeck(slot);
        onDisposeArtsCard?.Invoke(slot);
    }

    public void DisposeArtsCardHandAll()
    {
        for (var slot = 0; slot < Hand.Length; slot++)
            DisposeArtsCardHand(slot);
    }

    public void ResetArtsCardHand()
    {
        // Empty slots are passed over here, so no event is raised for them, unlike in
        // DisposeArtsCardHandAll.
        for (var slot = 0; slot < Hand.Length; slot++)
            if (Hand[slot] >= 0)
                DisposeArtsCardHand(slot);
    }

    /// <summary>One draw for where to begin, also with an empty hand.</summary>
    public void DisposeArtsCardHandAtRandom(int count)
    {
        // Only the start is random; from there the slots go in a circle and empty ones are
        // skipped. With a full hand, start 3 and count 2, slots 3 and 0 lose their cards.
        var start = Random.Next(0, 4);
        for (var i = 0; i < 4 && count > 0; i++)
        {
            if (Hand[(start + i) % 4] < 0)
                continue;
            DisposeArtsCardHand((start + i) % 4);
            count--;
        }
    }

    /// <param name="type">Any type when invalid.</param>
    public int DisposeArtsCardHandByType(ArtsType type, int count)
    {
        var gone = 0;
        for (var slot = 0; slot < Hand.Length && gone < count; slot++)
        {
            // Compares the type that the card shows, so a disguised card goes by its disguise.
            if (Hand[slot] < 0 || (type != ArtsType._Invalid && GetArtsCardHand(slot).type != type))
                continue;
            DisposeArtsCardHand(slot);
            gone++;
        }
        return gone;
    }

    public void DisposeUltimate()
    {
        for (var slot = 0; slot < Hand.Length; slot++)
            if (IsUltimateCard(Hand[slot]))
                DisposeArtsCardHand(slot);
        // The queued card itself stays and only loses its fake type, so it will come as what it
        // is.
        if (IsUltimate(varTeamStatus.nextArtsCardFakeType))
            varTeamStatus.nextArtsCardFakeType = ArtsType._Invalid;
    }

    public bool IsUltimateCard(int index) => IsUltimate(varTeamStatus.GetCardDeckArtsType(index, useOverride: true));

    private static bool IsUltimate(ArtsType type) => type is ArtsType._Ultimate or ArtsType._Arousal;

    public bool ConsumeArtsCardHand(int slot)
    {
        // The ball must be read before the card leaves, as an empty slot shows none. For an empty
        // slot the ball is -1 and nothing is gained, but the event below is still raised.
        GainRisingRushBall(GetArtsCardHand(slot).risingRushBall, slot);
        onConsumeArtsCard?.Invoke(slot);
        return ReturnHandToDeck(slot);
    }

    /// <summary>A computer's fighter names a type and not a card: a card of that type goes, or else any.</summary>
    public bool ConsumeArtsCardHandForNpc(ArtsType type)
    {
        // Counts the cards that allow a use at all. An ultimate or arousal card counts only when
        // just that type is asked for. With none, the method ends before it makes a random draw.
        var eligible = 0;
        for (var slot = 0; slot < Hand.Length; slot++)
            if (
                GetArtsCardHand(slot).type is var shown
                && shown != ArtsType._Invalid
                && (shown is not (ArtsType._Ultimate or ArtsType._Arousal) || shown == type)
            )
                eligible++;
        if (eligible == 0)
            return false;

        var start = Random.Next(0, 4);
        var last = -1;
        for (var i = 0; i < 4; i++)
        {
            var slot = (start + i) % 4;
            if (Hand[slot] < 0)
                continue;
            // Remembers the latest filled slot as the fallback. With a full hand, start 2 and no
            // card of the type, the walk is 2, 3, 0, 1 and the card in slot 1 goes.
            last = slot;
            if (GetArtsCardHand(slot).type == type)
                break;
        }
        return last >= 0 && ConsumeArtsCardHand(last);
    }

    /// <summary>
    /// Asks only for a card and for the energy that its shown type costs; seals are answered by
    /// IsSealedArtsCardSlot and IsSealedArtsCardType.
    /// </summary>
    public bool CanReserveArtsCard(int slot) =>
        GetArtsCardHand(slot).type is var type && type != ArtsType._Invalid && status.gauges.CanReserveEnergy(status.GetArtsCost(type));

    public SArtsCardHand GetArtsCardHand(int slot)
    {
        if (slot < 0 || slot >= Hand.Length || !varTeamStatus.IsInDeck(Hand[slot]))
            return SArtsCardHand.Empty;
        var closed = condVariationMgr.HasAilment(TeamAilment.ClosedCard);
        return View(Hand[slot], varTeamStatus.artsCardDeckTypeOverridden[Hand[slot]], closed, showsSeal: true);
    }

    public SArtsCardHand GetNextArtsCard()
    {
        if (!varTeamStatus.nextArtsCardIndexQueue.TryPeek(out var index) || !varTeamStatus.IsInDeck(index))
            return SArtsCardHand.Empty;
        var fake = varTeamStatus.nextArtsCardFakeType;
        // The next card shows a seal only while it has a fake type, and then the seal of that
        // type.
        return View(index, fake, !IsNextArtsCardOpened, showsSeal: fake != ArtsType._Invalid);
    }

    /// <summary>The lowest slot with a card of the type; an empty slot for the invalid type.</summary>
    public int FindArtsCardInHand(ArtsType type, bool onlyAvailable, bool withBallOnly = false, bool withAbilityOnly = false)
    {
        for (var slot = 0; slot < Hand.Length; slot++)
        {
            var card = GetArtsCardHand(slot);
            // An empty slot shows the invalid type, which is why a search for that type finds one.
            if (card.type != type || (withBallOnly && card.risingRushBall < 0) || (withAbilityOnly && card.cardAbilityUid < 0))
                continue;
            if (!onlyAvailable || !(IsSealedArtsCardSlot(slot) || IsSealedArtsCardType(type)))
                return slot;
        }
        return -1;
    }

    /// <summary>
    /// The check is needed because -1 marks an empty slot, and IndexOf would return that slot as a
    /// match.
    /// </summary>
    public int FindArtsCardInHand(int deckIndex) => deckIndex < 0 ? -1 : Array.IndexOf(Hand, deckIndex);

    /// <summary>
    /// The param of the SealedSlot ailment is a bit mask of slots: 5 seals slots 0 and 2.
    /// </summary>
    public bool IsSealedArtsCardSlot(int slot) => SealOfSlot(slot) != null;

    /// <summary>What keeps all cards in a slot from being played.</summary>
    public ConditionElement? SealOfSlot(int slot) =>
        condVariationMgr.GetAilment(TeamAilment.SealedSlot) is { } ailment && (ailment.param & (1 << slot)) != 0 ? ailment : null;

    public bool IsSealedArtsCardType(ArtsType type) => SealOf(type) != null;

    /// <summary>The card shows, costs and does what another kind does, until it goes back into the deck.</summary>
    public bool DisguiseArtsCardHand(int slot, ArtsType type)
    {
        // The slot must be a valid one, since Hand is read before any check. An empty slot gives
        // false.
        if (!varTeamStatus.IsInDeck(Hand[slot]))
            return false;
        teamManager.arts.CancelReservationBySlotIndex(slot);
        varTeamStatus.artsCardDeckTypeOverridden[Hand[slot]] = type;
        // No card is drawn, but the event tells listeners which type the slot now shows. The
        // ability trigger for a draw is not emitted.
        onDrawArtsCard?.Invoke(type, slot, false, false);
        return true;
    }

    public int GetArtsCardHandCount(ArtsType type)
    {
        var count = 0;
        for (var slot = 0; slot < Hand.Length; slot++)
            if (Hand[slot] >= 0 && GetArtsCardHand(slot).type == type)
                count++;
        return count;
    }

    public int GetArtsCardHandCount() => Hand.Length - Hand.Count(index => index < 0);

    /// <summary>Cards come by themselves while the team neither attacks nor runs.</summary>
    internal void UpdateArtsCard()
    {
        var c = status.currentConditionFlag;
        // Returning here leaves drawCounter as it is, so progress pauses during these actions and
        // is not lost.
        if (c.HasAny(Condition.Arts, Condition.FrontStep) || c.HasAny(Condition.NormalAttack, Condition.RisingRushLaunchAttack))
            return;
        // With a full hand the counter stays at 0, so a slot that opens waits a whole interval.
        // With automatic draws off it restarts in each update and never holds more than one step.
        if (varTeamStatus.disableAutoDraw || Array.IndexOf(Hand, -1) < 0)
            varTeamStatus.drawCounter = 0;
        if (Array.IndexOf(Hand, -1) < 0)
            return;
        varTeamStatus.drawCounter += status.gauges.RecoveryRevise.cardDrawTime;
        if (varTeamStatus.drawCounter < Param.GetDrawInterval(status.activeCharaStatusRef.status.artsDrawIntervalLevel))
            return;
        // What goes beyond the interval is dropped: with an interval of 100 and steps of 30 the
        // card comes at 120, and counting starts again from 0.
        varTeamStatus.drawCounter = 0;
        DrawArtsCard(ArtsCardDrawSituationFlag.OnNormalDraw);
    }

    private int ChooseValidArtsIndex()
    {
        var deck = varTeamStatus.artsCardDeck;
        var queue = varTeamStatus.nextArtsCardIndexQueue;
        var held = 0;
        foreach (var index in Hand)
            if (index >= 0)
                held++;
        // With every card held or queued there is none to choose. This also lets the sequential
        // search below end, since at least one card is then not in hand.
        if (held + queue.Count >= deck.Length)
            return -1;

        if (varTeamStatus.nextArtsCardSelectingMethod == VarTeamStatus.NextArtsCardSelectingMethod.Sequentially)
        {
            // Goes on from the last queued card, or from card 0 with an empty queue, and skips
            // cards in hand. In a deck of 6 with 4 queued last and 5 and 0 in hand, it returns 1.
            var index = -1;
            foreach (var queued in queue)
                index = queued;
            do index = index + 1 >= deck.Length ? 0 : index + 1;
            while (Array.IndexOf(Hand, index) >= 0);
            return index;
        }

        var candidates = CountInDeck();
        if (candidates == 0)
        {
            // The trash goes back only once the deck has run out, so a card that was put there
            // can't return before the others have been chosen. Cards in hand or queue stay out.
            foreach (ref var card in deck.AsSpan())
                if (card.cw == CardWhereabouts.InTrash)
                    card.cw = CardWhereabouts.InDeck;
            candidates = CountInDeck();
        }
        if (candidates == 0)
            return -1;
        var chosen = Random.Next(0, candidates);
        // chosen counts down only on cards in the deck: with cards 1, 4 and 6 there and chosen at
        // 1, card 1 lowers it to 0 and card 4 is returned.
        for (var i = 0; i < deck.Length; i++)
            if (deck[i].cw == CardWhereabouts.InDeck && chosen-- == 0)
                return i;
        return -1;

        int CountInDeck()
        {
            var count = 0;
            foreach (ref var card in deck.AsSpan())
                count += card.cw == CardWhereabouts.InDeck ? 1 : 0;
            return count;
        }
    }

    private void DrawArtsCard(int index, ArtsCardDrawSituationFlag situation)
    {
        var slot = nextArtsCardSlot;
        if (!varTeamStatus.IsInDeck(index) || slot < 0)
            return;
        // Must be read before the fake type is cleared below, as that type alone can make the card
        // count as open.
        var wasOpened = IsNextArtsCardOpened;
        Hand[slot] = index;
        var shown = varTeamStatus.artsCardDeck[index].type;
        if (varTeamStatus.nextArtsCardFakeType != ArtsType._Invalid)
        {
            // The fake type passes to this one card and is then used up, so the card after it
            // shows its own type again.
            shown = varTeamStatus.artsCardDeckTypeOverridden[index] = varTeamStatus.nextArtsCardFakeType;
            varTeamStatus.nextArtsCardFakeType = ArtsType._Invalid;
        }
        // The slot is already filled when abilities hear of the draw, but the queue is not yet
        // refilled. They get the shown type, not the card's own.
        if ((situation & ArtsCardDrawSituationFlag.IgnoreAbilityTrigger) == 0)
            status.Emit(AbilityTrigger.DrawArtsCard, (int)shown);
        onDrawArtsCard?.Invoke(shown, slot, (situation & ArtsCardDrawSituationFlag.SilentSound) != 0, wasOpened);
    }

    private SArtsCardHand View(int index, ArtsType overrideType, bool closed, bool showsSeal)
    {
        var card = varTeamStatus.artsCardDeck[index];
        // The seal goes by the shown type: a disguised card is held by the seal of its disguise
        // and not by that of its own type.
        var seal = showsSeal ? SealOf(overrideType != ArtsType._Invalid ? overrideType : card.type) : null;
        return new SArtsCardHand(
            card.type,
            overrideType,
            card.risingRushBall,
            overrideType == ArtsType._Invalid ? card.cardAbilityUid : -1,
            index
        )
        {
            // A card that lies face down keeps it: so much of the hand can still be told apart. One that shows another kind doesn't.
            subcategory = overrideType != ArtsType._Invalid ? -1 : card.subcategory,
            stateFlag = (closed ? SArtsCardHand.StateFlag.Closed : 0) | (seal != null ? SArtsCardHand.StateFlag.Sealed : 0),
            timeCount = seal?.timeCount ?? -1,
            elapsedTimeCount = (int)(seal?.elapsedTimeCount ?? -1),
        };
    }

    /// <summary>
    /// Types outside Strike to Extra have no seal of their own, so for them the answer is null.
    /// </summary>
    private ConditionElement? SealOf(ArtsType type) =>
        type is >= ArtsType.Strike and <= ArtsType.Extra ? condVariationMgr.GetAilment(convertSealedArtsLsit[(int)type]) : null;

    /// <summary>Seals may cost a team some of its cards, but not all: with a full hand that can't be played, they end.</summary>
    internal void EndSealsOfFullHand()
    {
        // One empty slot or one playable card is enough to keep all seals running.
        for (var slot = 0; slot < Hand.Length; slot++)
            if (Hand[slot] < 0 || !(IsSealedArtsCardSlot(slot) || IsSealedArtsCardType(GetArtsCardHand(slot).type)))
                return;
        foreach (var seal in convertSealedArtsLsit.Append(TeamAilment.SealedSlot))
            condVariationMgr.GetAilment(seal)?.ForceExpire(ForceExpireCause.System);
    }

    /// <summary>One draw whether the card gets a ball, and a second one for which.</summary>
    public int LotRandomRisingRushBall()
    {
        var force = varTeamStatus.forceRisingRushBallDraw;
        if (force == VarTeamStatus.ForceRisingRushBallDraw.ForceUndraw)
            return -1;
        // The chance depends on own losses less the opponent's: 2 down against 1 gives 1, and the
        // value is negative when the opponent has lost more.
        var down = status.varCharaStatus.Length - status.health.GetAliveCharacterNum();
        var opponentDown =
            teamManager.OpponentTeam.status.varCharaStatus.Length - teamManager.OpponentTeam.status.health.GetAliveCharacterNum();
        var chance = Param.GetRisingRushBallDrawProbPer(varTeamStatus.risingRushActivatedCount, down - opponentDown, 0);
        var p = Math.Clamp(
            (1 + status.revisedTeamStatus.risingRushBallDrawProbRise.rate)
                * chance
                * (teamManager.battle.IsDopMode ? 1 : status.gauges.RecoveryRevise.rrBallDrawProb),
            0,
            100
        );
        // Set after the clamp, which would cut it to 100. The random draw below is still made, so
        // a forced ball uses as many draws as a lucky one.
        if (force == VarTeamStatus.ForceRisingRushBallDraw.ForceDraw)
            p = float.MaxValue;
        // p is a percentage: at 30 the draws 0 to 29 win, and at 0 none does.
        if (p <= Random.Next(0, 100))
            return -1;

        // A ball is taken when the team has gained it or a card in hand shows it, so the lot gives
        // neither of these out again.
        var taken = varTeamStatus.risingRushBallFlag;
        for (var slot = 0; slot < Hand.Length; slot++)
            if (GetArtsCardHand(slot).risingRushBall is >= 0 and var onCard)
                taken |= 1 << onCard;
        var free = BallNum - System.Numerics.BitOperations.PopCount((uint)taken);
        if (free == 0)
            return -1;
        var chosen = Random.Next(0, free);
        // Needs no upper bound, as chosen is below the number of free balls. With balls 0 and 2
        // taken and chosen at 1, ball 1 lowers it to 0 and ball 3 is returned.
        for (var ball = 0; ; ball++)
            if ((taken & (1 << ball)) == 0 && chosen-- == 0)
                return ball;
    }

    /// <param name="slot">The hand slot whose card is being used; otherwise the ball vanishes from the card that carries it.</param>
    public bool GainRisingRushBall(int ball, int slot)
    {
        // A ball that the team already holds is refused, so each one counts once.
        if (ball is < 0 or >= BallNum || (varTeamStatus.risingRushBallFlag & (1 << ball)) != 0)
            return false;
        varTeamStatus.risingRushBallFlag |= 1 << ball;
        // Without a used card the ball may still lie on one, which would go on showing a ball that
        // the team already has.
        if (slot < 0)
            TakeFromCards(ball);
        onGetRisingRushBall?.Invoke(ball, slot);
        return true;
    }

    public bool GainRisingRushBallAtRandom(int count)
    {
        // Capped at the number of missing balls, without which the loop below would never end. A
        // refused ball costs another draw, so the number of draws varies.
        var left = Math.Min(count, BallNum - CountRisingRushBall());
        if (left <= 0)
            return false;
        while (left > 0)
            if (GainRisingRushBall(Random.Next(0, BallNum), -1))
                left--;
        return true;
    }

    public bool DisposeRisingRushBallByCount(int count)
    {
        var left = Math.Min(count, CountRisingRushBall());
        if (left < 1)
            return false;
        // Balls go from the lowest number up: with 1, 2 and 4 held and a count of 2, ball 4
        // remains.
        for (var ball = 0; left > 0; ball++)
        {
            if ((varTeamStatus.risingRushBallFlag & (1 << ball)) == 0)
                continue;
            DisposeRisingRushBall(ball);
            left--;
        }
        // A reserved rising rush is dropped as soon as balls are lost this way;
        // DisposeRisingRushBall alone leaves the reservation standing.
        varTeamStatus.isRisingRushReserved = false;
        return true;
    }

    public void DisposeRisingRushBall(int ball)
    {
        if (ball < 0)
            return;
        varTeamStatus.risingRushBallFlag &= ~(1 << ball);
        onDisposeRisingRushBall?.Invoke(ball);
    }

    public int CountRisingRushBall() => System.Numerics.BitOperations.PopCount((uint)varTeamStatus.risingRushBallFlag);

    private void TakeFromCards(int ball)
    {
        for (var slot = 0; slot < Hand.Length; slot++)
        {
            if (Hand[slot] < 0 || varTeamStatus.artsCardDeck[Hand[slot]].risingRushBall != ball)
                continue;
            varTeamStatus.artsCardDeck[Hand[slot]].risingRushBall = -1;
            break;
        }
        // After the hand, the head of the queue is checked as well, since it has had its lot too.
        if (!varTeamStatus.nextArtsCardIndexQueue.TryPeek(out var next) || varTeamStatus.artsCardDeck[next].risingRushBall != ball)
            return;
        varTeamStatus.artsCardDeck[next].risingRushBall = -1;
    }

    internal void ForceInitialBalls()
    {
        if (varTeamStatus.forceRisingRushBallDraw == VarTeamStatus.ForceRisingRushBallDraw.ForceUndraw)
            return;
        var before = varTeamStatus.forceRisingRushBallDraw;
        // Forces the lot for the first forcedInitialHandBallCount slots only; cards in later slots
        // lose any ball they had.
        varTeamStatus.forceRisingRushBallDraw = VarTeamStatus.ForceRisingRushBallDraw.ForceDraw;
        for (var slot = 0; slot < Hand.Length; slot++)
            if (Hand[slot] >= 0)
                varTeamStatus.artsCardDeck[Hand[slot]].risingRushBall =
                    slot < Param.forcedInitialHandBallCount ? LotRandomRisingRushBall() : -1;
        // Restored before the queued cards get their lot, so they are drawn under the setting that
        // held before.
        varTeamStatus.forceRisingRushBallDraw = before;
        foreach (var next in varTeamStatus.nextArtsCardIndexQueue)
            varTeamStatus.artsCardDeck[next].risingRushBall = LotRandomRisingRushBall();
    }
}
