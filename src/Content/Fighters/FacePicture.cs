using SkiaSharp;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

public enum Mouth { Soft, Firm, Smirk, Grin, Shout, Grit, Ache, Round, Frown, Laugh }

/// <summary>How an expression bends the drawing. Open = lids, BrowSlant > 0 = angry, BrowRaise > 0 = up.</summary>
public record FaceMotion(float Open, float BrowSlant, float BrowRaise, float Pupil, Mouth Mouth, float LowerLid = 0);

public record FaceStyle
{
    public uint Iris = 0x2E8C8A;
    public uint Lash = 0x2A1C2B;
    public uint Brow = 0x3A2436;
    public uint Skin = 0xF2C6A0;
    public uint Mark;                       // two slats on the left cheek, 0 = none
    public float EyeWidth = 6.1f;           // all lengths in cm on a head of factor 1
    public float EyeHeight = 5.2f;
    public float EyeDistance = 5.0f;        // from the middle
    public float Tilt = .35f;              // outer corner up
    public float Lashes = .85f;
    public float BrowThickness = .95f;
    public float Blush = .4f;
    public float MouthWidth = 3.2f;
    public uint Lips;                       // 0 = bare
    public bool Freckles;
    /// <summary>Lines of laughter and weather, 0 to 1.</summary>
    public float Years;
    /// <summary>Hair, a hat or a hood that keeps the sun from the forehead.</summary>
    public bool IsShaded = true;

    /// <summary>Face at rest: gives every fighter a temper of their own.</summary>
    public FaceMotion Rest = new(.90f, .15f, 0, 1, Mouth.Soft);

    /// <summary>Sewn on: two crosses and a row of stitches.</summary>
    public bool IsSack;

    /// <summary>Helmets carry a visor with two lit shapes instead of a face.</summary>
    public uint VisorGlow;
    public uint VisorColor = 0x1B1530;
}

/// <summary>Draws all expressions of a fighter into one picture, 4 x 3 cells. The unit is 1 cm; y grows downwards from the middle of the face.</summary>
public class FacePicture
{
    public const int CellSize = 384;
    private const float EyeLevel = -.7f;
    private const float NoseLevel = 2.9f;
    private const float MouthLevel = 5.25f;

    private readonly SKCanvas canvas;
    private readonly FaceStyle style;
    private readonly uint line;             // thin lines on skin
    private readonly uint mouthLine;

    private FacePicture(SKCanvas canvas, FaceStyle style)
    {
        this.canvas = canvas;
        this.style = style;
        line = MixHex(style.Skin, 0x8A3048, .58f);
        mouthLine = MixHex(style.Skin, 0x5A1830, .80f);
    }

