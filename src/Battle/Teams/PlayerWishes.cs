using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;

namespace Vortan.Battle.Teams;

/// <summary>
/// What the player has asked for and not got yet. A blow makes his fighter forget what he was about to do, but not the player: he does it
/// as soon as he can, unless the player has changed his mind.
/// </summary>
/// <param name="now">Seconds.</param>
public sealed class PlayerWishes(TeamManager team, Func<double> now)
{
    /// <summary>Seconds. A second touch so soon is a slip of a hasty finger; later it takes back the first.</summary>
    private const double SlipTime = .5;

    /// <summary>Seconds. A step that comes later evades nothing.</summary>
    private const double StepTime = .6;

    /// <summary>Seconds. Quick taps are a row of blows, which ends when he has stopped tapping.</summary>
    private const double TapTime = .45;

    /// <summary>
    /// Seconds in which a touched card may still come, or get the energy that it lacks. What he cannot do anything about, like a blow or
    /// somebody's fall, takes none of them. Later he may want something else.
    /// </summary>
    private const double AwaitTime = 3;

    /// <summary>After so many Finishers he knows when they hit.</summary>
    private const int Landed = 3;
    private const int None = -1;

    /// <summary>Cards that were touched and have not struck yet, in this order.</summary>
    private readonly List<Touched> cards = [];
    private bool isGoingOn,
        wasBetweenRounds;
    private (Kind What, int Place, double At) touched;
    private (Trigger.Type Way, double Until) step;

    /// <summary>What he has asked for while both fighters were in a clash or a Finisher.</summary>
    private readonly Dictionary<Kind, (int Place, Action Ask)> afterContest = [];
    private double tappedAt,
        rowUntil;

    private sealed class Touched
    {
        /// <summary>Its place in the deck; none before it has come into the hand.</summary>
        public int Card { get; set; } = None;

        /// <summary>Where it is to come.</summary>
        public required int Slot { get; init; }
        public bool IsUltimate { get; set; }

        /// <summary>He has begun to play it, and a blow may still give it back.</summary>
        public bool IsPlayed { get; set; }
        public double Until { get; set; }
    }

    public enum Kind
    {
        Card,
        Change,
        Ability,
        Finish,
    }

    /// <summary>He only watches.</summary>
    public bool IsOff { get; set; }

    /// <summary>Nobody can act, but he may call whom he wants to see next.</summary>
    public bool IsBetweenRounds =>
        !IsOff && team.battle is { currentFlowRole: > FlowRole.Round and < FlowRole.Finish, battleResult: Result.Undecided };

    /// <summary>Nothing can be chosen yet, but a card that he touches now is meant for the round that comes, whoever fights it.</summary>
    private bool IsRoundComing => IsBetweenRounds || !IsOff && team.battle.currentFlowRole is FlowRole.Ready or FlowRole.Fight;
    public bool IsIdle => IsOff || team.battle.currentFlowRole != FlowRole.Round || team.battle.IsContestActive;

    /// <summary>The fighter who is to come in as soon as that can be, -1 for nobody.</summary>
    public int Called { get; private set; } = -1;

    /// <summary>The card in this place, or the one that comes there, was touched too early and goes as soon as it can.</summary>
    public bool IsAwaited(int slot) => !IsChosen(slot) && cards.Exists(card => SlotOf(card) == slot);

    /// <summary>The Finisher is to come as soon as his fighter, or the next one, is free.</summary>
    public bool WantsFinisher
    {
        get => team.wantsFinisher;
        private set => team.wantsFinisher = value;
    }

    /// <summary>The first blow of a row falls before his condition tells of it.</summary>
    private bool IsStruck => team.status.currentConditionFlag.Has(Condition.Damage) || team.battle.sequenceManager.IsDamageStart;

    /// <summary>Seven pennants are not to be lost by who does not know yet when it hits: his touch is kept for that moment.</summary>
    private bool IsFinisherKept =>
        team.battle is { isNetwork: false, IsDopMode: false, comboModeManager.knownFinishes.Count: < Landed }
        && !(Threat.IsFree(team) && Threat.CanBeFinished(team.OpponentTeam));

