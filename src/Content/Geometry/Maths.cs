namespace Vortan.Content.Geometry;

/// <summary>Small helpers used everywhere; imported statically by the project file.</summary>
public static class Maths
{
    public const float Pi = MathF.PI;
    public const float Turn = 2 * MathF.PI;
    public const float Degree = MathF.PI / 180;

    public static float Mix(float from, float to, float share) => from + (to - from) * share;

    public static float SmoothStep(float from, float to, float value)
    {
        float t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    public static Vector3 Vec(float x, float y, float z) => new(x, y, z);

    /// <summary>Euler degrees, applied z, then x, then y (yaw outermost).</summary>
    public static Quaternion Euler(float x, float y, float z) => Quaternion.CreateFromYawPitchRoll(y * Degree, x * Degree, z * Degree);

    /// <summary>The part of a vector at right angles to an axis, with a fallback when they are parallel.</summary>
    public static Vector3 Perpendicular(Vector3 vector, Vector3 axis, Vector3 fallback)
    {
        var result = vector - axis * Vector3.Dot(vector, axis);
        if (result.LengthSquared() < 1e-4f)
            result = fallback - axis * Vector3.Dot(fallback, axis);
        return Vector3.Normalize(result);
    }

    public static Vector3 NormalizeOr(Vector3 vector, Vector3 fallback) =>
        vector.LengthSquared() < 1e-14f ? fallback : Vector3.Normalize(vector);

    /// <summary>Keeps the sign. What only rounding has kept from 0 is 0: a small power would make it large, and turn the poles of boxes inside out.</summary>
    public static float SignedPower(float value, float exponent) =>
        MathF.Abs(value) < 1e-5f ? 0 : MathF.Sign(value) * MathF.Pow(MathF.Abs(value), exponent);

    /// <summary>Smooth curve through the points; t runs from 0 to 1 over the whole curve.</summary>
    public static Vector3 CatmullRom(IReadOnlyList<Vector3> points, float t)
    {
        float place = Math.Clamp(t, 0, 1) * (points.Count - 1);
        var i = Math.Min((int)place, points.Count - 2);
        float k = place - i;
        var a = points[Math.Max(i - 1, 0)];
        var b = points[i];
        var c = points[i + 1];
        var d = points[Math.Min(i + 2, points.Count - 1)];
        return .5f * (2 * b + (c - a) * k + (2 * a - 5 * b + 4 * c - d) * k * k + (3 * b - a - 3 * c + d) * k * k * k);
    }

    public static Vector3 Rgb(uint hex) => new(((hex >> 16) & 255) / 255f, ((hex >> 8) & 255) / 255f, (hex & 255) / 255f);

    public static uint Hex(Vector3 rgb)
    {
        var whole = Vector3.Clamp(rgb, Vector3.Zero, Vector3.One) * 255;
        return (uint)whole.X << 16 | (uint)whole.Y << 8 | (uint)whole.Z;
    }

    public static uint MixHex(uint from, uint to, float share)
    {
        uint result = 0;
        for (var shift = 0; shift < 24; shift += 8)
        {
            float channel = Mix((from >> shift) & 255, (to >> shift) & 255, share);
            result |= (uint)Math.Clamp(channel, 0, 255) << shift;
        }
        return result;
    }
}
