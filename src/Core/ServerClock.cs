using Vortan.Engine;

namespace Vortan.Core;

/// <summary>
/// The time by which the game lives: that of the last answer of the server, carried on by the device's clock.
/// </summary>
public sealed class ServerClock
{
    private long serverTime = -1,
        clientTime = -1;

    /// <summary>The device's clock. Tests and demonstrations set their own.</summary>
    public Func<DateTime> DeviceNow { get; set; } = static () => DateTime.UtcNow;

    /// <summary>Moves every reading of the time; for development.</summary>
    public TimeSpan Shift { get; set; }

    /// <summary>The player's language, for the form of dates.</summary>
    public Func<LanguageKind> Language { get; set; } = static () => LanguageKind.None;

    public static ServerClock Current
    {
        get
        {
            if (World.Current.FindService<ServerClock>() is { } clock)
                return clock;
            World.Current.AddService(clock = new ServerClock());
            return clock;
        }
    }

    public long ServerTime => serverTime <= 0 ? serverTime : serverTime + (long)Shift.TotalMilliseconds;

    public DateTime Now =>
        (
            serverTime > 0 && clientTime > 0
                ? TimeFunction.FromUnixTime(serverTime) + (DeviceNow() - TimeFunction.FromUnixTime(clientTime))
                : DeviceNow()
        ) + Shift;

    public void Set(long newServerTime)
    {
        clientTime = TimeFunction.ToUnixTime(DeviceNow());
        serverTime = newServerTime;
    }
}

public enum LanguageKind
{
    None,
    Japanese,
    English,
    French,
    Korean,
    Chinese,
    Deutschland,
}
