/*
 * Builds one stored graph in memory and returns its bytes. Group and Row start a writer of their
 * own, and Whole frames their root object with the header, the library and the end mark. Object
 * lets a row or table describe itself through its Columns method: Members collects the class
 * description the first time, then Values writes the contents. Lists leave only a reference in
 * place and queue their arrays, which Whole writes after the root. Ids for objects, texts and
 * arrays come from one counter, so an instance serves a single graph.
 */
using System.Text;

namespace Vortan.Rules.Master;

/// <summary>
/// Writes groups and rows in the published binary object format (MS-NRBF), as far as master files use it: classes with
/// numbers and texts, and lists of them.
/// </summary>
public sealed class MasterGraphWriter
{
    /// <summary>
    /// Roots take id 1 and the library 2, so lastId starts here and the first id handed out is 3.
    /// </summary>
    private const int Library = 2;
    private const string LibraryName = "Master, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null";

    /// <summary>
    /// These values go into the file as they are, so they must not be renumbered.
    /// </summary>
    private enum GraphRecord : byte
    {
        Header = 0,
        ClassWithId = 1,
        SystemClass = 4,
        Class = 5,
        Text = 6,
        Array = 7,
        Reference = 9,
        End = 11,
        Library = 12,
    }

    private enum GraphKind : byte
    {
        Number = 0,
        Text = 1,
        SystemClass = 3,
        Class = 4,
    }

    private enum GraphNumber : byte
    {
        Short = 7,
        Int = 8,
    }

    /// <summary>
    /// Number matters for GraphKind.Number only, and Class for the two class kinds; Begin writes
    /// nothing further for a text.
    /// </summary>
    private sealed record Member(string Name, GraphKind Kind, GraphNumber Number = 0, string Class = "");

    private readonly MemoryStream bytes = new();
    private readonly BinaryWriter to;
    /// <summary>
    /// Maps a class name to the id of its first object, which later objects name instead of
    /// repeating the description.
    /// </summary>
    private readonly Dictionary<string, int> classes = [];
    private readonly Dictionary<string, int> texts = [];
    private readonly Queue<Action> arrays = new();
    private int lastId = Library;

    private MasterGraphWriter() => to = new BinaryWriter(bytes, Encoding.UTF8);

    public static byte[] Group(string name, MasterTables tables) =>
        new MasterGraphWriter().Whole(writer =>
        {
            // The only member, data_, is an object written in place, so the next Begin supplies
            // its value directly.
            writer.Begin(name, [new Member("data_", GraphKind.Class, Class: name + "+Data")], id: 1);
            writer.Begin(name + "+Data", [.. tables.All.Select(t => new Member(t.Name + "_", GraphKind.Class, Class: t.Name))]);
            // Values carry no names, so the tables must follow in the order in which the members
            // were just listed.
            foreach (var table in tables.All)
                writer.Object(table.Name, table.Columns);
        });

    public static byte[] Row(MasterRow row) => new MasterGraphWriter().Whole(writer => writer.Object(row.StoredName, row.Columns, id: 1));

    private byte[] Whole(Action<MasterGraphWriter> root)
    {
        to.Write((byte)GraphRecord.Header);
        // The first number is the id of the root and must match the id of 1 that Group and Row
        // pass.
        foreach (var number in (int[])[1, -1, 1, 0])
            to.Write(number);
        to.Write((byte)GraphRecord.Library);
        to.Write(Library);
        to.Write(LibraryName);
        root(this);
        // The format wants arrays outside the objects that refer to them.
        while (arrays.TryDequeue(out var array))
            array();
        to.Write((byte)GraphRecord.End);
        return bytes.ToArray();
    }

    private void Object(string name, Action<IColumns> columns, int id = 0)
    {
        // The collecting run writes nothing. It is needed because all members must be described
        // before the first value. Both runs must visit the same members in the same order, or
        // values would land under the wrong names.
        if (!classes.ContainsKey(name))
        {
            var members = new Members();
            columns(members);
            Begin(name, members.Found, id);
        }
        else
            Begin(name, [], id);
        columns(new Values(this));
    }

