using Vortan.Engine.Input;

namespace Vortan.Engine.UI;

/// <summary>One finger's way over the UI, from its touch to its end.</summary>
public sealed class PointerEvent
{
    /// <summary>In units of the canvas that was touched, from its middle.</summary>
    public Vector2 Position { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }

    /// <summary>Window pixels.</summary>
    public Vector2 Screen { get; internal set; }

    /// <summary>Null when a key presses.</summary>
    public Canvas? Canvas { get; internal set; }

    /// <summary>The element under the finger now.</summary>
    public SceneObject? Hovered { get; internal set; }

    /// <summary>The element that answered the press; moves and the release go to it.</summary>
    public SceneObject? Pressed { get; internal set; }
    public bool IsDragging => Dragged != null;
    public float PressSeconds { get; private set; }
    public float Wheel { get; internal set; }

    /// <summary>Counted of a frame, in seconds. On a slow machine a short tap lasts for a long frame, and would be taken for a hold.</summary>
    private const float LongestFrame = .05f;

    /// <summary>The finger has stayed down for a frame.</summary>
    public void Stay(float seconds) => PressSeconds += Math.Min(seconds, LongestFrame);

    internal SceneObject? Touched,
        Dragged;

    /// <summary>Ends the press without a click, for example when a list takes over the finger.</summary>
    public void Cancel() => IsCanceled = true;

    internal bool IsCanceled;
}

/// <summary>Components that answer fingers. An event goes to the nearest one from the touched element upwards.</summary>
public interface IPressHandler
{
    /// <summary>It only shows something, so keys begin elsewhere.</summary>
    bool LeadsNowhere => false;
    void OnPointerDown(PointerEvent pointer) { }
    void OnPointerUp(PointerEvent pointer) { }
    void OnPointerEnter(PointerEvent pointer) { }
    void OnPointerExit(PointerEvent pointer) { }
    void OnPointerClick(PointerEvent pointer) { }
}

public interface IDragHandler
{
    /// <summary>Whether a drag that begins this way belongs here; a list that moves up and down leaves others to what is around it.</summary>
    bool TakesDrag(Vector2 way) => true;

    /// <summary>A finger came down inside and may begin to drag.</summary>
    void OnTouch(PointerEvent pointer) { }
    void OnBeginDrag(PointerEvent pointer) { }
    void OnDrag(PointerEvent pointer);
    void OnEndDrag(PointerEvent pointer) { }
}

public interface IScrollHandler
{
    void OnScroll(PointerEvent pointer);
}

/// <summary>
/// Brings touches, mouse and keys to the elements under them. One object of the program's first scene carries it.
/// </summary>
public partial class PointerInput : Component
{
    /// <summary>Window pixels a finger may move and still click.</summary>
    private const float DragStart = 12;

    private readonly Dictionary<int, PointerEvent> pointers = [];

    protected InputQueue Input { get; private set; } = null!;

    /// <summary>First, so that the frame's updates already know what was pressed and which keys are used up.</summary>
    public override int Stage => -1000;

    protected internal override void OnCreate()
    {
        Input = InputQueue.Of(World);
        World.AddService(this);
    }

    protected internal override void OnUpdate()
    {
        for (var i = 0; i < Input.Touches.Count; i++)
            Handle(Input.Touches[i]);
        if (Input.Wheel != 0 && Hit(Input.WheelPosition) is { } under)
        {
            var pointer = new PointerEvent
            {
                Canvas = under.Canvas,
                Wheel = Input.Wheel,
                Screen = Input.WheelPosition,
                Position = under.Place,
            };
            var list = HandlerOf<IScrollHandler>(under.Target);
            Send<IScrollHandler>(list, h => h.OnScroll(pointer));
            if (list?.Get<ScrollView>() is { IsGliding: true })
                LeaveChoice(list);
        }
        HandleKeys();
    }

    protected internal override void OnDisable() => LetGo();

