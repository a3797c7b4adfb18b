using Vortan.Engine;

namespace Vortan.Assets.Bundles;

/// <summary>
/// The bundles on this device: a folder of files under hashed names, and the index that says which version each one is. Only
/// what the index lists is used, and it lists a file after its content was checked. Usable on any thread.
/// </summary>
public sealed class BundleStore
{
    private const string indexName = "index";
    private const int MostFailures = 3;

    private readonly Lock gate = new(),
        writing = new();
    private readonly AssetBundleCache index = new();
    private readonly string folder,
        indexPath;
    private Task? saving;
    private bool isDirty;
    private int failures;

    /// <summary>Told on another thread of each failed save of the index.</summary>
    public Action<Exception>? SaveFailed { get; set; }

    /// <param name="dataFolder">Where this player's files lie. Nothing outside it is ever deleted.</param>
    public BundleStore(string dataFolder)
    {
        folder = AssetBundleUtility.GetTemporaryCachePath(Path.GetFullPath(dataFolder));
        indexPath = Path.Combine(folder, indexName);
        index.LoadFile(indexPath);
        Directory.CreateDirectory(folder);
    }

    /// <summary>The index could not be written several times in a row: whatever comes now would be lost at the next start.</summary>
    public bool IsSaveErrorOfCacheInfo
    {
        get
        {
            lock (gate)
                return failures > MostFailures;
        }
    }

    public void ResetSaveErrorOfCacheInfo()
    {
        lock (gate)
            failures = 0;
    }

    public long Size
    {
        get
        {
            lock (gate)
                return index.GetInfos().Sum(i => (long)i.size);
        }
    }

    public string PathOf(string bundle) => Path.Combine(folder, AssetBundleUtility.FileNameOf(bundle));

    public Hash128 HashOf(string bundle)
    {
        lock (gate)
            return AssetBundleUtility.GetHash128(index.GetInfo(bundle)?.hash);
    }

    public void Set(string bundle, AssetBundleCache.Info info)
    {
        lock (gate)
        {
            if (index.GetInfo(bundle) is { } known && known.IsSame(info))
                return;
            index.SetInfo(bundle, info);
        }
        Save();
    }

    /// <summary>Forgets a bundle whose file is no good. The next save tells the file.</summary>
    public void Remove(string bundle)
    {
        lock (gate)
            index.RemoveInfo(bundle);
    }

    /// <summary>Ends when everything that was changed until now is on the disk, or cannot get there.</summary>
    public Task Flush()
    {
        lock (gate)
            return saving ?? Task.CompletedTask;
    }

    /// <summary>Forgets and deletes whatever the catalogue no longer lists.</summary>
    public Task Keep(IReadOnlyCollection<string> bundles)
    {
        // Listed at once: files that come from now on are not looked at.
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder) : [];
        return Task.Run(() =>
        {
            lock (gate)
                if (index.RemoveInfoExcept(bundles) > 0)
                    isDirty = true;
            Save(onlyIfDirty: true);
            if (!IsOurs())
                return;
            var kept = bundles.Select(AssetBundleUtility.FileNameOf).Append(indexName).ToHashSet();
            foreach (var file in files)
                if (!kept.Contains(Path.GetFileName(file)))
                    Delete(file);
        });
    }

    /// <summary>Deletes all bundles of this player.</summary>
    public void Wipe()
    {
        lock (writing)
        {
            lock (gate)
                index.Clear();
            if (IsOurs())
            {
                try
                {
                    Directory.Delete(folder, recursive: true);
                }
                catch (Exception error) when (error is IOException or UnauthorizedAccessException)
                {
                    Log.Warning($"Some bundles could not be deleted: {error.Message}");
                }
            }
            Directory.CreateDirectory(folder);
        }
        Save();
    }

    public void Delete(string bundleFile)
    {
        // An index is written to a separate file, next to the old one.
        lock (writing)
        {
            try
            {
                File.Delete(bundleFile);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{Path.GetFileName(bundleFile)} could not be deleted: {error.Message}");
            }
        }
    }

    /// <summary>A folder that leads elsewhere may hold files that are not the game's.</summary>
    private bool IsOurs()
    {
        var place = new DirectoryInfo(Path.TrimEndingDirectorySeparator(folder));
        if (!place.Exists)
            return false;
        if (place.LinkTarget == null)
            return true;
        Log.Warning("The folder for bundles is a link to another place: nothing in it is deleted.");
        return false;
    }

    private void Save(bool onlyIfDirty = false)
    {
        lock (gate)
        {
            if (onlyIfDirty && !isDirty)
                return;
            isDirty = true;
            // A burst of bundles leads to one or two writes: the running one and the next.
            if (saving is not { IsCompleted: false })
                saving = Task.Run(SaveAll);
        }
    }

    private void SaveAll()
    {
        var snapshot = new AssetBundleCache();
        while (true)
        {
            lock (gate)
            {
                if (!isDirty)
                {
                    saving = null;
                    return;
                }
                isDirty = false;
                index.CopyTo(snapshot);
            }
            try
            {
                lock (writing)
                    snapshot.SaveFile(indexPath);
                ResetSaveErrorOfCacheInfo();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error("Cache info save error", error);
                SaveFailed?.Invoke(error);
                lock (gate)
                {
                    if (failures++ <= MostFailures)
                        isDirty = true;
                    else if (!isDirty)
                    {
                        saving = null;
                        return;
                    }
                }
            }
        }
    }
}
