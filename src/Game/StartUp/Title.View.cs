/*
 * Builds the title screen and paints its pictures. View lays out the page in layers, from the sky
 * over the fighters and clouds to the name and the texts, and hands the parts that change later to
 * the Title. The sky and cloud images stay empty until SwitchTitleAnimation has painted them for a
 * given type. The cloud painting is shared with the loading picture, which uses the night sky
 * without the deep islands. Kites and paper slips move by themselves, each in a holder made by
 * Moving.
 */
using SkiaSharp;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

public sealed partial class Title
{
    /// <summary>The sky behind the fighters and the clouds before them.</summary>
    internal sealed record Sky(string Name, Action<Painter> Air, Blend2 Far, Blend2 Near, uint Shade, uint Ground);

    /// <summary>
    /// The top is 920 - 120 = 800 and the height 1000 + 120 = 1120, so the clouds end exactly at
    /// the page's lower edge, 1920.
    /// </summary>
    internal const int CloudTop = 920 - HighestCloud,
        CloudHeight = 1000 + HighestCloud,
        NameTop = 1110;

    /// <summary>
    /// Has to stand before skies: static fields are set in the order of the text, and skies would
    /// otherwise take in a null.
    /// </summary>
    internal static readonly Sky Night = new("night", Skies.Night, (0x9A7CE8, 0x4A2E9C), (0x7E6AD8, 0x36247E), 0x2A1A68, 0x281A60);

    /// <summary>
    /// The place in this list is the type that SwitchTitleAnimation gets, so the order matters.
    /// </summary>
    private static readonly Sky[] skies =
    [
        new("dawn", Skies.Dawn, (0xFFD0C4, 0xD8629C), (0xFFC2C0, 0xC858A4), 0xA0409E, 0x8A3A98),
        new("day", static p => p.Day(), (Tint.White, 0xB4D4FF), (Tint.White, 0x8CB4F4), 0x6A92E0, 0x4A62C0),
        Night,
    ];

    /// <summary>Painting the large sky is slow, so it runs in the background.</summary>
    private IEnumerator SwitchTitleAnimation(int type)
    {
        // A type past the end falls back to dawn, so 3 becomes 0. A negative one would throw.
        var sky = skies[type < skies.Length ? type : 0];
        // Only the painting runs on another thread; the images get their sprites back in the
        // coroutine, both in the same frame. If painting failed, GetResult throws the error there.
        var painting = Task.Run(() => (PaintAir(sky), PaintDeepClouds(sky)));
        while (!painting.IsCompleted)
            yield return null;
        (backdrop.Sprite, clouds.Sprite) = painting.GetAwaiter().GetResult();
    }

    private static Sprite PaintAir(Sky sky) => Grounds.Paint(sky.Name, sky.Air);

    internal static Sprite PaintClouds(Sky sky) => Grounds.Paint($"title clouds {sky.Name}", p => PaintClouds(p, sky), CloudHeight);

    /// <summary>Above where the others begin.</summary>
    private const int HighestCloud = 120;

    internal static void PaintClouds(Painter p, Sky sky)
    {
        p.Canvas.Save();
        // Moves the origin down by 120, so that the coordinates below count from page height 920
        // and clouds can still reach above it.
        p.Canvas.Translate(0, HighestCloud);
        // The two far clouds come first, so that the near one covers them.
        p.Clouds(80, 400, 900, 61, sky.Far, sky.Shade);
        p.Clouds(1010, 400, 940, 65, sky.Far, sky.Shade);
        p.Clouds(540, 510, 1200, 69, sky.Near, sky.Shade);
        var (left, width) = (p.Whole.Left, p.Whole.Width);
        p.Box(left, 300, width, 200, sky.Ground, 0, 1);
        // Begins at 499 although the box above ends at 500: the overlap of one leaves no seam. It
        // ends at 1000, the lower edge of the picture.
        p.Box(left, 499, width, 501, (sky.Ground, Tint.Night900));
        p.Canvas.Restore();
    }

    /// <summary>Only the title has no text below the clouds, so that something can be seen there.</summary>
    private static Sprite PaintDeepClouds(Sky sky) =>
        Grounds.Paint(
            $"title depths {sky.Name}",
            p =>
            {
                PaintClouds(p, sky);
                // PaintClouds has restored the canvas, so the shift is needed again.
                p.Canvas.Translate(0, HighestCloud);
                PaintDepths(p, sky);
            },
            CloudHeight
        );

