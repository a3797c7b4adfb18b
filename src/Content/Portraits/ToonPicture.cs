/*
 * Draw is the way in: it builds a picture at several samples per pixel, resolves it to a texture
 * and disposes of it. The constructor poses the mesh, fills a depth buffer seen from the light,
 * and projects two layers, the figure and its outline. Resolve finds the owner of each sample and
 * asks ColorOf for its colour, which goes to Shade for the figure or to LineColor for the line.
 * Shade reads palette, face and clothes pictures and looks into the shadow buffer, so that buffer
 * must live until Resolve has ended.
 */
using System.Runtime.CompilerServices;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Portraits;

public sealed record PictureCamera(Vector3 Eye, Vector3 Target, float FieldOfView)
{
    public Matrix4x4 View => Matrix4x4.CreateLookAt(Eye, Target, Vector3.UnitY);
}

/// <summary>
/// Draws one figure on a transparent ground without a graphics card, by the same formula as the toon shader: what a card
/// shows is what will fight. Finds the front triangle of every sample first and shades each sample once.
/// </summary>
public sealed class ToonPicture : IDisposable
{
    private const int ShadowSize = 1024;
    /// <summary>
    /// Half the side of the square that the light sees: 3.4 m across 1024 places is about 3.3 mm
    /// each.
    /// </summary>
    private const float ShadowRadius = 1.7f;

    /// <summary>Metres in view, and samples from top to bottom: in smaller pictures details don't show.</summary>
    private const float MostNear = 1.5f,
        LeastNear = 900;

    /// <summary>
    /// Points from the figure towards the light, as the dot product with a normal and the light's
    /// camera both expect.
    /// </summary>
    private static readonly Vector3 light = Vector3.Normalize(Vec(-.45f, .72f, .66f));
    private static readonly Vector3 rimDirection = Vector3.Normalize(Vec(.75f, .35f, -.60f));
    /// <summary>
    /// Factors for colours, not colours themselves: they multiply what lies in the shade, the ink
    /// of a face there, and the lines.
    /// </summary>
    private static readonly Vector3 inTheShade = Vec(.84f, .82f, .96f),
        drawnInTheShade = Vec(.80f, .74f, .88f),
        lineTint = Vec(.50f, .40f, .58f);

    /// <summary>Taken once for a whole drawing: the texture itself may be packed away during it.</summary>
    private readonly record struct Source(int Width, int Height, byte[] Pixels)
    {
        public Source(Texture texture)
            : this(texture.Width, texture.Height, texture.Pixels) { }
    }

    private readonly FigureModel model;
    private readonly Surface surface;
    private readonly Source palette,
        face,
        clothes;
    private readonly float pixel; // metres at the figure
    private readonly Expression expression;
    private readonly PictureCamera camera;
    private readonly Vector3 rimColor;
    private readonly Layer[] layers;
    private readonly DepthBuffer shadows;
    private readonly Matrix4x4 toShadow;

