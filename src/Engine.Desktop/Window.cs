using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using Vortan.Engine.Input;
using Texture = Vortan.Engine.Drawing.Texture;
using static SDL.SDL3;

namespace Vortan.Engine.Desktop;

/// <summary>
/// The game's window with its OpenGL surface. Without a display it runs all the same on SDL's offscreen driver; the
/// picture can then be read.
/// </summary>
public sealed unsafe class Window : IPlatform, IDisposable
{
    private const int MinWidth = 240;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;

    public Window(string title, int width, int height, string dataFolder, bool isHidden = false)
    {
        DataFolder = dataFolder;
        SDL_SetHint(SDL_HINT_APP_NAME, title);
        if (isHidden) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            // No display: a server or a container.
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
            if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new WindowException($"No picture is possible here: {SDL_GetError()}");
        }
        HasDisplay = SDL_GetCurrentVideoDriver() is not ("offscreen" or "dummy");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (HasDisplay) (width, height) = FitOnScreen(width, height);
        window = SDL_CreateWindow(title, width, height, HasDisplay ? flags : flags | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (window == null) throw new WindowException($"The window could not be opened: {SDL_GetError()}");
        context = SDL_GL_CreateContext(window);
        if (context == null) throw new WindowException($"OpenGL 3.3 is missing: {SDL_GetError()}");
        SDL_GL_SetSwapInterval(HasDisplay ? 1 : 0);
        if (HasDisplay) SDL_SetWindowMinimumSize(window, MinWidth, MinWidth * 16 / 9);
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        ReadSize();
        // Gamepads are a comfort; their absence is not worth a word.
        SDL_Init(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }

    public GL Gl { get; }
    public bool HasDisplay { get; }
    public string DataFolder { get; }
    public bool IsClosed { get; private set; }
    public bool IsMinimized { get; private set; }
    /// <summary>Pixels of the whole window.</summary>
    public (int Width, int Height) Size { get; private set; }

    /// <summary>The part that shows the game: portrait between 9:21 and 3:4, in the middle.</summary>
    public (int X, int Y, int Width, int Height) Picture
    {
        get
        {
            var (w, h) = Size;
            var width = Math.Min(w, h * 3 / 4);
            var height = Math.Min(h, width * 21 / 9);
            return ((w - width) / 2, (h - height) / 2, width, height);
        }
    }

    public string Clipboard { get => SDL_HasClipboardText() ? SDL_GetClipboardText() ?? "" : ""; set => SDL_SetClipboardText(value); }

    public event Action<bool>? FocusChanged;

    public bool OpenExternal(Uri address) => address.Scheme is "http" or "https" && SDL_OpenURL(address.AbsoluteUri);

    public void CallAttention() => SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);

    public void SetTextInput(bool isOn, Box area = default)
    {
        if (!isOn) { SDL_StopTextInput(window); return; }
        if (!SDL_TextInputActive(window)) SDL_StartTextInput(window);
        // The input method opens its list beside this place: in window units from the top left.
        var (picture, density) = (Picture, SDL_GetWindowPixelDensity(window));
        var top = Size.Height - picture.Y - area.Y - area.Height;
        var rect = new SDL_Rect { x = (int)((picture.X + area.X) / density), y = (int)(top / density), w = (int)(area.Width / density), h = (int)(area.Height / density) };
        SDL_SetTextInputArea(window, &rect, 0);
    }

