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

/// <summary>Into the oven, a moment of patience, and out again with the buns.</summary>
public sealed class HotTray : Finale
{
    private const float Large = 1.25f;

    private static readonly Paint brick = new(0xD0664A, 0xE88A5E),
        joint = new(0xF2D2B0),
        soot = new(0x4A2A3A),
        fire = new(0xFF8A2A, 0xFFE26A, Shines: true),
        crust = new(0xE89A45, 0xFFD08A),
        cream = new(0xFFF4DC);

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "OvenCamera",
            [
                Metres(0, Vec(1.2f, 1.5f, -3.0f), Vec(0, 1.3f, 3.6f), 50, 3),
                Metres(.40f, Vec(1.1f, 1.2f, -3.1f), Vec(0, 1.7f, 3.6f), 52, -2),
                Metres(.80f, Vec(1.0f, 1.1f, -3.0f), Vec(0, 1.7f, 3.6f), 51),
            ]
        ),
        (
            "BakedCamera",
            [Metres(0, Vec(2.2f, .7f, .2f), Vec(0, 1.8f, 3.8f), 66, -4), Metres(.60f, Vec(2.3f, .7f, .1f), Vec(0, 1.9f, 3.8f), 66)]
        ),
        (
            "PatienceCamera",
            // His face, and behind him what he has put into the oven.
            [
                Metres(0, Vec(1.0f, 1.75f, -1.9f), Vec(-.05f, 1.5f, .2f), 44, 3),
                Metres(.60f, Vec(.85f, 1.75f, -1.7f), Vec(-.05f, 1.5f, .2f), 43, 1),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("Oven", Oven),
        ("OvenDoor", Door),
        (
            "BakersMorning",
            static prop =>
                prop.Sky(0xFFE0A0, 0xF07A7A, .6f)
                    .Floor(0xD89A6A, 0xFFD8A0)
                    .Paved(0xB87850)
                    .Hills(0xFFD8A0, 0xE8A070, 0xF0B890, 1.4f)
                    .Town(new(0xC87A6A, 0x9A4A5A, 0xFFF0B0), away: 12.6f)
        ),
        ("HotBun", Bun),
        ("OvenEyes", static prop => Eyes(prop, Vec(.105f, .125f, .02f), 0xFFFFFF)),
        ("OvenPupils", static prop => Eyes(prop, Vec(.045f, .065f, .02f), 0x2E1430)),
    ];

    /// <summary>Somebody looks out through the slit, and would like to know how long it takes.</summary>
    private static void Eyes(Prop prop, Vector3 half, uint color)
    {
        foreach (var side in (float[])[-.15f, .15f])
            prop.Ball(Vec(side, 0, 0), half, new(color, Shines: true), columns: 14, line: 0);
    }

    /// <summary>A dome of bricks with its mouth towards us, a chimney, and two eyes of windows that nobody meant.</summary>
    private static void Oven(Prop prop)
    {
        prop.Turned(
            brick,
            default,
            Quaternion.Identity,
            [(1.75f, 0), (1.78f, .5f), (1.70f, 1.2f), (1.35f, 2.0f), (.75f, 2.5f), (.01f, 2.65f)]
        );
        prop.Turned(joint, Vec(0, 0, 0), Quaternion.Identity, [(1.86f, 0), (1.90f, .12f), (1.86f, .26f), (1.70f, .28f)])
            .Turned(
                brick,
                Vec(-.7f, 1.9f, .5f),
                Quaternion.Identity,
                [(.34f, 0), (.34f, 1.3f), (.42f, 1.32f), (.42f, 1.55f), (.2f, 1.56f)]
            );
        // The mouth: a frame, darkness, and fire.
        var mouth = Arch(.95f, 1.75f);
        prop.Plate(Vec(0, .10f, -1.70f), Euler(0, 180, 0), Arch(1.16f, 1.98f), .14f, joint)
            .Plate(Vec(0, .12f, -1.78f), Euler(0, 180, 0), mouth, .10f, soot, line: 0)
            .Plate(Vec(0, .14f, -1.87f), Euler(0, 180, 0), Flames(), .02f, fire, line: 0);
    }

    private static Vector2[] Arch(float half, float tall) =>
        [
            new(-half, 0),
            new(half, 0),
            .. Enumerable.Range(0, 13).Select(i => new Vector2(half * MathF.Cos(i * Pi / 12), tall - half + half * MathF.Sin(i * Pi / 12))),
        ];

    private static Vector2[] Flames() =>
        [
            new(-.85f, 0),
            new(.85f, 0),
            new(.82f, .75f),
            new(.55f, .45f),
            new(.34f, 1.25f),
            new(.10f, .60f),
            new(-.14f, 1.45f),
            new(-.40f, .55f),
            new(-.66f, 1.0f),
        ];

    private static void Door(Prop prop)
    {
        prop.Plate(Vec(0, 0, 0), Euler(0, 180, 0), Arch(1.02f, 1.84f), .08f, soot)
            .Box(Vec(0, .95f, -.14f), Vec(.46f, .06f, .06f), joint)
            .Plate(
                Vec(0, 1.20f, -.09f),
                Euler(0, 180, 0),
                [new(-.5f, 0), new(.5f, 0), new(.4f, .26f), new(-.4f, .26f)],
                .02f,
                fire,
                line: 0
            );
    }

    private static void Bun(Prop prop) =>
        prop.Ball(default, Vec(.30f, .20f, .30f), crust, roundness: .9f)
            .Box(Vec(0, .18f, 0), Vec(.22f, .03f, .05f), cream, line: 0)
            .Box(Vec(0, .18f, 0), Vec(.05f, .03f, .22f), cream, line: 0);

    /// <summary>A look over his shoulder: who would like one?</summary>
    private static readonly Pose waits = TurnAway with { Head = Vec(0, 140, 6), Expression = Expression.Joy };

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.16f, PalmWindUp, Ease.Sine),
            (.10f, Blast, Ease.Strike),
            (.30f, Blast, Ease.Linear),
            // One must not hurry bread.
            (.20f, waits, Ease.Sine),
            (.60f, waits, Ease.Linear),
            (.16f, Happy, Ease.Sine),
            (.60f, Happy, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        int shut = blow + 22,
            end = shut + 46;
        var buns = isGreatest ? 13 : 6;
        // It holds its breath, swells, and jumps.
        List<Waypoint> oven =
        [
            new(blow - 8, 0, -5, 3.4f, Large),
            new(blow + 4, 0, 0, 3.4f, Large, Ease.Strike),
            new(shut - 7, 0, 0, 3.4f, Large),
            // It takes him.
            new(shut, 0, 0, 1.5f, Large, Ease.Fall),
        ];
        for (var i = 0; i < 4; i++)
        {
            oven.Add(new(shut + 6 + i * 10, 0, 0, 1.5f, Large) { Stretch = Vec(1.06f + .03f * i, .94f - .02f * i, 1.06f) });
            oven.Add(new(shut + 11 + i * 10, 0, .04f, 1.5f, Large) { Stretch = Vec(.96f, 1.06f + .03f * i, .96f) });
        }
        // Off it goes like a lid, and he can be seen.
        oven.Add(new(end, 0, 0, 1.5f, Large, Ease.Strike) { Stretch = Vec(1.2f, .8f, 1.2f) });
        oven.Add(new(end + 9, .6f, 8, 3, Large, Ease.Linear) { Turn = Vec(50, 0, 30) });
        if (isGreatest)
            action.Thing("BakersMorning", end + 38, [new(at, 0, 0, 2)], isSky: true);
        action
            .Thing("Oven", end + 9, [.. oven], ofOpponent: true)
            .Thing(
                "OvenDoor",
                end,
                [
                    new(shut - 5, 2.4f, .12f, -1.0f, Large) { Turn = Vec(0, -80, 0) },
                    new(shut + 1, 0, .12f, -1.0f, Large, Ease.Fall),
                    new(end - 1, 0, .12f, -1.0f, Large),
                ],
                ofOpponent: true
            )
            // They come with the door, and open behind it.
            .Thing(
                "OvenEyes",
                end,
                [Behind(shut - 5, size: .01f), Behind(shut + 4, size: .01f), Behind(shut + 8), Behind(end)],
                ofOpponent: true
            )
            .Thing(
                "OvenPupils",
                end,
                [
                    Behind(shut - 5, .02f, size: .01f),
                    Behind(shut + 4, .02f, size: .01f),
                    Behind(shut + 8, .02f),
                    Behind(shut + 12, .02f, .05f),
                    Behind(shut + 19, .02f, .05f),
                    Behind(shut + 23, .02f, -.05f),
                    Behind(end - 12, .02f, -.05f),
                    Behind(end - 8, .02f),
                ],
                ofOpponent: true
            )
            .Sound(blow, 2)
            .Thud(shut, ArtCues.Lever)
            .Shake(shut, 10, .8f)
            .Sound(shut + 4, 9)
            .Thud(end - 7, ArtCues.Ding)
            .Blow(shut + 8, "DamageHF", power * Before / 4, "Hit_Energy", 13, Calls.Hurt, count: 4, between: .16f)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", 12, Calls.Fall)
            .Shake(end, 30, 1.8f)
            .EffectOnOpponent(end + 1, end + 2, "DustBig")
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("OvenCamera", blow - 5, shut + 16, cuts: true)
                        .Camera("PatienceCamera", shut + 16, end - 10, cuts: true)
                        .Camera("OvenCamera", end - 10, end - 4, fromSeconds: .7f, cuts: true)
                        .Camera("BakedCamera", end - 4, end + 2, cuts: true)
                        .Alone(shut, end - 1)
            );
        for (var i = 0; i < buns; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            action.Thing(
                "HotBun",
                end + 38,
                [
                    new(end, 0, 1, 0, .5f),
                    new(end + 18, sin * 1.2f, 2.4f + .8f * cos, .8f + .7f * cos, .9f, Ease.Strike) { Turn = Vec(200, 90, 0) },
                    new(end + 38, sin * 2.0f, .15f, 1.2f + 1.2f * cos, .9f, Ease.Fall) { Turn = Vec(420, 120, 0) },
                ],
                ofOpponent: true
            );
        }
        return end;
    }

    /// <summary>In the door's slit.</summary>
    private static Waypoint Behind(int frame, float nearer = 0, float left = 0, float size = 1) =>
        new(frame, left * Large, .12f + 1.33f * Large, -1.0f - (.12f + nearer) * Large, Large * size);

    internal override void Answer(ActionBuilder action, int blow) =>
        action.Thing("HotBun", blow + 1, [new(blow - 8, 0, 1.3f, .6f, 1), new(blow, 0, 1.3f, 3.2f, 2.4f, Ease.Linear)]);
}
