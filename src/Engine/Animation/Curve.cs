/*
 * Turns a time into a value, either a number from a cubic curve or a colour from a gradient.
 * Curve.Evaluate first folds the time into the range of its keys, then finds the two keys around
 * it and blends them with their tangents. Gradient mixes linearly, and colour and alpha go through
 * the same search separately. Both search from the front, so keys must be in ascending order of
 * time.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

public enum WrapMode
{
    Clamp,
    Loop,
    PingPong,
}

public readonly record struct CurveKey(float Time, float Value, float InTangent = 0, float OutTangent = 0);

/// <summary>A value over time through keys with tangents.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    public IReadOnlyList<CurveKey> Keys { get; } = keys;
    public WrapMode Before { get; init; }
    public WrapMode After { get; init; }

    public static Curve Constant(float value) => new(new CurveKey(0, value));

    /// <summary>
    /// The same slope at both ends makes the cubic a straight line.
    /// </summary>
    public static Curve Linear(float time0, float value0, float time1, float value1)
    {
        var slope = (value1 - value0) / (time1 - time0);
        return new Curve(new CurveKey(time0, value0, slope, slope), new CurveKey(time1, value1, slope, slope));
    }

    public float Evaluate(float time)
    {
        if (keys.Length == 0)
            return 0;
        time = Wrapped(time);
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        // Stops at the first key not before the time, so a.Time < time <= b.Time and the span is
        // above zero even where keys share a time.
        var i = 1;
        while (keys[i].Time < time)
            i++;
        var (a, b) = (keys[i - 1], keys[i]);
        var span = b.Time - a.Time;
        // An infinite tangent makes a step: the earlier value holds until the next key.
        if (float.IsInfinity(a.OutTangent) || float.IsInfinity(b.InTangent))
            return a.Value;
        var t = (time - a.Time) / span;
        var (t2, t3) = (t * t, t * t * t);
        // Cubic Hermite. Tangents are slopes per unit of time, so the span scales them to t.
        return (2 * t3 - 3 * t2 + 1) * a.Value
            + (t3 - 2 * t2 + t) * span * a.OutTangent
            + (3 * t2 - 2 * t3) * b.Value
            + (t3 - t2) * span * b.InTangent;
    }

    private float Wrapped(float time)
    {
        var (start, span) = (keys[0].Time, keys[^1].Time - keys[0].Time);
        var mode =
            time < start ? Before
            : time > start + span ? After
            : WrapMode.Clamp;
        if (mode == WrapMode.Clamp || span <= 0)
            return time;
        // Floor keeps the rest positive before the start too. With keys from 0 to 2, time -0.5
        // gives round -1 and rest 1.5: Loop reads 1.5, PingPong 0.5. An odd negative round leaves
        // -1, hence the test against 0.
        var rounds = MathF.Floor((time - start) / span);
        var rest = time - start - rounds * span;
        return start + (mode == WrapMode.PingPong && (int)rounds % 2 != 0 ? span - rest : rest);
    }
}

/// <summary>Colours along 0..1. Colour and alpha have keys of their own.</summary>
public sealed class Gradient((float Time, Color Color)[] colors, (float Time, float Alpha)[]? alphas = null)
{
    public IReadOnlyList<(float Time, Color Color)> Colors { get; } = colors;
    public IReadOnlyList<(float Time, float Alpha)> Alphas { get; } = alphas ?? [];

    /// <summary>
    /// Three colours land at 0, 0.5 and 1; a single one at 0, as the divisor is at least 1.
    /// </summary>
    public Gradient(params Color[] evenly)
        : this([.. evenly.Select((c, i) => (i / Math.Max(1f, evenly.Length - 1), c))]) { }

    public Color Evaluate(float t)
    {
        var color = Between(Colors, t, Color.Lerp);
        return Alphas.Count == 0 ? color : color.WithAlpha(Between(Alphas, t, float.Lerp));
    }

    /// <summary>
    /// Needs at least one key; outside the keys the nearest end value holds.
    /// </summary>
    private static T Between<T>(IReadOnlyList<(float Time, T Value)> keys, float t, Func<T, T, float, T> mix)
    {
        if (t <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Count; i++)
            if (t <= keys[i].Time)
                return mix(keys[i - 1].Value, keys[i].Value, (t - keys[i - 1].Time) / Math.Max(keys[i].Time - keys[i - 1].Time, 1e-6f));
        return keys[^1].Value;
    }
}
