/*
 * Builds stage designs for film scenes as properties that make a new record at each read. Two of
 * them share one archipelago builder and differ there only in window colour, while the third
 * copies the stage named "SunkenMill" and overrides its name, light, sky and build step; reading
 * it throws if no design has that name. The build callbacks add scenery to the stage they are
 * given. The archipelago goes from garden to islands, rope and cloud, with one seeded random
 * sequence running through the islands and the clouds.
 */
using Vortan.Content.Stages.Places;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages;

/// <summary>Places that appear in films but not in fights.</summary>
public static class FilmSets
{
    /// <summary>
    /// Counts the islands of the spiral, without the two that carry the rope. A change here moves
    /// the islands after the first, and the clouds too, since each island takes two random draws.
    /// </summary>
    private const int Islands = 40;

    /// <summary>
    /// Palettes are indexed by island number modulo their length, so they may grow or shrink but
    /// must not be empty.
    /// </summary>
    private static readonly uint[] greens = [0x8FD66A, 0x7CCB62, 0xA4DC6C],
        crowns = [0x4FB45A, 0xFF8F6A, 0xFFB84A, 0x3F9A70],
        walls = [0xF4DEC0, 0xF2BE92, 0xE8A898, 0xF2D58A],
        roofs = [0xC8503E, 0x35689C, 0xD4763C];

    /// <summary>The whole country from above, with a garden in the middle.</summary>
    public static StageDesign FortyIslands =>
        new(
            9,
            "FortyIslands",
            0xB4D4F8,
            0xFFF0D0,
            new StageSky(0x1F5FD0, 0x3F92F0, 0x9AD6FA, 0xFFF3E0, 0xDCEAFA)
            {
                Clouds = 1.5f,
                CloudLight = 0xFFFFFF,
                CloudShade = 0xD6E0FA,
                CloudDeep = 0xAEBCEC,
                Islands = 14,
            },
            static stage => Archipelago(stage, window: 0x6FA8D8)
        )
        {
            // FestivalEve copies this design, so these settings carry over to it unless it sets
            // them itself.
            IsFilmed = true,
            IsWindy = true,
            AmbientSound = "amb_festival",
        };

    /// <summary>The same on the evening of the festival.</summary>
    public static StageDesign FestivalEve =>
        FortyIslands with
        {
            Name = "FestivalEve",
            Build = static stage => Archipelago(stage, window: 0xFFD07A),
            Haze = 0xC084AC,
            Rim = 0xFFBC70,
            Sky = StageSky.Dusk with { SunPlace = (-170, 8), Islands = 14 },
            Sun = StageSky.DuskLight,
            Shade = StageSky.DuskShade,
            Glow = new(.84f, .9f),
        };

    /// <summary>The sunken mill before the story comes down to it: dark, and without a soul.</summary>
    public static StageDesign SilentMill =>
        StageDesign.All.First(static design => design.Name == "SunkenMill") with
        {
            Name = "SilentMill",
            IsFilmed = true,
            Build = static stage => SunkenMill.MillBelowTheClouds(stage, window: 0x1C3A40),
            Haze = 0x2C5F60,
            Rim = 0x8FC8C0,
            Sun = 0x86A8B0,
            Shade = 0x4C6A84,
            Gloom = 0x1F6E74,
            Sky = new(0x0A2430, 0x143E46, 0x28605E, 0x467E74, 0x1C4A4A)
            {
                CloudLight = 0x5A8E88,
                CloudShade = 0x32605F,
                CloudDeep = 0x1A4044,
                Clouds = .7f,
                IslandLight = 0x3F7068,
            },
        };

    private static void Archipelago(StageBuilder stage, uint window)
    {
        Garden(stage, window);
        // The fixed seed gives the same layout at each build, by day and at dusk. An added or
        // reordered draw shifts everything drawn after it.
        var random = new Random(12);
        float Between(float low, float high) => Mix(low, high, random.NextSingle());
        for (var i = 0; i < Islands; i++)
        {
            // Turned by the golden angle, so that none hides behind another. Towards +z the view is free.
            var turns = .15f + i * .382f % 1 * .7f;
            // Turns stay from .15 up to .85, which keeps the gap free: i = 3 gives 1.146 % 1 =
            // .146, then .15 + .102 = .252. The radius grows from 15 to about 75.8 at i = 39;
            // without the float cast the division would give 0 throughout.
            Island(stage, Around(turns, 15 + 62 * MathF.Pow(i / (float)Islands, .8f), Between(.5f, 8)), Between(2.6f, 4.6f), i, window);
        }
        // A rope that couriers slide along, from post to post.
        var (high, low) = (Vec(-16, 7.73f, -12.92f), Vec(14, 3.73f, -12.92f));
        foreach (var end in new[] { high, low })
        {
            // The number picks the buildings from the height: 7.73 becomes 22 and gets houses,
            // 3.73 becomes 10 and gets a mill.
            Island(stage, end - Vec(0, 3.4f, 0), 3.2f, 3 * (int)end.Y + 1, window);
            stage.Prism(end - Vec(0, 3.2f, 0), .11f, 3.5f, 0x8A6450, 0x8A6450, 7);
            stage.Ball(end + Vec(0, .42f, 0), new Vector3(.2f), 0xFFC83D, 8);
        }
        // Two crossed strips, one upright and one flat, so the rope does not vanish when one is
        // seen edge-on.
        foreach (var across in new[] { Vec(0, .03f, 0), Vec(0, 0, .03f) })
            stage.Cloth(0xF6E4C0, high - across, low - across, low + across, high + across);
        // The sea of cloud: heaps of white, and deeper ones between them.
        for (var i = 0; i < 170; i++)
        {
            // Size is drawn before height. The square root in the radius spreads the heaps evenly
            // by area instead of crowding the middle.
            var size = Between(3, 8);
            stage.Ball(
                Around(i * .618f % 1, 11 + 80 * MathF.Sqrt(i / 170f), Between(-6.5f, -5)),
                Vec(size, size * .5f, size),
                i % 3 == 0 ? 0xE4ECFFu : 0xFFFFFF,
                12
            );
        }
    }

