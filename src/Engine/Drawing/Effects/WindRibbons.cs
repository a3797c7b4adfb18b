namespace Vortan.Engine.Drawing.Effects;

/// <summary>Wind that winds around a body: thin ribbons, drawn in front of it and hidden behind it.</summary>
public sealed class WindRibbons : Effect
{
    private const int Ribbons = 7,
        Steps = 22;
    private const float Pace = .26f,
        Turning = 1.5f,
        Arc = 3.4f,
        FaceHeight = .11f,
        FaceRadius = .15f;

    public WindRibbons() => Loops = true;

    public Color Color { get; init; } = Color.White;
    public float Radius { get; init; } = .55f;

    /// <summary>Metres that a ribbon rises before it has faded.</summary>
    public float Height { get; init; } = 1.9f;

    /// <summary>Where the neck of the body ends. Wind that would cross the face fades.</summary>
    public Transform? Head { get; init; }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        var eye = camera.Transform.Position;
        var face = Head?.Position + Head?.Up * FaceHeight - eye;
        Span<BandPoint> way = stackalloc BandPoint[Steps];
        for (var i = 0; i < Ribbons; i++)
        {
            var age = (Age * Pace + i / (float)Ribbons) % 1;
            var (start, radius) = (i * 2.4f + Age * Turning, Radius * (.85f + .4f * Chance.At(3, i)));
            var color = Color.Lerp(Color, Color.White, .35f + .5f * Chance.At(4, i));
            for (var k = 0; k < Steps; k++)
            {
                var t = k / (Steps - 1f);
                var (sin, cos) = MathF.SinCos(start + t * Arc);
                var place = Transform.Position + new Vector3(cos * radius, Height * age + .32f * t, sin * radius);
                way[k] = new(
                    place,
                    .016f * MathF.Sin(t * MathF.PI),
                    color.WithAlpha(.85f * MathF.Sin(age * MathF.PI) * t * Free(place - eye, face))
                );
            }
            brush.Band(way);
        }
    }

    /// <summary>0 for a place in front of the face, 1 next to and behind it. Both as seen from the camera.</summary>
    private static float Free(Vector3 place, Vector3? face)
    {
        if (face is not { } at || place.LengthSquared() > at.LengthSquared())
            return 1;
        var aside = Vector3.Cross(Vector3.Normalize(place), at).Length();
        return Math.Clamp((aside - FaceRadius) / FaceRadius, 0, 1);
    }
}
