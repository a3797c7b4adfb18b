using Silk.NET.OpenGL;
using Vortan.Engine.Desktop.Gl;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Surface = Vortan.Engine.Desktop.Gl.Surface;
using Texture = Vortan.Engine.Drawing.Texture;

namespace Vortan.Engine.Desktop;

/// <summary>
/// Draws a world as it stands after its step: render targets first, because others show them, then the window's cameras
/// in their order and the canvases over them.
/// </summary>
public sealed unsafe class Renderer : IPhotographer
{
    private const int TrimFrames = 300;
    private const float LeastPlainScale = .55f,
        // For what is drawn only to be ready, behind a picture that stays.
        HiddenScale = .1f;

    private readonly Device device;
    private readonly Surfaces surfaces;
    private readonly Pictures pictures;
    private readonly ScenePainter scene;
    private readonly CanvasPainter interfaces;
    private readonly FilterChain filters;
    private readonly Margins margins;
    private readonly List<Material> edges = [new("Edges")],
        silhouettes = [new Material("Edges").Set("_Clear", 1)];
    private readonly Material fading = new("Still"),
        ruled = new("RuleFade");
    private Surface? picture,
        frozen,
        kept;
    private Still? still;
    private (PixelArea Part, (int Width, int Height) Window) shown;
    private (Veil Veil, (int Width, int Height) Window)? frozenBelow;

    /// <summary>The window is wider than the picture: what is as wide as that goes on to the window's edges.</summary>
    private bool hasSides;
    private int frame;

    public Renderer(GL gl)
    {
        device = new Device(gl);
        surfaces = new Surfaces(device);
        pictures = new Pictures(device, surfaces);
        var shaders = new ShaderLibrary(device);
        scene = new ScenePainter(device, shaders, pictures);
        interfaces = new CanvasPainter(device, shaders, pictures);
        filters = new FilterChain(device, shaders, surfaces, pictures);
        margins = new Margins(device, scene, interfaces, filters);
        // In software each sample costs as much as a picture.
        Samples = IsSoftware ? 1 : device.Samples;
    }

    public FrameStatistics Statistics => device.Statistics;

    /// <summary>True when the processor does the graphics card's work: costly extras stay off.</summary>
    public bool IsSoftware => device.IsSoftware;
    public string DeviceName => device.Name;
    public string DeviceVendor => device.Vendor;
    public int DeviceMemory => device.Memory;

    /// <summary>An unseen window needs no copy of the picture; <see cref="Read"/> takes it from where it was drawn.</summary>
    public bool IsSeen { get; init; } = true;

    /// <summary>Samples per pixel that smooth the edges of 3D scenes.</summary>
    public int Samples { get; set; }

    /// <summary>Whether a filter smooths the edges of what is drawn with one sample. Only who measures its cost goes without.</summary>
    public bool HasSmoothEdges { get; set; } = true;

    /// <summary>Draws the world into a part of the window, measured in pixels from its bottom left, and what surrounds it.</summary>
    public void Render(World world, (int X, int Y, int Width, int Height) part, (int Width, int Height) window)
    {
        var (x, y, width, height) = part;
        if (width <= 0 || height <= 0)
            return;
        using var _ = world.Enter();
        Statistics.Clear();
        var view = SceneView.Of(world);
        device.DroppedMipmaps = view.DroppedMipmaps;
        Keep(view.Still);
        if (picture?.Width != width || picture.Height != height)
        {
            picture?.Dispose();
            picture = new Surface(device, width, height, hasDepth: true);
        }
        if (view.Cameras.Exists(camera => camera.Target is not { } target || !Keeps(view, target)))
            scene.Prepare(view, Lighting.Of(world), world.Clock.Time);
        view.Cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
        var canvases = CanvasList.Of(world).InOrder;

        foreach (var camera in view.Cameras)
            if (camera.Target is { } target && !Keeps(view, target))
                DrawTarget(camera, view, target);

        var veil = view.Veil;
        shown = (new(x, y, width, height), window);
        hasSides = IsNarrow && height == window.Height;
        view.IsWide = hasSides && view.Cameras.Exists(Margins.IsFilm);
        if (hasSides && !view.IsWide)
            margins.Begin(shown.Part, window.Width, window.Height);
        if (!ShowFrozen(veil, picture))
        {
            device.BindFramebuffer(picture.Framebuffer);
            device.Clear(Color.Black, colors: true, depth: true);
            foreach (var camera in view.Cameras)
                if (camera.Target == null)
                    DrawScaled(camera, view, picture, Samples, IsHidden ? HiddenScale : view.ScaleFor(height));
            if (view.IsWide)
                margins.Film(view, picture, shown.Part, window.Width, window.Height);
            if (
                HasSmoothEdges
                && Samples == 1
                && !IsHidden
                && view.ScaleFor(height) == 1
                && view.Cameras.Exists(static camera => camera.Target == null)
            )
                filters.Apply(edges, picture, new(0, 0, width, height));
            for (var i = 0; i < canvases.Count; i++)
                if (veil?.IsOver(canvases[i]) != false)
                    DrawInterface(canvases[i], picture);
            if (veil != null)
                Cover(veil, picture);
        }
        for (var i = 0; veil != null && i < canvases.Count; i++)
            if (!veil.IsOver(canvases[i]))
                DrawInterface(canvases[i], picture);

        if (IsNarrow && !hasSides)
            margins.Reflect(picture, window.Width, window.Height);
        if (IsSeen)
        {
            if (IsNarrow)
            {
                device.BindFramebuffer(0);
                device.Clear(Color.Hex(0x150D28), colors: true, depth: false);
            }
            Compose(0);
        }
        else
            // Nothing else sends the commands on: without a graphics card, they and their pictures would pile up.
            device.Gl.Flush();
        scene.EndFrame();
        interfaces.EndFrame();
        pictures.EndFrame();
        surfaces.EndFrame();
        // Software keeps its pictures in this process, which would hold on to their room.
        if (++frame % TrimFrames != 0 || !IsSoftware || !device.HasFreed)
            return;
        device.HasFreed = false;
        Task.Run(FreeMemory.Trim);
    }

