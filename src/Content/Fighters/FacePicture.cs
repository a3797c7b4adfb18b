using SkiaSharp;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Draws all expressions of a fighter into one picture, one cell for each. The unit is 1 cm; y grows downwards from the middle of the face.</summary>
public partial class FacePicture
{
    public const int CellSize = 384;
    private const float SmallestOpen = 3.3f,
        SmallestClosed = 2.9f,
        Wide = 1.22f;

    private readonly SKCanvas canvas;
    private readonly FaceStyle style;
    private readonly float noseLevel,
        mouthLevel;
    private readonly uint line; // thin lines on skin
    private readonly uint mouthLine;

    private FacePicture(SKCanvas canvas, FaceStyle style)
    {
        this.canvas = canvas;
        this.style = style;
        noseLevel = style.Head.NoseLevel;
        mouthLevel = style.Head.MouthLevel;
        line = MixHex(style.Skin, IsDark ? 0x3A0A1Cu : 0x8A3048u, .58f);
        mouthLine = MixHex(style.Skin, IsDark ? 0x2A0612u : 0x5A1830u, .82f);
    }

    public static Texture Draw(string name, FaceStyle style)
    {
        using var bitmap = new SKBitmap(
            new SKImageInfo(CellSize * Toon.FaceColumns, CellSize * Toon.FaceRows, SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            var picture = new FacePicture(canvas, style);
            using var skin = picture.HasSkin ? SkinOf(style) : null;
            foreach (var expression in Enum.GetValues<Expression>())
            {
                var (column, row) = ((int)expression % Toon.FaceColumns, (int)expression / Toon.FaceColumns);
                canvas.Save();
                canvas.ClipRect(SKRect.Create(column * CellSize, row * CellSize, CellSize, CellSize));
                if (skin != null)
                    canvas.DrawBitmap(skin, column * CellSize, row * CellSize, SKSamplingOptions.Default);
                canvas.Translate(column * CellSize, row * CellSize);
                ToCentimetres(canvas);
                picture.DrawFace(expression, picture.MotionOf(expression));
                canvas.Restore();
            }
        }
        return new Texture(name, bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray()) { Mipmaps = true, IsStill = true };
    }

    /// <summary>All expressions lie on the same skin.</summary>
    private static SKBitmap SkinOf(FaceStyle style)
    {
        var bitmap = new SKBitmap(new SKImageInfo(CellSize, CellSize, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        ToCentimetres(canvas);
        new FacePicture(canvas, style).DrawSkin();
        return bitmap;
    }

    private static void ToCentimetres(SKCanvas canvas)
    {
        canvas.Translate(CellSize / 2f, CellSize / 2f);
        canvas.Scale(CellSize / (FighterBuilder.FaceSize * 100));
    }

    private bool HasSkin => style.VisorGlow == 0 && !style.IsSack;

    /// <summary>Brows show feelings from afar, so they are darker than skin, or clearly lighter.</summary>
    public static uint BrowOf(uint hair, uint skin)
    {
        const float Least = .34f;
        if (Brightness(hair) > Brightness(skin) + .25f)
            return hair;
        var share = .42f;
        while (share < .8f && Brightness(skin) - Brightness(MixHex(hair, 0x2A1630, share)) < Least)
            share += .05f;
        return MixHex(hair, 0x2A1630, share);
    }

    /// <summary>As dark as the hair allows, and always darker than skin.</summary>
    public static uint LashOf(uint hair, uint skin) => MixHex(hair, 0x1A0E22, Brightness(skin) < .5f ? .94f : .82f);

    private bool IsDark => Brightness(style.Skin) < .5f;

    /// <summary>Skin in its own shade.</summary>
    private uint Hollow => MixHex(style.Skin, IsDark ? 0x3A1030u : 0x9A4A66u, .50f);

    /// <summary>Skin that faces the light.</summary>
    private uint Light => MixHex(style.Skin, 0xFFF2DC, IsDark ? .34f : .62f);

    private static float Brightness(uint color) => Vector3.Dot(Rgb(color), new(.3f, .59f, .11f));

    /// <summary>Some of the face at rest stays in every expression: sleepy eyes stay sleepy, and a frown never quite goes.</summary>
    private FaceMotion MotionOf(Expression expression)
    {
        var (common, rest) = (Common(expression), style.Rest);
        return common == rest
            ? rest
            : common with
            {
                Open = common.Open * Math.Clamp(rest.Open / .9f, .7f, 1.06f),
                BrowSlant = common.BrowSlant + .25f * rest.BrowSlant,
                BrowRaise = common.BrowRaise + .4f * rest.BrowRaise,
                Skew = common.Skew + .5f * rest.Skew,
            };
    }

    private FaceMotion Common(Expression expression) =>
        expression switch
        {
            Expression.Fierce => new FaceMotion(.74f, 1.75f, -.75f, .90f, Mouth.Firm, .20f),
            Expression.Shout => new FaceMotion(.98f, 1.65f, -.45f, .94f, Mouth.Shout),
            Expression.Pain => new FaceMotion(.46f, -1.6f, -.1f, 1, Mouth.Ache, .25f, Skew: -.35f),
            Expression.Closed => new FaceMotion(0, -.1f, 0, 1, Mouth.Soft),
            Expression.Smile => new FaceMotion(.92f, -.25f, .45f, 1.03f, Mouth.Grin, .16f),
            Expression.Grit => new FaceMotion(.64f, 1.9f, -.80f, .92f, Mouth.Grit, .28f),
            Expression.Surprise => new FaceMotion(1.16f, -.4f, .9f, .76f, Mouth.Round),
            Expression.Sad => new FaceMotion(.70f, -1.15f, .10f, 1, Mouth.Frown, .05f),
            Expression.Serious => new FaceMotion(.74f, .80f, -.35f, .94f, Mouth.Firm, .12f),
            Expression.Joy when style.LaughsWithOpenEyes => new FaceMotion(1, -.45f, .85f, 1.12f, Mouth.Beam, .40f),
            Expression.Joy => new FaceMotion(0, -.45f, .65f, 1, Mouth.Laugh),
            Expression.Wink => new FaceMotion(.94f, -.2f, .40f, 1.03f, Mouth.Grin, .1f),
            Expression.Doubt => new FaceMotion(.80f, .05f, .15f, .95f, Mouth.Askew, .12f, Skew: .75f, Glance: .55f),
            Expression.Triumph => new FaceMotion(.88f, .15f, .70f, 1.05f, style.Pride, .38f, Skew: .30f),
            Expression.Speak => style.Rest with { Mouth = Mouth.Open },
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
        foreach (int side in new[] { -1, 1 })
        {
            canvas.Save();
            canvas.Translate(side * style.EyeDistance, style.EyeLevel);
            canvas.Scale(side, 1); // x now grows outwards
            var isShut = motion.Open <= .05f || (expression == Expression.Wink && side < 0);
            if (expression == Expression.Pain)
                DrawSqueezedEye();
            else if (isShut)
                DrawClosedEye(isLaughing: expression is Expression.Joy or Expression.Wink || (motion == style.Rest && IsBeaming));
            else if (style.Eyes == EyeKind.Buttons)
                DrawButton(motion, side);
            else
                DrawEye(motion, side);
            DrawBrow(motion, side);
            canvas.Restore();
        }
        DrawNose();
        DrawStrain(expression);
        DrawMouth(motion.Mouth, isWide: motion != style.Rest);
    }

    /// <summary>
    /// Furrows show effort from afar, also above a beard; on smooth faces they look old. A drop means pain: on a fighter who gathers
    /// strength it would look like a tear.
    /// </summary>
    private void DrawStrain(Expression expression)
    {
        if (IsRough && expression is (Expression.Fierce or Expression.Grit or Expression.Shout))
            foreach (var side in (int[])[-1, 1])
                Stroke(
                    $"M {side * .55f} {style.EyeLevel - 3.4f} Q {side * .95f} {style.EyeLevel - 2.5f} {side * .60f} {style.EyeLevel - 1.6f}",
                    line,
                    .34f
                );
        if (expression != Expression.Pain)
            return;
        const string Drop = "M -7.9 -.6 C -7.5 .6, -6.9 1.0, -6.9 1.8 A 1.0 1.0 0 1 1 -8.9 1.8 C -8.9 1.0, -8.3 .6, -7.9 -.6 Z";
        using (var drop = SKPath.ParseSvgPathData(Drop))
            Paint(drop, Gradient(-.6f, 2.8f, (0xFFFFFF, 255), (0x8ED4FF, 255)));
        Stroke(Drop, 0x3A78C0, .22f);
    }

    private bool IsRough => style.Years > 0 || style.Marks.HasFlag(FaceMark.Stubble);

    private static string Point(Vector2 at) => FormattableString.Invariant($"{at.X} {at.Y}");

    /// <summary>A brow is a line with a thickness of its own at every place; tufts stand up from old ones.</summary>
    private void DrawBrow(FaceMotion motion, int side)
    {
        const int steps = 14;
        // Also fine brows are seen when it matters.
        var (w, thickness) = (style.EyeWidth / 2, motion == style.Rest ? style.BrowThickness : Math.Max(style.BrowThickness, .85f));
        var level =
            -style.EyeHeight * .5f * Math.Clamp(motion.Open + .25f, .85f, 1.2f)
            - 1.75f
            - thickness * .25f
            - .7f * style.Fold
            - motion.BrowRaise
            - side * motion.Skew;
        var (inner, outer) = (level + motion.BrowSlant * .85f, level + .55f - motion.BrowSlant * .45f - style.Tilt * .35f);
        var (above, below) = (new Vector2[steps + 1], new Vector2[steps + 1]);
        for (var i = 0; i <= steps; i++)
        {
            var t = i / (float)steps;
            var x = Mix(-w * .92f, w * (.92f + .38f * style.BrowLength) - w * .9f * (1 - style.BrowLength), t);
            var y = Mix(inner, outer, t) - style.BrowArch * MathF.Sin(MathF.Pow(t, 1.25f) * Pi);
            // Round where it begins: cut off straight, it would be a strip of felt.
            var half =
                thickness
                * .5f
                * Mix(MathF.Pow(1 - t, .65f), 1, style.BrowEnd)
                * MathF.Sqrt(Math.Clamp(.06f + t * 5, 0, 1))
                * MathF.Sqrt(Math.Clamp((1 - t) * 7 + .12f, 0, 1));
            above[i] = new Vector2(x, y - half);
            below[^(i + 1)] = new Vector2(x, y + half);
        }
        using var path = SKPath.ParseSvgPathData($"M {string.Join(" L ", above.Concat(below).Select(Point))} Z");
        Paint(path, Fill(style.Brow));
        DrawBrowHairs(above, below);
        if (!style.Marks.HasFlag(FaceMark.Scar) || side > 0)
            return;
        Stroke($"M {w * .42f} {level - 1.7f} L {w * .72f} {level + 1.6f}", MixHex(style.Skin, 0xFFE0D8, .35f), .42f);
    }

    /// <summary>They lie outwards, and stand up out of old brows. Along the lower edge they would hang into the eyes.</summary>
    private void DrawBrowHairs(Vector2[] above, Vector2[] below)
    {
        const int Count = 9;
        for (var i = 0; i < Count; i++)
        {
            var place = (i + .2f) / Count * (above.Length - 1);
            var (at, share) = ((int)place, place - (int)place);
            var (top, bottom) = (Vector2.Lerp(above[at], above[at + 1], share), Vector2.Lerp(below[^(at + 1)], below[^(at + 2)], share));
            var along = Vector2.Normalize(above[Math.Min(at + 2, above.Length - 1)] - above[at]);
            var wild = 1 + .35f * MathF.Sin(i * 2.6f);
            var end = top + along * (.95f + .25f * style.Tufts) + new Vector2(0, -.05f - .55f * style.Tufts * wild);
            using var hair = SKPath.ParseSvgPathData(
                $"M {Point(Vector2.Lerp(top, bottom, .3f))} Q {Point(top + new Vector2(.1f, -.12f - .3f * style.Tufts))} {Point(end)}"
                    + $" Q {Point(Vector2.Lerp(top, end, .6f) + new Vector2(.12f, .16f))} {Point(Vector2.Lerp(top, bottom, .5f) + along * .7f)} Z"
            );
            Paint(hair, Fill(style.Brow));
        }
    }

    /// <summary>What lies on the skin below eyes and mouth: shade, blush, years and marks.</summary>
    private void DrawSkin()
    {
        DrawForm();
        DrawShadowOfHair();
        // Below the eyes, however large they are.
        var cheek = MathF.Max(2.7f, style.EyeLevel + style.EyeHeight * .5f + .5f);
        foreach (var side in (int[])[-1, 1])
        {
            using var shader = SKShader.CreateRadialGradient(
                new SKPoint(side * 6.6f, cheek),
                2.6f,
                [Color(0xFF4F66, (byte)(170 * style.Blush)), Color(0xFF4F66, 0)],
                SKShaderTileMode.Clamp
            );
            using var paint = new SKPaint { IsAntialias = true, Shader = shader };
            canvas.DrawCircle(side * 6.6f, cheek, 2.6f, paint);
            if (IsBlushing)
                for (var i = -1; i <= 1; i++)
                    Stroke($"M {side * 6.6f + i * 1.05f + .38f} {cheek - .7f} l -.76 1.4", 0xF0506A, .34f, (byte)(150 * style.Blush));
            if (style.Years > 0)
            {
                var alpha = (byte)(210 * style.Years);
                Stroke($"M {side * 2.3f} 3.2 Q {side * 3.5f} 4.1 {side * 3.4f} 5.6", line, .26f, alpha);
                Stroke($"M {side * 3.1f} 2.15 Q {side * 4.9f} 3.1 {side * 6.9f} 2.2", line, .20f, alpha);
                Stroke($"M {side * 8.5f} -.6 L {side * 9.7f} -1.2 M {side * 8.5f} .2 L {side * 9.8f} .3", line, .20f, alpha);
            }
            if (!style.Marks.HasFlag(FaceMark.Freckles))
                continue;
            using var dot = Fill(line, 140);
            // Next to the nose and above its tip: lower ones would look like a moustache.
            foreach (var (x, up) in ((float, float)[])[(1.0f, 1.7f), (1.9f, .8f), (2.8f, 1.2f), (3.7f, .7f)])
                canvas.DrawCircle(side * x, noseLevel - up, .18f, dot);
        }
        DrawMarks();
        if (style.Mark == 0)
            return;
        // Two stripes along the bone of the cheek; upright ones would pass for quotation marks.
        using var mark = Fill(style.Mark, 240);
        for (var i = 0; i < 2; i++)
        {
            var (x, y, length) = (5.1f + i * .30f, 2.75f + i * .92f, 3.1f - i * .9f);
            using var slat = SKPath.ParseSvgPathData($"M {x} {y} l {length} {-.16f * length} l -.22 .56 l {-length} {.16f * length} Z");
            canvas.DrawPath(slat, mark);
        }
    }

    /// <summary>
    /// Soft light and shadow on the skin: cheeks and nose are warmer, eyes lie in hollows, and bridge, lip and chin stand out.
    /// Without it a face looks flat.
    /// </summary>
    private void DrawForm()
    {
        var warm = MixHex(style.Skin, IsDark ? 0xC23A2Au : 0xF0604Cu, .45f);
        var eyes = style.EyeLevel;
        Glow(0, noseLevel - 1.0f, 8.2f, 2.1f, 1.3f, warm, 74);
        Glow(0, noseLevel - .1f, .9f, .7f, .5f, warm, 120);
        foreach (var side in (int[])[-1, 1])
        {
            // Next to the root of the nose, and under the outer end of the brow.
            Glow(side * 1.75f, eyes - 1.5f, .85f, 1.9f, .8f, Hollow, 110);
            Glow(side * style.EyeDistance, eyes - style.EyeHeight * .5f - .6f, style.EyeWidth * .46f, .8f, .7f, Hollow, 84);
            // The cheek is a ball: lit above, and darker where it turns to the jaw and to the mouth.
            Glow(side * 6.3f, eyes + style.EyeHeight * .5f + 1.7f, 1.8f, .95f, .9f, Light, 105);
            Glow(side * 8.6f, mouthLevel - .6f, 1.5f, 3.6f, 1.3f, Hollow, 76);
            Glow(side * (style.MouthWidth * .5f + 1.9f), mouthLevel - .3f, .55f, 1.5f, .8f, Hollow, 54);
            // Wings of the nose.
            Glow(side * (.9f + .5f * style.Head.Nose.Width), noseLevel - .2f, .35f, .7f, .45f, Hollow, 96);
        }
        Glow(-.12f, Mix(eyes, noseLevel, .42f), .36f, (noseLevel - eyes) * .42f, .45f, Light, 160);
        // The groove from the nose to the lip.
        Glow(0, Mix(noseLevel, mouthLevel, .52f), .24f, (mouthLevel - noseLevel) * .22f, .24f, Hollow, 80);
        Glow(0, Mix(mouthLevel, style.Head.ChinLevel, .66f), 1.5f, .8f, .7f, Light, 90);
    }

    /// <summary>A soft shadow in the shape of the hair in front of the face.</summary>
    private void DrawShadowOfHair()
    {
        if (style.Locks.Length == 0)
            return;
        const float Down = 1.3f,
            Aside = .45f,
            End = 10.9f;
        using var blur = SKImageFilter.CreateBlur(.45f, .45f);
        using var layer = new SKPaint { ImageFilter = blur, Color = SKColors.White.WithAlpha(175) };
        canvas.SaveLayer(layer);
        using var shade = Fill(MixHex(style.Skin, IsDark ? 0x2A0A28u : 0x8A3462u, .52f));
        canvas.DrawVertices(
            SKVertexMode.Triangles,
            [.. style.Locks.Select(static at => new SKPoint(at.X + Aside, at.Y + Down))],
            null,
            null,
            shade
        );
        // The picture ends before the face does.
        foreach (var (end, inside) in ((SKPoint, float)[])[(new(-End, 0), .82f), (new(End, 0), .82f), (new(0, -End), .66f)])
        {
            using var fade = new SKPaint
            {
                BlendMode = SKBlendMode.DstIn,
                Shader = SKShader.CreateLinearGradient(
                    end,
                    new SKPoint(end.X * inside, end.Y * inside),
                    [SKColors.Transparent, SKColors.White],
                    SKShaderTileMode.Clamp
                ),
            };
            canvas.DrawPaint(fade);
        }
        canvas.Restore();
    }

    /// <summary>A spot without an edge.</summary>
    private void Glow(float x, float y, float halfWidth, float halfHeight, float blur, uint color, byte alpha)
    {
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        using var paint = Fill(color, alpha);
        paint.MaskFilter = soft;
        canvas.DrawOval(x, y, halfWidth, halfHeight, paint);
    }

    /// <summary>Strokes say it more clearly than a glow alone, but would cross the lines of old faces.</summary>
    private bool IsBlushing => style.Blush > .45f && style.Years == 0;

    private void DrawMarks()
    {
        bool Has(FaceMark mark) => style.Marks.HasFlag(mark);
        var (w, chin) = (style.MouthWidth / 2, style.Head.ChinLevel);
        if (Has(FaceMark.Stubble))
        {
            // Along the jaw and around the mouth; the cheeks are shaved by the wind.
            using var beard = SKPath.ParseSvgPathData(
                $"M -13 {mouthLevel - 3.4f} Q -9.6 {mouthLevel - .2f} -5.4 {mouthLevel + .9f} Q -3.6 {mouthLevel - 1.1f} -2.2 {mouthLevel - 1.5f}"
                    + $" Q 0 {mouthLevel - 1.9f} 2.2 {mouthLevel - 1.5f} Q 3.6 {mouthLevel - 1.1f} 5.4 {mouthLevel + .9f}"
                    + $" Q 9.6 {mouthLevel - .2f} 13 {mouthLevel - 3.4f} L 13 13 L -13 13 Z"
            );
            // Without an edge: it grows out of the skin.
            using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 1.1f);
            using var shadow = Fill(MixHex(style.Brow, 0x4A2C3C, .5f), 30);
            shadow.MaskFilter = soft;
            canvas.DrawPath(beard, shadow);
            DrawBristles(beard, .62f);
        }
        if (Has(FaceMark.Cleft))
            Stroke($"M 0 {chin - 1.9f} Q .12 {chin - 1.3f} 0 {chin - .8f}", line, .28f, 190);
        if (Has(FaceMark.Mole))
            // Beside the widest smile.
            Stroke($"M {-MathF.Max(w, SmallestOpen / 2) * 1.42f * Wide - .6f} {mouthLevel - 1.5f} l .01 0", style.Lash, .48f);
        if (!Has(FaceMark.Dimples))
            return;
        foreach (var side in (int[])[-1, 1])
            Stroke(
                $"M {side * (w + .95f)} {mouthLevel - .95f} Q {side * (w + 1.35f)} {mouthLevel - .35f} {side * (w + .9f)} {mouthLevel + .15f}",
                line,
                .24f,
                170
            );
    }

    /// <param name="apart">Centimetres from one to the next.</param>
    private void DrawBristles(SKPath beard, float apart)
    {
        var random = new Random(7);
        for (var y = mouthLevel - 3; y < 13; y += apart)
        for (var x = -12f; x < 12; x += apart)
        {
            var (left, top) = (x + random.NextSingle() * apart, y + random.NextSingle() * apart);
            if (beard.Contains(left, top))
                Stroke($"M {left} {top} l {left * .012f} .26", MixHex(style.Brow, 0x4A2C3C, .5f), .13f, 120);
        }
    }

    /// <summary>What light would say about the same bones: a shaded flank, a tip, and wings where the nose is broad.</summary>
    private void DrawNose()
    {
        var nose = style.Head.Nose;
        var (y, half) = (noseLevel + .05f, .42f + .40f * nose.Width);
        var bridge = y - 1.3f - 1.5f * nose.Length;
        if (nose.Out > .7f)
        {
            using var flank = SKPath.ParseSvgPathData(
                $"M .25 {bridge} Q {.35f + nose.Hook * 1.2f} {Mix(bridge, y, .5f)} {half * .75f} {y - .1f} L .1 {y + .35f} Z"
            );
            Paint(flank, Fill(line, 62));
            if (nose.Hook > .3f)
                Stroke($"M .20 {bridge + .3f} Q {.45f + nose.Hook} {Mix(bridge, y, .45f)} {half * .62f} {y - .5f}", line, .22f, 150);
        }
        using (
            var shade = SKPath.ParseSvgPathData(
                $"M {-half * .55f} {y + .15f} Q 0 {y + .75f} {half * .8f} {y + .05f} L {half * .3f} {y + .70f} Z"
            )
        )
            Paint(shade, Fill(line, 110));
        if (nose.Width > 1.2f)
            foreach (var side in (int[])[-1, 1])
                Stroke(
                    $"M {side * half * .80f} {y - .55f} Q {side * half * 1.28f} {y - .05f} {side * half * .72f} {y + .32f}",
                    line,
                    .27f,
                    210
                );
        else
            Stroke($"M {half * .35f} {y - .42f} Q {half} {y} {half * .42f} {y + .30f}", line, .28f, 215);
        if (nose.Hook < 0 && nose.Width <= 1.2f)
            foreach (var side in (int[])[-1, 1])
                Stroke($"M {side * .30f} {y + .12f} L {side * .42f} {y + .22f}", line, .24f, 210);
        // Soft and no whiter than skin: a firm dot would look like a pearl.
        Glow(
            -.18f - .1f * nose.Width,
            y - .55f,
            .16f + .08f * nose.Width,
            .22f + .06f * nose.Width,
            .16f,
            MixHex(style.Skin, 0xFFF4E4, .42f),
            170
        );
        if (style.Marks.HasFlag(FaceMark.Ink))
        {
            // An ink stain, rubbed over the nose: with a sharp edge it would look like a part of her spectacles.
            const uint Wet = 0x3B4FD8;
            Stroke($"M -.45 {y - .75f} q 1.3 -.55 3.0 .15", Wet, .62f, 105);
            Stroke($"M -.25 {y - .25f} q 1.2 -.40 2.5 .35", Wet, .62f, 105);
            Stroke($"M .05 {y + .25f} q .8 -.25 1.6 .25", Wet, .45f, 90);
            Stroke($"M -.15 {y - .55f} q .4 -.15 .8 -.05", Wet, .70f, 120);
        }
        if (!style.Marks.HasFlag(FaceMark.Plaster))
            return;
        using var plaster = SKPath.ParseSvgPathData($"M -2.3 {y - 2.5f} L 2.0 {y - 3.0f} L 2.2 {y - 1.75f} L -2.1 {y - 1.2f} Z");
        Paint(plaster, Fill(0xF3E3C8));
        Stroke($"M -.7 {y - 2.65f} L -.6 {y - 1.4f} M .7 {y - 2.8f} L .8 {y - 1.6f}", 0xC9A98A, .18f);
    }

    // ---- paints ----

    private void Paint(SKPath path, SKPaint paint)
    {
        using (paint)
            canvas.DrawPath(path, paint);
    }

    private void Stroke(string svg, uint color, float width, byte alpha = 255)
    {
        using var path = SKPath.ParseSvgPathData(svg);
        using var paint = Line(color, width, alpha);
        canvas.DrawPath(path, paint);
    }

    /// <summary>A line as a brush draws it: fine at both ends.</summary>
    /// <param name="width">At its thickest place.</param>
    /// <param name="heavy">Where that is, from 0 to 1.</param>
    private void Brush(Arc arc, float width, uint color, byte alpha = 255, float heavy = .5f)
    {
        const int Steps = 24;
        const float Finest = .16f;
        var (above, below) = (new Vector2[Steps + 1], new Vector2[Steps + 1]);
        var bend = MathF.Log(.5f) / MathF.Log(heavy);
        for (var i = 0; i <= Steps; i++)
        {
            var t = i / (float)Steps;
            var along = Vector2.Normalize(arc.At(MathF.Min(1, t + .02f)) - arc.At(MathF.Max(0, t - .02f)));
            var half = width * .5f * Mix(Finest, 1, MathF.Sqrt(MathF.Sin(MathF.Pow(t, bend) * Pi) + 1e-6f));
            var aside = new Vector2(-along.Y, along.X) * half;
            above[i] = arc.At(t) - aside;
            below[^(i + 1)] = arc.At(t) + aside;
        }
        using var path = SKPath.ParseSvgPathData($"M {string.Join(" L ", above.Concat(below).Select(Point))} Z");
        Paint(path, Fill(color, alpha));
    }

    private static SKColor Color(uint hex, byte alpha = 255) => new((byte)(hex >> 16), (byte)(hex >> 8), (byte)hex, alpha);

    private static SKPaint Fill(uint color, byte alpha = 255) => new() { Color = Color(color, alpha), IsAntialias = true };

    private static SKPaint Line(uint color, float width, byte alpha = 255) =>
        new()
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
