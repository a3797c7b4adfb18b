/*
 * Decodes a stored object graph in one forward pass, made entirely by the constructor; afterwards
 * the object only answers lookups. Read dispatches on the record byte and returns an id, and the
 * methods for objects and arrays call it again for what they contain. The cursor, the cells and
 * the table of entries are shared by all of them, so each method must consume exactly the bytes of
 * its record. Callers start at Root and follow ids through Object, Items and Text, and read
 * members with Cell.
 */
using System.Buffers.Binary;
using System.Text;

namespace Vortan.Data.Master;

/// <summary>
/// The values are the bytes in the file, so the order matters. Codes 2 and 3 have no name here and
/// end in the error for unknown records.
/// </summary>
internal enum GraphRecord : byte
{
    Header,
    ClassWithId,
    SystemClass = 4,
    Class,
    Text,
    Array,
    Number,
    Reference,
    Null,
    End,
    Library,
    FewNulls,
    ManyNulls,
    NumberArray,
    ObjectArray,
    TextArray,
}

/// <summary>
/// Also bytes of the file: they tell how a member or an array item is stored.
/// </summary>
internal enum GraphKind : byte
{
    Number,
    Text,
    Object,
    SystemClass,
    Class,
    ObjectArray,
    TextArray,
    NumberArray,
}

/// <summary>
/// These codes are indexes into Sizes: 7 gives 2 bytes and 8 gives 4.
/// </summary>
internal enum GraphNumber : byte
{
    Short = 7,
    Int = 8,
}

/// <summary>
/// A stored object graph (MS-NRBF) as flat cells: one number for each member, which for objects and texts is their id.
/// The platform's decoder makes an object of every row and a boxed value of every cell, and takes about five times as long;
/// it serves the tests as judge of the format.
/// </summary>
internal sealed class StoredGraph
{
    /// <summary>
    /// Read calls itself for nested objects; this limit turns a too deep file into an
    /// InvalidDataException before the stack overflows, which could not be caught.
    /// </summary>
    private const int MostDepth = 64;

    /// <summary>Sizes of the simple types by their code; 0 for those that never occur in tables.</summary>
    private static ReadOnlySpan<byte> Sizes => [0, 1, 1, 0, 0, 0, 8, 2, 4, 8, 1, 4, 8, 8, 2, 4, 8];

    /// <summary>
    /// The three arrays run parallel, one place for each member. Numbers holds a type code only for
    /// the kinds Number and NumberArray, otherwise 0.
    /// </summary>
    public sealed record Layout(string Name, string[] Members, GraphKind[] Kinds, byte[] Numbers);

    /// <summary>The meaning of an id: a text, the ids of an array, or the layout of an object whose cells begin at Start.</summary>
    private readonly record struct Entry(object? What, int Start);

    private readonly byte[] bytes;
    private readonly List<long> cells;
    /// <summary>
    /// Keyed by the id of the object that brought the class description; later objects of the class
    /// name that id instead of repeating it.
    /// </summary>
    private readonly Dictionary<int, Layout> layouts = [];
    private Entry[] entries = new Entry[1024];
    private int at,
        depth;

    public int Root { get; }

    /// <exception cref="InvalidDataException"/>
    public StoredGraph(byte[] bytes)
    {
        this.bytes = bytes;
        cells = new List<long>(bytes.Length / 4);
        if (Byte() != (byte)GraphRecord.Header)
            throw Damaged("it has no header");
        Root = Int();
        // Skips the header id and the two version numbers, four bytes each.
        Take(12);
        while ((GraphRecord)Byte() is var record and not GraphRecord.End)
            Read(record);
    }

    /// <summary>
    /// Null when the id is unknown or belongs to something other than a text.
    /// </summary>
    public string? Text(long id) => EntryOf(id).What as string;

    public int[]? Items(long id) => EntryOf(id).What as int[];

    public long Cell(int index) => cells[index];

