using System.Diagnostics;

namespace Vortan.Bench;

internal static class Measure
{
    /// <summary>Prints a result beside its yardstick: what another library needs, or what is allowed.</summary>
    public static void Line(string name, double value, string unit, double yardstick) =>
        Console.WriteLine($"{name} {value:0.#####} {unit} ratio {value / yardstick:0.00}");

    public static double Milliseconds(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
