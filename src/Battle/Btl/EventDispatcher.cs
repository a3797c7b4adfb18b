namespace Vortan.Battle.Btl;

public enum EventType
{
    Flow,
    CharacterDied,
    Pause,
    RescueChange,
}

[Flags]
public enum EventTypeFlag : uint
{
    Flow = 1,
    CharacterDied = 2,
    Pause = 4,
    RescueChange = 8,
}

public enum EventPriority
{
    Highest,
    High,
    Middle,
    Low,
    Lowest,
    _Num,
}

public readonly record struct EventParam(EventType type)
{
    public FlowRole flow { get; init; }
    public DeathCause playerActiveCharaDeathCause { get; init; } = DeathCause.Undecided;
    public DeathCause enemyActiveCharaDeathCause { get; init; } = DeathCause.Undecided;
    public DeathCause playerSubActiveCharaDeathCause { get; init; } = DeathCause.Undecided;
    public PauseFlag beforePauseFlag { get; init; }
    public PauseFlag afterPauseFlag { get; init; }
}

public interface IEventListener
{
    void OnReceiveEvent(in EventParam param);
}

/// <summary>
/// Tells every listener at once, by priority and then in the order of registration. A reaction may broadcast again,
/// register or unregister: new listeners miss the current event, and removed ones aren't called any more.
/// </summary>
public sealed class EventDispatcher
{
    private readonly List<Element>[] listeners = [.. Enumerable.Range(0, (int)EventPriority._Num).Select(_ => new List<Element>())];

    /// <summary>A listener stands in one place only: the last registration counts.</summary>
    public void Register(EventPriority priority, EventTypeFlag request, IEventListener listener)
    {
        Unregister(listener);
        // Lists are replaced, not changed, because a broadcast may be walking them.
        listeners[(int)priority] = [.. listeners[(int)priority], new Element(request, listener)];
    }

    public void Unregister(IEventListener listener)
    {
        for (var i = 0; i < listeners.Length; i++)
            foreach (var element in listeners[i])
            {
                if (element.Listener != listener)
                    continue;
                element.HasLeft = true;
                listeners[i] = [.. listeners[i].Where(e => e != element)];
                break;
            }
    }

    public void Broadcast(in EventParam param)
    {
        foreach (var list in listeners.AsSpan())
        foreach (var element in list)
            if (!element.HasLeft && ((uint)element.Request & (1u << (int)param.type)) != 0)
                element.Listener.OnReceiveEvent(param);
    }

    private sealed class Element(EventTypeFlag request, IEventListener listener)
    {
        public EventTypeFlag Request { get; } = request;
        public IEventListener Listener { get; } = listener;
        public bool HasLeft { get; set; }
    }
}
