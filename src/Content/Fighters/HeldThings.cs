/*
 * Builds models of things that people hold, each from blobs, rods and turned shapes placed around
 * the palm. Build looks a name up in All, lets its method fill the mesh of a fresh FighterBuilder,
 * marks every vertex as an accessory, and packs the mesh with a skeleton of one bone and one
 * palette. The shapes therefore name bone 0 and take their colours from the same box. Nearly all
 * of them go through Box, Ball and Rod at the end of the class. Lean moves what is already in the
 * mesh and so has to come last.
 */
using System.Runtime.InteropServices;
using Vortan.Content.Finales;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>
/// What people take into their hands while they talk. Each thing is built around the palm that holds it, or the middle between
/// both, in metres: x to the holder's left, y up, z towards us.
/// </summary>
public static class HeldThings
{
    // One box of colours for all of them.
    private const int Paper = Palette.Cloth,
        Fold = Palette.Cloth2,
        Seal = Palette.Accent,
        Brass = Palette.Metal,
        Wood = Palette.Trousers,
        Ink = Palette.Boots,
        Beak = Palette.Gloves,
        Bread = Palette.Skin,
        Light = Palette.Glow,
        Blue = Palette.Lens,
        Leaf = Palette.Under,
        Duck = Palette.Hair;
    /// <summary>
    /// The constants above are other names for the slots of a fighter's palette, and here each of
    /// those slots gets its colour: Bread is the Skin slot, 0xE8A45A. Changing one changes it in
    /// all things that use it.
    /// </summary>
    private static readonly FighterColors colors = new()
    {
        Cloth = 0xFFFDF6,
        Cloth2 = 0xCDBFE4,
        Accent = 0xF0435C,
        Metal = 0xFFC23A,
        Trousers = 0xC08A5A,
        Boots = 0x4A3A78,
        Gloves = 0xFF9A3A,
        Skin = 0xE8A45A,
        Glow = 0xFFE9A0,
        Lens = 0x3FB8E0,
        Under = 0x6FBF45,
        Hair = 0xFFD23E,
    };

    private static readonly Quaternion upright = Quaternion.Identity,
        // Its upper edge leans away from the reader.
        toReader = Euler(24, 0, 0);

    /// <summary>How each thing is held by default: one of the <see cref="Motions.HoldPoses"/>.</summary>
    public static IReadOnlyDictionary<string, (string Way, Action<FighterBuilder> Build)> All { get; } =
        new Dictionary<string, (string, Action<FighterBuilder>)>
        {
            // Way is only a default that goes with the name: Build doesn't read it, and calls the
            // second part.
            ["letter"] = ("Read", static thing => thing.Sheet(toReader)),
            ["envelope"] = ("Show", static thing => thing.Envelope()),
            ["duckletter"] = (
                "Show",
                static thing =>
                {
                    thing.Envelope();
                    thing.LittleDuck(Vec(.092f, .158f, .012f), 1.15f);
                }
            ),
            // The same in both hands.
            ["duckmail"] = (
                "Read",
                static thing =>
                {
                    thing.Envelope();
                    thing.LittleDuck(Vec(.092f, .158f, .012f), 1.15f);
                    // Last, since Lean turns only the vertices that are there already.
                    thing.Lean();
                }
            ),
            ["tornletter"] = ("Show", TornLetter),
            ["drawing"] = ("Show", Drawing),
            ["whistle"] = ("Hang", Whistle),
            ["bun"] = ("Offer", Bun),
            ["tray"] = ("Carry", Tray),
            ["emptytray"] = ("Carry", EmptyTray),
            ["goose"] = ("Hug", Goose),
            ["lantern"] = ("Hang", Lantern),
            ["soup"] = ("Carry", Soup),
            ["ink"] = ("Show", InkPot),
            ["spoon"] = ("Show", Spoon),
            ["parcel"] = ("Carry", Parcel),
            ["bags"] = ("Shoulder", Bags),
            ["emptybag"] = ("Hang", EmptyBag),
            ["cloudbag"] = ("Carry", CloudBag),
            ["book"] = ("Leaf", Book),
            ["ladder"] = ("Show", Ladder),
            ["boat"] = ("Carry", Boat),
            ["lamp"] = ("Staff", Lamp),
            ["lever"] = ("Grasp", Lever),
            ["anchorrope"] = ("Grasp", AnchorRope),
            ["apple"] = ("Offer", Apple),
            ["postcard"] = ("Show", Postcard),
            ["socks"] = ("Hang", Socks),
            ["string"] = ("Hang", static thing => thing.Rod(Vec(0, .03f, 0), Vec(0, -1.6f, .02f), .006f, Paper)),
        };

