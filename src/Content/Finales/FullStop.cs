/*
 * Writes a line across a giant page, drops a ball of ink on the opponent as its full stop, and
 * lifts it off again for the last hit. At blow the first line is complete and the dot starts to
 * fall; Play lets it land 16 frames later and sets the last hit 34 after that. The writing isn't
 * drawn stroke by stroke: Line builds it whole, and Play stretches it from a sliver to its full
 * width. Page builds the room around it, with upright rules spaced 1.15 apart like Play's extra
 * lines, so change both together.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She writes a sentence about the opponent, and ends it with a full stop.</summary>
public sealed class FullStop : Finale
{
    private static readonly Paint ink = new(0x1E2A6E, Shines: true);

    private static readonly Pose writes = Stand with
    {
        Spine = Vec(4, -16, 0),
        Head = Vec(8, 0, 4),
        Expression = Expression.Serious,
        LeftArm = new(Vec(.02f, -.34f, .50f), Vec(.8f, -1, 0), Vec(0, 1, -.4f), .2f),
        RightArm = new(Vec(-.20f, .20f, .70f), Vec(.8f, -1, 0), down, .8f),
    };

    private static readonly Pose wrote = writes with
    {
        Spine = Vec(4, 16, 0),
        RightArm = new(Vec(.46f, .16f, .74f), Vec(.8f, -1, 0), down, .8f),
    };

    /// <summary>
    /// The left arm set in writes carries through wrote to this pose, so it holds still while the
    /// right one works.
    /// </summary>
    private static readonly Pose dots = wrote with
    {
        Spine = Vec(12, 12, 0),
        Head = Vec(2, 0, -6),
        Expression = Expression.Smile,
        RightArm = new(Vec(.20f, -.10f, .95f), Vec(.8f, -1, 0), down, .8f),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "PageCamera",
            // As one looks at a page: from before it, and a little from above.
            [new(0, Vec(-.95f, 1.15f, -1.3f), Vec(0, .80f, 2.0f), 54), new(1.6f, Vec(-.80f, 1.10f, -1.5f), Vec(0, .95f, 2.0f), 56)]
        ),
    ];

    /// <summary>
    /// The dot's centre is as high as its radius, so it stands on its own origin. Play relies on
    /// that: Stretch presses the dot against the floor, and the keys needn't correct its height.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("PagePaper", Page),
        ("PageLine", Line),
        (
            "PageDot",
            static prop =>
                prop.Ball(Vec(0, 1.15f, 0), new Vector3(1.15f), ink, columns: 32)
                    .Ball(Vec(.42f, 1.78f, -.78f), Vec(.20f, .14f, .05f), new(0xFFFFFF, Shines: true), Euler(-38, -28, 24), line: 0)
        ),
        (
            "PageBlot",
            static prop =>
            {
                prop.Ball(Vec(0, .05f, 0), Vec(1.7f, .05f, 1.5f), ink, columns: 28);
                for (var i = 0; i < 9; i++)
                {
                    // Steps of .7 radians, about 40 degrees, bring the nine drops almost exactly
                    // once around.
                    var (sin, cos) = MathF.SinCos(i * .7f);
                    // Gives .16, .36 and .26 in turn. As the centre lies this much beyond 1.8 by
                    // 1.6, small and large drops start the same .1 outside the blot's edge of 1.7
                    // by 1.5.
                    var half = .16f + .10f * (i * 5 % 3);
                    prop.Ball(Vec(sin * (1.8f + half), .04f, cos * (1.6f + half)), Vec(half, .04f, half), ink, columns: 12);
                }
            }
        ),
    ];

    internal override (string Thing, float Metres) Keepsake => ("PageDot", .3f);

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            writes,
            (.40f, wrote, Ease.Sine),
            (.10f, dots, Ease.Strike),
            (.90f, dots, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Three hits share .6 of the power from the landing on, and .4 comes at end, when the dot has
    /// shot up to 9. The page film returns after Beat with FromSeconds .9, so it goes on from a
    /// later point and doesn't start over.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The larger size applies to dot and blot, not to the writing. The dot's squash nearly
        // keeps its volume, 1.25 * 1.25 * .62 = .97, so it looks like liquid and not like
        // something that shrinks.
        var (lands, size) = (blow + 16, isGreatest ? 1.45f : 1);
        var end = lands + 34;
        action
            .Thing("PagePaper", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "PageLine",
                end + Over,
                [new(at, 3.3f, 3.0f, 7) { Stretch = Vec(.02f, 1, 1) }, new(blow, 3.3f, 3.0f, 7, Ease: Ease.Linear)]
            )
            .Thing(
                "PageDot",
                end,
                [
                    new(blow, 0, 8, 3.8f, size),
                    new(lands, 0, 0, 3.8f, size, Ease.Fall),
                    new(lands + 4, 0, 0, 3.8f, size) { Stretch = Vec(1.25f, .62f, 1.25f) },
                    new(lands + 12, 0, 0, 3.8f, size) { Stretch = Vec(.94f, 1.08f, .94f) },
                    new(lands + 20, 0, 0, 3.8f, size),
                    new(end, 0, 9, 3.8f, size, Ease.Fall),
                ]
            )
            .Thing("PageBlot", end + Over, [new(lands, 0, 0, 3.8f, .4f), new(lands + 8, 0, 0, 3.8f, size, Ease.Strike)])
            // Back before the picture is: the dot rises and must not leave an empty place.
            .Alone(lands, end - 13)
            .Thud(at + 2, ArtCues.Pen)
            .Thud(lands, ArtCues.Drop)
            .Shake(lands, 18, 1.6f)
            .Effect(lands, lands + 1, "Burst_1E2A6E")
            .Offset(0, .4f, 3.8f)
            .Blow(lands, "DamageHF", power * Before / 3, "", CommonCues.HitMedium, Calls.Hurt, count: 3, between: .12f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Film(
                at,
                new("PageCamera", lands + 8),
                new(Shapes.Beat.Name, end - 12, Alone: true),
                new("PageCamera", end + 2, FromSeconds: .9f)
            );
        // Three more lines above the first. Line i starts 4 * i frames later but finishes only 3 *
        // i later, so the third is complete at blow + 9, before the dot lands at blow + 16.
        if (isGreatest)
            for (var i = 1; i < 4; i++)
                action.Thing(
                    "PageLine",
                    end + Over,
                    [
                        new(at + i * 4, 3.3f, 3.0f + i * 1.15f, 7) { Stretch = Vec(.02f, 1, 1) },
                        new(blow + i * 3, 3.3f, 3.0f + i * 1.15f, 7, Ease: Ease.Linear),
                    ]
                );
        return end;
    }

    /// <summary>
    /// This picks the Drop that works out the size itself: the width limit gives .4 / 1.15 = .35,
    /// less than the height's 1 / 2.3 = .43, so the dot comes to rest at 1.5 and is .8 across.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "PageDot", blow);

    /// <summary>Her open notebook, as large as a house, and her study at night.</summary>
    private static void Page(Prop prop)
    {
        const float Edge = 6.6f,
            Back = 9,
            Top = 8.4f;
        Paint rule = new(0x6AA8E8, Shines: true),
            wood = new(0x7A4438, 0x3A2058, Shines: true) { Light = Worlds.GroundLight },
            paper = new(0xFFE07A, 0xFFF0B0, Shines: true) { Light = Worlds.GroundLight },
            feather = new(0x5AD0C8, Shines: true),
            lamp = new(0xFFE9A0, Shines: true);
        prop.Sky(0x4A3A8E, 0x1A1448, .5f)
            .Surface(
                wood,
                28,
                4,
                static (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos(u * Turn);
                    // Lies just under the sheet's .05. At the same height the two would flicker
                    // through each other.
                    return Vec(sin * v * Worlds.Far, .02f, cos * v * Worlds.Far);
                },
                static (_, v) => v,
                line: 0
            )
            // One sheet: it lies under both fighters, and bends upwards behind the opponent.
            .Surface(
                paper,
                10,
                40,
                static (u, v) =>
                {
                    // along is the way over the sheet, from -8 to 16. It lies flat up to 7,
                    // follows a quarter circle of radius 2.4, which is 3.77 long, and then goes
                    // straight up. At 16 the angle is at its limit and rest is 16 - 7 - 3.77 =
                    // 5.23, so the edge is .05 + 2.4 + 5.23 = 7.68 high.
                    var (along, bend) = (v * 24 - 8, Back - 2);
                    var angle = Math.Clamp((along - bend) / 2.4f, 0, Pi / 2);
                    var (sin, cos) = MathF.SinCos(angle);
                    var rest = MathF.Max(0, along - bend - 2.4f * Pi / 2);
                    return Vec((.5f - u) * 2 * Edge, .05f + 2.4f * (1 - cos) + rest, along < bend ? along : bend + 2.4f * sin) with
                    {
                        Y = MathF.Min(Top, .05f + 2.4f * (1 - cos) + rest),
                    };
                },
                static (_, v) => Math.Clamp((v - .5f) * 2.4f, 0, 1),
                line: 0
            );
        // These run from -7 to 5.6 and so stay on the flat part, as the bend begins at 7.
        for (var i = 0; i < 10; i++)
            prop.Box(Vec(0, .07f, -7 + i * 1.4f), Vec(Edge, .005f, .025f), rule, line: 0);
        // The upright part stands at 7 + 2.4 = 9.4, so 9.35 puts the rules just before it. They
        // start at 3.0 because the paper is still curved below 2.45.
        for (var i = 0; i < 5; i++)
            prop.Box(Vec(0, 3.0f + i * 1.15f, 9.35f), Vec(Edge, .025f, .01f), rule, line: 0);
        prop.Box(Vec(4.6f, 5.4f, 9.34f), Vec(.03f, 3, .01f), new(0xF05A6A, Shines: true), line: 0);
        // Things on the desk: ink, a pen, books and a lamp. The pen is clear of the opponent's flight.
        prop.Turned(
                new(0x2A3A9E, 0x16205E, Shines: true),
                Vec(-9.5f, 0, -6),
                Quaternion.Identity,
                [(2, 0), (2.1f, .4f), (2, 2.4f), (.9f, 2.9f), (.9f, 3.6f)],
                line: 0
            )
            .Rod(Vec(-9.5f, 3, -6), Vec(-7.6f, 10.5f, -4), .16f, feather, line: 0)
            .Ball(Vec(-7.9f, 8.6f, -4.3f), Vec(.75f, 2.4f, .1f), feather, Euler(0, 0, -14), line: 0);
        uint[] covers = [0xD0486A, 0x3AA08A, 0xE09A3A, 0x5A6AD0];
        // Two stacks of four. A book is 1.10 high and the step is 1.15, so they don't cut into
        // each other, and (i * 3 + 1) % 4 gives 1, 0, 3, 2, which uses no colour twice in a stack.
        for (var i = 0; i < 8; i++)
        {
            var side = i < 4 ? 1 : -1;
            prop.Box(
                Vec(side * (11 + i % 2 * .4f), .6f + i % 4 * 1.15f, side > 0 ? 8 : -3),
                Vec(2.6f, .55f, 1.9f),
                new(covers[(i * 3 + 1) % 4], Shines: true),
                Euler(0, i * 23, 0),
                line: 0
            );
        }
        // Shelves all around, as high as the room.
        uint[] spines = [0x5A3A8E, 0x3A4A9E, 0x7A4A7E];
        // Three rows of 108 places, 3.33 degrees apart. Places 0 and 11 of each 18 stay empty in
        // the three rows alike, so the gaps stand above one another.
        for (var i = 0; i < 324; i++)
        {
            // tall is half a book's height, 1.0 to 1.48. Adding it to the centre lets a row stand
            // on one level, and the tallest book, 2.96, fits below the next row 3.1 higher.
            var (row, place, tall) = (i / 108, i % 108, 1.0f + .16f * (i * 7 % 4));
            if (place % 18 is 0 or 11)
                continue;
            var turn = Euler(0, place * 360f / 108, 0);
            prop.Plate(
                Vector3.Transform(Vec(0, 2.4f + row * 3.1f + tall, 14.8f), turn),
                turn,
                [new(-.34f, -tall), new(.34f, -tall), new(.34f, tall), new(-.34f, tall)],
                .1f,
                new(spines[i * 5 % 7 % 3], Shines: true),
                line: 0
            );
        }
        prop.Ball(Vec(10.5f, 9.4f, 11), Vec(2.2f, 1.3f, 1.6f), lamp, line: 0)
            .Rod(Vec(12, 4, 10), Vec(10.5f, 10.5f, 11), .14f, covers[2], line: 0);
    }

    /// <summary>A line of joined writing that grows to the reader's right.</summary>
    private static void Line(Prop prop) =>
        prop.Surface(
            new(0x1E2A6E, Shines: true),
            150,
            1,
            static (u, v) =>
            {
                var along = u * 6.2f;
                // The sine is cut off at 0, so stretches of low letters at .18 alternate with
                // groups that rise to .34.
                var tall = .18f + .16f * MathF.Max(0, MathF.Sin(u * 31));
                var pen = along * 9;
                // pen makes 6.2 * 9 / Turn = 8.9 rounds. Its sine moves X at up to 2.7 times the
                // forward pace, so the stroke runs back at times and forms loops. The line leaves
                // the origin towards -X, which lets Play's Stretch grow it from its beginning.
                return Vec(-along - .30f * MathF.Sin(pen), tall * MathF.Cos(pen) + (v - .5f) * .09f, 0);
            },
            line: 0
        );
}
