using Vortan.Engine.Drawing;
using Vortan.Engine.Input;

namespace Vortan.Game.Devices;

/// <summary>Photos of the game. Put it on the camera that takes them.</summary>
public sealed class ScreenShot : Component
{
    private const long LeastFreeMB = 300;

    public Texture CaptureScreen() => CaptureScreen(Get<Camera>()!);

    public Texture CaptureScreen(Camera camera)
    {
        var size = InputQueue.Of(World).ScreenSize;
        return CaptureScreen(camera, (int)size.X, (int)size.Y);
    }

    public Texture CaptureScreen(Camera camera, int width, int height) => World.Service<IPhotographer>().Take(camera, width, height);

    /// <summary>Lays one picture over another of the same size. Where anything lies, nothing shines through the whole.</summary>
    public static Texture Synthesis(Texture baseTex, Texture addTex)
    {
        if ((baseTex.Width, baseTex.Height) != (addTex.Width, addTex.Height))
            throw new ArgumentException($"{addTex} does not fit {baseTex}.");
        var both = new Texture("photo", baseTex.Width, baseTex.Height, [.. baseTex.Pixels]);
        for (var at = 0; at < both.Pixels.Length; at += 4)
        {
            var alpha = addTex.Pixels[at + 3];
            if (alpha == 0)
                continue;
            // Colours are multiplied by their alpha already.
            for (var i = at; i < at + 3; i++)
                both.Pixels[i] = (byte)
                    Math.Min(byte.MaxValue, addTex.Pixels[i] + baseTex.Pixels[i] * (byte.MaxValue - alpha) / byte.MaxValue);
            both.Pixels[at + 3] = byte.MaxValue;
        }
        return both;
    }

    /// <summary>Room where the player's files lie.</summary>
    public static long GetAvailableStorageMB() => new DriveInfo(World.Current.Service<IPlatform>().DataFolder).AvailableFreeSpace >> 20;

    public static bool IsAvailableStorageToSavePhoto() => GetAvailableStorageMB() > LeastFreeMB;
}
