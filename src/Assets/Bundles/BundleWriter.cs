/*
 * Gathers assets in memory and lays them out as the bytes of one bundle. The adding methods hand
 * finished bytes to Add, which keeps them in call order, and ToArray builds the header, the table
 * and the contents from that list. Pictures go through NameOf, which stores the texture first and
 * then a sprite that refers to it by name. Both are remembered by reference, so a picture met
 * again gets the name it already has. Data passes the writer along as the shelf, so that pictures
 * in an object's fields can take the same road.
 */
using System.Text;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Rules.Master;

namespace Vortan.Assets.Bundles;

/// <summary>What lies in a bundle. The numbers are stored: add new kinds at the end only.</summary>
public enum AssetKind : byte
{
    None,
    Texture,
    Sprite,
    Text,
    Data,
    Model,
    Motions,
    Cameras,
    Stage,
    /// <summary>
    /// Stored as one byte in the table. Stage before it counts up to 8, so 9 belongs to no kind.
    /// </summary>
    Words = 10,
}

/// <summary>
/// Makes a bundle: a header with the bundle's own name, a table of names and places, then the assets one after another.
/// The same assets in the same order give the same bytes.
/// </summary>
public sealed class BundleWriter(string name) : IPictureShelf
{
    internal const uint Mark = 0x4C44_424F;
    internal const int Version = 2;

    /// <summary>
    /// The order here is the order in the table and of the contents, and the offsets depend on it.
    /// </summary>
    private readonly List<(string Name, AssetKind Kind, string Type, byte[] Bytes)> assets = [];
    /// <summary>
    /// Compared by reference: two textures with equal content are still stored as two, while
    /// sprites cut from one texture share it.
    /// </summary>
    private readonly Dictionary<Texture, string> textures = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<Sprite, string> sprites = new(ReferenceEqualityComparer.Instance);

    /// <summary>Bundle names are lower case everywhere.</summary>
    public string Name { get; } = name.ToLowerInvariant();

    /// <summary>
    /// Wraps the texture in a new sprite on each call, so adding one texture "a" twice stores the
    /// texture once but gives the sprites "a" and "a~2".
    /// </summary>
    public BundleWriter Picture(Texture texture) => Picture(new Sprite(texture.Name, texture));

    public BundleWriter Picture(Sprite picture)
    {
        ((IPictureShelf)this).NameOf(picture);
        return this;
    }

    public BundleWriter Text(string asset, string text) => Add(asset, AssetKind.Text, Encoding.UTF8.GetBytes(text));

    /// <summary>
    /// Shares its kind with Text, so the two can't use the same asset name. The array is kept, not
    /// copied: a change to it before ToArray goes into the bundle.
    /// </summary>
    public BundleWriter Bytes(string asset, byte[] bytes) => Add(asset, AssetKind.Text, bytes);

    /// <summary>An object by its fields. Pictures in them come along.</summary>
    public BundleWriter Data(string asset, object data) =>
        Add(
            asset,
            AssetKind.Data,
            FileCodec.Deflate(Encoding.UTF8.GetBytes(StoredPictures.With(this, () => StoredFields.ToJson(data)))),
            data.GetType().Name
        );

    public BundleWriter Words(string asset, LanguageMasterData words)
    {
        var bytes = new MemoryStream();
        words.Write(bytes);
        return Add(asset, AssetKind.Words, FileCodec.Deflate(bytes.ToArray()));
    }

    public BundleWriter Model(string asset, FigureModel model) => Add(asset, AssetKind.Model, FigureFile.Write(model));

    public BundleWriter Motions(string asset, IReadOnlyList<MotionClip> clips) => Add(asset, AssetKind.Motions, MotionFile.Write(clips));

    public BundleWriter Cameras(string asset, IReadOnlyList<CameraClip> clips) => Add(asset, AssetKind.Cameras, CameraClip.Write(clips));

    public BundleWriter Stage(string asset, StageModel stage) => Add(asset, AssetKind.Stage, stage.ToFile());

