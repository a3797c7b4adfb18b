using System.Buffers.Binary;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>Collects a stage's surface: faces, columns, boxes and balls in plain colours.</summary>
public sealed class StageBuilder
{
    /// <summary>So far from the middle people fight and throw shadows, on whatever is no higher than a step.</summary>
    private const float GroundRadius = 9.5f,
        StepHeight = .4f;

    private const int Slices = 16;

    private readonly List<Vector3> positions = [],
        normals = [],
        ways = [];
    private readonly List<Vector2> manners = [];
    private readonly List<uint> colors = [];
    private readonly List<int> indices = [];

    private bool isShining,
        isLit;
    private Func<Vector3, Vector3>? wayOf;
    private Vector2 manner;

    /// <summary>Builds things with a light of their own: lamps, windows at night.</summary>
    public void Shining(Action build)
    {
        isShining = true;
        build();
        isShining = false;
    }

    /// <summary>Builds things without a shaded side: faces must be readable.</summary>
    public void Lit(Action build)
    {
        isLit = true;
        build();
        isLit = false;
    }

    /// <summary>Builds things that rock to and fro.</summary>
    /// <param name="way">How far a corner moves.</param>
    public void Rocking(float phase, Func<Vector3, Vector3> way, Action build) => Moving(phase, 0, way, build);

    /// <summary>Builds living things, which jump when they cheer.</summary>
    /// <param name="way">How far a corner moves.</param>
    public void Alive(float phase, Func<Vector3, Vector3> way, Action build) => Moving(phase, 1, way, build);

    /// <summary>Builds things that fly in the wind.</summary>
    /// <param name="way">How far from there a corner hangs when nothing stirs.</param>
    /// <param name="heave">By how much it goes up and down with its carrier, in metres.</param>
    public void Flying(float phase, Func<Vector3, Vector3> way, Action build, float heave = 0) => Moving(phase, 2 + heave, way, build);

    private void Moving(float phase, float mover, Func<Vector3, Vector3> way, Action build)
    {
        var outer = (wayOf, manner);
        (wayOf, manner) = (way, new(phase, mover));
        build();
        (wayOf, manner) = outer;
    }

    public Mesh ToGround(string name) => ToMesh(name, [.. indices.Chunk(3).Where(IsGround)], isGround: true);

    /// <param name="isFromRing">Whether all who see it stand in the ring: the backs of houses and trees are left out.</param>
    public Mesh[] ToSurroundings(string name, bool isFromRing = false) =>
        Sliced(name, indices.Chunk(3).Where(corners => !IsGround(corners) && (!isFromRing || IsSeen(corners))));

    /// <summary>Something that moves by itself is never cut.</summary>
    public Mesh ToThing(string name) => ToMesh(name, [.. indices.Chunk(3)], isGround: false);

    /// <summary>What joins a place stands on the ground that is there, and has none of its own.</summary>
    public Mesh[] ToPiece(string name) => Sliced(name, indices.Chunk(3));

    /// <summary>Whether anything that stands still reaches into a box.</summary>
    public bool Touches(Vector3 low, Vector3 high)
    {
        for (var i = 0; i < indices.Count; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            var isStill = ways[a] == default && ways[b] == default && ways[c] == default && manners[a] == default;
            if (isStill && Reaches([positions[a], positions[b], positions[c]], low, high))
                return true;
        }
        return false;
    }

