using System.Collections;
using Vortan.Assets.Bundles;
using Vortan.Data.Master;
using Vortan.Data.Save;
using Vortan.Engine;

namespace Vortan.Assets;

/// <summary>
/// Gets assets out of bundles for holders. Each holder has a pool: the bundles it opened stay open until it releases the pool.
/// Stopped routines leave nothing behind and make no callbacks.
/// </summary>
public sealed class AssetLoader(LocalSaveData.StreamingPath streamed) : Component
{
    public const string StreamingFormat = "StreamingAssetBundles/{0}";

    private readonly Dictionary<string, Dictionary<string, IAssetBundle>> pools = [];
    private readonly Dictionary<string, Routine> streaming = [];

    private static AssetBundleManagerVortan Manager => AssetBundleManagerVortan.Instance;
    private IAssetHost? Host => World.FindService<IAssetHost>();

    public float downloadProgress => Manager.progress;

    public static bool isCashAssetBundle(string path, bool isStreaming = false) =>
        Manager.IsCachedAssetBundle(isStreaming ? string.Format(StreamingFormat, path) : path);

    /// <summary>One asset, or the first of its type when it has no name. A bundle that must be downloaded first shows it.</summary>
    /// <param name="isAhead">The player goes on meanwhile, so no sign is shown.</param>
    public IEnumerator Loading(
        string bundle,
        Type type,
        string asset,
        string pool,
        bool isLoading,
        Action<LoadedAsset?> onLoaded,
        bool isAhead = false
    )
    {
        LoadedAsset? loaded = null;
        if (bundle != "")
        {
            var isCached = Manager.IsCachedAssetBundle(bundle);
            using var shown = !isAhead && (isLoading || !isCached) ? Host?.ShowLoading(!isCached) : null;
            var handle = Open(bundle, pool);
            yield return handle;
            var request = handle.LoadAssetAsync(type, asset);
            yield return request;
            loaded = request.asset;
            if (loaded == null)
                Log.Warning($"No {type.Name} {asset} in the bundle {bundle}.");
        }
        onLoaded(loaded);
    }

    /// <summary>
    /// One asset that is shown as soon as it is loaded, without a pool and without a loading sign. It stays while it is referenced.
    /// Null when it couldn't be loaded.
    /// </summary>
    public static Task<T?> Take<T>(string bundle, string asset = "")
        where T : class
    {
        // Tests of single screens do without pictures.
        if (!AssetBundleManager.IsExist || Manager.LoadAssetBundle(bundle) is not { } handle)
            return Task.FromResult<T?>(null);
        if (handle.isDone && handle.FindHeldAsset(typeof(T), asset) is { } held)
        {
            handle.Dispose();
            return Task.FromResult(held.Value as T);
        }
        var result = new TaskCompletionSource<T?>();
        // A way back through the menus stops the loader's own routines, but pictures on the screen that remains still come.
        Manager.Run(Steps());
        return result.Task;

        IEnumerator Steps()
        {
            T? found = null;
            try
            {
                yield return handle;
                var request = handle.LoadAssetAsync(typeof(T), asset);
                yield return request;
                found = request.asset?.Value as T;
            }
            finally
            {
                handle.Dispose();
                result.SetResult(found);
            }
        }
    }

    public static Task<T?> Take<T>(PictureKey picture)
        where T : class => Take<T>(picture.Bundle, picture.Name);

    /// <summary>Opens a bundle into a pool without taking anything out of it.</summary>
    public IEnumerator LoadingBundleOnly(string bundle, string pool, bool isLoadingView, Action? onFinish)
    {
        using (isLoadingView ? Host?.ShowLoading(!Manager.IsCachedAssetBundle(bundle)) : null)
            yield return Open(bundle, pool);
        onFinish?.Invoke();
    }

    public Routine LoadBundle(string bundle, string pool, bool isLoadingView = true, Action? onFinish = null) =>
        Run(LoadingBundleOnly(bundle, pool, isLoadingView, onFinish));

    /// <summary>Brings a file that is played from the disk, and remembers where it lies. Requests for one file join.</summary>
    /// <param name="isAhead">The player goes on meanwhile, so no sign is shown.</param>
    public IEnumerator StreamingLoading(string path, bool isAhead = false)
    {
        if (path == "")
            yield break;
        var bundle = string.Format(StreamingFormat, path);
        if (streamed.IsContain(path) && Manager.IsCachedAssetBundle(bundle))
            yield break;
        if (!streaming.TryGetValue(path, out var running) || running.IsDone)
            streaming[path] = running = Run(Steps());
        yield return running;

        IEnumerator Steps()
        {
            var isCached = Manager.IsCachedAssetBundle(bundle);
            using var shown = isCached || isAhead ? null : Host?.ShowLoading(isDownload: true);
            using var handle = Manager.LoadAssetBundle(bundle)!;
            yield return handle;
            var place = handle.streamingAssetBundlePath;
            if (streamed.IsContain(path))
                streamed.UpdateFullPath(path, place);
            else if (place != "")
                streamed.AddStreamingData(path, place);
        }
    }

    /// <summary>Brings a bundle to this device ahead of time.</summary>
    public IEnumerator DownloadAssetBundle(string bundle, Action? onFinish = null)
    {
        using (var handle = Manager.LoadAssetBundle(bundle))
            yield return handle;
        onFinish?.Invoke();
    }

    /// <summary>The player has waited for <see cref="dlSize"/> once already.</summary>
    public bool isDlCheckDone { get; set; }

    /// <summary>How many bytes are still to come.</summary>
    public long dlSize => Manager.GetDownloadSizeByLoadAllAssetBundles();

    public Routine LoadAllAssetBundles(Action? onFinish = null) => Manager.LoadAllAssetBundles(onFinish);

    public Routine InitializeAssetBundleManager(string address, LocalSaveData.Common options, Action? onFinish = null)
    {
        ClosePools();
        isDlCheckDone = false;
        return Manager.Initialize(address, options, onFinish);
    }

    public void AssetBundleCacingClear()
    {
        ClosePools();
        Manager.CleanCache();
    }

    /// <summary>Closes bundles that no pool holds, and frees unused memory.</summary>
    public IEnumerator UnloadAsset()
    {
        Manager.CleanOnMemoryCache();
        yield return Task.Run(static () => GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false));
    }

    public void DisposePool(string pool)
    {
        if (!pools.Remove(pool, out var bundles))
            return;
        foreach (var bundle in bundles.Values)
            bundle.Dispose();
    }

    /// <summary>Closes all bundles. Their files stay.</summary>
    public void ClosePools()
    {
        foreach (var pool in pools.Keys.ToArray())
            DisposePool(pool);
        streamed.Clear();
    }

    public void StopLoadRoutine()
    {
        StopAll();
        streaming.Clear();
    }

    private IAssetBundle Open(string bundle, string pool)
    {
        if (!pools.TryGetValue(pool, out var bundles))
            pools[pool] = bundles = [];
        if (!bundles.TryGetValue(bundle, out var handle))
            bundles[bundle] = handle = Manager.LoadAssetBundle(bundle)!;
        return handle;
    }
}