    public static Texture Draw(string name, FaceStyle style)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(CellSize * Toon.FaceColumns, CellSize * Toon.FaceRows, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            var picture = new FacePicture(canvas, style);
            foreach (var expression in Enum.GetValues<Expression>())
            {
                var (column, row) = ((int)expression % Toon.FaceColumns, (int)expression / Toon.FaceColumns);
                canvas.Save();
                canvas.ClipRect(SKRect.Create(column * CellSize, row * CellSize, CellSize, CellSize));
                canvas.Translate((column + .5f) * CellSize, (row + .5f) * CellSize);
                canvas.Scale(CellSize / (FighterBuilder.FaceSize * 100));
                picture.DrawFace(expression, picture.MotionOf(expression));
                canvas.Restore();
            }
        }
        return new Texture(name, bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray()) { Mipmaps = true };
    }

    private FaceMotion MotionOf(Expression expression) => expression switch
    {
        Expression.Fierce => new FaceMotion(.80f, 1.0f, -.45f, .94f, Mouth.Firm, .12f),
        Expression.Shout => new FaceMotion(.98f, 1.0f, -.35f, .82f, Mouth.Shout),
        Expression.Pain => new FaceMotion(.34f, -.8f, -.1f, 1, Mouth.Ache, .25f),
        Expression.Closed => new FaceMotion(0, -.1f, 0, 1, Mouth.Soft),
        Expression.Smile => new FaceMotion(.92f, -.25f, .45f, 1.03f, Mouth.Grin, .16f),
        Expression.Grit => new FaceMotion(.66f, 1.1f, -.55f, .94f, Mouth.Grit, .2f),
        Expression.Surprise => new FaceMotion(1.16f, -.4f, .9f, .76f, Mouth.Round),
        Expression.Sad => new FaceMotion(.70f, -1.15f, .10f, 1, Mouth.Frown, .05f),
        Expression.Serious => new FaceMotion(.78f, .55f, -.30f, .96f, Mouth.Firm, .05f),
        Expression.Joy => new FaceMotion(0, -.45f, .65f, 1, Mouth.Laugh),
        Expression.Wink => new FaceMotion(.94f, -.2f, .40f, 1.03f, Mouth.Grin, .1f),
        _ => style.Rest,
    };

    private void DrawFace(Expression expression, FaceMotion motion)
    {
        if (style.VisorGlow != 0)
        {
            DrawVisor(expression);
            return;
        }
        if (style.IsSack)
        {
            DrawStitches(motion);
            return;
        }
        DrawSkin();
        foreach (int side in new[] { -1, 1 })
        {
            canvas.Save();
            canvas.Translate(side * style.EyeDistance, EyeLevel);
            canvas.Scale(side, 1);              // x now grows outwards
            var isShut = motion.Open <= .05f || (expression == Expression.Wink && side < 0);
            if (!isShut) DrawEye(motion, side);
            else DrawClosedEye(isLaughing: expression is Expression.Joy or Expression.Wink);
            DrawBrow(motion);
            canvas.Restore();
        }
        DrawNose();
        DrawMouth(motion.Mouth);
    }

    private void DrawStitches(FaceMotion motion)
    {
        foreach (var side in (int[])[-1, 1])
        {
            var (x, y, size) = (side * style.EyeDistance, EyeLevel, 1.1f + motion.Open * .7f);
            Stroke($"M {x - size} {y - size} L {x + size} {y + size} M {x + size} {y - size} L {x - size} {y + size}", style.Lash, .75f);
        }
        var bend = motion.Mouth is Mouth.Soft or Mouth.Grin or Mouth.Laugh or Mouth.Smirk ? 1.4f : -1;
        Stroke($"M -4.6 {MouthLevel - bend} Q 0 {MouthLevel + bend} 4.6 {MouthLevel - bend}", style.Lash, .42f);
        for (var i = -3; i <= 3; i++)
        {
            var y = MouthLevel + bend * (.5f - i * i * .155f) - .5f * bend;
            Stroke($"M {i * 1.35f - .15f} {y - .75f} L {i * 1.35f + .15f} {y + .75f}", style.Lash, .38f);
        }
        using var patch = SKPath.ParseSvgPathData("M 4.4 -8.2 L 9.2 -7.4 L 8.6 -3.6 L 4.8 -4.3 Z");
        Paint(patch, Fill(MixHex(style.Skin, 0xD06A4A, .55f)));
        Stroke("M 4.4 -8.2 L 9.2 -7.4 L 8.6 -3.6 L 4.8 -4.3 Z", line, .3f);
    }

    // ---- eyes ----

    private void DrawEye(FaceMotion motion, int side)
    {
        float w = style.EyeWidth / 2;
        float h = style.EyeHeight / 2;
        float top = h * motion.Open;
        var bottom = h * (1 - motion.LowerLid) * Math.Min(1, .55f + .45f * motion.Open);
        float tilt = style.Tilt;
        var upperLid = $"M {-w} {bottom * .20f} C {-w * .80f} {-top * 1.02f}, {w * .20f} {-top * 1.38f - tilt}, {w * 1.02f} {-top * .38f - tilt}";
        var lowerLid = $"C {w * .92f} {bottom * .72f}, {w * .22f} {bottom * 1.14f}, {-w * .30f} {bottom * 1.0f} C {-w * .70f} {bottom * .92f}, {-w * .92f} {bottom * .62f}, {-w} {bottom * .20f} Z";
        using var eye = SKPath.ParseSvgPathData($"{upperLid} {lowerLid}");
        Paint(eye, Fill(0xFDFAFD));
        canvas.Save();
        canvas.ClipPath(eye, SKClipOperation.Intersect, true);
        DrawIris(motion.Pupil, side, h);
        // The lid throws a shadow with an edge, as everything here does.
        canvas.Save();
        canvas.Translate(0, top * .34f);
        using (var underLid = SKPath.ParseSvgPathData($"M {-w * 1.3f} {bottom * .20f} C {-w * .80f} {-top * 1.02f}, {w * .20f} {-top * 1.38f - tilt}, {w * 1.3f} {-top * .38f - tilt} L {w * 1.3f} {-top * 3} L {-w * 1.3f} {-top * 3} Z"))
            Paint(underLid, Fill(0x5A3A86, 88));
        canvas.Restore();
        DrawLights(motion.Pupil, side, h);
        canvas.Restore();

        // lashes: a wedge that grows outwards and ends in two flicks
        float lash = style.Lashes;
        var wedge = $"M {-w * 1.08f} {bottom * .30f} C {-w * .84f} {-top * 1.10f - lash * .62f}, {w * .22f} {-top * 1.44f - tilt - lash * 1.25f}, {w * 1.12f} {-top * .62f - tilt - lash * .70f}"
            + $" L {w * 1.42f} {-top * .80f - tilt * 1.5f - lash * .85f} L {w * 1.20f} {-top * .34f - tilt - lash * .15f} L {w * 1.36f} {-top * .22f - tilt * 1.2f} L {w * 1.05f} {-top * .06f - tilt}"
            + $" C {w * .30f} {-top * 1.22f - tilt}, {-w * .72f} {-top * .92f}, {-w * 1.08f} {bottom * .30f} Z";
        using (var path = SKPath.ParseSvgPathData(wedge)) Paint(path, Gradient(-top * 1.6f - lash, bottom * .2f, (style.Lash, 255), (MixHex(style.Lash, style.Brow, .55f), 255)));
        Stroke(
            $"M {w * .96f} {bottom * .22f} C {w * .72f} {bottom * .85f}, {w * .20f} {bottom * 1.12f}, {-w * .22f} {bottom * 1.04f}",
            style.Lash, .22f, 190);
        Stroke(
            $"M {-w * .45f} {-top * 1.18f - lash * .9f - .40f} C {w * .10f} {-top * 1.42f - tilt - lash - .50f}, {w * .55f} {-top * 1.30f - tilt - lash - .40f}, {w * 1.02f} {-top * .92f - tilt - lash * .9f - .1f}", line, .20f, 170);
    }

    private static (float X, float Y, float Rx, float Ry) Iris(float size, float halfHeight) => (-.10f, -.10f, 2.06f * size, Math.Max(2.45f, halfHeight * 1.02f) * size);

    /// <summary>The iris is taller than the open eye: only frightened people show white all around.</summary>
    private void DrawIris(float size, int side, float halfHeight)
    {
        var (x, y, rx, ry) = Iris(size, halfHeight);
        var dark = MixHex(style.Iris, 0x140A2A, .62f);
        using (var ring = Fill(MixHex(style.Iris, 0x140A22, .80f))) canvas.DrawOval(x, y, rx, ry, ring);
        using (var iris = Gradient(y - ry * .9f, y + ry * .95f, (dark, 255), (style.Iris, 255), (MixHex(style.Iris, 0xFFFFFF, .42f), 255))) canvas.DrawOval(x, y + .05f, rx * .87f, ry * .90f, iris);
        // light that fell in from above leaves through the lower rim
        using (var pool = SKPath.ParseSvgPathData($"M {x - rx * .66f} {y + ry * .30f} C {x - rx * .4f} {y + ry * .98f}, {x + rx * .4f} {y + ry * .98f}, {x + rx * .66f} {y + ry * .30f} C {x + rx * .3f} {y + ry * .62f}, {x - rx * .3f} {y + ry * .62f}, {x - rx * .66f} {y + ry * .30f} Z"))
            Paint(pool, Fill(MixHex(style.Iris, 0xFFFFFF, .68f), 215));
        using (var pupil = Fill(MixHex(style.Iris, 0x0C0616, .92f))) canvas.DrawOval(x, y - .10f, rx * .46f, ry * .46f, pupil);
    }

    /// <summary>The light comes from one side, so both eyes shine on the same side.</summary>
    private void DrawLights(float size, int side, float halfHeight)
    {
        var (x, y, rx, ry) = Iris(size, halfHeight);
        using var shine = Fill(0xFFFFFF);
        canvas.DrawOval(x - side * rx * .38f, y - ry * .34f, rx * .34f, ry * .27f, shine);
        using var reflection = Fill(0xFFFFFF, 215);
        canvas.DrawOval(x + side * rx * .42f, y + ry * .36f, rx * .17f, ry * .13f, reflection);
    }

    private void DrawClosedEye(bool isLaughing)
    {
        float w = style.EyeWidth / 2;
        if (isLaughing) Stroke($"M {-w * .95f} {.95f} C {-w * .50f} {-1.75f}, {w * .45f} {-1.85f}, {w * 1.05f} {.75f}", style.Lash, .74f);
        else Stroke($"M {-w} {.55f} C {-w * .40f} {1.75f}, {w * .50f} {1.65f}, {w * 1.08f} {.05f}", style.Lash, .70f);
        Stroke(isLaughing ? $"M {w * .98f} {.30f} L {w * 1.36f} {.02f}" : $"M {w * .72f} {.95f} L {w * 1.24f} {1.20f}", style.Lash, .42f);
    }

    private void DrawBrow(FaceMotion motion)
    {
        float w = style.EyeWidth / 2;
        float thickness = style.BrowThickness;
        var level = -style.EyeHeight * .5f * Math.Clamp(motion.Open + .25f, .85f, 1.2f) - 2.05f - motion.BrowRaise;
        var inner = level + motion.BrowSlant * .85f;
        var outer = level + .75f - motion.BrowSlant * .40f;
        var wedge = $"M {-w * .95f} {inner - thickness * .35f} C {-w * .30f} {level - thickness * .85f}, {w * .55f} {level - thickness * .75f - motion.BrowSlant * .2f}, {w * 1.30f} {outer}"
            + $" C {w * .55f} {level - thickness * .05f - motion.BrowSlant * .15f}, {-w * .25f} {level + thickness * .15f}, {-w * .90f} {inner + thickness * .55f} Z";
        using var path = SKPath.ParseSvgPathData(wedge);
        using var paint = Fill(style.Brow);
        canvas.DrawPath(path, paint);
    }

    // ---- the rest ----

    /// <summary>What lies on the skin below eyes and mouth: shade, blush, years and marks.</summary>
    private void DrawSkin()
    {
        var shade = MixHex(style.Skin, 0x9A3A62, .40f);
        // Locks throw an uneven shadow on the forehead: it ties hair and face together.
        if (style.IsShaded)
        {
            using var path = SKPath.ParseSvgPathData("M -11 -11 L 11 -11 L 11 -3.2 L 9.4 -5.9 L 7.4 -5.2 L 5.0 -6.7 L 1.6 -5.7 L -1.2 -6.9 L -4.6 -5.6 L -7.0 -6.5 L -9.2 -4.9 L -11 -2.6 Z");
            Paint(path, Gradient(-8.5f, -3.6f, (shade, 150), (shade, 96)));
        }
        foreach (var side in (int[])[-1, 1])
        {
            using var shader = SKShader.CreateRadialGradient(new SKPoint(side * 6.6f, 2.7f), 2.6f, [Color(0xFF4F66, (byte)(170 * style.Blush)), Color(0xFF4F66, 0)], SKShaderTileMode.Clamp);
            using var paint = new SKPaint { IsAntialias = true, Shader = shader };
            canvas.DrawCircle(side * 6.6f, 2.7f, 2.6f, paint);
            if (style.Blush > .45f)
                for (var i = 0; i < 3; i++) Stroke($"M {side * 6.6f + (i - 1) * .75f + .22f} 2.35 L {side * 6.6f + (i - 1) * .75f - .22f} 3.25", 0xE8405C, .20f, (byte)(190 * style.Blush));
            if (style.Years > 0)
            {
                var alpha = (byte)(210 * style.Years);
                Stroke($"M {side * 2.3f} 3.2 Q {side * 3.5f} 4.1 {side * 3.4f} 5.6", line, .26f, alpha);
                Stroke($"M {side * 3.1f} 2.15 Q {side * 4.9f} 3.1 {side * 6.9f} 2.2", line, .20f, alpha);
                Stroke($"M {side * 8.5f} -.6 L {side * 9.7f} -1.2 M {side * 8.5f} .2 L {side * 9.8f} .3", line, .20f, alpha);
            }
            if (!style.Freckles) continue;
            using var dot = Fill(line, 190);
            foreach (var (x, y) in ((float, float)[])[(3.0f, 2.5f), (4.1f, 3.2f), (5.1f, 2.4f), (5.9f, 3.5f), (7.0f, 2.7f)]) canvas.DrawCircle(side * x, y, .20f, dot);
        }
        if (style.Mark == 0) return;
        using var mark = Fill(style.Mark, 240);
        for (var i = 0; i < 2; i++)
        {
            var x = 5.9f + i * 1.15f;
            using var slat = SKPath.ParseSvgPathData($"M {x} 2.3 L {x + .62f} 2.3 L {x + .20f} {3.95f - i * .35f} L {x - .42f} {3.95f - i * .35f} Z");
            canvas.DrawPath(slat, mark);
        }
    }

    private void DrawNose()
    {
        using (var shade = SKPath.ParseSvgPathData($"M -.10 {NoseLevel - .1f} L .85 {NoseLevel - .05f} L .25 {NoseLevel + .62f} Z")) Paint(shade, Fill(line, 90));
        Stroke($"M .25 {NoseLevel - .42f} Q .74 {NoseLevel} .32 {NoseLevel + .28f}", line, .28f, 215);
        using var light = Fill(0xFFFFFF, 150);
        canvas.DrawOval(-.18f, NoseLevel - .55f, .20f, .26f, light);
    }

    private void DrawMouth(Mouth mouth)
    {
        float w = style.MouthWidth / 2;
        float y = MouthLevel;
        if (style.Lips != 0 && mouth is Mouth.Soft or Mouth.Firm or Mouth.Smirk or Mouth.Frown)
        {
            using var lips = SKPath.ParseSvgPathData($"M {-w * .8f} {y + .05f} Q {-w * .3f} {y - .55f} 0 {y - .28f} Q {w * .3f} {y - .55f} {w * .85f} {y + .02f} Q 0 {y + 1.25f} {-w * .8f} {y + .05f} Z");
            Paint(lips, Fill(style.Lips, 190));
        }
        else if (mouth is Mouth.Soft or Mouth.Firm or Mouth.Smirk or Mouth.Frown) Stroke($"M {-w * .32f} {y + 1.12f} Q 0 {y + 1.28f} {w * .32f} {y + 1.12f}", line, .24f, 130);
        switch (mouth)
        {
            case Mouth.Frown:
                Stroke($"M {-w * .85f} {y + .50f} C {-w * .4f} {y - .22f}, {w * .4f} {y - .22f}, {w * .85f} {y + .50f}", mouthLine, .36f);
                break;
            case Mouth.Laugh:
                OpenMouth(
                    $"M {-w * 1.35f} {y - 1.05f} C {-w * .5f} {y - .65f}, {w * .5f} {y - .65f}, {w * 1.35f} {y - 1.05f} C {w * 1.25f} {y + 2.6f}, {-w * 1.25f} {y + 2.6f}, {-w * 1.35f} {y - 1.05f} Z", y - .02f, y + 1.55f);
                break;
            case Mouth.Soft:
                Stroke($"M {-w * .95f} {y - .10f} C {-w * .3f} {y + .38f}, {w * .4f} {y + .38f}, {w} {y - .22f}", mouthLine, .36f);
                break;
            case Mouth.Firm:
                Stroke($"M {-w} {y + .16f} C {-w * .3f} {y - .14f}, {w * .3f} {y - .14f}, {w} {y + .16f}", mouthLine, .38f);
                break;
            case Mouth.Smirk:
                Stroke($"M {-w * .85f} {y + .18f} C {-w * .1f} {y + .34f}, {w * .6f} {y + .22f}, {w * 1.15f} {y - .52f}", mouthLine, .38f);
                break;
            case Mouth.Grin:
                OpenMouth(
                    $"M {-w * 1.15f} {y - .62f} C {-w * .4f} {y - .18f}, {w * .4f} {y - .18f}, {w * 1.15f} {y - .62f} C {w * .95f} {y + 1.65f}, {-w * .95f} {y + 1.65f}, {-w * 1.15f} {y - .62f} Z", y + .12f,
                    y + 1.35f);
                break;
            case Mouth.Shout:
                OpenMouth(
                    $"M {-w * 1.05f} {y - 1.05f} C {-w * .4f} {y - 1.45f}, {w * .4f} {y - 1.45f}, {w * 1.05f} {y - 1.05f} C {w * 1.25f} {y + 1.2f}, {w * .7f} {y + 2.35f}, 0 {y + 2.35f} C {-w * .7f} {y + 2.35f}, {-w * 1.25f} {y + 1.2f}, {-w * 1.05f} {y - 1.05f} Z", y - .45f, y + 1.9f);
                break;
            case Mouth.Grit:
                OpenMouth(
                    $"M {-w} {y - .48f} L {w} {y - .48f} Q {w * 1.15f} {y + .2f} {w * .85f} {y + .72f} L {-w * .85f} {y + .72f} Q {-w * 1.15f} {y + .2f} {-w} {y - .48f} Z",
                    y + 3, y + 9);
                Stroke($"M {-w * .95f} {y + .14f} L {w * .95f} {y + .14f}", mouthLine, .17f, 150);
                break;
            case Mouth.Ache:
                OpenMouth(
                    $"M {-w * .85f} {y} C {-w * .3f} {y - .75f}, {w * .4f} {y - .60f}, {w * .85f} {y + .15f} C {w * .6f} {y + 1.15f}, {-w * .5f} {y + 1.15f}, {-w * .85f} {y} Z", y - .1f, y + 9);
                break;
            case Mouth.Round:
                OpenMouth(
                    $"M 0 {y - .75f} C 1.05 {y - .75f}, 1.05 {y + 1.15f}, 0 {y + 1.15f} C -1.05 {y + 1.15f}, -1.05 {y - .75f}, 0 {y - .75f} Z", y - 9, y + .95f);
                break;
        }
    }

    private void OpenMouth(string outline, float teethDownTo, float tongueAt)
    {
        using var path = SKPath.ParseSvgPathData(outline);
        using (var inside = Fill(0x5A1530))
        {
            canvas.DrawPath(path, inside);
        }
        canvas.Save();
        canvas.ClipPath(path, SKClipOperation.Intersect, true);
        using (var teeth = Fill(0xFCF8F4))
        {
            canvas.DrawRect(new SKRect(-6, -2, 6, teethDownTo), teeth);
        }
        using (var tongue = Fill(0xF0707C))
        {
            canvas.DrawOval(0, tongueAt + .3f, 1.4f, .85f, tongue);
        }
        canvas.Restore();
        using var edge = Line(mouthLine, .26f);
        canvas.DrawPath(path, edge);
    }

    private void DrawVisor(Expression expression)
    {
        float open = expression switch
        {
            Expression.Fierce => .72f,
            Expression.Shout => 1.25f,
            Expression.Pain => .40f,
            Expression.Closed => .10f,
            Expression.Smile => .62f,
            Expression.Grit => .50f,
            Expression.Surprise => 1.45f,
            Expression.Sad => .48f,
            Expression.Joy => .34f,
            _ => .92f,
        };
        var tilt = expression is Expression.Pain or Expression.Surprise or Expression.Sad ? -.5f : expression is Expression.Smile or Expression.Joy ? .1f : .9f;
        using var visor = SKPath.ParseSvgPathData("M -10.6 -3.4 C -6 -5.0, 6 -5.0, 10.6 -3.4 C 10.8 .6, 6.5 2.9, 0 2.3 C -6.5 2.9, -10.8 .6, -10.6 -3.4 Z");
        using (var dark = Gradient(-4.8f, 2.6f, (MixHex(style.VisorColor, 0x000000, .35f), 255), (MixHex(style.VisorColor, style.VisorGlow, .16f), 255)))
        {
            canvas.DrawPath(visor, dark);
        }
        using (var edge = Line(MixHex(style.VisorColor, 0x000000, .4f), .35f))
        {
            canvas.DrawPath(visor, edge);
        }
        for (var i = -1; i <= 1; i++)
            Stroke($"M {i * 1.7f + .25f} 5.2 L {i * 1.7f - .25f} 7.4", MixHex(style.VisorColor, style.VisorGlow, .12f), .62f);    // breathing slots
        foreach (int side in new[] { -1, 1 })
        {
            canvas.Save();
            canvas.Translate(side * 4.5f, -1.0f);
            canvas.Scale(side, 1);
            using var eye = SKPath.ParseSvgPathData($"M -2.5 {.35f + tilt * .65f} C -1.2 {-open * 1.2f}, 1.3 {-open * 1.5f - tilt * .6f}, 2.9 {-tilt * 1.05f} C 1.7 {open * 1.2f}, -.9 {open * 1.5f}, -2.5 {.35f + tilt * .65f} Z");
            using (var halo = Fill(style.VisorGlow, 120))
            using (var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, .7f))
            {
                halo.MaskFilter = blur;
                canvas.DrawPath(eye, halo);
            }
            using (var glow = Fill(style.VisorGlow))
            {
                canvas.DrawPath(eye, glow);
            }
            using (var core = Fill(0xFFFFFF, 225))
            {
                canvas.DrawOval(.1f, -.15f, 1.15f, .42f * open, core);
            }
            canvas.Restore();
        }
    }

    // ---- paints ----

    private void Paint(SKPath path, SKPaint paint)
    {
        using (paint) canvas.DrawPath(path, paint);
    }

    private void Stroke(string svg, uint color, float width, byte alpha = 255)
    {
        using var path = SKPath.ParseSvgPathData(svg);
        using var paint = Line(color, width, alpha);
        canvas.DrawPath(path, paint);
    }

    private static SKColor Color(uint hex, byte alpha = 255) => new((byte)(hex >> 16), (byte)(hex >> 8), (byte)hex, alpha);

    private static SKPaint Fill(uint color, byte alpha = 255) => new() { Color = Color(color, alpha), IsAntialias = true };

    private static SKPaint Line(uint color, float width, byte alpha = 255) => new()
    {
        Color = Color(color, alpha),
        IsAntialias = true,
        Style = SKPaintStyle.Stroke,
        StrokeWidth = width,
        StrokeCap = SKStrokeCap.Round,
        StrokeJoin = SKStrokeJoin.Round,
    };

    private static SKPaint Gradient(float fromY, float toY, params (uint Color, byte Alpha)[] colors)
    {
        SKColor[] list = colors.Select(entry => Color(entry.Color, entry.Alpha)).ToArray();
        return new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(new SKPoint(0, fromY), new SKPoint(0, toY), list, SKShaderTileMode.Clamp),
        };
    }
}
