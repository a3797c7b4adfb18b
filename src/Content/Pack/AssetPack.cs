using System.Collections.Concurrent;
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
    private static readonly TimeSpan keep = TimeSpan.FromDays(7),
        // Large, soon made again, and of no use to any other build.
        keepLists = TimeSpan.FromDays(1);

    /// <summary>What finished pictures may leave behind before it is cleared away. The collector alone would wait until the machine is full.</summary>
    private const long MostMemory = 400L << 20;

    private const int Painters = 3;

    /// <summary>Fighters and places that several pictures share are held until no picture was asked for during this time.</summary>
    private static readonly TimeSpan rest = TimeSpan.FromSeconds(10);

    private static readonly Timer tidying = new(static _ => Studio.Clear());

    /// <summary>A client may ask for all rare files at once. Painted together they would fill the memory and stop the game.</summary>
    private static readonly SemaphoreSlim rarePainters = new(2);

    private static readonly string rootFile = AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName);
    private readonly Dictionary<string, Func<Stream>> files;

    private AssetPack(Dictionary<string, Func<Stream>> files) => this.files = files;

    /// <summary>Changes with each build, so that clients know when to ask for the catalogue again; never 0, which means "none".</summary>
    public static int Version { get; } = Convert.ToInt32(PackList.Build[..8], 16) & int.MaxValue | 1;

    /// <summary>A file by its hashed name, or null.</summary>
    public Stream? Open(string name) => files.GetValueOrDefault(name)?.Invoke();

    public byte[]? File(string name) => Open(name) is { } file ? ReadAll(file) : null;

    /// <summary>The whole world, made once for all players of this machine.</summary>
    public static AssetPack Open(ContentPack content, Action<float>? onProgress = null) =>
        Open(
            () => BundleRecipe.All(content),
            Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
                "Orivane",
                "made.d"
            ),
            PackList.Build,
            onProgress
        );

    /// <summary>What this build has made once is only looked up.</summary>
    public static AssetPack Open(Func<IEnumerable<BundleRecipe>> recipes, string folder, string build, Action<float>? onProgress = null)
    {
        var list = new PackList(folder, build);
        // To name them all takes a while, and many a game asks for none.
        var byName = new Lazy<Dictionary<string, BundleRecipe>>(() =>
            recipes().ToDictionary(static recipe => AssetBundleUtility.FileNameOf(recipe.Name))
        );
        if (list.Read(Make) is not { } known)
            return Create(recipes(), folder, onProgress, list);
        return new AssetPack(known.Files) { Finished = Task.Run(() => Prepare(folder, known.Used)) };

        Func<Stream> Make(string name)
        {
            var recipe = byName.Value[name];
            return Paint(recipe, Path.Combine(folder, Ingredients.KeyOf(recipe.Make)));
        }
    }

    /// <summary>Returns as soon as everything has its name. What is still missing is made behind it, and at once when a client asks.</summary>
    /// <param name="folder">Belongs to the packs alone.</param>
    /// <param name="onProgress">0 to 1, from any thread. Never called when nothing has to be made.</param>
    public static AssetPack Create(IEnumerable<BundleRecipe> recipes, string folder, Action<float>? onProgress = null) =>
        Create(recipes, folder, onProgress, null);

    private static AssetPack Create(IEnumerable<BundleRecipe> recipes, string folder, Action<float>? onProgress, PackList? list)
    {
        var all = recipes.ToArray();
        var keys = all.AsParallel().AsOrdered().Select(static recipe => recipe.IsLasting ? Ingredients.KeyOf(recipe.Make) : null).ToArray();
        var paths = keys.Select(key => key == null ? null : Path.Combine(folder, key)).ToArray();
        if (paths.Any(static path => path != null))
            Prepare(folder, paths);

        var made = new (ListedBundle Listed, Func<Stream> Read)[all.Length];
        var missing = new ConcurrentBag<int>();
        Parallel.For(
            0,
            all.Length,
            i =>
            {
                var (recipe, path) = (all[i], paths[i]);
                if (path != null && !System.IO.File.Exists(path))
                {
                    var file = new Lazy<Func<Stream>>(() => Paint(recipe, path));
                    if (!recipe.IsRare)
                        missing.Add(i);
                    made[i] = (ListedBundle.Promised(recipe.Name, keys[i]!, recipe.UsualSize, recipe.Needs), () => file.Value());
                    return;
                }
                if (path == null)
                {
                    var bytes = recipe.Make();
                    made[i] = (ListedBundle.Of(recipe.Name, bytes, recipe.Needs), Held(bytes));
                }
                else
                    made[i] = (Finish(i), () => PackList.Open(path));
            }
        );

        var files = made.ToDictionary(static m => AssetBundleUtility.FileNameOf(m.Listed.Name), static m => m.Read);
        var catalog = Catalog();
        files.Add(rootFile, Held(catalog));
        Func<Stream>[] waiting = [.. missing.Order().Select(i => made[i].Read)];
        return new AssetPack(files) { Finished = waiting.Length == 0 && list == null ? Task.CompletedTask : Task.Run(MakeRest) };

        void MakeRest()
        {
            if (waiting.Length > 0)
                PaintAll(waiting, onProgress);
            if (list != null)
                Note(list);
        }

        ListedBundle Finish(int i) =>
            ListedBundle.Of(all[i].Name, System.IO.File.ReadAllBytes(paths[i]!), all[i].Needs) with
            {
                Hash = ListedBundle.HashOf(keys[i]!),
            };

        byte[] Catalog() =>
            new BundleWriter(AssetBundleUtility.RootName)
                .Data(AssetBundleCatalog.AssetName, new AssetBundleCatalog(Version, made.Select(static m => m.Listed)))
                .ToArray();

        // For the next start.
        void Note(PackList list)
        {
            foreach (var place in missing)
                if (System.IO.File.Exists(paths[place]))
                    made[place].Listed = Finish(place);
                else
                    return;
            try
            {
                list.Write([
                    new(rootFile, null, false, Catalog()),
                    .. made.Select(
                        (m, i) =>
                            new PackList.Entry(
                                AssetBundleUtility.FileNameOf(m.Listed.Name),
                                keys[i],
                                all[i].IsRare,
                                keys[i] == null ? ReadAll(m.Read()) : []
                            )
                    ),
                ]);
            }
            catch (IOException error)
            {
                Engine.Log.Warning($"The list of finished bundles was not kept: {error.Message}");
            }
        }
    }

    /// <summary>Ends when nothing is left to be made.</summary>
    public required Task Finished { get; init; }

    /// <summary>Makes rare files, too, after all others: a client who downloads everything would wait for each of them.</summary>
    public async Task PaintRare()
    {
        await Finished;
        // Opening a file makes it if it is missing.
        PaintAll([.. files.Values], null);
    }

    /// <summary>Leaves most of the processor to the running game.</summary>
    private static void PaintAll(Func<Stream>[] waiting, Action<float>? onProgress)
    {
        var done = 0;
        Parallel.ForEach(
            Partitioner.Create(waiting, EnumerablePartitionerOptions.NoBuffering),
            new ParallelOptions { MaxDegreeOfParallelism = Painters },
            file =>
            {
                // The request for this file reports the failure; the others are painted anyway.
                try
                {
                    file().Dispose();
                }
                catch (Exception error)
                {
                    Engine.Log.Error("A bundle could not be made", error);
                }
                onProgress?.Invoke((float)Interlocked.Increment(ref done) / waiting.Length);
            }
        );
        // Painting leaves much behind, which the game needs for itself.
        Studio.Clear();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    /// <summary>Files get their names when they are complete, so a pack that was broken off goes on where it was.</summary>
    private static Func<Stream> Paint(BundleRecipe recipe, string path)
    {
        var file = recipe.IsRare ? MakeRare(recipe) : recipe.Make();
        tidying.Change(rest, Timeout.InfiniteTimeSpan);
        var isKept = Keep(path, ref file);
        if (GC.GetTotalMemory(forceFullCollection: false) > MostMemory)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Default, blocking: false);
        return isKept ? () => PackList.Open(path) : Held(file);
    }

    private static byte[] MakeRare(BundleRecipe recipe)
    {
        rarePainters.Wait();
        try
        {
            return recipe.Make();
        }
        finally
        {
            rarePainters.Release();
        }
    }

    /// <summary>Apart from the loop, so that what can be read from the disk is not held in memory as well.</summary>
    private static Func<Stream> Held(byte[] file) => () => new MemoryStream(file, writable: false);

    private static byte[] ReadAll(Stream file)
    {
        using (file)
        {
            var bytes = new byte[file.Length];
            file.ReadExactly(bytes);
            return bytes;
        }
    }

    /// <summary>Notes which files are in use, and clears away what no program has used for long.</summary>
    private static void Prepare(string folder, IEnumerable<string?> used)
    {
        Directory.CreateDirectory(folder);
        var now = DateTime.UtcNow;
        foreach (var path in used)
            if (System.IO.File.Exists(path))
                System.IO.File.SetLastWriteTimeUtc(path, now);
        foreach (
            var old in new DirectoryInfo(folder)
                .GetFiles()
                .Where(file => now - file.LastWriteTimeUtc > (PackList.IsList(file.Name) ? keepLists : keep))
        )
            old.Delete();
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
