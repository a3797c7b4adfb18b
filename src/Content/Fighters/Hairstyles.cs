/*
 * Adds hair and beards to a FighterBuilder as caps, locks, hanging tails, curls and tie rings.
 * Each public method is one style that writes straight into the builder and returns nothing; the
 * styles do not call each other, but the two full beards share Jawline and Moustache. Points have
 * x to the sides, y up and z towards the face. Locks, curls and HairTails receive them unscaled,
 * while rings and blobs are given centres and sizes already brought to the head's scale. Many
 * styles lay a HairCap first, whereas those for temples, nape, hood and chin lay none and bring
 * just their own strands.
 */
using Vortan.Content.Geometry;
using Vortan.Engine.Drawing;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Hair in a few bold shapes. All points are in head metres.</summary>
public static class Hairstyles
{
    /// <param name="underHat">Flatter, and bound where no hat sits.</param>
    public static void Ponytail(this FighterBuilder builder, bool underHat = false)
    {
        // The lower value under a hat keeps the cap from standing as high as bare hair does.
        builder.HairCap(underHat ? .126f : .132f);
        builder.SweptFringe();
        builder.SideLocks(.14f);
        // Ring and tail both start from this point, so moving it moves the whole ponytail. Under a
        // hat it drops from y .138 to .010 and goes further back, to z -.136.
        var root = underHat ? Vec(0, .010f, -.136f) : Vec(0, .138f, -.100f);
        // It rises first, unless there is a brim above it.
        float[] heights = underHat ? [-.025f, -.070f, -.130f, -.190f, -.220f] : [.070f, .075f, -.005f, -.09f, -.10f];
        // The ring takes finished sizes, hence the HeadScale on each of them. Its tilt changes
        // with the hat because the tail leaves the head at another angle there.
        builder.AddRing(
            builder.OnHead(root),
            Euler(underHat ? -84 : -52, 0, 0),
            .040f * builder.HeadScale,
            .040f * builder.HeadScale,
            .016f * builder.HeadScale,
            1.4f,
            Accent,
            builder.HeadBone,
            14
        );
        // The heights are offsets from the root, one for each point after the first, so both
        // arrays need five entries. Without a hat the tail climbs to y .138 + .075 = .213 and ends
        // at .038. The radius is .014 at both ends and swells to .100 where t^.72 is one half, at
        // about t = .38, so the tail is fullest before its middle.
        builder.Add(
            new HairTail
            {
                Points =
                [
                    root,
                    root + Vec(.05f, heights[0], -.060f),
                    root + Vec(.17f, heights[1], -.14f),
                    root + Vec(.30f, heights[2], -.20f),
                    root + Vec(.41f, heights[3], -.24f),
                    root + Vec(.54f, heights[4], -.27f),
                ],
                Radius = t => .014f + .086f * MathF.Sin(MathF.Pow(t, .72f) * Pi),
                Flatness = 1.3f,
                Stiffness = .07f,
                Gravity = .2f,
                Rows = 18,
            }
        );
    }

    /// <summary>
    /// Two bound tails, built once and mirrored, so a change to any number here alters both sides
    /// alike.
    /// </summary>
    public static void TwinTails(this FighterBuilder builder)
    {
        builder.HairCap();
        builder.Spikes();
        foreach (var side in Side.Both)
        {
            // Just the ring and the first point of the tail use this root. The later points are
            // places on the head and not offsets, so they have to be moved along with it by hand.
            var root = side.Mirror(.122f, .098f, -.035f);
            // The direction is mirrored before the turn is made from it, so that each ring faces
            // away from its own side of the head.
            var outwards = FighterBuilder.TurnTo(side.Mirror(.9f, .35f, -.2f), Vector3.UnitZ);
            builder.AddRing(
                builder.OnHead(root),
                outwards,
                .033f * builder.HeadScale,
                .033f * builder.HeadScale,
                .014f * builder.HeadScale,
                1.3f,
                Accent,
                builder.HeadBone,
                12
            );
            // The radius is .012 at both ends and reaches .076 at about t = .35. The tail first
            // goes out and up, from y .098 to .135, before it falls to -.25; that bow holds it
            // clear of the cheek.
            builder.Add(
                new HairTail
                {
                    Points =
                    [
                        root,
                        side.Mirror(.215f, .135f, -.06f),
                        side.Mirror(.285f, .040f, -.085f),
                        side.Mirror(.300f, -.10f, -.10f),
                        side.Mirror(.285f, -.25f, -.11f),
                    ],
                    Radius = t => .012f + .064f * MathF.Sin(MathF.Pow(t, .66f) * Pi),
                    Flatness = 1.2f,
                    Stiffness = .025f,
                    Gravity = .15f,
                    Segments = 5,
                    Rows = 12,
                }
            );
        }
    }

