/*
 * Looks ahead from a running attack to tell whether more attacks follow, and sets the warning and
 * attack flags of a side accordingly. WarnOfNextAttack handles the next action directly, then lets
 * FindAttack walk the queued actions and their unconditional branches, tracking the distance as it
 * goes. The list of visited sequences is shared by the whole recursion and must be emptied before
 * each search.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Sequence;

// Attacks are announced, so that the other side can evade.
internal sealed partial class SequenceChooser
{
    /// <summary>A fighter who is being hit gets no warning.</summary>
    private enum WarningType
    {
        None,
        Hit,
        Combo,
    }

    private readonly List<int> attackSequenceCheckList = [];

    public void WarnOfNextAttack(ControlInfo info)
    {
        if (info.action is not { actionType: PhaseAction.ActionType.Attack })
            return;
        // The old warning is dropped first, so it lasts only while the conditions below hold
        // again.
        info.Remove(Condition.AttackWarning);
        if (
            info.NextAction is { actionType: PhaseAction.ActionType.Attack }
            && info.team.distanceState != Distance.State.Close
            && !info.team.status.currentConditionFlag.Has(Condition.Arts)
        )
            info.Add(Condition.AttackWarning);
        attackSequenceCheckList.Clear();
        var pushes = 0;
        // The return value is ignored: an attack ahead that would not reach still counts as a
        // continuing attack sequence. With no pushes passed in, the answer could only be Hit or
        // None.
        FindAttack(info, info.phaseAction, null, ref pushes, referee.DistanceAfter(info), out var attack);
        if (attack != null)
            return;
        // No attack is left ahead, so the attack sequence ends here. It is marked as failed unless
        // this side's last result was a hit.
        info.isAttackSequence = false;
        if (info.hitResult != HitResult.Type.Hit)
            info.Add(Condition.AttackFaild);
    }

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
            // Each pushed move is used once and added to the action's own: 1 and 2 move the
            // distance by 3 in one step. From then on this call reports Combo.
            if (pushed != null && pushes < pushed.Count)
            {
                delta += pushed[pushes++].moveDelta;
                warning = WarningType.Combo;
            }
            distance = Distance.Move(distance, delta);
            if (action is { actionType: PhaseAction.ActionType.Attack, attackInfo: { } own })
            {
                attack = own;
                if (own.Reaches(distance))
                    return warning;
            }
            foreach (var branch in action.branchInfo)
            {
                // Other branch types hang on inputs or results that the look-ahead does not have,
                // so only unconditional ones are followed.
                if (branch.condition.branchType != BranchCondition.Type.Always)
                    continue;
                foreach (var candidate in branch.candidateTable)
                {
                    // Only the distance part of the play condition is tested. Skipping visited
                    // sequences keeps those that branch back to each other from recursing forever.
                    if (
                        (candidate.playCondition.distanceFlag & Distance.StateToFlag(distance)) == 0
                        || attackSequenceCheckList.Contains(candidate.sequenceId)
                    )
                        continue;
                    if (GetSequence(info, candidate.sequenceId) is not { } next)
                        continue;
                    attackSequenceCheckList.Add(next.id);
                    // The distance goes in by value, so each branch starts from this action's
                    // position. The push counter goes by reference, so pushes used in one branch
                    // are not used again in the next.
                    var further = FindAttack(info, next.phaseAction, pushed, ref pushes, distance, out var found);
                    if (further != WarningType.None)
                    {
                        attack = found;
                        return further;
                    }
                    // An attack already found is kept; one from a branch only fills the gap.
                    attack ??= found;
                }
            }
        }
        return WarningType.None;
    }
}
