using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;

namespace Vortan.Battle.Teams;

/// <summary>
/// Turns gestures on free screen space into what a team understands: taps attack, flicks step, holding charges, dragging
/// moves. Vectors are in pixels of the design size, up is positive. Keys call the same operations.
/// </summary>
public sealed class LocalPlayerController
{
    private const float ShortestDrag = 20,
        MostSnapped = 65,
        LeastSnapped = 25;

    private readonly TeamManager team;

    public LocalPlayerController(TeamManager team)
    {
        this.team = team;
        team.battle.sequenceManager.onBeginPhase += _ =>
        {
            if (isHold && IsEnableInput)
                team.RequestActionTrigger(Trigger.Type.StyleAction);
        };
    }

    /// <summary>Charging goes on with every phase until the finger leaves.</summary>
    public bool isHold { get; private set; }
    public bool IsEnableInput => team.battle.currentFlowRole == FlowRole.Round && team.status.health.GetAliveCharacterNum() > 0;

    public void OnTap()
    {
        if (IsEnableInput)
            team.RequestActionTrigger(Trigger.Type.Attack);
    }

    public void OnFlick(Vector2 moveVec)
    {
        if (IsEnableInput && StepOf(moveVec) is not Trigger.Type.None and var step)
            team.RequestActionTrigger(step);
    }

    public static Trigger.Type StepOf(Vector2 moveVec) =>
        SwipeDir.GetDirection(moveVec) switch
        {
            SwipeDir.Type.Up => Trigger.Type.FrontStep,
            SwipeDir.Type.Down => Trigger.Type.BackStep,
            SwipeDir.Type.Left => Trigger.Type.LeftStep,
            SwipeDir.Type.Right => Trigger.Type.RightStep,
            _ => Trigger.Type.None,
        };

    public void OnHold()
    {
        if (!IsEnableInput)
            return;
        isHold = true;
        team.RequestActionTrigger(Trigger.Type.StyleAction);
    }

    public void OnSwipe(Vector2 moveVec)
    {
        if (!isHold && IsEnableInput && team.inputSource == null)
            team.MoveChara(MoveOf(moveVec));
    }

    public void OnTouchEnd()
    {
        isHold = false;
        team.MoveChara(Vector2.Zero);
    }

    /// <summary>A drag counts fully from just beyond 20 pixels. Directions keep away from the diagonals, where moves would flicker.</summary>
    internal static Vector2 MoveOf(Vector2 drag)
    {
        var strength = Math.Clamp(drag.Length() - 1 / 3f - ShortestDrag, 0, 1);
        if (strength == 0)
            return Vector2.Zero;
        var rise = DetMath.Atan2(MathF.Abs(drag.Y), MathF.Abs(drag.X)) * (180 / MathF.PI);
        if (rise is > LeastSnapped and < MostSnapped)
            rise = rise <= 45 ? LeastSnapped : MostSnapped;
        var (up, across) = MathF.SinCos(rise * (MathF.PI / 180));
        return strength * new Vector2(MathF.CopySign(across, drag.X), MathF.CopySign(up, drag.Y));
    }
}
