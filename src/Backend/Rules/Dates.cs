using Vortan.Core;

namespace Vortan.Backend.Rules;

/// <summary>Periods as the tables write them, in Japan time. An empty date has no end.</summary>
internal static class Dates
{
    public static bool IsNow(this Turn turn, string begin, string end) => Begin(begin) <= turn.Now && turn.Now < End(end);

    public static long Begin(string date) => date == "" ? 0 : Read(date);

    public static long End(string date) =>
        date == "" ? new DateTimeOffset(2099, 1, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds() : Read(date);

    private static long Read(string date) =>
        (TimeFunction.GetUnixDateDateTime(date, true) - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;
}
