/*
 * Paints small pictures in code and returns them as sprites. Draw puts a thing on a card, Plain
 * leaves the card out, Emoji makes signs for running text and TornPaper makes the ground of a
 * letter. Each gives a Picture a callback with the painting steps and draws it at once. Later
 * steps cover earlier ones, so their order matters. Draw doesn't look into Written: the caller
 * picks the language and passes the words.
 */
using SkiaSharp;
using Vortan.Content.Pictures;
using Vortan.Engine.Drawing;
using Vortan.Engine.Text;
using Vortan.Look;

namespace Vortan.Content.Scenario;

/// <summary>Things that scenes mention and that can't be held, shown on a card.</summary>
internal static class Props
{
    /// <summary>
    /// Side of the card. The picture is 60 larger, which leaves 30 on each side for the shadow and
    /// the white edge.
    /// </summary>
    private const int Size = 340;

    /// <summary>Things with words on them, in both languages; "|" begins a line.</summary>
    public static IReadOnlyDictionary<string, (string English, string Japanese)> Written { get; } =
        new Dictionary<string, (string, string)>
        {
            // The keys must match the names that Draw treats as notes. This one has three lines,
            // the second only an equals sign.
            ["bill"] = ("40 buns|=|400 coins", "パン40個|＝|400コイン"),
            ["greeting"] = ("Wish you|were here", "いっしょに|見られたら"),
        };

    /// <param name="words">What stands on it.</param>
    public static Sprite Draw(string name, string words = "")
    {
        var picture = new Picture(
            "",
            name,
            Size + 60,
            Size + 60,
            p =>
            {
                using var card = Shapes.Kite(Shapes.Area(30, 30, Size, Size), 60);
                p.Shadow(card, 14, 18, .45f);
                p.Fill(card, (Tint.Paper, 0xE4DAF6));
                var middle = (Size + 60) / 2f;
                // Clipped to the card, because rays as long as the card's side would run out over
                // the transparent margin.
                p.Inside(card, () => p.Rays(middle, middle, Size, 12, .5f, Tint.White, 0, 360, 3));
                switch (name)
                {
                    // It lies on its head until the scene turns it.
                    case "turnedletter":
                        // Save and Restore keep the half turn to the letter alone; without them
                        // the edge below would be turned too.
                        p.Canvas.Save();
                        p.Canvas.RotateDegrees(180, middle, middle);
                        DuckLetter(p, middle);
                        p.Canvas.Restore();
                        break;
                    case "bill" or "greeting":
                        // The words are used only here; for other names they are ignored.
                        Note(p, middle, words, isPostcard: name == "greeting");
                        break;
                    default:
                        Things.Get(name).Paint(p, middle, middle, Size * .78f);
                        break;
                }
                // Comes last, so that the edge stays whole where the thing reaches over it.
                p.Edge(card, 7, Tint.White);
            }
        );
        return new Sprite(name, picture.Draw());
    }

    /// <summary>
    /// A postcard lies wide, 300 by 216, with a strip of sky 60 high at its top; a bill stands
    /// upright, 240 by 300.
    /// </summary>
    private static void Note(Painter p, float middle, string words, bool isPostcard)
    {
        using var sheet = isPostcard
            ? Shapes.Kite(Shapes.Area(middle - 150, middle - 108, 300, 216), 6)
            : Shapes.Kite(Shapes.Area(middle - 120, middle - 150, 240, 300), 6);
        p.Shadow(sheet, 5, 8, .35f);
        p.Fill(sheet, (Tint.White, 0xF6EEDC));
        if (isPostcard)
            p.Inside(sheet, () => p.Box(middle - 150, middle - 108, 300, 60, (0x63B4F2, 0xB6E6FA)));
        var lines = words.Split('|');
        // Hides the card's Size within this method: here it is the height of the letters, and Step
        // is the way from line to line.
        const float Size = 44,
            Step = 58;
        // The font is chosen by a Japanese letter for both languages, so that one font serves
        // either text.
        using var font = new SKFont(FontFamily.Main.For('あ', 800), Size) { Subpixel = true };
        using var ink = new SKPaint { Color = Painter.Color(0x3B2A78), IsAntialias = true };
        // Baseline of the first line, so that the block is centred. Three lines on a bill around
        // 200 start at 200 - 58 + 15.84 = 157.84. On a postcard the block moves down by 30, half
        // the strip of sky.
        var top = middle + (isPostcard ? 30 : 0) - (lines.Length - 1) * Step / 2 + Size * .36f;
        foreach (var (i, line) in lines.Index())
            p.Canvas.DrawText(line, middle, top + i * Step, SKTextAlign.Center, font, ink);
    }

