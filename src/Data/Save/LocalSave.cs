using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.RegularExpressions;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine;

namespace Vortan.Data.Save;

/// <summary>
/// The files of one player. Each file has a queue, so that it is read, written and deleted in the order in which the game
/// asked for it; different files are handled side by side.
/// </summary>
public sealed partial class LocalSave : IDisposable
{
    private const int MostTries = 3,
        MostReads = 12,
        MostBytes = 100_000_000;
    private readonly Dictionary<string, Task> last = [];

    /// <summary>Files that are there but could not be read. What they hold may still be wanted.</summary>
    private readonly ConcurrentDictionary<string, Exception> unread = [];
    private readonly string folder;
    private readonly World world;

    public LocalSave(string folder, World world)
    {
        (this.folder, this.world) = (folder, world);
        Directory.CreateDirectory(folder);
        // What a killed write left behind. The files that they were to replace are whole.
        foreach (var rest in Directory.EnumerateFiles(folder, "*.new"))
            DeletePatiently(rest);
    }

    /// <summary>Don't wait longer than this for a file.</summary>
    public TimeSpan MostWait { get; init; } = TimeSpan.FromSeconds(10);

    /// <summary>Reads a section before the player's files are open. Opening them reports faults.</summary>
    public static T Glance<T>(string folder)
        where T : SaveBase, new()
    {
        var section = new T();
        try
        {
            section.Take(ReadNow(Path.Combine(folder, section.Hash), typeof(T)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Info($"{section.LogicalName} is not known yet: {error.Message}");
        }
        return section;
    }

    public static LocalSave Current => World.Current.Service<LocalSave>();

    public Task<bool> Write(SaveBase target, string text)
    {
        var (name, path) = (target.LogicalName, PathOf(target.Hash));
        Log.Info($"savePath:{path}");
        return Enqueue(
            target.Hash,
            name,
            () =>
                Patiently(
                    $"save failed:{name}",
                    () =>
                    {
                        if (unread.TryGetValue(path, out var reason))
                            FileCodec.SetAside(path, reason);
                        unread.TryRemove(path, out _);
                        FileCodec.WriteWhole(path, FileCodec.FromText(text));
                        return true;
                    }
                )
        );
    }

    /// <summary>Another program, such as a virus scanner, may hold a file for a moment.</summary>
    private static T? Patiently<T>(string failure, Func<T> step, int mostTries = MostTries, Action<Exception>? onFailure = null)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return step();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                if (tries == mostTries)
                {
                    Log.Error(failure, error);
                    onFailure?.Invoke(error);
                    return default;
                }
                Thread.Sleep(50 * tries);
            }
        }
    }

    /// <summary>Reads a new object of the target's class. Its result is nothing when there is no file, or only a damaged one, which is set aside.</summary>
    public Task<object?> Read(SaveBase target)
    {
        var (name, path, type) = (target.LogicalName, PathOf(target.Hash), target.GetType());
        if (IsIdle(target.Hash) && !File.Exists(path))
            return Task.FromResult<object?>(null);
        return Enqueue(target.Hash, name, () => Patiently($"load failed:{name}", Load, MostReads, error => unread[path] = error));

        object? Load()
        {
            var file = $"load LocalSaveData. Hash:{target.Hash} Class:{type.Name} Path:{path}";
            Log.Info($"Start {file}");
            try
            {
                var stored = ReadNow(path, type);
                Log.Info($"Finish {file}");
                return stored;
            }
            catch (JsonException error)
            {
                Log.Error($"load failed:{name}");
                FileCodec.SetAside(path, error);
                return null;
            }
        }
    }

    private static object? ReadNow(string path, Type type) =>
        File.Exists(path) ? StoredFields.FromJson(FileCodec.ToText(File.ReadAllBytes(path)), type) : null;

    /// <summary>What a file says, for developers. Empty without a file.</summary>
    /// <param name="path">See <see cref="PathOf"/>.</param>
    public static string DebugMasterLoad(string path)
    {
        if (!File.Exists(path))
            return "";
        var bytes = File.ReadAllBytes(path);
        try
        {
            bytes = FileCodec.Inflate(bytes, MostBytes);
        }
        catch (InvalidDataException)
        {
            // Saves are inverted only.
        }
        var text = KeyValue().Replace(FileCodec.ToText(bytes), "***");
        Log.Info($"[Decrypt]json:{text}");
        return text;
    }

    /// <summary>What opens the account.</summary>
    [GeneratedRegex("""(?<="(guid|key)_?"\s*:\s*")[^"]*""")]
    private static partial Regex KeyValue();

    /// <summary>The file can be read, but says nothing that is of use here.</summary>
    public void SetAside(SaveBase target, Exception reason) => FileCodec.SetAside(PathOf(target.Hash), reason);

    public void Delete(string hash)
    {
        var path = PathOf(hash);
        try
        {
            if (IsIdle(hash))
            {
                File.Delete(path);
                return;
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"{hash} is deleted later: {error.Message}");
        }
        _ = Enqueue(hash, hash, () => DeletePatiently(path));
    }

    private static bool DeletePatiently(string path) =>
        Patiently(
            $"delete failed:{Path.GetFileName(path)}",
            () =>
            {
                File.Delete(path);
                return true;
            }
        );

    /// <summary>Calls back on the main thread, and at once if there is nothing to wait for.</summary>
    public void Then(Task task, Action? onFinished)
    {
        if (onFinished == null)
            return;
        if (task.IsCompleted)
            onFinished();
        else
            task.ContinueWith(_ => world.MainThread.Post(onFinished), TaskScheduler.Default);
    }

    /// <summary>Waits for writes under way, so that the game may quit right after a change.</summary>
    public void Dispose()
    {
        Task[] open;
        lock (last)
            open = [.. last.Values];
        Task.WhenAny(Task.WhenAll(open), Task.Delay(MostWait)).Wait();
    }

    public string PathOf(string hash) => Path.Combine(folder, hash);

    private bool IsIdle(string hash)
    {
        lock (last)
            return !last.TryGetValue(hash, out var task) || task.IsCompleted;
    }

    private async Task<T?> Enqueue<T>(string hash, string name, Func<T> work)
    {
        Task<T> task;
        lock (last)
        {
            var before = last.GetValueOrDefault(hash, Task.CompletedTask);
            last[hash] = task = before.ContinueWith(_ => work(), TaskScheduler.Default);
        }
        try
        {
            return await task.WaitAsync(MostWait).ConfigureAwait(false);
        }
        catch (Exception error)
        {
            Log.Error($"The file of {name} is not done", error);
            return default;
        }
    }
}