    /// <summary>
    /// A name that isn't in All throws a KeyNotFoundException. The builder needs proportions and a
    /// head, so it borrows those of a fighter, but the things are placed in plain metres and use
    /// neither HeadScale nor OnHead.
    /// </summary>
    public static FigureModel Build(string name)
    {
        var wearer = Roster.Get("Wren");
        var builder = new FighterBuilder(wearer.Proportions, wearer.Face.Head);
        All[name].Build(builder);
        // The vertex is a value, so the changed copy has to be put back by its index. Marking them
        // once at the end covers turned shapes too, as AddTurned takes no part.
        for (var i = 0; i < builder.Mesh.Vertices.Count; i++)
            builder.Mesh.Vertices[i] = builder.Mesh.Vertices[i] with { Part = FigurePart.Accessory };
        var nothing = new Texture("nothing", 1, 1, new byte[4]);
        // The single bone has no parent (-1) and an identity matrix; it is the bone 0 that the
        // shapes name. Both pictures share one pixel, as the colours come from the palette.
        return new FigureModel
        {
            Name = name,
            Skeleton = new Skeleton([name], [-1], [Matrix4x4.Identity]),
            Parts = [.. Enum.GetValues<FigurePart>().Select(builder.Mesh.ToMesh)],
            Palettes = [colors.ToTexture(name)],
            FacePicture = nothing,
            ClothesPicture = nothing,
        };
    }

    // ---- post ----

    /// <summary>The fingers lie before its lower edge, or they would come through it.</summary>
    private static void Sheet(this FighterBuilder thing, Quaternion turn)
    {
        // Turned by 24 degrees, the sheet rises by cos 24 = .91 and comes forward by sin 24 = .41
        // for each metre along it. What lies on it is placed with these two numbers, so they have
        // to change together with toReader. A fold .042 above the middle is at y = .105 + .038 =
        // .143.
        thing.Box(Vec(0, .105f, .012f), Vec(.112f, .125f, .003f), Paper, turn);
        // It was folded twice, and sealed outside. The words are on the reader's side.
        foreach (var fold in (float[])[-.042f, .042f])
            thing.Box(Vec(0, .105f + fold * .91f, .019f + fold * .41f), Vec(.110f, .0018f, .002f), Fold, turn);
        // x = width - .085 starts all lines at -.085, the reader's left: a width of .040 runs to
        // -.005, one of .080 to .075. Their z counts from .006, on the holder's side of the sheet
        // at .012, while folds and seal count from .019 and .018 on ours.
        foreach (var (row, width) in ((float, float)[])[(.100f, .040f), (.070f, .080f), (.018f, .072f)])
            thing.Box(Vec(width - .085f, .105f + row * .91f, .006f + row * .41f), Vec(width, .0040f, .002f), Fold, turn);
        thing.Ball(Vec(0, .105f + .084f * .91f, .018f + .084f * .41f), Vec(.021f, .021f, .006f), Seal, turn);
    }

    /// <summary>Above the fingers, so that it stays readable.</summary>
    private static void Envelope(this FighterBuilder thing)
    {
        thing.Box(Vec(0, .125f, 0), Vec(.140f, .095f, .006f), Paper, upright);
        foreach (var side in (float[])[-1, 1])
        {
            // The upper pair draws the flap, whose point at .120 is covered by the seal. At z =
            // .007 and .008 the lines are partly sunk in the paper, whose face is at .006, and so
            // don't float before it.
            thing.Rod(Vec(side * .135f, .216f, .007f), Vec(0, .120f, .008f), .0032f, Fold);
            thing.Rod(Vec(side * .135f, .034f, .007f), Vec(side * .045f, .114f, .007f), .0022f, Fold);
        }
        thing.Ball(Vec(0, .122f, .010f), Vec(.025f, .025f, .008f), Seal, upright);
    }

    /// <summary>Turned towards the reader, and clear of the thumbs.</summary>
    private static void Lean(this FighterBuilder thing)
    {
        // The span gives references into the list, so the changes stay in it; the list mustn't
        // grow while the loop runs. Only the position gets the shift, as normal and outline are
        // directions.
        foreach (ref var vertex in CollectionsMarshal.AsSpan(thing.Mesh.Vertices))
        {
            vertex.Position = Vector3.Transform(vertex.Position, toReader) + Vec(0, 0, .012f);
            vertex.Normal = Vector3.Transform(vertex.Normal, toReader);
            vertex.Outline = Vector3.Transform(vertex.Outline, toReader);
        }
    }

