/*
 * Paints whole skies as extensions of Painter. Scenes such as Day, Dawn and Night go from back to
 * front, starting with a backdrop, so the order of their calls is the depth of the picture.
 * Clouds, Islands, Winds and Stars ask Sheets where a thing is repeated beside the page, and the
 * first three pass those places on to Cloud, Island and Wind. Variation comes from a Random made
 * from the seed, so the number and order of draws from it are part of the picture.
 */
using SkiaSharp;

namespace Vortan.Look;

/// <summary>The world behind every screen: lit clouds, wind, islands, kites. The same seed paints the same picture.</summary>
public static class Skies
{
    /// <summary>Home, lists and battles.</summary>
    public static void Day(this Painter p, int seed = 3)
    {
        var (w, h) = (p.Width, p.Height);
        p.DayAir();
        // fade is the share taken away at a cloud's foot. It falls from .55 here to .2 for the
        // lowest clouds, which therefore look more solid. Islands painted between these calls are
        // covered by later clouds where they overlap.
        p.Clouds(w * .95f, h * .335f, w * .78f, seed + 1, (Tint.White, 0xBFD8FF), 0x8FB6F0, fade: .55f);
        p.Clouds(w * .02f, h * .44f, w * .84f, seed + 5, (Tint.White, 0xC6DCFF), 0x95BCF2, fade: .55f);
        p.Clouds(w * .70f, h * .56f, w, seed + 9, (Tint.White, 0xD6E4FB), 0xA5C4EE, fade: .5f);
        p.Islands(w * .85f, h * .405f, w * .24f, seed + 2, haze: .3f);
        p.Islands(w * .06f, h * .47f, w * .21f, seed + 4, haze: .4f);
        p.Clouds(w * .10f, h * .66f, w * 1.1f, seed + 12, (Tint.White, 0xF4E4EC), 0xBFCBEC, fade: .4f);
        p.Clouds(w * .90f, h * .76f, w * 1.3f, seed + 15, (0xFFFEF8, 0xFFE0CC), 0xDCC6E2, fade: .3f);
        p.Islands(w * .90f, h * .57f, w * .14f, seed + 8, haze: .5f);
        p.Clouds(w * .15f, h * .88f, w * 1.5f, seed + 18, (0xFFFAF0, 0xFFD2B4), 0xE6BFD4, fade: .2f);
        p.Winds(w * -.1f, h * .27f, w * .9f, 5, .6f);
        p.Winds(w * .35f, h * .22f, w * .8f, 4, .5f, .05f);
        p.Winds(w * -.05f, h * .53f, w * .7f, 6, .55f, .10f);
        p.Winds(w * .5f, h * .63f, w * .7f, 5, .5f, .07f);
    }

    /// <summary>Only light and distance, for skies whose clouds move.</summary>
    public static void DayAir(this Painter p)
    {
        var (w, h) = (p.Width, p.Height);
        p.Backdrop((0, 0x2450C8), (.25f, 0x3A8BEA), (.50f, 0x6CCBF5), (.68f, 0xB5ECF2), (.82f, 0xFDF0D0), (1, 0xFFD9AE));
        p.Orb(w * .20f, h * .12f, w * .70f, Tint.White, .38f, 0xBFEFFF);
        // Degrees run clockwise from the right, as y points down: the fan opens from 28 to 92,
        // just past straight down, and starts above the picture.
        p.Rays(w * .05f, -h * .03f, h * .85f, 6, .20f, from: 28, span: 64, soft: 26);
    }

