using SkiaSharp;

namespace Vortan.Look;

/// <summary>
/// All signs of the game on a grid of 48. Each is a list of outlines with what to do: f fills, a fills in the accent
/// colour, s and t draw a line in the main and accent colour, c and k cut out a surface and a line; a number is the line's width.
/// </summary>
public static class Icons
{
    private static readonly Dictionary<string, string> outlines = new()
    {
        ["home"] =
            "f M24 5 L43.5 21.5 Q45 23.5 42.5 24 H39 V40 Q39 43 36 43 H12 Q9 43 9 40 V24 H5.5 Q3 23.5 4.5 21.5 Z | c M20 43 L22 30 H30 L28 43 Z",
        ["fighter"] =
            "f M24 4 A9.5 9.5 0 1 1 23.9 4 Z | f M6 44 Q7 28 18 26 H31 Q41 28 42 44 Z | c M10 22 H40 L38 31 H8 Z | a M14 23.5 H37 L35.6 29 H12.6 Z | a M33 26 L46 30 L43 37 L31 29 Z",
        ["party"] =
            "f M12 13 A6 6 0 1 1 11.9 13 Z | f M1 39 Q1 27 12 27 Q16 27 18 29 L15 39 Z | f M36 13 A6 6 0 1 1 35.9 13 Z | f M47 39 Q47 27 36 27 Q32 27 30 29 L33 39 Z | c M24 5 A11 11 0 1 1 23.9 5 Z M11 46 Q11 25 24 25 Q37 25 37 46 Z | a M24 8 A8 8 0 1 1 23.9 8 Z | a M13.5 43 Q13.5 27.5 24 27.5 Q34.5 27.5 34.5 43 Z",
        ["kite"] = "f M27 3 L43 17 L20 37 L8 13 Z | k M27 3 L20 37 M8 13 L43 17 | t M20 37 Q13 38 15 42 Q17 46 9 45",
        ["bag"] = "s M16 19 V13 A8 8 0 0 1 32 13 V19 | f M8 16 H40 L43 40 Q43 44 39 44 H9 Q5 44 5 40 Z | a M18 27 H34 L32 34 H16 Z",
        ["menu"] =
            "f M9 5 H22 L19.4 21 H6.4 Q4 21 4.5 18.5 L6.5 7.5 Q7 5 9 5 Z | f M27 5 H40 Q43 5 42.5 8 L40.4 21 H24.4 Z | f M5.8 26 H18.6 L16 43 H5 Q2.4 43 2.8 40 Z | a M23.6 26 H39.6 L37.4 40 Q37 43 34 43 H20.8 Z",
        ["mission"] =
            "f M12 7 H36 Q40 7 40 11 V41 Q40 45 36 45 H12 Q8 45 8 41 V11 Q8 7 12 7 Z | c M15 3 H33 V13 H15 Z | a M18 4 H30 Q32 4 32 6 V9.5 Q32 11 30 11 H18 Q16 11 16 9.5 V6 Q16 4 18 4 Z | k M16 28 L22 34 L33 21",
        ["gift"] =
            "f M6 22 H42 V40 Q42 44 38 44 H10 Q6 44 6 40 Z | f M4 13 H44 V20 H4 Z | c M20 12 H28 V45 H20 Z | a M21 13 H27 V44 H21 Z | s M24 12 Q14 13 13 7 Q13 3 18 4 Q22 5 24 12 Q26 5 30 4 Q35 3 35 7 Q34 13 24 12",
        ["info"] =
            "f M10 5 H38 Q43 5 43 10 V33 Q43 38 38 38 H26 L16 46 V38 H10 Q5 38 5 33 V10 Q5 5 10 5 Z | c M22 11 H28 L27 16.5 H21 Z M20.6 20 H26.6 L24.4 32 H18.4 Z",
        ["friends"] =
            "f M17 8 A7.5 7.5 0 1 1 16.9 8 Z | f M3 41 Q3 27 17 27 Q31 27 31 41 Z | a M34 13 A6 6 0 1 1 33.9 13 Z | a M34 41 H46 Q46 28 34 28 Q31.5 28 29.5 29 Q34 33 34 41 Z",
        ["guild"] = "f M9 4 H39 V36 L24 44 L9 36 Z | a M16 29 L22 12 H33 L27 29 Z | s M5 4 H43",
        ["gear"] =
            "f M20 3 H28 L29.5 9 L34 11 L39.5 8 L45 15 L41 20 V27 L45 32 L40 39.5 L34 37 L29.5 39 L28 45 H20 L18.5 39 L14 37 L8.5 39.5 L3 32 L7 27 V20 L3 15 L8.5 8 L14 11 L18.5 9 Z | c M24 16 A8 8 0 1 1 23.9 16 Z",
        ["bolt"] = "f M29 2 L9 27 H21 L17 46 L39 19 H26 Z",
        ["back"] = "s6 M29 9 L14 24 L29 39",
        ["next"] = "s6 M19 9 L34 24 L19 39",
        ["down"] = "s6 M9 18 L24 33 L39 18",
        ["plus"] = "s7 M24 9 V39 M9 24 H39",
        ["minus"] = "s7 M9 24 H39",
        ["close"] = "s6 M12 12 L36 36 M36 12 L12 36",
        ["check"] = "s7 M9 25 L20 36 L39 13",
        ["lock"] =
            "s5 M15 22 V15 A9 9 0 0 1 33 15 V22 | f M11 20 H37 Q41 20 41 24 V40 Q41 44 37 44 H11 Q7 44 7 40 V24 Q7 20 11 20 Z | c M22.5 27 H28 L25.6 38 H20 Z",
        ["copy"] =
            "f M8 4 H29 Q33 4 33 8 V32 H12 Q8 32 8 28 Z | c M13 12 H44 V48 H13 Z | a M19 15 H37 Q41 15 41 19 V40 Q41 44 37 44 H19 Q15 44 15 40 V19 Q15 15 19 15 Z",
        ["search"] = "s6 M20 7 A13 13 0 1 1 19.9 7 Z | s7 M31 31 L41 41",
        ["filter"] = "f M5 8 H43 L30 25 V38 L19 43 V25 Z",
        ["sort"] = "s5 M8 12 H40 M8 24 H31 M8 36 H21",
        ["warn"] = "f M20 6 Q24 0 28 6 L45 37 Q48 43 41 43 H7 Q0 43 3 37 Z | c M22 15 H28.5 L26.5 29 H21.5 Z M24 32 A3 3 0 1 1 23.9 32 Z",
        ["star"] = "f M24 3 L30 17 L45 18.5 L34 28.5 L37.5 44 L24 36 L10.5 44 L14 28.5 L3 18.5 L18 17 Z",
        ["clock"] = "f M24 4 A20 20 0 1 1 23.9 4 Z | k M24 13 V25 L32 30",
        ["pause"] = "f M14 9 H22 V39 H14 Z M28 9 H36 V39 H28 Z",
        ["play"] = "f M13 8 L40 24 L13 40 Z",
        ["fast"] = "f M5 10 L24 24 L5 38 Z | f M24 10 L43 24 L24 38 Z",
        ["swap"] = "s5 M8 17 H38 M30 8 L39 17 L30 25 | t M40 33 H10 M18 24 L9 33 L18 42",
        ["book"] =
            "f M4 9 Q14 5 23 10 V42 Q14 37 4 41 Z | a M44 9 Q34 5 25 10 V42 Q34 37 44 41 Z | k M9 17 Q14 15.5 18 17.5 M9 25 Q14 23.5 18 25.5",
        ["duel"] = "s6 M8 6 L33 33 M9 38 L15 32 M27 40 L40 27 | t M40 6 L15 33 M39 38 L33 32 M21 40 L8 27",
        ["calendar"] =
            "f M8 9 H40 Q44 9 44 13 V39 Q44 43 40 43 H8 Q4 43 4 39 V13 Q4 9 8 9 Z | c M8 18 H40 V21 H8 Z | s5 M14 4 V12 M34 4 V12 | a M20 26 H32 L29.6 37 H17.6 Z",
        ["crown"] = "f M4 13 L15 22 L24 7 L33 22 L44 13 L40 36 H8 Z | a M8 39 H40 V44 H8 Z",
        ["crownline"] = "s4 M5 14 L15 23 L24 9 L33 23 L43 14 L39 42 H9 Z",
        ["film"] = "f M8 8 H40 Q44 8 44 12 V36 Q44 40 40 40 H8 Q4 40 4 36 V12 Q4 8 8 8 Z | c M19 15 L33 24 L19 33 Z",
        ["trophy"] =
            "f M13 5 H35 V20 Q35 31 24 31 Q13 31 13 20 Z | s4 M13 9 H6 Q6 20 14 21 M35 9 H42 Q42 20 34 21 | f M21 30 H27 V37 H21 Z | a M13 37 H35 V43 H13 Z",
        ["fist"] =
            "f M9 17 Q9 12 13 12 Q14 8 18 8 Q20 5 24 7 Q28 5 30 9 Q35 8 36 13 L40 22 Q41 30 34 36 V43 H14 V36 Q8 31 9 24 Z | k M18 12 V20 M24 11 V20 M30 13 V20 | a M12 22 H27 Q30 26 26 28 H18 Q12 28 12 22 Z",
        ["shield"] = "f M24 3 L42 9 V23 Q42 37 24 45 Q6 37 6 23 V9 Z | a M27 11 L35 14 V23 Q35 31 24 37 Z",
        ["heart"] = "f M24 43 L7 26 Q1 18 6 11 Q14 3 24 13 Q34 3 42 11 Q47 18 41 26 Z",
        ["power"] =
            "f M24 3 L31 17 L46 14 L37 26 L43 40 L28 36 L17 46 L16 31 L2 24 L16 18 Z | a M25 16 L28 23 L34 24 L28 28 L27 34 L22 30 L16 30 L20 25 L17 19 L23 21 Z",
        ["strike"] = "f M4 30 Q16 30 22 18 L19 9 L30 14 L41 6 L37 18 L46 27 L34 27 L30 39 L24 30 Q17 38 4 39 Z",
        ["shot"] = "f M31 11 A13 13 0 1 1 30.9 11 Z | c M31 18 A6 6 0 1 1 30.9 18 Z | s4 M3 17 H15 M1 24 H12 M3 31 H15",
        ["special"] = "s6 M24 24 Q24 19 29 20 Q35 22 33 29 Q30 37 21 36 Q10 34 10 22 Q11 8 26 7 Q40 7 43 20",
        ["extra"] =
            "f M21 5 H29 L27.5 17 L39 15.5 L38 23.5 L26.5 25 L25 38 H17 L18.5 26 L7 27.5 L8 19.5 L19.5 18 Z | f M38 32 L40 37 L45 39 L40 41 L38 46 L36 41 L31 39 L36 37 Z",
        ["ultimate"] =
            "f M24 1 L29 15 L44 10 L35 22 L47 31 L32 31 L30 46 L23 33 L10 42 L14 28 L1 22 L15 18 L10 4 L21 13 Z | c M24 17 A7 7 0 1 1 23.9 17 Z | a M24 20.5 A3.5 3.5 0 1 1 23.9 20.5 Z",
        ["awakening"] =
            "f M24 1 Q36 15 34 26 Q32 36 24 41 Q16 36 14 26 Q12 15 24 1 Z | f M9 13 Q10 32 21 44 Q2 41 2 25 Q3 18 9 13 Z M39 13 Q38 32 27 44 Q46 41 46 25 Q45 18 39 13 Z | c M24 17 Q30 25 29 29 Q28 33 24 36 Q20 33 19 29 Q18 25 24 17 Z | a M24 21 Q27.5 26 27 29 Q26 32 24 33.5 Q22 32 21 29 Q20.5 26 24 21 Z",
        ["card"] = "f M16 4 H32 Q36 4 36 8 V40 Q36 44 32 44 H16 Q12 44 12 40 V8 Q12 4 16 4 Z | c M24 16 L30 24 L24 32 L18 24 Z",
        ["pennant"] = "s5 M13 4 V45 | f M15 6 L45 17 L15 29 Z",
        ["burst"] = "f M24 2 L29 15 L42 8 L35 20 L47 25 L34 29 L40 42 L28 34 L22 46 L19 33 L6 39 L13 27 L1 22 L14 18 L9 6 L20 14 Z",
        ["ring"] = "s6 M24 18 A12.5 12.5 0 1 1 23.9 18 Z | a M16 4 H32 L37 11 L24 21 L11 11 Z",
        ["blade"] = "f M42 4 L44 6 L41 19 L22 36 L13 27 L29 8 Z | t5 M10 24 L25 39 | s6 M14 35 L6 43",
        ["cloak"] = "f M17 8 H31 L43 42 Q33 37 24 42 Q15 37 5 42 Z | a M16 5 H32 L31 12 H17 Z",
        ["charm"] =
            "s4 M14 4 Q24 20 34 4 | f M24 14 L37 27 L24 45 L11 27 Z | c M24 21 L31 28 L24 37 L17 28 Z | a M24 24 L28 28 L24 33 L20 28 Z",
        ["chest"] =
            "f M5 20 Q5 8 16 8 H32 Q43 8 43 20 Z | f M5 23 H43 V39 Q43 42 40 42 H8 Q5 42 5 39 Z | c M19 17 H29 V31 H19 Z | a M20.5 18.5 H27.5 V29.5 H20.5 Z",
        ["map"] = "f M24 3 Q38 3 38 17 Q38 27 24 45 Q10 27 10 17 Q10 3 24 3 Z | c M24 11 A6.5 6.5 0 1 1 23.9 11 Z",
        ["eye"] =
            "f M2 24 Q13 9 24 9 Q35 9 46 24 Q35 39 24 39 Q13 39 2 24 Z | c M24 15 A9 9 0 1 1 23.9 15 Z | a M24 19 A5 5 0 1 1 23.9 19 Z",
        ["up"] = "f M24 4 L42 24 H31 V44 H17 V24 H6 Z",
        // Of a gamepad's four buttons, the left and the upper one.
        ["west"] = "f M11 14 A10 10 0 1 1 10.9 14 Z | s3 M24 4 A6 6 0 1 1 23.9 4 Z M38 18 A6 6 0 1 1 37.9 18 Z M24 32 A6 6 0 1 1 23.9 32 Z",
        ["north"] = "f M24 1 A10 10 0 1 1 23.9 1 Z | s3 M10 18 A6 6 0 1 1 9.9 18 Z M38 18 A6 6 0 1 1 37.9 18 Z M24 32 A6 6 0 1 1 23.9 32 Z",
        ["RED"] =
            "f M27 3 Q29 12 36 18 Q42 25 39 34 Q35 45 24 45 Q12 45 9 34 Q7 24 14 17 Q15 23 19 24 Q18 11 27 3 Z | c M25 26 Q33 32 29 38 Q24 42 19 38 Q16 32 25 26 Z",
        ["YEL"] = "f M30 2 L8 27 H20 L16 46 L40 19 H27 Z",
        ["PUR"] = "s6 M24 25 Q23 19 29 19 Q36 21 34 29 Q30 38 20 36 Q9 33 10 21 Q13 7 28 7 Q41 9 42 23",
        ["GRN"] = "f M42 5 Q44 29 32 37 Q21 43 12 36 Q3 24 16 13 Q25 6 42 5 Z | k M35 13 Q20 22 9 43",
        ["BLU"] = "f M27 3 Q41 21 39 31 Q36 45 23 45 Q10 43 9 31 Q10 19 27 3 Z | k M17 31 Q18 38 25 38",
        ["LGT"] =
            "f M24 13 A11 11 0 1 1 23.9 13 Z | s5 M24 3 V6 M24 42 V45 M3 24 H6 M42 24 H45 M9 9 L11 11 M37 37 L39 39 M39 9 L37 11 M11 37 L9 39",
        ["DRK"] = "f M31 5 Q16 12 19 27 Q24 40 41 36 Q33 47 20 44 Q5 39 6 23 Q10 5 31 5 Z",
    };