    /// <summary>Something was asked for that cannot be now; for cards and changes with its place.</summary>
    public event Action<Kind, int>? Refused;

    /// <summary>The card in this place was chosen and goes no more: the shield that has just stopped the fighter stops it, too.</summary>
    public event Action<int>? FellBack;

    /// <summary>The card in this place was touched too early, and is not waited for any more.</summary>
    public event Action<int>? GivenUp;

    /// <summary>He has stepped, before anything comes of it.</summary>
    public event Action<Trigger.Type>? Stepped;

    public void Update()
    {
        if (!team.battle.IsContestActive)
            AskAgain();
        if (IsIdle)
        {
            Rest();
            return;
        }
        if (isGoingOn)
            GoOn();
        wasBetweenRounds = false;
        WantsFinisher &= team.canReserveRisingRush && team.CanUseRisingRush();
        if (WantsFinisher && !team.status.varTeamStatus.isRisingRushReserved && !IsFinisherKept)
            team.OnStartRisingRush();
        CallAgain();
        StepAgain();
        TapAgain();
        LetBrokenOffGoFirst();
        // Nor does one begin while he can step out of the way of a blow: he would swipe, and be struck in the middle of his card.
        var isInDanger = Threat.CanBeEvaded(team);
        foreach (var card in cards.ToArray())
            if (!IsWanted(card, isInDanger))
                cards.Remove(card);
    }

    private void Rest()
    {
        if (IsBetweenRounds && !wasBetweenRounds && Called < 0 && team.inputSource == null)
            Called = FindFresher();
        wasBetweenRounds = IsBetweenRounds;
        team.wantedNext = IsBetweenRounds ? Called : -1;
        // Whoever has felled his opponent goes on with the next one, and after a clash or a Finisher with the same.
        isGoingOn = IsRoundComing || !IsOff && team.battle.IsContestActive;
        if (!isGoingOn)
            cards.Clear();
        WantsFinisher &= team.battle.currentFlowRole < FlowRole.Finish;
    }

    /// <summary>Somebody else plays on in his own way.</summary>
    public void Forget()
    {
        cards.Clear();
        (Called, WantsFinisher, step, rowUntil) = (-1, false, default, 0);
        afterContest.Clear();
        team.arts.CancelReservation();
        team.CancelCharaChangeReservation();
        team.CancelRisingRushReservation();
        team.status.CancelActiveCharaMainAbility();
    }

    private void GoOn()
    {
        isGoingOn = false;
        foreach (var card in cards)
        {
            card.Until = now() + AwaitTime;
            // An ultimate card comes back as another one, and to whoever follows its fighter.
            // The old one may be in the hand as a common one.
            if (
                card.IsUltimate
                && (SlotOf(card) < 0 || !team.status.IsUltimateCard(card.Card))
                && !IsUnderWay(card)
                && UltimateInHand is >= 0 and var another
            )
                card.Card = another;
        }
    }

    /// <summary>A second tap on a chosen card changes nothing: in the heat of a fight it is a slip.</summary>
    public void PlayCard(int slot)
    {
        if ((IsIdle && !IsRoundComing) || IsChosen(slot))
            return;
        if (!IsRoundComing)
            LeaveOthers(slot);
        var card = cards.Find(card => SlotOf(card) == slot);
        if (card == null && (team.canReserveArts || IsRoundComing))
            cards.Add(card = new() { Slot = slot });
        if (card != null)
        {
            card.Until = now() + AwaitTime;
            Recognize(card);
        }
        if (team.arts.ReserveArtsSlot(slot) || IsRoundComing)
            return;
        if (team.status.GetArtsCardHand(slot).type != ArtsType._Invalid)
            Refused?.Invoke(Kind.Card, slot);
    }

    /// <summary>Of those that lack energy or are still to come, he means the one that he has touched last.</summary>
    private void LeaveOthers(int slot)
    {
        foreach (var card in cards.ToArray())
        {
            if (SlotOf(card) is not (>= 0 and var other) || other == slot || IsChosen(other) || team.arts.CanReserveSlot(other))
                continue;
            cards.Remove(card);
            GivenUp?.Invoke(other);
        }
    }

