using SkiaSharp;
using Vortan.Look;

namespace Vortan.Content.Pictures;

/// <summary>Wide pictures: a place on the right, people in front of it, and calm violet on the left where screens write.</summary>
internal static class Banners
{
    public static void Banner(this Painter p, string place, uint light, uint deep, params string[] people)
    {
        var (width, height) = (p.Width, p.Height);
        var area = Shapes.Area(0, 0, width, height);
        p.Scene(place, area, .42f);
        Shade(p, area, width * .62f);
        if (people.Length == 0)
            return;

        // The first one stands in front, the others look over the right shoulder.
        var size = Math.Min(height * 1.25f, width * .63f);
        var step = size * (people.Length > 2 ? .34f : .43f);
        var first = width * .77f - step * (people.Length - 1) / 2;

        // Slats of the leading fighter's wind carry the figures out of the picture.
        using (var wide = Shapes.Slat(Shapes.Area(first - size * .36f, -20, size * .72f, height + 40), 2))
            p.Fill(wide, (light, deep), .88f, .96f);
        using (var slim = Shapes.Slat(Shapes.Area(first + size * .40f, -20, size * .07f, height + 40), 2))
            p.Fill(slim, (light, deep), .8f, .9f);
        using (var streak = Shapes.Slat(Shapes.Area(first + size * .12f, -20, size * .14f, height + 40), 2))
            p.Fill(streak, Tint.White, .16f);

        for (var i = people.Length - 1; i >= 0; i--)
        {
            var bust = Studio.Bust(people[i]);
            var high = size * (i == 0 ? 1 : .88f);
            var wide = high * bust.Width / bust.Height;
            p.Picture(bust, Shapes.Area(first + step * i - wide / 2, i == 0 ? height * .03f : height * .08f, wide, high));
        }
    }

    /// <summary>A place in the violet of an evening, whose edges melt into the page: what lies on it stays easy to read.</summary>
    public static void Ground(this Painter p, string place)
    {
        var area = Shapes.Area(0, 0, p.Width, p.Height);
        p.Scene(place, area);
        using var dusk = new SKPaint { Color = Painter.Color(0x6C56B8), BlendMode = SKBlendMode.Multiply };
        p.Canvas.DrawRect(area, dusk);
        Melt(new(0, 0), new(area.Right, 0), .1f);
        Melt(new(0, 0), new(0, area.Bottom), .14f);

        void Melt(SKPoint from, SKPoint to, float edge)
        {
            using var shader = SKShader.CreateLinearGradient(
                from,
                to,
                [SKColors.Transparent, SKColors.White, SKColors.White, SKColors.Transparent],
                [0, edge, 1 - edge, 1],
                SKShaderTileMode.Clamp
            );
            using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.DstIn };
            p.Canvas.DrawRect(area, paint);
        }
    }

    /// <summary>A view of a place, as on a postcard.</summary>
    public static void Postcard(this Painter p, string place)
    {
        const float Border = 10,
            Tilt = -7;
        var card = Shapes.Area(p.Width * .06f, p.Height * .2f, p.Width * .88f, p.Height * .6f);
        p.Canvas.Save();
        p.Canvas.RotateDegrees(Tilt, card.MidX, card.MidY);
        p.Box(card.Left, card.Top, card.Width, card.Height, (Tint.White, Tint.White), 1, 1);
        p.Scene(place, Shapes.Area(card.Left + Border, card.Top + Border, card.Width - 2 * Border, card.Height - 2 * Border));
        p.Canvas.Restore();
    }

    /// <summary>A place behind a whole page: bright below the header, and in the night's violet where a list lies on it.</summary>
    public static void PageGround(this Painter p, string place)
    {
        var area = Shapes.Area(0, 0, p.Width, p.Height);
        p.Picture(Studio.Tall(place, (int)p.Width, (int)p.Height), area);
        using var shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, area.Bottom),
            [Painter.Color(0x8C78D8), Painter.Color(0xCFC0FF), Painter.Color(0xA894E8), Painter.Color(0x806CC8)],
            [0, .14f, .5f, 1],
            SKShaderTileMode.Clamp
        );
        using var dusk = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Multiply };
        p.Canvas.DrawRect(area, dusk);
    }

    /// <summary>A kite for small advice.</summary>
    public static void Advice(this Painter p, Blend2 ground, uint edge)
    {
        using var kite = Shapes.Kite(Shapes.Area(6, 6, p.Width - 12, p.Height - 12), p.Height * .16f);
        p.Fill(kite, ground);
        p.Edge(kite, 5, edge);
    }

    /// <summary>Violet that runs out towards the right.</summary>
    private static void Shade(Painter p, SKRect area, float until)
    {
        using var shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(until, 0),
            [Painter.Color(0x3A2872, .92f), Painter.Color(0x4A3490, .62f), Painter.Color(0x4A3490, 0)],
            [0, .55f, 1],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint { Shader = shader };
        p.Canvas.DrawRect(area, paint);
    }
}
