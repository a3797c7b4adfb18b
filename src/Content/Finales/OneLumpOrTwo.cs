/*
 * Stages a finishing move in which a giant cup rises round the opponent, sugar drops in and a
 * spoon stirs until the last heavy blow. Play lays props, sounds, damage and cameras on one line
 * of frames counted from at, blow and end, while Body gives the fighter's poses in seconds, so a
 * change of timing touches both. Things binds names to the methods that draw each prop about its
 * own origin; Play, Keepsake and Answer refer to props by those names alone, as Play and Ending do
 * to Films.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>The opponent stands in her cup, gets sugar, and is stirred.</summary>
public sealed class OneLumpOrTwo : Finale
{
    /// <summary>How many?</summary>
    private static readonly Pose asks = Stand with
    {
        Spine = Vec(6, -4, 4),
        Head = Vec(0, 0, 10),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.30f, .10f, .50f), Vec(.9f, -1, -.1f), forwards, .9f, Points: 1),
        RightArm = OnHip,
    };

    private static readonly Pose stirs = Stand with
    {
        Hips = Vec(0, -.08f, .03f),
        Pelvis = Vec(6, 12, 0),
        Spine = Vec(14, 10, 0),
        Head = Vec(4, 0, -4),
        Expression = Expression.Triumph,
        LeftArm = OnHip,
        RightArm = new(Vec(-.10f, -.24f, .74f), Vec(.8f, -1, 0), down, .9f),
    };

    /// <summary>
    /// The first number of a key is the time since the key before it, so LumpCupCamera takes .9 and
    /// another .9, or 1.8 seconds in all.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "LumpCupCamera",
            [
                Metres(0, Vec(1.8f, 3.0f, -.8f), Vec(0, 1.2f, 3.8f), 56, -4),
                Metres(.9f, Vec(1.5f, 2.7f, -.5f), Vec(0, 1.4f, 3.8f), 58, 2),
                Metres(.9f, Vec(1.4f, 2.5f, -.4f), Vec(0, 1.6f, 4.0f), 58),
            ]
        ),
        Beat,
    ];

    /// <summary>
    /// Given the frame that Play returns, this is where Play's last LumpCupCamera shot stops, so
    /// the film is taken up without a gap. Change both offsets of 2 together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("LumpCupCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("LumpTable", Table), ("LumpCup", Cup), ("LumpTea", Tea), ("LumpSugar", Sugar), ("LumpSpoon", Spoon)];

    internal override (string Thing, float Metres) Keepsake => ("LumpCup", .42f);

    /// <summary>
    /// Each number is the length of a step: the strike starts at 1.15 seconds and is done at 1.31.
    /// The same pose twice in a row is a hold.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            asks,
            (1.15f, asks, Ease.Linear),
            (.16f, stirs, Ease.Strike),
            (1.4f, stirs, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns the frame of the heavy blow, 44 after blow. Waypoints are listed in rising frame
    /// order, which needs room: a third lump settles at at + 76, and that has to come before its
    /// next point at blow + 10. Over has to exceed 12, since the spoon still has a point at end +
    /// 12.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var lumps = isGreatest ? 3 : 2;
        var end = blow + 44;
        // The tea starts low and small and is scaled up as it rises, because the bowl widens
        // upwards. Its 900 degrees between blow and end are two and a half turns, as many as the
        // spoon makes.
        action
            .Thing("LumpTable", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "LumpCup",
                end + Over,
                [
                    new(at, 0, -2.4f, Apart),
                    new(at + 14, 0, .04f, Apart, Ease: Ease.Strike),
                    new(blow, 0, .04f, Apart),
                    new(blow + 14, 0, .04f, Apart) { Turn = Vec(3, 0, 3) },
                    new(blow + 28, 0, .04f, Apart) { Turn = Vec(-3, 0, -3) },
                    new(end, 0, .04f, Apart),
                    new(end + 8, 0, .04f, Apart) { Turn = Vec(9, 0, 0) },
                    new(end + Over, 0, .04f, Apart),
                ]
            )
            .Thing(
                "LumpTea",
                end + Over,
                [
                    new(at + 8, 0, .10f, Apart, .6f),
                    new(at + 22, 0, .62f, Apart, .92f),
                    new(blow, 0, .66f, Apart, .95f),
                    new(end, 0, .74f, Apart) { Turn = Vec(0, 900, 0) },
                    new(end + Over, 0, .60f, Apart, .92f) { Turn = Vec(0, 1200, 0) },
                ]
            );
        // Each lump deals one share of the early damage and the stirring at blow + 20 deals one
        // more, hence lumps + 1. Two lumps make thirds and three make quarters, so the shares add
        // up to power * Before either way.
        for (var i = 0; i < lumps; i++)
        {
            // Two lumps land at at + 40 and 58, three at at + 40, 52 and 64, so the third costs
            // only 6 frames more.
            var falls = at + 40 + i * (lumps == 2 ? 18 : 12);
            // For i = 2 this gives the same spot as for i = 0 but 1.5 times the size, so the third
            // lump comes down where the first did.
            var (x, z, size) = (i % 2 == 0 ? -.55f : .50f, Apart + (i == 1 ? .45f : -.15f), 1 + .25f * i);
            // From blow + 10 the lump is carried across to -x and shrinks to three tenths, as if
            // stirred and dissolving, and it ends with the last blow. Offset follows Effect
            // directly because it places that burst.
            action
                .Thing(
                    "LumpSugar",
                    end,
                    [
                        new(falls - 16, x, 7.5f, z, size) { Turn = Vec(30, 20 + 40 * i, 60) },
                        new(falls, x, .95f, z, size, Ease.Fall) { Turn = Vec(160, 40 * i, 120) },
                        new(falls + 12, x, .70f, z, size) { Turn = Vec(190, 40 * i, 110) },
                        new(blow + 10, x, .72f, z, size) { Turn = Vec(200, 40 * i, 100) },
                        new(end, -x, .5f, z, .3f * size) { Turn = Vec(260, 400, 100) },
                    ]
                )
                .Thud(falls, ArtCues.Splash)
                .Blow(falls, "DamageHF", power * Before / (lumps + 1), "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
                .Effect(falls, falls + 1, "Burst_D88A4A")
                .Offset(x, .9f, z)
                .Shake(falls, 14, 1.1f + .4f * i);
        }
        var stirred = new List<Waypoint> { new(blow - 8, .9f, 5.0f, Apart - .6f) { Turn = Vec(0, 0, -12) } };
        for (var i = 0; i <= 8; i++)
        {
            // Eight steps of 112.5 degrees make 2.5 turns, five frames apart, from blow + 2 to
            // blow + 42, just before end. This Turn is the full circle in radians; the Turn set on
            // a waypoint is its rotation in degrees.
            var (sin, cos) = MathF.SinCos(i * Turn / 3.2f);
            stirred.Add(
                new(blow + 2 + i * 5, sin * .75f, .35f, Apart + cos * .75f, Ease: i == 0 ? Ease.Fall : Ease.Linear)
                {
                    Turn = Vec(cos * -14, 0, sin * -14),
                }
            );
        }
        // Each shot in Film is given by the frame on which it ends. The cup camera's second use
        // starts half a second in, so its opening is not repeated.
        action
            .Thing(
                "LumpSpoon",
                end + Over,
                [
                    .. stirred,
                    new(end + 12, 1.4f, 3.2f, Apart - 1, Ease: Ease.Strike) { Turn = Vec(0, 0, -40) },
                    new(end + Over, 2.6f, 5, Apart - 1.4f),
                ]
            )
            .Thud(at + 12, ArtCues.Ding)
            .Thud(blow + 4, ArtCues.Ding)
            .Thud(blow + 24, ArtCues.Ding)
            .Thud(end, ArtCues.Splash)
            .Blow(blow + 20, "DamageHF", power * Before / (lumps + 1), "Hit_Light", CommonCues.HitLight, Calls.Hurt)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_D88A4A")
            .Offset(0, 1.1f, Apart)
            .Shake(end, 28, 2)
            .Film(at, new("LumpCupCamera", blow - 22), new(Beat.Name, blow, Alone: true), new("LumpCupCamera", end + 2, FromSeconds: .5f));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "LumpSugar", blow);

    private static readonly Paint china = new(0xFFFBF2),
        blue = new(0x4A7AD0),
        gold = new(0xF4C04A, Gloss: .6f),
        tea = new(0xB85A24, 0xF0A050, Shines: true) { Light = .8f };

    /// <summary>A laid table, with a window as wide as the sky.</summary>
    private static void Table(Prop prop)
    {
        Paint lace = new(0xFFFFFF, Shines: true) { Light = Worlds.GroundLight };
        prop.Sky(0xFFE0D0, 0x9AB8F0, .6f).Floor(0xF090A8, 0xF8C0C0).Hills(0xF8C0C0, 0x9A88C8, 0xC0A8D8, 1);
        for (var ring = 1; ring < 8; ring++)
        for (var i = 0; i < 12 + ring * 6; i++)
        {
            var (sin, cos) = MathF.SinCos((i + ring % 2 * .5f) * Turn / (12 + ring * 6));
            prop.Ball(Vec(sin * ring * 1.5f, .04f, 2 + cos * ring * 1.5f), Vec(.17f, .01f, .17f), lace, columns: 8, line: 0);
        }
        // Plates with cake, so large that they are houses.
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .3f) * Turn / 7);
            var foot = Vec(sin * 12, 0, cos * 12);
            prop.Ball(foot + Vec(0, .2f, 0), Vec(2.3f, .16f, 2.3f), new(0xFFFFFF, Shines: true), columns: 22, line: 0);
            // A layer is .76 high but the next starts .75 up, so no crack shows. The top one ends
            // at 2.61 and the cherry reaches down to 2.59; another layer means raising the cherry
            // as well.
            for (var layer = 0; layer < 3; layer++)
                prop.Turned(
                    new(layer % 2 == 0 ? 0xE8A060u : 0xFFF0D8, Shines: true),
                    foot + Vec(0, .35f + layer * .75f, 0),
                    Quaternion.Identity,
                    [(1.6f, 0), (1.65f, .35f), (1.6f, .74f), (0, .76f)],
                    20,
                    line: 0
                );
            prop.Ball(foot + Vec(0, 2.95f, 0), new Vector3(.36f), new(0xE8384A, Shines: true), columns: 12, line: 0);
        }
    }

    /// <summary>Up to the opponent's belt, who stays visible.</summary>
    internal static void Cup(Prop prop)
    {
        // Profiles are pairs of radius and height. Saucer and bowl run out along one face and back
        // along the other, which gives the china its thickness.
        prop.Turned(
                china,
                Vec(0, 0, 0),
                Quaternion.Identity,
                [(0, .02f), (1.4f, .02f), (2.35f, .20f), (2.40f, .24f), (1.4f, .10f), (0, .08f)],
                36
            )
            .Turned(
                china,
                Vec(0, .08f, 0),
                Quaternion.Identity,
                [
                    (.70f, 0),
                    (.78f, .08f),
                    (1.20f, .36f),
                    (1.52f, .80f),
                    (1.62f, 1.06f),
                    (1.56f, 1.07f),
                    (1.44f, .80f),
                    (1.10f, .38f),
                    (0, .16f),
                ],
                36
            )
            .Turned(gold, Vec(0, 1.08f, 0), Quaternion.Identity, [(1.63f, 0), (1.66f, .04f), (1.60f, .07f), (1.55f, .02f)], 36);
        // The bands lie about .025 outside the bowl: at height .66 its radius is about 1.36 and
        // the band's 1.385. If the outer profile changes, these must follow, or they sink into the
        // china.
        prop.Turned(blue, Vec(0, 0, 0), Quaternion.Identity, [(1.385f, .66f), (1.430f, .72f), (1.470f, .78f)], 36, line: 0)
            .Turned(blue, Vec(0, 0, 0), Quaternion.Identity, [(1.312f, .56f), (1.332f, .585f), (1.350f, .61f)], 36, line: 0);
        for (var i = 0; i < 9; i++)
        {
            Vector3 Handle(int step)
            {
                var (sin, cos) = MathF.SinCos(step / 9f * Pi);
                return Vec(-1.42f - .62f * sin, .62f + .36f * cos, 0);
            }
            prop.Rod(Handle(i), Handle(i + 1), .10f, china);
        }
    }

    /// <summary>Its surface, with the swirl of a spoon.</summary>
    internal static void Tea(Prop prop) =>
        prop.Surface(
            tea,
            40,
            10,
            static (u, v) =>
            {
                // The wave has u * 2, a whole number of waves round the circle, so the surface
                // closes without a seam, and v * 1.6 bends its two arms into a spiral. The factor
                // v flattens it in the middle, where every u meets in one point. The second
                // function uses the same phase, so its value from 0 to 1 peaks on the crests.
                var (sin, cos) = MathF.SinCos(u * Turn);
                return Vec(sin * v * 1.42f, .05f * MathF.Sin((u * 2 + v * 1.6f) * Turn) * v, cos * v * 1.42f);
            },
            static (u, v) => MathF.Pow(.5f + .5f * MathF.Sin((u * 2 + v * 1.6f) * Turn), 2),
            line: 0
        );

    private static void Sugar(Prop prop)
    {
        prop.Ball(default, new Vector3(.46f), new(0xFFFFFF), roundness: .18f, columns: 18);
        // The three bits of i choose the corner: i = 5 gives (.4, -.4, .4), then times .92.
        for (var i = 0; i < 8; i++)
            prop.Ball(
                Vec(i % 2 * .8f - .4f, i / 2 % 2 * .8f - .4f, i / 4 * .8f - .4f) * .92f,
                new Vector3(.07f),
                new(0xE4ECFA),
                columns: 6,
                line: 0
            );
    }

    /// <summary>It stands on its bowl.</summary>
    private static void Spoon(Prop prop) =>
        prop.Ball(Vec(0, .42f, 0), Vec(.34f, .50f, .10f), new(0xD8E2F4, Gloss: .8f), columns: 18)
            .Rod(Vec(0, .85f, 0), Vec(0, 3.6f, 0), .075f, new(0xD8E2F4, Gloss: .8f))
            .Ball(Vec(0, 3.75f, 0), Vec(.19f, .28f, .07f), gold, columns: 14);
}
