/*
 * Turns a cup's span and its daily hours into dated openings, which can then be asked about a
 * moment. The zone is settled first, because calendar days and clock hours are both read in it.
 */
using System.Globalization;
using Vortan.Api;

namespace Vortan.Rules;

/// <summary>One opening of the cup's ring. Its first and its last moment do not belong to it.</summary>
public readonly record struct TournamentSchedule(DateTimeOffset startDate, DateTimeOffset endDate)
{
    public bool IsOpening(DateTimeOffset time) => startDate < time && time < endDate;

    /// <summary>All openings of a cup, day by day.</summary>
    public static List<TournamentSchedule> GetTournamentScheduleList(GetTournamentTopInfoResponse cup) =>
        GetTournamentScheduleList(cup.StartDate, cup.EndDate, cup.TimeZone.ToString(), cup.TournamentScheduleList);

    /// <param name="timeZone">In which the hours of the daily list are meant.</param>
    public static List<TournamentSchedule> GetTournamentScheduleList(
        long unixStartDate,
        long unixEndDate,
        string timeZone,
        IReadOnlyList<Api.TournamentSchedule> daily
    )
    {
        var offset = ConvertTimeSpan(timeZone);
        var (start, end) = (At(unixStartDate), At(unixEndDate));
        List<TournamentSchedule> openings = [];
        // Steps keep the clock time of the start, so the added day is needed to reach the last
        // date: from the 1st 12:00 to the 3rd 10:00, the 3rd is visited at 12:00.
        for (var day = start.AddDays(-1); day < end.AddDays(1); day = day.AddDays(1))
            foreach (var hours in daily)
            {
                var opening = new TournamentSchedule(
                    ParseExactHHmm(day, hours.StartTime.ToString()),
                    ParseExactHHmm(day, hours.EndTime.ToString())
                );
                // An opening that crosses an edge of the cup is dropped whole, not shortened; one
                // that touches it stays.
                if (start <= opening.startDate && opening.endDate <= end)
                    openings.Add(opening);
            }
        return openings;

        // The zone decides the date: 20:00 UTC is 05:00 of the next day in JST.
        DateTimeOffset At(long time) => DateTimeOffset.FromUnixTimeMilliseconds(time).ToOffset(offset);
    }

    /// <summary>
    /// Offsets are fixed, without summer time.
    /// </summary>
    private static TimeSpan ConvertTimeSpan(string timeZone) =>
        timeZone switch
        {
            "JST" => TimeSpan.FromHours(9),
            "CST" => TimeSpan.FromHours(-6),
            "UTC" => TimeSpan.Zero,
            _ => throw new FormatException($"存在しないはずのTimeZone : {timeZone}"),
        };

    /// <summary>
    /// Takes only the date and offset of the day; "9:00" without its leading zero throws.
    /// </summary>
    private static DateTimeOffset ParseExactHHmm(DateTimeOffset day, string text) =>
        new(day.Date + TimeOnly.ParseExact(text, "HH:mm", CultureInfo.InvariantCulture).ToTimeSpan(), day.Offset);
}
