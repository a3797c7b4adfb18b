using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>A corner of a UI triangle, in units of its canvas: origin in the middle, +y up.</summary>
public struct UiVertex(Vector2 position, Vector2 uv, uint color)
{
    public Vector2 Position = position;
    public Vector2 Uv = uv;

    /// <summary>Straight rgba, multiplied with the premultiplied texture by the shader.</summary>
    public uint Color = color;

    /// <summary>Free for materials, for example a place inside the whole element (0..1). From -1 down as many copies lie upon each other.</summary>
    public Vector2 Extra;

    /// <summary>Which texture of the batch's stack. The canvas sets it.</summary>
    internal float Layer;

    /// <summary>The opacity that a corner needs while its element fades. Many pale copies upon each other would be dark at once.</summary>
    internal readonly float Faded(float alpha) => Extra.X > -1 ? alpha : 1 - MathF.Pow(1 - alpha, -1 / Extra.X);
}

/// <summary>Why a new draw call began. A screen that suddenly needs many explains itself with them.</summary>
public enum FlushCause
{
    First,
    Texture,
    Material,
    Clip,
}

/// <summary>Triangles that one draw call can show.</summary>
public readonly record struct UiBatch(
    TextureStack Textures,
    Material? Material,
    Box? Clip,
    int FirstIndex,
    int IndexCount,
    FlushCause Cause
);

/// <summary>Room in a draw list. Indices refer to the whole list: add <see cref="FirstVertex"/>.</summary>
public readonly ref struct UiTriangles(Span<UiVertex> vertices, Span<int> indices, int firstVertex)
{
    public readonly Span<UiVertex> Vertices = vertices;
    public readonly Span<int> Indices = indices;
    public readonly int FirstVertex = firstVertex;
}

/// <summary>
/// All triangles of a canvas in drawing order. Built without a window, so tests can count draw calls; buffers are
/// reused from frame to frame.
/// </summary>
public sealed class DrawList : IOwnedData
{
    private readonly List<UiBatch> batches = [];
    private TextureStack? textures;
    private Material? material;
    private Box? clip;
    private int first;

    public UiVertex[] Vertices { get; private set; } = new UiVertex[1024];
    public int[] Indices { get; private set; } = new int[1536];
    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public IReadOnlyList<UiBatch> Batches => batches;

    /// <summary>Rises when the content changed: an unchanged list needs no upload.</summary>
    public int Version { get; private set; }

    public void Clear()
    {
        batches.Clear();
        (VertexCount, IndexCount, first, textures) = (0, 0, 0, null);
        Version++;
    }

    /// <summary>Room for triangles, which the caller fills.</summary>
    public UiTriangles Add(TextureStack fromTextures, Material? withMaterial, Box? inClip, int vertices, int indices)
    {
        if (textures != fromTextures || material != withMaterial || clip != inClip)
        {
            var cause =
                textures == null ? FlushCause.First
                : textures != fromTextures ? FlushCause.Texture
                : material != withMaterial ? FlushCause.Material
                : FlushCause.Clip;
            Flush();
            (textures, material, clip) = (fromTextures, withMaterial, inClip);
            batches.Add(new UiBatch(fromTextures, withMaterial, inClip, IndexCount, 0, cause));
        }
        if (VertexCount + vertices > Vertices.Length)
            Vertices = Grow(Vertices, VertexCount + vertices);
        if (IndexCount + indices > Indices.Length)
            Indices = Grow(Indices, IndexCount + indices);
        var firstVertex = VertexCount;
        var result = new UiTriangles(Vertices.AsSpan(VertexCount, vertices), Indices.AsSpan(IndexCount, indices), firstVertex);
        VertexCount += vertices;
        IndexCount += indices;
        return result;
    }

    /// <summary>Ends the last batch. The list can be drawn afterwards.</summary>
    public void Flush()
    {
        if (batches.Count > 0)
            batches[^1] = batches[^1] with { IndexCount = IndexCount - first };
        first = IndexCount;
    }

    /// <summary>From which texture of its batch a corner is drawn.</summary>
    public int LayerAt(int index) => (int)Vertices[Indices[index]].Layer;

    private static T[] Grow<T>(T[] array, int needed)
    {
        Array.Resize(ref array, Math.Max(needed, array.Length * 2));
        return array;
    }
}