    /// <summary>One thick braid with coloured ties. It swings out and falls, or it would cover neighbours.</summary>
    /// <param name="high">Above the nape.</param>
    public static void Braid(this FighterBuilder builder, float length = .55f, float high = 0)
    {
        // Raising the root by high also brings it forwards by .35 of that: with high = .1 it goes
        // from y -.020, z -.125 to y .080, z -.090, and so stays on the skull.
        builder.HairCap();
        // The head curves forwards.
        var root = Vec(.050f, -.020f + high, -.125f + .35f * high);
        // The later points grow with length, but the first step out of the head is fixed, so a
        // short braid still clears the nape. The sine makes 6.8 bulges along the way, and 34 rows
        // give each of them five; with far fewer rows they would flatten out. Past t = .88 the
        // radius jumps from about .030 to .044 and then narrows to .008, which forms the tuft. The
        // Accent band from .82 to .89 lies over that jump.
        builder.Add(
            new HairTail
            {
                Points =
                [
                    root,
                    root + Vec(.08f, -.010f, -.050f),
                    root + Vec(length * .36f, -.10f * length - .03f, -.075f),
                    root + Vec(length * .54f, -.38f * length - .03f, -.080f),
                    root + Vec(length * .62f, -.72f * length - .03f, -.060f),
                ],
                Radius = t =>
                    t > .88f
                        ? Mix(.044f, .008f, (t - .88f) / .12f)
                        : (.050f - .014f * t) * (.78f + .36f * MathF.Abs(MathF.Sin(t * Pi * 6.8f))),
                Flatness = 1.15f,
                Stiffness = .05f,
                Gravity = .3f,
                HasWisps = false,
                Rows = 34,
                ColorAlong = t => t is > .82f and < .89f ? Accent : Hair,
            }
        );
    }

    /// <summary>Long loose hair under a hat or hood: a curtain of three moving locks.</summary>
    public static void LongBack(this FighterBuilder builder, float length, float width = .060f)
    {
        // Left, right and middle lock. The value is both the lock's place and its spread: at .075
        // the end drifts out by another .045, while the middle one at 0 hangs straight.
        foreach (float x in new[] { -.075f, .075f, 0 })
        {
            // The quotient is 1 for the outer locks and 0 for the middle one, which puts their
            // roots at z -.085 and -.105, following the round back of the head. An x beyond .075
            // would carry the root further forwards still.
            var root = Vec(x, .02f, -.105f + .02f * MathF.Abs(x) / .075f);
            // The first point does not use the root: it lies higher and further forwards, so that
            // the lock begins out of sight under the hat. The end lies at y -.08 - length. Both
            // branches of the radius give 1.01 at t = .4, so there is no step; change one and the
            // other must follow.
            builder.Add(
                new HairTail
                {
                    Points =
                    [
                        Vec(x * .8f, .110f, -.050f),
                        root + Vec(x * .15f, .020f, -.010f),
                        root + Vec(x * .3f, -.10f, -.040f),
                        root + Vec(x * .5f, -.10f - length * .45f, -.045f),
                        root + Vec(x * .6f, -.10f - length, -.03f),
                    ],
                    Radius = t => width * (t < .4f ? .85f + .4f * t : Mix(1.01f, .04f, MathF.Pow((t - .4f) / .6f, 1.4f))),
                    Flatness = 1.8f,
                    Stiffness = .03f,
                    Gravity = .3f,
                    Wind = .7f,
                    Segments = 6,
                    Rows = 10,
                    Calm = .3f,
                }
            );
        }
    }

    /// <summary>Long strands from the temples. They end above the shoulders: a raised arm would cut them off.</summary>
    public static void Tresses(this FighterBuilder builder, float length)
    {
        // The heights count from the head's origin and not from the temple, so a tress ends at y =
        // -length. Its radius grows from about .012 to .022 at t = .375 and then thins to .0006;
        // the added .02 keeps it above zero. The power of 1 - t needs t no greater than 1, or the
        // result is not a number.
        foreach (var side in Side.Both)
            builder.Add(
                new HairTail
                {
                    Points =
                    [
                        side.Mirror(.074f, .088f, .046f),
                        side.Mirror(.120f, .000f, .074f),
                        side.Mirror(.122f, -.35f * length, .092f),
                        side.Mirror(.112f, -.72f * length, .118f),
                        side.Mirror(.126f, -length, .136f),
                    ],
                    Radius = t => .030f * (MathF.Sin(MathF.Min(1, .25f + t * 2) * Pi / 2) * MathF.Pow(1 - t, .7f) + .02f),
                    Flatness = 1.7f,
                    Stiffness = .09f,
                    Gravity = .25f,
                    Wind = .5f,
                    Outwards = Vector3.UnitZ,
                    HasWisps = false,
                    Rows = 10,
                    Calm = .3f,
                }
            );
    }

