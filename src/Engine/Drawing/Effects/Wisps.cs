/*
 * Draws short-lived streaks that rise behind a body, with an optional glow behind it. OnPlay
 * collects the joints when the effect sits on a figure; otherwise Sources stays as its owner set
 * it. Build finds the middle of the sources and runs Wisp twice over the same indices, so each
 * bright, narrow core lies inside its wide, coloured streak.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>
/// Energy that leaves a body: leaf-shaped wisps, drawn behind it so that the figure stays readable. They rise the way that
/// their object points up.
/// </summary>
public sealed class Wisps : Effect
{
    private const int Steps = 8;

    private static readonly string[] joints =
    [
        "b_L_Foot",
        "b_R_Foot",
        "b_L_Leg2",
        "b_R_Leg2",
        "b_C_Chest",
        "b_L_Hand",
        "b_R_Arm2",
        "b_C_Head",
    ];

    public Wisps() => Loops = true;

    /// <summary>Joints that the wisps leave from. On a figure they are its own.</summary>
    public Transform[] Sources { get; set; } = [];
    public Color Color { get; set; } = Color.Hex(0x2F9BFF);
    public float Power { get; init; } = 1;
    public int PerSource { get; init; } = 3;

    /// <summary>Of the mist of light behind all of them.</summary>
    public float Mist { get; init; } = .55f;

    /// <summary>Height of the figure in metres.</summary>
    public float Height { get; init; } = 1.76f;

    protected override void OnPlay()
    {
        // Joints that this figure lacks are dropped, so Sources can be shorter than the list or
        // even empty.
        if (Owner.GetInParents<Figure>() is { } figure)
            Sources = [.. from joint in joints let found = figure.Owner.FindDeep(joint) where found != null select found.Transform];
    }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        // Without sources the middle would stay at the world's origin, and the mist would glow
        // there.
        if (!IsPlaying || Sources.Length == 0)
            return;
        var brush = new Brush(mesh, camera);
        var middle = Vector3.Zero;
        foreach (var source in Sources)
            middle += source.Position / Sources.Length;
        var (view, height) = (Vector3.Normalize(middle - brush.Eye), Height * Transform.LocalScale.Y);
        if (Mist > 0)
            brush.Glow(middle + view * .4f, 1.25f * height, Color.WithAlpha(Mist * Power), light: 0);
        var bright = Color.Lerp(Color, Color.White, .62f);
        for (var i = 0; i < Sources.Length * PerSource; i++)
            Wisp(brush, i, middle, view, height, Color, width: .20f, depth: .55f);
        // The smaller depth puts the cores nearer to the eye than the streaks around them.
        for (var i = 0; i < Sources.Length * PerSource; i++)
            Wisp(brush, i, middle, view, height, bright, width: .095f, depth: .53f);
    }

    private void Wisp(in Brush brush, int i, Vector3 middle, Vector3 view, float height, Color color, float width, float depth)
    {
        // A life lasts two thirds of a unit of Age; the step of .618 spreads the wisps over
        // different moments of it.
        var age = (Age * 1.5f + i * .618f) % 1;
        // The sine is back at 0 once age reaches about .87, so the jump from 1 to 0 happens
        // unseen.
        var length = (.42f + .40f * (i * .37f % 1)) * height * MathF.Sin(MathF.Min(1, age * 1.15f) * MathF.PI) * Power;
        if (length < .03f)
            return;
        var (source, up) = (Sources[i % Sources.Length].Position, Transform.Up);
        var side = brush.Right * (Vector3.Dot(source - middle, brush.Right) * .55f + MathF.Sin(i * 7.1f) * .22f * height);
        // Flattens the source onto the plane through the middle that faces the camera; otherwise a
        // hand stretched towards the viewer would bring its wisps in front of the body.
        source -= view * Vector3.Dot(source - middle, view);
        var root = source + side * .45f + up * (age * .42f - .12f) * height + view * depth * height;
        Span<BandPoint> way = stackalloc BandPoint[Steps];
        for (var k = 0; k < Steps; k++)
        {
            var t = k / (Steps - 1f);
            var place = root + up * t * length + side * t * .30f + brush.Right * MathF.Sin(t * 3.5f + i + Age * 9) * .05f * height * t;
            // Both ends are pointed, and the widest place lies about a third of the way up, where
            // t to the power of .62 is .5.
            way[k] = new(
                place,
                length * width * MathF.Sin(MathF.Pow(t, .62f) * MathF.PI),
                color.WithAlpha(color.A * .85f * (1 - t * .35f))
            );
        }
        brush.Band(way);
    }
}
