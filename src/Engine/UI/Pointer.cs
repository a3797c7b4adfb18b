using Vortan.Engine.Input;

namespace Vortan.Engine.UI;

/// <summary>One finger's way over the UI, from its touch to its end.</summary>
public sealed class PointerEvent(int finger)
{
    public int Finger { get; } = finger;
    /// <summary>In units of the canvas that was touched, from its middle.</summary>
    public Vector2 Position { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }
    /// <summary>Window pixels.</summary>
    public Vector2 Screen { get; internal set; }
    public Canvas? Canvas { get; internal set; }
    /// <summary>The element under the finger now.</summary>
    public SceneObject? Hovered { get; internal set; }
    /// <summary>The element that answered the press; moves and the release go to it.</summary>
    public SceneObject? Pressed { get; internal set; }
    public bool IsDragging { get; internal set; }
    public float PressSeconds { get; internal set; }
    public float Wheel { get; internal set; }

    internal IDragHandler? Drag;
    /// <summary>Ends the press without a click, for example when a list takes over the finger.</summary>
    public void Cancel() => IsCanceled = true;
    internal bool IsCanceled;
}

/// <summary>Components that answer fingers. An event goes to the nearest one from the touched element upwards.</summary>
public interface IPressHandler
{
    void OnPointerDown(PointerEvent pointer) { }
    void OnPointerUp(PointerEvent pointer) { }
    void OnPointerEnter(PointerEvent pointer) { }
    void OnPointerExit(PointerEvent pointer) { }
    void OnPointerClick(PointerEvent pointer) { }
}

public interface IDragHandler
{
    void OnBeginDrag(PointerEvent pointer) { }
    void OnDrag(PointerEvent pointer);
    void OnEndDrag(PointerEvent pointer) { }
}

public interface IScrollHandler { void OnScroll(PointerEvent pointer); }

/// <summary>
/// Brings touches, mouse and keys to the elements under them. One object of the program's first scene carries it.
/// Arrow keys move a focus between touch targets, Enter presses what has it.
/// </summary>
public class PointerInput : Component
{
    /// <summary>Window pixels a finger may move and still click.</summary>
    private const float DragStart = 12;

    private readonly Dictionary<int, PointerEvent> pointers = [];
    private InputQueue input = null!;

    public SceneObject? Focus { get; private set; }
    /// <summary>True while keys move the focus: elements then show it. A touch ends it.</summary>
    public bool IsFocusVisible { get; private set; }
    public int FingersDown => pointers.Count;

    protected internal override void OnCreate() => input = InputQueue.Of(World);

    protected internal override void OnUpdate()
    {
        foreach (var touch in input.Touches) Handle(touch);
        if (input.Wheel != 0 && Hit(lastScreen) is { } under && Find<IScrollHandler>(under.Target) is { } scroll)
            scroll.OnScroll(new PointerEvent(0) { Canvas = under.Canvas, Wheel = input.Wheel, Screen = lastScreen, Position = under.Place });
        HandleKeys();
    }

    private Vector2 lastScreen;

    private void Handle(Touch touch)
    {
        lastScreen = touch.Position;
        switch (touch.Phase)
        {
            case TouchPhase.Began: Begin(touch); break;
            case TouchPhase.Moved or TouchPhase.Stationary when pointers.TryGetValue(touch.Finger, out var pointer): Move(pointer, touch); break;
            case TouchPhase.Ended or TouchPhase.Canceled when pointers.Remove(touch.Finger, out var pointer):
                Move(pointer, touch);
                End(pointer, touch.Phase == TouchPhase.Ended);
                break;
        }
    }

    private void Begin(Touch touch)
    {
        IsFocusVisible = false;
        if (Hit(touch.Position) is not { } hit) return;
        var pointer = new PointerEvent(touch.Finger) { Canvas = hit.Canvas, Position = hit.Place, PressPosition = hit.Place, Screen = touch.Position, Hovered = hit.Target };
        pointers[touch.Finger] = pointer;
        pointer.Pressed = OwnerOf<IPressHandler>(hit.Target);
        pointer.Drag = Find<IDragHandler>(hit.Target);
        Each<IPressHandler>(pointer.Pressed, h => h.OnPointerDown(pointer));
        Focus = pointer.Pressed ?? Focus;
    }

    private void Move(PointerEvent pointer, Touch touch)
    {
        var place = pointer.Canvas!.FromScreen(touch.Position, input.ScreenSize);
        (pointer.Delta, pointer.Position, pointer.Screen) = (place - pointer.Position, place, touch.Position);
        pointer.PressSeconds += World.Clock.UnscaledDelta;

        var under = Hit(touch.Position)?.Target;
        if (under != pointer.Hovered)
        {
            var (was, isOver) = (IsInside(pointer.Hovered, pointer.Pressed), IsInside(under, pointer.Pressed));
            pointer.Hovered = under;
            if (was && !isOver) Each<IPressHandler>(pointer.Pressed, h => h.OnPointerExit(pointer));
            if (!was && isOver) Each<IPressHandler>(pointer.Pressed, h => h.OnPointerEnter(pointer));
        }

        if (pointer.Drag == null) return;
        if (!pointer.IsDragging)
        {
            if (((pointer.Position - pointer.PressPosition) * pointer.Canvas.Scale).Length() < DragStart) return;
            pointer.IsDragging = true;
            // A list that starts to move takes the finger from the button that it touched.
            if (pointer.Pressed != (pointer.Drag as Component)?.Owner)
            {
                Each<IPressHandler>(pointer.Pressed, h => h.OnPointerExit(pointer));
                pointer.Cancel();
            }
            pointer.Drag.OnBeginDrag(pointer);
        }
        if (pointer.Delta != Vector2.Zero) pointer.Drag.OnDrag(pointer);
    }

