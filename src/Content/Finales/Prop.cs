using Vortan.Content.Fighters;
using Vortan.Content.Geometry;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Finales;

/// <summary>A colour of a thing: its own, the one that its surface can run into, and whether it shines by itself.</summary>
public readonly record struct Paint(uint Color, uint? Tip = null, bool Shines = false, float Gloss = .15f)
{
    /// <summary>How much of the light is its own when it shines: less than all, and shadows lie on it.</summary>
    public float Light { get; init; } = 1;

    /// <summary>Metal that mirrors the sky of the place. Not for what comes with a sky of its own, which it would not mirror.</summary>
    public Paint Polished => this with { Gloss = 1 };

    public static implicit operator Paint(uint color) => new(color);
}

/// <summary>
/// Something solid that an art brings into the ring, drawn like the fighters: with light and shade and a line around it. In metres,
/// standing on the ground at the origin, its front towards +z.
/// </summary>
public sealed class Prop
{
    private static readonly Texture nothing = new("nothing", 1, 1, new byte[4]);

    private readonly MeshDraft mesh = new();
    private readonly List<Paint> paints = [];
    private float dye;

    /// <summary>A curved surface through all places that a function names for 0 to 1 along and across.</summary>
    /// <param name="tip">How far each place runs into the paint's second colour.</param>
    /// <param name="line">Width of the line around it; none for what is too large to have an edge.</param>
    public Prop Surface(
        Paint paint,
        int columns,
        int rows,
        Func<float, float, Vector3> at,
        Func<float, float, float>? tip = null,
        float line = 1
    )
    {
        const float Near = .002f;
        var (first, color) = (mesh.Vertices.Count, ColumnOf(paint));
        for (var row = 0; row <= rows; row++)
        for (var column = 0; column <= columns; column++)
        {
            var (u, v) = (column / (float)columns, row / (float)rows);
            // At poles and seams the next place tells the direction.
            var (inU, inV) = (Math.Clamp(u, Near, 1 - Near), Math.Clamp(v, Near, 1 - Near));
            var along = at(inU + Near, inV) - at(inU - Near, inV);
            var across = at(inU, inV + Near) - at(inU, inV - Near);
            Add(at(u, v), NormalizeOr(Vector3.Cross(along, across), Vector3.UnitY), color, line, tip?.Invoke(u, v) ?? 0);
        }
        mesh.Net(first, columns, rows);
        return this;
    }

