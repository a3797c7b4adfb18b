using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Vortan.Engine;

/// <summary>
/// Notices that this machine has slept or lost its network. It runs in its own thread, so that a slow frame isn't taken for sleep.
/// </summary>
public sealed partial class MachineWatch : IDisposable
{
    private static readonly TimeSpan look = TimeSpan.FromSeconds(.25),
        shortestSleep = TimeSpan.FromSeconds(2);

    private readonly ManualResetEvent isOver = new(false);
    private readonly bool seesNetwork;
    private long slept;
    private volatile bool hasLostNetwork;

    /// <param name="seesNetwork">Whether to check the network, too. That costs more than reading a clock.</param>
    public MachineWatch(bool seesNetwork = false)
    {
        this.seesNetwork = seesNetwork;
        new Thread(Watch) { IsBackground = true, Name = "machine watch" }.Start();
    }

    public bool HasLostNetwork => hasLostNetwork;

    /// <summary>Milliseconds that the machine has slept since the last call.</summary>
    public uint TakeSleep() => (uint)Interlocked.Exchange(ref slept, 0);

    public void Dispose() => isOver.Set();

    private void Watch()
    {
        // Tunnels do not count as a network.
        var hadNetwork = seesNetwork && NetworkInterface.GetIsNetworkAvailable();
        for (var last = SinceStart(); !isOver.WaitOne(look); )
        {
            var passed = SinceStart() - last;
            last += passed;
            if (passed >= shortestSleep)
                Interlocked.Add(ref slept, (long)passed.TotalMilliseconds);
            hasLostNetwork = hadNetwork && !NetworkInterface.GetIsNetworkAvailable();
        }
        isOver.Dispose();
    }

    /// <summary>Reads a clock that also counts while the machine sleeps. The date would count, too, but the user can change it.</summary>
    private static TimeSpan SinceStart()
    {
        const int OnLinux = 7,
            OnMac = 4;
        // On other systems, Stopwatch stops while the machine sleeps.
        if (OperatingSystem.IsWindows())
            return Stopwatch.GetElapsedTime(0);
        Span<nint> parts = stackalloc nint[2];
        _ = ReadClock(OperatingSystem.IsMacOS() ? OnMac : OnLinux, ref parts[0]);
        return TimeSpan.FromSeconds(parts[0]) + TimeSpan.FromMicroseconds(parts[1] / 1000);
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, ref nint secondsAndNanoseconds);
}
