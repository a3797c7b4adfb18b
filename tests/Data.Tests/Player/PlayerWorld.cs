/*
 * Builds the client in which the player tests run. The constructor enters a new World and gives it
 * its services before it adds the database and the user data, and Run drives a coroutine by
 * stepping that World. A world that is handed a folder only borrows it, so it can find the files
 * of an earlier start; the world that made the folder deletes it and has to be disposed last.
 */
using Vortan.Core;
using Vortan.Data.Device;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Tests.Player;

/// <summary>A client without a window: empty tables, a folder of its own, and a clock that stands still.</summary>
internal sealed class PlayerWorld : IDisposable
{
    public static readonly DateTime Noon = new(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    private readonly World.Scope scope;
    private readonly bool ownsFolder;

    public PlayerWorld(string? folder = null, OriginalMasterData? master = null)
    {
        Master = master ?? new OriginalMasterData();
        ownsFolder = folder == null;
        Folder = folder ?? Directory.CreateTempSubdirectory("player").FullName;
        World = new World();
        scope = World.Enter();
        World.AddService(new LocalSave(Folder, World));
        World.AddService(new CredentialStore(Path.Combine(Folder, "secrets")));
        World.AddService(new LanguageMasterData());
        Now = Noon;
        // The clock asks for Now at each call, so a test moves time by setting the property.
        ServerClock.Current.DeviceNow = () => Now;
        // Nothing is downloaded, so no host is needed.
        new SceneObject("DataBaseRoot").Add(new DataBaseRoot(new MasterFiles(Folder, "a key for tests."), host: null!, Master));
        Root = new SceneObject("UserDataRoot").Add(new UserDataRoot());
    }

    public World World { get; }
    public string Folder { get; }
    public DateTime Now { get; set; }
    public OriginalMasterData Master { get; }
    public UserDataRoot Root { get; }
    public UserData Data => Root.UserData;

    public void Run(System.Collections.IEnumerator steps)
    {
        var routine = Root.Run(steps);
        // No game loop runs here, so the wait itself moves the World on by a sixtieth of a second
        // at a time.
        Patience.Until(() => routine.IsDone, static () => "The steps never ended.", () => World.Step(1 / 60f));
        // A failed routine is done as well, and would pass for a success if its error were not
        // thrown here.
        if (routine.Error != null)
            throw new InvalidOperationException("The steps did not end well.", routine.Error);
    }

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
        if (ownsFolder)
            Directory.Delete(Folder, recursive: true);
    }
}
