/*
 * Copies pictures from the first listed camera into a texture that the caller holds. Start chooses
 * a size and opens the device; TakeFrame is then called again and again, and returns false until
 * the user has agreed and a new frame has come. A null camera pointer means stopped, so Start can
 * follow Stop.
 */
using SDL;
using Vortan.Engine.Drawing;
using static SDL.SDL3;

namespace Vortan.Engine.Desktop;

/// <summary>The first camera that the system knows.</summary>
public sealed unsafe class WebCamera : IWebCamera, IDisposable
{
    private SDL_Camera* camera;
    /// <summary>
    /// Keeps the subsystem's start to one, however often Exists is read, so that the single quit in
    /// Dispose matches it.
    /// </summary>
    private bool isReady;

    public bool Exists
    {
        get
        {
            // Only now: on some machines the first look at cameras takes a while.
            isReady = isReady || SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
            using var found = SDL_GetCameras();
            return found is { Count: > 0 };
        }
    }

    /// <summary>
    /// Null while the user has not answered yet; false when refused or when no camera is open.
    /// </summary>
    public bool? IsAllowed =>
        camera == null
            ? false
            : SDL_GetCameraPermissionState(camera) switch
            {
                0 => null,
                var state => state > 0,
            };

    public void Start(int side, int framesPerSecond)
    {
        if (camera != null || !Exists)
            return;
        using var found = SDL_GetCameras();
        if (found is not { Count: > 0 })
            return;
        var wanted = new SDL_CameraSpec
        {
            format = SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888,
            framerate_numerator = framesPerSecond,
            framerate_denominator = 1,
        };
        (wanted.width, wanted.height) = SizeFor(found[0], side);
        camera = SDL_OpenCamera(found[0], &wanted);
        if (camera == null)
            Log.Warning($"The camera does not open: {SDL_GetError()}");
    }

    public bool TakeFrame(ref Texture? picture)
    {
        if (IsAllowed != true)
            return false;
        ulong time;
        var frame = SDL_AcquireCameraFrame(camera, &time);
        if (frame == null)
            return false;
        if (picture?.Width != frame->w || picture.Height != frame->h)
            picture = new Texture("camera", frame->w, frame->h);
        // Row by row, as the pitch can exceed the width times 4 bytes, while the texture's rows
        // lie close together.
        for (var row = 0; row < frame->h; row++)
            new ReadOnlySpan<byte>((byte*)frame->pixels + row * frame->pitch, frame->w * 4).CopyTo(
                picture.Pixels.AsSpan(row * frame->w * 4)
            );
        // The frame's pixels belong to SDL and may not be read after this.
        SDL_ReleaseCameraFrame(camera, frame);
        picture.MarkChanged();
        return true;
    }

    public void Stop()
    {
        if (camera != null)
            SDL_CloseCamera(camera);
        camera = null;
    }

    public void Dispose()
    {
        // The camera must close before its subsystem ends.
        Stop();
        if (isReady)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
    }

    /// <summary>One of the camera's own sizes: others would be stretched.</summary>
    private static (int Width, int Height) SizeFor(SDL_CameraID id, int side)
    {
        using var formats = SDL_GetCameraSupportedFormats(id);
        var sizes = new List<(int Width, int Height)>();
        for (var i = 0; i < formats?.Count; i++)
            sizes.Add((formats[i].width, formats[i].height));
        sizes.Sort(static (a, b) => (a.Width * a.Height).CompareTo(b.Width * b.Height));
        // The smallest size whose shorter side suffices, else the largest: of 640x480 and
        // 1280x720, a side of 600 takes the second, and so does 1000. Without formats it is (0,
        // 0).
        return sizes.Find(size => Math.Min(size.Width, size.Height) >= side) is { Width: > 0 } enough ? enough : sizes.LastOrDefault();
    }
}
