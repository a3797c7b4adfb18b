/*
 * Plays a finale that puts the opponent in a toaster, heats it with three light blows and throws
 * everything out with a last heavy one. Play counts backwards from blow, which is the frame of the
 * pop, and moves toaster, lever, glow and two slices as separate things whose waypoints must
 * agree. Body has the fighter invite, press and lift to the same beats. Table, Toaster and Toast
 * build the shapes, and the names in Things and Films tie them to Play, Ending and Keepsake.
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

/// <summary>A whole breakfast: the opponent ends up in a toaster, between two slices.</summary>
public sealed class Breakfast : Finale
{
    private static readonly Pose invites = SmallBow with
    {
        Expression = Expression.Smile,
        LeftArm = new(Vec(.62f, -.06f, .62f), Vec(.6f, -1, 0), up, .06f),
    };

    /// <summary>
    /// Borrows only the left arm of HandOnHeart; the right one presses the lever down.
    /// </summary>
    private static readonly Pose presses = Stand with
    {
        Spine = Vec(10, 12, 0),
        Head = Vec(4, 0, -4),
        Expression = Expression.Calm,
        RightArm = new(Vec(.22f, -.42f, .74f), Vec(.8f, -.4f, 0), down, .08f),
        LeftArm = HandOnHeart.LeftArm,
    };

    /// <summary>
    /// Keeps the left arm of presses, so only the right arm and the body rise. It must stay below
    /// presses, since static fields are initialized in the order of the text.
    /// </summary>
    private static readonly Pose lifts = presses with
    {
        Spine = Vec(-10, 0, 0),
        Head = Vec(-14, 0, 0),
        Expression = Expression.Joy,
        RightArm = new(Vec(.34f, .84f, .30f), Vec(.8f, -.6f, 0), up, .06f),
    };

    /// <summary>
    /// Beat is a film this class does not define itself. It is listed here because Play shows it by
    /// Beat.Name between the table and the toaster.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "TableCamera",
            [
                Metres(0, Vec(-1.5f, 2.4f, -3.5f), Vec(.2f, 1.0f, 3.6f), 60, -3),
                Metres(.7f, Vec(-1.3f, 2.2f, -3.2f), Vec(.2f, 1.1f, 3.7f), 58),
            ]
        ),
        (
            "ToastCamera",
            [
                Metres(0, Vec(1.5f, 2.7f, .2f), Vec(0, 1.1f, 3.8f), 58, 3),
                Metres(.75f, Vec(1.2f, 2.5f, .6f), Vec(0, 1.2f, 3.8f), 56, -2),
                Metres(.16f, Vec(1.3f, 1.0f, .2f), Vec(0, 2.1f, 3.9f), 60, -4, Ease.Strike),
                Metres(.8f, Vec(1.4f, .9f, -.2f), Vec(0, 2.3f, 4.2f), 60),
            ]
        ),
        (
            "ToastEndCamera",
            [Metres(0, Vec(1.4f, .9f, -.2f), Vec(0, 2.2f, 4.3f), 60, -3), Metres(.75f, Vec(1.8f, 1.1f, .6f), Vec(0, 1.9f, 5.2f), 56)]
        ),
    ];

    /// <summary>
    /// Takes over on the frame where ToastCamera stops. It starts from the same camera point, (1.4,
    /// .9, -.2), with a slightly different aim, so keep the two together.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("ToastEndCamera", end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("BreakfastTable", Table),
        ("BreakfastToaster", Toaster),
        (
            "BreakfastLever",
            static prop => prop.Box(default, Vec(.20f, .07f, .16f), 0xE8484E).Rod(Vec(0, 0, .1f), Vec(0, 0, .34f), .035f, 0x8A94A8)
        ),
        ("BreakfastToast", Toast),
        ("BreakfastGlow", static prop => prop.Box(default, Vec(1.62f, .03f, .34f), new(0xFF8A3A, Shines: true), line: 0)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("BreakfastToast", .36f);

    /// <summary>
    /// The press lands at .68 and the lift at 1.58. The .90 between them is the time in the
    /// toaster, so a change here should be weighed against the 52 frames that Play puts between
    /// down and end.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            invites,
            (.56f, invites, Ease.Linear),
            (.12f, presses, Ease.Strike),
            (.80f, presses, Ease.Linear),
            (.10f, lifts, Ease.Strike),
            (.90f, lifts, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The last blow falls on blow itself, so blow is returned unchanged. The lever goes down 52
    /// frames earlier and the first camera ends at blow - 71, so blow must be later than at + 71
    /// for that camera to have any time.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Low is how deep the toaster, lever and slices start before they jump up at down. Slot is
        // the height of the glow, just under the rim of the walls at .64 + .6 = 1.24.
        const float Low = -.22f,
            Slot = 1.22f;
        // The last blow of the body is when it pops.
        var (down, end) = (blow - 52, blow);
        // The rattle has waypoints at down + 13, 21, 29, 37 and 45, tilting by 1 and -1 in turn; a
        // sixth would come at down + 53, after the squash at end - 2 = down + 50. Against the
        // toaster the lever drops from 1.0 to .34, as Low is added only while the toaster is low.
        // The three light blows share power * Before, so the division by 3 must match count.
        action
            .Thing("BreakfastTable", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "BreakfastToaster",
                end + Over,
                [
                    new(at, 0, Low, Apart),
                    new(down, 0, Low, Apart),
                    new(down + 5, 0, 0, Apart, Ease: Ease.Strike),
                    .. Enumerable
                        .Range(1, 5)
                        .Select(i => new Waypoint(down + 5 + i * 8, i % 2 * .03f, 0, Apart) { Turn = Vec(0, 0, i % 2 * 2 - 1) }),
                    new(end - 2, 0, -.05f, Apart) { Stretch = Vec(1.06f, .9f, 1.06f) },
                    new(end + 3, 0, 0, Apart, Ease: Ease.Strike) { Stretch = Vec(.95f, 1.08f, .95f) },
                    new(end + 12, 0, 0, Apart),
                ]
            )
            .Thing(
                "BreakfastLever",
                end + Over,
                [
                    new(at, -.9f, 1.0f + Low, Apart - 1.05f),
                    new(down, -.9f, 1.0f + Low, Apart - 1.05f),
                    new(down + 5, -.9f, .34f, Apart - 1.05f, Ease: Ease.Strike),
                    new(end - 2, -.9f, .34f, Apart - 1.05f),
                    new(end + 3, -.9f, 1.0f, Apart - 1.05f, Ease: Ease.Strike),
                ]
            )
            .Thing("BreakfastGlow", end + 2, [new(down + 6, 0, Slot, Apart) { Stretch = Vec(1, 1, .2f) }, new(end - 4, 0, Slot, Apart)])
            .Thud(down, ArtCues.Lever)
            .Shake(down + 4, 8, .8f)
            .Blow(down + 16, "DamageHF", power * Before / 3, "Hit_Light", CommonCues.HitMedium, Calls.Hurt, count: 3, between: .18f)
            .Thud(end, ArtCues.Ding)
            .Thud(end + 2, ArtCues.Pop)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .Effect(end, end + 1, "Burst_FFE9A0")
            .Offset(0, 1.2f, Apart)
            .Film(at, new("TableCamera", down - 19), new(Beat.Name, down + 15, Alone: true), new("ToastCamera", end + 2));
        // The slices stand at 1.02 to either side, and with a half width of .52 they leave a gap
        // of 1.0 for the opponent. In the toaster they sink from .95 to .55, then fly up and
        // outwards in mirror image. The last two waypoints are in order only while Over is above
        // 16.
        foreach (var side in (float[])[-1, 1])
            action.Thing(
                "BreakfastToast",
                end + Over,
                [
                    new(at, side * 1.02f, .95f + Low, Apart),
                    new(down, side * 1.02f, .95f + Low, Apart),
                    new(down + 5, side * 1.02f, .55f, Apart, Ease: Ease.Strike),
                    new(end, side * 1.02f, .55f, Apart),
                    new(end + 16, side * 1.5f, 3.5f, Apart + .4f, Ease: Ease.Strike) { Turn = Vec(-60, 0, side * -50) },
                    new(end + Over, side * 1.9f, 1.6f, Apart + .9f, Ease: Ease.Fall) { Turn = Vec(-200, 0, side * -130) },
                ]
            );
        return end;
    }

    /// <summary>A red and white cloth under a blue sky, and the sun is an egg.</summary>
    private static void Table(Prop prop)
    {
        const int Stripes = 15;
        const float Wide = .62f;
        var (pink, red) = (
            new Paint(0xFF9A9A, Shines: true) { Light = Worlds.GroundLight },
            new Paint(0xE8505A, Shines: true) { Light = Worlds.GroundLight }
        );
        // Both outlines are centred on zero, so they can be placed by their middle. A stripe is 24
        // long, and a square is as wide as a stripe, to cover a crossing exactly.
        Vector2[] square = [new(-Wide / 2, -Wide / 2), new(Wide / 2, -Wide / 2), new(Wide / 2, Wide / 2), new(-Wide / 2, Wide / 2)];
        Vector2[] stripe = [new(-Wide / 2, -12), new(Wide / 2, -12), new(Wide / 2, 12), new(-Wide / 2, 12)];
        prop.Sky(0xE8FAFF, 0x3AA8F0, .6f).Floor(0xFFFFFF, 0xFFF0E8);
        // Whole-number division cuts 7.5 to 7 on both sides, so i runs from -7 to 7 and gives 15
        // stripes each way, 1.24 apart.
        for (var i = -Stripes / 2; i <= Stripes / 2; i++)
        {
            // The first turn lays the plate flat; the second stripe is also turned by 90 in its
            // own plane, to run across. The heights .035, .036 and .045 differ so that overlapping
            // plates do not flicker, and the red squares come out on top.
            prop.Plate(Vec(i * Wide * 2, .035f, 0), Euler(90, 0, 0), stripe, .004f, pink, line: 0)
                .Plate(Vec(0, .036f, i * Wide * 2), Euler(90, 0, 0) * Euler(0, 0, 90), stripe, .004f, pink, line: 0);
            for (var j = -Stripes / 2; j <= Stripes / 2; j++)
                prop.Plate(Vec(i * Wide * 2, .045f, j * Wide * 2), Euler(90, 0, 0), square, .004f, red, line: 0);
        }
        // The middle of the egg in the sky. White, yolk and highlight each lie nearer to the
        // viewer than the one before, at depths 12, 11.7 and 11.4, so none hides the next.
        var egg = Vec(-2.2f, 9.2f, 12);
        // Five overlapping discs of different sizes make the uneven edge of the white.
        foreach (
            var (left, high, half) in ((float, float, float)[])
                [(0, 0, 2.3f), (-1.5f, .5f, 1.4f), (1.3f, -.7f, 1.5f), (.7f, 1.2f, 1.3f), (-.9f, -1.1f, 1.3f)]
        )
            prop.Ball(egg + Vec(left, high, 0), Vec(half, half * .9f, .2f), new(0xFFFFFF, Shines: true), columns: 28, line: 0);
        prop.Ball(egg - Vec(0, 0, .3f), Vec(1.25f, 1.25f, .3f), new(0xFFB81E, Shines: true), columns: 28, line: 0)
            .Ball(egg - Vec(.4f, -.45f, .6f), Vec(.28f, .20f, .1f), new(0xFFF0A8, Shines: true), columns: 14, line: 0);
        // What else is on the table, all around.
        for (var i = 0; i < 12; i++)
        {
            // Twelve places in a circle, turned by .3. The distance changes between 10.2 and 11.4,
            // and as the kind changes by threes, each kind stands at both distances.
            var (sin, cos) = MathF.SinCos(i * Turn / 12 + .3f);
            var at = Vec(sin, 0, cos) * (10.2f + i % 2 * 1.2f);
            switch (i % 3)
            {
                // The last point of the outline goes in to radius 0 at 2.1, a little under the rim
                // at 2.2, which closes the cup with a surface.
                case 0:
                    // Coffee, and its steam.
                    prop.Turned(
                            new(0x4A90E0, Shines: true),
                            at,
                            Quaternion.Identity,
                            [(.9f, 0), (1.25f, .2f), (1.35f, 1.2f), (1.3f, 2.2f), (1.15f, 2.2f), (0, 2.1f)],
                            20,
                            line: 0
                        )
                        .Cloud(at + Vec(0, 3.4f, 0), .9f, new(0xFFFFFF, Shines: true), line: 0);
                    break;
                // An egg in its cup: its lower end is at 2.0 - 1.1 = .9, so it sits .6 below the
                // rim at 1.5 and does not seem to float.
                case 1:
                    prop.Turned(
                            new(0xFFD23E, Shines: true),
                            at,
                            Quaternion.Identity,
                            [(.7f, 0), (.35f, .4f), (.75f, 1.2f), (.8f, 1.5f)],
                            18,
                            line: 0
                        )
                        .Ball(at + Vec(0, 2.0f, 0), Vec(.78f, 1.1f, .78f), new(0xFFE4C8, Shines: true), columns: 18, line: 0);
                    break;
                // A red pot with a white lid. The lid starts at 1.95, under the pot's upper edge
                // at 2.0, so that no gap shows.
                default:
                    prop.Turned(
                            new(0xE0384E, Shines: true),
                            at,
                            Quaternion.Identity,
                            [(1.0f, 0), (1.1f, .3f), (1.1f, 1.7f), (.9f, 2.0f)],
                            18,
                            line: 0
                        )
                        .Turned(
                            new(0xFFFFFF, Shines: true),
                            at + Vec(0, 1.95f, 0),
                            Quaternion.Identity,
                            [(1.05f, 0), (1.05f, .35f), (0, .42f)],
                            18,
                            line: 0
                        );
                    break;
            }
        }
    }

    /// <summary>Around the opponent, up to the chest.</summary>
    private static void Toaster(Prop prop)
    {
        var steel = new Paint(0x7ECAC0, Shines: true, Gloss: .9f) { Light = .5f };
        // Walls around a slot.
        static Vector2[] Wall(float half) => [new(-half, -.6f), new(half, -.6f), new(half, .6f), new(-half, .6f)];
        // The long walls are turned by 180 and 0 and the short ones by -90 and 90, so each faces
        // outwards. Together they leave the middle open, where the opponent and the slices stand.
        foreach (var side in (float[])[-1, 1])
            prop.Plate(Vec(0, .64f, side * .60f), Euler(0, 90 - side * 90, 0), Wall(1.95f), .22f, steel)
                .Plate(Vec(side * 1.82f, .64f, 0), Euler(0, side * 90, 0), Wall(.84f), .22f, 0x4AA8A8);
        // The dark strip in front is the track of the lever: it runs from .22 to 1.10, which holds
        // both lever heights in Play, .34 and 1.0. The lever is a thing of its own because it has
        // to move against the toaster.
        prop.Box(Vec(0, .08f, 0), Vec(2.02f, .09f, .90f), 0x4A5468)
            .Box(Vec(-.9f, .66f, -.82f), Vec(.05f, .44f, .02f), 0x2E3448, line: 0)
            .Ball(Vec(.9f, .55f, -.84f), Vec(.17f, .17f, .07f), 0xFFC23A);
    }

    private static void Toast(Prop prop)
    {
        // Mirrored about x = 0, so both slices can use it. The corners go round in order, with the
        // widest point, .52, near the top.
        Vector2[] slice =
        [
            new(-.42f, -.5f),
            new(.42f, -.5f),
            new(.42f, .18f),
            new(.52f, .34f),
            new(.44f, .52f),
            new(.2f, .60f),
            new(-.2f, .60f),
            new(-.44f, .52f),
            new(-.52f, .34f),
            new(-.42f, .18f),
        ];
        prop.Plate(default, Quaternion.Identity, slice, .10f, 0xB8682E);
        // The same outline at .84 on both faces leaves a brown rim as the crust. It sits at the
        // plate's surface, .10 from the middle, and would vanish inside if the slice were made
        // thicker without moving it.
        foreach (var side in (float[])[-1, 1])
            prop.Plate(
                Vec(0, 0, side * .10f),
                Quaternion.Identity,
                [.. slice.Select(static corner => corner * .84f)],
                .012f,
                0xFFD890,
                line: 0
            );
    }
}
