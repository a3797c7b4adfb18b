using System.Buffers;
using System.Runtime.CompilerServices;

namespace Vortan.Content.Portraits;

internal enum Facing
{
    Front,
    Back,
    Both,
}

/// <summary>Triangles to draw: screen places of the vertices (see <see cref="Surface.Project"/>), three indices each.</summary>
internal readonly record struct Layer(Vector4[] Screen, int[] Indices, Facing Facing);

/// <summary>The triangle in front at one sample, and the shares of its corners there.</summary>
internal readonly record struct Hit(int Layer, int Triangle, Vector3 Shares)
{
    public Vector3 Mix(Vector3[] values, int a, int b, int c) => values[a] * Shares.X + values[b] * Shares.Y + values[c] * Shares.Z;

    public Vector2 Mix(Vector2[] values, int a, int b, int c) => values[a] * Shares.X + values[b] * Shares.Y + values[c] * Shares.Z;

    /// <summary>The lowest byte as a share of 1.</summary>
    public float Mix(uint[] values, int a, int b, int c) =>
        ((values[a] & 255) * Shares.X + (values[b] & 255) * Shares.Y + (values[c] & 255) * Shares.Z) / 255;
}

/// <summary>Remembers for every sample of some rows how deep and which the nearest triangle is.</summary>
internal sealed class DepthBuffer : IDisposable
{
    private const int MostSamples = 1 << 21,
        MostHeld = 16;

    // The runtime's own pool keeps buffers for each thread that ever painted, 200 MB together.
    private static ArrayPool<float> depths = ArrayPool<float>.Create(MostSamples, MostHeld);
    private static ArrayPool<int> owners = ArrayPool<int>.Create(MostSamples, MostHeld);

    private readonly Layer[] layers;
    private readonly int width,
        top,
        bottom;
    private readonly float[] depth;
    private readonly int[] owner;

    private DepthBuffer(Layer[] layers, int width, int top, int bottom, List<int> triangles)
    {
        (this.layers, this.width, this.top, this.bottom) = (layers, width, top, bottom);
        var size = width * (bottom - top);
        (depth, owner) = (depths.Rent(size), owners.Rent(size));
        depth.AsSpan(0, size).Fill(1);
        owner.AsSpan(0, size).Fill(-1);
        foreach (var triangle in triangles)
            Fill(triangle);
    }

    public void Dispose()
    {
        depths.Return(depth);
        owners.Return(owner);
    }

    /// <summary>Everything is painted.</summary>
    public static void Clear() =>
        (depths, owners) = (ArrayPool<float>.Create(MostSamples, MostHeld), ArrayPool<int>.Create(MostSamples, MostHeld));

    /// <summary>The whole picture at once, to look things up in.</summary>
    public static DepthBuffer Whole(Layer[] layers, int width, int height) =>
        new(layers, width, 0, height, Sort(layers, height, height)[0]);

    /// <summary>A picture in bands of rows, side by side: each fits into a processor's own memory, and nothing needs a lock.</summary>
    /// <param name="paint">Called on several threads with the samples, the first row and the row behind the last.</param>
    public static void InBands(Layer[] layers, int width, int height, int rows, Action<DepthBuffer, int, int> paint)
    {
        var bands = Sort(layers, height, rows);
        Parallel.For(
            0,
            bands.Length,
            band =>
            {
                var (from, to) = (band * rows, Math.Min(height, (band + 1) * rows));
                using var samples = new DepthBuffer(layers, width, from, to, bands[band]);
                paint(samples, from, to);
            }
        );
    }

