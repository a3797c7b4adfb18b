using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Vortan.Engine.Desktop.Gl;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop;

/// <summary>Draws what cameras see: solid things from near to far, the sky where nothing stands, then what shines through.</summary>
internal sealed unsafe class ScenePainter
{
    private readonly Device device;
    private readonly ShaderLibrary shaders;
    private readonly Pictures pictures;
    private readonly GpuCache<Mesh, MeshTwin> meshes;
    private readonly GpuCache<SkinnedMeshRenderer, MeshTwin> figures;
    private readonly VertexBuffers freeBuffers;
    private readonly FreeMesh free = new();
    private readonly uint frameBlock,
        shadowBuffer,
        shadowTexture;
    private readonly int shadowSize;
    private readonly List<Item> items = [];
    private readonly Material plain = new("Shadow") { Blend = Blend.Opaque };
    private FrameBlock frame;

    /// <summary>Objects further from the camera, in metres, cast no shadows.</summary>
    private const float ShadowReach = 60;

    /// <summary>One material of one renderer in the order of drawing.</summary>
    private readonly record struct Item(Drawing.Renderer Renderer, Material Material, MeshTwin? Mesh, float Distance)
    {
        public bool IsSolid => Material.Blend == Blend.Opaque;

        /// <summary>Both are free shapes, and nothing but their triangles tells them apart.</summary>
        public bool IsLike(in Item next) =>
            next.Renderer is FreeRenderer
            && next.Material.Shader == Material.Shader
            && next.Material.Blend == Material.Blend
            && next.Material.Queue == Material.Queue
            && next.Material.WritesDepth == Material.WritesDepth
            && Material.Values.Count + next.Material.Values.Count == 0;

        public static int Compare(Item a, Item b)
        {
            // Sky first would be painted over by everything; last among the solids it costs only what stays empty.
            if (a.IsSolid != b.IsSolid)
                return a.IsSolid ? -1 : 1;
            if (a.Material.Queue != b.Material.Queue)
                return a.Material.Queue.CompareTo(b.Material.Queue);
            return a.IsSolid ? a.Distance.CompareTo(b.Distance) : b.Distance.CompareTo(a.Distance);
        }
    }

    /// <summary>The block "Frame" that every shader knows, see Shaders/Kinds/Frame.glsl.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct FrameBlock
    {
        public Matrix4x4 ViewProjection,
            ShadowProjection,
            SkyToWorld;
        public Vector4 Eye,
            Picture,
            LightDirection,
            RimDirection,
            RimColor,
            HazeColor,
            SunColor,
            ShadeColor,
            Time;
    }

