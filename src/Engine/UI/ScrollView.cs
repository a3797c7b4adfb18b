namespace Vortan.Engine.UI;

/// <summary>A window onto a larger content, which follows the finger, glides on and swings back at its ends.</summary>
public class ScrollView : Component, IDragHandler, IScrollHandler
{
    private const float Elasticity = .1f;
    private Vector2 velocity;
    private bool isDragging;

    public required RectTransform Content { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    public bool IsElastic { get; init; } = true;
    /// <summary>Share of the speed that is left after a second.</summary>
    public float Deceleration { get; init; } = .135f;
    public float WheelStep { get; init; } = 120;

    public Vector2 Velocity { get => velocity; set => velocity = value; }
    public event Action? Moved;

    /// <summary>0 at the top (or left), 1 at the end.</summary>
    public float NormalizedPosition
    {
        get => Room is var room && Vertical ? (room.Y <= 0 ? 0 : Offset.Y / room.Y) : room.X <= 0 ? 0 : -Offset.X / room.X;
        set { velocity = default; Offset = Vertical ? new(Offset.X, value * Room.Y) : new(-value * Room.X, Offset.Y); }
    }

    /// <summary>How far the content is shifted: up and to the left when scrolled on.</summary>
    public Vector2 Offset
    {
        get => Content.AnchoredPosition;
        set { if (Content.AnchoredPosition != value) { Content.AnchoredPosition = value; Moved?.Invoke(); } }
    }

    /// <summary>How much longer the content is than the window.</summary>
    public Vector2 Room => Vector2.Max(Vector2.Zero, Content.Size - Owner.Rect.Size);

    public virtual void OnBeginDrag(PointerEvent pointer) => isDragging = true;

    public virtual void OnDrag(PointerEvent pointer)
    {
        var move = Allowed(pointer.Delta);
        var over = Beyond(Offset + move);
        // Beyond its end the content follows ever more slowly.
        if (over.X != 0) move.X *= IsElastic ? 1 - Math.Min(.9f, MathF.Abs(over.X) / Math.Max(1, Owner.Rect.Width)) * 1.4f : 0;
        if (over.Y != 0) move.Y *= IsElastic ? 1 - Math.Min(.7f, MathF.Abs(over.Y) / Math.Max(1, Owner.Rect.Height)) * 1.4f : 0;
        Offset += move;
        var seconds = Math.Max(World.Clock.UnscaledDelta, 1e-3f);
        velocity = Vector2.Lerp(velocity, move / seconds, Math.Min(1, seconds * 12));
    }

    public virtual void OnEndDrag(PointerEvent pointer) => isDragging = false;

    public virtual void OnScroll(PointerEvent pointer)
    {
        velocity = default;
        var step = Allowed(Vertical ? new Vector2(0, -pointer.Wheel * WheelStep) : new Vector2(pointer.Wheel * WheelStep, 0));
        Offset = Offset + step - Beyond(Offset + step);
    }

    protected internal override void OnLateUpdate()
    {
        if (isDragging) return;
        var seconds = World.Clock.UnscaledDelta;
        var over = Beyond(Offset);
        if (over != Vector2.Zero)
        {
            velocity = default;
            var back = over * Math.Min(1, seconds / Elasticity);
            Offset -= back.Length() < .5f ? over : back;
            return;
        }
        if (velocity.LengthSquared() < 100) { velocity = default; return; }
        Offset += velocity * seconds;
        velocity *= MathF.Pow(Deceleration, seconds);
    }

    private Vector2 Allowed(Vector2 move) => new(Horizontal ? move.X : 0, Vertical ? move.Y : 0);

    private Vector2 Beyond(Vector2 offset)
    {
        var room = Room;
        return new(offset.X - Math.Clamp(offset.X, -room.X, 0), offset.Y - Math.Clamp(offset.Y, 0, room.Y));
    }
}

/// <summary>A value on a line, moved by a finger on the handle or anywhere beside it.</summary>
public class Slider : Component, IDragHandler, IPressHandler
{
    private float value;

    public Image? Fill { get; init; }
    public RectTransform? Handle { get; init; }
    public float Min { get; set; }
    public float Max { get; set; } = 1;
    public bool WholeNumbers { get; init; }

    /// <summary>Raised by every assignment, also of an equal value: callers wait for it.</summary>
    public event Action<float>? Changed;

    public float Value
    {
        get => value;
        set
        {
            this.value = Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, Max);
            Show();
            Changed?.Invoke(this.value);
        }
    }

    protected internal override void OnStart() => Show();
    public void OnPointerDown(PointerEvent pointer) => Follow(pointer);
    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    private void Follow(PointerEvent pointer)
    {
        if (pointer.Canvas == null) return;
        var (box, place) = (Owner.Rect.Box, Owner.Rect.InversePoint(new(pointer.Position, 0)));
        Value = Min + (Max - Min) * Math.Clamp((place.X - box.X) / box.Width, 0, 1);
    }

    private void Show()
    {
        var part = Max > Min ? (value - Min) / (Max - Min) : 0;
        if (Fill != null) Fill.FillAmount = part;
        if (Handle != null) Handle.AnchoredPosition = new((part - .5f) * Owner.Rect.Width, 0);
    }
}
