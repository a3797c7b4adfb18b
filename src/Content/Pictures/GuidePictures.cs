/*
 * Draws the pictures of the player's guide, and a few related pictures that bring their own
 * background. Guide is the way in for numbered pages: it lays down a common backdrop, then runs
 * one of the hand-placed compositions in pages or hands a short text from rows to Row, which
 * spaces its signs evenly. Both kinds rest on the private helpers at the end, which mostly take a
 * centre and a size. Nothing is kept between calls except the two fixed arrays, and whatever is
 * painted later lies over what came before, so the order of calls is part of each picture.
 */
using SkiaSharp;
using Vortan.Content.World;
using Vortan.Look;

namespace Vortan.Content.Pictures;

/// <summary>
/// What the guide shows beside its words, one picture for each page. They do without words and numbers, so that a player who
/// doesn't read still understands: a hand for what to do, an arrow for the result.
/// </summary>
internal static class GuidePictures
{
    /// <summary>
    /// Guide pages place things by fixed coordinates within this space and don't ask the painter
    /// for its size, so Guide needs a painter of these measures. Changing a number here moves only
    /// what is reckoned from it, such as Middle, and leaves the written-out positions behind.
    /// </summary>
    public const int Width = 1016,
        Height = 580;
    /// <summary>
    /// The usual height for a row of things, 290. Ribbon and Row have no y of their own and use
    /// this one, so they fit only the guide's canvas.
    /// </summary>
    private const float Middle = Height / 2f;

