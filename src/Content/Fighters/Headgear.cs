/*
 * Puts hats, glasses and odder things on a fighter's head, built from simple solids in colours
 * that the caller picks. Most methods call Wear for a Mount, a tilted frame at a place on the
 * head, and add balls, rings, tubes and turned profiles in its measures; Mount.On opens a further
 * frame for a part with its own tilt. Others, such as the spectacles and the sprig, hand their
 * shapes to the builder directly. They all rest on the skull's centre and scale, and the
 * spectacles on HeadSolid too, so ShapeHead has to run first.
 */
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>What people wear on their heads besides the hats and hoods of the builder. All measures are head metres.</summary>
public static class Headgear
{
    /// <summary>Something on the head, or on a hat that sits there.</summary>
    public static Mount Wear(this FighterBuilder builder, Vector3 place, Quaternion lean) =>
        new(builder, builder.OnHead(place), lean, builder.HeadBone, builder.HeadScale, Limb.Loose);

    /// <summary>A band from ear to ear over the crown.</summary>
    private static void AddBow(this Mount head, float aside, float high, float lift, float back, Vector2 half, int color)
    {
        // Nine points on half an ellipse, 22.5 degrees apart. The earmuffs' .150, .160 and .018
        // give ends at x = .150 and -.150, both .018 high, and a crown at .160 + .018 = .178.
        Vector3[] way =
        [
            .. Enumerable
                .Range(0, 9)
                .Select(static i => MathF.PI * i / 8)
                .Select(angle => Vec(MathF.Cos(angle) * aside, MathF.Sin(angle) * high + lift, back)),
        ];
        head.Tube(way, _ => half, color, rows: 12, sides: 6);
    }

    /// <summary>A baker's hat: a stiff band and a risen top.</summary>
    public static void AddToque(this FighterBuilder builder, int color, int band)
    {
        var hat = builder.Wear(Vec(0, .082f, -.012f), Euler(-7, 0, 7));
        hat.PressHair(Vec(0, -.012f, 0), Vec(.128f, .150f, .130f));
        // The pairs are radius and height, from the top down. The profile starts at radius .120
        // and not on the axis, so the top stays open until the balls below fill it.
        hat.Turned(default, [(.120f, .088f), (.136f, .078f), (.140f, .040f), (.138f, 0)], color, 20);
        hat.Ring(Vec(0, .004f, 0), new(.139f, .141f), .010f, 1.7f, band, 22);
        // The middle ball reaches down to .128 - .118 * .72 = .043, well below the upper edge of
        // the band at .088, so no gap shows. The others differ in size and place, which makes the
        // top uneven.
        foreach (
            var (x, z, radius) in ((float, float, float)[])
                [(0, 0, .118f), (-.086f, .050f, .084f), (.076f, .064f, .088f), (-.070f, -.066f, .086f), (.090f, -.050f, .082f)]
        )
            hat.Ball(Vec(x, .128f, z), Vec(radius, radius * .72f, radius), color, 10);
    }

    /// <summary>Flying goggles pushed up on the front of a hat, whose band holds them.</summary>
    /// <param name="place">Of the right one.</param>
    /// <param name="steepness">Of the hat there, in degrees.</param>
    public static void AddGoggles(this Mount hat, Vector3 place, float steepness, int frame, int lens)
    {
        foreach (var side in Side.Both)
        {
            // One place serves both glasses, as its X and the yaw change sign with the side. On
            // takes the whole rotation, so hat.Lean has to be multiplied in for the glasses to
            // tilt with the hat.
            var glass = hat.On(place with { X = place.X * side.Sign }, hat.Lean * Euler(steepness, 20 * side.Sign, 0));
            glass.Ball(default, Vec(.040f, .018f, .040f), frame, 18);
            // The lens rises to .010 + .012 = .022 and the frame only to .018, so the glass stands
            // out in the middle and leaves a rim of frame around it.
            glass.Ball(Vec(0, .010f, 0), Vec(.029f, .012f, .029f), lens, 16);
        }
        // The bridge sits .008 further forward, since the front of a hat curves out between the
        // glasses.
        hat.Ball(place with { X = 0, Z = place.Z + .008f }, Vec(.014f, .008f, .010f), frame, 8, 4);
    }