    /// <summary>The colour of the ground there, if any.</summary>
    public uint? ColorBelow(Vector3 foot)
    {
        var (best, color) = (-.08f, default(uint?));
        for (var i = 0; i < indices.Count; i += 3)
        {
            var (a, b, c) = (positions[indices[i]] - foot, positions[indices[i + 1]] - foot, positions[indices[i + 2]] - foot);
            if (MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) > .08f || normals[indices[i]].Y < .7f)
                continue;
            float Cross(Vector3 from, Vector3 to) => from.Z * to.X - from.X * to.Z;
            var (first, second, third) = (Cross(a, b), Cross(b, c), Cross(c, a));
            var height = (a.Y * second + b.Y * third + c.Y * first) / (first + second + third);
            if (first >= 0 && second >= 0 && third >= 0 && height >= best)
                (best, color) = (height, BinaryPrimitives.ReverseEndianness(colors[indices[i]]) >> 8);
        }
        return color;
    }

    /// <summary>Cuts away whatever of a surface lies outside the box, side by side: is anything left?</summary>
    private static bool Reaches(List<Vector3> surface, Vector3 low, Vector3 high)
    {
        for (var axis = 0; axis < 3; axis++)
            foreach (var (side, end) in ((float, float)[])[(1, high[axis]), (-1, -low[axis])])
            {
                float Beyond(Vector3 at) => at[axis] * side - end;
                if (surface.TrueForAll(at => Beyond(at) > 0))
                    return false;
                var rest = new List<Vector3>();
                for (var i = 0; i < surface.Count; i++)
                {
                    var (from, to) = (surface[i], surface[(i + 1) % surface.Count]);
                    var (before, after) = (Beyond(from), Beyond(to));
                    if (before <= 0)
                        rest.Add(from);
                    if (before > 0 != after > 0)
                        rest.Add(Vector3.Lerp(from, to, before / (before - after)));
                }
                surface = rest;
            }
        return true;
    }

    /// <summary>Cut like a cake: what lies behind the camera costs nothing.</summary>
    private Mesh[] Sliced(string name, IEnumerable<int[]> triangles) =>
        [
            .. triangles
                .GroupBy(SliceOf)
                .OrderBy(slice => slice.Key)
                .Select(slice => ToMesh($"{name} {slice.Key}", [.. slice], isGround: false)),
        ];

    private int SliceOf(int[] corners)
    {
        var middle = (positions[corners[0]] + positions[corners[1]] + positions[corners[2]]) / 3;
        // Water and the like reach around the whole ring.
        var isWide = corners.Max(i => Vector3.Distance(positions[i], middle)) > 12;
        return isWide ? Slices : (int)((MathF.Atan2(middle.X, middle.Z) / Turn + .5f) * Slices) % Slices;
    }

    private Mesh ToMesh(string name, int[][] triangles, bool isGround)
    {
        var chosen = triangles.SelectMany(corners => corners).ToArray();
        var used = chosen.Distinct().Order().ToArray();
        var places = used.Index().ToDictionary(corner => corner.Item, corner => corner.Index);
        T[] Of<T>(List<T> all) => [.. used.Select(corner => all[corner])];
        return new()
        {
            Name = name,
            Positions = Of(positions),
            Normals = Of(normals),
            Colors = Of(colors),
            Indices = [.. chosen.Select(corner => places[corner])],
            Outlines = isGround ? [] : Of(ways),
            Uvs = isGround ? [] : Of(manners),
        };
    }

    private bool IsSeen(int[] corners)
    {
        const float Reach = 9,
            Low = .3f,
            High = 9;
        const int Eyes = 12;
        var (a, b, c) = (positions[corners[0]], positions[corners[1]], positions[corners[2]]);
        var normal = Vector3.Cross(b - a, c - a);
        return corners.Any(i => ways[i] != default)
            || Enumerable
                .Range(0, Eyes * 2)
                .Any(i => Vector3.Dot(normal, Scenery.Around(i / (float)Eyes, Reach, i < Eyes ? Low : High) - a) > 0);
    }

    private bool IsGround(int[] corners) =>
        // Feet jump with their body.
        corners.All(i => ways[i] == default)
        && corners.Max(i => positions[i].Y) < StepHeight
        && corners.Min(i => new Vector2(positions[i].X, positions[i].Z).Length()) < GroundRadius;

    public void Face(uint color, params Vector3[] corners)
    {
        var normal = NormalizeOr(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]), Vector3.UnitY);
        var first = positions.Count;
        foreach (var corner in corners)
            Vertex(corner, normal, color);
        for (var i = 1; i + 1 < corners.Length; i++)
            indices.AddRange([first, first + i, first + i + 1]);
    }

    /// <summary>A face whose corners have colours of their own: walls that grow darker towards the ground.</summary>
    private void Face(Vector3[] corners, uint[] tones)
    {
        var normal = NormalizeOr(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]), Vector3.UnitY);
        var first = positions.Count;
        for (var i = 0; i < corners.Length; i++)
            Vertex(corners[i], normal, tones[i]);
        for (var i = 1; i + 1 < corners.Length; i++)
            indices.AddRange([first, first + i, first + i + 1]);
    }

    /// <summary>Little light reaches the foot of things and the underside of leaves.</summary>
    private uint Deep(uint color) => isShining ? color : MixHex(color, 0x3A2470, .30f);

    /// <summary>Seen from both sides: flags, sails, leaves.</summary>
    public void Cloth(uint color, params Vector3[] corners)
    {
        Face(color, corners);
        Face(color, [.. corners.Reverse()]);
    }

    /// <summary>A column on its foot. A foot share below 1 makes it pointed below, above 1 wider; roughness makes it rocky.</summary>
    public void Prism(
        Vector3 foot,
        float radius,
        float height,
        uint top,
        uint side,
        int corners,
        float footShare = 1,
        float roughness = 0,
        float turn = 0,
        float bevel = .04f
    )
    {
        Vector3 At(int i, float share, float y)
        {
            var angle = i % corners * Turn / corners + turn;
            var wobble = 1 + roughness * MathF.Sin(i % corners * 2.7f);
            return foot + Vec(MathF.Sin(angle) * radius * share * wobble, y, MathF.Cos(angle) * radius * share * wobble);
        }
        var inner = 1 - bevel / radius;
        Face(top, [.. Enumerable.Range(0, corners).Select(i => At(i, inner, height))]);
        for (var i = 0; i < corners; i++)
        {
            Face(
                MixHex(top, 0xFFFFFF, .2f),
                At(i, inner, height),
                At(i, 1, height - bevel),
                At(i + 1, 1, height - bevel),
                At(i + 1, inner, height)
            );
            var below = height > .8f ? Deep(side) : side;
            Face(
                [At(i, 1, height - bevel), At(i, footShare, 0), At(i + 1, footShare, 0), At(i + 1, 1, height - bevel)],
                [side, below, below, side]
            );
        }
    }

    public void Box(Vector3 centre, Vector3 size, uint color, Quaternion? turn = null)
    {
        var (half, rotation) = (size / 2, turn ?? Quaternion.Identity);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z) * half, rotation);
        Face(color, At(-1, 1, 1), At(1, 1, 1), At(1, 1, -1), At(-1, 1, -1));
        var foot = size.Y > .8f ? Deep(color) : color;
        Face([At(-1, -1, 1), At(1, -1, 1), At(1, 1, 1), At(-1, 1, 1)], [foot, foot, color, color]);
        Face([At(1, -1, -1), At(-1, -1, -1), At(-1, 1, -1), At(1, 1, -1)], [foot, foot, color, color]);
        Face([At(1, -1, 1), At(1, -1, -1), At(1, 1, -1), At(1, 1, 1)], [foot, foot, color, color]);
        Face([At(-1, -1, -1), At(-1, -1, 1), At(-1, 1, 1), At(-1, 1, -1)], [foot, foot, color, color]);
        Face(color, At(-1, -1, -1), At(1, -1, -1), At(1, -1, 1), At(-1, -1, 1));
    }

    /// <summary>Light above, deep below.</summary>
    public void Ball(Vector3 centre, Vector3 radii, uint color, int columns = 10)
    {
        var (light, deep) = (MixHex(color, 0xFFFFFF, .14f), Deep(color));
        var rows = columns * 6 / 10;
        var first = positions.Count;
        for (var row = 0; row <= rows; row++)
        {
            var elevation = (row / (float)rows - .5f) * Pi;
            for (var column = 0; column <= columns; column++)
            {
                var angle = column * Turn / columns;
                var direction = Vec(MathF.Sin(angle) * MathF.Cos(elevation), MathF.Sin(elevation), MathF.Cos(angle) * MathF.Cos(elevation));
                Vertex(
                    centre + direction * radii,
                    Vector3.Normalize(direction / radii),
                    direction.Y > 0 ? MixHex(color, light, direction.Y) : MixHex(color, deep, -direction.Y)
                );
            }
        }
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
        {
            var corner = first + row * (columns + 1) + column;
            indices.AddRange([corner, corner + 1, corner + columns + 2, corner, corner + columns + 2, corner + columns + 1]);
        }
    }

    /// <summary>A round cut: its middle, half of its width and depth. Two at the same place part colours sharply.</summary>
    public readonly record struct Cut(Vector3 Middle, float Wide, float Deep, uint Color)
    {
        public bool IsAt(Cut other) => Middle == other.Middle && Wide == other.Wide && Deep == other.Deep;
    }

    /// <summary>A point of something smooth.</summary>
    /// <param name="Way">Where it goes when a movement ends.</param>
    public readonly record struct Point(Vector3 Place, Vector3 Normal, uint Color, Vector3 Way = default);

    /// <summary>
    /// A smooth shape from cut to cut, with a thin dark outline, as fighters have. Parts that can't be seen from the ring are left
    /// out.
    /// </summary>
    /// <param name="right">The direction of its width; no part may lead there.</param>
    /// <param name="ends">The same cuts at the end of a movement.</param>
    public void Rounded(Vector3 right, int columns, Cut[] cuts, Cut[]? ends = null, bool hasLine = true)
    {
        var rows = new Point[cuts.Length][];
        for (var row = 0; row < cuts.Length; row++)
        {
            var (up, slope) = Along(cuts, row);
            var side = Perpendicular(right, up, Vector3.UnitY);
            var front = Vector3.Cross(side, up);
            var cut = cuts[row];
            var turned = ends == null ? Quaternion.Identity : Between(up, Along(ends, row).Up);
            rows[row] = new Point[columns + 1];
            for (var column = 0; column <= columns; column++)
            {
                var (sin, cos) = MathF.SinCos(column * Turn / columns);
                var outwards = side * (sin * cut.Wide) + front * (cos * cut.Deep);
                var around = side * (cos * MathF.Max(cut.Wide, .001f)) - front * (sin * MathF.Max(cut.Deep, .001f));
                var along = up * slope.Length + side * (sin * slope.Wide) + front * (cos * slope.Deep);
                var normal = NormalizeOr(Vector3.Cross(around, along), up);
                var way = ends == null ? default : ends[row].Middle - cut.Middle + Vector3.Transform(outwards, turned) - outwards;
                rows[row][column] = new(cut.Middle + outwards, normal, cut.Color, way);
            }
        }
        Woven(rows, hasLine);
    }

    /// <summary>A smooth surface through rows of points, from the lowest row to the highest, and each to the right.</summary>
    /// <param name="isWhole">Also builds parts that can't be seen from the ring.</param>
    public void Woven(Point[][] rows, bool hasLine = true, bool isWhole = false)
    {
        const float Line = .011f;
        var (first, columns) = (positions.Count, rows[0].Length);
        foreach (var row in rows)
        foreach (var point in row)
        {
            Vertex(point.Place, point.Normal, point.Color, point.Way);
            Vertex(point.Place + point.Normal * Line, point.Normal, LineOf(point.Color), point.Way, isLine: true);
        }
        for (var row = 0; row + 1 < rows.Length; row++)
        for (var column = 0; column + 1 < columns; column++)
        {
            var corner = first + (row * columns + column) * 2;
            var above = corner + columns * 2;
            Seen(corner, corner + 2, above + 2);
            Seen(corner, above + 2, above);
        }

        void Seen(int a, int b, int c)
        {
            // Where rows meet in a point, or part colours at the same place, there is nothing between them.
            if (Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]).LengthSquared() < 1e-13f)
                return;
            var (most, least) = Facing(positions[a], positions[b], positions[c]);
            if (ways[a] != ways[b] || ways[b] != ways[c])
            {
                var (mostThen, leastThen) = Facing(positions[a] + ways[a], positions[b] + ways[b], positions[c] + ways[c]);
                (most, least) = (MathF.Max(most, mostThen), MathF.Min(least, leastThen));
            }
            if (most > 0 || isWhole)
                indices.AddRange([a, b, c]);
            // Only the far side is seen of the line, past the edge of what it surrounds, and not behind its middle.
            if (hasLine && least < .02f && most > -.64f)
                indices.AddRange([a + 1, c + 1, b + 1]);
        }
    }

    /// <summary>How much a triangle faces the places in the ring that see most and least of it: from 1 to -1 for its back.</summary>
    private static (float Most, float Least) Facing(Vector3 a, Vector3 b, Vector3 c)
    {
        const int Eyes = 8;
        const float Reach = 5.5f;
        var normal = NormalizeOr(Vector3.Cross(b - a, c - a), Vector3.UnitY);
        var (most, least) = (-1f, 1f);
        for (var i = 0; i < Eyes; i++)
        {
            var share = Vector3.Dot(normal, Vector3.Normalize(Scenery.Around(i / (float)Eyes, Reach, 1 + i % 2 * 2) - a));
            (most, least) = (MathF.Max(most, share), MathF.Min(least, share));
        }
        return (most, least);
    }

    /// <summary>Where a row of cuts leads at one of them, and how its width and depth grow on the way.</summary>
    private static (Vector3 Up, (float Length, float Wide, float Deep) Slope) Along(Cut[] cuts, int row)
    {
        int before = row,
            after = row;
        while (before > 0 && cuts[before].IsAt(cuts[row]))
            before--;
        while (after < cuts.Length - 1 && cuts[after].IsAt(cuts[row]))
            after++;
        var way = cuts[after].Middle - cuts[before].Middle;
        return (
            NormalizeOr(way, Vector3.UnitY),
            (way.Length(), cuts[after].Wide - cuts[before].Wide, cuts[after].Deep - cuts[before].Deep)
        );
    }

    /// <summary>The shortest turn from one direction to another.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to) =>
        Quaternion.Normalize(new(Vector3.Cross(from, to), 1.0001f + Vector3.Dot(from, to)));

    /// <summary>Tells the shader that a line must not become thinner than it can draw.</summary>
    private const float LineMark = .75f;

    /// <summary>The line around a colour: a deep tone of the same.</summary>
    private static uint LineOf(uint color)
    {
        var shade = Rgb(color) * Vec(.80f, .74f, .88f);
        return Hex(shade * shade * Vec(.50f, .40f, .58f));
    }

    private void Vertex(Vector3 position, Vector3 normal, uint color, Vector3 way = default, bool isLine = false)
    {
        positions.Add(position);
        // The sun stands high: what looks up is in its light.
        normals.Add(isLit && !isLine ? Vector3.UnitY : normal);
        ways.Add(way + (wayOf?.Invoke(position) ?? default));
        manners.Add(manner);
        colors.Add(
            Color
                .Hex(color)
                .WithAlpha(
                    isLine ? LineMark
                    : isShining ? 0
                    : 1
                )
                .Packed
        );
    }
}
