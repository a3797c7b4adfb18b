/*
 * Pairs textures and meshes with OpenGL objects through weak tables, and uploads again when a
 * version number differs. Once an original is collected, its twin's finalizer runs on a thread
 * without the OpenGL context, so it only queues the deletion, and Collect carries the queue out
 * later. A mesh twin splits its vertices into a buffer that Move may refill with skinned positions
 * and one that only Upload writes. Call Of before Move or Draw, as it creates the buffers and the
 * vertex array.
 */
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;
using Texture = Vortan.Engine.Drawing.Texture;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>
/// Keeps a twin on the graphics card for each texture and mesh that is drawn, and frees those whose original was
/// collected.
/// </summary>
internal sealed unsafe class Twins(GL gl, FrameStatistics statistics)
{
    private readonly ConditionalWeakTable<Texture, TextureTwin> textures = [];
    private readonly ConditionalWeakTable<Mesh, MeshTwin> meshes = [];
    /// <summary>
    /// Shared between the finalizer thread and the caller of Collect, so it is touched only under
    /// its own lock.
    /// </summary>
    private readonly List<Action> garbage = [];

    public uint Of(Texture texture)
    {
        var twin = textures.GetValue(texture, _ => new TextureTwin(gl.GenTexture(), this));
        if (twin.Version == texture.Version) return twin.Id;
        gl.BindTexture(TextureTarget.Texture2D, twin.Id);
        var dirty = texture.Dirty;
        fixed (byte* pixels = texture.Pixels)
        {
            // Version 0 means the texture has no storage yet, so the whole picture is sent and the
            // sampling is set, once.
            if (twin.Version == 0)
            {
                gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
                var near = texture.Smooth ? GLEnum.Linear : GLEnum.Nearest;
                var wrap = texture.Repeat ? GLEnum.Repeat : GLEnum.ClampToEdge;
                gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)(texture.Mipmaps ? GLEnum.LinearMipmapLinear : near));
                gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)near);
                gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)wrap);
                gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)wrap);
            }
            else if (dirty.Width > 0)
            {
                // Only the changed rectangle travels: a new letter must not upload a whole atlas page.
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, texture.Width);
                // Dirty is in pixels and the pointer in bytes: at width 256, X 10 and Y 2 the
                // offset is (2 * 256 + 10) * 4 = 2088.
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, dirty.X, dirty.Y, (uint)dirty.Width, (uint)dirty.Height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels + (dirty.Y * texture.Width + dirty.X) * 4);
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
            }
        }
        // The smaller levels would otherwise still show the old picture from a distance.
        if (texture.Mipmaps) gl.GenerateMipmap(TextureTarget.Texture2D);
        twin.Version = texture.Version;
        texture.MarkUploaded();
        statistics.Uploads++;
        return twin.Id;
    }

    public MeshTwin Of(Mesh mesh)
    {
        var twin = meshes.GetValue(mesh, _ => new MeshTwin(gl, this));
        if (twin.Version == mesh.Version) return twin;
        twin.Upload(mesh);
        statistics.Uploads++;
        return twin;
    }

    /// <summary>
    /// Must run on the thread that has the OpenGL context, since the queued actions delete OpenGL
    /// objects.
    /// </summary>
    public void Collect()
    {
        lock (garbage)
        {
            foreach (var free in garbage) free();
            garbage.Clear();
        }
    }

    private void Free(Action free) { lock (garbage) garbage.Add(free); }

    internal sealed class TextureTwin(uint id, Twins owner)
    {
        public readonly uint Id = id;
        public int Version;
        /// <summary>
        /// The queued action refers to this twin, which therefore stays in memory until Collect
        /// clears the list.
        /// </summary>
        ~TextureTwin() => owner.Free(() => owner.gl.DeleteTexture(Id));
        private readonly Twins owner = owner;
    }

    /// <summary>
    /// Nested types can reach a field through owner, but not a primary constructor parameter.
    /// </summary>
    private readonly GL gl = gl;

    /// <summary>Position, normal and outline direction may move each frame; colours, uvs and triangles stay.</summary>
    internal sealed class MeshTwin(GL gl, Twins owner)
    {
        /// <summary>
        /// The number of slices a skinned mesh is cut into; Parallel.For decides how many threads
        /// really work on them.
        /// </summary>
        private const int Threads = 4;
        private uint arrays, moving, fixedData, triangles;
        /// <summary>
        /// Three entries per vertex: position, normal, outline direction. Kept between calls, so
        /// skinning each frame allocates no new array while the vertex count stays the same.
        /// </summary>
        private Vector3[] moved = [];
        private int count;
        public int Version { get; private set; }
        /// <summary>The frame in which the mesh was last skinned.</summary>
        public long SkinnedFrame { get; set; } = -1;

        /// <summary>
        /// If Upload never ran, the names are 0, which OpenGL ignores on deletion.
        /// </summary>
        ~MeshTwin() => owner.Free(() => { gl.DeleteVertexArray(arrays); gl.DeleteBuffer(moving); gl.DeleteBuffer(fixedData); gl.DeleteBuffer(triangles); });

        public void Upload(Mesh mesh)
        {
            if (arrays == 0) (arrays, moving, fixedData, triangles) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer());
            Version = mesh.Version;
            count = mesh.Indices.Length;
            // The vertex array remembers the attribute layout and the index buffer set below, so
            // Draw needs to bind nothing else.
            gl.BindVertexArray(arrays);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, moving);
            // Each attribute takes its data from the buffer bound at this moment, so moving must
            // be bound first. A vertex spans 36 bytes, with its parts at 0, 12 and 24.
            for (uint i = 0; i < 3; i++) Attribute(i, 3, VertexAttribPointerType.Float, false, sizeof(Vector3) * 3, (int)i * sizeof(Vector3));
            Move(mesh, null);

            var look = new (uint Color, Vector2 Uv)[mesh.Positions.Length];
            // A mesh without colours becomes opaque white, as four bytes of 255 are each read as
            // 1. Without uvs it gets zeros.
            for (var i = 0; i < look.Length; i++) look[i] = (mesh.Colors.Length > 0 ? mesh.Colors[i] : uint.MaxValue, mesh.Uvs.Length > 0 ? mesh.Uvs[i] : default);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, fixedData);
            gl.BufferData<(uint, Vector2)>(BufferTargetARB.ArrayBuffer, look, BufferUsageARB.StaticDraw);
            Attribute(3, 4, VertexAttribPointerType.UnsignedByte, true, sizeof((uint, Vector2)), 0);
            // The uv follows the 4 bytes of colour, in a vertex of 12 bytes.
            Attribute(4, 2, VertexAttribPointerType.Float, false, sizeof((uint, Vector2)), 4);
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, triangles);
            gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, mesh.Indices, BufferUsageARB.StaticDraw);
        }

        /// <summary>Bends the mesh by its bones, on a few cores; every pass of the frame uses the result.</summary>
        public void Move(Mesh mesh, Matrix4x4[]? bones)
        {
            var n = mesh.Positions.Length;
            if (moved.Length != n * 3) moved = new Vector3[n * 3];
            // Slices meet without overlap, so they need no lock: 10 vertices give 0 to 2, 2 to 5,
            // 5 to 7 and 7 to 10.
            if (bones == null) Range(mesh, null, 0, n);
            else Parallel.For(0, Threads, part => Range(mesh, bones, n * part / Threads, n * (part + 1) / Threads));
            // Parallel.For has returned by now, so the array is complete and OpenGL is called from
            // the calling thread alone.
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, moving);
            gl.BufferData<Vector3>(BufferTargetARB.ArrayBuffer, moved, bones == null ? BufferUsageARB.StaticDraw : BufferUsageARB.StreamDraw);
        }

        public void Draw()
        {
            gl.BindVertexArray(arrays);
            // The last argument is a byte offset into the index buffer, not an address in memory.
            gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)0);
        }

        /// <summary>
        /// Fills moved for the vertices from up to but not including to. It runs on several threads
        /// at once, so it must write nothing outside that slice.
        /// </summary>
        private void Range(Mesh mesh, Matrix4x4[]? bones, int from, int to)
        {
            var (positions, normals, outlines) = (mesh.Positions, mesh.Normals, mesh.Outlines.Length > 0 ? mesh.Outlines : mesh.Normals);
            for (var i = from; i < to; i++)
            {
                var normal = normals.Length > 0 ? normals[i] : Vector3.UnitY;
                var outline = outlines.Length > 0 ? outlines[i] : normal;
                if (bones == null) { (moved[i * 3], moved[i * 3 + 1], moved[i * 3 + 2]) = (positions[i], normal, outline); continue; }
                ref readonly var w = ref mesh.Weights[i];
                // Blends the matrices by share: 0.75 and 0.25 give three quarters of the first
                // bone and one quarter of the second. The shares should add up to 1, because a
                // smaller sum pulls the vertex towards the origin. Bones after the first are
                // looked up only when their share is above 0.
                var matrix = bones[w.Bone0] * w.Shares.X;
                if (w.Shares.Y > 0) matrix += bones[w.Bone1] * w.Shares.Y;
                if (w.Shares.Z > 0) matrix += bones[w.Bone2] * w.Shares.Z;
                if (w.Shares.W > 0) matrix += bones[w.Bone3] * w.Shares.W;
                moved[i * 3] = Vector3.Transform(positions[i], matrix);
                // Directions turn with the bones but ignore their translation. They are not
                // brought back to length 1 here.
                moved[i * 3 + 1] = Vector3.TransformNormal(normal, matrix);
                moved[i * 3 + 2] = Vector3.TransformNormal(outline, matrix);
            }
        }

        /// <summary>
        /// Needs the vertex array and the source buffer bound; stride and offset are in bytes.
        /// </summary>
        private void Attribute(uint place, int size, VertexAttribPointerType type, bool normalized, int stride, int offset)
        {
            gl.EnableVertexAttribArray(place);
            gl.VertexAttribPointer(place, size, type, normalized, (uint)stride, (void*)offset);
        }
    }
}
