/*
 * Decides which keys of an action may run and when the action jumps to another one.
 * HandleEvaluator tests an Evaluator key through Evaluate and stores its id once it holds;
 * HandleEvaluation then lets later keys pass, or keeps them out, by that id, so an evaluator has
 * to be handled before the keys that ask for it. AddTrigger, AddHitboxId and AddEvaluatorEvent
 * collect facts that some evaluators look up, while other tests read the teams and the battle at
 * that moment. ReserveBranch queues a jump, and HandleReservedBranch redeems it when playback
 * passes its timing.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Method = Vortan.Battle.Actions.Keys.Evaluator.EvaluatorMethod;

namespace Vortan.Battle.Actions;

// Decisions inside an action: evaluators test the battle, other keys run only if they held, branches lead elsewhere.
public sealed partial class KelvoEngine
{
    /// <summary>By the numbers that stored actions have.</summary>
    private static readonly Facts.Sign[] signs =
    [
        Facts.Sign.Equal,
        Facts.Sign.NotEqual,
        Facts.Sign.Greater,
        Facts.Sign.GreaterEqual,
        Facts.Sign.Less,
        Facts.Sign.LessEqual,
    ];

    /// <summary>
    /// An id stays in evaluatorIds from the first time its evaluator holds until that key ends,
    /// even if the condition has become false in between. Each id is in the list at most once.
    /// </summary>
    private readonly List<int> evaluatorIds = [],
        hitboxIdList = [];
    /// <summary>
    /// Triggers that have occurred, and the types that are being listened for. Only a type in the
    /// second list can enter the first.
    /// </summary>
    private readonly List<Trigger.Type> triggerList = [],
        enableTriggerList = [];
    private readonly List<string> evaluatorEvent = [];
    /// <summary>
    /// Jumps in the order in which they were reserved, not sorted by timing.
    /// </summary>
    private readonly List<(Keys.Branch Branch, float Timing)> reservedBranches = [];

    /// <summary>Conditions that a feature adds for its own actions.</summary>
    public Func<KelvoEngine, Keys.Evaluator, bool>? OnEvalueteDelegateEvaluator { get; set; }

    public void AddTrigger(Trigger.Type trigger)
    {
        // A trigger counts only after an evaluator that asks for its type has been entered; one
        // that comes earlier is lost and is not made up for later.
        if (enableTriggerList.Contains(trigger))
            triggerList.Add(trigger);
    }

    public void AddHitboxId(int hitboxId) => hitboxIdList.Add(hitboxId);

    public void AddEvaluatorEvent(string eventName)
    {
        // Kept once, because evaluators ask only whether the name is there.
        if (!evaluatorEvent.Contains(eventName))
            evaluatorEvent.Add(eventName);
    }

    public void ResetEvaluatorEvent() => evaluatorEvent.Clear();

    /// <summary>The gate before every key.</summary>
    internal bool HandleEvaluation(TimelineKey.EvaluationMethod method, int evaluatorId, int keyCustomConditionFlag) =>
        (keyCustomConditionFlag == 0 || (keyCustomConditionFlag & customConditionFlag) != 0)
        && (
            method == TimelineKey.EvaluationMethod.None
            || evaluatorIds.Contains(evaluatorId) == (method == TimelineKey.EvaluationMethod.Include)
        );

    /// <summary>Evaluators that held aren't among them: each key takes its own back when it ends.</summary>
    private void ForgetFacts()
    {
        // Clearing enableTriggerList also stops the listening: triggers are ignored again until a
        // Trigger evaluator is entered anew.
        hitboxIdList.Clear();
        triggerList.Clear();
        enableTriggerList.Clear();
        evaluatorEvent.Clear();
        reservedBranches.Clear();
    }

    private void HandleEvaluator(Keys.Evaluator evaluator, KeyHandlingFlag flags)
    {
        if ((flags & KeyHandlingFlag.OnTerminate) != 0)
        {
            // Ids are stored once, so one removal takes back the result. The return keeps an
            // ending key from being tested again and leaving its id behind.
            evaluatorIds.Remove(evaluator.id);
            return;
        }
        // Listening starts on entry, before the test below, so a trigger that comes between this
        // call and the next one is found then.
        if ((flags & KeyHandlingFlag.OnEnter) != 0 && evaluator.method == Method.Trigger)
            enableTriggerList.Add(evaluator.type);
        // An evaluator that already holds is not tested again. One that fails is tested anew at
        // each call, so it can come true in the middle of its key.
        if (!evaluatorIds.Contains(evaluator.id) && Evaluate(evaluator))
            evaluatorIds.Add(evaluator.id);
    }

    private bool Evaluate(Keys.Evaluator e)
    {
        // These tests need no team, so they also work for an engine without one. Without a
        // previous action, PreviousAction and PreviousActionId both fail.
        switch (e.method)
        {
            case Method.Always:
                return true;
            case Method.Trigger:
                return triggerList.Contains(e.type);
            case Method.Hit:
                return hitboxIdList.Contains(e.hitboxId);
            case Method.PreviousAction:
                return e.isNotIdleOrMove && prevAction is { name: not "Idle" };
            case Method.PreviousActionId:
                return prevAction?.id == e.intValue;
            case Method.Delegate:
                return OnEvalueteDelegateEvaluator?.Invoke(this, e) == true;
            case Method.Event:
                return evaluatorEvent.Contains(e.stringValue ?? "");
        }
        // Everything below reads the battle through the team. The list that follows names the
        // methods whose tests dereference chara; a new test that does so must be added there, or
        // it throws for a companion.
        if (team is not { } own)
            return false;
        // A companion has a team, but is no fighter.
        if (
            chara == null
            && e.method
                is Method.Distance
                    or Method.ActionSucceed
                    or Method.Dead
                    or Method.ActiveChara
                    or Method.BodySize
                    or Method.StatusCounter0
                    or Method.StatusCounter1
                    or Method.HitResult
                    or Method.ExtraCoverCount
        )
            return false;
        var (status, other) = (own.status, own.OpponentTeam);
        // Tests that compare with isActive, isLocal or boolValue can also ask for the opposite:
        // ComboMode with isActive false holds when nobody has launched. CameraSide fails for both
        // sides when the driver knows no side. BodySize maps sizes 1, 2 and 3 to 0, 1 and 2 and
        // clamps others, so size 5 gives 2. The guarded ExtraCoverCount arm must stay before the
        // plain one, since the first match wins. Unknown methods fail.
        return e.method switch
        {
            Method.Health => Compare(e, Measure.Health.Read(own, own.activeCharaIndex)),
            Method.Energy => Compare(e, Measure.Energy.Read(own, own.activeCharaIndex)),
            Method.Distance => Compare(e, chara!.targetDistance),
            Method.Local => own.isLocalTeam == e.isLocal,
            Method.ActionSucceed => chara!.isSucceedAction == e.isSucceeded
                && !(e.isSucceeded && e.boolValue && other.status.currentConditionFlag.Has(Condition.ArmorReceive)),
            Method.DistanceState => (e.distanceFlag & Distance.StateToFlag(own.distanceState)) != 0,
            Method.ComboMode => (own.battle.comboModeManager.launchTeam is { } launcher && (launcher == own || launcher.SubTeam == own))
                == e.isActive,
            Method.Dead => (chara!.IsOut || status.varCharaStatus[chara.charaIndex].isForceChanged) == e.isActive,
            Method.ActiveChara => own.activeChara == chara,
            Method.CameraSide => driver.IsCameraOnLeft is { } isLeft && isLeft == (e.intValue == 0),
            Method.BodySize => e.intValue == Math.Clamp(chara!.charaMaster.character_size - 1, 0, 2),
            Method.TeamCharaElements => HasElement(own, e.intValue, onlyAlive: e.boolValue, but: chara?.charaIndex),
            Method.OpponentCharaElements => e.isActive
                ? other.activeChara.charaMaster.elementIds.Contains(e.intValue)
                : HasElement(other, e.intValue, onlyAlive: e.boolValue),
            Method.ModelColor => e.intValue is 0 or 1
                && ((CharacterBase)(e.intValue == 0 ? own : other).activeChara).is1pColor == e.boolValue,
            Method.StatusCounter0 => Compare(e, Measure.Counter0.Read(own, chara!.charaIndex)),
            Method.StatusCounter1 => Compare(e, Measure.Counter1.Read(own, chara!.charaIndex)),
            Method.HitResult => HadResult(e, chara!.hitResult, other),
            Method.OpponentHitResult => HadResult(e, other.activeChara.hitResult, own),
            Method.AttackKO => IsKnockOut(own, onlyLast: e.boolValue),
            Method.AliveCharaCount => Compare(e, Measure.AliveCharaCount.Read(e.boolValue ? other : own, own.activeCharaIndex)),
            Method.ExtraCoverCount when own.battle.IsDopMode && chara!.extraCoverInfo.disableDopExtraCover => false,
            Method.ExtraCoverCount => Compare(e, Measure.ExtraCoverCount.Read(own, chara!.charaIndex)),
            Method.IsDopMode => own.battle.IsDopMode == e.boolValue,
            Method.ComboModeLaunchTeam => (own.battle.comboModeManager.launchTeam == own) == e.boolValue,
            Method.ReachAttackData => status.varTeamStatus.attackReached is { } reached && reached.IsTargetOf(e.intValue),
            _ => false,
        };
    }

    /// <summary>
    /// The stored number of the sign is the index into signs, so 3 means GreaterEqual, and
    /// reordering that array would change stored actions. The measured value goes in first, the
    /// key's value second.
    /// </summary>
    private static bool Compare(Keys.Evaluator e, float value) => signs[(int)e.sign].Compare(value, e.value);

    /// <summary>
    /// With boolValue set, a matching result still fails while the struck team has ArmorReceive.
    /// </summary>
    private static bool HadResult(Keys.Evaluator e, HitResult.Type result, TeamManager struck) =>
        HitResult.CheckFlag((HitResult.Flag)e.intValue, result)
        && !(e.boolValue && struck.status.currentConditionFlag.Has(Condition.ArmorReceive));

    /// <summary>Whether a fighter of the team has the element.</summary>
    private static bool HasElement(TeamManager team, int elementId, bool onlyAlive, int? but = null)
    {
        // When but is null, no slot equals it and nobody is left out; otherwise that slot is
        // passed over, so a fighter does not count as its own teammate.
        for (var slot = 0; slot < team.charaCount; slot++)
            if (
                slot != but
                && team.GetCharacter(slot)!.charaMaster.elementIds.Contains(elementId)
                && !(onlyAlive && team.status.varCharaStatus[slot].isDead)
            )
                return true;
        return false;
    }

    /// <summary>Whether this phase's attack knocks the opponent out.</summary>
    private static bool IsKnockOut(TeamManager own, bool onlyLast)
    {
        var (attacker, target) = (own.status, own.OpponentTeam.status);
        // Each check up to the last line names a state in which the blow does not count as a
        // knockout, whatever the damage.
        if (
            attacker.currentConditionFlag.Has(Condition.RisingRushMode)
            || target.IsDopEnemyHeatState(Coop.DopEnemyHeatState.Heated)
            || target.health.isImmortal
            || target.activeCharaVarStatusRef.isImmortal
        )
            return false;
        if (target.FormOf(own.OpponentTeam.activeCharaIndex).formChangeCond == FormChangeCondition.Dead_BlowAwayAction)
            return false;
        // The target's Count_Immortal prevents the knockout unless the attacker's active fighter
        // has IgnoreImmortal.
        if (
            target.condVariationMgr.HasEnhancement(CharacterEnhancement.Count_Immortal, own.OpponentTeam.activeCharaIndex)
            && !attacker.condVariationMgr.HasEnhancement(CharacterEnhancement.IgnoreImmortal, own.activeCharaIndex)
        )
            return false;
        // Without a second team on the other side the comparison with null is false, and the check
        // goes on.
        if (own.OpponentTeam.SubTeam?.status.health.GetAliveCharacterNum() > 0)
            return false;
        if (
            onlyLast
            && attacker.currentConditionFlag.Has(Condition.ArtsSuicideExplosionAttack)
            && attacker.health.GetAliveCharacterNum() <= 1
        )
            return false;
        // For the last knockout, no other opponent may be alive and no health stock may be left.
        if (onlyLast && (target.health.GetAliveCharacterNum() > 1 || target.activeCharaVarStatusRef.healthStockLeft > 0))
            return false;
        // Damage already sent in this phase is part of the reserved total, so it is added to the
        // health left. With health 300 and 200 sent, 500 reserved is a knockout and 499 is not.
        return target.activeCharaVarStatusRef.health + attacker.revisedTeamStatus.sentDamageInPhase
            <= attacker.revisedTeamStatus.reservedSendingDamageInPhase;
    }

    internal void ReserveBranch(Keys.Branch branch, float timing)
    {
        // A branch key reports in each call while it runs. The first report wins, so its timing
        // stays that of the first frame handled.
        foreach (var (reserved, _) in reservedBranches)
            if (reserved == branch)
                return;
        reservedBranches.Add((branch, timing));
    }

    private Action? HandleReservedBranch(float cFrame, float nFrame, out float frame, out string label)
    {
        (frame, label) = (0, "");
        var index = 0;
        // Both ends count: from frame 10 to 12, timings 10 and 12 match and 13 waits. If several
        // match, the one reserved first is taken and the others stay in the list.
        while (index < reservedBranches.Count && !(cFrame <= reservedBranches[index].Timing && reservedBranches[index].Timing <= nFrame))
            index++;
        if (index == reservedBranches.Count)
            return null;
        var branch = reservedBranches[index].Branch;
        // Removed before its target is looked up, so a reservation is used up even if that yields
        // no action.
        reservedBranches.RemoveAt(index);
        // The earlier frame of the previous action is resumed only if both flags are set;
        // otherwise playback starts at the branch's own actionFrame.
        frame = branch.toPrevAction && branch.toPrevActionFrame ? prevActionFrame : branch.actionFrame;
        if (branch.toPrevAction)
            return prevAction;
        // A way back to the previous action has returned already, so a label is handed out only
        // with a named target.
        if (branch.frameFactor == Keys.Branch.FrameFactor.Label)
            label = branch.label ?? "";
        return Target(branch);
    }

    private Action? Target(Keys.Branch branch) => FindAction(branch.action.actionName.value ?? "");
}
