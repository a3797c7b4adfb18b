using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>Changes an element's triangles after they were made: gradients, waves, per-letter effects.</summary>
public interface IMeshEffect
{
    bool Enabled { get; }
    void Modify(UiMesh mesh, Box area);
}

/// <summary>An element's own triangles in its rectangle's coordinates. Kept until the element changes.</summary>
public sealed class UiMesh
{
    /// <summary>Triangles of one texture; texts over two atlas pages have more than one part.</summary>
    internal readonly record struct Part(Texture Texture, int FirstVertex, int FirstIndex);

    private UiVertex[] vertices = new UiVertex[4];
    private int[] indices = new int[6];
    private readonly List<Part> parts = [];

    public Span<UiVertex> Vertices => vertices.AsSpan(0, VertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, IndexCount);
    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }

    /// <summary>
    /// How often the same quads lie upon each other: a text with an outline has 2, the lowest first. An effect that
    /// counts letters divides by it.
    /// </summary>
    public int Layers { get; internal set; } = 1;

    internal List<Part> Parts => parts;

    public void Clear()
    {
        (VertexCount, IndexCount, Layers) = (0, 0, 1);
        parts.Clear();
    }

    public void Quad(Texture texture, Box place, Box uv, uint color) =>
        Quad(texture, place.Min, new(place.X + place.Width, place.Y), place.Max, new(place.X, place.Y + place.Height), uv, color);

    /// <summary>Corners from the bottom left, against the clock. The texture's top is at uv.Y.</summary>
    public void Quad(Texture texture, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Box uv, uint color)
    {
        var first = Begin(texture, 4, 6);
        vertices[first] = new(a, new(uv.X, uv.Y + uv.Height), color);
        vertices[first + 1] = new(b, new(uv.X + uv.Width, uv.Y + uv.Height), color);
        vertices[first + 2] = new(c, new(uv.X + uv.Width, uv.Y), color);
        vertices[first + 3] = new(d, new(uv.X, uv.Y), color);
        Triangle(first, first + 1, first + 2);
        Triangle(first + 2, first + 3, first);
    }

    /// <summary>Room for vertices that the caller sets through <see cref="Vertices"/>; then triangles follow.</summary>
    public int Begin(Texture texture, int vertexCount, int indexCount)
    {
        if (parts.Count == 0 || parts[^1].Texture != texture)
            parts.Add(new Part(texture, VertexCount, IndexCount));
        if (VertexCount + vertexCount > vertices.Length)
            Array.Resize(ref vertices, Math.Max(VertexCount + vertexCount, vertices.Length * 2));
        if (IndexCount + indexCount > indices.Length)
            Array.Resize(ref indices, Math.Max(IndexCount + indexCount, indices.Length * 2));
        VertexCount += vertexCount;
        return VertexCount - vertexCount;
    }

    public void Triangle(int a, int b, int c)
    {
        indices[IndexCount++] = a;
        indices[IndexCount++] = b;
        indices[IndexCount++] = c;
    }

    /// <summary>
    /// Lets an effect rewrite the element as a plain list of triangle corners: six for each quad, of which the first,
    /// second, third and fifth are its corners. It may add and remove triangles.
    /// </summary>
    public void ChangeTriangles(Action<List<UiVertex>> change)
    {
        var streams = new List<(Texture Texture, List<UiVertex> Corners)>();
        for (var i = 0; i < parts.Count; i++)
        {
            var corners = new List<UiVertex>();
            for (var at = parts[i].FirstIndex; at < IndexEnd(i); at++)
                corners.Add(vertices[indices[at]]);
            streams.Add((parts[i].Texture, corners));
        }
        Clear();
        foreach (var (texture, corners) in streams)
        {
            change(corners);
            var first = Begin(texture, corners.Count, corners.Count);
            for (var i = 0; i < corners.Count; i++)
            {
                vertices[first + i] = corners[i];
                indices[IndexCount++] = first + i;
            }
        }
    }

    /// <summary>Puts moved copies of the whole element below it, each in one colour, the first one lowest.</summary>
    internal void LayBelow(IReadOnlyList<(Vector2 Shift, Color Color)> copies)
    {
        var (own, triangles, ownParts, layers) = (Vertices.ToArray(), Indices.ToArray(), parts.ToArray(), Layers);
        Clear();
        foreach (var (shift, color) in copies)
        {
            var first = VertexCount;
            Again();
            foreach (ref var corner in Vertices[first..])
            {
                corner.Position += shift;
                corner.Extra = new(-copies.Count, 0);
                corner.Color = color.WithAlpha(color.A * corner.Faded((corner.Color >> 24) / 255f)).Packed;
            }
        }
        Again();
        Layers = layers * (copies.Count + 1);

        void Again()
        {
            var before = VertexCount;
            for (var i = 0; i < ownParts.Length; i++)
            {
                var (texture, firstVertex, firstIndex) = ownParts[i];
                var (vertexEnd, indexEnd) =
                    i + 1 < ownParts.Length ? (ownParts[i + 1].FirstVertex, ownParts[i + 1].FirstIndex) : (own.Length, triangles.Length);
                var first = Begin(texture, vertexEnd - firstVertex, indexEnd - firstIndex);
                own.AsSpan(firstVertex..vertexEnd).CopyTo(Vertices[first..]);
                for (var at = firstIndex; at < indexEnd; at++)
                    indices[IndexCount++] = triangles[at] + before;
            }
        }
    }

    internal int VertexEnd(int part) => part + 1 < parts.Count ? parts[part + 1].FirstVertex : VertexCount;

    internal int IndexEnd(int part) => part + 1 < parts.Count ? parts[part + 1].FirstIndex : IndexCount;

    /// <summary>Tells materials where in the element each corner lies.</summary>
    internal void SetPlaces(Box area)
    {
        var share = new Vector2(1 / Math.Max(area.Width, 1e-3f), 1 / Math.Max(area.Height, 1e-3f));
        foreach (ref var vertex in Vertices)
            vertex.Extra = (vertex.Position - area.Min) * share;
    }
}
