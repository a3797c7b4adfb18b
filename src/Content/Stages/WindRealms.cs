/*
 * Lists one stage design for each of seven winds and builds the scenery that belongs to it. Realm
 * gives them a common frame, a floating ring with splinters around it, and then calls the wind's
 * own builder, which sets up a great sign and smaller things near it. Most signs are placed from
 * the shared point sign, with lower z farther from the ring. Nothing here draws random numbers:
 * places, sizes and colours come from the loop index by remainders and multiples of .618, so a
 * stage looks the same each time it is built.
 */
using Vortan.Content.World;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages;

/// <summary>
/// Where the winds themselves are at home. Only the best fighters come from there, and one looks at them from the front: what tells of
/// the wind stands behind the ring's middle, no wider than a picture held upright.
/// </summary>
public static class WindRealms
{
    /// <summary>
    /// Added to the wind's enum value, so an id depends on that value and not on the place in the
    /// list. Reordering the enum would change the ids.
    /// </summary>
    private const int FirstId = 20;

    /// <summary>The place of a wind's great sign: behind the new fighter, above the shoulders.</summary>
    private static readonly Vector3 sign = Vec(0, 2.9f, -15);

    /// <summary>
    /// The three floor colours are the ring's two stones and the light of its spiral. The last
    /// argument is passed on as a method and gets its StageBuilder from Realm.
    /// </summary>
    public static IReadOnlyList<StageDesign> All { get; } =
    [
        Realm(
            Wind.Ember,
            new StageSky(0x2A0A24, 0x6A1430, 0xC8342C, 0xFF9A3C, 0x5A1430)
            {
                Sun = 0xFFC45A,
                CloudLight = 0xE85A3A,
                CloudShade = 0x9A2838,
                CloudDeep = 0x5A1834,
            },
            (0x8A3C44, 0x7A3040, 0xFFB03A),
            Flames
        ),
        Realm(
            Wind.Spark,
            new StageSky(0x14103A, 0x2C2468, 0x5A4A9A, 0xE8B04A, 0x2A2258)
            {
                Sun = 0xFFE27A,
                CloudLight = 0x7A6AB8,
                CloudShade = 0x453A84,
                CloudDeep = 0x2A2260,
                Clouds = 1.6f,
            },
            (0x6A5E9A, 0x5C5090, 0xFFD23E),
            Lightning
        ),
        Realm(
            Wind.Swirl,
            new StageSky(0x1E0A40, 0x4A1E86, 0x9A3EC8, 0xF09AE8, 0x3C1A70)
            {
                Sun = 0xF4C8FF,
                CloudLight = 0xB46AE0,
                CloudShade = 0x7238B0,
                CloudDeep = 0x481E84,
                Stars = 200,
            },
            (0x8A5CBE, 0x7C4EB2, 0xE6A8FF),
            Whirl
        ),
        Realm(
            Wind.Leaf,
            new StageSky(0x06302E, 0x0E5E4A, 0x2EA068, 0xD8F88A, 0x0C4A3C)
            {
                Sun = 0xF4FFC0,
                CloudLight = 0x7AD07A,
                CloudShade = 0x2E9264,
                CloudDeep = 0x146048,
                Stars = 120,
            },
            (0x5E9A62, 0x528E5A, 0xD4FF7A),
            Leaves
        ),
        Realm(
            Wind.Tide,
            new StageSky(0x061A4A, 0x0E3E8E, 0x1E86C8, 0x9AF0EA, 0x0C3A7A)
            {
                Sun = 0xD8FFFA,
                CloudLight = 0x6AC4E8,
                CloudShade = 0x2E7CC0,
                CloudDeep = 0x1A4E96,
                Stars = 160,
            },
            (0x5C9AC8, 0x4E8CBE, 0x9AF4FF),
            Wave
        ),
        Realm(
            Wind.Dawn,
            new StageSky(0x5A5AC0, 0xC88AC8, 0xFFB08A, 0xFFE6A0, 0xF0A890)
            {
                Sun = 0xFFF6D0,
                CloudLight = 0xFFF0CC,
                CloudShade = 0xFFC09A,
                CloudDeep = 0xE094A8,
                Clouds = 1.5f,
            },
            (0xF6DCC0, 0xF0CEB4, 0xFFF0B0),
            RisingSun
        ),
        Realm(
            Wind.Dusk,
            new StageSky(0x08061E, 0x16103E, 0x34246E, 0x7A4A9A, 0x140E36)
            {
                Sun = 0xCFC4FF,
                CloudLight = 0x5A4690,
                CloudShade = 0x35286A,
                CloudDeep = 0x221A4C,
                Stars = 620,
            },
            (0x5E5290, 0x524684, 0xE6DCFF),
            Moon
        ),
    ];

