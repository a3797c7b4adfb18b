/*
 * Brings a giant iron up from behind the fighter, who jumps on its grip and rides it to the
 * opponent. Body moves the fighter and Play moves the iron, each without knowing of the other.
 * They stay together because both cover Way with a linear ease and because Handle fits the height
 * of the grip. Play also sets steam along the path and returns end, the frame on which the slide
 * stops and the last blow falls. Three films follow one another without a gap, and Ending names
 * the last.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>The fighter rides a giant iron over the opponent.</summary>
public sealed class HotIron : Finale
{
    /// <summary>Metres: up to its handle, and from the fighter to the opponent.</summary>
    private const float Handle = 1.72f,
        Way = Apart - 1.95f;

    /// <summary>Where the fighter stands on the iron, in leg lengths of a metre.</summary>
    private static readonly Vector3 onHandle = Vec(0, Handle, 0),
        there = Vec(0, Handle, Way);

    /// <summary>A wet finger tells whether it is hot enough.</summary>
    private static readonly Pose tests = Stand with
    {
        Spine = Vec(-2, 0, 0),
        Head = Vec(2, 0, -6),
        Expression = Expression.Serious,
        LeftArm = new(Vec(.34f, .10f, .46f), Vec(.9f, -1, 0), inwards, .9f, Points: 1),
        RightArm = new(Vec(.22f, -.90f, -.10f), Vec(.6f, 0, -1), inwards, .3f),
        LeftLeg = new(Vec(.06f, 0, 0), Vec(0, 0, 1), 4),
        RightLeg = new(Vec(.06f, 0, 0), Vec(0, 0, 1), 4),
    };

    /// <summary>
    /// The feet stand one before the other, at z .34 and -.32, because the grip runs that way. The
    /// pose is written for the ground, and Body lifts it with Moved, so that it serves both ends of
    /// the ride.
    /// </summary>
    private static readonly Pose rides = Stand with
    {
        Hips = Vec(0, -.22f, 0),
        Pelvis = Vec(6, -30, 0),
        Spine = Vec(12, 10, 0),
        Head = Vec(0, 0, 0),
        Expression = Expression.Triumph,
        LeftArm = new(Vec(.40f, .10f, .76f), Vec(.4f, -1, 0), down, .1f),
        RightArm = new(Vec(.74f, .22f, -.30f), Vec(.3f, -1, -.2f), down, .1f),
        LeftLeg = new(Vec(-.02f, 0, .34f), Vec(.6f, 0, 1), 30),
        RightLeg = new(Vec(.02f, 0, -.32f), Vec(.8f, 0, .6f), 70),
    };

    /// <summary>
    /// Kept in a field because Films lists it and Ending needs its name; the two cannot drift
    /// apart.
    /// </summary>
    private static readonly (string Name, CameraKey[] Keys) away = AwayOver("IronAwayCamera", Vec(2.4f, 2.3f, 1.3f), Vec(0, 1.4f, 4.4f));

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "IronSlideCamera",
            // The opponent's view of the iron.
            [
                Metres(0, Vec(2.3f, .9f, 7.4f), Vec(.1f, 1.7f, 1.8f), 50, 3),
                Metres(.35f, Vec(2.4f, .8f, 7.5f), Vec(.1f, 1.8f, 2.2f), 50),
                Metres(.45f, Vec(2.7f, .8f, 7.9f), Vec(0, 1.9f, 3.0f), 50, -3),
            ]
        ),
        away,
    ];

    /// <summary>
    /// Takes over at end + 4, the frame where Play stops IronSlideCamera.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => (away.Name, end + 4);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("IronYard", Yard),
        ("IronGiant", Iron),
        ("IronSteam", static prop => prop.Cloud(default, .8f, new(0xFFFFFF, Shines: true) { Light = .9f }, line: 0)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("IronGiant", .42f);

    /// <summary>
    /// The ride is the one linear step of .46, and it goes with the iron's linear slide of 27
    /// frames, from blow + 5 to end. Another ease or length on one side alone would let the feet
    /// slip off the grip. The .08 before it keeps the fighter still while the iron rests from blow
    /// to blow + 5.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            tests,
            (.85f, tests, Ease.Linear),
            (.16f, rides.Moved(onHandle), Ease.Strike),
            (.08f, rides.Moved(onHandle), Ease.Linear),
            (.46f, rides.Moved(there), Ease.Linear),
            (.36f, rides.Moved(there), Ease.Linear),
            // Off again before the picture is back in the ring.
            (.28f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + 32;
        // The iron's first key is one frame after the Beat film stops, so it does not spoil the
        // test with the finger. It shoots in from 9 behind, stands under the fighter for five
        // frames, then slides. Its point is about 1.71 ahead of its origin, so at Way, 1.95 short
        // of the opponent's place, the point stops about .24 before it. The height of .05 keeps
        // the sole just over the check in Yard, whose top is at .044.
        action
            .Thing("IronYard", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "IronGiant",
                end + Over,
                [
                    new(blow - 9, 0, .05f, -9),
                    new(blow, 0, .05f, 0, Ease: Ease.Strike),
                    new(blow + 5, 0, .05f, 0),
                    new(end, 0, .05f, Way, Ease: Ease.Linear),
                    new(end + 4, 0, .05f, Way) { Stretch = Vec(1.05f, .94f, 1) },
                    new(end + 12, 0, .05f, Way),
                    new(end + Over, 0, .05f, Way),
                ]
            );
        for (var i = 0; i < 9; i++)
        {
            // A puff every 4 frames, right and left by turns; the ninth starts at blow + 32, which
            // is end.
            var (from, side) = (blow + i * 4, i % 2 == 0 ? 1 : -1);
            // Eight and not nine, so that the last puff, i = 8, gets all the way to Way. Without
            // the f the division would be whole, and the first eight would all stay at -1.4.
            var front = Mix(-1.4f, Way, i / 8f);
            // Swells from .2 to .9 in ten frames, then shrinks to .1 by its last frame, so that it
            // does not vanish at full size.
            action.Thing(
                "IronSteam",
                from + 22,
                [
                    new(from, side * .9f, .3f, front, .2f),
                    new(from + 10, side * 1.5f, .9f, front, .9f, Ease.Strike),
                    new(from + 22, side * 1.8f, 1.9f, front - .2f, .1f),
                ]
            );
        }
        // The heavy blow, the cloth, the burst and the big shake share end, when the iron stops;
        // the light blow comes 8 frames sooner, while it still slides. Offset comes straight after
        // the Effect it places, so keep that order.
        action
            .Thud(at + 26, ArtCues.Drop)
            .Thud(blow, ArtCues.Stone)
            .Thud(blow + 8, ArtCues.Wind)
            .Thud(end, ArtCues.Cloth)
            .Shake(blow, 30, 1)
            .Blow(end - 8, "DamageHF", power * Before, "Hit_Light", CommonCues.HitLight, Calls.Hurt)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_FFFFFF")
            .Offset(0, .8f, Apart)
            .Shake(end, 30, 2.2f)
            .Film(at, new(Beat.Name, blow - 10, Alone: true), new("IronSlideCamera", end + 4));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "IronGiant", blow, .5f, rests: 1.8f);

    /// <summary>Sheets on washing lines, and the ground is a sheet too.</summary>
    internal static void Yard(Prop prop)
    {
        prop.Sky(0xA8DCF4, 0x3A90DC, .6f).Floor(0xBCD4EC, 0xD4E4F4).Hills(0xD4E4F4, 0x7AC88A, 0xA0D8B0, 1);
        uint[] cloths = [0xF0806A, 0xFFFFFF, 0x6AB0E0, 0xFFD070, 0xFFFFFF, 0xB08AD0];
        for (var i = 0; i < 26; i++)
        {
            // A step of 360 / 26 is about 13.8 degrees. Distances of 9.5 and 12 by turns let the
            // far sheets fill the gaps between the near ones.
            var (turn, away) = (Euler(0, i * 360f / 26, 0), i % 2 == 0 ? 9.5f : 12);
            // Takes a point in the plane of one sheet, x along it and y up, and turns it into the
            // yard, so that cloth, line and post stay together.
            Vector3 At(float x, float y) => Vector3.Transform(Vec(x, y, away), turn);
            // The outline counts from the sheet's middle at 2.2. The upper corners come to 3.2,
            // just under the line at 3.25, and between them the cloth sags to 3.08.
            prop.Plate(
                    At(0, 2.2f),
                    turn,
                    [new(-.95f, -1.2f), new(.95f, -1.05f), new(1.0f, 1), new(0, .88f), new(-1.0f, 1)],
                    .02f,
                    new(cloths[i % 6], Shines: true),
                    line: 0
                )
                .Rod(At(-1.4f, 3.25f), At(1.4f, 3.25f), .02f, new(0x8A7A98, Shines: true), line: 0)
                .Rod(At(1.35f, 0), At(1.35f, 3.5f), .05f, new(0xB88A60, Shines: true), line: 0);
        }
        // A thin blue check, to show how it slides.
        for (var i = -9; i <= 9; i++)
            prop.Box(Vec(i * 1.1f, .04f, 0), Vec(.03f, .004f, 11), new(0x9AC0E8, Shines: true) { Light = Worlds.GroundLight }, line: 0)
                .Box(Vec(0, .04f, i * 1.1f), Vec(11, .004f, .03f), new(0x9AC0E8, Shines: true) { Light = Worlds.GroundLight }, line: 0);
    }

    /// <summary>Its point ahead.</summary>
    private static void Iron(Prop prop)
    {
        Paint steel = new(0xB8C4DC, 0xF0F6FF, Gloss: .8f),
            red = new(0xE8503A),
            wood = new(0xC88A52);
        // Round behind and sharp ahead, from below to above.
        void Shell(Paint paint, float foot, params Vector2[] outline)
        {
            // In an outline, x is the size of the ring at that level and y its height over foot.
            // The points become three-dimensional only because CatmullRom is used on such points
            // here.
            var points = outline.Select(static point => new Vector3(point, 0)).ToArray();
            prop.Surface(
                paint,
                36,
                outline.Length * 3,
                (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos(u * Maths.Turn);
                    var point = CatmullRom(points, v);
                    // The second factor makes the point. It is 0 at u = 0 and u = 1, straight
                    // ahead, and 1 at u = .5, behind, where the shell stays round. Max is needed
                    // because the sine of Pi can come out a hair below zero, and a negative number
                    // to the power .8 is not a number.
                    var wide = 1.06f * sin * MathF.Pow(MathF.Max(0, MathF.Sin(u * Pi)), .8f);
                    // The .36 shifts the ring forward: at full size it reaches 1.64 ahead but only
                    // .92 behind.
                    return Vec(wide * point.X, foot + point.Y, (1.28f * cos + .36f) * point.X);
                }
            );
        }
        // This outline starts at x = 0 and so closes the sole; the red one ends at x = 0 and
        // closes the top. Red begins at .20, under the steel's upper edge at .22, and the overlap
        // hides the seam.
        Shell(steel, 0, new(0, 0), new(1.02f, .01f), new(1.04f, .10f), new(1.02f, .20f), new(.9f, .22f));
        Shell(red, .20f, new(.93f, 0), new(.94f, .14f), new(.84f, .40f), new(.62f, .58f), new(.30f, .66f), new(0, .67f));
        Vector3 low = Vec(0, .80f, .50f),
            high = Vec(0, 1.52f, .62f),
            end = Vec(0, 1.52f, -.78f),
            foot = Vec(0, .80f, -.72f);
        // The grip lies at 1.52 and is .17 thick from its middle, so with the lift of .05 in Play
        // its top is at 1.74, close to Handle at 1.72. If one moves, the fighter floats or sinks
        // unless the other follows.
        prop.Rod(low, high, .11f, steel).Rod(foot, end, .11f, steel).Rod(high, end, .17f, wood);
        // Slightly thicker than the grip, .19 against .17, to cover the ends where the rods meet.
        foreach (var corner in (Vector3[])[high, end])
            prop.Ball(corner, new Vector3(.19f), wood, columns: 14);
    }
}
