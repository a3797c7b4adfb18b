/*
 * Scales a target with two fingers or with Control and the wheel. OnUpdate compares the fingers'
 * distance with that of the frame before, and Begin and End mark the pinch, switch the scroll view
 * off and on and raise the events. Each change of scale, also by Default or Scale, goes through
 * Zoom, which keeps it within zoomMin and zoomMax and moves the scroll offset along.
 */
using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>Two fingers scale a map or a board; the wheel with Control does the same for a mouse.</summary>
public sealed class PinchControll : Component
{
    private const float WheelStep = .15f;

    private float oldDistance,
        zoom = 1;

    public required Transform target { get; init; }

    /// <summary>Stands still while two fingers are down.</summary>
    public ScrollView? Scroll { get; init; }

    /// <summary>Change of scale for each pixel that the fingers move apart.</summary>
    public float zoomRate { get; init; } = .01f;
    public float zoomMin { get; init; } = .1f;
    public float zoomMax { get; init; } = 10;
    public float zoomDefault { get; init; } = 1;
    public bool isPinching { get; private set; }

    /// <summary>The present scale, also to bring it back.</summary>
    public float Scale
    {
        get => zoom;
        set => Zoom(value, null);
    }
    public event Action? pinchStartEvent,
        pinchEndEvent;

    public void Default() => Zoom(zoomDefault, null);

    protected override void OnStart() => Default();

    protected override void OnEnable() => InputQueue.Of(World).AllowFingers(this, true);

    protected override void OnDisable()
    {
        InputQueue.Of(World).AllowFingers(this, false);
        // A pinch cut short here must still end, or the scroll view would stay switched off.
        if (isPinching)
            End();
    }

    protected override void OnUpdate()
    {
        // Gestures are meant for what lies over the map, or for the guide.
        if (Owner.GetInParents<SceneBase>() is { isSceneEnable: false } || GeneralRoot.IsExist && GeneralRoot.Instance.IsBusy)
        {
            if (isPinching)
                End();
            return;
        }
        var input = InputQueue.Of(World);
        // The wheel multiplies, so a step feels alike at any scale: one step up from 2 gives 2 *
        // 1.15 = 2.3.
        if (input.IsHeld(Key.Control) && input.Wheel != 0)
            Zoom(zoom * (1 + input.Wheel * WheelStep), input.WheelPosition);
        var touches = input.Touches;
        var isTwo = touches.Count == 2 && touches.All(t => t.Phase is not (TouchPhase.Ended or TouchPhase.Canceled));
        if (!isTwo)
        {
            if (isPinching)
                End();
            return;
        }
        var distance = Vector2.Distance(touches[0].Position, touches[1].Position);
        // Starts only in a frame where one of the two fingers lands, and that frame just stores
        // the distance, so the scale doesn't jump. Later, 50 pixels further apart add .5 at the
        // default rate.
        if (isPinching)
            Zoom(zoom + (distance - oldDistance) * zoomRate, (touches[0].Position + touches[1].Position) / 2);
        else if (touches.Any(t => t.Phase == TouchPhase.Began))
            Begin();
        oldDistance = distance;
    }

    private void Begin()
    {
        isPinching = true;
        ButtonExpansion.CancelPresses(World);
        if (Scroll != null)
            Scroll.Enabled = false;
        pinchStartEvent?.Invoke();
    }

    private void End()
    {
        isPinching = false;
        if (Scroll != null)
            Scroll.Enabled = true;
        pinchEndEvent?.Invoke();
    }

    private void Zoom(float value, Vector2? fingers)
    {
        var before = zoom;
        zoom = Math.Clamp(value, zoomMin, zoomMax);
        target.LocalScale = new(zoom, zoom, 1);
        if (fingers is not { } place || Scroll is not { } view || view.Content != target || Owner.GetInParents<Canvas>() is not { } canvas)
            return;
        // What lies between the fingers stays there.
        var window = view.Owner.Rect;
        var local = window.InversePoint(new(canvas.FromScreen(place, InputQueue.Of(World).ScreenSize), 0));
        var (point, room) = (new Vector2(local.X - window.Box.X, local.Y - window.Box.Max.Y), view.Room);
        // The touched point of the content keeps its place: with point 100, offset -50 and a scale
        // going from 1 to 2, the offset becomes 100 - 150 * 2 = -200. The clamp below then keeps
        // it within the room, where X runs negative and Y positive.
        var offset = point - (point - view.Offset) * zoom / before;
        view.Halt();
        view.Offset = new(Math.Clamp(offset.X, -room.X, 0), Math.Clamp(offset.Y, 0, room.Y));
    }
}
