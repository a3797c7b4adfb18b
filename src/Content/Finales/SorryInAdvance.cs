/*
 * Stages a finishing attack in which a bed drops behind the opponent, two lighter punches follow,
 * and a last one sends them onto it. Body gives the poses in seconds, while Play counts its hits
 * back from blow in frames, so the two have to be changed together. The bed is placed twice under
 * one name: first at the fighters' usual distance, then nearer, once they have closed in. Play
 * returns blow itself, and Ending's film starts two frames later, where the last film of Play
 * stops.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>The fighter has a bed brought for the opponent, and then strikes.</summary>
public sealed class SorryInAdvance : Finale
{
    /// <summary>Metres between them at first, at the blow, and from there to the bed's middle.</summary>
    private const float Near = 1.35f,
        Behind = 2.3f;

    /// <summary>
    /// Only the face differs from Signal; Body starts in this pose and holds it for .62 s, before
    /// the first punch is drawn back.
    /// </summary>
    private static readonly Pose calls = Signal with { Expression = Expression.Smile };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "BedComesCamera",
            [
                Metres(0, Vec(1.0f, 1.3f, -1.9f), Vec(.2f, 2.0f, 3.6f), 62, 3),
                Metres(.45f, Vec(1.0f, 1.7f, -2.0f), Vec(.2f, 1.2f, 3.6f), 58, -2),
            ]
        ),
        (
            "BedBlowCamera",
            // Both of them, and what is waiting for one of them.
            [
                Metres(0, Vec(2.3f, 1.9f, -1.7f), Vec(.2f, 1.0f, 2.2f), 64, 2),
                Metres(1.2f, Vec(2.1f, 1.7f, -1.5f), Vec(.2f, 1.1f, 2.2f), 60, -3),
            ]
        ),
        (
            "BedLandsCamera",
            [Metres(0, Vec(2.7f, 1.8f, .3f), Vec(-.1f, 1.6f, 2.8f), 60, -4), Metres(.6f, Vec(2.6f, 1.9f, .8f), Vec(0, .9f, 3.6f), 54, 1)]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("BedRoom", Room), ("BedSoft", Bed)];

    /// <summary>
    /// The start must equal the last frame of BedBlowCamera, which is blow + 2 in Play; end is the
    /// same frame as blow here.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("BedLandsCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("BedSoft", .5f);

    /// <summary>One, sorry, two, sorry, and a full blow.</summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            calls,
            (.62f, calls, Ease.Linear),
            (.11f, PunchWindUp, Ease.Sine),
            (.07f, Punch, Ease.Strike),
            (.10f, Punch, Ease.Linear),
            (.12f, Sorry, Ease.Sine),
            (.12f, Sorry, Ease.Linear),
            (.11f, HookWindUp, Ease.Sine),
            (.07f, Hook, Ease.Strike),
            (.10f, Hook, Ease.Linear),
            (.12f, Sorry, Ease.Sine),
            (.12f, Sorry, Ease.Linear),
            (.24f, UppercutWindUp, Ease.Sine),
            (.08f, Uppercut, Ease.Strike),
            (.60f, Uppercut, Ease.Linear),
            (.24f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Taken from Body at 60 frames a second: Punch is reached at .80 s, Hook at 1.32 s and
        // Uppercut at 1.98 s. The hook is thus .66 s, or 40 frames, before the blow, and the punch
        // 1.18 s, or 71 frames. Whoever changes a duration between them must work these out again.
        var (second, first) = (blow - 40, blow - 71);
        // The first punch takes .11 + .07 = .18 s from wind-up to hit, which is 11 frames, so
        // steps is when she starts to draw back. The first bed settles at lands + 10 = at + 36 and
        // is gone at steps, so blow should be no earlier than at + 118.
        var (steps, lands) = (first - 11, at + 26);
        const float Far = Apart + Behind;
        // At steps the bed jumps from Far to Near + Behind in a single frame. Face brings the
        // fighters to Near and the film changes on that same frame, which covers the jump, and the
        // bed stays 2.3 m behind the opponent in both places. After the blow it rises to meet them
        // by blow + 29 and is then pressed flat, with the soft thud at blow + 30; Over must
        // therefore be more than 29.
        action
            .Thing("BedRoom", blow + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "BedSoft",
                steps,
                [
                    new(at, 0, 9, Far),
                    new(lands, 0, 0, Far, Ease: Ease.Fall),
                    new(lands + 4, 0, 0, Far) { Stretch = Vec(1.1f, .6f, 1.1f) },
                    new(lands + 10, 0, 0, Far),
                ]
            )
            // The bed comes to meet the opponent.
            .Thing(
                "BedSoft",
                blow + Over,
                [
                    new(steps, 0, 0, Near + Behind),
                    new(blow + 14, 0, 0, Near + Behind) { Stretch = Vec(1.08f, .8f, 1.08f) },
                    new(blow + 29, 0, .45f, Near + Behind + 1, Ease: Ease.Strike),
                    new(blow + Over, 0, -.1f, Near + Behind + 1.1f, Ease: Ease.Fall) { Stretch = Vec(1.12f, .5f, 1.12f) },
                ]
            )
            .Thud(lands, ArtCues.Wool)
            .Shake(lands, 12, 1.1f)
            .Effect(lands, lands + 1, "DustBig")
            .Offset(0, .1f, Far)
            .Blow(first, "DamageHL", power * Before / 2, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt)
            .Blow(second, "DamageHR", power * Before / 2, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt)
            .Effect(second + 8, blow, "Ball", Node.h_R_Middle1, attached: true)
            .Sound(blow - 14, FighterCues.ShotBig)
            .Blow(blow, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Shake(blow, 26, 2)
            .Thud(blow + 30, ArtCues.Wool)
            .WhenHit(
                at,
                blow + 2,
                show => show.Face(steps, blow - 1, Near).Camera("BedComesCamera", at, steps).Camera("BedBlowCamera", steps, blow + 2)
            );
        return blow;
    }

    /// <summary>A night of pillows, on a quilt to the horizon.</summary>
    private static void Room(Prop prop)
    {
        uint[] patches = [0x7AC8C8, 0xF4A8B8, 0xFFE0A0, 0x9AB4F0];
        prop.Sky(0x5AB8C8, 0x1E2A7A, .5f).Floor(0xF4ECF8, 0x5AB8C8).Hills(0x5AB8C8, 0x4A90B8, 0x3A6AA8, .8f).Stars(40);
        prop.Ball(Vec(-5.5f, 9.5f, 11), new Vector3(1.7f), new(0xFFF4C0, Shines: true), line: 0);
        // A grid cut to a circle: x and z below about 8.1 steps of 1.5 m make a quilt some 12 m in
        // radius. Patches are 1.4 m wide, so a seam of .1 m stays between them. The 80 keeps the
        // index from going negative, as the sum can't fall below -64 and % keeps the sign in C#.
        // Each step along x or z changes the colour, so equal patches meet only at corners.
        for (var x = -8; x <= 8; x++)
        for (var z = -8; z <= 8; z++)
            if (x * x + z * z < 66)
                prop.Plate(
                    Vec(x * 1.5f, .04f, z * 1.5f),
                    Euler(90, 0, 0),
                    [new(-.70f, -.70f), new(.70f, -.70f), new(.70f, .70f), new(-.70f, .70f)],
                    .002f,
                    new(patches[(x * 3 + z * 5 + 80) % 4], Shines: true) { Light = Worlds.GroundLight },
                    line: 0
                );
        // Two rings of fifteen pillows. The whole-number division i / 15 is 0 for the lower ring
        // and 1 for the upper, which stands 1 m further out, 1.3 m higher and .2 radians further
        // round, so that it fills the gaps below.
        for (var i = 0; i < 30; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Turn / 15 + i / 15 * .2f);
            var upper = i / 15;
            // The turn of i * 24 degrees follows the step round the ring, so the pillows keep the
            // same side outwards. The tilt lies between -10 and 9 degrees; for i = 1 it is 37 % 20
            // - 10 = 7.
            prop.Ball(
                Vec(sin * (11.5f + upper), .7f + upper * 1.3f, cos * (11.5f + upper)),
                Vec(1.8f, .75f, 1.2f),
                new(
                    i % 3 == 0 ? 0xFFD8E0u
                        : i % 3 == 1 ? 0xFFFFFFu
                        : 0xC8E8F8u,
                    Shines: true
                ),
                Euler(0, i * 24, i * 37 % 20 - 10),
                roundness: .6f,
                line: 0
            );
        }
    }

    /// <summary>Its foot towards the opponent, with a heart at its head.</summary>
    private static void Bed(Prop prop)
    {
        Paint wood = new(0xF0605A, 0xFF9A6A),
            sheet = new(0xFFFFFF);
        // The blanket is built upright and laid down by 90 degrees, so its 1.15 runs along the
        // bed, from -1.5 to .8, and leaves the pillows at 1.35 free. The small heart reaches from
        // 1.85 to 1.91 and the large one's front lies at 1.90, so the small one stands out by .05
        // without floating.
        prop.Box(Vec(0, .16f, .2f), Vec(1.45f, .12f, 1.75f), wood)
            .Ball(Vec(0, .36f, .2f), Vec(1.40f, .20f, 1.70f), sheet, roundness: .25f)
            // Its poles lie at both ends, where wrinkles don't show.
            .Ball(Vec(0, .42f, -.35f), Vec(1.46f, 1.15f, .20f), 0xFFC23A, Euler(90, 0, 0), roundness: .25f)
            .Ball(Vec(-.62f, .74f, 1.35f), Vec(.60f, .24f, .40f), sheet, Euler(-24, 0, 0), roundness: .6f)
            .Ball(Vec(.62f, .74f, 1.35f), Vec(.60f, .24f, .40f), sheet, Euler(-24, 0, 0), roundness: .6f)
            .Plate(Vec(0, 1.3f, 2.0f), Quaternion.Identity, Heart(1.75f), .10f, wood)
            .Plate(Vec(0, 1.42f, 1.88f), Quaternion.Identity, Heart(1.2f), .03f, new Paint(0xFFC8C0), line: 0);
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * 1.42f, .34f, -1.5f), new Vector3(.17f), 0xFFC23A, columns: 12);
    }

    /// <summary>
    /// The outline of a heart around the origin, as 32 points without repeating the first. half is
    /// half its width, as the cube of the sine runs from -1 to 1.
    /// </summary>
    private static Vector2[] Heart(float half) =>
        [
            .. Enumerable
                .Range(0, 32)
                .Select(i =>
                {
                    var (sin, cos) = MathF.SinCos(i * Turn / 32);
                    // Divided by 16, the height is on the same scale as the width. At i = 0 it is
                    // 13 - 5 - 2 - 1 = 5, the notch at 5/16 of half; at i = 16 it is -13 - 5 + 2 -
                    // 1 = -17, the tip, slightly more than half below the middle.
                    var tall =
                        13 * cos - 5 * MathF.Cos(i * 2 * Turn / 32) - 2 * MathF.Cos(i * 3 * Turn / 32) - MathF.Cos(i * 4 * Turn / 32);
                    return new Vector2(sin * sin * sin, tall / 16) * half;
                }),
        ];
}
