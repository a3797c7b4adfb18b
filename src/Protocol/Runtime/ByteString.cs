/*
 * Represents one byte sequence as an ordered list of views plus their total length. Add changes
 * the instance and returns it for chaining, while Drop and + build a new one over the same arrays.
 * Indexing and Drop walk the parts from the front, using up an offset as they pass each part.
 * Several parts are joined into one array only on request, or for comparing, hashing and printing.
 */
namespace Glyphset.Runtime;

/// <summary>Bytes kept as views onto arrays: appending, joining and dropping a prefix copy nothing.</summary>
/// <remarks>The arrays are shared: don't change one after passing it in.</remarks>
public sealed class ByteString
{
    private readonly List<PartBytes> _bytesList;
    private int _length;

    public ByteString() => _bytesList = [];

    public ByteString(byte[] bytes)
        : this([new PartBytes(bytes)], bytes.Length) { }

    public ByteString(byte b)
        : this([b]) { }

    /// <summary>
    /// The list is kept, not copied, and length must be the sum of its parts: GetBytes, ToArray and
    /// Equals rely on it.
    /// </summary>
    public ByteString(List<PartBytes> list, int length) => (_bytesList, _length) = (list, length);

    public int Length => _length;
    public byte this[int n] => GetValue(n);

    public ByteString Add(byte[] bytes) => Add(new PartBytes(bytes));

    public ByteString Add(ByteString other)
    {
        _bytesList.AddRange(other._bytesList);
        _length += other._length;
        return this;
    }

    public ByteString Add(PartBytes bytes)
    {
        _bytesList.Add(bytes);
        _length += bytes.Length;
        return this;
    }

    public byte GetValue(int n)
    {
        // With parts of 3 and 5 bytes, n = 4 passes the first and reads index 1 of the second. A
        // negative n, or one past the end, reaches the throw.
        if (n >= 0)
            foreach (var part in _bytesList)
            {
                if (n < part.Length)
                    return part[n];
                n -= part.Length;
            }
        throw new IndexOutOfRangeException();
    }

    /// <summary>A copy of the bytes from <paramref name="begin"/> up to but not including <paramref name="end"/>.</summary>
    public byte[] GetBytes(int begin, int end)
    {
        if (begin < 0 || end < begin || end > _length)
            throw new IndexOutOfRangeException();
        var result = new byte[end - begin];
        // The end needs no cut of its own: CopyTo stops once the result is full.
        Drop(begin).CopyTo(result);
        return result;
    }

    public ByteString Drop(int n)
    {
        var rest = new ByteString();
        foreach (var part in _bytesList)
        {
            // Dropping 4 from parts of 3 and 5 bytes skips the first and leaves a view of the last
            // 4. Dropping more than there is leaves nothing.
            if (n >= part.Length)
                n -= part.Length;
            else
            {
                rest.Add(n == 0 ? part : new PartBytes(part, n, part.Length - n));
                n = 0;
            }
        }
        return rest;
    }

    /// <summary>All bytes in one array; the very array handed in when there is only one. Null when nothing was ever added.</summary>
    public byte[]? ToArray()
    {
        if (_bytesList.Count == 0)
            return null;
        if (_bytesList.Count == 1)
            return _bytesList[0].Bytes;
        var result = new byte[_length];
        CopyTo(result);
        return result;
    }

    private void CopyTo(Span<byte> target)
    {
        foreach (var part in _bytesList)
        {
            if (target.IsEmpty)
                return;
            var span = part.Span[..Math.Min(part.Length, target.Length)];
            span.CopyTo(target);
            target = target[span.Length..];
        }
    }

    public override bool Equals(object? other) =>
        other is ByteString b && b._length == _length && (ToArray() ?? []).AsSpan().SequenceEqual(b.ToArray() ?? []);

    /// <summary>
    /// Hashes the contents, however they are split, to agree with Equals. Adding bytes changes the
    /// hash, so don't append to a dictionary key.
    /// </summary>
    public override int GetHashCode()
    {
        var hash = new HashCode();
        hash.AddBytes(ToArray() ?? []);
        return hash.ToHashCode();
    }

    public override string ToString() => $"ByteString({string.Join(", ", ToArray() ?? [])})";

    public static bool operator ==(ByteString? a, ByteString? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(ByteString? a, ByteString? b) => !(a == b);

    public static ByteString operator +(ByteString a, ByteString b) => new([.. a._bytesList, .. b._bytesList], a._length + b._length);

    /// <summary>One view onto a byte array.</summary>
    public readonly struct PartBytes
    {
        private readonly byte[] _bytes;
        private readonly int _begin;

        public PartBytes(byte[] bytes) => (_bytes, _begin, Length) = (bytes, 0, bytes.Length);

        /// <summary>
        /// Here begin counts from the start of the given view: 3 within a view that starts at 2 is
        /// array index 5.
        /// </summary>
        public PartBytes(PartBytes bytes, int begin, int length)
        {
            if (begin < 0 || length < 0 || begin + length > bytes.Length)
                throw new IndexOutOfRangeException();
            (_bytes, _begin, Length) = (bytes._bytes, bytes._begin + begin, length);
        }

        public int Length { get; }
        public ReadOnlySpan<byte> Span => _bytes.AsSpan(_begin, Length);
        /// <summary>
        /// Equal lengths mean the view covers its whole array, which is handed out itself; a
        /// narrower view is copied.
        /// </summary>
        public byte[] Bytes => Length == _bytes.Length ? _bytes : Span.ToArray();
        public byte this[int n] => Span[n];
    }
}
