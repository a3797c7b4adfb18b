using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Core;

/// <summary>A gradient whose colours then pass through curves for hue, saturation, brightness and alpha.</summary>
public sealed class CustomGradient
{
    private const int Steps = 256;
    private static readonly Curve unchanged = Curve.Linear(0, 0, 1, 1);
    private Color[]? table;

    /// <summary>Keys and curves; setting them has the colours computed anew.</summary>
    public Gradient Keys
    {
        get;
        set
        {
            field = value;
            table = null;
        }
    } = new([(0, Color.White), (1, Color.White)], [(0, 1), (1, 1)]);
    public Curve Hue
    {
        get;
        set
        {
            field = value;
            table = null;
        }
    } = unchanged;
    public Curve Saturation
    {
        get;
        set
        {
            field = value;
            table = null;
        }
    } = unchanged;
    public Curve Value
    {
        get;
        set
        {
            field = value;
            table = null;
        }
    } = unchanged;
    public Curve Alpha
    {
        get;
        set
        {
            field = value;
            table = null;
        }
    } = unchanged;

    /// <summary>All steps from 0 to 1, as a shader's look-up texture needs them.</summary>
    public IReadOnlyList<Color> Table => table ??= [.. Enumerable.Range(0, Steps).Select(i => Corrected(Keys.Evaluate(i / (Steps - 1f))))];

    public Color Evaluate(float time) => Table[Math.Clamp((int)(time * (Steps - 1)), 0, Steps - 1)];

    private Color Corrected(Color color)
    {
        var (hue, saturation, value) = ToHsv(color);
        hue = Hue.Evaluate(hue);
        var rgb = FromHsv(hue - MathF.Floor(hue), Saturation.Evaluate(saturation), Value.Evaluate(value));
        return new Color(Clamp(rgb.R), Clamp(rgb.G), Clamp(rgb.B), Clamp(Alpha.Evaluate(color.A)));
    }

    private static float Clamp(float value) => Math.Clamp(value, 0, 1);

    private static (float Hue, float Saturation, float Value) ToHsv(Color c)
    {
        var (most, least) = (Math.Max(c.R, Math.Max(c.G, c.B)), Math.Min(c.R, Math.Min(c.G, c.B)));
        var range = most - least;
        if (range <= 0)
            return (0, 0, most);
        var sixth =
            most == c.R ? (c.G - c.B) / range
            : most == c.G ? 2 + (c.B - c.R) / range
            : 4 + (c.R - c.G) / range;
        return ((sixth < 0 ? sixth + 6 : sixth) / 6, range / most, most);
    }

    private static Color FromHsv(float hue, float saturation, float value)
    {
        float Part(float offset)
        {
            var at = (offset + hue * 6) % 6;
            return value - value * saturation * Math.Clamp(Math.Min(at, 4 - at), 0, 1);
        }
        return new Color(Part(5), Part(3), Part(1));
    }
}
