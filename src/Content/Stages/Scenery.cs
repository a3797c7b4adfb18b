using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>Things that stand in several places. Feet are given; everything faces the ring.</summary>
public static class Scenery
{
    /// <summary>Tiles within a circle: six-sided stones with a raised border, on a rock that hangs in the air.</summary>
    public static void FloatingRing(this StageBuilder stage, float radius, uint[] tiles, uint border, uint rock, uint deepRock)
    {
        const float Tile = .95f;
        for (var q = -6; q <= 6; q++)
            for (var s = -6; s <= 6; s++)
            {
                var (x, z) = (Tile * 1.732f * (q + s * .5f), Tile * 1.5f * s);
                var distance = MathF.Sqrt(x * x + z * z);
                if (distance > radius) continue;
                var isEdge = distance > radius - 1.3f;
                var color = isEdge ? border : tiles[Math.Abs(q * 2 + s * 3) % tiles.Length];
                stage.Prism(Vec(x, -.5f, z), Tile * .994f, .5f + (isEdge ? .06f : 0), color, MixHex(color, rock, .7f), 6, bevel: .018f);
            }
        // Between the tiles one sees mortar, not the depth.
        stage.Prism(Vec(0, -.5f, 0), radius + .3f, .486f, MixHex(tiles[0], rock, .35f), rock, 24);
        stage.Rock(radius, rock, deepRock);
    }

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
            var t = step / (float)Steps;
            var angle = .6f + t * 1.55f * Turn;
            var radius = (Mix(.45f, 3.9f, t) + side * .34f * MathF.Sin(MathF.Pow(t, .6f) * Pi)) * size;
            return Vec(MathF.Sin(angle) * radius, .006f, MathF.Cos(angle) * radius);
        }
        for (var i = 0; i < Steps; i++) stage.Face(color, At(i, -1), At(i, 1), At(i + 1, 1), At(i + 1, -1));
    }

    public static Vector3 Around(float turns, float distance, float height = 0) => Vec(MathF.Sin(turns * Turn) * distance, height, MathF.Cos(turns * Turn) * distance);

    public static void Flagpole(this StageBuilder stage, Vector3 foot, uint flag, float height = 2.7f)
    {
        stage.Prism(foot, .13f, height, 0xFFFFFF, 0xF6F1FF, 8, .85f);
        stage.Ball(foot + Vec(0, height + .15f, 0), new Vector3(.23f), 0xFFC83D, 8);
        const int Steps = 7;
        Vector3 At(int step, float side)
        {
            var t = step / (float)Steps;
            return foot + Vec(t * 1.7f, height - .25f + .10f * MathF.Sin(t * 7) * t + side * .30f * (1 - .55f * t), .22f * MathF.Sin(t * 6 + 1) * t);
        }
        for (var i = 0; i < Steps; i++) stage.Cloth(flag, At(i, -1), At(i + 1, -1), At(i + 1, 1), At(i, 1));
    }

    public static void Tree(this StageBuilder stage, Vector3 foot, float size, uint crown)
    {
        stage.Prism(foot, .10f * size, .9f * size, 0x8A6450, 0x8A6450, 5, 1.3f);
        stage.Ball(foot + Vec(0, 1.25f * size, 0), Vec(.60f, .62f, .60f) * size, crown, 8);
        stage.Ball(foot + Vec(.34f, .98f, .16f) * size, new Vector3(.36f * size), MixHex(crown, 0x2A6A6A, .2f), 8);
    }

    /// <summary>A white tower with a red cap and four sails.</summary>
    public static void Mill(this StageBuilder stage, Vector3 foot, float size, float turn = .1f)
    {
        stage.Prism(foot, .62f * size, 2.4f * size, 0xFFFAEE, 0xF2E8EE, 8, 1.45f);
        stage.Prism(foot + Vec(0, 2.4f, 0) * size, .05f * size, .9f * size, 0xFF6B5C, 0xFF6B5C, 8, 15);
        var towards = Vector3.Normalize(-foot with { Y = 0 });
        var side = Vector3.Cross(Vector3.UnitY, towards);
        var hub = foot + (Vec(0, 2.5f, 0) + towards * .95f) * size;
        stage.Ball(hub, new Vector3(.16f * size), 0xFFC83D, 8);
        for (var i = 0; i < 4; i++)
        {
            var angle = (i * .25f + turn) * Turn;
            var along = side * MathF.Sin(angle) + Vector3.UnitY * MathF.Cos(angle);
            var across = side * MathF.Cos(angle) - Vector3.UnitY * MathF.Sin(angle);
            Vector3 At(float a, float b) => hub + (along * a + across * b) * size;
            stage.Cloth(0xFFFFFF, At(.3f, .02f), At(1.9f, .02f), At(1.9f, .46f), At(.3f, .40f));
            stage.Cloth(0x9A7A66, At(0, -.05f), At(2.0f, -.04f), At(2.0f, .04f), At(0, .05f));
        }
    }

    public static void Lamp(this StageBuilder stage, Vector3 foot, float height, uint light)
    {
        stage.Prism(foot, .07f, height, 0x4A3A6A, 0x4A3A6A, 6);
        stage.Ball(foot + Vec(0, height + .16f, 0), Vec(.20f, .24f, .20f), light, 8);
        stage.Prism(foot + Vec(0, height + .32f, 0), .10f, .14f, 0x6A5A90, 0x6A5A90, 6, 2.4f);
    }

    /// <summary>Small islands around the ring, each with trees in the given colours.</summary>
    public static void Islands(this StageBuilder stage, int seed, uint grass, uint rock, uint[] trees, int count = 8)
    {
        var random = new Random(seed);
        float Between(float low, float high) => Mix(low, high, random.NextSingle());
        for (var i = 0; i < count; i++)
        {
            var centre = Around((i + Between(-.15f, .15f)) / count, Between(30, 58), Between(-3, 9));
            var size = Between(1.8f, 3.6f);
            stage.Ball(centre, Vec(size, size * .30f, size), grass);
            stage.Prism(centre - Vec(0, size * 1.35f, 0), size * .92f, size * 1.3f, rock, MixHex(rock, 0x40307A, .25f), 9, .10f, .3f);
            for (var tree = 0; tree < 3; tree++)
            {
                var place = centre + Around(tree * .38f + i * .16f, size * .5f, size * .20f);
                var crown = size * Between(.15f, .26f);
                stage.Ball(place + Vec(0, crown * .7f, 0), Vec(crown, crown * 1.1f, crown), trees[tree % trees.Length], 8);
            }
        }
    }
}
