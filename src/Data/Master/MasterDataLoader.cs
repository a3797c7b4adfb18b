using System.Collections;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Master;

/// <summary>What the loader asks of the network set-up, the player's state and the screens.</summary>
public interface IMasterHost
{
    IDownloads Downloads { get; }

    /// <summary>Root address of the data server, ending with a slash.</summary>
    string DataServer { get; }
    string MaintenanceServer { get; }

    /// <summary>The master version that the game server demands.</summary>
    int MasterDataRequireVersion { get; }

    void ShowLoading(bool isShown);

    /// <summary>Tells the player that a download failed and asks: try again (true) or go to the title (false).</summary>
    /// <param name="isDiskFull">It arrived, but could not be stored.</param>
    IEnumerator AskRetry(bool isDiskFull, Action<bool> onChosen);
    void ReturnToTitle();
    void SetMaintenance(string json);
}

/// <summary>Brings the master files on this device up to date and reads them.</summary>
public sealed class MasterDataLoader(OriginalMasterData original, MasterFiles files, IMasterHost host) : Component
{
    private const int AUTO_RETRY_COUNT = 2;
    private const int MASTER_LOAD_COUNT = 10;

    private bool isAllReadyRequestError;
    private float progress;

    public OriginalMasterVersion serverVersion { get; private set; } = new();
    public OriginalLocalVersion localVersion { get; private set; } = new();

    /// <summary>Progress of <see cref="LoadAllMasterData"/>, 0 to 1.</summary>
    public float dlProgress { get; private set; }
    public bool isBoostLoad { get; private set; }
    public bool isMaseterLoad { get; private set; }

    public void Initialize()
    {
        foreach (var group in original.saveTargetList)
            group.Initialize();
        isBoostLoad = false;
    }

    public Routine LoadVersion(Action onFinish) => Run(LoadVersionProc(onFinish));

    public Routine LoadMasterData(MasterGroupBase data, Action? onFinish = null) =>
        Run(LoadMasterDataProc(data, isDLOnly: false, onFinish: onFinish));

    /// <param name="dlDone">Called for each group as it finishes.</param>
    /// <param name="isDLOnly">Bring the files up to date without reading them.</param>
    public Routine LoadAllMasterData(Action? dlDone, Action? loadDone, bool isDLOnly) =>
        Run(LoadAllMasterDataProc(dlDone, loadDone, isDLOnly));

    public long GetDLSize() => original.saveTargetList.Sum(MasterSize);

    public long MasterSize(MasterGroupBase data) =>
        localVersion[data].version_ == serverVersion[data].version_ ? 0 : serverVersion[data].size_;

    public void ForceTitleBack()
    {
        isAllReadyRequestError = false;
        host.ReturnToTitle();
        StopAll();
    }

    public string CreateMasterURL(string name) =>
        MasterFiles.Address(host.DataServer, host.MasterDataRequireVersion) + FileCodec.GetHash(name);

    /// <summary>Removes all stored master data. Tables in memory stay until the next load replaces them.</summary>
    public void Delete()
    {
        foreach (var group in original.saveTargetList)
            files.Delete(group.Name);
        files.Delete(nameof(OriginalLocalVersion));
        files.Delete(nameof(OriginalMasterVersion));
        serverVersion.Clear();
        localVersion.Clear();
    }

    private IEnumerator LoadVersionProc(Action onFinish)
    {
        var reading = Task.Run(() => (files.ReadVersions<OriginalLocalVersion>(), files.ReadVersions<OriginalMasterVersion>()));
        yield return reading;
        (localVersion, serverVersion) = reading.Result;

        var (local, server) = (localVersion[OriginalMasterVersion.Whole], serverVersion[OriginalMasterVersion.Whole]);
        if (server.version_ != host.MasterDataRequireVersion || local.version_ == 0 || server.version_ == 0)
        {
            yield return Fetch(() => CreateMasterURL(nameof(OriginalMasterVersion)), files.StoreVersions, showsLoading: true);
            var again = Task.Run(files.ReadVersions<OriginalMasterVersion>);
            yield return again;
            serverVersion = again.Result;
            yield return SaveLocalVersion();
        }
        onFinish();
    }

