/*
 * Plays a finale in which the fighter pulls the moon down from the sky, looks away as if nothing
 * had happened, and has it drop on the opponent twice. Body holds the poses, and Play moves
 * lantern and face along one shared path, adds blows, sounds and cameras, and returns the frame of
 * the second drop. Moon and Face build parts around the same middle, so they fit only while they
 * share that path. The strings in Things and Films are what Play, Ending, Keepsake and Answer
 * refer to.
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

/// <summary>She takes the moon for a lantern, and it lands on the opponent.</summary>
public sealed class BorrowedMoon : Finale
{
    private static readonly Pose reaches = Stand with
    {
        Spine = Vec(-8, -10, 0),
        Head = Vec(-16, 0, 0),
        Expression = Expression.Joy,
        RightArm = new(Vec(.12f, .80f, .34f), Vec(.8f, -.2f, .2f), forwards, .1f),
        LeftArm = new(Vec(.40f, -.60f, -.20f), Vec(.5f, -.2f, -1), inwards, .2f),
    };

    /// <summary>
    /// Takes the left arm from reaches, so a change there shows here too; the rest of what reaches
    /// sets is replaced. It has to stay below reaches, as static fields are initialized in the
    /// order of the text.
    /// </summary>
    private static readonly Pose pulls = reaches with
    {
        Hips = Vec(0, -.16f, -.04f),
        Spine = Vec(12, 14, 0),
        Head = Vec(-8, 0, 4),
        Expression = Expression.Grit,
        RightArm = new(Vec(.18f, -.34f, .40f), Vec(.8f, -.6f, -.4f), inwards, 1),
        LeftLeg = new(Vec(.18f, 0, .26f), Vec(.4f, 0, 1), 12),
        RightLeg = new(Vec(.20f, 0, -.28f), Vec(.7f, 0, 1), 40, 10),
    };

    /// <summary>Looks innocent.</summary>
    private static readonly Pose innocent = TurnAway with { Head = Vec(0, 140, 6), Expression = Expression.Wink };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "MoonTakenCamera",
            // From behind her, up to the moon.
            [
                Metres(0, Vec(1.0f, .5f, -2.3f), Vec(-.1f, 2.7f, 4.0f), 60, 4),
                Metres(.9f, Vec(.9f, .6f, -2.5f), Vec(-.1f, 2.3f, 4.0f), 62, -2),
            ]
        ),
        (
            "MoonInnocentCamera",
            // Her face, and the moon waking up behind her.
            [
                Metres(0, Vec(1.0f, 1.5f, -1.9f), Vec(.16f, 1.85f, .2f), 54, 3),
                Metres(.6f, Vec(.9f, 1.5f, -1.8f), Vec(.16f, 1.85f, .2f), 53, 1),
            ]
        ),
        (
            "MoonFallsCamera",
            [
                Metres(0, Vec(1.9f, .6f, -.1f), Vec(0, 2.3f, 3.9f), 68, -4),
                Metres(.5f, Vec(1.9f, .6f, .0f), Vec(0, 1.9f, 3.9f), 66, 2),
                Metres(.9f, Vec(1.8f, .7f, .3f), Vec(0, 1.5f, 5.0f), 58),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("MoonSky", Sky),
        ("MoonLantern", Moon),
        ("MoonAsleep", static prop => Face(prop, isAwake: false)),
        ("MoonAwake", static prop => Face(prop, isAwake: true)),
    ];

    /// <summary>
    /// Names the same film that closes Play, from the frame where Play lets go of it.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("MoonFallsCamera", end + 2);

    /// <summary>
    /// The lantern without a face, as Play adds the face as a thing of its own.
    /// </summary>
    internal override (string Thing, float Metres) Keepsake => ("MoonLantern", .36f);

    /// <summary>
    /// The pull lands at .22 + .18 + .22 + .09 = .71. The innocent pose is then held for 1.30, the
    /// longest step, while the moon hangs, wakes and falls behind her.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Hush,
            (.22f, Hush, Ease.Linear),
            (.18f, reaches, Ease.Sine),
            (.22f, reaches, Ease.Linear),
            (.09f, pulls, Ease.Strike),
            (.24f, pulls, Ease.Linear),
            (.16f, innocent, Ease.Sine),
            (1.30f, innocent, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // With blow at 100 the moon hangs at 118, wakes at 162, knocks at 180 and lands for good
        // at 200, which is returned.
        var (hangs, wakes, knocks) = (blow + 18, blow + 62, blow + 80);
        var end = knocks + 20;
        // The moon starts far off at size 1.5 and arrives above the opponent at size 1. Both hits
        // are at height 2.75, where its lower edge is at 1.55, as its radius is 1.2; between them
        // it bounces to 3.7.
        Waypoint[] way =
        [
            new(at, 0, 4.9f, 9.5f, 1.5f),
            new(blow - 4, 0, 4.9f, 9.5f, 1.5f),
            new(hangs, 0, 3.9f, Apart, 1, Ease.Strike),
            new(wakes, 0, 3.8f, Apart, 1),
            new(wakes + 8, 0, 4.3f, Apart, 1),
            new(knocks, 0, 2.75f, Apart, 1, Ease.Fall),
            new(knocks + 10, 0, 3.7f, Apart, 1),
            new(end, 0, 2.75f, Apart, 1, Ease.Fall),
            // Home again, as fast as it can.
            new(end + 26, -1.2f, 9, 9, 1, Ease.Strike) { Turn = Vec(-300, 0, 40) },
        ];
        // The faces cut the path by index: way[..4] ends and way[3..] begins with the waypoint at
        // wakes, so the faces change there without a jump. A waypoint added before that one means
        // new indexes in both. Lantern and waking face last until end + 26, to finish the flight
        // home after the last blow.
        action
            .Thing("MoonSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("MoonLantern", end + 26, way)
            .Thing("MoonAsleep", wakes, [.. way[..4]])
            .Thing("MoonAwake", end + 26, [.. way[3..]])
            .Thud(blow - 2, ArtCues.Rope)
            .Thud(hangs, ArtCues.Switch)
            .Thud(wakes, ArtCues.Ding)
            .Blow(knocks, "DamageHF", power * Before, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Thud(knocks, ArtCues.Knock)
            .Shake(knocks, 14, 1.4f)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Bell)
            .Shake(end, 26, 1.8f)
            .Film(
                at,
                new("MoonTakenCamera", blow + 24),
                new("MoonInnocentCamera", wakes - 4, Alone: true),
                new("MoonFallsCamera", end + 2)
            );
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "MoonLantern", blow);

    /// <summary>Above the clouds at night.</summary>
    private static void Sky(Prop prop)
    {
        // Light clouds with a darker one at every third place, counted from the first.
        Paint cloud = new(0xE8FAFF, Shines: true),
            shade = new(0x8AD8E8, Shines: true);
        prop.Sky(0x7AE8E0, 0x0E3A8A, .5f).Floor(0xC8F4F8, 0x7AE8E0).Stars(70, size: .09f);
        // A spiral by the golden angle whose distance grows from 8 to 14, which leaves the middle
        // free for the fighters.
        for (var i = 0; i < 26; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 8 + i * .24f;
            prop.Cloud(Vec(sin * away, .25f, cos * away), 1.3f + i % 4 * .4f, i % 3 == 0 ? shade : cloud, line: 0);
        }
        // Flat wisps for the ground inside that ring, from 1.5 to 7.3 around a point 2 ahead. They
        // are only .02 to either side of height .04, so they lie just over the floor.
        for (var i = 0; i < 30; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 1.5f + i * .2f;
            prop.Ball(Vec(sin * away, .04f, 2 + cos * away), Vec(.55f, .02f, .22f), cloud, columns: 12, line: 0);
        }
    }

    /// <summary>With a ring on top: how should one know whose it is?</summary>
    private static void Moon(Prop prop)
    {
        Paint light = new(0xFFE070, 0xFFF8D0, Shines: true),
            crater = new(0xF4C450, Shines: true),
            brass = 0xE88A3A;
        // The cap starts at 1.12, slightly inside the ball of radius 1.2, so no gap shows. The
        // ring is an outline that ends on its first point, turned round its axis and set upright;
        // its lower edge at 1.52 - .25 = 1.27 dips into the cap, which ends at 1.30.
        prop.Ball(default, new Vector3(1.2f), light, columns: 36)
            .Turned(brass, Vec(0, 1.12f, 0), Quaternion.Identity, [(.34f, 0), (.30f, .12f), (.10f, .18f)], 16)
            .Turned(brass, Vec(0, 1.52f, 0), Euler(90, 0, 0), [(.20f, -.04f), (.25f, 0), (.20f, .04f), (.16f, 0), (.20f, -.04f)], 18);
        foreach (
            var (x, y, half) in ((float, float, float)[])
                [(.72f, .52f, .17f), (-.78f, -.42f, .20f), (-.58f, .74f, .11f), (.66f, -.62f, .12f)]
        )
        {
            // Finds the depth at which the crater lies on the ball, 1.44 being 1.2 squared: for
            // (.72, .52) it is the root of .7888, about .89. A crater with x * x + y * y above
            // 1.44 would give NaN, and a new radius for the ball needs a new number here.
            var depth = MathF.Sqrt(1.44f - x * x - y * y);
            prop.Ball(Vec(x, y, -depth), Vec(half, half, .03f), crater, Engine.Turn.Towards(Vec(x, y, -depth)), columns: 14, line: 0);
        }
    }

    /// <summary>
    /// The depths near -1.13 follow the ball's surface: at (.36, .14) it lies at about -1.14. A
    /// moon of another size would swallow the face or leave it floating.
    /// </summary>
    private static void Face(Prop prop, bool isAwake)
    {
        Paint dark = new(0x4A2A5E, Shines: true),
            white = new(0xFFFFFF, Shines: true);
        // Mirrors eyes and brows through side. The pupil is .05 further out than the white, so
        // that it is not hidden in it.
        foreach (var side in (float[])[-1, 1])
        {
            if (isAwake)
                prop.Ball(Vec(side * .36f, .14f, -1.13f), Vec(.19f, .25f, .05f), white, columns: 16, line: 0)
                    .Ball(Vec(side * .34f, .08f, -1.18f), Vec(.08f, .12f, .04f), dark, columns: 12, line: 0)
                    .Box(Vec(side * .36f, .47f, -1.10f), Vec(.22f, .045f, .04f), dark, Euler(0, 0, side * 22), line: 0);
            else
                prop.Ball(Vec(side * .36f, .10f, -1.15f), Vec(.19f, .035f, .04f), dark, columns: 14, line: 0);
        }
        // One mouth for both faces, about twice as large when awake.
        prop.Ball(Vec(0, -.40f, -1.13f), isAwake ? Vec(.20f, .17f, .05f) : Vec(.09f, .07f, .05f), dark, columns: 14, line: 0);
    }
}