    /// <summary>
    /// The place in this array is the page number less one. A picture put in between moves all
    /// later ones, and the rows too, since Guide counts those from the end of this array.
    /// </summary>
    private static readonly Action<Painter>[] pages =
    [
        // Who fights, and who stays behind
        static p =>
        {
            foreach (var (i, name) in new[] { "Wren", "Neri", "Kesh" }.Index())
                p.Face(name, 300 + i * 210, 180, 180, isChosen: true);
            foreach (var (i, name) in new[] { "Cob", "Brill", "Pim" }.Index())
            {
                // These stand under the fighters above: 330, 510 and 690 against 300, 510 and 720,
                // so both rows share the centre 510.
                p.Face(name, 330 + i * 180, 470, 120);
                p.Icon("up", 330 + i * 180, 350, 70, Tint.Lime);
            }
        },
        // Harvest
        static p =>
        {
            p.Person("Brill", 200, 540);
            p.Arrow(350, Middle, 450, Middle);
            foreach (
                var (pin, x, y, size) in new[]
                {
                    (Items.BunPin, 530, 205, 140),
                    (Items.BellPin, 610, 340, 150),
                    (Items.BunPin, 510, 415, 110),
                }
            )
                ItemPictures.Pin(p, pin, x, y, size);
            p.Arrow(690, Middle, 770, Middle);
            Things.Get("chest").Paint(p, 890, Middle, 220);
        },
        // Trials
        static p =>
        {
            foreach (var (i, name) in new[] { "Neri", "Cob", "Gorse" }.Index())
            {
                // A stair towards the upper right: (480, 440), (680, 290), (880, 140). The index
                // also picks the frame, so Emblem.Rarities needs an entry for each step.
                var (x, y) = (480 + i * 200, 440 - i * 150);
                p.Face(name, x, y, 160, Emblem.Rarities[i]);
                // The last face has nothing to climb to. The first arrow runs from (550, 345) to
                // (610, 295), about 78 long, which leaves a shaft of some 36 behind the head.
                if (i < 2)
                    p.Arrow(x + 70, y - 95, x + 130, y - 145);
            }
            p.Person("Wren", 200, 540);
        },
        // Tales
        static p =>
        {
            p.Person("Lull", 210, 560);
            p.Person("Alder", 806, 560, mirrored: true);
            p.Icon("book", 508, Middle, 250, Tint.White, Tint.Lime);
        },
        // Specials
        static p =>
        {
            p.Person("Toll", 780, 600, mirrored: true);
            p.Face("Wren", 180, 180, 200, isChosen: true);
            p.Face("Ione", 300, 400, 200);
            Things.Get("twokites").Paint(p, 510, Middle, 210);
        },
        static p =>
        {
            p.Icon("gift", 300, Middle, 320, Tint.White, Tint.Coral);
            p.Arrow(500, Middle, 620, Middle);
            p.Icon("crown", 770, Middle, 260, Tint.Gold, Tint.White);
        },
        static p =>
        {
            p.Face("Wren", 220, Middle, 260);
            p.Icon("home", 508, Middle, 230, Tint.White, Tint.Lime);
            p.Face("Cob", 796, Middle, 260);
        },
        // Prisms for pebbles
        static p =>
        {
            p.Person("Tovi", 800, 620);
            // The tile has to come before the sign, or it would cover it; the touch comes last,
            // over the lower right of both.
            p.Slot(290, Middle, 320);
            p.Icon("gem", 290, Middle, 220);
            p.Touch(430, 430, .7f);
        },
        // A friend lends an art, and a straw man is hit by it
        static p =>
        {
            p.Face("Ione", 210, Middle, 280);
            p.Icon("heart", 340, 130, 130, Tint.Gold);
            p.Arrow(380, Middle, 500, Middle);
            p.Person("Wren", 780, 620);
        },
        // Codes
        static p =>
        {
            p.Slot(290, Middle, 340);
            p.Icon("search", 290, Middle, 220);
            p.Arrow(490, Middle, 610, Middle);
            p.Face("Cob", 790, Middle, 300, isChosen: true);
        },
        // Level limits
        static p =>
        {
            foreach (var (i, name) in new[] { "Pim", "Wren", "Kesh" }.Index())
            {
                p.Face(name, 210 + i * 300, 220, 230);
                // The step begins at 95, which is the face's centre 210 less half its size of 230,
                // so each one lies exactly below its face.
                using var step = Shapes.Kite(Shapes.Area(95 + i * 300, 380, 230, 110), 26, 8);
                p.Shadow(step, 6, 8);
                p.FillAcross(step, Emblem.Rarities[1]);
            }
        },
        // Titles raise all fighters
        static p =>
        {
            p.Icon("crown", 220, Middle, 250, Tint.Gold, Tint.White);
            p.Arrow(390, Middle, 510, Middle);
            // The remainder is taken before the product, so the heights go 230, 360, 230 and the
            // middle face hangs lower.
            foreach (var (i, name) in new[] { "Wren", "Cob", "Brill" }.Index())
                p.Face(name, 610 + i * 150, 230 + i % 2 * 130, 170);
            p.Icon("up", 905, 130, 110, Tint.Lime);
        },
        // A letter calls the heron
        static p =>
        {
            Things.Get("letter").Paint(p, 250, Middle, 280);
            p.Arrow(430, Middle, 550, Middle);
            p.Icon("star", 760, Middle, 260, Tint.Gold, Tint.White);
            p.Touch(420, 440, .7f);
        },
        // Ranks, and what lies on each
        static p =>
        {
            for (var i = 0; i < 3; i++)
            {
                // Each step rises by 110: the tops are at 430, 320 and 210. The added 40 carries
                // the lower edge to 620, past the canvas, so that the steps seem to stand on the
                // ground.
                var (x, top) = (210 + i * 300, 430 - i * 110);
                using var step = Shapes.Kite(Shapes.Area(x - 130, top, 260, Height - top + 40), 26, 8);
                p.Shadow(step, 6, 8);
                p.FillAcross(step, Emblem.Rarities[i]);
                if (i < 2)
                    p.Icon("gift", x, top - 80, 130, Tint.White, Tint.Coral);
            }
            // Placed by hand on the third step: the centre at 122 and half of 170 end at 207, just
            // above its top of 210. If the formula for the steps changes, this and the crown must
            // be moved as well.
            p.Face("Wren", 810, 122, 170, isChosen: true);
            p.Icon("crown", 932, 70, 90, Tint.Gold, Tint.White);
        },
        // From landing to landing, each time with others
        static p =>
        {
            // The first inner array must keep its new[]: the bracketed ones have no type of their
            // own and take string[] from it.
            foreach (var (i, names) in new[] { new[] { "Cob", "Brill" }, ["Neri", "Kesh"], ["Wren", "Ione"] }.Index())
            {
                var (x, top) = (190 + i * 318, 420 - i * 120);
                using var landing = Shapes.Kite(Shapes.Area(x - 148, top, 296, Height - top + 40), 26, 8);
                p.Shadow(landing, 6, 8);
                p.FillAcross(landing, Emblem.Rarities[0]);
                // The two faces stand 66 to either side of the landing's centre and end 15 above
                // its top. Only the highest pair gets the chosen frame.
                foreach (var (j, name) in names.Index())
                    p.Face(name, x - 66 + j * 132, top - 76, 122, isChosen: i == 2);
            }
            p.Icon("up", 190, 130, 150, Tint.Lime);
        },
        // Three of six against three
        static p =>
        {
            foreach (var (i, name) in new[] { "Rook", "Hester", "Maro" }.Index())
                p.Face(name, 308 + i * 200, 120, 170);
            p.Icon("duel", 508, Middle, 130, Tint.White, Tint.Lime);
            // Even places are the chosen ones, Wren, Ione and Kesh, so that three of the six stand
            // out and match the three opponents above.
            foreach (var (i, name) in new[] { "Wren", "Cob", "Ione", "Brill", "Kesh", "Pim" }.Index())
                p.Face(name, 103 + i * 162, 462, 140, isChosen: i % 2 == 0);
        },
        // Fighters who are strong this season count more
        static p =>
        {
            p.Face("Cob", 230, 350, 220);
            p.Icon("up", 230, 170, 90, Tint.White);
            p.Face("Tovi", 640, 330, 320, isChosen: true);
            foreach (var x in new[] { 540, 640, 740 })
                p.Icon("up", x, 100, 100, Tint.Lime);
            p.Icon("crown", 880, 250, 150, Tint.Gold, Tint.White);
        },
        // Four weeks, and then the best of all
        static p =>
        {
            p.Icon("calendar", 230, Middle, 300, Tint.White, Tint.Lime);
            p.Arrow(430, Middle, 550, Middle);
            p.Icon("trophy", 780, Middle, 330, Tint.Gold, Tint.White);
        },
        // One goes, another comes
        static p =>
        {
            p.Person("Lull", 200, 520, alpha: .45f);
            p.Icon("clock", 400, 150, 150, Tint.White, Tint.Coral);
            p.Arrow(440, Middle + 40, 580, Middle + 40);
            p.Person("Toll", 790, 590, mirrored: true);
        },
        // Four difficulties, one after the other
        static p =>
        {
            foreach (var (i, color) in new[] { Tint.Lime, Tint.Gold, Tint.Coral, Tint.Violet }.Index())
            {
                // Signs stand 232 apart and are 150 wide, which leaves 82 between them. The arrow
                // of 60 fits there with 11 free at each end.
                p.Icon("duel", 160 + i * 232, Middle, 150, Tint.White, color);
                if (i < 3)
                    p.Arrow(246 + i * 232, Middle, 306 + i * 232, Middle);
            }
        },
        // The same victory brings something once more
        static p =>
        {
            p.Person("Wren", 200, 540);
            p.Arrow(350, Middle, 450, Middle);
            for (var i = 0; i < 3; i++)
                p.Icon("gem", 560 + i * 150, Middle + 60 - i * 60, 150);
        },
        // Chosen today, received tomorrow
        static p =>
        {
            foreach (var (i, sign) in new[] { "gem", "gift", "star" }.Index())
                p.Icon(sign, 170, 130 + i * 160, 120);
            // The fingertip lies on the second sign, whose centre is 130 + 160 = 290. That is the
            // gift, the same sign that the arrow leads to; a new order of the signs would break
            // the story.
            p.Touch(170, 290, .8f);
            p.Arrow(330, Middle, 600, Middle);
            p.Icon("gift", 790, Middle, 300, Tint.White, Tint.Coral);
        },
        // A blank ribbon becomes that of a fighter
        static p =>
        {
            p.Ribbon("blank", 230, 220);
            p.Arrow(390, Middle, 560, Middle);
            p.Face("Wren", 760, Middle, 260, isChosen: true);
        },
    ];