    /// <summary>Returns when the GPU has done everything: without it, measurements only see how fast commands are written.</summary>
    public void Finish() => device.Gl.Finish();

    /// <summary>What the window shows.</summary>
    public Texture Read()
    {
        if (picture == null)
            return new Texture("window", 1, 1);
        if (!IsNarrow)
            return Read(picture, "window");
        using var whole = new Surface(device, shown.Window.Width, shown.Window.Height, hasDepth: false);
        Compose(whole.Framebuffer);
        return Read(whole, "window");
    }

    /// <summary>Keeps a copy of the last frame while it is needed, before anything new is drawn.</summary>
    private void Keep(Still? wanted)
    {
        if (still == wanted)
            return;
        kept?.Dispose();
        (still, kept) = (wanted, null);
        if (wanted == null || picture == null)
            return;
        var last = new Surface(device, shown.Window.Width, shown.Window.Height, hasDepth: false);
        Compose(last.Framebuffer);
        kept = last;
    }

    /// <param name="area">Of the whole window, as seen from the surface.</param>
    private void LayKept(Surface surface, PixelArea area)
    {
        if (kept == null)
            return;
        // A window that has another form by now shows a part of it.
        var form = (float)kept.Width * area.Height / (kept.Height * area.Width);
        var way = still!.Rule is { } rule ? ruled.Set("_Rule", rule) : fading;
        way.Set("_Strength", still.Strength).Set("_Scale", still.Scale);
        filters.Lay(way.Set("_Part", new Vector4(MathF.Min(1, 1 / form), MathF.Min(1, form), 0, 0)), kept, surface.Framebuffer, area);
    }

    private void DrawInterface(Canvas canvas, Surface picture)
    {
        if (still?.Under == canvas)
        {
            LayKept(picture, new(-shown.Part.X, -shown.Part.Y, shown.Window.Width, shown.Window.Height));
            // Canvases over it go on at the sides, too.
            if (hasSides && margins.Around is { } around)
                LayKept(around, new(0, 0, around.Width, around.Height));
        }
        interfaces.Draw(canvas, picture, hasSides ? Margins.Spread(shown.Part, shown.Window.Width) : 1);
        if (hasSides)
            margins.Draw(canvas, shown.Part, shown.Window.Width);
    }

    /// <summary>The last picture still covers the window, and software would take as long for what is below as for what is seen.</summary>
    private bool IsHidden => IsSoftware && kept != null && still is { Strength: >= 1 };

    private bool IsNarrow => shown.Part.Width < shown.Window.Width || shown.Part.Height < shown.Window.Height;

    private void Compose(uint framebuffer)
    {
        if (IsNarrow)
            margins.Show(framebuffer, shown.Window.Width, shown.Window.Height);
        device.Copy(picture!.Framebuffer, new(0, 0, picture.Width, picture.Height), framebuffer, shown.Part);
    }

    public Texture Take(Camera camera, int width, int height)
    {
        var view = SceneView.Of(World.Current);
        scene.Prepare(view, Lighting.Of(World.Current), World.Current.Clock.Time);
        using var target = new Surface(device, width, height, hasDepth: true);
        device.Clear(Color.Clear, colors: true, depth: true);
        DrawScaled(camera, view, target, Samples, 1);
        return Read(target, "photo");
    }

