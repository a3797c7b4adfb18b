using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>The player's gestures. Phones also report how they are held; here a drag replaces that.</summary>
public enum InputType
{
    Gyro,
    Swipe,
    Flick,
    Hold,
    Shake,
}

public enum InputAction
{
    ChangeAnimationSpeed,
    GyroMove,
    InputAnimationTime,
}

/// <summary>How one layer of an illustration answers one thing that the hand does.</summary>
public sealed record ChangeAnimationStruct(InputType inputType, InputAction inputAction, CharDetailsAnimation.ChangeAnimatorNum animatorNum)
{
    public float animationSpeedMin { get; init; } = 1;
    public float animationSpeedMax { get; init; } = 6;

    /// <summary>Seconds of speeding up, of staying fast, and of slowing down.</summary>
    public float acceleratorTime { get; init; } = .3f;
    public float waitDecelerationTime { get; init; } = .5f;
    public float decelerationTime { get; init; } = 1.5f;

    /// <summary>Share of the highest speed that each further flick adds.</summary>
    public float acceleratorRate { get; init; } = 1;

    /// <summary>A drag to the left plays the movement backwards, one to the right forwards.</summary>
    public bool reversePlaybackFlag { get; init; }

    /// <summary>After a whole cycle of being held, the layer goes on with its second movement.</summary>
    public bool holdToInput { get; init; }

    /// <summary>A flicked layer runs on until its movement restarts.</summary>
    public bool flickStopPositionFlag { get; init; }

    /// <summary>How far a drag can shift the layer; negative numbers let it go the other way.</summary>
    public Vector2 moveNum { get; init; }

    /// <summary>Degrees by which a drag to the right can turn the layer.</summary>
    public float turnNum { get; init; }
}

/// <summary>
/// A fighter's illustration in layers that live by themselves and answer to drags, flicks and a resting finger: what is
/// near moves further than what is far.
/// </summary>
public sealed class CharDetailsAnimation : Component, ITouchStartHandler, ISwipeHandler, IHoldHandler, IFlickHandler, ITouchEndHandler
{
    public enum ChangeAnimatorNum
    {
        BG,
        Extra_Back,
        Char,
        Extra_Front,

        /// <summary>Shines on awakened fighters.</summary>
        Light,
    }

    /// <summary>Grows while it is pushed, stays for a while, and runs down.</summary>
    private struct Surge
    {
        private float rest,
            goal;
        private bool isRising;

        public float Power { get; private set; }

        /// <param name="cycle">How far the layer is in its movement.</param>
        public void Step(bool isPushed, ChangeAnimationStruct entry, float seconds, float cycle)
        {
            if (isPushed)
                (goal, isRising) = (Math.Min(1, goal + entry.acceleratorRate), true);
            if (isRising)
            {
                (Power, rest) = (Math.Min(goal, Power + seconds / entry.acceleratorTime), entry.waitDecelerationTime);
                isRising = Power < goal;
                return;
            }
            if ((rest -= seconds) <= 0 && entry.flickStopPositionFlag)
                Power = cycle % 1 < .1f ? 0 : Power;
            else if (rest <= 0)
                Power = Math.Max(0, Power - seconds / entry.decelerationTime);
            if (Power == 0)
                goal = 0;
        }
    }

    private const string First = "Loop00",
        Second = "Loop01";
    private const float Following = 10,
        ShakeRate = .2f;

    private Surge[] surges = [];
    private Vector2 dragged,
        shift;
    private Vector2 lastMove,
        lastWay;
    private float shakeValue;
    private bool isHold,
        isFlick;

    /// <summary>A short touch that moves nothing.</summary>
    public event Action? Touched;

    /// <summary>Its layers from the back to the front. Each may have an animator below it with the states "Loop00" and "Loop01".</summary>
    public required IReadOnlyList<SceneObject> layers { get; init; }
    public required IReadOnlyList<ChangeAnimationStruct> mChangeAnimationStruct { get; init; }

    /// <summary>The picture comes when this figure is there.</summary>
    public FigureView? Awaited { get; init; }

    public void OnTouchStart(ExtraTouchEventData touch)
    {
        Reset();
        (lastMove, lastWay, shakeValue) = (default, default, 0);
    }

    /// <summary>A drag that turns back again and again is a shake.</summary>
    public void OnSwipe(ExtraTouchEventData touch)
    {
        var way = touch.moveVec - lastMove;
        if (Vector2.Dot(way, lastWay) < 0)
            shakeValue += ShakeRate;
        if (way != default)
            (lastMove, lastWay) = (touch.moveVec, way);
        dragged = touch.moveVec;
    }