    /// <summary>Grass to stand on, a letter box, a house and its mill. Towards the sea it is open.</summary>
    private static void Garden(StageBuilder stage, uint window)
    {
        // Each wider disc lies .004 lower, so the inner ones stay visible and their tops don't
        // flicker against each other.
        for (var ring = 0; ring < 4; ring++)
            stage.Prism(Vec(0, -.5f - ring * .004f, 0), 1.6f + ring * 1.5f, .5f, ring % 2 == 0 ? 0xA8DC62u : 0x93CC52, 0x7AB04A, 28);
        // 6.1 is the radius of the outermost disc, 1.6 + 3 * 1.5; change them together.
        stage.Rock(6.1f, 0xA88A78, 0x7E668A);
        stage.House(Around(.63f, 4.7f), 2.4f, 2.4f, 0xF4DEC0, 0xC8503E, window);
        stage.Mill(Around(.36f, 4.8f), 1.25f);
        stage.Tree(Around(.22f, 5.1f), 1.5f, 0xFF8F6A);
        stage.Tree(Around(.8f, 5.2f), 1.2f, 0x4FB45A);
        stage.Growth(4, 120, 2.2f, 5.8f, .15f, [0x6FB83E, 0x86CC4A, 0x5FA83A], [0xFFFFFF, 0xFFD23E, 0xFF7F8C]);
        // The letter box, in the colour of the post.
        var box = Vec(-1.25f, 0, -4.4f);
        stage.Prism(box, .05f, .9f, 0x8A6450, 0x8A6450, 6);
        stage.Box(box + Vec(0, 1.02f, 0), Vec(.46f, .36f, .34f), 0x9AD008);
        stage.Box(box + Vec(0, 1.22f, 0), Vec(.52f, .07f, .40f), 0xFFFFFF);
        // The slot sits at .172, just beyond the box's half depth of .17, so it shows on the +z
        // face.
        stage.Box(box + Vec(0, 1.08f, .172f), Vec(.30f, .035f, .01f), 0x3A2470);
    }

    /// <summary>
    /// The number must not be negative, as its remainders serve as array indexes. It settles
    /// building and colours without any random draw.
    /// </summary>
    private static void Island(StageBuilder stage, Vector3 centre, float size, int number, uint window)
    {
        stage.Ball(centre, Vec(size, size * .20f, size), greens[number % greens.Length], 14);
        stage.Prism(centre - Vec(0, size * 1.15f, 0), size * .93f, size * 1.12f, 0xA88A88, 0x8A6E90, 9, .12f, .25f);
        // Slightly below the crest of the flattened ball, at .17 against .20 of the size, so that
        // buildings sink into the grass.
        var top = centre + Vec(0, size * .17f, 0);
        switch (number % 5)
        {
            case 0:
                stage.Mill(top, size * .42f, number * .07f);
                break;
            case 3:
                stage.Lighthouse(top, size * 1.4f);
                break;
            default:
                stage.House(top, size * .42f, size * .40f, walls[number % walls.Length], roofs[number % roofs.Length], window);
                // The offsets 2 and 1 give the second house other colours than the first: number 7
                // takes walls 3 and 1, roofs 1 and 2.
                stage.House(
                    top + Around(number * .3f, size * .55f, -size * .05f),
                    size * .32f,
                    size * .30f,
                    walls[(number + 2) % walls.Length],
                    roofs[(number + 1) % roofs.Length],
                    window
                );
                break;
        }
        // Trees share a crown colour in pairs through tree / 2, and alternate between .22 and .27
        // of the island's size.
        for (var tree = 0; tree < 4; tree++)
            stage.Tree(
                top + Around(tree * .27f + number * .16f, size * .62f, -size * .08f),
                size * (.22f + .05f * (tree % 2)),
                crowns[(number + tree / 2) % crowns.Length]
            );
    }
}