    /// <summary>Ends what fingers are doing, without a click.</summary>
    public void LetGo()
    {
        foreach (var pointer in pointers.Values)
            End(pointer, isReleased: false);
        pointers.Clear();
    }

    /// <summary>Everything that a finger could touch at a place of the window, topmost first.</summary>
    public void HitAll(Vector2 screen, List<SceneObject> hits)
    {
        hits.Clear();
        var canvases = CanvasList.Of(World).InOrder;
        for (var i = canvases.Count - 1; i >= 0; i--)
            Collect(canvases[i].Owner, canvases[i].FromScreen(screen, Input.ScreenSize), isRoot: true, hits, onlyFirst: false);
    }

    /// <summary>The object from here upwards that has a component for such events.</summary>
    public static SceneObject? HandlerOf<T>(SceneObject? at)
        where T : class
    {
        for (; at != null; at = at.Parent)
        for (var i = 0; i < at.Components.Count; i++)
            if (at.Components[i] is T && at.Components[i].IsActiveAndEnabled)
                return at;
        return null;
    }

    /// <summary>Calls every component of the object that answers such events. One that fails does not stop the others.</summary>
    public static void Send<T>(SceneObject? target, Action<T> call)
        where T : class
    {
        if (!target.Exists())
            return;
        foreach (var component in target.Components.ToArray())
            if (component is T handler && component.IsActiveAndEnabled)
            {
                try
                {
                    call(handler);
                }
                catch (Exception error)
                {
                    Log.Error($"{component} failed on a touch", error);
                }
            }
    }

