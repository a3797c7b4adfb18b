/*
 * Simplifies a triangle mesh by repeatedly letting one point take over a neighbour's triangles,
 * cheapest loss first. To builds the net, lets Offer queue each possible replacement, then takes
 * pairs from the queue, checks them with CanJoin and carries them out with Join, which offers the
 * changed surroundings again. Outdated pairs stay in the queue and are recognised by their age.
 * The result can keep more than `most` triangles if the queue runs empty first.
 */
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Geometry;

/// <summary>
/// Takes points out of a net where it hardly bends, until few enough triangles are left. Those that stay keep their places, so
/// whatever was known about them stays true.
/// </summary>
public sealed class Thinning
{
    private readonly Vector3[] points;
    private readonly Func<int, int, float> difference;
    /// <summary>
    /// A removed triangle becomes null instead of leaving the list, because `around` refers to
    /// triangles by position.
    /// </summary>
    private readonly List<int[]?> triangles;
    private readonly List<int>[] around;
    /// <summary>
    /// Per point, the sum of the squared planes of its triangles, including those taken over from
    /// joined points.
    /// </summary>
    private readonly Matrix4x4[] planes;
    /// <summary>
    /// Goes up whenever a point's surroundings change, which makes its queued pairs invalid.
    /// </summary>
    private readonly int[] age;
    private readonly PriorityQueue<(int From, int To, int Age), float> next = new();

    /// <param name="difference">What is lost besides form if one point takes another's place, in squared metres.</param>
    private Thinning(IReadOnlyList<Vector3> points, IEnumerable<int[]> triangles, Func<int, int, float> difference)
    {
        this.points = [.. points];
        this.difference = difference;
        this.triangles = [.. triangles];
        around = [.. points.Select(static _ => new List<int>())];
        planes = new Matrix4x4[points.Count];
        age = new int[points.Count];
        foreach (var (i, corners) in this.triangles.Index())
        {
            var (a, b, c) = (points[corners![0]], points[corners[1]], points[corners[2]]);
            // A triangle without area gets a zero normal and so adds nothing to the planes.
            var normal = NormalizeOr(Vector3.Cross(b - a, c - a), Vector3.Zero);
            var plane = new Vector4(normal, -Vector3.Dot(normal, a));
            foreach (var corner in corners)
            {
                around[corner].Add(i);
                planes[corner] += Square(plane);
            }
        }
    }

    public static IEnumerable<int[]> To(
        int most,
        IReadOnlyList<Vector3> points,
        IReadOnlyList<int[]> triangles,
        Func<int, int, float> difference
    )
    {
        var net = new Thinning(points, triangles, difference);
        for (var point = 0; point < points.Count; point++)
            net.Offer(point);
        // Ages only grow, so their sum matches the queued one only if neither point has changed
        // since.
        for (var left = triangles.Count; left > most && net.next.TryDequeue(out var pair, out _); )
            if (pair.Age == net.age[pair.From] + net.age[pair.To] && net.CanJoin(pair.From, pair.To))
                left -= net.Join(pair.From, pair.To);
        return net.triangles.OfType<int[]>();
    }

    /// <summary>
    /// With this product, place · M · place is the squared distance to the plane, and sums of such
    /// matrices add up the squares. For the plane y = 0, a point at y = .02 gives .0004.
    /// </summary>
    private static Matrix4x4 Square(Vector4 p) =>
        new(
            p.X * p.X,
            p.X * p.Y,
            p.X * p.Z,
            p.X * p.W,
            p.Y * p.X,
            p.Y * p.Y,
            p.Y * p.Z,
            p.Y * p.W,
            p.Z * p.X,
            p.Z * p.Y,
            p.Z * p.Z,
            p.Z * p.W,
            p.W * p.X,
            p.W * p.Y,
            p.W * p.Z,
            p.W * p.W
        );

    private HashSet<int> Neighbours(int point) => [.. around[point].SelectMany(i => triangles[i]!).Where(other => other != point)];

    /// <summary>Puts all ways to replace this point into the queue. Points at an open edge stay.</summary>
    private void Offer(int point)
    {
        var neighbours = Neighbours(point);
        // A closed ring has as many neighbours as triangles, such as 6 and 6. At an open edge
        // there is one more neighbour, such as 4 for 3 triangles.
        if (neighbours.Count != around[point].Count)
            return;
        foreach (var other in neighbours)
        {
            var place = new Vector4(points[other], 1);
            // Rounding can push a sum near zero below it, hence the lower limit.
            var lost = MathF.Max(0, Vector4.Dot(Vector4.Transform(place, planes[point]), place));
            // Even in a plane, long thin triangles are worse than short ones.
            var length = 1e-4f * Vector3.DistanceSquared(points[point], points[other]);
            next.Enqueue((point, other, age[point] + age[other]), lost + length + difference(point, other));
        }
    }

    private bool CanJoin(int from, int to)
    {
        // An inner edge has exactly two points next to both its ends. With more, joining would
        // fold separate parts of the skin onto each other. A point already joined has no triangles
        // left.
        if (around[from].Count == 0 || Neighbours(from).Intersect(Neighbours(to)).Count() != 2)
            return false;
        foreach (var i in around[from])
        {
            var corners = triangles[i]!;
            // Triangles with both points disappear in Join, so their new facing does not matter.
            if (corners.Contains(to))
                continue;
            var (before, after) = (Facing(corners, -1, -1), Facing(corners, from, to));
            // Refuses a turn of more than about 72 degrees, whose cosine is .3, and triangles that
            // would shrink to almost nothing. Passing -1 above matches no corner and so gives the
            // present facing.
            if (Vector3.Dot(before, after) < .3f * before.Length() * after.Length() || after.Length() < 1e-9f)
                return false;
        }
        return true;
    }

    private Vector3 Facing(int[] corners, int from, int to)
    {
        Vector3 Place(int i) => points[corners[i] == from ? to : corners[i]];
        return Vector3.Cross(Place(1) - Place(0), Place(2) - Place(0));
    }

    /// <summary>Returns how many triangles are gone.</summary>
    private int Join(int from, int to)
    {
        var gone = 0;
        foreach (var i in around[from])
        {
            var corners = triangles[i]!;
            if (corners.Contains(to))
            {
                // `from` is left out because its own list is being walked here; it is cleared
                // after the loop.
                foreach (var corner in corners.Where(corner => corner != from))
                    around[corner].Remove(i);
                triangles[i] = null;
                gone++;
                continue;
            }
            // A new array is needed, since the corner arrays still belong to the caller.
            triangles[i] = [.. corners.Select(corner => corner == from ? to : corner)];
            around[to].Add(i);
        }
        around[from].Clear();
        // Later costs for `to` thus also count the surface that `from` stood for, so small losses
        // cannot pile up unnoticed.
        planes[to] += planes[from];
        age[from]++;
        // All ages must rise before the first Offer, because each queued pair stores the sum of
        // two ages; mixing both loops would make fresh pairs outdated at once.
        var touched = Neighbours(to);
        foreach (var point in touched.Append(to))
            age[point]++;
        foreach (var point in touched.Append(to))
            Offer(point);
        return gone;
    }
}
