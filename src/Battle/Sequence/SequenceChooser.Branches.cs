/*
 * Decides when a running sequence is left for another one. Each condition type belongs to one of
 * three moments, and the handlers HandlePreBranch, HandlePostBranch and HandleLastBranch each try
 * only the branches of their own moment, in list order, until one succeeds. CheckBranchCondition
 * tests the condition, then DoBranch queues the first playable candidate and books its costs and
 * flags. Cover changes take another path and swap only the first queued action. The two later
 * handlers read the referee's results, so these must be settled before they run.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

// Branches make sequences react: a combo goes on with the next tap, an attack follows up when it has hit.
internal sealed partial class SequenceChooser
{
    private enum When
    {
        BeforeResult,
        AfterResult,
        AtEnd,
    }

    /// <summary>
    /// Sorts a condition by the earliest moment its data exists. Types not named here fall to
    /// BeforeResult, so a new type that reads the phase result must be listed, or it would be
    /// tested against a result not yet decided.
    /// </summary>
    private static When WhenOf(BranchCondition.Type type) =>
        type switch
        {
            BranchCondition.Type.Always
            or BranchCondition.Type.LeftVanish
            or BranchCondition.Type.RightVanish
            or BranchCondition.Type.OpponentDamage => When.AfterResult,
            BranchCondition.Type.OwnHitResult or BranchCondition.Type.OpponentHitResult => When.AtEnd,
            _ => When.BeforeResult,
        };

    /// <summary>
    /// Works on the action about to be played, and with the distance before it moves anyone.
    /// Nothing happens if it has no branches or if the active fighter of either team is out.
    /// </summary>
    public void HandlePreBranch(ControlInfo info)
    {
        if (
            info.NextAction is not { branchInfo.Count: > 0 } action
            || info.team.IsActiveCharaOut
            || info.team.OpponentTeam.IsActiveCharaOut
        )
            return;
        foreach (var branch in action.branchInfo)
        {
            if (WhenOf(branch.condition.branchType) != When.BeforeResult || !CheckBranchCondition(branch.condition, info))
                continue;
            // A branch whose condition holds but which finds nothing to play does not end the
            // search, and the next one gets its turn. After a success the loop must stop, since
            // the queue has changed.
            if (
                branch.condition.branchType == BranchCondition.Type.CoverChange
                    ? DoCoverChange(info)
                    : DoBranch(info, branch, info.team.distanceState)
            )
                return;
        }
    }

    /// <summary>
    /// Runs the branches that need the phase result. A null action means there is nothing to branch
    /// from, and the paralysis counter is then left alone.
    /// </summary>
    public void HandlePostBranch(ControlInfo info, PhaseAction? action)
    {
        if (action == null)
            return;
        // The counter may only build up over consecutive actions that carry a Paralyze branch. One
        // action without it starts the count again.
        if (!action.branchInfo.Exists(static b => b.condition.branchType == BranchCondition.Type.Paralyze))
            info.paralyzeBranchPhase = 0;
        if (!info.team.IsActiveCharaOut && !info.team.OpponentTeam.IsActiveCharaOut)
            HandleBranches(info, action, When.AfterResult);
    }

    /// <summary>
    /// Unlike the other two handlers, this one does not check whether a fighter is out, so
    /// hit-result branches can still follow a knockout.
    /// </summary>
    public void HandleLastBranch(ControlInfo info, PhaseAction? action)
    {
        if (action != null)
            HandleBranches(info, action, When.AtEnd);
    }

    /// <summary>
    /// Candidates are judged by the distance the referee gives for after the phase, not by the
    /// team's current distance state.
    /// </summary>
    private void HandleBranches(ControlInfo info, PhaseAction action, When when)
    {
        foreach (var branch in action.branchInfo)
            if (
                WhenOf(branch.condition.branchType) == when
                && CheckBranchCondition(branch.condition, info)
                && DoBranch(info, branch, referee.DistanceAfter(info))
            )
                return;
    }

    /// <summary>
    /// Tests one condition against the team, its inputs and the results. It is not a pure query: a
    /// Paralyze condition advances a counter on each call that gets past the two filters below, so
    /// call it once per branch and phase.
    /// </summary>
    private bool CheckBranchCondition(BranchCondition condition, ControlInfo info)
    {
        if (condition.isOnlySucceeded && !info.isSucceeded)
            return false;
        // A mode of 0 fits both battle modes. Otherwise the bit for the current mode must be set.
        if (
            condition.mode != 0
            && (condition.mode & (battle.IsDopMode ? BranchCondition.ModeFlag.DopMode : BranchCondition.ModeFlag.SingleMode)) == 0
        )
            return false;

        var param = condition.branchParam;
        var team = info.team;
        var inputs = info.SequenceInput;
        PhaseInput? last = inputs.Count > 0 ? inputs[^1] : null;
        // First input of the window that Trigger and Change look at. The newest input is always
        // included: with 5 inputs, a duration of 0 gives index 4 only, and a duration of 2 gives 2
        // to 4. Short histories are clamped to 0.
        var recent = Math.Max(0, inputs.Count - condition.branchDuration - 1);
        switch (condition.branchType)
        {
            case BranchCondition.Type.Always:
                return true;
            // The sign bit is a flag, not arithmetic negation: the trigger number sits unchanged
            // in the other 31 bits, so "not trigger 3" is 3 with the top bit set, not -3. One
            // matching phase in the window is enough, and an empty history never matches.
            case BranchCondition.Type.Trigger:
                // A negative parameter asks for a phase in which the trigger was not given.
                var flag = Trigger.TypeToFlag((Trigger.Type)(param & int.MaxValue));
                for (var i = recent; i < inputs.Count; i++)
                    if ((inputs[i].triggers & flag) != 0 != param < 0)
                        return true;
                return false;
            case BranchCondition.Type.Arts:
                return last is { reserves.count: > 0 } && (int)TypeOf(info, last.Value.reserves[0]) == param;
            // The two hit-result cases share one check with the entries swapped: the first entry
            // supplies the outcome, the second the armour flag.
            case BranchCondition.Type.OwnHitResult:
                return CheckHitResultBranch(param, team, referee.ResultOf(info), referee.ResultOf(info.opponent));
            case BranchCondition.Type.OpponentHitResult:
                return CheckHitResultBranch(param, team, referee.ResultOf(info.opponent), referee.ResultOf(info));
            case BranchCondition.Type.Change:
                for (var i = recent; i < inputs.Count; i++)
                    if (inputs[i].changeIndex >= 0)
                        return true;
                return false;
            case BranchCondition.Type.Paralyze:
                // Draws only on every paralyzeLotInterval-th check. With an interval of 3, the
                // first two checks return false, and the third resets the counter and draws.
                if (++info.paralyzeBranchPhase < battle.param.paralyzeLotInterval)
                    return false;
                info.paralyzeBranchPhase = 0;
                return LotParalyze(team);
            case BranchCondition.Type.LeftVanish:
                return referee.ResultOf(info).actionName == battle.param.leftVanishActionName;
            case BranchCondition.Type.RightVanish:
                return referee.ResultOf(info).actionName == battle.param.rightVanishActionName;
            case BranchCondition.Type.CoverChange:
                return (!info.isCoverChanged || battle.param.useCoverCountLimitBreak) && last is { changeIndex: >= 0 };
            case BranchCondition.Type.StatusCounter0:
                // The parameter packs two numbers: 0x0002000A passes 2 from the upper half and 10
                // from the lower 16 bits. The two cases below unpack it the same way.
                return BranchCondition.ParamCheck(param >> 16, team.status.activeCharaStatusRef.status.counter0, param & 0xFFFF);
            case BranchCondition.Type.StatusCounter1:
                return BranchCondition.ParamCheck(param >> 16, team.status.activeCharaStatusRef.status.counter1, param & 0xFFFF);
            case BranchCondition.Type.ValuePool:
                return BranchCondition.ParamCheck(param >> 16, (int)team.status.activeCharaVarStatusRef.valuePool, param & 0xFFFF);
            case BranchCondition.Type.VanishGauge:
                // A parameter of 0 asks that the gauge cannot be spent, any other value that it
                // can.
                return team.status.gauges.CanSpendVanish() == (param != 0);
            case BranchCondition.Type.Ailment:
                return team.status.condVariationMgr.HasAilment((CharacterAilment)param, team.activeCharaIndex);
            case BranchCondition.Type.RisingRush:
                return team.CanUseRisingRush() && last is { risingRush: true };
            case BranchCondition.Type.OpponentDamage:
                return team.OpponentTeam.status.currentConditionFlag.Has(Condition.Damage);
            case BranchCondition.Type.OpponentAttack:
                // Reads the opponent's next action as it stands at this call. No action, or one
                // that is not an attack, fails the condition.
                return info.opponent.NextAction is { actionType: PhaseAction.ActionType.Attack, attackInfo: { } attack }
                    && attack.IsTargetOf(param);
            default:
                return false;
        }
    }

    /// <summary>The low bits name the outcome; the three highest add conditions on armour, guard and critical hits.</summary>
    private static bool CheckHitResultBranch(int param, TeamManager team, ResultAction looked, ResultAction other)
    {
        const int withoutArmor = 1 << 29,
            withoutGuard = 1 << 30;
        if ((param & withoutArmor) != 0 && other.receiveArmor)
            return false;
        // Guard and critical mode are taken from the branching team's point of view, whichever
        // side's outcome is looked at.
        if ((param & withoutGuard) != 0 && team.OpponentTeam.status.revisedTeamStatus.isGuardMode)
            return false;
        if (param < 0 && !team.status.revisedTeamStatus.isCriticalMode)
            return false;
        // The mask removes bits 29 to 31 and leaves the outcome number. A parameter of (1 << 30) +
        // 2 therefore matches outcome 2, provided the opposing team is not in guard mode.
        return (int)looked.hitResult == (param & (withoutArmor - 1));
    }

    /// <summary>The rest of the running sequence gives way to the first one that can be played.</summary>
    private bool DoBranch(ControlInfo info, BranchInfo branch, Distance.State distance)
    {
        var isRelay = branch.condition.branchType == BranchCondition.Type.Change;
        if (isRelay)
        {
            // Indexing the newest input is possible because a Change condition only holds when
            // there is at least one input.
            var pressed = info.SequenceInput[^1].changeIndex;
            if (pressed < 0 || pressed >= info.team.charaCount || !info.team.CanCharaChange(pressed))
                return false;
            // The fighter who comes in decides what is possible.
            info.changeIndex = pressed;
        }
        // Table order is priority: the first candidate whose play condition fits and whose
        // sequence exists wins, and later ones are not looked at.
        foreach (var candidate in branch.candidateTable)
        {
            if (
                !CheckCondition(candidate.playCondition, info.team, distance) || GetSequence(info, candidate.sequenceId) is not { } sequence
            )
                continue;
            info.Queue(sequence);
            OnSequenceAdd(info, sequence);
            // The cost is added to what the phase already consumes, unless the candidate is marked
            // as free.
            info.consumeSpGauge += candidate.playCondition.notConsume ? 0 : CostOf(candidate.playCondition, info.team);
            // The Arts condition has already proved that the newest input holds a reserve, so its
            // first entry can be read.
            if (branch.condition.branchType == BranchCondition.Type.Arts)
                OnInvokeArts(info, info.SequenceInput[^1].reserves[0]);
            // Both the condition and the chosen sequence must be of the rising rush kind. A
            // fallback candidate of another type leaves the rush unspent.
            if (branch.condition.branchType == BranchCondition.Type.RisingRush && sequence.sequenceType == CandidateType.RisingRush)
                info.team.InvokeRisingRush();
            if (candidate.negativeCancel)
                info.Add(Condition.NegativeCancel);
            if (candidate.chainCancel)
                info.Add(Condition.ChainCancel);
            if (branch.clearMissFlag)
                info.nearMiss = NearMissMode.None;
            info.OnBranch(Phase);
            return true;
        }
        // Takes back the index set before the search. Otherwise a relay that found no sequence
        // would still leave a change pending.
        if (isRelay)
            info.changeIndex = -1;
        return false;
    }

    /// <summary>Another fighter steps in and takes the blow.</summary>
    private static bool DoCoverChange(ControlInfo info)
    {
        if (
            info.SequenceInput.Count == 0
            || info.SequenceInput[^1].changeIndex is var index && (index < 0 || index >= info.team.charaCount)
        )
            return false;
        index = info.SequenceInput[^1].changeIndex;
        // Only the first queued action is replaced by its cover form. The rest of the queue stays,
        // so the sequence runs on with the new fighter covering.
        info.phaseAction[0] = info.phaseAction[0].AsCover(index, isExtra: info.team.status.varCharaStatus[index].canExtraCover);
        return true;
    }
}
