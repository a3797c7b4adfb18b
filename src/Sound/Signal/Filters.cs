namespace Vortan.Sound.Signal;

/// <summary>One-pole low-pass: 6 dB per octave, for dulling and smoothing.</summary>
internal struct OnePole(double hz)
{
    private readonly float amount = (float)(1 - Math.Exp(-2 * Math.PI * hz / Tone.Rate));
    private float state;

    public float Low(float x) => state += amount * (x - state);
}

/// <summary>
/// State-variable filter in its trapezoidal form. Stays stable while its frequency
/// moves, so it serves wind, whooshes and formants alike.
/// </summary>
internal struct Svf
{
    private float a1,
        a2,
        a3,
        k,
        s1,
        s2;

    public Svf(double hz, double q)
        : this() => Set(hz, q);

    public void Set(double hz, double q)
    {
        double g = Math.Tan(Math.PI * Math.Clamp(hz, 10, Tone.Rate * 0.45) / Tone.Rate);
        k = (float)(1 / q);
        a1 = (float)(1 / (1 + g * (g + k)));
        a2 = (float)(g * a1);
        a3 = (float)(g * a2);
    }

    /// <summary>Band-pass with gain 1 at its centre.</summary>
    public float Band(float x)
    {
        Step(x, out float band, out _);
        return band * k;
    }

    public float Low(float x)
    {
        Step(x, out _, out float low);
        return low;
    }

    public float High(float x)
    {
        Step(x, out float band, out float low);
        return x - k * band - low;
    }

    private void Step(float x, out float band, out float low)
    {
        float v3 = x - s2;
        band = a1 * s1 + a2 * v3;
        low = s2 + a2 * s1 + a3 * v3;
        s1 = 2 * band - s1;
        s2 = 2 * low - s2;
    }
}
