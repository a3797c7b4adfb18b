namespace Vortan.Game.Widgets;

/// <summary>A button that also answers flicks. A flick is never a click.</summary>
public sealed class FlickInput : ButtonExpansion, IFlickHandler, ITouchEndHandler
{
    /// <summary>In shares of the window's width.</summary>
    private const float Drag = .15f;

    /// <summary>A slow finger turns pages as well as a fast one.</summary>
    public bool TakesDrags { get; init; }

    public event Action? leftFlick,
        rightFlick,
        upFlick,
        downFlick;

    public override void ClearClickEvent()
    {
        base.ClearClickEvent();
        leftFlick = rightFlick = upFlick = downFlick = null;
    }

    public void OnTouchEnd(ExtraTouchEventData touch)
    {
        if (TakesDrags && touch.moveVec.Length() >= Drag * Engine.Input.InputQueue.Of(World).ScreenSize.X)
            Answer(touch);
    }

    public void OnFlick(ExtraTouchEventData touch)
    {
        if (!TakesDrags)
            Answer(touch);
    }

    private void Answer(ExtraTouchEventData touch)
    {
        CancelPress();
        var (x, y) = (touch.moveVec.X, touch.moveVec.Y);
        // Somebody who listens sideways gets the diagonal flicks too.
        if ((x <= 0 ? leftFlick : rightFlick) is { } sideways && (MathF.Abs(x) >= MathF.Abs(y) || (upFlick ?? downFlick) == null))
            sideways();
        else
            (y > 0 ? upFlick : downFlick)?.Invoke();
    }
}
