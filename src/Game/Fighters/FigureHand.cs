using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Fighters;

/// <summary>Turns a figure by drag and flick, brings it nearer by wheel or two fingers, and tells of a touch.</summary>
public sealed class FigureHand : Component, IDragHandler, IScrollHandler, IPressHandler
{
    private const float WheelStep = .12f,
        Nearest = 2.6f,
        PinchRate = .004f;

    /// <summary>Degrees per second at which a thrown figure stands still, and the share of its speed that is left after a second.</summary>
    private const float Least = 4,
        Deceleration = .135f;

    /// <summary>Seconds. On a picture, anything longer is a hold, which moves it.</summary>
    private const float Approaching = .2f,
        Short = .5f,
        ShortOnPicture = .2f;

    private float turn,
        speed,
        zoom = 1,
        distance,
        height;
    private float? goal;

    /// <summary>Until the last finger of a pinch is lifted, which touches nothing.</summary>
    private bool isPinched;
    private bool isDragged;
    private int draggedFrame;
    private Animator? shown;

    public required FigureView figure { get; init; }

    public float DegreesPerPixel { get; init; } = .5f;

    /// <summary>False where the figure only turns.</summary>
    public bool Zooms { get; init; } = true;

    /// <summary>Places the camera for a new figure; <see cref="Look"/> where nothing else is set.</summary>
    public Action? Aim { get; set; }

    /// <summary>Something lies over the figure, and gestures are meant for that.</summary>
    public bool IsCovered { get; set; }

    /// <summary>A short touch without a drag.</summary>
    public event Action? Touched;

    /// <summary>The player has come nearer than the whole figure.</summary>
    public bool IsNear => (goal ?? zoom) > 1;

    /// <summary>How the figure stands now, in degrees.</summary>
    public float Turned => turn;

    public void Reset(float turn) => (this.turn, speed, zoom, goal) = (turn, 0, 1, null);

    /// <summary>One step nearer than the whole figure, or back.</summary>
    public void Approach(bool isNear) => goal = isNear ? (1 + Nearest) / 2 : 1;

    public void OnTouch(PointerEvent pointer)
    {
        // This touch only stops the figure.
        if (speed != 0)
            pointer.Cancel();
        speed = 0;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsCovered)
            return;
        var (move, seconds) = (pointer.Delta.X * DegreesPerPixel, Math.Max(World.Clock.Delta, 1e-3f));
        turn += move;
        speed = float.Lerp(speed, move / seconds, Math.Min(1, seconds * 20));
        (isDragged, draggedFrame) = (true, World.Clock.Frame);
    }

    public void OnEndDrag(PointerEvent pointer) => isDragged = false;

    /// <summary>A thrown figure turns on for a while.</summary>
    private void GoOn()
    {
        // It has turned with the finger, which may lift in the same frame.
        if (speed == 0 || draggedFrame == World.Clock.Frame)
            return;
        var seconds = World.Clock.Delta;
        if (isPinched || !IsInFront)
            speed = 0;
        // A finger that rests before it lifts throws nothing.
        else if (isDragged)
            speed *= MathF.Pow(1e-5f, seconds);
        else
        {
            turn += speed * seconds;
            speed *= MathF.Pow(Deceleration, seconds);
            if (MathF.Abs(speed) < Least)
                speed = 0;
        }
    }

    public void OnScroll(PointerEvent pointer) => Zoom(zoom * (1 + pointer.Wheel * WheelStep));

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!isPinched && !pointer.IsDragging && pointer.PressSeconds < (IsCovered ? ShortOnPicture : Short))
            Touched?.Invoke();
    }

    protected override void OnCreate() => height = figure.Owner.Rect.Height;

    protected override void OnEnable() => InputQueue.Of(World).AllowFingers(this, true);

    protected override void OnDisable()
    {
        InputQueue.Of(World).AllowFingers(this, false);
        (speed, isDragged) = (0, false);
    }

    protected override void OnUpdate()
    {
        var touches = InputQueue.Of(World).Touches;
        isPinched = touches.Count > 1 || isPinched && touches.Count > 0;
        var apart = touches.Count == 2 ? Vector2.Distance(touches[0].Position, touches[1].Position) : 0;
        if (apart > 0 && distance > 0)
            Zoom(zoom + (apart - distance) * PinchRate);
        else if (apart > 0)
            ButtonExpansion.CancelPresses(World);
        distance = apart;
        GoOn();
        if (goal is { } wanted)
        {
            var step = (Nearest - 1) / 2 * World.Clock.Delta / Approaching;
            zoom += Math.Clamp(wanted - zoom, -step, step);
            if (zoom == wanted)
                goal = null;
            Look();
        }
        // Another fighter may need more room.
        if (shown != figure.Animator)
        {
            shown = figure.Animator;
            (Aim ?? Look)();
        }
        if (figure.Animator is { } animator && animator.Exists())
            animator.Owner.Transform.LocalRotation = Turn.Degrees(0, turn, 0);
    }

    /// <summary>Fingers also move over what lies above the figure's page.</summary>
    private bool IsInFront => !IsCovered && Owner.GetInParents<SceneBase>() == SceneRoot.Instance.currentScene;

    private void Zoom(float value)
    {
        if (!Zooms || !IsInFront)
            return;
        (zoom, goal) = (Math.Clamp(value, 1, Nearest), null);
        Look();
    }

    /// <summary>Names stand on the left; from near, the face is what counts.</summary>
    public void Look()
    {
        var near = (zoom - 1) / (Nearest - 1);
        // A taller view is there for the figure alone, which then stands in the middle.
        var tall = figure.Owner.Rect.Height / height;
        var angle = tall > 1 ? 27 * tall * .8f : 27;
        var side = tall > 1 ? 0 : 1 - near;
        var whole = figure.Fit(new(new(-.44f * side, 1.25f, 4.4f), new(-.14f * side, 1.04f, 0), angle), isWhole: true, "HomeIdle");
        figure.Look(
            whole.From with
            {
                Y = float.Lerp(whole.From.Y, 1.40f, near),
            },
            whole.At with
            {
                Y = float.Lerp(whole.At.Y, 1.42f, near),
            },
            float.Lerp(whole.FieldOfView, angle, near) / zoom
        );
    }
}
