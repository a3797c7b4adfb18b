namespace Vortan.Engine.Drawing.Effects;

/// <summary>A blast: splinters of light with a bright and a dark side fly apart, and the fighter in the middle stays visible.</summary>
public sealed class Explosion : Effect
{
    private const int Splinters = 15,
        Puffs = 8,
        Rays = 10;

    /// <summary>Of the picture's height, from the middle to the edge: nearer to the camera it would be nothing but a colour.</summary>
    private const float LargestSeen = .19f;

    public Explosion() => Duration = .7f;

    public Color Color { get; set; } = Color.Hex(0xFF8A1E);

    /// <summary>Metres from its middle to its edge.</summary>
    public float Size { get; set; } = 2.6f;
    public int Seed { get; set; } = 3;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (t, place) = (Share, Transform.Position);
        var away = Vector3.Distance(brush.Eye, place);
        var most = MathF.Min(Size, LargestSeen * 2 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2) * away);
        // Nearly all of it at once, then it drifts.
        var (open, fade) = (1 - MathF.Pow(1 - t, 4), 1 - t * t);
        var size = most * (.35f + .65f * open);
        var near = Vector3.Normalize(brush.Eye - place) * MathF.Min(size * .4f, away * .2f);

        // The fighter it hits is drawn in front of its light and among its splinters.
        Mist(brush, place - near, size, t);
        Flash(brush, place - near, size, t);
        place += near;
        for (var i = 0; i < Splinters; i++)
            Splinter(brush, place, size, t, i);
        brush.Ring(
            Transform.Position with
            {
                Y = .06f,
            },
            Vector3.UnitX,
            Vector3.UnitZ,
            most * (.4f + 1.9f * MathF.Sqrt(t)),
            .055f * most * fade,
            Color.Lerp(Color, Color.White, .32f).WithAlpha(.8f * fade),
            .5f
        );
    }

    /// <summary>Coloured air with a soft edge, thin in the middle.</summary>
    private void Mist(in Brush brush, Vector3 place, float size, float t)
    {
        var left = (1 - t) * (1 - t);
        brush.Glow(place, size * 2.1f, Color.WithAlpha(.5f * left));
        for (var i = 0; i < Puffs; i++)
        {
            var way = Way(brush, (i + .6f * Chance.At(Seed, i + 70)) / Puffs);
            var radius = size * (.55f + .3f * Chance.At(Seed, i + 90));
            brush.Glow(place + way * size * (.55f + .35f * t), radius, Color.WithAlpha(.75f * left), .25f);
        }
    }

    /// <summary>White is over after a breath.</summary>
    private void Flash(in Brush brush, Vector3 place, float size, float t)
    {
        var left = Math.Clamp(1 - t * 3.2f, 0, 1);
        if (left == 0)
            return;
        brush.Glow(place, size * 1.2f, Color.Lerp(Color, Color.White, .8f).WithAlpha(left));
        for (var i = 0; i < Rays; i++)
        {
            var way = Way(brush, (i + Chance.At(Seed, i)) / Rays);
            brush.Band(
                [
                    new(place + way * size * .3f, size * .07f, Color.White.WithAlpha(.7f * left)),
                    new(place + way * size * (1.5f + 1.3f * Chance.At(Seed, i + 50)), 0, Color.WithAlpha(0)),
                ],
                .7f
            );
        }
    }

    private void Splinter(in Brush brush, Vector3 place, float size, float t, int i)
    {
        float any = Chance.At(Seed, i + 110),
            other = Chance.At(Seed, i + 130);
        var way = Way(brush, (i + .7f * any) / Splinters);
        var across = Vector3.Cross(way, Vector3.Normalize(brush.Eye - place));
        // The light comes from above.
        var isLit = Vector3.Dot(across, brush.Up) > 0;
        var left = MathF.Pow(1 - t, .7f);
        float from = size * (.22f + .3f * other + .55f * t),
            length = size * (.45f + .55f * any) * (.4f + .6f * left);
        Color bright = Color.Lerp(Color, Color.White, .72f),
            dark = Color.Lerp(Color, Color.Black, .12f);
        brush.Splinter(
            place + way * from,
            place + way * (from + length),
            across * (size * (.07f + .08f * other) * left),
            isLit ? bright : dark,
            isLit ? dark : bright,
            MathF.Min(1, 2.2f * (1 - t))
        );
    }

    private static Vector3 Way(in Brush brush, float share)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return brush.Right * cos + brush.Up * sin;
    }
}

