/*
 * Stages a finishing move in which white sheep leap across the opponent one after another until a
 * large grey one drops on them, rests there and hops off. Play works out how many sheep jump and
 * spaces them between at and blow; the grey one's landing, rest and departure then count from
 * blow. Sheep builds both animals from one shape with different wool, and Night builds the
 * backdrop. Things links these builders to the names used in Play, while Body keeps the fighter
 * dozing until a nod.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>Nine sheep jump over the opponent; the last one lands on them.</summary>
public sealed class CountingSheep : Finale
{
    /// <summary>
    /// Both the start and the long first hold of Body, and the base of nods, so a change to the
    /// arms here shows in the whole scene.
    /// </summary>
    private static readonly Pose counts = Stand with
    {
        Hips = Vec(0, -.04f, 0),
        Spine = Vec(-2, 0, 8),
        Head = Vec(6, 0, 16),
        Expression = Expression.Closed,
        LeftArm = new(Vec(-.06f, -.10f, .44f), Vec(.8f, -1, 0), inwards, .4f),
        RightArm = new(Vec(-.10f, -.10f, .44f), Vec(.8f, -1, 0), inwards, .4f),
    };

    /// <summary>
    /// Spine and head tip forward from -2 to 10 and from 6 to 16; the folded arms stay as they are
    /// in counts.
    /// </summary>
    private static readonly Pose nods = counts with { Spine = Vec(10, 0, 6), Head = Vec(16, 0, 14), Expression = Expression.Smile };

    /// <summary>
    /// Shapes.Beat has to be listed because Play cuts to it by name while the grey sheep is
    /// resting.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "FlockCamera",
            [new(0, Vec(-.85f, .75f, -1.35f), Vec(0, .90f, 2.0f), 54, -2), new(1.9f, Vec(-.75f, .70f, -1.5f), Vec(0, .95f, 2.0f), 56, 2)]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("FlockNight", Night),
        ("FlockSheep", static prop => Sheep(prop, new(0xFFFDF6, Shines: true) { Light = .6f }, 0x4A3A6E)),
        ("FlockGrey", static prop => Sheep(prop, new(0xB4B0D0, Shines: true) { Light = .6f }, 0x4A3A6E)),
    ];

    /// <summary>
    /// Play's last shot is the same film and also stops at end + 2, so the closing view keeps the
    /// scene's angle.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("FlockCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("FlockSheep", .42f);

    /// <summary>
    /// The nod is reached after 1.17. The first entry repeats the starting pose, which makes it a
    /// plain wait while the sheep jump.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            counts,
            (1.05f, counts, Ease.Linear),
            (.12f, nods, Ease.Strike),
            (.95f, nods, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The light hits share Before in four parts, matching count: 4, and the final blow carries
    /// Last.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Frames for one leap. It is halved for the peak, so an even number keeps rise and fall
        // equal at 17 frames.
        const int Jumping = 34;
        // The grey sheep is not part of count: the greatest version shows eight and one, the other
        // five and one. Grey is its size, and its resting heights are multiplied by it so that a
        // larger animal sinks in proportion.
        var (lands, end, count, grey) = (blow + 12, blow + 48, isGreatest ? 8 : 5, isGreatest ? 2.9f : 2.1f);
        action.Thing("FlockNight", end + Over, [new(at, 0, 0, 2)], isSky: true);
        for (var i = 0; i < count; i++)
        {
            // Spreads the starts evenly, multiplying before the whole-number division so that
            // little is lost to rounding. With at 0, blow 84 and five sheep, the span is 60 and
            // they start at 0, 12, 24, 36 and 48; the last comes down at 82. Leaps overlap, since
            // a new one starts before the 34 frames are over.
            var from = at + i * (blow - at - Jumping + 10) / count;
            // The sheep is modelled looking along its depth axis, so a turn of 90 degrees points
            // it along the jump. A tilt of -25 lifts the nose on the way up, and 25 lowers it on
            // the way down.
            action
                .Thing(
                    "FlockSheep",
                    from + Jumping,
                    [
                        new(from, -3.6f, .1f, 3.8f, .85f) { Turn = Vec(-25, 90, 0) },
                        new(from + Jumping / 2, 0, 2.2f, 3.8f, .85f, Ease.Strike) { Turn = Vec(0, 90, 0) },
                        new(from + Jumping, 3.6f, .1f, 3.8f, .85f, Ease.Fall) { Turn = Vec(25, 90, 0) },
                    ]
                )
                .Thud(from + Jumping / 2, ArtCues.Wool);
        }
        // The grey sheep peaks above the opponent at blow and comes down at blow + 12. At rest it
        // sits .36 of its size below the ground, which hides the legs and brings the belly, .30 up
        // in the model, down to the floor. The squash at end - 2 gathers for the hop, so the final
        // blow at end falls on the take-off.
        action
            .Thing(
                "FlockGrey",
                end + Over,
                [
                    new(blow - 14, -4.5f, 1, 3.8f, grey) { Turn = Vec(-20, 90, 0) },
                    new(blow, 0, 4.0f, 3.8f, grey, Ease.Strike) { Turn = Vec(0, 90, 0) },
                    new(lands, 0, -.6f, 3.8f, grey, Ease.Fall) { Turn = Vec(0, 150, 0) },
                    new(lands + 4, 0, -.7f, 3.8f, grey) { Turn = Vec(0, 165, 0), Stretch = Vec(1.2f, .7f, 1.2f) },
                    new(lands + 14, 0, -.36f * grey, 3.8f, grey) { Turn = Vec(0, 180, 0) },
                    new(end - 9, 0, -.36f * grey, 3.8f, grey) { Turn = Vec(0, 190, 0), Stretch = Vec(1.05f, .93f, 1.05f) },
                    new(end - 2, 0, -.40f * grey, 3.8f, grey) { Turn = Vec(0, 190, 0), Stretch = Vec(1.3f, .6f, 1.3f) },
                    new(end + 7, -1.1f, .7f, 3.3f, grey, Ease.Strike) { Turn = Vec(-26, 186, 0), Stretch = Vec(.9f, 1.2f, .9f) },
                    new(end + 16, -1.6f, 0, 3.0f, grey, Ease.Fall) { Turn = Vec(0, 180, 0) },
                    new(end + 20, -1.6f, 0, 3.0f, grey) { Turn = Vec(0, 180, 0), Stretch = Vec(1.1f, .85f, 1.1f) },
                    new(end + 26, -1.6f, 0, 3.0f, grey) { Turn = Vec(0, 180, 0) },
                ]
            )
            .Alone(lands, end - 1)
            .Thud(lands, ArtCues.Cloth)
            .Thud(end - 2, ArtCues.Wool)
            .Shake(lands, 18, 1.5f)
            .Effect(lands, lands + 1, "Puff_FFFDF6")
            .Offset(0, .3f, 3.8f)
            .Blow(lands, "DamageHF", power * Before / 4, "", CommonCues.HitLight, Calls.Hurt, count: 4, between: .12f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_FFFDF6")
            .Offset(0, .8f, 3.8f)
            .Film(
                at,
                new("FlockCamera", lands + 7),
                new(Shapes.Beat.Name, end - 11, Alone: true),
                new("FlockCamera", end + 2, FromSeconds: 1.2f)
            );
        // The frame of the take-off and heavy blow, 36 frames after the landing.
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "FlockSheep", blow);

    private static void Night(Prop prop)
    {
        prop.Sky(0xC8A8F0, 0x4A3AA0)
            .Stars(34)
            .Floor(0x7AB88A, 0xA89AE0)
            .Hills(0xA89AE0, 0x6A8AA8, 0x8E7CC8)
            .Grove(0x6A9AA0, 0x4A7088, 0x5A4A78);
        // A sickle.
        prop.Surface(
            new(0xFFF2B8, Shines: true),
            24,
            1,
            static (u, v) =>
            {
                // u covers 62 percent of a full turn, starting a tenth of the way round, which
                // leaves the sickle open on one side.
                var (sin, cos) = MathF.SinCos((u * .62f + .1f) * Turn);
                // At v = 0 the radius is a constant 1.5. At v = 1 it shrinks by up to .62 in the
                // middle of the arc and by nothing at its ends, so the shape runs out into two
                // points.
                var wide = 1.5f - v * .62f * MathF.Sin(u * Pi);
                return Vec(3.2f + sin * wide, 8.2f + cos * wide, 14);
            },
            line: 0
        );
    }

    /// <summary>It looks ahead, and its eyes are closed.</summary>
    private static void Sheep(Prop prop, Paint wool, Paint face)
    {
        // Sixteen tufts spread evenly over an egg shape give the fleece its lumps.
        for (var i = 0; i < 16; i++)
        {
            // The golden angle in radians, which keeps successive tufts from lining up.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // Runs from .9375 down to -.9375. The half step keeps it inside -1 and 1, so the
            // square root below has a positive argument.
            var up = 1 - 2 * (i + .5f) / 16;
            var flat = MathF.Sqrt(1 - up * up);
            prop.Ball(Vec(sin * flat * .30f, .62f + up * .24f, cos * flat * .40f), new Vector3(.20f), wool, columns: 10);
        }
        // The large ball fills the gaps between the tufts; without it one could see through the
        // fleece.
        prop.Ball(Vec(0, .62f, 0), Vec(.36f, .32f, .46f), wool, columns: 14)
            .Ball(Vec(0, .78f, .58f), Vec(.15f, .18f, .19f), face, columns: 14)
            .Ball(Vec(0, .95f, .50f), Vec(.15f, .11f, .13f), wool, columns: 10);
        foreach (var side in (float[])[-1, 1])
        {
            // The sign of side mirrors the ear's tilt, so both outer ends droop. The eyes are only
            // .010 in half height, which makes them closed slits.
            prop.Ball(Vec(side * .21f, .82f, .52f), Vec(.12f, .045f, .06f), face, Euler(0, 0, side * -24), columns: 8)
                .Ball(Vec(side * .075f, .80f, .75f), Vec(.035f, .010f, .02f), new(0xFFFFFF, Shines: true), columns: 6, line: 0);
            // Legs start at .42, inside the wool, and end at 0, so the prop's origin is at ground
            // level.
            foreach (var front in (float[])[-.24f, .26f])
                prop.Rod(Vec(side * .17f, .42f, front), Vec(side * .18f, 0, front + .02f), .055f, face);
        }
    }
}
