namespace Vortan.Core;

/// <summary>Leads a value from one end to the other, after a delay.</summary>
public struct Interpolator(float startValue, float endValue, float durationSeconds, float startDelaySeconds)
{
    private readonly float durationSeconds = durationSeconds;

    public float value = startValue;
    public float startValue { get; } = startValue;
    public float endValue { get; } = endValue;
    public float startDelaySeconds { get; } = startDelaySeconds;
    public float elapsedTimeSeconds { get; private set; }
    public readonly bool isCompleted => elapsedTimeSeconds >= startDelaySeconds + durationSeconds;

    /// <summary>The value for the time before this frame's; the end is reached one frame after the time has run out.</summary>
    public float Update(float deltaTimeSeconds)
    {
        if (startDelaySeconds + durationSeconds <= 0)
            return endValue;
        if (startDelaySeconds > elapsedTimeSeconds)
        {
            elapsedTimeSeconds += deltaTimeSeconds;
            return startValue;
        }
        var part = durationSeconds > 0 ? Math.Clamp((elapsedTimeSeconds - startDelaySeconds) / durationSeconds, 0, 1) : 1;
        value = startValue + (endValue - startValue) * part;
        elapsedTimeSeconds += deltaTimeSeconds;
        return value;
    }
}

public static class Easing
{
    public static float time(float countdown, float max) => 1 - countdown / max;

    public static float ease(float t) => (2 - t) * t;

    public static float ease(float t, float begin, float end) => (2 - t) * t * (end - begin) + begin;
}

public static class ArrayExtension
{
    public static bool IsValidIndex(this Array? self, int index) => self != null && index >= 0 && index < self.Length;
}
