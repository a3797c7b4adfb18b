/*
 * Renders a stage to a texture on the processor. Draw sends each mesh through Cut, which clips it
 * at the near plane and appends the rest to the shared vertex and index lists; these are then
 * projected to the screen and handed to the depth buffer. For each sample, Ground shades the
 * triangle in front, or Sky looks up the background where there is none, and the samples of a
 * pixel are averaged. Draw fills the lists and doesn't empty them, so use one instance for each
 * picture.
 */
using System.Runtime.CompilerServices;
using Vortan.Content.Portraits;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Pictures;

/// <summary>
/// A place to fight in as a picture, painted without a graphics card by the formulas of the stage and sky shaders: who taps a
/// story's picture should stand in the same place a moment later.
/// </summary>
internal sealed class Landscape(StageModel stage)
{
    /// <summary>
    /// Near is both the projection's near plane and the limit in Cut, so the two must agree.
    /// SkySpan is in radians: the sky image covers 120 degrees from top to bottom.
    /// </summary>
    private const float Near = .3f,
        Haze = .006f,
        SkySpan = 2.0944f;
    /// <summary>
    /// Samples per pixel in each direction, so 2 means four per pixel and sixteen times the work at
    /// 8.
    /// </summary>
    private const int Sharpness = 2;

    /// <summary>
    /// Points towards the light: a normal along it gives a dot product of 1 and full sun in Ground.
    /// </summary>
    private static readonly Vector3 light = Vector3.Normalize(Vec(-.45f, .72f, .66f));

    /// <summary>
    /// Positions, normals and colors run in parallel, one entry per vertex, and indices point into
    /// all three.
    /// </summary>
    private readonly List<Vector3> positions = [],
        normals = [];
    private readonly List<uint> colors = [];
    private readonly List<int> indices = [];

