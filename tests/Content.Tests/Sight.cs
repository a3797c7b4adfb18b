using Vortan.Engine.Drawing;

namespace Vortan.Tests;

/// <summary>The visible surface of a figure from one side, without colours and light.</summary>
internal sealed class Sight
{
    /// <param name="IsInside">One looks at the surface from behind, through a hole.</param>
    /// <param name="Ink">How dark the drawing on a face is there.</param>
    public readonly record struct Spot(FigurePart Part, bool IsInside, float Ink);

    public readonly Spot?[] Spots;

    private readonly int size;
    private readonly float[] depth;

    /// <param name="world">Where the bones are. As the mesh was built when null.</param>
    /// <param name="height">How much of the world the picture shows, in metres.</param>
    public Sight(
        FigureModel model,
        Matrix4x4[]? world,
        Vector3 centre,
        float height,
        float yaw,
        float pitch,
        int size,
        params FigurePart[] parts
    )
    {
        (this.size, Spots, depth) = (size, new Spot?[size * size], new float[size * size]);
        Array.Fill(depth, float.MaxValue);
        Matrix4x4[]? skin = world == null ? null : [.. model.Skeleton.Bind.Select((bind, i) => Inverse(bind) * world[i])];
        var turn = Matrix4x4.CreateRotationY(-yaw * MathF.PI / 180) * Matrix4x4.CreateRotationX(pitch * MathF.PI / 180);
        foreach (var part in parts)
        {
            var mesh = model.Parts[(int)part];
            Vector3[] points =
            [
                .. mesh.Positions.Select(
                    (point, i) =>
                    {
                        var at = Vector3.Transform(
                            (skin == null ? point : Vector3.Transform(point, mesh.Weights[i].Blend(skin))) - centre,
                            turn
                        );
                        return new Vector3((at.X / height + .5f) * size, (.5f - at.Y / height) * size, -at.Z);
                    }
                ),
            ];
            for (var i = 0; i < mesh.Indices.Length; i += 3)
                Fill(part, mesh, points, mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2], model.FacePicture);
        }
    }

    private static Matrix4x4 Inverse(Matrix4x4 matrix) => Matrix4x4.Invert(matrix, out var inverse) ? inverse : default;

    private void Fill(FigurePart part, Mesh mesh, Vector3[] points, int first, int second, int third, Texture drawing)
    {
        var (a, b, c) = (points[first], points[second], points[third]);
        var area = Area(a, b, c.X, c.Y);
        if (MathF.Abs(area) < 1e-5f)
            return;
        var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        for (var y = Math.Max(0, (int)low.Y); y <= Math.Min(size - 1, (int)high.Y); y++)
        for (var x = Math.Max(0, (int)low.X); x <= Math.Min(size - 1, (int)high.X); x++)
        {
            var (u, v) = (Area(b, c, x + .5f, y + .5f) / area, Area(c, a, x + .5f, y + .5f) / area);
            var z = a.Z * u + b.Z * v + c.Z * (1 - u - v);
            // Thin cloth has two sides in nearly the same place: the outer one counts.
            if (u < 0 || v < 0 || u + v > 1 || z >= depth[y * size + x] - (area > 0 ? .004f : 0))
                continue;
            depth[y * size + x] = z;
            var isDrawn = (mesh.Colors[first] >> 8 & 255) == Toon.IsFace;
            var place = isDrawn ? mesh.Uvs[first] * u + mesh.Uvs[second] * v + mesh.Uvs[third] * (1 - u - v) : default;
            Spots[y * size + x] = new Spot(part, area > 0, isDrawn ? InkAt(drawing, place) : 0);
        }
    }

    private static float InkAt(Texture drawing, Vector2 place) =>
        place.X is <= 0 or >= 1 || place.Y is <= 0 or >= 1
            ? 0
            : InkAt(drawing, (int)(place.X * drawing.Width / Toon.FaceColumns), (int)(place.Y * drawing.Height / Toon.FaceRows));

    /// <summary>The face at rest is the first in the picture. Colours are multiplied by their opacity already.</summary>
    public static float InkAt(Texture drawing, int x, int y)
    {
        var pixel = drawing.Pixels.AsSpan((y * drawing.Width + x) * 4, 4);
        return (pixel[3] - (pixel[0] + pixel[1] + pixel[2]) / 3f) / 255;
    }

    /// <summary>Soft light and blood on skin are alike on all faces: only firm lines tell them apart.</summary>
    public static bool IsFirm(Texture drawing, int x, int y) => drawing.Pixels[(y * drawing.Width + x) * 4 + 3] >= 128;

    private static float Area(Vector3 from, Vector3 to, float x, float y) =>
        (to.X - from.X) * (y - from.Y) - (to.Y - from.Y) * (x - from.X);
}