    public byte[] ToArray()
    {
        // Built ahead of the rest because its length is written before it.
        var table = Build(to =>
        {
            to.Write(Name);
            to.Write(assets.Count);
            // Counted from the first asset's first byte, not from the start of the bundle: assets
            // of 10, 5 and 7 bytes get 0, 10 and 15.
            var offset = 0;
            foreach (var asset in assets)
            {
                to.Write(asset.Name);
                to.Write((byte)asset.Kind);
                to.Write(asset.Type);
                to.Write(offset);
                to.Write(asset.Bytes.Length);
                offset += asset.Bytes.Length;
            }
        });
        // Three numbers of four bytes come before the table, so an asset begins at 12 +
        // table.Length + its offset.
        return Build(to =>
        {
            to.Write(Mark);
            to.Write(Version);
            to.Write(table.Length);
            to.Write(table);
            foreach (var asset in assets)
                to.Write(asset.Bytes);
        });
    }

    string IPictureShelf.NameOf(Sprite picture)
    {
        if (sprites.TryGetValue(picture, out var known))
            return known;
        // Must come before the sprite is added: the sprite's bytes hold the name the texture
        // really got, which may differ from the one wished for.
        var texture = NameOf(picture.Texture, picture.Name);
        var name = sprites[picture] = Free(picture.Name, AssetKind.Sprite);
        Add(
            name,
            AssetKind.Sprite,
            Build(to =>
            {
                to.Write(texture);
                // Fifteen floats without names or a count, so their order is the format: area,
                // pivot, scale, border, overhang.
                float[] places =
                [
                    picture.Area.X,
                    picture.Area.Y,
                    picture.Area.Width,
                    picture.Area.Height,
                    picture.Pivot.X,
                    picture.Pivot.Y,
                    picture.PixelsPerUnit,
                    picture.Border.X,
                    picture.Border.Y,
                    picture.Border.Z,
                    picture.Border.W,
                    picture.Overhang.X,
                    picture.Overhang.Y,
                    picture.Overhang.Z,
                    picture.Overhang.W,
                ];
                foreach (var place in places)
                    to.Write(place);
            })
        );
        return name;
    }

    Sprite? IPictureShelf.Find(string name) => throw new NotSupportedException("This bundle is being written.");

    /// <summary>
    /// The first sprite to bring a texture names it; later sprites of that texture get this name,
    /// whatever their own is.
    /// </summary>
    private string NameOf(Texture texture, string wish)
    {
        if (textures.TryGetValue(texture, out var known))
            return known;
        var name = textures[texture] = Free(wish, AssetKind.Texture);
        Add(name, AssetKind.Texture, PictureFile.Write(texture));
        return name;
    }

    /// <summary>Two different pictures of one name stay apart.</summary>
    private string Free(string wish, AssetKind kind)
    {
        // Tries "a", then "a~2", "a~3" and so on. Only the same kind counts, so a texture and its
        // sprite can both be "a".
        var name = wish;
        for (var number = 2; assets.Any(a => a.Kind == kind && a.Name == name); number++)
            name = $"{wish}~{number}";
        return name;
    }

    private BundleWriter Add(string asset, AssetKind kind, byte[] bytes, string type = "")
    {
        // A name may occur once per kind. Pictures have passed through Free and don't fail here;
        // other assets aren't renamed, as their callers chose the name.
        if (assets.Any(a => a.Name == asset && a.Kind == kind))
            throw new ArgumentException($"{Name} has two assets {asset}.");
        assets.Add((asset, kind, type, bytes));
        return this;
    }

    private static byte[] Build(Action<BinaryWriter> write)
    {
        var bytes = new MemoryStream();
        // Disposing the writer flushes it and closes the stream; a closed MemoryStream still gives
        // its bytes through ToArray.
        using (var to = new BinaryWriter(bytes, Encoding.UTF8))
            write(to);
        return bytes.ToArray();
    }
}
