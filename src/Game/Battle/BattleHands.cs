using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>
/// The player's hands on free screen space: tap to strike, flick to step, hold to charge, drag to walk. Keys do the same:
/// W A S D step, or walk while held; J strikes, K charges; 1 to 4 play cards, Q and E change, F uses the ability, R finishes.
/// </summary>
public sealed class BattleHands : Component, IPressHandler, IDragHandler
{
    private const float HoldTime = .2f,
        FlickTime = .3f,
        FlickWay = 100,
        Still = 20,
        WalkTime = .2f;

    /// <summary>For so many seconds a blow does not take back what he has touched. Later he may want something else.</summary>
    private const double KeepTime = 6;

    /// <summary>Seconds. A second touch so soon is a slip of a hasty finger; later it takes back the first.</summary>
    private const double SlipTime = .5;

    /// <summary>Of a finger's time. On a slow machine a short tap lasts for a long picture, and would be taken for a hold.</summary>
    private const float LongestFrame = .05f;
    private static readonly (Key Key, Vector2 Way)[] ways =
    [
        (Key.W, new(0, 1)),
        (Key.S, new(0, -1)),
        (Key.A, new(-1, 0)),
        (Key.D, new(1, 0)),
    ];
    private static readonly Key[] cards = [Key.D1, Key.D2, Key.D3, Key.D4];

    private readonly float[] held = new float[ways.Length];

    /// <summary>Cards that were touched and have not struck yet. A blow makes him forget them, but not the player.</summary>
    private readonly List<Kept> kept = [];
    private Vector2 from,
        at;
    private float time;
    private bool isDown,
        isWalking,
        isGoingOn,
        hadUltimate;
    private (Wish What, int Place, double At) touched;

    public required LocalPlayerController Controller { get; init; }
    public required TeamManager Team { get; init; }
    public bool IsOff { get; set; }

    /// <summary>Where the finger is, or was last. Units of the picture.</summary>
    public Vector2 Finger => at;
    public bool IsHeldByFinger => isDown && Controller.isHold;

    /// <summary>The first blow of a row falls before his condition tells of it.</summary>
    private bool IsStruck => Team.status.currentConditionFlag.Has(Condition.Damage) || Team.battle.sequenceManager.IsDamageStart;

    /// <summary>Nobody can act, but he may call whom he wants to see next.</summary>
    public bool IsBetweenRounds =>
        !IsOff && Team.battle is { currentFlowRole: > FlowRole.Round and < FlowRole.Finish, battleResult: Result.Undecided };
    private bool IsIdle => IsOff || Team.battle.currentFlowRole != FlowRole.Round || Team.battle.IsContestActive;

    /// <summary>The fighter who is to come in as soon as that can be, -1 for nobody.</summary>
    public int Called { get; private set; } = -1;

    /// <summary>What lies there as soon as a great attack does not fill the picture any more. A finger finds it all the same.</summary>
    public Func<Vector2, Action?>? HiddenAt { get; set; }

    /// <summary>Ends an introduction early.</summary>
    public event Action? Tapped;

    /// <summary>Something was asked for that cannot be now; for cards and changes with its place.</summary>
    public event Action<Wish, int>? Refused;

    /// <summary>The Finisher is to come as soon as his fighter, or the next one, is free.</summary>
    public bool WantsFinisher { get; private set; }

    /// <summary>His fighter has got an ultimate card. It is lost when he leaves, and there is no other one in this battle.</summary>
    public event Action? UltimateCame;

    /// <summary>Something was asked for that has to wait until nobody strikes his fighter any more.</summary>
    public event Action? Postponed;

    private readonly record struct Kept(int Card, int Fighter, double Until);

    public enum Wish
    {
        Card,
        Change,
        Ability,
        Finish,
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (HiddenAt?.Invoke(pointer.Position) is { } press)
        {
            press();
            return;
        }
        (from, at, time, isDown) = (pointer.Position, pointer.Position, 0, true);
        Tapped?.Invoke();
    }

    public void OnPointerUp(PointerEvent pointer) => Leave(pointer.Position);

    public void OnDrag(PointerEvent pointer) => at = pointer.Position;

    public void OnEndDrag(PointerEvent pointer) => Leave(pointer.Position);

