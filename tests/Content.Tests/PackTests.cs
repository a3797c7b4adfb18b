/*
 * Checks that an asset pack makes a file again only when what it is made from has changed, and
 * that its catalog agrees with the files. The pack tests work in a temporary folder of their own
 * and give AssetPack small recipes that note their name in a shared list whenever they run.
 * Clearing that list before a step and reading it afterwards shows what the step made. Another
 * test compares the keys that Ingredients derives from recipes, with three nested kitchens as
 * samples.
 */
using System.Collections.Concurrent;
using Vortan.Assets.Bundles;
using Vortan.Content;
using Vortan.Content.Pack;

namespace Vortan.Tests;

public sealed class PackTests
{
    /// <summary>
    /// Shared by the recipes of two tests, which works because xUnit runs the tests of one class
    /// one after another. It is a concurrent bag without a dependable order, so comparisons of
    /// several names sort it first.
    /// </summary>
    private static readonly ConcurrentBag<string> made = [];
    /// <summary>
    /// Runs in the middle of the next stroke, once: the recipe swaps it for null before calling it,
    /// so the pack made inside it doesn't start it again.
    /// </summary>
    private static Action? meanwhile;
    /// <summary>
    /// Gives each painting a different number, and so different bytes.
    /// </summary>
    private static int strokes;

    [Fact]
    public async Task OnlyWhatChangedIsMadeAgain()
    {
        var folder = Directory.CreateTempSubdirectory("pack");
        try
        {
            made.Clear();
            var first = AssetPack.Create([Recipe("place"), Recipe("icons", "1 2")], folder.FullName);
            // Read before the pack has finished, and compared further down with the hash from a
            // later start: a client may have stored the file under this early one.
            var promised = CatalogOf(first).GetAssetBundleHash("place");
            // A request gets the file, finished or not.
            Assert.NotEmpty(first.File(AssetBundleUtility.FileNameOf("place"))!);
            await first.Finished;
            Assert.Equal(["icons", "place"], made.Order());

            // A new thing in the tables belongs to the icons alone.
            made.Clear();
            // The index is captured by the function that makes the icons, so a longer index has to
            // lead to a new file, while the place has the same ingredients as before.
            var pack = AssetPack.Create([Recipe("place"), Recipe("icons", "1 2 3")], folder.FullName);
            await pack.Finished;
            Assert.Equal(["icons"], made);

            // Clients keep what they fetched before it was listed with its size.
            pack = AssetPack.Create([Recipe("place"), Recipe("icons", "1 2 3")], folder.FullName);
            var catalog = CatalogOf(pack);
            Assert.Equal(promised, catalog.GetAssetBundleHash("place"));
            foreach (var name in new[] { "place", "icons" })
            {
                // Checksum and size in the catalog must describe the very bytes that File hands
                // out.
                var file = pack.File(AssetBundleUtility.FileNameOf(name))!;
                Assert.Equal(
                    (AssetBundleUtility.CrcOf(file), (uint)file.Length),
                    (catalog.GetAssetBundleCrc(name), catalog.GetAssetBundleFileSize(name))
                );
            }
            // A name that leads out of the folder must give null, not a file.
            Assert.Null(pack.File("../place"));
        }
        finally
        {
            folder.Delete(recursive: true);
        }

        static BundleRecipe Recipe(string name, string index = "") =>
            new(
                name,
                () =>
                {
                    made.Add(name);
                    return new BundleWriter(name).Text("text", index).ToArray();
                }
            )
            {
                IsLasting = true,
            };
    }

    /// <summary>Or every start would keep the player waiting for seconds.</summary>
    [Fact]
    public async Task TheNextStartOfABuildMakesNothing()
    {
        var folder = Directory.CreateTempSubdirectory("pack");
        try
        {
            var first = await Start("1");
            made.Clear();
            // The same build in the same folder: the empty list below covers the quick recipe too,
            // although it isn't lasting.
            var next = await Start("1");
            foreach (var name in new[] { "quick", "place" })
                Assert.Equal(first.File(AssetBundleUtility.FileNameOf(name)), next.File(AssetBundleUtility.FileNameOf(name)));
            Assert.Equal((uint)next.File(AssetBundleUtility.FileNameOf("place"))!.Length, CatalogOf(next).GetAssetBundleFileSize("place"));
            Assert.Empty(made);
            // A rare file isn't made by a start, but its first request makes it, even after the
            // pack has finished.
            Assert.NotEmpty(next.File(AssetBundleUtility.FileNameOf("rare"))!);
            Assert.Equal(["rare"], made);

            // Another build, or a deleted folder. A running program continues.
            foreach (var list in folder.GetFiles("list-*"))
                list.Delete();
            // This pack was opened before its list went away, and must still answer.
            Assert.NotEmpty(next.File(AssetBundleUtility.FileNameOf("quick"))!);
            made.Clear();
            // Under a new build only the quick recipe runs again, because the files of lasting
            // recipes outlive a build. The rare one was made above and stays as well.
            await Start("2");
            Assert.Equal(["quick"], made);
            made.Clear();
            // The lists stay while the files go, so a start must notice that a listed file is
            // gone. The rare file is missing too, but waits for PaintRare.
            foreach (var file in folder.GetFiles().Where(static file => !file.Name.StartsWith("list", StringComparison.Ordinal)))
                file.Delete();
            next = await Start("2");
            Assert.Equal(["place", "quick"], made.Order());
            made.Clear();
            await next.PaintRare();
            Assert.Equal(["rare"], made);
        }
        finally
        {
            folder.Delete(recursive: true);
        }

        async Task<AssetPack> Start(string build)
        {
            // The three recipes cover the cases: made anew for each build, kept across builds, and
            // kept but made only on demand.
            var pack = AssetPack.Open(
                static () =>
                    [Recipe("quick"), Recipe("place") with { IsLasting = true }, Recipe("rare") with { IsLasting = true, IsRare = true }],
                folder.FullName,
                build
            );
            await pack.Finished;
            return pack;
        }

        static BundleRecipe Recipe(string name) =>
            new(
                name,
                () =>
                {
                    made.Add(name);
                    return new BundleWriter(name).Text("text", name).ToArray();
                }
            );
    }