    /// <summary>Without a card, for a band of faces.</summary>
    public static Sprite Plain(string name) =>
        new(
            $"{name} alone",
            new Picture(
                "",
                name,
                Size + 60,
                Size + 60,
                p =>
                {
                    // This name has no single picture of its own; it is put together from two
                    // things.
                    if (name == "duckletter")
                        DuckLetter(p, (Size + 60) / 2f);
                    else
                        Things.Get(name).Paint(p, (Size + 60) / 2f, (Size + 60) / 2f, Size);
                }
            ).Draw()
        );

    /// <summary>Signs that stand among the words.</summary>
    public static IEnumerable<Sprite> Emoji =>
        [
            Sign("duck", static (p, middle, size) => Things.Get("duck").Paint(p, middle, middle, size)),
            Sign("energy", static (p, middle, size) => p.Icon("bolt", middle, middle, size, 0xF0A000)),
            Sign("card", static (p, middle, size) => p.Icon("strike", middle, middle, size, Tint.Coral)),
            Sign("flag", static (p, middle, size) => p.Icon("pennant", middle, middle, size, 0x8A4FE0)),
        ];

    /// <summary>
    /// Passes the centre, 48, and a size of 90.24, which leaves a narrow margin around the sign.
    /// </summary>
    private static Sprite Sign(string name, Action<Painter, float, float> paint)
    {
        const int Size = 96;
        return new(name, new Picture("", name, Size, Size, p => paint(p, Size / 2f, Size * .94f)).Draw());
    }

    /// <summary>A letter's paper, as large as the window for words, with torn edges and the ink that its writer dried the pen with.</summary>
    public static Sprite TornPaper(string name)
    {
        const int Width = 1012,
            Height = 276;
        return new(
            name,
            new Picture(
                "",
                name,
                Width,
                Height,
                static p =>
                {
                    // A fixed seed tears the paper the same way each time. All edges draw from
                    // this one sequence, so one more call early on changes everything after it.
                    var random = new Random(7);
                    // How far the paper's edge lies inside the picture: from 4 to just under 13.
                    float Torn() => 4 + random.NextSingle() * 9;
                    using var sheet = Shapes.Build(path =>
                    {
                        path.MoveTo(Torn(), Torn());
                        // Goes clockwise around the sheet in steps of 9 to 24. Each side ends
                        // shortly before the corner, and the next one cuts across it.
                        for (var x = 14; x < Width - 14; x += 9 + random.Next(16))
                            path.LineTo(x, Torn());
                        for (var y = 10; y < Height - 14; y += 9 + random.Next(16))
                            path.LineTo(Width - Torn(), y);
                        for (var x = Width - 14; x > 14; x -= 9 + random.Next(16))
                            path.LineTo(x, Height - Torn());
                        for (var y = Height - 14; y > 10; y -= 9 + random.Next(16))
                            path.LineTo(Torn(), y);
                        path.Close();
                    });
                    p.Fill(sheet, (0xFFFBF0, 0xF3E7CF));
                    p.Edge(sheet, 5, 0xD9C7A4, .8f);
                    // The pen's stroke lies near the lower edge, in the left half of the paper,
                    // and is drawn after it to stay visible.
                    using var stroke = Shapes.Build(static path =>
                    {
                        path.MoveTo(56, Height - 44);
                        path.CubicTo(170, Height - 62, 250, Height - 26, 380, Height - 46);
                        path.CubicTo(440, Height - 54, 470, Height - 40, 520, Height - 46);
                    });
                    p.Line(stroke, 5, 0x3B2A78, .75f);
                }
            ).Draw()
        );
    }

    /// <summary>
    /// The duck comes second, so that it lies on the letter like a seal. Around a middle of 200 it
    /// sits at 268 and 166, to the upper right, and is about 82 large.
    /// </summary>
    private static void DuckLetter(Painter p, float middle)
    {
        Things.Get("letter").Paint(p, middle, middle, Size * .8f);
        Things.Get("duck").Paint(p, middle + Size * .2f, middle - Size * .1f, Size * .24f);
    }
}
