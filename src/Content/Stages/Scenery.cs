/*
 * Offers the shared pieces from which the places are put together, as extension methods that turn
 * positions and colours into calls on a StageBuilder. Around is the base of the layout: it gives a
 * point by turns and distance about the vertical axis, and pieces that face the ring find their
 * direction from their own foot. Pieces therefore expect a foot away from that axis, where this
 * direction has no length. Those that scatter things take a seed and make their own Random, so
 * equal arguments give equal results. Lambdas given to Shining and Flying draw the lit and the
 * wind-moved parts.
 */
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>Things that stand in several places. Feet are given; everything faces the ring.</summary>
public static class Scenery
{
    /// <summary>Tiles within a circle: six-sided stones with a raised border, on a rock that hangs in the air.</summary>
    public static void FloatingRing(this StageBuilder stage, float radius, uint[] tiles, uint border, uint rock, uint deepRock)
    {
        // The distance from a stone's middle to its corners. Columns are √3 times this apart and
        // rows 1.5 times, the spacing of six-sided tiles that stand on a corner.
        const float Tile = .95f;
        // Rows are 1.425 apart in each of the grid's directions, so ±6 fills any radius below 7 *
        // 1.425, about 9.97. A larger ring needs wider loops.
        for (var q = -6; q <= 6; q++)
        for (var s = -6; s <= 6; s++)
        {
            // Each row is shifted half a tile against the one before: q = 1, s = 2 gives x = 3.29
            // and z = 2.85.
            var (x, z) = (Tile * 1.732f * (q + s * .5f), Tile * 1.5f * s);
            var distance = MathF.Sqrt(x * x + z * z);
            if (distance > radius)
                continue;
            // Stones whose middle lies in the outer 1.3 form the border; for a radius of 7.6 that
            // is beyond 6.3. The others choose from tiles, where Abs keeps the index from going
            // negative; tiles must not be empty.
            var isEdge = distance > radius - 1.3f;
            // No two stones are cut from the same block.
            var color = MixHex(
                isEdge ? border : tiles[Math.Abs(q * 2 + s * 3) % tiles.Length],
                (q * 7 + s * 5 & 1) == 0 ? 0xFFFFFFu : rock,
                .04f + .02f * Math.Abs(q * 5 + s * 3) % 4
            );
            // The foot is at -.5, so tops are at 0, or .06 on the border. The factor .994 leaves a
            // hair's joint, and the mortar set below ends at -.014, under the walking surface.
            stage.Prism(Vec(x, -.5f, z), Tile * .994f, .5f + (isEdge ? .06f : 0), color, MixHex(color, rock, .7f), 6, bevel: .018f);
        }
        // Mortar between the tiles, or the depth would show.
        stage.Prism(Vec(0, -.5f, 0), radius + .3f, .486f, MixHex(tiles[0], rock, .35f), rock, 24);
        stage.Rock(radius, rock, deepRock);
    }

    /// <summary>
    /// Two pieces that meet at -2.2. The upper ends at -.45, inside the floor that lies on it; the
    /// lower narrows to a quarter of its width at its foot, -7.5.
    /// </summary>
    public static void Rock(this StageBuilder stage, float radius, uint rock, uint deepRock)
    {
        stage.Prism(Vec(0, -2.2f, 0), radius * .98f, 1.75f, rock, deepRock, 16);
        stage.Prism(Vec(0, -7.5f, 0), radius * .90f, 5.3f, rock, MixHex(deepRock, 0x201040, .15f), 16, .25f, .2f);
    }

    /// <summary>The wind sign of the game, painted on the floor.</summary>
    public static void Spiral(this StageBuilder stage, uint color, float size = 1)
    {
        const int Steps = 60;
        Vector3 At(int step, float side)
        {
            // Along the band t goes from 0 to 1 while the angle makes 1.55 turns. The half width
            // follows a sine that is 0 at both ends, so the band is pointed there; the power .6
            // moves its widest place forward to t of about .31. The height of .006 keeps the paint
            // off the floor's own face.
            var t = step / (float)Steps;
            var angle = .6f + t * 1.55f * Turn;
            var radius = (Mix(.45f, 3.9f, t) + side * .34f * MathF.Sin(MathF.Pow(t, .6f) * Pi)) * size;
            return Vec(MathF.Sin(angle) * radius, .006f, MathF.Cos(angle) * radius);
        }
        // Each piece ends on the two points where the next begins, so the band has no gaps.
        for (var i = 0; i < Steps; i++)
            stage.Face(color, At(i, -1), At(i, 1), At(i + 1, 1), At(i + 1, -1));
    }