    /// <summary>
    /// Everything but middle grows with size. At 1.15 and x = .092 the duck reaches from .036 at
    /// its beak to .127 at its tail, and so fits between the envelope's seal, which ends at .025,
    /// and its edge at .140.
    /// </summary>
    private static void LittleDuck(this FighterBuilder thing, Vector3 middle, float size)
    {
        void Part(float x, float y, float width, float tall, int color) =>
            thing.Ball(middle + Vec(x, y, 0) * size, Vec(width, tall, .005f) * size, color, upright);
        Part(0, 0, .030f, .019f, Duck);
        Part(-.018f, .026f, .016f, .015f, Duck);
        Part(-.038f, .022f, .011f, .005f, Beak);
        thing.Ball(middle + Vec(-.021f, .030f, .005f) * size, new Vector3(.0035f) * size, Ink, upright);
    }

    /// <summary>A corner is gone, and a drawing looks out.</summary>
    private static void TornLetter(FighterBuilder thing)
    {
        thing.Envelope();
        thing.LittleDuck(Vec(.092f, .158f, .012f), 1.15f);
        // The corner isn't cut out: this box lies over it, in front of the paper's face at .006,
        // and the dark line at .013 runs before both.
        thing.Box(Vec(-.120f, .200f, .009f), Vec(.050f, .040f, .003f), Brass, Euler(0, 0, 38));
        thing.Rod(Vec(-.146f, .160f, .013f), Vec(-.070f, .224f, .013f), .004f, Ink);
    }

    /// <summary>A drawing of a duck that looks like a horse.</summary>
    private static void Drawing(FighterBuilder thing)
    {
        thing.Box(Vec(0, .100f, 0), Vec(.125f, .105f, .003f), Paper, Euler(0, 0, 4));
        thing.LittleDuck(Vec(.012f, .092f, .008f), 2.0f);
        foreach (var leg in (float[])[-.030f, -.008f, .030f, .050f])
            thing.Rod(Vec(leg, .060f, .008f), Vec(leg + .004f, .030f, .008f), .0034f, Ink);
        thing.Ball(Vec(.085f, .172f, .006f), Vec(.018f, .018f, .004f), Beak, upright);
    }

    /// <summary>Sky, one island, one sun.</summary>
    private static void Postcard(FighterBuilder thing)
    {
        // Each layer ends further forward than the one it lies on, or it would be hidden: paper at
        // .004, sky at .007, the island's earth at .010, its green at .011. The sky is .013
        // smaller on every side, which leaves an even border.
        thing.Box(Vec(0, .085f, 0), Vec(.135f, .090f, .004f), Paper, upright);
        thing.Box(Vec(0, .085f, .004f), Vec(.122f, .077f, .003f), Blue, upright);
        thing.Ball(Vec(-.070f, .125f, .008f), Vec(.020f, .020f, .003f), Duck, upright);
        thing.Ball(Vec(.030f, .078f, .008f), Vec(.062f, .022f, .003f), Leaf, upright);
        thing.Ball(Vec(.030f, .050f, .007f), Vec(.038f, .030f, .003f), Wood, upright);
    }

    private static void Parcel(FighterBuilder thing)
    {
        thing.Box(Vec(0, .110f, .02f), Vec(.170f, .095f, .120f), Bread, upright);
        // Both bands are the parcel's box again, narrow in one direction and .004 larger in the
        // other two, so that they stand out from the sides they cross.
        thing.Box(Vec(0, .110f, .02f), Vec(.020f, .099f, .124f), Seal, upright);
        thing.Box(Vec(0, .110f, .02f), Vec(.174f, .020f, .124f), Seal, upright);
        foreach (var side in (float[])[-1, 1])
            thing.Ball(Vec(side * .045f, .222f, .02f), Vec(.045f, .022f, .022f), Seal, Euler(0, 0, side * 24));
    }

