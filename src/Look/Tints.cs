namespace Vortan.Look;

/// <summary>The colours of the whole game, as 0xRRGGBB.</summary>
public static class Tint
{
    public const uint White = 0xFFFFFF,
        Ink = 0x1C1230,
        Text = 0x24183E,
        Soft = 0x6B5E87,
        Mist = 0xB9ABD6,
        Night900 = 0x150D28,
        Night800 = 0x21153D,
        Night700 = 0x2E1F54,
        Night600 = 0x422E72,
        Night500 = 0x6249A0,
        Paper = 0xFFFDF9,
        Paper2 = 0xF1ECF6,
        Paper3 = 0xDED5EA,
        LimeHigh = 0xEBFF86,
        Lime = 0xCBF52F,
        LimeLip = 0x86B80C,
        LimeText = 0x446E00,
        Coral = 0xFF5068,
        CoralDeep = 0xD42648,
        Gold = 0xFFC83D,
        GoldHigh = 0xFFEBA0,
        GoldLow = 0xC07C10,
        Aqua = 0x35DCD2,
        Violet = 0xA574FF;

    public static uint Mix(uint a, uint b, float t)
    {
        static uint Channel(uint a, uint b, int shift, float t) =>
            (uint)MathF.Round((a >> shift & 255) + ((int)(b >> shift & 255) - (int)(a >> shift & 255)) * t) << shift;
        return Channel(a, b, 16, t) | Channel(a, b, 8, t) | Channel(a, b, 0, t);
    }
}

/// <summary>Two colours of a surface, from top to bottom.</summary>
public readonly record struct Blend2(uint Top, uint Bottom)
{
    public static implicit operator Blend2(uint color) => new(color, color);

    public static implicit operator Blend2((uint Top, uint Bottom) pair) => new(pair.Top, pair.Bottom);
}

/// <summary>What belongs to a wind (attribute), a kind of arts or a rarity wherever it appears.</summary>
public static class Emblem
{
    /// <summary>RED, YEL, PUR, GRN, BLU, LGT, DRK: also the names of their signs.</summary>
    public static readonly IReadOnlyDictionary<string, Blend2> Attributes = new Dictionary<string, Blend2>
    {
        ["RED"] = (0xFF5A4A, 0xB0203A),
        ["YEL"] = (0xFFC21A, 0xD07A08),
        ["PUR"] = (0xB161FF, 0x6424B8),
        ["GRN"] = (0x24C274, 0x0C7A56),
        ["BLU"] = (0x2F9BFF, 0x1456B8),
        ["LGT"] = (0xFFD97A, 0xC07F22),
        ["DRK"] = (0x5B4A8C, 0x2A1F4C),
    };

    /// <summary>
    /// By the numbers of the tables: five winds, the same stronger from 10, light and dark from 70. Null for all others.
    /// </summary>
    public static (string? Name, bool IsPlus) Attribute(int id) =>
        id switch
        {
            < 0 => default,
            70 or 71 => ("LGT", id == 71),
            72 or 73 => ("DRK", id == 73),
            < 20 when id % 10 < 5 => (Attributes.Keys.ElementAt(id % 10), id >= 10),
            _ => default,
        };

    /// <summary>Behind a fighter of this wind. One without a wind has a plain ground.</summary>
    public static Blend2 GroundOf(string? attribute) =>
        attribute != null && Attributes.TryGetValue(attribute, out var color) ? color : (Tint.Night500, Tint.Night700);

    /// <summary>The sky behind the hero in another form than her usual one, which has the number 0.</summary>
    public static Blend2 SkyOf(int heroForm) => heroForm == 1 ? (0x8CF0FFu, 0x1C6FC4u) : (0xB79CFFu, 0x34206Eu);

    /// <summary>Keys are the names of their signs.</summary>
    public static readonly IReadOnlyDictionary<string, Blend2> Arts = new Dictionary<string, Blend2>
    {
        ["strike"] = (0xFFB27A, 0xF0562E),
        ["shot"] = (0x8CF0FF, 0x1F9FE6),
        ["special"] = (0xE2A8FF, 0x8A3FE8),
        ["extra"] = (0xA8FFD2, 0x1FB98A),
        ["ultimate"] = (0xFFF2B0, 0xFFB21A),
        ["awakening"] = (0xFFB4DC, 0xF0308C),
    };

    /// <summary>Frame colours of silver, gold and prism.</summary>
    public static readonly uint[][] Rarities =
    [
        [0xE6EEFF, 0x9FB0D4, 0x64779F],
        [0xFFF6C8, 0xFFC83D, 0xC9780E],
        [0xFF7CC8, 0xFFD76A, 0x7CF5C8, 0x6BA8FF, 0xC77BFF],
    ];

    /// <summary>Equipment has more of them, each in the colour by which it is called.</summary>
    public static readonly uint[][] PieceRarities =
    [
        [0x8A93A8, 0x5A6274, 0x3A4050],
        [0xF2B48A, 0xB8693A, 0x7A3E1C],
        Rarities[0],
        Rarities[1],
        [0xE6B8FF, 0xA24BFF, 0x5A1FB0],
        Rarities[2],
    ];
}
