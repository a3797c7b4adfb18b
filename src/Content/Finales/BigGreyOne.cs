/*
 * Plays a finale in which a floating cloud sleeps until the fighter sneezes, then wakes and
 * strikes the opponent with three bolts. Body gives the fighter's poses, while Play sets sky,
 * cloud, bolts, sounds, blows and cameras on one timeline counted in frames from at and blow, and
 * returns the frame of the last bolt. Ending carries the camera on from two frames after the end,
 * where the films of Play stop. Props and cameras are linked only by the strings in Things and
 * Films, so a renamed entry must also be renamed in Play, Ending, Keepsake and Answer.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>A sleeping cloud as large as the sky: the fighter sneezes, and its lightning hits the opponent.</summary>
public sealed class BigGreyOne : Finale
{
    /// <summary>
    /// Differs from the shared Hush in the expression alone. Body starts in it and holds it for .86
    /// before the breath.
    /// </summary>
    private static readonly Pose hush = Hush with { Expression = Expression.Calm };

    /// <summary>
    /// Leans back with the spine at -16, so that the throw to 36 in sneezes covers a swing of 52.
    /// </summary>
    private static readonly Pose breathes = Stand with
    {
        Hips = Vec(0, 0, -.06f),
        Spine = Vec(-16, 0, 0),
        Head = Vec(-20, 0, 0),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.16f, -.20f, .44f), Vec(.9f, -.8f, 0), inwards, .3f),
        RightArm = new(Vec(.20f, -.16f, .44f), Vec(.9f, -.8f, 0), inwards, .3f),
    };

    /// <summary>
    /// Sets anew each part that breathes sets, so tuning breathes does not change this pose; what
    /// both share comes from Stand. It must stay below breathes, because static fields are
    /// initialized in the order of the text.
    /// </summary>
    private static readonly Pose sneezes = breathes with
    {
        Hips = Vec(0, -.14f, -.06f),
        Pelvis = Vec(14, 0, 0),
        Spine = Vec(36, 0, 0),
        Head = Vec(14, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.50f, -.50f, -.30f), Vec(.5f, 0, -1), inwards, .6f),
        RightArm = new(Vec(.50f, -.50f, -.30f), Vec(.5f, 0, -1), inwards, .6f),
    };

    /// <summary>Points at the opponent.</summary>
    private static readonly Pose tells = Stand with
    {
        Hips = Vec(.04f, -.03f, -.06f),
        Spine = Vec(-6, 18, 8),
        Head = Vec(-10, 8, -8),
        Expression = Expression.Surprise,
        RightArm = new(Vec(.10f, -.12f, .94f), Vec(.8f, -1, 0), down, 1, Points: 1),
        LeftArm = new(Vec(.20f, -.20f, .42f), Vec(.9f, -1, 0), forwards, .1f),
    };

    /// <summary>
    /// The first number of a key is counted from the key before it, not from the start of the film:
    /// in SneezeCamera .14 follows .55, so that key comes at .69.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "AsleepCamera",
            [Metres(0, Vec(1.3f, .8f, -3.0f), Vec(0, 3.0f, 4), 64, -3), Metres(.9f, Vec(1.2f, .6f, -3.2f), Vec(0, 3.4f, 4), 66, 1)]
        ),
        (
            "SneezeCamera",
            [
                new(0, Vec(.50f, .74f, 1.45f), Vec(0, .84f, 0), 42, 3),
                new(.55f, Vec(.44f, .72f, 1.38f), Vec(0, .86f, 0), 42),
                new(.14f, Vec(.46f, .70f, 1.46f), Vec(0, .74f, .1f), 48, -4),
                new(.5f, Vec(.46f, .70f, 1.46f), Vec(0, .76f, .1f), 47),
            ]
        ),
        (
            "AwakeCamera",
            [
                // Past the fighter, at the cloud.
                Metres(0, Vec(-1.1f, .5f, .0f), Vec(0, 3.3f, 4.8f), 82, 3),
                Metres(.4f, Vec(-1.2f, .5f, .3f), Vec(0, 3.2f, 4.6f), 76, -1),
                Metres(.8f, Vec(-1.2f, .5f, .4f), Vec(0, 3.1f, 4.6f), 74),
            ]
        ),
        (
            "AwakeEndCamera",
            [Metres(0, Vec(-1.2f, .5f, .4f), Vec(0, 3.1f, 4.6f), 74, -3), Metres(.75f, Vec(-1.2f, .6f, .5f), Vec(0, 2.6f, 5.0f), 70, 2)]
        ),
    ];

    /// <summary>
    /// Starts on the frame where AwakeCamera stops in Play. The first key of this film repeats the
    /// last key of AwakeCamera in both points and in the 74, so the view does not jump; keep the
    /// two alike.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("AwakeEndCamera", end + 2);

    /// <summary>
    /// The cloud is split into a body and two faces, so that Play can change the expression on one
    /// frame while the body goes on along its path.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("GreyDay", Day),
        ("GreyWool", Wool),
        ("GreyAsleep", static prop => Face(prop, isAwake: false)),
        ("GreyAwake", static prop => Face(prop, isAwake: true)),
        ("GreyBolt", Bolt),
        ("GreyPuddle", static prop => prop.Ball(default, Vec(1.1f, .02f, .9f), new(0xFFF48A, Shines: true), columns: 28, line: 0)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("GreyWool", .42f);

    /// <summary>
    /// Two steps in a row with the same pose hold it: breathes is reached at 1.16 and held until
    /// 1.38, and the sneeze lands at 1.45. The offsets that Play adds to blow are fixed numbers, so
    /// a longer step after the sneeze does not move the bolts with it.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            hush,
            (.86f, hush, Ease.Linear),
            (.30f, breathes, Ease.Sine),
            (.22f, breathes, Ease.Linear),
            (.07f, sneezes, Ease.Strike),
            (.24f, sneezes, Ease.Linear),
            (.18f, tells, Ease.Sine),
            (1.50f, tells, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// With blow at 100 the cloud wakes at 116, the bolts strike at 142, 154 and 170, and 170 is
    /// returned. The first two bolts share power * Before and the last brings power * Last. For
    /// another number of bolts, change the division by 2, the blows, and both tests for i == 2.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const float High = 5.3f,
            Far = 6.3f;
        var wakes = blow + 16;
        int[] bolts = [wakes + 26, wakes + 38, wakes + 54];
        var end = bolts[^1];
        // Rises and swells a little, then sinks back, as slow breathing. The frames are in rising
        // order only if blow, which equals wakes - 16, comes later than at + 52.
        Waypoint[] sleeps =
        [
            new(at, 0, High, Far),
            new(at + 26, 0, High + .12f, Far) { Stretch = Vec(1.05f, 1.07f, 1.05f) },
            new(at + 52, 0, High, Far),
            new(wakes - 16, 0, High + .12f, Far) { Stretch = Vec(1.05f, 1.07f, 1.05f) },
            new(wakes, 0, High, Far),
        ];
        // Squashed, then stretched, then settled .3 lower and tipped by -8. The last two waypoints
        // are equal, so the cloud stays still while the bolts fall.
        Waypoint[] stirs =
        [
            new(wakes, 0, High, Far) { Stretch = Vec(1.12f, .9f, 1.12f) },
            new(wakes + 6, 0, High + .2f, Far) { Stretch = Vec(.96f, 1.08f, 1) },
            new(wakes + 16, 0, High - .3f, Far - .2f) { Turn = Vec(-8, 0, 0) },
            new(end + Over, 0, High - .3f, Far - .2f) { Turn = Vec(-8, 0, 0) },
        ];
        // Body and faces are built around the same origin and follow the same waypoints, which
        // keeps the face on the cloud. The sleeping face ends at wakes, where the waking one
        // begins. The body takes both paths but skips the first of stirs, as sleeps already has a
        // waypoint on that frame.
        action
            .Thing("GreyDay", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("GreyWool", end + Over, [.. sleeps, .. stirs[1..]])
            .Thing("GreyAsleep", wakes, sleeps)
            .Thing("GreyAwake", end + Over, stirs)
            .Thud(at + 6, ArtCues.Wool)
            .Thud(at + 56, ArtCues.Wool)
            .Thud(blow, ArtCues.Pop)
            .Thud(wakes, ArtCues.Ding)
            .Thud(wakes + 10, ArtCues.Wind)
            .Blow(bolts[0], "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Blow(bolts[1], "DamageHF", power * Before / 2, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Film(at, new("AsleepCamera", blow - 30), new("SneezeCamera", wakes - 2, Alone: true), new("AwakeCamera", end + 2));
        // Each bolt shows from 3 frames before its blow to 9 after, and keeps its width until 4
        // after before thinning to a tenth. The first ends on blow + 51, just where the second
        // begins. The middle one is turned by 180, which brings its slant from the other side, and
        // the last is wider, 1.7 against 1.1.
        foreach (var (i, bolt) in bolts.Index())
            action
                .Thing("GreyBolt", bolt + 9, [Strikes(bolt - 3, i, 1), Strikes(bolt + 4, i, 1), Strikes(bolt + 9, i, .1f)])
                .Thing("GreyPuddle", bolt + 9, [new(bolt - 3, 0, .06f, Apart + .6f), new(bolt + 9, 0, .06f, Apart + .6f, .3f)])
                .Thud(bolt, ArtCues.Firework)
                .Shake(bolt, 14, i == 2 ? 2.2f : 1.3f);
        return end;

        // Bolts from both sides; the last one hits.
        static Waypoint Strikes(int frame, int i, float wide) =>
            new(frame, 0, .1f, Apart + 1.2f) { Turn = Vec(0, i % 2 * 180, 0), Stretch = Vec(wide * (i == 2 ? 1.7f : 1.1f), 1.05f, 1) };
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "GreyWool", blow);

    /// <summary>The last yellow before a storm, over the greenest grass there is.</summary>
    private static void Day(Prop prop)
    {
        prop.Sky(0xFFE27A, 0x5A7088, .5f)
            .Floor(0x4ACC7A, 0xA8E08A)
            .Hills(0xA8E08A, 0x2E8A6A, 0x5AA884, 1.1f)
            .Grove(0x7AE07A, 0x2A8A5A, 0x5A4A3A);
        // Steps of 2.39996 radians, the golden angle, spread the clouds round a ring of 13 without
        // an even pattern. Their heights repeat 8, 9.6, 11.2 and 12.8.
        for (var i = 0; i < 18; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            prop.Cloud(Vec(sin * 13, 8 + i % 4 * 1.6f, cos * 13), 2.4f, new(i % 2 == 0 ? 0x7A8AA4u : 0x94A4B8u, Shines: true), line: 0);
        }
    }

    /// <summary>
    /// Shared by Wool and by the tuft in Face, so that the forehead matches the body.
    /// </summary>
    private static readonly Paint wool = new(0xA8B0CC, Shines: true) { Light = .55f };

    /// <summary>Around its own middle, its face towards the fighter. It floats on its belly.</summary>
    private static void Wool(Prop prop)
    {
        // Places 30 balls evenly over a sphere by the golden angle, then flattens it into an oval.
        // Their sizes repeat .72, .82 and .92, which makes the outline lumpy.
        for (var i = 0; i < 30; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // Runs from .967 down to -.967 in equal steps. It stays inside -1 to 1, so the root
            // below is never taken of a negative number.
            var up = 1 - 2 * (i + .5f) / 30;
            var flat = MathF.Sqrt(1 - up * up);
            prop.Ball(Vec(sin * flat * 1.75f, up * 1.05f, cos * flat * 1.5f), new Vector3(.72f + .1f * (i % 3)), wool, columns: 14);
        }
        // Fills the middle, so that no gap shows between the outer balls.
        prop.Ball(default, Vec(1.9f, 1.2f, 1.7f), wool, columns: 18);
        foreach (var (x, z) in ((float, float)[])[(-1.1f, -.8f), (1.1f, -.8f), (-1.0f, .8f), (1.0f, .8f)])
            prop.Rod(Vec(x, -1.2f, z), Vec(x * 1.05f, -2.15f, z), .20f, 0x3E3458);
    }

    private static void Face(Prop prop, bool isAwake)
    {
        Paint face = new(0x4A3E6A, Shines: true) { Light = .6f },
            white = new(0xFFFBE0, Shines: true);
        // The wool reaches at most 1.5 + .92 = 2.42 towards the fighter, and the face 2.3 + .60 =
        // 2.9, so it stands out of the wool.
        var middle = Vec(0, -.25f, -2.3f);
        prop.Ball(middle, Vec(.86f, .98f, .60f), face, columns: 26)
            .Ball(middle + Vec(0, .95f, .25f), Vec(.75f, .45f, .5f), wool, columns: 14)
            .Ball(middle + Vec(0, -.50f, -.50f), Vec(.16f, .09f, .08f), 0xF09AB8, columns: 10, line: 0);
        // Multiplying both x and the roll by side mirrors ears, eyes and brows.
        foreach (var side in (float[])[-1, 1])
        {
            prop.Ball(middle + Vec(side * 1.15f, .35f, .2f), Vec(.52f, .18f, .20f), face, Euler(0, 0, side * -26), columns: 14);
            // The red lies .10 nearer to the viewer than the white, or the white would cover it.
            // It also sits inwards and lower, .30 against .36 and .08 against .16, which gives the
            // eye its direction.
            if (isAwake)
                prop.Ball(middle + Vec(side * .36f, .16f, -.50f), Vec(.27f, .30f, .10f), white, columns: 16, line: 0)
                    .Ball(middle + Vec(side * .30f, .08f, -.60f), Vec(.10f, .13f, .06f), new(0xE8384A, Shines: true), columns: 12, line: 0)
                    .Box(middle + Vec(side * .36f, .48f, -.54f), Vec(.32f, .075f, .08f), 0x241C3C, Euler(0, 0, side * 24), line: 0);
            else
                prop.Ball(
                    middle + Vec(side * .36f, .10f, -.56f),
                    Vec(.25f, .05f, .06f),
                    white,
                    Euler(0, 0, side * -16),
                    columns: 14,
                    line: 0
                );
        }
        // Stands outside the loop, since there is one mouth, and the bubble hangs on one side
        // only.
        if (isAwake)
            prop.Ball(middle + Vec(0, -.72f, -.44f), Vec(.26f, .13f, .08f), 0x241C3C, columns: 14, line: 0);
        else
            // It breathes out.
            prop.Ball(middle + Vec(.22f, -.66f, -.62f), new Vector3(.17f), new(0x9AE0F4, 0xFFFFFF, Shines: true), columns: 16);
    }

    /// <summary>From the belly to the ground, a little behind the opponent.</summary>
    private static void Bolt(Prop prop) =>
        prop.Plate(
                default,
                Quaternion.Identity,
                [new(0, 0), new(.62f, 1.75f), new(.16f, 1.60f), new(.72f, 3.3f), new(.10f, 3.3f), new(-.42f, 1.3f), new(.02f, 1.42f)],
                .05f,
                new(0xFFF04A, Shines: true)
            )
            .Plate(
                Vec(0, 0, -.07f),
                Quaternion.Identity,
                [new(.04f, .3f), new(.46f, 1.66f), new(.04f, 1.50f), new(.54f, 3.2f), new(.24f, 3.2f), new(-.24f, 1.42f), new(.14f, 1.55f)],
                .02f,
                new(0xFFFFFF, Shines: true),
                line: 0
            );
}
