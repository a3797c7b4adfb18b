using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using Vortan.Engine.Input;
using static SDL.SDL3;
using Texture = Vortan.Engine.Drawing.Texture;

namespace Vortan.Engine.Desktop;

/// <summary>The game's window with its OpenGL surface. Without a display it uses SDL's offscreen driver; the picture can then be read.</summary>
public sealed unsafe class Window : IPlatform, IDisposable
{
    private const int MinWidth = 240;

    /// <summary>Milliseconds after a press in which the system may not turn the screen dark: it doesn't notice gamepads.</summary>
    private const ulong StaysBright = 300_000;
    private const SDL_WindowFlags Large = SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    private readonly InputDevices devices = new();
    private int refreshes = 1;
    private ulong usedAt;

    /// <summary>
    /// F11 or Enter, while it is held. The window changes when it is released: on some desktops the window loses the focus for a moment
    /// then, after which a held key would count as pressed again.
    /// </summary>
    private SDL_Keycode? fullScreenKey;
    private Form form;

    /// <param name="size">Null for a window as the player left it.</param>
    public Window(string title, (int Width, int Height)? size, string dataFolder, bool isHidden = false)
    {
        DataFolder = dataFolder;
        SDL_SetAppMetadata(title, null, title);
        // Asked by default, and even a small window would then switch off the desktop's effects.
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
        if (isHidden)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
        {
            // No display: a server or a container.
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
            if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
                throw new WindowException($"No picture is possible here: {SDL_GetError()}");
        }
        HasDisplay = SDL_GetCurrentVideoDriver() is not ("offscreen" or "dummy");
        var (width, height) = size ?? (540, 960);
        form = HasDisplay ? FitOnScreen(width, height, size == null ? LastForm() : null) : new(width, height);
        window = Open(title, form);
        if (window == null)
        {
            // Some remote desktops have no GLX.
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            SDL_SetHint(SDL_HINT_VIDEO_FORCE_EGL, "1");
            if (SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
                window = Open(title, form);
        }
        if (window == null)
            throw new WindowException($"The window could not be opened: {SDL_GetError()}");
        context = SDL_GL_CreateContext(window);
        if (context == null)
            throw new WindowException($"OpenGL 3.3 is missing: {SDL_GetError()}");
        SDL_GL_SetSwapInterval(HasDisplay ? 1 : 0);
        if (HasDisplay)
            SDL_SetWindowMinimumSize(window, MinWidth, MinWidth * 16 / 9);
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        ReadSize();
        // Gamepads are a comfort; their absence is not worth a word.
        SDL_Init(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }

    private static SDL_Window* Open(string title, Form form)
    {
        // SDL forgets them when its video system starts again.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        var flags =
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        // It comes with its first picture: until then it would be black.
        return SDL_CreateWindow(title, form.Width, form.Height, flags | form.State | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
    }

    public GL Gl { get; }
    public bool HasDisplay { get; }
    public string DataFolder { get; }
    private string FormFile => Path.Combine(DataFolder, "window-size");
    private string Title => SDL_GetWindowTitle(window) ?? "";
    public bool IsClosed { get; private set; }

    /// <summary>A failure is shown, and nothing looks at <see cref="IsClosed"/> until the player has read it.</summary>
    public bool IsTelling { get; private set; }

    /// <summary>Also true while the window is wholly covered, as Wayland doesn't tell the two apart.</summary>
    public bool IsMinimized { get; private set; }

    /// <summary>A long load runs. The screen stays bright.</summary>
    public bool IsBusy { private get; set; }

    /// <summary>Pixels of the whole window.</summary>
    public (int Width, int Height) Size { get; private set; }

    /// <summary>
    /// The part that shows the game: upright between 9:21 and 9:16, in the middle. What lies behind it fills a wider window.
    /// </summary>
    public (int X, int Y, int Width, int Height) Picture
    {
        get
        {
            var (w, h) = Size;
            var width = Math.Min(w, h * 9 / 16);
            var height = Math.Min(h, width * 21 / 9);
            return ((w - width) / 2, (h - height) / 2, width, height);
        }
    }

    public string Clipboard
    {
        get => SDL_HasClipboardText() ? SDL_GetClipboardText() ?? "" : "";
        set => SDL_SetClipboardText(value);
    }

    public bool IsAway => devices.IsAway;

    /// <summary>Closes the window as its close button does. Can be called from any thread.</summary>
    public void Close() => IsClosed = true;

    public bool OpenExternal(Uri address) => address.Scheme is "http" or "https" && SDL_OpenURL(address.AbsoluteUri);

    public Action? OpenCameraSettings =>
        (
            OperatingSystem.IsWindows() ? "ms-settings:privacy-webcam"
            : OperatingSystem.IsMacOS() ? "x-apple.systempreferences:com.apple.preference.security?Privacy_Camera"
            : null
        )
            is { } page
            ? () => SDL_OpenURL(page)
            : null;

    public void CallAttention(string title, string message)
    {
        SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
        if (OperatingSystem.IsLinux())
            SystemNotice.Show(Title, title, message);
    }

    /// <summary>For failures before the game can show anything itself. Returns when the user has read it.</summary>
    public void Tell(string message)
    {
        Console.Error.WriteLine(message);
        if (!HasDisplay)
            return;
        IsTelling = true;
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, Title, message, window);
        IsTelling = false;
    }

    public void SetTextInput(bool isOn, Box area = default)
    {
        if (!isOn)
        {
            SDL_StopTextInput(window);
            return;
        }
        if (!SDL_TextInputActive(window))
            SDL_StartTextInput(window);
        // The input method opens its list next to this place: in window units from the top left.
        var (picture, density) = (Picture, SDL_GetWindowPixelDensity(window));
        var top = Size.Height - picture.Y - area.Y - area.Height;
        var rect = new SDL_Rect
        {
            x = (int)((picture.X + area.X) / density),
            y = (int)(top / density),
            w = (int)(area.Width / density),
            h = (int)(area.Height / density),
        };
        SDL_SetTextInputArea(window, &rect, 0);
    }

    /// <summary>The picture in title bars and task lists.</summary>
    public void SetIcon(Texture icon)
    {
        // Window systems want straight colours.
        using var picture = SKImage.FromPixelCopy(
            new SKImageInfo(icon.Width, icon.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            icon.Pixels
        );
        var straight = new byte[icon.Pixels.Length];
        fixed (byte* pixels = straight)
        {
            picture.ReadPixels(new SKImageInfo(icon.Width, icon.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)pixels);
            var surface = SDL_CreateSurfaceFrom(
                icon.Width,
                icon.Height,
                SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888,
                (nint)pixels,
                icon.Width * 4
            );
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Hands everything that happened since the last frame to the game.</summary>
    public void Poll(InputQueue input)
    {
        devices.Place = (Size, Picture, SDL_GetWindowPixelDensity(window));
        input.ScreenSize = new(Picture.Width, Picture.Height);
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            switch ((SDL_EventType)e.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    IsClosed = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
                    ReadSize();
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when IsForFullScreen(e.key):
                    fullScreenKey = e.key.key;
                    break;
                case SDL_EventType.SDL_EVENT_KEY_UP when e.key.key == fullScreenKey:
                    fullScreenKey = null;
                    SDL_SetWindowFullscreen(window, (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) == 0);
                    break;
                default:
                    devices.Take(e, input);
                    break;
            }
        }
        devices.Repeat(input, SDL_GetTicksNS());
        var flags = SDL_GetWindowFlags(window);
        IsMinimized = (flags & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)) != 0;
        if (!IsMinimized)
            RememberForm(flags & Large);
        input.NextFrame();
        if (input.IsAnythingHeld || IsBusy)
            usedAt = SDL_GetTicks();
        _ = IsMinimized || SDL_GetTicks() - usedAt > StaysBright ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
    }

    private static bool IsForFullScreen(in SDL_KeyboardEvent e) =>
        !e.repeat
        && (
            e.key == SDL_Keycode.SDLK_F11
            || e.key is SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER && (e.mod & SDL_Keymod.SDL_KMOD_ALT) != 0
        );

    /// <summary>
    /// Lets the screen show each picture for the same time, if the rate fits its own. By the clock alone, some pictures would come just
    /// before or after a refresh, and stand too long or too short.
    /// </summary>
    public void Pace(int rate)
    {
        if (!HasDisplay)
            return;
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        var wanted = mode == null ? 1 : RefreshesOf(mode->refresh_rate, rate);
        if (wanted != refreshes)
            SDL_GL_SetSwapInterval(refreshes = wanted);
    }

    /// <summary>How many refreshes of a screen a picture lasts; 1 if they can't all last equally long.</summary>
    internal static int RefreshesOf(float screen, int rate)
    {
        var count = MathF.Round(screen / rate);
        // The game's loop waits for a slower screen, but not for a faster one.
        return count * rate / screen is > .997f and < 1.02f ? (int)count : 1;
    }

    public void Show() => SDL_GL_SwapWindow(window);

    /// <summary>Opens the window with a picture in it before there is anything that could draw the game. Its middle is seen.</summary>
    public void Greet(Texture picture)
    {
        var (texture, framebuffer) = (Gl.GenTexture(), Gl.GenFramebuffer());
        Gl.BindTexture(TextureTarget.Texture2D, texture);
        fixed (byte* pixels = picture.Pixels)
            Gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba8,
                (uint)picture.Width,
                (uint)picture.Height,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                pixels
            );
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        Gl.FramebufferTexture2D(
            FramebufferTarget.ReadFramebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D,
            texture,
            0
        );
        SDL_ShowWindow(window);
        if (form.State != 0)
        {
            // The desktop decides how large it is, and OpenGL follows with the next picture.
            SDL_SyncWindow(window);
            Show();
            ReadSize();
        }
        // Pictures begin at their top, windows at their foot. This one is wider than most windows.
        var place = Picture;
        var beside = (place.Height * picture.Width / picture.Height - place.Width) / 2;
        Gl.BlitFramebuffer(
            0,
            picture.Height,
            picture.Width,
            0,
            place.X - beside,
            place.Y,
            place.X + place.Width + beside,
            place.Y + place.Height,
            ClearBufferMask.ColorBufferBit,
            BlitFramebufferFilter.Linear
        );
        Show();
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        Gl.BindTexture(TextureTarget.Texture2D, 0);
        Gl.DeleteFramebuffer(framebuffer);
        Gl.DeleteTexture(texture);
    }

    public void Dispose()
    {
        var last = form;
        if (HasDisplay)
            SDL_SaveFile(FormFile, (nint)(&last), (nuint)sizeof(Form));
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>The last form, or else as large as the user has things on this screen. Never larger than the screen.</summary>
    private static Form FitOnScreen(int width, int height, Form? last)
    {
        const float WithoutFrame = .94f;
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect free;
        if (!SDL_GetDisplayUsableBounds(display, &free))
            return last ?? new(width, height);
        if (last is { } form)
            return new(Cut(form.Width, free.w), Cut(form.Height, free.h), form.State & Large);
        var scale = Math.Min(
            Math.Max(1, SDL_GetDisplayContentScale(display)),
            WithoutFrame * Math.Min((float)free.w / width, (float)free.h / height)
        );
        return new((int)(width * scale), (int)(height * scale));

        // A window that the player made as high as the screen keeps its height.
        static int Cut(int length, int room) => length <= room ? length : (int)(room * WithoutFrame);
    }

    private Form? LastForm()
    {
        nuint length = 0;
        var file = SDL_LoadFile(FormFile, &length);
        Form? last = length == (nuint)sizeof(Form) ? *(Form*)file : null;
        SDL_free(file);
        // After a power failure, a file can hold zeros.
        return last is { Width: >= MinWidth } ? last : null;
    }

    private void RememberForm(SDL_WindowFlags state)
    {
        int w,
            h;
        SDL_GetWindowSize(window, &w, &h);
        // In full screen, the system doesn't tell whether the window is maximised behind it.
        if (state == SDL_WindowFlags.SDL_WINDOW_FULLSCREEN)
            state |= form.State;
        form = state == 0 ? new(w, h) : form with { State = state };
    }

    private void ReadSize()
    {
        int w,
            h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        Size = (Math.Max(1, w), Math.Max(1, h));
    }

    /// <summary>
    /// Size without <see cref="Large"/>, and which of these states the window is in. Lies in the profile as in memory.
    /// </summary>
    private readonly record struct Form(int Width, int Height, SDL_WindowFlags State = default);
}

/// <summary>Why no window could be opened, in words for the player.</summary>
public sealed class WindowException(string message) : Exception(message);
