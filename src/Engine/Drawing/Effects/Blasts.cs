namespace Vortan.Engine.Drawing.Effects;

/// <summary>A blast that swallows whoever stands in it: a ball of drawn flames, which tears open and lets him be seen again.</summary>
public sealed class Explosion : Effect
{
    private const int Rays = 14,
        Scraps = 13;

    /// <summary>Of the picture's height, from the middle of the ball to its edge: nearer to the camera it would be nothing but a colour.</summary>
    private const float LargestSeen = .21f;

    public Explosion() => Duration = 1.1f;

    public Color Color { get; set; } = Color.Hex(0xFF8A1E);

    /// <summary>Metres from its middle to its edge.</summary>
    public float Size { get; set; } = 2.6f;
    public int Seed { get; set; } = 3;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (t, place, light) = (Share, Transform.Position, Color.Lerp(Color, Color.White, .32f));
        // Nothing for a breath, then nearly all of it at once.
        var away = Vector3.Distance(brush.Eye, place);
        var most = MathF.Min(Size, LargestSeen * 2 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2) * away);
        var size = most * (t < .06f ? .12f : .6f + .4f * (1 - MathF.Pow(1 - (t - .06f) / .94f, 4)));
        place += Vector3.Normalize(brush.Eye - place) * MathF.Min(size * .4f, away * .2f);
        // Drawn anew fourteen times a second, as an animator would.
        var seed = Seed + (int)(Time * 14) * 7;
        var (ball, fade) = (Math.Clamp((.42f - t) / .14f, 0, 1), 1 - t);

        brush.Glow(place, size * 2.2f, Color.WithAlpha(.5f * fade * fade));
        for (var i = 0; i < Rays && t < .5f; i++)
        {
            var way = Way(brush, (i + Chance.At(Seed, i)) / Rays);
            brush.Band(
                [
                    new(place + way * size * .5f, size * .09f, light.WithAlpha(.7f * fade)),
                    new(place + way * size * (1.4f + 1.6f * Chance.At(Seed, i + 50)), 0, Color.WithAlpha(0)),
                ],
                .6f
            );
        }
        for (var i = 0; i < Scraps; i++)
        {
            var (any, way) = (Chance.At(Seed, i + 90), Way(brush, (i + .4f * Chance.At(Seed, i + 70)) / Scraps));
            var (center, radius) = (
                place + way * size * (.62f + .75f * t * (.6f + any)),
                size * .40f * (.7f + .6f * any) * MathF.Pow(fade, .8f) * (t > .06f ? 1 : 0)
            );
            brush.Star(center, radius, 9, Color.WithAlpha(.95f), seed + i, .80f);
            brush.Star(center - way * radius * .2f, radius * .62f, 7, light, seed + i, .80f);
        }
        if (ball > 0)
        {
            brush.Star(place, size * .86f, 17, Color.WithAlpha(ball), seed, .86f);
            brush.Star(place, size * .72f, 15, light.WithAlpha(ball), seed + 3, .84f);
            // White is a flash, so it is gone after a breath: the blast itself keeps its colour.
            if (t < .2f)
                brush.Star(place, size * .40f * (1 - t * 5), 13, Color.Lerp(Color, Color.White, .85f), seed + 5, .84f);
        }
        brush.Ring(
            Transform.Position with
            {
                Y = .06f,
            },
            Vector3.UnitX,
            Vector3.UnitZ,
            most * (.4f + 1.9f * MathF.Sqrt(t)),
            .055f * most * fade,
            light.WithAlpha(.8f * fade),
            .5f
        );
    }

    private static Vector3 Way(in Brush brush, float share)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return brush.Right * cos + brush.Up * sin;
    }
}

/// <summary>Energy that breaks out of the ground and stands for a moment: a spike when it is low, a pillar when it is high.</summary>
public sealed class Pillar : Effect
{
    private const int Steps = 14;

    public Pillar() => Duration = .55f;