    private static readonly Dictionary<string, Step[]> parsed = outlines.ToDictionary(
        o => o.Key,
        o => o.Value.Split(" | ").Select(Step.Parse).ToArray()
    );

    /// <summary>Draws a sign around its middle. Prism and coin are painted, the others are plain shapes.</summary>
    public static void Icon(
        this Painter painter,
        string name,
        float x,
        float y,
        float size,
        uint color = Tint.White,
        uint accent = Tint.Lime,
        float alpha = 1
    )
    {
        if (name == "gem")
        {
            Gem(painter, x, y, size);
            return;
        }
        if (name == "coin")
        {
            Coin(painter, x, y, size);
            return;
        }
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(x - size / 2, y - size / 2);
        canvas.Scale(size / 48);
        // Cuts must not reach what lies below the sign.
        using var layer = new SKPaint { Color = Painter.Color(Tint.White, alpha) };
        canvas.SaveLayer(new SKRect(-4, -4, 52, 52), layer);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        foreach (var step in parsed[name])
        {
            paint.BlendMode = step.Kind is 'c' or 'k' ? SKBlendMode.DstOut : SKBlendMode.SrcOver;
            paint.Color = Painter.Color(step.Kind is 'a' or 't' ? accent : color);
            paint.Style = step.Kind switch
            {
                'f' or 'a' => SKPaintStyle.StrokeAndFill,
                'c' => SKPaintStyle.Fill,
                _ => SKPaintStyle.Stroke,
            };
            paint.StrokeWidth = step.Width;
            canvas.DrawPath(step.Path, paint);
        }
        canvas.Restore();
        canvas.Restore();
    }

