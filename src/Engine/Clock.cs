namespace Vortan.Engine;

/// <summary>The game's time. It moves only when the world is stepped, so tests run as fast as the processor allows.</summary>
public sealed class Clock
{
    public int Frame { get; private set; }

    /// <summary>Factor on <see cref="Delta"/>; 0 stops the scaled time.</summary>
    public float Scale { get; set; } = 1;

    public float Delta { get; private set; }
    public float UnscaledDelta { get; private set; }

    /// <summary>Scaled and real seconds since the start. Double, because a day of play must still resolve a frame.</summary>
    public double Time { get; private set; }
    public double UnscaledTime { get; private set; }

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
        UnscaledDelta = seconds;
        Delta = seconds * Scale;
        UnscaledTime += UnscaledDelta;
        Time += Delta;
        OthersTime += othersSeconds;
        HandTime += handSeconds;
    }
}
