using System.Buffers.Binary;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Relay;
using Vortan.Backend.Wire;
using Vortan.Engine;

namespace Vortan.Backend.Rules;

/// <summary>Answers the commands of all players, one at a time, each as one step of the database: all of it or nothing.</summary>
internal sealed class Game(Database database, Accounts accounts, ServerOptions options)
{
    private const int MostTries = 3;

    private readonly Dictionary<long, Player> players = [];
    private readonly HashSet<Player> involved = [];

    public WorldContent Content => options.Content;

    public StartProfile StartOn(string device) => options.StartOn(device) ?? options.Start;

    public bool StartsInCrews => options.StartsInCrews;

    public Accounts Accounts => accounts;
    public PracticeStore Store { get; } = new(options.Folder);
    public Random Random => options.Random;
    public long Now => options.Clock.GetUtcNow().ToUnixTimeMilliseconds();

    public ClosedParts Closed { get; } = new(options.Folder);

    public Recent Recent { get; } = new();

    /// <summary>Who looks for an opponent, and who has found one.</summary>
    public Matchmaker Matches { get; init; } = new(static (_, _) => { }, static _ => true, static () => TimeSpan.Zero, options.Clock);

    /// <summary>Without one, players meet but cannot reach each other.</summary>
    public RelayServer? Relay { get; init; }

    /// <summary>Whether a player is connected.</summary>
    public Func<long, bool> IsPresent { get; init; } = static _ => false;

    /// <summary>Reaches players who are there.</summary>
    public Action<long, Response> Tell { get; init; } = static (_, _) => { };

    public Response? Answer(long uid, Request request)
    {
        lock (database.Sync)
            for (var tries = 0; ; tries++)
                try
                {
                    return Try(uid, request);
                }
                catch (Overtaken) when (tries < MostTries)
                { /* Another program with the same accounts was faster; judge by what it left. */
                }
                finally
                {
                    involved.Clear();
                }
    }

