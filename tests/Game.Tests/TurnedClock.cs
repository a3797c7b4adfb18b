namespace Vortan.Tests;

/// <summary>The servers' clock. It begins at noon: in the morning the game's day changes, and no test expects that by chance.</summary>
public sealed class TurnedClock : TimeProvider
{
    private static readonly TimeSpan untilNoon = DateTime.UtcNow.Date.AddDays(1).AddHours(12) - DateTime.UtcNow;

    public TimeSpan Ahead { get; set; } = untilNoon;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
}
