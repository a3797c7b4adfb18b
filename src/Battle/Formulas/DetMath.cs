namespace Vortan.Battle.Formulas;

/// <summary>
/// Powers, logarithms and angles that come out the same on every processor. The runtime's own ones call the system's
/// library; these use only additions, multiplications, divisions and roots, which are exactly defined.
/// </summary>
public static class DetMath
{
    private const double Ln2High = 6.93147180369123816490e-01,
        Ln2Low = 1.90821492927058770002e-10,
        Sqrt2 = 1.4142135623730951;

    public static float Pow(float x, float y)
    {
        if (y == 0 || x == 1)
            return 1;
        if (x < 0 || float.IsNaN(x) || float.IsNaN(y))
            return float.NaN;
        return (float)Exp(y * Log(x));
    }

    public static double Log(double x)
    {
        if (x < 0 || double.IsNaN(x))
            return double.NaN;
        if (x == 0)
            return double.NegativeInfinity;
        if (double.IsPositiveInfinity(x))
            return x;

        // x = m * 2^e with m around 1, where the series converges fast.
        var exponent = 0;
        if (x < 2.2250738585072014e-308)
        {
            x *= 1L << 54;
            exponent = -54;
        }
        var bits = BitConverter.DoubleToInt64Bits(x);
        exponent += (int)(bits >> 52) - 1023;
        var m = BitConverter.Int64BitsToDouble((bits & 0xFFFFFFFFFFFFF) | 1023L << 52);
        if (m > Sqrt2)
        {
            m *= 0.5;
            exponent++;
        }

        var s = (m - 1) / (m + 1);
        var square = s * s;
        var sum = 0.0;
        for (var k = 23; k >= 1; k -= 2)
            sum = sum * square + 1.0 / k;
        return exponent * Ln2High + (2 * s * sum + exponent * Ln2Low);
    }

    public static double Exp(double x)
    {
        if (double.IsNaN(x))
            return x;
        if (x > 709)
            return double.PositiveInfinity;
        if (x < -708)
            return 0;

        var exponent = Math.Floor(x / (Ln2High + Ln2Low) + 0.5);
        var rest = x - exponent * Ln2High - exponent * Ln2Low;
        var sum = 1.0;
        for (var k = 16; k >= 1; k--)
            sum = 1 + sum * rest / k;
        return sum * BitConverter.Int64BitsToDouble((long)(exponent + 1023) << 52);
    }

    public static float Atan2(float y, float x)
    {
        double across = Math.Abs((double)x),
            up = Math.Abs((double)y);
        if (double.IsNaN(across) || double.IsNaN(up))
            return float.NaN;
        double angle;
        if (up == 0 && across == 0)
            angle = 0;
        else if (up <= across)
            angle = Atan(up / across);
        else
            angle = Math.PI / 2 - Atan(across / up);
        if (x < 0)
            angle = Math.PI - angle;
        return (float)(y < 0 ? -angle : angle);
    }

    /// <summary>For 0 to 1. Halving the angle twice brings the series where it converges fast.</summary>
    private static double Atan(double t)
    {
        t /= 1 + Math.Sqrt(1 + t * t);
        t /= 1 + Math.Sqrt(1 + t * t);
        var square = t * t;
        var sum = 0.0;
        for (var k = 25; k >= 1; k -= 2)
            sum = 1.0 / k - sum * square;
        return 4 * t * sum;
    }
}