    /// <summary>Clouds side by side in a strip whose ends fit together.</summary>
    /// <param name="clouds">Place and width as shares of the strip's width, and the height of the foot as a share of its height.</param>
    public static void CloudStrip(
        this Painter p,
        int seed,
        Blend2 color,
        uint shade,
        float fade,
        params ReadOnlySpan<(float X, float Foot, float Width)> clouds
    )
    {
        foreach (var (x, foot, width) in clouds)
        {
            seed += 4;
            // A cloud that crosses one end is painted again a whole strip further on with the same
            // seed, so the cut parts match. At x = .95 and width .4 it reaches from .65 to 1.25,
            // and turn -1 supplies -.35 to .25. The .75 is half the width of the layer in Cloud;
            // change both together.
            for (var turn = -1; turn <= 1; turn++)
                if (x + turn + width * .75f > 0 && x + turn - width * .75f < 1)
                    p.Cloud((x + turn) * p.Width, foot * p.Height, width * p.Width, seed, color, shade, fade);
        }
    }

    /// <summary>Title and victory.</summary>
    public static void Dawn(this Painter p)
    {
        var (w, h) = (p.Width, p.Height);
        p.Backdrop((0, 0x1B1250), (.22f, 0x40259A), (.42f, 0x8D3FC0), (.58f, 0xF0648E), (.72f, 0xFFA66E), (.84f, 0xFFE0A0), (1, 0xFFEFC4));
        p.Stars(90, .34f, 5);
        p.Orb(w * .5f, h * .62f, w * .95f, 0xFFF6D8, .95f, 0xFF9E78);
        p.Rays(w * .5f, h * .62f, h * .95f, 14, .26f, 0xFFE6B0, soft: 14);
        p.Clouds(w * .95f, h * .50f, w * .8f, 21, (0xFFC9B8, 0xC45FB0), 0x8A3FA8, fade: .5f);
        p.Clouds(w * .04f, h * .46f, w * .8f, 25, (0xFFC3C0, 0xB455B4), 0x7A38A4, fade: .5f);
        p.Clouds(w * .85f, h * .70f, w * 1.1f, 29, (0xFFF0D8, 0xFF9C84), 0xE4688E, fade: .4f);
        p.Clouds(w * .12f, h * .74f, w * 1.1f, 33, (0xFFF0D8, 0xFF9C84), 0xE06690, fade: .4f);
        p.Clouds(w * .5f, h * .92f, w * 1.9f, 37, (0xFFF7E4, 0xFFB890), 0xF08890, fade: .1f);
    }

    /// <summary>The sky behind the pages of draws.</summary>
    public static void Night(this Painter p)
    {
        var (w, h) = (p.Width, p.Height);
        p.Backdrop((0, 0x0E0A2C), (.35f, 0x23145E), (.62f, 0x4B2A9A), (.85f, 0x2E6FB0), (1, 0x2FBFB8));
        p.Stars(170, 1, 8);
        // Outside the page they swing back, and continue beyond the window.
        const float Longer = 1.15f;
        // Without side space the veils run 40 past the page's edges, out of sight. With it they
        // stop at the edge, where a mirrored copy goes on; an overlap would add up to a brighter
        // seam, as Glow adds light.
        var over = p.Beside == 0 ? 40 : 0;
        foreach (var (aside, _) in p.Sheets(1))
        {
            p.Canvas.Save();
            if (aside != 0)
            {
                // The left copy maps x to -1.15x and the right one to 2.15w - 1.15x. So 0 stays at
                // 0 on the left and w at w on the right, and the veils meet the page's own at
                // equal height.
                p.Canvas.Translate(aside < 0 ? 0 : w * (1 + Longer), 0);
                p.Canvas.Scale(-Longer, 1);
            }
            for (var k = 0; k < 3; k++)
            {
                var y = h * (.18f + .17f * k);
                using var veil = Shapes.Build(path =>
                {
                    path.MoveTo(-over, y);
                    path.CubicTo(w * .3f, y - 220, w * .6f, y + 240, w + over, y - 120);
                    path.LineTo(w + over, y + 160);
                    path.CubicTo(w * .6f, y + 480, w * .3f, y + 60, -over, y + 260);
                    path.Close();
                });
                p.Glow(
                    veil,
                    70,
                    k == 0 ? Tint.Aqua
                        : k == 1 ? 0x9A5CFF
                        : Tint.Lime,
                    .26f
                );
            }
            p.Canvas.Restore();
        }
    }