    /// <summary>One slat for each step of rarity, in the middle of an area.</summary>
    public static void RarityTicks(this Painter painter, SKRect area, int rarity)
    {
        for (var i = 0; i <= rarity; i++)
            painter.Ticks(
                area.MidX + (i - rarity / 2f) * 27 - 9,
                area.MidY,
                32,
                1,
                rarity == 2
                    ? (Blend2)new[] { Tint.Lime, Tint.Gold, Tint.Aqua }[i]
                    : (Emblem.Rarities[rarity][0], Emblem.Rarities[rarity][^1])
            );
    }

    /// <summary>The sign of a wind on its coloured kite.</summary>
    public static void AttributeSign(this Painter painter, string attribute, float x, float y, float size, bool plus = false)
    {
        var (top, bottom) = (Emblem.Attributes[attribute].Top, Emblem.Attributes[attribute].Bottom);
        using var kite = Shapes.Kite(Shapes.Area(x - size / 2, y - size / 2, size, size), size * .34f, size * .12f);
        painter.Shadow(kite, 2, 4, .45f);
        painter.Fill(kite, (Tint.Mix(top, Tint.White, .12f), bottom));
        painter.Edge(kite, size * (plus ? .075f : .055f), plus ? Tint.Gold : Tint.White, plus ? 1 : .9f);
        painter.Icon(attribute, x, y, size * .62f, attribute == "LGT" ? 0x7A4A06 : Tint.White);
        if (!plus)
            return;
        painter.Disc(x + size * .40f, y + size * .36f, size * .21f, Tint.Ink);
        painter.Icon("plus", x + size * .40f, y + size * .36f, size * .34f, Tint.Gold);
    }

