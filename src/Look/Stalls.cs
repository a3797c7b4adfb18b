/*
 * Paints the pictures of a market scene in layers: each call covers or shades the ones before it,
 * so their order is the depth order. The wall goes through Grounds.Paint and spreads its boards
 * and awning over the painter's whole width, sides included. Counter and goods go through
 * Surfaces.Paint and draw inside the box they receive.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Look;

/// <summary>A market stall in the evening sun: the wall behind the seller, the counter, and the ground. It is as wide as the window.</summary>
public static class Stalls
{
    public const int Width = 1080,
        Height = 690,
        CounterHeight = 70;

    /// <summary>
    /// The boards start where the straight cloth ends. The round ends of the stripes hang 45 lower,
    /// to 153.
    /// </summary>
    private const float Awning = 108;

    public static Sprite Wall =>
        Grounds.Paint(
            "stall wall",
            static p =>
            {
                const float Board = 92;
                var (left, width) = (p.Whole.Left, p.Whole.Width);
                p.Box(left, 0, width, Height, (0xFFC98A, 0x9A5BC0));
                // Seams lie at 108, 200 and so on to 660, seven in all; the next would be at 752,
                // below the wall.
                for (var y = Awning; y < Height; y += Board)
                {
                    p.Box(left, y, width, 5, 0x6B3A92, .3f);
                    p.Box(left, y + 5, width, 3, Tint.White, .16f);
                }
                p.Orb(790, 400, 430, 0xFFF2C4, .75f);
                // A shelf for some of the goods.
                p.Box(0, 566, 560, 16, (0xFFE0B0, 0xB5713F));
                p.Box(0, 582, 560, 22, Tint.Night900, .3f, 0);
                // Comes last, so that the shadows of the cloth fall on boards and shelf.
                Stripes(p);
            },
            Height
        );

    private static void Stripes(Painter p)
    {
        const int Count = 12;
        const float Stripe = Width / (float)Count;
        // Rounded up, so that a part of a stripe is still covered: 200 units beside the page need
        // 3 stripes of 90.
        var beside = (int)MathF.Ceiling(p.Beside / Stripe);
        for (var i = -beside; i < Count + beside; i++)
        {
            using var cloth = Shapes.Build(path =>
            {
                path.AddRect(Shapes.Area(i * Stripe, 0, Stripe, Awning));
                path.AddCircle(i * Stripe + Stripe / 2, Awning, Stripe / 2);
            });
            p.Shadow(cloth, 10, 10, .28f);
            // The colours keep alternating left of zero, because an odd negative number leaves -1
            // and not 0.
            p.Fill(cloth, i % 2 == 0 ? new Blend2(0x8F5BE8, 0x6B3FD0) : new Blend2(Tint.White, 0xE6DAFA));
        }
        p.Box(p.Whole.Left, 0, p.Whole.Width, Awning, Tint.Night900, .5f, 0);
    }

    public static Sprite Counter =>
        Surfaces.Paint(
            "stall counter",
            64,
            CounterHeight,
            new(8, 8, 8, 8),
            20,
            static (p, box) =>
            {
                using var board = Shapes.Build(path => path.AddRect(box));
                p.Shadow(board, 10, 14, .5f);
                p.Fill(board, (0xFFDCA6, 0xC27E48));
                p.Box(box.Left, box.Top, box.Width, 6, Tint.White, .6f);
                p.Box(box.Left, box.Bottom - 10, box.Width, 10, Tint.Lime);
            }
        );

    /// <summary>Light under goods, so that they stand out from the paper.</summary>
    public static Sprite Goods(int width, int height) =>
        Surfaces.Paint(
            $"goods {width} {height}",
            width,
            height,
            default,
            0,
            (p, box) =>
            {
                using var kite = Shapes.Kite(box, 26);
                p.Fill(kite, new Blend2(0xE4D8FF, 0xA98BF0));
                p.Inside(kite, () => p.Rays(box.MidX, box.MidY, box.Width, 16, .22f, Tint.White, 0, 360, 10));
            }
        );
}
