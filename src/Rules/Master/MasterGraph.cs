using System.Formats.Nrbf;

namespace Vortan.Rules.Master;

/// <summary>
/// Reads tables and rows from stored graphs (MS-NRBF). They come from outside: only the expected classes are accepted, members are
/// taken by name, and everything else is passed over.
/// </summary>
public static class MasterGraph
{
    /// <exception cref="InvalidDataException"/>
    public static void ReadGroup(byte[] bytes, string group, MasterTables tables) =>
        Read(
            bytes,
            group,
            root =>
            {
                var holder = root.Member("data_", group + "+Data");
                foreach (var table in tables.All)
                    if (holder.Has(table.Name + "_"))
                        table.Columns(holder.Member(table.Name + "_", table.Name));
            }
        );

    /// <summary>Reads one row that has a file of its own.</summary>
    /// <exception cref="InvalidDataException"/>
    public static void ReadRow(byte[] bytes, MasterRow row) => Read(bytes, row.StoredName, row.Columns);

    private static void Read(byte[] bytes, string name, Action<Reader> read)
    {
        try
        {
            read(new Reader(NrbfDecoder.DecodeClassRecord(new MemoryStream(bytes)), name, bytes.Length));
        }
        // The decoder has no common type for what it throws at damaged files.
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException($"The graph is damaged: {error.Message}", error);
        }
    }

    private sealed class Reader : IColumns
    {
        private readonly ClassRecord record;
        private readonly int mostRows;

        /// <param name="mostRows">The file's length. A few bytes can stand for any number of missing rows.</param>
        public Reader(SerializationRecord? found, string name, int mostRows)
        {
            if (found is not ClassRecord record || record.TypeName.FullName != name)
                throw new InvalidDataException($"{name} expected, but the file holds {found?.TypeName.FullName ?? "nothing"}.");
            (this.record, this.mostRows) = (record, mostRows);
        }

        public bool Has(string name) => record.HasMember(name);

        public Reader Member(string name, string type) => new(Has(name) ? record.GetClassRecord(name) : null, type, mostRows);

        public void Column(string name, ref int value)
        {
            if (Has(name))
                value = record.GetInt32(name);
        }

        public void Column(string name, ref short value)
        {
            if (Has(name))
                value = record.GetInt16(name);
        }

        public void Column(string name, ref string value)
        {
            if (Has(name))
                value = record.GetString(name) ?? value;
        }

        public void Rows<TRow>(string name, ref List<TRow> rows)
            where TRow : MasterRow, new()
        {
            if (!Has(name) || record.GetClassRecord(name) is not { } list)
                return;
            // The array behind a list may be longer than the list.
            var (count, items) = (list.GetInt32("_size"), (SZArrayRecord<SerializationRecord>?)list.GetArrayRecord("_items"));
            if (count < 0 || count > (items?.Length ?? 0) || items?.Length > mostRows)
                throw new InvalidDataException($"{name} has no {count} rows.");
            rows = new List<TRow>(count);
            var type = new TRow().StoredName;
            foreach (var item in (items?.GetArray() ?? []).AsSpan(0, count))
            {
                var row = new TRow();
                row.Columns(new Reader(item, type, mostRows));
                rows.Add(row);
            }
        }
    }
}