    /// <summary>A wild mane that stands away from the head.</summary>
    public static void Mane(this FighterBuilder builder, float volume = 1, bool underHat = false)
    {
        // The flag stays set on the builder after this call, for other code that has to know of
        // the mane.
        builder.HasMane = true;
        builder.HairCap(underHat ? .126f : .133f);
        // This lock and the next begin at the same point a little beside the middle and fall to
        // opposite sides, which makes the parting. Move both first points together, or a gap opens
        // there.
        builder.Lock(.046f, [Vec(.03f, .145f, .05f), Vec(.085f, .132f, .090f), Vec(.128f, .050f, .084f), Vec(.134f, -.07f, .066f)]);
        builder.Lock(.050f, [Vec(.03f, .145f, .05f), Vec(-.04f, .150f, .092f), Vec(-.108f, .070f, .098f), Vec(-.132f, -.05f, .074f)]);
        // Seven tails fan out from one side of the head to the other around the back.
        for (var i = 0; i < 7; i++)
        {
            // Runs from -1 through 0 at i = 3 to 1, so the sign gives the side and the size the
            // distance from the middle.
            var a = (i / 6f - .5f) * 2;
            // A parabola that is 1 at the back of the head and 0 at both outer tails; it lifts,
            // lengthens and pushes back the tails between them.
            float middle = 1 - a * a;
            // Every second tail is .05 longer, so the ends make no straight edge. The outer ones
            // get .35, the middle one .40, and those beside the middle, i = 2 and 4, about .44.
            var length = .30f + .10f * middle + (i % 2 == 0 ? .05f : 0);
            var root = Vec(a * .075f, .070f + .040f * middle, -.030f - .050f * middle);
            // The volume scales the last three points and the radius but not the first two points,
            // so a bigger mane still grows from the same places on the skull. The fixed .03 and
            // .09 let the ends lean to +x. Both branches of the radius meet at 1 for t = .5.
            builder.Add(
                new HairTail
                {
                    Points =
                    [
                        root,
                        Vec(a * .140f, -.01f, -.070f - .070f * middle),
                        Vec(a * .170f, -length * .42f, -.080f - .080f * middle) * volume,
                        Vec(a * .170f + .03f, -length * .78f, -.085f - .070f * middle) * volume,
                        Vec(a * .15f + .09f, -length, -.10f - .05f * middle) * volume,
                    ],
                    Radius = t => .070f * volume * (t < .5f ? .72f + .56f * t : Mix(1, .05f, MathF.Pow((t - .5f) / .5f, 1.3f))),
                    Flatness = 1.6f,
                    Stiffness = .06f,
                    Gravity = .15f,
                    Wind = .8f,
                    Segments = 4,
                    // Between the others they would be hidden.
                    HasWisps = i is 0 or 6,
                    Rows = 9,
                    Calm = .35f,
                }
            );
        }
    }

    /// <summary>Short sides and a flame of hair that stands up and leans with the wind.</summary>
    public static void Flame(this FighterBuilder builder)
    {
        builder.HairCap(.126f, 4);
        // Many and slim: a few thick ones would be fingers.
        (float X, float Z, float Height, float Width)[] tongues =
        [
            (-.070f, -.045f, .050f, .052f),
            (.060f, -.060f, .050f, .052f),
            (-.010f, -.050f, .085f, .056f),
            (-.080f, .030f, .040f, .042f),
            (.072f, .020f, .052f, .046f),
            (-.034f, .020f, .084f, .046f),
            (.022f, .026f, .104f, .050f),
            (-.070f, .052f, .030f, .034f),
            (-.040f, .064f, .054f, .036f),
            (-.006f, .070f, .042f, .034f),
            (.026f, .066f, .074f, .038f),
            (.060f, .056f, .046f, .036f),
        ];
        // X and Z say where a tongue leaves the cap, and Height is what it adds above that, not
        // its top.
        foreach (var (x, z, height, width) in tongues)
        {
            // The lock starts lower and nearer the middle than its place, so its foot is sunk in
            // the hair. The tip is moved by .085 to +x whatever the side, which gives the common
            // lean: the tallest tongue, at x .022 with height .104, ends at x .107, y .249.
            builder.Lock(
                width,
                [
                    Vec(x * .8f, .070f, z * .8f),
                    Vec(x * 1.1f, .125f + height * .3f, z),
                    Vec(x * 1.1f + .025f, .130f + height * .8f, z + .004f),
                    Vec(x + .085f, .135f + height * 1.1f, z - .010f),
                ],
                1.25f,
                taper: 1.05f,
                root: .55f
            );
        }
        // The flames begin above the temples, so these narrow locks cover the sides down in front
        // of the ears.
        builder.LockBothSides(
            .027f,
            [Vec(.095f, .10f, .045f), Vec(.122f, .04f, .070f), Vec(.121f, -.035f, .066f), Vec(.106f, -.100f, .076f)],
            taper: .85f
        );
    }

