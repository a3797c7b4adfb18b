/*
 * Gathers named facts while the game runs and writes them with the error to crash.txt. Send and
 * the handler for unhandled exceptions both end in Write.
 */
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine;

namespace Vortan.Desktop;

/// <summary>The player's last actions, written to a file after a crash or another serious failure. It stays on this device: the player decides who gets it.</summary>
internal sealed class CrashReport : ICrashReports
{
    private readonly Dictionary<string, string> facts = [];
    private readonly string file;

    public CrashReport(string folder)
    {
        file = Path.Combine(folder, "crash.txt");
        // Covers exceptions that no thread has caught, and keeps this object alive as long as the
        // process.
        AppDomain.CurrentDomain.UnhandledException += (_, crash) => Write($"{crash.ExceptionObject}");
    }

    public void AddExtraData(string key, string value)
    {
        // Facts may come from several threads. An empty value removes its key.
        lock (facts)
            if (value == "")
                facts.Remove(key);
            else
                facts[key] = value;
    }

    public void Send(string message) => Write(message);

    private void Write(string error)
    {
        string[] known;
        // Copied under the lock, so that no thread waits for the disk.
        lock (facts)
            known = [.. facts.Select(static fact => $"{fact.Key}: {fact.Value}")];
        try
        {
            FileCodec.WriteWhole(file, System.Text.Encoding.UTF8.GetBytes($"{DateTime.UtcNow:u}\n{string.Join('\n', known)}\n\n{error}\n"));
            Console.Error.WriteLine($"What happened stands in {file}.");
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Failing to write must not hide the first error, so it ends in a warning.
            Log.Warning($"No report was written: {failure.Message}");
        }
    }
}
