using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>OpenGL with a memory: a state that is already set costs nothing, and every draw and upload is counted.</summary>
internal sealed unsafe class Device
{
    private const int Units = 16;

    private readonly uint[] boundTextures = new uint[Units];
    private int activeUnit = -1;
    private bool isCut;
    private uint program,
        framebuffer,
        vertexArray;
    private (int Source, int Target, int Operation)? blending;
    private bool depthTest,
        depthWrite = true;
    private TriangleFace? culled;
    private PixelArea? scissor;

    public GL Gl { get; }
    public FrameStatistics Statistics { get; } = new();

    /// <summary>Samples per pixel that smooth the edges of 3D pictures.</summary>
    public int Samples { get; }
    public int DroppedMipmaps { get; set; }
    public string Name { get; }
    public string Vendor { get; }

    /// <summary>Megabytes; 0 when the driver doesn't tell.</summary>
    public int Memory { get; }
    public bool IsSoftware { get; }

    public Device(GL gl)
    {
        Gl = gl;
        (Name, Vendor) = (Gl.GetStringS(StringName.Renderer) ?? "", Gl.GetStringS(StringName.Vendor) ?? "");
        IsSoftware = new[] { "llvmpipe", "softpipe", "SwiftShader", "Software", "GDI" }.Any(s =>
            Name.Contains(s, StringComparison.OrdinalIgnoreCase)
        );
        if (Gl.IsExtensionPresent("GL_NVX_gpu_memory_info"))
        {
            const int TotalKilobytes = 0x9048;
            Memory = Gl.GetInteger((GetPName)TotalKilobytes) >> 10;
        }
        Gl.GetInteger((GetPName)GLEnum.MaxSamples, out var most);
        Samples = Math.Min(4, most);
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        gl.DepthFunc(DepthFunction.Lequal);
        Log.Info($"Drawing with {Name}, up to {Samples} samples per pixel");
    }

    public void Use(uint id, bool isCut = false)
    {
        if (program == id)
            return;
        Gl.UseProgram(program = id);
        if (this.isCut == isCut)
            return;
        this.isCut = isCut;
        if (isCut)
            Gl.Enable(EnableCap.ClipDistance0);
        else
            Gl.Disable(EnableCap.ClipDistance0);
    }

    public void Bind(int unit, uint texture, TextureTarget kind = TextureTarget.Texture2D)
    {
        if (boundTextures[unit] == texture)
            return;
        Activate(unit);
        Gl.BindTexture(kind, boundTextures[unit] = texture);
    }

    /// <summary>Binds for an upload or a change of parameters, on a unit that no shader reads.</summary>
    public void BindForUpload(uint texture, TextureTarget kind = TextureTarget.Texture2D)
    {
        Bind(Units - 1, texture, kind);
        Activate(Units - 1);
    }

    /// <summary>Pictures have been freed since this was last read.</summary>
    public bool HasFreed { get; set; }

    public void DeleteTexture(uint texture)
    {
        HasFreed = true;
        for (var i = 0; i < Units; i++)
            if (boundTextures[i] == texture)
                boundTextures[i] = 0;
        Gl.DeleteTexture(texture);
    }

