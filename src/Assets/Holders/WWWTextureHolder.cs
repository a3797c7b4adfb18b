using System.Collections;
using Vortan.Assets.Bundles;
using Vortan.Data.Files;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;

namespace Vortan.Assets.Holders;

/// <summary>Pictures of notices, by their address. Each is fetched once, however many places show it.</summary>
public sealed class WWWTextureHolder(AssetLoader loader) : HolderBase(loader)
{
    private readonly Dictionary<string, Routine> running = [];
    private readonly Dictionary<string, Sprite> pictures = [];

    /// <summary>Puts the picture into place when it is there. If it cannot be had, the place stays as it is.</summary>
    public Routine RequestSprite(string address, Image image, bool isResize = false)
    {
        return Loader.Run(Steps());

        IEnumerator Steps()
        {
            if (!pictures.ContainsKey(address))
            {
                if (!running.TryGetValue(address, out var fetching) || fetching.IsDone) running[address] = fetching = Loader.Run(Fetch(address));
                yield return fetching;
            }
            if (!pictures.TryGetValue(address, out var picture) || !image.Exists()) yield break;
            (image.Sprite, image.Enabled) = (picture, true);
            if (isResize) image.Owner.Rect.Size = picture.Size;
        }
    }

    public override void DisposeAll(bool isAssetBundleClear)
    {
        pictures.Clear();
        running.Clear();
        base.DisposeAll(isAssetBundleClear);
    }

    private IEnumerator Fetch(string address)
    {
        var download = Loader.World.Service<IDownloads>().Get(address);
        yield return download;
        if (download.Error != null) { Log.Warning($"The picture {address} could not be had: {download.Error}"); yield break; }
        var reading = Task.Run(() => PictureFile.Decode(address, download.Bytes));
        yield return reading;
        if (reading.IsCompletedSuccessfully) pictures[address] = new Sprite(address, reading.Result);
        else Log.Warning($"{address} is no picture.");
    }
}
