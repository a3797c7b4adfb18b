using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>His crest rises as high as a tree. Then he nods, and it falls like one.</summary>
public sealed class Crestfall : Finale
{
    private static readonly Pose proud = Planted with { Spine = Vec(-10, 0, 0), Head = Vec(-16, 0, 0) };

    private static readonly Pose nods = Planted with { Hips = Vec(0, -.10f, -.04f), Spine = Vec(24, 0, 0), Head = Vec(36, 0, 0) };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "CrestCamera",
            // From the grass: it does not end.
            [
                Metres(0, Vec(1.7f, 1.3f, 2.4f), Vec(0, 1.8f, 0), 50, -3),
                Metres(.22f, Vec(2.0f, .6f, 3.2f), Vec(0, 3.1f, 0), 66, 3, Ease.Strike),
                Metres(.7f, Vec(1.9f, .5f, 3.3f), Vec(0, 3.2f, 0), 66),
            ]
        ),
        (
            "TimberCamera",
            [
                Metres(0, Vec(3.5f, 1.2f, 1.5f), Vec(-.1f, 1.9f, 2.0f), 66, -3),
                Metres(.20f, Vec(3.4f, 1.0f, 1.9f), Vec(-.1f, 1.5f, 2.5f), 62, 3, Ease.Strike),
                Metres(.8f, Vec(3.1f, 1.0f, 2.1f), Vec(-.1f, 1.5f, 2.8f), 60),
            ]
        ),
        // It goes on beside the crest, which lies there for a moment.
        (
            "TimberEndCamera",
            [Metres(0, Vec(3.1f, 1.0f, 2.1f), Vec(-.1f, 1.5f, 2.8f), 60), Metres(.7f, Vec(2.8f, 1.0f, 3.2f), Vec(0, 1.9f, 4.8f), 58, 2)]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("TimberEndCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } = [("CrestLists", Lists), ("CrestCrest", Crest)];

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
        var (first, end) = (blow - 32, blow);
        var head = 1.72f * design.Proportions.Height;
        Waypoint Leans(int frame, float degrees, Ease ease = Ease.Sine, float tall = 1) =>
            new(frame, 0, head - degrees * .002f, degrees * .003f, 1, ease) { Turn = Vec(degrees, 0, 0), Stretch = Vec(1, tall, 1) };
        action
            .Thing("CrestLists", end + 38, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "CrestCrest",
                end + 14,
                [
                    Leans(at + 6, -10, tall: .12f),
                    Leans(at + 22, -12, Ease.Strike),
                    Leans(first - 12, -16),
                    Leans(first, 88, Ease.Fall),
                    Leans(first + 4, 82),
                    Leans(end - 10, 8),
                    Leans(end, 92, Ease.Fall),
                    Leans(end + 5, 86),
                    Leans(end + 14, 10, tall: .1f),
                ]
            )
            .Thud(at + 8, ArtCues.Grow)
            .Thud(first - 8, ArtCues.Wind)
            .Thud(first, ArtCues.Cloth)
            .Shake(first, 12, 1.2f)
            .Blow(first, "DamageHF", power * Before / 2, "Hit_Light", 11, Calls.Hurt, count: 2, between: .08f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", 12, Calls.Fall)
            .Thud(end, 15)
            .Shake(end, 26, 1.6f)
            .Effect(end, end + 1, "Burst_FF86C8")
            .Offset(0, .7f, 3.8f)
            .Film(at, new("CrestCamera", first - 10, Alone: true), new("TimberCamera", end + 2));
        return end;
    }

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
            var (sin, cos) = MathF.SinCos((i + .5f) * Turn / 16);
            var (foot, tall) = (Vec(sin, 0, cos) * (10.5f + i % 2 * 1.6f), 2.0f + i * 5 % 3 * .6f);
            (float Wide, float High)[] outline = [(1.5f, 0), (1.45f, tall), (1.75f, tall - .1f), (.7f, tall + .9f), (0, tall + 2.0f)];
            prop.Surface(
                    new(0xFFF6E8, i % 2 == 0 ? 0xE04AA0u : 0x6A4AD0u, Shines: true),
                    32,
                    4,
                    (u, v) =>
                    {
                        var ((s, c), at) = (MathF.SinCos(u * Turn), v * 3.999f);
                        var (a, b) = (outline[(int)at], outline[(int)at + 1]);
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

    /// <summary>A brush of hair on a golden ridge, as long as the way to whom it is meant for.</summary>
    private static void Crest(Prop prop)
    {
        const float Long = 4.5f;
        for (var tuft = 0; tuft < 15; tuft++)
        {
            var share = tuft / 14f;
            var size = MathF.Sin((.15f + .78f * share) * Pi);
            prop.Ball(
                Vec(0, .25f + share * Long, .12f + .34f * size),
                Vec(.14f + .12f * size, .58f, .22f + .34f * size),
                new(tuft % 2 == 0 ? 0xFF4AA8u : 0xFF66B6u, Gloss: .3f),
                Euler(26, 0, 0),
                columns: 14
            );
        }
        prop.Rod(Vec(0, 0, -.04f), Vec(0, Long + .2f, -.04f), .10f, new(0xFFC83D, Gloss: .8f));
    }
}
