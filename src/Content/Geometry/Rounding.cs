using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Geometry;

/// <summary>
/// Splits the edges of a coarse net at which one would see corners in its outline, and lifts their middles onto the curve that the
/// faces around suggest. Where it hardly bends everything stays as it is. Sharp edges stay sharp.
/// </summary>
public static class Rounding
{
    /// <summary>Faces that meet at a smaller angle belong to one curve: tubes have six sides or more.</summary>
    private static readonly float sameCurve = MathF.Cos(64 * Degree);

    /// <param name="error">How far, in metres, an edge's middle may be off the curve.</param>
    /// <param name="most">The most edges to split, the most visible ones first.</param>
    public static void Round(this MeshDraft mesh, Func<Vector3, float> error, int most)
    {
        var places = Places(mesh);
        var lifts = Lifts(mesh, places, error)
            .Where(static edge => edge.Value.Seen > 1)
            .OrderByDescending(static edge => edge.Value.Seen)
            .Take(most)
            .ToDictionary(static edge => edge.Key, static edge => edge.Value.Lift);
        var middles = new Dictionary<(int, int), int>();
        var corners = mesh.Indices.ToArray();
        mesh.Indices.Clear();
        for (var i = 0; i < corners.Length; i += 3)
        {
            var (a, b, c) = (corners[i], corners[i + 1], corners[i + 2]);
            // Turned until the split edges come first, so that each number of them is one case.
            for (var turn = 0; turn < 2 && (!IsSplit(a, b) || (IsSplit(c, a) && !IsSplit(b, c))); turn++)
                (a, b, c) = (b, c, a);
            if (!IsSplit(a, b))
                mesh.Triangle(a, b, c);
            else if (!IsSplit(b, c))
            {
                mesh.Triangle(a, Middle(a, b), c);
                mesh.Triangle(Middle(a, b), b, c);
            }
            else if (!IsSplit(c, a))
            {
                mesh.Triangle(Middle(a, b), b, Middle(b, c));
                mesh.Quad(a, Middle(a, b), Middle(b, c), c);
            }
            else
            {
                mesh.Triangle(a, Middle(a, b), Middle(c, a));
                mesh.Triangle(Middle(a, b), b, Middle(b, c));
                mesh.Triangle(Middle(c, a), Middle(b, c), c);
                mesh.Triangle(Middle(a, b), Middle(b, c), Middle(c, a));
            }
        }

        bool IsSplit(int a, int b) => lifts.ContainsKey(Edge(places[a], places[b]));

        int Middle(int a, int b)
        {
            if (!middles.TryGetValue(Edge(a, b), out var middle))
                middles[Edge(a, b)] = middle = mesh.Add(Between(mesh.Vertices[a], mesh.Vertices[b], lifts[Edge(places[a], places[b])]));
            return middle;
        }
    }

    private static (int, int) Edge(int a, int b) => a < b ? (a, b) : (b, a);

    /// <summary>Vertices of different colours or parts that lie on one point get one number.</summary>
    private static int[] Places(MeshDraft mesh)
    {
        var known = new Dictionary<(int, int, int), int>();
        return
        [
            .. mesh.Vertices.Select(vertex =>
            {
                var grid = vertex.Position * 20_000;
                var key = ((int)MathF.Round(grid.X), (int)MathF.Round(grid.Y), (int)MathF.Round(grid.Z));
                return known.TryGetValue(key, out var place) ? place : known[key] = known.Count;
            }),
        ];
    }

    /// <summary>
    /// How far the middle of each edge is off the curve, and how many times the allowed distance that is. All faces at an edge agree
    /// on it, so no gap opens.
    /// </summary>
    private static Dictionary<(int, int), (Vector3 Lift, float Seen)> Lifts(MeshDraft mesh, int[] places, Func<Vector3, float> error)
    {
        var faces = new Vector3[mesh.Indices.Count / 3];
        var around = new Dictionary<int, List<int>>();
        for (var face = 0; face < faces.Length; face++)
        {
            var (a, b, c) = (At(face * 3), At(face * 3 + 1), At(face * 3 + 2));
            faces[face] = NormalizeOr(Vector3.Cross(b - a, c - a), Vector3.Zero);
            if (faces[face] == Vector3.Zero)
                continue;
            for (var i = face * 3; i < face * 3 + 3; i++)
            {
                var place = places[mesh.Indices[i]];
                if (!around.TryGetValue(place, out var list))
                    around[place] = list = [];
                list.Add(face);
            }
        }

        var lifts = new Dictionary<(int, int), (Vector3 Lift, float Seen)>();
        for (var face = 0; face < faces.Length; face++)
        {
            if (faces[face] == Vector3.Zero)
                continue;
            for (var corner = 0; corner < 3; corner++)
            {
                var (i, j) = (face * 3 + corner, face * 3 + (corner + 1) % 3);
                var (from, to) = (places[mesh.Indices[i]], places[mesh.Indices[j]]);
                if (from == to)
                    continue;
                var (way, first, last) = (At(j) - At(i), Facing(from, face), Facing(to, face));
                var lift = (last * Vector3.Dot(way, last) - first * Vector3.Dot(way, first)) / 8;
                var seen = lift.Length() / error((At(i) + At(j)) / 2);
                if (!lifts.TryGetValue(Edge(from, to), out var known) || seen > known.Seen)
                    lifts[Edge(from, to)] = (lift, seen);
            }
        }
        return lifts;

        Vector3 At(int index) => mesh.Vertices[mesh.Indices[index]].Position;

        Vector3 Facing(int place, int face)
        {
            var sum = Vector3.Zero;
            foreach (var other in around[place])
                if (Vector3.Dot(faces[other], faces[face]) > sameCurve)
                    sum += faces[other];
            return Vector3.Normalize(sum);
        }
    }

    private static Vertex Between(in Vertex a, in Vertex b, Vector3 lift)
    {
        var middle = a with
        {
            Position = (a.Position + b.Position) / 2 + lift,
            Normal = NormalizeOr(a.Normal + b.Normal, a.Normal),
            Outline = (a.Outline + b.Outline) / 2,
            TipShare = (a.TipShare + b.TipShare) / 2,
            Occlusion = (a.Occlusion + b.Occlusion) / 2,
            LineWidth = (a.LineWidth + b.LineWidth) / 2,
            PicturePoint = (a.PicturePoint + b.PicturePoint) / 2,
            Strand = (a.Strand + b.Strand) / 2,
        };
        ShareBones(ref middle, b);
        return middle;
    }

    /// <summary>Half of what carries each of them; the four strongest bones stay.</summary>
    private static void ShareBones(ref Vertex vertex, in Vertex other)
    {
        var shares = new Dictionary<int, float>();
        for (var i = 0; i < 4; i++)
        {
            shares[(int)vertex.Bones[i]] = shares.GetValueOrDefault((int)vertex.Bones[i]) + vertex.Weights[i];
            shares[(int)other.Bones[i]] = shares.GetValueOrDefault((int)other.Bones[i]) + other.Weights[i];
        }
        var strongest = shares.OrderByDescending(static share => share.Value).ThenBy(static share => share.Key).Take(4).ToArray();
        var sum = strongest.Sum(static share => share.Value);
        (vertex.Bones, vertex.Weights) = (default, default);
        foreach (var (i, (bone, share)) in strongest.Index())
            (vertex.Bones[i], vertex.Weights[i]) = (bone, share / sum);
    }
}