    /// <summary>A leaning prism: the premium currency.</summary>
    private static void Gem(Painter painter, float x, float y, float size)
    {
        var unit = size / 48;
        SKPoint P(float a, float b) => new(x + (a - 24) * unit, y + (b - 24) * unit);
        void Facet(uint color, float alpha, params SKPoint[] corners)
        {
            using var facet = Shapes.Build(path => path.AddPoly(corners));
            painter.Fill(facet, color, alpha);
        }
        using var outline = Shapes.Polygon(3 * unit, P(17, 3), P(40, 3), P(45, 17), P(24, 46), P(3, 19));
        painter.Shadow(outline, 2 * unit, 3 * unit);
        painter.FillAcross(outline, 0x9BFFF0, 0x47C8FF, 0x9A6BFF, 0xFF6FC4);
        painter.Inside(
            outline,
            () =>
            {
                Facet(Tint.White, .62f, P(17, 3), P(28, 3), P(20, 18), P(3, 19));
                Facet(Tint.White, .22f, P(28, 3), P(40, 3), P(45, 17), P(34, 17));
                Facet(Tint.White, .30f, P(20, 18), P(34, 17), P(24, 46));
                Facet(0x3A1A8A, .22f, P(34, 17), P(45, 17), P(24, 46));
            }
        );
        painter.Line(outline, 2.2f * unit, Tint.White, .85f);
    }

    /// <summary>A mill coin with two slats.</summary>
    private static void Coin(Painter painter, float x, float y, float size)
    {
        var radius = size * .46f;
        using var disc = Shapes.Circle(x, y, radius);
        painter.Shadow(disc, size * .04f, size * .06f);
        painter.Fill(disc, (0xFFE27A, 0xF09A1A));
        painter.Ring(x, y, radius - size * .045f, size * .05f, 0xFFF4C4, .95f);
        painter.Ring(x, y, radius * .7f, size * .03f, 0xC46E0A, .7f);
        painter.Ticks(x - size * .145f, y, size * .34f, 2, 0xA85A06, .42f, .26f);
    }

    private sealed record Step(char Kind, float Width, SKPath Path)
    {
        public static Step Parse(string text)
        {
            var space = text.IndexOf(' ');
            var kind = text[0];
            var width =
                space > 1
                    ? float.Parse(text[1..space])
                    : kind switch
                    {
                        'f' or 'a' => 1.6f,
                        'k' => 3.4f,
                        _ => 4.5f,
                    };
            return new Step(kind, width, SKPath.ParseSvgPathData(text[(space + 1)..]));
        }
    }
}
