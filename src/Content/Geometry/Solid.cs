/*
 * Collects shapes through chained calls and folds them into one signed distance, which Normal and
 * Shoot then sample. Shapes apply in the order they were added: a cut takes away only from what
 * came before it, and a later shape can fill the hole again. Blend is read when a shape is added,
 * so changing it affects only later shapes, while Floor is read on each Distance call.
 */
using System.Runtime.CompilerServices;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Geometry;

/// <summary>A solid made of softly blended shapes: distance to the surface, negative inside.</summary>
public class Solid
{
    private readonly List<Shape> shapes = new();

    /// <summary>Blend width used when a shape names none.</summary>
    public float Blend = .03f;

    /// <summary>Everything below this height is cut away (soles of boots).</summary>
    public float Floor = -10;

    public Solid Capsule(Vector3 from, Vector3 to, float radiusFrom, float radiusTo, float blend = -1) =>
        Add(new CapsuleShape(from, to, radiusFrom, radiusTo), blend);

    public Solid Ellipsoid(Vector3 centre, Vector3 radii, float blend = -1, Quaternion? turn = null, bool cut = false) =>
        Add(new EllipsoidShape(centre, radii, turn ?? Quaternion.Identity), blend, cut);

    /// <summary>A capsule pressed flat along `flatAxis`: one piece of a lock of hair.</summary>
    public Solid Blade(Vector3 from, Vector3 to, float radiusFrom, float radiusTo, Vector3 flatAxis, float flatness, float blend = -1) =>
        Add(new BladeShape(from, to, radiusFrom, radiusTo, flatAxis, flatness), blend);

    private Solid Add(Shape shape, float blend, bool cut = false)
    {
        // Only a negative width picks the default; 0 is kept and gives a hard seam.
        shape.Blend = blend < 0 ? Blend : blend;
        shape.Cut = cut;
        shapes.Add(shape);
        return this;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float Distance(Vector3 point)
    {
        // Also the result for an empty solid, unless Floor raises it, and a ceiling for points far
        // from all shapes.
        float result = 10;
        foreach (var shape in shapes)
        {
            // far shapes cannot change the result: skipping them makes this about five times faster
            float atLeast = ((point - shape.Centre).Length() - shape.Reach) * shape.Safety;
            // SoftMin returns plain `result` once the other distance is larger by the blend width,
            // so an added shape beyond that is skipped. A cut is measured against the surface
            // itself, where result is 0.
            if (shape.Cut ? atLeast > shape.Blend : atLeast > result + shape.Blend)
                continue;
            float distance = shape.Distance(point);
            // Negating turns the union into a subtraction. With no blend, result -.2 and a point
            // .1 deep in the cut give -min(.2, -.1) = .1, which is outside.
            result = shape.Cut ? -SoftMin(-result, distance, shape.Blend) : SoftMin(result, distance, shape.Blend);
        }
        return MathF.Max(result, Floor - point.Y);
    }

    /// <summary>
    /// Equal distances are lowered most, by a quarter of the width: a = b = .01 with width .04
    /// gives 0, so the seam fills out. From a difference of one width on, it is the plain minimum.
    /// </summary>
    private static float SoftMin(float a, float b, float width)
    {
        if (width <= 0)
            return MathF.Min(a, b);
        var overlap = MathF.Max(width - MathF.Abs(a - b), 0) / width;
        return MathF.Min(a, b) - overlap * overlap * width * .25f;
    }

    public Vector3 Normal(Vector3 point, float step = .004f)
    {
        var normal = new Vector3(
            Distance(point + new Vector3(step, 0, 0)) - Distance(point - new Vector3(step, 0, 0)),
            Distance(point + new Vector3(0, step, 0)) - Distance(point - new Vector3(0, step, 0)),
            Distance(point + new Vector3(0, 0, step)) - Distance(point - new Vector3(0, 0, step))
        );
        // The differences need no division by twice the step, because only their direction is
        // kept.
        return NormalizeOr(normal, Vector3.UnitY);
    }

    /// <summary>How far a ray from inside travels until it is `thickness` above the surface.</summary>
    public float Shoot(Vector3 origin, Vector3 direction, float thickness, float limit)
    {
        float distance = Distance(origin) - thickness;
        if (distance >= 0)
            return .002f;
        float travelled = 0;
        for (var i = 0; i < 80 && travelled < limit; i++)
        {
            float before = travelled;
            // Stepping .9 of the remaining depth allows for distances that are only estimates, and
            // the minimum of .003 keeps the ray moving near the skin. `direction` must have unit
            // length for `travelled` to be a distance.
            travelled += MathF.Max(-distance * .9f, .003f);
            distance = Distance(origin + direction * travelled) - thickness;
            if (distance >= 0)
                return MathF.Min(Bisect(origin, direction, thickness, before, travelled), limit);
        }
        return limit;
    }

    private float Bisect(Vector3 origin, Vector3 direction, float thickness, float inside, float outside)
    {
        // `inside` stays below the thickness and `outside` at or above it. Eight halvings shrink a
        // bracket of .1 to about .0004.
        for (var i = 0; i < 8; i++)
        {
            float middle = (inside + outside) / 2;
            if (Distance(origin + direction * middle) < thickness)
                inside = middle;
            else
                outside = middle;
        }
        return (inside + outside) / 2;
    }
}
