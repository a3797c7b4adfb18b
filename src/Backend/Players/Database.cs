using Microsoft.Data.Sqlite;

namespace Vortan.Backend.Players;

/// <summary>The one file with all accounts. Whoever uses it holds <see cref="Sync"/>: SQLite has a single writer anyway.</summary>
sealed class Database : IDisposable
{
    public Lock Sync { get; } = new();

    readonly SqliteConnection connection;
    readonly Dictionary<string, SqliteCommand> prepared = [];

    public Database(string path)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        // With a write-ahead log a killed process loses nothing that was committed.
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = NORMAL");
        Run("""
            CREATE TABLE IF NOT EXISTS account (
                uid INTEGER PRIMARY KEY AUTOINCREMENT, guid BLOB NOT NULL UNIQUE, key BLOB NOT NULL,
                player_code TEXT NOT NULL UNIQUE, friend_code TEXT NOT NULL UNIQUE,
                version INTEGER NOT NULL DEFAULT 0, last_access INTEGER NOT NULL DEFAULT 0)
            """);
        Run("CREATE TABLE IF NOT EXISTS locale (uid INTEGER PRIMARY KEY, region TEXT NOT NULL, language TEXT NOT NULL)");
        Run("""
            CREATE TABLE IF NOT EXISTS link (
                uid INTEGER NOT NULL, service INTEGER NOT NULL, code BLOB NOT NULL UNIQUE, since INTEGER NOT NULL, guid BLOB, key BLOB,
                PRIMARY KEY (uid, service))
            """);
        Run("CREATE TABLE IF NOT EXISTS drawer (uid INTEGER NOT NULL, name TEXT NOT NULL, body BLOB NOT NULL, PRIMARY KEY (uid, name))");
        Run("CREATE TABLE IF NOT EXISTS answer (uid INTEGER NOT NULL, command INTEGER NOT NULL, nonce INTEGER NOT NULL, body BLOB NOT NULL, PRIMARY KEY (uid, command))");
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
        while (reader.Read()) rows.Add(read(reader));
        return rows;
    }

    public void Dispose()
    {
        lock (Sync)
        {
            foreach (var command in prepared.Values) command.Dispose();
            connection.Dispose();
        }
    }

    /// <summary>Values stand in the text as $0, $1 … and never become part of it.</summary>
    SqliteCommand Prepare(string sql, ReadOnlySpan<object> values)
    {
        if (!prepared.TryGetValue(sql, out var command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            prepared.Add(sql, command);
        }
        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++) command.Parameters.AddWithValue($"${i}", values[i]);
        return command;
    }
}