    /// <summary>Forty bags: a hill on the back, tied to both fists.</summary>
    private static void Bags(FighterBuilder thing)
    {
        const float Size = .235f;
        int[] linen = [Bread, Wood, Ink, Beak];
        var number = 0;
        void Bag(Vector3 foot, float lean = 0)
        {
            // number * 7 % 5 gives 0, 2, 4, 1, 3, and % 4 turns the 4 into 0: five bags in a row
            // are Bread, Ink, Bread, Wood, Beak, and then it repeats. No chance is involved, so
            // the heap is the same each time.
            var color = linen[number * 7 % 5 % linen.Length];
            // number is raised here, after the colour has been taken from it, so the order of
            // these two lines matters. The tilt stays between -8 and 8 degrees before lean is
            // added: -8, 3, -3 for the first three bags.
            var turn = Euler(0, 0, number++ * 11 % 17 - 8 + lean);
            thing.AddTurned(foot, turn, FortyBags.Sack, color, 0, Size, columns: 11);
            thing.AddTurned(foot, turn, FortyBags.Cord, Leaf, 0, Size, columns: 11);
            thing.Box(foot + Vec(0, .097f, .130f), Vec(.039f, .026f, .008f), Paper, turn);
        }
        // The rows hold 34 bags, and the two sides below add 3 each, which makes 40. A row is
        // centred before the shift: 6 bags begin at -2.5 * .185 = -.4625. Since Bag raises number,
        // neighbours get different shifts of -.02, 0 or .02 and depths of -.50 or -.59.
        foreach (var (row, count) in ((int[])[6, 7, 7, 6, 5, 3]).Index())
            for (var i = 0; i < count; i++)
                Bag(Vec((i - (count - 1) / 2f) * .185f + .02f * (number % 3 - 1), -.50f + row * .175f, -.50f - .09f * (number % 2)));
        // Only on her back, they would look like a heap behind her: some lie on her shoulders, and some hang in front.
        foreach (var side in (float[])[-1, 1])
        {
            Bag(Vec(side * .29f, .03f, -.19f), side * -10);
            Bag(Vec(side * .19f, -.56f, .07f));
            Bag(Vec(side * .30f, -.70f, .02f), side * 8);
            // From the bag in front through the fist, and over the shoulder to the others.
            Vector3[] strap =
            [
                Vec(side * .19f, -.34f, .07f),
                Vec(side * .065f, 0, .01f),
                Vec(side * .115f, .08f, -.07f),
                Vec(side * .14f, .12f, -.19f),
                Vec(side * .17f, .05f, -.40f),
            ];
            foreach (var (from, to) in strap.Zip(strap.Skip(1)))
                thing.Rod(from, to, .016f, Leaf);
        }
    }

    /// <summary>By its bottom, with its open mouth towards us: nothing falls out.</summary>
    private static void EmptyBag(FighterBuilder thing)
    {
        const float Size = .44f;
        // Turned by 142 degrees, the bag's axis points down and towards us, so its bottom at
        // height 0 stays in the hand and the mouth hangs below. With Size .44, the height of .90
        // makes about .40 metres.
        var (top, turn) = (Vec(0, .01f, 0), Euler(142, 0, 0));
        void Turned(int color, params (float Radius, float Height)[] profile) =>
            thing.AddTurned(top, turn, profile, color, 0, Size, .5f, columns: 18);
        Turned(Wood, (0, 0), (.09f, .02f), (.22f, .14f), (.33f, .36f), (.35f, .60f), (.31f, .80f));
        Turned(Bread, (.31f, .78f), (.36f, .80f), (.37f, .88f), (.33f, .90f));
        Turned(Ink, (.325f, .90f), (.27f, .72f), (0, .50f));
        // The label's offset isn't scaled by Size. The turn brings the bag's -z side up and
        // towards us: -.150 alone becomes .092 up and .118 forward. way rolls the label by 6
        // degrees in its own plane and then turns it with the bag.
        var (label, way) = (top + Vector3.Transform(Vec(0, .20f, -.150f), turn), turn * Euler(0, 0, 6));
        thing.Box(label, Vec(.055f, .038f, .006f), Paper, way);
    }

    /// <summary>A post bag that weighs nothing: a small cloud sleeps on it.</summary>
    private static void CloudBag(FighterBuilder thing)
    {
        thing.Ball(Vec(0, .030f, .02f), Vec(.160f, .085f, .115f), Wood, upright);
        thing.Box(Vec(0, .020f, .132f), Vec(.050f, .032f, .008f), Paper, Euler(-8, 0, 4));
        // Low enough to leave the face visible.
        foreach (
            var (x, y, size) in ((float, float, float)[])
                [(0, .145f, .092f), (-.100f, .125f, .066f), (.104f, .126f, .070f), (-.046f, .190f, .060f), (.052f, .186f, .056f)]
        )
            thing.Ball(Vec(x, y, .03f), Vec(size, size * .84f, size), Paper, upright);
        foreach (var side in (float[])[-1, 1])
        {
            // Two short rods that meet at their lowest point make a closed lid. Their z of .120 is
            // just in front of the large puff, whose surface is at about .115 there.
            var eye = Vec(side * .036f, .142f, .120f);
            thing.Rod(eye + Vec(-.015f, .006f, -.002f), eye, .0045f, Ink);
            thing.Rod(eye, eye + Vec(.015f, .006f, -.002f), .0045f, Ink);
            thing.Ball(Vec(side * .060f, .120f, .104f), Vec(.013f, .008f, .008f), Seal, upright);
        }
        thing.Ball(Vec(0, .118f, .118f), Vec(.007f, .007f, .005f), Ink, upright);
    }

