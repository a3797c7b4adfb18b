namespace Vortan.Engine.Drawing.Effects;

/// <summary>A place on a band's way, with its half width and colour there.</summary>
public readonly record struct BandPoint(Vector3 Position, float HalfWidth, Color Color);

/// <summary>Paints flat shapes in the air that face the camera: hard drawn cores, soft glows.</summary>
public readonly ref struct Brush
{
    private const float Ground = .04f;

    private readonly FreeMesh mesh;

    public Brush(FreeMesh mesh, Camera camera)
    {
        this.mesh = mesh;
        // Seen along the camera's +z, its +x points to the left of the picture.
        (Right, Up, Eye) = (-camera.Transform.Side, camera.Transform.Up, camera.Transform.Position);
    }

    public Vector3 Right { get; }
    public Vector3 Up { get; }
    public Vector3 Eye { get; }

    /// <summary>
    /// A stroke that the ground cuts off looks torn: what would lie below is drawn nearer to the eye, at the same place of the picture.
    /// </summary>
    public bool IsAboveGround { get; init; }

    /// <summary>A soft ball of light; with less than full light it covers like mist.</summary>
    public void Glow(Vector3 center, float radius, Color color, float light = 1) =>
        Square(center, Right * radius, Up * radius, color, light, Edge.Disc);

    public void Square(Vector3 center, Vector3 x, Vector3 y, Color color, float light, Edge edge) =>
        mesh.Quad(
            new(center - x - y, new(0, 1), color, light, edge),
            new(center + x - y, new(1, 1), color, light, edge),
            new(center + x + y, new(1, 0), color, light, edge),
            new(center - x + y, new(0, 0), color, light, edge)
        );

    /// <summary>A ribbon through the points that turns its face to the camera.</summary>
    public void Band(scoped ReadOnlySpan<BandPoint> points, float light = 0, Edge edge = Edge.Hard)
    {
        if (points.Length < 2)
            return;
        var before = SideAt(points, 0);
        for (var i = 0; i + 1 < points.Length; i++)
        {
            var (a, b, after) = (points[i], points[i + 1], SideAt(points, i + 1));
            var (from, to) = (i / (points.Length - 1f), (i + 1) / (points.Length - 1f));
            mesh.Quad(
                new(Above(a.Position - before), new(from, 0), a.Color, light, edge),
                new(Above(a.Position + before), new(from, 1), a.Color, light, edge),
                new(Above(b.Position + after), new(to, 1), b.Color, light, edge),
                new(Above(b.Position - after), new(to, 0), b.Color, light, edge)
            );
            before = after;
        }
    }

    /// <summary>A star with uneven points, drawn again alike for the same seed.</summary>
    public void Star(Vector3 center, float radius, int points, Color color, int seed, float inner = .34f)
    {
        var first = Corner(0, this);
        var last = first;
        for (var i = 1; i <= points * 2; i++)
        {
            var next = i == points * 2 ? first : Corner(i, this);
            mesh.Triangle(new(center, default, color), new(last, default, color), new(next, default, color));
            last = next;
        }

        Vector3 Corner(int i, in Brush brush)
        {
            var angle = i * MathF.PI / points + Chance.At(seed, i) * .16f;
            var length = i % 2 == 0 ? .55f + Chance.At(seed, i + 100) * .65f : inner;
            return center + (brush.Right * MathF.Cos(angle) + brush.Up * MathF.Sin(angle)) * radius * length;
        }
    }

    /// <summary>A flat shape that grows out of a place.</summary>
    /// <param name="way">On the picture, to the right and up.</param>
    /// <param name="outline">In lengths along the way and to its left. Every corner is seen from the first.</param>
    public void Blade(Vector3 root, Vector2 way, float length, ReadOnlySpan<Vector2> outline, Color color)
    {
        var along = (Right * way.X + Up * way.Y) * length;
        var across = (Up * way.X - Right * way.Y) * length;
        for (var i = 1; i + 1 < outline.Length; i++)
            mesh.Triangle(
                new(root + along * outline[0].X + across * outline[0].Y, default, color),
                new(root + along * outline[i].X + across * outline[i].Y, default, color),
                new(root + along * outline[i + 1].X + across * outline[i + 1].Y, default, color)
            );
    }

    /// <summary>A ball that shines from within: its light lies above the middle, and its rim is uneven.</summary>
    public void Ball(Vector3 center, float radius, Color inner, Color rim, int seed)
    {
        const int Corners = 22;
        var (light, last) = (center + Up * radius * .18f, Corner(0, this));
        for (var i = 1; i <= Corners; i++)
        {
            var next = Corner(i % Corners, this);
            mesh.Triangle(new(light, default, inner), new(last, default, rim), new(next, default, rim));
            last = next;
        }

        Vector3 Corner(int i, in Brush brush)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            return center + (brush.Right * cos + brush.Up * sin) * radius * (.93f + .11f * Chance.At(seed, i));
        }
    }

    /// <summary>A long crystal with a ridge: one side bright, one dark, and clear where it begins.</summary>
    public void Splinter(Vector3 root, Vector3 tip, Vector3 side, Color one, Color other, float alpha)
    {
        var (widest, clear) = (Vector3.Lerp(root, tip, .38f), .15f * alpha);
        foreach (var (corner, color) in (ReadOnlySpan<(Vector3, Color)>)[(widest + side, one), (widest - side, other)])
            mesh.Triangle(
                new(root, default, color.WithAlpha(clear)),
                new(corner, default, color.WithAlpha(alpha)),
                new(tip, default, color.WithAlpha(alpha))
            );
    }

    public void Ring(Vector3 center, Vector3 x, Vector3 y, float radius, float halfWidth, Color color, float light = 0)
    {
        const int Steps = 40;
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Steps);
            way[i] = new(center + (x * cos + y * sin) * radius, halfWidth, color);
        }
        Band(way, light);
    }

    private Vector3 Above(Vector3 place) =>
        IsAboveGround && place.Y < Ground && Ground < Eye.Y ? Vector3.Lerp(Eye, place, (Eye.Y - Ground) / (Eye.Y - place.Y)) : place;

    private Vector3 SideAt(scoped ReadOnlySpan<BandPoint> points, int i)
    {
        var along = points[Math.Min(i + 1, points.Length - 1)].Position - points[Math.Max(i - 1, 0)].Position;
        var side = Vector3.Cross(along, Eye - points[i].Position);
        return (side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) : Up) * points[i].HalfWidth;
    }
}

/// <summary>Numbers in 0..1 that look random but belong to a seed and a place: an effect looks the same in each frame.</summary>
public static class Chance
{
    public static float At(int seed, int place)
    {
        var x = (uint)(seed * 374761393 + place * 668265263);
        x = (x ^ x >> 13) * 1274126177;
        return ((x ^ x >> 16) & 0xFFFFFF) / (float)0x1000000;
    }
}
