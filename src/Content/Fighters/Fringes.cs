using Vortan.Content.Geometry;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Hair that frames a face, and makes fighters recognisable from afar. All points are in head metres.</summary>
public static class Fringes
{
    /// <summary>Swept to the left over one eyebrow.</summary>
    public static void SweptFringe(this FighterBuilder builder)
    {
        builder.Lock(.050f, [Vec(-.045f, .142f, .065f), Vec(.020f, .118f, .130f), Vec(.080f, .052f, .136f), Vec(.118f, -.018f, .108f)]);
        builder.Lock(.042f, [Vec(-.050f, .140f, .060f), Vec(-.030f, .105f, .128f), Vec(.010f, .056f, .146f), Vec(.036f, .024f, .146f)]);
        builder.Lock(.038f, [Vec(-.055f, .135f, .055f), Vec(-.090f, .088f, .106f), Vec(-.118f, .020f, .092f), Vec(-.126f, -.052f, .066f)]);
    }

    /// <summary>Parted in the middle, with one strand that will not obey.</summary>
    public static void PartedFringe(this FighterBuilder builder)
    {
        // Behind the temples: a lock that hangs before them hides an eye as soon as the head turns.
        builder.LockBothSides(.036f, [Vec(0, .150f, .050f), Vec(.070f, .122f, .090f), Vec(.120f, .050f, .048f), Vec(.130f, -.050f, .022f)]);
        builder.Lock(.022f, [Vec(0, .150f, .060f), Vec(.020f, .115f, .128f), Vec(.035f, .060f, .137f), Vec(.022f, .022f, .140f)]);
    }

    /// <summary>
    /// One curtain of hair that ends in a few pointed strands of unequal width. Single locks would hang there side by side like blocks, and
    /// a straight end would be that of a helmet.
    /// </summary>
    /// <param name="level">Where it ends; brows lie at about .02.</param>
    /// <param name="slant">How much lower it ends on the left, per metre.</param>
    /// <param name="arch">How much lower it ends at its sides than in its middle, per square metre.</param>
    /// <param name="feather">How far the points of its strands reach down.</param>
    public static void Bangs(this FighterBuilder builder, float level = .034f, float slant = 0, float arch = .8f, float feather = .012f)
    {
        // Where the curtain parts, as a share of its width, and how far up; and how far the strand before that reaches down, as a
        // share of feather. At the temples nothing else covers the skin.
        (float At, float Depth, float Point)[] partings =
        [
            (0, -feather, 0),
            (.16f, .008f, .6f),
            (.42f, .026f, 1.3f),
            (.60f, .016f, .7f),
            (.86f, .024f, 1.2f),
            (1, -feather, .5f),
        ];
        const float Reach = 52,
            Point = .66f;
        const int Columns = 45;
        var (middle, radii) = (Vec(0, .030f, 0), Vec(.148f, .127f, .150f));
        var curtain = new Solid();
        curtain.Ellipsoid(builder.OnHead(middle), radii * builder.HeadScale);
        var guide = new Guide();
        float[] tilts = [-30, 0, 30, 60, 89.9f];
        foreach (var tilt in tilts)
            guide.Add(builder.SkullCentre, Vector3.UnitY, Vector3.UnitZ, tilt, .3f * builder.HeadScale);

        // More columns next to the partings, which are narrow slits.
        (float Across, float Away, float Up) Strand(float u)
        {
            var place = u * (partings.Length - 1);
            var number = Math.Min((int)place, partings.Length - 2);
            var (from, to) = (partings[number], partings[number + 1]);
            var share = .5f - .5f * MathF.Cos((place - number) * Pi);
            // All have been combed to the same side. From 0 at the point of a strand to 1 in the partings next to it.
            var (side, away) = share < Point ? (from, 1 - share / Point) : (to, (share - Point) / (1 - Point));
            return (Mix(from.At, to.At, share), away, Mix(-feather * to.Point, side.Depth, .32f * away + .68f * MathF.Pow(away, 5)));
        }
        builder.Wear(
            new Grid
            {
                Solid = curtain,
                Guide = guide,
                Limb = Limb.Loose,
                Part = Engine.Drawing.FigurePart.Hair,
                Bone = builder.HeadBone,
                Columns = Columns,
                Rows = 8,
                Closed = false,
                Map = (u, v) =>
                {
                    var (across, _, up) = Strand(u);
                    var angle = Mix(-Reach, Reach, across);
                    var x = MathF.Sin(angle * Degree) * radii.X;
                    // On a round head also straight hair has to hang a little lower at its sides.
                    var end = level - slant * x + up - arch * x * x;
                    var tilt = MathF.Atan2(end, radii.Z) / Degree;
                    return new Vector2(angle / 360, (Mix(tilt, 80, v) - tilts[0]) / 30);
                },
                // At the temples and the crown it goes under the other hair.
                Thickness = (u, v) =>
                    -.005f * MathF.Pow(Strand(u).Away, 4) * (1 - v)
                    - .022f * MathF.Max(SmoothStep(.72f, 1, MathF.Abs(2 * Strand(u).Across - 1)), v * v * v),
                Color = static (_, _) => Hair,
                Strands = 30,
                TipShare = static (_, v) => .5f * (1 - v) * (1 - v),
                RimStart = true,
                RimSides = true,
                RimDepth = .006f,
            }
        );
    }

