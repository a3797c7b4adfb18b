/*
 * Stages a finishing move in which a huge feathered crest unfolds from the fighter's head and
 * slams down on the opponent twice. Play sets the frames: its local Leans turns one angle into a
 * full waypoint, so the crest's whole movement is a list of angles, and Body bows the fighter to
 * go with them. Crest builds the fan and Lists the ring of tents around the scene; Play and Answer
 * fetch them by the names in Things. The second slam falls on blow itself, and the first is
 * counted back from it.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter's crest opens as wide as a peacock's tail, and claps down like a fan.</summary>
public sealed class Crestfall : Finale
{
    /// <summary>
    /// Leans back under the open crest; nods bends the same planted stance forward.
    /// </summary>
    private static readonly Pose proud = Planted with { Spine = Vec(-10, 0, 0), Head = Vec(-16, 0, 0) };

    /// <summary>
    /// The head bends further than the spine, 36 degrees against 24, because the crest is meant to
    /// swing from the head.
    /// </summary>
    private static readonly Pose nods = Planted with { Hips = Vec(0, -.10f, -.04f), Spine = Vec(24, 0, 0), Head = Vec(36, 0, 0) };

    /// <summary>
    /// TimberCamera looks from high at the side, since from straight ahead the falling fan would be
    /// seen edge-on.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "CrestCamera",
            // The opponent steps back from the open crest.
            [
                Metres(0, Vec(.9f, 1.7f, 2.6f), Vec(0, 1.8f, 0), 50, -3),
                Metres(.22f, Vec(1.6f, 1.1f, 7.2f), Vec(0, 3.1f, 0), 62, 3, Ease.Strike),
                Metres(.7f, Vec(1.4f, 1.0f, 7.5f), Vec(0, 3.1f, 0), 62),
            ]
        ),
        (
            "TimberCamera",
            [
                // From where its whole width is seen.
                Metres(0, Vec(5.2f, 3.9f, 5.8f), Vec(-.2f, 2.0f, 1.5f), 64, -3),
                Metres(.20f, Vec(5.0f, 4.1f, 6.0f), Vec(-.2f, 1.3f, 1.9f), 62, 3, Ease.Strike),
                Metres(.8f, Vec(4.7f, 4.1f, 6.2f), Vec(-.2f, 1.3f, 2.1f), 60),
            ]
        ),
    ];

    /// <summary>
    /// Play keeps TimberCamera until end + 14, the frame on which the crest has folded away, and
    /// the closing view carries on from there.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("TimberCamera", end + 14);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("CrestLists", Lists), ("CrestCrest", Crest)];

    internal override (string Thing, float Metres) Keepsake => ("CrestCrest", .5f);

    /// <summary>
    /// The two arrivals at nods come after .82 and 1.38. They accompany the slams 32 frames apart
    /// in Play, so a change to one timing needs the other.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.20f, proud, Ease.Sine),
            (.50f, proud, Ease.Linear),
            (.12f, nods, Ease.Strike),
            (.16f, nods, Ease.Linear),
            (.30f, proud, Ease.Sine),
            (.10f, nods, Ease.Strike),
            (.80f, nods, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The first slam needs time before it: the crest is open at at + 22 and starts to swing at
        // first - 12, so blow has to be later than at + 66 for the waypoints to stay in order.
        var (first, end) = (blow - 32, blow);
        // Scales the crest's root with the fighter's height, so it stays on the head of a short or
        // tall design.
        var head = 1.72f * design.Proportions.Height;
        // As the crest tips over, its root follows the bowing head down and forward. With a Height
        // of 1, 102 degrees gives a height of 1.72 - .204 = 1.516 and a depth of .306. Tall
        // stretches the height alone, which folds the fan at the start and the end.
        Waypoint Leans(int frame, float degrees, Ease ease = Ease.Sine, float tall = 1) =>
            new(frame, 0, head - degrees * .002f, degrees * .003f, 1, ease) { Turn = Vec(degrees, 0, 0), Stretch = Vec(1, tall, 1) };
        // Both slams go a little too far and spring back, 99 to 94 and 102 to 97 degrees, which
        // gives the fan weight. The first deals Before in two halves, matching count: 2; the
        // second deals Last.
        action
            .Thing("CrestLists", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "CrestCrest",
                end + 14,
                [
                    Leans(at + 6, -10, tall: .12f),
                    Leans(at + 22, -12, Ease.Strike),
                    Leans(first - 12, -16),
                    Leans(first, 99, Ease.Fall),
                    Leans(first + 4, 94),
                    Leans(end - 10, 8),
                    Leans(end, 102, Ease.Fall),
                    Leans(end + 5, 97),
                    Leans(end + 14, 10, tall: .1f),
                ]
            )
            .Thud(at + 8, ArtCues.Grow)
            .Thud(first - 8, ArtCues.Wind)
            .Thud(first, ArtCues.Cloth)
            .Shake(first, 12, 1.2f)
            .Blow(first, "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt, count: 2, between: .08f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, CommonCues.WallBreak)
            .Shake(end, 26, 1.6f)
            .Effect(end, end + 1, "Burst_FF86C8")
            .Offset(0, .7f, 3.8f)
            .Film(at, new("CrestCamera", first - 10, Alone: true), new("TimberCamera", end + 14));
        // Equal to blow, as nothing after it does damage.
        return end;
    }

    /// <summary>
    /// A half-size crest tips over at a fixed height. Math.Max keeps the first frame from going
    /// below zero when blow is less than 12: with blow at 5 the swing starts at 0 and is shorter.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) =>
        action.Thing(
            "CrestCrest",
            blow + 20,
            [
                new(Math.Max(0, blow - 12), 0, 1.7f, 0, .5f),
                new(blow, 0, 1.6f, 0, .5f, Ease.Fall) { Turn = Vec(88, 0, 0) },
                new(blow + 20, 0, 1.6f, 0, .1f) { Turn = Vec(20, 0, 0) },
            ]
        );

    /// <summary>A field with tents, where such helmets are worn.</summary>
    private static void Lists(Prop prop)
    {
        prop.Sky(0xFFD0A0, 0x3A8AB8, .6f).Floor(0x7ACB9A, 0xE8D8A0).Hills(0xE8D8A0, 0x4AA0A0, 0x7AC0B0, .9f);
        for (var i = 0; i < 16; i++)
        {
            // The half step turns the ring by 11.25 degrees, so no tent stands exactly on the line
            // through both fighters.
            var (sin, cos) = MathF.SinCos((i + .5f) * Turn / 16);
            // Tents alternate between 10.5 and 12.1 from the centre, and heights run 2.0, 3.2, 2.6
            // and round again, so neighbours differ in both.
            var (foot, tall) = (Vec(sin, 0, cos) * (10.5f + i % 2 * 1.6f), 2.0f + i * 5 % 3 * .6f);
            (float Wide, float High)[] outline = [(1.5f, 0), (1.45f, tall), (1.75f, tall - .1f), (.7f, tall + .9f), (0, tall + 2.0f)];
            // Four rows match the outline's four segments. The colour function divides the round
            // into 16 stripes, two of the 32 columns to a stripe, so the stripe edges fall on
            // column edges.
            prop.Surface(
                    new(0xFFF6E8, i % 2 == 0 ? 0xE04AA0u : 0x6A4AD0u, Shines: true),
                    32,
                    4,
                    (u, v) =>
                    {
                        // The factor stays just under 4 so that v = 1 gives index 3; with a full
                        // 4, the lookup of at + 1 would run past the outline's five points.
                        var ((s, c), at) = (MathF.SinCos(u * Turn), v * 3.999f);
                        var (a, b) = (outline[(int)at], outline[(int)at + 1]);
                        // The fraction of at blends between the two corners: v = .5 gives 1.9995,
                        // which is almost the third corner, the eaves.
                        var (wide, high) = (Mix(a.Wide, b.Wide, at % 1), Mix(a.High, b.High, at % 1));
                        return foot + Vec(s * wide, high, c * wide);
                    },
                    static (u, _) => (int)(u * 15.999f) % 2,
                    line: 0
                )
                .Rod(foot + Vec(0, tall + 1.9f, 0), foot + Vec(0, tall + 3.0f, 0), .04f, new(0xFFF0C0, Shines: true), line: 0)
                .Plate(
                    foot + Vec(0, tall + 2.75f, 0),
                    Euler(0, i * 360f / 16, 0),
                    [new(0, -.22f), new(.9f, 0), new(0, .22f)],
                    .02f,
                    new(0xFFC23A, Shines: true),
                    line: 0
                );
        }
    }

    /// <summary>A fan of single feathers on a striped band, as wide as it is tall.</summary>
    private static void Crest(Prop prop)
    {
        const int Feathers = 13;
        // Middle is used twice and cancels out: Feather subtracts length * Middle from its
        // outline, and the plate is placed at that same distance, so the feather runs from .4 to
        // its full length from the root.
        const float Spread = 62,
            Long = 4.1f,
            Band = .62f,
            Middle = .7f;
        for (var i = 0; i < Feathers; i++)
        {
            // Runs from -1 at one edge through 0 at the centre feather to 1 at the other.
            var aside = i * 2f / (Feathers - 1) - 1;
            // The square shortens the outer feathers gently: 4.1 at the centre, about 3.44 at the
            // edges, which rounds the fan.
            var (turn, length) = (Euler(0, 0, -aside * Spread), Long * (1 - .16f * aside * aside));
            // Neighbours overlap, so even and odd feathers lie in two layers .07 apart; in one
            // plane their faces would flicker.
            var (isDark, depth) = (i % 2 == 0, (i % 2 - .5f) * .07f);
            // Measures along the feather from the common root at the origin and adds its layer, so
            // its parts fan out together.
            Vector3 At(float along, float ahead) => Vector3.Transform(Vec(0, along, depth + ahead), turn);
            // The ovals share the feather's depth and show because they are thicker, .035 and .042
            // against .025. The band pieces pass -depth to cancel the layer: they lie in one
            // plane, and at about .11 apart they are wide enough to overlap into a closed band.
            prop.Plate(At(length * Middle, 0), turn, Feather(length), .025f, new(isDark ? 0x6A3FD8u : 0xFFF0DCu))
                // The eye of a peacock's feather.
                .Plate(At(length * .80f, 0), turn, Oval(.17f, .25f), .035f, new(isDark ? 0xFF86C8u : 0x2FB8B0u), line: 0)
                .Plate(At(length * .79f, 0), turn, Oval(.08f, .12f), .042f, new(0xFFC83D, Gloss: .6f), line: 0)
                .Rod(At(Band, 0), At(length * .72f, 0), .03f, new(0xFFC83D, Gloss: .8f), line: 0)
                .Plate(
                    At(Band, -depth),
                    turn,
                    [new(-.085f, -.16f), new(.085f, -.16f), new(.11f, .16f), new(-.11f, .16f)],
                    .08f,
                    new(isDark ? 0xFFC83Du : 0xE04AA0u)
                );
        }

        // From a thin foot to a broad, round end.
        static Vector2[] Feather(float length) =>
            [
                .. from side in new[] { 1, -1 }
                from step in Enumerable.Range(0, 15)
                let share = (side > 0 ? step : 14 - step) / 14f
                let wide = .05f + .38f * MathF.Sin(MathF.Pow(share, 1.5f) * Pi * .93f)
                select new Vector2(side * wide, Mix(.4f, length, share) - length * Middle),
            ];

        // Twelve points from the top round, one to 30 degrees. The minus sign makes them run
        // counter-clockwise, as the outlines of the feathers, the band and the pennants do.
        static Vector2[] Oval(float wide, float high) =>
            [.. Enumerable.Range(0, 12).Select(i => new Vector2(-wide * MathF.Sin(i * Turn / 12), high * MathF.Cos(i * Turn / 12)))];
    }
}
