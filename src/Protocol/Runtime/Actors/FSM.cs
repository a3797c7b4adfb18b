namespace Glyphset.Runtime.Actors;

/// <summary>An actor with a handler per state and named timers. Timers only post, so all its work stays on its own thread.</summary>
public abstract class FSM<T> : Actor
    where T : notnull
{
    private readonly Dictionary<T, Func<ActorRef?, object, Matched>> _states = [];
    private readonly Dictionary<string, Timer> _timers = [];
    private T _previousState = default!;

    public T State { get; protected set; } = default!;

    /// <summary>Takes what the state's own handler had no use for.</summary>
    protected Func<ActorRef?, object, Matched>? WhenUnhandled { get; init; }

    protected void StartWith(T st) => _previousState = State = st;

    protected void When(T st, Func<ActorRef?, object, Matched> handler) => _states.Add(st, handler);

    protected virtual void OnTransition(T from, T to) { }

    public override Matched Receive(ActorRef? sender, object msg)
    {
        var matched = _states.TryGetValue(State, out var handler) ? handler(sender, msg) : Matched.Failure;
        if (matched == Matched.Failure && WhenUnhandled != null)
            matched = WhenUnhandled(sender, msg);
        if (!State.Equals(_previousState))
        {
            OnTransition(_previousState, State);
            _previousState = State;
        }
        return matched;
    }

    /// <summary>Tells this actor a message after some milliseconds, once or again and again. A timer of the same name is replaced.</summary>
    protected void SetTimer(string name, object msg, int interval, bool repeat)
    {
        lock (_timers)
        {
            CancelTimer(name);
            _timers[name] = new Timer(_ => Self.Tell(Self, msg), null, interval, repeat ? interval : Timeout.Infinite);
        }
    }

    protected void CancelTimer(string name)
    {
        lock (_timers)
            if (_timers.Remove(name, out var timer))
                timer.Dispose();
    }

    public override void PostStop()
    {
        lock (_timers)
            foreach (var name in _timers.Keys.ToArray())
                CancelTimer(name);
    }
}
