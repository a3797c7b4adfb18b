using System.Collections.Concurrent;
using Vortan.Core;

namespace Vortan.Rules.Master;

/// <summary>Visits the stored members of a row by name: one description serves reading and writing.</summary>
public interface IColumns
{
    void Column(string name, ref int value);
    void Column(string name, ref short value);
    void Column(string name, ref string value);
    void Rows<TRow>(string name, ref List<TRow> rows)
        where TRow : MasterRow, new();
}

public abstract class MasterRow
{
    /// <summary>The row class as stored files name it, for example "item_equipment+Data".</summary>
    internal string StoredName => GetType().FullName![(typeof(MasterRow).Namespace!.Length + 1)..];

    public virtual void Columns(IColumns columns) { }
}

public abstract class MasterRow<TKey> : MasterRow
{
    public abstract TKey ID { get; }
}

/// <summary>A row that holds a list of entries.</summary>
public abstract class MasterRow<TKey, TEntry> : MasterRow<TKey>
    where TEntry : MasterRow<int>, new()
{
    private List<TEntry> table_ = [];

    [NonSerialized]
    private Lazy<List<TEntry>>? later;

    public List<TEntry> table
    {
        get => later?.Value ?? table_;
        init => table_ = value;
    }

    /// <summary>The first entry with this id.</summary>
    public TEntry? GetTable(int id)
    {
        foreach (var entry in table)
            if (entry.ID == id)
                return entry;
        Engine.Log.Info($"{GetType().DeclaringType!.Name}_Table:存在しない要素:{id}");
        return null;
    }

    /// <summary>Entries in a file of their own are read on first use.</summary>
    internal void ReadLater(Func<List<TEntry>?> read)
    {
        if (table_.Count == 0)
            later = new Lazy<List<TEntry>>(() => table_ = read() ?? table_);
    }

    public override void Columns(IColumns columns) => columns.Rows(nameof(table_), ref table_);
}

/// <summary>Base of all master tables, whatever their rows.</summary>
public abstract class MasterSaveBase
{
    public abstract string Name { get; }
    public abstract int Count { get; }

    /// <summary>Replaces the rows by those of a JSON object, whose members are named as in stored files.</summary>
    public abstract void Setting(string json);
    public abstract void ClearCash();
    public abstract void Columns(IColumns columns);
}

public abstract class MasterTable<TKey, TRow> : MasterSaveBase
    where TKey : notnull
    where TRow : MasterRow<TKey>, new()
{
    private List<TRow> data_ = [];

    [NonSerialized]
    private readonly ConcurrentDictionary<Delegate, object> indexes = new();

    [NonSerialized]
    private volatile Dictionary<TKey, TRow>? firstRows;

    [NonSerialized]
    private int indexed;

    /// <summary>All rows in stored order. Call <see cref="ClearCash"/> after replacing one; rows added at the end are noticed.</summary>
    public List<TRow> data => data_;
    public override int Count => data_.Count;

    /// <summary>The first row with this key. The keys -1 and "" mean "no row wanted".</summary>
    public TRow? GetData(TKey key)
    {
        if (indexed != data_.Count)
            ClearCash();
        var rows = firstRows ??= data_.DistinctBy(static row => row.ID).ToDictionary(static row => row.ID);
        if (rows.TryGetValue(key, out var found))
            return found;
        if (key is not (-1 or (short)-1 or ""))
            Engine.Log.Info($"{Name}_存在しない要素:{key}");
        return null;
    }

    /// <summary>All rows with this key, in stored order.</summary>
    public IReadOnlyList<TRow> Rows(TKey key) => Rows(static row => row.ID, key);

    /// <summary>All rows with this value in a column, in stored order: <c>Rows(row => row.character_id, 5)</c>. The lambda must not capture anything.</summary>
    public IReadOnlyList<TRow> Rows<TValue>(Func<TRow, TValue> column, TValue value)
        where TValue : notnull
    {
        if (indexed != data_.Count)
            ClearCash();
        // Built whole before it is shared, so that readers on other threads see all of it or build their own.
        var index =
            (Dictionary<TValue, List<TRow>>)
                indexes.GetOrAdd(
                    column,
                    static (key, rows) =>
                    {
                        var column = (Func<TRow, TValue>)key;
                        var built = new Dictionary<TValue, List<TRow>>(rows.Count);
                        foreach (var row in rows)
                        {
                            var value = column(row);
                            if (!built.TryGetValue(value, out var same))
                                built.Add(value, same = new List<TRow>(1));
                            same.Add(row);
                        }
                        return built;
                    },
                    data_
                );
        return index.TryGetValue(value, out var found) ? found : [];
    }

    public override void Setting(string json)
    {
        StoredFields.Fill(this, json);
        ClearCash();
    }

    public override void ClearCash()
    {
        indexes.Clear();
        firstRows = null;
        indexed = data_.Count;
    }

    public override void Columns(IColumns columns)
    {
        columns.Rows(nameof(data_), ref data_);
        ClearCash();
    }
}
