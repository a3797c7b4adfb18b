using System.Formats.Nrbf;
using System.Runtime.Serialization;
using System.Text;

namespace Vortan.Data.Master;

/// <summary>
/// Reads the object graphs of master files. They come from outside: only the expected classes are accepted, members are
/// taken by name, and everything else in the graph is left unread.
/// </summary>
public static class MasterGraph
{
    public static void ReadGroup(Stream graph, string group, MasterTables tables) => Guard(group, () =>
    {
        var data = Expect(Expect(NrbfDecoder.DecodeClassRecord(graph), group).GetClassRecord("data_"), group + "+Data");
        foreach (var table in tables.All)
            if (data.HasMember(table.Name + "_") && data.GetClassRecord(table.Name + "_") is { } record)
                table.Columns(new Reader(Expect(record, table.Name)));
    });

    /// <summary>Reads one row that has a file of its own.</summary>
    public static void ReadRow(Stream graph, MasterRow row) => Guard(row.StoredName, () =>
        row.Columns(new Reader(Expect(NrbfDecoder.DecodeClassRecord(graph), row.StoredName))));

    private static void Guard(string name, Action read)
    {
        try { read(); }
        catch (Exception error) when (error is SerializationException or EndOfStreamException or InvalidCastException or KeyNotFoundException
            or DecoderFallbackException or NotSupportedException or OverflowException or ArgumentException)
        {
            throw new InvalidDataException($"{name}: {error.Message}", error);
        }
    }

    private static ClassRecord Expect(ClassRecord? record, string name) => record?.TypeName.FullName == name
        ? record
        : throw new InvalidDataException($"{name} expected, but the file holds {record?.TypeName.FullName ?? "nothing"}.");

    private sealed class Reader(ClassRecord? record) : IColumns
    {
        private ClassRecord row = record!;

        public void Column(string name, ref int value) { if (row.HasMember(name)) value = row.GetInt32(name); }
        public void Column(string name, ref short value) { if (row.HasMember(name)) value = row.GetInt16(name); }
        public void Column(string name, ref string value) { if (row.HasMember(name)) value = row.GetString(name) ?? ""; }

        public void Rows<TRow>(string name, ref List<TRow> rows) where TRow : MasterRow, new()
        {
            if (!row.HasMember(name) || row.GetClassRecord(name) is not { } list) return;
            var count = list.GetInt32("_size");
            rows = new List<TRow>(Math.Min(count, 1 << 16));
            if (count == 0 || list.GetArrayRecord("_items") is not SZArrayRecord<SerializationRecord> items) return;
            var expected = new TRow().StoredName;
            var reader = new Reader(null);
            foreach (var item in items.GetArray().AsSpan(0, count))
            {
                reader.row = item as ClassRecord ?? throw new InvalidDataException($"{expected}: a row is missing.");
                // Rows share the description of their class, so one look at the first tells about all.
                if (rows.Count == 0) Expect(reader.row, expected);
                var read = new TRow();
                read.Columns(reader);
                rows.Add(read);
            }
        }
    }
}
