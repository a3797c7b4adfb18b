/*
 * Keeps a mesh's vertices in two buffers: corners, which move, and paint (texture coordinates and
 * colours), which does not. Refresh uploads a mesh at rest, while Bend moves each corner by its
 * bones on the processor and uploads the result on every call. Both go through UploadPaint, which
 * records the mesh and version it sent, and UploadCorners, which also measures the box. One of
 * them must run before Draw, because the index count is 0 until then.
 */
using System.Buffers;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>
/// A mesh on the GPU, or one figure's bent copy of it. A figure is bent once per frame on the processor; shadow, colour
/// and outline passes all use the result.
/// </summary>
internal sealed class MeshTwin(Device device) : IDisposable
{
    /// <summary>
    /// The order of the groups gives the number that Upload takes: 0 for Corner, 1 for Paint. The
    /// components must follow the fields of those structs: three times 3 floats, then 2 floats and
    /// 4 bytes.
    /// </summary>
    private readonly VertexBuffers buffers = new VertexBuffers(device)
        .With(new(0, 3), new(1, 3), new(2, 3))
        .With(new(3, 2), new(4, 4, VertexAttribPointerType.UnsignedByte));
    /// <summary>
    /// What UploadPaint sent last; Refresh and Bend compare with it to see whether the GPU's copy
    /// is stale.
    /// </summary>
    private Mesh? mesh;
    private int version,
        indexCount;
    /// <summary>
    /// Kept between frames, so that bending allocates only when the number of corners changes.
    /// </summary>
    private Corner[] corners = [];
    private Vector3[] outwards = [];
    private FineNet? fine;

    /// <summary>The middle of a box that holds the mesh, in its own space or, when bent, in the world.</summary>
    public Vector3 Center { get; private set; }
    public Vector3 HalfSize { get; private set; }

    public bool IsFine => fine != null;

    /// <summary>Of a ball that holds the box.</summary>
    public float Radius => HalfSize.Length();

    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 Position,
            Normal,
            Outline;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Paint
    {
        public Vector2 Uv;
        public uint Color;
    }

    public void Refresh(Mesh from)
    {
        if (mesh == from && version == from.Version)
            return;
        UploadPaint(from);
        // A fast fighter leaves many copies behind: pool them, so they cause no garbage.
        var rented = ArrayPool<Corner>.Shared.Rent(from.Positions.Length);
        for (var i = 0; i < from.Positions.Length; i++)
            rented[i] = Rest(from, i);
        // The pool may hand out a longer array, so only the filled part is sent.
        UploadCorners(rented.AsSpan(0, from.Positions.Length), changesOften: false);
        ArrayPool<Corner>.Shared.Return(rented);
    }

    /// <summary>Each matrix leads from the bind pose to a bone's place now.</summary>
    /// <param name="isNear">So large in the picture that its edges would show corners.</param>
    public void Bend(Mesh from, Matrix4x4[] bones, bool isNear)
    {
        if (mesh != from || version != from.Version || isNear != IsFine)
        {
            // Must come before UploadPaint, which takes the indices and the extra corners from the
            // net.
            fine = isNear ? new FineNet(from.Positions, from.Indices) : null;
            UploadPaint(from);
        }
        var own = from.Positions.Length;
        // The mesh's own corners come first, then one middle per edge: 1000 corners and 2900 edges
        // make 3900. The array has exactly this length because it is uploaded whole.
        var count = own + (fine?.Edges.Length ?? 0);
        if (corners.Length != count)
            corners = new Corner[count];
        // Outlines fall back to the normals, but normals and weights need an entry for each
        // position here.
        var (positions, normals, outlines, weights) = (
            from.Positions,
            from.Normals,
            from.Outlines.Length > 0 ? from.Outlines : from.Normals,
            from.Weights
        );
        if (fine != null && outwards.Length != own)
            outwards = new Vector3[own];
        for (var i = 0; i < own; i++)
        {
            var matrix = weights[i].Blend(bones);
            ref var corner = ref corners[i];
            corner.Position = Vector3.Transform(positions[i], matrix);
            // TransformNormal leaves out the matrix's translation, as a direction must not shift
            // with the bone.
            corner.Normal = Vector3.TransformNormal(normals[i], matrix);
            corner.Outline = Vector3.TransformNormal(outlines[i], matrix);
            if (fine != null)
                outwards[i] = Vector3.TransformNormal(fine.Outwards[i], matrix);
        }
        if (fine != null)
            BendMiddles(fine, own);
        UploadCorners(corners, changesOften: true);
    }

    private void BendMiddles(FineNet fine, int own)
    {
        // Reads the bent corners and outward directions at both ends of each edge, so the loop
        // over the mesh's own corners has to be finished.
        for (var i = 0; i < fine.Edges.Length; i++)
        {
            var (from, to) = fine.Edges[i];
            var (a, b) = (corners[from], corners[to]);
            corners[own + i] = new Corner
            {
                Position = FineNet.Between(a.Position, outwards[from], b.Position, outwards[to]),
                Normal = a.Normal + b.Normal,
                Outline = (a.Outline + b.Outline) / 2,
            };
        }
    }

    public void Draw() => device.Draw(buffers.Array, 0, indexCount);

    public void Dispose() => buffers.Dispose();

    private static Corner Rest(Mesh from, int i)
    {
        var normal = from.Normals.Length > 0 ? from.Normals[i] : Vector3.UnitY;
        return new Corner
        {
            Position = from.Positions[i],
            Normal = normal,
            Outline = from.Outlines.Length > 0 ? from.Outlines[i] : normal,
        };
    }

    private void UploadPaint(Mesh from)
    {
        var indices = fine?.Indices ?? from.Indices;
        (mesh, version, indexCount) = (from, from.Version, indices.Length);
        var own = from.Positions.Length;
        var count = own + (fine?.Edges.Length ?? 0);
        var paint = ArrayPool<Paint>.Shared.Rent(count);
        for (var i = 0; i < own; i++)
            paint[i] = new Paint
            {
                Uv = from.Uvs.Length > 0 ? from.Uvs[i] : default,
                Color = from.Colors.Length > 0 ? from.Colors[i] : uint.MaxValue,
            };
        // A middle mixes the paint of its two ends, which the loop above has already written.
        for (var i = own; i < count; i++)
        {
            var (a, b) = (paint[fine!.Edges[i - own].From], paint[fine.Edges[i - own].To]);
            paint[i] = new Paint { Uv = (a.Uv + b.Uv) / 2, Color = FineNet.Between(a.Color, b.Color) };
        }
        buffers.Upload<Paint>(1, paint.AsSpan(0, count), changesOften: false);
        ArrayPool<Paint>.Shared.Return(paint);
        buffers.UploadIndices(indices);
    }

    private void UploadCorners(ReadOnlySpan<Corner> corners, bool changesOften)
    {
        buffers.Upload(0, corners, changesOften);
        // Starting from the extremes, the first corner replaces both. Positions from -1 to 3 on an
        // axis give a centre of 1 and a half size of 2. Without corners the extremes would remain
        // and the size would overflow to infinity, hence the zeros.
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in corners)
            (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        (Center, HalfSize) = corners.Length == 0 ? (default, default) : ((min + max) / 2, (max - min) / 2);
    }
}
