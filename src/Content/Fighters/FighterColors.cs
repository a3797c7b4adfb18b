using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>The colours of one fighter: three main ones (hair, cloth, trousers), one accent, and what goes with them.</summary>
public sealed record FighterColors
{
    public uint Skin = 0xF2C3A0;
    public uint Hair = 0x3A2A55;
    public uint? HairTip;
    public uint Cloth = 0x2E2146;
    public uint Cloth2 = 0xF4EFE6;
    public uint Accent = 0xD4FF3A;
    public uint Metal = 0xB9B2CC;
    public uint Trousers = 0x4A3570;
    public uint Under = 0x33254E;
    public uint Boots = 0x2A1C40;
    public uint? Gloves; // none = as the boots
    public uint Glow = 0xFFFFFF;
    public uint Lens = 0x49D6E8;

    /// <summary>Whoever has no lenses may have wood in their place.</summary>
    public float LensGloss = 1;

    /// <summary>Who meets himself in a battle finds him in the opposite of all that he wears: light for dark, warm for cold.</summary>
    public FighterColors Second() =>
        this with
        {
            Cloth = Opposite(Cloth),
            Cloth2 = Opposite(Cloth2),
            Accent = Opposite(Accent),
            Trousers = Opposite(Trousers),
            Under = Opposite(Under),
            Boots = Opposite(Boots),
            Gloves = Gloves == Skin ? Skin : Opposite(Gloves ?? Boots),
        };

    /// <summary>White cloth has no colour to turn round, so its opposite is given one.</summary>
    private uint Opposite(uint color)
    {
        const float Least = .22f,
            Darkest = .24f,
            Lightest = .90f;
        var (hue, chroma, light) = Split(color);
        if (chroma < .12f)
            hue = Split(Accent).Hue;
        var turned = Mix(Lightest, Darkest, light);
        return Join(hue + .5f, MathF.Max(chroma, Least), turned);
    }

    private static (float Hue, float Chroma, float Light) Split(uint color)
    {
        var c = Rgb(color);
        var (high, low) = (MathF.Max(c.X, MathF.Max(c.Y, c.Z)), MathF.Min(c.X, MathF.Min(c.Y, c.Z)));
        var chroma = high - low;
        var hue =
            chroma == 0 ? 0
            : high == c.X ? (c.Y - c.Z) / chroma
            : high == c.Y ? 2 + (c.Z - c.X) / chroma
            : 4 + (c.X - c.Y) / chroma;
        return (hue / 6, chroma, (high + low) / 2);
    }

    private static uint Join(float hue, float chroma, float light)
    {
        var most = MathF.Min(chroma, 1 - MathF.Abs(2 * light - 1));
        uint Channel(float shift)
        {
            var place = (hue + shift) % 1 * 6;
            if (place < 0)
                place += 6;
            var share = Math.Clamp(MathF.Abs(place - 3) - 1, 0, 1) - .5f;
            return (uint)MathF.Round(Math.Clamp(light + share * most, 0, 1) * 255);
        }
        return Channel(0) << 16 | Channel(-1 / 3f) << 8 | Channel(1 / 3f);
    }

    public Texture ToTexture(string name)
    {
        var pixels = new byte[Toon.PaletteSize * 3 * 4];
        void Put(int column, Tone tone)
        {
            Write(pixels, column, 0, tone.Base, tone.Gloss);
            Write(pixels, column, 1, tone.Shade, tone.Sheen);
            Write(pixels, column, 2, tone.Tip, tone.Glow);
        }
        Put(Palette.Skin, Tone.Skin(Skin));
        Put(Palette.Hair, Tone.Hair(Hair, HairTip));
        Put(Palette.Cloth, Tone.Cloth(Cloth));
        Put(Palette.Cloth2, Tone.Cloth(Cloth2));
        Put(Palette.Trousers, Tone.Cloth(Trousers));
        Put(Palette.Boots, Tone.Cloth(Boots, gloss: .35f));
        Put(Palette.Gloves, Gloves == Skin ? Tone.Skin(Skin) : Tone.Cloth(Gloves ?? Boots, gloss: .35f));
        Put(Palette.Accent, Tone.Cloth(Accent));
        Put(Palette.Metal, Tone.Cloth(Metal, gloss: .7f));
        Put(Palette.Under, Tone.Cloth(Under, gloss: .2f));
        Put(Palette.Sole, Tone.Cloth(MixHex(Cloth2, Boots, .15f)));
        Put(Palette.Glow, Tone.Light(Glow));
        Put(Palette.Lens, Tone.Cloth(Lens, gloss: LensGloss));
        Put(Palette.Lining, Tone.Cloth(MixHex(Accent, Under, .35f)));
        return FigureModel.PaletteTexture(name, pixels);
    }

    private static void Write(byte[] pixels, int column, int row, Vector3 color, float alpha)
    {
        var packed = new Color(color.X, color.Y, color.Z, alpha).Packed;
        BitConverter.TryWriteBytes(pixels.AsSpan((row * Toon.PaletteSize + column) * 4), packed);
    }
}