    /// <summary>
    /// The other pages show a row: fighters, also with the frame of their rarity (#), ribbons (*), things (=), signs, and an arrow for
    /// what comes of it.
    /// </summary>
    private static readonly string[] rows =
    [
        "Wren > up",
        "*own > star",
        "check check check > gift",
        "Wren > up up",
        "lock > star",
        "Kesh clock > up",
        "Cob heart > up",
        "Tovi map > gift",
        "mission > up gift",
        "ring > Wren",
        "coin =jar > star",
        "cloak charm > Wren",
        "bolt > =tank",
        "fast > gift",
        "Neri heart fist shield",
        "Cob > pause",
        "swap > trophy",
        "book book > ring",
        "ring ring > star",
        "ring crown",
        "Wren Kesh Cob > check",
        "*blank > Ione",
        "*gold > Kesh crown",
        "crown > up up",
        "Kesh > crown up",
        "Wren guild Cob",
        "Pim > guild",
        "guild duel guild",
        "guild > gift gift",
        "heart book charm",
        "Wren heart Joss",
        "Cob Kesh Ione > Wren",
        "Tovi heart > gift",
        "star > gift swap",
        "map map map",
        "Kesh fist Cob > up",
        "plus plus plus > up",
        "ring minus > star",
        "#Neri #Cob #Kesh",
        "power > up",
        "up > bolt",
        "duel > gift",
        "Wren info",
        "calendar > mission",
        "map > gift",
        "Wren heart Ione",
    ];

