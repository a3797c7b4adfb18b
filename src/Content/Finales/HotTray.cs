/*
 * Bakes the opponent: an oven rises behind, slides over the opponent, shuts, swells four times and
 * flies off, leaving buns and a golden tint. Play sets all of it from two frames, shut and end,
 * and returns end, the last blow. Oven, door and flying buns are placed from the opponent and not
 * from the fighter, so their distances do not depend on Apart. Large, Around and Chest belong
 * together with the porch in Oven, since they decide whether the door meets its mouth.
 */
using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>A warm place behind a half door, a moment of patience, and out again, as golden as the buns.</summary>
public sealed class HotTray : Finale
{
    /// <summary>
    /// Size of oven and door in all their keys, so lengths in Oven count 1.25 times. The porch ends
    /// at -3.25 * 1.25 = -4.06; with Around at 3.45 that is .61 before the opponent, where the door
    /// stands at Chest, .62. At Waits the mouth is still 1.14 behind. Change one of these and the
    /// door leaves the mouth.
    /// </summary>
    private const float Large = 1.25f;

    /// <summary>Metres behind the opponent to the oven's middle: the opponent is in its porch, not in the dome.</summary>
    private const float Around = 3.45f,
        Waits = 5.2f,
        Chest = .62f;

    /// <summary>Frames until the opponent's colours are back.</summary>
    private const int Cools = 60;

    private static readonly Paint brick = new(0xD0664A, 0xE88A5E),
        joint = new(0xF2D2B0),
        warmth = new(0xFFC46A, 0xFFE9B0, Shines: true) { Light = .85f },
        wood = new(0x9A5A3A, 0xB87848),
        crust = new(0xE89A45, 0xFFD08A),
        cream = new(0xFFF4DC);