    /// <summary>Short spikes that point everywhere.</summary>
    public static void Spikes(this FighterBuilder builder)
    {
        foreach (
            var (x, y, width) in ((float, float, float)[])
                [(-.118f, .010f, .034f), (-.062f, .036f, .034f), (.006f, .052f, .032f), (.070f, .030f, .036f), (.122f, -.006f, .034f)]
        )
            builder.Lock(
                width,
                [
                    Vec(x * .10f, .150f, .050f),
                    Vec(x * .62f, .124f, .112f),
                    Vec(x * 1.02f, y, .150f * MathF.Sqrt(1 - MathF.Pow(x / .155f, 2))),
                ],
                1.4f,
                taper: .95f
            );
    }

    /// <summary>Everything to one side and over that eye.</summary>
    public static void Veil(this FighterBuilder builder)
    {
        builder.Lock(
            .066f,
            // So far inwards that no white of the hidden eye looks out.
            [Vec(-.050f, .130f, .078f), Vec(.008f, .106f, .132f), Vec(.038f, .030f, .132f), Vec(.048f, -.088f, .104f)],
            taper: .50f,
            rows: 12
        );
        builder.Lock(.040f, [Vec(-.010f, .134f, .070f), Vec(.064f, .096f, .112f), Vec(.088f, .010f, .108f), Vec(.090f, -.092f, .084f)]);
        builder.Lock(
            .026f,
            [Vec(-.050f, .130f, .078f), Vec(-.088f, .090f, .108f), Vec(-.110f, .020f, .098f), Vec(-.112f, -.050f, .078f)],
            rows: 10
        );
    }

    /// <summary>Combed back from a free forehead.</summary>
    public static void CombedBack(this FighterBuilder builder)
    {
        // On the round of the skull: a lock that leaves it stands there like a horn.
        static Vector3 Place(float aside, float turn, float above = 0)
        {
            var (angle, reach) = (aside * Degree, .126f + above);
            return Vec(
                MathF.Sin(angle) * reach,
                .026f + MathF.Cos(angle) * MathF.Sin(turn * Degree) * reach,
                -.014f + MathF.Cos(angle) * MathF.Cos(turn * Degree) * reach
            );
        }
        for (var i = -2; i <= 2; i++)
        {
            var aside = i * 17f;
            builder.Lock(
                .044f,
                [Place(aside, 50, -.006f), Place(aside * 1.1f, 76, .006f), Place(aside * 1.15f, 108, .004f), Place(aside, 152)],
                2.1f,
                taper: .5f,
                rows: 12,
                root: .6f
            );
        }
    }

    /// <summary>One broad wave from a deep parting; the other side lies behind the ear.</summary>
    public static void Wave(this FighterBuilder builder)
    {
        builder.Lock(
            .056f,
            [
                Vec(-.072f, .132f, .062f),
                Vec(-.012f, .136f, .124f),
                Vec(.078f, .088f, .128f),
                Vec(.128f, .000f, .094f),
                Vec(.108f, -.090f, .090f),
            ],
            1.35f,
            taper: .7f,
            rows: 10
        );
        builder.Lock(.034f, [Vec(-.072f, .132f, .056f), Vec(-.112f, .078f, .068f), Vec(-.126f, .010f, .020f)]);
    }

    /// <summary>Parted with a ruler, and ironed: its end is as sharp as a folded corner.</summary>
    public static void Pressed(this FighterBuilder builder)
    {
        builder.Lock(
            .052f,
            [Vec(-.064f, .112f, .084f), Vec(-.004f, .110f, .126f), Vec(.070f, .078f, .126f), Vec(.124f, .026f, .088f)],
            2.1f,
            taper: .42f,
            rows: 10
        );
        builder.Lock(.030f, [Vec(-.064f, .112f, .080f), Vec(-.100f, .070f, .082f), Vec(-.126f, .014f, .040f)], 2.1f);
    }

    /// <summary>Two soft wings that leave the forehead free.</summary>
    public static void Wings(this FighterBuilder builder) =>
        builder.LockBothSides(
            .040f,
            [Vec(.006f, .146f, .066f), Vec(.070f, .128f, .102f), Vec(.120f, .062f, .074f), Vec(.126f, -.026f, .030f)],
            1.4f
        );

    /// <summary>Round and light, like what gathers over the sea in the morning.</summary>
    public static void Billows(this FighterBuilder builder)
    {
        var first = builder.Mesh.Vertices.Count;
        foreach (var (count, reach, height, ring) in ((int, float, float, float)[])[(5, 82, .090f, .108f), (4, 62, .134f, .072f)])
            for (var i = 0; i < count; i++)
            {
                var angle = Mix(-reach, reach, i / (count - 1f)) * Degree;
                builder.Add(
                    new Blob
                    {
                        Centre = builder.OnHead(
                            MathF.Sin(angle) * ring,
                            height - .030f * MathF.Abs(MathF.Sin(angle)),
                            MathF.Cos(angle) * ring - .010f
                        ),
                        Radii = new Vector3(i % 2 == 0 ? .064f : .052f) * builder.HeadScale,
                        Turn = FighterBuilder.TurnTo(Vec(MathF.Sin(angle), .5f, MathF.Cos(angle)), Vector3.UnitZ),
                        Color = Hair,
                        Bone = builder.HeadBone,
                        Part = Engine.Drawing.FigurePart.Hair,
                        Columns = 12,
                        Rows = 7,
                    }
                );
            }
        builder.CalmNormals(first..builder.Mesh.Vertices.Count, .5f);
    }

    public static void SideLocks(this FighterBuilder builder, float length)
    {
        builder.LockBothSides(
            .021f,
            // They grow under the other hair: a root before it would be a horn.
            [
                Vec(.088f, .078f, .036f),
                Vec(.124f, .000f, .062f),
                Vec(.124f, -.05f - length * .35f, .068f),
                Vec(.120f, -.05f - length * .7f, .070f),
                Vec(.126f, -.05f - length, .068f),
            ],
            root: .4f
        );
    }
}
