using Vortan.Battle.Actors;

namespace Vortan.Battle.Coop;

/// <summary>
/// What the steps of a common opponent mean for the two players. The player in front of it sees them unchanged; the other player may be
/// left behind, pushed along or passed.
/// </summary>
public readonly struct EnemyMove
{
    private const int SameSide = 22,
        OppositeSide = 152,
        Evading = 45;

    /// <param name="move">Steps towards the player in front of the opponent; less than 0 for an approach.</param>
    /// <param name="previous">The same in the phase before.</param>
    public EnemyMove(int move, int previous, int targetAngle, int otherAngle, Distance.State target, Distance.State other)
    {
        (TargetDelta, OtherDelta, TargetAngle, OtherAngle) = (move, move, targetAngle, otherAngle);
        int between = DirectionAngle.CalcDeltaDegree(otherAngle, targetAngle),
            forward = Math.Min(move, 0),
            back = Math.Max(move, 0);
        if (between > 180)
            between -= 360;
        var (cameForward, wentBack) = (previous < 0, Math.Max(previous, 0));
        if (Math.Abs(between) <= SameSide)
        {
            if (forward == 0)
                return;
            var passes = cameForward ? other < target : other == Distance.State.Close || (move <= -2 && other < target);
            if (passes)
                (OtherDelta, OtherAngle) = (-forward, DirectionAngle.Move(targetAngle, 180));
        }
        else if (Math.Abs(between) <= OppositeSide)
        {
            var isClose = other == Distance.State.Close;
            OtherDelta = isClose ? (cameForward ? 0 : -forward) + back : 0;
            if (isClose && move >= 1)
                OtherAngle = DirectionAngle.Move(otherAngle, Evading * Math.Sign(between));
        }
        else
        {
            OtherDelta = -move;
            if (other != Distance.State.Close || !(move >= 1 ? wentBack <= 1 : wentBack >= 1))
                return;
            (TargetAngle, OtherDelta) = (otherAngle, back);
        }
    }

    public int TargetDelta { get; }
    public int OtherDelta { get; }
    public int TargetAngle { get; }
    public int OtherAngle { get; }
}