    /// <summary>The head of an object. Its class is described once; later objects name the first one.</summary>
    private void Begin(string name, IReadOnlyList<Member> members, int id = 0, bool isSystem = false)
    {
        // An id of 0 asks for the next free one.
        if (id == 0)
            id = ++lastId;
        // If the first "item_equipment+Data" had id 9, a later one is written as its own id
        // followed by 9, and its values follow directly. The members passed in are not used then.
        if (classes.TryGetValue(name, out var first))
        {
            to.Write((byte)GraphRecord.ClassWithId);
            to.Write(id);
            to.Write(first);
            return;
        }
        classes.Add(name, id);
        to.Write((byte)(isSystem ? GraphRecord.SystemClass : GraphRecord.Class));
        to.Write(id);
        to.Write(name);
        to.Write(members.Count);
        // Names, kinds and details stand in three separate runs over the same members, not member
        // by member.
        foreach (var member in members)
            to.Write(member.Name);
        foreach (var member in members)
            to.Write((byte)member.Kind);
        foreach (var member in members)
        {
            if (member.Kind == GraphKind.Number)
                to.Write((byte)member.Number);
            if (member.Kind is GraphKind.Class or GraphKind.SystemClass)
                to.Write(member.Class);
            if (member.Kind == GraphKind.Class)
                to.Write(Library);
        }
        if (!isSystem)
            to.Write(Library);
    }

    /// <summary>Each text is written once: dates and asset names repeat in thousands of rows.</summary>
    private void Text(string value)
    {
        // The first use writes the text under a new id, later ones a reference to it. The value
        // must not be null, since the dictionary throws on a null key.
        var isKnown = texts.TryGetValue(value, out var id);
        if (!isKnown)
            texts.Add(value, id = ++lastId);
        to.Write((byte)(isKnown ? GraphRecord.Reference : GraphRecord.Text));
        to.Write(id);
        if (!isKnown)
            to.Write(value);
    }

    private void List<TRow>(List<TRow> rows)
        where TRow : MasterRow, new()
    {
        // The name comes from a fresh row, so an empty list can be described as well.
        var name = new TRow().StoredName;
        Begin(
            ListOf(name),
            [
                new Member("_items", GraphKind.Class, Class: name + "[]"),
                new Member("_size", GraphKind.Number, GraphNumber.Int),
                new Member("_version", GraphKind.Number, GraphNumber.Int),
            ],
            isSystem: true
        );
        // The id is reserved now and the array written under it later, so the reference points
        // forward.
        var array = ++lastId;
        to.Write((byte)GraphRecord.Reference);
        to.Write(array);
        to.Write(rows.Count);
        to.Write(0);
        // Writing these rows may queue further arrays for lists inside them; the loop in Whole
        // runs until none is left.
        arrays.Enqueue(() =>
        {
            to.Write((byte)GraphRecord.Array);
            to.Write(array);
            to.Write((byte)0); // one dimension
            to.Write(1);
            // The same number as _size above, which MasterGraph needs: it rejects a list that
            // claims more rows than its array has.
            to.Write(rows.Count);
            to.Write((byte)GraphKind.Class);
            to.Write(name);
            to.Write(Library);
            foreach (var row in rows)
                Object(name, row.Columns);
        });
    }

    /// <summary>
    /// Used for the member's class and for the list object itself, so both get the same name.
    /// </summary>
    private static string ListOf(string name) => $"System.Collections.Generic.List`1[[{name}, {LibraryName}]]";

    /// <summary>
    /// Records name and kind of each member in the order of the calls and leaves the values alone.
    /// </summary>
    private sealed class Members : IColumns
    {
        public List<Member> Found { get; } = [];

        public void Column(string name, ref int value) => Found.Add(new Member(name, GraphKind.Number, GraphNumber.Int));

        public void Column(string name, ref short value) => Found.Add(new Member(name, GraphKind.Number, GraphNumber.Short));

        public void Column(string name, ref string value) => Found.Add(new Member(name, GraphKind.Text));

        public void Rows<TRow>(string name, ref List<TRow> rows)
            where TRow : MasterRow, new() => Found.Add(new Member(name, GraphKind.SystemClass, Class: ListOf(new TRow().StoredName)));
    }

    /// <summary>
    /// Writes bare values. Numbers stand in place, while texts and lists go through the writer
    /// because they need ids.
    /// </summary>
    private sealed class Values(MasterGraphWriter writer) : IColumns
    {
        public void Column(string name, ref int value) => writer.to.Write(value);

        public void Column(string name, ref short value) => writer.to.Write(value);

        public void Column(string name, ref string value) => writer.Text(value);

        public void Rows<TRow>(string name, ref List<TRow> rows)
            where TRow : MasterRow, new() => writer.List(rows);
    }
}