    private IEnumerator LoadMasterDataProc(
        MasterGroupBase data,
        bool isDLOnly,
        Action? versionUpEvent = null,
        Action<long>? sizeEvent = null,
        Action? onFinish = null
    )
    {
        var (local, server) = (localVersion[data], serverVersion[data]);
        // A file that turns out to be damaged is downloaded once more.
        for (var isSecond = false; ; isSecond = true)
        {
            if (local.version_ != server.version_)
            {
                sizeEvent?.Invoke(MasterSize(data));
                yield return Fetch(
                    () => CreateMasterURL(data.Name),
                    bytes => files.Store(data.Name, bytes),
                    data is BoostGroup ? null : value => progress = value
                );
                data.Initialize();
                if (data is BoostGroup boost)
                {
                    // The new group file says which fighters have boards. If it is unreadable, the reading below finds out.
                    var isNew = false;
                    yield return Read(boost, () => isNew = true);
                    if (isNew)
                        yield return FetchBoostRows(boost.data.boost_param_master.data);
                    else
                        boost.Initialize();
                }
                local.version_ = server.version_;
                if (versionUpEvent != null)
                    versionUpEvent();
                else
                    yield return SaveLocalVersion();
            }
            if (isDLOnly || !data.isUpdate)
                break;

            var isRead = false;
            yield return Read(data, () => isRead = true);
            if (isRead || server.version_ == 0)
                break;
            local.version_ = 0;
            if (!isSecond)
                continue;
            Log.Error($"{data.Name} cannot be read, not even newly downloaded. Its old tables stay.");
            break;
        }
        onFinish?.Invoke();
    }

    private IEnumerator Read(MasterGroupBase data, Action onRead)
    {
        var reading = Task.Run(() => files.ReadGroup(data));
        yield return reading;
        data.SetUpdate();
        if (reading.Result is not { } tables)
            yield break;
        data.Replace(tables);
        if (data is BoostGroup)
            isBoostLoad = false;
        onRead();
    }

    private IEnumerator FetchBoostRows(List<boost_param_master.Data> rows)
    {
        var done = 0;
        yield return ForEach(rows, row => FetchBoostRow(row, () => progress = (float)++done / rows.Count));
    }

    private IEnumerator FetchBoostRow(boost_param_master.Data row, Action? onDone)
    {
        var name = MasterFiles.RowFile(row.ID);
        yield return Fetch(() => CreateMasterURL(name), bytes => files.Store(name, bytes));
        files.ReadLater(row);
        onDone?.Invoke();
    }

    private IEnumerator LoadAllMasterDataProc(Action? dlDone, Action? loadDone, bool isDLOnly)
    {
        var isVersionUpdate = false;
        dlProgress = 0;
        // 1 at least: a changed group may have no size recorded.
        var (maxSize, doneSize) = (Math.Max(1f, GetDLSize()), 0f);
        IEnumerator Load(MasterGroupBase group)
        {
            var targetSize = 0L;
            var isDone = false;
            progress = 0;
            var load = Run(
                LoadMasterDataProc(group, isDLOnly, () => isVersionUpdate = true, size => targetSize = size, () => isDone = true)
            );
            while (!load.IsDone)
            {
                if (isDLOnly)
                    dlProgress = Math.Min(1, (doneSize + targetSize * progress) / maxSize);
                yield return null;
            }
            doneSize += targetSize;
            if (isDone)
                dlDone?.Invoke();
        }

        // Downloads come one after another, so that their progress reads as one.
        yield return ForEach(original.saveTargetList, Load, isDLOnly ? 0 : MASTER_LOAD_COUNT);
        dlProgress = 1;
        if (isVersionUpdate)
            yield return SaveLocalVersion();
        isMaseterLoad = true;
        loadDone?.Invoke();
    }