    private void Leave(Vector2 end)
    {
        if (!isDown)
            return;
        isDown = false;
        var way = end - from;
        var wasHeld = Controller.isHold;
        Controller.OnTouchEnd();
        if (IsIdle || wasHeld)
            return;
        if (time < FlickTime && way.Length() >= FlickWay)
            Controller.OnFlick(way);
        else if (time < HoldTime && way.Length() < Still)
            Controller.OnTap();
    }

    // One thumb walks while the other plays cards.
    protected override void OnEnable() => InputQueue.Of(World).MultiTouch = true;

    protected override void OnDisable() => InputQueue.Of(World).MultiTouch = false;

    protected override void OnUpdate()
    {
        if (IsIdle)
        {
            if (isDown || Controller.isHold)
                Controller.OnTouchEnd();
            if (IsBetweenRounds && !isGoingOn && Called < 0 && Team.inputSource == null)
                Called = FindFresher();
            // Whoever has felled his opponent goes on with the next one.
            isGoingOn = IsBetweenRounds;
            if (!isGoingOn)
                kept.Clear();
            WantsFinisher &= Team.battle.currentFlowRole < FlowRole.Finish;
            return;
        }
        if (isGoingOn)
        {
            isGoingOn = false;
            for (var i = 0; i < kept.Count; i++)
            {
                kept[i] = kept[i] with { Until = World.Clock.Time + KeepTime };
                if (kept[i].Fighter == Team.activeCharaIndex)
                    Team.arts.ReserveArtsSlot(Team.status.FindArtsCardInHand(kept[i].Card));
            }
        }
        // A blow makes him forget it, but not the player.
        WantsFinisher &= Team.canReserveRisingRush && Team.CanUseRisingRush();
        if (WantsFinisher && !Team.status.varTeamStatus.isRisingRushReserved)
            Team.OnStartRisingRush();
        CallAgain();
        if (hadUltimate != Team.status.HasUltimate)
        {
            hadUltimate = !hadUltimate;
            if (hadUltimate)
                UltimateCame?.Invoke();
        }
        kept.RemoveAll(card => !Team.arts.reservedInfo.Exists(r => r.cardIndexInDeck == card.Card) && !IsComing(card));
        time += Math.Min(World.Clock.UnscaledDelta, LongestFrame);
        if (isDown)
        {
            if ((at - from).Length() >= Still)
                Controller.OnSwipe(at - from);
            else if (time >= HoldTime && !Controller.isHold)
                Controller.OnHold();
        }
        var input = InputQueue.Of(World);
        Walk(input);
        if (input.WasPressed(Key.J))
            Controller.OnTap();
        if (input.WasPressed(Key.K))
            Controller.OnHold();
        if (input.WasReleased(Key.K))
            Controller.OnTouchEnd();
        for (var i = 0; i < cards.Length; i++)
            if (input.WasPressed(cards[i]))
                PlayCard(i);
        if (input.WasPressed(Key.Q))
            Change(1);
        if (input.WasPressed(Key.E))
            Change(2);
        if (input.WasPressed(Key.F))
            UseAbility();
        if (input.WasPressed(Key.R))
            Finish();
    }

    /// <summary>A second tap on a chosen card changes nothing: in the heat of a fight it is a slip.</summary>
    public void PlayCard(int slot)
    {
        if ((IsIdle && !IsBetweenRounds) || Team.arts.reservedInfo.Exists(r => r.slotIndex == slot))
            return;
        if (Team.arts.ReserveArtsSlot(slot))
            kept.Add(new(Team.status.GetArtsCardHand(slot).indexInDeck, Team.activeCharaIndex, World.Clock.Time + KeepTime));
        else
            Refused?.Invoke(Wish.Card, slot);
    }

    /// <summary>He is playing it, and a blow may still give it back; or one just has, and he chooses it again.</summary>
    private bool IsComing(Kept card)
    {
        if (card.Fighter != Team.activeCharaIndex || card.Until < World.Clock.Time)
            return false;
        var slot = Team.status.FindArtsCardInHand(card.Card);
        return slot < 0 ? Team.status.currentConditionFlag.Has(Condition.Arts) : IsStruck && Team.arts.ReserveArtsSlot(slot);
    }

