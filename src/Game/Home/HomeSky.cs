/*
 * Builds a moving sky once and then sets it by the clock. Make paints the sprites, puts them on a
 * page of 1080 by 1920 from back to front, and records in three lists what moves and how. OnUpdate
 * adds up the time and works out places and angles from that sum, not from the previous frame, so
 * errors don't pile up in them. Post does the same for the single letter, with a clock of its own.
 */
namespace Vortan.Game.Home;

/// <summary>
/// The sky over the harbour. The wind blows to the right: clouds sail, islands hover, mills turn, kites pull at their lines,
/// and now and then a letter without a name on it passes by. There is more of it on all sides of the page, for other windows.
/// </summary>
public sealed class HomeSky : Component
{
    private const float Width = 1080,
        Height = 1920,
        StripWidth = 1.6f * Width;

    /// <summary>A strip of clouds, seen several times so that no gap ever comes by.</summary>
    private sealed record Strip(RectTransform[] Copies, float Speed);

    /// <summary>
    /// Home is the resting place and Way the farthest swing from it in x and y. Seconds is the
    /// length of one swing up and down. Turn is the greatest tilt in degrees; 0 leaves the rotation
    /// alone.
    /// </summary>
    private sealed record Floating(RectTransform Rect, Vector2 Home, Vector2 Way, float Seconds, float Turn = 0);

    private sealed record Mill(Transform Sails, float Seconds);

    private readonly List<Strip> strips = [];
    private readonly List<Floating> floating = [];
    private readonly List<Mill> mills = [];
    /// <summary>
    /// Starting at 4 puts the first letter 4/9 of the way along its flight of 9 seconds, so one is
    /// seen near the middle at once.
    /// </summary>
    private float time,
        letterTime = 4;

    private Image Letter { get; init; } = null!;

    public static HomeSky Make(UiKit ui)
    {
        // Clouds are soft: half as many pixels show the same.
        const float Fine = .5f;
        var page = ui.Node("sky", Width, Height);
        var letter = ui.Picture(
            Surfaces.Paint(
                "letter",
                64,
                46,
                default,
                8,
                (p, box) =>
                {
                    using var paper = Shapes.Polygon(
                        3,
                        new(box.Left, box.Top + 6),
                        new(box.Right - 5, box.Top),
                        new(box.Right, box.Bottom - 7),
                        new(box.Left + 6, box.Bottom)
                    );
                    using var fold = Shapes.Polygon(
                        1,
                        new(box.Left + 2, box.Top + 6),
                        new(box.MidX + 3, box.MidY + 5),
                        new(box.Right - 6, box.Top + 1)
                    );
                    p.Fill(paper, (Tint.White, 0xE4DDF2));
                    p.Fill(fold, (0xF7F2FF, 0xCFC4E6));
                    p.Disc(box.MidX + 3, box.MidY + 4, 5, Tint.Coral);
                }
            )
        );
        var sky = new HomeSky { Letter = letter };
        void Put(float x, float y, Element element)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(page);
        }

        void Clouds(
            string name,
            float top,
            float height,
            float speed,
            int seed,
            Blend2 color,
            uint shade,
            float fade,
            params (float, float, float)[] clouds
        )
        {
            var sprite = Surfaces.Paint(
                $"home clouds {name}",
                (int)(StripWidth * Fine),
                (int)(height * Fine),
                default,
                0,
                (p, _) => p.CloudStrip(seed, color, shade, fade, clouds)
            );
            // OnUpdate counts on four copies when it spreads them over the places -2 to 1. The
            // extra unit of width makes neighbours overlap, which hides the seam.
            var copies = Enumerable.Range(0, 4).Select(_ => ui.Picture(sprite, StripWidth + 1, height)).ToArray();
            foreach (var copy in copies)
                Put(0, top, copy);
            sky.strips.Add(new([.. copies.Select(static copy => copy.Owner.Rect)], speed));
        }

        void Island(float x, float y, float width, int seed, float haze, float mill, float seconds)
        {
            // Drawn twice as large, because windows may be.
            var (w, h) = ((int)width, (int)(width * 1.1f));
            var land = ui.Picture(
                Surfaces.Paint(
                    $"home island {seed}",
                    w,
                    h,
                    default,
                    4,
                    (p, _) => p.Island(p.Width / 2f, p.Height * .46f, width, seed, haze, mill)
                )
            );
            var size = (int)(width * .42f);
            var sails = ui.Picture(
                Surfaces.Paint($"home sails {seed}", size, size, default, 2, (p, _) => p.Sails(p.Width / 2f, p.Height / 2f, width, haze))
            );
            // The land is painted around .46 of its height, which is .04 * h above the middle, so
            // the sails start from there. Sideways, mill is in hundredths of the width: -8 on an
            // island 260 wide gives -20.8.
            UiKit.At(sails, .5f, .5f, mill * width / 100, (.04f * h) + Skies.HubHeight * width / 100);
            sails.Owner.SetParent(land.Owner);
            Put(x - w / 2f, y - h * .46f, land);
            // Home can be read only after Put, which sets the position. The sails are a child of
            // the land and sway with it, so they need no entry here.
            sky.floating.Add(new(land.Owner.Rect, land.Owner.Rect.AnchoredPosition, new(6, 11), seconds));
            sky.mills.Add(new(sails.Transform, seconds * 1.4f));
        }

