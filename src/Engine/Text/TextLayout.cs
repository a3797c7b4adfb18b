using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Text;

/// <summary>Breaks a text into lines and places every letter.</summary>
internal sealed class TextLayout
{
    // Characters that must not begin or end a line in Japanese.
    private const string NotFirst =
        "、。，．・：；？！ー〜～–‐゠）」』】〕〉》〙〗〟］｝｠＝／»’”…‥‼⁇⁈⁉ゝゞぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ\u309A々〻)]},.!?:;%/";
    private const string NotLast = "（「『【〔〈《〘〖〝［｛｟«‘“([{";

    // After these a reader pauses.
    private const string Pauses = "、。，．！？）」』】〕…・：；";

    /// <summary>Lines may end before these words or beginnings of words, but not inside them.</summary>
    private static readonly string[] unbroken = ["もう一", "引き継", "預かり所"];

    private const float CapitalShare = .73f;

    private static readonly Dictionary<SKTypeface, Shaper> shapers = [];
    private static readonly HarfBuzzSharp.Buffer buffer = new();

    // The same words come again and again: in lists, counters and when a text is measured before it is drawn.
    private const int MostWords = 8192;
    private static readonly Dictionary<(string, SKTypeface, float), SKShaper.Result> words = [];
    private static readonly Lock gate = new();

    private sealed record Shaper(SKShaper Shapes, SKFont Font);

    /// <summary>A letter's pen position in its line. <see cref="Index"/> is its place in the whole text.</summary>
    public readonly record struct Letter(
        SKTypeface? Typeface,
        ushort Glyph,
        int Index,
        float X,
        float Size,
        Color? Color,
        Sprite? Picture = null
    )
    {
        public bool IsSpace => Typeface == null && Picture == null;
    }

    public sealed class Line(int start)
    {
        public readonly int Start = start;
        public readonly List<Letter> Letters = [];

        /// <summary>Without spaces at its end.</summary>
        public float Width;
        public float WidthWithSpaces;

        /// <summary>From the first line's capitals down to the foot of the letters.</summary>
        public float Baseline;
    }

    public List<Line> Lines { get; } = [];
    public float Width { get; private set; }
    public float CapHeight { get; private init; }
    public float Height => Lines[^1].Baseline;

    /// <summary>A word was longer than a whole line.</summary>
    public bool HasBrokenWord { get; private set; }

    /// <summary>Japanese lines that end inside a phrase, because whole phrases would take two more of them.</summary>
    private bool hasCutPhrase;

    private readonly record struct Piece(string Text, int Start, Run Look, SKTypeface? Typeface, bool MayBreakBefore)
    {
        public bool IsSpace => Typeface == null && Look.Picture == null;
    }

    /// <summary>As many lines, but equally long ones, so that no word is left alone in the last.</summary>
    public static TextLayout MakeEven(string text, TextStyle style, float wrapWidth, bool isRich)
    {
        const int Steps = 5;
        var best = Make(text, style, wrapWidth, isRich);
        if (best.Lines.Count < 2 || best.HasBrokenWord)
            return best;
        var (narrow, wide) = (best.Width / 2, best.Width);
        for (var i = 0; i < Steps; i++)
        {
            var width = (narrow + wide) / 2;
            var tried = Make(text, style, width, isRich);
            if (tried.Lines.Count == best.Lines.Count && !tried.HasBrokenWord && tried.hasCutPhrase == best.hasCutPhrase)
                (best, wide) = (tried, width);
            else
                narrow = width;
        }
        return best;
    }

    /// <summary>Japanese lines end where a phrase ends, as long as that takes no more than one more of them.</summary>
    public static TextLayout Make(string text, TextStyle style, float wrapWidth, bool isRich)
    {
        var anywhere = Make(text, style, wrapWidth, isRich, keepsPhrases: false);
        if (anywhere.Lines.Count < 2 || !text.Any(IsIdeographic))
            return anywhere;
        var phrases = Make(text, style, wrapWidth, isRich, keepsPhrases: true);
        if (!phrases.HasBrokenWord && phrases.Lines.Count <= anywhere.Lines.Count + 1)
            return phrases;
        anywhere.hasCutPhrase = true;
        return anywhere;
    }

