using System.Globalization;

namespace Vortan.Rules;

/// <summary>A time span in Unix milliseconds. Its end does not belong to it.</summary>
public readonly record struct Period(long Begin, long End)
{
    public static readonly Period Always = new(long.MinValue, long.MaxValue),
        Never = new(long.MaxValue, long.MinValue);

    private const int JapanHours = 9;

    public bool Contains(long now) => Begin <= now && now < End;

    public Period And(Period other) => new(Math.Max(Begin, other.Begin), Math.Min(End, other.End));

    /// <summary>Reads dates of the tables, which are Japan time. An empty one sets no bound; an unreadable one closes the period.</summary>
    public static Period Of(string begin, string end) =>
        new(Read(begin, long.MinValue, long.MaxValue), Read(end, long.MaxValue, long.MinValue));

    /// <summary>The moment of a date of the tables; nothing when it cannot be read.</summary>
    public static long? Moment(string date) =>
        DateTime.TryParse(date, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time)
            ? (time.AddHours(-JapanHours).Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond
            : null;

    private static long Read(string date, long empty, long unreadable) => date == "" ? empty : Moment(date) ?? unreadable;
}