    private static void Ribbon(this Painter p, string kind, float x, float size)
    {
        // Any kind other than gold and blank gets the lime cloth, so a misspelt one in a row shows
        // up as an ordinary ribbon and raises no error.
        var (cloth, knot) = kind switch
        {
            "gold" => ((Tint.GoldHigh, Tint.Gold), Tint.White),
            "blank" => ((Tint.White, 0xD8F4ECu), Tint.Gold),
            _ => ((Tint.LimeHigh, Tint.Lime), Tint.Gold),
        };
        Things.Get("ribbon").Paint(p, x, Middle, size, cloth, knot);
    }

    /// <summary>
    /// Reads a row as words with exactly one space between them; an empty word would fail at
    /// part[0]. The arrow is tested first, then the marks *, = and #, then a capital letter, which
    /// means a fighter. What remains is the name of an icon, so icon names must begin in lower
    /// case. The first word gets the lime accent or the chosen frame, if its kind has one.
    /// </summary>
    private static void Row(this Painter p, string row)
    {
        const float Side = 60,
            MostSize = 250;
        var parts = row.Split(' ');
        // An arrow is half as wide as a thing.
        var unit = (Width - 2 * Side) / parts.Sum(static part => part == ">" ? .5f : 1);
        // For "Wren > up" the words weigh 2.5, so the unit is 896 / 2.5 = 358.4 and the size stops
        // at 250. "Neri heart fist shield" weighs 4: a unit of 224 gives about 193. The factor
        // leaves a gap of at least 14 percent of a unit between neighbours.
        var (size, x) = (MathF.Min(MostSize, unit * .86f), Side);
        foreach (var (i, part) in parts.Index())
        {
            var width = part == ">" ? unit / 2 : unit;
            var middle = x + width / 2;
            if (part == ">")
                p.Arrow(middle - 52, Middle, middle + 52, Middle);
            else if (part[0] == '*')
                p.Ribbon(part[1..], middle, size);
            else if (part[0] == '=')
                Things.Get(part[1..]).Paint(p, middle, Middle, size, (Tint.LimeHigh, Tint.Lime));
            else if (part[0] == '#')
                p.Face(part[1..], middle, Middle, size, Emblem.Rarities[Cast.Get(part[1..]).Rarity]);
            else if (char.IsUpper(part[0]))
                p.Face(part, middle, Middle, size, isChosen: i == 0);
            else
                p.Icon(part, middle, Middle, size, Tint.White, i == 0 ? Tint.Lime : Tint.Gold);
            // Moves on by the full share and not by the painted size, so the row fills the space
            // between the side margins even when the size has been capped.
            x += width;
        }
    }

