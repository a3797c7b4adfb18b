/*
 * Draws a beam from its object towards a point in the world, anew from Age at each build, so that
 * it flickers without stored state. Build lays four bands of falling width over the same line
 * through Layer, winds two threads around them, and ends with glows and a star at the source.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>A stream of energy: soft halo, ragged body, white core and two threads winding around it.</summary>
public sealed class Beam : Effect
{
    private const int Steps = 36;

    public Beam() => Loops = true;

    /// <summary>In the world; it begins at its object.</summary>
    public Vector3 To { get; set; }
    /// <summary>
    /// The bands, the threads' distance and the glows are multiples of this, so it scales the whole
    /// beam.
    /// </summary>
    public float HalfWidth { get; set; } = .14f;
    public Color Color { get; set; } = Color.Hex(0x2F9BFF);

    /// <summary>Share of the way that it has reached.</summary>
    public float Reach { get; set; } = 1;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        var brush = new Brush(mesh, camera) { IsAboveGround = true };
        var from = Transform.Position;
        var to = Vector3.Lerp(from, To, Reach);
        // Shorter than .01 there is no usable direction, and Normalize below would divide by
        // almost nothing. A Reach of 0 ends here too.
        if (!IsPlaying || Vector3.DistanceSquared(from, to) < 1e-4f)
            return;
        var light = Color.Lerp(Color, Color.White, .55f);
        Layer(brush, from, to, 2.9f, 0, Color.WithAlpha(.6f), 1, Edge.Band);
        Layer(brush, from, to, 1.12f, 0, Color.WithAlpha(.95f), 0, Edge.Hard);
        Layer(brush, from, to, .86f, .013f, light, 0, Edge.Hard);
        Layer(brush, from, to, .56f, .03f, Color.White, 0, Edge.Hard);

        var along = Vector3.Normalize(to - from);
        // Side and other span the circle across the beam on which the threads run.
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
                // An angle in radians: a beam 2 long gets 10, about 1.6 windings, and from 4.4 on
                // it stays at 22. Half a turn keeps the second thread opposite the first, and
                // subtracting Age makes the windings run towards the end.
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
            // Begins at a quarter of the width without shift and is full after about a ninth of
            // the way. Two waves running against each other then vary it between .85 and 1.15. The
            // shift moves a layer along this pattern, so that its edge doesn't simply copy its
            // neighbour's.
            var ragged =
                MathF.Min(1, (t + shift) * 7 + .25f)
                * (1 + .10f * MathF.Sin((t + shift) * 34 - Age * 30) + .05f * MathF.Sin((t + shift) * 71 + Age * 50));
            way[i] = new(Vector3.Lerp(from, to, t), HalfWidth * width * ragged, color);
        }
        brush.Band(way, light, edge);
    }
}
