using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Vortan.Data.Files;

/// <summary>How the game's own files are named, packed and written.</summary>
public static class FileCodec
{
    /// <summary>The file name of a logical name: its MD5 in lower-case hexadecimal digits.</summary>
    public static string GetHash(string name) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(name)));

    /// <summary>Inverts every byte in place. Twice gives the first bytes again.</summary>
    public static byte[] Invert(byte[] bytes)
    {
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] = (byte)~bytes[i];
        return bytes;
    }

    public static byte[] FromText(string text) => Invert(Encoding.UTF8.GetBytes(text));

    public static string ToText(byte[] stored) => Encoding.UTF8.GetString(Invert([.. stored]));

    public static byte[] Deflate(byte[] bytes)
    {
        var packed = new MemoryStream();
        using (var stream = new ZLibStream(packed, CompressionLevel.Optimal))
            stream.Write(bytes);
        return packed.ToArray();
    }

    /// <exception cref="InvalidDataException">Not a zlib stream, or larger than expected when unpacked.</exception>
    public static byte[] Inflate(byte[] packed, int mostBytes)
    {
        using var stream = new ZLibStream(new MemoryStream(packed), CompressionMode.Decompress);
        var bytes = new MemoryStream();
        var part = new byte[16 * 1024];
        for (int count; (count = stream.Read(part)) > 0; )
        {
            if (bytes.Length + count > mostBytes)
                throw new InvalidDataException($"More than {mostBytes} bytes when unpacked.");
            bytes.Write(part, 0, count);
        }
        return bytes.ToArray();
    }

    /// <summary>AES-128 in CBC mode; the key of 16 characters is also the start value.</summary>
    public static byte[] Encrypt(byte[] bytes, string key)
    {
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return aes.EncryptCbc(bytes, aes.Key);
    }

    /// <exception cref="CryptographicException">Another key, or damaged bytes.</exception>
    public static byte[] Decrypt(byte[] bytes, string key)
    {
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return aes.DecryptCbc(bytes, aes.Key);
    }

    /// <summary>Replaces a file in one step: a kill at any moment leaves the old or the new content.</summary>
    /// <param name="overwrite">If false, throws an <see cref="IOException"/> when the file already exists.</param>
    public static void WriteWhole(string path, byte[] bytes, bool overwrite = true)
    {
        var next = $"{path}.{Guid.NewGuid():N}.new";
        // The folder may have been deleted while the game ran.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        try
        {
            using (var file = new FileStream(next, FileMode.CreateNew, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            File.Move(next, path, overwrite);
        }
        finally
        {
            File.Delete(next);
        }
    }

    /// <summary>Keeps a damaged file for a later look, out of the way of a good one.</summary>
    public static void SetAside(string path, Exception reason)
    {
        Engine.Log.Warning($"Set aside a damaged file: {Path.GetFileName(path)}.damaged ({reason.Message})");
        if (File.Exists(path))
            File.Move(path, path + ".damaged", overwrite: true);
    }
}
