/*
 * Counts the lanterns a player has lit in the current calendar, gives the present for each, and
 * describes the calendar to the client. LightLantern moves the count on and starts it again when
 * the calendar number has changed, while the request only reads it. Both get that number from the
 * game day through Number.
 */
using Vortan.Api;
using Vortan.Rules;

namespace Vortan.Backend.Rules;

/// <summary>The lantern calendar: every four weeks a new one hangs in the harbour, and each day on which a player comes lights a lantern.</summary>
internal static class CalendarRules
{
    private const int Weeks = 4,
        Week = 7,
        PageSize = 10,
        FeastText = 2;
    private const short GivenNow = 1,
        GivenBefore = 2;

    /// <summary>The first visit of a day. All lanterns may burn before the next calendar comes.</summary>
    public static List<LimitedLoginBonusResult> LightLantern(this Turn turn)
    {
        // Nothing here remembers the day, so the caller must call this once a day: a second call
        // would light another lantern.
        var (logins, calendar) = (turn.Player.Logins, Number(turn.Day));
        if (logins.Calendar != calendar)
            (logins.Calendar, logins.Lanterns) = (calendar, 0);
        if (logins.Lanterns >= turn.Game.Content.Calendar.Count)
            return [];
        var today = turn.Game.Content.Calendar[logins.Lanterns++];
        return [new LimitedLoginBonusResult(calendar, (short)logins.Lanterns, turn.Give(today))];
    }

    private static void Answer(GetLimitedLoginBonusRequest request, GetLimitedLoginBonusResponse answer, Turn turn)
    {
        var (logins, days) = (turn.Player.Logins, turn.Game.Content.Calendar);
        Refusal.Unless(days.Count > 0 && request.LoginBonusEventId == Number(turn.Day), Status.NotFound);
        // The stored count may still belong to an earlier calendar, as only LightLantern resets
        // it.
        var lit = logins.Calendar == request.LoginBonusEventId ? logins.Lanterns : 0;

        (answer.LoginBonusEventId, answer.PageSize) = (request.LoginBonusEventId, PageSize);
        (answer.BeginDate, answer.EndDate, answer.AssetName) = (
            GameDay.BeginOf(request.LoginBonusEventId * Weeks * Week),
            GameDay.BeginOf((request.LoginBonusEventId + 1) * Weeks * Week),
            new("login_lanterns")
        );
        answer.LimitedLoginBonusSquares =
        [
            .. days.Index()
                .Select(day =>
                {
                    var number = day.Index + 1;
                    // The last day of the same week, cut off at the calendar's end: day 10 gives
                    // 14, or 12 if there are only 12 days.
                    var feast = Math.Min((day.Index / Week + 1) * Week, days.Count);
                    // With 5 lit, day 5 is GivenNow, days 1 to 4 are GivenBefore, and later ones
                    // 0.
                    return new LimitedLoginBonusSquare(
                        request.LoginBonusEventId,
                        (short)number,
                        number == lit ? GivenNow
                            : number < lit ? GivenBefore
                            : (short)0,
                        (short)(number == feast ? 1 : 0),
                        (short)feast,
                        FeastText,
                        [.. day.Item.Index().Select(item => new LimitedLoginBonusItem(day.Item.Count - item.Index, item.Item))]
                    );
                }),
        ];
    }

    /// <summary>
    /// Whole division: days 84 to 111 all belong to calendar 3.
    /// </summary>
    private static int Number(int day) => day / (Weeks * Week);
}
