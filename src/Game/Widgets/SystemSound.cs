namespace Vortan.Game.Widgets;

/// <summary>Sounds that widgets make by themselves, as cues of the interface's sheet.</summary>
public static class SystemSound
{
    private const int FirstCard = 170,
        Cards = 12;

    public const int sys_refused = 23,
        sys_scroll_side = 41,
        sys_count_up = 503,
        sys_result_pve_exp = 552,
        sys_result_pve_levelup = 553,
        sys_result_pve_get = 554,
        sys_Other_RatingMuch_SeasonStart = 1004,
        sys_Complete_Challenge = 1100;

    /// <summary>Each card of a draw is a step higher than the one before.</summary>
    public static int CardAt(int place) => FirstCard + Math.Min(place, Cards - 1);
}