    public void Draw(uint vertices, int firstIndex, int count)
    {
        BindArray(vertices);
        Gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(firstIndex * sizeof(int)));
        Statistics.CountDraw(count);
    }

    /// <summary>Triangles without an index buffer.</summary>
    public void DrawPlain(uint vertices, int count)
    {
        BindArray(vertices);
        Gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)count);
        Statistics.CountDraw(count);
    }

    /// <summary>One triangle over the whole picture; its shader makes the corners.</summary>
    public void DrawScreen()
    {
        if (emptyArray == 0)
            emptyArray = Gl.GenVertexArray();
        BindArray(emptyArray);
        Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        Statistics.CountDraw(3);
    }

    private uint emptyArray;

    public void BindArray(uint id)
    {
        if (vertexArray != id)
            Gl.BindVertexArray(vertexArray = id);
    }

    public void DeleteArray(uint id)
    {
        if (vertexArray == id)
            BindArray(0);
        Gl.DeleteVertexArray(id);
    }

    public void BindFramebuffer(uint id)
    {
        if (framebuffer != id)
            Gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer = id);
    }

    /// <summary>Copies the colours of one framebuffer into another.</summary>
    /// <param name="isAverage">Several samples become one. Asked for the nearest, some drivers take the first and leave all edges in stairs.</param>
    public void Copy(uint from, PixelArea source, uint to, PixelArea target, bool isAverage = false)
    {
        Scissor(null);
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        var sameSize = source.Width == target.Width && source.Height == target.Height;
        Gl.BlitFramebuffer(
            source.X,
            source.Y,
            source.X + source.Width,
            source.Y + source.Height,
            target.X,
            target.Y,
            target.X + target.Width,
            target.Y + target.Height,
            ClearBufferMask.ColorBufferBit,
            sameSize && !isAverage ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear
        );
        framebuffer = uint.MaxValue;
    }

    public void Viewport(PixelArea area)
    {
        if (viewport == area)
            return;
        viewport = area;
        Gl.Viewport(area.X, area.Y, (uint)area.Width, (uint)area.Height);
    }

    private PixelArea viewport;

    /// <summary>Null switches blending off. Factors and operation are <see cref="BlendCode"/> numbers.</summary>
    public void Blending((int Source, int Target, int Operation)? codes)
    {
        if (blending == codes)
            return;
        blending = codes;
        if (codes is not { } c)
        {
            Gl.Disable(EnableCap.Blend);
            return;
        }
        Gl.Enable(EnableCap.Blend);
        // Alpha adds up as coverage whatever happens to the colours, so that transparent targets stay correct.
        Gl.BlendFuncSeparate(BlendCode.Factor(c.Source), BlendCode.Factor(c.Target), BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        Gl.BlendEquationSeparate(BlendCode.Equation(c.Operation), BlendEquationModeEXT.FuncAdd);
    }

    public void Depth(bool test, bool write)
    {
        if (depthTest != test)
        {
            depthTest = test;
            if (test)
                Gl.Enable(EnableCap.DepthTest);
            else
                Gl.Disable(EnableCap.DepthTest);
        }
        if (depthWrite != write)
            Gl.DepthMask(depthWrite = write);
    }

    public void Cull(TriangleFace? face)
    {
        if (culled == face)
            return;
        if (face is { } f)
        {
            Gl.Enable(EnableCap.CullFace);
            Gl.CullFace(f);
        }
        else
            Gl.Disable(EnableCap.CullFace);
        culled = face;
    }

    public void Scissor(PixelArea? area)
    {
        if (scissor == area)
            return;
        if (area is not { } a)
            Gl.Disable(EnableCap.ScissorTest);
        else
        {
            if (scissor == null)
                Gl.Enable(EnableCap.ScissorTest);
            Gl.Scissor(a.X, a.Y, (uint)a.Width, (uint)a.Height);
        }
        scissor = area;
    }

    public void Clear(Color color, bool colors, bool depth)
    {
        Depth(depthTest, write: true);
        Gl.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        Gl.Clear(
            (colors ? ClearBufferMask.ColorBufferBit : 0) | (depth ? ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit : 0)
        );
    }

    /// <summary>Puts something nearer than all else before a part of the picture: what is drawn there costs nothing.</summary>
    public void Close(PixelArea area)
    {
        Scissor(area);
        Gl.ClearDepth(0);
        Clear(default, colors: false, depth: true);
        Gl.ClearDepth(1);
        Scissor(null);
    }

    /// <summary>Marks the pixels that are drawn, skips marked pixels, or neither.</summary>
    public void Stencil(StencilUse use)
    {
        if (use == StencilUse.None)
        {
            Gl.Disable(EnableCap.StencilTest);
            return;
        }
        Gl.Enable(EnableCap.StencilTest);
        Gl.StencilFunc(use == StencilUse.Mark ? StencilFunction.Always : StencilFunction.Notequal, 1, 255);
        Gl.StencilOp(GLEnum.Keep, GLEnum.Keep, use == StencilUse.Mark ? GLEnum.Replace : GLEnum.Keep);
    }

    private void Activate(int unit)
    {
        if (activeUnit != unit)
            Gl.ActiveTexture(TextureUnit.Texture0 + (activeUnit = unit));
    }
}

internal enum StencilUse
{
    None,
    Mark,
    Spare,
}

/// <summary>A rectangle of a picture, from its bottom left.</summary>
internal readonly record struct PixelArea(int X, int Y, int Width, int Height);

/// <summary>Numbers by which materials choose their blending in "_SrcMode", "_DstMode" and "_BlendOp".</summary>
internal static class BlendCode
{
    private const int One = 1,
        TargetColor = 2,
        SourceAlpha = 5,
        OneMinusSourceColor = 6,
        OneMinusSourceAlpha = 10;

    private static readonly BlendingFactor[] factors =
    [
        BlendingFactor.Zero,
        BlendingFactor.One,
        BlendingFactor.DstColor,
        BlendingFactor.SrcColor,
        BlendingFactor.OneMinusDstColor,
        BlendingFactor.SrcAlpha,
        BlendingFactor.OneMinusSrcColor,
        BlendingFactor.DstAlpha,
        BlendingFactor.OneMinusDstAlpha,
        BlendingFactor.SrcAlphaSaturate,
        BlendingFactor.OneMinusSrcAlpha,
    ];

    /// <summary>For colours that are not premultiplied.</summary>
    public static (int, int, int) Straight => (SourceAlpha, OneMinusSourceAlpha, 0);

    /// <summary>For light that fills what is left to white, so that bright skies do not burn out.</summary>
    public static (int, int, int) Light => (One, OneMinusSourceColor, 0);

    public static BlendingFactor Factor(int code) => (uint)code < factors.Length ? factors[code] : BlendingFactor.One;

    public static BlendEquationModeEXT Equation(int code) =>
        code switch
        {
            1 => BlendEquationModeEXT.FuncSubtract,
            2 => BlendEquationModeEXT.FuncReverseSubtract,
            _ => BlendEquationModeEXT.FuncAdd,
        };

    /// <summary>What the material asks for by number, or by its <see cref="Material.Blend"/>; null without blending.</summary>
    public static (int Source, int Target, int Operation)? Of(Material? material)
    {
        if (material != null && material.Has("_SrcMode"))
            return ((int)material.Float("_SrcMode"), (int)material.Float("_DstMode"), (int)material.Float("_BlendOp"));
        // Colours are premultiplied: the source is never multiplied with its alpha again.
        return (material?.Blend ?? Blend.Alpha) switch
        {
            Blend.Alpha => (One, OneMinusSourceAlpha, 0),
            Blend.Add => (One, One, 0),
            Blend.Multiply => (TargetColor, OneMinusSourceAlpha, 0),
            _ => null,
        };
    }
}
