/*
 * Paints the symbols of items, products, letters, title plates and card backgrounds onto a Painter
 * that the caller supplies; nothing is returned or kept. Paint chooses by category and turns the
 * id into a name, a list index or a call of a helper such as Jar, Pin or Stamp, and Product falls
 * back on Paint or Prisms. Item icons use fixed coordinates around (100, 100), so they expect a
 * canvas of 200 by 200, while TitlePlate and both CardGround methods measure from the painter's
 * width and height.
 */
using Vortan.Content.World;
using Vortan.Data.Player;
using Vortan.Look;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.Pictures;

/// <summary>What lies in the chest, without a frame: the kit adds frames by rarity.</summary>
internal static class ItemPictures
{
    /// <summary>
    /// Middle is half the side of a 200 unit icon; a thing of size Large centred there leaves 16
    /// units free on either side.
    /// </summary>
    private const float Middle = 100,
        Large = 168;

    /// <summary>
    /// Sorted by the enum's numeric values, so the indices that Paint and Flag work out depend on
    /// those numbers and not on the order of declaration.
    /// </summary>
    private static readonly Wind[] winds = Enum.GetValues<Wind>();

    /// <summary>
    /// A category without a case ends in the exception below, so a new kind of item needs its case
    /// here before it can be painted.
    /// </summary>
    public static void Paint(Painter p, Category category, int id)
    {
        void Show(string name, Blend2 tint = default, uint accent = Tint.Gold, float size = Large) =>
            Things.Get(name).Paint(p, Middle, Middle, size, tint, accent);

        switch (category)
        {
            case Category.STONE:
                p.Icon("gem", Middle, Middle, 160);
                break;
            case Category.QUIB:
                p.Icon("coin", Middle, Middle, 160);
                break;
            case Category.SOUL:
                // The tens hold the wind, counted from 1, and the units the size: id 23 is
                // winds[1] in size 3. Ids below 10 have no wind and fail on the index.
                Jar(p, winds[id / 10 - 1], id % 10);
                break;
            case Category.PIECE:
                // Ids count from 1 here, so 1 is the button and 3 the letter; others are out of
                // range.
                Show(((string[])["button", "shell", "letter"])[id - 1]);
                break;
            case Category.MULTI_SHARD:
                Show(
                    "ribbon",
                    id switch
                    {
                        Items.StarterRibbon => (0xD8FFF4, 0x6CCFC0),
                        Items.HarbourRibbon => (0xE4F0FF, 0x7AA8E0),
                        Items.VeteranRibbon => (0xFFDCEC, 0xE0709C),
                        _ => (Tint.White, 0xC8BCE0),
                    },
                    Tint.Lime
                );
                break;
            case Category.TRAINING:
                Show("whistle");
                break;
            case Category.EXCHANGE:
                Pin(p, id, Middle, Middle, Large);
                break;
            case Category.GASHA_TICKET:
                Ticket(p, (0xFF9A78, 0xD92E5C), "kite");
                break;
            case Category.SKIP_TICKET:
                Ticket(p, (0x7AF0E4, 0x1A96A4), "fast");
                break;
            case Category.TOURNAMENT_TICKET:
                Ticket(p, (0xB48CFF, 0x6C3FD8), "trophy");
                break;
            case Category.ENERGY_TICKET:
                Show("bun", size: id == Items.Roll ? Large * .7f : Large);
                break;
            case Category.ENERGY_TANK:
                Show("tank");
                // Painted after the tank so that it lies on top, a little below the middle.
                p.Icon("bolt", Middle, 116, 62, Tint.White);
                break;
            case Category.CONTENTS_TRIGGER_KEY:
                Show("key");
                break;
            case Category.GENERAL:
                Show(
                    id == 1 ? "chest"
                    : id == 2 ? "list"
                    : "needle"
                );
                break;
            case Category.WISHORB:
                Stamp(p, id);
                break;
            // Id 0 stands for equipment in general and borrows the picture of thing 35. The
            // guarded case must come before the plain one, which would otherwise take id 0 too.
            case Category.EQUIPMENT when id == 0:
                Show("35");
                break;
            case Category.EQUIPMENT:
                Show($"{id}");
                break;
            case Category.AVATAR_COSTUME:
                Portraits.Clothes(p, Cast.Get("Wren"), "Wren" + new Clothes(id, HeroLook.Usual).Mark);
                break;
            case Category.AVATAR_ACCESSORY:
                Show(((string[])["goggles", "scarf", "anklebells", "paperhat", "pinwheel"])[id - 1]);
                break;
            case Category.PVP_MESSAGE:
                Show("flag", Flag(id));
                break;
            case Category.FORM_CHANGE:
                Portraits.Icon(p, Cast.Get("Wren"), Battle.Windborne.Forms[id - 1].Name);
                break;
            case Category.TITLE:
                // Titles share the look of plate 1, whatever their id.
                TitlePlate(p, 1);
                break;
            case Category.FLARION_POINT:
                p.Icon("star", Middle, Middle, 150, Tint.Gold);
                break;
            case Category.MISSIONPLAN_POINT:
                p.Icon("map", Middle, Middle, 150, Tint.Aqua);
                break;
            case Category.SHARD or Category.PLENTY_SHARD:
                // The id is that of a fighter; First throws if nobody in the cast has it.
                Portraits.Ribbon(p, Cast.All.First(member => member.Id == id), category == Category.PLENTY_SHARD);
                break;
            default:
                throw new ArgumentException($"No picture of {category} {id}.");
        }
    }