    public (Layout Layout, int Start)? Object(long id) => EntryOf(id) is { What: Layout layout, Start: var start } ? (layout, start) : null;

    /// <summary>
    /// Id 0 stands for null, and negative ids are never entered, so both give an empty entry.
    /// </summary>
    private Entry EntryOf(long id) => id > 0 && id < entries.Length ? entries[id] : default;

    private int Read(GraphRecord record)
    {
        if (++depth > MostDepth)
            throw Damaged("its objects are nested too deeply");
        // Arguments are evaluated from left to right, which is the order of the fields in the
        // file. A reference yields only its id, so it may point to an object that comes later.
        var id = record switch
        {
            GraphRecord.Null => 0,
            GraphRecord.Reference => Int(),
            GraphRecord.Text => Add(Int(), Text()),
            GraphRecord.Library => ReadLibrary(),
            GraphRecord.Class or GraphRecord.SystemClass or GraphRecord.ClassWithId => ReadObject(Int(), record),
            GraphRecord.Array => ReadArray(),
            GraphRecord.ObjectArray or GraphRecord.TextArray => ReadItems(Int(), Int()),
            GraphRecord.NumberArray => SkipNumbers(Int(), Int(), Byte()),
            GraphRecord.Number => SkipNumbers(0, 1, Byte()),
            _ => throw Damaged($"record {record} is unknown"),
        };
        depth--;
        return id;
    }

    private int ReadLibrary()
    {
        Take(4);
        Text();
        return 0;
    }

    private int ReadObject(int id, GraphRecord record)
    {
        var layout =
            record != GraphRecord.ClassWithId
                ? ReadLayout(record == GraphRecord.Class)
                : layouts.GetValueOrDefault(Int()) ?? throw Damaged("an object has no class");
        // Structures with negative ids are kept here too, although Add ignores them, because later
        // ones may refer to their layout.
        if (record != GraphRecord.ClassWithId)
            layouts.TryAdd(id, layout);
        var start = cells.Count;
        Add(id, layout, start);
        // All cells are reserved before any member is read, because nested objects append their
        // own. An object of three members at 10 keeps 10 to 12, and the first one nested in it
        // starts at 13.
        for (var i = 0; i < layout.Members.Length; i++)
            cells.Add(0);
        for (var i = 0; i < layout.Members.Length; i++)
            cells[start + i] = layout.Kinds[i] == GraphKind.Number ? Number(layout.Numbers[i]) : ReadMember();
        return id;
    }

    private int ReadMember()
    {
        var record = (GraphRecord)Byte();
        // A library record may stand before the member's value and must not be taken for it.
        while (record == GraphRecord.Library)
        {
            ReadLibrary();
            record = (GraphRecord)Byte();
        }
        return Read(record);
    }

    /// <summary>
    /// The file lists all names, then all kinds, then all details, so these loops cannot be merged.
    /// </summary>
    private Layout ReadLayout(bool hasLibrary)
    {
        var name = Text();
        var members = new string[Count(Int())];
        for (var i = 0; i < members.Length; i++)
            members[i] = Text();
        var kinds = new GraphKind[members.Length];
        for (var i = 0; i < members.Length; i++)
            kinds[i] = (GraphKind)Byte();
        var numbers = new byte[members.Length];
        for (var i = 0; i < members.Length; i++)
            numbers[i] = ReadKindDetails(kinds[i]);
        if (hasLibrary)
            Take(4);
        return new Layout(name, members, kinds, numbers);
    }

    /// <summary>
    /// Consumes the details even where their content is not needed; otherwise the next read would
    /// start at the wrong byte.
    /// </summary>
    private byte ReadKindDetails(GraphKind kind)
    {
        if (kind is GraphKind.Number or GraphKind.NumberArray)
            return Byte();
        if (kind is GraphKind.Class or GraphKind.SystemClass)
            Text();
        if (kind == GraphKind.Class)
            Take(4);
        return 0;
    }