    /// <summary>What a potter makes: an outline of radius and height, from below to above, turned around its middle.</summary>
    public Prop Turned(Paint paint, Vector3 foot, Quaternion turn, (float Radius, float Height)[] outline, int columns = 28, float line = 1)
    {
        var points = outline.Select(static point => Vec(point.Radius, point.Height, 0)).ToArray();
        return Surface(
            paint,
            columns,
            (outline.Length - 1) * 3,
            (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Maths.Turn);
                var point = CatmullRom(points, v);
                return foot + Vector3.Transform(Vec(sin * point.X, point.Y, cos * point.X), turn);
            },
            line: line
        );
    }

    /// <param name="roundness">1 for a ball, towards 0 for a box.</param>
    public Prop Ball(
        Vector3 middle,
        Vector3 half,
        Paint paint,
        Quaternion? turn = null,
        float roundness = 1,
        int columns = 20,
        float line = 1
    )
    {
        var way = turn ?? Quaternion.Identity;
        Vector3 Shape(float u, float v, float exponent)
        {
            var ((sin, cos), (up, flat)) = (MathF.SinCos(u * Maths.Turn), MathF.SinCos((v - .5f) * Pi));
            return Vec(
                SignedPower(flat, exponent) * SignedPower(sin, exponent),
                SignedPower(up, exponent),
                SignedPower(flat, exponent) * SignedPower(cos, exponent)
            );
        }
        var (first, color, rows) = (mesh.Vertices.Count, ColumnOf(paint), columns / 2);
        for (var row = 0; row <= rows; row++)
        for (var column = 0; column <= columns; column++)
        {
            var (u, v) = (column / (float)columns, row / (float)rows);
            Add(
                middle + Vector3.Transform(Shape(u, v, roundness) * half, way),
                Vector3.Transform(NormalizeOr(Shape(u, v, 2 - roundness) / half, Vector3.UnitY), way),
                color,
                line
            );
        }
        mesh.Net(first, columns, rows);
        return this;
    }

    public Prop Box(Vector3 middle, Vector3 half, Paint paint, Quaternion? turn = null, float line = 1) =>
        Ball(middle, half, paint, turn, roundness: .08f, columns: 16, line);

    public Prop Rod(Vector3 from, Vector3 to, float half, Paint paint, float line = 1)
    {
        var turn = Engine.Turn.Towards(to - from) * Euler(90, 0, 0);
        var length = Vector3.Distance(from, to);
        return Turned(paint, from, turn, [(0, 0), (half, .001f), (half, length - .001f), (0, length)], 8, line);
    }

    /// <summary>A flat shape with this outline, as thick as told, whose middle sees all its corners.</summary>
    public Prop Plate(Vector3 middle, Quaternion turn, IReadOnlyList<Vector2> outline, float half, Paint paint, float line = 1)
    {
        var color = ColumnOf(paint);
        foreach (var side in (float[])[1, -1])
        {
            var normal = Vector3.Transform(Vec(0, 0, side), turn);
            var center = Add(Place(default, side), normal, color, line);
            for (var i = 0; i < outline.Count; i++)
                Add(Place(outline[i], side), normal, color, line, outwards: Vector3.Transform(new(outline[i], side * half), turn));
            for (var i = 0; i < outline.Count; i++)
                mesh.Triangle(center, center + 1 + i, center + 1 + (i + 1) % outline.Count);
        }
        for (var i = 0; i < outline.Count; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Count]);
            var normal = Vector3.Transform(NormalizeOr(Vec(b.Y - a.Y, a.X - b.X, 0), Vector3.UnitY), turn);
            var first = Add(Place(a, 1), normal, color, line);
            Add(Place(b, 1), normal, color, line);
            Add(Place(b, -1), normal, color, line);
            Add(Place(a, -1), normal, color, line);
            mesh.Quad(first, first + 1, first + 2, first + 3);
        }
        return this;

        Vector3 Place(Vector2 corner, float side) => middle + Vector3.Transform(new(corner, side * half), turn);
    }

    public static FigureModel ToModel(string name, Action<Prop> build)
    {
        var prop = new Prop();
        build(prop);
        var pixels = new byte[Toon.PaletteSize * 3 * 4];
        foreach (var (column, paint) in prop.paints.Index())
            (Tone.Cloth(paint.Color, paint.Tip, paint.Gloss) with { Glow = paint.Shines ? paint.Light : 0 }).Write(pixels, column);
        return new FigureModel
        {
            Name = name,
            Skeleton = new Skeleton([name], [-1], [Matrix4x4.Identity]),
            Parts = [.. Enum.GetValues<FigurePart>().Select(prop.mesh.ToMesh)],
            Palettes = [FigureModel.PaletteTexture(name, pixels)],
            FacePicture = nothing,
            ClothesPicture = nothing,
        };
    }

    /// <summary>The same world at another hour: all colours that follow go so far around the circle, as light or dark as they are.</summary>
    public Prop Dyed(float degrees)
    {
        dye = degrees;
        return this;
    }

    private uint Dye(uint color)
    {
        var (sin, cos) = MathF.SinCos(dye * Degree);
        var rgb = Vec(color >> 16 & 255, color >> 8 & 255, color & 255);
        uint Channel(float r, float g, float b) => (uint)Math.Clamp(Vector3.Dot(rgb, new(r, g, b)), 0, 255);
        // Around the line from black to white, with the brightness that eyes see.
        return Channel(.213f + .787f * cos - .213f * sin, .715f - .715f * cos - .715f * sin, .072f - .072f * cos + .928f * sin) << 16
            | Channel(.213f - .213f * cos + .143f * sin, .715f + .285f * cos + .140f * sin, .072f - .072f * cos - .283f * sin) << 8
            | Channel(.213f - .213f * cos - .787f * sin, .715f - .715f * cos + .715f * sin, .072f + .928f * cos + .072f * sin);
    }

    private int ColumnOf(Paint paint)
    {
        if (dye != 0)
            paint = paint with { Color = Dye(paint.Color), Tip = paint.Tip is { } tip ? Dye(tip) : null };
        var known = paints.IndexOf(paint);
        if (known >= 0)
            return known;
        if (paints.Count == Toon.PaletteSize)
            throw new InvalidOperationException($"A thing has no more than {Toon.PaletteSize} colours.");
        paints.Add(paint);
        return paints.Count - 1;
    }

    private int Add(Vector3 place, Vector3 normal, int color, float line, float tip = 0, Vector3? outwards = null)
    {
        var vertex = new Vertex
        {
            Position = place,
            Normal = normal,
            Outline = outwards is { } way ? NormalizeOr(way, normal) : normal,
            Color = color,
            TipShare = tip,
            LineWidth = line,
        };
        SkinWeights.Fix(ref vertex, 0);
        return mesh.Add(vertex);
    }
}
