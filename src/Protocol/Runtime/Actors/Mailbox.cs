namespace Glyphset.Runtime;

/// <summary>A queue between threads that can be closed: then it refuses posts and ends all waiting.</summary>
public sealed class Mailbox<T>
    where T : class
{
    private readonly Queue<T> _q = new();
    private bool _enable = true;

    public void Post(T v)
    {
        lock (_q)
        {
            if (_enable)
            {
                _q.Enqueue(v);
                Monitor.PulseAll(_q);
                return;
            }
        }
        Logger.Warn($"Ignore posting:{v}");
    }

    /// <summary>The oldest message, or null when there is none.</summary>
    public T? Peek()
    {
        lock (_q)
            return _q.TryDequeue(out var v) ? v : null;
    }

    /// <summary>Waits for a message. Null once the mailbox is frozen.</summary>
    public T? BlockPeek()
    {
        lock (_q)
        {
            while (_enable)
            {
                if (_q.TryDequeue(out var v))
                    return v;
                Monitor.Wait(_q);
            }
            return null;
        }
    }

    public void Clear()
    {
        lock (_q)
            _q.Clear();
    }

    public void Freeze(bool f)
    {
        lock (_q)
        {
            _enable = !f;
            Monitor.PulseAll(_q);
        }
    }
}
