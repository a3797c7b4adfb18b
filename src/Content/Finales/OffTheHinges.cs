/*
 * Stages a finale in which the fighter stamps on the ground, heaves up a hatch beneath the
 * opponent and throws it off its hinges. Play sets hatch, light, bolts, blows and sounds on a line
 * of frames counted back and forward from blow, and Body has the matching stamps, heave and throw
 * in steps of its own, so the two must be retimed together. Hinge, Long and Half tie the models to
 * the waypoints: Leaf and Light are built backwards from the hinge as their origin. The cameras
 * are given inside WhenHit, and Ending adds the last one.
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

/// <summary>The fighter opens a hatch under the opponent, and its hinges break.</summary>
public sealed class OffTheHinges : Finale
{
    /// <summary>Where the hatch hangs, and how far it reaches back to the fighter's hands.</summary>
    private const float Hinge = 5.1f,
        Long = 4.4f,
        Half = 1.5f,
        Near = 2.7f;

    /// <summary>Listens: the ground sounds hollow.</summary>
    private static readonly Pose listens = Planted with { Spine = Vec(14, 0, 0), Head = Vec(12, 0, 12), Expression = Expression.Serious },
        stamps = listens with { Hips = Vec(.04f, -.05f, 0), RightLeg = new(Vec(.26f, .26f, .20f), Vec(.4f, .3f, 1), 20) };

    /// <summary>
    /// The base of heaves, which in turn is the base of throws. They must stay in this order,
    /// because static fields are set as they are written and each copies the one above it.
    /// </summary>
    private static readonly Pose grips = GuardHeavy with
    {
        Hips = Vec(0, -.44f, -.20f),
        Pelvis = Vec(34, 0, 0),
        Spine = Vec(30, 0, 0),
        Head = Vec(-4, 0, 0),
        Expression = Expression.Grit,
        LeftArm = new(Vec(.06f, -.82f, .50f), Vec(1, 0, -.3f), inwards),
        RightArm = new(Vec(.06f, -.82f, .50f), Vec(1, 0, -.3f), inwards),
    };

    /// <summary>
    /// The feet stay as in grips while the back goes from bent to upright, so the lift seems to
    /// come from the body and not from the arms alone.
    /// </summary>
    private static readonly Pose heaves = grips with
    {
        Hips = Vec(0, -.18f, -.14f),
        Pelvis = Vec(0, 0, 0),
        Spine = Vec(-6, 0, 0),
        Head = Vec(-2, 0, 0),
        LeftArm = new(Vec(.10f, -.46f, .62f), Vec(1, -.3f, -.3f), up, .8f),
        RightArm = new(Vec(.10f, -.46f, .62f), Vec(1, -.3f, -.3f), up, .8f),
    };

    private static readonly Pose throws = heaves with
    {
        Hips = Vec(0, .02f, .04f),
        Spine = Vec(-14, 0, 0),
        Head = Vec(-12, 0, 0),
        Expression = Expression.Shout,
        LeftArm = new(Vec(.44f, .84f, .20f), Vec(1, -.2f, 0), up, .1f),
        RightArm = new(Vec(.44f, .84f, .20f), Vec(1, -.2f, 0), up, .1f),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "HatchRingCamera",
            // From above: the hatch has planks, bands, and a ring.
            [
                Metres(0, Vec(1.3f, 2.7f, 3.2f), Vec(0, .75f, .35f), 58, 5),
                Metres(.75f, Vec(1.1f, 2.4f, 3.0f), Vec(0, .75f, .35f), 56, -1),
                Metres(.5f, Vec(.9f, 1.9f, 2.8f), Vec(0, .60f, .35f), 54),
            ]
        ),
        (
            "HatchLightCamera",
            // Over the fighter's shoulder at the light below.
            [
                Metres(0, Vec(1.3f, 1.35f, -2.3f), Vec(0, 1.0f, 2.2f), 56, -4),
                Metres(.65f, Vec(1.1f, 1.30f, -2.0f), Vec(0, 1.1f, 2.2f), 56, 1),
            ]
        ),
        (
            "HatchCamera",
            // From aside, while it goes as far as it can, and further.
            [
                Metres(0, Vec(7.2f, 2.3f, 2.6f), Vec(0, 1.5f, 2.0f), 62, -3),
                Metres(.30f, Vec(7.2f, 2.5f, 2.7f), Vec(0, 1.8f, 2.3f), 66, 3, Ease.Strike),
                Metres(.3f, Vec(7.2f, 2.4f, 2.8f), Vec(0, 1.9f, 2.4f), 66),
            ]
        ),
        (
            "HatchEndCamera",
            [
                Metres(0, Vec(2.5f, .7f, 1.5f), Vec(0, 2.0f, 3.6f), 66, 4),
                Metres(.25f, Vec(2.5f, .7f, 1.5f), Vec(.5f, 2.2f, 5.4f), 64, 1),
                Metres(.5f, Vec(2.3f, .7f, 1.7f), Vec(.5f, 1.7f, 5.5f), 60),
            ]
        ),
    ];

    /// <summary>
    /// Begins at end + 2, where HatchCamera stops in Play, so there is no gap between the two
    /// shots.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("HatchEndCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("HatchDawn", Dawn), ("HatchLeaf", Leaf), ("HatchLight", Light), ("HatchBolt", Bolt)];

    internal override (string Thing, float Metres) Keepsake => ("HatchBolt", .34f);

    /// <summary>
    /// The two stamps are the short strikes back into listens, done after .37 and .56. The step
    /// into heaves ends at 1.24 and the one into throws at 1.96.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            listens,
            (.18f, listens, Ease.Linear),
            (.12f, stamps, Ease.Sine),
            (.07f, listens, Ease.Strike),
            (.12f, stamps, Ease.Sine),
            (.07f, listens, Ease.Strike),
            (.12f, listens, Ease.Linear),
            (.24f, grips, Ease.Sine),
            (.22f, grips, Ease.Linear),
            (.10f, heaves, Ease.Strike),
            (.62f, heaves, Ease.Linear),
            (.10f, throws, Ease.Strike),
            (.62f, throws, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The heave comes 43 frames before blow, which at sixty frames a second is about the .72
        // that Body needs from heaves to throws. The hatch breaks away 3 frames after blow.
        var (lifts, end) = (blow - 43, blow + 3);
        // Turns the hatch about its far edge, which is the origin of Leaf, so the hinge stays in
        // place while the near edge rises by Long times the sine of the angle: 12 degrees lift it
        // by about .9, and 20 by about 1.5.
        Waypoint Opened(int frame, float degrees, Ease ease = Ease.Sine) =>
            new(frame, 0, .06f, Hinge, Ease: ease) { Turn = Vec(degrees, 0, 0) };
        // The waypoints are in order only if at comes before lifts - 6, that is blow - 49. The
        // angles 12, 10, 13 and 11 make the hatch tremble at its limit before 20 breaks it; from
        // then on the waypoints give full places, as it no longer hangs on the hinge. The knocks
        // at at + 22 and at + 34 fit the two stamps in Body at sixty frames a second. The three
        // cameras follow each other without a gap, at lifts - 8 and blow - 16.
        action
            .Thing("HatchDawn", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("HatchLight", end + Over, [new(lifts - 6, 0, 0, Hinge)])
            .Thing(
                "HatchLeaf",
                end + Over,
                [
                    Opened(at, 0),
                    Opened(lifts - 6, 0),
                    Opened(lifts + 2, 12, Ease.Strike),
                    Opened(lifts + 12, 10),
                    Opened(lifts + 24, 13),
                    Opened(blow - 6, 11),
                    Opened(blow, 20, Ease.Strike),
                    // The hatch flies off, and the opponent hangs in the air.
                    new(end + 6, -2.8f, .9f, 6.4f, Ease: Ease.Strike) { Turn = Vec(60, 0, 30) },
                    new(end + 16, -3.4f, 5.6f, 9.4f, Ease: Ease.Linear) { Turn = Vec(150, 0, 30) },
                    new(end + Over, -3.6f, 11, 13) { Turn = Vec(330, 0, 70) },
                ]
            )
            .Thud(at + 22, ArtCues.Knock)
            .Thud(at + 34, ArtCues.Knock)
            .Thud(lifts - 4, ArtCues.Lever)
            .Shake(lifts - 4, 20, 1.1f)
            // One long launch, because each new one begins on the ground.
            .Blow(lifts - 2, "DamageLaunch", power * Before, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .LeadsOn()
            .Thud(end, ArtCues.Pop)
            .Thud(end + 2, ArtCues.Stamp)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_F4FF9A")
            .Offset(0, 1.2f, Near + .6f)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Face(at, lifts - 4, Near)
                        .Camera("HatchRingCamera", at, lifts - 8, alone: true)
                        .Camera("HatchLightCamera", lifts - 8, blow - 16)
                        .Camera("HatchCamera", blow - 16, end + 2)
            );
        // The bolts appear at end - 3, which is blow, in the frame where the hatch reaches 20
        // degrees. They start at 1.3, just inside its half width of 1.5, and side mirrors both
        // path and spin.
        foreach (var side in (float[])[-1, 1])
            action.Thing(
                "HatchBolt",
                end + Over,
                [
                    new(end - 3, side * 1.3f, .2f, Hinge),
                    new(end + 14, side * 2.0f, 3.4f, Hinge - .6f, Ease: Ease.Strike) { Turn = Vec(300, 0, side * 200) },
                    new(end + Over, side * 2.6f, .2f, Hinge - 1.2f, Ease: Ease.Fall) { Turn = Vec(700, 0, side * 420) },
                ]
            );
        // The frame of the final blow; hatch, light and bolts go on until end + Over.
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "HatchBolt", blow);

    /// <summary>A green morning over violet flagstones, with old gate frames.</summary>
    private static void Dawn(Prop prop)
    {
        Paint stone = new(0x7A4AB8, Shines: true),
            torn = new(0xFFFFC8, Shines: true);
        prop.Sky(0xF4FF8A, 0x3AB88A, .5f).Floor(0x6A4AA8, 0x9A6AC8).Paved(0x4A2E88).Hills(0x9A6AC8, 0x6A3AA0, 0x8A6AC0, 1.2f);
        // Nine gates 40 degrees apart close the full circle, at 11.5 from the middle. Heights
        // repeat after three and widths after two, so the same gate comes back only after six.
        for (var i = 0; i < 9; i++)
        {
            var turn = Euler(0, i * 40 + 12, 0);
            var (high, wide) = (3.2f + i % 3 * 1.3f, 1.1f + i % 2 * .3f);
            // Measures from the foot of the gate and swings the point to its place in the ring.
            // Posts and beam use the same turn, so each gate stays square and faces the middle.
            Vector3 On(float left, float up) => Vector3.Transform(Vec(left, up, 11.5f), turn);
            // Box takes half sizes, so a post centred at half its height stands on the ground and
            // ends at the beam.
            foreach (var side in (float[])[-1, 1])
                prop.Box(On(side * wide, high / 2), Vec(.26f, high / 2, .26f), stone, turn, line: 0);
            prop.Box(On(0, high), Vec(wide + .5f, .26f, .32f), stone, turn, line: 0);
        }
        for (var i = 0; i < 12; i++)
        {
            // 2.39996 radians and the 137.5 degrees below are the same angle, once for the place
            // and once for the turn, so each long shred lies along the circle. Change one and the
            // other must follow.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            prop.Ball(Vec(sin * 14, 5 + i * .6f, cos * 14), Vec(2.4f, .22f, .5f), torn, Euler(0, i * 137.5f, 8), columns: 14, line: 0);
        }
    }

    /// <summary>It hangs at its far end; the ring lies at the fighter's feet.</summary>
    private static void Leaf(Prop prop)
    {
        Paint wood = new(0xF09A4A, Shines: true) { Light = .5f },
            plank = new(0xD87A3A, Shines: true) { Light = .5f },
            iron = 0x2E2250,
            brass = new(0x7FE0D0, Gloss: .6f);
        // Six planks at steps of .5 run from -1.25 to 1.25. Half / 6.2 gives each a half width of
        // .242 instead of .25, which leaves a thin gap between neighbours.
        for (var i = 0; i < 6; i++)
            prop.Box(Vec((i - 2.5f) * Half / 3, 0, -Long / 2), Vec(Half / 6.2f, .06f, Long / 2), i % 2 == 0 ? wood : plank);
        // The bands are thicker than the planks, .09 against .06, and .06 wider on each side, so
        // they stand out above, below and at the edges.
        foreach (var far in (float[])[.6f, 2.2f, 3.8f])
            prop.Box(Vec(0, .01f, -far), Vec(Half + .06f, .09f, .16f), iron);
        // The profile ends at the point where it began and never touches the axis, so it turns
        // into a ring with an open middle and not a disc. It lies .28 in from the near edge.
        prop.Turned(
            brass,
            Vec(0, .12f, -Long + .28f),
            Quaternion.Identity,
            [(.16f, 0), (.20f, .03f), (.16f, .06f), (.12f, .03f), (.16f, 0)],
            20
        );
    }

    /// <summary>Light from below.</summary>
    private static void Light(Prop prop)
    {
        // A little smaller than the hatch on each side and no higher than .05, so the closed
        // hatch, whose planks fill the height from 0 to .12, covers it until it is lifted.
        prop.Box(Vec(0, .03f, -Long / 2), Vec(Half - .05f, .02f, Long / 2 - .05f), new(0xF8FF8A, Shines: true), line: 0);
        // The strips lie from .4 to 4.0 behind the hinge, and with their half depth of .20 they
        // end at 4.2, within the 4.4 of the hatch.
        for (var step = 0; step < 6; step++)
            prop.Box(Vec(0, .05f, -.4f - step * .72f), Vec(Half - .3f, .012f, .20f), new(0xFFFFE0, Shines: true), line: 0);
    }

    private static void Bolt(Prop prop) =>
        prop.Rod(Vec(0, -.22f, 0), Vec(0, .22f, 0), .07f, 0x7FE0D0).Ball(Vec(0, .24f, 0), Vec(.14f, .08f, .14f), 0x7FE0D0);
}
