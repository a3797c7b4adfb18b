/*
 * Turns a request for a bundle name into one shared, reference-counted object and drives it
 * through a queue run by frame routines. LoadAssetBundle finds or creates the object; Work moves
 * it from waiting to running, where Prepare fetches and opens it on a worker thread, and Finish
 * records it in the store and tells those who wait. Names, sizes, hashes and needs come from the
 * catalogue, so LoadRootManifest should run first, after baseURL is set; while it is listing,
 * nothing leaves the waiting queue. Counts, queues and the catalogue are changed by the routines
 * and public calls, and only file and network work goes to other threads.
 */
using System.Collections;
using Vortan.Core;
using Vortan.Engine;

namespace Vortan.Assets.Bundles;

/// <summary>
/// Brings bundles from the server or from this device, opens them and shares them among all who ask. Several are fetched at a
/// time; they get done in the order in which they were asked for, what a bundle needs before the bundle itself.
/// </summary>
public class AssetBundleManager(BundleStore store, BundleDownloads downloads) : SingletonBehaviour<AssetBundleManager>
{
    /// <summary>
    /// Attempts 0 to 2 are repeated silently; from the fourth failure on, the host is asked each
    /// time. The second number is how many bundles beyond the download limit may be running,
    /// counting those already fetched that wait for their turn: 3 + 10 = 13 with the default.
    /// </summary>
    private const int kAutoRetryCount = 3,
        kParallelDownloadsMaxExceed = 10;

    /// <summary>All open bundles, by name with variant.</summary>
    private readonly Dictionary<string, AssetBundlePlayer> items = [];
    /// <summary>
    /// Items wait here until Start takes them. Membership of running also tells Prepare and Ask
    /// whether an item is still wanted, since CleanAllAssetBundle empties both queues.
    /// </summary>
    private readonly Queue<AssetBundlePlayer> waiting = new(),
        running = new();
    /// <summary>
    /// The first holds all items since Work last began, finished ones too, so that progress does
    /// not jump back when one is done. The second is the memory of open bundles: each entry owns
    /// one hold.
    /// </summary>
    private readonly List<AssetBundlePlayer> counted = [],
        kept = [];
    private Routine? work;
    private AssetBundleCatalog? catalog;
    private IReadOnlyList<string>? wishes;
    /// <summary>
    /// The first stops Finish from keeping bundles open, the second stops Start from taking new
    /// ones.
    /// </summary>
    private bool isBulk,
        isListing;

    /// <summary>Ends with a slash.</summary>
    public string baseURL { get; set; } = "";
    /// <summary>
    /// Must be at least 1: Start takes an item only while fewer than this many are fetching, so at
    /// 0 the queue would stand still.
    /// </summary>
    public int parallelDownloadsCount { get; set; } = 3;
    public AssetBundleCrypto Crypto { get; init; } = AssetBundleCrypto.Standard;

    /// <summary>Stands in for bundles that no catalogue lists. Without it they are asked of the server, which has them no more than the catalogue.</summary>
    public Func<string, Bundle>? Placeholder { get; init; }

    public int contentsVersion => catalog?.contentsVersion ?? 0;
    public uint contentsHash => catalog?.contentsHash ?? 0;
    public float progress { get; private set; }
    public bool ready => baseURL != "" && catalog != null;

    /// <summary>Variants in order of preference. Bundles that have some are opened again when it changes.</summary>
    public IReadOnlyList<string>? variants
    {
        get => wishes;
        set
        {
            // An equal list in another object counts as no change, so open bundles are not closed
            // for nothing.
            if (wishes == value || wishes != null && value != null && wishes.SequenceEqual(value))
                return;
            wishes = value;
            // Only the memory's holds are given up. A bundle that a caller still holds stays open
            // under its old variant name, while new requests resolve to the new one.
            CleanOnMemoryCache(item => catalog?.GetAllAssetBundlesWithVariant(item.assetBundleName).Any() == true);
        }
    }

    /// <summary>
    /// Looked up on each use. Without a host no progress is shown, and Ask leaves its caller with
    /// Ignore.
    /// </summary>
    protected IAssetHost? Host => World.FindService<IAssetHost>();

    protected override void OnCreate()
    {
        base.OnCreate();
        var world = World;
        // The store may report from another thread, so the report is posted to the main one. World
        // is read beforehand, here, and not inside the callback.
        store.SaveFailed = error => world.MainThread.Post(() => ReportUnsavedIndex(error));
    }

