using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Glyphset.Runtime;

/// <summary>Reads a byte string front to back. Whatever is not there raises <see cref="IndexOutOfRangeException"/> and leaves the position alone.</summary>
public sealed class ByteStringReader(ByteString bytes)
{
    // A received body is one array already; only a stream buffer of several pieces is joined here, once.
    private readonly byte[] _bytes = bytes.ToArray() ?? [];
    private int _pos;

    public int Length => Math.Max(0, _bytes.Length - _pos);
    public int Position => _pos;
    public ReadOnlySpan<byte> Rest => _bytes.AsSpan(Math.Min(_pos, _bytes.Length));

    public byte ReadByte() => Take<byte>();

    public short ReadShortLE() => Take<short>();

    public int ReadIntLE() => Take<int>();

    public long ReadLongLE() => Take<long>();

    public short ReadShortBE() => BinaryPrimitives.ReverseEndianness(Take<short>());

    public int ReadIntBE() => BinaryPrimitives.ReverseEndianness(Take<int>());

    public long ReadLongBE() => BinaryPrimitives.ReverseEndianness(Take<long>());

    public byte[] ReadBytes(int l) => ReadSpan(l).ToArray();

    /// <summary>A view of the next bytes, valid as long as the data that is being read.</summary>
    public ReadOnlySpan<byte> ReadSpan(int l)
    {
        if ((uint)l > (uint)Length)
            Missing();
        var span = _bytes.AsSpan(_pos, l);
        _pos += l;
        return span;
    }

    /// <summary>The length of a list. A count that the bytes left cannot hold is refused before anything is allocated for it.</summary>
    public int ReadCount(int itemSize = 1)
    {
        var count = (int)VLong._decode(this);
        if (count <= 0)
            return 0;
        if ((long)count * itemSize > Length)
            Missing();
        return count;
    }

    public void Skip(int l) => _pos += l;

    public void Rewind(int l) => _pos = Math.Max(0, _pos - l);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private T Take<T>()
        where T : unmanaged
    {
        var pos = _pos;
        if ((uint)pos > (uint)(_bytes.Length - Unsafe.SizeOf<T>()) || _bytes.Length < Unsafe.SizeOf<T>())
            Missing();
        _pos = pos + Unsafe.SizeOf<T>();
        return Unsafe.ReadUnaligned<T>(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_bytes), pos));
    }

    private static void Missing() => throw new IndexOutOfRangeException("The data ends too early");
}
