/*
 * Follows fingers from touch to release and turns their movement into touch, flick, hold and swipe
 * calls. On an update, Follow takes the frame's touches one by one, keeps a record per finger in
 * fingers, and measures time and way against the limits below. The object found under the finger
 * at its start stays the target, wherever the finger goes. Handlers get the same
 * ExtraTouchEventData throughout the gesture, so its values go on changing after a call.
 */
using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>One finger's gesture, from its touch to its end. Places are window pixels.</summary>
public sealed class ExtraTouchEventData
{
    public Vector2 startPos,
        currentPos,
        deltaVec;

    /// <summary>Length of the whole way, also when it leads back to its start.</summary>
    public float moveMagnitude;
    public double startTime;
    public SceneObject? pressObject;
    public bool isHold;

    /// <summary>
    /// The straight way, which is zero for a finger that went 100 pixels out and back, while
    /// moveMagnitude is then 200. Flicks are judged by this one, swipes and holds by the other.
    /// </summary>
    public Vector2 moveVec => currentPos - startPos;
}

public interface ITouchStartHandler
{
    void OnTouchStart(ExtraTouchEventData touch);
}

public interface ITouchEndHandler
{
    void OnTouchEnd(ExtraTouchEventData touch);
}

public interface IFlickHandler
{
    void OnFlick(ExtraTouchEventData touch);
}

public interface IHoldHandler
{
    void OnHold(ExtraTouchEventData touch);
}

public interface ISwipeHandler
{
    void OnSwipe(ExtraTouchEventData touch);
}

/// <summary>Sends flicks, holds and swipes to the objects under each finger, in addition to presses and drags.</summary>
public sealed class ExtraTouchInputModule : PointerInput
{
    private readonly Dictionary<int, ExtraTouchEventData> fingers = [];
    private readonly List<SceneObject> results = [];

    public float flickTime { get; init; } = .3f;
    public float flickMagnitude { get; init; } = 100;
    public float holdTime { get; init; } = .2f;
    public float holdMagnitude { get; init; } = 20;
    public float swipeMagnitude { get; init; } = 20;

    protected override void OnUpdate()
    {
        for (var i = 0; i < Input.Touches.Count; i++)
            Follow(Input.Touches[i]);
        // The gestures go out before the base class works on the frame, so a handler such as
        // FlickInput can cancel the press first.
        base.OnUpdate();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        fingers.Clear();
    }

    private void Follow(Touch touch)
    {
        var now = World.Clock.Time;
        if (touch.Phase == TouchPhase.Began)
            fingers[touch.Finger] = new ExtraTouchEventData
            {
                startPos = touch.Position,
                currentPos = touch.Position,
                startTime = now,
                pressObject = Top(touch.Position),
            };
        // A touch that was under way when OnDisable emptied the records is ignored until its
        // finger begins anew.
        if (!fingers.TryGetValue(touch.Finger, out var data))
            return;
        data.deltaVec = touch.Position - data.currentPos;
        data.currentPos = touch.Position;
        data.moveMagnitude += data.deltaVec.Length();

        var target = data.pressObject.Exists() ? data.pressObject : null;
        var time = now - data.startTime;
        if (touch.Phase == TouchPhase.Began)
            Send<ITouchStartHandler>(target, h => h.OnTouchStart(data));
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            fingers.Remove(touch.Finger);
            Send<ITouchEndHandler>(target, h => h.OnTouchEnd(data));
            // A touch cancelled by the system is no gesture.
            if (touch.Phase == TouchPhase.Ended && time < flickTime && data.moveVec.Length() >= flickMagnitude)
                Send<IFlickHandler>(target, h => h.OnFlick(data));
            return;
        }
        if (data.deltaVec != Vector2.Zero && data.moveMagnitude >= swipeMagnitude)
            Send<ISwipeHandler>(target, h => h.OnSwipe(data));
        // The way never shrinks, so a finger that strays 12 pixels and returns has 24 behind it
        // and, with the default of 20, can no longer hold. isHold lets the call out once per
        // touch.
        if (data.isHold || time < holdTime || data.moveMagnitude >= holdMagnitude)
            return;
        data.isHold = true;
        Send<IHoldHandler>(HandlerOf<IHoldHandler>(target), h => h.OnHold(data));
    }

    private SceneObject? Top(Vector2 place)
    {
        HitAll(place, results);
        var top = results.Count > 0 ? results[0] : null;
        results.Clear();
        return top;
    }
}
