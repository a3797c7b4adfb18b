using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Text;

/// <summary>Finds pictures that stand inside a text, for example digits of a damage number.</summary>
public interface IInlineSprites
{
    Sprite? Find(string name, int index);
}

/// <summary>Breaks a text into lines and places every letter, in units with the first baseline's capitals centred on y = 0.</summary>
internal sealed class TextLayout
{
    // Characters that must not begin or end a line in Japanese.
    private const string NotFirst = "、。，．・：；？！ー）」』】〕〉》’”…‥ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ々〜)]},.!?:;%";
    private const string NotLast = "（「『【〔〈《‘“([{";

    private static readonly Dictionary<SKTypeface, SKShaper> shapers = [];
    private static readonly Lock gate = new();

    public readonly record struct Letter(SKTypeface Typeface, ushort Glyph, float X, float Size, Color? Color, Sprite? Sprite);

    public sealed class Line(int start) { public int Start = start; public float Width; public readonly List<Letter> Letters = []; }

    public List<Line> Lines { get; } = [];
    public float Width { get; private set; }
    public float LineHeight { get; private set; }
    public float CapHeight { get; private set; }
    public float Height => CapHeight + (Lines.Count - 1) * LineHeight;

    private readonly record struct Piece(string Text, int Start, Run Look, SKTypeface Typeface, bool IsSpace, bool BreaksLine, bool MayBreakBefore);

    public static TextLayout Make(string text, TextStyle style, float wrapWidth, bool isRich, IInlineSprites? sprites)
    {
        var layout = new TextLayout { LineHeight = style.Size * style.LineHeight, CapHeight = style.Size * .73f };
        var runs = isRich ? RichText.Parse(text, style.Size) : [new Run(text, null, 1, null, null, 0)];
        var line = new Line(0);
        var (x, pendingSpace) = (0f, 0f);
        var word = new List<Letter>();
        var (wordWidth, wordStart) = (0f, 0);

        void EndWord()
        {
            if (word.Count == 0) return;
            if (line.Letters.Count > 0 && x + pendingSpace + wordWidth > wrapWidth) { EndLine(wordStart); pendingSpace = 0; }
            x += pendingSpace;
            foreach (var letter in word) line.Letters.Add(letter with { X = letter.X + x });
            x += wordWidth;
            line.Width = x;
            (wordWidth, pendingSpace) = (0, 0);
            word.Clear();
        }

        void EndLine(int next)
        {
            layout.Lines.Add(line);
            line = new Line(next);
            x = 0;
        }

        foreach (var piece in Pieces(runs, style))
        {
            var size = style.Size * piece.Look.Scale;
            if (piece.BreaksLine) { EndWord(); EndLine(piece.Start + 1); pendingSpace = 0; continue; }
            if (piece.IsSpace) { EndWord(); pendingSpace += Measure(piece.Text, piece.Typeface, size, style); continue; }
            if (piece.MayBreakBefore) EndWord();
            if (word.Count == 0) wordStart = piece.Start;
            if (piece.Look.Sprite != null)
            {
                if (sprites?.Find(piece.Look.Sprite, piece.Look.SpriteIndex) is not { } sprite) continue;
                var width = size * sprite.Size.X / Math.Max(1, sprite.Size.Y);
                word.Add(new Letter(piece.Typeface, 0, wordWidth, size, piece.Look.Color, sprite));
                wordWidth += width;
                continue;
            }
            var shaped = Shape(piece.Text, piece.Typeface, size);
            for (var i = 0; i < shaped.Codepoints.Length; i++)
            {
                word.Add(new Letter(piece.Typeface, (ushort)shaped.Codepoints[i], wordWidth + shaped.Points[i].X + style.Spacing * size * i, size, piece.Look.Color, null));
            }
            wordWidth += shaped.Width + style.Spacing * size * shaped.Codepoints.Length;
        }
        EndWord();
        layout.Lines.Add(line);
        layout.Width = layout.Lines.Max(l => l.Width);
        return layout;
    }

    /// <summary>Stretches that one font can draw and that hold together at the end of a line.</summary>
    private static IEnumerable<Piece> Pieces(List<Run> runs, TextStyle style)
    {
        var (offset, before) = (0, '\0');
        foreach (var run in runs)
        {
            var weight = run.Weight ?? style.Weight;
            if (run.Sprite != null) { yield return new Piece("", offset, run, Fonts.Main(weight), false, false, false); before = 'x'; continue; }
            var text = run.Text;
            for (var i = 0; i < text.Length;)
            {
                var c = text[i];
                if (c == '\r') { i++; continue; }
                if (c == '\n') { yield return new Piece("", offset + i++, run, Fonts.Main(weight), false, true, false); before = c; continue; }
                if (c is ' ' or '\u3000') { yield return new Piece(c.ToString(), offset + i++, run, Fonts.Main(weight), true, false, false); before = c; continue; }
                var start = i;
                var typeface = Fonts.For(char.ConvertToUtf32(text, i), weight);
                var breakBefore = IsIdeographic(c) && !NotFirst.Contains(c) && !NotLast.Contains(before) || IsIdeographic(before) && !NotFirst.Contains(c) && !NotLast.Contains(before);
                do i += char.IsHighSurrogate(text[i]) && i + 1 < text.Length ? 2 : 1;
                while (i < text.Length && text[i] is not (' ' or '\n' or '\r' or '\u3000') && !IsIdeographic(text[i]) && !IsIdeographic(text[i - 1])
                    && !char.IsLowSurrogate(text[i]) && Fonts.For(char.ConvertToUtf32(text, i), weight) == typeface);
                yield return new Piece(text[start..i], offset + start, run, typeface, false, false, breakBefore);
                before = text[i - 1];
            }
            offset += text.Length;
        }
    }

    private static bool IsIdeographic(char c) => c is >= '\u3001' and <= '\u9FFF' or >= '\uFF01' and <= '\uFF9F';

    private static float Measure(string text, SKTypeface typeface, float size, TextStyle style)
    {
        using var font = new SKFont(typeface, size);
        return font.MeasureText(text) + style.Spacing * size;
    }

    private static SKShaper.Result Shape(string text, SKTypeface typeface, float size)
    {
        lock (gate)
        {
            if (!shapers.TryGetValue(typeface, out var shaper)) shapers[typeface] = shaper = new SKShaper(typeface);
            using var font = new SKFont(typeface, size) { Subpixel = true };
            using var buffer = new HarfBuzzSharp.Buffer();
            buffer.AddUtf16(text);
            buffer.GuessSegmentProperties();
            return shaper.Shape(buffer, font);
        }
    }
}
