using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Vortan.Data.Files;

namespace Vortan.Content.Pack;

/// <summary>
/// What one build of the program offers, kept beside its files. The next start of that build makes and reads nothing before
/// it is needed, and the title comes some seconds sooner.
/// </summary>
internal sealed class PackList(string folder, string build)
{
    private const string Prefix = "list-";

    private readonly string path = Path.Combine(folder, Prefix + build);

    public static bool IsList(string file) => file.StartsWith(Prefix, StringComparison.Ordinal);

    /// <summary>Names all code that can have a part in the world: the same build always makes the same bytes.</summary>
    public static string Build { get; } = NameOf(typeof(PackList).Assembly);

    private static string NameOf(Assembly content)
    {
        var parts = new SortedDictionary<string, string>(StringComparer.Ordinal);
        Add(content);
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', parts))).AsSpan(0, 16));

        void Add(Assembly assembly)
        {
            if (!parts.TryAdd(assembly.FullName!, $"{assembly.ManifestModule.ModuleVersionId}"))
                return;
            foreach (var other in assembly.GetReferencedAssemblies())
                if (other.Name!.StartsWith("Vortan.", StringComparison.Ordinal))
                    Add(Assembly.Load(other));
                else
                    parts.TryAdd(other.FullName, "");
        }
    }

    /// <param name="Key">The name of a file that lies in the folder, or is still to be made; null for what is kept in the list itself.</param>
    /// <param name="IsRare">May be missing.</param>
    public sealed record Entry(string Name, string? Key, bool IsRare, byte[] Bytes);

    public void Write(IReadOnlyCollection<Entry> entries)
    {
        using var list = new MemoryStream();
        using var writer = new BinaryWriter(list);
        writer.Write(entries.Count);
        foreach (var entry in entries)
        {
            writer.Write(entry.Name);
            writer.Write(entry.Key ?? "");
            writer.Write(entry.IsRare);
            writer.Write(entry.Bytes.Length);
        }
        foreach (var entry in entries)
            writer.Write(entry.Bytes);
        FileCodec.WriteWhole(path, list.ToArray());
    }

    /// <summary>Other programs may clear the file away meanwhile.</summary>
    public static FileStream Open(string path) => new(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);

    /// <summary>Null when there is no list, or something that it names is gone.</summary>
    /// <param name="make">Makes a rare file on its first use, by its name.</param>
    public (Dictionary<string, Func<Stream>> Files, string[] Used)? Read(Func<string, Func<Stream>> make)
    {
        if (!File.Exists(path))
            return null;
        // It stays open: another build may clear the list away while this one still runs.
        var list = Open(path);
        var known = Read(list, make);
        if (known == null)
            list.Dispose();
        return known;
    }

    private (Dictionary<string, Func<Stream>> Files, string[] Used)? Read(FileStream list, Func<string, Func<Stream>> make)
    {
        using var reader = new BinaryReader(list, Encoding.UTF8, leaveOpen: true);
        var (files, used) = (new Dictionary<string, Func<Stream>>(), new List<string> { path });
        var held = new List<(string Name, int Length)>();
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var (name, key, isRare, length) = (reader.ReadString(), reader.ReadString(), reader.ReadBoolean(), reader.ReadInt32());
            if (key == "")
            {
                held.Add((name, length));
                continue;
            }
            var file = Path.Combine(folder, key);
            if (File.Exists(file))
                files.Add(name, () => Open(file));
            else if (isRare)
            {
                var made = new Lazy<Func<Stream>>(() => make(name));
                files.Add(name, () => made.Value());
            }
            else
                return null;
            used.Add(file);
        }
        var from = list.Position;
        foreach (var (name, length) in held)
        {
            var at = from;
            files.Add(name, () => new MemoryStream(Part(list, at, length), writable: false));
            from += length;
        }
        return from == list.Length ? (files, [.. used]) : null;
    }

    private static byte[] Part(FileStream list, long from, int length)
    {
        var bytes = new byte[length];
        // Clients ask from several threads.
        lock (list)
        {
            list.Position = from;
            list.ReadExactly(bytes);
        }
        return bytes;
    }
}
