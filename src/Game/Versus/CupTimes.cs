/*
 * Tells whether the cup is open and puts its coming openings into words. Both public methods start
 * from Left, which drops what is over, and rely on the schedule's own order, since nothing is
 * sorted here.
 */
using System.Globalization;
using Vortan.Api;
using Schedule = Vortan.Rules.TournamentSchedule;

namespace Vortan.Game.Versus;

/// <summary>When the cup's ring is open, in the player's own time.</summary>
internal static class CupTimes
{
    private static DateTimeOffset Now => DateTimeOffset.FromUnixTimeMilliseconds(TimeFunction.NowUnixTime);

    public static bool IsOpen(GetTournamentTopInfoResponse cup) => Left(cup) is [var first, ..] && first.IsOpening(Now);

    /// <summary>The openings that are not over, the present one first.</summary>
    public static IEnumerable<string> Of(World world, GetTournamentTopInfoResponse cup) =>
        Left(cup)
            .Select(
                (opening, place) =>
                {
                    var hours = Words.Of(world, Texts.Onl.Hours, Hour(opening.startDate), Hour(opening.endDate));
                    return place > 0
                        ? hours
                        : $"{Words.Of(world, opening.IsOpening(Now) ? Texts.Onl.OpenNow : Texts.Onl.NextTime)} {hours}";
                }
            );

    /// <summary>
    /// A negative set id means no openings at all. One that ends exactly now is already over.
    /// </summary>
    private static List<Schedule> Left(GetTournamentTopInfoResponse cup) =>
        cup.TournamentSetId < 0 ? [] : Schedule.GetTournamentScheduleList(cup).FindAll(static opening => opening.endDate > Now);

    /// <summary>On another day the day is named, too.</summary>
    private static string Hour(DateTimeOffset time)
    {
        // Both moments are made local before their dates are compared. At 23:30, an opening from
        // 23:00 to 01:00 shows a bare start, but an end with its weekday.
        var (local, culture) = (TimeFunction.LocalDateTime(time.UtcDateTime), CultureInfo.CurrentCulture);
        var isToday = local.Date == TimeFunction.LocalDateTime(Now.UtcDateTime).Date;
        return local.ToString(isToday ? "t" : "ddd HH:mm", culture);
    }
}