    private ToonPicture(
        FigureModel model,
        Matrix4x4[] world,
        Expression expression,
        PictureCamera camera,
        Vector3 rimColor,
        int width,
        int height,
        int side
    )
    {
        (this.model, palette, face, clothes, this.expression, this.camera, this.rimColor) = (
            model,
            new(model.Palettes[side]),
            new(model.FacePicture),
            new(model.ClothesPicture),
            expression,
            camera,
            rimColor
        );
        // Across the whole of it.
        var seen = 2 * MathF.Tan(camera.FieldOfView * Degree / 2) * Vector3.Distance(camera.Eye, camera.Target);
        // The height counts samples, not pixels: at three samples per pixel, pictures of more than
        // 300 pixels pass 900.
        surface = new Surface(model, world, isNear: seen < MostNear && height > LeastNear);

        // The light looks at a point .9 m above the ground from 12 m away. The projection is
        // orthographic, so depth grows evenly from 0 at 1 m to 1 at 24 m.
        toShadow =
            Matrix4x4.CreateLookAt(Vec(0, .9f, 0) + light * 12, Vec(0, .9f, 0), Vector3.UnitY)
            * Matrix4x4.CreateOrthographic(ShadowRadius * 2, ShadowRadius * 2, 1, 24);
        shadows = DepthBuffer.Whole(
            [new(surface.Project(toShadow, ShadowSize, ShadowSize), surface.Indices, Facing.Both)],
            ShadowSize,
            ShadowSize
        );

        var projection = Matrix4x4.CreatePerspectiveFieldOfView(camera.FieldOfView * Degree, (float)width / height, .1f, 300);
        var viewProjection = camera.View * projection;
        // Height is in samples, so the factor 3 gives the size of a finished pixel at the usual
        // sharpness of 3.
        pixel = 3 * seen / height;
        // The order counts: ColorOf shades layer 0 as the figure and draws any other as line. Of
        // the pushed-out copy only back faces remain, so it shows just where it reaches past the
        // figure.
        layers =
        [
            new(surface.Project(viewProjection, width, height), surface.Indices, Facing.Front),
            new(surface.ProjectOutline(camera.View, projection, width, height), surface.Indices, Facing.Back),
        ];
    }

    /// <param name="world">World matrices of all bones of the model.</param>
    /// <param name="sharpness">Samples in each direction per pixel.</param>
    public static Texture Draw(
        string name,
        FigureModel model,
        Matrix4x4[] world,
        Expression expression,
        PictureCamera camera,
        Vector3 rimColor,
        int width,
        int height,
        int side = 0,
        int sharpness = 3
    )
    {
        using var picture = new ToonPicture(model, world, expression, camera, rimColor, width * sharpness, height * sharpness, side);
        return picture.Resolve(name, width, height, sharpness);
    }

    public void Dispose()
    {
        shadows.Dispose();
        // Eleven megabytes for each fighter, and all of them wait until the last picture is done.
        model.FacePicture.Rest();
        model.ClothesPicture.Rest();
    }

    private Texture Resolve(string name, int width, int height, int sharpness)
    {
        // Starts as zeros, so pixels that no triangle covers stay transparent without being
        // written.
        var pixels = new byte[width * height * 4];
        // The height of a band is a multiple of sharpness, so the samples of one pixel never fall
        // into two bands and each band writes its own rows.
        DepthBuffer.InBands(
            layers,
            width * sharpness,
            height * sharpness,
            8 * sharpness,
            [MethodImpl(MethodImplOptions.AggressiveOptimization)]
            (samples, from, to) =>
            {
                for (var y = from / sharpness; y < to / sharpness; y++)
                for (var x = 0; x < width; x++)
                {
                    // No material is -1, so the first covered sample is always shaded.
                    var (sum, covered, last, color) = (Vector3.Zero, 0, -1, Vector3.Zero);
                    for (var i = 0; i < sharpness * sharpness; i++)
                    {
                        // Goes through the samples row by row: at sharpness 3, i = 5 is column 2
                        // of row 1.
                        var (sampleX, sampleY) = (x * sharpness + i % sharpness, y * sharpness + i / sharpness);
                        // An owner holds the triangle's place in Indices in its upper bits and the
                        // layer in the lowest; below zero, nothing was hit.
                        var owner = samples.OwnerAt(sampleX, sampleY);
                        if (owner < 0)
                            continue;
                        // Within a pixel, triangles of one cloth look alike. Faces do not: fine lines are drawn there.
                        var material = (int)(surface.Colors[surface.Indices[owner >> 1]] >> 24) << 1 | owner & 1;
                        // A run of samples of one material and layer shares the colour of its
                        // first. Samples A, A, B, A are shaded three times, since only the last
                        // material is remembered.
                        if (material != last || IsHead(owner >> 1))
                            color = ColorOf(samples.HitAt(sampleX, sampleY));
                        last = material;
                        sum += color;
                        covered++;
                    }
                    if (covered == 0)
                        continue;
                    // Averages over all samples are premultiplied already.
                    var share = 1f / (sharpness * sharpness);
                    // Six of nine samples with a red of .6 give red .4 and alpha .67.
                    BitConverter.TryWriteBytes(
                        pixels.AsSpan((y * width + x) * 4),
                        new Color(sum.X * share, sum.Y * share, sum.Z * share, covered * share).Packed
                    );
                }
            }
        );
        return new Texture(name, width, height, pixels);
    }