    private static void Book(FighterBuilder thing)
    {
        foreach (var side in (float[])[-1, 1])
        {
            // The pages at z = .004 are nearer to the holder, who reads them, and the cover at
            // .016, .006 larger, is what we see. The halves turn by 14 degrees to opposite sides,
            // so the book is open without being flat.
            var turn = Euler(24, side * 14, 0);
            thing.Box(Vec(side * .072f, .045f, .004f), Vec(.072f, .100f, .010f), Paper, turn);
            thing.Box(Vec(side * .075f, .043f, .016f), Vec(.078f, .106f, .005f), Ink, turn);
        }
        thing.Ball(Vec(.075f, .050f, .026f), Vec(.022f, .022f, .006f), Brass, toReader);
    }

    // ---- trades ----

    /// <summary>It swings from a cord, or it would be taken for a weapon.</summary>
    private static void Whistle(FighterBuilder thing)
    {
        foreach (var side in (float[])[-1, 1])
            thing.Rod(Vec(side * .012f, .030f, .01f), Vec(side * .020f, -.110f, .02f), .006f, Blue);
        thing.AddRing(Vec(0, -.125f, .02f), Euler(90, 0, 0), .022f, .022f, .006f, 1, Brass, 0, 12);
        // Seen from the side: a round belly, and the flat piece for the lips.
        thing.Ball(Vec(.012f, -.200f, .02f), Vec(.060f, .060f, .036f), Seal, upright);
        thing.Box(Vec(-.050f, -.164f, .02f), Vec(.046f, .022f, .030f), Seal, upright);
        thing.Box(Vec(-.098f, -.164f, .02f), Vec(.010f, .024f, .032f), Paper, upright);
        thing.Ball(Vec(.012f, -.200f, .050f), Vec(.034f, .034f, .010f), Paper, upright);
        thing.Ball(Vec(.012f, -.200f, .060f), Vec(.014f, .014f, .006f), Ink, upright);
    }

    /// <summary>What was about to run over froze on its way down.</summary>
    private static void InkPot(FighterBuilder thing)
    {
        // low is the y at which a drip ends, half is its radius. At z = .068 the drips hang just
        // before the pot's face at .065, and they begin inside the spilt ink below, which reaches
        // to .074. The longest ends at -.110, far under the pot.
        foreach (var (x, low, half) in ((float, float, float)[])[(-.026f, .000f, .009f), (.006f, -.110f, .012f), (.034f, .040f, .008f)])
        {
            thing.Rod(Vec(x, .108f, .068f), Vec(x, low, .068f), half, Ink);
            thing.Ball(Vec(x, low, .068f), new Vector3(half * 1.3f), Ink, upright);
        }
        thing.Box(Vec(.004f, .108f, .044f), Vec(.044f, .007f, .030f), Ink, upright);
        thing.Box(Vec(0, .055f, .02f), Vec(.055f, .050f, .045f), Blue, upright);
        thing.Ball(Vec(0, .112f, .02f), Vec(.030f, .014f, .030f), Ink, upright);
        thing.Rod(Vec(0, .112f, .02f), Vec(.060f, .250f, 0), .006f, Paper);
        thing.Ball(Vec(.052f, .232f, .002f), Vec(.020f, .056f, .006f), Paper, Euler(0, 0, -24));
    }

    private static void Lantern(FighterBuilder thing)
    {
        thing.AddRing(Vec(0, -.020f, 0), Euler(90, 0, 0), .040f, .040f, .007f, 1, Brass, 0, 14);
        thing.Box(Vec(0, -.085f, 0), Vec(.072f, .020f, .072f), Ink, upright);
        thing.Box(Vec(0, -.185f, 0), Vec(.058f, .085f, .058f), Light, upright);
        foreach (var (x, z) in ((float, float)[])[(-1, -1), (-1, 1), (1, -1), (1, 1)])
            thing.Rod(Vec(x * .058f, -.100f, z * .058f), Vec(x * .058f, -.275f, z * .058f), .010f, Brass);
        thing.Box(Vec(0, -.280f, 0), Vec(.078f, .018f, .078f), Ink, upright);
    }

