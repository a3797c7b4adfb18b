/*
 * Paints the mode tiles, the pieces of the menu bars, and the shades and masks laid over pictures.
 * Everything goes through Surfaces.Paint, so a picture is painted on first use and then comes from
 * the cache by name and size. Most drawings set a shape on its shadow, fill it, add details
 * through Inside so that they end at its outline, and draw the edge last to cover the seams.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Look;

/// <summary>The large leaning tiles that lead into the game's modes, and the bars around every menu.</summary>
public static class Tiles
{
    public enum ModeLook
    {
        Event,
        Versus,
        Story,
    }

    /// <summary>
    /// Ink on the light lime of Story, white on the darker tiles. Mode also draws its icon in this
    /// colour, so that sign and words match.
    /// </summary>
    public static uint Words(ModeLook look) => look == ModeLook.Story ? Tint.Ink : Tint.White;

    public static Sprite Mode(ModeLook look, string icon, int width, int height)
    {
        // The tuple gets its type from the cases, hence the u after the lip colours: as int they
        // would not convert to a Blend2 in the fill below. Story and any unknown look take the
        // last case.
        var (face, lip, accent) = look switch
        {
            ModeLook.Event => (new Blend2(0xFF9A78, 0xD92E5C), 0x8E1842u, Tint.Gold),
            ModeLook.Versus => (new Blend2(0xB48CFF, 0x6C3FD8), 0x3A1C8Au, Tint.Gold),
            _ => (new Blend2(Tint.LimeHigh, Tint.Lime), 0x78A408u, 0x5B8A00u),
        };
        var isLarge = look == ModeLook.Story;
        return Surfaces.Paint(
            $"mode {look} {icon} {width} {height}",
            width,
            height,
            default,
            30,
            (p, box) =>
            {
                // The same slat as the face, 9 lower; what the face leaves uncovered is the lip.
                // It is filled first, and the margin of 30 gives it room below the box.
                using var under = Shapes.Slat(Shapes.Area(box.Left, box.Top + 9, box.Width, box.Height), 22);
                using var top = Shapes.Slat(box, 22);
                p.Shadow(under, 8, 14, .42f);
                p.Fill(under, lip);
                p.Fill(top, face);
                p.Inside(
                    top,
                    () =>
                    {
                        // The streaks start 4 above the tile and end 4 below it, so that their own
                        // ends are cut off by the outline. All measures come from the height and
                        // count from the right edge: at a height of 300 the wide one starts 285
                        // from it and the slim one 102.
                        using var wide = Shapes.Slat(Shapes.Area(box.Right - height * .95f, box.Top - 4, height * .55f, height + 8), 2);
                        using var slim = Shapes.Slat(Shapes.Area(box.Right - height * .34f, box.Top - 4, height * .3f, height + 8), 2);
                        p.Fill(wide, Tint.White, .2f);
                        p.Fill(slim, Tint.White, .12f);
                        // Drawn after the streaks, to stand on them. The Story tile has a larger
                        // icon, set further in from the right.
                        p.Icon(
                            icon,
                            box.Right - height * (isLarge ? .44f : .36f),
                            box.Top + height * (isLarge ? .34f : .3f),
                            height * (isLarge ? .52f : .44f),
                            Words(look),
                            accent
                        );
                    }
                );
                p.Edge(top, 3.5f, Tint.White, .85f, 0);
            }
        );
    }

    public static Sprite LevelPlate =>
        Surfaces.Paint(
            "level plate",
            126,
            126,
            default,
            16,
            (p, box) =>
            {
                using var plate = Shapes.Kite(box, 40, 12);
                p.Shadow(plate, 6, 10, .4f);
                p.Fill(plate, (Tint.Night600, Tint.Night900), .96f);
                // The dark foot is a plain box; Inside gives it the slanted corners of the plate.
                p.Inside(plate, () => p.Box(box.Left, box.Bottom - 12, box.Width, 12, Tint.Night900, .8f));
                p.Edge(plate, 3, Tint.White, .5f, .16f);
            }
        );

    /// <summary>The middle key of the footer, which rises out of the bar.</summary>
    public static Sprite DrawKey =>
        Surfaces.Paint(
            "draw key",
            208,
            260,
            default,
            18,
            (p, box) =>
            {
                using var key = Shapes.Slat(box, 24);
                p.Shadow(key, 0, 14, .45f);
                p.Fill(key, (0xFF8B7A, 0xD92E5C));
                p.Inside(
                    key,
                    () =>
                    {
                        // Longer than the key, 300 against 260, and begun 6 above it, so that both
                        // its ends lie outside and are cut off.
                        using var streak = Shapes.Slat(Shapes.Area(box.MidX + 20, box.Top - 6, 60, 300), 2);
                        p.Fill(streak, Tint.White, .16f);
                    }
                );
                p.Edge(key, 3, Tint.White, .7f, .05f);
            }
        );

    public static Sprite FooterBar =>
        Surfaces.Paint(
            "footer bar",
            64,
            190,
            new(8, 8, 8, 8),
            12,
            (p, box) =>
            {
                using var bar = Shapes.Build(path => path.AddRect(box));
                // A negative distance throws the shadow upwards, onto the page above the bar.
                p.Shadow(bar, -6, 14, .35f);
                p.Box(box.Left, box.Top, box.Width, box.Height, (Tint.Night700, Tint.Night900), .98f);
                // This line of 3 lies within the top border of 8 and keeps its thickness when the
                // bar is stretched.
                p.Box(box.Left, box.Top, box.Width, 3, Tint.White, .16f);
            }
        );

    /// <summary>Darkens what lies under words, in violet and never in black.</summary>
    public static Sprite ShadeFromTop =>
        Surfaces.Paint(
            "shade from top",
            8,
            230,
            default,
            0,
            (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, Tint.Night900, .62f, 0)
        );

    /// <summary>
    /// The counterpart of ShadeFromTop: it begins clear and reaches .92 at the bottom. All columns
    /// are alike in both, so a width of 8 is enough to be drawn out to any width.
    /// </summary>
    public static Sprite ShadeFromBelow =>
        Surfaces.Paint(
            "shade from below",
            8,
            840,
            default,
            0,
            (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, (0x7A4FE0, 0x2A1858), 0, .92f)
        );

    /// <summary>A mask under which the lower half of a picture fades into what lies behind it.</summary>
    public static Sprite FadeToBelow =>
        Surfaces.Paint(
            "fade to below",
            8,
            256,
            default,
            0,
            (p, box) =>
            {
                // The upper 128 units stay fully opaque, and the fade from 1 to 0 fills the lower
                // 128. They meet at the same alpha, so no step shows.
                p.Box(box.Left, box.Top, box.Width, box.Height / 2, Tint.White, 1, 1);
                p.Box(box.Left, box.Top + box.Height / 2, box.Width, box.Height / 2, Tint.White, 1, 0);
            }
        );

    /// <summary>Over a wide picture: its white edge, and the dark foot on which its words stand.</summary>
    public static Sprite PictureShade(int width, int height) =>
        Surfaces.Paint(
            "picture shade",
            width,
            height,
            default,
            0,
            static (p, box) =>
            {
                using var kite = Shapes.Kite(box, 40);
                // Counts from 0 and not from the box, which fits only because the margin here is 0
                // and the box starts at the origin. At a height of 200 the foot starts at 70 and
                // gets darker over 130 units.
                p.Inside(kite, () => p.Box(0, box.Height * .35f, box.Width, box.Height * .65f, Tint.Night900, 0, .88f));
                p.Edge(kite, 4, Tint.White);
            }
        );

    /// <summary>
    /// The wide margin of 74 is room for the lime glow, so a field of 580 by 108 is painted on a
    /// canvas of 728 by 256. It has no border, as it is made for this one size.
    /// </summary>
    public static Sprite StartField =>
        Surfaces.Paint(
            "start field",
            580,
            108,
            default,
            74,
            (p, box) =>
            {
                using var slat = Shapes.Slat(box, 18);
                p.Glow(slat, 26, Tint.Lime, .3f);
                p.Fill(slat, Tint.Night800, .82f);
                p.Edge(slat, 3, Tint.Lime, .95f);
            }
        );
}
