/*
 * Builds a finishing move in which a compass opens beneath the opponent and a needle spins over
 * it, draws back and shoots in. Films and Things declare cameras and models by name, and Play and
 * Answer refer to them by the same strings, so a rename must be made on both sides. Play turns the
 * start frame, the blow frame and the power into a timeline of models, hits, sounds and shots, and
 * returns the frame of the last hit. Body times the fighter's own motion in seconds, apart from
 * Play, which counts 60 frames to the second.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>A needle as long as a boat looks for the north, and finds it where the opponent stands.</summary>
public sealed class DueNorth : Finale
{
    private static readonly Paint brass = new(0xE0A83E, 0xFFE08A, Gloss: .6f),
        enamel = new(0xFFF6DC),
        blue = new(0x2F6FB0, 0x5AA8E8, Gloss: .55f),
        red = new(0xE8483A, 0xFF8A5A, Gloss: .55f);

    /// <summary>
    /// A key's first number is the seconds since the key before, not since the start: the two .60
    /// keys of the compass shot make 1.2 seconds together.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "CompassCamera",
            // High enough to read it.
            [
                Metres(0, Vec(2.2f, 2.8f, -3.2f), Vec(0, .6f, 2.8f), 56, -6),
                Metres(.60f, Vec(1.4f, 3.7f, -2.9f), Vec(0, .5f, 3.0f), 62, 4),
                Metres(.60f, Vec(1.0f, 3.7f, -2.8f), Vec(0, .5f, 3.0f), 62),
            ]
        ),
        (
            "NeedleCamera",
            [Metres(0, Vec(2.9f, 1.5f, .1f), Vec(0, 1.2f, 2.9f), 66, -5), Metres(.50f, Vec(3.0f, 1.4f, .5f), Vec(0, 1.3f, 3.3f), 64)]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("Compass", Compass), ("Needle", Needle)];

    private static void Compass(Prop prop)
    {
        // The dial ends at radius 2.2, beneath the rim that begins at 2.15, so no gap shows
        // between them. The longest point reaches 2.05 and stays clear of the rim.
        prop.Turned(enamel, default, Quaternion.Identity, [(0, .03f), (2.2f, .031f)], 44, line: 0)
            .Turned(brass, default, Quaternion.Identity, [(2.15f, 0), (2.2f, .16f), (2.42f, .16f), (2.48f, 0)], 44);
        for (var i = 0; i < 8; i++)
        {
            // Even steps are the four long points and odd ones the four short. The long ones lie
            // .01 higher, so that they cover the short ones where they overlap near the middle.
            var (length, half) = i % 2 == 0 ? (2.05f, .34f) : (1.25f, .24f);
            // Each point is two mirrored halves, laid flat first and then turned by 45 degrees a
            // step. Step 0 lies along +z and gets the single red half.
            foreach (var side in (int[])[-1, 1])
                prop.Plate(
                    Vec(0, i % 2 == 0 ? .06f : .05f, 0),
                    Euler(0, i * 45, 0) * Euler(90, 0, 0),
                    [new(0, .001f), new(side * half, half), new(0, length)],
                    .008f,
                    side < 0 ? blue
                        : i == 0 ? red
                        : brass,
                    line: 0
                );
        }
    }

    /// <summary>Its point is at +z.</summary>
    private static void Needle(Prop prop) =>
        prop.Rod(Vec(0, 0, -1.5f), Vec(0, 0, 1.2f), .085f, brass.Polished)
            .Plate(Vec(0, 0, 1.15f), Euler(90, 0, 0), [new(-.52f, 0), new(.52f, 0), new(0, 1.05f)], .10f, red)
            .Plate(
                Vec(0, 0, -1.1f),
                Euler(90, 0, 0),
                [new(0, .1f), new(-.50f, -.35f), new(-.50f, -.95f), new(0, -.55f), new(.50f, -.95f), new(.50f, -.35f)],
                .08f,
                blue
            )
            .Ball(default, new Vector3(.22f), brass.Polished);

    internal override (string Thing, float Metres) Keepsake => ("Needle", .5f);

    /// <summary>
    /// The angles grow past 360 instead of starting again, so the step from 220 to 400 is another
    /// half turn the same way. The palm strike is reached after .14 + .24 + .24 + .10 = .72
    /// seconds.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Stand,
            (.14f, Twirl, Ease.Sine),
            (.24f, Twirl with { Pelvis = Vec(0, 220, 0), Head = Vec(0, 180, 0) }, Ease.Linear),
            (.24f, Twirl with { Pelvis = Vec(0, 400, 0), Head = Vec(0, 360, 0) }, Ease.Linear),
            (.10f, AttackPoses.Palm, Ease.Strike),
            (.60f, AttackPoses.Palm, Ease.Linear),
            (.20f, Proud, Ease.Sine),
            (.40f, Proud, Ease.Linear),
            (.26f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // All the way round, as often as the art's name says.
        var end = blow + (isGreatest ? 56 : 24);
        var size = isGreatest ? 1.35f : 1.1f;
        // Sets both the needle's turns and the number of light hits, two for each sweep. The
        // Before share of the power is divided by that same number, so more sweeps give smaller
        // hits and not more damage.
        var sweeps = isGreatest ? 4 : 2;
        // The needle's final angle, 360 * (sweeps + 2), is a whole number of turns, so it flies
        // with its point along +z: for two sweeps it goes 200, 1280, 1440. Its tip is 2.2 from its
        // middle, so stopping at -2.0 * size puts the tip .2 * size past the opponent's middle.
        // The light hits are spread from at + 24 towards end - 24, which needs end - at above 48:
        // with at 0 and end 84, four hits come 9 frames apart, at 24, 33, 42 and 51.
        action
            .Thing(
                "Compass",
                end + 26,
                [
                    new(at, 0, 0, 0, .05f),
                    new(at + 14, 0, 0, 0, size, Ease.Strike),
                    new(end + 18, 0, 0, 0, size),
                    new(end + 26, 0, 0, 0, .05f),
                ],
                ofOpponent: true
            )
            .Thing(
                "Needle",
                end + 10,
                [
                    new(at + 6, 0, 5, 0, .2f),
                    new(at + 18, 0, .95f, 0, size, Ease.Strike) { Turn = Vec(0, 200, 0) },
                    new(end - 20, 0, .95f, 0, size, Ease.Linear) { Turn = Vec(0, 200 + 360 * (sweeps + 1), 0) },
                    new(end - 12, 0, 1.2f, -4.4f, size, Ease.Sine) { Turn = Vec(0, 360 * (sweeps + 2), 0) },
                    new(end, 0, 1.2f, -2.0f * size, size, Ease.Fall) { Turn = Vec(0, 360 * (sweeps + 2), 0) },
                    new(end + 10, 0, 2.2f, 5, size, Ease.Linear) { Turn = Vec(-10, 360 * (sweeps + 2), 0) },
                ],
                ofOpponent: true
            )
            .Thud(at + 6, ArtCues.Lever)
            .Blow(
                at + 24,
                "DamageHL",
                power * Before / (sweeps * 2),
                "Hit_Light",
                CommonCues.HitLight,
                Calls.Hurt,
                count: sweeps * 2,
                between: (end - 24 - at - 24) / 60f / (sweeps * 2)
            )
            .Thud(end - 12, ArtCues.Rocket)
            .Blow(end, "DamageBlowFar", power * Last, "Blast", CommonCues.HitHeavy, Calls.Fall)
            .Sound(end, FighterCues.Clash)
            .Shake(end, 28, 1.7f)
            .Film(at, new("CompassCamera", end - 14), new("NeedleCamera", end + 2));
        return end;
    }

    /// <summary>
    /// The start is held at frame 0 when the blow comes within the first ten frames, which only
    /// shortens the flight.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) =>
        action.Thing(
            "Needle",
            blow + 2,
            [new(Math.Max(0, blow - 10), 0, 1.2f, -3), new(blow, 0, 1.2f, -1.8f, 1, Ease.Fall)],
            ofOpponent: true
        );
}
