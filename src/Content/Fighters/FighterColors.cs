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
    public uint? Gloves; // none = as the boots, but lighter

    /// <summary>Inside of what hangs from the belt; none = the accent, darker.</summary>
    public uint? Lining;
    public uint Glow = 0xFFFFFF;
    public uint Lens = 0x49D6E8;

    /// <summary>Figures without lenses may use this for wood.</summary>
    public float LensGloss = 1;

    /// <summary>Of the same leather, but never so dark that fingers become a lump.</summary>
    private static uint GlovesLike(uint boots)
    {
        const uint Light = 0x9C86E0;
        var brightness = Vector3.Dot(Rgb(boots), new(.3f, .59f, .11f));
        return MixHex(boots, Light, .40f * Math.Clamp((.32f - brightness) / .12f, 0, 1));
    }

    /// <summary>For a battle against the same fighter: colours that differ most from the first ones and from the hair.</summary>
    public FighterColors Second()
    {
        var other = Livery.All.MaxBy(livery => MathF.Min(Difference(livery.Cloth, Cloth), 1.2f * Difference(livery.Cloth, Hair)))!;
        return this with
        {
            Cloth = other.Cloth,
            Cloth2 = other.Cloth2,
            Accent = other.Accent,
            Trousers = other.Trousers,
            Under = other.Under,
            Lining = null,
            Boots = other.Boots,
            Gloves = Gloves == Skin ? Skin : other.Gloves,
        };
    }

    /// <summary>As eyes see it: green weighs most.</summary>
    private static float Difference(uint one, uint other)
    {
        var between = Rgb(one) - Rgb(other);
        return (between * new Vector3(1.4f, 2, 1.5f)).Length();
    }

    public Texture ToTexture(string name)
    {
        var pixels = new byte[Toon.PaletteSize * 3 * 4];
        void Put(int column, Tone tone) => tone.Write(pixels, column);
        Put(Palette.Skin, Tone.Skin(Skin));
        Put(Palette.Hair, Tone.Hair(Hair, HairTip));
        Put(Palette.Cloth, Tone.Cloth(Cloth));
        Put(Palette.Cloth2, Tone.Cloth(Cloth2));
        Put(Palette.Trousers, Tone.Cloth(Trousers));
        Put(Palette.Boots, Tone.Cloth(Boots, gloss: .35f));
        Put(Palette.Gloves, Gloves == Skin ? Tone.Skin(Skin) : Tone.Cloth(Gloves ?? GlovesLike(Boots), gloss: .35f));
        Put(Palette.Accent, Tone.Cloth(Accent));
        Put(Palette.Metal, Tone.Cloth(Metal, gloss: .7f));
        Put(Palette.Under, Tone.Cloth(Under, gloss: .2f));
        Put(Palette.Sole, Tone.Cloth(MixHex(Cloth2, Boots, .15f)));
        Put(Palette.Glow, Tone.Light(Glow));
        Put(Palette.Lens, Tone.Cloth(Lens, gloss: LensGloss));
        Put(Palette.Lining, Tone.Cloth(Lining ?? MixHex(Accent, Under, .35f)));
        return FigureModel.PaletteTexture(name, pixels);
    }
}