    /// <summary>A soft cap with a peak, worn a little to one side.</summary>
    public static void AddPeakedCap(this FighterBuilder builder, int color, int peak, int band)
    {
        var cap = builder.Wear(Vec(0, .070f, -.010f), Euler(-9, 0, -9));
        cap.PressHair(Vec(0, -.022f, -.004f), Vec(.150f, .118f, .152f));
        // At .178 the cloth is wider than the band, which ends at .150 + .012 = .162, and so hangs
        // over it.
        cap.Ball(Vec(0, .018f, -.006f), Vec(.178f, .092f, .178f), color, 18, from: -14);
        cap.Ring(Vec(0, -.016f, 0), new(.150f, .152f), .012f, 1.7f, band, 24);
        // Centred at the front of the band, so that its rear half is hidden in the cap and only
        // the front half sticks out as a peak.
        cap.On(Vec(0, -.014f, .156f), cap.Lean * Euler(16, 0, 0)).Ball(default, Vec(.104f, .011f, .078f), peak, 14, roundness: .8f);
        // At this height the cloth ends near z = .169 and the badge at .172 + .010 = .182, so it
        // stands out by about .013.
        cap.Ball(Vec(0, .034f, .172f), Vec(.024f, .024f, .010f), Metal, 8, 4);
    }

    /// <summary>
    /// Round glasses. They are bent as the face is: eyes are drawn on it, and would leave flat lenses as soon as one looks from aside.
    /// </summary>
    public static void AddSpectacles(this FighterBuilder builder, int frame)
    {
        const float Wire = .0030f,
            Radius = .0335f,
            Level = -.026f;
        const int Corners = 20;
        var (scale, head, eye) = (builder.HeadScale, builder.HeadSolid, Vec(.0475f, Level, 0));
        foreach (var side in Side.Both)
        {
            // Each rim is a circle in the plane of the face, starting at its top, whose points are
            // then pushed forward on to the skin one by one. The last point comes round to the
            // first, which closes the ring.
            Vector3[] rim =
            [
                .. Enumerable
                    .Range(0, Corners + 1)
                    .Select(static i => MathF.SinCos(i * Turn / Corners))
                    .Select(way => Before(side.Mirror(eye.X + way.Sin * Radius, eye.Y + way.Cos * Radius, 0), Vector3.UnitZ)),
            ];
            // The normals come from the head at each rim point, so the wire turns with the skin
            // instead of lying in one plane.
            builder.AddClosedTube(
                rim,
                Vector3.UnitZ,
                Wire * scale,
                Wire * scale,
                frame,
                builder.HeadBone,
                Limb.Loose,
                .7f,
                [.. rim.Select(point => head.Normal(point))]
            );
            // The side piece starts at the outer edge of the rim. Its other points are shot from
            // the middle of the head at 60, 75 and 90 degrees from straight ahead, the last one
            // directly sideways, so it hugs the temple.
            builder.Add(
                Bar([
                    Before(side.Mirror(eye.X + Radius, Level, 0), Vector3.UnitZ),
                    .. ((float[])[60, 75, 90]).Select(angle =>
                        Before(Vec(0, Level, 0), side.Mirror(MathF.Sin(angle * Degree), 0, MathF.Cos(angle * Degree)))
                    ),
                ])
            );
        }
        // The bridge spans the inner edges of the rims, at .0475 - .0335 = .014 to either side.
        // Its middle point is shot on its own and so follows the nose.
        builder.Add(
            Bar([.. ((float[])[-1, 0, 1]).Select(share => Before(Vec(share * (eye.X - Radius), Level + .004f, 0), Vector3.UnitZ))])
        );

        // From within the head to just before its skin.
        Vector3 Before(Vector3 from, Vector3 way)
        {
            // `from` must lie inside the head and `way` must have length 1, or the distance would
            // not end on the skin. OnHead only shifts and scales, so directions need no
            // conversion.
            var skin = builder.OnHead(from) + way * head.Shoot(builder.OnHead(from), way, 0, .2f * scale);
            // The middle of the wire stays .0065 off the skin. With a half thickness of .0030 that
            // leaves a gap of .0035.
            return skin + head.Normal(skin) * .0065f * scale;
        }
        // Before returns points in the builder's space, already scaled, so here only the
        // cross-section is multiplied by scale.
        Loft Bar(Vector3[] path) =>
            new()
            {
                Path = path,
                Up = Vector3.UnitY,
                Bone = builder.HeadBone,
                Limb = Limb.Loose,
                Color = frame,
                Rows = path.Length * 2,
                Sides = 5,
                Line = .6f,
                Section = (_, turns) => Loft.Oval(turns, Wire, Wire) * scale,
            };
    }