    /// <summary>What there is to do once the beginners' missions are over.</summary>
    public static void MoreToDo(this Painter p)
    {
        string[] signs = ["duel", "trophy", "friends", "map", "gift", "calendar", "guild", "film", "charm"];
        p.Box(0, 0, p.Width, p.Height, (Tint.Night600, Tint.Night800));
        p.Rays(p.Width / 2, p.Height / 2, p.Width, 10, .07f);
        // Nine signs fill three columns and three rows, with centres at 1/6, 3/6 and 5/6 of each
        // side. Sign 5, for example, falls in column 2 and row 1, at 5/6 of the width and half the
        // height. A tenth would land at 7/6 of the height, outside the picture. As the columns are
        // odd in number, the alternating colours form a chequerboard.
        foreach (var (i, sign) in signs.Index())
            p.Icon(
                sign,
                p.Width * (i % 3 * 2 + 1) / 6,
                p.Height * (i / 3 * 2 + 1) / 6,
                p.Width * .2f,
                Tint.White,
                i % 2 == 0 ? Tint.Lime : Tint.Gold
            );
    }

    /// <summary>Prisms become stamina.</summary>
    public static void Refill(this Painter p)
    {
        // The centre follows the painter, but the distances are fixed: the signs reach 390 to
        // either side, so the canvas must be at least 780 wide.
        var middle = p.Width / 2;
        p.Box(0, 0, p.Width, p.Height, (Tint.Night600, Tint.Night800));
        p.Rays(middle, p.Height / 2, p.Width, 10, .07f);
        p.Icon("gem", middle - 260, p.Height / 2, 260);
        p.Arrow(middle - 60, p.Height / 2, middle + 60, p.Height / 2);
        p.Icon("bolt", middle + 260, p.Height / 2, 260, Tint.White, Tint.Lime);
    }

    /// <summary>Three have fought and rest; the next three go on to the same opponents.</summary>
    public static void Tired(this Painter p)
    {
        // Apart from the background and the opponents' x, the places here are fixed numbers that
        // reach down to 860, so the canvas has to be at least that high.
        p.Box(0, 0, p.Width, p.Height, (Tint.Night600, Tint.Night800));
        p.Rays(p.Width / 2, p.Height / 2, p.Width, 10, .07f);
        foreach (var (i, name) in new[] { "Pim", "Gorse", "Dax" }.Index())
        {
            var x = p.Width / 2 + (i - 1) * 230;
            p.Face(name, x, 160, 190, [Tint.GoldHigh, Tint.Coral]);
            using var gauge = Shapes.Slat(Shapes.Area(x - 90, 272, 180, 22), 6);
            p.Fill(gauge, Tint.Night900);
            // Lies over the dark gauge from the same left edge and covers 70 of its 180, so the
            // opponents are seen to have lost more than half.
            using var rest = Shapes.Slat(Shapes.Area(x - 90, 272, 70, 22), 6);
            p.Fill(rest, (Tint.GoldHigh, Tint.Gold));
        }
        foreach (var (i, (tired, fresh)) in new[] { ("Wren", "Cob"), ("Neri", "Ione"), ("Kesh", "Brill") }.Index())
        {
            p.Face(tired, 110 + i * 115, 690 + i % 2 * 70, 150);
            p.Face(fresh, 560 + i * 115, 690 + i % 2 * 70, 150, isChosen: true);
        }
        // Must follow the loop, because it dims the faces already painted. It spans 20 to 430
        // across and 600 to 860 down, which takes in the tired three and ends before the fresh
        // ones, who begin at 485.
        using var veil = Shapes.Kite(Shapes.Area(20, 600, 410, 260), 40, 10);
        p.Fill(veil, Tint.Night800, .62f, .62f);
        p.Icon("clock", 225, 490, 150, Tint.White, Tint.Coral);
        p.Arrow(675, 570, 610, 350);
    }