    private void End(PointerEvent pointer, bool isReleased)
    {
        if (pointer.IsDragging) pointer.Drag?.OnEndDrag(pointer);
        if (!pointer.Pressed.Exists()) return;
        Each<IPressHandler>(pointer.Pressed, h => h.OnPointerUp(pointer));
        if (isReleased && !pointer.IsCanceled && IsInside(pointer.Hovered, pointer.Pressed)) Each<IPressHandler>(pointer.Pressed, h => h.OnPointerClick(pointer));
    }

    private void HandleKeys()
    {
        foreach (var (key, direction) in new[] { (Key.Left, -Vector2.UnitX), (Key.Right, Vector2.UnitX), (Key.Up, Vector2.UnitY), (Key.Down, -Vector2.UnitY) })
            if (input.WasPressed(key)) MoveFocus(direction);
        if (!input.WasPressed(Key.Enter) || !Focus.Exists() || !IsReachable(Focus)) return;
        var pointer = new PointerEvent(0) { Pressed = Focus, Hovered = Focus };
        Each<IPressHandler>(Focus, h => h.OnPointerDown(pointer));
        Each<IPressHandler>(Focus, h => h.OnPointerUp(pointer));
        Each<IPressHandler>(Focus, h => h.OnPointerClick(pointer));
    }

    /// <summary>To the nearest touch target on the way, preferring what lies straight ahead.</summary>
    private void MoveFocus(Vector2 direction)
    {
        var targets = Targets().ToList();
        if (targets.Count == 0) return;
        IsFocusVisible = true;
        if (!Focus.Exists() || targets.FindIndex(t => t.Owner == Focus) < 0) { Focus = targets.MaxBy(t => t.Place.Y).Owner; return; }
        var from = targets.Find(t => t.Owner == Focus).Place;
        var best = float.MaxValue;
        foreach (var (owner, place) in targets)
        {
            var way = place - from;
            var ahead = Vector2.Dot(way, direction);
            if (ahead <= 1) continue;
            var cost = ahead + 2.5f * (way - direction * ahead).Length();
            if (cost < best) (best, Focus) = (cost, owner);
        }
    }

    /// <summary>Everything that can be pressed on the topmost canvas that has such things.</summary>
    private IEnumerable<(SceneObject Owner, Vector2 Place)> Targets()
    {
        var canvases = CanvasList.Of(World).InOrder;
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            var found = canvases[i].Owner.AllInChildren<Graphic>().Where(g => g.IsTouchTarget && g.IsActiveAndEnabled && IsReachable(g.Owner))
                .Select(g => OwnerOf<IPressHandler>(g.Owner)).OfType<SceneObject>().Distinct()
                .Select(o => (o, new Vector2(o.Transform.Position.X, o.Transform.Position.Y))).ToList();
            if (found.Count > 0) return found;
        }
        return [];
    }

    private static bool IsReachable(SceneObject at)
    {
        for (var o = at; o != null; o = o.Parent)
            if (!o.ActiveInHierarchy || o.Get<CanvasGroup>() is { BlocksTouches: false } or { Alpha: <= 0 }) return false;
        return true;
    }

    private readonly record struct HitResult(Canvas Canvas, SceneObject Target, Vector2 Place);

    private HitResult? Hit(Vector2 screen)
    {
        var canvases = CanvasList.Of(World).InOrder;
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            var place = canvases[i].FromScreen(screen, input.ScreenSize);
            if (TopAt(canvases[i].Owner, place, isRoot: true) is { } target) return new HitResult(canvases[i], target, place);
        }
        return null;
    }

    /// <summary>What was drawn last lies on top, so children and later siblings are asked first.</summary>
    private static SceneObject? TopAt(SceneObject at, Vector2 place, bool isRoot)
    {
        if (!at.ActiveInHierarchy || (!isRoot && at.Canvas != null)) return null;
        if (at.Get<CanvasGroup>() is { BlocksTouches: false } or { Alpha: <= 0 }) return null;
        if (at.Get<RectMask>() is { IsActiveAndEnabled: true } && !Contains(at.Rect, place, out _)) return null;
        for (var i = at.Children.Count - 1; i >= 0; i--)
            if (TopAt(at.Children[i], place, isRoot: false) is { } found) return found;
        foreach (var component in at.Components)
            if (component is Graphic { IsTouchTarget: true, IsActiveAndEnabled: true } graphic && Contains(at.Rect, place, out var local) && graphic.HitFilter?.Invoke(local) != false) return at;
        return null;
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
            if (at == ancestor) return true;
        return false;
    }

    private static T? Find<T>(SceneObject at) where T : class => OwnerOf<T>(at)?.Get<T>();

    private static SceneObject? OwnerOf<T>(SceneObject? at) where T : class
    {
        for (; at != null; at = at.Parent)
            if (at.Get<T>() is Component { IsActiveAndEnabled: true }) return at;
        return null;
    }

    private static void Each<T>(SceneObject? owner, Action<T> call) where T : class
    {
        if (!owner.Exists()) return;
        foreach (var component in owner.Components.ToArray())
            if (component is T handler && component.IsActiveAndEnabled)
            {
                try { call(handler); }
                catch (Exception error) { Log.Error($"{component} failed on a touch", error); }
            }
    }
}

/// <summary>Catches touches and draws nothing.</summary>
public sealed class TouchArea : Graphic
{
    public TouchArea() => IsTouchTarget = true;
    protected override void Build(UiMesh mesh, Box area, Drawing.AtlasSet atlas) { }
}
