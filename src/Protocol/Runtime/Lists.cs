using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Glyphset.Runtime;

/// <summary>Lists of numbers: they lie on the wire as they lie in memory (every machine we run on is little-endian).</summary>
public abstract class NumberListHelper<T>
    where T : unmanaged, IBinaryInteger<T>
{
    public static List<T> Decode(ByteStringReader reader)
    {
        var count = reader.ReadCount(Unsafe.SizeOf<T>());
        var list = new List<T>(count);
        CollectionsMarshal.SetCount(list, count);
        reader.ReadSpan(count * Unsafe.SizeOf<T>()).CopyTo(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(list)));
        return list;
    }

    public static void Encode(ByteStringWriter writer, List<T> list)
    {
        writer.WriteVLong(list.Count);
        writer.WriteBytes(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(list)));
    }

    public static JArray JsonEncode(List<T> list) => new([.. list.Select(item => new JInt(long.CreateChecked(item)))]);

    public static List<T> FromJValue(JArray arr) => [.. arr.Each<JNumber>().Select(number => T.CreateTruncating(number.IntValue))];
}

public abstract class ByteListHelper : NumberListHelper<byte>;

public abstract class ShortListHelper : NumberListHelper<short>;

public abstract class IntListHelper : NumberListHelper<int>;

public abstract class LongListHelper : NumberListHelper<long>;

public static class BooleanListHelper
{
    public static List<bool> Decode(ByteStringReader reader) => [.. ByteListHelper.Decode(reader).Select(b => b != 0)];

    public static void Encode(ByteStringWriter writer, List<bool> list) =>
        ByteListHelper.Encode(writer, [.. list.Select(b => (byte)(b ? 1 : 0))]);

    public static JArray JsonEncode(List<bool> list) => new([.. list.Select(b => new JBool(b))]);

    public static List<bool> FromJValue(JArray arr) => [.. arr.Each<JBool>().Select(b => b.Value)];
}

/// <summary>Byte arrays whose length both sides know.</summary>
public static class ByteArrayHelper
{
    public static byte[] Decode(ByteStringReader reader, int count) => reader.ReadBytes(count);

    public static void Encode(ByteStringWriter writer, byte[] arr, int count)
    {
        if (arr.Length < count)
            throw new ProtocolException("Array size too short");
        writer.WriteBytes(arr.AsSpan(0, count));
    }

    public static JArray JsonEncode(byte[] arr, int count) => new([.. arr.Take(count).Select(b => new JInt(b))]);

    public static byte[] FromJValue(JArray jvarr, int count)
    {
        var result = new byte[count];
        foreach (var (i, value) in jvarr.Values.Take(count).Index())
            result[i] = value switch
            {
                JNull => 0,
                JNumber number => (byte)number.IntValue,
                _ => throw new ProtocolException("Invalid JSON type"),
            };
        return result;
    }
}
