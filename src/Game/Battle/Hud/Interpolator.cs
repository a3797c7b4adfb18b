namespace Vortan.Game.Battle;

/// <summary>A shown value on its way to a new one.</summary>
public struct Interpolator
{
    private readonly float start,
        end,
        duration,
        delay;
    private float elapsed;

    public Interpolator(float start, float end, float duration = 0, float delay = 0) =>
        (Value, this.start, this.end, this.duration, this.delay) = (start, start, end, duration, delay);

    public float Value { get; private set; }

    /// <summary>The value before this time passes: a frame shows where its movement begins.</summary>
    public float Update(float delta)
    {
        var progress =
            elapsed < delay ? 0
            : duration <= 0 ? 1
            : Math.Min(1, (elapsed - delay) / duration);
        elapsed += delta;
        return Value = start + (end - start) * progress;
    }
}
