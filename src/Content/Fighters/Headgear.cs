using Vortan.Content.Geometry;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>What people wear on their heads besides the hats and hoods of the builder. All measures are head metres.</summary>
public static class Headgear
{
    /// <summary>A baker's hat: a stiff band and a risen top.</summary>
    public static void AddToque(this FighterBuilder builder, int color, int band)
    {
        var (scale, tilt) = (builder.HeadScale, Euler(-7, 0, 7));
        var centre = builder.OnHead(0, .082f, -.012f);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z), tilt) * scale;
        builder.PressHair(At(0, -.012f, 0), tilt, Vec(.128f, .150f, .130f));
        builder.AddTurned(
            centre,
            tilt,
            [(.120f, .088f), (.136f, .078f), (.140f, .040f), (.138f, 0)],
            color,
            builder.HeadBone,
            scale,
            columns: 20
        );
        builder.AddRing(At(0, .004f, 0), tilt, .139f * scale, .141f * scale, .010f * scale, 1.7f, band, builder.HeadBone, 22);
        foreach (
            var (x, z, radius) in ((float, float, float)[])
                [(0, 0, .118f), (-.086f, .050f, .084f), (.076f, .064f, .088f), (-.070f, -.066f, .086f), (.090f, -.050f, .082f)]
        )
            builder.Add(
                new Blob
                {
                    Centre = At(x, .128f, z),
                    Radii = Vec(radius, radius * .72f, radius) * scale,
                    Turn = tilt,
                    Color = color,
                    Bone = builder.HeadBone,
                    Columns = 10,
                }
            );
    }

    /// <summary>A soft cap with a peak, worn a little to one side.</summary>
    public static void AddPeakedCap(this FighterBuilder builder, int color, int peak, int band)
    {
        var (scale, tilt) = (builder.HeadScale, Euler(-9, 0, -9));
        var centre = builder.OnHead(0, .070f, -.010f);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z), tilt) * scale;
        builder.PressHair(At(0, -.022f, -.004f), tilt, Vec(.150f, .118f, .152f));
        builder.Add(
            new Blob
            {
                Centre = At(0, .018f, -.006f),
                Radii = Vec(.178f, .092f, .178f) * scale,
                Turn = tilt,
                From = -14,
                Color = color,
                Bone = builder.HeadBone,
                Columns = 18,
            }
        );
        builder.AddRing(At(0, -.016f, 0), tilt, .150f * scale, .152f * scale, .012f * scale, 1.7f, band, builder.HeadBone, 24);
        builder.Add(
            new Blob
            {
                Centre = At(0, -.014f, .156f),
                Radii = Vec(.104f, .011f, .078f) * scale,
                Turn = tilt * Euler(16, 0, 0),
                Color = peak,
                Bone = builder.HeadBone,
                Roundness = .8f,
                Columns = 14,
            }
        );
        builder.Add(
            new Blob
            {
                Centre = At(0, .034f, .172f),
                Radii = Vec(.024f, .024f, .010f) * scale,
                Turn = tilt,
                Color = Metal,
                Bone = builder.HeadBone,
                Columns = 8,
                Rows = 4,
            }
        );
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
            Vector3[] rim =
            [
                .. Enumerable
                    .Range(0, Corners + 1)
                    .Select(static i => MathF.SinCos(i * Turn / Corners))
                    .Select(way => Before(side.Mirror(eye.X + way.Sin * Radius, eye.Y + way.Cos * Radius, 0), Vector3.UnitZ)),
            ];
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
            builder.Add(
                Bar([
                    Before(side.Mirror(eye.X + Radius, Level, 0), Vector3.UnitZ),
                    .. ((float[])[60, 75, 90]).Select(angle =>
                        Before(Vec(0, Level, 0), side.Mirror(MathF.Sin(angle * Degree), 0, MathF.Cos(angle * Degree)))
                    ),
                ])
            );
        }
        builder.Add(
            Bar([.. ((float[])[-1, 0, 1]).Select(share => Before(Vec(share * (eye.X - Radius), Level + .004f, 0), Vector3.UnitZ))])
        );

        // From within the head to just before its skin.
        Vector3 Before(Vector3 from, Vector3 way)
        {
            var skin = builder.OnHead(from) + way * head.Shoot(builder.OnHead(from), way, 0, .2f * scale);
            return skin + head.Normal(skin) * .0065f * scale;
        }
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
        var scale = builder.HeadScale;
        foreach (var side in Side.Both)
        {
            builder.Add(
                new Blob
                {
                    Centre = builder.SkullCentre + side.Mirror(.146f, -.012f, -.004f) * scale,
                    Radii = Vec(.034f, .060f, .058f) * scale,
                    Color = wool,
                    Bone = builder.HeadBone,
                }
            );
            builder.Add(
                new Blob
                {
                    Centre = builder.SkullCentre + side.Mirror(.172f, -.012f, -.004f) * scale,
                    Radii = Vec(.012f, .030f, .029f) * scale,
                    Color = bow,
                    Bone = builder.HeadBone,
                    Columns = 10,
                    Rows = 4,
                }
            );
        }
        builder.Add(
            new Loft
            {
                Path =
                [
                    .. Enumerable
                        .Range(0, 9)
                        .Select(i => MathF.PI * i / 8)
                        .Select(a => builder.OnHead(MathF.Cos(a) * .150f, MathF.Sin(a) * .160f + .018f, -.004f)),
                ],
                Up = Vector3.UnitZ,
                Bone = builder.HeadBone,
                Limb = Limb.Loose,
                Color = bow,
                Rows = 12,
                Sides = 6,
                Section = (_, turns) => Loft.Oval(turns, .020f, .008f) * scale,
            }
        );
    }

    /// <summary>Leaves behind the left ear.</summary>
    public static void AddSprig(this FighterBuilder builder, int leaf, int count = 5)
    {
        for (var i = 0; i < count; i++)
        {
            var angle = Mix(-36, 96, i / (count - 1f)) * Degree;
            var way = Vec(MathF.Cos(angle) * .55f, MathF.Sin(angle), -.20f);
            var root = Vec(.122f, .050f, .040f);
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

    /// <summary>A beehive of straw rope, worn down to the brows, with its door above them and those who live there around it.</summary>
    public static void AddHive(this FighterBuilder builder, int straw, int door, int bee, int wing)
    {
        const float Rope = .0225f;
        var (scale, tilt) = (builder.HeadScale, Euler(-5, 0, 3));
        var centre = builder.OnHead(0, .078f, -.010f);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z), tilt) * scale;
        builder.PressHair(At(0, -.010f, 0), tilt, Vec(.130f, .110f, .132f));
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
        foreach (var (radius, height) in coils)
            builder.AddRing(
                At(0, height, 0),
                tilt,
                radius * scale,
                radius * scale,
                Rope * scale,
                .94f,
                straw,
                builder.HeadBone,
                radius > .1f ? 22 : 14
            );
        // By which one would lift it, if nobody were at home.
        builder.AddRing(
            At(0, .262f, 0),
            tilt * Euler(90, 0, 0),
            .024f * scale,
            .024f * scale,
            .010f * scale,
            1,
            straw,
            builder.HeadBone,
            12
        );
        void Part(Vector3 at, Vector3 half, int color, Quaternion turn, int columns = 12) =>
            builder.Add(
                new Blob
                {
                    Centre = at,
                    Radii = half * scale,
                    Turn = turn,
                    Color = color,
                    Bone = builder.HeadBone,
                    Columns = columns,
                    Rows = 6,
                }
            );
        Part(At(0, .222f, 0), Vec(.072f, .022f, .072f), straw, tilt, 14);
        Part(At(0, .078f, .184f), Vec(.038f, .030f, .014f), door, tilt, 16);
        Part(At(.014f, .044f, .206f), Vec(.052f, .011f, .024f), wing, tilt, 16);
        foreach (
            var (x, y, z, yaw) in ((float, float, float, float)[])
                [(.064f, .070f, .212f, -75), (-.168f, .176f, .116f, 40), (.176f, .214f, .060f, -30), (.120f, .130f, -.190f, 150)]
        )
        {
            var (way, at) = (tilt * Euler(-12, yaw, 0), At(x, y, z));
            Vector3 OnBee(float left, float up, float front) => at + Vector3.Transform(Vec(left, up, front), way) * scale;
            Part(at, Vec(.019f, .018f, .027f), bee, way, 10);
            Part(OnBee(0, 0, -.002f), Vec(.0202f, .0192f, .010f), door, way, 10);
            Part(OnBee(0, .002f, .024f), Vec(.013f, .013f, .011f), door, way, 8);
            Part(OnBee(0, .024f, -.004f), Vec(.036f, .0075f, .012f), wing, way, 10);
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
        var (scale, tilt) = (builder.HeadScale, Euler(-6, 0, -7));
        var centre = builder.OnHead(0, .112f, -.008f);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z), tilt) * scale;
        builder.PressHair(At(0, -.030f, 0), tilt, Vec(.150f, .060f, .150f));
        builder.AddTurned(
            centre,
            tilt,
            [(0, .022f), (.090f, .020f), (.165f, .026f), (.205f, .058f), (.214f, .056f), (.176f, .010f), (.100f, -.006f), (.06f, -.006f)],
            brass,
            builder.HeadBone,
            scale,
            columns: 28
        );
        builder.AddRing(
            At(.238f, .040f, 0),
            tilt * Euler(90, 0, 0),
            .032f * scale,
            .032f * scale,
            .011f * scale,
            1,
            brass,
            builder.HeadBone,
            14
        );
        builder.AddTurned(
            At(0, .018f, 0),
            tilt,
            [(0, .205f), (.040f, .206f), (.056f, .192f), (.056f, .10f), (.060f, .02f), (.086f, .004f), (.080f, -.006f)],
            wax,
            builder.HeadBone,
            scale,
            columns: 16
        );
        // It has been a long evening.
        foreach (var (angle, length) in ((float, float)[])[(.4f, .10f), (2.2f, .06f), (3.6f, .12f), (5.2f, .07f)])
        {
            var (sin, cos) = MathF.SinCos(angle);
            builder.Add(
                new Blob
                {
                    Centre = At(sin * .054f, .212f - length * .55f, cos * .054f),
                    Radii = Vec(.014f, length * .5f, .014f) * scale,
                    Turn = tilt,
                    Color = wax,
                    Bone = builder.HeadBone,
                    Columns = 8,
                    Rows = 6,
                }
            );
        }
        static float Width(float t) => .046f * MathF.Sin(MathF.Pow(t, .62f) * Pi) + .002f;
        builder.Add(
            new Loft
            {
                Path = [At(0, .222f, 0), At(.006f, .270f, 0), At(.004f, .325f, 0), At(.022f, .385f, 0)],
                Up = Vector3.UnitZ,
                Bone = builder.HeadBone,
                Limb = Limb.Loose,
                Color = flame,
                Rows = 10,
                Sides = 10,
                CapStart = true,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, Width(t), Width(t)) * scale,
            }
        );
    }

    /// <summary>Knitted for a pot, with a hole for what stands up. Spoons have to be somewhere, too.</summary>
    public static void AddTeaCosy(this FighterBuilder builder, int wool, int stripe, int spoon)
    {
        var (scale, tilt) = (builder.HeadScale, Euler(-9, 0, 0));
        var centre = builder.OnHead(0, .086f, -.012f);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z), tilt) * scale;
        builder.PressHair(At(0, -.010f, 0), tilt, Vec(.130f, .110f, .132f));
        builder.AddTurned(
            centre,
            tilt,
            [(.060f, .126f), (.100f, .128f), (.138f, .108f), (.160f, .062f), (.160f, .018f), (.146f, -.006f), (.12f, .0f)],
            wool,
            builder.HeadBone,
            scale,
            columns: 16
        );
        foreach (
            var (radius, height, half, color) in ((float, float, float, int)[])
                [(.156f, .004f, .017f, stripe), (.158f, .070f, .011f, stripe)]
        )
            builder.AddRing(At(0, height, 0), tilt, radius * scale, radius * scale, half * scale, 1.2f, color, builder.HeadBone, 16);
        void Ball(Vector3 at, Vector3 half, int color, Quaternion turn) =>
            builder.Add(
                new Blob
                {
                    Centre = at,
                    Radii = half * scale,
                    Turn = turn,
                    Color = color,
                    Bone = builder.HeadBone,
                    Columns = 8,
                    Rows = 4,
                }
            );
        builder.Curl(Vec(0, .258f, -.034f), .092f);
        builder.Curl(Vec(.004f, .360f, -.046f), .054f);
        foreach (var side in Side.Both)
        {
            builder.Add(
                new Loft
                {
                    Path = [At(.060f * side.Sign, .130f, -.01f), At(.150f * side.Sign, .205f, -.015f), At(.215f * side.Sign, .262f, -.02f)],
                    Up = Vector3.UnitZ,
                    Bone = builder.HeadBone,
                    Limb = Limb.Loose,
                    Color = spoon,
                    Rows = 3,
                    Sides = 5,
                    Section = (_, turns) => Loft.Oval(turns, .009f, .009f) * scale,
                }
            );
            Ball(At(.246f * side.Sign, .288f, -.02f), Vec(.048f, .031f, .010f), spoon, Euler(0, 0, 40 * side.Sign));
        }
    }

    /// <summary>Stiff, small, and held up by a feather.</summary>
    public static void AddBandCap(this FighterBuilder builder, int cloth, int braid, int feather)
    {
        var (scale, tilt) = (builder.HeadScale, Euler(-10, 0, 12));
        var centre = builder.OnHead(-.034f, .138f, .010f);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z), tilt) * scale;
        builder.AddTurned(
            centre,
            tilt,
            [(0, .112f), (.070f, .110f), (.088f, .098f), (.084f, .04f), (.080f, -.02f)],
            cloth,
            builder.HeadBone,
            scale,
            columns: 20
        );
        builder.AddRing(At(0, .004f, 0), tilt, .084f * scale, .084f * scale, .010f * scale, 1.5f, braid, builder.HeadBone, 16);
        builder.Add(
            new Loft
            {
                Path = [At(0, .050f, .086f), At(0, .130f, .092f), At(-.010f, .210f, .080f), At(-.050f, .270f, .050f)],
                Up = Vector3.UnitZ,
                Bone = builder.HeadBone,
                Limb = Limb.Loose,
                Color = feather,
                Rows = 8,
                Sides = 8,
                CapStart = true,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, Width(t), Width(t) * .8f) * scale,
            }
        );

        static float Width(float t) => .010f + .034f * MathF.Sin(MathF.Pow(t, 1.3f) * 2.7f);
    }

    /// <summary>On a pin in her hair: as high as she likes to see one.</summary>
    public static void AddTinyBalloon(this FighterBuilder builder, int silk, int stripe, int basket)
    {
        var scale = builder.HeadScale;
        var foot = Vec(-.074f, .150f, .010f);
        void Ball(Vector3 at, Vector3 half, int color, float roundness = 1, int columns = 16) =>
            builder.Add(
                new Blob
                {
                    Centre = builder.OnHead(foot + at),
                    Radii = half * scale,
                    Color = color,
                    Bone = builder.HeadBone,
                    Columns = columns,
                    Rows = 8,
                    Roundness = roundness,
                }
            );
        Ball(Vec(0, .030f, 0), Vec(.026f, .020f, .026f), basket, .3f, 12);
        Ball(Vec(-.010f, .188f, 0), Vec(.114f, .120f, .114f), silk, columns: 20);
        foreach (var turn in (float[])[0, 60, 120])
        {
            var (sin, cos) = MathF.SinCos(turn * Degree);
            builder.AddRing(
                builder.OnHead(foot + Vec(-.010f, .188f, 0)),
                Euler(0, turn, 0) * Euler(90, 0, 0),
                .115f * scale,
                .121f * scale,
                .006f * scale,
                1.6f,
                stripe,
                builder.HeadBone,
                20
            );
            foreach (var side in (float[])[-1, 1])
                builder.Add(
                    new Loft
                    {
                        Path =
                        [
                            builder.OnHead(foot + Vec(.022f * cos * side, .040f, .022f * sin * side)),
                            builder.OnHead(foot + Vec(.060f * cos * side - .008f, .104f, .060f * sin * side)),
                        ],
                        Up = Vector3.UnitZ,
                        Bone = builder.HeadBone,
                        Limb = Limb.Loose,
                        Color = basket,
                        Rows = 2,
                        Sides = 4,
                        Line = .4f,
                        Section = (_, turns) => Loft.Oval(turns, .003f, .003f) * scale,
                    }
                );
        }
    }

    /// <summary>Warm, folded in three, and never out of place.</summary>
    public static void AddTowel(this FighterBuilder builder, int cloth, int stripe)
    {
        var (scale, tilt) = (builder.HeadScale, Euler(-8, 0, 4));
        var centre = builder.OnHead(0, .152f, -.004f);
        Vector3 At(float x, float y, float z) => centre + Vector3.Transform(Vec(x, y, z), tilt) * scale;
        builder.PressHair(At(0, -.040f, 0), tilt, Vec(.150f, .040f, .150f));
        void Fold(float x, float y, Vector3 half, int color, float roundness = .35f) =>
            builder.Add(
                new Blob
                {
                    Centre = At(x, y, 0),
                    Radii = half * scale,
                    Turn = tilt,
                    Color = color,
                    Bone = builder.HeadBone,
                    Roundness = roundness,
                    Columns = 14,
                    Rows = 6,
                }
            );
        foreach (var i in (int[])[0, 1, 2])
            Fold(.006f * (i % 2), .034f * i, Vec(.152f - .004f * i, .021f, .098f), cloth);
        foreach (var x in (float[])[-.105f, .105f])
            Fold(x, .034f, Vec(.013f, .057f, .100f), stripe, .3f);
    }

    /// <summary>Two of them, since one of them heard only half. They are held by a strap over the head.</summary>
    public static void AddEarTrumpets(this FighterBuilder builder, int brass, int inside, int strap)
    {
        var scale = builder.HeadScale;
        builder.Add(
            new Loft
            {
                Path =
                [
                    .. Enumerable
                        .Range(0, 9)
                        .Select(i => MathF.PI * i / 8)
                        .Select(a => builder.OnHead(MathF.Cos(a) * .127f, MathF.Sin(a) * .124f + .026f, -.014f)),
                ],
                Up = Vector3.UnitZ,
                Bone = builder.HeadBone,
                Limb = Limb.Loose,
                Color = strap,
                Rows = 12,
                Sides = 6,
                Section = (_, turns) => Loft.Oval(turns, .024f, .007f) * scale,
            }
        );
        foreach (var side in Side.Both)
        {
            Vector3[] way =
            [
                side.Mirror(.118f, -.020f, -.004f),
                side.Mirror(.190f, -.026f, .004f),
                side.Mirror(.262f, .020f, .010f),
                side.Mirror(.300f, .100f, .020f),
            ];
            builder.Add(
                new Loft
                {
                    Path = [.. way.Select(builder.OnHead)],
                    Up = Vector3.UnitZ,
                    Bone = builder.HeadBone,
                    Limb = Limb.Loose,
                    Color = brass,
                    Rows = 8,
                    Sides = 10,
                    CapStart = true,
                    Section = (t, turns) => Loft.Oval(turns, Mix(.020f, .048f, t), Mix(.020f, .048f, t)) * scale,
                }
            );
            var (mouth, turn) = (builder.OnHead(way[3]), Euler(16, 0, -20 * side.Sign));
            builder.AddTurned(
                mouth,
                turn,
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
                builder.HeadBone,
                scale,
                columns: 18
            );
            builder.Add(
                new Blob
                {
                    Centre = mouth + Vector3.Transform(Vec(0, .052f, 0), turn) * scale,
                    Radii = Vec(.060f, .010f, .060f) * scale,
                    Turn = turn,
                    Color = inside,
                    Bone = builder.HeadBone,
                    Columns = 14,
                    Rows = 4,
                }
            );
        }
    }
}
