using Vortan.Battle.Opponents;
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

    /// <summary>Whoever sees a blow coming does not think of how quickly he wipes.</summary>
    private const float SlowestFlick = 1;

    /// <summary>Of a finger's time. On a slow machine a short tap lasts for a long picture, and would be taken for a hold.</summary>
    private const float LongestFrame = .05f;
    private static readonly (Key Key, Vector2 Way)[] ways =
    [
        (Key.W, new(0, 1)),
        (Key.S, new(0, -1)),
        (Key.A, new(-1, 0)),
        (Key.D, new(1, 0)),
    ];

    /// <summary>Seconds. Whoever has left the pause presses his next key while its page still fades.</summary>
    private const double Returns = 1.5;

    /// <summary>The screen shows them where they are of use.</summary>
    internal const Key Ability = Key.F,
        Finisher = Key.R;

    /// <inheritdoc cref="Ability"/>
    internal static readonly Key[] Cards = [Key.D1, Key.D2, Key.D3, Key.D4],
        Friends = [Key.Q, Key.E];

    private readonly float[] held = new float[ways.Length];

    private Vector2 from,
        at;
    private float time;
    private bool isDown,
        isForFight,
        isWalking;

    private Action? early;
    private double earlyAt;

    public required LocalPlayerController Controller { get; init; }
    public required TeamManager Team { get; init; }
    public required PlayerWishes Wishes { get; init; }

    /// <summary>Where the finger is, or was last. Units of the picture.</summary>
    public Vector2 Finger => at;
    public bool IsHeldByFinger => isDown && Controller.isHold;

    /// <summary>
    /// What lies there, or will as soon as a great attack does not fill the picture any more. A finger that comes too early, or between
    /// two cards, means it all the same, and never a blow.
    /// </summary>
    public Func<Vector2, Action?>? MeantAt { get; set; }

    /// <summary>Ends an introduction early.</summary>
    public event Action? Tapped;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (MeantAt?.Invoke(pointer.Position) is { } press)
        {
            press();
            return;
        }
        (from, at, time, isDown, isForFight) = (pointer.Position, pointer.Position, 0, true, !Wishes.IsIdle);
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
        if (Wishes.IsIdle || wasHeld)
            return;
        if (time < FlickTime && way.Length() >= FlickWay)
            Flick(way);
        // What stopped the gauge of a clash is no blow of the fight that goes on meanwhile.
        else if (isForFight && time < HoldTime && way.Length() < Still)
            Wishes.Tap();
    }

    // One thumb walks while the other plays cards.
    protected override void OnEnable() => InputQueue.Of(World).MultiTouch = true;

    protected override void OnDisable() => InputQueue.Of(World).MultiTouch = false;

    protected override void OnUpdate()
    {
        Wishes.Update();
        var (input, asked) = (InputQueue.Of(World), AskedByKey());
        if (Wishes.IsIdle)
        {
            if (isDown || Controller.isHold)
                Controller.OnTouchEnd();
            if (!Wishes.IsOff)
                asked?.Invoke();
            else if (asked != null)
                (early, earlyAt) = (asked, World.Clock.UnscaledTime);
            return;
        }
        if (World.Clock.UnscaledTime - earlyAt < Returns)
            early?.Invoke();
        early = null;
        time += Math.Min(World.Clock.UnscaledDelta, LongestFrame);
        if (isDown)
        {
            if ((at - from).Length() >= FlickWay && time < SlowestFlick && Threat.IsAnnounced(Team))
            {
                Controller.OnTouchEnd();
                isDown = false;
                Flick(at - from);
            }
            else if ((at - from).Length() >= Still)
                Controller.OnSwipe(at - from);
            else if (time >= HoldTime && !Controller.isHold)
                Controller.OnHold();
        }
        Walk(input);
        if (input.WasPressed(Key.J))
            Wishes.Tap();
        if (input.WasPressed(Key.K))
            Controller.OnHold();
        if (input.WasReleased(Key.K))
            Controller.OnTouchEnd();
        asked?.Invoke();
    }

    /// <summary>What was pressed since the last picture, in this order.</summary>
    private Action? AskedByKey()
    {
        var (input, asked) = (InputQueue.Of(World), default(Action));
        for (var i = 0; i < Cards.Length; i++)
            if (input.WasPressed(Cards[i]))
            {
                var card = i;
                asked += () => Wishes.PlayCard(card);
            }
        for (var i = 0; i < Friends.Length; i++)
            if (input.WasPressed(Friends[i]))
            {
                var friend = i + 1;
                asked += () => Wishes.Change(friend);
            }
        if (input.WasPressed(Ability))
            asked += Wishes.UseAbility;
        if (input.WasPressed(Finisher))
            asked += Wishes.Finish;
        return asked;
    }

    private void Flick(Vector2 way)
    {
        if (LocalPlayerController.StepOf(way) is not Trigger.Type.None and var step)
            Wishes.Step(step);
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
                    Flick(way * 100);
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
