namespace Vortan.Engine.UI;

/// <summary>What happens at the ends of a scrolled content.</summary>
public enum MovementType
{
    Unrestricted,
    Elastic,
}

/// <summary>A window onto a larger content, which follows the finger, glides on and swings back at its ends.</summary>
public class ScrollView : Component, IDragHandler, IScrollHandler
{
    private const float Elasticity = .1f,
        // Share of the speed that is left after a second.
        Deceleration = .135f,
        WheelStep = 120,
        // Units per second. Above it, a touch only stops the list; below it, the touched row is pressed.
        StopSpeed = 300;
    private Vector2 velocity;
    private Vector2? aim;
    private bool isDragging;
    private int draggedFrame;

    public required RectTransform Content { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    public MovementType MovementType { get; set; } = MovementType.Elastic;
    public bool Inertia { get; set; } = true;
    public ScrollBar? VerticalBar { get; set; }

    /// <summary>On its way to a place that a key or the wheel has chosen.</summary>
    public virtual bool IsGliding => aim != null;

    public Vector2 Velocity
    {
        get => velocity;
        set => velocity = value;
    }

    /// <summary>0 at the left and at the top, 1 at the ends.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(Room.X <= 0 ? 0 : -Offset.X / Room.X, Room.Y <= 0 ? 0 : Offset.Y / Room.Y);
        set
        {
            Halt();
            Offset = new(-value.X * Room.X, value.Y * Room.Y);
        }
    }

    /// <summary>How far the content is shifted: up and to the left when scrolled on.</summary>
    public Vector2 Offset
    {
        get => Content.AnchoredPosition;
        set
        {
            if (Content.AnchoredPosition != value)
                Content.AnchoredPosition = value;
        }
    }

    /// <summary>How much longer the content is than the window.</summary>
    public Vector2 Room =>
        Vector2.Max(Vector2.Zero, Content.Size * new Vector2(Content.LocalScale.X, Content.LocalScale.Y) - Owner.Rect.Size);

    /// <summary>Whether more than a margin of the content is hidden on this side: +y is up, +x to the right.</summary>
    public bool HasMore(Vector2 side)
    {
        var offset = aim ?? Offset;
        var (passed, room) = side.X == 0 ? (offset.Y, Room.Y) : (-offset.X, Room.X);
        return MovementType != MovementType.Unrestricted && (side.Y > 0 || side.X < 0 ? passed : room - passed) > WheelStep;
    }

    /// <summary>Glides on by a step, as keys do: +y is up, +x to the right.</summary>
    public virtual void ScrollBy(Vector2 steps) => GlideTo((aim ?? Offset) - steps * 2 * WheelStep);

    /// <summary>Glides on by whole windows, to later parts when positive.</summary>
    public virtual void ScrollPages(float count) => GlideTo((aim ?? Offset) + Owner.Rect.Size * new Vector2(-count, count));

    /// <summary>Whether the middle of the element is in sight.</summary>
    public bool Shows(RectTransform element)
    {
        var place = Owner.Rect.InversePoint(element.TransformPoint(new(element.Box.Center, 0)));
        return Owner.Rect.Box.Contains(new(place.X, place.Y));
    }

    /// <summary>Glides until the element is in sight.</summary>
    public virtual void Reveal(RectTransform element)
    {
        const float Margin = 24;
        var window = Owner.Rect.Box;
        var (min, max) = (
            Owner.Rect.InversePoint(element.TransformPoint(new(element.Box.Min, 0))),
            Owner.Rect.InversePoint(element.TransformPoint(new(element.Box.Max, 0)))
        );
        // The place is where the element lies now, which may still be on its way.
        var shift = (aim ?? Offset) - Offset;
        GlideTo(
            (aim ?? Offset)
                + new Vector2(
                    Missing(min.X + shift.X, max.X + shift.X, window.X, window.X + window.Width),
                    Missing(min.Y + shift.Y, max.Y + shift.Y, window.Y, window.Y + window.Height)
                )
        );

        static float Missing(float low, float high, float from, float to) =>
            high - low > to - from - 2 * Margin ? (from + to - low - high) / 2
            : low < from + Margin ? from + Margin - low
            : high > to - Margin ? to - Margin - high
            : 0;
    }

    public virtual bool TakesDrag(Vector2 way) => MathF.Abs(way.X) > MathF.Abs(way.Y) ? Horizontal : Vertical;

    public virtual void OnTouch(PointerEvent pointer)
    {
        // This touch stops the list. What happens to lie under the finger wasn't chosen.
        if (velocity.Length() > StopSpeed)
            pointer.Cancel();
        Halt();
    }

