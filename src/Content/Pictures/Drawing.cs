using SkiaSharp;
using Vortan.Look;

namespace Vortan.Content.Pictures;

/// <summary>
/// Paints small things from a few outlines on a grid of 48: a dark line around the whole, each part lit from the upper left.
/// A part is "top bottom outline" with two colours, or "-width colour outline" for a line. The colours T, B and A are filled in
/// by the caller, so that one jar serves seven winds.
/// </summary>
internal sealed class Drawing
{
    private const uint Ink = 0x2A1838;

    private readonly record struct Part(SKPath Outline, string Top, string Bottom, float Line);

    private readonly Part[] parts;
    private readonly SKPath whole;

    public Drawing(string outlines)
    {
        parts = [.. outlines.Split(" | ").Select(Parse)];
        whole = Shapes.Build(_ => { });
        foreach (var part in parts)
        {
            using var solid = part.Line > 0 ? Stroked(part) : null;
            whole = whole.Op(solid ?? part.Outline, SKPathOp.Union);
        }
    }

    public void Paint(Painter p, float x, float y, float size, Blend2 tint = default, uint accent = Tint.Gold)
    {
        uint Color(string code) =>
            code switch
            {
                "T" => tint.Top,
                "B" => tint.Bottom,
                "A" => accent,
                _ => Convert.ToUInt32(code, 16),
            };

        p.Canvas.Save();
        p.Canvas.Translate(x - size / 2, y - size / 2);
        p.Canvas.Scale(size / 48);
        p.Shadow(whole, 1.2f, 1.4f, .45f);
        p.Line(whole, 2.6f, Ink);
        foreach (var part in parts)
        {
            if (part.Line > 0)
            {
                p.Line(part.Outline, part.Line + 1.6f, Ink, .5f);
                p.Line(part.Outline, part.Line, Color(part.Top));
                continue;
            }
            var (top, bottom) = (Color(part.Top), Color(part.Bottom));
            p.Fill(part.Outline, (top, bottom));
            p.Inside(
                part.Outline,
                () =>
                {
                    // A soft light along the upper left edge and a shade along the lower right one.
                    var box = part.Outline.Bounds;
                    var reach = Math.Min(box.Width, box.Height) * .16f;
                    p.Canvas.Translate(reach, reach);
                    p.Line(part.Outline, reach, Tint.White, .34f, .1f);
                    p.Canvas.Translate(-2 * reach, -2 * reach);
                    p.Line(part.Outline, reach, Tint.Mix(bottom, Ink, .6f), .1f, .34f);
                }
            );
            p.Line(part.Outline, .9f, Ink, .55f);
        }
        p.Canvas.Restore();
    }

    private static Part Parse(string text)
    {
        var words = text.Split(' ', 3);
        var outline = SKPath.ParseSvgPathData(words[2]) ?? throw new FormatException(text);
        return words[0][0] == '-'
            ? new Part(outline, words[1], words[1], float.Parse(words[0][1..]))
            : new Part(outline, words[0], words[1], 0);
    }

    private static SKPath Stroked(Part part)
    {
        using var pen = new SKPaint
        {
            Style = SKPaintStyle.Stroke,
            StrokeWidth = part.Line,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        return pen.GetFillPath(part.Outline) ?? new SKPath();
    }
}