    /// <summary>Locks that look out of a hood.</summary>
    public static void UnderHood(this FighterBuilder builder)
    {
        // The three locks share their first point, hidden at the rim of the hood. This one falls
        // to +x, the next to -x, and the last, of just three points, stays short on the forehead.
        builder.Lock(.036f, [Vec(-.02f, .128f, .085f), Vec(.038f, .102f, .130f), Vec(.088f, .044f, .112f), Vec(.110f, -.036f, .080f)]);
        builder.Lock(.034f, [Vec(-.02f, .128f, .085f), Vec(-.058f, .098f, .122f), Vec(-.095f, .036f, .104f), Vec(-.112f, -.054f, .074f)]);
        builder.Lock(.026f, [Vec(-.02f, .128f, .085f), Vec(-.005f, .088f, .138f), Vec(.020f, .040f, .143f)]);
    }

    /// <summary>
    /// What grows on the skin itself, from ear to ear and under the chin: between the locks of a beard one would else see a bare
    /// throat.
    /// </summary>
    private static void Jawline(this FighterBuilder builder)
    {
        // In turns: .30 of a turn is 108 degrees, the last angle in the line below. Change both
        // together, or the edge of the beard is looked up beyond its table.
        const float Ears = .30f;
        (float Angle, float Elevation)[] line = [(0, -53), (24, -50), (38, -34), (56, -16), (76, 2), (92, -4), (108, -40)];
        // The guide gets one curve for each tilt, from almost straight down up to 30 degrees, all
        // from the same centre. Their order matters, since RowAt counts along it.
        var guide = new Guide();
        float[] tilts = [-88, -60, -30, 0, 30];
        foreach (var tilt in tilts)
            guide.Add(builder.OnHead(0, -.010f, .010f), Vector3.UnitY, Vector3.UnitZ, tilt, .25f * builder.HeadScale);
        // The grid spans the jaw from ear to ear in u, and from under the chin up to the edge of
        // the beard in v. It is .011 thick up to v = .6 and thins to .004 at the edge, so that it
        // runs out into the cheek. Unlike the ring sizes, this thickness is also divided by the
        // builder's height.
        builder.Wear(
            new Grid
            {
                Solid = builder.HeadSolid,
                Guide = guide,
                Limb = Limb.Loose,
                Part = FigurePart.Hair,
                Bone = builder.HeadBone,
                Columns = 20,
                Rows = 6,
                Closed = false,
                Map = (u, v) =>
                {
                    var turns = Mix(-Ears, Ears, u);
                    // The table holds one half of the face, so the absolute angle makes both sides
                    // equal. In the middle, u = .5, the edge is at -53 degrees, which is row 1.23;
                    // v runs from row 0 up to that.
                    return new Vector2(turns, v * RowAt(FighterBuilder.Along(line, MathF.Abs(turns) * 360)));
                },
                Thickness = (_, v) => Mix(.011f, .004f, SmoothStep(.6f, 1, v)) * builder.HeadScale / builder.Height,
                Normal = point => builder.HeadSolid.Normal(point),
                Color = static (_, _) => Hair,
                Strands = 22,
                RimEnd = true,
                RimSides = true,
                RimDepth = .008f,
            }
        );

        // Turns a tilt into a place among the guide curves: -88 gives 0, -60 gives 1, -45 gives
        // 1.5 and 30 gives 4. The first gap is 28 degrees and gets its own branch; the others must
        // stay 30 apart for the second one to hold.
        float RowAt(float tilt) => tilt < tilts[1] ? (tilt - tilts[0]) / (tilts[1] - tilts[0]) : 1 + (tilt - tilts[1]) / 30;
    }

