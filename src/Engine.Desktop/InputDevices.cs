using SDL;
using Vortan.Engine.Input;
using static SDL.SDL3;

namespace Vortan.Engine.Desktop;

/// <summary>What mouse, fingers, keyboard, input method and gamepad do, told in the game's words.</summary>
internal sealed unsafe class InputDevices
{
    /// <summary>Nanoseconds until a held direction repeats, and from one repetition to the next. Most keyboards do the same.</summary>
    private const ulong RepeatsAfter = 500_000_000,
        RepeatsEvery = 33_000_000;

    private readonly Dictionary<long, int> fingers = [];

    /// <summary>By gamepad: the stick of one that lies beside is never quite still.</summary>
    private readonly Dictionary<(SDL_JoystickID Gamepad, byte Axis), Key> leaning = [];

    /// <summary>The one that pressed something last. None after a key, a click or a touch.</summary>
    private SDL_JoystickID gamepadInUse;
    private bool isMouseDown;

    /// <summary>The player has gone to another window, or the gamepad is gone with which they play. Whatever they press ends it.</summary>
    public bool IsAway { get; private set; }

    /// <summary>The one that a gamepad pressed last, while it is held.</summary>
    private Key direction;
    private ulong repeatsAt;

    /// <summary>The window and its picture in pixels, and how many pixels the window system counts as one unit.</summary>
    public ((int Width, int Height) Window, (int X, int Y, int Width, int Height) Picture, float Density) Place { get; set; }

