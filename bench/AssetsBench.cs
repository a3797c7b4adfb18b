/*
 * Measures how long a fresh bundle store takes to fill and to open. Run starts servers over a
 * temporary folder, then takes three steps that must keep their order: the root manifest, all
 * bundles, each bundle by name. Until turns their callbacks into blocking calls by stepping the
 * world. A plain HTTP client then fetches the same names one after another.
 */
using System.Diagnostics;
using Vortan.Assets.Bundles;
using Vortan.Backend;
using Vortan.Content;
using Vortan.Content.Pack;
using Vortan.Data.Files;
using Vortan.Data.Master;
using Vortan.Engine;

namespace Vortan.Bench;

/// <summary>A new device fetches, checks and opens the whole world from the local data server. The yardstick is fetching the same files without keeping them.</summary>
public static class AssetsBench
{
    public static void Run(bool quick)
    {
        var content = new ContentPack();
        var folder = Directory.CreateTempSubdirectory("assets");
        var assets = AssetPack.Open(content);
        assets.Finished.Wait();
        var servers = Servers
            .Start(new ServerOptions { Content = Orivane.Create(content, assets), Folder = Path.Combine(folder.FullName, "servers") })
            .GetAwaiter()
            .GetResult();
        using var world = new World();
        using var _ = world.Enter();
        try
        {
            var address = $"{servers.Addresses.DataServer}{MasterFiles.DirectoryName(AssetPack.Version, "asset")}/a/";
            var manager = new SceneObject("bundles").Add(
                new AssetBundleManagerVortan(new BundleStore(folder.FullName), new BundleDownloads(HttpDownloads.Connect(new())))
                {
                    baseURL = address,
                }
            );
            Until(world, done => manager.LoadRootManifest(done));

            var clock = Stopwatch.StartNew();
            Until(world, done => manager.LoadAllAssetBundles(done));
            var fetched = clock.Elapsed.TotalMilliseconds;
            // Recipes may share a base name. Distinct keeps one of each, so that the yardstick
            // does not fetch a file twice.
            var names = BundleRecipe.All(content).Select(recipe => AssetBundleUtility.BaseOf(recipe.Name)).Distinct().ToArray();
            Until(
                world,
                done =>
                {
                    // Counts the answers down: with three names it goes 3, 2, 1, 0, and the third
                    // callback calls done. It needs at least one name, and an answer for each.
                    var left = names.Length;
                    foreach (var name in names)
                        manager.LoadAssetBundle(
                            name,
                            _ =>
                            {
                                if (--left == 0)
                                    done();
                            }
                        );
                }
            );
            // The clock has run on since the downloads began, so opening is the difference: 900 ms
            // here after 700 ms fetched gives 200 ms.
            var all = clock.Elapsed.TotalMilliseconds;

            using var plain = new HttpClient();
            clock.Restart();
            foreach (var name in names)
                plain.GetByteArrayAsync(address + AssetBundleUtility.FileNameOf(name)).GetAwaiter().GetResult();
            var yardstick = clock.Elapsed.TotalMilliseconds;
            Console.WriteLine($"assets.size {manager.GetCacheSize() / 1e6:0} MB in {names.Length} bundles");
            Measure.Line("assets.download", fetched, "ms", yardstick);
            Measure.Line("assets.open", all - fetched, "ms", yardstick);
        }
        finally
        {
            // The servers keep their files inside the folder, so they stop before it is deleted.
            servers.DisposeAsync().AsTask().GetAwaiter().GetResult();
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Blocks until the callback given to start is called. If that happens inside start, the world
    /// is not stepped at all; otherwise each round steps it by a sixtieth of a second and sleeps.
    /// </summary>
    private static void Until(World world, Action<Action> start)
    {
        var isDone = false;
        start(() => isDone = true);
        for (; !isDone; Thread.Sleep(1))
            world.Step(1 / 60f);
    }
}