    /// <summary>Well done.</summary>
    private static readonly Color golden = Color.Hex(0xD8822E, .5f),
        crumb = Color.Hex(0x7A3A1E);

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
            // The fighter's face, and the opponent in the oven behind the fighter.
            [
                Metres(0, Vec(1.0f, 1.75f, -1.9f), Vec(-.05f, 1.5f, .2f), 44, 3),
                Metres(.60f, Vec(.85f, 1.75f, -1.7f), Vec(-.05f, 1.5f, .2f), 43, 1),
            ]
        ),
    ];

    /// <summary>
    /// Play shows the same film from end - 9 to end + 2, and this goes on from that very frame.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("BakedCamera", end + 2);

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
    ];

    /// <summary>A dome of bricks with a chimney, and before it a porch as warm as a kitchen in winter.</summary>
    private static void Oven(Prop prop)
    {
        // In the oven's own measure, with the porch towards -z, the fighter's side. At Large it is
        // 1.65 * 1.25 = 2.06 deep.
        const float Back = -1.60f,
            Front = -3.25f;
        // The glowing plate closes the porch at the back. Its arch has a half width of .90 against
        // .86 inside, so its edge goes into the wall and leaves no slit. Dividing 0 to 20 by 20f
        // includes both feet.
        prop.Turned(
                brick,
                default,
                Quaternion.Identity,
                [(1.75f, 0), (1.78f, .5f), (1.70f, 1.2f), (1.35f, 2.0f), (.75f, 2.5f), (.01f, 2.65f)]
            )
            .Turned(joint, default, Quaternion.Identity, [(1.86f, 0), (1.90f, .12f), (1.86f, .26f), (1.70f, .28f)])
            .Turned(brick, Vec(-.7f, 1.9f, .5f), Quaternion.Identity, [(.34f, 0), (.34f, 1.3f), (.42f, 1.32f), (.42f, 1.55f), (.2f, 1.56f)])
            .Plate(
                Vec(0, .06f, -1.95f),
                Euler(0, 180, 0),
                [.. Enumerable.Range(0, 21).Select(static i => Arch(i / 20f, .90f))],
                .02f,
                warmth,
                line: 0
            );
        // Its inside, its front and its back.
        foreach (
            var (inner, outer, from, to, paint) in new[]
            {
                (.86f, .86f, Back, Front, warmth),
                (.86f, 1.06f, Front, Front, joint),
                (1.06f, 1.06f, Front, Back, brick),
            }
        )
            prop.Surface(
                paint,
                24,
                2,
                (u, v) =>
                {
                    // Here u runs along the arch and v across the strip. Each of the three strips
                    // starts where the last one stopped: forward at .86, outward to 1.06 at the
                    // front, and back at 1.06. On the front strip from and to are equal, so only
                    // the width changes.
                    var at = Arch(1 - u, float.Lerp(inner, outer, v));
                    return Vec(at.X, at.Y, float.Lerp(from, to, v));
                },
                line: paint == warmth ? 0 : 1
            );
    }

    /// <summary>A round arch on two posts, from one foot to the other.</summary>
    private static Vector2 Arch(float share, float half)
    {
        const float Posts = 1.0f;
        // The length walked along post, arch and post, so that equal shares give equal steps. With
        // half = .90 the whole is 2 + 2.83 = 4.83; a share of .5 is 2.41, which is 1.41 into the
        // arch, a quarter turn, and gives the top at (0, 1.9). Share has to lie between 0 and 1.
        var way = share * (2 * Posts + Pi * half);
        if (way < Posts)
            return new(half, way);
        // Down the second post. Max keeps rounding at share = 1 from putting the foot under the
        // ground.
        if (way > Posts + Pi * half)
            return new(-half, Math.Max(0, 2 * Posts + Pi * half - way));
        // Length along the arch divided by its radius is the angle, from 0 at the first post to Pi
        // at the second.
        var (sin, cos) = MathF.SinCos((way - Posts) / half);
        return new(half * cos, Posts + half * sin);
    }

    /// <summary>Up to the opponent's chest, so that the face stays visible.</summary>
    private static void Door(Prop prop)
    {
        const float Tall = .70f;
        // A box is given by its middle and its half sizes, so the door stands on height 0 and
        // reaches Tall. The bun and its cross are on the -z face, which the fighter and the
        // cameras see.
        prop.Box(Vec(0, Tall / 2, 0), Vec(.90f, Tall / 2, .05f), wood)
            .Box(Vec(0, Tall, 0), Vec(.98f, .05f, .10f), joint)
            .Ball(Vec(0, .36f, -.06f), Vec(.30f, .20f, .05f), crust)
            .Box(Vec(0, .36f, -.115f), Vec(.17f, .03f, .015f), cream, line: 0)
            .Box(Vec(0, .36f, -.115f), Vec(.03f, .12f, .015f), cream, line: 0);
    }

    private static void Bun(Prop prop) =>
        prop.Ball(default, Vec(.30f, .20f, .30f), crust, roundness: .9f)
            .Box(Vec(0, .18f, 0), Vec(.22f, .03f, .05f), cream, line: 0)
            .Box(Vec(0, .18f, 0), Vec(.05f, .03f, .22f), cream, line: 0);

    /// <summary>Pose while the oven heats: the fighter looks back at it.</summary>
    private static readonly Pose waits = TurnAway with { Head = Vec(0, 140, 6), Expression = Expression.Joy };

    internal override (string Thing, float Metres) Keepsake => ("HotBun", .3f);

    /// <summary>
    /// Here waits is the pose, while Waits with a capital is a distance of the oven. No step knows
    /// shut or end, so the look back at the oven keeps time with Play by its lengths alone.
    /// </summary>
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
        // The times hang together: the oven is up at blow + 4, moves from shut - 7 and has the
        // opponent at shut. The last blow comes at blow + 68.
        int shut = blow + 22,
            end = shut + 46;
        var buns = isGreatest ? 13 : 6;
        // It holds its breath, swells, and jumps.
        List<Waypoint> oven =
        [
            new(blow - 8, 0, -5, Waits, Large),
            new(blow + 4, 0, 0, Waits, Large, Ease.Strike),
            new(shut - 7, 0, 0, Waits, Large),
            // The oven takes the opponent in.
            new(shut, 0, 0, Around, Large, Ease.Fall),
        ];
        // Four breaths of ten frames. Each presses the oven down, to .97 and at last .94 of its
        // height, then swells it, to 1.03 and at last 1.09, so the strain grows. The last key is
        // at shut + 41, before end at shut + 46; a fifth breath would put its second key at shut +
        // 56, after the keys that follow.
        for (var i = 0; i < 4; i++)
        {
            oven.Add(new(shut + 6 + i * 10, 0, 0, Around, Large) { Stretch = Vec(1.02f, .97f - .01f * i, 1.02f) });
            oven.Add(new(shut + 11 + i * 10, 0, .04f, Around, Large) { Stretch = Vec(.98f, 1.03f + .02f * i, .98f) });
        }
        // It lifts off like a lid.
        oven.Add(new(end, 0, 0, Around, Large, Ease.Strike) { Stretch = Vec(1.2f, .8f, 1.2f) });
        // Gone 9 frames after the last blow, high up and tilted; Play lets the thing end on this
        // same frame.
        oven.Add(new(end + 9, .6f, 8, 3, Large, Ease.Linear) { Turn = Vec(50, 0, 30) });
        if (isGreatest)
            action.Thing("BakersMorning", end + Over, [new(at, 0, 0, 2)], isSky: true);
        // The three small blows each take a third of power * Before, so the 3 in the division and
        // the count must change together. The two outlines meet at shut + 26, which makes the
        // colour deepen in one step without a gap, and the second lasts Cools frames past end. The
        // cameras also meet frame to frame. The door is gone at end, when the oven jumps.
        action
            .Thing("Oven", end + 9, [.. oven], ofOpponent: true)
            .Thing(
                "OvenDoor",
                end,
                [
                    new(shut - 5, 2.4f, 0, -Chest, Large) { Turn = Vec(0, -80, 0) },
                    new(shut + 1, 0, 0, -Chest, Large, Ease.Fall),
                    new(end - 4, 0, 0, -Chest, Large),
                    new(end, -1.6f, 0, -Chest, Large, Ease.Strike) { Turn = Vec(0, 80, 0) },
                ],
                ofOpponent: true
            )
            .Sound(blow, FighterCues.StrikeHeavy)
            .Thud(shut, ArtCues.Lever)
            .Shake(shut, 10, .8f)
            .Sound(shut + 4, FighterCues.GatherLong)
            .Thud(end - 7, ArtCues.Ding)
            .Blow(shut + 8, "DogHL1", power * Before / 3, "Burst_FFE9B0", CommonCues.HitEnergy, Calls.Hurt, count: 3, between: .19f)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 30, 1.8f)
            .EffectOnOpponent(end + 1, end + 2, "DustBig")
            // Cross, and quite well.
            .Script(
                shut + 6,
                shut + 26,
                new ShowOpponentOutline
                {
                    statusColor = golden.WithAlpha(.25f),
                    outlineColor = crumb,
                    outlineWidth = 1,
                    outlineBias = .08f,
                }
            )
            .Script(
                shut + 26,
                end + Cools,
                new ShowOpponentOutline
                {
                    statusColor = golden,
                    outlineColor = crumb,
                    outlineWidth = 1,
                    outlineBias = .08f,
                }
            )
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("OvenCamera", at, shut + 16)
                        .Camera("PatienceCamera", shut + 16, end - 9)
                        .Camera("BakedCamera", end - 9, end + 2)
            );
        // One wisp for each side of the head, .16 from its middle, for as long as the golden tint
        // lasts.
        foreach (var ear in (float[])[-.16f, .16f])
            action.EffectOnOpponent(shut + 6, end + Cools, "Steam", Node.b_C_Head, attached: true).Offset(ear, .10f, 0);
        for (var i = 0; i < buns; i++)
        {
            // A step of 2.4 radians, about 137.5 degrees, spreads 6 or 13 buns round without a
            // number to fit to the count.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // All start small, at .5, in the opponent's place on the frame of the last blow. They
            // land with z between 0 and 2.4, so behind the opponent and away from the fighter. For
            // i = 0 that is (0, .15, 2.4). Over must be more than 18 for the keys to stay in
            // order.
            action.Thing(
                "HotBun",
                end + Over,
                [
                    new(end, 0, .3f, 0, .5f),
                    new(end + 18, sin * 1.2f, 2.4f + .8f * cos, .8f + .7f * cos, .9f, Ease.Strike) { Turn = Vec(200, 90, 0) },
                    new(end + Over, sin * 2.0f, .15f, 1.2f + 1.2f * cos, .9f, Ease.Fall) { Turn = Vec(420, 120, 0) },
                ],
                ofOpponent: true
            );
        }
        return end;
    }

    /// <summary>
    /// Placed from the fighter this time, as ofOpponent is not set: in 8 frames the bun flies from
    /// .6 to 3.2 ahead and grows from 1 to 2.4, then is gone a frame after blow.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) =>
        action.Thing("HotBun", blow + 1, [new(blow - 8, 0, 1.3f, .6f, 1), new(blow, 0, 1.3f, 3.2f, 2.4f, Ease.Linear)]);
}
