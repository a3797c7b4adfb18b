using SkiaSharp;
using Vortan.Content.Pictures;
using Vortan.Engine.Drawing;
using Vortan.Look;

namespace Vortan.Content.Scenario;

/// <summary>Things that people in scenes show each other, on a card that everybody can see.</summary>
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
                    case "duckletter":
                        DuckLetter(p, middle);
                        break;
                    // It lies on its head until the scene turns it.
                    case "turnedletter":
                        p.Canvas.Save();
                        p.Canvas.RotateDegrees(180, middle, middle);
                        DuckLetter(p, middle);
                        p.Canvas.Restore();
                        break;
                    case "tornletter":
                        TornLetter(p, middle);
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

    private static void DuckLetter(Painter p, float middle)
    {
        Things.Get("letter").Paint(p, middle, middle, Size * .8f);
        Things.Get("duck").Paint(p, middle + Size * .24f, middle + Size * .2f, Size * .24f);
    }

    /// <summary>Where a corner is gone, what lies inside looks out.</summary>
    private static void TornLetter(Painter p, float middle)
    {
        var corner = new SKPoint(middle + Size * .37f, middle - Size * .26f);
        p.Canvas.Save();
        p.Canvas.RotateDegrees(14, corner.X, corner.Y);
        Things.Get("drawing").Paint(p, corner.X - Size * .07f, corner.Y + Size * .05f, Size * .44f);
        p.Canvas.Restore();
        using var tear = Shapes.Build(edge =>
        {
            edge.MoveTo(corner.X - Size * .34f, corner.Y - Size * .1f);
            for (var i = 0; i <= 8; i++)
                edge.LineTo(corner.X - Size * (.30f - i * .045f) + Size * .03f * (i % 2), corner.Y + Size * (i * .045f - .02f * (i % 2)));
            edge.LineTo(corner.X + Size * .3f, corner.Y + Size * .36f);
            edge.LineTo(corner.X + Size * .3f, corner.Y - Size * .3f);
            edge.Close();
        });
        p.Canvas.Save();
        p.Canvas.ClipPath(tear, SKClipOperation.Difference, antialias: true);
        DuckLetter(p, middle);
        p.Canvas.Restore();
    }
}
