/*
 * Holds colours as floats and converts them from hex numbers and text and into packed bytes. Parse
 * tries the name table first, then hex digits, and builds its result through Hex. Nothing is
 * clamped until Packed turns components into bytes, so sums and products may leave 0..1 on the
 * way.
 */
using System.Globalization;

namespace Vortan.Engine.Drawing;

/// <summary>A colour with straight alpha; components usually 0..1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1),
        Black = new(0, 0, 0),
        Clear = new(0, 0, 0, 0);

    /// <summary>0xRRGGBB</summary>
    public static Color Hex(uint rgb, float alpha = 1) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, alpha);

    /// <summary>
    /// Upper and lower case are the same here. The name "black" gives 0x1C1230, not the constant
    /// Black.
    /// </summary>
    private static readonly Dictionary<string, uint> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = 0xFF5068,
        ["green"] = 0x24C274,
        ["blue"] = 0x2F9BFF,
        ["yellow"] = 0xFFC83D,
        ["white"] = 0xFFFFFF,
        ["black"] = 0x1C1230,
        ["orange"] = 0xFF8A3D,
        ["gray"] = 0x8E82A6,
        ["grey"] = 0x8E82A6,
        ["silver"] = 0xC9C3D6,
        ["brown"] = 0x8A4A2E,
        ["purple"] = 0x8A3FE8,
        ["magenta"] = 0xFF4FD8,
        ["fuchsia"] = 0xFF4FD8,
        ["cyan"] = 0x35DCD2,
        ["aqua"] = 0x35DCD2,
        ["teal"] = 0x118A92,
        ["lime"] = 0xCBF52F,
        ["olive"] = 0x7A7A1E,
        ["maroon"] = 0x8A1E3A,
        ["navy"] = 0x1E2A6E,
        ["darkblue"] = 0x1A2F9A,
        ["lightblue"] = 0xA8DCFF,
    };

    /// <summary>#RGB, #RRGGBB, the same with alpha, or a name, which means the game's own tone of it. Null for anything else.</summary>
    public static Color? Parse(string text)
    {
        if (names.TryGetValue(text, out var named))
            return Hex(named);
        // Signs, spaces and a lone # fail here, as do digits too large for 32 bits.
        if (
            !text.StartsWith('#')
            || !uint.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var hex)
        )
            return null;
        // The length includes the #. Alpha comes last, so it is shifted out before the rest is
        // read as RGB.
        return text.Length switch
        {
            4 => Hex(Twice(hex)),
            5 => Hex(Twice(hex >> 4), (hex & 15) / 15f),
            7 => Hex(hex),
            9 => Hex(hex >> 8, (hex & 255) / 255f),
            _ => null,
        };

        // Spreads three digits over three bytes, then doubles each by 17: F80 becomes 0F0800, then
        // FF8800. As 15 * 17 is 255, no byte carries into the next.
        static uint Twice(uint rgb) => ((rgb >> 8 & 15) << 16 | (rgb >> 4 & 15) << 8 | rgb & 15) * 17;
    }

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>
    /// t is not clamped; values outside 0..1 go beyond a or b.
    /// </summary>
    public static Color Lerp(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>Bytes in memory order r, g, b, a, as vertices carry them.</summary>
    public uint Packed => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    /// <summary>
    /// Adding a half makes the cast round to nearest: .5 gives 128, and 1 still gives 255.
    /// </summary>
    private static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + .5f);

    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);
}
