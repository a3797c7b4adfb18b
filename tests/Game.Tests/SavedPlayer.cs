namespace Vortan.Tests;

/// <summary>
/// The files of a player who has come home once, and of the servers that know this player. Each run makes them once. Tests that aren't
/// about the first start begin with a copy, which takes half the time.
/// </summary>
internal static class SavedPlayer
{
    private static readonly Lazy<DirectoryInfo> saved = new(Make);

    /// <summary>Before the servers open there.</summary>
    public static void CopyTo(string folder)
    {
        var from = saved.Value.FullName;
        foreach (var path in Directory.GetDirectories(from, "*", SearchOption.AllDirectories))
            Directory.CreateDirectory(Path.Combine(folder, Path.GetRelativePath(from, path)));
        foreach (var path in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
            File.Copy(path, Path.Combine(folder, Path.GetRelativePath(from, path)));
    }

    private static DirectoryInfo Make()
    {
        var folder = Directory.CreateTempSubdirectory("saved");
        AppDomain.CurrentDomain.ProcessExit += (_, _) => folder.Delete(recursive: true);
        var servers = RunningGame.Open(folder.FullName);
        using (var game = new RunningGame(servers, folder.FullName))
            game.Enter();
        servers.DisposeAsync().AsTask().Wait();
        return folder;
    }
}