    private Response? Try(long uid, Request request)
    {
        var (player, now) = (Find(uid), Now);
        var common = new CommonResponse(now, player.Version);
        var nonce = RuleBook.NonceOf(request);
        if (nonce != 0 && Repeated(player, request, nonce, common) is { } earlier)
            return earlier;
        try
        {
            options.OnCommand?.Invoke(request);
            if (request.EmptyAnswer(common) is not { } answer)
            {
                RuleBook.Hear(request, new Turn(player, this, now));
                return null;
            }
            Refusal.Unless(player.Profile.CreatedAt != 0 || request is CreateUserRequest or GetVersionRequest, Status.NotFound);
            var turn = new Turn(player, this, now);
            RuleBook.Apply(request, answer, turn);
            if (turn.Closing is { } status)
                answer = request.EmptyAnswer(common, (short)status)!;
            Pages.Cut(answer);
            Commit(player, request, nonce, answer, common);
            foreach (var (listener, message) in turn.Messages)
                Tell(listener, message);
            return turn.IsAnsweredLater ? null : answer;
        }
        catch (Exception error)
        {
            foreach (var touched in involved)
                touched.Forget();
            if (error is Overtaken)
                throw;
            var refusal = error as Refusal;
            if (refusal == null)
                Log.Error($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {request.GetType().Name} of player {uid} failed", error);
            return request.EmptyAnswer(common, (short)(refusal?.Status ?? Status.InternalServerError));
        }
    }

    /// <summary>
    /// Any player's state; a change to it is stored with the current command. The database is asked once for each command: rankings need
    /// the same players again and again.
    /// </summary>
    public Player Find(long uid)
    {
        if (players.TryGetValue(uid, out var player) && involved.Contains(player))
            return player;
        var version = database.Find<long>("SELECT version FROM account WHERE uid = $0", uid);
        if (player == null || player.Version != version)
            players[uid] = player = new Player(
                uid,
                version,
                name => database.Find<byte[]>("SELECT body FROM drawer WHERE uid = $0 AND name = $1", uid, name)
            );
        involved.Add(player);
        return player;
    }

    /// <summary>Whether there is such an account. <see cref="Find"/> would remember any number.</summary>
    public bool Exists(long uid) => players.TryGetValue(uid, out var player) && involved.Contains(player) || accounts.Find(uid) != null;

    public string NameOf(long uid)
    {
        lock (database.Sync)
            try
            {
                return Find(uid).Profile.Name;
            }
            finally
            {
                involved.Clear();
            }
    }

    /// <summary>All players with something in this drawer.</summary>
    /// <param name="property">Only those who have this there: reading a player takes long.</param>
    public List<long> Owners(string drawer, string? property = null) =>
        database.List(
            "SELECT uid FROM drawer WHERE name = $0 AND instr(body, $1) > 0",
            row => row.GetInt64(0),
            drawer,
            property == null ? "{" : $"\"{property}\":"
        );

    /// <summary>The player whose blow a giant has felt last. To read all who have struck it would take long.</summary>
    /// <param name="run">Blows of other runs come last.</param>
    public long? LastToStrike(int giant, long run)
    {
        var blow = $"$.{nameof(Tandem.Blows)}.\"{giant}\".";
        return database
            .List(
                """
                SELECT uid FROM (SELECT uid, CAST(body AS TEXT) AS text FROM drawer WHERE name = $0 AND instr(body, $1) > 0)
                ORDER BY json_extract(text, $2) = $3 DESC, json_extract(text, $4) DESC, json_extract(text, $5) LIMIT 1
                """,
                static row => (long?)row.GetInt64(0),
                nameof(Tandem),
                $"\"{nameof(Tandem.Blows)}\":",
                blow + nameof(GiantBlow.Run),
                run,
                blow + nameof(GiantBlow.Time),
                blow + nameof(GiantBlow.HealthLeft)
            )
            .FirstOrDefault();
    }

    public void Leave(long uid)
    {
        Matches.Cancel(uid);
        lock (database.Sync)
        {
            players.Remove(uid);
            accounts.NoteAccess(uid);
        }
    }

    private void Commit(Player player, Request request, long nonce, Response answer, CommonResponse common)
    {
        if (nonce == 0)
            Save(null);
        else
            Save(() =>
                database.Run(
                    "INSERT INTO answer VALUES ($0, $1, $2, $3) ON CONFLICT DO UPDATE SET nonce = $2, body = $3",
                    player.Uid,
                    request.CmdId,
                    nonce,
                    answer.ToByteString().ToArray()!
                )
            );
        common.UserDataVersion = player.Version;
    }

    private void Save(Action? more)
    {
        var changes = involved.ToDictionary(owner => owner, owner => owner.Changes());
        if (more != null || changes.Values.Any(list => list.Count > 0))
            database.Whole(() =>
            {
                foreach (var (owner, list) in changes)
                    Write(owner, list);
                more?.Invoke();
            });
        foreach (var (owner, list) in changes)
            owner.Keep(list);
    }

    private void Write(Player owner, List<(string Name, byte[] Body)> changes)
    {
        if (changes.Count == 0)
            return;
        if (database.Run("UPDATE account SET version = version + 1 WHERE uid = $0 AND version = $1", owner.Uid, owner.Version) == 0)
            throw new Overtaken();
        foreach (var (name, body) in changes)
            database.Run("INSERT INTO drawer VALUES ($0, $1, $2) ON CONFLICT DO UPDATE SET body = $2", owner.Uid, name, body);
    }

    /// <summary>A client whose answer got lost asks again with the same mark, and must not pay or draw twice.</summary>
    private Response? Repeated(Player player, Request request, long nonce, CommonResponse common)
    {
        var body = database.Find<byte[]>(
            "SELECT body FROM answer WHERE uid = $0 AND command = $1 AND nonce = $2",
            player.Uid,
            request.CmdId,
            nonce
        );
        if (body == null)
            return null;
        BinaryPrimitives.WriteInt64LittleEndian(body.AsSpan(sizeof(short)), request.Timestamp);
        var answer = new ProtocolDecoder().DecodeResponse(new ByteStringReader(new ByteString(body)))!;
        if (answer.CommonBlock is { } block)
            (block.ServerTime, block.UserDataVersion) = (common.ServerTime, common.UserDataVersion);
        return answer;
    }

    /// <summary>A player's stored state is newer than the one that a change was made from.</summary>
    private sealed class Overtaken : Exception;
}
