using Vortan.Engine;

namespace Vortan.Assets.Bundles;

/// <summary>
/// A requested bundle. The object exists at once, can be waited for, and always finishes, also when the bundle couldn't be loaded.
/// All requests for the same bundle share one object; each disposes of it once.
/// </summary>
public interface IAssetBundle : IWait, IDisposable
{
    /// <summary>The name without variant.</summary>
    string assetBundleName { get; }
    string assetBundleNameWithVariant { get; }
    bool isDone { get; }
    float progress { get; }

    /// <summary>Where the file of a streaming bundle lies; empty when it could not be had.</summary>
    string streamingAssetBundlePath { get; }

    LoadedAsset? LoadAsset(Type type, string name = "");

    /// <summary>An asset that is already in use elsewhere, without unpacking anything.</summary>
    LoadedAsset? FindHeldAsset(Type type, string name = "");

    /// <summary>Unpacks on another thread.</summary>
    IAssetBundleRequest LoadAssetAsync(Type type, string name = "");
}

public interface IAssetBundleRequest : IWait
{
    /// <summary>Null when the bundle has no such asset.</summary>
    LoadedAsset? asset { get; }
}

internal sealed class AssetBundleRequestPlayer(Task<LoadedAsset?> loading) : IAssetBundleRequest
{
    public bool IsDone => loading.IsCompleted;
    public LoadedAsset? asset => loading.IsCompletedSuccessfully ? loading.Result : null;
}

internal sealed class AssetBundlePlayer(string name, AssetBundlePlayer[] needs, Action<AssetBundlePlayer> onDispose) : IAssetBundle
{
    private volatile float done;

    public string assetBundleName => AssetBundleUtility.BaseOf(name);
    public string assetBundleNameWithVariant => name;
    public bool IsStreaming { get; } = AssetBundleUtility.IsStreamingAssetBundle(name);
    public uint FileSize { get; set; }

    /// <summary>Bundles that must be open while this one is.</summary>
    public AssetBundlePlayer[] Needs => needs;
    public int ReferenceCount { get; set; }

    public bool isDone { get; private set; }
    public bool IsDone => isDone;
    public float progress
    {
        get => done;
        set => done = value;
    }
    public Bundle? Bundle { get; private set; }
    public string streamingAssetBundlePath { get; private set; } = "";

    /// <summary>Set as soon as the file was fetched and opened, or that was given up.</summary>
    public BundleResult? Result { get; set; }
    public bool IsFetching { get; set; }
    public event Action<IAssetBundle>? Finished;

    public void Finish(string path)
    {
        (isDone, progress) = (true, 1);
        Bundle = Result?.Bundle;
        if (IsStreaming && Result is { IsGood: true })
            streamingAssetBundlePath = path;
        var listeners = Finished;
        Finished = null;
        listeners?.Invoke(this);
    }

    /// <summary>What was taken out of the bundle stays usable.</summary>
    public void Unload() => (Bundle, Result, streamingAssetBundlePath) = (null, null, "");

    public LoadedAsset? LoadAsset(Type type, string asset = "") => Bundle?.Load(type, asset);

    public LoadedAsset? FindHeldAsset(Type type, string asset = "") => Bundle?.FindHeld(type, asset);

    public IAssetBundleRequest LoadAssetAsync(Type type, string asset = "")
    {
        var bundle = Bundle;
        return new AssetBundleRequestPlayer(
            bundle == null ? Task.FromResult<LoadedAsset?>(null) : Task.Run(() => bundle.Load(type, asset))
        );
    }

    public void Dispose() => onDispose(this);
}
