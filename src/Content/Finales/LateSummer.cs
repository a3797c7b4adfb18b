/*
 * Stages a finishing move in which two sunflowers beside the opponent strike in turn and a large
 * third one falls on them from behind. Play derives its times from blow: three light beats first,
 * then the heavy hit at end, which is blow + 4 and is returned. The same Flower prop serves for
 * the three plants, moved and scaled by waypoints, while Field builds the scenery. Body sways
 * between mirrored poses on its own fixed times, not on the beats that Play computes.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>Sunflowers dance with her, and the tallest one hits the opponent.</summary>
public sealed class LateSummer : Finale
{
    private static readonly Pose left = Stand with
    {
        Hips = Vec(.08f, -.05f, 0),
        Pelvis = Vec(0, 10, 10),
        Spine = Vec(-4, -10, -16),
        Head = Vec(-4, 0, 12),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.34f, .78f, .30f), Vec(1, -.2f, 0), inwards, .1f),
        RightArm = new(Vec(.10f, .80f, .34f), Vec(1, -.2f, 0), inwards, .1f),
        RightLeg = new(Vec(.20f, .05f, .04f), Vec(.5f, 0, 1), 26, 26),
    };

    /// <summary>
    /// Static fields are set in the order they are written, so left has to stay above this one and
    /// above claps; otherwise both would read it before it is set.
    /// </summary>
    private static readonly Pose right = left.Mirrored();

    /// <summary>
    /// Starts from left, so what the dance bends has to be put back: hips, pelvis and the lifted
    /// right leg are reset here.
    /// </summary>
    private static readonly Pose claps = left with
    {
        Hips = default,
        Pelvis = default,
        Spine = Vec(6, 0, 0),
        Head = Vec(0, 0, 6),
        Expression = Expression.Triumph,
        LeftArm = new(Vec(-.24f, .10f, .62f), Vec(1, -.5f, 0), inwards, .05f),
        RightArm = new(Vec(-.24f, .10f, .62f), Vec(1, -.5f, 0), inwards, .05f),
        RightLeg = Stand.RightLeg,
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "SummerCamera",
            [Metres(0, Vec(-.9f, 1.0f, 2.5f), Vec(.05f, 1.15f, 0), 56, 5), Metres(.50f, Vec(.9f, 1.0f, 2.5f), Vec(.05f, 1.15f, 0), 56, -5)]
        ),
        (
            "FlowerCamera",
            [
                Metres(0, Vec(-.9f, 1.0f, .9f), Vec(0, 1.75f, 4.0f), 70, 4),
                Metres(.45f, Vec(.6f, .9f, .9f), Vec(0, 1.75f, 4.0f), 70, -4),
                Metres(.45f, Vec(-.6f, .8f, .9f), Vec(0, 1.8f, 4.0f), 72, 3),
                Metres(.6f, Vec(-.9f, .8f, .8f), Vec(0, 1.8f, 4.2f), 72),
            ]
        ),
        Away,
    ];

    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("SummerField", Field), ("SummerFlower", Flower)];

    internal override (string Thing, float Metres) Keepsake => ("SummerFlower", .46f);

    /// <summary>
    /// Six sways of .24 and a shorter one of .16 lead to the clap, reached at 1.70 and held until
    /// 2.60.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            left,
            (.24f, right, Ease.Sine),
            (.24f, left, Ease.Sine),
            (.24f, right, Ease.Sine),
            (.24f, left, Ease.Sine),
            (.24f, right, Ease.Sine),
            (.24f, left, Ease.Sine),
            (.16f, right, Ease.Sine),
            (.10f, claps, Ease.Strike),
            (.90f, claps, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The large flower stands 4.5 behind the opponent at 1.8 times the size. Its face sits 2.65 *
    /// 1.8 = 4.77 up the stem, so tipping by 62 degrees brings it about 4.2 forwards, nearly over
    /// the opponent, just as the heavy hit lands. Move it, scale it or turn it differently and the
    /// blow misses the picture.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const int Beats = 3,
            Between = 16;
        // With blow = 80, the beats fall on 28, 44 and 60 and the heavy hit on 84. The side
        // flowers must be up 12 before the first beat, at 16, so blow has to be more than 64 after
        // at to keep the waypoints in order.
        var (first, end) = (blow - Beats * Between - 4, blow + 4);
        action.Thing("SummerField", end + Over, [new(at, 0, 0, 2)], isSky: true).Thud(at + 4, ArtCues.Grow);
        foreach (var side in (int[])[1, -1])
        {
            var way = new List<Waypoint> { new(at, side * 1.75f, -3.4f, Apart), new(first - 12, side * 1.75f, 0, Apart) };
            for (var beat = 0; beat < Beats; beat++)
            {
                // True when this flower is the one to strike: side 1 on beats 0 and 2, side -1 on
                // beat 1. The striker draws back to 16 degrees outwards and swings 36 inwards,
                // while the other leans away by 12.
                var (strikes, its) = (first + beat * Between, beat % 2 == 0 == side > 0);
                way.Add(new(strikes - 7, side * 1.75f, 0, Apart) { Turn = Vec(0, 0, side * (its ? -16 : -4)) });
                way.Add(
                    new(strikes, side * 1.75f, 0, Apart, Ease: its ? Ease.Fall : Ease.Sine) { Turn = Vec(0, 0, side * (its ? 36 : -12)) }
                );
            }
            way.Add(new(end - 4, side * 1.75f, 0, Apart) { Turn = Vec(0, 0, side * -14) });
            way.Add(new(end + Over, side * 1.9f, 0, Apart) { Turn = Vec(0, 0, side * 10) });
            action.Thing("SummerFlower", end + Over, [.. way]);
        }
        // Dividing Before by Beats keeps the total the same if the number of beats changes. The
        // reaction alternates with the side that strikes.
        for (var beat = 0; beat < Beats; beat++)
            action
                .Thud(first + beat * Between, ArtCues.Knock)
                .Blow(
                    first + beat * Between,
                    beat % 2 == 0 ? "DamageHL" : "DamageHR",
                    power * Before / Beats,
                    "Hit_Light",
                    CommonCues.HitLight,
                    Calls.Hurt
                );
        // The flower behind the opponent joins in.
        action
            .Thing(
                "SummerFlower",
                end + Over,
                [
                    new(first, 0, -6.5f, Apart + 4.5f, 1.8f),
                    new(end - 18, 0, -.2f, Apart + 4.5f, 1.8f) { Turn = Vec(12, 0, 0) },
                    new(end - 9, 0, 0, Apart + 4.5f, 1.8f) { Turn = Vec(18, 0, 0) },
                    new(end, 0, 0, Apart + 4.5f, 1.8f, Ease.Fall) { Turn = Vec(-62, 0, 0) },
                    new(end + 10, 0, -.4f, Apart + 5.5f, 1.8f) { Turn = Vec(8, 0, 0) },
                    new(end + Over, 0, -.4f, Apart + 5.5f, 1.8f) { Turn = Vec(12, 0, 0) },
                ]
            )
            .Thud(end - 2, ArtCues.Wind)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 26, 1.6f)
            .Effect(end, end + 1, "Burst_FFE9A0")
            .Offset(0, 1.2f, Apart)
            .Film(at, new("SummerCamera", first - 12, Alone: true), new("FlowerCamera", end + 2));
        return end;
    }

    /// <summary>Ripe corn to a low sun, with all flowers turned to her.</summary>
    private static void Field(Prop prop)
    {
        prop.Sky(0xFFE08A, 0xF08A5A, .8f).Floor(0xE8A83E, 0xFFD86A).Hills(0xFFD86A, 0xD88A3A, 0xE8A85A, .8f);
        prop.Ball(Vec(-4.5f, 5, 13), Vec(2.4f, 2.4f, .2f), new(0xFFFBE0, Shines: true), columns: 36, line: 0);
        for (var i = 0; i < 150; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // Stalks begin 6.2 out and end at about 12.9, which leaves an open clearing for the
            // fight. The golden angle above keeps them from forming rows.
            var away = 6.2f + .045f * i;
            var (foot, tall) = (Vec(sin * away, 0, cos * away), 1.2f + .5f * Chance.At(3, i));
            prop.Ball(foot + Vec(0, tall * .5f, 0), Vec(.05f, tall * .5f, .05f), new(0xC88A2A, Shines: true), columns: 6, line: 0)
                .Ball(
                    foot + Vec(0, tall, 0),
                    Vec(.13f, .34f, .13f),
                    new(i % 2 == 0 ? 0xFFE9A0u : 0xF8C04Au, Shines: true),
                    columns: 8,
                    line: 0
                );
        }
    }

    /// <summary>Its face looks at the opponent.</summary>
    private static void Flower(Prop prop)
    {
        const int Petals = 15;
        var middle = Vec(0, 2.65f, -.12f);
        prop.Turned(0x4A9A3A, default, Quaternion.Identity, [(.11f, 0), (.08f, 1.2f), (.07f, 2.5f), (0, 2.6f)], 10)
            .Ball(Vec(.42f, 1.0f, 0), Vec(.42f, .05f, .20f), 0x6ABF4A, Euler(0, 0, 28))
            .Ball(Vec(-.42f, 1.35f, 0), Vec(.42f, .05f, .20f), 0x6ABF4A, Euler(0, 0, -28));
        // Petals stand 24 degrees apart, and odd ones sit .05 further back so that neighbours
        // overlap cleanly. They reach in to .34, where the disc of radius .50 covers their ends.
        for (var i = 0; i < Petals; i++)
        {
            var angle = i * 360f / Petals;
            prop.Ball(
                middle + Vector3.Transform(Vec(0, .68f, i % 2 * .05f), Euler(0, 0, angle)),
                Vec(.14f, .34f, .05f),
                i % 2 == 0 ? 0xFFC81Eu : 0xFFE04Au,
                Euler(0, 0, angle),
                columns: 12
            );
        }
        // The mouth is a dark oval with its upper part hidden by a wider brown one lying slightly
        // in front, which leaves a smile. The front is -z, so the small z steps here and in the
        // eyes decide what covers what.
        prop.Ball(middle, Vec(.50f, .50f, .14f), 0x8A4E24, columns: 28)
            .Ball(middle - Vec(0, .12f, .12f), Vec(.22f, .12f, .04f), 0x3A1A1A, columns: 14, line: 0)
            .Ball(middle - Vec(0, .03f, .13f), Vec(.26f, .11f, .05f), 0x8A4E24, columns: 14, line: 0);
        foreach (var side in (float[])[-1, 1])
            prop.Ball(middle + Vec(side * .17f, .14f, -.14f), Vec(.07f, .10f, .03f), 0xFFFFFF, columns: 12, line: 0)
                .Ball(middle + Vec(side * .17f, .12f, -.17f), Vec(.035f, .06f, .02f), 0x201A40, columns: 8, line: 0);
    }
}
