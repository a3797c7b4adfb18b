/*
 * Plays a finale with lantern props around an opponent who is tossed up and later blown away. Body
 * gives the fighter's poses in seconds, while Play sets props, blows, sounds and cameras on a
 * timeline of frames and returns the frame of the last blow. Play calls props and films by the
 * names listed in Things and Films, so a name has to change in both places. Night, Flock and Bunch
 * build the props, and all three get their lanterns from Lamp.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>Paper lanterns rise from the sea, lift the opponent, and go out.</summary>
public sealed class PaperLamps : Finale
{
    /// <summary>
    /// The legs stay those of Stand. Static fields are set in the order in which they are written,
    /// so asks has to stand above breathes, and breathes above blows.
    /// </summary>
    private static readonly Pose asks = Stand with
    {
        Hips = Vec(0, -.03f, 0),
        Spine = Vec(2, 0, 6),
        Head = Vec(-6, 0, 12),
        Expression = Expression.Joy,
        LeftArm = new(Vec(-.20f, -.16f, .50f), Vec(.9f, -.8f, 0), inwards, .2f),
        RightArm = new(Vec(-.20f, -.16f, .50f), Vec(.9f, -.8f, 0), inwards, .2f),
    };

    /// <summary>
    /// Cheer's legs give way to Stand's, which the other poses here have too, so the feet keep
    /// their place from pose to pose.
    /// </summary>
    private static readonly Pose marvels = Cheer with { Hips = Vec(0, .02f, 0), LeftLeg = Stand.LeftLeg, RightLeg = Stand.RightLeg };

    private static readonly Pose breathes = asks with
    {
        Spine = Vec(-14, 0, 0),
        Head = Vec(-12, 0, 0),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.20f, -.40f, -.10f), Vec(.8f, 0, -1), inwards, .8f),
        RightArm = new(Vec(.20f, -.40f, -.10f), Vec(.8f, 0, -1), inwards, .8f),
    };

    /// <summary>
    /// Arms and legs stay as in breathes. The puff comes from the trunk: Spine swings from -14 to
    /// 20, and Head at -16 makes up for most of it, so the face stays up.
    /// </summary>
    private static readonly Pose blows = breathes with
    {
        Hips = Vec(0, -.04f, .06f),
        Pelvis = Vec(8, 0, 0),
        Spine = Vec(20, 0, 0),
        Head = Vec(-16, 0, 0),
        Expression = Expression.Surprise,
    };

    /// <summary>
    /// A film's first key stands at 0; the numbers after it are the seconds from key to key.
    /// PleaseCamera moves for .8 s, or 48 frames, and Play shows it for 46, from at to lifts - 8.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "PleaseCamera",
            [Metres(0, Vec(.9f, .7f, 3.0f), Vec(0, 1.35f, 0), 56, 4), Metres(.8f, Vec(.8f, .5f, 3.2f), Vec(0, 1.9f, 0), 60, -2)]
        ),
        ("PuffCamera", [new(0, Vec(-.55f, .78f, 1.35f), Vec(0, .80f, 0), 42, -3), new(.60f, Vec(-.46f, .80f, 1.22f), Vec(0, .80f, 0), 42)]),
        (
            "HangsCamera",
            // From the water up to the opponent.
            [
                Metres(0, Vec(-1.2f, 1.0f, .2f), Vec(0, 2.2f, 3.9f), 66, -3),
                Metres(.7f, Vec(-1.4f, .5f, .3f), Vec(0, 3.1f, 3.9f), 70, 2),
                Metres(.5f, Vec(-1.5f, .5f, .3f), Vec(0, 3.1f, 3.9f), 70),
            ]
        ),
        (
            "BedtimeCamera",
            [
                Metres(0, Vec(1.8f, .6f, -.2f), Vec(0, 2.5f, 3.9f), 66, 3),
                Metres(.35f, Vec(1.8f, .6f, -.2f), Vec(0, 2.2f, 4.1f), 64),
                Metres(.8f, Vec(1.7f, .7f, .2f), Vec(0, 1.6f, 5), 60, -2),
            ]
        ),
    ];

    /// <summary>
    /// Takes over on the frame on which Play's last film entry stops, so the two uses of end + 2
    /// have to change together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("BedtimeCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("PaperNight", Night),
        ("PaperFlock", Flock),
        ("PaperBunch", static prop => Bunch(prop, isLit: true)),
        ("PaperOut", static prop => Bunch(prop, isLit: false)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("PaperOut", .4f);

    /// <summary>
    /// Play's offsets are frames and do not follow from these seconds. Whoever changes a duration
    /// has to look at the offsets there as well.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            asks,
            (.42f, asks, Ease.Linear),
            (.20f, marvels, Ease.Sine),
            (1.00f, marvels, Ease.Linear),
            (.20f, breathes, Ease.Sine),
            (.16f, breathes, Ease.Linear),
            (.08f, blows, Ease.Strike),
            (.85f, blows, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The rise and the lift hang on at, the blowing out and the fall on blow. The waypoints of the
    /// bunch stay in order of time if blow + 4 comes after lifts + 36, so blow has to be later than
    /// at + 86.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The height of shoulders, and how far up the opponent is tossed.
        const float Shoulders = 1.35f;
        // With at = 0 and blow = 120, lifts is 54 and end is 136: the lights go out at 124 and the
        // opponent flies off at 136.
        var (lifts, end) = (at + 54, blow + 16);
        // PaperBunch ends on blow + 4, where PaperOut starts at the same place, so the swap looks
        // like lights going out; if one of these waypoints moves alone, the lanterns jump. The
        // flock starts at -13 and its lanterns are stacked up to 63 * .24 = 15.1 m, so at first
        // just the topmost few are above 0.
        action
            .Thing("PaperNight", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("PaperFlock", end + Over, [new(at, 0, -13, 2), new(end + Over, 0, 7, 2, Ease: Ease.Linear) { Turn = Vec(0, 40, 0) }])
            .Thing(
                "PaperBunch",
                blow + 4,
                [
                    new(at + 20, 1.6f, -4, Apart + 1.5f),
                    new(lifts - 4, 0, Shoulders, Apart),
                    new(lifts + 10, 0, Shoulders + .8f, Apart, Ease: Ease.Strike),
                    new(lifts + 36, 0, Shoulders + 1.45f, Apart),
                    new(blow + 4, 0, Shoulders + 1.4f, Apart),
                ]
            )
            .Thing(
                "PaperOut",
                end + Over,
                [
                    new(blow + 4, 0, Shoulders + 1.4f, Apart),
                    new(end, 0, Shoulders + 1.4f, Apart),
                    new(end + 30, 2.4f, -2.6f, Apart + 1.6f, Ease: Ease.Fall),
                ]
            )
            .Thud(at + 4, ArtCues.Ding)
            .Thud(at + 26, ArtCues.Wind)
            .Blow(lifts - 2, "DamageLaunch", power * Before, "", CommonCues.HitMedium, Calls.Hurt)
            .Thud(lifts, ArtCues.Rope)
            .Thud(blow, ArtCues.Wind)
            .Thud(blow + 4, ArtCues.Switch)
            .Effect(blow + 4, blow + 5, "Puff_C8C8E0")
            .Offset(0, 4.1f, Apart)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Film(
                at,
                new("PleaseCamera", lifts - 8, Alone: true),
                new("HangsCamera", blow - 28),
                new("PuffCamera", blow + 2, Alone: true),
                new("BedtimeCamera", end + 2)
            );
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "PaperOut", blow);

    /// <summary>The open sea, as dark as it can be with so many lights.</summary>
    private static void Night(Prop prop)
    {
        prop.Sky(0x1E5AA0, 0x080C38, .45f).Water(0x0E2E6A, 0x2A6AB0).Hills(0x1E5AA0, 0x143878, 0x1A4A90, .8f).Stars(60, size: .05f);
        // A step of 2.39996 radians, about 137.5 degrees, is the golden angle: it spreads the
        // lanterns around the circle without visible rows.
        for (var i = 0; i < 70; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            // Sizes run .16, .21, .26, .31 and start again. The last is above the .3 at which Lamp
            // adds columns, a line and an inner light.
            var size = .16f + .05f * (i % 4);
            Lamp(prop, Vec(sin * 13.5f, 1 + 11 * Chance.At(i, 3), cos * 13.5f), size, i);
        }
        // What they leave on the water.
        for (var i = 0; i < 26; i++)
        {
            // One radian more than above, so a streak does not lie in the direction of the lantern
            // with the same number. Their distances grow from 2.6 to 11.1 m, inside the lanterns'
            // 13.5.
            var (sin, cos) = MathF.SinCos(i * 2.39996f + 1);
            var away = 2.6f + i * .34f;
            prop.Ball(Vec(sin * away, .07f, cos * away), Vec(.34f, .012f, .08f), new(0xFF9A3A, Shines: true), columns: 8, line: 0);
        }
    }

    private static void Lamp(Prop prop, Vector3 at, float size, int kind, bool isLit = true)
    {
        // The first match wins: an unlit lantern ignores its kind, and kind 0, which both 5 and 3
        // divide, gets the colour for 5. The unlit colour becomes a Paint that does not shine.
        var paint =
            !isLit ? 0x5A5E8Au
            : kind % 5 == 0 ? new Paint(0xFF7A5A, Shines: true)
            : kind % 3 == 0 ? new Paint(0xFFE27A, Shines: true)
            : new Paint(0xFFA83A, Shines: true);
        // The outline starts at a radius of .62 * size, which leaves the bottom open, and closes
        // at the top. Since at is the foot, a lantern of size .46 reaches .78 m above it.
        prop.Turned(
            paint,
            at,
            Quaternion.Identity,
            [(.62f * size, 0), (.80f * size, .5f * size), (.84f * size, 1.1f * size), (.50f * size, 1.6f * size), (0, 1.7f * size)],
            size > 1 ? 32
                : size > .3f ? 18
                : 10,
            line: size > .3f ? 1 : 0
        );
        // Reaches from .12 * size below the foot to .48 * size above it, and so fills the open
        // bottom that a camera sees from below.
        if (isLit && size > .3f)
            prop.Ball(at + Vec(0, .18f * size, 0), Vec(.66f, .30f, .66f) * size, new(0xFFFBD8, Shines: true), columns: 12, line: 0);
    }

    /// <summary>All around, but never between the camera and the opponent.</summary>
    private static void Flock(Prop prop)
    {
        // Height grows with the number, so new lanterns keep coming out of the water for as long
        // as the flock climbs.
        for (var i = 0; i < 64; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 4.6f + 5.4f * Chance.At(i, 1);
            Lamp(prop, Vec(sin * away, i * .24f, cos * away), .42f + .36f * Chance.At(i, 2), i);
        }
        // The greatest one of all.
        Lamp(prop, Vec(-1.2f, 7.5f, 9.5f), 2.1f, 1);
    }

    /// <summary>Seven lanterns whose strings meet at the opponent's shoulders.</summary>
    private static void Bunch(Prop prop, bool isLit)
    {
        // The strings start around the origin, so Play can give the bunch the height of the
        // shoulders directly.
        for (var i = 0; i < 7; i++)
        {
            // Six directions lie 60 degrees apart. For i = 6 the angle is a full circle, so the
            // seventh string starts where the first one does.
            var (sin, cos) = MathF.SinCos(i * Turn / 6);
            // Places in the ring are .72 m apart and a lantern is about .77 m wide, so neighbours
            // hang at 1.15 and 1.37 in turn. The seventh goes above the middle.
            var at = i == 6 ? Vec(0, 2.0f, 0) : Vec(sin * .72f, 1.15f + .22f * (i % 2), cos * .72f);
            Lamp(prop, at, .46f, i, isLit);
            prop.Rod(Vec(sin * .12f, 0, cos * .12f), at + Vec(0, .05f, 0), .008f, 0xFFF4D8, line: 0);
        }
    }
}
