namespace Vortan.Engine.Input;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>A finger, or the mouse as finger 0. Places are window pixels from the bottom left.</summary>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Delta);

public enum Key
{
    None,
    Back,
    Enter,
    Space,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    D0,
    D1,
    D2,
    D3,
    D4,
    D5,
    D6,
    D7,
    D8,
    D9,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Shift,
    Control,
    Alt,
}

/// <summary>The keys that a gamepad presses. Its directions and its left stick are the arrows.</summary>
public static class PadKey
{
    public const Key South = Key.Enter,
        East = Key.Back,
        West = Key.D1,
        North = Key.D2,
        LeftShoulder = Key.Q,
        RightShoulder = Key.E,
        LeftTrigger = Key.D3,
        RightTrigger = Key.D4,
        LeftStick = Key.R,
        RightStick = Key.F,
        RightStickUp = Key.PageUp,
        RightStickDown = Key.PageDown,
        Select = Key.B,
        Start = Key.Back;
}

/// <summary>Typed text, or a key that edits it.</summary>
public readonly record struct Stroke(Key Key, string Text = "");

/// <summary>
/// The one road for mouse, touch, keys and tests: events are queued by the window (or by a test) and belong to
/// the next frame, so a press and its release in between are both seen.
/// </summary>
public sealed class InputQueue
{
    private readonly List<Touch> touches = [];
    private readonly HashSet<int> seen = [];
    private List<Touch> queued = [],
        later = [];
    private readonly List<(Key Key, bool Down)> queuedKeys = [];
    private readonly HashSet<Key> held = [],
        pressed = [],
        released = [];
    private readonly Dictionary<int, Vector2> down = [];
    private List<Stroke> strokes = [],
        queuedStrokes = [];

    /// <summary>The window's size in pixels, which touch places refer to.</summary>
    public Vector2 ScreenSize { get; set; } = new(540, 960);

    /// <summary>This frame's touches. A finger that rests appears as stationary.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>
    /// What was typed since the last frame, in its order and with every repetition: the system's input method has composed the letters.
    /// </summary>
    public IReadOnlyList<Stroke> Strokes => strokes;

    /// <summary>Wheel turns since the last frame; up is positive.</summary>
    public float Wheel { get; private set; }

    /// <summary>Where the mouse was when the wheel turned.</summary>
    public Vector2 WheelPosition { get; private set; }

    /// <summary>Where the mouse is, also while nothing is pressed. Null for fingers.</summary>
    public Vector2? PointerPosition { get; private set; }

    /// <summary>Letters that the input method still composes; they are shown but not yet typed.</summary>
    public string Composition { get; private set; } = "";

    /// <summary>Off, only one finger counts at a time: two on two buttons would open two screens.</summary>
    public bool MultiTouch => askers.Count > 0;

    private readonly HashSet<object> askers = [];

    /// <summary>Fights and maps ask for several fingers while they are seen.</summary>
    public void AllowFingers(object asker, bool isAllowed)
    {
        if (isAllowed)
            askers.Add(asker);
        else
            askers.Remove(asker);
    }

    private float queuedWheel;

    /// <summary>Any key or touch.</summary>
    public bool IsAnythingHeld => touches.Count > 0 || held.Count > 0;

    public bool IsHeld(Key key) => held.Contains(key);

    public bool WasPressed(Key key) => pressed.Contains(key);

    public bool WasReleased(Key key) => released.Contains(key);

    public void Touch(int finger, TouchPhase phase, Vector2 position) => queued.Add(new Touch(finger, phase, position, default));

    /// <summary>The last key was a button of a gamepad: hints then show its buttons.</summary>
    public bool IsGamepadInUse { get; private set; }

    /// <summary>The player has pressed a key or moved a mouse, so there is more than a touch screen.</summary>
    public bool HasKeys => hasPressedKey || PointerPosition != null;

    private bool hasPressedKey;

    public void PressKey(Key key, bool isOfGamepad = false)
    {
        IsGamepadInUse = isOfGamepad;
        hasPressedKey = true;
        queuedKeys.Add((key, true));
        queuedStrokes.Add(new(key));
    }

    public void ReleaseKey(Key key) => queuedKeys.Add((key, false));

    public void Type(string text) => queuedStrokes.Add(new(Key.None, text));

    public void Compose(string text) => Composition = text;

    public void MovePointer(Vector2 position) => PointerPosition = position;

    public void TurnWheel(float turns, Vector2 position)
    {
        queuedWheel += turns;
        WheelPosition = position;
    }

    /// <summary>Hides a key from later readers in this frame.</summary>
    public void Consume(Key key) => pressed.Remove(key);

    /// <summary>Makes the queued events this frame's. Called before the world steps.</summary>
    public void NextFrame()
    {
        touches.Clear();
        pressed.Clear();
        released.Clear();
        strokes.Clear();
        (strokes, queuedStrokes) = (queuedStrokes, strokes);
        (Wheel, queuedWheel) = (queuedWheel, 0);

        // One event of a finger a frame: a tap within one frame still begins and ends. Moves join what follows them.
        seen.Clear();
        later.Clear();
        foreach (var touch in queued)
        {
            var at = touches.FindIndex(t => t.Finger == touch.Finger);
            if (at < 0)
            {
                // A finger whose beginning was not seen, or not wanted, stays unseen.
                if (touch.Phase == TouchPhase.Began ? !MultiTouch && IsFingerDown() : !down.ContainsKey(touch.Finger))
                    continue;
                seen.Add(touch.Finger);
                touches.Add(touch with { Delta = down.TryGetValue(touch.Finger, out var before) ? touch.Position - before : default });
            }
            else if (
                touches[at].Phase == TouchPhase.Moved
                && touch.Phase != TouchPhase.Began
                && !later.Exists(t => t.Finger == touch.Finger)
            )
                touches[at] = touch with { Delta = touches[at].Delta + touch.Position - touches[at].Position };
            else
                later.Add(touch);
        }
        (queued, later) = (later, queued);

        foreach (var (finger, position) in down)
            if (!seen.Contains(finger))
                touches.Add(new Touch(finger, TouchPhase.Stationary, position, default));
        foreach (var touch in touches)
        {
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
                down.Remove(touch.Finger);
            else
                down[touch.Finger] = touch.Position;
        }

        foreach (var (key, isDown) in queuedKeys)
            if (isDown ? held.Add(key) : held.Remove(key))
                (isDown ? pressed : released).Add(key);
        queuedKeys.Clear();
    }

    /// <summary>One that is lifted in this frame makes room for the next.</summary>
    private bool IsFingerDown() =>
        touches.Exists(t => t.Phase is not (TouchPhase.Ended or TouchPhase.Canceled))
        || down.Keys.Any(finger => !touches.Exists(t => t.Finger == finger));

    public static InputQueue Of(World world)
    {
        if (world.FindService<InputQueue>() is { } input)
            return input;
        world.AddService(input = new InputQueue());
        return input;
    }
}
