/*
 * Stages a finishing attack in which three sandbags fall on the opponent from a balloon overhead,
 * two light hits and then a heavy one. Films and Things list camera paths and model builders under
 * names, and Play asks for them by the same strings, so a renamed entry must be renamed at each
 * use. Play counts its events from at and blow and returns the time of the last hit, from which
 * Ending goes on. Body has durations of its own, so they and Play's offsets must be tuned
 * together.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She rises in her balloon by dropping sandbags on the opponent.</summary>
public sealed class Ballast : Finale
{
    private static readonly Pose waves = Stand with
    {
        Spine = Vec(-4, 0, 4),
        Head = Vec(-10, 0, 6),
        Expression = Expression.Smile,
        LeftArm = OnHip,
        RightArm = new(Vec(.44f, .70f, .16f), Vec(1, -.5f, 0), forwards, .08f),
    };

    /// <summary>Three fingers, two, one: let go.</summary>
    private static readonly Pose drops = Stand with
    {
        Spine = Vec(4, 0, -4),
        Head = Vec(0, 0, -6),
        Expression = Expression.Triumph,
        LeftArm = OnHip,
        RightArm = new(Vec(.60f, -.34f, .50f), Vec(.6f, -1, -.2f), down, .1f),
    };

    /// <summary>
    /// A key's first number is the time since the key before it, not since the start: the drop film
    /// lasts .7 + .9 = 1.6. Beat is listed too because Play shows it by name between the other two.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "BallastRiseCamera",
            [
                Metres(0, Vec(2.4f, 1.2f, -2.2f), Vec(.2f, 3.4f, 3.4f), 70, -4),
                Metres(.9f, Vec(2.2f, .9f, -2.0f), Vec(.2f, 3.6f, 3.6f), 72, 2),
            ]
        ),
        (
            "BallastDropCamera",
            [
                Metres(0, Vec(2.6f, .8f, .1f), Vec(0, 2.6f, 3.8f), 70, 4),
                Metres(.7f, Vec(2.6f, .9f, .2f), Vec(0, 1.7f, 3.8f), 62, -2),
                Metres(.9f, Vec(2.5f, .9f, .6f), Vec(0, 1.8f, 4.6f), 62),
            ]
        ),
        Beat,
    ];

    /// <summary>
    /// Play's own list of films stops at end + 2 with this same camera, so the picture goes on
    /// without a gap only while both keep that number.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("BallastDropCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("BallastMorning", Morning), ("BallastBalloon", static prop => Balloon(prop)), ("BallastBag", Bag)];

    internal override (string Thing, float Metres) Keepsake => ("BallastBag", .34f);

    /// <summary>
    /// The same pose twice in a row is a hold: waves stays for .90, the arm swings down in .14, and
    /// drops stays for 1.5. One lowered pose serves all three bags; she does not swing again for
    /// each.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            waves,
            (.90f, waves, Ease.Linear),
            (.14f, drops, Ease.Strike),
            (1.5f, drops, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Fixes the landing times first and hangs the rest on them. The first film ends at blow - 10,
    /// so at has to lie earlier than that for the keys and films to stay in order.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const float High = 5.4f;
        // Each bag falls for 14. The second is therefore let go at blow + 14, before the first
        // lands, while the third starts only at blow + 38, ten after the second has landed.
        int[] lands = [blow + 16, blow + 28, blow + 52];
        var end = lands[^1];
        // The balloon climbs as it loses weight: 5.1 high at blow + 4, 5.5 when the first bag
        // lands, 5.9 at the second. Its keys are built from the landing times, so new values in
        // lands must still leave them in rising order.
        action
            .Thing("BallastMorning", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "BallastBalloon",
                end + Over,
                [
                    new(at, 3.4f, High + 1.6f, Apart + 2.4f, .8f),
                    new(blow - 6, 0, High, Apart + .2f),
                    new(lands[0] - 12, 0, High - .3f, Apart),
                    new(lands[0], 0, High + .1f, Apart),
                    new(lands[1], 0, High + .5f, Apart),
                    new(end - 14, 0, High + .4f, Apart) { Turn = Vec(0, 0, 4) },
                    // Without the last one it is gone at once.
                    new(end + 20, .4f, High + 9, Apart + 1, Ease: Ease.Strike),
                ]
            )
            .Thud(at + 6, ArtCues.Wind)
            .Film(at, new("BallastRiseCamera", blow - 10), new(Beat.Name, blow + 3, Alone: true), new("BallastDropCamera", end + 2));
        foreach (var (i, land) in lands.Index())
        {
            // The small bags come down .25 to either side, the third in the middle and more than
            // twice as large. Only that third size depends on isGreatest.
            var (x, size) = (
                i == 2 ? 0
                : i == 0 ? -.25f
                : .25f,
                i == 2 ? (isGreatest ? 2.3f : 1.9f) : .8f
            );
            var top = i == 2 ? 2.0f : 1.85f;
            // The bag grows from .7 of its size as it falls, stops at top on the opponent, is
            // squashed, then drops off to the floor. x * 5 takes the small ones to -1.25 and 1.25;
            // the big one has x 0, so the 1.3 moves it aside instead. The last two keys share one
            // place, which keeps the bag there. For the third they are end + 16 and end + Over, so
            // Over must exceed 16.
            action
                .Thing(
                    "BallastBag",
                    end + Over,
                    [
                        new(land - 14, x, High - 1.2f, Apart, size * .7f),
                        new(land, x, top, Apart, size, Ease.Fall) { Turn = Vec(10, 0, x * 30) },
                        new(land + 3, x, top - .15f, Apart, size) { Stretch = Vec(1.25f, .7f, 1.25f) },
                        new(land + 16, x * 5 - (i == 2 ? 1.3f : 0), .02f, Apart - .8f - .3f * i, size, Ease.Fall)
                        {
                            Turn = Vec(0, 30 * i, i == 2 ? 0 : x * 200),
                        },
                        new(end + Over, x * 5 - (i == 2 ? 1.3f : 0), .02f, Apart - .8f - .3f * i, size),
                    ]
                )
                .Thud(land, i == 2 ? ArtCues.Stone : ArtCues.Cloth)
                .Shake(land, 14 + 8 * i, 1 + .6f * i);
            // Half of the Before share each, so the two small bags together deal power * Before.
            // The third gets its blow after the loop, with a heavier reaction.
            if (i < 2)
                action.Blow(land, "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt);
        }
        // This Last is a share of the power, not the sound number ArtCues.Last.
        action.Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall);
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "BallastBag", blow, 1, rests: 1.8f);

    /// <summary>So early that the fields are still pink.</summary>
    private static void Morning(Prop prop)
    {
        prop.Sky(0xFFD8B0, 0x7AB0F0, .6f)
            .Floor(0xF0D890, 0xF8C8A8)
            .Hills(0xF8C8A8, 0x8A98D8, 0xB0A8E0, 1.1f)
            .Grove(0xF8D070, 0xC88A5A, 0x7A5A5A);
        // The far balloons are the model that Play flies, at .62 of the listed size: .9 becomes
        // .558.
        foreach (
            var (x, y, z, size) in ((float, float, float, float)[])[(-9, 8, 8, .9f), (8, 10, 9, .7f), (10, 7, -8, .8f), (-10, 9, -7, .6f)]
        )
            Balloon(prop, Vec(x, y, z), size * .62f, 0);
        foreach (var (x, y, z, size) in ((float, float, float, float)[])[(-6, 11, 11, 2.6f), (7, 13, -9, 3)])
            prop.Cloud(Vec(x, y, z), size, new(0xFFFFFF, Shines: true), line: 0);
    }

    private static readonly Paint gold = new(0xFFC84A, Shines: true) { Light = .7f },
        white = new(0xFFFDF4, Shines: true) { Light = .7f },
        rose = new(0xF0708A, Shines: true) { Light = .7f },
        wicker = new(0xB87A46);

    /// <summary>Around the middle of its basket.</summary>
    internal static void Balloon(Prop prop, Vector3 at = default, float size = 1, float line = 1)
    {
        // A multiple of three, so that the colours close: gore 11 is rose and meets gold at gore
        // 0. With ten, gold would lie beside gold.
        const int Gores = 12;
        for (var gore = 0; gore < Gores; gore++)
        {
            // A new variable in each round, so each closure keeps its own edge; gore is one
            // variable for the whole loop. Gore 3 starts at .25, a quarter of the way round.
            var from = gore / (float)Gores;
            prop.Surface(
                (gore % 3) switch
                {
                    0 => gold,
                    1 => white,
                    _ => rose,
                },
                3,
                12,
                (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos((from + u / Gores) * Turn);
                    // Radius at height v: about .68 at the mouth, 1.75 at the widest, nothing at
                    // the crown. There the sine can round to just below zero, and Pow would give
                    // NaN for it, hence the Max. The last factor swells each gore by 5% in its
                    // middle and by nothing at its seams, so neighbours still meet.
                    var half =
                        1.75f * MathF.Pow(MathF.Max(0, MathF.Sin(Mix(.10f, 1, v) * Pi)), .8f - .2f * v) * (1 + .05f * MathF.Sin(u * Pi));
                    return at + Vec(sin * half, 1.6f + 3.6f * MathF.Sin(v * Pi / 2), cos * half) * size;
                },
                line: line
            );
        }
        prop.Box(at, Vec(.46f, .34f, .46f) * size, wicker, line: line)
            .Box(at + Vec(0, .34f, 0) * size, Vec(.52f, .06f, .52f) * size, gold, line: line);
        // The ropes end at 1.75, a little above the mouth at 1.6 and just inside the cloth, so no
        // gap shows.
        foreach (var (x, z) in ((float, float)[])[(-1, -1), (1, -1), (-1, 1), (1, 1)])
            prop.Rod(at + Vec(x * .42f, .34f, z * .42f) * size, at + Vec(x * .46f, 1.75f, z * .46f) * size, .022f * size, wicker, line: 0);
    }

    /// <summary>A sandbag with a surprised face, tied at its neck.</summary>
    private static void Bag(Prop prop)
    {
        Paint sack = new(0xF0D8A8),
            cord = new(0xE8506A);
        // The neck is narrowest at .62 + .08 = .70, and the cord is widest at .67 + .03 = .70.
        // Move one and the other must follow.
        prop.Ball(Vec(0, .34f, 0), Vec(.42f, .38f, .36f), sack, roundness: .8f, columns: 20)
            .Turned(
                sack,
                Vec(0, .62f, 0),
                Quaternion.Identity,
                [(.22f, 0), (.11f, .08f), (.13f, .14f), (.25f, .28f), (.20f, .29f), (0, .20f)],
                16
            )
            .Turned(cord, Vec(0, .67f, 0), Quaternion.Identity, [(.12f, 0), (.16f, .03f), (.12f, .07f)], 14)
            // Mended, after a landing.
            .Box(Vec(.10f, .34f, -.345f), Vec(.12f, .11f, .03f), cord, Euler(0, 0, 12), line: 0);
    }
}
