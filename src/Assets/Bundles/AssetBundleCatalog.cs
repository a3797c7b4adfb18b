namespace Vortan.Assets.Bundles;

/// <summary>What the catalogue says of one bundle. Indices point into the list of names.</summary>
public struct AssetBundleInfo
{
    public int[] allDependencies,
        directDependencies;
    public uint[] hash;
    public uint crc,
        size;
}

/// <summary>
/// All bundles of one version of the world: ordered names, contents, sizes and dependencies. Unknown names give empty answers, never
/// an error.
/// </summary>
public sealed class AssetBundleCatalog
{
    public const string AssetName = nameof(AssetBundleCatalog);

    private readonly int m_ContentsVersion;
    private readonly string[] m_AssetBundleNames = [];
    private readonly AssetBundleInfo[] m_AssetBundleInfos = [];
    private readonly int[] m_AllAssetBundlesWithVariantIndices = [];

    [NonSerialized]
    private Dictionary<string, int>? indices;

    [NonSerialized]
    private ILookup<string, string>? variants;

    private AssetBundleCatalog() { }

    /// <summary>Lists bundles. The names must be free of repetitions; they are put in order here.</summary>
    public AssetBundleCatalog(int version, IEnumerable<ListedBundle> bundles)
    {
        var sorted = bundles.OrderBy(b => b.Name, StringComparer.Ordinal).ToArray();
        m_ContentsVersion = version;
        m_AssetBundleNames = [.. sorted.Select(b => b.Name)];
        var places = m_AssetBundleNames.Index().ToDictionary(n => n.Item, n => n.Index);
        m_AssetBundleInfos =
        [
            .. sorted.Select(b => new AssetBundleInfo
            {
                directDependencies = [.. b.Needs.Select(need => places[need])],
                allDependencies = [.. AllNeeds(b.Name).Select(need => places[need])],
                hash = AssetBundleUtility.GetUintArray(b.Hash),
                crc = b.Crc,
                size = b.Size,
            }),
        ];
        m_AllAssetBundlesWithVariantIndices = [.. m_AssetBundleNames.Index().Where(n => n.Item.Contains('.')).Select(n => n.Index)];

        // What is needed deepest comes first, so that it is there when the others open.
        List<string> AllNeeds(string name)
        {
            var found = new List<string>();
            Visit(name);
            return found;

            void Visit(string at)
            {
                foreach (var need in sorted[places[at]].Needs)
                {
                    if (need == name || found.Contains(need))
                        continue;
                    Visit(need);
                    if (!found.Contains(need))
                        found.Add(need);
                }
            }
        }
    }

    public int contentsVersion => m_ContentsVersion;

    /// <summary>Changes with the content of any bundle.</summary>
    public uint contentsHash =>
        m_AssetBundleInfos
            .Select(i => AssetBundleUtility.GetHash128(i.hash))
            .Aggregate(0u, (sum, h) => sum ^ h.Word0 ^ h.Word1 ^ h.Word2 ^ h.Word3);

    public IReadOnlyList<string> GetAllAssetBundles() => m_AssetBundleNames;

    public IEnumerable<string> GetAllAssetBundlesWithVariant() => m_AllAssetBundlesWithVariantIndices.Select(i => m_AssetBundleNames[i]);

    /// <summary>All variants of the bundle, whichever of them is named.</summary>
    public IEnumerable<string> GetAllAssetBundlesWithVariant(string name) =>
        (variants ??= GetAllAssetBundlesWithVariant().ToLookup(AssetBundleUtility.BaseOf))[AssetBundleUtility.BaseOf(name)];

    public string[] GetAllDependencies(string name) => NamesOf(Find(name).allDependencies);

    public Hash128 GetAssetBundleHash(string name) => AssetBundleUtility.GetHash128(Find(name).hash);

    public uint GetAssetBundleCrc(string name) => Find(name).crc;

    public uint GetAssetBundleFileSize(string name) => Find(name).size;

    public int GetIndexFromAssetBundleNames(string name)
    {
        indices ??= m_AssetBundleNames.Index().DistinctBy(n => n.Item).ToDictionary(n => n.Item, n => n.Index);
        return indices.GetValueOrDefault(name, -1);
    }

    private AssetBundleInfo Find(string name)
    {
        var index = GetIndexFromAssetBundleNames(name);
        return index >= 0 && index < m_AssetBundleInfos.Length ? m_AssetBundleInfos[index] : default;
    }

    private string[] NamesOf(int[]? indices) =>
        [.. (indices ?? []).Select(i => i >= 0 && i < m_AssetBundleNames.Length ? m_AssetBundleNames[i] : "")];
}

/// <summary>A bundle to be added to a catalogue.</summary>
/// <param name="Crc">0 until the file has been made.</param>
public sealed record ListedBundle(string Name, Hash128 Hash, uint Crc, uint Size, params IReadOnlyList<string> Needs)
{
    public static ListedBundle Of(string name, byte[] file, params IReadOnlyList<string> needs) =>
        new(name, Hash128.Of(file), AssetBundleUtility.CrcOf(file), (uint)file.Length, needs);

    /// <summary>A file that is made on the first request. Its key changes whenever its content would.</summary>
    /// <param name="size">What it will have, more or less: players read how much there is to download.</param>
    public static ListedBundle Promised(string name, string key, uint size, IReadOnlyList<string> needs) =>
        new(name, HashOf(key), 0, size, needs);

    public static Hash128 HashOf(string key) => Hash128.Of(System.Text.Encoding.ASCII.GetBytes(key));
}
