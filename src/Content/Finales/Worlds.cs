/*
 * Adds scenery to a Prop around the middle at x = z = 0, with the ground near y = 0 and the sky 17
 * m away. The methods change the prop they are given and hand it back, so calls can be chained and
 * the loops can ignore the results of the calls inside them. Larger pieces use smaller ones: Grove
 * plants Trees, Town places Houses, and Island takes one of both. Curved surfaces are functions of
 * u and v, and a second function blends the paint's two colours. Sizes and places vary by sines
 * and remainders of the loop index.
 */
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Finales;

/// <summary>The colours of houses and plants.</summary>
internal readonly record struct Street(uint Wall, uint Roof, uint Window, uint Leaves = 0);

/// <summary>What other worlds are made of. They shine by themselves, so that they look alike at noon and at night.</summary>
internal static class Worlds
{
    /// <summary>Metres to where they end.</summary>
    public const float Far = 17;

    /// <summary>The rest comes from the sun, so that shadows lie at the fighters' feet.</summary>
    public const float GroundLight = .8f;

    /// <summary>From the horizon's colour to that of the zenith.</summary>
    public static Prop Sky(this Prop prop, uint low, uint high, float reach = .55f) =>
        prop.Surface(
            new(low, high, Shines: true),
            28,
            12,
            static (u, v) =>
            {
                // The height angle begins below the horizon: v = 0 gives -10.8 degrees and v = 1
                // the zenith. So the dome's edge lies 3.2 m under the ground and no gap shows. The
                // horizon is at v = .107, close to the .1 where the colours begin to blend.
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
                // v is the share of the way to Far: all points at v = 0 fall on the middle, and
                // those at v = 1 reach the sky's radius.
                var (sin, cos) = MathF.SinCos(u * Turn);
                return Vec(sin * v * Far, height, cos * v * Far);
            },
            static (_, v) => v,
            line: 0
        );

