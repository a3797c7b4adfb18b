using Microsoft.Data.Sqlite;
using Vortan.Data.Files;
using Vortan.Engine;

namespace Vortan.Backend.Players;

/// <summary>
/// The one file with all accounts, and a copy of it from the last start or end, in case the disk damages it. Hold <see cref="Sync"/>
/// while using it: SQLite has a single writer anyway.
/// </summary>
internal sealed class Database : IDisposable
{
    private const int Corrupt = 11,
        NoDatabase = 26;

    public Lock Sync { get; } = new();

    private readonly string copy;
    private readonly SqliteConnection connection;
    private readonly Dictionary<string, SqliteCommand> prepared = [];

    public Database(string path)
    {
        copy = path + ".copy";
        Mend(path);
        connection = Open(path);
        // Neither a killed process nor a power cut loses what was committed: players have seen it already.
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        Run(
            """
            CREATE TABLE IF NOT EXISTS account (
                uid INTEGER PRIMARY KEY AUTOINCREMENT, guid BLOB NOT NULL UNIQUE, key BLOB NOT NULL,
                player_code TEXT NOT NULL UNIQUE, friend_code TEXT NOT NULL UNIQUE,
                version INTEGER NOT NULL DEFAULT 0, last_access INTEGER NOT NULL DEFAULT 0)
            """
        );
        Run("CREATE TABLE IF NOT EXISTS newcomer (account TEXT PRIMARY KEY, since INTEGER NOT NULL) WITHOUT ROWID");
        Run("CREATE TABLE IF NOT EXISTS locale (uid INTEGER PRIMARY KEY, region TEXT NOT NULL, language TEXT NOT NULL)");
        Run(
            """
            CREATE TABLE IF NOT EXISTS link (
                uid INTEGER NOT NULL, service INTEGER NOT NULL, code BLOB NOT NULL UNIQUE, since INTEGER NOT NULL, guid BLOB, key BLOB,
                PRIMARY KEY (uid, service))
            """
        );
        Run(
            """
            CREATE TABLE IF NOT EXISTS person (
                service INTEGER NOT NULL, name TEXT NOT NULL, salt BLOB NOT NULL, password BLOB NOT NULL, PRIMARY KEY (service, name))
            """
        );
        Run("CREATE TABLE IF NOT EXISTS drawer (uid INTEGER NOT NULL, name TEXT NOT NULL, body BLOB NOT NULL, PRIMARY KEY (uid, name))");
        // Rules ask for all players who have a drawer, while all others wait.
        Run("CREATE INDEX IF NOT EXISTS drawer_by_name ON drawer (name)");
        Run(
            "CREATE TABLE IF NOT EXISTS answer (uid INTEGER NOT NULL, command INTEGER NOT NULL, nonce INTEGER NOT NULL, body BLOB NOT NULL, PRIMARY KEY (uid, command))"
        );
        KeepCopy();
    }

    private static SqliteConnection Open(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        return connection;
    }

    private void Mend(string path)
    {
        if (IsWhole(path) || (!File.Exists(path) && !File.Exists(copy)))
            return;
        // The log next to the file belongs to it: with another file it would do harm.
        foreach (var part in new[] { path, path + "-wal", path + "-shm" })
            if (File.Exists(part))
                FileCodec.SetAside(part, new InvalidDataException("The players' data cannot be read."));
        if (IsWhole(copy))
            File.Copy(copy, path);
    }

    private static bool IsWhole(string path)
    {
        // SQLite takes an empty file for a new one.
        if (new FileInfo(path) is not { Exists: true, Length: > 0 })
            return false;
        try
        {
            using var probe = Open(path);
            using var check = probe.CreateCommand();
            check.CommandText = "PRAGMA quick_check(1)";
            return check.ExecuteScalar() is "ok";
        }
        catch (SqliteException error) when (error.SqliteErrorCode is Corrupt or NoDatabase)
        {
            return false;
        }
    }

    private void KeepCopy()
    {
        try
        {
            File.Delete(copy + ".new");
            Run("VACUUM INTO $0", copy + ".new");
            File.Move(copy + ".new", copy, overwrite: true);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Players' data were not copied: {error.Message}");
        }
    }

    /// <summary>Everything that the step writes, or nothing.</summary>
    public void Whole(Action step)
    {
        Run("BEGIN IMMEDIATE");
        try
        {
            step();
            Run("COMMIT");
        }
        catch
        {
            Run("ROLLBACK");
            throw;
        }
    }

    public int Run(string sql, params ReadOnlySpan<object> values) => Prepare(sql, values).ExecuteNonQuery();

    /// <summary>The first column of the first row.</summary>
    public T? Find<T>(string sql, params ReadOnlySpan<object> values) => Prepare(sql, values).ExecuteScalar() is T found ? found : default;

    public List<T> List<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object> values)
    {
        using var reader = Prepare(sql, values).ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    public void Dispose()
    {
        lock (Sync)
        {
            KeepCopy();
            foreach (var command in prepared.Values)
                command.Dispose();
            connection.Dispose();
        }
    }

    /// <summary>Values stand in the text as $0, $1 … and never become part of it.</summary>
    private SqliteCommand Prepare(string sql, ReadOnlySpan<object> values)
    {
        if (!prepared.TryGetValue(sql, out var command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            prepared.Add(sql, command);
        }
        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i}", values[i]);
        return command;
    }
}