    /// <summary>Below the name one looks down to further islands, which the clouds' shadow darkens the more the deeper they lie.</summary>
    private static void PaintDepths(Painter p, Sky sky)
    {
        foreach (var (x, y, width, seed) in new[] { (105, 555, 170, 5), (970, 640, 190, 8), (85, 850, 120, 11) })
        {
            // Grows from 0 at height 500 to 1 at 1000: the islands at 555, 640 and 850 get .11,
            // .28 and .7.
            var depth = (y - 500) / 500f;
            // The deeper, the darker the shadow and the larger its share: about .53 for the
            // highest island and .71 for the lowest.
            uint Deep(uint color) => Tint.Mix(color, Tint.Mix(sky.Ground, Tint.Night900, depth), .5f + .3f * depth);
            // Islands brings its own colours, so they can't be passed through Deep. Multiplying by
            // the darkened white tints them all instead.
            using var dark = SKColorFilter.CreateBlendMode(Painter.Color(Deep(Tint.White)), SKBlendMode.Modulate);
            using var layer = new SKPaint { ColorFilter = dark };
            // The filter works on the layer as a whole when Restore puts it on the canvas, so the
            // cloud painted after that isn't darkened twice.
            p.Canvas.SaveLayer(layer);
            p.Islands(x, y, width, seed);
            p.Canvas.Restore();
            // The loading page writes between them.
            p.Clouds(
                x < 540 ? x - 40 : x + 40,
                y + width * 1.1f,
                width * 1.7f,
                seed,
                (Deep(sky.Near.Top), Deep(sky.Near.Bottom)),
                Deep(sky.Shade)
            );
        }
        // The lowest cloud sinks into the dark that a high window shows below.
        p.Box(p.Whole.Left, 920, p.Whole.Width, 80, Tint.Night900, 0, 1);
    }

    [Screen("Title")]
    private static SceneObject View(UiKit ui)
    {
        var figures = ui.Figure(1080, 1500);
        var (left, right) = (Side.Make(ui, -1), Side.Make(ui, 1));
        // Both images have no sprite yet; SwitchTitleAnimation sets them.
        var (backdrop, clouds) = (
            ui.Node("sky").Add(new Image { CoversArea = true }),
            ui.Node("clouds", 1080, CloudHeight).Add(new Image { CoversArea = true })
        );
        // The sky fills a window of any shape, while the page keeps its 1080 by 1920.
        backdrop.Owner.Rect.Stretch();
        var island = ui.Picture(Surfaces.Paint("title island", 190, 170, default, 0, static (p, _) => p.Island(95, 70, 150, 3, .25f)));
        var grownIsland = ui.Node("grown island", 190, 170).Add(new Image());
        var islands = ui.Node("islands", 190, 170, island, grownIsland);
        islands.Add(
            new DateBGChanger
            {
                BG_A = island.Owner,
                BG_B = grownIsland.Owner,
                BaseDate = new(2027, 1, 1),
                years = 1,
            }
        );
        // Different durations keep the two kites from rocking in step.
        var (kite, farKite) = (Kite(ui, 190, Tint.Gold, Tint.Coral, 2.2f), Kite(ui, 90, Tint.Lime, Tint.White, 1.7f));
        var slips = Slips(ui);
        var motto = ui.Label(
            Texts.Tit.Motto,
            new TextStyle(30, 800) { Spacing = .22f, Shadow = new(0, 4) },
            width: 760,
            align: Align.Center
        );
        var start = StartPictures.Prompt(ui, Texts.Tit.TouchToStart);
        var ready = ui.Label(Texts.Tit.GettingReady, new TextStyle(40, 800) { Outline = 5 }, width: 900, align: Align.Center);
        var wait = ui.Node("wait", 900, 360, UiKit.At(ui.FlyingKite(), .5f, .5f), UiKit.At(ready, .5f, 0, 0, 30));
        // The sign covers heights 1440 to 1800 and so the prompt at 1566, which is why it starts
        // hidden.
        wait.Active = false;
        // Shown only after a delay: most questions follow each other at once, and the sign would flash between them.
        wait.Add(
            new LateSign
            {
                IsWaiting = static () => true,
                After = .4f,
                group = wait.Add(new CanvasGroup { Alpha = 0 }),
            }
        );

        var small = new TextStyle(28, 700);
        var (id, version) = (ui.Label("", small, 0xE2D8F6, 500), ui.Label("", small, 0xE2D8F6, 400, Align.Right));
        var options = ui.IconButton("gear", size: 96);
        var screenButton = ui.TouchAnywhere();
        screenButton.seType = ButtonExpansion.SeType.None;

        var page = ui.Node("page", 1080, 1920);
        // The order of these calls is the order of the layers: what is put later covers what came
        // before, such as the clouds over the fighters and the gleam over the name.
        void Put(float x, float y, Element element) => StartPictures.Put(page, x, y, element);
        Put(96, 300, islands);
        Put(40, 150, kite);
        Put(290, 80, farKite);
        Put(-310, 236, left.Group);
        Put(0, 0, figures);
        // In some clothes the hero's hair reaches that far.
        Put(566, 260, right.Group);
        Put(0, CloudTop, clouds);
        Put(0, 1920, StartPictures.Foot(ui));
        Put(0, 960, slips);
        Put(0, NameTop, StartPictures.Name(ui));
        Put(0, NameTop, StartPictures.Gleam(ui));
        Put(160, 1392, motto);
        Put(250, 1566, start);
        Put(90, 1440, wait);
        Put(36, 1852, id);
        Put(644, 1852, version);

        // The touch area lies over the page but under the options button, so that a touch on the
        // gear reaches the gear.
        var root = ui.Screen(
            animation => new Title
            {
                sceneType = SceneType.Standalone,
                bgmState = (int)MenuSounds.BgmState.None,
                animationContller = animation,
                figures = figures,
                left = left,
                right = right,
                grownIsland = grownIsland,
                backdrop = backdrop,
                clouds = clouds,
                userId = id,
                version = version,
                prompt = start,
                waitSign = wait,
                screenButton = screenButton,
                optionButton = options,
            },
            backdrop,
            page,
            screenButton,
            UiKit.At(options, 1, 1, -92, -92)
        );
        return root;
    }

