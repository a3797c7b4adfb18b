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
    private UiVertex[] vertices = new UiVertex[4];
    private int[] indices = new int[6];
    private readonly List<(Texture Texture, int FirstIndex)> parts = [];

    public Span<UiVertex> Vertices => vertices.AsSpan(0, VertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, IndexCount);
    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    /// <summary>Where another texture begins; texts over two atlas pages have more than one part.</summary>
    public IReadOnlyList<(Texture Texture, int FirstIndex)> Parts => parts;

    public void Clear()
    {
        (VertexCount, IndexCount) = (0, 0);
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
        Triangle(first, first + 2, first + 3);
    }

    /// <summary>Room for vertices that the caller sets through <see cref="Vertices"/>; then triangles follow.</summary>
    public int Begin(Texture texture, int vertexCount, int indexCount)
    {
        if (parts.Count == 0 || parts[^1].Texture != texture) parts.Add((texture, IndexCount));
        if (VertexCount + vertexCount > vertices.Length) Array.Resize(ref vertices, Math.Max(VertexCount + vertexCount, vertices.Length * 2));
        if (IndexCount + indexCount > indices.Length) Array.Resize(ref indices, Math.Max(IndexCount + indexCount, indices.Length * 2));
        VertexCount += vertexCount;
        return VertexCount - vertexCount;
    }

    public void Triangle(int a, int b, int c)
    {
        indices[IndexCount++] = a;
        indices[IndexCount++] = b;
        indices[IndexCount++] = c;
    }
}

/// <summary>Something that is drawn inside a rectangle.</summary>
public abstract class Graphic : Component
{
    private Color color = Color.White;
    private Material? material;
    private bool isMeshOld = true;
    private Vector2 meshSize;
    private int meshGeneration;
    private List<IMeshEffect>? effects;

    internal UiMesh Mesh { get; } = new();

    public Color Color { get => color; set { if (color != value) { color = value; MarkCanvas(); } } }
    public float Alpha { get => color.A; set => Color = color.WithAlpha(value); }
    /// <summary>The plain UI shader when null. Shared: clone it to change one element alone.</summary>
    public Material? Material { get => material; set { if (material != value) { material = value; MarkCanvas(); } } }
    /// <summary>Touches stop here. Off for decoration.</summary>
    public bool IsTouchTarget { get; set; }
    /// <summary>Refuses touches at places (in the rectangle's coordinates) that do not belong to the shape.</summary>
    public Func<Vector2, bool>? HitFilter { get; set; }

    public void AddEffect(IMeshEffect effect) { (effects ??= []).Add(effect); MarkMesh(); }

    /// <summary>The triangles must be made again.</summary>
    public void MarkMesh()
    {
        isMeshOld = true;
        MarkCanvas();
    }

    protected abstract void Build(UiMesh mesh, Box area, AtlasSet atlas);

    protected internal override void OnEnable() => MarkCanvas();
    protected internal override void OnDisable() => MarkCanvas();

    /// <summary>Texts are drawn on whole pixels, so that they stay sharp.</summary>
    internal virtual bool IsPixelExact => false;
    /// <summary>Pixels per unit for which the triangles were made, if it matters.</summary>
    internal virtual void SetPixelScale(float scale) { }

    internal UiMesh Prepare(AtlasSet atlas)
    {
        var area = Owner.Rect.Box;
        if (!isMeshOld && meshSize == area.Size && meshGeneration == atlas.Generation) return Mesh;
        Mesh.Clear();
        Build(Mesh, area, atlas);
        if (effects != null)
            foreach (var effect in effects)
                if (effect.Enabled) effect.Modify(Mesh, area);
        (isMeshOld, meshSize, meshGeneration) = (false, area.Size, atlas.Generation);
        return Mesh;
    }

    private void MarkCanvas() { if (IsAttached) Owner.Transform.MarkOrderChanged(); }
}
