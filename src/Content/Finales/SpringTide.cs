/*
 * Stages a finishing attack in which a great wave rolls in behind the opponent and breaks on them
 * while the fighter opens an umbrella. Films and Things give names to camera paths and prop
 * builders, and Play places those names on a timeline of frames, so a name has to match in both
 * places. Play counts from blow: the wave breaks 26 frames later, and the last blow lands 30
 * frames after that, at the frame it returns. Body moves the fighter on a separate clock, so a
 * change of timing in one has to be carried over to the other by hand.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>She opens an umbrella, and the sea comes.</summary>
public sealed class SpringTide : Finale
{
    /// <summary>The watch in one hand, what will be needed in the other.</summary>
    private static readonly Pose reads = Stand with
    {
        Spine = Vec(4, -6, 0),
        Head = Vec(12, 10, 0),
        Expression = Expression.Calm,
        LeftArm = new(Vec(.04f, -.30f, .56f), Vec(.8f, -1, 0), Vec(0, 1, -.4f), .3f),
        RightArm = new(Vec(.34f, -.50f, .30f), Vec(.8f, -.4f, -.6f), inwards),
    };

    /// <summary>
    /// Static fields are set in the order they are written, so this pose has to stay below the one
    /// it copies. What is not named here, such as the left arm with the watch, carries over from
    /// reads.
    /// </summary>
    private static readonly Pose opens = reads with
    {
        Spine = Vec(-2, 8, 0),
        Head = Vec(0, 0, 4),
        Expression = Expression.Smile,
        RightArm = new(Vec(.16f, .30f, .52f), Vec(.8f, -1, 0), inwards),
    };

    /// <summary>
    /// The first number of a key is the time since the key before it, not since the start: .4
    /// follows .9, so the whole path lasts 1.3.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "TideCamera",
            // From the side of the one who has not read the table: the wave leans over both.
            [
                new(0, Vec(3.3f, .42f, .20f), Vec(.1f, .95f, 1.30f), 60, 2),
                new(.9f, Vec(3.3f, .26f, .0f), Vec(.1f, 1.30f, 1.30f), 66, -2),
                // The wave carries the opponent along.
                new(.4f, Vec(3.8f, .30f, .15f), Vec(.1f, 1.15f, 1.60f), 66),
            ]
        ),
    ];

    /// <summary>
    /// Both skies come from the same builder, the evening through a dyed prop, so a change to Sky
    /// shows in both versions of the finale.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("TideSky", Sky),
        ("TideEvening", static prop => Sky(prop.Dyed(62))),
        ("TideWave", Wave),
        ("TideUmbrella", Umbrella),
        ("TideDuck", static prop => prop.Duck(default)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("TideDuck", .36f);

    /// <summary>
    /// A step towards the pose already held is a pause. The umbrella pose is reached at .50 + .09 =
    /// .59, held for 1.45, and the guard is back at 2.38.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            reads,
            (.50f, reads, Ease.Linear),
            (.09f, opens, Ease.Strike),
            (1.45f, opens, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The greatest version differs in the size of the wave and in its sky; timing and power
        // are the same for both.
        var (breaks, size) = (blow + 26, isGreatest ? 1.6f : 1.2f);
        var end = breaks + 30;
        // The wave starts 4.5 * size down, so its 5.4 * size crest shows about .9 * size above
        // zero, whatever the size. It then rises and comes nearer, from 9.5 to 5.4 at the break,
        // and is flattened by Stretch afterwards. An Offset belongs to the Effect just before it,
        // so those pairs must stay together. Four blows share Before and the last one takes Last,
        // so a new count needs a new divisor. The three camera shots meet at blow - 8 and blow +
        // 10; moving one border means moving it in both neighbours.
        action
            .Thing(isGreatest ? "TideEvening" : "TideSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "TideUmbrella",
                end + Over,
                [new(blow - 6, 0, -.1f, 0, .2f), new(blow + 4, 0, -.1f, 0, 1, Ease.Strike)],
                node: Node.h_R_Middle1
            )
            .Thing(
                "TideWave",
                end + 30,
                [
                    new(at, 0, -4.5f * size, 9.5f, size),
                    new(blow + 8, 0, -.3f, 6.9f, size),
                    new(breaks, 0, 0, 5.4f, size, Ease.Fall),
                    // The opponent stands in the rest of it up to the knees.
                    new(breaks + 8, 0, -.28f, 3.6f, size, Ease.Fall) { Stretch = Vec(1, .16f, 1.3f) },
                    new(end, 0, -.3f, 2.8f, size, Ease.Linear) { Stretch = Vec(1, .13f, 1.4f) },
                    new(end + 30, 0, -1.4f, 1, size) { Stretch = Vec(1, .1f, 1.4f) },
                ]
            )
            .Thing(
                "TideDuck",
                end + Over,
                [
                    new(breaks + 6, .7f, 2.6f, 3),
                    new(breaks + 26, .8f, .1f, 2.2f, Ease: Ease.Fall),
                    new(end + Over, .9f, .05f, 1.7f) { Turn = Vec(0, 60, 0) },
                ]
            )
            .Thud(at + 10, ArtCues.Wind)
            .Thud(breaks - 2, ArtCues.Splash)
            .Shake(breaks, 30, 1.8f)
            .Effect(breaks + 2, breaks + 3, "Burst_E8FBFF")
            .Offset(0, 1.2f, 3.6f)
            .Effect(breaks + 6, breaks + 7, "Puff_BFEFFF")
            .Offset(0, .5f, 3.4f)
            .Blow(breaks, "DamageHF", power * Before / 4, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt, count: 4, between: .1f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_7AD0F8")
            .Offset(0, .4f, 4)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("TideCamera", at, blow - 8)
                        .Camera(Shapes.Beat.Name, blow - 8, blow + 10, alone: true)
                        .Camera("TideCamera", blow + 10, end + 2, fromSeconds: .7f)
                        .Slow(breaks - 4, breaks + 2, .4f)
            );
        // This is the frame of the last blow. The props outlive it, most of them to end + Over.
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "TideDuck", blow);

    /// <summary>A moon that pulls, and water to the horizon.</summary>
    private static void Sky(Prop prop)
    {
        prop.Sky(0x8AE0E8, 0x2A4AB0).Water(0x2A78C4, 0x6AC4E8).Hills(0x8AE0E8, 0x4A9CD4, 0x70BCE0, .8f).Stars(20);
        prop.Ball(Vec(-13, 7, 6), new Vector3(2.6f), new(0xFFF8DC, Shines: true), columns: 28, line: 0);
        // Glints on the water. They get longer with distance, from .34 to 1.51, so that the far
        // ones still read as streaks.
        for (var i = 0; i < 40; i++)
        {
            // Steps of the golden angle, about 137.5 degrees, keep neighbours apart and prevent
            // visible spokes.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 1.5f + i * .3f;
            prop.Ball(
                Vec(sin * away, .06f, 2 + cos * away),
                Vec(.34f + .03f * i, .015f, .05f),
                new(0xD8F6FF, Shines: true),
                columns: 8,
                line: 0
            );
        }
    }

    /// <summary>A wave that curls over the opponent: thin and full of light at its crest, with foam along the lip.</summary>
    private static void Wave(Prop prop)
    {
        // From the back over the crest, around the lip and down its hollow to the foot: away from the fighter, and up.
        Vector3[] outline =
        [
            Vec(0, -.1f, 6.0f),
            Vec(0, 1.2f, 4.5f),
            Vec(0, 3.1f, 2.9f),
            Vec(0, 4.7f, 1.3f),
            Vec(0, 5.4f, -.4f),
            Vec(0, 5.1f, -2.0f),
            Vec(0, 4.2f, -3.0f),
            Vec(0, 3.3f, -3.2f),
            Vec(0, 4.0f, -2.5f),
            Vec(0, 4.4f, -1.4f),
            Vec(0, 4.0f, -.1f),
            Vec(0, 2.8f, .7f),
            Vec(0, 1.4f, .5f),
            Vec(0, .4f, -.4f),
            Vec(0, -.1f, -1.9f),
        ];
        // To where the camera stands, and far beyond on the other side.
        const float Left = 2.8f,
            Wide = 12,
            Lip = .5f;
        // A soft bump over v: 1 at middle, about .37 one width away and about .02 at two widths.
        // It confines light, foam and tongues to their part of the outline.
        static float Near(float v, float middle, float width) => MathF.Exp(-MathF.Pow((v - middle) / width, 2));
        // One point of the wave's skin: u runs across its width, v along the outline from back to
        // foot. The foam and spray below call it too, so they follow the surface when its shape
        // changes.
        Vector3 At(float u, float v)
        {
            // The 15 points make 14 spans, so v = .5 is the eighth point, the tip of the lip,
            // which is what Lip relies on. Adding or removing a point shifts that, along with the
            // other v values used below.
            var point = CatmullRom(outline, v);
            // Full height in the middle and .65 of it at both ends, with a small ripple so that
            // the crest is not a clean arc.
            var tall = 1 - .35f * MathF.Pow(u * 2 - 1, 2) + .03f * MathF.Sin(u * 17);
            // The lip falls in tongues.
            var tongue = (.5f + .5f * MathF.Sin(u * 44 + MathF.Sin(u * 13) * 2)) * Near(v, Lip, .07f);
            // u = 0 lies at -9.2 and u = 1 at 2.8, so the wave is off centre. Its ends bend back
            // by 1.3, and a full tongue hangs .55 lower and .25 nearer to the fighter.
            return Vec(Left - (1 - u) * Wide, point.Y * tall - .55f * tongue, point.Z + 1.3f * MathF.Pow(u * 2 - 1, 2) - .25f * tongue);
        }
        // The second function mixes the two colours, from 0 to 1. The fifth power thins the
        // threads: halfway up the sine, .5 has already dropped to about .03.
        prop.Surface(
            new(0x1C5CC4, 0x8AF0E6, Shines: true) { Light = .8f },
            72,
            56,
            At,
            // Light comes through where it is thin; threads of foam are drawn up its hollow.
            static (u, v) =>
                Math.Clamp(
                    .95f * Near(v, .44f, .17f)
                        + .30f * Near(v, .70f, .12f)
                        + .5f * MathF.Pow(.5f + .5f * MathF.Sin(u * 88 + MathF.Sin(v * 11) * 2.2f), 5) * Near(v, .80f, .16f),
                    0,
                    1
                ),
            line: 0
        );
        // A repeatable scatter from 0 to 1: the fraction left of a large multiple of a sine, so
        // the wave looks the same at each build. Taking the floor keeps negative products in
        // range, as -1.3 gives .7. The second argument picks a series; the uses below have
        // separate numbers, so that place and size do not vary together.
        static float Any(int i, int of) => MathF.Sin(i * 12.9898f + of * 78.233f) * 43758.547f is var many ? many - MathF.Floor(many) : 0;
        // Soft and bluish behind, small and white before.
        foreach (
            var (layer, (count, half, color, columns)) in new (int, float, uint, int)[]
            {
                (44, .36f, 0x9ADCF6, 16),
                (64, .25f, 0xD0F2FF, 14),
                (96, .15f, 0xFFFFFF, 12),
            }.Index()
        )
            for (var i = 0; i < count; i++)
            {
                // Each ball is scattered within its own slot of the width, which leaves no large
                // gaps. Sizes shrink from a factor of 1.2 at u = 0 to about .7 at u = 1, the end
                // on the camera's side.
                var (u, size) = ((i + Any(i, layer)) / count, half * (.7f + .6f * Any(i, layer + 3)) * (1.2f - .5f * i / count));
                prop.Ball(
                    At(u, Lip - .045f + .022f * layer + .05f * (Any(i, layer + 6) - .5f)) - Vec(0, .10f, .12f) * layer,
                    Vec(size * 1.15f, size * .85f, size),
                    new(color, Shines: true) { Light = .75f },
                    columns: columns,
                    line: 0
                );
            }
        // What the wind tears off the crest, and what boils at its foot.
        for (var i = 0; i < 90; i++)
        {
            // Squaring up keeps most drops low: .5 lifts by about .28, 1 by the full 1.1. Higher
            // drops are also smaller, down to .035.
            var (u, up) = (Any(i, 10), Any(i, 11));
            prop.Ball(
                At(u, .30f + .20f * Any(i, 12)) + Vec(0, .2f + 1.1f * up * up, .7f * up - .2f),
                new(.035f + .075f * (1 - up) * Any(i, 13)),
                new(0xF0FCFF, Shines: true),
                columns: 8,
                line: 0
            );
        }
        for (var i = 0; i < 36; i++)
        {
            // The foot foam sits at v = .985, just before the outline ends, and is wide and flat
            // so that it lies on the water.
            var size = .22f + .26f * Any(i, 14);
            prop.Ball(
                At((i + Any(i, 15)) / 36, .985f) + Vec(0, .08f, .5f * (Any(i, 16) - .5f)),
                Vec(size * 1.5f, size * .6f, size),
                new(i % 3 == 0 ? 0xD4F4FFu : 0xFFFFFFu, Shines: true) { Light = .75f },
                columns: 12,
                line: 0
            );
        }
    }

    private static void Umbrella(Prop prop)
    {
        prop.Rod(Vec(0, -.25f, 0), Vec(0, 1.0f, 0), .018f, 0x8A5A40);
        // Eight panels in turn of the two colours. The factor 7.999 keeps u = 1 in panel 7; with 8
        // it would become panel 8 and take the wrong colour at the seam.
        prop.Surface(
            new(0xF05A6A, 0xFFF4E0, Gloss: .3f),
            32,
            5,
            static (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Turn);
                // The sine makes four turns, hence eight humps once its sign is gone, and it is
                // zero at the panel borders. Multiplying by v lets the scallops fade towards the
                // top, where the columns meet in one point.
                var scallop = .05f * MathF.Abs(MathF.Sin(u * 4 * Turn)) * v;
                return Vec(sin * v * .85f, 1.0f - .36f * v * v + scallop, cos * v * .85f);
            },
            static (u, _) => (int)(u * 7.999f) % 2
        );
        prop.Ball(Vec(0, 1.04f, 0), new Vector3(.035f), 0xFFC83D, columns: 8);
    }
}
