namespace Vortan.Content.World;

/// <summary>Dates of the tables, in Japan time. "Always" lies outside every program's life.</summary>
internal static class Dates
{
    public const string Start = "2020/01/01 00:00:00",
        End = "2099/12/31 23:59:59";

    /// <summary>The parade of giants lasts from the events' first week to the end of the second summer.</summary>
    public const string ParadeBegins = "2026/01/05 00:00:00",
        ParadeLastDays = "2027/09/27 15:00:00",
        ParadeEnd = "2027/09/30 15:00:00";

    /// <summary>Stands where a period is left out.</summary>
    public const string None = "1900/1/1  0:00:00";
}