    private bool IsHead(int triangle) => Picture(triangle) == Toon.IsFace;

    /// <summary>
    /// The second byte of a point's colour says which picture belongs to it. The first corner
    /// speaks for the whole triangle, so all three should agree.
    /// </summary>
    private uint Picture(int triangle) => surface.Colors[surface.Indices[triangle]] >> 8 & 255;

    /// <summary>
    /// Clamped for each sample before averaging, or one very bright highlight would outweigh its
    /// neighbours and spoil the smooth edge.
    /// </summary>
    private Vector3 ColorOf(in Hit hit) => Vector3.Clamp(hit.Layer == 0 ? Shade(hit) : LineColor(hit), Vector3.Zero, Vector3.One);

    /// <summary>
    /// Takes two colours for the place, lit and in shade, lets the pictures draw on both, then
    /// mixes them by light, shadow and occlusion. Highlights and rim come on top. Glow is last,
    /// because it pulls the result back to the plain colour whatever the light did.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 Shade(in Hit hit)
    {
        var (a, b, c) = surface.Triangle(hit.Triangle);
        var n = Vector3.Normalize(hit.Mix(surface.Normals, a, b, c));
        var place = hit.Mix(surface.Positions, a, b, c);
        var toEye = Vector3.Normalize(camera.Eye - place);
        var uv = hit.Mix(surface.Uvs, a, b, c);
        var look = surface.Colors[a];
        var (onHead, column) = (IsHead(hit.Triangle), (int)(look >> 24));
        var occlusion = 1 - hit.Mix(surface.Colors, a, b, c);

        // Each palette column has three rows, and the alpha of each carries a number of its own:
        // gloss, sheen and glow.
        var (lit, gloss) = Tone(column, 0);
        var (shade, sheen) = Tone(column, 1);
        var (tip, glow) = Tone(column, 2);
        var plain = lit;
        if (onHead)
            DrawFace(uv, ref lit, ref shade);
        else if (Picture(hit.Triangle) == Toon.IsSewn)
            DrawClothes(uv, ref lit, ref shade);
        else
        {
            // Shade follows the change from lit to tip in proportion: lit .8 and tip .4 halve it
            // at uv.X = 1. This must come before lit is overwritten, and the .04 prevents division
            // by zero.
            shade *= Vector3.Lerp(Vector3.One, tip / Vector3.Max(lit, new Vector3(.04f)), uv.X);
            plain = lit = Vector3.Lerp(lit, tip, uv.X);
        }

        var strand = 0f;
        if (sheen > .5f)
        {
            // Gives each whole number of uv.Y a depth between 0 and 1 that looks random but is the
            // same in each drawing, so strands don't change from picture to picture.
            var depth = MathF.Sin(MathF.Floor(uv.Y) * 12.9898f + 4.1f) * 437.585f;
            depth -= MathF.Floor(depth);
            strand =
                MathF.Pow(.5f - .5f * MathF.Cos(uv.Y * Turn), 4) * depth * depth * (1 - SmoothStep(.25f, .7f, StrandsPerPixel(a, b, c)));
            lit = Vector3.Lerp(lit, shade, strand * .55f);
            shade *= 1 - .16f * strand;
        }

        // Two steps of light with a soft edge: rounder than hard cel shading, still a clear drawing.
        var facing = Vector3.Dot(n, light);
        // Brings the light from -1..1 to 0..1. The edge between light and shade lies at .46, a
        // little past the side, and is nearly twice as soft on the head.
        var bright = facing * .5f + .5f;
        var soft = onHead ? .10f : .055f;
        var share = SmoothStep(.46f - soft, .46f + soft, bright);
        // Heads take no cast shadows. In full shadow hair keeps .60 of its light and other parts
        // .12. The start is moved 1.5 cm along the normal so that a surface doesn't shade itself.
        if (!onHead && share > 0)
            share *= Mix(sheen > .5f ? .60f : .12f, 1, Unshadowed(place + n * .015f));
        share *= 1 - occlusion * .6f;
        var color = Vector3.Lerp(shade, lit, share * (.84f + .16f * SmoothStep(.45f, .95f, bright)));
        color *= Vector3.Lerp(inTheShade, Vector3.One, SmoothStep(.04f, .34f, bright));
        color *= .97f + .05f * n.Y;

        if (sheen > 0)
        {
            // Hair: a broad band of light around the crown.
            var band = n.Y + .35f * facing + .03f * MathF.Sin(place.X * 70) - .07f * strand;
            // Rises from .60 to .72 and falls again from .90 to 1.04, which leaves a ring instead
            // of a spot. Multiplied by share, it disappears in the shade.
            var strength = SmoothStep(.60f, .72f, band) * (1 - SmoothStep(.90f, 1.04f, band)) * sheen * share;
            color += strength * (lit * .38f + new Vector3(.05f));
        }
        var shine = MathF.Pow(MathF.Max(Vector3.Dot(n, Vector3.Normalize(light + toEye)), 0), Mix(10, 60, gloss));
        color += SmoothStep(.35f, .85f, shine) * gloss * share * (lit * .35f + new Vector3(.38f));

        var edge = 1 - MathF.Max(Vector3.Dot(n, toEye), 0);
        // Needs a surface that turns away from the eye and towards the rim light; hollows with an
        // occlusion above about .71 get none.
        var rim = SmoothStep(.46f, .74f, edge) * SmoothStep(-.10f, .40f, Vector3.Dot(n, rimDirection)) * MathF.Max(0, 1 - occlusion * 1.4f);
        color = Vector3.Lerp(color, color * .45f + rimColor * .75f, rim * (onHead ? .55f : .8f));
        return Vector3.Lerp(color, plain * 1.08f, glow);
    }

