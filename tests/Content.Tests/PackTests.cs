using Vortan.Assets.Bundles;
using Vortan.Content.Pack;

namespace Vortan.Tests;

public sealed class PackTests
{
    [Fact]
    public void OnlyWhatChangedIsMadeAgain()
    {
        var folder = Directory.CreateTempSubdirectory("pack");
        try
        {
            var made = new List<string>();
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

            BundleRecipe Recipe(string name, string index = "") => new(name, () =>
            {
                lock (made) made.Add(name);
                return new BundleWriter(name).Text("text", index).ToArray();
            }) { IsLasting = true, Index = index };
        }
        finally { folder.Delete(recursive: true); }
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
}
