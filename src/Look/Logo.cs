/*
 * Paints the game's name in layers from back to front: shadow, two thick outlines, the letters in
 * two halves, the thread between them and the kite. Word builds the name as a single path and
 * hands back its measures, which place the cut. The same four curve points shape both halves and
 * the thread, so the cut and the string move together.
 */
using SkiaSharp;
using Vortan.Engine.Text;

namespace Vortan.Look;

/// <summary>The game's name, cut in two by a kite string.</summary>
public static class Logo
{
    private const string Name = "ORIVANE";

    public static void GameName(this Painter p, float x, float y, float size)
    {
        using var word = Word(x, y, size, out var width, out var height);
        p.Shadow(word, size * .086f, size * .1f, .55f);
        // Strokes are centred on the outline, so half their width lies outside the letters. At
        // size 100 the dark one reaches 7.5 units out and the next one 2.75; the fills further
        // down cover what falls inside.
        using (var outer = Stroke(size * .15f, Tint.Night900))
            p.Canvas.DrawPath(word, outer);
        using (var inner = Stroke(size * .055f, 0x5B3CA8))
            p.Canvas.DrawPath(word, inner);

        // The string starts low on the left and ends at the kite above the last letter.
        var low = y + height * .16f;
        SKPoint[] line =
        [
            new(x - width * .6f, low + height * .04f),
            new(x - width * .2f, low + height * .02f),
            new(x + width * .26f, low - height * .06f),
            new(x + width * .535f, y - height * .46f),
        ];
        foreach (var above in new[] { true, false })
        {
            // Both halves stop 3 units short of the curve, which leaves a gap of 6 for the thread.
            var (gap, far) = (above ? -3 : 3, above ? y - size * 2 : y + size * 2);
            using var half = Shapes.Build(path =>
            {
                path.MoveTo(x - width, line[0].Y + gap);
                path.LineTo(line[0].X, line[0].Y + gap);
                path.CubicTo(line[1].X, line[1].Y + gap, line[2].X, line[2].Y + gap, line[3].X, line[3].Y + gap);
                path.LineTo(x + width, line[3].Y + gap);
                path.LineTo(x + width, far);
                path.LineTo(x - width, far);
                path.Close();
            });
            p.Inside(
                half,
                () =>
                {
                    // The clip is already set, so this moves the letters and leaves the cut in
                    // place. Inside undoes the shift afterwards.
                    p.Canvas.Translate(above ? size * .012f : -size * .012f, 0);
                    p.Fill(word, above ? new Blend2(Tint.White, 0xE4FFB0) : new Blend2(Tint.LimeHigh, 0x9AD008));
                }
            );
        }
        using var thread = Shapes.Build(path =>
        {
            path.MoveTo(line[0]);
            // Halfway along, the thread runs from about 3 units above the curve to 4 below and so
            // hides the gap.
            path.CubicTo(line[1].X, line[1].Y - 4, line[2].X, line[2].Y - 4, line[3].X, line[3].Y - 1);
            path.LineTo(line[3].X, line[3].Y + 2);
            path.CubicTo(line[2].X, line[2].Y + 5, line[1].X, line[1].Y + 5, line[0].X, line[0].Y);
            path.Close();
        });
        p.Glow(thread, 7, Tint.White, .95f);
        p.Fill(thread, Tint.White);
        p.Kite(line[3].X + size * .08f, line[3].Y - size * .16f, size * .25f, 0xFF6B5C, 0xFFD24A, 24);
    }

    private static SKPath Word(float x, float y, float size, out float width, out float height)
    {
        using var font = new SKFont(FontFamily.Main.For('O', 900), size) { SkewX = -Painter.Lean };
        width = 0;
        height = font.Metrics.CapHeight;
        var places = new List<float>();
        foreach (var letter in Name)
        {
            places.Add(width);
            width += font.MeasureText(letter.ToString()) * .965f;
        }
        var left = x - width / 2;
        // The baseline lies half a capital's height below y, which centres the capitals on the
        // point.
        var bottom = y + height / 2;
        using var builder = new SKPathBuilder();
        for (var i = 0; i < Name.Length; i++)
            if (font.GetGlyphPath(font.GetGlyph(Name[i])) is { } glyph)
                builder.AddPath(glyph, left + places[i], bottom);
        return builder.Detach();
    }

    private static SKPaint Stroke(float width, uint color) =>
        new()
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeJoin = SKStrokeJoin.Round,
            Color = Painter.Color(color),
        };
}