    /// <summary>
    /// Squaring the shade makes it darker but keeps its hue: a red of .6 becomes .36, and .18 after
    /// the tint.
    /// </summary>
    private Vector3 LineColor(in Hit hit)
    {
        var (shade, _) = Tone((int)(surface.Colors[surface.Triangle(hit.Triangle).A] >> 24), 1);
        return shade * shade * lineTint;
    }

    private (Vector3 Color, float Alpha) Tone(int column, int row)
    {
        // The row is found with Toon.PaletteSize, so the palette picture must be exactly that
        // wide.
        var p = palette.Pixels.AsSpan((row * Toon.PaletteSize + column) * 4, 4);
        return (Vec(p[0], p[1], p[2]) / 255, p[3] / 255f);
    }

    private void DrawFace(Vector2 place, ref Vector3 lit, ref Vector3 shade)
    {
        // Outside the face's square, and on its border, the head keeps its palette colours.
        if (place.X is <= 0 or >= 1 || place.Y is <= 0 or >= 1)
            return;
        var cell = new Vector2((int)expression % Toon.FaceColumns, (int)expression / Toon.FaceColumns);
        // Kept .004 away from the cell's border, so that smooth reading doesn't bring in the face
        // of the next expression.
        var drawn = Read(face, (cell + Vector2.Clamp(place, new(.004f), new(.996f))) / new Vector2(Toon.FaceColumns, Toon.FaceRows));
        var ink = drawn.AsVector3();
        // The ink is added without multiplying by its alpha, so the face picture must be
        // premultiplied.
        lit = lit * (1 - drawn.W) + ink;
        shade = shade * (1 - drawn.W) + ink * drawnInTheShade;
    }

