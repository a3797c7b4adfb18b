using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Vortan.Tests;

/// <summary>Waiting for what takes real time: servers, files, other threads. A machine may be as slow as it likes.</summary>
internal static class Patience
{
    /// <summary>Long enough that only a missing event reaches it.</summary>
    public const int MostSeconds = 400;

    /// <summary>More than all tests of a project ever block at once.</summary>
    private const int Threads = 64;

    /// <param name="complaint">What to say when it never came.</param>
    /// <param name="step">Lets those who are waited for go on.</param>
    public static void Until(Func<bool> condition, Func<string> complaint, Action? step = null)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            if (clock.Elapsed.TotalSeconds > MostSeconds)
                throw new TimeoutException(complaint());
            step?.Invoke();
        }
    }

    /// <summary>
    /// Tests wait on threads of the pool that servers in the same process need for their answers. On few cores the pool would hold those
    /// back for seconds.
    /// </summary>
    [ModuleInitializer]
    internal static void WidenPool() => ThreadPool.SetMinThreads(Threads, Threads);

    /// <summary>As in the game, numbers have no decimal comma, whatever the machine's language is.</summary>
    [ModuleInitializer]
    internal static void KeepDecimalPoint() =>
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
}
