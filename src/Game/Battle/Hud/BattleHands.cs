using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>
/// The player's hands. On free screen space: tap to strike, flick to step, hold to charge, drag to walk. Keys do the same:
/// arrows or W A S D step, or walk while held; J strikes, K charges, and Enter is a finger in the middle of the picture; 1 to 4 play
/// cards, Q and E change, F uses the ability, R finishes, B is AUTO. In Tandem, T taunts or cheers, and C covers. A gamepad presses
/// these keys, too.
/// </summary>
public sealed class BattleHands : Component, IPressHandler, IDragHandler
{
    private const float HoldTime = .2f,
        FlickTime = .3f,
        FlickWay = 100,
        Still = 20,
        WalkTime = .2f;

    private static readonly (Key Key, Vector2 Way)[] ways =
    [
        (Key.W, new(0, 1)),
        (Key.S, new(0, -1)),
        (Key.A, new(-1, 0)),
        (Key.D, new(1, 0)),
        // Also for a gamepad, and for keyboards that have other letters there.
        (Key.Up, new(0, 1)),
        (Key.Down, new(0, -1)),
        (Key.Left, new(-1, 0)),
        (Key.Right, new(1, 0)),
    ];

    internal const Key Ability = Key.F,
        Finisher = Key.R,
        Help = Key.T,
        Cover = Key.C,
        Auto = Key.B;
    internal static readonly Key[] Cards = [Key.D1, Key.D2, Key.D3, Key.D4],
        Friends = [Key.Q, Key.E];

    private readonly float[] held = new float[ways.Length];

    /// <summary>Those on free screen space. The first one walks or charges, the others tap and flick meanwhile.</summary>
    private readonly List<PointerEvent> fingers = [];

    /// <summary>Enter, as one of them.</summary>
    private PointerEvent? enter;
    private Vector2 from,
        at;
    private float path;
    private bool isForFight,
        isHoldJudged,
        isWalking;

    public required LocalPlayerController Controller { get; init; }
    public required TeamManager Team { get; init; }

    /// <summary>The player only watches.</summary>
    public bool IsOff { get; set; }

    /// <summary>Parts of the display that the player sees. The keys of hidden cards and buttons do nothing.</summary>
    public HudGroup Shown { get; set; } = HudGroup.All;

    /// <summary>Touches and keys do nothing now.</summary>
    public bool IsIdle =>
        IsOff || Team.battle is not { currentFlowRole: FlowRole.Round, IsContestActive: false } || Team.battle.IsPaused(PauseFlag.Hud);

    /// <summary>Where the finger has touched the picture, in units of it.</summary>
    public Vector2 Touched => from;
    public bool IsHeldByFinger => First is { Canvas: not null } && Controller.isHold;
    private PointerEvent? First => fingers.FirstOrDefault();

    /// <summary>A finger has touched free screen space.</summary>
    public event Action? Tapped;

    /// <summary>A key of something that the player sees in this part of the display.</summary>
    public bool WasPressed(Key key, HudGroup part)
    {
        var input = InputQueue.Of(World);
        return !IsOff && (Shown & part) != 0 && (input.WasPressed(key) || input.WasPressed(PadKeyOf(key)));
    }

    /// <summary>What does the same on a gamepad. Its right stick presses keys that scroll outside of fights.</summary>
    internal static Key PadKeyOf(Key key) =>
        key switch
        {
            Cover => PadKey.RightStickUp,
            Help => PadKey.RightStickDown,
            _ => key,
        };

    public void PlayCard(int slot)
    {
        if (!IsIdle)
            Team.arts.ReserveArtsSlot(slot);
    }

    /// <param name="place">1 for the first of those who wait.</param>
    public void Change(int place)
    {
        if (!IsIdle)
            Team.OnClickCharaButton(place);
    }

    public void UseAbility()
    {
        if (!IsIdle)
            Team.OnClickMainAbilityButton();
    }