    // --- Catalogue ---

    /// <summary>Fetches the list of all bundles. When that is given up, there is none, and everything counts as unlisted.</summary>
    public Routine LoadRootManifest(Action? onFinished = null)
    {
        // Checked outside the iterator, so the caller gets the exception at once and not when the
        // routine first runs.
        if (baseURL == "")
            throw new InvalidOperationException("Nobody told where the bundles are.");
        return Run(Steps());

        IEnumerator Steps()
        {
            (catalog, isListing) = (null, true);
            try
            {
                // A retry chosen by the host raises attempt further, so after that each new
                // failure asks again without silent repeats.
                for (var attempt = 0; catalog == null; attempt++)
                {
                    var fetching = Task.Run(() =>
                        FetchCatalog(baseURL + AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName))
                    );
                    yield return fetching;
                    (var result, catalog) = fetching.Result;
                    if (catalog != null || attempt < kAutoRetryCount)
                        continue;
                    var answer = DownloadErrorHandling.Ignore;
                    yield return Ask(AssetBundleUtility.RootName, result, given => answer = given);
                    if (answer != DownloadErrorHandling.Retry)
                        break;
                }
            }
            finally
            {
                // Reset even when the routine fails, or the queue would never start another
                // bundle.
                isListing = false;
            }
            // Skipped without a catalogue, so a failed fetch does not decide what the store keeps.
            // The callback below runs in both cases; callers learn the outcome from ready.
            if (catalog != null)
                yield return store.Keep(catalog.GetAllAssetBundles());
            onFinished?.Invoke();
        }
    }

    private async Task<(BundleResult, AssetBundleCatalog?)> FetchCatalog(string url)
    {
        var (result, bytes) = await downloads.Get(url).ConfigureAwait(false);
        if (!result.IsGood)
            return (result, null);
        // An answer that downloads well but holds no readable catalogue becomes a CRCMismatch, so
        // that it is retried and reported like a damaged file.
        try
        {
            var found = StoredBundle.Open(bytes).Load<AssetBundleCatalog>(AssetBundleCatalog.AssetName);
            return (found == null ? result with { Error = BundleErrors.CRCMismatch } : result, found);
        }
        catch (InvalidDataException error)
        {
            Log.Error("The catalogue of bundles cannot be read", error);
            return (result with { Error = BundleErrors.CRCMismatch }, null);
        }
    }

    /// <summary>The name of the bundle that serves this player, lower case, with its variant.</summary>
    protected string ApplyVariantName(string name)
    {
        // The result is the key used in items, the store and file names, so each public entry
        // passes names through here first. Applying it to a name that already has a variant is
        // allowed: the catalogue looks variants up by base name.
        name = name.ToLowerInvariant();
        return wishes == null
            ? name
            : AssetBundleUtility.ApplyVariantName(name, catalog?.GetAllAssetBundlesWithVariant(name) ?? [], wishes);
    }

    // --- Bundles ---

    /// <returns>Null for an empty name.</returns>
    public IAssetBundle? LoadAssetBundle(string name, Action<IAssetBundle>? onFinished = null)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        // Each call adds a hold, even when the bundle is already there, and all callers share the
        // same object. So it must be disposed once for each call.
        var item = Take(ApplyVariantName(name));
        // For a finished bundle the callback runs here, before the method returns; otherwise
        // Finish runs it in a later frame, also when loading failed.
        if (item.isDone)
            onFinished?.Invoke(item);
        else if (onFinished != null)
            item.Finished += onFinished;
        return item;
    }

    /// <summary>Lies on this device as the catalogue wants it. What the catalogue does not list needs no download either.</summary>
    public bool IsCachedAssetBundle(string name) => IsCached(ApplyVariantName(name));

    /// <summary>
    /// Needs are added and then made distinct, so a shared one counts once: two missing bundles of
    /// 10 that both need a missing one of 5 give 25, not 30.
    /// </summary>
    public long GetDownloadSize(IEnumerable<string> names) =>
        names.Select(ApplyVariantName).SelectMany(name => NeedsOf(name).Append(name)).Distinct().Where(name => !IsCached(name)).Sum(SizeOf);

    public long GetDownloadSizeByLoadAllAssetBundles() => AllNames().Where(name => !IsCached(name)).Sum(SizeOf);

    public long GetCacheSize() => store.Size;

    /// <summary>Brings every bundle to this device. Each is checked and closed again.</summary>
    public Routine LoadAllAssetBundles(Action? onFinished = null)
    {
        return Run(Steps());

        IEnumerator Steps()
        {
            var missing = AllNames()
                .Where(name => !IsCached(name))
                .OrderByDescending(name => NeedsOf(name).Length)
                .ThenByDescending(SizeOf)
                .ToArray();
            var left = missing.Length;
            // Without this each bundle would join the open ones in kept, and the whole world would
            // end up in memory.
            isBulk = true;
            try
            {
                foreach (var name in missing)
                    LoadAssetBundle(
                        name,
                        item =>
                        {
                            // Also called for bundles that failed or were dropped by
                            // CleanAllAssetBundle, so left reaches 0 in these cases too and the
                            // loop below ends.
                            left--;
                            item.Dispose();
                        }
                    );
                while (left > 0)
                    yield return null;
            }
            finally
            {
                isBulk = false;
            }
            onFinished?.Invoke();
        }
    }

    /// <summary>Closes bundles that are no longer held.</summary>
    public void CleanOnMemoryCache() => CleanOnMemoryCache(static _ => true);

    /// <summary>Forgets every bundle, also those still loading: code waiting for one continues without it.</summary>
    public void CleanAllAssetBundle()
    {
        kept.Clear();
        isBulk = false;
        // Copied before the queues are emptied, and finished only at the very end. Callbacks may
        // request bundles again, and by then they must find no old object in items and no old
        // entry in the queues.
        var unfinished = running.Concat(waiting).ToArray();
        running.Clear();
        waiting.Clear();
        // Unloads whatever the count, since callers may still hold these items. Their later
        // releases are harmless to new items of the same name because Drop compares the objects.
        foreach (var item in items.Values)
            item.Unload();
        items.Clear();
        foreach (var item in unfinished)
            item.Finish("");
    }

    /// <summary>Deletes every bundle from this device.</summary>
    public void CleanCache()
    {
        CleanAllAssetBundle();
        store.Wipe();
    }

    /// <summary>
    /// One name for each family of variants: names are cut to their base, made distinct, then given
    /// the variant that serves this player.
    /// </summary>
    private IEnumerable<string> AllNames() =>
        (catalog?.GetAllAssetBundles() ?? []).Select(AssetBundleUtility.BaseOf).Distinct().Select(ApplyVariantName);

    /// <summary>
    /// The catalogue answers an index out of range with an empty name, which is left out here.
    /// Needs get their variant as well, so two of them can become the same name.
    /// </summary>
    private string[] NeedsOf(string name) =>
        [.. (catalog?.GetAllDependencies(name) ?? []).Where(static need => need != "").Select(ApplyVariantName)];

    private long SizeOf(string name) => catalog?.GetAssetBundleFileSize(name) ?? 0;

    private Hash128 HashOf(string name) => catalog?.GetAssetBundleHash(name) ?? default;

    /// <summary>
    /// For an unlisted name the catalogue's side is the default hash, so a name the store has no
    /// hash for either counts as cached.
    /// </summary>
    private bool IsCached(string name) => store.HashOf(name) == HashOf(name);

    private bool IsListed(string name) => HashOf(name).IsValid;

    /// <summary>
    /// An unlisted name thus goes to the server only when there is no Placeholder to stand in for
    /// it.
    /// </summary>
    private bool MustFetch(string name) => !IsCached(name) || !IsListed(name) && Placeholder == null;

    private AssetBundlePlayer Take(string name)
    {
        var item = Find(name);
        Hold(item);
        return item;
    }

    /// <summary>The bundle's one object. A new one joins the queue, behind all that it needs.</summary>
    private AssetBundlePlayer Find(string name)
    {
        if (items.TryGetValue(name, out var item))
            return item;
        // Needs are found, and so queued, before the bundle itself. As running is finished from
        // its head only, they are done when the bundle is.
        AssetBundlePlayer[] needs = [.. NeedsOf(name).Where(need => need != name).Distinct().Select(Find)];
        items[name] = item = new AssetBundlePlayer(name, needs, Release) { FileSize = (uint)SizeOf(name) };
        // This is the queue's own hold, released at the end of Finish. It keeps the item alive
        // even if every caller lets go while it loads.
        Hold(item);
        counted.Add(item);
        waiting.Enqueue(item);
        // One Work routine serves all requests; a new one starts only when there is none or the
        // last has ended.
        if (work is not { IsDone: false })
            work = Run(Work());
        return item;
    }

    /// <summary>Callers, the queue and the memory of open bundles hold a bundle together with all that it needs.</summary>
    private static void Hold(AssetBundlePlayer item)
    {
        // Needs holds the deep list, so one level is enough. Example, A needs B: queueing B gives
        // B 1; queueing A gives A 1, B 2; the caller's hold gives A 2, B 3. When both have
        // finished and are kept, the counts are the same again. The caller's release leaves A 1, B
        // 2, and emptying the memory brings both to 0.
        item.ReferenceCount++;
        foreach (var need in item.Needs)
            need.ReferenceCount++;
    }

    private void Release(AssetBundlePlayer item)
    {
        // One release too many must not reach the needs, whose counts may belong to other bundles.
        if (item.ReferenceCount < 1)
            return;
        Drop(item);
        foreach (var need in item.Needs)
            Drop(need);
    }

    private void Drop(AssetBundlePlayer item)
    {
        if (item.ReferenceCount < 1 || --item.ReferenceCount > 0)
            return;
        // After CleanAllAssetBundle a new item may have the same name; an old one that is released
        // late must not take it out.
        if (items.GetValueOrDefault(item.assetBundleNameWithVariant) == item)
            items.Remove(item.assetBundleNameWithVariant);
        item.Unload();
    }

    private void CleanOnMemoryCache(Func<AssetBundlePlayer, bool> test)
    {
        // Copied first, because the loop removes from the list it walks.
        foreach (var item in kept.Where(test).ToArray())
        {
            kept.Remove(item);
            Release(item);
        }
    }

    // --- The queue ---

    private IEnumerator Work()
    {
        progress = 0;
        Host?.ShowProgress(0);
        // Callers request several bundles in one frame.
        yield return null;
        while (waiting.Count + running.Count > 0)
        {
            Start();
            // Only the head may finish. If A, B and C run and C is ready first, it stays until A
            // and B have a result.
            while (running.TryPeek(out var first) && first.Result != null)
                Finish(running.Dequeue());
            // Fills the places that finished items have just left, without losing a frame.
            Start();
            UpdateProgress();
            yield return null;
        }
        UpdateProgress();
        counted.Clear();
    }

    private void Start()
    {
        // Counted anew, because Prepare clears IsFetching when a download ends and sets it again
        // for a retry. An item that waits for the host's answer therefore takes no download place.
        var fetching = running.Count(static item => item.IsFetching);
        while (
            !isListing
            && fetching < parallelDownloadsCount
            && running.Count < parallelDownloadsCount + kParallelDownloadsMaxExceed
            && waiting.TryDequeue(out var item)
        )
        {
            running.Enqueue(item);
            // Requests made before the catalogue arrived didn't know the size.
            item.FileSize = (uint)SizeOf(item.assetBundleNameWithVariant);
            // Assigned on purpose within the condition: the flag must be set before Prepare runs,
            // as the next count depends on it.
            if (item.IsFetching = MustFetch(item.assetBundleNameWithVariant))
                fetching++;
            Run(Prepare(item));
        }
    }

    private void Finish(AssetBundlePlayer item)
    {
        var name = item.assetBundleNameWithVariant;
        // Recorded before listeners are told, so one that asks IsCachedAssetBundle gets the new
        // state. Unlisted bundles have no valid hash and are not recorded; a valid one proves that
        // there is a catalogue.
        if (item.Result is { IsGood: true } && HashOf(name) is { IsValid: true } hash)
            store.Set(
                name,
                new AssetBundleCache.Info
                {
                    hash = AssetBundleUtility.GetUintArray(hash),
                    crc = catalog!.GetAssetBundleCrc(name),
                    size = item.FileSize,
                }
            );
        // A screen that returns finds its bundles open. Deciphered ones are closed as soon as they are unused.
        if (!isBulk && item.Result is { IsGood: true } && !AssetBundleCrypto.IsCrypto(name))
        {
            kept.Add(item);
            // Taken before the queue's hold is released below, or a bundle whose callers have all
            // gone would be unloaded here.
            Hold(item);
        }
        item.Finish(store.PathOf(name));
        Release(item);
    }

    /// <summary>
    /// Weighted by size: with one bundle of 100 done and one of 300 halfway, (100 + 150) / 400 =
    /// 0.625. A total of 0, as with only unlisted bundles, gives 0.
    /// </summary>
    private void UpdateProgress()
    {
        ulong total = 0,
            done = 0;
        foreach (var item in counted)
        {
            total += item.FileSize;
            done += item.isDone ? item.FileSize : (ulong)(Math.Clamp(item.progress, 0, 1) * item.FileSize);
        }
        progress = total == 0 ? 0 : Math.Min(1, (float)done / total);
        Host?.ShowProgress(progress);
    }

    /// <summary>Fetches and opens one bundle, and ends only with a result.</summary>
    private IEnumerator Prepare(AssetBundlePlayer item)
    {
        var name = item.assetBundleNameWithVariant;
        // A streamed bundle is used as a file, which a substitute in memory cannot give, so it
        // gets an error instead. Neither case is retried.
        if (!IsListed(name) && Placeholder is { } substitute)
        {
            if (item.IsStreaming)
                Log.Warning($"No file {name}: it is left out.");
            item.Result = item.IsStreaming ? new BundleResult(BundleErrors.FileNotFound) : new BundleResult(Bundle: substitute(name));
            yield break;
        }
        for (var attempt = 0; ; attempt++)
        {
            var fetching = Fetch(item);
            yield return fetching;
            var result = fetching.Result;
            // Bundles that no index remembers would be fetched again at every start.
            if (result.IsGood && store.IsSaveErrorOfCacheInfo)
                result = result with { Error = BundleErrors.DiskFull };
            item.IsFetching = false;
            // An item that has left the queue was given up by CleanAllAssetBundle, so its failure
            // is neither retried nor shown.
            if (result.IsGood || !running.Contains(item))
            {
                item.Result = result;
                yield break;
            }

            // Reported before the store removes the bundle, so that the file's size is read as the
            // failure left it.
            if (result.Error == BundleErrors.DiskFull)
                ReportUnsaved(item, result);
            // Makes the next Fetch download. Otherwise a damaged or missing file that counts as
            // cached would be opened again, with the same failure.
            store.Remove(name);
            if (attempt >= kAutoRetryCount)
            {
                var answer = DownloadErrorHandling.Ignore;
                yield return Ask(name, result, given => answer = given, item);
                if (answer != DownloadErrorHandling.Retry)
                {
                    item.Result = result;
                    yield break;
                }
                // While this flag stands, the check above turns every good result into DiskFull,
                // and the player's retry could not succeed.
                store.ResetSaveErrorOfCacheInfo();
            }
            item.IsFetching = true;
        }
    }

    /// <summary>Runs on another thread and never fails.</summary>
    private Task<BundleResult> Fetch(AssetBundlePlayer item)
    {
        var name = item.assetBundleNameWithVariant;
        // Read here, before the task starts, so that the worker does not touch the catalogue or
        // the store's index while the main thread changes them.
        var (isCached, size, crc, path, isCrypto) = (
            !MustFetch(name),
            item.FileSize,
            catalog?.GetAssetBundleCrc(name) ?? 0,
            store.PathOf(name),
            AssetBundleCrypto.IsCrypto(name)
        );
        var url = baseURL + AssetBundleUtility.FileNameOf(name);
        return Task.Run(async () =>
        {
            var result = new BundleResult();
            // Downloading fills at most 95 percent; the rest comes when the item is done, since
            // checking and opening still follow.
            if (!isCached)
                result = await downloads.Save(url, path, size, crc, done => item.progress = done * .95f).ConfigureAwait(false);
            return !result.IsGood ? result : Open(result, path, crc, isCached, item.IsStreaming, isCrypto);
        });
    }

    private BundleResult Open(BundleResult result, string path, uint crc, bool isCached, bool isStreaming, bool isCrypto)
    {
        if (!File.Exists(path))
            return result with { Error = isCached ? BundleErrors.CacheFileNotFound : BundleErrors.FileNotFound };
        // Streamed bundles are left on disk, neither read nor checked against the sum here.
        if (isStreaming)
            return result;
        try
        {
            var bytes = File.ReadAllBytes(path);
            // A sum of 0 means that none is known, and the check is skipped. A wrong one is thrown
            // to reach the catch below, which deletes the file and reports it like an unreadable
            // one.
            if (crc != 0 && AssetBundleUtility.CrcOf(bytes) != crc)
                throw new InvalidDataException("The check sum is wrong.");
            var bundle = StoredBundle.Open(bytes);
            if (!isCrypto)
                return result with { Bundle = bundle };
            return result with { Bundle = Decipher(bundle) };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"A bundle on this device cannot be used: {error.Message}");
            store.Delete(path);
            return result with { Error = isCached ? BundleErrors.CacheCRCMismatch : BundleErrors.CRCMismatch };
        }
    }

    /// <summary>Null when it holds no bundle, or one of another key. Its check sum was right, so another download would bring the same.</summary>
    private StoredBundle? Decipher(StoredBundle outer)
    {
        // Decrypto replaces inner with the plain bytes when it succeeds, and these are opened
        // below.
        if (outer.Load<TextAsset>()?.Bytes is not { } inner || !Crypto.Decrypto(ref inner))
            return null;
        try
        {
            return StoredBundle.Open(inner);
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"The enciphered bundle {outer.Name} holds none: {error.Message}");
            return null;
        }
    }

    private static void ReportUnsavedIndex(Exception error) =>
        CrashReportHelper.Report(
            "Cache info save error",
            (CrashReportHelper.Tag.ABExceptionTypeName, error.GetType().Name),
            (CrashReportHelper.Tag.ABExceptionMessage, error.Message),
            (CrashReportHelper.Tag.ABExceptionSource, error.Source ?? ""),
            (CrashReportHelper.Tag.ABExceptionStackTrace, error.StackTrace ?? "")
        );

    private void ReportUnsaved(AssetBundlePlayer item, BundleResult result)
    {
        var file = new FileInfo(store.PathOf(item.assetBundleNameWithVariant));
        CrashReportHelper.Report(
            "[AssetBundleManager.DownloadUrl] asset bundle save error",
            (CrashReportHelper.Tag.ABExceptionTypeName, result.Error),
            (CrashReportHelper.Tag.ABExceptionMessage, result.Cause),
            (CrashReportHelper.Tag.ABExceptionSource, file.FullName),
            (
                CrashReportHelper.Tag.ABExceptionStackTrace,
                $"expected file size: {item.FileSize}\nactual file size: {(file.Exists ? file.Length : -1)}\nexists: {file.Exists}"
            )
        );
    }

    private IEnumerator Ask(string name, BundleResult result, Action<DownloadErrorHandling> onChosen, AssetBundlePlayer? item = null)
    {
        Log.Warning($"The bundle {name} could not be had: {result.Error}");
        // Ends without calling onChosen, so the caller's preset Ignore stands and the bundle is
        // given up.
        if (Host is not { } host)
            yield break;
        var answer = DownloadErrorHandling.Ignore;
        yield return host.ShowDownloadError(
            new DownloadErrorHandle(name, GetErrorCode(name, result), result.Error, result.ResponseCode),
            given => answer = given
        );
        // One answer serves all downloads that have failed. The first of them leads to the title, and ends the others.
        if (answer == DownloadErrorHandling.GotoTitle && (item == null || running.Contains(item)))
        {
            // Emptying running makes this condition false for the other items whose questions are
            // still open, so the title is not called for twice on their account.
            CleanAllAssetBundle();
            host.ReturnToTitle();
        }
        onChosen(answer);
    }

    /// <summary>The first digits of the file's name, then what went wrong.</summary>
    public static string GetErrorCode(string name, BundleResult result)
    {
        var file =
            name == AssetBundleUtility.RootName
                ? AssetBundleUtility.GetFileNameFromAssetBundleName(name)
                : AssetBundleUtility.FileNameOf(name);
        // No match gives the default entry with code 0, and the response code is used instead. A
        // file starting with 3fa9c1 gives AB3FA9C1-9008 when it is not found, and AB3FA9C1-0404
        // for an unknown error with response 404. With neither code the number is left out.
        var found = errorCodes.FirstOrDefault(known => result.Error.Contains(known.Text, StringComparison.OrdinalIgnoreCase)).Code;
        var code = found > 0 ? found : result.ResponseCode;
        return $"AB{file[..6].ToUpperInvariant()}" + (code > 0 ? $"-{code:0000}" : "");
    }

    // Longer texts stand before those that they contain.
    private static readonly (string Text, int Code)[] errorCodes =
    [
        (BundleErrors.ManualTimeout, 9001),
        (BundleErrors.DiskFull, 9004),
        (BundleErrors.CacheFileNotFound, 9007),
        (BundleErrors.FileNotFound, 9008),
        (BundleErrors.CacheCRCMismatch, 9005),
        (BundleErrors.CRCMismatch, 9002),
        (BundleErrors.AlreadyLoaded, 9003),
    ];
}
