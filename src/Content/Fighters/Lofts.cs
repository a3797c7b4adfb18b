using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>A tube along a curve: fingers, locks of hair, scarf rings, straps.</summary>
public class Loft
{
    public required IReadOnlyList<Vector3> Path;
    public required Vector3 Up; // start direction of the section's y axis

    /// <summary>Where that axis points at a place on the way. Without it, it turns as little as it can.</summary>
    public Func<Vector3, Vector3>? Facing;
    public required Func<float, float, Vector2> Section; // (t along, turns around) -> offset in metres
    public int Sides = 8;
    public int Rows = 8;

    /// <summary>Above 1, rows lie closer together towards the end: a tip is round where it is thin.</summary>
    public float ToTip = 1;
    public int Color = Palette.Skin;
    public Func<float, int>? ColorAlong; // t -> colour, when it changes on the way
    public Func<float, float> TipShare = _ => 0;
    public int Strands; // of hair, on each side
    public int Bone = -1;
    public Chain? Chain;

    /// <summary>The part of the chain along which it hangs.</summary>
    public (float From, float To) OnChain = (0, 1);
    public Limb Limb = Limb.Trunk;

    /// <summary>The place on the body with which a point moves, when it isn't its own.</summary>
    public Func<Vector3, Vector3>? Carrier;
    public FigurePart Part;
    public float Line = 1;
    public bool CapStart;
    public bool CapEnd;

    public float At(int row) => 1 - MathF.Pow(1 - row / (float)Rows, ToTip);

    /// <summary>Section for round and oval tubes.</summary>
    public static Vector2 Oval(float turns, float halfWidth, float halfHeight) =>
        new(MathF.Cos(turns * Turn) * halfWidth, MathF.Sin(turns * Turn) * halfHeight);
}

public sealed partial class FighterBuilder
{
    /// <summary>Returns the range of new vertices, so that hair can be smoothed afterwards.</summary>
    public Range Add(Loft loft)
    {
        var first = Mesh.Vertices.Count;
        var rings = new Vector3[loft.Rows + 1, loft.Sides];
        var centres = new Vector3[loft.Rows + 1];
        var up = loft.Up;
        for (var row = 0; row <= loft.Rows; row++)
        {
            float t = loft.At(row);
            var tangent = NormalizeOr(CatmullRom(loft.Path, t + .02f) - CatmullRom(loft.Path, t - .02f), Vector3.UnitY);
            centres[row] = CatmullRom(loft.Path, t);
            up = Perpendicular(loft.Facing?.Invoke(centres[row]) ?? up, tangent, Vector3.UnitZ);
            var side = Vector3.Cross(up, tangent);
            for (var i = 0; i < loft.Sides; i++)
            {
                var offset = loft.Section(t, i / (float)loft.Sides);
                rings[row, i] = centres[row] + side * offset.X + up * offset.Y;
            }
        }

        for (var row = 0; row <= loft.Rows; row++)
        {
            float t = loft.At(row);
            for (var i = 0; i < loft.Sides; i++)
                AddLoftVertex(loft, rings, centres, row, i, t);
        }
        ConnectRings(loft, first);
        if (loft.CapStart)
            AddCap(loft, first, 0, centres[0] - centres[1]);
        if (loft.CapEnd)
            AddCap(loft, first, loft.Rows, centres[loft.Rows] - centres[loft.Rows - 1]);
        return first..Mesh.Vertices.Count;
    }

    private void AddLoftVertex(Loft loft, Vector3[,] rings, Vector3[] centres, int row, int i, float t)
    {
        var around = rings[row, (i + 1) % loft.Sides] - rings[row, (i + loft.Sides - 1) % loft.Sides];
        var along = rings[Math.Min(row + 1, loft.Rows), i] - rings[Math.Max(row - 1, 0), i];
        var outwards = NormalizeOr(rings[row, i] - centres[row], loft.Up);
        var normal = NormalizeOr(Vector3.Cross(around, along), outwards);
        var color = loft.ColorAlong?.Invoke(t) ?? loft.Color;
        var index = AddVertex(
            rings[row, i],
            normal,
            normal,
            color,
            loft.TipShare(t),
            loft.Line,
            loft.Limb,
            loft.Bone >= 0 ? loft.Bone
                : loft.Chain != null ? 0
                : -1,
            loft.Part,
            loft.Carrier?.Invoke(rings[row, i])
        );
        if (loft.Chain == null && loft.Strands == 0)
            return;
        var vertex = Mesh.Vertices[index];
        loft.Chain?.SetWeights(ref vertex, Mix(loft.OnChain.From, loft.OnChain.To, t));
        // Counted from one edge over both sides to the other, because the ring closes without a seam.
        vertex.Strand = loft.Strands * (MathF.Abs(1 - 2f * i / loft.Sides) + .10f * MathF.Sin(t * 5));
        Mesh.Vertices[index] = vertex;
    }

    private void ConnectRings(Loft loft, int first)
    {
        for (var row = 0; row < loft.Rows; row++)
        {
            // a new colour starts with a clean edge: the ring is doubled in the new colour
            var color = loft.ColorAlong?.Invoke((row + .5f) / loft.Rows) ?? loft.Color;
            var lower = RingInColor(first + row * loft.Sides, loft.Sides, color);
            var upper = RingInColor(first + (row + 1) * loft.Sides, loft.Sides, color);
            for (var i = 0; i < loft.Sides; i++)
            {
                var next = (i + 1) % loft.Sides;
                Mesh.Quad(lower + i, lower + next, upper + next, upper + i);
            }
        }
    }

    private int RingInColor(int first, int sides, int color)
    {
        if (Mesh.Vertices[first].Color == color)
            return first;
        var copy = Mesh.Vertices.Count;
        for (var i = 0; i < sides; i++)
        {
            var vertex = Mesh.Vertices[first + i];
            vertex.Color = color;
            Mesh.Add(vertex);
        }
        return copy;
    }

    private void AddCap(Loft loft, int first, int row, Vector3 facing)
    {
        var normal = Vector3.Normalize(facing);
        var start = Mesh.Vertices.Count;
        for (var i = 0; i < loft.Sides; i++)
        {
            var vertex = Mesh.Vertices[first + row * loft.Sides + i];
            vertex.Normal = normal;
            vertex.Outline = Vector3.Normalize(vertex.Outline + normal);
            Mesh.Add(vertex);
        }
        for (var i = 1; i + 1 < loft.Sides; i++)
        {
            if (row == 0)
                Mesh.Triangle(start, start + i + 1, start + i);
            else
                Mesh.Triangle(start, start + i, start + i + 1);
        }
    }
}
