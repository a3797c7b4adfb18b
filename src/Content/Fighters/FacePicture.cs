using SkiaSharp;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Draws all expressions of a fighter into one picture, one cell for each. The unit is 1 cm; y grows downwards from the middle of the face.</summary>
public class FacePicture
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
        var isDark = Brightness(style.Skin) < .5f;
        line = MixHex(style.Skin, isDark ? 0x3A0A1Cu : 0x8A3048u, .58f);
        mouthLine = MixHex(style.Skin, isDark ? 0x2A0612u : 0x5A1830u, .82f);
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
        return new Texture(name, bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray()) { Mipmaps = true, IsStill = true };
    }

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
        DrawSkin();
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

    private void DrawStitches(FaceMotion motion)
    {
        foreach (var side in (int[])[-1, 1])
        {
            var (x, y, size) = (side * style.EyeDistance, style.EyeLevel, 1.1f + motion.Open * .7f);
            Stroke($"M {x - size} {y - size} L {x + size} {y + size} M {x + size} {y - size} L {x - size} {y + size}", style.Lash, .75f);
        }
        var bend = motion.Mouth is Mouth.Soft or Mouth.Grin or Mouth.Laugh or Mouth.Smirk ? 1.4f : -1;
        Stroke($"M -4.6 {mouthLevel - bend} Q 0 {mouthLevel + bend} 4.6 {mouthLevel - bend}", style.Lash, .42f);
        for (var i = -3; i <= 3; i++)
        {
            var y = mouthLevel + bend * (.5f - i * i * .155f) - .5f * bend;
            Stroke($"M {i * 1.35f - .15f} {y - .75f} L {i * 1.35f + .15f} {y + .75f}", style.Lash, .38f);
        }
        using var patch = SKPath.ParseSvgPathData("M 4.4 -8.2 L 9.2 -7.4 L 8.6 -3.6 L 4.8 -4.3 Z");
        Paint(patch, Fill(MixHex(style.Skin, 0xD06A4A, .55f)));
        Stroke("M 4.4 -8.2 L 9.2 -7.4 L 8.6 -3.6 L 4.8 -4.3 Z", line, .3f);
    }

    // ---- eyes ----

    private bool IsBeaming => style.Eyes == EyeKind.Beaming;

    private void DrawButton(FaceMotion motion, int side)
    {
        var (rx, ry) = (style.EyeWidth * .29f, style.EyeHeight * .46f * Math.Clamp(motion.Open, .3f, 1.15f));
        var (x, y) = (side * motion.Glance, style.EyeHeight * .04f);
        using (var dark = Gradient(y - ry * .2f, y + ry * 1.5f, (MixHex(style.Iris, 0x10081A, .86f), 255), (style.Iris, 255)))
            canvas.DrawOval(x, y, rx, ry, dark);
        using (var shine = Fill(0xFFFFFF))
            canvas.DrawOval(x - side * rx * .32f, y - ry * .42f, rx * .36f, ry * .24f, shine);
        using (var reflection = Fill(0xFFFFFF, 200))
            canvas.DrawOval(x + side * rx * .36f, y + ry * .44f, rx * .18f, ry * .11f, reflection);
        Stroke(
            $"M {x - rx * 1.05f} {y - ry * .70f} Q {x} {y - ry * 1.42f} {x + rx * 1.15f} {y - ry * .72f} L {x + rx * 1.65f} {y - ry * .92f}",
            style.Lash,
            .30f + .25f * style.Lashes
        );
    }

    private void DrawEye(FaceMotion motion, int side)
    {
        var (w, h, tilt, flat) = (style.EyeWidth / 2, style.EyeHeight / 2, style.Tilt, style.Flat);
        var top = h * motion.Open;
        var bottom = h * (1 - motion.LowerLid) * Math.Min(1, .55f + .45f * motion.Open);
        var (under, shift) = (bottom * style.Under, .32f * w * style.Peak);

        // The upper lid: both corners and what bends the way between them.
        var inner = new Vector2(-w, bottom * .20f - top * .40f * flat);
        var first = new Vector2(-w * .80f + shift * .6f, -top * (1.02f - .08f * flat));
        var second = new Vector2(w * .20f + shift, -top * (1.38f - .38f * flat) - tilt * .9f);
        var outer = new Vector2(w * 1.02f, -top * (.38f + .30f * flat) - tilt);
        var low = Math.Max(under, outer.Y + .25f);
        using var eye = SKPath.ParseSvgPathData(
            $"M {Curve(inner, first, second, outer)} C {w * .92f} {low * .72f}, {w * .22f} {under * 1.14f}, {-w * .30f} {under}"
                + $" C {-w * .70f} {under * .92f}, {-w * .92f} {under * .62f}, {Point(inner)} Z"
        );
        if (style.Fold > 0)
            DrawFold(inner, first, second, outer);
        Paint(eye, Fill(0xFDFAFD));
        canvas.Save();
        canvas.ClipPath(eye, SKClipOperation.Intersect, true);
        // Both eyes wander to the same side, and this canvas is mirrored for one of them.
        canvas.Translate(side * motion.Glance, (top - h) * -.12f);
        DrawIris(motion.Pupil, side, h);
        canvas.Translate(-side * motion.Glance, 0);
        // The lid throws a shadow with an edge, as everything here does.
        canvas.Save();
        canvas.Translate(0, top * .34f);
        using (
            var underLid = SKPath.ParseSvgPathData(
                $"M {Curve(inner with { X = -w * 1.3f }, first, second, outer with { X = w * 1.3f })} L {w * 1.3f} {-top * 3} L {-w * 1.3f} {-top * 3} Z"
            )
        )
            Paint(underLid, Fill(0x5A3A86, 88));
        canvas.Restore();
        canvas.Translate(side * motion.Glance, 0);
        DrawLights(motion.Pupil, side, h, -.80f * top + .12f * (top - h));
        canvas.Restore();
        DrawLashes(inner, first, second, outer, top);
        Stroke(
            $"M {w * .96f} {Mix(outer.Y, under, .55f)} C {w * .72f} {low * .85f}, {w * .20f} {under * 1.12f}, {-w * .22f} {under * 1.04f}",
            style.Lash,
            .22f,
            190
        );
    }

    /// <summary>A wedge that grows outwards and ends in two flicks.</summary>
    private void DrawLashes(Vector2 inner, Vector2 first, Vector2 second, Vector2 outer, float top)
    {
        var (w, lash, flick, tilt) = (style.EyeWidth / 2, style.Lashes, style.Flicks, style.Tilt);
        var end = outer + new Vector2(w * .10f * flick, -top * .20f * flick - lash * .70f);
        var wedge =
            $"M {Curve(inner + new Vector2(-w * .08f, top * .10f), first + new Vector2(-w * .04f, -top * .08f - lash * .62f), second + new Vector2(w * .02f, -top * .06f - lash * 1.25f), end)}"
            + $" L {Point(end + new Vector2(w * .30f, -top * .18f - tilt * .4f - lash * .15f) * flick)} L {Point(outer + new Vector2(w * .18f * flick, -lash * .15f))}"
            + $" L {Point(outer + new Vector2(w * .34f * flick, top * .14f - tilt * .2f))} L {Point(outer + new Vector2(w * .03f, top * .30f))}"
            + $" C {Point(second + new Vector2(w * .10f, top * .16f))}, {Point(first + new Vector2(w * .08f, top * .10f))}, {Point(inner + new Vector2(-w * .08f, top * .10f))} Z";
        using (var path = SKPath.ParseSvgPathData(wedge))
        {
            // Pale hair would leave grey lids on dark skin.
            var soft = Brightness(style.Brow) > .45f ? MixHex(style.Lash, style.Skin, .25f) : MixHex(style.Lash, style.Brow, .55f);
            Paint(path, Gradient(-top * 1.6f - lash, top * .2f, (style.Lash, 255), (soft, 255)));
        }
        if (style.Fold > 0)
            return;
        var crease = new Vector2(0, -lash * .9f - .45f);
        Stroke(
            $"M {Curve(first + crease + new Vector2(w * .35f, 0), second + crease + new Vector2(-w * .1f, 0), second + crease + new Vector2(w * .35f, 0), outer + crease + new Vector2(0, -top * .50f))}",
            line,
            .20f,
            170
        );
    }

    /// <summary>A heavy lid: skin, or what is painted on it, up to a crease.</summary>
    private void DrawFold(Vector2 inner, Vector2 first, Vector2 second, Vector2 outer)
    {
        var up = new Vector2(0, -style.Lashes * .9f - 1.3f * style.Fold);
        var crease = $"M {Curve(inner, first + up, second + up, outer + new Vector2(style.EyeWidth * .06f, up.Y * .55f))}";
        using (var lid = SKPath.ParseSvgPathData($"{crease} L {Point(outer)} L {Point(inner)} Z"))
            Paint(lid, Fill(style.Shadow != 0 ? style.Shadow : MixHex(style.Skin, 0x9A4A62, .26f), 215));
        Stroke(crease, line, .24f, 200);
    }

    private static string Point(Vector2 at) => FormattableString.Invariant($"{at.X} {at.Y}");

    private static string Curve(Vector2 from, Vector2 first, Vector2 second, Vector2 to) =>
        $"{Point(from)} C {Point(first)}, {Point(second)}, {Point(to)}";

    private (float X, float Y, float Rx, float Ry) Iris(float size, float halfHeight)
    {
        var rx = 2.06f * size * style.IrisSize;
        return (-.10f, -.10f, rx, Math.Max(rx * 1.14f, halfHeight * 1.02f * size * Math.Min(1, style.IrisSize)));
    }

    /// <summary>The iris is taller than the open eye: only frightened people show white all around.</summary>
    private void DrawIris(float size, int side, float halfHeight)
    {
        var (x, y, rx, ry) = Iris(size, halfHeight);
        var dark = MixHex(style.Iris, 0x140A2A, .62f);
        using (var ring = Fill(MixHex(style.Iris, 0x140A22, .80f)))
            canvas.DrawOval(x, y, rx, ry, ring);
        using (var iris = Gradient(y - ry * .9f, y + ry * .95f, (dark, 255), (style.Iris, 255), (MixHex(style.Iris, 0xFFFFFF, .42f), 255)))
            canvas.DrawOval(x, y + .05f, rx * .87f, ry * .90f, iris);
        DrawRays(x, y + .05f, rx * .84f, ry * .87f);
        // light that fell in from above leaves through the lower rim
        using (
            var pool = SKPath.ParseSvgPathData(
                $"M {x - rx * .66f} {y + ry * .30f} C {x - rx * .4f} {y + ry * .98f}, {x + rx * .4f} {y + ry * .98f}, {x + rx * .66f} {y + ry * .30f}"
                    + $" C {x + rx * .3f} {y + ry * .62f}, {x - rx * .3f} {y + ry * .62f}, {x - rx * .66f} {y + ry * .30f} Z"
            )
        )
            Paint(pool, Fill(MixHex(style.Iris, 0xFFFFFF, .68f), 215));
        using (var pupil = Fill(MixHex(style.Iris, 0x0C0616, .92f)))
            canvas.DrawOval(
                x,
                y - .10f,
                rx * (style.Eyes == EyeKind.Cat ? .20f : .46f),
                ry * (style.Eyes == EyeKind.Cat ? .66f : .46f),
                pupil
            );
    }

    /// <summary>Fine threads from the pupil to the rim, as in every eye that one looks into from near.</summary>
    private void DrawRays(float x, float y, float rx, float ry)
    {
        const int Count = 22;
        for (var i = 0; i < Count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .35f * MathF.Sin(i * 5.1f)) * Geometry.Maths.Turn / Count);
            var (from, to) = (.50f, .80f + .16f * MathF.Sin(i * 2.3f));
            var isLight = i % 2 == 0;
            Stroke(
                $"M {x + cos * rx * from} {y + sin * ry * from} L {x + cos * rx * to} {y + sin * ry * to}",
                isLight ? MixHex(style.Iris, 0xFFFFFF, .60f) : MixHex(style.Iris, 0x140A2A, .50f),
                .13f,
                (byte)(isLight ? 95 + 60 * sin : 90)
            );
        }
    }

    /// <summary>The light comes from one side, so both eyes shine on the same side.</summary>
    /// <param name="lid">How far down the upper lid reaches: under it an eye would be blank.</param>
    private void DrawLights(float size, int side, float halfHeight, float lid)
    {
        var (x, y, rx, ry) = Iris(size, halfHeight);
        using var shine = Fill(0xFFFFFF);
        canvas.DrawOval(x - side * rx * .38f, MathF.Max(y - ry * .34f, lid + ry * .27f), rx * .34f, ry * .27f, shine);
        using var reflection = Fill(0xFFFFFF, 215);
        canvas.DrawOval(x + side * rx * .42f, y + ry * .36f, rx * .19f, ry * .15f, reflection);
        canvas.DrawOval(x + side * rx * .10f, MathF.Max(y - ry * .62f, lid + ry * .12f), rx * .10f, ry * .08f, reflection);
    }

    private void DrawClosedEye(bool isLaughing)
    {
        var (w, tilt, thick) = (style.EyeWidth / 2, style.Tilt * .6f, .34f + .42f * style.Lashes);
        if (isLaughing)
            Stroke(
                $"M {-w * .95f} {.95f} C {-w * .50f} {-1.75f}, {w * .45f} {-1.85f - tilt}, {w * 1.05f} {.75f - tilt}",
                style.Lash,
                thick
            );
        else
            Stroke($"M {-w} {.55f} C {-w * .40f} {1.75f}, {w * .50f} {1.65f - tilt}, {w * 1.08f} {.05f - tilt}", style.Lash, thick);
        if (style.Flicks < .3f)
            return;
        Stroke(
            isLaughing
                ? $"M {w * .98f} {.30f - tilt} L {w * 1.36f} {.02f - tilt}"
                : $"M {w * .72f} {.95f - tilt * .6f} L {w * 1.24f} {1.20f - tilt * .6f}",
            style.Lash,
            .42f * style.Flicks
        );
    }

    private void DrawSqueezedEye()
    {
        var w = style.EyeWidth / 2;
        Stroke($"M {w * .95f} {-w * .42f} L {-w * .55f} {.25f} L {w * .90f} {w * .50f}", style.Lash, .40f + .40f * style.Lashes);
        Stroke($"M {-w * 1.05f} -.7 L {-w * .75f} .1 L {-w * 1.02f} .9", line, .24f, 200);
    }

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

    // ---- the rest ----

    /// <summary>What lies on the skin below eyes and mouth: shade, blush, years and marks.</summary>
    private void DrawSkin()
    {
        var shade = MixHex(style.Skin, 0x9A3A62, .40f);
        DrawForm();
        // Locks throw an uneven shadow on the forehead: it ties hair and face together.
        if (style.IsShaded)
        {
            using var path = SKPath.ParseSvgPathData(
                "M -11 -11 L 11 -11 L 11 -3.2 Q 9.8 -6.6 7.4 -5.2 Q 4.8 -8.0 1.6 -5.7 Q -1.6 -8.2 -4.6 -5.6 Q -7.2 -7.6 -9.2 -4.9 Q -10.2 -4.8 -11 -2.6 Z"
            );
            Paint(path, Gradient(-10.9f, -3.6f, (shade, 0), (shade, 120), (shade, 70)));
        }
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
        var isDark = Brightness(style.Skin) < .5f;
        var (warm, hollow, light) = (
            MixHex(style.Skin, isDark ? 0xC23A2Au : 0xF0604Cu, .45f),
            MixHex(style.Skin, isDark ? 0x3A1030u : 0x9A4A66u, .50f),
            MixHex(style.Skin, 0xFFF2DC, isDark ? .34f : .62f)
        );
        var eyes = style.EyeLevel;
        Glow(0, noseLevel - 1.0f, 8.2f, 2.1f, 1.3f, warm, 74);
        Glow(0, noseLevel - .1f, .9f, .7f, .5f, warm, 120);
        foreach (var side in (int[])[-1, 1])
        {
            // Next to the root of the nose, and under the outer end of the brow.
            Glow(side * 1.75f, eyes - 1.5f, .85f, 1.9f, .8f, hollow, 100);
            Glow(side * style.EyeDistance, eyes - style.EyeHeight * .5f - .6f, style.EyeWidth * .46f, .8f, .7f, hollow, 74);
            Glow(side * 6.9f, mouthLevel - 1.1f, 1.9f, 3.4f, 1.5f, hollow, 40);
            Glow(side * 6.4f, eyes + style.EyeHeight * .5f + .9f, 1.7f, .55f, .7f, light, 90);
        }
        Glow(-.12f, Mix(eyes, noseLevel, .42f), .36f, (noseLevel - eyes) * .42f, .45f, light, 150);
        Glow(0, mouthLevel + 1.65f, style.MouthWidth * .36f, .36f, .42f, hollow, 110);
        Glow(0, Mix(mouthLevel, style.Head.ChinLevel, .66f), 1.5f, .8f, .7f, light, 84);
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
            Stroke($"M {-w - .9f} {mouthLevel - .95f} l .01 0", style.Lash, .48f);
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

    private void DrawMouth(Mouth mouth, bool isWide)
    {
        float w = style.MouthWidth / 2;
        float y = mouthLevel;
        var isClosed = mouth is Mouth.Soft or Mouth.Firm or Mouth.Smirk or Mouth.Frown or Mouth.Askew;
        canvas.Save();
        if (isWide && isClosed)
            w = Math.Max(w, SmallestClosed / 2);
        if (isWide && !isClosed && mouth != Mouth.Round)
        {
            // Also a small mouth opens wide when it matters.
            w = Math.Max(w, SmallestOpen / 2);
            canvas.Translate(0, y);
            canvas.Scale(Wide);
            canvas.Translate(0, -y);
        }
        if (isClosed && (style.Lips != 0 || style.Fullness > 0))
        {
            var full = .55f + .45f * style.Fullness;
            using var lips = SKPath.ParseSvgPathData(
                $"M {-w * .86f} {y + .05f} Q {-w * .3f} {y - .62f * full} 0 {y - .32f * full} Q {w * .3f} {y - .62f * full} {w * .9f} {y + .02f} Q 0 {y + 1.6f * full} {-w * .86f} {y + .05f} Z"
            );
            Paint(lips, Fill(LipColor, 190));
        }
        else if (isClosed)
            Stroke($"M {-w * .32f} {y + 1.12f} Q 0 {y + 1.28f} {w * .32f} {y + 1.12f}", line, .24f, 130);
        switch (mouth)
        {
            case Mouth.Askew:
                Stroke($"M {-w * .95f} {y + .38f} C {-w * .4f} {y - .30f}, {w * .1f} {y + .42f}, {w * .95f} {y - .22f}", mouthLine, .38f);
                break;
            case Mouth.Frown:
                Stroke($"M {-w * .85f} {y + .50f} C {-w * .4f} {y - .22f}, {w * .4f} {y - .22f}, {w * .85f} {y + .50f}", mouthLine, .36f);
                break;
            case Mouth.Laugh:
                OpenMouth(
                    $"M {-w * 1.35f} {y - 1.05f} C {-w * .5f} {y - .65f}, {w * .5f} {y - .65f}, {w * 1.35f} {y - 1.05f} C {w * 1.25f} {y + 2.6f}, {-w * 1.25f} {y + 2.6f}, {-w * 1.35f} {y - 1.05f} Z",
                    y - .02f,
                    y + 1.55f
                );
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
                    $"M {-w * 1.15f} {y - .62f} C {-w * .4f} {y - .18f}, {w * .4f} {y - .18f}, {w * 1.15f} {y - .62f} C {w * .95f} {y + 1.65f}, {-w * .95f} {y + 1.65f}, {-w * 1.15f} {y - .62f} Z",
                    y + .12f,
                    y + 1.35f
                );
                break;
            case Mouth.Shout:
                // Higher than wide, and widest below: a grin is the other way round.
                OpenMouth(
                    $"M {-w * .90f} {y - 1.05f} C {-w * .4f} {y - 1.25f}, {w * .4f} {y - 1.25f}, {w * .90f} {y - 1.05f} C {w * 1.45f} {y + .9f}, {w * .95f} {y + 2.2f}, 0 {y + 2.2f} C {-w * .95f} {y + 2.2f}, {-w * 1.45f} {y + .9f}, {-w * .90f} {y - 1.05f} Z",
                    y - .50f,
                    y + 1.50f
                );
                break;
            case Mouth.Grit:
                ClenchedTeeth(w);
                break;
            case Mouth.Ache:
                OpenMouth(
                    $"M {-w * 1.05f} {y + .35f} C {-w * .6f} {y - 1.15f}, {w * .5f} {y - 1.05f}, {w * 1.0f} {y - .35f} C {w * 1.1f} {y + 1.35f}, {-w * .6f} {y + 1.55f}, {-w * 1.05f} {y + .35f} Z",
                    y - .15f,
                    y + 1.3f
                );
                break;
            case Mouth.Open:
                OpenMouth(
                    $"M {-w * .80f} {y - .45f} C {-w * .4f} {y - .72f}, {w * .4f} {y - .72f}, {w * .80f} {y - .45f} C {w * 1.0f} {y + 1.25f}, {-w * 1.0f} {y + 1.25f}, {-w * .80f} {y - .45f} Z",
                    y - .12f,
                    y + 1.05f
                );
                break;
            case Mouth.Round:
                OpenMouth(
                    $"M 0 {y - .75f} C 1.05 {y - .75f}, 1.05 {y + 1.15f}, 0 {y + 1.15f} C -1.05 {y + 1.15f}, -1.05 {y - .75f}, 0 {y - .75f} Z",
                    y - 9,
                    y + .95f
                );
                break;
        }
        canvas.Restore();
    }

    private uint LipColor => style.Lips != 0 ? style.Lips : MixHex(style.Skin, 0xA82E48, .38f);

    /// <summary>Both rows of teeth between drawn lips: in their shade at the top and in the corners, with hardly a line between them.</summary>
    private void ClenchedTeeth(float w)
    {
        const uint Inside = 0x5A1530;
        var y = mouthLevel;
        var full = .26f + .30f * style.Fullness;
        string Opening(float wider, float up, float down) =>
            $"M {-w * 1.08f - wider} {y + .34f} C {-w * .80f} {y - .62f - up}, {-w * .30f} {y - .66f - up}, 0 {y - .50f - up * .8f}"
            + $" C {w * .30f} {y - .66f - up}, {w * .80f} {y - .62f - up}, {w * 1.08f + wider} {y + .34f}"
            + $" C {w * .78f} {y + 1.06f + down}, {-w * .78f} {y + 1.06f + down}, {-w * 1.08f - wider} {y + .34f} Z";
        using (var lips = SKPath.ParseSvgPathData(Opening(.16f, full, full * 1.7f)))
        {
            Paint(lips, Fill(LipColor, (byte)(style.Lips != 0 || style.Fullness > 0 ? 215 : 120)));
        }
        using var opening = SKPath.ParseSvgPathData(Opening(0, 0, 0));
        using var lit = SKPath.ParseSvgPathData(Opening(-.42f, -.34f, .2f));
        using var shade = Fill(MixHex(0xF7EFE8, Inside, .42f));
        using var teeth = Fill(0xF7EFE8);
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, .13f);
        teeth.MaskFilter = soft;
        canvas.Save();
        canvas.ClipPath(opening, SKClipOperation.Intersect, true);
        canvas.DrawPath(opening, shade);
        canvas.DrawPath(lit, teeth);
        foreach (var x in new[] { -.88f, -.46f, 0, .46f, .88f })
            Stroke($"M {w * x} {y - 1} Q {w * x * 1.05f} {y + .2f} {w * x} {y + 1.4f}", Inside, .09f, 50);
        if (style.Marks.HasFlag(FaceMark.Gap))
            Stroke($"M 0 {y - 1} L 0 {y + .20f}", Inside, .24f);
        Stroke($"M {-w * 1.1f} {y + .26f} Q 0 {y + .40f} {w * 1.1f} {y + .26f}", Inside, .11f, 95);
        canvas.Restore();
    }

    private void OpenMouth(string outline, float teethDownTo, float tongueAt)
    {
        using var path = SKPath.ParseSvgPathData(outline);
        if (style.Lips != 0 || style.Fullness > 0)
            Paint(path, Line(LipColor, .5f + .5f * style.Fullness, 190));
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
        if (style.Marks.HasFlag(FaceMark.Gap))
            Stroke($"M 0 {mouthLevel - 2} L 0 {Math.Min(teethDownTo, mouthLevel + 2)}", 0x5A1530, .26f);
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
        var tilt =
            expression is Expression.Pain or Expression.Surprise or Expression.Sad ? -.5f
            : expression is Expression.Smile or Expression.Joy ? .1f
            : .9f;
        using var visor = SKPath.ParseSvgPathData(
            "M -10.6 -3.4 C -6 -5.0, 6 -5.0, 10.6 -3.4 C 10.8 .6, 6.5 2.9, 0 2.3 C -6.5 2.9, -10.8 .6, -10.6 -3.4 Z"
        );
        using (
            var dark = Gradient(
                -4.8f,
                2.6f,
                (MixHex(style.VisorColor, 0x000000, .35f), 255),
                (MixHex(style.VisorColor, style.VisorGlow, .16f), 255)
            )
        )
        {
            canvas.DrawPath(visor, dark);
        }
        using (var edge = Line(MixHex(style.VisorColor, 0x000000, .4f), .35f))
        {
            canvas.DrawPath(visor, edge);
        }
        // Plates over the jaws, and what holds them.
        foreach (var side in new[] { -1, 1 })
        {
            Stroke(
                FormattableString.Invariant($"M {side * 8.6f} 2.4 C {side * 7.4f} 5.2, {side * 4.9f} 7.2, {side * 3.6f} 11"),
                style.VisorColor,
                .34f,
                120
            );
            using var rivet = Fill(style.VisorColor, 130);
            canvas.DrawCircle(side * 7.9f, 5.6f, .42f, rivet);
            canvas.DrawCircle(side * 5.9f, 8.4f, .42f, rivet);
        }
        // Slots to breathe through, and to speak.
        var light = expression is Expression.Speak or Expression.Surprise ? .80f : .12f;
        for (var i = -1; i <= 1 && style.HasSlots; i++)
            Stroke($"M {i * 1.7f + .25f} 5.2 L {i * 1.7f - .25f} 7.4", MixHex(style.VisorColor, style.VisorGlow, light), .62f);
        foreach (int side in new[] { -1, 1 })
        {
            canvas.Save();
            canvas.Translate(side * 4.5f, -1.0f);
            canvas.Scale(side, 1);
            if (expression == Expression.Pain)
            {
                // Screwed up: without a mouth the eyes have to say it.
                Stroke("M 2.2 -1.9 L -1.5 0 L 2.2 1.9", style.VisorGlow, 1.5f, 120);
                Stroke("M 2.2 -1.9 L -1.5 0 L 2.2 1.9", style.VisorGlow, .95f);
                canvas.Restore();
                continue;
            }
            using var eye = SKPath.ParseSvgPathData(
                $"M -2.5 {.35f + tilt * .65f} C -1.2 {-open * 1.2f}, 1.3 {-open * 1.5f - tilt * .6f}, 2.9 {-tilt * 1.05f} C 1.7 {open * 1.2f}, -.9 {open * 1.5f}, -2.5 {.35f + tilt * .65f} Z"
            );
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
        using (paint)
            canvas.DrawPath(path, paint);
    }

    private void Stroke(string svg, uint color, float width, byte alpha = 255)
    {
        using var path = SKPath.ParseSvgPathData(svg);
        using var paint = Line(color, width, alpha);
        canvas.DrawPath(path, paint);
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