    private bool IsChosen(int slot) => team.arts.reservedInfo.Exists(r => r.slotIndex == slot);

    private int SlotOf(Touched card) => card.Card == None ? card.Slot : team.status.FindArtsCardInHand(card.Card);

    /// <summary>An empty place may have been touched.</summary>
    private void Recognize(Touched card)
    {
        if (card.Card == None)
            card.Card = team.status.GetArtsCardHand(card.Slot).indexInDeck;
        card.IsUltimate |= card.Card != None && team.status.IsUltimateCard(card.Card);
    }

    private bool IsUnderWay(Touched card) => team.arts.played == card.Card;

    /// <summary>What somebody who fell would have played, his successor holds as another card.</summary>
    private int UltimateInHand => team.status.varTeamStatus.artsCardHandIndexes.FirstOrDefault(team.status.IsUltimateCard, None);

    /// <summary>A blow has given the card back that was to come first. What waits behind it must not keep its energy.</summary>
    private void LetBrokenOffGoFirst()
    {
        if (
            IsStruck
            && cards.Find(card => card.Card != None && SlotOf(card) >= 0) is { } first
            && SlotOf(first) is var slot
            && !IsChosen(slot)
            && team.status.GetArtsCost(team.status.GetArtsCardHand(slot).type) <= team.status.varTeamStatus.energy
        )
            team.arts.CancelReservation();
    }

    /// <summary>Whatever has kept a touched card from being played: it goes as soon as it can, or he is told that it does not.</summary>
    private bool IsWanted(Touched card, bool isInDanger)
    {
        if (!team.canReserveArts)
            return false;
        Recognize(card);
        var slot = SlotOf(card);
        if (slot < 0)
            return card.IsPlayed = IsUnderWay(card) && (team.status.currentConditionFlag.Has(Condition.Arts) || !IsFree);
        // It has struck, and was drawn anew.
        if (card.IsPlayed && IsUnderWay(card))
            return false;
        card.IsPlayed = false;
        var isChosen = IsChosen(slot);
        if (!isChosen && card.Until < now())
        {
            GivenUp?.Invoke(slot);
            return false;
        }
        // Nobody runs into the same shield again unasked. Cards of another colour go on by themselves.
        if (!isChosen && IsStruck && Threat.HasMetGuard(team, team.status.GetArtsCardHand(slot).type))
        {
            FellBack?.Invoke(slot);
            return false;
        }
        if (isChosen || isInDanger || IsStruck || team.status.currentConditionFlag.Has(Condition.Arts))
            card.Until = now() + AwaitTime;
        if (!isInDanger)
            team.arts.ReserveArtsSlot(slot);
        return true;
    }

    /// <summary>He steps at once, or out of the way of a blow as soon as he has his feet free.</summary>
    public void Step(Trigger.Type way)
    {
        Stepped?.Invoke(way);
        team.RequestActionTrigger(way);
        if (!IsFree && Threat.IsAnnounced(team))
            step = (way, now() + StepTime);
    }

    /// <summary>He strikes at once. A touch that comes while he strikes is the next blow of the row.</summary>
    public void Tap()
    {
        team.RequestActionTrigger(Trigger.Type.Attack);
        (rowUntil, tappedAt) = (now() - tappedAt < SlipTime ? now() + TapTime : 0, now());
    }

    private void TapAgain()
    {
        if (IsStruck || step.Until >= now())
            rowUntil = 0;
        if (rowUntil >= now())
            team.RequestActionTrigger(Trigger.Type.Attack);
    }

    private bool IsFree => !team.battle.sequenceManager.HasReservedAction(team);

    private void StepAgain()
    {
        if (step.Until < now() || !IsFree)
            return;
        team.RequestActionTrigger(step.Way);
        step = default;
    }