    /// <summary>The dearer the offer, the higher the heap.</summary>
    public static void Prisms(Painter p, int rows)
    {
        // Small piles have larger prisms.
        var scale = 165f / (76 + (rows - 1) * 50);
        // Rows go from the widest at the bottom to the single prism on top, so upper ones overlap
        // lower ones. The scale keeps the heap 165 wide: three rows give .9375, prisms of 71.25
        // and outer centres 46.875 from the middle. Zero rows paint nothing.
        for (var row = rows; row >= 1; row--)
        for (var i = 0; i < row; i++)
            p.Icon("gem", Middle + (i - (row - 1) / 2f) * 50 * scale, Middle + (row - (rows + 1) / 2f) * 40 * scale, 76 * scale);
    }

    /// <summary>Prisms by their number; packs and passes show what is special about them.</summary>
    public static void Product(Painter p, World.Product product)
    {
        // The order decides: the bakery pass is picked out before other passes, then voyages, then
        // packs by their first extra. An empty list of extras doesn't match the pattern, and then
        // the product's id serves as the number of rows, so product 4 is a heap of four rows.
        if (product.Pass == Offers.BakeryPass)
            Things.Get("bun").Paint(p, Middle, Middle, 150);
        else if (product.Pass > 0)
        {
            p.Icon("gem", Middle - 10, 86, 110);
            p.Icon("calendar", Middle + 46, 148, 72);
        }
        else if (product.IsVoyage)
            Things.Get("boat").Paint(p, Middle, Middle, 160, (Tint.LimeHigh, Tint.Lime));
        else if (product.Extras is [var first, ..])
            Paint(p, first.Category, first.Id);
        else
            Prisms(p, product.Id);
    }

    /// <param name="isSealed">For special deliveries: a larger letter with ribbon and seal.</param>
    public static void Slip(Painter p, int size, bool isSealed)
    {
        // A sealed letter has one fixed size, while a plain one grows with the job: size 3 gives
        // 145.
        if (isSealed)
            Things.Get("sealed").Paint(p, Middle, Middle - 4, 172);
        else
            Things.Get("letter").Paint(p, Middle, Middle, 100 + size * 15);
        // One dot for each step of size, centred as a group: size 3 puts them at 76, 100 and 124.
        for (var i = 0; i < size; i++)
            p.Disc(Middle + (i - (size - 1) / 2f) * 24, 178, 8, Tint.Lime);
    }

    /// <summary>
    /// Works on any canvas shape, since it serves both as a wide plate and as a square item icon.
    /// </summary>
    public static void TitlePlate(Painter p, int plate)
    {
        // Colours repeat after three plates, so plate 4 looks like plate 1. Plates count from 1; 0
        // would give index -1.
        Blend2 color = ((Blend2[])[(0x8E6ACF, 0x422E72), (0xFFB27A, 0xC8403A), (0x7AE0D4, 0x1A7A8A)])[(plate - 1) % 3];
        // The smaller limit wins: 640 by 120 gives a height of 104, and 200 by 200 gives 84,
        // centred from top to bottom.
        var height = Math.Min(p.Height - 16, p.Width * .42f);
        using var slat = Shapes.Slat(Shapes.Area(8, (p.Height - height) / 2, p.Width - 16, height), 16);
        p.Shadow(slat, 4, 6);
        p.Fill(slat, color);
        p.Streaks(slat, slat.Bounds, .2f);
        p.Edge(slat, 4, (Tint.GoldHigh, Tint.GoldLow));
    }

