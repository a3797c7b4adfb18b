using System.Buffers.Binary;
using System.Text;

namespace Glyphset.Runtime;

/// <summary>Writes the wire form: little-endian numbers, counts in as many bytes as they need. Reused for many messages.</summary>
public sealed class ByteWriter
{
    private byte[] buffer = new byte[512];

    public int Length { get; private set; }
    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, Length);
    public byte[] ToArray() => Written.ToArray();
    public void Clear() => Length = 0;

    public void Byte(byte value) => Room(1)[0] = value;
    public void Bool(bool value) => Byte(value ? (byte)1 : (byte)0);
    public void Short(short value) => BinaryPrimitives.WriteInt16LittleEndian(Room(2), value);
    public void Int(int value) => BinaryPrimitives.WriteInt32LittleEndian(Room(4), value);
    public void Long(long value) => BinaryPrimitives.WriteInt64LittleEndian(Room(8), value);
    public void Bytes(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Room(bytes.Length));

    /// <summary>A count or length; small values take one byte. The sign stands in the first byte, the end mark in the last.</summary>
    public void VLong(long value)
    {
        var sign = value < 0;
        var rest = (ulong)(sign ? ~value : value);
        var group = (byte)(rest & 0x3F | (sign ? 0x40u : 0));
        for (rest >>= 6; rest != 0; rest >>= 7)
        {
            Byte(group);
            group = (byte)(rest & 0x7F);
        }
        Byte((byte)(group | 0x80));
    }

    /// <summary>Cut to a number of characters; the count before it is one of bytes.</summary>
    public void Text(string? text, int most)
    {
        var kept = text.AsSpan();
        if (kept.Length > most) kept = kept[..most];
        var count = Encoding.UTF8.GetByteCount(kept);
        VLong(count);
        Encoding.UTF8.GetBytes(kept, Room(count));
    }

    /// <summary>Exactly this many bytes without a count.</summary>
    public void Fixed(byte[] bytes, int count)
    {
        if (bytes.Length < count) throw new ProtocolException("Array size too short");
        Bytes(bytes.AsSpan(0, count));
    }

    public void List<T>(List<T> items, Action<ByteWriter, T> write)
    {
        VLong(items.Count);
        foreach (var item in items) write(this, item);
    }

    private Span<byte> Room(int count)
    {
        if (Length + count > buffer.Length) Array.Resize(ref buffer, Math.Max(Length + count, buffer.Length * 2));
        Length += count;
        return buffer.AsSpan(Length - count, count);
    }
}

/// <summary>Something that is not the protocol: the connection that sent it ends.</summary>
public class ProtocolException(string message) : Exception(message);

/// <summary>Reads the wire form. Reading past the end fails; nothing is allocated by a count that the bytes cannot hold.</summary>
public ref struct ByteReader(ReadOnlySpan<byte> bytes)
{
    private readonly ReadOnlySpan<byte> all = bytes;

    public int Position { get; set; }
    public readonly int Left => all.Length - Position;

    public byte Byte() => Take(1)[0];
    public bool Bool() => Byte() != 0;
    public short Short() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));
    public int Int() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));
    public long Long() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));

    public long VLong()
    {
        var first = Byte();
        var value = (ulong)(first & 0x3F);
        var last = first;
        for (var shift = 6; (last & 0x80) == 0 && shift <= 62; shift += 7)
        {
            last = Byte();
            value |= (ulong)(last & 0x7F) << shift;
        }
        return (first & 0x40) != 0 ? ~(long)value : (long)value;
    }

    public string Text(int most)
    {
        var count = (int)VLong();
        if (count == 0) return "";
        var text = Encoding.UTF8.GetString(Take(count));
        return text.Length > most ? text[..most] : text;
    }

    public byte[] Fixed(int count) => Take(count).ToArray();

    public delegate T ItemReader<out T>(ref ByteReader reader);

    public List<T> List<T>(ItemReader<T> read)
    {
        var count = (int)VLong();
        if (count <= 0) return [];
        // An item has at least one byte: a larger count is not worth an allocation.
        if (count > Left) throw new ProtocolException($"A list of {count} items in {Left} bytes.");
        var items = new List<T>(count);
        for (var i = 0; i < count; i++) items.Add(read(ref this));
        return items;
    }

    public ReadOnlySpan<byte> Take(int count)
    {
        if (count < 0 || count > Left) throw new ProtocolException($"{count} bytes wanted, {Left} left.");
        Position += count;
        return all.Slice(Position - count, count);
    }
}
