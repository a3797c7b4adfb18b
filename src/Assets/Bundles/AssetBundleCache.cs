using System.Text;
using System.Text.Json;
using Vortan.Core;
using Vortan.Data.Files;

namespace Vortan.Assets.Bundles;

/// <summary>
/// Which version of each bundle lies on this device, in the order in which they came. Not for several threads at a time, see <see cref="BundleStore"/>.
/// </summary>
public sealed class AssetBundleCache
{
    private const int MostBytes = 64 << 20;

    public struct Info
    {
        public uint[] hash;
        public uint crc,
            size;

        public readonly bool IsSame(Info other) =>
            crc == other.crc && size == other.size && AssetBundleUtility.GetHash128(hash) == AssetBundleUtility.GetHash128(other.hash);
    }

    private struct Content
    {
        public string name;
        public Info info;
    }

    private sealed class Contents
    {
        public List<Content> contents = [];
    }

    private readonly Dictionary<string, int> m_Index = [];
    private Contents m_Contents = new();

    public int Count => m_Contents.contents.Count;

    public IEnumerable<Info> GetInfos() => m_Contents.contents.Select(c => c.info);

    public Info? GetInfo(string name) => m_Index.TryGetValue(GetContentsKey(name), out var at) ? m_Contents.contents[at].info : null;

    public void SetInfo(string name, Info info)
    {
        var entry = new Content { name = GetContentsKey(name), info = info };
        if (m_Index.TryGetValue(entry.name, out var at))
        {
            m_Contents.contents[at] = entry;
            return;
        }
        m_Index[entry.name] = Count;
        m_Contents.contents.Add(entry);
    }

    public bool RemoveInfo(string name)
    {
        if (!m_Index.TryGetValue(GetContentsKey(name), out var at))
            return false;
        m_Contents.contents.RemoveAt(at);
        SyncIndex();
        return true;
    }

    /// <returns>How many entries went.</returns>
    public int RemoveInfoExcept(IEnumerable<string> names)
    {
        var kept = names.Select(GetContentsKey).ToHashSet();
        var removed = m_Contents.contents.RemoveAll(c => !kept.Contains(c.name));
        if (removed > 0)
            SyncIndex();
        return removed;
    }

    /// <summary>Files name bundles by this key only.</summary>
    public static string GetContentsKey(string name) => AssetBundleUtility.GetFileNameFromAssetBundleName(name);

    public void Clear()
    {
        m_Contents.contents.Clear();
        m_Index.Clear();
    }

    public void CopyTo(AssetBundleCache target)
    {
        target.m_Contents = new Contents { contents = [.. m_Contents.contents] };
        target.SyncIndex();
    }

    /// <summary>A missing or damaged file is an empty index: everything is then downloaded again.</summary>
    public void LoadFile(string path)
    {
        try
        {
            m_Contents = StoredFields.FromJson<Contents>(Encoding.UTF8.GetString(FileCodec.Inflate(File.ReadAllBytes(path), MostBytes)));
            if (m_Contents.contents.Any(c => c.name == null))
                m_Contents = new Contents();
            SyncIndex();
        }
        catch (Exception error)
            when (error is IOException or UnauthorizedAccessException or InvalidDataException or JsonException or ArgumentException)
        {
            m_Contents = new Contents();
            m_Index.Clear();
        }
    }

    /// <summary>Replaces the file in one step: a kill at any moment leaves the old or the new index.</summary>
    public void SaveFile(string path) =>
        FileCodec.WriteWhole(path, FileCodec.Deflate(Encoding.UTF8.GetBytes(StoredFields.ToJson(m_Contents))));

    private void SyncIndex()
    {
        m_Index.Clear();
        foreach (var (at, entry) in m_Contents.contents.Index())
            m_Index.Add(entry.name, at);
    }
}
