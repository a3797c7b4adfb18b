using System.Security.Cryptography;
using System.Text;
using Vortan.Assets.Bundles;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine;

namespace Vortan.Content.Pack;

/// <summary>
/// The files that clients download: all bundles and their catalogue, under hashed names. They are made once for each build of
/// the program and then read from a folder.
/// </summary>
public sealed class AssetPack
{
    private const int NameLength = 40;
    private static readonly string rootFile = AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName);
    private readonly string folder;

    private AssetPack(string folder, AssetBundleCatalog catalog) => (this.folder, Catalog) = (folder, catalog);

    public AssetBundleCatalog Catalog { get; }

    /// <summary>Changes with any content, so that clients know when to ask for the catalogue again.</summary>
    public int Version => Catalog.contentsVersion;

    /// <summary>A file by its hashed name, or null.</summary>
    public byte[]? File(string name)
    {
        // Names come from outside: nothing but our own kind of name reaches the disk.
        if (name.Length != NameLength || !name.All(char.IsAsciiHexDigitLower)) return null;
        var path = Path.Combine(folder, name);
        return System.IO.File.Exists(path) ? System.IO.File.ReadAllBytes(path) : null;
    }

    /// <param name="folder">Belongs to the packs alone: those of other builds are deleted.</param>
    /// <param name="onProgress">0 to 1, from any thread.</param>
    public static AssetPack Create(IEnumerable<BundleRecipe> recipes, string folder, Action<float>? onProgress = null)
    {
        var place = Path.Combine(folder, BuildNumber());
        Directory.CreateDirectory(place);
        if (ReadCatalog(place) is { } finished) return new AssetPack(place, finished);
        foreach (var old in Directory.GetDirectories(folder))
            if (old != place && Path.GetFileName(old) is { Length: NameLength } name && name.All(char.IsAsciiHexDigitLower)) Directory.Delete(old, recursive: true);

        var all = recipes.ToArray();
        var listed = new ListedBundle[all.Length];
        var done = 0;
        Parallel.For(0, all.Length, i =>
        {
            var recipe = all[i];
            var path = Path.Combine(place, AssetBundleUtility.FileNameOf(recipe.Name));
            // A pack that was broken off goes on where it was.
            var file = System.IO.File.Exists(path) ? System.IO.File.ReadAllBytes(path) : Write(path, recipe.Make());
            listed[i] = ListedBundle.Of(recipe.Name, file, recipe.Needs);
            onProgress?.Invoke((float)Interlocked.Increment(ref done) / all.Length);
        });

        var version = new AssetBundleCatalog(0, listed).contentsHash & int.MaxValue;
        var catalog = new AssetBundleCatalog(Math.Max(1, (int)version), listed);
        Write(Path.Combine(place, rootFile), new BundleWriter(AssetBundleUtility.RootName).Data(AssetBundleCatalog.AssetName, catalog).ToArray());
        return new AssetPack(place, catalog);
    }

    private static byte[] Write(string path, byte[] file)
    {
        FileCodec.WriteWhole(path, file);
        return file;
    }

    /// <summary>The catalogue is written last: where it lies, everything lies.</summary>
    private static AssetBundleCatalog? ReadCatalog(string place)
    {
        var path = Path.Combine(place, rootFile);
        if (!System.IO.File.Exists(path)) return null;
        try { return StoredBundle.Open(System.IO.File.ReadAllBytes(path)).Load<AssetBundleCatalog>(AssetBundleCatalog.AssetName); }
        catch (InvalidDataException error)
        {
            Log.Warning($"The catalogue of the pack is made anew: {error.Message}");
            return null;
        }
    }

    /// <summary>Another build of anything that makes content may make other bytes.</summary>
    private static string BuildNumber() => Convert.ToHexStringLower(SHA1.HashData(Encoding.ASCII.GetBytes(string.Concat(
        new[] { typeof(AssetPack), typeof(BundleWriter), typeof(Look.Painter), typeof(Sound.CueSheet), typeof(Log), typeof(StoredFields) }.Select(t => t.Module.ModuleVersionId)))));
}
