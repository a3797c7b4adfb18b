using Vortan.Assets.Bundles;
using Vortan.Core;
using Vortan.Engine.Drawing;
using Vortan.Rules.Master;

namespace Vortan.Tests;

public sealed class BundleTests
{
    public sealed class Menu
    {
        public string title = "";
        public List<Entry> entries = [];

        public struct Entry
        {
            public int id;
            public Sprite? icon;
        }
    }

    /// <summary>
    /// Two by two pixels of four bytes make the 16 bytes, all of one shade.
    /// </summary>
    private static Texture Dot(string name, byte shade) => new(name, 2, 2, [.. Enumerable.Repeat(shade, 16)]);

    [Fact]
    public void AssetsComeOutAsTheyWentIn()
    {
        var icon = new Sprite("kite", Dot("kite", 90)) { Border = new(1, 2, 3, 4), PixelsPerUnit = 2 };
        // Both entries hold the same sprite object, so that the checks below can tell a kept
        // reference from two equal copies.
        var file = new BundleWriter("UI/Menu")
            .Text("Words", "tack")
            .Data("menu", new Menu { title = "Sails", entries = [new() { id = 3, icon = icon }, new() { id = 4, icon = icon }] })
            .ToArray();
        var bundle = StoredBundle.Open(file);

        // The name was written as "UI/Menu" and comes back in lower case.
        Assert.Equal("ui/menu", bundle.Name);
        var menu = bundle.Load<Menu>()!;
        Assert.Equal("Sails", menu.title);
        Assert.Same(menu.entries[0].icon, menu.entries[1].icon);
        Assert.Equal(
            (icon.Border, 2f, (byte)90),
            (menu.entries[0].icon!.Border, menu.entries[0].icon!.PixelsPerUnit, menu.entries[0].icon!.Texture.Pixels[0])
        );
        // Loading by name gives the very object that the menu refers to, not a second copy.
        Assert.Same(menu.entries[0].icon, bundle.Load<Sprite>("kite"));
        // Names count letter by letter, and so does the type.
        Assert.Null(bundle.Load<TextAsset>("words"));
        // "menu" is there but holds a Menu, so asking for a Sprite gives null instead of a failed
        // cast.
        Assert.Null(bundle.Load<Sprite>("menu"));
    }

    /// <summary>Servers before 1.2 send objects and words unpacked, vectors without differences, and skies as pixels.</summary>
    [Fact]
    public void BundlesOfOlderServersAreRead()
    {
        // The old form is kept as fixed bytes, so changes to BundleWriter cannot alter what this
        // test reads.
        var old = StoredBundle.Open(
            Convert.FromBase64String(
                "T0JETAEAAAA6AAAAA29sZAMAAAAEbWVudQQETWVudQAAAAARAAAABFF1YXkIABEAAACJAAAABXdvcmRzCgCaAAAAFQAAAHsidGl0bGUiOiJTYWlscyJ9T1NURwYAAADkAAAA"
                    + "eAFjYWBgCCxNrGSAAmYw3WDPwCDgyJDwn4HhP1iAYYFD2n+GNBDHwYGB4YEDw/7/DP9BXIg0GgkxhYGBkQGBQUpA4sHZlUwIYQ4GBgYuEbn/GkY2/0FuYWAA2U08PvxV"
                    + "w37WTEn7bxox9iC9IBtAbGPjzXYgPshWAOQEJSQBAAAABgAAAAEAAAAHAAAABFRhY2s="
            )
        );
        var (menu, words, stage) = (old.Load<Menu>()!, old.Load<LanguageMasterData>()!, old.Load<StageModel>()!);
        // What was read from the old form is written anew, and the loop below expects the same
        // values from both.
        var renewed = StoredBundle.Open(new BundleWriter("new").Data("menu", menu).Words("words", words).Stage("Quay", stage).ToArray());

        foreach (var bundle in new[] { old, renewed })
        {
            Assert.Equal("Sails", bundle.Load<Menu>()!.title);
            Assert.Equal("Tack", bundle.Load<LanguageMasterData>()!.Text(LanguageMasterData.Kind.COM, 7));
            Assert.Equal([10, 20, 30, 255, 40, 50, 60, 255], bundle.Load<StageModel>()!.Sky.Pixels);
            var corners = bundle.Load<StageModel>()!.Ground.Positions;
            // Rounding to whole numbers leaves room for small losses in packed vectors: 3.98 would
            // still read as 4.
            Assert.Equal(["<1 2 3>", "<4 5 6>", "<9 0 7>"], corners.Select(static c => $"<{c.X:0} {c.Y:0} {c.Z:0}>"));
        }
    }

