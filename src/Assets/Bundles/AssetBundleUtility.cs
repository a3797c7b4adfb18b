using System.IO.Hashing;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Vortan.Assets.Bundles;

/// <summary>The 128 bits that tell one content of a bundle from another.</summary>
public readonly record struct Hash128(uint Word0, uint Word1, uint Word2, uint Word3)
{
    public bool IsValid => this != default;

    public static Hash128 Of(ReadOnlySpan<byte> bytes)
    {
        var words = MemoryMarshal.Cast<byte, uint>(XxHash128.Hash(bytes));
        return new Hash128(words[0], words[1], words[2], words[3]);
    }
}

/// <summary>How bundles and their files are named. Usable on any thread.</summary>
public static class AssetBundleUtility
{
    private const string kStreamingAssetBundlePath = "streamingassetbundles",
        platform = "Android";

    /// <summary>Streaming bundles are never opened: sounds and films are played from their file.</summary>
    public static bool IsStreamingAssetBundle(string name) =>
        name.StartsWith(kStreamingAssetBundlePath, StringComparison.OrdinalIgnoreCase);

    /// <summary>The bundle that holds the catalogue.</summary>
    public static string RootName { get; } = platform.ToLowerInvariant();

    /// <summary>The name of a bundle's file, on the server and on this device.</summary>
    public static string GetFileNameFromAssetBundleName(string name, string targetPath = "") =>
        Convert.ToHexStringLower(
            SHA1.HashData(Encoding.UTF8.GetBytes(targetPath == "" ? name : $"{targetPath.ToLowerInvariant()}/{name}"))
        );

    /// <summary>Streaming bundles are the same on all platforms.</summary>
    public static string FileNameOf(string name) => GetFileNameFromAssetBundleName(name, IsStreamingAssetBundle(name) ? "" : platform);

    public static string GetTemporaryCachePath(string dataFolder) =>
        Path.Combine(dataFolder, kStreamingAssetBundlePath) + Path.DirectorySeparatorChar;

    /// <summary>The name without its variant.</summary>
    public static string BaseOf(string name) => name.IndexOf('.') is >= 0 and var dot ? name[..dot] : name;

    /// <summary>Of the variants that exist, the one that stands first in the list of wishes; else the plain bundle.</summary>
    public static string ApplyVariantName(string name, IEnumerable<string> candidates, IReadOnlyList<string> variants)
    {
        var result = BaseOf(name);
        var (wanted, best) = (result, int.MaxValue);
        foreach (var candidate in candidates)
        {
            if (candidate.Split('.') is not [var stem, var variant] || stem != wanted)
                continue;
            for (var rank = 0; rank < variants.Count && rank < best; rank++)
                if (variants[rank] == variant)
                    (best, result) = (rank, candidate);
        }
        return result;
    }

    public static Hash128 GetHash128(uint[]? words) =>
        words is { Length: >= 4 } ? new Hash128(words[0], words[1], words[2], words[3]) : default;

    public static uint[] GetUintArray(Hash128 hash) => [hash.Word0, hash.Word1, hash.Word2, hash.Word3];

    public static uint CrcOf(ReadOnlySpan<byte> bytes) => Crc32.HashToUInt32(bytes);
}