    /// <summary>
    /// Pages count from 1. A number below 1 or past the last row fails with an index error, after
    /// the backdrop has been painted.
    /// </summary>
    public static void Guide(this Painter p, int page)
    {
        p.Scene("FestivalRing", Shapes.Area(0, 0, Width, Height), .42f);
        p.Box(0, 0, Width, Height, (Tint.Night600, Tint.Night800), .78f, .9f);
        using (var slat = Shapes.Slat(Shapes.Area(560, -20, 330, Height + 40), 2))
            p.Fill(slat, Tint.Violet, .16f, .06f);
        // With 23 composed pictures, page 23 is the last of them and page 24 shows the first row.
        // The 46 rows carry the numbers up to 69.
        if (page <= pages.Length)
            pages[page - 1](p);
        else
            p.Row(rows[page - 1 - pages.Length]);
    }

    /// <summary>Each wind of the circle beats the one that its arrow points to; the two in the middle hurt each other.</summary>
    public static void WindCircle(this Painter p)
    {
        const float Sign = 156,
            Far = 300,
            Gap = 21;
        // The order is the rule that the picture teaches: each wind beats the next, and the last
        // beats the first. Five of them stand 72 degrees apart; another number of winds needs
        // another angle below.
        Wind[] circle = [Wind.Ember, Wind.Leaf, Wind.Spark, Wind.Swirl, Wind.Tide];
        // The centre lies 26 lower because five signs with one at the top reach further up than
        // down: 378 above the centre, about 321 below it. The shift brings the whole ring close to
        // the middle.
        var (x, y) = (p.Width / 2, p.Height / 2 + 26);
        using var field = Shapes.Kite(Shapes.Area(0, 0, p.Width, p.Height), 60, 16);
        p.Inside(
            field,
            () =>
            {
                p.Box(0, 0, p.Width, p.Height, (Tint.Night600, Tint.Night800));
                p.Rays(x, y, p.Width, 10, .07f);
            }
        );
        // Degrees run clockwise from the top: 0 gives the point straight above the centre, 90 the
        // one to its right. Values past 360 would be fine too, as sine and cosine repeat.
        SKPoint At(float degrees) => new(x + Far * MathF.Sin(degrees * MathF.PI / 180), y - Far * MathF.Cos(degrees * MathF.PI / 180));
        for (var i = 0; i < circle.Length; i++)
        {
            // The arrow starts and ends 21 degrees short of the signs, about 109 from their
            // centres, so it stays clear of their half width of 78. The last one runs from 309 to
            // 339 degrees and so points back at the first sign.
            var (from, to, sign) = (At(i * 72 + Gap), At((i + 1) * 72 - Gap), At(i * 72));
            p.Arrow(from.X, from.Y, to.X, to.Y);
            p.AttributeSign(Cast.Code(circle[i]), sign.X, sign.Y, Sign);
        }
        // At 105 from the centre and about 125 wide, the two signs leave some 42 free on each side
        // of it, enough for the swap icon between them.
        p.AttributeSign(Cast.Code(Wind.Dawn), x - 105, y, Sign * .8f);
        p.AttributeSign(Cast.Code(Wind.Dusk), x + 105, y, Sign * .8f);
        p.Icon("swap", x, y, 62, Tint.Lime);
    }

