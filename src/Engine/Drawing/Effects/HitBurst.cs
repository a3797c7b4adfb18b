/*
 * Draws a short burst whose look follows wholly from Share, Seed and the properties, so no state
 * is carried from frame to frame. Build pulls the place towards the eye, limits the size by what
 * the picture can hold, and lays down a glow. Open then adds the chosen shape for the first three
 * quarters of the time, Star gets a widening ring, and Sparks fly to the end. The helpers work in
 * picture coordinates, which At turns into world places.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>
/// Star is the zero value and has no case of its own in Open: it is drawn by the default branch.
/// </summary>
public enum BurstShape
{
    Star,
    Flames,
    Bolts,
    Spiral,
    Leaves,
    Drops,
    Sun,
    Moon,
}

/// <summary>A blow lands: a shape that opens around it, and sparks that fly on along its way.</summary>
public sealed class HitBurst : Effect
{
    /// <summary>Metres by which it stands out towards the viewer, so that no body swallows it.</summary>
    private const float Ahead = .45f;

    /// <summary>Size in heights of the picture: two fighters close to the camera must stay visible.</summary>
    private const float LargestSeen = .13f;

    /// <summary>Outlines from root to tip: shares of the length, along it and across.</summary>
    private static readonly Vector2[] halfLeaf = [new(0, 0), new(.25f, .24f), new(.58f, .25f), new(.82f, .12f), new(1, 0)],
        otherHalf = [.. halfLeaf.Select(static at => at with { Y = -at.Y })],
        flame = [new(0, 0), new(.22f, .24f), new(.55f, .20f), new(1, .16f), new(.62f, -.06f), new(.24f, -.22f)],
        drop = [new(0, 0), new(.58f, .10f), new(.82f, .19f), new(1, .10f), new(1, -.10f), new(.82f, -.19f), new(.58f, -.10f)],
        ray = [new(0, .13f), new(1, 0), new(0, -.13f)];

    public HitBurst() => Duration = .42f;

    public BurstShape Shape { get; set; }
    public Color Color { get; set; } = Color.Hex(0xFF8A1E);
    public float Size { get; set; } = 1;

    /// <summary>Where the blow goes, in the world.</summary>
    public Vector3 Direction { get; set; }
    /// <summary>
    /// Feeds each use of Chance here. Changed while the burst plays, it would make shapes and
    /// sparks jump.
    /// </summary>
    public int Seed { get; set; }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (place, t) = (Transform.Position, Share);
        var away = Vector3.Distance(brush.Eye, place);
        // The step is at most a fifth of the distance, so it can't pass the eye: from 1 away it is
        // .2, and from 2.25 on the full .45.
        place += Vector3.Normalize(brush.Eye - place) * MathF.Min(Ahead, away * .2f);
        // It is largest after a fifth of its time, so that even three frames of it are seen as a blow.
        var swell = t < .2f ? .55f + t * 2.25f : 1 - MathF.Pow((t - .2f) / .8f, 2) * .85f;
        // The picture is 2 * tan(half the angle) * away high at this distance. With 60 degrees and
        // 4 away that is 4.62, so a Size of 1 is held to .60.
        var most = MathF.Min(Size, LargestSeen * 2 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2) * away);
        // size follows the swell: .55 of most at the start, all of it at t = .2, .15 at the end.
        // The fade is slow at first: half way through, .75 is left.
        var (size, fade) = (most * swell, 1 - t * t);
        brush.Glow(place, 1.3f * size, Color.WithAlpha(.8f * fade));
        if (t < .75f)
            Open(brush, place, size, t);
        // Built on most, not size, so the ring keeps widening from .35 to 1.1 while the shape
        // already shrinks; its width runs down to nothing.
        if (Shape == BurstShape.Star)
            brush.Ring(
                place,
                brush.Right,
                brush.Up * .9f,
                most * (.35f + .75f * MathF.Sqrt(t)),
                .04f * most * (1 - t),
                Color.White.WithAlpha(.85f * fade)
            );
        Sparks(brush, place, most, t, Shape == BurstShape.Star ? 24 : 12);
    }

    /// <summary>
    /// The layers of a shape lie in one plane, and only their order sets them apart: the large one
    /// in Color goes first, lighter and smaller ones after it. Cases that break get the white star
    /// at the end as their core; Sun and Moon return before it.
    /// </summary>
    private void Open(in Brush brush, Vector3 place, float size, float t)
    {
        var light = Color.Lerp(Color, Color.White, .6f);
        switch (Shape)
        {
            case BurstShape.Flames:
                // All of them lick upwards.
                for (var i = 0; i < 7; i++)
                {
                    var angle = Angle(i, 7);
                    // The added .55 turns sideways flames upwards, and the sum is never shorter
                    // than .45, so it can be normalized. Length follows the way: 1.45 of size
                    // straight up, .55 straight down.
                    var way = Vector2.Normalize(new Vector2(MathF.Cos(angle), MathF.Sin(angle) + .55f));
                    var length = size * (1 + .45f * way.Y);
                    brush.Blade(place, way, length, flame, Color);
                    brush.Blade(place, way, length * .72f, flame, Color.Hex(0xFFC23A));
                }
                break;
            case BurstShape.Bolts:
                for (var i = 0; i < 6; i++)
                {
                    // Angle gives the same value for the same i, so the white bolt runs inside the
                    // coloured one.
                    Bolt(brush, place, Angle(i, 6), size * 1.5f, .15f, Color);
                    Bolt(brush, place, Angle(i, 6), size * 1.4f, .06f, Color.White);
                }
                break;
            case BurstShape.Spiral:
                for (var i = 0; i < 4; i++)
                {
                    Arm(brush, place, Angle(i, 4) - t * 3, size * 1.25f, .17f, Color);
                    Arm(brush, place, Angle(i, 4) - t * 3, size * 1.15f, .07f, light);
                }
                break;
            case BurstShape.Leaves:
                for (var i = 0; i < 8; i++)
                {
                    var (angle, length) = (Angle(i, 8) + t * .8f, size * (i % 2 == 0 ? .95f : .7f));
                    var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
                    var root = At(brush, place, way * size * (.35f + .9f * t));
                    // The halves share the middle line from root to tip and differ only in the
                    // sign of Y.
                    brush.Blade(root, way, length, halfLeaf, Color);
                    brush.Blade(root, way, length, otherHalf, light);
                }
                break;
            case BurstShape.Drops:
                for (var i = 0; i < 9; i++)
                {
                    var angle = Angle(i, 9);
                    var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
                    var (root, length) = (At(brush, place, way * size * (.25f + .9f * t)), size * (i % 2 == 0 ? 1 : .7f));
                    brush.Blade(root, way, length, drop, Color);
                    // Begins at .38 of the drop and is half as long, so it ends at .88, short of
                    // the tip.
                    brush.Blade(At(brush, root, way * length * .38f), way, length * .5f, drop, light);
                }
                break;
            case BurstShape.Sun:
                for (var i = 0; i < 14; i++)
                {
                    var angle = i * MathF.Tau / 14 + t * .6f;
                    var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
                    // The ball's uneven rim reaches 1.04 * .44, about .46 of size, so rays that
                    // begin at .54 leave a gap around it.
                    brush.Blade(At(brush, place, way * size * .54f), way, size * (i % 2 == 0 ? 1 : .5f), ray, Color);
                }
                brush.Ball(place, size * .44f, Color.White, Color, Seed);
                return;
            case BurstShape.Moon:
                Crescent(brush, place, size, .30f, Color);
                Crescent(brush, place, size, .17f, light);
                for (var i = 0; i < 5; i++)
                {
                    var angle = Angle(i, 5);
                    var aside = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * size * (.9f + .8f * t);
                    brush.Star(At(brush, place, aside), size * .34f, 4, light, Seed + i, .2f);
                }
                return;
            default:
                brush.Star(place, 1.25f * size, 8, Color, Seed + 31, .10f);
                // Same seed and number of points as the lighter star that follows, which is
                // therefore a smaller copy with its points at the same angles.
                brush.Star(place, .80f * size, 9, Color, Seed);
                brush.Star(place, .62f * size, 9, light, Seed);
                break;
        }
        brush.Star(place, .42f * size, 9, Color.White, Seed, .45f);
    }

    /// <summary>Evenly around the middle, but not quite.</summary>
    private float Angle(int i, int count) => (i + .5f * Chance.At(Seed, i)) * MathF.Tau / count;

    private static Vector3 At(in Brush brush, Vector3 place, Vector2 aside) => place + brush.Right * aside.X + brush.Up * aside.Y;

    private static void Bolt(in Brush brush, Vector3 place, float angle, float length, float width, Color color)
    {
        var (sin, cos) = MathF.SinCos(angle);
        // along and aside are shares of the length, turned by the angle; half is a share of it
        // too.
        BandPoint Corner(in Brush brush, float along, float aside, float half) =>
            new(At(brush, place, new Vector2(cos * along - sin * aside, sin * along + cos * aside) * length), half * length, color);
        // The middle corners lie close together along the way but on opposite sides, which makes
        // the kink. The last has no width and ends in a point.
        brush.Band([
            Corner(brush, 0, 0, width * .5f),
            Corner(brush, .42f, .14f, width * .45f),
            Corner(brush, .48f, -.10f, width * .4f),
            Corner(brush, 1, .04f, 0),
        ]);
    }

    private static void Arm(in Brush brush, Vector3 place, float angle, float length, float width, Color color)
    {
        const int Steps = 6;
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var along = i / (float)Steps;
            // The arm winds through 2.4 radians, about 138 degrees, while it moves out from .15 to
            // the full length. It is widest near the middle.
            var (sin, cos) = MathF.SinCos(angle + along * 2.4f);
            way[i] = new(
                At(brush, place, new Vector2(cos, sin) * length * (.15f + .85f * along)),
                length * width * MathF.Sin(along * MathF.PI * .9f + .1f),
                color
            );
        }
        brush.Band(way);
    }

    private static void Crescent(in Brush brush, Vector3 place, float size, float width, Color color)
    {
        const int Steps = 12;
        const float Opens = .9f;
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var along = i / (float)Steps;
            // The arc covers 4.4 radians, about 252 degrees, and leaves the rest open towards the
            // right of the picture.
            var (sin, cos) = MathF.SinCos(Opens + along * 4.4f);
            var half = size * width * MathF.Sin(along * MathF.PI);
            // Taking half off the radius holds the outer edge at about 1.05 of size. Both
            // crescents thus share that edge, and the wider one reaches further in.
            way[i] = new(At(brush, place, new Vector2(cos, sin) * (size * 1.05f - half)), half, color);
        }
        brush.Band(way);
    }

    private void Sparks(in Brush brush, Vector3 place, float size, float t, int count)
    {
        for (var i = 0; i < count; i++)
        {
            // From -1 up to 1. Each k is a separate draw that stays the same in every frame, so a
            // spark keeps its line.
            float Any(int k) => Chance.At(Seed + i * 7, k) * 2 - 1;
            // Direction is not normalized, so a longer one gathers the sparks more tightly; with
            // zero they spread all around in the picture's plane.
            var way = brush.Right * Any(1) + brush.Up * Any(2) + Direction * .7f;
            // A way this short has no usable direction to normalize. Leaving one spark out doesn't
            // change the others, as each draws by its own i.
            if (way.LengthSquared() < 1e-4f)
                continue;
            way = Vector3.Normalize(way);
            // The near end moves out from .135 to .45 of size at the start to .585 to 1.95 at the
            // end, while the streak shortens to nothing.
            var from = (.3f + .7f * MathF.Abs(Any(3))) * (.45f + t * 1.5f);
            var to = from + (.15f + .45f * MathF.Abs(Any(4))) * (1 - t);
            var tint = Color.Lerp(Color, Color.White, .5f + .5f * Any(5));
            brush.Band([
                new(place + way * from * size, .003f * size, tint),
                new(place + way * float.Lerp(from, to, .3f) * size, .018f * size, tint),
                new(place + way * to * size, 0, tint),
            ]);
        }
    }
}