    /// <summary>The quiet violet ground of menus without a scene. Below a short page an island sleeps among the clouds.</summary>
    public static void Indoors(this Painter p)
    {
        var (w, h) = (p.Width, p.Height);
        // Titles stand on the night above, and below the lists the last light of the day is left.
        p.Backdrop((0, 0x33206A), (.34f, 0x44298A), (.68f, 0x7B4BB4), (.86f, 0xC0709C), (1, 0x6A3F9C));
        p.Stars(60, .4f, 5);
        using (var dusk = new SKPaint { ColorFilter = SKColorFilter.CreateLighting(new(0x98, 0x78, 0xC8), SKColors.Black) })
        {
            // The layer gathers the islands, and its restore multiplies their colours by the
            // filter's first colour and adds nothing: white comes out as 152, 120, 200. The clouds
            // painted afterwards keep their colours.
            p.Canvas.SaveLayer(dusk);
            p.Islands(w * .66f, h * .70f, w * .46f, 6);
            p.Islands(w * .16f, h * .60f, w * .18f, 9, haze: .4f);
            p.Canvas.Restore();
        }
        p.Clouds(w * .10f, h * .90f, w * .90f, 4, (0x8A5AC0, 0x5A3898), 0x4A2E86, fade: .6f);
        p.Clouds(w * .92f, h, w * 1.2f, 11, (0x7A50B8, 0x4A2E88), 0x3E2676, fade: .6f);
        foreach (var (x, width) in new[] { (.70f, .24f), (.96f, .10f) })
        {
            // The slat overshoots the page by 40 at top and bottom, which hides its ends. The
            // added width makes up for most of the lean: with w = 1000 the first beam is 224
            // thick.
            using var beam = Shapes.Slat(Shapes.Area(w * x, -40, w * width + h * Painter.Lean, h + 80), 1);
            p.Fill(beam, Tint.White, .025f);
        }
    }

    public static void Stars(this Painter p, int count, float depth, int seed)
    {
        foreach (var (aside, other) in p.Sheets(1))
        {
            // Four numbers are drawn per star, in the order of the arguments below; one more draw
            // or another order would move the stars. Radii run from .8 to 2.7 and alphas from .2
            // to .8.
            var random = new Random(seed + other);
            for (var i = 0; i < count; i++)
                p.Disc(
                    aside + random.NextSingle() * p.Width,
                    random.NextSingle() * p.Height * depth,
                    .8f + random.NextSingle() * 1.9f,
                    Tint.White,
                    .2f + .6f * random.NextSingle()
                );
        }
    }

    /// <summary>Where a sky's things stand, and again to both sides if it is painted wide: there with other seeds, so that nothing is twins.</summary>
    /// <param name="apart">Widths between them. Things that stand at the page's edges need some air.</param>
    private static (float Aside, int Seed)[] Sheets(this Painter p, float apart = 1.2f) =>
        p.Beside == 0 ? [(0, 0)] : [(-apart * p.Width, 40), (apart * p.Width, 80), (0, 0)];

    public static void Clouds(this Painter p, float x, float y, float width, int seed, Blend2 color, uint shade, float fade = .9f)
    {
        // With side space the page's own cloud comes last and lies over its neighbours. On a page
        // 1000 wide those stand 1200 to either side, and seed 7 becomes 47 and 87 there.
        foreach (var (aside, other) in p.Sheets())
            p.Cloud(x + aside, y, width, seed + other, color, shade, fade);
    }

    public static void Islands(this Painter p, float x, float y, float width, int seed, float haze = 0)
    {
        foreach (var (aside, other) in p.Sheets())
            p.Island(x + aside, y, width, seed + other, haze);
    }

    public static void Winds(this Painter p, float x, float y, float length, float thickness, float alpha, float curl = .08f)
    {
        foreach (var (aside, _) in p.Sheets())
            p.Wind(x + aside, y, length, thickness, alpha, curl);
    }

