/*
 * Stages a finishing move on a home-made aeroplane whose nose, with the opponent on it, shakes
 * loose and drops away. The plane stays at the origin and the clouds are moved backwards past it,
 * which makes the flight. Nose and propeller are separate things that follow the same waypoints,
 * so they stay together while only one of them spins. Play derives its later frames from blow and
 * the earlier wind hits from at, and returns the frame of the last hit for the closing camera.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>The fighter's first aeroplane, with the opponent at its nose, loses a screw.</summary>
public sealed class MaidenFlight : Finale
{
    /// <summary>Metres from the fighter to where the nose is glued on, and to its middle.</summary>
    private const float Seam = 2.7f,
        Nose = 3.85f;

    /// <summary>Metres from the deck to the propeller's axis.</summary>
    private const float Axis = -.16f;

    /// <summary>
    /// Must stay above finds, which copies it: static fields are set in the order they are written,
    /// so finds would otherwise copy a pose that isn't there yet.
    /// </summary>
    private static readonly Pose steers = AtLine with
    {
        Expression = Expression.Joy,
        LeftArm = new(Vec(-.22f, -.36f, .60f), Vec(1, -.6f, 0), inwards),
        RightArm = new(Vec(-.22f, -.30f, .54f), Vec(1, -.6f, 0), inwards),
    };

    /// <summary>
    /// Changes the back, head, face and right arm only, so the left hand stays where steers has it
    /// while the right one lifts the screw into view.
    /// </summary>
    private static readonly Pose finds = steers with
    {
        Spine = Vec(-6, 0, -4),
        Head = Vec(4, -14, -8),
        Expression = Expression.Surprise,
        RightArm = new(Vec(.08f, -.02f, .56f), Vec(.8f, -1, 0), Vec(-.5f, 0, -1), .8f),
    };

    private static readonly Pose sorry = Sorry with { Expression = Expression.Wink };

    /// <summary>
    /// Beat comes from outside this list, but it has to be in it because Play cuts to it by its
    /// name.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "MaidenCamera",
            // The whole of it, as clouds see it.
            [Metres(0, Vec(-5.2f, 2.4f, 5.0f), Vec(0, .4f, 2.1f), 62, -8), Metres(.65f, Vec(-4.8f, 3.0f, 5.4f), Vec(0, .5f, 2.1f), 60, 7)]
        ),
        (
            "MaidenNoseCamera",
            [
                Metres(0, Vec(1.2f, 2.2f, -3.2f), Vec(.2f, .9f, 3.6f), 60, 5),
                Metres(.6f, Vec(1.0f, 2.3f, -3.0f), Vec(.2f, 1.0f, 3.6f), 58, -4),
                Metres(.5f, Vec(1.0f, 2.2f, -2.7f), Vec(.2f, 1.3f, 4.2f), 60, 3),
            ]
        ),
        Beat,
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("MaidenSky", Sky),
        ("MaidenClouds", Clouds),
        ("MaidenPlane", Plane),
        ("MaidenNose", NoseOf),
        ("MaidenPropeller", Propeller),
        ("MaidenPuff", static prop => prop.Cloud(default, .62f, new(0xFFFFFF, Shines: true) { Light = .8f })),
        ("MaidenScrew", Screw),
    ];

    /// <summary>
    /// Carries on with the film that Play already shows up to end + 2, so there is no cut at the
    /// hand-over.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("MaidenNoseCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("MaidenScrew", .34f);

    /// <summary>
    /// The find begins after .62 + .62 = 1.24 and the apology after 1.96. Play times the screw and
    /// the close shot in frames, so a change here has to be matched there.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            steers,
            (.62f, PullingLine, Ease.Sine),
            (.62f, steers, Ease.Sine),
            (.10f, finds, Ease.Strike),
            (.62f, finds, Ease.Linear),
            (.16f, sorry, Ease.Sine),
            (.80f, sorry, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Puts the flight, three wind hits, the discovery and the break on the timeline, and returns
    /// the frame of the break. The wind hits count from at, with the last at at + 70, so blow must
    /// leave room for them.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Here finds is a frame number and hides the pose field of the same name. The close look
        // at the screw lasts from finds to back, 26 frames.
        var (turns, finds, back) = (at + 38, blow - 2, blow + 24);
        // The four rattling steps take 16 of these 20 frames. With a shorter gap they would run
        // into the break.
        var end = back + 20;
        // The clouds travel from 4 to -52, that is 56 metres, at an even speed. For nose and
        // propeller, Turn holds the whole angle since at and is not wrapped at 360: at 40 degrees
        // a frame, ten frames give 400. A wrapped value would make the propeller spin back. The
        // rattle tilts by 3 and -2 degrees in turn and widens the joint by .01 a step. Both last
        // waypoints use the same spin angle, so the propeller no longer turns as it falls.
        action
            .Thing("MaidenSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("MaidenClouds", end + Over, [new(at, 0, 0, 4), new(end + Over, 0, -.8f, -52, Ease: Ease.Linear)], isSky: true)
            .Thing("MaidenPlane", end + Over, [new(at, 0, 0, 0)])
            .Thud(at + 2, ArtCues.Rocket)
            .Thud(at + 10, ArtCues.Wind);
        // It holds, then it rattles, then it is on its own.
        foreach (var (thing, spin) in ((string, float)[])[("MaidenNose", 0), ("MaidenPropeller", 40)])
            action.Thing(
                thing,
                end + Over,
                [
                    new(at, 0, Axis, Nose),
                    new(back, 0, Axis, Nose, Ease: Ease.Linear) { Turn = Vec(0, 0, spin * (back - at)) },
                    .. Enumerable
                        .Range(1, 4)
                        .Select(i => new Waypoint(back + i * 4, 0, Axis + i % 2 * .05f, Nose + .01f * i, Ease: Ease.Linear)
                        {
                            Turn = Vec(i % 2 * 5 - 2, 0, spin * (back + i * 4 - at)),
                        }),
                    new(end + 3, 0, .14f, Nose + .2f, Ease: Ease.Strike) { Turn = Vec(34, 0, spin * (end - at)) },
                    new(end + Over, .6f, -9, Nose + 3, Ease: Ease.Fall) { Turn = Vec(230, 20, spin * (end - at)) },
                ]
            );
        // Wind and rain hit the opponent at the front.
        for (var i = 0; i < 3; i++)
        {
            // Hits fall at at + 48, 59 and 70. Each puff sets out 12 frames earlier, so the next
            // one is already coming when the last one strikes.
            var hit = turns + 10 + i * 11;
            var side = i % 2 == 0 ? -1 : 1;
            // The puff arrives just in front of the opponent, is pressed to half its depth, and
            // then blows past on the other side. The divisor 3 is the number of puffs, so change
            // it with the loop.
            action
                .Thing(
                    "MaidenPuff",
                    hit + 14,
                    [
                        new(hit - 12, side * .5f, 1.8f, Apart + 8),
                        new(hit, 0, 1.3f, Apart + .42f, Ease: Ease.Linear),
                        new(hit + 3, side * -.2f, 1.5f, Apart + .40f) { Stretch = Vec(1.3f, 1.1f, .5f) },
                        new(hit + 14, side * -2.4f, 3.0f, Apart - 3, .7f, Ease.Linear) { Turn = Vec(0, 0, side * 90) },
                    ]
                )
                .Blow(hit, i % 2 == 0 ? "DamageHL" : "DamageHR", power * Before / 3, "Hit_Light", CommonCues.HitLight, Calls.Hurt)
                .Thud(hit, ArtCues.Wool);
        }
        // The screw hangs on a node of the right hand, so its position is measured from there and
        // follows the pose. It leaves at back, the frame on which the close shot ends. Each shot
        // in Film gives the frame where it stops, and the next follows on; FromSeconds lets the
        // second nose shot begin further into its film instead of repeating the start.
        action
            .Thing(
                "MaidenScrew",
                back,
                [new(finds, 0, .02f, 0, .72f), new(back, 0, .02f, 0, .72f) { Turn = Vec(0, 200, 0) }],
                node: Node.h_R_Middle1
            )
            .Thud(blow, ArtCues.Ding)
            .Thud(back + 4, ArtCues.Lever)
            .Thud(end, ArtCues.Pop)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_FFFFFF")
            .Offset(0, .1f, Seam)
            .Shake(end, 26, 2)
            .Film(
                at,
                new("MaidenCamera", turns),
                new("MaidenNoseCamera", finds),
                new(Beat.Name, back, Alone: true),
                new("MaidenNoseCamera", end + 2, FromSeconds: .55f)
            );
        return end;
    }

    /// <summary>There is no ground any more, only air in all directions.</summary>
    private static void Sky(Prop prop) =>
        prop.Surface(
                new(0xE4F8FF, 0x1E88F4, Shines: true),
                28,
                20,
                static (u, v) =>
                {
                    // The angles run round the full circle and from pole to pole, which makes a
                    // closed ball. The colour is palest at v = .47, a little under the middle, and
                    // reaches full blue .28 above and below it; v = .6, for example, gives (.13 -
                    // .02) / .26, about .42.
                    var ((sin, cos), (up, flat)) = (MathF.SinCos(u * Turn), MathF.SinCos((v - .5f) * Pi));
                    return Vec(sin * flat, up, cos * flat) * Worlds.Far;
                },
                static (_, v) => Math.Clamp((MathF.Abs(v - .47f) - .02f) / .26f, 0, 1),
                line: 0
            )
            .Ball(Vec(4.5f, 8, 13), new Vector3(1.5f), new(0xFFF6B0, Shines: true), line: 0);

    /// <summary>Clouds along sixty metres of the flight, and two islands.</summary>
    private static void Clouds(Prop prop)
    {
        Paint white = new(0xFFFFFF, Shines: true),
            shade = new(0xCDEBFF, Shines: true);
        // Low clouds alternate between left and right and start at least 1.5 from the middle for
        // any chance value from 0 up, which leaves the plane's line open. They lie 2.2 apart, from
        // -6 to 57.8, to last for the 56 metres that Play moves them.
        for (var i = 0; i < 30; i++)
        {
            var side = i % 2 == 0 ? 1 : -1;
            var (left, up) = (side * (1.5f + 8 * Chance.At(1, i)), -2.4f - 3.2f * Chance.At(2, i));
            prop.Cloud(Vec(left, up, i * 2.2f - 6), 1.6f + 1.2f * Chance.At(3, i), i % 3 == 0 ? shade : white, line: 0);
        }
        // A thinner row stands higher and further out, so that there is something to pass above
        // the wings too.
        for (var i = 0; i < 8; i++)
            prop.Cloud(Vec((i % 2 == 0 ? 1 : -1) * (5.5f + i % 3), 1.5f + i % 4 * 1.3f, i * 7.5f), 1.3f, white, line: 0);
        Street street = new(0xFFF4E0, 0xF0604A, 0x4A90C0, 0x7AD84A);
        prop.Island(Vec(-6, -2.2f, 14), 1.3f, 0x8AE05A, 0xB08060, street).Island(Vec(6.5f, -1.6f, 36), 1.5f, 0x8AE05A, 0xB08060, street);
    }

    /// <summary>Sticks, cloth and glue. All stand at height 0.</summary>
    private static void Plane(Prop prop)
    {
        Paint yellow = new(0xFFC22E, 0xFFE27A),
            teal = new(0x2CC0B4, 0x7CEAD8),
            stick = new(0x9A5E36),
            red = new(0xF0484A),
            glue = new(0xFFFDF6);
        // The body's deck reaches from -1.3 to 2.7, which is Seam. The tail cone is turned to
        // point backwards and starts at -1.2, a little inside the deck, so the joint is covered.
        prop.Deck(Vec(0, -.17f, .7f), .74f, 2.0f, .16f, yellow)
            .Deck(Vec(0, -.01f, .7f), .58f, 1.9f, .012f, 0xE8A860)
            .Turned(yellow, Vec(0, -.17f, -1.2f), Euler(-90, 0, 0), [(.62f, 0), (.44f, .9f), (.22f, 2.0f), (0, 2.3f)], 18)
            .Plate(Vec(0, .10f, -2.8f), Euler(0, 90, 0), [new(-.5f, -.2f), new(.35f, -.2f), new(.5f, 1.0f), new(.1f, 1.0f)], .04f, red)
            .Plate(Vec(0, -.1f, -2.8f), Euler(90, 0, 0), [new(-1.3f, -.3f), new(1.3f, -.3f), new(1.1f, .35f), new(-1.1f, .35f)], .04f, teal)
            // The place on which the fighter stands.
            .Turned(red, Vec(0, -.02f, 0), Quaternion.Identity, [(.56f, 0), (.62f, .10f), (.56f, .22f), (.50f, .10f)], 24)
            .Rod(Vec(0, 0, .36f), Vec(0, .62f, .36f), .03f, stick)
            .Ball(Vec(0, .66f, .36f), new Vector3(.07f), red, columns: 12);
        foreach (var side in (float[])[-1, 1])
        {
            const int Panels = 4;
            const float Panel = 1.0f;
            for (var i = 0; i < Panels; i++)
            {
                // Panels touch edge to edge, and the first starts .02 inside the body's side at
                // .74, so no light shows between them.
                var (from, to) = (.72f + i * Panel, .72f + (i + 1) * Panel);
                // Each panel is .10 higher than the one before. The tilt of 6 degrees rises about
                // .105 over one metre, so the edges meet; change the two together.
                var middle = Vec(side * (from + to) / 2, -.02f + .10f * i, 1.5f);
                // The panels get shorter towards the tip. The stick at the outer edge shrinks with
                // them and sticks out by .02 at each end.
                prop.Deck(middle, Panel / 2, .86f - .08f * i, .045f, i % 2 == 0 ? teal : yellow, side * 6)
                    .Rod(Vec(side * to, .07f + .10f * i, .62f + .08f * i), Vec(side * to, .07f + .10f * i, 2.38f - .08f * i), .035f, stick);
            }
            // One patch for each first flight that was not one.
            prop.Box(Vec(side * 2.2f, .20f, 1.6f), Vec(.26f, .02f, .24f), red, Euler(0, side * 20, side * 6), line: 0);
            // Glue drops sit on the seam, and every second one hangs lower and longer. They belong
            // to the plane, so they stay behind when the nose goes.
            for (var drop = 0; drop < 4; drop++)
                prop.Ball(
                    Vec(side * (.12f + drop * .19f), -.02f - .03f * (drop % 2), Seam + .01f),
                    Vec(.07f, .05f + .04f * (drop % 2), .05f),
                    glue,
                    columns: 10,
                    line: 0
                );
        }
    }

    /// <summary>Around its own middle, and it sees where it goes.</summary>
    private static void NoseOf(Prop prop)
    {
        Paint orange = new(0xFF8A2A, 0xFFC05A);
        // The deck's back end is at -1.13, which Nose puts at 2.72, right at Seam. With Axis
        // added, its height of -.01 becomes the body's -.17, so nose and body look like one piece
        // until they part.
        prop.Deck(Vec(0, -.01f, -.05f), .74f, 1.08f, .16f, orange)
            .Deck(Vec(0, .15f, -.05f), .58f, .96f, .012f, 0xE8A860)
            .Ball(Vec(0, 0, 1.0f), Vec(.74f, .34f, .62f), orange)
            .Turned(0xF0484A, Vec(0, 0, 1.55f), Euler(90, 0, 0), [(.20f, 0), (.17f, .14f), (0, .30f)], 16);
        // The pupils lie near the front surface of the whites and .02 further in, which gives a
        // slight squint.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .38f, .28f, 1.18f), Vec(.20f, .22f, .16f), 0xFFFFFF)
                .Ball(Vec(side * .36f, .28f, 1.32f), Vec(.09f, .11f, .05f), 0x2A2A5E, line: 0);
    }

    private static void Propeller(Prop prop)
    {
        // Each blade's centre is its own half length, .48, from the axis, so both meet there, and
        // a Turn about z spins them in place. The 24 degrees twist the blades like a real
        // propeller's.
        foreach (var side in (float[])[0, 180])
            prop.Ball(
                Vec(0, 0, 1.68f) + Vector3.Transform(Vec(0, .48f, 0), Euler(0, 0, side)),
                Vec(.11f, .48f, .03f),
                0x9A5E36,
                Euler(0, 24, side)
            );
    }

    /// <summary>It looks important.</summary>
    private static void Screw(Prop prop)
    {
        Paint steel = new(0xB8C8E0, Gloss: .9f);
        // The shaft starts at radius 0 for a point and ends inside the head. The dark slot lies on
        // the head's top, which is at .33.
        prop.Turned(steel, Vec(0, -.05f, 0), Quaternion.Identity, [(0, 0), (.035f, .06f), (.035f, .30f)], 12)
            .Turned(steel, Vec(0, .24f, 0), Quaternion.Identity, [(.10f, 0), (.11f, .05f), (.08f, .09f), (0, .09f)], 16)
            .Box(Vec(0, .335f, 0), Vec(.085f, .008f, .014f), 0x3A4A6A, line: 0);
        // The thread is five separate rings, .045 apart. Their 10 degree tilt makes them pass for
        // one winding line.
        for (var i = 0; i < 5; i++)
            prop.Turned(steel, Vec(0, .01f + i * .045f, 0), Euler(10, 0, 0), [(.036f, 0), (.052f, .011f), (.036f, .022f)], 12, line: 0);
    }
}
