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

    /// <summary>Gives the newest surface another colour wherever a measure is above 0. Triangles on the edge are cut: whole ones would fray it.</summary>
    /// <param name="first">The first vertex of that surface.</param>
    /// <param name="measures">Of each of its vertices.</param>
    public void Recolor(int first, IReadOnlyList<float> measures, int color)
    {
        var begin = Indices.FindIndex(index => index >= first);
        int[] old = [.. Indices.Skip(begin)];
        Indices.RemoveRange(begin, old.Length);
        var colored = new Dictionary<int, int>();
        var cuts = new Dictionary<(int, int), int>();
        int Colored(int vertex)
        {
            if (!colored.TryGetValue(vertex, out var copy))
                colored[vertex] = copy = Add(Vertices[vertex] with { Color = color });
            return copy;
        }
        int Cut(int a, int b)
        {
            var (low, high) = (Math.Min(a, b), Math.Max(a, b));
            if (!cuts.TryGetValue((low, high), out var cut))
            {
                var (from, to) = (measures[low - first], measures[high - first]);
                cuts[(low, high)] = cut = Add(Between(Vertices[low], Vertices[high], from / (from - to)));
            }
            return cut;
        }
        foreach (var corners in old.Chunk(3))
        foreach (var isColored in (bool[])[false, true])
        {
            var piece = new List<int>();
            for (var i = 0; i < 3; i++)
            {
                var (here, next) = (corners[i], corners[(i + 1) % 3]);
                var (isIn, isNextIn) = (measures[here - first] > 0 == isColored, measures[next - first] > 0 == isColored);
                if (isIn)
                    piece.Add(here);
                if (isIn != isNextIn)
                    piece.Add(Cut(here, next));
            }
            if (isColored)
                piece = [.. piece.Select(Colored)];
            for (var i = 2; i < piece.Count; i++)
                Triangle(piece[0], piece[i - 1], piece[i]);
        }
    }

    /// <summary>A place on the edge of two vertices; it moves with the bones of the nearer one.</summary>
    private static Vertex Between(in Vertex a, in Vertex b, float share) =>
        (share < .5f ? a : b) with
        {
            Position = Vector3.Lerp(a.Position, b.Position, share),
            Normal = Vector3.Lerp(a.Normal, b.Normal, share),
            Outline = Vector3.Lerp(a.Outline, b.Outline, share),
            Occlusion = float.Lerp(a.Occlusion, b.Occlusion, share),
            Weights = a.Bones == b.Bones ? Vector4.Lerp(a.Weights, b.Weights, share) : (share < .5f ? a : b).Weights,
        };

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
