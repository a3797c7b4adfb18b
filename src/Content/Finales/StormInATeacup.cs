/*
 * Stages a finishing attack in which the opponent stands in a giant teacup while a storm breaks
 * over it. One cup builder serves twice, tiny in the fighter's hands and huge around the opponent,
 * and the camera cut at blow - 4 passes from one to the other. Play then lets sea and cloud grow
 * wilder until three bolts strike, each with its own blow, and returns the frame of the third. The
 * builders make still shapes; the swirl and the swell come from the turn and stretch of Play's
 * waypoints.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>A storm with waves, lightning and a lighthouse in her teacup, with the opponent inside.</summary>
public sealed class StormInATeacup : Finale
{
    /// <summary>Blows on the cup between her hands.</summary>
    private static readonly Pose blows = Stand with
    {
        Spine = Vec(10, 0, 0),
        Head = Vec(10, 0, 0),
        Expression = Expression.Closed,
        LeftArm = new(Vec(-.10f, -.34f, .52f), Vec(1, -.7f, 0), Vec(-.8f, .6f, 0), .35f),
        RightArm = new(Vec(-.10f, -.34f, .52f), Vec(1, -.7f, 0), Vec(-.8f, .6f, 0), .35f),
    };

    /// <summary>
    /// Copies blows, so the hands stay around the cup while body and head lean back. It has to
    /// stand below that field, because static fields are set in order.
    /// </summary>
    private static readonly Pose sips = blows with
    {
        Hips = Vec(0, -.02f, -.03f),
        Spine = Vec(-4, 0, 0),
        Head = Vec(-2, 0, 4),
        Expression = Expression.Smile,
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "BrewCamera",
            [
                Metres(0, Vec(2.2f, 3.7f, -.6f), Vec(0, 1.2f, 3.9f), 62, -6),
                Metres(.6f, Vec(1.9f, 3.3f, -.3f), Vec(0, 1.5f, 3.9f), 62, 6),
                Metres(.6f, Vec(2.1f, 3.1f, -.2f), Vec(0, 1.6f, 3.9f), 62, -5),
                Metres(.9f, Vec(2.0f, 2.9f, 0), Vec(0, 1.9f, 4.4f), 62, 2),
            ]
        ),
    ];

    /// <summary>
    /// The same film that Play runs up to end + 2, so the view over the cup carries on after the
    /// last blow.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("BrewCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("BrewSky", Sky), ("BrewCup", Cup), ("BrewSea", Sea), ("BrewCloud", Cloud), ("BrewBolt", Bolt)];

    internal override (string Thing, float Metres) Keepsake => ("BrewCloud", .42f);

    /// <summary>
    /// The steps between equal poses change just the face: she smiles for .40, closes her eyes over
    /// .05 and blows for .35. The sip starts at .80.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            blows with
            {
                Expression = Expression.Smile,
            },
            (.40f, blows with { Expression = Expression.Smile }, Ease.Linear),
            (.05f, blows, Ease.Linear),
            (.35f, blows, Ease.Linear),
            (.14f, sips, Ease.Strike),
            (2.2f, sips, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Height of the sea's surface in the large cup. Stretching scales the waves about this
        // level, so the water gets rougher without rising.
        const float Level = .95f;
        // The first two bolts share Before and the last takes Last. Another bolt would need a new
        // divisor, a blow of its own, and a change to the tests for i == 2, which mark the final
        // and strongest one.
        int[] bolts = [blow + 28, blow + 46, blow + 70];
        var end = bolts[^1];
        // The cup in her hands vanishes at blow - 4, when the close shot ends. The sea turns 60
        // degrees up to blow, then 500 more in the 70 frames to end, while its waves grow from .5
        // to 1.3 of their height; afterwards both calm down. The angles keep counting past 360 so
        // that it goes on turning the same way.
        action
            .Thing("BrewSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("BrewCup", end + Over, [new(at, 0, .02f, Apart, 1.5f)])
            // The same cup while it is in her hands.
            .Thing("BrewCup", blow - 4, [new(at, .05f, .03f, .02f, .055f)], node: Node.h_L_Middle1)
            .Thing(
                "BrewSea",
                end + Over,
                [
                    new(at, 0, Level, Apart) { Stretch = Vec(1, .3f, 1) },
                    new(blow, 0, Level, Apart) { Turn = Vec(0, 60, 0), Stretch = Vec(1, .5f, 1) },
                    new(end, 0, Level + .1f, Apart) { Turn = Vec(0, 560, 0), Stretch = Vec(1, 1.3f, 1) },
                    new(end + Over, 0, Level, Apart) { Turn = Vec(0, 640, 0), Stretch = Vec(1, .4f, 1) },
                ]
            )
            .Thing(
                "BrewCloud",
                end + Over,
                [
                    new(blow - 20, -1, 7.5f, Apart + 1.2f, .4f),
                    new(blow + 14, 0, 4.6f, Apart + .7f, Ease: Ease.Strike),
                    new(end, .2f, 4.5f, Apart + .7f, 1.1f),
                    new(end + Over, .3f, 5.2f, Apart + 1, .7f),
                ]
            )
            .Thud(at + 4, ArtCues.Ding)
            .Thud(blow + 6, ArtCues.Wind)
            .Thud(blow + 18, ArtCues.Splash)
            .Blow(bolts[0], "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Blow(bolts[1], "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_8AE0F0")
            .Offset(0, 1.2f, Apart)
            // It is deeper than it looks.
            .WhenHit(blow, end - 1, show => show.Face(blow, end - 1, Apart))
            .Film(at, new(Beat.Name, blow - 4, Alone: true), new("BrewCamera", end + 2));
        // A bolt appears 3 frames before its blow, keeps its width until 4 after it, and thins to
        // a tenth by 9 after, when it is removed.
        foreach (var (i, bolt) in bolts.Index())
            action
                .Thing("BrewBolt", bolt + 9, [Strikes(bolt - 3, i, 1), Strikes(bolt + 4, i, 1), Strikes(bolt + 9, i, .1f)])
                .Thud(bolt, ArtCues.Firework)
                .Shake(bolt, 14, i == 2 ? 2.3f : 1.3f);
        return end;

        // Odd bolts stand on the other side and are turned by 180 degrees, so one shape does not
        // look repeated. The third is half as wide again.
        static Waypoint Strikes(int frame, int i, float wide) =>
            new(frame, i % 2 == 0 ? .2f : -.3f, 1.2f, Apart + .7f)
            {
                Turn = Vec(0, i % 2 * 180, 0),
                Stretch = Vec(wide * (i == 2 ? 1.5f : 1), 1, 1),
            };
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "BrewCloud", blow);

    private static void Sky(Prop prop)
    {
        prop.Sky(0x9AE0E0, 0x4A5A98, .45f).Floor(0xF8E8D8, 0x8AB8C8).Hills(0x8AB8C8, 0x5A78A8, 0x7A98B8, .9f);
        for (var i = 0; i < 12; i++)
        {
            // Golden angle steps spread the clouds around the ring, at heights of 8.5, 10 and 11.5
            // by turns.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            prop.Cloud(Vec(sin * 12, 8.5f + i % 3 * 1.5f, cos * 12), 2.3f, new(i % 2 == 0 ? 0x7A88B0u : 0xA0B0D0u, Shines: true), line: 0);
        }
    }

    /// <summary>Her cup, with a lighthouse at its edge.</summary>
    private static void Cup(Prop prop)
    {
        // The cup is borrowed from another finale. The lighthouse is placed by fixed numbers,
        // about 1.52 from the axis, so a change to that cup's rim means moving foot as well.
        OneLumpOrTwo.Cup(prop);
        var foot = Vec(-.72f, 1.06f, 1.34f);
        // Four rings of .16 in red and white, narrowing from .15 to .088. They end at .64, where
        // the lamp, centred at .72 with a radius of .085, rests on them.
        for (var i = 0; i < 4; i++)
            prop.Turned(
                i % 2 == 0 ? 0xE8485Au : 0xFFFFFFu,
                foot + Vec(0, .16f * i, 0),
                Quaternion.Identity,
                [(.15f - .016f * i, 0), (.136f - .016f * i, .16f), (0, .161f)],
                14
            );
        prop.Ball(foot + Vec(0, .72f, 0), new Vector3(.085f), new(0xFFF08A, Shines: true), columns: 10)
            .Ball(foot + Vec(0, .82f, 0), Vec(.11f, .05f, .11f), 0xE8485A, columns: 10);
    }

    private static void Sea(Prop prop) =>
        prop.Surface(
            new(0x2E8AA8, 0xB8F4F0, Shines: true) { Light = .85f },
            54,
            16,
            static (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Turn);
                // The factors of u are whole numbers, 3 and 7, so the surface closes where u = 1
                // meets u = 0. The share of v bends the crests into spirals, which makes the
                // turning visible.
                var wave = .26f * MathF.Sin((u * 3 + v * 1.3f) * Turn) + .10f * MathF.Sin((u * 7 - v * 2) * Turn);
                // The outer sine is 0 in the centre, where all columns meet and need one height.
                // It peaks near v = .52 and stays at about .59 from v = .83 to the rim. The colour
                // below repeats the larger wave's formula, so that its crests are the light parts;
                // keep the two alike.
                return Vec(sin * v * 1.80f, wave * MathF.Sin(MathF.Min(1, v * 1.2f) * Pi * .8f), cos * v * 1.80f);
            },
            static (u, v) => MathF.Pow(MathF.Max(0, MathF.Sin((u * 3 + v * 1.3f) * Turn)), 3)
        );

    private static void Cloud(Prop prop)
    {
        Paint grey = new(0x5E5A90, Shines: true) { Light = .7f };
        prop.Cloud(default, 1.7f, grey).Cloud(Vec(.3f, .35f, .4f), 1.3f, new(0x7A78B0, Shines: true) { Light = .7f });
        for (var i = 0; i < 16; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // The square root spreads the rain evenly over the area; without it the streaks would
            // crowd in the middle. They reach about 1.26 out, and less in depth.
            var away = .25f * MathF.Sqrt(i) * 1.3f;
            prop.Rod(
                Vec(sin * away, -.8f - .5f * (i % 4), cos * away * .6f),
                Vec(sin * away + .10f, -1.4f - .5f * (i % 4), cos * away * .6f),
                .022f,
                new(0xC8F4FF, Shines: true),
                line: 0
            );
        }
    }

    /// <summary>
    /// The outline starts with its lower tip at the origin, so the position in Strikes is the point
    /// that is hit, and changing the width leaves that tip in place.
    /// </summary>
    private static void Bolt(Prop prop) =>
        prop.Plate(
            default,
            Quaternion.Identity,
            [new(0, 0), new(.50f, 1.6f), new(.14f, 1.45f), new(.60f, 3.0f), new(.10f, 3.0f), new(-.34f, 1.2f), new(.02f, 1.3f)],
            .05f,
            new(0xFFF04A, Shines: true)
        );
}