    /// <summary>
    /// The sky is copied with no islands, so a number of islands set in the list above would have
    /// no effect.
    /// </summary>
    private static StageDesign Realm(Wind wind, StageSky sky, (uint One, uint Other, uint Light) floor, Action<StageBuilder> build) =>
        new(
            FirstId + (int)wind,
            $"Realm{Cast.Code(wind)}",
            sky.Low,
            floor.Light,
            sky with
            {
                Islands = 0,
            },
            stage =>
            {
                stage.FloatingRing(6.2f, [floor.One, floor.Other], MixHex(floor.One, 0xFFFFFF, .25f), floor.Other, sky.High);
                stage.Shining(() => stage.Spiral(floor.Light, 1.25f));
                // Splinters of the ring hang around it.
                for (var i = 0; i < 18; i++)
                {
                    // Steps of .382 turns keep neighbours apart without a visible pattern. The
                    // remainders spread distances over 8.4 to 14.4 and heights over -1.6 to 4.8;
                    // splinter 4 gets 14.4, -.8 and the smallest size, .25.
                    var (place, size) = (Around(i * .382f, 8.4f + i * 5 % 7, -1.6f + i * 7 % 9 * .8f), .25f + i % 4 * .16f);
                    stage.Rocking(i * 1.3f, static _ => Vec(0, .16f, 0), () => Splinter(stage, place, size, floor.One, floor.Light));
                }
                // Runs after the ring and the splinters, so a builder finds them already in place.
                build(stage);
            }
        )
        {
            // Whirl depends on this: its kites stay out of sight without wind.
            IsWindy = true,
            AmbientSound = "amb_isle_night",
            Glow = new(.78f, .55f),
        };

    private static void Splinter(StageBuilder stage, Vector3 middle, float size, uint stone, uint light)
    {
        // The stone starts 1.5 sizes below middle and is as high as that, so it ends where the lit
        // cap begins. Both get the same turn, which keeps their edges in line.
        stage.Prism(middle - Vec(0, size * 1.5f, 0), size * .5f, size * 1.5f, stone, stone, 5, .04f, turn: size * 9);
        stage.Shining(() => stage.Prism(middle, size * .5f, size * .12f, light, light, 5, turn: size * 9, bevel: .01f));
    }

    /// <summary>Tongues of fire, the hot ones before the dark ones.</summary>
    private static void Flames(StageBuilder stage)
    {
        for (var i = 0; i < 26; i++)
        {
            // The fraction of i * .618 spreads the flames evenly over -1 to 1, however many there
            // are. The layer decides how far forward a flame stands: z is -15, -13.1 or -11.2.
            var (layer, side) = (i % 3, (i * .618f % 1 - .5f) * 2);
            var foot = Vec(side * (9 - layer), -2.6f, -15 + layer * 1.9f);
            // Lower towards the front and the sides, so the rear flames show above the others.
            // Flame 4 has layer 1 and side -.056: 5.3 * 1.07 * 1.4 is about 7.9.
            var height = (6.6f - layer * 1.3f) * (1.1f - .5f * MathF.Abs(side)) * (.8f + .2f * (i * 7 % 5));
            // Tongue picks its colour by i % 3, which equals the layer only while there are three
            // colours. That is what puts the dark red behind and the orange in front.
            Tongue(stage, foot, height, i, [0xC8283A, 0xF0582E, 0xFF9A32]);
        }
        for (var i = 0; i < 14; i++)
            stage.Prism(Around(i / 14f + .03f, 9.2f + i % 3, -5), .9f, 4.2f + i * 5 % 4 * .5f, 0x5A2A3C, 0x4A2036, 6);
    }

