using Vortan.Engine.Drawing;
using ZXing;
using ZXing.Common;
using ZXing.QrCode;
using ZXing.QrCode.Internal;

namespace Vortan.Game.Friends;

/// <summary>Turns the short texts of <see cref="QRCodeAnalyzer"/> into pictures, and pictures of any origin back.</summary>
public static class QRCodeManager
{
    public const string NoCode = "-1";

    /// <summary>One pixel for each module. A third of the code may be hidden, as by the kite in its middle.</summary>
    /// <param name="scale">Pixels for each module, for a picture that leaves the game.</param>
    public static Texture Create(string text, int scale = 1)
    {
        var options = new QrCodeEncodingOptions { ErrorCorrection = ErrorCorrectionLevel.H };
        var modules = new QRCodeWriter().encode(text, BarcodeFormat.QR_CODE, 0, 0, options.Hints);
        var size = modules.Width * scale;
        var picture = new Texture("code", size, size) { Smooth = false };
        for (var at = 0; at < size * size; at++)
        {
            var isDark = modules[at % size / scale, at / size / scale];
            picture.Pixels.AsSpan(at * 4, 3).Fill(isDark ? (byte)0 : byte.MaxValue);
            picture.Pixels[at * 4 + 3] = byte.MaxValue;
        }
        return picture;
    }

    /// <returns>What the picture says, or <see cref="NoCode"/>. Other kinds of codes are none.</returns>
    public static string Read(Texture? picture)
    {
        if (picture == null)
            return NoCode;
        var reader = new BarcodeReaderGeneric
        {
            AutoRotate = true,
            Options = new DecodingOptions { PossibleFormats = [BarcodeFormat.QR_CODE], TryHarder = true },
        };
        try
        {
            return reader.Decode(picture.Pixels, picture.Width, picture.Height, RGBLuminanceSource.BitmapFormat.RGBA32)?.Text ?? NoCode;
        }
        catch (Exception)
        {
            // The reader throws on codes whose content is no text, mostly a NullReferenceException.
            return NoCode;
        }
    }
}