    /// <summary>It leaves the mouth free: a face without one says nothing.</summary>
    public static void Beard(this FighterBuilder builder)
    {
        // Stays set on the builder, for code that treats a bearded face differently.
        builder.HasBeard = true;
        builder.Jawline();
        // The locks come in three layers from the ears inwards. This outer pair starts at the jaw,
        // at x .094, and draws in to .038 at its tip.
        builder.LockBothSides(
            .046f,
            [Vec(.094f, -.022f, .022f), Vec(.088f, -.086f, .058f), Vec(.066f, -.150f, .084f), Vec(.038f, -.245f, .094f)],
            1.5f,
            root: .42f
        );
        // The inner pair fills the space between the outer locks and the chin, and hangs lowest of
        // all, to y -.285.
        builder.LockBothSides(
            .046f,
            [Vec(.070f, -.092f, .070f), Vec(.050f, -.146f, .096f), Vec(.024f, -.210f, .108f), Vec(.014f, -.285f, .100f)],
            1.3f
        );
        // A single lock on the middle line closes the gap that the mirrored pairs leave under the
        // lip.
        builder.Lock(.050f, [Vec(0, -.112f, .080f), Vec(0, -.160f, .108f), Vec(0, -.255f, .112f)], 1.3f);
        // Moustache puts the starting point under the nose in front of these three, so the way
        // given here begins at the second point.
        builder.Moustache([Vec(.030f, -.066f, .121f), Vec(.052f, -.084f, .112f), Vec(.064f, -.112f, .100f)]);
    }

    /// <summary>Thin, close under the nose, and hanging at both sides of the mouth.</summary>
    private static void Moustache(this FighterBuilder builder, Vector3[] way) =>
        builder.LockBothSides(.0115f, [Vec(.000f, -.064f, .124f), .. way], 1.1f, taper: .3f);

    /// <summary>A beard in two thick plaits under a moustache that hangs past them.</summary>
    public static void ForkedBeard(this FighterBuilder builder, int tie)
    {
        builder.Jawline();
        // The tips stay further apart than in Beard, at x .056 and not .038, because here each
        // side runs towards its own plait.
        builder.LockBothSides(
            .046f,
            [Vec(.094f, -.022f, .022f), Vec(.090f, -.086f, .058f), Vec(.074f, -.146f, .084f), Vec(.056f, -.220f, .098f)],
            1.5f,
            root: .42f
        );
        builder.LockBothSides(
            .046f,
            [Vec(.066f, -.092f, .072f), Vec(.050f, -.142f, .100f), Vec(.046f, -.190f, .118f), Vec(.052f, -.250f, .128f)],
            1.6f,
            taper: .4f
        );
        // Ends at y -.222, above the tips of the plaits at -.276, so that the fork stays open
        // between them.
        builder.Lock(.056f, [Vec(0, -.112f, .080f), Vec(0, -.152f, .107f), Vec(0, -.222f, .118f)], 1.8f);
        builder.Moustache([Vec(.036f, -.066f, .122f), Vec(.066f, -.096f, .112f), Vec(.088f, -.160f, .104f)]);
        foreach (var side in Side.Both)
        {
            // The plait starts inside the locks above it and swings forwards, from z .116 to .190.
            // The cast gives the list a type on which Select can be called; each point is then
            // mirrored for this side.
            builder.Lock(
                .034f,
                [
                    .. (
                        (Vector3[])
                            [Vec(.048f, -.160f, .116f), Vec(.054f, -.193f, .146f), Vec(.058f, -.228f, .172f), Vec(.056f, -.276f, .190f)]
                    ).Select(side.Mirror),
                ],
                1.05f,
                taper: .5f
            );
            // The centre lies on the way of the plait, about two thirds from its second point to
            // its third. If those points move, the tie must move too, or it hangs in the air.
            builder.AddRing(
                builder.OnHead(side.Mirror(.057f, -.217f, .165f)),
                Euler(-30, 0, 0),
                .027f * builder.HeadScale,
                .027f * builder.HeadScale,
                .010f * builder.HeadScale,
                1.7f,
                tie,
                builder.HeadBone,
                12
            );
        }
    }

    /// <summary>Short hair, every lock blown to the same side.</summary>
    public static void WindSwept(this FighterBuilder builder)
    {
        builder.HairCap(.130f);
        builder.SweptFringe();
        // Five locks begin along a slanting line over the head, from x -.06 in front to .04 at the
        // back, and all are blown to +x.
        for (var i = 0; i < 5; i++)
        {
            var a = i / 4f;
            var root = Vec(Mix(-.06f, .04f, a), .10f, Mix(.03f, -.10f, a));
            // Every other tip reaches .225 instead of .180 from its root, and the rear ones sink
            // lower, from -.035 to -.085; equal tips would look like a comb.
            builder.Lock(
                .052f,
                [
                    root,
                    root + Vec(.075f, .050f, -.020f),
                    root + Vec(.140f, .020f - .03f * a, -.045f),
                    root + Vec(.180f + .045f * (i % 2), -.035f - .05f * a, -.060f),
                ],
                1.5f,
                taper: .85f
            );
        }
        // The wind leaves the -x side bare, so one lock hangs down there in front of the ear.
        builder.Lock(.036f, [Vec(-.110f, .03f, .04f), Vec(-.126f, -.04f, .045f), Vec(-.105f, -.105f, .055f)]);
    }

