using System.Globalization;
using Schedule = Vortan.Rules.TournamentSchedule;

namespace Vortan.Tests.Rules;

public sealed class TournamentScheduleTests
{
    private static DateTimeOffset At(string text) =>
        DateTimeOffset.ParseExact($"2024-{text}", "yyyy-MM-dd HH:mm zzz", CultureInfo.InvariantCulture);

    /// <summary>Only whole openings within the cup's days count, by the clock of its own zone.</summary>
    [Theory]
    [InlineData(
        "JST",
        "05-10 15:00 +09:00",
        "05-12 15:00 +09:00",
        "05-10 20:00 +09:00,05-11 12:00 +09:00,05-11 20:00 +09:00,05-12 12:00 +09:00"
    )]
    [InlineData("CST", "05-10 18:00 +00:00", "05-11 03:00 +00:00", "05-10 18:00 +00:00,05-11 02:00 +00:00")]
    [InlineData("UTC", "05-10 12:30 +00:00", "05-10 20:30 +00:00", "")]
    public void ACupOpensByItsOwnClock(string zone, string begin, string end, string openings) =>
        Assert.Equal(
            openings.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(At),
            Schedule
                .GetTournamentScheduleList(
                    At(begin).ToUnixTimeMilliseconds(),
                    At(end).ToUnixTimeMilliseconds(),
                    zone,
                    [new("12:00", "13:00"), new("20:00", "21:00")]
                )
                .Select(static opening => opening.startDate)
        );

    [Theory, InlineData(0, false), InlineData(1, true), InlineData(59, true), InlineData(60, false)]
    public void TheFirstAndTheLastMomentAreOutside(int minute, bool isOpen)
    {
        var start = At("05-10 12:00 +00:00");
        Assert.Equal(isOpen, new Schedule(start, start.AddHours(1)).IsOpening(start.AddMinutes(minute)));
    }
}
