using System.Security.Cryptography;

namespace Vortan.Backend.Players;

/// <summary>Who a player is, apart from everything that they own.</summary>
public sealed record Account(long Uid, string PlayerCode, string FriendCode, long LastAccess);

internal sealed class Accounts(Database database, TimeProvider clock)
{
    public AccountLinks Links { get; } = new(database, clock);
    public SignIns SignIns { get; } = new(database, clock);

    /// <summary>Of a SHA-1 in Base64.</summary>
    private const int HashLength = 28;

    /// <summary>Names cost nothing, so strangers could fill the disk with them.</summary>
    public const int MostNewcomers = 100_000,
        MostUnused = 10_000;

    /// <summary>Venues read ten digits: the region's and these.</summary>
    private const int PlayerCodeLength = 9;

    private static readonly TimeSpan settlingIn = TimeSpan.FromDays(7);

    private readonly DailyLimit newDevices = new(clock),
        firstVisits = new(clock);

    /// <summary>How many are stored; null until the first question.</summary>
    private long? newcomers;

    private const string Columns = "SELECT uid, player_code, friend_code, last_access FROM account";

    /// <summary>A home brings only some new devices a day.</summary>
    public bool HasRoomFor(byte[] guid, HomeNetwork home)
    {
        lock (database.Sync)
            return database.Find<byte[]>("SELECT key FROM account WHERE guid = $0", guid) != null || newDevices.Take(home);
    }

    /// <summary>The owner of a guid; an unknown guid is registered. Null when the key is wrong.</summary>
    public long? Enter(byte[] guid, byte[] key)
    {
        // Keys are random, so a plain hash keeps them as secret as a slow one would.
        var hash = SHA256.HashData(key);
        lock (database.Sync)
        {
            var known = database.Find<byte[]>("SELECT key FROM account WHERE guid = $0", guid);
            if (known == null && !Links.Redeem(guid, hash))
                Register(guid, hash);
            else if (known != null && !CryptographicOperations.FixedTimeEquals(known, hash))
                return null;
            var uid = database.Find<long>("SELECT uid FROM account WHERE guid = $0", guid);
            NoteAccess(uid);
            return uid;
        }
    }

    /// <summary>Others see when a player was last there. All players wait while the disk writes, so a few seconds don't count.</summary>
    public void NoteAccess(long uid)
    {
        lock (database.Sync)
            database.Run(
                "UPDATE account SET last_access = $1 WHERE uid = $0 AND abs($1 - last_access) > 10000",
                uid,
                clock.GetUtcNow().ToUnixTimeMilliseconds()
            );
    }

    /// <summary>Whether a player is in their first days. Before they have an account, only the hash of its guid is known.</summary>
    public bool IsNewcomer(string hashedAccount, HomeNetwork home)
    {
        if (hashedAccount.Length != HashLength)
            return false;
        var now = clock.GetUtcNow().ToUnixTimeMilliseconds();
        lock (database.Sync)
        {
            var since = database.Find<long?>("SELECT since FROM newcomer WHERE account = $0", hashedAccount);
            if (
                since == null
                && (newcomers ??= database.Find<long>("SELECT COUNT(*) FROM newcomer")) < MostNewcomers
                && firstVisits.Take(home)
            )
                newcomers += database.Run("INSERT OR IGNORE INTO newcomer VALUES ($0, $1)", hashedAccount, now);
            return since == null || now - since < settlingIn.TotalMilliseconds;
        }
    }

    /// <summary>The player's region and language at login; a moved account keeps them.</summary>
    public (string Region, string Language) LocaleOf(long uid)
    {
        lock (database.Sync)
            return database
                .List("SELECT region, language FROM locale WHERE uid = $0", row => (row.GetString(0), row.GetString(1)), uid)
                .FirstOrDefault(("JP", ""));
    }

    public void SetLocale(long uid, string region, string language)
    {
        lock (database.Sync)
            database.Run(
                """
                INSERT INTO locale VALUES ($0, $1, $2)
                ON CONFLICT DO UPDATE SET region = $1, language = $2 WHERE region <> $1 OR language <> $2
                """,
                uid,
                region,
                language
            );
    }

    public Account? Find(long uid) => First("uid = $0", uid);

    public Account? FindByPlayerCode(string code) => First("player_code = $0", code);

    public Account? FindByFriendCode(string code) => First("friend_code = $0", code);

    private Account? First(string condition, object value)
    {
        lock (database.Sync)
            return database
                .List(
                    $"{Columns} WHERE {condition}",
                    row => new Account(row.GetInt64(0), row.GetString(1), row.GetString(2), row.GetInt64(3)),
                    value
                )
                .FirstOrDefault();
    }

    private void Register(byte[] guid, byte[] hash)
    {
        // Draws codes until one is free.
        while (
            database.Run(
                "INSERT OR IGNORE INTO account (guid, key, player_code, friend_code) VALUES ($0, $1, $2, $3)",
                guid,
                hash,
                RandomNumberGenerator.GetString("0123456789", PlayerCodeLength),
                Code(8)
            ) == 0
        ) { }
        // An account without a player is dropped once so many newer ones exist. Its owner would get a new one.
        var old = database.Find<long>("SELECT MAX(uid) FROM account") - MostUnused;
        if (database.Run("DELETE FROM account WHERE uid = $0 AND version = 0", old) > 0)
            database.Run("DELETE FROM locale WHERE uid = $0", old);
    }

    /// <summary>Without letters that look like others: friends read them to each other.</summary>
    private static string Code(int length) => RandomNumberGenerator.GetString("23456789abcdefghjkmnpqrstuvwxyz", length);
}