    public ScenePainter(Device device, ShaderLibrary shaders, Pictures pictures)
    {
        (this.device, this.shaders, this.pictures) = (device, shaders, pictures);
        meshes = new(_ => new MeshTwin(device));
        figures = new(_ => new MeshTwin(device));
        freeBuffers = new VertexBuffers(device).With(new(0, 3), new(1, 2), new(2, 4), new(3, 2));
        shadowSize = device.IsSoftware ? 1024 : 2048;
        var gl = device.Gl;
        frameBlock = gl.GenBuffer();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, frameBlock);
        (shadowBuffer, shadowTexture) = CreateShadowMap();
    }

    private readonly record struct Bounds(Vector3 Min, Vector3 Max)
    {
        public static Bounds None { get; } = new(new(float.MaxValue), new(float.MinValue));

        public Bounds With(Vector3 center, float radius) =>
            new(Vector3.Min(Min, center - new Vector3(radius)), Vector3.Max(Max, center + new Vector3(radius)));
    }

    /// <summary>What all cameras share: figures in their poses, and the sun's shadows.</summary>
    public void Prepare(SceneView view, Lighting lighting, double time)
    {
        var (all, seen) = (Bounds.None, Bounds.None);
        var camera = Widest(view);
        foreach (var renderer in view.Renderers)
        {
            if (renderer is not SkinnedMeshRenderer { Mesh: { } mesh } figure)
                continue;
            var twin = figures.Of(figure);
            twin.Bend(mesh, figure.SkinMatrices(), IsNear(figure, twin, view));
            if (!figure.CastsShadow)
                continue;
            all = all.With(twin.Center, twin.Radius);
            if (camera != null && Vector3.Distance(camera.Transform.Position, twin.Center) < Math.Min(camera.Far, ShadowReach))
                seen = seen.With(twin.Center, twin.Radius);
        }
        // There is one map for all. A page may have people of its own, far from the place that lies over it.
        var (min, max) = seen == Bounds.None ? all : seen;
        frame = new FrameBlock
        {
            LightDirection = new(lighting.Direction, min.X <= max.X ? 1 : 0),
            RimDirection = new(lighting.RimDirection, 0),
            RimColor = lighting.RimColor,
            HazeColor = ((Vector4)lighting.HazeColor) with { W = lighting.Haze },
            SunColor = lighting.SunColor,
            ShadeColor = lighting.ShadeColor,
            // Shaders count in single precision: after an hour their waves would stutter.
            Time = new((float)((lighting.PlaceTime ?? time) % 3600), lighting.StageColor.R, lighting.StageColor.G, lighting.StageColor.B),
        };
        if (min.X <= max.X)
            DrawShadows(view, lighting, (min + max) / 2, Math.Min((max - min).Length() / 2, lighting.ShadowRadius));
    }

    /// <summary>Whether the figure is so close that details are visible. Not if all of it is in the picture.</summary>
    private static bool IsNear(SkinnedMeshRenderer figure, MeshTwin twin, SceneView view)
    {
        const float Near = .62f,
            Left = .56f;
        var least = twin.IsFine ? Left : Near;
        // A new figure has never been drawn.
        var center = twin.Radius > 0 ? twin.Center : figure.Bones[0].Position;
        foreach (var camera in view.Cameras)
        {
            var distance = Vector3.Distance(camera.Transform.Position, center);
            if (camera.Viewport.Size.Y > 2 * least * distance * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2))
                return true;
        }
        return false;
    }

    /// <summary>The camera with the furthest far plane, because it sees the ground on which shadows fall; of equal ones the last, which is drawn on top.</summary>
    private static Camera? Widest(SceneView view)
    {
        Camera? widest = null;
        foreach (var camera in view.Cameras)
            if (widest == null || camera.Far >= widest.Far)
                widest = camera;
        return widest;
    }

    /// <param name="covered">A part from the top to the bottom that is hidden below something else.</param>
    public void Draw(Camera camera, SceneView view, Surface surface, PixelArea area, PixelArea? covered = null)
    {
        camera.Aspect = (float)area.Width / area.Height;
        var (viewMatrix, projection, eye) = (camera.View, camera.Projection, camera.Transform.Position);
        frame.ViewProjection = viewMatrix * projection;
        var turnOnly = viewMatrix with { Translation = default };
        Matrix4x4.Invert(turnOnly * projection, out frame.SkyToWorld);
        frame.Eye = new(eye, projection.M22);
        frame.Picture = new(area.Width, area.Height, 1f / area.Width, 1f / area.Height);
        UploadFrame();

        device.BindFramebuffer(surface.Framebuffer);
        device.Viewport(area);
        device.Scissor(area);
        device.Clear(camera.Background, colors: true, depth: true);
        device.Scissor(null);
        if (covered is { } part)
            device.Close(part);
        Collect(camera, view, eye, viewMatrix, (float)(covered?.Width ?? 0) / area.Width);
        var solids = 0;
        while (solids < items.Count && items[solids].IsSolid)
            solids++;
        for (var i = 0; i < solids; i++)
            Draw(items[i], camera, items[i].Material.Shader);
        // Lines come after all colours, so that a shader changes once and not for each figure.
        for (var i = 0; i < solids; i++)
            if (shaders.Get(items[i].Material.Shader, "Stage").File.Then is { } then)
                Draw(items[i], camera, then);
        for (var i = solids; i < items.Count; i++)
        {
            if (items[i].Renderer is FreeRenderer shape)
            {
                // Sparks, dust and beams that follow each other in depth are one draw call.
                shape.Build(free, camera);
                if (i + 1 < items.Count && items[i].IsLike(items[i + 1]))
                    continue;
            }
            Draw(items[i], camera, items[i].Material.Shader);
            if (shaders.Get(items[i].Material.Shader, "Stage").File.Then is { } then)
                Draw(items[i], camera, then);
        }
    }

    public void EndFrame()
    {
        meshes.EndFrame();
        figures.EndFrame();
        // Menus draw no 3D scene for hours; a fight's last one must not stay alive with all that belongs to it.
        items.Clear();
    }

    private void Collect(Camera camera, SceneView view, Vector3 eye, in Matrix4x4 viewMatrix, float covered)
    {
        items.Clear();
        foreach (var renderer in view.Renderers)
        {
            if ((camera.Mask >> renderer.Owner.Layer & 1) == 0)
                continue;
            var mesh = TwinOf(renderer);
            var center =
                mesh == null ? renderer.Transform.Position
                : renderer is SkinnedMeshRenderer ? mesh.Center
                : renderer.Transform.TransformPoint(mesh.Center);
            if (mesh != null && !IsSeen(center, BoxOf(renderer, mesh), camera, viewMatrix, covered))
                continue;
            var distance = Vector3.DistanceSquared(center, eye);
            foreach (var material in renderer.Materials)
                items.Add(new Item(renderer, material, mesh, distance));
        }
        items.Sort(Item.Compare);
    }

    private MeshTwin? TwinOf(Drawing.Renderer renderer)
    {
        switch (renderer)
        {
            case SkinnedMeshRenderer { Mesh: not null } figure:
                return figures.Of(figure);
            case MeshRenderer { Mesh: { } mesh }:
                var twin = meshes.Of(mesh);
                twin.Refresh(mesh);
                return twin;
            default:
                return null;
        }
    }

    private static float RadiusOf(Drawing.Renderer renderer, MeshTwin mesh)
    {
        if (renderer is SkinnedMeshRenderer)
            return mesh.Radius;
        ref readonly var m = ref renderer.Transform.WorldMatrix;
        return mesh.Radius
            * MathF.Sqrt(Math.Max(Length(m.M11, m.M12, m.M13), Math.Max(Length(m.M21, m.M22, m.M23), Length(m.M31, m.M32, m.M33))));
        static float Length(float x, float y, float z) => x * x + y * y + z * z;
    }

    /// <summary>Half of a mesh's edges, as they lie in the world.</summary>
    private readonly record struct Edges(Vector3 X, Vector3 Y, Vector3 Z)
    {
        /// <summary>How far they lead from the middle in this direction.</summary>
        public float Along(Vector3 way) => MathF.Abs(Vector3.Dot(X, way)) + MathF.Abs(Vector3.Dot(Y, way)) + MathF.Abs(Vector3.Dot(Z, way));
    }

    private static Edges BoxOf(Drawing.Renderer renderer, MeshTwin mesh)
    {
        var half = mesh.HalfSize;
        if (renderer is SkinnedMeshRenderer)
            return new(new(half.X, 0, 0), new(0, half.Y, 0), new(0, 0, half.Z));
        ref readonly var m = ref renderer.Transform.WorldMatrix;
        return new(
            new Vector3(m.M11, m.M12, m.M13) * half.X,
            new Vector3(m.M21, m.M22, m.M23) * half.Y,
            new Vector3(m.M31, m.M32, m.M33) * half.Z
        );
    }

    /// <param name="covered">Share of the picture's width, in its middle, behind which nothing is seen.</param>
    private static bool IsSeen(Vector3 center, in Edges box, Camera camera, in Matrix4x4 viewMatrix, float covered)
    {
        var place = Vector3.Transform(center, viewMatrix);
        // A fault in one movement must not end the fight: skip this object in this frame.
        if (!float.IsFinite(place.X + place.Y + place.Z))
            return false;
        Vector3 right = new(viewMatrix.M11, viewMatrix.M21, viewMatrix.M31),
            up = new(viewMatrix.M12, viewMatrix.M22, viewMatrix.M32),
            ahead = -new Vector3(viewMatrix.M13, viewMatrix.M23, viewMatrix.M33);
        var (depth, length) = (-place.Z, box.Along(ahead));
        if (depth < -length || depth > camera.Far + length)
            return false;
        var high = MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2);
        var wide = high * camera.Aspect;
        // How far the middle lies outside of a border that opens by this much with each step ahead, and how far the box leads across it.
        if (
            MathF.Abs(place.X) - depth * wide > box.Along(right - ahead * wide * MathF.Sign(place.X))
            || MathF.Abs(place.Y) - depth * high > box.Along(up - ahead * high * MathF.Sign(place.Y))
        )
            return false;
        var inner = wide * covered;
        return covered == 0
            || depth * inner - place.X < box.Along(right - ahead * inner)
            || depth * inner + place.X < box.Along(right + ahead * inner);
    }

    private void Draw(in Item item, Camera camera, string shader)
    {
        var program = shaders.Get(shader, item.Renderer is FreeRenderer ? "Effect" : "Stage").For(item.Material);
        var file = program.File;
        device.Depth(test: true, write: item.IsSolid || item.Material.WritesDepth);
        device.Blending(BlendCode.Of(item.Material));
        device.Cull(
            item.Renderer is FreeRenderer || file.IsUnder ? null
            : file.IsInside ? TriangleFace.Front
            : TriangleFace.Back
        );
        program.Use(item.Material, pictures);
        program.SetTexture("shadowMap", shadowTexture);
        if (file.IsUnder)
            device.DrawScreen();
        else if (item.Renderer is FreeRenderer shape)
        {
            if (item.IsSolid)
                shape.Build(free, camera);
            if (free.Count == 0)
                return;
            freeBuffers.Upload(0, free.Vertices, changesOften: true);
            device.DrawPlain(freeBuffers.Array, free.Count);
            free.Clear();
        }
        else if (item.Mesh != null)
        {
            program.SetWorld(item.Renderer is SkinnedMeshRenderer ? Matrix4x4.Identity : item.Renderer.Transform.WorldMatrix);
            item.Mesh.Draw();
            if (!file.IsDouble)
                return;
            // Far sides come last: most of them are covered by then and cost nothing.
            device.Cull(TriangleFace.Front);
            item.Mesh.Draw();
        }
    }

    private void DrawShadows(SceneView view, Lighting lighting, Vector3 center, float radius)
    {
        // Whole steps of size and place: shadow edges would crawl if the map moved with every breath of a figure.
        radius = MathF.Ceiling(radius * 2) / 2;
        var turn = Matrix4x4.CreateLookAt(lighting.Direction, default, Vector3.UnitY);
        var step = radius * 2 / shadowSize;
        var place = Vector3.Transform(center, turn) / step;
        place = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), MathF.Round(place.Z)) * step;
        const float Reach = 12;
        frame.ShadowProjection =
            turn
            * Matrix4x4.CreateTranslation(-place - new Vector3(0, 0, Reach))
            * Matrix4x4.CreateOrthographic(radius * 2, radius * 2, 0, Reach * 2);
        UploadFrame();
        device.BindFramebuffer(shadowBuffer);
        device.Viewport(new PixelArea(0, 0, shadowSize, shadowSize));
        device.Clear(default, colors: false, depth: true);
        device.Depth(test: true, write: true);
        device.Blending(null);
        device.Cull(null);
        var program = shaders.Get(plain.Shader, plain.Shader);
        program.Use(plain, pictures);
        foreach (var renderer in view.Renderers)
        {
            if (!renderer.CastsShadow || TwinOf(renderer) is not { } mesh)
                continue;
            // Grounds and islands receive shadows; only what is as small as a figure throws them.
            if (
                renderer is not SkinnedMeshRenderer
                && (
                    RadiusOf(renderer, mesh) > radius
                    || Vector3.Distance(renderer.Transform.TransformPoint(mesh.Center), center) > radius * 2
                )
            )
                continue;
            program.SetWorld(renderer is SkinnedMeshRenderer ? Matrix4x4.Identity : renderer.Transform.WorldMatrix);
            mesh.Draw();
        }
    }

    private void UploadFrame()
    {
        var gl = device.Gl;
        gl.BindBuffer(BufferTargetARB.UniformBuffer, frameBlock);
        fixed (FrameBlock* first = &frame)
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameBlock), first, BufferUsageARB.StreamDraw);
    }

    private (uint Buffer, uint Texture) CreateShadowMap()
    {
        var gl = device.Gl;
        var texture = gl.GenTexture();
        device.BindForUpload(texture);
        gl.TexImage2D(
            TextureTarget.Texture2D,
            0,
            InternalFormat.DepthComponent24,
            (uint)shadowSize,
            (uint)shadowSize,
            0,
            PixelFormat.DepthComponent,
            PixelType.UnsignedInt,
            null
        );
        foreach (
            var (name, value) in new[]
            {
                (TextureParameterName.TextureMinFilter, GLEnum.Linear),
                (TextureParameterName.TextureMagFilter, GLEnum.Linear),
                (TextureParameterName.TextureWrapS, GLEnum.ClampToBorder),
                (TextureParameterName.TextureWrapT, GLEnum.ClampToBorder),
                (TextureParameterName.TextureCompareMode, GLEnum.CompareRefToTexture),
                (TextureParameterName.TextureCompareFunc, GLEnum.Lequal),
            }
        )
            gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
        var farAway = stackalloc float[4] { 1, 1, 1, 1 };
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, farAway);
        var buffer = gl.GenFramebuffer();
        device.BindFramebuffer(buffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
        return (buffer, texture);
    }
}
