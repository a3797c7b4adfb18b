using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>She knows when: an umbrella opens, and then the sea comes.</summary>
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

    private static readonly Pose opens = reads with
    {
        Spine = Vec(-2, 8, 0),
        Head = Vec(0, 0, 4),
        Expression = Expression.Smile,
        RightArm = new(Vec(.16f, .30f, .52f), Vec(.8f, -1, 0), inwards),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "TideCamera",
            // From the side of the one who has not read the table: the wave leans over both.
            [
                new(0, Vec(3.3f, .42f, .20f), Vec(.1f, .95f, 1.30f), 60, 2),
                new(.9f, Vec(3.3f, .26f, .0f), Vec(.1f, 1.30f, 1.30f), 66, -2),
                new(.6f, Vec(3.4f, .30f, .0f), Vec(.1f, 1.15f, 1.35f), 66),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("TideSky", Sky),
        ("TideEvening", static prop => Sky(prop.Dyed(62))),
        ("TideWave", Wave),
        ("TideUmbrella", Umbrella),
        ("TideDuck", Duck),
    ];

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
        var (breaks, size) = (blow + 26, isGreatest ? 1.6f : 1.2f);
        var end = breaks + 30;
        action
            .Thing(isGreatest ? "TideEvening" : "TideSky", end + 38, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "TideUmbrella",
                end + 30,
                [new(blow - 6, 0, -.1f, .05f, .2f), new(blow + 4, 0, -.1f, .05f, 1, Ease.Strike)],
                node: Node.b_R_Hand
            )
            .Thing(
                "TideWave",
                end + 30,
                [
                    new(at, 0, -4.5f * size, 9.5f, size),
                    new(blow + 8, 0, -.3f, 6.9f, size),
                    new(breaks, 0, 0, 5.4f, size, Ease.Fall),
                    new(breaks + 14, 0, -1.7f * size, 3.6f, size, Ease.Linear) { Stretch = Vec(1, .8f, 1.2f) },
                    new(end + 30, 0, -5.2f * size, 1, size),
                ]
            )
            .Thing(
                "TideDuck",
                end + 38,
                [
                    new(breaks + 6, .7f, 2.6f, 3),
                    new(breaks + 26, .8f, .1f, 2.2f, Ease: Ease.Fall),
                    new(end + 38, .9f, .05f, 1.7f) { Turn = Vec(0, 60, 0) },
                ]
            )
            .Thud(at + 10, ArtCues.Wind)
            .Thud(breaks - 2, ArtCues.Splash)
            .Shake(breaks, 30, 1.8f)
            .Effect(breaks + 2, breaks + 3, "Burst_E8FBFF")
            .Offset(0, 1.2f, 3.6f)
            .Effect(breaks + 6, breaks + 7, "Puff_BFEFFF")
            .Offset(0, .5f, 3.4f)
            .Blow(breaks, "DamageHF", power * Before / 4, "Hit_Energy", 11, Calls.Hurt, count: 4, between: .1f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", 12, Calls.Fall)
            .Effect(end, end + 1, "Burst_7AD0F8")
            .Offset(0, .4f, 4)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("TideCamera", at, blow - 8, cuts: true)
                        .Camera(Shapes.Beat.Name, blow - 8, blow + 10, cuts: true, alone: true)
                        .Camera("TideCamera", blow + 10, end + 2, fromSeconds: .7f, cuts: true)
                        .Slow(breaks - 4, breaks + 2, .4f)
            );
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "TideDuck", blow);

    /// <summary>A moon that pulls, and water to the horizon.</summary>
    private static void Sky(Prop prop)
    {
        prop.Sky(0x8AE0E8, 0x2A4AB0).Water(0x2A78C4, 0x6AC4E8).Hills(0x8AE0E8, 0x4A9CD4, 0x70BCE0, .8f).Stars(20);
        prop.Ball(Vec(-13, 7, 6), new Vector3(2.6f), new(0xFFF8DC, Shines: true), columns: 28, line: 0);
        for (var i = 0; i < 40; i++)
        {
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

    /// <summary>Its front leans over whoever stands before it, towards the fighter.</summary>
    private static void Wave(Prop prop)
    {
        // From the back over the crest to its foot: away from the fighter, and up.
        Vector3[] outline =
        [
            Vec(0, 0, 5.5f),
            Vec(0, 1.9f, 3.4f),
            Vec(0, 4.2f, 1.6f),
            Vec(0, 5.2f, -.4f),
            Vec(0, 4.7f, -2.0f),
            Vec(0, 3.7f, -2.5f),
            Vec(0, 4.1f, -1.4f),
            Vec(0, 3.3f, -.3f),
            Vec(0, 1.6f, .1f),
            Vec(0, 0, -1.3f),
        ];
        // To where the camera stands, and far beyond on the other side.
        const float Left = 2.8f,
            Wide = 12;
        Vector3 At(float u, float v)
        {
            var point = CatmullRom(outline, v);
            var tall = 1 - .35f * MathF.Pow(u * 2 - 1, 2) + .05f * MathF.Sin(u * 25);
            return Vec(Left - (1 - u) * Wide, point.Y * tall, point.Z + 1.3f * MathF.Pow(u * 2 - 1, 2));
        }
        prop.Surface(
            new(0x1F6AC8, 0x6AD8E8, Shines: true),
            48,
            40,
            At,
            static (u, v) => MathF.Pow(.5f + .5f * MathF.Sin(v * 46 + MathF.Sin(u * 30) * .8f), 2) * .8f + (v is > .4f and < .6f ? .2f : 0),
            line: 1
        );
        for (var i = 0; i < 44; i++)
        {
            var u = (i + .5f) / 44;
            var half = .30f + .16f * MathF.Sin(i * 2.4f);
            prop.Ball(At(u, .50f + .03f * MathF.Sin(i * 1.7f)), Vec(half, half * .9f, half), new(0xFFFFFF, Shines: true), columns: 10);
            if (i % 2 == 0)
                prop.Ball(At(u, .36f) + Vec(0, .05f, 0), new Vector3(half * .8f), new(0xE0F8FF, Shines: true), columns: 8);
        }
    }

    private static void Umbrella(Prop prop)
    {
        prop.Rod(Vec(0, -.25f, 0), Vec(0, 1.0f, 0), .018f, 0x8A5A40);
        prop.Surface(
            new(0xF05A6A, 0xFFF4E0, Gloss: .3f),
            32,
            5,
            static (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Turn);
                var scallop = .05f * MathF.Abs(MathF.Sin(u * 4 * Turn)) * v;
                return Vec(sin * v * .85f, 1.0f - .36f * v * v + scallop, cos * v * .85f);
            },
            static (u, _) => (int)(u * 7.999f) % 2
        );
        prop.Ball(Vec(0, 1.04f, 0), new Vector3(.035f), 0xFFC83D, columns: 8);
    }

    private static void Duck(Prop prop) =>
        prop.Ball(Vec(0, .16f, 0), Vec(.24f, .18f, .32f), 0xFFD23E)
            .Ball(Vec(0, .42f, .16f), new Vector3(.17f), 0xFFD23E)
            .Ball(Vec(0, .39f, .34f), Vec(.08f, .035f, .09f), 0xFF9A3A, columns: 8)
            .Ball(Vec(.08f, .47f, .29f), new Vector3(.025f), 0x2E1F54, columns: 6, line: 0)
            .Ball(Vec(-.08f, .47f, .29f), new Vector3(.025f), 0x2E1F54, columns: 6, line: 0);
}