    public Texture Draw(PictureCamera camera, int width, int height)
    {
        var projection = Matrix4x4.CreatePerspectiveFieldOfView(camera.FieldOfView * Degree, (float)width / height, Near, 400);
        // Vectors are rows in System.Numerics, so the camera's view has to come before the
        // projection.
        var view = camera.View * projection;
        foreach (var mesh in (Mesh[])[stage.Ground, .. stage.Surroundings])
            Cut(mesh, view);
        var (wide, high) = (width * Sharpness, height * Sharpness);
        // Maps -1 to 1 onto the sample grid, with y turned over because rows count downwards. Cut
        // has kept W at about Near or more, so the divisions don't meet zero; 1 / W goes along for
        // interpolation in perspective.
        var screen = positions
            .Select(position => Vector4.Transform(position, view))
            .Select(clip => new Vector4(
                (clip.X / clip.W * .5f + .5f) * wide,
                (.5f - clip.Y / clip.W * .5f) * high,
                clip.Z / clip.W,
                1 / clip.W
            ))
            .ToArray();

        Matrix4x4.Invert(view, out var toWorld);
        var pixels = new byte[width * height * 4];
        // Bands are a multiple of Sharpness high, so no pixel's samples are split between two of
        // them, and each call writes the pixel rows of its own band.
        DepthBuffer.InBands(
            [new(screen, [.. indices], Facing.Front)],
            wide,
            high,
            32 * Sharpness,
            (samples, from, to) =>
            {
                for (var y = from / Sharpness; y < to / Sharpness; y++)
                for (var x = 0; x < width; x++)
                {
                    var sum = Vector3.Zero;
                    for (var i = 0; i < Sharpness * Sharpness; i++)
                    {
                        var (sampleX, sampleY) = (x * Sharpness + i % Sharpness, y * Sharpness + i / Sharpness);
                        // A negative owner means that no triangle covers the sample. The half
                        // steps aim at the sample's centre.
                        sum +=
                            samples.OwnerAt(sampleX, sampleY) < 0
                                ? Sky(toWorld, (sampleX + .5f) / wide, (sampleY + .5f) / high)
                                : Ground(samples.HitAt(sampleX, sampleY), camera.Eye);
                    }
                    // Clamped after averaging, since lit colours can exceed 1 and would not fit
                    // into a byte.
                    var color = Vector3.Clamp(sum / (Sharpness * Sharpness), Vector3.Zero, Vector3.One) * 255;
                    var at = (y * width + x) * 4;
                    (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)color.X, (byte)color.Y, (byte)color.Z, 255);
                }
            }
        );
        return new Texture(stage.Name, width, height, pixels);
    }

    /// <summary>The camera stands inside the stage, so triangles behind it are cut off where they pass it.</summary>
    private void Cut(Mesh mesh, Matrix4x4 view)
    {
        // A copy, so that moving the hanging parts leaves the stage's mesh as it is.
        var places = mesh.Positions.ToArray();
        // What flies in the wind hangs where there is none.
        for (var i = 0; i < mesh.Uvs.Length; i++)
            if (mesh.Uvs[i].Y >= 2)
                places[i] += mesh.Outlines[i] * (1 - stage.Wind);
        // Walks the three edges, keeping corners in front and adding a point where an edge crosses
        // the plane. That leaves 0, 3 or 4 corners in their old order, so the triangle still faces
        // the same way.
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var corners = new List<(Vector3 Position, Vector3 Normal, uint Color)>(4);
            for (var edge = 0; edge < 3; edge++)
            {
                var (a, b) = (mesh.Indices[i + edge], mesh.Indices[i + (edge + 1) % 3]);
                var (fromA, fromB) = (Vector4.Transform(places[a], view).W - Near, Vector4.Transform(places[b], view).W - Near);
                if (fromA >= 0)
                    corners.Add((places[a], mesh.Normals[a], mesh.Colors[a]));
                // With .6 before the plane and -.2 behind it, the crossing lies at .6 / .8 = .75
                // of the edge. Normal and colour are taken from the edge's start without blending.
                if (fromA >= 0 != fromB >= 0)
                    corners.Add((Vector3.Lerp(places[a], places[b], fromA / (fromA - fromB)), mesh.Normals[a], mesh.Colors[a]));
            }
            // Joins the corners as a fan: four starting at 10 become 10, 11, 12 and 10, 12, 13.
            var first = positions.Count;
            foreach (var corner in corners)
            {
                positions.Add(corner.Position);
                normals.Add(corner.Normal);
                colors.Add(corner.Color);
            }
            for (var corner = 1; corner + 1 < corners.Count; corner++)
                indices.AddRange([first, first + corner, first + corner + 1]);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 Ground(Hit hit, Vector3 eye)
    {
        // Triangle is the position of its first index in the list, not a count of triangles.
        var (a, b, c) = (indices[hit.Triangle], indices[hit.Triangle + 1], indices[hit.Triangle + 2]);
        var normal = Vector3.Normalize(normals[a] * hit.Shares.X + normals[b] * hit.Shares.Y + normals[c] * hit.Shares.Z);
        var position = positions[a] * hit.Shares.X + positions[b] * hit.Shares.Y + positions[c] * hit.Shares.Z;
        var color = Packed(colors[a]) * hit.Shares.X + Packed(colors[b]) * hit.Shares.Y + Packed(colors[c]) * hit.Shares.Z;
        static Vector3 Of(Color light) => new(light.R, light.G, light.B);
        var haze = Of(stage.Haze);
        var own = color * 1.08f;
        color *= Strokes(normal, position);
        color *= Vector3.Lerp(Of(stage.Shade), Of(stage.Sun), Step(.10f, .30f, Vector3.Dot(normal, light)));
        // Zero in the top byte marks a surface that shines by itself: it skips strokes and light
        // but still gets haze. The first corner decides for the whole triangle.
        if (colors[a] >> 24 == 0)
            color = own;
        // Haze starts 8 units away and thickens exponentially: at 108 units it has about 45
        // percent.
        color = Vector3.Lerp(color, haze, 1 - MathF.Exp(-MathF.Max(Vector3.Distance(eye, position) - 8, 0) * Haze));
        // Step also runs downwards: nothing at a height of -1, the full .85 at -7 and below.
        return Vector3.Lerp(color, haze, Step(-1, -7, position.Y) * .85f);
    }

    /// <summary>
    /// Gives a brightness factor between .9 and 1.03. Level surfaces take their pattern from x and
    /// z, steep ones from x + z and the height, with .45 of the strength.
    /// </summary>
    private static float Strokes(Vector3 normal, Vector3 place)
    {
        var p = MathF.Abs(normal.Y) > .7f ? new Vector2(place.X, place.Z) : new Vector2(place.X + place.Z, place.Y * 1.4f);
        var broad = Step(.44f, .52f, Noise(p * .9f + new Vector2(Noise(p * 2.3f) * .8f)));
        var thin = Step(.60f, .68f, Noise(p * new Vector2(2.2f, 7) + new Vector2(9)));
        return 1 + (-.055f + .085f * broad - .045f * thin) * (MathF.Abs(normal.Y) > .7f ? 1 : .45f);
    }

    /// <summary>
    /// Blends fixed pseudo-random values at the four corners of a unit cell. The same place gives
    /// the same value, so strokes stay put between pictures.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static float Noise(Vector2 p)
    {
        static float Hash(float x, float y)
        {
            var v = MathF.Sin(x * 127.1f + y * 311.7f) * 43758.5453f;
            return v - MathF.Floor(v);
        }
        var (x, y) = (MathF.Floor(p.X), MathF.Floor(p.Y));
        var (u, v) = (Step(0, 1, p.X - x), Step(0, 1, p.Y - y));
        return float.Lerp(float.Lerp(Hash(x, y), Hash(x + 1, y), u), float.Lerp(Hash(x, y + 1), Hash(x + 1, y + 1), u), v);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 Sky(Matrix4x4 toWorld, float x, float y)
    {
        // Takes the pixel's points on the far and near planes, at depths 1 and 0, back into the
        // world; the line between them is the direction of view.
        var far = Vector4.Transform(new Vector4(x * 2 - 1, 1 - y * 2, 1, 1), toWorld);
        var near = Vector4.Transform(new Vector4(x * 2 - 1, 1 - y * 2, 0, 1), toWorld);
        var direction = Vector3.Normalize(new Vector3(far.X, far.Y, far.Z) / far.W - new Vector3(near.X, near.Y, near.Z) / near.W);
        var sky = stage.Sky;
        var across = (MathF.Atan2(direction.X, direction.Z) / MathF.Tau + .5f) * sky.Width - .5f;
        // The horizon lies at half the height, and 30 degrees up at a quarter. The last half step
        // moves from pixel edges to pixel centres.
        var down = Math.Clamp(.5f - MathF.Asin(direction.Y) / SkySpan, .002f, .998f) * sky.Height - .5f;
        var (left, top) = ((int)MathF.Floor(across), (int)MathF.Floor(down));
        // Columns wrap because the sky closes in a circle: column -1 is the last one. Rows stop at
        // the edge.
        Vector3 At(int column, int row) =>
            Packed(
                BitConverter.ToUInt32(sky.Pixels, (Math.Clamp(row, 0, sky.Height - 1) * sky.Width + (column + sky.Width) % sky.Width) * 4)
            );
        return Vector3.Lerp(
            Vector3.Lerp(At(left, top), At(left + 1, top), across - left),
            Vector3.Lerp(At(left, top + 1), At(left + 1, top + 1), across - left),
            down - top
        );
    }

    /// <summary>
    /// Eases from 0 to 1 with a slope of zero at both ends; from and to must differ.
    /// </summary>
    private static float Step(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>
    /// Red is in the lowest byte and the top byte is dropped: 0xFF0000FF becomes (1, 0, 0).
    /// </summary>
    private static Vector3 Packed(uint rgba) => new Vector3(rgba & 255, rgba >> 8 & 255, rgba >> 16 & 255) / 255;
}
