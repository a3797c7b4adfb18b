namespace Glyphset.Runtime;

/// <summary>A signed number in 1 to 10 bytes: six bits and the sign, then seven bits each; the last byte has its top bit set.</summary>
public sealed class VLong(long l)
{
    public const int MaxSize = 10;

    private readonly long _value = l;

    public VLong(ByteStringReader reader)
        : this(_decode(reader)) { }

    public long V => _value;

    public ByteString ToByteString()
    {
        Span<byte> bytes = stackalloc byte[MaxSize];
        return new ByteString(bytes[..Encode(_value, bytes)].ToArray());
    }

    /// <summary>Writes the value and tells how many bytes it took.</summary>
    public static int Encode(long value, Span<byte> target)
    {
        var rest = (ulong)(value < 0 ? ~value : value);
        var group = (byte)(rest & 0x3F | (value < 0 ? 0x40u : 0));
        rest >>= 6;
        var count = 0;
        while (rest != 0)
        {
            target[count++] = group;
            group = (byte)(rest & 0x7F);
            rest >>= 7;
        }
        target[count++] = (byte)(group | 0x80);
        return count;
    }

    /// <summary>Whether the bytes hold a whole number at their start.</summary>
    public static bool IsComplete(ReadOnlySpan<byte> bytes) => bytes.Length >= MaxSize || bytes.ContainsAnyInRange((byte)0x80, (byte)0xFF);

    public static long _decode(ByteStringReader reader)
    {
        var first = reader.ReadByte();
        var value = first & 0x3FL;
        var last = first;
        for (var shift = 6; (last & 0x80) == 0 && shift < 6 + 7 * (MaxSize - 1); shift += 7)
        {
            last = reader.ReadByte();
            value |= (last & 0x7FL) << shift;
        }
        return (first & 0x40) == 0 ? value : ~value;
    }
}
