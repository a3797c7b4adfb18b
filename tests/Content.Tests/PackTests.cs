using System.Collections.Concurrent;
using Vortan.Assets.Bundles;
using Vortan.Content;
using Vortan.Content.Pack;

namespace Vortan.Tests;

public sealed class PackTests
{
    private static readonly ConcurrentBag<string> made = [];

    [Fact]
    public void OnlyWhatChangedIsMadeAgain()
    {
        var folder = Directory.CreateTempSubdirectory("pack");
        try
        {
            made.Clear();
            AssetPack.Create([Recipe("place"), Recipe("icons", "1 2")], folder.FullName);
            Assert.Equal(["icons", "place"], made.Order());

            // A new thing in the tables belongs to the icons alone.
            made.Clear();
            var pack = AssetPack.Create([Recipe("place"), Recipe("icons", "1 2 3")], folder.FullName);
            Assert.Equal(["icons"], made);

            var catalog = StoredBundle.Open(pack.File(AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName))!).Load<AssetBundleCatalog>()!;
            foreach (var name in new[] { "place", "icons" })
            {
                var file = pack.File(AssetBundleUtility.FileNameOf(name))!;
                Assert.Equal((AssetBundleUtility.CrcOf(file), (uint)file.Length), (catalog.GetAssetBundleCrc(name), catalog.GetAssetBundleFileSize(name)));
            }
            Assert.Null(pack.File("../place"));

        }
        finally { folder.Delete(recursive: true); }

        static BundleRecipe Recipe(string name, string index = "") => new(name, () =>
        {
            made.Add(name);
            return new BundleWriter(name).Text("text", index).ToArray();
        }) { IsLasting = true };
    }

    /// <summary>Two programs paint the same pack at the same time, and one brush stroke differs.</summary>
    [Fact]
    public void TheFirstToFinishAFileGivesItItsBytes()
    {
        var folder = Directory.CreateTempSubdirectory("pack");
        try
        {
            AssetPack? quicker = null;
            var slower = AssetPack.Create([Recipe("late", () => quicker = AssetPack.Create([Recipe("early", null)], folder.FullName))], folder.FullName);
            foreach (var pack in new[] { quicker!, slower })
            {
                var catalog = StoredBundle.Open(pack.File(AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName))!).Load<AssetBundleCatalog>()!;
                Assert.Equal(AssetBundleUtility.CrcOf(pack.File(AssetBundleUtility.FileNameOf("place"))!), catalog.GetAssetBundleCrc("place"));
            }
        }
        finally { folder.Delete(recursive: true); }

        static BundleRecipe Recipe(string text, Action? meanwhile) => new("place", () =>
        {
            meanwhile?.Invoke();
            return new BundleWriter("place").Text("text", text).ToArray();
        }) { IsLasting = true };
    }

    /// <summary>Otherwise every edit would paint the whole world again, or leave an old picture.</summary>
    [Fact]
    public void KeysFollowWhatAFileIsMadeFrom()
    {
        var recipes = BundleRecipe.All(new ContentPack()).Where(static recipe => recipe.IsLasting).ToDictionary(static recipe => recipe.Name, static recipe => Ingredients.Of(recipe.Make));
        Assert.Equal(recipes.Count, recipes.Values.DistinctBy(static made => made.Key).Count());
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

    private static class Second
    {
        public static class Kitchen
        {
            public static Func<string> Guest(string name) => () => name;
            public static Func<int> Recipe(int eggs) => () => eggs * Spoons();
            private static int Spoons() => 5;
        }
    }

    private static class Third
    {
        public static class Kitchen
        {
            public static Func<int> Recipe(int eggs) => () => eggs * Spoons();
            private static int Spoons() => 6;
        }
    }
}