    /// <summary>Who plays the game for years finds a second mill there, and a tree that has grown above it.</summary>
    private static void PaintGrownIsland(Painter p)
    {
        const float Width = 168,
            Haze = .25f,
            X = 95,
            Y = 74;
        // In hundredths of the island's width, from its middle: -31 puts the mill at 95 - 52 = 43.
        const float SecondMill = -31;
        // This first pass brings the second mill; the same island without it is painted again
        // below, over the foot of the tree.
        p.Island(X, Y, Width, 3, Haze, SecondMill);
        // Gives about 145 and 17, so the trunk is 57 high and ends at the island's Y.
        var (treeX, treeTop) = (X + .3f * Width, Y - .34f * Width);
        p.Box(treeX - 3, treeTop, 6, Y - treeTop, Tint.Mix(0x6B4A3A, 0xB8C8F8, Haze));
        // Three overlapping discs make the crown. Each gets a smaller, lighter one, moved up and
        // to the left, as if lit from there.
        foreach (var (x, y, r) in new[] { (-13f, 6f, 13f), (13, 4, 14), (0, -8, 17) })
        {
            p.Disc(treeX + x, treeTop + y, r, Tint.Mix(0x2C8C5C, 0xB8C8F8, Haze));
            p.Disc(treeX + x - 3, treeTop + y - 4, r * .72f, Tint.Mix(0x57BE78, 0xB8C8F8, Haze));
        }
        // The island itself stands before what has come.
        p.Island(X, Y, Width, 3, Haze);
        // Painted last, or the second pass of the island could cover the sails.
        p.Sails(X + SecondMill * Width / 100, Y - Skies.HubHeight * Width / 100, Width, Haze, turn: 50);
    }

    /// <summary>A toy kite that rocks on its string.</summary>
    private static SceneObject Kite(UiKit ui, int size, uint left, uint right, float seconds)
    {
        var kite = ui.Picture(
            Surfaces.Paint(
                $"title kite {size}",
                size,
                size * 2,
                default,
                0,
                (p, box) => p.Kite(box.MidX, size * .55f, size * .46f, left, right, 12)
            )
        );
        // There and back again: the movement ends in the pose it began with, so the repetition
        // shows no jump.
        return Moving(
            ui,
            kite.Owner,
            Move.Turn(-7, 7, seconds, Eases.InOutSine)
                .With(Move.Slide(default, new(12, 16), seconds, Eases.InOutSine))
                .Then(Move.Turn(7, -7, seconds, Eases.InOutSine).With(Move.Slide(new(12, 16), default, seconds, Eases.InOutSine)))
        );
    }

    /// <summary>Paper from the festival, slowly coming down.</summary>
    private static SceneObject Slips(UiKit ui)
    {
        const int Width = 1080,
            Height = 900,
            Fall = 70;
        uint[] colors = [Tint.Lime, Tint.White, Tint.LimeHigh, Tint.Gold];
        var paper = ui.Picture(
            Surfaces.Paint(
                "title paper",
                Width,
                Height,
                default,
                0,
                (p, _) =>
                {
                    // The fixed seed gives the same slips each time.
                    var random = new Random(8);
                    for (var i = 0; i < 34; i++)
                    {
                        // A slip is at most 23 wide and 9 high, so the margins of 30 and 20 keep
                        // it inside the picture: at most 1049 + 23 = 1072 across and 879 + 9 = 888
                        // down.
                        using var slip = Shapes.Slat(
                            Shapes.Area(random.Next(Width - 30), random.Next(Height - 20), 12 + random.Next(12), 9),
                            1
                        );
                        p.Fill(slip, colors[i % colors.Length], .35f + .5f * random.NextSingle());
                    }
                }
            )
        );
        // One fall takes 7 seconds. The paper fades in during the first 1.5 and out from 5.5 to 7,
        // so its jump back to the top isn't seen.
        return Moving(
            ui,
            paper.Owner,
            Move.Slide(new(0, Fall), new(0, -Fall), 7, Eases.Linear).With(Move.Fade(0, 1, 1.5f)).With(Move.Fade(1, 0, 1.5f).After(5.5f))
        );
    }

    /// <summary>In a holder of its own, so that the movement keeps the place that is given to it.</summary>
    private static SceneObject Moving(UiKit ui, SceneObject element, Move move)
    {
        var holder = ui.Node(element.Name, element.Rect.Width, element.Rect.Height, element);
        var animator = element.Add(new Animator());
        // Repeats the movement here, so callers pass a single round.
        animator.AddState("fly", move.Repeat());
        animator.Play("fly");
        return holder;
    }
}
