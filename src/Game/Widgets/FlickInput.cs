namespace Vortan.Game.Widgets;

/// <summary>A button that also answers a finger that goes across it, fast or slowly. That is never a click.</summary>
public sealed class FlickInput : ButtonExpansion, ITouchEndHandler
{
    /// <summary>In shares of the window's width.</summary>
    private const float Drag = .15f;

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
        if (touch.moveVec.Length() < Drag * Engine.Input.InputQueue.Of(World).ScreenSize.X)
            return;
        CancelPress();
        var (x, y) = (touch.moveVec.X, touch.moveVec.Y);
        // Somebody who listens sideways gets the diagonal flicks too.
        if ((x <= 0 ? leftFlick : rightFlick) is { } sideways && (MathF.Abs(x) >= MathF.Abs(y) || (upFlick ?? downFlick) == null))
            sideways();
        else
            (y > 0 ? upFlick : downFlick)?.Invoke();
    }
}