    /// <summary>
    /// Turn 0 is +Z and a quarter is +X: Around(.25f, 10) is (10, 0, 0). Whole turns make no
    /// difference, so callers may count past 1. The result also serves as an offset from another
    /// point.
    /// </summary>
    public static Vector3 Around(float turns, float distance, float height = 0) =>
        Vec(MathF.Sin(turns * Turn) * distance, height, MathF.Cos(turns * Turn) * distance);

    public static void Flagpole(this StageBuilder stage, Vector3 foot, uint flag, float height = 2.7f)
    {
        stage.Prism(foot, .13f, height, 0xFFFFFF, 0xF6F1FF, 8, .85f);
        stage.Ball(foot + Vec(0, height + .15f, 0), new Vector3(.23f), 0xFFC83D, 8);
        const int Steps = 7;
        const float Length = 1.7f;
        Vector3 At(int step, float side)
        {
            // Waves are multiplied by t, so the edge at the pole stays still and the free end
            // moves most. The half height shrinks from .30 to .135 along the flag.
            var t = step / (float)Steps;
            return foot
                + Vec(
                    t * Length,
                    height - .25f + .10f * MathF.Sin(t * 7) * t + side * .30f * (1 - .55f * t),
                    .22f * MathF.Sin(t * 6 + 1) * t
                );
        }
        // Without wind it falls along its pole, on the side that is seen from the ring.
        var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, foot with { Y = 0 }));
        // Gives the shift from a point of the blown flag to its place in still air, not the place
        // itself.
        Vector3 Fallen(Vector3 at)
        {
            // Undoes At: t is read back from x and side from the height above the flag's middle
            // line. It depends on Length and on the .25 in At, so they must change together. At t
            // = 1 the cloth hangs 1.25 lower than at the pole.
            var (t, side) = ((at.X - foot.X) / Length, at.Y - foot.Y - height + .25f);
            var hung = aside * (.10f + t * (.30f - side * 1.6f)) + Vec(0, height - .25f + side * (1 - .6f * t) - 1.25f * t, 0);
            return foot + hung - at;
        }
        // The first argument comes from the foot, so flags at different places get different
        // values.
        stage.Flying(
            foot.X * 2 + foot.Z,
            Fallen,
            () =>
            {
                for (var i = 0; i < Steps; i++)
                    stage.Cloth(flag, At(i, -1), At(i + 1, -1), At(i + 1, 1), At(i, 1));
            }
        );
    }

    /// <summary>A crown of several masses, the lower ones in the shade of the upper.</summary>
    public static void Tree(this StageBuilder stage, Vector3 foot, float size, uint crown, uint? fruit = null)
    {
        stage.Prism(foot, .075f * size, 1.0f * size, 0x8A6450, 0x8A6450, 7, 1.9f);
        // Trees 20 or more from the origin get half the columns. Both numbers are even, and so are
        // the 12 and 6 that remain after the 3 / 4 below, as Leaves needs.
        var columns = foot.Length() < 20 ? 16 : 8;
        // The turn comes from the position, so neighbouring trees differ yet look the same on each
        // build. The heart is the shared centre from which the masses take their light.
        var (turn, heart) = (foot.X * 3 + foot.Z, foot + Vec(0, 1.10f * size, 0));
        stage.Leaves(heart, foot + Vec(0, 1.36f * size, 0), Vec(.50f, .46f, .50f) * size, MixHex(crown, 0xFFF0A0, .12f), columns);
        for (var i = 0; i < 5; i++)
        {
            // Five lower masses around the trunk, every other one .10 higher. Those that lean to
            // the ring, found by a negative dot product with the foot, carry the fruit; Atan2 with
            // x first gives an angle that fits Around.
            var middle = foot + Around(i / 5f + turn, .38f * size, (1.02f + .10f * (i % 2)) * size);
            stage.Leaves(heart, middle, Vec(.36f, .32f, .36f) * size, MixHex(crown, 0x2A6A6A, .08f + .07f * (i % 2)), columns * 3 / 4);
            // On the side from which one looks.
            if (fruit is { } color && Vector3.Dot(middle - foot, foot with { Y = 0 }) < 0)
                foreach (var aside in (float[])[-.09f, .07f])
                    stage.Ball(
                        middle + Around(MathF.Atan2(-foot.X, -foot.Z) / Turn + aside, .36f * size, -aside * size),
                        new Vector3(.085f),
                        color,
                        7
                    );
        }
    }

    /// <summary>A mass of leaves: a ball with a ragged edge, lit as a part of the whole crown.</summary>
    private static void Leaves(this StageBuilder stage, Vector3 heart, Vector3 middle, Vector3 radii, uint color, int columns)
    {
        const int Rows = 5;
        var (light, deep) = (MixHex(color, 0xFFFFFF, .20f), MixHex(color, 0x3A2470, .34f));
        StageBuilder.Point At(int row, int column)
        {
            // Rows go from straight down to straight up. Each of these two end rows shrinks to one
            // point, so its raggedness is held at 1; otherwise the tip would be split.
            var (sin, cos) = MathF.SinCos((row / (float)Rows - .5f) * Pi);
            // Tips and gaps between them.
            var ragged = row is 0 or Rows ? 1 : 1 + .075f * ((row + column) % 2 * 2 - 1);
            // Odd rows are shifted by half a column. The last column comes back to the first, and
            // it meets it only if columns is even, because the ragged pattern changes with each
            // column.
            var (side, front) = MathF.SinCos((column + row % 2 * .5f) * Turn / columns);
            var way = Vec(side * cos, sin, front * cos);
            var place = middle + way * radii * ragged;
            // The normal is the mass's own direction mixed with the one from the heart, so the
            // masses shade as one crown. The colour goes to light with the upward part of the
            // direction and to deep with the downward part.
            return new(
                place,
                Vector3.Normalize(way + Vector3.Normalize(place - heart)),
                way.Y > 0 ? MixHex(color, light, way.Y) : MixHex(color, deep, -way.Y)
            );
        }
        // One row and one column more than the counts, since both ends are given and the last
        // column repeats the first to close the ball.
        stage.Woven(
            [.. Enumerable.Range(0, Rows + 1).Select(row => Enumerable.Range(0, columns + 1).Select(column => At(row, column)).ToArray())],
            hasLine: false,
            isWhole: true
        );
    }

    /// <summary>A house with a roof, a door and lit windows. It looks at the ring.</summary>
    public static void House(
        this StageBuilder stage,
        Vector3 foot,
        float width,
        float height,
        uint wall,
        uint roof,
        uint window = 0x6FA8D8
    ) => new Townhouse(stage, foot, width, height, wall, roof, window).Build();

    /// <summary>A framed window or door in a wall that looks at the ring. Light comes through it.</summary>
    public static void Opening(this StageBuilder stage, Vector3 centre, float width, float height, uint frame, uint light)
    {
        // Taken level from the position alone, so the centre must not be on the vertical axis.
        var inwards = -Vector3.Normalize(centre with { Y = 0 });
        var turn = Engine.Turn.Towards(inwards);
        // Fronts are stepped so that none hides the next: the frame reaches .08 from the centre,
        // the light .11 and the crossbars .14. A change in one depth or offset must keep this
        // order.
        stage.Box(centre, Vec(width + .24f, height + .24f, .16f), frame, turn);
        stage.Shining(() => stage.Box(centre + inwards * .06f, Vec(width, height, .10f), light, turn));
        stage.Box(centre + inwards * .10f, Vec(.07f, height, .08f), frame, turn);
        stage.Box(centre + inwards * .10f, Vec(width, .07f, .08f), frame, turn);
    }

    /// <summary>Small flags on a rope between two points: they fill the air above a ring.</summary>
    public static void Bunting(this StageBuilder stage, Vector3 from, Vector3 to, uint[] flags, float sag = .7f, int count = 11)
    {
        // 4t(1 - t) is 0 at both ends and 1 in the middle, so the rope meets its two points and
        // hangs lowest by sag halfway.
        Vector3 At(float t) => Vector3.Lerp(from, to, t) - Vec(0, sag * 4 * t * (1 - t), 0);
        for (var i = 0; i < count; i++)
        {
            var (a, b) = (At(i / (float)count), At((i + 1f) / count));
            stage.Cloth(0xF6EEFF, a, b, b + Vec(0, .03f, 0), a + Vec(0, .03f, 0));
            var along = b - a;
            // Across the rope and partly along it, different for each flag through the sine. A
            // rope going straight up would have no sideways direction here.
            var blown = Vector3.Normalize(Vector3.Cross(along, Vector3.UnitY)) * .22f + along * (.12f + .10f * MathF.Sin(i * 2.1f));
            var tip = (a + b) / 2 - Vec(0, .47f, 0) + blown;
            // Only the tip moves in still air, to .52 straight below the rope's chord. The exact
            // comparison holds because the same value of tip is given to Cloth, so the points must
            // reach this test unchanged.
            stage.Flying(
                i * .8f,
                at => at == tip ? -blown - Vec(0, .05f, 0) : default,
                () => stage.Cloth(flags[i % flags.Length], a + along * .14f, tip, b - along * .14f)
            );
        }
    }

    /// <summary>Paper lamps on a rope.</summary>
    public static void LampRope(
        this StageBuilder stage,
        Vector3 from,
        Vector3 to,
        uint[] lights,
        float sag = .9f,
        int count = 7,
        float size = 1
    )
    {
        Vector3 At(float t) => Vector3.Lerp(from, to, t) - Vec(0, sag * 4 * t * (1 - t), 0);
        for (var i = 0; i < count; i++)
        {
            var (a, b) = (At(i / (float)count), At((i + 1f) / count));
            stage.Cloth(0x6A5A90, a, b, b + Vec(0, .035f, 0), a + Vec(0, .035f, 0));
            // The last stretch ends at the far point and gets no lamp, so count stretches carry
            // count - 1 lamps: 7 give 6.
            if (i == count - 1)
                continue;
            // The drop includes the lamp's own radius, so its top stays .05 below the rope at any
            // size; the cap drawn next bridges that space.
            stage.Shining(() => stage.Ball(b - Vec(0, .05f + .21f * size, 0), Vec(.17f, .21f, .17f) * size, lights[i % lights.Length], 8));
            stage.Prism(b - Vec(0, .08f, 0), .07f * size, .09f, 0x4A3A6A, 0x4A3A6A, 6, bevel: .01f);
        }
    }

    /// <summary>Boxes and barrels along the ring's edge.</summary>
    public static void Goods(this StageBuilder stage, Vector3 foot, int seed, uint wood = 0xB8865C)
    {
        // Along is the level direction past the foot, at a right angle to the line from the
        // centre, so the three pieces follow the edge.
        var (random, along) = (new Random(seed), Vector3.Normalize(Vector3.Cross(foot with { Y = 0 }, Vector3.UnitY)));
        for (var i = 0; i < 3; i++)
        {
            var size = .55f + .3f * random.NextSingle();
            var place = foot + along * ((i - 1) * .92f + random.NextSingle() * .1f);
            // One of the three is a barrel: seed 5 makes it the last. It takes no random turn, so
            // its place also changes the numbers that later boxes draw.
            if (i == seed % 3)
            {
                stage.Prism(place, size * .46f, size * 1.15f, MixHex(wood, 0xFFFFFF, .2f), wood, 10, .86f);
                stage.Prism(place + Vec(0, size * .74f, 0), size * .475f, size * .10f, 0x6A5A78, 0x6A5A78, 10, bevel: .01f);
                continue;
            }
            // A square box looks the same after 90 degrees, so a smaller turn is enough.
            var turn = Euler(0, random.Next(90), 0);
            stage.Box(place + Vec(0, size / 2, 0), new Vector3(size), wood, turn);
            // The band is 1.05 times the box's width, so it stands out from the sides instead of
            // lying in them.
            stage.Box(place + Vec(0, size / 2, 0), Vec(size * 1.05f, size * .16f, size * 1.05f), MixHex(wood, 0x5A3A40, .45f), turn);
        }
    }

    /// <summary>Blades of grass, or whatever grows there, with some flowers.</summary>
    public static void Growth(
        this StageBuilder stage,
        int seed,
        int count,
        float from,
        float to,
        float height,
        uint[] blades,
        uint[] flowers,
        float ground = 0
    )
    {
        // Each tuft draws angle, distance and size in this order. Another draw in between would
        // move all that follow.
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
        {
            var place = Around(random.NextSingle(), Mix(from, to, random.NextSingle()), ground);
            var size = height * (.6f + .7f * random.NextSingle());
            // Three blades from one foot, leaning by -.26, .12 and .50 of the size. As blade
            // starts at -1, the index below starts at 0 for the first tuft; blades must hold at
            // least one colour.
            for (var blade = -1; blade <= 1; blade++)
            {
                var lean = Vec(blade * .38f + .12f, 1, .15f * blade) * size;
                var side = Vec(.10f, 0, .05f) * size * 2;
                stage.Cloth(blades[(i + blade + 1) % blades.Length], place - side, place + side, place + lean);
            }
            // Every fourth tuft has a flower, and i / 4 steps through the colours one by one. An
            // empty array gives plain grass.
            if (flowers.Length > 0 && i % 4 == 0)
                stage.Ball(place + Vec(.12f, 1.05f, .05f) * size, new Vector3(.26f * size), flowers[i / 4 % flowers.Length], 5);
        }
    }

    /// <summary>Petals, leaves or paper on the ground.</summary>
    public static void Litter(this StageBuilder stage, int seed, int count, float reach, float size, params uint[] colors)
    {
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
        {
            // The square root spreads pieces evenly over the area; without it they would crowd in
            // the middle. The height of .012 lifts them off the floor.
            var place = Around(random.NextSingle(), reach * MathF.Sqrt(random.NextSingle()), .012f);
            var (sin, cos) = MathF.SinCos(random.NextSingle() * Turn);
            // Two directions at right angles, the second .55 as long, which make a flat lozenge.
            var (a, b) = (Vec(cos, 0, sin) * size, Vec(-sin, 0, cos) * size * .55f);
            stage.Face(colors[i % colors.Length], place - a, place + b, place + a, place - b);
        }
    }

    /// <summary>A white tower with red bands and a lamp that is never off.</summary>
    public static void Lighthouse(this StageBuilder stage, Vector3 foot, float height)
    {
        // Each fifth is given by its upper radius, and the last factor widens its foot to the top
        // of the one below. For a height of 1 and i = 1 the top is .117 and the foot .117 + .013 =
        // .130.
        for (var i = 0; i < 5; i++)
            stage.Prism(
                foot + Vec(0, height * i / 5, 0),
                height * (.130f - .013f * i),
                height / 5,
                i % 2 == 0 ? 0xFFFAF0u : 0xF0604Eu,
                i % 2 == 0 ? 0xFFFAF0u : 0xF0604Eu,
                14,
                1 + .013f / (.130f - .013f * i),
                bevel: .02f
            );
        stage.Prism(foot + Vec(0, height, 0), height * .098f, height * .02f, 0x5A6A9A, 0x4A5A8A, 14);
        // The lamp goes from 1.02 to 1.11 of the height, where the cap begins, so the three top
        // pieces have to move together.
        stage.Shining(() => stage.Prism(foot + Vec(0, height * 1.02f, 0), height * .052f, height * .09f, 0xFFF2B0, 0xFFE27A, 10));
        stage.Prism(foot + Vec(0, height * 1.11f, 0), height * .004f, height * .07f, 0xF0604E, 0xF0604E, 10, 19, bevel: .001f);
    }

    /// <summary>A white tower with a red cap and four sails.</summary>
    public static void Mill(this StageBuilder stage, Vector3 foot, float size, float turn = .1f)
    {
        stage.Prism(foot, .62f * size, 2.4f * size, 0xFFFAEE, 0xF2E8EE, 8, 1.45f);
        stage.Prism(foot + Vec(0, 2.4f, 0) * size, .05f * size, .9f * size, 0xFF6B5C, 0xFF6B5C, 8, 15);
        // Level, from the foot to the centre. With side and the vertical it forms the frame in
        // which hub, windows and sails are set, so the mill faces the ring wherever it stands.
        var towards = Vector3.Normalize(-foot with { Y = 0 });
        var side = Vector3.Cross(Vector3.UnitY, towards);
        var hub = foot + (Vec(0, 2.5f, 0) + towards * .95f) * size;
        // A gallery around it, and two windows.
        stage.Prism(foot + Vec(0, 1.05f, 0) * size, .90f * size, .07f * size, 0xB8865C, 0x9A6C4C, 12, bevel: .01f);
        // The distance from the axis shrinks with the level to follow the narrowing wall: .77 at
        // .55 and .64 at 1.55, both times size.
        foreach (var level in (float[])[.55f, 1.55f])
            stage.Opening(foot + (Vec(0, level, 0) + towards * (.84f - level * .13f)) * size, .20f * size, .30f * size, 0x9A7A66, 0x8AC0E0);
        stage.Ball(hub, new Vector3(.16f * size), 0xFFC83D, 8);
        for (var i = 0; i < 4; i++)
        {
            // The four sails are a quarter apart. The parameter turn is in whole turns, so .25
            // would only put each sail where its neighbour was.
            var angle = (i * .25f + turn) * Turn;
            var along = side * MathF.Sin(angle) + Vector3.UnitY * MathF.Cos(angle);
            var across = side * MathF.Cos(angle) - Vector3.UnitY * MathF.Sin(angle);
            // Sail coordinates: a goes out from the hub and b sideways, both scaled by size.
            Vector3 At(float a, float b) => hub + (along * a + across * b) * size;
            // Laths are lifted .02 towards the ring, or they would lie in the same plane as the
            // sailcloth.
            void Lath(params (float A, float B)[] corners) =>
                stage.Cloth(0x9A7A66, [.. corners.Select(corner => At(corner.A, corner.B) + towards * .02f * size)]);
            // Sailcloth on a lattice.
            stage.Cloth(i % 2 == 0 ? 0xFFD08Au : 0xFFA08A, At(.3f, .02f), At(1.9f, .02f), At(1.9f, .46f), At(.3f, .40f));
            foreach (var bar in (float[])[.30f, .70f, 1.10f, 1.50f, 1.88f])
                Lath((bar - .018f, .02f), (bar + .018f, .02f), (bar + .018f, .46f), (bar - .018f, .46f));
            Lath((.3f, .40f), (1.9f, .46f), (1.9f, .43f), (.3f, .37f));
            Lath((0, -.05f), (2.0f, -.04f), (2.0f, .04f), (0, .05f));
        }
    }

    public static void Lamp(this StageBuilder stage, Vector3 foot, float height, uint light)
    {
        stage.Prism(foot, .07f, height, 0x4A3A6A, 0x4A3A6A, 6);
        // The ball reaches .08 below the top of the pole, so the two join without a gap.
        stage.Shining(() => stage.Ball(foot + Vec(0, height + .16f, 0), Vec(.20f, .24f, .20f), light, 8));
        stage.Prism(foot + Vec(0, height + .32f, 0), .10f, .14f, 0x6A5A90, 0x6A5A90, 6, 2.4f);
    }

    /// <summary>Small islands around the ring, each with trees in the given colours.</summary>
    public static void Islands(this StageBuilder stage, int seed, uint grass, uint rock, uint[] trees, int count = 5)
    {
        var random = new Random(seed);
        // Each call draws one number, so the order of the calls below is part of the layout for a
        // given seed.
        float Between(float low, float high) => Mix(low, high, random.NextSingle());
        for (var i = 0; i < count; i++)
        {
            // Each island keeps to its own sector: with five of them, a shift of .15 either way
            // leaves neighbours at least .7 / 5 = .14 of a turn apart.
            var centre = Around((i + Between(-.15f, .15f)) / count, Between(30, 58), Between(-3, 9));
            var size = Between(1.8f, 3.6f);
            stage.Ball(centre, Vec(size, size * .30f, size), grass);
            // The rock ends .05 of the size below the centre, inside the flattened ball of grass,
            // and narrows to a tenth at its foot.
            stage.Prism(centre - Vec(0, size * 1.35f, 0), size * .92f, size * 1.3f, rock, MixHex(rock, 0x40307A, .25f), 9, .10f, .3f);
            for (var tree = 0; tree < 3; tree++)
            {
                var place = centre + Around(tree * .38f + i * .16f, size * .5f, size * .20f);
                var crown = size * Between(.15f, .26f);
                stage.Ball(place + Vec(0, crown * .7f, 0), Vec(crown, crown * 1.1f, crown), trees[tree % trees.Length], 8);
            }
        }
    }

    /// <summary>One colour after the other.</summary>
    public static uint In(int turn, params uint[] colors) => colors[turn % colors.Length];

    /// <summary>Masts around the ring, and something hung between them that fills the air above the fighters.</summary>
    public static void Hoist(this StageBuilder stage, int masts, float height, uint wood, uint top, Action<Vector3, Vector3> hang)
    {
        for (var i = 0; i < masts; i++)
        {
            // For the last mast next goes past a full turn, which Around brings back to the first,
            // so the ring of ropes closes: with 4 masts, 4.5 / 4 is the place of .5 / 4.
            var (turns, next) = ((i + .5f) / masts, (i + 1.5f) / masts);
            // Starting at -.6 and being .6 longer, the mast still ends at height, and its foot is
            // hidden below the floor.
            stage.Prism(Around(turns, 8.3f, -.6f), .11f, height + .6f, wood, wood, 8, 1.4f);
            stage.Ball(Around(turns, 8.3f, height + .10f), new Vector3(.20f), top, 8);
            // The given action runs once for each gap, with both ends .12 under the mast tops.
            hang(Around(turns, 8.3f, height - .12f), Around(next, 8.3f, height - .12f));
        }
    }
}