    private Texture Read(Surface surface, string name)
    {
        var (width, height) = (surface.Width, surface.Height);
        device.BindFramebuffer(surface.Framebuffer);
        var rows = new byte[width * height * 4];
        fixed (byte* target = rows)
            device.Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, target);
        var result = new Texture(name, width, height);
        for (var row = 0; row < height; row++)
            rows.AsSpan((height - 1 - row) * width * 4, width * 4).CopyTo(result.Pixels.AsSpan(row * width * 4));
        return result;
    }

    /// <summary>Shows what was kept of everything below the veil. A window of another size has other sides, also around the same picture.</summary>
    private bool ShowFrozen(Veil? veil, Surface picture)
    {
        if (
            veil is not { IsFrozen: true }
            || frozenBelow != (veil, shown.Window)
            || frozen?.Width != picture.Width
            || frozen.Height != picture.Height
        )
            return false;
        var whole = new PixelArea(0, 0, picture.Width, picture.Height);
        device.Copy(frozen.Framebuffer, whole, picture.Framebuffer, whole);
        if (hasSides)
            margins.ShowFrozen();
        return true;
    }

    private void Cover(Veil veil, Surface picture)
    {
        var whole = new PixelArea(0, 0, picture.Width, picture.Height);
        if (hasSides)
            margins.Cover(veil.Filters, picture, shown.Part, shown.Window.Width);
        else
            filters.Apply(veil.Filters, picture, whole);
        if (!veil.IsFrozen)
            return;
        if (frozen?.Width != picture.Width || frozen.Height != picture.Height)
        {
            frozen?.Dispose();
            frozen = new Surface(device, picture.Width, picture.Height, hasDepth: false);
        }
        device.Copy(picture.Framebuffer, whole, frozen.Framebuffer, whole);
        if (hasSides)
            margins.Freeze();
        frozenBelow = (veil, shown.Window);
    }

    /// <summary>Slow machines draw calm pictures every second time, in turns, so that lists and buttons follow the finger.</summary>
    private bool Keeps(SceneView view, RenderTarget target)
    {
        if (!view.IsSlow || !target.IsCalm)
            return false;
        var surface = surfaces.Of(target);
        return (frame + surface.Framebuffer) % 2 == 0 && surface.PaintedIn is { } last && last != frame;
    }

    private void DrawTarget(Camera camera, SceneView view, RenderTarget target)
    {
        var surface = surfaces.Of(target);
        DrawScaled(camera, view, surface, target.Samples > 1 ? Samples : 1, 1);
        if (target.Samples > 1 && Samples == 1)
            filters.Apply(silhouettes, surface, new(0, 0, target.Width, target.Height));
        (surface.PaintedIn, target.IsDrawn) = (frame, true);
    }

    /// <summary>Scenes with several samples per pixel, or fewer pixels than the window, are drawn separately and copied.</summary>
    private void DrawScaled(Camera camera, SceneView view, Surface target, int samples, float scale)
    {
        var port = camera.Viewport;
        var area = new PixelArea(
            (int)(port.X * target.Width),
            (int)(port.Y * target.Height),
            (int)(port.Width * target.Width),
            (int)(port.Height * target.Height)
        );
        if (area.Width <= 0 || area.Height <= 0)
            return;
        if (camera.Canvas is { } canvas)
        {
            interfaces.Draw(canvas, target, area, new(area.Width, area.Height));
            return;
        }
        var own = target == picture && view.IsWide && Margins.Blurs(camera) ? [] : camera.Filters;
        if (samples == 1 && scale == 1)
        {
            scene.Draw(camera, view, target, area);
            filters.Apply(own, target, area);
            return;
        }
        var (width, height) = (Math.Max(1, (int)(area.Width * scale)), Math.Max(1, (int)(area.Height * scale)));
        var beside = surfaces.Rent(width, height, hasDepth: true, samples);
        var whole = new PixelArea(0, 0, width, height);
        scene.Draw(camera, view, beside, whole);
        filters.Apply(own, beside, whole);
        if (samples > 1)
        {
            // Averaging samples and changing the size are two steps for OpenGL.
            var smooth = surfaces.Rent(width, height);
            device.Copy(beside.Framebuffer, whole, smooth.Framebuffer, whole, isAverage: true);
            device.Copy(smooth.Framebuffer, whole, target.Framebuffer, area);
            surfaces.Return(smooth);
        }
        else if (IsHidden)
            device.Copy(beside.Framebuffer, whole, target.Framebuffer, area);
        else
        {
            // Outlines as thin as a pixel are all stairs, which no stretching finds the line of.
            filters.Apply(edges, beside, whole);
            // A little larger, smooth edges stay smooth by themselves.
            if (scale >= LeastPlainScale)
                device.Copy(beside.Framebuffer, whole, target.Framebuffer, area);
            else
                filters.Stretch(beside, target, area);
        }
        surfaces.Return(beside);
    }
}
