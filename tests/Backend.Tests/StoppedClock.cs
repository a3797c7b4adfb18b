/*
 * Two hand-moved clocks for tests: one overrides the wall time, the other the timestamps behind
 * elapsed-time measurement, and neither advances until a test sets it.
 */
namespace Vortan.Tests;

public sealed class StoppedClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = new(2026, 8, 1, 12, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => Now;
}

/// <summary>Measures only the time that it is told.</summary>
internal sealed class HandSetTimer : TimeProvider
{
    public TimeSpan Time { get; set; }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Time.Ticks;
}
