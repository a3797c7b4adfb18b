namespace Vortan.Game.Widgets;

/// <summary>A button that also answers flicks. A flick is never a click.</summary>
public sealed class FlickInput : ButtonExpansion, IFlickHandler
{
    public event Action? leftFlick,
        rightFlick,
        upFlick,
        downFlick;

    public override void ClearClickEvent()
    {
        base.ClearClickEvent();
        leftFlick = rightFlick = upFlick = downFlick = null;
    }

    public void OnFlick(ExtraTouchEventData touch)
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
