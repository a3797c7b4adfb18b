/*
 * Describes one finale as data and puts it on the timeline. Films, Things and the poses of Body
 * are prepared on their own; Play then refers to films and things by name, so a name must be
 * changed in both places. Play counts in whole steps from at and blow, while Body and the camera
 * keys have their own lengths of time, so a change to the rhythm of one has to be matched by hand
 * in the other. Winter, Pot and Petal only build the shapes that Play moves about.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>Pulls the petals off a giant daisy on the opponent's head, one by one.</summary>
public sealed class AllPetals : Finale
{
    /// <summary>
    /// Eight petals stand 45 degrees apart. Seven share the power of the light blows, and the
    /// eighth goes with the final one.
    /// </summary>
    private const int Petals = 8;

    /// <summary>
    /// The other two poses are copies of this one with changes. Static fields are set in the order
    /// of the text, so it has to stay above them.
    /// </summary>
    private static readonly Pose looks = GuardElegant with
    {
        Expression = Expression.Calm,
        RightArm = new(Vec(.10f, -.10f, .60f), Vec(.8f, -.8f, 0), inwards, .6f, Points: .6f),
        LeftArm = new(Vec(.24f, -.80f, -.20f), Vec(.8f, 0, -1), inwards, .4f),
    };

    private static readonly Pose plucks = looks with
    {
        Spine = Vec(2, 20, 0),
        Expression = Expression.Smile,
        RightArm = new(Vec(.70f, .30f, .50f), Vec(.5f, -1, 0), inwards, .5f, Points: .6f),
    };

    /// <summary>The last petal.</summary>
    private static readonly Pose sorry = looks with { Head = Vec(0, 0, 10), Expression = Expression.Doubt };

    /// <summary>
    /// Play enters DaisyCamera a second time at 1.0 seconds, which lies within its last stretch,
    /// from .55 to 1.25. Shorter keys would move that entry.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "DaisyCamera",
            [
                Metres(0, Vec(1.5f, 1.0f, .2f), Vec(0, 1.25f, 3.8f), 56, 4),
                Metres(.55f, Vec(1.0f, 1.1f, .4f), Vec(0, 1.30f, 3.8f), 52, -2),
                Metres(.7f, Vec(.6f, 1.1f, .5f), Vec(0, 1.30f, 3.8f), 52, 2),
            ]
        ),
        Away,
    ];

    /// <summary>
    /// Begins at the same step that the last entry of Film in Play names. Move both together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("DaisyWinter", Winter), ("DaisyPot", Pot), ("DaisyPetal", Petal)];

    internal override (string Thing, float Metres) Keepsake => ("DaisyPot", .42f);

    /// <summary>
    /// Each number is the length of one stretch, and a pose that repeats is a pause. The pulls end
    /// at .59, .80, 1.01 and, after the doubt, at 1.71 seconds: four gestures stand for eight
    /// petals.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            looks,
            (.50f, looks, Ease.Linear),
            (.09f, plucks, Ease.Strike),
            (.12f, looks, Ease.Sine),
            (.09f, plucks, Ease.Strike),
            (.12f, looks, Ease.Sine),
            (.09f, plucks, Ease.Strike),
            (.16f, sorry, Ease.Sine),
            (.45f, sorry, Ease.Linear),
            (.09f, plucks, Ease.Strike),
            (.90f, plucks, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const float Neck = 1.50f;
        const int Between = 7;
        // Fighters stand with their feet apart.
        var wide = Vec(1.3f, .85f, 1.35f);
        // The first seven petals leave at at + 36, at + 43 and so on up to at + 78, and the eighth
        // waits for the blow. So blow has to come after at + 78 for the last one to be the last.
        var (first, end) = (at + 36, blow);
        // The pot shoots up from a metre below the floor, is in place at at + 10, when the first
        // petal sprouts, and sinks again after the final blow.
        action
            .Thing("DaisyWinter", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "DaisyPot",
                end + 16,
                [
                    new(at + 2, 0, -1, Apart) { Stretch = wide },
                    new(at + 10, 0, 0, Apart, Ease: Ease.Strike) { Stretch = wide },
                    new(end, 0, 0, Apart) { Stretch = wide },
                    new(end + 16, 0, -1.2f, Apart) { Stretch = wide },
                ]
            )
            .Thud(at + 4, ArtCues.Grow);
        for (var i = 0; i < Petals; i++)
        {
            // The one that points up is the last.
            var (angle, leaves) = (360f * (i + 1) / Petals, i + 1 < Petals ? first + i * Between : end);
            // Petal builds its shape upwards from the origin, so the same angle that turns it also
            // gives the direction in which it is moved out. For i = 0 that is 45 degrees, or
            // (−.71, .71); for i = 7 it is a full turn, or (0, 1).
            var (left, up) = (-MathF.Sin(angle * Degree), MathF.Cos(angle * Degree));
            // One petal every three steps, the last at at + 31; each needs six more to reach its
            // full size.
            var grown = at + 10 + i * 3;
            var turn = Vec(0, 0, angle);
            // The third key repeats the place of the second and so holds the petal still. Without
            // it the petal would drift off from the moment it has grown.
            action
                .Thing(
                    "DaisyPetal",
                    leaves + 26,
                    [
                        new(grown, left * .12f, Neck + up * .12f, Apart + .16f, .1f) { Turn = turn },
                        new(grown + 6, left * .16f, Neck + up * .16f, Apart + .16f, Ease: Ease.Strike) { Turn = turn },
                        new(leaves, left * .16f, Neck + up * .16f, Apart + .16f) { Turn = turn },
                        new(leaves + 10, left * 1.3f + .3f, Neck + up * .9f + .3f, Apart - .5f, Ease: Ease.Strike)
                        {
                            Turn = turn + Vec(-50, 30, 60),
                        },
                        new(leaves + 26, left * 1.9f + .4f, .1f, Apart - .8f) { Turn = turn + Vec(-90, 60, 100) },
                    ]
                )
                .Thud(grown, ArtCues.Pop);
            // The last petal is left out, because its step is that of the heavy blow after the
            // loop. The others hurt from alternating sides and share their part of the power
            // equally.
            if (i + 1 < Petals)
                action
                    .Thud(leaves, ArtCues.Cloth)
                    .Blow(
                        leaves,
                        i % 2 == 0 ? "DamageHL" : "DamageHR",
                        power * Before / (Petals - 1),
                        "Hit_Light",
                        CommonCues.HitLight,
                        Calls.Hurt
                    );
        }
        // The passing petals run from at + 36 to end − 32, so blow must lie more than 68 steps
        // after at, or that stretch would be empty or reversed.
        action
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 22, 1.3f)
            .Effect(end, end + 1, "Burst_FFE0EE")
            .Offset(0, 1.5f, Apart)
            .WhenHit(first, end - 32, show => show.Effect(first, end - 32, "PassingPetals", beforeLens: default(Vector3)))
            .Film(at, new("DaisyCamera", end - 32), new(Beat.Name, end - 10, Alone: true), new("DaisyCamera", end + 2, FromSeconds: 1.0f));
        return end;
    }

    /// <summary>Snow, frozen trees, and nothing else that blooms.</summary>
    private static void Winter(Prop prop)
    {
        prop.Sky(0xF0FAFF, 0x5A9AE0, .7f)
            .Floor(0xA4C4EE, 0xD4E8FA)
            .Hills(0xD4E8FA, 0xA8CCF0, 0xC8E0F8, 1.3f)
            .Grove(0xFFFFFF, 0x9AC4EC, 0x7A8AB0);
        for (var i = 0; i < 90; i++)
        {
            // A step of 2.39996 radians, about 137.5 degrees, is the golden angle: it scatters the
            // flakes without visible spokes. They hang 5 to 11 metres out and rise to about 8.3
            // metres.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 5 + i % 7;
            prop.Ball(
                Vec(sin * away, .3f + i * .09f, cos * away),
                new Vector3(.045f + .01f * (i % 4)),
                new(0xFFFFFF, Shines: true),
                columns: 6,
                line: 0
            );
        }
    }

    /// <summary>
    /// The pairs are radius and height. The inside goes back to the axis at .42, and the earth
    /// reaches up to .53, below the rim's top at .61, so the pot looks filled but not overflowing.
    /// </summary>
    private static void Pot(Prop prop) =>
        prop.Turned(0xD8683E, default, Quaternion.Identity, [(.44f, 0), (.56f, .05f), (.66f, .45f), (.70f, .50f), (.62f, .48f), (0, .42f)])
            .Turned(0xF08A5A, Vec(0, .42f, 0), Quaternion.Identity, [(.70f, 0), (.76f, .05f), (.76f, .15f), (.68f, .19f), (.62f, .10f)])
            .Ball(Vec(0, .46f, 0), Vec(.62f, .07f, .62f), 0x6A4232)
            .Ball(Vec(.62f, .75f, .1f), Vec(.34f, .05f, .15f), 0x5AC07A, Euler(0, 0, 34))
            .Ball(Vec(-.62f, .70f, .1f), Vec(.34f, .05f, .15f), 0x5AC07A, Euler(0, 0, -30));

    private static void Petal(Prop prop) =>
        prop.Surface(
            new(0xFF9AC8, 0xFFFFFF, Shines: true) { Light = .8f },
            12,
            12,
            static (u, v) =>
            {
                // The half width is about .14 at the base, .27 a good third of the way up, and 0
                // at the tip. The limit of 1 matters near the end: .18 + .86 is 1.04, where the
                // sine is negative and the edges would cross.
                var wide = .27f * MathF.Sin(MathF.Min(1, .18f + v * .86f) * Pi);
                var (sin, cos) = MathF.SinCos(u * Turn);
                // Flat, since its depth is only .035, and bent: the square of v brings the tip .12
                // forward and leaves the base almost straight. The colour below reaches its second
                // tone halfway up.
                return Vec(sin * wide, .16f + v * .82f, cos * .035f + .12f * v * v);
            },
            static (_, v) => MathF.Min(1, v * 2)
        );
}