    /// <summary>A flame inside a flame.</summary>
    private static void Tongue(StageBuilder stage, Vector3 foot, float height, int seed, uint[] colors)
    {
        for (var inner = 0; inner < 2; inner++)
        {
            // The inner flame has 58% of the height and lies .12 nearer, so it is not hidden by
            // the outer one.
            var (size, near) = (height * (1 - .42f * inner), Vec(0, 0, .12f * inner));
            // Here up runs from 0 at the foot to 1 at the tip. The bend grows with its square, so
            // the foot stays in place while the tip leans to a side that depends on the seed.
            Vector3 At(float side, float up) =>
                foot + near + Vec(side * size * .2f + .13f * size * MathF.Sin(up * 4.4f + seed) * up * up, up * size, 0);
            var color = inner == 0 ? colors[seed % colors.Length] : MixHex(colors[seed % colors.Length], 0xFFE27A, .55f);
            // The swing grows with the height above the foot and is zero there: 6 above it, a
            // point moves by up to .30 sideways and .42 upwards.
            stage.Shining(() =>
                stage.Rocking(
                    seed * 1.7f,
                    at => Vec(.10f, .14f, 0) * (at.Y - foot.Y) * .5f,
                    () =>
                    {
                        for (var (i, steps) = (0, 16); i < steps; i++)
                        {
                            var (low, high) = (i / (float)steps, (i + 1f) / steps);
                            stage.Cloth(color, At(-Belly(low), low), At(Belly(low), low), At(Belly(high), high), At(-Belly(high), high));
                        }
                    }
                )
            );
        }

        // Half the width for a share of the height. The .12 under the root keeps the foot open at
        // .76; the widest place is at .2 with .94, and at the tip it is zero, so the flame ends in
        // a point.
        static float Belly(float up) => 2.2f * MathF.Pow(1 - up, 1.25f) * MathF.Sqrt(up + .12f);
    }

    /// <summary>A storm that stands still, with all its lightning.</summary>
    private static void Lightning(StageBuilder stage)
    {
        for (var i = 0; i < 46; i++)
        {
            var size = 1.5f + i * 7 % 5 * .5f;
            var isAbove = i % 2 == 0;
            // Even clouds form a ceiling and odd ones a floor, with the space between left open
            // for the bolts. They cover .55 of a turn, centred on half a turn.
            stage.Ball(
                Around(.5f + (i * .618f % 1 - .5f) * .55f, 17 + i % 5, isAbove ? 8.6f + i % 3 * .5f : -2.8f),
                Vec(size * 1.4f, size * .75f, size),
                i % 3 == 0 ? 0x6A5CAEu : 0x4C4090,
                12
            );
        }
        stage.Shining(() =>
        {
            // The lower ends have only .7 of the upper x, so the bolts draw together towards the
            // bottom. The seeds give each its own zigzag.
            foreach (var (x, seed, width) in ((float, int, float)[])[(-2.3f, 3, .17f), (1.7f, 5, .24f), (-6, 8, .2f), (5.6f, 11, .2f)])
                Bolt(stage, Vec(x, 8.4f, -15.5f), Vec(x * .7f, -2.4f, -15), width, seed);
        });
    }

