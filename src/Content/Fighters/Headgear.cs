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
}