    [Fact]
    public void DamagedFilesAreRefused()
    {
        var file = new BundleWriter("b").Text("t", "text").Picture(Dot("dot", 1)).ToArray();
        for (var i = 0; i < file.Length; i++)
        {
            var damaged = (byte[])file.Clone();
            // XOR with a value other than zero changes the byte whatever it was; 0x00 becomes
            // 0x5A.
            damaged[i] ^= 0x5A;
            // Damage may go unnoticed or raise InvalidDataException. Anything else, such as an
            // index out of range, escapes and fails the test.
            try
            {
                foreach (var name in StoredBundle.Open(damaged).AssetNames)
                    StoredBundle.Open(damaged).Load<Sprite>(name);
            }
            catch (InvalidDataException) { }
        }
        // A file that lacks just its last byte must be refused on opening, before any asset is
        // asked for.
        Assert.Throws<InvalidDataException>(() => StoredBundle.Open(file[..^1]));
    }

    [Fact]
    public void EncipheredBundlesOpenLikeOthers()
    {
        using var harbour = new Harbour();
        var inner = new BundleWriter("secret").Text("Text", "surprise").ToArray();
        // The outer bundle carries a whole enciphered bundle as plain bytes under the name
        // "inner".
        harbour.Add("secret.crypto", new BundleWriter("secret.crypto").Bytes("inner", AssetBundleCrypto.Standard.Encrypt(inner)).ToArray());
        harbour.Add("empty.crypto", new BundleWriter("empty.crypto").ToArray());
        // This one deciphers to three bytes that are no bundle, while the one before has no
        // "inner" at all. Both must end as null without a dialog.
        harbour.Add("odd.crypto", new BundleWriter("odd.crypto").Bytes("inner", AssetBundleCrypto.Standard.Encrypt([1, 2, 3])).ToArray());
        harbour.Manager.variants = AssetBundleManagerVortan.VariantsFor(
            AssetBundleManagerVortan.QualityKind.Quality,
            LanguageKind.English,
            LanguageKind.English
        );
        harbour.LoadCatalog();
        Assert.Equal("surprise", harbour.TextOf("secret"));
        Assert.Null(harbour.TextOf("empty"));
        Assert.Null(harbour.TextOf("odd"));
        Assert.Empty(harbour.Dialogs);
    }

    [Fact]
    public void TheClosestVariantIsTaken()
    {
        using var harbour = new Harbour();
        // Each bundle's text is its own name, so the text that comes back tells which variant was
        // taken.
        foreach (var name in new[] { "words", "words.jpn", "words.sd-fre", "words.fre-crypto" })
            harbour.Add(name, name);
        harbour.LoadCatalog();
        string? For(AssetBundleManagerVortan.QualityKind quality, LanguageKind language)
        {
            harbour.Manager.variants = AssetBundleManagerVortan.VariantsFor(quality, language, LanguageKind.English);
            // The request names the Japanese variant each time; the manager's variants decide what
            // is really loaded.
            return harbour.TextOf("words.jpn");
        }
        Assert.Equal("words.jpn", For(AssetBundleManagerVortan.QualityKind.Compact, LanguageKind.Japanese));
        Assert.Equal("words.sd-fre", For(AssetBundleManagerVortan.QualityKind.Compact, LanguageKind.French));
        // Nothing here is Korean, so the plain "words" is taken, although the request ends in
        // ".jpn".
        Assert.Equal("words", For(AssetBundleManagerVortan.QualityKind.Quality, LanguageKind.Korean));
    }

