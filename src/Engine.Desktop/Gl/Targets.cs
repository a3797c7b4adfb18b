/*
 * Builds framebuffers with their colour and depth storage and hands them out in two ways. Of ties
 * one single-sampled surface to a render target through a weak table and gives the same one on
 * later calls. Rent searches a list of returned surfaces before it creates one, and Return puts a
 * surface back there, deleting the one at the front once the list outgrows its limit. These
 * methods call OpenGL directly, so they need its context current on the calling thread.
 */
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>A picture on the graphics card that can be drawn into.</summary>
internal sealed unsafe class Surface
{
    /// <summary>
    /// Texture stays 0 with several samples, because the colours then live in a renderbuffer, which
    /// shaders cannot sample.
    /// </summary>
    public readonly uint Framebuffer, Texture;
    public readonly int Width, Height, Samples;
    /// <summary>
    /// A name of 0 means that part was not created.
    /// </summary>
    private readonly uint color, depth;
    private readonly GL gl;

    public Surface(GL gl, int width, int height, bool hasDepth, int samples)
    {
        (this.gl, Width, Height, Samples) = (gl, width, height, samples);
        Framebuffer = gl.GenFramebuffer();
        // The attachments below go to whichever framebuffer is bound. It is still bound when the
        // constructor ends, so the caller must bind its own again.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        if (samples > 1)
        {
            color = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, color);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, InternalFormat.Rgba8, (uint)width, (uint)height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, RenderbufferTarget.Renderbuffer, color);
        }
        else
        {
            Texture = gl.GenTexture();
            gl.BindTexture(TextureTarget.Texture2D, Texture);
            gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
            // Only level 0 exists, and OpenGL's default minifying filter expects mipmaps, without
            // which the texture would be incomplete.
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Texture, 0);
        }
        if (!hasDepth) return;
        depth = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
        // The sample count must equal that of the colours, or the framebuffer is incomplete: 4
        // gives 4 for both, while 1 gives 0, which matches a plain texture.
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, samples > 1 ? (uint)samples : 0, InternalFormat.Depth24Stencil8, (uint)width, (uint)height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, depth);
    }

    public void Delete()
    {
        gl.DeleteFramebuffer(Framebuffer);
        gl.DeleteTexture(Texture);
        gl.DeleteRenderbuffer(color);
        gl.DeleteRenderbuffer(depth);
    }
}

/// <summary>Surfaces of render targets, and a pool of passing ones for filters.</summary>
internal sealed class Surfaces(GL gl)
{
    private readonly ConditionalWeakTable<RenderTarget, Surface> targets = [];
    private readonly List<Surface> free = [];

    public Surface Of(RenderTarget target) => targets.GetValue(target, t => new Surface(gl, t.Width, t.Height, t.HasDepth, 1));

    public Surface Rent(int width, int height, bool hasDepth = false, int samples = 1)
    {
        for (var i = 0; i < free.Count; i++)
            if (free[i] is var s && s.Width == width && s.Height == height && s.Samples == samples && hasDepth == (s.Samples > 1 || hasDepth)) { free.RemoveAt(i); return s; }
        return new Surface(gl, width, height, hasDepth, samples);
    }

    public void Return(Surface surface)
    {
        // From here the surface may be rented to another caller or deleted, so the one returning
        // it must let go of it.
        free.Add(surface);
        // Sizes that are no longer asked for, after the window was resized.
        if (free.Count <= 12) return;
        free[0].Delete();
        free.RemoveAt(0);
    }
}
