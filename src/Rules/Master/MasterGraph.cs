namespace Vortan.Data.Master;

/// <summary>
/// Reads tables and rows from stored graphs. They come from outside: only the expected classes are accepted, members are
/// taken by name, and everything else is passed over.
/// </summary>
public static class MasterGraph
{
    /// <exception cref="InvalidDataException"/>
    public static void ReadGroup(byte[] bytes, string group, MasterTables tables)
    {
        var graph = new StoredGraph(bytes);
        var holder = new Reader(graph, graph.Root, group).Member("data_", group + "+Data");
        foreach (var table in tables.All)
            if (holder.Has(table.Name + "_"))
                table.Columns(holder.Member(table.Name + "_", table.Name));
    }

    /// <summary>Reads one row that has a file of its own.</summary>
    /// <exception cref="InvalidDataException"/>
    public static void ReadRow(byte[] bytes, MasterRow row)
    {
        var graph = new StoredGraph(bytes);
        row.Columns(new Reader(graph, graph.Root, row.StoredName));
    }

    private sealed class Reader(StoredGraph graph) : IColumns
    {
        private StoredGraph.Layout layout = null!;
        private int start,
            next;

        public Reader(StoredGraph graph, long id, string name)
            : this(graph) => MoveTo(id, name);

        private void MoveTo(long id, string name)
        {
            if (graph.Object(id) is not var (found, cells))
                throw new InvalidDataException($"{name} is missing.");
            if (found != layout && found.Name != name)
                throw new InvalidDataException($"{name} expected, but the file holds {found.Name}.");
            (layout, start, next) = (found, cells, 0);
        }

        public bool Has(string name) => Find(name) >= 0;

        public Reader Member(string name, string type) => new(graph, Reference(name), type);

        public void Column(string name, ref int value)
        {
            if (Find(name) is >= 0 and var i)
                value = (int)Number(i, GraphNumber.Int);
        }

        public void Column(string name, ref short value)
        {
            if (Find(name) is >= 0 and var i)
                value = (short)Number(i, GraphNumber.Short);
        }

        public void Column(string name, ref string value)
        {
            if (Reference(name) is > 0 and var id)
                value = graph.Text(id) ?? throw Unexpected(name);
        }

        public void Rows<TRow>(string name, ref List<TRow> rows)
            where TRow : MasterRow, new()
        {
            if (Reference(name) is not (> 0 and var id) || graph.Object(id) is not var (list, cells))
                return;
            var (items, size) = (Array.IndexOf(list.Members, "_items"), Array.IndexOf(list.Members, "_size"));
            if (items < 0 || size < 0)
                throw Unexpected(name);
            // The array behind a list may be longer than the list.
            var count = graph.Cell(cells + size);
            var ids = graph.Items(graph.Cell(cells + items)) ?? [];
            if (count < 0 || count > ids.Length)
                throw Unexpected(name);

            rows = new List<TRow>((int)count);
            var type = new TRow().StoredName;
            var reader = new Reader(graph);
            foreach (var item in ids.AsSpan(0, (int)count))
            {
                reader.MoveTo(item, type);
                var row = new TRow();
                row.Columns(reader);
                rows.Add(row);
            }
        }

        private long Reference(string name)
        {
            if (Find(name) is not (>= 0 and var i))
                return 0;
            return layout.Kinds[i] != GraphKind.Number ? graph.Cell(start + i) : throw Unexpected(name);
        }

        private long Number(int i, GraphNumber number) =>
            layout.Kinds[i] == GraphKind.Number && layout.Numbers[i] == (byte)number
                ? graph.Cell(start + i)
                : throw Unexpected(layout.Members[i]);

        /// <summary>Members are nearly always asked for in the order in which they are stored.</summary>
        private int Find(string name)
        {
            var members = layout.Members;
            if (next < members.Length && members[next] == name)
                return next++;
            var found = Array.IndexOf(members, name);
            if (found >= 0)
                next = found + 1;
            return found;
        }

        private InvalidDataException Unexpected(string member) => new($"{layout.Name}.{member} has another type than expected.");
    }
}
