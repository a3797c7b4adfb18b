/*
 * Stages a finishing attack in which falling snow and a huge icicle stop in mid-air, wait, and
 * then come down on the opponent. Play builds the timeline backwards and forwards from blow:
 * everything halts 84 frames before it, the icicle knocks 8 frames after it and shatters at 26,
 * the frame returned. Stillness is made of two equal waypoints in a row, together with a freeze on
 * the opponent when the attack hits. Body and the cameras are timed apart from Play and have to
 * agree with that halt. Props and films are tied to Play by name.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She stops the snow in the air, with an icicle above the opponent, and lets it fall.</summary>
public sealed class Standstill : Finale
{
    private static readonly Pose halts = Stand with
    {
        Spine = Vec(-2, 14, 0),
        Head = Vec(-4, -6, 0),
        Expression = Expression.Serious,
        RightArm = new(Vec(.10f, .42f, .62f), Vec(.8f, -.6f, 0), forwards, 0),
        LeftArm = new(Vec(.04f, -.34f, .48f), Vec(.8f, -1, 0), Vec(0, 1, -.4f), .2f),
    };

    /// <summary>
    /// Built from halts, as dots is built from this one. Static fields are set from top to bottom,
    /// so the three must keep this order.
    /// </summary>
    private static readonly Pose lifts = halts with
    {
        Spine = Vec(-6, -18, 0),
        Expression = Expression.Smile,
        RightArm = new(Vec(.34f, .30f, .10f), Vec(1, .2f, -.4f), down, .8f),
    };

    private static readonly Pose dots = lifts with
    {
        Hips = Vec(0, -.10f, .06f),
        Spine = Vec(16, 20, 0),
        Head = Vec(-8, -14, -5),
        RightArm = new(Vec(-.02f, -.18f, .96f), Vec(.8f, -1, 0), down, .8f),
        LeftLeg = new(Vec(.16f, 0, .30f), Vec(.3f, 0, 1), 8),
        RightLeg = new(Vec(.16f, 0, -.30f), Vec(.6f, 0, 1), 40, 14),
    };

    /// <summary>
    /// The first leg of HaltCamera takes .34, the time Body needs to reach halts, so the camera
    /// arrives as the snow stops.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "HaltCamera",
            [
                // The camera walks around the still scene.
                Metres(0, Vec(1.3f, .8f, -2.3f), Vec(.1f, 3.0f, 3.8f), 64, -4),
                Metres(.34f, Vec(1.5f, .8f, -2.0f), Vec(.1f, 2.1f, 3.8f), 64, 0, Ease.Fall),
                Metres(.80f, Vec(3.1f, .5f, 1.9f), Vec(0, 2.2f, 3.9f), 68, 4),
            ]
        ),
        (
            "HaltFaceCamera",
            [new(0, Vec(-.60f, .86f, 1.30f), Vec(0, .80f, 0), 42, -3), new(.60f, Vec(-.46f, .86f, 1.16f), Vec(0, .80f, 0), 41)]
        ),
        (
            "HaltEndCamera",
            [
                Metres(0, Vec(-1.9f, .6f, .2f), Vec(0, 2.1f, 3.9f), 68, 4),
                Metres(.5f, Vec(-1.8f, .6f, .3f), Vec(0, 1.7f, 4.0f), 62),
                Metres(1, Vec(-1.7f, .7f, .5f), Vec(0, 1.4f, 5.0f), 56, -2),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("HaltSky", Sky),
        ("HaltFlakes", Flakes),
        ("HaltIcicle", Icicle),
        ("HaltPoint", static prop => prop.Ball(default, Vec(1.25f, .05f, 1.25f), new(0x2A8AE0, 0x7AD0F8, Shines: true), columns: 32)),
        ("HaltShard", static prop => prop.Turned(ice, default, Quaternion.Identity, [(0, -.7f), (.30f, 0), (.16f, .5f), (0, .62f)], 5)),
    ];

    /// <summary>
    /// Shared by the icicle and its shards, so that the pieces match what broke. The builders above
    /// read it when they run, which is why it may stand below them.
    /// </summary>
    private static readonly Paint ice = new(0x7AD0F8, Shines: true) { Light = .8f };

    /// <summary>
    /// Play already shows this film up to end + 2, so the ending takes it over there without a
    /// change of camera.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("HaltEndCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("HaltShard", .36f);

    /// <summary>
    /// The stopping gesture is complete at .34 and the dotting one at 1.74. The 1.40 between them
    /// equals 84 frames at 60 a second, the gap from halt to blow in Play; change the two together.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            lifts,
            (.26f, lifts, Ease.Linear),
            (.08f, halts, Ease.Strike),
            (.86f, halts, Ease.Linear),
            (.20f, lifts, Ease.Sine),
            (.26f, lifts, Ease.Linear),
            (.08f, dots, Ease.Strike),
            (.90f, dots, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Heights of the icicle's tip, since its profile starts at zero with the point. It waits
        // at 2.35 and strikes at 1.75.
        const float Above = 2.35f,
            Touches = 1.75f;
        // This needs blow to lie more than 84 frames after at; otherwise the waypoints at halt
        // would come before the ones at at.
        var halt = blow - 84;
        var (knocks, end) = (blow + 8, blow + 26);
        // After the knock the icicle bounces .35 up within 5 frames and drops again by end, where
        // it is removed as the shards appear. The dot on the ground swells from .05 to full size
        // around blow, which completes the exclamation mark. One blow carries Before and the other
        // Last. In Film a shot lasts until its own frame and the next starts there, so the frames
        // must rise.
        action
            .Thing("HaltSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "HaltFlakes",
                end + Over,
                // All at once it stands still, and then all of it comes down.
                [
                    new(at, 0, 5, Apart),
                    new(halt, 0, 1.5f, Apart, Ease: Ease.Linear),
                    new(blow, 0, 1.5f, Apart),
                    new(end + Over, 0, -2.5f, Apart),
                ]
            )
            .Thing(
                "HaltIcicle",
                end,
                [
                    new(at, 0, 14, Apart),
                    new(halt, 0, Above, Apart, Ease: Ease.Fall),
                    new(blow, 0, Above, Apart),
                    new(knocks, 0, Touches, Apart, Ease: Ease.Fall),
                    new(knocks + 5, 0, Touches + .35f, Apart),
                    new(end, 0, Touches, Apart, Ease: Ease.Fall),
                ]
            )
            .Thing("HaltPoint", end + Over, [new(blow - 2, 0, .04f, Apart, .05f), new(blow + 4, 0, .04f, Apart, Ease: Ease.Strike)])
            .Sound(at, FighterCues.GatherLong)
            .Thud(at + 2, ArtCues.Wind)
            .Thud(halt, ArtCues.Switch)
            .Shake(halt, 8, .8f)
            .Thud(blow, ArtCues.Pen)
            .Blow(knocks, "DamageHF", power * Before, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Thud(knocks, ArtCues.Knock)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Drop)
            .Shake(end, 26, 1.8f)
            .WhenHit(halt, blow, show => show.Freeze(halt, blow))
            .Film(at, new("HaltCamera", blow - 32), new("HaltFaceCamera", blow - 1, Alone: true), new("HaltEndCamera", end + 2));
        for (var i = 0; i < 12; i++)
        {
            // Starting heights run from 2.4 to 6.36, inside the 1.75 to 6.75 that the icicle fills
            // at end, so it seems to break along its whole length. The shards burst outwards for
            // 14 frames and then fall to .3, turning further the higher their number.
            var ((sin, cos), high) = (MathF.SinCos(i * 2.4f), 2.4f + i * .36f);
            action.Thing(
                "HaltShard",
                end + Over,
                [
                    new(end, sin * .2f, high, Apart + cos * .2f, .8f),
                    new(end + 14, sin * 1.9f, high + .5f, Apart + .6f + cos * 1.5f, 1.1f, Ease.Strike) { Turn = Vec(i * 50, 0, i * 80) },
                    new(end + Over, sin * 2.6f, .3f, Apart + .8f + cos * 2.2f, 1.1f, Ease.Fall) { Turn = Vec(i * 90, 0, i * 140) },
                ]
            );
        }
        // The frame of the shattering blow; snow, sky and shards stay on until end + Over.
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "HaltShard", blow);

    /// <summary>The Frost Stairs on a pink morning: slopes, firs under snow, and ice that has grown for years.</summary>
    private static void Sky(Prop prop)
    {
        prop.Sky(0xFFF0EC, 0xF08AB8, .6f)
            .Floor(0xC8BCE8, 0xF0C8E0)
            .Hills(0xF0C8E0, 0xF4C0DC, 0xE0A0D4, 2.0f)
            .Grove(0xFFFFFF, 0x8AC4E8, 0x8A6A9A);
        for (var i = 0; i < 11; i++)
        {
            // The remainder mixes the heights without chance: i * 3 % 5 gives 0, 3, 1, 4, 2, hence
            // 2.6, 5.0, 3.4, 5.8 and 4.2. The crystals lean 8 degrees to one side and the other by
            // turns.
            var ((sin, cos), tall) = (MathF.SinCos(i * Turn / 11 + .3f), 2.6f + i * 3 % 5 * .8f);
            prop.Turned(
                new(0x8AD0F4, Shines: true),
                Vec(sin * 13, 0, cos * 13),
                Euler(0, i * 40, i % 2 * 16 - 8),
                [(.8f, 0), (1.0f, tall * .6f), (0, tall)],
                5,
                line: 0
            );
        }
    }

    /// <summary>
    /// One prop holds the whole snowfall, so Play moves and stops it with a single set of
    /// waypoints.
    /// </summary>
    private static void Flakes(Prop prop)
    {
        Paint snow = new(0xFFFFFF, Shines: true),
            blue = new(0x5AB4F0, Shines: true);
        for (var i = 0; i < 90; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // Neither 7 and 30 nor 11 and 45 share a factor, so the remainders run through all 30
            // distances, 1.0 to 4.77, and all 45 heights, 0 to 6.16, before repeating. The flakes
            // look scattered but are the same at each build.
            var (away, high, half) = (1.0f + i * 7 % 30 * .13f, i * 11 % 45 * .14f, .05f + i % 4 * .02f);
            // Three bars through one centre, 60 degrees apart, make a star with six points.
            for (var arm = 0; arm < 3; arm++)
                prop.Box(
                    Vec(sin * away, high, cos * away),
                    Vec(half * 1.6f, half * .28f, half * .28f),
                    i % 3 == 0 ? blue : snow,
                    Euler(0, i * 40, arm * 60),
                    line: 0
                );
        }
    }

    /// <summary>The long stroke of an exclamation mark, its thin end below.</summary>
    private static void Icicle(Prop prop) =>
        prop.Turned(
                ice,
                default,
                Quaternion.Identity,
                [(0, 0), (.16f, .06f), (.34f, 1.4f), (.62f, 3.4f), (.74f, 4.4f), (.5f, 4.9f), (0, 5)],
                9
            )
            .Ball(Vec(-.2f, 3.5f, -.56f), Vec(.08f, .9f, .05f), new(0xFFFFFF, Shines: true), Euler(8, 0, -4), line: 0);
}
