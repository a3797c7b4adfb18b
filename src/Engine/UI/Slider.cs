using Vortan.Engine.Input;

namespace Vortan.Engine.UI;

/// <summary>A value on a line, moved by a finger on the handle or anywhere next to it, or by the arrow keys.</summary>
public class Slider : Component, IDragHandler, IPressHandler, IKeyHandler
{
    private float value;

    public Image? Fill { get; init; }
    public RectTransform? Handle { get; init; }
    public float Min { get; set; }
    public float Max { get; set; } = 1;
    public bool WholeNumbers { get; set; }

    /// <summary>A finger rests on it or moves it.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>Raised by every assignment, also of an equal value: callers wait for it.</summary>
    public event Action<float>? Changed;

    public float Value
    {
        get => value;
        set
        {
            this.value = Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, Math.Max(Min, Max));
            Show();
            Changed?.Invoke(this.value);
        }
    }

    protected internal override void OnStart() => Show();

    public bool TakesDrag(Vector2 way) => MathF.Abs(way.X) >= MathF.Abs(way.Y);

    public void OnPointerDown(PointerEvent pointer)
    {
        IsHeld = true;
        Follow(pointer);
    }

    public void OnPointerUp(PointerEvent pointer) => IsHeld = false;

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    public bool OnKey(Key key)
    {
        if (key is not (Key.Left or Key.Right))
            return false;
        Value += (key == Key.Left ? -1 : 1) * (WholeNumbers ? 1 : (Max - Min) / 20);
        return true;
    }

    private void Follow(PointerEvent pointer)
    {
        if (pointer.Canvas == null)
            return;
        var (box, place) = (Owner.Rect.Box, Owner.Rect.InversePoint(new(pointer.Position, 0)));
        Value = Min + (Max - Min) * Math.Clamp((place.X - box.X) / Math.Max(1, box.Width), 0, 1);
    }

    private void Show()
    {
        if (!IsAttached)
            return;
        var part = Max > Min ? (value - Min) / (Max - Min) : 0;
        if (Fill != null)
            Fill.FillAmount = part;
        if (Handle != null)
            Handle.AnchoredPosition = new((part - .5f) * Owner.Rect.Width, 0);
    }
}
