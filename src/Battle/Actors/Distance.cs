/*
 * Calculates where fighters stand: distance and side as states with matching one-bit flags for
 * sets, directions as whole degrees.
 */
namespace Vortan.Battle.Actors;

public static class Distance
{
    public enum State
    {
        Close,
        Middle,
        Far,
    }

    [Flags]
    public enum StateFlag
    {
        None,
        Close = 1,
        Middle = 2,
        Far = 4,
        All = 7,
    }

    /// <summary>
    /// The flags must keep the order of State: Far is 2, and 1 &lt;&lt; 2 gives 4.
    /// </summary>
    public static StateFlag StateToFlag(State state) => (StateFlag)(1 << (int)state);

    public static State Move(State current, int delta) => (State)Math.Clamp((int)current + delta, (int)State.Close, (int)State.Far);
}

public static class Side
{
    public enum State
    {
        Center,
        Left,
        Right,
    }

    [Flags]
    public enum StateFlag
    {
        None,
        Center = 1,
        Left = 2,
        Right = 4,
        All = 7,
    }

    public static StateFlag StateToFlag(State state) => (StateFlag)(1 << (int)state);

    public static bool CheckFlag(State state, StateFlag flags) => (flags & StateToFlag(state)) != 0;
}

public static class DirectionAngle
{
    /// <summary>
    /// The % operator keeps the sign, so 10 - 30 stays -20 until 360 is added, which gives 340.
    /// </summary>
    public static int Move(int current, int delta) => (((current + delta) % 360) + 360) % 360;

    /// <summary>
    /// From 0 to 359, not signed: from 10 to 350 is 340.
    /// </summary>
    public static int CalcDeltaDegree(int own, int target) => Move(target, -own);
}
