using System.Net.NetworkInformation;

namespace Vortan.Peer.Link;

/// <summary>
/// Notices that this machine has slept or lost its network. A thread of its own looks, because a slow frame is no sleep.
/// </summary>
internal sealed class MachineWatch : IDisposable
{
    private static readonly TimeSpan look = TimeSpan.FromSeconds(.25),
        shortestSleep = TimeSpan.FromSeconds(2);

    private readonly ManualResetEvent isOver = new(false);
    private long slept;
    private volatile bool hasLostNetwork;

    public MachineWatch() => new Thread(Watch) { IsBackground = true, Name = "machine watch" }.Start();

    public bool HasLostNetwork => hasLostNetwork;

    /// <summary>Milliseconds since the last call.</summary>
    public uint TakeSleep() => (uint)Interlocked.Exchange(ref slept, 0);

    public void Dispose() => isOver.Set();

    private void Watch()
    {
        // Tunnels do not count as a network.
        var hadNetwork = NetworkInterface.GetIsNetworkAvailable();
        for (var last = DateTime.UtcNow; !isOver.WaitOne(look); )
        {
            // The clock that counts since the start of the machine may stand while it sleeps.
            var passed = DateTime.UtcNow - last;
            last += passed;
            if (passed >= shortestSleep)
                Interlocked.Add(ref slept, (long)passed.TotalMilliseconds);
            hasLostNetwork = hadNetwork && !NetworkInterface.GetIsNetworkAvailable();
        }
        isOver.Dispose();
    }
}
