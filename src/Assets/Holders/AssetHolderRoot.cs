using System.Collections;
using Vortan.Assets.Sounds;
using Vortan.Core;
using Vortan.Data.Save;
using Vortan.Engine;

namespace Vortan.Assets.Holders;

/// <summary>
/// Everything that must be loaded before a screen or a battle begins: bodies, places, sounds. Holders live as long as the game; what
/// they hold stays until it is released.
/// </summary>
public sealed class AssetHolderRoot : SingletonBehaviour<AssetHolderRoot>
{
    private readonly LocalSaveData.StreamingPath streamed;

    public AssetHolderRoot(AssetLoader loader, LocalSaveData.StreamingPath streamed)
    {
        (this.loader, this.streamed) = (loader, streamed);
        Holders = [commonHolder = new(loader), characterModelHolder = new(loader)];
    }

    public AssetLoader loader { get; }
    public CommonHolder commonHolder { get; }
    public CharacterModelHolder characterModelHolder { get; }
    public WWWTextureHolder infoTextureHolder => WWWTextureHolder.Of(World);

    /// <summary>All that the way back to the title empties.</summary>
    public List<HolderBase> Holders { get; }

    /// <summary>A holder whose assets only a higher part of the program knows. It is made when first asked for.</summary>
    public T Get<T>(Func<AssetLoader, T> create)
        where T : HolderBase
    {
        if (Holders.OfType<T>().FirstOrDefault() is not { } holder)
            Holders.Add(holder = create(loader));
        return holder;
    }

    public void DisposeAllHolder()
    {
        foreach (var holder in Holders)
            holder.DisposeAll(true);
        infoTextureHolder.DestroyAll();
    }

    /// <summary>Where a streamed file lies; empty before it was fetched.</summary>
    public string GetDownloadingStreamingPath(string path) => streamed.GetFullPath(path);

    public IEnumerator StreamingLoading(string path, Action? onFinish = null)
    {
        yield return loader.StreamingLoading(path);
        onFinish?.Invoke();
    }

    /// <summary>Brings a cue sheet to this device and makes its sounds ready.</summary>
    /// <param name="isAhead">The player goes on meanwhile, so no sign is shown.</param>
    public IEnumerator LoadCueSheet(string name, bool isAhead = false)
    {
        yield return loader.StreamingLoading(name, isAhead);
        CueSheetWrapper.RegisterCueSheet(name, GetDownloadingStreamingPath(name));
    }

    public void StopLoadRoutine() => loader.StopLoadRoutine();

    /// <summary>Puts the road together. The program does it once, before the first screen.</summary>
    public static AssetHolderRoot Create(Bundles.AssetBundleManagerVortan manager, LocalSaveData.StreamingPath streamed)
    {
        var owner = new SceneObject("assets");
        owner.Add(manager);
        return owner.Add(new AssetHolderRoot(owner.Add(new AssetLoader(streamed)), streamed));
    }
}