    public void Take(in SDL_Event e, InputQueue input)
    {
        // Without a window manager, a click brings no focus.
        if (
            (SDL_EventType)e.type
            is SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN
                or SDL_EventType.SDL_EVENT_FINGER_DOWN
                or SDL_EventType.SDL_EVENT_KEY_DOWN
        )
            (IsAway, gamepadInUse) = (false, default);
        switch ((SDL_EventType)e.type)
        {
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                IsAway = false;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
            // One that was laid aside switches itself off after a while.
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED when e.gdevice.which == gamepadInUse:
                IsAway = true;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when IsLeftOfMouse(e.button):
                input.Touch(0, TouchPhase.Began, FromUnits(e.button.x, e.button.y));
                isMouseDown = true;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when isMouseDown && IsLeftOfMouse(e.button):
                input.Touch(0, TouchPhase.Ended, FromUnits(e.button.x, e.button.y));
                isMouseDown = false;
                break;
            // Not every release outside the window is told.
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE
            or SDL_EventType.SDL_EVENT_WINDOW_MOUSE_ENTER
                when isMouseDown && (SDL_GetGlobalMouseState(null, null) & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) == 0:
                float x,
                    y;
                SDL_GetMouseState(&x, &y);
                input.Touch(0, TouchPhase.Ended, FromUnits(x, y));
                isMouseDown = false;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.which != SDL_TOUCH_MOUSEID:
                SDL_ShowCursor();
                var place = FromUnits(e.motion.x, e.motion.y);
                input.MovePointer(place);
                if (isMouseDown)
                    input.Touch(0, TouchPhase.Moved, place);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.TurnWheel(e.wheel.y, FromUnits(e.wheel.mouse_x, e.wheel.mouse_y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                input.Touch(Finger(e.tfinger), TouchPhase.Began, Finger(e.tfinger.x, e.tfinger.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                input.Touch(Finger(e.tfinger), TouchPhase.Moved, Finger(e.tfinger.x, e.tfinger.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                input.Touch(Finger(e.tfinger), TouchPhase.Ended, Finger(e.tfinger.x, e.tfinger.y));
                fingers.Remove((long)e.tfinger.fingerID);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                input.Touch(Finger(e.tfinger), TouchPhase.Canceled, Finger(e.tfinger.x, e.tfinger.y));
                fingers.Remove((long)e.tfinger.fingerID);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.Type(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                input.Compose(e.edit.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !e.key.repeat || IsEditingKey(e.key.key):
                if (KeyOf(e.key.key) is var down and not Key.None)
                {
                    if (e.key.repeat)
                        input.ReleaseKey(down);
                    input.PressKey(down);
                }
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                input.ReleaseKey(KeyOf(e.key.key));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                SDL_OpenGamepad(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN:
                Press(input, KeyOf((SDL_GamepadButton)e.gbutton.button), e.gbutton.which, e.gbutton.timestamp);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                Lean(input, e.gaxis);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                Release(input, KeyOf((SDL_GamepadButton)e.gbutton.button));
                break;
        }
    }

    /// <summary>A held direction goes on through lists. The window system repeats keys, but not what a gamepad presses.</summary>
    /// <param name="now">In nanoseconds, as events count.</param>
    public void Repeat(InputQueue input, ulong now)
    {
        if (direction == Key.None || now < repeatsAt)
            return;
        input.ReleaseKey(direction);
        input.PressKey(direction, isOfGamepad: true);
        repeatsAt = now + RepeatsEvery;
    }

    private void Press(InputQueue input, Key key, SDL_JoystickID gamepad, ulong time)
    {
        if (key == Key.None)
            return;
        input.PressKey(key, isOfGamepad: true);
        (IsAway, gamepadInUse) = (false, gamepad);
        // The mouse's arrow would lie over the fight.
        SDL_HideCursor();
        if (key is Key.Left or Key.Right or Key.Up or Key.Down)
            (direction, repeatsAt) = (key, time + RepeatsAfter);
    }

    private void Release(InputQueue input, Key key)
    {
        input.ReleaseKey(key);
        if (key == direction)
            direction = Key.None;
    }

    /// <summary>A stick or a trigger presses a key for each way. It must come back a little before it presses again.</summary>
    private void Lean(InputQueue input, in SDL_GamepadAxisEvent e)
    {
        var held = leaning.GetValueOrDefault((e.which, e.axis));
        var (way, (back, forth)) = (e.value / 32768f, KeysOf((SDL_GamepadAxis)e.axis));
        var next =
            MathF.Abs(way) < (held == Key.None ? .6f : .4f) ? Key.None
            : way < 0 ? back
            : forth;
        if (next == held)
            return;
        Release(input, held);
        Press(input, leaning[(e.which, e.axis)] = next, e.which, e.timestamp);
    }

    /// <summary>A finger or a pen also presses the mouse; it is told once, as a finger.</summary>
    private static bool IsLeftOfMouse(in SDL_MouseButtonEvent e) =>
        e.Button == SDLButton.SDL_BUTTON_LEFT && e.which is not (SDL_TOUCH_MOUSEID or SDL_PEN_MOUSEID);

    /// <summary>Small numbers that stay while the finger is down; 0 is the mouse.</summary>
    private int Finger(SDL_TouchFingerEvent e)
    {
        var id = (long)e.fingerID;
        if (fingers.TryGetValue(id, out var number))
            return number;
        number = 1;
        while (fingers.ContainsValue(number))
            number++;
        return fingers[id] = number;
    }

    private Vector2 Finger(float x, float y) => InPicture(x * Place.Window.Width, y * Place.Window.Height);

    private Vector2 FromUnits(float x, float y) => InPicture(x * Place.Density, y * Place.Density);

    private Vector2 InPicture(float x, float y) => new(x - Place.Picture.X, Place.Window.Height - y - Place.Picture.Y);

    /// <summary>Keys that repeat while held, because they move through text and lists.</summary>
    private static bool IsEditingKey(SDL_Keycode key) =>
        key
            is SDL_Keycode.SDLK_BACKSPACE
                or SDL_Keycode.SDLK_DELETE
                or SDL_Keycode.SDLK_LEFT
                or SDL_Keycode.SDLK_RIGHT
                or SDL_Keycode.SDLK_UP
                or SDL_Keycode.SDLK_DOWN;

    private static Key KeyOf(SDL_Keycode key) =>
        key switch
        {
            >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(key - SDL_Keycode.SDLK_A),
            >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.D0 + (int)(key - SDL_Keycode.SDLK_0),
            >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Key.F1 + (int)(key - SDL_Keycode.SDLK_F1),
            SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Back,
            SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
            SDL_Keycode.SDLK_SPACE => Key.Space,
            SDL_Keycode.SDLK_TAB => Key.Tab,
            SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
            SDL_Keycode.SDLK_DELETE => Key.Delete,
            SDL_Keycode.SDLK_LEFT => Key.Left,
            SDL_Keycode.SDLK_RIGHT => Key.Right,
            SDL_Keycode.SDLK_UP => Key.Up,
            SDL_Keycode.SDLK_DOWN => Key.Down,
            SDL_Keycode.SDLK_HOME => Key.Home,
            SDL_Keycode.SDLK_END => Key.End,
            SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
            SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
            SDL_Keycode.SDLK_LSHIFT or SDL_Keycode.SDLK_RSHIFT => Key.Shift,
            SDL_Keycode.SDLK_LCTRL or SDL_Keycode.SDLK_RCTRL => Key.Control,
            SDL_Keycode.SDLK_LALT => Key.Alt,
            _ => Key.None,
        };

    private static Key KeyOf(SDL_GamepadButton button) =>
        button switch
        {
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => PadKey.South,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => PadKey.East,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => PadKey.Start,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => PadKey.West,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => PadKey.North,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => PadKey.LeftShoulder,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => PadKey.RightShoulder,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK => PadKey.LeftStick,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK => PadKey.RightStick,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK => PadKey.Select,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => Key.Left,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => Key.Right,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => Key.Up,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => Key.Down,
            _ => Key.None,
        };

    /// <summary>For left or up, and for right or down. Triggers are only pulled one way.</summary>
    private static (Key Back, Key Forth) KeysOf(SDL_GamepadAxis axis) =>
        axis switch
        {
            SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX => (Key.Left, Key.Right),
            SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY => (Key.Up, Key.Down),
            SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY => (PadKey.RightStickUp, PadKey.RightStickDown),
            SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER => (Key.None, PadKey.LeftTrigger),
            SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER => (Key.None, PadKey.RightTrigger),
            _ => default,
        };
}
