using System.IO.Compression;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Vortan.Engine;

/// <summary>Writes generated data compactly: a mark and a version, then everything else compressed.</summary>
public sealed class PackedWriter(uint mark, int version) : IDisposable
{
    /// <summary>Added to the version number since 1.2, see <see cref="PackedReader.IsOld"/>.</summary>
    internal const int Packing = 1 << 16;

    private const int Quality = 5;

    private readonly MemoryStream content = new();

    public void Number(int value) => content.Write(BitConverter.GetBytes(value));

    public void Float(float value) => content.Write(BitConverter.GetBytes(value));

    public void Flag(bool value) => content.WriteByte(value ? (byte)1 : (byte)0);

    public void Text(string value)
    {
        var bytes = Encoding.UTF8.GetBytes(value);
        Number(bytes.Length);
        content.Write(bytes);
    }

    /// <summary>Plain values as they lie in memory.</summary>
    public void Raw<T>(ReadOnlySpan<T> values)
        where T : unmanaged
    {
        Number(values.Length);
        content.Write(MemoryMarshal.AsBytes(values));
    }

    /// <summary>Vectors in 16 bits per component, spread over the range that they use.</summary>
    public void Vectors<T>(ReadOnlySpan<T> vectors)
        where T : unmanaged
    {
        var floats = MemoryMarshal.Cast<T, float>(vectors);
        var width = Unsafe.SizeOf<T>() / sizeof(float);
        Number(vectors.Length);
        for (var component = 0; component < width && vectors.Length > 0; component++)
        {
            var (low, high) = (float.MaxValue, float.MinValue);
            for (var i = component; i < floats.Length; i += width)
                (low, high) = (MathF.Min(low, floats[i]), MathF.Max(high, floats[i]));
            Float(low);
            Float(high);
            var scale = high > low ? ushort.MaxValue / (high - low) : 0;
            // Neighbours resemble each other: their differences compress well, with high and low bytes apart.
            var bytes = new byte[vectors.Length * 2];
            var last = 0;
            for (var i = 0; i < vectors.Length; i++)
            {
                var steps = (int)((floats[i * width + component] - low) * scale + .5f);
                var change = steps - last;
                (bytes[i], bytes[vectors.Length + i]) = ((byte)(change >> 8), (byte)change);
                last = steps;
            }
            content.Write(bytes);
        }
    }

    public byte[] ToArray()
    {
        using var file = new MemoryStream();
        file.Write(BitConverter.GetBytes(mark));
        file.Write(BitConverter.GetBytes(version + Packing));
        file.Write(BitConverter.GetBytes((int)content.Length));
        using (var packer = new BrotliStream(file, new BrotliCompressionOptions { Quality = Quality }, leaveOpen: true))
            content.WriteTo(packer);
        return file.ToArray();
    }

    public void Dispose() => content.Dispose();
}

/// <summary>Reads what <see cref="PackedWriter"/> wrote. Damaged or foreign data ends in an <see cref="InvalidDataException"/>, never in a wild size.</summary>
public sealed class PackedReader
{
    private const int Header = 12,
        LargestFile = 256 << 20;

    private readonly byte[] content;
    private int at;

    /// <param name="oldest">The oldest version that the caller can read, too; 0 for none but its own.</param>
    public PackedReader(ReadOnlySpan<byte> file, uint mark, int version, int oldest = 0)
    {
        if (file.Length < Header || BitConverter.ToUInt32(file) != mark)
            throw new InvalidDataException("This is another kind of file.");
        var found = BitConverter.ToInt32(file[4..]);
        (IsOld, Version) = (found < PackedWriter.Packing, found % PackedWriter.Packing);
        if (Version > version || Version < (oldest > 0 ? oldest : version) || found >= PackedWriter.Packing * 2)
            throw new InvalidDataException($"Version {found} instead of {version}.");
        var length = BitConverter.ToInt32(file[8..]);
        Check(length is >= 0 and <= LargestFile);
        content = new byte[length];
        if (IsOld)
        {
            using var packed = new ZLibStream(new MemoryStream(file[Header..].ToArray()), CompressionMode.Decompress);
            Check(packed.ReadAtLeast(content, length, throwOnEndOfStream: false) == length);
        }
        else
            Check(BrotliDecoder.TryDecompress(file[Header..], content, out var written) && written == length);
    }

    /// <summary>The form of the file. Servers may be older than the game.</summary>
    public int Version { get; }

    /// <summary>From servers before 1.2: packed with zlib, vectors without differences, skies as plain pixels.</summary>
    public bool IsOld { get; }

    public int Number() => BitConverter.ToInt32(Take(4));

    public float Float() => BitConverter.ToSingle(Take(4));

    public bool Flag() => Take(1)[0] != 0;

    public string Text() => Encoding.UTF8.GetString(Take(Number()));

    /// <summary>A number of things that follow, each of at least one byte.</summary>
    public int Count()
    {
        var count = Number();
        Check(count >= 0 && count <= content.Length - at);
        return count;
    }

    public T[] Raw<T>()
        where T : unmanaged
    {
        var count = Count();
        Check((long)count * Unsafe.SizeOf<T>() <= content.Length - at);
        return MemoryMarshal.Cast<byte, T>(Take(count * Unsafe.SizeOf<T>())).ToArray();
    }

    public T[] Vectors<T>()
        where T : unmanaged
    {
        var result = new T[Count()];
        var floats = MemoryMarshal.Cast<T, float>(result.AsSpan());
        var width = Unsafe.SizeOf<T>() / sizeof(float);
        for (var component = 0; component < width && result.Length > 0; component++)
        {
            var (low, high) = (Float(), Float());
            var scale = (high - low) / ushort.MaxValue;
            var bytes = Take(result.Length * 2);
            ushort steps = 0;
            for (var i = 0; i < result.Length; i++)
            {
                steps = (ushort)((IsOld ? 0 : steps) + (bytes[i] << 8 | bytes[result.Length + i]));
                floats[i * width + component] = low + steps * scale;
            }
        }
        return result;
    }

    public static void Check(bool isSound)
    {
        if (!isSound)
            throw new InvalidDataException("The file contradicts itself.");
    }

    private ReadOnlySpan<byte> Take(int length)
    {
        Check(length >= 0 && length <= content.Length - at);
        at += length;
        return content.AsSpan(at - length, length);
    }
}
