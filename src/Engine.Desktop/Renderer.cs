using Silk.NET.OpenGL;
using Vortan.Engine.Desktop.Gl;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Surface = Vortan.Engine.Desktop.Gl.Surface;
using Texture = Vortan.Engine.Drawing.Texture;

namespace Vortan.Engine.Desktop;

/// <summary>Draws a world as it stands after its step: cameras in their order, then the canvases.</summary>
public sealed unsafe class Renderer
{
    private const int ShadowSize = 1024;

    private readonly GL gl;
    private readonly Twins twins;
    private readonly Surfaces surfaces;
    private readonly Dictionary<string, ShaderProgram> programs = [];
    private readonly Dictionary<Canvas, CanvasBuffers> canvases = [];
    private readonly List<Drawing.Renderer> visible = [];
    private readonly FreeMesh free = new();
    private readonly uint emptyArrays, freeArrays, freeBuffer, shadowBuffer, shadowTexture;
    private readonly HashSet<string> unknownShaders = [];
    private Matrix4x4 shadowProjection;
    private bool hasShadows;
    private long frame;

    public Renderer(GL gl)
    {
        this.gl = gl;
        twins = new Twins(gl, Statistics);
        surfaces = new Surfaces(gl);
        emptyArrays = gl.GenVertexArray();
        (freeArrays, freeBuffer) = (gl.GenVertexArray(), gl.GenBuffer());
        gl.BindVertexArray(freeArrays);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, freeBuffer);
        Attribute(0, 3, VertexAttribPointerType.Float, false, sizeof(FreeVertex), 0);
        Attribute(1, 2, VertexAttribPointerType.Float, false, sizeof(FreeVertex), 12);
        Attribute(2, 4, VertexAttribPointerType.Float, false, sizeof(FreeVertex), 20);
        (shadowBuffer, shadowTexture) = CreateShadowMap();
        var device = gl.GetStringS(StringName.Renderer) ?? "";
        IsSoftware = device.Contains("llvmpipe") || device.Contains("softpipe") || device.Contains("swr", StringComparison.OrdinalIgnoreCase);
        Samples = IsSoftware ? 1 : 4;
    }

    public FrameStatistics Statistics { get; } = new();
    /// <summary>True when the processor does the graphics card's work: costly extras stay off.</summary>
    public bool IsSoftware { get; }
    /// <summary>Edge smoothing of 3D scenes.</summary>
    public int Samples { get; set; }

    /// <summary>Draws into a part of the bound window, measured in pixels from its bottom left.</summary>
    public void Render(World world, int x, int y, int width, int height, uint framebuffer = 0)
    {
        if (width <= 0 || height <= 0) return;
        using var _ = world.Enter();
        frame++;
        Statistics.Clear();
        twins.Collect();
        var view = SceneView.Of(world);
        var lighting = Lighting.Of(world);
        Skin(view);
        DrawShadows(view, lighting);

        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(x, y, (uint)width, (uint)height);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(x, y, (uint)width, (uint)height);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        gl.Disable(EnableCap.ScissorTest);

        view.Cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
        foreach (var camera in view.Cameras) DrawCamera(camera, view, lighting, x, y, width, height, framebuffer);

        var list = CanvasList.Of(world).InOrder;
        for (var i = 0; i < list.Count; i++) DrawCanvas(list[i], x, y, width, height, framebuffer);
        ForgetCanvases();
    }

    /// <summary>The last picture of a framebuffer, top row first.</summary>
    public Texture Read(int x, int y, int width, int height, uint framebuffer = 0)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        var rows = new byte[width * height * 4];
        fixed (byte* target = rows) gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, target);
        var picture = new Texture("window", width, height);
        for (var row = 0; row < height; row++) rows.AsSpan((height - 1 - row) * width * 4, width * 4).CopyTo(picture.Pixels.AsSpan(row * width * 4));
        return picture;
    }

    // 3D

    private void Skin(SceneView view)
    {
        foreach (var renderer in view.Renderers)
        {
            if (renderer is not SkinnedMeshRenderer { Mesh: { } mesh } skinned) continue;
            var twin = twins.Of(mesh);
            // Two figures of the same person share a mesh but not a pose: each gets its own twin.
            if (twin.SkinnedFrame == frame) { mesh = skinned.Mesh = Share(mesh); twin = twins.Of(mesh); }
            twin.Move(mesh, skinned.SkinMatrices());
            twin.SkinnedFrame = frame;
        }
    }

    private static Mesh Share(Mesh m) => new()
    {
        Name = m.Name, Positions = m.Positions, Normals = m.Normals, Outlines = m.Outlines, Uvs = m.Uvs, Colors = m.Colors, Weights = m.Weights, Indices = m.Indices,
    };

    private void DrawShadows(SceneView view, Lighting lighting)
    {
        hasShadows = false;
        foreach (var renderer in view.Renderers) hasShadows |= renderer is SkinnedMeshRenderer { CastsShadow: true, Mesh: not null };
        if (!hasShadows) return;
        var eye = lighting.ShadowCenter + lighting.Direction * 12;
        shadowProjection = Matrix4x4.CreateLookAt(eye, lighting.ShadowCenter, Vector3.UnitY) * Matrix4x4.CreateOrthographic(lighting.ShadowRadius * 2, lighting.ShadowRadius * 2, 1, 24);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, shadowBuffer);
        gl.Viewport(0, 0, ShadowSize, ShadowSize);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthMask(true);
        gl.Disable(EnableCap.CullFace);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        var depth = Program("Depth");
        depth.Use();
        depth.Set("viewProjection", shadowProjection);
        depth.Set("model", Matrix4x4.Identity);
        foreach (var renderer in view.Renderers)
            if (renderer is SkinnedMeshRenderer { CastsShadow: true, Mesh: { } mesh }) Draw(twins.Of(mesh), mesh);
    }

    private void DrawCamera(Camera camera, SceneView view, Lighting lighting, int x, int y, int width, int height, uint framebuffer)
    {
        if (camera.Target is { } target) (x, y, width, height, framebuffer) = (0, 0, target.Width, target.Height, surfaces.Of(target).Framebuffer);
        var port = camera.Viewport;
        (x, y, width, height) = (x + (int)(port.X * width), y + (int)(port.Y * height), (int)(port.Width * width), (int)(port.Height * height));
        if (width <= 0 || height <= 0) return;
        camera.Aspect = (float)width / height;

        // Filters and smooth edges need a picture of their own; a plain scene goes straight to its place.
        var passes = camera.Filters.Count > 0 || Samples > 1;
        var surface = passes ? surfaces.Rent(width, height, hasDepth: true, Samples) : null;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, surface?.Framebuffer ?? framebuffer);
        gl.Viewport(surface == null ? x : 0, surface == null ? y : 0, (uint)width, (uint)height);
        gl.DepthMask(true);
        if (surface != null || camera.Clear != ClearMode.Nothing)
        {
            gl.Enable(EnableCap.ScissorTest);
            gl.Scissor(surface == null ? x : 0, surface == null ? y : 0, (uint)width, (uint)height);
            var c = camera.Background;
            gl.ClearColor(c.R * c.A, c.G * c.A, c.B * c.A, c.A);
            gl.Clear(camera.Clear == ClearMode.Color || surface != null ? ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit : ClearBufferMask.DepthBufferBit);
            gl.Disable(EnableCap.ScissorTest);
        }
        DrawScene(camera, view, lighting, height);
        if (surface != null) Finish(surface, camera.Filters, x, y, width, height, framebuffer);
    }

    private void DrawScene(Camera camera, SceneView view, Lighting lighting, int height)
    {
        visible.Clear();
        foreach (var renderer in view.Renderers)
            if ((camera.Mask >> renderer.Owner.Layer & 1) != 0 && renderer.Materials.Length > 0) visible.Add(renderer);
        visible.Sort(static (a, b) => Order(a).CompareTo(Order(b)));
        var (viewProjection, eye) = (camera.View * camera.Projection, camera.Transform.Position);

        foreach (var renderer in visible)
        {
            var material = renderer.Materials[0];
            if (material.Shader == "Sky") { DrawSky(material, viewProjection, eye, lighting); continue; }
            var program = ProgramOf(material, renderer is FreeRenderer ? "Free" : "Stage");
            SetBlend(material.Blend, material.WritesDepth || material.Blend == Blend.Opaque);
            gl.Enable(EnableCap.DepthTest);
            if (renderer is MeshRenderer) gl.Enable(EnableCap.CullFace); else gl.Disable(EnableCap.CullFace);
            gl.CullFace(TriangleFace.Back);
            program.Use();
            SetScene(program, viewProjection, eye, lighting);
            Apply(program, material);
            if (renderer is FreeRenderer shape) { DrawFree(shape, camera); continue; }
            if (renderer is not MeshRenderer { Mesh: { } mesh }) continue;
            program.Set("model", renderer is SkinnedMeshRenderer ? Matrix4x4.Identity : renderer.Transform.WorldMatrix);
            Draw(twins.Of(mesh), mesh);
        }

        var outline = Program("Outline");
        outline.Use();
        outline.Set("viewProjection", viewProjection);
        outline.Set("pixel", new Vector2(2f / (height * camera.Aspect), 2f / height));
        outline.Set("focalLength", camera.Projection.M22);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
        gl.CullFace(TriangleFace.Front);
        foreach (var renderer in visible)
        {
            if (renderer is not MeshRenderer { Mesh: { } mesh } || renderer.Materials[0] is not { Shader: Toon.Shader } material || material.Float(Toon.OutlineWidth) <= 0) continue;
            Apply(outline, material);
            outline.Set("model", renderer is SkinnedMeshRenderer ? Matrix4x4.Identity : renderer.Transform.WorldMatrix);
            Draw(twins.Of(mesh), mesh);
        }
        gl.CullFace(TriangleFace.Back);
        gl.Disable(EnableCap.CullFace);
    }

    /// <summary>Sky, then solid things, then what shines through.</summary>
    private static int Order(Drawing.Renderer renderer) => renderer.Materials[0] is var m && m.Shader == "Sky" ? int.MinValue : m.Queue + (m.Blend == Blend.Opaque ? 0 : 3000);

    private void DrawSky(Material material, Matrix4x4 viewProjection, Vector3 eye, Lighting lighting)
    {
        if (!Matrix4x4.Invert(viewProjection, out var inverse)) return;
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.Blend);
        gl.DepthMask(false);
        var program = Program("Sky");
        program.Use();
        program.Set("inverseViewProjection", inverse);
        program.Set("eye", eye);
        program.Set("stageLight", lighting.StageLight);
        Apply(program, material);
        FullScreen();
        gl.DepthMask(true);
    }

    private void DrawFree(FreeRenderer shape, Camera camera)
    {
        free.Clear();
        shape.Build(free, camera);
        if (free.Count == 0) return;
        gl.BindVertexArray(freeArrays);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, freeBuffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, free.Vertices, BufferUsageARB.StreamDraw);
        gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)free.Count);
        Count(free.Count / 3);
    }

    private void SetScene(ShaderProgram program, Matrix4x4 viewProjection, Vector3 eye, Lighting lighting)
    {
        program.Set("viewProjection", viewProjection);
        program.Set("shadowProjection", shadowProjection);
        program.Set("eye", eye);
        program.Set("lightDirection", lighting.Direction);
        program.Set("rimDirection", lighting.RimDirection);
        program.Set("rimColor", new Vector3(lighting.RimColor.R, lighting.RimColor.G, lighting.RimColor.B));
        program.Set("hazeColor", new Vector3(lighting.HazeColor.R, lighting.HazeColor.G, lighting.HazeColor.B));
        program.Set("haze", lighting.Haze);
        program.Set("stageLight", lighting.StageLight);
        program.Set("shadows", hasShadows ? 1f : 0f);
        program.SetTexture("shadowMap", 2, shadowTexture);
    }

    // Filters

    private void Finish(Surface drawn, List<Material> filters, int x, int y, int width, int height, uint framebuffer)
    {
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        if (drawn.Samples > 1)
        {
            var smooth = surfaces.Rent(width, height);
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, drawn.Framebuffer);
            gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, smooth.Framebuffer);
            gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
            surfaces.Return(drawn);
            drawn = smooth;
        }
        foreach (var filter in filters)
        {
            var next = surfaces.Rent(width, height);
            if (filter.Shader == "Bloom") Bloom(drawn, next, filter);
            else if (filter.Shader == "GaussianBlur") SoftBlur(drawn, next, filter.Float("_Radius", 2));
            else Pass(ProgramOf(filter, "Copy"), drawn, next.Framebuffer, 0, 0, width, height, filter);
            surfaces.Return(drawn);
            drawn = next;
        }
        // A picture that is partly clear lies over what is there already.
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        Pass(Program("Copy"), drawn, framebuffer, x, y, width, height, null);
        surfaces.Return(drawn);
    }

    private void Pass(ShaderProgram program, Surface source, uint target, int x, int y, int width, int height, Material? material, Vector4 step = default)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        gl.Viewport(x, y, (uint)width, (uint)height);
        program.Use();
        if (material != null) Apply(program, material); else program.Set("_Color", Vector4.Zero);
        program.Set("_Step", step);
        program.SetTexture("_MainTex", 0, source.Texture);
        FullScreen();
    }

    private void SoftBlur(Surface source, Surface target, float radius)
    {
        // A quarter of the size looks the same and costs a sixteenth.
        var (w, h) = (Math.Max(1, source.Width / 4), Math.Max(1, source.Height / 4));
        var (a, b) = (surfaces.Rent(w, h), surfaces.Rent(w, h));
        Pass(Program("Copy"), source, a.Framebuffer, 0, 0, w, h, null);
        for (var i = 0; i < 2; i++)
        {
            Pass(Program("Blur"), a, b.Framebuffer, 0, 0, w, h, null, new(radius / w, 0, 0, 0));
            Pass(Program("Blur"), b, a.Framebuffer, 0, 0, w, h, null, new(0, radius / h, 0, 0));
        }
        Pass(Program("Copy"), a, target.Framebuffer, 0, 0, target.Width, target.Height, null);
        surfaces.Return(a);
        surfaces.Return(b);
    }

    private void Bloom(Surface source, Surface target, Material filter)
    {
        var (w, h) = (Math.Max(1, source.Width / 4), Math.Max(1, source.Height / 4));
        var (a, b) = (surfaces.Rent(w, h), surfaces.Rent(w, h));
        Pass(Program("BrightPass"), source, a.Framebuffer, 0, 0, w, h, filter);
        for (var i = 1; i <= 2; i++)
        {
            Pass(Program("Blur"), a, b.Framebuffer, 0, 0, w, h, null, new(i * 1.5f / w, 0, 0, 0));
            Pass(Program("Blur"), b, a.Framebuffer, 0, 0, w, h, null, new(0, i * 1.5f / h, 0, 0));
        }
        Pass(Program("Copy"), source, target.Framebuffer, 0, 0, target.Width, target.Height, null);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        Pass(Program("Copy"), a, target.Framebuffer, 0, 0, target.Width, target.Height, null);
        gl.Disable(EnableCap.Blend);
        surfaces.Return(a);
        surfaces.Return(b);
    }

    // Interface

    private sealed class CanvasBuffers(uint arrays, uint vertices, uint indices) { public readonly uint Arrays = arrays, Vertices = vertices, Indices = indices; public int Version = -1; public long Frame; }

    private void DrawCanvas(Canvas canvas, int x, int y, int width, int height, uint framebuffer)
    {
        if (canvas.Target is { } target)
        {
            (x, y, width, height, framebuffer) = (0, 0, target.Width, target.Height, surfaces.Of(target).Framebuffer);
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
            gl.ClearColor(0, 0, 0, 0);
            gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        canvas.Prepare(new(width, height));
        var list = canvas.DrawList;
        if (list.IndexCount == 0) return;
        var buffers = Upload(canvas, list);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(x, y, (uint)width, (uint)height);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.BindVertexArray(buffers.Arrays);
        foreach (var batch in list.Batches)
        {
            if (batch.Clip is { } clip)
            {
                var min = (clip.Min * canvas.Scale) + new Vector2(width, height) / 2;
                var max = (clip.Max * canvas.Scale) + new Vector2(width, height) / 2;
                gl.Enable(EnableCap.ScissorTest);
                gl.Scissor(x + (int)MathF.Floor(min.X), y + (int)MathF.Floor(min.Y), (uint)Math.Max(0, MathF.Ceiling(max.X - min.X)), (uint)Math.Max(0, MathF.Ceiling(max.Y - min.Y)));
            }
            else gl.Disable(EnableCap.ScissorTest);
            var program = batch.Material == null ? Program("Ui") : ProgramOf(batch.Material, "Ui");
            SetBlend(batch.Material?.Blend ?? Blend.Alpha, writesDepth: false);
            program.Use();
            program.Set("halfSize", canvas.Size / 2);
            if (batch.Material != null) Apply(program, batch.Material);
            program.SetTexture("_MainTex", 0, twins.Of(batch.Texture));
            gl.BindVertexArray(buffers.Arrays);
            gl.DrawElements(PrimitiveType.Triangles, (uint)batch.IndexCount, DrawElementsType.UnsignedInt, (void*)(batch.FirstIndex * sizeof(int)));
            Statistics.Flushes[(int)batch.Cause]++;
            Count(batch.IndexCount / 3);
        }
        gl.Disable(EnableCap.ScissorTest);
    }

    private CanvasBuffers Upload(Canvas canvas, DrawList list)
    {
        if (!canvases.TryGetValue(canvas, out var buffers))
        {
            canvases[canvas] = buffers = new CanvasBuffers(gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
            gl.BindVertexArray(buffers.Arrays);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers.Vertices);
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, buffers.Indices);
            Attribute(0, 2, VertexAttribPointerType.Float, false, sizeof(UiVertex), 0);
            Attribute(1, 2, VertexAttribPointerType.Float, false, sizeof(UiVertex), 8);
            Attribute(2, 4, VertexAttribPointerType.UnsignedByte, true, sizeof(UiVertex), 16);
            Attribute(3, 2, VertexAttribPointerType.Float, false, sizeof(UiVertex), 20);
        }
        buffers.Frame = frame;
        if (buffers.Version == list.Version) return buffers;
        gl.BindVertexArray(buffers.Arrays);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers.Vertices);
        gl.BufferData<UiVertex>(BufferTargetARB.ArrayBuffer, list.Vertices.AsSpan(0, list.VertexCount), BufferUsageARB.DynamicDraw);
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, list.Indices.AsSpan(0, list.IndexCount), BufferUsageARB.DynamicDraw);
        buffers.Version = list.Version;
        Statistics.Uploads++;
        return buffers;
    }

    private void ForgetCanvases()
    {
        if (frame % 120 != 0) return;
        foreach (var (canvas, buffers) in canvases.Where(c => !c.Key.IsAlive).ToArray())
        {
            gl.DeleteVertexArray(buffers.Arrays);
            gl.DeleteBuffer(buffers.Vertices);
            gl.DeleteBuffer(buffers.Indices);
            canvases.Remove(canvas);
        }
    }

    // Shared

    private ShaderProgram Program(string name)
    {
        if (!programs.TryGetValue(name, out var program)) programs[name] = program = new ShaderProgram(gl, name);
        return program;
    }

    private ShaderProgram ProgramOf(Material material, string otherwise)
    {
        if (ShaderProgram.Exists(material.Shader)) return Program(material.Shader);
        if (unknownShaders.Add(material.Shader)) Log.Warning($"There is no shader '{material.Shader}'; '{otherwise}' takes its place.");
        return Program(otherwise);
    }

    private void Apply(ShaderProgram program, Material material)
    {
        program.Set("_HasTexture", material.Has("_MainTex") ? 1f : 0f);
        program.Set("_HasFace", material.Has(Toon.FacePicture) ? 1f : 0f);
        if (!material.Has(Toon.RimColor)) program.Set(Toon.RimColor, Vector4.Zero);
        if (!material.Has("_OutlineColor")) program.Set("_OutlineColor", Vector4.Zero);
        var unit = 3;
        foreach (var (name, value) in material.Values)
        {
            switch (value)
            {
                case float number: program.Set(name, number); break;
                case Vector4 vector: program.Set(name, vector); break;
                case Texture texture: program.SetTexture(name, unit++, twins.Of(texture)); break;
                case RenderTarget target: program.SetTexture(name, unit++, surfaces.Of(target).Texture); break;
            }
        }
    }

    private void SetBlend(Blend blend, bool writesDepth)
    {
        gl.DepthMask(writesDepth);
        if (blend == Blend.Opaque) { gl.Disable(EnableCap.Blend); return; }
        gl.Enable(EnableCap.Blend);
        // Colours arrive premultiplied.
        if (blend == Blend.Add) gl.BlendFuncSeparate(BlendingFactor.One, BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One);
        else if (blend == Blend.Multiply) gl.BlendFunc(BlendingFactor.DstColor, BlendingFactor.OneMinusSrcAlpha);
        else gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    private void FullScreen()
    {
        gl.BindVertexArray(emptyArrays);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        Count(1);
    }

    private void Draw(Twins.MeshTwin twin, Mesh mesh)
    {
        twin.Draw();
        Count(mesh.Indices.Length / 3);
    }

    private void Count(int triangles) { Statistics.DrawCalls++; Statistics.Triangles += triangles; }

    private void Attribute(uint place, int size, VertexAttribPointerType type, bool normalized, int stride, int offset)
    {
        gl.EnableVertexAttribArray(place);
        gl.VertexAttribPointer(place, size, type, normalized, (uint)stride, (void*)offset);
    }

    private (uint Framebuffer, uint Texture) CreateShadowMap()
    {
        var texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, ShadowSize, ShadowSize, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        foreach (var (name, value) in new[]
        {
            (TextureParameterName.TextureMinFilter, GLEnum.Linear), (TextureParameterName.TextureMagFilter, GLEnum.Linear), (TextureParameterName.TextureWrapS, GLEnum.ClampToBorder),
            (TextureParameterName.TextureWrapT, GLEnum.ClampToBorder), (TextureParameterName.TextureCompareMode, GLEnum.CompareRefToTexture), (TextureParameterName.TextureCompareFunc, GLEnum.Lequal),
        }) gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
        var far = stackalloc float[4] { 1, 1, 1, 1 };
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, far);
        var buffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, buffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
        return (buffer, texture);
    }
}
