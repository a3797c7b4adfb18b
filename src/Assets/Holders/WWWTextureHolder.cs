using Vortan.Assets.Bundles;
using Vortan.Data.Files;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

/// <summary>Pictures of notices and pages, by their address. Each is fetched once, however many places show it.</summary>
public sealed class WWWTextureHolder
{
    /// <summary>The server may still be painting: then a later request finds the picture ready.</summary>
    private const int Tries = 3;

    private readonly Dictionary<string, Task<Sprite?>> pictures = [];

    public static WWWTextureHolder Of(World world)
    {
        if (world.FindService<WWWTextureHolder>() is { } holder)
            return holder;
        world.AddService(holder = new WWWTextureHolder());
        return holder;
    }

    /// <summary>Null when it could not be had; the next request then tries again.</summary>
    public Task<Sprite?> RequestSprite(string address)
    {
        if (!pictures.TryGetValue(address, out var known) || known is { IsCompletedSuccessfully: true, Result: null })
            pictures[address] = known = Read(World.Current.Service<IDownloads>(), address);
        return known;
    }

    /// <summary>Pictures still on screen stay alive.</summary>
    public void DestroyAll() => pictures.Clear();

    private static async Task<Sprite?> Read(IDownloads downloads, string address)
    {
        Download download;
        var tries = 0;
        do
        {
            download = downloads.Get(address);
            await download.Ended.ConfigureAwait(false);
        } while (download is { Error: not null, Status: 0 } && ++tries < Tries);
        try
        {
            if (download.Error == null)
                return new Sprite(address, PictureFile.Decode(address, download.Bytes));
            Log.Warning($"The picture {address} could not be had: {download.Error}");
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"The picture {address} cannot be shown: {error.Message}");
        }
        return null;
    }
}
