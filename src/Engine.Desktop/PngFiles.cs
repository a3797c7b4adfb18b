/*
 * Writes a texture's pixels to a PNG file and reads a picture file into a new texture, both as
 * premultiplied RGBA with rows in the order they are stored.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop;

public static class PngFiles
{
    public static void SavePng(this Texture texture, string file)
    {
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            texture.Pixels
        );
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        // The full path gives even a bare file name a folder.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, data.ToArray());
    }

    /// <summary>Null when there is no such picture or it cannot be read.</summary>
    public static Texture? ReadPng(string file, string name)
    {
        if (!File.Exists(file))
            return null;
        // The codec goes by the content, not the file's ending, and is null if it knows no such
        // format.
        using var codec = SKCodec.Create(file);
        if (codec == null)
            return null;
        var texture = new Texture(name, codec.Info.Width, codec.Info.Height);
        var format = new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        unsafe
        {
            // Pinned, because the codec writes straight into the array. A file cut short does not
            // count as success and also gives null.
            fixed (byte* pixels = texture.Pixels)
                return codec.GetPixels(format, (nint)pixels) == SKCodecResult.Success ? texture : null;
        }
    }
}
