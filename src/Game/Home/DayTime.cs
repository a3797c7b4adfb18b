namespace Vortan.Game.Home;

/// <summary>The parts of the player's own day, which the harbour's sky and its greeting follow.</summary>
public enum DayTime
{
    Morning,
    Day,
    Evening,
    Night,
}

public static class DayTimes
{
    public static DayTime Now =>
        TimeFunction.LocalDateTime(TimeFunction.NowDateTime).Hour switch
        {
            >= 5 and < 11 => DayTime.Morning,
            >= 11 and < 17 => DayTime.Day,
            >= 17 and < 23 => DayTime.Evening,
            _ => DayTime.Night,
        };
}