/// <summary>Energy that breaks out of the ground for a moment: a spike when it's low, a pillar when it's high.</summary>
public sealed class Pillar : Effect
{
    private const int Steps = 14,
        Splinters = 9;

    /// <summary>Metres, as far as a leg reaches: light that lay over a foot would take it from its ankle.</summary>
    private const float Behind = .9f;

    private const float Aside = .1f;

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
        // A fighter inside stays in front of the light, and no splinter covers the face.
        var towards = Vector3.Normalize((brush.Eye - foot) with { Y = .01f });
        var core = foot - towards * MathF.Max(HalfWidth, Behind);
        var left = 1 - t * t;
        Layer(brush, core, reach, width * 3, Color.WithAlpha(.6f * left), 1);
        Layer(brush, core, reach, width * 1.5f, Color.WithAlpha(left), .1f);
        Layer(brush, core, reach * .95f, width * 1.05f, light.WithAlpha(left), .5f);
        Layer(brush, core, reach * .9f, width * .6f, Color.White.WithAlpha(left), .6f);
        for (var i = 0; i < Splinters; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .6f * Chance.At(7, i)) * MathF.Tau / Splinters);
            if (sin * towards.X + cos * towards.Z > Aside)
                continue;
            var way = Vector3.Normalize(new(sin, 1.1f + Chance.At(7, i + 30), cos));
            var root = foot + way * HalfWidth * (.4f + 2 * t);
            var side = Vector3.Normalize(Vector3.Cross(way, brush.Eye - root)) * HalfWidth * .2f * (1 - t);
            brush.Splinter(root, root + way * HalfWidth * (1.2f + Chance.At(7, i + 50)), side, light, Color, left);
        }
        brush.Ring(
            foot + new Vector3(0, .05f, 0),
            Vector3.UnitX,
            Vector3.UnitZ,
            HalfWidth * (1 + 3.5f * MathF.Sqrt(t)),
            HalfWidth * .14f * (1 - t),
            light.WithAlpha(.9f * (1 - t)),
            .4f
        );
    }

    private void Layer(in Brush brush, Vector3 foot, float reach, float width, Color color, float light)
    {
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var h = i / (float)Steps;
            var ragged = (1 - h * h) * (1 + .16f * MathF.Sin(h * 19 - Time * 34) + .08f * MathF.Sin(h * 43 + Time * 51));
            way[i] = new(foot + new Vector3(.06f * HalfWidth * MathF.Sin(h * 9 - Time * 20), h * reach * Height, 0), width * ragged, color);
        }
        brush.Band(way, light, Edge.Band);
    }
}

/// <summary>The way of a blade, or of a hand as fast as one, in a single stroke across the picture.</summary>
public sealed class Slash : Effect
{
    private const int Steps = 18;

    /// <summary>Steeper ones would cross the face of the fighter who is hit.</summary>
    private const float Steepest = .85f;

    private float tilt;

    public Slash() => Duration = .34f;

    public Color Color { get; set; } = Color.White;
    public float Size { get; set; } = 1.3f;

    protected override void OnPlay() => tilt = (World.Random.NextSingle() * 2 - 1) * Steepest;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera) { IsAboveGround = true };
        var (t, (sin, cos)) = (Share, MathF.SinCos(tilt));
        // It falls, and bends below the face.
        Vector3 along = (brush.Right * cos + brush.Up * sin) * (tilt > 0 ? -1 : 1),
            across = brush.Right * sin - brush.Up * cos;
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