    private static TextLayout Make(string text, TextStyle style, float wrapWidth, bool isRich, bool keepsPhrases)
    {
        text = FontFamily.Main.InKnownSigns(text);
        var layout = new TextLayout { CapHeight = style.Size * CapitalShare };
        var runs = isRich ? RichText.Parse(text, style) : [new Run(text, 0, null, 1, null)];
        var line = new Line(0);
        var word = new List<Letter>();
        var (wordWidth, widthBefore) = (0f, 0f);

        void EndWord()
        {
            if (word.Count == 0)
                return;
            if (line.Width > 0 && line.WidthWithSpaces + wordWidth > wrapWidth)
            {
                // A dot between two terms is not left alone at the end.
                var last = line.Letters.FindLastIndex(static letter => !letter.IsSpace);
                if (widthBefore > 0 && last > 0 && line.Letters[last - 1].IsSpace && text[line.Letters[last].Index] == '·')
                {
                    line.Letters.RemoveRange(last, line.Letters.Count - last);
                    line.Width = line.WidthWithSpaces = widthBefore;
                }
                EndLine(word[0].Index);
            }
            var (x, end) = (line.WidthWithSpaces, 0f);
            for (var i = 0; i < word.Count; i++)
            {
                var letter = word[i];
                var next = i + 1 < word.Count ? word[i + 1].X : wordWidth;
                // A word longer than a whole line breaks where the line ends.
                if (x + next > wrapWidth && line.Letters.Count > 0 && wordWidth > wrapWidth)
                {
                    line.Width = line.WidthWithSpaces = x + end;
                    layout.HasBrokenWord = true;
                    EndLine(letter.Index);
                    x = -letter.X;
                }
                line.Letters.Add(letter with { X = x + letter.X });
                end = next;
            }
            widthBefore = line.Width;
            line.Width = line.WidthWithSpaces = x + wordWidth;
            wordWidth = 0;
            word.Clear();
        }

        void EndLine(int next)
        {
            layout.Add(line, style);
            line = new Line(next);
        }

        foreach (var piece in Pieces(runs, style, keepsPhrases))
        {
            var size = style.Size * piece.Look.Scale;
            if (piece.IsSpace)
            {
                EndWord();
                if (piece.Text == "\n")
                {
                    EndLine(piece.Start + 1);
                    continue;
                }
                line.Letters.Add(new Letter(null, 0, piece.Start, line.WidthWithSpaces, size, null));
                var width = piece.Text == " " ? Shape(" ", FontFamily.Main.For(' ', piece.Look.Weight ?? style.Weight), size).Width : size;
                line.WidthWithSpaces += width + size * style.Spacing;
                continue;
            }
            if (piece.MayBreakBefore)
                EndWord();
            if (piece.Look.Picture is { } picture)
            {
                word.Add(new Letter(null, 0, piece.Start, wordWidth, size, null, picture));
                wordWidth += size * (1 + style.Spacing);
                continue;
            }
            var shaped = Shape(piece.Text, piece.Typeface!, size);
            for (var i = 0; i < shaped.Codepoints.Length; i++)
                word.Add(
                    new Letter(
                        piece.Typeface,
                        (ushort)shaped.Codepoints[i],
                        piece.Start + (int)shaped.Clusters[i],
                        wordWidth + shaped.Points[i].X + style.Spacing * size * i,
                        size,
                        piece.Look.Color
                    )
                );
            wordWidth += shaped.Width + style.Spacing * size * shaped.Codepoints.Length;
        }
        EndWord();
        layout.Add(line, style);
        return layout;
    }

    private void Add(Line line, TextStyle style)
    {
        // A line with larger letters pushes itself down.
        var size = style.Size;
        foreach (var letter in line.Letters)
            size = Math.Max(size, letter.Size);
        line.Baseline = Lines.Count == 0 ? size * CapitalShare : Lines[^1].Baseline + size * style.LineHeight;
        Lines.Add(line);
        Width = Math.Max(Width, line.Width);
    }

