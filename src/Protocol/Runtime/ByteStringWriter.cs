/*
 * Turns a writable value into a ByteString. Encode takes the thread's spare writer, lets the value
 * write itself through the Write methods, and copies the result out, so the buffer can serve
 * again. Those methods make room first, then store at _count and advance it.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Glyphset.Runtime;

/// <summary>What can be written to the wire.</summary>
public interface IWritable
{
    void Write(ByteStringWriter writer);
}

/// <summary>Collects the bytes of a message in a buffer that is used again for the next one.</summary>
public sealed class ByteStringWriter
{
    [ThreadStatic]
    private static ByteStringWriter? s_spare;

    private byte[] _buffer = new byte[1024];
    private int _count;

    public ReadOnlySpan<byte> Written => _buffer.AsSpan(0, _count);

    public static ByteString Encode(IWritable value)
    {
        var writer = s_spare ?? new();
        // Taken away while in use, so that a nested Encode on this thread gets a writer of its
        // own.
        s_spare = null;
        writer._count = 0;
        value.Write(writer);
        var bytes = new ByteString(writer.Written.ToArray());
        s_spare = writer;
        return bytes;
    }

    public void WriteByte(byte value) => Put(value);

    public void WriteShortLE(short value) => Put(value);

    public void WriteIntLE(int value) => Put(value);

    public void WriteLongLE(long value) => Put(value);

    public void WriteBytes(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(Reserve(bytes.Length));
        _count += bytes.Length;
    }

    /// <summary>
    /// The size is known only after encoding, so room for the longest form is reserved.
    /// </summary>
    public void WriteVLong(long value) => _count += VLong.Encode(value, Reserve(VLong.MaxSize));

    /// <summary>A text of at most <paramref name="limit"/> characters behind the count of its UTF-8 bytes.</summary>
    public void WriteText(string? text, int limit)
    {
        var chars = text.AsSpan(0, Math.Min(text?.Length ?? 0, limit));
        var count = Encoding.UTF8.GetByteCount(chars);
        WriteVLong(count);
        _count += Encoding.UTF8.GetBytes(chars, Reserve(count));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Put<T>(T value)
        where T : unmanaged
    {
        // The write below has no bounds check; this one must come first.
        if (_buffer.Length - _count < Unsafe.SizeOf<T>())
            Grow(Unsafe.SizeOf<T>());
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_buffer), _count), value);
        _count += Unsafe.SizeOf<T>();
    }

    /// <summary>
    /// Leaves _count alone: the caller advances it by what it really wrote.
    /// </summary>
    private Span<byte> Reserve(int size)
    {
        if (_buffer.Length - _count < size)
            Grow(size);
        return _buffer.AsSpan(_count);
    }

    /// <summary>
    /// With 1000 of 1024 bytes used, 2000 more give a buffer of 3000, not 2048.
    /// </summary>
    private void Grow(int size) => Array.Resize(ref _buffer, Math.Max(_buffer.Length * 2, _count + size));
}
