using Vortan.Engine.Drawing;

namespace Vortan.Content.Geometry;

public struct Vertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Vector3 Outline; // where the outline is pushed
    public int Color; // column of the palette
    public float TipShare; // 0 = base colour, 1 = tip colour of the column
    public float Occlusion;
    public float LineWidth;
    public Vector2 PicturePoint; // place in the picture of the face or of the clothes
    public float Strand; // counts the strands of hair sideways
    public Vector4 Bones;
    public Vector4 Weights;
    public FigurePart Part;
    public bool IsSewn; // wears the picture of the clothes
}

/// <summary>A figure's surface while it is being built: all parts together, so that they can be shaped against each other.</summary>
public sealed class MeshDraft
{
    public readonly List<Vertex> Vertices = [];
    public readonly List<int> Indices = [];

    public int Add(in Vertex vertex)
    {
        Vertices.Add(vertex);
        return Vertices.Count - 1;
    }

    public void Triangle(int a, int b, int c) => Indices.AddRange([a, b, c]);

    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>Joins a net of vertices, of which each row has one more than there are columns.</summary>
    public void Net(int first, int columns, int rows)
    {
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
        {
            var corner = first + row * (columns + 1) + column;
            Quad(corner, corner + 1, corner + columns + 2, corner + columns + 1);
        }
    }

    /// <summary>The triangles of one part, with the vertices that they use.</summary>
    public Mesh ToMesh(FigurePart part)
    {
        var places = new Dictionary<int, int>();
        var used = new List<Vertex>();
        var indices = new List<int>();
        for (var i = 0; i < Indices.Count; i += 3)
        {
            if (Vertices[Indices[i]].Part != part || IsEmpty(i))
                continue;
            for (var corner = i; corner < i + 3; corner++)
            {
                if (!places.TryGetValue(Indices[corner], out var place))
                {
                    places[Indices[corner]] = place = used.Count;
                    used.Add(Vertices[Indices[corner]]);
                }
                indices.Add(place);
            }
        }
        return new Mesh
        {
            Name = part.ToString(),
            Positions = [.. used.Select(v => v.Position)],
            Normals = [.. used.Select(v => Vector3.Normalize(v.Normal))],
            Outlines = [.. used.Select(v => v.Outline)],
            Uvs = [.. used.Select(v => part == FigurePart.Face || v.IsSewn ? v.PicturePoint : new Vector2(v.TipShare, v.Strand))],
            Colors = [.. used.Select(v => Look(v, part))],
            Weights = [.. used.Select(v => new BoneWeights((byte)v.Bones.X, (byte)v.Bones.Y, (byte)v.Bones.Z, (byte)v.Bones.W, v.Weights))],
            Indices = [.. indices],
        };
    }

    /// <summary>Poles of grids collapse into triangles without a surface: nothing to draw.</summary>
    private bool IsEmpty(int first)
    {
        var (a, b, c) = (Vertices[Indices[first]].Position, Vertices[Indices[first + 1]].Position, Vertices[Indices[first + 2]].Position);
        return Vector3.Cross(b - a, c - a).LengthSquared() < 1e-14f;
    }

    private static uint Look(in Vertex v, FigurePart part)
    {
        static uint Byte(float share) => (uint)(Math.Clamp(share, 0, 1) * 255 + .5f);
        return Byte(1 - v.Occlusion)
            | (
                part == FigurePart.Face ? Toon.IsFace
                : v.IsSewn ? Toon.IsSewn
                : 0
            ) << 8
            | Byte(v.LineWidth) << 16
            | (uint)v.Color << 24;
    }
}