    /// <summary>Stretches that one font can draw and that hold together at the end of a line.</summary>
    private static IEnumerable<Piece> Pieces(List<Run> runs, TextStyle style, bool keepsPhrases)
    {
        var before = '\0';
        foreach (var run in runs)
        {
            var weight = run.Weight ?? style.Weight;
            var text = run.Text;
            if (run.Picture != null)
            {
                // Lines break around it as around a Japanese sign.
                yield return new Piece(text, run.Start, run, null, IsIdeographic(before) && !NotLast.Contains(before));
                before = '〓';
                continue;
            }
            for (var i = 0; i < text.Length; )
            {
                var c = text[i];
                if (c == '\r')
                {
                    i++;
                    continue;
                }
                if (IsBlank(c) && !IsBeforeUnit(text, i))
                {
                    yield return new Piece(
                        c switch
                        {
                            '\n' => "\n",
                            ' ' => " ",
                            _ => "\u3000",
                        },
                        run.Start + i++,
                        run,
                        null,
                        false
                    );
                    before = c;
                    continue;
                }
                var start = i;
                var typeface = FontFamily.Main.For(LetterAt(text, i), weight);
                var mayBreak =
                    (IsIdeographic(c) || IsIdeographic(before))
                    && !NotFirst.Contains(c)
                    && !NotLast.Contains(before)
                    && !(IsKatakana(before) && IsKatakana(c))
                    && (!keepsPhrases || IsPhraseEnd(before, text, i));
                do i += char.IsHighSurrogate(text[i]) && i + 1 < text.Length ? 2 : 1;
                while (
                    i < text.Length
                    && (!IsBlank(text[i]) || IsBeforeUnit(text, i))
                    && text[i] != '\r'
                    && !IsIdeographic(text[i])
                    && !IsIdeographic(text[i - 1])
                    && FontFamily.Main.For(LetterAt(text, i), weight) == typeface
                );
                yield return new Piece(start == 0 && i == text.Length ? text : text[start..i], run.Start + start, run, typeface, mayBreak);
                before = text[i - 1];
            }
        }
    }

    private static bool IsBlank(char c) => c is ' ' or '\n' or '\u3000';

    /// <summary>"100 %" and "8 s" never part at the end of a line.</summary>
    private static bool IsBeforeUnit(string text, int at) =>
        text[at] == ' '
        && at > 0
        && char.IsAsciiDigit(text[at - 1])
        && at + 1 < text.Length
        && (text[at + 1] == '%' || text[at + 1] == 's' && (at + 2 == text.Length || !char.IsLetterOrDigit(text[at + 2])));

    /// <summary>Japanese words begin in other signs than the endings before them. "お" and "ご" belong to the word that they honour.</summary>
    private static bool IsPhraseEnd(char before, string text, int next) =>
        Pauses.Contains(before)
        || before is not ('お' or 'ご')
            && (
                IsHiragana(text[next])
                    ? unbroken.Any(word => string.CompareOrdinal(text, next, word, 0, word.Length) == 0)
                    : IsHiragana(before) && !unbroken.Any(word => IsWithin(word, text, next))
            );

    private static bool IsWithin(string word, string text, int at)
    {
        var start = text.IndexOf(word, Math.Max(0, at - word.Length + 1), StringComparison.Ordinal);
        return start >= 0 && start < at;
    }

    private static bool IsHiragana(char c) => c is >= 'ぁ' and <= 'ゟ';

    private static bool IsKatakana(char c) => c is >= 'ァ' and <= 'ヿ' and not '・';

    private static bool IsIdeographic(char c) => c is >= '\u3001' and <= '\u9FFF' or >= '\uFF01' and <= '\uFF9F';

    /// <summary>Half a pair, as cut or damaged texts have, is a letter that no font knows.</summary>
    private static int LetterAt(string text, int at) =>
        char.IsHighSurrogate(text[at]) && at + 1 < text.Length && char.IsLowSurrogate(text[at + 1])
            ? char.ConvertToUtf32(text[at], text[at + 1])
        : char.IsSurrogate(text[at]) ? 0xFFFD
        : text[at];

    private static SKShaper.Result Shape(string text, SKTypeface typeface, float size)
    {
        lock (gate)
        {
            if (words.TryGetValue((text, typeface, size), out var known))
                return known;
            if (words.Count == MostWords)
                words.Clear();
            if (!shapers.TryGetValue(typeface, out var shaper))
                shapers[typeface] = shaper = new Shaper(
                    new SKShaper(typeface),
                    new SKFont(typeface) { Subpixel = true, Hinting = SKFontHinting.None }
                );
            shaper.Font.Size = size;
            buffer.ClearContents();
            buffer.AddUtf16(text);
            buffer.GuessSegmentProperties();
            var shaped = shaper.Shapes.Shape(buffer, shaper.Font);
            // The game's font calls its middle dot an accent, which would take no room.
            if (text == "·")
                shaped = new(shaped.Codepoints, shaped.Clusters, shaped.Points, shaper.Font.GetGlyphWidths(text)[0]);
            return words[(text, typeface, size)] = shaped;
        }
    }
}
