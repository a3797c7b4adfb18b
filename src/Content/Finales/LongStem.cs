/*
 * Stages a finishing move in which a rose pushes up beneath the opponent, opens and throws them
 * away while the fighter holds a bow. Play moves stem, closed bud and open flower as three
 * separate things, and swaps bud for flower on one shared frame. Petals builds both flower shapes
 * from the same formula, with a number for how far it is open, which is why the swap can look like
 * one movement. Play returns the frame of the last hit, from which the closing camera is timed.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>While she bows, a rose grows under the opponent and opens.</summary>
public sealed class LongStem : Finale
{
    private static readonly Pose stands = GuardElegant with { Expression = Expression.Calm };

    /// <summary>Any deeper, and her head would be hidden from behind.</summary>
    private static readonly Pose bows = SmallBow with
    {
        Pelvis = Vec(10, -30, 0),
        Head = Vec(2, -30, -6),
        LeftArm = new(Vec(.88f, .10f, -.10f), Vec(.4f, -.6f, -.4f), down, .15f),
        LeftLeg = new(Vec(.08f, 0, .34f), Vec(.1f, 0, 1), 2, -10),
        RightLeg = new(Vec(.10f, 0, -.24f), Vec(.4f, 0, 1), 40),
    };

    /// <summary>
    /// Play shows the first film up to end + 2, and Ending continues with the second from there, so
    /// neither name can change alone.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "RoseCamera",
            [
                // Wide enough for her and the flower.
                new(0, Vec(1.40f, .50f, -1.6f), Vec(.02f, .80f, .78f), 58, 2),
                new(.8f, Vec(1.45f, .26f, -1.8f), Vec(.02f, 1.05f, .80f), 62, -2),
                new(.9f, Vec(1.45f, .30f, -1.7f), Vec(.02f, 1.05f, .80f), 62),
            ]
        ),
        // The last shot, looking down over the rose's petals.
        (
            "RoseEndCamera",
            [new(0, Vec(1.55f, 1.45f, .45f), Vec(0, .80f, 2.3f), 54, 3), new(.7f, Vec(1.65f, 1.40f, .55f), Vec(0, .85f, 2.7f), 54, -2)]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("RoseEndCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("RoseSky", Sky), ("RoseStem", Stem), ("RoseBud", static prop => Petals(prop, 0)), ("RoseOpen", static prop => Petals(prop, 1))];

    internal override (string Thing, float Metres) Keepsake => ("RoseOpen", .42f);

    /// <summary>
    /// The bow is reached after .22 + .12 = .34 and held for 1.75, so the fighter stays down while
    /// the flower does the work.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            stands,
            (.22f, stands, Ease.Linear),
            (.12f, bows, Ease.Strike),
            (1.75f, bows, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Places every growing part at 3.8 ahead, and returns the frame of the final hit. Times count
    /// from blow, while the sky and camera already start at at.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The flower opens 44 frames after blow and strikes 22 frames later. The greatest version
        // changes only the size, not the timing or the power shares.
        var (opens, end, size) = (blow + 44, blow + 66, isGreatest ? 1.3f : .95f);
        // Stem and bud rise over the same 18 frames with the same ease, so they look joined: the
        // stem's top, 2.4 above its foot, comes up to .6, inside the bud. At opens the bud is
        // squashed flat and the flower starts narrow and tall, both turned by 95 degrees, so the
        // petals don't jump. The divisor 4 stands for the first hit plus the three of count: 3.
        // Offset names no effect, so leave each one right behind its Effect.
        action
            .Thing("RoseSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "RoseStem",
                end + Over,
                [new(blow, 0, -3.6f, 3.8f, 1), new(blow + 18, 0, -1.8f, 3.8f, 1, Ease.Strike), new(end, 0, -1.9f, 3.8f, 1)]
            )
            .Thing(
                "RoseBud",
                opens,
                [
                    new(blow, 0, -1.6f, 3.8f, size) { Turn = Vec(0, -60, 0) },
                    new(blow + 18, 0, .35f, 3.8f, size, Ease.Strike) { Turn = Vec(0, 60, 0) },
                    new(opens - 5, 0, .45f, 3.8f, size) { Turn = Vec(0, 90, 0) },
                    new(opens, 0, .45f, 3.8f, size) { Turn = Vec(0, 95, 0), Stretch = Vec(1.2f, .85f, 1.2f) },
                ]
            )
            .Thing(
                "RoseOpen",
                end + Over,
                [
                    new(opens, 0, .30f, 3.8f, size * .6f) { Turn = Vec(0, 95, 0), Stretch = Vec(.8f, 1.3f, .8f) },
                    new(opens + 10, 0, .10f, 3.8f, size * .85f, Ease.Strike) { Turn = Vec(0, 130, 0) },
                    new(end + Over, 0, 0, 3.8f, size * .85f) { Turn = Vec(0, 150, 0) },
                ]
            )
            .Alone(blow + 14, opens)
            .Thud(blow, ArtCues.Grow)
            .Thud(opens, ArtCues.Pop)
            .Effect(blow + 2, blow + 3, "Puff_E8F8E0")
            .Offset(0, .1f, 3.8f)
            .Blow(blow + 4, "DamageLaunch", power * Before / 4, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt)
            .Blow(blow + 18, "DamageLaunch", power * Before / 4, "", CommonCues.HitLight, Calls.Hurt, count: 3, between: .12f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(opens, opens + 1, "Burst_FF9AC8")
            .Offset(0, 2, 3.8f)
            .Effect(end, end + 1, "Burst_FFE0EE")
            .Offset(0, 2, 3.8f)
            .Shake(end, 24, 1.3f)
            .WhenHit(at, end + 2, show => show.Camera("RoseCamera", at, end + 2));
        return end;
    }

    /// <summary>
    /// Passes a high below the rests height, since a rose comes from the ground and not from above.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "RoseOpen", blow, .6f, rests: 0, high: -1.2f);

    private static void Sky(Prop prop)
    {
        prop.Sky(0xFF9AA8, 0x7A1844)
            .Floor(0x8E2450, 0xFF9AA8)
            .Paved(0xA83A62)
            .Hills(0xFF9AA8, 0xB83868, 0xE0688A, 1.3f)
            .Stars(24, 0xFFE0EA);
        // Her garden: hedges with roses, and a low evening sun.
        prop.Ball(Vec(-8, 2.6f, 12.5f), Vec(2.2f, 2.2f, .2f), new(0xFFE8C8, Shines: true), columns: 32, line: 0);
        // Twenty bushes, 18 degrees apart, close the circle round the scene.
        for (var i = 0; i < 20; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .3f) * Turn / 20);
            // The remainder cycles through 0, 1 and 2, so half is .75, 1 or 1.25 and neighbours
            // differ in size. The roses below scale with half, each .18 of it higher than the
            // last, and adding i to their angle keeps the bushes from looking alike.
            var (bush, half) = (Vec(sin * 9.5f, .35f, cos * 9.5f), .75f + .25f * (i * 7 % 3));
            prop.Ball(bush, Vec(half * 1.3f, half, half), new(i % 2 == 0 ? 0x5A1440u : 0x6E1A4Au, Shines: true), columns: 12, line: 0);
            for (var rose = 0; rose < 4; rose++)
                prop.Ball(
                    bush
                        + Vec(MathF.Sin(rose * 2.4f + i) * half * 1.1f, half * (.35f + .18f * rose), MathF.Cos(rose * 2.4f + i) * half)
                            * .95f,
                    new Vector3(.16f),
                    new(rose % 2 == 0 ? 0xFFC8DCu : 0xFF7AAAu, Shines: true),
                    columns: 8,
                    line: 0
                );
        }
        // Loose petals climb in a spiral at distance 9, from height .8 up to 11.3. The angle step,
        // about 137.5 degrees, keeps them from lining up in columns.
        for (var i = 0; i < 26; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            prop.Ball(
                Vec(sin * 9, .8f + i * .42f, cos * 9),
                Vec(.16f, .05f, .11f),
                new(i % 2 == 0 ? 0xFF9AC8u : 0xFFFFFFu, Shines: true),
                Euler(i * 40, i * 70, 0),
                columns: 8,
                line: 0
            );
        }
    }

    private static void Stem(Prop prop)
    {
        // The foot is at 0 and the top at 2.4; Play's heights for stem and bud depend on that
        // length.
        prop.Turned(0x3F9A5A, default, Quaternion.Identity, [(.17f, 0), (.13f, 1.2f), (.15f, 2.4f)], 12);
        for (var i = 0; i < 5; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var up = .5f + i * .42f;
            // The right-hand rotation applies first: it lays the upright cone along the forward
            // axis, and Towards then points that axis outwards and slightly up. In the other order
            // the thorns would point elsewhere. Their base at .12 is sunk into the stem, so no gap
            // shows.
            prop.Turned(
                0x9ADF8A,
                Vec(sin * .12f, up, cos * .12f),
                Engine.Turn.Towards(Vec(sin, .4f, cos)) * Euler(90, 0, 0),
                [(.06f, 0), (0, .2f)],
                8
            );
            // Leaves grow at thorns 0, 2 and 4. Their long axis points away from the stem, and the
            // centre is moved out by .62 so that the inner end stays close to it.
            if (i % 2 == 0)
                prop.Ball(Vec(sin * .62f, up + .12f, cos * .62f), Vec(.24f, .04f, .48f), 0x5AC07A, Engine.Turn.Towards(Vec(sin, .5f, cos)));
        }
    }

    /// <summary>Three rings of petals, from nearly closed to wide open.</summary>
    private static void Petals(Prop prop, float open)
    {
        for (var ring = 0; ring < 3; ring++)
        for (var i = 0; i < 5; i++)
        {
            // Five petals fill a ring at 72 degrees each, and the 36 degrees per ring put each
            // petal over a gap in the ring before.
            var turn = Euler(0, i * 72 + ring * 36, 0);
            // The outer rings lean further. Closed, the three rings get 0, .05 and .10; fully open
            // they get .35, .82 and 1.29. The small fixed part keeps closed rings from lying in
            // one another.
            var lean = open * (.35f + ring * .42f) + ring * .05f;
            prop.Surface(
                new(ring == 1 ? 0xFF9AC8u : 0xF878B0u, 0xFFFAFC, Shines: true) { Light = .8f },
                8,
                7,
                (u, v) =>
                {
                    // Bends the petal sideways through 1.5 radians, so that it wraps round the
                    // centre like part of a cup.
                    var across = (u - .5f) * 1.5f;
                    // The width grows from the foot to just past the middle, then narrows
                    // slightly. The Min stops that from v = .75 on, which leaves a broad rim
                    // instead of a point.
                    var wide = (.55f + .10f * ring) * MathF.Sin(MathF.Min(1, .25f + v) * Pi * .62f);
                    // Round as a cup while it is closed; its rim bends outwards.
                    var away = .18f + .62f * MathF.Sin(v * Pi * .5f) * (1 - .55f * v * (1 - open)) + lean * v * v;
                    // A leaning petal also gets lower: at the rim the outermost open one is 1.75 -
                    // .55 * 1.29, about 1.04 high, against 1.75 for a closed inner one.
                    var point = Vec(MathF.Sin(across) * (wide + away * .25f), v * (1.75f - .55f * lean), MathF.Cos(across) * away);
                    return Vector3.Transform(point, turn);
                },
                static (_, v) => v * v
            );
        }
        // The green cup covers the feet of the petals, which start .18 from the centre.
        prop.Ball(Vec(0, .05f, 0), Vec(.34f, .22f, .34f), 0x3F9A5A);
    }
}