    /// <summary>A lamp larger than its bearer.</summary>
    private static void Lamp(FighterBuilder thing)
    {
        thing.Rod(Vec(0, -.80f, 0), Vec(0, .56f, 0), .020f, Ink);
        thing.Box(Vec(0, .58f, 0), Vec(.100f, .026f, .100f), Brass, upright);
        // The ball spans .575 to .905 and so dips into the plate below and the lid above, which
        // leaves no gap. From the foot of the pole to the lid the lamp measures .80 + .95 = 1.75
        // metres.
        thing.Ball(Vec(0, .74f, 0), Vec(.155f, .165f, .155f), Light, upright);
        thing.Ball(Vec(0, .91f, 0), Vec(.115f, .040f, .115f), Brass, upright);
    }

    private static void Lever(FighterBuilder thing)
    {
        // The rod leans by .085 over 1.66, about 3 degrees, and passes x = -.007 at the height of
        // the palm, well within its radius of .028. The collar has to match it: at y = -.32 the
        // rod is at x = .010, and the collar is turned by the same 3 degrees.
        thing.Rod(Vec(.060f, -1.30f, 0), Vec(-.025f, .36f, 0), .028f, Wood);
        thing.Ball(Vec(-.025f, .36f, 0), Vec(.038f, .026f, .038f), Brass, upright);
        thing.Box(Vec(.010f, -.32f, 0), Vec(.040f, .030f, .040f), Brass, Euler(0, 0, 3));
    }

    /// <summary>As thick as a tree: from the ground in front through both fists, and over the shoulder to the island.</summary>
    private static void AnchorRope(FighterBuilder thing)
    {
        const int Strands = 34;
        Vector3[] way =
        [
            Vec(.10f, -1.45f, .10f),
            Vec(.06f, -.70f, .02f),
            Vec(.01f, -.10f, -.07f),
            Vec(.03f, .16f, -.20f),
            Vec(.12f, .14f, -.52f),
        ];
        // The flat balls overlap into one rope: the way is about 2 metres long, so 33 steps
        // average .06, against a height of .116 each. Alternating colour and lean makes them look
        // twisted. Strands - 1f puts the last ball on the end of the way and avoids a division in
        // whole numbers.
        for (var i = 0; i < Strands; i++)
            thing.Ball(
                CatmullRom(way, i / (Strands - 1f)),
                Vec(.092f, .058f, .092f),
                i % 2 == 0 ? Bread : Wood,
                Euler(0, 0, i % 2 == 0 ? 14 : 10)
            );
    }

    /// <summary>As small as a toy, and it holds three.</summary>
    private static void Boat(FighterBuilder thing)
    {
        thing.Ball(Vec(0, .045f, .06f), Vec(.165f, .050f, .062f), Wood, upright);
        thing.Box(Vec(0, .070f, .06f), Vec(.140f, .008f, .048f), Bread, upright);
        thing.Rod(Vec(0, .070f, .05f), Vec(0, .270f, .05f), .008f, Ink);
        thing.Box(Vec(.046f, .170f, .05f), Vec(.040f, .070f, .005f), Paper, Euler(0, 0, 8));
        thing.Box(Vec(-.038f, .155f, .05f), Vec(.030f, .055f, .005f), Seal, Euler(0, 0, -10));
        foreach (var (x, color) in ((float, int)[])[(-.100f, Seal), (-.045f, Blue), (.100f, Leaf)])
            thing.Ball(Vec(x, .095f, .08f), Vec(.020f, .025f, .020f), color, upright);
    }

    private static void Ladder(FighterBuilder thing)
    {
        foreach (var side in (float[])[-.070f, .070f])
            thing.Rod(Vec(side, -.26f, .03f), Vec(side, .46f, .03f), .015f, Wood);
        // The rungs go from -.18 to .38, which leaves .08 of the rails free at both ends. They end
        // on the middle lines of the rails, where their caps are hidden.
        for (var rung = 0; rung < 5; rung++)
            thing.Rod(Vec(-.070f, -.18f + rung * .14f, .03f), Vec(.070f, -.18f + rung * .14f, .03f), .011f, Bread);
    }

