using System.Runtime.InteropServices;

namespace Vortan.Engine.Drawing;

/// <summary>
/// A finer net over a mesh: each edge gets a corner in its middle, on a curve between both ends. Jaws and locks of hair then stay round
/// on the largest picture, while fights are drawn with a quarter of the triangles.
/// </summary>
public sealed class FineNet
{
    /// <summary>Metres within which corners are one place: where colours or pictures meet, each side has its own.</summary>
    private const float SamePlace = .0002f;

    /// <summary>For each corner of the mesh, what its whole surroundings look towards.</summary>
    public Vector3[] Outwards { get; }
    public (int From, int To)[] Edges { get; }

    /// <summary>The middles of the edges follow the mesh's own corners.</summary>
    public int[] Indices { get; }

    public FineNet(Vector3[] positions, int[] indices)
    {
        Outwards = Smooth(positions, indices);
        Indices = new int[indices.Length * 4];
        var edges = new List<(int, int)>(indices.Length);
        var middles = new Dictionary<(int, int), int>(indices.Length);
        var at = 0;
        for (var i = 0; i < indices.Length; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            var (ab, bc, ca) = (Middle(a, b), Middle(b, c), Middle(c, a));
            foreach (var corner in (ReadOnlySpan<int>)[a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca])
                Indices[at++] = corner;
        }
        Edges = [.. edges];

        int Middle(int a, int b)
        {
            ref var known = ref CollectionsMarshal.GetValueRefOrAddDefault(middles, (Math.Min(a, b), Math.Max(a, b)), out var isKnown);
            if (!isKnown)
            {
                known = positions.Length + edges.Count;
                edges.Add((a, b));
            }
            return known;
        }
    }

    /// <summary>The middle of an arc that leaves both ends at right angles to where they look.</summary>
    public static Vector3 Between(Vector3 from, Vector3 fromOutwards, Vector3 to, Vector3 toOutwards)
    {
        const float MostBulge = .12f;
        var half = (to - from) / 2;
        var bulge = (toOutwards * Vector3.Dot(half, toOutwards) - fromOutwards * Vector3.Dot(half, fromOutwards)) / 4;
        var (length, most) = (bulge.Length(), half.Length() * 2 * MostBulge);
        return (from + to) / 2 + (length > most ? bulge * (most / length) : bulge);
    }

    /// <summary>Colours of the toon shader: light and width of lines are measures; which picture and which column are not.</summary>
    public static uint Between(uint from, uint to)
    {
        const uint Measures = 0x00_FF_00_FF;
        return (((from & Measures) + (to & Measures)) >> 1 & Measures) | (from & ~Measures);
    }

    private static Vector3[] Smooth(Vector3[] positions, int[] indices)
    {
        var (places, first) = (new Dictionary<(int, int, int), int>(positions.Length), new int[positions.Length]);
        for (var i = 0; i < positions.Length; i++)
        {
            var place = positions[i] / SamePlace;
            var key = ((int)MathF.Round(place.X), (int)MathF.Round(place.Y), (int)MathF.Round(place.Z));
            first[i] = places.TryAdd(key, i) ? i : places[key];
        }
        var outwards = new Vector3[positions.Length];
        for (var i = 0; i < indices.Length; i += 3)
        {
            var (a, b, c) = (positions[indices[i]], positions[indices[i + 1]], positions[indices[i + 2]]);
            var way = Vector3.Cross(b - a, c - a);
            for (var corner = 0; corner < 3; corner++)
                outwards[first[indices[i + corner]]] += way;
        }
        for (var i = 0; i < outwards.Length; i++)
            outwards[i] = first[i] == i && outwards[i].Length() is > 1e-12f and var length ? outwards[i] / length : outwards[first[i]];
        return outwards;
    }
}
