using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Finales;

/// <summary>What other worlds are made of. They shine by themselves, so that they look alike at noon and at night.</summary>
internal static class Worlds
{
    /// <summary>Metres to where they end.</summary>
    public const float Far = 17;

    /// <summary>The rest comes from the sun, so that everybody's shadow lies at his feet.</summary>
    public const float GroundLight = .8f;

    /// <summary>From the horizon's colour to that of the zenith.</summary>
    public static Prop Sky(this Prop prop, uint low, uint high, float reach = .55f) =>
        prop.Surface(
            new(low, high, Shines: true),
            28,
            12,
            static (u, v) =>
            {
                var ((sin, cos), (up, flat)) = (MathF.SinCos(u * Turn), MathF.SinCos((v * 1.12f - .12f) * Pi / 2));
                return Vec(sin * flat, up, cos * flat) * Far;
            },
            (_, v) => Math.Clamp((v - .1f) / reach, 0, 1),
            line: 0
        );

    /// <summary>A floor over the ring's own, from one colour in the middle to another one far away.</summary>
    public static Prop Floor(this Prop prop, uint near, uint far, float height = .03f, float light = GroundLight) =>
        prop.Surface(
            new(near, far, Shines: true) { Light = light },
            28,
            6,
            (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u * Turn);
                return Vec(sin * v * Far, height, cos * v * Far);
            },
            static (_, v) => v,
            line: 0
        );

    /// <summary>Two rows of hills, so that nobody stands before a bare line. They rise out of the colour of the far ground.</summary>
    public static Prop Hills(this Prop prop, uint foot, uint near, uint far, float tall = 1)
    {
        foreach (var (away, height, color, seed) in ((float, float, uint, float)[])[(.94f, 2.3f, far, 1.7f), (.80f, 1.25f, near, .4f)])
            prop.Surface(
                new(foot, color, Shines: true),
                72,
                2,
                (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos(u * Turn);
                    var ridge = .62f + .24f * MathF.Sin(u * 7 * Turn + seed) + .14f * MathF.Sin(u * 17 * Turn + seed * 3);
                    return Vec(sin * away * Far, v * height * tall * ridge, cos * away * Far);
                },
                static (_, v) => MathF.Min(1, v * 1.6f),
                line: 0
            );
        return prop;
    }

    /// <summary>Trees in the distance, small and large, and lighter patches on the way to them.</summary>
    public static Prop Grove(this Prop prop, uint crown, uint shade, uint trunk)
    {
        for (var i = 0; i < 17; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .35f * MathF.Sin(i * 5)) * Turn / 17);
            var (away, size) = (10.2f + 1.6f * MathF.Sin(i * 2.4f), .75f + .3f * (i * 5 % 3));
            var foot = Vec(sin * away, 0, cos * away);
            prop.Ball(foot + Vec(0, .55f * size, 0), Vec(.12f, .6f, .12f) * size, new(trunk, Shines: true), columns: 8, line: 0)
                .Ball(foot + Vec(0, 1.5f * size, 0), Vec(.80f, .86f, .80f) * size, new(shade, Shines: true), columns: 14, line: 0)
                .Ball(
                    foot + Vec(sin * -.12f, 1.65f * size, cos * -.12f),
                    Vec(.66f, .68f, .66f) * size,
                    new(crown, Shines: true),
                    columns: 14,
                    line: 0
                );
        }
        for (var i = 0; i < 40; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 2.4f + .18f * i;
            prop.Ball(Vec(sin * away, .035f, 2 + cos * away), Vec(.34f, .010f, .10f), new(crown, Shines: true), columns: 8, line: 0);
        }
        return prop;
    }

    public static Prop Stars(this Prop prop, int count, uint color = 0xFFF6D0, float size = .07f)
    {
        for (var i = 0; i < count; i++)
        {
            // Evenly over the dome, by the golden angle.
            var up = .12f + .86f * (i + .5f) / count;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var flat = MathF.Sqrt(1 - up * up);
            var half = size * (.6f + i * 7 % 5 * .2f);
            prop.Ball(Vec(sin * flat, up, cos * flat) * (Far - 1), new Vector3(half), new(color, Shines: true), columns: 6, line: 0);
        }
        return prop;
    }

    public static Prop Cloud(this Prop prop, Vector3 middle, float size, Paint paint, float line = 1)
    {
        foreach (
            var (x, y, half) in ((float, float, float)[])
                [(0, 0, .62f), (-.62f, -.12f, .44f), (.62f, -.10f, .46f), (-.26f, .26f, .42f), (.30f, .30f, .40f)]
        )
            prop.Ball(middle + Vec(x, y, 0) * size, Vec(half, half * .78f, half * .7f) * size, paint, columns: 14, line: line);
        return prop;
    }
}
