/*
 * Signed distances from a point to simple rounded primitives, negative inside. Constructors work
 * out once what Distance needs on each call, plus a sphere (Centre, Reach) around the form.
 * Solid.Distance tests that sphere first and calls Distance only when the shape can matter, so a
 * Reach that is too small makes parts of the shape vanish. Blend and Cut play no part in the
 * distances here; Solid sets them when it adds the shape.
 */
using System.Runtime.CompilerServices;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Geometry;

/// <summary>One primitive of a Solid. Centre and Reach bound it; Safety says how far its distance can be trusted.</summary>
public abstract class Shape
{
    public Vector3 Centre;
    public float Reach;
    public float Safety = 1;
    public float Blend;
    public bool Cut;

    public abstract float Distance(Vector3 point);
}

public class CapsuleShape : Shape
{
    private readonly Vector3 from;
    private readonly Vector3 along;
    private readonly float lengthSquared;
    private readonly float radiusFrom;
    private readonly float radiusTo;

    public CapsuleShape(Vector3 from, Vector3 to, float radiusFrom, float radiusTo)
    {
        this.from = from;
        this.radiusFrom = radiusFrom;
        this.radiusTo = radiusTo;
        along = to - from;
        // The lower limit keeps Distance from dividing by zero when both ends coincide; t is then
        // 0 and the form is a ball of radiusFrom.
        lengthSquared = MathF.Max(along.LengthSquared(), 1e-8f);
        Centre = (from + to) / 2;
        Reach = along.Length() / 2 + MathF.Max(radiusFrom, radiusTo);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float Distance(Vector3 point)
    {
        var offset = point - from;
        // Clamping t to the segment is what rounds the ends. From (0,0,0) to (0,1,0), the point
        // (.5,.5,0) gives t = .5 and lies .5 from the axis, before the radius is taken off.
        float t = Math.Clamp(Vector3.Dot(offset, along) / lengthSquared, 0, 1);
        return (offset - along * t).Length() - Mix(radiusFrom, radiusTo, t);
    }
}

public class BladeShape : Shape
{
    private readonly Vector3 from;
    private readonly Vector3 along;
    private readonly Vector3 flatAxis;
    private readonly float flatness;
    private readonly float lengthSquared;
    private readonly float radiusFrom;
    private readonly float radiusTo;

    public BladeShape(Vector3 from, Vector3 to, float radiusFrom, float radiusTo, Vector3 flatAxis, float flatness)
    {
        this.from = from;
        this.radiusFrom = radiusFrom;
        this.radiusTo = radiusTo;
        this.flatness = flatness;
        along = to - from;
        // Distance multiplies by this axis as a unit vector at right angles to the blade; any
        // other length would change the flatness.
        this.flatAxis = Perpendicular(flatAxis, NormalizeOr(along, Vector3.UnitY), Vector3.UnitX);
        lengthSquared = MathF.Max(along.LengthSquared(), 1e-8f);
        Centre = (from + to) / 2;
        Reach = along.Length() / 2 + MathF.Max(radiusFrom, radiusTo);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float Distance(Vector3 point)
    {
        var offset = point - from;
        float t = Math.Clamp(Vector3.Dot(offset, along) / lengthSquared, 0, 1);
        var away = offset - along * t;
        float flatPart = Vector3.Dot(away, flatAxis);
        float radius = Mix(radiusFrom, radiusTo, t);

        // distance in stretched space divided by the stretch: exact on the surface, good enough near it
        var stretched = away + flatAxis * (flatPart * (flatness - 1));
        // Along flatAxis this holds flatPart times flatness squared, so slope over length is how
        // fast the stretched length grows. At the centre line that would be 0/0, hence the half
        // thickness instead: radius .04 with flatness 4 gives -.01.
        var slope = stretched + flatAxis * (flatPart * flatness * (flatness - 1));
        float length = stretched.Length();
        return length < 1e-5f ? -radius / flatness : (length - radius) * length / slope.Length();
    }
}

public class EllipsoidShape : Shape
{
    private readonly Vector3 radii;
    private readonly Quaternion toLocal;

    public EllipsoidShape(Vector3 centre, Vector3 radii, Quaternion turn)
    {
        this.radii = radii;
        // The conjugate undoes the turn only if the quaternion has unit length.
        toLocal = Quaternion.Conjugate(turn);
        Centre = centre;
        Reach = MathF.Max(radii.X, MathF.Max(radii.Y, radii.Z));
        // The estimate below can fall short of the true distance away from the axes, so Solid must
        // shrink its sphere test for this shape.
        Safety = .4f;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float Distance(Vector3 point)
    {
        var local = Vector3.Transform(point - Centre, toLocal);
        float k0 = (local / radii).Length();
        float k1 = (local / (radii * radii)).Length();
        // k0 is 1 on the surface. With radii (.1,.1,.2) and a local point (0,0,.4), k0 = 2 and k1
        // = 10, which gives .2. Near the centre k1 goes to zero, so the smallest radius stands in
        // as depth.
        return k1 < 1e-4f ? -MathF.Min(radii.X, MathF.Min(radii.Y, radii.Z)) : k0 * (k0 - 1) / k1;
    }
}