    public Color Color { get; set; } = Color.Hex(0xFF8A1E);
    public float Height { get; set; } = 2;
    public float HalfWidth { get; set; } = .35f;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (t, foot, light) = (Share, Transform.Position, Color.Lerp(Color, Color.White, .6f));
        var (reach, width) = (1 - MathF.Pow(1 - MathF.Min(1, t * 4), 3), HalfWidth * (1 - t * t));
        Layer(brush, foot, reach, width * 2.6f, Color.WithAlpha(.55f * (1 - t)), 1, Edge.Band);
        Layer(brush, foot, reach, width, Color, 0, Edge.Hard);
        Layer(brush, foot, reach * .92f, width * .66f, light, 0, Edge.Hard);
        Layer(brush, foot, reach * .84f, width * .34f, Color.White, 0, Edge.Hard);
        brush.Ring(
            foot + new Vector3(0, .05f, 0),
            Vector3.UnitX,
            Vector3.UnitZ,
            HalfWidth * (1 + 3.5f * MathF.Sqrt(t)),
            HalfWidth * .35f * (1 - t),
            light.WithAlpha(.9f * (1 - t)),
            .4f
        );
    }

    private void Layer(in Brush brush, Vector3 foot, float reach, float width, Color color, float light, Edge edge)
    {
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var h = i / (float)Steps;
            var ragged = (1 - h * h) * (1 + .16f * MathF.Sin(h * 19 - Time * 34) + .08f * MathF.Sin(h * 43 + Time * 51));
            way[i] = new(foot + new Vector3(.06f * HalfWidth * MathF.Sin(h * 9 - Time * 20), h * reach * Height, 0), width * ragged, color);
        }
        brush.Band(way, light, edge);
    }
}

/// <summary>The way of a blade, or of a hand as fast as one, in a single stroke across the picture.</summary>
public sealed class Slash : Effect
{
    private const int Steps = 18;

    private float angle;

    public Slash() => Duration = .34f;

    public Color Color { get; set; } = Color.White;
    public float Size { get; set; } = 1.3f;

    protected override void OnPlay() => angle = World.Random.NextSingle() * MathF.Tau;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (t, (sin, cos)) = (Share, MathF.SinCos(angle));
        Vector3 along = brush.Right * cos + brush.Up * sin,
            across = brush.Up * cos - brush.Right * sin;
        var place = Transform.Position + Vector3.Normalize(brush.Eye - Transform.Position) * .5f;
        // The head runs ahead, the tail follows.
        var (head, tail) = (MathF.Min(1, t * 4.5f), MathF.Pow(t, 2.2f));
        Layer(brush, place, along, across, head, tail, .10f, Color.WithAlpha(.8f), 1);
        Layer(brush, place, along, across, head, tail, .042f, Color.Lerp(Color, Color.White, .5f), 0);
        Layer(brush, place, along, across, head, tail, .024f, Color.White, 0);
    }

    private void Layer(
        in Brush brush,
        Vector3 place,
        Vector3 along,
        Vector3 across,
        float head,
        float tail,
        float width,
        Color color,
        float light
    )
    {
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var share = i / (float)Steps;
            var x = float.Lerp(tail, head, share) * 2 - 1;
            way[i] = new(
                place + (along * x + across * (.22f - .30f * x * x)) * Size,
                Size * width * MathF.Sin(MathF.Pow(share, 1.6f) * MathF.PI),
                color
            );
        }
        brush.Band(way, light);
    }
}

/// <summary>Jagged lines of light around a place, which jump a dozen times a second.</summary>
public sealed class Lightning : Effect
{
    private const int Steps = 7;

    public Lightning() => (Loops, Duration) = (true, 2);

    public Color Color { get; set; } = Color.Hex(0xFFC21A);
    public float Radius { get; set; } = 1;
    public int Bolts { get; set; } = 5;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (seed, light) = ((int)(Time * 12) * 31, Color.Lerp(Color, Color.White, .75f));
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var bolt = 0; bolt < Bolts; bolt++)
        {
            float Any(int k) => Chance.At(seed + bolt * 13, k) * 2 - 1;
            var from = Transform.Position + (brush.Right * Any(1) + brush.Up * Any(2)) * Radius;
            var to = from + Vector3.Normalize(brush.Right * Any(3) + brush.Up * (Any(4) + .01f)) * Radius * 1.1f;
            for (var i = 0; i <= Steps; i++)
                way[i] = new(
                    Vector3.Lerp(from, to, i / (float)Steps) + (brush.Right * Any(10 + i) + brush.Up * Any(30 + i)) * Radius * .13f,
                    .022f * (1 - i / (float)Steps) + .004f,
                    light
                );
            brush.Glow(from, Radius * .35f, Color.WithAlpha(.5f));
            brush.Band(way);
        }
    }
}
