using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>The cells of a fighter's palette texture. Another palette = another costume colour, same mesh.</summary>
public static class Palette
{
    public const int Skin = 0;
    public const int Hair = 1;
    public const int Cloth = 2;
    public const int Cloth2 = 3;
    public const int Trousers = 4;
    public const int Boots = 5;
    public const int Gloves = 6;
    public const int Accent = 7;
    public const int Metal = 8;
    public const int Under = 9;
    public const int Sole = 10;
    public const int Glow = 11;
    public const int Lens = 12;
    public const int Lining = 13;

    /// <summary>From here on the columns are free.</summary>
    public const int Spare = 14;
    public const int Size = 16;
}

/// <summary>One colour as the shader needs it: lit, in the shade, at the tips, and how it shines.</summary>
public record struct Tone(Vector3 Base, Vector3 Shade, Vector3 Tip, float Gloss, float Sheen, float Glow)
{
    public static Tone Cloth(uint color, uint? tip = null, float gloss = .06f) =>
        new(
            Rgb(color),
            ShadeOf(Rgb(color), Vector3.Lerp(new(.66f, .60f, .84f), new(.84f, .60f, .58f), Yellow(Rgb(color)))),
            Rgb(tip ?? color),
            gloss,
            0,
            0
        );

    /// <summary>Violet shade turns yellow cloth into olive, so its shade goes towards orange.</summary>
    private static float Yellow(Vector3 color) =>
        Math.Clamp((MathF.Min(color.X, color.Y) - color.Z) * 1.8f, 0, 1) * Math.Clamp((color.X - color.Y) * 8 + .6f, 0, 1);

    public static Tone Hair(uint color, uint? tip = null) =>
        new(Rgb(color), ShadeOf(Rgb(color), new Vector3(.72f, .55f, .74f)), Rgb(tip ?? color), .1f, 1, 0);

    /// <summary>Shade of skin turns towards red; dark skin keeps more of its colour, or faces lose their form.</summary>
    public static Tone Skin(uint color)
    {
        var lit = Rgb(color);
        var shade = ShadeOf(lit, new Vector3(.86f, .68f, .70f));
        var keep = Math.Clamp((.62f - lit.X) * 1.2f, 0, .4f);
        var nails = Vector3.Lerp(lit, new Vector3(1, .84f, .82f), .45f);
        return new Tone(lit, Vector3.Lerp(shade, lit, keep), nails, .08f, 0, 0);
    }

    public static Tone Light(uint color) => new(Rgb(color), Rgb(color), Rgb(color), 0, 0, 1);

    /// <summary>Into a column of a palette's three rows.</summary>
    public readonly void Write(byte[] pixels, int column)
    {
        Put(0, Base, Gloss);
        Put(1, Shade, Sheen);
        Put(2, Tip, Glow);

        void Put(int row, Vector3 color, float alpha) =>
            BitConverter.TryWriteBytes(
                pixels.AsSpan((row * Toon.PaletteSize + column) * 4),
                new Color(color.X, color.Y, color.Z, alpha).Packed
            );
    }

    /// <summary>Darker, a little more saturated, with the hue drawn towards the tint.</summary>
    private static Vector3 ShadeOf(Vector3 color, Vector3 tint)
    {
        var shade = color * tint;
        var grey = new Vector3(Vector3.Dot(shade, new Vector3(.3f, .59f, .11f)));
        return Vector3.Clamp(grey + (shade - grey) * 1.18f, Vector3.Zero, Vector3.One);
    }
}
