/*
 * Stages a finishing move in which two rows of street lamps shoot up along the way to the
 * opponent, light up pair by pair, and a larger lamp then bursts from the ground beneath the
 * opponent and strikes twice. Each lamp in the rows is two models, a dark one and a lit one, which
 * Play swaps in the same place on one frame. Play returns the frame of the heavy blow, 44 after
 * blow, and Ending takes over with a new camera two frames later. Both lamp models come from Lamp,
 * so their shapes match when they are swapped.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She whistles, and street lamps shoot up one after the other, the last one under the opponent.</summary>
public sealed class EveryLamp : Finale
{
    /// <summary>
    /// Must stay above snaps, which copies it, because static fields are set in the order of the
    /// text.
    /// </summary>
    private static readonly Pose whistles = Stand with
    {
        Hips = Vec(0, -.04f, 0),
        Spine = Vec(-8, 0, 0),
        Head = Vec(-8, 0, 0),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.44f, -.30f, .40f), Vec(.8f, -1, -.2f), inwards, .4f),
        RightArm = new(Vec(.02f, .06f, .46f), Vec(.9f, -1, 0), inwards, .6f),
    };

    private static readonly Pose snaps = whistles with
    {
        Hips = Vec(0, .10f, 0),
        Spine = Vec(4, 20, 0),
        Expression = Expression.Triumph,
        RightArm = new(Vec(.20f, .70f, .66f), Vec(.8f, -.6f, 0), inwards, .6f),
        LeftLeg = new(Vec(.12f, .24f, -.10f), Vec(.2f, 0, 1), 0, 40),
    };

    /// <summary>
    /// The second number of LampCamera's later keys is shorter than the first because each counts
    /// from the key before: 1.0 and .8 make a shot of 1.8 seconds.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "LampCamera",
            [
                new(0, Vec(-1.05f, 1.05f, -1.9f), Vec(-.05f, 1.00f, 1.8f), 56, 2),
                new(1.0f, Vec(-.95f, .80f, -2.1f), Vec(-.05f, 1.40f, 1.9f), 60, -2),
                new(.8f, Vec(-.95f, .80f, -2.0f), Vec(-.05f, 1.35f, 1.9f), 60),
            ]
        ),
        // Between the lamps, after the opponent.
        (
            "LampEndCamera",
            [new(0, Vec(.35f, .62f, .55f), Vec(0, .95f, 2.4f), 54, 3), new(.7f, Vec(.25f, .55f, .40f), Vec(0, 1.0f, 2.8f), 52, -2)]
        ),
    ];

    /// <summary>
    /// Starts where Play's film ends. The lamp beneath the opponent sinks away by end + 12, so that
    /// it doesn't stand in this camera's view.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("LampEndCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        (
            "LampDusk",
            static prop =>
                prop.Sky(0xF08AA8, 0x2E3A8E)
                    .Floor(0x6A5498, 0xB06AA0)
                    .Paved(0x56427E)
                    .Hills(0xE080A8, 0x7A4A98, 0xB868A8, 1.4f)
                    .Town(new(0x5E3A84, 0x472A6C, 0x8A5A9C), away: 12.8f)
                    .Stars(26)
        ),
        ("LampDark", static prop => Lamp(prop, isLit: false)),
        ("LampLit", static prop => Lamp(prop, isLit: true)),
    ];

    internal override float Drift => 2;

    internal override (string Thing, float Metres) Keepsake => ("LampLit", .5f);

    /// <summary>
    /// The whistle is held for .62 seconds before the quick change to the snapping pose.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            whistles,
            (.62f, whistles, Ease.Linear),
            (.10f, snaps, Ease.Strike),
            (1.10f, snaps, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Needs room between at and blow: a lamp settles 14 frames after it begins to rise and must do
    /// so before it lights. For the farthest row that means at least 46 frames with four pairs and
    /// 52 with six.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (pairs, end) = (isGreatest ? 6 : 4, blow + 44);
        action.Thing("LampDusk", end + Over, [new(at, 0, 0, 2)], isSky: true).Thud(at, ArtCues.Whistle);
        for (var i = 0; i < pairs * 2; i++)
        {
            // Two lamps in turn share a row, left and right. The right one rises 3 frames after
            // the left, but both light on the same frame, as lights depends on the row alone.
            var (side, row) = (i % 2 == 0 ? -1 : 1, i / 2);
            var (rises, lights) = (at + 6 + row * 7 + i % 2 * 3, blow - 14 + row * 4);
            // The starting point that the other waypoints copy. A lamp is 3.54 tall, so at -3.4 it
            // is almost wholly in the ground. Rows are 1.7 apart: row 0 stands at .6 and row 5 at
            // 9.1.
            var place = new Waypoint(rises, side * 1.75f, -3.4f, .6f + row * 1.7f);
            // The dark lamp rises .15 too high and settles back to 0. It ends on the frame where
            // the lit one begins, so there is neither a gap nor a doubled lamp. The lit lamps stay
            // until the dusk goes, at end + Over.
            action
                .Thing(
                    "LampDark",
                    lights,
                    [place, place with { Frame = rises + 8, Up = .15f, Ease = Ease.Strike }, place with { Frame = rises + 14, Up = 0 }]
                )
                .Thing(
                    "LampLit",
                    end + Over,
                    [place with { Frame = lights, Up = 0, Stretch = Vec(1.15f, 1.05f, 1.15f) }, place with { Frame = lights + 8, Up = 0 }]
                )
                .Thud(rises, ArtCues.Pop);
        }
        // At size 1.15 this lamp is about 4.1 tall, so it starts with its top half a unit below
        // the ground and stands about 2.2 out of it after the first thrust. It jumps .8 higher
        // just after the heavy blow. Four light hits share the Before part of the power, about 8
        // frames apart, and are over by blow + 26.
        action
            .Thing(
                "LampLit",
                end + 30,
                [
                    new(blow - 3, 0, -4.6f, 3.9f, 1.15f),
                    new(blow + 7, 0, -1.9f, 3.9f, 1.15f, Ease.Strike),
                    new(end, 0, -2.0f, 3.9f, 1.15f),
                    new(end + 4, 0, -1.2f, 3.9f, 1.15f, Ease.Strike),
                    // Out of the camera's way.
                    new(end + 12, 0, -5, 3.9f, 1.15f, Ease.Fall),
                ]
            )
            .Effect(blow, blow + 1, "Puff_FFE9C0")
            .Offset(0, .1f, 3.8f)
            .Thud(blow, ArtCues.Pop)
            .Shake(blow, 14, 1.1f)
            .Blow(blow, "DamageLaunch", power * Before / 4, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt, count: 4, between: .14f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 24, 1.4f)
            .Film(
                at,
                new("LampCamera", blow - 14),
                new(Shapes.Beat.Name, blow + 3, Alone: true),
                new("LampCamera", end + 2, FromSeconds: .7f)
            );
        return end;
    }

    /// <summary>
    /// The heights are negative because a lamp's origin is at its foot: part of the post has to
    /// stay in the ground.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "LampLit", blow, .9f, rests: -1.2f, high: -3.2f);

    private static void Lamp(Prop prop, bool isLit)
    {
        // Each profile lists radius and height from the bottom up. The post ends at 2.70, where
        // the glass begins, and the cap starts at 3.18, just inside the top of the glass at 3.20,
        // so that no slit shows.
        prop.Turned(
                0x3A3468,
                default,
                Quaternion.Identity,
                [(.24f, 0), (.20f, .16f), (.09f, .28f), (.06f, .5f), (.055f, 2.5f), (.10f, 2.62f), (.22f, 2.70f)],
                10
            )
            .Turned(
                isLit ? new Paint(0xFFF0A8, Shines: true) : 0x8A86B0u,
                Vec(0, 2.70f, 0),
                Quaternion.Identity,
                [(.17f, 0), (.29f, .42f), (.25f, .5f)],
                8
            )
            .Turned(0x3A3468, Vec(0, 3.18f, 0), Quaternion.Identity, [(.34f, 0), (.30f, .05f), (.08f, .22f), (.06f, .32f), (0, .36f)], 8);
        // The pool of light belongs to the lit model, so it appears on the very frame of the swap
        // and moves with the lamp.
        if (isLit)
            prop.Ball(Vec(0, .03f, 0), Vec(.95f, .02f, .95f), new(0xFFC86A, Shines: true), columns: 20, line: 0);
    }
}
