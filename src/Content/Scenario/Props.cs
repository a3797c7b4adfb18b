using Vortan.Content.Pictures;
using Vortan.Engine.Drawing;
using Vortan.Look;

namespace Vortan.Content.Scenario;

/// <summary>Things that scenes mention and that can't be held, shown on a card.</summary>
internal static class Props
{
    private const int Size = 340;

    public static Sprite Draw(string name)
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
                p.Inside(card, () => p.Rays(middle, middle, Size, 12, .5f, Tint.White, 0, 360, 3));
                switch (name)
                {
                    // It lies on its head until the scene turns it.
                    case "turnedletter":
                        p.Canvas.Save();
                        p.Canvas.RotateDegrees(180, middle, middle);
                        DuckLetter(p, middle);
                        p.Canvas.Restore();
                        break;
                    default:
                        Things.Get(name).Paint(p, middle, middle, Size * .78f);
                        break;
                }
                p.Edge(card, 7, Tint.White);
            }
        );
        return new Sprite(name, picture.Draw());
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
                    if (name == "duckletter")
                        DuckLetter(p, (Size + 60) / 2f);
                    else
                        Things.Get(name).Paint(p, (Size + 60) / 2f, (Size + 60) / 2f, Size);
                }
            ).Draw()
        );

    private static void DuckLetter(Painter p, float middle)
    {
        Things.Get("letter").Paint(p, middle, middle, Size * .8f);
        Things.Get("duck").Paint(p, middle + Size * .2f, middle - Size * .1f, Size * .24f);
    }
}