    public virtual void OnBeginDrag(PointerEvent pointer) => isDragging = true;

    public virtual void OnDrag(PointerEvent pointer)
    {
        // The view may have been switched off since the drag began, while two fingers scaled its content.
        isDragging = true;
        var move = Allowed(pointer.Delta);
        var over = Beyond(Offset + move);
        // Beyond its end the content follows ever more slowly.
        if (MovementType == MovementType.Elastic)
            move = new(move.X * Resistance(over.X, Owner.Rect.Width), move.Y * Resistance(over.Y, Owner.Rect.Height));
        Offset += move;
        var seconds = Math.Max(World.Clock.Delta, 1e-3f);
        velocity = Vector2.Lerp(velocity, move / seconds, Math.Min(1, seconds * 20));
        draggedFrame = World.Clock.Frame;
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        isDragging = false;
        if (!Inertia)
            velocity = default;
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        var step = pointer.Wheel * WheelStep;
        GlideTo((aim ?? Offset) + Allowed(Vertical ? new Vector2(0, -step) : new Vector2(step, 0)));
    }

    protected internal override void OnDisable()
    {
        isDragging = false;
        Halt();
    }

    protected internal override void OnLateUpdate()
    {
        VerticalBar?.Show(NormalizedPosition.Y, Owner.Rect.Height / Math.Max(1, Content.Height));
        // It has moved with the finger, which may lift in the same frame.
        if (draggedFrame == World.Clock.Frame)
            return;
        var seconds = World.Clock.Delta;
        if (isDragging)
        {
            // A finger that rests before it lifts throws nothing.
            velocity *= MathF.Pow(1e-5f, seconds);
            return;
        }
        if (aim is { } target)
        {
            var rest = target - Offset;
            if (rest.Length() < .5f)
            {
                Offset = target;
                aim = null;
            }
            else
                Offset += rest * Math.Min(1, seconds * 16);
            return;
        }
        var over = Beyond(Offset);
        if (over != Vector2.Zero && MovementType != MovementType.Unrestricted)
        {
            velocity = default;
            var back = over * Math.Min(1, seconds / Elasticity);
            Offset -= back.Length() < .5f ? over : back;
            return;
        }
        if (velocity.LengthSquared() < 100)
        {
            velocity = default;
            return;
        }
        Offset += velocity * seconds;
        velocity *= MathF.Pow(Deceleration, seconds);
    }

    /// <summary>Ends every glide where it is.</summary>
    public void Halt()
    {
        velocity = default;
        aim = null;
    }

    private void GlideTo(Vector2 offset)
    {
        velocity = default;
        offset = Offset + Allowed(offset - Offset);
        if (MovementType != MovementType.Unrestricted)
            offset -= Beyond(offset);
        aim = Vector2.Distance(offset, Offset) < .5f ? null : offset;
    }

    /// <summary>What fits into its window stays where it is.</summary>
    private Vector2 Allowed(Vector2 move)
    {
        var (isFree, room) = (MovementType == MovementType.Unrestricted, Room);
        return new(Horizontal && (isFree || room.X > 0) ? move.X : 0, Vertical && (isFree || room.Y > 0) ? move.Y : 0);
    }

    private static float Resistance(float over, float window) =>
        over == 0 ? 1 : Math.Max(.1f, 1 - MathF.Abs(over) / Math.Max(1, window) * 1.4f);

    private Vector2 Beyond(Vector2 offset)
    {
        var room = Room;
        return new(offset.X - Math.Clamp(offset.X, -room.X, 0), offset.Y - Math.Clamp(offset.Y, 0, room.Y));
    }
}

/// <summary>Shows which part of a content is in sight; hidden while all of it is. The handle's parent is the track.</summary>
public sealed class ScrollBar : Component
{
    private const float ShortestHandle = 40;

    public required RectTransform Handle { get; init; }

    public void Show(float position, float visibleShare)
    {
        var isNeeded = visibleShare < .999f;
        if (Handle.Owner.Active != isNeeded)
            Handle.Owner.Active = isNeeded;
        if (!isNeeded)
            return;
        var track = Owner.Rect.Height;
        var length = Math.Min(track, Math.Max(ShortestHandle, track * visibleShare));
        var at = (track - length) * (Math.Clamp(position, 0, 1) - .5f);
        Handle.Size = Handle.Size with { Y = length };
        Handle.AnchoredPosition = new(0, -at);
    }
}