    /// <summary>Without a fighter, all kinds of cards look the same.</summary>
    public static void CardGround(Painter p, string sign)
    {
        // Floats, so that the shares of width and height below keep their fractions.
        var (width, height) = ((float)p.Width, (float)p.Height);
        p.Box(
            0,
            0,
            width,
            height,
            sign switch
            {
                "trophy" => (0x8A5AE0, 0x2A1470),
                "feather" => (0x8AC8F0, 0x2A6AB0),
                _ => Emblem.Attributes["LGT"],
            }
        );
        p.Rays(width / 2, height * .42f, height, 14, .2f);
        if (sign == "trophy")
        {
            p.Icon(sign, width * .42f, height * .44f, width * .74f, Tint.White, Tint.Gold);
            return;
        }
        // Six signs alternate between a left and a right column while stepping down from .14 to
        // .89 of the height.
        for (var i = 0; i < 6; i++)
        {
            var (x, y) = (width * (i % 2 == 0 ? .26f : .74f), height * (.14f + .15f * i));
            if (sign == "feather")
                Things.Get(sign).Paint(p, x, y, width * .34f);
            else
                p.Kite(x, y, width * .2f, Tint.White, Tint.Gold, 24);
        }
    }

    /// <summary>What lies behind the sign of a card; the game cuts it to its shape.</summary>
    /// <param name="figure">A fighter, or the hero in an outfit.</param>
    /// <param name="kind">One of <see cref="Data.Master.PictureBundles.CardKinds"/>: each shows the fighter from another side.</param>
    public static void CardGround(Painter p, string figure, string kind)
    {
        var (width, height) = ((float)p.Width, (float)p.Height);
        // How near the fighter is, where the face lies, and from where the light falls.
        var (zoom, x, y, isMirrored, tilt, light) = kind switch
        {
            "Strike" => (1.25f, .42f, .40f, false, -12f, new Vector2(0, 1)),
            "Shot" => (.95f, .38f, .42f, true, 0f, new(1, .3f)),
            "Special" => (1.65f, .40f, .42f, false, 6f, new(.42f, .46f)),
            "Extra" => (1.1f, .44f, .42f, true, 12f, new(1, 1)),
            "Ultimate" => (.9f, .46f, .40f, false, 0f, new(.5f, .36f)),
            _ => (1.4f, .40f, .42f, true, -6f, new(.5f, 1)),
        };
        // The point of the bust, as shares of its width and height, that is laid on the face
        // position chosen above.
        const float FaceX = .5f,
            FaceY = .47f;
        // One kind has a differently named key among the arts; the others are found by their lower
        // case name.
        var sky = Emblem.Arts[kind == "Arousal" ? "awakening" : kind.ToLowerInvariant()];
        p.Box(0, 0, width, height, (Tint.Mix(sky.Top, Tint.White, .4f), sky.Bottom));
        p.Orb(width * light.X, height * light.Y, width * .9f, Tint.White, .8f);
        p.Rays(width * light.X, height * light.Y, height * 1.5f, 18, .34f, Tint.White);
        var (bust, size) = (Studio.Card(figure, 1.04f, .55f), new Vector2(width, width * 1.4f) * zoom);
        // Shifts the bust until its face point meets the chosen spot. Strike on a 250 wide card
        // makes it 312.5 wide with the face at 105, so its left edge is at -51.25, outside the
        // card.
        var place = Shapes.Area(width * x - size.X * FaceX, height * y - size.Y * FaceY, size.X, size.Y);
        p.Canvas.Save();
        // Turning about the face keeps it in place at any tilt.
        p.Canvas.RotateDegrees(tilt, width * x, height * y);
        // Mirrors about the face too. Coming after the rotation, it acts on the bust first, so the
        // tilt keeps its direction on the card.
        if (isMirrored)
            p.Canvas.Scale(-1, 1, width * x, 0);
        // Wide coloured halo, then narrow one, then the bust, so that each lies over the one
        // before.
        p.Halo(bust, place, width * .05f, sky.Top, .9f);
        p.Halo(bust, place, width * .012f);
        p.Picture(bust, place);
        p.Canvas.Restore();
    }

