using Vortan.Core;

namespace Vortan.Rules;

/// <summary>The game's day changes at 06:00 UTC. What may be done once a day may then be done again.</summary>
public static class GameDay
{
    private const long Hour = 3_600_000;

    /// <summary>The number of the day in which a moment (Unix milliseconds) lies.</summary>
    public static int Of(long time) => (int)((time - TimeFunction.NewDayHour * Hour) / (24 * Hour));

    /// <summary>The day on which what comes once a month is there again.</summary>
    public static int FirstOfMonth(int day) => day + 1 - DateTimeOffset.UnixEpoch.AddDays(day).Day;

    public static long BeginOf(int day) => day * 24 * Hour + TimeFunction.NewDayHour * Hour;

    public static DayOfWeek WeekdayOf(int day) => (DayOfWeek)((day + (int)DayOfWeek.Thursday) % 7);
}
