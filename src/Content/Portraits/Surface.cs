/*
 * Moves a figure's points from their rest places to the posed world and projects them to the
 * screen. The constructor skins the parts one after another into shared arrays, in which one index
 * stands for the same point. Project and ProjectOutline only read these arrays, so one surface
 * serves several cameras. ToonPicture projects it for the shadow, for the figure and for its
 * lines, and mixes the same arrays again when it shades a hit.
 */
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

    /// <param name="isNear">So large in the picture that edges would show corners.</param>
    public Surface(FigureModel model, Matrix4x4[] world, bool isNear)
    {
        // The inverse bind matrix takes a point from the model to its bone, and the world matrix
        // takes it on from there. A bind matrix without an inverse leaves the bone's world matrix
        // alone.
        var skin = new Matrix4x4[world.Length];
        for (var i = 0; i < skin.Length; i++)
            skin[i] = Matrix4x4.Invert(model.Skeleton.Bind[i], out var inverse) ? inverse * world[i] : world[i];

        var nets = model.Parts.Select(part => isNear ? new FineNet(part.Positions, part.Indices) : null).ToArray();
        // Each part has its own points first, then one more for the middle of each edge if it has
        // a fine net. AddMiddles and the step of first below rely on this order.
        var count = model.Parts.Zip(nets).Sum(static part => part.First.Positions.Length + (part.Second?.Edges.Length ?? 0));
        (Positions, Normals, Outlines, Uvs, Colors) = (
            new Vector3[count],
            new Vector3[count],
            new Vector3[count],
            new Vector2[count],
            new uint[count]
        );
        Indices = new int[model.Parts.Zip(nets).Sum(static part => (part.Second?.Indices ?? part.First.Indices).Length)];
        var (first, firstIndex) = (0, 0);
        foreach (var (part, net) in model.Parts.Zip(nets))
        {
            var outwards = new Vector3[net != null ? part.Positions.Length : 0];
            for (var i = 0; i < part.Positions.Length; i++)
            {
                var place = part.Weights[i].Blend(skin);
                Positions[first + i] = Vector3.Transform(part.Positions[i], place);
                Normals[first + i] = Vector3.TransformNormal(part.Normals[i], place);
                Outlines[first + i] = Vector3.TransformNormal(part.Outlines[i], place);
                if (net != null)
                    outwards[i] = Vector3.TransformNormal(net.Outwards[i], place);
            }
            part.Uvs.CopyTo(Uvs, first);
            part.Colors.CopyTo(Colors, first);
            var indices = net?.Indices ?? part.Indices;
            // Indices count from the start of their part, so the part's first point is added to
            // them.
            for (var i = 0; i < indices.Length; i++)
                Indices[firstIndex + i] = indices[i] + first;
            if (net != null)
                AddMiddles(net, outwards, first);
            first += part.Positions.Length + (net?.Edges.Length ?? 0);
            firstIndex += indices.Length;
        }
    }

    /// <summary>
    /// Needs the part's own points in place, since each middle is made from the two ends of its
    /// edge. The length of outwards is the part's point count, so middle i lands right behind them,
    /// where the net's indices look for it.
    /// </summary>
    private void AddMiddles(FineNet net, Vector3[] outwards, int first)
    {
        for (var i = 0; i < net.Edges.Length; i++)
        {
            var (from, to) = net.Edges[i];
            var (a, b, middle) = (first + from, first + to, first + outwards.Length + i);
            Positions[middle] = FineNet.Between(Positions[a], outwards[from], Positions[b], outwards[to]);
            Normals[middle] = Vector3.Normalize(Normals[a] + Normals[b]);
            Outlines[middle] = (Outlines[a] + Outlines[b]) / 2;
            Uvs[middle] = (Uvs[a] + Uvs[b]) / 2;
            Colors[middle] = FineNet.Between(Colors[a], Colors[b]);
        }
    }

    /// <summary>
    /// Takes a place in Indices, not a number of triangles: the second triangle begins at 3.
    /// </summary>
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
            // Multiplying by W undoes the later division, so the push stays a width in pixels.
            // Where the outline direction points almost at the eye, length is small and the line
            // fades out instead of jumping sideways.
            var push = across / MathF.Max(length, 1e-5f) * pixels * clip.W * MathF.Min(1, length * 3);
            // Computes the depth of a point .012 further from the eye, then scales it by the old
            // W, so that only depth changes and not the place on the screen.
            clip.Z = (projection.M43 - (clip.W + Behind) * projection.M33) * clip.W / (clip.W + Behind);
            result[i] = ToScreen(clip with { X = clip.X + push.X * 2 / width, Y = clip.Y + push.Y * 2 / height }, width, height);
        }
        return result;
    }

    private static Vector4 ToScreen(Vector4 clip, int width, int height) =>
        new((clip.X / clip.W * .5f + .5f) * width, (.5f - clip.Y / clip.W * .5f) * height, clip.Z / clip.W, 1 / clip.W);
}
