/*
 * Encodes a texture's premultiplied rgba pixels as PNG and writes them to disk, replacing an
 * existing file.
 */
using SkiaSharp;

namespace Vortan.Engine.Drawing;

public static class PngFiles
{
    public static void SavePng(this Texture texture, string file)
    {
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            texture.Pixels
        );
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        // A bare name such as a.png has an empty folder part, on which CreateDirectory throws, so
        // the path is made full first.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, data.ToArray());
    }
}
