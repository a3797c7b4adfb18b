/*
 * Turns a distance function into a mesh of four-sided faces, all within the constructor. It
 * samples a grid, puts one point into each cell the skin passes through, then joins the four cells
 * around each crossed grid edge. Points must be complete before the faces, which refer to them by
 * index. The box from `from` to `to` needs room around the solid, since crossings on the grid's
 * low border get no face and leave the skin open.
 */
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Geometry;

/// <summary>One skin around a solid, from a grid of its distances: for forms that are too branched for a tube, such as hands.</summary>
public sealed class SurfaceNet
{
    /// <summary>
    /// The bits of i are the offsets: corner 5 is (1, 0, 1).
    /// </summary>
    private static readonly (int X, int Y, int Z)[] corners = [.. Enumerable.Range(0, 8).Select(i => (i & 1, i >> 1 & 1, i >> 2))];

    /// <summary>
    /// Setting one clear bit walks along one axis, so each of the 12 edges appears once; corner 3
    /// yields only (3, 7).
    /// </summary>
    private static readonly (int From, int To)[] edges =
    [
        .. from a in Enumerable.Range(0, 8) from bit in (int[])[1, 2, 4] where (a & bit) == 0 select (a, a | bit),
    ];

    public readonly List<Vector3> Points = [];
    public readonly List<(int A, int B, int C, int D)> Quads = [];

    private readonly Func<Vector3, float> distance;

    public SurfaceNet(Func<Vector3, float> distance, Vector3 from, Vector3 to, Vector3 cell)
    {
        this.distance = distance;
        // One extra sample closes the last cell and one makes up for rounding down: a length of 1
        // with cells of .25 gives 6 samples, the last at 1.25.
        var (nx, ny, nz) = ((int)((to.X - from.X) / cell.X) + 2, (int)((to.Y - from.Y) / cell.Y) + 2, (int)((to.Z - from.Z) / cell.Z) + 2);
        var values = new float[nx, ny, nz];
        for (var x = 0; x < nx; x++)
        for (var y = 0; y < ny; y++)
        for (var z = 0; z < nz; z++)
            values[x, y, z] = distance(from + cell * Vec(x, y, z));

        var places = new int[nx, ny, nz];
        for (var x = 0; x < nx - 1; x++)
        for (var y = 0; y < ny - 1; y++)
        for (var z = 0; z < nz - 1; z++)
            places[x, y, z] = AddPoint(values, x, y, z, from, cell);

        // Every edge of the grid that goes through the skin is the middle of four points around it.
        for (var x = 1; x < nx - 1; x++)
        for (var y = 1; y < ny - 1; y++)
        for (var z = 1; z < nz - 1; z++)
        {
            var isInside = values[x, y, z] < 0;
            // All four cells share this crossed edge, so each has a point and no -1 reaches a
            // quad. Starting at 1 keeps the indices below x, y and z valid.
            if (isInside != values[x + 1, y, z] < 0)
                AddQuad(places[x, y - 1, z - 1], places[x, y, z - 1], places[x, y, z], places[x, y - 1, z], isInside);
            if (isInside != values[x, y + 1, z] < 0)
                AddQuad(places[x - 1, y, z - 1], places[x - 1, y, z], places[x, y, z], places[x, y, z - 1], isInside);
            if (isInside != values[x, y, z + 1] < 0)
                AddQuad(places[x - 1, y - 1, z], places[x, y - 1, z], places[x, y, z], places[x - 1, y, z], isInside);
        }
    }

    public Vector3 Normal(Vector3 point, float step)
    {
        float Slope(Vector3 way) => distance(point + way * step) - distance(point - way * step);
        return NormalizeOr(Vec(Slope(Vector3.UnitX), Slope(Vector3.UnitY), Slope(Vector3.UnitZ)), Vector3.UnitY);
    }

    /// <summary>The middle of where the skin cuts a cell's edges, drawn onto the skin.</summary>
    private int AddPoint(float[,,] values, int x, int y, int z, Vector3 from, Vector3 cell)
    {
        var (sum, cuts) = (Vector3.Zero, 0);
        foreach (var (a, b) in edges)
        {
            var (p, q) = (corners[a], corners[b]);
            var (here, there) = (values[x + p.X, y + p.Y, z + p.Z], values[x + q.X, y + q.Y, z + q.Z]);
            if (here < 0 == there < 0)
                continue;
            // The share of the way to the zero crossing: here = -.01 and there = .03 give .25. The
            // signs differ, so the divisor is not zero.
            sum += Vector3.Lerp(Vec(p.X, p.Y, p.Z), Vec(q.X, q.Y, q.Z), here / (here - there));
            cuts++;
        }
        // Marks a cell the skin does not pass through.
        if (cuts == 0)
            return -1;
        var point = from + cell * (Vec(x, y, z) + sum / cuts);
        // The mean of the cuts lies only near the skin; each round moves it by the distance along
        // the normal, and the second corrects what the first left over.
        for (var i = 0; i < 2; i++)
            point -= Normal(point, .0008f) * distance(point);
        Points.Add(point);
        return Points.Count - 1;
    }

    /// <summary>
    /// Reversing the order turns the face round, so that the faces on both sides of the solid point
    /// the same way relative to its inside.
    /// </summary>
    private void AddQuad(int a, int b, int c, int d, bool isOutwards) => Quads.Add(isOutwards ? (a, b, c, d) : (a, d, c, b));
}
