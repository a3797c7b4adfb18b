using System.Collections.Concurrent;

namespace Vortan.Engine;

/// <summary>The one way onto the main thread: results are queued here and run at the start of the next frame.</summary>
public sealed class MainThread
{
    private readonly ConcurrentQueue<Action> posted = new();

    public void Post(Action action) => posted.Enqueue(action);

    internal void Drain()
    {
        // Only what waits now: an action that posts again must not hold the frame.
        for (var left = posted.Count; left > 0 && posted.TryDequeue(out var action); left--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error("A posted result failed", error);
            }
        }
    }
}