    /// <summary>
    /// Size 1 and 2 have their own heights; any other size gets the tallest jar.
    /// </summary>
    private static void Jar(Painter p, Wind wind, int size)
    {
        var tint = Emblem.Attributes[Cast.Code(wind)];
        var height =
            size == 1 ? 122
            : size == 2 ? 146
            : 170;
        // Its sign stands above the number that the frame writes below.
        const float Center = 92;
        // The glow's value rises with the size: .2, .4 and .6 for sizes 1 to 3.
        p.Orb(Middle, Middle, 96, tint.Top, size * .2f, mode: SkiaSharp.SKBlendMode.SrcOver);
        Things.Get("jar").Paint(p, Middle, Center, height, tint);
        // Offset and size are shares of the jar's height, so the sign keeps its place on a jar of
        // any size.
        p.Icon(Cast.Code(wind), Middle, Center + height * .14f, height * .36f, Tint.White);
    }

    /// <summary>
    /// Place and size come from the caller, so a pin can also be part of a larger picture. Unlisted
    /// pins get the cream enamel and the two kites.
    /// </summary>
    internal static void Pin(Painter p, int pin, float x, float y, float size)
    {
        // The u suffixes make the pairs uint; without them the conditional would be a pair of int
        // before its conversion to Blend2.
        Blend2 enamel =
            pin == Items.BunPin ? (0xFF8AB0u, 0xC8306Au)
            : pin == Items.BellPin ? (0x8E8CFFu, 0x4A3AB0u)
            : pin == Items.RibbonPin ? (0x6FE0C8u, 0x1E8C78u)
            : (0xFFF4E0u, 0xD8C0A0u);
        Things.Get("pin").Paint(p, x, y, size, enamel);
        // The ribbon is set apart because it needs its own tint and accent.
        if (pin == Items.RibbonPin)
            Things.Get("ribbon").Paint(p, x, y, size * .55f, (Tint.White, 0xD8F4EC), Tint.Gold);
        else
            Things
                .Get(
                    pin == Items.BunPin ? "bun"
                    : pin == Items.BellPin ? "bell"
                    : "twokites"
                )
                .Paint(p, x, y, size * .55f);
    }

    private static void Ticket(Painter p, Blend2 tint, string sign)
    {
        Things.Get("ticket").Paint(p, Middle, Middle, 180, tint);
        p.Icon(sign, 82, 100, 58);
    }

    /// <summary>Paper with a cut edge and one motif for each wish.</summary>
    private static void Stamp(Painter p, int wish)
    {
        // One colour for each wish from 0 to 6; a higher number is out of range.
        uint[] colors = [0x2F9BFF, 0x24C274, 0xB161FF, 0xFFC21A, 0xFF8A5A, 0x35DCD2, 0xFF6FA4];
        using var paper = Shapes.Build(path => path.AddRect(Shapes.Area(28, 20, 144, 160)));
        p.Shadow(paper, 4, 6, .5f);
        p.Fill(paper, Tint.Paper);
        // Ten holes along each edge, 16 apart across and 17.8 down, which span the paper's 144 by
        // 160. Corners are punched twice, which changes little.
        for (var i = 0; i <= 9; i++)
            foreach (var (x, y) in new[] { (28 + i * 16f, 20f), (28 + i * 16f, 180f), (28f, 20 + i * 17.8f), (172f, 20 + i * 17.8f) })
            {
                // DstOut erases what is already painted, by the opacity of the white and not its
                // colour. Paper and shadow must therefore be painted before, and the coloured
                // field after.
                using var hole = Shapes.Circle(x, y, 5);
                p.Fill(hole, Tint.White, mode: SkiaSharp.SKBlendMode.DstOut);
            }
        p.Box(42, 34, 116, 132, (Tint.Mix(colors[wish], Tint.White, .35f), colors[wish]));
        // Wish 0 has a numbered thing; the others take theirs by index, from the mill for 1 to the
        // duck for 6.
        if (wish == 0)
            Things.Get("102").Paint(p, Middle, Middle, 92);
        else
            Things.Get(((string[])["", "mill", "lantern", "bell", "bun", "feather", "duck"])[wish]).Paint(p, Middle, Middle, 92);
    }

    /// <summary>
    /// Shifts the signals along seven winds: signal 2 takes the first, 1 the seventh and 0 the
    /// sixth.
    /// </summary>
    private static Blend2 Flag(int signal) => Emblem.Attributes[Cast.Code(winds[(signal + 5) % 7])];
}
