namespace Vortan.Game.Widgets;

/// <summary>A panel of a fight: it answers the touch itself, a flick downwards, and otherwise the release.</summary>
public sealed class SkillPanelButtonExpantion : ButtonExpansion, ITouchStartHandler, IFlickHandler, IReleaseHandler
{
    private bool isTap,
        isFrick;

    public event Action? onTouchEvent,
        onReleaseEvent,
        onExitEvent,
        OnFlickEvent;

    public void OnTouchStart(ExtraTouchEventData touch)
    {
        (isTap, isFrick) = (true, false);
        onTouchEvent?.Invoke();
    }

    public void OnFlick(ExtraTouchEventData touch)
    {
        if (touch.moveVec.Y >= 0 || OnFlickEvent == null)
            return;
        isFrick = true;
        OnFlickEvent();
    }

    public void OnRelease(ExtraTouchEventData touch)
    {
        if (isTap && !isFrick)
            onReleaseEvent?.Invoke();
        isTap = false;
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        base.OnPointerExit(pointer);
        if (!isTap)
            return;
        isTap = false;
        onExitEvent?.Invoke();
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        // A key has no finger that could touch and leave.
        if (pointer.Canvas != null)
            return;
        onTouchEvent?.Invoke();
        onReleaseEvent?.Invoke();
    }
}

/// <summary>A round button. Its corners belong to what lies around it.</summary>
public sealed class CircleButton : ButtonExpansion
{
    protected override void OnCreate()
    {
        base.OnCreate();
        raycastField?.HitFilter = IsRaycastLocationValid;
    }

    private bool IsRaycastLocationValid(Vector2 place) => Vector2.Distance(place, Owner.Rect.Box.Center) < Owner.Rect.Width / 2;
}
