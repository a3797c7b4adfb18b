using Vortan.Assets.Bundles;
using Vortan.Content.Pictures;
using Vortan.Data.Files;

namespace Vortan.Content.Pack;

/// <summary>
/// The files that clients download: all bundles and their catalogue, under hashed names. What takes long to make is kept on
/// the disk under the key of what it is made from, for all programs of this machine; the rest is made at each start.
/// </summary>
public sealed class AssetPack
{
    /// <summary>Files of other builds stay for a while: several versions of the program may be at work side by side.</summary>
    private static readonly TimeSpan keep = TimeSpan.FromDays(7);

    /// <summary>What finished pictures may leave behind before it is cleared away. The collector alone would wait until the machine is full.</summary>
    private const long MostMemory = 750L << 20;

    private static readonly string rootFile = AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName);
    private readonly Dictionary<string, Func<byte[]>> files;

    private AssetPack(Dictionary<string, Func<byte[]>> files) => this.files = files;

    /// <summary>Changes with each build, so that clients know when to ask for the catalogue again; never 0, which stands for "none".</summary>
    public static int Version { get; } = new[] { typeof(AssetPack), typeof(BundleWriter), typeof(Vortan.Battle.BattleManager), typeof(Sound.CueSheet), typeof(Look.Painter), typeof(Engine.Log) }
        .Aggregate(0, static (sum, type) => sum * 31 + type.Module.ModuleVersionId.GetHashCode()) & int.MaxValue | 1;

    /// <summary>A file by its hashed name, or null.</summary>
    public byte[]? File(string name) => files.GetValueOrDefault(name)?.Invoke();

    /// <summary>The whole world, made once for all players of this machine.</summary>
    public static AssetPack Open(ContentPack content, Action<float>? onProgress = null) => Create(BundleRecipe.All(content), Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Orivane", "made.d"), onProgress);

    /// <param name="folder">Belongs to the packs alone.</param>
    /// <param name="onProgress">0 to 1, from any thread. Never called when nothing has to be made.</param>
    public static AssetPack Create(IEnumerable<BundleRecipe> recipes, string folder, Action<float>? onProgress = null)
    {
        var all = recipes.ToArray();
        var paths = all.Select(recipe => recipe.IsLasting ? Path.Combine(folder, Ingredients.KeyOf(recipe.Make)) : null).ToArray();
        if (paths.Any(static path => path != null)) Prepare(folder, paths);
        var made = new (ListedBundle Listed, Func<byte[]> Read)[all.Length];
        var missing = paths.Count(static path => path != null && !System.IO.File.Exists(path));
        var done = 0;
        // Some recipes wait for others; more of them would only need more memory.
        Parallel.For(0, all.Length, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(2, Environment.ProcessorCount / 2) }, i =>
        {
            var recipe = all[i];
            if (paths[i] is not { } path)
            {
                var fresh = recipe.Make();
                made[i] = (ListedBundle.Of(recipe.Name, fresh, recipe.Needs), Held(fresh));
                return;
            }
            // Files get their names when they are complete, so a pack that was broken off goes on where it was.
            var isKept = System.IO.File.Exists(path);
            var file = isKept ? System.IO.File.ReadAllBytes(path) : recipe.Make();
            if (!isKept)
            {
                isKept = Keep(path, ref file);
                onProgress?.Invoke((float)Interlocked.Increment(ref done) / missing);
            }
            if (GC.GetTotalMemory(forceFullCollection: false) > MostMemory) GC.Collect();
            made[i] = (ListedBundle.Of(recipe.Name, file, recipe.Needs), isKept ? () => System.IO.File.ReadAllBytes(path) : Held(file));
        });

        // Painting leaves a few gigabytes behind and reading some hundred megabytes, which the game needs for itself.
        Studio.Clear();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);

        var files = made.ToDictionary(static m => AssetBundleUtility.FileNameOf(m.Listed.Name), static m => m.Read);
        var catalog = new BundleWriter(AssetBundleUtility.RootName).Data(AssetBundleCatalog.AssetName, new AssetBundleCatalog(Version, made.Select(static m => m.Listed))).ToArray();
        files.Add(rootFile, () => catalog);
        return new AssetPack(files);
    }

    /// <summary>Apart from the loop, so that what can be read from the disk is not held in memory as well.</summary>
    private static Func<byte[]> Held(byte[] file) => () => file;

    /// <summary>Notes which files are in use, and clears away what no program has used for long.</summary>
    private static void Prepare(string folder, IEnumerable<string?> used)
    {
        Directory.CreateDirectory(folder);
        var now = DateTime.UtcNow;
        foreach (var path in used)
            if (System.IO.File.Exists(path)) System.IO.File.SetLastWriteTimeUtc(path, now);
        foreach (var old in new DirectoryInfo(folder).GetFiles().Where(file => now - file.LastWriteTimeUtc > keep)) old.Delete();
    }

    /// <summary>
    /// A full disk costs time at the next start, nothing else. When another program was quicker with the same file, that one
    /// holds for both: its players have been told of its bytes already.
    /// </summary>
    private static bool Keep(string path, ref byte[] file)
    {
        try
        {
            FileCodec.WriteWhole(path, file, overwrite: false);
            return true;
        }
        catch (IOException) when (System.IO.File.Exists(path))
        {
            file = System.IO.File.ReadAllBytes(path);
            return true;
        }
        catch (IOException error)
        {
            Engine.Log.Warning($"A finished bundle was not kept: {error.Message}");
            return false;
        }
    }
}
