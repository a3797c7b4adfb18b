/*
 * Stages a finishing move in which all but the fighter seems to turn over, half a turn at each of
 * two pulls on a wheel. The village itself stays still: the roll of TurnCamera and the loose
 * things that rise make the illusion. Play sets things, sounds, blows and cameras on one line of
 * frames, where half is the first pull, back the second and end the last blow. Body runs on step
 * lengths of its own, so its two pulls have to agree with those frames. Strings in Play, Ending,
 * Keepsake and Answer must match the names in Things and Films.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>The fighter turns a wheel, and the world turns upside down. Only the fighter is bolted to the ground.</summary>
public sealed class FullTurn : Finale
{
    /// <summary>
    /// Height of the axle in each key of TurnWheel. WheelCamera aims at 1.25 as well, but as a
    /// plain number, so change both together.
    /// </summary>
    private const float Wheel = 1.25f;

    /// <summary>
    /// Must stay above turns, which copies it: static fields are set in the order of the text, and
    /// turns would otherwise start from a pose that is not yet set.
    /// </summary>
    private static readonly Pose holds = Stand with
    {
        Hips = Vec(0, -.06f, 0),
        Spine = Vec(0, -14, -4),
        Head = Vec(0, -10, 6),
        Expression = Expression.Calm,
        LeftArm = OnHip,
        RightArm = new(Vec(.62f, .34f, .30f), Vec(.8f, -.6f, -.4f), forwards, 1),
        LeftLeg = new(Vec(.28f, 0, .06f), Vec(.5f, 0, 1), 20),
        RightLeg = new(Vec(.28f, 0, -.06f), Vec(.5f, 0, 1), 20),
    };

    /// <summary>
    /// The pull: the right hand goes from .34 down to -.62 and the hips sink from -.06 to -.20. The
    /// legs and the left arm come from holds, so a change of stance there shows here too.
    /// </summary>
    private static readonly Pose turns = holds with
    {
        Hips = Vec(-.10f, -.20f, 0),
        Spine = Vec(8, -10, 16),
        Head = Vec(2, -6, -10),
        RightArm = new(Vec(.62f, -.62f, .26f), Vec(.8f, .2f, -.6f), forwards, 1),
    };

    /// <summary>
    /// The first number of a key is the length of the step that leads to it, not a time on a clock,
    /// as .46 after .68 shows; TurnCamera lasts .50 + .68 + .46 = 1.64. Its roll goes 0, 180, 180,
    /// 360. The last is 360 and not 0 so that the second half turn carries on the same way round
    /// instead of going back.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "WheelCamera",
            [Metres(0, Vec(.2f, 1.5f, 3.0f), Vec(-.30f, 1.25f, 0), 52, 3), Metres(.5f, Vec(.1f, 1.4f, 2.8f), Vec(-.30f, 1.25f, 0), 52, -1)]
        ),
        (
            "TurnCamera",
            // It goes round with the world, and so the sky lies below.
            [
                Metres(0, Vec(.9f, 1.9f, -3.4f), Vec(-.1f, 2.0f, 4), 62),
                Metres(.50f, Vec(.9f, 2.0f, -3.4f), Vec(-.1f, 2.5f, 4), 66, 180),
                Metres(.68f, Vec(.9f, 2.0f, -3.0f), Vec(-.1f, 2.6f, 4), 66, 180),
                Metres(.46f, Vec(.9f, 1.6f, -2.6f), Vec(0, 1.9f, 4), 62, 360),
            ]
        ),
        (
            "TurnEndCamera",
            [Metres(0, Vec(1.0f, 1.4f, .5f), Vec(0, 1.8f, 4.2f), 62, -3), Metres(.75f, Vec(1.2f, 1.2f, .7f), Vec(0, 1.5f, 5), 58, 2)]
        ),
    ];

    /// <summary>
    /// Begins on the frame where Play ends TurnCamera, so that no frame is left without a film.
    /// Move both together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("TurnEndCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("TurnVillage", Village),
        ("TurnWheel", Helm),
        ("TurnCow", Cow),
        ("TurnBarrel", Barrel),
        (
            "TurnHay",
            static prop => prop.Turned(0xFFD24A, default, Euler(0, 0, 90), [(0, -.5f), (.55f, -.5f), (.6f, 0), (.55f, .5f), (0, .5f)], 22)
        ),
        ("TurnCloud", static prop => prop.Cloud(default, 1.9f, new(0xFFFFFF, Shines: true))),
    ];

    internal override (string Thing, float Metres) Keepsake => ("TurnCow", .44f);

    /// <summary>
    /// The pulls start after .56 and after .56 + .14 + .42 + .22 + .34 = 1.68. Play sets the first
    /// wheel turn from at but the second from blow, so a new length here parts the hand from the
    /// wheel.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            holds,
            (.56f, holds, Ease.Linear),
            (.14f, turns, Ease.Strike),
            (.42f, turns, Ease.Linear),
            (.22f, holds, Ease.Sine),
            (.34f, holds, Ease.Linear),
            (.14f, turns, Ease.Strike),
            (.95f, turns, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns the frame of the last blow, blow + 22. The keys of the farthest hay rise in order
    /// only if blow is later than at + 75: it is up at half + 13 + 26 = at + 75, and its next key
    /// is back + 6 = blow.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Half a turn with each pull.
        var (half, back) = (at + 36, blow - 6);
        var end = back + 28;
        // The wheel's 180 degrees are given twice, at half + 4 and at back, to hold it still
        // between the pulls; with one key it would creep on towards 360. Thuds and shakes sit on
        // or near the frames of these turns and have to move with them.
        action
            .Thing("TurnVillage", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "TurnWheel",
                end + Over,
                [
                    new(at, -1.25f, Wheel, .25f),
                    new(half - 6, -1.25f, Wheel, .25f),
                    new(half + 4, -1.25f, Wheel, .25f, Ease: Ease.Strike) { Turn = Vec(0, 0, 180) },
                    new(back, -1.25f, Wheel, .25f) { Turn = Vec(0, 0, 180) },
                    new(back + 10, -1.25f, Wheel, .25f, Ease: Ease.Strike) { Turn = Vec(0, 0, 360) },
                ]
            )
            .Thing("TurnCloud", end + Over, [new(at, 2.4f, 5.6f, Apart + 4), new(half + 20, .4f, 5.2f, Apart + 3.4f)])
            .Thud(half - 6, ArtCues.Lever)
            .Thud(half + 8, ArtCues.Wind)
            .Shake(half - 4, 30, 1.2f)
            .Blow(half + 12, "DamageLaunch", power * Before, "", CommonCues.HitMedium, Calls.Hurt)
            .Thud(back, ArtCues.Lever)
            .Shake(back, 24, 1.2f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Knock)
            .Film(at, new("WheelCamera", half - 6, Alone: true), new("TurnCamera", end + 2));
        // Loose things that fall.
        foreach (
            var (thing, left, front, spin) in ((string, float, float, float)[])
                [
                    ("TurnCow", 1.5f, 6.4f, 30),
                    ("TurnHay", -1.6f, 6.0f, 140),
                    ("TurnHay", 2.3f, 9.0f, -100),
                    ("TurnBarrel", -1.0f, 4.6f, 200),
                ]
        )
        {
            // The hay has its origin in its middle and needs lifting by about its radius, .55 at
            // the ends. Cow and barrel are built upwards from height 0.
            var rests = thing == "TurnHay" ? .55f : 0;
            // Farther things let go later. The cast drops the fraction: 4.6 gives 6 frames, 6.0
            // and 6.4 give 9, and 9.0 gives 13.
            var late = (int)(front * 1.5f);
            // While the picture is upside down, a rise to 5.2 looks like a fall into the sky. The
            // second key repeats the first and so keeps the thing on the ground until half + late.
            // At end it is down again, in time with the last blow, then it bounces and lies still
            // from end + 26, which Over must cover. The remainder late % 5 spreads the four thuds
            // to 4, 4, 3 and 1 frames after end.
            action
                .Thing(
                    thing,
                    end + Over,
                    [
                        new(at, left, rests, front),
                        new(half + late, left, rests, front),
                        new(half + late + 26, left * .9f, 5.2f, front, Ease: Ease.Fall) { Turn = Vec(spin, spin * .4f, 0) },
                        new(back + 6, left * .9f, 6.2f, front) { Turn = Vec(spin * 1.3f, spin * .5f, 0) },
                        // The barrel hits the opponent on its way.
                        new(
                            end,
                            thing == "TurnBarrel" ? -.15f : left,
                            thing == "TurnBarrel" ? 2.3f : rests,
                            thing == "TurnBarrel" ? Apart : front,
                            Ease: Ease.Fall
                        ),
                        new(end + 16, left, rests + (thing == "TurnBarrel" ? .9f : .25f), front, Ease: Ease.Strike),
                        new(end + 26, left, rests, front, Ease: Ease.Fall),
                    ]
                )
                .Thud(end + late % 5, CommonCues.KnockDown);
        }
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "TurnBarrel", blow);

    /// <summary>A village that is about to turn over.</summary>
    private static void Village(Prop prop)
    {
        prop.Sky(0xC8F4FF, 0x1E7AE8, .45f)
            .Floor(0x6ACC4A, 0xA8E86A)
            .Hills(0xA8E86A, 0x4AA85A, 0x7AC88A, 1.1f)
            .Town(new(0xFFF4DC, 0xE0483A, 0x4A7AC8), away: 10.5f, count: 17);
        for (var i = 0; i < 9; i++)
        {
            // Each cloud stands about 137.5 degrees on from the one before, so that the nine do
            // not line up. Their heights go 9, 11.4, 13.8 and round again.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            prop.Cloud(Vec(sin * 11, 9 + i % 3 * 2.4f, cos * 11), 1.6f + i % 2 * .6f, new(0xFFFFFF, Shines: true), line: 0);
        }
        for (var i = 0; i < 34; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // With the same angle, a distance that grows from 1.4 to 8.66 makes a spiral round z =
            // 2, and the dots do not stand in rings.
            var away = 1.4f + .22f * i;
            // The u is needed: a choice between two plain literals would be an int that is no
            // constant, and that does not turn into a uint by itself.
            prop.Ball(
                Vec(sin * away, .05f, 2 + cos * away),
                new Vector3(.07f),
                new(i % 3 == 0 ? 0xFF6A8Au : 0xFFF48Au, Shines: true),
                columns: 6,
                line: 0
            );
        }
    }

    /// <summary>Around its own axle, which points at the fighter.</summary>
    private static void Helm(Prop prop)
    {
        Paint brass = new(0xE8B03E, 0xFFE08A, Gloss: .6f);
        // The outline ends on its first point, which closes the ring. The 90 degrees lay the axle
        // along z, the axis about which Play turns the wheel.
        prop.Turned(brass, default, Euler(90, 0, 0), [(.62f, -.05f), (.70f, 0), (.62f, .05f), (.56f, 0), (.62f, -.05f)], 30)
            .Ball(default, Vec(.16f, .16f, .12f), 0xC94F3D);
        for (var i = 0; i < 8; i++)
        {
            var way = Vector3.Transform(Vec(0, 1, 0), Euler(0, 0, i * 45));
            // The spokes reach .84, through the rim at about .62, and carry a knob at .88. The
            // first knob has a colour of its own because eight equal spokes look the same after
            // half a turn.
            prop.Rod(way * .1f, way * .84f, .035f, brass).Ball(way * .88f, new Vector3(.075f), i == 0 ? 0xC94F3Du : 0x3F84CCu, columns: 10);
        }
    }

    private static void Cow(Prop prop)
    {
        Paint white = 0xFFFDF6,
            black = 0x3A3048;
        // The head points to -z, back towards the fighter, and the hooves end at height 0.
        prop.Ball(Vec(0, .95f, 0), Vec(.46f, .44f, .78f), white, roundness: .7f, columns: 22)
            .Ball(Vec(.26f, 1.12f, .22f), Vec(.26f, .28f, .30f), black)
            .Ball(Vec(-.28f, 1.0f, -.34f), Vec(.24f, .26f, .28f), black)
            .Ball(Vec(0, 1.35f, -.88f), Vec(.24f, .26f, .30f), white)
            .Ball(Vec(0, 1.24f, -1.10f), Vec(.20f, .16f, .14f), 0xFFA8B0)
            .Ball(Vec(0, .60f, .38f), Vec(.18f, .14f, .18f), 0xFFA8B0);
        foreach (var side in (float[])[-1, 1])
        {
            prop.Ball(Vec(side * .13f, 1.44f, -1.12f), new Vector3(.05f), black, columns: 8, line: 0)
                .Ball(Vec(side * .34f, 1.46f, -.82f), Vec(.16f, .07f, .05f), black, columns: 8)
                .Rod(Vec(side * .14f, 1.55f, -.82f), Vec(side * .20f, 1.76f, -.84f), .04f, 0xF0D8A0);
            foreach (var front in (float[])[-.5f, .5f])
                prop.Rod(Vec(side * .28f, .7f, front), Vec(side * .28f, 0, front), .09f, white);
        }
    }

    private static void Barrel(Prop prop)
    {
        prop.Turned(0xB8743A, default, Quaternion.Identity, [(0, 0), (.28f, .01f), (.36f, .35f), (.28f, .69f), (0, .7f)], 20);
        // The hoops swell to .36 a little above .16 and .50, where the wood is narrower, and so
        // they stand out from it.
        foreach (var high in (float[])[.16f, .50f])
            prop.Turned(0x5A6A8A, Vec(0, high, 0), Quaternion.Identity, [(.33f, 0), (.36f, .03f), (.34f, .07f)], 20);
    }
}
