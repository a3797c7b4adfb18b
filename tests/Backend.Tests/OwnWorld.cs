/*
 * Builds a complete game over a database in a temporary folder and answers requests by direct
 * calls. Create enters an account and sends the first request for it. Tests then use Ask, and move
 * Clock to let time pass. Dispose removes the folder with all that was stored.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Content;

namespace Vortan.Tests;

/// <summary>The rules with the game's own tables, without a network.</summary>
internal sealed class OwnWorld : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("backend");
    private readonly Database database;
    private readonly Accounts accounts;

    public OwnWorld(int seed)
    {
        // The same clock goes to the options, the accounts and the matchmaker, so that moving it
        // moves them together. StartOn reads the start profile from the device name, which Create
        // fills in.
        var options = new ServerOptions
        {
            Content = Orivane.Create(new ContentPack()),
            Folder = folder.FullName,
            Clock = Clock,
            Random = new Random(seed),
            StartOn = static device => Enum.Parse<StartProfile>(device),
        };
        database = new Database(Path.Combine(folder.FullName, "players.db"));
        accounts = new Accounts(database, Clock);
        Game = new(database, accounts, options)
        {
            Tell = (_, message) => Told.Add(message),
            Matches = new Matchmaker(static (_, _) => { }, static _ => true, static () => TimeSpan.FromDays(1), Clock),
        };
    }

    public StoppedClock Clock { get; } = new();

    /// <summary>What players were told without asking.</summary>
    public List<Response> Told { get; } = [];
    public Backend.Rules.Game Game { get; }
    public string Folder => folder.FullName;

    public long Create(StartProfile start)
    {
        // A fresh Guid for each call makes each player a new account.
        var uid = accounts.Enter(Guid.NewGuid().ToByteArray(), new byte[16])!.Value;
        Ask(uid, new CreateUserRequest(0, 0, 0, $"{start}", "", "", ""));
        return uid;
    }

    /// <summary>The answer, whatever its status.</summary>
    public T Ask<T>(long uid, IRequest<T> request)
        where T : Response => (T)Game.Answer(uid, (Request)request)!;

    public void Dispose()
    {
        // The database closes first, since Windows refuses to delete a file that is still open.
        database.Dispose();
        folder.Delete(true);
    }
}
