using System.Runtime.InteropServices;

namespace Vortan.Engine;

/// <summary>Gives the system back what nobody needs any more. It takes a moment, so the screen should be covered.</summary>
public static partial class FreeMemory
{
    public static Task GiveBack() => Task.Run(static () =>
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (!OperatingSystem.IsLinux()) return;
        // What pictures and the drawing driver have freed stays with the process otherwise.
        try { Trim(0); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }
    });

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint pad);
}
