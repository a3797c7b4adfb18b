/*
 * Searches a fighter's coming actions for an attack to announce. FindAttack adds up the movement
 * step by step, tests each attack at the distance reached, and follows unconditional branches by
 * calling itself.
 */
using Vortan.Battle.Actors;

namespace Vortan.Battle.Sequence;

// Attacks are announced, so that the other side can evade.
public sealed partial class SequenceManager
{
    /// <summary>A fighter who is being hit gets no warning.</summary>
    private enum WarningType
    {
        None,
        Hit,
        Combo,
    }

    /// <summary>
    /// Ids of the sequences already entered, shared by the nested calls so that branches leading
    /// back to each other end. FindAttack only adds to it.
    /// </summary>
    private readonly List<int> attackSequenceCheckList = [];

    /// <summary>Looks ahead for an attack that would reach; if none does, the last one found is given.</summary>
    private WarningType FindAttack(
        ControlInfo info,
        List<PhaseAction> actions,
        List<PhaseAction>? pushed,
        ref int pushes,
        Distance.State distance,
        out AttackInfo? attack
    )
    {
        attack = null;
        var warning = WarningType.Hit;
        for (var i = 0; i < actions.Count; i++)
        {
            var action = actions[i];
            var delta = action.moveDelta;
            // The other side's pushed steps are used up one per action. The count is passed by
            // reference, so a branch goes on where its parent stopped, and from the first push on
            // the warning is Combo.
            if (pushed != null && pushes < pushed.Count)
            {
                delta += pushed[pushes++].moveDelta;
                warning = WarningType.Combo;
            }
            distance = Distance.Move(distance, delta);
            if (action is { actionType: PhaseAction.ActionType.Attack, attackInfo: { } own })
            {
                // Kept even when out of reach, so None can come back together with an attack.
                attack = own;
                if (CheckHitDistance(own, distance))
                    return warning;
            }
            foreach (var branch in action.branchInfo)
            {
                if (branch.condition.branchType != BranchCondition.Type.Always)
                    continue;
                foreach (var candidate in branch.candidateTable)
                {
                    if (
                        (candidate.playCondition.distanceFlag & Distance.StateToFlag(distance)) == 0
                        || attackSequenceCheckList.Contains(candidate.sequenceId)
                    )
                        continue;
                    if (GetSequence(info, candidate.sequenceId) is not { } next)
                        continue;
                    attackSequenceCheckList.Add(next.id);
                    var further = FindAttack(info, next.phaseAction, pushed, ref pushes, distance, out var found);
                    if (further != WarningType.None)
                    {
                        attack = found;
                        return further;
                    }
                    // Fills in only when nothing was found before; an attack from the queue itself
                    // isn't replaced.
                    attack ??= found;
                }
            }
        }
        return WarningType.None;
    }
}
