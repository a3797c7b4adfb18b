/*
 * Sends out four swarms of bees that gather into a giant boot, which then kicks the opponent. Play
 * flies the swarms to points along the place where the boot will hang, swaps them for the boot at
 * formed and swings it about its knee until the kick lands at end. Swarm and Boot are both built
 * from Bee, so the change reads as the same bees closing ranks. Body holds one pose while they fly
 * out and a second one while the boot does its work.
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

/// <summary>The fighter sends the bees out, and they form a boot.</summary>
public sealed class MovingDay : Finale
{
    /// <summary>Stands still while they fly out.</summary>
    private static readonly Pose steady = Stand with
    {
        Hips = Vec(0, -.08f, 0),
        Spine = Vec(2, 0, 0),
        Head = Vec(-4, 0, 0),
        Expression = Expression.Surprise,
        LeftArm = new(Vec(.62f, -.06f, .34f), Vec(.6f, -1, -.2f), down, .06f),
        RightArm = new(Vec(.62f, -.06f, .34f), Vec(.6f, -1, -.2f), down, .06f),
    };

    private static readonly Pose asks = Stand with
    {
        Pelvis = Vec(0, -8, 0),
        Spine = Vec(4, -6, 4),
        Head = Vec(0, 0, 5),
        Expression = Expression.Smile,
        LeftArm = new(Vec(.16f, -.10f, .86f), Vec(.6f, -1, 0), down, 1, Points: 1),
        RightArm = OnHip,
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "MoveOutCamera",
            [new(0, Vec(.60f, .86f, 1.55f), Vec(0, .98f, 0), 46, 4), new(.8f, Vec(.46f, .80f, 1.70f), Vec(0, 1.06f, 0), 50, -2)]
        ),
        (
            "MoveBootCamera",
            [
                Metres(0, Vec(4.9f, 1.5f, -.2f), Vec(0, 2.0f, 3.1f), 62, -4),
                Metres(.7f, Vec(4.8f, 1.0f, .0f), Vec(0, 2.0f, 3.2f), 60, 2),
                Metres(.8f, Vec(4.8f, 1.0f, .4f), Vec(0, 1.9f, 4.0f), 60),
            ]
        ),
    ];

    /// <summary>
    /// Play's film also stops at end + 2, so the same camera simply carries on after the move.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("MoveBootCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("MoveMeadow", Meadow), ("MoveSwarm", Swarm), ("MoveBoot", Boot)];

    internal override (string Thing, float Metres) Keepsake => ("MoveBoot", .4f);

    /// <summary>
    /// The second pose is reached after .80 + .14 = .94 s, about 56 frames. Its hold of 1.20 s is
    /// 72 frames and outlasts the 38 from blow to end.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            steady,
            (.80f, steady, Ease.Linear),
            (.14f, asks, Ease.Strike),
            (1.20f, asks, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // So large, its sole still comes down to a chest.
        const float Sole = 1.2f,
            Leg = 2.3f;
        var (high, formed, size) = (design.Proportions.Height * 1.98f, blow + 16, isGreatest ? 1.6f : 1.4f);
        // The boot hangs from its knee, so the knee goes up with the size while the sole stays at
        // 1.2: top is 4.42 at size 1.4 and 4.88 at 1.6. The toe row reaches 1.34 and a bee adds
        // .145, about 1.5 together, so backing off by 1.5 * size brings the tip of the toe to
        // Apart.
        var (top, near) = (Sole + Leg * size, Apart - 1.5f * size);
        var end = formed + 22;
        action.Thing("MoveMeadow", end + Over, [new(at, 0, 0, 2)], isSky: true);
        // One family after the other.
        for (var i = 0; i < 4; i++)
        {
            // The swarms leave 9 frames apart, at at + 4, 13, 22 and 31. The last one reaches its
            // third waypoint at at + 57, so formed must come later, which means blow after at +
            // 41. Sine and cosine of a different angle for each send them off to different sides.
            // They end .7 below one another, spread down the height of the coming boot.
            var (from, (sin, cos)) = (at + 4 + i * 9, MathF.SinCos(i * 1.9f));
            action
                .Thing(
                    "MoveSwarm",
                    formed,
                    [
                        new(from, 0, high, .30f, .08f),
                        new(from + 12, .62f * sin, high + .22f, .42f, .34f, Ease.Strike) { Turn = Vec(0, 80, 0) },
                        new(from + 26, .72f * cos, high + .42f, .2f, .44f) { Turn = Vec(30, 200, 0) },
                        new(formed, 0, top - .7f * i, near, .7f) { Turn = Vec(60, 420, 0) },
                    ]
                )
                .Thud(from, ArtCues.Pop);
        }
        // The boot shows up small 6 frames before the swarms vanish, so there is no empty moment,
        // and it swells a tenth too large before it settles. A positive turn draws the foot back
        // about the knee and a negative one swings it forward: back to 62, through -22 at the hit,
        // and on to -74.
        action
            .Thing(
                "MoveBoot",
                end + Over,
                [
                    new(formed - 6, 0, top, near, .3f * size),
                    new(formed, 0, top, near, 1.1f * size, Ease.Strike),
                    new(formed + 4, 0, top, near, size),
                    new(end - 7, 0, top + .15f, near - .3f, size) { Turn = Vec(62, 0, 0) },
                    new(end, 0, top, near, size, Ease.Fall) { Turn = Vec(-22, 0, 0) },
                    new(end + 8, 0, top + .2f, near + .1f, size, Ease.Strike) { Turn = Vec(-74, 0, 0) },
                    new(end + Over, 0, top + .1f, near, size) { Turn = Vec(-52, 0, 0) },
                ]
            )
            .Thud(at, ArtCues.Knock)
            .Thud(formed, ArtCues.Grow)
            .Thud(end, ArtCues.Cloth)
            // So quickly that the toe still touches the opponent.
            .Blow(formed, "DamageHF", power * Before / 3, "Hit_Light", CommonCues.HitLight, Calls.Hurt, count: 3, between: .03f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 26, 2)
            .Film(at, new("MoveOutCamera", blow - 4, Alone: true), new("MoveBootCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "MoveSwarm", blow);

    /// <summary>The quarry's upper edge, where heather grows.</summary>
    private static void Meadow(Prop prop)
    {
        prop.Sky(0xFFE9B0, 0x6AC0D8, .6f)
            .Floor(0xB8D878, 0xF0E08A)
            .Hills(0xF0E08A, 0xD88AB0, 0xA88AC8, 1.1f)
            .Grove(0xF4A8C0, 0xB86A98, 0x7A5A5A);
        for (var i = 0; i < 70; i++)
        {
            // Steps of about 137.5 degrees set neighbours far apart, so the flowers do not line up
            // in spokes. The distance grows from 3.2 to about 12.9, which keeps the middle free.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 3.2f + .14f * i;
            var foot = Vec(sin * away, 0, 2 + cos * away);
            prop.Ball(
                foot + Vec(0, .16f, 0),
                Vec(.17f, .17f, .17f),
                new(i % 3 == 0 ? 0xFFF6E0u : 0xE87AA8u, Shines: true),
                columns: 8,
                line: 0
            );
        }
    }

    private static readonly Paint gold = new(0xFFC02E, 0xFFE07A),
        dark = new(0x4A3450),
        wing = new(0xFFFFFF, Shines: true) { Light = .7f };

    /// <summary>Round, and too busy to have a face.</summary>
    internal static void Bee(Prop prop, Vector3 at, float size, float yaw, float pitch = 0)
    {
        var turn = Euler(pitch, yaw, 0);
        // Offsets are in units of half the bee's length and turn with it, so one set of numbers
        // serves for any size and heading. The dark belt is slightly wider than the body, or it
        // would be hidden inside.
        Vector3 On(float x, float y, float z) => at + Vector3.Transform(Vec(x, y, z), turn) * size;
        prop.Ball(at, Vec(.72f, .70f, 1) * size, gold, turn, columns: 8)
            .Ball(On(0, .02f, -.12f), Vec(.75f, .73f, .26f) * size, dark, turn, columns: 8, line: 0)
            .Ball(On(0, .02f, .80f), Vec(.50f, .50f, .42f) * size, dark, turn, columns: 6, line: 0)
            .Ball(On(0, .95f, -.1f), Vec(1.05f, .10f, .42f) * size, wing, turn, columns: 6, line: 0);
    }

    private static void Swarm(Prop prop)
    {
        for (var i = 0; i < 22; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // Walks down a ball from about .95 to -.95. The half step keeps it off the poles,
            // where flat would be 0 and a bee would sit right on the axis. Chance then pulls the
            // bees inwards by differing amounts, so that they fill the ball instead of lining its
            // skin.
            var up = 1 - 2 * (i + .5f) / 22;
            var flat = MathF.Sqrt(1 - up * up) * (.5f + .5f * Chance.At(i, 3));
            Bee(prop, Vec(sin * flat, up * .8f, cos * flat) * .62f, .11f, i * 71, 20 * sin);
        }
    }

    /// <summary>From the side, its toe ahead, hanging from where a knee would be. They stand in rows, more or less.</summary>
    private static void Boot(Prop prop)
    {
        // The wanted gap between two bees in a row. A smaller one makes a denser boot and adds
        // bees to each row.
        const float Step = .215f;
        // Height below the knee, and how far the row reaches back and to the front.
        (float Down, float Back, float Front)[] rows =
        [
            (.10f, -.46f, .46f),
            (.32f, -.44f, .44f),
            (.54f, -.40f, .40f),
            (.76f, -.38f, .38f),
            (.98f, -.36f, .38f),
            (1.20f, -.36f, .42f),
            (1.42f, -.38f, .54f),
            (1.64f, -.42f, 1.02f),
            (1.86f, -.44f, 1.28f),
            (2.08f, -.44f, 1.34f),
        ];
        foreach (var (row, (down, back, front)) in rows.Index())
        {
            // Rounding fits a whole number of gaps, and the loop runs up to and including count,
            // so both ends of the row are filled. The top row spans .92, which gives 4 gaps and 5
            // bees. The narrowest, .74, still gives 3 gaps, so the division by count is never by
            // zero.
            var count = (int)MathF.Round((front - back) / Step);
            for (var i = 0; i <= count; i++)
            {
                // The longest row has 9 bees, so row * 20 + i gives each bee a number of its own,
                // and k picks a separate value for each use. Sideways the scatter is four times as
                // large, which gives the boot some thickness. The heel below sits at 2.30, the
                // same as Leg in Play, and the two must change together.
                float Any(int k) => (Chance.At(row * 20 + i, k) - .5f) * .07f;
                Bee(prop, Vec(Any(1) * 4, -down + Any(2), Mix(back, front, i / (float)count) + Any(3)), .145f, Any(4) * 900, Any(5) * 400);
            }
        }
        // A heel, without which it would be a sock.
        for (var i = 0; i < 3; i++)
            Bee(prop, Vec(0, -2.30f, -.42f + i * .2f), .145f, 12 * i);
    }
}
