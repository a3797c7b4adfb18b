using Vortan.Engine.Drawing;

namespace Vortan.Look;

/// <summary>
/// The large pictures behind whole pages, as wide as a screen that lies: an upright window shows their middle. Each takes up to a
/// second of one processor, once.
/// </summary>
public static class Grounds
{
    /// <summary>What a screen that lies shows on either side of an upright page.</summary>
    public const float Beside = (1920 * 16 / 9f - 1080) / 2;

    public static Sprite Day => Paint("day", static p => p.Day());
    public static Sprite Dawn => Paint("dawn", static p => p.Dawn());
    public static Sprite Night => Paint("loading sky", static p => p.Night());
    public static Sprite Indoors => Paint("indoors", static p => p.Indoors());

    /// <summary>Light behind a fighter who is presented.</summary>
    public static Sprite Radiant =>
        Paint(
            "radiant",
            static p =>
            {
                p.Day(9);
                p.Rays(540, 900, 1500, 18, .16f, Tint.White, 0, 360, 10);
            }
        );

    /// <summary>Two sides that meet under one sky.</summary>
    public static Sprite Versus => MeetingUnder("versus", static p => p.Day(9));
    public static Sprite VersusAtDusk => MeetingUnder("versus at dusk", static p => p.Dawn());

    private static Sprite MeetingUnder(string name, Action<Painter> sky) =>
        Paint(
            name,
            p =>
            {
                sky(p);
                float LineAt(float x) => 1130 - 340 * x / 1080;
                var (left, right) = (p.Whole.Left, p.Whole.Right);
                using var below = Shapes.Polygon(1, new(left, LineAt(left)), new(right, LineAt(right)), new(right, 1920), new(left, 1920));
                p.Fill(below, (0x5B3CB8, Tint.Night800), .94f);
                p.Rays(540, 960, 1500, 18, .10f, Tint.White, 0, 360, 10);
            }
        );

    /// <summary>Paints in the background what every player soon sees, so that pages don't wait for it.</summary>
    public static void PaintAhead() =>
        Task.Run(static () =>
        {
            // A new player's first fight is at dusk.
            foreach (
                var paint in (Func<Sprite>[])
                    [static () => VersusAtDusk, static () => Radiant, static () => Indoors, static () => Versus, static () => Dawn]
            )
                paint();
        });

    /// <summary>Something that is as wide as a page, painted on to the edges of a wide window.</summary>
    public static Sprite Paint(string name, Action<Painter> paint, int height = 1920) => Surfaces.PaintWide(name, height, paint);
}