    private static void Bolt(StageBuilder stage, Vector3 from, Vector3 to, float width, int seed)
    {
        const int Steps = 9;
        // Both ends stay exactly on from and to, because i % Steps is 0 there. Between them each
        // point moves sideways, by a sine and by half a unit to alternating sides: with seed 3,
        // point 1 moves 1.10 and point 2 only .22.
        Vector3 At(int i) =>
            Vector3.Lerp(from, to, i / (float)Steps)
            + (i % Steps == 0 ? default : Vec(.75f * MathF.Sin(i * 2.4f * seed) + (i % 2 - .5f), 0, 0));
        for (var i = 0; i < Steps; i++)
        {
            // Half the width of the bright core, which shrinks from 1.15 to about .26 of width on
            // the way down. The glow behind it is twice as wide.
            var (a, b, side) = (At(i), At(i + 1), Vec(width * (1.15f - i / (float)Steps), 0, 0));
            stage.Cloth(0xFFB81E, a - side * 2, b - side * 1.8f, b + side * 1.8f, a + side * 2);
            stage.Cloth(
                0xFFF6C0,
                a - side + Vec(0, 0, .1f),
                b - side * .9f + Vec(0, 0, .1f),
                b + side * .9f + Vec(0, 0, .1f),
                a + side + Vec(0, 0, .1f)
            );
            // Branches leave after segments 1, 4 and 7: left, right, left.
            if (i % 3 == 1)
                stage.Cloth(0xFFD23E, b - side, b + side, b + Vec(i % 2 == 0 ? 1.6f : -1.6f, -1.3f, 0));
        }
    }

    /// <summary>The sign of the winds, as large as a house, and rings of cloth that it has torn along.</summary>
    private static void Whirl(StageBuilder stage)
    {
        const int Steps = 90;
        stage.Shining(() =>
        {
            // The arms start half a turn apart and are otherwise alike, so the sign looks the same
            // upside down except for its colours.
            foreach (var (arm, color) in ((float, uint)[])[(0, 0xD98AFF), (.5f, 0x9A4AE8)])
                for (var i = 0; i < Steps; i++)
                {
                    Vector3 At(int step, float side)
                    {
                        var t = step / (float)Steps;
                        // The middle line runs outwards from .25 to 5.45. The part with side is
                        // half the arm's width: it grows with t, but the sine brings it to zero at
                        // both ends, so each arm starts and ends in a point.
                        var radius = .25f + 5.2f * t + side * (.08f + .42f * t) * MathF.Sin(MathF.Pow(t, .7f) * Pi);
                        // Each arm winds 1.4 times around the middle, while z lets its outer end
                        // fall back by 1.5.
                        var angle = (arm + t * 1.4f) * Turn;
                        return sign + Vec(MathF.Sin(angle) * radius, MathF.Cos(angle) * radius, -t * 1.5f);
                    }
                    // Half white at the middle, fading to the arm's own colour outside.
                    stage.Cloth(MixHex(color, 0xFFFFFF, .5f * (1 - i / (float)Steps)), At(i, -1), At(i, 1), At(i + 1, 1), At(i + 1, -1));
                }
        });
        for (var i = 0; i < 16; i++)
            stage.Kite(Around(.5f + (i * .618f % 1 - .5f) * .5f, 12 + i % 3, 1 + i * 5 % 8), .55f, 0xC07AF0, 0x7A3EC0);
    }

