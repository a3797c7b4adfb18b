namespace Vortan.Content.Portraits;

internal enum Facing { Front, Back, Both }

/// <summary>Triangles to draw: screen places of the vertices (see <see cref="Surface.Project"/>), three indices each.</summary>
internal readonly record struct Layer(Vector4[] Screen, int[] Indices, Facing Facing);

/// <summary>The triangle in front at one sample, and the shares of its corners there.</summary>
internal readonly record struct Hit(int Layer, int Triangle, Vector3 Shares)
{
    public Vector3 Mix(Vector3[] values, int a, int b, int c) => values[a] * Shares.X + values[b] * Shares.Y + values[c] * Shares.Z;
    public Vector2 Mix(Vector2[] values, int a, int b, int c) => values[a] * Shares.X + values[b] * Shares.Y + values[c] * Shares.Z;
    /// <summary>The lowest byte as a share of 1.</summary>
    public float Mix(uint[] values, int a, int b, int c) => ((values[a] & 255) * Shares.X + (values[b] & 255) * Shares.Y + (values[c] & 255) * Shares.Z) / 255;
}

/// <summary>Remembers for every sample how deep and which the nearest triangle is.</summary>
internal sealed class DepthBuffer
{
    private const int Band = 64;

    private readonly int width, height;
    private readonly float[] depth;
    private readonly int[] owner;
    private Layer[] layers = [];

    public DepthBuffer(int width, int height)
    {
        (this.width, this.height) = (width, height);
        (depth, owner) = (new float[width * height], new int[width * height]);
        Array.Fill(depth, 1);
        Array.Fill(owner, -1);
    }

    public void Draw(Layer[] toDraw)
    {
        layers = toDraw;
        // Bands of rows belong to one thread each, so nothing needs a lock.
        Parallel.For(0, (height + Band - 1) / Band, band =>
        {
            for (var layer = 0; layer < layers.Length; layer++)
                for (var i = 0; i < layers[layer].Indices.Length; i += 3) Fill(layer, i, band * Band, Math.Min(height, (band + 1) * Band));
        });
    }

    /// <summary>Start of the nearest triangle × 2 + its layer; -1 where nothing is.</summary>
    public int OwnerAt(int x, int y) => owner[y * width + x];

    public Hit HitAt(int x, int y)
    {
        var id = OwnerAt(x, y);
        var (layer, triangle) = (id & 1, id >> 1);
        var (a, b, c) = Corners(layers[layer], triangle);
        var shares = new Vector3(Area(b, c, x + .5f, y + .5f) * a.W, Area(c, a, x + .5f, y + .5f) * b.W, Area(a, b, x + .5f, y + .5f) * c.W);
        return new Hit(layer, triangle, shares / (shares.X + shares.Y + shares.Z));
    }

    /// <summary>Share of the four samples around a place that lie behind this depth or are free.</summary>
    public float ShareBehind(float x, float y, float z)
    {
        var (left, top) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        if (left < 0 || top < 0 || left + 1 >= width || top + 1 >= height) return 1;
        var (right, down, at) = (x - left, y - top, top * width + left);
        float Free(int index) => z <= depth[index] ? 1 : 0;
        return (Free(at) * (1 - right) + Free(at + 1) * right) * (1 - down) + (Free(at + width) * (1 - right) + Free(at + width + 1) * right) * down;
    }

    private static (Vector4 A, Vector4 B, Vector4 C) Corners(in Layer layer, int triangle) =>
        (layer.Screen[layer.Indices[triangle]], layer.Screen[layer.Indices[triangle + 1]], layer.Screen[layer.Indices[triangle + 2]]);

    /// <summary>Twice the area between an edge and a point; its sign tells the side.</summary>
    private static float Area(in Vector4 a, in Vector4 b, float x, float y) => (b.X - a.X) * (y - a.Y) - (b.Y - a.Y) * (x - a.X);

    private void Fill(int layer, int triangle, int top, int bottom)
    {
        var (a, b, c) = Corners(layers[layer], triangle);
        var minY = MathF.Min(a.Y, MathF.Min(b.Y, c.Y));
        var maxY = MathF.Max(a.Y, MathF.Max(b.Y, c.Y));
        if (maxY < top || minY >= bottom) return;
        var area = Area(a, b, c.X, c.Y);
        // Rows grow downwards, so triangles that face the viewer have a negative area here.
        if (area == 0 || (layers[layer].Facing == Facing.Front && area > 0) || (layers[layer].Facing == Facing.Back && area < 0)) return;

        var fromX = Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X)));
        var toX = Math.Min(width - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)));
        var fromY = Math.Max(top, (int)minY);
        var toY = Math.Min(bottom - 1, (int)maxY);
        var id = triangle << 1 | layer;
        // The corners' shares and the depth change evenly across the picture: one addition per sample instead of a formula.
        var scale = 1 / area;
        var (stepA, stepB) = ((b.Y - c.Y) * scale, (c.Y - a.Y) * scale);
        var stepZ = stepA * (a.Z - c.Z) + stepB * (b.Z - c.Z);
        for (var y = fromY; y <= toY; y++)
        {
            var shareA = Area(b, c, fromX + .5f, y + .5f) * scale;
            var shareB = Area(c, a, fromX + .5f, y + .5f) * scale;
            var z = c.Z + shareA * (a.Z - c.Z) + shareB * (b.Z - c.Z);
            for (var at = y * width + fromX; at <= y * width + toX; at++, shareA += stepA, shareB += stepB, z += stepZ)
            {
                if (shareA < 0 || shareB < 0 || shareA + shareB > 1 || z >= depth[at] || z < 0) continue;
                (depth[at], owner[at]) = (z, id);
            }
        }
    }
}