    private void Handle(Touch touch)
    {
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                Begin(touch);
                break;
            case TouchPhase.Moved or TouchPhase.Stationary when pointers.TryGetValue(touch.Finger, out var pointer):
                // Not in the frame that ends it: a touch that hasn't become a hold by then is a tap.
                pointer.Stay(World.Clock.Delta);
                Move(pointer, touch);
                break;
            case TouchPhase.Ended or TouchPhase.Canceled when pointers.Remove(touch.Finger, out var pointer):
                Move(pointer, touch);
                End(pointer, touch.Phase == TouchPhase.Ended);
                break;
        }
    }

    private void Begin(Touch touch)
    {
        (IsFocusVisible, marksAt) = (false, null);
        if (Hit(touch.Position) is not { } hit)
            return;
        var pointer = new PointerEvent
        {
            Canvas = hit.Canvas,
            Position = hit.Place,
            PressPosition = hit.Place,
            Screen = touch.Position,
            Hovered = hit.Target,
            Touched = hit.Target,
        };
        pointers[touch.Finger] = pointer;
        for (var at = HandlerOf<IDragHandler>(hit.Target); at != null; at = HandlerOf<IDragHandler>(at.Parent))
            Send<IDragHandler>(at, h => h.OnTouch(pointer));
        pointer.Pressed = pointer.IsCanceled ? null : HandlerOf<IPressHandler>(hit.Target);
        Send<IPressHandler>(pointer.Pressed, h => h.OnPointerDown(pointer));
        Focus = pointer.Pressed ?? Focus;
    }

    private void Move(PointerEvent pointer, Touch touch)
    {
        var place = pointer.Canvas!.FromScreen(touch.Position, Input.ScreenSize);
        (pointer.Delta, pointer.Position, pointer.Screen) = (place - pointer.Position, place, touch.Position);

        // A resting finger still changes what it is over when the screen moves below it.
        var under = Hit(touch.Position)?.Target;
        if (under != pointer.Hovered)
        {
            var (was, isOver) = (IsInside(pointer.Hovered, pointer.Pressed), IsInside(under, pointer.Pressed));
            pointer.Hovered = under;
            if (was && !isOver)
                Send<IPressHandler>(pointer.Pressed, h => h.OnPointerExit(pointer));
            if (!was && isOver)
                Send<IPressHandler>(pointer.Pressed, h => h.OnPointerEnter(pointer));
        }

        if (!pointer.IsDragging && !BeginDrag(pointer))
            return;
        if (pointer.Delta != Vector2.Zero)
            Send<IDragHandler>(pointer.Dragged, h => h.OnDrag(pointer));
    }

    private bool BeginDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        if ((way * pointer.Canvas!.Scale).Length() < DragStart)
            return false;
        var nearest = HandlerOf<IDragHandler>(pointer.Touched);
        var taker = nearest;
        while (taker != null && !taker.Get<IDragHandler>()!.TakesDrag(way))
            taker = HandlerOf<IDragHandler>(taker.Parent);
        pointer.Dragged = taker ?? nearest;
        if (pointer.Dragged == null)
            return false;
        // A list that starts to move takes the finger from the button that it touched.
        if (pointer.Pressed != pointer.Dragged)
        {
            Send<IPressHandler>(pointer.Pressed, h => h.OnPointerExit(pointer));
            pointer.Cancel();
        }
        Send<IDragHandler>(pointer.Dragged, h => h.OnBeginDrag(pointer));
        if (pointer.Dragged.Get<ScrollView>() != null)
            LeaveChoice(pointer.Dragged);
        return true;
    }

    private void End(PointerEvent pointer, bool isReleased)
    {
        Send<IDragHandler>(pointer.Dragged, h => h.OnEndDrag(pointer));
        Send<IPressHandler>(pointer.Pressed, h => h.OnPointerUp(pointer));
        if (isReleased && !pointer.IsCanceled && IsInside(pointer.Hovered, pointer.Pressed))
            Send<IPressHandler>(pointer.Pressed, h => h.OnPointerClick(pointer));
    }

    private readonly record struct HitResult(Canvas Canvas, SceneObject Target, Vector2 Place);

    private readonly List<SceneObject> firstHit = [];

    private HitResult? Hit(Vector2 screen)
    {
        var canvases = CanvasList.Of(World).InOrder;
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            var place = canvases[i].FromScreen(screen, Input.ScreenSize);
            if (!Collect(canvases[i].Owner, place, isRoot: true, firstHit, onlyFirst: true))
                continue;
            var top = firstHit[0];
            // The next touch may be far off, and a whole screen would stay in memory with what lay under this one.
            firstHit.Clear();
            return new HitResult(canvases[i], top, place);
        }
        return null;
    }

    /// <summary>What was drawn last lies on top, so children and later siblings are asked first.</summary>
    private static bool Collect(SceneObject at, Vector2 place, bool isRoot, List<SceneObject> hits, bool onlyFirst)
    {
        if (!at.ActiveInHierarchy || (!isRoot && at.Canvas != null))
            return false;
        Graphic? target = null;
        foreach (var component in at.Components)
        {
            if (component is CanvasGroup { BlocksTouches: false } or CanvasGroup { Alpha: <= 0 })
                return false;
            if (component is RectMask { IsActiveAndEnabled: true } && !Contains(at.Rect, place, out _))
                return false;
            if (component is Graphic { IsTouchTarget: true, IsActiveAndEnabled: true } graphic)
                target = graphic;
        }
        for (var i = at.Children.Count - 1; i >= 0; i--)
            if (Collect(at.Children[i], place, isRoot: false, hits, onlyFirst) && onlyFirst)
                return true;
        if (target == null || !Contains(at.Rect, place, out var local) || target.HitFilter?.Invoke(local) == false)
            return hits.Count > 0;
        hits.Add(at);
        return true;
    }

    private static bool Contains(RectTransform rect, Vector2 place, out Vector2 local)
    {
        var point = rect.InversePoint(new(place, 0));
        local = new(point.X, point.Y);
        return rect.Box.Contains(local);
    }

    private static bool IsInside(SceneObject? at, SceneObject? ancestor)
    {
        for (; at != null; at = at.Parent)
            if (at == ancestor)
                return true;
        return false;
    }
}

/// <summary>Catches touches and draws nothing.</summary>
public sealed class TouchArea : Graphic
{
    public TouchArea() => IsTouchTarget = true;

    protected override void Build(UiMesh mesh, Box area, Drawing.AtlasSet atlas) { }
}