    public void OnHold(ExtraTouchEventData touch) => isHold = true;

    public void OnFlick(ExtraTouchEventData touch) => isFlick = true;

    public void OnTouchEnd(ExtraTouchEventData touch)
    {
        const float TapRange = 20;
        Reset();
        if (!touch.isHold && touch.moveVec.Length() <= TapRange)
            Touched?.Invoke();
    }

    /// <summary>Everything glides back to its place.</summary>
    public void Reset() => (dragged, isHold, isFlick) = (default, false, false);

    public void StartLoopAnimation()
    {
        foreach (var animator in Owner.AllInChildren<Animator>())
            animator.Play(First, normalizedTime: World.Random.NextSingle());
    }

    protected override void OnStart()
    {
        surges = new Surge[mChangeAnimationStruct.Count];
        StartLoopAnimation();
        Run(Enter());
    }

    /// <summary>The picture comes nearer as it appears.</summary>
    private IEnumerator Enter()
    {
        const float Seconds = .5f,
            Size = 1.12f;
        var group = GetOrAdd<CanvasGroup>();
        group.Alpha = 0;
        while (Awaited is { Picture.Enabled: false })
            yield return null;
        yield return Tween.Between(
            this,
            0,
            1,
            Seconds,
            share =>
            {
                group.Alpha = Math.Min(1, 2 * share);
                Transform.LocalScale = new(float.Lerp(Size, 1, Eases.OutCubic(share)));
            }
        );
    }

    protected override void OnUpdate()
    {
        var (seconds, reach) = (World.Clock.Delta, InputQueue.Of(World).ScreenSize.Y / 2);
        shift += (Vector2.Clamp(dragged / reach, -Vector2.One, Vector2.One) - shift) * Math.Min(1, seconds * Following);
        foreach (var layer in layers)
            if (layer.GetInChildren<Animator>() is { } animator)
                animator.Speed = 1;
        for (var i = 0; i < surges.Length; i++)
        {
            var entry = mChangeAnimationStruct[i];
            var layer = layers[(int)entry.animatorNum];
            if (entry.inputAction == InputAction.GyroMove)
            {
                layer.Rect.AnchoredPosition = shift * entry.moveNum;
                layer.Transform.LocalRotation = Turn.Degrees(0, 0, -shift.X * entry.turnNum);
                continue;
            }
            var animator = layer.GetInChildren<Animator>();
            if (entry.reversePlaybackFlag)
            {
                Blow(animator, entry.animationSpeedMax);
                continue;
            }
            if (entry.inputType == InputType.Shake)
            {
                if (shakeValue > 1)
                    TurnTo(animator, Second);
                continue;
            }
            if (entry.inputAction == InputAction.InputAnimationTime)
            {
                if (dragged != default)
                    animator?.Play(First, normalizedTime: Math.Min(.999f, shift.Length()));
                continue;
            }
            if (entry.holdToInput && animator?.NormalizedTime() > 1)
                TurnTo(animator, isHold ? Second : First);
            surges[i]
                .Step(
                    entry.inputType switch
                    {
                        InputType.Flick => isFlick,
                        InputType.Hold => isHold,
                        _ => false,
                    },
                    entry,
                    seconds,
                    animator?.NormalizedTime() ?? 0
                );
            var power = entry.inputType <= InputType.Swipe ? Math.Min(1, shift.Length()) : surges[i].Power;
            // Of several answers the liveliest counts.
            if (power > 0 && animator != null)
                animator.Speed = MathF.CopySign(
                    Math.Max(MathF.Abs(animator.Speed), float.Lerp(entry.animationSpeedMin, entry.animationSpeedMax, power)),
                    animator.Speed
                );
        }
        isFlick = false;
    }

    /// <summary>The layer moves the way of the drag.</summary>
    private void Blow(Animator? animator, float fastest)
    {
        if (animator?.StateName() is not { } state)
            return;
        animator.Speed = float.Lerp(1, shift.X < 0 ? -fastest : fastest, MathF.Abs(shift.X));
        // Loops only go round forwards.
        if (animator.NormalizedTime() is < 0 and var time)
            animator.Play(state, normalizedTime: 1 + time);
    }

    private static void TurnTo(Animator? animator, string state)
    {
        if (animator?.Has(state) == true && animator.StateName() != state)
            animator.Play(state);
    }
}
