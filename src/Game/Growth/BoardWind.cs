using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Growth;

/// <summary>What lies behind the panels of a board: the sky of the fighter's wind, and arms of wind along which the panels stand.</summary>
internal static class BoardWind
{
    /// <summary>It is soft, so half of its size is enough.</summary>
    private const int Part = 2;

    public static Sprite Sky(string wind) =>
        Paint(
            $"board sky {wind}",
            (int)BoostBoard.Width,
            (int)BoostBoard.WindowHeight,
            (p, box) =>
            {
                var color = Emblem.Attributes[wind];
                using var shape = Shapes.Kite(box, 13);
                p.Fill(shape, (Tint.Mix(color.Bottom, Tint.Night800, .35f), Tint.Mix(color.Bottom, Tint.Night900, .72f)));
                p.Inside(
                    shape,
                    () =>
                    {
                        p.Orb(box.MidX, box.MidY, box.Width * .52f, color.Top, .5f);
                        var random = new Random(wind[0]);
                        for (var i = 0; i < 70; i++)
                            p.Disc(
                                box.Left + random.NextSingle() * box.Width,
                                box.Top + random.NextSingle() * box.Height,
                                .5f + random.NextSingle() * 1.2f,
                                Tint.White,
                                .15f + random.NextSingle() * .45f
                            );
                    }
                );
            }
        );

    public static Sprite Arms(string wind) =>
        Paint(
            $"board arms {wind}",
            (int)BoardShape.Width,
            (int)BoardShape.Height,
            (p, box) =>
            {
                var light = Tint.Mix(Emblem.Attributes[wind].Top, Tint.White, .35f);
                for (var arm = 0; arm < BoardShape.Arms; arm++)
                    foreach (var (width, aside, alpha) in new[] { (46f, 0f, .13f), (22f, 0f, .16f), (3f, 11f, .5f), (2f, -13f, .35f) })
                        Stroke(p, box, arm, width, aside, light, alpha);
                foreach (var (radius, alpha) in new[] { (62f, .5f), (70f, .22f) })
                    p.Ring(box.MidX, box.MidY, radius, 2, light, alpha);
            }
        );

    /// <summary>One line of wind that runs inwards beside the panels of an arm, and ends in a point.</summary>
    private static void Stroke(Painter p, SKRect box, int arm, float width, float aside, uint color, float alpha)
    {
        const int Steps = 40;
        const float Start = -.4f,
            Length = 5.6f;
        // Along the outer side to the tip, and back along the inner one.
        SKPoint PointAt(int i, int side)
        {
            var t = i / (float)Steps;
            var thick = width / 2 * MathF.Sin(MathF.PI * (.08f + .92f * t));
            var at = BoardShape.OnArm(arm, BoardShape.Arms, Start + t * Length);
            at = at / Part + Vector2.Normalize(at) * (aside + side * thick);
            return new(box.MidX + at.X, box.MidY - at.Y);
        }
        var outer = Enumerable.Range(0, Steps + 1).Select(i => PointAt(i, 1));
        var inner = Enumerable.Range(0, Steps + 1).Select(i => PointAt(Steps - i, -1));
        using var shape = Shapes.Polygon(0, [.. outer, .. inner]);
        p.Fill(shape, color, alpha, alpha);
    }

    private static Sprite Paint(string name, int width, int height, Action<Painter, SKRect> paint) =>
        Surfaces.Paint(name, width / Part, height / Part, default, 0, paint);
}
