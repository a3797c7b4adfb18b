/*
 * Supplies leaf tasks of a behaviour tree that plays a fighter: waiting, setting flags, walking,
 * stepping, circling, charging and chasing. OnStart sets up a task, OnTick acts through ai and
 * reports Running until a goal or limit is reached, and OnEnd, where there is one, takes back what
 * would outlast the task. Timed tasks keep two clocks, seconds in elapsedTime and phases in
 * TimePhaseChecker, and must call StartTime in OnStart, or both clocks hold stale values. The
 * record parameters are the settings; the NonSerialized fields hold what changes while a task
 * runs.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>A time limit that also holds for trees that are ticked once in a phase: then it is counted in phases.</summary>
public readonly struct TimePhaseChecker(int phaseCounter, float timeSeconds, bool zeroIsInfinite)
{
    /// <summary>
    /// The cast cuts off fractions, so a time shorter than one phase becomes 0. IsExpired then
    /// holds from the starting phase on, or not at all if zeroIsInfinite is set.
    /// </summary>
    private readonly int timeSecondsAsPhase = (int)(timeSeconds * Constants.PhaseCountPerSecond);

    public bool IsExpired(int now) => (timeSecondsAsPhase > 0 || !zeroIsInfinite) && now >= phaseCounter + timeSecondsAsPhase;
}

/// <summary>Something that lasts for a while.</summary>
public abstract record TimedTask : Node
{
    [NonSerialized]
    private TimePhaseChecker phaseChecker;

    [NonSerialized]
    protected float elapsedTime;

    protected void StartTime(float seconds, bool zeroIsInfinite = false) =>
        (elapsedTime, phaseChecker) = (0, new(ai.phase, seconds, zeroIsInfinite));

    /// <summary>
    /// The phase clock counts only while the tree's data switches frame updates off; otherwise
    /// elapsedTime alone limits the task.
    /// </summary>
    protected bool IsPhaseLimitReached => ai.data.disableFrameTreeUpdate && phaseChecker.IsExpired(ai.phase);
}

/// <summary>Names the state whose tree acts from now on.</summary>
/// <param name="durationSeconds">0 until that tree has ended.</param>
public sealed record DecisionState(string stateName, float durationSeconds = 0) : TimedTask
{
    protected override void OnStart()
    {
        ai.currentState = stateName;
        // Without zeroIsInfinite a duration of 0 would expire by phases as soon as the state is
        // entered.
        StartTime(durationSeconds, zeroIsInfinite: true);
    }

    protected override Progress OnTick()
    {
        elapsedTime += battle.logicDeltaTime;
        // The && binds before the ||, so a duration of 0 makes the first half false. The phase
        // limit is infinite then too, and the state keeps running until the tree leaves it.
        return durationSeconds > 0 && elapsedTime > durationSeconds || IsPhaseLimitReached ? Progress.Success : Progress.Running;
    }
}

/// <param name="durationTimeCount">Seconds of battle time; 0 until it is removed.</param>
public sealed record AddCustomFlag(string flagName, int durationTimeCount = 0) : Node
{
    protected override Progress OnTick()
    {
        ai.AddCustomFlag(flagName, durationTimeCount);
        return Progress.Success;
    }
}

public sealed record RemoveCustomFlag(string flagName) : Node
{
    protected override Progress OnTick()
    {
        ai.RemoveCustomFlag(flagName);
        return Progress.Success;
    }
}

public sealed record WaitForPhase(int phase = 1, bool random = false, int randomPhaseMin = 1, int randomPhaseMax = 1) : Node
{
    [NonSerialized]
    private int end;

    /// <summary>
    /// Next leaves out its upper bound, hence the + 1: bounds of 1 and 3 draw 1, 2 or 3. Started in
    /// phase 10 with a wait of 2, the task runs through phases 10 and 11 and succeeds in 12.
    /// </summary>
    protected override void OnStart() => end = ai.phase + (random ? ai.Random.Next(randomPhaseMin, randomPhaseMax + 1) : phase);

    protected override Progress OnTick() => ai.phase < end ? Progress.Running : Progress.Success;
}

public sealed record Success : Node
{
    protected override Progress OnTick() => Progress.Success;
}

public sealed record MoveToDistance(Distance.State distance, float timeoutSeconds = 2) : TimedTask
{
    protected override void OnStart()
    {
        StartTime(timeoutSeconds);
        // Holds for the length of the walk only. OnEnd must clear it, or it would stay set for the
        // tasks that follow.
        ai.ignoreDisableFrameTreeUpdate = true;
    }

    protected override Progress OnTick()
    {
        if (team.distanceState == distance)
        {
            ai.GenerateCurrentInput();
            return Progress.Success;
        }
        // Distance states rise from near to far: a lower one than wanted means walking back (-1),
        // a higher one walking forward (1). During an action the fighter isn't walked, yet the
        // time below goes on counting.
        var way =
            team.activeChara.isActionInProgress ? 0
            : team.distanceState < distance ? -1
            : 1;
        ai.Walk(new(0, way));
        elapsedTime += BattleManager.TickTime;
        // The goal is checked before the clock, so a fighter who is already there succeeds even
        // with a timeout of 0; any other fails with it on the first tick.
        return elapsedTime >= timeoutSeconds || IsPhaseLimitReached ? Progress.Failure : Progress.Running;
    }

    protected override void OnEnd()
    {
        ai.ignoreDisableFrameTreeUpdate = false;
        team.MoveChara(Vector2.Zero);
    }
}

/// <summary>
/// Steps are single triggers, not a lasting movement, so nothing has to be stopped in an OnEnd as
/// in MoveToDistance.
/// </summary>
public sealed record StepToDistance(Distance.State distance, float timeoutSeconds = 2) : TimedTask
{
    protected override void OnStart() => StartTime(timeoutSeconds);

    protected override Progress OnTick()
    {
        // Equality leaves here, so the >= further down can only mean that the fighter is too far
        // away.
        if (team.distanceState == distance)
        {
            ai.GenerateCurrentInput();
            return Progress.Success;
        }
        // A step back would end the fighter's own attack.
        ai.GenerateCurrentInput(
            trigger: team.distanceState >= distance ? Trigger.Type.FrontStep
            : battle.sequenceManager.HasReservedAction(team) ? Trigger.Type.None
            : Trigger.Type.BackStep
        );
        elapsedTime += BattleManager.TickTime;
        return elapsedTime >= timeoutSeconds || IsPhaseLimitReached ? Progress.Failure : Progress.Running;
    }
}

/// <summary>Circles around the opponent.</summary>
/// <param name="movement">Positive to the right; 1 is full pace.</param>
public sealed record MoveToSide(float timeSeconds = 1, float movement = 1, bool randomDirection = false) : TimedTask
{
    [NonSerialized]
    private bool isTurned;

    protected override void OnStart()
    {
        StartTime(timeSeconds);
        // The direction is kept from the last run, and a random start either flips it or leaves
        // it, with even odds. Without randomDirection no number is drawn and it stays as it is.
        isTurned ^= randomDirection && ai.Random.Next(2) == 1;
        ai.ignoreDisableFrameTreeUpdate = true;
    }

    protected override Progress OnTick()
    {
        elapsedTime += battle.logicDeltaTime;
        if (elapsedTime > timeSeconds || IsPhaseLimitReached)
        {
            ai.GenerateCurrentInput();
            return Progress.Success;
        }
        ai.Walk(
            new(
                team.activeChara.isActionInProgress ? 0
                    : isTurned ? -movement
                    : movement,
                0
            )
        );
        return Progress.Running;
    }

    protected override void OnEnd()
    {
        ai.ignoreDisableFrameTreeUpdate = false;
        // Walking lasts until another movement replaces it, so it is stopped here however the task
        // ends.
        team.MoveChara(Vector2.Zero);
    }
}

/// <summary>The same until something else moves the fighter.</summary>
public sealed record SetSideMovement(float movement = 1, bool randomDirection = false) : Node
{
    [NonSerialized]
    private bool isTurned;

    protected override void OnStart() => isTurned ^= randomDirection && ai.Random.Next(2) == 1;

    protected override Progress OnTick()
    {
        ai.Walk(new(isTurned ? -movement : movement, 0));
        // Succeeds in the same tick and has no OnEnd to stop the walk, so the tree moves on while
        // the fighter keeps circling.
        return Progress.Success;
    }
}

public sealed record UseCharge(float timeSeconds = 1) : TimedTask
{
    protected override void OnStart() => StartTime(timeSeconds);

    protected override Progress OnTick()
    {
        elapsedTime += battle.logicDeltaTime;
        var isOver = elapsedTime > timeSeconds || IsPhaseLimitReached;
        // The charge is kept up by sending StyleAction on every tick. The last tick sends None, so
        // that the trigger isn't left in the input.
        ai.GenerateCurrentInput(trigger: isOver ? Trigger.Type.None : Trigger.Type.StyleAction);
        return isOver ? Progress.Success : Progress.Running;
    }
}

/// <summary>Follows an opponent who has been struck, or an art of its own that still hits.</summary>
public sealed record UseChaseStep(UseChaseStep.Method method) : Node
{
    public enum Method
    {
        SideStep,
        FrontStep,
        SideStep_FrontStep,
    }

    [NonSerialized]
    private int sideStepCountCache,
        frontStepCountCache;

    /// <summary>
    /// These totals are the baseline: a step counts as made once its counter has passed them, for
    /// example 4 here and 5 later. Until then OnTick keeps sending the trigger.
    /// </summary>
    protected override void OnStart() =>
        (sideStepCountCache, frontStepCountCache) = (team.statsMgr.GetCount(Counter.SideStep), team.statsMgr.GetCount(Counter.FrontStep));

    protected override Progress OnTick()
    {
        // Looked at on every tick, so the chase also fails midway once neither reason for it holds
        // any more.
        var now = status.currentConditionFlag;
        if (!(now.Has(Condition.Arts) && now.Has(Condition.Attack)) && !team.OpponentTeam.status.currentConditionFlag.Has(Condition.Damage))
            return Progress.Failure;
        if (method != Method.FrontStep)
        {
            if (team.statsMgr.GetCount(Counter.SideStep) <= sideStepCountCache)
            {
                ai.GenerateCurrentInput(trigger: ai.Random.Next(2) == 0 ? Trigger.Type.LeftStep : Trigger.Type.RightStep);
                return Progress.Running;
            }
            if (method == Method.SideStep)
            {
                ai.GenerateCurrentInput();
                return Progress.Success;
            }
        }
        // FrontStep comes here at once, SideStep_FrontStep only after its side step has been
        // counted.
        if (team.statsMgr.GetCount(Counter.FrontStep) <= frontStepCountCache)
        {
            ai.GenerateCurrentInput(trigger: Trigger.Type.FrontStep);
            return Progress.Running;
        }
        // The front step is counted but may still be under way. No input is sent until the fighter
        // is close or the step's condition has gone, whichever comes first.
        if (team.distanceState != Distance.State.Close && now.Has(Condition.FrontStep))
            return Progress.Running;
        ai.GenerateCurrentInput();
        return Progress.Success;
    }
}

public record UseSideStep : Node
{
    /// <summary>
    /// Remembers that a step has been seen. No step is playing before it begins or after it ends,
    /// and only this tells the two apart; without it the task could succeed before the fighter has
    /// moved.
    /// </summary>
    [NonSerialized]
    private bool invoked;

    /// <summary>A fighter who is being hit can't step aside.</summary>
    protected virtual bool IsHeldUp => status.currentConditionFlag.Has(Condition.Damage);

    protected override void OnStart() => invoked = false;

    protected override Progress OnTick()
    {
        if (IsHeldUp)
            return Progress.Failure;
        // Sent again, with the side drawn anew, on each tick until the step shows up in the action
        // name.
        if (!invoked)
            ai.GenerateCurrentInput(trigger: ai.Random.Next(2) == 1 ? Trigger.Type.LeftStep : Trigger.Type.RightStep);
        var isStepping = IsStepping(team.activeChara.GetActionName());
        invoked |= isStepping;
        return invoked && !isStepping ? Progress.Success : Progress.Running;
    }

    /// <summary>A step that evades an attack is played as a vanish.</summary>
    private bool IsStepping(string action) =>
        action.Contains("LeftStep")
        || action.Contains("RightStep")
        || action == battle.param.leftVanishActionName
        || action == battle.param.rightVanishActionName;
}

/// <summary>The same for a fighter who is being struck.</summary>
public sealed record UseSideStepForAfterDamage : UseSideStep
{
    /// <summary>
    /// Takes away the only way to fail: the task runs until a step has been seen and is over.
    /// </summary>
    protected override bool IsHeldUp => false;
}
