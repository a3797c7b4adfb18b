namespace Vortan.Game.Widgets;

/// <summary>How long something lasts, in the largest unit that is at least one.</summary>
public static class GeneralFunction
{
    public enum TimeSpanTextOption
    {
        Limit,
        Before,
        DispatchLimit,
    }

    private const int MostDaysShown = 30;

    /// <summary>Ends that are far away are not shown: they would only make every banner longer.</summary>
    public static bool GetIsViewTimeSpan(TimeSpan span) =>
        span.Days < (DataBaseRoot.IsExist ? Master.common_setting.Number("display_date_limit", MostDaysShown) : MostDaysShown);

    /// <summary>The end of a draw or a stall; nothing while it is far away.</summary>
    /// <param name="date">How the end is written there.</param>
    public static string Until(World world, DateTime end, string date) =>
        GetIsViewTimeSpan(end - TimeFunction.NowDateTime) ? Words.Of(world, Texts.Gas.Until, date) : "";

    /// <summary>From when to when a draw or a stall is open; nothing while the end is far away.</summary>
    public static string Period(World world, TextId words, long begin, long end) =>
        GetIsViewTimeSpan(TimeFunction.FromUnixTime(end) - TimeFunction.NowDateTime)
            ? Words.Of(world, words, TimeFunction.GetShortString(begin), TimeFunction.GetString(end))
            : "";

    public static string MakeTimeSpanText(World world, TimeSpan span, TimeSpanTextOption option)
    {
        var (days, hours, minutes) = option switch
        {
            TimeSpanTextOption.Limit => (Texts.Com.DaysLeft, Texts.Com.HoursLeft, Texts.Com.MinutesLeft),
            TimeSpanTextOption.Before => (Texts.Com.InDays, Texts.Com.InHours, Texts.Com.InMinutes),
            _ => (Texts.Adv.DaysLeft, Texts.Adv.HoursLeft, Texts.Adv.MinutesLeft),
        };
        return span.Days >= 1 ? Words.Of(world, days, span.Days)
            : span.Hours >= 1 ? Words.Of(world, hours, span.Hours)
            : Words.Of(world, minutes, Math.Max(1, span.Minutes));
    }

    /// <summary>Time of the last login: minutes, hours or days ago.</summary>
    public static string LastLoginStr(World world, TimeSpan span) =>
        span.Days >= 1 ? Words.Of(world, Texts.Frl.DAgo, span.Days)
        : span.Hours >= 1 ? Words.Of(world, Texts.Frl.HAgo, span.Hours)
        : Words.Of(world, Texts.Frl.MinAgo, span.Minutes);
}

/// <summary>The time that an offer, an event or a season still lasts; hidden while its end is far away.</summary>
public sealed class UIRestDayView : Component
{
    public required Text eventLimitTimeText { get; init; }

    /// <param name="endTime">Milliseconds since 1970; negative for something without an end.</param>
    /// <param name="format">Words around the time, which is {0}.</param>
    public void Setup(long endTime, string? format = null)
    {
        if (endTime < 0)
            SetupInactivity();
        else
            SetupActivity(TimeFunction.FromUnixTime(endTime) - TimeFunction.NowDateTime, format);
    }

    /// <param name="endTime">A date as tables have it; empty for something without an end.</param>
    public void Setup(string? endTime, string? format = null)
    {
        if (string.IsNullOrEmpty(endTime))
            SetupInactivity();
        else
            SetupActivity(TimeFunction.GetUnixDateDateTime(endTime, true) - TimeFunction.NowDateTime, format);
    }

    public void SetupActivity(TimeSpan span, string? format = null)
    {
        Owner.Active = GeneralFunction.GetIsViewTimeSpan(span);
        var text = GeneralFunction.MakeTimeSpanText(World, span, GeneralFunction.TimeSpanTextOption.Limit);
        eventLimitTimeText.Content = string.IsNullOrEmpty(format) ? text : format.Replace("{0}", text);
    }

    public void SetupInactivity() => Owner.Active = false;
}
