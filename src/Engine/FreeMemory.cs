using System.Runtime.InteropServices;

namespace Vortan.Engine;

/// <summary>Gives unused memory back to the system.</summary>
public static partial class FreeMemory
{
    private const int TrimThreshold = -1,
        MmapThreshold = -3,
        MostArenas = -8;

    /// <summary>
    /// Large blocks go back to the system as soon as they are freed. Otherwise each thread keeps the pictures it has painted: a
    /// quarter of a gigabyte together. But what a frame needs stays for the next one: in software rendering that is many blocks of up
    /// to 2 MB, and allocating them again took a third of the time in which nothing else can be drawn.
    /// </summary>
    public static void HoardLess()
    {
        isScarce = true;
        Ask(static () =>
        {
            SetOption(MmapThreshold, 2 << 20);
            SetOption(TrimThreshold, 32 << 20);
            SetOption(MostArenas, 4);
        });
    }

    /// <summary>Off for programs that run many worlds side by side: each would stop all others.</summary>
    private static bool isScarce;

    /// <summary>Takes a moment in which everything stands still, so the screen should be covered.</summary>
    public static Task GiveBack() =>
        !isScarce
            ? Task.CompletedTask
            : Task.Run(static () =>
            {
                GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
                Trim();
            });

    /// <summary>While something moves before the player's eyes: nothing waits for it, and less comes back.</summary>
    public static void Collect() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

    /// <summary>What pictures and the drawing driver have freed stays with the process otherwise.</summary>
    public static void Trim() => Ask(static () => Trim(0));

    /// <summary>Other systems and C libraries have no such hoards.</summary>
    private static void Ask(Action allocator)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            allocator();
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint pad);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