        void Kite(float x, float y, float size, uint left, uint right, float seconds)
        {
            var kite = ui.Picture(
                Surfaces.Paint(
                    $"home kite {left:X6}",
                    (int)(size * 2.4f),
                    (int)(size * 4),
                    default,
                    2,
                    (p, _) => p.Kite(p.Width / 2f, size * 1.15f, size, left, right)
                )
            );
            Put(x, y, kite);
            sky.floating.Add(new(kite.Owner.Rect, kite.Owner.Rect.AnchoredPosition, new(22, 16), seconds, Turn: 9));
        }

        // The air goes on above and below as its mirror image.
        for (var i = -1; i <= 1; i++)
        {
            var air = ui.Broad(Grounds.Paint("day air", static p => p.DayAir()), Height);
            Put(0, i * Height, air);
            if (i != 0)
                air.Transform.LocalScale = new(1, -1, 1);
        }
        // What is put later lies in front, so the order of these calls matters. The nearer clouds
        // are also faster, with 7, 12 and 20 units a second, which gives depth.
        Clouds("far", 470, 470, 7, 4, (Tint.White, 0xBFD8FF), 0x8FB6F0, .55f, (.16f, .84f, .42f), (.62f, .72f, .40f), (.90f, .95f, .34f));
        Island(918, 778, 260, 5, .3f, -8, 9);
        Kite(168, 268, 44, Tint.Gold, 0xFF7A4A, 7);
        Clouds(
            "middle",
            640,
            700,
            12,
            9,
            (Tint.White, 0xCFE0FC),
            0xA5C4EE,
            .5f,
            (.05f, .62f, .50f),
            (.46f, .72f, .56f),
            (.80f, .60f, .44f)
        );
        Island(64, 902, 226, 7, .4f, 6, 11);
        Island(972, 1094, 150, 11, .5f, -2, 8);
        // These four stand beside the page. The first is 210 wide around -330, so it ends at -225,
        // and its sway of 6 doesn't bring it in.
        Island(-330, 700, 210, 13, .35f, 4, 10);
        Island(-820, 1010, 290, 17, .2f, -6, 12);
        Island(1430, 860, 300, 19, .2f, 8, 11);
        Island(1930, 640, 190, 23, .4f, -4, 9);
        Kite(872, 268, 26, 0xE6DDFF, 0x8A5CFF, 9);
        Clouds("near", 980, 940, 20, 15, (0xFFFEF8, 0xFFE0CC), 0xDCC6E2, .3f, (.02f, .52f, .66f), (.40f, .66f, .74f), (.74f, .50f, .62f));
        Put(-200, 600, letter);
        letter.Enabled = false;
        return page.Add(sky);
    }

    protected override void OnUpdate()
    {
        time += World.Clock.Delta;
        // After 90 seconds at speed 20 the shift is 1800 % 1728 = 72, and the copies begin at
        // -3384, -1656, 72 and 1800. The jump back after a whole strip can't be seen, because the
        // copies share one sprite.
        foreach (var (copies, speed) in strips)
        foreach (var (i, copy) in copies.Index())
            copy.AnchoredPosition = copy.AnchoredPosition with { X = time * speed % StripWidth + (i - 2) * StripWidth + copy.Width / 2 };
        foreach (var (index, thing) in floating.Index())
        {
            // The index shifts the phase, so things with equal Seconds don't move in step.
            // Sideways takes .63 of the time, which bends the path into a loop instead of a line.
            var (slow, quick) = (
                MathF.Sin(time * MathF.Tau / thing.Seconds + index),
                MathF.Cos(time * MathF.Tau / (thing.Seconds * .63f) + index * 2)
            );
            thing.Rect.AnchoredPosition = thing.Home + thing.Way * new Vector2(quick, slow);
            if (thing.Turn > 0)
                thing.Rect.Owner.Transform.LocalRotation = Turn.Degrees(0, 0, thing.Turn * slow);
        }
        foreach (var mill in mills)
            mill.Sails.LocalRotation = Turn.Degrees(0, 0, -time / mill.Seconds * 360 % 360);
        Post();
    }

    /// <summary>One letter at a time, in no hurry.</summary>
    private void Post()
    {
        const float Flight = 9,
            Pause = 7;
        letterTime += World.Clock.Delta;
        // One round is 16 seconds. The value runs from 0 to 1 in flight and on to about 1.78 in
        // the pause, when the letter is hidden.
        var way = letterTime % (Flight + Pause) / Flight;
        Letter.Enabled = way < 1;
        if (way >= 1)
            return;
        // At a spread of 1 the letter goes from -60 to 1140, so it appears and vanishes outside
        // the page. A wider canvas lengthens the way, not the time.
        var reach = (Width + 120) * (Owner.GetInParents<Canvas>()?.Spread ?? 1);
        // The number of the round picks the height, so it stays the same during a flight: 420,
        // then about 565, 710 and 475.
        var height = 420 + 380 * ((int)(letterTime / (Flight + Pause)) * .382f % 1);
        Letter.Owner.Rect.AnchoredPosition = new(Width / 2 + (way - .5f) * reach, -height + 60 * MathF.Sin(way * 11));
        Letter.Transform.LocalRotation = Turn.Degrees(0, 0, 26 * MathF.Sin(way * 11 + 1.2f));
    }
}