    /// <summary>
    /// The picture holds masks, not colours: green for the second cloth, blue for the accent, which
    /// covers it, and red and alpha for folds. Both halves of the body share one drawing through
    /// the absolute X, but the sign of X chooses the folds, so these can differ from side to side.
    /// </summary>
    private void DrawClothes(Vector2 place, ref Vector3 lit, ref Vector3 shade)
    {
        var drawn = Read(clothes, new Vector2(MathF.Abs(place.X), place.Y));
        foreach (var (column, share) in ((int, float)[])[(Fighters.Palette.Cloth2, drawn.Y), (Fighters.Palette.Accent, drawn.Z)])
        {
            if (share == 0)
                continue;
            lit = Vector3.Lerp(lit, Tone(column, 0).Color, share);
            shade = Vector3.Lerp(shade, Tone(column, 1).Color, share);
        }
        var fold = place.X < 0 ? drawn.W : drawn.X;
        lit = Vector3.Lerp(lit, shade, fold * .75f);
        shade *= Vector3.Lerp(Vector3.One, Vec(.84f, .78f, .88f), fold);
    }

    /// <summary>
    /// Takes the steepest of the three edges: four strands across 2 cm are 200 per metre, or .4 per
    /// pixel when a pixel is 2 mm. Shade fades strands out between .25 and .7, before they become
    /// too fine to draw.
    /// </summary>
    private float StrandsPerPixel(int a, int b, int c)
    {
        float Slope(int from, int to) =>
            MathF.Abs(surface.Uvs[from].Y - surface.Uvs[to].Y)
            / MathF.Max(Vector3.Distance(surface.Positions[from], surface.Positions[to]), 1e-5f);
        return pixel * MathF.Max(Slope(a, b), MathF.Max(Slope(b, c), Slope(c, a)));
    }

    /// <summary>The picture at a place from 0 to 1, smooth between its pixels.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Vector4 Read(Source picture, Vector2 place)
    {
        // The centre of a pixel lies at its half: in a picture 4 wide, place .5 becomes 1.5, an
        // even mix of pixels 1 and 2.
        var at = Vector2.Clamp(
            place * new Vector2(picture.Width, picture.Height) - new Vector2(.5f),
            Vector2.Zero,
            new Vector2(picture.Width - 1, picture.Height - 1)
        );
        var (x, y) = ((int)at.X, (int)at.Y);
        Vector4 Pixel(int column, int row)
        {
            // The neighbour to the right or below may lie outside the picture; the last column or
            // row is then used again.
            var p = picture.Pixels.AsSpan((Math.Min(row, picture.Height - 1) * picture.Width + Math.Min(column, picture.Width - 1)) * 4, 4);
            return new Vector4(p[0], p[1], p[2], p[3]) / 255;
        }
        return Vector4.Lerp(
            Vector4.Lerp(Pixel(x, y), Pixel(x + 1, y), at.X - x),
            Vector4.Lerp(Pixel(x, y + 1), Pixel(x + 1, y + 1), at.X - x),
            at.Y - y
        );
    }

    /// <summary>Share of the light that no other part of the figure holds back, soft at the edge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private float Unshadowed(Vector3 place)
    {
        // No division by W is needed, because an orthographic projection leaves it at 1.
        var clip = Vector3.Transform(place, toShadow);
        var (x, y) = ((clip.X * .5f + .5f) * ShadowSize - .5f, (.5f - clip.Y * .5f) * ShadowSize - .5f);
        var free = 0f;
        // Averages four places around the point for a soft edge. Depth covers 23 m, so .003 moves
        // the point about 7 cm towards the light and keeps surfaces from shading themselves.
        for (var i = 0; i < 4; i++)
            free += shadows.ShareBehind(x + (i % 2 * 2 - 1) * .8f, y + (i / 2 * 2 - 1) * .8f, clip.Z - .003f);
        return free / 4;
    }
}