    /// <summary>Two round puffs above a short fringe.</summary>
    public static void Puffs(this FighterBuilder builder, int tie)
    {
        builder.HairCap();
        builder.Bangs(.078f, arch: 5, feather: .022f);
        foreach (var side in Side.Both)
        {
            // A blob wants its centre in the figure's own space, so the offset is scaled and added
            // to the skull's centre here.
            var centre = builder.SkullCentre + side.Mirror(.135f, .125f, -.030f) * builder.HeadScale;
            builder.Add(
                new Blob
                {
                    Centre = centre,
                    Radii = Vec(.074f, .072f, .070f) * builder.HeadScale,
                    Turn = FighterBuilder.TurnTo(side.Mirror(.75f, .65f, .3f), Vector3.UnitZ),
                    Color = Hair,
                    Bone = builder.HeadBone,
                    Part = FigurePart.Hair,
                    Columns = 14,
                    Rows = 8,
                }
            );
            // The same direction as for the puff but without its forward part. The ring sits about
            // .052 from the puff's centre, towards the head and within the puff's radius of some
            // .072, so no gap shows between hair and tie.
            var outwards = FighterBuilder.TurnTo(side.Mirror(.75f, .65f, 0), Vector3.UnitZ);
            builder.AddRing(
                builder.SkullCentre + side.Mirror(.095f, .092f, -.025f) * builder.HeadScale,
                outwards,
                .046f * builder.HeadScale,
                .046f * builder.HeadScale,
                .014f * builder.HeadScale,
                1.2f,
                tie,
                builder.HeadBone,
                14
            );
        }
    }

    /// <summary>Chin-long hair, longer on the left.</summary>
    public static void SlantingBob(this FighterBuilder builder)
    {
        builder.HairCap(.134f);
        builder.Bangs(.044f, .42f);
        // Nine locks go around the back from one cheek to the other.
        for (var i = 0; i < 9; i++)
        {
            // Angle 0 is straight back, since the vector below has -cos as its z. The range of 100
            // degrees to each side leaves the face open.
            var angle = Mix(-100, 100, i / 8f) * Degree;
            // Grows with the same index as the angle: .10 at -x, .15 at the back and .20 at +x,
            // which makes the slant.
            var length = Mix(.10f, .20f, i / 8f);
            var side = Vec(MathF.Sin(angle), 0, -MathF.Cos(angle));
            // Next to the face they are finer than behind.
            builder.Lock(
                .052f - .022f * MathF.Pow(i / 4f - 1, 4),
                [
                    side * .112f + Vec(0, .05f, 0),
                    side * .142f + Vec(0, -.03f, 0),
                    side * .146f + Vec(0, -.03f - length * .6f, 0),
                    side * .118f + Vec(0, -.03f - length, .01f),
                ],
                1.9f,
                taper: .45f
            );
        }
    }

    /// <summary>Half the head is shorn; all that is left is thrown over to the other half.</summary>
    public static void HalfMane(this FighterBuilder builder)
    {
        builder.HairCap(.124f, 3);
        // This lock and the next two lie one behind the other, at z .060, .010 and -.050. Each
        // starts at +x, crosses over the top and falls at -x, so the low cap alone remains on the
        // shorn side.
        builder.Lock(
            .054f,
            [Vec(.062f, .112f, .060f), Vec(.010f, .166f, .096f), Vec(-.092f, .128f, .108f), Vec(-.146f, .010f, .082f)],
            1.4f
        );
        builder.Lock(
            .058f,
            [Vec(.066f, .112f, .010f), Vec(.010f, .178f, .030f), Vec(-.110f, .140f, .040f), Vec(-.160f, .010f, .030f)],
            1.4f
        );
        builder.Lock(
            .058f,
            [Vec(.062f, .108f, -.050f), Vec(.000f, .172f, -.050f), Vec(-.110f, .128f, -.040f), Vec(-.156f, .000f, -.030f)],
            1.4f
        );
        // Four loose tails carry the thrown hair on downwards, all at -x.
        for (var i = 0; i < 4; i++)
        {
            var z = Mix(.050f, -.110f, i / 3f);
            // The squared index makes the row bend around the skull: x goes through -.128, -.119,
            // -.093 and -.050, slowly along the side and quickly towards the nape.
            var x = Mix(-.128f, -.050f, i * i / 9f);
            // The sine lets the radius grow from about .010 at the root to its full course at t =
            // .28. From there it swells to .056 at t = .5, where both branches give 1, and thins
            // to a twentieth of that.
            builder.Add(
                new HairTail
                {
                    Points =
                    [
                        Vec(x, .075f, z),
                        Vec(x * 1.30f, -.02f, z * 1.2f),
                        Vec(x * 1.36f, -.15f, z * 1.3f),
                        Vec(x * 1.20f - .02f, -.27f - .03f * (i % 2), z * 1.2f),
                    ],
                    // Thin where it begins under the thrown locks: a flat top would be a ledge.
                    Radius = t =>
                        .056f
                        * MathF.Sin(MathF.Min(1, .15f + t * 3) * Pi / 2)
                        * (t < .5f ? .8f + .4f * t : Mix(1, .05f, MathF.Pow((t - .5f) / .5f, 1.3f))),
                    Flatness = 1.5f,
                    Stiffness = .06f,
                    Gravity = .15f,
                    Segments = 4,
                    // Between the others they would only draw cracks.
                    HasWisps = i is 0 or 3,
                    Rows = 9,
                    Calm = .3f,
                }
            );
        }
    }

