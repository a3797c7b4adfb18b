/*
 * Paints pictures of the battle display in code, from the end of a clash's gauge to the glow of a
 * bonus. Each member hands Surfaces a name, a size and a callback, which draws with a Painter
 * inside the rectangle r; later strokes cover earlier ones, so their order is part of the look.
 * Shade and Ground share Band, which paints either an even strip or a picture whose sides fade
 * out. Shapes are disposed as soon as their callback ends, so none may be kept beyond it.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The painted parts of the battle display.</summary>
internal static partial class BattleLooks
{
    /// <summary>The end of a clash's gauge.</summary>
    public static Sprite FullPart(int width, int height) =>
        Surfaces.Paint(
            "battle clash full",
            width,
            height,
            default,
            10,
            (p, r) =>
            {
                // The slant is a share of the height, so taller and shorter parts lean at about
                // the same angle. The cast drops the fraction.
                using var part = Shapes.Slat(r, (int)(height * Painter.Lean));
                p.Fill(part, Tint.Gold, .35f);
                p.Edge(part, 5, Tint.Gold);
            }
        );

    /// <summary>Opens under the finger: four sails around it.</summary>
    public static Sprite TouchRing =>
        Surfaces.Paint(
            "battle touch",
            160,
            160,
            default,
            14,
            (p, r) =>
            {
                // One sail is described once and turned by a quarter for each i. At maps a point
                // along and across the sail's direction to the picture: At(72, -6) lies 72 right
                // of and 6 above the middle for i = 0, and 6 right of and 72 below it for i = 1.
                for (var i = 0; i < 4; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.PI / 2);
                    SKPoint At(float along, float across) => new(r.MidX + cos * along - sin * across, r.MidY + sin * along + cos * across);
                    using var sail = Shapes.Polygon(4, At(72, -6), At(46, 34), At(52, -22));
                    // The line comes before the fill, which then hides the half of it that lies
                    // inside the sail.
                    p.Line(sail, 8, Tint.Ink, .6f);
                    p.Fill(sail, (Tint.LimeHigh, Tint.Lime));
                }
            }
        );

    public static Sprite Portrait(BattleCast cast, int size) =>
        Surfaces.PaintFrom(
            cast.Portrait,
            $"battle portrait {cast.Portrait.Name} {size}",
            size,
            size,
            16,
            (p, r) =>
            {
                // Corners, edge and sign are shares of the size, so that the portrait keeps its
                // proportions at each size.
                using var cell = Shapes.Kite(r, size * .2f, size * .06f);
                p.Shadow(cell, 5, 7, .4f);
                var color = Emblem.GroundOf(cast.Attribute);
                p.Fill(cell, (Tint.Mix(color.Top, Tint.White, .45f), color.Bottom));
                // The face goes on top of the ground and below the edge, which covers its rim.
                p.Inside(cell, () => p.Picture(cast.Portrait.Texture, r));
                p.Edge(cell, size * .04f, Tint.Mix(color.Top, Tint.White, .35f), 1, 1);
                // Below 90 the sign is left out, and a cast without an attribute has none. At 132
                // it is about 37 wide.
                if (size >= 90 && cast.Attribute != null)
                    p.AttributeSign(cast.Attribute, r.Left + size * .15f, r.Top + size * .15f, size * .28f);
            }
        );

    /// <summary>The band that carries VICTORY: a sail from coral to violet with two slats in its wake.</summary>
    public static Sprite Sail(bool isWon) =>
        Surfaces.Paint(
            $"battle sail {isWon}",
            1120,
            160,
            default,
            20,
            (p, r) =>
            {
                // Measured from r.Left, the sail ends at 970, the wide slat covers 950 to 1010 and
                // the slim one 1000 to 1040. Each overlaps the one before it, so no gap opens
                // between the slanted ends; move them together.
                using var sail = Shapes.Slat(Shapes.Area(r.Left - 40, r.Top + 14, 1010, 132), 20);
                p.Shadow(sail, 12, 20, .45f);
                if (isWon)
                    p.FillAcross(sail, 0xFF5C8A, 0x8A3FE0);
                else
                    p.FillAcross(sail, 0x5B6AA8, 0x2E1F54);
                p.Edge(sail, 4, Tint.White, .6f, .1f);
                using var wide = Shapes.Slat(Shapes.Area(r.Left + 950, r.Top + 14, 60, 132), 8);
                using var slim = Shapes.Slat(Shapes.Area(r.Left + 1000, r.Top + 14, 40, 132), 6);
                p.Fill(wide, isWon ? Tint.Lime : Tint.Mist);
                p.Fill(slim, Tint.White, .8f);
            }
        );

    /// <summary>Dark behind the bars above. Where the scene goes on at the sides, it ends softly.</summary>
    public static Sprite Shade(bool isWide) =>
        Band("battle shade", 330, isWide, (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, Tint.Night900, .66f, 0));

    /// <summary>The same behind the cards.</summary>
    public static Sprite Ground(bool isWide) =>
        Band("battle ground", 620, isWide, (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, (0x4A3490, Tint.Night800), 0, .9f));

    /// <summary>Light from above and below while a Finisher's bonus lasts.</summary>
    public static Sprite BonusGlow(bool isAbove) =>
        Surfaces.Paint(
            $"battle bonus {isAbove}",
            16,
            160,
            default,
            0,
            (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, (Tint.GoldHigh, Tint.Gold), isAbove ? .7f : 0, isAbove ? 0 : .7f)
        );

    /// <summary>
    /// The narrow form is 8 wide and even from side to side, so stretching it sideways changes
    /// nothing. The wide form needs real width for its fading sides and saves on height instead:
    /// 330 / 4 gives 82, as the division drops the remainder.
    /// </summary>
    private static Sprite Band(string name, int height, bool isWide, Action<Painter, SkiaSharp.SKRect> paint)
    {
        const int SoftWidth = 270;
        // Shares of the width. Of 270, the outer 5.4 on each side are empty, and full strength is
        // reached 32.4 from the edge.
        const float Soft = .12f,
            Nothing = .02f;
        return isWide
            ? Surfaces.Paint(
                name,
                SoftWidth,
                height / 4,
                default,
                0,
                (p, r) =>
                {
                    paint(p, r);
                    using var shader = SkiaSharp.SKShader.CreateLinearGradient(
                        new(r.Left, 0),
                        new(r.Right, 0),
                        [
                            SkiaSharp.SKColors.Transparent,
                            SkiaSharp.SKColors.White,
                            SkiaSharp.SKColors.White,
                            SkiaSharp.SKColors.Transparent,
                        ],
                        [Nothing, Soft, 1 - Soft, 1 - Nothing],
                        SkiaSharp.SKShaderTileMode.Clamp
                    );
                    // DstIn keeps what is already painted and multiplies it by the shader's alpha,
                    // so paint has to run first, and the white of the gradient never shows.
                    using var sides = new SkiaSharp.SKPaint { Shader = shader, BlendMode = SkiaSharp.SKBlendMode.DstIn };
                    p.Canvas.DrawRect(r, sides);
                }
            )
            : Surfaces.Paint(name, 8, height, default, 0, paint);
    }
}
