/*
 * Samples colour and alpha keys into two tables of 256 entries and answers look-ups from them.
 * Setting a key array marks its table as out of date, and the next Evaluate refills it through
 * PreEvaluate. The sampled colour goes to HSV and back, so that optional curves can shape it.
 * RenderingGradationMap evaluates two such gradients per pixel and blends them into a texture with
 * hardLight.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Core;

public readonly record struct CustomGradientColorKey
{
    public CustomGradientColorKey(Color col, float time) => (color, this.time) = (col, Math.Clamp(time, 0, 1));

    public Color color { get; }
    public float time { get; }
}

public readonly record struct CustomGradientAlphaKey
{
    public CustomGradientAlphaKey(float alpha, float time) => (this.alpha, this.time) = (alpha, Math.Clamp(time, 0, 1));

    public float alpha { get; }
    public float time { get; }
}

/// <summary>A gradient whose colours then pass through curves for hue, saturation, brightness and alpha.</summary>
public sealed class CustomGradient
{
    private const int Steps = 256;

    private readonly Color[] _evaluateColor = new Color[Steps];
    private readonly float[] _evaluateAlpha = new float[Steps];
    /// <summary>
    /// Both start as true because the initial keys go straight to the backing fields, past the
    /// setters, and the first Evaluate must still fill the tables.
    /// </summary>
    private bool _isPreEvaluateColor = true,
        _isPreEvaluateAlpha = true;

    /// <summary>Setting them sorts them by time, as <see cref="alphaKeys"/>.</summary>
    public CustomGradientColorKey[] colorKeys
    {
        get;
        set
        {
            field = value;
            // Sorts the caller's own array in place. A later change to an element goes unseen
            // until an array is assigned again, since the flag is set here.
            Array.Sort(value, static (a, b) => a.time.CompareTo(b.time));
            _isPreEvaluateColor = true;
        }
    } = [new(Color.White, 0)];

    public CustomGradientAlphaKey[] alphaKeys
    {
        get;
        set
        {
            field = value;
            Array.Sort(value, static (a, b) => a.time.CompareTo(b.time));
            _isPreEvaluateAlpha = true;
        }
    } = [new(1, 0)];

    /// <summary>Null leaves the channel as it is.</summary>
    public Curve? _hChannel { get; set; }
    public Curve? _sChannel { get; set; }
    public Curve? _vChannel { get; set; }
    public Curve? _alphaChannel { get; set; }

    /// <param name="time">From 0 to 1.</param>
    public Color Evaluate(float time)
    {
        if (colorKeys.Length == 0 || alphaKeys.Length == 0)
            return Color.White;
        PreEvaluate();
        // Rounds down to a table entry: 0.5 gives 127.5 and so entry 127. Times outside 0 to 1
        // take the first or last entry.
        var i = Math.Clamp((int)(time * (Steps - 1)), 0, Steps - 1);
        var (hue, saturation, value) = ToHsv(_evaluateColor[i]);
        hue = _hChannel?.Evaluate(hue) ?? hue;
        // A hue curve may leave 0 to 1, so the hue wraps round: 1.25 becomes 0.25, and -0.25
        // becomes 0.75. FromHsv relies on this, as % keeps a negative sign.
        var rgb = FromHsv(hue - MathF.Floor(hue), _sChannel?.Evaluate(saturation) ?? saturation, _vChannel?.Evaluate(value) ?? value);
        var alpha = _alphaChannel?.Evaluate(_evaluateAlpha[i]) ?? _evaluateAlpha[i];
        return new(Clamp(rgb.R), Clamp(rgb.G), Clamp(rgb.B), Clamp(alpha));
    }

    private void PreEvaluate()
    {
        if (_isPreEvaluateColor)
        {
            var colors = new Gradient([.. colorKeys.Select(static key => (key.time, key.color))]);
            for (var i = 0; i < Steps; i++)
                _evaluateColor[i] = colors.Evaluate(i / (Steps - 1f));
        }
        if (_isPreEvaluateAlpha)
        {
            var alphas = new Gradient([(0, Color.White)], [.. alphaKeys.Select(static key => (key.time, key.alpha))]);
            for (var i = 0; i < Steps; i++)
                _evaluateAlpha[i] = alphas.Evaluate(i / (Steps - 1f)).A;
        }
        _isPreEvaluateColor = _isPreEvaluateAlpha = false;
    }

    private static float Clamp(float value) => Math.Clamp(value, 0, 1);

    private static (float Hue, float Saturation, float Value) ToHsv(Color c)
    {
        var (most, least) = (Math.Max(c.R, Math.Max(c.G, c.B)), Math.Min(c.R, Math.Min(c.G, c.B)));
        var range = most - least;
        if (range <= 0)
            return (0, 0, most);
        // Counts sixths of the colour circle, with red at 0, green at 2 and blue at 4. For (1, 0,
        // 0.5) this is -0.5, which turns into 5.5 and a hue of about 0.917.
        var sixth =
            most == c.R ? (c.G - c.B) / range
            : most == c.G ? 2 + (c.B - c.R) / range
            : 4 + (c.R - c.G) / range;
        return ((sixth < 0 ? sixth + 6 : sixth) / 6, range / most, most);
    }

    private static Color FromHsv(float hue, float saturation, float value)
    {
        // Takes nothing away where at is 4 or more, and the most from 1 to 3. With hue 1/3 and
        // full saturation, green has at 5 and keeps the value, while red at 1 and blue at 3 drop
        // to 0.
        float Part(float offset)
        {
            var at = (offset + hue * 6) % 6;
            return value - value * saturation * Math.Clamp(Math.Min(at, 4 - at), 0, 1);
        }
        return new(Part(5), Part(3), Part(1));
    }
}

/// <summary>
/// Joins two gradients to one picture by which a surface is coloured: from left to right as it is lit, from the first row to the last as
/// it turns away from the eye.
/// </summary>
public sealed class RenderingGradationMap
{
    private const int _textureSize = 128;

    /// <summary>A grey of one half leaves the other one as it is.</summary>
    public CustomGradient _Fresnel { get; init; } = new();

    /// <summary>Its alpha says how much of the surface's own colour is left.</summary>
    public CustomGradient _Toon { get; init; } = new();

    /// <summary>
    /// The second value picks the branch: for a first value of 0.6, 0.25 darkens it to 0.3 and 0.75
    /// lightens it to 0.8.
    /// </summary>
    public static float hardLight(float lhs, float rhs) => rhs < .5f ? 2 * lhs * rhs : 1 - 2 * (1 - lhs) * (1 - rhs);

    public Texture ToTexture(string name)
    {
        var texture = new Texture(name, _textureSize, _textureSize);
        for (var y = 0; y < _textureSize; y++)
        for (var x = 0; x < _textureSize; x++)
        {
            var (edge, lit) = (_Fresnel.Evaluate(y / (_textureSize - 1f)), _Toon.Evaluate(x / (_textureSize - 1f)));
            var color = new Color(hardLight(lit.R, edge.R), hardLight(lit.G, edge.G), hardLight(lit.B, edge.B), lit.A);
            // A pixel takes four bytes, row after row: x 3 in row 2 starts at byte 1036.
            BitConverter.TryWriteBytes(texture.Pixels.AsSpan((y * _textureSize + x) * 4), color.Packed);
        }
        return texture;
    }
}