    /// <summary>Short round curls all over the head.</summary>
    public static void Curls(this FighterBuilder builder, float size = .040f)
    {
        builder.HairCap(.128f);
        // Four rings climb from 6 to 74 degrees with 12, 9, 6 and 3 curls, fewer as the circles
        // get smaller.
        for (var ring = 0; ring < 4; ring++)
        {
            var elevation = Mix(6, 74, ring / 3f) * Degree;
            var count = 12 - ring * 3;
            for (var i = 0; i < count; i++)
            {
                // Each ring is turned by half a step more than the one below, so that curls sit
                // over gaps and not in columns.
                var angle = (i + ring * .5f) / count * Turn;
                // Angle 0 is the face. The limit of .62 is about 77 degrees to each side, so of
                // the lowest ring the curls at 0, 30, 60, 300 and 330 are left out and seven stay.
                if (ring == 0 && MathF.Abs(MathF.Sin(angle / 2)) < .62f)
                    continue; // the face stays free
                var way = Vec(MathF.Sin(angle) * MathF.Cos(elevation), MathF.Sin(elevation), MathF.Cos(angle) * MathF.Cos(elevation));
                // The direction has length 1, so all curls sit .122 from a point slightly above
                // and behind the head's origin. The sine varies their size by up to 18 percent,
                // and gives the same head each time it is built.
                builder.Curl(Vec(0, .026f, -.014f) + way * .122f, size * (1 + .18f * MathF.Sin(i * 2.4f + ring)));
            }
        }
    }

    /// <summary>Before each ear curls hang down, one smaller than the other.</summary>
    public static void Ringlets(this FighterBuilder builder)
    {
        // Four curls a side, each lower than the last and shrinking from .036 to .016; the small
        // shifts in x keep the string from being a straight rod.
        foreach (var side in Side.Both)
        foreach (
            var (x, y, z, size) in ((float, float, float, float)[])
                [(.118f, -.004f, .050f, .036f), (.126f, -.050f, .058f, .030f), (.120f, -.090f, .064f, .024f), (.124f, -.121f, .062f, .016f)]
        )
            builder.Curl(side.Mirror(x, y, z), size);
    }

    /// <summary>A thick plait laid around the head like a wreath.</summary>
    public static void CrownBraid(this FighterBuilder builder)
    {
        builder.HairCap(.130f);
        builder.Wings();
        const int pieces = 15;
        // The pieces stand 24 degrees apart, about .056 along the circle, and are .080 wide, so
        // they overlap into one closed wreath. With fewer of them gaps would open.
        for (var i = 0; i < pieces; i++)
        {
            var angle = i * Turn / pieces;
            // The cosine lays the wreath aslant: y .130 over the forehead and .078 at the back.
            // Euler takes degrees, so the angle is turned back from radians, and the tilt of 24 to
            // either side in turn looks like plaiting.
            builder.Add(
                new Blob
                {
                    Centre = builder.OnHead(MathF.Sin(angle) * .134f, .104f + .026f * MathF.Cos(angle), MathF.Cos(angle) * .134f - .012f),
                    Radii = Vec(.040f, .030f, .024f) * builder.HeadScale,
                    Turn = Euler(0, angle / Degree, i % 2 == 0 ? 24 : -24),
                    Color = Hair,
                    Bone = builder.HeadBone,
                    Part = FigurePart.Hair,
                    Columns = 8,
                    Rows = 4,
                }
            );
        }
    }

