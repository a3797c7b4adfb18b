using System.Diagnostics;

namespace Vortan.Peer.Ice;

/// <summary>Milliseconds since the program began. It never goes back, whatever happens to the clock on the wall.</summary>
public static class Counter
{
    private static readonly long start = Stopwatch.GetTimestamp();

    public static uint Delta => unchecked((uint)Stopwatch.GetElapsedTime(start).TotalMilliseconds);
}

/// <summary>How long messages take to the other end and back, in milliseconds.</summary>
public sealed class SpeedMeter
{
    public int WorstTime { get; private set; }
    public int AverageTime { get; private set; }
    public int BestTime { get; private set; } = int.MaxValue;
    public long Total { get; private set; }
    public long Count { get; private set; }

    /// <summary>Samples from the future, which only a confused peer can send.</summary>
    public int NegativeCount { get; private set; }

    public void ReportTimestamp(uint sent) => ReportTime(unchecked((int)(Counter.Delta - sent)));

    public void ReportTime(int time)
    {
        if (time < 0)
        {
            NegativeCount++;
            return;
        }
        WorstTime = Math.Max(WorstTime, time);
        BestTime = Math.Min(BestTime, time);
        Total += time;
        Count++;
        AverageTime = (int)(Total / Count);
    }
}
