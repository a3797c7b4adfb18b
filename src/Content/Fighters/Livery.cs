namespace Vortan.Content.Fighters;

/// <summary>Colours that suit every fighter: a clear one, a pale one, an accent from the other side of the wheel, and a calm dark one.</summary>
internal sealed record Livery(uint Cloth, uint Cloth2, uint Accent, uint Trousers, uint Under, uint Boots, uint Gloves)
{
    public static readonly Livery[] All =
    [
        // coral and gold
        new(0xF2566A, 0xFFF3E2, 0xFFC83D, 0x46357E, 0x2E1F54, 0x3A2A6C, 0xFFF3E2),
        // aqua and coral
        new(0x22C4BC, 0xF4FFFB, 0xFF6E5A, 0x27568C, 0x183A66, 0xF4FFFB, 0xFF6E5A),
        // gold and blue
        new(0xFFC636, 0xFFFAE8, 0x2F7BE8, 0x2E4A9E, 0x203478, 0x263C88, 0x2F7BE8),
        // sky and gold
        new(0x3E97F5, 0xF3F8FF, 0xFFCE3A, 0x2B3F7E, 0x1E2C62, 0x24366E, 0xFFCE3A),
        // violet and lime
        new(0x8A55E6, 0xF6F0FF, 0xC4F02E, 0x3B2A70, 0x2A1C54, 0x33235F, 0xF6F0FF),
        // leaf and gold
        new(0x2DB870, 0xF4FFF2, 0xFFD23D, 0x1E5C62, 0x16434C, 0x1B5058, 0xF4FFF2),
        // rose and aqua
        new(0xFF86B4, 0xFFF3F8, 0x2FD6CC, 0x4A3C96, 0x352A74, 0x413486, 0xFFF3F8),
    ];
}
