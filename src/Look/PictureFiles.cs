using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Look;

/// <summary>Pictures that come from outside, as files of the usual kinds.</summary>
public static class PictureFiles
{
    private const int MostPixels = 4096 * 4096;

    /// <summary>Null when the bytes are no picture, or one that is too large to show.</summary>
    public static Texture? Read(byte[] file, string name)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec == null || (long)codec.Info.Width * codec.Info.Height > MostPixels) return null;
        using var bitmap = new SKBitmap(new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        return codec.GetPixels(bitmap.Info, bitmap.GetPixels()) == SKCodecResult.Success ? new Texture(name, bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray()) : null;
    }
}
