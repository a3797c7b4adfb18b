using System.Collections;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Peer.Link;

namespace Vortan.Matches;

/// <summary>
/// What a room, a duel and a Tandem match have in common: a state that screens look at, and steps that lead from one state to the next.
/// It outlives the screens that it leads through, and goes with its player.
/// </summary>
public abstract class SharedMatch<TSelf, TState> : Component
    where TSelf : SharedMatch<TSelf, TState>
    where TState : struct, Enum
{
    private Routine? steps;

    protected PeerNetworkManager network { get; } = PeerNetworkManager.Instance;

    public TState State { get; private set; }

    /// <summary>The state, or something else that screens show.</summary>
    public event Action? OnChanged;

    /// <summary>The last one that was begun, for the screens that follow each other through it.</summary>
    public static TSelf? Current => World.Current.FindService<TSelf>() is { IsAlive: true } match ? match : null;

    protected static TSelf Begin(string name, TSelf match)
    {
        World.Current.AddService(new SceneObject(name, UserDataRoot.Instance.Owner).Add(match));
        return match;
    }

    /// <summary>The next steps, in place of those before.</summary>
    protected void Go(IEnumerator next)
    {
        var before = steps;
        steps = Run(next);
        before?.Stop();
    }

    protected void EndSteps()
    {
        steps?.Stop();
        steps = null;
    }

    /// <summary>The steps have thrown: the screen has to hear of an end.</summary>
    protected abstract void Break();

    protected override void OnUpdate()
    {
        if (steps?.Error == null)
            return;
        steps = null;
        Break();
    }

    protected IEnumerator Pause(float seconds)
    {
        for (; seconds > 0; seconds -= World.Clock.Delta)
            yield return null;
    }

    protected void Change(TState state)
    {
        State = state;
        Changed();
    }

    protected void Changed() => OnChanged?.Invoke();
}
