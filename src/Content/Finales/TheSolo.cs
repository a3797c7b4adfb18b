/*
 * Builds a finale in which a giant horn blows rings through the opponent. Play schedules it in
 * frames from two given marks, at for the start and blow for the strike, and returns end, the
 * frame of the final hit, while Body poses the fighter in steps of its own, so the two have to be
 * tuned together. Things ties prop names to the builders Hall, Horn and Ring; Play, Keepsake,
 * Audience and Answer refer to props by those strings. Films does the same for the cameras named
 * in Play and Ending, so a renamed prop or camera has to be changed in those places too.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>The curtain is open, and she blows the tuba with a very deep breath.</summary>
public sealed class TheSolo : Finale
{
    /// <summary>
    /// The spine bends one way here (-16) and the other way in plays (14), so the short .12 step
    /// between the two in Body shows the breath going out. Body replaces the expression with a
    /// smile at first; the surprise arrives with the .05 step.
    /// </summary>
    private static readonly Pose breathes = Stand with
    {
        Hips = Vec(0, .02f, -.04f),
        Spine = Vec(-16, 0, 0),
        Head = Vec(-12, 0, 0),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.60f, -.40f, .10f), Vec(.8f, -.4f, -.6f), forwards, .1f),
        RightArm = new(Vec(.60f, -.40f, .10f), Vec(.8f, -.4f, -.6f), forwards, .1f),
    };

    /// <summary>
    /// Both arms take the same numbers, which keeps the hands symmetrical. An edit to one arm has
    /// to be repeated in the other.
    /// </summary>
    private static readonly Pose plays = Stand with
    {
        Hips = Vec(0, -.10f, .03f),
        Pelvis = Vec(8, 0, 0),
        Spine = Vec(14, 0, 0),
        Head = Vec(2, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.46f, -.30f, .52f), Vec(1, -.6f, -.2f), inwards, .8f),
        RightArm = new(Vec(.46f, -.30f, .52f), Vec(1, -.6f, -.2f), inwards, .8f),
        LeftLeg = new(Vec(.28f, 0, .10f), Vec(.6f, 0, 1), 24),
        RightLeg = new(Vec(.28f, 0, -.14f), Vec(.6f, 0, 1), 30),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "SoloHornCamera",
            [
                // Past the opponent into the horn: from the side, the sound would be a line.
                Metres(0, Vec(-3.0f, 1.4f, 7.2f), Vec(.1f, 1.8f, .9f), 62, -4),
                Metres(.6f, Vec(-3.1f, 1.3f, 7.4f), Vec(.2f, 1.8f, 1.1f), 62, 3),
                Metres(.8f, Vec(-3.6f, 1.2f, 8.2f), Vec(.4f, 2.0f, 2.2f), 62),
            ]
        ),
    ];

    /// <summary>
    /// Takes over at end + 2, the frame that closes the last film part in Play. The two have to
    /// stay equal, or the pictures overlap or leave a gap.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("SoloHornCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("SoloHall", Hall),
        ("SoloHorn", Horn),
        ("SoloRing", static prop => Ring(prop, 0xFFE07A)),
        ("SoloRing2", static prop => Ring(prop, 0xF08AD0)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("SoloHorn", .46f);

    internal override string Audience => "SoloHall";

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            breathes with
            {
                Expression = Expression.Smile,
            },
            (.40f, breathes with { Expression = Expression.Smile }, Ease.Linear),
            (.05f, breathes, Ease.Linear),
            (.50f, breathes, Ease.Linear),
            (.12f, plays, Ease.Strike),
            (1.9f, plays, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const int Rings = 7,
            Flies = 16;
        const float High = 1.35f,
            Mouth = 1.0f;
        var first = blow + 14;
        // The loop below includes i == Rings, so eight rings leave, six frames apart, the last one
        // at first + 42. It flies for 16 frames and arrives at blow + 14 + 42 + 16 = blow + 72,
        // which is end. The spacing of 6 is repeated in the loop and in the first Shake, so change
        // the three together.
        var end = first + Rings * 6 + Flies;
        // The horn's keys follow the rings: it squeezes in at first and swells 4 frames later,
        // then draws in 6 frames before the last ring leaves at end - Flies, and bursts out to 1.1
        // within 4 frames after.
        action
            .Thing("SoloHall", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "SoloHorn",
                end + Over,
                [
                    new(blow - 18, -1.5f, High + .6f, Mouth - 2.6f, .1f),
                    new(blow - 4, -1.5f, High + .6f, Mouth - .9f, .8f, Ease.Strike),
                    new(first, -1.5f, High + .6f, Mouth - .9f) { Stretch = Vec(.86f, .86f, 1.1f) },
                    new(first + 4, -1.5f, High + .6f, Mouth - .7f) { Stretch = Vec(1.16f, 1.16f, .95f) },
                    new(end - Flies - 6, -1.5f, High + .6f, Mouth - .9f) { Stretch = Vec(.84f, .84f, 1.1f) },
                    new(end - Flies + 4, -1.5f, High + .6f, Mouth - .6f, 1.1f, Ease.Strike),
                    new(end + Over, -1.5f, High + .6f, Mouth - .9f, .9f),
                ]
            )
            .Thud(at + 8, ArtCues.Wind)
            .Thud(blow, ArtCues.Grow)
            .Thud(end, ArtCues.Bell);
        for (var i = 0; i <= Rings; i++)
        {
            var (from, isLast) = (first + i * 6, i == Rings);
            // Sizes climb from .9 for ring 0 to 1.38 for ring 6, then jump to 1.9 for the last.
            // That one has i = 7, so parity gives it SoloRing2, but its sound is chosen by isLast
            // before parity is asked.
            var size = isLast ? 1.9f : .9f + .08f * i;
            // With 21 frames in the air and 6 between departures, up to four rings fly at once.
            action
                .Thing(
                    i % 2 == 0 ? "SoloRing" : "SoloRing2",
                    from + Flies + 5,
                    [
                        new(from, -1.2f, High + .5f, Mouth + .2f, .35f * size),
                        new(from + Flies, 0, High, Apart, size, Ease.Linear),
                        // Through the opponent, and gone before the camera shows them.
                        new(from + Flies + 5, 0, High, Apart + .8f, 1.1f * size, Ease.Linear),
                    ]
                )
                .Thud(
                    from,
                    isLast ? ArtCues.Last
                        : i % 2 == 0 ? ArtCues.Knock
                        : ArtCues.Pop
                );
        }
        // The first blow lands as ring 0 reaches the opponent, with power * Before divided by the
        // three hits it asks for. The share power * Last waits for the final ring at end.
        action
            .Blow(first + Flies, "DamageHF", power * Before / 3, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 3, between: .20f)
            .Shake(first, Rings * 6, .9f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 34, 2.6f)
            .Film(at, new(Beat.Name, blow - 10, Alone: true), new("SoloHornCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "SoloRing", blow, .6f, rests: 1.2f);

    /// <summary>Red cloth, gold lamps, and rows of people who have come for this.</summary>
    private static void Hall(Prop prop)
    {
        prop.Sky(0xE8607A, 0x6A2A68, .7f).Floor(0xE0A868, 0xA85A5A).Paved(0xC88850);
        // Forty folds at nine degrees close the circle. Turning a ball by the angle of its place
        // keeps its thin axis (.5) pointed at the middle.
        for (var i = 0; i < 40; i++)
        {
            var turn = Euler(0, i * 9, 0);
            prop.Ball(
                Vector3.Transform(Vec(0, 5, 13.8f), turn),
                Vec(1.05f, 6.2f, .5f),
                new(i % 2 == 0 ? 0xC83A5Au : 0xE0506Au, Shines: true),
                turn,
                columns: 10,
                line: 0
            );
        }
        uint[] coats = [0x5A8AD8, 0xF4C04A, 0x6AB88A, 0xB87AD0, 0xFFF0DC];
        for (var row = 0; row < 2; row++)
        for (var i = 0; i < 26; i++)
        {
            // The second row is shifted by half a seat, about 6.9 degrees, and sits .9 higher and
            // 1.5 farther out, so its people show between those in front.
            var turn = Euler(0, (i + row * .5f) * 360f / 26, 0);
            Vector3 At(float up) => Vector3.Transform(Vec(0, up + row * .9f, 10.2f + row * 1.5f), turn);
            // For the first row i * 3 walks the five coats as 0, 3, 1, 4, 2, so people next to
            // each other in the loop differ; adding row starts the second row one coat later.
            prop.Ball(At(.55f), Vec(.46f, .62f, .3f), new(coats[(i * 3 + row) % 5], Shines: true), turn, columns: 8, line: 0)
                .Ball(At(1.38f), new Vector3(.31f), new(i % 3 == 0 ? 0xB8805Au : 0xF0C8A0, Shines: true), columns: 8, line: 0);
        }
        for (var i = 0; i < 14; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Turn / 14);
            prop.Ball(Vec(sin * 11, 7.6f, cos * 11), new Vector3(.30f), new(0xFFF0A8, Shines: true), columns: 8, line: 0);
        }
    }

    private static readonly Paint brass = new(0xF0B840, 0xFFE89A, Gloss: .7f);

    /// <summary>Its mouth towards the opponent.</summary>
    private static void Horn(Prop prop)
    {
        // Pairs are radius and distance along the axis, which the 90 degree turn lays along z.
        // After the widest pair the profile doubles back to form the inside of the bell, and
        // radius 0 at 1.2 closes it at z = -.4. The dark disc sits just in front of that, at -.35.
        prop.Turned(
                brass,
                Vec(0, 0, -1.6f),
                Euler(90, 0, 0),
                [
                    (.14f, 0),
                    (.17f, .6f),
                    (.28f, 1.1f),
                    (.55f, 1.55f),
                    (1.05f, 1.85f),
                    (1.35f, 1.95f),
                    (1.30f, 1.98f),
                    (.95f, 1.86f),
                    (.45f, 1.5f),
                    (0, 1.2f),
                ],
                32
            )
            .Ball(Vec(0, 0, -.35f), Vec(.34f, .34f, .06f), new(0x7A3A5A), columns: 16, line: 0);
        for (var i = 0; i < 18; i++)
        {
            Vector3 Coil(int step)
            {
                // Eighteen steps make one and a half turns of radius .62, starting at (0, 0,
                // -1.6), where the bell's narrow end is. The sine of the step number pushes the
                // tube sideways by up to .08, so the overlapping half turn does not run exactly
                // through the first.
                var (sin, cos) = MathF.SinCos(step / 18f * Turn * 1.5f);
                return Vec(.08f * MathF.Sin(step), -.62f + .62f * cos, -1.6f - .62f * sin);
            }
            prop.Rod(Coil(i), Coil(i + 1), .14f, brass);
        }
    }

    private static void Ring(Prop prop, uint color) =>
        prop.Surface(
            new(color, Shines: true),
            34,
            8,
            static (u, v) =>
            {
                // u runs round the ring and v round its tube of radius .085. The ring lies across
                // z, its direction of flight, and the five waves move its radius by .02 either
                // way.
                var ((sin, cos), (up, flat)) = (MathF.SinCos(u * Turn), MathF.SinCos(v * Turn));
                // A little uneven: it is a low note.
                var wide = 1.05f + .02f * MathF.Sin(u * 5 * Turn) + .085f * flat;
                return Vec(sin * wide, cos * wide, .085f * up);
            }
        );
}