    public void Finish()
    {
        if (!IsIdle)
            Team.OnStartRisingRush();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        isForFight = !IsIdle;
        fingers.Add(pointer);
        if (pointer == First)
            Follow(pointer);
        Tapped?.Invoke();
    }

    private void Follow(PointerEvent pointer) =>
        (from, at, path, isHoldJudged) = (
            pointer.PressPosition,
            pointer.Position,
            Vector2.Distance(pointer.PressPosition, pointer.Position),
            false
        );

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != First)
            return;
        path += (pointer.Position - at).Length();
        at = pointer.Position;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        var (way, seconds) = (pointer.Position - pointer.PressPosition, pointer.PressSeconds);
        var isFirst = pointer == First;
        fingers.Remove(pointer);
        if (isFirst)
        {
            Controller.OnTouchEnd();
            if (First is { } next)
                Follow(next);
        }
        if (IsIdle)
            return;
        if (seconds < FlickTime && way.Length() >= FlickWay)
            Controller.OnFlick(way);
        // A touch that stopped the gauge of a clash is no blow.
        else if (isForFight && seconds < HoldTime && way.Length() < Still)
            Controller.OnTap();
    }

    // One thumb walks while the other plays cards.
    protected override void OnEnable() => InputQueue.Of(World).AllowFingers(this, true);

    protected override void OnDisable()
    {
        fingers.Clear();
        enter = null;
        InputQueue.Of(World).AllowFingers(this, false);
        World.Service<PointerInput>().UsesKeys = true;
    }

    protected override void OnUpdate()
    {
        // During the fight its keys don't move a focus: Enter would press fields that only touches need.
        var usesKeys = World.Service<PointerInput>().UsesKeys = IsOff || SceneRoot.Instance.currentScene is not BattleScene;
        var input = InputQueue.Of(World);
        PressMiddle(input, mayBegin: !usesKeys);
        // Once for each touch: a finger that rests since before the round doesn't charge.
        var isHold = First is { PressSeconds: >= HoldTime } && !isHoldJudged && path < Still;
        isHoldJudged |= isHold;
        if (IsIdle)
        {
            // A finger charges on after a contest.
            if (First != null && Team.battle.currentFlowRole == FlowRole.Round)
                Team.MoveChara(Vector2.Zero);
            else if (First != null || isWalking || Controller.isHold)
            {
                Controller.OnTouchEnd();
                isWalking = false;
            }
            return;
        }
        if (isHold)
            Controller.OnHold();
        else if (First != null && path >= Still)
            Controller.OnSwipe(at - from);
        Walk(input);
        if (input.WasPressed(Key.J))
            Controller.OnTap();
        if (input.WasPressed(Key.K))
            Controller.OnHold();
        if (input.WasReleased(Key.K))
            Controller.OnTouchEnd();
        for (var i = 0; i < Cards.Length; i++)
            if (WasPressed(Cards[i], HudGroup.Hand))
                PlayCard(i);
        for (var i = 0; i < Friends.Length; i++)
            if (WasPressed(Friends[i], HudGroup.OwnHealth))
                Change(i + 1);
        if (WasPressed(Ability, HudGroup.Hand))
            UseAbility();
        if (WasPressed(Finisher, HudGroup.Finisher))
            Finish();
    }

    private void PressMiddle(InputQueue input, bool mayBegin)
    {
        // A quick hand lets go and presses again within one slow frame.
        if (input.WasReleased(Key.Enter))
            Lift();
        enter?.Stay(World.Clock.Delta);
        if (!mayBegin || !input.WasPressed(Key.Enter))
            return;
        OnPointerDown(enter = new PointerEvent());
        if (!input.IsHeld(Key.Enter))
            Lift();

        void Lift()
        {
            if (enter is not { } finger)
                return;
            enter = null;
            OnPointerUp(finger);
        }
    }

    private void Walk(InputQueue input)
    {
        var walk = Vector2.Zero;
        for (var i = 0; i < ways.Length; i++)
        {
            var (key, way) = ways[i];
            if (input.IsHeld(key))
            {
                held[i] += World.Clock.Delta;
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