    /// <summary>Reads the boards of all fighters. Wait for it while <see cref="isBoostLoad"/> is false.</summary>
    public IEnumerator BoostLoadProc()
    {
        if (isBoostLoad)
            yield break;
        IEnumerator Load(boost_param_master.Data row)
        {
            yield return Task.Run(() => row.table);
            if (row.table.Count > 0 || File.Exists(files.PathOf(MasterFiles.RowFile(row.ID))))
                yield break;
            // Missing, or set aside as damaged.
            yield return FetchBoostRow(row, null);
            yield return Task.Run(() => row.table);
        }
        yield return ForEach(original.boost_param_master.data, Load);
        isBoostLoad = true;
    }

    public IEnumerator LoadMaintenanceJsonProc() =>
        Fetch(() => $"{host.MaintenanceServer}?t={DateTime.Now.ToFileTime()}", null, onText: host.SetMaintenance);

    /// <summary>The notices that are pinned up now.</summary>
    public IEnumerator LoadInfomationJsonProc(string address, Action<string> onText) =>
        Fetch(() => $"{address}?t={DateTime.Now.ToFileTime()}", null, onText: onText);

    /// <summary>Runs the work for all items, one more than <paramref name="mostOthers"/> at once.</summary>
    private IEnumerator ForEach<T>(IEnumerable<T> items, Func<T, IEnumerator> work, int mostOthers = MASTER_LOAD_COUNT)
    {
        var running = new List<Routine>();
        foreach (var item in items)
        {
            running.Add(Run(work(item)));
            while (running.Count(static r => !r.IsDone) > mostOthers)
                yield return null;
        }
        while (running.Exists(static r => !r.IsDone))
            yield return null;
    }

    private IEnumerator SaveLocalVersion()
    {
        localVersion[OriginalMasterVersion.Whole].version_ = serverVersion[OriginalMasterVersion.Whole].version_;
        var bytes = FileCodec.FromText(StoredFields.ToJson(localVersion, isIndented: true));
        var writing = Task.Run(() => files.Store(nameof(OriginalLocalVersion), bytes));
        yield return writing;
        if (writing.Exception is { } error)
            Log.Error("The versions of the master data were not saved", error.InnerException);
    }

    /// <summary>
    /// Downloads until it works: four tries, then the player decides. A file that cannot be stored counts as a failed download.
    /// </summary>
    private IEnumerator Fetch(
        Func<string> address,
        Action<byte[]>? store,
        Action<float>? onProgress = null,
        Action<string>? onText = null,
        bool showsLoading = false
    )
    {
        for (var tries = 0; ; tries++)
        {
            if (showsLoading)
                host.ShowLoading(true);
            var download = host.Downloads.Get(address());
            while (!download.IsDone)
            {
                onProgress?.Invoke(download.Progress);
                yield return null;
            }
            if (showsLoading)
                host.ShowLoading(false);

            var (failure, isDiskFull) = (download.Error, false);
            if (failure == null && store != null)
            {
                var storing = Task.Run(() => store(download.Bytes));
                yield return storing;
                var error = storing.Exception?.InnerException;
                (failure, isDiskFull) = (error?.Message, error is IOException or UnauthorizedAccessException);
            }
            if (failure == null && onText != null)
            {
                if (download.Bytes.Length == 0)
                    failure = "The answer is empty.";
                else
                    onText(download.Text);
            }
            if (failure == null)
                yield break;

            Log.Warning($"error:{failure}");
            if (tries <= AUTO_RETRY_COUNT)
                continue;
            yield return OpenErrorDialog(isDiskFull);
            tries = -1;
        }
    }

    private IEnumerator OpenErrorDialog(bool isDiskFull)
    {
        while (isAllReadyRequestError)
            yield return null;
        isAllReadyRequestError = true;
        var isRetry = false;
        try
        {
            yield return host.AskRetry(isDiskFull, choice => isRetry = choice);
        }
        finally
        {
            // Also when the page that asks is left for the title.
            isAllReadyRequestError = false;
        }
        if (isRetry)
            yield break;
        ForceTitleBack();
        yield return null;
    }
}