    /// <summary>The picture in title bars and task lists.</summary>
    public void SetIcon(Texture icon)
    {
        // Window systems want straight colours.
        using var picture = SKImage.FromPixelCopy(new SKImageInfo(icon.Width, icon.Height, SKColorType.Rgba8888, SKAlphaType.Premul), icon.Pixels);
        var straight = new byte[icon.Pixels.Length];
        fixed (byte* pixels = straight)
        {
            picture.ReadPixels(new SKImageInfo(icon.Width, icon.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)pixels);
            var surface = SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)pixels, icon.Width * 4);
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Hands everything that happened since the last frame to the game.</summary>
    public void Poll(InputQueue input)
    {
        var picture = Picture;
        input.ScreenSize = new(picture.Width, picture.Height);
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            switch ((SDL_EventType)e.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED: IsClosed = true; break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_RESIZED: ReadSize(); break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED: IsMinimized = true; break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED: IsMinimized = false; break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: FocusChanged?.Invoke(true); break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: FocusChanged?.Invoke(false); break;
                // A finger also moves the mouse; it is told once, as a finger.
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.which != SDL_TOUCH_MOUSEID && e.button.Button == SDLButton.SDL_BUTTON_LEFT: input.Touch(0, TouchPhase.Began, Place(e.button.x, e.button.y)); isMouseDown = true; break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.which != SDL_TOUCH_MOUSEID && e.button.Button == SDLButton.SDL_BUTTON_LEFT: input.Touch(0, TouchPhase.Ended, Place(e.button.x, e.button.y)); isMouseDown = false; break;
                case SDL_EventType.SDL_EVENT_MOUSE_MOTION when isMouseDown && e.motion.which != SDL_TOUCH_MOUSEID: input.Touch(0, TouchPhase.Moved, Place(e.motion.x, e.motion.y)); break;
                case SDL_EventType.SDL_EVENT_MOUSE_WHEEL: input.TurnWheel(e.wheel.y, Place(e.wheel.mouse_x, e.wheel.mouse_y)); break;
                case SDL_EventType.SDL_EVENT_FINGER_DOWN: input.Touch(Finger(e.tfinger), TouchPhase.Began, Finger(e.tfinger.x, e.tfinger.y)); break;
                case SDL_EventType.SDL_EVENT_FINGER_MOTION: input.Touch(Finger(e.tfinger), TouchPhase.Moved, Finger(e.tfinger.x, e.tfinger.y)); break;
                case SDL_EventType.SDL_EVENT_FINGER_UP: input.Touch(Finger(e.tfinger), TouchPhase.Ended, Finger(e.tfinger.x, e.tfinger.y)); fingers.Remove((long)e.tfinger.fingerID); break;
                case SDL_EventType.SDL_EVENT_FINGER_CANCELED: input.Touch(Finger(e.tfinger), TouchPhase.Canceled, Finger(e.tfinger.x, e.tfinger.y)); fingers.Remove((long)e.tfinger.fingerID); break;
                case SDL_EventType.SDL_EVENT_TEXT_INPUT: input.Type(e.text.GetText() ?? ""); break;
                case SDL_EventType.SDL_EVENT_TEXT_EDITING: input.Compose(e.edit.GetText() ?? ""); break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when !e.key.repeat || IsEditingKey(e.key.key): if (KeyOf(e.key.key) is var down and not Key.None) { if (e.key.repeat) input.ReleaseKey(down); input.PressKey(down); } break;
                case SDL_EventType.SDL_EVENT_KEY_UP: input.ReleaseKey(KeyOf(e.key.key)); break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED: SDL_OpenGamepad(e.gdevice.which); break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN: if (KeyOf((SDL_GamepadButton)e.gbutton.button) is var pressed and not Key.None) input.PressKey(pressed); break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION: Lean(input, (SDL_GamepadAxis)e.gaxis.axis, e.gaxis.value / 32768f); break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP: input.ReleaseKey(KeyOf((SDL_GamepadButton)e.gbutton.button)); break;
            }
        }
        input.NextFrame();
    }

    public void Show() => SDL_GL_SwapWindow(window);

    public void Dispose()
    {
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>The left stick points like the directions below it. It must come back a little before it points again.</summary>
    private void Lean(InputQueue input, SDL_GamepadAxis axis, float way)
    {
        if (axis is not (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX or SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY)) return;
        ref var held = ref leaning[(int)axis];
        var next = MathF.Abs(way) < (held == Key.None ? .6f : .4f) ? Key.None
            : axis == SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX ? way < 0 ? Key.Left : Key.Right : way < 0 ? Key.Up : Key.Down;
        if (next == held) return;
        if (held != Key.None) input.ReleaseKey(held);
        if (next != Key.None) input.PressKey(next);
        held = next;
    }
    private readonly Key[] leaning = new Key[2];

    private bool isMouseDown;
    private readonly Dictionary<long, int> fingers = [];

    /// <summary>Small numbers that stay while the finger is down; 0 is the mouse.</summary>
    private int Finger(SDL_TouchFingerEvent e)
    {
        var id = (long)e.fingerID;
        if (fingers.TryGetValue(id, out var number)) return number;
        number = 1;
        while (fingers.ContainsValue(number)) number++;
        return fingers[id] = number;
    }

    private Vector2 Finger(float x, float y) => InPicture(x * Size.Width, y * Size.Height);

    private Vector2 Place(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(window);
        return InPicture(x * density, y * density);
    }

    private Vector2 InPicture(float x, float y) { var p = Picture; return new(x - p.X, Size.Height - y - p.Y); }

    /// <summary>As large as the user has things on this screen, but never larger than the screen.</summary>
    private static (int Width, int Height) FitOnScreen(int width, int height)
    {
        const float WithoutFrame = .94f;
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect free;
        if (!SDL_GetDisplayUsableBounds(display, &free)) return (width, height);
        var scale = Math.Min(Math.Max(1, SDL_GetDisplayContentScale(display)), WithoutFrame * Math.Min((float)free.w / width, (float)free.h / height));
        return ((int)(width * scale), (int)(height * scale));
    }

    private void ReadSize()
    {
        int w, h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        Size = (Math.Max(1, w), Math.Max(1, h));
    }

    /// <summary>Keys that repeat while held, because they move through text and lists.</summary>
    private static bool IsEditingKey(SDL_Keycode key) => key is SDL_Keycode.SDLK_BACKSPACE or SDL_Keycode.SDLK_DELETE or SDL_Keycode.SDLK_LEFT or SDL_Keycode.SDLK_RIGHT or SDL_Keycode.SDLK_UP or SDL_Keycode.SDLK_DOWN;

    private static Key KeyOf(SDL_Keycode key) => key switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(key - SDL_Keycode.SDLK_A),
        >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.D0 + (int)(key - SDL_Keycode.SDLK_0),
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Key.F1 + (int)(key - SDL_Keycode.SDLK_F1),
        SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Back,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_SPACE => Key.Space, SDL_Keycode.SDLK_TAB => Key.Tab, SDL_Keycode.SDLK_BACKSPACE => Key.Backspace, SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_LEFT => Key.Left, SDL_Keycode.SDLK_RIGHT => Key.Right, SDL_Keycode.SDLK_UP => Key.Up, SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home, SDL_Keycode.SDLK_END => Key.End, SDL_Keycode.SDLK_PAGEUP => Key.PageUp, SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_LSHIFT or SDL_Keycode.SDLK_RSHIFT => Key.Shift, SDL_Keycode.SDLK_LCTRL or SDL_Keycode.SDLK_RCTRL => Key.Control, SDL_Keycode.SDLK_LALT => Key.Alt,
        _ => Key.None,
    };

    private static Key KeyOf(SDL_GamepadButton button) => button switch
    {
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => Key.Enter, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => Key.Back,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => Key.D1, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => Key.D2,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => Key.Q, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => Key.E,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => Key.Left, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => Key.Right,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => Key.Up, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => Key.Down,
        _ => Key.None,
    };
}

/// <summary>Why no window could be opened, in words for the player.</summary>
public sealed class WindowException(string message) : Exception(message);
