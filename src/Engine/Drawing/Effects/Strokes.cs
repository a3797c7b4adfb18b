namespace Vortan.Engine.Drawing.Effects;

/// <summary>A blow lands: three nested stars, a ring and sparks that fly on along its way.</summary>
public sealed class HitBurst : Effect
{
    /// <summary>Metres by which it stands out towards the viewer, so that no body swallows it.</summary>
    private const float Ahead = .45f;

    /// <summary>Size in heights of the picture: two fighters close to the camera must stay visible.</summary>
    private const float LargestSeen = .13f;

    public HitBurst() => Duration = .42f;

    public Color Color { get; set; } = Color.Hex(0xFF8A1E);
    public float Size { get; set; } = 1;

    /// <summary>Where the blow goes, in the world.</summary>
    public Vector3 Direction { get; set; }
    public int Seed { get; set; }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var (place, t) = (Transform.Position, Share);
        var away = Vector3.Distance(brush.Eye, place);
        place += Vector3.Normalize(brush.Eye - place) * MathF.Min(Ahead, away * .2f);
        // It is largest after a fifth of its time, so that even three frames of it are seen as a blow.
        var swell = t < .2f ? .55f + t * 2.25f : 1 - MathF.Pow((t - .2f) / .8f, 2) * .85f;
        var most = MathF.Min(Size, LargestSeen * 2 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2) * away);
        var (size, fade, light) = (most * swell, 1 - t * t, Color.Lerp(Color, Color.White, .6f));
        brush.Glow(place, 1.3f * size, Color.WithAlpha(.8f * fade));
        if (t < .75f)
        {
            brush.Star(place, 1.25f * size, 8, Color, Seed + 31, .10f);
            brush.Star(place, .80f * size, 9, Color, Seed);
            brush.Star(place, .62f * size, 9, light, Seed);
            brush.Star(place, .42f * size, 9, Color.White, Seed, .45f);
        }
        brush.Ring(
            place,
            brush.Right,
            brush.Up * .9f,
            most * (.35f + .75f * MathF.Sqrt(t)),
            .04f * most * (1 - t),
            Color.White.WithAlpha(.85f * fade)
        );
        for (var i = 0; i < 24; i++)
        {
            float Any(int k) => Chance.At(Seed + i * 7, k) * 2 - 1;
            var way = brush.Right * Any(1) + brush.Up * Any(2) + Direction * .7f;
            if (way.LengthSquared() < 1e-4f)
                continue;
            way = Vector3.Normalize(way);
            var from = (.3f + .7f * MathF.Abs(Any(3))) * (.45f + t * 1.5f);
            var to = from + (.15f + .45f * MathF.Abs(Any(4))) * (1 - t);
            var tint = Color.Lerp(Color, Color.White, .5f + .5f * Any(5));
            brush.Band([
                new(place + way * from * most, .003f * most, tint),
                new(place + way * float.Lerp(from, to, .3f) * most, .018f * most, tint),
                new(place + way * to * most, 0, tint),
            ]);
        }
    }
}

/// <summary>A stream of energy: soft halo, ragged body, white core and two threads winding around it.</summary>
public sealed class Beam : Effect
{
    private const int Steps = 36;

    public Beam() => Loops = true;

    /// <summary>In the world; it begins at its object.</summary>
    public Vector3 To { get; set; }
    public float HalfWidth { get; set; } = .14f;
    public Color Color { get; set; } = Color.Hex(0x2F9BFF);

    /// <summary>Share of the way that it has reached.</summary>
    public float Reach { get; set; } = 1;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        var brush = new Brush(mesh, camera) { IsAboveGround = true };
        var from = Transform.Position;
        var to = Vector3.Lerp(from, To, Reach);
        if (!IsPlaying || Vector3.DistanceSquared(from, to) < 1e-4f)
            return;
        var light = Color.Lerp(Color, Color.White, .55f);
        Layer(brush, from, to, 2.9f, 0, Color.WithAlpha(.6f), 1, Edge.Band);
        Layer(brush, from, to, 1.12f, 0, Color.WithAlpha(.95f), 0, Edge.Hard);
        Layer(brush, from, to, .86f, .013f, light, 0, Edge.Hard);
        Layer(brush, from, to, .56f, .03f, Color.White, 0, Edge.Hard);

        var along = Vector3.Normalize(to - from);
        var side = Vector3.Normalize(Vector3.Cross(along, brush.Eye - from));
        var other = Vector3.Cross(along, side);
        // On a short way fewer turns, or they look like a spring.
        var turns = MathF.Min(22, Vector3.Distance(from, to) * 5);
        Span<BandPoint> way = stackalloc BandPoint[Steps * 2 + 1];
        for (var thread = 0; thread < 2; thread++)
        {
            for (var i = 0; i < way.Length; i++)
            {
                var t = i / (way.Length - 1f);
                var (sin, cos) = MathF.SinCos(t * turns - Age * 20 + thread * MathF.PI);
                way[i] = new(
                    Vector3.Lerp(from, to, t) + (side * cos + other * sin) * HalfWidth * (1.35f + .35f * t),
                    HalfWidth * .13f * MathF.Sin(t * MathF.PI),
                    light.WithAlpha(.95f)
                );
            }
            brush.Band(way);
        }
        brush.Glow(from, HalfWidth * 5.5f, Color.WithAlpha(.8f));
        brush.Star(from, HalfWidth * 2.6f, 7, light, 5 + (int)(Age * 20), .5f);
        brush.Glow(from, HalfWidth * 2.4f, Color.White);
    }

    private void Layer(in Brush brush, Vector3 from, Vector3 to, float width, float shift, Color color, float light, Edge edge)
    {
        Span<BandPoint> way = stackalloc BandPoint[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var t = i / (float)Steps;
            var ragged =
                MathF.Min(1, (t + shift) * 7 + .25f)
                * (1 + .10f * MathF.Sin((t + shift) * 34 - Age * 30) + .05f * MathF.Sin((t + shift) * 71 + Age * 50));
            way[i] = new(Vector3.Lerp(from, to, t), HalfWidth * width * ragged, color);
        }
        brush.Band(way, light, edge);
    }
}
