/*
 * Draws five gold stars with dark rims that circle above the object's place. Build makes them anew
 * from Age in each call and keeps nothing in between; Star fans ten triangles around a middle, in
 * the plane of the brush's Right and Up. Because the effect loops, a plain Stop ends it at once.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>Stars that circle over a head which has taken more than it can bear.</summary>
public sealed class DizzyStars : Effect
{
    private const int Stars = 5;
    private const float Pace = 3.2f,
        Above = .34f,
        Lean = .07f,
        Appears = .25f;

    private static readonly Color gold = Color.Hex(0xFFD21F),
        rim = Color.Hex(0x5A3A00);

    public DizzyStars() => Loops = true;

    public float Radius { get; init; } = .30f;
    public float Size { get; init; } = .085f;

    public override void Build(FreeMesh mesh, Camera camera)
    {
        if (!IsPlaying)
            return;
        var brush = new Brush(mesh, camera);
        // A giant has a giant's stars.
        var scale = Transform.TransformVector(Vector3.UnitY).Length();
        // Age runs on when a round ends, so the stars grow only once and the circle doesn't jump
        // as Time wraps.
        var size = scale * Size * Math.Min(1, Age / Appears);
        for (var i = 0; i < Stars; i++)
        {
            var (sin, cos) = MathF.SinCos(Age * Pace + i * MathF.Tau / Stars);
            var place = Transform.Position + scale * new Vector3(cos * Radius, Above + Lean * sin, sin * Radius);
            // The gold lies .01 nearer to the eye than its rim, so the two don't share a plane.
            var nearer = Vector3.Normalize(brush.Eye - place) * .01f;
            Star(mesh, brush, place, size * 1.4f, rim);
            Star(mesh, brush, place + nearer, size, gold);
        }
    }

    private static void Star(FreeMesh mesh, in Brush brush, Vector3 center, float size, Color color)
    {
        // Corner 9 comes before corner 0, so starting there closes the outline.
        var last = Corner(9, brush);
        for (var i = 0; i < 10; i++)
        {
            var next = Corner(i, brush);
            mesh.Triangle(new(center, default, color), new(last, default, color), new(next, default, color));
            last = next;
        }

        Vector3 Corner(int i, in Brush brush)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 5);
            return center + (brush.Right * sin + brush.Up * cos) * size * (i % 2 == 0 ? 1 : .5f);
        }
    }
}
