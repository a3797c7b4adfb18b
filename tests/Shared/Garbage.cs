namespace Vortan.Tests;

internal static class Garbage
{
    /// <summary>
    /// What one round leaves behind, in bytes: the least of several, because the runtime itself needs some memory when it
    /// compiles a busy method again. What the code allocates comes in every round.
    /// </summary>
    public static long Of(Action round)
    {
        var least = long.MaxValue;
        for (var i = 0; i < 5 && least > 0; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            round();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
