using System.Globalization;
using Vortan.Api;
using Schedule = Vortan.Rules.TournamentSchedule;

namespace Vortan.Game.Versus;

/// <summary>When the cup's ring is open and seasons last, in the player's own time.</summary>
internal static class VersusTimes
{
    private static DateTimeOffset Now => DateTimeOffset.FromUnixTimeMilliseconds(TimeFunction.NowUnixTime);

    /// <summary>The openings that are not over, the present one first.</summary>
    public static List<Schedule> Left(GetTournamentTopInfoResponse cup) => All(cup).FindAll(static opening => opening.endDate > Now);

    public static bool IsOpen(GetTournamentTopInfoResponse cup) => Left(cup) is [var first, ..] && first.IsOpening(Now);

    /// <summary>Without the time zone, which stands behind the cup's period.</summary>
    public static string DatesOf(World world, Schedule opening) =>
        Words.Of(
            world,
            Texts.Onl.FromTo,
            TimeFunction.GetShortString(opening.startDate.ToUnixTimeMilliseconds()),
            TimeFunction.GetShortString(opening.endDate.ToUnixTimeMilliseconds())
        );

    /// <summary>The name of the time zone stands once, behind both times.</summary>
    public static string Period(World world, long begin, long end) =>
        Words.Of(world, Texts.Onl.FromTo, TimeFunction.GetShortString(begin), TimeFunction.GetString(end));

    /// <summary>Begin and end in a line each. Smaller, so that the long names of time zones fit, too.</summary>
    public static string PeriodInLines(World world, long begin, long end) =>
        $"<size=85%>{Words.Of(world, Texts.Onl.FromTo, TimeFunction.GetShortString(begin), $"\n{TimeFunction.GetString(end)}")}</size>";

    /// <summary>The hours of the present or the next opening, and how long the cup lasts. Empty after the last one.</summary>
    public static string InShort(World world, GetTournamentTopInfoResponse cup)
    {
        var openings = All(cup);
        var isOpen = openings.Exists(static opening => opening.IsOpening(Now));
        var shown = openings.Find(opening => isOpen ? opening.IsOpening(Now) : opening.startDate > Now);
        if (shown == default)
            return "";
        var hours = Words.Of(world, Texts.Onl.Hours, Hour(shown.startDate), Hour(shown.endDate));
        var left = GeneralFunction.MakeTimeSpanText(
            world,
            openings.Max(static opening => opening.endDate) - Now,
            GeneralFunction.TimeSpanTextOption.Limit
        );
        return $"{Words.Of(world, isOpen ? Texts.Onl.OpenNow : Texts.Onl.NextTime)} {hours}   {Words.Of(world, Texts.Onl.CupTimeLeft, left)}";
    }

    private static List<Schedule> All(GetTournamentTopInfoResponse cup) =>
        cup.TournamentSetId < 0 ? [] : Schedule.GetTournamentScheduleList(cup);

    private static string Hour(DateTimeOffset time) =>
        TimeFunction.LocalDateTime(time.UtcDateTime).ToString("t", CultureInfo.CurrentCulture);
}
