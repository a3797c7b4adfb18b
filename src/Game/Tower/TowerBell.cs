/*
 * Draws a bell from paths and rings whose measures are fractions of the box given, so it keeps its
 * proportions at any size. Badge sets a kite-shaped ground under the bell, picks the colours by
 * rank and adds a row of dots below, naming the picture by rank and size, the two values it
 * depends on. Paint draws the bell alone on a painter that the caller already has. It works from
 * back to front, so the order of its calls decides what covers what.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Tower;

/// <summary>Old bronze without a clapper. Small ones of other metals are the badges of those who have made points.</summary>
public static class TowerBell
{
    private const uint Ink = 0x3A1638;

    /// <summary>From the lowest badge to the highest: the shade, the metal and its shine.</summary>
    private static readonly (uint Shade, uint Metal, uint Shine)[] metals =
    [
        (0x7A4426, 0xB9764A, 0xF0C09A),
        (0x6E7F9E, 0xA9BAD6, 0xF4F8FF),
        (0x9C5A1C, 0xF3B942, 0xFFF6C8),
        (0xA32450, 0xF2557F, 0xFFD3DF),
        (0x4A36B8, 0x9A7BFF, 0xE9DFFF),
    ];

    /// <param name="rank">From 1 on.</param>
    public static Sprite Badge(int rank, int size) =>
        Surfaces.Paint(
            $"tower badge {rank} {size}",
            size,
            size,
            default,
            4,
            (p, box) =>
            {
                // Ranks outside the table take its nearest end: 0 gets the first metal, 7 the
                // fifth. The dots below count the rank itself, so 7 still gets seven of them.
                var (shade, metal, shine) = metals[Math.Clamp(rank, 1, metals.Length) - 1];
                using var shape = Shapes.Kite(box, size * .24f, size * .08f);
                p.Fill(shape, (Tint.Night500, Tint.Night800));
                p.Edge(shape, size * .03f, metal, .9f, .6f);
                Paint(p, Shapes.Area(box.Left + size * .16f, box.Top + size * .10f, size * .68f, size * .68f), shade, metal, shine);
                // One dot for each badge until this one.
                for (var i = 0; i < rank; i++)
                    p.Ring(box.MidX + (i - (rank - 1) / 2f) * size * .12f, box.Top + size * .86f, size * .02f, size * .04f, shine);
            }
        );

    /// <summary>
    /// The default colours repeat the third row of the table.
    /// </summary>
    public static void Paint(Painter p, SKRect box, uint shade = 0x9C5A1C, uint metal = 0xF3B942, uint shine = 0xFFF6C8)
    {
        var (x, top, w, h) = (box.MidX, box.Top, box.Width, box.Height);
        // The wider ink ring goes first, and the narrower metal one on top leaves its edges
        // showing as an outline.
        p.Ring(x, top + h * .10f, w * .07f, w * .05f, Ink);
        p.Ring(x, top + h * .10f, w * .07f, w * .026f, metal);
        using var body = Shapes.Build(path =>
        {
            // Down the left side, across the foot and up the right. The right curve mirrors the
            // left with its control points in reverse order, so a change to one side needs the
            // same change on the other.
            path.MoveTo(x - w * .15f, top + h * .19f);
            path.CubicTo(x - w * .32f, top + h * .24f, x - w * .25f, top + h * .62f, x - w * .42f, top + h * .82f);
            path.LineTo(x + w * .42f, top + h * .82f);
            path.CubicTo(x + w * .25f, top + h * .62f, x + w * .32f, top + h * .24f, x + w * .15f, top + h * .19f);
            path.Close();
        });
        p.Line(body, w * .038f, Ink);
        p.FillAcross(body, shade, metal, shine, metal, shade);
        p.Inside(
            body,
            () =>
            {
                foreach (var at in new[] { .34f, .66f })
                    p.Box(box.Left, top + h * at, w, h * .022f, shade, .8f);
                p.Box(x - w * .13f, top, w * .05f, h, Tint.White, .45f, .1f);
            }
        );
        // The rim starts at 79% of the height and the body ends at 82%, so the rim has to come
        // after the body to cover its lower edge.
        using var rim = Shapes.Pill(Shapes.Area(x - w * .46f, top + h * .79f, w * .92f, h * .10f));
        p.Line(rim, w * .038f, Ink);
        p.FillAcross(rim, shade, metal, shine, metal, shade);
    }
}
