/*
 * Moves one body through its current action. Update turns elapsed time into a step, lets the label
 * at the current frame alter it, ends and runs keys, then follows a requested branch or the
 * action's end. Jumps and changes of action go through TransitionAction, which ends running keys,
 * rebuilds or resets the key and label state, and calls Update(0) so that keys at the landing
 * frame run at once. A jump asked for while keys run becomes a branch taken after them. In both
 * handler arrays only the first keyCount and labelCount entries are in use.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Teams;
using Vortan.Engine;

namespace Vortan.Battle.Actions;

/// <summary>
/// Plays the actions of one body: counts frames, follows labels, runs keys and takes the branches that keys request.
/// </summary>
public sealed partial class KelvoEngine(DocumentRoot document, IKelvoDriver shown, IActionBody? owner = null) : IActionEngine
{
    /// <summary>State of a label of the current action. Bodies share their documents, so it can't be stored there.</summary>
    private struct TimelineLabelHandler(TimelineLabel label)
    {
        public readonly TimelineLabel label = label;
        /// <summary>
        /// The method in force for this body. SetLabelMethod changes it, and Reset takes it back
        /// from the document's label.
        /// </summary>
        public TimelineLabel.Method method = label.method;
        public bool broken;

        public void Reset() => (method, broken) = (label.method, false);
    }

    public enum PlaybackState
    {
        Playing,
        Stopped,
    }

    public enum ActionTerminateProcess
    {
        TransitionToIdle,
        Loop,
        Stop,
    }

    /// <summary>Distance in frames at which play stops before an end.</summary>
    private const float BeforeEnd = 0.0001f;

    /// <summary>
    /// Scratch list for ReserveHandler, cleared and refilled at a change of action so that the
    /// change need not allocate a new one.
    /// </summary>
    private readonly List<TimelineKey> sorted = new(MostKeys(document));
    /// <summary>
    /// The handlers are structs, so they must be called through the array element. A copy in a
    /// local would lose handled, terminated and temporaryValue.
    /// </summary>
    private TimelineKeyHandler[] keyHandlers = new TimelineKeyHandler[MostKeys(document)];
    private int keyCount;
    private TimelineLabelHandler[] labels = [];
    private int labelCount,
        currentLabelIndex = -1;
    /// <summary>
    /// True while Update runs the keys. TransitionAction then defers the jump, because changing the
    /// action at once would replace the handlers in the middle of the loop over them.
    /// </summary>
    private bool setActionGuard;

    public DocumentRoot documentRoot => document;

    /// <summary>The fighter that plays the actions; null for a model outside battles.</summary>
    public IActionBody? body { get; } = owner;
    public CharacterBase? chara { get; } = owner as CharacterBase;
    public TeamManager? team => body?.teamManager;

    /// <summary>Nothing is shown while a saved battle is restored.</summary>
    public IKelvoDriver driver => team is { battle.isRestoring: true } ? NoDriver.Instance : shown;

    /// <summary>The bits of the current form, tested by keys.</summary>
    public int customConditionFlag { get; set; }
    public bool enabled { get; private set; } = true;

    /// <summary>Another body has already updated this one in the current tick.</summary>
    public bool oneFrameUpdateSkip { get; set; }

    public float currentFrame { get; private set; }
    public Action? currentAction { get; private set; }
    /// <summary>
    /// The action before the latest transition. A jump within one action counts too, so this can be
    /// the same as currentAction, with prevActionFrame as the frame it was left at.
    /// </summary>
    public Action? prevAction { get; private set; }
    public float prevActionFrame { get; private set; }
    public Action? reservedAction { get; private set; }
    /// <summary>
    /// Stays -1 when nothing is reserved, and also when a label is reserved, because the label's
    /// start then gives the frame.
    /// </summary>
    public float reservedActionFrame { get; private set; } = -1;
    public string reservedActionLabelName { get; private set; } = "";
    public PlaybackState playbackState { get; private set; } = PlaybackState.Stopped;
    /// <summary>
    /// Overwritten from the action's own loop value at a transition, so a value set from outside
    /// lasts until the next one, even a jump within the same action.
    /// </summary>
    public ActionTerminateProcess actionTerminalProcess { get; set; }
    public float currentTime => currentFrame / FramesPerSecond;

    /// <summary>Shows one frame of an action without playing it.</summary>
    public bool isPreview { get; set; }
    public bool isPlaying => playbackState == PlaybackState.Playing;

    /// <summary>The new action, the old one, and whether they differ.</summary>
    public event Action<Action, Action?, bool>? onTransitionAction;

    public void Play() => playbackState = PlaybackState.Playing;

    public void Stop() => playbackState = PlaybackState.Stopped;

    public TimelineLabel? currentLabel => LabelAt(currentFrame) is >= 0 and var at ? labels[at].label : null;

    /// <summary>
    /// True in the last frame of a Stop label. With an end of 20, play halts at 19.9999, whose
    /// ceiling is 20. This reads the method stored in the document, not the one in force for this
    /// body.
    /// </summary>
    public bool isHeldByLabel =>
        currentLabel is { method: TimelineLabel.Method.Stop } label && label.frameRange.end <= MathF.Ceiling(currentFrame);

    public bool IsAction(string actionName) => currentAction?.name == actionName;

    public void SetAction(int actionId, float frame) => TransitionAction(Known(FindAction(actionId), actionId), frame);

    public void SetAction(string actionName, float frame) => TransitionAction(Known(FindAction(actionName), actionName), frame);

    public void SetAction(Action action, float frame) => TransitionAction(action, frame);

    public void SetAction(string actionName, string labelName) => SetAction(Known(FindAction(actionName), actionName), labelName);

    public void SetAction(Action? action, string labelName)
    {
        // JumpToLabel passes null when no action is set, and a failed search by name has already
        // been logged, so null passes silently.
        if (action == null)
            return;
        if (FindLabel(action, labelName) is { } label)
            TransitionAction(action, label.frameRange.start);
        else
            Log.Error($"[KelvoEngine] Action {action.name} Label {labelName} is not found.");
    }

    /// <summary>An empty name means the current action.</summary>
    public void ReserveAction(string actionName, string labelName) => ReserveAction(Named(actionName), labelName == "" ? 0 : -1, labelName);

    public void ReserveAction(string actionName, float frame) => ReserveAction(Named(actionName), frame);

    /// <summary>
    /// Overwrites an earlier reservation. A name that wasn't found arrives as null, and
    /// SetReservedAction then does nothing.
    /// </summary>
    public void ReserveAction(Action? action, float frame, string labelName = "") =>
        (reservedAction, reservedActionFrame, reservedActionLabelName) = (action, frame, labelName);

    public void SetReservedAction()
    {
        if (reservedActionLabelName == "")
            TransitionAction(reservedAction, reservedActionFrame);
        else
            SetAction(reservedAction, reservedActionLabelName);
    }

    public void JumpToLabel(string labelName) => SetAction(currentAction, labelName);

    /// <summary>Leaves the label in which the action loops or waits.</summary>
    public void BreakCurrentLabel()
    {
        // The index comes from the last Update and is -1 outside labels. The flag takes effect in
        // the next Update, where FollowLabels treats a broken label as one without a method.
        if (currentLabelIndex >= 0 && currentLabelIndex < labelCount)
            labels[currentLabelIndex].broken = true;
    }

    /// <summary>Applies to the current action until it ends or starts over.</summary>
    public void SetLabelMethod(string labelName, TimelineLabel.Method method)
    {
        // By reference, because the labels are structs and a plain loop variable would be a copy.
        // Setting a method also mends a broken label.
        foreach (ref var label in labels.AsSpan(0, labelCount))
            if (label.label.name == labelName)
                (label.method, label.broken) = (method, false);
    }

    public void SetLabelMethodAll(TimelineLabel.Method method)
    {
        foreach (ref var label in labels.AsSpan(0, labelCount))
            (label.method, label.broken) = (method, false);
    }

    public bool HasAction(string actionName) => FindAction(actionName) != null;

    public Action? FindAction(string actionName)
    {
        foreach (var action in document.actions)
            if (action.name == actionName)
                return action;
        return null;
    }

    public Action? FindAction(int actionId)
    {
        foreach (var action in document.actions)
            if (action.id == actionId)
                return action;
        return null;
    }

    public static TimelineLabel? FindLabel(Action action, string labelName)
    {
        foreach (var label in action.timeline.labels)
            if (label.name == labelName)
                return label;
        return null;
    }

    /// <summary>A body that is held by another one doesn't play; its effects continue when it is released.</summary>
    public void SetEnabled(bool enable)
    {
        if (enabled == enable)
            return;
        // Must be set before the Update(0) below, which returns at once while the body is
        // disabled.
        enabled = enable;
        for (var i = 0; i < keyCount; i++)
            if (keyHandlers[i].IsRunning)
                InterruptHandleKey(keyHandlers[i].key, enable ? KeyInterruptHandlingFlag.OnResume : KeyInterruptHandlingFlag.OnSuspend);
        if (enable)
            Update(0);
    }

    public void Update(float deltaTime)
    {
        if (!enabled || isPreview || currentAction == null)
            return;
        // A stopped action still goes through the rest with a step of 0. Its keys keep getting
        // calls for the held frame, and a broken label can start play again.
        var step = playbackState == PlaybackState.Stopped ? 0 : deltaTime * FramesPerSecond;
        var next = currentFrame + step;
        FollowLabels(ref next, step);
        // A label that loops may have led into another action.
        var action = currentAction;
        Action? followUp = null;
        float followUpFrame = 0;
        // With 30 frames, a step from 29.5 to 30.5 gives 0.5, and the idle action starts at 0.5 so
        // that no time is lost. Loop starts again at frame 0 and drops the remainder.
        var overshoot = next - action.timeline.frameCount;
        if (overshoot >= 0 && playbackState == PlaybackState.Playing)
        {
            switch (actionTerminalProcess)
            {
                case ActionTerminateProcess.TransitionToIdle:
                    (followUp, followUpFrame) = (FindAction(0), overshoot);
                    break;
                case ActionTerminateProcess.Loop:
                    followUp = action;
                    break;
                // Halts just before the end instead of on it. Ranges exclude their end, so keys
                // and labels that reach to the last frame still cover the held frame.
                case ActionTerminateProcess.Stop:
                    (playbackState, next) = (PlaybackState.Stopped, action.timeline.frameCount - BeforeEnd);
                    break;
            }
        }

        setActionGuard = true;
        // Ends come before starts. When one key ends at frame 10 and another begins there, a step
        // from 9.5 to 10.5 ends the first before it enters the second.
        for (var i = 0; i < keyCount; i++)
            keyHandlers[i].TerminateOnTail(currentFrame, next);
        // No action starts while the team's time is stopped.
        if (team is not { deltaTimeMultiplier: 0 })
            for (var i = 0; i < keyCount; i++)
                keyHandlers[i].Update(currentFrame, next);
        setActionGuard = false;

        // Must come before currentFrame moves, since it is given both ends of the step.
        var branch = HandleReservedBranch(currentFrame, next, out var branchFrame, out var branchLabel);
        currentFrame = next;
        // A branch wins over whatever the end of the action asked for.
        if (branch != null)
            (followUp, followUpFrame) = (branch, branchFrame);
        if (followUp == null)
            return;
        if (branch != null && branchLabel != "")
            SetAction(followUp, branchLabel);
        else
            TransitionAction(followUp, followUpFrame);
        // A label or the action's end may have stopped play in this same update, and the action
        // that follows must not inherit that.
        playbackState = PlaybackState.Playing;
    }

    private void FollowLabels(ref float next, float step)
    {
        // Remembered for BreakCurrentLabel. It is the label at the start of the step, not the one
        // that the step reaches.
        currentLabelIndex = LabelAt(currentFrame);
        var nextLabel = LabelAt(next);
        if (currentLabelIndex < 0)
            return;
        // A copy, together with its range, because the transitions below may reset or replace the
        // array.
        var label = labels[currentLabelIndex];
        var range = label.label.frameRange;
        switch (label.broken ? TimelineLabel.Method.None : label.method)
        {
            // Jumps to the label's end and then takes the full step. With a label from 10 to 20
            // and a step of 1, the next frame is 21.
            case TimelineLabel.Method.Skip:
                TransitionAction(currentAction, range.end);
                currentLabelIndex = -1;
                next = currentFrame + step;
                break;
            // Applies once the step would leave the label. Play halts just inside the end, so
            // LabelAt still finds this label and a later break can release it.
            case TimelineLabel.Method.Stop when nextLabel != currentLabelIndex:
                (playbackState, next) = (PlaybackState.Stopped, range.end - BeforeEnd);
                break;
            // With a label from 10 to 20, a step from 19.5 to 20.5 goes back to 10 and on to 11.
            // Going back resets the labels and clears currentLabelIndex, so the index is put back
            // afterwards.
            case TimelineLabel.Method.Loop when nextLabel != currentLabelIndex:
                var looping = currentLabelIndex;
                TransitionAction(currentAction, range.start);
                currentLabelIndex = looping;
                next = currentFrame + step;
                break;
            // Also reached by a broken label. It restarts play that the label had stopped, but the
            // step was already worked out as 0, so the frame moves from the next update on.
            case TimelineLabel.Method.None:
                playbackState = PlaybackState.Playing;
                break;
        }
    }

    /// <summary>
    /// The start belongs to the label and the end doesn't. Labels are sorted by start and searched
    /// from the back, so where two overlap the one that starts later wins.
    /// </summary>
    private int LabelAt(float frame)
    {
        for (var i = labelCount - 1; i >= 0; i--)
            if (labels[i].label.frameRange is var range && range.start <= frame && frame < range.end)
                return i;
        return -1;
    }

    private void TransitionAction(Action? action, float frame)
    {
        if (action == null)
            return;
        if (setActionGuard)
        {
            // Keys are running: jump after they have run.
            var branch = new Keys.Branch { actionFrame = (int)frame };
            // The branch carries a name and a whole frame, so 12.7 becomes 12. The other fields
            // keep their defaults.
            branch.action.actionName = action.name!;
            ReserveBranch(branch, currentFrame);
            return;
        }
        (reservedAction, reservedActionFrame, reservedActionLabelName) = (null, -1, "");
        // Landing on the same action and frame restarts no key and raises no event, though it has
        // already cleared the reservation.
        if (action == currentAction && frame == currentFrame)
            return;

        // Kept before the fields are overwritten. The ending keys below already see the new action
        // and frame on the engine.
        var (before, beforeFrame) = (currentAction, currentFrame);
        var (changed, backwards) = (action != before, frame < beforeFrame);
        (currentFrame, currentAction) = (frame, action);
        actionTerminalProcess = (ActionTerminateProcess)action.loop;
        // Must run while the old handlers are still in place. ReserveHandler overwrites them, and
        // a running key would then never get its end call.
        for (var i = 0; i < keyCount; i++)
            keyHandlers[i].Terminate(changed, backwards, frame);
        if (changed)
        {
            ForgetFacts();
            driver.StopSound(Keys.Sound.StopTrigger.ChangeAction);
            ReserveHandler(action);
        }
        else if (backwards)
        {
            // Going back lets keys play again, except those marked onceOnly. A jump forward skips
            // this, so finished keys stay finished.
            for (var i = 0; i < keyCount; i++)
                keyHandlers[i].Reset();
            for (var i = 0; i < labelCount; i++)
                labels[i].Reset();
            currentLabelIndex = -1;
        }
        (prevActionFrame, prevAction) = (beforeFrame, before);
        // Listeners hear of the transition before any key of the landing frame has run.
        onTransitionAction?.Invoke(action, before, changed);
        Update(0);
    }

    private Action? Named(string actionName) => actionName == "" ? currentAction : Known(FindAction(actionName), actionName);

    private static Action? Known(Action? action, object wanted)
    {
        if (action == null)
            Log.Error($"[KelvoEngine] Action {wanted} is not found.");
        return action;
    }

    /// <summary>The most keys that can run at once, including those of an imported action.</summary>
    private static int MostKeys(DocumentRoot document)
    {
        var (most, mostImported) = (0, 0);
        foreach (var action in document.actions)
        {
            most = Math.Max(most, action.timeline.keys.Count);
            // Counts the keys of the importing action, while its source is covered by the other
            // maximum. If an action with 5 keys imports one with 12, the result is 12 + 5 = 17,
            // enough for both together.
            if (action.importActionName != "")
                mostImported = Math.Max(mostImported, action.timeline.keys.Count);
        }
        return most + mostImported;
    }

    private void ReserveHandler(Action action)
    {
        sorted.Clear();
        // Imported keys go in first, and the sort is stable, so at an equal start and slot they
        // run before the action's own. The import goes one level deep and brings no labels.
        if (action.importActionName != "" && FindAction(action.importActionName) is { } import)
            AddKeys(import);
        AddKeys(action);
        Order(sorted);
        // Arrays only grow, so entries past the count may be left over from an earlier action and
        // must not be read.
        if (keyHandlers.Length < sorted.Count)
            keyHandlers = new TimelineKeyHandler[sorted.Count * 2];
        keyCount = sorted.Count;
        lastHit = null;
        for (var i = 0; i < keyCount; i++)
        {
            keyHandlers[i] = new TimelineKeyHandler(this, sorted[i]);
            if (sorted[i].data is Keys.Hitbox or Keys.Projectile { useHitbox: true })
                lastHit = sorted[i].data;
        }
        // Only the last hit in playing order is considered. If it does no damage, the action has
        // no last hit, even when an earlier one does damage.
        if (lastHit is Keys.Hitbox { IsLastHitCandidate: false } or Keys.Projectile { IsLastHitCandidate: false })
            lastHit = null;
        (labelCount, currentLabelIndex) = (action.timeline.labels.Count, -1);
        if (labels.Length < labelCount)
            labels = new TimelineLabelHandler[labelCount * 2];
        for (var i = 0; i < labelCount; i++)
        {
            var label = action.timeline.labels[i];
            var at = i;
            // Inserts by start. The strict comparison keeps labels with equal starts in document
            // order, so LabelAt finds the later of them first.
            for (; at > 0 && label.frameRange.start < labels[at - 1].label.frameRange.start; at--)
                labels[at] = labels[at - 1];
            labels[at] = new(label);
        }
    }

    private void AddKeys(Action action)
    {
        foreach (var key in action.timeline.keys)
            if (IsOperatable(key.operatableSide))
                sorted.Add(key);
    }

    /// <summary>Sorts by start, then by slot. The sort is stable.</summary>
    private static void Order(List<TimelineKey> keys)
    {
        for (var i = 1; i < keys.Count; i++)
        {
            var key = keys[i];
            var at = i;
            for (; at > 0 && IsBefore(key, keys[at - 1]); at--)
                keys[at] = keys[at - 1];
            keys[at] = key;
        }

        static bool IsBefore(TimelineKey a, TimelineKey b) =>
            a.frameRange.start != b.frameRange.start ? a.frameRange.start < b.frameRange.start : a.slot < b.slot;
    }

    private bool IsOperatable(TimelineKey.OperatableSide operatableSide)
    {
        // Null for a body without a team. The cases below treat that differently: PlayerOnly
        // accepts such a body, because null is not false, while PlayerAndPlayerSub requires a
        // team.
        var worldOrg = team?.battle.worldOrgTeam;
        return operatableSide switch
        {
            TimelineKey.OperatableSide.PlayerOnly => team?.isLocalTeam != false,
            TimelineKey.OperatableSide.OpponentAndPlayerSub => team?.isLocalTeam == false,
            TimelineKey.OperatableSide.PlayerAndPlayerSub => team is { side: not Btl.TeamSide.Enemy },
            TimelineKey.OperatableSide.OpponentOnly => team is { side: Btl.TeamSide.Enemy },
            TimelineKey.OperatableSide.PlayerAndOpponent => team is { side: Btl.TeamSide.PlayerSub },
            TimelineKey.OperatableSide.WorldOrgTeamOnly => team != null && team == worldOrg,
            TimelineKey.OperatableSide.WorldOrgTeamsSubAndOpponent => team == null || team != worldOrg,
            TimelineKey.OperatableSide.WorldOrgTeamAndSub => team == null || team != worldOrg?.OpponentTeam,
            TimelineKey.OperatableSide.WorldOrgTeamsOpponentOnly => team != null && team == worldOrg?.OpponentTeam,
            TimelineKey.OperatableSide.WorldOrgTeamAndOpponent => team == null || team != worldOrg?.SubTeam,
            _ => true,
        };
    }
}
