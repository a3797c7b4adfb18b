/*
 * Stages a finishing attack around four built models: a sea bed as the surroundings, a plug, the
 * hole under it and a whirl. Things ties each model's name to its builder, and Play places the
 * models by those names along waypoints, together with blows, sounds and films. The plug flies off
 * at blow, five small hits follow while the whirl spins, and the heavy hit comes at end, the frame
 * that Play returns. Ending then continues with a film of its own. Names are plain strings, so
 * renaming a model or film means changing each place that uses it.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>She pulls the plug of the sea under the opponent.</summary>
public sealed class SeaFloor : Finale
{
    private static readonly Paint rubber = new(0xD8404E, 0xFF7A6A),
        metal = new(0xF0E6D0, Gloss: .6f);

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "PlugCamera",
            [Metres(0, Vec(3.5f, 1.1f, -2.8f), Vec(0, 1.1f, 1.5f), 62, 3), Metres(.9f, Vec(3.7f, .9f, -2.6f), Vec(0, 1.2f, 1.5f), 60)]
        ),
        (
            "DrainCamera",
            [Metres(0, Vec(2.3f, 2.6f, .2f), Vec(0, 1.1f, 3.8f), 60, -5), Metres(1.1f, Vec(2.6f, 1.9f, .6f), Vec(0, 1.3f, 3.8f), 58, 4)]
        ),
        ("DrainedCamera", Away.Keys),
    ];

    /// <summary>
    /// Starts on the frame where Play's DrainCamera stops, end + 2, so that one film follows the
    /// other without a gap.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("DrainedCamera", end + 2);

    /// <summary>
    /// The dye is set on the prop before Wind builds into it, since it colours what is added
    /// afterwards. The hole is a disc from .06 to .10 above the ground with a radius of 1.15, so
    /// the plug, 1.24 at its widest, covers it while it lies there.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("DrainSea", Sea),
        ("DrainPlug", Plug),
        ("DrainWhirl", static prop => NinthWind.Wind(prop.Dyed(85))),
        (
            "DrainHole",
            static prop => prop.Ball(Vec(0, .08f, 0), Vec(1.15f, .02f, 1.15f), new(0x0E0A30, Shines: true), columns: 28, line: 0)
        ),
    ];

    internal override (string Thing, float Metres) Keepsake => ("DrainPlug", .38f);

    /// <summary>
    /// The first pose is where the motion starts, so the first row only holds it. Leap is reached
    /// after .45 + .10 = .55 s.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Landing,
            (.45f, Landing, Ease.Linear),
            (.10f, Leap, Ease.Strike),
            (.24f, Planted with { Expression = Expression.Joy }, Ease.Sine),
            (1.25f, Planted with { Expression = Expression.Joy }, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The whirl's angles run on instead of starting again at a full circle: from -700 to -2300
        // degrees is 1600 degrees, nearly four and a half turns in the 34 frames from blow + 20 to
        // end - 8. The five small hits share power * Before, and the heavy one at end takes power
        // * Last. The hole goes at end, while the whirl shrinks for four frames more.
        var end = blow + 62;
        action
            .Thing(
                "DrainSea",
                end + Over,
                [new(at, 0, 0, 2), new(end + Over, 0, 0, 2, Ease: Ease.Linear) { Turn = Vec(0, 30, 0) }],
                isSky: true
            )
            .Thing("DrainHole", end, [new(blow, 0, 0, Apart, .3f), new(blow + 6, 0, 0, Apart, 1, Ease.Strike), new(end, 0, 0, Apart)])
            .Thing(
                "DrainPlug",
                end + Over,
                [
                    new(at, 0, 0, Apart),
                    new(blow, 0, 0, Apart) { Stretch = Vec(1, 1.15f, 1) },
                    new(blow + 14, -1.9f, 2.4f, 2.6f, Ease: Ease.Strike) { Turn = Vec(-60, 0, 40) },
                    new(blow + 26, -1.9f, .1f, 2.4f, Ease: Ease.Fall) { Turn = Vec(-10, 0, 8) },
                    new(end + Over, -1.9f, .1f, 2.4f) { Turn = Vec(-10, 0, 8) },
                ]
            )
            .Thing(
                "DrainWhirl",
                end + 4,
                [
                    new(blow + 3, 0, 0, Apart, .2f),
                    new(blow + 20, 0, 0, Apart, 1, Ease.Strike) { Turn = Vec(0, -700, 0) },
                    new(end - 8, 0, 0, Apart, 1.05f, Ease.Linear) { Turn = Vec(0, -2300, 0) },
                    new(end + 4, 0, -.4f, Apart, .15f, Ease.Fall) { Turn = Vec(0, -2700, 0) },
                ]
            )
            .Thud(blow, ArtCues.Pop)
            .Thud(blow + 4, ArtCues.Splash)
            .Sound(blow + 6, FighterCues.GatherLong)
            .Shake(blow, 50, .8f)
            .Blow(blow + 12, "DamageLaunch", power * Before / 5, "", CommonCues.HitMedium, Calls.Hurt, count: 5, between: .13f)
            .Effect(at, end + 30, "Bubbles", Vortan.Battle.Actors.CharacterNode.Id.b_C_Base)
            .Thud(end, ArtCues.Splash)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_9AE8F8")
            .Offset(0, .8f, Apart)
            .WhenHit(at, end + 2, show => show.Effect(at, end + 2, "PassingBubbles", beforeLens: default(Vector3)))
            .Film(at, new("PlugCamera", blow + 10), new("DrainCamera", end + 2));
        return end;
    }

    /// <summary>So far down it is night, and everything that people have dropped shines.</summary>
    private static void Sea(Prop prop)
    {
        uint[] finds = [0xFFD25A, 0xFF8AB0, 0x7AF0D0];
        prop.Sky(0x4A3AB0, 0x12103E, .5f).Floor(0xF0C878, 0x5A3A9E).Hills(0x5A3A9E, 0x2A1E6E, 0x3E2E8E, 2).Stars(60, 0x9AD8F8);
        // Each find stands 2.39996 radians, the golden angle, further round than the last, which
        // spreads them without visible spokes. The distance grows from 5.2 to 10.5, inside the
        // ring of rocks at 11.
        for (var i = 0; i < 54; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // The remainder runs through 0, 1, 2, 3, giving sizes of .16, .23, .30 and .37. Raised
            // by .6 of its size but .8 of it tall from the middle, each ball sinks a little into
            // the ground.
            var (place, size) = (Vec(sin, 0, cos) * (5.2f + .10f * i), .16f + .07f * (i * 5 % 4));
            prop.Ball(place + Vec(0, size * .6f, 0), Vec(size, size * .8f, size), new(finds[i % 3], Shines: true), columns: 8, line: 0);
        }
        for (var i = 0; i < 12; i++)
        {
            // Here Turn is a full circle in radians, so the twelve rocks stand 30 degrees apart.
            // Their half heights repeat as 1.1, 2.3 and 1.7, which keeps neighbours unequal.
            var (sin, cos) = MathF.SinCos(i * Turn / 12 + .2f);
            prop.Ball(
                Vec(sin * 11, .3f, cos * 11),
                Vec(1.3f, 1.1f + .6f * (i * 5 % 3), 1),
                new(0x2E2478, 0x4A3AA0, Shines: true),
                columns: 12,
                line: 0
            );
        }
    }

    private static void Plug(Prop prop)
    {
        // Each pair is a radius and a height, spun round the axis. The rubber outline begins and
        // ends at radius 0, which closes it below and above. The metal outline ends on its first
        // point, which makes a ring; set upright at .34 with a radius of .20, it reaches down to
        // .14 and so is rooted in the rubber.
        prop.Turned(
                rubber,
                default,
                Quaternion.Identity,
                [(0, .04f), (1.02f, .05f), (1.22f, .10f), (1.24f, .20f), (.5f, .22f), (0, .22f)],
                32
            )
            .Turned(metal, Vec(1.0f, .34f, 0), Euler(90, 0, 0), [(.15f, -.04f), (.20f, 0), (.15f, .04f), (.11f, 0), (.15f, -.04f)], 16);
    }
}