    private int ReadArray()
    {
        var (id, shape, dimensions, length) = (Int(), Byte(), Int(), Int());
        // Shapes 0 and 1 are plain arrays and arrays of arrays. Others may carry lower bounds,
        // which are not read here.
        if (shape > 1 || dimensions != 1)
            throw Damaged("an array has more than one dimension");
        var kind = (GraphKind)Byte();
        var number = ReadKindDetails(kind);
        return kind == GraphKind.Number ? SkipNumbers(id, length, number) : ReadItems(id, length);
    }

    private int ReadItems(int id, int length)
    {
        var items = new int[Count(length)];
        for (var i = 0; i < length; )
        {
            var record = (GraphRecord)Byte();
            // A run of nulls leaves zeros. The clamp ensures progress and keeps the run inside the
            // array: at 2 of 5, a run of 200 counts as 3.
            if (record is GraphRecord.FewNulls or GraphRecord.ManyNulls)
                i += Math.Clamp(record == GraphRecord.FewNulls ? Byte() : Int(), 1, length - i);
            else if (record == GraphRecord.Library)
                ReadLibrary();
            else
                items[i++] = Read(record);
        }
        return Add(id, items);
    }

    private int SkipNumbers(int id, int count, byte number)
    {
        // The content is passed over and gets no entry, so Items returns null for such an array.
        // The product is computed as long and capped, so that Take rejects it instead of it
        // wrapping around.
        Take((int)Math.Min(int.MaxValue, (long)Count(count) * SizeOf(number)));
        return id;
    }

    private int Add(int id, object what, int start = 0)
    {
        // Structures have negative ids, and nothing refers to them.
        if (id <= 0)
            return id;
        // Doubling avoids a copy for each new id, and a far id gets room at once: id 3000 in a
        // table of 1024 makes 3001 places.
        if (id >= entries.Length)
            Array.Resize(ref entries, Math.Max(Count(id) + 1, Math.Min(entries.Length * 2, bytes.Length + 1)));
        entries[id] = new Entry(what, start);
        return id;
    }

    /// <summary>Lengths and ids can never be much larger than the file; this keeps a forged one from taking all memory.</summary>
    private int Count(int count) => count >= 0 && count <= bytes.Length ? count : throw Damaged($"{count} is no length");

    private static int SizeOf(byte number) =>
        number < Sizes.Length && Sizes[number] > 0 ? Sizes[number] : throw Damaged($"number type {number} is unknown");

    /// <summary>
    /// Only the width decides. One byte is read as 0 to 255, wider values as signed, so FF FF gives
    /// -1.
    /// </summary>
    private long Number(byte number)
    {
        var value = Take(SizeOf(number));
        return value.Length switch
        {
            1 => value[0],
            2 => BinaryPrimitives.ReadInt16LittleEndian(value),
            4 => BinaryPrimitives.ReadInt32LittleEndian(value),
            _ => BinaryPrimitives.ReadInt64LittleEndian(value),
        };
    }

    private byte Byte() => Take(1)[0];

    private int Int() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    private string Text()
    {
        var (length, shift, part) = (0, 0, 0);
        do
        {
            part = Byte();
            // Seven bits for each byte, lowest first: AC 02 is 44 + 2 * 128 = 300. A fifth byte
            // can make the length negative, which Take rejects.
            length |= (part & 127) << shift;
            shift += 7;
        } while (part > 127 && shift < 35);
        return Encoding.UTF8.GetString(Take(length));
    }

    private ReadOnlySpan<byte> Take(int count)
    {
        // Compares with what is left, because at + count could overflow. All reading passes
        // through here.
        if (count < 0 || count > bytes.Length - at)
            throw Damaged("it ends too early");
        at += count;
        return bytes.AsSpan(at - count, count);
    }

    private static InvalidDataException Damaged(string reason) => new($"The graph is damaged: {reason}.");
}
