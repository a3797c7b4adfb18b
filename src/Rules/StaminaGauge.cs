using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>Stamina is known by the moment at which it will be full. All times are Unix milliseconds.</summary>
public static class StaminaGauge
{
    public const int Full = 10;
    private const int UsualSeconds = 300;

    /// <summary>The milliseconds that one point takes.</summary>
    public static long Interval(OriginalMasterData master) => SecondsPerPoint(master) * 1000L;

    public static int SecondsPerPoint(OriginalMasterData master) =>
        master.common_setting.Number("st_recovery_second", UsualSeconds) is > 0 and var seconds ? seconds : UsualSeconds;

    /// <summary>The last point counts from the second in which it arrives, so that the player is never refused while the gauge looks full.</summary>
    public static int PointsAt(long now, long fullAt, long interval)
    {
        var missing = fullAt - now;
        return missing < 1000 ? Full : Math.Max(0, Full - (int)Math.Min(Full, (missing + interval - 1) / interval));
    }

    /// <summary>Full comes later when points are spent, and earlier when some are given.</summary>
    public static long FullAfter(long now, long fullAt, int spent, long interval) => Math.Max(now, fullAt) + spent * interval;
}