    /// <summary>Round masses, lit from above, that dissolve downwards.</summary>
    public static void Cloud(this Painter p, float x, float y, float width, int seed, Blend2 color, uint shade, float fade = .9f)
    {
        var random = new Random(seed);
        const int Count = 11;
        var puffs = new List<(float X, float Y, float R)>();
        for (var i = 0; i < Count; i++)
        {
            var t = i / (Count - 1f);
            // swell is 0 at both ends and 1 in the middle. For a width of 100, radii lie between
            // about 4 and 7 at the ends and between 13 and 21 in the middle.
            var swell = MathF.Sin(t * MathF.PI);
            var r = width * (.055f + .115f * swell) * (.75f + .5f * random.NextSingle());
            puffs.Add((x + (t - .5f) * width * .86f, y - r * .55f - swell * width * .112f * (.4f + random.NextSingle()), r));
            if (i % 2 == 0)
                puffs.Add((x + (t - .5f) * width * .6f + width * .03f, y - r * .2f, r * 1.1f));
        }
        var area = new SKRect(x - width * .75f, y - width * .7f, x + width * .75f, y + width * .28f);
        var (top, bottom) = (puffs.Min(c => c.Y - c.R), puffs.Max(c => c.Y + c.R));
        SKPath mass = new();
        foreach (var (cx, cy, r) in puffs)
        {
            using var puff = Shapes.Circle(cx, cy, r);
            // Each round disposes the union before it, and the last one is disposed after use. A
            // single outline keeps the fill and the clip free of seams where puffs overlap.
            using var before = mass;
            mass = before.Op(puff, SKPathOp.Union);
        }

        // The layer lets the eraser work on the cloud alone; straight on the canvas it would take
        // away the sky behind as well. The restore then lays the faded cloud down.
        p.Canvas.SaveLayer(area, null);
        p.Fill(mass, (color.Top, Tint.Mix(color.Top, color.Bottom, .9f)));
        p.Inside(
            mass,
            () =>
            {
                // Lower puffs are painted later, so their lit tops cover the shaded undersides of
                // those above.
                foreach (var (cx, cy, r) in puffs.OrderBy(c => c.Y))
                {
                    // The light's centre sits up and to the left of the puff's. Brightness holds
                    // to .65 r from it, shade follows at 1 r, and beyond 1.25 r nothing is added,
                    // so the far lower right keeps the colour of the fill.
                    using var light = SKShader.CreateRadialGradient(
                        new(cx - r * .28f, cy - r * .35f),
                        r * 1.25f,
                        [
                            Painter.Color(color.Top, .95f),
                            Painter.Color(color.Top, .75f),
                            Painter.Color(shade, .55f),
                            Painter.Color(shade, 0),
                        ],
                        [0, .52f, .80f, 1],
                        SKShaderTileMode.Clamp
                    );
                    using var paint = new SKPaint { IsAntialias = true, Shader = light };
                    p.Canvas.DrawCircle(cx, cy, r * 1.02f, paint);
                }
            }
        );
        mass.Dispose();
        // DstOut keeps 1 minus the eraser's alpha of what is there. The upper 35 % of the cloud
        // stay whole, then the loss grows evenly to fade at the lowest point: with .55, 45 % are
        // left there. The eraser's colour plays no part.
        using var away = SKShader.CreateLinearGradient(
            new(0, top + (bottom - top) * .35f),
            new(0, bottom),
            [SKColors.Transparent, Painter.Color(0, fade)],
            SKShaderTileMode.Clamp
        );
        using var eraser = new SKPaint { Shader = away, BlendMode = SKBlendMode.DstOut };
        p.Canvas.DrawRect(area, eraser);
        p.Canvas.Restore();
    }