    /// <summary>The triangles that touch each band and face the right way.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static List<int>[] Sort(Layer[] layers, int height, int rows)
    {
        var bands = new List<int>[(height + rows - 1) / rows];
        for (var i = 0; i < bands.Length; i++)
            bands[i] = [];
        for (var layer = 0; layer < layers.Length; layer++)
        for (var triangle = 0; triangle < layers[layer].Indices.Length; triangle += 3)
        {
            var (a, b, c) = Corners(layers[layer], triangle);
            var (min, max) = (MathF.Min(a.Y, MathF.Min(b.Y, c.Y)), MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
            if (max < 0 || min >= height)
                continue;
            // Rows grow downwards, so triangles that face the viewer have a negative area here.
            var area = Area(a, b, c.X, c.Y);
            if (area == 0 || (layers[layer].Facing == Facing.Front && area > 0) || (layers[layer].Facing == Facing.Back && area < 0))
                continue;
            for (var band = (int)MathF.Max(0, min) / rows; band <= (int)MathF.Min(height - 1, max) / rows; band++)
                bands[band].Add(triangle << 1 | layer);
        }
        return bands;
    }

    /// <summary>Start of the nearest triangle × 2 + its layer; -1 where nothing is.</summary>
    public int OwnerAt(int x, int y) => owner[(y - top) * width + x];

    public Hit HitAt(int x, int y)
    {
        var id = OwnerAt(x, y);
        var (layer, triangle) = (id & 1, id >> 1);
        var (a, b, c) = Corners(layers[layer], triangle);
        var shares = new Vector3(
            Area(b, c, x + .5f, y + .5f) * a.W,
            Area(c, a, x + .5f, y + .5f) * b.W,
            Area(a, b, x + .5f, y + .5f) * c.W
        );
        return new Hit(layer, triangle, shares / (shares.X + shares.Y + shares.Z));
    }

    /// <summary>Share of the four samples around a place that lie behind this depth or are free.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float ShareBehind(float x, float y, float z)
    {
        var (left, up) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        if (left < 0 || up < top || left + 1 >= width || up + 1 >= bottom)
            return 1;
        var (right, down, at) = (x - left, y - up, (up - top) * width + left);
        float Free(int index) => z <= depth[index] ? 1 : 0;
        return (Free(at) * (1 - right) + Free(at + 1) * right) * (1 - down)
            + (Free(at + width) * (1 - right) + Free(at + width + 1) * right) * down;
    }

    private static (Vector4 A, Vector4 B, Vector4 C) Corners(in Layer layer, int triangle) =>
        (layer.Screen[layer.Indices[triangle]], layer.Screen[layer.Indices[triangle + 1]], layer.Screen[layer.Indices[triangle + 2]]);

    /// <summary>Twice the area between an edge and a point; its sign tells the side.</summary>
    private static float Area(in Vector4 a, in Vector4 b, float x, float y) => (b.X - a.X) * (y - a.Y) - (b.Y - a.Y) * (x - a.X);

    // All pictures are painted in the first half minute, before the runtime would notice which methods deserve its best.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Fill(int id)
    {
        var (a, b, c) = Corners(layers[id & 1], id >> 1);
        var fromX = Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X)));
        var toX = Math.Min(width - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)));
        var fromY = Math.Max(top, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y)));
        var toY = Math.Min(bottom - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
        // The corners' shares and the depth change evenly across the picture: one addition per sample instead of a formula.
        var scale = 1 / Area(a, b, c.X, c.Y);
        var (stepA, stepB) = ((b.Y - c.Y) * scale, (c.Y - a.Y) * scale);
        var stepZ = stepA * (a.Z - c.Z) + stepB * (b.Z - c.Z);
        for (var y = fromY; y <= toY; y++)
        {
            var shareA = Area(b, c, fromX + .5f, y + .5f) * scale;
            var shareB = Area(c, a, fromX + .5f, y + .5f) * scale;
            var z = c.Z + shareA * (a.Z - c.Z) + shareB * (b.Z - c.Z);
            var row = (y - top) * width;
            for (var at = row + fromX; at <= row + toX; at++, shareA += stepA, shareB += stepB, z += stepZ)
            {
                if (shareA < 0 || shareB < 0 || shareA + shareB > 1 || z >= depth[at] || z < 0)
                    continue;
                (depth[at], owner[at]) = (z, id);
            }
        }
    }
}