    /// <summary>The bud in which the wind sleeps has opened, leaf before leaf, and its seeds are on their way.</summary>
    private static void Leaves(StageBuilder stage)
    {
        const int Outer = 9,
            Inner = 7;
        // The common foot of the leaves, low enough that they rise around the sign's place.
        var heart = sign - Vec(0, 3.6f, 0);
        // The fan reaches 1.45 radians to each side; dividing by Outer - 1 puts a leaf on both
        // ends and, with an odd number, one upright in the middle. Every other leaf is shorter, so
        // the tips do not form a plain arc.
        for (var i = 0; i < Outer; i++)
            Leaf(stage, heart - Vec(0, 0, 1.2f), (i / (Outer - 1f) - .5f) * 2.9f, 9.4f - i % 2 * 1.5f, i, 0x1E8A56, 0x36A862);
        // A narrower and shorter fan, 1.2 before the first, so that the outer leaves show around
        // it. The index goes on from Outer, which gives these leaves other seeds.
        for (var i = 0; i < Inner; i++)
            Leaf(stage, heart, (i / (Inner - 1f) - .5f) * 2.3f, 6.6f - (i + 1) % 2, i + Outer, 0x5CCB5E, 0x9AE86A);
        // The tops of a wood that grows towards it from all sides.
        for (var i = 0; i < 40; i++)
        {
            var size = 1.3f + i * 7 % 5 * .4f;
            stage.Ball(
                Around(.5f + (i * .618f % 1 - .5f) * .6f, 11 + i % 4 * 1.5f, -2.6f + i % 3 * .4f),
                Vec(size * 1.3f, size, size),
                i % 3 == 0 ? 0x2E9A5Au : 0x1A6E4C,
                12
            );
        }
        stage.Shining(() =>
        {
            for (var i = 0; i < 36; i++)
            {
                // Well before the leaves, at z from -7 to -11, so the seeds float between them and
                // the ring.
                var place = Vec((i * .618f % 1 - .5f) * 12, .4f + i * 7 % 12 * .55f, -7 - i % 5);
                stage.Rocking(i, static _ => Vec(.2f, .3f, 0), () => stage.Ball(place, new Vector3(.035f + .02f * (i % 4)), 0xF0FFB0, 10));
            }
        });
    }

    /// <summary>Two halves along a rib, which light falls through.</summary>
    private static void Leaf(StageBuilder stage, Vector3 foot, float turn, float length, int seed, uint shade, uint light)
    {
        const int Steps = 14;
        var (sin, cos) = MathF.SinCos(turn);
        // Moves along the rib by up and across it by side, both turned by the leaf's angle. The
        // seed shifts the leaf by 0 to .15 in depth, so that overlapping neighbours do not share a
        // plane. The droop grows with the cube of up: an upright leaf of 9.4 loses .75 at its tip
        // and hardly anything near the foot.
        Vector3 At(float up, float side) =>
            foot
            + Vec(sin * up * length + cos * side, cos * up * length - sin * side, .05f * (seed % 4))
            // The tip hangs down.
            + Vec(sin, -.5f, 0) * (up * up * up * length * .16f);
        static Vector3 Near(Vector3 at) => at + Vec(0, 0, .02f);
        // Half the width: zero at foot and tip, 1.25 at about .42 of the length. The Max is needed
        // because the sine of Pi can come out slightly below zero in floats, and a fractional
        // power of that is NaN.
        static float Half(float up) => 1.25f * MathF.Pow(MathF.Max(0, MathF.Sin(MathF.Pow(up, .8f) * Pi)), .8f);
        // The swing grows with the distance from the foot, which stays still; 9 away it is .18
        // sideways.
        stage.Shining(() =>
            stage.Rocking(
                seed * 1.3f,
                at => Vec(.05f, .04f, 0) * Vector3.Distance(at, foot) * .4f,
                () =>
                {
                    for (var i = 0; i < Steps; i++)
                    {
                        var (low, high) = (i / (float)Steps, (i + 1f) / Steps);
                        stage.Cloth(shade, At(low, -Half(low)), At(low, 0), At(high, 0), At(high, -Half(high)));
                        stage.Cloth(light, At(low, 0), At(low, Half(low)), At(high, Half(high)), At(high, 0));
                        // Thins from .08 to .015 towards the tip, and Near lifts it off the two
                        // halves, which meet along this line.
                        var rib = .07f * (1 - low) + .01f;
                        stage.Cloth(0xE4FFA0, Near(At(low, -rib)), Near(At(low, rib)), Near(At(high, rib)), Near(At(high, -rib)));
                    }
                }
            )
        );
    }