    public static void Wind(this Painter p, float x, float y, float length, float thickness, float alpha, float curl = .08f)
    {
        using var streak = Shapes.Build(path =>
        {
            path.MoveTo(x, y);
            path.CubicTo(
                x + length * .3f,
                y - length * curl,
                x + length * .65f,
                y + length * curl * .6f,
                x + length,
                y - length * curl * .5f
            );
            // Goes back along the same curve with its control points moved down by thickness, so
            // both ends are pointed. At its middle the streak is three quarters of thickness high:
            // 4.5 for 6.
            path.CubicTo(x + length * .65f, y + length * curl * .6f + thickness, x + length * .3f, y - length * curl + thickness, x, y);
            path.Close();
        });
        p.Fill(streak, Tint.White, alpha);
    }

    public static void Rays(
        this Painter p,
        float x,
        float y,
        float length,
        int count,
        float alpha,
        uint color = Tint.White,
        float from = 0,
        float span = 360,
        float soft = 0
    )
    {
        using var shader = SKShader.CreateRadialGradient(
            new(x, y),
            length,
            [Painter.Color(color, alpha), Painter.Color(color, 0)],
            SKShaderTileMode.Clamp
        );
        using var blur = soft > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, soft) : null;
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Shader = shader,
            BlendMode = SKBlendMode.Plus,
            MaskFilter = blur,
        };
        for (var i = 0; i < count; i++)
        {
            var angle = float.DegreesToRadians(from + span * (i + .5f) / count);
            // A ray fills .48 of its sector, and every third one .72. With 6 rays over 64 degrees
            // the first has its middle 5.3 degrees past from and opens 3.8 to either side.
            var half = float.DegreesToRadians(span / count * .24f) * (i % 3 == 0 ? 1.5f : 1);
            SKPoint End(float a) => new(x + MathF.Cos(a) * length, y + MathF.Sin(a) * length);
            using var ray = Shapes.Build(path => path.AddPoly([new(x, y), End(angle - half), End(angle + half)]));
            p.Canvas.DrawPath(ray, paint);
        }
    }

    /// <summary>A toy kite of two colours with its tail.</summary>
    public static void Kite(this Painter p, float x, float y, float size, uint left, uint right, float turn = 0)
    {
        p.Canvas.Save();
        p.Canvas.Translate(x, y);
        p.Canvas.RotateDegrees(turn);
        // From here on one unit is size: the body reaches from -1 to 1 and the tail down to 2.6,
        // so a kite of size 100 is 200 high without its tail. It turns about the point where its
        // four parts meet.
        p.Canvas.Scale(size);
        void Part(uint color, params SKPoint[] corners)
        {
            using var part = Shapes.Build(path => path.AddPoly(corners));
            p.Fill(part, color);
        }
        Part(left, new(.1f, -1), new(.7f, -.2f), new(0, 0));
        Part(right, new(.1f, -1), new(0, 0), new(-.6f, -.2f));
        Part(Tint.Mix(left, 0, .16f), new(.7f, -.2f), new(0, 0), new(-.12f, 1));
        Part(Tint.Mix(right, 0, .12f), new(-.6f, -.2f), new(0, 0), new(-.12f, 1));
        using var tail = Shapes.Build(path =>
        {
            path.MoveTo(-.12f, 1);
            path.CubicTo(-.9f, 1.5f, .2f, 2, -.5f, 2.6f);
        });
        p.Line(tail, .07f, left);
        p.Canvas.Restore();
    }

    /// <summary>The four sails of an island's mill around their hub, for an island of the same width that has none.</summary>
    public static void Sails(this Painter p, float x, float y, float islandWidth, float haze = 0, float turn = 24)
    {
        for (var i = 0; i < 4; i++)
        {
            // A sail is drawn pointing up and then turned into place. Saving and restoring inside
            // the loop keeps the turns from adding up.
            p.Canvas.Save();
            p.Canvas.Translate(x, y);
            p.Canvas.Scale(islandWidth / 100);
            p.Canvas.RotateDegrees(i * 90 + turn);
            using (var sail = Shapes.Polygon(.6f, new(.6f, -3), new(4.6f, -4), new(4.6f, -19), new(.6f, -19)))
                p.Fill(sail, Tint.Mix(Tint.White, Distance, haze), .95f);
            p.Canvas.Restore();
        }
        p.Disc(x, y, 1.6f * islandWidth / 100, Tint.Mix(Tint.Gold, Distance, haze));
    }

    /// <summary>
    /// Shared by islands and separate sails, which match in tone when both are given the same haze.
    /// </summary>
    private const uint Distance = 0xBFE2FF;

    /// <summary>Where the sails of a mill turn, in hundredths of the island's width above its ground.</summary>
    public const float HubHeight = 32;

    /// <summary>A floating island with round trees and a mill. Haze brings the colour of the distance.</summary>
    /// <param name="mill">Where the mill stands, in hundredths of the width from the middle; its sails are then left to the caller.</param>
    public static void Island(this Painter p, float x, float y, float width, int seed, float haze = 0, float? mill = null)
    {
        var random = new Random(seed);
        uint Far(uint color) => Tint.Mix(color, Distance, haze);
        var unit = width / 100;
        p.Canvas.Save();
        p.Canvas.Translate(x, y);
        p.Canvas.Scale(unit);

        // Rock hangs down in uneven teeth, light on the left.
        var teeth = new List<SKPoint> { new(-46, 0) };
        for (var i = 0; i < 9; i++)
        {
            var at = -42 + i * 10.5f;
            // The first factor shrinks the teeth towards the rims: 26 to 52 in the middle, 5 to 10
            // at the ends. Odd teeth are cut to .55 of that, which makes the edge uneven.
            var depth = (1 - MathF.Abs(at) / 52) * (26 + 26 * random.NextSingle());
            teeth.Add(new SKPoint(at + 2, 6 + depth * (i % 2 == 0 ? 1 : .55f)));
        }
        teeth.Add(new SKPoint(46, 0));
        using (var rock = Shapes.Polygon(3, [.. teeth]))
            p.Fill(rock, (Far(0xA994C6), Far(0x5F4A8C)));
        using (var shade = Shapes.Polygon(3, [.. teeth.Select(t => new SKPoint(t.X * .62f + 14, t.Y * .9f))]))
            p.Fill(shade, Far(0x6B5599), .55f, 0);

        using (var grass = Shapes.Build(path => path.AddOval(new SKRect(-50, -9, 50, 9))))
            p.Fill(grass, (Far(0xB4E35C), Far(0x5FA83A)));
        // Drawn even when mill is given: without this draw the numbers that follow would shift,
        // and the same seed would grow other trees.
        var place = random.NextSingle() * 24 - 16;
        Mill(mill ?? place);
        for (var i = 0; i < 8; i++)
        {
            var (tx, r) = (-42 + i * 12 + random.NextSingle() * 6, 4 + random.NextSingle() * 4);
            p.Disc(tx, -2 - r * .9f, r, Far(0x2C8C5C));
            p.Disc(tx - r * .25f, -2 - r * 1.2f, r * .72f, Far(0x57BE78));
        }
        p.Canvas.Restore();

        void Mill(float at)
        {
            using (var tower = Shapes.Polygon(1, new(at - 4, -32), new(at + 4, -32), new(at + 7, -2), new(at - 7, -2)))
                p.Fill(tower, (Far(0xFFFAEE), Far(0xE6D6E4)));
            using (var roof = Shapes.Polygon(1, new(at, -44), new(at + 6.5f, -31), new(at - 6.5f, -31)))
                p.Fill(roof, Far(0xFF6B5C));
            // The canvas already counts in hundredths here, so a width of 100 gives Sails a scale
            // of 1. A caller who passes mill finds the hub from HubHeight: width 200 and mill 10
            // put it at x + 20, y - 64.
            if (mill == null)
                p.Sails(at, -HubHeight, 100, haze);
        }
    }
}
