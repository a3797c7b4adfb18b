namespace Vortan.Battle.Teams;

/// <summary>What a player asks for besides cards and buttons; each type is a bit of a phase input.</summary>
public static class Trigger
{
    public enum Type
    {
        None,
        FrontStep,
        LeftStep,
        RightStep,
        BackStep,
        StyleAction,
        Attack,
        Num,
    }

    [Flags]
    public enum Flag : uint
    {
        FrontStep = 2,
        LeftStep = 4,
        RightStep = 8,
        BackStep = 16,
        StyleAction = 32,
        Attack = 64,
        All = 32767,
    }

    public static uint TypeToFlag(Type type) => 1u << (int)type;

    public static bool IsTriggerable(Type type, Flag mask) => ((uint)mask & TypeToFlag(type)) != 0;
}

/// <summary>The direction of the stick. It shares the phase input's bits with <see cref="Trigger"/>.</summary>
public static class SwipeDir
{
    public enum Type
    {
        None = 7,
        Up,
        Down,
        Left,
        Right,
        Num,
    }

    public const uint Up = 256,
        Down = 512,
        Left = 1024,
        Right = 2048,
        FlagMask = 3968;

    public static uint TypeToFlag(Type type) => 1u << (int)type;

    /// <summary>The diagonals belong to up and down.</summary>
    public static Type GetDirection(Vector2 vector)
    {
        if (vector.LengthSquared() < 1e-10f)
            return Type.None;
        var (across, along) = (MathF.Abs(vector.X), MathF.Abs(vector.Y));
        if (along >= across)
            return vector.Y > 0 ? Type.Up : Type.Down;
        return vector.X > 0 ? Type.Right : Type.Left;
    }
}
