/*
 * Paints two grey pictures in code, one darkening from left to right, the other brightening as y
 * grows. SceneWriter writes one of their names into the "rule" parameter just before it sets a
 * stage. Each read of All draws both again through Rule, and the fixed seeds repeat the same
 * random numbers.
 */
using Vortan.Content.Pictures;
using Vortan.Engine.Drawing;
using Vortan.Look;

namespace Vortan.Content.Scenario;

/// <summary>How one place gives way to the next: the brighter a picture, the sooner the new place is seen there.</summary>
internal static class SceneRules
{
    public const string Gust = "gust",
        Clouds = "clouds";
    private const int Width = 270,
        Height = 480;

    public static IEnumerable<Sprite> All =>
        [
            // From the left, in long streaks.
            Rule(
                Gust,
                static p =>
                {
                    // Falls from 255 at x = 0 to 1 at x = 269, since 255 * 269 / 270 gives 254 in
                    // whole numbers.
                    for (var x = 0; x < Width; x++)
                        p.Box(x, 0, 1, Height, (uint)(255 - 255 * x / Width) * 0x010101);
                    var random = new Random(3);
                    for (var i = 0; i < 90; i++)
                    {
                        using var streak = Shapes.Slat(
                            Shapes.Area(random.Next(-80, Width - 20), random.Next(Height), 80 + random.Next(140), 3 + random.Next(6)),
                            2
                        );
                        // White and black take turns, so the streaks roughen the slope without
                        // shifting its overall brightness much.
                        p.Fill(streak, i % 2 == 0 ? 0xFFFFFFu : 0x000000, .1f);
                    }
                }
            ),
            // Heaps that come up from below.
            Rule(
                Clouds,
                static p =>
                {
                    p.Box(0, 0, Width, Height, (0x202020, 0xE0E0E0));
                    var random = new Random(8);
                    for (var i = 0; i < 70; i++)
                    {
                        var y = random.Next(Height);
                        // Ranges from 10 (40 - 30 at y = 0) to 268 (40 + 199 + 29 at y = 479):
                        // never negative, which the cast would turn huge, but sometimes above 255,
                        // hence the clamp.
                        var light = (uint)(40 + 200 * y / Height + random.Next(-30, 30));
                        p.Orb(random.Next(Width), y, 30 + random.Next(50), Math.Clamp(light, 0, 255) * 0x010101, .5f);
                    }
                }
            ),
        ];

    private static Sprite Rule(string name, Action<Painter> paint) => new(name, new Picture("", name, Width, Height, paint).Draw());
}