    /// <summary>Plaited close to the head, and tied to one thick knot that no wave undoes.</summary>
    public static void TopKnot(this FighterBuilder builder, int tie)
    {
        builder.HairCap(.122f, 2);
        // Five tight rows run from the forehead to the knot, the middle one at x = 0.
        for (var i = -2; i <= 2; i++)
        {
            var x = i * .043f;
            // Follows the round of the skull: 1 in the middle, about .92 for the next rows and .69
            // for the outer ones, which therefore lie lower.
            var side = 1 - x * x * 42;
            // The factor on x shrinks from 1.15 to .45, which draws the rows together under the
            // tie. The floor of .2 does not act at this spacing; it keeps the root from a negative
            // number if the rows are set wider.
            builder.Lock(
                .027f,
                [
                    Vec(x * 1.15f, .100f * side + .012f, .098f * MathF.Sqrt(MathF.Max(.2f, side))),
                    Vec(x * 1.12f, .142f * side + .006f, .052f),
                    Vec(x * .92f, .152f, -.010f),
                    Vec(x * .45f, .158f, -.052f),
                ],
                1.0f,
                taper: .2f,
                root: .2f
            );
        }
        // Sits just above and behind the place where the rows end, at y .158, and so covers their
        // ends.
        builder.AddRing(
            builder.OnHead(0, .168f, -.060f),
            Euler(-24, 0, 0),
            .046f * builder.HeadScale,
            .046f * builder.HeadScale,
            .016f * builder.HeadScale,
            1.3f,
            tie,
            builder.HeadBone,
            16
        );
        // One large curl makes the knot, and three smaller ones at its sides and top break its
        // round outline. All lie above the ring.
        foreach (
            var (x, y, z, size) in ((float, float, float, float)[])
                [(0, .222f, -.084f, .070f), (.040f, .206f, -.078f, .048f), (-.040f, .206f, -.078f, .048f), (.012f, .258f, -.098f, .044f)]
        )
            builder.Curl(Vec(x, y, z), size);
    }

    /// <summary>Combed down all around, and every end rolled outwards over a spoon.</summary>
    public static void FlippedBob(this FighterBuilder builder)
    {
        builder.HairCap(.134f);
        builder.Bangs(.052f, 0, 1.1f);
        for (var i = 0; i < 9; i++)
        {
            var angle = Mix(-112, 112, i / 8f) * Degree;
            var side = Vec(MathF.Sin(angle), 0, -MathF.Cos(angle));
            // The distance from the middle first shrinks from .142 to .136 and then grows to .214,
            // while the last point rises from y -.142 to -.128: that is the outward roll. It needs
            // the fifth point. The width falls from .056 at the back to .038 beside the face.
            builder.Lock(
                .056f - .018f * MathF.Pow(i / 4f - 1, 4),
                [
                    side * .108f + Vec(0, .060f, 0),
                    side * .142f + Vec(0, -.030f, 0),
                    side * .136f + Vec(0, -.098f, 0),
                    side * .168f + Vec(0, -.142f, 0),
                    side * .214f + Vec(0, -.128f, 0),
                ],
                1.7f,
                taper: .30f,
                rows: 6
            );
        }
    }

    /// <summary>All of it rolled up at the nape.</summary>
    public static void Roll(this FighterBuilder builder)
    {
        // Both halves begin at x = 0 behind the head, so they join there without a seam, and each
        // then runs forwards to below the ear.
        foreach (var side in Side.Both)
            builder.Lock(
                .058f,
                [
                    .. (
                        (Vector3[])
                            [Vec(0, .030f, -.150f), Vec(.060f, .020f, -.146f), Vec(.112f, -.010f, -.100f), Vec(.122f, -.030f, -.040f)]
                    ).Select(side.Mirror),
                ],
                1.1f,
                taper: .5f
            );
    }

    /// <summary>A free chin between two brushes.</summary>
    public static void MuttonChops(this FighterBuilder builder)
    {
        // The outer brush turns outwards at its end, from x .106 to .128.
        builder.LockBothSides(
            .050f,
            [Vec(.106f, .020f, .030f), Vec(.112f, -.050f, .050f), Vec(.106f, -.108f, .064f), Vec(.128f, -.158f, .066f)],
            1.5f,
            taper: .45f,
            root: .3f
        );
        // A finer brush fills the cheek in front of the first. It comes no nearer to the middle
        // than x .084, and that leaves the chin bare.
        builder.LockBothSides(
            .034f,
            [Vec(.098f, -.030f, .064f), Vec(.086f, -.078f, .088f), Vec(.084f, -.116f, .092f), Vec(.104f, -.150f, .090f)],
            1.4f,
            taper: .5f
        );
    }
}
