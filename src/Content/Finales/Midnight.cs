/*
 * Drops a bell over the opponent and tolls it three times, or six when isGreatest is set, with
 * damage on each stroke and a last hit as the bell lifts away. Play works out the frame of each
 * stroke once and uses the same spacing for swings, hits, sounds, shakes and rings, so they stay
 * together. Things holds the builders for the props that Play moves by name, and Night and Bell
 * model the two largest. Body runs beside this with its own timing in seconds.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>A bell comes down over the opponent, and strikes.</summary>
public sealed class Midnight : Finale
{
    private static readonly Pose waits = Stand with
    {
        Spine = Vec(-4, 0, 0),
        LeftArm = new(Vec(.30f, -.86f, .10f), Vec(.6f, 0, -1), inwards),
        RightArm = new(Vec(.20f, .86f, .26f), Vec(.8f, -.4f, 0), inwards, .75f),
    };

    private static readonly Pose strikes = Punch with { Expression = Expression.Serious };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "BellCamera",
            [
                new(0, Vec(1.70f, .20f, -1.1f), Vec(.05f, .95f, 1.45f), 60, -3),
                new(.8f, Vec(1.85f, .16f, -1.3f), Vec(.05f, 1.15f, 1.35f), 64, 2),
                new(1.2f, Vec(1.95f, .22f, -1.3f), Vec(.05f, 1.05f, 1.35f), 63),
            ]
        ),
    ];

    /// <summary>
    /// Play, Keepsake and Answer ask for these props by the same strings, so a renamed entry must
    /// be changed there too. BellDawn is the Night scene again, with its dye set before the drawing
    /// begins.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("BellNight", Night),
        ("BellDawn", static prop => Night(prop.Dyed(105))),
        (
            "BellHand",
            static prop =>
                prop.Plate(
                    Vec(0, 0, 0),
                    Quaternion.Identity,
                    [new(-.10f, -.5f), new(.10f, -.5f), new(.14f, 2.2f), new(0, 2.8f), new(-.14f, 2.2f)],
                    .03f,
                    new(0x2E1F54, Shines: true),
                    line: 0
                )
        ),
        ("BellBell", Bell),
        (
            "BellRing",
            static prop =>
                prop.Turned(
                    new(0xFFE9A0, Shines: true),
                    default,
                    Quaternion.Identity,
                    [(1, -.03f), (1.02f, 0), (1, .03f), (.98f, 0), (1, -.03f)],
                    40,
                    line: 0
                )
        ),
    ];

    internal override (string Thing, float Metres) Keepsake => ("BellBell", .4f);

    /// <summary>
    /// The 1.30 s hold is 78 frames, longer than the 64 frames that the six-stroke form takes from
    /// blow to end. A longer toll needs a longer hold, or she is back on guard before the last hit.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            waits,
            (.74f, waits, Ease.Linear),
            (.10f, PunchWindUp, Ease.Sine),
            (.08f, strikes, Ease.Strike),
            (1.30f, strikes, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (lands, strokes, size) = (at + 34, isGreatest ? 6 : 3, isGreatest ? 1.3f : 1);
        var between = isGreatest ? 9 : 14;
        // Three strokes 14 frames apart end at blow + 52, six strokes 9 apart at blow + 64.
        var end = blow + strokes * between + 10;
        // Each stroke gives a tilt 3 frames after it, to alternating sides, and an upright bell
        // one frame before the next. With between at 14 they fall on blow + 3, 13, 17, 27, 31 and
        // 41, already in rising order for the path below.
        var swings = Enumerable
            .Range(0, strokes)
            .SelectMany(i =>
                new Waypoint[]
                {
                    new(blow + i * between + 3, 0, .02f, 3.8f, size, Ease.Strike) { Turn = Vec(i % 2 == 0 ? 9 : -7, 0, 0) },
                    new(blow + i * between + between - 1, 0, 0, 3.8f, size),
                }
            );
        // The sky stands at depth 2, which takes the clock's middle from 11 to 13, so the hand at
        // 12.8 shows in front of the face. Before is divided by strokes, so either form deals the
        // same sum, and between / 60f turns frames into seconds to keep the hits on the tolls. The
        // bell's waypoints are in order only while blow comes after lands + 4, which is at + 38.
        action
            .Thing(isGreatest ? "BellDawn" : "BellNight", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "BellHand",
                end + Over,
                [
                    new(at, -5.2f, 6.4f, 12.8f) { Turn = Vec(0, 0, 120) },
                    new(blow, -5.2f, 6.4f, 12.8f) { Turn = Vec(0, 0, isGreatest ? 0 : -90) },
                ]
            )
            .Thing(
                "BellBell",
                end + 24,
                [
                    new(at, 0, 8, 3.8f, size),
                    new(lands - 14, 0, 7, 3.8f, size),
                    new(lands, 0, 0, 3.8f, size, Ease.Fall),
                    new(lands + 4, 0, 0, 3.8f, size) { Stretch = Vec(1.08f, .9f, 1.08f) },
                    new(blow, 0, 0, 3.8f, size),
                    .. swings,
                    new(end + 1, 0, .4f, 3.8f, size),
                    new(end + 12, -3, 8, 6, size, Ease.Linear),
                ]
            )
            .Alone(lands, end - 2)
            .Thud(lands, CommonCues.WallBreak)
            .Effect(lands, lands + 1, "Puff_D8C8F0")
            .Offset(0, .2f, 3.8f)
            .Shake(lands, 14, 1.3f)
            .Blow(blow, "DamageHF", power * Before / strokes, "", CommonCues.HitMedium, Calls.Hurt, count: strokes, between: between / 60f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .WhenHit(at, end + 2, show => show.Camera("BellCamera", at, end + 2));
        for (var i = 0; i < strokes; i++)
        {
            // A ring lasts 22 frames, longer than the gap between strokes, so rings overlap. It
            // starts in proportion to the bell but widens to 4.4 in both forms, flattening on the
            // way.
            var stroke = blow + i * between;
            action
                .Thud(stroke, ArtCues.Bell)
                .Shake(stroke, 10, 1.4f)
                .Thing(
                    "BellRing",
                    stroke + 22,
                    [
                        new(stroke, 0, .9f * size, 3.8f, 1.2f * size),
                        new(stroke + 22, 0, 1.3f * size, 3.8f, 4.4f, Ease.Strike) { Stretch = Vec(1, .2f, 1) },
                    ]
                );
        }
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "BellBell", blow);

    /// <summary>The clock of the Gale Gate, as large as a moon.</summary>
    private static void Night(Prop prop)
    {
        var middle = Vec(-5.2f, 6.4f, 11);
        // Dyed(0) further down ends the tint that BellDawn brings in, so the dial and its marks
        // keep their colours in both skies. Whatever should change with the dawn must be drawn
        // before it.
        prop.Sky(0x9A6AC8, 0x1A1448, .45f)
            .Stars(40)
            .Floor(0x54429A, 0x7A5AC0)
            .Paved(0x3E3080)
            .Hills(0x8A62C4, 0x4A3A90, 0x6A50AC, 1.6f)
            .Town(new(0x3A2C74, 0x2A1E58, 0xFFD878), away: 12.5f)
            // Its tower, which ends in a roof of its own.
            .Box(middle - Vec(0, 3.2f, -1.0f), Vec(4.1f, 7.6f, .5f), new(0x32266A, Shines: true), line: 0)
            .Plate(
                middle + Vec(0, 4.3f, 1.0f),
                Quaternion.Identity,
                [new(-4.6f, 0), new(4.6f, 0), new(0, 4.2f)],
                .5f,
                new(0x2A1E58, Shines: true),
                line: 0
            )
            .Dyed(0)
            .Ball(middle + Vec(0, 0, .3f), Vec(3.7f, 3.7f, .1f), new(0xC89A4A, Shines: true), columns: 40, line: 0)
            .Ball(middle + Vec(0, 0, .1f), Vec(3.4f, 3.4f, .1f), new(0xFFF4D0, Shines: true), columns: 40, line: 0);
        for (var hour = 0; hour < 12; hour++)
        {
            // Turning a point at the top by hour * 30 degrees gives (-sin, cos), so the same angle
            // both places a mark and lays it along its spoke. Marks 0, 3, 6 and 9 are twice as
            // wide. The hand points up at turn 0, so it stops at mark 0 in the greatest form and
            // at mark 9 otherwise, since -90 equals 270.
            var (sin, cos) = MathF.SinCos(hour * Turn / 12);
            prop.Box(
                middle + Vec(-sin * 2.8f, cos * 2.8f, -.05f),
                Vec(hour % 3 == 0 ? .14f : .07f, .32f, .04f),
                new(0x2E1F54, Shines: true),
                Euler(0, 0, hour * 30),
                line: 0
            );
        }
    }

    /// <summary>
    /// The pairs are radius and height, and the outline closes at the top where the radius reaches
    /// 0. The bands must stay a little wider than the bell: at height .50 it measures about 1.09
    /// and the band 1.11. The loop on top is turned on its side and sinks into the crown, its
    /// lowest point at 2.56 - .34 = 2.22.
    /// </summary>
    private static void Bell(Prop prop) =>
        prop.Turned(
                new(0xD8A24A, Gloss: .8f),
                default,
                Quaternion.Identity,
                [(1.28f, 0), (1.36f, .08f), (1.12f, .42f), (.92f, 1.0f), (.84f, 1.6f), (.66f, 2.05f), (.34f, 2.28f), (0, 2.34f)],
                36
            )
            .Turned(0x8A5AB0, Vec(0, .50f, 0), Quaternion.Identity, [(1.11f, 0), (1.13f, .08f), (1.04f, .17f)], 36)
            .Turned(0x8A5AB0, Vec(0, 1.62f, 0), Quaternion.Identity, [(.85f, 0), (.87f, .06f), (.80f, .13f)], 36)
            .Turned(0xF3E9D8, Vec(0, 2.56f, 0), Euler(90, 0, 0), [(.26f, -.07f), (.34f, 0), (.26f, .07f), (.18f, 0), (.26f, -.07f)], 18);
}
