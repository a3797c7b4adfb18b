namespace Vortan.Battle.Actors;

/// <summary>How an attack comes out. The sequencer decides it for the phase before any animation plays.</summary>
public static class HitResult
{
    public enum Type
    {
        None,
        Hit,
        Guard,
        Miss,
        Clash,
        Drain,
        Flip,
        Separate,
    }

    [Flags]
    public enum Flag
    {
        None = 1,
        Hit = 2,
        Guard = 4,
        Miss = 8,
        Clash = 16,
        Drain = 32,
        Flip = 64,
        Separate = 128,
    }

    public static bool CheckFlag(Flag flag, Type type) => ((int)flag & (1 << (int)type)) > 0;

    /// <summary>Outcomes for which the action must deliver its last hit before the phase may end.</summary>
    public static bool HasHitBoxProcess(Type type) => type is Type.Hit or Type.Guard or Type.Drain or Type.Flip or Type.Separate;
}

/// <summary>The side to which the target has evaded: shots fly past it there.</summary>
public enum NearMissMode
{
    None,
    Left,
    Right,
    Back,
}

public enum DokabakiType
{
    Strike,
    Shot,
}
