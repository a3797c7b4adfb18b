namespace Vortan.Core;

/// <summary>
/// A rate in ten-thousandths. Both sides of a battle must compute the same: single precision, cut off towards zero.
/// </summary>
public readonly record struct SPermyriad(int permyriad)
{
    public const int One = 10000;

    public SPermyriad(float rate)
        : this(Cut(rate * One)) { }

    public float rate => (float)permyriad / One;
    public float percent => (float)permyriad / 100;

    public static float PermyriadToRate(int permyriad) => (float)permyriad / One;

    public static SPermyriad operator +(SPermyriad a, SPermyriad b) => new(unchecked(a.permyriad + b.permyriad));

    public static SPermyriad operator -(SPermyriad a, SPermyriad b) => new(unchecked(a.permyriad - b.permyriad));

    public static SPermyriad operator *(SPermyriad a, int value) => new(unchecked(a.permyriad * value));

    public static SPermyriad operator *(SPermyriad a, float value) => new(Cut(a.permyriad * value));

    public static SPermyriad operator /(SPermyriad a, int value) => new(a.permyriad / value);

    public static SPermyriad operator /(SPermyriad a, float value) => new(Cut(a.permyriad / value));

    public static explicit operator float(SPermyriad value) => value.rate;

    public static explicit operator SPermyriad(float rate) => new(rate);

    /// <summary>Limits of int for numbers beyond them, 0 for NaN, on every processor.</summary>
    private static int Cut(float value) => (int)value;
}