    /// <param name="place">1 for the first of those who wait.</param>
    public void Change(int place)
    {
        if (place >= team.charaCount || !IsHeard(Kind.Change, place, () => Change(place)))
            return;
        var fighter = team.GetCharaIndexByFormIndex(team.teamFormIndexQueue[place]);
        if (Called == fighter)
        {
            if (IsSlip(Kind.Change, place))
                return;
            Called = -1;
            team.CancelCharaChangeReservation();
            return;
        }
        var isFollowing = IsBetweenRounds && team.status.activeCharaVarStatusRef.isDead && !team.battle.isNetwork;
        var canCome =
            !team.status.varCharaStatus[fighter].isDead && team.canReserveCharaChange && (isFollowing || team.CanCharaChange(fighter));
        if (canCome)
        {
            Called = fighter;
            team.CancelCharaChangeReservation();
            CallAgain();
        }
        Answer(canCome, Kind.Change, place);
    }

    /// <summary>Whom he would call if the next in line has been struck a lot himself. He sees it, and may choose somebody else.</summary>
    private int FindFresher()
    {
        const float Weak = .6f,
            Fresher = 1.5f;
        if (!team.status.activeCharaVarStatusRef.isDead || team.teamFormIndexQueue.Length < 2)
            return -1;
        float HealthOf(int fighter) => team.status.varCharaStatus[fighter] is { isDead: false } status ? status.healthRate : 0;
        var waiting = team.teamFormIndexQueue[1..].Select(team.GetCharaIndexByFormIndex).ToArray();
        var best = waiting.Where(team.CanCharaChange).DefaultIfEmpty(waiting[0]).MaxBy(HealthOf);
        return HealthOf(waiting[0]) < Weak && HealthOf(best) > Fresher * HealthOf(waiting[0]) ? best : -1;
    }

    /// <summary>Against another player, whoever was called when his friend fell comes in after the one whose turn it was.</summary>
    private void CallAgain()
    {
        if (Called == team.activeCharaIndex || !team.canReserveCharaChange || (Called >= 0 && team.status.varCharaStatus[Called].isDead))
            Called = -1;
        if (Called >= 0 && team.reservedCharaIndexToChange < 0)
            team.OnClickCharaButton(Array.IndexOf(team.teamFormIndexQueue, team.GetCharacterFormIndex(Called)));
    }

    public void UseAbility()
    {
        if (!IsHeard(Kind.Ability, 0, UseAbility))
            return;
        if (team.status.isActiveCharaMainAbilityReserved)
        {
            if (!IsSlip(Kind.Ability))
                team.status.CancelMainAbility(team.activeCharaIndex);
            return;
        }
        team.OnClickMainAbilityButton();
        Answer(team.status.isActiveCharaMainAbilityReserved, Kind.Ability);
    }

    public void Finish()
    {
        if (!IsHeard(Kind.Finish, 0, Finish))
            return;
        if (WantsFinisher)
        {
            if (IsSlip(Kind.Finish))
                return;
            WantsFinisher = false;
            team.CancelRisingRushReservation();
            return;
        }
        WantsFinisher = team.canReserveRisingRush && team.CanUseRisingRush();
        if (WantsFinisher && !IsFinisherKept)
            team.OnStartRisingRush();
        Answer(WantsFinisher, Kind.Finish);
    }

    /// <summary>A clash or a Finisher lets others stand in his fighter's place. What he asks for meanwhile is asked again afterwards.</summary>
    private bool IsHeard(Kind what, int place, Action ask)
    {
        if (!IsOff && team.battle.IsContestActive)
            afterContest[what] = (place, ask);
        return !IsIdle || IsBetweenRounds && !team.battle.IsContestActive;
    }

    private void AskAgain()
    {
        foreach (var (what, (place, ask)) in afterContest.ToArray())
        {
            // He could not see what was chosen already, so he did not mean to take it back.
            touched = (what, place, now());
            ask();
        }
        afterContest.Clear();
    }

    /// <summary>Also for whoever taps on and on until something happens.</summary>
    private bool IsSlip(Kind what, int place = 0)
    {
        var isSlip = (what, place) == (touched.What, touched.Place) && now() - touched.At < SlipTime;
        touched = (what, place, now());
        return isSlip;
    }

    private void Answer(bool isTaken, Kind what, int place = 0)
    {
        touched = (what, place, now());
        if (!isTaken)
            Refused?.Invoke(what, place);
    }
}
