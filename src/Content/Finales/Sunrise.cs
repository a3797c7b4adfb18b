/*
 * Stages a finishing attack in which the sun rises over the sea as the fighter lifts a hand, and
 * its light strikes the opponent. The sun climbs until blow, five light blows start 8 frames
 * later, and the heavy one lands at blow + 44, the frame Play returns. In the greatest version the
 * sun is larger and the morning sky gives way to full day. Body, the cameras and Play are timed
 * separately and have to be kept in step, and names tie the films and props to the timeline.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter lifts a hand, and the rising sun lifts the opponent too.</summary>
public sealed class Sunrise : Finale
{
    private static readonly Pose below = Stand with
    {
        Head = Vec(4, 0, 0),
        Expression = Expression.Calm,
        RightArm = new(Vec(.30f, -.62f, .54f), Vec(.8f, -1, -.2f), up, .08f),
        LeftArm = HandOnHeart.LeftArm,
    };

    /// <summary>
    /// This and the next pose copy below, which has to be set first; they keep its hand on the
    /// heart and change the other arm.
    /// </summary>
    private static readonly Pose lifted = below with
    {
        Spine = Vec(-8, 0, 0),
        Head = Vec(-10, 0, 0),
        Expression = Expression.Smile,
        RightArm = new(Vec(.34f, .62f, .60f), Vec(.8f, -1, -.2f), up, .08f),
    };

    /// <summary>After you.</summary>
    private static readonly Pose offered = below with
    {
        Hips = Vec(0, -.04f, 0),
        Spine = Vec(10, 14, 0),
        Expression = Expression.Smile,
        RightArm = new(Vec(.40f, -.02f, .86f), Vec(.6f, -1, 0), up, .06f),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "SunriseCamera",
            // From the water behind the fighter: the fighter, the opponent, and the horizon between them.
            [
                new(0, Vec(-1.15f, .50f, -1.9f), Vec(-.02f, .82f, 2.0f), 50, 2),
                new(1.3f, Vec(-.95f, .22f, -2.1f), Vec(.02f, 1.10f, 2.0f), 56),
            ]
        ),
        (
            "SunriseEndCamera",
            [new(0, Vec(-.85f, .30f, -1.2f), Vec(0, 1.10f, 2.3f), 52, -2), new(.7f, Vec(-.80f, .26f, -1.6f), Vec(0, 1.25f, 2.6f), 54)]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("MorningSky", static prop => prop.Sky(0xFFA25C, 0x4A3AA0).Stars(46)), ("MorningDay", Day), ("MorningSea", Sea), ("MorningSun", Sun)];

    /// <summary>
    /// Play leaves the camera at end + 2, the very frame at which this film takes over.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("SunriseEndCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("MorningSun", .4f);

    /// <summary>
    /// The hand rises over a full 1.00, in step with the slow sun. There is no pause at the top:
    /// the offering gesture follows at once, within .10, and is then held.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            below,
            (.16f, below, Ease.Linear),
            (1.00f, lifted, Ease.Sine),
            (.10f, offered, Ease.Strike),
            (1.00f, offered, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Size scales the sun's heights as well as the sun itself, so it meets the horizon in the
        // same way in both versions.
        var (end, size) = (blow + 44, isGreatest ? 1.5f : 1);
        // The disc has a radius of 3. At a height of -2.6 its upper edge shows by .4, at 2.6 its
        // lower edge is still .4 under, and at 3.4 with a scale of 1.12 it has just cleared the
        // sea by .04. The sea slides nearer meanwhile. Before is divided by 5 to match the count
        // of blows, so change both together.
        action
            .Thing("MorningSky", isGreatest ? blow + 4 : end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("MorningSea", end + Over, [new(at, 0, 0, 2), new(end + Over, 0, 0, .6f, Ease: Ease.Linear)])
            .Thing(
                "MorningSun",
                end + Over,
                [
                    new(at, 2.9f, -2.6f * size, 15, size),
                    new(blow, 2.9f, 2.6f * size, 15, size),
                    new(end + Over, 2.9f, 3.4f * size, 15, size * 1.12f),
                ]
            )
            .Sound(at, FighterCues.GatherLong)
            .Sound(blow, FighterCues.Beam)
            .Blow(blow + 8, "DamageHF", power * Before / 5, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt, count: 5, between: .1f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 30, 1.2f)
            // The camera has one fade at a time: after the dark corners of the opening.
            .WhenHit(at + 2, blow + 6, show => show.Shine(at + 2, blow + 6, Color.Hex(0xFF9A4A, .7f), degrees: 20))
            .Film(at, new("SunriseCamera", blow - 20), new(Shapes.Beat.Name, blow + 4, Alone: true), new("StruckCamera", end + 2));
        // Day begins on the frame where the morning sky is removed, so there is no gap. It is also
        // the frame where the close shot ends, which hides the swap in the cut.
        if (isGreatest)
            action.Thing("MorningDay", end + Over, [new(blow + 4, 0, 0, 2)], isSky: true);
        return end;
    }

    /// <summary>
    /// Here high lies below rests, so the sun comes up into place instead of falling.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "MorningSun", blow, .42f, rests: 1.3f, high: -1.5f);

    /// <summary>The night sky of the ultimate art fades.</summary>
    private static void Day(Prop prop)
    {
        prop.Sky(0xFFF2C0, 0x4AB0F0);
        for (var i = 0; i < 8; i++)
        {
            // Eight steps of .8 come to 6.4, slightly more than a full circle, so the clouds ring
            // the scene.
            var (sin, cos) = MathF.SinCos(i * .8f + .3f);
            prop.Cloud(Vec(sin * 14, 4 + i * 5 % 4 * 1.6f, cos * 14), 1.8f, new(0xFFFFFF, Shines: true), line: 0);
        }
    }

    /// <summary>Small waves, and the way of light on them.</summary>
    private static void Sea(Prop prop)
    {
        prop.Water(0x3A4AA8, 0x7A6AD0);
        for (var i = 0; i < 26; i++)
        {
            // Runs from 0 to 1 inclusive, from 3 behind the origin to 13 ahead. The glints swing
            // wider and grow longer on the way, from .5 to 1.3, so that perspective does not
            // shrink the path to a thread.
            var away = i / 25f;
            prop.Ball(
                Vec(.8f * MathF.Sin(i * 2.4f) * (.4f + away), .11f, -3 + away * 16),
                Vec(.5f + .8f * away, .012f, .10f + .05f * away),
                new(i % 3 == 0 ? 0xFFF2B0u : 0xFFC86Au, Shines: true),
                columns: 10,
                line: 0
            );
        }
    }

    private static void Sun(Prop prop)
    {
        const int Rays = 16;
        // One ray, pointing up and narrowing outwards. It starts at 3.25, which leaves a gap of
        // .25 around the disc.
        Vector2[] ray = [new(-.34f, 3.25f), new(.34f, 3.25f), new(.12f, 4.6f), new(-.12f, 4.6f)];
        // Two flattened balls: the paler, smaller one sits .2 nearer to the viewer, so the darker
        // one remains visible as a rim.
        prop.Ball(default, Vec(3.0f, 3.0f, .2f), new(0xFFC23A, Shines: true), columns: 36, line: 0)
            .Ball(Vec(0, 0, -.2f), Vec(2.7f, 2.7f, .2f), new(0xFFF0A8, Shines: true), columns: 36, line: 0);
        // The rays stand 22.5 degrees apart. Their number is even, so the two colours also
        // alternate where the last meets the first.
        for (var i = 0; i < Rays; i++)
            prop.Plate(
                Vec(0, 0, .1f),
                Euler(0, 0, i * 360f / Rays),
                ray,
                .03f,
                new(i % 2 == 0 ? 0xFFD86Au : 0xFFB84Au, Shines: true),
                line: 0
            );
    }
}
