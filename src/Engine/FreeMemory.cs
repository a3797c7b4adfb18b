using System.Runtime.InteropServices;

namespace Vortan.Engine;

/// <summary>Gives the system back what nobody needs any more.</summary>
public static partial class FreeMemory
{
    /// <summary>Takes a moment in which everything stands still, so the screen should be covered.</summary>
    public static Task GiveBack() =>
        Task.Run(static () =>
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            Trim();
        });

    /// <summary>What pictures and the drawing driver have freed stays with the process otherwise.</summary>
    public static void Trim()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            Trim(0);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint pad);
}