    /// <summary>A wave that never breaks: it comes over from the left and rolls itself up, before lower ones that go by.</summary>
    private static void Wave(StageBuilder stage)
    {
        const int Steps = 64;
        uint[] water = [0x0F4C9C, 0x1E7CC8, 0x46BCE6, 0xF4FFFF];
        stage.Shining(() =>
        {
            for (var i = 0; i < Steps; i++)
            for (var stripe = 0; stripe < water.Length; stripe++)
            {
                // Stripes join at steps of .26; only the last, the foam, is narrower, from .78 to
                // .86. Each lies .06 before the former. The 3 is the last index of water and must
                // follow if colours are added.
                var (near, outer, inner) = (stripe * .06f, stripe * .26f, stripe == 3 ? .86f : stripe * .26f + .26f);
                stage.Cloth(
                    water[stripe],
                    Rolled(i, outer, near),
                    Rolled(i, inner, near),
                    Rolled(i + 1, inner, near),
                    Rolled(i + 1, outer, near)
                );
            }
            // Each lower wave lies before the one behind it.
            for (var row = 0; row < 4; row++)
            for (var i = 0; i < 40; i++)
            {
                // The absolute value of the sine makes round crests with sharp dips between them.
                // Each row is .75 lower and 1.1 nearer than the one before, so the crests behind
                // stay visible.
                Vector3 At(int column, float below) =>
                    Vec(
                        (column / 40f - .5f) * 26,
                        1.5f - row * .75f + .34f * MathF.Abs(MathF.Sin(column * .62f + row * 1.9f)) - below,
                        -13.5f + row * 1.1f
                    );
                // All pieces of a row share the same number and the same swing; if these differed
                // by column, gaps would open between neighbours.
                stage.Rocking(
                    row * 1.6f,
                    static _ => Vec(.3f, .09f, 0),
                    () =>
                    {
                        stage.Cloth(0xE8FFFF, At(i, .13f), At(i + 1, .13f), At(i + 1, 0), At(i, 0));
                        stage.Cloth(MixHex(0x2E9CD8, 0x0E4A98, row / 3f), At(i, 4), At(i + 1, 4), At(i + 1, .13f), At(i, .13f));
                    }
                );
            }
            // Drops that fly off the wave.
            for (var i = 0; i < 40; i++)
            {
                var place = Vec((i * .618f % 1 - .5f) * 11, 1 + i * 7 % 11 * .5f, -7 - i % 5);
                stage.Rocking(i, static _ => Vec(0, .3f, 0), () => stage.Ball(place, new Vector3(.03f + .02f * (i % 4)), 0xC8FBFF, 10));
            }
        });

        // From the sea on the left, over the top, and around its own middle.
        static Vector3 Rolled(int step, float across, float near)
        {
            // The angle counts from straight up: at t = 0 it is -2.3, left and below, and it
            // passes the top at about .31. The radius shrinks from 4.55 to .25, which rolls the
            // wave up.
            var t = step / (float)Steps;
            var (angle, radius) = (-2.3f + t * 7.4f, 4.3f * MathF.Pow(1 - t, .8f) + .25f);
            // Narrows along with the radius and stays small enough that even the inner edge, at
            // across .86, does not cross the curl's middle.
            var width = 2.3f * MathF.Pow(1 - t, .9f) + .04f;
            return sign + Vec(.7f, .5f, near) + Vec(MathF.Sin(angle), MathF.Cos(angle), 0) * (radius - across * width);
        }
    }

