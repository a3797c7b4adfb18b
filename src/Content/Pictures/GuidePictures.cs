using SkiaSharp;
using Vortan.Content.World;
using Vortan.Look;

namespace Vortan.Content.Pictures;

/// <summary>
/// What the guide shows beside its words, one picture for each page. They do without words and numbers, so that a player who
/// does not read still sees what is meant: a hand for what he does, an arrow for what comes of it.
/// </summary>
internal static class GuidePictures
{
    public const int Width = 1016,
        Height = 580;
    private const float Middle = Height / 2f;

    private static readonly Action<Painter>[] pages =
    [
        // Who fights: three, against whom, and those who stay behind
        static p =>
        {
            foreach (var (i, name) in new[] { "Wren", "Neri", "Kesh" }.Index())
                p.Face(name, 230 + i * 280, 270, 230, isChosen: true);
            p.Touch(790, 460, .8f);
        },
        static p =>
        {
            p.Face("Neri", 250, Middle, 270, isChosen: true);
            p.Arrow(420, Middle, 590, Middle);
            p.Face("Dax", 760, Middle, 270);
            p.Icon("up", 250, 510, 90, Tint.Lime);
        },
        static p =>
        {
            foreach (var (i, name) in new[] { "Wren", "Neri", "Kesh" }.Index())
                p.Face(name, 300 + i * 210, 180, 180, isChosen: true);
            foreach (var (i, name) in new[] { "Cob", "Brill", "Pim" }.Index())
            {
                p.Face(name, 330 + i * 180, 470, 120);
                p.Icon("up", 330 + i * 180, 350, 70, Tint.Lime);
            }
        },
        // Party
        static p =>
        {
            foreach (var (i, name) in new[] { "Wren", "Cob", "Brill" }.Index())
                p.Face(name, i == 0 ? 235 : 290 + i * 260, i == 0 ? 240 : 280, i == 0 ? 300 : 220, isChosen: i == 0);
            p.Icon("duel", 235, 472, 100, Tint.Lime);
        },
        // Boards
        static p =>
        {
            Things.Get("jar").Paint(p, 200, Middle, 230, Emblem.Attributes["GRN"]);
            p.Arrow(325, Middle, 425, Middle);
            for (var i = 0; i < 9; i++)
                p.Panel(500 + i % 3 * 116 + i / 3 % 2 * 58, 178 + i / 3 * 112, isOpen: i is 0 or 1 or 3 or 4);
            p.Icon("up", 918, Middle, 130, Tint.Lime);
        },
        // Deliveries
        static p =>
        {
            p.Face("Cob", 150, 190, 190);
            p.Face("Brill", 150, 400, 190);
            Things.Get("boat").Paint(p, 470, 320, 260);
            p.Arrow(285, Middle, 345, Middle);
            p.Arrow(615, Middle, 695, Middle);
            Things.Get("chest").Paint(p, 840, 300, 250);
            Things.Get("letter").Paint(p, 780, 130, 110);
            Things.Get("letter").Paint(p, 900, 110, 130);
        },
        // Yard
        static p =>
        {
            foreach (var (i, name) in new[] { "Bram", "Tovi", "Dax" }.Index())
            {
                p.Face(name, 160, 115 + i * 175, 150);
                p.Arrow(265, 115 + i * 175, 395, Middle + (i - 1) * 70);
            }
            p.Face("Wren", 590, Middle, 330, isChosen: true);
            p.Icon("up", 870, Middle, 150, Tint.Lime);
        },
        // Equipment
        static p =>
        {
            p.Person("Wren", 800, 620);
            foreach (var (i, thing) in new[] { "1", "32", "22" }.Index())
            {
                var y = 115 + i * 175;
                p.Slot(270, y, 156);
                Things.Get(thing).Paint(p, 270, y, 118);
                p.Arrow(375, y, 560, Middle + (i - 1) * 90);
            }
        },
        // Rarity
        static p =>
        {
            foreach (var (i, name) in new[] { "Pim", "Cob", "Wren" }.Index())
            {
                var (x, size) = (190 + i * 315, 200 + i * 40);
                p.Face(name, x, 245, size, Emblem.Rarities[i]);
                for (var tick = 0; tick <= i; tick++)
                {
                    using var slat = Shapes.Slat(Shapes.Area(x + (tick - i / 2f) * 48 - 25, 420, 50, 84), 6);
                    p.Shadow(slat, 3, 4);
                    p.FillAcross(slat, Emblem.Rarities[i]);
                }
            }
        },
        // Numbers
        static p =>
        {
            p.Person("Bram", 250, 560);
            p.Person("Tovi", 766, 560);
            foreach (var (x, art) in new[] { (250, "strike"), (766, "shot") })
            {
                using var disc = Shapes.Circle(x, 468, 76);
                p.Shadow(disc, 5, 8);
                p.Fill(disc, Emblem.Arts[art]);
                p.Icon(art, x, 468, 92);
            }
            p.Icon("swap", 508, Middle, 110, Tint.Lime);
        },
        // Missions
        static p =>
        {
            for (var i = 0; i < 3; i++)
            {
                var y = 130 + i * 160;
                using var line = Shapes.Kite(Shapes.Area(70, y - 60, 330, 120), 26, 8);
                p.Shadow(line, 6, 8);
                p.Fill(line, (Tint.Paper, Tint.Paper3));
                p.Icon("check", 135, y, 76, i == 2 ? Tint.Mist : Tint.LimeLip);
                using var words = Shapes.Slat(Shapes.Area(195, y - 12, 160, 24), 6);
                p.Fill(words, Tint.Mist);
            }
            p.Arrow(430, Middle, 530, Middle);
            p.Icon("gift", 640, Middle, 170, Tint.White, Tint.Coral);
            p.Icon("up", 860, Middle, 190, Tint.Lime);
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
            foreach (var (i, name) in new[] { "Neri", "Rook", "Gorse" }.Index())
            {
                var (x, y) = (480 + i * 200, 440 - i * 150);
                p.Face(name, x, y, 160, Emblem.Rarities[i]);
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
        // Events
        static p =>
        {
            p.Icon("calendar", 250, Middle, 280, Tint.White, Tint.Coral);
            p.Arrow(430, Middle, 560, Middle);
            p.Icon("clock", 740, Middle, 280, Tint.Lime);
        },
        // Difficulty
        static p =>
        {
            for (var i = 0; i < 3; i++)
            {
                var (x, height) = (220 + i * 290, 130 + i * 90);
                using var step = Shapes.Kite(Shapes.Area(x - 115, Height - 60 - height, 230, height), 26, 8);
                p.Shadow(step, 6, 8);
                p.FillAcross(step, Emblem.Rarities[i]);
                for (var gift = 0; gift <= i; gift++)
                    p.Icon("gift", x + (gift - i / 2f) * 70, Height - 115 - height, 84, Tint.White, Tint.Coral);
            }
        },
        // The next board
        static p =>
        {
            for (var board = 0; board < 2; board++)
            for (var i = 0; i < 6; i++)
                p.Panel(200 + board * 500 + i % 3 * 110, 200 + i / 3 * 180, isOpen: board == 0);
            p.Arrow(500, Middle, 610, Middle);
            p.Icon("up", 310, Middle, 120, Tint.Lime);
        },
        // All boards
        static p =>
        {
            for (var i = 0; i < 3; i++)
                Things
                    .Get("jar")
                    .Paint(
                        p,
                        150 + i * 90,
                        Middle,
                        170,
                        Emblem.Attributes[
                            i == 0 ? "RED"
                            : i == 1 ? "GRN"
                            : "BLU"
                        ]
                    );
            p.Arrow(430, Middle, 530, Middle);
            for (var i = 0; i < 12; i++)
                p.Panel(590 + i % 4 * 108, 170 + i / 4 * 120, isOpen: true);
        },
        // Awakening
        static p =>
        {
            p.Orb(508, Middle, 320, Tint.Gold, .7f);
            p.Person("Ione", 508, 560);
            p.Icon("crown", 508, 90, 120, Tint.Gold, Tint.White);
        },
        static p =>
        {
            for (var i = 0; i < 3; i++)
                Things.Get("ribbon").Paint(p, 170 + i * 110, Middle, 200, (0xFFE07A, 0xC8841A), Tint.White);
            p.Arrow(520, Middle, 630, Middle);
            p.Face("Ione", 780, Middle, 280, isChosen: true);
        },
        static p =>
        {
            p.Face("Ione", 240, Middle, 280, isChosen: true);
            foreach (var (i, art) in new[] { "shot", "special", "strike" }.Index())
                p.ArtsCard(art, 500 + i * 190, Middle, .8f);
        },
        // Lessons
        static p =>
        {
            p.Face("Wren", 250, Middle, 300, isChosen: true);
            foreach (var (i, name) in new[] { "Cob", "Brill", "Pim" }.Index())
                p.Face(name, 560 + i * 170, Middle, 150);
            p.Arrow(470, 470, 330, 470);
        },
        static p =>
        {
            p.Icon("clock", 270, Middle, 280, Tint.Lime);
            p.Arrow(450, Middle, 570, Middle);
            p.Icon("up", 760, Middle, 280, Tint.White, Tint.Lime);
        },
        // Who climbed the first landing sits down; others are still fresh.
        static p =>
        {
            foreach (var (i, name) in new[] { "Dax", "Tovi", "Pim" }.Index())
                p.Face(name, 170 + i * 150, 330, 130, isChosen: i == 0);
            p.Icon("up", 680, 170, 120, Tint.Lime);
            p.Person("Wren", 680, 440);
        },
        // Versus
        static p =>
        {
            p.Person("Wren", 250, 560);
            p.Person("Kesh", 766, 560, mirrored: true);
            p.Icon("duel", 508, Middle, 200, Tint.Lime);
        },
        static p =>
        {
            p.Icon("clock", 230, Middle, 240, Tint.Lime);
            p.Arrow(390, Middle, 500, Middle);
            p.Icon("trophy", 640, Middle, 220, Tint.Gold, Tint.White);
            p.Icon("gift", 860, Middle, 200, Tint.White, Tint.Coral);
        },
        static p =>
        {
            p.Icon("gift", 300, Middle, 320, Tint.White, Tint.Coral);
            p.Arrow(500, Middle, 620, Middle);
            p.Icon("crown", 770, Middle, 260, Tint.Gold, Tint.White);
        },
        static p =>
        {
            p.Icon("duel", 260, Middle, 260, Tint.Lime);
            p.Arrow(430, Middle, 550, Middle);
            p.Icon("up", 680, Middle, 220, Tint.White, Tint.Lime);
            p.Icon("crown", 870, Middle, 180, Tint.Gold, Tint.White);
        },
        static p =>
        {
            p.Face("Wren", 220, Middle, 260);
            p.Icon("home", 508, Middle, 230, Tint.White, Tint.Lime);
            p.Face("Cob", 796, Middle, 260);
        },
        // Crews: together in one boat, coming aboard, the race, what all earn, what each can do
        static p =>
        {
            Things.Get("boat").Paint(p, 508, 400, 420);
            foreach (var (i, name) in new[] { "Wren", "Cob", "Brill", "Pim" }.Index())
                p.Face(name, 230 + i * 185, 180 + i % 2 * 40, 170, isChosen: i == 0);
        },
        static p =>
        {
            p.Face("Wren", 190, Middle, 250, isChosen: true);
            p.Arrow(350, Middle, 520, Middle);
            Things.Get("boat").Paint(p, 760, Middle, 380);
        },
        static p =>
        {
            Things.Get("boat").Paint(p, 300, 240, 300);
            Things.Get("boat").Paint(p, 560, 420, 300);
            p.Icon("crown", 880, Middle, 180, Tint.Gold, Tint.White);
            p.Arrow(470, 240, 700, 240);
            p.Arrow(730, 430, 800, 380);
        },
        static p =>
        {
            foreach (var (i, sign) in new[] { "duel", "bolt", "kite" }.Index())
                p.Icon(sign, 180, 130 + i * 160, 130, Tint.White, Tint.Lime);
            foreach (var y in new[] { 130, 290, 450 })
                p.Arrow(280, y, 480, Middle + (y - 290) * .3f);
            p.Icon("gift", 740, Middle, 300, Tint.White, Tint.Lime);
        },
        static p =>
        {
            p.Face("Wren", 230, Middle, 250, isChosen: true);
            p.Face("Cob", 790, Middle, 250);
            p.Arrow(380, 220, 640, 220);
            p.Arrow(640, 370, 380, 370);
            p.Icon("heart", 508, 120, 110, Tint.Coral, Tint.White);
        },
        // Equipment at the bench: a slot opens, and one is emptied for another try
        static p =>
        {
            p.Slot(230, Middle, 280);
            Things.Get("32").Paint(p, 230, Middle, 210);
            p.Arrow(400, Middle, 510, Middle);
            for (var i = 0; i < 3; i++)
                p.Panel(600 + i * 140, Middle, isOpen: i < 2);
            p.Touch(740, Middle + 40, .8f);
        },
        static p =>
        {
            p.Slot(230, Middle, 280);
            Things.Get("32").Paint(p, 230, Middle, 210);
            p.Panel(480, Middle, isOpen: true);
            p.Arrow(550, Middle, 640, Middle);
            p.Panel(710, Middle, isOpen: false);
            p.Icon("swap", 870, Middle, 150, Tint.Lime);
        },
        // The workshop: old pieces become a masterwork
        static p =>
        {
            foreach (var (i, thing) in new[] { "1", "32", "1" }.Index())
            {
                var y = 115 + i * 175;
                p.Slot(200, y, 156);
                Things.Get(thing).Paint(p, 200, y, 118);
                p.Arrow(310, y, 490, Middle + (i - 1) * 60);
            }
            p.Slot(720, Middle + 20, 320);
            Things.Get("22").Paint(p, 720, Middle + 20, 240);
            p.Icon("crown", 720, 90, 120, Tint.Gold, Tint.White);
        },
        // What a party is worth
        static p =>
        {
            foreach (var (i, name) in new[] { "Wren", "Cob", "Brill" }.Index())
                p.Face(name, 170 + i * 210, Middle, 190, isChosen: i == 2);
            p.Icon("swap", 590, 130, 100, Tint.Lime);
            p.Icon("up", 850, Middle, 220, Tint.Lime);
        },
        // A plan's places: each takes a piece, and the game can fill them all
        static p =>
        {
            Things.Get("list").Paint(p, 200, Middle, 300);
            p.Arrow(370, Middle, 470, Middle);
            foreach (var (i, thing) in new[] { "1", "32", "35" }.Index())
            {
                var y = 115 + i * 175;
                p.Slot(590, y, 156);
                Things.Get(thing).Paint(p, 590, y, 118);
                p.Icon("check", 780, y, 90, Tint.Lime);
            }
            p.Touch(900, Middle, .8f);
        },
        // A masterwork has an owner
        static p =>
        {
            p.Person("Wren", 790, 620);
            p.Slot(270, Middle, 320);
            Things.Get("101").Paint(p, 270, Middle, 240);
            p.Icon("crown", 270, 80, 120, Tint.Gold, Tint.White);
            p.Arrow(450, Middle, 590, Middle);
        },
        // Prisms for pebbles
        static p =>
        {
            p.Person("Tovi", 800, 620);
            p.Slot(290, Middle, 320);
            p.Icon("gem", 290, Middle, 220);
            p.Touch(430, 430, .7f);
        },
        // Ten at home make one strong
        static p =>
        {
            foreach (var (i, name) in new[] { "Cob", "Brill", "Sela", "Joss", "Pim", "Rook" }.Index())
                p.Face(name, 150 + i % 3 * 150, 195 + i / 3 * 170, 130);
            p.Arrow(560, Middle, 660, Middle);
            p.Person("Wren", 840, 620);
        },
        // A partner pays
        static p =>
        {
            p.Face("Wren", 190, 180, 220, isChosen: true);
            p.Face("Joss", 330, 400, 220);
            p.Arrow(490, Middle, 610, Middle);
            p.Slot(770, Middle, 280);
            Things.Get("pin").Paint(p, 770, Middle, 210, (0xFF8A7A, 0xD8404E));
        },
        // Outfits
        static p =>
        {
            p.Person("Wren", 800, 620);
            foreach (var (i, thing) in new[] { "coat", "paperhat" }.Index())
            {
                p.Slot(170 + i * 260, Middle, 220);
                Things.Get(thing).Paint(p, 170 + i * 260, Middle, 170);
            }
            p.Touch(470, 420, .7f);
        },
        // A friend lends his art, and a straw man has to bear it
        static p =>
        {
            p.Face("Ione", 210, Middle, 280);
            p.Icon("heart", 340, 130, 130, Tint.Gold);
            p.Arrow(380, Middle, 500, Middle);
            p.Person("Wren", 780, 620);
        },
        static p =>
        {
            p.Person("Wren", 250, 600);
            p.ArtsCard("special", 520, 300, 1);
            p.Arrow(640, Middle, 740, Middle);
            p.Person("StrawSam", 880, 600, mirrored: true);
        },
        // Codes
        static p =>
        {
            p.Slot(290, Middle, 340);
            p.Icon("search", 290, Middle, 220);
            p.Arrow(490, Middle, 610, Middle);
            p.Face("Cob", 790, Middle, 300, isChosen: true);
        },
        // A stair can be climbed again
        static p =>
        {
            Things.Get("bell").Paint(p, 220, Middle, 300);
            p.Arrow(400, Middle, 510, Middle);
            foreach (var (i, name) in new[] { "Wren", "Cob", "Brill" }.Index())
                p.Face(name, 610 + i * 150, 360 - i * 75, 190, isChosen: true);
        },
        // Each route carries one delivery
        static p =>
        {
            foreach (var (i, thing) in new[] { "twokites", "boat", "letter" }.Index())
            {
                var y = 110 + i * 180;
                p.Face(new[] { "Tovi", "Joss", "Cob" }[i], 170, y, 150);
                p.Arrow(275, y, 640, y);
                Things.Get(thing).Paint(p, 460, y - 20, 130);
                Things.Get("chest").Paint(p, 790, y, 150);
            }
        },
        // Shortcuts
        static p =>
        {
            p.Icon("check", 190, Middle, 220, Tint.Lime);
            p.Arrow(320, Middle, 400, Middle);
            p.Icon("fast", 530, Middle, 230, Tint.White, Tint.Lime);
            p.Arrow(660, Middle, 740, Middle);
            p.Icon("gift", 860, Middle, 220, Tint.White, Tint.Coral);
        },
        // One level for all
        static p =>
        {
            foreach (var (i, name) in new[] { "Pim", "Wren", "Kesh" }.Index())
            {
                p.Face(name, 210 + i * 300, 220, 230);
                using var step = Shapes.Kite(Shapes.Area(95 + i * 300, 380, 230, 110), 26, 8);
                p.Shadow(step, 6, 8);
                p.FillAcross(step, Emblem.Rarities[1]);
            }
        },
        // The player's card
        static p =>
        {
            p.Face("Wren", 210, Middle, 300, isChosen: true);
            foreach (var (i, art) in new[] { "strike", "special", "shot" }.Index())
                p.ArtsCard(art, 510 + i * 190, 300, .8f);
        },
        // Titles lift everybody
        static p =>
        {
            p.Icon("crown", 220, Middle, 250, Tint.Gold, Tint.White);
            p.Arrow(390, Middle, 510, Middle);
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
        // What a battle brings
        static p =>
        {
            p.Face("Wren", 190, Middle, 260, isChosen: true);
            p.Gauge(400, Middle - 30, 280, .8f);
            p.Icon("up", 860, 170, 170, Tint.Lime);
            p.Icon("gift", 860, 400, 190, Tint.White, Tint.Coral);
        },
        // A stage's tasks
        static p =>
        {
            for (var i = 0; i < 3; i++)
            {
                var y = 115 + i * 175;
                p.Icon("check", 190, y, 120, i == 2 ? Tint.Mist : Tint.Lime);
                p.Arrow(310, y, 430, y);
                p.Icon("gift", 540, y, 130, Tint.White, i == 2 ? Tint.Mist : Tint.Coral);
            }
            p.Icon("gift", 840, Middle, 240, Tint.White, Tint.Gold);
        },
        // Points make a rank
        static p =>
        {
            p.Icon("duel", 190, Middle, 220, Tint.White);
            p.Arrow(330, Middle, 420, Middle);
            p.Icon("up", 530, Middle, 190, Tint.Lime);
            p.Arrow(640, Middle, 730, Middle);
            p.Icon("gift", 860, Middle, 220, Tint.White, Tint.Coral);
        },
        // Back from the first delivery
        static p =>
        {
            Things.Get("letter").Paint(p, 190, Middle, 230);
            p.Arrow(330, Middle, 420, Middle);
            p.Face("Tovi", 540, Middle, 220, isChosen: true);
            p.Arrow(660, Middle, 750, Middle);
            Things.Get("chest").Paint(p, 870, Middle, 220);
        },
    ];

    public static void Guide(this Painter p, int page)
    {
        p.Scene("FestivalRing", Shapes.Area(0, 0, Width, Height), .42f);
        p.Box(0, 0, Width, Height, (Tint.Night600, Tint.Night800), .78f, .9f);
        using (var slat = Shapes.Slat(Shapes.Area(560, -20, 330, Height + 40), 2))
            p.Fill(slat, Tint.Violet, .16f, .06f);
        pages[(page - 1) % pages.Length](p);
    }

    /// <summary>Each wind of the circle beats the one that its arrow points to; the two in the middle hurt each other.</summary>
    public static void WindCircle(this Painter p)
    {
        const float Sign = 156,
            Far = 300,
            Gap = 21;
        Wind[] circle = [Wind.Ember, Wind.Leaf, Wind.Spark, Wind.Swirl, Wind.Tide];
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
        SKPoint At(float degrees) => new(x + Far * MathF.Sin(degrees * MathF.PI / 180), y - Far * MathF.Cos(degrees * MathF.PI / 180));
        for (var i = 0; i < circle.Length; i++)
        {
            var (from, to, sign) = (At(i * 72 + Gap), At((i + 1) * 72 - Gap), At(i * 72));
            p.Arrow(from.X, from.Y, to.X, to.Y);
            p.AttributeSign(Cast.Code(circle[i]), sign.X, sign.Y, Sign);
        }
        p.AttributeSign(Cast.Code(Wind.Dawn), x - 105, y, Sign * .8f);
        p.AttributeSign(Cast.Code(Wind.Dusk), x + 105, y, Sign * .8f);
        p.Icon("swap", x, y, 62, Tint.Lime);
    }

    private static void Person(this Painter p, string name, float x, float height, bool mirrored = false, float alpha = 1)
    {
        var bust = Studio.Bust(name);
        var width = height * bust.Width / bust.Height;
        p.Picture(bust, Shapes.Area(x - width / 2, Height - height * .96f, width, height), alpha, mirrored);
    }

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

    private static void ArtsCard(this Painter p, string art, float x, float y, float scale)
    {
        using var card = new Painter(240, 320);
        ItemPictures.CardFace(card, Emblem.Arts.Keys.ToList().IndexOf(art) + 1);
        p.Picture(card.ToTexture(art), Shapes.Area(x - 120 * scale, y - 160 * scale, 240 * scale, 320 * scale));
    }

    private static void Gauge(this Painter p, float x, float y, float width, float filled)
    {
        using var frame = Shapes.Slat(Shapes.Area(x, y, width, 74), 10);
        p.Shadow(frame, 6, 8);
        p.Fill(frame, Tint.Night900);
        p.Inside(frame, () => p.Box(x, y, width * filled, 74, (Tint.LimeHigh, Tint.Lime)));
        p.Edge(frame, 6, Tint.White);
        p.Icon("bolt", x - 6, y + 37, 120, Tint.Gold);
    }

    private static void Slot(this Painter p, float x, float y, float size)
    {
        using var tile = Shapes.Kite(Shapes.Area(x - size / 2, y - size / 2, size, size), size * .2f, size * .06f);
        p.Shadow(tile, 6, 8);
        p.Fill(tile, (Tint.Paper, Tint.Paper3));
    }

    private static void Panel(this Painter p, float x, float y, bool isOpen)
    {
        using var tile = Shapes.Kite(Shapes.Area(x - 48, y - 48, 96, 96), 24, 6);
        if (isOpen)
            p.Glow(tile, 14, Tint.Lime, .5f);
        p.Fill(tile, isOpen ? (Tint.LimeHigh, Tint.Lime) : (Tint.Night500, Tint.Night600));
        p.Edge(tile, 5, isOpen ? Tint.White : Tint.Mist);
        p.Icon(isOpen ? "power" : "lock", x, y, 52, isOpen ? Tint.LimeText : Tint.Mist);
    }

    /// <summary>Rings around a fingertip.</summary>
    private static void Touch(this Painter p, float x, float y, float scale)
    {
        p.Ring(x, y, 92 * scale, 7, Tint.Lime, .5f);
        p.Ring(x, y, 62 * scale, 9, Tint.Lime, .85f);
        p.Disc(x, y, 34 * scale, Tint.White);
    }

    private static void Arrow(this Painter p, float fromX, float fromY, float toX, float toY)
    {
        var way = new SKPoint(toX - fromX, toY - fromY);
        var length = way.Length;
        var (along, across) = (new SKPoint(way.X / length, way.Y / length), new SKPoint(-way.Y / length, way.X / length));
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