    private static void Socks(FighterBuilder thing)
    {
        foreach (var side in (float[])[-.036f, .040f])
        {
            thing.Rod(Vec(side, .010f, .02f), Vec(side, -.160f, .02f), .030f, side < 0 ? Seal : Blue);
            thing.Ball(Vec(side, -.165f, .050f), Vec(.034f, .032f, .064f), side < 0 ? Seal : Blue, upright);
            thing.Rod(Vec(side, .020f, .02f), Vec(side, -.020f, .02f), .034f, Paper);
        }
    }

    // ---- at table ----

    private static void Bun(FighterBuilder thing) => thing.BunAt(Vec(0, .062f, .02f), 1.25f);

    private static void BunAt(this FighterBuilder thing, Vector3 middle, float size)
    {
        thing.Ball(middle, Vec(.082f, .054f, .078f) * size, Bread, upright);
        thing.Ball(middle + Vec(0, .030f, 0) * size, Vec(.058f, .034f, .056f) * size, Beak, upright);
        // Seeds are 1.3 radians apart, so five span 5.2 of the 6.28 of a full circle and none
        // falls on another. At .036 from the middle the glaze is about .057 high, so seeds at .056
        // are half sunk in it.
        for (var seed = 0; seed < 5; seed++)
            thing.Ball(
                middle + Vec(.036f * MathF.Sin(seed * 1.3f), .056f, .036f * MathF.Cos(seed * 1.3f)) * size,
                new Vector3(.008f * size),
                Paper,
                upright
            );
    }

    /// <summary>No larger, or its corners would stick in the sleeves.</summary>
    private static void Board(this FighterBuilder thing, Quaternion turn) =>
        thing.Box(Vec(0, .025f, .10f), Vec(.215f, .012f, .125f), Wood, turn);

    /// <summary>An empty tray with some crumbs.</summary>
    private static void EmptyTray(FighterBuilder thing)
    {
        thing.Board(toReader);
        // The board falls by tan 24 = .44 for each metre away from the holder, and the crumbs have
        // to go down with it: z = .15 gives y = .060 - .022 = .038.
        foreach (var (x, z) in ((float, float)[])[(-.09f, .12f), (.05f, .06f), (.11f, .15f)])
            thing.Ball(Vec(x, .060f - .44f * (z - .10f), z), Vec(.020f, .012f, .016f), Beak, upright);
    }

    private static void Tray(FighterBuilder thing)
    {
        thing.Board(upright);
        // i % 4 is the place in a row and i / 4 the row, both centred on the board. At size .62 a
        // bun is .1017 wide, so at steps of .102 neighbours all but touch, and the outer ones end
        // at .204, within the board's .215.
        for (var i = 0; i < 12; i++)
            thing.BunAt(Vec((i % 4 - 1.5f) * .102f, .074f, .10f + (i / 4 - 1) * .080f), .62f);
        thing.BunAt(Vec(.02f, .132f, .10f), .62f);
    }

    private static void Soup(FighterBuilder thing)
    {
        // From = 0 leaves half of the blob, and the turn by 180 degrees puts it upside down: a
        // bowl, open at y = .115. The soup's radius of .108 fits within its .120.
        thing.Add(
            new Blob
            {
                Centre = Vec(0, .115f, .02f),
                Radii = Vec(.120f, .105f, .120f),
                Turn = Euler(180, 0, 0),
                From = 0,
                Color = Blue,
                Rim = Paper,
                Bone = 0,
                Part = FigurePart.Accessory,
            }
        );
        thing.Ball(Vec(0, .112f, .02f), Vec(.108f, .014f, .108f), Beak, upright);
        thing.Ball(Vec(.040f, .126f, .06f), Vec(.020f, .008f, .020f), Leaf, upright);
        thing.Ball(Vec(-.030f, .126f, .05f), Vec(.018f, .008f, .018f), Leaf, upright);
    }

    private static void Spoon(FighterBuilder thing)
    {
        thing.Rod(Vec(0, -.060f, .02f), Vec(0, .130f, .02f), .009f, Brass);
        thing.Ball(Vec(0, .170f, .02f), Vec(.034f, .048f, .010f), Brass, upright);
    }

    private static void Apple(FighterBuilder thing)
    {
        thing.Ball(Vec(0, .060f, .01f), Vec(.062f, .058f, .062f), Seal, upright);
        thing.Rod(Vec(0, .110f, .01f), Vec(.010f, .145f, .01f), .006f, Wood);
        thing.Ball(Vec(.032f, .138f, .01f), Vec(.026f, .010f, .014f), Leaf, Euler(0, 0, 24));
    }