    /// <summary>Two rows of hills, so that the horizon isn't bare. They rise out of the colour of the far ground.</summary>
    public static Prop Hills(this Prop prop, uint foot, uint near, uint far, float tall = 1)
    {
        // The far row stands at .94 * 17 = 16 m, the near one at 13.6 m and about half as high, so
        // that the far one can show above it. Both shares have to stay below 1, or the sky would
        // cover the hills.
        foreach (var (away, height, color, seed) in ((float, float, uint, float)[])[(.94f, 2.3f, far, 1.7f), (.80f, 1.25f, near, .4f)])
            prop.Surface(
                new(foot, color, Shines: true),
                72,
                2,
                (u, v) =>
                {
                    // Whole numbers of waves, 7 and 17, bring the ridge back to its first height
                    // at u = 1, so the ring closes without a step. The sines take at most .38 from
                    // .62, which leaves at least .24 of the height everywhere.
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
        for (var i = 0; i < 19; i++)
        {
            // The sine moves a tree by at most .35 of a step, so neighbours keep at least .3 of
            // one between them. Distances swing between 8.6 and 12.6 m; sizes repeat as .72, 1.40
            // and 1.06.
            var (sin, cos) = MathF.SinCos((i + .35f * MathF.Sin(i * 5)) * Turn / 19);
            var away = 10.6f + 2.0f * MathF.Sin(i * 2.4f);
            prop.Tree(Vec(sin * away, 0, cos * away), .72f + .34f * (i * 5 % 3), crown, shade, trunk);
        }
        for (var i = 0; i < 40; i++)
        {
            // The golden angle in radians: each patch turns by it while moving .18 m outwards,
            // from 2.4 to 9.42 m, so no rows become visible. The spiral's centre lies 2 m towards
            // +z.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 2.4f + .18f * i;
            prop.Ball(Vec(sin * away, .035f, 2 + cos * away), Vec(.34f, .010f, .10f), new(crown, Shines: true), columns: 8, line: 0);
        }
        return prop;
    }

    /// <summary>Three round heaps of leaves on a trunk, light at their tops.</summary>
    public static Prop Tree(this Prop prop, Vector3 foot, float size, uint crown, uint shade, uint trunk)
    {
        // Pairs of radius and height. The trunk ends at 1.2 * size, inside the first heap of
        // leaves, which hides its end.
        prop.Turned(
            new(trunk, Shines: true),
            foot,
            Quaternion.Identity,
            [(.20f * size, 0), (.11f * size, .4f * size), (.10f * size, 1.2f * size)],
            7,
            line: 0
        );
        foreach (var (x, y, half) in ((float, float, float)[])[(-.42f, 1.35f, .56f), (.44f, 1.45f, .52f), (0, 1.85f, .66f)])
            prop.Surface(
                new(shade, crown, Shines: true),
                14,
                8,
                (u, v) =>
                {
                    // v runs from the lower pole to the upper one. The blend keeps the shade's
                    // colour up to v = .26 and reaches the crown's at .85, which looks like light
                    // from above although the paint shines by itself.
                    var ((sin, cos), (up, flat)) = (MathF.SinCos(u * Turn), MathF.SinCos((v - .5f) * Pi));
                    return foot + (Vec(x, y, x * .3f) + Vec(sin * flat, up * .86f, cos * flat) * half) * size;
                },
                static (_, v) => Math.Clamp(v * 1.7f - .45f, 0, 1),
                line: 0
            );
        return prop;
    }

    /// <summary>A house as it is seen from far away: a gable with lit windows, turned towards the middle.</summary>
    public static Prop House(this Prop prop, Vector3 foot, float wide, float tall, in Street street)
    {
        // The yaw turns local +z away from the middle, so the front is the -z side, where the
        // windows go. A house at (12, 0, 0) turns by 90 degrees.
        const float Deep = .5f;
        var (half, gable) = (wide / 2, wide * .62f);
        var turn = Euler(0, MathF.Atan2(foot.X, foot.Z) * 180 / Pi, 0);
        prop.Plate(
            foot + Vec(0, tall / 2, 0),
            turn,
            [new(-half, -tall / 2), new(half, -tall / 2), new(half, tall / 2), new(0, tall / 2 + gable), new(-half, tall / 2)],
            Deep,
            new(street.Wall, Shines: true),
            line: 0
        );
        // One slab for each half of the roof. Their inner ends meet at x = 0 on the gable's tip,
        // because the .54 by which a slab is moved out is taken back in its outline. The outer
        // ends reach 1.26 * half, beyond the walls.
        foreach (var side in (float[])[-1, 1])
            prop.Plate(
                foot + Vector3.Transform(Vec(side * half * .54f, tall + gable * .5f, 0), turn),
                turn,
                [
                    new(side * half * .72f, -gable * .62f),
                    new(-side * half * .54f, gable * .50f),
                    new(-side * half * .54f, gable * .72f),
                    new(side * half * .72f, -gable * .38f),
                ],
                Deep + .08f,
                new(street.Roof, Shines: true),
                line: 0
            );
        // The limit keeps the centres of windows less than .07 m above the walls: 1.3 m gives two
        // rows, at .55 and 1.35 m, and less than .48 m none. row * 3 + side gives -1, 1, 2, 4, 5,
        // 7, so each window of a house has its own key for Chance.
        for (var row = 0; row < tall / .8f - .6f; row++)
            foreach (var side in (float[])[-1, 1])
                // Some windows are dark.
                if (Chance.At((int)(foot.X * 10), row * 3 + (int)side) > .3f)
                    prop.Plate(
                        foot + Vector3.Transform(Vec(side * half * .46f, .55f + row * .8f, -Deep - .02f), turn),
                        turn,
                        [new(-.11f, -.17f), new(.11f, -.17f), new(.11f, .17f), new(-.11f, .17f)],
                        .01f,
                        new(street.Window, Shines: true),
                        line: 0
                    );
        return prop;
    }

    /// <summary>Houses all around, with a tower now and then.</summary>
    public static Prop Town(this Prop prop, in Street street, float away = 12, int count = 30, float size = 1)
    {
        for (var i = 0; i < count; i++)
        {
            // Width, height and distance repeat after 3, 4 and 3 houses, and each seventh is a
            // tower. For i = 3 that is 1.5 wide and 1.85 + 1.8 = 3.65 tall. The size scales the
            // houses but not their distance.
            var (sin, cos) = MathF.SinCos((i + .25f * MathF.Sin(i * 5)) * Turn / count);
            var (wide, tall) = (1.5f + .35f * (i * 5 % 3), 1.3f + .55f * (i * 7 % 4) + (i % 7 == 3 ? 1.8f : 0));
            prop.House(Vec(sin, 0, cos) * (away + .8f * (i % 3)), wide * size, tall * size, street);
        }
        return prop;
    }

    /// <summary>Rings of stones in the ground, which make distances visible.</summary>
    public static Prop Paved(this Prop prop, uint joint)
    {
        var paint = new Paint(joint, Shines: true) { Light = GroundLight };
        float[] rings = [1.3f, 2.6f, 4.1f, 5.9f, 8.2f, 11];
        for (var ring = 0; ring < rings.Length; ring++)
        {
            // The outermost ring has no next one, so its joints run to Far. They widen with
            // distance, from .022 m to .051 m on each side, to stay visible.
            var (from, to) = (rings[ring], ring + 1 < rings.Length ? rings[ring + 1] : Far);
            var half = .018f + .003f * from;
            prop.Surface(
                paint,
                48,
                1,
                (u, v) =>
                {
                    // v leads across the joint, from one edge to the other. Its height of .045 is
                    // above the usual .03 of Floor; at equal heights the two would flicker.
                    var (sin, cos) = MathF.SinCos(u * Turn);
                    return Vec(sin, 0, cos) * (from + (v - .5f) * 2 * half) + Vec(0, .045f, 0);
                },
                line: 0
            );
            var stones = 8 + ring * 4;
            for (var i = 0; i < stones; i++)
            {
                // Odd rings are turned by half a step against their own spacing. In the product
                // below the right factor acts first: it lays the plate flat with its length along
                // +z, and only then can the yaw point it outwards.
                var angle = (i + ring * .5f) * Turn / stones;
                var ((sin, cos), middle) = (MathF.SinCos(angle), (from + to) / 2);
                prop.Plate(
                    Vec(sin * middle, .045f, cos * middle),
                    Euler(0, angle * 180 / Pi, 0) * Euler(90, 0, 0),
                    [new(-half, (from - to) / 2), new(half, (from - to) / 2), new(half, (to - from) / 2), new(-half, (to - from) / 2)],
                    .002f,
                    paint,
                    line: 0
                );
            }
        }
        return prop;
    }

    /// <summary>Small waves up to the horizon.</summary>
    public static Prop Water(this Prop prop, uint deep, uint light) =>
        prop.Surface(
            new(deep, light, Shines: true),
            24,
            90,
            static (u, v) => Vec((u * 2 - 1) * Far, .04f, (v * 2 - 1) * Far),
            static (u, v) => MathF.Pow(.5f + .5f * MathF.Sin(v * 120 + MathF.Sin(u * 26) * 2), 3),
            line: 0
        );

    /// <summary>Floating islands: grass above, roots of stone below, and a house.</summary>
    public static Prop Island(this Prop prop, Vector3 at, float size, uint grass, uint rock, in Street street)
    {
        // The profile starts at the tip, 1.7 * size below, and ends at the height of the grass,
        // which is wider (1.58 against 1.5) and covers the rim. The windows take the wall's
        // colour, so none looks lit.
        prop.Turned(
                new(rock, Shines: true),
                at - Vec(0, 1.7f * size, 0),
                Quaternion.Identity,
                [(0, 0), (.34f * size, .45f * size), (.62f * size, .8f * size), (1.25f * size, 1.45f * size), (1.5f * size, 1.7f * size)],
                11,
                line: 0
            )
            .Ball(at, Vec(1.58f, .20f, 1.58f) * size, new(grass, Shines: true), columns: 18, line: 0)
            .House(at + Vec(.35f * size, .1f, 0), .8f * size, .7f * size, street with { Window = street.Wall });
        // Leaves colours the top of the tree. It is 0, black, unless the caller's Street sets it.
        return prop.Tree(at + Vec(-.75f * size, .1f, 0), .5f * size, street.Leaves, grass, rock);
    }

    /// <summary>
    /// Shining balls on a dome of 16 m, one metre inside the sky, which would otherwise cover them.
    /// </summary>
    public static Prop Stars(this Prop prop, int count, uint color = 0xFFF6D0, float size = .07f)
    {
        for (var i = 0; i < count; i++)
        {
            // Evenly over the dome, by the golden angle.
            var up = .12f + .86f * (i + .5f) / count;
            // Equal steps in height cut a sphere into bands of equal area, so the stars don't
            // crowd at the zenith. up stays between .12 and .98, which keeps the root below real.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var flat = MathF.Sqrt(1 - up * up);
            var half = size * (.6f + i * 7 % 5 * .2f);
            prop.Ball(Vec(sin * flat, up, cos * flat) * (Far - 1), new Vector3(half), new(color, Shines: true), columns: 6, line: 0);
        }
        return prop;
    }

    /// <summary>
    /// Five overlapping balls, spread in x and y only, so the cloud shows its full width of about
    /// 2.1 * size along z. Paint and line are the caller's choice.
    /// </summary>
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