    /// <summary>Of a helmet, below its visor: higher up it would hide the far eye.</summary>
    public static void AddBeak(this FighterBuilder builder, int color) =>
        builder.Add(
            new Loft
            {
                Path = [builder.OnHead(0, -.076f, .060f), builder.OnHead(0, -.076f, .140f), builder.OnHead(0, -.108f, .235f)],
                Up = Vector3.UnitY,
                Bone = builder.HeadBone,
                Limb = Limb.Loose,
                Part = Engine.Drawing.FigurePart.Hair,
                Color = color,
                Rows = 7,
                Sides = 10,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, Mix(.064f, .003f, t), Mix(.044f, .003f, t)) * builder.HeadScale,
            }
        );

    /// <summary>Two balls of wool and the bow that holds them.</summary>
    public static void AddEarmuffs(this FighterBuilder builder, int wool, int bow)
    {
        // With no offset and no tilt, the mount's measures are plain head measures.
        var head = builder.Wear(default, Quaternion.Identity);
        foreach (var side in Side.Both)
        {
            head.Ball(side.Mirror(.146f, -.012f, -.004f), Vec(.034f, .060f, .058f), wool);
            head.Ball(side.Mirror(.172f, -.012f, -.004f), Vec(.012f, .030f, .029f), bow, 10, 4);
        }
        // The bow ends at .150, inside the wool that reaches from .112 to .180, so its open ends
        // are hidden.
        head.AddBow(.150f, .160f, .018f, -.004f, new(.020f, .008f), bow);
    }

    /// <summary>Leaves behind the left ear.</summary>
    public static void AddSprig(this FighterBuilder builder, int leaf, int count = 5)
    {
        for (var i = 0; i < count; i++)
        {
            // Fans the leaves evenly from first to last: five stand at -36, -3, 30, 63 and 96
            // degrees. The division by count - 1 needs at least two leaves.
            var angle = Mix(-36, 96, i / (count - 1f)) * Degree;
            var way = Vec(MathF.Cos(angle) * .55f, MathF.Sin(angle), -.20f);
            var root = Vec(.122f, .050f, .040f);
            // The added offsets bend each leaf outwards and down towards its tip. Tips alternate
            // between .145 and .165 along the way, so that the fan does not end in an even arc.
            builder.Lock(
                .026f,
                [
                    root,
                    root + way * .055f,
                    root + way * .105f + Vec(.012f, -.004f, 0),
                    root + way * (.145f + .020f * (i % 2)) + Vec(.026f, -.014f, 0),
                ],
                2.4f,
                leaf,
                .5f,
                5
            );
        }
    }

    /// <summary>A beehive of straw rope, down to the brows, with its door above them and bees around it.</summary>
    public static void AddHive(this FighterBuilder builder, int straw, int door, int bee, int wing)
    {
        // Coils lie at most .040 apart in height, less than the rope's full thickness of .045, so
        // neighbours overlap and leave no gap.
        const float Rope = .0225f;
        var hive = builder.Wear(Vec(0, .078f, -.010f), Euler(-5, 0, 3));
        hive.PressHair(Vec(0, -.010f, 0), Vec(.130f, .110f, .132f));
        (float Radius, float Height)[] coils =
        [
            (.154f, .004f),
            (.170f, .042f),
            (.172f, .082f),
            (.162f, .122f),
            (.142f, .160f),
            (.112f, .194f),
            (.072f, .220f),
        ];
        // The small top coil alone gets 14 columns: its radius of .072 is the only one not above
        // .1.
        foreach (var (radius, height) in coils)
            hive.Ring(Vec(0, height, 0), new(radius), Rope, .94f, straw, radius > .1f ? 22 : 14);
        // The handle of the hive.
        hive.On(Vec(0, .262f, 0), hive.Lean * Euler(90, 0, 0)).Ring(default, new(.024f), .010f, 1, straw, 12);
        // Closes the hole in the top coil, reaching out to the middle of its rope.
        hive.Ball(Vec(0, .222f, 0), Vec(.072f, .022f, .072f), straw, 14, 6);
        // Ends at z = .198, just in front of the widest coil's .172 + .0225 = .1945, so the door
        // shows without standing off.
        hive.Ball(Vec(0, .078f, .184f), Vec(.038f, .030f, .014f), door, 16, 6);
        hive.Ball(Vec(.014f, .044f, .206f), Vec(.052f, .011f, .024f), wing, 16, 6);
        foreach (
            var (x, y, z, yaw) in ((float, float, float, float)[])
                [(.064f, .070f, .212f, -75), (-.168f, .176f, .116f, 40), (.176f, .214f, .060f, -30), (.120f, .130f, -.190f, 150)]
        )
        {
            var body = hive.On(Vec(x, y, z), hive.Lean * Euler(-12, yaw, 0));
            body.Ball(default, Vec(.019f, .018f, .027f), bee, 10, 6);
            // A belt: slightly thicker than the body, .0202 against .019, but much shorter, so it
            // shows as a stripe around the middle.
            body.Ball(Vec(0, 0, -.002f), Vec(.0202f, .0192f, .010f), door, 10, 6);
            body.Ball(Vec(0, .002f, .024f), Vec(.013f, .013f, .011f), door, 8, 6);
            // One flat ball makes both wings, as its half width of .036 passes through the body
            // and sticks out .017 on either side.
            body.Ball(Vec(0, .024f, -.004f), Vec(.036f, .0075f, .012f), wing, 10, 6);
        }
    }

    /// <summary>Waxed at both ends, and longer than the face is wide.</summary>
    public static void AddHandlebars(this FighterBuilder builder) =>
        builder.LockBothSides(
            .016f,
            [
                Vec(.000f, -.060f, .124f),
                Vec(.036f, -.070f, .123f),
                Vec(.080f, -.074f, .109f),
                Vec(.118f, -.052f, .098f),
                Vec(.124f, -.024f, .098f),
            ],
            1.15f,
            taper: .42f
        );

    /// <summary>A saucer with a candle in it, and the ring by which one carries it to bed.</summary>
    public static void AddCandlestick(this FighterBuilder builder, int brass, int wax, int flame)
    {
        var stick = builder.Wear(Vec(0, .112f, -.008f), Euler(-6, 0, -7));
        stick.PressHair(Vec(0, -.030f, 0), Vec(.150f, .060f, .150f));
        // The profile runs from the axis over the floor to the rim at .214 and back underneath. It
        // stops at radius .06, where the open middle faces the head.
        stick.Turned(
            default,
            [(0, .022f), (.090f, .020f), (.165f, .026f), (.205f, .058f), (.214f, .056f), (.176f, .010f), (.100f, -.006f), (.06f, -.006f)],
            brass,
            28
        );
        // Turned by 90 degrees to stand upright. It spans .206 to .270 from the axis and so bites
        // into the rim at .214.
        stick.On(Vec(.238f, .040f, 0), stick.Lean * Euler(90, 0, 0)).Ring(default, new(.032f), .011f, 1, brass, 14);
        stick.Turned(
            Vec(0, .018f, 0),
            [(0, .205f), (.040f, .206f), (.056f, .192f), (.056f, .10f), (.060f, .02f), (.086f, .004f), (.080f, -.006f)],
            wax,
            16
        );
        // It has been a long evening.
        foreach (var (angle, length) in ((float, float)[])[(.4f, .10f), (2.2f, .06f), (3.6f, .12f), (5.2f, .07f)])
        {
            var (sin, cos) = MathF.SinCos(angle);
            // Half of each drop sits in the candle's wall. With .55 of the length below .212 and
            // half of it above the centre, tops stay nearly level while bottoms differ: a length
            // of .10 runs from .207 down to .107.
            stick.Ball(Vec(sin * .054f, .212f - length * .55f, cos * .054f), Vec(.014f, length * .5f, .014f), wax, 8, 6);
        }
        // The radius is .002 at both ends and widest, .048, about a third of the way up, which
        // makes a drop shape. The path starts at .222, just under the top of the wax at .018 +
        // .205 = .223.
        stick.Tube(
            [Vec(0, .222f, 0), Vec(.006f, .270f, 0), Vec(.004f, .325f, 0), Vec(.022f, .385f, 0)],
            static t => new(.046f * MathF.Sin(MathF.Pow(t, .62f) * Pi) + .002f),
            flame,
            rows: 10,
            sides: 10,
            hasStart: true,
            hasEnd: true
        );
    }

    /// <summary>Knitted for a pot, with a hole for what stands up. Spoons have to be somewhere, too.</summary>
    public static void AddTeaCosy(this FighterBuilder builder, int wool, int stripe, int spoon)
    {
        var cosy = builder.Wear(Vec(0, .086f, -.012f), Euler(-9, 0, 0));
        cosy.PressHair(Vec(0, -.010f, 0), Vec(.130f, .110f, .132f));
        // The profile starts at radius .060, which leaves the hole at the top open.
        cosy.Turned(
            default,
            [(.060f, .126f), (.100f, .128f), (.138f, .108f), (.160f, .062f), (.160f, .018f), (.146f, -.006f), (.12f, .0f)],
            wool,
            16
        );
        cosy.Ring(Vec(0, .004f, 0), new(.156f), .017f, 1.2f, stripe, 16);
        cosy.Ring(Vec(0, .070f, 0), new(.158f), .011f, 1.2f, stripe, 16);
        // Curls take head measures and not those of the cosy. Its tilt of -9 degrees carries the
        // hole back to about z = -.032, so a new tilt means moving both curls as well.
        builder.Curl(Vec(0, .258f, -.034f), .092f);
        builder.Curl(Vec(.004f, .360f, -.046f), .054f);
        foreach (var side in Side.Both)
        {
            cosy.Tube(
                [side.Mirror(.060f, .130f, -.01f), side.Mirror(.150f, .205f, -.015f), side.Mirror(.215f, .262f, -.02f)],
                static _ => new(.009f),
                spoon,
                rows: 3,
                sides: 5
            );
            // The bowl's centre lies about .040 beyond the end of the handle, in a direction of 40
            // degrees like its own turn. Its half length of .048 therefore covers the joint.
            cosy.On(side.Mirror(.246f, .288f, -.02f), Euler(0, 0, 40 * side.Sign)).Ball(default, Vec(.048f, .031f, .010f), spoon, 8, 4);
        }
    }

    /// <summary>Stiff, small, and held up by a feather.</summary>
    public static void AddBandCap(this FighterBuilder builder, int cloth, int braid, int feather)
    {
        var cap = builder.Wear(Vec(-.034f, .138f, .010f), Euler(-10, 0, 12));
        cap.Turned(default, [(0, .112f), (.070f, .110f), (.088f, .098f), (.084f, .04f), (.080f, -.02f)], cloth, 20);
        cap.Ring(Vec(0, .004f, 0), new(.084f), .010f, 1.5f, braid, 16);
        // The feather starts .010 wide, swells to .044 about two thirds of the way up and ends at
        // about .025. As 2.7 stays below half a turn, the sine does not return to zero and the tip
        // stays blunt.
        cap.Tube(
            [Vec(0, .050f, .086f), Vec(0, .130f, .092f), Vec(-.010f, .210f, .080f), Vec(-.050f, .270f, .050f)],
            static t => new Vector2(1, .8f) * (.010f + .034f * MathF.Sin(MathF.Pow(t, 1.3f) * 2.7f)),
            feather,
            rows: 8,
            sides: 8,
            hasStart: true,
            hasEnd: true
        );
    }

    /// <summary>A tiny balloon on a hairpin.</summary>
    public static void AddTinyBalloon(this FighterBuilder builder, int silk, int stripe, int basket)
    {
        var (head, foot) = (builder.Wear(default, Quaternion.Identity), Vec(-.074f, .150f, .010f));
        var middle = foot + Vec(-.010f, .188f, 0);
        head.Ball(foot + Vec(0, .030f, 0), Vec(.026f, .020f, .026f), basket, 12, 8, .3f);
        head.Ball(middle, Vec(.114f, .120f, .114f), silk, 20, 8);
        // Three turns are enough for six seams and six ropes, as each ring shows on opposite sides
        // of the balloon and each turn adds two ropes.
        foreach (var turn in (float[])[0, 60, 120])
        {
            var (sin, cos) = MathF.SinCos(turn * Degree);
            // The right-hand rotation acts first: it stands the flat ring upright, and then the
            // turn swings it about the vertical. Its radii exceed the silk's by .001, so the seam
            // lies on the surface.
            head.On(middle, Euler(0, turn, 0) * Euler(90, 0, 0)).Ring(default, new(.115f, .121f), .006f, 1.6f, stripe, 20);
            // The ropes start in the basket and end inside the silk, which is about .081 wide at
            // that height against their .060, so no loose ends show.
            foreach (var side in (float[])[-1, 1])
                head.Tube(
                    [
                        foot + Vec(.022f * cos * side, .040f, .022f * sin * side),
                        foot + Vec(.060f * cos * side - .008f, .104f, .060f * sin * side),
                    ],
                    static _ => new(.003f),
                    basket,
                    rows: 2,
                    sides: 4,
                    line: .4f
                );
        }
    }

    /// <summary>Warm, folded in three, and never out of place.</summary>
    public static void AddTowel(this FighterBuilder builder, int cloth, int stripe)
    {
        var towel = builder.Wear(Vec(0, .152f, -.004f), Euler(-8, 0, 4));
        towel.PressHair(Vec(0, -.040f, 0), Vec(.150f, .040f, .150f));
        // Layers lie .034 apart and are .042 thick, so they press into each other by .008. The
        // shift of the middle one and the shrinking upwards keep the folds apart to the eye.
        foreach (var i in (int[])[0, 1, 2])
            towel.Ball(Vec(.006f * (i % 2), .034f * i, 0), Vec(.152f - .004f * i, .021f, .098f), cloth, 14, 6, .35f);
        // Each stripe is one ball through all three layers: it reaches from -.023 to .091, just
        // beyond the stack's -.021 to .089.
        foreach (var x in (float[])[-.105f, .105f])
            towel.Ball(Vec(x, .034f, 0), Vec(.013f, .057f, .100f), stripe, 14, 6, .3f);
    }

    /// <summary>Two of them, since one of them heard only half. They are held by a strap over the head.</summary>
    public static void AddEarTrumpets(this FighterBuilder builder, int brass, int inside, int strap)
    {
        var head = builder.Wear(default, Quaternion.Identity);
        head.AddBow(.127f, .124f, .026f, -.014f, new(.007f, .024f), strap);
        foreach (var side in Side.Both)
        {
            Vector3[] way =
            [
                side.Mirror(.118f, -.020f, -.004f),
                side.Mirror(.190f, -.026f, .004f),
                side.Mirror(.262f, .020f, .010f),
                side.Mirror(.300f, .100f, .020f),
            ];
            head.Tube(way, static t => new(Mix(.020f, .048f, t)), brass, rows: 8, sides: 10, hasStart: true);
            var mouth = head.On(way[^1], Euler(16, 0, -20 * side.Sign));
            // The profile runs from the axis up the inside to the rim and down the outside. It
            // ends at radius .048, the tube's own at its end, and .012 below it, so the two
            // overlap without a gap.
            mouth.Turned(
                default,
                [
                    (0, .030f),
                    (.050f, .034f),
                    (.078f, .070f),
                    (.128f, .112f),
                    (.138f, .108f),
                    (.126f, .094f),
                    (.078f, .040f),
                    (.048f, -.012f),
                ],
                brass,
                18
            );
            // Fills the throat of the horn: at height .052 the inner wall is about .064 wide, so a
            // disc of .060 just fits.
            mouth.Ball(Vec(0, .052f, 0), Vec(.060f, .010f, .060f), inside, 14, 4);
        }
    }
}