    /// <summary>It looks over the arm that holds it.</summary>
    private static void Goose(FighterBuilder thing)
    {
        // Between the chest and the hands, which hold it from before.
        thing.Ball(Vec(0, .075f, -.055f), Vec(.185f, .125f, .100f), Paper, upright);
        // Tail feathers, each a little higher than the one before it.
        for (var i = 0; i < 3; i++)
            thing.Ball(Vec(-.170f, .110f + .026f * i, -.070f + .020f * i), Vec(.070f, .022f, .034f), Paper, Euler(0, 0, -22 - 12 * i));
        // A folded wing: three rows of feathers over each other, and a round shoulder before them.
        (float X, float Y, float Long, int Color)[] feathers =
        [
            (-.082f, .068f, .092f, Fold),
            (-.070f, .096f, .098f, Fold),
            (-.052f, .124f, .096f, Fold),
            (-.016f, .082f, .076f, Paper),
            (-.004f, .110f, .080f, Paper),
            (.012f, .138f, .072f, Paper),
        ];
        // Each feather lies .006 nearer to us than the one before it, so the order in the array
        // decides which covers which: the pale ones come last and lie on top.
        foreach (var (i, (x, y, length, color)) in feathers.Index())
            thing.Ball(Vec(x, y, .030f + .006f * i), Vec(length, .023f, .014f), color, Euler(0, 0, 12));
        thing.Ball(Vec(.066f, .118f, .046f), Vec(.044f, .046f, .022f), Paper, upright);
        // The neck begins within the body and ends within the head, which hides both joints. If
        // the head is moved, the last point of Path must follow it.
        thing.Add(
            new Loft
            {
                Path = [Vec(.130f, .085f, -.04f), Vec(.190f, .150f, -.01f), Vec(.192f, .225f, .02f), Vec(.228f, .300f, .035f)],
                Up = Vector3.UnitZ,
                Section = static (t, turns) => Loft.Oval(turns, .056f - .020f * t, .056f - .020f * t),
                Bone = 0,
                Limb = Limb.Loose,
                Color = Paper,
                Rows = 10,
                CapStart = true,
                CapEnd = true,
            }
        );
        var head = Vec(.245f, .310f, .04f);
        thing.Ball(head, Vec(.062f, .054f, .058f), Paper, upright);
        thing.Ball(head + Vec(.046f, -.016f, .045f), Vec(.050f, .018f, .030f), Beak, Euler(0, -40, 0));
        foreach (var (x, z) in ((float, float)[])[(-.018f, .052f), (.030f, .044f)])
            thing.Ball(head + Vec(x, .016f, z), new Vector3(.010f), Ink, upright);
    }

    // ---- what all are made of ----

    private static void Box(this FighterBuilder thing, Vector3 middle, Vector3 half, int color, Quaternion turn) =>
        thing.Add(Lump(middle, half, color, turn) with { Roundness = .10f });

    /// <summary>
    /// Line depends on half.X alone: the quill in the ink pot, .020 by .056, has none, though it is
    /// tall.
    /// </summary>
    private static void Ball(this FighterBuilder thing, Vector3 middle, Vector3 half, int color, Quaternion turn) =>
        thing.Add(Lump(middle, half, color, turn) with { Line = half.X < .03f ? 0 : 1 });

    private static Blob Lump(Vector3 middle, Vector3 half, int color, Quaternion turn) =>
        new()
        {
            Centre = middle,
            Radii = half,
            Turn = turn,
            Color = color,
            Bone = 0,
            Columns = 16,
            Rows = 8,
        };

    private static void Rod(this FighterBuilder thing, Vector3 from, Vector3 to, float half, int color) =>
        thing.Thread([from, Vector3.Lerp(from, to, .5f), to], half, color, 2);

    /// <summary>
    /// Up must not run along the path, or the cross-section would have no direction to start from.
    /// Ends that differ by less than .01 in x get the x axis, which then lies across the path;
    /// others get z. path needs at least one point, as its ends are read.
    /// </summary>
    private static void Thread(this FighterBuilder thing, Vector3[] path, float half, int color, int rows) =>
        thing.Add(
            new Loft
            {
                Path = path,
                Up = MathF.Abs((path[^1] - path[0]).X) < .01f ? Vector3.UnitX : Vector3.UnitZ,
                Bone = 0,
                Limb = Limb.Loose,
                Color = color,
                CapStart = true,
                CapEnd = true,
                Rows = rows,
                Sides = 6,
                Line = half < .005f ? 0 : 1,
                Section = (_, turns) => Loft.Oval(turns, half, half),
            }
        );
}
