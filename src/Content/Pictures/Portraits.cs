/*
 * Paints a fighter's likeness into frames cut as kites, and into a round ribbon. Frames are
 * clipped first and then filled from back to front, so the order of the calls decides what covers
 * what. Figures come from Studio, which draws a texture on first need and shares it between
 * pictures, while the colours follow from the member's wind. Nothing is kept here between calls.
 */
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Look;

namespace Vortan.Content.Pictures;

/// <summary>Fighters on their grounds: icons, cards and ribbons.</summary>
internal static class Portraits
{
    /// <summary>Fills the whole field; the frame of the rarity comes from the kit.</summary>
    /// <param name="form">The name of an unusual form or outfit.</param>
    public static void Icon(Painter p, CastMember member, string? form = null) => OnGround(p, member, Studio.Face(form ?? member.Name));

    /// <summary>The same face for any ground.</summary>
    public static void Cutout(Painter p, CastMember member) => Inside(p, () => Face(p, Studio.Face(member.Name)));

    /// <summary>An outfit or accessory, on the hero.</summary>
    public static void Clothes(Painter p, CastMember member, string dressed) => OnGround(p, member, Studio.Clothes(dressed));

    /// <summary>
    /// The figure may show another form or outfit, but the ground takes its colours from the
    /// member, so all looks of one fighter share them.
    /// </summary>
    private static void OnGround(Painter p, CastMember member, Texture figure) =>
        Inside(
            p,
            () =>
            {
                Ground(p, WindOf(member));
                Face(p, figure);
            }
        );

    private static void Face(Painter p, Texture figure)
    {
        p.Halo(figure, Shapes.Area(0, 0, p.Width, p.Width), 4, alpha: .85f);
        p.Picture(figure, Shapes.Area(0, 0, p.Width, p.Width));
    }

    /// <summary>Cuts a face to its frame.</summary>
    private static void Inside(Painter p, Action paint)
    {
        // Width serves for both sides, as in Face, so the figure fills a square at the top left
        // whatever the height is.
        var size = p.Width;
        using var field = Shapes.Kite(Shapes.Area(0, 0, size, size), size * .2f, size * .06f);
        p.Inside(field, paint);
    }

    /// <inheritdoc cref="Icon"/>
    /// <param name="heroForm">Its number: another form has another sky.</param>
    public static void Card(Painter p, CastMember member, string? form = null, int heroForm = 0)
    {
        // These cuts are fixed, while Awakened takes shares of the width; at a width of 600 both
        // give 60 for the first.
        using var field = Shapes.Kite(Shapes.Area(0, 0, p.Width, p.Height), 60, 16);
        p.Inside(
            field,
            () =>
            {
                Ground(p, heroForm > 0 ? Emblem.SkyOf(heroForm) : WindOf(member));
                // Starts 30 above the field and ends 30 below it, so the clip hides both ends.
                using var slat = Shapes.Slat(Shapes.Area(p.Width * .1f, -30, p.Width * .66f, p.Height + 60), 2);
                p.Fill(slat, Tint.White, .2f, .05f);
                p.Rays(p.Width * .5f, p.Height * .36f, p.Height, 14, .14f);
                // Share and middle belong to the key in Studio, so other numbers mean one more
                // texture. It is drawn at 600 by 840, and a place of other proportions than 5:7
                // does not match it.
                var (bust, place) = (Studio.Card(form ?? member.Name, .95f, .563f), Shapes.Area(0, 0, p.Width, p.Height));
                p.Halo(bust, place, 5);
                p.Halo(bust, place, 26, alpha: .8f);
                p.Picture(bust, place);
                // Comes last to lie over the bust too: at a height of 840 it covers everything
                // from 604.8 down.
                p.Box(0, p.Height * .72f, p.Width, p.Height * .28f, (0x4A3490, Tint.Night800), 0, .92f);
            }
        );
    }

    /// <summary>The awakened fighter: gold in the background, with rising kites.</summary>
    public static void Awakened(Painter p, CastMember member)
    {
        var (width, height) = ((float)p.Width, (float)p.Height);
        using var field = Shapes.Kite(Shapes.Area(0, 0, width, height), width * .1f, width * .03f);
        p.Inside(
            field,
            () =>
            {
                p.Box(0, 0, width, height, (0xFFF6C8, Tint.Mix(0xE08A1A, Studio.Deep(member.Name), .35f)));
                p.Orb(width * .5f, height * .34f, width * .8f, Tint.White, .9f);
                p.Rays(width * .5f, height * .34f, height, 18, .34f, Tint.GoldHigh);
                // Places are shares of width and height, sizes of the width alone: on 600 by 840
                // the first kite gets 96, 134.4 and size 96.
                foreach (var (x, y, size) in new[] { (.16f, .16f, .16f), (.84f, .12f, .12f), (.9f, .44f, .18f), (.1f, .56f, .12f) })
                    p.Kite(width * x, height * y, width * size, Tint.White, Studio.Light(member.Name), 24);
                var (bust, place) = (Studio.Card(member.Name, 1.04f, .55f), Shapes.Area(0, 0, width, height));
                p.Halo(bust, place, width * .05f, 0xFFB81F, .9f);
                p.Halo(bust, place, width * .01f);
                p.Picture(bust, place);
                p.Box(0, height * .74f, width, height * .26f, (0x8A4A10, 0x4A1E2A), 0, .85f);
            }
        );
    }

    /// <summary>The fighter's face in a rosette, tied with a bow.</summary>
    public static void Ribbon(Painter p, CastMember member, bool gold)
    {
        var (light, deep) = gold ? (0xFFE07Au, 0xC8841Au) : (Studio.Light(member.Name), Studio.Deep(member.Name));
        Things.Get("ribbon").Paint(p, 100, 122, 150, (light, deep), gold ? Tint.White : Tint.Gold);
        // Places here are fixed and do not grow with the painter: the disc reaches 162 across and
        // 138 down.
        using var disc = Shapes.Circle(100, 76, 62);
        p.Shadow(disc, 4, 6, .5f);
        p.Fill(disc, (light, deep));
        using var inner = Shapes.Circle(100, 76, 53);
        p.Inside(
            inner,
            () =>
            {
                Ground(p, WindOf(member));
                // The square is centred on the disc at 100, 76; its half side of 56 exceeds the
                // radius of 53, so the clip rounds it off.
                p.Picture(Studio.Face(member.Name), Shapes.Area(44, 20, 112, 112));
            }
        );
        p.Ring(100, 76, 57, 7, gold ? 0xFFF4C4 : Tint.White);
    }

    private static Blend2 WindOf(CastMember member) => (Studio.Light(member.Name), Studio.Deep(member.Name));

    private static void Ground(Painter p, Blend2 tint)
    {
        p.Box(0, 0, p.Width, p.Height, (Tint.Mix(tint.Top, Tint.White, .3f), tint.Bottom));
        // Placed by the painter's size even under the ribbon's small circle: at a width of 200 it
        // spans 104 to 172.
        using var slat = Shapes.Slat(Shapes.Area(p.Width * .52f, -10, p.Width * .34f, p.Height + 20), 2);
        p.Fill(slat, Tint.White, .18f);
    }
}
