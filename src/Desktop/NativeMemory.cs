using System.Runtime.InteropServices;

namespace Vortan.Desktop;

/// <summary>How the system's allocator treats what the runtime does not manage: painted pictures, frames, fonts.</summary>
internal static class NativeMemory
{
    private const int MmapThreshold = -3,
        MostArenas = -8;

    /// <summary>
    /// Blocks of some hundred kilobytes go back to the system when they are freed. Left alone, every thread hoards them,
    /// a quarter of a gigabyte together.
    /// </summary>
    public static void Tighten()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = mallopt(MmapThreshold, 256 << 10);
            _ = mallopt(MostArenas, 4);
        }
        // Other C libraries have no such hoards.
        catch (EntryPointNotFoundException) { }
    }

    [DllImport("libc")]
    private static extern int mallopt(int parameter, int value);
}
