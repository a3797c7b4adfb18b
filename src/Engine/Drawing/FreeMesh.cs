namespace Vortan.Engine.Drawing;

/// <summary>How a triangle of an effect ends: as it is drawn, or softly around or along its middle.</summary>
public enum Edge
{
    Hard,
    Disc,
    Band,
}

/// <summary>A corner of a triangle that is rebuilt each frame.</summary>
public struct FreeVertex(Vector3 position, Vector2 uv, Color color, float light = 0, Edge edge = Edge.Hard)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;

    /// <summary>Straight, not premultiplied.</summary>
    public Vector4 Color = color;

    /// <summary>Share that brightens what lies behind instead of covering it: flames and ink in one draw call.</summary>
    public float Light = light;
    private readonly float edge = (float)edge;
}

/// <summary>Triangles that face the camera or change their shape: particles, trails, beams.</summary>
public sealed class FreeMesh
{
    private FreeVertex[] vertices = new FreeVertex[600];

    public int Count { get; private set; }
    public ReadOnlySpan<FreeVertex> Vertices => vertices.AsSpan(0, Count);

    public void Clear() => Count = 0;

    public void Triangle(in FreeVertex a, in FreeVertex b, in FreeVertex c)
    {
        if (Count + 3 > vertices.Length)
            Array.Resize(ref vertices, vertices.Length * 2);
        (vertices[Count], vertices[Count + 1], vertices[Count + 2]) = (a, b, c);
        Count += 3;
    }

    public void Quad(in FreeVertex a, in FreeVertex b, in FreeVertex c, in FreeVertex d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }
}

/// <summary>Draws triangles that it builds for the camera in each frame.</summary>
public abstract class FreeRenderer : Renderer
{
    protected FreeRenderer()
    {
        CastsShadow = false;
        Materials = [new Material("Effect")];
    }

    public abstract void Build(FreeMesh mesh, Camera camera);
}
