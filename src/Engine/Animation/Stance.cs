namespace Vortan.Engine.Animation;

/// <summary>How a part of a body is turned against the ground, and how large the body is.</summary>
internal static class Stance
{
    /// <summary>How upright a body is from which its clothes keep their cut: 1 stands, 0 lies.</summary>
    private const float Leaning = .6f;

    public static float ScaleOf(in Matrix4x4 place) => new Vector3(place.M11, place.M12, place.M13).Length();

    /// <summary>The shortest turn that would make the body upright.</summary>
    public static Quaternion Upright(in Matrix4x4 parent)
    {
        var up = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, parent));
        var axis = Vector3.Cross(up, Vector3.UnitY);
        return axis.LengthSquared() > 1e-6f
            ? Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Atan2(axis.Length(), up.Y))
            : Quaternion.Identity;
    }

    /// <summary>From 0 for who stands or bends to 1.</summary>
    public static float Lying(in Matrix4x4 parent) =>
        Math.Clamp((Leaning - Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, parent)).Y) / Leaning, 0, 1);
}
