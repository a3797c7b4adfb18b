/*
 * Turns a texture into one byte of sampling flags followed by a PNG or WebP picture, and back.
 * Read takes that byte off and hands the rest to the private Decode; the public Decode takes a
 * bare picture and treats it as smooth, without repeat or mipmaps. Both ways use the pixel layout
 * from Form.
 */
using SkiaSharp;

namespace Vortan.Engine.Drawing;

/// <summary>Textures as parts of stored files: photographs of the world lose a little, icons and tables of colours nothing.</summary>
public static class PictureFile
{
    /// <summary>
    /// LargestExact is an area, not a side: 600 × 150 pixels still count as small.
    /// </summary>
    private const int LargestExact = 300 * 300,
        Quality = 90,
        LargestSide = 8192;

    /// <summary>
    /// These values are written into files, so changing one would misread files that exist already.
    /// </summary>
    [Flags]
    private enum Manner : byte
    {
        None,
        Smooth = 1,
        Repeat = 2,
        Mipmaps = 4,
    }

    /// <summary>
    /// The quality matters only for WebP, that is for smooth textures above LargestExact.
    /// </summary>
    public static byte[] Write(Texture texture, int quality = Quality)
    {
        var manner = (texture.Smooth ? Manner.Smooth : 0) | (texture.Repeat ? Manner.Repeat : 0) | (texture.Mipmaps ? Manner.Mipmaps : 0);
        using var pixels = SKImage.FromPixelCopy(Form(texture.Width, texture.Height), texture.Pixels);
        // Textures drawn without smoothing stay exact at any size, since their single pixels
        // count.
        var isExact = !texture.Smooth || texture.Width * texture.Height <= LargestExact;
        using var packed = isExact ? pixels.Encode(SKEncodedImageFormat.Png, 100) : pixels.Encode(SKEncodedImageFormat.Webp, quality);
        return [(byte)manner, .. packed.AsSpan()];
    }

    /// <exception cref="InvalidDataException"/>
    public static Texture Read(string name, ReadOnlySpan<byte> file)
    {
        if (file.IsEmpty)
            throw new InvalidDataException($"{name} is empty.");
        return Decode(name, file[1..], (Manner)file[0]);
    }

    /// <summary>A picture of any usual kind.</summary>
    /// <exception cref="InvalidDataException"/>
    public static Texture Decode(string name, ReadOnlySpan<byte> picture) => Decode(name, picture, Manner.Smooth);

    private static Texture Decode(string name, ReadOnlySpan<byte> picture, Manner manner)
    {
        using var packed = SKData.CreateCopy(picture);
        using var codec = SKCodec.Create(packed) ?? throw new InvalidDataException($"{name} is no picture.");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        // Tested before the array is made: at the largest size it takes 8192 × 8192 × 4 =
        // 268,435,456 bytes, which still fits an int.
        if (width is < 1 or > LargestSide || height is < 1 or > LargestSide)
            throw new InvalidDataException($"{name} has {width} × {height} pixels.");
        var pixels = new byte[width * height * 4];
        unsafe
        {
            // The array is pinned while the codec writes to its address. Any result but Success, a
            // picture cut short included, is refused.
            fixed (byte* target = pixels)
                if (codec.GetPixels(Form(width, height), (nint)target) != SKCodecResult.Success)
                    throw new InvalidDataException($"{name} is damaged.");
        }
        return new Texture(name, width, height, pixels)
        {
            Smooth = manner.HasFlag(Manner.Smooth),
            Repeat = manner.HasFlag(Manner.Repeat),
            Mipmaps = manner.HasFlag(Manner.Mipmaps),
            IsStill = true,
        };
    }

    private static SKImageInfo Form(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
}
