using Vortan.Engine.Drawing;

namespace Vortan.Content.Portraits;

/// <summary>All parts of a posed figure as one mesh in the world.</summary>
internal sealed class Surface
{
    public readonly Vector3[] Positions,
        Normals,
        Outlines;
    public readonly Vector2[] Uvs;
    public readonly uint[] Colors;
    public readonly int[] Indices;

    public Surface(FigureModel model, Matrix4x4[] world)
    {
        var skin = new Matrix4x4[world.Length];
        for (var i = 0; i < skin.Length; i++)
            skin[i] = Matrix4x4.Invert(model.Skeleton.Bind[i], out var inverse) ? inverse * world[i] : world[i];

        var count = model.Parts.Sum(p => p.Positions.Length);
        (Positions, Normals, Outlines, Uvs, Colors) = (
            new Vector3[count],
            new Vector3[count],
            new Vector3[count],
            new Vector2[count],
            new uint[count]
        );
        Indices = new int[model.Parts.Sum(p => p.Indices.Length)];
        var (first, firstIndex) = (0, 0);
        foreach (var part in model.Parts)
        {
            for (var i = 0; i < part.Positions.Length; i++)
            {
                var w = part.Weights[i];
                var place = skin[w.Bone0] * w.Shares.X;
                if (w.Shares.Y > 0)
                    place += skin[w.Bone1] * w.Shares.Y;
                if (w.Shares.Z > 0)
                    place += skin[w.Bone2] * w.Shares.Z;
                if (w.Shares.W > 0)
                    place += skin[w.Bone3] * w.Shares.W;
                Positions[first + i] = Vector3.Transform(part.Positions[i], place);
                Normals[first + i] = Vector3.TransformNormal(part.Normals[i], place);
                Outlines[first + i] = Vector3.TransformNormal(part.Outlines[i], place);
            }
            part.Uvs.CopyTo(Uvs, first);
            part.Colors.CopyTo(Colors, first);
            for (var i = 0; i < part.Indices.Length; i++)
                Indices[firstIndex + i] = part.Indices[i] + first;
            first += part.Positions.Length;
            firstIndex += part.Indices.Length;
        }
    }

    public (int A, int B, int C) Triangle(int first) => (Indices[first], Indices[first + 1], Indices[first + 2]);

    /// <summary>Pixels from the top left, depth, and 1 / w.</summary>
    public Vector4[] Project(Matrix4x4 viewProjection, int width, int height)
    {
        var result = new Vector4[Positions.Length];
        for (var i = 0; i < result.Length; i++)
            result[i] = ToScreen(Vector4.Transform(Positions[i], viewProjection), width, height);
        return result;
    }

    /// <summary>The same, pushed outwards by the width of the line at that place.</summary>
    public Vector4[] ProjectOutline(Matrix4x4 view, Matrix4x4 projection, int width, int height)
    {
        // Lines lie a little behind their surface, so that those of thin cloth do not break through it.
        const float Behind = .012f;
        var viewProjection = view * projection;
        var result = new Vector4[Positions.Length];
        for (var i = 0; i < result.Length; i++)
        {
            var clip = Vector4.Transform(Positions[i], viewProjection);
            var away = Vector4.Transform(new Vector4(Outlines[i], 0), viewProjection);
            var across = new Vector2(away.X, away.Y);
            var length = across.Length();
            // 3 mm in the world; pictures are drawn with several samples per pixel, so only very near lines are held back.
            var pixels =
                MathF.Min(.0030f * projection.M22 / clip.W * height / 2, height / 170f)
                * ((Colors[i] >> 16 & 255) / 255f)
                * MathF.Min(1, Outlines[i].Length());
            var push = across / MathF.Max(length, 1e-5f) * pixels * clip.W * MathF.Min(1, length * 3);
            clip.Z = (projection.M43 - (clip.W + Behind) * projection.M33) * clip.W / (clip.W + Behind);
            result[i] = ToScreen(clip with { X = clip.X + push.X * 2 / width, Y = clip.Y + push.Y * 2 / height }, width, height);
        }
        return result;
    }

    private static Vector4 ToScreen(Vector4 clip, int width, int height) =>
        new((clip.X / clip.W * .5f + .5f) * width, (.5f - clip.Y / clip.W * .5f) * height, clip.Z / clip.W, 1 / clip.W);
}
