using Glyphset.Runtime;
using Vortan.Backend;
using Vortan.Backend.Players;

namespace Vortan.Tests;

/// <summary>A player with servers, with the whole game and no window. Classes of tests run side by side, each with its own.</summary>
public abstract class GameTests : IDisposable
{
    private protected readonly TurnedClock clock = new();
    private protected readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("start");
    private protected Servers servers;
    private protected RunningGame game;

    /// <summary>Meets each command on its way: the servers refuse it when this throws, and are silent while it waits.</summary>
    protected Action<Request>? Trouble { get; set; }

    /// <param name="isNew">The program starts for the first time. Otherwise the player has been home before.</param>
    protected GameTests(bool isNew = false)
    {
        if (!isNew)
            SavedPlayer.CopyTo(folder.FullName);
        servers = Open();
        game = new RunningGame(servers, folder.FullName);
    }

    public void Dispose()
    {
        game.Dispose();
        Close();
        folder.Delete(recursive: true);
    }

    /// <summary>Ends the program without warning, and starts it again up to the title.</summary>
    protected void Restart()
    {
        game.Dispose();
        game = new RunningGame(servers, folder.FullName);
        game.Reach("Title");
    }

    private protected Servers Open(ServerAddresses? before = null, StartProfile start = StartProfile.Ready) =>
        RunningGame.Open(folder.FullName, before, start, clock, request => Trouble?.Invoke(request));

    protected void Close() => servers.DisposeAsync().AsTask().Wait();
}
