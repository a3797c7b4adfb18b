using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>A picture on the graphics card that can be drawn into.</summary>
internal sealed unsafe class Surface : IDisposable
{
    private readonly Device device;
    private readonly uint colorBuffer,
        depthBuffer;

    public Surface(Device device, int width, int height, bool hasDepth, int samples = 1)
    {
        (this.device, Width, Height, HasDepth, Samples) = (device, width, height, hasDepth, samples);
        var gl = device.Gl;
        device.BindFramebuffer(Framebuffer = gl.GenFramebuffer());
        if (samples > 1)
            colorBuffer = Attach(FramebufferAttachment.ColorAttachment0, InternalFormat.Rgba8);
        else
        {
            device.BindForUpload(Texture = gl.GenTexture());
            gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba8,
                (uint)width,
                (uint)height,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                null
            );
            TextureTwin.Sample(gl, TextureTarget.Texture2D, smooth: true, repeat: false, mipmaps: false);
            AttachTexture();
        }
        if (hasDepth)
            depthBuffer = Attach(FramebufferAttachment.DepthStencilAttachment, InternalFormat.Depth24Stencil8);
    }

    public uint Framebuffer { get; }

    /// <summary>0 when there are several samples per pixel: copy such a surface before reading it.</summary>
    public uint Texture { get; private set; }
    public int Width { get; }
    public int Height { get; }
    public bool HasDepth { get; }
    public int Samples { get; }

    /// <summary>The frame in which a camera last drew into it.</summary>
    public int? PaintedIn { get; set; }

    /// <summary>Trades colours with another surface of this size; each keeps its depth. Filters read the picture without copying it.</summary>
    public void SwapColors(Surface other)
    {
        (Texture, other.Texture) = (other.Texture, Texture);
        AttachTexture();
        other.AttachTexture();
    }

    public void Dispose()
    {
        device.BindFramebuffer(0);
        device.Gl.DeleteFramebuffer(Framebuffer);
        if (Texture != 0)
            device.DeleteTexture(Texture);
        device.Gl.DeleteRenderbuffer(colorBuffer);
        device.Gl.DeleteRenderbuffer(depthBuffer);
    }

    private void AttachTexture()
    {
        device.BindFramebuffer(Framebuffer);
        device.Gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D,
            Texture,
            0
        );
    }

    private uint Attach(FramebufferAttachment place, InternalFormat format)
    {
        var gl = device.Gl;
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        gl.RenderbufferStorageMultisample(
            RenderbufferTarget.Renderbuffer,
            Samples > 1 ? (uint)Samples : 0,
            format,
            (uint)Width,
            (uint)Height
        );
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }
}

/// <summary>Surfaces of the game's render targets, and a pool of passing ones for filters.</summary>
internal sealed class Surfaces(Device device)
{
    /// <summary>Battles filter through many surfaces; other screens need none of them.</summary>
    private const int MostFree = 16,
        KeptFrames = 300;

    private sealed class Owned(RenderTarget target, Surface surface)
    {
        public readonly WeakReference<RenderTarget> Target = new(target);
        public readonly Surface Surface = surface;
        public int LastFrame;
    }

    // A frozen picture may be shown again much later, so its target keeps the surface as long as the game holds it.
    private readonly ConditionalWeakTable<RenderTarget, Owned> targets = [];
    private readonly List<Owned> owned = [];
    private readonly List<(Surface Surface, int LastFrame)> free = [];
    private int frame;

    public Surface Of(RenderTarget target)
    {
        if (!targets.TryGetValue(target, out var known))
        {
            targets.Add(target, known = new Owned(target, new Surface(device, target.Width, target.Height, target.HasDepth)));
            device.Clear(Color.Clear, colors: true, depth: true);
            owned.Add(known);
        }
        known.LastFrame = frame;
        return known.Surface;
    }

    public Surface Rent(int width, int height, bool hasDepth = false, int samples = 1)
    {
        for (var i = free.Count - 1; i >= 0; i--)
        {
            var surface = free[i].Surface;
            if (surface.Width != width || surface.Height != height || surface.HasDepth != hasDepth || surface.Samples != samples)
                continue;
            free.RemoveAt(i);
            return surface;
        }
        return new Surface(device, width, height, hasDepth, samples);
    }

    public void Return(Surface surface)
    {
        free.Add((surface, frame));
        if (free.Count > MostFree)
            DropOldest();
    }

    /// <summary>A surface of a size that is no longer used, or of a screen that is closed.</summary>
    private void DropOldest()
    {
        free[0].Surface.Dispose();
        free.RemoveAt(0);
    }

    public void EndFrame()
    {
        frame++;
        while (free.Count > 0 && frame - free[0].LastFrame > KeptFrames)
            DropOldest();
        for (var i = owned.Count - 1; i >= 0; i--)
        {
            if (owned[i].Target.TryGetTarget(out var target))
            {
                if (!target.IsResting || frame - owned[i].LastFrame <= KeptFrames)
                    continue;
                targets.Remove(target);
            }
            owned[i].Surface.Dispose();
            owned.RemoveAt(i);
        }
    }
}
