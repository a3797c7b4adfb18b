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
    /// <summary>
    /// For so many seconds a blow does not take back what he has touched: longer than any great art lasts. Later he may want something else.
    /// </summary>
    private const double KeepTime = 10;

    /// <summary>Seconds. A second touch so soon is a slip of a hasty finger; later it takes back the first.</summary>
    private const double SlipTime = .5;

    /// <summary>Seconds. A step that comes later evades nothing.</summary>
    private const double StepTime = .6;

    /// <summary>Seconds. Quick taps are a row of blows, which ends when he has stopped tapping.</summary>
    private const double TapTime = .45;

    /// <summary>Seconds in which a touched card may still come, or get the energy that it lacks. Meanwhile nothing else is wanted.</summary>
    private const double AwaitTime = 3;

    /// <summary>After so many Finishers he knows when they hit.</summary>
    private const int Landed = 3;
    private const int Anybody = -1,
        None = -1;

    /// <summary>Cards that were touched and have not struck yet.</summary>
    private readonly List<Kept> kept = [];
    private bool isGoingOn,
        wasBetweenRounds;
    private (Kind What, int Place, double At) touched;
    private (int Slot, double Until) awaited = (None, 0);
    private (Trigger.Type Way, double Until) step;

    /// <summary>What he has asked for while both fighters were in a clash or a Finisher.</summary>
    private readonly Dictionary<Kind, (int Place, Action Ask)> afterContest = [];
    private double tappedAt,
        rowUntil;

    private readonly record struct Kept(int Card, int Fighter, double Until, bool IsUltimate);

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
    public bool IsIdle => IsOff || team.battle.currentFlowRole != FlowRole.Round || team.battle.IsContestActive;

    /// <summary>The fighter who is to come in as soon as that can be, -1 for nobody.</summary>
    public int Called { get; private set; } = -1;

    /// <summary>The place whose card was touched too early and goes as soon as it can, -1 for none.</summary>
    public int AwaitedSlot => awaited.Until >= now() ? awaited.Slot : None;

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
        PlayAwaited();
        LetBrokenOffGoFirst();
        kept.RemoveAll(card => !team.arts.reservedInfo.Exists(r => r.cardIndexInDeck == card.Card) && !IsComing(card));
    }

    private void Rest()
    {
        if (IsBetweenRounds && !wasBetweenRounds && Called < 0 && team.inputSource == null)
            Called = FindFresher();
        wasBetweenRounds = IsBetweenRounds;
        team.wantedNext = IsBetweenRounds ? Called : -1;
        // Whoever has felled his opponent goes on with the next one, and after a clash or a Finisher with the same.
        isGoingOn = IsBetweenRounds || !IsOff && team.battle.IsContestActive;
        if (!isGoingOn)
            kept.Clear();
        if (!team.battle.IsContestActive)
            awaited = (None, 0);
        WantsFinisher &= team.battle.currentFlowRole < FlowRole.Finish;
    }

    /// <summary>Somebody else plays on in his own way.</summary>
    public void Forget()
    {
        kept.Clear();
        (Called, WantsFinisher, awaited, step, rowUntil) = (-1, false, (None, 0), default, 0);
        afterContest.Clear();
        team.arts.CancelReservation();
        team.CancelCharaChangeReservation();
        team.CancelRisingRushReservation();
        team.status.CancelActiveCharaMainAbility();
    }

    private void GoOn()
    {
        isGoingOn = false;
        for (var i = 0; i < kept.Count; i++)
        {
            var (card, fighter, _, isUltimate) = kept[i];
            // An ultimate card comes back as another one.
            var isAnew =
                fighter == Anybody || isUltimate && (fighter == team.activeCharaIndex || team.status.varCharaStatus[fighter].isDead);
            if (isAnew)
                (card, fighter) = (isUltimate ? UltimateInHand : card, team.activeCharaIndex);
            kept[i] = new(card, fighter, now() + KeepTime, isUltimate);
            if (fighter == team.activeCharaIndex)
                team.arts.ReserveArtsSlot(team.status.FindArtsCardInHand(card));
        }
    }

    /// <summary>A second tap on a chosen card changes nothing: in the heat of a fight it is a slip.</summary>
    public void PlayCard(int slot)
    {
        if ((IsIdle && !IsBetweenRounds) || team.arts.reservedInfo.Exists(r => r.slotIndex == slot))
            return;
        awaited = (None, 0);
        // Between two rounds nothing can be chosen yet, but it is meant for the next one, whoever fights it.
        if (team.arts.ReserveArtsSlot(slot) || IsBetweenRounds)
        {
            Keep(slot);
            return;
        }
        var isComing = team.status.GetArtsCardHand(slot).type == ArtsType._Invalid;
        if (team.canReserveArts)
            awaited = (slot, now() + AwaitTime);
        if (!isComing)
            Refused?.Invoke(Kind.Card, slot);
    }

    private void Keep(int slot)
    {
        var card = team.status.GetArtsCardHand(slot).indexInDeck;
        kept.Add(new(card, IsBetweenRounds ? Anybody : team.activeCharaIndex, now() + KeepTime, team.status.IsUltimateCard(card)));
    }

    /// <summary>What somebody who fell would have played, his successor holds as another card.</summary>
    private int UltimateInHand => team.status.varTeamStatus.artsCardHandIndexes.FirstOrDefault(team.status.IsUltimateCard, None);

    private void PlayAwaited()
    {
        if (AwaitedSlot is not (>= 0 and var slot))
            return;
        // What he cannot do anything about takes none of its time.
        // Nor does it begin while he can step out of the way of a blow: he would swipe, and be struck in the middle of his card.
        var isInDanger = Threat.CanBeEvaded(team);
        if (isInDanger || IsStruck || team.status.currentConditionFlag.Has(Condition.Arts))
            awaited = (slot, now() + AwaitTime);
        if (isInDanger || !team.arts.ReserveArtsSlot(slot))
            return;
        awaited = (None, 0);
        Keep(slot);
    }

    /// <summary>A blow has given the card back that was to come first. What waits behind it must not keep its energy.</summary>
    private void LetBrokenOffGoFirst()
    {
        var first = kept.FindIndex(card =>
            card.Fighter == team.activeCharaIndex && card.Until >= now() && team.status.FindArtsCardInHand(card.Card) >= 0
        );
        if (IsStruck && first >= 0 && !team.arts.reservedInfo.Exists(r => r.cardIndexInDeck == kept[first].Card))
            team.arts.CancelReservation();
    }

    /// <summary>He is playing it, and a blow may still give it back; or one just has, and he chooses it again.</summary>
    private bool IsComing(Kept card)
    {
        if (card.Fighter != team.activeCharaIndex || card.Until < now())
            return false;
        var slot = team.status.FindArtsCardInHand(card.Card);
        if (slot < 0)
            return team.status.currentConditionFlag.Has(Condition.Arts);
        if (!IsStruck)
            return false;
        // Nobody runs into the same shield again unasked. Cards of another colour go on by themselves.
        if (!Threat.HasMetGuard(team, team.status.GetArtsCardHand(slot).type))
        {
            if (team.arts.ReserveArtsSlot(slot))
                return true;
            // The stopped one has cost the energy for it.
            awaited = (slot, now() + AwaitTime);
            return false;
        }
        FellBack?.Invoke(slot);
        return false;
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