    private static void RisingSun(StageBuilder stage)
    {
        stage.Shining(() =>
        {
            for (var i = 0; i < 20; i++)
            {
                // Long and short rays take turns. The half step leaves the direction straight up
                // between two rays.
                var (angle, far) = ((i + .5f) / 20 * Turn, i % 2 == 0 ? 11f : 7.4f);
                Vector3 At(float turned, float radius) =>
                    sign + Vec(MathF.Sin(angle + turned) * radius, MathF.Cos(angle + turned) * radius, -.5f);
                // Rays begin at 2.9, inside the largest disc of 3.1 and behind it, so no gap shows
                // at its edge.
                stage.Cloth(i % 2 == 0 ? 0xFFDC8Au : 0xFFE8B0, At(-.02f, 2.9f), At(-.085f, far), At(.085f, far), At(.02f, 2.9f));
            }
            // Each smaller disc lies nearer than the one before; in one plane the larger would
            // hide or disturb it.
            Disc(stage, sign - Vec(0, 0, .3f), 3.1f, 0xFFC84A);
            Disc(stage, sign - Vec(0, 0, .2f), 2.75f, 0xFFE48A);
            Disc(stage, sign, 2.3f, 0xFFF8DC);
        });
        for (var i = 0; i < 40; i++)
        {
            var size = 1.2f + i * 7 % 5 * .45f;
            stage.Ball(
                Around(.5f + (i * .618f % 1 - .5f) * .6f, 11 + i % 4 * 1.5f, -2.4f + i % 3 * .3f),
                Vec(size * 1.5f, size * .8f, size),
                i % 3 == 0 ? 0xFFD8B8u : 0xFFF4E0,
                12
            );
        }
    }

    private static void Moon(StageBuilder stage)
    {
        const int Steps = 28;
        stage.Shining(() =>
        {
            // The moon's dark side: slightly larger than the crescent and .3 behind it, so it
            // shows as a rim.
            Disc(stage, sign - Vec(0, 0, .3f), 3.3f, 0x3E2E7C);
            for (var i = 0; i < Steps; i++)
            {
                // The inner edge is part of a smaller circle.
                Vector3 Outer(int step) => sign + Turned(step, 3, 0);
                // Steps 0 and 28 have radius 3 like the outer edge, so the horns close to points.
                // In the middle, at step 14, it is 1.45 and the crescent is 1.55 thick.
                Vector3 Inner(int step) => sign + Turned(step, 3 - 1.55f * MathF.Sin(step * Pi / Steps), 0);
                stage.Cloth(0xF4ECFF, Outer(i), Inner(i), Inner(i + 1), Outer(i + 1));
            }
        });
        for (var i = 0; i < 22; i++)
        {
            var (x, low, color) = ((i * .618f % 1 - .5f) * 13, .9f + i * 7 % 9 * .5f, i % 3 == 0 ? 0xFFE9B0u : 0xDCD0FF);
            var place = Vec(x, low, -9 - i % 4);
            // Stars on threads.
            stage.Cloth(0x6A5AA8, place, place + Vec(.015f, 0, 0), place + Vec(.015f, 12, 0), place + Vec(0, 12, 0));
            // Only the star sways, by .05; its thread is outside of Rocking and hangs still.
            stage.Shining(() => stage.Rocking(i, static _ => Vec(.05f, 0, 0), () => Star(stage, place, .16f + i % 3 * .06f, color)));
        }

        static Vector3 Turned(int step, float radius, float z)
        {
            // Half a circle on the right side, tilted by .5 radians so that the crescent leans.
            var angle = step * Pi / Steps + .5f;
            return Vec(MathF.Sin(angle) * radius, MathF.Cos(angle) * radius, z);
        }
    }

    /// <summary>
    /// Forty corners, starting at the top and running counter-clockwise as seen from the ring,
    /// upright and facing along z.
    /// </summary>
    private static void Disc(StageBuilder stage, Vector3 middle, float radius, uint color) =>
        stage.Face(
            color,
            [.. Enumerable.Range(0, 40).Select(i => middle + Vec(-MathF.Sin(i * Turn / 40), MathF.Cos(i * Turn / 40), 0) * radius)]
        );

    private static void Star(StageBuilder stage, Vector3 middle, float radius, uint color)
    {
        // Even corners are tips, odd ones the notches at .45 of the radius. Corner 10 has the
        // angle and radius of corner 0, so the last triangle closes the star.
        Vector3 At(int i) => middle + Vec(-MathF.Sin(i * Turn / 10), MathF.Cos(i * Turn / 10), 0) * (i % 2 == 0 ? radius : radius * .45f);
        for (var i = 0; i < 10; i++)
            stage.Cloth(color, middle, At(i), At(i + 1));
    }
}