    [Fact]
    public void BundlesAreSharedAndClosedWithTheirLastHolder()
    {
        using var harbour = new Harbour();
        harbour.Add("base");
        // "top" depends on "base", and so becomes a second holder of it beside the test itself.
        harbour.Add("top", "top", "base");
        harbour.LoadCatalog();
        using var _ = harbour.World.Enter();
        var order = new List<string>();
        var shared = harbour.Manager.LoadAssetBundle("base", b => order.Add(b.assetBundleName))!;
        var top = harbour.Manager.LoadAssetBundle("top", b => order.Add(b.assetBundleName))!;
        // Names ignore case here, and this call counts as another holder: "top" now needs two
        // calls of Dispose.
        Assert.Same(top, harbour.Manager.LoadAssetBundle("TOP"));
        harbour.Until(() => top.isDone);
        Assert.Equal(["base", "top"], order);

        // One holder of each lets go. "base" is still held by "top", and "top" by its second
        // request, so cleaning must leave both open.
        shared.Dispose();
        top.Dispose();
        harbour.Manager.CleanOnMemoryCache();
        Assert.NotNull(top.LoadAsset(typeof(TextAsset)));
        Assert.NotNull(shared.LoadAsset(typeof(TextAsset)));
        // The last holder of "top" leaves, which closes it and, through it, "base".
        top.Dispose();
        Assert.Null(top.LoadAsset(typeof(TextAsset)));
        Assert.Null(shared.LoadAsset(typeof(TextAsset)));
        Assert.Equal("top", harbour.TextOf("top"));
    }

    [Fact]
    public void EverythingCanBeBroughtAtOnceWithAGauge()
    {
        using var harbour = new Harbour();
        // The texts run from 0 to 1950 characters, so a gauge or sum that took all bundles as
        // equal would show.
        for (var i = 0; i < 40; i++)
            harbour.Add($"part{i}", new string('x', i * 50));
        harbour.LoadCatalog();
        var size = harbour.Manager.GetDownloadSizeByLoadAllAssetBundles();
        // The server also holds the catalogue, under the file name made from "android"; it is no
        // part of the download size.
        Assert.Equal(
            harbour.Server.Files.Where(f => f.Key != AssetBundleUtility.GetFileNameFromAssetBundleName("android")).Sum(f => f.Value.Length),
            size
        );
        var isDone = false;
        using (harbour.World.Enter())
            harbour.Manager.LoadAllAssetBundles(() => isDone = true);
        harbour.Until(() => isDone);
        Assert.Equal(0, harbour.Manager.GetDownloadSizeByLoadAllAssetBundles());
        Assert.Equal(size, harbour.Manager.GetCacheSize());
        // The last progress report may come after the callback, so it is waited for.
        harbour.Until(() => harbour.Progress[^1] == 1);
        // Equal to its own sorted copy means that the gauge never ran backwards.
        Assert.Equal(harbour.Progress.Order(), harbour.Progress);
    }

    [Fact]
    public void UnlistedBundlesHaveStandIns()
    {
        using var harbour = new Harbour();
        harbour.LoadCatalog();
        var bundle = harbour.Load("ui/texture/creative/nobody");
        // Nothing was added to the server, yet a sprite comes back, named after the last part of
        // the path.
        Assert.Equal("nobody", bundle.LoadAsset(typeof(Sprite))!.Name);
        Assert.Equal("", ((Menu)bundle.LoadAsset(typeof(Menu), "menu")!.Value).title);
        Assert.Equal("", harbour.Load("StreamingAssetBundles/silence").streamingAssetBundlePath);
        Assert.Empty(harbour.Dialogs);
        Assert.Equal(0, harbour.Manager.GetDownloadSize(["ui/texture/creative/nobody"]));
    }
}
