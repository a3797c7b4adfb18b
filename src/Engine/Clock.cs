namespace Vortan.Engine;

/// <summary>The game's time. It moves only when the world is stepped, so tests run as fast as the processor allows.</summary>
public sealed class Clock
{
    public int Frame { get; private set; }

    public float Delta { get; private set; }

    /// <summary>Seconds since the start. Double, because a day of play must still resolve a frame.</summary>
    public double Time { get; private set; }

    /// <summary>Seconds that servers, other players and devices have had to answer.</summary>
    public double OthersTime { get; private set; }

    /// <summary>
    /// Seconds that the player has had to look and to move a finger. When frames are slow, the game's own time passes more slowly
    /// than this.
    /// </summary>
    public double HandTime { get; private set; }

    public int TargetFrameRate { get; set; } = 60;

    internal void Advance(float seconds, float othersSeconds, float handSeconds)
    {
        Frame++;
        Delta = seconds;
        Time += Delta;
        OthersTime += othersSeconds;
        HandTime += handSeconds;
    }
}