    /// <param name="place">1 for the first of those who wait.</param>
    public void Change(int place)
    {
        if ((IsIdle && !IsBetweenRounds) || place >= Team.charaCount)
            return;
        var fighter = Team.GetCharaIndexByFormIndex(Team.teamFormIndexQueue[place]);
        if (Called == fighter)
        {
            if (IsSlip(Wish.Change, place))
                return;
            Called = -1;
            Team.CancelCharaChangeReservation();
            return;
        }
        var canCome = !Team.status.varCharaStatus[fighter].isDead && Team.canReserveCharaChange && Team.CanCharaChange(fighter);
        if (canCome)
        {
            Called = fighter;
            Team.CancelCharaChangeReservation();
            CallAgain();
        }
        Answer(canCome, Wish.Change, place);
    }

    /// <summary>Whom he would call if the next in line is nearly beaten himself. He sees it, and may choose somebody else.</summary>
    private int FindFresher()
    {
        const float Weak = .35f;
        if (!Team.status.activeCharaVarStatusRef.isDead || Team.teamFormIndexQueue.Length < 2)
            return -1;
        float HealthOf(int fighter) => Team.status.varCharaStatus[fighter] is { isDead: false } status ? status.healthRate : 0;
        var waiting = Team.teamFormIndexQueue[1..].Select(Team.GetCharaIndexByFormIndex).ToArray();
        var best = waiting.Where(Team.CanCharaChange).DefaultIfEmpty(waiting[0]).MaxBy(HealthOf);
        return HealthOf(waiting[0]) < Weak && HealthOf(best) > 2 * HealthOf(waiting[0]) ? best : -1;
    }

    /// <summary>Whoever was called when his friend fell comes in after the one whose turn it was.</summary>
    private void CallAgain()
    {
        if (Called == Team.activeCharaIndex || !Team.canReserveCharaChange || (Called >= 0 && Team.status.varCharaStatus[Called].isDead))
            Called = -1;
        if (Called >= 0 && Team.reservedCharaIndexToChange < 0)
            Team.OnClickCharaButton(Array.IndexOf(Team.teamFormIndexQueue, Team.GetCharacterFormIndex(Called)));
    }

    public void UseAbility()
    {
        if (IsIdle)
            return;
        if (Team.status.isActiveCharaMainAbilityReserved)
        {
            if (!IsSlip(Wish.Ability))
                Team.status.CancelMainAbility(Team.activeCharaIndex);
            return;
        }
        Team.OnClickMainAbilityButton();
        Answer(Team.status.isActiveCharaMainAbilityReserved, Wish.Ability);
    }

    public void Finish()
    {
        if (IsIdle && !IsBetweenRounds)
            return;
        if (WantsFinisher)
        {
            if (IsSlip(Wish.Finish))
                return;
            WantsFinisher = false;
            Team.CancelRisingRushReservation();
            return;
        }
        WantsFinisher = Team.canReserveRisingRush && Team.CanUseRisingRush();
        if (WantsFinisher)
            Team.OnStartRisingRush();
        Answer(WantsFinisher, Wish.Finish);
    }

    /// <summary>Also for whoever taps on and on until something happens.</summary>
    private bool IsSlip(Wish what, int place = 0)
    {
        var isSlip = (what, place) == (touched.What, touched.Place) && World.Clock.Time - touched.At < SlipTime;
        touched = (what, place, World.Clock.Time);
        return isSlip;
    }

    private void Answer(bool isTaken, Wish what, int place = 0)
    {
        touched = (what, place, World.Clock.Time);
        if (!isTaken)
            Refused?.Invoke(what, place);
        else if (IsStruck)
            Postponed?.Invoke();
    }

    private void Walk(InputQueue input)
    {
        var walk = Vector2.Zero;
        for (var i = 0; i < ways.Length; i++)
        {
            var (key, way) = ways[i];
            if (input.IsHeld(key))
            {
                held[i] += World.Clock.UnscaledDelta;
                if (held[i] > WalkTime)
                    walk += way;
            }
            else
            {
                if (input.WasReleased(key) && held[i] <= WalkTime)
                    Controller.OnFlick(way * 100);
                held[i] = 0;
            }
        }
        if (walk != Vector2.Zero)
            Controller.OnSwipe(walk * 100);
        else if (isWalking)
            Team.MoveChara(Vector2.Zero);
        isWalking = walk != Vector2.Zero;
    }
}