    /// <summary>Two programs paint the same pack at the same time, and one brush stroke differs.</summary>
    [Fact]
    public async Task TheFirstToFinishAFileGivesItItsBytes()
    {
        var folder = Directory.CreateTempSubdirectory("pack");
        try
        {
            AssetPack? quicker = null;
            // Stands for the other program: it starts and completes its pack while the slower one
            // is still inside its recipe. The wait is needed, or the slower one could finish
            // first.
            meanwhile = () =>
            {
                quicker = AssetPack.Create([Recipe()], folder.FullName);
                quicker.Finished.Wait();
            };
            var slower = AssetPack.Create([Recipe()], folder.FullName);
            await slower.Finished;
            // The slower pack must give up its own bytes and hand out those already in the folder.
            Assert.Equal(quicker!.File(AssetBundleUtility.FileNameOf("place")), slower.File(AssetBundleUtility.FileNameOf("place")));
        }
        finally
        {
            folder.Delete(recursive: true);
        }

        static BundleRecipe Recipe() =>
            new(
                "place",
                static () =>
                {
                    // The number is taken before the other program runs: the slower one draws 1,
                    // the quicker one 2, and both packs must then hold the text 2.
                    var stroke = Interlocked.Increment(ref strokes);
                    Interlocked.Exchange(ref meanwhile, null)?.Invoke();
                    return new BundleWriter("place").Text("text", $"{stroke}").ToArray();
                }
            )
            {
                IsLasting = true,
            };
    }

    /// <summary>
    /// The catalog is itself a bundle in the pack, so it is fetched through File like the others.
    /// </summary>
    private static AssetBundleCatalog CatalogOf(AssetPack pack) =>
        StoredBundle
            .Open(pack.File(AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName))!)
            .Load<AssetBundleCatalog>()!;

    /// <summary>Otherwise every edit would paint the whole world again, or leave an old picture.</summary>
    [Fact]
    public void KeysFollowWhatAFileIsMadeFrom()
    {
        var recipes = BundleRecipe
            .All(new ContentPack())
            .Where(static recipe => recipe.IsLasting)
            .ToDictionary(static recipe => recipe.Name, static recipe => new Ingredients(recipe.Make));
        // Two recipes with the same key would be taken for the same file, so there must be as many
        // different keys as lasting recipes.
        Assert.Equal(recipes.Count, recipes.Values.DistinctBy(static made => made.Key).Count());
        // A fighter's file must depend on that one fighter alone, or an edit to another would
        // paint it again.
        Assert.Equal(["Wren"], recipes["character/data/modelorder/fighter_wren"].Names);
        Assert.Equal(["OldQuay"], recipes["stage/data/stage_oldquay"].Names);

        // What else stands in a class changes nothing; a number in a method that is called does.
        Assert.Equal(Ingredients.KeyOf(First.Kitchen.Recipe(2)), Ingredients.KeyOf(Second.Kitchen.Recipe(2)));
        Assert.NotEqual(Ingredients.KeyOf(First.Kitchen.Recipe(2)), Ingredients.KeyOf(First.Kitchen.Recipe(3)));
        Assert.NotEqual(Ingredients.KeyOf(First.Kitchen.Recipe(2)), Ingredients.KeyOf(Third.Kitchen.Recipe(2)));
    }

    private static class First
    {
        public static class Kitchen
        {
            public static Func<int> Recipe(int eggs) => () => eggs * Spoons();

            private static int Spoons() => 5;
        }
    }

    /// <summary>
    /// The same recipe as in First, with an unrelated method before it that must not influence the
    /// key.
    /// </summary>
    private static class Second
    {
        public static class Kitchen
        {
            public static Func<string> Guest(string name) => () => name;

            public static Func<int> Recipe(int eggs) => () => eggs * Spoons();

            private static int Spoons() => 5;
        }
    }

    /// <summary>
    /// The recipe reads the same as in First, but Spoons returns 6, so two eggs give 12 instead of
    /// 10. The key has to follow the call to see that.
    /// </summary>
    private static class Third
    {
        public static class Kitchen
        {
            public static Func<int> Recipe(int eggs) => () => eggs * Spoons();

            private static int Spoons() => 6;
        }
    }
}
