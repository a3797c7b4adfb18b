using System.Collections;

namespace Vortan.Engine;

/// <summary>Something that a routine can yield to wait for.</summary>
public interface IWait
{
    bool IsDone { get; }
}

/// <summary>What a routine yields besides null (the next frame), another routine, an enumerator, a task or any <see cref="IWait"/>.</summary>
public static class Wait
{
    public static object Seconds(float seconds) => new Delay(seconds);

    public static IWait Until(Func<bool> condition) => new Condition(condition);

    /// <summary>For what servers, other players or devices bring. Ends without it when they had these seconds.</summary>
    public static object ForOthers(Func<bool> condition, float seconds) => new Patience(condition, seconds);

    internal sealed record Patience(Func<bool> Condition, float Seconds);

    internal sealed record Delay(float Seconds);

    private sealed class Condition(Func<bool> condition) : IWait
    {
        public bool IsDone => condition();
    }
}

/// <summary>A step routine in progress. Its end can be waited for, also when it was stopped or failed.</summary>
public sealed class Routine : IWait
{
    private readonly Stack<IEnumerator> nested = new();
    private object? waitingFor;
    private double until;

    internal Routine(Component owner, IEnumerator steps)
    {
        Owner = owner;
        nested.Push(steps);
    }

    public Component Owner { get; }
    public bool IsDone { get; private set; }

    /// <summary>What ended the routine early, if it failed.</summary>
    public Exception? Error { get; private set; }

    internal bool WaitsForOthers => !IsDone && waitingFor is Wait.Patience patience && !patience.Condition();

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        // Unwinds the routine's using and finally blocks, innermost first.
        while (nested.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception error)
            {
                Log.Error($"A routine of {Owner} failed to end", error);
            }
        }
    }

    internal void Step(Clock clock)
    {
        try
        {
            while (!IsDone && !Waits(clock))
            {
                if (!nested.TryPeek(out var steps))
                {
                    IsDone = true;
                    return;
                }
                if (!steps.MoveNext())
                {
                    if (IsDone)
                        return;
                    (nested.Pop() as IDisposable)?.Dispose();
                    continue;
                }
                switch (steps.Current)
                {
                    case null:
                        return;
                    case IEnumerator inner:
                        nested.Push(inner);
                        break;
                    case Wait.Delay delay:
                        until = clock.Time + delay.Seconds;
                        waitingFor = delay;
                        return;
                    case Wait.Patience patience:
                        until = clock.OthersTime + patience.Seconds;
                        waitingFor = patience;
                        break;
                    case var other:
                        waitingFor = other;
                        break;
                }
            }
        }
        catch (Exception error)
        {
            Error = error;
            Log.Error($"A routine of {Owner} failed", error);
            Stop();
        }
    }

    private bool Waits(Clock clock)
    {
        var waits = waitingFor switch
        {
            null => false,
            Wait.Delay => clock.Time < until,
            Wait.Patience patience => !patience.Condition() && clock.OthersTime < until,
            IWait wait => !wait.IsDone,
            Task task => !task.IsCompleted,
            var other => throw new InvalidOperationException($"A routine cannot wait for {other.GetType().Name}."),
        };
        if (!waits)
            waitingFor = null;
        return waits;
    }
}

public sealed class RoutineList
{
    private readonly List<Routine> running = [];

    internal Routine Run(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (!owner.Exists() || !owner.Owner.ActiveInHierarchy)
        {
            Log.Warning($"{owner} is switched off and cannot run a routine.");
            routine.Stop();
            return routine;
        }
        routine.Step(owner.World.Clock);
        if (!routine.IsDone)
            running.Add(routine);
        return routine;
    }

    internal void Step(Clock clock)
    {
        // Routines that start during this loop have already done their first step.
        for (int i = 0, count = running.Count; i < count; i++)
            running[i].Step(clock);
        running.RemoveAll(static r => r.IsDone);
    }

    /// <summary>Whether anything of this component is still going on.</summary>
    public bool IsBusy(Component owner) => running.Exists(r => r.Owner == owner && !r.IsDone);

    /// <summary>Whether anything waits for servers, other players or devices, see <see cref="Wait.ForOthers"/>.</summary>
    public bool WaitForOthers => running.Exists(static r => r.WaitsForOthers);

    internal void StopAll(Component owner)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].Owner == owner)
                running[i].Stop();
    }
}
