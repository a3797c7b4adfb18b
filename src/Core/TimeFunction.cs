using System.Globalization;

namespace Vortan.Core;

/// <summary>Server time, dates of the game's tables, and dates as the player reads them. Belongs to the current world's <see cref="ServerClock"/>.</summary>
public static class TimeFunction
{
    public static readonly DateTime UNIX_EPOCH = DateTime.UnixEpoch;
    public const int NewDayHour = 6;

    public static void SetServerTime(long newServerTime) => ServerClock.Current.Set(newServerTime);

    public static long ServerTime => ServerClock.Current.ServerTime;
    public static long NowUnixTime => ToUnixTime(NowDateTime);
    public static DateTime NowDateTime => ServerClock.Current.Now;

    public static void SetShiftTime(TimeSpan shift) => ServerClock.Current.Shift = shift;

    public static TimeSpan GetShiftTime() => ServerClock.Current.Shift;

    /// <summary>The hour at which the game's day changes: 06:00 UTC.</summary>
    public static int GetNewDayHour(bool isNextDay, bool isLocalTime)
    {
        var change = ChangeOfDay(isNextDay);
        return (isLocalTime ? LocalDateTime(change) : change).Hour;
    }

    /// <summary>When the next day begins for the player, as 7:00 or 11:30.</summary>
    public static string NextDayTime => LocalDateTime(ChangeOfDay(isNextDay: true)).ToString("H:mm", CultureInfo.InvariantCulture);

    private static DateTime ChangeOfDay(bool isNextDay) => NowDateTime.Date.AddHours(NewDayHour).AddDays(isNextDay ? 1 : 0);

    /// <summary>True until the given hours have passed after a moment, by the device's clock.</summary>
    public static bool IsInAddHours(long date, double addHours) => FromUnixTime(date).AddHours(addHours) > ServerClock.Current.DeviceNow();

    public static long ToUnixTime(DateTime time) => (UtcDateTime(time) - UNIX_EPOCH).Ticks / TimeSpan.TicksPerMillisecond;

    public static DateTime FromUnixTime(long unixTime) => UNIX_EPOCH.AddTicks(unixTime * TimeSpan.TicksPerMillisecond);

    /// <summary>A time of unknown kind counts as local here, but as UTC in <see cref="LocalDateTime"/>.</summary>
    public static DateTime UtcDateTime(DateTime time) => time.ToUniversalTime();

    public static DateTime LocalDateTime(DateTime time) => time.ToLocalTime();

    /// <summary>Reads a date of a table or message; such a date is Japan time if <paramref name="isJSTString"/>.</summary>
    /// <exception cref="FormatException"/>
    public static DateTime GetUnixDateDateTime(string dateString, bool isJSTString)
    {
        // Always the same culture: the player's language must not change what a table says.
        var time = DateTime.Parse(dateString, CultureInfo.InvariantCulture, DateTimeStyles.None);
        return DateTime.SpecifyKind(isJSTString ? time.AddHours(-9) : time, DateTimeKind.Utc);
    }

    /// <summary>Whether a row of the tables, whose dates are Japan time, counts at this moment. Its end does not belong to it.</summary>
    public static bool IsNow(string beginDate, string endDate)
    {
        var now = NowDateTime;
        return (beginDate == "" || GetUnixDateDateTime(beginDate, true) <= now)
            && (endDate == "" || now < GetUnixDateDateTime(endDate, true));
    }

    public static string GetString(DateTime time) => $"{ShortDate(time)} {ClockTime(time)}";

    public static string GetString(string dateString, bool isJSTString) => GetString(GetUnixDateDateTime(dateString, isJSTString));

    public static string GetString(long date) => GetString(FromUnixTime(date));

    /// <summary>Date and time alone, where there is no room for the name of the time zone.</summary>
    public static string GetShortString(long date) =>
        $"{ShortDate(FromUnixTime(date))} {LocalDateTime(FromUnixTime(date)).ToString("HH:mm", CultureInfo.InvariantCulture)}";

    public static string GetDateString(string dateString, bool isJSTString) => ShortDate(GetUnixDateDateTime(dateString, isJSTString));

    public static string GetTimeString(string dateString, bool isJSTString) => ClockTime(GetUnixDateDateTime(dateString, isJSTString));

    /// <summary>Time left as 26:03:05. A running count shows 00:00:01 to its very end.</summary>
    public static string GetTimeSpanString(TimeSpan time)
    {
        if (time > TimeSpan.Zero)
            time += TimeSpan.FromSeconds(1);
        return GetDurationString(time);
    }

    /// <summary>How long something takes, as 26:03:05.</summary>
    public static string GetDurationString(TimeSpan time) =>
        string.Create(CultureInfo.InvariantCulture, $"{(int)time.TotalHours:00}:{Math.Abs(time.Minutes):00}:{Math.Abs(time.Seconds):00}");

    private static string ShortDate(DateTime time) =>
        LocalDateTime(time).ToString(DatePattern(ServerClock.Current.Language()), CultureInfo.InvariantCulture);

    private static string ClockTime(DateTime time) =>
        $"{LocalDateTime(time).ToString("HH:mm", CultureInfo.InvariantCulture)}({ZoneAt(time)})";

    /// <summary>Named once above lists of short dates.</summary>
    public static string Zone => ZoneAt(NowDateTime);

    private static string ZoneAt(DateTime time) =>
        TimeZoneInfo.Local.IsDaylightSavingTime(time) ? TimeZoneInfo.Local.DaylightName : TimeZoneInfo.Local.StandardName;

    private static string DatePattern(LanguageKind language) =>
        language switch
        {
            LanguageKind.Japanese => "yyyy/MM/dd",
            LanguageKind.English => "M/d/yyyy",
            LanguageKind.French => "dd/MM/yyyy",
            LanguageKind.Korean => "yyyy-MM-dd",
            LanguageKind.Chinese => "yyyy/M/d",
            LanguageKind.Deutschland => "dd.MM.yyyy",
            _ => "MM/dd/yyyy",
        };
}

public static class TimeSpanExt
{
    public static TimeSpan Max(TimeSpan span1, TimeSpan span2) => span1 > span2 ? span1 : span2;

    public static TimeSpan Min(TimeSpan span1, TimeSpan span2) => span1 > span2 ? span2 : span1;
}
