namespace Vortan.Engine.Drawing;

/// <summary>Sun, rim light and distance of a world's 3D scene.</summary>
public sealed class Lighting
{
    /// <summary>Towards the sun.</summary>
    public Vector3 Direction { get; set; } = Vector3.Normalize(new(-.45f, .72f, .66f));
    public Vector3 RimDirection { get; set; } = Vector3.Normalize(new(.75f, .35f, -.60f));
    public Color RimColor { get; set; } = new(1, .92f, .80f);
    public Color HazeColor { get; set; } = Color.Hex(0xE4DDF6);
    /// <summary>Share of the haze colour that a metre of air adds; 0 for none.</summary>
    public float Haze { get; set; } = .006f;
    /// <summary>Multiplies the stage, not the fighters: energy attacks dim it.</summary>
    public float StageLight { get; set; } = 1;
    /// <summary>Shadows are sharp inside this ball, which should hold the fighters.</summary>
    public Vector3 ShadowCenter { get; set; } = new(0, 1, 0);
    public float ShadowRadius { get; set; } = 5;

    public static Lighting Of(World world)
    {
        if (world.FindService<Lighting>() is { } lighting) return lighting;
        world.AddService(lighting = new Lighting());
        return lighting;
    }
}

/// <summary>A corner of a triangle that is made anew each frame.</summary>
public struct FreeVertex(Vector3 position, Vector2 uv, Color color)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;
    public Vector4 Color = color;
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
        if (Count + 3 > vertices.Length) Array.Resize(ref vertices, vertices.Length * 2);
        (vertices[Count], vertices[Count + 1], vertices[Count + 2]) = (a, b, c);
        Count += 3;
    }

    public void Quad(in FreeVertex a, in FreeVertex b, in FreeVertex c, in FreeVertex d) { Triangle(a, b, c); Triangle(a, c, d); }
}

/// <summary>Draws triangles that it builds for the camera in each frame.</summary>
public abstract class FreeRenderer : Renderer
{
    protected FreeRenderer() => CastsShadow = false;
    public abstract void Build(FreeMesh mesh, Camera camera);
}
