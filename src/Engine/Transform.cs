namespace Vortan.Engine;

/// <summary>Place, turn and scale below the parent. World values are computed when they are read.</summary>
public class Transform
{
    private Vector3 position,
        scale = Vector3.One;
    private Quaternion rotation = Quaternion.Identity;
    private Matrix4x4 world = Matrix4x4.Identity;
    private bool isStale = true;

    public SceneObject Owner { get; private set; } = null!;
    public Transform? Parent => Owner.Parent?.Transform;

    public Vector3 LocalPosition
    {
        get => position;
        set
        {
            position = value;
            MarkChanged();
        }
    }
    public Quaternion LocalRotation
    {
        get => rotation;
        set
        {
            rotation = value;
            MarkChanged();
        }
    }
    public Vector3 LocalScale
    {
        get => scale;
        set
        {
            scale = value;
            MarkChanged();
        }
    }

    public Matrix4x4 LocalMatrix =>
        Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation) * Matrix4x4.CreateTranslation(Place);

    /// <summary>Rows are the axes: a point p moves to p × matrix.</summary>
    public ref readonly Matrix4x4 WorldMatrix
    {
        get
        {
            if (isStale)
            {
                world = Parent is { } parent ? LocalMatrix * parent.WorldMatrix : LocalMatrix;
                isStale = false;
            }
            return ref world;
        }
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => SetPlace(Parent?.InversePoint(value) ?? value);
    }

    public Quaternion Rotation
    {
        get => Parent is { } parent ? Quaternion.Normalize(parent.Rotation * rotation) : rotation;
        set => LocalRotation = Parent is { } parent ? Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value) : value;
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>+x. With +y up and +z forward it is the figure's left hand side.</summary>
    public Vector3 Side => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, WorldMatrix);

    public Vector3 TransformVector(Vector3 local) => Vector3.TransformNormal(local, WorldMatrix);

    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InversePoint(Vector3 point) => Vector3.Transform(point, InverseWorld);

    public void LookAt(Vector3 target) => Rotation = Turn.Towards(target - Position);

    public void SetWorldMatrix(in Matrix4x4 place)
    {
        var local = Parent is { } parent && Matrix4x4.Invert(parent.WorldMatrix, out var inverse) ? place * inverse : place;
        if (!Matrix4x4.Decompose(local, out var newScale, out var newRotation, out var newPosition))
            return;
        (scale, rotation) = (newScale, newRotation);
        SetPlace(newPosition);
    }

    /// <summary>Where the local origin lies in the parent. Rectangles derive it from their anchors.</summary>
    protected virtual Vector3 Place => position;

    protected virtual void SetPlace(Vector3 place) => LocalPosition = place;

    /// <summary>World values below here are computed again when next read.</summary>
    protected internal void MarkChanged()
    {
        // What is stale has stale children already: reading a child reads its parents.
        if (isStale)
            return;
        isStale = true;
        OnChanged();
        if (Owner == null)
            return;
        var children = Owner.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Transform.MarkChanged();
    }

    protected internal virtual void MarkOrderChanged() { }

    /// <summary>Called when world values that have been read become outdated.</summary>
    protected virtual void OnChanged() { }

    internal void Attach(SceneObject owner) => Owner = owner;

    private Matrix4x4 InverseWorld => Matrix4x4.Invert(WorldMatrix, out var inverse) ? inverse : Matrix4x4.Identity;
}

public static class Turn
{
    /// <summary>The rotation that turns +z to a direction and keeps +y upwards.</summary>
    public static Quaternion Towards(Vector3 direction)
    {
        if (direction.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        var forward = Vector3.Normalize(direction);
        var side = Vector3.Cross(MathF.Abs(forward.Y) > 0.9999f ? Vector3.UnitZ : Vector3.UnitY, forward);
        side = Vector3.Normalize(side);
        var up = Vector3.Cross(forward, side);
        return Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(side.X, side.Y, side.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1)
        );
    }

    /// <summary>Degrees, applied around z, then x, then y.</summary>
    public static Quaternion Degrees(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(y), float.DegreesToRadians(x), float.DegreesToRadians(z));

    /// <summary>From which <see cref="Degrees"/> makes this rotation.</summary>
    public static Vector3 Angles(Quaternion rotation)
    {
        var m = Matrix4x4.CreateFromQuaternion(rotation);
        return new Vector3(MathF.Asin(Math.Clamp(-m.M32, -1, 1)), MathF.Atan2(m.M31, m.M33), MathF.Atan2(m.M12, m.M22)) * (180 / MathF.PI);
    }
}
