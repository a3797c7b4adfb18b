/*
 * Stages a finishing move in which a signal rocket opens in the wrong colour, a shower of other
 * blooms comes down on the opponent, and a last rocket brings the red one. Play lays all of this
 * out in frames around blow and returns the frame of the final hit, 62 later. One table of colours
 * feeds the eight bloom models, the choice of bloom in Play and the lights on the water in Night.
 * Its order therefore matters: the first entry is the red kept for the end.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She fires signals of all colours at once.</summary>
public sealed class EveryColour : Finale
{
    /// <summary>
    /// Place 0 is red and place 1 is green, and Play relies on both. The length is read where
    /// blooms are named and picked, but Night uses only the first six, so a shorter table would
    /// break it.
    /// </summary>
    private static readonly uint[] colours = [0xFF4A5A, 0x4AE08A, 0xFFD23E, 0x4AA8FF, 0xFF7AD0, 0xFF9A3A, 0xB07AFF, 0x7AF0F0];

    /// <summary>
    /// Must stay above wonders, which copies it: static fields are set in the order of the text, so
    /// the copy would otherwise be made from a pose not yet set.
    /// </summary>
    private static readonly Pose aims = Stand with
    {
        Spine = Vec(-8, 0, 0),
        Head = Vec(14, 0, -10),
        Expression = Expression.Grit,
        RightArm = new(Vec(.16f, .94f, .20f), Vec(.8f, 0, -.4f), forwards),
        LeftArm = new(Vec(.02f, .24f, .16f), Vec(1, .2f, 0), inwards, .4f),
        LeftLeg = new(Vec(.26f, 0, .10f), Vec(.4f, 0, 1), 20),
        RightLeg = new(Vec(.26f, 0, -.16f), Vec(.4f, 0, 1), 24),
    };

    /// <summary>It was not red.</summary>
    private static readonly Pose wonders = aims with
    {
        Hips = Vec(0, -.08f, -.04f),
        Head = Vec(-14, 0, 8),
        Expression = Expression.Surprise,
        RightArm = new(Vec(.44f, .60f, .40f), Vec(.8f, -.6f, 0), forwards, .3f),
        LeftArm = new(Vec(.50f, -.16f, .38f), Vec(.8f, -1, -.2f), forwards, .04f, -20),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "FlareCamera",
            [
                new(0, Vec(-1.05f, .24f, -1.5f), Vec(-.05f, .95f, 1.8f), 56, -2),
                new(.5f, Vec(-1.05f, .14f, -1.7f), Vec(-.02f, 1.40f, 2.0f), 62, 2),
                new(1.4f, Vec(-.95f, .20f, -1.6f), Vec(0, 1.20f, 2.0f), 60),
            ]
        ),
    ];

    /// <summary>
    /// Makes FlareBloom0 to FlareBloom7, one for each colour, with the inner ring three places
    /// further on: bloom 6 takes colour 6 outside and colour (6 + 3) % 8 = 1 inside.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("FlareNight", Night),
        ("FlareRocket", Rocket),
        .. colours.Select(
            static (colour, i) => ($"FlareBloom{i}", (Action<Prop>)(prop => Bloom(prop, colour, colours[(i + 3) % colours.Length])))
        ),
    ];

    internal override (string Thing, float Metres) Keepsake => ("FlareRocket", .4f);

    /// <summary>
    /// The fighter aims until .44 seconds, then changes to the puzzled pose within a tenth of a
    /// second and holds it for 1.5 seconds.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.14f, aims, Ease.Strike),
            (.30f, aims, Ease.Linear),
            (.10f, wonders, Ease.Strike),
            (1.50f, wonders, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Needs blow to come later than at + 9, as the first rocket climbs between those two frames.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (count, fired) = (isGreatest ? 14 : 8, at + 9);
        var end = blow + 62;
        // The rocket is gone on the frame blow, the same one on which the first bloom opens, so
        // the one seems to burst into the other.
        action
            .Thing("FlareNight", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("FlareRocket", blow, [new(fired, -.3f, 2, .2f), new(blow, 1.2f, 7.5f, 9, Ease: Ease.Strike) { Turn = Vec(30, 0, 0) }])
            .Thud(fired, ArtCues.Rocket);
        // Bloom 0 opens at blow and the rest between blow + 10 and end. The product is taken
        // before the whole-number division: with 8 blooms, number 1 opens at blow + 15 and number
        // 7 at blow + 48. Share runs from 0 towards 1 and brings later blooms lower, nearer and
        // smaller, while sine and cosine scatter them without chance, so the move looks the same
        // each time.
        for (var i = 0; i < count; i++)
        {
            // The first one alone, high up; then all come down on the opponent.
            var (opens, share) = (i == 0 ? blow : blow + 10 + i * 44 / count, i / (float)count);
            var (left, up, away) =
                i == 0 ? (1.2f, 7.5f, 11f) : (3.4f * MathF.Sin(i * 2.4f) + 1, 6.6f - 5.2f * share + MathF.Cos(i * 4), 9.5f - 3 * share);
            var size = i == 0 ? 2.0f : 1.5f - .4f * share;
            // Counting from i + 1 makes the first bloom green, which is what surprises the
            // fighter. The remainder wraps the greatest move's 14 blooms round the eight models.
            action
                .Thing(
                    $"FlareBloom{(i + 1) % colours.Length}",
                    opens + 40,
                    [
                        new(opens, left, up, away, .1f),
                        new(opens + 14, left, up, away, size, Ease.Strike) { Turn = Vec(0, 0, 20) },
                        new(opens + 40, left, up - .9f, away, .15f, Ease.Fall) { Turn = Vec(0, 0, 30) },
                    ]
                )
                .Thud(opens, ArtCues.Firework);
        }
        // The second rocket falls for 20 frames and ends on the frame where the red bloom opens
        // and the heavy blow lands. The five light hits share the Before part of the power; .12
        // seconds is about 7 frames, so the last comes near blow + 47, well ahead of the heavy one
        // at blow + 62. The film leaves the sky at blow + 6 to show the fighter's face, then takes
        // up the first camera again .9 seconds in, not from its start.
        action
            .Thing(
                "FlareRocket",
                end,
                [new(end - 20, 3, 8, 1) { Turn = Vec(150, 20, 0) }, new(end, .1f, 1.0f, 3.7f, Ease: Ease.Fall) { Turn = Vec(150, 20, 0) }]
            )
            .Thing(
                "FlareBloom0",
                end + 34,
                [
                    new(end, 0, 1.6f, 6.8f, .1f),
                    new(end + 12, 0, 1.6f, 6.8f, 1.5f, Ease.Strike),
                    new(end + 34, 0, 1.1f, 6.8f, .1f, Ease.Fall),
                ]
            )
            .Blow(blow + 18, "DamageHF", power * Before / 5, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt, count: 5, between: .12f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(blow + 18, end - blow, .7f)
            .Shake(end, 30, 1.8f)
            .Film(
                at,
                new("FlareCamera", blow + 6),
                new(Shapes.Beat.Name, blow + 24, Alone: true),
                new("FlareCamera", end + 2, FromSeconds: .9f)
            );
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "FlareBloom2", blow, .9f, rests: 1.2f, high: 1);

    /// <summary>A lake below a town that is still up, and all colours lie on the water.</summary>
    private static void Night(Prop prop)
    {
        prop.Sky(0x6A4AB0, 0x120E38, .4f)
            .Stars(30)
            .Water(0x221C60, 0x4A3E9E)
            .Hills(0x5A44A8, 0x2A2268, 0x44388E, 1.7f)
            .Town(new(0x1E1850, 0x161040, 0xFFC86A), away: 12.8f, count: 34, size: .8f);
        // Lights on the water in a widening spiral, from 2.6 to about 10.8 away.
        for (var i = 0; i < 44; i++)
        {
            // Each light is turned about 137.5 degrees from the one before, so they don't line up
            // in spokes.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 2.6f + .19f * i;
            // Farther lights are made larger, from about .25 to .54 in the long direction, to stay
            // visible. They are very flat and lie just above the water so that it doesn't hide
            // them.
            prop.Ball(
                Vec(sin * away, .09f, cos * away),
                Vec(.16f + .035f * away, .010f, .05f + .01f * away),
                new(colours[i % 6], Shines: true),
                columns: 8,
                line: 0
            );
        }
        // Boats with a lamp each, from which people watch.
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Turn / 6 + .35f);
            // The boats stand alternately 7.6 and 8.9 away, so the ring looks less regular. They
            // aren't turned to face the middle: all of them lie along x.
            var at = Vec(sin, 0, cos) * (7.6f + i % 2 * 1.3f);
            prop.Ball(at + Vec(0, .12f, 0), Vec(.85f, .26f, .34f), new(0x3A1E4A, Shines: true), columns: 12, line: 0)
                .Rod(at + Vec(.5f, .2f, 0), at + Vec(.5f, 1.15f, 0), .03f, new(0x3A1E4A, Shines: true), line: 0)
                .Ball(at + Vec(.5f, 1.2f, 0), new Vector3(.14f), new(0xFFC86A, Shines: true), columns: 8, line: 0);
            // The two heads sit towards one end because the lamp's pole stands at the other, at
            // .5.
            foreach (var head in (float[])[-.35f, .05f])
                prop.Ball(at + Vec(head, .52f, 0), Vec(.15f, .26f, .13f), new(0x161040, Shines: true), columns: 8, line: 0);
        }
    }

    private static void Rocket(Prop prop) =>
        prop.Turned(0xF0435C, default, Quaternion.Identity, [(0, 0), (.16f, .01f), (.16f, .7f)], 12)
            .Turned(0xFFE27A, Vec(0, .7f, 0), Quaternion.Identity, [(.22f, 0), (.12f, .22f), (0, .44f)], 12)
            .Rod(Vec(.15f, -1.1f, 0), Vec(.15f, .5f, 0), .025f, 0xE8C08A)
            .Ball(Vec(0, -.12f, 0), Vec(.12f, .28f, .12f), new(0xFFF2B0, Shines: true), columns: 10, line: 0);

    /// <summary>Drops of light on their ways from one middle, in two rings.</summary>
    private static void Bloom(Prop prop, uint colour, uint other)
    {
        // Drops in one ring. The loop runs twice as far and alternates between the rings: even
        // steps are outer drops at multiples of 22.5 degrees, odd ones are inner drops 11.25
        // degrees between them, so the rings can overlap in radius without colliding.
        const int Drops = 16;
        for (var i = 0; i < Drops * 2; i++)
        {
            // The shape is drawn pointing up and turned about z, so the whole bloom is flat and
            // shows its face along z. The white dot is moved by the same turn to stay just beyond
            // its drop's tip.
            var (isOuter, angle) = (i % 2 == 0, i * 180f / Drops);
            var turn = Euler(0, 0, angle);
            var (from, to) = isOuter ? (.75f, 1.8f) : (.25f, .95f);
            prop.Plate(
                    default,
                    turn,
                    [
                        new(0, from),
                        new(.05f, from + (to - from) * .5f),
                        new(.10f, to - .08f),
                        new(0, to + .06f),
                        new(-.10f, to - .08f),
                        new(-.05f, from + (to - from) * .5f),
                    ],
                    .02f,
                    new(isOuter ? colour : other, Shines: true),
                    line: 0
                )
                .Ball(Vector3.Transform(Vec(0, to + .12f, 0), turn), new Vector3(.075f), new(0xFFFFFF, Shines: true), columns: 6, line: 0);
        }
        prop.Ball(default, new Vector3(.16f), new(0xFFFFFF, Shines: true), columns: 8, line: 0);
    }
}