    /// <summary>
    /// Takes the centre and the height, and gets the width from the bust's own proportions. Four
    /// percent of the height falls below the guide's lower edge, which hides where the bust is cut
    /// off: at 540 it spans from about 62 to 602.
    /// </summary>
    private static void Person(this Painter p, string name, float x, float height, bool mirrored = false, float alpha = 1)
    {
        var bust = Studio.Bust(name);
        var width = height * bust.Width / bust.Height;
        p.Picture(bust, Shapes.Area(x - width / 2, Height - height * .96f, width, height), alpha, mirrored);
    }

    /// <summary>
    /// The portrait is painted on a canvas of its own at 200 by 200 and then scaled into the kite,
    /// so its drawing doesn't depend on the size asked for. The edge comes last and covers the rim
    /// of the clipped picture. A given frame wins over isChosen, which only decides between lime
    /// and white when frame is null.
    /// </summary>
    private static void Face(this Painter p, string name, float x, float y, float size, uint[]? frame = null, bool isChosen = false)
    {
        var area = Shapes.Area(x - size / 2, y - size / 2, size, size);
        using var field = Shapes.Kite(area, size * .2f, size * .06f);
        p.Shadow(field, 8, 10, .5f);
        using var icon = new Painter(200, 200);
        Portraits.Icon(icon, Cast.Get(name));
        p.Inside(field, () => p.Picture(icon.ToTexture(name), area));
        p.EdgeAcross(field, size * .05f, frame ?? (isChosen ? [Tint.LimeHigh, Tint.Lime] : [Tint.White, Tint.Mist]));
    }

    /// <summary>
    /// An empty tile with the same corner proportions as Face. It paints no content, so callers put
    /// the icon on it afterwards.
    /// </summary>
    private static void Slot(this Painter p, float x, float y, float size)
    {
        using var tile = Shapes.Kite(Shapes.Area(x - size / 2, y - size / 2, size, size), size * .2f, size * .06f);
        p.Shadow(tile, 6, 8);
        p.Fill(tile, (Tint.Paper, Tint.Paper3));
    }

    /// <summary>Rings around a fingertip.</summary>
    private static void Touch(this Painter p, float x, float y, float scale)
    {
        // Only the first three sizes follow the scale: .7 turns 92, 62 and 34 into about 64, 43
        // and 24, while the 7 and 9 stay the same. The disc is painted last and lies on top.
        p.Ring(x, y, 92 * scale, 7, Tint.Lime, .5f);
        p.Ring(x, y, 62 * scale, 9, Tint.Lime, .85f);
        p.Disc(x, y, 34 * scale, Tint.White);
    }

    /// <summary>
    /// The tip lies exactly on the second point. The two points must differ, or the division by the
    /// length gives no direction, and they should be more than 42 apart, as the head alone takes
    /// that much.
    /// </summary>
    private static void Arrow(this Painter p, float fromX, float fromY, float toX, float toY)
    {
        var way = new SKPoint(toX - fromX, toY - fromY);
        var length = way.Length;
        var (along, across) = (new SKPoint(way.X / length, way.Y / length), new SKPoint(-way.Y / length, way.X / length));
        // Measures from the tip: far runs along the arrow, negative towards its start, and aside
        // runs across it. From (350, 290) to (450, 290), At(-42, 38) is (408, 328), one barb of
        // the head, and the tail lies at x = 350 between 279 and 301.
        SKPoint At(float far, float aside) => new(toX + along.X * far + across.X * aside, toY + along.Y * far + across.Y * aside);
        using var arrow = Shapes.Polygon(
            4,
            At(-length, -11),
            At(-42, -14),
            At(-42, -38),
            At(0, 0),
            At(-42, 38),
            At(-42, 14),
            At(-length, 11)
        );
        p.Shadow(arrow, 4, 6, .5f);
        p.Fill(arrow, (Tint.LimeHigh, Tint.Lime));
    }
}
