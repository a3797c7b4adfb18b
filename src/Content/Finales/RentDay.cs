/*
 * Stages a finishing attack in which a jar tips over the opponent, honey piles up around them and
 * a large dipper strikes. Play places the props, sounds, blows and cameras on one timeline of
 * frames, counted from at and blow, and returns the frame of the last blow. Things ties the names
 * used there to the methods that build the shapes, so both must agree. Body moves the fighter
 * alongside in seconds, while Films holds the camera moves and Ending lets the last one run on.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter asks the bees for the rent, and they pay in honey, on the opponent.</summary>
public sealed class RentDay : Finale
{
    /// <summary>Reads from a small book.</summary>
    private static readonly Pose reads = Stand with
    {
        Spine = Vec(8, 0, 0),
        Head = Vec(14, 0, 5),
        Expression = Expression.Calm,
        LeftArm = new(Vec(-.06f, -.40f, .48f), Vec(1, -.6f, -.1f), Vec(-.2f, 1, -.2f), .14f),
        RightArm = new(Vec(.10f, -.22f, .50f), Vec(1, -.6f, 0), Vec(-.4f, -1, 0), .9f, Points: 1),
    };

    /// <summary>
    /// Only the face differs from Sorry, so a change to that shared pose shows up here too.
    /// </summary>
    private static readonly Pose clears = Sorry with { Expression = Expression.Smile };

    /// <summary>
    /// Both arms hold the same numbers, unlike those of reads, so change them together to keep the
    /// gesture even.
    /// </summary>
    private static readonly Pose thanks = Stand with
    {
        Hips = Vec(0, -.03f, 0),
        Spine = Vec(-6, 0, 0),
        Head = Vec(-6, 0, 4),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.66f, .22f, .46f), Vec(.5f, -1, -.2f), up, .08f),
        RightArm = new(Vec(.66f, .22f, .46f), Vec(.5f, -1, -.2f), up, .08f),
    };

    /// <summary>
    /// In the pour shot the point looked at sinks from 3.1 to 1.9 while its distance stays at 3.8,
    /// so the view follows the honey down.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "RentPourCamera",
            [
                Metres(0, Vec(1.9f, 1.0f, -2.2f), Vec(0, 3.1f, 3.8f), 62, -4),
                Metres(.55f, Vec(1.7f, .9f, -1.6f), Vec(0, 2.9f, 3.8f), 62, 1),
                Metres(.8f, Vec(1.5f, 1.0f, -.9f), Vec(0, 1.9f, 3.8f), 60, 3),
            ]
        ),
        (
            "RentStirCamera",
            [
                Metres(0, Vec(3.0f, 1.3f, .2f), Vec(0, 1.9f, 3.7f), 62, 4),
                Metres(.4f, Vec(3.0f, 1.1f, .3f), Vec(0, 1.8f, 3.9f), 62, -3),
                Metres(.9f, Vec(2.9f, 1.1f, .6f), Vec(0, 1.7f, 4.6f), 58),
            ]
        ),
    ];

    /// <summary>
    /// Play's Film list stops this same camera at end + 2, so the shot carries on without a gap.
    /// Move both numbers together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("RentStirCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("RentComb", Comb), ("RentJar", Jar), ("RentHoney", Honey), ("RentPuddle", Puddle), ("RentDipper", Dipper), ("RentBearer", Bearer)];

    internal override (string Thing, float Metres) Keepsake => ("RentJar", .38f);

    /// <summary>
    /// Steps are lengths in seconds, each leading to its pose; repeating a pose makes a hold. The
    /// long hold on thanks is 1.80 s, or 108 frames at 60 a second, which is more than the 82
    /// frames from blow to end, so there is time for the whole pour and strike before the guard
    /// returns.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            reads,
            (.62f, reads, Ease.Linear),
            (.18f, clears, Ease.Sine),
            (.34f, clears, Ease.Linear),
            (.12f, thanks, Ease.Strike),
            (1.80f, thanks, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The damage is split in two: power * Before goes to the light blows of the pour and power *
    /// Last to the dipper. The result is the frame of that last blow.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const float High = 5.0f;
        // The later beats hang on these three frames, so shifting one moves its props, sounds and
        // blows together. With blow at 100 the jar arrives at 106, pours from 122, has filled the
        // puddle at 152, and the dipper lands at 182.
        var (tips, pours, full) = (blow + 6, blow + 22, blow + 52);
        var end = full + 30;
        // The hall starts at the scene's first frame and stays until end + Over, as the puddle and
        // dipper do, so the setting is still there after the final blow.
        action.Thing("RentComb", end + Over, [new(at, 0, 0, 2)], isSky: true);
        // Kept in a variable because the bearers below take their frames, distances and easing
        // from it. The jar comes down by tips, leans to 118 degrees at pours and on to 142 while
        // the honey runs, then is whisked up.
        Waypoint[] carried =
        [
            new(blow - 20, 0, High + 4, Apart),
            new(tips, 0, High, Apart),
            new(pours, 0, High, Apart) { Turn = Vec(0, 0, 118) },
            new(full - 6, 0, High, Apart) { Turn = Vec(0, 0, 142) },
            new(full + 16, 0, High + 5, Apart - 1, Ease: Ease.Strike) { Turn = Vec(0, 0, 190) },
        ];
        // The bearers copy each waypoint but get their own side, height and tilt, so they don't
        // roll over with the jar. The i % 2 makes them bob against each other: at i = 1 the jar is
        // at 5, one bearer at 6.2 and the other at 5.8, while at even i both are 1 above it.
        action.Thing("RentJar", full + 16, carried);
        // Two of them are enough, if they are large.
        foreach (var side in (float[])[-1, 1])
            action.Thing(
                "RentBearer",
                full + 16,
                [
                    .. carried.Select(
                        (spot, i) =>
                            spot with
                            {
                                Left = side * 1.5f,
                                Up = spot.Up + 1.0f + .2f * side * (i % 2),
                                Turn = Vec(0, -side * 28, 0),
                            }
                    ),
                ]
            );
        // The stream hangs at 4.5 because the top of the jar's body, 1.05 from its middle, drops
        // about .49 below it at 118 degrees. It begins almost flat, reaches its length at pours +
        // 8, when the light blows start, and thins to a thread by full + 4. Their power is divided
        // by the 4 passed as count, so change both together. The opponent's hold ends at end - 1,
        // one frame before the dipper's blow, which also squashes the puddle.
        action
            .Thing(
                "RentHoney",
                full + 4,
                [
                    new(pours - 4, .10f, High - .5f, Apart) { Stretch = Vec(.5f, .02f, .5f) },
                    new(pours + 8, .10f, High - .5f, Apart, Ease: Ease.Fall),
                    new(full - 8, .10f, High - .5f, Apart) { Stretch = Vec(1.15f, 1, 1.15f) },
                    new(full + 4, .10f, High - .5f, Apart) { Stretch = Vec(.05f, 1, .05f) },
                ]
            )
            .Thing(
                "RentPuddle",
                end + Over,
                [
                    new(pours + 6, 0, .02f, Apart, .1f) { Stretch = Vec(1, .2f, 1) },
                    new(pours + 20, 0, .02f, Apart, .8f) { Stretch = Vec(1, .6f, 1) },
                    new(full, 0, .02f, Apart) { Stretch = Vec(1, 1.05f, 1) },
                    new(end - 4, 0, .02f, Apart),
                    new(end + 6, 0, .02f, Apart, 1.25f, Ease.Strike) { Stretch = Vec(1, .30f, 1) },
                ]
            )
            .Thing(
                "RentDipper",
                end + Over,
                [
                    new(full - 2, -1.2f, 7.5f, Apart - .6f) { Turn = Vec(40, 0, 0) },
                    new(full + 14, -.4f, 4.3f, Apart - 1.4f) { Turn = Vec(56, 0, 10) },
                    new(end - 6, -.4f, 4.5f, Apart - 1.4f) { Turn = Vec(66, 0, 10) },
                    new(end, 0, 3.9f, Apart - 1.1f, Ease: Ease.Fall) { Turn = Vec(-6, 0, 0) },
                    new(end + 5, 0, 4.0f, Apart - 1.0f, Ease: Ease.Strike) { Turn = Vec(-26, 0, 0) },
                    new(end + 26, 0, 4.6f, Apart - 1.8f) { Turn = Vec(34, 0, 0) },
                    new(end + Over, 0, 4.6f, Apart - 1.8f) { Turn = Vec(28, 0, 0) },
                ]
            )
            .Thud(at + 6, ArtCues.Pen)
            .Thud(at + 26, ArtCues.Pen)
            .Thud(tips, ArtCues.Knock)
            .Thud(pours, ArtCues.Drop)
            .Thud(pours + 12, ArtCues.Splash)
            .Thud(full, ArtCues.Wool)
            .Thud(end, ArtCues.Stamp)
            .Blow(pours + 8, "DamageHF", power * Before / 4, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 4, between: .12f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_FFC02E")
            .Offset(0, 1.0f, Apart)
            .Shake(end, 30, 2.2f)
            // It sticks.
            .WhenHit(pours, end - 1, show => show.Face(pours, end - 1, Apart))
            .Film(at, new(Beat.Name, blow - 10, Alone: true), new("RentPourCamera", full + 4), new("RentStirCamera", end + 2));
        return end;
    }

    /// <summary>
    /// Only the jar is used here; Drop does the work for the given frame.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "RentJar", blow);

    /// <summary>
    /// The jar, stream, puddle and dipper share honey, so they look like one substance and a new
    /// colour reaches all four.
    /// </summary>
    private static readonly Paint honey = new(0xF09A1E, 0xFFD860, Shines: true) { Light = .62f },
        wood = new(0xB87A46, 0xDDAE72),
        straw = new(0xFFF3D0, Shines: true) { Light = .8f };

    /// <summary>They live in it. From within it is a hall.</summary>
    private static void Comb(Prop prop)
    {
        const float Away = 13.5f;
        const int Around = 20;
        prop.Sky(0xFFE08A, 0xE88A2A, .8f).Floor(0xFFE9A0, 0xF0A83A).Paved(0xE8A040);
        Paint wax = new(0xFFD878, Shines: true),
            full = new(0xF09A24, Shines: true),
            empty = new(0xB8641E, Shines: true);
        // Half the distance between neighbouring cells along the circle: pi * 13.5 / 20 is about
        // 2.12. Cell size and row height are taken from it, so the comb still fits when Away or
        // Around changes.
        var half = MathF.PI * Away / Around;
        for (var row = 0; row < 6; row++)
        for (var i = 0; i < Around; i++)
        {
            // Odd rows are shifted by half a cell, here 9 of 18 degrees, so that each cell sits
            // over the joint of two below.
            var turn = Euler(0, (i + row % 2 * .5f) * 360f / Around, 0);
            // Rows are 1.72 halves apart, just under the square root of 3 at which pointed
            // hexagons interlock. A larger factor would open gaps between the rows.
            var at = Vector3.Transform(Vec(0, .8f + row * half * 1.72f, Away), turn);
            // The smaller plate stands .25 nearer the middle of the hall, leaving the wax visible
            // as a rim. The test picks the cells where i + row divides by 4: 0, 4, 8, 12 and 16 in
            // row 0, then one place back in each higher row. As 20 divides by 4 too, the pattern
            // closes without a seam.
            prop.Plate(at, turn, Six(half * 1.12f), .2f, wax, line: 0)
                .Plate(
                    at - Vector3.Transform(Vec(0, 0, .25f), turn),
                    turn,
                    Six(half * .88f),
                    .05f,
                    (i * 7 + row * 3) % 4 == 0 ? empty : full,
                    line: 0
                );
        }
    }

    /// <summary>
    /// The corners lie size away from the centre, and the first is straight up because the sine
    /// goes to x. Flat side to flat side is therefore about 1.73 * size.
    /// </summary>
    private static Vector2[] Six(float size) =>
        [.. Enumerable.Range(0, 6).Select(i => MathF.SinCos(i * Turn / 6)).Select(way => new Vector2(way.Sin, way.Cos) * size)];

    /// <summary>Around the middle of its belly.</summary>
    private static void Jar(Prop prop)
    {
        // Profile points are radius, then height above the given base. Starting at -1.15 puts the
        // origin inside the belly, so the jar tips about its middle instead of its foot.
        prop.Turned(
                honey,
                Vec(0, -1.15f, 0),
                Quaternion.Identity,
                [(0, 0), (.86f, .02f), (1.08f, .35f), (1.08f, 1.5f), (.80f, 1.95f), (.78f, 2.2f)]
            )
            .Turned(straw, Vec(0, .92f, 0), Quaternion.Identity, [(.84f, 0), (.92f, .06f), (.92f, .20f), (.80f, .24f), (.74f, .10f)])
            .Turned(new(0xC86A10, Shines: true), Vec(0, .98f, 0), Quaternion.Identity, [(.78f, 0), (0, .01f)], line: 0);
        // The label sits at the height where the wall is straight with radius 1.08, so a flat
        // plate can touch it. Each side has one, and the inner hexagon is .04 further out to stay
        // in front of the outer.
        foreach (var side in (float[])[-1, 1])
            prop.Plate(Vec(0, -.20f, side * 1.08f), Quaternion.Identity, Six(.56f), .03f, straw, line: 0)
                .Plate(Vec(0, -.20f, side * 1.12f), Quaternion.Identity, Six(.40f), .03f, new(0xF0A030), line: 0);
    }

    /// <summary>From the jar's mouth down to the ground.</summary>
    private static void Honey(Prop prop) =>
        prop.Surface(
            honey,
            14,
            18,
            static (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Turn);
                // The radius is .34 at the top, ripples on the way and swells to about .57 at the
                // bottom. The tenth power keeps that swelling to the last stretch, where the
                // stream meets the puddle.
                var half = .24f + .10f * MathF.Pow(1 - v, 3) + .05f * MathF.Sin(v * 15) + .30f * MathF.Pow(v, 10);
                // A length of 4.4 from a height of 4.5 ends just above the ground. The minus signs
                // on y and cosine belong together: as a pair they are a half turn, while one alone
                // would turn the surface inside out.
                return Vec(sin * half, -4.4f * v, -cos * half);
            },
            static (u, v) => .5f + .5f * MathF.Sin(v * 12 + u * Turn)
        );

    /// <summary>Up to the opponent's chest.</summary>
    private static void Puddle(Prop prop) =>
        prop.Surface(
            honey,
            30,
            12,
            static (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Turn);
                // Five bulges vary the edge between 1.04 and 1.36. The factor 5 must stay whole,
                // or the outline would not meet itself at u = 1.
                var reach = 1.20f + .16f * MathF.Sin(u * 5 * Turn + 1);
                var away = (1 - v) * reach;
                // The height goes from 0 at the rim to 1 in the middle. The power .62 makes the
                // rim steep, as thick honey is: a tenth of the way in, it already stands at about
                // .32.
                var high = 1.0f * MathF.Pow(MathF.Sin(v * Pi / 2), .62f);
                return Vec(sin * away, high, cos * away);
            },
            static (_, v) => v
        );

    /// <summary>It hangs from the end of its handle.</summary>
    private static void Dipper(Prop prop)
    {
        // The origin is the top of the handle, so a turn in Play swings the head, some 2 to 3
        // units below, through a wide arc.
        prop.Rod(Vec(0, 0, 0), Vec(0, -2.1f, 0), .10f, wood).Ball(default, new Vector3(.17f), wood, columns: 12);
        for (var i = 0; i < 6; i++)
        {
            // The sine makes the discs swell and shrink again: about .36 for the first, .71 for
            // the third and .30 for the last. The added .10 keeps the end discs from getting too
            // thin.
            var wide = .62f * MathF.Sin((i + .9f) / 6.6f * Pi) + .10f;
            prop.Ball(Vec(0, -2.05f - i * .20f, 0), Vec(wide, .085f, wide), i % 2 == 0 ? wood : honey, columns: 18);
        }
    }

    private static void Bearer(Prop prop) => MovingDay.Bee(prop, default, .42f, 180);
}
