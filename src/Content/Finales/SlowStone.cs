/*
 * Stages a finishing attack in which a huge walking creature rises far behind the fighter, arrives
 * after a cut in time, and strikes with its head. Body and head are separate models: Play moves
 * the body along one list of waypoints and derives the head's early ones from it, adding NeckHigh
 * and NeckFar, so that the neck stays at the shell. From the last step on, the head has its own
 * waypoints for looking down and striking. Two surroundings, two steps and three films are timed
 * to the same few frames, and Play returns the frame of the head's blow, from which Ending goes
 * on.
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

/// <summary>She calls a hill with a mill on its back, which slowly arrives.</summary>
public sealed class SlowStone : Finale
{
    /// <summary>Metres from its feet to where its neck begins, and how far that is before its middle.</summary>
    private const float NeckHigh = 3.0f,
        NeckFar = 2.5f;

    private static readonly Pose calls = Stand with
    {
        Hips = Vec(0, -.03f, -.04f),
        Spine = Vec(-8, 10, 0),
        Head = Vec(-6, 0, 6),
        Expression = Expression.Shout,
        LeftArm = OnHip,
        RightArm = new(Vec(.30f, .20f, .42f), Vec(1, -.8f, 0), inwards, .1f),
    };

    /// <summary>
    /// Like names, this starts from Planted and sets only parts above the hips, so she does not
    /// shift her footing between the two.
    /// </summary>
    private static readonly Pose waits = Planted with { Head = Vec(4, 0, -6), Expression = Expression.Closed };

    /// <summary>That one.</summary>
    private static readonly Pose names = Planted with
    {
        Spine = Vec(2, 16, 0),
        Head = Vec(0, -4, 6),
        Expression = Expression.Smile,
        RightArm = new(Vec(.06f, -.08f, .96f), Vec(.8f, -1, 0), down, 1, Points: 1),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "HillCamera",
            // Her, and far behind her a hill with a mill.
            [
                Metres(0, Vec(-1.7f, 1.0f, 3.2f), Vec(-.4f, 1.9f, -1), 60, 3),
                Metres(.9f, Vec(-1.5f, .8f, 3.0f), Vec(-.4f, 2.2f, -1), 62, -1),
            ]
        ),
        (
            "ArrivedCamera",
            // Past the opponent up to its head.
            [Metres(0, Vec(-2.0f, .7f, 8.4f), Vec(-.1f, 2.4f, 1), 62, -3), Metres(.8f, Vec(-2.3f, .7f, 7.8f), Vec(-.1f, 2.3f, 1), 62, 2)]
        ),
        (
            "NoseCamera",
            [
                // Between the two, without her.
                Metres(0, Vec(-2.3f, 1.3f, 1.4f), Vec(.16f, 1.7f, 3.25f), 76, 3),
                Metres(.6f, Vec(-2.2f, 1.2f, 1.4f), Vec(.16f, 1.7f, 3.25f), 74, -2),
            ]
        ),
        (
            "NoseEndCamera",
            [
                Metres(0, Vec(-2.2f, 1.1f, 1.4f), Vec(.1f, 1.8f, 3.6f), 74, -3),
                Metres(.75f, Vec(-2.1f, 1.0f, 1.4f), Vec(0, 1.7f, 4.6f), 66, 1),
            ]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("NoseEndCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("SlowMorning", static prop => Heath(prop, 0xFFE0C8, 0xF090A0, 0)),
        ("SlowEvening", static prop => Heath(prop, 0x6AD8C8, 0x14306E, 60)),
        ("SlowTortoise", Tortoise),
        ("SlowHead", Head),
    ];

    /// <summary>
    /// The name has to be one of those in Things; here it is the body alone, without the head.
    /// </summary>
    internal override (string Thing, float Metres) Keepsake => ("SlowTortoise", .46f);

    /// <summary>
    /// Pairs of equal poses are holds. She begins to point after .50 + .24 + .95 = 1.69 s and is
    /// there .10 s later.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            calls,
            (.50f, calls, Ease.Linear),
            (.24f, waits, Ease.Sine),
            (.95f, waits, Ease.Linear),
            (.10f, names, Ease.Strike),
            (1.30f, names, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Where the body comes to rest, behind the fighter, who stands at 0. The neck then starts
        // at -2.1 + 2.5 = .4, just in front of her.
        const float There = -2.1f;
        // A whole day lies between two pictures.
        var (evening, looks, end) = (at + 52, blow + 4, blow + 40);
        // It waits below the ground, climbs out between at + 14 and at + 34, and then creeps on.
        // Between evening - 1 and evening it leaps from -7.8 to -3.1, which is hidden because the
        // surroundings and the film change on that same frame. From there it is lifted to .3 twice
        // and comes down at evening + 14 and evening + 42.
        Waypoint[] way =
        [
            new(at, 0, -2.1f, -8.2f),
            new(at + 14, 0, -2.1f, -8.2f),
            new(at + 34, 0, 0, -8.2f),
            new(evening - 1, 0, 0, -7.8f),
            new(evening, .1f, .3f, There - 1) { Turn = Vec(-2, 0, 2) },
            new(evening + 14, 0, 0, There - .6f, Ease: Ease.Fall),
            new(evening + 28, -.1f, .3f, There - .3f) { Turn = Vec(-2, 0, -2) },
            new(evening + 42, 0, 0, There, Ease: Ease.Fall),
            new(end + Over, 0, 0, There),
        ];
        // Seen from the side, a slimmer neck leaves more of its face.
        Waypoint Nose(int frame, float pitch, float far, Ease ease = Ease.Sine)
        {
            var thick = frame < looks ? 1 : .78f;
            return new(frame, 0, NeckHigh, There + NeckFar, Ease: ease) { Turn = Vec(pitch, 0, 0), Stretch = Vec(thick, thick, far) };
        }
        // The head takes all but the last two of the body's waypoints and goes on with Nose from
        // evening + 42, the first one left out. For frames to keep rising, looks - 1 must come
        // after that, so blow must be later than at + 91. Before the blow the neck draws in to .8
        // of its length, then shoots out to 1.3 within eight frames; lowered by 30 degrees, the
        // nose then ends about 3.7 m ahead, just short of the opponent at 3.8.
        action
            .Thing("SlowMorning", evening, [new(at, 0, 0, 2)], isSky: true)
            .Thing("SlowEvening", end + Over, [new(evening, 0, 0, 2)], isSky: true)
            .Thing("SlowTortoise", end + Over, way)
            .Thing(
                "SlowHead",
                end + Over,
                [
                    .. way[..^2].Select(spot => spot with { Up = spot.Up + NeckHigh, Front = spot.Front + NeckFar, Turn = Vec(-8, 0, 0) }),
                    Nose(evening + 42, -6, 1),
                    Nose(looks - 1, 14, 1),
                    Nose(looks, 16, .9f),
                    Nose(looks + 12, 30, .9f),
                    Nose(end - 8, 22, .8f),
                    Nose(end, 30, 1.3f, Ease.Strike),
                    Nose(end + 10, 24, 1),
                    Nose(end + Over, 8, 1),
                ]
            )
            .Thud(at + 16, ArtCues.Stone)
            .Shake(at + 16, 20, .6f)
            .Sound(blow, FighterCues.StrikeHeavy)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Knock)
            .Film(at, new("HillCamera", evening, Alone: true), new("ArrivedCamera", looks), new("NoseCamera", end + 2));
        // These are the two frames on which the body's waypoints come down to height 0, so a
        // change to the walk must be repeated here. Each step carries half of power * Before.
        foreach (var step in (int[])[evening + 14, evening + 42])
            action
                .Thud(step, CommonCues.WallBreak)
                .Shake(step, 16, 1.6f)
                .Effect(step, step + 1, "DustBig")
                .Offset(step % 2 * 2 - 1, 0, 1)
                .Blow(step, "DamageHF", power * Before / 2, "", CommonCues.HitMedium, Calls.Hurt);
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "SlowTortoise", blow);

    /// <summary>Where nothing is in a hurry.</summary>
    private static void Heath(Prop prop, uint low, uint high, float hour)
    {
        // The sky comes before the dye and keeps its given colours; floor, hills and grove come
        // after it and are shifted by hour.
        prop.Sky(low, high, .5f)
            .Dyed(hour)
            .Floor(0xB06AA8, 0xD89AC0)
            .Hills(0xD89AC0, 0x9A5AA0, 0xC08AC0, 1.1f)
            .Grove(0xE08AC8, 0x8A4A90, 0x5E3A5C);
        // An hour of 0 means morning, with neither stars nor moon. The dye is taken back to 0
        // first, or it would tint them too.
        if (hour > 0)
            prop.Dyed(0).Stars(46).Ball(Vec(-4.5f, 8.5f, -12.5f), new Vector3(1.5f), new(0xFFF4C8, Shines: true), columns: 28, line: 0);
    }

    /// <summary>Old stone on four legs, with moss where it rains, and a mill that still turns.</summary>
    private static void Tortoise(Prop prop)
    {
        Paint shell = new(0x8A94B0, 0xC8D0DC, Shines: true) { Light = .45f },
            plate = new(0xA8B2C8, Shines: true) { Light = .45f },
            moss = new(0x6AB85A, Shines: true) { Light = .5f },
            skin = new(0x5A7A70, Shines: true) { Light = .45f };
        // Half an egg: u goes once round, v climbs from the rim to the top. At v = 0 the point
        // lies at height 2.2, up to 2.5 to the side and 2.9 to the front; at v = 1 all points meet
        // at 4.3.
        prop.Surface(
            shell,
            32,
            12,
            static (u, v) =>
            {
                var ((sin, cos), (up, flat)) = (MathF.SinCos(u * Turn), MathF.SinCos(v * Pi / 2));
                return Vec(sin * flat * 2.5f, 2.2f + up * 2.1f, cos * flat * 2.9f);
            },
            static (_, v) => v
        );
        prop.Turned(plate, Vec(0, 2.15f, 0), Quaternion.Identity, [(0, -.25f), (2.2f, -.15f), (2.72f, .05f), (2.5f, .30f)], 32);
        // Its plates, in rings.
        foreach (var (ring, count) in ((float, int)[])[(.38f, 9), (.68f, 6)])
            for (var i = 0; i < count; i++)
            {
                // ring is the height on the shell, as v is above, and also shifts the row round by
                // that part of a step. At .38 the angle is 34 degrees and the plate's middle lies
                // at about 3.35; at .68 it is 61 degrees and about 4.0.
                var ((sin, cos), (up, flat)) = (MathF.SinCos((i + ring) * Turn / count), MathF.SinCos(ring * Pi / 2));
                // The radii are .05 less than the shell's, so the plates are bedded in it and only
                // their outer halves stand out. The remainder picks moss for i = 3 and 7 in the
                // row of nine and for i = 2 in the row of six.
                prop.Ball(
                    Vec(sin * flat * 2.45f, 2.2f + up * 2.05f, cos * flat * 2.85f),
                    Vec(.62f, .50f, .30f),
                    (i * 5 + count) % 4 == 0 ? moss : plate,
                    Engine.Turn.Towards(Vec(sin * flat, up, cos * flat)),
                    roundness: .5f,
                    columns: 12
                );
            }
        // The legs end at 2.3, inside the belly plate, which reaches from 1.90 to 2.45 in its
        // middle, so no gap shows above them.
        foreach (var (x, z) in ((float, float)[])[(-1.75f, 1.7f), (1.75f, 1.7f), (-1.75f, -1.7f), (1.75f, -1.7f)])
            prop.Turned(skin, Vec(x, 0, z), Quaternion.Identity, [(.66f, 0), (.70f, .18f), (.52f, .6f), (.50f, 1.5f), (.62f, 2.3f)], 16);
        // The mill on top of it.
        prop.Turned(0xFFF4E0, Vec(0, 4.15f, 0), Quaternion.Identity, [(.72f, 0), (.62f, .8f), (.50f, 1.5f)], 14)
            .Turned(0xD9483E, Vec(0, 5.62f, 0), Quaternion.Identity, [(.62f, 0), (.34f, .42f), (0, .72f)], 14)
            .Ball(Vec(0, 5.0f, .60f), Vec(.14f, .20f, .05f), new(0xFFD86A, Shines: true), columns: 10, line: 0);
        for (var sail = 0; sail < 4; sail++)
        {
            // The sails stand at 24, 114, 204 and 294 degrees. The offset is turned by the same
            // angle as the box, which keeps each sail on its own arm, from .13 to 1.57 away from
            // the hub.
            var turn = Euler(0, 0, sail * 90 + 24);
            prop.Box(Vec(0, 5.55f, .78f) + Vector3.Transform(Vec(.10f, .85f, 0), turn), Vec(.22f, .72f, .03f), 0xF0A04B, turn);
        }
    }

    /// <summary>A neck along +z, with a friendly head at its end.</summary>
    private static void Head(Prop prop)
    {
        Paint skin = new(0x6A8A7C, 0x86A894, Shines: true) { Light = .5f };
        var face = Vec(0, .12f, 2.15f);
        // Turned by 90 degrees, the outline's height runs along +z. The neck begins .3 behind its
        // pivot, so it stays rooted in the shell when the head nods or stretches, and ends at 1.9,
        // well inside the face, which begins at 1.49.
        prop.Turned(skin, Vec(0, -.1f, -.3f), Euler(90, 0, 0), [(.46f, 0), (.40f, .8f), (.34f, 1.5f), (.40f, 2.2f)], 18)
            .Ball(face, Vec(.56f, .50f, .66f), skin, columns: 24)
            .Ball(face + Vec(0, -.20f, .36f), Vec(.44f, .26f, .42f), skin, columns: 20)
            .Box(face + Vec(0, -.20f, .56f), Vec(.29f, .018f, .20f), 0x2E3A40, line: 0);
        // Both sides are mirrored through the sign of x. Each lid is wider than its eye and
        // reaches down to .09 above the face's middle, so only the lower part of the eye, from
        // -.06, looks out.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(face + Vec(side * .44f, .14f, .22f), new Vector3(.20f), new(0xFFF0A0, Shines: true), columns: 16)
                .Ball(face + Vec(side * .55f, .12f, .32f), new Vector3(.10f), 0x1E1830, columns: 12, line: 0)
                // Heavy lids: it has been a long way.
                .Ball(face + Vec(side * .45f, .23f, .22f), Vec(.22f, .14f, .22f), skin, columns: 14);
    }
}
