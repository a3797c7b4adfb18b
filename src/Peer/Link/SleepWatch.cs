namespace Vortan.Peer.Link;

/// <summary>
/// Notices that the machine has slept or the program was stopped. A thread of its own looks at the clock, because a slow frame is no sleep.
/// </summary>
internal sealed class SleepWatch : IDisposable
{
    private static readonly TimeSpan look = TimeSpan.FromSeconds(.25),
        shortestSleep = TimeSpan.FromSeconds(2);

    private readonly ManualResetEvent isOver = new(false);
    private long slept;

    public SleepWatch() => new Thread(Watch) { IsBackground = true, Name = "sleep watch" }.Start();

    /// <summary>Milliseconds since the last call.</summary>
    public uint Take() => (uint)Interlocked.Exchange(ref slept, 0);

    public void Dispose() => isOver.Set();

    private void Watch()
    {
        for (var last = DateTime.UtcNow; !isOver.WaitOne(look); )
        {
            // The clock that counts since the start of the machine may stand while it sleeps.
            var passed = DateTime.UtcNow - last;
            last += passed;
            if (passed >= shortestSleep)
                Interlocked.Add(ref slept, (long)passed.TotalMilliseconds);
        }
        isOver.Dispose();
    }
}
